namespace Quellor.Content;

/// <summary>What heavy bosses and their helpers carry and throw.</summary>
internal static class HeavyProps
{
    private static readonly Color Steel = Color.Hex("#454a4e"), Rust = Color.Hex("#6e3f2a"), Dark = Color.Hex("#1b1d1f"), Rubber = Color.Hex("#121315"), Yellow = Color.Hex("#d9a21e"), Brass = Color.Hex("#b98b34"), Red = Color.Hex("#a3231c");

    /// <summary>Of a wall: head and shoulders have to show over it.</summary>
    private const float Tall = 0.88f;

    private static readonly string[] Names = ["SiegeShell", "TowerShield", "PlagueShell", "PlagueCan", "PlagueCanInHand", "Injector"];

    private static readonly Material Slit = new("Slit") { Color = new Color(0.25f, 0.04f, 0.02f), Glow = new Color(1f, 0.14f, 0.05f) };

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("SiegeShell", Shell);
        Define("Injector", Injector);
        Define("PlagueShell", () => Gas(1.7f));
        Define("PlagueCan", () => Gas(1.2f));
        Define("PlagueCanInHand", () => Gas(1.5f));
        Define("TowerShield", Tower, static shield =>
        {
            new SceneObject("Grip", shield.Transform).Transform.LocalPosition = new Vector3(0.06f, 0.98f * Tall, -0.11f);
            var slit = new SceneObject("Slit", shield.Transform);
            var mesh = BodyModels.Once("Tower slit", () => new MeshBuilder().BevelBox(new Vector3(0f, 1.255f * Tall, 0.040f), new Vector3(0.42f, 0.050f, 0.012f), 0.004f).Build("Tower slit"));
            slit.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material, renderer.Shadows) = (mesh, Slit, ShadowMode.Off));
        });
        BodyModels.MakeForMatch(Names);
    }

    private static void Define(string name, Func<MeshBuilder> shape, Action<SceneObject>? more = null) => Templates.Define(name, thing =>
    {
        var mesh = BodyModels.Once(name, () => shape().Occlude(0.06f, 0.5f).Build(name));
        thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal));
        more?.Invoke(thing);
    });

    /// <summary>A fat round with a copper nose, twice as large as life: one has to see it come.</summary>
    private static MeshBuilder Shell()
    {
        var made = new MeshBuilder().Painted(Dark, Dark.Times(2f)).Cylinder(new Vector3(0f, 0f, -0.11f), new Vector3(0f, 0f, 0.03f), 0.052f, 12);
        made.Painted(Red).Cylinder(new Vector3(0f, 0f, -0.03f), new Vector3(0f, 0f, 0f), 0.054f, 12);
        return made.Painted(Brass, Brass.Times(1.4f)).Loft([(new(0f, 0f, 0.03f), 0.050f), (new(0f, 0f, 0.075f), 0.040f), (new(0f, 0f, 0.105f), 0.012f)], 12);
    }

    /// <summary>Green glass between two brass caps. It lies along +z.</summary>
    private static MeshBuilder Gas(float size)
    {
        var made = new MeshBuilder().Push(Vector3.Zero, scale: new Vector3(size)).Painted(new Color(0.42f, 0.62f, 0.10f), new Color(0.7f, 0.95f, 0.2f)).Cylinder(new Vector3(0f, 0f, -0.060f), new Vector3(0f, 0f, 0.060f), 0.040f, 12);
        made.Painted(Brass, Brass.Times(1.4f));
        foreach (var end in (ReadOnlySpan<float>)[-1f, 1f]) made.Cylinder(new Vector3(0f, 0f, 0.055f * end), new Vector3(0f, 0f, 0.085f * end), 0.044f, 12, 0.034f);
        for (var i = 0; i < 4; i++) made.Push(Vector3.Zero, Look.Euler(0f, 0f, i * 90f)).BevelBox(new Vector3(0.042f, 0f, 0f), new Vector3(0.008f, 0.010f, 0.12f), 0.002f).Pop();
        return made.Pop();
    }

    /// <summary>A syringe as long as a forearm. One has to see from afar what he holds.</summary>
    private static MeshBuilder Injector()
    {
        var made = new MeshBuilder().Painted(Dark, Dark.Times(2.2f)).Cylinder(new Vector3(0f, -0.11f, 0f), new Vector3(0f, -0.02f, 0f), 0.030f, 10);
        made.Painted(new Color(0.25f, 0.95f, 0.42f)).Cylinder(new Vector3(0f, -0.02f, 0f), new Vector3(0f, 0.13f, 0f), 0.027f, 10);
        made.Painted(Steel, Steel.Times(2f)).Cylinder(new Vector3(0f, 0.13f, 0f), new Vector3(0f, 0.16f, 0f), 0.030f, 10).Cylinder(new Vector3(0f, 0.16f, 0f), new Vector3(0f, 0.27f, 0f), 0.005f, 6, 0.001f);
        return made.BevelBox(new Vector3(0f, -0.125f, 0f), new Vector3(0.075f, 0.014f, 0.040f), 0.004f);
    }

    /// <summary>A gate with a foot: two plates one over the other, a slit to look through, and a notch for the launcher. It stands on the ground and faces along +z.</summary>
    private static MeshBuilder Tower()
    {
        var made = new MeshBuilder().Push(Vector3.Zero, scale: new Vector3(1f, Tall, 1f)).Painted(Steel, Steel.Times(1.9f));
        made.Push(new Vector3(0f, 0f, -0.03f)).Extrude([new(-0.44f, 0.06f), new(0.44f, 0.06f), new(0.50f, 0.16f), new(0.50f, 1.30f), new(0.40f, 1.44f), new(0.22f, 1.44f), new(0.16f, 1.38f), new(-0.22f, 1.50f), new(-0.42f, 1.50f), new(-0.50f, 1.40f), new(-0.50f, 0.16f)], 0.05f, 0.012f).Pop();
        made.Painted(Rust, Rust.Times(1.7f)).Push(new Vector3(0f, 0f, 0.02f)).Extrude([new(-0.40f, 0.14f), new(0.40f, 0.14f), new(0.44f, 0.20f), new(0.44f, 1.06f), new(0.36f, 1.14f), new(-0.36f, 1.14f), new(-0.44f, 1.06f), new(-0.44f, 0.20f)], 0.028f, 0.010f).Pop();
        // Three ribs, rivets, and the frame of the slit.
        made.Painted(Dark, Dark.Times(2.4f));
        foreach (var x in (ReadOnlySpan<float>)[-0.27f, 0f, 0.27f]) made.BevelBox(new Vector3(x, 0.64f, 0.060f), new Vector3(0.055f, 0.92f, 0.030f), 0.008f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.BevelBox(new Vector3(0f, 1.255f + 0.042f * side, 0.040f), new Vector3(0.50f, 0.026f, 0.034f), 0.006f).BevelBox(new Vector3(0.235f * side, 1.255f, 0.040f), new Vector3(0.030f, 0.110f, 0.034f), 0.006f);
            for (var i = 0; i < 5; i++) made.Cylinder(new Vector3(0.465f * side, 0.26f + i * 0.24f, 0.018f), new Vector3(0.465f * side, 0.26f + i * 0.24f, 0.034f), 0.018f, 6);
            // What keeps it standing.
            made.BevelBox(new Vector3(0.30f * side, 0.035f, -0.02f), new Vector3(0.26f, 0.070f, 0.150f), 0.012f);
        }

        made.Painted(Yellow, Yellow.Times(1.2f));
        for (var i = 0; i < 7; i++) made.Push(new Vector3(-0.39f + i * 0.13f, 0.205f, 0.052f), Look.Euler(0f, 0f, -32f)).Box(default, new Vector3(0.040f, 0.110f, 0.004f)).Pop();
        made.Painted(Rubber).Cylinder(new Vector3(0.06f, 0.90f, -0.11f), new Vector3(0.06f, 1.06f, -0.11f), 0.020f, 8);
        foreach (var end in (ReadOnlySpan<float>)[0.89f, 1.07f]) made.BevelBox(new Vector3(0.06f, end, -0.070f), new Vector3(0.040f, 0.030f, 0.100f), 0.006f);
        return made.Pop();
    }
}
