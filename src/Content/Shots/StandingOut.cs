namespace Quellor.Content;

/// <summary>
/// A soldier before each gate, 25 m away on the side where players hold: he must stand out. Every place is shown with and without him, so that
/// two pictures tell how much of him there is. In the end he walks off into the fog.
/// </summary>
public sealed class StandingOut : Shot
{
    private const float Away = 25f, Eyes = 1.65f, View = 30f;

    private static readonly string[] Maps = ["Chaffmoor", "Stillcrane", "Nightweir"];

    private Camera _eyes = null!;
    private SoldierBody _body = null!;

    public override string Name => "standing-out";

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        foreach (var map in Maps)
        {
            if (!Scenes.IsDefined(map)) continue;
            Scenes.LoadNow(map);
            var holdout = GameSession.I!.playerSpawns[0].Position;
            // Nobody plays here: only the place is wanted.
            Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
            _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.FieldOfView = View);
            _body = new SceneObject("Soldier").Add<SoldierBody>();
            _body.Preview = new SoldierBody.PreviewSignals { engaged = true };
            _body.Build(GameAssets.I!.Enemy(EnemyRole.Standard));
            foreach (var gate in Scenes.FindAll<SpawnRegion>())
            {
                var at = gate.gate!.TransformPoint(new Vector3(0f, 0f, -2.2f));
                if (Viewer(at, holdout) is not { } from) continue;
                foreach (var name in Both($"{map}-{gate.zone}", from, at)) yield return name;
            }

            if (FogSight.Reach > 150f || LongestView() is not var (start, along)) continue;
            for (var away = 10f; away < FogSight.Reach + 12f; away += away < 50f ? 10f : 4f)
                foreach (var name in Both($"{map}-fog{away:00}", start, (start + along * away) with { Y = start.Y - Eyes })) yield return name;
        }
    }

    private IEnumerable<string> Both(string name, Vector3 from, Vector3 at)
    {
        _body.Transform.SetPose(at, Look.Yaw(Look.YawOf(from - at)));
        _eyes.Transform.Position = from;
        _eyes.Transform.LookAt(at + Vector3.UnitY);
        _body.Object.SetActive(true);
        Run(0.6f);
        yield return name.ToLowerInvariant();
        _body.Object.SetActive(false);
        Run(0.02f);
        yield return name.ToLowerInvariant() + "-empty";
    }

    /// <summary>Somewhere on the ground from which he is seen, as near as possible to the line from the place to hold.</summary>
    private static Vector3? Viewer(Vector3 at, Vector3 holdout)
    {
        var towards = Look.YawOf(holdout - at);
        for (var step = 0; step < 36; step++)
        {
            var way = Look.Yaw(towards + (step + 1) / 2 * (step % 2 == 0 ? 5f : -5f)).Forward();
            if (!Navigation.Sample(at + way * Away, 5f, out var ground)) continue;
            var eyes = ground + Vector3.UnitY * Eyes;
            if (!Combatant.SightBlocked(eyes, at + Vector3.UnitY * 0.5f) && !Combatant.SightBlocked(eyes, at + Vector3.UnitY * 1.6f)) return eyes;
        }

        return null;
    }

    /// <summary>Where one looks farthest over level ground.</summary>
    private static (Vector3 From, Vector3 Along)? LongestView()
    {
        const float Enough = 95f;
        foreach (var region in Scenes.FindAll<SpawnRegion>())
            for (var yaw = 0f; yaw < 360f; yaw += 3f)
            {
                var from = region.gate!.TransformPoint(new Vector3(0f, Eyes, -3f));
                if (!Physics.Ray(from, Look.Yaw(yaw).Forward(), Enough, Combatant.EnvMask, out _)) return (from, Look.Yaw(yaw).Forward());
            }

        return null;
    }
}
