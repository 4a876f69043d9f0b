/*
 * Builds what is worn on the back or at the hips: hammer, packs, drums, tanks, aerials and the
 * like. A mesh method draws its load in the measures of the human layout, with the back towards
 * -z, and OnBack binds it to the upper chest; BeltBoxes binds its own to the hips. Aerial, Pole
 * and LauncherMuzzle add objects to a skeleton instead. These three belong to a mesh and depend on
 * its numbers: Aerial to Radio, Pole to Pennant, LauncherMuzzle to ShoulderLauncher. Changing one
 * means changing the other.
 */
namespace Quellor.Content;

/// <summary>Loads on the back. Each rises over the shoulders or beside the hips in a way of its own, so that it is known from behind and from before.</summary>
internal static partial class Gear
{
    /// <param name="loads">What is sewn, and what isn't.</param>
    private static Mesh OnBack(string name, params ReadOnlySpan<MeshBuilder> loads)
    {
        var worn = new Sculptor(HumanLayout.Human);
        // Loads are added one by one to a single mesh, so ChargePack can pass cloth and hard parts
        // from separate builders. Each follows the chest bone stiffly.
        foreach (var load in loads) worn.Append(load, _ => worn.On(HumanBone.UpperChest));
        return worn.Build(name);
    }

    /// <summary>What breaks doors: a long hammer across the back, its head over the left shoulder.</summary>
    public static Mesh Sledge(string name, GearColors colors)
    {
        var load = new MeshBuilder().Painted(Color.Hex("#8a6a42"), Color.Hex("#a98658"));
        // Leans the hammer by 32 degrees about this point. The head, 0.45 up the handle, thus
        // comes to about x -0.26 and height 1.68.
        load.Push(new Vector3(-0.02f, 1.30f, -0.185f), Look.Euler(0f, 0f, 32f));
        load.Cylinder(new Vector3(0f, -0.42f, 0f), new Vector3(0f, 0.44f, 0f), 0.017f, 7);
        load.Painted(Color.Hex("#3b3e42"), Color.Hex("#7d828a")).BevelBox(new Vector3(0f, 0.45f, 0f), new Vector3(0.245f, 0.100f, 0.100f), 0.016f);
        load.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0.100f, 0.45f, 0f), new Vector3(0.030f, 0.104f, 0.104f), 0.010f);
        return OnBack(name, load.Pop());
    }

    /// <summary>What drives the heavy's gun: a block of steel with two exhausts above the shoulders.</summary>
    public static Mesh PowerPack(string name, GearColors colors)
    {
        var load = colors.Moulded();
        load.BevelBox(new Vector3(0f, 1.33f, -0.335f), new Vector3(0.50f, 0.56f, 0.23f), 0.035f).BevelBox(new Vector3(0f, 1.66f, -0.325f), new Vector3(0.36f, 0.12f, 0.18f), 0.03f);
        load.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f));
        // Four ribs, 0.085 from one to the next. The block's back is at -0.45, so they are sunk
        // 0.007 into it and stand out 0.017.
        for (var i = 0; i < 4; i++) load.BevelBox(new Vector3(0f, 1.20f + i * 0.085f, -0.455f), new Vector3(0.34f, 0.035f, 0.024f), 0.006f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            load.Cylinder(new Vector3(0.165f * side, 1.50f, -0.33f), new Vector3(0.200f * side, 1.90f, -0.36f), 0.046f, 9, 0.052f);
            // The ring's ends are points on the slanting pipe, 0.335 and 0.362 up its rise of
            // 0.40. Dark is painted again at the end, or the second exhaust would take the accent
            // colour.
            load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0.194f * side, 1.835f, -0.355f), new Vector3(0.197f * side, 1.862f, -0.357f), 0.056f, 9).Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f));
        }

        return OnBack(name, load);
    }

    /// <summary>A grenade launcher on the right shoulder, fed by a hose from the drum on his back.</summary>
    public static Mesh ShoulderLauncher(string name, GearColors colors)
    {
        var load = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f));
        load.BevelBox(new Vector3(0f, 1.31f, -0.275f), new Vector3(0.44f, 0.46f, 0.12f), 0.02f);
        load.Cylinder(new Vector3(0f, 1.30f, -0.33f), new Vector3(0f, 1.30f, -0.47f), 0.205f, 20);
        load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 1.30f, -0.385f), new Vector3(0f, 1.30f, -0.415f), 0.210f, 20);
        for (var shell = 0; shell < 6; shell++)
        {
            // Shells sit on a circle of 0.125 around the drum's axis, a sixth of a turn apart; the
            // first is right at the top, at height 1.425.
            var at = new Vector3(0f, 1.30f, -0.47f) + Look.Euler(0f, 0f, shell * 60f).Up() * 0.125f;
            load.Painted(Color.Hex("#cfa42a")).Cylinder(at, at - Vector3.UnitZ * 0.016f, 0.042f, 12);
        }

        // The tube, its magazine around it, and what holds both over the shoulder.
        var tube = new Vector3(0.345f, 1.735f, 0f);
        // Tube, magazine and rings are placed from one point on the tube's axis, with their ends
        // given along z. Moving it leaves the bracket, the strut and the hose below behind, as
        // these have fixed numbers.
        load.Painted(Color.Hex("#4a4f4a"), Color.Hex("#4a4f4a").Times(1.6f)).Cylinder(tube - Vector3.UnitZ * 0.30f, tube + Vector3.UnitZ * 0.36f, 0.062f, 16);
        load.Cylinder(tube - Vector3.UnitZ * 0.16f, tube + Vector3.UnitZ * 0.06f, 0.098f, 16);
        load.Painted(Color.Hex(colors.Accent)).Cylinder(tube + Vector3.UnitZ * 0.29f, tube + Vector3.UnitZ * 0.365f, 0.069f, 16).Cylinder(tube - Vector3.UnitZ * 0.31f, tube - Vector3.UnitZ * 0.27f, 0.069f, 16);
        load.Painted(Color.Hex("#0c0d0d")).Cylinder(tube + Vector3.UnitZ * 0.362f, tube + Vector3.UnitZ * 0.368f, 0.050f, 14);
        load.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f)).BevelBox(new Vector3(0.345f, 1.635f, -0.05f), new Vector3(0.075f, 0.11f, 0.20f), 0.012f);
        load.Cylinder(new Vector3(0.20f, 1.50f, -0.27f), new Vector3(0.335f, 1.66f, -0.11f), 0.024f, 8);
        // From the rim of the drum up to the rear of the tube; the last point is 0.02 inside its
        // end, so the joint is hidden.
        load.Tube([new(0.14f, 1.46f, -0.40f), new(0.27f, 1.62f, -0.43f), new(0.35f, 1.74f, -0.36f), new(0.345f, 1.735f, -0.28f)], 0.034f, 9);
        return OnBack(name, load);
    }

    /// <summary>Where its shells leave it.</summary>
    public static void LauncherMuzzle(Skeleton body)
    {
        var muzzle = new SceneObject("LauncherMuzzle", body.Transform);
        // On the axis of the tube that ShoulderLauncher draws, 0.012 ahead of its dark mouth. The
        // numbers count from the body, so they have to be set before the bone becomes the parent.
        muzzle.Transform.LocalPosition = new Vector3(0.345f, 1.735f, 0.38f);
        muzzle.Transform.SetParent(body.Bone(HumanBone.UpperChest));
    }

    /// <summary>A drum as wide as his back, from which a belt runs through a chute to the gun at his hip.</summary>
    public static Mesh FeedDrum(string name, GearColors colors)
    {
        var load = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2f)).BevelBox(new Vector3(0f, 1.33f, -0.275f), new Vector3(0.50f, 0.50f, 0.11f), 0.02f);
        load.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.6f)).Cylinder(new Vector3(-0.33f, 1.37f, -0.45f), new Vector3(0.33f, 1.37f, -0.45f), 0.215f, 20);
        load.Painted(Color.Hex(colors.Accent));
        // x is where a band begins, not its middle: the last one runs from 0.25 to 0.285.
        foreach (var x in (ReadOnlySpan<float>)[-0.29f, 0f, 0.25f]) load.Cylinder(new Vector3(x, 1.37f, -0.45f), new Vector3(x + 0.035f, 1.37f, -0.45f), 0.221f, 20);
        load.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(2.2f));
        // Links of the chute, around the right side.
        ReadOnlySpan<Vector3> way = [new(0.34f, 1.27f, -0.42f), new(0.43f, 1.20f, -0.33f), new(0.475f, 1.13f, -0.22f), new(0.485f, 1.07f, -0.10f), new(0.46f, 1.03f, 0.02f), new(0.41f, 1.01f, 0.12f)];
        // Six points make five legs with three links each, fifteen in all. A leg places its links
        // at 0, 1/3 and 2/3 of its way and leaves its end to the next leg, so no link is doubled;
        // the last point gets none.
        for (var i = 0; i + 1 < way.Length; i++)
            for (var part = 0; part < 3; part++) load.Push(Vector3.Lerp(way[i], way[i + 1], part / 3f), Look.Along(way[i + 1] - way[i])).BevelBox(default, new Vector3(0.050f, 0.105f, 0.034f), 0.008f).Pop();
        // Plates over the shoulders make him broader than any other.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // The sign of side mirrors the tilt, so the outer edge drops on both shoulders.
            load.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Accent)).Push(new Vector3(0.300f * side, 1.575f, -0.02f), Look.Euler(0f, 0f, -16f * side)).BevelBox(default, new Vector3(0.30f, 0.045f, 0.34f), 0.014f).Pop();
            load.Push(new Vector3(0.440f * side, 1.455f, -0.02f), Look.Euler(0f, 0f, -74f * side)).BevelBox(default, new Vector3(0.22f, 0.040f, 0.30f), 0.014f).Pop();
        }

        return OnBack(name, load);
    }

    /// <summary>Charges for breaching, carried in a roll across the shoulders, and three mines one behind the other.</summary>
    public static Mesh ChargePack(string name, GearColors colors)
    {
        var pack = colors.Sewn().BevelBox(new Vector3(0f, 1.24f, -0.225f), new Vector3(0.36f, 0.34f, 0.17f), 0.03f);
        var load = new MeshBuilder();
        for (var mine = 0; mine < 3; mine++)
        {
            // Mines are 0.034 thick and 0.046 apart, so 0.012 is left between them: they begin at
            // -0.312, -0.358 and -0.404, the first just behind the pack, whose back is at -0.31.
            var behind = -0.312f - 0.046f * mine;
            load.Painted(Color.Hex("#4b5236"), Color.Hex("#4b5236").Times(1.5f)).Cylinder(new Vector3(0f, 1.22f, behind), new Vector3(0f, 1.22f, behind - 0.034f), 0.145f, 16);
            load.Painted(Color.Hex("#c9a13a")).Cylinder(new Vector3(0f, 1.22f, behind - 0.012f), new Vector3(0f, 1.22f, behind - 0.022f), 0.148f, 16);
        }

        load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 1.22f, -0.43f), new Vector3(0f, 1.22f, -0.45f), 0.075f, 14);
        // Two rolls lie at one height, and the third rests in the hollow between them, 0.07
        // higher.
        foreach (var (height, behind) in (ReadOnlySpan<(float, float)>)[(1.445f, -0.215f), (1.515f, -0.245f), (1.445f, -0.290f)])
        {
            load.Painted(Color.Hex(colors.Accent).Times(0.95f), null).Cylinder(new Vector3(-0.39f, height, behind), new Vector3(0.39f, height, behind), 0.040f, 8);
            load.Painted(Color.Hex(colors.Dark));
            foreach (var x in (ReadOnlySpan<float>)[-0.30f, 0.30f]) load.Cylinder(new Vector3(x - 0.03f, height, behind), new Vector3(x + 0.03f, height, behind), 0.043f, 8);
        }

        return OnBack(name, pack, load);
    }

    /// <summary>Two tall bottles of gas with a valve between them, and the hose to the launcher.</summary>
    public static Mesh GasTanks(string name, GearColors colors)
    {
        var load = new MeshBuilder();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            float x = 0.112f * side, z = -0.255f;
            // Each pair is a point on the axis and the radius there: a narrow foot, a straight
            // wall from 1.11 to 1.66, then a shoulder that narrows to a neck of 0.026.
            load.Painted(Color.Hex(colors.Accent)).Loft([(new(x, 1.08f, z), 0.040f), (new(x, 1.11f, z), 0.092f), (new(x, 1.66f, z), 0.092f), (new(x, 1.735f, z), 0.062f), (new(x, 1.76f, z), 0.026f)], 12);
            load.Painted(Color.Hex(colors.Dark)).Cylinder(new Vector3(x, 1.20f, z), new Vector3(x, 1.235f, z), 0.096f, 12).Cylinder(new Vector3(x, 1.52f, z), new Vector3(x, 1.555f, z), 0.096f, 12);
            load.Cylinder(new Vector3(x, 1.755f, z), new Vector3(x, 1.815f, z), 0.020f, 7);
        }

        // Reaches past both necks, which stand at 0.112 on either side and end at 1.815, so it
        // passes through them.
        load.Painted(Color.Hex(colors.Dark).Times(1.3f)).Cylinder(new Vector3(-0.13f, 1.80f, -0.255f), new Vector3(0.13f, 1.80f, -0.255f), 0.014f, 6);
        // Begins at the right end of that pipe, goes round the right side and ends in front of the
        // body, at z 0.145.
        load.Tube([new(0.13f, 1.80f, -0.255f), new(0.215f, 1.70f, -0.20f), new(0.205f, 1.50f, -0.02f), new(0.115f, 1.235f, 0.145f)], 0.017f, 6);
        load.BevelBox(new Vector3(0f, 1.36f, -0.165f), new Vector3(0.26f, 0.40f, 0.035f), 0.012f);
        return OnBack(name, load);
    }

    /// <summary>A radio. Its aerial is a wire, see <see cref="Aerial"/>.</summary>
    public static Mesh Radio(string name, GearColors colors)
    {
        var load = colors.Moulded();
        load.BevelBox(new Vector3(0f, 1.26f, -0.225f), new Vector3(0.32f, 0.38f, 0.16f), 0.02f);
        load.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f)).BevelBox(new Vector3(0f, 1.465f, -0.225f), new Vector3(0.27f, 0.05f, 0.13f), 0.01f);
        // A socket: the aerial starts at 1.58, 0.02 below its top, so the joint is hidden.
        load.Cylinder(new Vector3(-0.13f, 1.47f, -0.25f), new Vector3(-0.13f, 1.60f, -0.25f), 0.018f, 7);
        // The knob at the tip of the aerial, 0.01 above where Aerial ends. It belongs to this
        // mesh, so whoever wears the radio needs Aerial as well, or the knob floats alone.
        load.Painted(Color.Hex(colors.Accent)).Sphere(new Vector3(-0.155f, 2.63f, -0.33f), 0.022f, 6);
        return OnBack(name, load);
    }

    /// <summary>The long, slender aerial of the radio.</summary>
    public static void Aerial(Skeleton body) => Rod(body, "Aerial", 0.017f, new(-0.13f, 1.58f, -0.25f), new(-0.155f, 2.62f, -0.33f), 0.02f);

    /// <summary>What the pennant flies from.</summary>
    public static void Pole(Skeleton body) => Rod(body, "Pole", 0.024f, new(0.12f, 1.22f, -0.235f), new(0.15f, 2.42f, -0.26f), 0f);

    /// <summary>Something on the back that is so thin that a mesh would break into dots far away.</summary>
    private static void Rod(Skeleton body, string name, float width, Vector3 from, Vector3 to, float bend)
    {
        // Once gets the name along with the builder, so each rod needs a name of its own. A bend
        // of 0 is for the straight pole.
        var mesh = BodyModels.Once(name, () => Wire.Mesh(name, (from, to, bend)));
        var rod = new SceneObject(name, body.Transform);
        // The width goes with the renderer, not with the mesh, which is given only the two ends
        // and the bend.
        rod.Add<MeshRenderer>(wire => (wire.Mesh, wire.Material, wire.Override) = (mesh, Wire.Look, new MaterialOverride(Own: width)));
        rod.Transform.SetParent(body.Bone(HumanBone.UpperChest));
    }

    /// <summary>A jammer: a fan of thick aerials over a box.</summary>
    public static Mesh Jammer(string name, GearColors colors)
    {
        var load = colors.Moulded();
        load.BevelBox(new Vector3(0f, 1.30f, -0.245f), new Vector3(0.40f, 0.50f, 0.20f), 0.025f);
        load.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f));
        for (var i = 0; i < 5; i++)
        {
            // Tilts run from 34 degrees to -34 in steps of 17, and the feet from -0.15 to 0.15, so
            // the aerials spread outwards and the third stands upright.
            var lean = Look.Euler(0f, 0f, (2 - i) * 17f).Up();
            var foot = new Vector3((i - 2) * 0.075f, 1.55f, -0.26f);
            // The coloured sleeve starts 0.10 before the tip and ends 0.02 beyond it, and so
            // covers the end of the rod.
            load.Painted(Color.Hex(colors.Dark)).Cylinder(foot, foot + lean * 0.54f, 0.017f, 6).Painted(Color.Hex(colors.Accent)).Cylinder(foot + lean * 0.44f, foot + lean * 0.56f, 0.024f, 6);
        }

        load.Painted(Color.Hex(colors.Dark)).BevelBox(new Vector3(0f, 1.30f, -0.352f), new Vector3(0.30f, 0.34f, 0.014f), 0.004f);
        load.Painted(Color.Hex(colors.Accent).Times(1.2f));
        for (var i = 0; i < 3; i++) load.BevelBox(new Vector3(-0.09f + i * 0.09f, 1.42f, -0.362f), new Vector3(0.045f, 0.022f, 0.010f), 0.003f);
        return OnBack(name, load);
    }

    /// <summary>A bag with everything for the wounded, and a rolled stretcher that stands up beside the head.</summary>
    public static Mesh AidPack(string name, GearColors colors)
    {
        var load = new MeshBuilder().Painted(Color.Hex(colors.Accent), Color.Hex(colors.Accent).Times(1.15f));
        load.BevelBox(new Vector3(0.02f, 1.24f, -0.245f), new Vector3(0.40f, 0.42f, 0.20f), 0.04f);
        // A green cross on white says aid in every language.
        load.Painted(Color.Hex("#2f8f55")).BevelBox(new Vector3(0.02f, 1.25f, -0.348f), new Vector3(0.07f, 0.22f, 0.014f), 0.003f).BevelBox(new Vector3(0.02f, 1.25f, -0.348f), new Vector3(0.22f, 0.07f, 0.014f), 0.003f);
        load.Painted(Color.Hex(colors.Cloth).Times(1.1f)).Cylinder(new Vector3(-0.155f, 1.00f, -0.30f), new Vector3(-0.185f, 1.98f, -0.28f), 0.066f, 9);
        load.Painted(Color.Hex("#6b5236"));
        foreach (var side in (ReadOnlySpan<float>)[-0.028f, 0.028f]) load.Cylinder(new Vector3(-0.152f + side, 0.90f, -0.30f), new Vector3(-0.188f + side, 2.12f, -0.278f), 0.014f, 5);
        load.Painted(Color.Hex(colors.Dark));
        // The roll leans by 0.03 over a height of 0.98, so a strap's middle follows it: at 1.75 it
        // is at x -0.1775. With a radius of 0.071 it stands 0.005 proud of the cloth.
        foreach (var y in (ReadOnlySpan<float>)[1.15f, 1.75f]) load.Cylinder(new Vector3(-0.155f - (y - 1f) * 0.03f, y, -0.297f), new Vector3(-0.156f - (y - 1f) * 0.03f, y + 0.035f, -0.296f), 0.071f, 9);
        return OnBack(name, load);
    }

    /// <summary>A small flag on a <see cref="Pole"/>: who follows it must see it.</summary>
    public static Mesh Pennant(string name, GearColors colors)
    {
        var load = colors.Moulded();
        load.BevelBox(new Vector3(0.03f, 1.27f, -0.205f), new Vector3(0.24f, 0.26f, 0.11f), 0.018f);
        // The outline has a notch at 0.32 between two tails at 0.40. The half turn makes it stream
        // towards -x, and it spans 2.09 to 2.39, below the end of the pole at 2.42.
        load.Painted(Color.Hex(colors.Accent)).Push(new Vector3(0.147f, 2.24f, -0.262f), Look.Yaw(180f)).Extrude([new(0f, 0.15f), new(0.40f, 0.06f), new(0.32f, 0f), new(0.40f, -0.06f), new(0f, -0.15f)], 0.012f).Pop();
        return OnBack(name, load);
    }

    /// <summary>The barrel of a mortar, slung across the back, and the round plate it stands on.</summary>
    public static Mesh MortarLoad(string name, GearColors colors)
    {
        var load = new MeshBuilder().Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.4f));
        load.Cylinder(new Vector3(0f, 1.20f, -0.165f), new Vector3(0f, 1.20f, -0.205f), 0.235f, 16);
        load.Painted(Color.Hex(colors.Dark), null).Cylinder(new Vector3(0f, 1.20f, -0.205f), new Vector3(0f, 1.20f, -0.225f), 0.175f, 16);
        // From here to the Pop, y runs along the barrel, which leans 38 degrees towards the right
        // shoulder.
        load.Painted(Color.Hex(colors.Hard).Times(0.8f)).Push(new Vector3(0.02f, 1.42f, -0.285f), Look.Euler(0f, 0f, -38f));
        load.Cylinder(new Vector3(0f, -0.52f, 0f), new Vector3(0f, 0.58f, 0f), 0.062f, 11).Painted(Color.Hex(colors.Dark)).Cylinder(new Vector3(0f, 0.54f, 0f), new Vector3(0f, 0.60f, 0f), 0.072f, 11);
        load.Painted(Color.Hex(colors.Accent)).Cylinder(new Vector3(0f, 0.26f, 0f), new Vector3(0f, 0.31f, 0f), 0.066f, 11).Pop();
        return OnBack(name, load);
    }

    /// <summary>A box of belts at either hip.</summary>
    public static Mesh BeltBoxes(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var boxes = colors.Moulded();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            boxes.BevelBox(new Vector3(0.265f * side, 0.935f, -0.035f), new Vector3(0.125f, 0.20f, 0.265f), 0.012f);
            // The band is 0.006 wider and deeper than the box, so it shows all round. Hard is
            // painted again for the second box.
            boxes.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0.265f * side, 0.985f, -0.035f), new Vector3(0.131f, 0.025f, 0.271f), 0.004f).Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.35f));
        }

        // Hips rather than chest, so the boxes stay at the waist when the upper body turns; that
        // is why OnBack isn't used.
        worn.Append(boxes, _ => worn.On(HumanBone.Hips));
        return worn.Build(name);
    }
}
