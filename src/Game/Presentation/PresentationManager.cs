namespace Quellor;

/// <summary>Gives a match its running commentary. One for the process; it follows whatever match is played.</summary>
[Order(update: 1_000, late: 1_000)]
[Pending("Presentation manager")]
public sealed partial class PresentationManager : Component
{
    /// <summary>Seconds between two looks at who is left.</summary>
    private const float ScanGap = 0.25f;

    /// <summary>Seconds for which a push lifts the music.</summary>
    private const float PushBoostTime = 14f;

    private readonly MusicDirector _music = new();
    private readonly WeaponDropServer _droppedGuns = new();
    private readonly WeaponDropVisuals _gunsOnGround = new();
    private WaveDirector? _match;

    private float _enemyScanTimer;
    private float _lastPushTime = -99f;
    private int _aliveEnemies;
    private int _heavyCount;

    [Live]
    public static PresentationManager? I { get; private set; }

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (I is null) new SceneObject("[Presentation]").Persist().Add<PresentationManager>();
    }

    protected override void OnCreated()
    {
        I = this;
        _music.Init(Object);
    }

    protected override void OnEnabled()
    {
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        WaveDirector.PushAnnounced.Listen(this, OnPush);
        EnemyAI.AnyKilled.Listen(this, _droppedGuns.OnKilled);
        GameSession.Newcomer.Listen(this, _droppedGuns.ShowTo);
    }

    protected override void OnDisabled()
    {
        WaveDirector.PhaseChanged.Forget(OnPhase);
        WaveDirector.PushAnnounced.Forget(OnPush);
        EnemyAI.AnyKilled.Forget(_droppedGuns.OnKilled);
        GameSession.Newcomer.Forget(_droppedGuns.ShowTo);
    }

    protected override void OnDestroyed()
    {
        if (I == this) I = null;
    }

    protected override void OnLateUpdate()
    {
        var director = WaveDirector.I.Live();
        if (director != _match) ClearGuns(director);
        var live = director is { IsSpawned: true } && GameSession.I.Live() is not { IsGameOver: true };
        ScanEnemies(live);
        _music.Tick(new MusicState(
            !live,
            live ? director!.Phase : WavePhase.Waiting,
            live ? director!.IntermissionTimeLeft : 99f,
            _aliveEnemies,
            Maths.Clamp01(1f - (Clock.Time - _lastPushTime) / PushBoostTime),
            _heavyCount > 0));
        TickDisplay(live ? director : null);
        _gunsOnGround.Tick(Clock.Delta);
    }

    private void ScanEnemies(bool live)
    {
        _enemyScanTimer -= Clock.Delta;
        if (_enemyScanTimer > 0f) return;
        _enemyScanTimer = ScanGap;
        var (alive, heavy) = (0, 0);
        if (live)
            foreach (var enemy in EnemyAI.Alive)
            {
                alive++;
                if (enemy.IsBoss || enemy.Archetype is { role: EnemyRole.Heavy }) heavy++;
            }

        if (heavy > _heavyCount && WaveDirector.I.Live() is { Phase: WavePhase.Active }) _music.PlayBossStinger();
        (_aliveEnemies, _heavyCount) = (alive, heavy);
    }

    /// <summary>Another match has begun, or none is played.</summary>
    private void ClearGuns(WaveDirector? director)
    {
        _match = director;
        _droppedGuns.Clear();
        _gunsOnGround.Clear(director.Exists() ? WeaponDropTable.All() : []);
    }

    private void OnPhase(WavePhase phase)
    {
        if (Net.IsServer) _droppedGuns.OnPhase(phase);
        _gunsOnGround.OnPhase(phase);
        if (phase == WavePhase.WaveComplete) _music.PlayVictory();
        if (phase != WavePhase.Active) return;
        _music.PlayWaveHit();
        _titleDue = true;
    }

    private void OnPush(string directions, bool climax) => _lastPushTime = Clock.Time;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
