/*
 * Sets the lamps, the mood, the sounds and the drifting air of the map. PlaceLight places lamps
 * and the morning mood. PlaceWeather builds the sun shafts and flood lights, then hands the
 * shafts' renderer and end points to PanefallWeather, with materials painted by Grain and Sheets.
 */
namespace Quellor.Content;

/// <summary>A cold bright morning: sun through the dome, blue shade below the galleries, warm lamps in the shops.</summary>
public sealed partial class Panefall
{
    private static readonly (float X, float Z)[] LampPoles = [(-16f, -57f), (16f, -56f), (-34f, -66f), (36f, -67f), (-9f, -78f)];

    /// <summary>
    /// Tops and feet belong together by index, so both arrays need the same length and order.
    /// PlaceWeather lofts the shafts between them.
    /// </summary>
    private static readonly Vector3[] ShaftTops = [new(6f, 10.2f, -8f), new(2f, 10.2f, -5f), new(-3f, 10.2f, -7f)], ShaftFeet = [new(-0.5f, 0f, 3.3f), new(-4.5f, 0f, 6.3f), new(-9.5f, 0f, 4.3f)];

    /// <summary>Dust that the sun lights up: strongest where one looks through most of it.</summary>
    private static readonly SurfaceEffect Shaft = new("sun shaft", """
        float middle = abs(dot(normalize(facing), normalize(eye.xyz - at)));
        s.alpha *= middle * middle * middle * (0.6 + 0.5 * noise(at.xz * 0.8 + at.y * 0.4 + seconds * vec2(-0.05, -0.08))) * (1.0 + 1.4 * _PanefallDust.x);
        """, ("_PanefallDust", default));

    /// <summary>
    /// The lantern positions are pilasters worked out from the bays in Dress: on the wall from -58
    /// with bays of 4.15 m, the second bay ends at -49.7. The one at 16.76 is an end pilaster,
    /// moved in by 0.26. If a wall or its bay width changes, the lanterns hang beside their
    /// pilasters.
    /// </summary>
    private void PlaceLight()
    {
        _kit.Group("Lights");
        _kit.LampLight = Color.Kelvin(3100f);
        // The direction runs from the pole to x 0, z -64, so the five turn towards the middle of
        // the forecourt.
        foreach (var (x, z) in LampPoles) _kit.LampPole(x, z, 5f, Look.YawOf(new Vector3(-x, 0f, -64f - z)), range: 13f);
        // Lanterns on the pilasters lead through the halls.
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)
                 [
                     (-49.7f, 6.3f, 180f), (-33.1f, 6.3f, 180f), (-20.65f, -6.3f, 0f), (-45.55f, -6.3f, 0f), (16.76f, 6.3f, 180f), (36.25f, 6.3f, 180f), (48.1f, -6.3f, 0f), (36.25f, -6.3f, 0f), (-6.3f, -17.02f, 90f), (-6.3f, -41.16f, 90f), (6.3f, -25.07f, 270f), (6.3f, -45.18f, 270f),
                 ]) _kit.WallLamp(new Vector3(x, 4.2f, z), yaw, 12f, 11f);
        (Atmosphere.Clouds, Atmosphere.Indoors) = (0.3f, 0.62f);
        // A changed copy of the Overcast preset: what is not named here keeps the values from
        // there.
        _kit.Mood("Morning", MoodPresets.Get("Overcast")! with
        {
            name = "Morning", sunElevation = 38f, sunAzimuth = 150f, sunKelvin = 5200f, sunIntensity = 2.1f, sunDisk = 2, postExposure = 0.2f,
            ambientSky = new(0.45f, 0.53f, 0.66f), ambientEquator = new(0.36f, 0.38f, 0.42f), ambientGround = new(0.27f, 0.26f, 0.24f),
            fogColor = new(0.6f, 0.66f, 0.74f), fogDensity = 0.0024f, practicals = 0.3f, contrast = 13f,
        });
    }

    private void PlaceWeather()
    {
        _kit.Group("Air");
        _kit.Sound("Ambience/hall__howl", new Vector3(0f, 10f, -3f), 0.24f, 34f);
        _kit.Sound("Ambience/tin__rattle", new Vector3(-19f, 12f, -41f), 0.2f, 26f);
        var shafts = new MeshBuilder();
        for (var i = 0; i < ShaftTops.Length; i++)
        {
            // From foot to top. The loft goes 1.3 times as far, to about 13.3 m, so that the beam
            // comes in from above the opening, and it widens from 1.3 to 1.9 on its way down.
            Vector3 up = ShaftTops[i] - ShaftFeet[i];
            shafts.Loft([(ShaftFeet[i] + up * 1.3f, 1.3f), (ShaftFeet[i] + up, 1.4f), (ShaftFeet[i] + up * 0.6f, 1.6f), (ShaftFeet[i] + up * 0.18f, 1.8f), (ShaftFeet[i], 1.9f)], 18, caps: false);
        }

        var light = new Material("Sun shaft") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 1.2f, Effect = Shaft, Color = Color.Kelvin(5200f).Times(0.2f) };
        // Alpha rises over the lowest 2 m and falls between 10 and 13 m, which hides the open ends
        // of the shafts. It is set at the rings, so the one at 18 percent, about 1.84 m up, is
        // needed to have the beam almost full there.
        var shine = _kit.Backdrop("Sun shafts", shafts.Repaint(static (at, _, _) => Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, at.Y / 2f) * Maths.SmoothStep(0f, 1f, (13f - at.Y) / 3f))).Build("Sun shafts"), light).Get<MeshRenderer>()!;
        // Flood lights around the dome fill the shade below the galleries.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-14f, -11f), (14f, -11f), (-14f, 14f), (14f, 14f)])
        {
            var flood = new SceneObject("Rim light", _kit.Root);
            // From 9.6 m up the offset leads to x 0, height 0.6, z 1, so the four lamps aim at one
            // point.
            flood.Transform.SetPose(new Vector3(x, 9.6f, z), Look.Along(new Vector3(-x, -9f, 1f - z)));
            flood.Add<Light>(static lamp => (lamp.Kind, lamp.SpotAngle, lamp.Color, lamp.Intensity, lamp.Range) = (LightKind.Spot, 96f, Color.Kelvin(6200f), 16f, 20f));
        }

        new SceneObject("Weather").Add<PanefallWeather>(weather =>
        {
            (weather.moteMaterial, weather.glintMaterial, weather.paperMaterial) = (Grain("Mote", new Color(1f, 0.95f, 0.84f)), Grain("Glass grit", new Color(1.5f, 1.6f, 1.7f)), Sheets());
            // The weather gets the renderer made above, so the shafts must be built before this.
            weather.sunShafts = shine;
            (weather.shaftTops, weather.shaftBottoms) = (ShaftTops, ShaftFeet);
            weather.holeCentres = [new(5f, 10.2f, -4.5f), new(-5f, 10.2f, -3.2f)];
        });
    }

    /// <summary>
    /// A round spot: full up to about 0.13 of the radius, then fading to nothing at the rim, so the
    /// corners of the square do not show.
    /// </summary>
    private static Material Grain(string name, Color light) => new(name)
    {
        Texture = Texture.Paint(32, 32, static (u, v) => Color.White.WithAlpha(Maths.SmoothStep(0f, 1f, 1.15f - new Vector2(u * 2f - 1f, v * 2f - 1f).Length() * 1.15f)), name),
        Shading = Shading.Unlit, Blend = Blend.Alpha, Color = light,
    };

    /// <summary>Four papers on one sheet: a bill, a price list, a page of adverts, a torn half.</summary>
    private static Material Sheets() => new("Paper")
    {
        Texture = Texture.Paint(128, 128, static (u, v) =>
        {
            // The quarter gives the page, and doubling u and v gives a place within it: u 0.75, v
            // 0.25 is page 1 at 0.5, 0.5.
            var (page, x, y) = ((u < 0.5f ? 0 : 1) + (v < 0.5f ? 0 : 2), u * 2f % 1f, v * 2f % 1f);
            // The margin is cut away so that pages do not bleed into each other. Page 3 also ends
            // at a wavy edge near 0.55, which makes the torn half.
            if (x is < 0.14f or > 0.86f || y is < 0.04f or > 0.96f || (page == 3 && y > 0.55f + 0.06f * MathF.Sin(x * 31f))) return Color.White.WithAlpha(0f);
            // 22 rows to a page, inked over 45 percent of their height. The noise takes the row
            // number instead of y, so a gap between words runs through the full height of its row,
            // and page shifts it so that the texts differ.
            var line = y * 22f % 1f < 0.45f && x is > 0.22f and < 0.78f && Noise.At(x * 40f + page * 9f, MathF.Floor(y * 22f) * 3f) > 0.35f;
            var block = page == 2 && x is > 0.24f and < 0.54f && y is > 0.5f and < 0.74f;
            return block ? Color.Hex("#8b5648") : line ? Color.Hex("#5b5a55") : Color.Hex("#ece6d6");
        }, "Paper"),
        TwoSided = true, Blend = Blend.Cutout, Smoothness = 0.1f,
    };
}
