namespace Quellor.Content;

/// <summary>What support from the sky looks like, on the ground, on its way down and in flight.</summary>
public sealed class SupportBoard : Shot
{
    private static readonly (string Name, Vector3 From, Vector3 At)[] Views =
    [
        ("ground",  new(0.9f, 1.7f, 0f),   new(0.8f, 0.6f, 3f)),
        ("falling", new(6f, 12f, 10f),     new(0f, 17.4f, 22f)),
        ("plane",   new(8f, 34f, 48f),     new(0f, 44f, 70f)),
    ];

    private Camera _eyes = null!;

    public override string Name => "support";

    public override void Build()
    {
        new GalleryStreet().Build();
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, true, 2.8f);
        sun.Transform.Angles = new Vector3(38f, -40f, 0f);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(eyes => eyes.FieldOfView = 50f);
        Put(SupportArt.Crate, new Vector3(0f, 0f, 3f), 24f);
        Put(SupportArt.Missile, new Vector3(1.9f, 1.2f, 3.4f), 60f);
        foreach (var art in (ReadOnlySpan<string>)[SupportArt.Crate, SupportArt.Parachute]) Put(art, new Vector3(0f, 14f, 22f), 10f);
        Put(SupportArt.DropPlane, new Vector3(0f, 44f, 70f), 62f);
    }

    public override IEnumerable<string> Play()
    {
        foreach (var (name, from, at) in Views)
        {
            _eyes.Transform.Position = from;
            _eyes.Transform.LookAt(at);
            Run(0.2f);
            yield return name;
        }
    }

    private static void Put(string art, Vector3 at, float yaw) => SupportArt.Visual(art, null)!.Transform.SetPose(at, Look.Yaw(yaw));
}
