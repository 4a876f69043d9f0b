/*
 * Plays through the squad leader's strike from the raised arm over the smoke canister to the
 * shells, and compares what host and guest see of shells and kill news. Most scenes start with
 * Meet, which enters the yard and brings a leader, and then wait with TrickYard.Until, which gives
 * false when the time runs out. A strike exists as a LeaderStrike component in the scene, so
 * Strike looks it up anew at each use.
 */
using System.Globalization;

namespace Quellor.Game.Tests;

/// <summary>Squad leaders and the air strikes that follow their red smoke, and what a guest sees of shells.</summary>
public sealed class StrikeTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static LeaderStrike? Strike => Scenes.FindFirst<LeaderStrike>();

    /// <summary>All that is said at the upper right.</summary>
    private static string Feed => string.Join('|', Scenes.FindAll<UiText>().Where(static text => text.Object.Name == "Title" && text.Object.Transform.Parent!.Parent!.Object.Name == "KillFeed").Select(static text => text.Text));

    /// <summary>
    /// Killing the leader while the canister is in the air makes it a dud and no strike comes;
    /// killing him once the strike exists changes nothing. The last row stands 8.3 metres aside and
    /// stays unhurt.
    /// </summary>
    [Theory]
    //          metres aside, dies with smoke in the air, dies later, what it costs
    [InlineData(0f,    false, false, true)]
    [InlineData(0f,    false, true,  true)]
    [InlineData(0f,    true,  false, false)]
    [InlineData(8.3f,  false, false, false)]
    public void Red_smoke_brings_a_strike_unless_the_leader_is_dead_before_it_lies(float aside, bool diesEarly, bool diesLate, bool hurts)
    {
        var leader = Meet();
        Assert.True(TrickYard.Until(() => leader.SpecialWindingUp, 11f));
        Assert.True(TrickYard.Until(() => Canister.All.Count > 0, 1f));
        if (diesEarly) leader.Health!.Kill(default);
        Assert.Equal(!diesEarly, TrickYard.Until(() => Strike.Exists(), 4f));
        Assert.Equal(diesEarly, Canister.All.Any(static can => can.IsDud));
        if (diesLate) leader.Health!.Kill(default);
        // Switched off, the leader can't throw again or hurt the player during the six seconds
        // that follow.
        leader.Enabled = false;
        if (Strike.Live() is { } strike) Player.motor!.Teleport(strike.Transform.Position + Vector3.UnitX * aside, 0f);
        var health = Player.health!;
        // Without the hold on his invulnerability and without armor, a hit has to show in his
        // health. He is healed first, so that the comparison with the maximum holds until the
        // shells land, between 4.5 and 6 seconds from here.
        health.Invulnerable.Release(Player);
        health.LoseArmor();
        health.Heal(1000f);
        Loop.StepFor(4.5f);
        Assert.Equal(health.max, health.Current);
        Loop.StepFor(1.5f);
        Assert.Equal(hurts, health.Current < health.max || health.IsDowned || health.IsDead);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Somebody_under_a_roof_finds_the_smoke_before_his_door_and_a_heavy_hit_stops_the_arm()
    {
        // The roof is 7 metres wide and centred on the player, so its edge is 3.5 metres away. The
        // strike is expected from 3.4 to 6.5 metres off, which is about the edge or outside it,
        // not on his head.
        var leader = Meet();
        var home = Player.Transform.Position;
        new SceneObject("Roof") { Transform = { Position = home + Vector3.UnitY * 3f } }.Add<BoxCollider>(box => box.Size = new Vector3(7f, 0.3f, 7f));
        SkyCheck.ResetStatics();
        Assert.True(TrickYard.Until(() => leader.SpecialWindingUp, 11f));
        // A hit worth 0.3 of his full health breaks off the throw: no canister for 2.5 seconds. He
        // tries again, and the strike comes within six more.
        leader.Health!.ApplyDamage(new DamageInfo { amount = 0.3f * leader.Health.max, attackerTeam = Team.Players, attacker = Player.Object, direction = Vector3.UnitZ });
        Assert.False(TrickYard.Until(() => Canister.All.Count > 0, 2.5f));
        Assert.True(TrickYard.Until(() => Strike.Exists(), 6f));
        Assert.InRange((Strike!.Transform.Position - home).Flat().Length(), 3.4f, 6.5f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_leader_lowers_his_arm_after_the_throw_and_calls_another_strike_later()
    {
        var leader = Meet();
        // The second round proves that nothing of the first throw keeps him busy for good.
        for (var strike = 1; strike <= 2; strike++)
        {
            Assert.True(TrickYard.Until(() => leader.SpecialWindingUp, 30f));
            Assert.True(TrickYard.Until(() => Canister.All.Count > 0, 1f));
            Loop.StepFor(0.1f);
            Assert.False(leader.SpecialWindingUp || leader.IsBusy);
        }
    }

    [Fact]
    public void Both_players_see_shells_fall_on_the_same_places_and_read_the_same_news()
    {
        using var partner = Coop.Match("Zirodidez");
        // Static, so it holds nothing of the host's game and can run in the partner's as well.
        // Places below is static for the same reason.
        static void Watch() => new SceneObject("Presentation").Add<PresentationManager>();
        Watch();
        partner.Do(Watch);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        var (yard, ahead) = (PortStreet.Place, Look.Yaw(PortStreet.Yaw).Forward());
        var man = EnemyPool.Spawn(EnemyRole.MortarCrew, yard);
        Partner.Play(0.2f);
        MortarBarrage.Call(man, yard + ahead * 16f, 5);
        LeaderStrike.Landed(0, man.ObjectId, yard + ahead * 8f, 1f);
        Partner.Play(0.3f);
        // Writes each shell as place and time with two decimals, so that one comparison of strings
        // covers number, order, place and moment on both sides. The invariant culture keeps the
        // decimal sign the same.
        static string Places() => string.Join(' ', Scenes.FindAll<Shelling>().SelectMany(static one => one.Shells).Select(static shell => string.Create(CultureInfo.InvariantCulture, $"{shell.Point:0.00}@{shell.At:0.00}")));
        // The nine are the shells of the barrage and of the leader's strike together.
        Assert.Equal(9, Places().Count('@'));
        Assert.Equal(Places(), partner.Get(Places));
        Assert.Equal(1, partner.Get(() => MortarPit.Count));
        man.Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, direction = Vector3.UnitZ });
        Partner.Play(0.3f);
        Assert.Contains("MORTAR TEAM DOWN", Feed);
        Assert.Equal(Feed, partner.Get(() => Feed));
        Assert.Empty(Errors);
    }

    /// <summary>Where the player's badge makes every hit harder, too.</summary>
    [Fact]
    public void No_strike_takes_a_companion_down()
    {
        Preferences.Set(CloudSyncRules.MapBadgesKey, """{"level":4}""");
        MapBadges.ReloadFromPrefs();
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        wren.Health.LoseArmor();
        wren.Health.ServerSetCurrent(100f);
        // Unarmored at 100, he would be taken down by the full 140. Ease cuts it so that 85 are
        // lost and 15 remain.
        wren.Health.ApplyDamage(new DamageInfo { amount = LeaderStrike.Ease(wren.Combatant, 140f, null), attackerTeam = Team.Enemies, kind = DamageKind.Explosion });
        Assert.Equal((false, 15f), (wren.Health.IsDowned, MathF.Round(wren.Health.Current)));
    }

    private static EnemyAI Meet()
    {
        TrickYard.Enter();
        return TrickYard.Meet(EnemyRole.Leader, 18f);
    }
}
