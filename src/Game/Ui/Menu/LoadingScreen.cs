namespace Quellor;

/// <summary>
/// Covers the change from one scene to a map: its picture, what waits there, a tip, and how far the work is. It lives as long as the
/// program, holds the old scene until it covers everything, and says so when a load fails.
/// </summary>
[Order(late: 9500)]
public sealed class LoadingScreen : Component
{
    private const int CanvasOrder = 500;
    private const float FadeIn = 0.25f, FadeOut = 0.45f, MinShow = 1.1f, Timeout = 10f;
    private const float LineWidth = 560f;
    private const float WarmUpMilliseconds = 20f;

    /// <summary>Pictures of the new world that are drawn unseen: the first ones take long.</summary>
    private const int Rehearsals = 2;

    /// <summary>Of the tip that comes next.</summary>
    private const string TipKey = "quellor.tip";

    private const string ReviveTip = "Hold USE on a downed partner to revive";

    private const string GearTip = "Rank up to unlock new gear";

    public static readonly string[] Tips =
    [
        "Visit the armories after waves 1, 2 and 3",
        "Flank shield troops from the side",
        "Sidestep Hornet drones when they dip",
        "Get out of the gas, then fire",
        ReviveTip,
        "Aim high, every headshot pays a bonus",
        GearTip,
        "Hunt the last enemies marked on radar",
        "Crouch to steady your aim",
        "Guard doorways you can't watch with claymores",
    ];

    private static LoadingScreen? _inst;

    private Canvas _canvas = null!;
    private CanvasGroup _group = null!;
    private UiRawImage _shot = null!;
    private LocText _title = null!;
    private LocText _mix = null!;
    private LocText _squad = null!;
    private LocText _tip = null!;
    private UiRect _line = null!;

    private MapInfo? _map;
    private SceneLoad? _load;
    private double _shownAt;
    private double _hideAt = -1;
    private bool _loaded;
    private int _rehearsed;
    private float _progress;

    public static bool Visible => _inst.Live() is { _map: not null };

    /// <summary>It hides this canvas, so that nobody can use it.</summary>
    public static bool Covers(Canvas other) => Visible && other.Order < CanvasOrder;

    /// <summary>Call it together with the load of the map's scene.</summary>
    public static void Begin(MapInfo? map)
    {
        if (map is not null) Ensure().Open(map);
    }

    /// <summary>Back to the menu.</summary>
    public static void Cancel() => _inst.Live()?.Close();

    /// <summary>The match can't begin: back to the menu, with a word about it.</summary>
    public static void Fail()
    {
        Cancel();
        ConfirmDialog.Notice("COULDN'T START THE MATCH", "TRY AGAIN OR RESTART THE GAME", "OK", static () =>
        {
            // Half a map may lie there by now, and the session still waits for it.
            if (NetSession.I.Live() is { Kind: not SessionKind.None } session) session.LeaveToMenu("MainMenu");
        });
    }

    /// <summary>The menu calls it early: a partner's host may load a map at any time.</summary>
    internal static LoadingScreen Ensure() => _inst.Live() ?? (_inst = Services.Create<LoadingScreen>());

    protected override void OnCreated()
    {
        Build();
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDestroyed() => Scenes.Loaded -= OnSceneLoaded;

    protected override void OnLateUpdate()
    {
        if (Scenes.Pending is { } pending && !ReferenceEquals(pending, _load) && MapCatalog.ForScene(pending.Name) is { } next)
        {
            if (_map != next || _loaded) Open(next);
            _load = pending;
        }

        if (_map is null) return;
        var up = Clock.RealTime - _shownAt;
        if (_load is { } load && !_loaded)
        {
            if (load.Abandoned)
            {
                Close();
                return;
            }

            // The old scene stays until nobody sees it go.
            load.MayActivate = up > FadeIn + 0.05;
            if (load.Error is not null)
            {
                Fail();
                return;
            }
        }
        else if (!_loaded && up > Timeout)
        {
            Fail();
            return;
        }

        // The first explosion must not be the one that makes its shaders.
        var isWarm = !_loaded || WarmUp.Step(WarmUpMilliseconds) >= 1f;
        var goal = _loaded ? isWarm ? 1f : 0.97f : _load is { } going ? going.Progress * 0.92f : Math.Min((float)up * 0.1f, 0.12f);
        var step = Math.Min(Clock.UnscaledDelta, 0.1f) * (_loaded ? 2.6f : 1.4f);
        _progress = Math.Max(_progress, Math.Min(goal, _progress + step));
        _line.AnchorMax = new Vector2(_progress, 1f);
        if (_loaded && isWarm) _rehearsed++;
        // A guest has no eyes there until his host has let him in. He may still load, or the line may have broken on the way.
        var sees = !Net.IsClientOnly || PlayerCombat.Local.Exists();
        if (_rehearsed > Rehearsals && sees && _progress > 0.999f && up > MinShow && _hideAt < 0) _hideAt = Clock.RealTime;
        _group.Alpha = _hideAt < 0 ? Maths.Clamp01((float)up / FadeIn) : 1f - Maths.Clamp01((float)(Clock.RealTime - _hideAt) / FadeOut);
        // Behind the cover, pictures of the world only take time from its making.
        Screen.WorldHidden = _group.Alpha >= 1f && _rehearsed == 0;
        if (_hideAt >= 0 && _group.Alpha <= 0f) Close();
    }

    private void Open(MapInfo map)
    {
        if (_map is null) (_progress, _shownAt) = (0f, Clock.RealTime);
        (_map, _load, _loaded, _rehearsed, _hideAt) = (map, null, false, 0, -1);
        _canvas.Object.SetActive(true);
        _group.Alpha = Maths.Clamp01((float)(Clock.RealTime - _shownAt) / FadeIn);
        MenuArt.Show(_shot, MenuArt.Graded(map.id) ?? MenuArt.Card(map.id), new Color(0.08f, 0.09f, 0.1f));
        _title.Text = map.displayName.ToUpperInvariant();
        _mix.Text = MapSlots.EnemyMix(map.id);
        _squad.Rect.Position = _mix.Rect.Position - new Vector2(0f, Math.Max(_mix.Rect.Height, _mix.PreferredHeight) + 4f);
        ShowSquad(MenuSquadLine.Forms(solo: !GameSession.CoopRunning));
        // One after the other, so that a first match gets what it needs and none reads the same again.
        var tip = Math.Max(0, Preferences.GetInt(TipKey)) % Tips.Length;
        if (Tips[tip] == GearTip && Profile.Rank >= UnlockLadder.All.Max(static unlock => unlock.rank)) tip++;
        // Beside him, the button on the glass reads so.
        _tip.Text = Tips[tip] == ReviveTip && GameSettings.Prompts == GameSettings.PromptScheme.Touch ? "Hold REVIVE on a downed partner" : Tips[tip];
        Preferences.Set(TipKey, (tip + 1) % Tips.Length);
    }

    /// <summary>The longest form that fits; nothing for whoever goes alone.</summary>
    private void ShowSquad(string[] forms)
    {
        foreach (var form in forms)
        {
            _squad.Text = form == MenuSquadLine.Alone ? "" : form;
            if (_squad.PreferredWidth <= _squad.Rect.Width) return;
        }
    }

    private void Close()
    {
        _map = null;
        _load = null;
        _hideAt = -1;
        Screen.WorldHidden = false;
        _canvas.Object.SetActive(false);
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (_map is null) return;
        if (MapCatalog.ForScene(scene.Name) is null) Close();
        else _loaded = true;
    }

    private void Build()
    {
        _canvas = MenuKit.Canvas("Canvas", CanvasOrder, Object.Transform);
        var root = _canvas.Rect;
        _group = root.Object.Add<CanvasGroup>();
        MenuKit.FillImage("Black", root, Color.Black).IsTarget = true;
        _shot = MenuArt.Cover("Shot", root);
        UiKit.ScrimSide(root, left: true, width: 0.8f, alpha: 0.94f);
        UiKit.ScrimSide(root, left: true, width: 0.55f, alpha: 0.8f);
        UiKit.ScrimBand(root, bottom: true, height: 0.4f, alpha: 0.8f);
        var safe = MenuKit.Safe(root);
        var top = new Vector2(0f, 1f);
        var block = UiKit.Rect("Block", safe, new Vector2(0f, 0.36f), new Vector2(0f, 0.5f), new Vector2(120f, 0f), new Vector2(900f, 280f));
        _title = UiKit.Text("Map", block, top, top, Vector2.Zero, new Vector2(900f, 90f), 84, TextAlign.BottomLeft, UiKit.Ink, bold: true);
        _title.Tracking = 0.04f;
        var track = UiKit.Image("Line", block, top, top, new Vector2(2f, -108f), new Vector2(LineWidth, 4f), Color.White.WithAlpha(0.2f)).Rect;
        _line = UiKit.Image("Progress", track, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(1f, 0.86f, 0.6f)).Rect;
        UiKit.Image("Glow", _line, new Vector2(1f, 0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(30f, 18f), new Color(1f, 0.85f, 0.6f, 0.6f), UiKit.SoftDot);
        _mix = UiKit.Text("Mix", block, top, top, new Vector2(2f, -130f), new Vector2(LineWidth, 72f), 27, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.92f));
        _mix.Wrap = true;
        _squad = UiKit.Text("Squad", block, top, top, Vector2.Zero, new Vector2(760f, 30f), 22, TextAlign.TopLeft, UiTheme.Accent, bold: true);
        UiKit.Text("TipKicker", safe, Vector2.Zero, Vector2.Zero, new Vector2(122f, 108f), new Vector2(200f, 28f), 22, TextAlign.BottomLeft, UiTheme.Accent, bold: true).Text = "TIP";
        _tip = UiKit.Text("Tip", safe, Vector2.Zero, new Vector2(0f, 1f), new Vector2(122f, 98f), new Vector2(980f, 60f), 26, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.85f));
        UiTheme.EmblemImage(safe, "Emblem", new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-90f, 70f), 96f, 0.85f);
        _canvas.Object.SetActive(false);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
