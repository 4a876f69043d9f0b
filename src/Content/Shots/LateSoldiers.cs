/*
 * Shows the soldiers of the late waves in seven scenes, which Play runs in turn within one match.
 * Some scenes use bodies from Pose, which have no mind of their own and hold what their signals
 * tell them; the others bring living enemies and wait until these do their work. Each scene clears
 * up after its last picture, posed bodies by destroying them and living ones through the pool, so
 * that the next finds an empty yard.
 */
namespace Quellor.Content;

/// <summary>The army that comes after wave 30, each at his work.</summary>
public sealed class LateSoldiers : YardFight
{
    private static readonly DamageInfo Shot = new() { attackerTeam = Team.Players, direction = Vector3.UnitZ };

    public override string Name => "late";

    public override void Build()
    {
        base.Build();
        new SceneObject("Presentation").Add<PresentationManager>();
    }

    public override IEnumerable<string> Play()
    {
        Enter(40, seed: 7);
        // Each scene is gone through to its end before the next one starts, which is what makes
        // the clearing up after its last name run.
        foreach (var one in (Func<IEnumerable<string>>[])[Kits, Heavies, Leader, Medic, Jammer, Mortar, HeavyGun])
            foreach (var name in one())
                yield return name;
    }

    /// <summary>From the left: a rifleman, a medic, a jammer, a squad leader, an elite operator and one of each crew.</summary>
    private static IEnumerable<string> Kits()
    {
        Player.motor!.Teleport(Stand, StandYaw);
        var bodies = new List<SoldierBody>();
        foreach (var role in (ReadOnlySpan<EnemyRole>)[EnemyRole.Standard, EnemyRole.Medic, EnemyRole.Jammer, EnemyRole.Leader, EnemyRole.Flanker, EnemyRole.MortarCrew, EnemyRole.GunCrew])
            bodies.Add(Pose(role, Stand, StandYaw, new SoldierBody.PreviewSignals { engaged = true, variant = role == EnemyRole.Flanker ? EnemyVariant.Operator : EnemyVariant.None }));

        // For 7 m the row stands 7 m ahead and is seen from Stand. For 25 m it stands just 14 m
        // ahead, and the viewer goes back to 11 m behind Stand.
        foreach (var (name, away) in ((string, float)[])[("kits-1-near", 7f), ("kits-2-25m", 25f)])
        {
            var (middle, right) = (Stand + Look.Yaw(StandYaw).Forward() * (away == 25f ? 14f : away), Look.Yaw(StandYaw).Right());
            // Seven bodies, 1.5 apart and centred on the fourth: the offsets run from -4.5 to 4.5.
            // A turn of 165 degrees leaves them facing the viewer a little askew.
            for (var i = 0; i < bodies.Count; i++) bodies[i].Transform.SetPose(middle + right * (1.5f * (i - 3)), Look.Yaw(StandYaw + 165f));
            GoTo(middle - Look.Yaw(StandYaw).Forward() * away, middle + Vector3.UnitY * 1.2f);
            Run(0.8f);
            yield return name;
        }

        // What stands up from their backs has to keep clear of the ground.
        var at = Stand + Look.Yaw(StandYaw).Forward() * 7f;
        for (var i = 0; i < bodies.Count; i++)
        {
            // The row is closer here and shifted to the left, from -5.88 to 2.52.
            bodies[i].Transform.Position = at + Look.Yaw(StandYaw).Right() * (1.4f * (i - 4.2f));
            // A whole new set of signals, so engaged and the operator's variant are dropped along
            // with the old one.
            bodies[i].Preview = new SoldierBody.PreviewSignals { wounded = true };
        }

        GoTo(Stand, at + Vector3.UnitY * 0.4f);
        // Long enough for the bodies to get from standing to lying.
        Run(2.5f);
        yield return "kits-3-wounded";
        foreach (var body in bodies) body.Object.Destroy();
    }

    /// <summary>From the left, before and behind: with a rotary gun alone, with a launcher, and a sentinel.</summary>
    private static IEnumerable<string> Heavies()
    {
        var (middle, right) = (Stand + Look.Yaw(StandYaw).Forward() * 5f, Look.Yaw(StandYaw).Right());
        var bodies = new List<SoldierBody>();
        EnemyVariant[] kinds = [EnemyVariant.None, EnemyVariant.Explosive, EnemyVariant.Sentinel];
        // Six bodies for three kinds: the first three nearly face the viewer, the other three
        // repeat the kinds with their backs to him. The offsets run from -3.75 to 3.75.
        for (var i = 0; i < 6; i++)
            bodies.Add(Pose(EnemyRole.Heavy, middle + right * (1.5f * (i - 2.5f)), StandYaw + (i < 3 ? 160f : 30f), new SoldierBody.PreviewSignals { engaged = true, variant = kinds[i % 3] }));
        GoTo(Stand, middle + Vector3.UnitY * 1.2f);
        Run(0.8f);
        yield return "heavies";
        foreach (var body in bodies) body.Object.Destroy();
    }

    private static IEnumerable<string> Leader()
    {
        var leader = Bring(EnemyRole.Leader, 17f, -2f);
        // The scene follows the leader's own steps: first his arm goes up, then a canister exists,
        // then the strike that it marks. Each wait needs the step before it to have happened.
        Until(() => leader.SpecialWindingUp);
        Run(0.4f);
        yield return "leader-1-arm";
        Until(() => Canister.All.Count > 0);
        Run(0.4f);
        yield return "leader-2-can";
        Until(() => Scenes.FindFirst<LeaderStrike>() is not null);
        var at = Scenes.FindFirst<LeaderStrike>()!.Transform.Position;
        // The strike falls where the leader chose, so the viewer is moved to 13 m before it.
        GoTo(at - Look.Yaw(StandYaw).Forward() * 13f, at);
        Run(3f);
        yield return "leader-3-ring";
        Run(2.25f);
        yield return "leader-4-strike";
        EnemyPool.DespawnAll();
        // Gives what the strike leaves behind time to pass before the next scene.
        Run(4f);
    }

    private static IEnumerable<string> Medic()
    {
        var at = Stand + Look.Yaw(StandYaw).Forward() * 4.5f;
        var medic = Pose(EnemyRole.Medic, at, StandYaw + 100f, new SoldierBody.PreviewSignals { kneel = true, aimPitch = 35f });
        // Placed by the medic's own axes, 0.9 before him and 0.5 to his left, so that the two stay
        // together if his yaw is changed.
        var hurt = Pose(EnemyRole.Standard, at + medic.Transform.Forward * 0.9f - medic.Transform.Right * 0.5f, StandYaw + 170f, new SoldierBody.PreviewSignals { wounded = true });
        GoTo(Stand, at + Vector3.UnitY * 0.6f);
        Run(2f);
        yield return "medic-helps";
        medic.Object.Destroy();
        hurt.Object.Destroy();
    }

    private static IEnumerable<string> Jammer()
    {
        var jammer = Bring(EnemyRole.Jammer, 12f);
        // Switched off so that he stays where he was put while the display takes notice of him.
        jammer.Enabled = false;
        Run(0.5f);
        yield return "jammer-1-radar";
        EnemyPool.DespawnAll();
        Run(1f);
    }

    private IEnumerable<string> Mortar()
    {
        // The two stand 1.1 m apart at the same distance, and the pit is looked up near the first
        // of them.
        var loader = Bring(EnemyRole.MortarCrew, 16f, 0.55f);
        var aims = Bring(EnemyRole.MortarCrew, 16f, -0.55f);
        // They rise and shoot at whoever they see.
        var hides = new SceneObject("Unseen wall");
        // A collider without a picture, 14 wide and 1.5 m ahead of the player: it blocks the
        // crew's sight, but the view goes through it. Its middle is at the height of Stand, so 3 m
        // of its 6 are above the ground.
        hides.Transform.SetPose(Stand + Look.Yaw(StandYaw).Forward() * 1.5f, Look.Yaw(StandYaw));
        hides.Add<BoxCollider>(box => box.Size = new Vector3(14f, 6f, 0.1f));
        var pit = MortarPit.Near(loader.Transform.Position)!;
        Until(() => pit.IsLoading);
        Run(0.3f);
        yield return "mortar-1-loads";
        foreach (var _ in Near(loader)) yield return "mortar-1-loads-near";
        // The shot is told by the end of the loading, so the wait above has to see the loading
        // first.
        Until(() => !pit.IsLoading);
        Run(0.06f);
        yield return "mortar-2-fires";
        foreach (var _ in Near(aims)) yield return "mortar-2-fires-near";
        Run(1f);
        // Both of the crew are killed with the mortar at work, and the picture 0.6 s later shows
        // what becomes of it.
        aims.Health!.Kill(Shot);
        loader.Health!.Kill(Shot);
        Run(0.6f);
        yield return "mortar-3-called-off";
        hides.Destroy();
        EnemyPool.DespawnAll();
        Run(4f);
    }

    private IEnumerable<string> HeavyGun()
    {
        var first = Bring(EnemyRole.GunCrew, 14f, -1f);
        var second = Bring(EnemyRole.GunCrew, 15.5f, 0.4f);
        Run(1f);
        yield return "gun-1-carried";
        foreach (var _ in Near(first)) yield return "gun-1-carried-near";
        foreach (var _ in Near(second)) yield return "gun-1-tripod-near";
        // The gun exists only once the crew has carried it to its place and set it up, so this
        // wait is given 60 instead of the usual limit.
        Until(() => Scenes.FindFirst<HeavyGun>() is not null, 60f);
        var gun = Scenes.FindFirst<HeavyGun>()!;
        // Where the gun ends up is the crew's choice, so all views from here on are reckoned from
        // its own position and axes.
        var (at, ahead) = (gun.Transform.Position, gun.Transform.Forward);
        // From 12 m before the muzzle and 2 m to the side, looking back at the gun.
        GoTo(at + ahead * 12f + gun.Transform.Right * 2f, at + Vector3.UnitY);
        Run(4f);
        yield return "gun-2-set-up";
        Until(() => gun.IsReady);
        Run(3f);
        LookAt(at + Vector3.UnitY);
        yield return "gun-3-fires";
        foreach (var _ in Near(first)) yield return "gun-3-fires-near";
        // Behind the gun and to its side. Hardly any time runs before the picture, so that the
        // firing is still going on.
        Player.motor!.Teleport(at - ahead * 4f + gun.Transform.Right * 3f, 0f);
        LookAt(at + Vector3.UnitY);
        Run(0.05f);
        yield return "gun-4-from-behind";
        EnemyPool.DespawnAll();
        Run(1f);
    }

    /// <summary>
    /// Makes a body without an enemy behind it: it doesn't move by itself, fight or belong to the
    /// pool. The signals are in place before Build, and may be replaced later through Preview.
    /// EnemyPool.DespawnAll has no hold on it, so whoever calls this has to destroy it.
    /// </summary>
    private static SoldierBody Pose(EnemyRole role, Vector3 at, float yaw, SoldierBody.PreviewSignals signals)
    {
        var body = new SceneObject(role.ToString()).Add<SoldierBody>();
        body.Transform.SetPose(at, Look.Yaw(yaw));
        body.Preview = signals;
        body.Build(GameAssets.I!.Enemy(role));
        return body;
    }
}
