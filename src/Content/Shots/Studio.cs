/*
 * Build composes one page from three render targets over a street seen by the main camera. The
 * studio's body, lamps and portrait camera share a layer which the sun and the other cameras leave
 * out of their masks, and this keeps the two worlds apart. Camera makes each view, and Show lays
 * its target on the canvas. Portrait and feed stay live, while the map is drawn a single time.
 */
namespace Quellor.Content;

/// <summary>
/// Pictures within the picture: a body in a studio of its own, lit by lamps that light nothing else, cut out and laid over the world;
/// a small live view; a map drawn once from above.
/// </summary>
public sealed class Studio : Shot
{
    /// <summary>
    /// Used as 1 &lt;&lt; 31 for what belongs to the studio and as ~(1 &lt;&lt; 31) for all else.
    /// Anything new in the studio needs this layer, and any new light or camera outside needs the
    /// inverted mask.
    /// </summary>
    private const int StudioLayer = 31;

    public override string Name => "studio";

    public override void Build()
    {
        var street = new GalleryStreet();
        street.Build();
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity, sun.Mask) = (LightKind.Sun, true, 2.6f, ~(1 << StudioLayer));
        sun.Transform.Angles = new Vector3(45f, -40f, 0f);
        var eyes = Camera("Eyes", new Vector3(-2.1f, 1.7f, -7f), new Vector3(1f, 1.7f, 6f), null);
        eyes.Object.Tag = "Main";
        eyes.Mask = ~(1 << StudioLayer);

        var canvas = Canvas.Create("Page", 0);
        Show(canvas, BuildStudio(), new Rect(1180f, 60f, 640f, 960f));
        var feed = Camera("Feed", new Vector3(6f, 6f, 20f), new Vector3(-1f, 0f, 6f), new RenderTarget(384, 216, "Feed"));
        (feed.Mask, feed.Shadows, feed.Post) = (eyes.Mask, false, false);
        Show(canvas, feed.Target!, new Rect(60f, 780f, 427f, 240f));
        // The target lies 0.01 further along z than the camera, because a view straight down would
        // leave LookAt without a heading. A half height of 30 makes the square picture cover 60 by
        // 60.
        var map = Camera("Map", new Vector3(0f, 60f, 14f), new Vector3(0f, 0f, 14.01f), new RenderTarget(256, 256, "Map") { Samples = 4 });
        (map.Orthographic, map.HalfHeight, map.Fog, map.Mask, map.DrawsSky) = (true, 30f, false, eyes.Mask, false);
        // Switched off so that it doesn't draw each frame; RenderOnce fills the target, and later
        // changes in the street don't show on the map.
        map.Enabled = false;
        map.RenderOnce();
        Show(canvas, map.Target!, new Rect(60f, 480f, 256f, 256f));
    }

    private static RenderTarget BuildStudio()
    {
        // Far below the street, so that the body is also out of the way in space, not just by
        // layer.
        var at = new Vector3(0f, -2_000f, 0f);
        var body = Templates.Find("Body_Soldier_01")!.Spawn(at, Look.Yaw(160f));
        body.Get<Animator>()!.Controller = Assets.Load<AnimationController>("Human");
        body.SetLayer(StudioLayer);
        // The lamps are of the sun kind, so their angles count and their positions don't. The name
        // matters too: only "Key" casts shadows.
        Lamp("Key", new Vector3(35f, -30f, 0f), 5_200f, 2.6f);
        Lamp("Rim", new Vector3(20f, 150f, 0f), 9_000f, 3.2f);
        Lamp("Fill", new Vector3(10f, 60f, 0f), 7_000f, 0.5f);
        // The clear background is what cuts the body out when the picture is laid over the page.
        var camera = Camera("Portrait", at + new Vector3(0f, 1.25f, -5.2f), at + new Vector3(0f, 0.95f, 0f), new RenderTarget(640, 960, "Portrait") { Samples = 4 });
        (camera.FieldOfView, camera.Mask, camera.Background, camera.Fog, camera.Ambient) = (24f, 1 << StudioLayer, Color.Clear, false, Color.Hex("#5a6270"));
        return camera.Target!;

        static void Lamp(string name, Vector3 angles, float kelvin, float intensity)
        {
            var light = new SceneObject(name).Add<Light>();
            light.Transform.Angles = angles;
            (light.Kind, light.Color, light.Intensity, light.Mask, light.Shadows) = (LightKind.Sun, Color.Kelvin(kelvin), intensity, 1 << StudioLayer, name == "Key");
        }
    }

    /// <summary>
    /// Without a target, as for the main eyes, the camera draws to the screen.
    /// </summary>
    private static Camera Camera(string name, Vector3 from, Vector3 to, RenderTarget? target)
    {
        var made = new SceneObject(name);
        made.Transform.Position = from;
        made.Transform.LookAt(to);
        return made.Add<Camera>(camera => camera.Target = target);
    }

    private static void Show(Canvas canvas, Texture texture, Rect place)
    {
        var image = new SceneObject(texture.Name, canvas.Transform).Add<UiRawImage>();
        // The places keep the shape of their targets, or the picture would be stretched: 427 by
        // 240 is 384 by 216 enlarged, both about 16 to 9.
        image.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(place.X, place.Y), place.Size);
        image.Texture = texture;
    }
}
