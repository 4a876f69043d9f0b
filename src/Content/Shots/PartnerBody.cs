namespace Quellor.Content;

/// <summary>A partner as others see him: everything that his owner may tell of him, from the side and from ahead.</summary>
public sealed class PartnerBody : Shot
{
    private const float Apart = 1.55f, Shelf = 2.3f, Lead = 2.5f;

    private static readonly (string Name, float Speed, PlayerBody.State State)[] Acts =
    [
        ("aims",        0f,   new(0, 0f, Gun("Kestrel"))),
        ("looks up",    0f,   new(0, -35f, Gun("Kestrel"))),
        ("looks down",  0f,   new(0, 40f, Gun("Kestrel"))),
        ("walks",       3.2f, new(0, 0f, Gun("Kestrel"))),
        ("sprints",     6f,   new(PlayerNet.StanceSprint, 0f, Gun("Kestrel"))),
        ("crouches",    1.4f, new(PlayerNet.StanceCrouch, 0f, Gun("Kestrel"))),
        ("reloads",     0f,   new(PlayerNet.StanceReload, 5f, Gun("Kestrel"))),
        ("pistol",      0f,   new(0, 0f, 0)),
        ("revives",     0f,   new(PlayerNet.StanceReviving, 0f, 0)),
        ("is down",     0f,   new(0, 0f, 0, Downed: true)),
        ("leans",       0f,   new(0, 0f, Gun("Kestrel"), Lean: 1f)),
        ("lies",        0f,   new(PlayerNet.StanceProne, 0f, Gun("Kestrel"))),
    ];

    public override string Name => "partner";

    public override int Width => 1900;

    public override int Height => 560;

    public override void Build()
    {
        var eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>();
        (eyes.DrawsSky, eyes.Background, eyes.Fog) = (false, Color.Hex("#b9c0c4"), false);
        var width = Apart * (Acts.Length + 1);
        eyes.FieldOfView = 2f * MathF.Atan(width / eyes.Aspect * 0.5f / 40f) * Maths.RadiansToDegrees;
        eyes.Transform.SetPose(new Vector3(width * 0.5f - Apart * 0.9f, Shelf * 0.9f, -40f), Quaternion.Identity);
        var sun = new SceneObject("Sun").Add<Light>();
        (sun.Kind, sun.Shadows, sun.Intensity) = (LightKind.Sun, true, 2.3f);
        sun.Transform.Angles = new Vector3(42f, -40f, 0f);
    }

    public override IEnumerable<string> Play()
    {
        var bodies = new List<(PlayerBody Body, Vector3 Place, int Act)>();
        for (var row = 0; row < 2; row++)
        {
            var shelf = Primitives.Make("Ground", Primitives.Cube, Surfaces.Plain("#8d8478", 0.1f), collider: true);
            shelf.Transform.SetPose(new Vector3(0f, row * Shelf - 0.05f, 0f), Quaternion.Identity);
            shelf.Transform.LocalScale = new Vector3(120f, 0.1f, 2.2f);
            for (var i = 0; i < Acts.Length; i++)
            {
                var body = new SceneObject(Acts[i].Name).Add<PlayerBody>();
                body.Transform.Rotation = Look.Yaw(row == 0 ? 90f : 150f);
                bodies.Add((body, new Vector3(i * Apart, row * Shelf, 0f), i));
            }
        }

        // Each walks on his own line and is in his place at the end.
        for (var time = 0f; time < Lead; time += 1f / 60f)
        {
            foreach (var (body, place, act) in bodies)
            {
                var (_, speed, state) = Acts[act];
                // A reload is seen half-way.
                body.Preview = state.Is(PlayerNet.StanceReload) && time < Lead - 0.8f ? state with { Stance = 0 } : state;
                body.Transform.Position = place + body.Transform.Forward * (speed * (time - Lead));
            }

            Run(1f / 60f);
        }

        yield return "all";
    }

    private static int Gun(string name) => Ballistics.WeaponIndex(EnemyLoadout.W(name));
}
