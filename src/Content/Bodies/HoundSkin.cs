namespace Quellor.Content;

/// <summary>A shepherd dog with a black mask and saddle, and the harness that says whose he is. Part 0 is his coat, part 1 all that isn't.</summary>
internal static class HoundSkin
{
    public const int TrunkSides = 14;

    private const int LimbSides = 8;

    private static readonly Color Sable = Color.Hex("#86683f"), Saddle = Color.Hex("#2f251c"), Belly = Color.Hex("#a58c66"), Mask = Color.Hex("#1c1714");
    private static readonly Color Nose = Color.Hex("#0d0b0b"), Mouth = Color.Hex("#6d2b2a"), Tongue = Color.Hex("#a8545a"), Tooth = Color.Hex("#e6dcc4"), Eye = Color.Hex("#c98a24"), Claw = Color.Hex("#15110f");

    /// <summary>Along the back: its height and how deep and wide the trunk is there.</summary>
    public static readonly (float Z, float Y, float Width, float Depth)[] Barrel =
    [
        (-0.405f, 0.588f, 0.030f, 0.032f), (-0.380f, 0.578f, 0.068f, 0.070f), (-0.320f, 0.566f, 0.092f, 0.092f), (-0.230f, 0.568f, 0.091f, 0.090f),
        (-0.140f, 0.572f, 0.081f, 0.080f), (-0.050f, 0.560f, 0.089f, 0.096f), (0.040f, 0.533f, 0.103f, 0.127f), (0.120f, 0.517f, 0.106f, 0.146f),
        (0.190f, 0.522f, 0.095f, 0.134f), (0.245f, 0.540f, 0.066f, 0.094f), (0.280f, 0.552f, 0.026f, 0.040f),
    ];

    public static Mesh Make(string name)
    {
        var dog = new Sculptor(HoundLayout.Hound) { Grain = Grain.Woven };
        Trunk(dog);
        Neck(dog);
        Head(dog);
        Tail(dog);
        for (var side = -1; side <= 1; side += 2)
        {
            Ear(dog, side);
            FrontLeg(dog, side);
            HindLeg(dog, side);
        }

        (dog.Part, dog.Grain) = (1, Grain.Cloth);
        Face(dog);
        HoundGear.Harness(dog);
        var mesh = dog.Build(name);
        // Legs and neck grow out of the trunk: where they meet it, all are lit and coloured as one.
        foreach (var vertex in mesh.Indices.Take(mesh.Parts[0].Count).Distinct()) mesh.Normals[vertex] = Around(mesh.Positions[vertex], mesh.Normals[vertex]);

        mesh.PaintAs(new MeshBuilder().Append(mesh).Repaint(Coat).Occlude(0.10f, 0.55f).Build(""));
        return mesh.Changed();
    }

    /// <summary>Near the spine, the direction away from it; farther out more and more the surface's own.</summary>
    private static Vector3 Around(Vector3 at, Vector3 own)
    {
        ReadOnlySpan<(Vector3 At, float Girth)> spine = [(new(0f, 0.570f, -0.350f), 0.085f), (new(0f, 0.568f, -0.100f), 0.085f), (new(0f, 0.530f, 0.110f), 0.130f), (new(0f, 0.655f, 0.255f), 0.080f), (new(0f, 0.765f, 0.356f), 0.058f)];
        var (nearest, away) = (float.MaxValue, own);
        for (var i = 0; i + 1 < spine.Length; i++)
        {
            var way = spine[i + 1].At - spine[i].At;
            var part = Maths.Clamp01(Vector3.Dot(at - spine[i].At, way) / way.LengthSquared());
            var from = at - spine[i].At - way * part;
            var far = from.Length() / float.Lerp(spine[i].Girth, spine[i + 1].Girth, part);
            if (far < nearest) (nearest, away) = (far, from.Direction());
        }

        return Vector3.Lerp(away, own, Maths.SmoothStep(0f, 1f, (nearest - 0.95f) / 0.6f)).Direction();
    }

    /// <summary>Dark over the back and down the neck, light below and inside the legs, with soft borders.</summary>
    private static Color Coat(Vector3 at, Vector3 normal, Color color)
    {
        if (color.ToBytes() != Sable.ToBytes()) return color;
        var ragged = 0.25f * (Pattern.Cloud(at.Z * 3f, at.Y * 3f + at.X, 5, 2, 77) - 0.5f);
        var dark = Maths.SmoothStep(0f, 1f, Maths.InverseLerp(0.05f, 0.75f, normal.Y + ragged)) * Maths.InverseLerp(0.42f, 0.56f, at.Y);
        var light = Maths.SmoothStep(0f, 1f, Maths.InverseLerp(0.15f, 0.85f, -normal.Y - ragged)) + 0.45f * Maths.InverseLerp(0.3f, 0.1f, at.Y);
        return Color.Lerp(Color.Lerp(color, Belly, Maths.Clamp01(light)), Saddle, 0.88f * dark);
    }

    /// <summary>Which bones pull the trunk at a place along it.</summary>
    public static BoneWeights TrunkPull(Sculptor dog, float z)
    {
        ReadOnlySpan<(string Bone, float From)> bones = [("Pelvis", -1f), ("Loin", -0.165f), ("Chest", -0.02f)];
        const float soft = 0.075f;
        var at = z > bones[2].From - soft ? 2 : z > bones[1].From - soft ? 1 : 0;
        if (at == 0) return dog.On("Pelvis");
        var part = Maths.SmoothStep(0f, 1f, Maths.InverseLerp(bones[at].From - soft, bones[at].From + soft, z));
        return dog.Between(bones[at - 1].Bone, bones[at].Bone, part);
    }

    private static void Trunk(Sculptor dog)
    {
        var rings = Array.ConvertAll(Barrel, row => new Sculptor.Ring(
            new Vector3(0f, row.Y, row.Z), new Vector3(row.Width, 0f, 0f), new Vector3(0f, row.Depth, 0f), TrunkPull(dog, row.Z), 0.12f));
        dog.Paint = Sable;
        dog.Skin(rings, TrunkSides);
    }

    private static void Neck(Sculptor dog)
    {
        BoneWeights chest = dog.Between("Chest", "Neck", 0.3f), neck = dog.Between("Neck", "Throat", 0.35f), throat = dog.Between("Throat", "Head", 0.4f);
        Limb(dog, Sable, 10, Vector3.UnitX,
            (new(0f, 0.560f, 0.130f), 0.070f, 0.100f, dog.On("Chest")), (new(0f, 0.600f, 0.195f), 0.074f, 0.098f, chest), (new(0f, 0.655f, 0.255f), 0.067f, 0.084f, neck),
            (new(0f, 0.712f, 0.310f), 0.060f, 0.072f, dog.On("Throat")), (new(0f, 0.765f, 0.356f), 0.054f, 0.062f, throat), (new(0f, 0.790f, 0.380f), 0.040f, 0.045f, dog.On("Head")));
    }

    private static void Head(Sculptor dog)
    {
        var pull = dog.On("Head");
        ReadOnlySpan<(float Z, float Y, float Width, float Depth, float Square)> rows =
        [
            (0.335f, 0.776f, 0.022f, 0.024f, 0f), (0.352f, 0.782f, 0.050f, 0.046f, 0f), (0.390f, 0.788f, 0.062f, 0.054f, 0.1f), (0.425f, 0.784f, 0.060f, 0.050f, 0.15f),
            (0.455f, 0.769f, 0.047f, 0.040f, 0.2f), (0.480f, 0.758f, 0.034f, 0.031f, 0.25f), (0.530f, 0.750f, 0.029f, 0.026f, 0.25f), (0.575f, 0.744f, 0.024f, 0.022f, 0.2f), (0.592f, 0.743f, 0.015f, 0.015f, 0f),
        ];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            rings[i] = new(new Vector3(0f, row.Y, row.Z), new Vector3(row.Width, 0f, 0f), new Vector3(0f, row.Depth, 0f), pull, row.Square, Color.Lerp(Sable, Mask, Maths.InverseLerp(0.40f, 0.47f, row.Z)));
        }

        dog.Skin(rings, 12);

        // The lower jaw closes against the muzzle.
        dog.Paint = Mask;
        var jaw = dog.On("Jaw");
        dog.Skin(
        [
            new(new(0f, 0.738f, 0.415f), new(0.036f, 0f, 0f), new(0f, 0.016f, 0f), dog.Between("Head", "Jaw", 0.6f)), new(new(0f, 0.727f, 0.460f), new(0.031f, 0f, 0f), new(0f, 0.014f, 0f), jaw),
            new(new(0f, 0.722f, 0.525f), new(0.022f, 0f, 0f), new(0f, 0.010f, 0f), jaw), new(new(0f, 0.723f, 0.566f), new(0.013f, 0f, 0f), new(0f, 0.007f, 0f), jaw),
        ], 8);
    }

    /// <summary>Nose, eyes, teeth and tongue.</summary>
    private static void Face(Sculptor dog)
    {
        var head = new MeshBuilder();
        head.Painted(Nose).Ellipsoid(new(0f, 0.752f, 0.592f), new(0.014f, 0.011f, 0.010f), 8);
        var jaw = new MeshBuilder();
        jaw.Painted(Mouth).Ellipsoid(new(0f, 0.732f, 0.485f), new(0.022f, 0.006f, 0.060f), 8);
        jaw.Painted(Tongue).Ellipsoid(new(0f, 0.737f, 0.510f), new(0.014f, 0.005f, 0.046f), 8);
        for (var side = -1; side <= 1; side += 2)
        {
            head.Painted(Nose).Ellipsoid(new(0.0385f * side, 0.789f, 0.445f), new(0.014f, 0.011f, 0.012f), 8);
            head.Painted(Eye).Ellipsoid(new(0.0430f * side, 0.791f, 0.450f), new(0.010f, 0.009f, 0.009f), 8);
            head.Painted(Nose).Ellipsoid(new(0.0470f * side, 0.793f, 0.4550f), new(0.0055f, 0.0055f, 0.0055f), 6);
            head.Painted(Color.Hex("#2a2018")).Push(new(0.036f * side, 0.799f, 0.449f), Look.Euler(24f, 0f, 26f * side)).Ellipsoid(Vector3.Zero, new(0.020f, 0.007f, 0.017f), 8).Pop();
            head.Painted(Tooth).Cylinder(new(0.016f * side, 0.732f, 0.562f), new(0.015f * side, 0.712f, 0.564f), 0.0045f, 5, 0.0008f);
            jaw.Painted(Tooth).Cylinder(new(0.013f * side, 0.724f, 0.552f), new(0.013f * side, 0.746f, 0.556f), 0.0040f, 5, 0.0008f);
            for (var i = 0; i < 4; i++)
            {
                var z = 0.540f - i * 0.018f;
                head.Cylinder(new(0.019f * side, 0.730f, z), new(0.018f * side, 0.721f, z), 0.0040f, 4, 0.001f);
                jaw.Cylinder(new(0.016f * side, 0.727f, z - 0.008f), new(0.016f * side, 0.736f, z - 0.008f), 0.0038f, 4, 0.001f);
            }
        }

        dog.Append(head, _ => dog.On("Head"));
        dog.Append(jaw, _ => dog.On("Jaw"));
    }

    private static void Ear(Sculptor dog, int side)
    {
        var ear = dog.On(side < 0 ? "Ear_L" : "Ear_R");
        var turned = Vector3.Normalize(new Vector3(1f, 0f, -0.35f * side));
        var front = Vector3.Normalize(Vector3.Cross(turned, Vector3.UnitY));
        dog.Skin(
        [
            new(new(0.036f * side, 0.815f, 0.380f), turned * 0.028f, front * 0.014f, dog.On("Head"), Paint: Sable, Behind: Sable), new(new(0.044f * side, 0.845f, 0.384f), turned * 0.032f, front * 0.011f, ear, Paint: Mask, Behind: Sable),
            new(new(0.050f * side, 0.876f, 0.386f), turned * 0.023f, front * 0.007f, ear, Paint: Mask, Behind: Saddle), new(new(0.054f * side, 0.913f, 0.386f), turned * 0.004f, front * 0.003f, ear, Paint: Mask, Behind: Mask),
        ], 8, closeFirst: false);
    }

    private static void Tail(Sculptor dog) => Limb(dog, Sable, 8, Vector3.UnitX,
        (new(0f, 0.590f, -0.360f), 0.030f, 0.032f, dog.On("Pelvis")), (new(0f, 0.592f, -0.400f), 0.027f, 0.028f, dog.Between("Pelvis", "Tail1", 0.6f)), (new(0f, 0.555f, -0.465f), 0.030f, 0.032f, dog.Between("Tail1", "Tail2", 0.4f)),
        (new(0f, 0.495f, -0.520f), 0.032f, 0.035f, dog.Between("Tail2", "Tail3", 0.3f)), (new(0f, 0.415f, -0.562f), 0.028f, 0.031f, dog.On("Tail3")), (new(0f, 0.345f, -0.585f), 0.016f, 0.018f, dog.On("Tail3")), (new(0f, 0.305f, -0.592f), 0.004f, 0.005f, dog.On("Tail3")));

    private static void FrontLeg(Sculptor dog, int side)
    {
        var bones = HoundLayout.Leg(front: true, side < 0);
        Vector3 At(float x, float y, float z) => new(x * side, y, z);
        Limb(dog, Sable, LimbSides, Vector3.UnitX,
            (At(0.052f, 0.600f, 0.115f), 0.038f, 0.062f, dog.Between("Chest", bones[0], 0.6f)), (At(0.072f, 0.530f, 0.150f), 0.043f, 0.075f, dog.On(bones[0])), (At(0.084f, 0.465f, 0.165f), 0.040f, 0.070f, dog.Between(bones[0], bones[1], 0.6f)),
            (At(0.091f, 0.400f, 0.125f), 0.034f, 0.054f, dog.On(bones[1])), (At(0.092f, 0.350f, 0.100f), 0.029f, 0.040f, dog.Between(bones[1], bones[2], 0.6f)), (At(0.091f, 0.290f, 0.102f), 0.025f, 0.033f, dog.On(bones[2])),
            (At(0.088f, 0.200f, 0.107f), 0.020f, 0.025f, dog.On(bones[2])), (At(0.086f, 0.135f, 0.112f), 0.021f, 0.025f, dog.Between(bones[2], bones[3], 0.5f)), (At(0.086f, 0.080f, 0.126f), 0.018f, 0.021f, dog.On(bones[3])),
            (At(0.086f, 0.035f, 0.140f), 0.020f, 0.021f, dog.Between(bones[3], bones[4], 0.6f)));
        Paw(dog, bones[4], side * 0.086f, 0.152f);
    }

    private static void HindLeg(Sculptor dog, int side)
    {
        var bones = HoundLayout.Leg(front: false, side < 0);
        Vector3 At(float x, float y, float z) => new(x * side, y, z);
        Limb(dog, Sable, LimbSides, Vector3.UnitX,
            (At(0.050f, 0.580f, -0.292f), 0.040f, 0.062f, dog.Between("Pelvis", bones[1], 0.25f)), (At(0.064f, 0.540f, -0.286f), 0.038f, 0.080f, dog.Between("Pelvis", bones[1], 0.6f)), (At(0.082f, 0.465f, -0.258f), 0.046f, 0.088f, dog.On(bones[1])),
            (At(0.088f, 0.395f, -0.222f), 0.038f, 0.062f, dog.Between(bones[1], bones[2], 0.2f)), (At(0.088f, 0.350f, -0.222f), 0.033f, 0.048f, dog.Between(bones[1], bones[2], 0.65f)), (At(0.087f, 0.300f, -0.268f), 0.028f, 0.038f, dog.On(bones[2])),
            (At(0.084f, 0.235f, -0.335f), 0.019f, 0.025f, dog.On(bones[2])), (At(0.082f, 0.188f, -0.383f), 0.019f, 0.026f, dog.Between(bones[2], bones[3], 0.5f)), (At(0.083f, 0.110f, -0.367f), 0.017f, 0.019f, dog.On(bones[3])),
            (At(0.084f, 0.035f, -0.352f), 0.019f, 0.020f, dog.Between(bones[3], bones[4], 0.6f)));
        Paw(dog, bones[4], side * 0.084f, -0.340f);
    }

    private static void Paw(Sculptor dog, string toes, float x, float z)
    {
        var pull = dog.On(toes);
        dog.Paint = Saddle;
        dog.Skin(
        [
            new(new(x, 0.022f, z - 0.036f), new(0.018f, 0f, 0f), new(0f, 0.018f, 0f), pull), new(new(x, 0.024f, z - 0.010f), new(0.027f, 0f, 0f), new(0f, 0.024f, 0f), pull, 0.2f),
            new(new(x, 0.019f, z + 0.022f), new(0.029f, 0f, 0f), new(0f, 0.019f, 0f), pull, 0.35f), new(new(x, 0.012f, z + 0.044f), new(0.020f, 0f, 0f), new(0f, 0.011f, 0f), pull, 0.2f),
        ], 8);
        var claws = new MeshBuilder().Painted(Claw);
        for (var i = -1; i <= 1; i++) claws.Cylinder(new(x + i * 0.012f, 0.012f, z + 0.040f), new(x + i * 0.013f, 0.003f, z + 0.058f), 0.004f, 4, 0.001f);
        dog.Append(claws, _ => pull);
    }

    /// <summary>Rings across a path, each square to it.</summary>
    private static void Limb(Sculptor dog, Color coat, int sides, Vector3 across, params ReadOnlySpan<(Vector3 At, float Width, float Depth, BoneWeights Pull)> rows)
    {
        dog.Paint = coat;
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var way = rows[Math.Min(i + 1, rows.Length - 1)].At - rows[Math.Max(i - 1, 0)].At;
            rings[i] = new(rows[i].At, across * rows[i].Width, Vector3.Normalize(Vector3.Cross(way, across)) * rows[i].Depth, rows[i].Pull);
        }

        dog.Skin(rings, sides);
    }
}
