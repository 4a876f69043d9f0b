namespace Quellor;

/// <summary>
/// The name of the game while it starts. Over an empty first scene it stands from the first picture on, loads the menu behind itself, and
/// goes as soon as that is there and everybody could read it.
/// </summary>
public sealed class BootSplash : Component
{
    /// <summary>An empty scene to begin with, so that nobody waits for the first picture.</summary>
    public const string FirstScene = "Start";

    private const int CanvasOrder = 32_760;
    private const float In = 0.15f, Hold = 1.2f, Out = 0.35f, SkipAfter = 0.35f;

    /// <summary>Pictures of the menu that are drawn unseen: they prepare the later ones.</summary>
    private const int Rehearsals = 3;

    private static BootSplash? _inst;
    private static bool _played;

    private CanvasGroup _all = null!;
    private CanvasGroup _mark = null!;
    private UiRect _rule = null!;
    private UiText _name = null!;
    private UiImage _glow = null!;
    private Camera? _behind;
    private double _began = -1;
    private float _time;
    private double _leftAt = -1;
    private int _frames;
    private int _rehearsed;

    public static bool Showing => _inst.Exists();

    /// <summary>Once a program run, and only on the way to the menu.</summary>
    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (_played || (Scenes.Active.Name != FirstScene && Scenes.FindFirst<MainMenu>() is null)) return;
        _played = true;
        TutorialState.Greet();
        FirstRunPanel.PassOver();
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
        _glow = UiKit.Image("Glow", mark, middle, middle, new Vector2(0f, 60f), new Vector2(1500f, 900f), Color.Clear, UiKit.SoftDot);
        UiTheme.EmblemImage(mark, "Emblem", middle, middle, new Vector2(0f, 120f), 240f);
        _name = UiKit.Text("Name", mark, middle, middle, new Vector2(0f, -90f), new Vector2(1400f, 170f), 150, TextAlign.Center, UiKit.Ink, bold: true);
        ((LocText)_name).Raw = true;
        _name.Text = "QUELLOR";
        _rule = MenuKit.Rule_(mark, "Rule", middle, middle, new Vector2(0f, -190f), new Vector2(0f, 3f), UiTheme.Accent).Rect;
        Pose();
    }

    protected override void OnUpdate()
    {
        if (_began < 0) _began = Clock.RealTime;
        var stood = Clock.RealTime - _began;
        // The first frames of a program are long; none of them may eat the movement.
        _time += Math.Min(Clock.UnscaledDelta, 0.05f);
        // The name has to be on the screen before work begins that stops everything for a while.
        if (++_frames == 3 && Scenes.Active.Name == FirstScene) Scenes.Load("MainMenu");
        var ready = Rehearse();
        if (ready && _leftAt < 0 && (stood > Hold || (stood > SkipAfter && InputDevices.AnyPressedThisFrame))) _leftAt = Clock.RealTime;
        if (_behind.Exists()) _behind.Enabled = !ready || _leftAt >= 0;
        Pose();
        if (_leftAt >= 0 && Clock.RealTime - _leftAt >= Out) Object.Destroy();
    }

    /// <summary>Whether the menu is there and has been drawn.</summary>
    private bool Rehearse()
    {
        if (!_behind.Exists() && Scenes.FindFirst<MainMenu>() is not null) _behind = Camera.Main;
        if (!_behind.Exists()) return false;
        if (++_rehearsed == 1) HubPopups.Prepare();
        return _rehearsed > Rehearsals;
    }

    private void Pose()
    {
        _mark.Alpha = Maths.Rise(0f, In, _time);
        _all.Alpha = _leftAt < 0 ? 1f : 1f - Maths.Rise(0f, Out, (float)(Clock.RealTime - _leftAt));
        var spread = Maths.Rise(0f, Hold, _time);
        _name.Tracking = 0.04f + 0.05f * spread;
        _rule.SizeDelta = new Vector2(620f * Maths.Rise(0f, Hold * 0.7f, _time), 3f);
        _glow.Color = UiTheme.AccentA(0.05f + 0.06f * spread);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _played) = (null, false);
}
