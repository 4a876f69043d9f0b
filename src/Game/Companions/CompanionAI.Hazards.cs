namespace Quellor;

// Where nobody should stand.
public sealed partial class CompanionAI
{
    private const float FragAvoid = 5.5f, StunAvoid = 4f, FireAvoid = 2f, StepBeyond = 1.5f;

    /// <summary>Metres beyond the edge of a cloud.</summary>
    private const float Margin = 0.6f;

    private static readonly float[] StepAngles = [0f, 45f, -45f, 90f, -90f, 135f, -135f];

    private float _nextHazardStep;

    /// <summary>What is wrong with a place. In smoke one only sees nothing.</summary>
    internal enum Hazard { None, Smoke, Danger }

    internal static Hazard HazardAt(Vector3 point) => HazardAt(point, out _, out _);

    /// <param name="centre">Of whatever makes it dangerous.</param>
    /// <param name="radius">How far that reaches.</param>
    private static Hazard HazardAt(Vector3 point, out Vector3 centre, out float radius)
    {
        foreach (var grenade in EnemyGrenade.Live)
        {
            if (!grenade.Exists() || !grenade.IsEnemy || grenade.Consumed) continue;
            if (Covers(grenade.Transform.Position, grenade.Kind == EnemyGrenadeKind.Stun ? StunAvoid : FragAvoid, 2.5f, out centre, out radius)) return Hazard.Danger;
        }

        for (var i = 0; i < GasCloud.Active.Count; i++)
            if (Covers(GasCloud.Active[i].Transform.Position, GasCloud.Active[i].Radius + Margin, 3f, out centre, out radius)) return Hazard.Danger;
        if (BossFirePatches.Burning(point) || BossFirePatches.Burning(point + Vector3.UnitX * Margin) || BossFirePatches.Burning(point - Vector3.UnitX * Margin)
            || BossFirePatches.Burning(point + Vector3.UnitZ * Margin) || BossFirePatches.Burning(point - Vector3.UnitZ * Margin))
        {
            (centre, radius) = (point, FireAvoid);
            return Hazard.Danger;
        }

        for (var i = 0; i < SmokeScreen.Active.Count; i++)
            if (SmokeScreen.Active[i].Density > 0f && Covers(SmokeScreen.Active[i].Transform.Position, SmokeScreen.Active[i].Radius, 3.4f, out centre, out radius)) return Hazard.Smoke;
        (centre, radius) = (point, 0f);
        return Hazard.None;

        bool Covers(Vector3 at, float reach, float height, out Vector3 middle, out float around)
        {
            (middle, around) = (at, reach);
            return Math.Abs(at.Y - point.Y) <= height && Flat(at, point) < reach;
        }
    }

    private static float HazardPenalty(Vector3 point) => HazardAt(point) switch { Hazard.Danger => 3f, Hazard.Smoke => 1f, _ => 0f };

    private void StepOutOfHazards()
    {
        if (_prone || Clock.Time < _nextHazardStep) return;
        var hazard = HazardAt(Place, out var centre, out var radius);
        if (hazard == Hazard.None || (hazard == Hazard.Smoke && (_reviving || _goal == CompanionGoal.Revive))) return;
        StopReviving();
        var away = (Place - centre).Flat();
        var step = Math.Max(radius - away.Length(), 0f) + StepBeyond;
        if (away.LengthSquared() < 0.01f) away = (Place - LeaderPlace).Flat();
        away = away.LengthSquared() < 0.01f ? -LeaderForward : away.Direction();
        foreach (var angle in StepAngles)
        {
            if (!OnMesh(Place + Vector3.Transform(away, Look.Yaw(angle)) * step, 1.5f, out var spot) || HazardAt(spot) == Hazard.Danger) continue;
            StepAside(spot, Def.runSpeed, 0.8f);
            _nextHazardStep = Clock.Time + 0.3f;
            return;
        }
    }
}
