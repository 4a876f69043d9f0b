/*
 * Checks the rules behind the daily rewards without going through the menu pages. Many tests build
 * a save of their own and hand it to LoginRewards, LiveChallenges or Achievements; the others set
 * clock, zone, options or preferences and then let LiveRuz.Refresh fill the live record. What has
 * to be set comes before Refresh, because tasks are chosen there from the date, the rank and the
 * way of playing. Merges work on dictionaries of stored text, as the cloud holds them, and their
 * result is read back out of the first one.
 */
using System.Globalization;

namespace Quellor.Game.Tests;

/// <summary>Tasks and deeds: which ones there are, what counts, what they pay.</summary>
public sealed class DailyRulesTests : GameTest
{
    /// <summary>
    /// Parts are cut off, not rounded: 86,399 seconds lack one second to a day and still read 23H
    /// 59M. From a day upwards minutes are dropped, so 190,800 seconds, two days and five hours,
    /// read 2D 5H.
    /// </summary>
    [Theory]
    [InlineData(59.9, "<1M")]
    [InlineData(60, "1M")]
    [InlineData(3_600, "1H 0M")]
    [InlineData(86_399, "23H 59M")]
    [InlineData(190_800, "2D 5H")]
    public void Time_left_is_told_in_short(double seconds, string text) => Assert.Equal(text, LiveRuzClock.Left(TimeSpan.FromSeconds(seconds)));

    [Fact]
    public void Weeks_begin_on_Monday_and_days_end_where_the_player_is()
    {
        // 8 March 2026 is a Sunday and belongs to the week begun on the 2nd; the day after begins
        // its own.
        Assert.Equal("2026-03-02", LiveRuzClock.Key(LiveRuzClock.WeekStart(new DateOnly(2026, 3, 8))));
        Assert.Equal("2026-03-09", LiveRuzClock.Key(LiveRuzClock.WeekStart(new DateOnly(2026, 3, 9))));
        // At five and a half hours ahead, 18:00 UTC is 23:30, so half an hour is left of the same
        // date.
        LiveRuzClock.Zone = TimeZoneInfo.CreateCustomTimeZone("There", TimeSpan.FromHours(5.5), "There", "There");
        var evening = new DateTime(2026, 12, 31, 18, 0, 0, DateTimeKind.Utc);
        Assert.Equal((new DateOnly(2026, 12, 31), TimeSpan.FromMinutes(30)), (LiveRuzClock.Day(evening), LiveRuzClock.ToNextDay(evening)));
        // No date follows this one in DateTime. Both times must be zero instead of an overflow.
        var last = new DateTime(9999, 12, 31, 12, 0, 0, DateTimeKind.Utc);
        Assert.Equal((TimeSpan.Zero, TimeSpan.Zero), (LiveRuzClock.ToNextDay(last), LiveRuzClock.ToNextWeek(last)));
    }

    /// <summary>On the Azores, clocks go back from one to midnight, an hour after the day has begun.</summary>
    [Fact]
    public void Of_two_midnights_the_first_one_ends_the_day()
    {
        // Clocks change at midnight in March and at one in October. The zone lies an hour behind
        // UTC, and summer time brings it level.
        var (spring, autumn) = (Change(0, 3), Change(1, 10));
        var summer = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(new DateTime(2000, 1, 1), new DateTime(2100, 1, 1), TimeSpan.FromHours(1), spring, autumn);
        LiveRuzClock.Zone = TimeZoneInfo.CreateCustomTimeZone("There", TimeSpan.FromHours(-1), "There", "There", "There", [summer]);
        // In summer time this is 23:30 there, half an hour before the first midnight. Reckoned
        // with the winter offset, midnight would come at 01:00 UTC, and the answer would be 90
        // minutes.
        var evening = new DateTime(2027, 10, 30, 23, 30, 0, DateTimeKind.Utc);
        Assert.Equal((new DateOnly(2027, 10, 30), TimeSpan.FromMinutes(30)), (LiveRuzClock.Day(evening), LiveRuzClock.ToNextDay(evening)));
        Assert.Equal(new DateOnly(2027, 10, 31), LiveRuzClock.Day(evening.AddMinutes(30)));

        // Week 5 stands for the last such weekday of the month, here the last Sunday.
        static TimeZoneInfo.TransitionTime Change(int hour, int month) => TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new DateTime(1, 1, 1, hour, 0, 0), month, 5, DayOfWeek.Sunday);
    }

    /// <summary>A machine that was away for long brings its copy. Each of its days is in the ledger, or was there before the ledger forgot it.</summary>
    [Theory]
    [InlineData(0, 3, 3)]
    [InlineData(2, 3, 3)]
    [InlineData(150, 3, 150)]
    [InlineData(150, 100, 150)]
    public void Days_of_an_older_copy_are_paid_once(int here, int there, int together)
    {
        var ours = Copy(here);
        // The merge writes into ours. Doing it twice shows that the other copy's days aren't added
        // again: 2 and 3 days give 3, not 5 or more.
        for (var again = 0; again < 2; again++) LiveRuz.MergeCloud(ours, Copy(there));
        Assert.Equal(together, Records.Read<LiveRuzSave>(ours[CloudSyncRules.LookInKey].s!)!.login.dates.count);

        static Dictionary<string, CloudPref> Copy(int days)
        {
            var save = new LiveRuzSave();
            // Both copies count from the same first day, so the shorter one holds only days that
            // the longer has had as well.
            for (var day = 0; day < days; day++) Assert.True(LoginRewards.Claim(save.login, 740_000 + day) > 0);
            return new() { [CloudSyncRules.LookInKey] = CloudPref.Str(Records.Write(save)) };
        }
    }

    /// <summary>Nobody knows which days those were, so none is paid again.</summary>
    [Fact]
    public void A_ledger_that_has_lost_its_days_is_merged_all_the_same()
    {
        var (lost, whole) = (new LiveRuzSave(), new LiveRuzSave());
        // A count of three with no dates behind it. The other copy knows one date, and the result
        // stays 3 instead of growing to 4.
        lost.login.dates.count = 3;
        Assert.True(LoginRewards.Claim(whole.login, 740_000) > 0);
        var ours = Copy(lost);
        LiveRuz.MergeCloud(ours, Copy(whole));
        Assert.Equal(3, LiveRuz.Read(ours[CloudSyncRules.LookInKey].s)!.login.dates.count);

        static Dictionary<string, CloudPref> Copy(LiveRuzSave save) => new() { [CloudSyncRules.LookInKey] = CloudPref.Str(Records.Write(save)) };
    }

    /// <summary>The seventh day was taken on a machine that hadn't heard of the sixth yet and called it that: the skin is still to come. One that was given isn't given again.</summary>
    [Theory]
    [InlineData("123456", "123457", 7)]
    [InlineData("123457", "123456", 7)]
    [InlineData("123456", "1234567", 1)]
    [InlineData("1234568", "1234567", 2)]
    [InlineData("", "12345678", 2)]
    public void Two_machines_lose_no_skin_of_the_week(string here, string there, int next)
    {
        var ours = Copy(here);
        LiveRuz.MergeCloud(ours, Copy(there));
        // Different days are counted, but the skin decides. 123456 and 123457 cover seven days,
        // yet neither copy has made a seventh claim, so 7 is still to come. With 1234567 it was
        // given, and the week starts over at 1; an eighth day leads on to 2.
        Assert.Equal(next, LoginRewards.NextDay(Records.Read<LiveRuzSave>(ours[CloudSyncRules.LookInKey].s!)!.login));

        static Dictionary<string, CloudPref> Copy(string days)
        {
            var save = new LiveRuzSave();
            // The digit is added as a character code, which shifts all dates alike. Only the gaps
            // between them matter: 123457 leaves out one day.
            foreach (var day in days) Assert.True(LoginRewards.Claim(save.login, 740_000 + day) > 0);
            return new() { [CloudSyncRules.LookInKey] = CloudPref.Str(Records.Write(save)) };
        }
    }

    /// <summary>Everybody has the same tasks on the same day, on every machine and in every version.</summary>
    [Fact]
    public void The_date_alone_draws_the_tasks()
    {
        // Pins the hash itself. String hash codes in .NET may differ from one run to the next and
        // would give each machine other tasks.
        Assert.Equal(0xE40C292Cu, LiveRuzClock.Hash("a"));
        // Covers 13 months with a turn of the year. Weekly tasks are drawn for every date as well,
        // not only for Mondays.
        for (var day = new DateOnly(2026, 12, 1); day.Year < 2028; day = day.AddDays(1))
        {
            var (daily, weekly) = (LiveChallenges.Picks(LiveRuzClock.Key(day), weekly: false), LiveChallenges.Picks(LiveRuzClock.Key(day), weekly: true));
            for (var slot = 0; slot < LiveChallenges.Slots; slot++)
            {
                // A drawn id must exist, be of the right kind and belong to the very place it was
                // drawn for.
                Assert.True(LiveChallenges.TryGet(daily[slot], out var def) && def is { Weekly: false } && def.Slot == slot);
                Assert.True(LiveChallenges.TryGet(weekly[slot], out def) && def is { Weekly: true } && def.Slot == slot);
            }
        }
    }

    /// <summary>
    /// The marksman task opens at rank 9 and is swapped at 8. The task for playing together is
    /// swapped even at rank 100, so rank isn't what it lacks.
    /// </summary>
    [Theory]
    [InlineData("d_marksman_30", 8, "d_rifle_40")]
    [InlineData("d_marksman_30", 9, "d_marksman_30")]
    [InlineData("w_coop_5", 100, "w_runs_10")]
    [InlineData("w_maps_3", 19, "w_wave_15")]
    [InlineData("w_upgrade_8", 1, "w_explosive_100")]
    public void Beginners_get_what_they_can_do(string drawn, int rank, string gets) => Assert.Equal(gets, LiveChallenges.Resolve(drawn, rank));

    /// <summary>The simple arrangement has none.</summary>
    [Theory]
    [InlineData(true, "d_sidearm_20")]
    [InlineData(false, "d_melee_5")]
    public void On_the_glass_only_who_has_a_button_for_it_is_asked_for_blows(bool isSimple, string gets)
    {
        Options.TouchSimple.Set(isSimple);
        // One touch, landed and lifted, comes before Refresh, so that the tasks are chosen for
        // somebody who plays on the glass.
        TouchScreen.Lift(TouchScreen.Land(Vector2.One));
        LiveRuzClock.Zone = TimeZoneInfo.Utc;
        // Searches for the first day whose bare draw contains the blows, so the test holds no
        // fixed date that a changed list of tasks would spoil.
        var noon = new DateTime(2027, 1, 1, 12, 0, 0, DateTimeKind.Utc);
        while (!LiveChallenges.Picks(LiveRuzClock.Key(LiveRuzClock.Day(noon)), weekly: false).Contains("d_melee_5")) noon = noon.AddDays(1);
        Clock.SetUtc(noon);
        LiveRuz.Refresh();
        // Picks gives the bare draw, whereas the slot holds what became of it: the simple
        // arrangement gets the sidearm in its place.
        Assert.Equal(gets, LiveRuz.D.challenges.daily.slots[1].id);
    }

    /// <summary>
    /// Progress stops at the goal, which the id needn't tell: 73 and 5 kills make 75 for
    /// d_kills_100. A task tied to a map ignores waves on another. A best wave never falls. For
    /// w_maps_3 a map counts once, and wave 10 on redline isn't enough while wave 30 is.
    /// </summary>
    [Theory]
    [InlineData("d_kills_100", "kills 73, kills 5, kills 4", "73, 75, 75")]
    [InlineData("d_map_8", "waves 3 redline, waves 3 zirodidez, waves 9 redline", "3, 3, 8")]
    [InlineData("d_wave_10", "wave 9, wave 8, wave 12", "9, 9, 10")]
    [InlineData("w_maps_3", "wave 11 zirodidez, wave 12 zirodidez, wave 10 redline, wave 30 redline", "1, 1, 1, 2")]
    public void Tasks_count_what_they_ask_for(string id, string story, string progress)
    {
        var slot = new LiveChallengeSlot { id = id, map = "redline" };
        var (save, finished, seen) = (new LiveChallengeSave(), new List<LiveChallengeSlot>(), new List<int>());
        save.daily.slots.Add(slot);
        foreach (var step in story.Split(", "))
        {
            var parts = step.Split(' ');
            var (count, map) = (int.Parse(parts[1], CultureInfo.InvariantCulture), parts.Length > 2 ? parts[2] : "zirodidez");
            // Waves reached go in as a best value, kills and cleared waves as amounts to be added
            // up.
            if (parts[0] == "wave") LiveChallenges.ReportBest(save, LiveStat.WaveReached, count, map, finished);
            else LiveChallenges.Report(save, parts[0] == "kills" ? LiveStat.Kills : LiveStat.WavesCleared, count, map, finished);
            seen.Add(slot.progress);
        }

        Assert.Equal(progress, string.Join(", ", seen));
        // A finished slot is reported once, even if more comes in afterwards, as with the last
        // four kills in the first story.
        Assert.Equal(LiveChallenges.Complete(slot) ? 1 : 0, finished.Count);
    }

    /// <summary>
    /// A rank that costs 30,000 raises a daily task from 300 to 1,200. A cheap rank holds the pay
    /// back: of 300, 250 are paid when it costs 1,000 and 50 when it costs 100. A cost of 0 sets no
    /// limit.
    /// </summary>
    [Theory]
    [InlineData("d_kills_100", 0, 300, 300)]
    [InlineData("d_kills_100", 30_000, 1_200, 1_200)]
    [InlineData("d_kills_100", 9_375, 350, 350)]
    [InlineData("w_kills_1500", 30_000, 9_000, 9_000)]
    [InlineData("d_kills_100", 1_000, 300, 250)]
    [InlineData("d_kills_100", 100, 300, 50)]
    public void Pay_grows_with_the_rank_and_never_leaps_over_one(string id, int rankCost, int worth, int paid)
    {
        Assert.True(LiveChallenges.TryGet(id, out var def));
        Assert.Equal(worth, LiveChallenges.PayXp(def, rankCost));
        Assert.Equal(paid, LiveXpCap.Cap(def.Weekly ? LiveXpKind.Weekly : LiveXpKind.Daily, worth, rankCost));
    }

    [Fact]
    public void Deeds_open_step_by_step_and_each_pays_once()
    {
        var (save, newly, def) = (new AchievementSave(), new List<(AchievementDef, int)>(), Achievements.Get("ach_wave")!);
        Assert.Equal(["Take 1 gun to Mk IV.", "Take 5 different guns to Mk IV."], [Achievements.Describe(Achievements.Get("ach_mk4")!, 0), Achievements.Describe(Achievements.Get("ach_mk4")!, 1)]);
        // Wave 26 opens two steps at once. They are reported separately, numbered from 1, but a
        // single claim pays for both, and a second claim finds nothing.
        Achievements.Max(save, Achievements.BestWave, 26);
        Achievements.Evaluate(save, newly);
        Assert.Equal([(def, 1), (def, 2)], newly);
        Assert.True(Achievements.Claim(save, def, rankCost: 0, out var grant));
        Assert.Equal((1_000, 0, ""), (grant.xp, grant.tokens, grant.title));
        Assert.False(Achievements.Claim(save, def, rankCost: 0, out _));

        Achievements.Max(save, Achievements.BestWave, 50);
        // A poorer result afterwards must not lower the best, or the steps opened by wave 50 would
        // be lost.
        Achievements.Max(save, Achievements.BestWave, 3);
        Achievements.Evaluate(save);
        Assert.True(Achievements.Claim(save, def, rankCost: 1_000, out grant));
        Assert.Equal((500, 1, "HOLDOUT", "ember"), (grant.xp, grant.tokens, grant.title, grant.banner));
        // A title that hasn't been earned is refused, and the one he wears stays on.
        Assert.True(Achievements.EquipTitle(save, "HOLDOUT") && !Achievements.EquipTitle(save, "SUPREME") && save.title == "HOLDOUT");
        // Only nothing is 0 and only everything is 100: half a percent is told as 1, and 99.5 as
        // 99.
        Assert.Equal((1, 99, 100, 0), (Achievements.PercentOf(1, 200), Achievements.PercentOf(199, 200), Achievements.PercentOf(131, 131), Achievements.PercentOf(0, 131)));
        // Players are told how much of it they have. Whoever adds a deed writes the new sum here.
        Assert.Equal(131, Achievements.TotalTiers);
    }

    [Fact]
    public void Different_things_count_once_each()
    {
        var save = new AchievementSave();
        // Each set keeps its own members, so the same gun counts in both. True is returned only
        // for a newcomer.
        Assert.True(Achievements.AddToSet(save, Achievements.SetGuns, "Kestrel") && Achievements.AddToSet(save, Achievements.SetGuns, "Bison") && Achievements.AddToSet(save, Achievements.SetMk4, "Kestrel"));
        Assert.False(Achievements.AddToSet(save, Achievements.SetGuns, "Kestrel"));
        Assert.Equal((2, 1), (Achievements.Value(save, Achievements.SetGuns), Achievements.Value(save, Achievements.SetMk4)));
    }

    [Fact]
    public void A_token_runs_in_matches_only_and_one_at_a_time()
    {
        XpBoost.AddFreeTokens(2);
        // A token that isn't in use leaves the multiplier at 4. Switched on, it makes 50 out of
        // 10, but its time stands still until a match ticks.
        Assert.Equal((XpUiState.Ready, 4, 40), (XpBoost.UiState, XpBoost.Multiplier, XpBoost.Apply(10)));
        XpBoost.UseTokens = true;
        Assert.Equal((XpUiState.Armed, 50, 1_800f), (XpBoost.UiState, XpBoost.Apply(10), XpBoost.StackSecondsLeft));
        // The first tick takes one token from the stock and counts 60 of its 1,800 seconds.
        XpBoost.TickMatch(60f);
        Assert.Equal((XpUiState.Running, 1, 1_740f), (XpBoost.UiState, XpBoost.Tokens, XpBoost.TokenSecondsLeft));
        XpBoost.UseTokens = false;
        XpBoost.TickMatch(60f);
        Assert.Equal((XpUiState.Paused, 1_740f), (XpBoost.UiState, XpBoost.TokenSecondsLeft));
        XpBoost.UseTokens = true;
        // Far more than the 1,740 seconds left. The rest isn't charged to the second token, which
        // stays in stock and has to be switched on again.
        XpBoost.TickMatch(5_000f);
        Assert.Equal((XpUiState.Ready, 1), (XpBoost.UiState, XpBoost.Tokens));

        // Stands for a new start of the game: the token is still there, the switch is off.
        XpBoost.ResetStatics();
        Assert.Equal((1, false), (XpBoost.Tokens, XpBoost.UseTokens));
        // So much XP must end at the last level without overflowing. There a token has no effect,
        // and 10 stay 10.
        Profile.AddXP(int.MaxValue);
        Assert.Equal((XpUiState.None, 10), (XpBoost.UiState, XpBoost.Apply(10)));
    }

    /// <summary>Written by hand, by an older version, or by nobody.</summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("{broken")]
    [InlineData("""{"supply":null,"login":{"streakDay":9,"dates":null},"achievements":{"states":[{"id":"ach_wave","unlocked":5,"claimed":7},{"id":"?"}],"title":"SUPREME"},"challenges":{"daily":{"slots":[null,{"progress":-4}]}}}""")]
    public void Strange_records_are_put_right(string text)
    {
        // Stored before anything reads the record, so Refresh meets the strange text first.
        Preferences.Set("quellor.liveops.v1", text);
        Loop.Step(0.01f, new DateTime(2027, 1, 1, 12, 0, 0, DateTimeKind.Utc));
        LiveRuz.Refresh();
        Assert.Equal(1, LiveRuz.ClaimLogin(out var reward));
        // In each case it is a first day with $500. More steps claimed than unlocked leave nothing
        // waiting, and an unearned title is taken off.
        Assert.Equal((500, 500, 0, ""), (reward.amount, LiveRuz.D.supply.cash, LiveRuz.AchievementsBadge, LiveRuz.D.achievements.title));
        // Only text that can't be read at all is kept aside under a second key; a readable record
        // with odd values is mended in place.
        Assert.Equal(text == "{broken", Preferences.Has("quellor.liveops.v1.damaged"));
    }

    [Fact]
    public void Just_before_the_last_level_a_task_promises_what_is_left_to_earn()
    {
        Loop.Step(0.01f, new DateTime(2027, 1, 1, 12, 0, 0, DateTimeKind.Utc));
        LiveRuz.Refresh();
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel) - 10);
        var slot = LiveRuz.D.challenges.daily.slots[0];
        slot.progress = 1000;
        // Asked before the claim, because afterwards nothing is left to earn. Promise, pay and the
        // missing 10 XP must be the same number.
        var promised = LiveRuz.XpFor(slot);
        Assert.True(LiveRuz.ClaimChallenge(weekly: false, 0, out var told));
        Assert.Equal((10, 10, true), (promised, told, Profile.AtMaxLevel));
    }

    [Fact]
    public void Pay_and_the_mark_that_it_was_paid_reach_the_disk_together()
    {
        var folder = Directory.CreateTempSubdirectory("quellor-test-").FullName;
        Preferences.Open(folder);
        Loop.Step(0.01f, new DateTime(2027, 1, 1, 12, 0, 0, DateTimeKind.Utc));
        LiveRuz.Refresh();
        var set = LiveRuz.D.challenges.daily;
        set.slots[0].progress = 1000;
        // The file gains a line with each write. Exactly one more after the claim means that pay
        // and mark were written together, so a crash can't leave one without the other.
        var lines = File.ReadAllLines(Path.Combine(folder, "preferences")).Length;
        Assert.True(LiveRuz.ClaimChallenge(weekly: false, 0, out var xp) && xp > 0);
        Assert.Equal(lines + 1, File.ReadAllLines(Path.Combine(folder, "preferences")).Length);
        // Closed first, so that the file is no longer held open when its folder is deleted.
        Preferences.Close();
        Directory.Delete(folder, recursive: true);
    }
}
