namespace Quellor;

// Heavy guns, their crews, and sentinels. Metres and degrees, in the frame of the gun or the man: x to the right, y up, z ahead.
public static partial class LateEnemyTuning2
{
    /// <summary>Somebody who moves farther than this no longer camps.</summary>
    internal const float MortarMoveRadius = 4f;

    internal const float GunArcDeg = 60f, GunRange = 70f;

    internal const float ShieldZ = 0.3f, ShieldHalfW = 0.6f, ShieldBottom = 0.3f, ShieldTop = 1.3f;

    /// <summary>Heights of a man on his knees.</summary>
    internal const float KneelChest = 0.8f, KneelHead = 1.15f;

    /// <summary>The drum on a sentinel's back, his chest, and the plate before it.</summary>
    internal const float DrumX = 0f, DrumZ = -0.36f, DrumW = 0.56f, DrumD = 0.3f;

    internal const float ChestHalfW = 0.3f, ChestHalfD = 0.19f;

    internal const float PlateZ = 0.24f, PlateHalfW = 0.39f, PlateHalfD = 0.03f;
}
