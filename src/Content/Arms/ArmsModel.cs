namespace Quellor.Content;

/// <summary>The player's own arms: gloves and sleeves that bend with <see cref="ArmsLayout"/>. <c>./shots hands</c> shows them at work.</summary>
internal static class ArmsModel
{
    private const int Around = 20;

    private static readonly Color Leather = Color.Hex("#3a352d"), Pad = Color.Hex("#232427");

    // Made once, by whoever needs them first: a match, or the thread that works ahead of it.
    private static readonly Lazy<Mesh> Gloves = new(Hands), SleeveShape = new(Sleeves);

    /// <summary>By the numbers of the outfits.</summary>
    private static readonly Look[] Looks = [.. PlayerModels.Outfits.Select(static outfit => new Look(outfit.Uniform, outfit.Gloves))];

    /// <param name="uniform">That the sleeves are cut from.</param>
    /// <param name="dye">On the colours of the gloves.</param>
    private sealed class Look(string uniform, Color dye)
    {
        public Lazy<Material> Gloves { get; } = new(() => new Material($"Gloves {uniform}") { Texture = GlovePattern.Picture, Smoothness = 0.24f, Color = dye });

        public Lazy<Material> Cuffs { get; } = new(() => new Material($"Cuffs {uniform}") { Texture = HandShape.Glove.Texture, Tiling = HandShape.Glove.Tiling, Smoothness = HandShape.Glove.Smoothness, Color = dye });

        public Lazy<Material> Sleeves { get; } = new(() => SleeveCloth(uniform));
    }

    /// <summary>Sculpting takes its time. Any thread may do it.</summary>
    /// <param name="outfit">See <see cref="OutfitDefs"/>.</param>
    public static void Prepare(byte outfit) => _ = (Gloves.Value, SleeveShape.Value, Looks[outfit].Sleeves.Value, Looks[outfit].Gloves.Value);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => Templates.Define("FPArms", static arms =>
    {
        var (bones, look) = (Skeleton.Build(arms, ArmsLayout.Bones), Looks[PlayerOutfits.Selected]);
        Wear(bones, "Gloves", Gloves.Value, look.Gloves.Value);
        Wear(bones, "Sleeves", SleeveShape.Value, look.Sleeves.Value, look.Cuffs.Value);
    });

    private static void Wear(Skeleton arms, string name, Mesh mesh, params Material[] materials)
    {
        var renderer = new SceneObject(name, arms.Transform).Add<SkinnedRenderer>();
        (renderer.Mesh, renderer.Bones, renderer.Materials, renderer.Shadows) = (mesh, arms.Bones, materials, ShadowMode.Off);
        // Always before the eyes.
        renderer.PoseBounds = new Bounds(new Vector3(-1.2f, -1.2f, -1f), new Vector3(1.2f, 1.2f, 1.6f));
    }

    private static Mesh Hands()
    {
        var mesh = new MeshBuilder();
        foreach (var (side, sign) in ((string, float)[])[("R", 1f), ("L", -1f)]) HandShape.Sculpt(mesh, ArmsLayout.HandAtRest(sign), ArmsLayout.Bones.Index($"hand_{side}"));
        return Bound(GloveCut.Lay(mesh.Occlude(0.030f, 0.45f).Build("Gloves").Simplified(0.0005f), static at => ArmsLayout.HandAtRest(MathF.Sign(at.X))));
    }

    private static Mesh Bound(Mesh mesh)
    {
        mesh.BindPoses = Sculptor.BindPoses(ArmsLayout.Bones);
        return mesh.Changed();
    }

    /// <summary>The uniform's own colours on a cloth that bears being looked at from close by.</summary>
    private static Material SleeveCloth(string uniform)
    {
        var colours = Uniforms.PaintOf(uniform);
        return new Material($"Sleeve {uniform}")
        {
            Tiling = new Vector4(5f, 5f, 0f, 0f), Smoothness = 0.05f,
            Texture = Texture.PaintSurface($"Sleeve {uniform}", 1024, 0.0022f, (x, y) =>
            {
                var wrinkle = Pattern.Cloud(x, y, 6, 4, 321);
                var thread = 0.5f + 0.5f * MathF.Sin((x + y) * MathF.Tau * 150f);
                // Washed out: less brown than the bodies wear it, or the arm looks bare.
                var dye = colours(x, y) * new Color(0.74f, 0.80f, 0.82f);
                return dye.Times(0.80f + 0.34f * (wrinkle - 0.5f) + 0.10f * (thread - 0.5f)).WithAlpha(0.06f * thread + 0.9f * wrinkle);
            }),
        };
    }

    /// <summary>From the wrist back to the shoulder, with folds and a cuff.</summary>
    private static Mesh Sleeves()
    {
        var mesh = new MeshBuilder();
        var rings = new MeshBuilder.Section[44];
        foreach (var (side, sign) in ((string, float)[])[("R", 1f), ("L", -1f)])
        {
            var wrist = ArmsLayout.Bones.Bones[ArmsLayout.Bones.Index($"hand_{side}")].Position;
            for (var i = 0; i < rings.Length; i++)
            {
                var back = i / (rings.Length - 1f) * (ArmsLayout.Forearm + ArmsLayout.UpperArm - 0.02f);
                // Folds run around the arm a little askew, and gather at the elbow. The seam of the pattern lies on the back of the hand's side, away from the eyes.
                var fold = MathF.Sin(back * 122f) * 0.0042f * (1f - Math.Min(back, 0.30f) * 1.4f) + MathF.Sin(back * 47f + 1f) * 0.0030f;
                var wide = 0.0350f + Math.Min(back, 0.30f) * 0.064f + fold;
                rings[i] = new(new Vector3(fold * 0.6f * sign, -fold * 0.5f, -0.016f - back), new Vector3(0f, wide * 0.90f, -fold * 2f), new Vector3(wide, 0f, fold * 1.5f));
            }

            mesh.Push(wrist).Painted(Color.White).InPart(0).Skin(rings, Around)
                .Painted(Leather).InPart(1).Loft([(new(0f, 0f, 0.020f), 0.0290f), (new(0f, 0f, 0.010f), 0.0325f), (new(0f, 0f, -0.026f), 0.0345f)], Around, flatten: 0.88f)
                .Painted(Pad).Loft([(new(0f, 0f, 0.004f), 0.0345f), (new(0f, 0f, -0.013f), 0.0358f)], Around, flatten: 0.88f).Pop();
        }

        var made = mesh.Build("Sleeves");
        made.Weights = [.. made.Positions.Select(OnArm)];
        return Bound(made);
    }

    /// <summary>Around the elbow the sleeve goes with both bones.</summary>
    private static BoneWeights OnArm(Vector3 at)
    {
        var arm = ArmsLayout.Bones.Index(at.X > 0f ? "arm_R" : "arm_L");
        var lower = Maths.SmoothStep(0f, 1f, (at.Z - ArmsLayout.UpperArm + 0.06f) / 0.12f);
        return new BoneWeights((byte)arm, (byte)(arm + 1), 0, 0, new Vector4(1f - lower, lower, 0f, 0f));
    }
}
