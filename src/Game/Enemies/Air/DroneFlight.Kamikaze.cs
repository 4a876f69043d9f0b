/*
 * Flies a drone that rams, a bomber that has given up on grenades among them. SteerKamikaze picks
 * points on a circle around the target and asks the brain for a lock; FlyKamikaze moves the body
 * each step, watches the lock and starts the dive. Dive then moves the body itself, without Hover,
 * until something stops it and Burst sets off the charge. Each change of phase goes through the
 * brain, which also takes and gives back the target's token.
 */
namespace Quellor;

// Circles, locks on, dives.
public sealed partial class DroneFlight
{
    /// <summary>
    /// In order: radians, metres, seconds, metres.
    /// </summary>
    private const float LeadsBy = 0.55f, Wobble = 1.5f, ChecksEvery = 0.1f, TooNear = 0.5f;

    private float _radius, _way = 1f;
    private float _nextCheck;
    /// <summary>
    /// Set once by BeginDive and not turned after the target, so whoever steps aside is missed.
    /// </summary>
    private Vector3 _diveWay, _diveFrom;
    private float _diveLength;
    /// <summary>
    /// Keeps the charge from going off twice. DropDead sets it too, so that Died adds no blast.
    /// </summary>
    private bool _hasBurst;

    private void BeginKamikaze()
    {
        _brain.InitKamikaze(Clock.Time, Dice.Rules.Range(DroneRules.OrbitReadyMin, DroneRules.OrbitReadyMax));
        (_radius, _way) = (Dice.Rules.Range(DroneRules.OrbitRadiusMin, DroneRules.OrbitRadiusMax), Dice.Rules.Chance(0.5f) ? 1f : -1f);
    }

    private void SteerKamikaze(float distance)
    {
        if (_brain.Phase != DronePhase.Orbit || Enemy.Target.Live() is not { } target) return;
        if (!Enemy.SeesTarget)
        {
            Enemy.Pursue(distance, mayRun: true);
            return;
        }

        var away = (Transform.Position - target.Transform.Position).Flat();
        // The point lies 0.55 radians further round than the drone. With a radius of 8 and the
        // drone at angle 0, that is about (6.8, 4.2) from the target. Right above him there is no
        // angle, so one is drawn.
        var angle = (away.LengthSquared() <= 0.01f ? Dice.Rules.Range(0f, MathF.Tau) : MathF.Atan2(away.Z, away.X)) + _way * LeadsBy;
        var radius = _radius + Wobble * MathF.Sin(1.7f * Clock.Time + Enemy.ObjectId);
        var point = target.Transform.Position + new Vector3(MathF.Cos(angle), 0f, MathF.Sin(angle)) * radius;
        // No ground near the point: it turns round, and the next point lies on the other side.
        if (Navigation.Sample(point, 3f, out var ground)) point = ground;
        else _way = -_way;
        if (Dice.Rules.Chance(0.03f)) _way = -_way;
        Enemy.Walk.Go(point, run: true);
        // The sweep through the world comes last, when all the cheaper questions are answered.
        // TryLock follows after that, because it takes a token which would have to be given back.
        if (!_brain.WantsLock(Clock.Time) || distance is < DroneRules.LockRangeMin or > DroneRules.LockRangeMax || !target.IsTargetable || !HasRoomTo(target)) return;
        if (!_brain.TryLock(target, Clock.Time)) return;
        // Makes FlyKamikaze test the line to the target at its first step.
        _nextCheck = 0f;
        if (IsSpawned) Locks.Send(this, target.Object.GetInParents<NetworkObject>()?.ObjectId ?? 0);
    }

    private bool HasRoomTo(Combatant target)
    {
        var way = target.ChestPoint - Transform.Position;
        // The sweep ends half a metre short of the chest, and nearer than that none of it is left.
        // It is wider than the one in Dive, 0.25 against 0.2.
        return way.Length() < 0.5f || !Physics.SphereCast(Transform.Position, 0.25f, way, way.Length() - 0.5f, Combatant.EnvMask, out _);
    }

    private void FlyKamikaze(float delta)
    {
        // Hover would pull it back above its legs, so a dive must not get that far.
        if (_brain.Phase == DronePhase.Dive)
        {
            Dive(delta);
            return;
        }

        if (_brain.Phase == DronePhase.Spent) return;
        if (_brain.Phase == DronePhase.Lock) Enemy.Walk.Halt();
        KeepBelowCeiling(DroneRules.Hover);
        Hover(delta);
        var target = Enemy.Target.Live();
        Face(target is not null && (Enemy.SeesTarget || _brain.Phase == DronePhase.Lock) ? target.ChestPoint - Transform.Position : _legs.Velocity, delta);
        if (_brain.Phase != DronePhase.Lock) return;
        // Only the one it locked on to has been warned; if the enemy's target changes, the lock is
        // lost.
        var lost = target is not { IsTargetable: true } || target != _brain.Target;
        if (!lost && Clock.Time >= _nextCheck)
        {
            _nextCheck = Clock.Time + ChecksEvery;
            lost = !Combatant.CanReach(Transform.Position, target!.ChestPoint);
        }

        if (lost) _brain.Abort(Clock.Time, DroneRules.AbortLockout, 1f);
        else if (_brain.LockDone(Clock.Time)) BeginDive(target!);
    }

    private void BeginDive(Combatant target)
    {
        var way = target.ChestPoint - Transform.Position;
        // Too short a way gives no sure direction. Abort gives the token back in either case.
        if (way.Length() < TooNear || !_brain.BeginDive(Clock.Time))
        {
            _brain.Abort(Clock.Time, DroneRules.AbortLockout, 1f);
            return;
        }

        (_diveWay, _diveFrom, _diveLength) = (way.Direction(), Transform.Position, Math.Min(way.Length(), DroneRules.DiveMaxDistance));
        if (IsSpawned) Dives.Send(this, target.ChestPoint);
        // Straight up or down there is no heading, and it keeps the one it has.
        if (_diveWay.Flat().LengthSquared() > 0.001f) Transform.Rotation = Look.Along(_diveWay.Flat());
    }

    private void Dive(float delta)
    {
        var at = Transform.Position;
        var flown = Vector3.Distance(_diveFrom, at);
        // The last step is cut to what is left: at 9.9 of 10 metres it is 0.1 at most, and the
        // test below then sets it off.
        var step = Math.Min(DroneRules.DiveSpeed * delta, Math.Max(_diveLength - flown, 0f));
        // A wall shortens the step by at least 0.05, unless it is 0 already, so a step cut short
        // is the sign of a hit.
        var strikes = step > 0f && Physics.SphereCast(at, 0.2f, _diveWay, step, Combatant.EnvMask, out var wall) ? Math.Max(wall.Distance - 0.05f, 0f) : step;
        var moved = _diveWay * strikes;
        Transform.Position = at + moved;
        // The legs go along underneath, so that after a dive broken off Hover starts from here and
        // not from where it began.
        if (_legs.IsOnMesh) _legs.Move(moved.Flat());
        if (strikes < step || flown + step >= _diveLength - 0.01f || Touches(Combatant.PlayerSide) || Touches(Combatant.Structures)) Burst();
    }

    private bool Touches(List<Combatant> side)
    {
        var at = Transform.Position;
        foreach (var body in side)
        {
            if (!body.IsActive) continue;
            var (feet, head) = (body.Transform.Position + Vector3.UnitY * 0.2f, body.ChestPoint + Vector3.UnitY * 0.4f);
            // Measures to the nearest point of an upright line through the body. With feet at 0
            // and chest at 1.2 it runs from 0.2 to 1.6, so a drone right above at 2 is 0.4 away.
            if (Vector3.Distance(at, Vector3.Clamp(at with { X = feet.X, Z = feet.Z }, feet, head)) <= DroneRules.ContactRadius) return true;
        }

        return false;
    }

    private void Burst()
    {
        if (_hasBurst || !_brain.Detonate(Clock.Time)) return;
        // Has to stand before the damage below, whose death leads to Died.
        _hasBurst = true;
        var at = Transform.Position;
        if (!EnemyAI.MatchOver)
        {
            // Weaker enemies blast less, stronger ones no more: 0.7 stays 0.7, 1.4 becomes 1.
            var scale = Math.Min(Enemy.Scaling.damage, 1f);
            Explosions.Exploded.Raise(new Blast(at, DroneRules.BlastRadius, DroneRules.BlastDamage * scale, Object, Team.Enemies));
            Strike(Combatant.PlayerSide, at, scale);
            Strike(Combatant.Structures, at, scale);
            EnemyAI.ServerDamageEnemies(at, DroneRules.BlastRadius, DroneRules.BlastDamage * scale * DroneRules.BlastEnemyShare, DroneRules.BlastEdge);
        }

        // Carries the place as well as the id, for those who can't find the drone any more.
        Bursts.Send((Enemy.ObjectId, at));
        if (Enemy.Health.Live() is { IsDead: false } health)
            health.ApplyDamage(new DamageInfo { amount = 10f * health.max + 1000f, point = at, direction = _diveWay, origin = at, attackerTeam = Team.Neutral, kind = DamageKind.Explosion });
    }

    private void Strike(List<Combatant> side, Vector3 at, float scale)
    {
        // A copy, since the harm done may change the list while it is being walked.
        foreach (var body in side.ToArray())
        {
            var amount = DroneRules.BlastAt(Vector3.Distance(at + Vector3.UnitY * 0.1f, body.ChestPoint), scale) * PlayerPerks.BlastScaleFor(body);
            // People get a pause between two of them; what they have built gets none.
            if (amount <= 0f || (!body.isStructure && !DroneTokens.BlastMayHurt(body, Clock.Time)) || !Reaches(at, body)) continue;
            // Comes after the test for cover, so a blast behind a wall starts no pause.
            if (!body.isStructure) DroneTokens.NoteBlast(body, Clock.Time);
            Hurt(body, at, amount);
        }
    }
}
