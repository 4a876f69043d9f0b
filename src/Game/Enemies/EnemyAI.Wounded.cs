/*
 * Turns some fatal bullet hits into a wounded phase that ends in death or in a return to the
 * fight. WoundIntercept catches the hit, then EnterWounded drops what the enemy was doing and
 * raises the down flag. After that WoundedServerUpdate runs the bleeding clock, thinks at
 * intervals about target, crawl and calls, and turns, aims and shoots on every update. The
 * _woundFlags bits carry the state between these steps; while the getting-up bit is set, only the
 * countdown to FinishGetUp runs.
 */
namespace Quellor;

// A killing bullet may leave a rifleman on the ground: he crawls away, shoots with his pistol, calls for help and bleeds out.
public sealed partial class EnemyAI
{
    /// <summary>How long it takes to get back to one's feet.</summary>
    public const float WoundGetUpSeconds = 0.9f;

    /// <summary>
    /// Bits of one byte, so they combine: 3 is down and tended.
    /// </summary>
    private const byte WfDown = 1, WfTended = 2, WfTending = 4, WfGettingUp = 8;

    private const float WoundChance = 0.2f, WoundMaxHitFraction = 0.6f, WoundGlobalGap = 4f, BleedMin = 15f, BleedMax = 19f;
    private const int WoundMinRemaining = 4, WoundMaxConcurrent = 2;
    private const float CrawlSpeed = 0.35f, CrawlDistance = 2f, CrawlMaxTime = 6f, CrawlHeadClearance = 1f, WoundTurnRate = 110f;
    private const float WoundFirstShot = 1.4f, WoundShotMin = 1.1f, WoundShotMax = 1.7f, WoundSidearmRange = 22f, WoundAimErrorScale = 2.5f, WoundDamageScale = 0.6f;
    private const float WoundFireCone = 25f, WoundEyeHeight = 0.8f, WoundChestHeight = 0.55f, TendedExtra = 4f;

    /// <summary>
    /// Shared by all enemies: until this time nobody else may go down wounded.
    /// </summary>
    private static float _nextWoundAllowed;

    private bool _woundedOnce;
    private DamageInfo _woundInfo;
    private float _woundTimer;
    private float _woundBleed;
    private float _nextWoundShot;
    private float _crawlUntil;
    private bool _crawlPicked;
    private float _getUpLeft;
    private WeaponInstance? _woundSidearm;

    /// <summary>Down and crawling.</summary>
    public bool IsWounded => (_woundFlags.Value & WfDown) != 0;

    /// <summary>A comrade kneels beside it.</summary>
    public bool WoundTended => (_woundFlags.Value & WfTended) != 0;

    /// <summary>It kneels beside a comrade.</summary>
    public bool IsTending => (_woundFlags.Value & WfTending) != 0;

    public bool WoundGettingUp => (_woundFlags.Value & WfGettingUp) != 0;

    /// <summary>The pistol that the wounded carry on with.</summary>
    public static WeaponData? WoundSidearmData => GameAssets.I?.Enemy(EnemyRole.Censer)?.weapon.Live() ?? GameAssets.I?.startingSidearm.Live();

    /// <summary>
    /// Wider than IsWounded: it still holds while the enemy gets up, after the down bit is gone.
    /// </summary>
    public bool WoundedActive => (_woundFlags.Value & (WfDown | WfGettingUp)) != 0;

    /// <summary>When its wounds last changed, as this peer saw it.</summary>
    public float WoundChangedTime { get; private set; } = -99f;

    private void OnWoundFlagsChanged(byte before, byte now)
    {
        WoundChangedTime = Clock.Time;
        // Aim at the chest has to follow the body down; without the down bit the archetype's
        // height returns.
        if (Combatant.Exists()) Combatant.chestHeight = (now & WfDown) != 0 ? WoundChestHeight : Archetype?.chestHeight ?? Combatant.chestHeight;
    }

    private void SetWound(byte bit, bool on) => _woundFlags.Value = (byte)(on ? _woundFlags.Value | bit : _woundFlags.Value & ~bit);

    /// <summary>Between the hit and the death: true when it goes down wounded instead.</summary>
    private bool WoundIntercept(DamageInfo hit)
    {
        // Any flag rules it out, so an enemy that is tending a comrade dies outright.
        if (_woundFlags.Value != 0 || Health!.IsDead || Health.Current > 0f || !WoundEligible(hit)) return false;
        Health.Heal(1f);
        EnterWounded(hit);
        return true;
    }

    /// <summary>
    /// The hit must take less than 0.6 of full health: of 100, a hit of 59 may wound, one of 61
    /// kills. The dice come last, so they are rolled only when all else allows it.
    /// </summary>
    private bool WoundEligible(DamageInfo hit) =>
        !_woundedOnce && !MatchOver
        && Archetype?.Is(EnemyTraits.Crawls) == true
        && hit is { kind: DamageKind.Bullet, headshot: false } && hit.amount < WoundMaxHitFraction * Health!.max && Clock.Time >= _nextWoundAllowed
        && (WaveDirector.I.Live() is not { } director || director.EnemiesRemaining >= WoundMinRemaining)
        && Alive.Count(static enemy => enemy.IsWounded) < WoundMaxConcurrent && Dice.Rules.Chance(WoundChance);

    private void EnterWounded(DamageInfo hit)
    {
        // Kept because bleeding out later kills with this same hit.
        _woundInfo = hit with { headshot = false };
        _woundedOnce = true;
        ReactClear();
        ProneClear();
        (_woundTimer, _woundBleed) = (0f, Dice.Rules.Range(BleedMin, BleedMax));
        // A reaction scale of 0.5 brings the first shot after 0.7 s; zero or less counts as 1.
        _nextWoundShot = Clock.Time + WoundFirstShot * (_scaling.reaction > 0f ? _scaling.reaction : 1f);
        (_crawlPicked, _crawlUntil, _nextWoundAllowed) = (false, Clock.Time + CrawlMaxTime, Clock.Time + WoundGlobalGap);
        BeginCalls();
        ReviveCancel(done: false);
        GrenadeDied();
        EndWindups();
        Telegraph(0);
        ReleaseCover();
        (_shotsInBurst, _telegraphTimer, _losTime, _approachPoint, _state) = (0, 0f, 0f, null, State.Engage);
        _weapon?.CancelReload();
        if (OnMesh) _agent!.ResetPath();
        Halt();
        // Raised last, once the old actions have been cancelled.
        _woundFlags.Value = WfDown;
    }

    private void WoundedServerUpdate(EnemyArchetype type, float delta)
    {
        if (WoundGettingUp)
        {
            Halt();
            _getUpLeft -= delta;
            if (_getUpLeft <= 0f) FinishGetUp();
            return;
        }

        _woundTimer += delta;
        var tended = WoundTended;
        // With a bleed time of 16 s it dies at 16 alone and at 20 while tended. If the helper
        // leaves at 18, it dies on the next update.
        if (_woundTimer >= _woundBleed + TendedExtra || (!tended && _woundTimer >= _woundBleed))
        {
            Health!.Kill(_woundInfo);
            return;
        }

        _woundSidearm?.Tick(delta);
        _thinkTimer -= delta;
        if (_thinkTimer <= 0f)
        {
            _thinkTimer = ThinkInterval;
            WoundedThink(type, tended);
        }

        WoundedAct(delta, tended);
    }

    private void WoundedThink(EnemyArchetype type, bool tended)
    {
        _target = PickTarget(type);
        if (_target.Exists()) LookForTarget();
        else _hasLos = false;
        if (!OnMesh) return;
        _agent!.Speed = CrawlSpeed;
        // A path still being worked out has no usable remaining distance, hence the check for
        // pending.
        if (tended || Clock.Time >= _crawlUntil || (_crawlPicked && !_agent.PathPending && _agent.RemainingDistance < 0.3f)) Halt();
        else if (!_crawlPicked) Crawl();
        CallForHelp();
    }

    /// <summary>A little way out of the fire.</summary>
    private void Crawl()
    {
        // Set before anything can fail, so there is one attempt for each wounding.
        _crawlPicked = true;
        var away = (Transform.Position - ThreatPos()).Flat();
        if (away.LengthSquared() < 0.01f) return;
        away = away.Direction();
        // An edge 2.2 m away leaves 1.2 m to crawl; one at 1.4 m leaves 0.4, too little, and it
        // stays put.
        var length = Navigation.Ray(Transform.Position, Transform.Position + away * 3f, out var edge) ? edge.Distance - CrawlHeadClearance : CrawlDistance;
        if (length > 0.5f) Go(Transform.Position + away * length, run: false);
        else Halt();
    }

    private void WoundedAct(float delta, bool tended)
    {
        // The agent would turn it along its path, but it must face the threat while crawling away.
        if (_agent.Exists()) _agent.TurnsBody = false;
        var flat = (ThreatPos() - Transform.Position).Flat();
        if (flat.LengthSquared() > 0.01f) Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(flat), WoundTurnRate * delta);
        if (!_target.Exists()) return;
        var way = _target.ChestPoint - EyePoint;
        PitchGun(way, way.Length());
        var distance = flat.Length();
        if (tended || !_hasLos || Clock.Time < _nextWoundShot || distance > WoundSidearmRange) return;
        if (distance > 0.1f && Look.Angle(Transform.Forward.Flat(), flat) > WoundFireCone) return;
        _losTime += delta;
        WoundShoot(distance);
    }

    private void WoundShoot(float distance)
    {
        if (_woundSidearm is null)
        {
            if (WoundSidearmData.Live() is not { } pistol) return;
            _woundSidearm = new WeaponInstance(pistol) { damageScale = _scaling.damage * WoundDamageScale };
        }

        // An empty pistol starts reloading and the next line but one returns. The shot delay is
        // untouched, so it tries again on the next update.
        if (_woundSidearm.Mag == 0 && !_woundSidearm.IsReloading) _woundSidearm.StartReload();
        _woundSidearm.ReleaseTrigger();
        if (_woundSidearm.IsReloading || !_woundSidearm.CanFireNow(Clock.Time) || AimPoint() is not { } aim) return;
        if (!Fire(_woundSidearm, aim, AimError(distance) * WoundAimErrorScale)) return;
        // Only a shot that went off starts the wait.
        _nextWoundShot = Clock.Time + Dice.Rules.Range(WoundShotMin, WoundShotMax) * (_scaling.burstPause > 0f ? _scaling.burstPause : 1f);
    }

    private void FinishGetUp()
    {
        _woundFlags.Value = 0;
        if (_agent.Exists()) _agent.TurnsBody = true;
        (_losTime, _thinkTimer, _state, _reactionLeft) = (0f, 0f, State.Advance, ReactionDelay());
        _burstPause = Math.Max(_burstPause, 0.3f);
        // Max keeps a longer wait that is already running.
        _grenadeReadyTime = Math.Max(_grenadeReadyTime, Clock.Time + 4f);
    }
}
