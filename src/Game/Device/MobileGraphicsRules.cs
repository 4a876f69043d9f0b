namespace Quellor;

/// <summary>Frame rates and resolutions that suit the screen of a phone, and the steps by which a hot one is spared.</summary>
public static class MobileGraphicsRules
{
    /// <summary>Pixels that a phone draws the world with, at most.</summary>
    public const int PixelBudget = 2_600_000, LowMaxPixels = 1_100_000;

    private const float HeatFloor = 0.55f, Eps = 0.001f;

    /// <summary>Rates above this one are for good phones.</summary>
    private const int HighCapFloor = 60;

    private static readonly int[] CapCandidates = [30, 40, 45, 48, 60, 90, 120];

    /// <summary>A frame rate looks even only where the screen shows each picture equally long.</summary>
    public static int[] FrameCapOptions(IReadOnlyList<double> refreshRates, bool strong)
    {
        var rates = refreshRates.Select(static rate => (int)Math.Round(rate)).Where(static rate => rate >= 30).ToArray();
        var fastest = rates.DefaultIfEmpty().Max();
        return [.. CapCandidates.Where(cap => cap switch
        {
            30 or 60 => true,
            45 => rates.Contains(90),
            48 => fastest > 0 && fastest % 48 == 0,
            _ => (strong || cap <= HighCapFloor) && rates.Any(rate => rate % cap == 0),
        })];
    }

    /// <summary>As many pictures as keep a phone cool, in step with its screen.</summary>
    /// <param name="panelHz">What the screen really runs at; 0 when nobody knows.</param>
    public static int AutoFrameCap(IReadOnlyList<double> refreshRates, double panelHz, bool weak)
    {
        var cap = weak ? 30 : Has(120) ? 40 : Has(144) || Has(96) ? 48 : Has(90) ? 45 : 30;
        return RefreshTakesCap(panelHz, cap) ? cap : 30;

        bool Has(double hz) => refreshRates.Any(rate => Math.Abs(rate - hz) < 1);
    }

    public static bool RefreshTakesCap(double hz, int cap)
    {
        if (hz <= 0 || cap < 1) return true;
        var times = Math.Round(hz / cap);
        return times >= 1 && Math.Abs(hz / cap - times) <= 0.02 * times;
    }

    /// <summary>What was chosen, or the next lower rate that this screen offers.</summary>
    public static int SnapCap(int saved, int[] options) => saved <= 0 ? options[^1] : options.LastOrDefault(option => option <= saved, options[0]);

    /// <summary>Share of the pixels in each direction that stays within the budget.</summary>
    public static float BudgetScale(long pixels, int budget) => pixels <= budget ? 1f : MathF.Sqrt(budget / (float)pixels);

    /// <summary>First fewer pixels, then the picture of the lowest tier, last fewer pictures. Each rung is a little lighter than the one before.</summary>
    public static List<HeatLevel> Ladder(HeatLevel top, int[] capOptions, float scaleStep)
    {
        var rungs = new List<HeatLevel> { top };
        while (true)
        {
            var last = rungs[^1];
            if (last.scale > HeatFloor + Eps) rungs.Add(last with { scale = MathF.Round(Math.Max(HeatFloor, last.scale - scaleStep), 3) });
            else if (!last.tierLow) rungs.Add(last with { tierLow = true });
            else if (capOptions.LastOrDefault(option => option < last.cap) is >= 30 and var slower) rungs.Add(last with { cap = slower });
            else return rungs;
        }
    }

    /// <summary>Where severe heat ends: at the picture of the lowest tier, or at the last rung if the player has that one anyway.</summary>
    public static int SevereIndex(List<HeatLevel> ladder) => ladder[0].tierLow ? ladder.Count - 1 : ladder.FindIndex(static rung => rung.tierLow);

    /// <summary>Where moderate heat ends: it takes pixels only, down to this share.</summary>
    public static int ModerateFloorIndex(List<HeatLevel> ladder, float floorScale)
    {
        var top = ladder[0];
        return ladder.FindLastIndex(rung => rung.cap == top.cap && rung.tierLow == top.tierLow && rung.scale >= floorScale - Eps) is > 0 and var index ? index : 0;
    }
}
