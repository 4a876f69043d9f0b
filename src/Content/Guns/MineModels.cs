/*
 * Registers two small explosive props, a pressure mine and a bundle of sticks, as templates at
 * load. Define pairs a name with a method that fills a mesh builder, and builds the mesh only when
 * the template first needs it. Both shapes have their origin at ground level in the middle, so a
 * placed object needs no offset in height.
 */
namespace Quellor.Content;

/// <summary>What sappers leave on the ground. Both stand on it.</summary>
internal static class MineModels
{
    private static readonly Color Olive = Color.Hex("#4b5236"), Dark = Color.Hex("#23262a"), Steel = Color.Hex("#5f6468"), Signal = Color.Hex("#c9552a"), Lamp = Color.Hex("#ff3a20");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("EnemyMine", Mine);
        Define("SapperCharge", Charge);
    }

    private static void Define(string name, Func<MeshBuilder> shape)
    {
        // One variable per call of Define, captured by the lambda: things of one name share a
        // mesh, and it is rebuilt if it has ceased to exist.
        Mesh? mesh = null;
        Templates.Define(name, thing =>
        {
            if (!mesh.Exists()) mesh = shape().Occlude(0.05f, 0.5f).Build(name);
            thing.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal));
        });
    }

    /// <summary>A flat drum with a ribbed lid, a pressure plate and four feelers.</summary>
    private static MeshBuilder Mine()
    {
        var made = new MeshBuilder().Painted(Olive, Olive.Times(1.5f));
        made.Lathe([new(0f, 0f), new(0.150f, 0f), new(0.160f, 0.010f), new(0.160f, 0.052f), new(0.150f, 0.064f), new(0.095f, 0.070f), new(0f, 0.070f)], 24);
        made.Painted(Dark, Dark.Times(1.6f));
        for (var rib = 0; rib < 12; rib++)
        {
            // Twelve ribs, 30° apart, sink from y 0.069 to 0.066 on their way out because the lid
            // falls towards its rim. They start at 0.100 m, clear of the plate, whose radius is
            // 0.082.
            var way = Vector3.Transform(Vector3.UnitX, Look.Yaw(rib * 30f));
            made.Cylinder(way * 0.100f + Vector3.UnitY * 0.069f, way * 0.146f + Vector3.UnitY * 0.066f, 0.006f, 6);
        }

        made.Painted(Signal, Signal.Times(1.3f)).Lathe([new(0f, 0.070f), new(0.082f, 0.070f), new(0.082f, 0.082f), new(0.072f, 0.090f), new(0f, 0.090f)], 20);
        made.Painted(Steel, Steel.Times(1.5f)).Cylinder(new Vector3(0f, 0.090f, 0f), new Vector3(0f, 0.112f, 0f), 0.018f, 10);
        for (var feeler = 0; feeler < 4; feeler++)
        {
            // The offset of 45° puts each feeler midway between two ribs. Its lower end is inside
            // the steel post, so it doesn't float.
            var way = Vector3.Transform(Vector3.UnitX, Look.Yaw(45f + feeler * 90f));
            made.Cylinder(way * 0.012f + Vector3.UnitY * 0.108f, way * 0.060f + Vector3.UnitY * 0.165f, 0.003f, 5);
        }

        return made.Painted(Lamp).Cylinder(new Vector3(0f, 0.112f, 0f), new Vector3(0f, 0.118f, 0f), 0.009f, 10);
    }

    /// <summary>Sticks in a frame with a clockwork on top, wired up.</summary>
    private static MeshBuilder Charge()
    {
        var made = new MeshBuilder().Painted(Signal.Times(0.85f), Signal.Times(1.2f));
        // Five sticks, 5.2 cm apart and 5 cm thick, leave 2 mm between neighbours. They lie 5 mm
        // above the ground, and the two straps reach down to it.
        for (var i = -2; i <= 2; i++) made.Cylinder(new Vector3(i * 0.052f, 0.030f, -0.120f), new Vector3(i * 0.052f, 0.030f, 0.120f), 0.025f, 10);
        made.Painted(Dark, Dark.Times(1.5f));
        foreach (var along in (ReadOnlySpan<float>)[-0.075f, 0.075f]) made.BevelBox(new Vector3(0f, 0.030f, along), new Vector3(0.275f, 0.062f, 0.026f), 0.006f);
        made.Painted(Olive, Olive.Times(1.5f)).BevelBox(new Vector3(0f, 0.085f, 0f), new Vector3(0.130f, 0.058f, 0.090f), 0.008f);
        made.Painted(Steel, Steel.Times(1.5f)).Cylinder(new Vector3(-0.035f, 0.114f, 0f), new Vector3(-0.035f, 0.122f, 0f), 0.022f, 14);
        made.Painted(Lamp).Cylinder(new Vector3(0.038f, 0.114f, 0f), new Vector3(0.038f, 0.124f, 0f), 0.010f, 10);
        // The wire leaves the front of the clockwork, at z 0.045, and bends down to the end of the
        // outermost stick.
        return made.Painted(Color.Hex("#a3231c")).Tube([new(0.050f, 0.100f, 0.045f), new(0.090f, 0.110f, 0.075f), new(0.104f, 0.050f, 0.122f)], 0.004f, 6);
    }
}
