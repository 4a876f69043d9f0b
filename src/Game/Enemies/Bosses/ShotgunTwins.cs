namespace Quellor;

/// <summary>
/// Two brothers with shotguns who come from two sides: one from cover to cover, the other around. Whoever racks his gun fires three shells a moment
/// later, and never do both rack at once. Nothing stands in their way for long: they kick it down. When one falls, the other goes wild.
/// </summary>
public sealed partial class ShotgunTwins : BossMove
{
    private const byte Racks = 1, Stands = 2, Walks = 3, Kicks = 4, Rages = 5;
    private const float RackFor = 0.6f, BurstFor = 1.35f, RageFor = 2.2f, ArriveFor = 2.4f;
    private const float FirstAfter = 0.8f, Pause = 1.8f, PauseInRage = 0.9f, PauseWhenBroken = 1.5f, PauseWhenBlinded = 2f;

    /// <summary>Seconds between the brothers: when they rack, and when they see somebody for the first time.</summary>
    private const float Apart = 0.8f, Beat = 0.35f;

    /// <summary>Metres within which he fires, and within which he stands still for it.</summary>
    private const float Farthest = 12f, StandsWithin = 6f;

    /// <summary>Degrees; and seconds by which he aims behind whoever runs.</summary>
    private const float Spread = 1.6f, TrailsBy = 0.16f;

    private const float KnowsFor = 1f;

    /// <summary>Whoever has had enough of both of them is missed by this much: to the side, and up.</summary>
    private const float Wide = 1.8f, High = 0.5f;

    /// <summary>Metres a second while he fires, after a kick, when he runs, and when his brother has fallen.</summary>
    private const float FiringPace = 2.15f, KickedPace = 2.6f, RunningPace = 6.3f, RagingPace = 7f;

    /// <summary>When each shell leaves the gun: standing, and walking.</summary>
    private static readonly float[] StandingShells = [0.15f, 0.6f, 1.05f], WalkingShells = [0.04f, 0.49f, 0.94f];

    private readonly Replicated<bool> _raged = new();
    private Pair? _pair;
    private float _nextBurst, _firstSight;
    private bool _mourns, _stands;
    private int _fired;

    /// <summary>What the two know of each other. Known on the host.</summary>
    private sealed class Pair
    {
        public DamageWindow Dealt { get; } = new(most: 66f, seconds: 1f);

        public float LastRack { get; set; } = -99f;
    }

    public override bool HoldsMelee => true;

    public override bool IsDangerous => Phase is Racks or Stands or Walks;

    public override string StateWord => _raged.Value ? "ENRAGED" : "";

    public override (int State, float Seconds) Ending => (BodyStates.BossDrivenBack, 1.3f);

    /// <summary>Whoever went wild before he saw anybody greets nobody any more.</summary>
    protected override float ArrivesFor => _raged.Value ? 0f : ArriveFor;

    public override float TurnScale => Sprints ? 0f : 1f;

    /// <summary>He looks where he runs, also past somebody.</summary>
    private bool Sprints => Phase == 0 && Enemy.Walk.Runs && Enemy.Walk.Velocity.Flat().Length() > 1f;

    private bool IsFlanker => Enemy.Archetype?.role == EnemyRole.ShotgunTwinB;

    /// <summary>Whoever of them leads has what both know.</summary>
    private Pair Ours => _pair ??= (Enemy.BossMaster?.BossMove as ShotgunTwins)?.Ours ?? new Pair();

    public override void Begin(EnemyArchetype type)
    {
        (_pair, _nextBurst, _firstSight, _mourns, _raged.Value) = (null, Clock.Time + FirstAfter, -1f, false, false);
        BeginWays();
        Phase = 0;
        // Two of them within arm's length: on no wave may a shell do more than the gun's own harm.
        if (Enemy.FireWeapon.Live() is { } gun) Enemy.Arm(gun, 1f / Math.Max(1f, Enemy.Scaling.damage));
    }

    public override bool ThinkFirst()
    {
        if (IsFlanker && Enemy.SeesTarget)
        {
            if (_firstSight < 0f) _firstSight = Clock.Time;
            if (Clock.Time - _firstSight < Beat)
            {
                Enemy.Walk.Halt();
                return true;
            }
        }

        return base.ThinkFirst();
    }

    public override bool Steer(float distance)
    {
        Enemy.Doing = Enemy.SeesTarget ? EnemyAI.State.Engage : EnemyAI.State.Advance;
        if (Phase != 0) return true;
        Enemy.ReleaseCover();
        if (_mourns) Rage();
        else if (FindsDoor()) Phase = Kicks;
        else if (MayRack(distance)) Rack(distance);
        else Come(distance);
        return true;
    }

    public override float Pace(float speed) => Phase switch
    {
        Walks => FiringPace,
        Kicks => KickedPace,
        _ => !Enemy.Walk.Runs ? speed : _raged.Value ? RagingPace : RunningPace,
    };

    public override bool Act(float delta)
    {
        if (Phase is Racks or Stands or Rages || (Phase == Kicks && PhaseTime < KickAt)) Enemy.Walk.Halt();
        if (Sprints) Enemy.Walk.TurnsBody = true;
        if (Phase is Racks or Stands or Walks && KnownAim(PauseWhenBlinded) is { } aim) KeepUpWith(aim, delta);
        switch (Phase)
        {
            case Racks when PhaseTime >= RackFor:
                (_fired, Phase) = (0, _stands ? Stands : Walks);
                break;
            case Stands:
                Burst(StandingShells);
                break;
            case Walks:
                if (Enemy.RecentlySeen(PauseWhenBlinded) is { } there) Enemy.Walk.Go(there, run: false);
                Burst(WalkingShells);
                break;
            case Kicks:
                Kick(delta);
                break;
            case Rages when PhaseTime >= RageFor:
                Pauses(FirstAfter);
                break;
        }

        // He only fires in bursts.
        return true;
    }

    public override void Died(DamageInfo hit) => (Enemy.BossMaster?.BossMove as ShotgunTwins)?.Mourn();

    protected internal override void Orphans(EnemyAI escort) => (escort.BossMove as ShotgunTwins)?.Mourn();

    public override void Interrupted(Interruption why)
    {
        if (why == Interruption.Blinded ? Phase is Racks or Stands or Walks : Phase is not (0 or Rages)) Pauses(why == Interruption.Blinded ? PauseWhenBlinded : PauseWhenBroken);
        EndHop();
    }

    private void Mourn() => _mourns = !Enemy.IsDead && !_raged.Value;

    private void Rage()
    {
        (_mourns, _raged.Value) = (false, true);
        EndHop();
        Phase = Rages;
    }

    private bool MayRack(float distance) => Clock.Time >= _nextBurst && distance <= Farthest && Clock.Time - Ours.LastRack >= Apart
        && Enemy is { SeesTarget: true, Gun: not null, Target.IsTargetable: true };

    private void Rack(float distance)
    {
        (Ours.LastRack, _stands) = (Clock.Time, distance <= StandsWithin);
        EndHop();
        var gun = Enemy.Gun!;
        gun.CancelReload();
        gun.SetAmmo(gun.MagSize, Math.Max(gun.MagSize, gun.Reserve));
        Phase = Racks;
        Enemy.Walk.Halt();
    }

    private void Burst(float[] shells)
    {
        while (_fired < shells.Length && PhaseTime >= shells[_fired])
        {
            _fired++;
            FireShell();
        }

        if (PhaseTime >= BurstFor) Pauses(Rest(_raged.Value ? PauseInRage : Pause));
    }

    private void FireShell()
    {
        if (Enemy.Gun is not { } gun || KnownShot(KnowsFor) is not { } aim) return;
        var target = Enemy.Target!;
        aim -= target.Velocity.Flat() * TrailsBy;
        var way = aim - Enemy.EyePoint;
        if (way.Length() < 0.3f) return;
        var shell = ThreatTuning.PlayerShotDamage(gun.data.DamageAt(way.Length()) * gun.data.pellets * gun.damageScale);
        if (!Ours.Dealt.Allows(target, shell))
            aim += Vector3.Cross(Vector3.UnitY, way).Direction() * (Dice.Rules.Chance(0.5f) ? Wide : -Wide) + Vector3.UnitY * High;
        gun.ReleaseTrigger();
        if (Enemy.FireAt(gun, aim, Spread, out var report)) Ours.Dealt.Add(target, report.damageDealt);
    }

    private void Pauses(float seconds) => (_nextBurst, Phase) = (Clock.Time + seconds, 0);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        EnemyTemplates.DefineSoldier<ShotgunTwins>(EnemyRole.ShotgunTwins);
        EnemyTemplates.DefineSoldier<ShotgunTwins>(EnemyRole.ShotgunTwinB);
    }
}
