/*
 * Builds the meshes of two hand grenades and a mine and registers them as templates. Register
 * pairs a name with a shape function, and Define calls that function when the first thing of the
 * name is made, then shares the mesh. Frag and Stun end in Fuse, which puts the same igniter and
 * lever on either; Claymore goes without.
 */
namespace Quellor.Content;

/// <summary>Grenades as they fly and lie about. They stand on their middle, which is what they turn around.</summary>
internal static class GrenadeModels
{
    private static readonly Color Steel = Color.Hex("#5f6468"), Olive = Color.Hex("#4b5236"), Band = Color.Hex("#c9a227"), Grey = Color.Hex("#7c8286");

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        Define("FragGrenade", Frag);
        Define("StunGrenade", Stun);
        Define("Claymore", Claymore);
    }

    private static void Define(string name, Func<MeshBuilder> shape)
    {
        // Shared by everything made from this template, and built anew if it no longer exists.
        Mesh? mesh = null;
        Templates.Define(name, grenade =>
        {
            if (!mesh.Exists()) mesh = shape().Occlude(0.03f, 0.4f).Build(name);
            var renderer = grenade.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Material) = (mesh, GunMaterials.Metal);
        });
    }

    /// <summary>An egg with grooves, a yellow band that says what is in it, the lever along its side.</summary>
    private static MeshBuilder Frag()
    {
        var made = new MeshBuilder().Painted(Olive, Olive.Times(1.4f));
        made.Lathe([new(0f, -0.046f), new(0.022f, -0.042f), new(0.034f, -0.024f), new(0.0365f, -0.004f), new(0.033f, 0.016f), new(0.022f, 0.030f), new(0.013f, 0.034f)], 14);
        // The grooves are what lies between three raised rings, 8 mm high and 14 mm apart.
        for (var ring = 0; ring < 3; ring++) made.Lathe([new(0.0355f, -0.024f + ring * 0.014f), new(0.0385f, -0.020f + ring * 0.014f), new(0.0355f, -0.016f + ring * 0.014f)], 14);
        made.Painted(Band).Cylinder(new Vector3(0f, 0.024f, 0f), new Vector3(0f, 0.029f, 0f), 0.0265f, 14);
        return Fuse(made, 0.034f);
    }

    /// <summary>A perforated tube between two caps.</summary>
    private static MeshBuilder Stun()
    {
        var made = new MeshBuilder().Painted(Grey, Grey.Times(1.35f)).Cylinder(new Vector3(0f, -0.056f, 0f), new Vector3(0f, 0.040f, 0f), 0.024f, 14);
        made.Painted(Steel.Times(0.6f));
        for (var row = 0; row < 2; row++)
            for (var hole = 0; hole < 6; hole++)
            {
                // The second row is turned by 30 degrees, half the step between holes, so its
                // holes sit between those of the first.
                var way = Vector3.Transform(Vector3.UnitX, Look.Yaw(hole * 60f + row * 30f));
                var at = new Vector3(0f, -0.026f + row * 0.034f, 0f);
                // Dark discs that stand 0.6 mm out of the tube; nothing is cut.
                made.Cylinder(at + way * 0.020f, at + way * 0.0246f, 0.0062f, 8);
            }

        foreach (var end in (ReadOnlySpan<float>)[-0.056f, 0.034f]) made.Painted(Steel).Cylinder(new Vector3(0f, end, 0f), new Vector3(0f, end + 0.008f, 0f), 0.0272f, 14);
        // The upper cap ends at 0.042, and the fuse starts there.
        return Fuse(made, 0.042f);
    }

    /// <summary>A curved olive case on two pairs of legs, with a peep sight and the sensor on top. It stands on the ground and faces forward.</summary>
    private static MeshBuilder Claymore()
    {
        const int Plates = 7;
        var made = new MeshBuilder().Painted(Olive, Olive.Times(1.45f));
        for (var i = 0; i < Plates; i++)
        {
            // From -21 to 21 degrees, with the middle plate at 0.
            var turn = (i - (Plates - 1) * 0.5f) * 7f;
            // Plates stand on a circle of 30 cm whose centre lies behind the mine; taking 0.30 off
            // again brings the middle one back to z = 0. At 7 degrees a plate has 36.7 mm of arc
            // and is 37.5 mm wide, so they overlap slightly and leave no slits.
            made.Push(Vector3.Transform(new Vector3(0f, 0f, 0.30f), Look.Yaw(turn)) + new Vector3(0f, 0.135f, -0.30f), Look.Yaw(turn)).BevelBox(Vector3.Zero, new Vector3(0.0375f, 0.115f, 0.032f), 0.003f).Pop();
        }

        made.Painted(Steel.Times(0.6f));
        // The legs start inside the case and end at y = 0. Unlike the grenades, the mine therefore
        // has its origin on the ground.
        foreach (var side in (ReadOnlySpan<float>)[-0.075f, 0.075f])
            foreach (var way in (ReadOnlySpan<float>)[-0.035f, 0.035f])
                made.Cylinder(new Vector3(side, 0.085f, -0.012f), new Vector3(side * 1.2f, 0f, way - 0.012f), 0.0035f, 6);
        made.Painted(Steel).BevelBox(new Vector3(0f, 0.204f, 0.012f), new Vector3(0.05f, 0.024f, 0.05f), 0.004f);
        return made.Painted(Color.Hex("#6e1512")).Cylinder(new Vector3(0f, 0.212f, 0.034f), new Vector3(0f, 0.212f, 0.046f), 0.007f, 10);
    }

    /// <summary>
    /// Draws on top of the given builder and returns the same one. The height of the body's upper
    /// end is passed as top, and igniter and lever are placed from it.
    /// </summary>
    private static MeshBuilder Fuse(MeshBuilder made, float top)
    {
        made.Painted(Steel, Steel.Times(1.5f)).Cylinder(new Vector3(0f, top, 0f), new Vector3(0f, top + 0.016f, 0f), 0.0115f, 10);
        made.BevelBox(new Vector3(0.010f, top + 0.017f, 0f), new Vector3(0.034f, 0.005f, 0.013f), 0.0015f);
        // Tilted by 12 degrees, so that the lever follows the side of the body.
        return made.Push(new Vector3(0.036f, top - 0.016f, 0f), Look.Euler(0f, 0f, 12f)).BevelBox(Vector3.Zero, new Vector3(0.004f, 0.066f, 0.012f), 0.0012f).Pop();
    }
}
