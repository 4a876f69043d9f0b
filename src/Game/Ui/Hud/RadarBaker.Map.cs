/*
 * Makes the radar's picture of a map area from a single photograph taken straight down and a grid
 * of heights measured by rays. Bake chooses the size, Photograph renders the scene, HeightGrid
 * probes it, and Grade joins both into one brightness per texel between two colours. Stretch and
 * Percentile first even out the photograph's contrast, so that dim and bright maps come out alike.
 * Photo and heights cover the same rectangle from the lower left corner, which is what lets Grade
 * look up one by the other's place.
 */
namespace Quellor;

// The map from above: photographed once, then toned down to two colours, with edges drawn and high things brighter.
public static partial class RadarBaker
{
    private const float TexelsPerMetre = 3f;
    private const float MaxSide = 768f;
    private const float EyeHeight = 300f;
    private const float RayHeight = 150f;

    /// <summary>Where nothing stands, and beyond the picture's edge.</summary>
    public static readonly Color Dark = new(0.035f, 0.07f, 0.08f);

    private static readonly Color Light = new(0.5f, 0.64f, 0.66f);

    /// <summary>The picture of a rectangle of the map, north up; whoever asks for it destroys it. Null where nothing draws.</summary>
    /// <param name="innerHalfX">Beyond this and <paramref name="innerHalfZ"/> the picture is darker.</param>
    public static Texture? Bake(Vector3 centre, float halfX, float halfZ, float innerHalfX, float innerHalfZ, float groundY)
    {
        if (halfX < 1f || halfZ < 1f) return null;
        // Three texels a metre until the longer side would pass 768, which happens beyond 256
        // metres. An area of 400 by 200 metres gets 1.92 a metre, so 768 by 384.
        var perMetre = Math.Min(TexelsPerMetre, MaxSide / (2f * Math.Max(halfX, halfZ)));
        var width = Math.Max(16, (int)MathF.Round(2f * halfX * perMetre));
        var height = Math.Max(16, (int)MathF.Round(2f * halfZ * perMetre));
        try
        {
            if (Photograph(centre, halfX, halfZ, groundY, width, height) is not { } photo) return null;
            var heights = HeightGrid(centre, halfX, halfZ, groundY, out var across);
            return new Texture(width, height, Grade(photo, width, height, new Vector2(halfX, halfZ), new Vector2(innerHalfX, innerHalfZ), heights, across), "RadarMap") { Wrap = TextureWrap.Clamp };
        }
        catch (Exception failure)
        {
            // A failure costs only the picture: callers get null, as they do for an area with a
            // half side under one metre.
            Log.Warn($"[Radar] map bake failed: {failure}");
            return null;
        }
    }

    private static uint[]? Photograph(Vector3 centre, float halfX, float halfZ, float groundY, int width, int height)
    {
        var target = new RenderTarget(width, height, "RadarBakeRT");
        var eye = new SceneObject("[RadarBakeCam]");
        // Whoever joins late has the picture taken while smoke hangs there and aircraft fly.
        var passing = Scenes.FindAll<Renderer>().FindAll(static part =>
            !part.Hidden && (part.Object.GetInParents<StandingThing>() is not null || part.Object.GetInParents<Airframe>() is not null || part.Object.GetInParents<CarePackage>() is not null));
        // Only parts that were visible have been gathered, so showing them all again afterwards
        // reveals nothing that was hidden before.
        foreach (var part in passing) part.Hidden = true;
        try
        {
            // Looks straight down with +Z as the picture's upper edge. HeightGrid and Grade count
            // their rows in the same direction.
            eye.Transform.SetPose(new Vector3(centre.X, groundY + EyeHeight, centre.Z), Look.Along(-Vector3.UnitY, Vector3.UnitZ));
            var camera = eye.Add<Camera>();
            (camera.Orthographic, camera.HalfHeight, camera.FixedAspect, camera.Near, camera.Far) = (true, halfZ, halfX / halfZ, 1f, 700f);
            (camera.Target, camera.Mask, camera.Background, camera.DrawsSky) = (target, Combatant.EnvMask, Color.Black, false);
            (camera.Shadows, camera.Post, camera.SmoothEdges, camera.Fog) = (false, false, false, false);
            // Kept from drawing with the ordinary frames; RenderNow takes the one picture.
            camera.Enabled = false;
            camera.RenderNow();
            // The pixels are read before the finally block destroys the target.
            return target.Read();
        }
        finally
        {
            // Runs after a failure as well, or the hidden parts would stay invisible in play.
            foreach (var part in passing) part.Hidden = false;
            eye.Destroy();
            target.Destroy();
        }
    }

    /// <summary>How high things stand, a value each metre, row by row from the lower left.</summary>
    private static float[] HeightGrid(Vector3 centre, float halfX, float halfZ, float groundY, out int across)
    {
        // One more than the metres, so that both edges have a value: a width of 100 metres gives
        // 101 points.
        across = (int)MathF.Ceiling(2f * halfX) + 1;
        var grid = new float[across * ((int)MathF.Ceiling(2f * halfZ) + 1)];
        for (var i = 0; i < grid.Length; i++)
        {
            var from = new Vector3(centre.X - halfX + i % across, groundY + RayHeight, centre.Z - halfZ + i / across);
            // The ray searches from 150 above the ground level to 150 below it. Where it meets
            // nothing the height stays 0, the same as flat ground.
            if (Physics.Ray(from, -Vector3.UnitY, 2f * RayHeight, Combatant.EnvMask, out var hit)) grid[i] = hit.Point.Y - groundY;
        }

        return grid;
    }

    private static uint[] Grade(uint[] photo, int width, int height, Vector2 half, Vector2 inner, float[] heights, int across)
    {
        var tones = Stretch(photo);
        var down = heights.Length / across;
        var graded = new uint[photo.Length];
        // Rows can be worked on at once because each writes only its own texels, and tones and
        // heights are just read.
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
            {
                // The middle of the texel in metres from the lower left corner, the measure the
                // height grid uses.
                var at = new Vector2((x + 0.5f) * 2f * half.X / width, (y + 0.5f) * 2f * half.Y / height);
                // Slopes under about 0.17 draw no edge, which keeps faint texture out. A slope of
                // 1 adds 0.58 × 0.4 = 0.232.
                var edge = Math.Clamp(Slope(x, y) * 0.7f - 0.12f, 0f, 1f) * 0.4f;
                // Nothing up to 1.2 metres, then growing to the full 0.45 at 6.2.
                var rise = Maths.Clamp01((HeightAt(at) - 1.2f) / 5f) * 0.45f;
                // The parts can add up to 1.26, hence the clamp. Flat ground of middle tone gets
                // 0.175 + 0.06 = 0.235.
                var value = Maths.Clamp01(edge + tones[y * width + x] * 0.35f + rise + 0.06f);
                // Metres past the inner area on each axis, negative inside it. The larger one
                // counts, and from 3 metres out the value is down to 40 %.
                var beyond = Vector2.Abs(at - half) - inner;
                graded[y * width + x] = Color.Lerp(Dark, Light, value * (1f - 0.6f * Maths.Clamp01(Math.Max(beyond.X, beyond.Y) / 3f))).ToBytes();
            }
        });
        return graded;

        float Tone(int x, int y) => tones[Math.Clamp(y, 0, height - 1) * width + Math.Clamp(x, 0, width - 1)];

        float Slope(int x, int y)
        {
            // Sobel weights: the differences across the eight neighbours, with the nearest ones
            // counted twice. Tone repeats the border texels, so the picture's rim makes no edge of
            // its own.
            var right = Tone(x + 1, y - 1) + 2f * Tone(x + 1, y) + Tone(x + 1, y + 1) - Tone(x - 1, y - 1) - 2f * Tone(x - 1, y) - Tone(x - 1, y + 1);
            var up = Tone(x - 1, y + 1) + 2f * Tone(x, y + 1) + Tone(x + 1, y + 1) - Tone(x - 1, y - 1) - 2f * Tone(x, y - 1) - Tone(x + 1, y - 1);
            return MathF.Sqrt(right * right + up * up);
        }

        float HeightAt(Vector2 at)
        {
            // Stops just short of the last point, because the blend below also reads the next
            // column and row. With 101 points x ends at 99.999, so column 99 and its neighbour 100
            // are used.
            var (x, z) = (Math.Clamp(at.X, 0f, across - 1.001f), Math.Clamp(at.Y, 0f, down - 1.001f));
            var (column, row) = ((int)x, (int)z);
            var first = row * across + column;
            return Maths.Lerp(Maths.Lerp(heights[first], heights[first + 1], x - column), Maths.Lerp(heights[first + across], heights[first + across + 1], x - column), z - row);
        }
    }

    /// <summary>Brightness alone, from the darkest thirtieth to the brightest.</summary>
    private static float[] Stretch(uint[] photo)
    {
        var tones = new float[photo.Length];
        var counts = new int[256];
        for (var i = 0; i < photo.Length; i++)
        {
            var colour = photo[i];
            // Red is in the lowest byte. The weights are those of Rec. 709 brightness, in which
            // green counts most.
            tones[i] = (0.2126f * (colour & 255) + 0.7152f * (colour >> 8 & 255) + 0.0722f * (colour >> 16 & 255)) / 255f;
            counts[Math.Clamp((int)(tones[i] * 255f), 0, 255)]++;
        }

        var least = Percentile(counts, photo.Length, 0.03f);
        // The least range of 0.05 avoids a division by zero on a picture of one tone, and keeps
        // tiny differences from being blown up to full contrast.
        var range = Math.Max(Percentile(counts, photo.Length, 0.97f) - least, 0.05f);
        // The power lifts the middle tones a little, 0.5 to about 0.55, and leaves 0 and 1 as they
        // are.
        for (var i = 0; i < tones.Length; i++) tones[i] = MathF.Pow(Maths.Clamp01((tones[i] - least) / range), 0.85f);
        return tones;
    }

    /// <summary>
    /// Walks up the histogram until the share is reached: of 100000 texels a share of 0.03 is the
    /// tone at which 3000 have been counted.
    /// </summary>
    private static float Percentile(int[] counts, int total, float share)
    {
        var (wanted, sum) = ((int)MathF.Round(total * share), 0);
        for (var i = 0; i < counts.Length; i++)
        {
            sum += counts[i];
            if (sum >= wanted) return i / 255f;
        }

        return 1f;
    }
}
