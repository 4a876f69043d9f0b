namespace Quellor;

// Where nobody should stand.
public sealed partial class CompanionAI
{
    private const float FragAvoid = 5.5f, StunAvoid = 4f, StepBeyond = 1.5f;

    private static readonly float[] StepAngles = [0f, 45f, -45f, 90f, -90f, 135f, -135f];

    private float _nextHazardStep;

    /// <summary>An enemy's grenade lies there.</summary>
    internal static bool HazardAt(Vector3 point, out Vector3 centre, out float radius)
    {
        foreach (var grenade in EnemyGrenade.Live)
        {
            if (!grenade.Exists() || !grenade.IsEnemy || grenade.Consumed) continue;
            (centre, radius) = (grenade.Transform.Position, grenade.Kind == EnemyGrenadeKind.Stun ? StunAvoid : FragAvoid);
            if (Math.Abs(centre.Y - point.Y) <= 2.5f && Flat(centre, point) < radius) return true;
        }

        (centre, radius) = (point, 0f);
        return false;
    }

    private void StepOutOfHazards()
    {
        if (_prone || Clock.Time < _nextHazardStep || !HazardAt(Place, out var centre, out var radius)) return;
        StopReviving();
        var away = (Place - centre).Flat();
        var step = Math.Max(radius - away.Length(), 0f) + StepBeyond;
        if (away.LengthSquared() < 0.01f) away = (Place - LeaderPlace).Flat();
        away = away.LengthSquared() < 0.01f ? -LeaderForward : away.Direction();
        foreach (var angle in StepAngles)
        {
            if (!OnMesh(Place + Vector3.Transform(away, Look.Yaw(angle)) * step, 1.5f, out var spot) || HazardAt(spot, out _, out _)) continue;
            StepAside(spot, Def.runSpeed, 0.8f);
            _nextHazardStep = Clock.Time + 0.3f;
            return;
        }
    }
}
