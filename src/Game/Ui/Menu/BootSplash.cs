namespace Quellor;

/// <summary>The name of the game over the first scene, for a moment; any press ends it.</summary>
public sealed class BootSplash : Component
{
    private const int CanvasOrder = 32_760;
    private const float In = 0.45f, Hold = 1.7f, Out = 0.45f, SkipAfter = 0.35f;

    private static BootSplash? _inst;
    private static bool _played;

    private CanvasGroup _all = null!;
    private CanvasGroup _mark = null!;
    private UiRect _rule = null!;
    private UiText _name = null!;
    private Camera? _behind;
    private float _time;
    private int _frames;

    public static bool Showing => _inst.Exists();

    /// <summary>Once a program run, and only over the menu.</summary>
    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (_played || Scenes.FindFirst<MainMenu>() is null) return;
        _played = true;
        _inst = Services.Create<BootSplash>();
    }

    protected override void OnCreated()
    {
        var root = MenuKit.Canvas("Canvas", CanvasOrder, Object.Transform).Rect;
        _all = root.Object.Add<CanvasGroup>();
        MenuKit.FillImage("Black", root, new Color(0.012f, 0.013f, 0.015f)).IsTarget = true;
        var mark = UiKit.Stretch("Game", root);
        _mark = mark.Object.Add<CanvasGroup>();
        var middle = new Vector2(0.5f);
        UiTheme.EmblemImage(mark, "Emblem", middle, middle, new Vector2(0f, 120f), 240f);
        _name = UiKit.Text("Name", mark, middle, middle, new Vector2(0f, -90f), new Vector2(1400f, 170f), 150, TextAlign.Center, UiKit.Ink, bold: true);
        ((LocText)_name).Raw = true;
        _name.Text = "QUELLOR";
        _rule = MenuKit.Rule_(mark, "Rule", middle, middle, new Vector2(0f, -190f), new Vector2(0f, 3f), UiTheme.Accent).Rect;
        Pose();
        _behind = Scenes.FindFirst<Camera>();
    }

    protected override void OnUpdate()
    {
        // The first frames of a program are long; none of them may eat the picture.
        _time += Math.Min(Clock.UnscaledDelta, 0.05f);
        if (_time is > SkipAfter and < Hold && InputDevices.AnyPressedThisFrame) _time = Hold;
        // Nobody sees the scene behind the black, but its first pictures prepare the later ones.
        if (_behind.Exists()) _behind.Enabled = ++_frames < 3 || _time > Hold - 0.1f;
        Pose();
        if (_time >= Hold + Out) Object.Destroy();
    }

    private void Pose()
    {
        _mark.Alpha = UiKit.Edge(0f, In, _time);
        _all.Alpha = 1f - UiKit.Edge(Hold, Hold + Out, _time);
        var spread = UiKit.Edge(0f, Hold, _time);
        _name.Tracking = 0.04f + 0.05f * spread;
        _rule.SizeDelta = new Vector2(620f * UiKit.Edge(0.15f, 1.1f, _time), 3f);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _played) = (null, false);
}
