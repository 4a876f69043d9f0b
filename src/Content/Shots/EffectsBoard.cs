/*
 * Builds a still scene of effect samples and lets it move for under a second before its picture.
 * Build sets camera, sun and ground, then hands over to helpers that place rings, bodies, water,
 * lines, marks and casings at fixed spots. What has to be driven step by step, the flyer's path
 * and the casings, is put into _each as an action during Build. Play runs those actions before
 * every step, so Build must come first. Some spots depend on one another: the marks lie on the
 * wall that Bodies puts up.
 */
namespace Quellor.Content;

/// <summary>One of each: ground markings, a ghost, a cloak, an outline, water, lines, trails, decals, casings, rings in the air.</summary>
public sealed class EffectsBoard : Shot
{
    private readonly List<Action> _each = [];

    public override string Name => "effects";

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(0f, 4.2f, -8.5f);
        eyes.Transform.LookAt(new Vector3(0f, 0.4f, 1.2f));
        eyes.Add<Camera>();
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity, sun.Color) = (LightKind.Sun, true, 2.6f, Color.Kelvin(4600f));
        sun.Transform.Angles = new Vector3(38f, 40f, 0f);
        Atmosphere.AmbientBrightness = 0.9f;
        GalleryStreet.Put("Ground", new MeshBuilder().Box(new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)).Build("Ground"), Surfaces.Concrete("#8f8a80"));

        Ring(new Vector3(-5f, 0f, 1f), Color.Hex("#ff4a30"), 1.5f);
        // The indexer sets a value on the material that Ring returns, which is the one its
        // renderer was given, so only this second ring gets it.
        Ring(new Vector3(-1.8f, 0f, 1f), Color.Hex("#46c8ff"), 1.1f)["ringSecond"] = new Vector4(0.7f, 0.8f, 12f, 0.1f);
        Bodies();
        Water(new Vector3(4.6f, 0.03f, 3.6f));
        Lines();
        Marks();
        Casings(new Vector3(4.4f, 1.5f, 0f));
    }

    public override IEnumerable<string> Play()
    {
        // 50 steps of 1/60 s make about 0.83 s. The actions come before Run, so the flyer's new
        // place and the new casing are already there when the step is simulated.
        for (var i = 0; i < 50; i++)
        {
            foreach (var step in _each) step();
            Run(1f / 60f);
        }

        yield return "";
    }

    /// <summary>A marking on flat ground.</summary>
    internal static Material Ring(Vector3 at, Color color, float radius)
    {
        var disc = new MeshBuilder();
        const int sides = 48;
        for (var i = 0; i < sides; i++)
            foreach (var (low, high) in (ReadOnlySpan<(float, float)>)[(0f, 1f), (1f, 1.15f)])
            {
                // Two bands to a side: the disc itself, and a rim out to 1.15 radii that leaves
                // room beyond the nominal edge. The order of the four corners matters to the loop
                // below, which tells them apart by index.
                float from = i / (float)sides, to = (i + 1f) / sides;
                disc.Quad(Spot(from, low), Spot(from, high), Spot(to, high), Spot(to, low), Vector3.UnitY);
            }

        var mesh = disc.Build("Ring");
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var flat = new Vector2(mesh.Positions[i].X, mesh.Positions[i].Z) / radius;
            // X is the distance from the centre in radii, 0 to 1.15; Y is the share of the turn. A
            // side has two quads, so eight vertices, and i / 8 is the side in whole numbers.
            // Corners 2 and 3 of a quad lie at its far end and get one side more: vertex 14 is on
            // side 1, corner 2, so 1/48 + 1/48 = 2/48. The last side thus ends at 1 and doesn't
            // wrap to 0.
            mesh.Coordinates[i] = new Vector2(flat.Length(), i / 8 / (float)sides + (i % 4 is 2 or 3 ? 1f / sides : 0f));
        }

        var material = new Material("Ring") { Shading = Shading.Unlit, Blend = Blend.Alpha, Color = color, Effect = SurfaceEffects.GroundRing, TwoSided = true };
        // The ground's top is at y = 0; 2.5 cm above it the ring doesn't flicker against the
        // ground.
        GalleryStreet.Put("Ring", mesh.Changed(), material, at + Vector3.UnitY * 0.025f, standing: false).Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
        return material;

        // Turn 0 points along +Z and a quarter turn along +X.
        Vector3 Spot(float turn, float out_) => new Vector3(MathF.Sin(turn * MathF.Tau), 0f, MathF.Cos(turn * MathF.Tau)) * (radius * out_);
    }

    private static void Bodies()
    {
        var pillar = new MeshBuilder().Lathe([new(0f, 0f), new(0.4f, 0f), new(0.45f, 0.1f), new(0.3f, 0.3f), new(0.26f, 1.1f), new(0.42f, 1.3f), new(0.42f, 1.42f), new(0f, 1.5f)], 20, 50f).Build("Pillar");
        var ghost = new Material("Ghost") { Shading = Shading.Unlit, Blend = Blend.Alpha, Color = Color.Hex("#66e08a"), Effect = SurfaceEffects.Ghost };
        var cloak = new Material("Cloak") { Shading = Shading.Unlit, Blend = Blend.Alpha, Effect = SurfaceEffects.Cloak };
        var outline = new Material("Outline") { Shading = Shading.Unlit, Color = Color.Hex("#ff5030"), Outline = 2.6f };
        GalleryStreet.Put("Ghost", pillar, ghost, new Vector3(0.6f, 0f, 2f));
        GalleryStreet.Put("Cloak", pillar, cloak, new Vector3(1.9f, 0f, 2f));
        // The mesh is listed with two materials, so the outline comes on top of the steel instead
        // of replacing it.
        GalleryStreet.Put("Outlined", pillar, Surfaces.Steel(), new Vector3(-0.7f, 0f, 2f)).Get<MeshRenderer>()!.Materials = [Surfaces.Steel(), outline];
        GalleryStreet.Put("Tinted", pillar, Surfaces.Plaster(), new Vector3(-3.4f, 0f, 3f)).Get<MeshRenderer>()!.Override = new MaterialOverride(Color: Color.Hex("#4c7fd0"), Glow: Color.Hex("#102038"));
        GalleryStreet.Put("Wall", new MeshBuilder().Box(new Vector3(0f, 1.2f, 0f), new Vector3(9f, 2.4f, 0.2f)).Build("Wall"), Surfaces.Brick(), new Vector3(-1f, 0f, 4.4f));
    }

    private static void Water(Vector3 at)
    {
        var basin = new MeshBuilder().Box(Vector3.Zero, new Vector3(3.6f, 0.02f, 3f)).Build("Basin");
        GalleryStreet.Put("Basin", basin, Surfaces.Earth("#3a3f38"), at);
        var water = new Material("Water") { Color = Color.Hex("#1f4a50").WithAlpha(0.7f), Blend = Blend.Alpha, Smoothness = 0.95f, Effect = SurfaceEffects.Water };
        // Same mesh as the basin, 5 cm higher. The slab is 2 cm thick, so 3 cm stay free between
        // basin and water.
        GalleryStreet.Put("Water", basin, water, at + Vector3.UnitY * 0.05f);
    }

    private void Lines()
    {
        var beam = new Material("Beam") { Shading = Shading.Unlit, Blend = Blend.Additive, Color = new Color(4f, 2.6f, 1.2f) };
        var tracer = new SceneObject("Tracer").Add<LineRenderer>();
        (tracer.Material, tracer.Width, tracer.StartColor) = (beam, 0.035f, Color.White.WithAlpha(0f));
        tracer.Set(new Vector3(-6f, 1.2f, -1f), new Vector3(-2.5f, 1.3f, -0.6f));
        var rope = new SceneObject("Rope").Add<LineRenderer>();
        (rope.Material, rope.Width) = (new Material("Rope") { Shading = Shading.Unlit, Blend = Blend.Alpha, Color = Color.Hex("#2d2118") }, 0.04f);
        for (var i = 0; i <= 16; i++)
        {
            // Count grows before the point is written, so index i exists by then. The 17 points
            // run from x = -5 to 3; the sine is 0 at both ends and 1 at i = 8, where the rope
            // hangs lowest, at 1.8.
            rope.Count = i + 1;
            rope[i] = new Vector3(-5f + i * 0.5f, 2.3f - MathF.Sin(i * MathF.PI / 16f) * 0.5f, 4f);
        }

        var flyer = new SceneObject("Flyer").Add<Trail>();
        (flyer.Material, flyer.Width, flyer.Life, flyer.Step) = (beam, 0.14f, 0.6f, 0.05f);
        (flyer.StartColor, flyer.EndColor) = (Color.Hex("#ff3010").WithAlpha(0f), Color.White);
        // At 6 radians a second a round takes about 1.05 s. With a life of 0.6 s the trail covers
        // a little over half of the ellipse.
        _each.Add(() => flyer.Transform.Position = new Vector3(2.5f + MathF.Sin(Clock.Time * 6f) * 1.6f, 1.3f + MathF.Cos(Clock.Time * 6f) * 0.7f, 0.4f));
    }

    /// <summary>Scorches and holes: quads that darken what they lie on.</summary>
    private static void Marks()
    {
        var scorch = Texture.Paint(128, 128, (x, y) =>
        {
            // Without the cloud's share, far is 0 in the middle and 1 at the middle of an edge.
            // The cloud shifts it, which frays the rim. With the cloud at 0.5, the mark is full up
            // to far = 0.4 and gone from 0.85 on.
            var far = Vector2.Distance(new(x, y), new(0.5f)) * 2f + (Pattern.Cloud(x, y, 5) - 0.5f) * 0.5f;
            return new Color(0.12f, 0.11f, 0.1f, Maths.SmoothStep(0f, 0.9f, (0.85f - far) * 2f));
        }, "Scorch");
        var mark = new Material("Mark") { Shading = Shading.Unlit, Blend = Blend.Multiply, Texture = scorch, TwoSided = true };
        for (var i = 0; i < 5; i++)
        {
            // The wall from Bodies has its front at z = 4.4 - 0.1 = 4.3; the marks hang 5 mm
            // before it. Move one and the other must follow.
            var made = GalleryStreet.Put("Mark", Primitives.Quad, mark, new Vector3(-4.2f + i * 0.9f, 1.1f + i % 3 * 0.5f, 4.295f), standing: false);
            made.Transform.LocalScale = new Vector3(0.25f + i * 0.1f);
        }

        var floor = GalleryStreet.Put("Mark", Primitives.Quad, mark, new Vector3(1f, 0.004f, -0.6f), standing: false);
        floor.Transform.Angles = new Vector3(90f, 0f, 0f);
        floor.Transform.LocalScale = new Vector3(1.8f);
    }

    private void Casings(Vector3 at)
    {
        var shell = new MeshBuilder().Lathe([new(0f, -1f), new(0.47f, -1f), new(0.47f, -0.9f), new(0.4f, -0.86f), new(0.5f, -0.8f), new(0.47f, 0.35f), new(0.3f, 0.55f), new(0.28f, 1f)], 8).Build("Casing");
        var casings = new SceneObject("Casings").Add<Particles>();
        casings.Material = new Material("Brass") { Color = new Color(0.9f, 0.66f, 0.3f), Metal = 0.6f, Smoothness = 0.62f };
        (casings.Shape, casings.Meshes, casings.Gravity, casings.Max, casings.Dice) = (ParticleShape.Mesh, [shell], 1f, 60, new Dice(3));
        casings.Collision = new ParticleCollision(~0, 0.35f, 0.4f);
        // Gives the casings a floor to hit, with the same box as the visible ground.
        new SceneObject("Floor").Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, -0.5f, 0f), new Vector3(60f, 1f, 60f)));
        var dice = new Dice(4);
        // One casing a step makes 50, under the limit of 60, and with 5 s of life none is gone by
        // the picture. The seed is fixed, so the order of the draws decides how the casings fly.
        _each.Add(() => casings.Emit(new ParticleStart(at, new Vector3(dice.Range(-1.2f, 1.2f), dice.Range(0.5f, 2f), dice.Range(-1.5f, 0.5f)))
        {
            Size = new Vector3(0.05f, 0.09f, 0.05f), Life = 5f, Angles = dice.OnSphere() * 180f, Spin = dice.OnSphere() * 900f,
        }));
    }
}
