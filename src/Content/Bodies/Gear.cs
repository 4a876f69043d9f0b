namespace Quellor.Content;

/// <summary>
/// Everything that can be put on a human body. Pieces are modelled in the space of the standing model, which is 1.80 m tall
/// and looks along +z.
/// </summary>
internal static partial class Gear
{
    private static readonly Color Glass = Color.Hex("#1b2430");

    /// <summary>Something before the eyes through which one sees them.</summary>
    private static void SeeThrough(Sculptor worn, MeshBuilder pane)
    {
        var grain = worn.Grain;
        worn.Grain = Grain.SternFace;
        worn.Append(pane, _ => worn.On(HumanBone.Head));
        worn.Grain = grain;
    }

    /// <summary>A plate carrier: a soft shell around the chest, plates before and behind, magazines in front.</summary>
    /// <param name="girth">Of the one who wears it.</param>
    public static Mesh Vest(string name, GearColors colors, int magazines = 3, bool radio = true, float girth = 1f)
    {
        var vest = new Sculptor(HumanLayout.Human) { Girth = girth };
        Shell(vest, Color.Hex(colors.Cloth).Times(0.86f));
        var kit = colors.Sewn();
        // Plates with cut corners, and the straps that carry them over the shoulders.
        foreach (var side in (ReadOnlySpan<float>)[1f, -1f])
        {
            kit.Push(new Vector3(0f, 1.265f, side > 0f ? 0.120f : -0.134f), Look.Yaw(side > 0f ? 180f : 0f))
                .Push(new Vector3(0f, 0f, -0.038f)).Extrude([new(-0.085f, 0.155f), new(0.085f, 0.155f), new(0.135f, 0.07f), new(0.135f, -0.155f), new(-0.135f, -0.155f), new(-0.135f, 0.07f)], 0.04f, 0.012f).Pop().Pop();
            Strap(kit, 0.105f * side);
        }

        kit.Divide(1.25f);

        for (var i = 0; i < magazines; i++)
        {
            var x = (i - (magazines - 1) * 0.5f) * 0.088f;
            kit.Painted(Color.Hex(colors.Cloth).Times(0.92f), Color.Hex(colors.Cloth).Times(1.2f)).BevelBox(new Vector3(x, 1.135f, 0.172f - MathF.Abs(x) * 0.12f), new Vector3(0.076f, 0.135f, 0.045f), 0.01f);
            kit.Painted(Color.Hex(colors.Dark)).BevelBox(new Vector3(x, 1.208f, 0.170f - MathF.Abs(x) * 0.12f), new Vector3(0.058f, 0.035f, 0.028f), 0.006f);
        }

        kit.Painted(Color.Hex(colors.Cloth), Color.Hex(colors.Cloth).Times(1.2f));
        kit.BevelBox(new Vector3(0.188f, 1.13f, 0.03f), new Vector3(0.05f, 0.13f, 0.10f), 0.014f);
        kit.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(-0.07f, 1.372f, 0.170f), new Vector3(0.055f, 0.032f, 0.008f), 0.002f);
        if (radio)
        {
            kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.6f)).BevelBox(new Vector3(-0.188f, 1.20f, 0.01f), new Vector3(0.042f, 0.15f, 0.068f), 0.008f);
            kit.Cylinder(new Vector3(-0.19f, 1.27f, -0.005f), new Vector3(-0.205f, 1.50f, -0.03f), 0.005f, 5);
        }

        vest.Append(kit, at => HumanSkin.TrunkPull(vest, Math.Clamp(at.Y, 1.13f, 1.40f)));
        Belt(vest, colors);
        return vest.Build(name);
    }

    /// <summary>What closes around the chest, and carries whatever is fixed before and behind it.</summary>
    private static void Shell(Sculptor onto, Color paint)
    {
        ReadOnlySpan<(float Y, float Z, float Width, float Depth)> rows =
            [(1.075f, -0.004f, 0.172f, 0.126f), (1.160f, -0.004f, 0.180f, 0.133f), (1.260f, -0.006f, 0.194f, 0.143f), (1.345f, -0.014f, 0.190f, 0.141f), (1.395f, -0.020f, 0.168f, 0.128f)];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
            rings[i] = new(new(0f, rows[i].Y, rows[i].Z), new(rows[i].Width, 0f, 0f), new(0f, 0f, rows[i].Depth), HumanSkin.TrunkPull(onto, rows[i].Y), 0.6f);
        onto.Paint = paint;
        onto.Skin(rings, 12);
    }

    /// <summary>From the plate before the chest over the shoulder to the one behind.</summary>
    private static void Strap(MeshBuilder kit, float x)
    {
        ReadOnlySpan<(float Y, float Z, float Wide)> way = [(1.385f, 0.122f, 0.022f), (1.445f, 0.088f, 0.025f), (1.495f, 0.024f, 0.031f), (1.490f, -0.078f, 0.031f), (1.375f, -0.158f, 0.022f)];
        var sections = new MeshBuilder.Section[way.Length];
        for (var i = 0; i < way.Length; i++)
        {
            var (before, after) = (way[Math.Max(i - 1, 0)], way[Math.Min(i + 1, way.Length - 1)]);
            var out_ = new Vector3(0f, before.Z - after.Z, after.Y - before.Y).Direction();
            sections[i] = new(new Vector3(x, way[i].Y, way[i].Z), new Vector3(way[i].Wide, -0.25f * way[i].Wide * MathF.Sign(x), 0f), out_ * 0.008f, 0.7f);
        }

        kit.Skin(sections, 4, caps: false);
    }

    /// <summary>A strap around the trunk, close enough to it to bend with it.</summary>
    private static void Band(Sculptor onto, float low, float lowWidth, float lowDepth, float high, float highWidth, float highDepth)
    {
        onto.Skin(
        [
            new(new(0f, low, -0.006f), new(lowWidth, 0f, 0f), new(0f, 0f, lowDepth), HumanSkin.TrunkPull(onto, low), 0.25f),
            new(new(0f, high, -0.005f), new(highWidth, 0f, 0f), new(0f, 0f, highDepth), HumanSkin.TrunkPull(onto, high), 0.25f),
        ], 10, closeFirst: false, closeLast: false);
    }

    private static void Belt(Sculptor onto, GearColors colors)
    {
        onto.Paint = Color.Hex(colors.Dark);
        var hips = onto.Between(HumanBone.Hips, HumanBone.Spine, 0.35f);
        Band(onto, 0.992f, 0.174f, 0.123f, 1.038f, 0.165f, 0.117f);
        var pouches = colors.Sewn();
        pouches.BevelBox(new Vector3(-0.155f, 1.0f, -0.075f), new Vector3(0.07f, 0.10f, 0.09f), 0.015f).BevelBox(new Vector3(0.16f, 1.005f, -0.06f), new Vector3(0.06f, 0.09f, 0.10f), 0.015f);
        pouches.BevelBox(new Vector3(0.02f, 1.0f, -0.142f), new Vector3(0.14f, 0.085f, 0.05f), 0.015f);
        onto.Append(pouches, _ => hips);
    }

    /// <summary>A band of pouches and two straps: all that a light man carries.</summary>
    /// <param name="girth">Of the one who wears it.</param>
    public static Mesh ChestRig(string name, GearColors colors, float girth = 1f)
    {
        var rig = new Sculptor(HumanLayout.Human) { Girth = girth };
        var kit = colors.Sewn();
        for (var i = 0; i < 4; i++)
        {
            var x = (i - 1.5f) * 0.078f;
            kit.Push(new Vector3(x, 1.175f, 0.148f - MathF.Abs(x) * 0.22f), Look.Yaw(x * 220f)).BevelBox(Vector3.Zero, new Vector3(0.07f, 0.14f, 0.045f), 0.012f).Pop();
        }

        kit.Painted(Color.Hex(colors.Dark));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.Tube([new(0.09f * side, 1.24f, 0.135f), new(0.105f * side, 1.38f, 0.105f), new(0.095f * side, 1.478f, -0.02f), new(0.085f * side, 1.445f, -0.122f), new(0.03f * side, 1.35f, -0.140f), new(-0.08f * side, 1.145f, -0.104f)], 0.014f, 5);
        }

        rig.Append(kit, at => HumanSkin.TrunkPull(rig, Math.Clamp(at.Y, 1.13f, 1.40f)));
        rig.Paint = Color.Hex(colors.Dark);
        Band(rig, 1.125f, 0.164f, 0.116f, 1.165f, 0.168f, 0.119f);
        Belt(rig, colors);
        return rig.Build(name);
    }

    /// <summary>A cut-away helmet with rails, ear cups and a mount for night sights.</summary>
    public static Mesh Helmet(string name, GearColors colors, bool headset = true, bool nightSight = false)
    {
        var helmet = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = helmet.On(HumanBone.Head);
        Dome(helmet, head, 1f);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.7f));
        kit.BevelBox(new Vector3(0f, 1.768f, 0.128f), new Vector3(0.036f, 0.034f, 0.018f), 0.004f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.Push(new Vector3(0.110f * side, 1.735f, 0.0f), Look.Euler(8f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.012f, 0.022f, 0.12f), 0.003f).Pop();
            if (headset) kit.Push(new Vector3(0.092f * side, 1.668f, 0.0f), Look.Euler(0f, 0f, 8f * side)).BevelBox(Vector3.Zero, new Vector3(0.05f, 0.085f, 0.065f), 0.016f).Pop();
        }

        if (headset) kit.Tube([new(-0.105f, 1.645f, 0.03f), new(-0.085f, 1.61f, 0.08f), new(-0.035f, 1.605f, 0.108f)], 0.005f, 5);
        if (nightSight)
        {
            kit.Push(new Vector3(0f, 1.815f, 0.135f), Look.Euler(-32f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.045f, 0.055f, 0.035f), 0.008f);
            foreach (var x in (ReadOnlySpan<float>)[-0.022f, 0.022f]) kit.Cylinder(new Vector3(x, 0.02f, -0.01f), new Vector3(x, 0.105f, -0.01f), 0.019f, 7);
            kit.Pop();
        }

        kit.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.775f, -0.128f), new Vector3(0.05f, 0.028f, 0.01f), 0.003f);
        helmet.Append(kit, _ => head);
        return helmet.Build(name);
    }

    private static void Dome(Sculptor onto, BoneWeights head, float size)
    {
        ReadOnlySpan<(float Y, float Tilt, float Width, float Depth)> rows =
            [(1.683f, 0.030f, 0.103f, 0.124f), (1.702f, 0.028f, 0.113f, 0.136f), (1.755f, 0.014f, 0.112f, 0.133f), (1.802f, 0.006f, 0.095f, 0.112f), (1.833f, 0f, 0.060f, 0.072f), (1.843f, 0f, 0.022f, 0.026f)];
        var rings = new Sculptor.Ring[rows.Length];
        for (var i = 0; i < rows.Length; i++)
            rings[i] = new(new(0f, 1.70f + (rows[i].Y - 1.70f) * size, -0.006f), new(rows[i].Width * size, 0f, 0f), new(0f, rows[i].Tilt, rows[i].Depth * size), head);
        onto.Skin(rings, 12);
    }

    /// <summary>Dark glasses that bend around the face.</summary>
    public static Mesh Glasses(string name, GearColors colors)
    {
        var glasses = new Sculptor(HumanLayout.Human);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark));
        var panes = new MeshBuilder().Painted(Color.Hex("#4a5058"), Glass.Times(2f));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            panes.Push(new Vector3(0.035f * side, 1.692f, 0.094f), Look.Euler(0f, 20f * side)).BevelBox(Vector3.Zero, new Vector3(0.064f, 0.036f, 0.014f), 0.006f).Pop();
            kit.BevelBox(new Vector3(0.078f * side, 1.700f, 0.035f), new Vector3(0.006f, 0.010f, 0.09f), 0.002f);
        }

        SeeThrough(glasses, panes);

        glasses.Append(kit, _ => glasses.On(HumanBone.Head));
        return glasses.Build(name);
    }

    /// <summary>Wide goggles with one tinted glass over both eyes.</summary>
    public static Mesh Goggles(string name, GearColors colors)
    {
        var goggles = new Sculptor(HumanLayout.Human);
        var head = goggles.On(HumanBone.Head);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.6f));
        kit.BevelBox(new Vector3(0f, 1.690f, 0.086f), new Vector3(0.148f, 0.062f, 0.044f), 0.018f);
        goggles.Append(kit, _ => head);
        SeeThrough(goggles, new MeshBuilder().Painted(Color.Hex("#8f7a5e"), Glass.Times(2.2f)).BevelBox(new Vector3(0f, 1.692f, 0.104f), new Vector3(0.126f, 0.044f, 0.022f), 0.006f));
        return goggles.Build(name);
    }

    /// <summary>A field pack. The large one reaches 0.43 m behind the middle of the body, the small one 0.36 m.</summary>
    public static Mesh Backpack(string name, GearColors colors, bool large)
    {
        var pack = new Sculptor(HumanLayout.Human);
        var kit = colors.Sewn();
        var deep = large ? 0.22f : 0.15f;
        kit.BevelBox(new Vector3(0f, 1.27f, -0.155f - deep * 0.5f), new Vector3(0.30f, large ? 0.46f : 0.38f, deep), 0.045f);
        kit.BevelBox(new Vector3(0f, 1.18f, -0.155f - deep - 0.02f), new Vector3(0.22f, 0.20f, 0.07f), 0.022f);
        kit.Push(new Vector3(0f, large ? 1.485f : 1.445f, -0.15f - deep * 0.5f), Look.Euler(-12f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.31f, 0.05f, deep + 0.03f), 0.018f).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) kit.BevelBox(new Vector3(0.175f * side, 1.19f, -0.20f), new Vector3(0.07f, 0.22f, 0.11f), 0.02f);
        if (large) kit.Painted(Color.Hex(colors.Dark).Times(1.3f)).Cylinder(new Vector3(-0.18f, 1.03f, -0.25f), new Vector3(0.18f, 1.03f, -0.25f), 0.062f, 10);
        kit.Painted(Color.Hex(colors.Dark));
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            kit.BevelBox(new Vector3(0.085f * side, 1.27f, -0.158f - deep), new Vector3(0.022f, 0.36f, 0.014f), 0.004f);
        pack.Append(kit, _ => pack.On(HumanBone.UpperChest));
        return pack.Build(name);
    }

    /// <summary>Pads on both knees, and a holster on the right thigh.</summary>
    /// <param name="legs">How thick the legs are; see <see cref="Physique"/>.</param>
    public static Mesh Pads(string name, GearColors colors, bool holster = true, float legs = 1f)
    {
        var pads = new Sculptor(HumanLayout.Human);
        var thicker = legs - 1f;
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var shin = pads.On(side < 0f ? HumanBone.LeftLowerLeg : HumanBone.RightLowerLeg);
            var kit = colors.Moulded();
            kit.Push(new Vector3(0.102f * side, 0.470f, 0.084f + 0.070f * thicker), Look.Euler(-4f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.100f, 0.135f, 0.034f), 0.016f).Pop();
            pads.Append(kit, _ => shin);
            pads.Paint = Color.Hex(colors.Dark);
            pads.Skin([new(new(0.103f * side, 0.425f, 0.004f), new(0.067f * legs, 0f, 0f), new(0f, 0f, 0.074f * legs), shin), new(new(0.103f * side, 0.452f, 0.006f), new(0.067f * legs, 0f, 0f), new(0f, 0f, 0.074f * legs), shin)], 7, closeFirst: false, closeLast: false);
        }

        if (holster)
        {
            var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.6f));
            kit.Push(new Vector3(0.203f + 0.090f * thicker, 0.80f, 0.01f), Look.Euler(0f, 0f, 3f)).BevelBox(Vector3.Zero, new Vector3(0.04f, 0.19f, 0.09f), 0.012f).Pop();
            kit.BevelBox(new Vector3(0.208f + 0.090f * thicker, 0.905f, -0.01f), new Vector3(0.03f, 0.05f, 0.06f), 0.008f);
            pads.Append(kit, _ => pads.On(HumanBone.RightUpperLeg));
        }

        return pads.Build(name);
    }

    /// <summary>A soft hat with a wide brim, and a scarf around neck and chin.</summary>
    public static Mesh HatAndScarf(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.722f, -0.004f), new(0.084f, 0f, 0f), new(0f, 0.008f, 0.104f), head), new(new(0f, 1.775f, -0.008f), new(0.083f, 0f, 0f), new(0f, 0.004f, 0.102f), head),
            new(new(0f, 1.812f, -0.010f), new(0.068f, 0f, 0f), new(0f, 0f, 0.082f), head), new(new(0f, 1.820f, -0.010f), new(0.030f, 0f, 0f), new(0f, 0f, 0.036f), head),
        ], 10, closeFirst: false);
        worn.Skin(
        [
            new(new(0f, 1.716f, -0.004f), new(0.142f, 0f, 0f), new(0f, -0.006f, 0.162f), head), new(new(0f, 1.736f, -0.004f), new(0.084f, 0f, 0f), new(0f, 0.008f, 0.104f), head),
        ], 12);
        worn.Paint = Color.Hex(colors.Accent);
        var neck = worn.Between(HumanBone.UpperChest, HumanBone.Neck, 0.5f);
        worn.Skin(
        [
            new(new(0f, 1.445f, -0.005f), new(0.125f, 0f, 0f), new(0f, -0.030f, 0.105f), worn.On(HumanBone.UpperChest)), new(new(0f, 1.490f, -0.010f), new(0.118f, 0f, 0f), new(0f, -0.018f, 0.112f), neck),
            new(new(0f, 1.540f, -0.006f), new(0.094f, 0f, 0f), new(0f, -0.006f, 0.100f), neck), new(new(0f, 1.575f, 0.002f), new(0.066f, 0f, 0f), new(0f, 0f, 0.082f), worn.Between(HumanBone.Neck, HumanBone.Head, 0.6f)),
        ], 10, closeFirst: false, closeLast: false);
        return worn.Build(name);
    }

    /// <summary>The armour of bomb troops: a closed helmet in a high collar, plates on everything.</summary>
    public static Mesh BombSuit(string name, GearColors colors, Physique build)
    {
        var suit = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = suit.On(HumanBone.Head);
        suit.Skin(
        [
            new(new(0f, 1.565f, 0.010f), new(0.100f, 0f, 0f), new(0f, 0f, 0.120f), head, 0.2f), new(new(0f, 1.610f, 0.008f), new(0.132f, 0f, 0f), new(0f, 0f, 0.152f), head, 0.2f),
            new(new(0f, 1.720f, 0.000f), new(0.142f, 0f, 0f), new(0f, 0f, 0.160f), head, 0.15f), new(new(0f, 1.815f, -0.006f), new(0.122f, 0f, 0f), new(0f, 0f, 0.138f), head, 0.1f),
            new(new(0f, 1.868f, -0.010f), new(0.074f, 0f, 0f), new(0f, 0f, 0.084f), head), new(new(0f, 1.882f, -0.010f), new(0.026f, 0f, 0f), new(0f, 0f, 0.030f), head),
        ], 12);
        var face = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f)).BevelBox(new Vector3(0f, 1.715f, 0.128f), new Vector3(0.210f, 0.118f, 0.072f), 0.030f);
        face.Painted(Glass, Glass.Times(2.4f)).BevelBox(new Vector3(0f, 1.718f, 0.150f), new Vector3(0.178f, 0.078f, 0.044f), 0.020f);
        face.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.83f, 0.128f), new Vector3(0.05f, 0.02f, 0.02f), 0.005f);
        suit.Append(face, _ => head);

        var chest = suit.On(HumanBone.UpperChest);
        suit.Paint = Color.Hex(colors.Cloth);
        suit.Skin(
        [
            new(new(0f, 1.440f, -0.010f), new(0.225f, 0f, 0f), new(0f, 0f, 0.175f), chest, 0.3f), new(new(0f, 1.520f, -0.006f), new(0.205f, 0f, 0f), new(0f, -0.010f, 0.185f), chest, 0.2f),
            new(new(0f, 1.600f, -0.010f), new(0.185f, 0f, 0f), new(0f, -0.020f, 0.180f), chest, 0.1f), new(new(0f, 1.490f, -0.010f), new(0.140f, 0f, 0f), new(0f, -0.018f, 0.130f), chest, 0.1f),
        ], 12, closeFirst: false, closeLast: false);

        var plates = colors.Moulded();
        plates.BevelBox(new Vector3(0f, 1.325f, 0.185f), new Vector3(0.37f, 0.25f, 0.06f), 0.03f).BevelBox(new Vector3(0f, 1.13f, 0.178f), new Vector3(0.33f, 0.13f, 0.05f), 0.024f);
        plates.BevelBox(new Vector3(0f, 1.27f, -0.20f), new Vector3(0.36f, 0.34f, 0.06f), 0.03f);
        plates.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.385f, 0.212f), new Vector3(0.18f, 0.05f, 0.012f), 0.004f);
        suit.Append(plates, at => HumanSkin.TrunkPull(suit, Math.Clamp(at.Y, 1.12f, 1.40f)));
        var hips = suit.On(HumanBone.Hips);
        suit.Append(colors.Sewn().BevelBox(new Vector3(0f, 0.875f, 0.155f), new Vector3(0.20f, 0.27f, 0.045f), 0.02f), _ => hips);
        suit.Paint = Color.Hex(colors.Dark);
        suit.Skin([new(new(0f, 0.985f, -0.008f), new(0.216f, 0f, 0f), new(0f, 0f, 0.156f), hips, 0.3f), new(new(0f, 1.055f, -0.006f), new(0.206f, 0f, 0f), new(0f, 0f, 0.150f), hips, 0.3f)], 12);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) ArmGuard(suit, colors, side < 0f ? HumanBone.LeftUpperArm : HumanBone.RightUpperArm, side, 0.12f, 0.72f, 0.063f * build.Arms);
        Limbs(suit, colors, build);
        return suit.Build(name);
    }

    /// <summary>Guards on forearms, thighs, knees and shins.</summary>
    private static void Limbs(Sculptor suit, GearColors colors, Physique build)
    {
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var leg = side < 0f ? HumanBone.LeftUpperLeg : HumanBone.RightUpperLeg;
            ArmGuard(suit, colors, side < 0f ? HumanBone.LeftLowerArm : HumanBone.RightLowerArm, side, 0.22f, 0.84f, 0.050f * build.Arms);
            Guard(suit, colors, leg, new(0.098f * side, 0.60f, 0f), new(0.096f * side, 0.83f, 0.006f), Vector3.UnitZ, 0.088f * build.Legs, 0.108f * build.Legs);
            Guard(suit, colors, leg + 1, new(0.103f * side, 0.445f, 0.010f), new(0.102f * side, 0.565f, 0.016f), Vector3.UnitZ, 0.071f * build.Legs, 0.080f * build.Legs);
            Guard(suit, colors, leg + 1, new(0.105f * side, 0.215f, -0.014f), new(0.103f * side, 0.430f, -0.002f), Vector3.UnitZ, 0.069f * build.Legs, 0.080f * build.Legs);
        }
    }

    /// <param name="from">Where it begins on its bone, 0 to 1.</param>
    private static void ArmGuard(Sculptor suit, GearColors colors, HumanBone bone, float side, float from, float to, float thick)
    {
        var layout = HumanLayout.Human;
        Vector3 start = layout.Bones[layout.Index(bone)].Position, end = layout.Bones[layout.Index(bone + 1)].Position;
        var outside = Vector3.Transform(Vector3.UnitY, Look.Around(Vector3.UnitZ, -HumanLayout.ArmDrop * side));
        Guard(suit, colors, bone, Vector3.Lerp(start, end, to), Vector3.Lerp(start, end, from), outside, thick, thick);
    }

    /// <summary>A plate bent around the outer half of a limb.</summary>
    /// <param name="wide">From the middle of the limb to its sides.</param>
    /// <param name="deep">From the middle of the limb outwards.</param>
    private static void Guard(Sculptor suit, GearColors colors, HumanBone bone, Vector3 from, Vector3 to, Vector3 outwards, float wide, float deep)
    {
        var length = Vector3.Distance(from, to);
        var plate = colors.Moulded().Push(from, Look.Along(to - from, outwards)).Extrude(Bend(stackalloc Vector2[8], wide, deep), length, 0.010f);
        // A strap holds it.
        plate.Push(Vector3.UnitZ * length * 0.62f, Quaternion.Identity).Painted(Color.Hex(colors.Dark)).Extrude(Bend(stackalloc Vector2[8], wide + 0.004f, deep + 0.004f), 0.024f).Pop();
        suit.Append(plate.Pop(), _ => suit.On(bone));
    }

    /// <summary>The outer half of something between an oval and a box, filled in.</summary>
    private static ReadOnlySpan<Vector2> Bend(Span<Vector2> points, float wide, float deep)
    {
        for (var i = 0; i < points.Length; i++)
        {
            var (up, across) = MathF.SinCos(MathF.PI * i / (points.Length - 1));
            points[i] = new Vector2(-wide * MathF.CopySign(MathF.Pow(MathF.Abs(across), 0.7f), across), deep * (1.1f * MathF.Pow(Math.Max(up, 0f), 0.7f) - 0.1f));
        }

        return points;
    }
}
