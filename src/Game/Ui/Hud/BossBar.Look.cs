namespace Quellor;

// What the bar is made of: name and state, the bar with its marks, and the small bars of all who are there.
public sealed partial class BossBar
{
    private const float Width = 580f, Height = 10f, TopY = -22f, BarY = -38f;
    private const int MostShown = 6;
    private const float SmallHeight = 4f, SmallGap = 8f, SmallY = -57f;

    private static readonly Vector2 Top = new(0.5f, 1f), TopLeft = new(0f, 1f), Left = new(0f, 0.5f), Middle = new(0.5f);
    private static readonly Color Track = new(0.02f, 0.02f, 0.03f, 0.72f), Chip = new(0.93f, 0.92f, 0.88f, 0.55f), Notch = new(0.93f, 0.92f, 0.88f, 0.5f);
    private static readonly Color Plain = new(0.86f, 0.43f, 0.16f), Shielded = new(0.74f, 0.79f, 0.86f), Others = new(0.93f, 0.92f, 0.88f, 0.78f);

    private readonly (UiImage Track, UiImage Fill)[] _small = new (UiImage, UiImage)[MostShown];
    private UiRect? _block;
    private CanvasGroup _group = null!;
    private UiText _name = null!, _state = null!;
    private UiImage _fill = null!, _chip = null!;
    private UiImage _half = null!, _last = null!;
    private readonly UiImage[] _thirds = new UiImage[2];
    private Color _colour = Plain;
    private string _called = "", _said = "";
    private int _standing = -1;

    /// <summary>Rich colours, a little paler, so that the bar doesn't outshine the fight.</summary>
    private static Color Muted(Color colour)
    {
        var grey = 0.299f * colour.R + 0.587f * colour.G + 0.114f * colour.B;
        float Pale(float part) => Maths.Lerp(part, grey, 0.25f) * 0.8875f;
        return new Color(Pale(colour.R), Pale(colour.G), Pale(colour.B));
    }

    private void Build(UiRect root)
    {
        _block = UiKit.Rect("BossBar", root, Top, Top, new(0f, TopY), new(Width, 70f));
        _group = _block.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        _name = UiKit.Text("Name", _block, Top, Top, Vector2.Zero, new(Width, 32f), 26, TextAlign.TopLeft, UiKit.Ink, bold: true);
        _state = UiKit.Text("State", _block, TopLeft, TopLeft, Vector2.Zero, new(260f, 32f), 21, TextAlign.TopLeft, UiKit.Danger, bold: true);
        var track = UiKit.Image("Track", _block, Top, Top, new(0f, BarY), new(Width, Height), Track, UiKit.White).Rect;
        MenuSkin.Outline(track, Notch.WithAlpha(0.28f), 1.5f);
        _chip = UiKit.Image("Chip", track, Left, Left, Vector2.Zero, new(Width, Height), Chip, UiKit.White);
        _fill = UiKit.Image("Fill", track, Left, Left, Vector2.Zero, new(Width, Height), Plain, UiKit.White);
        _half = Mark(0.5f);
        _last = Mark(0.2f);
        for (var i = 0; i < 2; i++) _thirds[i] = Mark((i + 1) / 3f);
        for (var i = 0; i < MostShown; i++)
        {
            var back = UiKit.Image($"Small{i}", _block, TopLeft, TopLeft, new(0f, SmallY), new(10f, SmallHeight), Track, UiKit.White);
            _small[i] = (back, UiKit.Image("Fill", back.Rect, Left, Left, Vector2.Zero, new(10f, SmallHeight), Others, UiKit.White));
        }

        UiImage Mark(float at) => UiKit.Image("Mark", track, new(at, 0.5f), Middle, Vector2.Zero, new(1.5f, Height), Notch, UiKit.White);
    }

    private void Dress(EnemyAI enemy)
    {
        var role = enemy.Archetype!.role;
        _colour = enemy.IsBoss ? Muted(BossFeel.Accent(role)) : Plain;
        _called = WaveTitleCard.Name(enemy).ToUpperInvariant();
        (_standing, _said) = (-1, "");
        var team = IsTeam(enemy);
        _half.Enabled = !team;
        // What is left of the chief's health when he comes running.
        _last.Enabled = role == EnemyRole.DemolitionChief;
        foreach (var third in _thirds) third.Enabled = team;
    }

    /// <summary>How many of a team still stand, and what the boss does.</summary>
    private void ShowState()
    {
        if (Shown is not { } enemy) return;
        var standing = IsTeam(enemy) ? StandingLike(enemy) : 0;
        if (standing != _standing)
        {
            _standing = standing;
            _name.Text = standing > 0 ? $"{_called}  x{standing}" : _called;
            _said = "";
        }

        var move = enemy.BossMove;
        var word = move?.StateWord ?? "";
        _state.Enabled = word.Length > 0;
        if (word == _said) return;
        (_said, _state.Text) = (word, word);
        _state.Color = move is { IsDangerous: true } ? UiKit.Danger : UiKit.Ok;
        _state.Rect.Position = new Vector2(_name.PreferredWidth + 16f, -5f);
    }

    private static int StandingLike(EnemyAI enemy)
    {
        var count = 0;
        foreach (var one in EnemyAI.Alive)
            if (!one.IsDead && one.Archetype?.role == enemy.Archetype!.role) count++;
        return count;
    }

    private void ShowRoster()
    {
        var count = _targets.Count < 2 ? 0 : Math.Min(_targets.Count, MostShown);
        var width = (Width - SmallGap * (count - 1)) / Math.Max(count, 1);
        for (var i = 0; i < MostShown; i++)
        {
            var (back, fill) = _small[i];
            back.Object.SetActive(i < count);
            if (i >= count) continue;
            (back.Rect.Position, back.Rect.SizeDelta) = (new Vector2((width + SmallGap) * i, SmallY), new Vector2(width, SmallHeight));
            fill.Rect.SizeDelta = new Vector2(width * (_targets[i].Live()?.Health.Live()?.Fraction ?? 0f), SmallHeight);
            fill.Color = _targets[i] == Shown ? _colour : Others;
        }
    }
}
