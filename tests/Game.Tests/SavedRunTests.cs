/*
 * Plays whole matches through the game's own loop and checks that a run which is left, lost or
 * interrupted comes back with what it had, or ends where it should. A typical test loads the map
 * with Play, jumps to a wave with Clear, goes out with Leave and comes back with Resume, and then
 * compares the state or the texts on the screen. Tests for two add a Partner, whose side is
 * reached through Do and Get while Partner.Play moves the match on. Much of the state is static,
 * such as the squad, the armed checkpoint and the pending resume, so it has to be set before the
 * scene is loaded that reads it.
 */
using System.Text.Json;

namespace Quellor.Game.Tests;

/// <summary>A run is left and gone on with, in a whole match.</summary>
public sealed class SavedRunTests : GameTest
{
    /// <summary>
    /// The id under which runs are saved and checkpoints armed. Scenes and Profile.BestWave are
    /// asked for "Zirodidez" with a capital letter instead, so the two spellings aren't
    /// interchangeable here.
    /// </summary>
    private const string Map = "zirodidez";

    /// <summary>
    /// System.Text.Json leaves public fields out unless it is told to include them. Without this,
    /// whatever the kit keeps in fields would drop out of the text, and the comparison in
    /// Everything would pass without having looked at it.
    /// </summary>
    private static readonly JsonSerializerOptions Fields = new() { IncludeFields = true };

    /// <summary>
    /// xUnit builds a new instance for each test case, so this squad is set again before each one.
    /// Tests that need other companions, or none, overwrite it before they load a match.
    /// </summary>
    public SavedRunTests()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Engineer];
    }

    /// <summary>
    /// Looked up at each use and not kept, so a test can go on using it after the scene has been
    /// loaded again and another match has its own player.
    /// </summary>
    private static PlayerCombat Player => PlayerCombat.Local!;

    private static PlayerEquipment Gear => Player.Object.Get<PlayerEquipment>()!;

    /// <summary>
    /// Which match begins depends on what was prepared before: a resume, an armed checkpoint or
    /// nothing. Nothing means a new run, and that gives up one that still waits on this map.
    /// </summary>
    private static void Play()
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
    }

    /// <summary>
    /// Jumps straight to the wave and ends it without a fight, so the waves before it needn't be
    /// played. Afterwards the match stands in the break before the next one: Clear(37) leads to
    /// wave 38. A match has to be loaded first.
    /// </summary>
    private static void Clear(int wave)
    {
        WaveDirector.I!.StartWave(wave);
        Loop.StepFor(0.1f);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(0.5f);
    }

    /// <summary>
    /// The second after it gives the match time to be saved and closed, before a test reads the
    /// saved run or loads another scene.
    /// </summary>
    private static void Leave()
    {
        GameSession.I!.Leave();
        Loop.StepFor(1f);
    }

    /// <summary>
    /// BeginResume has to come before the scene is loaded, because Play by itself begins a new run.
    /// It fails the test when no run can be gone on with on this map.
    /// </summary>
    private static void Resume()
    {
        Assert.True(RunSave.BeginResume(Map));
        Play();
    }

    /// <param name="owed">Money that the player gets with the next start.</param>
    private static string Everything(int owed = 0)
    {
        // Puts what a run must keep into one text, so that a single comparison covers it and a
        // difference shows in the message. Before leaving, owed adds what will be paid back; after
        // resuming it is left at 0, because the money is in the wallet by then.
        var kit = RunSave.CaptureKit(Player)!;
        // Time runs on between the two captures, so it would make equal kits look different.
        kit.elapsed = 0f;
        // Soldiers of a called team are left out: they don't come back with the run, their price
        // does. The companions stay in the order of the squad, so a swap between two of them would
        // show.
        var squad = CompanionAI.All.Where(static one => !one.IsTeam).Select(one => $"{one.kind} {one.UpgradeTier} {one.Health.Armor}");
        var stats = Player.Object.Get<PlayerNet>()!.ServerStats;
        return $"{JsonSerializer.Serialize(kit, Fields)} {Player.wallet!.Money + owed} {Player.wallet.LifetimeEarned} {Player.health!.Armor} {stats.kills} {stats.downs} {Gear.HasSelfRevive} {string.Join(',', squad)}"
            + $" {SquadTally.CompanionKills} {DamageShare.Line(Player.Object.Get<PlayerNet>())} {WaveDirector.I!.RunSavePace} {Interactable.WavesCleared}";
    }

    [Fact]
    public void A_run_goes_on_as_it_was_left()
    {
        Play();
        Clear(37);
        Player.motor!.Teleport(PortStreet.Place, PortStreet.Yaw);
        Gear.AddSentries(1);
        Press("key/3", after: 0.3f);
        Press("mouse/leftButton", after: 0.3f);
        Assert.True(AlliedTeams.ServerCallIn(Player, TeamKind.Rifle, paid: 3_750));
        Gear.TryGiveSupport(SupportKind.CarePackage);
        Loop.StepFor(1f);
        Press("key/4");
        Loop.StepFor(11f);
        // The amount that is owed below rests on this: one sentry stands, three of the team are
        // alive and one package has come down. If one of the calls had failed, the later
        // comparison of money would mean nothing.
        Assert.Equal((1, 3, 1), (Gear.SentryViews.Length, Gear.TeamAlive, CarePackage.Dropped.Count));
        Player.wallet!.SetMoney(12_345);
        Player.wallet.RestoreLifetimeEarned(98_765);
        Player.perks!.Grant(Perk.Bandolier, Perk.None, out _);
        Player.perks.Grant(Perk.QuickDraw, Perk.None, out _);
        Player.AddWeapon(GameAssets.I!.weapons.First(static gun => gun.weaponClass == WeaponClass.Rifle), equip: true);
        var rifle = Player.Current!;
        rifle.Upgrade(1000);
        rifle.Upgrade(2200);
        rifle.LoadRounds(RoundsKind.Incendiary);
        rifle.SetAmmo(11, 57);
        Gear.SetStartKit(5, 1, 6);
        // The bandolier gives way, but not what is in it.
        Player.perks.Grant(Perk.FlakLiner, Perk.None, out _);
        Gear.ServerGrantSelfRevive();
        CompanionAI.All[0].ServerSetUpgradeTier(2);
        SquadTally.CompanionKill(headshot: true);
        DamageShare.Record(new DamageInfo { attacker = Player.Object, attackerTeam = Team.Players }, applied: 300f);
        DamageShare.FlushAll();
        WaveDirector.I!.RunSavePace = 0.25f;
        // Values with fractions, so that rounding on the way into the file or out of it would show
        // in the armour.
        Player.health!.RestoreState(61.5f, 88.25f);
        var package = CarePackage.Dropped.Single();
        // The sentry is paid back at its price and the team at the 3,750 that were paid. The
        // package brings the smaller of its price and the worth of its content: with a price of
        // 2,000 and a content worth 1,500, it would be 1,500.
        var left = Everything(owed: SupportStation.PriceOf(SupportKind.Sentry) + Math.Min(SupportStation.PriceOf(SupportKind.CarePackage), CareDropRules.Worth(package.Content, package.Cash)) + 3_750);
        Leave();
        // When no run was saved, the default (0, false) is compared, so the test fails with a
        // readable difference instead of an exception.
        Assert.Equal((37, false), RunSave.Peek(Map) is { } run ? (run.wavesCleared, run.coop) : default);
        // The hub names the wave that comes next, so 37 cleared waves read as 38.
        Assert.Equal("RESUME WAVE 38  ·  ZIRODIDEZ", HubEntry.All[0].Detail!());

        // What stood in the field is paid for once, however often the run is left.
        for (var again = 0; again < 2; again++)
        {
            Resume();
            // During the break CurrentWave is already the wave that comes next.
            Assert.Equal((38, WavePhase.Intermission), (WaveDirector.I!.CurrentWave, WaveDirector.I.Phase));
            // Nothing is owed any more, for the wallet holds it. In the second round no sentry,
            // team or package is left to pay for, so the same text must come out again; a second
            // payment would raise the money.
            Assert.Equal(left, Everything());
            // Health isn't part of the text above because it may have risen since the match began.
            // It mustn't be lower than it was saved, nor simply be full.
            Assert.InRange(Player.health!.Current, 61.5f, 99f);
            Assert.Equal(0, Gear.SentryViews.Length);
            Leave();
        }

        // Else a friend's match that comes next would show its map before the film.
        Scenes.LoadNow("MainMenu");
        Assert.False(RunSave.IsResume);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// With 18 waves cleared the run goes on before wave 19, which brings the heavies. The news has
    /// to appear in the resumed match, whose break begins anew, and not just in the one that was
    /// left.
    /// </summary>
    [Fact]
    public void Whoever_goes_on_before_launcher_heavies_is_told_of_them_in_time()
    {
        Play();
        Clear(18);
        Leave();
        Resume();
        Assert.True(IsTold("NEXT WAVE: LAUNCHER HEAVIES"));
    }

    [Fact]
    public void Whoever_begins_right_before_launcher_heavies_is_told_of_them_in_time()
    {
        // Arm takes the waves that count as cleared, so 50 begins at wave 51. It has to be called
        // before the scene is loaded, which is when the start is chosen.
        CheckpointRun.Arm("chaffmoor", 50);
        Scenes.LoadNow("Chaffmoor");
        Loop.StepFor(0.5f);
        Assert.Equal(51, WaveDirector.I!.CurrentWave);
        Assert.True(IsTold("NEXT WAVE: LAUNCHER HEAVIES"));
    }

    /// <summary>Other pages ask him to reach a wave "on any map", and the report invites him to begin later.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void Whoever_begins_later_is_told_that_no_goal_counts_the_waves_he_reaches(int checkpoint)
    {
        // Booted before the match begins, so that the wave begun below can reach the achievements
        // that are read at the end.
        LiveRuzTracker.Boot();
        CheckpointRun.Arm("chaffmoor", checkpoint);
        Scenes.LoadNow("Chaffmoor");
        Loop.StepFor(0.5f);
        // Asked before the wave begins, because IsTold looks for the text during the break and
        // gives up as soon as that ends.
        var isTold = IsTold(CheckpointRules.GoalsTip);
        WaveDirector.I!.BeginWave();
        Loop.StepFor(0.5f);
        // From the beginning (0) there is no tip, and the begun wave 1 is booked as the best one.
        // From checkpoint 50 the tip is shown and the value stays 0, although wave 51 has begun.
        Assert.Equal((checkpoint > 0, checkpoint > 0 ? 0L : 1L), (isTold, Achievements.Value(LiveRuz.D.achievements, Achievements.BestWave)));
    }

    /// <summary>
    /// Looks for the exact text up to 60 times, half a second apart, so for 30 seconds at the
    /// longest. It stops early when the text is there or the break is over, and so tells whether
    /// the news came in time for the wave.
    /// </summary>
    private static bool IsTold(string news)
    {
        var told = false;
        for (var left = 60; left > 0 && !told && WaveDirector.I!.Phase == WavePhase.Intermission; left--)
        {
            Loop.StepFor(0.5f);
            told = Scenes.FindAll<UiText>().Exists(text => text.Text == news);
        }

        return told;
    }

    /// <summary>When he left the other one, his clock stood two years ahead.</summary>
    [Fact]
    public void The_menu_offers_the_run_that_was_left_last()
    {
        Profile.AddXP(Profile.XpForRank(10));
        Loop.Start("MainMenu");
        // The run on the other map is written first but bears a time two years ahead, the one on
        // this map is written last with the present time. Sorting by the saved time alone would
        // offer the wrong one, so the order of writing has to count.
        foreach (var (map, ahead) in ((string, int)[])[("redline", 2), (Map, 0)])
        {
            var run = SavedRunFormatTests.Full();
            (run.mode, run.gameVersion, run.mapId, run.savedAtUtcTicks) = (0, RunSave.GameVersion, map, Clock.UtcNow.AddYears(ahead).Ticks);
            Assert.True(RunSave.Write(run));
        }

        Loop.StepFor(4f);
        // Inactive texts are left out, since a card that isn't shown offers nothing.
        Assert.Contains(Scenes.FindAll<LocText>(includeInactive: false), static text => text.Object.Name == "Body" && text.Text.StartsWith("ZIRODIDEZ", StringComparison.Ordinal));
    }

    [Fact]
    public void The_gun_that_lies_at_his_feet_for_a_shield_lies_there_again()
    {
        Play();
        PresentationManager.Boot();
        Clear(12);
        Player.AddWeapon(GameAssets.I!.weapons.First(static gun => gun.weaponClass == WeaponClass.Rifle), equip: true);
        // One upgrade lifts the rifle to tier 2. Together with 11 rounds in it and 57 in reserve,
        // this marks the gun, so that a fresh one of the same kind couldn't pass for it at the
        // end.
        Player.Current!.Upgrade(1000);
        Player.Current.SetAmmo(11, 57);
        Gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        // Done twice, because the second save is made from a match that was itself resumed. The
        // gun has to get into that one too, and there must still be one on the ground, not two.
        for (var again = 0; again < 2; again++)
        {
            Leave();
            Resume();
            Loop.StepFor(0.5f);
            Assert.True(Gear.HasShield);
            Assert.Single(WeaponDropVisuals.Local!.Places);
        }

        // With a shield nobody takes guns.
        Gear.OwnerDropShield(told: false);
        // He is put 0.9 beside the gun and looks down at it, so that the key means the gun and
        // nothing else nearby.
        Player.motor!.Teleport(WeaponDropVisuals.Local!.Places.Single().Flat() - Vector3.UnitZ * 0.9f, 0f);
        Player.motor.SetLook(0f, 60f);
        Loop.StepFor(0.3f);
        Press("key/f", after: 0.5f);
        // Tier and rounds are those from before the shield, so they have come through two saves on
        // the ground and the taking up.
        Assert.Equal((2, 11, 57), (Player.Current!.Tier, Player.Current.Mag, Player.Current.Reserve));
        Leave();
        Resume();
        Loop.StepFor(0.5f);
        // Once the gun is in his hands, the next save mustn't lay it on the ground again, or he
        // would have it twice.
        Assert.Empty(WeaponDropVisuals.Local.Places);
        Assert.Empty(Errors);
    }

    /// <summary>Death has taken the shield, and he hadn't yet walked back to where his gun lies. With a rocket launcher he couldn't have taken it up.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_lost_his_shield_still_has_the_gun_that_he_laid_down_for_it(bool hasLauncher)
    {
        Play();
        PresentationManager.Boot();
        Clear(12);
        Player.AddWeapon(GameAssets.I!.Find("Kestrel AR"), equip: true);
        Gear.OwnerTakeShield();
        Loop.StepFor(0.5f);
        // Stands for the death: it takes what he carries, the shield among it, without the gun on
        // the ground being taken up.
        Gear.ServerLoseCarried();
        if (hasLauncher) Gear.OwnerTakeRocketLauncher();
        Leave();
        Resume();
        // With the launcher the primary slot isn't free for the gun, so the run keeps it stowed.
        // Without one it is back in the slot. A missing gun gives null here and fails the
        // comparison below instead of throwing.
        var gun = hasLauncher ? Gear.RunSaveStowedPrimary : Player.InLoadout(PlayerCombat.PrimarySlot);
        Assert.Equal((hasLauncher, false, "Kestrel AR"), (Gear.HasRocketLauncher, Gear.HasShield, gun?.data.displayName));
        Assert.Empty(Errors);
    }

    /// <summary>Its marker hasn't even come down, or the missile still flies.</summary>
    [Theory]
    [InlineData(SupportKind.CarePackage)]
    [InlineData(SupportKind.AirStrike)]
    [InlineData(SupportKind.GuidedMissile)]
    public void Support_that_was_only_just_called_is_paid_back(SupportKind kind)
    {
        Play();
        Clear(3);
        Gear.TryGiveSupport(kind);
        Loop.StepFor(1f);
        Press("key/4");
        // Steps by a twentieth of a second, for one second at most, and stops at the first sign of
        // a throw or a missile. Longer steps could run past the short time in which the support
        // has left the hand but has not arrived.
        for (var i = 0; i < 20 && Gear is { Throws: 0, FlyingMissile: false }; i++) Loop.StepFor(0.05f);
        Assert.Equal((true, 0), (Gear.Throws == 1 || Gear.FlyingMissile, CarePackage.Dropped.Count));
        // Read after the call, so that the difference after resuming is the payment alone. Since
        // nothing has come down, the whole price is due and not the worth of a content.
        var money = Player.wallet!.Money;
        Leave();
        Resume();
        Assert.Equal(money + SupportStation.PriceOf(kind), Player.wallet!.Money);
    }

    /// <summary>What is in them is read at once. From wave 28 on, some hold more money than they cost.</summary>
    [Fact]
    public void Whoever_calls_packages_opens_those_with_money_and_leaves_with_the_rest_wins_nothing()
    {
        const int called = 20, before = 30_000;
        Play();
        Clear(35);
        // Twenty throws with 1.5 seconds after each take half a minute, and the last package still
        // has to land. The longer break keeps wave 36 from beginning meanwhile.
        WaveDirector.I!.BeginIntermission(36, 90f);
        Player.wallet!.SetMoney(before);
        for (var i = 0; i < called; i++)
        {
            // Both have to succeed: an unpaid package, or one that was paid for and not given,
            // would spoil the sum at the end.
            Assert.True(Player.wallet.TrySpend(SupportStation.PriceOf(SupportKind.CarePackage)) && Gear.TryGiveSupport(SupportKind.CarePackage));
            Press("key/4", after: 1.5f);
        }

        Loop.StepFor(CarePackage.LandsAfter);
        Assert.Equal(called, CarePackage.Dropped.Count);
        // Copied into an array first, because applying a package may change the list that is being
        // walked through.
        foreach (var package in CarePackage.Dropped.Where(static one => one.Content == CareContent.Cash).ToArray()) package.ServerApply(Player);
        Leave();
        Resume();
        // He must come out at least 1 below the 30,000 he began with. Were unopened packages paid
        // back without regard to their content, opening those with money and returning the others
        // could bring a gain. The lower bound of 15,000 makes sure that something is paid back at
        // all.
        Assert.InRange(Player.wallet!.Money, before / 2, before - 1);
    }

    [Fact]
    public void What_is_still_in_the_hand_when_the_run_is_left_is_there_again()
    {
        Play();
        Clear(3);
        Gear.TryGiveSupport(SupportKind.AirStrike);
        Loop.StepFor(1f);
        // The key is fed as pressed and stays down, so the support remains in the hand instead of
        // being thrown.
        InputDevices.Feed("key/4", 1f);
        Loop.StepFor(0.3f);
        // The support has left its slot and hasn't been thrown, so a save that looked at the slot
        // alone would lose it.
        Assert.True(Gear is { IsHoldingThrow: true, SupportSlotFull: false });
        Leave();
        // Let go between the two matches, or the key would still be down when the resumed one
        // begins and could act on the support there.
        InputDevices.ReleaseAll();
        Resume();
        Assert.Equal(SupportKind.AirStrike, Gear.HeldSupport);
    }

    /// <summary>Between two evenings the player has left Wren at home.</summary>
    [Fact]
    public void A_companion_who_is_new_in_a_run_wears_his_own_armour_and_takes_nobody_elses()
    {
        GameSession.SquadInstead = [CompanionKind.Wren, CompanionKind.Shield];
        Play();
        Clear(3);
        CompanionAI.All[1].Health.AddArmor(150f, 250f);
        Leave();
        // The shield bearer moves from second place to first. Armour that was given back by place
        // would hand him Wren's and give his to the grenadier; it has to be matched by kind.
        GameSession.SquadInstead = [CompanionKind.Shield, CompanionKind.Grenadier];
        Resume();
        // The order is that of the new squad. 200 is what the shield bearer had when the run was
        // left, and 160 is the grenadier's own.
        Assert.Equal("Shield 200, Grenadier 160", string.Join(", ", CompanionAI.All.Select(static one => $"{one.kind} {one.Health.Armor}")));
    }

    /// <summary>The rifle that had brought them theirs lies on the ground, and a pistol pays for none.</summary>
    [Fact]
    public void Companions_still_have_their_rifles_when_their_leader_goes_on_with_a_shield()
    {
        Loop.Start("MainMenu");
        Play();
        Player.AddWeapon(GameAssets.I!.Find("Kestrel AR"));
        Clear(12);
        // Checked before the shield is taken, so that the same gun at the end is known to have
        // come from the leader's rifle.
        Assert.Equal("Kestrel AR", WrensGun());
        Gear.OwnerTakeShield();
        Leave();
        Resume();
        Assert.Equal((true, "Kestrel AR"), (Gear.HasShield, WrensGun()));
        Assert.Empty(Errors);

        // Wren is first in the squad that the constructor sets. Without a gun this gives null,
        // which fails the comparison.
        static string? WrensGun() => CompanionAI.All[0].Primary?.data.displayName;
    }

    /// <summary>They went home when a partner came.</summary>
    /// <param name="together">The run goes on with him, and he leaves then.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Companions_who_are_at_home_when_a_run_is_saved_keep_their_guns_and_the_armour_that_was_paid_for(bool together)
    {
        // Undoes the squad from the constructor, which has no marksman. The test needs one who
        // goes home when the partner comes.
        GameSession.SquadInstead = null;
        RunSave.Register(new SquadGunsRunSaveSection());
        Profile.AddXP(Profile.XpForRank(80));
        Coop.MatchAlone("Zirodidez");
        Loop.StepFor(1f);
        // Armour and gun are given before the partner joins, because afterwards this companion is
        // no longer in the match and can't be reached.
        Finch()!.Health.AddArmor(250f, 250f);
        Finch()!.RunSaveArm(GameAssets.I!.Find("Longreach DMR"));
        // He was in the squad when the run began, and has been replaced since.
        GameSession.I!.ArmorAtHome[CompanionKind.Wren] = 100f;
        using var partner = Coop.Guest();
        Partner.Play(3f);
        Assert.Null(Finch());
        WaveDirector.I!.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        if (!together) partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        // Saves the run as leaving does, but without closing the session, so the host can load the
        // match again over the same connection.
        RunSaveRuntime.I!.OnLeaving();
        Assert.True(RunSave.BeginResume(Map));
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(6f);
        if (together)
        {
            Assert.Null(Finch());
            partner.Do(static () => GameSession.I!.Leave());
            Partner.Play(1f);
            // Cuts the break to a tenth of a second, so that the match goes on without the partner
            // before the companion is looked for.
            WaveDirector.I!.ServerSetBreak(0.1f);
            Partner.Play(4f);
        }

        Assert.InRange(Finch()!.Health.Armor, 150f, 250f);
        Assert.Equal("Longreach DMR", Finch()!.Primary?.data.displayName);
        Assert.Empty(Errors);

        // Gives null while he is at home. The test relies on that for both his absence and his
        // return.
        static CompanionAI? Finch() => CompanionAI.All.Find(static one => one.kind == CompanionKind.Marksman);
    }

    /// <summary>A crash: nobody leaves, the process is simply gone. The first time, the player may also have quit: then the game didn't close twice.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_second_crash_within_ten_waves_ends_the_run_and_the_player_is_told_before_and_after(bool quitFirst)
    {
        Play();
        Clear(3);
        WaveDirector.I!.StartWave(4);
        Loop.StepFor(0.5f);
        // Leaving in the middle of a wave and crashing take the same way from here on: there is no
        // notice yet, the resumed run warns, and the next crash ends it.
        if (quitFirst) Leave();
        else Crash();
        Assert.False(RunSave.TryTakeNotice(out _, out _));
        // The warning is looked for after this for up to 10 seconds, while the wave hasn't begun.
        Resume();
        // Before anything else, or whoever is ready at once would read it after the wave.
        for (var left = 20; left > 0 && Warning() is null; left--) Loop.StepFor(0.5f);
        Assert.Contains("10 more", Warning());
        WaveDirector.I!.StartWave(4);
        Loop.StepFor(0.5f);
        Crash();
        Assert.Null(RunSave.Peek(Map));
        // Taking the notice also uses it up, which is why the same call gives false a little
        // further down.
        Assert.True(RunSave.TryTakeNotice(out var title, out var body));
        Assert.Equal("SAVED RUN ENDED", title);
        Assert.StartsWith("ZIRODIDEZ  ·  WAVE 4", body);
        Assert.DoesNotContain("GAME CLOSED", body);
        Assert.False(RunSave.TryTakeNotice(out _, out _));

        static string? Warning() => Scenes.FindAll<LocText>().Find(static text => text.Text.Contains("this run is over"))?.Text;

        // The runtime goes first, so that it can't save anything when the scene changes. Resetting
        // the statics then leaves what is on the disk, as it would be for a newly started process.
        static void Crash()
        {
            RunSaveRuntime.I!.Object.Destroy();
            Scenes.LoadNow("MainMenu");
            RunSave.ResetStatics();
        }
    }

    /// <summary>One that began behind a checkpoint counts for no record.</summary>
    [Theory]
    [InlineData(1, 38)]
    [InlineData(31, 0)]
    public void A_run_that_is_given_up_for_a_new_one_leaves_its_best_wave(int start, int best)
    {
        GameSession.SquadInstead = [];
        Loop.Start("MainMenu");
        // Start 1 arms 0 cleared waves, which is a whole run from the beginning; start 31 arms 30.
        CheckpointRun.Arm(Map, start - 1);
        Play();
        Clear(37);
        Leave();
        // While the run waits it may still go on, so nothing is booked. That happens when the
        // second match begins without a resume and the saved run is given up.
        Assert.Equal(0, Profile.BestWave("Zirodidez"));
        Play();
        // With 37 waves cleared the run stood before wave 38, and that is what counts. The one
        // from wave 31 leaves 0 although it got just as far.
        Assert.Equal((null, best), (RunSave.Peek(Map), Profile.BestWave("Zirodidez")));
    }

    /// <summary>On the other one his runs went with the records of all maps. Here one of them would earn him the next badge.</summary>
    [Fact]
    public void A_run_goes_when_the_player_has_begun_all_maps_anew_on_another_machine()
    {
        GameSession.SquadInstead = [];
        Play();
        Clear(37);
        Leave();
        Assert.NotNull(RunSave.Peek(Map));
        // The snapshot brings a badge level of 1 where this machine has none, which means that the
        // maps were begun anew elsewhere. The saved run still belongs to the time before that.
        CloudSync.ApplyPerMap(new CloudSnapshot { prefs = { [CloudSyncRules.MapBadgesKey] = CloudPref.Str("""{"level":1}""") } });
        Assert.Null(RunSave.Peek(Map));
        Assert.True(RunSave.TryTakeNotice(out _, out var body));
        Assert.Equal("ZIRODIDEZ  ·  SILVER BADGE  ·  RANK AND XP SAFE", body);
        // The level is known by now, so a run that begins after it has to stay.
        Play();
        Clear(2);
        Leave();
        Assert.NotNull(RunSave.Peek(Map));
        // The language is changed after the notice was taken. The finished line must still be
        // translatable as a whole, with the name of the map staying as it is.
        Loc.Choice = "de";
        Assert.Equal("ZIRODIDEZ  ·  ABZEICHEN SILBER  ·  RANG UND XP SICHER", Loc.T(body));
    }

    /// <summary>Or whoever doesn't like it goes and comes back until he does.</summary>
    [Fact]
    public void The_free_reward_that_waits_is_drawn_once()
    {
        GameSession.SquadInstead = [];
        Play();
        Clear(10);
        var drawn = Card();
        for (var again = 0; again < 3; again++)
        {
            Leave();
            Resume();
            Assert.Equal(drawn, Card());
        }

        // Waits up to 20 seconds for the card and returns a copy. With the offer's own list, a
        // later draw could be compared with itself. The comparison also covers the order of the
        // choices.
        static WaveRewardKind[] Card()
        {
            for (var left = 40; left > 0 && WaveRewardOffer.Choices.Count == 0; left--) Loop.StepFor(0.5f);
            Assert.NotEmpty(WaveRewardOffer.Choices);
            return [.. WaveRewardOffer.Choices];
        }
    }

    /// <summary>It has filled up since, and in the fight nothing tells of it.</summary>
    /// <param name="goesOn">The disk was full before he went on with the run.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_leaves_reads_how_far_the_run_is_that_a_full_disk_has_kept(bool goesOn)
    {
        GameSession.SquadInstead = [];
        Play();
        Clear(8);
        // Wave 8 has to be on the disk before that is blocked. In this case it gets there by
        // leaving, and the resume is also prepared beforehand, so that the match alone begins on
        // the full disk.
        if (goesOn)
        {
            Leave();
            Assert.True(RunSave.BeginResume(Map));
        }

        // Nothing can be written where a folder stands.
        Directory.CreateDirectory(Path.Combine(RunSave.Folder, $"run_{Map}{RunSaveFormat.FileExtension}{RunSaveFormat.TempExtension}"));
        if (goesOn) Play();
        Clear(9);
        // Wave 9 is cleared but couldn't be written, so the words have to name wave 8, the last
        // one that the file holds.
        Assert.Equal((RunSaveRules.SavedText(8), false), RunSave.Quitting(""));
        WaveDirector.I!.StartWave(10);
        Loop.StepFor(0.1f);
        // In the middle of a wave more may follow, so the beginning of the words is compared here
        // and not the whole.
        Assert.StartsWith(RunSaveRules.SavedText(8), RunSave.Quitting("").Words);
    }

    [Fact]
    public void What_is_too_long_for_a_file_is_left_out_and_named_once()
    {
        // The limit belongs to what is allowed: a text of exactly that length is kept, and one
        // character more leaves the section out.
        RunSave.Register(new Notes("short", RunSaveFormat.MaxSectionChars));
        RunSave.Register(new Notes("long", RunSaveFormat.MaxSectionChars + 1));
        var run = new RunSaveFile();
        // Captured twice into the same run. The short section must replace itself and not be added
        // again, and the long one must be reported once and not with each save.
        for (var save = 0; save < 2; save++) RunSave.CaptureSections(run);
        Assert.Equal("short", Assert.Single(run.sections).key);
        Assert.Contains("'long'", Assert.Single(Errors));
    }

    /// <summary>
    /// A section whose text has exactly the wanted length; what is in it doesn't matter, and
    /// nothing is read back.
    /// </summary>
    private sealed class Notes(string key, int length) : IRunSaveSection
    {
        public string SaveKey => key;

        public string CaptureRunState() => new('x', length);

        public void RestoreRunState(string text) { }
    }

    [Fact]
    public void The_menu_asks_for_the_run_that_waits()
    {
        GameSession.SquadInstead = [];
        var run = SavedRunFormatTests.Full();
        (run.mode, run.gameVersion) = (0, RunSave.GameVersion);
        Assert.True(RunSave.Write(run));
        // Whoever goes on at once never reads the foot of the menu.
        DataFolder.Trouble = DataFolder.NotKept;
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(1.5f);
        // Cleared when the dialog is already open and has taken the words in. It is static, so it
        // would otherwise still hold for whatever comes after.
        DataFolder.Trouble = "";
        Assert.True(ConfirmDialog.IsOpen);
        var told = new List<LocText>();
        Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren(told);
        Assert.Contains(told, static text => text.Text.EndsWith(DataFolder.NotKept, StringComparison.Ordinal));
        Press("key/enter", after: 0.3f);
        Loop.StepFor(4f);
        // The filled run has 37 waves cleared, so saying yes leads into the break before wave 38.
        Assert.Equal(("Zirodidez", 38), (Scenes.Active.Name, WaveDirector.I!.CurrentWave));
        Assert.Empty(Errors);
    }

    /// <summary>He has looked at another map than his own, and would rather not give up what waits there.</summary>
    [Fact]
    public void Whoever_keeps_a_run_on_another_map_also_keeps_his_own_map()
    {
        Profile.AddXP(Profile.XpForRank(10));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        // Written after the menu has come up, because a run that already waits there makes the
        // menu ask by itself, and that dialog would come before the one meant here.
        var run = SavedRunFormatTests.Full();
        (run.mode, run.gameVersion, run.mapId) = (0, RunSave.GameVersion, "redline");
        Assert.True(RunSave.Write(run));
        MenuScreen.Open<MapPage>();
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindAll<UiButton>(includeInactive: false).Where(static row => row.Object.Name == "Slot").ElementAt(1).Object);
        Loop.StepFor(0.1f);
        Click(Scenes.FindObject("Start")!, after: 0.5f);
        Assert.True(ConfirmDialog.IsOpen);
        Press("key/escape", after: 0.3f);
        // Escape closes the question, and the chosen map is again the one from before, although
        // the second slot had been selected.
        Assert.Equal((false, Map), (ConfirmDialog.IsOpen, MatchConfig.mapId));
    }

    [Fact]
    public void A_later_start_brings_its_money_armour_and_time()
    {
        GameSession.SquadInstead = [];
        Loop.Start("MainMenu");
        CheckpointRun.Arm(Map, 30);
        Play();
        // 30 waves count as cleared, so the match stands before wave 31, with 3,000 in the wallet
        // and as much armour as the station gives at most.
        Assert.Equal((31, 3_000, EquipmentStation.ArmorCap), (WaveDirector.I!.CurrentWave, Player.wallet!.Money, Player.health!.Armor));
        // Play has used up half a second, so a break of about a minute has hardly begun.
        Assert.InRange(WaveDirector.I.IntermissionTimeLeft, 58f, 60f);

        // It opens no other card, and pays no prize of the map.
        Clear(40);
        Assert.Equal(0, CheckpointUnlocks.Highest("Zirodidez"));
        Assert.Equal(31, CheckpointRun.StartWave);
        // Beginning anew keeps the later start: the match stands before wave 31 again, neither
        // before 1 nor before 41.
        GameSession.I!.Restart();
        Loop.StepFor(1f);
        Assert.Equal(31, WaveDirector.I!.CurrentWave);

        // Nor does it pass for a whole run once it is gone on with.
        Clear(31);
        Leave();
        Resume();
        // The next wave moves on to 32, while the start stays at 31. It has to be saved with the
        // run, for otherwise a resumed one could count for records that a later start is kept
        // from.
        Assert.Equal((32, 31), (WaveDirector.I!.CurrentWave, CheckpointRun.StartWave));
        Assert.Empty(Errors);
    }

    /// <summary>By the rules of a finished run, but nothing else of it is booked.</summary>
    [Theory]
    [InlineData(1, false, 38)]
    [InlineData(1, true, 38)]
    [InlineData(31, false, 0)]
    public void Who_leaves_or_begins_anew_in_the_middle_of_a_wave_has_come_that_far(int start, bool restarts, int best)
    {
        GameSession.SquadInstead = [];
        Loop.Start("MainMenu");
        CheckpointRun.Arm(Map, start - 1);
        Play();
        WaveDirector.I!.StartWave(38);
        Loop.StepFor(0.5f);
        if (restarts) GameSession.I!.Restart();
        else GameSession.I!.Leave();
        Loop.StepFor(1f);
        // Wave 38 was begun and not cleared, and still counts as reached; from wave 31 nothing
        // does. The number of runs stays 0, because the run didn't come to its end.
        Assert.Equal((best, 0), (Profile.BestWave("Zirodidez"), Profile.D.runs));
    }

    /// <summary>What it has booked by then is no earlier record.</summary>
    /// <param name="meanwhile">He has come that far in somebody else's match.</param>
    [Theory]
    [InlineData(0,  true,  9)]
    [InlineData(40, false, 40)]
    public void A_run_that_was_left_in_the_middle_of_a_wave_is_compared_with_those_before_it(int meanwhile, bool isBest, int before)
    {
        Profile.RecordWave("Zirodidez", 9);
        Play();
        Clear(12);
        WaveDirector.I!.StartWave(13);
        Loop.StepFor(0.5f);
        // Leaving in the middle of wave 13 books 13 as the best wave. If the resumed run were
        // compared with that, it could no longer beat it.
        Leave();
        Profile.RecordWave("Zirodidez", meanwhile);
        Resume();
        WaveDirector.I!.StartWave(13);
        Loop.StepFor(0.1f);
        Player.RaiseShotLanded(new ShotReport { hits = 1, kills = 1 }, confirmed: true);
        var summary = ProgressionTracker.I!.FinishRun("Zirodidez", 13);
        // With nothing booked meanwhile, 13 is compared with the old 9 and is a new best. With 40
        // from another match it is not, and 40 is the one before.
        Assert.Equal((isBest, before), (summary.newBest, summary.previousBest));
    }

    /// <summary>No saved run keeps it for him.</summary>
    [Fact]
    public void Who_repeats_the_lesson_and_leaves_between_waves_has_come_that_far()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        TutorialState.StartReplay();
        Loop.StepFor(4f);
        Clear(7);
        Leave();
        // The wave that was cleared counts here, 7, and not the one that would have come next.
        Assert.Equal(7, Profile.BestWave("Zirodidez"));
    }

    /// <summary>Not over one that waits there: nobody has asked him whether he gives that up.</summary>
    [Theory]
    [InlineData(0,  7)]
    [InlineData(12, 12)]
    public void Who_begins_anew_after_the_repeated_lesson_finds_his_run_saved(int waits, int kept)
    {
        if (waits > 0)
        {
            Play();
            Clear(waits);
            Leave();
        }

        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        TutorialState.StartReplay();
        Loop.StepFor(4f);
        TutorialCoach.Skip();
        // Skipping the lesson and restarting leads into an ordinary run on the same map. The check
        // below makes sure that the lesson no longer runs, since its waves aren't saved.
        GameSession.I!.Restart();
        Loop.StepFor(1f);
        Assert.False(TutorialCoach.CoreRunning);
        Clear(7);
        Leave();
        // If nothing waits, the new run is saved with its 7 waves. If one with 12 waits, it stays,
        // although the new one was left after it.
        Assert.Equal(kept, RunSave.Peek(Map)?.wavesCleared);
    }

    [Fact]
    public void Who_leaves_between_waves_and_has_a_disk_that_refuses_the_run_has_come_that_far()
    {
        GameSession.SquadInstead = [];
        Play();
        // Nothing can be written where a folder stands.
        Directory.CreateDirectory(Path.Combine(RunSave.Folder, $"run_{Map}{RunSaveFormat.FileExtension}{RunSaveFormat.TempExtension}"));
        Clear(9);
        Leave();
        // Normally the saved run would hold the 9 waves and nothing would be booked on leaving.
        // Since it couldn't be written, the record is the one place left for them.
        Assert.Equal(9, Profile.BestWave("Zirodidez"));
    }

    [Fact]
    public void Both_know_that_a_wave_is_the_last_and_that_they_can_go_on_another_day()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.StartWave(7);
        Partner.Play(0.5f);
        Assert.True(RunSaveRuntime.I!.ArmLeaveAfterWave());
        // Quiet lines wait for the title of the wave.
        GuestReads("LEAVING AFTER THIS WAVE", "The run is saved when the wave is cleared");
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        // Wave 7 is cleared, so the guest is told wave 8. He reads this after the host's side has
        // closed the match by itself, without a call to Leave.
        GuestReads("MATCH ENDED BY HOST", "Saved: when your partner hosts again, go on together at wave 8.");
        Assert.Empty(Errors);

        void GuestReads(params string[] lines) => Reads(partner, lines);
    }

    [Fact]
    public void A_guest_who_comes_from_a_shelf_reads_that_the_wave_is_the_last()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        WaveDirector.I!.StartWave(7);
        Partner.Play(6f);
        // Silenced after the title of the wave has gone, and before the host decides to leave, so
        // the news comes while the guest's display is quiet. The 8 seconds that follow are meant
        // to outlast it.
        partner.Do(static () => PlayerHud.Silenced.Hold(PlayerCombat.Local!));
        Partner.Play(0.5f);
        Assert.True(RunSaveRuntime.I!.ArmLeaveAfterWave());
        Partner.Play(8f);
        partner.Do(static () => PlayerHud.Silenced.Release(PlayerCombat.Local!));
        Partner.Play(1f);
        // A text can exist and yet be invisible, so its group must also have some opacity. That
        // shows that the news waited for the display and didn't pass unseen beneath it.
        Assert.True(partner.Get(static () => Scenes.FindAll<UiText>().Any(static text => text.Text == "LEAVING AFTER THIS WAVE" && text.Object.GetInParents<CanvasGroup>() is { Alpha: > 0f })));
    }

    [Fact]
    public void Whose_host_closes_his_game_reads_at_once_where_they_go_on()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Coop.Uncover(partner);
        Clear(7);
        Partner.Play(1f);
        // The host ends the whole game and doesn't go through Leave. The guest must get the same
        // words, so they have to be sent before the connection is gone.
        Loop.Quit();
        Reads(partner, "MATCH ENDED BY HOST", "Saved: when your partner hosts again, go on together at wave 8.");
        Assert.Empty(Errors);
    }

    /// <summary>A key that is pressed once too often says yes to it.</summary>
    [Fact]
    public void Who_was_to_leave_after_a_wave_can_still_stay()
    {
        Play();
        WaveDirector.I!.StartWave(7);
        Loop.StepFor(0.5f);
        Assert.True(RunSaveRuntime.I!.ArmLeaveAfterWave());
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.3f);
        // The choice is marked and then confirmed by key, as a player would do it. That closes the
        // pause and takes the decision back.
        Scenes.FindFirst<PauseMenu>()!.Select(PauseMenu.Choice.Stay);
        Press("key/enter", after: 0.4f);
        Assert.False(GameSession.I.IsPaused);
        WaveDirector.I.CompleteWave();
        Loop.StepFor(3f);
        // An armed leaving would have gone to the menu by now, since the wave has been completed
        // for 3 seconds.
        Assert.Equal("Zirodidez", Scenes.Active.Name);
    }

    /// <summary>Somebody comes while that wave is fought, and then the disk refuses the run.</summary>
    [Fact]
    public void Who_comes_late_knows_that_a_wave_is_the_last_and_hears_when_it_is_not()
    {
        GameSession.SquadInstead = [];
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(7);
        Loop.StepFor(0.5f);
        Assert.True(RunSaveRuntime.I!.ArmLeaveAfterWave());
        using var partner = Coop.Guest();
        for (var left = 120; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
        Reads(partner, "LEAVING AFTER THIS WAVE");
        // A file in the place of the folder keeps the run from being written. This works because
        // the test hasn't saved before, so no folder stands there yet.
        File.WriteAllText(RunSave.Folder, "no folder");
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        Reads(partner, "STAYING IN THE RUN");
    }

    /// <summary>Alone, he could have gone on with it another day.</summary>
    [Fact]
    public void Both_read_that_a_run_from_a_later_start_ends_when_a_partner_comes_during_its_last_wave()
    {
        GameSession.SquadInstead = [];
        CheckpointRun.ArmCoop(Map, 10);
        Coop.MatchAlone("Zirodidez");
        WaveDirector.I!.StartWave(12);
        Loop.StepFor(0.5f);
        Assert.True(RunSaveRuntime.I!.ArmLeaveAfterWave());
        using var partner = Coop.Guest();
        var hostReads = false;
        // Both needn't read the line at the same moment, so the host's is remembered once seen.
        // The guest's is asked for last, and no step lies between the end of the loop and the
        // check after it, so it still holds there.
        for (var left = 300; left > 0 && !(hostReads && partner.Get(Ends)); left--)
        {
            Partner.Play(0.1f);
            hostReads |= Ends();
        }

        Assert.True(hostReads && partner.Get(Ends));

        static bool Ends() => Scenes.FindAll<UiText>().Any(static text => text.Text == "The run ends with it");
    }

    /// <summary>
    /// Waits up to 12 seconds until the guest sees the lines at the same time; lines that follow
    /// one another need a call each. The checks afterwards name the line that is missing. A line
    /// may be part of a longer text.
    /// </summary>
    private static void Reads(Partner partner, params string[] lines)
    {
        for (var left = 120; left > 0 && !lines.All(Shows); left--) Partner.Play(0.1f);
        Assert.All(lines, line => Assert.True(Shows(line), line));

        bool Shows(string line) => partner.Get(() => Scenes.FindAll<UiText>().Any(text => text.Text.Contains(line, StringComparison.Ordinal)));
    }

    /// <summary>A call on a phone; the system may end the game behind it.</summary>
    [Fact]
    public void A_phone_saves_as_soon_as_something_lies_over_the_game()
    {
        GameSession.SquadInstead = [];
        Device.Profile = DeviceProfile.SimulatedPhone;
        Play();
        Clear(5);
        // Set after the wave was cleared, so that the save made there can't hold it. The money can
        // come back if losing the focus has saved once more.
        Player.wallet!.SetMoney(4_321);
        Loop.Focus(false);
        // Taken away before the scene changes, so that nothing is saved after the focus was lost,
        // as when the system ends the game.
        RunSaveRuntime.I!.Object.Destroy();
        Scenes.LoadNow("MainMenu");
        Resume();
        Assert.Equal(4_321, Player.wallet!.Money);
    }

    /// <summary>The evening ends: one leaves after the other, and the run is saved once more in between. The team that he had called is paid back.</summary>
    [Fact]
    public void A_partner_who_leaves_first_has_his_place_the_next_time()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        Both(12);
        GameSession.I!.players[1].wallet!.SetMoney(7_777);
        Assert.True(AlliedTeams.ServerCallIn(GameSession.I.players[1], TeamKind.Rifle, paid: 3_000));
        Partner.Play(5f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        Both(13);
        GameSession.I.Leave();
        Partner.Play(1f);
        // The last save was made when the host was alone, so the run isn't marked as one for two.
        // The partner's place must be in it all the same.
        Assert.Equal((13, false), RunSave.Peek(Map) is { } run ? (run.wavesCleared, run.coop) : default);

        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        partner.Link();
        partner.Do(static () => NetSession.Ensure().JoinLan("host", NetSession.DefaultPort));
        Partner.Play(1f);
        Assert.True(RunSave.BeginResume(Map));
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(6f);
        // 7,777 from his wallet and 3,000 for the team make 10,777. The host's second save, made
        // without him, must neither drop this nor pay it again.
        Assert.Equal((14, 10_777), (WaveDirector.I!.CurrentWave, GameSession.I!.players[1].wallet!.Money));
        Assert.Empty(Errors);

        static void Both(int wave)
        {
            WaveDirector.I!.StartWave(wave);
            Partner.Play(0.2f);
            WaveDirector.I.CompleteWave();
            Partner.Play(1f);
        }
    }

    /// <summary>It is still on its way to him, and not in what he has told of his kit.</summary>
    [Fact]
    public void What_a_partner_has_just_bought_when_the_host_leaves_is_paid_back()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(6);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        Partner.Play(1f);
        // The rack is looked up on the host's side here, and again on the partner's side when he
        // buys. Both searches have to lead to the same one.
        var (rack, body) = (ARack(), GameSession.I!.players[1]);
        body.Object.Get<PlayerNet>()!.ServerTeleport(rack.Transform.Position + rack.Transform.Forward, 0f);
        body.wallet!.SetMoney(9_000);
        Partner.Play(1f);
        // Delays what goes between the two, so there is a moment when the host has taken the money
        // and the partner hasn't reported the gun.
        partner.Spoil(delay: 0.2f);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerNet>()!.RequestInteract(ARack()));
        // Steps by single frames and stops as soon as the money is gone. A longer step could let
        // the report of his kit arrive, and the case would be missed.
        for (var left = 100; left > 0 && body.wallet.Money == 9_000; left--) Partner.Step(1f / 60f);
        Assert.Equal(9_000 - rack.weapon!.price, body.wallet.Money);
        GameSession.I.Leave();
        Partner.Play(0.5f);
        RunSave.LoadChecked(Map, out var file);
        // The gun isn't in the kit that he has told of, so the run must hold the full 9,000 and
        // not what is left after the price.
        Assert.Equal(9_000, file!.Player(1)!.money);
        Assert.Empty(Errors);

        // A rack without a price would leave the wallet as it is, and the loop above would wait
        // for nothing; a locked one would refuse him.
        static WeaponRack ARack() => Scenes.FindAll<WeaponRack>().First(rack => rack.weapon is { price: > 0 } && Profile.IsUnlocked(rack.UnlockId));
    }

    /// <summary>He leaves after a wave, his host resumes the run without him, and then he is back.</summary>
    private static void ComesLater(Partner partner, int cleared, Action meanwhile)
    {
        Partner.Play(1f);
        WaveDirector.I!.StartWave(cleared);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        Partner.Play(4f);
        partner.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        // Saves without closing the host's session, so that the match can be loaded again and the
        // partner can join it later.
        RunSaveRuntime.I!.OnLeaving();
        Assert.True(RunSave.BeginResume(Map));
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(3f);
        // Runs in the resumed match while the partner is still away, so he finds a state that
        // differs from the one he left.
        meanwhile();
        Coop.Join(partner);
        for (var left = 120; left > 0 && !partner.Get(static () => PlayerCombat.Local.Exists()); left--) Partner.Play(0.5f);
    }

    /// <summary>The host has gone on alone.</summary>
    [Fact]
    public void A_partner_who_comes_later_reads_which_wave_is_next_by_then()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        // The run resumes before wave 7, and the host then stands before 19. The guest has to read
        // the present wave and not the one in the file. The break of 10 minutes keeps it from
        // beginning while he joins.
        ComesLater(partner, cleared: 6, meanwhile: static () => WaveDirector.I!.BeginIntermission(19, 600f));
        Reads(partner, "Wave 19 is next.");
        Reads(partner, "NEXT WAVE: LAUNCHER HEAVIES");
    }

    [Fact]
    public void A_partner_who_comes_into_the_last_wave_isnt_told_that_it_is_next()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        partner.Do(static () => HudPrefs.SetMode(HudMode.Full));
        ComesLater(partner, cleared: 99, meanwhile: static () => WaveDirector.I!.StartWave(100));
        // The last wave is already being fought during the long wait, and a death could end the
        // match before the lines are read.
        foreach (var player in GameSession.I!.players) player.health!.Invulnerable.Hold(this);
        // The way out is told first.
        for (var left = 80; left > 0 && !partner.Get(static () => Scenes.FindAll<UiText>().Any(static text => text.Text == "RUN RESUMED")); left--) Partner.Play(0.5f);
        Reads(partner, "RUN RESUMED", "Your cash, armour and kit are back.");
    }

    [Fact]
    public void Both_are_asked_again_for_the_reward_they_had_not_chosen_and_nobody_twice()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        Partner.Play(2f);
        GoOn();
        Assert.Equal((true, true), (IsAsked(), partner.Get(static () => IsAsked())));
        // The partner's own count has to come back as well, since his match was loaded anew.
        Assert.Equal(1, partner.Get(static () => ProgressionTracker.I!.WavesCleared));
        PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ChooseWaveReward(WaveRewardKind.Claymore);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ChooseWaveReward(WaveRewardKind.Sentry));
        Partner.Play(1f);
        Assert.Equal(1, partner.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Sentries));
        // Both have chosen by now, so this second time neither a card nor another reward may come.
        GoOn();
        Assert.False(partner.Get(static () => IsAsked()));
        Assert.Empty(Errors);

        // Reads static state of the side on which it runs: called directly it tells of the host,
        // inside partner.Get of the guest.
        static bool IsAsked() => WaveRewardOffer.Choices.Count > 0;

        static void GoOn()
        {
            RunSaveRuntime.I!.OnLeaving();
            Assert.True(RunSave.BeginResume(Map));
            NetSession.I!.LoadMatch("Zirodidez");
            Partner.Play(16f);
        }
    }

    /// <summary>Each time the match begins anew around both of them.</summary>
    [Fact]
    public void A_partner_has_his_own_back_and_nobody_else_has()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        Partner.Play(0.2f);
        var bought = GameSession.I!.players[1].Object.Get<PlayerEquipment>()!;
        bought.ServerStock(EquipmentUse.Frag, 1);
        bought.ServerStock(EquipmentUse.Claymore, 1);
        partner.Do(() =>
        {
            PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _);
            PlayerCombat.Local.Object.Get<PlayerEquipment>()!.SetStartKit(3, 0, 1);
        });
        Partner.Play(0.2f);
        WaveDirector.I.CompleteWave();
        // Set after the wave was completed; the run that is saved within the next 4 seconds must
        // still hold it.
        GameSession.I.players[1].wallet!.SetMoney(7_777);
        Partner.Play(4f);
        Assert.Equal((12, true), RunSave.Peek(Map) is { } run ? (run.wavesCleared, run.coop) : default);

        GoOn();
        Assert.Equal((13, 7_777), (WaveDirector.I!.CurrentWave, GameSession.I!.players[1].wallet!.Money));
        Assert.Equal("4 1 1 Bandolier", Kit());

        // The next one who joins has another profile.
        partner.Do(() =>
        {
            Preferences.DeleteAll();
            PrestigeWeb.ResetStatics();
        });
        GoOn();
        // A new profile in the same place mustn't get the money or the kit of the one who played
        // before. The place alone doesn't say whose they are.
        Assert.NotEqual(7_777, GameSession.I!.players[1].wallet!.Money);
        Assert.NotEqual("4 1 1 Bandolier", Kit());
        Assert.Empty(Errors);

        // Read on the partner's side, where his kit is kept, as one text with grenades,
        // flashbangs, claymores and perks in this order.
        string Kit() => partner.Get(() =>
        {
            var gear = PlayerCombat.Local!.Object.Get<PlayerEquipment>()!;
            return $"{gear.Frags} {gear.Flashbangs} {gear.Claymores} {string.Join(' ', PlayerCombat.Local.perks!.Held)}";
        });

        // The match is loaded again without anybody leaving, so the partner stays connected and
        // comes along into the resumed one.
        static void GoOn()
        {
            Assert.True(RunSave.BeginResume(Map));
            NetSession.I!.LoadMatch("Zirodidez");
            Partner.Play(6f);
        }
    }

    /// <summary>Should the host leave in the middle of the wave, both begin it anew.</summary>
    [Fact]
    public void What_a_partner_has_used_up_since_the_wave_began_is_there_again_with_the_wave()
    {
        GameSession.SquadInstead = [];
        using var partner = Coop.Match("Zirodidez");
        Partner.Play(1f);
        WaveDirector.I!.StartWave(12);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        WaveDirector.I.CompleteWave();
        GameSession.I!.players[1].Object.Get<PlayerEquipment>()!.ServerStock(EquipmentUse.Claymore, 2);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.SetStartKit(2, 1, 2));
        // Gives the partner time to report his two claymores before the wave begins, for that is
        // the kit which the run has to hold.
        Partner.Play(6f);
        WaveDirector.I.BeginWave();
        Partner.Play(1f);
        partner.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.SetStartKit(2, 1, 0));
        Partner.Play(1f);
        RunSave.LoadChecked(Map, out var file);
        // He has reported 0 claymores during wave 13, but the file still says 2 with 12 waves
        // cleared. Otherwise he would begin the same wave again with less than he had the first
        // time.
        Assert.Equal((12, 2), (file!.wavesCleared, file.Player(1)!.kit!.claymores));
    }

    /// <summary>He has come a long way alone on the same map, and still reads how far they got together.</summary>
    [Fact]
    public void A_guest_whose_host_leaves_the_report_first_keeps_his_own_run()
    {
        // Written on the guest's side before the match, with an id of its own. The run that ends
        // with the host is another one on the same map, and its end mustn't delete this file.
        using var partner = Coop.Match("Zirodidez", static () =>
            RunSave.Write(new RunSaveFile { gameVersion = RunSave.GameVersion, runId = 7, mapId = Map, wavesCleared = 30, players = [new RunSavePlayer { present = true }] }));
        Coop.Uncover(partner);
        GameSession.I!.ServerEndRun();
        Partner.Play(1f);
        GameSession.I.Leave();
        Partner.Play(1f);
        Assert.Equal(30, partner.Get(static () => RunSave.Peek(Map)?.wavesCleared));
    }

    /// <summary>Somebody else was quicker, and has gone again.</summary>
    [Fact]
    public void A_stranger_costs_the_old_partner_nothing()
    {
        GameSession.SquadInstead = [];
        using var ada = Coop.Match("Zirodidez", Ada);
        Partner.Play(1f);
        WaveDirector.I!.StartWave(5);
        Partner.Play(0.2f);
        EnemyPool.DespawnAll();
        ada.Do(static () => PlayerCombat.Local!.perks!.Grant(Perk.Bandolier, Perk.None, out _));
        WaveDirector.I.CompleteWave();
        GameSession.I!.players[1].wallet!.SetMoney(7_777);
        Partner.Play(4f);
        ada.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        RunSaveRuntime.I!.OnLeaving();
        Assert.True(RunSave.BeginResume(Map));
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(3f);
        // Lengthens the break, so that the stranger can come and go and the partner return before
        // the next wave begins.
        WaveDirector.I!.ServerSetBreak(60f);

        using var stranger = Coop.Guest();
        Partner.Play(5f);
        // Makes sure that the stranger really took the second place, or his leaving would prove
        // nothing.
        Assert.Equal(2, GameSession.I!.players.Count);
        stranger.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        using var again = Coop.Guest(Ada);
        Partner.Play(4f);
        again.Do(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.ChooseWaveReward(WaveRewardKind.Sentry));
        Partner.Play(0.5f);
        // Money, perk and the reward that still waited are his, though somebody else stood in his
        // place in between. The sentry shows that the stranger's visit didn't use up the offer
        // either.
        Assert.Equal((7_777, 1, "Bandolier"), (GameSession.I.players[1].wallet!.Money, again.Get(static () => PlayerCombat.Local!.Object.Get<PlayerEquipment>()!.Sentries),
            again.Get(static () => string.Join(' ', PlayerCombat.Local!.perks!.Held))));
        Assert.Empty(Errors);

        // Used for both of her visits, so that the host meets the same owner again. The stranger
        // joins without it.
        static void Ada()
        {
            Coop.Ada();
            Preferences.Set("zorvik.prestige.owner", "ada");
        }
    }
}
