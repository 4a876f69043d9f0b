/*
 * Animate drives the whole roll from one capped delta. _age fades the screen in and chooses the
 * picture, _progress goes from 0 to 1 and is turned into a position by Move, and _held then counts
 * down the stay at the end. Back, SKIP and the end of that stay call FadeAway, which only sets
 * _leaving; Animate then fades everything out and calls End, which closes the screen and runs the
 * callbacks. Build makes the lines from CreditsText.Lines and keeps the last "# " line, at which
 * the roll stops.
 */
namespace Quellor;

/// <summary>
/// The credits rise over pictures of the maps, end with the last words in the middle of the screen, and fade. Whoever holds a key, a button
/// or the screen sees them five times as fast; SKIP ends them.
/// </summary>
public sealed class CreditsRoll : MenuScreen
{
    /// <summary>Seconds from the first line to the last, and for which that stands.</summary>
    private const float ScrollSeconds = 66f, HoldEnd = 4f;

    private const float FastMult = 5f, FadeIn = 0.8f, FadeOut = 0.9f;

    /// <summary>Seconds for which a picture of a map is seen, and in which it comes and goes.</summary>
    private const float PictureTime = 6.6f, PictureFade = 1.6f;

    private const float Width = 1400f;

    private readonly List<Action> _done = [];
    private UiRect _lines = null!;
    /// <summary>
    /// Stays null when no line begins with "# "; Move then takes the full height of the lines as
    /// the end.
    /// </summary>
    private UiRect? _last;
    private UiRawImage _picture = null!;
    private CanvasGroup _all = null!;
    private float _age, _progress, _fade, _held = HoldEnd, _speed = 1f;
    /// <summary>
    /// No map has the number -1, so the first Paint always loads a picture.
    /// </summary>
    private int _map = -1;
    private bool _leaving;

    protected override int Layer => 30_000;

    protected override bool ActsLate => true;

    protected override UiSelectable? First => null;

    /// <param name="done">Called when they have ended. They never run twice at a time.</param>
    public static void Play(Action? done = null)
    {
        var roll = Find<CreditsRoll>();
        if (roll is null)
        {
            Log.Info("[Credits] roll started");
            MenuMusic.Play();
            roll = Open<CreditsRoll>();
        }

        // A call during a running roll only adds its callback. Even one added during the fade is
        // still run by End.
        if (done is not null) roll._done.Add(done);
    }

    protected override void BuildBackdrop()
    {
        MenuKit.FillImage("Ground", Root, new Color(0.03f, 0.035f, 0.04f)).IsTarget = true;
        _picture = MenuArt.Cover("Picture", Root);
        _picture.Color = Color.Clear;
        UiTheme.MenuShade(Root, 0.6f);
    }

    protected override void CoverBelow() { }

    protected override void Build()
    {
        _all = Root.Object.Get<CanvasGroup>()!;
        _all.Alpha = 0f;
        var top = new Vector2(0.5f, 1f);
        var view = UiKit.Stretch("View", Safe);
        view.Object.Add<UiMask>();
        _lines = UiKit.Rect("Lines", view, top, top, Vector2.Zero, new Vector2(Width, 0f));
        // The lines are made with no height of their own. FitSelf lets the stack grow to its
        // content, which Move needs to find the end.
        _lines.Object.Add<UiStack>(static stack => (stack.Spacing, stack.FitSelf) = (6f, true));
        foreach (var line in CreditsText.Lines) Add(line);
        Shade("FadeTop", 0.8f, 1f, MenuSkin.FadeDown);
        Shade("FadeFloor", 0f, 0.2f, MenuKit.GradientUp);
        Hints.Set(new KeyHintBar.Hint("FASTER", "SPACE", "A"), new KeyHintBar.Hint("SKIP", "ESC", "B", FadeAway));
        Move();
    }

    protected override void Back() => FadeAway();

    protected override void Animate()
    {
        // A long frame eats no lines.
        var delta = Math.Min(Clock.UnscaledDelta, 0.1f);
        _age += delta;
        Paint();
        // Returns before Move, so the words stand still while they fade, though Paint goes on with
        // the pictures.
        if (_leaving)
        {
            _fade += delta / FadeOut;
            _all.Alpha = Maths.Clamp01(1f - _fade);
            if (_fade >= 1f) End();
            return;
        }

        _all.Alpha = Maths.Clamp01(_age / FadeIn);
        var wanted = IsHeld() ? FastMult : 1f;
        // The speed changes by 14 a second, so going from 1 to 5 takes about 0.29 seconds instead
        // of a jump.
        _speed = Maths.MoveTowards(_speed, wanted, delta * 14f);
        // At speed 1 this takes 66 seconds, at 5 about 13.2. The stay afterwards counts with
        // wanted, not the eased speed: 4 seconds, or 0.8 while something is held.
        if (_progress < 1f) _progress = Math.Min(1f, _progress + delta * _speed / ScrollSeconds);
        else if ((_held -= delta * wanted) <= 0f) FadeAway();
        Move();
    }

    /// <summary>
    /// The last two conditions belong together: fingers count only if touch was the input last
    /// used.
    /// </summary>
    private static bool IsHeld() => Mouse.Held("leftButton") || Keyboard.Held("space") || Keyboard.Held("enter") || Gamepad.Held("south") || InputDevices.LastUsed == InputKind.Touch && TouchScreen.Fingers.Count > 0;

    private void FadeAway() => _leaving = true;

    private void End()
    {
        Log.Info("[Credits] roll ended");
        // Copied before anything runs, so a callback that calls Play can't change what is being
        // walked through.
        Action[] done = [.. _done];
        Close();
        foreach (var action in done) action();
    }

    /// <summary>From below the screen until the last words stand in its middle.</summary>
    private void Move()
    {
        // Until the layout has given a real height, 1080 stands in for it.
        var height = Safe.Height > 1f ? Safe.Height : 1080f;
        var end = _last.Live() is { } last && _lines.Height > 1f ? _lines.Height - _lines.From(last, last.Size * 0.5f).Y : _lines.Height;
        _lines.Position = new Vector2(0f, _progress * (end + height * 0.5f) - height);
    }

    /// <summary>One map after the other, dim behind the words.</summary>
    private void Paint()
    {
        // At an age of 14 seconds this is map 2, with 0.8 seconds of its time gone. After the last
        // map the first comes again.
        var map = (int)(_age / PictureTime) % MapCatalog.All.Length;
        if (map != _map) MenuArt.Show(_picture, MenuArt.Graded(MapCatalog.All[_map = map].id), Color.Clear);
        var time = _age % PictureTime;
        // Nothing is seen at 0 and at 6.6 seconds, and all of it from 1.6 to 5. The factor 0.42
        // below keeps even that dim.
        var seen = Maths.Rise(0f, PictureFade, time) * (1f - Maths.Rise(PictureTime - PictureFade, PictureTime, time));
        _picture.Color = !_picture.Texture.Exists() ? Color.Clear : Color.White.WithAlpha(0.42f * seen);
    }

    private void Add(string line)
    {
        switch (line)
        {
            case "": _lines.Gap(30f); return;
            case "@logo": Text("QUELLOR", 110f, UiTheme.Ink, spaced: true).Raw = true; return;
            case "@studio":
                var mark = _lines.Line(150f);
                UiTheme.EmblemImage(mark, "Studio", new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, 150f)!.Rect.Grow = 1f;
                Text("VESSANDRE", 34f, UiTheme.Ink, spaced: true).Raw = true;
                return;
        }

        // The mark is cut off together with its space. If there were several "# " lines, the last
        // one would be where the roll stops.
        if (line.StartsWith("## ", StringComparison.Ordinal)) Text(line[3..], 26f, UiTheme.Accent, spaced: true);
        else if (line.StartsWith("# ", StringComparison.Ordinal)) _last = Text(line[2..], 60f, UiTheme.Ink, spaced: true).Rect;
        else if (line.StartsWith("- ", StringComparison.Ordinal))
        {
            var about = Text(line[2..], 24f, UiTheme.InkDim);
            // Names, and what their licences are called.
            (about.Bold, about.Raw) = (false, line.Contains("License", StringComparison.Ordinal));
        }
        else Text(line, 38f, UiTheme.Ink).Raw = true;
    }

    private LocText Text(string text, float size, Color ink, bool spaced = false)
    {
        var line = _lines.Text(UiTheme.TypeRole.Label, text, ink, TextAlign.Center);
        UiTheme.Style(line, (int)size, bold: true);
        line.Tracking = spaced ? 0.16f : 0f;
        return line;
    }

    /// <summary>
    /// The range is a share of the screen's height from the floor up, so 0.8 to 1 is the top fifth.
    /// With a SizeDelta of zero the anchors alone give the size.
    /// </summary>
    private void Shade(string name, float from, float to, Sprite sprite)
    {
        var shade = UiKit.Image(name, Root, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.03f, 0.035f, 0.04f), sprite);
        (shade.Rect.AnchorMin, shade.Rect.AnchorMax, shade.Rect.SizeDelta) = (new Vector2(0f, from), new Vector2(1f, to), Vector2.Zero);
        shade.Object.Transform.SiblingIndex = 3;
    }
}
