/*
 * Checks what a player keeps from his runs: experience, levels, unlocks, gun kills, best waves and
 * the records behind them. Several tests raise shots by hand on a PlayerCombat, let the
 * ProgressionTracker on the same object count them, close the run with FinishRun and read Profile
 * and GunProgress. Those two keep their state in statics over Preferences, so a test that wants to
 * see what was really stored calls ResetStatics before it reads again. Two tests open Preferences
 * on a folder of their own and must close it before the folder is deleted. Others set language,
 * device or experience and look at the screens.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class ProfileTests : GameTest
{
    /// <summary>
    /// Each amount is the exact threshold of its level, as the last assert gets it back from
    /// XpForRank: 250 is where level 2 begins, so reaching the amount is enough. Levels 100 and 150
    /// share title and short form; only the number tells them apart.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "Private I", "PVT I")]
    [InlineData(250, 2, "Private II", "PVT II")]
    [InlineData(607_424, 65, "Field Commander III", "FCD III")]
    [InlineData(2_548_917, 100, "Supreme Commander", "SUP")]
    [InlineData(6_328_367, 150, "Supreme Commander", "SUP")]
    public void Experience_makes_levels(int xp, int level, string title, string brief)
    {
        Profile.AddXP(xp);
        Assert.Equal((level, title, brief), (Profile.Level, Profile.RankTitle(Profile.Rank), Profile.RankShort(Profile.Rank)));
        Assert.Equal(xp, Profile.XpForRank(level));
    }

    [Fact]
    public void Every_level_on_the_way_is_told()
    {
        var told = new List<string>();
        // The listener must be there before the experience comes. One award that leads from level
        // 1 to 5 raises the event four times, lowest level first. Level 5 brings two lines, which
        // are joined here.
        Profile.RankedUp.ListenAlways((level, lines) => told.Add($"{level}: {string.Join(", ", lines)}"));
        Profile.AddXP(Profile.XpForRank(5));
        Assert.Equal(["2: Claymores", "3: C4 charges", "4: Air strike", "5: Reflex sight (all guns), Co-op: host a match"], told);
    }

    /// <summary>A gun with a scope of its own takes no other sight.</summary>
    [Fact]
    public void An_attachment_that_is_promised_for_all_guns_fits_them()
    {
        foreach (var attachment in Attachments.All)
        {
            var id = Attachments.UnlockId(attachment);
            // An attachment that the ladder doesn't give promises nothing there and is passed
            // over.
            if (!Array.Exists(UnlockLadder.All, unlock => unlock.id == id)) continue;
            var told = $"{Profile.NameOf(id)}, {UnlockKinds.Describe(id).Line}";
            // The promise is read from the text itself. "all guns" means each gun without a scope,
            // "all rifles" only those of them in the Rifle category. A text with neither gives an
            // empty array, which Assert.All accepts.
            var promised = Array.FindAll(GameAssets.I!.weapons, gun => !gun.hasScope && (told.Contains("all guns") || (told.Contains("all rifles") && gun.Category == WeaponCategory.Rifle)));
            Assert.All(promised, gun => Assert.True(Attachments.Fits(attachment, gun), $"{told}: not {gun.displayName}"));
        }
    }

    [Fact]
    public void Old_and_damaged_records_are_not_lost()
    {
        // Written before the test first asks Profile for anything, so that the read below loads
        // it. Under curve 1 the 300,000 aren't taken as they stand: they become 843,454, which is
        // level 71.
        Preferences.Set("zorvik.profile.v1", """{"outfit":"","xp":300000,"curve":1}""");
        Assert.Equal((843_454, 71), (Profile.XP, Profile.Level));

        // Without the reset Profile would go on with the record that it has already loaded, and
        // the broken text would stay unread.
        Profile.ResetStatics();
        Preferences.Set("zorvik.profile.v1", "{broken");
        Assert.Equal(0, Profile.XP);
        // Text that can't be parsed lets the player begin at 0, but it is put aside unchanged
        // under a key of its own.
        Assert.Equal("{broken", Preferences.GetString("zorvik.profile.v1.damaged"));
    }

    [Fact]
    public void A_match_pays_experience_and_is_booked_once()
    {
        var player = new SceneObject("Player");
        var combat = player.Add<PlayerCombat>();
        var tracker = player.Add<ProgressionTracker>();
        PlayerCombat.RaiseGunshot(combat);
        // Three bodies in one report are still one hit, for Hits counts shots that found something
        // and Kills counts bodies. With the second gun's report it comes to 2 shots, 2 hits, 3
        // kills and 2 headshots.
        combat.RaiseShotLanded(new ShotReport { hits = 3, kills = 3, headKills = 2, headshot = true }, confirmed: false);
        // The other gun of a pair.
        PlayerCombat.RaiseGunshot(combat);
        combat.RaiseShotLanded(new ShotReport { hits = 1 }, confirmed: false);
        Loop.Step(0.1f);
        // He misses while his sentry kills somebody.
        combat.RaiseShotLanded(new ShotReport { hits = 1, kills = 1 }, confirmed: true);
        PlayerCombat.RaiseGunshot(combat);
        // The sentry's kill counts, 3 + 1 = 4, but its hit doesn't: there are 3 shots and still 2
        // hits.
        Assert.Equal((4, 2, 3, 2, 45 * XpBoostState.UsualMultiplier), (tracker.Kills, tracker.Headshots, tracker.Shots, tracker.Hits, Profile.XP));

        // A bolt that flies for a while is no miss.
        combat.AddWeapon(GameAssets.I!.mapRewardWeapons.First(static gun => gun.rewardMech == RewardGunMech.Crossbow), equip: true);
        PlayerCombat.RaiseGunshot(combat);
        var summary = tracker.FinishRun("Zirodidez", 4);
        // The second call returns the same summary and books nothing: the best wave stays 4, not
        // 9, and one run is counted. Accuracy is 2 hits in 3 shots, without the bolt.
        Assert.Same(summary, tracker.FinishRun("Zirodidez", 9));
        Assert.Equal((true, 4, 2f / 3f, 1), (summary.newBest, Profile.BestWave("Zirodidez"), summary.Accuracy, Profile.D.runs));
    }

    /// <summary>The copy for his other machine is made while he reads the report, and he may end the game right after it.</summary>
    [Fact]
    public void What_guns_have_done_in_the_last_wave_is_kept_with_the_run()
    {
        var player = new SceneObject("Player");
        var combat = player.Add<PlayerCombat>();
        var tracker = player.Add<ProgressionTracker>();
        var gun = GameAssets.I!.weapons[0];
        combat.RaiseShotLanded(new ShotReport { hits = 1, kills = 3, gun = gun }, confirmed: true);
        tracker.FinishRun("Zirodidez", 4);
        // Forgets the kills in memory, so the 3 below can only come from storage. The test never
        // calls Save, so they have to be written by the time FinishRun returns.
        GunProgress.ResetStatics();
        Assert.Equal(3, GunProgress.Kills(gun));
    }

    [Fact]
    public void Who_comes_to_the_last_level_is_told_no_more_than_he_gains()
    {
        // Leaves room for just 50 before the last level. The summary must show those 50 both as
        // the gain and as the distance from start to end, while the boost is still named.
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel) - 50);
        var player = new SceneObject("Player");
        var combat = player.Add<PlayerCombat>();
        var tracker = player.Add<ProgressionTracker>();
        combat.RaiseShotLanded(new ShotReport { hits = 1, kills = 3 }, confirmed: true);
        var summary = tracker.FinishRun("Zirodidez", 4);
        Assert.Equal((50, 50, "4X BOOST"), (summary.xpGained, summary.xpEnd - summary.xpAtStart, summary.xpBoost));
    }

    /// <summary>The profile came over to a new curve while the run waited: what it had earned by the old one isn't taken from the new amount.</summary>
    [Theory]
    [InlineData(843_454, 0, 843_454)]
    [InlineData(843_454, 182_463, 118_097)]
    [InlineData(843_455, 182_463, 660_992)]
    [InlineData(100, 182_463, 0)]
    public void A_run_that_goes_on_knows_what_its_player_began_with(int now, int gained, int began) =>
        Assert.Equal(began, XpCurve.RunStartXp(now, gained, migratedFromXp: 300_000, migratedToXp: 843_454));

    /// <summary>
    /// As after a quit from the menu: nothing is destroyed on this way out, so nobody writes as he goes. A system that shuts down ends the game that was left open.
    /// One that breaks off has no way out at all. Still he has come that far, and keeps the rank and the camouflage that he has read of in the fight.
    /// </summary>
    [Theory]
    [InlineData("closed")]
    [InlineData("left open")]
    [InlineData("broken off")]
    public void A_game_that_ends_in_the_middle_of_a_wave_keeps_what_was_earned(string how)
    {
        var folder = Directory.CreateTempSubdirectory("quellor").FullName;
        // With a real folder behind Preferences, opening it again further down gives only what has
        // been written.
        Preferences.Open(folder);
        try
        {
            GameSettings.SetCinematics(GameSettings.CinematicsOff);
            Scenes.LoadNow("Zirodidez");
            Loop.StepFor(0.5f);
            WaveDirector.I!.StartWave(1);
            Loop.StepFor(0.2f);
            var gun = GameAssets.I!.weapons[0];
            // No call below marks the end of a game that breaks off, so only what was written
            // during the fight can remain. This case therefore gets as many kills as a camouflage
            // needs; for the other two ways 3 will do.
            var kills = how == "broken off" ? Camos.UnlockKills(1) : 3;
            PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = kills, damageDealt = 50f, gun = gun }, confirmed: true);
            Loop.StepFor(0.2f);
            var earned = Profile.XP;
            if (how == "closed") Loop.Quit();
            if (how == "left open") Device.NoteFocus(false);
            // Stands for a new start of the game: the store is opened anew and the statics are
            // emptied, and only then does BookReached book the wave that the ended run had come
            // to. Run before the resets, it would find what memory still held.
            Preferences.Open(folder);
            Profile.ResetStatics();
            GunProgress.ResetStatics();
            ProgressionTracker.BookReached();
            Assert.Equal(1, Profile.BestWave("Zirodidez"));
            // Without this the comparison below would also hold if nothing had been earned and 0
            // were kept.
            Assert.True(earned > 0);
            Assert.Equal((earned, kills), (Profile.XP, GunProgress.Kills(gun)));
        }
        finally
        {
            // Runs after a failed assert too, so the store never stays open on a folder that is
            // gone.
            Preferences.Close();
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Half of it would be a victory without its badge, or a run that is booked and goes on.</summary>
    [Fact]
    public void A_run_is_booked_in_one_write()
    {
        var folder = Directory.CreateTempSubdirectory("quellor").FullName;
        Preferences.Open(folder);
        try
        {
            GameSettings.SetCinematics(GameSettings.CinematicsOff);
            GameSettings.SetFirstRunDone();
            Scenes.LoadNow("Zirodidez");
            Loop.StepFor(0.5f);
            WaveDirector.I!.StartWave(7);
            Loop.StepFor(0.2f);
            var (before, during) = (Written(), 0L);
            // Measures the files while the event is being raised. They must be as long as before,
            // since the run is written only after its listeners are done, and longer at the end.
            // If the event never came, the 0 would give it away.
            ProgressionTracker.RunBooked.ListenAlways(_ => during = Written());
            GameSession.I!.ServerEndRun();
            Loop.StepFor(0.2f);
            Assert.Equal((before, 1), (during, Profile.D.runs));
            Assert.True(Written() > before);
        }
        finally
        {
            Preferences.Close();
            Directory.Delete(folder, recursive: true);
        }

        // Adds up the length of each file in the folder and below, so a write shows once it makes
        // a file longer.
        long Written() => new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length);
    }

    [Fact]
    public void A_host_that_invents_deeds_does_not_spoil_the_record_of_its_guest()
    {
        using var partner = Coop.Match("Zirodidez");
        var (kills, level, best) = partner.Get(() =>
        {
            // Runs for the partner, so the tracker and the profile are his. Two such amounts
            // simply added would already overflow an int.
            for (var i = 0; i < 10; i++) PlayerCombat.Local!.RaiseShotLanded(new ShotReport { hits = 1, kills = int.MaxValue, damageDealt = 1f }, confirmed: true);
            var summary = ProgressionTracker.I!.FinishRun("Zirodidez", int.MaxValue);
            return (summary.kills, Profile.Level, Profile.BestWave("Zirodidez"));
        });
        // Ten reports end as 20 to 40 kills, so each counts for 2 to 4 on average, whatever it
        // claims. The claimed wave is held to 1000 at most.
        Assert.InRange(kills, 20, 40);
        Assert.InRange(level, 1, 5);
        Assert.InRange(best, 1, 1000);
    }

    [Fact]
    public void Every_unlock_has_a_picture_and_says_what_it_is()
    {
        for (var rank = 1; rank <= Profile.MaxRank; rank++)
            foreach (var card in UnlockKinds.InfoAt(rank))
                Assert.True(HudIcons.Get(card.icon) is not null && card.type != "Unlock" && card.name == card.name.ToUpperInvariant(), $"{card}");

        // The merge changes the list itself. The perk stays as it is, while the cards of the two
        // neighbouring levels become one row, with 3 points in all and the span of levels as its
        // type.
        List<UnlockKinds.Info> cards = [new("perk.FlakLiner", 61, "FLAK LINER", "Perk"), .. UnlockKinds.InfoAt(110), .. UnlockKinds.InfoAt(111)];
        GameOverPanel.MergePrestigeRows(cards);
        Assert.Equal(["FLAK LINER", "+3 PRESTIGE POINTS"], cards.ConvertAll(card => card.name));
        Assert.Equal("LEVEL 110-111", cards[1].type);
    }

    [Fact]
    public void Kills_with_a_gun_open_attachments_for_that_gun_and_last()
    {
        Scenes.LoadNow("Zirodidez");
        var gun = GameAssets.I!.weapons.First(static gun => Attachments.Fits(Attachment.Holo, gun));
        var opened = new List<string>();
        GunProgress.Unlocked.ListenAlways((_, what) => opened.Add(what));
        // One kill short of the 60 that the sight needs. Other attachments may have opened on the
        // way, so the list is emptied before the kill that counts.
        GunProgress.AddKills(gun, 59);
        Assert.False(Attachments.IsUnlocked(Attachment.Holo, gun));
        opened.Clear();
        GunProgress.AddKills(gun, 1);
        Assert.Equal(["Holo Sight"], opened);
        // Has to come before the reset, which drops the count in memory.
        GunProgress.Save();
        GunProgress.ResetStatics();
        Assert.Equal(60, GunProgress.Kills(gun));
        Assert.True(Attachments.IsUnlocked(Attachment.Holo, gun));
        Assert.False(Attachments.IsUnlocked(Attachment.Holo, GameAssets.I.weapons.First(other => other != gun)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_veteran_with_a_badge_can_read_his_rank_in_every_language(bool onPhone)
    {
        if (onPhone) Device.Profile = DeviceProfile.SmallPhone;
        Profile.AddXP(Profile.XpForRank(102) - 20_000);
        Preferences.Set("quellor.mapbadges.v1", """{"level":4}""");
        List<string> faults = [];
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            // Set before a screen is opened, so that its text is laid out in this language. Faults
            // are gathered over languages and screens, and one failure lists them together.
            Loc.Choice = language;
            foreach (var type in (Type[])[typeof(MainMenu), typeof(MapPage), typeof(ProfilePage)])
                faults.AddRange(ScreenFit.Faults(EveryScreen.Open(type).Transform.Find("Canvas")!.Object).Select(fault => $"{type.Name} in {language}: {fault}"));
        }

        Assert.Empty(faults);
    }

    /// <summary>French needs two lines for many of those before it.</summary>
    [Fact]
    public void The_next_reward_stands_near_the_top_of_the_list_in_any_language()
    {
        Loc.Choice = "fr";
        Profile.AddXP(Profile.XpForRank(80));
        EveryScreen.Open(typeof(ProfilePage));
        var next = Scenes.FindObject("Rank81")!.Get<UiRect>()!;
        var list = next.Parent!.Parent!;
        // Takes the top edge of the row into the space of the list and divides by the list's
        // height. Y counts upwards, so 1 is the top: in a list 500 high the edge must lie between
        // 350 and 500.
        Assert.InRange(list.From(next, new Vector2(0f, next.Size.Y)).Y / list.Size.Y, 0.7f, 1f);
    }
}
