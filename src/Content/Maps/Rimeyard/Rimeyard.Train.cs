/*
 * Builds the railway in two steps: BuildPlatforms lays tracks, platforms, windbreak, shelter,
 * signals and telegraph poles, and BuildTrain stands the engine, two coaches and the plough on the
 * main line. Both take the z of the rails from Line, and the tracks end at BufferX, where the
 * trainshed puts its buffer stops. Details are mostly meshes handed to _kit as backdrops; where
 * such a thing should also have a body, a Piece with plain boxes is stood beside it. Windows
 * borrows the Dial material of the station clocks.
 */
namespace Quellor.Content;

/// <summary>The main line with its two platforms, and the night train that never got through.</summary>
public sealed partial class Rimeyard
{
    /// <summary>
    /// The z of each track's middle. The train, its lamps and the buffer stops follow these, but
    /// the platforms do not, and Paths repeats 3 and -2.4 as plain numbers for the trodden snow; a
    /// moved track needs those changed by hand.
    /// </summary>
    private const float Line = 3f, Siding = -2.4f;

    private void BuildPlatforms()
    {
        _kit.Group("Tracks and platforms");
        _kit.Track(new Vector3(-54f, 0f, Line), new Vector3(BufferX, 0f, Line));
        _kit.Track(new Vector3(-38f, 0f, Siding), new Vector3(BufferX, 0f, Siding));
        Platform("1", (-24f, 16f), (6.2f, 10.4f), 3.5f);
        Platform("2", (-12f, 14f), (-8f, -4.4f), 3f);
        // The last two pairs are gaps in x, from -5 to -2 and from 14.6 to 20.4. Posts at -5.2,
        // -1.8, 14.4 and 20.6 frame them, so gaps and posts have to be moved together.
        _kit.Wall("Wood windbreak", (-12f, 25f), (-8.45f, -8.2f), 3f, _kit.Palette.Wood, (-5f, -2f), (14.6f, 20.4f));
        foreach (var x in (ReadOnlySpan<float>)[-11.6f, -8.3f, -5.2f, -1.8f, 1.6f, 5f, 8.4f, 11.4f, 14.4f, 20.6f, 24.7f])
            _kit.Put("Timber post", Post, _kit.Palette.Wood, new Vector3(x, 0f, -8.32f));
        Shelter((-10f, 2f), (6.6f, 10f), 0.9f);
        foreach (var (x, z, yaw) in (ReadOnlySpan<(float, float, float)>)[(23.6f, 5.6f, 90f), (-32f, -5.2f, 270f), (24.4f, -6.4f, 90f)]) Signal(new Vector3(x, 0f, z), yaw);
        Poles();
    }

    private static Material Stop => field ??= Surfaces.Glowing(Color.Hex("#ff3a26"), 4f);

    private static Material Go => field ??= Surfaces.Glowing(Color.Hex("#4fffa0"), 4f);

    /// <summary>
    /// At 3.2 it is a little taller than the windbreak, and at 0.42 deeper than its 0.25, so it
    /// shows on both sides.
    /// </summary>
    private static Mesh Post => field ??= new MeshBuilder().Painted(new Color(0.6f, 0.56f, 0.52f), new Color(0.85f, 0.8f, 0.75f)).BevelBox(new Vector3(0f, 1.6f, 0f), new Vector3(0.18f, 3.2f, 0.42f), 0.02f).Build("Windbreak post");

    /// <summary>
    /// The range in x is the level part only; a ramp of the given length is added beyond each end.
    /// Platform 1 thus takes up -27.5 to 19.5.
    /// </summary>
    private void Platform(string number, (float From, float To) x, (float From, float To) z, float ramp)
    {
        var stone = _kit.Palette.Concrete;
        _kit.Block($"Stone platform {number}", x, z, 0.9f, stone);
        // A ramp's yaw is the way one climbs it: the east one rises towards -x (270), the west one
        // towards +x (90).
        _kit.Ramp($"Stone platform {number} ramp E", (x.To, x.To + ramp), z, 0.9f, towards: 270f);
        _kit.Ramp($"Stone platform {number} ramp W", (x.From - ramp, x.From), z, 0.9f, towards: 90f);
        // A pale edge of worn slabs over dark brick: it draws the line of the platform into the distance.
        var edge = new MeshBuilder().Painted(new Color(0.95f, 0.93f, 0.88f), Color.White);
        // Slabs of 1.97 every 2 leave narrow joints. The length should be an even number, as 40
        // and 26 are, or the last slab would stick out; the 0.1 keeps a rounding error from adding
        // one more.
        foreach (var at in (ReadOnlySpan<float>)[z.From, z.To])
            for (var px = x.From; px < x.To - 0.1f; px += 2f) edge.Box(new Vector3(px + 1f, 0.8f, at), new Vector3(1.97f, 0.17f, 0.16f));
        _kit.Backdrop("Platform edge", edge.Build("Platform edge"), stone, shadows: true);
    }

    /// <summary>A roof on one row of posts.</summary>
    private void Shelter((float From, float To) x, (float From, float To) z, float floor)
    {
        var middle = (z.From + z.To) * 0.5f;
        var iron = new Piece("Iron shelter");
        iron.Shape.Painted(new Color(0.8f, 0.85f, 0.82f), Color.White);
        // Steps of 3.35 suit a roof of 12: from -10 to 2 the posts stand at -9, -5.65, -2.3 and
        // 1.05, about as far from either end. Another length needs another step.
        for (var px = x.From + 1f; px < x.To; px += 3.35f)
        {
            iron.Bevelled(new Vector3(px - 0.08f, floor, middle - 0.08f), new Vector3(px + 0.08f, floor + 2.9f, middle + 0.08f), 0.02f);
            // Struts tilted by 42 degrees, mirrored for each side, rise outwards from the post at
            // about 2 above the floor to the roof at 2.9.
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
                iron.Shape.Push(new Vector3(px, floor + 2.47f, middle + side * 0.55f), Look.Euler(side * -42f, 0f)).Box(Vector3.Zero, new Vector3(0.07f, 0.07f, 1.4f)).Pop();
        }

        iron.Stand(_kit.Root, _kit.Palette.Steel);
        var roof = new Piece("Shelter roof").Block(new Vector3(x.From, floor + 2.9f, z.From), new Vector3(x.To, floor + 3.04f, z.To));
        roof.Stand(_kit.Root, _kit.Palette.Roof);
        var fringe = new MeshBuilder().Painted(new Color(0.9f, 0.9f, 0.86f), Color.White);
        // Every other board is longer, 0.44 instead of 0.36. Starting at 0.1 makes the product
        // 0.5, 1.5, 2.5 and so on, so cutting it to a whole number gives the board's index without
        // trouble from rounding.
        foreach (var at in (ReadOnlySpan<float>)[z.From - 0.02f, z.To + 0.02f])
            for (var px = x.From + 0.1f; px < x.To; px += 0.2f) fringe.Box(new Vector3(px, floor + 2.82f, at), new Vector3(0.15f, 0.36f + 0.08f * ((int)((px - x.From) * 5f) % 2), 0.03f));
        _kit.Backdrop("Shelter fringe", fringe.Build("Shelter fringe"), _kit.Palette.Steel, shadows: true);
        _kit.Icicles(new Vector3(x.From, floor + 2.68f, z.From - 0.03f), new Vector3(x.To, floor + 2.68f, z.From - 0.03f), 0.5f);
        foreach (var px in (ReadOnlySpan<float>)[x.From + 2.6f, x.To - 2.6f]) _kit.WallLamp(new Vector3(px, floor + 2.84f, middle), 0f, 8f, 9f);
        // Its name hangs from the roof, and is read from the train and from the platform.
        var place = new Vector3((x.From + x.To) * 0.5f, floor + 2.45f, z.From + 0.24f);
        var board = new MeshBuilder().Painted(Color.Hex("#23463a"), Color.Hex("#7fa092")).BevelBox(Vector3.Zero, new Vector3(2.1f, 0.42f, 0.05f), 0.01f);
        // Two short rods reach from the top of the board just into the roof.
        foreach (var aside in (ReadOnlySpan<float>)[-0.8f, 0.8f]) board.Box(new Vector3(aside, 0.33f, 0f), new Vector3(0.03f, 0.28f, 0.03f));
        _kit.Backdrop("Sign board", board.Build("Sign board"), _kit.Palette.Painted, place, shadows: true);
        // A sign is read by someone looking along its yaw, so the one on the -z side has 0 and the
        // one on the +z side 180. Both lie 0.04 from the middle, clear of a board 0.05 thick.
        foreach (var (near, yaw) in (ReadOnlySpan<(float, float)>)[(-0.04f, 0f), (0.04f, 180f)]) _kit.Sign("RIMEYARD", place + Vector3.UnitZ * near, yaw, 0.3f, Color.Hex("#f1e6c8"));
    }

    private void Signal(Vector3 foot, float yaw)
    {
        _kit.Backdrop("Semaphore", RailStock.Semaphore(), _kit.Palette.Painted, foot, yaw, shadows: true);
        // One sees and shoots between its four posts.
        var mast = new Piece("Steel mast");
        // The boxes end at 3, far below the signal's lamps. They ignore the yaw, which does no
        // harm to a square of posts at quarter turns.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-0.13f, -0.13f), (0.13f, -0.13f), (-0.13f, 0.13f), (0.13f, 0.13f)]) mast.Solid(foot + new Vector3(x - 0.03f, 0f, z - 0.03f), foot + new Vector3(x + 0.03f, 3f, z + 0.03f));
        mast.Stand(_kit.Root);
        _kit.Bar(foot - new Vector3(0.2f, 0f, 0.2f), foot + new Vector3(0.2f, 3f, 0.2f));
        var turn = Look.Yaw(yaw);
        // These places are in the signal's own frame, so they are turned by its yaw before the
        // foot is added; the yaw is passed on too, as the lens itself sits off its origin towards
        // -z.
        foreach (var (x, y, red) in (ReadOnlySpan<(float, float, bool)>)[(0.24f, 6.7f, true), (0.19f, 5.35f, false)])
            _kit.Backdrop("Signal glass", new MeshBuilder().Cylinder(new Vector3(0f, 0f, -0.11f), new Vector3(0f, 0f, -0.14f), 0.1f, 10).Build("Signal glass"),
                red ? Stop : Go, foot + Vector3.Transform(new Vector3(x, y, -0.22f), turn), yaw);
    }

    /// <summary>Telegraph poles along the line, and their wires, which end at the signal box.</summary>
    private void Poles()
    {
        // Built around its foot, which goes 0.1 into the ground. The insulators on the two arms
        // end 0.2 above them, at 8.1 and 7.5.
        var pole = new MeshBuilder().Painted(Color.Hex("#5a4a3c"), Color.Hex("#8d7760")).Cylinder(new Vector3(0f, -0.1f, 0f), new Vector3(0f, 8.4f, 0f), 0.13f, 7, 0.09f);
        foreach (var y in (ReadOnlySpan<float>)[7.9f, 7.3f]) pole.BevelBox(new Vector3(0f, y, 0f), new Vector3(0.1f, 0.12f, 1.7f), 0.015f);
        pole.Painted(Color.Hex("#dfe8e4"));
        foreach (var y in (ReadOnlySpan<float>)[7.9f, 7.3f])
            foreach (var z in (ReadOnlySpan<float>)[-0.75f, -0.35f, 0.35f, 0.75f]) pole.Cylinder(new Vector3(0f, y + 0.05f, z), new Vector3(0f, y + 0.2f, z), 0.04f, 5);
        var mesh = pole.Build("Telegraph pole");
        ReadOnlySpan<float> places = [-26f, -13f, 1f, 13f, 23.9f];
        var wires = new List<(Vector3, Vector3, float)>();
        for (var i = 0; i < places.Length; i++)
        {
            var foot = new Vector3(places[i], 0f, 11.6f);
            _kit.Backdrop("Telegraph pole", mesh, _kit.Palette.Painted, foot, shadows: true);
            new Piece("Timber pole").Solid(foot - new Vector3(0.13f, 0f, 0.13f), foot + new Vector3(0.13f, 3f, 0.13f)).Stand(_kit.Root);
            // Each pole is wired back to the one before it, and the first has none: five poles
            // make four spans of eight wires.
            if (i == 0) continue;
            // These heights and offsets are the tips of the insulators on the pole mesh. If an arm
            // moves there, the wires must move here.
            foreach (var y in (ReadOnlySpan<float>)[8.1f, 7.5f])
                foreach (var z in (ReadOnlySpan<float>)[-0.75f, -0.35f, 0.35f, 0.75f]) wires.Add((new(places[i - 1], y, 11.6f + z), new(places[i], y, 11.6f + z), 0.35f));
        }

        // Only two wires go on from the first pole, from the inner insulators of its lower arm.
        foreach (var z in (ReadOnlySpan<float>)[-0.35f, 0.35f]) wires.Add((new(-37f, 7f, 11f + z), new(places[0], 7.5f, 11.6f + z), 0.3f));
        _kit.Wires(0.018f, [.. wires]);
    }

    private void BuildTrain()
    {
        _kit.Group("Night train");
        _kit.PutMachine("Locomotive_Metal", RailStock.Locomotive(), new Vector3(5.8f, 0f, Line), 90f);
        var lens = new MeshBuilder().Cylinder(new Vector3(0f, 0f, 0f), new Vector3(0f, 0f, 0.03f), 0.17f, 14).Build("Head lamp");
        var shine = Surfaces.Glowing(Color.Hex("#ffd9a0"), 7f);
        // Lamps are given in the engine's own frame. Turned by 90 degrees, its x runs along -z in
        // the world, hence Line - lamp.X, while the distance along the track is fixed at 10.84.
        foreach (var lamp in RailStock.Lamps) _kit.Backdrop("Head lamp", lens, shine, new Vector3(10.84f, lamp.Y, Line - lamp.X), 90f);
        // One light stands for all the lenses. It starts in front of them, so they do not lie in
        // its way, and looks along +x towards the trainshed, tipped down by 7 degrees.
        _kit.Shine(new Vector3(11.1f, 3.3f, Line), 80f, 34f, (Look.Euler(7f, 90f), 46f));

        var paint = Color.Hex("#2f5a4a");
        // One mesh serves both coaches. Windows gets the same 13.88 and works out its panes from
        // it, so the two lengths must agree.
        var coach = Vehicles.Coach(13.88f, paint);
        foreach (var x in (ReadOnlySpan<float>)[-8.5f, -26f])
        {
            _kit.PutMachine("Coach_Metal", coach, new Vector3(x, 0f, Line), 90f);
            Windows(x, 13.88f);
            foreach (var side in (ReadOnlySpan<float>)[-1.5f, 1.5f]) _kit.Icicles(new Vector3(x - 6.9f, 3.21f, Line + side), new Vector3(x + 6.9f, 3.21f, Line + side), 0.45f);
        }

        // Its blades are a wedge.
        _kit.PutSolid("Plough_Metal", RailStock.Plough(), _kit.Palette.Painted, new Vector3(-41f, 0f, Line), 270f,
            new(new(-1.5f, 0f, -3f), new(1.5f, 3.15f, 1.2f)), new(new(-0.95f, 0f, 1.2f), new(0.95f, 3f, 1.95f)), new(new(-0.35f, 0f, 1.95f), new(0.35f, 2.8f, 2.8f)));
    }

    /// <summary>Its lights are still burning, though not in every compartment.</summary>
    private void Windows(float middle, float length)
    {
        // The seed comes from the coach's place, 52 for the one at -8.5 and 34 for the one at -26,
        // so each has its own pattern of dark windows.
        var dice = new Dice((int)middle + 60);
        var panes = new MeshBuilder();
        // 1.7 is kept free at each end and the rest divided evenly: 13.88 leaves 10.48, which
        // makes six panes about 1.75 apart. Under 4.9 the count is zero and the loop, with its
        // division, does not run.
        var count = (int)((length - 3.4f) / 1.5f);
        for (var i = 0; i < count; i++)
        {
            // Drawn before the sides are, so a dark compartment is dark on both; brightness is
            // drawn for each side anew.
            if (dice.Chance(0.3f)) continue;
            var at = middle - length * 0.5f + 1.7f + (length - 3.4f) * (i + 0.5f) / count;
            foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            {
                var z = Line + side * 1.456f;
                panes.Paint = new Color(0.95f, 0.66f, 0.42f).Times(dice.Range(0.55f, 1f));
                // The corners run the same way on both sides; the normal given last is what tells
                // them apart.
                panes.Quad(new(at - 0.55f, 2.17f, z), new(at - 0.55f, 2.93f, z), new(at + 0.55f, 2.93f, z), new(at + 0.55f, 2.17f, z), new Vector3(0f, 0f, side));
            }
        }

        _kit.Backdrop("Lit windows", panes.Build("Lit windows"), Dial);
        // One light on each side stands for the whole row of panes, a little outside them so that
        // it falls on the snow and the platform.
        foreach (var side in (ReadOnlySpan<float>)[-2.3f, 2.3f]) _kit.Shine(new Vector3(middle, 2.5f, Line + side), 4.3f, 6f);
    }
}
