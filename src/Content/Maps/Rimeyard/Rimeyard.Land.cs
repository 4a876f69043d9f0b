/*
 * Builds the valley from a snow floor at height 0, a sunken corner with terrain of its own, a road
 * on a masonry terrace, and rock faces that close the sides. BuildLand lays ground, ramps, steps
 * and ploughed banks and calls Coping and Floors on its way; BuildCliffs raises the faces with
 * their openings and hangs the ice; BuildDrifts heaps snow along the feet of walls. They share
 * hardly more than the kit, the road height and the materials. Coordinates are written out by hand
 * in each method, so a wall or opening that moves must be moved in the others as well.
 */
namespace Quellor.Content;

/// <summary>The valley floor, the stream and the hollow in its south-west corner, the road on the north side, and the rock all around.</summary>
public sealed partial class Rimeyard
{
    /// <summary>
    /// Height of the road above the yard. Ramps, steps, banks, coping and the upper opening in the
    /// north face are all measured from it, so they rise or sink together.
    /// </summary>
    private const float Road = 6f;

    private static Material Rock => field ??= Snowy(Surfaces.Rock("#d9d5d2"), clings: 1.25f);

    private void BuildLand()
    {
        _kit.Group("Land");
        var snow = _kit.Palette.Ground;
        // The first rectangle at the end is exactly the extent of the stream ground below, the
        // second that of the terrace: whoever resizes one of those changes it here too.
        _kit.Land("Yard ground", (-54f, 54f), (-40f, 44f), 0f, snow, 1.5f, Trodden, ((-54f, -28f), (-40f, -4f)), ((-54f, 24f), (31.5f, 44f)), ((26f, 50f), (-4f, 20.5f)));
        // The relief starts from 0, level with the yard, and its deeper bench lies at -2.6. The
        // south and west cliffs therefore start at -3 instead of 0.
        var wild = new Relief(0f).Bench((-60f, -45f), (-46f, -15f), -2.6f, 4.8f).Bench((-35.2f, -30.7f), (-31.5f, -24.5f), -1.2f, 2.2f);
        // The steeper the bank, the bluer the snow: the tint is complete from a steepness of about
        // 0.42, where steep * 2.4 reaches 1.
        _kit.Terrain("Stream ground", (-54f, -28f), (-40f, -4f), snow, 1f, wild, static (x, z, steep) => Color.Lerp(Trodden(x, z), new Color(0.6f, 0.66f, 0.74f), Maths.Clamp01(steep * 2.4f)));
        _kit.Costly(new Vector3(-36f, -1.6f, -33f), new Vector3(-30f, 0.5f, -23.5f));

        // The road and its retaining wall.
        _kit.Block("Stone terrace", (-54f, 24f), (31.5f, 44f), (-0.5f, Road - 0.1f), Masonry);
        Coping();
        // Its edge lies at 31.4, 0.1 in front of the terrace, and the block's top is 0.1 lower, so
        // the snow covers the stone without sharing a plane with it.
        _kit.Land("Road ground", (-54f, 24f), (31.4f, 44f), Road, snow, 2f, Trodden);
        // Ramps and steps climb in the direction of their yaw: 270 is west, so this one meets the
        // road at x = 24. The stone steps climb east, at 90, to their landing at x = 7.
        _kit.Ramp("Snow ramp E", (24f, 40f), (38f, 44f), Road, towards: 270f, snow);
        _kit.Block("Stone ramp wall", (24f, 30f), (37.7f, 38f), 2.6f, Masonry);
        _kit.Ramp("Snow ramp W", (-32f, -19f), (27.5f, 31.4f), Road, towards: 270f, snow);
        // A strip of masonry 8 cm thick in front of the snow ramp. It stays 3 cm lower, so that
        // the snow lies on top of it.
        _kit.Ramp("Stone ramp side", (-32f, -19f), (27.42f, 27.5f), Road - 0.03f, towards: 270f, Masonry);
        _kit.Block("Stone ramp top", (-34.5f, -32f), (27.42f, 31.4f), Road, Masonry);
        _kit.Steps("Stone steps", (-4f, 7f), (28.6f, 31.4f), Road, towards: 90f, Masonry);
        _kit.Block("Stone steps top", (7f, 9.5f), (28.6f, 31.4f), Road, Masonry);
        _kit.Costly(new Vector3(-4f, 0.2f, 28.6f), new Vector3(9.5f, 7f, 31.5f));
        // The gaps leave the ways up open. Bank adds 0.4 at each end, so around the steps the snow
        // stops at x = -4 and begins again at 9.6, just past their landing, which ends at 9.5.
        foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-53f, -48f), (-43.5f, -36f), (-18f, -9f), (-7f, -4.4f), (10f, 15f), (18.6f, 23.5f)]) Bank((from, to), (31.5f, 32.1f), Road, 0.9f);
        Floors();
    }

    /// <summary>Roofs keep them free of snow.</summary>
    private void Floors()
    {
        Material stone = Surfaces.Slabs("#8f8a83"), wood = Surfaces.Planks("#8d7864");
        // Each floor keeps 0.3 inside the outline of its building and lies 2 cm above the yard, or
        // the two surfaces would flicker through each other.
        foreach (var (name, x, z, material) in (ReadOnlySpan<(string, (float, float), (float, float), Material)>)
            [("Stone goods floor", (9.3f, 24.7f), (-34.7f, -23.3f), stone), ("Stone works floor", (4.3f, 19.7f), (16.3f, 24.7f), stone), ("Wood hut floor", (-29.7f, -21.3f), (-16.7f, -9.3f), wood), ("Wood signal floor", (-43.7f, -37.3f), (8.3f, 13.7f), wood)])
            _kit.Land(name, x, z, 0.02f, material, 1.5f, static (px, pz) => Color.White.Times(0.62f + 0.5f * Noise.Layered(px * 0.3f, pz * 0.3f + 4f, 3)));
    }

    /// <summary>
    /// Made on first use and then shared by terrace, ramps, steps and the drum of the water tower:
    /// a new tint shows on them all.
    /// </summary>
    private static Material Masonry => field ??= Snowy(Surfaces.Masonry("#c4b5a6"), clings: 0.4f);

    private static Material Ashlar => field ??= Snowy(Surfaces.Concrete("#efe6d8"));

    /// <summary>Longer stones lie on top of the wall and stand out a little.</summary>
    private void Coping()
    {
        // The seed is fixed, so the stones fall the same way each time; one more roll anywhere in
        // the loop changes those after it.
        var (shape, dice) = (new MeshBuilder(), new Dice(33));
        // The last stone is cut to end at 24. A rest of 0.1 or less gets none, which also keeps
        // the width positive once the 2 cm joint is taken off.
        for (float at = -54f, wide; at < 23.9f; at += wide)
        {
            wide = Math.Min(dice.Range(0.9f, 1.5f), 24f - at);
            // At most 0.3 high around Road - 0.2, a stone tops out 5 cm below the road's snow, and
            // it reaches out to z = 31.36, 4 cm beyond the snow's edge.
            shape.Painted(Color.White.Times(dice.Range(0.8f, 1.05f))).BevelBox(new Vector3(at + wide * 0.5f, Road - 0.2f, 31.46f), new Vector3(wide - 0.02f, dice.Range(0.26f, 0.3f), 0.2f), 0.03f);
        }

        _kit.Backdrop("Stone coping", shape.Build("Stone coping"), Ashlar, shadows: true);
    }

    /// <summary>What the wind has blown against walls: from where to where along a wall's foot, and the direction away from it.</summary>
    private void Drifts(params ReadOnlySpan<(Vector2 From, Vector2 To, Vector2 Away)> walls)
    {
        const float Step = 1.3f;
        // The profile of a drift, from the wall outwards, as shares of its reach and height. It
        // begins a little behind the wall and ends below the ground, so no slit shows at either
        // edge.
        ReadOnlySpan<(float Out, float Up)> outline = [(-0.1f, 1f), (0.16f, 0.94f), (0.5f, 0.42f), (1f, -0.08f)];
        var snow = new MeshBuilder();
        foreach (var (from, to, away) in walls)
        {
            // Rounded down, so pieces are rather longer than Step: 19.4 of wall gives 14 pieces of
            // 1.39. With at least three, a short wall still has two inner points that can rise,
            // since both ends are held flat.
            var count = Math.Max(3, (int)(Vector2.Distance(from, to) / Step));
            for (var i = 0; i < count; i++)
                for (var k = 1; k < outline.Length; k++)
                {
                    Vector3 a = At(i, outline[k - 1]), b = At(i + 1, outline[k - 1]), c = At(i + 1, outline[k]), d = At(i, outline[k]);
                    // Where no snow has gathered, even the top of the profile is at 0.03 - 0.04 =
                    // -0.01, and the patch would only lie hidden under the ground.
                    if (MathF.Max(a.Y, b.Y) < 0.01f) continue;
                    // Which way the cross product points depends on the order of a wall's ends and
                    // on the side it faces; turned upwards, either order will do in the list.
                    var normal = Vector3.Cross(b - a, d - a).Direction();
                    snow.Quad(a, b, c, d, normal.Y < 0f ? -normal : normal);
                }

            Vector3 At(int step, (float Out, float Up) point)
            {
                // Without the cast this would be a division of integers, and each step before the
                // last would land on the wall's first point.
                var foot = Vector2.Lerp(from, to, (float)step / count);
                // Noise below about 0.29 leaves the wall bare, and from about 0.71 the heap is
                // full: 0.54 high at the wall and reaching 1.7 out. It is read before foot moves
                // outwards, so the whole profile of one step shares one heap.
                var heap = step == 0 || step == count ? 0f : Maths.Clamp01(Noise.Layered(foot.X * 0.16f + 11f, foot.Y * 0.16f + 70f, 2) * 2.4f - 0.7f);
                foot += away * (point.Out * (0.4f + 1.3f * heap));
                return new Vector3(foot.X, point.Up * (0.03f + 0.55f * heap) - 0.04f, foot.Y);
            }
        }

        MapKit.Bed(_kit.Backdrop("Snow drifts", snow.Lay(static (at, _, _) => new Vector2(at.X, at.Z)).Build("Snow drifts"), _kit.Palette.Ground));
    }

    /// <summary>Snow that the plough left: one fires over it.</summary>
    private void Bank((float From, float To) x, (float From, float To) z, float floor, float height)
    {
        // The longer side is the run. High thinks in run and cross direction, so its arguments are
        // swapped for a bank along z. The drop has to be on the side with the lower coordinate, as
        // only that one is cut short.
        var alongX = x.To - x.From > z.To - z.From;
        var ((from, to), aside) = alongX ? (x, z) : (z, x);
        // Outwards it ends on the wall: whoever stands below would look in under it.
        float middle = (aside.From + aside.To) * 0.5f, half = (aside.To - aside.From) * 0.5f + 0.35f, outwards = middle - aside.From + 0.08f;
        (float, float) run = (from - 0.4f, to + 0.4f), across = (middle - outwards, middle + half * 1.2f);
        // For z from 31.5 to 32.1 the middle is 31.8, and the surface reaches from 31.42 to 32.58:
        // 0.38 towards the wall, 0.78 towards the road. The latter leaves room for the uneven edge
        // in High.
        var snow = _kit.Put("Snow ground bank", MapKit.Surface("Snow bank", alongX ? run : across, alongX ? across : run, 0.24f, (px, pz) => alongX ? High(px, pz) : High(pz, px), static (_, _, steep) => new Color(0.9f, 0.93f, 0.98f).Times(1f - 0.14f * steep)), _kit.Palette.Ground, Vector3.Zero);
        MapKit.AsSeen(snow, [new Bounds(new Vector3(x.From, floor, z.From), new Vector3(x.To, floor + height, z.To))]);

        // Rounded across, lumpy along, running out at both ends.
        float High(float on, float side)
        {
            // The outer edge is straight, to follow the wall; the inner one wavers with the noise
            // along the run.
            var wide = side < middle ? outwards : half * (0.9f + 0.3f * Noise.At(on * 0.5f, middle));
            var share = Math.Min(1f, MathF.Abs(side - middle) / wide);
            // Zero at the padded ends and full 1.5 further in. The clamp also keeps a rounding
            // error below zero away from the square root.
            var end = Maths.Clamp01(Math.Min(on - from + 0.4f, to + 0.4f - on) / 1.5f);
            // The cube keeps the crown broad: halfway to the edge, 0.875 of the height is left. At
            // the edge only floor - 0.05 remains, below the road's snow.
            return floor - 0.05f + height * 1.08f * MathF.Sqrt(end) * (1f - share * share * share) * (0.84f + 0.3f * Noise.Layered(on * 0.7f, side * 0.9f + middle, 2));
        }
    }

    /// <summary>A spring that froze on its way down the rock.</summary>
    private void Icefall(Vector3 foot, float @out, float wide)
    {
        // The width is the seed: another width rearranges the whole fall, and two of equal width
        // would get the same rolls.
        var dice = new Dice((int)(wide * 10f));
        var ice = new MeshBuilder();
        // Measured from the foot, as the mesh is placed there later. In the world it is 11.6, just
        // where the set-back of the rock below reaches its full 1.25.
        var top = CliffTop - 0.4f - foot.Y;
        for (var x = wide * -0.5f; x < wide * 0.5f; x += dice.Range(0.1f, 0.24f))
        {
            // It leaves the edge as one stream and spreads; at the sides it ends in the air.
            var middle = 1f - MathF.Pow(MathF.Abs(x) / (wide * 0.5f), 2f);
            // Columns within 0.6 of the half width reach the foot, because there 0.8 - 1.25 *
            // middle is no longer positive. At the very edge they end at 0.4 to 0.96 of the top's
            // height.
            float bottom = Math.Max(0f, top * (0.8f - 1.25f * middle) * dice.Range(0.5f, 1.2f)), thick = dice.Range(0.1f, 0.26f), depth = dice.Range(0f, 0.34f) * (0.5f + middle);
            // Ice close to the rock turns bluer, and what stands out stays whiter.
            var deep = 1f - depth * 1.6f;
            ice.Paint = Color.Lerp(new Color(0.97f, 0.985f, 1f), new Color(0.5f, 0.68f, 0.78f), Maths.Clamp01(deep * dice.Range(0.3f, 1.1f)));
            const int Rings = 9;
            Span<(Vector3, float)> rings = new (Vector3, float)[Rings];
            for (var i = 0; i < Rings; i++)
            {
                var share = i / (Rings - 1f);
                var up = Maths.Lerp(top, bottom, share);
                // Farther up, the rock stands back.
                var back = 1.25f * Maths.SmoothStep(0f, 1f, (foot.Y + up - 6f) / 5.6f);
                // A column that reaches the ground widens in its last ring into a foot.
                var swell = 0.62f + 0.75f * Noise.At(x * 2.3f, share * 6f) + (bottom <= 0f && i == Rings - 1 ? 1.2f : 0f);
                // Narrow at the edge, 0.45 of the width, and full at the bottom. A hanging column
                // tapers to 3 percent of its thickness, so that its last ring does not shrink to a
                // point.
                rings[i] = (new Vector3(x * (0.45f + 0.55f * MathF.Sqrt(share)) + dice.Range(-0.04f, 0.04f), up, depth * MathF.Min(1f, share * 5f) - back), thick * swell * (bottom > 0f ? 1.03f - share : 1f));
            }

            ice.Loft(rings, 6);
        }

        var mesh = ice.Build("Icefall");
        // The collider uses the drawn mesh and is not convex: a hull would close the gaps between
        // the columns.
        _kit.Put("Rock icefall", mesh, Frozen, foot, @out).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, false));
    }

    private static Material Frozen => field ??= new Material("Ice") { Color = Color.Hex("#eef4f7"), Smoothness = 0.7f };

    private void BuildDrifts()
    {
        Vector2 north = new(0f, 1f), south = -north, west = new(-1f, 0f), east = -west;
        // Each direction points from the wall into the open. The lists break off around the
        // openings set in BuildCliffs: on the east side the drift pauses from -17.5 to -13.5, for
        // a tunnel from -17.1 to -13.9.
        Drifts(
            (new(-54f, 31.5f), new(-34.6f, 31.5f), south), (new(-34.5f, 27.42f), new(-19f, 27.42f), south), (new(-19f, 31.5f), new(-4f, 31.5f), south), (new(9.5f, 31.5f), new(24f, 31.5f), south), (new(24f, 37.7f), new(30f, 37.7f), south), (new(48f, 44f), new(54f, 44f), south),
            (new(-28f, -40f), new(-4f, -40f), north), (new(0f, -40f), new(41f, -40f), north), (new(54f, -40f), new(54f, -17.5f), west), (new(54f, -13.5f), new(54f, 44f), west),
            (new(4f, 25f), new(14.6f, 25f), north), (new(4f, 21.4f), new(4f, 25f), west), (new(4f, 16f), new(6.8f, 16f), south), (new(9f, -35f), new(9f, -30.8f), west), (new(9f, -27.2f), new(9f, -23f), west), (new(25f, -35f), new(25f, -28.5f), east), (new(18.5f, -35f), new(25f, -35f), south),
            (new(-44f, 8f), new(-44f, 14f), west), (new(-44f, 14f), new(-37f, 14f), north), (new(-30f, -17f), new(-30f, -9f), west), (new(-30f, -9f), new(-21f, -9f), north));
    }

    private void BuildCliffs()
    {
        _kit.Group("Valley sides");
        // The ground that the rock stands on: the road's height in the north up to x = 40, where
        // the eastern ramp runs out, and the yard elsewhere.
        _kit.RockWork = new RockWork(static at => at is { X: < 40f, Z: > 30f } ? Road : 0f, Drilled: false);
        // Openings are given as from, to, bottom and top. The first is at road level, the second
        // on the yard beyond the ramp. This face and the southern one run 4 past the side walls,
        // which closes the corners.
        _kit.Cliff("Rock face N", (-58f, 58f), (44f, 44.3f), (0f, CliffTop), 'S', Rock, (-13.6f, -10.4f, Road, Road + 3f), (44.4f, 47.6f, 0f, 3f));
        _kit.Cliff("Rock face S", (-58f, 58f), (-40.3f, -40f), (-3f, CliffTop), 'N', Rock, (-3.6f, -0.4f, 0f, 3f), (41.4f, 44.6f, 0f, 3f));
        _kit.Cliff("Rock face W", (-54.3f, -54f), (-40f, 44f), (-3f, CliffTop), 'E', Rock, (1.4f, 4.6f, 0f, 3f), (17.4f, 20.6f, 0f, 3f));
        _kit.Cliff("Rock face E", (54f, 54.3f), (-40f, 44f), (0f, CliffTop), 'W', Rock, (-17.1f, -13.9f, 0f, 3f));
        //                                                          foot                        out   wide
        foreach (var (foot, @out, wide) in (ReadOnlySpan<(Vector3, float, float)>)[(new(-20f, -0.1f, -39.93f), 0f, 5.2f), (new(-32f, -1.2f, -39.93f), 0f, 4.2f), (new(-53.93f, -2.7f, -27f), 90f, 6f), (new(20f, -0.1f, -39.93f), 0f, 3.8f)])
            Icefall(foot, @out, wide);
        // Centred on the west face at x = -54, so half of it is inside the rock and the rest leans
        // against it.
        _kit.Mound("Snow mound", (-61f, -47f), (23.5f, 39.3f), 3.4f, _kit.Palette.Ground);
    }
}
