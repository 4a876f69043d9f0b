/*
 * Builds the load and the mask of a mirrored pair of figures. The load's side argument is 1 or -1
 * and multiplies the x positions and the tilts, so one set of numbers serves both. The tyre and
 * the ram are modelled around their own origin, inside a Push that places and tilts them. Each
 * Push needs its Pop before the builder is handed on, or later shapes would land in the wrong
 * frame.
 */
namespace Quellor.Content;

/// <summary>What two brothers wear who break down doors for a living. One is the other's mirror image.</summary>
internal static partial class Gear
{
    /// <summary>
    /// Iron colours the ram's ends as well as the mask's pivots, so a change shows on both.
    /// </summary>
    private static readonly Color Rubber = Color.Hex("#23242a"), Iron = Color.Hex("#4d5157");

    /// <summary>Half a tyre over one shoulder, a steel ram that stands up behind the other, and shells across the chest.</summary>
    /// <param name="side">The tyre's shoulder: -1 left, 1 right.</param>
    public static Mesh BreachersLoad(string name, GearColors colors, float side, float girth)
    {
        var worn = new Sculptor(HumanLayout.Human);
        worn.Append(Tyre(side), _ => worn.On(HumanBone.UpperChest));
        // The negated side puts the ram behind the shoulder that the tyre leaves free.
        worn.Append(Ram(colors, -side), _ => worn.On(HumanBone.UpperChest));
        var belt = new MeshBuilder();
        for (var i = 0; i < 11; i++)
        {
            var part = i / 10f;
            // The belt falls from the tyre's shoulder to the opposite flank, from 1.435 to 1.075.
            // The sine is 0 at both ends and 1 in the middle, which carries the shells out from
            // 0.118 to 0.164 over the chest.
            var at = new Vector3((0.155f - 0.31f * part) * side, 1.435f - 0.36f * part, 0.118f + 0.046f * MathF.Sin(part * MathF.PI));
            belt.Painted(Color.Hex(colors.Accent), Color.Hex(colors.Accent).Times(1.3f)).Cylinder(at + new Vector3(0f, 0.034f, 0f), at - new Vector3(0f, 0.018f, 0f), 0.0145f, 8);
            belt.Painted(Brass, Brass.Times(1.5f)).Cylinder(at - new Vector3(0f, 0.018f, 0f), at - new Vector3(0f, 0.034f, 0f), 0.0155f, 8);
        }

        worn.Girth = girth;
        // The lowest shells reach below 1.10 and take the pull of that height.
        worn.Append(belt, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.10f, 1.40f)));
        return worn.Build(name);
    }

    private static MeshBuilder Tyre(float side)
    {
        const int lugs = 9;
        var tyre = new MeshBuilder().Push(new Vector3(0.265f * side, 1.475f, -0.015f), Look.Euler(0f, 0f, -24f * side));
        Span<Vector3> arch = stackalloc Vector3[lugs];
        for (var i = 0; i < lugs; i++)
        {
            // Nine points 25 degrees apart run from -10 to 190, so the half tyre reaches slightly
            // past a half circle at both ends and its top is at i = 4. The float in the divisor
            // prevents integer division.
            var angle = (i / (lugs - 1f) * 200f - 10f) * Maths.DegreesToRadians;
            arch[i] = new Vector3(0f, MathF.Sin(angle) * 0.185f, MathF.Cos(angle) * 0.185f);
        }

        tyre.Painted(Rubber, Rubber.Times(1.9f)).Tube(arch, 0.088f, 8);
        // Starts at 1 because each pair of blocks sits between two neighbouring points: nine
        // points give eight pairs.
        for (var i = 1; i < lugs; i++)
        {
            var middle = (arch[i - 1] + arch[i]) * 0.5f;
            var outwards = middle.Direction();
            // The blocks sit 0.082 out from the tube's centre line. At 0.038 to the side a round
            // tube of radius 0.088 has dropped to about 0.079, so they stand partly out of the
            // rubber. The cross product gives the direction along the tread, which turns each
            // block with the curve.
            foreach (var across in (ReadOnlySpan<float>)[-0.038f, 0.038f])
                tyre.Push(middle + outwards * 0.082f + Vector3.UnitX * across, Look.Along(Vector3.Cross(Vector3.UnitX, outwards), outwards)).BevelBox(default, new Vector3(0.058f, 0.022f, 0.040f), 0.006f).Pop();
        }

        return tyre.Pop();
    }

    private static MeshBuilder Ram(GearColors colors, float side)
    {
        // Heights below are relative to 1.33: the ram reaches from -0.44 to 0.76, so before the
        // tilt it stands from 0.89 to 2.09, well above the head.
        var ram = new MeshBuilder().Push(new Vector3(0.115f * side, 1.33f, -0.265f), Look.Euler(0f, 0f, -9f * side));
        ram.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.6f)).Cylinder(new Vector3(0f, -0.40f, 0f), new Vector3(0f, 0.66f, 0f), 0.074f, 14);
        ram.Painted(Iron, Iron.Times(1.8f)).Cylinder(new Vector3(0f, 0.66f, 0f), new Vector3(0f, 0.76f, 0f), 0.118f, 14).Cylinder(new Vector3(0f, -0.44f, 0f), new Vector3(0f, -0.40f, 0f), 0.080f, 14);
        // Both ends of each handle lie at z = -0.07, inside the shaft's radius of 0.074, so no
        // open join shows.
        foreach (var height in (ReadOnlySpan<float>)[-0.20f, 0.30f])
            ram.Tube([new(0f, height - 0.08f, -0.07f), new(0f, height - 0.08f, -0.145f), new(0f, height + 0.08f, -0.145f), new(0f, height + 0.08f, -0.07f)], 0.013f, 6);
        ram.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 0.50f, 0f), new Vector3(0f, 0.55f, 0f), 0.077f, 14);
        return ram.Pop();
    }

    /// <summary>A welder's mask with one slit, and a padded cap behind it.</summary>
    public static Mesh WeldersMask(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Cloth).Times(0.8f) };
        var head = worn.On(HumanBone.Head);
        Dome(worn, head, 0.96f);
        var mask = new MeshBuilder().Painted(Color.Hex(colors.Hard).Times(0.9f), Color.Hex(colors.Hard).Times(2f));
        mask.Extruded(new Vector3(0f, 1.665f, 0.098f), [new(-0.098f, 0.120f), new(0.098f, 0.120f), new(0.104f, -0.030f), new(0.058f, -0.128f), new(-0.058f, -0.128f), new(-0.104f, -0.030f)], 0.052f, 0.016f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            mask.Push(new Vector3(0.108f * side, 1.668f, 0.052f), Look.Yaw(20f * side)).BevelBox(default, new Vector3(0.018f, 0.190f, 0.110f), 0.007f).Pop();
            // The mask's paint is put back after the iron pivot, or the second side's cheek plate
            // would come out in iron.
            mask.Painted(Iron, Iron.Times(1.8f)).Cylinder(new Vector3(0.112f * side, 1.735f, 0f), new Vector3(0.130f * side, 1.735f, 0f), 0.026f, 10).Painted(Color.Hex(colors.Hard).Times(0.9f), Color.Hex(colors.Hard).Times(2f));
        }

        mask.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f)).BevelBox(new Vector3(0f, 1.700f, 0.126f), new Vector3(0.136f, 0.050f, 0.016f), 0.005f);
        // The glowing slit is smaller than its dark frame and set further forward, so the frame
        // shows as a rim around it.
        mask.Painted(Color.Hex("#ff7a2a")).BevelBox(new Vector3(0f, 1.700f, 0.133f), new Vector3(0.112f, 0.024f, 0.010f), 0.003f);
        // Tally of doors.
        mask.Painted(Color.Hex(colors.Accent));
        for (var i = 0; i < 4; i++) mask.BevelBox(new Vector3(-0.034f + i * 0.018f, 1.620f, 0.1265f), new Vector3(0.006f, 0.044f, 0.006f), 0.001f);
        worn.Append(mask, _ => head);
        return worn.Build(name);
    }
}
