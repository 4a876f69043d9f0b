/*
 * Turns grenades, hits, near misses and flashes into short reactions, each held as a deadline on
 * the clock. The event methods set those deadlines and raise signs on the enemy; they don't move
 * him. Holds then runs on each call with a time step: it drops limping and ducking once they
 * expire and advances a dive or a stumble, returning true while that occupies him. ThinkFirst
 * chooses the nearest grenade that he can know of and dives or runs from it. The list of player
 * grenades is static, so soldiers share it and Nearest prunes it once a frame.
 */
namespace Quellor;

/// <summary>What happens to a soldier between two thoughts: staggering, limping, ducking, being blinded, running or jumping away from a grenade.</summary>
public sealed class Reactions : EnemyAct
{
    private const float LimpMin = 2f, LimpMax = 3f, LimpSpeedScale = 0.55f;
    private const float StaggerSeconds = 0.45f, StaggerSpeedScale = 0.25f, StaggerShare = 0.34f, StaggerBlast = 20f;
    private const float ArmGunDelay = 0.6f, ArmSupportDelay = 0.35f;
    private const float FlashStepBack = 0.5f;
    private const float DuckSeconds = 0.5f, DuckGap = 1.6f, DuckChance = 0.7f;
    private const float ReactChance = 0.55f, FleeReaction = 0.45f, PlayerFragScale = 0.95f, EnemyFragRadius = 5.5f, SameFloor = 3f, FeltWithin = 2.5f;
    private const float DiveRange = 3.5f, DiveFuseLeft = 1f, DiveDistance = 2.6f, DiveMinRoom = 1.4f;
    /// <summary>
    /// All but the second are points on the clock of _diveT: he leaves the ground at 0.12 s,
    /// travels until 0.52 s, lies until 1.4 s and is free again at 1.9 s.
    /// </summary>
    private const float DiveLaunch = 0.12f, DiveAir = 0.4f, DiveDownEnd = 1.4f, DiveGetUp = 0.5f;

    /// <summary>Degrees a second: whoever faces the grenade has turned away from it when he leaps.</summary>
    private const float DiveTurn = 1500f;

    private static readonly List<Threat> PlayerFrags = new(8);
    private static long _fragTickFrame = -1;

    private float _limpUntil;
    private float _staggerUntil;
    private float _flashUntil;
    private float _flashStart;
    private float _duckUntil;
    private float _nextDuckAllowed;
    /// <summary>
    /// Seconds since the dive began; below zero means that he isn't diving.
    /// </summary>
    private float _diveT = -1f;
    private float _diveDist;
    private Vector3 _diveDir;
    /// <summary>
    /// The grenade that _fleeReact was rolled for, so that the dice fall once for it and not at
    /// each thought.
    /// </summary>
    private Transform? _fleesFrom;
    private bool _fleeReact;
    private float _fleeUntil;

    private readonly record struct Threat(Transform Thrown, float SeenAt, float BoomAt, float Radius);

    private bool Reacts => Enemy.Archetype?.Is(EnemyTraits.Reacts) == true && Enemy.Doing != EnemyAI.State.Dead && !Enemy.WoundedActive;

    /// <summary>Host: a player has thrown something that soldiers run from.</summary>
    public static void Track(Transform thrown, float fuseSeconds, float radius)
    {
        if (!Net.IsServer || PlayerFrags.Exists(one => one.Thrown == thrown)) return;
        // A fuse counts as 0.1 s at least, so a new entry isn't overdue at once.
        PlayerFrags.Add(new Threat(thrown, Clock.Time, Clock.Time + Math.Max(fuseSeconds, 0.1f), PlayerFragScale * radius));
    }

    /// <summary>Diving and blinded, it does nothing else.</summary>
    public override bool Holds(float delta)
    {
        if (Enemy.IsLimping && Clock.Time >= _limpUntil) Enemy.Show(EnemySign.Limp, false);
        if (Enemy.IsDucking && Clock.Time >= _duckUntil) Enemy.Show(EnemySign.Duck, false);
        return _diveT >= 0f ? Dive(delta) : Enemy.IsFlashed && Stumble(delta);
    }

    /// <summary>A grenade lands near: run, or jump when there is no time to run.</summary>
    public override bool ThinkFirst()
    {
        if (!Reacts || Enemy.Archetype!.Is(EnemyTraits.Lumbers) || Enemy.LiesDown || Enemy.StaysAtIt) return false;
        // With no threat left he still counts as fleeing until the last run order lapses, which
        // keeps other thoughts from turning him back.
        if (Nearest() is not { } threat) return Clock.Time < _fleeUntil;
        if (threat.Thrown != _fleesFrom)
        {
            (_fleesFrom, _fleeReact) = (threat.Thrown, Dice.Rules.Chance(ReactChance));
            if (_fleeReact) Enemy.Bark(EnemyVoice.Line.Incoming);
        }

        if (!_fleeReact) return Clock.Time < _fleeUntil;

        var position = Transform.Position;
        var away = (position - threat.Thrown.Position).Flat();
        var near = away.Length();
        // Almost on top of the grenade there is no usable direction and the division would blow
        // up, so he goes backwards.
        away = near < 0.1f ? -Transform.Forward.Flat().Direction() : away / near;
        // StartDive may refuse for lack of room; then he runs after all.
        if ((near < DiveRange || threat.BoomAt - Clock.Time < DiveFuseLeft) && StartDive(away)) return true;
        if (Enemy.IsBusy) Enemy.Interrupt(Interruption.Dives);
        var point = position + away * 8f + Enemy.Side() * Dice.Rules.Range(-2f, 2f);
        Enemy.ReleaseCover();
        Enemy.Walk.Go(Navigation.Sample(point, 3f, out var onGround) ? onGround : point, run: true);
        Enemy.Doing = EnemyAI.State.Advance;
        _fleeUntil = Clock.Time + 0.6f;
        return true;
    }

    public override float Pace(float speed)
    {
        // The cap comes before the scale, so a limping runner is no faster than a limping walker.
        // With a walk speed of 2 and a run speed of 5 he gets 1.1 either way, and 0.275 while he
        // also staggers.
        if (Enemy.IsLimping) speed = Math.Min(speed, Enemy.Archetype!.walkSpeed) * LimpSpeedScale;
        return Clock.Time < _staggerUntil ? speed * StaggerSpeedScale : speed;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (!Reacts || Enemy.IsSteady || Enemy.Health!.Current <= 0f || hit.amount <= 0f || Enemy.Body.Live()?.IsShieldedFrom(hit) == true) return;
        var blast = hit.kind == DamageKind.Explosion;
        // With 100 maximum health a bullet of 35 staggers and one of 30 doesn't; a blast needs
        // only 20, and a melee hit any damage.
        if (hit.amount >= StaggerShare * Enemy.Health.max || hit.kind == DamageKind.Melee || (blast && hit.amount >= StaggerBlast)) _staggerUntil = Clock.Time + StaggerSeconds;
        if (hit.kind is not (DamageKind.Bullet or DamageKind.Melee) || Enemy.LiesDown) return;
        // A hit point at the world origin counts as not given and is replaced by one 1.3 up the
        // middle of the body. Dividing by the visual size lets big and small soldiers share the
        // same hit zones.
        var local = hit.point.LengthSquared() <= 0.0001f ? new Vector3(0f, 1.3f, 0f) : Transform.InverseTransformPoint(hit.point) / Math.Max(EnemySize.Visual(Enemy.Archetype), 0.1f);
        switch (EnemyAI.ClassifyHit(local, hit.headshot))
        {
            case EnemyAI.HitZone.Leg:
                // A later, shorter roll must not cut a running limp short.
                _limpUntil = Math.Max(_limpUntil, Clock.Time + Dice.Rules.Range(LimpMin, LimpMax));
                Enemy.Show(EnemySign.Limp, true);
                break;
            case EnemyAI.HitZone.ArmRight:
                Enemy.DisturbAim(ArmGunDelay);
                break;
            case EnemyAI.HitZone.ArmLeft:
                Enemy.PauseBurst(ArmSupportDelay);
                break;
        }
    }

    public override void NearMiss()
    {
        if (!Reacts || Enemy.IsSteady || Enemy.IsFlashed || Enemy.IsDiving || Enemy.LiesDown || Clock.Time < _nextDuckAllowed) return;
        if (!Enemy.Cover.Exists() && Enemy.Walk.Velocity.LengthSquared() >= 1f) return;
        // Set before the dice, so a failed roll also uses up the gap; otherwise each bullet of a
        // burst would roll again until one succeeded.
        _nextDuckAllowed = Clock.Time + DuckGap;
        if (!Dice.Rules.Chance(DuckChance)) return;
        _duckUntil = Clock.Time + DuckSeconds;
        Enemy.Show(EnemySign.Duck, true);
        Enemy.DisturbAim(0.45f);
    }

    public override void Blinded(float seconds)
    {
        if (!Reacts || Enemy.IsDiving) return;
        // A second flash prolongs the blindness but keeps the start, so he doesn't step back
        // again.
        if (!Enemy.IsFlashed) _flashStart = Clock.Time;
        _flashUntil = Math.Max(_flashUntil, Clock.Time + seconds);
        Enemy.Show(EnemySign.Flashed, true);
        Enemy.Show(EnemySign.Duck, false);
        Enemy.Interrupt(Interruption.Blinded);
    }

    public override void Interrupted(Interruption why)
    {
        // Relies on the order of the enum: kinds below Wounded leave a running dive, limp or flash
        // alone.
        if (why < Interruption.Wounded) return;
        _diveT = -1f;
        _limpUntil = _duckUntil = _flashUntil = 0f;
        Enemy.Show(EnemySign.AnyReaction, false);
    }

    private Threat? Nearest()
    {
        // The first soldier to ask in a frame prunes for the rest. Entries stay 0.2 s past their
        // blast time unless the object is gone sooner.
        if (_fragTickFrame != Clock.Frame) PlayerFrags.RemoveAll(static one => !one.Thrown.Exists() || Clock.Time > one.BoomAt + 0.2f);
        _fragTickFrame = Clock.Frame;
        Threat? nearest = null;
        var least = float.MaxValue;
        foreach (var frag in PlayerFrags)
            if (Math.Abs(frag.Thrown.Position.Y - Transform.Position.Y) <= SameFloor) Weigh(frag);
        foreach (var grenade in EnemyGrenade.Live)
            if (!grenade.Consumed) Weigh(new Threat(grenade.Transform, grenade.SpawnTime, grenade.FuseEnd, EnemyFragRadius));
        return nearest;

        void Weigh(in Threat one)
        {
            var at = one.Thrown.Position;
            var distance = Maths.FlatDistance(at, Transform.Position);
            if (Clock.Time - one.SeenAt < FleeReaction || distance > one.Radius || distance >= least) return;
            // Within 2.5 m on his own floor he notices it unseen; otherwise he needs a line of
            // sight. That test comes last, so only a grenade that would become the nearest pays
            // for it.
            if ((distance > FeltWithin || Math.Abs(at.Y - Transform.Position.Y) > SameFloor) && !Combatant.CanSee(Enemy.EyePoint, at + Vector3.UnitY * 0.15f)) return;
            (nearest, least) = (one, distance);
        }
    }

    private bool StartDive(Vector3 away)
    {
        if (!Enemy.Walk.OnMesh || Enemy.IsFlashed) return false;
        // The ray stops at the edge of the walkable ground, less a margin of 0.2 m. An edge at 2 m
        // leaves a dive of 1.8 m; one at 1.5 m leaves 1.3 m, which is too short.
        var room = Navigation.Ray(Transform.Position, Transform.Position + away * DiveDistance, out var edge) ? edge.Distance - 0.2f : DiveDistance;
        if (room < DiveMinRoom) return false;
        // Comes before the dive is written down, so nothing that it resets can undo the new dive.
        Enemy.Interrupt(Interruption.Dives);
        (_diveDir, _diveT, _diveDist) = (away, 0f, Math.Min(room, DiveDistance));
        Enemy.Show(EnemySign.Duck, false);
        Enemy.Show(EnemySign.Dive, true);
        _fleeUntil = 0f;
        Enemy.Doing = EnemyAI.State.Advance;
        return true;
    }

    private bool Dive(float delta)
    {
        _diveT += delta;
        Enemy.Walk.Halt();
        Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(_diveDir), DiveTurn * delta);
        // Spreads the distance evenly over the time in the air: 2.6 m in 0.4 s is 6.5 m a second.
        if (_diveT is > DiveLaunch and <= DiveLaunch + DiveAir) Enemy.Walk.Step(_diveDir * (_diveDist / DiveAir * delta));
        if (_diveT >= DiveDownEnd) Enemy.Show(EnemySign.Dive, false);
        Enemy.StopRanged(delta);
        if (_diveT < DiveDownEnd + DiveGetUp) return true;
        _diveT = -1f;
        Enemy.ThinkNow();
        Enemy.HoldFire(0.3f);
        return false;
    }

    /// <summary>Stumbles back, sees nothing, does nothing.</summary>
    private bool Stumble(float delta)
    {
        if (Clock.Time >= _flashUntil)
        {
            Enemy.Show(EnemySign.Flashed, false);
            Enemy.HoldFire(0.35f);
            return false;
        }

        Enemy.Walk.Halt();
        var since = Clock.Time - _flashStart;
        // The speed falls from 1.3 m a second to zero at 0.5 s, about 0.3 m in all. The factor 2
        // belongs to FlashStepBack: with a longer step alone he would turn and drift forward.
        if (since < FlashStepBack) Enemy.Walk.Step(-Transform.Forward * ((1f - 2f * since) * 1.3f * delta));
        Enemy.StopRanged(delta);
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        // Static state outlives a match, and a leftover entry would hold a grenade of the last
        // one.
        PlayerFrags.Clear();
        _fragTickFrame = -1;
    }
}
