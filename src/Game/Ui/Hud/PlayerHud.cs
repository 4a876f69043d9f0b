namespace Quellor;

/// <summary>
/// What the local player sees over the match, built in code on the first frame. It updates after bodies and effects; texts and places are
/// touched only when what they show has changed. One file beside this one for each thing it shows.
/// </summary>
[Order(late: LateOrder)]
public sealed partial class PlayerHud : Component
{
    internal const int LateOrder = 500;
    private const int CanvasOrder = 10;

    /// <summary>Above the pause menu and the settings, below questions.</summary>
    private const int OverMenus = 320;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Vector2 LowerLeft = Vector2.Zero;
    private static readonly Vector2 LowerRight = Vector2.UnitX;

    private Canvas? _canvas;
    private CanvasGroup _all = null!;
    private KillJuice _juice = null!;

    /// <summary>The local player's, or null outside a match.</summary>
    public static PlayerHud? Local { get; private set; }

    public PlayerCombat? combat;
    public PlayerVitals? vitals;
    public Health? health;
    public Wallet? wallet;

    /// <summary>Where other parts of the game hang their own pieces. It covers the screen; <see cref="HudScale"/> says how large its units are.</summary>
    public UiRect Root { get; private set; } = null!;

    /// <summary>The same for the radar and what hangs below it: it goes where the player has moved that.</summary>
    public UiRect Column { get; private set; } = null!;

    public WaveReportPanel Report { get; private set; } = null!;

    /// <summary>Holds sheets that dim or tint the whole view, below everything else. What has fine edges doesn't belong there.</summary>
    internal UiRect Film { get; private set; } = null!;

    /// <summary>For what covers the view itself, at the same size on every device.</summary>
    public UiRect CanvasRoot => _canvas!.Rect;

    protected override void OnCreated()
    {
        combat = Object.Get<PlayerCombat>();
        vitals = Object.Get<PlayerVitals>();
        health = Object.Get<Health>();
        wallet = Object.Get<Wallet>();
    }

    protected override void OnStarted()
    {
        // A partner's body carries one too, but nobody looks through it here.
        if (Object.Get<PlayerNet>() is { IsSpawned: true, IsOwner: false })
        {
            Enabled = false;
            return;
        }

        Local = this;
        Object.GetOrAdd<TouchControls>();
        Object.GetOrAdd<TeamHud>();
        Object.GetOrAdd<SquadStrip>();
        Object.GetOrAdd<PartnerCard>();
        if (HudRules.CompanionCards) Object.GetOrAdd<CompanionCards>();
        Object.GetOrAdd<Scoreboard>();
        Object.GetOrAdd<TeamMarker>();
        HudCentre.Clear();
        HudHints.BeginMatch();
        Build();
        DamageNumbers.Boot();
        GrenadeIndicator.Ensure();
        if (combat.Exists())
        {
            combat.ShotLanded.Listen(this, OnShotLanded);
            combat.Toast.Listen(this, ShowToast);
        }

        WaveDirector.WavesClearedChanged.Listen(this, OnWavesCleared);
        if (vitals.Exists()) vitals.HurtFrom.Listen(this, OnHurt);
        if (wallet.Exists())
        {
            wallet.Earned.Listen(this, OnEarned);
            wallet.Denied.Listen(this, OnDenied);
            _displayedMoney = wallet.Money;
        }
    }

    protected override void OnDestroyed()
    {
        if (Local == this) Local = null;
        if (_canvas.Exists()) _canvas.Object.Destroy();
    }

    protected override void OnLateUpdate()
    {
        if (!_canvas.Exists() || !combat.Exists() || !health.Exists() || !wallet.Exists()) return;
        var delta = Clock.Delta;
        ApplyLayout();
        MenuGate();
        TickCrosshair(delta);
        TickHitMarker(delta);
        TickAmmo(delta);
        TickEquipment();
        TickHealth();
        TickArmor(delta);
        TickMedkit();
        TickDanger(delta);
        TickGas();
        TickMoney(delta);
        TickPrompt();
        TickMessages();
        _juice.Tick(delta);
        Report.Tick(HudCentre.Delta);
        TickLastStand(delta);
    }

    private void Build()
    {
        _canvas = Canvas.Create("HUD", CanvasOrder, parent: Transform);
        _all = CanvasRoot.Object.Add<CanvasGroup>();
        var film = Canvas.Create("Film", 0, parent: CanvasRoot.Transform);
        film.Soft = true;
        Film = film.Rect.Stretch();
        BuildGas();
        BuildDanger();
        BuildCrosshair();
        BuildHitMarker();
        Root = UiKit.Rect("Phys", CanvasRoot, Middle, Middle, Vector2.Zero, CanvasRoot.Size);
        Column = UiKit.Rect("Column", Root, Vector2.UnitY, Vector2.UnitY, Vector2.Zero, CanvasRoot.Size);
        BuildAmmo();
        BuildEquipment();
        BuildLowHealthHint();
        BuildVitals();
        BuildMedkit();
        BuildMoney();
        BuildPrompt();
        BuildMessages();
        _juice = new KillJuice(Root);
        Report = new WaveReportPanel(Root);
        _lastStand = new LastStandBanner(Root);
        UiTheme.Apply(CanvasRoot, hud: true);
        foreach (var text in (ReadOnlySpan<UiText>)[_reloadHint, _lowHpText, _toastText, _promptText, _promptLead, _bannerTitle, _bannerSub]) Outline(text);
        foreach (var text in _juice.Texts) Outline(text);
        Object.GetOrAdd<LauncherHud>().Build(combat!, _ammoRoot, CanvasRoot);
        ApplyLayout();
        HudCanvasSplit.Watch(CanvasRoot);
    }

    private static void Show(UiGraphic graphic, bool visible)
    {
        if (graphic.Object.ActiveSelf != visible) graphic.Object.SetActive(visible);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetLocal() => Local = null;
}
