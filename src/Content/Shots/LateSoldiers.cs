namespace Quellor.Content;

/// <summary>The army that comes after wave 30, each at his work.</summary>
public sealed class LateSoldiers : YardFight
{
    private static readonly DamageInfo Shot = new() { attackerTeam = Team.Players, direction = Vector3.UnitZ };

    public override string Name => "late";

    public override void Build()
    {
        GameSession.SquadInstead = [];
        base.Build();
        new SceneObject("Presentation").Add<PresentationManager>();
    }

    public override IEnumerable<string> Play()
    {
        Enter(40, seed: 7);
        foreach (var one in (Func<IEnumerable<string>>[])[Leader, Mortar])
            foreach (var name in one())
                yield return name;
    }

    private static IEnumerable<string> Leader()
    {
        var leader = Bring(EnemyRole.Leader, 17f, -2f);
        Until(() => leader.SpecialWindingUp);
        Run(0.4f);
        yield return "leader-1-arm";
        Until(() => Canister.All.Count > 0);
        Run(0.4f);
        yield return "leader-2-can";
        Until(() => LeaderStrike.AnyPending);
        var at = Scenes.FindFirst<LeaderStrike>()!.Transform.Position;
        GoTo(at - Look.Yaw(StandYaw).Forward() * 13f, at);
        Run(3f);
        yield return "leader-3-ring";
        Run(2.25f);
        yield return "leader-4-strike";
        EnemyPool.DespawnAll();
        Run(4f);
    }

    private IEnumerable<string> Mortar()
    {
        var loader = Bring(EnemyRole.MortarCrew, 16f, 0.55f);
        var aims = Bring(EnemyRole.MortarCrew, 16f, -0.55f);
        // They rise and shoot at whoever they see.
        var hides = new SceneObject("Unseen wall");
        hides.Transform.SetPose(Stand + Look.Yaw(StandYaw).Forward() * 1.5f, Look.Yaw(StandYaw));
        hides.Add<BoxCollider>(box => box.Size = new Vector3(14f, 6f, 0.1f));
        var pit = MortarPit.Near(loader.Transform.Position)!;
        Until(() => pit.IsLoading);
        Run(0.3f);
        yield return "mortar-1-loads";
        foreach (var _ in Near(loader)) yield return "mortar-1-loads-near";
        Until(() => !pit.IsLoading);
        Run(0.06f);
        yield return "mortar-2-fires";
        foreach (var _ in Near(aims)) yield return "mortar-2-fires-near";
        Run(1f);
        aims.Health!.Kill(Shot);
        loader.Health!.Kill(Shot);
        Run(0.6f);
        yield return "mortar-3-called-off";
        hides.Destroy();
        EnemyPool.DespawnAll();
        Run(4f);
    }
}
