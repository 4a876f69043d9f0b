/*
 * Builds three meshes that bosses wear, with all coordinates given in the space of the standing
 * human layout: y is height and negative z lies behind the back. Hard parts are gathered in a
 * MeshBuilder, where a colour stays in force until the next Painted call. Regalia and HuntersEye
 * then append that builder to a Sculptor, with a callback that ties it to the bones, and AmmoDrum
 * hands its builder to OnBack instead.
 */
namespace Quellor.Content;

/// <summary>What only bosses wear. Each is known by his outline before anything else.</summary>
internal static partial class Gear
{
    private static readonly Color Gold = Color.Hex("#d8a93a"), Brass = Color.Hex("#b98a3c");

    /// <summary>A general's splendour: golden shoulders as broad as a door, a high collar, a sash, medals, and a cape down to the knees.</summary>
    public static Mesh Regalia(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var chest = worn.On(HumanBone.UpperChest);
        Cape(worn, Color.Hex(colors.Cloth).Times(0.8f), 0.62f);
        worn.Paint = Color.Hex(colors.Accent);
        // Both ends stay open so that the neck can pass through. The upper ring is wider and tilts
        // further down in front, so the collar stands about 0.13 high behind but only 0.075 at the
        // throat.
        worn.Skin([new(new(0f, 1.462f, -0.014f), new(0.098f, 0f, 0f), new(0f, -0.012f, 0.092f), chest), new(new(0f, 1.565f, -0.028f), new(0.118f, 0f, 0f), new(0f, -0.040f, 0.112f), chest)], 12, closeFirst: false, closeLast: false);

        var kit = new MeshBuilder().Painted(Gold, Gold.Times(1.5f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.Push(new Vector3(0.235f * side, 1.510f, -0.030f), Look.Euler(0f, 0f, -12f * side));
            kit.BevelBox(new Vector3(0f, 0.010f, 0f), new Vector3(0.215f, 0.034f, 0.200f), 0.014f);
            // The fringe hangs over the arm.
            for (var i = 0; i < 9; i++)
            {
                // Nine strands fan from -80 to 80 degrees: i = 4 gives 0 and hangs furthest out,
                // at x = 0.130. Multiplying x by side mirrors the fan for the other shoulder.
                var angle = (i - 4) * 20f * Maths.DegreesToRadians;
                var at = new Vector3((0.075f + 0.055f * MathF.Cos(angle)) * side, 0f, 0.105f * MathF.Sin(angle));
                kit.Cylinder(at, at - Vector3.UnitY * 0.075f, 0.013f, 5);
            }

            // The cord below is given in body coordinates, so the tilted frame of the shoulder
            // must be gone before it is drawn.
            kit.Pop();
            kit.Tube([new(0.09f * side, 1.475f, 0.090f), new(0.125f * side, 1.36f, 0.150f), new(0.090f * side, 1.29f, 0.165f), new(0.050f * side, 1.38f, 0.155f)], 0.008f, 5);
        }

        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(-0.115f, 1.355f), (-0.078f, 1.350f), (-0.115f, 1.300f), (-0.078f, 1.295f)])
        {
            // The colour is set anew for each ribbon, because the medal before it left the builder
            // on gold.
            kit.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(x, y, 0.140f), new Vector3(0.026f, 0.030f, 0.010f), 0.003f);
            kit.Painted(Gold, Gold.Times(1.4f)).Cylinder(new Vector3(x, y - 0.030f, 0.136f), new Vector3(x, y - 0.030f, 0.148f), 0.014f, 8);
        }

        kit.Painted(Gold).Tube([new(0.16f, 1.46f, 0.020f), new(0.10f, 1.36f, 0.135f), new(-0.02f, 1.20f, 0.150f), new(-0.15f, 1.05f, 0.100f)], 0.024f, 6);
        // The pull depends on height alone. Clamping makes the shoulder pieces near 1.51 follow
        // the trunk as if they sat at 1.40.
        worn.Append(kit, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.05f, 1.40f)));
        return worn.Build(name);
    }

    /// <summary>A drum of belts as large as a shield, and the chute that feeds the gun from it.</summary>
    public static Mesh AmmoDrum(string name, GearColors colors)
    {
        var load = colors.Moulded();
        load.Cylinder(new Vector3(0f, 1.34f, -0.165f), new Vector3(0f, 1.34f, -0.350f), 0.290f, 20);
        // The radius is 0.006 larger than the drum's, so the band stands out instead of sharing
        // its surface.
        load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 1.34f, -0.205f), new Vector3(0f, 1.34f, -0.232f), 0.296f, 20);
        load.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f)).Cylinder(new Vector3(0f, 1.34f, -0.350f), new Vector3(0f, 1.34f, -0.372f), 0.110f, 14);
        for (var i = 0; i < 6; i++)
        {
            var way = Vector3.Transform(Vector3.UnitY, Look.Euler(0f, 0f, i * 60f));
            load.Cylinder(new Vector3(0f, 1.34f, -0.352f) + way * 0.20f, new Vector3(0f, 1.34f, -0.366f) + way * 0.20f, 0.030f, 8);
        }

        // The first point lies 0.255 from the drum's axis, within its radius of 0.290, which hides
        // the open start of the chute inside.
        load.Painted(Brass, Brass.Times(1.5f)).Tube([new(0.235f, 1.24f, -0.240f), new(0.315f, 1.10f, -0.150f), new(0.300f, 1.05f, -0.020f), new(0.215f, 1.11f, 0.035f)], 0.030f, 6);
        return OnBack(name, load);
    }

    /// <summary>One long eye of glass that glows red, and a mask below it.</summary>
    public static Mesh HuntersEye(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f));
        kit.BevelBox(new Vector3(0f, 1.655f, 0.098f), new Vector3(0.110f, 0.070f, 0.040f), 0.016f);
        kit.BevelBox(new Vector3(0.030f, 1.706f, 0.105f), new Vector3(0.058f, 0.052f, 0.036f), 0.010f);
        kit.Cylinder(new Vector3(0.032f, 1.706f, 0.110f), new Vector3(0.032f, 1.706f, 0.190f), 0.025f, 12, 0.030f);
        // The glass begins where the barrel ends, at z = 0.190; move both together.
        kit.Painted(Color.Hex("#ff3a22")).Cylinder(new Vector3(0.032f, 1.706f, 0.190f), new Vector3(0.032f, 1.706f, 0.196f), 0.025f, 12);
        worn.Append(kit, _ => worn.On(HumanBone.Head));
        return worn.Build(name);
    }
}
