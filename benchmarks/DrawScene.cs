/*
 * Builds a synthetic scene whose load is set by four counts, while ground, sun, fog and canvas
 * stay the same. Places, sizes and lamp colours come from one dice with a fixed seed, drawn in the
 * order of the code. Boxes go through Stand, which marks them static; the parts of the bodies are
 * not marked.
 */
namespace Quellor.Benchmarks;

/// <summary>Boxes that stand, bodies of 18 parts that move, particles, lamps, and a canvas of 300 pictures.</summary>
internal sealed class DrawScene(int boxes, int bodies, int particles, int lamps) : SceneDefinition
{
    public override string Name => "Draw";

    public override void Build()
    {
        // Every random value below comes from this one sequence. A draw added or removed shifts
        // all that follow, and results can then no longer be compared with earlier ones.
        var dice = new Dice(4);
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(0f, 2.2f, -34f);
        eyes.Add<Camera>();
        Light.Sun(3f, 40f, 35f);
        (Fog.Mode, Fog.BaseDensity) = (FogMode.Exponential, 0.01f);

        var paint = new[] { new Material("Red") { Color = Color.Hex("#a0584a") }, new Material("Sand") { Color = Color.Hex("#c0ab86") }, new Material("Slate") { Color = Color.Hex("#66727a") } };
        var crate = new MeshBuilder().BevelBox(Vector3.Zero, Vector3.One, 0.04f).Build("Crate");
        Stand(Primitives.Cube, paint[1], new Vector3(0f, -0.5f, 0f), new Vector3(120f, 1f, 120f));
        for (var i = 0; i < boxes; i++)
            Stand(Primitives.Cube, paint[i % 3], new Vector3(dice.Range(-50f, 50f), dice.Range(0f, 3f), dice.Range(-28f, 50f)),
                new Vector3(dice.Range(0.4f, 2.4f), dice.Range(0.4f, 2.4f), dice.Range(0.4f, 2.4f)));
        for (var i = 0; i < bodies; i++)
        {
            var body = new SceneObject("Body");
            body.Transform.Position = new Vector3(dice.Range(-14f, 14f), 0f, dice.Range(-26f, 6f));
            for (var part = 0; part < 18; part++)
            {
                var limb = Primitives.Make("Part", crate, paint[part % 3], body.Transform);
                // Three columns and six rows, since part / 3 is a whole number: part 7 sits in
                // column 1, row 2, at x = 0 and y = 0.75.
                limb.Transform.LocalPosition = new Vector3(part % 3 * 0.2f - 0.2f, 0.15f + part / 3 * 0.3f, 0f);
                limb.Transform.LocalScale = new Vector3(0.17f, 0.27f, 0.2f);
            }
        }

        var smoke = new SceneObject("Smoke").Add<Particles>();
        // Opacity falls from 1 in the centre to 0.5 at a distance of 0.25 and to 0 at 0.5.
        // Math.Max keeps the corners, which lie further out, from going negative.
        var puff = Texture.Paint(64, 64, (x, y) => Color.White.WithAlpha(Math.Max(0f, 1f - Vector2.Distance(new(x, y), new(0.5f)) * 2f)));
        smoke.Material = new Material("Smoke") { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = puff, Color = Color.White.WithAlpha(0.4f) };
        // Set before the loop, which emits exactly as many.
        smoke.Max = particles;
        for (var i = 0; i < particles; i++)
            smoke.Emit(new Vector3(dice.Range(-16f, 16f), dice.Range(0f, 5f), dice.Range(-20f, 20f)), Vector3.Zero, dice.Range(0.1f, 0.5f), 1e6f, Color.White);
        for (var i = 0; i < lamps; i++)
        {
            var lamp = new SceneObject("Lamp").Add<Light>();
            lamp.Transform.Position = new Vector3(dice.Range(-40f, 40f), dice.Range(0.5f, 4f), dice.Range(-26f, 40f));
            (lamp.Color, lamp.Intensity, lamp.Range) = (Color.Kelvin(dice.Range(2000f, 9000f)), 3f, dice.Range(2f, 7f));
        }

        var canvas = Canvas.Create("Page", 0);
        // 25 to a row make 12 rows. The last picture, 299, is in column 24 and row 11, at 1796 and
        // 350. Steps of 74 and 30 leave gaps between pictures of 60 by 20.
        for (var i = 0; i < 300; i++)
        {
            var image = new SceneObject("Image", canvas.Transform).Add<UiImage>();
            image.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(20f + i % 25 * 74f, 20f + i / 25 * 30f), new Vector2(60f, 20f));
            image.Color = Color.FromHsv(i / 300f, 0.5f, 0.8f).WithAlpha(0.5f);
        }
    }

    private static void Stand(Mesh mesh, Material material, Vector3 at, Vector3 size)
    {
        var made = Primitives.Make("Box", mesh, material);
        made.Transform.Position = at;
        made.Transform.LocalScale = size;
        // Set last, when place and size are final.
        made.Get<MeshRenderer>()!.Static = true;
    }
}
