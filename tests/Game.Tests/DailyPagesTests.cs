/*
 * Drives the menu's reward pages as a player would and reads back what stands on the screen. The
 * usual path is to set the clock, load or start the menu, step the loop until the screen has
 * settled, bring LiveRuz.D into the wanted state, open a page and step again before looking at
 * texts, badge or selection. The clock comes before LiveRuz.Refresh, because the day's tasks are
 * drawn from the date. Input goes through Press, Point and Click, or straight to a button's own
 * Click where the device doesn't matter.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Everything that waits can be taken with each device alone, and nobody loses his place by it.</summary>
public sealed class DailyPagesTests : GameTest
{
    /// <summary>
    /// This date is a Monday, so it is also the start of its week. WeekBanner is given its key
    /// directly; another weekday would have to go through LiveRuzClock.WeekStart first.
    /// </summary>
    private static readonly DateTime Monday = new(2027, 1, 4, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// The mouse has no directions because it points at each reward by name, while keys and pad
    /// have to walk there.
    /// </summary>
    [Theory]
    [InlineData("key/enter", "key/downArrow", "key/upArrow", "key/rightArrow")]
    [InlineData("pad/south", "pad/dpad/down", "pad/dpad/up", "pad/dpad/right")]
    [InlineData("mouse/leftButton", "", "", "")]
    public void All_rewards_can_be_taken(string press, string down, string up, string right)
    {
        Clock.SetUtc(Monday);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        LiveRuz.Refresh();
        // Counts the day's login card as shown, so that it doesn't come up by itself over the page
        // under test.
        LiveRuz.MarkLoginShown();
        // The 1000 only has to reach the goals drawn for this date. If one were higher, the badge
        // would fall short of 9: the supply, six tasks and two bonuses. The bonuses count as soon
        // as their tasks are done, before any of those is claimed.
        foreach (var set in (LiveChallengeSet[])[LiveRuz.D.challenges.daily, LiveRuz.D.challenges.weekly])
            foreach (var slot in set.slots) slot.progress = 1000;
        MenuScreen.Open<LiveRuzChallengesPage>();
        Loop.StepFor(0.5f);
        Assert.Equal(9, LiveRuz.ChallengesBadge);

        // One walk over the page: down from the supply to the daily bonus, right to the weekly
        // bonus, then up to the first weekly task. The way to Supply is empty because the page has
        // to open with it selected.
        foreach (var (name, way) in (ReadOnlySpan<(string, string)>)
            [("Supply", ""), ("Daily1", down), ("Daily2", down), ("Daily3", down), ("DailyBonus", down), ("WeeklyBonus", right), ("Weekly3", up), ("Weekly2", up), ("Weekly1", up)])
        {
            // Read before the press, since a claim must lower the badge by exactly one. The
            // selection must stay on the claimed reward too, or the next direction would start
            // from the wrong place.
            var left = LiveRuz.ChallengesBadge;
            if (press.StartsWith("mouse", StringComparison.Ordinal)) Point(Scenes.FindObject(name)!);
            else if (way.Length > 0) Press(way, after: 0.4f);
            Assert.Equal(name, UiEvents.Selected?.Name);
            Press(press, after: 0.4f);
            Assert.Equal((name, left - 1), (UiEvents.Selected?.Name, LiveRuz.ChallengesBadge));
        }

        // The nine claims bring three tokens altogether and a single banner, the one that belongs
        // to this week.
        Assert.Equal((3, Achievements.WeekBanner(LiveRuzClock.Key(DateOnly.FromDateTime(Monday)))), (XpBoost.Tokens, LiveRuz.D.achievements.ownedBanners.Single()));
    }

    /// <summary>
    /// The supply goes first while it waits, even beside a finished task. Weekly1 is chosen only in
    /// the row where the supply is gone.
    /// </summary>
    [Theory]
    [InlineData(false, true, "Supply")]
    [InlineData(true, true, "Weekly1")]
    [InlineData(true, false, "Supply")]
    public void Keys_and_pads_begin_at_what_can_be_taken(bool supplyTaken, bool taskDone, string first)
    {
        Clock.SetUtc(Monday);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        LiveRuz.Refresh();
        LiveRuz.MarkLoginShown();
        if (supplyTaken) Assert.Equal(1, LiveRuz.ClaimLogin(out _));
        if (taskDone) LiveRuz.D.challenges.weekly.slots[0].progress = 1000;
        MenuScreen.Open<LiveRuzChallengesPage>();
        Loop.StepFor(0.5f);
        Assert.Equal(first, UiEvents.Selected?.Name);
    }

    /// <summary>
    /// With null the device profile is left as it stands; the other two are keys into
    /// DeviceProfile.Simulated.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("tablet")]
    public void While_rewards_wait_for_the_service_the_menu_says_so_whole_in_every_language(string? phone)
    {
        if (phone is not null) Device.Profile = DeviceProfile.Simulated[phone];
        Clock.SetUtc(Monday);
        // The line fails from the start, so the check requested below can't succeed and the
        // rewards keep waiting.
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Fault = OnlineError.NetworkError }));
        Loop.Start("MainMenu");
        OnlineCheck.Request(force: true);
        Loop.StepFor(14f, 1f / 30f);
        Assert.True(LiveRuz.WaitsForService);
        foreach (var language in Loc.Codes)
        {
            // The language is chosen before the scene is loaded again, so that the menu is built
            // and measured in it.
            Loc.Choice = language;
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.5f);
            Assert.True(Scenes.FindObject("GoOnline")?.Active);
            Assert.Empty(ScreenFit.Faults(MenuScreen.Top!.Transform.Find("Canvas")!.Object));
        }

        // Whoever has run it may never do so again.
        HubEntry.All.Single(static entry => entry.Name == "GoOnline").Choose();
        Loop.StepFor(0.3f);
        Assert.True(ConfirmDialog.IsOpen);
    }

    /// <summary>
    /// Equal tokens are told by their length, mixed ones by their sum. One free token of 15 minutes
    /// and two gifts make 75 minutes, which leaves 30 for each gift.
    /// </summary>
    [Theory]
    [InlineData(2, 0, "2 TOKENS  ·  15 MIN EACH")]
    [InlineData(1, 2, "3 TOKENS  ·  1 H 15 MIN")]
    public void On_phones_gifts_last_longer_than_other_tokens_and_the_menu_reckons_with_it(int free, int gifts, string said)
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        XpBoost.AddFreeTokens(free);
        XpBoost.AddGiftTokens(gifts);
        Assert.Equal(said, DoubleXpUi.Detail);
    }

    [Fact]
    public void A_weeks_banner_is_promised_only_to_whoever_lacks_it()
    {
        Clock.SetUtc(Monday);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        LiveRuz.Refresh();
        // The banner is put among the owned ones before the page opens, as if it had been earned
        // already.
        LiveRuz.D.achievements.ownedBanners.Add(Achievements.WeekBanner(LiveRuzClock.Key(DateOnly.FromDateTime(Monday))));
        MenuScreen.Open<LiveRuzChallengesPage>();
        Loop.StepFor(0.5f);
        // Contains compares whole texts here, so a banner named behind the tokens would fail it.
        Assert.Contains("ALL 3: +2 XP TOKENS", Scenes.FindAll<LocText>(includeInactive: false).Select(static text => text.Text));
    }

    /// <summary>The menu no longer shows him what he has of them.</summary>
    [Fact]
    public void Whoever_has_nothing_left_to_earn_is_promised_no_tokens_for_tasks_and_deeds()
    {
        Clock.SetUtc(Monday);
        // Gives as much XP as the last level takes, before the menu is built, so the pages meet a
        // player who is already there.
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        LiveRuz.Refresh();
        LiveRuz.MarkLoginShown();
        foreach (var slot in LiveRuz.D.challenges.daily.slots) slot.progress = 1000;
        var page = MenuScreen.Open<LiveRuzChallengesPage>();
        Loop.StepFor(0.5f);
        Scenes.FindObject("DailyBonus")!.Get<UiButton>()!.Click();
        // Taken after the click, so it holds the claimed bonus beside the tasks. It is a copy and
        // outlives the page that is closed next.
        string[] tasks = Said();
        page.Close();
        MenuScreen.Open<LiveRuzAchievementsPage>();
        Loop.StepFor(0.5f);
        // This looks for parts of a text, on both pages at once, so a promise inside a longer line
        // is found as well. Banners are still promised at the last level.
        Assert.DoesNotContain(tasks.Concat(Said()), static text => text.Contains("+1 XP TOKEN") || text.Contains("+2 XP TOKENS"));
        Assert.Contains("MAX LEVEL", tasks);
        Assert.Contains(tasks, static text => text.EndsWith(" BANNER", StringComparison.Ordinal));

        MenuScreen.Top!.Close();
        // With two days behind him the next claim is the third, whose token must not be announced
        // to him.
        LiveRuz.D.login.streakDay = 2;
        var card = MenuScreen.Open<LiveRuzLoginCard>();
        Loop.StepFor(0.5f);
        // Relies on the claiming button being the first one found under the card. If another came
        // before it, the text DAY 3 CLAIMED would be missing.
        List<UiButton> buttons = [];
        card.Object.GetInChildren(buttons);
        buttons[0].Click();
        Assert.Contains("DAY 3 CLAIMED", Said());
        Assert.DoesNotContain("5X XP TOKEN ADDED", Said());

        static string[] Said() => [.. Scenes.FindAll<LocText>(includeInactive: false).Select(static text => text.Text)];
    }

    /// <summary>Several of its steps wait, and each alone would bring him there.</summary>
    [Fact]
    public void Just_before_the_last_level_a_deed_promises_what_it_pays()
    {
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel) - 10);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        // So many headshots open several steps in a single report.
        LiveRuz.Report(LiveStat.Headshots, 100_000, "");
        MenuScreen.Open<LiveRuzAchievementsPage>();
        Loop.StepFor(0.5f);
        var deed = Scenes.FindObject("ach_heads")!;
        // Only 10 XP are missing to the last level, so the row promises 10 and not the full worth
        // of the steps. One click must then be enough to get there.
        Assert.StartsWith("+10 XP  ·  ", deed.Get<RewardRow>()!.Reward.Text);
        deed.Get<UiButton>()!.Click();
        Assert.True(Profile.AtMaxLevel);
    }

    /// <summary>The last step of a deed brings the most, and small phones have large letters.</summary>
    [Fact]
    public void What_a_deed_asks_and_what_it_brings_can_both_be_read_in_every_language()
    {
        Device.Profile = DeviceProfile.SmallPhone;
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.3f);
            // Leaves just the last step of each deed to be done: one with five steps has four
            // unlocked and claimed, and its row shows the fifth.
            LiveRuz.D.achievements.states = [.. Achievements.All.Select(static def => new AchState { id = def.Id, unlocked = def.Tiers.Length - 1, claimed = def.Tiers.Length - 1 })];
            var page = MenuScreen.Open<LiveRuzAchievementsPage>();
            foreach (var group in (string[])["SURVIVAL", "MAPS", "SQUAD"])
            {
                // The groups are found by object name, which stays the same whatever language is
                // chosen. Each is opened and measured by itself.
                page.Transform.FindDeep(group)!.Object.Get<UiButton>()!.Click();
                Loop.StepFor(0.5f);
                Assert.Empty(ScreenFit.Faults(page.Transform.Find("Canvas")!.Object));
            }
        }
    }

    /// <summary>The new rank that it brings would be paid more.</summary>
    [Fact]
    public void A_task_that_was_taken_names_no_other_reward_than_it_has_paid()
    {
        Clock.SetUtc(Monday);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        LiveRuz.Refresh();
        LiveRuz.MarkLoginShown();
        LiveRuz.D.challenges.weekly.slots[0].progress = 1000;
        MenuScreen.Open<LiveRuzChallengesPage>();
        Loop.StepFor(0.5f);
        var task = Scenes.FindObject("Weekly1")!;
        // The text object is kept over the click, so the same row is read before and after.
        var reward = task.Get<RewardRow>()!.Reward;
        Assert.Equal("+250 XP", reward.Text);
        task.Get<UiButton>()!.Click();
        // The 250 XP lift him to rank 2, where the same task would be worth more. The row must be
        // empty instead of showing that new sum.
        Assert.Equal((2, ""), (Profile.Rank, reward.Text));
    }

    [Fact]
    public void A_clock_that_must_be_wrong_is_told_instead_of_a_day_that_was_taken()
    {
        Clock.SetUtc(new DateTime(2001, 1, 1, 12, 0, 0, DateTimeKind.Utc));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        MenuScreen.Open<LiveRuzChallengesPage>();
        Loop.StepFor(0.5f);
        string[] said = [.. Scenes.FindAll<LocText>(includeInactive: false).Select(static text => text.Text)];
        Assert.Contains("CHECK THE CLOCK", said);
        // The first two are compared whole; the countdown is known by its beginning, because the
        // time behind it varies.
        Assert.DoesNotContain(said, static text => text is "DAY 1 TAKEN" or "BACK TOMORROW" || text.StartsWith("NEW IN", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(false, "DAY 2 OF 7")]
    [InlineData(true, "DAY 2")]
    public void What_stays_open_over_midnight_shows_the_new_day(bool all, string expected)
    {
        Clock.SetUtc(Monday);
        Loop.Start("MainMenu");
        LiveRuz.Refresh();
        // Without this claim the next day would be his first again, and neither text with DAY 2
        // could appear.
        Assert.Equal(1, LiveRuz.ClaimLogin(out _));
        if (all) MenuScreen.Open<LiveRuzChallengesPage>();
        else MenuScreen.Open<LiveRuzLoginCard>();
        Loop.StepFor(0.5f);
        // Midnight passes while the screen is open. Nothing is reopened, so the screen has to
        // notice the new date within the seconds that follow.
        Clock.SetUtc(Monday.AddDays(1));
        Loop.StepFor(6f);
        string[] said = [.. Scenes.FindAll<LocText>(includeInactive: false).Select(static text => text.Text)];
        Assert.Contains(expected, said);
        // The record holds the new day's tasks by now, and the page must show the first of them,
        // not yesterday's.
        if (all) Assert.Contains(LiveRuz.TextOf(LiveRuz.D.challenges.daily.slots[0]), said);
    }

    [Fact]
    public void The_card_says_why_nothing_can_be_claimed_when_the_line_drops_under_it()
    {
        Clock.SetUtc(Monday);
        // The test keeps hold of the line, so that a fault set on it later reaches the services
        // already in use.
        var line = new SimulatedLine();
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", line));
        Loop.Start("MainMenu");
        LiveRuz.MarkLoginShown();
        OnlineCheck.Request(force: true);
        Loop.StepFor(1f);
        MenuScreen.Open<LiveRuzLoginCard>();
        Loop.StepFor(0.5f);
        // Goes from good to broken and back under one open card, so the notice has to come and
        // also to go again.
        foreach (var fault in (OnlineError[])[OnlineError.None, OnlineError.NetworkError, OnlineError.None])
        {
            line.Fault = fault;
            OnlineCheck.Request(force: true);
            Loop.StepFor(0.5f);
            Assert.Equal(fault != OnlineError.None, Scenes.FindAll<LocText>(includeInactive: false).Any(static text => text.Text == "CLAIM WHEN ONLINE"));
        }
    }

    /// <summary>
    /// The first day brings $500. With PerMatch - 500 waiting, the sum is exactly what one match
    /// takes; one dollar more and it has to be spread.
    /// </summary>
    [Theory]
    [InlineData(SupplyCash.PerMatch - 500, "$500 more in your next match,", "$500 FOR NEXT MATCH")]
    [InlineData(SupplyCash.PerMatch - 499, "$500 more, spread over your next matches,", "$500 FOR NEXT MATCHES")]
    public void Money_that_one_match_can_t_take_is_promised_to_several(int waits, string promised, string brought)
    {
        Clock.SetUtc(Monday);
        // English comes last, whether or not it has a table, because the sentences below are read
        // from the card that the final round leaves open.
        foreach (var language in Loc.Codes.Where(Loc.HasTable).Append("en"))
        {
            Loc.Choice = language;
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.3f);
            LiveRuz.Refresh();
            LiveRuz.MarkLoginShown();
            LiveRuz.D.supply.cash = waits;
            var card = MenuScreen.Open<LiveRuzLoginCard>();
            Loop.StepFor(0.5f);
            Assert.Empty(ScreenFit.Faults(card.Transform.Find("Canvas")!.Object));
        }

        Assert.Contains(Scenes.FindAll<LocText>(includeInactive: false), text => text.Text.StartsWith(promised, StringComparison.Ordinal));
        // Claims the supply; the same card then names what was brought, again in the singular or
        // plural.
        Press("key/enter", after: 0.4f);
        Assert.Contains(Scenes.FindAll<LocText>(includeInactive: false), text => text.Text == brought);
    }

    /// <summary>The menu stays open all week.</summary>
    [Fact]
    public void The_card_comes_once_a_day_and_a_skin_is_shown_at_once()
    {
        Clock.SetUtc(Monday);
        Loop.Start("MainMenu");
        LiveRuz.Refresh();
        for (var day = 0; day < LoginRewards.Days; day++)
        {
            Clock.SetUtc(Monday.AddDays(day));
            // Time enough for the card to come up by itself, as the test never opens it.
            Loop.StepFor(4f);
            Assert.True(MenuScreen.Top is LiveRuzLoginCard, $"day {day + 1}");
            // Whoever presses twice still reads what it has brought.
            Press("key/enter");
            Press("key/enter", after: 0.4f);
            // On the last day the skin's own card must lie on top, even after the second press.
            Assert.IsType(day == LoginRewards.Days - 1 ? typeof(GunSkinRewardCard) : typeof(LiveRuzLoginCard), MenuScreen.Top);
            while (MenuScreen.Top is not MainMenu) Press("key/escape", after: 0.4f);
            // The card of this day has been closed, and waiting again must not bring it back.
            Loop.StepFor(3f);
            Assert.IsType<MainMenu>(MenuScreen.Top);
        }

        Assert.Single(GunSkins.OwnedGuns());
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_card_that_was_open_over_midnight_is_put_off_once(bool claimsBefore)
    {
        Clock.SetUtc(Monday);
        Loop.Start("MainMenu");
        Loop.StepFor(4f);
        if (claimsBefore) Press("key/enter", after: 0.4f);
        Clock.SetUtc(Monday.AddDays(1));
        Loop.StepFor(6f);
        Assert.IsType<LiveRuzLoginCard>(MenuScreen.Top);
        // The card already showed the new day, so closing it once is enough. The three seconds
        // leave room for a second card, which must not come.
        Press("key/escape", after: 3f);
        Assert.IsType<MainMenu>(MenuScreen.Top);
    }

    /// <param name="hasNews">Whoever closes the game from his match reads what that has brought when he is back, before anything else.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void The_card_comes_before_the_run_that_waits(bool hasNews)
    {
        Clock.SetUtc(Monday);
        Loop.Start("MainMenu");
        // The run has to carry the current version, so that it is offered for going on.
        var run = SavedRunFormatTests.Full();
        (run.mode, run.gameVersion) = (0, RunSave.GameVersion);
        Assert.True(RunSave.Write(run));
        // The notice stays due until it is shown and then withdraws itself; otherwise it would
        // come again after being closed.
        var isDue = hasNews;
        HubPopups.Add(5, () => isDue, () =>
        {
            isDue = false;
            ConfirmDialog.Notice("NEWS", "", "OK", null);
        }, must: true);
        Loop.StepFor(4f);
        if (hasNews) Press("key/escape", after: 3f);
        Assert.IsType<LiveRuzLoginCard>(MenuScreen.Top);
        Press("key/escape", after: 2f);
        Assert.IsType<ConfirmDialog>(MenuScreen.Top);
        // He answers only the next day.
        Clock.SetUtc(Monday.AddDays(1));
        // He agrees to go on with the run, yet the new day's card comes first. Closing that card
        // leads to loading without asking him again, so his answer must be kept meanwhile.
        Press("key/enter", after: 1.5f);
        Assert.IsType<LiveRuzLoginCard>(MenuScreen.Top);
        Press("key/escape");
        Assert.True(LoadingScreen.Visible);
    }

    [Fact]
    public void A_new_skin_that_is_put_on_with_a_double_click_stays_on()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        GunSkins.D.owned.Add(GunSkinCatalog.Weapons().First());
        var gun = GunSkins.OwnedGuns().Single();
        GunSkinRewardCard.Show(gun);
        Loop.StepFor(0.5f);
        Click(MenuScreen.Top!.Object.GetInChildren<UiButton>()!.Object);
        // The second click falls wherever the pointer still is. It must not take off what the
        // first one has put on.
        Press("mouse/leftButton");
        Assert.True(GunSkins.IsWorn(gun));
    }

    [Fact]
    public void A_first_title_that_is_claimed_with_a_double_click_is_worn()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        // Three steps are open and none is marked as claimed, so there is a title to take.
        LiveRuz.D.achievements.states.Add(new AchState { id = "ach_kills", unlocked = 3 });
        MenuScreen.Open<LiveRuzAchievementsPage>();
        Loop.StepFor(0.5f);
        Click(Scenes.FindObject("TITLE")!);
        Press("mouse/leftButton");
        Assert.Equal("RELENTLESS", LiveRuz.Title);
    }

    [Fact]
    public void The_seventh_day_says_what_it_has_brought_also_when_skins_run_out()
    {
        Clock.SetUtc(Monday);
        Loop.Start("MainMenu");
        // One gun is left without a skin. The first seventh day uses it up, and the second finds
        // none.
        GunSkins.D.owned.AddRange(GunSkinCatalog.Weapons().Skip(1));
        for (var day = 1; day <= 2 * LoginRewards.Days; day++)
        {
            Clock.SetUtc(Monday.AddDays(day));
            // Claimed past the card, on consecutive days, so the card opened on the seventh and
            // fourteenth shows a day that is already taken.
            Assert.NotEqual(0, LiveRuz.ClaimLogin(out var reward));
            if (day % LoginRewards.Days > 0) continue;
            var card = MenuScreen.Open<LiveRuzLoginCard>();
            Loop.StepFor(0.1f);
            var isSkin = day == LoginRewards.Days;
            // Day 7 gives the last skin, day 14 a token in its place. The card's text and its
            // preview must agree with that.
            Assert.Equal(isSkin ? LiveReward.Cosmetic : LiveReward.XpToken, reward.kind);
            Assert.Equal((isSkin, isSkin), (Scenes.FindAll<LocText>(includeInactive: false).Any(static text => text.Text == "GUN SKIN"), GunSkins.Day7Preview(taken: true) is not null));
            card.Close();
        }
    }
}
