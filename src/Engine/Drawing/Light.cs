namespace Quellor.Engine;

public enum LightKind { Sun, Point, Spot }

/// <summary>A lamp, or the sun. Brightness falls off with the square of the distance and ends softly at the range.</summary>
public sealed class Light : Component
{
    public LightKind Kind { get; set; } = LightKind.Point;

    public Color Color { get; set; } = Color.White;

    public float Intensity { get; set; } = 1f;

    /// <summary>Metres.</summary>
    public float Range { get; set; } = 10f;

    /// <summary>Full opening of a spot, in degrees.</summary>
    public float SpotAngle { get; set; } = 60f;

    /// <summary>Layers that it lights.</summary>
    public int Mask { get; set; } = ~0;

    /// <summary>For <see cref="LampShadows"/>: what stands nearer than so many metres casts none.</summary>
    public float ShadowsFrom { get; set; } = 0.1f;

    /// <summary>The lamp's own pole, which casts none either: from so near it would darken half a wall.</summary>
    [Live]
    public SceneObject? Pole { get; set; }

    /// <summary>Where its map begins in <see cref="LampShadows"/>, from 1; 0 for a lamp without shadows.</summary>
    internal int ShadowMap { get; set; }

    /// <summary>For suns. Lamps that hang still have <see cref="LampShadows"/>.</summary>
    public bool Shadows { get; set; }

    /// <summary>0 to 1: how much of its light a shadow takes.</summary>
    public float ShadowStrength { get; set; } = 1f;

    public static List<Light> All { get; } = [];

    /// <summary>A sun so many degrees high that shines along this yaw.</summary>
    public static Light Sun(float intensity, float height, float yaw, bool shadows = true)
    {
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, shadows, intensity);
        sun.Transform.Angles = new Vector3(height, yaw, 0f);
        return sun;
    }

    protected override void OnCreated() => All.Add(this);

    protected override void OnDestroyed() => All.Remove(this);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();
}
