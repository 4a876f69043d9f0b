/*
 * Turns a hit on a body into puffs, mist and drops, and a death soon after a bloody hit into a
 * pool on the floor. Blood and HitBody both ask Struck who was hit and whether it was the head,
 * but only Blood passes the victim on to NoteBleeder. StepBleeders has to run regularly: it moves
 * those who have died from _bleeders to _pendingPools, and lays each pool once its time has come.
 */
namespace Quellor;

// Bodies that are hit: with blood, or with dust and fibres for whoever prefers it. Who dies bleeding lies in a pool.
public sealed partial class Fx
{
    /// <summary>
    /// Hits closer than this show nothing at all, and Blood then doesn't note a bleeder either.
    /// </summary>
    private const float TooNear = 1.2f;
    private const float PoolDelay = 0.9f;

    /// <summary>Steeper than this are stairs. One walks on a slope between their steps, where a pool would hang in the air.</summary>
    private const float PoolSlope = 0.94f;

    /// <summary>Seconds after a hit within which whoever dies leaves a pool.</summary>
    private const float BleedsFor = 1.5f;

    /// <summary>Metres to the eyes.</summary>
    private const float PoolsWithin = 60f;

    /// <summary>
    /// Ordered by the last hit, oldest first, because NoteBleeder adds at the end and removals keep
    /// the order.
    /// </summary>
    private readonly List<(Health body, Vector3 way, float last)> _bleeders = new(24);
    private readonly List<(Vector3 at, float due, float size)> _pendingPools = new(8);
    private float _nextBleederCheck;

    /// <summary>
    /// The ray starts 0.25 m before the hit point and ends 0.25 m behind it, so it finds the
    /// collider again although only the point is known. With nothing there the answer is no victim
    /// and no head.
    /// </summary>
    private static (Health? victim, bool head) Struck(Vector3 p, Vector3 d)
    {
        if (!Physics.Ray(p - d * 0.25f, d, 0.5f, 1 << GameLayers.Enemy | 1 << GameLayers.Player | 1 << GameLayers.Ally, out var hit)) return (null, false);
        return (Hitbox.Resolve(hit.Collider, out _, out var head), head);
    }

    private void Blood(Vector3 p, Vector3 n, Vector3 d, float amount, float distance)
    {
        if (distance < TooNear) return;
        // From 80 m on the ray is saved: such a hit counts as neither head nor bleeder, so it
        // leaves no pool.
        var (victim, head) = distance < 80f ? Struck(p, d) : (null, false);
        if (victim.Exists()) NoteBleeder(victim, d);
        var more = head ? 1 : 0;
        // Leans the spray off the surface and back towards the shooter; a second, smaller set of
        // puffs follows the shot through the body.
        var axis = (n - 0.5f * d).Direction();
        for (var i = Count(2 + more, 3 + more, amount); i > 0; i--)
            _hitPuff.Emit(p + axis * 0.06f, Cone(axis, 0.6f) * Rand(0.5f, 1.4f) + Vector3.UnitY * 0.15f, Rand(0.16f, 0.28f) * (head ? 1.6f : 1f), Rand(0.35f, 0.55f), new Color(Rand(0.36f, 0.46f), 0.06f, 0.05f, 0.7f));
        for (var i = Count(1, 2, amount); i > 0; i--)
            _hitPuff.Emit(p + d * 0.1f, Cone(d, 0.5f) * Rand(1.2f, 2.6f), Rand(0.14f, 0.24f), Rand(0.3f, 0.45f), new Color(0.36f, 0.05f, 0.045f, 0.6f));
        _mist.Emit(p + axis * 0.08f, axis * Rand(0.3f, 0.7f) + Vector3.UnitY * 0.1f, head ? 0.85f : 0.45f, head ? 0.8f : 0.5f, new Color(0.52f, 0.12f, 0.1f, head ? 0.45f : 0.25f));
        if (distance > 40f) return;
        if (head)
            for (var i = 0; i < 6; i++) _drops.Emit(p + axis * 0.04f, Cone(axis + Vector3.UnitY * 0.4f, 0.7f) * Rand(1.5f, 3.5f), Rand(0.015f, 0.025f), Rand(0.3f, 0.6f), new Color(0.4f, 0.03f, 0.03f, 0.9f));
        FallingDrops(p, d, Count(head ? 4 : 2, head ? 6 : 4, amount));
        // Looks for a wall up to 2.2 m behind the body. The splat is delayed by the distance at 14
        // m/s: a wall 1.4 m away gets it after 0.1 s.
        if (!Dice.Effects.Chance(head ? 0.7f : 0.45f) || !Physics.Ray(p + d * 0.05f, d, 2.2f, Combatant.EnvMask, out var wall)) return;
        QueueSplat(wall.Point, wall.Normal, wall.Distance / 14f, Rand(0.22f, 0.4f) * (head ? 1.3f : 1f));
    }

    /// <summary>The first two leave a splat where and when they land.</summary>
    private void FallingDrops(Vector3 p, Vector3 d, int count)
    {
        // At least 1, so that weak or missing gravity can't lead to a division by zero below.
        var g = Math.Max(1f, -Physics.Gravity.Y);
        var hasFloor = Physics.Ray(p, -Vector3.UnitY, 3f, Combatant.EnvMask, out var floor);
        for (var i = 0; i < count; i++)
        {
            var v = Cone(d + Vector3.UnitY * 0.35f, 0.5f) * Rand(1.2f, 3.2f);
            // Time of flight down to the floor's height. Thrown up at 1 m/s from 1.2 m with g at
            // 9.81, a drop lands after (1 + sqrt(1 + 23.5)) / 9.81, about 0.61 s. Without a floor
            // within 3 m it just lives 0.9 s.
            var lands = hasFloor ? (v.Y + MathF.Sqrt(v.Y * v.Y + 2f * g * Math.Max(p.Y - floor.Point.Y, 0f))) / g : 0.9f;
            _drops.Emit(p, v, Rand(0.018f, 0.03f), Math.Min(lands, 1.5f), new Color(0.34f, 0.02f, 0.02f, 0.95f));
            if (!hasFloor || i >= 2 || lands >= 1.5f) continue;
            // The floor was measured below the hit, not where the drop lands. This second ray
            // accepts ground up to 0.4 m higher or lower there; past a ledge there is no splat.
            var spot = new Vector3(p.X + v.X * lands, floor.Point.Y + 0.4f, p.Z + v.Z * lands);
            if (Physics.Ray(spot, -Vector3.UnitY, 0.8f, Combatant.EnvMask, out var landing)) QueueSplat(landing.Point, landing.Normal, lands, Rand(0.14f, 0.26f));
        }
    }

    /// <summary>
    /// The bloodless counterpart of Blood. It never notes a bleeder, so no pool follows; armour or
    /// a head hit adds a flash and sparks instead.
    /// </summary>
    private void HitBody(Vector3 p, Vector3 n, Vector3 d, float amount, float distance, float grow)
    {
        if (distance < TooNear) return;
        var (victim, head) = distance < 80f ? Struck(p, d) : (null, false);
        var armoured = victim.Exists() && ShotTargets.IsArmored(victim);
        var axis = (n - 0.5f * d).Direction();
        var k = Math.Min(grow, 1.5f) * (head ? 1.4f : 1f);
        var more = head ? 1 : 0;
        for (var i = Count(2 + more, 3 + more, amount); i > 0; i--)
        {
            var q = Rand(0.52f, 0.64f);
            _hitPuff.Emit(p + axis * 0.06f, Cone(axis, 0.6f) * Rand(0.5f, 1.4f) + Vector3.UnitY * 0.15f, k * Rand(0.22f, 0.34f), Rand(0.35f, 0.55f), new Color(q, 0.95f * q, 0.86f * q, 0.8f));
        }

        for (var i = Count(1, 2, amount); i > 0; i--)
            _hitPuff.Emit(p + d * 0.1f, Cone(d, 0.5f) * Rand(1.2f, 2.6f), k * Rand(0.12f, 0.2f), Rand(0.3f, 0.45f), new Color(0.42f, 0.4f, 0.36f, 0.55f));
        _mist.Emit(p + axis * 0.08f, axis * Rand(0.3f, 0.7f) + Vector3.UnitY * 0.1f, head ? 0.75f : 0.4f, head ? 0.7f : 0.45f, new Color(0.74f, 0.71f, 0.66f, head ? 0.5f : 0.28f));
        Crumbs(p, axis, Count(3, 5, amount), new Color(0.3f, 0.28f, 0.23f));
        if (!armoured && !head) return;
        _flashCore.Emit(p + axis * 0.03f, default, Rand(0.1f, 0.16f), 0.035f, new Color(1f, 0.88f, 0.68f, 0.9f));
        Sparkle(p, Bounced(n, d), armoured ? Count(5, 8, amount) : Count(2, 4, amount), 0.7f, 3f, 9f, new Color(1f, 0.75f, 0.4f));
    }

    private void NoteBleeder(Health body, Vector3 way)
    {
        // Whoever is already dead isn't noted, so a killing hit counts only if it is noted before
        // the death.
        if (body.IsDead || body.team == Team.Neutral) return;
        // Removing the earlier entry and adding a new one renews the time and keeps the oldest hit
        // at index 0, which is the one to go when the list is full.
        for (var i = _bleeders.Count - 1; i >= 0; i--)
            if (_bleeders[i].body == body) _bleeders.RemoveAt(i);
        if (_bleeders.Count == 24) _bleeders.RemoveAt(0);
        _bleeders.Add((body, way, Now));
    }

    private void StepBleeders()
    {
        // Pending pools wait for this check too, so a death is noticed, and a pool laid, up to
        // about 0.2 s late.
        if (Now < _nextBleederCheck) return;
        _nextBleederCheck = Now + 0.2f;
        for (var i = _bleeders.Count - 1; i >= 0; i--)
        {
            var (body, way, last) = _bleeders[i];
            // Counted up to this check, not to the moment of death. Hit at 10.0 and found dead at
            // 10.5, a body gets its pool from 11.4 on.
            var isFresh = body.Exists() && Now - last <= BleedsFor;
            if (isFresh && !body.IsDead) continue;
            // Gone from here on, whether too much time has passed or the body is dead; a dead one
            // gets no second try if eight pools are waiting or the viewer is too far away.
            _bleeders.RemoveAt(i);
            if (isFresh && _pendingPools.Count < 8 && ViewerDistance(body.Transform.Position) < PoolsWithin)
                _pendingPools.Add((body.Transform.Position + way.Flat().Direction() * 0.7f, Now + PoolDelay, Rand(0.9f, 1.3f)));
        }

        for (var i = _pendingPools.Count - 1; i >= 0; i--)
        {
            var (at, due, size) = _pendingPools[i];
            if (due > Now) continue;
            _pendingPools.RemoveAt(i);
            // Reaches from 1 m above the spot to 1.5 m below it. A normal with Y of 0.94 is a
            // slope of about 20 degrees; steeper ground and water get no pool.
            if (Physics.Ray(at + Vector3.UnitY, -Vector3.UnitY, 2.5f, Combatant.EnvMask, out var floor) && floor.Normal.Y >= PoolSlope && SurfaceLookup.Classify(floor.Collider) != SurfaceType.Water)
                Spread(_pools, floor, size, PoolLife, 0.008f, Ragdoll.CorpseCap);
        }
    }
}
