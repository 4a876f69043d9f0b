/*
 * Furnishes five places: the tipping floor, the chamber beneath it, the magazine, the office and
 * the workshop. FurnishRooms names the group, then calls one method for each place. Those methods
 * share a pattern: fix the inner wall faces as constants, gather small shapes into a MeshBuilder,
 * hand the result to _kit as a backdrop, and add signs, painted lines and dust. Hoist, Boulder and
 * Chair write into their caller's builder, so they must leave its Push and Pop calls balanced.
 * West is the low end of x and south the low end of z.
 */
namespace Quellor.Content;

/// <summary>What the last shift has left in the crusher house and in the sheds around the yard.</summary>
public sealed partial class Kilnscar
{
    /// <summary>
    /// Dusted and Soot carry alphas of 0.6 and 0.5, so the floor still shows through strips laid
    /// with them. Heavier drifts use a copy of Dusted with a higher A, which leaves this one
    /// unchanged.
    /// </summary>
    private static readonly Color Dusted = new(0.74f, 0.7f, 0.61f, 0.6f), Soot = new(0.13f, 0.11f, 0.09f, 0.5f), Rusted = Color.Hex("#9a6a34"), Pipes = Color.Hex("#5f7a80"), Workwear = Color.Hex("#c96a24"), Helmets = Color.Hex("#e8e1cb");

    private void FurnishRooms()
    {
        _kit.Group("Left behind");
        FurnishTippingFloor();
        FurnishChamber();
        FurnishMagazine();
        FurnishOffice();
        FurnishWorkshop();
    }

    /// <summary>Concrete on the dust of the yard, thin enough to step over.</summary>
    private void Screed((float From, float To) x, (float From, float To) z, Material material) =>
        _kit.Backdrop("Screed", MapKit.Field("Screed", x, z, 0.006f, 1.3f, static (px, pz) => Color.White.Times(0.62f + 0.4f * Noise.Layered(px * 0.3f, pz * 0.3f + 40f, 3))), material);

    /// <summary>Trucks back in from the causeway and tip into the hopper. The board says how many did.</summary>
    private void FurnishTippingFloor()
    {
        const float West = -8.7f, East = 6.7f, North = 2.7f, South = -15.7f, Bracket = HouseTop - 1.1f;
        // The five z values come back in the list of posts below, so a truss that moves must take
        // its two supports along. Trusses reach down to HouseTop - 0.85 and posts up to HouseTop -
        // 0.8; the 0.05 of overlap hides the joint.
        _kit.Trusses((West, East), (HouseTop - 0.85f, HouseTop - 0.02f), 'x', Rusted, -14.2f, -10.7f, -6.9f, -3.4f, 0.2f);
        var shape = new MeshBuilder();
        // Paint up to the hip, from door to door.
        foreach (var (from, to) in (ReadOnlySpan<(Vector2, Vector2)>)
                 [(new(West, South), new(West, -13.5f)), (new(West, -11.5f), new(West, North)), (new(East, South), new(East, -6.7f)), (new(East, -5.1f), new(East, North)), (new(West, North), new(-4.6f, North)), (new(4.6f, North), new(East, North)), (new(West, South), new(East, South))])
        {
            // One formula serves walls in both directions. From (West, South) to (West, -13.5) the
            // difference is (0, 2.2); less 0.004 it is (-0.004, 2.196), and Max lifts the first
            // number to 0.016. The result is a thin slab 2.196 long, pulled in 0.002 at either
            // end.
            var (middle, size) = ((from + to) * 0.5f, Vector2.Max(Vector2.Abs(to - from) - new Vector2(0.004f), new Vector2(0.016f)));
            shape.Painted(Color.Hex("#49696a")).Box(new Vector3(middle.X, Tip + 0.44f, middle.Y), new Vector3(size.X, 0.88f, size.Y)).Painted(Color.Hex("#c9bd9c")).Box(new Vector3(middle.X, Tip + 0.93f, middle.Y), new Vector3(size.X, 0.05f, size.Y));
        }

        // Trusses rest on posts; where there is no room for one, on a bracket in the wall.
        foreach (var (x, z, foot) in (ReadOnlySpan<(float, float, float)>)
                 [(West, -14.2f, Tip), (West, -10.7f, Tip), (West, -6.86f, Tip), (West, -3.4f, Tip), (West, 0.2f, Tip), (East, -14.2f, Bracket), (East, -10.7f, Bracket), (East, -6.9f, Tip), (East, -3.4f, Tip), (East, 0.2f, Tip)])
            shape.Painted(Rusted, Color.Hex("#d8b07a")).BevelBox(new Vector3(x - MathF.Sign(x) * 0.1f, (foot + HouseTop - 0.8f) * 0.5f, z), new Vector3(0.2f, HouseTop - 0.8f - foot, 0.26f), 0.02f);
        // Fittings on a wall take their yaw from it: 270 on the west, 90 on the east, 180 on the
        // south and 0 on the north. The other rooms keep to this too.
        shape.Hooks(new Vector3(West, Tip + 1.75f, -1.7f), 270f, 5, Workwear, Helmets);
        shape.Tally(new Vector3(West, Tip + 2.1f, 1.45f), 270f, "TRUCKS TODAY", ("EAST", 14), ("WEST", 9), ("RIM", 3));
        shape.Notices(new Vector3(-6.9f, Tip + 1.8f, North), 0f).FuseBox(new Vector3(-5.3f, Tip + 1.55f, North), 0f, pipe: 2.87f).Extinguisher(new Vector3(West, Tip + 1.3f, -10f), 270f);
        shape.Tools(new Vector3(East, Tip + 1.35f, -8.3f), 90f, 6).Clock(new Vector3(-1f, Tip + 3.3f, South), 180f, 0.34f).Extinguisher(new Vector3(East, Tip + 1.3f, -4.4f), 90f);
        // The last point, at x 5.9 and height Tip + 3.4, is also where the thinner pipe below
        // begins. Move both, or the branch hangs loose.
        shape.Pipe(Pipes, 0.07f, new(West + 0.3f, Tip + 3.4f, South), new(West + 0.3f, Tip + 3.4f, North - 0.1f),
            new(-4.9f, Tip + 3.4f, North - 0.1f), new(-4.9f, HouseTop - 0.25f, North - 0.1f), new(5.9f, HouseTop - 0.25f, North - 0.1f), new(5.9f, Tip + 3.4f, North - 0.1f)); // over the trucks' door
        // Over people's heads to the hopper, and along its kerb.
        shape.Pipe(Pipes, 0.035f, new(5.9f, Tip + 3.4f, North - 0.1f), new(5.5f, Tip + 3.4f, 0.5f), new(5.5f, Tip + 0.94f, 0.5f), new(5.5f, Tip + 0.94f, -2.9f), new(2.5f, Tip + 0.94f, -2.9f));
        // The Solid box below repeats the hanging block by hand: centre (4, Tip + 2.05, -1.2),
        // size 0.98 by 0.82 by 0.78, without its turn of 4 degrees. If the hopper position
        // changes, that box must follow, or shots will stop in empty air.
        Hoist(shape, new Vector3(4f, 0f, -1.2f));
        // The stone that hangs there stops shots.
        new Piece("Rock block").Solid(new Vector3(3.51f, Tip + 1.64f, -1.59f), new Vector3(4.49f, Tip + 2.46f, -0.81f)).Stand(_kit.Root);
        // Daylight comes down through the lanterns on the roof, as far as anybody has wiped them.
        var panes = new MeshBuilder();
        foreach (var z in (ReadOnlySpan<float>)[-13f, -7f, -1f])
        {
            // The glass goes into its own builder because it glows, while the bars share the
            // painted material of the other fittings. Its underside is at HouseTop - 0.022 and the
            // bars reach down to HouseTop - 0.055, so they stand out in front of it.
            panes.Box(new Vector3(-1f, HouseTop - 0.012f, z), new Vector3(3f, 0.02f, 2.2f));
            shape.Painted(Pipes);
            // Five bars, at -2.5, -1.75, -1, -0.25 and 0.5, which puts the outer two on the edges
            // of the pane.
            for (var x = -2.5f; x < 0.6f; x += 0.75f) shape.Box(new Vector3(x, HouseTop - 0.03f, z), new Vector3(0.06f, 0.05f, 2.3f));
            foreach (var side in (ReadOnlySpan<float>)[-1.12f, 0f, 1.12f]) shape.Box(new Vector3(-1f, HouseTop - 0.03f, z + side), new Vector3(3.1f, 0.05f, 0.06f));
        }

        _kit.Backdrop("Roof lights", panes.Build("Roof lights"), Surfaces.Glowing(Color.Hex("#f2ead6"), 1.5f));
        _kit.Backdrop("House fittings", shape.Build("House fittings"), _kit.Palette.Painted, shadows: true);
        _kit.Sign("ONE TRUCK AT A TIME", new Vector3(East - 0.02f, Tip + 2.8f, -1.6f), 90f, 0.23f, Color.Hex("#e8dcc0"));
        _kit.Sign("HARD HATS", new Vector3(-4.6f, Tip + 2.4f, South + 0.02f), 180f, 0.5f, Color.Hex("#c9a13c"));

        // The first two strips start at z 3, beyond the wall face at 2.7, so the dust runs in
        // through the truck door instead of beginning inside it.
        _kit.Worn(Dusted, Tip, (new(-1.3f, 3f), new(-1f, -6f), 1.3f), (new(1.3f, 3f), new(1.5f, -5.4f), 1.3f), (new(1.4f, 2f), new(1.9f, -3f), 2.2f), (new(-4f, 2.2f), new(4.6f, 1.6f), 2f), (new(2f, -4f), new(5.8f, -3.8f), 1.6f), (new(-8.4f, -12.4f), new(-3f, -9f), 1.2f), (new(-3f, -9f), new(6.5f, -6f), 1.2f));
        _kit.Worn(Soot, Tip, (new(-1.2f, -2.4f), new(-1.1f, -5.8f), 0.5f), (new(1.3f, -3f), new(1.5f, -6.4f), 0.5f), (new(3.4f, -10.4f), new(5f, -11f), 1.4f));
        _kit.Lines("Floor lines", Color.Hex("#d9a92f"), Tip + 0.006f, (new(-1.9f, 2.4f), new(-1.9f, -6.6f), 0.12f, 0f), (new(2.1f, 2.4f), new(2.1f, -6.6f), 0.12f, 0f), (new(-1.9f, -6.6f), new(2.1f, -6.6f), 0.12f, 0f));
        // Drifts lie 0.002 above the strips at Tip and below the lines at Tip + 0.006. Surfaces
        // that overlap at one height would flicker.
        _kit.Worn(Dusted with { A = 0.85f }, Tip + 0.002f, (new(-8.2f, 2.5f), new(-5f, 2.5f), 0.8f), (new(5f, 2.4f), new(6.4f, 2.4f), 1f), (new(2.2f, -2.8f), new(2.2f, 0.4f), 1f), (new(2.8f, -3.2f), new(5.4f, -3.2f), 1.1f), (new(2.6f, 0.9f), new(5.6f, 0.9f), 1.1f), (new(6.4f, -4.6f), new(6.4f, 2f), 0.8f));
    }

    /// <summary>Above the hopper hangs the last block: too large for the jaws, and nobody came back to split it. A grate holds others.</summary>
    private static void Hoist(MeshBuilder shape, Vector3 hopper)
    {
        const float Girder = HouseTop - 1.15f;
        shape.Painted(Color.Hex("#d08a2e"), Color.Hex("#f2c88a"));
        // The house is 15.4 wide between its faces and centred on x -1, so a girder of 15.42 runs
        // 0.01 into the wall at either end.
        foreach (var side in (ReadOnlySpan<float>)[-0.45f, 0.45f]) shape.BevelBox(new Vector3(-1f, Girder, hopper.Z + side), new Vector3(15.42f, 0.42f, 0.2f), 0.02f);
        // The trolley's top, at HouseTop - 0.63, is higher than the underside of the trusses. It
        // fits because it spans z -1.8 to -0.6, between the trusses at -3.4 and 0.2.
        shape.BevelBox(new Vector3(hopper.X, Girder + 0.34f, hopper.Z), new Vector3(1.1f, 0.36f, 1.2f), 0.04f);
        var block = hopper with { Y = Tip + 2.05f };
        // The cable starts inside the trolley and ends 0.95 above the middle of the block, at the
        // point where the slings meet.
        shape.Painted(Color.Hex("#3b3834")).Cylinder(hopper with { Y = Girder + 0.2f }, block + Vector3.UnitY * 0.95f, 0.03f, 4, caps: false);
        // Two slings go around it, close to the stone.
        const float Turn = 4f;
        // Corners of the block's outline seen along x, about 0.005 outside the stone. Half its
        // height is 0.41, half its depth 0.39, and Boulder bevels it by 0.78 * 0.16, about 0.125;
        // hence 0.415 beside 0.268, and 0.288 beside 0.395. A new size for the block or a new
        // bevel means working these out again.
        ReadOnlySpan<(float Up, float Aside)> around = [(0.415f, 0.268f), (0.288f, 0.395f), (-0.288f, 0.395f), (-0.415f, 0.268f), (-0.415f, -0.268f), (-0.288f, -0.395f), (0.288f, -0.395f), (0.415f, -0.268f)];
        shape.Push(block, Look.Yaw(Turn));
        foreach (var x in (ReadOnlySpan<float>)[-0.26f, 0.26f])
        {
            // Each sling starts and ends at the cable's end. In the loop the old value of last is
            // read as the first argument before the second assigns the new one, so every piece
            // begins where the one before it stopped.
            var last = Vector3.UnitY * 0.95f;
            foreach (var (up, aside) in around) shape.Cylinder(last, last = new Vector3(x, up, aside), 0.014f, 4, caps: false);
            shape.Cylinder(last, Vector3.UnitY * 0.95f, 0.014f, 4, caps: false);
        }

        // Pop comes first because Boulder pushes the block's position itself; inside the slings'
        // frame the stone would be moved twice.
        Boulder(shape.Pop(), block, new Vector3(0.98f, 0.82f, 0.78f), Turn);
        shape.Painted(Color.Hex("#6b5236"), Color.Hex("#c09a68"));
        // Seven bars, from -1.35 to 1.35. The limit of 1.4 leaves room for rounding in the added
        // steps. Tip is added to the hopper's own height here and for the stones, so the caller
        // must pass a Y of 0.
        for (var x = -1.35f; x < 1.4f; x += 0.45f) shape.Box(hopper + new Vector3(x, Tip - 0.16f, 0f), new Vector3(0.1f, 0.16f, 3.2f));
        var dice = new Dice(12);
        for (var i = 0; i < 16; i++) Boulder(shape, hopper + new Vector3(dice.Range(-1.2f, 1.2f), Tip + dice.Range(0f, 0.14f), dice.Range(-1.3f, 1.3f)), new Vector3(dice.Range(0.4f, 0.8f), dice.Range(0.3f, 0.5f), dice.Range(0.4f, 0.7f)), dice.Range(0f, 360f));
        // Whoever steps back sees where the floor ends.
        foreach (var (at, yaw, wide) in (ReadOnlySpan<(Vector3, float, float)>)[(new(2.394f, 0f, -1.2f), 90f, 3.6f), (new(4f, 0f, 0.606f), 180f, 3.2f), (new(4f, 0f, -3.006f), 0f, 3.2f)]) shape.Stripes(at with { Y = Tip + 0.72f }, yaw, new Vector2(wide, 0.3f));
    }

    /// <summary>
    /// The tilt grows with the turn: 4 degrees give only 0.12 and 0.08, so the hanging block stays
    /// nearly level, while a stone turned by almost 360 leans by up to about 10.8 and 7.2.
    /// </summary>
    private static void Boulder(MeshBuilder shape, Vector3 at, Vector3 size, float turn) => shape.Painted(Color.Hex("#cfc4ab"), Color.Hex("#f0e8d6")).Push(at, Look.Euler(turn * 0.03f, turn, turn * 0.02f)).BevelBox(Vector3.Zero, size, Math.Min(size.Y, size.Z) * 0.16f).Pop();

    /// <summary>Under the floor: beams, cables to the crusher, and dust that has sifted through for eighty years.</summary>
    private void FurnishChamber()
    {
        const float West = -8.7f, East = 6.7f, North = 2.7f, Ceiling = Tip - 0.35f;
        Screed((West, East), (-15.7f, North), Surfaces.Concrete("#b3a995"));
        var shape = new MeshBuilder().Painted(Rusted, Color.Hex("#d8b07a"));
        // Each beam is a web with a flange below it. The web ends at Ceiling - 0.34 and the flange
        // begins at Ceiling - 0.325, so the two overlap and no gap shows.
        foreach (var z in (ReadOnlySpan<float>)[-10.9f, -7.2f, -3.6f, 1.3f]) shape.BevelBox(new Vector3(-1f, Ceiling - 0.17f, z), new Vector3(15.42f, 0.34f, 0.08f), 0.01f).BevelBox(new Vector3(-1f, Ceiling - 0.35f, z), new Vector3(15.42f, 0.05f, 0.3f), 0.01f);
        // The pipe fills what is left between box and ceiling. A box of size 1 reaches 0.36 above
        // its centre, and these are drawn at size * 0.95, which gives 0.342 * size. At 1.5 that
        // takes off 0.513, at 1.15 about 0.393. Change the 0.95 and the 0.342 together.
        foreach (var (z, size) in (ReadOnlySpan<(float, float)>)[(-5.9f, 1.5f), (-4.9f, 1.5f), (-3.9f, 1.15f)]) shape.FuseBox(new Vector3(East, 1.5f, z), 90f, pipe: Ceiling - 1.5f - 0.342f * size, size: size * 0.95f);
        shape.Pipe(Color.Hex("#3a3d3c"), 0.05f, new(East - 0.06f, Ceiling - 0.5f, -5.9f), new(East - 0.06f, Ceiling - 0.5f, -3.2f), new(5.5f, Ceiling - 0.5f, -3.2f), new(5.5f, 2.9f, -2.6f));
        shape.Pipe(Pipes, 0.1f, new(West + 0.14f, 3.5f, -15.7f), new(West + 0.14f, 3.5f, 2.5f), new(-8f, 3.5f, North - 0.14f), new(East, 3.5f, North - 0.14f));
        shape.Hooks(new Vector3(West, 1.8f, -5.2f), 270f, 6, Workwear, Helmets).Notices(new Vector3(-3.4f, 1.75f, North), 0f).Tools(new Vector3(0.2f, 1.35f, North), 0f, 7).Extinguisher(new Vector3(-1.9f, 1.3f, North), 0f);
        // Worn jaws lean where the fitters have changed them.
        for (var i = 0; i < 3; i++)
        {
            // Leaning by 7 degrees, a plate 1.3 high and 0.1 thick reaches about 0.129 sideways
            // from its centre. At 0.13 from the wall it all but touches. Steps of 1.05 leave 0.11
            // between plates 0.94 wide.
            shape.Push(new Vector3(West + 0.13f, 0.64f, -12.6f + i * 1.05f), Look.Euler(0f, 0f, 7f)).Painted(Color.Hex("#6d655a"), Color.Hex("#b5aa98")).BevelBox(Vector3.Zero, new Vector3(0.1f, 1.3f, 0.94f), 0.02f);
            // Five ribs on the side that faces the room, placed in the plate's own frame so that
            // they lean with it.
            for (var z = -0.36f; z < 0.4f; z += 0.18f) shape.BevelBox(new Vector3(0.07f, 0f, z), new Vector3(0.08f, 1.26f, 0.08f), 0.02f);
            shape.Pop();
        }

        // No sun reaches them.
        _kit.Backdrop("Chamber fittings", shape.Build("Chamber fittings"), _kit.Palette.Painted);
        _kit.Sign("STARTS WITHOUT WARNING", new Vector3(-1.2f, 2.75f, North - 0.02f), 0f, 0.26f, Color.Hex("#c8452c"));
        // Layers on this floor go upwards: lines at 0.009, dust at 0.012, drifts at 0.014. Keep
        // that order when adding one, so that overlapping layers do not share a height.
        _kit.Lines("Chamber lines", Color.Hex("#d9a92f"), 0.009f, (new(1.5f, -3.9f), new(6.5f, -3.9f), 0.14f, 0f), (new(1.5f, 1.5f), new(6.5f, 1.5f), 0.14f, 0f), (new(1.5f, -3.9f), new(1.5f, 1.5f), 0.14f, 0f));
        _kit.Worn(Dusted with { A = 0.75f }, 0.012f, (new(2.2f, -1.2f), new(5.8f, -1.2f), 4.6f), (new(-6.7f, 2.6f), new(-6f, -3f), 1.6f), (new(-8.6f, -1f), new(1f, -5f), 1.5f), (new(1f, -5f), new(6.6f, -8.6f), 1.6f), (new(-2f, -15.6f), new(0f, -8f), 1.6f));
        _kit.Oil(2.4f, -2.9f, 0.5f, 0.006f);
        _kit.Oil(4.6f, -9.8f, 0.4f, 0.006f);
        // The drifts are wider than their distance from the wall allows: centred 0.25 away and 0.9
        // wide, one runs 0.2 past the face, so no clean edge shows along the foot of the wall.
        _kit.Worn(Dusted with { A = 0.85f }, 0.014f, (new(West + 0.25f, -14.4f), new(West + 0.25f, -2.6f), 0.9f), (new(-5f, North - 0.25f), new(6f, North - 0.25f), 0.9f), (new(East - 0.25f, -6.4f), new(East - 0.25f, 2f), 0.8f));
    }

    /// <summary>Dynamite in boards, because steel makes sparks.</summary>
    private void FurnishMagazine()
    {
        const float West = -25.7f, East = -20.8f, South = -40.2f, North = -36.3f;
        Screed((West, East), (South, North), Surfaces.Planks("#a98c66"));
        // These ranges lie 0.3 outside the room's constants on all four sides, for example -26
        // against West at -25.7. If the room is resized, both sets have to change.
        _kit.Panelling((-26f, -20.5f), (-40.5f, -36f), 2.2f, "N 2@-23.5", Surfaces.Planks("#b3966c"));
        Color box = Color.Hex("#b58a52"), red = Color.Hex("#a8412c");
        var shape = new MeshBuilder().Rack(new Vector3(-23.7f, 0f, South + 0.05f), 180f, 3.4f, 4, box, box, red).Rack(new Vector3(West + 0.05f, 0f, -38.6f), 270f, 2.6f, 4, box, Color.Hex("#7d8560"), box);
        shape.Notices(new Vector3(East - 0.04f, 1.5f, -37.6f), 90f, 0.9f, 0.8f);
        // Fuse on reels.
        foreach (var z in (ReadOnlySpan<float>)[-38.6f, -39.1f]) shape.Painted(Color.Hex("#8a6a48"), Color.Hex("#bd9a70")).Cylinder(new Vector3(East - 0.05f, 1.5f, z), new Vector3(East - 0.24f, 1.5f, z), 0.2f, 12).Painted(red).Cylinder(new Vector3(East - 0.08f, 1.5f, z), new Vector3(East - 0.2f, 1.5f, z), 0.205f, 12, caps: false);
        _kit.Backdrop("Magazine fittings", shape.Build("Magazine fittings"), _kit.Palette.Painted);
        _kit.Sign("NO FLAME", new Vector3(-23.5f, 2.52f, South + 0.02f), 180f, 0.3f, Color.Hex("#c8452c"));
        _kit.Worn(Dusted, 0.008f, (new(-23.5f, -36f), new(-23.3f, -38.8f), 1.5f));
        _kit.WallLamp(new Vector3(-21.3f, 2.6f, South + 0.06f), 0f, 26f, 6f);
    }

    /// <summary>Every truck was weighed, and written down by hand.</summary>
    private void FurnishOffice()
    {
        const float West = -12.7f, East = -7.3f, South = -35.7f, North = -30.3f;
        Screed((West, East), (South, North), Surfaces.Planks("#8f7a5e"));
        var shape = new MeshBuilder();
        shape.Tally(new Vector3(-8.6f, 1.75f, South), 180f, "TONS TODAY", ("EAST", 23), ("WEST", 17), ("KILN", 11)).Clock(new Vector3(-10.2f, 2.3f, South), 180f);
        shape.Rack(new Vector3(-11.84f, 0f, North), 0f, 1.3f, 4, Color.Hex("#8e3b2e"), Color.Hex("#4e6f76"), Color.Hex("#c9b98f")).Notices(new Vector3(West, 1.7f, -34.85f), 270f, 1.1f).Hooks(new Vector3(West, 1.8f, -31.1f), 270f, 3, Workwear, Helmets).Notices(new Vector3(East, 1.7f, -35f), 90f, 0.9f, 0.7f);
        // The scale's dial stands at the window, its needle at nothing.
        shape.Push(new Vector3(East - 0.16f, 0f, -31.2f), Look.Yaw(90f)).Painted(Color.Hex("#3f5a52"), Color.Hex("#8fb0a4")).BevelBox(new Vector3(0f, 0.6f, 0f), new Vector3(0.4f, 1.2f, 0.28f), 0.03f).Cylinder(new Vector3(0f, 1.5f, 0.1f), new Vector3(0f, 1.5f, -0.1f), 0.36f, 18).Painted(Color.Hex("#ece4cf")).Cylinder(new Vector3(0f, 1.5f, -0.1f), new Vector3(0f, 1.5f, -0.105f), 0.31f, 18);
        // Nine marks from -120 to 120 degrees. They are drawn in the dial's frame, which the Push
        // above left open.
        for (var i = -4; i <= 4; i++) shape.Painted(Color.Hex("#2b2c2c")).Push(new Vector3(0f, 1.5f, -0.11f), Look.Euler(0f, 0f, i * 30f)).Box(new Vector3(0f, 0.25f, 0f), new Vector3(0.012f, 0.07f, 0.004f)).Pop();
        // At 120 degrees the needle points to the mark at one end of the scale. Face, marks and
        // needle lie at -0.105, -0.11 and -0.114, each a little further out, so none sinks into
        // another. The first Pop ends the needle's frame and the second the dial's; without it the
        // counter would be built turned and out of place.
        shape.Painted(Color.Hex("#b03526")).Push(new Vector3(0f, 1.5f, -0.114f), Look.Euler(0f, 0f, 120f)).Box(new Vector3(0f, 0.11f, 0f), new Vector3(0.016f, 0.26f, 0.004f)).Pop().Pop();
        // A counter below the window, with the book still open.
        shape.Painted(Color.Hex("#8a6a48"), Color.Hex("#c8a67c")).BevelBox(new Vector3(East - 0.15f, 0.9f, -33f), new Vector3(0.3f, 0.05f, 2.3f), 0.01f).Painted(Color.Hex("#efe8d6")).Push(new Vector3(East - 0.16f, 0.94f, -33.2f), Look.Yaw(6f)).Box(new Vector3(0f, 0f, -0.11f), new Vector3(0.24f, 0.02f, 0.2f)).Box(new Vector3(0f, 0f, 0.11f), new Vector3(0.24f, 0.02f, 0.2f)).Pop();
        shape.Painted(Color.Hex("#a33a2c")).Cylinder(new Vector3(East - 0.14f, 0.92f, -32.4f), new Vector3(East - 0.14f, 1.02f, -32.4f), 0.042f, 9);
        Chair(shape, new Vector3(-11.6f, 0f, -34.72f), 184f);
        var dice = new Dice(31);
        // Loose sheets, about one in five of them yellowed. They lie at 0.018, clear of the dust
        // at 0.008, and keep 0.4 from the side walls. All draws come from one dice in turn, so an
        // extra draw would shift the sheets after it.
        for (var i = 0; i < 22; i++) shape.Painted(dice.Chance(0.2f) ? Color.Hex("#d8c58a") : Color.Hex("#e4dece")).Push(new Vector3(dice.Range(West + 0.4f, East - 0.4f), 0.018f, dice.Range(South + 0.3f, -32.6f)), Look.Yaw(dice.Range(0f, 180f))).Box(Vector3.Zero, new Vector3(0.21f, 0.004f, 0.29f)).Pop();
        _kit.Backdrop("Office fittings", shape.Build("Office fittings"), _kit.Palette.Painted, shadows: true);
        // The strips begin 0.3 outside the north and west faces, at z -30 and x -13, so the dust
        // seems to be carried in from the yard.
        _kit.Worn(Dusted, 0.008f, (new(-10f, -30f), new(-10f, -33f), 1.5f), (new(-13f, -33f), new(-9f, -33f), 1.4f));
    }

    /// <summary>
    /// Built around the point on the floor between its legs, with the back towards negative z
    /// before the turn.
    /// </summary>
    private static void Chair(MeshBuilder shape, Vector3 foot, float yaw)
    {
        shape.Push(foot, Look.Yaw(yaw)).Painted(Color.Hex("#7a5636"), Color.Hex("#b98f64")).BevelBox(new Vector3(0f, 0.45f, 0f), new Vector3(0.42f, 0.04f, 0.42f), 0.01f).BevelBox(new Vector3(0f, 0.83f, -0.19f), new Vector3(0.38f, 0.14f, 0.03f), 0.01f);
        // The rear posts rise to 0.9 and carry the back; the front legs stop at 0.44, inside the
        // seat, which spans 0.43 to 0.47.
        foreach (var x in (ReadOnlySpan<float>)[-0.18f, 0.18f]) shape.Box(new Vector3(x, 0.45f, -0.19f), new Vector3(0.035f, 0.9f, 0.035f)).Box(new Vector3(x, 0.22f, 0.18f), new Vector3(0.035f, 0.44f, 0.035f));
        shape.Pop();
    }

    /// <summary>A truck was up on blocks here; its wheel leans on the wall, its engine hangs from the beam.</summary>
    private void FurnishWorkshop()
    {
        const float West = 40.3f, East = 51.7f, South = -37.7f, North = -28.3f, Top = 5f;
        Screed((West, East), (South, North), Surfaces.Concrete("#a39a88"));
        // The middle truss, at z -33, is the one that holds the engine, so the engine has to move
        // with it.
        _kit.Trusses((West, East), (Top - 0.6f, Top - 0.02f), 'x', Rusted, -35.6f, -33f, -30.4f);
        var shape = new MeshBuilder();
        // The pipe length follows from the roof: 5 less the box's height of 1.6 and the 0.36 it
        // reaches above its centre leaves 3.04. It is a plain number, so a change to Top does not
        // carry over.
        shape.Tools(new Vector3(West, 1.4f, -36.4f), 270f, 7).FuseBox(new Vector3(West, 1.6f, -29.4f), 270f, pipe: 3.04f).Extinguisher(new Vector3(West, 1.3f, -30.3f), 270f);
        shape.Notices(new Vector3(42.4f, 1.8f, North), 0f).Hooks(new Vector3(49.9f, 1.9f, North), 0f, 6, Workwear, Helmets).Clock(new Vector3(46f, 3.4f, South), 180f, 0.3f).Tools(new Vector3(East, 1.4f, -36.6f), 90f, 5);
        shape.Pipe(Pipes, 0.06f, new(West + 0.1f, 4.25f, North), new(West + 0.1f, 4.25f, South + 0.1f), new(East - 0.1f, 4.25f, South + 0.1f), new(East - 0.1f, 4.25f, North));
        // The wheel.
        var wheel = new MeshBuilder().Push(new Vector3(0f, 0.78f, 0f), Look.Euler(-8f, 0f)).Painted(Color.Hex("#2a2826")).Cylinder(new Vector3(0f, 0f, -0.18f), new Vector3(0f, 0f, 0.18f), 0.78f, 18).Painted(Color.Hex("#d9962c"), Color.Hex("#f4d190")).Cylinder(new Vector3(0f, 0f, 0.16f), new Vector3(0f, 0f, 0.19f), 0.42f, 12).Pop();
        // Tilted by 8 degrees, the wheel reaches back 0.78 * sin 8 + 0.18 * cos 8, about 0.287.
        // Set 0.3 from the wall, it rests there without going through.
        _kit.PutMachine("Tyre", wheel.Build("Tyre"), new Vector3(46f, 0f, South + 0.3f));
        // The engine, high enough to walk under.
        var engine = new Vector3(45.4f, 3.1f, -33f);
        // The cable ends at Top - 0.6, the lower edge of the truss, and starts inside the cover on
        // top of the engine.
        shape.Painted(Color.Hex("#3b3834")).Cylinder(engine + Vector3.UnitY * 0.35f, engine with { Y = Top - 0.6f }, 0.03f, 4, caps: false);
        // The lowest part, the box under the engine, ends at 3.1 - 0.31 - 0.07 = 2.72. That is the
        // headroom below it.
        shape.Painted(Color.Hex("#5d6a5f"), Color.Hex("#a5b3a6")).BevelBox(engine, new Vector3(1.1f, 0.5f, 0.56f), 0.04f).BevelBox(engine + new Vector3(0f, 0.3f, 0f), new Vector3(0.9f, 0.14f, 0.34f), 0.03f).Painted(Color.Hex("#2c2e2f")).Cylinder(engine + new Vector3(0.56f, 0f, 0f), engine + new Vector3(0.68f, 0f, 0f), 0.22f, 12).Box(engine - new Vector3(0f, 0.31f, 0f), new Vector3(0.7f, 0.14f, 0.4f));
        // Planks over the pit.
        for (var z = -34.9f; z < -31f; z += 0.31f) shape.Painted(Color.Hex("#8f7455").Times(0.75f + 0.4f * Noise.At(z * 5f, 3f))).Box(new Vector3(45.4f, 0.022f, z), new Vector3(1.3f, 0.03f, 0.28f));
        _kit.Backdrop("Workshop fittings", shape.Build("Workshop fittings"), _kit.Palette.Painted, shadows: true);
        _kit.Sign("TRUCK SHOP", new Vector3(43.2f, 3.3f, South + 0.02f), 180f, 0.42f, Color.Hex("#e8dcc0"));
        // The two lines frame the planks, which cover x 44.75 to 46.05 and z -35.04 to -31.04.
        _kit.Lines("Workshop lines", Color.Hex("#d9a92f"), 0.009f, (new(44.6f, -35.1f), new(44.6f, -30.9f), 0.1f, 0f), (new(46.2f, -35.1f), new(46.2f, -30.9f), 0.1f, 0f));
        _kit.Worn(Soot, 0.01f, (new(42f, -33.2f), new(47f, -33f), 3f), (new(48.6f, -35.6f), new(50f, -35.8f), 1.8f), (new(46f, -28.4f), new(46f, -31f), 2f));
        foreach (var (x, z, radius) in (ReadOnlySpan<(float, float, float)>)[(43.2f, -34.3f, 0.6f), (47.6f, -32.2f, 0.45f), (49.2f, -31.8f, 0.5f)]) _kit.Oil(x, z, radius, 0.006f);
        // Each strip starts 0.3 outside its wall face, at x 40 and z -28, and lies above the soot
        // at 0.01.
        _kit.Worn(Dusted, 0.012f, (new(40f, -33f), new(42f, -33f), 3.4f), (new(46f, -28f), new(46f, -29.4f), 3.4f));
    }
}
