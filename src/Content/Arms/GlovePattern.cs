namespace Quellor.Content;

/// <summary>
/// What a glove is sewn from: cloth on the back, leather inside and around the tips, rubber over the knuckles. A strip for a finger, one for the thumb,
/// and beside them the back of the hand above its palm. All sizes are millimetres.
/// </summary>
internal static class GlovePattern
{
    /// <summary>Half the girth of a finger, and the length of one of its three parts.</summary>
    private const float HalfGirth = 31f, Bone = 31f;

    /// <summary>Parts of a finger that the strip shows; the tip goes on beyond the last joint.</summary>
    private const float First = -0.3f, Parts = 3.8f;

    /// <summary>What the pictures of the hand show, the wrist at the bottom.</summary>
    private const float Wide = 140f, Low = -24f, High = 144f;

    private const float Strip = 0.25f;

    private static readonly Color Cloth = Color.Hex("#4a4b42"), Leather = Color.Hex("#51483b"), Rubber = Color.Hex("#2a2b2d"), Thread = Color.Hex("#8d7d62");

    private static readonly Lazy<Texture> Painted = new(static () => Texture.PaintSurface("Gloves", 1024, 0.0016f, Paint));

    public static Texture Picture => Painted.Value;

    /// <param name="around">0 on the back of the finger, 1 on its inside.</param>
    /// <param name="along">Joints from the knuckle.</param>
    public static Vector2 OnFinger(bool thumb, float around, float along) => new((thumb ? Strip : 0f) + Strip * (0.02f + 0.96f * around), Maths.Clamp01((along - First) / Parts));

    /// <param name="aside">Metres from the middle towards the first finger.</param>
    /// <param name="ahead">Metres from the wrist.</param>
    public static Vector2 OnHand(bool back, float aside, float ahead) =>
        new(0.75f + 0.5f * Math.Clamp(aside * 1000f / Wide, -0.49f, 0.49f), (back ? 0.5f : 0f) + 0.5f * Math.Clamp((ahead * 1000f - Low) / High, 0.01f, 0.99f));

    private static Color Paint(float x, float y)
    {
        var spot = new Spot(x, y);
        if (x < Strip * 2f) Finger(ref spot, thumb: x >= Strip, (x % Strip / Strip - 0.02f) / 0.96f * HalfGirth, y * Parts + First);
        else if (y >= 0.5f) Back(ref spot, (x - 0.75f) * 2f * Wide, (y - 0.5f) * 2f * High + Low);
        else Palm(ref spot, (x - 0.75f) * 2f * Wide, y * 2f * High + Low);
        return spot.Done;
    }

    /// <param name="aside">From the middle of its back.</param>
    private static void Finger(ref Spot spot, bool thumb, float aside, float along)
    {
        var joint = Math.Clamp(MathF.Round(along), 1f, 2f);
        var bend = (along - joint) * Bone;
        // Cloth gathers where the finger bends.
        spot.Folds(bend, 2.1f, 6f, 0.5f);
        // The ball of the thumb is all leather.
        var (side, tip) = (aside - (thumb ? 24f * Maths.SmoothStep(0f, 1f, (along - 0.7f) * 2f) - 9f : 15f), (along - 2.45f) * Bone - aside * aside * 0.012f);
        // Behind a grip only tips are seen: as light as the rest, they would be a row of beads.
        spot.Sew(Leather.Times(thumb ? 1f : 1f - 0.4f * Maths.Clamp01((along - 2.2f) * 2f)), Math.Max(side, tip), side > tip ? along * Bone : aside);
        if (side > 0f || tip > 0f) spot.Folds(bend, 3.4f, 5f, 0.35f);
        for (var part = thumb ? 1 : 0; part < 2; part++)
            spot.Mould(Rubber, Box(aside, (along - part - (part == 0 ? 0.56f : 0.5f)) * Bone, part == 0 ? 6.8f : 5.6f, part == 0 ? 7.5f : 6.5f, 3f), MathF.Abs(along - part - 0.52f) * Bone);
        // The strap around the wrist.
        if (thumb) spot.Mould(Rubber, (-0.08f - along) * Bone, 0f);
    }

    private static void Back(ref Spot spot, float aside, float ahead)
    {
        // A seam runs from between the knuckles to the wrist on either side of the middle.
        var spread = Maths.Lerp(0.55f, 1f, Maths.Clamp01(ahead / 90f));
        foreach (var seam in (ReadOnlySpan<float>)[-15f, 15f]) spot.Seam(aside - seam * spread, ahead);
        spot.Folds(ahead - 24f, 3.6f, 11f, 0.3f);
        spot.Sew(Leather, Math.Max(aside - 31f * spread, -aside - 35f * spread), ahead);
        // The guard over the knuckles, with a cap for each, and a strap around the wrist.
        var arch = ahead - 92f + aside * aside * 0.004f;
        spot.Mould(Rubber, Box(aside, arch, 41f, 12f, 6f), 0f);
        var cap = Maths.Repeat(aside / 20.5f + 0.5f, 1f) * 20.5f - 10.25f;
        if (MathF.Abs(aside) < 40f) spot.Mould(Rubber.Times(1.25f), Box(cap, arch, 8f, 8.5f, 4f), MathF.Abs(arch));
        spot.Mould(Rubber, Box(aside + 8f, ahead - 9f, 60f, 9f, 2f), 0f);
        spot.Mould(Leather, Box(aside - 12f, ahead - 9f, 14f, 7.5f, 3f), 0f);
    }

    private static void Palm(ref Spot spot, float aside, float ahead)
    {
        spot.Sew(Leather, High, 0f);
        spot.Sew(Leather.Times(0.82f), Box(aside + 6f, ahead - 48f, 32f, 30f, 14f), aside + ahead);
        spot.Folds(ahead - 74f + aside * 0.2f, 5f, 6f, 0.5f);
        spot.Mould(Rubber, 16f - ahead, 0f);
    }

    /// <summary>How far inside a box with round corners.</summary>
    private static float Box(float x, float y, float wide, float high, float round)
    {
        var (outX, outY) = (MathF.Abs(x) - wide + round, MathF.Abs(y) - high + round);
        return round - new Vector2(Math.Max(outX, 0f), Math.Max(outY, 0f)).Length() - Math.Min(Math.Max(outX, outY), 0f);
    }

    /// <summary>A place on the picture while one layer after another is put on it.</summary>
    private struct Spot
    {
        private readonly float _wear, _pore, _weave;
        private Color _paint;
        private float _height;

        public Spot(float x, float y)
        {
            _wear = Pattern.Cloud(x, y, 9, 4, 311) - 0.5f;
            _pore = Pattern.Cloud(x, y, 130, 2, 312) - 0.5f;
            _weave = 0.5f * MathF.Sin(x * MathF.Tau * 250f) * MathF.Sin(y * MathF.Tau * 250f);
            (_paint, _height) = (Cloth.Times(1f + 0.30f * _wear + 0.22f * _weave + 0.14f * _pore), 0.30f + 0.05f * _weave);
        }

        public readonly Color Done => _paint.WithAlpha(Maths.Clamp01(_height + 0.08f * _wear));

        /// <summary>Folds side by side that fade out over a distance.</summary>
        public void Folds(float away, float apart, float over, float deep)
        {
            var here = Maths.Clamp01(1f - MathF.Abs(away) / over) * deep;
            var fold = MathF.Cos((away + 1.6f * _wear) * MathF.Tau / apart);
            _paint = _paint.Times(1f + here * (0.45f * fold - 0.2f));
            _height += here * 0.22f * fold;
        }

        /// <summary>A piece of leather with a row of stitches along its edge.</summary>
        public void Sew(Color leather, float inside, float along)
        {
            var on = Maths.Clamp01(inside * 3f + 0.5f);
            _paint = Color.Lerp(_paint.Times(1f - 0.5f * Line(inside + 0.5f, 1.3f)), leather.Times(1f + 0.6f * _wear + 0.2f * _pore), on);
            _height = Maths.Lerp(_height, 0.46f + 0.10f * _pore, on);
            Stitch(inside - 1.7f, along);
        }

        public void Seam(float away, float along)
        {
            var groove = Line(away, 0.9f);
            _paint = _paint.Times(1f - 0.5f * groove);
            _height -= 0.2f * groove;
            Stitch(MathF.Abs(away) - 1.6f, along);
        }

        /// <summary>A piece of rubber that stands out; its edges are rubbed.</summary>
        public void Mould(Color rubber, float inside, float along)
        {
            var on = Maths.Clamp01(inside * 3f + 0.5f);
            var rib = Line(Maths.Repeat(along, 3.6f) - 1.8f, 0.7f) * (along > 0f && inside > 1.6f ? 1f : 0f);
            _paint = Color.Lerp(_paint.Times(1f - 0.55f * Line(inside + 0.6f, 1.6f)), rubber.Times(1f + 0.9f * Line(inside - 0.8f, 0.9f) * (0.7f + _wear) + 0.4f * _wear - 0.4f * rib), on);
            _height = Maths.Lerp(_height, 0.55f + 0.35f * Maths.Clamp01(inside / 1.6f) - 0.15f * rib, on);
        }

        private void Stitch(float away, float along)
        {
            var thread = Line(away, 0.55f) * Maths.Clamp01(1.6f * MathF.Sin(along * MathF.Tau / 2.6f) + 0.6f);
            _paint = Color.Lerp(_paint, Thread, 0.75f * thread);
            _height += 0.12f * thread;
        }

        private static float Line(float away, float width) => Maths.Clamp01(1.4f - 1.4f * MathF.Abs(away) / width);
    }
}
