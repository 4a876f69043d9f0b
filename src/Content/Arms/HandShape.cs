namespace Quellor.Content;

/// <summary>Makes a gloved hand out of where its joints are.</summary>
internal static class HandShape
{
    /// <summary>Woven on the back, worn on the inside; the colours are in the vertices.</summary>
    public static Material Glove { get; } = new("Glove")
    {
        Texture = Texture.PaintSurface("Glove", 256, 0.0009f, (x, y) =>
        {
            var pores = Pattern.Cloud(x, y, 40, 2, 312);
            var wear = Pattern.Cloud(x, y, 4, 4, 311);
            var wrinkle = Pattern.Cracks(x, y, 9, 0.10f, 313) * Maths.SmoothStep(0f, 1f, (Pattern.Cloud(x, y, 5, 2, 314) - 0.45f) * 6f);
            var light = 0.92f + 0.26f * (pores - 0.5f) + 0.16f * (wear - 0.5f) - 0.07f * wrinkle;
            return new Color(light, light, light, Maths.Clamp01(0.4f + 0.14f * pores + 0.3f * wear - 0.2f * wrinkle));
        }),
        Tiling = new Vector4(11f, 11f, 0f, 0f), Smoothness = 0.2f,
    };

    /// <param name="Root">The knuckle; then follow the two joints and the tip.</param>
    internal readonly record struct Finger(Vector3 Root, Vector3 Middle, Vector3 Last, Vector3 Tip, float Thick)
    {
        /// <summary>0 is the knuckle, 3 the tip.</summary>
        public Vector3 Joint(int joint) => joint switch { 0 => Root, 1 => Middle, 2 => Last, _ => Tip };

        /// <summary>The direction from a joint to the next.</summary>
        public Vector3 Way(int joint) => (Joint(joint + 1) - Joint(joint)).Direction();

        public float Length(int joint) => Vector3.Distance(Joint(joint), Joint(joint + 1));

        /// <summary>How far a point is from the skin of the finger, and beside which of its parts; the tip goes on beyond the last joint.</summary>
        public (float Away, int Joint, float Along) Nearest(Vector3 point)
        {
            var nearest = (Away: float.MaxValue, Joint: 0, Along: 0f);
            for (var joint = 0; joint < 3; joint++)
            {
                var along = Vector3.Dot(point - Joint(joint), Way(joint)) / Length(joint);
                var away = Vector3.Distance(point, Vector3.Lerp(Joint(joint), Joint(joint + 1), Maths.Clamp01(along))) - Thick;
                if (away < nearest.Away) nearest = (away, joint, Math.Clamp(along, joint == 0 ? -1f : 0f, joint == 2 ? 2f : 1f));
            }

            return nearest;
        }

        public Finger Moved(Vector3 by, Quaternion? turn = null)
        {
            Vector3 To(Vector3 at) => (turn is { } around ? Vector3.Transform(at, around) : at) + by;
            return new(To(Root), To(Middle), To(Last), To(Tip), Thick);
        }
    }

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

        /// <summary>The wrist and how it is turned: +z to the knuckles, +y out of the back of the hand.</summary>
        public (Vector3 At, Quaternion Turn) Frame => (Cuff, Look.Along(Knuckles - Wrist, Back));

        /// <summary>0 is the thumb, then the others from the first to the little one.</summary>
        public Finger Finger(int finger) => finger == 0 ? Thumb : Fingers[finger - 1];

        /// <summary>The same hand as its own wrist sees it.</summary>
        public Hold Seen()
        {
            var back = Quaternion.Conjugate(Frame.Turn);
            var away = -Vector3.Transform(Frame.At, back);
            return new(Vector3.Transform(Wrist, back) + away, [.. Fingers.Select(finger => finger.Moved(away, back))], Thumb.Moved(away, back));
        }

        /// <summary>Where the sleeve begins.</summary>
        public Vector3 Cuff => Wrist + (Wrist - Knuckles).Direction() * 0.016f;

        public Hold Mirrored => new(Flip(Wrist), [.. Fingers.Select(Flip)], Flip(Thumb));

        private static Vector3 Flip(Vector3 at) => at with { X = -at.X };

        private static Finger Flip(Finger finger) => new(Flip(finger.Root), Flip(finger.Middle), Flip(finger.Last), Flip(finger.Tip), finger.Thick);
    }

    /// <summary>Adds a hand, each part hanging on its bone.</summary>
    /// <param name="hand">Index of the hand's bone; those of its fingers follow, from the thumb on.</param>
    public static void Sculpt(MeshBuilder mesh, Hold hold, int hand)
    {
        var clay = new Clay(0.0025f);
        var (back, knuckles) = (hold.Back, hold.Knuckles);
        for (var f = 0; f < 4; f++)
        {
            var (finger, bone) = (hold.Fingers[f], hand + 4 + f * 3);
            clay.Add(finger.Root, finger.Middle, finger.Thick * 1.08f, finger.Thick, Color.White, 0.002f, bone: bone);
            clay.Add(finger.Middle, finger.Last, finger.Thick * 1.02f, finger.Thick * 0.94f, Color.White, 0.002f, bone: bone + 1);
            // Broad and flat, as a tip is that presses on something: round ones behind a grip would look like balls.
            var pad = Vector3.Cross(hold.Fingers[3].Root - hold.Fingers[0].Root, finger.Way(2));
            clay.Add(finger.Last, finger.Tip, finger.Thick, finger.Thick * 0.92f, Color.White, 0.003f, (pad, 0.74f), bone + 2);
        }

        // The palm: a bone to each knuckle, flesh below the little finger and the thumb.
        foreach (var finger in hold.Fingers)
        {
            var start = hold.Wrist + (finger.Root - knuckles) * 0.42f;
            clay.Add(start, finger.Root, 0.0150f, finger.Thick * 1.22f, Color.White, 0.008f, bone: hand);
        }

        clay.Add(hold.Wrist + (hold.Fingers[3].Root - knuckles) * 0.35f - back * 0.008f, Vector3.Lerp(hold.Wrist, hold.Fingers[3].Root, 0.7f) - back * 0.008f, 0.0145f, 0.0120f, Color.White, 0.009f, bone: hand);
        var thumb = hold.Thumb;
        clay.Add(thumb.Root, thumb.Middle, 0.0175f, 0.0140f, Color.White, 0.010f, bone: hand + 1);
        clay.Add(thumb.Middle, thumb.Last, 0.0128f, 0.0116f, Color.White, 0.004f, bone: hand + 2);
        clay.Add(thumb.Last, thumb.Tip, 0.0116f, 0.0096f, Color.White, 0.003f, bone: hand + 3);

        // The wrist is wider than thick, and goes into the sleeve.
        clay.Add(hold.Wrist, hold.Cuff, 0.0265f, 0.0255f, Color.White, 0.012f, (back, 0.80f), hand);
        // A guard over the knuckles.
        for (var i = 0; i < 3; i++)
            clay.Add(hold.Fingers[i].Root + back * 0.0085f, hold.Fingers[i + 1].Root + back * 0.0085f, 0.0092f, 0.0088f, Color.White, 0.0012f, (back, 0.70f), hand);
        clay.Onto(mesh);
    }
}
