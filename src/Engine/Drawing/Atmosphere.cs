namespace Quellor.Engine;

/// <summary>
/// Sky and ambient light of the scene. A map sets them while it is built; every scene load puts the defaults back.
/// </summary>
public static class Atmosphere
{
    public static Color SkyTop { get; set; }

    public static Color SkyHorizon { get; set; }

    public static Color SkyGround { get; set; }

    /// <summary>Factor on the three sky colours, which may be brighter than any colour can say.</summary>
    public static float SkyBrightness { get; set; }

    /// <summary>0 clear to 1 overcast.</summary>
    public static float Clouds { get; set; }

    public static float Stars { get; set; }

    /// <summary>How bright the sun itself stands in the sky; 0 hides it.</summary>
    public static float SunDisc { get; set; }

    /// <summary>How wide the sun is, in degrees; the real one has half a degree.</summary>
    public static float SunSize { get; set; }

    /// <summary>Light that falls on upward faces where no lamp shines.</summary>
    public static Color AmbientSky { get; set; }

    public static Color AmbientSide { get; set; }

    public static Color AmbientGround { get; set; }

    public static float AmbientBrightness { get; set; }

    /// <summary>Share of the sunlight that the ground throws back, onto ceilings and the undersides of things, and half of it onto walls.</summary>
    public static float Bounce { get; set; }

    /// <summary>Share of the ambient light that is left under a roof.</summary>
    public static float Indoors { get; set; }

    /// <summary>Puddles on flat ground, 0 to 1.</summary>
    public static float Wetness { get; set; }

    /// <summary>A wall of storm cloud on one side of the sky: the yaw of its middle, and how many degrees high it stands there. 0 degrees for none.</summary>
    public static (float Yaw, float Height) Front { get; set; }

    /// <summary>Lightning: towards where it strikes, and how bright it is at this moment. It lights up the clouds, and whatever stands under the open sky.</summary>
    public static (Vector3 Towards, float Strength) Flash { get; set; }

    [LoadHook(LoadPhase.CodeLoaded, -60)]
    internal static void HookScenes() => Scenes.Unloading += _ =>
    {
        Reset();
        Fog.Reset();
        Daylight.ResetStatics();
        SurfaceEffect.ResetStatics();
    };

    [LoadHook(LoadPhase.StaticReset)]
    public static void Reset()
    {
        SkyTop = new Color(0.30f, 0.47f, 0.70f);
        SkyHorizon = new Color(0.78f, 0.82f, 0.86f);
        SkyGround = new Color(0.35f, 0.34f, 0.33f);
        SkyBrightness = 1f;
        Clouds = 0.35f;
        Stars = 0f;
        SunDisc = 1f;
        SunSize = 2.2f;
        AmbientSky = new Color(0.62f, 0.70f, 0.82f);
        AmbientSide = new Color(0.55f, 0.56f, 0.58f);
        AmbientGround = new Color(0.40f, 0.36f, 0.32f);
        AmbientBrightness = 1f;
        Bounce = 0.2f;
        Indoors = 0.6f;
        Wetness = 0f;
        Front = default;
        Flash = default;
    }
}
