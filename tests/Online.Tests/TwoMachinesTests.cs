using System.Globalization;
using System.Net.Http.Json;

namespace Quellor.Service.Tests;

/// <summary>
/// One player, two machines with files of their own, and his copy at the service. A case is told in steps: "A 10" plays on A up to rank 10 and looks in afterwards,
/// "A offline 10" does so without a line, "B joins A" types A's code on B; "restore", "keep", "save", "replace" and "undo" are what he answers or presses there.
/// Every question that he is asked on the way counts.
/// </summary>
public sealed class TwoMachinesTests : IClassFixture<TestService>, IDisposable
{
    private const string Map = "Zirodidez", Forgotten = "SAVE ONLINE AGAIN?";

    private readonly TestService _service;
    private readonly SimulatedWorld _world = new();
    private readonly Dictionary<string, Machine> _machines = [];
    private readonly List<string> _asked = [];
    private Machine? _on;
    private SimulatedLine? _line;
    private string _kept = "";
    private bool _real, _noted;

    public TwoMachinesTests(TestService service)
    {
        _service = service;
        Log.ToConsole = false;
        LoadHooks.AddAssembly(typeof(NetSession).Assembly);
    }

    public static readonly TheoryData<string, string, string> Evenings = new()
    {
        // Nothing to ask: the better progress is on both.
        { "A 10; B joins A",                                  "A=10 B=10 cloud=10", "" },
        { "A 5; B 10; B joins A; A",                          "A=10 B=10 cloud=10", "" },
        { "A 10; B joins A; A 12; B; B 15; A",                "A=15 B=15 cloud=15", "" },
        { "A 10; B joins A; A offline 12; B 15; A offline; A", "A=12 B=15 cloud=15", "CLOUD SAVE FOUND" },
        { "A 10; B joins A; B offline 11; A 10; B; A",        "A=11 B=11 cloud=11", "" },

        // He has played on both, and chooses.
        { "A 10; B 5; B joins A; B restore",                  "A=10 B=10 cloud=10", "CLOUD SAVE FOUND" },
        { "A 10; B 5; B joins A; B keep; B; B 6",             "A=10 B=6 cloud=10",  "CLOUD SAVE FOUND" },
        { "A 10; B 5; B joins A; B keep; A 12; B",            "A=12 B=5 cloud=12",  "CLOUD SAVE FOUND, CLOUD SAVE FOUND" },
        { "A 10; B 5; B joins A; B restore; B undo; B; A",    "A=10 B=5 cloud=10",  "CLOUD SAVE FOUND, BRING IT BACK?" },
        { "A 10; B 5; B joins A; B restore; B undo; B undo",  "A=10 B=10 cloud=10", "CLOUD SAVE FOUND, BRING IT BACK?, BRING IT BACK?" },

        // What he puts there on purpose isn't undone by the other machine, and what it replaced isn't lost.
        { "A 10; B 5; B joins A; B keep; B replace",          "A=10 B=5 cloud=5",   "CLOUD SAVE FOUND, REPLACE CLOUD SAVE?" },
        { "A 10; B 5; B joins A; B keep; B replace; A restore", "A=5 B=5 cloud=5",  "CLOUD SAVE FOUND, REPLACE CLOUD SAVE?, CLOUD SAVE FOUND" },
        { "A 10; B 5; B joins A; B keep; B replace; A keep; A", "A=10 B=5 cloud=10", "CLOUD SAVE FOUND, REPLACE CLOUD SAVE?, CLOUD SAVE FOUND" },
        { "A 10; B 5; B joins A; B keep; B replace; B undo",  "A=10 B=10 cloud=10", "CLOUD SAVE FOUND, REPLACE CLOUD SAVE?, BRING IT BACK?" },

        // The service's owner has gone back to an earlier copy of everything.
        { "A 10; B joins A; keep; A 12; B; put back; B; A",   "A=12 B=12 cloud=12", "" },

        // Faults on the way.
        { "A 10; B 5; full B; B joins A; B restore",          "A=10 B=5 cloud=10",  "CLOUD SAVE FOUND" },
        { "A 10; damage; A 11",                               "A=11 cloud=11",      "" },
        { """A 10; dent zorvik.gunsmith.v1 {"guns":[null]}; A 11""", "A=11 cloud=11", "" },
        { "A 10; dent zorvik.gunsmith.v1 \ud800; A 11",       "A=11 cloud=11",      "" },
        { "A 10; dent quellor.gunskins.v1 \ud800; A 11",      "A=11 cloud=11",      "" },
        { "A 10; newer; A 11; A save",                        "A=11 cloud=newer",   "" },
    };

    public static IEnumerable<TheoryDataRow<string, string, string, bool>> Both =>
        from evening in Evenings from real in (bool[])[false, true] select new TheoryDataRow<string, string, string, bool>(evening.Data.Item1, evening.Data.Item2, evening.Data.Item3, real);

    [Theory]
    [MemberData(nameof(Both))]
    public void The_player_ends_with_what_he_chose(string steps, string expected, string asked, bool real)
    {
        _real = real;
        foreach (var step in steps.Split("; ")) Do(step.Split(' '));
        Stop();
        var found = _machines.OrderBy(static each => each.Key).Select(each => $"{each.Key}={On(each.Value, static () => Profile.Rank)}").Append($"cloud={CloudRank()}");
        Assert.Equal((expected, asked), (string.Join(' ', found), string.Join(", ", _asked)));
    }

    /// <summary>The game has only just found his service, and signs in there by itself.</summary>
    [Fact]
    public void A_code_that_is_typed_early_joins_all_the_same()
    {
        Do("A", "10");
        CloudSync.ShowJoinCode();
        Until(static () => ConfirmDialog.IsOpen);
        var code = Title();
        Answer("Yes");
        Open("B");
        Until(static () => CloudSync.Busy);
        CloudSync.Join(code);
        LookIn();
        Assert.Equal(10, Profile.Rank);
    }

    /// <summary>The disk had room for the copy, but not for what it would replace. He has made some since.</summary>
    [Fact]
    public void A_restore_that_the_disk_refused_is_there_for_him_again()
    {
        Do("A", "10");
        Do("B", "5");
        // Long texts get files of their own, and what is put aside has this one in it.
        Preferences.Set("zorvik.companion.selected", new string('x', 5_000));
        Do("B", "joins", "A");
        string[] taken = [.. Enumerable.Range(1, 99).Select(number => Path.Combine(_on!.Folder, $"text-{number}")).Where(static file => !File.Exists(file))];
        foreach (var file in taken) Directory.CreateDirectory(file);
        Do("B", "restore");
        Assert.Equal(5, Profile.Rank);
        foreach (var file in taken) Directory.Delete(file);
        Do("B");
        if (ConfirmDialog.IsOpen) Do("B", "restore");
        Assert.Equal(10, Profile.Rank);
    }

    /// <summary>Of a long text, both files are gone. The copy with the service was whole, and would have been replaced.</summary>
    [Fact]
    public void Whoever_has_lost_a_part_of_his_progress_is_offered_the_copy_that_still_has_it()
    {
        Do("A", "10");
        Preferences.Set("zorvik.companion.selected", new string('x', 5_000));
        Do("A", "11");
        Stop();
        foreach (var file in Directory.GetFiles(Known("A").Folder, "*text-*")) File.Delete(file);
        Do("A");
        Assert.Equal(["CLOUD SAVE FOUND"], _asked);
        Do("A", "restore");
        Assert.Equal((11, 5_000), (Profile.Rank, Preferences.GetString("zorvik.companion.selected").Length));
    }

    /// <summary>Maps begun anew with a badge stay so: the old bests of the other machine don't come back. What he does there once it has heard of the badge counts.</summary>
    [Theory]
    [InlineData(false, "B offline 12", 3)]
    [InlineData(true,  "B offline 12", 3)]
    [InlineData(false, "B 12",         12)]
    [InlineData(true,  "B 12",         12)]
    public void A_badge_outlives_older_bests_and_times_stay(bool real, string next, int best)
    {
        _real = real;
        Do("A", "10");
        Do("B", "joins", "A");
        Start("A");
        foreach (var scene in MapBadges.Scenes) Preferences.Set($"zorvik.extracted.{scene}", 1);
        Preferences.Set($"zorvik.extracttime.{Map}", 610.5f);
        Assert.True(MapBadges.Reset());
        Preferences.Set($"zorvik.best.{Map}", 3);
        StayInMenu();
        Do(next.Split(' '));
        Do("B");
        Do("A");
        Do("B");
        foreach (var machine in _machines.Values)
            Assert.Equal((1, best, 610.5f, 12), On(machine, static () => (MapBadges.Level, Profile.BestWave(Map), Preferences.GetFloat($"zorvik.extracttime.{Map}"), Profile.Rank)));
    }

    /// <summary>He has played on both, and the laptop takes over the better copy. What he had opened on it alone is on the other one as soon as he looks in there.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_opened_on_the_way_is_on_both(bool real)
    {
        _real = real;
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        Do("A");
        Do("B", "offline", "11");
        Assert.True(CheckpointUnlocks.Record(Map, 20));
        Do("B");
        Do("B", "restore");
        Do("A");
        Stop();
        foreach (var machine in _machines.Values) Assert.Equal((12, 20), On(machine, static () => (Profile.Rank, CheckpointUnlocks.Highest(Map))));
    }

    /// <summary>The service pays each gift once, to whichever machine asks first. Restored, kept or brought back, the player has them all.</summary>
    [Theory]
    [InlineData("restore")]
    [InlineData("keep")]
    [InlineData("undo")]
    public void Gifts_of_both_machines_stay(string answer)
    {
        foreach (var (machine, rank, gift) in ((string, string, string)[])[("A", "10", "one"), ("B", "5", "two")])
        {
            Do(machine, "0");
            Assert.True(GiftReceipts.Pay("ann", gift, 12));
            Do(machine, rank);
        }

        Do("B", "joins", "A");
        Do("B", answer == "keep" ? "keep" : "restore");
        if (answer == "undo") Do("B", "undo");
        // Whoever keeps his own way gets them when he has passed the other.
        Do("B", "11");
        Assert.Equal((24, 11), (XpBoost.D.giftTokens, Profile.Rank));
        Assert.False(GiftReceipts.Pay("ann", "one", 12));
        Do("A");
        Assert.Equal(24, XpBoost.D.giftTokens);
    }

    /// <summary>He has never opened their page on the laptop. For them he would be offline there, and nobody could invite him.</summary>
    [Fact]
    public void Friends_see_him_on_the_machine_that_joins()
    {
        Do("A", "10");
        SocialFriends.I.Refresh();
        Until(static () => SocialFriends.I.Available);
        Do("A");
        Do("B", "joins", "A");
        Until(static () => SocialFriends.I.Available);
    }

    /// <summary>He has told friends his new code. Under the name that the laptop still has for him, they would find nobody.</summary>
    [Fact]
    public void A_new_name_isnt_taken_back_by_the_machine_that_hasnt_heard_of_it()
    {
        _real = true;
        Do("A", "10");
        SocialFriends.I.Refresh();
        Until(static () => SocialFriends.I.Available);
        Do("A");
        Do("B", "joins", "A");
        Start("A");
        GameSettings.SetCallsign("RAVEN");
        StayInMenu();
        Do("B");
        Assert.StartsWith("RAVEN#", Get(Online.Accounts.SignIn()).Value.Name);
    }

    /// <summary>It stands in its menu when its line breaks for a while, and he is at the laptop.</summary>
    [Fact]
    public void A_new_name_isnt_taken_back_by_the_machine_that_was_left_open()
    {
        _real = true;
        Do("A", "10");
        SocialFriends.I.Refresh();
        Until(static () => SocialFriends.I.Available);
        Do("B", "joins", "A");
        Start("A");
        for (var minutes = 0; minutes < 6; minutes++) StayInMenu();
        Assert.True(Get(Online.Accounts.Rename("RAVEN")).Ok);
        using var back = new ManualResetEventSlim();
        var restart = Task.Run(() => _service.Restart(back.Wait));
        Until(static () => !SocialFriends.I.Available);
        back.Set();
        Until(() => restart.IsCompleted && SocialFriends.I.Available);
        StayInMenu();
        Assert.StartsWith("RAVEN#", Get(Online.Accounts.SignIn()).Value.Name);
    }

    /// <summary>A friend has invited him, and goes without a reward unless he hears how far this one comes on the laptop.</summary>
    [Fact]
    public void Whoever_has_to_do_with_invitations_has_so_on_the_machine_that_joins()
    {
        Do("A", "10");
        InviteService.PageOpened();
        Until(static () => InviteService.Net == InviteNet.Online);
        Do("A");
        Do("B", "joins", "A");
        Until(static () => InviteService.Net == InviteNet.Online);
    }

    /// <summary>He has met somebody on the laptop, before it joined the desktop, whom he never wants to meet again.</summary>
    [Theory]
    [InlineData("0", "")]
    [InlineData("5", "CLOUD SAVE FOUND")]
    public void Whoever_was_blocked_on_the_machine_that_joins_is_blocked_on_both(string rank, string asked)
    {
        Do("A", "10");
        Do("B", rank);
        VoiceChat.I.SetBlocked("stranger", true);
        Do("B", "joins", "A");
        if (asked.Length > 0) Do("B", "restore");
        foreach (var machine in (string[])["B", "A"])
        {
            Do(machine);
            Assert.True(VoiceChat.I.IsBlocked("stranger"));
        }

        Assert.Equal(asked, string.Join(", ", _asked));
    }

    /// <summary>He goes on with the laptop's progress on both, and the laptop has never heard of whom he has blocked on the desktop.</summary>
    [Fact]
    public void Whoever_was_blocked_stays_so_when_another_machine_replaces_the_copy()
    {
        Do("A", "10");
        VoiceChat.I.SetBlocked("stranger", true);
        Do("A");
        Do("B", "5");
        Do("B", "joins", "A");
        Do("B", "keep");
        Do("B", "replace");
        Assert.True(VoiceChat.I.IsBlocked("stranger"));
        Do("A", "restore");
        Assert.Equal((5, true), (Profile.Rank, VoiceChat.I.IsBlocked("stranger")));
    }

    /// <summary>Points spent in the menu of one machine are spent on the other too, whichever is looked at or played on next, and whether or not the line was there.</summary>
    [Theory]
    [InlineData(true, "B")]
    [InlineData(true, "B 61")]
    [InlineData(false, "B 61")]
    public void Perks_chosen_on_one_machine_are_there_on_both(bool online, string next)
    {
        Do("A", "60");
        Do("B", "joins", "A");
        foreach (var reset in (bool[])[false, true])
        {
            Start("A", online);
            Assert.True(reset ? PrestigeWeb.ResetActive() && PrestigeWeb.BuyTo(PrestigeTrack.SentryHealth, 1) : PrestigeWeb.AutoSpend());
            for (var i = 0; i < 70; i++) Step(1f);
            var chosen = PrestigeWeb.Active.Levels.ToArray();
            Do(next.Split(' '));
            Do("A");
            Do("B");
            Stop();
            foreach (var machine in _machines.Values) Assert.Equal(chosen, On(machine, static () => PrestigeWeb.Active.Levels.ToArray()));
            next = next.Replace("61", "62");
        }

        Assert.Empty(_asked);
    }

    /// <summary>The laptop has come deep, and what that brought is spent there. The desktop has played on meanwhile, though never so far.</summary>
    [Fact]
    public void Perks_bought_with_points_of_a_deep_wave_are_all_there_on_the_machine_that_never_reached_it()
    {
        Do("A", "50");
        Do("B", "joins", "A");
        Do("A", "offline", "51");
        Start("B");
        Profile.RecordRun(Map, 90, 1, 1, 90);
        PrestigeWeb.ReportWave(90);
        Assert.True(PrestigeWeb.AutoSpend());
        var chosen = PrestigeWeb.Active.Levels.ToArray();
        Assert.Equal(8, chosen.Sum());
        StayInMenu();
        Do("A");
        Assert.Equal((51, 90), (Profile.Rank, PrestigeWeb.BestWave));
        Assert.Equal(chosen, PrestigeWeb.Active.Levels.ToArray());
        // Nor does the next match call him to spend them.
        Assert.Equal(0, PrestigeWeb.CheckPoints());
        Assert.Empty(_asked);
    }

    /// <summary>They are taken in the menu, after the match whose end has saved everything else. At the last level they bring no experience, but titles.</summary>
    [Theory]
    [InlineData(false, "10")]
    [InlineData(true,  "10")]
    [InlineData(false, "150")]
    public void Rewards_taken_on_one_machine_are_there_on_both(bool real, string level)
    {
        _real = real;
        Do("A", level);
        Do("B", "joins", "A");
        Start("A");
        LiveRuz.EvaluateAll();
        Assert.True(LiveRuz.ClaimAllAchievements(out var paid, out _) > 0 && (paid > 0 || Profile.AtMaxLevel));
        var (experience, title) = (Profile.XP, LiveRuz.Title);
        StayInMenu();
        Do("B");
        Assert.Equal((experience, 0, title), (Profile.XP, LiveRuz.AchievementsBadge, LiveRuz.Title));
        Assert.Empty(_asked);
    }

    /// <summary>A run on the desktop waits for another evening, so it isn't booked, and at the last level no experience tells of it. On the laptop he plays one to its end.</summary>
    [Fact]
    public void Deeds_of_a_run_that_waits_outlive_one_on_the_other_machine_also_at_the_last_level()
    {
        Do("A", "150");
        Do("B", "joins", "A");
        Start("A");
        LiveRuz.EvaluateAll();
        LiveRuz.Report(LiveStat.WavesCleared, 20, "");
        LiveRuz.Report(LiveStat.Kills, 500, "");
        CloudSync.RequestUpload();
        StayInMenu();
        Do("B");
        Do("B", "150");
        Do("A");
        Assert.InRange(Achievements.Value(LiveRuz.D.achievements, Achievements.KeyOf(LiveStat.Kills)!), 500, 510);
    }

    /// <summary>A friend has saved it, and hosts again when he has the laptop with him. His game believes no more of his deeds than it has told itself.</summary>
    [Fact]
    public void A_run_that_waits_for_him_at_a_friends_is_his_own_on_both()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Start("A");
        ToldDeeds.Keep(run: 7, firstWave: 1, new RunSaveKit { kills = 40 });
        Do("A", "11");
        Do("B");
        var kit = new RunSaveKit { kills = 40 };
        Assert.Equal((1, 40), (ToldDeeds.Believe(7, kit), kit.kills));
        Assert.Empty(_asked);
    }

    /// <summary>The other machine has come farther without a line, and its copy knows nothing of that run.</summary>
    [Fact]
    public void A_run_that_waits_for_him_at_a_friends_outlives_a_better_copy()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("B", "offline", "11");
        Start("A");
        ToldDeeds.Keep(run: 7, firstWave: 1, new RunSaveKit { kills = 40 });
        Do("A", "10");
        Do("B");
        Assert.Equal(1, ToldDeeds.Believe(7, new RunSaveKit()));
        Do("A");
        Assert.Equal((11, 1), (Profile.Rank, ToldDeeds.Believe(7, new RunSaveKit())));
        Assert.Empty(_asked);
    }

    /// <summary>He types a code in the menu of the desktop, and goes on with the laptop.</summary>
    [Fact]
    public void A_gift_taken_on_one_machine_is_there_on_both()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Start("A");
        Assert.True(GiftReceipts.Pay("ann", "one", 12));
        StayInMenu();
        foreach (var machine in (string[])["B", "A"])
        {
            Do(machine);
            Assert.Equal(12, XpBoost.D.giftTokens);
        }

        Assert.Empty(_asked);
    }

    /// <summary>He has left his run between waves, reads the cards in the menu, and goes on with the laptop.</summary>
    [Fact]
    public void What_a_new_rank_has_brought_is_told_on_one_machine_only()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        foreach (var card in BriefingLedger.Due()) BriefingLedger.MarkSeen(card);
        StayInMenu();
        Do("B");
        Assert.Equal((12, false), (Profile.Rank, BriefingLedger.Pending));
    }

    /// <summary>That points wait to be spent, who has made the maps, that his tokens count from now on, and that he has friends.</summary>
    [Theory]
    [InlineData("points")]
    [InlineData("credits")]
    [InlineData("tokens")]
    [InlineData("friends")]
    public void What_was_told_or_answered_in_one_menu_is_known_in_the_other(string what)
    {
        Do("A", "110");
        Assert.True(GiftReceipts.Pay("ann", "one", 2));
        Do("B", "joins", "A");
        Do("A", "114");
        switch (what)
        {
            case "points": PrestigeReminder.Told(); break;
            case "credits": MapBadges.MarkCreditsShown(); break;
            case "tokens": XpBoost.UseTokens = true; break;
            default: SocialFriends.I.Refresh(); break;
        }

        StayInMenu();
        Do("B");
        Assert.True(what switch
        {
            "points" => Preferences.GetInt("quellor.prestige.remindedEarned") == PrestigeWeb.EarnedPoints,
            "credits" => Preferences.GetString("quellor.mapbadges.v1").Contains("\"creditsShown\":1", StringComparison.Ordinal),
            "tokens" => XpBoost.UseTokens,
            _ => Preferences.GetInt("quellor.friends.used.v1") == 1,
        });
    }

    /// <summary>None of it shows in his progress: a name, what he and his guns wear, his squad, and the day's reward.</summary>
    [Theory]
    [InlineData(true, "B")]
    [InlineData(true, "B 41")]
    [InlineData(false, "B 41")]
    public void What_was_chosen_and_taken_in_one_menu_is_there_on_both(bool stays, string next)
    {
        _real = true;
        Do("A", "40");
        Do("B", "joins", "A");
        Start("A");
        LiveRuz.Refresh();
        Assert.Equal(1, LiveRuz.ClaimLogin(out _));
        GameSettings.SetCallsign("RAVEN");
        Assert.True(PlayerOutfits.Select(2));
        Assert.True(CompanionRoster.AssignSlot(0, CompanionKind.Shield));
        if (stays) StayInMenu();
        Do(next.Split(' '));
        Do("A");
        Do("B");
        Stop();
        foreach (var machine in _machines.Values)
            Assert.Equal(("RAVEN", (byte)2, "rook", 500, false), On(machine, static () => (GameSettings.Callsign, PlayerOutfits.Selected, Preferences.GetString("zorvik.squad.slot0"), LiveRuz.D.supply.cash, LiveRuz.LoginClaimable)));
        Assert.Empty(_asked);
    }

    /// <summary>Tasks that were done and never claimed pay themselves on the next day, on whichever machine he looks in first. He has not played there for it.</summary>
    /// <param name="late">His last match on the other one was still before midnight, and has brought less than they do.</param>
    [Theory]
    [InlineData(1, false)]
    [InlineData(1, true)]
    [InlineData(7, false)]
    public void Tasks_that_pay_themselves_over_night_take_no_match_away_and_ask_nothing(int days, bool late)
    {
        _real = true;
        Do("A", "10");
        Do("B", "joins", "A");
        Start("A");
        foreach (var slot in LiveRuz.D.challenges.daily.slots.Concat(LiveRuz.D.challenges.weekly.slots)) slot.progress = int.MaxValue;
        PlayBriefly();
        Do("B");
        Start("A");
        if (late) PlayBriefly();
        _service.Clock.Move(TimeSpan.FromDays(days));
        if (!late)
        {
            Start("A");
            PlayBriefly();
        }

        Do("B");
        Start("B");
        PlayBriefly();
        Do("A");
        Stop();
        foreach (var machine in _machines.Values) Assert.Equal(4, On(machine, static () => Profile.D.runs));
        Assert.Single(_machines.Values.Select(static machine => On(machine, static () => Profile.XP)).Distinct());
        Assert.Empty(_asked);

        void PlayBriefly()
        {
            Profile.AddXP(20);
            Profile.RecordRun(Map, 3, 1, 1, 3);
            LiveRuz.Save();
            CloudSync.RequestUpload();
            StayInMenu();
        }
    }

    /// <summary>The game on the laptop was never closed: it still stands in its menu when he comes back to it.</summary>
    /// <param name="plays">He goes right into a match.</param>
    /// <param name="asked">It was waiting for an answer, which leads him there.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void A_game_left_in_its_menu_learns_what_he_has_done_elsewhere_before_he_plays_on(bool plays, bool asked)
    {
        LeaveOpen();
        if (plays)
        {
            Scenes.Define<Port>();
            new SceneObject("Menu").Add<MainMenu>();
            Step(0.1f);
        }

        if (asked) ConfirmDialog.Ask("CONTINUE YOUR RUN?", "", "RESUME", "LATER", MainMenu.StartSolo, null, danger: false);
        for (var minutes = 0; minutes < 6; minutes++) StayInMenu();

        InputDevices.Tap("key/f12");
        if (asked)
        {
            Answer(plays ? "Yes" : "No");
            InputDevices.Tap("key/f12");
        }
        else if (plays)
        {
            MainMenu.StartSolo();
        }

        LookIn();
        Assert.Equal(12, Profile.Rank);
        Do("A", "13");
        Do("B");
        Assert.Equal((13, 3), (Profile.Rank, Profile.D.runs));
        Assert.Empty(_asked);
    }

    /// <summary>He shut the laptop as soon as the game had tried to save. While it sleeps, only the calendar goes on.</summary>
    [Fact]
    public void A_machine_that_has_slept_learns_what_he_has_done_elsewhere_before_he_plays_on()
    {
        LeaveOpen();
        Scenes.Define<Port>();
        new SceneObject("Menu").Add<MainMenu>();
        LoseLine(CloudSync.RequestUpload);
        Clock.SetUtc(Clock.UtcNow.AddHours(1));
        InputDevices.Tap("key/f12");
        MainMenu.StartSolo();
        LookIn();
        Assert.Equal(12, Profile.Rank);
    }

    /// <summary>On the train, the laptop finds its network only when he is in the menu already.</summary>
    /// <param name="wasOpen">The game has been there all the time, and he has just come back to it.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_line_that_comes_late_brings_what_he_has_done_elsewhere_before_he_plays_on(bool wasOpen)
    {
        LeaveOpen();
        if (!wasOpen) Start("A", online: false);
        Scenes.Define<Port>();
        new SceneObject("Menu").Add<MainMenu>();
        Clock.SetUtc(Clock.UtcNow.AddHours(1));
        if (wasOpen) LoseLine(static () => InputDevices.Tap("key/f12"));
        _line!.Fault = OnlineError.None;
        Step(0.1f);
        // The simulated service lives in 1970, which nobody takes for the true time.
        OnlineCheck.Changed.Raise(true);
        MainMenu.StartSolo();
        LookIn();
        Assert.Equal(12, Profile.Rank);
    }

    /// <summary>He goes on with his run as soon as the menu is there. That takes less time than to hear of the other machine.</summary>
    /// <param name="menu">Seconds in which his machine has made it.</param>
    [Theory]
    [InlineData(0f)]
    [InlineData(8f)]
    public void Nobody_starts_the_game_and_plays_before_it_knows_what_he_has_done_elsewhere(float menu)
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        Open("B");
        Step(0.1f);
        Step(menu);
        Scenes.Define<Port>();
        new SceneObject("Menu").Add<MainMenu>();
        Step(0.1f);
        MainMenu.StartSolo();
        LookIn();
        Assert.Equal(12, Profile.Rank);
    }

    /// <summary>He opens a room at once, or quick match has found one. That would take less time than to hear of the other machine.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_is_in_a_room_before_the_game_knows_what_he_has_done_elsewhere(bool hosts)
    {
        LeaveOpen();
        for (var minutes = 0; minutes < 6; minutes++) StayInMenu();
        var room = _world.Create("ann", new NewRoom(2, true, [], new() { ["net"] = _world.HostRelay("ann").Code })).Value;

        InputDevices.Tap("key/f12");
        if (hosts) _ = NetSession.Ensure().HostOnline();
        else _ = NetSession.Ensure().JoinOnline(room.Code!);
        for (var i = 0; i < 45; i++)
        {
            // Addresses are looked up beside the game.
            Thread.Sleep(5);
            Step(0.02f);
        }

        LookIn();
        Assert.Equal(12, Profile.Rank);
    }

    /// <summary>A friend calls him back to the game that was left open, and it begins anew on his way to the room.</summary>
    [Fact]
    public void The_code_of_a_room_outlasts_a_restart_on_the_way_there()
    {
        LeaveOpen();
        new SceneObject("Menu").Add<MainMenu>();
        Step(0.1f);
        for (var minutes = 0; minutes < 6; minutes++) StayInMenu();

        InputDevices.Tap("key/f12");
        FindCoop.I!.JoinRoom(new RoomInvite("QQQQQQ", null));
        LookIn();
        Assert.Equal((12, "QQQQQQ"), (Profile.Rank, Preferences.GetString("quellor.coop.lasthost")));
    }

    /// <summary>He has played on both, and goes on with his run before he is asked about it. Then he comes home ahead of the other machine.</summary>
    [Fact]
    public void Nobody_is_offered_a_copy_that_his_own_progress_has_replaced()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("B", "offline", "11");
        Do("A", "12");
        Open("B");
        Until(static () => CloudSync.Linked && !CloudSync.Busy);
        Profile.AddXP(Profile.XpForRank(13) - Profile.XP);
        Profile.RecordRun(Map, 13, 1, 1, 13);
        CloudSync.RequestUpload();
        StayInMenu();
        LookIn();
        Assert.Empty(_asked);
        Assert.Equal("13", CloudRank());
    }

    /// <summary>A friend's invitation leads the desktop to his service. At home its player has gone on with the laptop meanwhile.</summary>
    [Fact]
    public void Whoever_goes_to_another_service_and_back_has_his_progress_there_and_is_asked_at_home()
    {
        LeaveOpen();
        var home = Online.All;
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "guest", _line!));
        ServicePlace.Chosen = new ServiceAddress("friends.example.org", ServiceAddress.UsualPort);
        LookIn();
        Assert.NotNull(Get(Online.Saves.Read(CloudSync.CloudKey)).Value.Text);
        Profile.AddXP(Profile.XpForRank(11) - Profile.XP);
        Profile.RecordRun(Map, 11, 1, 1, 11);
        CloudSync.RequestUpload();
        StayInMenu();

        Online.Use(home);
        ServicePlace.Chosen = null;
        LookIn();
        Assert.Equal(["CLOUD SAVE FOUND"], _asked);
        Assert.Equal(11, Profile.Rank);
    }

    /// <summary>The match ended while the service was away. It comes back before he turns the machine off.</summary>
    /// <param name="wasThere">When he started the game.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whatever_the_service_has_missed_reaches_it_when_it_is_back(bool wasThere)
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Start("A", wasThere);
        _line!.Fault = OnlineError.NetworkError;
        Profile.AddXP(Profile.XpForRank(12) - Profile.XP);
        CloudSync.RequestUpload();
        for (var minutes = 0; minutes < 60; minutes++) StayInMenu();
        _line.Fault = OnlineError.None;
        for (var minutes = 0; minutes < 6; minutes++) StayInMenu();
        Do("B");
        Assert.Equal(12, Profile.Rank);
    }

    /// <summary>Home from a match, he spends its points while the slow line still takes the copy from before.</summary>
    [Fact]
    public void What_is_chosen_while_a_slow_line_saves_stays_and_is_saved_too()
    {
        Do("A", "60");
        Do("B", "joins", "A");
        Start("A");
        StayInMenu();
        _line!.Delay = 4f;
        Profile.AddXP(Profile.XpForRank(61) - Profile.XP);
        CloudSync.RequestUpload();
        Until(static () => CloudSync.Busy);
        // It has been read, and is being written.
        for (var i = 0; i < 12; i++) Step(0.5f);
        Assert.True(CloudSync.Busy);
        Assert.True(PrestigeWeb.AutoSpend());
        GameSettings.SetCallsign("RAVEN");
        var chosen = PrestigeWeb.Active.Levels.ToArray();
        for (var minutes = 0; minutes < 3; minutes++) StayInMenu();
        Assert.Equal(chosen, PrestigeWeb.Active.Levels.ToArray());
        Do("B");
        Assert.Equal(chosen, PrestigeWeb.Active.Levels.ToArray());
        Assert.Equal("RAVEN", GameSettings.Callsign);
    }

    /// <summary>The service has the copy with the new name, but its answer was lost, and the player goes back to his old one.</summary>
    [Fact]
    public void What_he_takes_back_after_an_answer_was_lost_stays_so()
    {
        Do("A", "10");
        GameSettings.SetCallsign("FOX");
        StayInMenu();
        _line!.Delay = 0.5f;
        GameSettings.SetCallsign("RAVEN");
        Until(static () => CloudSync.Busy);
        // It has been read, and is being written.
        for (var i = 0; i < 12; i++) Step(0.05f);
        _line.LosesAnswers = true;
        Until(static () => !CloudSync.Busy);
        (_line.LosesAnswers, _line.Delay) = (false, 0.05f);
        Assert.Contains("RAVEN", Get(Online.Saves.Read(CloudSync.CloudKey)).Value.Text);
        GameSettings.SetCallsign("FOX");
        for (var minutes = 0; minutes < 6; minutes++) StayInMenu();
        Assert.Equal("FOX", GameSettings.Callsign);
    }

    /// <summary>What the other machine has done comes over a slow line, and this one has something to add to it. He doesn't wait for either.</summary>
    /// <param name="after">Seconds from the start of the game until the map loads.</param>
    [Theory]
    [InlineData(8)]
    [InlineData(10)]
    public void Whoever_is_off_to_a_match_already_keeps_what_he_wins_there(int after)
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Start("B", online: false);
        Preferences.Set($"zorvik.best.{MapBadges.Scenes.Last()}", 3);
        Start("A");
        GameSettings.SetCallsign("RAVEN");
        Do("A", "12");
        Open("B");
        Scenes.Define<Port>();
        _line!.Delay = 3f;
        for (var i = 0; i < after; i++) Step(1f);
        Assert.True(CloudSync.Busy && NetSession.Ensure().StartSolo());
        for (var i = 0; i < 3; i++) Step(0.5f);
        NetSession.I!.LoadMatch(Map);
        for (var i = 0; i < 60; i++) Step(0.5f);
        Assert.True(GameSession.I.Exists() && !ConfirmDialog.IsOpen);
        Profile.AddXP(Profile.XpForRank(15) - Profile.XP);
        Profile.Save();
        foreach (var machine in (string[])["B", "A"])
        {
            Do(machine);
            Assert.Equal((15, "RAVEN"), (Profile.Rank, GameSettings.Callsign));
        }
    }

    /// <summary>A slow line says how it went only when he fights already.</summary>
    [Fact]
    public void Whoever_has_saved_and_gone_into_a_match_keeps_his_hands_free()
    {
        Do("A", "10");
        Scenes.Define<Port>();
        _line!.Delay = 5f;
        CloudSync.SaveNow();
        Assert.True(CloudSync.Busy && NetSession.Ensure().StartSolo());
        NetSession.I!.LoadMatch(Map);
        for (var i = 0; i < 60; i++) Step(0.5f);
        Assert.Equal((true, false, false), (GameSession.I.Exists(), CloudSync.Busy, ConfirmDialog.IsOpen));
    }

    /// <summary>His line is well. The service wants a newer game.</summary>
    [Fact]
    public void Whoever_saves_with_too_old_a_game_reads_what_would_help()
    {
        Do("A", "10");
        _line!.Fault = OnlineError.TooOld;
        CloudSync.SaveNow();
        Until(static () => ConfirmDialog.IsOpen);
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "UPDATE THE GAME");
    }

    /// <summary>The service takes its time, and he has pressed again.</summary>
    [Fact]
    public void The_code_for_another_machine_isnt_closed_unread()
    {
        Do("A", "10");
        CloudSync.ShowJoinCode();
        Until(static () => ConfirmDialog.IsOpen);
        Step(0.5f);
        Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        Assert.True(ConfirmDialog.IsOpen);
    }

    /// <summary>The service takes its time, and he types his name meanwhile. Half of it would be kept.</summary>
    [Theory]
    [InlineData(false, "REPLACE CLOUD SAVE?")]
    [InlineData(true,  "RESTORE?")]
    public void A_question_about_the_copy_waits_until_the_player_has_typed(bool restores, string title)
    {
        foreach (var step in "A 10; B 5; B joins A; B keep".Split("; ")) Do(step.Split(' '));
        if (restores) CloudSync.Restore();
        else CloudSync.SaveNow();
        PadKeypad.Open("CALLSIGN", "", "ABC", 14, static _ => { });
        Until(static () => !CloudSync.Busy);
        Step(0.5f);
        Assert.IsType<PadKeypad>(MenuScreen.Top).Close();
        Until(static () => ConfirmDialog.IsOpen);
        Assert.Equal(title, Title());
    }

    /// <summary>He reads the question for a while, and the game saves by itself meanwhile, as after a reward that has come.</summary>
    [Fact]
    public void Whoever_keeps_his_save_isnt_asked_about_the_same_copy_again()
    {
        foreach (var step in "A 10; B 5; B joins A".Split("; ")) Do(step.Split(' '));
        CloudSync.RequestUpload();
        Until(static () => CloudSync.Busy);
        Until(static () => !CloudSync.Busy);
        Do("B", "keep");
        Assert.Equal(["CLOUD SAVE FOUND"], _asked);
    }

    /// <summary>The game saves by itself on a slow line just as he answers.</summary>
    [Theory]
    [InlineData("restore", 10, "10")]
    [InlineData("replace", 5,  "5")]
    [InlineData("undo",    5,  "10")]
    public void What_he_answers_about_the_copy_is_done_whatever_is_under_way(string answer, int rank, string cloud)
    {
        foreach (var step in "A 10; B 5; B joins A".Split("; ")) Do(step.Split(' '));
        if (answer == "replace")
        {
            Do("B", "keep");
            CloudSync.SaveNow();
            Until(static () => ConfirmDialog.IsOpen);
        }
        else if (answer == "undo")
        {
            Do("B", "restore");
            CloudSync.BringBack();
            Assert.Equal("BRING IT BACK?", Title());
        }

        CloudSync.RequestUpload();
        _line!.Delay = 2f;
        Until(static () => CloudSync.Busy);
        Do("B", answer);
        Until(static () => !CloudSync.Busy);
        Assert.Equal((rank, cloud), (Profile.Rank, CloudRank()));
    }

    /// <summary>He types a friend's code while the game finds out what he has done on the other machine. The enter behind it would close the notice unread.</summary>
    [Fact]
    public void The_word_about_a_restart_waits_until_the_player_has_typed()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        Open("B");
        Until(static () => CloudSync.Busy);
        PadKeypad.Open("ROOM CODE", "", "ABC", 14, static _ => { });
        Until(static () => CloudSync.Restarts);
        Step(0.5f);
        Assert.IsType<PadKeypad>(MenuScreen.Top).Close();
        Until(static () => ConfirmDialog.IsOpen);
        Assert.Equal("PROGRESS RESTORED", Title());
    }

    /// <summary>The game has waited for him to type it, and restarts with the copy from before.</summary>
    [Fact]
    public void A_name_that_is_typed_before_a_restart_stays()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        Open("B");
        Until(static () => CloudSync.Busy);
        PadKeypad.Open("CALLSIGN", "", "ABC", 14, static _ => { });
        Until(static () => CloudSync.Restarts);
        GameSettings.SetCallsign("RAVEN");
        Assert.IsType<PadKeypad>(MenuScreen.Top).Close();
        Until(static () => ConfirmDialog.IsOpen);
        LookIn();
        Assert.Equal((12, "RAVEN"), (Profile.Rank, GameSettings.Callsign));
    }

    /// <summary>The laptop has something to add to what he has done on the desktop. He picks his squad while a slow line takes that.</summary>
    [Fact]
    public void A_squad_that_is_chosen_before_a_restart_stays()
    {
        Do("A", "40");
        Do("B", "joins", "A");
        Start("B", online: false);
        Preferences.Set($"zorvik.best.{MapBadges.Scenes.Last()}", 3);
        Do("A", "42");
        Open("B");
        _line!.Delay = 3f;
        // It has signed in and read by then, and is writing.
        for (var i = 0; i < 100; i++) Step(0.1f);
        Assert.True(CloudSync.Busy && !CloudSync.Restarts);
        Assert.True(CompanionRoster.AssignSlot(0, CompanionKind.Shield));
        Until(static () => CloudSync.Restarts);
        LookIn();
        Assert.Equal((42, "rook"), (Profile.Rank, Preferences.GetString("zorvik.squad.slot0")));
    }

    /// <summary>He may be asked whether all maps shall begin anew. His saved runs would be gone, and after the restart the badge for them, too.</summary>
    [Fact]
    public void The_word_about_a_restart_takes_the_place_of_a_question()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        Open("B");
        Until(static () => CloudSync.Busy);
        ConfirmDialog.Ask("START OVER?", "", "YES", "NO", null, null, danger: true);
        Until(static () => CloudSync.Restarts);
        Step(0.5f);
        Assert.Equal("PROGRESS RESTORED", Title());
    }

    /// <summary>He joins a friend on a slow line as soon as the game has started. It would take him into a match, and the notice would be gone with the menu.</summary>
    [Fact]
    public void Nobody_is_led_into_a_match_when_the_game_is_about_to_restart()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        Do("A", "12");
        Open("B");
        Until(static () => CloudSync.Busy);
        _line!.Delay = 60f;
        _ = NetSession.Ensure().JoinOnline("QQQQQQ");
        _line.Delay = 0.05f;
        Assert.True(NetSession.I!.Busy);
        Until(static () => CloudSync.Restarts);
        Assert.False(NetSession.I!.Busy);
    }

    /// <summary>He was somebody of his own on the second machine before, with the same runs.</summary>
    [Fact]
    public void Boards_name_him_once_however_many_machines_he_has()
    {
        _real = true;
        Do("A", "10");
        Do("B", "12");
        var before = Online.Accounts.Player;
        Assert.Contains(before, Listed());
        Do("B", "joins", "A");
        for (var i = 0; i < 70; i++) Step(1f);
        Assert.NotEqual(before, Online.Accounts.Player);
        Assert.Contains(Online.Accounts.Player, Listed());
        Assert.DoesNotContain(before, Listed());
    }

    /// <summary>He deletes his data on the desktop. The laptop knows him still, and its game may stand in the menu meanwhile.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_was_deleted_elsewhere_comes_back_only_if_he_says_so(bool isOpen)
    {
        _real = true;
        Do("A", "10");
        Do("B", "joins", "A");
        Start("B");
        var (player, secret) = (RealServices.Identity!.Player, RealServices.Identity.Secret);
        if (!isOpen) Stop();
        DeleteElsewhere(player, secret);
        if (!isOpen) Start("B");
        Profile.AddXP(100);
        CloudSync.RequestUpload();
        StayInMenu();
        LookIn();
        Assert.Equal([Forgotten], _asked);
        Assert.NotEqual(player, Online.Accounts.Player);
        Assert.Equal((default(string), false), Kept());

        Answer("Yes");
        LookIn();
        StayInMenu();
        var (text, isListed) = Kept();
        Assert.True(text is not null && isListed);

        (string? Save, bool IsListed) Kept() => (Get(Online.Saves.Read(CloudSync.CloudKey)).Value.Text, Listed().Contains(Online.Accounts.Player));
    }

    /// <summary>It tries every few minutes, also while he reads the question, and the service takes its time.</summary>
    [Fact]
    public void A_yes_counts_while_the_game_signs_in_by_itself()
    {
        Do("A", "10");
        Stop();
        Known("A").Joined = "somebody new";
        Start("A");
        LookIn();
        _line!.Delay = 3f;
        for (var i = 0; i < 400 && !CloudSync.Busy; i++) Step(1f);
        Assert.True(CloudSync.Busy && ConfirmDialog.IsOpen);
        Answer("Yes");
        Assert.True(CloudSync.Busy);
        _line.Delay = 0.05f;
        LookIn();
        Assert.True(CloudSync.Linked);
        Assert.Equal([Forgotten], _asked);
        Assert.Equal("10", CloudRank());
    }

    [Fact]
    public void Whoever_is_deleted_is_gone_here_and_there_and_stays_so()
    {
        _real = true;
        Do("A", "10");
        Do("B", "joins", "A");
        Start("A");
        GameSettings.SetCallsign("VANISHED");
        var player = Online.Accounts.Player;
        Assert.True(Get(Online.Accounts.Rename("VANISHED")).Ok);
        Assert.True(Get(Online.Games.Send(BoardRules.Level, 10)).Ok);
        Assert.NotEmpty(Files(_service.Settings.Data, player));

        string? left = null;
        PrivacyData.DeleteEverything(said => left = said);
        Until(() => left is not null);
        Assert.Equal("", left);
        // Whatever still remembers him writes to nobody.
        Profile.Save();
        GameSettings.SetCallsign("VANISHED");
        Loop.Quit();
        Assert.DoesNotContain(Directory.GetFiles(_on!.Folder, "*", SearchOption.AllDirectories), static file => new FileInfo(file).Length > 0);
        Do("A");
        Assert.Equal((1, GameSettings.DefaultCallsign), (Profile.Rank, GameSettings.Callsign));

        // The other machine keeps what it has, and sends nothing back by itself.
        Do("B");
        Assert.Equal((10, false), (Profile.Rank, CloudSync.Linked));
        Assert.Equal([Forgotten], _asked);
        // The service wipes its file as soon as nobody writes. After the last time it rests for twenty times as long as that took, and disks may be slow.
        for (var tries = 0; tries < 3000 && HasTraces(); tries++) Thread.Sleep(100);
        Assert.False(HasTraces());

        bool HasTraces() => Files(_service.Settings.Data, player).Concat(Files(_service.Settings.Data, "VANISHED")).Any();

        static IEnumerable<string> Files(string database, string word) => Directory.GetFiles(Path.GetDirectoryName(database)!, "online.db*").Where(static file => !file.EndsWith(".lock", StringComparison.Ordinal)).Where(file =>
        {
            using var reader = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite), System.Text.Encoding.Latin1);
            return reader.ReadToEnd().Contains(word, StringComparison.OrdinalIgnoreCase);
        });
    }

    /// <summary>He was there already when it was made, and has played and chosen since.</summary>
    [Fact]
    public void A_service_that_goes_back_to_an_earlier_copy_takes_nothing_from_him()
    {
        _real = true;
        var copy = Path.Combine(Known("A").Folder, "copy");
        Do("A", "60");
        Restart(() => File.Copy(_service.Settings.Data, copy));
        Start("A");
        GameSettings.SetCallsign("RAVEN");
        Assert.True(PrestigeWeb.AutoSpend());
        var chosen = PrestigeWeb.Active.Levels.ToArray();
        Do("A", "61");
        Do("A");
        Assert.Equal([61], Levels());

        Restart(() => File.Copy(copy, _service.Settings.Data, overwrite: true));
        Do("A");
        Do("A");
        Assert.Equal([61], Levels());
        Assert.Equal("RAVEN", GameSettings.Callsign);
        Assert.Equal(chosen, PrestigeWeb.Active.Levels.ToArray());
        Assert.Equal("61", CloudRank());
        Assert.Empty(_asked);

        long[] Levels() => [.. Get(Online.Games.Read(BoardRules.Level, BoardSpan.AllTime, around: false, 100)).Value.Rows.Where(static row => row.Player == Online.Accounts.Player).Select(static row => row.Score)];
    }

    /// <summary>His other machine tells the service first what it has missed. Or there was nothing to keep of him yet when the copy was made.</summary>
    [Theory]
    [InlineData("A 10; B joins A", "B")]
    [InlineData("A",               "A")]
    public void Runs_since_an_earlier_copy_come_back_to_their_boards_from_each_machine(string before, string first)
    {
        _real = true;
        var copy = Path.Combine(Known("A").Folder, "copy");
        foreach (var step in before.Split("; ")) Do(step.Split(' '));
        Restart(() => File.Copy(_service.Settings.Data, copy));
        Start("A");
        Assert.True(StoreGamesRules.Queue(StoreGamesServices.D, BoardRules.Manual, 400_012, Clock.UtcNow));
        Profile.AddXP(Profile.XpForRank(12) - Profile.XP);
        CloudSync.RequestUpload();
        StayInMenu();
        Assert.Equal(400_012, Best());

        Do(first);
        Restart(() => File.Copy(copy, _service.Settings.Data, overwrite: true));
        Do(first);
        Do("A");
        StayInMenu();
        Assert.Equal(400_012, Best());

        long Best() => Get(Online.Games.Read(BoardRules.Manual, BoardSpan.AllTime, around: false, 1)).Value.Own?.Score ?? 0;
    }

    /// <summary>With a copy from before he came, the same service answers as ever.</summary>
    [Fact]
    public void Whoever_came_after_the_copy_that_is_put_back_is_asked_once_whether_to_save_there_again()
    {
        _real = true;
        var copy = Path.Combine(Known("A").Folder, "copy");
        Restart(() => File.Copy(_service.Settings.Data, copy));
        Do("A", "10");
        Restart(() => File.Copy(copy, _service.Settings.Data, overwrite: true));
        Do("A");
        Answer("No");
        Do("A");
        Assert.Equal([Forgotten], _asked);
        Assert.False(CloudSync.Linked);

        Restart(() => File.Copy(copy, _service.Settings.Data, overwrite: true));
        Do("A");
        Answer("Yes");
        LookIn();
        Assert.Equal("10", CloudRank());
    }

    /// <summary>It was the wrong one, and its certificate is the same.</summary>
    [Fact]
    public void Whoever_came_after_the_copy_that_is_put_back_is_whom_he_was_once_the_last_file_is_back()
    {
        _real = true;
        var (copy, last) = (Path.Combine(Known("A").Folder, "copy"), Path.Combine(Known("A").Folder, "last"));
        Restart(() => File.Copy(_service.Settings.Data, copy));
        Do("A", "10");
        var before = Online.Accounts.Player;
        Restart(() =>
        {
            File.Copy(_service.Settings.Data, last);
            File.Copy(copy, _service.Settings.Data, overwrite: true);
        });
        Do("A");
        Assert.NotEqual(before, Online.Accounts.Player);
        Answer("No");
        Restart(() => File.Copy(last, _service.Settings.Data, overwrite: true));
        Do("A");
        Assert.Equal(before, Online.Accounts.Player);
        Assert.True(CloudSync.Linked);
        Assert.Equal([Forgotten], _asked);
    }

    [Fact]
    public void Whoever_says_yes_to_a_service_set_up_anew_has_his_progress_there_and_again_in_the_old_one_when_that_is_back()
    {
        _real = true;
        Do("A", "10");
        var before = Online.Accounts.Player;
        var old = Path.Combine(Known("A").Folder, "old");
        Restart(() => File.Move(_service.Settings.Data, old));
        SayYes();
        Assert.NotEqual(before, Online.Accounts.Player);
        Assert.Equal("10", CloudRank());
        Do("A", "12");
        Restart(() => File.Move(old, _service.Settings.Data, overwrite: true));
        SayYes();
        Assert.Equal(before, Online.Accounts.Player);
        Assert.Equal("12", CloudRank());
        Assert.Empty(_asked);

        void SayYes()
        {
            Start("A");
            // He answers what he was asked before, too.
            var quits = false;
            ConfirmDialog.Ask("QUIT?", "", "QUIT", "CANCEL", () => quits = true, null, danger: true);
            Assert.True(ServiceQuestion.Ask(static () => { }));
            Answer("Yes");
            Assert.True(quits);
            Answer("Yes");
            LookIn();
        }
    }

    /// <summary>He has said yes to it on the first one, and was told to add the others again.</summary>
    [Fact]
    public void Whoever_adds_a_machine_again_at_a_service_set_up_anew_says_yes_to_it_there_too()
    {
        _real = true;
        Do("A", "10");
        Do("B");
        var old = Path.Combine(Known("A").Folder, "old");
        Restart(() => File.Move(_service.Settings.Data, old));
        Start("A");
        Assert.True(ServiceQuestion.Ask(static () => { }));
        Until(static () => ConfirmDialog.IsOpen);
        Answer("Yes");
        LookIn();
        Assert.Empty(_asked);
        Do("B", "joins", "A");
        Assert.Equal([ServiceQuestion.Title], _asked);
        Answer("Yes");
        LookIn();
        Assert.Equal(10, Profile.Rank);
        Restart(() => File.Move(old, _service.Settings.Data, overwrite: true));
    }

    public void Dispose()
    {
        Stop();
        LoadHooks.Run(LoadPhase.StaticReset);
        foreach (var machine in _machines.Values) Directory.Delete(machine.Folder, recursive: true);
    }

    /// <summary>The game on A stands in its menu with rank 10, and he has come to 12 on B since.</summary>
    private void LeaveOpen()
    {
        Do("A", "10");
        Do("B", "joins", "A");
        var before = Cloud().Text!;
        Do("B", "12");
        var evening = Cloud().Text!;
        Replace(before);
        Start("A");
        var here = Get(Online.Saves.Read(CloudSync.CloudKey));
        Assert.True(Get(Online.Saves.Write(CloudSync.CloudKey, evening, here.Value.Lock)).Ok);
    }

    /// <summary>The game asks the service in vain, and then the line is back.</summary>
    private void LoseLine(Action asks)
    {
        _line!.Fault = OnlineError.NetworkError;
        asks();
        Until(static () => CloudSync.Busy);
        Until(static () => !CloudSync.Busy);
        _line.Fault = OnlineError.None;
    }

    private void Do(params string[] step)
    {
        switch (step)
        {
            case ["full", var machine]:
                // Where the folder should be, nothing can be written.
                File.WriteAllText(Path.Combine(Known(machine).Folder, "CloudSave"), "");
                break;
            case ["keep"]: _kept = Cloud().Text!; break;
            case ["put", "back"]: Replace(_kept); break;
            case ["damage"]: Replace("{ torn"); break;
            case ["dent", var key, var record]:
                // One record makes no sense. All others do.
                CloudSyncRules.TryRead(Cloud().Text, out var copy, out _);
                copy!.prefs[key] = CloudPref.Str(record);
                Replace(CloudSyncRules.Write(copy));
                break;
            case ["newer"]: Replace("""{"schema":2,"of":"tomorrow"}"""); break;
            case [var machine]: Play(machine, online: true, 0); break;
            case [var machine, "offline"]: Play(machine, online: false, 0); break;
            case [var machine, "offline", var rank]: Play(machine, online: false, int.Parse(rank, CultureInfo.InvariantCulture)); break;
            case [var machine, "joins", var other]:
                Start(other);
                CloudSync.ShowJoinCode();
                Until(static () => ConfirmDialog.IsOpen);
                var code = Title();
                Answer("Yes");
                Start(machine);
                CloudSync.Join(code);
                LookIn();
                break;
            case [var machine, "restore" or "replace" or "undo" or "keep" or "save"]:
                if (_on != Known(machine)) Start(machine);
                if (step[1] is "replace" or "save") CloudSync.SaveNow();
                if (step[1] == "undo") CloudSync.BringBack();
                Settle();
                Note();
                if (step[1] != "save") Answer(step[1] == "keep" ? "No" : "Yes");
                LookIn();
                break;
            case [var machine, var rank]: Play(machine, online: true, int.Parse(rank, CultureInfo.InvariantCulture)); break;
        }
    }

    private void Play(string machine, bool online, int rank)
    {
        Start(machine, online);
        if (rank > 0)
        {
            Profile.AddXP(Profile.XpForRank(rank) - Profile.XP);
            Profile.RecordRun(Map, rank, 1, 1, rank);
            CloudSync.RequestUpload();
            StayInMenu();
        }

        LookIn();
    }

    /// <summary>Minutes go by, but not while a true service is being waited for.</summary>
    private void StayInMenu()
    {
        for (var i = 0; i < 70; i++)
        {
            Until(static () => !CloudSync.Busy);
            AwaitService();
            Step(1f);
        }
    }

    private Machine Known(string name)
    {
        if (!_machines.TryGetValue(name, out var machine)) _machines[name] = machine = new Machine(name, Directory.CreateTempSubdirectory("quellor-test-").FullName);
        return machine;
    }

    private void Start(string name, bool online = true)
    {
        Open(name, online);
        Settle();
    }

    private void Open(string name, bool online = true)
    {
        Stop();
        _noted = false;
        _on = Known(name);
        Begin(_on);
        _line = new SimulatedLine { Delay = 0.05f, Joined = _on.Joined, Fault = online ? OnlineError.None : OnlineError.NetworkError };
        if (_real) ServicePlace.Chosen = new ServiceAddress("localhost", _service.Settings.Port);
        Online.Use(!_real ? SimulatedServices.Make(_world, name, _line) : RealServices.Make(new ServicePlace(online ? null : new ServiceAddress("localhost", 9))));
        Loop.Start();
    }

    private void Stop()
    {
        if (_on is null) return;
        _on.Joined = _line!.Joined;
        _on = null;
        Preferences.Close();
        DataFolder.Release();
    }

    private static void Begin(Machine machine)
    {
        DataFolder.Claim(machine.Folder);
        Preferences.Open(machine.Folder);
        Loop.Begin();
    }

    /// <summary>What stands in the machine's files.</summary>
    private static T On<T>(Machine machine, Func<T> read)
    {
        Begin(machine);
        var value = read();
        Preferences.Close();
        DataFolder.Release();
        return value;
    }

    /// <summary>Restarts as often as the game asks for it, until it either waits for an answer or has nothing to say.</summary>
    private void LookIn()
    {
        while (true)
        {
            Settle();
            if (!ConfirmDialog.IsOpen) return;
            if (Note()) return;
            var title = Title();
            Answer("Yes");
            if (title != "PROGRESS RESTORED") continue;
            Assert.True(Device.RestartAsked);
            Start(_on!.Name);
        }
    }

    private string[] Listed() => [.. Get(Online.Games.Read(BoardRules.Level, BoardSpan.AllTime, around: false, 100)).Value.Rows.Select(static row => row.Player)];

    private void DeleteElsewhere(string player, string secret)
    {
        var deleted = Task.Run(async () =>
        {
            using var there = _service.Client();
            var known = await (await there.PostAsJsonAsync("tokens", new SignIn(player, secret))).Content.ReadFromJsonAsync<SignedIn>(TestService.Json);
            there.DefaultRequestHeaders.Authorization = new("Bearer", known!.Token);
            return (await there.DeleteAsync("me")).IsSuccessStatusCode;
        });
        while (!deleted.IsCompleted) Thread.Sleep(10);
        Assert.True(deleted.Result);
    }

    private void Restart(Action meanwhile)
    {
        Stop();
        // What is awaited here would come back to the game's thread, and that is busy with the test.
        var restart = Task.Run(() => _service.Restart(meanwhile));
        while (!restart.IsCompleted) Thread.Sleep(10);
        Assert.Null(restart.Exception);
    }

    /// <summary>As long as the hub of a game that has just started would need.</summary>
    private void Settle()
    {
        for (var quiet = 0; quiet < 40 && !ConfirmDialog.IsOpen; quiet = CloudSync.Busy ? 0 : quiet + 1)
        {
            AwaitService();
            Step(_real && CloudSync.Busy ? 0.01f : 0.1f);
            if (!CloudSync.Busy) HubPopups.OpenNext();
        }
    }

    private void Answer(string button)
    {
        _noted = false;
        // What opens by itself takes no press in its first second, and one long frame is no second.
        for (var i = 0; i < 12; i++) Step(0.1f);
        Scenes.FindObject(button)!.Get<UiButton>()!.Click();
        Step(0.1f);
        Step(0.1f);
    }

    /// <summary>True for a question, which counts once.</summary>
    private bool Note()
    {
        if (!ConfirmDialog.IsOpen || Scenes.FindObject("No") is not { Active: true }) return false;
        if (!_noted) _asked.Add(Title());
        return _noted = true;
    }

    /// <summary>The service's clock goes as fast as the game's, or it would find that players call too often.</summary>
    private void Step(float seconds)
    {
        Loop.Step(seconds);
        if (_real) _service.Clock.Move(TimeSpan.FromSeconds(seconds));
    }

    private static string Title() => Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text;

    private void Until(Func<bool> condition)
    {
        for (var i = 0; i < 2000 && !condition(); i++)
        {
            AwaitService();
            Step(_real ? 0.01f : 0.05f);
            // What the game does beside its own thread takes time, too.
            if (_real) Thread.Sleep(5);
        }

        Assert.True(condition());
    }

    /// <summary>The game's clock stands still meanwhile: on a busy machine the service would seem to be gone.</summary>
    private static void AwaitService()
    {
        while (RealServices.AreAwaited) Thread.Sleep(1);
    }

    private Answer<T> Get<T>(Task<Answer<T>> answer)
    {
        Until(() => answer.IsCompleted);
        return answer.Result;
    }

    private string CloudRank()
    {
        var text = Cloud().Text;
        return CloudSyncRules.TryRead(text, out var snapshot, out _) == CloudRead.Ok ? $"{snapshot!.progress.Top}" : text!.Contains("tomorrow", StringComparison.Ordinal) ? "newer" : "none";
    }

    private CloudSave Cloud()
    {
        Open("A");
        var read = Get(Online.Saves.Read(CloudSync.CloudKey));
        Stop();
        return read.Value;
    }

    private void Replace(string text)
    {
        var before = Cloud();
        Open("A");
        Assert.True(Get(Online.Saves.Write(CloudSync.CloudKey, text, before.Lock)).Ok);
        Stop();
    }

    private sealed class Port : SceneDefinition
    {
        public override string Name => Map;

        public override void Build()
        {
            new SceneObject("Eye") { Tag = "Main" }.Add<Camera>();
            var match = new SceneObject("Session");
            match.Add<NetworkObject>();
            match.Add<GameSession>();
        }
    }

    private sealed record Machine(string Name, string Folder)
    {
        public string? Joined { get; set; }
    }
}
