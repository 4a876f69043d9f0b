/*
 * Builds the elevator from the ground up, then its trim, signs, machinery and dock, and last the
 * two silos beside it. BuildElevator stacks three heights, Hall, Shoulder and Head, and hangs
 * nearly everything on them; Silo is called twice with a foot, a radius and a height. Small parts
 * are gathered in a few painted meshes before they go to _kit. Spouts, belts and signs use plain
 * numbers that fit the present footprint and silo sizes.
 */
namespace Quellor.Content;

/// <summary>The grain elevator, which one sees from everywhere, with its dock and silos.</summary>
public sealed partial class Chaffmoor
{
    /// <summary>
    /// The middle, x -7.5 and z -18, is written out below for belts, signs, pit and lamps, so it
    /// has to follow any change here.
    /// </summary>
    private static readonly (float From, float To) ElevatorX = (-13f, -2f), ElevatorZ = (-24f, -12f);

    private static Material Clapboard => field ??= Surfaces.Planks("#b65a45");

    private void BuildElevator()
    {
        _kit.Group("Grain");
        // Walls with doors end at Hall, the closed bins go on to Shoulder, and the head rises out
        // of the roof up to Head.
        const float Hall = 6f, Shoulder = 15.5f, Head = 21f;
        // The E and W doors face each other at z -18 and make the drive-through; the pit lies
        // between them.
        _kit.House("Elevator", ElevatorX, ElevatorZ, Hall, "E 4@-18 h4, W 4@-18 h4, N 2.4@-5, S 2.4@-10", Clapboard, null);
        _kit.Block("Wood bins", ElevatorX, ElevatorZ, (Hall, Shoulder), Clapboard);
        _kit.GableRoof("Elevator", ElevatorX, ElevatorZ, (Shoulder, Shoulder + 2.6f), 'x', _kit.Palette.Roof, Clapboard);
        // Starts 0.6 above the eaves. At its sides the roof has already climbed to about 17.1, so
        // the lower edge at 16.1 stays hidden.
        _kit.Block("Wood head", (-10.4f, -4.6f), (-20.4f, -15.6f), (Shoulder + 0.6f, Head), Clapboard);
        _kit.GableRoof("Elevator head", (-10.4f, -4.6f), (-20.4f, -15.6f), (Head, Head + 1.8f), 'x', _kit.Palette.Roof, Clapboard);
        // Corner boards, belts between the storeys, and small windows up in the head.
        var white = new MeshBuilder().Painted(Color.Hex("#d9cfb8"), Color.White);
        foreach (var x in (ReadOnlySpan<float>)[ElevatorX.From - 0.02f, ElevatorX.To + 0.02f])
            foreach (var z in (ReadOnlySpan<float>)[ElevatorZ.From - 0.02f, ElevatorZ.To + 0.02f]) white.BevelBox(new Vector3(x, Shoulder * 0.5f, z), new Vector3(0.3f, Shoulder - 0.1f, 0.3f), 0.02f);
        // These belts cover the seam where the walls end and the bins begin. They are 0.2 longer
        // than the side, to meet around the corners.
        foreach (var z in (ReadOnlySpan<float>)[ElevatorZ.From - 0.02f, ElevatorZ.To + 0.02f]) white.BevelBox(new Vector3(-7.5f, Hall, z), new Vector3(11.2f, 0.24f, 0.14f), 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[ElevatorX.From - 0.02f, ElevatorX.To + 0.02f]) white.BevelBox(new Vector3(x, Hall, -18f), new Vector3(0.14f, 0.24f, 12.2f), 0.02f);
        // Set 2 cm before the faces of the head. The dark pane is deeper than its frame and shows
        // through it by 2 cm, and white is set anew for the next window.
        foreach (var x in (ReadOnlySpan<float>)[-9.3f, -7.5f, -5.7f])
            foreach (var z in (ReadOnlySpan<float>)[-20.42f, -15.58f])
                white.Painted(Color.Hex("#d9cfb8"), Color.White).BevelBox(new Vector3(x, 19.6f, z), new Vector3(0.9f, 1.1f, 0.1f), 0.02f).Painted(Color.Hex("#2c2a26")).Box(new Vector3(x, 19.6f, z), new Vector3(0.66f, 0.86f, 0.14f));
        // Spouts to the silos, and a ladder that nobody trusts any more.
        white.Painted(Color.Hex("#7f8a86"), Color.Hex("#b9c2bd")).Tube([new(-4.7f, 19.2f, -18f), new(-1f, 18.7f, -18.6f), new(4.4f, 14.2f, -20.4f)], 0.2f, 8).Tube([new(-4.7f, 18.2f, -17f), new(-0.6f, 15.4f, -15.2f), new(4f, 11.05f, -12.6f)], 0.2f, 8);
        foreach (var z in (ReadOnlySpan<float>)[-13.4f, -12.9f])
        {
            white.Cylinder(new Vector3(-13.1f, 0f, z), new Vector3(-13.1f, 15.2f, z), 0.03f, 5);
            // Five brackets, from 1.1 to 14.54, that reach from the rail into the wall at -13.
            for (var y = 1.1f; y < 15f; y += 3.36f) white.Box(new Vector3(-13.05f, y, z), new Vector3(0.12f, 0.05f, 0.04f));
        }

        // 35 rungs, 0.42 apart. Their ends lie inside the thicker rails, so they need no caps.
        for (var y = 0.5f; y < 15f; y += 0.42f) white.Cylinder(new Vector3(-13.1f, y, -13.4f), new Vector3(-13.1f, y, -12.9f), 0.018f, 4, caps: false);
        _kit.Backdrop("Elevator boards", white.Build("Elevator boards"), _kit.Palette.Painted, shadows: true);
        // The words go on three sides, 4 cm before the boards so that they don't sink in. The side
        // towards -z has none.
        foreach (var (word, y, height) in (ReadOnlySpan<(string, float, float)>)[("CHAFFMOOR", 13.2f, 1.15f), ("CO-OP", 11.3f, 1.15f)])
        {
            _kit.Sign(word, new Vector3(-1.96f, y, -18f), 270f, height, Color.Hex("#efe5cc"));
            _kit.Sign(word, new Vector3(-7.5f, y, -11.96f), 180f, height, Color.Hex("#efe5cc"));
            _kit.Sign(word, new Vector3(-13.04f, y, -18f), 90f, height, Color.Hex("#efe5cc"));
        }

        // The pit in the drive-through, under a grating, and hoppers above it.
        var hall = new MeshBuilder().Painted(Color.Hex("#3c3f3d"), Color.Hex("#7f8783"));
        // Twelve bars from x -9.7 to -5.3, evenly about the middle. They start 1 mm above the
        // floor, so the two don't flicker.
        for (var i = 0; i < 12; i++) hall.Box(new Vector3(-9.7f + i * 0.4f, 0.012f, -18f), new Vector3(0.07f, 0.022f, 3f));
        // Four-sided funnels, 3.6 m to either side of the drive. They widen from 4.0 up to 5.95,
        // just under the bins at 6.
        foreach (var x in (ReadOnlySpan<float>)[-10.4f, -4.6f]) hall.Push(new Vector3(x, 4.6f, -14.4f)).Lathe([new(0f, -0.6f), new(0.18f, -0.6f), new(0.18f, -0.2f), new(1f, 1.35f)], 4, 20f).Pop().Push(new Vector3(x, 4.6f, -21.6f)).Lathe([new(0f, -0.6f), new(0.18f, -0.6f), new(0.18f, -0.2f), new(1f, 1.35f)], 4, 20f).Pop();
        _kit.Backdrop("Grain pit", hall.Build("Grain pit"), _kit.Palette.Painted, shadows: true);
        foreach (var x in (ReadOnlySpan<float>)[-10.4f, -4.6f]) _kit.HangingLamp(new Vector3(x, 4.4f, -18f), Hall, 16f, 12f);
        _kit.PutSolid("Grain sacks bag", Props.Sacks(), Surfaces.Sack("#d8c69c"), new Vector3(-3.4f, 0f, -22.45f), 90f);
        _kit.PutSolid("Grain sacks bag", Props.Sacks(), Surfaces.Sack("#d8c69c"), new Vector3(-11.45f, 0f, -13.2f), 0f);

        // Ends 5 cm before the wall of the elevator, so their faces don't fall together.
        _kit.Block("Wood dock", (-20f, -13.05f), (-25f, -21f), (0f, 1.2f), _kit.Palette.Wood);
        // Climbs 1.2 over 6 m, one in five, and meets the dock at x -20. It is 3 m wide where the
        // dock is 4.
        _kit.Ramp("Wood dock ramp", (-26f, -20f), (-25f, -22f), 1.2f, towards: 90f, _kit.Palette.Wood);
        // One box around dock and ramp; it has to grow with them.
        _kit.Costly(new Vector3(-26f, 0.1f, -25f), new Vector3(-13f, 2f, -21f));
        // The spouts above end at the tips of these two: 12.4 plus the cone gives 14.22 at the
        // collar, and the pipe stops at 14.2. Another place or size needs other pipe ends.
        Silo(new Vector3(4.5f, 0f, -20.5f), 2.45f, 12.4f);
        Silo(new Vector3(4f, 0f, -12.5f), 1.95f, 9.6f);
    }

    /// <summary>Rings of corrugated steel under a cone.</summary>
    private void Silo(Vector3 foot, float radius, float height)
    {
        var shape = new MeshBuilder();
        for (var y = 0.2f; y < height - 0.1f; y += 1.1f)
        {
            // The last ring is cut to fit: with a height of 9.6 it starts at 9.0 and is 0.6 high.
            // The loop stops 0.1 early, so that no sliver is left over.
            var high = Math.Min(1.1f, height - y);
            shape.Painted(new Color(0.84f, 0.85f, 0.82f).Times(0.9f + 0.1f * Noise.At(y, radius))).Push(new Vector3(0f, y, 0f)).Lathe([new(radius, 0f), new(radius + 0.035f, high * 0.25f), new(radius, high * 0.5f), new(radius + 0.035f, high * 0.75f), new(radius, high)], 22, 60f).Pop();
        }

        // A foot ring, then the cone. It starts 8 cm below the top of the wall and 14 cm outside
        // it, which hides the upper edge of the rings. Its pitch follows the radius.
        shape.Painted(new Color(0.7f, 0.69f, 0.65f)).Lathe([new(radius + 0.16f, 0f), new(radius + 0.16f, 0.22f), new(radius, 0.22f)], 22).Painted(new Color(0.78f, 0.8f, 0.78f)).Push(new Vector3(0f, height, 0f)).Lathe([new(radius, -0.08f), new(radius + 0.14f, -0.08f), new(0.4f, radius * 0.62f), new(0.4f, radius * 0.62f + 0.3f), new(0f, radius * 0.62f + 0.42f)], 22, 20f).Pop();
        foreach (var x in (ReadOnlySpan<float>)[-0.22f, 0.22f]) shape.Cylinder(new Vector3(x, 0.2f, -radius - 0.1f), new Vector3(x, height, -radius - 0.1f), 0.025f, 5);
        for (var y = 0.5f; y < height; y += 0.45f) shape.Cylinder(new Vector3(-0.22f, y, -radius - 0.1f), new Vector3(0.22f, y, -radius - 0.1f), 0.016f, 4, caps: false);
        var made = _kit.Put("Silo steel", shape.Build("Silo"), _kit.Palette.Plates, foot);
        // The collider is a plain convex cylinder with 14 sides, 0.1 wider than the steel and so
        // out to the ladder. It ends at the wall height and leaves the cone out. It's built around
        // the origin, as foot already places the object.
        made.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, height, 0f), radius + 0.1f, 14).Build("Silo"), true));
    }
}
