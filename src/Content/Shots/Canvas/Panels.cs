/*
 * Sets up a street with three ways to show a canvas away from the window. Build places the camera
 * first, since the plates copy its rotation and the lens canvas is tied to it. Plate makes a small
 * canvas in the world and returns it, so that Build can decide whether it shows through walls.
 * Monitor is independent of the camera: it draws a canvas into a render target and uses that as
 * the texture of a quad.
 */
namespace Quellor.Content;

/// <summary>Canvases that aren't on the window: plates over people's heads, a screen on a wall, and a picture laid over a camera's.</summary>
public sealed class Panels : Shot
{
    public override string Name => "panels";

    public override void Build()
    {
        new GalleryStreet().Build();
        Light.Sun(2.6f, 45f, -40f);
        var eyes = new SceneObject("Eyes") { Tag = "Main" };
        eyes.Transform.Position = new Vector3(-2.1f, 1.7f, -7f);
        eyes.Transform.LookAt(new Vector3(1f, 1.7f, 6f));
        var camera = eyes.Add<Camera>();

        var places = new (Vector3 At, string Name, float Health, bool Through)[]
        {
            (new Vector3(-1.6f, 0f, -2.5f), "MEDIC", 0.9f, false), (new Vector3(0.6f, 0f, 1f), "WOLVERINE-2", 0.55f, false), (new Vector3(2.4f, 0f, 9f), "SCOUT", 0.2f, true),
        };
        foreach (var (at, name, health, through) in places)
        {
            // A yaw of 170 degrees turns the soldiers nearly back towards the eyes, which look
            // along positive Z.
            var body = Templates.Find("Body_Soldier_01")!.Spawn(at, Look.Yaw(170f));
            body.Get<Animator>()!.Controller = Assets.Load<AnimationController>("Human");
            // The plate starts 1.95 above the feet. It takes the eyes' rotation once, so it stays
            // parallel to the picture only while the camera keeps its pose.
            Plate(at + new Vector3(0f, 1.95f, 0f), eyes.Transform.Rotation, name, health).ThroughWalls = through;
        }

        Monitor();
        var lens = Canvas.Create("Lens", 0);
        lens.Camera = camera;
        var corner = lens.Rect.AddChild<UiText>("Words");
        corner.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(50f, 40f), new Vector2(800f, 60f));
        (corner.Text, corner.FontSize, corner.Color) = ("FEED 3  ·  YARD  ·  04:12", 34f, Paper.Ink);
        corner.Object.Add<UiShadow>();
    }

    /// <summary>260 x 100 units of four millimetres.</summary>
    private static Canvas Plate(Vector3 at, Quaternion facing, string name, float health)
    {
        var made = new SceneObject("Plate");
        made.Transform.SetPose(at, facing);
        // At this scale the 260 by 100 units come to 1.04 by 0.4 metres.
        made.Transform.LocalScale = new Vector3(0.004f);
        var canvas = made.Add<Canvas>(canvas => canvas.InWorld = true);
        // With the pivot in the middle of the lower edge, the plate grows upwards from the given
        // point.
        canvas.Rect.Pivot = new Vector2(0.5f, 0f);
        canvas.Rect.SizeDelta = new Vector2(260f, 100f);
        var words = canvas.Rect.AddChild<UiText>("Name");
        words.Rect.Place(new Vector2(0.5f, 0f), new Vector2(0.5f, 0f), new Vector2(0f, 28f), new Vector2(260f, 34f));
        (words.Text, words.FontSize, words.Bold, words.Align, words.Color) = (name, 30f, true, TextAlign.Bottom, Paper.Accent);
        words.Object.Add<UiOutline>().Width = 1.5f;
        var back = canvas.Rect.AddChild<UiImage>("Back");
        // Heights count from the lower edge: the diamond is centred at 6, this bar at 22, and the
        // name begins at 28.
        back.Rect.Place(new Vector2(0.5f, 0f), new Vector2(0.5f), new Vector2(0f, 22f), new Vector2(92f, 7f));
        back.Color = Color.Black.WithAlpha(0.55f);
        var fill = back.Rect.AddChild<UiImage>("Fill");
        // One unit is left free on each side, so the fill has 90 by 5 of the bar's 92 by 7. A
        // health of 0.55 then covers 49.5 units.
        fill.Rect.Stretch(1f, 1f, 1f, 1f);
        (fill.Mode, fill.Fill, fill.Color) = (UiImageMode.FilledFromLeft, health, Paper.Accent);
        var diamond = canvas.Rect.AddChild<UiImage>("Diamond");
        diamond.Rect.Place(new Vector2(0.5f, 0f), new Vector2(0.5f), new Vector2(0f, 6f), new Vector2(12f, 12f));
        (diamond.Rect.Rotation, diamond.Color) = (45f, Paper.Accent);
        return canvas;
    }

    /// <summary>A canvas drawn into a texture, shown by an ordinary surface.</summary>
    private static void Monitor()
    {
        // The reference height equals the height of the target, so a unit of the layout is a pixel
        // of the texture.
        var canvas = Canvas.Create("Orders", 0, referenceHeight: 540f);
        (canvas.Target, canvas.Background) = (new RenderTarget(960, 540, "Orders"), Color.Hex("#0b1a14"));
        var title = Paper.Text(canvas.Rect, 40f, 30f, 880f, 90f, "WAVE 12", 90f);
        (title.Face, title.Bold, title.Color) = (FontFace.Condensed, true, Color.Hex("#7dffb0"));
        Paper.Text(canvas.Rect, 40f, 150f, 880f, 300f, "Shields from the north gate.\nAmmunition is in the shed.\nHold until 04:30.", 44f).Color = Color.Hex("#7dffb0").WithAlpha(0.8f);
        // The target must already be set on the canvas, because the material takes it here. Unlit
        // keeps the sun from shading the screen.
        var screen = Primitives.Make("Screen", Primitives.Quad, new Material("Screen") { Shading = Shading.Unlit, Texture = canvas.Target });
        screen.Transform.SetPose(new Vector3(-3.6f, 1.7f, -1.5f), Look.Yaw(-25f));
        // 1.6 by 0.9 has the proportions of 960 by 540, so the picture isn't stretched.
        screen.Transform.LocalScale = new Vector3(1.6f, 0.9f, 1f);
    }
}
