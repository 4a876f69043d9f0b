/*
 * Paints a sprite of blood or dirt that thickens towards the corners, and caches one for each of
 * the two. Speckle picks the name by the gore setting, and PaintSpeckle has a SpecklePainter fill
 * one pixel array, from which the sprite is read. The painter lays down blotches, specks, drops
 * and then splats, all of them through Stamp, so later ones cover earlier ones. They share one
 * seeded generator, so adding, removing or reordering a single draw changes whatever is painted
 * after it.
 */
namespace Quellor;

// Blood or dirt on the glass, gathered at its edges. The same on every start, as its chance comes from a seed.
public static partial class HudArt
{
    private const int SW = 768, SH = 432;
    private const int SpeckleSeed = 52731;
    /// <summary>
    /// Ends the search for spots in Place even if chance keeps refusing; fewer marks than asked for
    /// are then painted.
    /// </summary>
    private const int MostTries = 20_000;

    /// <summary>As the player wants it now.</summary>
    public static Sprite Speckle
    {
        get
        {
            var name = GoreRules.BloodEnabled ? "HudSpeckle" : "HudSpeckleDirt";
            return Made.TryGetValue(name, out var known) && known.Exists() ? known : Made[name] = PaintSpeckle(name);
        }
    }

    private static Sprite PaintSpeckle(string name)
    {
        // Read before the lazy painting starts, so a later change of the setting can't alter the
        // kind halfway.
        var blood = GoreRules.BloodEnabled;
        // The first pixel that is wanted has all of them painted.
        var pixels = new Lazy<Color[]>(() => new SpecklePainter(blood).Paint());
        // Needs x and y from 0 to just under 1: 0.5 and 0.5 give row 216, column 384.
        return Sprite.Paint(SW, SH, (x, y) => pixels.Value[(int)(y * SH) * SW + (int)(x * SW)], default, name);
    }

    private sealed class SpecklePainter(bool blood)
    {
        private static readonly Vector2 Size = new(SW, SH);

        private readonly ShotRandom _random = ShotRandom.For(SpeckleSeed);
        private readonly Color[] _pixels = new Color[SW * SH];

        private readonly Color _light = blood ? new(0.4f, 0.03f, 0.025f) : new(0.27f, 0.23f, 0.18f);
        private readonly Color _mid = blood ? new(0.24f, 0.035f, 0.03f) : new(0.15f, 0.135f, 0.115f);
        private readonly Color _dark = blood ? new(0.09f, 0.055f, 0.045f) : new(0.08f, 0.072f, 0.062f);

        public Color[] Paint()
        {
            // The pattern always matches; it only names the radius, so that the softness can be
            // 0.9 of it.
            Scatter(40, 1.6f, at => Range(18f, 46f) is var radius ? (at, radius, Range(0.1f, 0.2f), radius * 0.9f, Color.Lerp(_dark, _mid, 0.35f)) : default);
            Scatter(1500, 1.25f, at => (at, Range(0.7f, 1.7f), Range(0.45f, 0.85f), 1f, _dark));
            Scatter(300, 1.5f, at =>
            {
                var radius = blood ? Range(1.6f, 4.2f) : Range(1.1f, 3f);
                var colour = Color.Lerp(_light, _mid, Next());
                return (at, radius, blood ? Range(0.7f, 0.95f) : Range(0.45f, 0.75f), blood ? 1f : 1.6f, colour);
            });
            Place(26, 2.2f, Splat);
            return _pixels;
        }

        private void Splat(Vector2 at)
        {
            var size = Range(5f, 11f);
            var shade = Next();
            // Whole leaves out its upper bound, so there are 3 to 5 blobs.
            var blobs = Whole(3, 6);
            if (!blood)
            {
                for (var i = 0; i < blobs; i++) Stamp(Around(at, size, 0f, 0.8f), size * Range(0.6f, 1.1f), Range(0.25f, 0.45f), 0.8f * size, Color.Lerp(_dark, _mid, 0.5f));
                return;
            }

            // One colour for the blobs, drops and streaks, so that they look like one splat.
            var colour = Color.Lerp(_light, _mid, 0.7f * shade);
            for (var i = 0; i < blobs; i++) Stamp(Around(at, size, 0f, 0.55f), size * Range(0.45f, 0.8f), 0.9f, 1f, colour);
            // Thrown 1.1 to 2.8 sizes out, past the centres of the blobs, which stay within 0.55.
            for (var drops = Whole(6, 15); drops > 0; drops--) Stamp(Around(at, size, 1.1f, 2.8f), Range(0.8f, 2.4f), Range(0.7f, 0.95f), 1f, colour);
            for (var streaks = Whole(1, 3); streaks > 0; streaks--) Streak(at, size, colour);
        }

        /// <summary>Drops that get smaller on their way outwards.</summary>
        private void Streak(Vector2 at, float size, Color colour)
        {
            // Height is stretched to count as much as width (432 * 16 / 9 = 768), so the way
            // outwards fits the square in which Place picks its spots.
            var way = new Vector2(at.X - SW * 0.5f, (at.Y - SH * 0.5f) * 16f / 9f);
            // The exact middle has no way outwards; zero stays zero when turned, and the drops
            // then pile up on the spot.
            way = way.Length() < 1e-5f ? Vector2.Zero : Vector2.Normalize(way);
            way = Vector2.Transform(way, Matrix3x2.CreateRotation(Range(-40f, 40f) * Maths.DegreesToRadians));
            var along = 1.1f * size;
            // For size 10 the first drop has a radius of 2.5 to 3.5. The step uses the radius
            // already shrunk in the body, so the gaps close up along with the drops until 0.7 ends
            // the streak.
            for (var drop = size * Range(0.25f, 0.35f); drop > 0.7f; along += drop * Range(1.8f, 3.2f))
            {
                Stamp(at + way * along + new Vector2(-way.Y, way.X) * Range(-1.5f, 1.5f), drop, 0.85f, 1f, colour);
                drop *= Range(0.72f, 0.88f);
            }
        }

        private void Scatter(int count, float bias, Func<Vector2, (Vector2 at, float radius, float alpha, float soft, Color colour)> make) =>
            Place(count, bias, at =>
            {
                var (where, radius, alpha, soft, colour) = make(at);
                Stamp(where, radius, alpha, soft, colour);
            });

        /// <summary>The higher the bias, the nearer to the corners.</summary>
        private void Place(int count, float bias, Action<Vector2> place)
        {
            for (var tries = 0; tries < MostTries && count > 0; tries++)
            {
                var at = new Vector2(2f * Next() - 1f, 2f * Next() - 1f);
                // Keeps a spot with a chance that grows with its distance from the middle. The
                // bias is a power: a chance of 0.5 becomes 0.42 at 1.25 and 0.22 at 2.2, which
                // thins out the inner spots most.
                if (Next() >= MathF.Pow(Maths.Rise(0.45f, 1.2f, at.Length()), bias)) continue;
                place((at * 0.5f + new Vector2(0.5f)) * Size);
                count--;
            }
        }

        private void Stamp(Vector2 at, float radius, float alpha, float soft, Color colour)
        {
            // Covers the outer half of the soft edge and one pixel more; the loops cut off what
            // lies outside the picture.
            var reach = soft * 0.5f + radius + 1f;
            for (var y = Math.Max(0, (int)MathF.Floor(at.Y - reach)); y <= Math.Min(SH - 1, (int)MathF.Ceiling(at.Y + reach)); y++)
                for (var x = Math.Max(0, (int)MathF.Floor(at.X - reach)); x <= Math.Min(SW - 1, (int)MathF.Ceiling(at.X + reach)); x++)
                {
                    var distance = Vector2.Distance(new Vector2(x + 0.5f, y + 0.5f), at);
                    // The edge fades over the soft width, centred on the radius: with radius 10
                    // and softness 2 it runs from 9 to 11. The last factor thins the colour to
                    // three quarters at the rim.
                    var cover = Maths.Clamp01((radius - distance) / soft + 0.5f) * alpha * (1f - 0.25f * Math.Min(1f, distance / Math.Max(radius, 0.5f)));
                    // Also keeps the division below from meeting zero on an empty pixel.
                    if (cover <= 0.003f) continue;
                    ref var pixel = ref _pixels[y * SW + x];
                    var below = pixel.A * (1f - cover);
                    // Lays the colour over what is there. Alpha 0.5 under a cover of 0.5 leaves
                    // 0.25 below, so the new alpha is 0.75 and the new colour weighs two thirds;
                    // on an empty pixel it weighs all.
                    pixel = Color.Lerp(pixel, colour, cover / (cover + below)).WithAlpha(cover + below);
                }
        }

        /// <summary>
        /// A random point in a ring around the spot, with both bounds in multiples of size.
        /// </summary>
        private Vector2 Around(Vector2 at, float size, float from, float to)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * Next());
            return at + new Vector2(cos, sin) * (size * Range(from, to));
        }

        private float Next() => (float)_random.NextDouble();

        private float Range(float from, float to) => from + (to - from) * Next();

        /// <summary>
        /// The cast drops the fraction, so with Next below 1 the upper bound isn't reached.
        /// </summary>
        private int Whole(int from, int to) => from + (int)(Next() * (to - from));
    }
}
