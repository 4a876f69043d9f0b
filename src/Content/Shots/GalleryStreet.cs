/*
 * Builds the street from meshes made on the spot and keeps hold of what changes with the hour.
 * Build lays the ground, then sets up houses, lamps, car, barricade and awning, nearly all through
 * Put. House and Lamp fill the lists of window materials and lamps, and Lights goes through these
 * to set the brightness, so it does nothing to lamps or windows before Build. Positions are in
 * metres, with the street running along z and the road's surface at height 0.
 */
namespace Quellor.Content;

/// <summary>The gallery's street: two rows of houses, a crossing, lamps, a car, a barricade.</summary>
internal sealed class GalleryStreet
{
    /// <summary>
    /// Each lamp with its brightness at night, as Lights overwrites the light's own value.
    /// </summary>
    private readonly List<(Light Light, float Full)> _lamps = [];
    /// <summary>
    /// In the order of building, three for each house; Lights goes by the index.
    /// </summary>
    private readonly List<Material> _windows = [];
    /// <summary>
    /// Shared by all lamps, so one change of its glow reaches every bulb.
    /// </summary>
    private readonly Material _bulb = Surfaces.Glowing(Color.Kelvin(2700f), 6f);
    /// <summary>
    /// A fixed seed puts the same windows in the same group each time. The throws are used up house
    /// by house, so another order of houses changes the pattern.
    /// </summary>
    private readonly Dice _dice = new(7);

    /// <summary>Curtains, and a room that gets darker towards the ceiling.</summary>
    private readonly Texture _room = Texture.Paint(64, 64, (x, y) =>
    {
        // The curtains take the outer 17% on each side, where x is more than 0.33 from the middle;
        // the waves make their folds.
        var curtain = Math.Abs(x - 0.5f) > 0.33f ? 0.75f + 0.25f * Pattern.Waves(x, 14) : 0f;
        return Color.Lerp(Color.Hex("#c9a77a").Times(0.95f - 0.5f * y), Color.Hex("#d8c6a6"), curtain);
    }, "Room");

    public void Build()
    {
        Ground();
        House(new Vector3(-11.5f, 0f, 1f), new Vector3(9f, 8.6f, 15f), Surfaces.Plaster("#d9b98c"), 1f);
        House(new Vector3(-11.8f, 0f, 16.5f), new Vector3(9.6f, 11.5f, 14f), Surfaces.Brick(), 1f);
        House(new Vector3(11.5f, 0f, -2f), new Vector3(9f, 10.5f, 15f), Surfaces.Brick("#e0d2c4"), -1f);
        House(new Vector3(11.8f, 0f, 13f), new Vector3(9.6f, 7.2f, 12f), Surfaces.Plaster("#b9c0b0"), -1f);
        House(new Vector3(-11f, 0f, 40f), new Vector3(9f, 12f, 16f), Surfaces.Plaster("#c9a184"), 1f);
        House(new Vector3(12f, 0f, 38f), new Vector3(10f, 14f, 18f), Surfaces.Concrete(), -1f);
        // Closes the view at the far end, with its front towards the camera.
        House(new Vector3(1f, 0f, 66f), new Vector3(30f, 17f, 10f), Surfaces.Concrete("#b5aa9a"), 0f);
        for (var i = 0; i < 5; i++)
        {
            // The lamps on the right stand halfway between those on the left: 3.5 lies between -1
            // and 8. The first on the right is left out, which makes nine.
            Lamp(new Vector3(-4.9f, 0f, -1f + i * 9f), 1f);
            if (i > 0) Lamp(new Vector3(4.9f, 0f, -5.5f + i * 9f), -1f);
        }

        Car(new Vector3(2.7f, 0f, 14.5f), 168f, "#3f6f78");
        Barricade();
        Awning(new Vector3(-6.9f, 2.9f, 5.5f));
    }

    /// <param name="share">0 by day, 1 at night.</param>
    public void Lights(float share)
    {
        // At dusk, with a share of 0.6, a lamp of 32 gives 19.2. At 0.05 or less it is switched
        // off altogether.
        foreach (var (light, full) in _lamps)
        {
            light.Intensity = full * share;
            light.Enabled = share > 0.05f;
        }

        // A little glow remains by day: 0.15, then 4.95 at dusk and 8.15 at night.
        _bulb.Glow = Color.Kelvin(2700f).Times(0.15f + 8f * share);
        // One of the three materials of each house is lit, the first. The index also shifts the
        // colour, from 2500 kelvin at the first house to 5020 at the seventh, so that no two
        // houses look alike.
        for (var i = 0; i < _windows.Count; i++) _windows[i].Glow = i % 3 == 0 ? Color.Kelvin(2500f + i * 140f).Times(0.9f * share) : Color.Black;
    }

    /// <summary>
    /// The place where meshes become objects. Pass false for standing if the thing is to move, as
    /// its renderer is marked static otherwise.
    /// </summary>
    public static SceneObject Put(string name, Mesh mesh, Material material, Vector3 at = default, float yaw = 0f, bool standing = true)
    {
        var made = Primitives.Make(name, mesh, material);
        made.Transform.SetPose(at, Look.Yaw(yaw));
        made.Get<MeshRenderer>()!.Static = standing;
        return made;
    }

    private static void Ground()
    {
        // The crossing road lies 2 mm lower than the street, so the two surfaces don't flicker
        // where they overlap.
        var road = new MeshBuilder().Box(new Vector3(0f, -0.25f, 30f), new Vector3(8f, 0.5f, 100f)).Box(new Vector3(0f, -0.252f, 27f), new Vector3(90f, 0.5f, 7f));
        Put("Road", road.Build("Road"), Surfaces.Asphalt());
        var walk = new MeshBuilder();
        // The pavement stops from z 23.5 to 30.5, which is just the width of the crossing road.
        // Its top is at 0.15.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            foreach (var (from, to) in (ReadOnlySpan<(float, float)>)[(-20f, 23.5f), (30.5f, 80f)])
                walk.BevelBox(new Vector3(side * 24f, -0.05f, (from + to) * 0.5f), new Vector3(40f, 0.4f, to - from), 0.03f);
        Put("Pavement", walk.Build("Pavement"), Surfaces.Slabs());
        var curb = new MeshBuilder();
        // Stones of 1.48 every 1.5 leave a joint of 2 cm. The last ends at 23.49, short of the
        // crossing, and their tops are 1 cm above the pavement.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            for (var z = -20f; z < 23f; z += 1.5f) curb.BevelBox(new Vector3(side * 3.98f, -0.02f, z + 0.75f), new Vector3(0.22f, 0.36f, 1.48f), 0.02f);
        Put("Curb", curb.Build("Curb"), Surfaces.Concrete("#c2bcb0"));
        var paint = new MeshBuilder();
        // Dashes of 2 m with gaps of 2 m, then the stripes of the pedestrian crossing just before
        // the corner.
        for (var z = -12f; z < 20f; z += 4f) Line(paint, new Vector3(0f, 0f, z), 0.14f, 2f);
        for (var x = -3.4f; x < 3.6f; x += 1f) Line(paint, new Vector3(x, 0f, 21.4f), 0.5f, 2.6f);
        Put("Road marks", paint.Build("Road marks"), Surfaces.Concrete("#e8e4d8"));

        // It runs from its start towards +z, 6 mm above the road so as not to flicker in it.
        static void Line(MeshBuilder paint, Vector3 at, float width, float length) => paint.Quad(
            at + new Vector3(-width * 0.5f, 0.006f, 0f), at + new Vector3(-width * 0.5f, 0.006f, length),
            at + new Vector3(width * 0.5f, 0.006f, length), at + new Vector3(width * 0.5f, 0.006f, 0f), Vector3.UnitY);
    }

    /// <param name="front">Side that faces the street: 1 for +x, -1 for -x, 0 for -z.</param>
    private void House(Vector3 at, Vector3 size, Material wall, float front)
    {
        var trim = new MeshBuilder();
        Put("House", new MeshBuilder().Box(new Vector3(0f, size.Y * 0.5f, 0f), size).Build("House"), wall, at);
        // A ledge at the roof, a plinth at the foot and a band above the ground floor, each a
        // little wider than the walls so that it stands out.
        trim.BevelBox(new Vector3(0f, size.Y + 0.1f, 0f), new Vector3(size.X + 0.5f, 0.35f, size.Z + 0.5f), 0.06f);
        trim.BevelBox(new Vector3(0f, 0.3f, 0f), new Vector3(size.X + 0.16f, 0.6f, size.Z + 0.16f), 0.04f);
        trim.BevelBox(new Vector3(0f, 3.5f, 0f), new Vector3(size.X + 0.2f, 0.16f, size.Z + 0.2f), 0.03f);
        // Windows are laid out on the +z side and turned from there to the front, so only the
        // front has any.
        var turn = front == 0f ? Look.Yaw(180f) : Look.Yaw(front * 90f);
        // Depth is from the middle to the front wall, width is along it; which side of the house
        // is which depends on where it faces.
        var depth = (front == 0f ? size.Z : size.X) * 0.5f;
        var width = front == 0f ? size.X : size.Z;
        // A front of 15 m gets six windows, as 6.25 is rounded down, and they are spread evenly,
        // 2.5 m apart.
        var count = (int)(width / 2.4f);
        // Three groups with a material each, so that some windows can be lit while others stay
        // dark.
        var panes = new[] { new MeshBuilder(), new MeshBuilder(), new MeshBuilder() };
        // A floor is built only if 3 m of it fit under the roof: a house of 8.6 m gets two, since
        // the third would need 9.2.
        for (var floor = 0; floor * 3.1f + 3f < size.Y; floor++)
            for (var i = 0; i < count; i++)
            {
                var place = new Vector3((i + 0.5f - count * 0.5f) * width / count, 0.95f + floor * 3.1f + (floor == 0 ? 0.35f : 0.25f), depth);
                var tall = floor == 0 ? 1.7f : 1.55f;
                // The place is turned as well as the shapes, because it was worked out on the +z
                // side.
                trim.Push(Vector3.Transform(place, turn), turn);
                trim.BevelBox(new Vector3(0f, -0.05f, 0.05f), new Vector3(1.5f, 0.09f, 0.3f), 0.02f);
                trim.BevelBox(new Vector3(0f, tall + 0.08f, 0.03f), new Vector3(1.4f, 0.16f, 0.2f), 0.02f);
                foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0f, 0.6f]) trim.Box(new Vector3(x, tall * 0.5f, 0.02f), new Vector3(0.08f, tall, 0.12f));
                trim.Pop();
                var pane = panes[_dice.Range(0, 3)];
                // The pane comes 2 cm out of the wall and the bars 8 cm, so the bars stand in
                // front of it.
                pane.Push(Vector3.Transform(place, turn), turn).Box(new Vector3(0f, tall * 0.5f, -0.02f), new Vector3(1.14f, tall, 0.08f)).Pop();
            }

        Put("Trim", trim.Build("Trim"), Surfaces.Plaster("#e6dfd2"), at);
        foreach (var pane in panes)
        {
            // The tiling divides by a pane of 1.14 by 1.7 m and shifts by half a width, so one
            // room fills one pane, with the curtains at its edges.
            var glass = new Material("Window") { Color = Color.Hex("#30373c"), Smoothness = 0.92f, Texture = _room, Tiling = new Vector4(1f / 1.14f, 1f / 1.7f, 0.5f, 0f) };
            // Added even when its group got no window, or the count of three per house that Lights
            // relies on would be off.
            _windows.Add(glass);
            if (pane.VertexCount > 0) Put("Windows", pane.Build("Windows"), glass, at);
        }
    }

    /// <summary>
    /// The arm reaches to +x or -x, as towards is 1 or -1.
    /// </summary>
    private void Lamp(Vector3 at, float towards)
    {
        var post = new MeshBuilder { Paint = Color.Hex("#3a4146") };
        post.Lathe([new(0.16f, 0f), new(0.16f, 0.12f), new(0.1f, 0.2f), new(0.07f, 0.9f), new(0.05f, 4.4f)], 8);
        post.Tube([new(0f, 4.3f, 0f), new(0.15f * towards, 4.65f, 0f), new(0.55f * towards, 4.8f, 0f), new(1f * towards, 4.78f, 0f)], 0.035f, 6);
        post.BevelBox(new Vector3(1.15f * towards, 4.78f, 0f), new Vector3(0.55f, 0.09f, 0.2f), 0.02f);
        Put("Lamp post", post.Build("Lamp post"), Surfaces.Plain("#ffffff", 0.5f, 0.5f), at);
        var bulb = Put("Bulb", new MeshBuilder().Box(Vector3.Zero, new Vector3(0.42f, 0.03f, 0.14f)).Build("Bulb"), _bulb, at + new Vector3(1.15f * towards, 4.72f, 0f));
        // The bulb hangs just above its own light and would only throw a needless shadow.
        bulb.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        var light = new SceneObject("Lamp").Add<Light>();
        // Turned to shine straight down, 12 cm below the bulb.
        light.Transform.SetPose(at + new Vector3(1.15f * towards, 4.6f, 0f), Look.Euler(90f, 0f));
        light.Kind = LightKind.Spot;
        light.SpotAngle = 150f;
        light.Color = Color.Kelvin(2800f);
        light.Range = 24f;
        _lamps.Add((light, 32f));
    }

    private static void Car(Vector3 at, float yaw, string paint)
    {
        var body = new MeshBuilder { Paint = Color.Hex(paint) };
        // As with the rifle, the side view is turned so that its x becomes -z, and moved by half
        // of the 1.76 to sit in the middle.
        body.Push(new Vector3(-0.88f, 0f, 0f), Look.Yaw(90f));
        body.Extrude([new(-2.1f, 0.35f), new(-2.15f, 0.75f), new(-1.95f, 0.92f), new(-0.95f, 1f), new(-0.45f, 1.42f), new(0.95f, 1.45f), new(1.6f, 1.02f), new(2.1f, 0.95f), new(2.15f, 0.4f),
            new(1.75f, 0.32f), new(1.62f, 0.62f), new(1.15f, 0.62f), new(1.02f, 0.32f), new(-0.95f, 0.32f), new(-1.08f, 0.62f), new(-1.55f, 0.62f), new(-1.68f, 0.32f)], 1.76f, 0.06f);
        body.Pop();
        body.Paint = Color.Hex("#15191c");
        body.Push(new Vector3(-0.9f, 0f, 0f), Look.Yaw(90f));
        // The side windows are 1.8 wide against 1.76 for the body, so they show by 2 cm on either
        // side.
        body.Extrude([new(-0.82f, 1.02f), new(-0.42f, 1.36f), new(0.2f, 1.39f), new(0.2f, 1.02f)], 1.8f).Extrude([new(0.28f, 1.02f), new(0.28f, 1.39f), new(0.88f, 1.39f), new(1.35f, 1.05f)], 1.8f).Pop();
        // The wheels belong in the notches of the outline, whose middles are at 1.385 and -1.315;
        // after the turn these are z -1.385 and 1.315. If one is moved, the other has to follow.
        foreach (var x in (ReadOnlySpan<float>)[-0.8f, 0.62f])
            foreach (var z in (ReadOnlySpan<float>)[-1.385f, 1.315f])
            {
                body.Painted(Color.Hex("#17181a")).Cylinder(new Vector3(x, 0.33f, z), new Vector3(x + 0.2f, 0.33f, z), 0.33f, 14);
                // The hub is 2 cm longer than the tyre is wide, so it shows at both ends.
                body.Painted(Color.Hex("#9a9ea0")).Cylinder(new Vector3(x - 0.01f, 0.33f, z), new Vector3(x + 0.21f, 0.33f, z), 0.18f, 10);
            }

        body.Occlude(0.5f, 0.7f, floor: 0f);
        Put("Car", body.Build("Car"), Surfaces.Plain("#ffffff", 0.75f, 0.1f), at, yaw);
    }

    private void Barricade()
    {
        var crate = new MeshBuilder().Painted(new Color(0.86f, 0.83f, 0.78f), new Color(1f, 0.97f, 0.9f));
        crate.BevelBox(Vector3.Zero, new Vector3(0.92f), 0.015f);
        foreach (var y in (ReadOnlySpan<float>)[-0.42f, 0.42f]) crate.BevelBox(new Vector3(0f, y, 0f), new Vector3(1f, 0.14f, 1f), 0.02f);
        foreach (var x in (ReadOnlySpan<float>)[-0.43f, 0.43f])
            foreach (var z in (ReadOnlySpan<float>)[-0.43f, 0.43f]) crate.BevelBox(new Vector3(x, 0f, z), new Vector3(0.14f, 0.98f, 0.14f), 0.02f);
        var box = crate.Occlude(0.3f, 0.35f).Build("Crate");
        var wood = Surfaces.Planks();
        // A crate's origin is its middle: at 0.5 it stands on the street, at 1.5 on top of others.
        // The third rests across the first two. All four share one mesh.
        foreach (var (x, y, z, yaw) in (ReadOnlySpan<(float, float, float, float)>)[(-2.3f, 0.5f, 4.6f, 8f), (-3.3f, 0.5f, 4.2f, -12f), (-2.8f, 1.5f, 4.4f, 24f), (-1.1f, 0.5f, 5.2f, 40f)])
            Put("Crate", box, wood, new Vector3(x, y, z), yaw);

        var barrel = new MeshBuilder { Paint = Color.White };
        // The outline goes from the middle of the base up the side, with three ribs, over the rim
        // at 0.9 and down to a lid sunk at 0.87.
        barrel.Lathe([new(0f, 0f), new(0.29f, 0f), new(0.3f, 0.03f), new(0.285f, 0.05f), new(0.285f, 0.29f), new(0.3f, 0.31f), new(0.285f, 0.33f), new(0.285f, 0.57f), new(0.3f, 0.59f),
            new(0.285f, 0.61f), new(0.285f, 0.86f), new(0.3f, 0.88f), new(0.29f, 0.9f), new(0.28f, 0.87f), new(0f, 0.87f)], 14);
        var drum = barrel.Occlude(0.3f, 0.6f, floor: 0f).Build("Barrel");
        Put("Barrel", drum, Surfaces.PaintedMetal("#b5382a"), new Vector3(1.2f, 0f, 4.6f));
        Put("Barrel", drum, Surfaces.PaintedMetal("#3d5f74"), new Vector3(1.85f, 0f, 4.3f), 70f);
        // Gallery lights its barrel fire at this same position, so the two have to be moved
        // together.
        Put("Barrel", drum, Surfaces.PaintedMetal("#b5382a"), new Vector3(2.6f, 0f, 7.5f), 130f);

        var wall = new MeshBuilder();
        // The same section on both sides, drawn out to 3 m and moved by half of that to turn about
        // its middle.
        wall.Push(new Vector3(-1.5f, 0f, 0f), Look.Yaw(90f)).Extrude([new(-0.3f, 0f), new(-0.3f, 0.12f), new(-0.1f, 0.35f), new(-0.07f, 0.85f), new(0.07f, 0.85f), new(0.1f, 0.35f), new(0.3f, 0.12f), new(0.3f, 0f)], 3f, 0.02f).Pop();
        var barrier = wall.Occlude(0.5f, 0.4f, floor: 0f).Build("Barrier");
        Put("Concrete barrier", barrier, Surfaces.Concrete("#b3aca0"), new Vector3(-1.2f, 0f, 9.5f), 6f);
        Put("Concrete barrier", barrier, Surfaces.Concrete("#b3aca0"), new Vector3(2.3f, 0f, 10f), -9f);

        var sheet = new MeshBuilder().Box(Vector3.Zero, new Vector3(2.4f, 1.9f, 0.02f)).Build("Sheet");
        // Put knows only a yaw, so the angles are set again with a lean of 14 degrees.
        Put("Metal sheet", sheet, Surfaces.Corrugated("#94a3a0"), new Vector3(5.9f, 1.05f, 5.4f), 90f).Transform.Angles = new Vector3(14f, 90f, 0f);
        var pane = new MeshBuilder().Box(Vector3.Zero, new Vector3(1.7f, 2f, 0.02f)).Build("Pane");
        var frame = new MeshBuilder { Paint = Color.Hex("#4a3b30") };
        // Posts and rails cover the edge of the pane by 1.5 cm, which leaves no gap around it.
        foreach (var x in (ReadOnlySpan<float>)[-0.88f, 0.88f]) frame.BevelBox(new Vector3(x, 0f, 0f), new Vector3(0.09f, 2.15f, 0.12f), 0.01f);
        foreach (var y in (ReadOnlySpan<float>)[-1.03f, 1.03f]) frame.BevelBox(new Vector3(0f, y, 0f), new Vector3(1.85f, 0.09f, 0.12f), 0.01f);
        Put("Bus stop glass", pane, Surfaces.Glass(), new Vector3(4.75f, 1.3f, 0.8f), 68f);
        // Glass and frame are two objects because of their materials, and must keep the same pose.
        Put("Bus stop frame", frame.Build("Frame"), Surfaces.Plain("#ffffff", 0.4f), new Vector3(4.75f, 1.3f, 0.8f), 68f);
    }

    /// <summary>
    /// Its back edge is 10 cm in front of the first house on the left, whose wall is at x -7.
    /// </summary>
    private static void Awning(Vector3 at)
    {
        var cloth = new MeshBuilder();
        for (var i = 0; i < 10; i++)
        {
            // Ten strips of half a metre, red and cream in turn, from -2.5 to 2.5. The paint holds
            // for both quads of a strip.
            cloth.Paint = i % 2 == 0 ? Color.Hex("#a83a2c") : Color.Hex("#e9dcc0");
            float z = -2.5f + i * 0.5f, end = z + 0.5f;
            // The slope falls 0.5 over 1.5, so the normal (0.5, 1.5) is at right angles to it. The
            // second quad is the flap of 22 cm at the front.
            cloth.Quad(new(0f, 0.5f, z), new(1.5f, 0f, z), new(1.5f, 0f, end), new(0f, 0.5f, end), new Vector3(0.5f, 1.5f, 0f).Direction());
            cloth.Quad(new(1.5f, 0f, z), new(1.5f, -0.22f, z), new(1.5f, -0.22f, end), new(1.5f, 0f, end), Vector3.UnitX);
        }

        var material = Surfaces.Cloth("#ffffff");
        // The cloth has no thickness, and from the street it is seen from below.
        material.TwoSided = true;
        Put("Awning", cloth.Build("Awning"), material, at);
    }
}
