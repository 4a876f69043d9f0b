/*
 * Stages one scene for each kind of flying enemy and yields a name whenever a picture is due. Most
 * scenes start with Call, which clears the field, puts the player back and spawns the craft into
 * _craft; Transport works through EnemyHeliDrop instead and leaves _craft alone. Follow and Watch
 * advance the game frame by frame while they keep the view on the craft, and plain Run lets time
 * pass without turning the view. Leave removes the enemies and undoes the zoom.
 */
namespace Quellor.Content;

/// <summary>What flies, as the player meets it: a gunship's arrival, light, run, smoke and crash, rockets, men in doors, drones.</summary>
public sealed class AircraftAtWork : YardFight
{
    /// <summary>
    /// Set by Call and cleared by Leave; Follow aims at it unless a falling craft or a wreck is
    /// there.
    /// </summary>
    private EnemyAI? _craft;

    public override string Name => "aircraft";

    public override IEnumerable<string> Play()
    {
        Enter(20, seed: 11);
        Player.motor!.Teleport(Stand, StandYaw);
        // The parts are lazy iterators, so a scene starts only when the one before has run to its
        // end.
        foreach (var part in (Func<IEnumerable<string>>[])[Transport, Gunship, Rockets, Militia, Hornet, Bomber])
            foreach (var name in part()) yield return name;
    }

    private IEnumerable<string> Gunship()
    {
        Call(EnemyRole.Kite, EnemyVariant.None);
        Follow(2f);
        yield return "gunship-1-arrives";
        var flight = _craft!.Object.Get<KiteFlight>()!;
        Follow(() => flight.IsWinding);
        Follow(1.2f);
        yield return "gunship-2-light";
        Follow(() => flight.IsFiring);
        Follow(1f);
        yield return "gunship-3-run";
        Player.motor!.AddLook(0f, 50f);
        // Run instead of Follow, which would turn the view straight back to the craft.
        Run(0.1f);
        yield return "gunship-3-run-ground";
        Follow(() => !flight.IsFiring);
        // Leaves about 62 percent of the health, and the later call 20 percent; see Hurt for the
        // sum.
        Hurt(0.62f);
        Follow(2.5f);
        yield return "gunship-4-smokes";
        Hurt(0.2f);
        Follow(2f);
        yield return "gunship-5-burns";
        _craft.Health!.Kill(default);
        Follow(1.3f);
        yield return "gunship-6-falls";
        Follow(1.5f);
        yield return "gunship-7-falls";
        Follow(() => Scenes.FindFirst<KiteWreck>() is not null);
        Follow(0.25f);
        yield return "gunship-8-strikes";
        Follow(4f);
        yield return "gunship-9-wreck";
        Leave();
        Run(16f);
    }

    private IEnumerable<string> Rockets()
    {
        Call(EnemyRole.Kite, EnemyVariant.RocketKite);
        Follow(() => Scenes.FindFirst<RocketSalvo>() is not null);
        Follow(0.9f);
        yield return "rockets-1-fly";
        // SetLook gives absolute angles, so the view goes down to the ground ahead wherever the
        // craft had drawn it.
        Player.motor!.SetLook(StandYaw, 40f);
        Run(0.3f);
        yield return "rockets-2-rings";
        Run(0.35f);
        yield return "rockets-3-land";
        Follow(5f);
        yield return "rockets-4-craft";
        Leave();
        Run(6f);
    }

    private IEnumerable<string> Militia()
    {
        Call(EnemyRole.Kite, EnemyVariant.Militia);
        var body = _craft!.Object.Get<KiteGunship>()!;
        Follow(10f);
        yield return "militia-1-flank";
        Follow(6f);
        yield return "militia-2-laser";
        // Zooms in on the men in the doors; Leave sets the angle back to 75.
        Player.rig!.cam!.FieldOfView = 18f;
        Follow(0.2f);
        yield return "militia-3-near";
        // Kills the gunners one by one and leaves the craft itself flying.
        foreach (var man in body.Gunners) man.Object.Get<Health>()!.Kill(default);
        Follow(0.9f);
        yield return "militia-4-men-fall";
        Leave();
        Run(8f);
    }

    private IEnumerable<string> Transport()
    {
        var land = Stand + Look.Yaw(StandYaw).Forward() * 20f;
        // Ties Create, Slide and Leave to the same helicopter.
        const int id = 1;
        EnemyHeliDrop.Create(id, land, Look.Yaw(StandYaw + 70f).Forward());
        var craft = Scenes.FindFirst<RopeTransport>()!.Transform;
        Watch(craft, 5.2f);
        yield return "transport-1-comes";
        Watch(craft, 3.2f);
        for (var slot = 0; slot < 3; slot++)
        {
            EnemyHeliDrop.Slide(id, EnemyRole.Standard, slot);
            // There is no wait after the last man, so at the picture the three have been sliding
            // for about 1.25, 0.7 and 0.15 seconds and hang at different heights.
            if (slot < 2) Watch(craft, 0.55f);
        }

        Player.motor!.AddLook(0f, -8f);
        Run(0.15f);
        yield return "transport-2-ropes";
        Watch(craft, 1.5f);
        EnemyHeliDrop.Leave(id);
        Watch(craft, 2.5f);
        yield return "transport-3-leaves";
        Run(8f);
    }

    private static void Watch(Transform thing, float seconds)
    {
        for (; seconds > 0f; seconds -= 1f / 60f)
        {
            Run(1f / 60f);
            // Aims after the frame has run, so that a picture taken next has the craft where it is
            // now.
            LookAt(thing.Position);
        }
    }

    private IEnumerable<string> Hornet()
    {
        Call(EnemyRole.Hornet, EnemyVariant.None, 9f);
        var flight = _craft!.Object.Get<DroneFlight>()!;
        // Keeps the drone alive until its dive has been pictured. The hold is keyed by this
        // object, and the second drone below is released with the same key before it is killed.
        _craft.Health!.Invulnerable.Hold(this);
        Follow(1f);
        // Waits for a clear line from the player's aim to the drone, so that no wall hides it in
        // the picture.
        Follow(IsSeen);
        yield return "hornet-1-circles";
        Follow(() => flight.Phase == DronePhase.Lock);
        Follow(0.7f);
        yield return "hornet-2-locks";
        Follow(() => flight.Phase == DronePhase.Dive);
        Follow(0.1f);
        yield return "hornet-3-dives";
        Follow(3f);
        Call(EnemyRole.Hornet, EnemyVariant.None, 9f);
        _craft!.Health!.Invulnerable.Hold(this);
        Follow(1f);
        Follow(IsSeen);
        _craft.Health.Invulnerable.Release(this);
        _craft.Health.Kill(new DamageInfo { direction = Vector3.UnitZ, amount = 50f });
        Run(0.3f);
        yield return "hornet-4-shot";
        Run(2f);
    }

    private IEnumerable<string> Bomber()
    {
        Call(EnemyRole.Hornet, EnemyVariant.Bomber, 14f);
        var flight = _craft!.Object.Get<DroneFlight>()!;
        // The companion would have it down before it lets go.
        _craft.Health!.Invulnerable.Hold(this);
        Follow(2f);
        yield return "bomber-1-comes";
        Follow(() => flight.Phase == DronePhase.Tell);
        Follow(0.6f);
        yield return "bomber-2-tells";
        Player.motor!.SetLook(StandYaw, 55f);
        Run(0.2f);
        yield return "bomber-3-ring";
        Leave();
    }

    private void Call(EnemyRole role, EnemyVariant variant, float ahead = 40f)
    {
        // Comes first, because it clears the last craft and would otherwise remove the new one
        // too.
        Leave();
        Player.motor!.Teleport(Stand, StandYaw);
        // The yaw of StandYaw + 180 makes the craft face the player.
        _craft = EnemyPool.Spawn(role, Stand + Look.Yaw(StandYaw).Forward() * ahead, StandYaw + 180f, variant);
    }

    /// <summary>
    /// The amount is twice the health between the present fraction and share: with a max of 1000,
    /// going from 1 to 0.62 gives 760. The share is met when half of that takes hold, and it must
    /// lie below the present fraction for the amount to be positive.
    /// </summary>
    private void Hurt(float share) => _craft!.Health!.ApplyDamage(new DamageInfo { amount = (_craft.Health.Fraction - share) * _craft.Health.max * 2f, kind = DamageKind.Bullet, direction = Vector3.UnitY, point = _craft.Transform.Position, attackerTeam = Team.Players });

    /// <summary>The player looks after it, as one does.</summary>
    private void Follow(float seconds)
    {
        for (; seconds > 0f; seconds -= 1f / 60f) Follow();
    }

    private void Follow(Func<bool> until, float longest = 30f)
    {
        // Tests before each frame, so a condition that already holds costs no time. After the
        // limit, 30 seconds unless given, it goes on without any sign that the condition was never
        // met.
        for (; longest > 0f && !until(); longest -= 1f / 60f) Follow();
    }

    private void Follow()
    {
        Run(1f / 60f);
        // A falling craft comes before a wreck, and a wreck before the live craft, even one that
        // was called later. With none of them the frame runs and the view stays.
        if ((Scenes.FindFirst<KiteFall>()?.Transform ?? Scenes.FindFirst<KiteWreck>()?.Transform ?? _craft.Live()?.Transform) is { } seen) LookAt(seen.Position);
    }

    private bool IsSeen() => Combatant.CanSee(Player.rig!.AimOrigin, _craft!.Transform.Position);

    private void Leave()
    {
        EnemyPool.DespawnAll();
        _craft = null;
        Player.rig!.cam!.FieldOfView = 75f;
    }
}
