/*
 * Plays whole matches in the game loop and checks what they leave in LiveRuz.D, where the counts
 * of deeds and the slots of daily and weekly tasks are kept. Each test sets the scene with Begin,
 * drives WaveDirector and the local player by hand, lets time pass with Loop or Partner, and reads
 * counts through Value. Game state is static, so the order matters: clock and tasks first, then
 * the squad, then the scene. Tests with a guest run the host here and reach the guest's own copy
 * of the game through partner.Do and partner.Get, so the same Value gives another player's count
 * there.
 */
namespace Quellor.Game.Tests;

/// <summary>What players do in a match moves their tasks and deeds, alone and as a guest, and by no more than they did.</summary>
public sealed class DailyMatchTests : GameTest
{
    /// <summary>Long enough ago for waves and deeds to be believed.</summary>
    private const float Apart = 2.5f;

    /// <summary>
    /// A Tuesday, one hour after midnight. Two days before it is a Sunday, so the jump in Begin
    /// crosses midnight and, where weeks start on Monday, the turn of the week as well.
    /// </summary>
    private static readonly DateTime Night = new(2027, 1, 5, 1, 0, 0, DateTimeKind.Utc);

    [Fact]
    public void A_match_moves_every_statistic_by_what_was_done_and_every_task_and_deed()
    {
        Begin();
        // Upgrades are for those who have come so far.
        Profile.AddXP(Profile.XpForRank(40));
        // Three companions and the player make the four that FullSquadMatches asks for. This must
        // stand before the scene is loaded, because the squad is made for the match.
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Grenadier, CompanionKind.Engineer];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(1f, 0.1f);
        var (player, director) = (PlayerCombat.Local!, WaveDirector.I!);
        // The test object is the key of this hold, and the same key releases it below. The player
        // must not fall by chance, as one more fall would change ReviveEvents and WavesNoDown.
        player.health!.Invulnerable.Hold(this);
        Shoot();

        var rack = Interactable.All.OfType<WeaponRack>().First(static one => one is { mode: RackMode.Gun, weapon.Name: "Wasp" });
        // Three things are taken in a row: the gun, its next tier and the frags. Together they are
        // the 3 of ArmoryBuys, while only the first moves GunsBought and only the second
        // GunUpgrades.
        Assert.True(player.OwnerApply(rack));
        Loop.StepFor(2f, 0.1f);
        Assert.True(player.OwnerApply(Interactable.All.OfType<WeaponRack>().First(static one => one is { mode: RackMode.Tier, weapon.Name: "Wasp" })));
        Assert.True(player.OwnerApply(Interactable.All.OfType<EquipmentStation>().First(static one => one.kind == EquipmentKind.Frags)));
        director.StartWave(6);
        Loop.StepFor(1f, 0.1f);
        ProgressionTracker.I!.AwardChallenge();
        var wren = CompanionAI.All.Find(static one => one.kind == CompanionKind.Wren)!;
        // Let go here so that the player can be knocked down in the next wave. In wave 6 only Wren
        // falls, which leaves that wave to count for WavesNoDown.
        player.health.Invulnerable.Release(this);
        HelpUp(wren.Object.Get<Downable>()!, player);
        director.CompleteWave();
        Loop.StepFor(1f, 0.1f);
        director.StartWave(7);
        Loop.StepFor(1f, 0.1f);
        // Now the roles are turned: Wren helps the player. It is the second ReviveEvents and the
        // one RevivedByCompanion, and it keeps wave 7 out of WavesNoDown.
        HelpUp(player.Object.Get<Downable>()!, wren);
        player.health.Invulnerable.Hold(this);
        director.CompleteWave();
        Loop.StepFor(1f, 0.1f);
        director.StartWave(100);
        // Waits at most 600 steps of 0.1, a minute of game time, for the extraction to be called.
        // If it never is, the loop ends anyway and the count of Extractions fails below.
        for (var left = 600; left > 0 && director.Extraction == ExtractPhase.None; left--) Loop.StepFor(0.1f, 0.1f);
        ProgressionTracker.I.FinishRun("Zirodidez", 100);

        // The sums follow from the steps above. Kills are 10: six from the classes of guns, one
        // blow, two from the grenade and one from the launcher. ExplosiveKills are the last three
        // of these. Whoever changes Shoot must change these numbers too.
        Dictionary<LiveStat, int> done = new()
        {
            [LiveStat.Kills] = 10, [LiveStat.Headshots] = 1, [LiveStat.KillsSidearm] = 1, [LiveStat.KillsSMG] = 1, [LiveStat.KillsRifle] = 1, [LiveStat.KillsShotgun] = 1, [LiveStat.KillsMarksman] = 1,
            [LiveStat.KillsLMG] = 1, [LiveStat.MeleeKills] = 1, [LiveStat.ExplosiveKills] = 3, [LiveStat.MultiKills] = 1, [LiveStat.WavesCleared] = 2, [LiveStat.WaveChallenges] = 1, [LiveStat.Revives] = 1,
            [LiveStat.ReviveEvents] = 2, [LiveStat.RevivedByCompanion] = 1, [LiveStat.WavesNoDown] = 1, [LiveStat.RunsFinished] = 1, [LiveStat.Extractions] = 1, [LiveStat.ArmoryBuys] = 3,
            [LiveStat.GunUpgrades] = 1, [LiveStat.GunsBought] = 1, [LiveStat.FullSquadMatches] = 1,
        };
        // Compares in both directions: a statistic that moved without being listed fails just as
        // one that was listed and did not move.
        Assert.Equal(Lines(done), Lines(Enum.GetValues<LiveStat>().Where(static stat => Value(stat) > 0).ToDictionary(static stat => stat, Value)));
        Assert.Equal(100, Achievements.Value(LiveRuz.D.achievements, Achievements.BestWave));

        // What only runs with others move stands in the next test. Paths of prestige are walked in menus.
        string[] elsewhere = ["ach_coop", "ach_coop_wave", "ach_path", "ach_s_collateral", "ach_s_ninelives", "ach_s_sidearmonly", "ach_mk4"];
        // The deeds still at zero must be exactly the ones named here and those of the other maps.
        // A new deed that this match does not move therefore fails until it is moved or listed.
        Assert.Equal(elsewhere.Concat(Achievements.All.Where(static def => def.Group == AchGroup.Maps && def.Id != "ach_map_zirodidez").Select(static def => def.Id)).Order(),
            Achievements.All.Where(static def => Achievements.Value(LiveRuz.D.achievements, def.Key) == 0).Select(static def => def.Id).Order());
        // A task in the pool must ask for something this match has moved, apart from the two
        // statistics named, so a new task on a statistic nobody raises is noticed.
        Assert.DoesNotContain(LiveChallenges.Pool, def => def.Stat is not (LiveStat.WaveReached or LiveStat.CoopRuns) && !done.ContainsKey(def.Stat));
        Assert.Empty(Errors);
    }

    /// <summary>Most soldiers stand more than one shot in the head.</summary>
    [Fact]
    public void A_shot_in_the_head_counts_when_it_kills_and_translations_say_so()
    {
        Begin();
        TrickYard.Enter();
        var (player, soldier) = (PlayerCombat.Local!, TrickYard.Meet(EnemyRole.Standard, 8f));
        // The head is found by its owner, since other bodies in the scene have hitboxes too.
        var head = Scenes.FindAll<Hitbox>().First(box => box.isHead && box.owner == soldier.Health).Object.Get<SphereCollider>()!;
        var (gun, from, landed) = (GameAssets.I!.weapons.First(static one => one.Name == "Wasp"), player.rig!.AimOrigin, 0);
        while (!soldier.Health!.IsDead)
        {
            Assert.Equal(0, Value(LiveStat.Headshots));
            // Aims anew at the middle of the head for each shot, as the soldier may have moved in
            // the time since the last one. The number of shots landed so far goes along with it.
            var report = Ballistics.FireShot(new Gunshot(gun, ShotAim.Along(from, Vector3.Normalize(head.Bounds.Center - from)), new ShotMake(1), player.Object, Team.Players, landed));
            Assert.True(report.headshot);
            // FireShot only works out the hit. The statistics hear of it through this call, and
            // the gun is put into the report for them.
            player.RaiseShotLanded(report with { gun = gun }, confirmed: true);
            landed++;
            Loop.StepFor(0.3f);
        }

        // More than one shot must have been needed, or the zero checked before each shot would
        // have proved nothing about hits that do not kill.
        Assert.Equal((true, 1), (landed > 1, Value(LiveStat.Headshots)));
        (string Language, string Kills)[] words =
        [
            ("de", "Abschüsse"), ("es", "bajas"), ("fr", "éliminations"), ("id", "kill"), ("ja", "キル"), ("ko", "처치"), ("pt", "baixas"), ("ru", "Убейте"), ("tr", "öldür"), ("zh", "击杀"),
        ];
        foreach (var (language, kills) in words)
        {
            Loc.Choice = language;
            // The English says only "land", so each translation has to contain that language's
            // word for a kill, in the task texts and in the deed's text with its full stop.
            Assert.All((string[])["Land 15 headshots", "Land 100 headshots", "Land 1,000 headshots."], text => Assert.Contains(kills, Loc.T(text), StringComparison.Ordinal));
        }
    }

    [Fact]
    public void A_gun_that_is_bought_and_upgraded_at_a_bench_counts_like_one_from_the_armory()
    {
        Begin();
        Profile.AddXP(Profile.XpForRank(40));
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 0.1f);
        var rack = Interactable.All.OfType<WeaponRack>().First(static one => one is { menuOnly: false, weapon.Name: "Kestrel" });
        // The same rack serves twice: the first use buys the gun, and the second, now that the
        // player has it, upgrades it. GunsBought must stay at 1 after the second.
        Assert.True(PlayerCombat.Local!.OwnerApply(rack));
        Assert.Equal((1, 0, 1), (Value(LiveStat.GunsBought), Value(LiveStat.GunUpgrades), (int)Achievements.Value(LiveRuz.D.achievements, Achievements.SetGuns)));
        Assert.True(PlayerCombat.Local.OwnerApply(rack));
        Assert.Equal((1, 1), (Value(LiveStat.GunsBought), Value(LiveStat.GunUpgrades)));
    }

    [Fact]
    public void A_guest_gets_what_he_did_and_not_what_his_host_makes_up()
    {
        // With a companion each they are four.
        GameSession.SquadInstead = [CompanionKind.Wren];
        // Begin is handed over to be run in the guest's copy, so it is his counts that start
        // fresh. The host's are not looked at in this test.
        using var partner = Coop.Match("Zirodidez", Begin);
        Partner.Play(1f);
        partner.Do(Shoot);
        WaveDirector.I!.StartWave(6);
        Partner.Play(1f);
        partner.Do(static () => ProgressionTracker.I!.AwardChallenge());
        var guest = GameSession.I!.players[1];
        // The host credits the guest with a thousand revives that never took place. Only a handful
        // may arrive, which the range of 1 to 6 checks below.
        for (var i = 0; i < 1_000; i++) guest.Object.Get<PlayerNet>()!.ServerAddRevive();
        Partner.Play(1f);
        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        var (stats, revives, wave) = partner.Get(static () =>
        {
            // Claims so large that 50 of them would overflow an int if they were simply added up.
            // The guest's Kills must still end between the 10 he made in Shoot and 60.
            for (var i = 0; i < 50; i++) PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = int.MaxValue }, confirmed: true);
            ProgressionTracker.I!.FinishRun("Zirodidez", int.MaxValue);
            LiveStat[] sure = [LiveStat.Headshots, LiveStat.KillsSidearm, LiveStat.MeleeKills, LiveStat.WavesCleared, LiveStat.WavesNoDown, LiveStat.WaveChallenges, LiveStat.CoopRuns, LiveStat.FullSquadMatches];
            // The counts that must be exact are joined into one string, so a single comparison
            // shows all of them. Revives and the best wave may vary a little and go back as
            // numbers.
            return (string.Join(", ", sure.Select(static stat => $"{stat} {Value(stat)}")), Value(LiveStat.Revives), (int)Achievements.Value(LiveRuz.D.achievements, Achievements.BestCoopWave));
        });
        Assert.Equal("Headshots 1, KillsSidearm 1, MeleeKills 1, WavesCleared 1, WavesNoDown 1, WaveChallenges 1, CoopRuns 1, FullSquadMatches 1", stats);
        Assert.InRange(revives, 1, 6);
        // The match stood in wave 6, so a run reported as finished in wave int.MaxValue may move
        // the best wave only to something near that.
        Assert.InRange(wave, 1, 10);
        Assert.InRange(partner.Get(static () => Value(LiveStat.Kills)), 10, 60);
    }

    [Fact]
    public void A_guest_has_called_the_extraction_though_his_host_waits_in_the_landing_zone_already()
    {
        using var partner = Coop.Match("Zirodidez", Begin);
        Partner.Play(1f);
        // Sets the start back by 6,000 seconds in the guest's copy, so that a leap from the first
        // wave to the final one can pass for a climb that took its time.
        partner.Do(static () => ProgressionTracker.I!.Believable.Begin(1, Clock.Time - 6_000f));
        // The host has to stand in the zone before the final wave starts. Then the phase reaches
        // Hold within the one second played below, and the guest has hardly any time to see
        // Called.
        PlayerCombat.Local!.motor!.Teleport(ExtractionZones.Placed["Zirodidez"].position, 0f);
        WaveDirector.I!.StartWave(ClimbTuning.FinalWave);
        Partner.Play(1f);
        Assert.Equal((ExtractPhase.Hold, 1), (WaveDirector.I.Extraction, partner.Get(static () => Value(LiveStat.Extractions))));
    }

    /// <summary>His line was broken as the helicopter was called.</summary>
    [Fact]
    public void A_guest_who_is_back_only_after_the_call_has_called_the_extraction_too()
    {
        Coop.MatchAlone("Zirodidez");
        PlayerCombat.Local!.health!.Invulnerable.Hold(this);
        var director = WaveDirector.I!;
        director.StartWave(ClimbTuning.FinalWave);
        Loop.StepFor(1f, 0.1f);
        using var partner = Coop.Guest(Begin);
        // Gives the guest up to 600 steps of a sixtieth, ten seconds, to show up among the host's
        // players.
        for (var left = 600; left > 0 && GameSession.I!.players.Count < 2; left--) Partner.Step(1f / 60f);
        Partner.Play(0.5f);
        // Makes sure of the case under test: the guest is in, the call was made without him, and
        // the hold has not begun.
        Assert.Equal(ExtractPhase.Called, director.Extraction);
        partner.Do(static () =>
        {
            ProgressionTracker.I!.Believable.Begin(1, Clock.Time - 6_000f);
            // Puts the guest back into the run as one who was there from wave 1, though his copy
            // joined only now.
            ProgressionTracker.I.RestoreRun(new RunSaveKit(), firstWave: 1);
        });
        PlayerCombat.Local.motor!.Teleport(director.ExtractionZone, 0f);
        Partner.Play(1f);
        Assert.Equal((ExtractPhase.Hold, 1), (director.Extraction, partner.Get(static () => Value(LiveStat.Extractions))));
    }

    [Fact]
    public void A_run_that_a_friend_joins_later_is_a_run_with_a_friend()
    {
        Begin();
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(2);
        Loop.StepFor(1f, 0.1f);
        // No setup is passed, because the count that is read at the end is the host's own.
        using var friend = Coop.Guest();
        Partner.Play(3f);
        ProgressionTracker.I!.FinishRun("Zirodidez", 2);
        Assert.Equal(1, Value(LiveStat.CoopRuns));
    }

    [Fact]
    public void Who_goes_home_after_a_wave_has_cleared_it()
    {
        Begin();
        // The Refresh inside Begin ran with the clock two days back. The tasks are brought up to
        // Night before one slot is overwritten by hand.
        LiveRuz.Refresh();
        LiveRuz.D.challenges.weekly.slots[1].id = "w_maps_3";
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 0.1f);
        WaveDirector.I!.StartWave(10);
        Loop.StepFor(0.3f, 0.1f);
        Assert.Empty(LiveRuz.D.challenges.weekly.slots[1].maps);
        WaveDirector.I.CompleteWave();
        // No step of the loop lies between the end of the wave and this check, so the map must be
        // entered within CompleteWave itself. Who leaves at once would otherwise lose it.
        Assert.Equal(["zirodidez"], LiveRuz.D.challenges.weekly.slots[1].maps);
    }

    [Fact]
    public void Whoever_leaves_a_match_that_goes_on_later_finds_the_deed_of_his_new_rank_in_the_menu()
    {
        Begin();
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.5f, 0.1f);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 0.1f);
        // The scene changes right after this with no step between, so nothing in the match can
        // notice the new rank. The deed has to be found in the menu, within the six seconds given
        // there.
        Profile.AddXP(Profile.XpForRank(10));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(6f, 0.1f);
        Assert.Equal(1, Achievements.Unlocked(LiveRuz.D.achievements, Achievements.Get("ach_rank")!));
    }

    [Theory]
    [InlineData(1, "Kill 75 enemies  ·  +50 XP in CHALLENGES")]
    [InlineData(Profile.MaxLevel, "Kill 75 enemies")]
    public void A_finished_task_promises_only_what_the_player_can_still_earn(int level, string said)
    {
        Begin();
        LiveRuz.Refresh();
        Profile.AddXP(Profile.XpForRank(level));
        (LiveRuz.D.challenges.daily.slots[0].id, LiveRuz.D.challenges.daily.slots[0].progress) = ("d_kills_100", 74);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 0.1f);
        // One kill takes the task from 74 to 75, which finishes it: its text asks for 75, whatever
        // the number in its id.
        PlayerCombat.Local!.FeelBlow(new ShotReport { hits = 1, kills = 1 });
        for (var left = 100; left > 0 && !Texts().Any(static text => text.StartsWith("Kill 75", StringComparison.Ordinal)); left--) Loop.Step(0.1f);
        Assert.Contains(said, Texts());

        // The game is gone in the middle of the wave, and starts anew.
        LiveRuz.ResetStatics();
        // With the statics dropped, D is read from what was stored. Finding 75 there shows that
        // the progress was saved at once and did not wait for the wave to end.
        Assert.Equal(75, LiveRuz.D.challenges.daily.slots[0].progress);

        static IEnumerable<string> Texts() => Scenes.FindAll<LocText>().Select(static text => text.Text);
    }

    /// <summary>Nobody has a use for them there.</summary>
    [Fact]
    public void Whoever_has_done_all_tasks_at_the_last_level_is_promised_no_tokens()
    {
        Begin();
        LiveRuz.Refresh();
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        var (daily, weekly) = (LiveRuz.D.challenges.daily.slots, LiveRuz.D.challenges.weekly.slots);
        // Every slot is filled far beyond its goal, then one of each kind is put a single kill
        // short, at 74 and at 499. So one blow finishes both sets together.
        foreach (var slot in daily.Concat(weekly)) slot.progress = 1_000_000;
        (daily[0].id, daily[0].progress, weekly[0].id, weekly[0].progress) = ("d_kills_100", 74, "w_kills_1500", 499);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 0.1f);
        PlayerCombat.Local!.FeelBlow(new ShotReport { hits = 1, kills = 1 });
        // In a wave, such news would wait for its end.
        WaveDirector.I!.Enabled = false;
        // Messages come and go on the screen, so all texts seen during 500 steps of 0.1, that is
        // 50 seconds, are gathered before anything is checked.
        var read = new HashSet<string>();
        for (var left = 500; left > 0; left--)
        {
            Loop.Step(0.1f);
            read.UnionWith(Scenes.FindAll<LocText>().Select(static text => text.Text));
        }

        Assert.Contains("ALL DAILY CHALLENGES DONE", read);
        Assert.Contains("ALL WEEKLY CHALLENGES DONE", read);
        Assert.DoesNotContain(read, static text => text.Contains("5X XP token", StringComparison.Ordinal));
    }

    [Fact]
    public void The_days_money_comes_with_the_first_wave_and_comes_back_when_the_run_is_lost_before_it_is_saved()
    {
        Begin();
        LiveRuz.Refresh();
        LiveRuz.D.supply.cash = 3_000;
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f, 0.1f);
        // Read before the first wave starts, as the payment is measured against it.
        var money = PlayerCombat.Local!.wallet!.Money;
        WaveDirector.I!.StartWave(1);
        Loop.StepFor(0.3f, 0.1f);
        WaveDirector.I.CompleteWave();
        Assert.True(PlayerCombat.Local.wallet.Money >= money + SupplyCash.PerMatch);
        // Of 3,000 there are 500 left, so 2,500 went into this match, and the amount is noted in
        // taken. That note is what allows it to be given back.
        Assert.Equal((500, SupplyCash.PerMatch), (LiveRuz.D.supply.cash, LiveRuz.D.supply.taken));

        // The game is gone at once, and starts anew.
        LiveRuz.ResetStatics();
        Scenes.LoadNow("MainMenu");
        LiveRuz.Refresh();
        // The run was never saved, so the whole sum is back and nothing counts as taken.
        Assert.Equal((3_000, 0), (LiveRuz.D.supply.cash, LiveRuz.D.supply.taken));
    }

    [Theory]
    [InlineData(WeaponClass.Sidearm, 15, 5,  1)]
    [InlineData(WeaponClass.Rifle,   1,  20, 0)]
    public void A_deed_of_a_whole_run_counts_what_was_done_before_the_run_was_left(WeaponClass first, int before, int after, int done)
    {
        // In the first case 15 and 5 sidearm kills make 20 only if those before the leaving still
        // count. In the second, 20 come afterwards, but the one rifle kill from before must still
        // spoil the deed.
        Begin();
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // A friend is there for a while.
        MatchConfig.mode = MatchMode.Coop;
        Loop.StepFor(0.1f);
        // Back to solo before the wave begins. The run must remember the friend all the same,
        // through leaving and resuming, which the 1 for CoopRuns checks at the end.
        MatchConfig.mode = MatchMode.Solo;
        WaveDirector.I!.StartWave(9);
        Loop.StepFor(0.1f);
        Kill(first, before);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.5f);
        GameSession.I!.Leave();
        Loop.StepFor(1f);
        // Must come before the scene is loaded, since it marks the next match on this map as the
        // saved run going on.
        Assert.True(RunSave.BeginResume("zirodidez"));
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        Kill(WeaponClass.Sidearm, after);
        ProgressionTracker.I!.FinishRun("Zirodidez", 10);
        Assert.Equal((done, 1), ((int)Achievements.Value(LiveRuz.D.achievements, Achievements.SidearmOnly), Value(LiveStat.CoopRuns)));

        static void Kill(WeaponClass kind, int count) =>
            PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = count, damageDealt = 50f, gun = GameAssets.I!.weapons.First(gun => gun.weaponClass == kind) }, confirmed: true);
    }

    /// <summary>The end of a wave gets everybody up.</summary>
    /// <param name="lies">Seconds before it.</param>
    [Theory]
    [InlineData(false, 0f,   1)]
    [InlineData(true,  0.5f, 0)]
    [InlineData(true,  0f,   0)]
    public void Only_who_stands_when_the_wave_is_over_has_stood_by(bool falls, float lies, int done)
    {
        BeginWithWren();
        var health = PlayerCombat.Local!.health!;
        if (falls) health.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Assert.Equal(falls, health.IsDowned);
        // With zero seconds no time passes between the fall and the end of the wave. A check made
        // only from time to time would miss that fall.
        Loop.StepFor(lies, 0.1f);
        WaveDirector.I!.CompleteWave();
        Assert.True(health.IsAlive);
        // Standing and falling exclude each other here: one who stood gets both deeds and no
        // ReviveEvents, while one who fell gets neither but is counted as got up, by the end of
        // the wave.
        Assert.Equal((done, done, 1 - done), ((int)Achievements.Value(LiveRuz.D.achievements, Achievements.Bystander), Value(LiveStat.WavesNoDown), Value(LiveStat.ReviveEvents)));
    }

    [Fact]
    public void A_companion_who_is_still_at_it_when_the_wave_ends_has_got_nobody_up()
    {
        BeginWithWren();
        var (body, wren) = (PlayerCombat.Local!.Object.Get<Downable>()!, CompanionAI.All[0]);
        body.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        wren.Transform.Position = body.Transform.Position + Vector3.UnitX;
        Assert.True(body.TryBeginRevive(wren));
        // Half a second of help, too short to finish. The check after the loop makes sure that
        // Wren is still at it when the wave ends.
        for (var left = 5; left > 0; left--)
        {
            body.TickRevive(wren, 0.1f);
            Loop.Step(0.1f);
        }

        Assert.True(body.IsRevivedBy(wren.Object));
        WaveDirector.I!.CompleteWave();
        // Getting up counts once, but the credit goes to the end of the wave and not to the
        // companion.
        Assert.Equal((false, 1, 0), (body.IsDowned, Value(LiveStat.ReviveEvents), Value(LiveStat.RevivedByCompanion)));
    }

    [Fact]
    public void Nor_has_he_got_up_a_guest()
    {
        GameSession.SquadInstead = [CompanionKind.Wren];
        using var partner = Coop.Match("Zirodidez", Begin);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(6);
        // Switched off so that the wave does not go its own way during the seconds played.
        // StartWave and CompleteWave still work when they are called.
        WaveDirector.I.Enabled = false;
        Partner.Play(6f);
        var body = GameSession.I!.players[1].Object.Get<Downable>()!;
        body.health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        CompanionAI.All[0].Transform.Position = body.Transform.Position + Vector3.UnitX;
        // After each of these steps he has heard everything.
        for (var left = 200; left > 0 && body.ReviveProgress < 0.2f; left--) Partner.Step(0.05f);
        // The guest must know that he is being helped. Otherwise the zero for RevivedByCompanion
        // would prove nothing.
        Assert.True(partner.Get(static () => PlayerCombat.Local!.Object.Get<Downable>()!.IsHelped));
        WaveDirector.I.CompleteWave();
        Partner.Play(0.5f);
        Assert.Equal((1, 0), partner.Get(static () => (Value(LiveStat.ReviveEvents), Value(LiveStat.RevivedByCompanion))));
    }

    /// <param name="done">Three falls in one run, and a wave cleared after them.</param>
    [Theory]
    [InlineData(3, 1)]
    [InlineData(2, 0)]
    public void A_guest_who_drops_out_and_comes_back_is_still_in_the_same_run(int falls, int done)
    {
        using var partner = Coop.Match("Zirodidez", () =>
        {
            Coop.Ada();
            Begin();
        });
        Partner.Play(1f);
        WaveDirector.I!.StartWave(6);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        for (var fall = 1; fall <= falls; fall++)
        {
            GameSession.I!.players[1].health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
            Partner.Play(0.6f);
            // He is down when the line breaks, and comes back so: that is one fall.
            if (fall == 2)
            {
                DropOut(partner);
                // The player is looked up in the list again instead of being kept in a variable,
                // so this is whoever holds the guest's place after his return.
                Assert.True(GameSession.I.players[1].health!.IsDowned);
            }

            GameSession.I.players[1].health!.Revive(1f);
            Partner.Play(0.6f);
        }

        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        // The two cases guard both sides: had the return wiped the count, three falls would not be
        // enough, and had it counted as a fall of its own, two would be.
        Assert.Equal(done, partner.Get(static () => (int)Achievements.Value(LiveRuz.D.achievements, Achievements.NineLives)));
    }

    /// <summary>Another friend hosts in between.</summary>
    [Fact]
    public void A_guest_who_goes_on_in_a_run_another_day_is_still_in_the_same_run()
    {
        const string Map = "zirodidez";
        using var partner = Coop.Match("Zirodidez", Begin);
        Partner.Play(1f);
        Fall(times: 2, wave: 6);
        RunSaveRuntime.I!.OnLeaving();
        // Keeps the saved run in memory, because the match played in between may write over it. It
        // is written back before the resume.
        RunSave.LoadChecked(Map, out var run);
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(6f);
        Assert.True(RunSave.Write(run!));
        Assert.True(RunSave.BeginResume(Map));
        NetSession.I.LoadMatch("Zirodidez");
        Partner.Play(6f);
        Fall(times: 1, wave: 7);
        // Two falls before and one after make the three that are needed, so the count must have
        // outlived a different run in between.
        Assert.Equal(1, partner.Get(static () => (int)Achievements.Value(LiveRuz.D.achievements, Achievements.NineLives)));

        static void Fall(int times, int wave)
        {
            WaveDirector.I!.StartWave(wave);
            WaveDirector.I.Enabled = false;
            Partner.Play(4f);
            for (; times > 0; times--)
            {
                GameSession.I!.players[1].health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
                Partner.Play(0.6f);
                GameSession.I.players[1].health!.Revive(1f);
                Partner.Play(0.6f);
            }

            WaveDirector.I.CompleteWave();
            Partner.Play(1f);
        }
    }

    /// <summary>He has killed and fallen in it before, and does neither afterwards.</summary>
    [Fact]
    public void A_guest_who_drops_out_and_comes_back_is_still_in_the_same_wave()
    {
        using var partner = Coop.Match("Zirodidez", () =>
        {
            Coop.Ada();
            Begin();
        });
        Partner.Play(1f);
        WaveDirector.I!.StartWave(6);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        partner.Do(static () => PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = 1 }, confirmed: true));
        GameSession.I!.players[1].health!.ApplyDamage(new DamageInfo { amount = 900f, attackerTeam = Team.Enemies });
        Partner.Play(0.6f);
        GameSession.I.players[1].health!.Revive(1f);
        Partner.Play(0.6f);
        DropOut(partner);
        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        // The wave counts as cleared by him, though his kill came before the break. His fall is
        // remembered too, and so the two deeds for staying on his feet are withheld.
        Assert.Equal((1, 0, 0), partner.Get(static () => (Value(LiveStat.WavesCleared), Value(LiveStat.WavesNoDown), (int)Achievements.Value(LiveRuz.D.achievements, Achievements.Bystander))));
    }

    /// <summary>He was away as it began, and leaves before the next one does.</summary>
    [Fact]
    public void A_guest_who_comes_back_in_the_middle_of_a_wave_has_come_to_it()
    {
        using var partner = Coop.Match("Zirodidez", () =>
        {
            Coop.Ada();
            Begin();
        });
        Partner.Play(1f);
        WaveDirector.I!.StartWave(1);
        WaveDirector.I.Enabled = false;
        Partner.Play(4f);
        // Cut before wave 1 ends, so the guest hears neither of its end nor of the start of wave
        // 2.
        partner.Cut();
        WaveDirector.I.CompleteWave();
        WaveDirector.I.StartWave(2);
        // The line is cut already, so what matters here is the rest of it: the wait, the repaired
        // line and the way back into the match.
        DropOut(partner);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        // He gets wave 2 for being in it, without having seen it start or end, in the deed as well
        // as in his profile.
        Assert.Equal((2, 2), partner.Get(static () => ((int)Achievements.Value(LiveRuz.D.achievements, Achievements.BestCoopWave), Profile.BestWave("Zirodidez"))));
    }

    /// <summary>The line breaks, and he goes back with one press.</summary>
    private static void DropOut(Partner partner)
    {
        partner.Cut();
        // Twelve seconds for the guest's game to give up on the line and offer the way back. The
        // button "Yes" must be there when it is clicked below.
        Partner.Play(12f);
        partner.Cut(cut: false);
        partner.Do(static () => Scenes.FindObject("Yes")!.Get<UiButton>()!.Click());
        // Waits up to 15 seconds, 900 steps of a sixtieth, until the guest has a player again in
        // his own copy.
        for (var left = 900; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Step(1f / 60f);
        Partner.Play(4f);
    }

    /// <summary>Also run in the partner's copy of the game.</summary>
    /// <summary>The two of them stand in wave 6.</summary>
    private static void BeginWithWren()
    {
        Begin();
        GameSession.SquadInstead = [CompanionKind.Wren];
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(6f, 0.1f);
        WaveDirector.I!.StartWave(6);
        Loop.StepFor(0.3f, 0.1f);
    }

    /// <summary>
    /// Refreshes once in the past and only then sets the clock to Night, so the game meets a new
    /// day as it would after a pause. The zone is fixed because 01:00 UTC is still the evening
    /// before in places west of it, which would change the day of the tasks. The tracker is booted
    /// last, with the final time.
    /// </summary>
    private static void Begin()
    {
        LiveRuzClock.Zone = TimeZoneInfo.Utc;
        Clock.SetUtc(Night.AddDays(-2));
        LiveRuz.Refresh();
        Clock.SetUtc(Night);
        LiveRuzTracker.Boot();
    }

    /// <summary>One with each class of guns, a blow, two with a grenade, and one with a gun that fires such.</summary>
    private static void Shoot()
    {
        var player = PlayerCombat.Local!;
        foreach (var kind in Enum.GetValues<WeaponClass>())
        {
            player.RaiseShotLanded(new ShotReport { hits = 1, kills = 1, headKills = kind == WeaponClass.Rifle ? 1 : 0, damageDealt = 50f, gun = GameAssets.I!.weapons.First(gun => gun.weaponClass == kind) }, confirmed: true);
            // The pause keeps the single kills apart. Only the grenade's two are meant to make a
            // MultiKill, and the expected count of 1 relies on it.
            Loop.StepFor(Apart, 0.1f);
        }

        player.FeelBlow(new ShotReport { hits = 1, kills = 1 });
        Loop.StepFor(Apart, 0.1f);
        // A report without a gun is counted as a grenade. The launcher's kill below does have a
        // gun, and must be explosive because of its kind.
        player.RaiseShotLanded(new ShotReport { hits = 1, kills = 2 }, confirmed: true);
        player.RaiseShotLanded(new ShotReport { hits = 1, kills = 1, gun = GameAssets.I!.mapRewardWeapons.First(static gun => gun.rewardMech == RewardGunMech.GrenadeLauncher) }, confirmed: true);
    }

    /// <summary>
    /// Knocks the body down and has the helper get it up within 12 seconds. It serves both ways
    /// round, for a companion helped by the player and the reverse. The armor goes first so that it
    /// cannot soften the blow.
    /// </summary>
    private static void HelpUp(Downable body, Component helper)
    {
        body.health!.LoseArmor();
        body.health.ApplyDamage(new DamageInfo { amount = 5_000f, kind = DamageKind.Fall });
        Assert.True(body.IsDowned);
        for (var time = 0f; time < 12f && body.IsDowned; time += 0.1f)
        {
            // Put beside the body again in each step, as a helper who walks off or is pushed away
            // would break off the revive.
            helper.Transform.Position = body.Transform.Position + Vector3.UnitX;
            // Begins only if nobody is at it, since a companion may have started by himself.
            if (!body.IsBeingRevived) body.TryBeginRevive(helper);
            body.TickRevive(helper, 0.1f);
            Loop.Step(0.1f);
        }

        Assert.False(body.IsDowned);
        Loop.StepFor(0.5f, 0.1f);
    }

    /// <summary>
    /// Reads from the copy of the game it runs in: called directly it is the host's count, inside
    /// partner.Get the guest's.
    /// </summary>
    private static int Value(LiveStat stat) => (int)Achievements.Value(LiveRuz.D.achievements, Achievements.KeyOf(stat) ?? "");

    /// <summary>
    /// Sorted by statistic, so the order in which a dictionary was filled does not matter, and one
    /// to a line, so a failure shows which count is off.
    /// </summary>
    private static string Lines(Dictionary<LiveStat, int> counts) => string.Join('\n', counts.OrderBy(static count => count.Key).Select(static count => $"{count.Key} {count.Value}"));
}
