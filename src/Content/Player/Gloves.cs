namespace Quellor.Content;

/// <summary>
/// The player's own hands: gloves closed around a grip, and sleeves. Each hand's origin is the middle of what it holds, +y up along it,
/// +z to the muzzle; its "Wrist" is where the sleeve begins. <c>./shots hands</c> shows them from all sides.
/// </summary>
internal static class Gloves
{
    private static readonly Color Leather = Color.Hex("#3a352d"), Pad = Color.Hex("#232427");

    // Made once, by whoever needs them first: a match, or the thread that works ahead of it.
    private static readonly Dictionary<string, Lazy<Mesh>> Hands = HandHolds.All.ToDictionary(hand => hand.Name, hand => new Lazy<Mesh>(() => HandShape.Sculpt(hand.Name, hand.Hold)));
    private static readonly Lazy<Mesh> SleeveShape = new(Sleeve);
    private static readonly Lazy<Material> Cloth = new(SleeveCloth);

    /// <summary>Sculpting takes its time. Any thread may do it.</summary>
    public static void Prepare()
    {
        foreach (var hand in Hands.Values) _ = hand.Value;
        _ = (SleeveShape.Value, Cloth.Value);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        foreach (var (name, hold) in HandHolds.All)
        {
            Templates.Define(name, hand =>
            {
                var renderer = hand.Add<MeshRenderer>();
                (renderer.Mesh, renderer.Material) = (Hands[name].Value, HandShape.Glove);
                new SceneObject("Wrist", hand.Transform).Transform.LocalPosition = hold.Cuff;
            });
        }

        Templates.Define("Hand_Sleeve", sleeve =>
        {
            var renderer = sleeve.Add<MeshRenderer>();
            renderer.Mesh = SleeveShape.Value;
            renderer.Materials = [Cloth.Value, Uniforms.Kit];
        });
    }

    /// <summary>The uniform's own colours on a cloth that bears being looked at from close by.</summary>
    private static Material SleeveCloth()
    {
        var colours = Uniforms.PaintOf("Desert");
        return new Material("Sleeve")
        {
            Tiling = new Vector4(5f, 5f, 0f, 0f), Smoothness = 0.05f,
            Texture = Texture.PaintSurface("Sleeve", 1024, 0.0022f, (x, y) =>
            {
                var wrinkle = Pattern.Cloud(x, y, 6, 4, 321);
                var thread = 0.5f + 0.5f * MathF.Sin((x + y) * MathF.Tau * 150f);
                // Washed out: less brown than the bodies wear it, or the arm looks bare.
                var dye = colours(x, y) * new Color(0.74f, 0.80f, 0.82f);
                return dye.Times(0.80f + 0.34f * (wrinkle - 0.5f) + 0.10f * (thread - 0.5f)).WithAlpha(0.06f * thread + 0.9f * wrinkle);
            }),
        };
    }

    /// <summary>From the wrist (the origin) back to the elbow at +z, with folds and a cuff.</summary>
    private static Mesh Sleeve()
    {
        Span<MeshBuilder.Section> rings = stackalloc MeshBuilder.Section[26];
        for (var i = 0; i < rings.Length; i++)
        {
            var along = i / (rings.Length - 1f);
            // Folds run around the arm a little askew, and get fewer towards the elbow.
            var fold = MathF.Sin(along * 44f) * 0.0042f * (1f - along * 0.6f) + MathF.Sin(along * 17f + 1f) * 0.0030f;
            var wide = 0.0350f + along * 0.022f + fold;
            rings[i] = new(new Vector3(fold * 0.6f, -fold * 0.5f, 0.016f + along * 0.36f), new Vector3(wide, 0f, fold * 1.5f), new Vector3(0f, wide * 0.90f, fold * 2f));
        }

        return new MeshBuilder()
            .Painted(Color.White).InPart(0).Skin(rings, 20)
            .Painted(Leather).InPart(1).Loft([(new(0f, 0f, -0.020f), 0.0290f), (new(0f, 0f, -0.010f), 0.0325f), (new(0f, 0f, 0.026f), 0.0345f)], 20, flatten: 0.88f)
            .Painted(Pad).Loft([(new(0f, 0f, -0.004f), 0.0345f), (new(0f, 0f, 0.013f), 0.0358f)], 20, flatten: 0.88f)
            .Build("Sleeve");
    }
}
