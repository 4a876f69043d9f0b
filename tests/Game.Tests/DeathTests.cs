/*
 * Checks that the death report gives the true cause and fitting advice, also when other hits, dead
 * owners or bystanders could mislead it. A test strips the player of his protection, brings him
 * down by a strike, a mine or a blast, and compares what DeathTips makes of the KillerRecord. In
 * the tests with a guest the damage is dealt on the host, while the record is read on the guest's
 * side after some time for the net.
 */
namespace Quellor.Game.Tests;

/// <summary>The report names what really brought the player down.</summary>
public sealed class DeathTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    [Fact]
    public void Who_dies_on_the_ground_is_told_what_brought_him_down()
    {
        TrickYard.Enter();
        // The player's own hold on invulnerability has to go first, and the armour after it, or
        // the strike wouldn't bring him down.
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        Player.health.canBeDowned = true;
        Fell(EnemyRole.Bastion, DamageKind.Melee);
        Assert.True(Player.health.IsDowned);
        // The final kill carries no attacker. The report must keep the one who downed him, and say
        // that he was down before he died.
        Player.health.Kill(default);
        Assert.Equal(("SHIELD BASH", true), (DeathTips.For(Killer).Title, Killer.downed));
    }

    [Fact]
    public void Who_is_hit_again_as_he_falls_is_told_what_brought_him_down()
    {
        TrickYard.Enter();
        var (first, second) = (TrickYard.Meet(EnemyRole.Bastion, 5f), TrickYard.Meet(EnemyRole.Heavy, 8f));
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        Player.health.canBeDowned = true;
        Strike(Player.health, first, DamageKind.Melee, 1_000f);
        Assert.True(Player.health.IsDowned);
        // One point of damage from another enemy, after the fall. If the last hit counted, the
        // title would be the Heavy's.
        Strike(Player.health, second, DamageKind.Bullet, 1f);
        Assert.Equal(("SHIELD BASH", true), (DeathTips.For(Killer).Title, Killer.downed));
    }

    [Fact]
    public void A_guest_who_is_hit_again_as_he_falls_is_told_the_same()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var (first, second) = (EnemyPool.Spawn(EnemyRole.Bastion, guest.Transform.Position + guest.Transform.Forward * 2f), EnemyPool.Spawn(EnemyRole.Heavy, guest.Transform.Position - guest.Transform.Forward * 2f));
        // Switched off, the two don't attack by themselves, so the strikes below are their only
        // hits.
        first.Enabled = second.Enabled = false;
        Partner.Play(0.3f);
        guest.health!.LoseArmor();
        // With 20 health left and no armour, the blow of 240 is sure to bring him down.
        guest.health.ServerSetCurrent(20f);
        Strike(guest.health, first, DamageKind.Melee, 240f);
        Assert.True(guest.health.IsDowned);
        Strike(guest.health, second, DamageKind.Bullet, 1f);
        Partner.Play(0.5f);
        Assert.Equal(("SHIELD BASH", true), partner.Get(static () => (DeathTips.For(Killer).Title, Killer.downed)));
    }

    [Theory]
    [InlineData(EnemyRole.Standard, DamageKind.Explosion, "FRAG GRENADE - RIFLEMAN", "Run, or press <color=#FFB840>[F]</color> to throw it back")]
    [InlineData(EnemyRole.Marksman, DamageKind.Bullet,    "SPOTTER - AIMED SHOT",  "Red laser? Break line of sight")]
    [InlineData(EnemyRole.Heavy,    DamageKind.Melee,     "BULWARK STOMP",         "Keep your distance from the Bulwark")]
    [InlineData(EnemyRole.Warlord,  DamageKind.Bullet,    "THE WARLORD",           "Buy a better gun between waves")]
    [InlineData(EnemyRole.Warlord,  DamageKind.Fall,      "FALL",                  "Take the stairs next time")]
    public void Each_end_has_its_advice(EnemyRole role, DamageKind kind, string title, string tip)
    {
        // Role and kind choose the text together. The Warlord's bullet brings up his name, but a
        // fall is called a fall even with him given as the attacker. Downing is switched off so
        // that the strike kills at once.
        TrickYard.Enter();
        Player.health!.Invulnerable.Release(Player);
        Player.health.LoseArmor();
        Player.health.canBeDowned = false;
        Fell(role, kind);
        Assert.Equal((title, tip), DeathTips.For(Killer));
    }

    /// <summary>He had lost the line on the ground.</summary>
    [Fact]
    public void Who_comes_back_down_and_bleeds_out_isnt_told_of_enemy_fire()
    {
        TrickYard.Enter();
        // He goes down without any hit, and the kill names nobody either, so the report has to
        // fall back on its general title.
        Player.health!.LieDown();
        Player.health.Kill(default);
        Assert.Equal("OVERRUN", DeathTips.For(Killer).Title);
    }

    [Fact]
    public void A_guest_is_told_of_the_mine_that_brought_him_down_though_its_sapper_is_dead()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        guest.health!.LoseArmor();
        guest.health.ServerSetCurrent(20f);
        // Planted with no owner, as if its sapper were dead. The report has only the mine itself
        // to go by.
        EnemyMine.Plant(null, guest.Transform.Position, 0f);
        PlantedBomb.All[0].BeginFuse(0.2f);
        // Outlasts the fuse of 0.2 seconds and leaves time for the guest to learn of it.
        Partner.Play(1f);
        Assert.True(guest.health.IsDowned);
        Assert.Equal(("SAPPER MINE", true), partner.Get(static () => (DeathTips.For(Killer).Title, Killer.downed)));
    }

    [Fact]
    public void A_guest_whom_a_drum_brings_down_isnt_told_of_a_grenade_by_whoever_stands_beside_it()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var drum = Array.Find(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.ExplosiveBarrel)!;
        var (number, place) = (drum.id, guest.Transform.Position + guest.Transform.Forward * 2f);
        drum.Transform.Position = place;
        // The partner has a drum of its own, found by the same id, and it has to be moved as well.
        // Otherwise the two sides would disagree on where the blast is.
        partner.Do(() => DestructibleManager.I!.Get(number)!.Transform.Position = place);
        var heavy = EnemyPool.Spawn(EnemyRole.Heavy, place + guest.Transform.Forward);
        heavy.Enabled = false;
        // The Heavy must outlive the blast, for the test needs a living enemy beside the drum who
        // could be blamed wrongly. The check of IsDead below makes sure of it.
        heavy.Health!.ResetFull(5_000f);
        Partner.Play(0.3f);
        guest.health!.LoseArmor();
        guest.health.ServerSetCurrent(20f);
        DestructibleManager.I.Detonate(drum);
        Partner.Play(0.5f);
        Assert.Equal((true, false), (guest.health.IsDowned, heavy.IsDead));
        Assert.Equal("EXPLOSION", partner.Get(static () => DeathTips.For(Killer).Title));
    }

    [Fact]
    public void A_guest_whom_his_own_mine_brings_down_isnt_told_of_the_bomb_dog_that_it_has_killed()
    {
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        // Killed before the guest is weakened, so that the dog's body lies near him as a false
        // trail when his own blast goes off.
        EnemyPool.Spawn(EnemyRole.Hound, guest.Transform.Position + guest.Transform.Forward * 1.5f, variant: EnemyVariant.Bomb).Health!.Kill(default);
        Partner.Play(0.3f);
        guest.health!.LoseArmor();
        guest.health.ServerSetCurrent(20f);
        Explosions.ServerSelfDamage(guest.Transform.Position, 5f, 240f, guest.Object);
        Partner.Play(0.5f);
        Assert.True(guest.health.IsDowned);
        // The count of 1 proves that the guest's side knows of the body, so the right title isn't
        // due to a missing suspect.
        Assert.Equal((1, "EXPLOSION"), partner.Get(static () => (BombCorpse.All.Count, DeathTips.For(Killer).Title)));
    }

    /// <summary>
    /// Read anew at each use, from the tracker of the side on which it runs; within partner.Get
    /// that is the guest's.
    /// </summary>
    private static KillerRecord Killer => KillerTracker.Local!.Killer;

    /// <summary>
    /// Relies on the caller to have taken invulnerability and armour away. Whether the player then
    /// lies down or dies depends on canBeDowned.
    /// </summary>
    private static void Fell(EnemyRole role, DamageKind kind) => Strike(Player.health!, TrickYard.Meet(role, 5f), kind, 1_000f);

    /// <summary>
    /// Applies the damage directly, so neither aim nor the enemy's behaviour plays a part, and the
    /// attacker and kind in the record are just those given here.
    /// </summary>
    private static void Strike(Health body, EnemyAI by, DamageKind kind, float amount) =>
        body.ApplyDamage(new DamageInfo { amount = amount, attacker = by.Object, attackerTeam = Team.Enemies, kind = kind, direction = Vector3.UnitZ });
}
