/*
 * Builds and paints the bar that the other half of BossBar steers. Build makes the widgets under
 * the HUD's root, and Dress fits them to an enemy whenever Switch picks a new one. While the bar
 * is visible, each late update calls Follow for the widths, then ShowState, ShowShield and
 * ShowRoster. That order matters, as ShowShield reads the width of the fill that Follow has just
 * set. Sizes are zero until the first Dress, which is why the block starts transparent.
 */
namespace Quellor;

// What the bar is made of: name and state, the bar with its marks, and the small bars of all who are there.
public sealed partial class BossBar
{
    private const float TopY = -22f, PlateMargin = 40f, FrameWidth = 1.5f;
    private const int MostShown = 6;
    /// <summary>
    /// SmallBelow and HintBelow both count from the lower edge of the main bar. The small bars take
    /// up 9 to 13 below it, so the hint at 19 clears them.
    /// </summary>
    private const float SmallHeight = 4f, SmallGap = 8f, SmallBelow = 9f, HintBelow = 19f;

    /// <summary>Bosses have a wider bar than heavies and gunships.</summary>
    private static readonly Size Grand = new(580f, 10f, -38f, 26f), Common = new(480f, 8f, -35f, 22f);

    /// <summary>
    /// Shares of the parent's size, with Y = 1 at its top. Positions below the top are therefore
    /// negative.
    /// </summary>
    private static readonly Vector2 Top = new(0.5f, 1f), TopLeft = new(0f, 1f), Left = new(0f, 0.5f), Middle = new(0.5f);
    private static readonly Color Track = new(0.02f, 0.02f, 0.03f, 0.72f), Chip = new(0.93f, 0.92f, 0.88f, 0.55f), Notch = new(0.93f, 0.92f, 0.88f, 0.5f);
    /// <summary>
    /// Frame is made from Notch, and static fields are set in the order they are written, so Notch
    /// must stay above it.
    /// </summary>
    private static readonly Color Plain = new(0.86f, 0.43f, 0.16f), Others = new(0.93f, 0.92f, 0.88f, 0.78f), Frame = Notch.WithAlpha(0.28f);
    private static readonly Color Shielded = new(0.74f, 0.79f, 0.86f), ShieldFrame = new(1f, 0.78f, 0.2f), ShieldName = new(1f, 0.72f, 0.16f);

    private static readonly Color Healed = new(0.36f, 0.95f, 0.5f), Down = new(0.62f, 0.07f, 0.05f);

    private readonly (UiImage Track, UiImage Fill)[] _small = new (UiImage, UiImage)[MostShown];
    private readonly List<UiImage> _frame = new(4);
    /// <summary>
    /// Quarters stand at 1/4, 1/2 and 3/4 of the bar, thirds at 1/3 and 2/3. Dress decides which of
    /// them show.
    /// </summary>
    private readonly UiImage[] _quarters = new UiImage[3], _thirds = new UiImage[2];
    private Size _size = Grand;
    /// <summary>
    /// Null until Build has run. The widgets below are set together with it, so the other methods
    /// may use them only after that.
    /// </summary>
    private UiRect? _block;
    private CanvasGroup _group = null!;
    private UiText _name = null!, _state = null!, _hint = null!;
    private UiImage _plate = null!, _track = null!, _fill = null!, _chip = null!, _sheen = null!, _last = null!;
    private Color _colour = Plain;
    private string _called = "", _said = "";
    /// <summary>
    /// -1 is a count that can't occur, so the first ShowState after Dress always writes the name.
    /// </summary>
    private int _standing = -1;
    private float _stateBeat;

    /// <summary>
    /// Y is the top of the bar, measured down from the block, and Name is the font size of the
    /// name.
    /// </summary>
    private readonly record struct Size(float Width, float Height, float Y, float Name);

    /// <summary>Rich colours, a little paler, so that the bar doesn't outshine the fight.</summary>
    private static Color Muted(Color colour)
    {
        var grey = 0.299f * colour.R + 0.587f * colour.G + 0.114f * colour.B;
        // Moves each channel a quarter of the way to grey, then darkens it. Pure red has a grey of
        // 0.299 and becomes about (0.73, 0.07, 0.07).
        float Pale(float part) => Maths.Lerp(part, grey, 0.25f) * 0.8875f;
        return new Color(Pale(colour.R), Pale(colour.G), Pale(colour.B));
    }

    private void Build(UiRect root)
    {
        _block = UiKit.Rect("BossBar", root, Top, Top, new(0f, TopY), new(Grand.Width, 120f));
        _group = _block.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer) = (0f, false);
        _plate = UiKit.Image("Plate", _block, Top, Top, new(0f, PlateMargin), Vector2.Zero, Color.Black.WithAlpha(0.32f), HudArt.Shade);
        _name = UiKit.Text("Name", _block, TopLeft, TopLeft, Vector2.Zero, new(Grand.Width, 32f), 26, TextAlign.TopLeft, UiKit.Ink, bold: true);
        _state = UiKit.Text("State", _block, TopLeft, TopLeft, Vector2.Zero, new(260f, 32f), 21, TextAlign.TopLeft, UiKit.Danger, bold: true);
        _track = UiKit.Image("Track", _block, Top, Top, Vector2.Zero, Vector2.Zero, Track, UiKit.White);
        MenuSkin.Outline(_track.Rect, Frame, FrameWidth).Object.GetInChildren(_frame);
        // Chip and fill start at the same left edge. Follow never lets the chip be narrower, so
        // health just lost sticks out beyond the fill.
        _chip = UiKit.Image("Chip", _track.Rect, Left, Left, Vector2.Zero, Vector2.Zero, Chip, UiKit.White);
        _fill = UiKit.Image("Fill", _track.Rect, Left, Left, Vector2.Zero, Vector2.Zero, Plain, UiKit.White);
        // A child of the fill, so its position counts from the fill's left edge and not from the
        // track's.
        _sheen = UiKit.Image("Sheen", _fill.Rect, Left, Left, Vector2.Zero, Vector2.Zero, Color.White.WithAlpha(0.45f), UiKit.White);
        for (var i = 0; i < _quarters.Length; i++) _quarters[i] = Mark((i + 1) / 4f);
        for (var i = 0; i < _thirds.Length; i++) _thirds[i] = Mark((i + 1) / 3f);
        _last = Mark(0f);
        for (var i = 0; i < MostShown; i++)
        {
            var back = UiKit.Image($"Small{i}", _block, TopLeft, TopLeft, Vector2.Zero, Vector2.Zero, Track, UiKit.White);
            _small[i] = (back, UiKit.Image("Fill", back.Rect, Left, Left, Vector2.Zero, Vector2.Zero, Others, UiKit.White));
            MarkRoom.KeepOff(back.Rect, whole: true);
        }

        MarkRoom.KeepOff(_block);
        MarkRoom.KeepOff(_track.Rect, whole: true);
        _hint = UiKit.Text("Hint", _block, Top, Top, Vector2.Zero, new(Grand.Width, 24f), 17, TextAlign.Top, UiKit.Accent);

        // Anchored at a share of the track, so a mark keeps its place when the bar changes width.
        // LayOut only has to set its size.
        UiImage Mark(float at) => UiKit.Image("Mark", _track.Rect, new(at, 0.5f), Middle, Vector2.Zero, Vector2.Zero, Notch, UiKit.White);
    }

    /// <summary>
    /// Needs an enemy with an archetype, which IsBig makes sure of before anyone becomes a target.
    /// </summary>
    private void Dress(EnemyAI enemy)
    {
        var role = enemy.Archetype!.role;
        var team = IsTeam(enemy);
        _size = enemy.IsBoss ? Grand : Common;
        _colour = enemy.IsBoss ? Muted(BossFeel.Accent(role)) : Plain;
        _called = WaveTitleCard.Name(enemy).ToUpperInvariant();
        (_standing, _said) = (-1, "");
        LayOut();
        // Index 1 is the middle. A boss has only that mark, heavies and gunships have all three,
        // and a team has thirds instead.
        for (var i = 0; i < _quarters.Length; i++) _quarters[i].Enabled = !team && (i == 1 || !enemy.IsBoss);
        foreach (var third in _thirds) third.Enabled = team;
        var boss = BossDefs.For(role);
        // The mark for the last stand shows only if the boss has one above 0. A value of 0.25 puts
        // it a quarter of the way along.
        _last.Enabled = boss is { lastStandAt: > 0f };
        if (boss is not null) _last.Rect.AnchorMin = _last.Rect.AnchorMax = new Vector2(boss.lastStandAt, 0.5f);
        // An enemy without a definition gets an empty hint, and ShowHint then gives it no time.
        _hint.Text = boss?.counter ?? "";
    }

    private void LayOut()
    {
        var size = new Vector2(_size.Width, _size.Height);
        _block!.SizeDelta = _block.SizeDelta with { X = size.X };
        // Y is negative, so subtracting it adds the room above the bar. For Grand that is 10 + 38
        // + 80 = 128 high and 660 wide, a margin of 40 on every side.
        _plate.Rect.SizeDelta = new Vector2(size.X + 2f * PlateMargin, size.Y - _size.Y + 2f * PlateMargin);
        _name.FontSize = _size.Name;
        // 0.82 of the name's size, rounded: 21 beside 26, and 18 beside 22.
        _state.FontSize = MathF.Round(0.82f * _size.Name);
        (_track.Rect.Position, _track.Rect.SizeDelta) = (new Vector2(0f, _size.Y), size);
        foreach (var mark in (ReadOnlySpan<UiImage>)[.. _quarters, .. _thirds, _last]) mark.Rect.SizeDelta = new Vector2(1.5f, size.Y);
        _hint.Rect.Position = new Vector2(0f, _size.Y - size.Y - HintBelow);
    }

    /// <summary>How many of a team still stand, and what the boss does.</summary>
    private void ShowState()
    {
        if (Shown is not { } enemy) return;
        // Mercenary and medic have different roles, so counting by role would miss one of them.
        // They are looked up by their moves instead.
        var isPair = enemy.BossMove is HiredGun or FieldMedic;
        var standing = isPair ? (Stands<HiredGun>() ? 1 : 0) + (Stands<FieldMedic>() ? 1 : 0) : IsTeam(enemy) ? StandingLike(enemy) : 0;
        if (standing != _standing)
        {
            _standing = standing;
            // A pair has its joint name only while both stand. Three of a team read as the name
            // with "x3", and somebody alone has no count.
            _name.Text = isPair ? standing > 1 ? "MERCENARY & MEDIC" : _called : standing > 0 ? $"{_called}  x{standing}" : _called;
            // Forgetting the word makes the state beat once more beside the changed name.
            _said = "";
        }

        var move = enemy.BossMove;
        var (word, ink) = (move?.StateWord ?? "", move is { IsDangerous: true } ? UiKit.Danger : UiKit.Ok);
        _state.Enabled = word.Length > 0;
        _stateBeat = Maths.MoveTowards(_stateBeat, 0f, 4f * Clock.Delta);
        _state.Rect.Scale = new Vector2(1f + 0.08f * _stateBeat);
        // Follows the end of the name, so it comes after the name is written. The shift down lines
        // the smaller letters up with it.
        _state.Rect.Position = new Vector2(_name.PreferredWidth + 16f, -0.19f * _size.Name);
        // A new word or colour starts the beat at 1. It shows from the next frame and fades within
        // a quarter of a second.
        if (word != _said || ink != _state.Color) (_said, _state.Text, _state.Color, _stateBeat) = (word, word, ink, 1f);
    }

    /// <summary>Whoever can't be hurt has a bar of steel: the frame glows, and a light runs over it.</summary>
    private void ShowShield(bool shielded)
    {
        var beat = shielded ? 0.5f + 0.5f * MathF.Sin(9f * Clock.Time) : 0f;
        // Without a shield, the flash of a switch is mixed in first and the tint of a wounded or
        // healed mercenary is laid over it.
        _fill.Color = shielded ? Color.Lerp(Shielded, Color.White, 0.25f * beat) : Tinted(Shown, Color.Lerp(_colour, Color.White, 0.8f * _switchFlash));
        foreach (var line in _frame) line.Color = shielded ? Color.Lerp(ShieldFrame, Color.White, 0.2f * beat) : Frame;
        _name.Color = shielded ? ShieldName : UiKit.Ink;
        // The light is up to 26 wide but never wider than the fill. It runs to the far end and
        // back in 1.25 seconds: on a fill of 580 its position goes from 0 to 554 and returns.
        var (room, width) = (_fill.Rect.SizeDelta.X, Math.Min(_fill.Rect.SizeDelta.X, 26f));
        _sheen.Enabled = shielded && width > 1f;
        if (!_sheen.Enabled) return;
        (_sheen.Rect.Position, _sheen.Rect.SizeDelta) = (new Vector2((room - width) * (1f - Math.Abs(Maths.Repeat(1.6f * Clock.Time, 2f) - 1f)), 0f), new Vector2(width, _size.Height));
    }

    /// <summary>The mercenary's health beats red while he is down, and green while his medic is at work on him.</summary>
    private static Color Tinted(EnemyAI? enemy, Color colour) => enemy?.BossMove is not HiredGun hired ? colour
        : enemy.IsWounded ? Color.Lerp(colour, Down, Maths.Clamp01(0.6f + 0.3f * MathF.Sin(7f * Clock.Time)))
        : hired.IsHealed ? Color.Lerp(colour, Healed, Maths.Clamp01(0.55f + 0.35f * MathF.Sin(MathF.Tau * Clock.Time)))
        : colour;

    /// <summary>
    /// Looks through all boss moves, not only the shown enemy's, so it finds the partner too.
    /// </summary>
    private static bool Stands<T>() where T : BossMove => BossMove.All.Exists(static boss => boss is T && !boss.Enemy.IsDead);

    /// <summary>
    /// Counts the given enemy as well. Others without an archetype simply don't match.
    /// </summary>
    private static int StandingLike(EnemyAI enemy)
    {
        var count = 0;
        foreach (var one in EnemyAI.Alive)
            if (!one.IsDead && one.Archetype?.role == enemy.Archetype!.role) count++;
        return count;
    }

    private void ShowRoster()
    {
        // A single target already has the main bar, so small ones appear from two on, up to six.
        var count = _targets.Count < 2 ? 0 : Math.Min(_targets.Count, MostShown);
        // Three targets on the wide bar give (580 - 16) / 3 = 188 each. The least divisor of 1
        // avoids dividing by zero when none are shown.
        var width = (_size.Width - SmallGap * (count - 1)) / Math.Max(count, 1);
        for (var i = 0; i < MostShown; i++)
        {
            var (back, fill) = _small[i];
            back.Object.SetActive(i < count);
            if (i >= count) continue;
            (back.Rect.Position, back.Rect.SizeDelta) = (new Vector2((width + SmallGap) * i, _size.Y - _size.Height - SmallBelow), new Vector2(width, SmallHeight));
            // The list is renewed only every tenth of a second or so, and an enemy may vanish in
            // between. His bar is then empty.
            fill.Rect.SizeDelta = new Vector2(width * (_targets[i].Live()?.Health.Live()?.Fraction ?? 0f), SmallHeight);
            // The enemy on the main bar has its colour here too, which tells which small bar is
            // his.
            fill.Color = Tinted(_targets[i].Live(), _targets[i] == Shown ? _colour : Others);
        }
    }
}
