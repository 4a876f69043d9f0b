/*
 * Builds the gear of bosses and their helpers in the space of a standing body, in metres. Headwear
 * and the boiler plate go through a Sculptor, which joins skinned rings and appended parts with
 * the bones that pull them; loads for the back are gathered in one MeshBuilder and handed to
 * OnBack. ExhaustEnds and Bottles return no mesh but hang scene objects on the chest of a given
 * Skeleton. They must agree with what Engine and BottleFrame draw: the first pair shares
 * constants, the second only matching numbers.
 */
namespace Quellor.Content;

/// <summary>What heavy bosses and their helpers wear. Each is known by his outline alone.</summary>
internal static partial class Gear
{
    /// <summary>
    /// Engine ends its pipes here and ExhaustEnds places its objects by the same values, to both
    /// sides, so fire and pipe can't drift apart. All are metres from the body's origin.
    /// </summary>
    private const float ExhaustSide = 0.47f, ExhaustTop = 2.24f, ExhaustBack = -0.40f;

    /// <summary>A piece of boiler before the face, cut open for the eyes and riveted together.</summary>
    public static Mesh WeldedMask(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var head = worn.On(HumanBone.Head);
        var mask = new MeshBuilder().Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.7f));
        // The outer Push tilts the plate and Extruded adds an empty shift within it. The plate's
        // front comes to about z 0.148, and rivets, slit and grille are placed by that.
        mask.Push(new Vector3(0f, 1.672f, 0.118f), Look.Euler(-4f, 0f)).Extruded(Vector3.Zero, [new(-0.098f, 0.100f), new(0.098f, 0.100f), new(0.104f, -0.030f), new(0.050f, -0.120f), new(-0.050f, -0.120f), new(-0.104f, -0.030f)], 0.030f, 0.008f).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            mask.Push(new Vector3(0.112f * side, 1.672f, 0.035f), Look.Euler(0f, 12f * side)).BevelBox(Vector3.Zero, new Vector3(0.020f, 0.170f, 0.150f), 0.006f).Pop();
            // Three rivets on each side, at heights 1.745, 1.690 and 1.635, stand about 6 mm out
            // of the plate.
            for (var i = 0; i < 3; i++) mask.Cylinder(new Vector3(0.082f * side, 1.745f - i * 0.055f, 0.140f), new Vector3(0.082f * side, 1.745f - i * 0.055f, 0.154f), 0.009f, 6);
        }

        mask.Painted(Color.Hex(colors.Dark).Times(0.4f)).BevelBox(new Vector3(0f, 1.705f, 0.150f), new Vector3(0.140f, 0.024f, 0.012f), 0.003f);
        // The glowing line is smaller than the dark slit and ends 2 mm before it, so a dark border
        // remains around it.
        mask.Painted(new Color(1f, 0.42f, 0.08f)).BevelBox(new Vector3(0f, 1.705f, 0.154f), new Vector3(0.110f, 0.009f, 0.008f), 0.002f);
        mask.Painted(Color.Hex(colors.Dark));
        for (var i = -2; i <= 2; i++) mask.BevelBox(new Vector3(i * 0.022f, 1.605f, 0.148f), new Vector3(0.010f, 0.052f, 0.012f), 0.002f);
        worn.Append(mask, _ => head);
        return worn.Build(name);
    }

    /// <summary>A bucket of steel with a red crest that runs over it from front to back: what one sees of him over his wall.</summary>
    public static Mesh GreatHelm(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.560f, 0.006f), new(0.118f, 0f, 0f), new(0f, 0f, 0.138f), head), new(new(0f, 1.700f, 0.004f), new(0.124f, 0f, 0f), new(0f, 0f, 0.146f), head), new(new(0f, 1.815f, 0f), new(0.112f, 0f, 0f), new(0f, 0f, 0.132f), head),
            new(new(0f, 1.862f, -0.004f), new(0.080f, 0f, 0f), new(0f, 0f, 0.096f), head), new(new(0f, 1.872f, -0.004f), new(0.030f, 0f, 0f), new(0f, 0f, 0.036f), head),
        ], 14, closeFirst: false);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark).Times(0.5f)).BevelBox(new Vector3(0f, 1.712f, 0.142f), new Vector3(0.170f, 0.020f, 0.016f), 0.004f);
        kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2.2f)).BevelBox(new Vector3(0f, 1.655f, 0.150f), new Vector3(0.024f, 0.200f, 0.016f), 0.005f);
        // The division by 3 is done in whole numbers before the multiplication, so the first three
        // holes lie at 1.620 and the next three at 1.594. At x 0 the nose bar, 24 mm wide, would
        // cover a hole, and so the middle one moves aside by 0.03.
        for (var i = 0; i < 6; i++) kit.Cylinder(new Vector3((i % 3 - 1) * 0.024f + (i % 3 - 1 == 0 ? 0.03f : 0f), 1.620f - i / 3 * 0.026f, 0.140f), new Vector3((i % 3 - 1) * 0.024f + (i % 3 - 1 == 0 ? 0.03f : 0f), 1.620f - i / 3 * 0.026f, 0.148f), 0.006f, 6);
        kit.Painted(Color.Hex(colors.Accent), Color.Hex(colors.Accent).Times(1.3f));
        for (var i = 0; i < 9; i++)
        {
            // Nine directions fan out in steps of 20 degrees from -170, which is behind, over -90,
            // straight up, to -10 in front.
            var way = Look.Euler(-90f + (i - 4) * 20f, 0f).Forward();
            // The foot lies on an ellipse around the helmet's middle, 0.135 high and 0.130 deep.
            // For the middle piece that is height 1.870, just under the helmet's top at 1.872.
            var foot = new Vector3(0f, 1.735f, -0.004f) + way * new Vector3(0f, 0.135f, 0.130f);
            // The piece is 0.110 long along its direction and its middle is 0.045 out, so it
            // reaches 10 mm into the steel. The pieces touch at the foot and spread towards their
            // tips.
            kit.Push(foot + way * 0.045f, Look.Euler(-90f + (i - 4) * 20f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.030f, 0.050f, 0.110f), 0.008f).Pop();
        }

        worn.Append(kit, _ => head);
        return worn.Build(name);
    }

    /// <summary>What he loads: rounds in three rows on his back, noses up.</summary>
    public static Mesh RoundRack(string name, GearColors colors)
    {
        var dark = Color.Hex(colors.Dark);
        var load = new MeshBuilder().Painted(dark, dark.Times(2.2f)).BevelBox(new Vector3(0f, 1.30f, -0.275f), new Vector3(0.48f, 0.46f, 0.08f), 0.02f).BevelBox(new Vector3(0f, 1.10f, -0.37f), new Vector3(0.50f, 0.06f, 0.24f), 0.012f);
        foreach (var height in (ReadOnlySpan<float>)[1.26f, 1.42f]) load.BevelBox(new Vector3(0f, height, -0.37f), new Vector3(0.50f, 0.022f, 0.22f), 0.006f);
        for (var i = 0; i < 8; i++)
        {
            // Eight rounds stand in two rows of four. The column comes from the remainder, giving
            // x -0.177, -0.059, 0.059 and 0.177; the first four stand nearer to the back. The rows
            // are 0.100 apart and the bands 0.096 thick, so only 4 mm are left between them.
            var (x, z) = ((i % 4 - 1.5f) * 0.118f, i < 4 ? -0.325f : -0.425f);
            // The case stands on the lower shelf, whose top is at 1.13. The nose starts where the
            // case ends, at 1.52.
            load.Painted(Color.Hex("#4b5236"), Color.Hex("#4b5236").Times(1.5f)).Cylinder(new Vector3(x, 1.13f, z), new Vector3(x, 1.52f, z), 0.046f, 10);
            load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(x, 1.47f, z), new Vector3(x, 1.50f, z), 0.048f, 10);
            load.Painted(Color.Hex("#c79a3a")).Loft([(new(x, 1.52f, z), 0.045f), (new(x, 1.575f, z), 0.036f), (new(x, 1.605f, z), 0.010f)], 10);
        }

        return OnBack(name, load);
    }

    /// <summary>Half a boiler around the chest, and one over each shoulder, as broad as a door.</summary>
    public static Mesh BoilerPlate(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard).Times(0.9f) };
        Band(worn, 1.13f, 0.236f, 0.182f, 1.36f, 0.262f, 0.200f);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f));
        // Two hoops run around the trunk, each 8 to 10 mm wider than the sizes given to Band.
        // There are 17 points at 22.5 degrees, so the last repeats the first and closes the ring,
        // and no caps are needed. The pattern with var matches always and only gives the direction
        // a name.
        foreach (var height in (ReadOnlySpan<float>)[1.15f, 1.34f])
            kit.Tube([.. Enumerable.Range(0, 17).Select(i => Look.Yaw(i * 22.5f).Forward() is var way ? new Vector3(way.X * (height > 1.2f ? 0.270f : 0.246f), height, way.Z * (height > 1.2f ? 0.208f : 0.190f) - 0.006f) : default)], 0.013f, 5, caps: false);
        kit.Painted(Color.Hex(colors.Accent), Color.Hex(colors.Accent).Times(1.2f)).Push(new Vector3(0f, 1.245f, 0.212f), Look.Euler(0f, 0f, 30f)).BevelBox(Vector3.Zero, new Vector3(0.20f, 0.030f, 0.012f), 0.004f).Pop();
        // Below 1.13 and above 1.40 the pull no longer changes with height; between them the hoops
        // bend with the trunk.
        worn.Append(kit, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var plate = new MeshBuilder().Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.7f));
            plate.Push(new Vector3(0.275f * side, 1.555f, -0.02f), Look.Euler(0f, 0f, -24f * side)).BevelBox(Vector3.Zero, new Vector3(0.24f, 0.036f, 0.30f), 0.012f);
            // The rivets are built before the Pop, so they tilt with the shoulder plate. The
            // remainder picks left or right and the half picks back or front, which makes the four
            // corners; they stand 12 mm out of the steel.
            for (var i = 0; i < 4; i++) plate.Cylinder(new Vector3(i % 2 == 0 ? -0.09f : 0.09f, 0.016f, i < 2 ? -0.12f : 0.12f), new Vector3(i % 2 == 0 ? -0.09f : 0.09f, 0.030f, i < 2 ? -0.12f : 0.12f), 0.014f, 6);
            plate.Pop().Push(new Vector3(0.395f * side, 1.44f, -0.02f), Look.Euler(0f, 0f, -70f * side)).BevelBox(Vector3.Zero, new Vector3(0.17f, 0.032f, 0.26f), 0.010f).Pop();
            // The plates follow the chest and not the arms, so they stay level when he raises his
            // gun.
            worn.Append(plate, _ => worn.On(HumanBone.UpperChest));
        }

        // This is set only now, just before Belt, because the pieces above already have their full
        // measures.
        worn.Girth = 1.3f;
        Belt(worn, colors);
        return worn.Build(name);
    }

    /// <summary>The engine that turns his gun: a block with a wheel, and two pipes that rise high over his head.</summary>
    public static Mesh Engine(string name, GearColors colors)
    {
        var dark = Color.Hex(colors.Dark);
        var load = new MeshBuilder().Painted(dark, dark.Times(2.2f)).BevelBox(new Vector3(0f, 1.34f, -0.285f), new Vector3(0.50f, 0.52f, 0.10f), 0.02f);
        load.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.7f)).BevelBox(new Vector3(0f, 1.33f, -0.42f), new Vector3(0.44f, 0.42f, 0.22f), 0.03f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // This frame stays open for the cooling fins, which lean outwards as a stack, and is
            // closed before the pipe, whose points are measured from the body.
            load.Painted(dark, dark.Times(2.2f)).Push(new Vector3(0.16f * side, 1.58f, -0.42f), Look.Euler(0f, 0f, -32f * side));
            for (var fin = 0; fin < 5; fin++) load.BevelBox(new Vector3(0f, fin * 0.032f - 0.05f, 0f), new Vector3(0.21f, 0.016f, 0.22f), 0.004f);
            load.Pop();
            // Only the last point comes from the constants. The others are plain numbers that lead
            // up to it, so moving the exhaust means bending them by hand as well.
            load.Painted(Color.Hex("#7d5a3e"), Color.Hex("#a97950")).Tube([new(0.24f * side, 1.56f, -0.42f), new(0.37f * side, 1.66f, -0.43f), new(0.435f * side, 1.82f, -0.42f), new(0.455f * side, 2.02f, -0.41f), new(ExhaustSide * side, ExhaustTop - 0.03f, ExhaustBack)], 0.050f, 10);
            load.Painted(dark, dark.Times(2.2f)).Cylinder(new Vector3(0.462f * side, ExhaustTop - 0.13f, ExhaustBack - 0.004f), new Vector3(ExhaustSide * side, ExhaustTop, ExhaustBack), 0.058f, 12, 0.074f);
            load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0.452f * side, 1.96f, -0.412f), new Vector3(0.455f * side, 2.02f, -0.410f), 0.056f, 12);
        }

        load.Painted(dark, dark.Times(2.2f)).Cylinder(new Vector3(0f, 1.30f, -0.53f), new Vector3(0f, 1.30f, -0.575f), 0.175f, 20);
        // The hub starts 1 mm inside the wheel and stands 9 mm out of it.
        load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 1.30f, -0.574f), new Vector3(0f, 1.30f, -0.584f), 0.060f, 14);
        // The belt runs from a box below it around his right side.
        load.Painted(Color.Hex("#4b5236"), Color.Hex("#4b5236").Times(1.6f)).BevelBox(new Vector3(0.10f, 1.02f, -0.36f), new Vector3(0.44f, 0.22f, 0.24f), 0.02f);
        load.Painted(Color.Hex("#c79a3a"), Color.Hex("#e6c060"));
        // The way leaves the ammunition box at the right hip, swings out to 0.47 beside him and
        // ends in front.
        ReadOnlySpan<Vector3> way = [new(0.33f, 1.06f, -0.34f), new(0.43f, 1.10f, -0.24f), new(0.47f, 1.10f, -0.12f), new(0.45f, 1.05f, 0.01f), new(0.40f, 1.02f, 0.12f)];
        // Four spans with four cartridges each make 16, set at 0, 0.25, 0.5 and 0.75 of a span.
        // The end of a span is left to the next one, so none is doubled, and the last point gets
        // none. Each is turned along its own span.
        for (var i = 0; i + 1 < way.Length; i++)
            for (var part = 0; part < 4; part++) load.Push(Vector3.Lerp(way[i], way[i + 1], part / 4f), Look.Along(way[i + 1] - way[i])).BevelBox(default, new Vector3(0.020f, 0.090f, 0.018f), 0.004f).Pop();
        return OnBack(name, load);
    }

    /// <summary>Where fire and steam leave the pipes.</summary>
    public static void ExhaustEnds(Skeleton body)
    {
        foreach (var (name, side) in (ReadOnlySpan<(string, float)>)[("Exhaust_L", -1f), ("Exhaust_R", 1f)])
        {
            var end = new SceneObject(name, body.Transform);
            // The place is given while the object still hangs on the body, 20 mm above the pipe's
            // mouth. Set after the change of parent, the same numbers would count from the chest
            // bone.
            end.Transform.LocalPosition = new Vector3(ExhaustSide * side, ExhaustTop + 0.02f, ExhaustBack);
            end.Transform.SetParent(body.Bone(HumanBone.UpperChest));
        }
    }

    /// <summary>A hat with a wide brim, and the long beak that doctors wore when there was nothing else against the plague.</summary>
    public static Mesh BeakMask(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.500f, -0.018f), new(0.150f, 0f, 0f), new(0f, -0.016f, 0.118f), worn.On(HumanBone.UpperChest)), new(new(0f, 1.570f, -0.014f), new(0.100f, 0f, 0f), new(0f, 0f, 0.102f), worn.Between(HumanBone.Neck, HumanBone.Head, 0.5f)),
            new(new(0f, 1.650f, -0.002f), new(0.099f, 0f, 0f), new(0f, 0f, 0.118f), head), new(new(0f, 1.760f, -0.006f), new(0.096f, 0f, 0f), new(0f, 0f, 0.116f), head), new(new(0f, 1.805f, -0.010f), new(0.060f, 0f, 0f), new(0f, 0f, 0.074f), head),
        ], 12, closeFirst: false);
        worn.Paint = Color.Hex(colors.Dark);
        // Two rings at the outer edge give the brim its thickness of 12 mm, and the third draws it
        // in to the head. The negative y in the last vectors lowers the front edge by about 20 mm
        // and lifts the back.
        worn.Skin([new(new(0f, 1.742f, -0.006f), new(0.275f, 0f, 0f), new(0f, -0.020f, 0.285f), head), new(new(0f, 1.754f, -0.006f), new(0.280f, 0f, 0f), new(0f, -0.018f, 0.290f), head), new(new(0f, 1.772f, -0.004f), new(0.108f, 0f, 0f), new(0f, 0.004f, 0.126f), head)], 18);
        // The crown starts at 1.765, a little below the brim's inner ring at 1.772, so the two
        // overlap.
        worn.Skin(
        [
            new(new(0f, 1.765f, -0.006f), new(0.104f, 0f, 0f), new(0f, 0.004f, 0.122f), head), new(new(0f, 1.900f, -0.014f), new(0.092f, 0f, 0f), new(0f, 0f, 0.106f), head),
            new(new(0f, 1.945f, -0.016f), new(0.098f, 0f, 0f), new(0f, 0f, 0.112f), head), new(new(0f, 1.950f, -0.016f), new(0.040f, 0f, 0f), new(0f, 0f, 0.046f), head),
        ], 14, closeFirst: false);
        var kit = new MeshBuilder().Painted(Color.Hex("#8a7a5a"), Color.Hex("#b5a27a"));
        // The beak starts inside the hood and thins from 0.066 to 0.004 while it sinks by 0.125,
        // which gives it its bend.
        kit.Loft([(new(0f, 1.655f, 0.085f), 0.066f), (new(0f, 1.640f, 0.160f), 0.050f), (new(0f, 1.605f, 0.250f), 0.031f), (new(0f, 1.555f, 0.325f), 0.013f), (new(0f, 1.530f, 0.345f), 0.004f)], 12);
        kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f));
        // The rings sink with the beak, 0.45 for each metre ahead: the one at z 0.225 lies about
        // 34 mm lower than the one at 0.150. Their radii are a little larger than the beak's
        // there, and have to change with it.
        foreach (var z in (ReadOnlySpan<float>)[0.150f, 0.225f]) kit.Cylinder(new Vector3(0f, 1.645f - (z - 0.15f) * 0.45f, z), new Vector3(0f, 1.641f - (z - 0.15f) * 0.45f, z + 0.012f), z < 0.2f ? 0.055f : 0.039f, 12);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.Painted(Color.Hex("#a08a3a"), Color.Hex("#d8bd5a")).Cylinder(new Vector3(0.040f * side, 1.700f, 0.096f), new Vector3(0.046f * side, 1.702f, 0.126f), 0.034f, 12);
            kit.Painted(new Color(0.55f, 0.95f, 0.18f)).Cylinder(new Vector3(0.046f * side, 1.702f, 0.124f), new Vector3(0.047f * side, 1.702f, 0.130f), 0.025f, 12);
            kit.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.6f)).Cylinder(new Vector3(0.080f * side, 1.620f, 0.075f), new Vector3(0.135f * side, 1.590f, 0.085f), 0.034f, 10);
        }

        // The hatband is a closed ring of 17 points like the hoops of the boiler, some 3 to 4 mm
        // outside the crown at this height.
        kit.Painted(Color.Hex(colors.Accent)).Tube([.. Enumerable.Range(0, 17).Select(i => Look.Yaw(i * 22.5f).Forward() is var way ? new Vector3(way.X * 0.106f, 1.792f, way.Z * 0.122f - 0.007f) : default)], 0.010f, 5, caps: false);
        worn.Append(kit, _ => head);
        return worn.Build(name);
    }

    /// <summary>What holds his bottles: an iron frame with pipes that reach over his shoulders like a gallows.</summary>
    public static Mesh BottleFrame(string name, GearColors colors)
    {
        var dark = Color.Hex(colors.Dark);
        var load = new MeshBuilder().Painted(dark, dark.Times(2.4f)).BevelBox(new Vector3(0f, 1.28f, -0.205f), new Vector3(0.36f, 0.44f, 0.04f), 0.012f).BevelBox(new Vector3(0f, 1.06f, -0.29f), new Vector3(0.44f, 0.030f, 0.18f), 0.008f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The pipes stand on the lower shelf, and their second point, at height 1.50, is where
            // the crossbar below ends. Move one and the other has to follow.
            load.Painted(Color.Hex("#8a7a3c"), Color.Hex("#c9b35c")).Tube([new(0.20f * side, 1.06f, -0.29f), new(0.235f * side, 1.50f, -0.30f), new(0.235f * side, 1.72f, -0.28f), new(0.19f * side, 1.79f, -0.22f)], 0.014f, 7);
            load.Painted(dark).Tube([new(0.10f * side, 1.66f, -0.29f), new(0.21f * side, 1.58f, -0.16f), new(0.16f * side, 1.50f, 0.06f), new(0.10f * side, 1.58f, 0.10f)], 0.012f, 6);
        }

        load.Painted(Color.Hex("#8a7a3c"), Color.Hex("#c9b35c")).Cylinder(new Vector3(-0.235f, 1.50f, -0.30f), new Vector3(0.235f, 1.50f, -0.30f), 0.012f, 7);
        return OnBack(name, load);
    }

    /// <summary>Three tall bottles. They are a thing of their own, as they begin to glow.</summary>
    public static void Bottles(Skeleton body)
    {
        // The mesh is made through Once under a fixed key, and the function is static, so it can't
        // use the body or any colours. Whatever differs between wearers belongs on the scene
        // object.
        var mesh = BodyModels.Once("Plague bottles", static () =>
        {
            var made = new MeshBuilder().Painted(new Color(0.30f, 0.42f, 0.06f), new Color(0.5f, 0.7f, 0.14f));
            for (var i = -1; i <= 1; i++)
            {
                var x = 0.135f * i;
                // The profile runs around the object's own middle, from -0.22 to 0.31. With the
                // object at height 1.30 the bottles stand at 1.08, just above the shelf of
                // BottleFrame, whose top is at 1.075. They are 0.135 apart and 0.120 thick.
                made.Loft([(new(x, -0.22f, 0f), 0.050f), (new(x, -0.20f, 0f), 0.060f), (new(x, 0.16f, 0f), 0.060f), (new(x, 0.22f, 0f), 0.034f), (new(x, 0.29f, 0f), 0.022f), (new(x, 0.31f, 0f), 0.026f)], 12);
            }

            return made.Build("Plague bottles");
        });
        var bottles = new SceneObject("CanGlow", body.Transform);
        bottles.Transform.LocalPosition = new Vector3(0f, 1.30f, -0.295f);
        bottles.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, Uniforms.Kit));
        // The parent changes after the position is set, as the numbers are meant in the body's
        // space. From here on the bottles follow the chest.
        bottles.Transform.SetParent(body.Bone(HumanBone.UpperChest));
    }

    /// <summary>A cloth knotted over a bald head, its ends flying, dark glasses, and a cigar.</summary>
    public static Mesh Bandana(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Accent) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.712f, -0.008f), new(0.088f, 0f, 0f), new(0f, 0.024f, 0.108f), head), new(new(0f, 1.748f, -0.010f), new(0.089f, 0f, 0f), new(0f, 0.018f, 0.108f), head),
            new(new(0f, 1.792f, -0.014f), new(0.066f, 0f, 0f), new(0f, 0.008f, 0.082f), head), new(new(0f, 1.810f, -0.016f), new(0.026f, 0f, 0f), new(0f, 0f, 0.034f), head),
        ], 12, closeFirst: false);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Accent).Times(0.9f));
        kit.Push(new Vector3(-0.045f, 1.66f, -0.150f), Look.Euler(32f, 0f, 14f)).BevelBox(Vector3.Zero, new Vector3(0.060f, 0.19f, 0.012f), 0.004f).Pop();
        kit.Push(new Vector3(0.040f, 1.68f, -0.155f), Look.Euler(44f, 0f, -10f)).BevelBox(Vector3.Zero, new Vector3(0.050f, 0.15f, 0.012f), 0.004f).Pop();
        kit.Painted(Glass, Glass.Times(2f));
        // Each glass turns 18 degrees to its own side, so the pair bends around the face.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) kit.Push(new Vector3(0.036f * side, 1.694f, 0.096f), Look.Euler(0f, 18f * side)).BevelBox(Vector3.Zero, new Vector3(0.066f, 0.044f, 0.014f), 0.006f).Pop();
        kit.Painted(Color.Hex("#4a2f1c")).Cylinder(new Vector3(0.022f, 1.612f, 0.098f), new Vector3(0.060f, 1.606f, 0.175f), 0.010f, 8);
        // The ember starts 1 mm inside the cigar, which leaves no gap between them.
        kit.Painted(new Color(1f, 0.4f, 0.08f)).Cylinder(new Vector3(0.060f, 1.606f, 0.174f), new Vector3(0.062f, 1.606f, 0.180f), 0.010f, 8);
        worn.Append(kit, _ => head);
        return worn.Build(name);
    }

    /// <summary>Two long rifles across his back: their barrels stand over his shoulders like a great X.</summary>
    public static Mesh CrossedRifles(string name, GearColors colors)
    {
        var dark = Color.Hex(colors.Dark);
        var load = new MeshBuilder().Painted(Color.Hex(colors.Cloth), Color.Hex(colors.Cloth).Times(1.3f)).BevelBox(new Vector3(0f, 1.24f, -0.205f), new Vector3(0.30f, 0.36f, 0.12f), 0.03f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The rifles lie 40 mm apart in depth, which is the thickness of the receiver, so they
            // pass each other where they cross. Each is built upright along y around the crossing
            // point and then leaned by 34 degrees; a muzzle end at 0.84 comes to height 2.06 and
            // 0.47 to the side.
            load.Push(new Vector3(0f, 1.36f, side > 0f ? -0.315f : -0.275f), Look.Euler(0f, 0f, -34f * side));
            load.Painted(Color.Hex("#6b4526"), Color.Hex("#8c6038")).BevelBox(new Vector3(0f, -0.42f, 0f), new Vector3(0.090f, 0.26f, 0.036f), 0.010f).BevelBox(new Vector3(0f, 0.10f, 0f), new Vector3(0.044f, 0.30f, 0.036f), 0.008f);
            load.Painted(dark, dark.Times(2.4f)).BevelBox(new Vector3(0f, -0.16f, 0f), new Vector3(0.066f, 0.28f, 0.040f), 0.008f).Cylinder(new Vector3(0f, 0.20f, 0f), new Vector3(0f, 0.78f, 0f), 0.015f, 8).Cylinder(new Vector3(0f, 0.74f, 0f), new Vector3(0f, 0.84f, 0f), 0.025f, 10);
            load.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 0.46f, 0f), new Vector3(0.044f, 0.070f, 0.044f), 0.008f).Pop();
        }

        return OnBack(name, load);
    }

    /// <summary>A white chest on his back with a stand that holds two bags high over his head.</summary>
    public static Mesh DripStand(string name, GearColors colors)
    {
        var dark = Color.Hex(colors.Dark);
        var load = new MeshBuilder().Painted(Color.Hex(colors.Accent), Color.Hex(colors.Accent).Times(1.1f)).BevelBox(new Vector3(0f, 1.28f, -0.265f), new Vector3(0.40f, 0.46f, 0.23f), 0.030f);
        // Two bars make the cross. They reach from inside the chest's back at z -0.380 to 9 mm
        // outside it.
        load.Painted(Color.Hex("#2f8f55")).BevelBox(new Vector3(0f, 1.29f, -0.383f), new Vector3(0.075f, 0.25f, 0.012f), 0.003f).BevelBox(new Vector3(0f, 1.29f, -0.383f), new Vector3(0.25f, 0.075f, 0.012f), 0.003f);
        // The pole starts 30 mm inside the chest, whose top is at 1.51. The crossbar is centred on
        // it at x 0.14, so the two bags hang 0.18 to either side.
        load.Painted(dark, dark.Times(2.6f)).Cylinder(new Vector3(0.14f, 1.48f, -0.27f), new Vector3(0.14f, 2.20f, -0.27f), 0.017f, 8).Cylinder(new Vector3(-0.06f, 2.19f, -0.27f), new Vector3(0.34f, 2.19f, -0.27f), 0.013f, 8);
        foreach (var x in (ReadOnlySpan<float>)[-0.04f, 0.32f])
        {
            load.Painted(new Color(0.34f, 0.85f, 0.52f), new Color(0.6f, 1f, 0.75f)).BevelBox(new Vector3(x, 2.04f, -0.27f), new Vector3(0.110f, 0.19f, 0.060f), 0.024f);
            // The cord starts just inside the bag's top at 2.135 and ends in the middle of the
            // crossbar.
            load.Painted(dark).Cylinder(new Vector3(x, 2.13f, -0.27f), new Vector3(x, 2.19f, -0.27f), 0.006f, 5);
        }

        // Only the bag at x -0.04 has a hose. It starts inside the bag's lower end and goes back
        // into the chest below its top.
        load.Painted(Color.Hex("#9fd8b4")).Tube([new(-0.04f, 1.95f, -0.27f), new(-0.13f, 1.80f, -0.26f), new(-0.15f, 1.62f, -0.26f), new(-0.10f, 1.49f, -0.27f)], 0.007f, 5);
        return OnBack(name, load);
    }
}
