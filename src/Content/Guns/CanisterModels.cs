/*
 * Defines templates for four cans that differ only in size and colours. Register runs once code is
 * loaded and only stores the recipes; the mesh of a can is built when the first thing of that name
 * is made, and later ones share it.
 */
namespace Quellor.Content;

/// <summary>Cans of smoke and gas. They stand on their middle, which is what they turn around.</summary>
internal static class CanisterModels
{
    private static readonly Color Steel = Color.Hex("#5f6468"), Grey = Color.Hex("#a3a8aa"), White = Color.Hex("#dfe2df"), Rubber = Color.Hex("#8f9070"), Lime = Color.Hex("#b9d23a"), Red = Color.Hex("#c23a2a");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("SmokeCanister", 1f, Grey, White);
        Define("GasCanister", 1.35f, Rubber, Lime);
        Define("SignalCanister", 1.2f, Steel, Red);
        Define("PoisonCanister", 1.1f, Steel, Lime);
    }

    /// <param name="size">Factor on a can of 13 cm.</param>
    /// <param name="band">The colour by which one knows what is in it.</param>
    private static void Define(string name, float size, Color can, Color band)
    {
        // Captured by the recipe below, so there is one per name; it is built again should it no
        // longer exist.
        Mesh? mesh = null;
        Templates.Define(name, thing =>
        {
            if (!mesh.Exists()) mesh = Shape(size, can, band).Occlude(0.03f, 0.4f).Build(name);
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal));
        });
    }

    private static MeshBuilder Shape(float size, Color can, Color band)
    {
        var made = new MeshBuilder().Painted(can, can.Times(1.3f));
        made.Lathe([At(0f, -0.066f), At(0.027f, -0.066f), At(0.031f, -0.062f), At(0.031f, -0.056f), At(0.029f, -0.053f), At(0.029f, 0.046f), At(0.031f, 0.049f), At(0.031f, 0.054f), At(0.026f, 0.060f), At(0f, 0.060f)], 16);
        made.Painted(band);
        // The bands stand 0.6 mm out from the wall of 0.029, or the two surfaces would flicker
        // through each other.
        foreach (var height in (ReadOnlySpan<float>)[-0.030f, 0.012f]) made.Cylinder(new Vector3(0f, height, 0f) * size, new Vector3(0f, height + 0.018f, 0f) * size, 0.0296f * size, 16);
        made.Painted(Steel, Steel.Times(1.5f)).Cylinder(new Vector3(0f, 0.060f, 0f) * size, new Vector3(0f, 0.078f, 0f) * size, 0.011f * size, 10);
        // The lever scales with the can, but its bevel stays at 1 mm.
        return made.Push(new Vector3(0.0345f, 0.040f, 0f) * size, Look.Euler(0f, 0f, 4f)).BevelBox(Vector3.Zero, new Vector3(0.003f, 0.074f, 0.012f) * size, 0.001f).Pop();

        Vector2 At(float radius, float height) => new(radius * size, height * size);
    }
}
