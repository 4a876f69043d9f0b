namespace Quellor.Engine;

/// <summary>What a finger on a list means: a tap on what lies there, the start of a drag, or a stop. Ways are measured on the glass, in 160ths of an inch.</summary>
public static class TouchTapRules
{
    /// <summary>No finger is ever quite still: less than this is a tap.</summary>
    public const float SlopDp = 10f;

    /// <summary>Whoever touches a list that moves faster than this, a second, only stops it.</summary>
    public const float FlingStopDp = 50f;

    /// <summary>Of a screen that doesn't tell.</summary>
    private const float UnknownDpi = 160f;

    private const float LeastPixels = 10f;

    /// <summary>Pixels that a pressed pointer moves before a drag begins.</summary>
    public static float DragThreshold(InputKind device, float dpi) => device == InputKind.Touch ? Math.Max(LeastPixels, Maths.Round(Px(SlopDp, dpi))) : LeastPixels;

    public static bool StopsFling(float pixelsASecond, float dpi) => pixelsASecond > Px(FlingStopDp, dpi);

    private static float Px(float dp, float dpi) => dp * (dpi > 1f ? dpi : UnknownDpi) / 160f;
}
