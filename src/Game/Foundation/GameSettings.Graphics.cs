namespace Quellor;

/// <summary>What the picture may cost.</summary>
public static partial class GameSettings
{
    /// <summary>How long a map detail counts before it is read again: others may write it, too.</summary>
    private const float MapDetailSeconds = 2f;

    private const string TierKey = P + "graphicsTier";
    private const string FrameCapKey = P + "frameCap";
    private const string MapDetailKey = P + "mapDetail";
    private const string RenderScaleKey = P + "renderPct";
    private const string PauseKey = P + "pauseOnFocusLoss";

    /// <summary>0 for as many as come.</summary>
    public static readonly int[] FrameCapChoices = [30, 60, 120, 0];
    public static readonly string[] FrameCapNames = ["30", "60", "120", "UNCAPPED"];

    /// <summary>In the order in which they are shown; <see cref="GraphicsTierRowValues"/> tells what each is stored as.</summary>
    public static readonly string[] GraphicsTierNames = ["AUTO", "LOW", "LITE", "MEDIUM", "ULTRA"];
    public static readonly int[] GraphicsTierRowValues = [0, MobileRuntime.TierLow, MobileRuntime.TierLite, MobileRuntime.TierMedium, MobileRuntime.TierUltra];

    public static readonly string[] MapDetailNames = ["AUTO", "LOW", "MEDIUM", "HIGH"];

    public const int RenderPctMin = 50, RenderPctMax = 100, RenderPctStep = 5;

    private static int _mapDetail = -1;
    private static float _mapDetailUntil;

    public static int GraphicsTier => Math.Clamp(Preferences.GetInt(TierKey), 0, MobileRuntime.TierUltra);

    public static int GraphicsTierRow => Math.Max(0, Array.IndexOf(GraphicsTierRowValues, GraphicsTier));

    /// <summary>Percent of the window's pixels in each direction; 0 leaves it to the graphics tier.</summary>
    public static int RenderPct =>
        Preferences.GetInt(RenderScaleKey) is >= 1 and var stored ? (int)Maths.Round(Math.Clamp(stored, RenderPctMin, RenderPctMax) / (float)RenderPctStep) * RenderPctStep : 0;

    /// <summary>Most pictures a second; 0 for no limit.</summary>
    public static int FrameCap => Math.Max(0, Preferences.GetInt(FrameCapKey, MobileRuntime.DefaultFrameCap));

    public static bool PauseOnFocusLoss => GetBool(PauseKey, Device.IsMobile);

    public static int MapDetail
    {
        get
        {
            var now = Clock.UnscaledTime;
            if (_mapDetail >= 0 && now < _mapDetailUntil && now >= _mapDetailUntil - MapDetailSeconds - 0.5f) return _mapDetail;
            _mapDetailUntil = now + MapDetailSeconds;
            return _mapDetail = StoredMapDetail;
        }
    }

    private static int StoredMapDetail => Math.Clamp(Preferences.GetInt(MapDetailKey), 0, MapDetailNames.Length - 1);

    /// <summary>1 low to 3 high, with "auto" decided.</summary>
    public static int MapDetailLevel => MapDetail != 0 ? MapDetail : MobileRuntime.ActiveTier != 0 ? MobileRuntime.ActiveTier : 3;

    public static void SetGraphicsTier(int tier)
    {
        GfxSettings.Forget();
        SaveI(TierKey, Math.Clamp(tier, 0, MobileRuntime.TierUltra));
        MobileRuntime.ApplyFrameRate();
    }

    public static void SetGraphicsTierRow(int row) => SetGraphicsTier(GraphicsTierRowValues[Math.Clamp(row, 0, GraphicsTierRowValues.Length - 1)]);

    /// <param name="percent">Less than 1 leaves it to the graphics tier.</param>
    public static void SetRenderPct(int percent)
    {
        SaveI(RenderScaleKey, percent < 1 ? 0 : Math.Clamp(percent, RenderPctMin, RenderPctMax));
    }

    public static void SetFrameCap(int framesPerSecond)
    {
        SaveI(FrameCapKey, Math.Max(framesPerSecond, 0));
        MobileRuntime.ApplyFrameRate();
    }

    public static void SetPauseOnFocusLoss(bool on) => SaveFlag(PauseKey, on);

    public static void SetMapDetail(int detail)
    {
        _mapDetail = -1;
        SaveI(MapDetailKey, Math.Clamp(detail, 0, MapDetailNames.Length - 1));
    }
}
