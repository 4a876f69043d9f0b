/*
 * Builds the bunker, the bank behind it and the turf over both, then fills the rooms. BuildBunker
 * is the way in: it sets floor, shell, roof, bank and wings, calls Turfing for the grass and ends
 * with FurnishBunker, which takes the beams and notices from mesh makers of their own. SecondLine
 * adds bag walls in the front room and is a separate step. Many positions are plain numbers that
 * rest on BunkerX, BunkerZ, the openings and the wall height of 2.9, so the shell can't be moved
 * alone.
 */
namespace Quellor.Content;

/// <summary>The place to hold: a bunker under turf, half in the earth bank, with a back door through it to the lane.</summary>
public sealed partial class Chaffmoor
{
    /// <summary>
    /// Shared by the shell and the panelling, so that both are cut in the same places. The E door
    /// at -4 is the middle of the passage cut through the bank, from z -5.4 to -2.6; move one and
    /// the way to the lane is blocked.
    /// </summary>
    private const string BunkerOpenings = "W 2.4@1.1, N 1.8@30, S 1.3@32.6, E 1.8@-4, wW 3@-6 s1.1 h1.8, wW 2.4@6.5 s1.1 h1.8, wS 2.4@27.5 s1.1 h1.8";

    private static readonly (float From, float To) BunkerX = (24f, 41f), BunkerZ = (-10.5f, 10.5f);

    private void BuildBunker()
    {
        _kit.Group("Command post");
        var concrete = Surfaces.Concrete("#cfcab8");
        // The floor goes half a metre beyond the house at both z ends, so it also runs under the
        // stone wings. Noise varies its tone to break up the flat slab.
        _kit.Land("Concrete floor", BunkerX, (-11f, 11f), 0f, Cast("#b5ac98"), 1.2f, static (x, z) => Color.White.Times(0.62f + 0.45f * Noise.Layered(x * 0.3f, z * 0.3f + 9f, 3)));
        _kit.House("Bunker", BunkerX, BunkerZ, 2.9f, BunkerOpenings, concrete, null);
        // Parts the front room from the back one, with three gaps to pass through. It stops 0.31 m
        // short of the footprint at both ends, where the outer walls stand.
        _kit.Wall("Bunker wall inside", (33.4f, 33.7f), (-10.19f, 10.19f), 2.9f, concrete, (-7f, -4.6f), (-1f, 1.2f), (4.5f, 7f));
        // Rests on the walls at 2.9 and juts 0.4 m out over the front. At x 41 the bank takes over
        // with the same top, 3.3, so the turf can lie flat across both.
        _kit.Block("Concrete roof", (23.6f, 41f), (-11f, 11f), (2.9f, 3.3f), Cast("#cfcab8"));
        // The bank behind it, faced with stone towards the lane.
        _kit.Block("Stone bank", (41f, 46f), (-11f, 11f), (Lane, 3.3f), Fieldstone, ((40f, 46f), (-5.4f, -2.6f), (0f, 2.8f)), ((40f, 41.4f), (-6f, -2f), (0f, 2.45f)));
        // One sheet covers the roof and the bank together, which is why it runs on to x 46.
        Turfing((23.6f, 46f), (-11f, 11f));
        // This one holds up the side of the way to the roof, and has a niche for the door.
        _kit.Block("Stone wing", (23f, 28.9f), (10.5f, 11f), 2.9f, Fieldstone, ((28.05f, 29f), (10f, 10.8f), (0f, 2.45f)));
        // These leave the side doors free: one starts at 31.9, beyond the N door at 30, the other
        // at 34, beyond the S door at 32.6.
        foreach (var (x, z) in (ReadOnlySpan<((float, float), (float, float))>)[((31.9f, 41f), (10.5f, 11f)), ((34f, 41f), (-11f, -10.5f))]) _kit.Block("Stone wing", x, z, 2.9f, Fieldstone);
        // The bags stand on the turf, set back 0.35 m from its front edge at 23.6. They are 2.4 m
        // long, and the last reaches z -10.8, just short of the corner.
        foreach (var z in (ReadOnlySpan<float>)[-3f, 6.8f, -9.6f]) _kit.SackStack("Bag parapet", (23.95f, 24.45f), (z - 1.2f, z + 1.2f), (Turf, Turf + 0.9f), Surfaces.Sandbag("#a79c80"));
        // As wide as the passage, and running 3.5 m past the end of the bank at 46. It has to
        // follow the passage if that moves.
        _kit.Costly(new Vector3(41f, -0.3f, -5.4f), new Vector3(49.5f, 2f, -2.6f));
        FurnishBunker();
    }

    /// <summary>Its seams don't run through the middle, where one looks from the place to hold out through the door.</summary>
    private static Material Cast(string tone)
    {
        var made = Surfaces.Concrete(tone);
        // Only the fourth part of the tiling changes; the copy made by "with" keeps the other
        // three and is then written back.
        made.Tiling = made.Tiling with { W = 0.1f };
        return made;
    }

    /// <summary>Grass on a roof, with a fringe that hangs over its edge.</summary>
    private void Turfing((float From, float To) x, (float From, float To) z)
    {
        // This is only the skin, level at Turf, with noise to vary its tone.
        _kit.Put("Grass turf", MapKit.Surface("Turf", x, z, 0.9f, static (_, _) => Turf, static (px, pz, _) => new Color(0.9f, 0.92f, 0.85f, 0.96f).Times(0.8f + 0.35f * Noise.Layered(px * 0.2f, pz * 0.2f, 3))), Meadow, Vector3.Zero);
        // Fills the space between the concrete at 3.3 and the grass, so that the skin has a body
        // under it.
        new Piece("Grass turf").Solid(new Vector3(x.From, 3.3f, z.From), new Vector3(x.To, Turf, z.To)).Stand(_kit.Root);
        var fringe = new MeshBuilder();
        var dice = new Dice(5);
        // Edges along z run in full, but the two along x end at 41, where the roof meets the bank.
        // That number doesn't come from the arguments, so this method suits just this roof.
        foreach (var (from, to, outwards) in (ReadOnlySpan<(Vector3, Vector3, Vector3)>)
                 [
                     (new(x.From, Turf, z.From), new(x.From, Turf, z.To), -Vector3.UnitX), (new(x.From, Turf, z.To), new(41f, Turf, z.To), Vector3.UnitZ), (new(x.From, Turf, z.From), new(41f, Turf, z.From), -Vector3.UnitZ),
                     (new(x.To, Turf, z.From), new(x.To, Turf, z.To), Vector3.UnitX),
                 ])
        {
            // An edge needs some length, as its direction is taken from the difference of its
            // ends.
            var (length, along) = (Vector3.Distance(from, to), (to - from).Direction());
            // A strip of earth under the grass, from 0.5 to 17.5 cm below the top. Its face stands
            // 5 cm out, and the blades start at 5.6 cm so that they hang in front of it.
            fringe.Painted(Color.Hex("#6b5a3c")).Push((from + to) * 0.5f - Vector3.UnitY * 0.09f, Look.Yaw(Look.YawOf(along))).Box(outwards * 0f, new Vector3(0.1f, 0.17f, length)).Pop();
            // Steps average a little under 5 cm, which gives about 460 blades on an edge of 22 m.
            for (var at = 0f; at < length; at += dice.Range(0.025f, 0.07f))
            {
                // Close to the edge: from below, blades that stand off look like bristles against the sky.
                var root = from + along * at + outwards * 0.056f + Vector3.UnitY * dice.Range(-0.03f, 0f);
                fringe.Paint = Color.Hex("#777141").Times(dice.Range(0.7f, 1.2f));
                // The root is 3.4 cm wide, and the tip hangs 5 to 30 cm lower and may lean back
                // towards the wall. The normal points up and out instead of square to the blade,
                // so the fringe catches light like the turf above. The material is two-sided
                // because blades are single triangles.
                fringe.Triangle(root - along * 0.017f, root + along * 0.017f, root - outwards * dice.Range(0f, 0.04f) + along * dice.Range(-0.08f, 0.08f) - Vector3.UnitY * dice.Range(0.05f, 0.3f), (outwards + Vector3.UnitY).Direction());
            }
        }

        _kit.Backdrop("Turf fringe", fringe.Build("Turf fringe"), new Material("Fringe") { TwoSided = true, Smoothness = 0.1f }, shadows: true);
        // Kept 0.3 m inside the edges, so that tufts don't stand over the drop.
        _kit.Tufts((x.From + 0.3f, x.To - 0.3f), (z.From + 0.3f, z.To - 0.3f), 260, Color.Hex("#8c8c4e"), static (_, _) => true, static (_, _) => Turf, thick: 0.48f);
    }

    /// <summary>Maps, radios and bunks of those who were here before.</summary>
    private void FurnishBunker()
    {
        // Set before the lamps are hung, as the light is a setting of the kit and not an argument
        // of theirs. Nothing here puts it back.
        _kit.LampLight = Color.Kelvin(2700f);
        // Three lamps for the front room and two for the back. Their z values keep clear of the
        // beams in BunkerBeams, so check both when either moves.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(28.6f, -5.6f), (28.6f, 5.4f), (31.6f, 0f), (37.2f, 4.6f), (37.2f, -5f)]) _kit.HangingLamp(new Vector3(x, 2.25f, z), 2.9f, 13f, 9f);
        // Lights the passage through the bank: on its middle line, 6 cm below its ceiling at 2.8.
        _kit.WallLamp(new Vector3(43.6f, 2.74f, -4f), 90f, 5f, 7f);
        _kit.Panelling(BunkerX, BunkerZ, 1f, BunkerOpenings, Surfaces.Plaster("#6f8560"));
        _kit.Backdrop("Bunker beams", BunkerBeams(), Surfaces.Planks("#cdb088"));
        _kit.Backdrop("Bunker notices", Notices(), _kit.Palette.Painted);
        _kit.PutOpen("Desk", Props.Desk(), _kit.Palette.Wood, new Vector3(33.03f, 0f, -8.05f), 90f);
        _kit.PutSolid("Cabinet_Steel", Props.Cabinet(), _kit.Palette.Painted, new Vector3(40.2f, 0f, 1.6f), 270f);
        _kit.PutOpen("Shelf", Props.Shelf(), _kit.Palette.Painted, new Vector3(40.3f, 0f, -8.4f), 270f);
        // Mud that boots bring in, and what hangs and stands along the walls.
        _kit.Worn(new Color(0.17f, 0.12f, 0.07f, 0.75f), 0.004f, (new(24f, 1.1f), new(28f, 1.5f), 2.2f), (new(27.4f, 1.6f), new(33f, -1.6f), 2f), (new(30f, 10.3f), new(29f, 1f), 2f), (new(32.6f, -10.3f), new(30f, 0.6f), 2f), (new(33.5f, -5.8f), new(39f, -4.2f), 1.8f));
        Color khaki = Color.Hex("#8a8258"), olive = Color.Hex("#66704a");
        // 24.3 is the inner face of the front wall. Things hang between its door and windows, and
        // between the notices and the power box, so their z values have to be checked against
        // BunkerOpenings and Notices.
        var kept = new MeshBuilder().Hooks(new Vector3(24.3f, 1.85f, 9.1f), 270f, 5, olive, khaki).Tools(new Vector3(24.3f, 1.45f, -8.9f), 270f, 7).Clock(new Vector3(24.3f, 2.1f, -0.8f), 270f, 0.17f).Extinguisher(new Vector3(24.3f, 1.3f, 2.75f), 270f);
        kept.Rack(new Vector3(26.2f, 0f, 10.15f), 0f, 2.8f, 4, khaki, olive, Color.Hex("#a0612f")).Rack(new Vector3(30.4f, 0f, -10.15f), 180f, 2.6f, 4, olive, khaki, Color.Hex("#7b8a8a"));
        _kit.Cladding("Timber fittings", kept.Build("Timber fittings"), _kit.Palette.Painted);
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(25.1f, -4f, 4f), (25f, 4.6f, 96f)]) _kit.PutSolid("Crate ammunition", Props.Crate(), Surfaces.Planks("#7d8560"), new Vector3(x, 0f, z), yaw);
        // A sheet of the country on the inner wall, with pins. What lies on it needs no back.
        Vector3[] behind = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ];
        // Built around its own middle with the front towards -Z, the one direction missing from
        // the list of faces to leave out.
        var map = new MeshBuilder().Painted(Color.Hex("#6c563c"), Color.Hex("#9d8158")).BevelBox(new Vector3(0f, 1.6f, 0f), new Vector3(2.3f, 1.3f, 0.05f), 0.01f).Painted(Color.Hex("#d8cfae")).Box(new Vector3(0f, 1.6f, -0.03f), new Vector3(2.12f, 1.12f, 0.01f), behind);
        var dice = new Dice(3);
        // Each patch lies 0.2 mm further forward than the last, from -0.036 to -0.041, so that
        // overlapping ones don't flicker.
        for (var i = 0; i < 26; i++) map.Painted(i % 3 == 0 ? Color.Hex("#7f9a6a") : Color.Hex("#b9a67c")).Box(new Vector3(dice.Range(-0.9f, 0.9f), dice.Range(1.15f, 2.05f), -0.036f - i * 0.0002f), new Vector3(dice.Range(0.08f, 0.36f), dice.Range(0.05f, 0.2f), 0.004f), behind);
        for (var i = 0; i < 7; i++) map.Painted(Color.Hex("#b03a2b")).Sphere(new Vector3(dice.Range(-0.9f, 0.9f), dice.Range(1.15f, 2.05f), -0.05f), 0.022f, 6);
        // Hangs 2 cm before the inner wall. With 2.3 m of width around z 2.7 it covers 1.55 to
        // 3.85 and fits between the gaps that end at 1.2 and start at 4.5.
        _kit.Cladding("Timber board", map.Build("Timber board"), _kit.Palette.Painted, new Vector3(33.38f, 0f, 2.7f), 90f);
        // Bunks at the back, and ammunition under them.
        var bunk = new MeshBuilder().Painted(Color.Hex("#5a6152"), Color.Hex("#98a08c"));
        foreach (var side in (ReadOnlySpan<float>)[-0.98f, 0.98f])
            foreach (var x in (ReadOnlySpan<float>)[-0.4f, 0.4f]) bunk.BevelBox(new Vector3(x, 0.85f, side), new Vector3(0.06f, 1.7f, 0.06f), 0.01f);
        // Both beds are stacked from y: the mattress starts at the top of the frame, 3 cm up, and
        // the pillow sinks 1 cm into the mattress.
        foreach (var y in (ReadOnlySpan<float>)[0.45f, 1.3f])
            bunk.Painted(Color.Hex("#5a6152"), Color.Hex("#98a08c")).BevelBox(new Vector3(0f, y, 0f), new Vector3(0.86f, 0.06f, 2f), 0.01f).Painted(Color.Hex("#8b8463"), Color.Hex("#b5ad88")).BevelBox(new Vector3(0f, y + 0.1f, 0f), new Vector3(0.78f, 0.14f, 1.9f), 0.05f)
                .Painted(Color.Hex("#cfc8b0"), Color.White).BevelBox(new Vector3(0f, y + 0.21f, 0.74f), new Vector3(0.56f, 0.1f, 0.34f), 0.04f);
        bunk.Painted(Color.Hex("#59613c"), Color.Hex("#8f9668")).BevelBox(new Vector3(0f, 0.16f, 0.3f), new Vector3(0.5f, 0.3f, 0.9f), 0.02f);
        var bed = bunk.Occlude(0.3f, 0.5f, floor: 0f).Build("Bunk");
        foreach (var z in (ReadOnlySpan<float>)[-1.2f, 4.9f]) _kit.PutOpen("Bunk steel", bed, _kit.Palette.Painted, new Vector3(40.2f, 0f, z), 0f);
        // The angle comes from x, about 317 and 344 degrees, so the two crates don't stand alike.
        foreach (var x in (ReadOnlySpan<float>)[35.2f, 38.2f]) _kit.PutSolid("Crate ammunition", Props.Crate(), Surfaces.Planks("#7d8560"), new Vector3(x, 0f, -9.6f), x * 9f);
    }

    /// <summary>What is left of a second line, should the door fall.</summary>
    private void SecondLine()
    {
        // Covers z -5.5 to -2.9 and 4.1 to 6.7, which leaves the middle open in front of the door
        // at 1.1.
        foreach (var z in (ReadOnlySpan<float>)[-4.2f, 5.4f]) _kit.SackStack("Bag line", (27.4f, 27.9f), (z - 1.3f, z + 1.3f), 0.9f, Surfaces.Sandbag("#a79c80"));
    }

    /// <summary>Railway timber that carries the roof. It spares the lamps.</summary>
    private static Mesh BunkerBeams()
    {
        // The same 2.9 that the walls and roof are built with; change them together, or the beams
        // hang free or vanish in the roof.
        const float Ceiling = 2.9f, Deep = 0.2f;
        var beams = new MeshBuilder().Painted(new Color(0.8f, 0.8f, 0.8f), Color.White);
        // 16.4 m around x 32.5 reaches from 24.3 to 40.7, just between the outer walls.
        foreach (var z in (ReadOnlySpan<float>)[-8.2f, -2.9f, 2.6f, 7.9f]) beams.BevelBox(new Vector3(32.5f, Ceiling - Deep * 0.5f, z), new Vector3(16.4f, Deep, 0.24f), 0.015f);
        return beams.Build("Bunker beams");
    }

    /// <summary>Orders of the day on the wall towards the yard, and the pipe that brings its lamps their power.</summary>
    private static Mesh Notices()
    {
        // The front wall starts at x 24 and is taken as 0.3 thick. Everything here is measured
        // inwards from this face, so the side that shows is +X.
        const float Wall = 24.3f;
        // As on the map.
        Vector3[] behind = [-Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        var shape = new MeshBuilder().Painted(Color.Hex("#5a4630"), Color.Hex("#9d8158"));
        shape.BevelBox(new Vector3(Wall + 0.02f, 1.72f, -2.3f), new Vector3(0.05f, 0.95f, 1.7f), 0.01f).Painted(Color.Hex("#b08d5c")).Box(new Vector3(Wall + 0.045f, 1.72f, -2.3f), new Vector3(0.01f, 0.85f, 1.6f), behind);
        var dice = new Dice(11);
        for (var i = 0; i < 9; i++)
        {
            shape.Painted(i % 4 == 1 ? Color.Hex("#d9b23f") : i % 4 == 3 ? Color.Hex("#a9402f") : Color.Hex("#ddd6c0"));
            // Whole division gives the row and the remainder the column, five to a row: sheet 7
            // hangs in the second row, third place, at z -2.3. The dice shift it a little up or
            // down and set its size.
            shape.Box(new Vector3(Wall + 0.054f, 1.92f - i / 5 * 0.4f + dice.Range(-0.03f, 0.03f), -2.96f + i % 5 * 0.33f), new Vector3(0.006f, dice.Range(0.24f, 0.34f), dice.Range(0.18f, 0.27f)), behind);
        }

        shape.Painted(Color.Hex("#8d948c"), Color.Hex("#c3c9bf")).BevelBox(new Vector3(Wall + 0.08f, 1.6f, 3.6f), new Vector3(0.16f, 0.7f, 0.5f), 0.015f).Painted(Color.Hex("#d9b23f")).Box(new Vector3(Wall + 0.163f, 1.72f, 3.6f), new Vector3(0.005f, 0.16f, 0.18f), behind);
        // The upright starts 1 cm inside the box and meets the long pipe at 2.64. That one tops
        // out at 2.665, under the beams at 2.7, and so can run the length of the wall.
        shape.Painted(Color.Hex("#7d847c"), Color.Hex("#b3b9af")).Box(new Vector3(Wall + 0.03f, 2.3f, 3.6f), new Vector3(0.05f, 0.72f, 0.05f)).Box(new Vector3(Wall + 0.03f, 2.64f, 0f), new Vector3(0.05f, 0.05f, 20.2f));
        return shape.Build("Bunker notices");
    }
}
