/*
 * Draws the overlay for a missile's camera picture on a canvas of its own. The constructor builds
 * all fixed parts, and Show then refreshes numbers, hint, fuel, warning, brackets and the body's
 * mark from the flight it is given. BodyHurt and Struck only leave a state or text that later
 * calls of Show respect. Fade covers the picture with noise when the signal goes, and Destroy
 * removes the canvas.
 */
using System.Globalization;

namespace Quellor;

/// <summary>What is written over the picture from a missile: where it is, how long it flies yet, brackets around enemies, and the pilot's own body.</summary>
internal sealed class MissileFeed
{
    private const string Callsign = "KESTREL-EYE  //  UPLINK 07";
    private const float FuelLength = 520f, FuelLow = 0.25f, GroundReach = 400f, HighAbove = 80f;

    /// <summary>Metres: how large a body's bracket is one metre away, and where the mark over the pilot's body is.</summary>
    private const float BracketNear = 1400f, BodyMark = 1.9f;

    /// <summary>A bracket smaller than this isn't seen.</summary>
    private const float LeastBracket = 26f;

    private static readonly Vector2 Middle = new(0.5f), Top = new(0.5f, 1f), Bottom = new(0.5f, 0f), TopLeft = Vector2.UnitY, TopRight = Vector2.One;
    private static readonly Color Ink = new(0.9f, 0.95f, 0.92f, 0.9f), Faint = Ink.WithAlpha(0.8f), Red = new(1f, 0.3f, 0.25f, 0.95f), Own = new(0.5f, 0.8f, 1f);

    private readonly Canvas _canvas = Canvas.Create("MissileFeed", 75);
    private readonly UiRawImage _scan, _static;
    private readonly UiRect _targets, _frame;
    private readonly LocText _grid, _height, _speed, _status, _hint, _warning;
    private readonly UiImage _fuel, _hurt;
    private readonly UiRect _body;
    private readonly List<UiImage> _brackets = new(16);
    /// <summary>
    /// What the texts say now, so that they are written again only when a value changes. The
    /// starting values can't occur in flight, so the first call of Show fills them in.
    /// </summary>
    private (int X, int Z, int Heading) _gridShown = (int.MinValue, 0, 0);
    private (int Height, int Speed) _flightShown = (-1, 0);
    private (GameSettings.PromptScheme? Scheme, string Fire) _hintShown = (null, "");
    private float _hurts;
    private bool _struck;

    public MissileFeed()
    {
        _canvas.LeastWidth = CinematicOverlay.WordsWidth;
        var root = _canvas.Rect;
        _scan = Raw("Scan", root, RadarBaker.Scanlines, Color.Black.WithAlpha(0.28f));
        _static = Raw("Static", root, RadarHud.Noise, Color.Clear);
        // This covers the whole canvas, outside the safe area, because its children are placed by
        // screen position.
        _targets = UiKit.Stretch("Targets", root);
        var reticle = UiKit.Rect("Reticle", root, Middle, Middle, Vector2.Zero, new(260f, 180f));
        Corners(reticle, 42f, 3f, Ink);
        UiKit.Image("CH", reticle, Middle, Middle, Vector2.Zero, new(34f, 2f), Ink, UiKit.White);
        UiKit.Image("CV", reticle, Middle, Middle, Vector2.Zero, new(2f, 34f), Ink, UiKit.White);
        // Words puts its texts under this frame, so it must exist before the first of them is
        // made.
        _frame = UiKit.Stretch("Safe", root);
        _frame.Object.Add<UiSafeArea>();
        Corners(_frame.AddChild("Frame").Stretch(60f, 60f, 60f, 60f), 80f, 3f, Faint);

        Words("Header", TopLeft, new(90f, -84f), 26, TextAlign.TopLeft, Ink).Text = Callsign;
        _grid = Words("Grid", TopLeft, new(90f, -118f), 20, TextAlign.TopLeft, Faint);
        _height = Words("Alt", TopRight, new(-90f, -84f), 30, TextAlign.TopRight, Ink);
        _speed = Words("Spd", TopRight, new(-90f, -122f), 20, TextAlign.TopRight, Faint);
        _status = Words("Status", Middle, new(0f, -150f), 28, TextAlign.Center, Ink);
        _warning = Words("Warn", Top, new(0f, -84f), 22, TextAlign.Top, Red);
        _hint = Words("Hint", Bottom, new(0f, 112f), MenuKit.ForFingers ? 28 : 22, TextAlign.Bottom, Ink);
        foreach (var text in (ReadOnlySpan<LocText>)[_grid, _height, _speed]) text.Raw = true;
        var fuel = UiKit.Image("FuelBack", _frame, Bottom, Bottom, new(0f, 84f), new(FuelLength, 8f), Color.White.WithAlpha(0.15f), UiKit.White).Rect;
        // Held at its left edge, so it shortens from the right as Show lowers its width.
        _fuel = UiKit.Image("Fuel", fuel, new(0f, 0.5f), new(0f, 0.5f), Vector2.Zero, new(FuelLength, 8f), Ink, UiKit.White);

        _body = UiKit.Rect("You", _targets, Middle, Middle, Vector2.Zero, new(60f));
        UiKit.Image("Arrow", _body, Middle, Middle, new(0f, -6f), new(26f, 16f), Own, UiKit.Arc).Rect.Rotation = 180f;
        UiKit.Text("Label", _body, Middle, Bottom, new(0f, 6f), new(120f, 28f), 22, TextAlign.Bottom, Own, bold: true).Text = "YOU";
        _hurt = UiKit.Image("Hit", root, Middle, Middle, Vector2.Zero, Vector2.Zero, Color.Clear, UiKit.Vignette);
        _hurt.Rect.Stretch();
    }

    /// <summary>Four corners of a frame.</summary>
    private static Sprite Bracket => UiKit.Paint("TargetBracket", 64, 64, static (x, y) =>
    {
        const float line = 0.09f, arm = 0.32f;
        // Folding both axes about the middle lets one corner's test draw all four: (0.95, 0.2)
        // becomes (0.05, 0.2) and is painted, while (0.05, 0.5) lies beyond the arm and stays
        // empty.
        var (u, v) = (Math.Min(x, 1f - x), Math.Min(y, 1f - y));
        return (u < line && v < arm) || (v < line && u < arm) ? 1f : 0f;
    });

    public void Destroy()
    {
        if (_canvas.Exists()) _canvas.Object.DestroyNow();
    }

    /// <summary>His own body has been hit.</summary>
    public void BodyHurt() => _hurts = 1f;

    public void Struck(int kills)
    {
        // From here on Show leaves the status alone; otherwise its next call would wipe this text.
        _struck = true;
        _status.Text = kills < 1 ? "IMPACT" : $"IMPACT  -  {kills} KIA";
    }

    /// <summary>The picture goes under in noise.</summary>
    /// <param name="part">0 to 1.</param>
    public void Fade(float part)
    {
        // The noise is at its thickest by half of the way: a part of 0.25 gives an opacity of
        // 0.425, and 0.5 or more gives 0.85.
        _static.Color = Color.White.WithAlpha(0.85f * Maths.Clamp01(2f * part));
        // Who wants no flashes gets a picture that stands still.
        var jump = FxQuality.BlastScreenFx ? new Vector2(Dice.Effects.Value, Dice.Effects.Value) : Vector2.Zero;
        // More repeats across than down, by the screen's aspect, keep the grain from being
        // stretched on a wide screen.
        _static.Window = new Rect(jump.X, jump.Y, 8f * Screen.Aspect, 8f);
        // Brackets and the body's mark are children of this, so one switch hides them all.
        _targets.Object.SetActive(false);
        _hint.Text = "SIGNAL LOST";
    }

    /// <param name="body">Where the pilot stands.</param>
    public void Show(Camera eye, in MissileFlight flight, Vector3 body, float delta)
    {
        ShowNumbers(flight);
        ShowHint();
        // The share of its flying time that is left, never below 0. At half its life the bar is
        // 260 wide; it turns red once less than a quarter remains.
        var left = Maths.Clamp01(1f - flight.Age / MissileFlight.Life);
        (_fuel.Rect.SizeDelta, _fuel.Color) = (new Vector2(FuelLength * left, 8f), left < FuelLow ? Red : Ink);
        // While boosting, the word shows for 0.3 s of each half second.
        if (!_struck) _status.Text = flight.Boosts && Maths.Repeat(Clock.UnscaledTime, 0.5f) < 0.3f ? "BOOST" : "";
        // A hit fades out in about two thirds of a second, and a new one starts it again from 1.
        // Who avoids flashes gets no red edge, but still the warning in words.
        _hurts = Maths.MoveTowards(_hurts, 0f, 1.5f * delta);
        _hurt.Color = new Color(0.9f, 0.1f, 0.05f, GameSettings.AvoidsFlashes ? 0f : 0.5f * _hurts);
        _warning.Text = _hurts > 0.01f ? "YOUR POSITION IS TAKING FIRE" : "";
        _scan.Window = new Rect(0f, Maths.Repeat(0.6f * Clock.UnscaledTime, 1f), 1f, RadarBaker.ScreenRepeats);
        ShowTargets(eye);
        var place = eye.WorldToScreen(body + Vector3.UnitY * BodyMark);
        _body.Object.SetActive(IsSeen(place));
        _body.Position = OverHint(OnCanvas(place) + new Vector2(0f, 22f));
    }

    /// <summary>
    /// Z is the depth before the camera. More than 1 is asked for because points behind it can also
    /// land within the screen's bounds; it also keeps the division by Z in ShowTargets from blowing
    /// up.
    /// </summary>
    private static bool IsSeen(Vector3 place) => place.Z > 1f && place.X > 0f && place.Y > 0f && place.X < Screen.Width && place.Y < Screen.Height;

    /// <summary>
    /// Counted from the middle, since the marks are anchored there.
    /// </summary>
    private Vector2 OnCanvas(Vector3 place) => _targets.FromScreen(new Vector2(place.X, place.Y)) - _targets.Size * 0.5f;

    /// <summary>The mark of the pilot's body is read above the hint at the lower edge, never on it.</summary>
    private Vector2 OverHint(Vector2 mark)
    {
        var top = _targets.From(_hint.Rect, new Vector2(0.5f * _hint.Rect.Width, _hint.Rect.Height)) - _targets.Size * 0.5f;
        // They are side by side when their middles are further apart than half of both widths: a
        // hint of 400 and a mark of 60 need more than 230. The text's preferred width counts,
        // because its box is 700 wide whatever it says.
        var isBeside = MathF.Abs(mark.X - top.X) > 0.5f * (_hint.PreferredWidth + _body.Width);
        return isBeside ? mark : mark with { Y = Math.Max(mark.Y, top.Y + 0.5f * _body.Height) };
    }

    private void ShowTargets(Camera eye)
    {
        // Brackets are reused from frame to frame: the first ones go to the enemies in view, the
        // list grows only when it runs out, and those left over are switched off at the end.
        var used = 0;
        foreach (var enemy in Combatant.EnemySide)
        {
            if (!enemy.IsActive || enemy.Hidden) continue;
            var place = eye.WorldToScreen(enemy.ChestPoint);
            if (!IsSeen(place)) continue;
            if (used == _brackets.Count) _brackets.Add(UiKit.Image("Target", _targets, Middle, Middle, Vector2.Zero, new(40f), Red, Bracket));
            // Its size falls with distance within fixed limits: 64 up to about 22 m, 28 at 50 m,
            // and 26 from about 54 m on.
            var bracket = _brackets[used++];
            bracket.Object.SetActive(true);
            (bracket.Rect.Position, bracket.Rect.SizeDelta, bracket.Color) = (OnCanvas(place), new Vector2(Math.Clamp(BracketNear / place.Z, LeastBracket, 64f)), GameSettings.EnemySign(Red));
        }

        for (; used < _brackets.Count; used++) _brackets[used].Object.SetActive(false);
    }

    private void ShowNumbers(in MissileFlight flight)
    {
        var at = flight.Position;
        // Ground is looked for 400 m straight down; where none is found, the reading is 80.
        var height = Maths.RoundToInt(Combatant.SightBlocked(at, at - Vector3.UnitY * GroundReach, out var ground) ? ground.Distance : HighAbove);
        var now = (height, (int)flight.Speed);
        if (now != _flightShown)
        {
            _flightShown = now;
            _height.Text = string.Create(CultureInfo.InvariantCulture, $"ALT  {height:000} m");
            _speed.Text = $"{(flight.Boosts ? "BOOST" : "SPD")}  {(int)flight.Speed} m/s";
        }

        // Moves the map's origin so that places on its negative side still read as positive
        // numbers: X of -12 shows as 4988. The heading is wrapped too, so -90 degrees reads 270.
        const int origin = 5000;
        var grid = (Maths.RoundToInt(at.X) + origin, Maths.RoundToInt(at.Z) + origin, Maths.RoundToInt(Maths.Repeat(Look.YawOf(flight.Direction), 360f)));
        if (grid == _gridShown) return;
        _gridShown = grid;
        _grid.Text = string.Create(CultureInfo.InvariantCulture, $"GRID  {grid.Item1:0000} {grid.Item2:0000}   HDG {grid.Item3:000}");
    }

    private void ShowHint()
    {
        var scheme = GameSettings.Prompts;
        var fire = scheme == GameSettings.PromptScheme.Touch ? "[BOOST]" : GameSettings.KeyText("Fire", "mouse/leftButton");
        // Nothing is written while scheme and key stay the same, so the text set by Fade also
        // stays until one of them changes.
        if (_hintShown == (scheme, fire)) return;
        _hintShown = (scheme, fire);
        var drag = MotionSensor.Gravity.Present ? "[DRAG / TILT]" : "[DRAG]";
        _hint.Text = $"STEER  {scheme switch { GameSettings.PromptScheme.Gamepad => "[STICK]", GameSettings.PromptScheme.Touch => drag, _ => "[MOUSE]" }}      BOOST  {fire}";
    }

    private LocText Words(string name, Vector2 anchor, Vector2 at, int size, TextAlign align, Color colour)
    {
        var text = UiKit.Text(name, _frame, anchor, anchor, at, new(700f, size + 12f), size, align, colour, bold: true);
        text.Object.Add<UiOutline>().Color = Color.Black.WithAlpha(0.6f);
        return text;
    }

    private static UiRawImage Raw(string name, UiRect parent, Texture texture, Color colour)
    {
        var made = parent.AddChild<UiRawImage>(name);
        (made.Texture, made.Color, made.IsTarget) = (texture, colour, false);
        made.Rect.Stretch();
        return made;
    }

    /// <summary>
    /// Each corner gets a flat and an upright bar. Anchor and pivot are that same corner, so the
    /// bars reach inward and never stick out of the frame.
    /// </summary>
    private static void Corners(UiRect frame, float length, float width, Color colour)
    {
        foreach (var x in (ReadOnlySpan<float>)[0f, 1f])
            foreach (var y in (ReadOnlySpan<float>)[0f, 1f])
            {
                UiKit.Image("BH", frame, new(x, y), new(x, y), Vector2.Zero, new(length, width), colour, UiKit.White);
                UiKit.Image("BV", frame, new(x, y), new(x, y), Vector2.Zero, new(width, length), colour, UiKit.White);
            }
    }
}
