/*
 * Builds a furnished room out of simple meshes and pictures it twice. Build places the camera, the
 * lights and the meshes and ends with Day; Play yields that picture, then calls Night for the
 * second. Only the lights and the Atmosphere change in between, which is why the sun and the lamp
 * are kept as fields. The four calls of Wall fill one MeshBuilder, so the walls become a single
 * mesh.
 */
namespace Quellor.Content;

/// <summary>Indoors: sun through windows, less light from the sky the deeper one goes, a lamp over the table. Then at night.</summary>
public sealed class Room : Shot
{
    private Light _sun = null!, _lamp = null!;

    public override string Name => "room";

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(-3.4f, 1.65f, -4.2f);
        eyes.Transform.LookAt(new Vector3(1.2f, 1.2f, 2f));
        eyes.Add<Camera>(camera => camera.FieldOfView = 66f);
        _sun = new SceneObject("Sun").Add<Light>();
        (_sun.Kind, _sun.Shadows) = (LightKind.Sun, true);
        _lamp = new SceneObject("Lamp").Add<Light>();
        _lamp.Transform.Position = new Vector3(0.4f, 2.05f, 0.6f);
        // Points straight down. A cone of 226 degrees reaches 113 from that axis, so 23 degrees
        // above the horizontal.
        _lamp.Transform.Angles = new Vector3(90f, 0f, 0f);
        // A little of it falls past the rim of the shade.
        (_lamp.Kind, _lamp.SpotAngle, _lamp.Color, _lamp.Range) = (LightKind.Spot, 226f, Color.Kelvin(2700f), 9f);

        // The top of the yard lies at -0.05 and that of the floor at 0, so the two don't share a
        // plane and flicker.
        GalleryStreet.Put("Yard", new MeshBuilder().Box(new Vector3(0f, -0.55f, 0f), new Vector3(80f, 1f, 80f)).Build("Yard"), Surfaces.Earth());
        GalleryStreet.Put("Floor", new MeshBuilder().Box(new Vector3(0f, -0.05f, 0f), new Vector3(9f, 0.1f, 10f)).Build("Floor"), Surfaces.Planks());
        // The underside is at 2.875 m and the walls rise to 2.9 m, so they overlap and no sun
        // leaks in at the joint. It also reaches past their outer faces.
        GalleryStreet.Put("Ceiling", new MeshBuilder().Box(new Vector3(0f, 3f, 0f), new Vector3(9.4f, 0.25f, 10.4f)).Build("Ceiling"), Surfaces.Plaster("#ddd6c8"));
        var walls = new MeshBuilder();
        Wall(walls, new Vector3(4.5f, 0f, 0f), 90f, 10f, windows: 3);
        Wall(walls, new Vector3(0f, 0f, 5f), 0f, 9f, windows: 1);
        Wall(walls, new Vector3(-4.5f, 0f, 0f), 90f, 10f, windows: 0);
        Wall(walls, new Vector3(0f, 0f, -5f), 0f, 9f, windows: 0);
        GalleryStreet.Put("Walls", walls.Build("Walls"), Surfaces.Plaster("#a9b3a0"));

        var table = new MeshBuilder().BevelBox(new Vector3(0f, 0.76f, 0f), new Vector3(1.9f, 0.06f, 0.95f), 0.012f);
        // The legs end at 0.74 m, 1 cm inside the table top, which begins at 0.73 m.
        foreach (var x in (ReadOnlySpan<float>)[-0.85f, 0.85f])
            foreach (var z in (ReadOnlySpan<float>)[-0.38f, 0.38f]) table.BevelBox(new Vector3(x, 0.37f, z), new Vector3(0.07f, 0.74f, 0.07f), 0.008f);
        GalleryStreet.Put("Table", table.Occlude(0.5f, 0.5f, 0f).Build("Table"), Surfaces.Planks("#c9a27a"), new Vector3(0.4f, 0f, 0.6f), 12f);
        var cabinet = new MeshBuilder().Painted(Color.White, new Color(1f, 1f, 1f)).BevelBox(new Vector3(0f, 0.95f, 0f), new Vector3(1f, 1.9f, 0.45f), 0.015f);
        // Fronts 0.4 m high every 0.45 m leave gaps of 5 cm. They stand 2.5 cm out of the
        // cabinet's face at -0.225.
        for (var i = 0; i < 4; i++) cabinet.BevelBox(new Vector3(0f, 0.28f + i * 0.45f, -0.235f), new Vector3(0.9f, 0.4f, 0.03f), 0.01f);
        GalleryStreet.Put("Cabinet", cabinet.Occlude(0.3f, 0.5f, 0f).Build("Cabinet"), Surfaces.PaintedMetal("#6f8577"), new Vector3(-1.9f, 0f, 4.6f));
        // The thin end rises 0.9 m from the rim: hung at 2.08 m it ends at 2.98 m, inside the
        // ceiling.
        var shade = new MeshBuilder().Lathe([new(0.28f, 0f), new(0.1f, 0.18f), new(0.03f, 0.2f), new(0.012f, 0.21f), new(0.012f, 0.9f)], 18);
        GalleryStreet.Put("Lamp shade", shade.Build("Shade"), new Material("Shade") { Color = Color.Hex("#2f5d50"), TwoSided = true, Smoothness = 0.5f }, new Vector3(0.4f, 2.08f, 0.6f));
        GalleryStreet.Put("Bulb", Primitives.Sphere, Surfaces.Glowing(Color.Kelvin(2700f), 5f), new Vector3(0.4f, 2.1f, 0.6f)).Transform.LocalScale = new Vector3(0.09f);
        Templates.Find("Body_Soldier_01")!.Spawn(new Vector3(2.3f, 0f, 3f), Look.Yaw(215f)).Get<Animator>()!.Controller = Assets.Load<AnimationController>("Human");
        // Play takes its first picture without setting the lights, so they have to be right by
        // now.
        Day();
    }

    public override IEnumerable<string> Play()
    {
        Run(0.5f);
        yield return "day";
        Night();
        Run(0.1f);
        yield return "night";
    }

    private void Day()
    {
        _sun.Transform.Angles = new Vector3(34f, -68f, 0f);
        (_sun.Color, _sun.Intensity, _lamp.Intensity) = (Color.Kelvin(4900f), 3.6f, 0f);
        Atmosphere.AmbientBrightness = 1.5f;
    }

    /// <summary>
    /// Sets the colours of the sky, which Day leaves alone, so Play's order of day before night
    /// matters.
    /// </summary>
    private void Night()
    {
        _sun.Transform.Angles = new Vector3(40f, -60f, 0f);
        (_sun.Color, _sun.Intensity, _lamp.Intensity) = (Color.Kelvin(9_000f), 0.25f, 5f);
        Atmosphere.AmbientBrightness = 0.12f;
        (Atmosphere.SkyTop, Atmosphere.SkyHorizon) = (Color.Hex("#070d1c"), Color.Hex("#1a2438"));
    }

    /// <summary>A wall around its middle, with windows evenly along it.</summary>
    private static void Wall(MeshBuilder walls, Vector3 at, float yaw, float length, int windows)
    {
        // Pieces are laid along x around the origin and this moves and turns them into place. The
        // Pop at the end keeps the next wall from inheriting it.
        walls.Push(at, Look.Yaw(yaw));
        // Max keeps the step finite for a wall without windows.
        float from = -length * 0.5f, step = length / Math.Max(1, windows);
        for (var i = 0; i < windows; i++)
        {
            // Each window sits in the middle of an equal share of the wall. With 10 m and three
            // windows the step is 3.33, the first middle -3.33 and its opening runs from -3.98 to
            // -2.68. A share must be wider than 1.3 m, or the pieces beside the opening get a
            // negative width.
            var middle = from + (i + 0.5f) * step;
            Piece(from + i * step, middle - 0.65f, 0f, 2.9f);
            Piece(middle + 0.65f, from + (i + 1) * step, 0f, 2.9f);
            Piece(middle - 0.65f, middle + 0.65f, 0f, 0.95f);
            Piece(middle - 0.65f, middle + 0.65f, 2.35f, 2.9f);
            Piece(middle - 0.03f, middle + 0.03f, 0.95f, 2.35f, 0.06f);
        }

        if (windows == 0) Piece(from, -from, 0f, 2.9f);
        walls.Pop();

        void Piece(float left, float right, float bottom, float top, float thick = 0.25f) =>
            walls.Box(new Vector3((left + right) * 0.5f, (bottom + top) * 0.5f, 0f), new Vector3(right - left, top - bottom, thick));
    }
}
