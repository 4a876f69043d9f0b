/*
 * Sets the light, sound and falling snow of the map. PlaceLight puts up the lamp poles and derives
 * the mood from a preset; PlaceWeather adds sounds and a halo for each pole, then creates the
 * weather object, which Snowfall supplies with materials and the boxes of the buildings. Both go
 * through LampPoles with the same aim, so poles and halos only fit as long as the two agree.
 */
namespace Quellor.Content;

/// <summary>A pale sun low over the southern ridge, blue shade, and warm lamps that burn all day.</summary>
public sealed partial class Rimeyard
{
    /// <summary>
    /// Also read by Sunlit, which paints light on the mountains and the forest, so the far slopes
    /// turn with the sun.
    /// </summary>
    private const float SunAzimuth = 205f;

    private void PlaceLight()
    {
        _kit.Group("Lights");
        _kit.LampLight = Color.Kelvin(3000f);
        // Each head faces the point (12, 3) in the yard. PlaceWeather repeats this sum for the
        // halos.
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 9f, Look.YawOf(new Vector3(12f - x, 0f, 3f - z)), range: 15f);
        Atmosphere.Clouds = 0.75f;
        _kit.Mood("Snow", MoodPresets.Get("Overcast")! with
        {
            // Sunlit has this elevation built in as 0.91 and 0.41, the cosine and sine of about 24
            // degrees: a change here needs one there.
            name = "Snow", sunAzimuth = SunAzimuth, sunElevation = 24f, sunIntensity = 0.85f,
            sunKelvin = 5200f, sunShadowStrength = 0.8f,
            ambientSky = new(0.5f, 0.57f, 0.69f), ambientEquator = new(0.47f, 0.51f, 0.58f), ambientGround = new(0.39f, 0.42f, 0.48f),
            fogColor = new(0.55f, 0.62f, 0.71f), fogDensity = 0.0058f, practicals = 0.75f, whiteBalance = -4f, contrast = 14f, postExposure = 0.22f,
        });
    }

    private static Mesh Halo => field ??= MapKit.Halos(1.7f, Vector3.Zero);

    private void PlaceWeather()
    {
        _kit.Group("Air");
        _kit.Sound("Ambience/hall__howl", new Vector3(27f, 6f, 4.7f), 0.3f, 34f);
        _kit.Sound("Ambience/steam__hiss", new Vector3(9.5f, 1.2f, 3f), 0.09f, 16f);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(24f, 5.4f, -23f), new(-40f, 5.6f, 8f), new(4f, 5.4f, 25f)]) _kit.Sound("Ambience/tin__rattle", at, 0.26f, 28f);
        // Snow shows the light around the flood lights.
        var glow = MapKit.Halo(Color.Kelvin(3000f).Times(0.8f));
        // The halo hangs 0.95 in front of the pole and 0.2 below its height of 9. Results keep the
        // order of LampPoles.
        var halos = Array.ConvertAll(LampPoles, lamp => _kit.LampHaze(Halo, glow,
            new Vector3(lamp.X, 8.8f, lamp.Z) + Look.Yaw(Look.YawOf(new Vector3(12f - lamp.X, 0f, 3f - lamp.Z))).Forward() * 0.95f));
        new SceneObject("Weather").Add<RimeyardWeather>(weather =>
        {
            // Leaves out the first five poles, so their order in LampPoles matters, and fewer than
            // five would throw.
            weather.lampGlowExtra = halos[5..];
            Snowfall(weather);
        });
    }

    private static void Snowfall(RimeyardWeather weather)
    {
        (weather.flakeMaterial, weather.spindriftMaterial) = (MapKit.Grain("Snowflake", Color.White.Times(1.1f), 0f), MapKit.Grain("Spindrift", Color.White.Times(0.8f), 0.5f));
        // The outlines repeat those of the houses and must move with them. The works' box ends at
        // 6.5, between its eaves at 4.2 and its ridge at 7.
        weather.halls = [Hall(HallX, HallZ, HallTop), Hall((9f, 25f), (-35f, -23f), 8f), Hall((4f, 20f), (16f, 25f), 6.5f), Hall((-30f, -21f), (-17f, -9f), 5f), Hall((-44f, -37f), (8f, 14f), 7f)];

        static Bounds Hall((float From, float To) x, (float From, float To) z, float top) => new(new Vector3(x.From, 0f, z.From), new Vector3(x.To, top, z.To));
    }
}
