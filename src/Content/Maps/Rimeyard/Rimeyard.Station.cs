/*
 * Puts up the booking hall with its forecourt front, benches and clock tower. BuildStation is the
 * way in: it raises the house and its fittings from the footprint and HallTop, then calls Benches,
 * Front and Tower. Each of these shapes meshes with a MeshBuilder, mostly around the origin, and
 * hands them to _kit with a place and a yaw. The hall's floor is not laid here but in
 * BuildTrainshed, which reads HallX and HallZ too. Benches also furnishes the trainshed and the
 * first platform.
 */
namespace Quellor.Content;

/// <summary>The booking hall beside the trainshed, and its clock tower, which one sees from everywhere.</summary>
public sealed partial class Rimeyard
{
    /// <summary>
    /// HallZ begins at 13.5, where ShedZ ends, so hall and trainshed share that wall. Move one and
    /// the other has to follow.
    /// </summary>
    private static readonly (float From, float To) HallX = (28f, 50f), HallZ = (13.5f, 20.5f);

    private const float HallTop = 4.6f;
    /// <summary>
    /// Each entry gives a side, a width @ its centre along the wall, then s for the sill and h for
    /// the head; N is the +z side. "S 2.4@44 s0.9 h3.3" and "wS 4@31 s1.9 h3.3" repeat the N
    /// entries in ShedOpenings, as both walls must be open at the same spot.
    /// </summary>
    private const string HallOpenings = "N 2.4@33, W 2@17, E 2@17, S 2.4@44 s0.9 h3.3, wS 4@31 s1.9 h3.3, wN 3@40, wN 3@46";

    private void BuildStation()
    {
        _kit.Group("Booking hall");
        _kit.House("Booking hall", HallX, HallZ, HallTop, HallOpenings, _kit.Palette.Brick, _kit.Palette.Roof);
        // The landing is 0.9 high like the sill of the south door and the platform behind it, so
        // one walks through on the level. The ramp then leads down to the hall floor; its yaw of
        // 180 is the way one climbs, towards -z.
        _kit.Block("Stone landing", (41f, 47f), (13.8f, 15.5f), 0.9f, _kit.Palette.Concrete);
        _kit.Ramp("Stone landing ramp", (41f, 47f), (15.5f, 17.8f), 0.9f, towards: 180f);
        foreach (var x in (ReadOnlySpan<float>)[31f, 37.5f, 45f]) _kit.HangingLamp(new Vector3(x, 3.3f, 17.2f), HallTop, 13f, 7f);
        _kit.Sign("BOOKING HALL", new Vector3(46.35f, 3.8f, 20.56f), 180f, 0.5f, Color.Hex("#f1e6c8"));
        _kit.WallLamp(new Vector3(33f, 3.1f, 20.62f), 0f, 14f, 11f);
        _kit.Icicles(new Vector3(28f, HallTop, 20.56f), new Vector3(50f, HallTop, 20.56f));
        _kit.Icicles(new Vector3(27.94f, HallTop, 13.6f), new Vector3(27.94f, HallTop, 20.5f));
        Benches();
        Front();
        Tower((29f, 33.4f), (15.2f, 19.6f));
    }

    /// <summary>Piers, a frieze and an iron canopy towards the forecourt, where the last bus has waited too long.</summary>
    private void Front()
    {
        // This has to equal HallZ.To; a constant cannot be taken from a readonly field.
        const float Wall = 20.5f;
        var stone = new MeshBuilder().Painted(new Color(0.84f, 0.81f, 0.77f), Color.White);
        // Boxes are placed by their centre: 2.25 with a height of 4.5 stands on the ground and
        // ends just under HallTop. The places in x leave the door (31.8 to 34.2) and the windows
        // (38.5 to 41.5, 44.5 to 47.5) free.
        foreach (var x in (ReadOnlySpan<float>)[28.3f, 30.1f, 35.9f, 37.4f, 43f, 49.7f]) stone.BevelBox(new Vector3(x, 2.25f, Wall + 0.09f), new Vector3(0.5f, 4.5f, 0.24f), 0.03f);
        stone.BevelBox(new Vector3(39f, 4.42f, Wall + 0.16f), new Vector3(22.4f, 0.24f, 0.4f), 0.03f).BevelBox(new Vector3(39.2f, 0.35f, Wall + 0.05f), new Vector3(8f, 0.7f, 0.16f), 0.03f);
        _kit.Backdrop("Hall front", stone.Build("Hall front"), _kit.Palette.Concrete, shadows: true);
        _kit.Canopy("Hall canopy", (30.6f, 35.4f), (Wall + 0.3f, 23.3f), 3.35f);
        _kit.Icicles(new Vector3(30.4f, 3.35f, 23.52f), new Vector3(35.6f, 3.35f, 23.52f), 0.6f);
        _kit.WallLamp(new Vector3(33f, 3.29f, 22f), 0f, 18f, 10f);
        _kit.Park("Bus_Metal", Vehicles.Bus(9f, Color.Hex("#c08a34")), new Vector3(49.8f, 0f, 32.2f), 4f);
        _kit.Park("Car", Vehicles.Car(Color.Hex("#8d3328")), new Vector3(38.6f, 0f, 33.6f), 74f, Vehicles.CarSolids);
        _kit.Park("Car", Vehicles.Car(Color.Hex("#3f6270")), new Vector3(37.8f, 0f, 36f), 82f, Vehicles.CarSolids);
    }

    /// <summary>
    /// Made on first use and then shared by the tower dials, the trainshed clock and the lit coach
    /// windows, so another colour here changes them all. Unlit keeps them bright without a lamp.
    /// </summary>
    private static Material Dial => field ??= new Material("Dial") { Shading = Shading.Unlit, Color = Color.Hex("#ffe0a8") };

    private void Benches()
    {
        // One mesh serves all the benches. Its back is at +z, so with a yaw of 0 one sits looking
        // towards -z.
        var bench = new MeshBuilder().Painted(Color.Hex("#7a5a3e"), Color.Hex("#b08c68"));
        foreach (var z in (ReadOnlySpan<float>)[-0.16f, 0f, 0.16f]) bench.BevelBox(new Vector3(0f, 0.46f, z), new Vector3(2f, 0.05f, 0.13f), 0.01f);
        foreach (var y in (ReadOnlySpan<float>)[0.66f, 0.84f]) bench.BevelBox(new Vector3(0f, y, 0.27f), new Vector3(2f, 0.13f, 0.05f), 0.01f);
        bench.Painted(Color.Hex("#2b3a34"), Color.Hex("#6f8379"));
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0.85f]) bench.BevelBox(new Vector3(x, 0.24f, 0f), new Vector3(0.06f, 0.48f, 0.44f), 0.01f).BevelBox(new Vector3(x, 0.66f, 0.25f), new Vector3(0.06f, 0.5f, 0.06f), 0.01f);
        var mesh = bench.Occlude(0.2f, 0.4f, floor: 0f).Build("Bench");
        // The last number is the height of the floor: 0 in the hall, 0.9 on the platforms.
        foreach (var (x, z, yaw, floor) in (ReadOnlySpan<(float, float, float, float)>)[(36.6f, 19.9f, 0f, 0f), (29.4f, 12.9f, 0f, 0.9f), (46.4f, 12.9f, 0f, 0.9f), (-6f, 9.2f, 0f, 0.9f), (-2f, 9.2f, 0f, 0.9f), (8f, 9.8f, 0f, 0.9f)])
            _kit.PutOpen("Wood seat", mesh, _kit.Palette.Painted, new Vector3(x, floor, z), yaw);
    }

    /// <summary>It stands on the hall's roof: four dials under a steep hat of snow.</summary>
    private void Tower((float From, float To) x, (float From, float To) z)
    {
        // Brick reaches from Foot to Belfry; between Belfry and Hat there are only corner posts,
        // so the bell shows.
        const float Foot = HallTop + 0.3f, Belfry = 13.2f, Hat = 15.4f, Tip = 21.5f;
        _kit.Block("Brick tower", x, z, (Foot - 0.1f, Belfry + 0.02f), _kit.Palette.Brick);
        var trim = new MeshBuilder().Painted(new Color(0.86f, 0.83f, 0.78f), Color.White);
        // The width is measured along x alone and used for the depth as well, so the footprint
        // must be square: 29 to 33.4 and 15.2 to 19.6 are both 4.4.
        float cx = (x.From + x.To) * 0.5f, cz = (z.From + z.To) * 0.5f, wide = x.To - x.From;
        foreach (var (y, over, tall) in (ReadOnlySpan<(float, float, float)>)[(Foot + 0.22f, 0.3f, 0.4f), (8.6f, 0.2f, 0.25f), (Belfry, 0.5f, 0.3f), (Hat, 0.7f, 0.28f)])
            trim.BevelBox(new Vector3(cx, y, cz), new Vector3(wide + over, tall, wide + over), 0.04f);
        foreach (var sx in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var sz in (ReadOnlySpan<float>)[-1f, 1f])
            {
                // Set in by half their own thickness, the belfry posts end flush with the brick;
                // the long corner strips below are centred on the corner and stand out by 0.21.
                trim.BevelBox(new Vector3(cx + sx * (wide * 0.5f - 0.25f), (Belfry + Hat) * 0.5f, cz + sz * (wide * 0.5f - 0.25f)), new Vector3(0.5f, Hat - Belfry, 0.5f), 0.03f);
                trim.BevelBox(new Vector3(cx + sx * wide * 0.5f, (Foot + Belfry) * 0.5f, cz + sz * wide * 0.5f), new Vector3(0.42f, Belfry - Foot, 0.42f), 0.03f);
            }

        // The bell is turned from pairs of radius and height. Its rod ends at Hat - Belfry - 0.5
        // because the whole is pushed up by Belfry + 0.5, so it meets the underside of the hat at
        // 15.4.
        trim.Painted(Color.Hex("#b08a45"), Color.Hex("#f0d69a")).Push(new Vector3(cx, Belfry + 0.5f, cz)).Lathe([new(0.8f, 0f), new(0.62f, 0.3f), new(0.5f, 0.9f), new(0.2f, 1.2f), new(0f, 1.24f)], 14).Cylinder(new Vector3(0f, 1.2f, 0f), new Vector3(0f, Hat - Belfry - 0.5f, 0f), 0.06f, 6).Pop();
        _kit.Backdrop("Tower trim", trim.Build("Tower trim"), _kit.Palette.Concrete, shadows: true);

        var hat = new MeshBuilder().Painted(new Color(0.8f, 0.8f, 0.8f));
        Vector3 tip = new(cx, Tip, cz);
        for (var i = 0; i < 4; i++)
        {
            // Corner(4) is Corner(0) again, which closes the hat. The cross product may point
            // inwards, so a normal that looks down is turned round before it is used for light.
            Vector3 a = Corner(i), b = Corner(i + 1), up = Vector3.Cross(b - a, tip - a).Direction();
            hat.Triangle(a, b, tip, up.Y < 0f ? -up : up);
        }

        _kit.Backdrop("Tower hat", hat.Build("Tower hat"), _kit.Palette.Roof, shadows: true);
        _kit.Backdrop("Weather vane", new MeshBuilder().Painted(Color.Hex("#c79a4a")).Cylinder(Vector3.Zero, new Vector3(0f, 1.8f, 0f), 0.04f, 5).Sphere(new Vector3(0f, 0.5f, 0f), 0.16f, 8).Box(new Vector3(0.1f, 1.4f, 0f), new Vector3(1.1f, 0.3f, 0.03f)).Build("Weather vane"), _kit.Palette.Painted, tip - new Vector3(0f, 0.2f, 0f), 20f);

        var dial = new MeshBuilder().Cylinder(Vector3.Zero, new Vector3(0f, 0f, 0.1f), 1.35f, 28).Build("Tower dial");
        var hands = new MeshBuilder().Painted(Color.Hex("#23302b"));
        for (var i = 0; i < 12; i++) hands.Push(new Vector3(0f, 0f, -0.02f), Look.Euler(0f, 0f, i * 30f)).Box(new Vector3(0f, 1.13f, 0f), new Vector3(i % 3 == 0 ? 0.13f : 0.07f, 0.24f, 0.03f)).Pop();
        // Turns are degrees clockwise from twelve: -42 is 318, or 53 minutes, and 116 is a little
        // short of four. Clock in the trainshed holds the same two turns; change both. A centre at
        // 0.44 of the length leaves a short tail behind the pivot.
        foreach (var (turn, length, thick) in (ReadOnlySpan<(float, float, float)>)[(-42f, 1f, 0.1f), (116f, 0.66f, 0.15f)]) hands.Push(new Vector3(0f, 0f, -0.035f), Look.Euler(0f, 0f, -turn)).Box(new Vector3(0f, length * 0.44f, 0f), new Vector3(thick, length, 0.02f)).Pop();
        // Twenty pieces at a radius of 1.4 lie 0.44 apart, and each is 0.48 long, so they overlap
        // into a closed rim.
        for (var i = 0; i < 20; i++) hands.Push(Vector3.Zero, Look.Euler(0f, 0f, i * 18f)).Box(new Vector3(0f, 1.4f, 0f), new Vector3(0.48f, 0.14f, 0.3f)).Pop();
        var pointers = hands.Build("Tower hands");
        for (var i = 0; i < 4; i++)
        {
            // A dial's face looks against its yaw, so stepping back from the tower's centre along
            // that yaw brings it to the wall it should face, 0.12 outside the brick.
            var at = new Vector3(cx, 11f, cz) - Look.Yaw(i * 90f).Forward() * (wide * 0.5f + 0.12f);
            _kit.Backdrop("Tower dial", dial, Dial, at, i * 90f);
            _kit.Backdrop("Tower hands", pointers, _kit.Palette.Painted, at, i * 90f);
        }

        // Half the diagonal of a square is its side times 0.7071: 4.4 + 0.9 gives 5.3, so each
        // corner lies 3.75 from the middle.
        Vector3 Corner(int i) => new Vector3(cx, Hat + 0.1f, cz) + Look.Yaw(45f + i * 90f).Forward() * ((wide + 0.9f) * 0.7071f);
    }
}
