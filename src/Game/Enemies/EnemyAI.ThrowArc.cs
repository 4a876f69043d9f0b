namespace Quellor;

// How to throw something so that it lands where it should.
public sealed partial class EnemyAI
{
    private const int ArcSteps = 12;
    private const float ArcNearGoal = 2f;

    /// <summary>Flat first, then higher over whatever stands in the way.</summary>
    private static readonly float[] ArcHeights = [1f, 1.35f, 1.75f];

    /// <summary>Where a thrown thing leaves the hand, never inside a wall.</summary>
    public Vector3 HandPoint() =>
        EnemyGrenade.ClearOf(EyePoint, Transform.Position + Vector3.UnitY * (1.75f * EnemySize.Visual(Archetype)) + Transform.Forward * 0.3f + Transform.Right * 0.25f);

    /// <summary>True when nothing is in the way. The velocity is always good for a try.</summary>
    public static bool PlanThrow(Vector3 from, Vector3 aim, out Vector3 velocity)
    {
        var time = Math.Clamp((aim - from).Flat().Length() / 12f, 0.75f, 1.5f);
        foreach (var height in ArcHeights)
        {
            velocity = ArcVelocity(from, aim + Vector3.UnitY * 0.1f, time * height);
            if (velocity.Length() <= LaunchSpeedCap && ArcIsClear(from, velocity, time * height, aim)) return true;
        }

        velocity = ArcVelocity(from, aim, time * ArcHeights[1]);
        return false;
    }

    /// <param name="time">Seconds in the air.</param>
    public static Vector3 ArcVelocity(Vector3 from, Vector3 to, float time) => (to - from) / time - Physics.Gravity * (0.5f * time);

    private static bool ArcIsClear(Vector3 from, Vector3 velocity, float time, Vector3 aim)
    {
        var at = from;
        for (var step = 1; step <= ArcSteps; step++)
        {
            var t = time * step / ArcSteps;
            var next = from + velocity * t + Physics.Gravity * (0.5f * t * t);
            if (Physics.Line(at, next, Combatant.EnvMask, out var hit)) return (hit.Point - aim).Flat().Length() <= ArcNearGoal;
            at = next;
        }

        return true;
    }
}
