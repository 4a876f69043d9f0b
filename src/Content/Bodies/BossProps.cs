/*
 * Shapes three boss props in code: a standing wall, a case for it, and a pistol. Register runs in
 * the CodeLoaded phase and hands names and shape methods to Define, which sets up the templates; a
 * shape method runs inside the template's callback. The shapes chain calls on one MeshBuilder,
 * where a paint holds for what follows it and a Push moves what is drawn up to its Pop.
 */
namespace Quellor.Content;

/// <summary>What bosses throw, raise and hide behind.</summary>
internal static class BossProps
{
    private static readonly Color Steel = Color.Hex("#3d4247"), Dark = Color.Hex("#1e2124"), Case = Color.Hex("#4a5142"), Cyan = Color.Hex("#36c4de"), Gold = Color.Hex("#d8a93a"), Wood = Color.Hex("#5a3a22");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("CaptainWall", Wall);
        Define("CaptainWallCase", FoldedWall);
        Define("FlarePistol", FlarePistol);
    }

    private static void Define(string name, Func<MeshBuilder> shape)
    {
        Mesh? mesh = null;
        Templates.Define(name, thing =>
        {
            // The callback holds the mesh, so each name keeps one of its own between calls. Exists
            // is asked rather than null, so a mesh that is held but no longer exists is built
            // again.
            if (!mesh.Exists()) mesh = shape().Occlude(0.06f, 0.5f).Build(name);
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal));
        });
    }

    /// <summary>Three plates that fold into each other, on two stays. It stands on the ground and faces along +z.</summary>
    private static MeshBuilder Wall()
    {
        var made = new MeshBuilder().Painted(Steel, Steel.Times(1.9f));
        for (var i = -1; i <= 1; i++)
        {
            // Plates are 0.560 wide and stand 0.572 apart, which leaves 0.012 between them before
            // the outer ones turn by 5 degrees.
            var x = i * 0.572f;
            // Centred at 0.625 with a height of 1.25, a plate reaches from the ground to 1.25. The
            // middle one stands 0.018 ahead of its neighbours.
            made.Push(new Vector3(x, 0.625f, i == 0 ? 0.012f : -0.006f), Look.Yaw(i * -5f)).BevelBox(default, new Vector3(0.560f, 1.25f, 0.050f), 0.014f);
            made.BevelBox(new Vector3(0f, 0.28f, 0.030f), new Vector3(0.44f, 0.040f, 0.018f), 0.006f).BevelBox(new Vector3(0f, -0.32f, 0.030f), new Vector3(0.44f, 0.040f, 0.018f), 0.006f);
            // The parity of the index picks the side, its half the height: 0 and 1 are the upper
            // left and right, 2 and 3 the lower ones.
            for (var rivet = 0; rivet < 4; rivet++) made.Cylinder(new Vector3(rivet % 2 == 0 ? -0.245f : 0.245f, rivet < 2 ? 0.50f : -0.50f, 0.020f), new Vector3(rivet % 2 == 0 ? -0.245f : 0.245f, rivet < 2 ? 0.50f : -0.50f, 0.034f), 0.014f, 6);
            made.Pop();
        }

        made.Painted(Cyan, Cyan.Times(1.2f)).BevelBox(new Vector3(0f, 1.195f, 0.030f), new Vector3(1.70f, 0.060f, 0.034f), 0.006f);
        made.Painted(Dark, Dark.Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.Cylinder(new Vector3(0.286f * side, 0.05f, 0f), new Vector3(0.286f * side, 1.20f, 0f), 0.020f, 8);
            made.Cylinder(new Vector3(0.68f * side, 0.92f, -0.035f), new Vector3(0.68f * side, 0.02f, -0.52f), 0.022f, 8);
            made.BevelBox(new Vector3(0.68f * side, 0.015f, -0.52f), new Vector3(0.11f, 0.03f, 0.11f), 0.008f);
        }

        return made;
    }

    private static MeshBuilder FoldedWall()
    {
        var made = new MeshBuilder().Painted(Case, Case.Times(1.6f)).BevelBox(default, new Vector3(0.56f, 0.36f, 0.16f), 0.02f);
        made.Painted(Cyan).BevelBox(new Vector3(0f, 0.10f, 0f), new Vector3(0.57f, 0.035f, 0.168f), 0.006f);
        return made.Painted(Dark, Dark.Times(2f)).Tube([new(-0.10f, 0.18f, 0f), new(-0.08f, 0.235f, 0f), new(0.08f, 0.235f, 0f), new(0.10f, 0.18f, 0f)], 0.014f, 6);
    }

    /// <summary>A short, fat barrel that points up from the fist.</summary>
    private static MeshBuilder FlarePistol()
    {
        var made = new MeshBuilder().Painted(Wood, Wood.Times(1.5f)).Push(new Vector3(0f, -0.020f, -0.015f), Look.Euler(-8f, 0f)).BevelBox(default, new Vector3(0.034f, 0.100f, 0.048f), 0.010f).Pop();
        made.Painted(Gold, Gold.Times(1.5f)).Cylinder(new Vector3(0f, 0.030f, 0f), new Vector3(0f, 0.250f, 0f), 0.030f, 14, 0.034f);
        made.BevelBox(new Vector3(0f, 0.040f, -0.028f), new Vector3(0.040f, 0.060f, 0.050f), 0.010f);
        // A dark disc that ends 0.003 beyond the barrel passes for an open bore without cutting
        // one.
        return made.Painted(Dark).Cylinder(new Vector3(0f, 0.250f, 0f), new Vector3(0f, 0.253f, 0f), 0.024f, 12);
    }
}
