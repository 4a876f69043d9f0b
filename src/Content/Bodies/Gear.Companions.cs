/*
 * Builds the meshes companions wear from fixed measures in metres, in the space of a standing
 * body: x to its right, y up, z ahead. Most methods gather pieces in a MeshBuilder, append them to
 * a Sculptor with a function that tells which bones pull each point, and end with Build; RifleCase
 * hands two builders to OnBack instead. A Push moves what follows until its Pop, and paint holds
 * until the next Painted, so the order of calls matters.
 */
namespace Quellor.Content;

/// <summary>What only companions wear. Each piece changes the outline in a place where nobody else's does.</summary>
internal static partial class Gear
{
    /// <summary>A second rifle in its canvas case, from the hips to above the head: broad around the stock, narrow towards the muzzle, which looks out.</summary>
    public static Mesh RifleCase(string name, GearColors colors)
    {
        // No point lies on an axis, and the zip depends on that: Wider shifts a point by the signs
        // of its coordinates, so a zero would not move.
        ReadOnlySpan<Vector2> outline =
            [new(-0.050f, 0.46f), new(0.050f, 0.46f), new(0.068f, 0.40f), new(0.074f, 0.06f), new(0.100f, -0.08f), new(0.108f, -0.46f), new(0.080f, -0.52f), new(-0.080f, -0.52f), new(-0.108f, -0.46f), new(-0.080f, -0.02f), new(-0.068f, 0.40f)];
        var (canvas, dark, place, lean) = (Color.Hex("#434a35"), Color.Hex(colors.Dark), new Vector3(0.03f, 1.38f, -0.33f), Look.Euler(-7f, 0f, -13f));
        // This Push stays open until the Pop at the end, so belts, zip, handle and muzzle below
        // are measured from the middle of the leaning case.
        var load = new MeshBuilder().Painted(canvas, canvas.Times(1.2f)).Push(place, lean).Extrude(outline, 0.10f, 0.022f);
        // Belts hold it together.
        load.Painted(dark);
        // Each half width is 3 to 4 mm more than the outline at that height, or the belt would
        // sink into the canvas. At y 0.27 the case is about 0.070 wide to the right, the belt
        // 0.074.
        foreach (var (y, half) in (ReadOnlySpan<(float, float)>)[(0.27f, 0.074f), (-0.06f, 0.100f), (-0.44f, 0.111f)])
            load.Push(new Vector3(0f, y, 0.05f), Look.Euler(90f, 0f)).Extrude([new(half, 0.033f), new(half - 0.022f, 0.054f), new(0.022f - half, 0.054f), new(-half, 0.033f), new(-half, -0.033f), new(0.022f - half, -0.054f), new(half - 0.022f, -0.054f), new(half, -0.033f)], 0.032f).Pop();
        // The zip runs all around.
        load.Painted(dark).Push(new Vector3(0f, -0.002f, 0.044f)).Extrude(Wider(outline, 0.005f), 0.012f).Pop();
        load.Tube([new(0.080f, 0.10f, 0.05f), new(0.125f, 0.08f, 0.05f), new(0.150f, -0.06f, 0.05f), new(0.115f, -0.10f, 0.05f)], 0.010f, 5);
        // Both barrel pieces begin inside what they grow from: the first at 0.45 under the case's
        // end at 0.46, the second at 0.58 in a barrel that ends at 0.60.
        load.Painted(dark, dark.Times(2f)).Cylinder(new Vector3(0f, 0.45f, 0.05f), new Vector3(0f, 0.60f, 0.05f), 0.012f, 8).Cylinder(new Vector3(0f, 0.58f, 0.05f), new Vector3(0f, 0.66f, 0.05f), 0.019f, 8);
        // The pocket needs its own builder because it is sewn. It repeats the place and lean of
        // the case, and must follow if those change.
        var pocket = new MeshBuilder().InPart(KitTexture.Sewn).Painted(canvas.Times(0.9f), canvas.Times(1.15f)).Push(place, lean).BevelBox(new Vector3(0f, -0.29f, -0.018f), new Vector3(0.155f, 0.26f, 0.05f), 0.016f);
        return OnBack(name, load.Pop(), pocket.Pop());
    }

    private static Vector2[] Wider(ReadOnlySpan<Vector2> outline, float by)
    {
        var wider = outline.ToArray();
        // Every point moves diagonally away from the origin, so (0.050, 0.46) becomes (0.055,
        // 0.465). That widens only an outline that lies around the origin. The span covers a copy,
        // which leaves the caller's outline as it was.
        foreach (ref var point in wider.AsSpan()) point += new Vector2(MathF.Sign(point.X), MathF.Sign(point.Y)) * by;
        return wider;
    }

    /// <summary>The visor of a bomb helmet, pushed up: a pane bent around the brow, with a rim before and a hinge over each ear.</summary>
    public static Mesh LiftedVisor(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var visor = colors.Moulded();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) visor.Push(new Vector3(0.123f * side, 1.752f, 0.016f), Look.Euler(-24f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.020f, 0.048f, 0.085f), 0.007f).Pop();
        // The rim's middle lies 46 mm below the pane's along the slope, which is 35 mm down and 30
        // mm ahead.
        AroundBrow(visor, -0.046f, 0.008f, 0.008f);
        AroundBrow(visor.Painted(Color.Hex("#4d6873"), Color.Hex("#8fa9b3")), 0f, 0.044f, 0.003f);
        worn.Append(visor, _ => worn.On(HumanBone.Head));
        return worn.Build(name);
    }

    /// <summary>A strip from ear to ear, raised above the eyes.</summary>
    /// <param name="up">Metres from the middle of the pane.</param>
    private static void AroundBrow(MeshBuilder onto, float up, float high, float thick)
    {
        var (rise, ahead) = MathF.SinCos(40f * Maths.DegreesToRadians);
        Span<MeshBuilder.Section> strip = stackalloc MeshBuilder.Section[7];
        for (var i = 0; i < strip.Length; i++)
        {
            // Seven sections run from the right ear at 72 degrees through the middle at 0 to the
            // left ear at -72.
            var (aside, forward) = MathF.SinCos((72f - i * 24f) * Maths.DegreesToRadians);
            // Outwards stays a unit vector at right angles to upwards, whatever the angle. In the
            // middle it is (0, 0.643, 0.766), which puts the pane at height 1.841 and 0.123 ahead.
            var outwards = new Vector3(aside, forward * rise, forward * ahead);
            var upwards = new Vector3(0f, ahead, -rise);
            strip[i] = new(new Vector3(0f, 1.738f, 0f) + outwards * new Vector3(0.134f, 0.160f, 0.160f) + upwards * up, upwards * high, outwards * thick, 0.8f);
        }

        onto.Skin(strip, 4);
    }

    /// <summary>A steel box of tools at the left hip, on a strap over the other shoulder, and a wrench on the back.</summary>
    public static Mesh Toolbox(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var box = new MeshBuilder().Painted(Color.Hex("#b3452e"), Color.Hex("#d97355"));
        box.Push(new Vector3(-0.228f, 0.882f, -0.02f));
        box.BevelBox(Vector3.Zero, new Vector3(0.135f, 0.185f, 0.31f), 0.012f);
        box.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f)).BevelBox(new Vector3(0f, 0.035f, 0f), new Vector3(0.142f, 0.014f, 0.317f), 0.004f);
        box.Tube([new(-0.01f, 0.090f, -0.08f), new(-0.01f, 0.108f, -0.07f), new(-0.01f, 0.108f, 0.07f), new(-0.01f, 0.090f, 0.08f)], 0.009f, 6);
        foreach (var z in (ReadOnlySpan<float>)[-0.09f, 0.09f]) box.BevelBox(new Vector3(-0.071f, 0.03f, z), new Vector3(0.012f, 0.05f, 0.035f), 0.003f);
        // It leans on the thigh, and goes along with it a little.
        worn.Append(box.Pop(), _ => worn.Between(HumanBone.Hips, HumanBone.LeftUpperLeg, 0.35f));
        var strap = new MeshBuilder().InPart(KitTexture.Sewn).Painted(Color.Hex("#6b6248"));
        // The strap begins and ends 4 mm before and behind the box, whose faces lie at z 0.135 and
        // -0.175. Moving the box means moving these ends too.
        Webbing(strap, [new(-0.200f, 0.90f, 0.139f), new(-0.196f, 0.96f, 0.142f), new(-0.178f, 1.03f, 0.155f), new(-0.150f, 1.10f, 0.174f), new(-0.09f, 1.235f, 0.205f), new(0.045f, 1.385f, 0.185f), new(0.092f, 1.455f, 0.125f), new(0.115f, 1.497f, 0.045f),
            new(0.11f, 1.50f, -0.06f), new(0.04f, 1.40f, -0.195f), new(-0.09f, 1.235f, -0.205f), new(-0.150f, 1.10f, -0.178f), new(-0.196f, 0.96f, -0.182f), new(-0.200f, 0.90f, -0.179f)]);
        // Only the upper end is limited here. The strap reaches down to 0.90, and its low points
        // have to follow the hips rather than the chest.
        worn.Append(strap, at => HumanSkin.TrunkPull(worn, Math.Min(at.Y, 1.40f)));
        // The handles of what doesn't fit into it stand up from the back.
        var tools = new MeshBuilder().Painted(Color.Hex("#8d9298"), Color.Hex("#c2c7cc"));
        tools.Push(new Vector3(0.10f, 1.42f, -0.185f), Look.Euler(0f, 0f, -20f)).Cylinder(new Vector3(0f, -0.28f, 0f), new Vector3(0f, 0.30f, 0f), 0.017f, 7);
        // A crossbar and two jaws make the wrench's head, with an open gap of about 44 mm between
        // the jaws.
        tools.BevelBox(new Vector3(0.025f, 0.335f, 0f), new Vector3(0.115f, 0.055f, 0.032f), 0.008f).BevelBox(new Vector3(-0.022f, 0.385f, 0f), new Vector3(0.045f, 0.075f, 0.032f), 0.008f).BevelBox(new Vector3(0.064f, 0.385f, 0f), new Vector3(0.038f, 0.075f, 0.032f), 0.008f);
        tools.Painted(Color.Hex(colors.Dark)).Cylinder(new Vector3(0f, -0.29f, 0f), new Vector3(0f, -0.13f, 0f), 0.026f, 7);
        worn.Append(tools.Pop(), at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));
        return worn.Build(name);
    }

    /// <summary>A flat strap whose broad side lies towards the trunk.</summary>
    private static void Webbing(MeshBuilder onto, ReadOnlySpan<Vector3> way)
    {
        var sections = new MeshBuilder.Section[way.Length];
        for (var i = 0; i < way.Length; i++)
        {
            // The direction at a point runs from its neighbour before to the one after. At the
            // ends the index is held, so only one neighbour counts. The way needs two points or
            // more, and these neighbours must not coincide.
            var along = (way[Math.Min(i + 1, way.Length - 1)] - way[Math.Max(i - 1, 0)]).Direction();
            // Outwards points away from a spot in the middle of the trunk. Taking off the part
            // along the strap sets it at right angles, which keeps the cross product below at
            // length one.
            var outwards = (way[i] - new Vector3(0f, 1.25f, -0.01f)).OnPlane(along).Direction();
            sections[i] = new(way[i], Vector3.Cross(along, outwards) * 0.021f, outwards * 0.005f);
        }

        onto.Skin(sections, 4);
    }

    /// <summary>Welding goggles on the forehead, two round dark glasses.</summary>
    public static Mesh WeldingGoggles(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f)).BevelBox(new Vector3(0f, 1.775f, 0.128f), new Vector3(0.15f, 0.030f, 0.022f), 0.008f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.Painted(Color.Hex("#8a6a3a"), Color.Hex("#c79a55")).Cylinder(new Vector3(0.042f * side, 1.775f, 0.120f), new Vector3(0.042f * side, 1.783f, 0.166f), 0.036f, 12);
            // The glass starts 2 mm inside the cup and ends 4 mm before it, and its smaller radius
            // leaves a rim of 7 mm.
            kit.Painted(Glass, Glass.Times(2.4f)).Cylinder(new Vector3(0.042f * side, 1.783f, 0.164f), new Vector3(0.042f * side, 1.784f, 0.170f), 0.029f, 12);
        }

        worn.Append(kit, _ => worn.On(HumanBone.Head));
        return worn.Build(name);
    }

    /// <summary>Dark hair in a knot, clear of what she carries on her back, and a headset over it.</summary>
    public static Mesh HairAndHeadset(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex("#2a1d18") };
        var head = worn.On(HumanBone.Head);
        // The third vector of a ring points to the front, and its y lifts the front and lowers the
        // back. The first ring thus runs from 1.695 over the face to 1.615 at the nape.
        worn.Skin(
        [
            new(new(0f, 1.655f, -0.040f), new(0.070f, 0f, 0f), new(0f, 0.040f, 0.066f), head), new(new(0f, 1.700f, -0.022f), new(0.084f, 0f, 0f), new(0f, 0.046f, 0.088f), head),
            new(new(0f, 1.752f, -0.012f), new(0.084f, 0f, 0f), new(0f, 0.030f, 0.100f), head), new(new(0f, 1.796f, -0.014f), new(0.064f, 0f, 0f), new(0f, 0.010f, 0.078f), head),
            new(new(0f, 1.812f, -0.016f), new(0.026f, 0f, 0f), new(0f, 0f, 0.032f), head),
        ], 12, closeFirst: false);
        var knot = new MeshBuilder().Painted(Color.Hex("#2a1d18"), Color.Hex("#4a342b"));
        knot.Loft([(new(0f, 1.750f, -0.100f), 0.024f), (new(0f, 1.757f, -0.122f), 0.040f), (new(0f, 1.763f, -0.146f), 0.040f), (new(0f, 1.768f, -0.164f), 0.018f)], 9);
        knot.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 1.750f, -0.100f), new Vector3(0f, 1.755f, -0.116f), 0.038f, 9);
        worn.Append(knot, _ => head);
        worn.Append(Headset(colors), _ => head);
        return worn.Build(name);
    }

    /// <summary>A gas mask with two filters that hangs on the chest.</summary>
    public static Mesh HangingMask(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var mask = new MeshBuilder().Painted(Color.Hex(colors.Dark).Times(1.2f), Color.Hex(colors.Dark).Times(2.2f));
        mask.BevelBox(new Vector3(0f, 1.335f, 0.165f), new Vector3(0.125f, 0.135f, 0.075f), 0.028f);
        mask.Tube([new(-0.06f, 1.39f, 0.15f), new(-0.075f, 1.48f, 0.05f), new(0f, 1.53f, -0.06f), new(0.075f, 1.48f, 0.05f), new(0.06f, 1.39f, 0.15f)], 0.008f, 5);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            mask.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0.050f * side, 1.300f, 0.185f), new Vector3(0.092f * side, 1.285f, 0.222f), 0.034f, 10);
            mask.Painted(Glass, Glass.Times(2.6f)).Cylinder(new Vector3(0.032f * side, 1.362f, 0.195f), new Vector3(0.034f * side, 1.364f, 0.208f), 0.025f, 10).Painted(Color.Hex(colors.Dark).Times(1.2f));
        }

        // The neck strap rises to 1.53 but is pulled like a point at 1.40, so it stays with the
        // mask on the chest when the head turns.
        worn.Append(mask, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));
        return worn.Build(name);
    }
}
