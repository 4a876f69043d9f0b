namespace Quellor.Content;

/// <summary>The folding sights that go on every gun with a bare rail. Both stand on their origin; what folds is called "Leaf".</summary>
internal static class IronSights
{
    /// <summary>Heights of the hinges. The rear sight has a tall foot that may sink into a rail.</summary>
    private const float RearHinge = 0.016f, FrontHinge = 0.006f;

    private static readonly Color Dark = Color.Hex("#3c4043"), Worn = Color.Hex("#686d70"), Bead = Color.Hex("#dcffb0");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("Iron_Rear", Foot(RearHinge, 0f), Rear, RearHinge);
        // It stands at the very end of a rail, with its foot behind it.
        Define("Iron_Front", Foot(FrontHinge, -0.009f), Front, FrontHinge);
        Templates.Define("Optic_Riser", made => Show(made, new MeshBuilder().Painted(Dark, Worn).Box(new Vector3(0f, -0.5f, 0f), Vector3.One).Build("Riser")));
    }

    private static void Define(string name, Func<MeshBuilder> foot, Func<MeshBuilder> leaf, float hinge)
    {
        Mesh? standing = null, upright = null;
        Templates.Define(name, made =>
        {
            if (!standing.Exists()) (standing, upright) = (foot().Occlude(0.02f, 0.5f).Build(name), leaf().Occlude(0.02f, 0.5f).Build(name));
            Show(made, standing);
            var folds = new SceneObject("Leaf", made.Transform);
            folds.Transform.LocalPosition = new Vector3(0f, hinge, 0f);
            Show(folds, upright!);
        });
    }

    private static void Show(SceneObject onto, Mesh mesh)
    {
        var renderer = onto.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal);
    }

    private static Func<MeshBuilder> Foot(float hinge, float z) => () => new MeshBuilder().Painted(Dark, Worn)
        .BevelBox(new Vector3(0f, hinge * 0.5f - 0.0015f, z), new Vector3(0.023f, hinge, 0.026f), 0.0015f)
        .Cylinder(new Vector3(-0.013f, hinge, 0f), new Vector3(0.013f, hinge, 0f), 0.0032f, 10);

    /// <summary>A ring on a narrow leaf, so that little of the target is hidden.</summary>
    private static MeshBuilder Rear()
    {
        const float peep = IronSeats.RearPeep - RearHinge, radius = 0.0070f;
        var made = new MeshBuilder().Painted(Dark, Worn)
            .BevelBox(new Vector3(0f, 0.005f, 0f), new Vector3(0.015f, 0.010f, 0.0055f), 0.0012f)
            .BevelBox(new Vector3(0f, (peep - radius) * 0.5f + 0.003f, 0f), new Vector3(0.0070f, peep - radius - 0.005f, 0.0045f), 0.001f);
        // One corner more than round, so that no gap is left.
        Span<Vector3> ring = stackalloc Vector3[26];
        for (var i = 0; i < ring.Length; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 24f - MathF.PI * 0.5f);
            ring[i] = new Vector3(cosine * radius, peep + sine * radius, 0f);
        }

        return made.Tube(ring, 0.0013f, 8, caps: false);
    }

    /// <summary>A post with a pale bead between two low ears: thin for whoever aims, solid from the side.</summary>
    private static MeshBuilder Front()
    {
        const float tip = IronSeats.FrontTip - FrontHinge;
        var made = new MeshBuilder().Painted(Dark, Worn)
            .BevelBox(new Vector3(0f, 0.006f, 0f), new Vector3(0.019f, 0.012f, 0.0065f), 0.0015f)
            .BevelBox(new Vector3(0f, tip * 0.5f + 0.004f, 0f), new Vector3(0.0028f, tip - 0.008f, 0.0080f), 0.0004f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            made.Push(new Vector3(side * 0.0086f, 0.010f, 0f), Look.Euler(0f, 0f, side * -7f)).BevelBox(new Vector3(0f, tip * 0.17f, 0f), new Vector3(0.0030f, tip * 0.36f, 0.0150f), 0.0007f).Pop();
        return made.Painted(Bead).BevelBox(new Vector3(0f, tip - 0.0021f, -0.0022f), new Vector3(0.0024f, 0.0040f, 0.0008f), 0.0001f);
    }
}
