/*
 * Builds headwear as meshes in the space of a standing body, in metres. A method makes a Sculptor,
 * skins soft shells from elliptical rings that each name the bones pulling them, then appends hard
 * parts from a MeshBuilder and calls Build. The Sculptor's Paint is read from its current state,
 * so it is set before the Skin it is meant for, and Scarf and Cape leave their own colour behind.
 * Cape also returns its rings, along which Camouflage hangs its strips. Headset gives back loose
 * parts, and the caller decides what pulls them.
 */
namespace Quellor.Content;

/// <summary>What is worn on the head. From afar it says more about a soldier than all the rest.</summary>
internal static partial class Gear
{
    /// <summary>A knitted cap, rolled up at the rim, and a scarf over mouth and neck whose ends hang down behind.</summary>
    public static Mesh CapAndScarf(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        // The rolled rim is the step between the second and third ring: 8 mm inwards within 4 mm
        // of height. The lower end stays open, as the head fills it.
        worn.Skin(
        [
            new(new(0f, 1.722f, -0.010f), new(0.090f, 0f, 0f), new(0f, 0.020f, 0.106f), head), new(new(0f, 1.752f, -0.012f), new(0.090f, 0f, 0f), new(0f, 0.016f, 0.106f), head),
            new(new(0f, 1.756f, -0.012f), new(0.082f, 0f, 0f), new(0f, 0.014f, 0.100f), head), new(new(0f, 1.800f, -0.016f), new(0.062f, 0f, 0f), new(0f, 0.006f, 0.076f), head),
            new(new(0f, 1.818f, -0.018f), new(0.026f, 0f, 0f), new(0f, 0f, 0.032f), head),
        ], 10, closeFirst: false);
        // Scarf changes the Sculptor's paint and doesn't set it back, so the cap has to be skinned
        // before it.
        Scarf(worn, Color.Hex(colors.Accent));
        var ends = new MeshBuilder().Painted(Color.Hex(colors.Accent).Times(0.92f));
        ends.Loft([(new(-0.025f, 1.500f, -0.122f), 0.024f), (new(-0.045f, 1.400f, -0.146f), 0.040f), (new(-0.060f, 1.240f, -0.138f), 0.032f)], 6, flatten: 0.25f);
        ends.Loft([(new(0.015f, 1.505f, -0.124f), 0.022f), (new(0.030f, 1.420f, -0.152f), 0.036f), (new(0.035f, 1.310f, -0.146f), 0.028f)], 6, flatten: 0.25f);
        // The ends start at 1.50 by the neck, but the limit pulls them like points at 1.40 and
        // below, so they hang from the trunk and not from the turning head.
        worn.Append(ends, at => HumanSkin.TrunkPull(worn, Math.Clamp(at.Y, 1.13f, 1.40f)));
        return worn.Build(name);
    }

    /// <summary>A cloth over nose and mouth, drawn tight around the neck, with a corner on the chest.</summary>
    private static void Scarf(Sculptor worn, Color paint)
    {
        worn.Paint = paint;
        var (neck, head) = (worn.Between(HumanBone.UpperChest, HumanBone.Neck, 0.5f), worn.On(HumanBone.Head));
        // The pull passes ring by ring from the chest over the neck to the head, so the cloth
        // twists softly when he looks aside. Give two neighbouring rings very different pulls and
        // it creases there.
        worn.Skin(
        [
            Fold(1.430f, -0.002f, 0.100f, -0.052f, 0.104f, worn.On(HumanBone.UpperChest)), Fold(1.492f, -0.022f, 0.112f, -0.018f, 0.108f, neck), Fold(1.545f, -0.018f, 0.086f, -0.006f, 0.096f, neck),
            Fold(1.582f, 0.002f, 0.072f, 0f, 0.092f, worn.Between(HumanBone.Neck, HumanBone.Head, 0.6f)), Fold(1.630f, 0.014f, 0.078f, 0.002f, 0.113f, head), Fold(1.688f, 0.014f, 0.082f, 0.004f, 0.115f, head),
        ], 10, closeFirst: false, closeLast: false);

        // A negative rise lowers the front and lifts the back. The first fold has its middle at
        // 1.430 and a rise of -0.052, so it reaches down to 1.378 on the chest, which makes the
        // corner.
        static Sculptor.Ring Fold(float y, float z, float width, float rise, float depth, BoneWeights pull) => new(new(0f, y, z), new(width, 0f, 0f), new(0f, rise, depth), pull);
    }

    /// <summary>A deep hood that ends in a point behind, and the short cape it belongs to.</summary>
    public static Mesh HoodAndCape(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Cloth) };
        var head = worn.On(HumanBone.Head);
        var neck = worn.Between(HumanBone.Neck, HumanBone.Head, 0.4f);
        var shade = Color.Hex(colors.Dark).Times(0.6f);
        // The last rings shrink while their middles move back, from z -0.026 to -0.105, and that
        // draws the hood out into its point.
        worn.Skin(
        [
            new(new(0f, 1.500f, -0.025f), new(0.130f, 0f, 0f), new(0f, -0.030f, 0.110f), worn.Between(HumanBone.UpperChest, HumanBone.Neck, 0.5f)),
            new(new(0f, 1.580f, -0.030f), new(0.108f, 0f, 0f), new(0f, -0.012f, 0.112f), neck), new(new(0f, 1.680f, -0.022f), new(0.116f, 0f, 0f), new(0f, 0f, 0.122f), head),
            new(new(0f, 1.770f, -0.026f), new(0.108f, 0f, 0f), new(0f, 0.022f, 0.136f), head), new(new(0f, 1.830f, -0.052f), new(0.070f, 0f, 0f), new(0f, 0.030f, 0.098f), head),
            new(new(0f, 1.868f, -0.105f), new(0.022f, 0f, 0f), new(0f, 0.010f, 0.036f), head),
        ], 12);
        // In the dark of the hood a masked face, of which one sees the eyes.
        var face = new MeshBuilder().Painted(shade).Push(new Vector3(0f, 1.682f, 0.080f), Look.Euler(-5f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.132f, 0.150f, 0.026f), 0.012f).Pop();
        face.Painted(Color.Hex(colors.Dark).Times(1.5f)).Ellipsoid(new Vector3(0f, 1.640f, 0.084f), new Vector3(0.050f, 0.046f, 0.020f), 10).Ellipsoid(new Vector3(0f, 1.668f, 0.098f), new Vector3(0.012f, 0.020f, 0.014f), 6);
        worn.Append(face, _ => head);
        SeeThrough(worn, new MeshBuilder().Painted(Color.Hex("#8a6550")).BevelBox(new Vector3(0f, 1.698f, 0.094f), new Vector3(0.112f, 0.040f, 0.014f), 0.005f));
        // This comes after the hood because Cape changes the paint. With a hem of 1.06 the cloth
        // hangs down to 0.96 behind.
        Cape(worn, Color.Hex(colors.Cloth).Times(0.92f), 1.06f);
        return worn.Build(name);
    }

    /// <summary>Cloth over the shoulders, open in front, longest behind.</summary>
    /// <param name="sides">How wide it is below the shoulders: less leaves the arms free.</param>
    private static Sculptor.Ring[] Cape(Sculptor worn, Color paint, float hem, float sides = 1f)
    {
        var chest = worn.On(HumanBone.UpperChest);
        // The rings go from the neck down, and Camouflage counts on that order. The lower ones
        // tilt ever more, front up: with hem 1.06 the last has its middle at 1.19, its front at
        // 1.42 and its back at 0.96. Only the three lower rings heed sides, so the shoulders stay
        // covered. The hem has to be below 1.25, or the fourth ring no longer lies above the
        // fifth.
        Sculptor.Ring[] cape =
        [
            new(new(0f, 1.516f, -0.032f), new(0.090f, 0f, 0f), new(0f, -0.020f, 0.084f), chest), new(new(0f, 1.468f, -0.040f), new(0.215f, 0f, 0f), new(0f, 0.010f, 0.130f), chest),
            new(new(0f, 1.390f, -0.060f), new(0.268f * sides, 0f, 0f), new(0f, 0.060f, 0.160f), chest), new(new(0f, (hem + 1.39f) * 0.5f + 0.06f, -0.100f), new(0.282f * sides, 0f, 0f), new(0f, 0.150f, 0.155f), chest),
            new(new(0f, hem + 0.13f, -0.135f), new(0.272f * sides, 0f, 0f), new(0f, 0.230f, 0.140f), worn.Between(HumanBone.Spine, HumanBone.UpperChest, 0.5f)),
        ];
        worn.Paint = paint;
        // Both ends stay open, for the neck above and the body below.
        worn.Skin(cape, 14, closeFirst: false, closeLast: false);
        return cape;
    }

    /// <summary>Eyes for the night, four of them, folded up over the brow like horns.</summary>
    public static Mesh NightEyes(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f));
        kit.BevelBox(new Vector3(0f, 1.772f, 0.122f), new Vector3(0.046f, 0.052f, 0.034f), 0.008f).BevelBox(new Vector3(0f, 1.812f, 0.142f), new Vector3(0.150f, 0.024f, 0.030f), 0.008f);
        // Place and turn mirror each other about the middle, so the outer pair spreads by 16
        // degrees and the inner pair by 3.
        foreach (var (x, turn) in (ReadOnlySpan<(float, float)>)[(-0.064f, 16f), (-0.024f, 3f), (0.024f, -3f), (0.064f, -16f)])
        {
            var way = Look.Euler(24f, 0f, turn).Up();
            var foot = new Vector3(x, 1.812f, 0.146f);
            kit.Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.8f)).Cylinder(foot, foot + way * 0.085f, 0.019f, 10, 0.023f);
            // The lens starts half a millimetre inside the tube's end at 0.085 and stands 2.5 mm
            // out of it. Flush with the end, the two faces would flicker against each other.
            kit.Painted(Color.Hex("#57d08a")).Cylinder(foot + way * 0.0845f, foot + way * 0.0875f, 0.018f, 10);
        }

        // What keeps the helmet level.
        kit.Painted(Color.Hex(colors.Dark)).BevelBox(new Vector3(0f, 1.715f, -0.150f), new Vector3(0.090f, 0.060f, 0.036f), 0.010f);
        worn.Append(kit, _ => worn.On(HumanBone.Head));
        return worn.Build(name);
    }

    /// <summary>A hat with a very wide, drooping brim, on which leaves lie.</summary>
    public static Mesh WideHat(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        worn.Skin(
        [
            new(new(0f, 1.735f, -0.004f), new(0.090f, 0f, 0f), new(0f, 0.008f, 0.108f), head), new(new(0f, 1.795f, -0.008f), new(0.086f, 0f, 0f), new(0f, 0.004f, 0.102f), head),
            new(new(0f, 1.835f, -0.010f), new(0.066f, 0f, 0f), new(0f, 0f, 0.080f), head), new(new(0f, 1.842f, -0.010f), new(0.030f, 0f, 0f), new(0f, 0f, 0.036f), head),
        ], 10, closeFirst: false);
        // The first two rings are the edge of the brim, 12 mm thick, and the third lies against
        // the crown, slightly wider than it and above its lower end, so no gap shows. From crown
        // to edge the top falls by 36 mm, which is the droop that Leaves follows.
        worn.Skin(
        [
            new(new(0f, 1.700f, -0.006f), new(0.218f, 0f, 0f), new(0f, -0.012f, 0.226f), head), new(new(0f, 1.712f, -0.006f), new(0.222f, 0f, 0f), new(0f, -0.010f, 0.230f), head),
            new(new(0f, 1.748f, -0.004f), new(0.094f, 0f, 0f), new(0f, 0.008f, 0.112f), head),
        ], 14);
        worn.Append(Leaves(colors), _ => head);
        return worn.Build(name);
    }

    /// <summary>A cape sewn all over with strips of cloth, which break the outline of a man.</summary>
    /// <param name="loaded">Nothing hangs where something is carried on the back.</param>
    public static Mesh Camouflage(string name, GearColors colors, bool loaded = false)
    {
        const int Across = 19;
        var (worn, dice) = (new Sculptor(HumanLayout.Human), new Dice(40));
        // With a load the cape is narrower below the shoulders. Its rings are kept, since the
        // strips are placed along them and take their pull from them.
        var cape = Cape(worn, Color.Hex(colors.Cloth).Times(0.85f), 1.0f, loaded ? 0.74f : 1f);
        // Down counts in rings, not metres: 1 is the ring at the shoulders. Five rows begin at 1,
        // 1.55, 2.1, 2.65 and 3.2. The limit has to stay at 4 or less, as the pull is read from
        // the ring after the row's start and the last one has index 4.
        for (var down = 1f; down < 3.7f; down += 0.55f)
        {
            var strips = new MeshBuilder();
            for (var i = 0; i < Across; i++)
            {
                // Nineteen strips stand about 19 degrees apart. The shift is at most 0.35 of a
                // step to either side, so two neighbours never change places. Angle 0 is straight
                // ahead; DeltaAngle turns 340 into -20, so both sides of the face are kept free
                // alike. With a load, strips remain only from 55 to 105 degrees on each side.
                var angle = (i + dice.Range(-0.35f, 0.35f)) * 360f / Across;
                // Free of the face and of the arms that aim.
                if (MathF.Abs(Maths.DeltaAngle(0f, angle)) is var aside && (aside < 55f || (loaded && aside > 105f))) continue;
                // These draws happen only for strips that are kept. A change to what is skipped
                // therefore alters the look of all strips after it, not just of the missing ones.
                float end = down + dice.Range(0.7f, 1.15f), wide = dice.Range(4f, 7f), sway = dice.Range(-5f, 5f);
                strips.Painted(Color.Hex(dice.Chance(0.5f) ? colors.Hard : colors.Cloth).Times(dice.Range(0.6f, 1.25f)));
                // A strip starts 3 percent outside the cape and ends 9 percent outside, which
                // keeps it clear of the cloth. Its lower end is 0.6 times as wide and swings
                // sideways by up to 5 degrees.
                strips.Quad(At(down, angle - wide, 1.03f), At(down, angle + wide, 1.03f), At(end, angle + sway + wide * 0.6f, 1.09f), At(end, angle + sway - wide * 0.6f, 1.09f), Look.Yaw(angle).Forward());
            }

            // A whole row takes one pull, that of the ring below its start: rows 1 and 1.55 take
            // ring 2, and row 3.2 takes the last.
            worn.Append(strips, _ => cape[(int)down + 1].Pull);
        }

        return worn.Build(name);

        // Beyond the hem they hang on.
        Vector3 At(float row, float angle, float off)
        {
            var (sin, cos) = MathF.SinCos(angle * Maths.DegreesToRadians);
            // The ring is held at the last but one, so that there is another after it. Row 4.3
            // gives ring 3 and a share of 1.3, and Lerp goes on past the last ring in a straight
            // line, since it doesn't limit the share.
            var ring = Math.Min((int)row, cape.Length - 2);
            return Vector3.Lerp(On(cape[ring]), On(cape[ring + 1]), row - ring);

            // Sine goes with the ring's right and cosine with its front, so 90 degrees is the
            // right side. Off scales the distance from the ring's middle.
            Vector3 On(in Sculptor.Ring one) => one.Center + (one.Right * sin + one.Up * cos) * off;
        }
    }

    /// <summary>Leaves that lie on the brim.</summary>
    private static MeshBuilder Leaves(GearColors colors)
    {
        const int Count = 11;
        var (leaves, dice) = (new MeshBuilder(), new Dice(5));
        for (var i = 0; i < Count; i++)
        {
            var angle = (i + dice.Range(-0.35f, 0.35f)) * 360f / Count;
            var from = new Vector3(0f, 1.764f, -0.006f) + Look.Yaw(angle).Forward() * 0.095f;
            // A leaf points away from the crown, up to 40 degrees aside, and falls 0.26 for each
            // metre outwards. That is close to the brim's own slope of about 0.28, so it lies on
            // the brim and doesn't stab through it.
            var way = (Look.Yaw(angle + dice.Range(-40f, 40f)).Forward() - Vector3.UnitY * 0.26f) * dice.Range(0.08f, 0.135f);
            // Three sides flattened to a quarter, thin at both ends and widest a little before the
            // middle, are enough for a leaf.
            leaves.Painted(Color.Hex(dice.Chance(0.5f) ? colors.Hard : colors.Cloth).Times(dice.Range(0.75f, 1.3f))).Loft([(from, 0.008f), (from + way * 0.45f, 0.024f), (from + way, 0.002f)], 3, caps: false, flatten: 0.25f);
        }

        return leaves;
    }

    /// <summary>A soft beret pulled to one side, with big ear cups over it.</summary>
    public static Mesh BeretAndHeadset(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Accent) };
        var head = worn.On(HumanBone.Head);
        // The middles wander to the right by up to 30 mm, and the negative y in the width vectors
        // lowers that side. On the third ring the right edge is at 1.772 and the left at 1.828.
        worn.Skin(
        [
            new(new(0f, 1.738f, -0.006f), new(0.086f, 0f, 0f), new(0f, 0.010f, 0.106f), head), new(new(0.012f, 1.772f, -0.010f), new(0.108f, -0.020f, 0f), new(0f, 0.006f, 0.120f), head),
            new(new(0.030f, 1.800f, -0.014f), new(0.100f, -0.028f, 0f), new(0f, 0f, 0.108f), head), new(new(0.030f, 1.818f, -0.014f), new(0.050f, -0.014f, 0f), new(0f, 0f, 0.056f), head),
        ], 12, closeFirst: false);
        worn.Append(Headset(colors), _ => head);
        return worn.Build(name);
    }

    private static MeshBuilder Headset(GearColors colors)
    {
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.7f));
        // The bow ends at height 1.70 inside the ear cups, which reach from about 1.62 to 1.73, so
        // no loose end shows.
        kit.Tube([new(-0.098f, 1.70f, -0.004f), new(-0.092f, 1.79f, -0.006f), new(-0.045f, 1.842f, -0.008f), new(0.045f, 1.842f, -0.008f), new(0.092f, 1.79f, -0.006f), new(0.098f, 1.70f, -0.004f)], 0.009f, 5);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) kit.BevelBox(new Vector3(0.098f * side, 1.675f, -0.002f), new Vector3(0.056f, 0.105f, 0.080f), 0.020f);
        // The microphone's arm starts inside the left cup and ends before the left corner of the
        // mouth.
        kit.Tube([new(-0.115f, 1.650f, 0.03f), new(-0.090f, 1.615f, 0.085f), new(-0.035f, 1.612f, 0.115f)], 0.006f, 5);
        return kit;
    }

    /// <summary>An officer's cap: a wide stiff crown, raised in front, over a dark peak.</summary>
    public static Mesh PeakedCap(string name, GearColors colors)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Accent) };
        var head = worn.On(HumanBone.Head);
        worn.Skin([new(new(0f, 1.728f, -0.004f), new(0.085f, 0f, 0f), new(0f, 0.006f, 0.105f), head), new(new(0f, 1.768f, -0.004f), new(0.087f, 0f, 0f), new(0f, 0.010f, 0.107f), head)], 12, closeFirst: false, closeLast: false);
        worn.Paint = Color.Hex(colors.Hard);
        // The crown starts 2 mm below the top of the band and 1 mm outside it, which hides the
        // seam. Its second ring rises 40 mm in front and drops as much behind, and the last lies 2
        // mm lower than the one before, so the top is slightly hollow.
        worn.Skin(
        [
            new(new(0f, 1.766f, -0.004f), new(0.088f, 0f, 0f), new(0f, 0.010f, 0.108f), head), new(new(0f, 1.812f, -0.006f), new(0.146f, 0f, 0f), new(0f, 0.040f, 0.150f), head),
            new(new(0f, 1.828f, -0.010f), new(0.138f, 0f, 0f), new(0f, 0.042f, 0.142f), head), new(new(0f, 1.826f, -0.010f), new(0.06f, 0f, 0f), new(0f, 0.016f, 0.06f), head),
        ], 14, closeFirst: false);
        var kit = new MeshBuilder().Painted(Color.Hex(colors.Dark).Times(0.7f), Color.Hex(colors.Dark).Times(1.8f));
        kit.Push(new Vector3(0f, 1.722f, 0.118f), Look.Euler(26f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.150f, 0.010f, 0.085f), 0.004f).Pop();
        kit.Painted(Color.Hex("#d8b04a")).BevelBox(new Vector3(0f, 1.815f, 0.132f), new Vector3(0.034f, 0.040f, 0.014f), 0.005f);
        worn.Append(kit, _ => head);
        return worn.Build(name);
    }

    /// <summary>A rubber hood with round eyes and two filters that stand out from the cheeks.</summary>
    public static Mesh GasMask(string name, GearColors colors, bool hood = true)
    {
        var worn = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = worn.On(HumanBone.Head);
        // Without the hood only the face piece, the eyes and the filters are built, and the head
        // stays bare for something else.
        if (hood)
            worn.Skin(
            [
                new(new(0f, 1.490f, -0.020f), new(0.165f, 0f, 0f), new(0f, -0.020f, 0.125f), worn.On(HumanBone.UpperChest)), new(new(0f, 1.555f, -0.016f), new(0.102f, 0f, 0f), new(0f, 0f, 0.102f), worn.Between(HumanBone.Neck, HumanBone.Head, 0.5f)),
                new(new(0f, 1.640f, -0.004f), new(0.098f, 0f, 0f), new(0f, 0f, 0.116f), head), new(new(0f, 1.740f, -0.006f), new(0.096f, 0f, 0f), new(0f, 0f, 0.116f), head),
                new(new(0f, 1.800f, -0.010f), new(0.068f, 0f, 0f), new(0f, 0f, 0.084f), head), new(new(0f, 1.820f, -0.010f), new(0.028f, 0f, 0f), new(0f, 0f, 0.034f), head),
            ], 12, closeFirst: false);
        var (rubber, edge) = (Color.Hex(colors.Dark), Color.Hex(colors.Dark).Times(1.7f));
        var kit = new MeshBuilder().Painted(rubber, edge);
        kit.BevelBox(new Vector3(0f, 1.665f, 0.098f), new Vector3(0.136f, 0.135f, 0.050f), 0.024f).Cylinder(new Vector3(0f, 1.622f, 0.10f), new Vector3(0f, 1.605f, 0.155f), 0.030f, 12, 0.026f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            // A wide cuff grows out of the cheek, and the filter is screwed into it.
            var (cheek, way) = (new Vector3(0.036f * side, 1.634f, 0.096f), new Vector3(0.78f * side, -0.46f, 0.42f).Direction());
            kit.Painted(rubber, edge).Cylinder(cheek, cheek + way * 0.040f, 0.044f, 12, 0.030f);
            // The filter starts 6 mm inside the cuff, which ends at 0.040. The coloured band after
            // it is 1.2 mm thicker than the filter, and the dark mouth stands 2 mm out of its end,
            // so neither is swallowed.
            kit.Painted(Color.Hex(colors.Hard).Times(0.8f), Color.Hex(colors.Hard).Times(1.3f)).Cylinder(cheek + way * 0.034f, cheek + way * 0.082f, 0.036f, 12);
            kit.Painted(Color.Hex(colors.Accent)).Cylinder(cheek + way * 0.064f, cheek + way * 0.074f, 0.0372f, 12);
            kit.Painted(rubber.Times(0.6f)).Cylinder(cheek + way * 0.080f, cheek + way * 0.084f, 0.028f, 12);
            var (eye, ahead) = (new Vector3(0.036f * side, 1.694f, 0.112f), new Vector3(0.12f * side, 0.04f, 1f).Direction());
            kit.Painted(rubber, edge).Cylinder(eye, eye + ahead * 0.019f, 0.031f, 14, 0.029f);
            // The pane ends 1.5 mm before the rubber ring and is narrower, so the ring frames it.
            kit.Painted(Glass.Times(1.4f)).Cylinder(eye, eye + ahead * 0.0205f, 0.023f, 14);
        }

        worn.Append(kit, _ => head);
        return worn.Build(name);
    }

    /// <summary>A riot helmet: thick shell, dark visor before the whole face, a guard over the neck.</summary>
    public static Mesh VisorHelmet(string name, GearColors colors)
    {
        var helmet = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = helmet.On(HumanBone.Head);
        Dome(helmet, head, 1.12f);
        var kit = colors.Moulded();
        // Push brings the origin to the guard's middle and the box is built around zero, so it
        // tilts about itself. Pop follows at once, as the parts below are measured from the body
        // again.
        kit.Push(new Vector3(0f, 1.625f, -0.115f), Look.Euler(-16f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.205f, 0.130f, 0.028f), 0.012f).Pop();
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f]) kit.BevelBox(new Vector3(0.116f * side, 1.665f, 0.0f), new Vector3(0.034f, 0.110f, 0.110f), 0.014f);
        kit.Painted(Color.Hex(colors.Accent)).BevelBox(new Vector3(0f, 1.825f, 0.088f), new Vector3(0.030f, 0.030f, 0.060f), 0.006f);
        kit.Painted(Glass.Times(1.5f), Glass.Times(3f)).Push(new Vector3(0f, 1.672f, 0.136f), Look.Euler(6f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.212f, 0.170f, 0.024f), 0.010f).Pop();
        helmet.Append(kit, _ => head);
        return helmet.Build(name);
    }

    /// <summary>An assault helmet of thick plates: brow, cheeks and a steel mask with two slits.</summary>
    public static Mesh MaskHelmet(string name, GearColors colors)
    {
        var helmet = new Sculptor(HumanLayout.Human) { Paint = Color.Hex(colors.Hard) };
        var head = helmet.On(HumanBone.Head);
        Dome(helmet, head, 1.16f);
        var kit = colors.Moulded();
        kit.Push(new Vector3(0f, 1.765f, 0.130f), Look.Euler(-22f, 0f)).BevelBox(Vector3.Zero, new Vector3(0.190f, 0.072f, 0.034f), 0.012f).Pop();
        // The plate is 0.045 deep, so its front comes to about z 0.139. The slits below are placed
        // by that and stand 4 mm out of it; a change of depth has to move them too.
        kit.Extruded(new Vector3(0f, 1.645f, 0.094f), [new(-0.082f, 0.062f), new(0.082f, 0.062f), new(0.088f, -0.020f), new(0.045f, -0.088f), new(-0.045f, -0.088f), new(-0.088f, -0.020f)], 0.045f, 0.012f);
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
        {
            kit.BevelBox(new Vector3(0.112f * side, 1.640f, 0.012f), new Vector3(0.036f, 0.125f, 0.130f), 0.014f);
            // The paint goes back to the shell's colour at the end because the cheek plate at the
            // start of the next turn sets none.
            kit.Painted(Color.Hex(colors.Accent).Times(1.15f)).BevelBox(new Vector3(0.036f * side, 1.690f, 0.138f), new Vector3(0.046f, 0.012f, 0.010f), 0.003f).Painted(Color.Hex(colors.Hard), Color.Hex(colors.Hard).Times(1.35f));
        }

        helmet.Append(kit, _ => head);
        return helmet.Build(name);
    }

    /// <summary>
    /// The Push and Pop are paired within, so the builder comes back in the frame it had, and the
    /// call can stand anywhere in a chain.
    /// </summary>
    private static MeshBuilder Extruded(this MeshBuilder kit, Vector3 at, ReadOnlySpan<Vector2> outline, float depth, float bevel) => kit.Push(at).Extrude(outline, depth, bevel).Pop();
}
