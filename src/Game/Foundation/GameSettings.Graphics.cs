using System.Globalization;

namespace Quellor;

/// <summary>What the picture may cost.</summary>
public static partial class GameSettings
{
    private static readonly int[] DesktopCaps = [30, 60, 120, 0];

    /// <summary>0 for as many as come. Phones offer what suits their screen.</summary>
    public static int[] FrameCapChoices => Device.IsMobile ? Quality.Machine.FrameCaps : DesktopCaps;

    public static string[] FrameCapNames => [.. FrameCapChoices.Select(static cap => cap > 0 ? cap.ToString(CultureInfo.InvariantCulture) : "UNCAPPED")];

    /// <summary>In the order in which they are shown; <see cref="GraphicsTierRowValues"/> tells what each is stored as.</summary>
    public static readonly string[] GraphicsTierNames = ["AUTO", "SMOOTH", "LOW", "BALANCED", "HD", "ULTRA"];
    public static readonly int[] GraphicsTierRowValues = [0, MobileRuntime.TierSmooth, MobileRuntime.TierLow, MobileRuntime.TierLite, MobileRuntime.TierMedium, MobileRuntime.TierUltra];

    public static readonly string[] MapDetailNames = ["AUTO", "LOW", "MEDIUM", "HIGH"];

    public const int RenderPctMin = 50, RenderPctMax = 100, RenderPctStep = 5;

    /// <summary>The rows that this machine bears.</summary>
    public static int[] OfferedTierRows => [.. Enumerable.Range(0, GraphicsTierNames.Length).Where(IsOffered)];

    public static bool IsOffered(int row) => row == 0 || MobileRuntime.LevelOf(GraphicsTierRowValues[row]) <= Quality.Machine.Most;

    public static int GraphicsTier => GraphicsTierRowValues[GraphicsTierRow];

    /// <summary>Of what was chosen on a better machine, the most that this one bears.</summary>
    public static int GraphicsTierRow
    {
        get
        {
            var row = Math.Max(0, Array.IndexOf(GraphicsTierRowValues, Options.GraphicsTier.Value));
            while (!IsOffered(row)) row--;
            return row;
        }
    }

    /// <summary>Percent of the window's pixels in each direction; 0 leaves it to the graphics tier.</summary>
    public static int RenderPct =>
        Options.RenderPct.Value is >= 1 and var chosen ? Maths.RoundToInt(Math.Max(chosen, RenderPctMin) / (float)RenderPctStep) * RenderPctStep : 0;

    /// <summary>Most pictures a second; 0 for no limit. On a phone always one of those that it offers.</summary>
    public static int FrameCap => Quality.Now.Top.cap;

    public static bool PauseOnFocusLoss => Options.PauseOnFocusLoss;

    public static int MapDetail => Options.MapDetail;

    public static void SetGraphicsTier(int tier)
    {
        GfxSettings.Forget();
        Options.GraphicsTier.Set(tier);
    }

    public static void SetGraphicsTierRow(int row) => SetGraphicsTier(GraphicsTierRowValues[Math.Clamp(row, 0, GraphicsTierRowValues.Length - 1)]);

    /// <param name="percent">Less than 1 leaves it to the graphics tier.</param>
    public static void SetRenderPct(int percent) => Options.RenderPct.Set(percent < 1 ? 0 : Math.Max(percent, RenderPctMin));

    public static void SetFrameCap(int framesPerSecond) => Options.FrameCap.Set(framesPerSecond);
}
