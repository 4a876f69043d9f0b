/*
 * Plays matches to check that bought prestige levels change health, armour, damage, revival and
 * prices by the right amount, and that dying, rejoining or resuming does not add them twice.
 * Points are bought first, mostly through Veteran, because a running match refuses purchases; then
 * a scene or a match for two is entered, time is stepped by hand and the bodies are read. Tests
 * with a partner run a second game, and the closures given to it see that game's own statics.
 * Gives rewrites a row of the shared track table for the length of one action and puts it back
 * afterwards.
 */
namespace Quellor.Game.Tests;

/// <summary>What spent points do to bodies in a match, and that nothing is ever counted twice.</summary>
public sealed class PrestigeMatchTests : GameTest
{
    /// <summary>
    /// Looked up anew on each use, so it follows a reloaded scene, and in a closure that a partner
    /// runs it means the partner's own player, not the host's.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    /// <summary>
    /// Brings the profile to the highest level and fills the given tracks, in whichever game calls
    /// it. It has to run before the match, since purchases are refused there.
    /// </summary>
    private static void Veteran(params PrestigeTrack[] full)
    {
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        // BuyTo goes as far as a track allows, so the same limit does for health with its 15
        // levels and for armour, which is full at 8.
        foreach (var track in full) Assert.True(PrestigeWeb.BuyTo(track, PrestigeWebData.MaxLevel));
    }

    /// <summary>
    /// Kills the player and his companion three times and compares them with their first life. A
    /// bonus multiplied onto the current maximum, and not onto the base, would grow from life to
    /// life.
    /// </summary>
    [Fact]
    public void However_often_he_comes_back_he_is_as_strong_as_at_first()
    {
        Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor, PrestigeTrack.SquadHealth, PrestigeTrack.SquadDamage);
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var wren = CompanionAI.All[0];
        var (strong, hits) = (wren.Health.max, wren.Sidearm!.damageScale);
        // Fifteen levels of 10.5% make +157.5%, so the companion has 2.575 times the health in his
        // definition. The tolerance of 1 leaves room for rounding.
        Assert.Equal(2.575f * wren.Def.health, strong, 1f);
        for (var life = 0; life < 3; life++)
        {
            // Health is 100 plus 15 levels of 15, which makes 325, and a full armour track brings
            // the armour to 250.
            Assert.Equal((325f, 325f, 250f), (Player.health!.max, Player.health.Current, Player.health.Armor));
            Assert.Equal((strong, strong, hits), (wren.Health.max, wren.Health.Current, wren.Sidearm.damageScale));
            Player.health.Kill(default);
            wren.Health.Kill(default);
            // The end of a wave brings the dead back, which the next pass relies on. The event is
            // raised by hand, so no wave has to be fought.
            WaveDirector.PhaseChanged.Raise(WavePhase.WaveComplete);
        }

        // Neither spending nor taking back works while a match is running, so strength cannot
        // change halfway through it.
        Assert.False(PrestigeWeb.BuyTo(PrestigeTrack.WeaponDamage, 1));
        Assert.False(PrestigeWeb.ResetActive());
        Assert.Empty(Errors);
    }

    /// <summary>The page said PISTOL and 100 to somebody who begins with a map's gun and wears more from the start.</summary>
    [Fact]
    public void The_page_of_maps_names_what_the_player_begins_with()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Assert.True(PrestigeWeb.AutoSpend());
        MapRewardGuns.RunEnded("Zirodidez", 50);
        Assert.True(MapRewardGuns.SelectSecondary(0));
        // Taken from the catalogue before the map is loaded, so it is a forecast that the real
        // player is then measured against.
        var told = MapStartKit.Lines(MapCatalog.Get("zirodidez")!);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Assert.StartsWith($"${Player.wallet!.Money} · {Player.health!.Armor:0} ARMOR · {Player.Current!.data.displayName.ToUpperInvariant()}\n", told);
        // Shows that the automatic spending did reach armour. With the plain 100, the comparison
        // above would say nothing about points.
        Assert.True(Player.health.Armor > 100f);
    }

    /// <summary>The track for the squad's damage: guns are not all that a squad fights with.</summary>
    [Fact]
    public void Whatever_a_squad_blows_up_feels_its_points()
    {
        // The factor of a full track: the usual 1 and 1.875 on top. Damage below is this times the
        // weapon's own figure, so a claymore of 240 comes to 690.
        const float full = 2.875f;
        Veteran(PrestigeTrack.SquadDamage);
        GameSession.SquadInstead = [CompanionKind.Grenadier, CompanionKind.Harrier];
        TrickYard.Enter();
        WaveDirector.I!.StartWave(20);
        List<float> blasts = [];
        // Collects the damage of the explosions from here on. The waits below look for an exact
        // product in the list, so blasts of other strengths do no harm.
        Explosions.Exploded.ListenAlways(blast => blasts.Add(blast.Damage));

        var gear = Player.Object.Get<PlayerEquipment>()!;
        // The grenade has been cooked for two seconds already, which is why one more second is
        // enough to wait for it.
        gear.ThrowFrom(Player.Transform.Position + Vector3.UnitY, Vector3.UnitZ, cooked: 2f);
        Assert.True(TrickYard.Until(() => blasts.Contains(full * PlayerEquipment.FragDamage), 1f));
        gear.SetStartKit(0, 0, 1);
        // He looks down by 40 degrees before the key and the click, so that the claymore goes onto
        // the ground ahead of him.
        Player.motor!.AddLook(0f, 40f);
        Press("key/h", 0.1f, after: 0.3f);
        Press("mouse/leftButton", 0.1f, after: 0.3f);
        Loop.StepFor(1.2f);
        var soldier = TrickYard.Meet(EnemyRole.Armored, 3f);
        // With so much health he outlives the claymore and can serve as the grenadier's target
        // next.
        soldier.Health!.ResetFull(100_000f);
        Assert.True(TrickYard.Until(() => blasts.Contains(full * 240f), 1f), "the claymore");

        // Switched off, he stays where he is put, and the grenadier has up to 15 seconds to throw
        // at him.
        soldier.Enabled = false;
        soldier.Transform.Position = new Vector3(14f, 0f, 10f);
        Assert.True(TrickYard.Until(() => blasts.Contains(full * CompanionDefs.Get(CompanionKind.Grenadier).blastDamage), 15f), "Brant's grenades");
        // He has to be gone before the drone comes, or the squad could go on firing at him.
        soldier.Object.DestroyNow();

        var drone = TrickYard.Meet(EnemyRole.Hornet, 20f);
        var rockets = 0f;
        drone.Enabled = false;
        drone.Transform.Position += 4f * Vector3.UnitY;
        drone.Health!.ResetFull(100_000f);
        // Rockets are measured by what arrives at the drone, not by the blast itself. Other kinds
        // of damage leave the highest value as it was, so bullets cannot end the wait.
        drone.Health.Damaged.ListenAlways(hit => rockets = hit.kind == DamageKind.Explosion ? Math.Max(rockets, hit.amount) : rockets);
        Assert.True(TrickYard.Until(() => rockets > 0f, 15f), "Rey's rockets");
        // What arrives has also been scaled by FriendlyBlast for this body, so that factor belongs
        // in the expected value: 2.875 times 420 is 1207.5 before it.
        Assert.Equal(full * 420f * Explosions.FriendlyBlast(drone.Combatant!), rockets, 1f);
    }

    /// <summary>
    /// Compares the card with the living companion, not with a fixed number, so it keeps up with
    /// changes to his base health. A full revive track brings the time down to 2.0 s.
    /// </summary>
    [Fact]
    public void The_card_of_a_companion_says_how_strong_he_is_with_his_players_points()
    {
        Veteran(PrestigeTrack.SquadHealth, PrestigeTrack.SquadRevive);
        GameSession.SquadInstead = [CompanionKind.Wren];
        TrickYard.Enter();
        var stats = CompanionBriefs.Stats(CompanionDefs.Wren);
        Assert.Equal(($"{CompanionAI.All[0].Health.max:0}", "2.0 s"), (stats[1].Text, stats[2].Text));
        Assert.StartsWith("Gets you up in 2.0 s.", CompanionBriefs.ReviveLine(CompanionDefs.Wren));
    }

    /// <summary>No track gives any of these yet. All that it takes is another row in the table.</summary>
    [Fact]
    public void A_track_can_give_whatever_a_match_asks_for()
    {
        // The track has to be full, because Gives divides the value at the top among its levels.
        // With fewer bought, the hooks would return less than the table expects.
        Veteran(PrestigeTrack.PlayerHealth);
        TrickYard.Enter();
        var gear = Player.Object.Get<PlayerEquipment>()!;
        (PrestigeStat Stat, float AtTheTop, float Usual, float With, Func<float> Now)[] all =
        [
            (PrestigeStat.HeadshotDamage, 0.5f,  1f,   1.5f, () => Scales().Head / Scales().Body),
            (PrestigeStat.MaxArmor,       150f,  250f, 400f, () => PrestigeHooks.ArmorCap(Player)),
            (PrestigeStat.FragCarry,      3f,    4f,   7f,   () => gear.FragCap),
            (PrestigeStat.SentryCount,    1f,    2f,   3f,   () => gear.SentryRoom),
            (PrestigeStat.Sentry,         1f,    1f,   2f,   () => PrestigeHooks.SentryHealthScale(gear)),
            (PrestigeStat.EquipDamage,    0.25f, 1f,   1.25f, () => PrestigeHooks.SquadBlastScale(gear)),
            (PrestigeStat.Cash,           0.5f,  40f,  60f,  () => PrestigeHooks.KillCash(Player.wallet!, 40)),
            (PrestigeStat.AmmoPrice,      0.33f, 250f, 170f, () => PrestigeHooks.AmmoPrice(250, Player)),
            (PrestigeStat.ReviveSpeed,    1f,    1f,   2f,   () => PrestigeHooks.PlayerReviveScale(Player)),
            (PrestigeStat.BleedoutTime,   1f,    1f,   2f,   () => PrestigeHooks.BleedoutScale(Player.Object)),
        ];
        // Every row is read twice: with the usual table, and while the health track gives that
        // stat instead. A new row needs the value at the top, the value without it, the value with
        // it and a way to read it. For example, armour may rise to 250 plus 150, so 400, and
        // ammunition for 250 less 33% is 167.5, which is rounded to 170.
        foreach (var (stat, top, usual, with, now) in all)
        {
            // The stat stands on both sides so that a failure names the row it came from.
            Assert.Equal((stat, usual), (stat, now()));
            Gives(stat, top, () => Assert.Equal(with, now(), 0.001f));
        }

        (float Body, float Head) Scales()
        {
            PrestigeHooks.ShotScales(Player.Object, out var body, out var head);
            return (body, head);
        }
    }

    /// <summary>
    /// Covers three stats that act on an event and not all the time: falling low, killing with a
    /// gun and the beginning of a wave.
    /// </summary>
    [Fact]
    public void Armor_helps_who_is_nearly_down_once_a_wave_and_who_has_shot_somebody_for_a_moment()
    {
        Veteran(PrestigeTrack.PlayerHealth);
        TrickYard.Enter();
        var health = Player.health!;
        // He starts without armour, so that the 60 found later can have come from nowhere but the
        // stat.
        health.LoseArmor();
        Gives(PrestigeStat.EmergencyArmor, 60f, () =>
        {
            health.ServerSetCurrent(0.2f * health.max);
            Loop.StepFor(0.1f);
            Assert.Equal(60f, health.Armor);
            health.LoseArmor();
            // Brought low a second time in the same wave, he must get nothing. Armour is taken off
            // first, or the 60 from before would hide that.
            health.ServerSetCurrent(0.2f * health.max);
            Loop.StepFor(0.1f);
            Assert.Equal(0f, health.Armor);
        });
        Gives(PrestigeStat.GunKillResist, 0.4f, () =>
        {
            // The blow names the player as attacker, his team and a bullet, so that it counts as
            // his kill with a gun.
            TrickYard.Meet(EnemyRole.Standard, 8f).Health!.Kill(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players, kind = DamageKind.Bullet });
            Loop.StepFor(0.1f);
            // 40% less damage leaves a factor of 0.6. Two seconds later it must be exactly 1
            // again.
            Assert.Equal(0.6f, health.IncomingScale, 0.001f);
            Loop.StepFor(2f);
            Assert.Equal(1f, health.IncomingScale);
        });
        Gives(PrestigeStat.SelfRevive, 1f, () =>
        {
            // Wave 11 gives nothing and wave 20 does. The first check also proves that he did not
            // have one already.
            PrestigeHooks.ServerWaveBegins(11, [Player]);
            Assert.False(Player.Object.Get<PlayerEquipment>()!.HasSelfRevive);
            PrestigeHooks.ServerWaveBegins(20, [Player]);
            Assert.True(Player.Object.Get<PlayerEquipment>()!.HasSelfRevive);
        });
    }

    /// <summary>For a moment, the track that the player has filled gives something else.</summary>
    private static void Gives(PrestigeStat stat, float atTheTop, Action then)
    {
        // A reference into the static table and not a copy, so the assignment below is seen at
        // once by the hooks that read it.
        ref var row = ref PrestigeWebData.Tracks[(int)PrestigeTrack.PlayerHealth];
        var usual = row;
        // The table holds the gain of one level, hence the division: 60 armour over 15 levels is 4
        // for each. Levels and name stay, so the bought build still fits the row.
        row = (usual.Levels, atTheTop / usual.Levels, stat, usual.Name);
        try
        {
            then();
        }
        finally
        {
            // Runs also when an assertion in the action throws. The table is static, and a changed
            // row would spoil whatever test comes next.
            PrestigeWebData.Tracks[(int)PrestigeTrack.PlayerHealth] = usual;
        }
    }

    /// <summary>His build comes after his body. Whoever sent another whenever he is hurt would be healed by it each time.</summary>
    [Fact]
    public void A_partner_has_what_he_came_with_and_cannot_change_it()
    {
        using var partner = Coop.Match("Zirodidez", static () => Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor, PrestigeTrack.SquadHealth));
        var guest = GameSession.I!.players[1];
        var health = guest.health!;
        Assert.Equal((325f, 325f, 250f), (health.max, health.Current, health.Armor));
        // Both games must agree on the guest's health, while the host, who has bought nothing,
        // keeps his 100.
        Assert.Equal(325f, partner.Get(static () => Player.health!.max));
        Assert.Equal(100f, Player.health!.max);

        health.ServerSetCurrent(50f);
        health.LoseArmor();
        // An empty build and then the full one again, with health 15 in the lowest four bits and
        // armour 8 in the next. Taking either would change his maximum or refill him.
        foreach (var told in new[] { 0ul, 0x8fful })
        {
            partner.Do(() => Player.Object.Get<PlayerNet>()!.Tell(PrestigeWeb.NetBuild with { low = told }));
            Partner.Play(0.3f);
        }

        Assert.Equal((325f, 0f), (health.max, health.Armor));
        // A range, because health may move a little from 50 in the 0.6 seconds played. Healed by
        // the build, he would be at 325.
        Assert.InRange(health.Current, 1f, 90f);

        var token = partner.Get(static () => PrestigeWeb.OwnerToken);
        Assert.Equal(token, health.Object.Get<PlayerNet>()!.OwnerToken);
        Assert.Equal(0ul, partner.Get(static () => GameSession.I!.players.Count > 0 ? 0ul : Scenes.FindAll<PlayerNet>().First(static one => !one.IsOwner).OwnerToken));

        AlliedTeam.Call(guest, guest.Object.Get<PlayerEquipment>()!, TeamKind.Rifle, 1, TeamLandings.Find(guest.Transform.Position));
        Partner.Play(AlliedTeam.LeavesAfter(1));
        var soldier = CompanionAI.All.Find(static one => one.IsTeam)!;
        // The host has no points, so the factor can come only from the build of the guest who
        // called the soldier.
        Assert.Equal(2.575f * soldier.Def.health, soldier.Health.max, 1f);
        Assert.Empty(Errors);
    }

    /// <summary>He has taken them back, and given out only one so far. In the match he can't.</summary>
    [Fact]
    public void Whose_host_begins_while_he_gives_out_his_points_anew_fights_with_all_of_them()
    {
        using var partner = Coop.Lobby(static () => Veteran(PrestigeTrack.PlayerHealth));
        partner.Do(static () => MenuScreen.Open<PrestigePage>());
        foreach (var button in new[] { "RESET", "Yes" })
        {
            Partner.Play(1.5f);
            partner.Do(() => Scenes.FindObject(button)!.Get<UiButton>()!.Click());
        }

        Partner.Play(1.5f);
        // The tuple is evaluated from left to right: the spent points are read as 0 first, and
        // then one level of armour is bought.
        Assert.Equal((0, true), partner.Get(static () => (PrestigeWeb.Active.Spent, PrestigeWeb.BuyTo(PrestigeTrack.PlayerArmor, 1))));
        NetSession.I!.LoadMatch("Zirodidez");
        // Waits up to 30 seconds, until the new session is live and has both players in it.
        for (var left = 60; left > 0 && GameSession.I.Live() is not { players.Count: 2 }; left--) Partner.Play(0.5f);
        Partner.Play(0.5f);
        Assert.Equal(325f, GameSession.I!.players[1].health!.max);
        // The 15 levels he had taken back are his again, and the one he gave out meanwhile stays
        // beside them.
        Assert.Equal((15, 1), partner.Get(static () => (PrestigeWeb.Active.Level(PrestigeTrack.PlayerHealth), PrestigeWeb.Active.Level(PrestigeTrack.PlayerArmor))));
        Assert.Empty(Errors);
    }

    /// <summary>The host may hear who he is some frames before it hears what he has earned.</summary>
    /// <param name="dead">He was, until the wave was over.</param>
    /// <param name="reset">He has taken his points back meanwhile, and plays on with those he had.</param>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void A_partner_who_comes_back_is_as_strong_as_at_first(bool dead, bool reset)
    {
        using var partner = Coop.Match("Zirodidez", static () => Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor));
        Partner.Play(4f);
        WaveDirector.I!.StartWave(12);
        // The director is switched off so that the wave stays open until the test completes it,
        // which must happen while the partner is away.
        WaveDirector.I.Enabled = false;
        if (dead) GameSession.I!.players[1].health!.Kill(default);
        Partner.Play(0.5f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        WaveDirector.I.CompleteWave();

        if (reset) Assert.True(partner.Get(static () => PrestigeWeb.ResetActive()));
        Coop.Join(partner);
        // Steps of 1/240 second, for up to about 17 seconds, stop at the frame in which he
        // appears. Coarser steps could jump over the frames between his arrival and that of his
        // build.
        for (var left = 4_000; left > 0 && GameSession.I!.players.Count == 1; left--) Partner.Step(1f / 240f);
        Partner.Play(1f, 1f / 240f);
        var health = GameSession.I!.players[1].health!;
        Assert.Equal((325f, 325f, 250f), (health.max, health.Current, health.Armor));
        Assert.Empty(Errors);
    }

    /// <summary>The wave in which he died was cleared without him, and then his host left, too.</summary>
    [Fact]
    public void A_partner_who_left_dead_stands_again_with_his_armour_when_the_run_goes_on_another_day()
    {
        using var partner = Coop.Match("Zirodidez", static () => Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor));
        Partner.Play(4f);
        WaveDirector.I!.StartWave(12);
        WaveDirector.I.Enabled = false;
        GameSession.I!.players[1].health!.Kill(default);
        Partner.Play(0.5f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        // Saves the run as leaving does, with the partner away and his death already made good by
        // the cleared wave.
        RunSaveRuntime.I!.OnLeaving();

        Assert.True(RunSave.BeginResume("zirodidez"));
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(3f);
        // A break of ten minutes keeps the next wave from starting while he is still joining.
        WaveDirector.I!.ServerSetBreak(600f);
        Coop.Join(partner);
        for (var left = 120; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
        Partner.Play(1f);
        var health = GameSession.I!.players[1].health!;
        Assert.Equal((325f, 325f, 250f), (health.max, health.Current, health.Armor));
        Assert.Empty(Errors);
    }

    /// <summary>A wave may bring a point long before a player's level lets him spend any.</summary>
    [Theory]
    [InlineData(30, "SE DÉBLOQUE AU NIVEAU 50")]
    [InlineData(50, "À dépenser dans le menu principal")]
    public void A_new_point_is_told_with_what_he_can_do_with_it(int level, string told)
    {
        Loc.Choice = "fr";
        Profile.AddXP(Profile.XpForRank(level));
        TrickYard.Enter();
        // The first wave that brings a point, taken from the table so that the test follows it.
        var wave = PrestigeWebData.MilestoneWaves[0];
        WaveDirector.I!.StartWave(wave);
        // It is read once the fight is over.
        WaveDirector.I.BeginIntermission(wave + 1, 60f);
        for (var left = 30; left > 0 && !SideNotice.Visible; left--) Loop.StepFor(0.5f, 1f / 30f);
        Assert.Contains(Scenes.FindAll<UiText>(), text => text.Text == told);
    }

    /// <summary>
    /// The host cuts a build to the points that the told level and waves can have brought. Level 60
    /// brings 11 and two waves 2 more, so 13 of the 23 levels stay. Below level 50 nothing stays,
    /// whatever the waves. In the last row armour claims 15 and is cut to its 8.
    /// </summary>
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
        // With another high word the whole build is turned down, though its levels are the same as
        // before.
        Assert.Equal(0, PrestigeWeb.SetRemoteBuild(7, new PrestigeNetBuild(levels, 12345, level, waves, 1)).Spent);

        static PrestigeBuild Full()
        {
            var build = new PrestigeBuild();
            build.Load([1], 1);
            return build;
        }
    }

    /// <summary>He looks into the pause menu. The run was saved with fewer points than he has spent since.</summary>
    [Fact]
    public void A_run_that_goes_on_with_older_perks_offers_no_points_that_are_spent()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Assert.True(PrestigeWeb.BuyTo(PrestigeTrack.PlayerHealth, 1));
        // Kept before the rest is spent, so that the match can be given a build with a single
        // level in it.
        var saved = PrestigeWeb.NetBuild;
        Assert.True(PrestigeWeb.AutoSpend());
        var left = PrestigeWeb.AvailablePoints;
        TrickYard.Enter();
        PrestigeWeb.SetMatchBuild(GameSession.I!, saved);
        MenuScreen.Open<PrestigePage>();
        Loop.StepFor(0.1f);
        Assert.Contains(Scenes.FindAll<UiText>(), text => text.Text == $"{PrestigePage.Points(0)}  ·  {left} FOR LATER");
    }

    /// <summary>He was hurt when the run was left, and his build may come later than what the run has kept.</summary>
    [Fact]
    public void A_saved_run_is_not_healed_by_prestige()
    {
        Veteran(PrestigeTrack.PlayerHealth, PrestigeTrack.PlayerArmor);
        TrickYard.Enter();
        // What the run has kept is set first and the build comes after it. The build may raise the
        // maximum to 325 but must leave the 60 health and 30 armour alone.
        PrestigeHooks.ServerResumed(Player, 60f, 30f);
        PrestigeHooks.ServerApplySpawn(Player);
        Assert.Equal((325f, 60f, 30f), (Player.health!.max, Player.health.Current, Player.health.Armor));
    }

    /// <summary>
    /// A companion's strength follows his leader's points. The guest has none, so his companion
    /// starts with the plain health, and the host's full track applies once the guest has left.
    /// </summary>
    [Fact]
    public void Whoever_a_partner_leaves_behind_is_as_strong_as_his_new_leader_makes_him()
    {
        Veteran(PrestigeTrack.SquadHealth);
        GameSession.SquadInstead = null;
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        NetSession.I!.LoadMatch("Zirodidez");
        Loop.StepFor(1f);
        using var partner = Coop.Guest(() => GameSession.SquadInstead = null);
        Partner.Play(3f);
        // Found by not following the host, and held on to, so that the same companion is checked
        // before and after the change of leader.
        var left = CompanionAI.All.Find(static one => one.Leader != Player)!;
        Assert.Equal(left.Def.health, left.Health.max);
        partner.Do(() => GameSession.I!.Leave());
        Partner.Play(1f);
        Assert.Equal(Player, left.Leader);
        Assert.Equal(2.575f * left.Def.health, left.Health.max, 1f);
        Assert.Empty(Errors);
    }
}
