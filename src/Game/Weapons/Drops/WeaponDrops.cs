namespace Quellor;

/// <summary>Where a gun comes to lie.</summary>
public static class WeaponDrops
{
    /// <summary>In place of a corpse: whoever dropped it still lives.</summary>
    public const ulong NoOne = ulong.MaxValue;

    /// <summary>Where a gun lies that somebody lets go of. What he wouldn't see from where he stands has fallen at his feet, and not through a wall.</summary>
    public static bool Beside(Vector3 feet, Vector3 place, float search, out Vector3 position)
    {
        const float eyes = 1.6f, lies = 0.1f;
        if (!Ground(place, search, out position)) return false;
        return !Physics.Line(feet + Vector3.UnitY * eyes, position + Vector3.UnitY * lies, Combatant.EnvMask) || Ground(feet, search, out position);
    }

    /// <summary>What somebody stands on, or comes down on if he has just leapt off an edge.</summary>
    public static Vector3 Below(Vector3 feet)
    {
        const float above = 0.6f, reach = 40f;
        return Physics.Ray(feet + Vector3.UnitY * above, -Vector3.UnitY, reach, Combatant.EnvMask, out var ground) ? ground.Point : feet;
    }

    /// <param name="search">Metres in which there has to be ground to stand on, so that somebody can get at the gun.</param>
    public static bool Ground(Vector3 near, float search, out Vector3 position)
    {
        const float above = 0.6f, reach = 1.6f;
        if (!Navigation.Sample(near, search, out position))
        {
            position = near;
            return false;
        }

        if (Physics.Ray(position + Vector3.UnitY * above, -Vector3.UnitY, reach, Combatant.EnvMask, out var ground)) position = ground.Point;
        return true;
    }
}
