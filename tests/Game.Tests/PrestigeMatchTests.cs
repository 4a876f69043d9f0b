namespace Quellor.Game.Tests;

/// <summary>What spent points do to bodies in a match, and that nothing is ever counted twice.</summary>
public sealed class PrestigeMatchTests : GameTest
{
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static void Veteran(params PrestigeTrack[] full)
    {
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        foreach (var track in full) Assert.True(PrestigeWeb.BuyTo(track, PrestigeWebData.MaxLevel));
    }

    [Fact]
    public void However_often_he_comes_back_he_is_as_strong_as_at_first()
    {
        Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor, PrestigeTrack.SquadHealth, PrestigeTrack.SquadDamage);
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        var (strong, hits) = (wren.Health.max, wren.Sidearm!.damageScale);
        Assert.Equal(2.575f * wren.Def.health, strong, 1f);
        for (var life = 0; life < 3; life++)
        {
            Assert.Equal((325f, 325f, 250f), (Player.health!.max, Player.health.Current, Player.health.Armor));
            Assert.Equal((strong, strong, hits), (wren.Health.max, wren.Health.Current, wren.Sidearm.damageScale));
            Player.health.Kill(default);
            wren.Health.Kill(default);
            WaveDirector.PhaseChanged.Raise(WavePhase.WaveComplete);
        }

        Assert.False(PrestigeWeb.Buy(PrestigeTrack.WeaponDamage));
        Assert.False(PrestigeWeb.ResetActive());
        Assert.Empty(Errors);
    }

    /// <summary>His build comes after his body. Whoever sent another whenever he is hurt would be healed by it each time.</summary>
    [Fact]
    public void A_partner_has_what_he_came_with_and_cannot_change_it()
    {
        using var partner = Coop.Match("Zirodidez", static () => Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor, PrestigeTrack.SquadHealth));
        var guest = GameSession.I!.players[1];
        var health = guest.health!;
        Assert.Equal((325f, 325f, 250f), (health.max, health.Current, health.Armor));
        Assert.Equal(325f, partner.Get(static () => Player.health!.max));
        Assert.Equal(100f, Player.health!.max);

        health.ServerSetCurrent(50f);
        health.LoseArmor();
        foreach (var told in new[] { 0ul, 0x8fful })
        {
            partner.Do(() => Player.Object.Get<PlayerNet>()!.Tell(PrestigeWeb.NetBuild with { low = told }));
            Partner.Play(0.3f);
        }

        Assert.Equal((325f, 0f), (health.max, health.Armor));
        Assert.InRange(health.Current, 1f, 90f);

        var token = partner.Get(static () => PrestigeWeb.OwnerToken);
        Assert.Equal(token, health.Object.Get<PlayerNet>()!.OwnerToken);
        Assert.Equal(0ul, partner.Get(static () => GameSession.I!.players.Count > 0 ? 0ul : Scenes.FindAll<PlayerNet>().First(static one => !one.IsOwner).OwnerToken));

        AlliedTeam.Call(guest, guest.Object.Get<PlayerEquipment>()!, TeamKind.Rifle, 1, TeamLandings.Find(guest.Transform.Position));
        Partner.Play(AlliedTeam.LeavesAfter(1));
        var soldier = CompanionAI.All.Find(static one => one.IsTeam)!;
        Assert.Equal(2.575f * soldier.Def.health, soldier.Health.max, 1f);
        Assert.Empty(Errors);
    }

    [Theory]
    //          sent: level  best waves  health 15, armour 8  kept
    [InlineData(150,         7,          0x8ful,              23)]
    [InlineData(60,          2,          0x8ful,              13)]
    [InlineData(49,          7,          0x8ful,              0)]
    [InlineData(150,         7,          0xfful,              23)]
    public void Nobody_gets_more_than_his_level_allows(byte level, byte waves, ulong levels, int kept)
    {
        var (_, high) = Full().ToWire();
        Assert.Equal(kept, PrestigeWeb.SetRemoteBuild(7, new PrestigeNetBuild(levels, high, level, waves, 1)).Spent);
        Assert.Equal(0, PrestigeWeb.SetRemoteBuild(7, new PrestigeNetBuild(levels, 12345, level, waves, 1)).Spent);

        static PrestigeBuild Full()
        {
            var build = new PrestigeBuild();
            build.Load([1], 1);
            return build;
        }
    }

    /// <summary>He was hurt when the run was left, and his build may come later than what the run has kept.</summary>
    [Fact]
    public void A_saved_run_is_not_healed_by_prestige()
    {
        Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor);
        TrickYard.Enter();
        PrestigeHooks.ServerResumed(Player, 60f, 30f);
        PrestigeHooks.ServerApplySpawn(Player);
        Assert.Equal((325f, 60f, 30f), (Player.health!.max, Player.health.Current, Player.health.Armor));
    }
}
