namespace Quellor;

// Holes in the glass. Something beside a hole, but not level with it, may use the strip that the hole would otherwise take.
public static partial class HudCoreLayout
{
    private const float TopColumnSpan = 480f;
    private const float CornerMarginMm = 1.7f;
    private const float CornerMarginShare = 28f / 1080f;
    private const float CutoutPadPx = 16f;

    /// <summary>A screen as the layout sees it, in pixels from the lower left.</summary>
    public struct Screen
    {
        public float w, h, dpi;

        public float safeX, safeY, safeW, safeH;

        /// <summary>How large the display is drawn.</summary>
        public float k;

        /// <summary>Height in units of the buttons on the glass.</summary>
        public float touchRefH;

        /// <summary>The sides of those buttons are exchanged.</summary>
        public bool leftHanded;

        public IReadOnlyList<HudBox>? cutouts;

        /// <summary>Units of the display for each pixel.</summary>
        public readonly float PerPx => h <= 0f ? 1f : HudRules.ReferenceHeight / (h * k);
    }

    public static HudBox SafeBox(in Screen s)
    {
        var p = s.PerPx;
        return new HudBox(p * s.safeX, p * s.safeY, p * (s.safeX + s.safeW), p * (s.safeY + s.safeH));
    }

    /// <summary>Pixels that an element between two heights keeps from the left or right edge.</summary>
    public static float EdgeInsetPx(in Screen s, bool right, float y0px, float y1px)
    {
        var inset = right ? s.w - (s.safeX + s.safeW) : s.safeX;
        if (inset <= 0f) return 0f;
        if (s.cutouts is not { Count: > 0 } cutouts) return inset;
        var beside = false;
        for (var i = 0; i < cutouts.Count; i++)
        {
            if (!OnEdge(cutouts[i], s, right, inset)) continue;
            if (InBand(cutouts[i], s, y0px, y1px)) return inset;
            beside = true;
        }

        return beside ? Math.Min(inset, CornerMarginPx(s)) : inset;
    }

    /// <summary>Pixels that the radar and the column below it keep from the left edge.</summary>
    public static float ColumnLeftPx(in Screen s) => EdgeInsetPx(s, false, s.safeY + s.safeH - TopColumnSpan / s.PerPx, s.h);

    public static float LeftInsetFor(in Screen s, float y0, float y1)
    {
        var p = s.PerPx;
        return p * EdgeInsetPx(s, false, y0 / p, y1 / p);
    }

    private static float CornerMarginPx(in Screen s) => s.dpi > 1f ? s.dpi * CornerMarginMm / 25.4f : s.h * CornerMarginShare;

    private static bool OnEdge(HudBox hole, in Screen s, bool right, float inset) =>
        right ? hole.x1 >= s.w - inset - 2f && hole.Cx > s.w * 0.5f : hole.x0 <= inset + 2f && hole.Cx < s.w * 0.5f;

    /// <summary>Also where the hole would be with the phone turned round, so that nothing jumps then.</summary>
    private static bool InBand(HudBox hole, in Screen s, float y0, float y1) =>
        Meets(hole.y0, hole.y1, y0, y1) || Meets(s.h - hole.y1, s.h - hole.y0, y0, y1);

    private static bool Meets(float from, float to, float y0, float y1) => y0 < to + CutoutPadPx && from - CutoutPadPx < y1;
}
