namespace Quellor.Content;

/// <summary>Makes a gloved hand out of where its joints are.</summary>
internal static class HandShape
{
    private static readonly Color Cloth = Color.Hex("#57564c"), Leather = Color.Hex("#38342d"), Pad = Color.Hex("#202124");

    /// <summary>Woven on the back, worn on the inside; the colours are in the vertices.</summary>
    public static Material Glove { get; } = new("Glove")
    {
        Texture = Texture.PaintSurface("Glove", 256, 0.00035f, (x, y) =>
        {
            var weave = 0.5f + 0.5f * MathF.Sin(x * MathF.Tau * 48f) * MathF.Sin(y * MathF.Tau * 48f);
            var wear = Pattern.Cloud(x, y, 4, 4, 311);
            var light = 0.90f + 0.10f * (weave - 0.5f) + 0.26f * (wear - 0.5f);
            return new Color(light, light, light, 0.3f * weave + 0.6f * wear);
        }),
        Tiling = new Vector4(11f, 11f, 0f, 0f), Smoothness = 0.2f,
    };

    /// <param name="Root">The knuckle; then follow the two joints and the tip.</param>
    internal readonly record struct Finger(Vector3 Root, Vector3 Middle, Vector3 Last, Vector3 Tip, float Thick);

    /// <param name="Fingers">From the first to the little one.</param>
    /// <param name="Thumb">Begins at the wrist.</param>
    internal sealed record Hold(Vector3 Wrist, Finger[] Fingers, Finger Thumb)
    {
        public Vector3 Knuckles => (Fingers[0].Root + Fingers[1].Root + Fingers[2].Root + Fingers[3].Root) * 0.25f;

        /// <summary>Out of the back of the hand, away from what it holds.</summary>
        public Vector3 Back
        {
            get
            {
                var out1 = Vector3.Cross(Fingers[3].Root - Fingers[0].Root, Wrist - Knuckles).Direction();
                return Vector3.Dot(out1, Knuckles - Fingers[1].Last) < 0f ? -out1 : out1;
            }
        }

        /// <summary>Where the sleeve begins.</summary>
        public Vector3 Cuff => Wrist + (Wrist - Knuckles).Direction() * 0.016f;

        public Hold Mirrored => new(Flip(Wrist), [.. Fingers.Select(Flip)], Flip(Thumb));

        private static Vector3 Flip(Vector3 at) => at with { X = -at.X };

        private static Finger Flip(Finger finger) => new(Flip(finger.Root), Flip(finger.Middle), Flip(finger.Last), Flip(finger.Tip), finger.Thick);
    }

    public static Mesh Sculpt(string name, Hold hold)
    {
        var clay = new Clay(0.0027f);
        var (back, knuckles) = (hold.Back, hold.Knuckles);
        foreach (var finger in hold.Fingers)
        {
            clay.Add(finger.Root, finger.Middle, finger.Thick * 1.08f, finger.Thick, Cloth, 0.002f);
            clay.Add(finger.Middle, finger.Last, finger.Thick * 1.02f, finger.Thick * 0.94f, Cloth, 0.002f);
            clay.Add(finger.Last, finger.Tip, finger.Thick * 0.96f, finger.Thick * 0.80f, Leather, 0.002f);
        }

        // The palm: a bone to each knuckle, flesh below the little finger and the thumb.
        foreach (var finger in hold.Fingers)
        {
            var start = hold.Wrist + (finger.Root - knuckles) * 0.42f;
            clay.Add(start, finger.Root, 0.0150f, finger.Thick * 1.22f, Cloth, 0.008f);
        }

        clay.Add(hold.Wrist + (hold.Fingers[3].Root - knuckles) * 0.35f - back * 0.008f, Vector3.Lerp(hold.Wrist, hold.Fingers[3].Root, 0.7f) - back * 0.008f, 0.0145f, 0.0120f, Leather, 0.009f);
        var thumb = hold.Thumb;
        clay.Add(thumb.Root, thumb.Middle, 0.0175f, 0.0140f, Leather, 0.010f);
        clay.Add(thumb.Middle, thumb.Last, 0.0128f, 0.0116f, Cloth, 0.004f);
        clay.Add(thumb.Last, thumb.Tip, 0.0116f, 0.0098f, Leather, 0.003f);

        // The wrist is wider than thick, and goes into the sleeve.
        clay.Add(hold.Wrist, hold.Cuff, 0.0265f, 0.0255f, Cloth, 0.012f, (back, 0.80f));
        // A guard over the knuckles.
        for (var i = 0; i < 3; i++)
            clay.Add(hold.Fingers[i].Root + back * 0.0085f, hold.Fingers[i + 1].Root + back * 0.0085f, 0.0092f, 0.0088f, Pad, 0.0012f, (back, 0.70f));

        return clay.Onto(new MeshBuilder()).Occlude(0.035f, 0.65f).Build(name);
    }
}
