namespace Quellor;

// How large things are on glass of a known size.
public static partial class HudRules
{
    public const float ReferenceHeight = 1080f;

    private const float MmPerInch = 25.4f;
    private const float PhoneMm = 67.5f;
    private const float MinK = 0.7f, MaxK = 1f;

    /// <summary>1 up to the height of a phone; taller glass gets a display that takes a smaller part of it.</summary>
    public static float PhysicalK(float heightPx, float dpi, bool touchDevice)
    {
        if (heightPx <= 0f || dpi <= 1f || !touchDevice) return 1f;
        var mm = heightPx / dpi * MmPerInch;
        return mm is < 40f or > 400f ? 1f : MathF.Round(Math.Clamp(PhoneMm / mm, MinK, MaxK) * 100f) / 100f;
    }

    /// <summary>How large the display may be in a window of this shape: the corners of the lower edge need a width of five quarters of the height.</summary>
    public static float WindowK(int width, int height) => height < 1 ? 1f : Math.Max(0.55f, width / (1.25f * height));

    /// <summary>Units from bottom to top for buttons that keep their size under the thumb.</summary>
    public static float TouchReferenceHeight(float heightPx, float dpi) =>
        heightPx <= 0f || dpi <= 1f ? ReferenceHeight : Math.Clamp(MathF.Round(heightPx / dpi * MmPerInch * 1.6f) * 10f, 900f, 1440f);

    /// <summary>Where buttons may begin beside the radar, in their own units.</summary>
    public static float TouchCmdX(float touchReferenceHeight) => Math.Max(345f, touchReferenceHeight / ReferenceHeight * 436f + 62f);

    public static float TouchToHud(float touchReferenceHeight, float k) => ReferenceHeight / touchReferenceHeight / k;
}
