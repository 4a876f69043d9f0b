/*
 * Photographs the companions one at a time, a picture for each, named by its id. Build sets up the
 * camera and two shadowless suns once; Play then stands a body, lets it move, brings the camera to
 * its head and removes it before the next. Build has to come first, since Play reaches the camera
 * through Camera.Main.
 */
namespace Quellor.Content;

/// <summary>The faces of companions that menus and the display show. Put what it makes into the folder MenuArt.</summary>
public sealed class PortraitPictures : Shot
{
    public override string Name => "portraits";

    public override int Width => 256;

    public override int Height => 256;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => (camera.FieldOfView, camera.DrawsSky) = (24f, false));
        eyes.Transform.SetPose(new Vector3(0f, 1.62f, -1.65f), Quaternion.Identity);
        foreach (var (angles, strength) in ((Vector3, float)[])[(new(28f, 32f, 0f), 2.6f), (new(10f, 150f, 0f), 1.6f)])
        {
            var sun = new SceneObject("Sun").Add<Light>();
            (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, false, strength);
            sun.Transform.Angles = angles;
        }
    }

    public override IEnumerable<string> Play()
    {
        foreach (var who in CompanionDefs.All)
        {
            Camera.Main!.Background = Color.Lerp(who.accent, new Color(0.05f, 0.06f, 0.07f), 0.62f);
            var body = Companions.Stand(who, Vector3.Zero, 180f + 24f);
            body.Preview = body.Preview!.Value with { Stance = PlayerNet.StanceSprint };
            // The shield would hide him.
            Run(1.2f);
            if (body.Transform.FindDeep("Shield") is { } shield) shield.Object.SetActive(false);
            var head = body.Transform.FindDeep("Head");
            // Keeps the distance that Build chose, 6 cm above the head. A body without a Head
            // leaves the camera where it was.
            if (head.Exists()) Camera.Main.Transform.Position = head.Position + new Vector3(0f, 0.06f, -1.65f);
            yield return who.id;
            // Runs only when the next picture is asked for, so the body is still standing for this
            // one.
            body.Object.DestroyNow();
        }
    }
}
