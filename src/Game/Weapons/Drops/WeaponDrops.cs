namespace Quellor;

/// <summary>Where a gun comes to lie.</summary>
public static class WeaponDrops
{
    /// <summary>In place of a corpse: whoever dropped it still lives.</summary>
    public const ulong NoOne = ulong.MaxValue;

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
