/*
 * Builds a street with people, a fire and a rifle in view, and pictures it in three kinds of
 * light. Build makes the sun and the grade that Noon, Dusk and Night then change, so it has to run
 * before Play. Each of these three sets the sun, sky, ambient light, fog, street lamps and grade
 * through the small helpers below. The order of noon, dusk and night matters: Night also sets
 * stars, wetness and the ground's sky colour, which the other two don't set back.
 */
namespace Quellor.Content;

/// <summary>
/// A street corner at noon, dusk and night, with everything the renderer can do: the picture to look at after any change to it.
/// </summary>
public sealed class Gallery : Shot
{
    /// <summary>
    /// Bit 8 of a camera's mask, which is 256.
    /// </summary>
    private const int HandLayer = 8;

    private readonly GalleryStreet _street = new();
    private Light _sun = null!;
    private PostVolume _grade = null!;

    public override string Name => "gallery";

    public override void Build()
    {
        Layers.Define(HandLayer, "ViewModel");
        _sun = new SceneObject("Sun").Add<Light>();
        _sun.Kind = LightKind.Sun;
        _sun.Shadows = true;
        _grade = new SceneObject("Grade").Add<PostVolume>();
        _street.Build();
        GalleryPeople.Build();
        BarrelFire.Build(new Vector3(2.6f, 0f, 7.5f));
        EffectsBoard.Ring(new Vector3(-1.1f, 0f, 0.9f), Color.Hex("#ff3a22"), 1.2f)["ringSecond"] = new Vector4(0.55f, 0.7f, 0f, 0f);
        BuildEyes();
        // After the street and the grade exist, as Noon changes both.
        Noon();
    }

    public override IEnumerable<string> Play()
    {
        Noon();
        Run(4f);
        yield return "noon";
        Dusk();
        Run(1f);
        yield return "dusk";
        Night();
        Run(1f);
        yield return "night";
    }

    /// <summary>The player's eyes, and a second camera that sees only what is in the hands.</summary>
    private static void BuildEyes()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(-2.1f, 1.68f, -7f);
        eyes.Transform.LookAt(new Vector3(0.9f, 1.75f, 6f));
        // The mask is turned round, so this camera sees every layer but the hands.
        eyes.Add<Camera>(camera => (camera.FieldOfView, camera.Mask) = (62f, ~(1 << HandLayer)));
        // Order 1 draws it after the first camera, and without a background it leaves that picture
        // standing. The near plane is at 2 cm because the rifle hangs only 0.3 ahead, with its
        // stock running back from there.
        eyes.Add<Camera>(camera => (camera.FieldOfView, camera.Mask, camera.Order, camera.Background, camera.Near) = (50f, 1 << HandLayer, 1, null, 0.02f));
        var gun = GalleryPeople.Rifle(eyes.Transform, new Vector3(0.12f, -0.15f, 0.3f), Look.Euler(-1.5f, -4f));
        // Without this the rifle would be seen by the first camera, with the wider field of view.
        gun.SetLayer(HandLayer);
    }

    private void Noon()
    {
        Set(new Vector3(48f, -52f, 0f), 5600f, 3.1f);
        Atmosphere.SkyTop = Color.Hex("#3f74b8");
        Atmosphere.SkyHorizon = Color.Hex("#bcd0de");
        Atmosphere.Clouds = 0.42f;
        Ambient("#8fb0da", "#a59f96", "#8a7a64", 1.7f);
        Haze("#b9cbd8", 0.0075f);
        _street.Lights(0f);
        // A new profile each time, so what isn't named here falls back to its default and nothing
        // stays from another hour, unlike the values in Atmosphere.
        _grade.Profile = new PostProfile { Exposure = -0.1f, Contrast = 8f, Saturation = 6f, Warmth = 6f, Bloom = 0.25f, Vignette = 0.12f };
    }

    private void Dusk()
    {
        // The sun stands at 11 degrees instead of 48, for long shadows, and 2900 kelvin makes it
        // orange.
        Set(new Vector3(11f, -38f, 0f), 2900f, 3.4f);
        Atmosphere.SkyTop = Color.Hex("#3a4f83");
        Atmosphere.SkyHorizon = Color.Hex("#f0a873");
        Atmosphere.Clouds = 0.5f;
        Ambient("#6f7fae", "#8f7a78", "#6b5245", 1.1f);
        Haze("#d39a78", 0.012f);
        _street.Lights(0.6f);
        _grade.Profile = new PostProfile { Exposure = 0.15f, Contrast = 10f, Saturation = 4f, Bloom = 0.4f, BloomThreshold = 1.1f, Vignette = 0.2f, SplitShadows = Color.Hex("#76828c") };
    }

    private void Night()
    {
        // Now it is the moon: bluish at 9500 kelvin, and about a twentieth as strong as at noon.
        Set(new Vector3(42f, 28f, 0f), 9500f, 0.16f);
        Atmosphere.SkyTop = Color.Hex("#070d1c");
        Atmosphere.SkyHorizon = Color.Hex("#1d2a44");
        Atmosphere.SkyGround = Color.Hex("#10151f");
        Atmosphere.Clouds = 0.35f;
        Atmosphere.Stars = 1f;
        Atmosphere.Wetness = 0.8f;
        Ambient("#3f5480", "#39435c", "#2b2c33", 0.6f);
        Haze("#141c2e", 0.014f);
        _street.Lights(1f);
        _grade.Profile = new PostProfile { Exposure = 0.5f, Contrast = 10f, Saturation = -4f, Bloom = 0.6f, BloomThreshold = 0.9f, BloomSpread = 0.75f, Vignette = 0.25f, Grain = 0.15f };
    }

    private void Set(Vector3 angles, float kelvin, float intensity)
    {
        _sun.Transform.Angles = angles;
        _sun.Color = Color.Kelvin(kelvin);
        _sun.Intensity = intensity;
    }

    private static void Ambient(string sky, string side, string ground, float brightness)
    {
        Atmosphere.AmbientSky = Color.Hex(sky);
        Atmosphere.AmbientSide = Color.Hex(side);
        Atmosphere.AmbientGround = Color.Hex(ground);
        Atmosphere.AmbientBrightness = brightness;
    }

    /// <summary>
    /// Mode and falloff are the same at all hours; only colour and density change, from 0.0075 at
    /// noon to 0.014 at night.
    /// </summary>
    private static void Haze(string color, float density)
    {
        Fog.Mode = FogMode.Exponential;
        Fog.BaseColor = Color.Hex(color);
        Fog.BaseDensity = density;
        Fog.HeightFalloff = 0.02f;
    }
}
