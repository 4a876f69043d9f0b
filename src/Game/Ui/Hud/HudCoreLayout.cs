namespace Quellor;

/// <summary>Finds places for the corners of the display: ammunition, health with money, and the radar. They keep clear of holes in the glass.</summary>
public static partial class HudCoreLayout
{
    public const float AmmoW = 360f, AmmoH = 150f;
    public const float VitWFull = 420f, VitHFull = 110f, VitWClean = 640f, VitHClean = 40f;
    public const float AmmoDefX = -56f, AmmoDefY = 52f;
    public const float VitDefX = 56f, VitDefY = 52f;
    public const float RadarHudX = 40f, RadarHudY = -34f, RadarHudSize = 220f;
    public const float CleanAmmoScale = 0.6f;
    public const float CleanMoneyX = 470f;

    /// <summary>Where everything stands, in units of the display from its lower left.</summary>
    public struct Result
    {
        public HudBox ammo, vitals, radar;

        public HudBox safe;

        public float ammoScale;
    }

    /// <param name="mode">How much is shown.</param>
    /// <param name="s">The screen.</param>
    public static Result Solve(HudMode mode, in Screen s)
    {
        var (full, safe) = (mode == HudMode.Full, SafeBox(s));
        var (left, top) = (s.PerPx * ColumnLeftPx(s) + RadarHudX, safe.y1 + RadarHudY);
        var scale = full ? 1f : CleanAmmoScale;
        var (right, bottom) = (s.PerPx * s.w + AmmoDefX, AmmoDefY);
        var vitals = HudRules.Clamp(full ? new HudBox(VitDefX, VitDefY, VitDefX + VitWFull, VitDefY + VitHFull) : new HudBox(VitDefX, VitDefY, VitDefX + VitWClean, VitDefY + VitHClean), safe);
        return new Result
        {
            safe = safe,
            ammoScale = scale,
            radar = new HudBox(left, top - RadarHudSize, left + RadarHudSize, top),
            ammo = HudRules.Clamp(new HudBox(right - AmmoW * scale, bottom, right, bottom + AmmoH * scale), safe),
            vitals = vitals,
        };
    }
}
