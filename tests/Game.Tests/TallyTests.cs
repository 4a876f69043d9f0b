/*
 * Checks that kills and damage are credited to whoever caused them, even when a fire, a wound, a
 * drum or a bomb dog does the killing later. The scene tests place enemies at known distances,
 * start the cause, step the game until the effect has run its course and then read the stats.
 * Those steps must outlast the effect, or the counts are read too early. In the coop tests
 * Partner.Play moves the match on, and partner.Get reads values as the other player has them.
 */
namespace Quellor.Game.Tests;

/// <summary>Who did how much, as the report tells it.</summary>
public sealed class TallyTests : GameTest
{
    /// <summary>
    /// Whole percents must sum to 100: three equal amounts make 33.3 each, and the point left over
    /// goes to the gun, hence 34, 33, 33. The gun is named even at 0%, while other sources without
    /// damage are left out. With nothing above zero, as with the lone -3, the line is empty.
    /// </summary>
    [Theory]
    [InlineData(new float[] { 1, 1, 1, 0, 0, 0 },  "DAMAGE  GUN 34%  ·  KIT 33%  ·  SQUAD 33%")]
    [InlineData(new float[] { 80, 15, 5, 0, 0, 0 }, "DAMAGE  GUN 80%  ·  KIT 15%  ·  SQUAD 5%")]
    [InlineData(new float[] { 0, 0, 9, 0, 0, 0 },  "DAMAGE  GUN 0%  ·  SQUAD 100%")]
    [InlineData(new float[] { 0, -3, 0, 0, 0, 0 }, "")]
    public void Shares_add_up_to_a_hundred(float[] dealt, string line) => Assert.Equal(line, DamageShare.Format(dealt));

    /// <summary>The host pays for it and has it on his board, so it brings experience and stands in the report, too.</summary>
    [Fact]
    public void Who_dies_of_what_a_player_has_set_off_counts_for_him()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // The counts below are exact, so no wave may add enemies of its own.
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        RoundsRules.Ignite(AlmostDead(player.Transform.Position + player.Transform.Forward * 8f), player.Object);
        // Thirty ticks of 0.05 s give the fire 1.5 s to take the last three points of health.
        for (var left = 30; left > 0; left--)
        {
            RoundsRules.ServerTick();
            Loop.Step(0.05f);
        }

        // The first number is from the host's stats, the second from the player's own progress;
        // one death must raise both by one.
        Assert.Equal((1, 1), Kills());
        // A barrel, a canister, a bomb that was shot.
        Explosions.ServerDamage(AlmostDead(player.Transform.Position + player.Transform.Forward * 8f).Transform.Position + Vector3.UnitY, 5f, 100f, player.Object, Team.Players);
        Loop.StepFor(0.2f);
        Assert.Equal((2, 2), Kills());
        // Shot, left on the ground, and bled to death.
        var wounded = AlmostDead(player.Transform.Position + player.Transform.Forward * 8f);
        // The hit dealt in AlmostDead is handed on as the cause of the wound, so the player is
        // still named when the bleeding ends, 0.3 s into the second stepped below.
        wounded.Object.Get<Wounds>()!.GoDown(wounded.LastDamage, bleeds: 0.3f);
        Loop.StepFor(1f);
        Assert.Equal((3, 3), Kills());
        // His sentry has a good eye.
        AlmostDead(player.Transform.Position + player.Transform.Forward * 8f).ApplyDamage(new DamageInfo
        {
            amount = 500f, attacker = player.Object.Get<PlayerEquipment>()!.CreditProxy, attackerTeam = Team.Players, headshot = true, kind = DamageKind.Bullet,
        });
        // The proxy passes on the kill, which is the fourth, but not the headshot: the player's
        // own aim stays at 0.
        Assert.Equal((4, 0), (Kills().Host, player.Object.Get<PlayerNet>()!.ServerStats.headshots));
        Assert.Empty(Errors);

        (int Host, int Own) Kills() => (player.Object.Get<PlayerNet>()!.ServerStats.kills, ProgressionTracker.I!.Kills);

        // Takes all but 3 points of the enemy's health, so that a weak effect is enough to kill.
        // The hit is the player's, so LastDamage names him from here on.
        Health AlmostDead(Vector3 at)
        {
            var health = EnemyPool.Spawn(EnemyRole.Standard, at).Health!;
            health.ApplyDamage(new DamageInfo { amount = health.max - 3f, attacker = player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet });
            return health;
        }
    }

    /// <summary>Who is shot with one gun may die when that one has long been given away for another.</summary>
    [Fact]
    public void Who_bleeds_to_death_counts_for_the_gun_that_wounded_him()
    {
        GameSession.SquadInstead = [];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.Enabled = false;
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        var (pistol, rifle) = (player.Current!.data, EnemyLoadout.W("Kestrel")!);
        // The rifle takes the pistol's place before the wound is dealt; the kill must follow the
        // weapon named in the damage, not the one in hand.
        player.AddWeapon(rifle, equip: true, replace: player.Current);
        Assert.False(player.Owns(pistol, out _));
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, player.Transform.Position + player.Transform.Forward * 8f);
        soldier.Object.Get<Wounds>()!.GoDown(new DamageInfo { attacker = player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet, weapon = pistol }, bleeds: 0.3f);
        Loop.StepFor(1f);
        Assert.Equal((1, 0), (GunProgress.Kills(pistol), GunProgress.Kills(rifle)));
    }

    [Fact]
    public void What_a_drum_does_that_a_sentry_has_shot_counts_for_the_sentry()
    {
        PortStreet.Enter();
        var (player, manager) = (PlayerCombat.Local!, DestructibleManager.I!);
        var (here, ahead) = (player.Transform.Position, player.Transform.Forward);
        var drum = Array.Find(manager.items, static item => item.kind == DestructibleKind.ExplosiveBarrel)!;
        drum.Transform.Position = here + ahead * 8f;
        EnemyPool.Spawn(EnemyRole.Standard, here + ahead * 10f);
        // One point of damage is enough to tie the drum to the sentry. Detonate is given no
        // attacker, so the credit can only come from what the drum has kept.
        manager.ServerDamage(drum, 1f, player.Object.Get<PlayerEquipment>()!.SentryProxy, Team.Players, explosive: false);
        manager.Detonate(drum);
        // Flushed before Line is read, so that the blast just dealt is in the stats.
        DamageShare.FlushAll();
        Assert.Equal("DAMAGE  GUN 0%  ·  SENTRIES 100%", DamageShare.Line(player.Object.Get<PlayerNet>()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_drum_does_counts_for_whoever_has_set_it_off_though_an_enemy_hits_it_while_it_burns()
    {
        PortStreet.Enter();
        var (player, manager) = (PlayerCombat.Local!, DestructibleManager.I!);
        var (here, ahead) = (player.Transform.Position, player.Transform.Forward);
        var drum = Array.Find(manager.items, static item => item.kind == DestructibleKind.ExplosiveBarrel)!;
        drum.Transform.Position = here + ahead * 8f;
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, here + ahead * 10f);
        manager.ServerDamage(drum, 60f, player.Object, Team.Players, explosive: false);
        Assert.True(drum.burning);
        // This hit comes last but finds the drum burning already, so it must not take the credit
        // from the player.
        manager.ServerDamage(drum, 5f, soldier.Object, Team.Enemies, explosive: false);
        manager.Detonate(drum);
        Assert.Equal(player.Object, soldier.Health!.LastDamage.attacker);
        Assert.Empty(Errors);
    }

    /// <summary>The soldier stands too far from the dog for its own blast.</summary>
    [Fact]
    public void What_a_drum_does_that_a_bomb_dog_has_lit_counts_for_whoever_has_killed_the_dog()
    {
        GameSession.SquadInstead = [];
        PortStreet.Enter();
        WaveDirector.I!.StartWave(8, new WaveDef { pushes = [new PushDef()] });
        var player = PlayerCombat.Local!;
        player.health!.Invulnerable.Hold(this);
        var (here, ahead) = (player.Transform.Position, player.Transform.Forward);
        var drum = Array.Find(DestructibleManager.I!.items, static item => item.kind == DestructibleKind.ExplosiveBarrel)!;
        // Seen from the player, the dog is at 5 m, the drum at 7 and the soldier at 12: the drum
        // is 2 m from the dog, the soldier 7 m from the dog but 5 m from the drum.
        drum.Transform.Position = here + ahead * 7f;
        var soldier = EnemyPool.Spawn(EnemyRole.Standard, here + ahead * 12f);
        soldier.Enabled = false;
        var dog = EnemyPool.Spawn(EnemyRole.Hound, here + ahead * 5f, variant: EnemyVariant.Bomb);
        dog.Health!.ApplyDamage(new DamageInfo { amount = 500f, attacker = player.Object, attackerTeam = Team.Players });
        // Waits for the dog's fuse to run out and its blast to break the drum, with one second to
        // spare.
        Assert.True(TrickYard.Until(() => drum.isBroken, BombCorpse.Fuse + 1f));
        Assert.Equal(player.Object, soldier.Health!.LastDamage.attacker);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Both_partners_see_what_each_has_done()
    {
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(0.5f);
        WaveDirector.I!.Enabled = false;
        var guest = GameSession.I!.players[1];
        var enemy = EnemyPool.Spawn(EnemyRole.Standard, guest.Transform.Position + guest.Transform.Forward * 8f);
        // A hit without a gun is dealt as an explosion and lands in the kit's share.
        void Hit(float amount, bool head, WeaponData? gun) => enemy.Health!.ApplyDamage(new DamageInfo
        {
            amount = amount, attacker = guest.Object, attackerTeam = Team.Players, headshot = head, weapon = gun, kind = gun is null ? DamageKind.Explosion : DamageKind.Bullet,
        });
        Hit(25f, head: false, null);
        Hit(500f, head: true, GameAssets.I!.weapons[0]);
        DamageShare.FlushAll();
        Partner.Play(0.8f);
        // The second hit of 500 counts as 75, what the first 25 had left of the enemy's 100
        // health: damage beyond death is not tallied. The numbers are read on the guest's side, so
        // they must have reached him first.
        Assert.Equal((1, 1, 75, 25, 60), partner.Get(() =>
        {
            var seen = PlayerCombat.Local!.Object.Get<PlayerNet>()!.ServerStats;
            return (seen.kills, seen.headshots, seen.dGun, seen.dKit, seen.earned);
        }));
        Assert.Equal<ulong?>(0, partner.Get(() => SquadStatus.HumanPartner(PlayerCombat.Local)?.Object.Get<NetworkObject>()!.OwnerId));
        Assert.Equal("DAMAGE  GUN 75%  ·  KIT 25%", DamageShare.Line(guest.Object.Get<PlayerNet>()));
        partner.Do(static () => GameSession.I!.SetPaused(true));
        Partner.Play(0.2f);
        Assert.Equal(["YOUR KILLS", "1"], partner.Get(static () =>
        {
            List<LocText> menu = [];
            MenuScreen.Find<PauseMenu>()!.Object.GetInChildren(menu);
            return menu.Select(static text => text.Text).SkipWhile(static text => text != "YOUR KILLS").Take(2).ToArray();
        }));
        Assert.Empty(Errors);
    }

    /// <summary>Of a run that others have played so far, only his own waves count: he has no record in it.</summary>
    [Fact]
    public void Who_comes_late_reads_from_which_wave_on_he_played()
    {
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(20);
        // Wave 20 is running before the guest joins, and his profile already holds a best wave of
        // 7, which the end of this run must leave as it is.
        using var guest = Coop.Guest(static () => Profile.RecordRun("Zirodidez", 7, 0, 0, 0));
        Partner.Play(3f);
        foreach (var player in GameSession.I!.players) player.health!.Kill(default);
        Partner.Play(2f);
        Assert.Equal("ZIRODIDEZ   ·   FROM WAVE 20", guest.Get(static () => Scenes.FindAll<LocText>().Find(static text => text.Text.StartsWith("ZIRODIDEZ   ·", StringComparison.Ordinal))?.Text));
        Assert.Equal(7, guest.Get(static () => Profile.BestWave("Zirodidez")));
    }
}
