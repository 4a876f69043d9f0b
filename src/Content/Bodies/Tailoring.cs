namespace Quellor.Content;

/// <summary>
/// How a uniform is cut: where on its picture jacket, trousers and sleeves lie, and what all of them have, whatever they are dyed with:
/// seams, pockets, and folds where joints bend. Both legs share their part of the picture, and both arms theirs.
/// </summary>
internal static class Tailoring
{
    public const int Size = 1024;

    /// <summary>Metres between the deepest fold and the highest.</summary>
    public const float Relief = 0.014f;

    /// <summary>Part of the picture, girth and length of the cloth in metres. Sleeves and trousers run down from the top, the jacket up from its hem.</summary>
    private readonly record struct Piece(Vector2 Corner, Vector2 Share, float Girth, float Length, float Up);

    /// <summary>A fold from its middle: which way it runs, half its length and how it bows, how wide and how high it is. All in metres.</summary>
    private readonly record struct Crease(float X, float Y, Vector2 Way, float Reach, float Bow, float Wide, float High);

    private const float JacketHem = 0.86f;

    /// <summary>Where on the roll sleeves are cut: a place where no camouflage has a black spot as long as a forearm, which would look like part of a gun.</summary>
    private static readonly Vector2 SleeveCut = new(0.46f, 0.06f);

    private static readonly Piece Jacket = new(new(0f, 0.004f), new(1f, 0.408f), 0.92f, 0.70f, 1f);
    private static readonly Piece Trousers = new(new(0.004f, 0.424f), new(0.588f, 0.570f), 0.58f, 0.83f, -1f);
    private static readonly Piece Sleeve = new(new(0.604f, 0.424f), new(0.390f, 0.570f), 0.36f, 0.62f, -1f);

    // Front is at a quarter of the girth, the back at three; sleeves have the seam on top.
    private static readonly Lazy<Crease[]> JacketCreases = new(static () => new Folds(811, Jacket.Girth)
        .Add(6, (0.06f, 0.16f), (0.42f, 0.54f), 125f, 0.10f, 0.010f, 0.0042f).Add(6, (0.34f, 0.44f), (0.42f, 0.54f), 55f, 0.10f, 0.010f, 0.0042f)
        .Add(13, (0f, 1f), (0.19f, 0.29f), 8f, 0.085f, 0.010f, 0.0052f).Add(14, (0f, 1f), (0.05f, 0.13f), 80f, 0.05f, 0.008f, 0.0040f)
        .Add(7, (0.60f, 0.90f), (0.33f, 0.52f), 20f, 0.12f, 0.012f, 0.0044f).Made);

    private static readonly Lazy<Crease[]> TrouserCreases = new(static () => new Folds(823, Trousers.Girth)
        .Add(6, (0.32f, 0.50f), (0.08f, 0.20f), 150f, 0.10f, 0.015f, 0.0024f).Add(5, (0.50f, 0.80f), (0.10f, 0.22f), 25f, 0.10f, 0.014f, 0.0028f)
        .Add(5, (0f, 1f), (0.24f, 0.40f), 62f, 0.12f, 0.016f, 0.0020f)
        .Add(8, (0.60f, 0.90f), (0.44f, 0.57f), 10f, 0.085f, 0.009f, 0.0070f).Add(5, (0.08f, 0.42f), (0.41f, 0.45f), 12f, 0.06f, 0.008f, 0.0040f).Add(5, (0.08f, 0.42f), (0.55f, 0.60f), 12f, 0.07f, 0.009f, 0.0050f)
        .Add(15, (0f, 1f), (0.64f, 0.78f), 11f, 0.10f, 0.011f, 0.0066f).Made);

    private static readonly Lazy<Crease[]> SleeveCreases = new(static () => new Folds(839, Sleeve.Girth)
        .Add(7, (0f, 1f), (0.08f, 0.16f), 35f, 0.07f, 0.010f, 0.0050f)
        .Add(9, (0.08f, 0.42f), (0.28f, 0.40f), 10f, 0.06f, 0.008f, 0.0066f).Add(5, (0.55f, 0.95f), (0.25f, 0.30f), 16f, 0.06f, 0.009f, 0.0044f).Add(4, (0.55f, 0.95f), (0.41f, 0.46f), 16f, 0.06f, 0.009f, 0.0044f)
        .Add(10, (0f, 1f), (0.44f, 0.56f), 14f, 0.06f, 0.008f, 0.0050f).Made);

    /// <param name="around">0 to 1 from the outer seam over the front.</param>
    /// <param name="along">Metres from where the piece begins.</param>
    public static Vector2 Place(Grain grain, float around, float along, float height)
    {
        var piece = grain == Grain.Jacket ? Jacket : grain == Grain.Trousers ? Trousers : Sleeve;
        return piece.Corner + piece.Share * new Vector2(around, Maths.Clamp01((grain == Grain.Jacket ? height - JacketHem : along) / piece.Length));
    }

    /// <summary>What lies at a place of the picture: metres on the cloth that it was cut from, how light it is, and its height from 0 to 1.</summary>
    public static (Vector2 Cloth, float Light, float Height) At(float x, float y)
    {
        var piece = y < 0.418f ? Jacket : x < 0.598f ? Trousers : Sleeve;
        var at = (new Vector2(x, y) - piece.Corner) / piece.Share * new Vector2(piece.Girth, piece.Length);
        var creases = (piece == Jacket ? JacketCreases : piece == Trousers ? TrouserCreases : SleeveCreases).Value;
        var (light, height) = piece == Jacket ? JacketSeams(at) : piece == Trousers ? TrouserSeams(at) : SleeveSeams(at);
        float fold = Sum(creases, at, piece.Girth), below = Sum(creases, at - new Vector2(0f, 0.004f * piece.Up), piece.Girth);
        var wear = Pattern.Cloud(x, y, 9, 4, 851) - 0.5f;
        var thread = Pattern.Cloud(x, y, 200, 2, 853) - 0.5f;
        // Daylight comes from above, wherever the sun is: what faces up is lighter, hollows are dark.
        light += 0.95f + Math.Clamp((below - fold) * 55f, -0.15f, 0.13f) + Math.Clamp(fold * 26f, -0.20f, 0.08f) + 0.16f * wear + 0.10f * thread;
        return (piece == Sleeve ? at + SleeveCut : at, light, Maths.Clamp01(0.45f + (fold + height + 0.0012f * wear + 0.0003f * thread) / Relief));
    }

    private static float Sum(Crease[] creases, Vector2 at, float girth)
    {
        var sum = 0f;
        foreach (ref readonly var crease in creases.AsSpan())
        {
            var off = new Vector2(Across(at.X, crease.X, girth), at.Y - crease.Y);
            var part = Vector2.Dot(off, crease.Way) / crease.Reach;
            if (part is <= -1f or >= 1f) continue;
            var fade = 1f - part * part;
            var wide = crease.Wide * (0.45f + 0.55f * fade);
            var aside = (off.Y * crease.Way.X - off.X * crease.Way.Y - crease.Bow * part * part) / wide;
            if (aside is < -3f or > 4.5f) continue;
            sum += crease.High * fade * (MathF.Exp(-aside * aside) - 0.75f * MathF.Exp(-(aside - 1.7f) * (aside - 1.7f) * 1.3f));
        }

        return sum;
    }

    /// <summary>The shorter way around.</summary>
    private static float Across(float x, float from, float girth)
    {
        var off = (x - from) / girth;
        return (off - MathF.Round(off)) * girth;
    }

    private static (float Light, float Height) JacketSeams(Vector2 at)
    {
        var front = Across(at.X, Jacket.Girth * 0.25f, Jacket.Girth);
        var height = at.Y + JacketHem;
        var all = Line(Across(at.X, 0f, Jacket.Girth)) + Line(Across(at.X, Jacket.Girth * 0.5f, Jacket.Girth)) + Line(height - 1.425f) + Line(height - 0.905f) + Line(height - 1.532f);
        // The strip that hides the buttons, and a pocket on each side of it.
        all += Flap(front, height - 1.2f, 0.019f, 0.33f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) all += Pocket(front - 0.098f * side, height - 1.305f, 0.052f, 0.068f);
        return (all.X, all.Y);
    }

    private static (float Light, float Height) TrouserSeams(Vector2 at)
    {
        var outer = Across(at.X, 0f, Trousers.Girth);
        var all = Line(outer) + Line(Across(at.X, Trousers.Girth * 0.5f, Trousers.Girth)) + Pocket(outer - 0.012f, 0.335f - at.Y, 0.080f, 0.095f);
        all += Flap(Across(at.X, Trousers.Girth * 0.25f, Trousers.Girth), at.Y - 0.50f, 0.068f, 0.100f);
        return (all.X, all.Y);
    }

    private static (float Light, float Height) SleeveSeams(Vector2 at)
    {
        var all = Line(Across(at.X, Sleeve.Girth * 0.5f, Sleeve.Girth)) + Pocket(Across(at.X, 0f, Sleeve.Girth), 0.195f - at.Y, 0.055f, 0.060f);
        all += Flap(Across(at.X, Sleeve.Girth * 0.75f, Sleeve.Girth), at.Y - 0.35f, 0.050f, 0.075f) + Line(at.Y - 0.575f);
        return (all.X, all.Y);
    }

    /// <summary>Light and height of a seam: a groove with a row of stitches beside it.</summary>
    private static Vector2 Line(float off)
    {
        if (MathF.Abs(off) > 0.012f) return Vector2.Zero;
        var groove = MathF.Exp(-off * off * 400_000f);
        var stitch = MathF.Exp(-(MathF.Abs(off) - 0.006f) * (MathF.Abs(off) - 0.006f) * 900_000f);
        return new Vector2(-0.34f * groove - 0.12f * stitch, -0.0012f * groove - 0.0004f * stitch);
    }

    /// <summary>A second layer of cloth, sewn on around its rim.</summary>
    private static Vector2 Flap(float x, float y, float wide, float high)
    {
        var inside = Math.Min(wide - MathF.Abs(x), high - MathF.Abs(y));
        if (inside < -0.012f) return Vector2.Zero;
        // It throws a little shade on what lies under it.
        return inside < 0f ? new Vector2(-0.30f * (1f + inside / 0.012f), 0f) : new Vector2(0.03f, 0.0014f) + Line(inside - 0.006f) * 0.6f;
    }

    /// <param name="y">Upwards from its middle.</param>
    private static Vector2 Pocket(float x, float y, float wide, float high)
    {
        var bag = Flap(x, y, wide, high);
        var lid = Flap(x, y - high * 0.72f, wide * 1.05f, high * 0.32f);
        var button = Maths.Clamp01((0.0065f - new Vector2(x, y - high * 0.52f).Length()) * 900f);
        return bag + lid - new Vector2(0.42f, -0.0008f) * button;
    }

    /// <summary>Creases strewn over the places where cloth gathers.</summary>
    private sealed class Folds(int seed, float girth)
    {
        private readonly List<Crease> _made = [];
        private readonly Dice _dice = new(seed);

        public Crease[] Made => [.. _made];

        /// <param name="around">Shares of the girth.</param>
        /// <param name="along">Metres.</param>
        /// <param name="slope">Degrees; flat ones rise to either side.</param>
        public Folds Add(int count, (float From, float To) around, (float From, float To) along, float slope, float reach, float wide, float high)
        {
            for (var i = 0; i < count; i++)
            {
                var turn = (slope < 30f && i % 2 == 0 ? -slope : slope) + _dice.Range(-9f, 9f);
                var (sin, cos) = MathF.SinCos(turn * Maths.DegreesToRadians);
                // Evenly spread, and a little off.
                var share = (i + 0.5f) / count;
                var size = _dice.Range(0.7f, 1.25f);
                _made.Add(new(
                    Maths.Lerp(around.From, around.To, Maths.Repeat(share + _dice.Range(-0.5f, 0.5f) / count, 1f)) * girth, Maths.Lerp(along.From, along.To, Maths.Repeat(i * 0.618f + _dice.Range(-0.08f, 0.08f), 1f)),
                    new Vector2(cos, sin), reach * size, _dice.Range(-0.4f, 0.4f) * reach * 0.5f, wide * _dice.Range(0.75f, 1.3f), high * size));
            }

            return this;
        }
    }
}
