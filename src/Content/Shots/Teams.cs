/*
 * Calls in two teams one after the other and photographs them in five scenes played in a fixed
 * order. Row uses dressed figures without a team; Arrival calls in the support team, which Healing
 * and Rocket go on using and which Wall kills before it calls the shield team. Pictures come
 * either from the player's own view or from _watch, a second camera that See switches on. It stays
 * on until the scene switches it off, so a scene that forgets to would hide the player's view from
 * the next one.
 */
namespace Quellor.Content;

/// <summary>A team that is called in: how it comes, what each of its soldiers does, and how one tells them apart.</summary>
public sealed class Teams : YardFight
{
    private const float Apart = 1.5f, RowAt = 12.5f;

    /// <summary>
    /// One figure for each place in the row. The slot is only read for Support, where it picks the
    /// role; the others get the default role.
    /// </summary>
    private static readonly (TeamKind Kind, int Slot)[] Line = [(TeamKind.Rifle, 0), (TeamKind.Shield, 0), (TeamKind.Support, 0), (TeamKind.Support, 1), (TeamKind.Support, 2)];

    private Camera _watch = null!;

    public override string Name => "team";

    public override IEnumerable<string> Play()
    {
        Enter(20, seed: 5);
        // The mask clears just the bit of the view model layer, so the player's own weapon does
        // not show in pictures taken from outside.
        _watch = new SceneObject("Watch").Add<Camera>(camera => (camera.Order, camera.FieldOfView, camera.Mask) = (10, 50f, ~(1 << GameLayers.ViewModel)));
        _watch.Object.SetActive(false);
        Player.motor!.Teleport(Stand, StandYaw);
        // The order matters: Healing looks for the medic and Rocket for the launcher of the team
        // that Arrival brought. Run alone, either would find nobody and fail.
        foreach (var part in (Func<IEnumerable<string>>[])[Row, Arrival, Healing, Rocket, Wall])
            foreach (var name in part()) yield return name;
    }

    /// <summary>Side by side, as players see them.</summary>
    private IEnumerable<string> Row()
    {
        var (ahead, right) = (Look.Yaw(StandYaw).Forward(), Look.Yaw(StandYaw).Right());
        var row = new List<SceneObject>();
        for (var i = 0; i < Line.Length; i++)
        {
            var one = new SceneObject("Soldier");
            // Centres the row on its middle figure: with five of them the offsets are -3, -1.5, 0,
            // 1.5 and 3 m. Neighbours are turned by 150 or 205 degrees, so the pictures show them
            // from differing angles.
            one.Transform.SetPose(Stand + ahead * RowAt + right * ((i - (Line.Length - 1) * 0.5f) * Apart), Look.Yaw(StandYaw + (i % 2 == 0 ? 150f : 205f)));
            SupportTeamLook.Dress(one, Line[i].Kind, Line[i].Kind == TeamKind.Support ? SupportTeamRules.RoleOfSlot(Line[i].Slot) : default);
            // No one fights here, so Preview supplies the state of the body. The weapon is the
            // first on the ladder of the figure's team kind.
            one.Get<PlayerBody>()!.Preview = new PlayerBody.State(0, 4f, Ballistics.WeaponIndex(GameAssets.I!.Find(TeamDefs.Of(Line[i].Kind).ladder[0])));
            row.Add(one);
        }

        Run(3f);
        foreach (var metres in (int[])[6, 20])
        {
            // The distance counts back from the row, not from Stand: 6 m puts the camera 6.5 m
            // ahead of Stand, 20 m puts it 7.5 m behind. The far view is narrower, 52 instead of
            // 62 degrees.
            See(Stand + ahead * (RowAt - metres) + Vector3.UnitY * 1.65f, Stand + ahead * RowAt + Vector3.UnitY, metres > 10 ? 52f : 62f);
            yield return $"row-{metres}m";
        }

        foreach (var one in row) one.Transform.Rotation = Look.Yaw(StandYaw);
        Run(0.1f);
        See(Stand + ahead * (RowAt - 6f) + Vector3.UnitY * 1.65f, Stand + ahead * RowAt + Vector3.UnitY, 62f);
        yield return "row-backs";
        foreach (var one in row) one.DestroyNow();
        _watch.Object.SetActive(false);
    }

    private IEnumerable<string> Arrival()
    {
        AlliedTeams.ServerCallIn(Player, TeamKind.Support);
        // Craft and team are read straight after the call, with no time run between, so
        // ServerCallIn must already have made both by the time it returns.
        var craft = Scenes.FindFirst<RopeTransport>()!;
        var team = AlliedTeam.All[0];
        GoTo(Stand, team.Land + Vector3.UnitY * 10f);
        Follow(craft.Transform, 6.5f);
        yield return "arrival";
        Follow(craft.Transform, 4.8f);
        LookAt(team.Land + Vector3.UnitY * 8f);
        Run(0.1f);
        yield return "ropes";
        // Taken while the soldiers are still on their way down; the camera is set beside the first
        // one's position at this moment and does not follow him.
        var soldier = team.Soldiers.First().Transform;
        See(soldier.Position + new Vector3(2.6f, 0.6f, 1.6f), soldier.Position + Vector3.UnitY, 50f);
        yield return "rope-near";
        _watch.Object.SetActive(false);
        Run(3.2f);
        LookAt(team.Land + Vector3.UnitY);
        Run(0.2f);
        yield return "landed";
        Run(5f);
        yield return "follows";
    }

    private IEnumerable<string> Healing()
    {
        var medic = Scenes.FindFirst<TeamMedic>()!;
        Player.motor!.Teleport(Stand + Look.Yaw(StandYaw).Forward() * 9f, StandYaw + 180f);
        Run(4f);
        // First wound, for the treatment by hand. The second one below comes only after that
        // treatment has ended and 8 more seconds have passed, and is there to get a medkit.
        Hurt(55f);
        Until(() => medic.IsTreating);
        Run(0.5f);
        LookAt(medic.Transform.Position + Vector3.UnitY);
        Run(0.3f);
        yield return "heal";
        // The cross product of up and the flat direction from player to medic is level and at
        // right angles to both. From their midpoint the camera goes 3.4 m along it, so that both
        // are seen in profile.
        var side = Vector3.Cross(Vector3.UnitY, (medic.Transform.Position - Player.Transform.Position).Flat().Direction());
        See((medic.Transform.Position + Player.Transform.Position) * 0.5f + side * 3.4f + Vector3.UnitY * 1.5f, (medic.Transform.Position + Player.Transform.Position) * 0.5f + Vector3.UnitY, 50f);
        yield return "heal-side";
        _watch.Object.SetActive(false);
        Until(() => !medic.IsTreating);
        Run(8f);
        Hurt(40f);
        Until(() => Medkit.All.Count > 0);
        Run(0.5f);
        LookAt(Medkit.All[0].Transform.Position);
        Run(0.2f);
        yield return "medkit";
    }

    private IEnumerable<string> Rocket()
    {
        var launcher = Scenes.FindFirst<AirLauncher>()!;
        Player.motor!.Teleport(Stand, StandYaw);
        var gunship = EnemyPool.Spawn(EnemyRole.Kite, Stand + Look.Yaw(StandYaw).Forward() * 40f, StandYaw + 180f);
        // Keeps the gunship alive under fire, so that it is still a target when the rocket is
        // launched. The hold belongs to this shot.
        gunship.Health!.Invulnerable.Hold(this);
        RocketProjectile? rocket = null;
        // The condition stores the rocket it finds on each check, so the variable holds the latest
        // one afterwards. More than 12 m from the launcher means it is well on its way.
        Until(() => (rocket = Scenes.FindFirst<RocketProjectile>()).Exists() && Vector3.Distance(rocket.Transform.Position, launcher.Transform.Position) > 12f, 40f);
        // The rocket may be gone by now; then the player looks at the gunship instead.
        LookAt((rocket.Live()?.Transform ?? gunship.Transform).Position);
        // About one frame at 60 per second: enough to show the new view while the rocket hardly
        // moves on.
        Run(0.017f);
        yield return "rocket";
        var gunner = launcher.Transform;
        See(gunner.Position + gunner.Forward * 2.2f + gunner.Right * 1.4f + Vector3.UnitY * 2.1f, gunner.Position + Vector3.UnitY * 1.35f, 50f);
        yield return "gunner";
        _watch.Object.SetActive(false);
        EnemyPool.DespawnAll();
    }

    private IEnumerable<string> Wall()
    {
        // Loops over a copy, so a death that changes the team's list cannot upset the loop.
        foreach (var soldier in AlliedTeam.All[0].Soldiers.ToArray()) soldier.Object.Get<Health>()!.Kill(default);
        Run(8f);
        Player.motor!.Teleport(Stand, StandYaw);
        AlliedTeams.ServerCallIn(Player, TeamKind.Shield);
        Run(19f);
        // Three targets 26 m away, at -12, 0 and 12 degrees from the player's line of sight. They
        // are held invulnerable so that the shield team does not shoot them down before the
        // pictures.
        for (var i = -1; i <= 1; i++) EnemyPool.Spawn(EnemyRole.Standard, Stand + Look.Yaw(StandYaw + 12f * i).Forward() * 26f, StandYaw + 180f).Health!.Invulnerable.Hold(this);
        Player.motor.SetLook(StandYaw, 2f);
        Run(6f);
        yield return "wall";
        var ahead = Look.Yaw(StandYaw).Forward();
        // Looks back from 12 m ahead towards a point 3 m ahead of the player, so the wall is seen
        // from the enemies' side.
        See(Stand + ahead * 12f + Vector3.UnitY * 1.7f, Stand + ahead * 3f + Vector3.UnitY, 60f);
        yield return "wall-front";
        _watch.Object.SetActive(false);
    }

    private static void Hurt(float amount)
    {
        // The hold keyed to Player is lifted just for this one hit and set again straight after,
        // so the fights around cannot add to the wound. Armour is put on top of the amount: 55
        // asked for with 50 armour sends 105.
        Player.health!.Invulnerable.Release(Player);
        Player.health.ApplyDamage(new DamageInfo { amount = Player.health.Armor + amount, attackerTeam = Team.Enemies });
        Player.health.Invulnerable.Hold(Player);
    }

    /// <summary>
    /// Switches the outside camera on and leaves it on; the caller turns it off to get the player's
    /// view back. The short run lets the new view take effect before a name is yielded.
    /// </summary>
    private void See(Vector3 from, Vector3 at, float wide)
    {
        _watch.Object.SetActive(true);
        _watch.FieldOfView = wide;
        _watch.Transform.Position = from;
        _watch.Transform.LookAt(at);
        Run(0.05f);
    }

    private static void Follow(Transform craft, float seconds)
    {
        // Turns the view after each step of a sixtieth of a second, so a moving craft stays in the
        // picture; one look at the end would miss the way there. 6.5 seconds make about 390 steps.
        for (; seconds > 0f; seconds -= 1f / 60f)
        {
            Run(1f / 60f);
            LookAt(craft.Position);
        }
    }
}
