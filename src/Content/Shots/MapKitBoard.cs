/*
 * Builds one sample ground out of MapKit's pieces and photographs it from a table of fixed places.
 * Build makes the palette and the kit, lets one helper after another add its own corner, then sets
 * the light and adds the camera; the helpers share _kit, so they can run only once it is made.
 * Play then walks through Views in order, and each entry's name becomes the name of its picture.
 * Coordinates are written out by hand, so moving a piece may mean moving the view that shows it.
 */
namespace Quellor.Content;

/// <summary>What <see cref="MapKit"/> builds, side by side: look here for the pieces of a new map, and from close by for poor work.</summary>
public sealed class MapKitBoard : Shot
{
    //                                                 name        from                          towards                     field of view
    private static readonly (string Name, Vector3 From, Vector3 To, float Field)[] Views =
    [
        ("storeys",  new(-9f, 3.2f, -15f),   new(1f, 3f, 0f),       62f),
        ("under",    new(-1.5f, 1.65f, -7f), new(6f, 2f, 2.5f),     72f),
        ("gates-1",  new(-19f, 1.9f, 14f),   new(-19f, 2f, 29f),    74f),
        ("gates-2",  new(17f, 1.9f, 14f),    new(17f, 2f, 29f),     74f),
        ("glass",    new(-28f, 1.7f, -24f),  new(-28f, 5f, -8f),    74f),
        ("glass-out", new(-44f, 9f, -28f),   new(-28f, 5f, -12f),   55f),
        ("terrain",  new(23f, 5.5f, -34f),   new(40f, 1f, -16f),    66f),
        ("cliff",    new(34f, 1.8f, -14f),   new(40f, 5f, -1.5f),   70f),
        ("trees",    new(16f, 1.7f, -27f),   new(8f, 3.4f, -40f),   66f),
        ("cars",     new(-5f, 2.4f, -24f),   new(-12f, 0.8f, -33f), 60f),
        ("coach",    new(-13f, 1.9f, -44f),  new(-22f, 2f, -52f),   70f),
        ("cover",    new(2f, 2.2f, -50f),    new(4f, 0.5f, -56f),   60f),
    ];

    /// <summary>
    /// Null until Build assigns it, which happens before the first helper is called.
    /// </summary>
    private MapKit _kit = null!;

    public override string Name => "map-kit";

    public override void Build()
    {
        var palette = new Palette { Ground = Surfaces.Asphalt("#a5a29b") };
        _kit = new MapKit(palette, seed: 3);
        _kit.Land("Road", (-60f, 22f), (-70f, 40f), 0f, palette.Ground, 2f, static (x, z) => Color.White.Times(0.72f + 0.3f * Noise.Layered(x * 0.1f, z * 0.1f, 3)));
        _kit.Cracks((-58f, 20f), (-68f, 26f), 260, static (_, _) => true);
        Storeys(palette);
        Entrances();
        Hall(palette);
        Countryside();
        Things(palette);
        // "with" changes a copy, so the Dusk preset itself keeps its own sun.
        _kit.Mood("Dusk", [MoodPresets.Get("Dusk")! with { sunElevation = 34f, sunAzimuth = 215f }]);
        // Play finds this camera again through Camera.Main, not through a field.
        new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
    }

    public override IEnumerable<string> Play()
    {
        Run(0.1f);
        foreach (var (name, from, to, field) in Views)
        {
            (Camera.Main!.Transform.Position, Camera.Main.FieldOfView) = (from, field);
            // The turn is reckoned from where the camera stands, so the position has to be set
            // first.
            Camera.Main.Transform.LookAt(to);
            Run(0.05f);
            yield return name;
        }
    }

    /// <summary>A house on a house, its upper floor with a hole for the stairs, a way up outside, and a roof one can stand on.</summary>
    private void Storeys(Palette palette)
    {
        (float, float) x = (0f, 9f), z = (-3f, 4f);
        // Heights build on each other: the lower walls end at 3, the wood floor fills 3 to 3.25,
        // and the upper house, the gallery and both stairs use 3.25 as their level. Change one and
        // the others have to follow.
        _kit.House("Lower", x, z, 3f, "S 1.8@2, wS 2@6.5, W 3@0.5 h2.6", palette.Brick, null);
        // The last pair is the hole in the floor. It has the same x and z ranges as the wood stair
        // on the next line, so the two must be changed together.
        _kit.Block("Wood floor", x, z, (3f, 3.25f), palette.Wood, ((2.2f, 7f), (1.9f, 3.6f)));
        _kit.Stairs("Wood stair", (2.2f, 7f), (1.9f, 3.6f), 3.25f, 90f, palette.Wood);
        _kit.House("Upper", x, z, (3.25f, 6f), "wS 2@2, S 1.4@7, wW 2@0 s0.6 h2", palette.Plaster, palette.Concrete, ((0.6f, 2f), (0.5f, 2f)));
        _kit.Gallery("Steel balcony", (5.5f, 12f), (-4.8f, -3f), 3.25f, "S, E");
        // Stair and gallery share the strip from z -4.8 to -3 along the south wall: the stair
        // takes x 0 to 5.5, and the gallery goes on from 5.5.
        _kit.Stairs("Steel stair", (0f, 5.5f), (-4.8f, -3f), 3.25f, 90f, rails: "S");
        _kit.Steps("Concrete steps", (-4f, -1.4f), (-4f, -1f), 1.2f, 0f);
        _kit.Block("Concrete terrace", (-4f, 0f), (-1f, 4f), 1.2f, palette.Concrete);
        _kit.Rails((-4f, 0f), (-1f, 4f), 1.2f, "W, N, S -4..-1.4");
    }

    /// <summary>
    /// Puts gates in a row along z 29, each in a wall piece 11.4 wide with an opening 3.2 wide and
    /// 3 high. The step from one to the next is that same width, so the pieces meet: the first ends
    /// at -33 + 5.7 = -27.3, where the second begins.
    /// </summary>
    private void Entrances()
    {
        var at = -33f;
        foreach (var face in (ReadOnlySpan<GateFace>)[GateFace.Shed, GateFace.Hangar, GateFace.Tunnel, GateFace.Shop, GateFace.Garage, GateFace.Stairwell, GateFace.Yard, GateFace.Culvert])
        {
            _kit.Wall("Wall edge", (at - 5.7f, at + 5.7f), (29f, 29.3f), 5f, (at - 1.6f, at + 1.6f, 0f, 3f));
            _kit.Gate(face.Name, face.Name.Split(' ')[0], new Vector3(at, 0f, 29f), 0f, 1, face);
            at += 11.4f;
            // Centres run -33, -21.6, -10.2, 1.2, 12.6. The next would be 24, so the row ends with
            // the fifth face, Garage, and the later faces in the list are not built.
            if (at > 20f) break;
        }
    }

    private void Hall(Palette palette)
    {
        _kit.House("Hall", (-37f, -19f), (-22f, -4f), 5f, "S 5@-28 h4, E 3@-12 h3, wW 3@-16 s1 h3", palette.Brick, null);
        // The glass starts at height 5, where the hall's walls end, and covers the same ground.
        // The house itself gets null in place of a roof.
        _kit.GlassRoof("Hall", (-37f, -19f), (-22f, -4f), (5f, 8f), 'z', 0.12f, ((-31f, -25f), (-13f, -8f)));
    }

    private void Countryside()
    {
        var land = new Relief(0f).Rough(0.5f, 9f).Bench((22f, 30f), (-60f, -6f), 0f, 4f).Channel(-1.6f, 2.4f, 3f, new(44f, -60f), new(38f, -34f), new(46f, -18f), new(42f, 0f))
            .Berm(1.4f, 3.6f, new(32f, -30f), new(33f, -12f)).Heap(new(50f, -36f), new(7f, 5f), 3f);
        // Colour follows the slope: steep * 5 is held between 0 and 1, so level ground is
        // greenish, 0.1 lies halfway and from 0.2 on it is fully brown. The noise only makes it
        // lighter or darker.
        _kit.Terrain("Dirt field", (22f, 62f), (-60f, 0f), Surfaces.Earth(), 1f, land, static (x, z, steep) =>
            Color.Lerp(new Color(0.75f, 0.8f, 0.6f), new Color(0.8f, 0.7f, 0.58f), Maths.Clamp01(steep * 5f)).Times(0.75f + 0.4f * Noise.Layered(x * 0.2f, z * 0.2f, 3)));
        // The opening from x 38.4 to 41.6 has its middle at 40, where the tunnel gate is put next.
        _kit.Cliff("Rock face", (22f, 62f), (0f, 0.3f), (0f, 10f), 'S', MapKit.Rock("#b7a68f"), (38.4f, 41.6f, 0f, 3f));
        _kit.Gate("Tunnel", "Tunnel", new Vector3(40f, 0f, 0f), 0f, 1, GateFace.Tunnel);
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, float)>)[(36f, -8f, 1.8f), (37.6f, -9f, 1f), (49f, -12f, 2.6f)]) _kit.Boulder(x, z, new Vector3(size, size * 0.8f, size));
    }

    private void Things(Palette palette)
    {
        _kit.Tree(4f, -38f, 6f, Color.Hex("#6f7f3d"));
        _kit.Tree(9f, -41f, 6.5f);
        _kit.Conifer(13f, -38f, 7f, Color.Hex("#3f5a45"));
        // Set between two conifers to show one without snow and one with it. It stays set on the
        // kit, so it also holds for what is made after it; Things is the last helper that Build
        // calls.
        _kit.SnowOnThings = 0.4f;
        _kit.Conifer(17f, -42f, 8f, Color.Hex("#3f5a45"));
        _kit.Tree(0.5f, -42f, 6f);
        _kit.Park("Car", Vehicles.Car(Color.Hex("#4f7482")), new Vector3(-9f, 0f, -31f), 205f);
        _kit.Park("Car wreck", Vehicles.Car(Color.White, wreck: true), new Vector3(-13f, 0f, -32f), 160f);
        _kit.Park("Bus_Metal", Vehicles.Bus(10f, Color.Hex("#a34d38")), new Vector3(-14f, 0f, -37.5f), 84f);
        _kit.Track(new Vector3(-45f, 0f, -52f), new Vector3(-5f, 0f, -52f));
        _kit.PutSolid("Coach_Metal", Vehicles.Coach(15f, Color.Hex("#3f5f4b")), palette.Painted, new Vector3(-26f, 0f, -52f), 90f);
        _kit.Cover("0,-54x 4,-54x 8,-54x 0,-57x 4,-57x 8,-57x");
        _kit.CrateStack(11f, -55f);
        _kit.SackStack("Sandbag wall", (-1f, 9f), (-59.6f, -59f), 1f, Surfaces.Sandbag());
    }
}
