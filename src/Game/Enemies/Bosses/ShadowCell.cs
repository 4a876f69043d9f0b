namespace Quellor;

/// <summary>
/// Three operators with one health who come down on ropes. Each paints somebody with his laser before he fires a short burst, two at most at a time; meanwhile
/// the others go around, cut off whoever runs, and flash whoever sits still. One falls at each third of their health; then the rest keep closer together.
/// </summary>
public sealed partial class ShadowCell : BossMove
{
    private const byte Rides = 1, Slides = 2, Steadies = 3, Locks = 4, Fires = 5, Throws = 6, Signals = 7;
    private const float LockFor = 0.7f, SignalFor = 0.7f, Farthest = 40f, Apart = 0.6f;

    /// <summary>Seconds for which only the leader fires at where he has seen somebody, and others go on aiming.</summary>
    private const float SuppressesFor = 3f, KnowsFor = 0.3f;

    private const float PauseWhenBroken = 1.5f, PauseWhenLost = 0.8f;
    private const float Spread = 1f;

    /// <summary>Whoever is spared is missed by this much: to the side, and up.</summary>
    private const float WideLeast = 1.6f, WideMost = 2.6f, HighLeast = 0.4f, HighMost = 1f;

    /// <summary>By how many of them stand: how many fire at once, and how long the leader and the others rest.</summary>
    private static readonly int[] AtOnce = [0, 1, 2, 2];
    private static readonly float[] LeaderRests = [0.8f, 0.8f, 0.95f, 1.1f], Rests = [0.9f, 0.9f, 1.2f, 1.5f];

    private readonly Replicated<bool> _tracks = new();
    private ShadowSquad? _squad;
    private float _nextLock, _firesFor;
    private Vector3 _aim;

    /// <summary>The cell he belongs to; he joins it with the first question.</summary>
    internal ShadowSquad Squad
    {
        get
        {
            if (_squad is not null) return _squad;
            _squad = (Enemy.BossMaster?.BossMove as ShadowCell)?.Squad ?? new ShadowSquad();
            _squad.Operators.Add(this);
            return _squad;
        }
    }

    /// <summary>Alive and on the field.</summary>
    internal bool Stands => this.Exists() && IsSpawned && !Enemy.IsDead;

    internal bool IsFiring => Phase is Locks or Fires;

    public override bool IsDangerous => IsFiring;

    public override (int State, float Seconds) Ending => (BodyStates.BossSpin, 1.2f);

    /// <summary>They come by air.</summary>
    protected override float ArrivesFor => 0f;

    private bool Leads => Squad.Leader == this;

    private int Slot => Squad.Operators.IndexOf(this);

    public override void Begin(EnemyArchetype type)
    {
        (_squad, _nextLock) = (null, Clock.Time + 1f);
        BeginRide();
        BeginWays();
    }

    public override bool Steer(float distance)
    {
        if (Leads) Lead();
        if (Phase != 0)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            return true;
        }

        if (MayLock(distance)) Lock();
        else Move(distance);
        _tracks.Value = Phase == 0 && Enemy.SeesTarget && !IsGoingSomewhere && distance <= Farthest;
        return true;
    }

    public override bool Act(float delta)
    {
        if (Phase == 0)
        {
            if (_tracks.Value && Enemy.Target.Live() is { } watched) Enemy.ShowAim(watched.ChestPoint);
            return true;
        }

        Enemy.Walk.Halt();
        switch (Phase)
        {
            case Locks:
                if (KnownShot(Leads ? SuppressesFor : KnowsFor) is { } seen) _aim = seen;
                else Break(PauseWhenLost);
                if (Phase != Locks || PhaseTime < LockFor) break;
                _firesFor = Leads ? Dice.Rules.Range(1.3f, 1.7f) : Dice.Rules.Range(0.8f, 1.1f);
                Phase = Fires;
                break;
            case Fires:
                if (PhaseTime >= _firesFor || Enemy.Gun is not { } gun) EndBurst();
                else Fire(gun);
                break;
            case Throws:
                TickThrow();
                break;
            case Signals when PhaseTime >= SignalFor:
                Phase = 0;
                break;
        }

        if (!IsFiring) return true;
        Enemy.ShowAim(_aim);
        KeepUpWith(_aim, delta);
        return true;
    }

    /// <summary>Nothing gets at him in the cabin.</summary>
    public override bool IsInvincible => Phase == Rides && !Enemy.IsDead;

    public override float HitScale(in DamageInfo hit) => IsInvincible ? 0f : 1f;

    public override void Interrupted(Interruption why)
    {
        _tracks.Value = false;
        if (Phase is Locks or Fires or Throws or Signals) Break(why == Interruption.MatchOver ? 0f : PauseWhenBroken);
    }

    private bool MayLock(float distance)
    {
        if (Clock.Time < _nextLock || distance > Farthest || IsGoingSomewhere || Enemy is not { Gun: not null, Target: { IsTargetable: true } target }) return false;
        if (!Enemy.SeesTarget && !(Leads && Clock.Time - Enemy.LastSeenTime < SuppressesFor)) return false;
        return !Squad.Spares(target.Transform.Position) && Squad.Firing < AtOnce[Math.Clamp(Squad.Standing, 0, 3)] && Clock.Time - Squad.LastLock >= Apart;
    }

    private void Lock()
    {
        Squad.LastLock = Clock.Time;
        _aim = KnownShot(SuppressesFor) ?? Enemy.Target!.ChestPoint;
        Enemy.ShowAim(_aim);
        Enemy.CancelMelee();
        Enemy.Walk.Halt();
        var gun = Enemy.Gun!;
        gun.CancelReload();
        gun.SetAmmo(gun.MagSize, Math.Max(gun.MagSize, gun.Reserve));
        Phase = Locks;
    }

    private void Fire(WeaponInstance gun)
    {
        if (KnownShot(0.6f) is { } seen) _aim = seen;
        var distance = Vector3.Distance(Enemy.EyePoint, _aim);
        gun.ReleaseTrigger();
        if (distance < 0.5f || !gun.CanFireNow(Clock.PreciseTime)) return;
        var at = _aim + Vector3.UnitY * Dice.Rules.Range(-0.15f, 0.2f);
        var target = Enemy.Target.Live();
        if (target is not null && (Squad.Spares(target.Transform.Position) || !Squad.Dealt.Allows(target, ThreatTuning.PlayerShotDamage(gun.data.DamageAt(distance) * gun.damageScale))))
        {
            var side = Vector3.Cross(_aim - Enemy.EyePoint, Vector3.UnitY).Direction();
            at = _aim + side * (Dice.Rules.Range(WideLeast, WideMost) * (Dice.Rules.Chance(0.5f) ? -1f : 1f)) + Vector3.UnitY * Dice.Rules.Range(HighLeast, HighMost);
        }

        if (Enemy.FireAt(gun, at, Spread, out var report) && target is not null) Squad.Dealt.Add(target, report.damageDealt);
    }

    private void EndBurst()
    {
        BoundSoon();
        Break(Rest((Leads ? LeaderRests : Rests)[Math.Clamp(Squad.Standing, 1, 3)]));
    }

    private void Break(float pause) => (_nextLock, Phase) = (Math.Max(_nextLock, Clock.Time + pause), 0);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<ShadowCell>(EnemyRole.ShadowCell);
}
