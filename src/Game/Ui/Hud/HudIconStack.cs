namespace Quellor;

/// <summary>How many of something one carries: up to five icons that overlap, or one with a number, and the key that uses it.</summary>
public sealed class HudIconStack
{
    private const int MaxIcons = 5;
    private const float Pitch = 28f, Gap = 6f;

    /// <summary>How high a row of them is.</summary>
    public const float IconSize = 30f;

    private readonly UiRect _root;
    private readonly UiImage[] _icons = new UiImage[MaxIcons];
    private readonly UiText _countText;
    private readonly UiText _keyText;
    private readonly HudKeyPlate _keyPlate;
    private int _count = -1;
    private string? _key;
    private string _language = "";

    public HudIconStack(string name, UiRect parent, Sprite? glyph, Color tint)
    {
        var corner = Vector2.UnitX;
        _root = UiKit.Rect(name, parent, corner, corner, Vector2.Zero, new(200f, IconSize));
        _keyText = UiKit.Text("Key", _root, corner, corner, Vector2.Zero, new(200f, IconSize), 18, TextAlign.Right, UiKit.Accent, bold: true);
        _keyPlate = new HudKeyPlate(_root, "KeyPlate", corner, corner, 28f, 17);
        _countText = UiKit.Text("Count", _root, corner, corner, Vector2.Zero, new(48f, IconSize), 20, TextAlign.Right, UiKit.Ink, bold: true);
        for (var i = 0; i < MaxIcons; i++) _icons[i] = UiKit.Image("I" + Numbers.Of(i), _root, corner, corner, Vector2.Zero, new(IconSize), tint, glyph);
        _root.Object.SetActive(false);
    }

    public bool Visible => _count > 0;

    /// <summary>Never more than one icon: there is little room.</summary>
    public bool Brief
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Arrange();
        }
    }

    /// <summary>The room that it would take with all its icons.</summary>
    public float Spread { get; private set; }

    /// <summary>The room that it takes, from its right end.</summary>
    public float Width { get; private set; }

    /// <summary>Of its lower right corner.</summary>
    public void Place(Vector2 rightBottom) => _root.Position = rightBottom;

    public void SetGlyph(Sprite? glyph)
    {
        foreach (var icon in _icons) icon.Sprite = glyph;
    }

    public void Set(int count, string? keyHint)
    {
        if (count == _count && keyHint == _key && _language == Loc.Lang) return;
        (_count, _key, _language) = (count, keyHint, Loc.Lang);
        _root.Object.SetActive(Visible);
        Arrange();
    }

    private void Arrange()
    {
        Width = Spread = 0f;
        if (!Visible) return;
        var (count, x) = (_count, -KeyWidth(_key));
        var all = Pitch * (count - 1) + IconSize - x;
        var isMany = count > (Brief ? 1 : MaxIcons);
        _countText.Enabled = isMany;
        if (isMany)
        {
            _countText.Text = "x" + Numbers.Of(count);
            _countText.Rect.Position = new Vector2(x, 0f);
            x -= _countText.PreferredWidth + 3f;
            count = 1;
        }

        for (var i = 0; i < MaxIcons; i++)
        {
            _icons[i].Enabled = i < count;
            _icons[i].Rect.Position = new Vector2(x - Pitch * (count - 1 - i), 0f);
        }

        Width = Pitch * (count - 1) + IconSize - x;
        Spread = _count > MaxIcons ? Width : all;
    }

    /// <summary>A key gets a plate; anything else stands as it is, before the plate if there is one.</summary>
    private float KeyWidth(string? keyHint)
    {
        var plate = _keyPlate.Set(keyHint, GameSettings.Prompts == GameSettings.PromptScheme.Gamepad);
        var said = plate > 0f ? keyHint![..keyHint!.IndexOf('[')].Trim() : keyHint;
        var width = plate > 0f ? plate + Gap : 0f;
        _keyText.Enabled = !string.IsNullOrEmpty(said);
        if (!_keyText.Enabled) return width;
        _keyText.Text = said!;
        _keyText.Rect.Position = new Vector2(-width, 0f);
        return width + _keyText.PreferredWidth + Gap;
    }
}
