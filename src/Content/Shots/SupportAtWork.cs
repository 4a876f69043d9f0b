/*
 * Play quiets the match, then runs four parts in turn, each of which gives the player some
 * support, uses it through simulated keys and yields names for pictures. All parts share the one
 * player, his equipment and the enemies on the field, so each has to clear away what would disturb
 * it. Places are measured from Stand along Ahead and Right, which both follow from Yaw. Go,
 * LookAt, Press and Soldier do the staging, and time passes only in Run.
 */
namespace Quellor.Content;

/// <summary>All that supports a player, at work in a match and seen through his eyes: sentries, a strike, a crate, a missile.</summary>
public sealed partial class SupportAtWork : Shot
{
    private const float Yaw = 117.4f;

    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);

    public override string Name => "support";

    private static Vector3 Ahead => Look.Yaw(Yaw).Forward();

    private static Vector3 Right => Look.Yaw(Yaw).Right();

    private static PlayerCombat Player => PlayerCombat.Local!;

    public override void Build() => new Zirodidez().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        // No waves and no companions: only the enemies placed by Soldier should be there, and
        // nobody else should shoot them.
        WaveDirector.I!.Enabled = false;
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
        var gear = Player.Object.Get<PlayerEquipment>()!;
        // The four sequences are made here, but their code runs only when they are read, so each
        // part starts after the one before has finished.
        foreach (var part in (IEnumerable<string>[])[Sentries(gear), Strike(gear), Crate(gear), Missile(gear)])
            foreach (var picture in part) yield return picture;
    }

    private static IEnumerable<string> Strike(PlayerEquipment gear)
    {
        // Removes the soldiers who can't be hurt, left from the sentries; the strike needs mortal
        // ones.
        EnemyPool.DespawnAll();
        foreach (var (ahead, aside) in (ReadOnlySpan<(float, float)>)[(17f, -7f), (18f, 0f), (17f, 7f)]) Soldier(ahead, aside, mortal: true);
        gear.TryGiveSupport(SupportKind.AirStrike);
        Go(Stand, 6f);
        // Key 4 stays down while R is tapped, up to the picture. Press would not do, as it
        // releases all keys.
        InputDevices.Feed("key/4", 1f);
        Run(0.4f);
        InputDevices.Feed("key/r", 1f);
        Run(0.1f);
        InputDevices.Feed("key/r", 0f);
        Run(0.3f);
        yield return "strike-strip";
        InputDevices.ReleaseAll();
        // Waits for the smoke, for at most 300 steps of 1/60 s, which is 5 s. The test also holds
        // while there is no marker yet.
        for (var left = 300; left > 0 && Scenes.FindFirst<StrikeMarker>() is not { Smokes: true }; left--) Run(1f / 60f);
        Run(1.4f);
        yield return "strike-smoke";
        Run(1.1f);
        yield return "strike-blasts";
        Run(0.6f);
        yield return "strike-end";
        Run(4f);
    }

    private static IEnumerable<string> Crate(PlayerEquipment gear)
    {
        gear.TryGiveSupport(SupportKind.CarePackage);
        Go(Stand, -4f);
        Press("key/4", 0.2f);
        // The same limit of 5 s for the drop; with nothing dropped by then, the next line throws.
        for (var left = 300; left > 0 && CarePackage.Dropped.Count == 0; left--) Run(1f / 60f);
        var crate = CarePackage.Dropped[0];
        // 14 behind the crate; from here the view is lowered from 52 to 30, 16 and 1 above its
        // place to follow the fall.
        var beside = crate.Transform.Position - crate.Transform.Forward * 14f;
        LookAt(beside, crate.Transform.Position + Vector3.UnitY * 52f);
        Run(1.3f);
        yield return "crate-plane";
        LookAt(beside, crate.Transform.Position + Vector3.UnitY * 30f);
        Run(1.6f);
        LookAt(beside, crate.Transform.Position + Vector3.UnitY * 16f);
        Run(0.5f);
        yield return "crate-falls";
        LookAt(beside, crate.Transform.Position + Vector3.UnitY * 1f);
        while (!crate.Landed) Run(1f / 60f);
        Run(0.1f);
        yield return "crate-lands";
        Run(0.9f);
        yield return "crate-chute";
        Run(2f);
        // Close enough to use the crate. The key is then held for 1.8 s in all, with a picture on
        // the way.
        LookAt(crate.Transform.Position - crate.Transform.Forward * 2f, crate.Transform.Position + Vector3.UnitY * 0.5f);
        Run(0.4f);
        InputDevices.Feed("key/f", 1f);
        Run(0.8f);
        yield return "crate-opening";
        Run(1f);
        InputDevices.ReleaseAll();
        yield return "crate-opened";
    }

    private static IEnumerable<string> Missile(PlayerEquipment gear)
    {
        // Empties the slot first, so that nothing left in it stands in the missile's way.
        gear.ClearSupportSlot();
        gear.TryGiveSupport(SupportKind.GuidedMissile);
        foreach (var (ahead, aside) in (ReadOnlySpan<(float, float)>)[(22f, -3f), (24f, 0f), (26f, 4f), (14f, 9f)]) Soldier(ahead, aside, mortal: true);
        Go(Stand, 0f);
        Run(1f);
        Press("key/4", 0.8f);
        yield return "missile-feed";
        Run(2f);
        // Hurts the player while he steers, to show how the feed tells him of it.
        Player.health!.ApplyDamage(new DamageInfo { amount = 10f, attackerTeam = Team.Enemies });
        Run(0.1f);
        yield return "missile-hurt";
        Press("mouse/leftButton", 0.5f);
        yield return "missile-boost";
        // The view's disappearance marks the end of the flight; the wait is at most 600 steps, or
        // 10 s.
        for (var left = 600; left > 0 && Scenes.FindFirst<GuidedMissileView>() is not null; left--) Run(1f / 60f);
        Run(0.25f);
        yield return "missile-lost";
        Run(1f);
        yield return "missile-back";

        // As everybody else sees it.
        var flight = new MissileFlight(Stand + Ahead * 22f + Vector3.UnitY * 36f - Right * 18f, MissileFlight.Dive(Right * 0.6f - Vector3.UnitY)) { Boosts = true };
        var view = GuidedMissileView.Create(1, flight.Position, flight.Direction, hidden: false, host: null);
        LookAt(Stand, Stand + Ahead * 22f + Vector3.UnitY * 16f - Right * 8f);
        // 34 steps make about 0.57 s of flight. The view is moved before Run, so that each frame
        // shows it at its new place.
        for (var i = 0; i < 34; i++)
        {
            flight.Step(1f / 60f);
            view.Follow(flight.Position, flight.Direction, boosts: true);
            Run(1f / 60f);
        }

        yield return "missile-seen";
    }

    private static void Soldier(float ahead, float aside, bool mortal = false)
    {
        // Turned by 180 degrees from Yaw, so he faces back towards Stand.
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, Stand + Ahead * ahead + Right * aside, Yaw + 180f);
        if (!mortal) enemy.Health!.Invulnerable.Hold(enemy);
        // Switched off so that he stays where he is put and doesn't act.
        enemy.Enabled = false;
    }

    private static void Go(Vector3 place, float down, float yaw = Yaw)
    {
        Player.motor!.Teleport(place, yaw);
        // Teleport takes only the yaw; the tilt has to be set afterwards.
        Player.motor.SetLook(yaw, down);
        Run(0.1f);
    }

    private static void LookAt(Vector3 place, Vector3 at)
    {
        // Measured from the eyes, 1.62 above the place, and not from the feet.
        var way = at - (place + Vector3.UnitY * 1.62f);
        // Go counts downwards as positive, hence the minus. For the missile seen from Stand, the
        // point is about 23.4 away over the ground and 14.4 above the eyes, which gives a tilt of
        // about -32 degrees.
        Go(place, -MathF.Asin(Vector3.Normalize(way).Y) * Maths.RadiansToDegrees, Look.YawOf(way));
    }

    /// <summary>
    /// Holds the key for 0.1 s and then releases all keys, not just this one, so it can't be used
    /// while another has to stay down. The wait counts from the release.
    /// </summary>
    private static void Press(string key, float wait)
    {
        InputDevices.Feed(key, 1f);
        Run(0.1f);
        InputDevices.ReleaseAll();
        Run(wait);
    }
}
