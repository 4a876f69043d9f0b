/*
 * Checks the rules, the saved record and the menu pages of prestige points, and how partners in a
 * lobby see them. Plain tests compare tables, texts and prices; the others raise the profile to a
 * level, spend through PrestigeWeb and read the result from its state or from the screen. State is
 * static and backed by preferences, so ResetStatics stands for a new start of the game: what is
 * read after it has come from storage. Many numbers rest on level 60, which brings 11 points, of
 * which the open tracks take 9.
 */
namespace Quellor.Game.Tests;

/// <summary>Points between matches, and what they come to in one.</summary>
public sealed class PrestigeTests : GameTest
{
    private const PrestigeTrack Health = PrestigeTrack.PlayerHealth, Armor = PrestigeTrack.PlayerArmor, Gun = PrestigeTrack.WeaponDamage;

    /// <summary>Everything can be filled, and not a point is left over.</summary>
    [Theory]
    //          level  all points  with this one  open: of 15  of 8  of 7
    [InlineData(49,    0,          0,             0,           0,    0)]
    [InlineData(50,    1,          1,             1,           1,    1)]
    [InlineData(100,   51,         1,             7,           4,    3)]
    [InlineData(109,   60,         1,             8,           4,    4)]
    [InlineData(110,   62,         2,             9,           4,    4)]
    [InlineData(149,   104,        1,             14,          7,    6)]
    [InlineData(150,   106,        2,             15,          8,    7)]
    [InlineData(151,   106,        0,             15,          8,    7)]
    public void Levels_bring_points_and_open_tracks(int level, int points, int now, int health, int armor, int sentry)
    {
        // From level 50 on a level brings one point, and from 110 on each tenth brings two. Level
        // 110 thus has 61 plus 1 extra, which is 62, and 150 has 101 plus 5, which is 106. Beyond
        // that there are no more.
        Assert.Equal((points, now), (PrestigeWebData.LevelPoints(level), PrestigeWebData.PointsAtLevel(level)));
        Assert.Equal((health, armor, sentry), (PrestigeWebData.BarLock(Health, level), PrestigeWebData.BarLock(Armor, level), PrestigeWebData.BarLock(PrestigeTrack.SentryArmor, level)));
        // If a track gets longer or dearer, the points to be earned must grow with it, or this
        // fails.
        Assert.Equal(PrestigeWebData.MaxPoints, PrestigeWebData.TotalCost);
    }

    /// <summary>
    /// The page shows this level and the next, or MAX at the end, while the short text tells what
    /// this level gives. A full revive track takes 42.9% off 3.5 seconds, which leaves 2.0; one of
    /// its eight levels takes 5.4%, which leaves 3.3.
    /// </summary>
    [Theory]
    [InlineData(PrestigeTrack.PlayerHealth, 0, "100  »  115", "+0 HP")]
    [InlineData(PrestigeTrack.PlayerArmor, 8, "+250  MAX", "+250 ARMOUR")]
    [InlineData(PrestigeTrack.SquadHealth, 1, "+10.5%  »  +21%", "+10.5% HP")]
    [InlineData(PrestigeTrack.SquadRevive, 1, "3.3 s  »  3.1 s", "REVIVE -5.4%")]
    [InlineData(PrestigeTrack.SquadRevive, 8, "2.0 s  MAX", "REVIVE -42.9%")]
    [InlineData(PrestigeTrack.SentryHealth, 15, "2318  MAX", "+157.5% HP")]
    [InlineData(PrestigeTrack.SentryArmor, 7, "-50% DMG  MAX", "DAMAGE TAKEN -50%")]
    public void Pages_say_what_a_level_gives(PrestigeTrack track, int level, string page, string brief) =>
        Assert.Equal((page, brief), (PrestigeWebData.NowNextText(track, level), PrestigeWebData.EffectShort(track, level)));

    /// <summary>
    /// A record holds its version, the best level, the best wave, the points already told of, a
    /// mark for refunds and the levels of the tracks. Unreadable lines start anew, older webs keep
    /// their progress but lose their levels, and a newer version is read as far as it is
    /// understood. Numbers are cut to their limits: 20 levels become 15, while -3 and x become 0.
    /// </summary>
    [Theory]
    [InlineData("", "new", "PW4|0|0|0|0|0.0.0.0.0.0.0.0.0")]
    [InlineData("hello", "unreadable: reset", "PW4|0|0|0|0|0.0.0.0.0.0.0.0.0")]
    [InlineData("PW0|1|2|3", "unreadable: reset", "PW4|0|0|0|0|0.0.0.0.0.0.0.0.0")]
    [InlineData("PW4|120|45|75|0|15.8.0.0.0.0.3.0.0", "ok", "PW4|120|45|75|0|15.8.0.0.0.0.3.0.0")]
    [InlineData("PW4|60|30|12|0|1.2.3|EX1:0.3", "ok", "PW4|60|30|12|0|1.2.3.0.0.0.0.0.0|EX1:0.3.0.0.0.0.0.0.0.0.0.0.0.0")]
    [InlineData("PW4|60|123456|500|0|20.-3.x", "ok", "PW4|60|9999|113|0|15.0.0.0.0.0.0.0.0")]
    [InlineData("PW5|60|30|12|1|1.2.3", "newer version 5 read", "PW4|60|30|12|1|1.2.3.0.0.0.0.0.0")]
    [InlineData("PW2|90|60|44|0|3.9.0.12", "web version 2 refunded", "PW4|90|60|44|1|0.0.0.0.0.0.0.0.0")]
    [InlineData("""{"bestWave": 55, "bestLevel":80,"notified":33,"nodes":[1,2,3]}""", "web version 1 refunded", "PW4|80|55|33|1|0.0.0.0.0.0.0.0.0")]
    public void A_record_is_read_whatever_it_says(string line, string note, string sound)
    {
        // Read and written again, so that the expected text shows the repaired record with its
        // short list of levels filled up with zeros.
        var read = PrestigeSave.Write(PrestigeSave.Read(line, out var said));
        Assert.Equal((note, sound), (said, read));
    }

    /// <summary>What a partner says of his cards is cut to what he can have, from the highest down.</summary>
    [Theory]
    [InlineData("5 0 0 0 0 0 20 20", 30, "5 0 0 0 0 0 12 13")]
    [InlineData("5 0 0 0 0 0 20 20", 45, "5 0 0 0 0 0 20 20")]
    [InlineData("127 9 0 0 0 0 99 0", 500, "127 9 0 0 0 0 20 0")]
    [InlineData("1 1 1 1 1 1 1 1", 0, "0 0 0 0 0 0 0 0")]
    public void Cards_keep_to_the_rules(string told, int points, string kept)
    {
        // Two cards of 20 and one of 5 cost 45. With 30 points, 15 levels must go, one by one from
        // whichever is highest, the earlier first when they are equal: 8 from the first and 7 from
        // the second. Before that, a card's own limit applies, so 99 becomes 20.
        var word = ExclusiveRules.Mended(ExclusiveRules.Pack([.. told.Split(' ').Select(int.Parse)]), points);
        Assert.Equal(kept, string.Join(' ', Enumerable.Range(0, 8).Select(field => ExclusiveRules.LevelIn(word, field))));
    }

    /// <summary>
    /// Follows the points through buying, automatic spending, a new start and taking back. Their
    /// sum must stay at 21 throughout.
    /// </summary>
    [Fact]
    public void Points_are_spent_taken_back_and_kept()
    {
        Assert.False(PrestigeWeb.CanBuy(Health, out var why));
        Assert.Equal("UNLOCKS AT LEVEL 50.", why);
        Profile.AddXP(Profile.XpForRank(70));
        Preferences.Set("zorvik.best.Redline", 0);
        Assert.Equal(21, PrestigeWeb.AvailablePoints);
        // Asking for 15 levels succeeds although level 70 has opened just three. BuyTo buys what
        // it can, so its result does not say that the wish was met in full.
        Assert.True(PrestigeWeb.BuyTo(Health, 15));
        Assert.False(PrestigeWeb.CanBuy(Health, out why));
        Assert.Equal(("LEVEL 76", 18), (why, PrestigeWeb.AvailablePoints));
        Assert.True(PrestigeWeb.AutoSpend());
        Assert.All(PrestigeWebData.AutoOrder, track => Assert.InRange(PrestigeWeb.Active.Level(track), 1, 3));

        // Forgets what is in memory, so the next line proves that the purchases were saved.
        PrestigeWeb.ResetStatics();
        Assert.Equal((3, 21), (PrestigeWeb.Active.Level(Health), PrestigeWeb.Active.Spent + PrestigeWeb.AvailablePoints));
        Assert.True(PrestigeWeb.ResetActive());
        Assert.Equal(21, PrestigeWeb.AvailablePoints);
    }

    /// <summary>Before wave 90, nobody has points for all three at once.</summary>
    [Fact]
    public void Paths_that_were_full_count_also_when_their_points_are_taken_back()
    {
        // Level 150 gives 106 points, fewer than the whole web costs. Each path therefore has to
        // be taken back before the next can be filled.
        Profile.AddXP(Profile.XpForRank(150));
        foreach (var path in Enum.GetValues<PrestigePath>())
        {
            foreach (var track in PrestigeWebData.RowsOf(path)) Assert.True(PrestigeWeb.BuyTo(track, PrestigeWebData.MaxLevel));
            Assert.True(PrestigeWeb.ResetActive());
        }

        // Evaluated after the last reset, when no path is full any more. The count can come only
        // from what was remembered on the way.
        LiveRuz.EvaluateAll();
        Assert.Equal(3L, Achievements.Value(LiveRuz.D.achievements, Achievements.PrestigePaths));
    }

    /// <summary>
    /// Listens to both events and checks that waves and levels are announced once, with the newly
    /// gained points and the sum.
    /// </summary>
    [Fact]
    public void Each_point_is_told_once()
    {
        var told = new List<string>();
        PrestigeWeb.MilestoneReached.ListenAlways(wave => told.Add($"wave {wave}"));
        PrestigeWeb.PointsEarned.ListenAlways((gained, all) => told.Add($"{gained} of {all}"));
        // Wave 55 passes 30, 40 and 50, which makes three points. The lower wave 20 adds none, and
        // the check after it finds nothing that has not been told.
        Assert.Equal((3, 0, 0), (PrestigeWeb.ReportWave(55), PrestigeWeb.ReportWave(20), PrestigeWeb.CheckPoints()));
        Assert.Equal("Next point: level 50, or wave 60 on any map", PrestigeWeb.NextPointText);
        Profile.AddXP(Profile.XpForRank(149));
        PrestigeWeb.CheckPoints();
        Assert.Equal("Next point: level 150 (+2), or wave 60 on any map", PrestigeWeb.NextPointText);
        // 104 points from levels and the 3 from waves make 107. The three told earlier are part of
        // the sum but not of the gain.
        Assert.Equal(["wave 30", "wave 40", "wave 50", "3 of 3", "104 of 107"], told);
    }

    /// <summary>A newer game may know more than this one, which writes its own form with the first change.</summary>
    [Fact]
    public void What_cannot_be_read_in_full_is_kept_aside()
    {
        const string Newer = "PW5|60|0|11|0|1.1.1|more", Broken = "PW:broken";
        Preferences.Set("zorvik.prestige.v1", Newer);
        // The profile has no experience here, so the level 60 in the record pays for this. The
        // purchase is also the first change, which rewrites the line in this version's form.
        Assert.True(PrestigeWeb.BuyTo(PrestigeTrack.SquadHealth, 1));
        Assert.StartsWith("PW4|60|0|11|0|1.1.1.1", Preferences.GetString("zorvik.prestige.v1"));
        // The line is kept whole under its own key, because the rewritten one has lost the part
        // that this version does not know.
        Assert.Equal(Newer, Preferences.GetString("zorvik.prestige.v1.newer"));

        PrestigeWeb.ResetStatics();
        // Set after the statics are forgotten, so that the next access reads this line. That
        // access, made by the assertion below, is also what puts the damaged text aside.
        Preferences.Set("zorvik.prestige.v1", Broken);
        Assert.Equal(0, PrestigeWeb.Active.Spent);
        Assert.Equal(Broken, Preferences.GetString("zorvik.prestige.v1.damaged"));
    }

    [Fact]
    public void Whoever_owns_a_saved_run_cannot_be_guessed()
    {
        var token = PrestigeWeb.OwnerToken;
        PrestigeWeb.ResetStatics();
        // The same token after a new start means that it was stored and not drawn again. A saved
        // run could not be matched to its owner otherwise.
        Assert.Equal(token, PrestigeWeb.OwnerToken);
        var more = Enumerable.Range(0, 20).Select(static _ =>
        {
            PrestigeWeb.ResetStatics();
            Preferences.Set("zorvik.prestige.owner", "0000000000000000");
            return PrestigeWeb.OwnerToken;
        }).ToHashSet();
        Assert.Equal(20, more.Count);
        // The clock stands still here, so whatever is left of it would repeat the upper bits.
        Assert.True(more.Select(static one => one >> 40).Distinct().Count() > 15);
    }

    /// <summary>
    /// A share is taken off, the result is rounded, and a reduced price does not fall below 50.
    /// Half of 60 would be 30 and comes out as 50, as does 900 with a share of 2, which would be
    /// less than nothing. Without a share the price stays as it was.
    /// </summary>
    [Theory]
    [InlineData(125, 0f,   125)]
    [InlineData(125, 0.1f, 100)]
    [InlineData(60,  0.5f, 50)]
    [InlineData(900, 2f,   50)]
    public void Cheaper_prices_stay_round(int price, float share, int expected) => Assert.Equal(expected, PrestigeRules.Price(price, share));

    /// <summary>
    /// Goes through the page with keys or a pad alone: buy one level, spend the rest, ask to take
    /// them back, move to Yes and confirm.
    /// </summary>
    [Theory]
    [InlineData("key/enter", "key/g", "key/r", "key/leftArrow")]
    [InlineData("pad/south", "pad/start", "pad/north", "pad/dpad/left")]
    public void Points_are_spent_one_by_one_by_themselves_and_taken_back(string buy, string auto, string reset, string toYes)
    {
        // The rows for the pad need one connected before the page opens.
        if (buy.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        Profile.AddXP(Profile.XpForRank(60));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<PrestigePage>();
        Loop.StepFor(0.5f);
        Press(buy, after: 0.4f);
        Assert.Equal(1, PrestigeWeb.Active.Level(Health));
        Press(auto, after: 0.4f);
        // Nine of the 11 points are spent and two are left, yet CanSpend is false, because the
        // tracks open at level 60 are full.
        Assert.Equal((9, false), (PrestigeWeb.Active.Spent, PrestigeWeb.CanSpend));
        Press(reset, after: 0.4f);
        Press(toYes, after: 0.4f);
        Press(buy, after: 0.4f);
        // The last press must answer the question and do nothing more. Were it also to reach the
        // page below, a level would be bought again.
        Assert.Equal((0, true), (PrestigeWeb.Active.Spent, MenuScreen.Top is PrestigePage));
    }

    [Fact]
    public void Whoever_has_pressed_the_button_that_spends_all_is_not_left_on_a_dead_one()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<PrestigePage>();
        Loop.StepFor(0.5f);
        // The button is selected by hand, as somebody with keys would have reached it. Pressing it
        // uses up what can be spent, so the selection has to move to a button that still works.
        UiEvents.Select(Scenes.FindObject("AUTO-SPEND"));
        Loop.StepFor(0.1f);
        Press("key/enter", after: 0.4f);
        Assert.Equal((false, true), (PrestigeWeb.CanSpend, UiEvents.Selected!.Get<UiButton>()!.Usable));
    }

    /// <summary>He hasn't spent anything yet. At 80 his level has opened a part of what leads to the second medal.</summary>
    [Theory]
    [InlineData(70, "LEVEL 76")]
    [InlineData(80, "LEVEL 83")]
    public void Closed_medals_name_a_level_that_is_still_to_come(int level, string expected)
    {
        Profile.AddXP(Profile.XpForRank(level));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<PrestigePage>();
        var texts = new List<LocText>();
        // The tile's texts are gathered from its children, so the check does not depend on where
        // in the tile the level is written.
        Scenes.FindAll<PrestigeTile>().Find(static tile => tile.Track == Health)!.Object.GetInChildren(texts);
        Assert.Contains(expected, texts.Select(static text => text.Text));
    }

    /// <summary>The third level wins the first medal, and the fourth already belongs to the second.</summary>
    [Fact]
    public void Medals_keep_their_size_however_fast_levels_are_bought()
    {
        Profile.AddXP(Profile.XpForRank(80));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<PrestigePage>();
        Loop.StepFor(0.5f);
        PrestigeWeb.BuyTo(Health, 3);
        // A tenth of a second is short enough for the second purchase to fall into the movement
        // that the first has set off.
        Loop.StepFor(0.1f);
        PrestigeWeb.BuyTo(Health, 4);
        Loop.StepFor(0.5f);
        var parts = new List<UiRect>();
        Scenes.FindAll<PrestigeTile>().Find(static tile => tile.Track == Health)!.Object.GetInChildren(parts);
        // The five faces must be back at their full size exactly. One that took its size from the
        // middle of a movement would stay too large or too small.
        Assert.Equal((4, 5), (PrestigeWeb.Active.Level(Health), parts.Count(static part => part.Object.Name == "Face" && part.Scale == Vector2.One)));
    }

    [Theory]
    [InlineData(false, "9 PRESTIGE POINTS TO SPEND")]
    [InlineData(true,  "-")]
    public void Points_are_called_to_mind_unless_he_has_spent_them_and_taken_them_back(bool spends, string asked)
    {
        Profile.AddXP(Profile.XpForRank(60));
        Loop.Start("MainMenu");
        Loop.StepFor(4f);
        // Wave 40 brings two more points, but the question names 9, since the tracks at level 60
        // take no more than that.
        PrestigeWeb.ReportWave(40);
        if (spends)
        {
            PrestigeWeb.AutoSpend();
            Loop.StepFor(2f);
            PrestigeWeb.ResetActive();
        }

        Loop.StepFor(2f);
        // A dash stands for no open question, so that both cases can be compared as text.
        Assert.Equal(asked, ConfirmDialog.IsOpen ? Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text : "-");
    }

    /// <summary>His run waited at wave 40 when he began another one. From the next start on that brings a point.</summary>
    [Fact]
    public void What_the_menu_has_told_of_is_no_news_in_the_next_match()
    {
        Profile.AddXP(Profile.XpForRank(60));
        PrestigeWeb.ReportWave(39);
        // Marks the points up to wave 39 as known to him. Whatever the menu asks about later must
        // come from wave 40.
        PrestigeReminder.Told();
        Profile.RecordWave("Zirodidez", 40);
        // Stands for the next start, at which the wave recorded in the profile is counted.
        PrestigeWeb.ResetStatics();
        Loop.Start("MainMenu");
        Loop.StepFor(4f);
        // The menu has asked, and by doing so has told of the new point. A later check finds
        // nothing, so the match would not announce it again.
        Assert.Equal((true, 0), (ConfirmDialog.IsOpen, PrestigeWeb.CheckPoints()));
    }

    /// <summary>All that is open at 60 is bought. The tracks open further at 63.</summary>
    [Theory]
    [InlineData(61, "")]
    [InlineData(63, "spend it in the main menu")]
    [InlineData(110, "spend them in the main menu")]
    public void A_promotion_calls_to_spend_only_what_a_track_takes(int level, string where)
    {
        Profile.AddXP(Profile.XpForRank(60));
        Assert.True(PrestigeWeb.AutoSpend());
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        // AddXP adds to what he has, so the experience for level 60 is taken off to land on the
        // level wanted.
        Profile.AddXP(Profile.XpForRank(level) - Profile.XP);
        // At 61 there is a new point but no track that takes it, so nothing is said. At 63 one
        // level opens and at 110 several, hence "it" and "them".
        Assert.Equal(where, UnlockKinds.InfoAt(level).Find(static card => card.id == "prestige").where);
    }

    /// <summary>Levels open the tracks more slowly than they bring points.</summary>
    [Fact]
    public void The_page_of_points_names_as_many_to_spend_as_the_way_to_it()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Scenes.LoadNow("MainMenu");
        MenuScreen.Open<ProfilePage>();
        Loop.StepFor(0.5f);
        // Both pages must count alike: 9 of the 11 points can be spent now, and the page of
        // upgrades names the other two as kept for later.
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "PRESTIGE  ·  9 POINTS");
        MenuScreen.Open<PrestigePage>();
        Loop.StepFor(0.5f);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "9 POINTS  ·  2 FOR LATER");
    }

    /// <summary>Phones write larger.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("small")]
    [InlineData("tablet")]
    public void The_bar_of_an_exclusive_upgrade_lies_between_its_words_and_what_is_below(string device)
    {
        // Set before the scene is loaded, so that the page is laid out for this device from the
        // start.
        Device.Profile = DeviceProfile.Simulated[device];
        Profile.AddXP(Profile.XpForRank(60));
        Scenes.LoadNow("MainMenu");
        MenuScreen.Open<ExclusiveScreen>();
        Loop.StepFor(0.5f);
        var bars = Scenes.FindAll<ProgressBar>(includeInactive: false).Where(static bar => bar.Object.GetInParents<ExclusiveScreen>() is not null).ToList();
        // Assert.All passes on an empty list, so a page without bars would look right if this were
        // not asked first.
        Assert.NotEmpty(bars);
        Assert.All(bars, static bar =>
        {
            // The line is two steps above the bar, and what lies below is the line's next sibling.
            // A change to the nesting of the page has to be followed here.
            var line = bar.Transform.Parent!.Parent!;
            var below = line.Parent!.Children[line.SiblingIndex + 1].Object.Get<UiRect>()!;
            // Heights grow upwards: the lower edge of the bar has to stay above the upper edge of
            // what comes next.
            Assert.True(bar.Object.Get<UiRect>()!.CanvasBounds().Y > below.CanvasBounds().Top);
        });
    }

    /// <summary>
    /// Sees to both directions: the host reads what the guest had bought before he joined, and the
    /// guest hears of a purchase the host makes while they are together.
    /// </summary>
    [Fact]
    public void Partners_in_a_lobby_see_where_the_other_has_put_his_points()
    {
        Profile.AddXP(Profile.XpForRank(60));
        using var partner = Coop.Lobby(static () =>
        {
            GameSettings.SetCallsign("Night Owl");
            Profile.AddXP(Profile.XpForRank(55));
            PrestigeWeb.BuyTo(PrestigeTrack.SentryHealth, 1);
        });
        Partner.Play(1f);
        Assert.Equal(("NIGHT OWL", 1, 1), (PrestigeLobby.PartnerCallsign, PrestigeLobby.PartnerBuild!.Spent, PrestigeLobby.PartnerBuild.Level(PrestigeTrack.SentryHealth)));
        PrestigeWeb.BuyTo(Gun, 1);
        Partner.Play(0.5f);
        Assert.Equal(1, partner.Get(static () => PrestigeLobby.PartnerBuild!.Level(PrestigeTrack.WeaponDamage)));
        partner.Do(static () => NetSession.I!.EndLobby());
        Partner.Play(0.3f);
        // Once the lobby has ended, the other's build has to go too, or the page would show
        // somebody who is no longer there.
        Assert.Null(PrestigeLobby.PartnerBuild);
    }

    /// <summary>His game had ended without a word, and its line still stood.</summary>
    [Fact]
    public void Who_comes_back_into_a_lobby_sees_it_again()
    {
        Profile.AddXP(Profile.XpForRank(60));
        PrestigeWeb.BuyTo(Gun, 1);
        using var partner = Coop.Lobby(Coop.Ada);
        Partner.Play(0.5f);
        // Breaks the connection without a farewell, so the host has not heard that he is gone when
        // the same partner joins again.
        partner.Cut();
        using var again = Coop.Guest(Coop.Ada);
        Partner.Play(1f);
        // No build at all counts as 0, so the test fails with a readable number if the host's
        // points were not sent a second time.
        Assert.Equal(1, again.Get(static () => PrestigeLobby.PartnerBuild?.Level(PrestigeTrack.WeaponDamage) ?? 0));
    }
}
