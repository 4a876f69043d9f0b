namespace Quellor;

// How a helicopter brings soldiers, in seconds.
public static partial class LateSquads
{
    /// <summary>From the call to the place, and until the first soldier stands on the ground.</summary>
    internal const float HeliFlyIn = 7f, HeliSettle = 1.4f;

    /// <summary>From one soldier to the next.</summary>
    internal const float HeliRopeGap = 0.9f;

    /// <summary>After the last of them.</summary>
    internal const float HeliLeaveDelay = 1.2f;

    internal const float HeliMaxHover = 16f;
}
