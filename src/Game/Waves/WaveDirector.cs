using System.Globalization;

namespace Quellor;

/// <summary>
/// The match loop of a map: a break, a wave in several pushes, the next break. The host runs it after the session and the economy;
/// everybody sees its replicated state. Read Loop first, then Pushes, Spawning and Placement.
/// </summary>
[Order(update: -30)]
public sealed partial class WaveDirector : NetworkComponent
{
    /// <summary>The values that all peers see, in the order in which they travel.</summary>
    private readonly Replicated<byte> _badgeLevel = new();
    private readonly Replicated<WaveNumber> _currentWave = new();

    /// <summary>Before the phase: the last wave is over because the squad is out.</summary>
    private readonly Replicated<ExtractPhase> _extractPhase = new();
    private readonly Replicated<WavePhase> _phase = new();
    private readonly Replicated<RunTotal> _enemiesRemaining = new();
    private readonly Replicated<BreakSeconds> _intermissionSeconds = new();
    private readonly ReplicatedText _waveName = new(64);
    private readonly Replicated<WaveModifier> _modifier = new();
    private readonly Replicated<RunTotal> _humansConnected = new(1);
    private readonly Replicated<RunTotal> _readyCount = new();
    private readonly Replicated<WaveNumber> _wavesCleared = new();

    public static WaveDirector? I { get; private set; }

    public static Signal<WavePhase> PhaseChanged { get; } = new();

    /// <summary>The wave's modifier when it starts, none when it is cleared.</summary>
    public static Signal<WaveModifier> ModifierActivated { get; } = new();

    /// <summary>The directions as text, and whether it is the climax.</summary>
    public static Signal<string, bool> PushAnnounced { get; } = new();

    /// <summary>Old and new count. Never raised when the count falls.</summary>
    public static Signal<int, int> WavesClearedChanged { get; } = new();

    /// <summary>While it answers yes and nobody is ready, a break doesn't run down.</summary>
    public static Func<bool>? BreakHold { get; set; }

    /// <summary>Starts the first break by itself once a human is there.</summary>
    public bool autoStart = true;

    public int startWave = 1;
    public bool logDecisions;

    public int CurrentWave => _currentWave.Value;

    /// <summary>The wave as displays show it, also before the first break.</summary>
    public int ShownWave => CurrentWave > 0 ? CurrentWave : Math.Max(startWave, 1);

    /// <summary>For which everybody gets ready. A break already has the number of the wave after it.</summary>
    public int UpcomingWave => CurrentWave + (Phase == WavePhase.WaveComplete ? 1 : 0);

    /// <summary>The wave that difficulty curves go by.</summary>
    public int CurveWave => TierOf(CurrentWave);

    public int WavesCleared => _wavesCleared.Value;

    public WavePhase Phase => _phase.Value;

    public int EnemiesRemaining => _enemiesRemaining.Value;

    /// <summary>Whole seconds; -1 while the break is held.</summary>
    public int IntermissionSeconds => _intermissionSeconds.Value;

    public float IntermissionTimeLeft => IsServer ? Math.Max(0f, _intermissionLeft) : IntermissionSeconds < 0 ? 99f : IntermissionSeconds;

    public bool BreakHeld => Phase == WavePhase.Intermission && IntermissionSeconds < 0;

    public string WaveName => _waveName.Value;

    public WaveModifier Modifier => _modifier.Value;

    public int HumansConnected => _humansConnected.Value;

    public int ReadyCount => _readyCount.Value;

    /// <summary>This player's own vote.</summary>
    public bool LocalReady { get; private set; }

    /// <summary>The host's badge decides how tough the enemies are for both players.</summary>
    public int BadgeLevel => IsSpawned ? _badgeLevel.Value : MapBadges.Level;

    /// <summary>This wave is under way, or lies behind.</summary>
    internal static bool HasBegun(int wave) => I.Live() is { } director && (director.CurrentWave > wave || (director.CurrentWave == wave && director.Phase != WavePhase.Intermission));

    private static bool IsReadyPhase(WavePhase phase) => phase is WavePhase.Intermission or WavePhase.WaveComplete;

    public static int TierOf(int wave) => wave <= 100 ? wave : NightmareRules.TierWave(MapCatalog.Current?.id ?? "", wave);

    protected override void OnCreated()
    {
        if (I.Exists() && I != this)
        {
            Log.Warn("[WaveDirector] Two WaveDirectors in the scene; using the first.");
            Enabled = false;
            return;
        }

        I = this;
        HoldHitRules();
    }

    protected override void OnSpawned()
    {
        _phase.Changed += OnPhaseChanged;
        _wavesCleared.Changed += OnWavesClearedChanged;
        _extractPhase.Changed += OnExtractPhase;
        WaveHud.Ensure();
        ExtractionPresenter.Ensure();
        TutorialCoach.Ensure();
        WaveRewardOffer.Ensure();
        ShowBadge();
        if (!IsServer)
        {
            // Who comes in the middle of a wave comes into its weather.
            if (Phase == WavePhase.Active) ModifierActivated.Raise(Modifier);
            return;
        }

        _badgeLevel.Value = (byte)MapBadges.Level;
        FindRegions();
        GameEvents.Downed.Listen(this, CountDown);
        _phase.Value = WavePhase.Waiting;
    }

    /// <summary>Enemies are harder for everybody who plays with a host who has a badge.</summary>
    private async void ShowBadge()
    {
        await Wait.Seconds(this, 5f);
        if (BadgeLevel > 0) SideNotice.Show(MapBadgeRules.MatchNoticeTitle(BadgeLevel, !IsServer), MapBadgeRules.MatchNoticeSub(BadgeLevel), HudIcons.Perks);
    }

    protected override void OnDespawned()
    {
        _phase.Changed -= OnPhaseChanged;
        _wavesCleared.Changed -= OnWavesClearedChanged;
        _extractPhase.Changed -= OnExtractPhase;
        GameEvents.Downed.Forget(CountDown);
    }

    protected override void OnUpdate()
    {
        if (!IsSpawned) return;
        LocalReadyStep();
        if (!IsServer) return;
        ServerUpdate(Clock.Delta);
        RoundsRules.ServerTick();
        PlayerTrail.ServerTick();
    }

    protected override void OnDestroyed()
    {
        if (I == this) I = null;
    }

    private void OnPhaseChanged(WavePhase before, WavePhase now)
    {
        if (!IsReadyPhase(now)) LocalReady = false;
        PhaseChanged.Raise(now);
    }

    private void OnWavesClearedChanged(WaveNumber before, WaveNumber now)
    {
        if (now > before) WavesClearedChanged.Raise(before, now);
    }

    private void Decide(string decision)
    {
        if (logDecisions) Log.Info("[WaveDirector] " + decision);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        I = null;
        BreakHold = null;
    }
}
