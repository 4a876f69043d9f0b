namespace Quellor.Content;

/// <summary>
/// A soldier 10 and 30 m away, before each gate: he must stand out. Every place is shown with and without
/// him, so that two pictures tell how much of him there is. Where there is fog, he walks off into it in the end. Derive one for each map.
/// </summary>
public abstract class StandingOut(SceneDefinition map) : Shot
{
    private const float Eyes = 1.65f, View = 60f;

    private Camera _eyes = null!;
    private SoldierBody _body = null!;

    public override string Name => "standing-out-" + map.Name.ToLowerInvariant();

    public override IEnumerable<float> Prepare() => map.Prepare();

    public override void Build() => map.Build();

    public override IEnumerable<string> Play()
    {
        var holdout = GameSession.I!.playerSpawns[0].Position;
        // Nobody plays here: only the place is wanted.
        Scenes.FindFirst<GameSession>()!.Object.DestroyNow();
        _eyes = new SceneObject("Eyes") { Tag = "Main" }.Add<Camera>(camera => camera.FieldOfView = View);
        _body = new SceneObject("Soldier").Add<SoldierBody>();
        _body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        _body.Build(GameAssets.I!.Enemy(EnemyRole.Standard));
        var places = new List<(string Name, Vector3 From, Vector3 At)>();
        foreach (var gate in Scenes.FindAll<SpawnRegion>())
        {
            var at = gate.gate!.TransformPoint(new Vector3(0f, 0f, 2.2f));
            foreach (var away in (ReadOnlySpan<float>)[10f, 30f])
                if (Viewer(gate.gate!, at, holdout, away) is { } from) places.Add(($"{gate.zone}-{away:00}m", from, at));
        }

        foreach (var (name, from, at) in places)
            foreach (var moment in Both(name, from, at)) yield return moment;
        if (FogSight.Reach > 150f || LongestView() is not var (start, along)) yield break;
        for (var away = 10f; away < FogSight.Reach + 12f; away += away < 50f ? 10f : 4f)
            foreach (var name in Both($"fog{away:00}", start, (start + along * away) with { Y = start.Y - Eyes })) yield return name;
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

    /// <summary>Somewhere on the players' side of the gate from which he is seen, as near as possible to the line from the place to hold.</summary>
    private static Vector3? Viewer(Transform gate, Vector3 at, Vector3 holdout, float away)
    {
        var towards = Look.YawOf(holdout - at);
        for (var step = 0; step < 72; step++)
        {
            var way = Look.Yaw(towards + (step + 1) / 2 * (step % 2 == 0 ? 5f : -5f)).Forward();
            if (!Navigation.Sample(at + way * away, 2f, out var ground) || Vector3.Dot(ground - gate.Position, gate.Forward) < 0f) continue;
            var eyes = ground + Vector3.UnitY * Eyes;
            if (!Combatant.SightBlocked(eyes, at + Vector3.UnitY * 0.5f) && !Combatant.SightBlocked(eyes, at + Vector3.UnitY * 1.6f)) return eyes;
        }

        return null;
    }

    /// <summary>Where one looks farthest over level ground.</summary>
    private static (Vector3 From, Vector3 Along)? LongestView()
    {
        const float Enough = 84f;
        foreach (var region in Scenes.FindAll<SpawnRegion>())
            for (var yaw = 0f; yaw < 360f; yaw += 3f)
            {
                var from = region.gate!.TransformPoint(new Vector3(0f, Eyes, 3f));
                if (!Physics.Ray(from, Look.Yaw(yaw).Forward(), Enough, Combatant.EnvMask, out _)) return (from, Look.Yaw(yaw).Forward());
            }

        return null;
    }
}

public sealed class ZirodidezStandingOut() : StandingOut(new Zirodidez());

public sealed class RedlineStandingOut() : StandingOut(new Redline());

public sealed class DustlineStandingOut() : StandingOut(new Dustline());

public sealed class RimeyardStandingOut() : StandingOut(new Rimeyard());

public sealed class ChaffmoorStandingOut() : StandingOut(new Chaffmoor());

public sealed class NightweirStandingOut() : StandingOut(new Nightweir());

public sealed class StillcraneStandingOut() : StandingOut(new Stillcrane());

public sealed class PanefallStandingOut() : StandingOut(new Panefall());

public sealed class EmberloftStandingOut() : StandingOut(new Emberloft());

public sealed class KilnscarStandingOut() : StandingOut(new Kilnscar());
