/*
 * Checks login rewards, daily and weekly task sets, free tokens and promotions against clocks that
 * are wrong, jump or change their zone. The usual path is that Loop.Step sets the game's clock,
 * LiveRuz.Refresh brings the live state up to that time, and the state or a claim is then compared
 * with figures worked out beforehand. The Time service at the end answers with a truth that a test
 * keeps apart from the machine's clock. Progress lives in statics such as LiveRuz.D and Profile,
 * so the order of steps within a test matters.
 */
using System.Buffers.Binary;
using System.Globalization;
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Four weeks of looking in, with all that can happen to clocks and services. Whoever comes each day gets each day's reward, and nobody ever more.</summary>
public sealed class DailyTests : GameTest
{
    private const int Days = 28;

    /// <summary>
    /// Noon UTC makes the dates easy to reckon: an offset of +13 hours gives 01:00 of the next day,
    /// and -11 gives 01:00 of the same day. Time-left texts count on the 12 hours to midnight.
    /// </summary>
    private static readonly DateTime Begin = new(2027, 3, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// None leaves the game to the machine's clock. With Away there is a service, but it fails to
    /// answer, and such a day brings no login: five of them make 23 logins instead of 28, though
    /// all 28 sets still come.
    /// </summary>
    private enum Service { None, There, Away }

    /// <summary>What the machine's clock says, on a day and a visit; the service's always says the truth.</summary>
    private sealed record Story(string Name, int Logins, int Sets, Func<int, Service> Service, Func<int, DateTime, DateTime[]> Clocks, Func<int, TimeSpan>? Zone = null);

    private static DateTime[] Right(int day, DateTime now) => [now];

    private static DateTime Wrong(DateTime now, int days) => now.AddDays(days);

    /// <summary>
    /// Expected logins follow from the different dates the game gets to see. Three days behind on
    /// days 10 to 14 reads as dates 7 to 11; 7, 8 and 9 were paid before, so 28 - 3 = 25. Forth and
    /// back reaches dates 0 to 28, hence 29. Across the date line, +13 gives dates 1 to 10 and -11
    /// then gives 10 to 27; date 10 comes twice, so 27. In the late hours, 22:30 and 23:30 UTC lie
    /// on either side of local midnight, which again makes 29.
    /// </summary>
    private static readonly Story[] Stories =
    [
        new("a service all along", 28, 28, _ => Service.There, Right),
        new("never a service", 28, 28, _ => Service.None, Right),
        new("a service from the third week on", 28, 28, day => day < 14 ? Service.None : Service.There, Right),
        new("a service that is away for five days", 23, 28, day => day is >= 10 and < 15 ? Service.Away : Service.There, Right),
        new("a service, and a clock a month ahead", 28, 28, _ => Service.There, (_, now) => [Wrong(now, 30)]),
        new("a clock three days ahead from the tenth day on", 28, 28, _ => Service.None, (day, now) => [Wrong(now, day < 10 ? 0 : 3)]),
        new("a clock three days behind for five days", 25, 25, _ => Service.None, (day, now) => [Wrong(now, day is >= 10 and < 15 ? -3 : 0)]),
        new("forth and back each day", 29, 29, _ => Service.None, (_, now) => [now, Wrong(now, 1), now]),
        new("forth by a month on one day, and back", 28, 28, _ => Service.None, (day, now) => day == 3 ? [now, .. Enumerable.Range(1, 10).Select(each => Wrong(now, each)), now] : [now]),
        new("2099 for a moment", 28, 28, _ => Service.None, (day, now) => day == 5 ? [now, now.AddYears(72), now] : [now]),
        new("2099 at first", 27, 27, _ => Service.None, (day, now) => [day == 0 ? now.AddYears(72) : now]),
        new("2099 while the service is away", 27, 28, day => day == 5 ? Service.Away : Service.There, (day, now) => [day == 5 ? now.AddYears(72) : now]),
        new("a dead battery for a week", 21, 21, _ => Service.None, (day, now) => [day is >= 7 and < 14 ? new DateTime(2001, 1, 1, 0, 0, 0, DateTimeKind.Utc) : now]),
        new("across the date line to yesterday", 27, 27, _ => Service.None, Right, day => TimeSpan.FromHours(day < 10 ? 13 : -11)),
        new("across the date line to tomorrow", 28, 28, _ => Service.None, Right, day => TimeSpan.FromHours(day < 10 ? -11 : 13)),
        new("late hours, and a summer-time night", 29, 29, _ => Service.None, (_, now) => [now.AddHours(10.5), now.AddHours(11.5)], day => TimeSpan.FromHours(day < 27 ? 1 : 2)),
    ];

    /// <summary>
    /// Only the name goes to the theory, and the test looks its story up by it. Names must differ,
    /// or the first story would run twice and the other not at all.
    /// </summary>
    public static TheoryData<string> Names => [.. Stories.Select(static story => story.Name)];

    [Theory, MemberData(nameof(Names))]
    public void Each_day_pays_once_whatever_the_clock_says(string name)
    {
        var story = Array.Find(Stories, each => each.Name == name)!;
        var truth = Begin;
        // The service gets a lambda over truth instead of a value, so its answers follow as the
        // loop moves the day on.
        var (service, logins, cash, tokens) = (new Time(() => truth), 0, 0, 0);
        OnlineCheck.Boot();
        for (var day = 0; day < Days; day++)
        {
            truth = Begin.AddDays(day);
            service.Now = story.Service(day);
            Online.Use(AbsentServices.Make() with { Web = service });
            if (story.Zone is { } zone) LiveRuzClock.Zone = TimeZoneInfo.CreateCustomTimeZone("There", zone(day), "There", "There");
            foreach (var clock in story.Clocks(day, truth))
            {
                // The clock is set before the check is forced, and another step runs before
                // Refresh, so that the visit is judged by today's answer and not by yesterday's.
                Loop.Step(0.01f, clock);
                OnlineCheck.Request(force: true);
                Loop.Step(0.01f, clock);
                LiveRuz.Refresh();
                // All tasks are done each day, and never claimed: the next set pays for them.
                foreach (var slot in LiveRuz.D.challenges.daily.slots) slot.progress = 1000;
                // Zero means that this visit paid nothing, for instance because its date has been
                // paid already.
                if (LiveRuz.ClaimLogin(out var reward) == 0) continue;
                logins++;
                if (reward.kind == LiveReward.SupplyCash) cash += reward.amount;
                if (reward.kind == LiveReward.XpToken) tokens += reward.amount;
                Assert.Equal(0, LiveRuz.ClaimLogin(out _));
            }
        }

        Assert.Equal(story.Logins, logins);
        Assert.Equal(cash, LiveRuz.D.supply.cash);
        // The cycle moves on by logins and not by dates, so a missed day delays a reward but skips
        // none. Entries of another kind than cash add 0 to the sum.
        Assert.Equal(Enumerable.Range(0, logins).Sum(each => LoginRewards.Cycle[each % LoginRewards.Days] is { kind: LiveReward.SupplyCash, amount: var amount } ? amount : 0), cash);
        // The last set isn't over yet.
        Assert.Equal((story.Sets - 1, (story.Sets - 1) * LiveChallenges.Slots, 0), (Bonuses(), LiveRuz.Paid.Count - Bonuses(), LiveRuz.HeldRewards));
        // Each finished set adds one token to those from logins, and XP comes from the grants
        // alone. A payment that isn't listed in Paid would show here.
        Assert.Equal((tokens + Bonuses(), Profile.XP), (XpBoost.Tokens, LiveRuz.Paid.Sum(static grant => grant.xp)));

        // A grant with tokens is the bonus for a whole set; the others are for single tasks. With
        // 28 sets there are 27 bonuses and 27 * LiveChallenges.Slots others.
        static int Bonuses() => LiveRuz.Paid.Count(static grant => grant.tokens > 0);
    }

    /// <summary>Another system on the same machine has put its clock ahead. The service answers a moment after the game has begun.</summary>
    [Fact]
    public void A_clock_that_is_ahead_brings_no_tasks_while_the_service_is_being_asked()
    {
        Online.Use(AbsentServices.Make() with { Web = new Time(static () => Begin) { Now = Service.There } });
        Loop.Step(0.01f, Begin.AddDays(1));
        // This runs before Boot, when the service is known to keep time but hasn't been asked.
        // Were tomorrow's set dealt here, it would stay, as the next test shows, and the key would
        // be a day late.
        LiveRuz.Refresh();
        OnlineCheck.Boot();
        Loop.StepFor(0.1f);
        LiveRuz.Refresh();
        Assert.Equal(LiveRuzClock.Key(LiveRuzClock.Day(Begin)), LiveRuz.D.challenges.daily.key);
    }

    /// <summary>He doesn't look in each day, and plays while his clock is put right.</summary>
    [Fact]
    public void Tasks_that_came_a_day_early_stay_with_what_was_done_for_them()
    {
        // Day 4 is the wrong clock and day 3 the right one. The set of day 4 isn't taken back, and
        // from noon of day 3 it has 1D 12H left, to the end of its own day.
        foreach (var day in (int[])[0, 4, 3])
        {
            Loop.Step(0.01f, Begin.AddDays(day));
            LiveRuz.Refresh();
            if (day == 4) LiveRuz.D.challenges.daily.slots[0].progress = 1;
        }

        Assert.Equal(1, LiveRuz.D.challenges.daily.slots[0].progress);
        Assert.StartsWith("1D", LiveRuz.DailyLeft, StringComparison.Ordinal);
    }

    /// <summary>For two weeks his clock stood years ahead. Now it is right, and what he has had is counted on his next days.</summary>
    [Fact]
    public void Whoever_has_had_tasks_of_days_to_come_reads_when_there_are_new_ones()
    {
        // Fourteen days bring fourteen sets. Counted from Begin they fill days 0 to 13, so at noon
        // of day 0 there are 13D 12H left, and day 14 has the first new set.
        for (var day = 0; day < 14; day++)
        {
            Loop.Step(0.01f, Begin.AddYears(5).AddDays(day));
            LiveRuz.Refresh();
        }

        Loop.Step(0.01f, Begin);
        LiveRuz.Refresh();
        Assert.StartsWith("13D", LiveRuz.DailyLeft, StringComparison.Ordinal);
        Loop.Step(0.01f, Begin.AddDays(14));
        LiveRuz.Refresh();
        Assert.Equal(LiveRuz.Today, LiveRuz.D.challenges.daily.key);
    }

    /// <summary>His clock stood ahead on some days, or his game was first started by such a clock.</summary>
    [Theory]
    [InlineData(0,    0, 0)]
    [InlineData(0,    3, 1)]
    [InlineData(0,    5, 2)]
    [InlineData(0,   21, 2)]
    [InlineData(0,   14, 9)]
    [InlineData(9, 1800, 5)]
    public void New_tasks_come_when_they_were_promised(int first, int ahead, int days)
    {
        Loop.Step(0.01f, Begin.AddDays(first));
        LiveRuz.Refresh();
        // With days at 0 the clock was right all along, which is the plain case to compare with.
        for (var day = 0; day < days; day++)
        {
            Loop.Step(0.01f, Begin.AddDays(ahead + day));
            LiveRuz.Refresh();
        }

        (string Key, int Comes)[] last = new (string, int)[2];
        for (var day = 1; day < 50; day++)
        {
            Loop.Step(0.01f, Begin.AddDays(day));
            LiveRuz.Refresh();
            foreach (var weekly in (bool[])[false, true])
            {
                // Taken by ref, so that the assignment at the end of the loop body is kept in the
                // array for the next day.
                ref var before = ref last[weekly ? 1 : 0];
                var key = LiveRuz.D.challenges.Of(weekly).key;
                // The key has to change on the promised day and on no other. Day and kind stand on
                // both sides only to be named in a failure, and day 1 has no promise to check.
                if (day > 1) Assert.Equal((day, weekly, day == before.Comes), (day, weekly, key != before.Key));
                // It is noon: "2D 12H" end with the third midnight.
                var left = weekly ? LiveRuz.WeeklyLeft : LiveRuz.DailyLeft;
                // At noon of day 5, "2D 12H" gives 5 + 1 + 2 = 8, the day that starts with that
                // midnight. A text without a D means less than a day, so the next set is due
                // tomorrow.
                before = (key, day + 1 + (left.Contains('D') ? int.Parse(left.Split('D')[0], CultureInfo.InvariantCulture) : 0));
            }
        }
    }

    /// <summary>His clock stood ahead on some days and is right now, so what he has done waits for its date.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 1)]
    [InlineData(7, 1)]
    [InlineData(21, 1)]
    [InlineData(1800, 5)]
    public void Only_what_can_be_claimed_the_next_day_is_said_to_come_tomorrow(int ahead, int days)
    {
        for (var day = 0; day < days; day++)
        {
            Loop.Step(0.01f, Begin.AddDays(ahead + day));
            LiveRuz.Refresh();
        }

        // Null means that nothing was foretold, as the tasks could be claimed already. Otherwise
        // it holds whether the label said tomorrow.
        bool?[] promised = [null, null];
        for (var day = 0; day < 9; day++)
        {
            Loop.Step(0.01f, Begin.AddDays(day));
            LiveRuz.Refresh();
            foreach (var weekly in (bool[])[false, true])
            {
                ref var said = ref promised[weekly ? 1 : 0];
                var gate = LiveRuz.Gate(weekly);
                // This works both ways: a promise that isn't kept fails, and so does a claim that
                // opens without having been promised the day before.
                if (said is not null) Assert.Equal((day, weekly, said), (day, weekly, gate == ClaimGate.Ok));
                said = gate == ClaimGate.Ok ? null : LiveRuz.Label(gate, weekly) == "CLAIM TOMORROW";
            }
        }
    }

    [Fact]
    public void Free_tokens_come_once_a_day_and_wait_for_the_service()
    {
        var save = new XpBoostSave();
        // Rank 29 gets nothing and doesn't use up date 100, for rank 30 is still paid on it below.
        Assert.False(XpBoostState.GrantDaily(save, 100, canPay: true, rank: 29));
        // Each row is one call with the totals after it. Date 100 pays 2 once. Dates 101 and 102
        // can't be paid and hold 2 each, and 103 adds nothing beyond 4. When payment works again,
        // 2 + 4 = 6 are free and none are held; on 104 the stock stays at 6.
        foreach (var (date, canPay, free, held) in ((int, bool, int, int)[])[(100, true, 2, 0), (100, true, 2, 0), (101, false, 2, 2), (102, false, 2, 4), (103, false, 2, 4), (103, true, 6, 0), (104, true, 6, 0)])
        {
            XpBoostState.GrantDaily(save, date, canPay, rank: 30);
            Assert.Equal((free, held), (save.freeTokens, save.heldFreeTokens));
        }
    }

    /// <summary>Yesterday's tasks pay themselves when the day begins. The next claim tells of it, which may be after some matches.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_claim_names_no_rank_that_the_player_has_left_behind(bool ranksUpInMatches)
    {
        Loop.Step(0.01f, Begin);
        LiveRuz.Refresh();
        foreach (var slot in LiveRuz.D.challenges.daily.slots) slot.progress = 1000;
        // One XP short of rank 2, so whatever yesterday's tasks pay is enough for a promotion.
        Profile.AddXP(Profile.XpForRank(2) - 1);
        Loop.Step(0.01f, Begin.AddDays(1));
        LiveRuz.Refresh();
        var rank = Profile.Rank;
        Assert.True(rank > 1);
        // Adds exactly what is missing to the following rank, which makes the promotion still
        // waiting to be told out of date.
        if (ranksUpInMatches) Profile.AddXP(Profile.XpForRank(rank + 1) - Profile.XP);
        Assert.Equal(ranksUpInMatches ? 0 : rank, LiveRuz.TakePromotion());
    }

    /// <summary>The menu stays open on the way. Windows has one zone for all programs, which no test may change.</summary>
    [Fact]
    public void Whoever_travels_has_the_days_of_the_place_where_he_is()
    {
        if (OperatingSystem.IsWindows()) return;
        const string Place = "TZ";
        var (file, before) = (Path.GetTempFileName(), Environment.GetEnvironmentVariable(Place));
        try
        {
            Fly(hours: 1);
            Environment.SetEnvironmentVariable(Place, $":{file}");
            // .NET keeps the local zone once it has read it, so the cache has to be emptied after
            // the variable points to the file.
            TimeZoneInfo.ClearCachedData();
            Clock.SetUtc(Begin);
            LiveRuzTracker.Boot();
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(6f);
            // At +1 it is 13:00:06 after six seconds, which leaves 10:59:54.
            Assert.Equal("10H 59M", LiveRuz.DailyLeft);
            Fly(hours: -5);
            // The cache isn't emptied here: the running game has to notice the new zone by itself.
            // At -5 it is then 07:01:11, which leaves 16:58:49.
            Loop.StepFor(65f, 0.1f);
            Assert.Equal("16H 58M", LiveRuz.DailyLeft);
        }
        finally
        {
            Environment.SetEnvironmentVariable(Place, before);
            TimeZoneInfo.ClearCachedData();
            File.Delete(file);
        }

        // As systems describe a place where no clock ever changes.
        void Fly(int hours)
        {
            // The smallest zone file: a header of 44 bytes, one zone type of 6 and a name of 4
            // with its closing zero. Bytes 39 and 43 are the low ends of the big-endian counts of
            // types and name characters. With no transitions listed, the one offset holds at all
            // times.
            var zone = new byte[54];
            "TZif"u8.CopyTo(zone);
            (zone[39], zone[43]) = (1, 4);
            BinaryPrimitives.WriteInt32BigEndian(zone.AsSpan(44), hours * 3600);
            "FLY"u8.CopyTo(zone.AsSpan(50));
            File.WriteAllBytes(file, zone);
        }
    }

    /// <summary>A service that tells the true time, or is away, or was never there.</summary>
    private sealed class Time(Func<DateTime> truth) : IWeb
    {
        public Service Now { get; set; }

        /// <summary>
        /// Still true while the service is away, so that the game can tell a missing answer from a
        /// missing service.
        /// </summary>
        public bool KeepsTime => Now != Service.None;

        public Task<Answer<DateTime>> Check() =>
            Task.FromResult<Answer<DateTime>>(Now switch { Service.None => OnlineError.NoService, Service.Away => OnlineError.NetworkError, _ => truth() });

        public Task<Answer<string>> Versions() => Task.FromResult<Answer<string>>(OnlineError.NoService);
    }
}
