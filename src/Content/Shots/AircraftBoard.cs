/*
 * Lays out the aircraft models twice, once singly for close views and once as a flock in the sky,
 * with the drones and the rocket near the origin. Build places them, and Play moves the one camera
 * from view to view through See.
 */
namespace Quellor.Content;

/// <summary>All that flies, on the ground and against the sky: one must tell them apart by outline.</summary>
public sealed class AircraftBoard : Shot
{
    private Camera _eyes = null!;

    public override string Name => "aircraft-models";

    public override int Width => 1600;

    public override int Height => 900;

    public override void Build()
    {
        new GalleryStreet().Build();
        Light.Sun(2.8f, 38f, -40f);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(eyes => eyes.FieldOfView = 40f);
        for (var i = 0; i < AircraftArt.Helicopters.Length; i++)
        {
            // These positions are worked out again in Play, so the two formulas must change
            // together.
            Put(AircraftArt.Helicopters[i], new Vector3(100f + i * 40f, 30f, 0f), 128f);
            // Four to a row: number 5 hangs at x = -33 + 20 = -13 and y = 24 + 14 = 38, turned by
            // 325 degrees.
            Put(AircraftArt.Helicopters[i], new Vector3(-33f + i % 4 * 20f, 24f + i / 4 * 14f, 60f), 200f + i * 25f);
        }

        Put(AircraftArt.Hornet, new Vector3(0f, 1.8f, 4f), 150f);
        Put(AircraftArt.Bomber, new Vector3(1.6f, 2f, 4.3f), 200f);
        Put(AircraftArt.Rocket, new Vector3(-0.9f, 1.5f, 3.4f), 90f);
    }

    public override IEnumerable<string> Play()
    {
        for (var i = 0; i < AircraftArt.Helicopters.Length; i++)
        {
            var at = new Vector3(100f + i * 40f, 30f, 0f);
            yield return See(AircraftArt.Helicopters[i], at + new Vector3(-4f, -2.5f, -16f), at);
        }

        yield return See("sky", new Vector3(0f, 1.7f, 0f), new Vector3(0f, 23f, 60f));
        yield return See("drones", new Vector3(0.4f, 1.6f, 1.5f), new Vector3(0.5f, 1.75f, 4f));
    }

    private string See(string name, Vector3 from, Vector3 at)
    {
        _eyes.Transform.Position = from;
        _eyes.Transform.LookAt(at);
        // Lets a moment of game time pass with the camera in its new place before the picture.
        Run(0.2f);
        return name;
    }

    private static void Put(string art, Vector3 at, float yaw) => AircraftArt.Make(art, null)!.Transform.SetPose(at, Look.Yaw(yaw));
}
