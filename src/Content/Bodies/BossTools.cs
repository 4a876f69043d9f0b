/*
 * Defines a tablet and a telephone handset as templates whose meshes are shaped in code. Register
 * gives Define a name, a shape and, for the tablet, a second shape that glows; then it passes both
 * names to BodyModels.MakeForMatch. Define hangs the glowing part on a child object, since it
 * needs another material than the casing and throws no shadow.
 */
namespace Quellor.Content;

/// <summary>What bosses steer drones and guns with. Larger than life, as one must know it from afar.</summary>
internal static class BossTools
{
    private static readonly Color Rubber = Color.Hex("#24282b"), Steel = Color.Hex("#8d9297");

    private static readonly Material Screen = new("Tablet_Screen") { Color = new Color(0.35f, 0.8f, 1f), Glow = new Color(0.9f, 2.6f, 3.6f) };

    /// <summary>
    /// Has to hold the names that Register defines: a new tool must be added here too, or
    /// MakeForMatch isn't told of it.
    /// </summary>
    private static readonly string[] Names = ["BossTablet", "BossHandset"];

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // The screen is 0.004 thick around z -0.014, so its face lies at -0.016, 0.003 proud of
        // the casing, which ends at -0.013.
        Define("BossTablet", Tablet, static () => new MeshBuilder().BevelBox(new Vector3(0f, 0.10f, -0.014f), new Vector3(0.27f, 0.17f, 0.004f), 0.002f));
        Define("BossHandset", Handset);
        BodyModels.MakeForMatch(Names);
    }

    /// <param name="glows">The part of it that shines.</param>
    private static void Define(string name, Func<MeshBuilder> shape, Func<MeshBuilder>? glows = null)
    {
        Mesh? mesh = null, bright = null;
        Templates.Define(name, thing =>
        {
            if (!mesh.Exists()) mesh = shape().Occlude(0.04f, 0.4f).Build(name);
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Polymer));
            // The handset has no glowing part and ends here, without a child.
            if (glows is null) return;
            if (!bright.Exists()) bright = glows().Build($"{name} light");
            new SceneObject("Light", thing.Transform).Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material, renderer.Shadows) = (bright, Screen, ShadowMode.Off));
        });
    }

    /// <summary>Of a field telephone, its cord hanging down.</summary>
    private static MeshBuilder Handset()
    {
        var made = new MeshBuilder().Painted(Rubber, Rubber.Times(2.2f)).Tube([new(0f, -0.10f, 0.03f), new(0f, -0.07f, 0f), new(0f, 0.07f, 0f), new(0f, 0.10f, 0.03f)], 0.018f, 8);
        foreach (var end in (ReadOnlySpan<float>)[-0.105f, 0.105f]) made.Cylinder(new Vector3(0f, end, 0.02f), new Vector3(0f, end, 0.062f), 0.034f, 12, 0.030f);
        Span<Vector3> cord = stackalloc Vector3[15];
        // Fifteen points wind down from -0.12 to -0.54 on a radius of 0.012, with a turn of 1.9
        // radians per step, thus about 3.3 points to a coil.
        for (var i = 0; i < cord.Length; i++) cord[i] = new Vector3(0.012f * MathF.Sin(i * 1.9f), -0.12f - 0.030f * i, -0.012f * i + 0.012f * MathF.Cos(i * 1.9f));
        return made.Tube(cord, 0.006f, 5);
    }

    /// <summary>Held by its lower edge, its screen towards whoever holds it, two sticks beside it.</summary>
    private static MeshBuilder Tablet()
    {
        var made = new MeshBuilder().Painted(Rubber, Rubber.Times(2f)).BevelBox(new Vector3(0f, 0.10f, 0f), new Vector3(0.38f, 0.22f, 0.026f), 0.010f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Painted anew on either side, since the stick below leaves the builder on steel.
            made.Painted(Rubber, Rubber.Times(2f)).BevelBox(new Vector3(0.195f * side, 0.10f, -0.004f), new Vector3(0.052f, 0.20f, 0.044f), 0.014f);
            made.Painted(Steel, Steel.Times(1.3f)).Cylinder(new Vector3(0.195f * side, 0.13f, -0.024f), new Vector3(0.195f * side, 0.13f, -0.052f), 0.011f, 8);
        }

        return made.Painted(Rubber).Cylinder(new Vector3(0.16f, 0.21f, 0f), new Vector3(0.20f, 0.36f, 0.01f), 0.008f, 6, 0.005f);
    }
}
