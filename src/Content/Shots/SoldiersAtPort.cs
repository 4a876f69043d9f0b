/*
 * Shows each role in the real level at three distances. Build makes the level, switches off its
 * session and waves so that no game starts, and adds a camera and one body for each of
 * Soldiers.Roles. For each entry of Views, Play aims the camera, spreads the bodies over a fan of
 * bearings and has Place find each a visible spot before it yields the name.
 */
namespace Quellor.Content;

/// <summary>All roles spread over the port, where light, rust and containers make it harder to tell them apart; the farthest as seen through a scope.</summary>
public sealed class SoldiersAtPort : Shot
{
    //                                                                                            name   from                      degrees metres spread view
    private static readonly (string Name, Vector3 From, float Towards, float Away, float Apart, float Field)[] Views =
    [
        ("10m", new Vector3(-25f, 1.65f, -9f),    62f, 9f,  4.6f, 50f),
        ("20m", new Vector3(-25f, 1.65f, -9f),    62f, 18f, 4.2f, 50f),
        ("40m", new Vector3(-22.5f, 1.8f, 45.4f), 98f, 38f, 0.95f, 19f),
    ];

    private readonly List<SoldierBody> _bodies = [];
    private Camera _eyes = null!;

    public override string Name => "soldiers-port";

    public override int Width => 1920;

    public override int Height => 1080;

    public override IEnumerable<float> Prepare() => new Zirodidez().Prepare();

    public override void Build()
    {
        new Zirodidez().Build();
        Scenes.FindFirst<GameSession>(includeInactive: true)?.Object.SetActive(false);
        Scenes.FindFirst<WaveDirector>(includeInactive: true)?.Object.SetActive(false);
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => (camera.Priority, camera.FieldOfView) = (100, 50f));
        foreach (var role in Soldiers.Roles)
        {
            var body = new SceneObject(role.ToString()).Add<SoldierBody>();
            body.Preview = new SoldierBody.PreviewSignals { engaged = true };
            body.Build(GameAssets.I!.Enemy(role));
            _bodies.Add(body);
        }
    }

    public override IEnumerable<string> Play()
    {
        foreach (var view in Views)
        {
            _eyes.Transform.SetPose(view.From, Look.Yaw(view.Towards));
            _eyes.FieldOfView = view.Field;
            // Spread evenly around the line of sight: sixteen bodies 4.6 degrees apart reach 34.5
            // to either side, and 0.95 apart just over 7, which fits the narrow view.
            for (var i = 0; i < _bodies.Count; i++) Place(_bodies[i], view.From, view.Towards + (i - (_bodies.Count - 1) * 0.5f) * view.Apart, view.Away);
            Run(1.5f);
            yield return view.Name;
        }
    }

    /// <summary>On free ground that can be seen, as near to the wanted distance as there is any.</summary>
    private static void Place(SoldierBody body, Vector3 from, float bearing, float away)
    {
        for (var step = 0; step < 60; step++)
        {
            // Tries the wanted distance first, then ever farther to both sides in half metres: 0,
            // -0.5, 0.5, -1, 1 and so on to -15.
            var aside = (step + 1) / 2 * 0.5f * (step % 2 == 0 ? 1f : -1f);
            var at = from + Look.Yaw(bearing).Forward() * (away + aside);
            // The ground must lie 1.5 to 2.1 m below the eyes, which rules out the tops of
            // containers and other raised places.
            if (!Physics.Ray(at + Vector3.UnitY * 0.6f, -Vector3.UnitY, 4f, Combatant.EnvMask, out var ground) || from.Y - ground.Point.Y is < 1.5f or > 2.1f) continue;
            // Room for a body 0.9 m wide. The capsule ends 0.15 m above the ground, so that the
            // ground itself does not count as an obstacle.
            if (Physics.CheckCapsule(ground.Point + Vector3.UnitY * 0.6f, ground.Point + Vector3.UnitY * 1.6f, 0.45f, Combatant.EnvMask)) continue;
            // Hidden if anything solid lies between the eyes and a point 0.9 m above his feet.
            if (Physics.Line(from, ground.Point + Vector3.UnitY * 0.9f, Combatant.EnvMask)) continue;
            body.Transform.SetPose(ground.Point, Look.Yaw(bearing + 180f + 20f));
            return;
        }

        // With no fitting place he goes far below the ground and is missing from this view; the
        // next view tries again.
        body.Transform.Position = Vector3.UnitY * -50f;
    }
}
