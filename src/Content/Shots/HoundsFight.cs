/*
 * Plays a dog's attack through in a two-player match and hands back a name at each moment worth a
 * picture. Play is an iterator, so the match stands still while the caller holds a name and moves
 * on only through Partner.Play. Each scene has the same course: Move puts the two players in
 * place, Meet spawns the dog, and Until steps the match forward until the dog or the player
 * reaches the wanted state. Scenes follow one another in the same match, so each clears away the
 * dogs of the one before it.
 */
namespace Quellor.Content;

/// <summary>A dog runs somebody down: as he sees it, and as his partner does.</summary>
public sealed class HoundsFight : Shot
{
    private static readonly Vector3 Stand = new(-29.3f, 0f, 10.2f);
    private static readonly Vector3 FarOff = new(41f, 0f, 28f);
    private const float StandYaw = 117.4f;

    public override string Name => "hounds-fight";

    private static PlayerCombat Player => PlayerCombat.Local!;

    private static Vector3 Ahead => Look.Yaw(StandYaw).Forward();

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        using var partner = TwoPlayers.Begin("Zirodidez");
        // Seeded before the first dog appears, so that the rolls of the rules come out alike on
        // each run.
        Dice.Rules.Seed(7);
        var guest = GameSession.I!.players[1];
        TwoPlayers.Only();
        // FarOff lies some 72 m from Stand, while the dog starts 13 m from the host, so the host
        // is by far the nearer prey.
        Move(guest, FarOff, StandYaw);
        Move(Player, Stand, StandYaw);
        Partner.Play(1f);

        var hound = Meet(13f);
        Partner.Play(0.45f);
        yield return "eyes-1-runs";
        Until(() => hound.Doing == HoundAttack.Phase.Windup);
        Partner.Play(0.35f);
        yield return "eyes-2-crouches";
        Until(() => hound.Doing == HoundAttack.Phase.Leap);
        Partner.Play(0.12f);
        yield return "eyes-3-leaps";
        Until(() => Player.DogPinned);
        Partner.Play(0.5f);
        yield return "eyes-4-holds";
        hound.NetworkObject!.Despawn();

        // The guest is run down across the host's view.
        Player.motor!.SetLook(StandYaw, 8f);
        // The guest stands 4.5 m before the host, turned by 90 degrees. The dog starts 12 m along
        // that same heading and runs back down it, so the chase crosses the picture from the side.
        Move(guest, Stand + Ahead * 4.5f, StandYaw + 90f);
        Partner.Play(0.5f);
        hound = Meet(12f, from: guest.Transform.Position, way: StandYaw + 90f);
        Until(() => hound.Doing == HoundAttack.Phase.Windup);
        Partner.Play(0.4f);
        yield return "side-1-crouches";
        Until(() => hound.Doing == HoundAttack.Phase.Leap);
        Partner.Play(0.1f);
        yield return "side-2-leaps";
        Until(() => hound.Doing == HoundAttack.Phase.Pin);
        Partner.Play(0.45f);
        yield return "side-3-holds";
        Partner.Play(0.12f);
        yield return "side-4-shakes";
        hound.Enemy.Health!.ApplyDamage(new DamageInfo { amount = 500f, direction = Ahead, point = hound.Transform.Position, attackerTeam = Team.Players, attacker = Player.Object });
        Partner.Play(0.3f);
        yield return "side-5-falls";
        Partner.Play(1f);
        yield return "side-6-lies";
        // Six dogs in a loose row: the distances go 16, 17, 18, 16, 17, 18, and the offsets to the
        // side run from -4.5 to 4.5 in steps of 1.8.
        for (var i = 0; i < 6; i++) Meet(16f + i % 3, aside: i * 1.8f - 4.5f);
        Partner.Play(0.5f);
        yield return "pack";

        // On a crate he isn't out of its reach.
        EnemyPool.DespawnAll();
        var crate = Crate();
        // The crate isn't spawned through the pool, so the partner builds his own with the same
        // method and the same pose.
        partner.Do(static () => Crate());
        // The crate is 1.2 high and its middle is at 0.6, so 0.65 above the middle sets the guest
        // down 5 cm over its top.
        Move(guest, crate.Transform.Position + Vector3.UnitY * 0.65f, StandYaw + 90f);
        Partner.Play(0.8f);
        hound = Meet(9f, from: Stand + Ahead * 5.5f, way: StandYaw + 90f);
        hound.Enemy.SetPressureTarget(guest.Object.Get<Combatant>());
        Until(() => hound.Doing == HoundAttack.Phase.Leap);
        Partner.Play(0.1f);
        yield return "crate-1-leaps";
        Partner.Play(0.15f);
        yield return "crate-2-reaches";
        Until(() => hound.Doing == HoundAttack.Phase.Recover);
        Partner.Play(0.1f);
        yield return "crate-3-snaps";
        Partner.Play(0.15f);
        yield return "crate-4-falls-back";
        Partner.Play(0.4f);
        yield return "crate-5-stands";
        crate.DestroyNow();

        EnemyPool.DespawnAll();
        Move(guest, FarOff, StandYaw);
        Partner.Play(0.2f);
        hound = Meet(11f, aside: -1f, variant: EnemyVariant.Bomb);
        Partner.Play(0.55f);
        yield return "bomb-1-comes";
        hound.Enemy.Health!.ApplyDamage(new DamageInfo { amount = 500f, direction = Ahead, point = hound.Transform.Position, attackerTeam = Team.Players, attacker = Player.Object });
        // The waits count from the kill just before: the first picture comes 0.15 s before the
        // fuse ends, the next one 0.15 s after.
        Partner.Play(BombCorpse.Fuse - 0.15f);
        yield return "bomb-2-burns";
        Partner.Play(0.3f);
        yield return "bomb-3-blast";
    }

    private static SceneObject Crate()
    {
        var crate = Primitives.Make("Crate", Primitives.Cube, Surfaces.Concrete("#8a6f4a"), collider: true);
        crate.Transform.SetPose(Stand + Ahead * 5.5f + Vector3.UnitY * 0.6f, Look.Yaw(StandYaw));
        crate.Transform.LocalScale = new Vector3(1.2f);
        crate.Add<NavigationObstacle>();
        return crate;
    }

    /// <summary>
    /// Goes distance along way from the start, then aside to the right, and turns the dog by 180
    /// degrees so that it faces back to where it was measured from. The point moves to walkable
    /// ground if there is some within 4 m, and otherwise stays as reckoned.
    /// </summary>
    private static HoundAttack Meet(float distance, Vector3? from = null, float way = StandYaw, float aside = 0f, EnemyVariant variant = EnemyVariant.None)
    {
        var toward = Look.Yaw(way);
        var at = (from ?? Stand) + toward.Forward() * distance + toward.Right() * aside;
        if (Navigation.Sample(at, 4f, out var ground)) at = ground;
        return EnemyPool.Spawn(EnemyRole.Hound, at, way + 180f, variant).Object.Get<HoundAttack>()!;
    }

    private static void Move(PlayerCombat player, Vector3 to, float yaw) => player.Object.Get<PlayerNet>()!.ServerTeleport(to, yaw);

    /// <summary>
    /// Tests before each step, so a state already reached costs no time. After 600 steps of 1/60 s,
    /// which is 10 s of play, it returns without a word, and the next picture shows whatever there
    /// is by then.
    /// </summary>
    private static void Until(Func<bool> happens)
    {
        for (var left = 600; left > 0 && !happens(); left--) Partner.Play(1f / 60f);
    }
}
