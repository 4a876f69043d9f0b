namespace Quellor;

// Heavy guns and sentinels. Metres and degrees, in the frame of the gun or the man: x to the right, y up, z ahead.
public static partial class LateSquads
{
    /// <summary>Somebody who moves farther than this no longer camps.</summary>
    internal const float MortarMoveRadius = 4f;

    internal const float GunArcDeg = 60f, GunRange = 70f;

    internal const float ShieldZ = 0.3f, ShieldHalfW = 0.6f, ShieldBottom = 0.3f, ShieldTop = 1.3f;

    /// <summary>The drum on a sentinel's back, seen from his upright chest.</summary>
    internal static readonly Vector3 DrumAt = new(0f, 0.40f, -0.42f), DrumSize = new(0.66f, 0.46f, 0.42f);
}
