namespace Quellor;

// How to throw something so that it lands where it should.
public sealed partial class EnemyAI
{
    private const int ArcSteps = 12;
    private const float ArcNearGoal = 2f;

    /// <summary>Metres from its goal at which a grenade may come to lie.</summary>
    private const float RollsAtMost = 3.5f;

    /// <summary>Metres that a blast is kept away from friends.</summary>
    private const float FriendsWithin = 4f;

    private const float StandingChest = 1.25f;

    /// <summary>Flat first, then higher over whatever stands in the way.</summary>
    private static readonly float[] ArcHeights = [1f, 1.35f, 1.75f];

    /// <summary>Where a thrown thing leaves the hand, never inside a wall.</summary>
    public Vector3 HandPoint() =>
        EnemyGrenade.ClearOf(EyePoint, Transform.Position + Vector3.UnitY * (1.75f * EnemySize.Visual(Archetype)) + Transform.Forward * 0.3f + Transform.Right * 0.25f);

    /// <summary>True when nothing is in the way. The velocity is always good for a try.</summary>
    public static bool PlanThrow(Vector3 from, Vector3 aim, out Vector3 velocity) => Plan(from, aim, ThrowTime(from, aim), out velocity);

    /// <summary>The same for what is light and flies further.</summary>
    public static bool PlanLob(Vector3 from, Vector3 aim, out Vector3 velocity) => Plan(from, aim, Math.Clamp(Maths.FlatDistance(aim, from) / 13f, 0.8f, 2f), out velocity);

    /// <summary>
    /// The same for a grenade, whose whole flight is foretold, bounces and all: it goes off where its blast reaches the goal, not at the
    /// thrower's own feet, and hurts no friend.
    /// </summary>
    internal bool PlanGrenade(Vector3 from, Vector3 aim, float fuse, bool hurts, out Vector3 velocity) => Plan(from, aim, ThrowTime(from, aim), out velocity, (this, fuse, hurts));

    /// <param name="time">Seconds in the air, at least.</param>
    /// <param name="grenade">Who throws it, how long it burns, and whether it hurts.</param>
    private static bool Plan(Vector3 from, Vector3 aim, float time, out Vector3 velocity, (EnemyAI Thrower, float Fuse, bool Hurts)? grenade = null)
    {
        foreach (var height in ArcHeights)
        {
            velocity = ArcVelocity(from, aim + Vector3.UnitY * 0.1f, time * height);
            if (velocity.Length() > LaunchSpeedCap || !ArcIsClear(from, velocity, time * height, aim)) continue;
            if (grenade is not { } it || it.Thrower.EndsWell(from, velocity, aim, it.Fuse, it.Hurts)) return true;
        }

        velocity = ArcVelocity(from, aim, time * ArcHeights[1]);
        return false;
    }

    private static float ThrowTime(Vector3 from, Vector3 aim) => Math.Clamp(Maths.FlatDistance(aim, from) / 12f, 0.75f, 1.5f);

    /// <param name="time">Seconds in the air.</param>
    public static Vector3 ArcVelocity(Vector3 from, Vector3 to, float time) => (to - from) / time - Physics.Gravity * (0.5f * time);

    private bool EndsWell(Vector3 from, Vector3 velocity, Vector3 aim, float fuse, bool hurts)
    {
        Span<Vector3> path = stackalloc Vector3[(int)(EnemyGrenade.FragFuse / ThrowFlight.Step) + 2];
        var end = new ThrowFlight(ThrowForm.Grenade, from, velocity) { SolidGlass = true }.Foretell(fuse, path).End;
        if (Maths.FlatDistance(end, aim) > RollsAtMost || Explosions.BlastBlocked(Explosions.BlastEye(end), aim + Vector3.UnitY * StandingChest)) return false;
        return !hurts || ((end - Transform.Position).Length() > EnemyGrenade.FragRadius && !FriendsNear(end));
    }

    internal bool FriendsNear(Vector3 point)
    {
        foreach (var enemy in Alive)
            if (enemy != this && !enemy.IsDead && !enemy.Flies && Maths.FlatDistance(enemy.Transform.Position, point) < FriendsWithin) return true;
        return false;
    }

    private static bool ArcIsClear(Vector3 from, Vector3 velocity, float time, Vector3 aim)
    {
        var at = from;
        for (var step = 1; step <= ArcSteps; step++)
        {
            var t = time * step / ArcSteps;
            var next = from + velocity * t + Physics.Gravity * (0.5f * t * t);
            if (Physics.Line(at, next, Combatant.EnvMask, out var hit)) return Maths.FlatDistance(hit.Point, aim) <= ArcNearGoal;
            at = next;
        }

        return true;
    }
}
