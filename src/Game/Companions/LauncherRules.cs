namespace Quellor;

/// <summary>How a companion with a grenade launcher chooses, and how it aims.</summary>
public static class LauncherRules
{
    /// <summary>Metres within which somebody is shot at first, and only players must be clear of the blast.</summary>
    public const float CloseRange = 12f;

    /// <summary>How much sooner he takes this one: whoever is close, then plates and groups.</summary>
    /// <param name="plated">The gun does little to him.</param>
    /// <param name="neighbours">Others whom the same blast would reach.</param>
    public static float Preference(CompanionDef def, float distance, bool plated, int neighbours) =>
        distance < CloseRange ? 1f : distance > def.launchMaxRange ? -0.4f : (plated ? 0.5f : 0.2f) + 0.15f * Math.Clamp(neighbours, 0, 3);

    /// <summary>The flatter of the two ways to hit a place.</summary>
    /// <returns>False when it is out of reach, or right below.</returns>
    public static bool LaunchVelocity(Vector3 from, Vector3 to, float speed, out Vector3 velocity)
    {
        velocity = default;
        var way = (to - from).Flat();
        var (distance, height, gravity, square) = (way.Length(), to.Y - from.Y, -Physics.Gravity.Y, speed * speed);
        var inside = square * square - gravity * (gravity * distance * distance + 2f * height * square);
        if (distance < 0.5f || gravity <= 0f || inside < 0f) return false;
        var rise = MathF.Atan2(square - MathF.Sqrt(inside), gravity * distance);
        velocity = way / distance * (speed * MathF.Cos(rise)) + Vector3.UnitY * (speed * MathF.Sin(rise));
        return true;
    }
}
