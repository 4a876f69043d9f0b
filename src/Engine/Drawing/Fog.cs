namespace Quellor.Engine;

public enum FogMode { None, Linear, Exponential }

/// <summary>
/// The haze of the scene: what the map asks for, times whatever weather, gas and cinematics add for as long as they hold a layer.
/// A layer also ends with its owner, and everything with the scene.
/// </summary>
public static class Fog
{
    private static readonly Dictionary<object, Layer> Layers = [];

    /// <summary>Metres from which on it leaves less than this share of what one would see without it; endless without fog.</summary>
    public static float Reach(float share) => Mode switch
    {
        FogMode.None => float.PositiveInfinity,
        FogMode.Linear => (BaseStart + (Math.Max(BaseEnd, BaseStart) - BaseStart) * (1f - share)) / Thickness,
        _ => MathF.Sqrt(-MathF.Log(share)) / Math.Max(BaseDensity * Thickness, 1e-6f),
    };

    private readonly record struct Layer(float Thickness, Color? Color, float Share);

    public static FogMode Mode { get; set; }

    public static Color BaseColor { get; set; }

    /// <summary>Metres; linear fog only.</summary>
    public static float BaseStart { get; set; }

    public static float BaseEnd { get; set; }

    /// <summary>Exponential fog only: at 1 / density metres about two thirds are gone.</summary>
    public static float BaseDensity { get; set; }

    /// <summary>How fast it thins out with height; 0 for the same everywhere.</summary>
    public static float HeightFalloff { get; set; }

    /// <summary>How many times as far the present camera sees, as one that looks down on the fog does; the highest wish wins. Those on the ground have nothing of it.</summary>
    public static Held<float> Opening { get; } = new(1f, MathF.Max);

    /// <summary>The player wants to see none. How far it lets people see stays the same for everybody.</summary>
    public static bool Unseen { get; set; }

    public static float Start => BaseStart * Opening / Thickness;

    public static float End => BaseEnd * Opening / Thickness;

    public static float Density => BaseDensity * Thickness / Opening;

    public static Color Color
    {
        get
        {
            var color = BaseColor;
            foreach (var (owner, layer) in Layers)
                if (layer.Color is { } own && !IsGone(owner)) color = Color.Lerp(color, own, layer.Share);
            return color;
        }
    }

    private static float Thickness
    {
        get
        {
            var thickness = 1f;
            foreach (var (owner, layer) in Layers)
                if (!IsGone(owner)) thickness *= layer.Thickness;
            return thickness;
        }
    }

    /// <summary>Thickens (above 1) or thins the fog, and may tint it, until the same owner removes the layer.</summary>
    public static void Hold(object owner, float thickness, Color? color = null, float share = 0f) =>
        Layers[owner] = new Layer(Math.Max(0.001f, thickness), color, share);

    public static void Release(object owner) => Layers.Remove(owner);

    private static bool IsGone(object owner) => owner is EngineObject { Destroyed: true };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Unseen = false;

    [LoadHook(LoadPhase.StaticReset)]
    public static void Reset()
    {
        Layers.Clear();
        Mode = FogMode.None;
        BaseColor = new Color(0.7f, 0.74f, 0.78f);
        BaseStart = 40f;
        BaseEnd = 300f;
        Opening.ReleaseAll();
        BaseDensity = 0.006f;
        HeightFalloff = 0f;
    }
}
