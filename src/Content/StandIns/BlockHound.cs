/*
 * Builds a dog from tapered blocks on a skeleton. Chain turns the table of bones, each given
 * relative to its parent, into a layout in the dog's own space. Join places each block on its bone
 * in that layout and binds it there, once for the body and once for the stripes. Build makes the
 * skeleton on a scene object and hangs body, signal and bomb on it. BlockHoundMoves records its
 * clips on the same layout and finds bones by name, so a renamed bone must be renamed there too.
 */
namespace Quellor.Content;

/// <summary>A dog of blocks on bones of his own. All his blocks lie along the z axis of the bone that carries them.</summary>
internal static class BlockHound
{
    /// <summary>Height of his back's bone.</summary>
    public const float Height = 0.52f;

    /// <summary>His trunk, for what is strapped on it.</summary>
    public static readonly BombPackShape.Trunk Trunk = new(
    [
        new(-0.42f, 0.590f, 0.460f, 0.090f, 0f), new(-0.20f, 0.655f, 0.400f, 0.112f, 0.1f), new(0f, 0.690f, 0.375f, 0.124f, 0.1f),
        new(0.16f, 0.695f, 0.345f, 0.130f, 0.2f), new(0.25f, 0.675f, 0.330f, 0.120f, 0.3f),
    ]);

    /// <summary>
    /// Static fields are filled from top to bottom, and the block tables copy these colours while
    /// they are filled. The colours must therefore stay above Blocks and Stripes, or the blocks
    /// would get empty ones.
    /// </summary>
    private static readonly Color Coat = new(0.43f, 0.31f, 0.19f), Dark = new(0.10f, 0.09f, 0.08f), Tan = new(0.58f, 0.43f, 0.27f), Paws = new(0.66f, 0.52f, 0.36f);
    private static readonly Color Harness = new(0.10f, 0.11f, 0.10f), Nose = new(0.05f, 0.05f, 0.05f), Eye = new(0.95f, 0.62f, 0.12f), Teeth = new(0.88f, 0.84f, 0.74f), Mouth = new(0.45f, 0.12f, 0.12f);
    private static readonly Color Accent = new(0.90f, 0.18f, 0.12f);

    /// <summary>Bones by name: what they hang on, where, and how they are turned while he stands.</summary>
    private static readonly (string Name, string? On, Vector3 At, Vector3 Turn)[] Bones =
    [
        ("Loin", null, new(0f, Height, 0f), default),
        ("Chest", "Loin", new(0f, 0f, 0.05f), default),
        ("Pelvis", "Loin", new(0f, 0f, -0.10f), default),
        ("Neck", "Chest", new(0f, 0.05f, 0.30f), new(-38f, 0f, 0f)),
        ("Head", "Neck", new(0f, 0.01f, 0.25f), new(38f, 0f, 0f)),
        ("Jaw", "Head", new(0f, -0.058f, 0.06f), default),
        ("Ear_L", "Head", new(-0.048f, 0.06f, -0.02f), new(-100f, 0f, -14f)),
        ("Ear_R", "Head", new(0.048f, 0.06f, -0.02f), new(-100f, 0f, 14f)),
        ("Tail1", "Pelvis", new(0f, 0.07f, -0.32f), new(-150f, 0f, 0f)),
        ("Tail2", "Tail1", new(0f, 0f, 0.17f), new(12f, 0f, 0f)),
        .. Leg("Shoulder", "Elbow", "Fingers", -1f), .. Leg("Shoulder", "Elbow", "Fingers", 1f),
        .. HindLeg(-1f), .. HindLeg(1f),
    ];

    /// <summary>Width and height of either end, length, and how far each end is moved up.</summary>
    private static readonly (string On, Vector3 At, Vector2 Near, Vector2 Far, float Length, float NearUp, float FarUp, Color Paint)[] Blocks =
    [
        ("Chest", new(0f, 0f, -0.14f), new(0.24f, 0.29f), new(0.245f, 0.33f), 0.34f, -0.01f, -0.05f, Coat),
        ("Chest", new(0f, -0.12f, -0.06f), new(0.19f, 0.08f), new(0.20f, 0.10f), 0.28f, 0f, -0.02f, Tan),
        ("Chest", new(0f, 0f, 0.20f), new(0.235f, 0.32f), new(0.16f, 0.22f), 0.09f, -0.05f, -0.02f, Tan),
        ("Chest", new(0f, 0.12f, -0.10f), new(0.17f, 0.06f), new(0.16f, 0.08f), 0.30f, 0f, 0.01f, Dark),
        ("Pelvis", new(0f, 0f, -0.12f), new(0.225f, 0.24f), new(0.24f, 0.28f), 0.28f, 0.015f, -0.005f, Coat),
        ("Pelvis", new(0f, 0f, -0.34f), new(0.20f, 0.21f), new(0.23f, 0.25f), 0.24f, 0.01f, 0f, Coat),
        ("Pelvis", new(0f, 0.105f, -0.30f), new(0.15f, 0.05f), new(0.17f, 0.06f), 0.42f, 0f, 0f, Dark),
        ("Chest", new(0f, 0f, -0.02f), new(0.265f, 0.325f), new(0.265f, 0.345f), 0.13f, -0.02f, -0.035f, Harness),
        ("Chest", new(0f, 0.185f, 0.02f), new(0.035f, 0.03f), new(0.035f, 0.03f), 0.10f, 0f, 0f, Harness),
        ("Pelvis", new(0f, -0.005f, 0.06f), new(0.245f, 0.285f), new(0.245f, 0.285f), 0.035f, -0.005f, -0.005f, Harness),
        ("Neck", default, new(0.17f, 0.20f), new(0.13f, 0.15f), 0.27f, 0f, 0.01f, Coat),
        ("Neck", new(0f, -0.04f, 0.02f), new(0.15f, 0.10f), new(0.10f, 0.07f), 0.20f, -0.02f, 0f, Tan),
        ("Neck", new(0f, 0f, 0.04f), new(0.185f, 0.215f), new(0.175f, 0.20f), 0.035f, 0f, 0f, Harness),
        ("Head", new(0f, 0f, -0.07f), new(0.15f, 0.14f), new(0.14f, 0.12f), 0.17f, 0.01f, 0.01f, Coat),
        ("Head", new(0f, -0.035f, -0.04f), new(0.155f, 0.07f), new(0.12f, 0.06f), 0.13f, 0f, 0f, Tan),
        ("Head", new(0f, -0.02f, 0.09f), new(0.10f, 0.085f), new(0.065f, 0.06f), 0.16f, 0f, -0.008f, Tan),
        ("Head", new(0f, 0.012f, 0.09f), new(0.07f, 0.03f), new(0.045f, 0.022f), 0.15f, 0f, -0.006f, Dark),
        ("Head", new(0f, -0.022f, 0.245f), new(0.05f, 0.04f), new(0.04f, 0.03f), 0.025f, 0f, 0f, Nose),
        ("Head", new(0f, 0.058f, -0.02f), new(0.13f, 0.03f), new(0.10f, 0.02f), 0.10f, 0f, -0.005f, Dark),
        ("Head", new(-0.047f, 0.028f, 0.075f), new(0.022f, 0.02f), new(0.02f, 0.018f), 0.012f, 0f, 0f, Eye),
        ("Head", new(0.047f, 0.028f, 0.075f), new(0.022f, 0.02f), new(0.02f, 0.018f), 0.012f, 0f, 0f, Eye),
        ("Head", new(0f, -0.058f, 0.20f), new(0.055f, 0.014f), new(0.045f, 0.012f), 0.025f, 0f, 0f, Teeth),
        ("Jaw", default, new(0.085f, 0.03f), new(0.055f, 0.022f), 0.17f, 0f, 0.002f, Tan),
        ("Jaw", new(0f, 0.018f, 0.02f), new(0.05f, 0.008f), new(0.035f, 0.008f), 0.12f, 0f, 0f, Mouth),
        ("Jaw", new(0f, 0.02f, 0.13f), new(0.05f, 0.012f), new(0.04f, 0.01f), 0.02f, 0f, 0f, Teeth),
        ("Ear_L", default, new(0.06f, 0.03f), new(0.008f, 0.006f), 0.11f, 0f, 0f, Dark),
        ("Ear_R", default, new(0.06f, 0.03f), new(0.008f, 0.006f), 0.11f, 0f, 0f, Dark),
        ("Tail1", default, new(0.06f, 0.065f), new(0.075f, 0.08f), 0.18f, 0f, 0f, Coat),
        ("Tail2", default, new(0.075f, 0.08f), new(0.02f, 0.02f), 0.22f, 0f, 0f, Dark),
        .. LegBlocks("_L"), .. LegBlocks("_R"),
    ];

    /// <summary>What lights up before he leaps.</summary>
    private static readonly (string On, Vector3 At, Vector2 Near, Vector2 Far, float Length, float NearUp, float FarUp, Color Paint)[] Stripes =
    [
        ("Chest", new(-0.134f, -0.02f, 0f), new(0.01f, 0.07f), new(0.01f, 0.07f), 0.10f, 0f, -0.01f, Accent),
        ("Chest", new(0.134f, -0.02f, 0f), new(0.01f, 0.07f), new(0.01f, 0.07f), 0.10f, 0f, -0.01f, Accent),
    ];

    /// <summary>
    /// Chain reads Bones, so this must stay below that table: moved above it, Bones would still be
    /// null and the type would fail to initialise.
    /// </summary>
    public static BoneLayout Layout { get; } = Chain();

    /// <summary>A body with the same parts as the modelled one.</summary>
    public static void Build(SceneObject dog)
    {
        var skeleton = Skeleton.Build(dog, Layout);
        // The static lambdas capture nothing of this dog, so the meshes depend on the tables and
        // the layout alone. Each mesh goes under a key of its own.
        var body = BodyModels.Wear(skeleton, "Body", BodyModels.Once("BlockHound", static () => Join("BlockHound", Blocks)), KitTexture.Material);
        var signal = BodyModels.Wear(skeleton, "Signal", BodyModels.Once("BlockHound/Signal", static () => Join("Signal", Stripes)), KitTexture.Material);
        var bomb = BodyModels.Wear(skeleton, "Bomb", BodyModels.Once("BlockHound/Bomb", static () => new BombPackShape(Trunk).Build("Bomb", Layout)), KitTexture.Material);
        // The bomb is worn from the start but hidden; whoever needs it has to show it.
        bomb.Hidden = true;
        // One box serves all three, in the dog's own space. It is far larger than the standing dog
        // because it has to hold him in a leap, where his back rises by up to 0.34, and lying on
        // his side.
        bomb.PoseBounds = signal.PoseBounds = body.PoseBounds = new Bounds(new Vector3(-0.8f, -0.2f, -1.1f), new Vector3(0.8f, 1.6f, 1.2f));
    }

    /// <summary>
    /// A negative side gives the names ending in _L and a negative x. The turns add up along the
    /// leg, 108 - 22 - 86 = 0, so the paw is level while he stands. Its bone then lies about 0.03
    /// above the ground; change a length or an angle and the paw sinks or floats.
    /// </summary>
    private static (string, string?, Vector3, Vector3)[] Leg(string upper, string lower, string paw, float side)
    {
        var end = side < 0f ? "_L" : "_R";
        return
        [
            (upper + end, "Chest", new(0.085f * side, -0.06f, 0.24f), new(108f, 0f, 0f)),
            (lower + end, upper + end, new(0f, 0f, 0.22f), new(-22f, 0f, 0f)),
            (paw + end, lower + end, new(0f, 0f, 0.22f), new(-86f, 0f, 0f)),
        ];
    }

    /// <summary>
    /// There is one joint more than in front, but the same rule holds: 58 + 66 - 34 - 90 = 0 keeps
    /// the toes level, and their bone also ends up about 0.03 above the ground.
    /// </summary>
    private static (string, string?, Vector3, Vector3)[] HindLeg(float side)
    {
        var end = side < 0f ? "_L" : "_R";
        return
        [
            ("Hip" + end, "Pelvis", new(0.09f * side, -0.03f, -0.21f), new(58f, 0f, 0f)),
            ("Stifle" + end, "Hip" + end, new(0f, 0f, 0.20f), new(66f, 0f, 0f)),
            ("Hock" + end, "Stifle" + end, new(0f, 0f, 0.19f), new(-34f, 0f, 0f)),
            ("Toes" + end, "Hock" + end, new(0f, 0f, 0.13f), new(-90f, 0f, 0f)),
        ];
    }

    /// <summary>
    /// Lengths follow the distance to the next bone: the Elbow block is 0.22 long, just where the
    /// paw hangs. The Shoulder block starts 0.03 behind its joint and ends at 0.25 - 0.03 = 0.22.
    /// If a bone in Leg or HindLeg moves, its block must change with it.
    /// </summary>
    private static (string, Vector3, Vector2, Vector2, float, float, float, Color)[] LegBlocks(string end) =>
    [
        ("Shoulder" + end, new(0f, 0f, -0.03f), new(0.085f, 0.12f), new(0.065f, 0.07f), 0.25f, 0f, 0f, Coat),
        ("Elbow" + end, default, new(0.058f, 0.062f), new(0.05f, 0.05f), 0.22f, 0f, 0f, Tan),
        ("Fingers" + end, new(0f, -0.018f, -0.025f), new(0.06f, 0.035f), new(0.05f, 0.025f), 0.08f, 0f, -0.004f, Paws),
        ("Hip" + end, new(0f, 0f, -0.04f), new(0.10f, 0.17f), new(0.07f, 0.085f), 0.25f, 0f, 0f, Coat),
        ("Stifle" + end, default, new(0.062f, 0.072f), new(0.05f, 0.05f), 0.19f, 0f, 0f, Tan),
        ("Hock" + end, default, new(0.05f, 0.052f), new(0.045f, 0.045f), 0.13f, 0f, 0f, Tan),
        ("Toes" + end, new(0f, -0.018f, -0.025f), new(0.058f, 0.035f), new(0.048f, 0.025f), 0.075f, 0f, -0.004f, Paws),
    ];

    /// <summary>
    /// Walks the table once, so a parent must come before its children; otherwise the lookup of the
    /// parent throws. For example, Loin at height 0.52 puts Chest at (0, 0.52, 0.05), and Neck,
    /// 0.05 up and 0.30 ahead of that, at (0, 0.57, 0.35).
    /// </summary>
    private static BoneLayout Chain()
    {
        var placed = new Dictionary<string, (Vector3 At, Quaternion Turn)>();
        var bones = new List<BoneRest>();
        foreach (var (name, on, at, turn) in Bones)
        {
            var below = on is null ? (Vector3.Zero, Quaternion.Identity) : placed[on];
            // The offset is given in the parent's axes, so the parent's whole turn is applied
            // before adding it. In the product the bone's own turn acts first and the parent's
            // after it; the order matters once they turn about different axes.
            placed[name] = (below.Item1 + Vector3.Transform(at, below.Item2), below.Item2 * Look.Euler(turn));
            bones.Add(new BoneRest(name, on, placed[name].At, placed[name].Turn));
        }

        return new BoneLayout("BlockHound", [.. bones]);
    }

    private static Mesh Join(string name, (string On, Vector3 At, Vector2 Near, Vector2 Far, float Length, float NearUp, float FarUp, Color Paint)[] blocks)
    {
        var dog = new Sculptor(Layout);
        foreach (var block in blocks)
        {
            var bone = Layout.Bones[Layout.Index(block.On)];
            // The first push goes to the bone's resting place, the second moves along the bone's
            // own axes. Swapped, the block's offset would be taken in the dog's axes and miss any
            // bone that is turned.
            var piece = new MeshBuilder().Painted(block.Paint).Push(bone.Position, bone.Rotation).Push(block.At);
            piece.Frustum(block.Near, block.Far, block.Length, block.NearUp, block.FarUp);
            // The point is ignored, so a whole block follows a single bone and never bends. Joints
            // are covered by overlap instead: the neck block is 0.27 long, while the head hangs at
            // 0.25.
            dog.Append(piece, _ => dog.On(block.On));
        }

        return dog.Build(name);
    }
}
