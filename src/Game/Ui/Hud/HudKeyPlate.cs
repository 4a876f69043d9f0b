namespace Quellor;

/// <summary>A key as it looks on a keyboard or a pad, to stand in a line of text.</summary>
public sealed class HudKeyPlate
{
    private readonly UiRect _root;
    private readonly UiImage _plate;
    private readonly LocText _label;
    private readonly UiImage _sign;
    private readonly float _height;
    private (string? Key, bool Pad, string Language) _shown = (null, false, "");
    private Color _ink = UiKit.Ink;
    private float _alpha = 1f;

    public HudKeyPlate(UiRect parent, string name, Vector2 anchor, Vector2 pivot, float height, int fontSize)
    {
        _height = height;
        _root = UiKit.Rect(name, parent, anchor, pivot, Vector2.Zero, new Vector2(height));
        _plate = UiKit.Stretch("Plate", _root).Object.Add<UiImage>();
        (_plate.Sprite, _plate.Mode, _plate.Density, _plate.IsTarget) = (HudArt.KeyPlate, UiImageMode.Sliced, 32f / Math.Max(8f, 0.7f * height), false);
        _label = UiKit.Text("Key", _root, new(0.5f), new(0.5f), new(0f, 1f), new(300f, height), fontSize, TextAlign.Center, UiKit.Ink, bold: true);
        // Keys have names of their own: TAB there is no page, and DOWN nobody who lies on the ground.
        _label.Raw = true;
        _sign = UiKit.Stretch("Sign", _root).Object.Add<UiImage>();
        _sign.IsTarget = false;
        _root.Object.SetActive(false);
    }

    public float Width { get; private set; }

    public Vector2 Position { set => _root.Position = value; }

    public float Alpha
    {
        set
        {
            _alpha = value;
            Tint();
        }
    }

    /// <summary>What stands between square brackets, or null.</summary>
    public static string? Strip(string? keyText)
    {
        if (keyText is null) return null;
        var (from, to) = (keyText.IndexOf('['), keyText.LastIndexOf(']'));
        return from < 0 || to <= from + 1 ? null : keyText[(from + 1)..to].Trim();
    }

    /// <summary>Shows a key, or nothing when the text names none. Returns the plate's width.</summary>
    public float Set(string? keyText, bool pad)
    {
        var key = Strip(keyText);
        if (_shown == (key, pad, Loc.Lang)) return Width;
        _shown = (key, pad, Loc.Lang);
        _root.Object.SetActive(key is not null);
        if (key is null) return Width = 0f;
        var round = pad && PadGlyph.IsFace(key);
        _sign.Sprite = round ? PadGlyph.Shape(key) : null;
        _sign.Enabled = _sign.Sprite is not null;
        _ink = round ? PadGlyph.Ink(key) : UiKit.Ink;
        _label.Text = _sign.Enabled ? "" : Loc.Key(key);
        Tint();
        (_plate.Sprite, _plate.Mode) = round ? (HudArt.KeyRound, UiImageMode.Simple) : (HudArt.KeyPlate, UiImageMode.Sliced);
        Width = round ? _height : Math.Max(_height, _label.PreferredWidth + 0.62f * _height);
        _root.SizeDelta = new Vector2(Width, _height);
        return Width;
    }

    private void Tint() => (_plate.Color, _label.Color, _sign.Color) = (Color.White.WithAlpha(_alpha), _ink.WithAlpha(_alpha), _ink.WithAlpha(_alpha));
}
