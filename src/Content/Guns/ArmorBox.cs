/*
 * Registers the template for the armour pickup and builds its mesh from boxes and tubes. Register
 * only stores the recipe; the first thing made from it calls Shape, and later ones share that
 * mesh.
 */
namespace Quellor.Content;

/// <summary>What a fallen soldier now and then leaves: an armour plate in its carrier, with a blue band that is seen from afar.</summary>
internal static class ArmorBox
{
    private static readonly Color Cloth = Color.Hex("#3b4349"), Dark = Color.Hex("#1f2428"), Plate = Color.Hex("#66737c"), Band = Color.Hex("#5fa6e8"), Buckle = Color.Hex("#8d979d");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        // Held by the lambda below, so it outlives Register. It is built again only if the mesh no
        // longer exists.
        Mesh? mesh = null;
        Templates.Define("ArmorBox", thing =>
        {
            if (!mesh.Exists()) mesh = Shape().Occlude(0.05f, 0.5f).Build("ArmorBox");
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal));
        });
    }

    /// <summary>Stands upright around its middle; both sides are alike, as it turns.</summary>
    private static MeshBuilder Shape()
    {
        var made = new MeshBuilder().Painted(Cloth, Cloth.Times(1.5f)).BevelBox(Vector3.Zero, new Vector3(0.300f, 0.360f, 0.070f), 0.022f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var front = new Vector3(0f, 0f, side);
            // Reaches from 0.029 to 0.051, and the body's face is at 0.035, so the plate is sunk
            // in without a gap. The band ends at 0.057 and stands 6 mm proud of it.
            made.Painted(Plate, Plate.Times(1.5f)).BevelBox(front * 0.040f + new Vector3(0f, 0.030f, 0f), new Vector3(0.228f, 0.230f, 0.022f), 0.010f);
            made.Painted(Band, Band.Times(1.3f)).BevelBox(front * 0.050f + new Vector3(0f, 0.062f, 0f), new Vector3(0.236f, 0.042f, 0.014f), 0.004f);
            made.Painted(Dark, Dark.Times(1.6f));
            // Loops for pouches.
            for (var row = 0; row < 2; row++) made.BevelBox(front * 0.040f + new Vector3(0f, -0.112f - row * 0.034f, 0f), new Vector3(0.250f, 0.018f, 0.012f), 0.003f);
        }

        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // Shoulder straps, from front over the top to back; both ends lie inside the body,
            // which hides them.
            made.Painted(Dark, Dark.Times(1.6f)).Tube([new(side * 0.096f, 0.170f, 0.030f), new(side * 0.104f, 0.232f, 0f), new(side * 0.096f, 0.170f, -0.030f)], 0.015f, 8);
            made.Painted(Buckle, Buckle.Times(1.4f)).BevelBox(new Vector3(side * 0.155f, -0.020f, 0f), new Vector3(0.016f, 0.060f, 0.050f), 0.004f);
        }

        return made;
    }
}
