namespace Quellor;

/// <summary>
/// Finds places for the corners of the display: ammunition, health with money, and the radar. They keep clear of holes in the glass and of
/// the buttons on it.
/// </summary>
public static partial class HudCoreLayout
{
    public const float AmmoW = 360f, AmmoH = 150f;
    public const float VitWFull = 420f, VitHFull = 110f, VitWClean = 640f, VitHClean = 40f;
    public const float AmmoDefX = -56f, AmmoDefY = 52f;
    public const float VitDefX = 56f, VitDefY = 52f;
    public const float RadarHudX = 40f, RadarHudY = -34f, RadarHudSize = 220f;
    public const float CleanAmmoScale = 0.6f, StripAmmoScale = 0.9f;
    public const float StripGap = 24f, StripLeftReach = 190f, StripRightReach = 180f, StripTopReach = 96f, StripEquipY = -58f;
    public const float CleanMoneyX = 470f, CleanMoneyY = 0f;

    private const float TouchAmmoOffX = -94f, TouchAmmoOffY = 688f;
    private const float VitTouchX = 40f, VitTouchY = 20f;
    private const float VitReachFull = 470f, VitReachClean = 700f;
    private const float NudgeGap = 10f;

    /// <summary>Where everything stands, in units of the display.</summary>
    public struct Result
    {
        public HudBox ammo, vitals, money, radar;

        public HudBox safe, container;

        /// <summary>Ammunition as a narrow strip beside the radar.</summary>
        public bool ammoStrip;

        /// <summary>From the upper left corner of the parent for the strip, else from the lower right one.</summary>
        public float ammoX, ammoY;

        /// <summary>From the lower left corner of the parent.</summary>
        public float vitX, vitY;

        public float ammoScale;

        /// <summary>What the column at the left edge keeps free.</summary>
        public float columnLeft;

        /// <summary>What is free at the height of the vitals.</summary>
        public HudBox vitFree;
    }

    /// <param name="mode">How much is shown.</param>
    /// <param name="s">The screen.</param>
    /// <param name="keepOut">Buttons on the glass.</param>
    /// <param name="parentIsSafe">The blocks hang in the safe area instead of the whole screen.</param>
    public static Result Solve(HudMode mode, in Screen s, IReadOnlyList<HudBox>? keepOut, bool parentIsSafe)
    {
        var p = s.PerPx;
        var full = mode == HudMode.Full;
        var result = new Result
        {
            container = new HudBox(0f, 0f, p * s.w, p * s.h),
            safe = SafeBox(s),
            ammoStrip = !full && s.touchLayout,
            ammoScale = full ? 1f : s.touchLayout ? StripAmmoScale : CleanAmmoScale,
            columnLeft = p * ColumnLeftPx(s),
        };
        var parent = parentIsSafe ? result.safe : result.container;
        var left = result.columnLeft + RadarHudX;
        var top = result.safe.y1 + RadarHudY;
        result.radar = new HudBox(left, top - RadarHudSize, left + RadarHudSize, top);
        result.vitFree = result.safe;
        var clear = s.touchLayout && keepOut is { Count: > 0 } ? keepOut : null;

        PlaceAmmo(ref result, s, parent, clear);
        if (s.touchLayout) PlaceVitalsBetweenThumbs(ref result, s, full, parent, clear);
        else PlaceVitals(ref result, full, parent);
        var v = result.vitals;
        result.money = full ? new HudBox(v.x0, v.y0 + 40f, v.x0 + 220f, v.y0 + 90f) : new HudBox(v.x0 + CleanMoneyX, v.y0 + CleanMoneyY, v.x0 + 630f, v.y0 + 34f);
        return result;
    }

    private static void PlaceAmmo(ref Result result, in Screen s, HudBox parent, IReadOnlyList<HudBox>? keepOut)
    {
        if (result.ammoStrip)
        {
            var (x, y) = HudRules.StripCorner(result.radar.x1, result.radar.y1, StripAmmoScale);
            result.ammo = new HudBox(x - StripLeftReach * StripAmmoScale, y + StripEquipY * StripAmmoScale, x + StripRightReach * StripAmmoScale, y + StripTopReach * StripAmmoScale);
            (result.ammoX, result.ammoY) = (x - parent.x0, y - parent.y1);
        }
        else
        {
            var touch = s.touchLayout ? HudRules.TouchToHud(s.touchRefH, s.k) : 0f;
            (result.ammoX, result.ammoY) = (AmmoDefX + TouchAmmoOffX * touch, AmmoDefY + TouchAmmoOffY * touch);
            var (right, bottom) = (parent.x1 + result.ammoX, parent.y0 + result.ammoY);
            result.ammo = new HudBox(right - AmmoW * result.ammoScale, bottom, right, bottom + AmmoH * result.ammoScale);
        }

        var placed = keepOut is null ? HudRules.Clamp(result.ammo, result.safe) : HudRules.Nudge(result.ammo, keepOut, result.safe, NudgeGap);
        result.ammoX += placed.x0 - result.ammo.x0;
        result.ammoY += placed.y0 - result.ammo.y0;
        result.ammo = placed;
    }

    private static void PlaceVitals(ref Result result, bool full, HudBox parent)
    {
        var (x, y) = (parent.x0 + VitDefX, parent.y0 + VitDefY);
        var wanted = full ? new HudBox(x, y, x + VitWFull, y + VitHFull) : new HudBox(x, y, x + VitWClean, y + VitHClean);
        result.vitals = HudRules.Clamp(wanted, result.safe);
        (result.vitX, result.vitY) = (result.vitals.x0 - parent.x0, result.vitals.y0 - parent.y0);
    }

    private static void PlaceVitalsBetweenThumbs(ref Result result, in Screen s, bool full, HudBox parent, IReadOnlyList<HudBox>? keepOut)
    {
        var (width, height) = full ? (VitWFull, VitHFull) : (VitWClean, VitHClean);
        var bottom = result.safe.y0 + VitTouchY;
        var free = FreeBox(s, bottom, bottom + height);
        var left = s.leftHanded ? free.x1 - VitTouchX - (full ? VitReachFull : VitReachClean) : free.x0 + VitTouchX;
        var vitals = Within(new HudBox(left, bottom, left + width, bottom + height), free);

        // It may have moved to another height, where less is free.
        var there = FreeBox(s, vitals.y0, vitals.y1);
        if (vitals.x0 < there.x0 - 0.01f || vitals.x1 > there.x1 + 0.01f) vitals = Within(vitals, result.safe);
        else result.vitFree = there;
        result.vitals = vitals;
        (result.vitX, result.vitY) = (vitals.x0 - parent.x0, vitals.y0 - parent.y0);

        HudBox Within(HudBox box, HudBox bounds) => keepOut is null ? HudRules.Clamp(box, bounds) : HudRules.Nudge(box, keepOut, bounds, NudgeGap);
    }
}
