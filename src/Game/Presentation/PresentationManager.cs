/*
 * Takes the events of waves and enemies and passes them to music, radio, challenges, boxes and
 * guns. FollowMatch compares the current WaveDirector with the one in _match and clears what
 * belongs to a match when they differ; both updates and OnPhase call it first. Ticks, phases,
 * pushes, kills and damage reach the host's parts only while IsServerNow holds. OnLateUpdate then
 * reads the state of the match once and feeds music, commentary, radio and display from it.
 */
namespace Quellor;

/// <summary>
/// Gives a match its running commentary, and looks after what comes with a wave: music, news, challenges, boxes and guns on the ground.
/// One for the process; it follows whatever match is played. What the host decides runs only there, the rest on every peer.
/// </summary>
[Order(update: 1_000, late: 1_000)]
public sealed partial class PresentationManager : Component
{
    /// <summary>Seconds between two looks at who is left.</summary>
    private const float ScanGap = 0.25f;

    /// <summary>Seconds for which a push lifts the music.</summary>
    private const float PushBoostTime = 14f;

    private readonly MusicDirector _music = new();
    private readonly PickupVisuals _boxes = new();
    private readonly WeaponDropServer _droppedGuns = new();
    private readonly WeaponDropVisuals _gunsOnGround = new();
    private RadioChatter _radio = null!;
    /// <summary>
    /// The director last seen by FollowMatch; it may have been destroyed since, hence the Live() on
    /// reading.
    /// </summary>
    private WaveDirector? _match;

    private float _enemyScanTimer;
    /// <summary>
    /// Far enough back that the music gets no lift before the first push.
    /// </summary>
    private float _lastPushTime = -99f;
    private int _aliveEnemies;
    private int _heavyCount;
    /// <summary>
    /// Whether the game was over in the last frame, so that its end is noticed just once.
    /// </summary>
    private bool _over;

    [Live]
    public static PresentationManager? I { get; private set; }

    /// <summary>What the host of a match looks after.</summary>
    public ChallengeServer Challenges { get; } = new();

    /// <inheritdoc cref="Challenges"/>
    public PickupServer Pickups { get; } = new();

    /// <summary>This peer decides over the match that is played.</summary>
    private bool IsServerNow => _match.Live() is { IsSpawned: true, IsServer: true };

    /// <summary>
    /// Does nothing if an instance exists. The object persists across scenes, so one is enough.
    /// </summary>
    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (I is null) new SceneObject("[Presentation]").Persist().Add<PresentationManager>();
    }

    protected override void OnCreated()
    {
        I = this;
        _music.Init(Object);
        _radio = new RadioChatter(Object);
    }

    protected override void OnEnabled()
    {
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        WaveDirector.PushAnnounced.Listen(this, OnPush);
        EnemyAI.AnyKilled.Listen(this, OnEnemyKilled);
        EnemyAI.AnySpawned.Listen(this, Challenges.OnSpawned);
        GameEvents.Damaged.Listen(this, OnDamaged);
        GameSession.Newcomer.Listen(this, ShowTo);
    }

    /// <summary>
    /// Takes back the handlers that OnEnabled registered; the two lists have to change together.
    /// </summary>
    protected override void OnDisabled()
    {
        WaveDirector.PhaseChanged.Forget(OnPhase);
        WaveDirector.PushAnnounced.Forget(OnPush);
        EnemyAI.AnyKilled.Forget(OnEnemyKilled);
        EnemyAI.AnySpawned.Forget(Challenges.OnSpawned);
        GameEvents.Damaged.Forget(OnDamaged);
        GameSession.Newcomer.Forget(ShowTo);
    }

    protected override void OnDestroyed()
    {
        if (I == this) I = null;
        _boxes.Clear();
    }

    protected override void OnUpdate()
    {
        // Has to come before the check, because IsServerNow asks _match.
        FollowMatch();
        if (!IsServerNow) return;
        Challenges.Tick(Clock.Delta);
        Pickups.Tick();
    }

    protected override void OnLateUpdate()
    {
        FollowMatch();
        var director = _match.Live();
        var over = GameSession.I.Live() is { IsGameOver: true };
        var live = director is { IsSpawned: true } && !over;
        // Only in the frame in which the game ends, so what is said afterwards is not wiped.
        if (over && !_over) _radio.Clear();
        _over = over;
        ScanEnemies(live);
        // Without a live match the music gets neutral values: Waiting, and 99 s as a countdown
        // that is not near its end. A push counts 1 at first and falls evenly to 0; after 7 of its
        // 14 s it is 0.5.
        _music.Tick(new MusicState(
            !live,
            live ? director!.Phase : WavePhase.Waiting,
            live ? director!.IntermissionTimeLeft : 99f,
            _aliveEnemies,
            Maths.Clamp01(1f - (Clock.Time - _lastPushTime) / PushBoostTime),
            _heavyCount > 0));
        // Before the radio and the display, so that a new line or a decision to mark the last
        // enemies takes effect in the same frame.
        Comment(live ? director : null);
        _radio.Tick(Clock.Delta);
        TickDisplay(live ? director : null);
        _gunsOnGround.Tick(Clock.Delta);
    }

    private void ScanEnemies(bool live)
    {
        _enemyScanTimer -= Clock.Delta;
        if (_enemyScanTimer > 0f) return;
        // Counting happens four times a second at most, so the counts may be a quarter of a second
        // old, even after a match has ended.
        _enemyScanTimer = ScanGap;
        var (alive, heavy) = (0, 0);
        if (live)
            foreach (var enemy in EnemyAI.Alive)
            {
                alive++;
                if (enemy.IsBoss || enemy.Archetype is { IsHeavy: true }) heavy++;
            }

        // Compares with the previous count, so it has to precede the assignment. A rise from 1 to
        // 2 plays the stinger; a fall, or one heavy replaced by another between two scans, does
        // not.
        if (heavy > _heavyCount && WaveDirector.I.Live() is { Phase: WavePhase.Active }) _music.PlayBossStinger();
        (_aliveEnemies, _heavyCount) = (alive, heavy);
    }

    /// <summary>Another match has begun, or none is played.</summary>
    private void FollowMatch()
    {
        var director = WaveDirector.I.Live();
        // Also true while no match is played, so calling this often costs little. A director that
        // has gone counts as a change and clears everything too.
        if (director == _match) return;
        _match = director;
        (_over, _heavyCount) = (false, 0);
        ForgetMatch();
        _radio.Forget();
        Challenges.ResetMatch();
        _challengeHud.Clear();
        Pickups.Clear();
        _boxes.Clear();
        _droppedGuns.Clear();
        _gunsOnGround.Clear(director.Exists() ? WeaponDropTable.All() : []);
    }

    /// <summary>Host: what stands already when a partner comes.</summary>
    private void ShowTo(ulong newcomer)
    {
        _droppedGuns.ShowTo(newcomer);
        Pickups.ShowTo(newcomer);
        Challenges.ShowTo(newcomer);
    }

    private void OnPhase(WavePhase phase)
    {
        // The event can arrive before the next update. Without this, that update would find a new
        // match and wipe what is set below, such as the first push being due.
        FollowMatch();
        if (IsServerNow)
        {
            Challenges.OnPhase(phase);
            Pickups.OnPhase(phase);
            _droppedGuns.OnPhase(phase);
        }

        _gunsOnGround.OnPhase(phase);
        CommentOn(phase);
        if (phase == WavePhase.WaveComplete) _music.PlayVictory();
        if (phase != WavePhase.Active) return;
        _music.PlayWaveHit();
        // Only noted here; TickDisplay shows the title later, when the wave's values have arrived.
        _titleDue = true;
    }

    private void OnPush(string directions, bool climax)
    {
        _lastPushTime = Clock.Time;
        if (IsServerNow) Challenges.OnPush();
        CommentOnPush(directions, climax);
    }

    private void OnEnemyKilled(EnemyAI enemy, DamageInfo hit)
    {
        // Without this check a client would count kills and drop boxes of its own.
        if (!IsServerNow) return;
        Challenges.OnKilled(enemy, hit);
        Pickups.OnKilled(enemy, hit);
        _droppedGuns.OnKilled(enemy, hit);
        TellOf(enemy, hit);
    }

    private void OnDamaged(Health hurt, DamageInfo hit)
    {
        if (IsServerNow) Challenges.OnDamaged(hurt, hit);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
