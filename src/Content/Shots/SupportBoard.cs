/*
 * Sets up a still scene of support models at three heights and photographs it from a table of
 * viewpoints. Build must come before Play, because it makes the camera that Play moves. For each
 * row of the table Play places the camera, lets 0.2 seconds pass and yields the row's name, so the
 * models themselves stay where Build put them.
 */
namespace Quellor.Content;

/// <summary>What support from the sky looks like, on the ground, on its way down and in flight.</summary>
public sealed class SupportBoard : Shot
{
    private static readonly (string Name, Vector3 From, Vector3 At)[] Views =
    [
        ("sentries", new(-1.35f, 1.55f, 0.35f), new(-1.35f, 0.82f, 2.4f)),
        ("sentry-gun", new(-0.95f, 1.45f, 1.15f), new(-0.6f, 1.02f, 2.4f)),
        ("ground",  new(0.9f, 1.7f, 0f),   new(0.8f, 0.6f, 3f)),
        ("falling", new(6f, 12f, 10f),     new(0f, 17.4f, 22f)),
        ("plane",   new(8f, 34f, 48f),     new(0f, 44f, 70f)),
    ];

    private Camera _eyes = null!;

    public override string Name => "support-models";

    public override void Build()
    {
        new GalleryStreet().Build();
        Light.Sun(2.8f, 38f, -40f);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(eyes => eyes.FieldOfView = 50f);
        Put(SupportArt.Crate, new Vector3(0f, 0f, 3f), 24f);
        for (var i = 0; i < 4; i++)
        {
            // Odd turns give the grenade type and the last two turns add armour: gun at x -0.45,
            // grenade at -1.07, armoured gun at -1.69, armoured grenade at -2.31.
            var (grenade, at) = (i % 2 == 1, new Vector3(-0.45f - 0.62f * i, 0f, 2.4f));
            Templates.Find(grenade ? "GrenadeSentry" : "SentryGun")!.Spawn(at, Look.Yaw(200f));
            if (i > 1) Templates.Find(grenade ? "GrenadeSentryArmor" : "SentryGunArmor")!.Spawn(at, Look.Yaw(200f));
        }

        Put(SupportArt.Missile, new Vector3(1.9f, 1.2f, 3.4f), 60f);
        // Crate and parachute share one pose. The "falling" view looks 3.4 m above it.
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
