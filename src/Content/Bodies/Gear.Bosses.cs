/*
 * Builds the wearable meshes for boss figures from fixed coordinates, with Y up, the front at
 * positive Z and the left side at negative X. The usual path is to fill a MeshBuilder with painted
 * primitives and append it to a Sculptor with a function that picks the bone pull for a point.
 * Build then turns the Sculptor into the named mesh. Paint is running state: a Painted call
 * colours the shapes after it until the next one, so the order of calls decides the colours. Hard
 * pieces take the pull of one bone and stay rigid, while what lies on the trunk bends with it.
 */
namespace Quellor.Content;

/// <summary>What bosses wear. Each is known by his outline alone.</summary>
internal static partial class Gear
{
    /// <summary>Sticks of explosive all around the chest, wired to a clock, and a quiver of longer ones that stands over the shoulders.</summary>
    public static Mesh BlastVest(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Cloth) };
        var (red, dark) = (Color.Hex(colors.Accent), Color.Hex(colors.Dark));
        Band(worn, 1.12f, 0.206f, 0.158f, 1.41f, 0.222f, 0.170f);
        var kit = new MeshBuilder();
        // Fourteen sticks stand 360 / 14, or about 25.7 degrees, apart.
        for (var i = 0; i < 14; i++)
        {
            var turn = i * 360f / 14f;
            var way = Look.Yaw(turn).Forward();
            // The ring is an ellipse, 0.232 to the sides but 0.182 to front and back, because a
            // chest is wider than it is deep.
            var at = new Vector3(way.X * 0.232f, 0f, way.Z * 0.182f - 0.006f);
            kit.Painted(red, red.Times(1.25f)).Cylinder(at + Vector3.UnitY * 1.165f, at + Vector3.UnitY * 1.40f, 0.028f, 9);
            // The fuse starts at the stick's top and leans inwards, since its upper end is drawn
            // 6% towards the body's axis.
            kit.Painted(dark).Cylinder(at + Vector3.UnitY * 1.40f, at * 0.94f + Vector3.UnitY * 1.44f, 0.007f, 5);
        }

        kit.Painted(dark);
        // Two straps hold the sticks. Seventeen points at 22.5 degrees run from 0 to 360, so the
        // last falls on the first and the tube closes without caps. Their radii are those of the
        // stick ring plus 0.029, just over a stick's own 0.028, which keeps the straps outside.
        // The pattern in the lambda matches every time and only serves to name the direction.
        foreach (var height in (ReadOnlySpan<float>)[1.215f, 1.350f])
            kit.Tube([.. Enumerable.Range(0, 17).Select(i => Look.Yaw(i * 22.5f).Forward() is var way ? new Vector3(way.X * 0.261f, height, way.Z * 0.211f - 0.006f) : default)], 0.011f, 5, caps: false);
        kit.Painted(dark, dark.Times(2f)).BevelBox(new Vector3(0f, 1.285f, 0.226f), new Vector3(0.13f, 0.10f, 0.045f), 0.010f);
        kit.Painted(new Color(1f, 0.35f, 0.10f)).BevelBox(new Vector3(0f, 1.295f, 0.250f), new Vector3(0.092f, 0.040f, 0.006f), 0.002f);
        // The height is clamped before it picks the pull, so the fuses, which reach 1.44, move
        // exactly like the stick tops at 1.40 and don't come away from them.
        worn.Append(kit, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));

        var quiver = colors.Sewn().BevelBox(new Vector3(0f, 1.30f, -0.285f), new Vector3(0.40f, 0.42f, 0.17f), 0.035f);
        for (var i = 0; i < 5; i++)
        {
            // The middle stick is the tallest. For i = 0 this gives x = -0.156 and top = 1.78, for
            // i = 2 it gives 0 and 1.88. The tip's x is then half as large again as the foot's,
            // which fans the sticks out.
            var (x, top) = ((i - 2) * 0.078f, 1.88f - 0.05f * Math.Abs(i - 2));
            var foot = new Vector3(x, 1.46f, -0.285f);
            var tip = new Vector3(x * 1.5f, top, -0.30f);
            // The yellow band runs from 72% to 84% of the stick's length along its slant, and is
            // 0.003 thicker so that it lies over the red.
            quiver.Painted(red, red.Times(1.25f)).Cylinder(foot, tip, 0.034f, 9).Painted(Color.Hex("#f0c23a")).Cylinder(Vector3.Lerp(foot, tip, 0.72f), Vector3.Lerp(foot, tip, 0.84f), 0.037f, 9);
            quiver.Painted(dark).Cylinder(tip, tip + new Vector3(0.02f, 0.05f, 0f), 0.007f, 5);
        }

        // Unlike the sticks around the chest, the quiver hangs on one bone and keeps its shape
        // when the trunk bends.
        worn.Append(quiver, _ => worn.On(HumanBone.UpperChest));
        Belt(worn, colors);
        return worn.Build(name);
    }

    /// <summary>The hard hat of a man who blows up houses, with a lamp, and cups over the ears.</summary>
    public static Mesh HardHat(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        // Rings go from the brim upwards. The first two make the brim's edge, the third steps in
        // from 0.138 to 0.112 in half width at nearly the same height, and the rest narrow to the
        // crown. The small negative Y in the depth axis dips the brim in front and lifts it
        // behind.
        worn.Skin(
        [
            new(new(0f, 1.725f, 0.012f), new(0.138f, 0f, 0f), new(0f, -0.006f, 0.172f), head), new(new(0f, 1.738f, 0.010f), new(0.138f, 0f, 0f), new(0f, -0.004f, 0.170f), head),
            new(new(0f, 1.744f, -0.004f), new(0.112f, 0f, 0f), new(0f, 0f, 0.132f), head), new(new(0f, 1.800f, -0.008f), new(0.104f, 0f, 0f), new(0f, 0f, 0.122f), head),
            new(new(0f, 1.845f, -0.010f), new(0.072f, 0f, 0f), new(0f, 0f, 0.086f), head), new(new(0f, 1.862f, -0.010f), new(0.026f, 0f, 0f), new(0f, 0f, 0.034f), head),
        ], 16);
        var kit = colors.Moulded().BevelBox(new Vector3(0f, 1.846f, -0.008f), new Vector3(0.036f, 0.036f, 0.190f), 0.010f);
        kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f)).Cylinder(new Vector3(0f, 1.795f, 0.110f), new Vector3(0f, 1.795f, 0.150f), 0.030f, 12);
        // The lens begins at 0.149, inside the housing that ends at 0.150, and stands out by
        // 0.003, so the two front faces never share a plane.
        kit.Painted(new Color(1f, 0.95f, 0.75f)).Cylinder(new Vector3(0f, 1.795f, 0.149f), new Vector3(0f, 1.795f, 0.153f), 0.024f, 12);
        worn.Append(kit, _ => head);
        worn.Append(Headset(colors), _ => head);
        return worn.Build(name);
    }

    /// <summary>Two fat tanks of fuel that tower over the helmet, a cage around them, and the hose that leads to the gun.</summary>
    public static Mesh FuelTanks(string name, GearColors colors)
    {
        var (red, dark) = (Color.Hex(colors.Accent), Color.Hex(colors.Dark));
        var load = new MeshBuilder();
        // Both tanks come from the same numbers, mirrored by the sign of x. At 0.155 from the
        // middle with a radius of 0.132 they leave a gap of 0.046 between them.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            var x = 0.155f * side;
            const float z = -0.345f;
            load.Painted(red, red.Times(1.2f)).Loft([(new(x, 0.98f, z), 0.060f), (new(x, 1.02f, z), 0.132f), (new(x, 1.78f, z), 0.132f), (new(x, 1.88f, z), 0.092f), (new(x, 1.915f, z), 0.034f)], 16);
            load.Painted(Color.Hex("#e8b92e"), null).Cylinder(new Vector3(x, 1.10f, z), new Vector3(x, 1.16f, z), 0.136f, 16).Cylinder(new Vector3(x, 1.62f, z), new Vector3(x, 1.68f, z), 0.136f, 16);
            load.Painted(dark, dark.Times(1.8f)).Cylinder(new Vector3(x, 1.905f, z), new Vector3(x, 1.985f, z), 0.026f, 8).BevelBox(new Vector3(x, 1.985f, z), new Vector3(0.09f, 0.022f, 0.030f), 0.006f);
        }

        load.Painted(dark, dark.Times(1.8f)).BevelBox(new Vector3(0f, 1.36f, -0.215f), new Vector3(0.40f, 0.52f, 0.05f), 0.015f);
        // The bars keep the dark paint set for the back plate, as does the hose. Their width of
        // 0.60 just covers the tanks, whose outer sides lie at 0.287 from the middle.
        foreach (var height in (ReadOnlySpan<float>)[1.26f, 1.50f]) load.BevelBox(new Vector3(0f, height, -0.35f), new Vector3(0.60f, 0.035f, 0.29f), 0.012f);
        // The hose starts within the right tank's valve, which spans 1.905 to 1.985, and comes
        // round the right side to end in front of the hip. Move the tanks and its first point must
        // follow.
        load.Tube([new(0.155f, 1.96f, -0.345f), new(0.34f, 1.86f, -0.30f), new(0.42f, 1.50f, -0.16f), new(0.37f, 1.20f, 0.02f), new(0.30f, 1.06f, 0.16f)], 0.026f, 8);
        return OnBack(name, load);
    }

    /// <summary>The skin of a wolf: its head over his, with ears and teeth, the rest around his shoulders.</summary>
    public static Mesh WolfSkin(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        var chest = worn.On(HumanBone.UpperChest);
        // The lowest ring is pulled half by the neck and half by the head, so the hide bends at
        // the nape instead of tearing away from it. It stays open below for the neck to pass
        // through.
        worn.Skin(
        [
            new(new(0f, 1.560f, -0.060f), new(0.120f, 0f, 0f), new(0f, -0.020f, 0.100f), worn.Between(HumanBone.Neck, HumanBone.Head, 0.5f)), new(new(0f, 1.690f, -0.040f), new(0.122f, 0f, 0f), new(0f, 0.035f, 0.125f), head),
            new(new(0f, 1.785f, -0.018f), new(0.118f, 0f, 0f), new(0f, 0.030f, 0.138f), head), new(new(0f, 1.850f, 0f), new(0.086f, 0f, 0f), new(0f, 0.010f, 0.110f), head), new(new(0f, 1.870f, 0f), new(0.034f, 0f, 0f), new(0f, 0f, 0.040f), head),
        ], 14, closeFirst: false);
        var face = colors.Moulded();
        face.Loft([(new(0f, 1.815f, 0.06f), 0.088f), (new(0f, 1.800f, 0.155f), 0.062f), (new(0f, 1.780f, 0.235f), 0.044f), (new(0f, 1.775f, 0.262f), 0.028f)], 10);
        face.Painted(Color.Hex(colors.Dark)).Sphere(new Vector3(0f, 1.792f, 0.264f), 0.020f, 8);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            face.Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.3f)).Cylinder(new Vector3(0.072f * side, 1.845f, -0.01f), new Vector3(0.112f * side, 1.985f, -0.025f), 0.046f, 6, 0.004f);
            face.Painted(new Color(1f, 0.78f, 0.25f)).Sphere(new Vector3(0.047f * side, 1.838f, 0.118f), 0.014f, 8);
            face.Painted(Color.Hex("#e9e2cc"));
            // The teeth of each side go back from the snout's tip at z = 0.225, 0.190 and 0.155,
            // and taper downwards to a point.
            for (var tooth = 0; tooth < 3; tooth++) face.Cylinder(new Vector3(0.030f * side, 1.752f, 0.225f - tooth * 0.035f), new Vector3(0.030f * side, 1.722f, 0.225f - tooth * 0.035f), 0.007f, 5, 0.001f);
        }

        worn.Append(face, _ => head);
        Cape(worn, Color.Hex(colors.Hard).Times(0.9f), 1.0f);
        // Each row sits 0.085 lower and 0.038 wider than the last, from 1.485 and 0.185 to 1.230
        // and 0.299, so the hair overlaps like shingles. A seed per row keeps the rows from
        // sharing one pattern.
        for (var row = 0; row < 4; row++) worn.Append(Tufts(colors, 1.485f - row * 0.085f, 0.185f + row * 0.038f, 60 + row), _ => chest);
        return worn.Build(name);
    }

    /// <summary>A ring of hair that stands out from the shoulders.</summary>
    private static MeshBuilder Tufts(GearColors colors, float height, float radius, int seed)
    {
        const int count = 22;
        var hair = new MeshBuilder();
        var dice = new Dice(seed);
        for (var i = 0; i < count; i++)
        {
            // A step is about 16.4 degrees and the jitter at most 0.3 of it either way, so
            // neighbours stay at least 0.4 of a step apart and never change places.
            var angle = (i + dice.Range(-0.3f, 0.3f)) * 360f / count;
            // Leaves the ring open around angle zero. DeltaAngle wraps, so 343 degrees counts as
            // -17 and is skipped too. Tufts 0, 1 and 21 always drop out, while 2 and 20 depend on
            // the dice. A skipped tuft draws no further numbers, so changing this limit also
            // alters the tufts after it.
            if (MathF.Abs(Maths.DeltaAngle(0f, angle)) < 34f) continue;
            // The scaled direction is no longer of unit length: it makes the ring oval and the
            // hair longer at the sides than in front and behind.
            var way = Look.Yaw(angle).Forward() * new Vector3(1.25f, 1f, 0.72f);
            var foot = new Vector3(0f, height, -0.05f) + way * radius;
            hair.Painted(Color.Hex(dice.Chance(0.7f) ? colors.Hard : colors.Accent).Times(dice.Range(0.7f, 1.35f)));
            hair.Cylinder(foot, foot + way * dice.Range(0.05f, 0.09f) - Vector3.UnitY * dice.Range(0.07f, 0.13f), 0.030f, 4, 0.003f, caps: false);
        }

        return hair;
    }

    /// <summary>A thick sleeve for dogs to bite into.</summary>
    public static Mesh BiteSleeve(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var layout = HumanLayout.Human;
        Vector3 elbow = layout.Bones[layout.Index(HumanBone.LeftLowerArm)].Position, wrist = layout.Bones[layout.Index(HumanBone.LeftHand)].Position;
        var sleeve = new MeshBuilder();
        // Each cuff covers 0.16 of the forearm and the next begins 0.155 on, so they overlap
        // slightly and leave no gaps. The first starts at -0.05, a little behind the elbow, and
        // the last ends at 0.885, short of the wrist.
        for (var i = 0; i < 6; i++)
            sleeve.Painted(Color.Hex(i % 2 == 0 ? colors.Accent : colors.Dark), Color.Hex(colors.Accent).Times(1.3f)).Cylinder(Vector3.Lerp(elbow, wrist, -0.05f + i * 0.155f), Vector3.Lerp(elbow, wrist, 0.11f + i * 0.155f), 0.078f, 12);
        worn.Append(sleeve, _ => worn.On(HumanBone.LeftLowerArm));
        return worn.Build(name);
    }

    /// <summary>A crest of red hair over a painted face, and straps across the chest with the teeth of those before.</summary>
    public static Mesh WarPaint(string name, GearColors colors, float girth)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var head = worn.On(HumanBone.Head);
        var crest = new MeshBuilder();
        for (var i = 0; i < 9; i++)
        {
            // Nine spikes fan over the skull from -76 to 60 degrees, with 0 pointing straight up.
            var turn = -76f + i * 17f;
            var way = Look.Euler(-90f + turn, 0f).Forward();
            var foot = new Vector3(0f, 1.705f, -0.008f) + way * new Vector3(0f, 0.094f, 0.104f);
            // The sine varies the length between 0.10 and 0.16 without dice, so the crest is
            // ragged yet the same each time.
            crest.Painted(Color.Hex(colors.Accent), Color.Hex(colors.Accent).Times(1.4f)).Cylinder(foot, foot + way * (0.13f + 0.03f * MathF.Sin(i * 2.4f)), 0.026f, 5, 0.004f);
        }

        crest.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.697f, 0.094f), new Vector3(0.145f, 0.026f, 0.022f), 0.006f);
        worn.Append(crest, _ => head);
        var straps = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f));
        // Each strap runs from one shoulder across the breastbone to the opposite flank, and back
        // up behind to the same shoulder. The mirrored pair makes a cross.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            straps.Tube([new(0.14f * side, 1.47f, -0.03f), new(0.11f * side, 1.40f, 0.115f), new(0f, 1.27f, 0.150f), new(-0.15f * side, 1.10f, 0.095f), new(-0.155f * side, 1.08f, -0.03f), new(-0.05f * side, 1.24f, -0.136f), new(0.11f * side, 1.42f, -0.110f)], 0.020f, 6);
        // Teeth on a cord.
        Span<Vector3> cord = stackalloc Vector3[9];
        for (var i = 0; i < cord.Length; i++)
        {
            var x = (i - 4) * 0.034f;
            // A parabola hangs the cord: the middle is lowest and furthest forward at 1.405 and
            // 0.122, while the ends, at x = 0.136, rise to about 1.497 and fall back to about
            // 0.030.
            cord[i] = new Vector3(x, 1.405f + 5f * x * x, 0.122f - 5f * x * x);
            straps.Painted(Color.Hex("#e9e2cc")).Cylinder(cord[i], cord[i] - new Vector3(0f, 0.055f, -0.012f), 0.010f, 5, 0.002f);
        }

        straps.Painted(Color.Hex(colors.Dark)).Tube(cord, 0.006f, 4);
        // Set only after the crest is on, so that the girth is meant for the straps and belt and
        // not for the head.
        worn.Girth = girth;
        worn.Append(straps, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));
        Belt(worn, colors);
        return worn.Build(name);
    }
}
