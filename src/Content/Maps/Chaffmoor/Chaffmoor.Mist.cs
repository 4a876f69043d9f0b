/*
 * Fills the air of the map: looping places of sound, sheets of mist, sunbeams, and the weather
 * that moves the rest. PlaceMist builds the two meshes once, gives their renderers to
 * ChaffmoorWeather to switch by detail level, and passes on the mist spots, the materials and the
 * mill wheel. It therefore has to run after BuildMill. The sheets fade by vertex alpha at their
 * borders and by the shader near the eye, while the beams fade by colour alone, as they are
 * blended additively.
 */
namespace Quellor.Content;

/// <summary>Mist in the lanes, over the stream and on the far field, and sunbeams in the orchard.</summary>
public sealed partial class Chaffmoor
{
    /// <summary>Sheets of mist that drift and tear; they thicken while haze lies over the land.</summary>
    private static readonly SurfaceEffect Drifting = new("drifting mist", """
        vec2 place = at.xz * 0.11 + front.w * vec2(11.7, 4.3);
        float cloud = noise(place) * 0.6 + noise(place * 2.7 + front.w * 6.7) * 0.4;
        float away = length(eye.xyz - at);
        s.alpha *= smoothstep(0.3, 0.75, cloud) * (1.0 + 0.5 * _ChaffmoorHaze.x) * smoothstep(1.5, 9.0, away) * smoothstep(0.0, 0.04, abs(eye.y - at.y) / away);
        // A wave of it that is seen along its slope would end in a line.
        s.alpha *= smoothstep(0.01, 0.12, abs(dot(normalize(cross(dFdx(at), dFdy(at))), eye.xyz - at)) / away);
        """, ("_ChaffmoorHaze", default));

    //                                                    where                       radius
    private static readonly (Vector3 At, float Radius)[] MistSpots =
    [
        (new(-50f, Bed, -35f), 3f), (new(-50f, Bed, -10f), 3f), (new(-50f, Bed, 20f), 3f), (new(-50f, Bed, 38f), 3f), (new(11f, Lane, -36f), 2f), (new(11f, Lane, -18f), 2f), (new(11f, Lane, 18f), 2f), (new(11f, Lane, 38f), 2f),
        (new(49f, Lane, -12f), 2f), (new(49f, Lane, 10f), 2f), (new(49f, Lane, 36f), 2f), (new(-42f, 0f, -38f), 5f), (new(-34f, 0f, -12f), 5f),
    ];

    private void PlaceMist()
    {
        _kit.Group("Air");
        _kit.Sound("Ambience/mill__wheel", Axle, 0.34f, 30f);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(-50f, Bed, -26f), new(-50f, Bed, 4f)]) _kit.Sound("Ambience/stream__run", at, 0.22f, 22f);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(-7.5f, 19f, -18f), new(-32f, 5f, 37f)]) _kit.Sound("Ambience/tin__rattle", at, 0.14f, 26f);
        var mist = new Material("Mist") { Shading = Shading.Unlit, Blend = Blend.Alpha, TwoSided = true, Softness = 2.4f, Color = new Color(0.86f, 0.83f, 0.77f), Effect = Drifting };
        var beams = new Material("Sunbeam") { Shading = Shading.Unlit, Blend = Blend.Additive, TwoSided = true, Softness = 0.8f };
        // The weather gets these two as highOnly and enables them only above its medium level.
        Renderer[] cards = [_kit.Backdrop("Mist banks", Banks(), mist).Get<MeshRenderer>()!, _kit.Backdrop("Orchard beams", Beams(), beams).Get<MeshRenderer>()!];
        new SceneObject("Weather").Add<ChaffmoorWeather>(weather =>
        {
            (weather.wispMaterial, weather.moteMaterial, weather.birdMaterial, weather.splashMaterial) = (MapKit.Grain("Mist wisp", new Color(0.95f, 0.92f, 0.86f), 0.7f), MapKit.Grain("Mote", new Color(1.5f, 1.36f, 1.1f), 0f), Birds(), MapKit.Grain("Splash", Color.White, 0f));
            (weather.wispSpots, weather.wispRadius) = ([.. MistSpots.Select(spot => spot.At)], [.. MistSpots.Select(spot => spot.Radius)]);
            (weather.highOnly, weather.wheel, weather.splashPoint, weather.splashDirection) = (cards, _wheel, new Vector3(-48.3f, -0.6f, 25.4f), -Vector3.UnitZ);
            // The stream runs south, and the foot of the wheel with it.
            weather.wheelDegreesPerSecond = 14f;
        });
    }

    /// <summary>Layers over low ground. Each is a little higher than the one below, so that none of them is a roof.</summary>
    private static Mesh Banks()
    {
        var shape = new MeshBuilder();
        // Each row holds the span in x, the span in z, the height of the ground there and the
        // alpha of the lowest sheet.
        foreach (var (x, z, floor, thick) in (ReadOnlySpan<((float, float), (float, float), float, float)>)
                 [
                     ((West, -47f), (South, North), Bed, 0.2f), ((9f, 13f), (South, -8f), Lane, 0.13f), ((9f, 13f), (12f, North), Lane, 0.13f), ((46.5f, East), (South, North), Lane, 0.18f), ((-47f, -16f), (South, -9f), 0f, 0.2f),
                 ])
            for (var layer = 0; layer < 3; layer++)
            {
                // At least four fields each way, so that every side can thin out.
                int wide = Math.Max(4, (int)((x.Item2 - x.Item1) / 5f)), deep = Math.Max(4, (int)((z.Item2 - z.Item1) / 6f));
                // Sheets lie 0.3, 0.72 and 1.14 m above the floor before the waves, and thin out
                // upwards: a thickness of 0.2 gives alphas of 0.2, 0.148 and 0.096.
                float y = floor + 0.3f + layer * 0.42f, dense = thick * (1f - layer * 0.26f);
                // Every sheet has a builder of its own, because Repaint must fade it by the
                // borders of its own strip and not touch sheets already appended.
                var sheet = new MeshBuilder();
                for (var i = 0; i < wide; i++)
                    for (var k = 0; k < deep; k++) sheet.Quad(At(i, k), At(i, k + 1), At(i + 1, k + 1), At(i + 1, k), Vector3.UnitY);
                shape.Append(sheet.Repaint((at, _, _) => Color.White.WithAlpha(dense * Within(at.X, x) * Within(at.Z, z))).Build("Sheet"));

                // Neighbouring quads ask for the same i and k and so get the same corner, waves
                // included; that keeps the sheet without cracks.
                Vector3 At(int i, int k) => Wave(Maths.Lerp(x.Item1, x.Item2, (float)i / wide), y, Maths.Lerp(z.Item1, z.Item2, (float)k / deep));
            }

        return shape.Build("Mist banks");

        // 0 on the border, 1 once far enough inside. The margin is 4 m, or 40 % of a narrow strip:
        // across the lane from 9 to 13 it is 1.6 m, so corners at 9, 10, 11, 12 and 13 get 0,
        // 0.625, 1, 0.625 and 0.
        static float Within(float at, (float From, float To) side) => Maths.Clamp01(Math.Min(at - side.From, side.To - at) / Math.Min(4f, (side.To - side.From) * 0.4f));

        // Seen from the side, even layers would be stripes.
        static Vector3 Wave(float x, float y, float z) => new(x, y + 0.9f * (Noise.At(x * 0.17f + y * 3f, z * 0.19f) - 0.5f), z);
    }

    /// <summary>Light between the crowns of the orchard.</summary>
    private static Mesh Beams()
    {
        // Points away from the sun and has length 1. It uses the same height and bearing as the
        // Dawn mood, so beams and shadows agree when either constant changes.
        var down = -(Look.Yaw(SunFrom).Forward() * MathF.Cos(SunHeight * Maths.DegreesToRadians) + Vector3.UnitY * MathF.Sin(SunHeight * Maths.DegreesToRadians));
        // The dice start from a fixed number and are drawn in order: one draw more or less in the
        // loop moves all beams after it.
        var (shape, dice) = (new MeshBuilder(), new Dice(21));
        for (var i = 0; i < 16; i++)
        {
            var from = new Vector3(dice.Range(-22f, -12f), dice.Range(3.2f, 5f), dice.Range(-42.5f, -30f));
            // Long enough to end at y = 0. With the sun 13 degrees up, down.Y is about -0.225, so
            // a beam from 3.2 m runs 14.2 m and one from 5 m runs 22.2 m.
            float wide = dice.Range(0.25f, 0.8f), length = from.Y / -down.Y;
            var up = Look.Euler(0f, 0f, dice.Range(0f, 180f));
            var across = Vector3.Transform(Vector3.UnitZ, Look.Euler(dice.Range(-80f, 80f), 0f)) * wide;
            for (var step = 0; step < 4; step++)
            {
                // Brightness along the beam is 0.040, 0.089, 0.098 and 0.063, so it swells in the
                // middle and is weak at both ends.
                var light = 0.1f * MathF.Sin(MathF.PI * (step + 0.6f) / 4.6f);
                shape.Paint = new Color(light, light * 0.82f, light * 0.56f);
                Vector3 near = from + down * (length * step / 4f), far = from + down * (length * (step + 1f) / 4f);
                shape.Quad(near - across, near + across, far + across, far - across, Vector3.Cross(across, down).Direction());
            }
        }

        return shape.Build("Beams");
    }

    /// <summary>Rooks, seen from below: four strokes of their wings.</summary>
    private static Material Birds() => new("Rook")
    {
        Texture = Texture.Paint(128, 128, static (u, v) =>
        {
            // Which quarter of the picture this point is in, 0 to 3. The weather plays the sheet
            // with a side of 2, and both must change together.
            var stroke = (int)(u * 2f) + (int)(v * 2f) * 2;
            // Within the quarter, x is the distance from the middle line, 0 to 1, which mirrors
            // one wing into two; y runs from -1 to 1.
            float x = MathF.Abs(u * 2f % 1f - 0.5f) * 2f, y = (v * 2f % 1f - 0.5f) * 2f;
            // Strokes 1 and 3 are alike, so the loop passes through the middle on the way out and
            // on the way back.
            var lift = stroke switch { 0 => -0.5f, 1 => -0.08f, 2 => 0.34f, _ => -0.08f };
            // Below 0 inside the wing. Its half thickness shrinks from 0.13 at the body to about
            // 0.02 at the tip.
            var wing = MathF.Abs(y - lift * x * (1.6f - x)) - 0.13f * (1f - x * 0.85f);
            var body = new Vector2(x * 3.4f, y * 2.6f).Length() - 0.42f;
            // The edge is soft: alpha is half where the distance is 0 and full from -1/32 inwards.
            // Past x = 0.94 nothing is painted, which keeps a wing from bleeding into the next
            // stroke.
            return Color.Hex("#23211f").WithAlpha(x > 0.94f ? 0f : Maths.SmoothStep(0f, 1f, 0.5f - Math.Min(wing, body * 0.4f) * 16f));
        }, "Rook"),
        Shading = Shading.Unlit, Blend = Blend.Alpha,
    };
}
