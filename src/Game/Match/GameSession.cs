namespace Quellor;

/// <summary>
/// The match on a map: brings the players in, watches whether the squad still stands, ends the run, restarts or leaves it.
/// Absent outside a match. Runs after the input reader and before the economy and the wave director.
/// </summary>
[Order(update: -50)]
public sealed partial class GameSession : NetworkComponent
{
    private readonly Replicated<bool> _gameOver = new();

    /// <summary>Which run this is, and at which wave it began.</summary>
    private readonly Replicated<(ulong id, int startWave)> _run = new((0, 1));

    public static GameSession? I { get; private set; }

    public Template? playerTemplate;

    /// <summary>One a player; the first is also where the dead come back.</summary>
    public Transform[] playerSpawns = [];

    public int startingMoney = 500;
    public float startingArmor = 100f;

    /// <summary>The players of this match, in the order in which they came.</summary>
    public readonly List<PlayerCombat> players = [];

    /// <summary>Whoever reads his report is through with the run, whatever his host says later.</summary>
    public bool IsGameOver => _gameOver.Value || _gameOverShown;

    /// <summary>Lost, or won with the squad on its way out. Whoever comes now comes to the next run.</summary>
    public bool IsDecided => IsGameOver || WaveDirector.I.Live() is { Extracted: true };

    protected override void OnCreated()
    {
        I = this;
        var clip = Layers.Index("PlayerClip");
        if (clip >= 0)
            foreach (var name in (ReadOnlySpan<string>)["Enemy", "Ally", "Corpse"])
                if (Layers.Index(name) is >= 0 and var other) Physics.IgnoreLayers(clip, other);
        FriendlyPassThrough.Apply();
        TimeScale.ReleaseAll();
        SquadTally.Reset();
        SettleMode();
        InputDevices.DevicesChanged += NoteDevice;
        Gamepad.LostFromHand += OnPadLost;
    }

    /// <summary>A map that was opened without a lobby is a solo match.</summary>
    protected override void OnStarted()
    {
        LockCursor(true);
        if (!Net.IsRunning && !NetSession.Ensure().StartSolo()) Leave();
    }

    protected override void OnSpawned()
    {
        _gameOver.Changed += OnGameOver;
        if (IsGameOver) ShowGameOver(lateJoin: true);
        WaveDirector.PhaseChanged.Listen(this, OnWavePhase);
        RunSave.MatchStarting(this, _run.Value);
        // Nobody has cleared the wave before a later start. A run that goes on tells it after the rest.
        if (!RunSave.IsResume)
        {
            WaveDirector.ForetellLaunchers(CheckpointRun.StartWave);
            if (CheckpointRun.Active) SideNotice.Show(CheckpointRules.FromLine(CheckpointRun.StartWave), CheckpointRules.GoalsTip, HudIcons.Flag);
        }

        if (!IsServer) return;
        _run.Value = (RunSave.RunId, CheckpointRun.StartWave);
        if (!IsGameOver) NetSession.I.Live()?.UnlockRoomForNewMatch();
        NetworkManager.Current!.Scenes.ClientSynchronised += SpawnPlayerFor;
        NetworkManager.Current.ClientDisconnected += OnClientLeft;
        Downable.AnyRevived.Listen(this, OnAnyRevived);
        // Partners come when they have the map. Whose game has crashed never has it, and no body of his stands about.
        SpawnPlayerFor(0);
        ExpectPartner();
    }

    protected override void OnUpdate()
    {
        if (!IsSpawned)
        {
            // The report of a guest may outlive the session.
            GameOverInput();
            return;
        }

        StandingThing.MindStandstills();
        if (IsServer && !IsGameOver) ServerCheckMatch();
        TickVictory();
        ShowReport();
        LocalInput();
    }

    protected override void OnDespawned()
    {
        BookVictory();
        _gameOver.Changed -= OnGameOver;
        WaveDirector.PhaseChanged.Forget(OnWavePhase);
        Downable.AnyRevived.Forget(OnAnyRevived);
        if (NetworkManager.Current is not { } manager) return;
        manager.Scenes.ClientSynchronised -= SpawnPlayerFor;
        manager.ClientDisconnected -= OnClientLeft;
    }

    protected override void OnDestroyed()
    {
        InputDevices.DevicesChanged -= NoteDevice;
        Gamepad.LostFromHand -= OnPadLost;
        if (I == this) I = null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (I, SquadInstead) = (null, null);
}
