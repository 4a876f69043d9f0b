namespace Quellor.Content;

/// <summary>How a body is built and clothed under its gear. Factors on the girth of an ordinary soldier.</summary>
internal sealed record Physique(
    float Trunk = 1f, float Arms = 1f, float Legs = 1f, float Neck = 1f,
    string Hands = "#2b2c2a", string Boots = "#3b3128", string Face = "#b98a68", string Mask = "#2f302d", string Hair = "#3a2c20", bool Masked = true, bool Sleeves = true, Grain Looks = Grain.SternFace);

/// <summary>
/// The clothed human itself: uniform (part 0, which wears the camouflage) and skin, gloves and boots (part 1).
/// About 1,400 vertices; everything else is gear.
/// </summary>
internal static class HumanSkin
{
    internal const int ArmSides = 10;
    private const int TrunkSides = 10, LegSides = 8;

    public static Mesh Make(string name, Physique build)
    {
        var body = new Sculptor(HumanLayout.Human) { Grain = Grain.Jacket };
        Trunk(body, build);
        for (var side = -1; side <= 1; side += 2)
        {
            body.Grain = Grain.Trousers;
            Leg(body, build, side);
            body.Grain = Grain.Sleeve;
            Arm(body, build, side);
        }

        body.Part = 1;
        Head(body, build);
        body.Grain = Grain.Cloth;
        for (var side = -1; side <= 1; side += 2)
        {
            Boot(body, build, side);
            Hand(body, build, side);
        }

        return body.Build(name, shade: 0.13f);
    }

    private static void Trunk(Sculptor body, Physique build)
    {
        ReadOnlySpan<(float Y, float Z, float Width, float Depth, float Square)> rows =
        [
            // The hem of the jacket hangs free over the trousers.
            (0.893f, -0.010f, 0.120f, 0.090f, 0.2f),
            (0.880f, -0.010f, 0.192f, 0.130f, 0.2f),
            (0.965f, -0.010f, 0.176f, 0.121f, 0.2f),
            (1.050f, -0.004f, 0.156f, 0.108f, 0.2f),
            (1.150f, -0.004f, 0.160f, 0.112f, 0.25f),
            (1.255f, -0.006f, 0.178f, 0.124f, 0.3f),
            (1.350f, -0.016f, 0.188f, 0.122f, 0.3f),
            (1.425f, -0.028f, 0.170f, 0.100f, 0.2f),
            (1.486f, -0.037f, 0.112f, 0.082f, 0.1f),
            (1.512f, -0.036f, 0.080f, 0.076f, 0f),
            // A collar, open at the top.
            (1.544f, -0.030f, 0.081f, 0.081f, 0f),
            (1.546f, -0.030f, 0.075f, 0.075f, 0f),
            (1.520f, -0.034f, 0.070f, 0.068f, 0f),
        ];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var (y, z, width, depth, square) = rows[i];
            var girth = i == 0 ? 1f : i > 8 ? build.Neck : build.Trunk;
            rings[i] = new(new Vector3(0f, y, z), new Vector3(width * girth, 0f, 0f), new Vector3(0f, 0f, depth * girth), TrunkPull(body, y), square);
        }

        // The upper corners of the trunk follow the shoulders.
        BoneWeights? Shoulders(int row, int side)
        {
            if (row is < 6 or > 8) return null;
            var across = MathF.Cos(side * MathF.Tau / TrunkSides);
            if (MathF.Abs(across) < 0.6f) return null;
            return body.Between(HumanBone.UpperChest, across > 0f ? HumanBone.RightShoulder : HumanBone.LeftShoulder, row == 7 ? 0.6f : 0.35f);
        }

        body.Skin(rings, TrunkSides, closeLast: false, pull: Shoulders);
    }

    /// <summary>The bones of the back take turns, with soft joints.</summary>
    internal static BoneWeights TrunkPull(Sculptor body, float height)
    {
        ReadOnlySpan<(HumanBone Bone, float From)> bones = [(HumanBone.Hips, 0f), (HumanBone.Spine, 1.05f), (HumanBone.Chest, 1.19f), (HumanBone.UpperChest, 1.337f), (HumanBone.Neck, 1.5f)];
        var at = 0;
        while (at + 1 < bones.Length && height > bones[at + 1].From + 0.05f) at++;
        if (at + 1 == bones.Length) return body.On(bones[at].Bone);
        var part = Maths.SmoothStep(0f, 1f, Maths.InverseLerp(bones[at + 1].From - 0.05f, bones[at + 1].From + 0.05f, height));
        return part <= 0f ? body.On(bones[at].Bone) : body.Between(bones[at].Bone, bones[at + 1].Bone, part);
    }

    private static void Leg(Sculptor body, Physique build, int side)
    {
        var upper = side < 0 ? HumanBone.LeftUpperLeg : HumanBone.RightUpperLeg;
        var lower = upper + 1;
        ReadOnlySpan<(float Y, float X, float Z, float Width, float Depth, BoneWeights Pull)> rows =
        [
            (0.985f, 0.085f, -0.012f, 0.080f, 0.100f, body.Between(HumanBone.Hips, upper, 0.25f)),
            (0.905f, 0.092f, -0.010f, 0.096f, 0.112f, body.Between(HumanBone.Hips, upper, 0.6f)),
            (0.800f, 0.096f, -0.002f, 0.094f, 0.106f, body.On(upper)),
            (0.620f, 0.100f, 0.008f, 0.075f, 0.084f, body.Between(upper, lower, 0.06f)),
            (0.495f, 0.102f, 0.012f, 0.065f, 0.072f, body.Between(upper, lower, 0.5f)),
            (0.430f, 0.103f, 0.004f, 0.064f, 0.070f, body.Between(upper, lower, 0.85f)),
            (0.340f, 0.104f, -0.008f, 0.066f, 0.076f, body.On(lower)),
            (0.230f, 0.105f, -0.018f, 0.068f, 0.076f, body.On(lower)),
            (0.185f, 0.105f, -0.022f, 0.050f, 0.056f, body.On(lower)),
        ];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            var girth = i == 0 ? 1f : build.Legs;
            rings[i] = new(new Vector3(row.X * side, row.Y, row.Z), new Vector3(row.Width * girth * side, 0f, 0f), new Vector3(0f, 0f, row.Depth * girth), row.Pull);
        }

        // Both ends are hidden, in the trunk and in the boot. Trousers gather over the boots and bend at the knee.
        Draped(body, rings, LegSides, side < 0 ? 0.4f : 2.1f, static at => 0.05f + 0.13f * Maths.SmoothStep(0f, 1f, (at - 0.72f) * 5f) + 0.07f * Math.Max(0f, 1f - MathF.Abs(at - 0.55f) * 6f));
    }

    private static void Arm(Sculptor body, Physique build, int side)
    {
        var left = side < 0;
        var shoulder = left ? HumanBone.LeftShoulder : HumanBone.RightShoulder;
        HumanBone upper = shoulder + 1, lower = shoulder + 2;
        var bones = HumanLayout.Human.Bones;
        var start = bones[HumanLayout.Human.Index(upper)].Position;
        var end = bones[HumanLayout.Human.Index(shoulder + 3)].Position;
        var along = Vector3.Normalize(end - start);
        // From inside the chest over the shoulder, then down the arm.
        ReadOnlySpan<(Vector3 At, float Width, float Depth, BoneWeights Pull)> rows =
        [
            (new(0.085f * side, 1.418f, -0.030f), 0.052f, 0.064f, body.Between(HumanBone.UpperChest, shoulder, 0.7f)),
            (new(0.150f * side, 1.424f, -0.033f), 0.062f, 0.072f, body.Between(shoulder, upper, 0.25f)),
            (start + along * 0.040f, 0.064f, 0.071f, body.Between(shoulder, upper, 0.7f)),
            (start + along * 0.200f, 0.050f, 0.056f, body.Between(upper, lower, 0.06f)),
            // Wider than the arm, and pushed out behind, as bending flattens it.
            (start + along * 0.252f + new Vector3(0f, 0f, -0.008f), 0.051f, 0.062f, body.Between(upper, lower, 0.28f)),
            (start + along * 0.300f + new Vector3(0f, 0f, -0.052f), 0.037f, 0.070f, body.Between(upper, lower, 0.62f)),
            (start + along * 0.350f + new Vector3(0f, 0f, -0.006f), 0.049f, 0.057f, body.Between(upper, lower, 0.92f)),
            (start + along * 0.430f, 0.041f, 0.044f, body.On(lower)),
            (start + along * 0.522f, 0.034f, 0.037f, body.On(lower)),
        ];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            var way = Vector3.Normalize(rows[Math.Min(i + 1, rows.Length - 1)].At - rows[Math.Max(i - 1, 0)].At);
            var across = Vector3.Normalize(Vector3.Cross(Vector3.UnitZ, way)) * side;
            rings[i] = new(row.At, across * (row.Width * build.Arms), new Vector3(0f, 0f, row.Depth * build.Arms), row.Pull);
        }

        if (build.Sleeves)
        {
            Draped(body, rings, ArmSides, side < 0 ? 1.3f : 3.7f, Sleeve, closeLast: true);
            return;
        }

        // Rolled up over the elbow: the forearm is skin.
        Draped(body, rings.AsSpan(0, 7), ArmSides, side < 0 ? 1.3f : 3.7f, Sleeve, closeLast: true);
        (body.Part, body.Grain) = (1, Grain.Plain);
        body.Paint = Color.Hex(build.Face);
        for (var i = 6; i < rings.Length; i++) rings[i] = rings[i] with { Right = rings[i].Right * 0.84f, Up = rings[i].Up * 0.84f };
        body.Skin(rings.AsSpan(6), ArmSides, closeFirst: false, closeLast: false);
        (body.Part, body.Paint) = (0, Color.White);

        static float Sleeve(float at) => 0.05f + 0.13f * Math.Max(0f, 1f - MathF.Abs(at - 0.62f) * 5f) + 0.07f * at;
    }

    /// <summary>A ring around the sleeve between shoulder and elbow.</summary>
    /// <param name="along">Metres from the shoulder, 0.04 to 0.2.</param>
    internal static Sculptor.Ring AroundSleeve(Sculptor worn, float arms, int side, float along, float wider)
    {
        var layout = HumanLayout.Human;
        var shoulder = side < 0 ? HumanBone.LeftShoulder : HumanBone.RightShoulder;
        HumanBone upper = shoulder + 1, lower = shoulder + 2;
        Vector3 from = layout.Bones[layout.Index(upper)].Position, way = (layout.Bones[layout.Index(lower)].Position - from).Direction();
        var part = (along - 0.04f) / 0.16f;
        return new(from + way * along, Vector3.Cross(Vector3.UnitZ, way).Direction() * (side * arms * wider * Maths.Lerp(0.064f, 0.050f, part)), Vector3.UnitZ * (arms * wider * Maths.Lerp(0.071f, 0.056f, part)),
            Mix(worn.Between(shoulder, upper, 0.7f), worn.Between(upper, lower, 0.06f), part));
    }

    private static void Boot(Sculptor body, Physique build, int side)
    {
        var foot = side < 0 ? HumanBone.LeftFoot : HumanBone.RightFoot;
        HumanBone lower = foot - 1, toes = foot + 1;
        var leather = Color.Hex(build.Boots);
        var sole = leather.Times(0.55f);
        var x = 0.106f * side;
        // The shaft.
        body.Paint = leather;
        body.Skin(
        [
            new(new Vector3(x, 0.205f, -0.023f), new Vector3(0.050f, 0f, 0f), new Vector3(0f, 0f, 0.057f), body.On(lower)),
            new(new Vector3(x, 0.085f, -0.020f), new Vector3(0.045f, 0f, 0f), new Vector3(0f, 0f, 0.060f), body.Between(lower, foot, 0.8f)),
        ], 7, closeFirst: false, closeLast: false);
        // The shoe, from heel to toe, slightly turned out.
        ReadOnlySpan<(float Z, float Top, float Width, BoneWeights Pull)> rows =
        [
            (-0.090f, 0.066f, 0.034f, body.On(foot)), (-0.060f, 0.086f, 0.040f, body.On(foot)), (0.020f, 0.104f, 0.045f, body.On(foot)),
            (0.095f, 0.072f, 0.052f, body.Between(foot, toes, 0.4f)), (0.150f, 0.058f, 0.048f, body.On(toes)), (0.188f, 0.036f, 0.030f, body.On(toes)),
        ];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var (z, top, width, pull) = rows[i];
            var at = new Vector3(x + (z + 0.03f) * 0.08f * side, top * 0.5f, z);
            rings[i] = new(at, new Vector3(width, 0f, 0f), new Vector3(0f, top * 0.5f, 0f), pull, 0.75f, i is 0 or 5 ? sole : leather);
        }

        body.Skin(rings, 6);
        // A thick sole, and a heel.
        (body.Paint, body.Grain) = (sole, Grain.Plain);
        Sculptor.Ring Tread(float z, float thick, float width, BoneWeights pull) =>
            new(new Vector3(x + (z + 0.03f) * 0.08f * side, thick * 0.5f - 0.002f, z), new Vector3(width, 0f, 0f), new Vector3(0f, thick * 0.5f, 0f), pull, 0.95f);
        body.Skin([Tread(-0.097f, 0.034f, 0.036f, body.On(foot)), Tread(-0.030f, 0.034f, 0.044f, body.On(foot)), Tread(0.000f, 0.022f, 0.042f, body.On(foot)),
            Tread(0.095f, 0.022f, 0.056f, body.Between(foot, toes, 0.4f)), Tread(0.160f, 0.022f, 0.047f, body.On(toes)), Tread(0.195f, 0.024f, 0.026f, body.On(toes))], 4);
        body.Grain = Grain.Cloth;
    }

    private static void Hand(Sculptor body, Physique build, int side)
    {
        var left = side < 0;
        var layout = HumanLayout.Human;
        var hand = left ? HumanBone.LeftHand : HumanBone.RightHand;
        var lower = hand - 1;
        var rest = layout.Bones[layout.Index(hand)];
        body.Paint = Color.Hex(build.Hands);
        // In the axes of the hand: along the fingers, out of the palm, away from the thumb.
        Vector3 Turn(float along, float palm, float across) => Vector3.Transform(new Vector3(along * side, palm, across), rest.Rotation);
        Vector3 At(float along, float palm, float across) => rest.Position + Turn(along, palm, across);
        Sculptor.Ring Slice(float along, float palm, float across, float width, float thick, BoneWeights pull) =>
            new(At(along, palm, across), Turn(0f, 0f, width), Turn(0f, thick, 0f), pull, 0.35f);

        body.Skin(
        [
            Slice(-0.035f, 0f, 0f, build.Sleeves ? 0.032f : 0.041f, build.Sleeves ? 0.030f : 0.041f, body.On(lower)),
            Slice(0.004f, 0f, 0f, 0.029f, 0.021f, body.Between(lower, hand, 0.6f)),
            Slice(0.055f, 0.001f, 0.002f, 0.042f, 0.018f, body.On(hand)),
            Slice(0.096f, 0.000f, 0.003f, 0.041f, 0.014f, body.On(hand)),
        ], 5, closeFirst: false, closeLast: false);
        for (var finger = 1; finger < 5; finger++) Finger(finger, finger == 4 ? 0.0098f : 0.0112f);
        Thumb();

        // Gloves are thick, and thickest at the joints: they would grow thin there when the fingers close.
        void Finger(int finger, float width)
        {
            HumanBone Joint(int joint) => HumanBones.Finger(left, finger, joint);
            Vector3 Bone(int joint) => layout.Bones[layout.Index(Joint(joint))].Position;
            var along = Turn(1f, 0f, 0f);
            Sculptor.Ring Ring(Vector3 at, float wide, float thick, BoneWeights pull) => new(at, Turn(0f, 0f, width * wide), Turn(0f, thick, 0f), pull, 0.4f);
            body.Skin(
            [
                Ring(Bone(0) - along * 0.012f, 1f, 0.0125f, body.Between(hand, Joint(0), 0.4f)),
                Ring(Bone(1), 1f, 0.0165f, body.Between(Joint(0), Joint(1), 0.5f)),
                Ring(Bone(2), 0.95f, 0.0150f, body.Between(Joint(1), Joint(2), 0.5f)),
                Ring(Bone(2) + along * 0.021f, 0.8f, 0.0090f, body.On(Joint(2))),
            ], 4, closeFirst: false);
        }

        void Thumb()
        {
            HumanBone Joint(int joint) => HumanBones.Finger(left, 0, joint);
            Vector3 Bone(int joint) => layout.Bones[layout.Index(Joint(joint))].Position;
            var along = Vector3.Normalize(Bone(1) - Bone(0));
            var up = Turn(0f, 1f, 0f).OnPlane(along).Direction();
            var across = Vector3.Cross(along, up) * side;
            Sculptor.Ring Ring(Vector3 at, float width, BoneWeights pull) => new(at, across * width, up * (width * 0.95f), pull, 0.2f);
            body.Skin(
            [
                Ring(Bone(0) - along * 0.012f, 0.017f, body.Between(hand, Joint(0), 0.5f)),
                Ring(Bone(1), 0.0145f, body.Between(Joint(0), Joint(1), 0.5f)),
                Ring(Bone(2) + along * 0.026f, 0.010f, body.On(Joint(2))),
            ], 4, closeFirst: false);
        }
    }

    /// <summary>Columns of a head in degrees from the back, close together where the face is.</summary>
    private static readonly float[] Columns = [0f, 45f, 92f, 132f, 154f, 169f, 180f, 191f, 206f, 228f, 268f, 315f, 360f];

    private static void Head(Sculptor body, Physique build)
    {
        var skin = Color.Hex(build.Face);
        var mask = build.Masked ? Color.Hex(build.Mask) : skin;
        var hair = Color.Hex(build.Masked ? build.Mask : build.Hair);
        ReadOnlySpan<(float Y, float Z, float Width, float Depth, float Square, Color Paint)> rows =
        [
            (1.500f, -0.034f, 0.066f, 0.066f, 0f, mask),
            (1.562f, -0.018f, 0.062f, 0.064f, 0f, mask),
            (1.574f, 0.010f, 0.048f, 0.078f, 0.1f, mask),
            (1.588f, 0.010f, 0.058f, 0.083f, 0.15f, mask),
            (1.608f, 0.009f, 0.066f, 0.089f, 0.15f, mask),
            (1.624f, 0.008f, 0.069f, 0.092f, 0.12f, mask),
            (1.638f, 0.006f, 0.072f, 0.094f, 0.1f, mask),
            (1.651f, 0.004f, 0.074f, 0.096f, 0.1f, mask),
            (1.668f, 0.003f, 0.0765f, 0.096f, 0.1f, mask),
            (1.686f, 0.001f, 0.077f, 0.096f, 0.1f, skin),
            (1.697f, 0.000f, 0.077f, 0.096f, 0.1f, skin),
            (1.714f, -0.001f, 0.077f, 0.097f, 0.05f, skin),
            (1.742f, -0.004f, 0.076f, 0.096f, 0f, build.Masked ? hair : skin),
            (1.776f, -0.008f, 0.059f, 0.075f, 0f, hair),
            (1.796f, -0.010f, 0.026f, 0.034f, 0f, hair),
        ];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var (y, z, width, depth, square, paint) = rows[i];
            var girth = i < 2 ? build.Neck : 1f;
            var pull = i == 0 ? body.Between(HumanBone.UpperChest, HumanBone.Neck, 0.5f) : i == 1 ? body.Between(HumanBone.Neck, HumanBone.Head, 0.4f) : body.On(HumanBone.Head);
            rings[i] = new(new Vector3(0f, y, z), new Vector3(width * girth, 0f, 0f), new Vector3(0f, 0f, depth * girth), pull, square, paint, y > 1.64f ? hair : null);
        }

        // A mask ends below the eyes, and shows little of what is under it.
        const int Edge = 8;
        if (build.Masked)
        {
            body.Grain = Grain.Cloth;
            Rows(0, Edge + 1, 0.5f);
            rings[Edge] = rings[Edge] with { Paint = skin };
        }

        body.Grain = build.Looks;
        Rows(build.Masked ? Edge : 0, rings.Length, build.Masked ? 0.5f : 1f);
        body.Grain = Grain.Plain;
        if (build.Masked) return;
        var ears = new MeshBuilder().Painted(skin.Times(0.95f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) ears.Push(new Vector3(0.079f * side, 1.677f, -0.006f), Look.Euler(-8f, 24f * side)).Ellipsoid(Vector3.Zero, new Vector3(0.006f, 0.030f, 0.018f), 4).Pop();
        body.Append(ears, _ => body.On(HumanBone.Head));

        void Rows(int from, int to, float share) =>
            body.Skin(rings.AsSpan(from, to - from), Columns.Length - 1, closeFirst: false, closeLast: to == rings.Length, drape: (row, side) =>
                ((Columns[side] - 90f) * Maths.DegreesToRadians, 1f + (share < 1f && row + from < 7 ? 0f : share) * Relief(row + from, Math.Abs(side - Columns.Length / 2)) / 0.1f));
    }

    /// <summary>How far the face stands out at a row of the head, by columns from its middle: metres.</summary>
    private static float Relief(int row, int aside) => (row, aside) switch
    {
        (2, 0) => 0.006f, (2, 1) => 0.004f,
        (3, 0) => 0.012f, (3, 1) => 0.010f, (3, 2) => 0.003f,
        (4, 0) => 0.005f, (4, 1) => 0.004f, (4, 3) => 0.003f,
        (5, 0) => 0.010f, (5, 1) => 0.007f, (5, 2) => 0.001f,
        (6, 0) => 0.010f, (6, 1) => 0.004f,
        (7, 0) => 0.027f, (7, 1) => 0.008f, (7, 3) => 0.003f,
        (8, 0) => 0.021f, (8, 1) => 0.003f, (8, 2) => 0.002f, (8, 3) => 0.005f,
        (9, 0) => 0.013f, (9, 1) => -0.002f, (9, 2) => -0.005f, (9, 3) => 0.002f,
        (10, 0) => 0.007f, (10, 1) => -0.002f, (10, 2) => -0.006f,
        (11, 0) => 0.005f, (11, 1) => 0.007f, (11, 2) => 0.006f, (11, 3) => 0.002f, (11, 4) => -0.004f,
        _ => 0f,
    };

    /// <summary>More rings between those given, pressed into soft folds. They only press inwards, so that gear still fits over them.</summary>
    /// <param name="depth">By place on the piece from 0 to 1: share of its girth.</param>
    private static void Draped(Sculptor body, ReadOnlySpan<Sculptor.Ring> rings, int sides, float seed, Func<float, float> depth, bool closeLast = false)
    {
        const float Apart = 0.048f;
        var fine = new List<Sculptor.Ring>();
        var places = new List<float>();
        var length = 0f;
        for (var i = 0; i + 1 < rings.Length; i++)
        {
            ref readonly var from = ref rings[i];
            ref readonly var to = ref rings[i + 1];
            Sculptor.Ring before = rings[Math.Max(i - 1, 0)], after = rings[Math.Min(i + 2, rings.Length - 1)];
            var away = Vector3.Distance(from.Center, to.Center);
            var steps = Math.Max(1, (int)MathF.Round(away / Apart));
            for (var k = 0; k < steps + (i + 2 == rings.Length ? 1 : 0); k++)
            {
                var t = k / (float)steps;
                fine.Add(new(Curve(before.Center, from.Center, to.Center, after.Center, t), Curve(before.Right, from.Right, to.Right, after.Right, t), Curve(before.Up, from.Up, to.Up, after.Up, t), Mix(from.Pull, to.Pull, t), from.Square));
                places.Add(length + away * t);
            }

            length += away;
        }

        body.Skin(fine.ToArray(), sides, closeFirst: false, closeLast: closeLast, drape: (row, side) =>
        {
            var angle = side * MathF.Tau / sides;
            var along = places[row];
            var wave = MathF.Sin(along * 74f + 1.5f * MathF.Sin(angle + seed) + seed * 5f) * 0.6f + MathF.Sin(along * 43f - 2f * MathF.Cos(angle * 2f - seed) + seed) * 0.4f;
            return (angle, 1f - depth(along / length) * (0.5f - 0.5f * wave));
        });

        static Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
            b + 0.5f * t * (c - a + t * (2f * a - 5f * b + 4f * c - d + t * (3f * (b - c) + d - a)));
    }

    /// <summary>Of two rings whose bones follow each other on a limb.</summary>
    private static BoneWeights Mix(BoneWeights first, BoneWeights second, float part)
    {
        Span<(byte Bone, float Weight)> all = stackalloc (byte, float)[4];
        var count = 0;
        foreach (var (pull, share) in (ReadOnlySpan<(BoneWeights, float)>)[(first, 1f - part), (second, part)])
            foreach (var (bone, weight) in (ReadOnlySpan<(byte, float)>)[(pull.Bone0, pull.Weights.X), (pull.Bone1, pull.Weights.Y)])
            {
                if (weight * share <= 0f) continue;
                var at = 0;
                while (at < count && all[at].Bone != bone) at++;
                if (at == count) all[count++] = (bone, 0f);
                all[at].Weight += weight * share;
            }

        return new BoneWeights(all[0].Bone, all[1].Bone, all[2].Bone, all[3].Bone, new Vector4(all[0].Weight, all[1].Weight, all[2].Weight, all[3].Weight));
    }
}
