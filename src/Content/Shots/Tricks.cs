/*
 * Stages eleven short scenes in one yard, mostly with a single enemy each. A scene usually calls
 * Meet, which stores the enemy in _soldier, waits with Until for a state such as the wind-up, runs
 * a little longer to the telling moment and yields a name. Leave then removes the enemies and
 * clears the field. The waits follow the game's state and not a fixed clock, so the pictures still
 * fit when an enemy takes longer to act. All scenes share the same ground, so each has to tidy up
 * what would show in the next.
 */
namespace Quellor.Content;

/// <summary>Each trick of the soldiers as the player meets it: the sign that warns, then what it warned of.</summary>
public sealed class Tricks : YardFight
{
    /// <summary>
    /// Set by Meet and cleared by Leave. Signal and Observer do without it.
    /// </summary>
    private EnemyAI? _soldier;

    public override string Name => "tricks";

    public override IEnumerable<string> Play()
    {
        Enter(20, seed: 7);
        foreach (var trick in (Func<IEnumerable<string>>[])[Smoke, Gas, Mine, Shield, Frag, Launcher, Signal, Observer, Barrage, Charge, Poison])
            foreach (var name in trick()) yield return name;
    }

    private IEnumerable<string> Smoke()
    {
        Meet(EnemyRole.Shroud, 14.5f, -2f);
        Until(() => _soldier!.SpecialWindingUp);
        Run(0.35f);
        yield return "smoke-1-arm";
        // Near does its work while it is looped over, so the loop is needed though its value is
        // not. The name is yielded inside, before Near goes on.
        foreach (var _ in Near(_soldier!)) yield return "smoke-1-arm-near";
        Until(() => Scenes.FindFirst<SmokeCanister>() is not null);
        Run(0.4f);
        yield return "smoke-2-can";
        Until(() => SmokeScreen.Count > 0);
        Run(0.5f);
        yield return "smoke-3-opens";
        Run(3f);
        yield return "smoke-4-stands";
        Leave();
        // A long wait with nobody there, to let the smoke go before the next trick is shown in the
        // same place.
        Run(20f);
    }

    private IEnumerable<string> Gas()
    {
        Meet(EnemyRole.Censer, 15f);
        Until(() => _soldier!.SpecialWindingUp);
        Run(0.6f);
        yield return "gas-1-arm";
        foreach (var _ in Near(_soldier!)) yield return "gas-1-arm-near";
        Until(() => Scenes.FindFirst<GasCanister>() is not null);
        Run(0.5f);
        yield return "gas-2-can";
        Player.motor!.AddLook(0f, 12f);
        Until(() => GasCloud.Active.Count > 0);
        Run(0.5f);
        yield return "gas-3-ring";
        Run(2.5f);
        yield return "gas-4-inside";
        // Moves the player 9 m behind the usual stand with the same heading, to look at the cloud
        // after having stood in it.
        Player.motor.Teleport(Stand - Look.Yaw(StandYaw).Forward() * 9f, StandYaw);
        Run(0.5f);
        yield return "gas-5-from-outside";
        Leave();
        Run(14f);
    }

    private IEnumerable<string> Mine()
    {
        Meet(EnemyRole.Sapper, 12f, -1f);
        Until(() => _soldier!.SpecialWindingUp);
        // He has run to his place, wherever that is.
        var from = FreeWay(_soldier!.Transform.Position, 6f);
        // The player goes 6 m back along the free direction and looks at the soldier, wherever he
        // has ended up.
        GoTo(_soldier.Transform.Position - from * 6f, _soldier.Transform.Position);
        Run(0.8f);
        yield return "mine-1-kneels";
        foreach (var _ in Near(_soldier!)) yield return "mine-1-kneels-near";
        Until(() => PlantedBomb.All.Count > 0);
        // Takes the newest bomb and keeps its position as a value, since the later pictures are
        // still measured from it when the bomb itself is about to vanish.
        var mine = PlantedBomb.All[^1].Transform.Position;
        Leave();
        var way = FreeWay(mine, 5f);
        GoTo(mine - way * 5f, mine);
        Run(1.15f);
        yield return "mine-2-lies";
        GoTo(mine - way * 2.4f, mine);
        Run(0.5f);
        yield return "mine-3-near";
        // The third and closest approach, after 5 m and 2.4 m. The wait that follows ends when no
        // planted bomb is left.
        GoTo(mine - way * 1.4f, mine);
        Until(() => PlantedBomb.All.Count == 0);
        Run(0.1f);
        yield return "mine-4-blast";
        Run(4f);
    }

    private IEnumerable<string> Shield()
    {
        Meet(EnemyRole.Bastion, 7f);
        Run(0.5f);
        yield return "shield-1-comes";
        Until(() => _soldier!.MeleeWindingUp);
        Run(0.3f);
        yield return "shield-2-draws-back";
        foreach (var _ in Near(_soldier!)) yield return "shield-2-draws-back-near";
        // The end of the wind-up marks the blow, so the picture is taken a tenth of a second after
        // it.
        Until(() => !_soldier!.MeleeWindingUp);
        Run(0.1f);
        yield return "shield-3-strikes";
        Run(0.3f);
        // A blast just in front of him, credited to the player, comes before the picture of the
        // lowered shield.
        Explosions.ServerDamage(_soldier!.Transform.Position + _soldier.Transform.Forward, 4f, 40f, Player.Object, Team.Players);
        Run(0.35f);
        yield return "shield-4-lowered";
        Leave();
        Run(1f);
    }

    private IEnumerable<string> Frag()
    {
        Meet(EnemyRole.Standard, 15f, -2f);
        Run(0.5f);
        // Without his agent he cannot walk round the wall that is about to be put up, so the throw
        // has to come from where he stands.
        _soldier!.Object.Get<NavigationAgent>()!.Enabled = false;
        var wall = Primitives.Make("Concrete wall", Primitives.Cube, Surfaces.Concrete("#a39d92"), collider: true);
        // Stands 3 m in front of the player, between the two. It is 2 m high and its centre is
        // raised by 1 m, so its foot is level with Stand.
        wall.Transform.SetPose(Stand + Look.Yaw(StandYaw).Forward() * 3f + Vector3.UnitY, Look.Yaw(StandYaw));
        wall.Transform.LocalScale = new Vector3(6f, 2f, 0.2f);
        Until(() => _soldier!.SpecialWindingUp);
        Run(0.35f);
        yield return "frag-1-arm";
        foreach (var _ in Near(_soldier!)) yield return "frag-1-arm-near";
        Until(() => EnemyGrenade.Live.Count > 0);
        Run(1.5f);
        // The grenade may have gone off during the 1.5 seconds, so the list is checked before its
        // first entry is read.
        if (EnemyGrenade.Live.Count > 0) LookAt(EnemyGrenade.Live[0].Position);
        Run(0.1f);
        yield return "frag-2-lies";
        Until(() => EnemyGrenade.Live.Count == 0);
        Run(0.1f);
        yield return "frag-3-blast";
        // The wall belongs to this scene alone and would block the view in the ones after it.
        wall.Destroy();
        Leave();
        Run(4f);
    }

    private IEnumerable<string> Launcher()
    {
        Meet(EnemyRole.Heavy, 14f, -2f, EnemyVariant.Explosive);
        Until(() => _soldier!.SpecialWindingUp);
        Run(0.5f);
        yield return "launcher-1-takes-aim";
        foreach (var _ in Near(_soldier!)) yield return "launcher-1-takes-aim-near";
        // Waits for at least two shells in flight at once, so the picture shows a salvo and not a
        // single grenade.
        Until(() => EnemyGrenade.Live.Count > 1);
        Run(0.3f);
        yield return "launcher-2-shells";
        Leave();
        Run(4f);
    }

    private IEnumerable<string> Signal()
    {
        Player.motor!.Teleport(Stand, StandYaw);
        SignalSmoke.Create(Stand + Look.Yaw(StandYaw).Forward() * 22f, 9f, horn: true);
        Run(6f);
        yield return "signal-smoke";
    }

    private IEnumerable<string> Observer()
    {
        Player.motor!.Teleport(Stand, StandYaw);
        // A body without an enemy's mind: Preview gives it the signals, so the pose can be held
        // for as long as the picture needs. It is destroyed here by hand, because it does not come
        // from Meet.
        var body = new SceneObject("Observer").Add<SoldierBody>();
        body.Transform.SetPose(Stand + Look.Yaw(StandYaw).Forward() * 5f, Look.Yaw(StandYaw + 165f));
        body.Build(GameAssets.I!.Enemy(EnemyRole.Observer));
        body.Preview = new SoldierBody.PreviewSignals { engaged = true };
        Run(1f);
        yield return "observer-1-waits";
        body.Preview = new SoldierBody.PreviewSignals { engaged = true, binoculars = true };
        Run(1.1f);
        yield return "observer-2-looks";
        body.Object.Destroy();
    }

    private IEnumerable<string> Barrage()
    {
        Meet(EnemyRole.Observer, 16f);
        Until(() => Scenes.FindFirst<MortarBarrage>() is not null);
        // The place is known only once the barrage exists. The player then stands 9 m short of it
        // and looks at it.
        var at = Scenes.FindFirst<MortarBarrage>()!.Transform.Position;
        GoTo(at - Look.Yaw(StandYaw).Forward() * 9f, at);
        Run(2f);
        yield return "barrage-1-ring";
        Run(1.4f);
        yield return "barrage-2-shells";
        Leave();
        Run(4f);
    }

    /// <summary>Nobody plants or throws these yet.</summary>
    private IEnumerable<string> Charge()
    {
        Meet(EnemyRole.Sapper, 16f);
        // Switched off so that he does nothing himself; he is only needed as the one who plants
        // the charge.
        _soldier!.Enabled = false;
        var at = Stand + Look.Yaw(StandYaw).Forward() * 4.5f;
        SapperCharge.Plant(_soldier, at, StandYaw + 160f, 1f);
        LookAt(at);
        Run(2f);
        yield return "charge-1-waits";
        GoTo(at - Look.Yaw(StandYaw).Forward() * 2.3f, at);
        Run(0.35f);
        yield return "charge-2-beeps";
        Run(2f);
        Leave();
    }

    private IEnumerable<string> Poison()
    {
        Meet(EnemyRole.Standard, 11f);
        // Keeps him near the spot that the throw is aimed at, as the arc is worked out once from
        // his present position.
        _soldier!.Object.Get<NavigationAgent>()!.Enabled = false;
        PoisonCloud.Throw(Player.Object, Player.rig!.AimOrigin, EnemyAI.ArcVelocity(Player.rig.AimOrigin, _soldier.Transform.Position, 1f));
        Run(0.6f);
        yield return "poison-1-can";
        Run(3f);
        yield return "poison-2-cloud";
        Leave();
    }

    private void Meet(EnemyRole role, float ahead, float aside = 0f, EnemyVariant variant = EnemyVariant.None) => _soldier = Bring(role, ahead, aside, variant);

    /// <summary>
    /// Clearing the field as well makes a scene that forgets Meet fail at once instead of using a
    /// soldier who has been sent away.
    /// </summary>
    private void Leave()
    {
        EnemyPool.DespawnAll();
        _soldier = null;
    }

    /// <summary>From a side where somebody can stand and see the place.</summary>
    private static Vector3 FreeWay(Vector3 place, float metres)
    {
        // Tries 18 directions, from 0 to 340 degrees, and takes the first that fits. The result
        // points from the standing place towards the target, so callers subtract it: place - way *
        // metres.
        for (var turn = 0f; turn < 360f; turn += 20f)
        {
            var way = Look.Yaw(turn).Forward();
            var stand = place - way * metres;
            // Both must hold: walkable ground within half a metre, and a clear line from eye
            // height, 1.6 m, to just above the ground at the target.
            if (Navigation.Sample(stand, 0.5f, out _) && Combatant.CanSee(stand + Vector3.UnitY * 1.6f, place + Vector3.UnitY * 0.2f)) return way;
        }

        // With no free side it falls back to one fixed direction, so the caller gets a usable
        // vector but perhaps a blocked view.
        return Vector3.UnitZ;
    }
}
