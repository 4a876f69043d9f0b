/*
 * Checks how runs become scores, wait on the machine, reach an online service and come back as
 * pages, ranks and texts. The service is simulated: _world holds what it knows, and _line can
 * break, delay or change the player's connection to it. A test usually boots StoreGamesServices,
 * sets a service through Online.Use, ends matches with Play and steps the loop, because sending
 * and reading happen while simulated time passes. Listener and Liar wrap the games service where a
 * test has to see what was sent or forge what is read.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Best runs find their board, whenever there is one, and the board shows who stands where.</summary>
public sealed class BoardTests : GameTest
{
    private readonly SimulatedWorld _world = new();
    /// <summary>
    /// Some tests hand the same line to the services of "ann" and later of "bo", so a fault or
    /// delay set on it stays in force until the test sets it back.
    /// </summary>
    private readonly SimulatedLine _line;

    public BoardTests() => _line = new SimulatedLine();

    private static LeaderboardService.Slot Slot => LeaderboardService.Get(BoardRules.Auto, BoardSpan.AllTime);

    /// <summary>
    /// The wave times the map's factor, rounded, gives points; a score is points times 10,000 plus
    /// kills. So 37 × 1.25 = 46.25 makes 46 points and, with 812 kills, 460,812, while 25 × 1.5 =
    /// 37.5 goes up to 38. Wave 0 brings nothing despite 90 kills, NaN counts as a factor of 1 and
    /// negative kills as none. The last row shows the ceiling of 3,700 points and 9,999 kills,
    /// which keeps kills from spilling over into the points.
    /// </summary>
    [Theory]
    [InlineData(37, 812, 1.25f, 460_812)]
    [InlineData(25, 1, 1.5f, 380_001)]
    [InlineData(0, 90, 3f, 0)]
    [InlineData(1, -3, float.NaN, 10_000)]
    [InlineData(100_000, 20_000, 3.7f, 37_009_999)]
    public void A_wave_counts_by_how_hard_its_map_is_and_no_score_is_beyond_belief(int wave, int kills, float map, long score)
    {
        Assert.Equal(score, StoreGamesRules.Score(wave, kills, map));
        Assert.Equal(score > 0, BoardRules.Believes(BoardRules.Auto, score));
    }

    /// <summary>Alone with the own hands; alone with auto-fire for a moment; with a partner; from a later wave.</summary>
    [Theory]
    [InlineData(false, false, 1, "manual")]
    [InlineData(true, false, 1, "auto")]
    [InlineData(false, true, 1, null)]
    [InlineData(false, false, 21, null)]
    public void Runs_wait_on_the_machine_until_a_service_is_set(bool auto, bool coop, int startWave, string? board)
    {
        StoreGamesServices.Boot();
        Play(auto, coop, startWave, wave: 12);
        Play(auto, coop, startWave, wave: 7);
        Loop.StepFor(40f, 0.1f);
        // Nobody has heard of it, and the game starts anew.
        StoreGamesServices.ResetStatics();
        // With the statics reset, the run can come back just from what was stored on the machine.
        StoreGamesServices.Boot();
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        // For 40 seconds the service answers with an error. A failed sending must leave the run
        // pending, or the time without a fault would bring nothing to the board.
        _line.Fault = OnlineError.NetworkError;
        Loop.StepFor(40f, 0.1f);
        _line.Fault = OnlineError.None;
        Loop.StepFor(40f, 0.1f);
        // Looks at both boards in each case: the expected one holds 12 points, the better of the
        // two runs, and the other 0, since a missing own row counts as score 0. With board null
        // both must stay at 0.
        foreach (var id in (ReadOnlySpan<string>)["auto", "manual"])
            Assert.Equal(id == board ? 12 : 0, StoreGamesRules.PointsOf(_world.ReadBoard("ann", id, false, 1).Own?.Score ?? 0));
        Assert.Equal(1, _world.ReadBoard("ann", "level", false, 1).Own?.Score);

        // At another service nobody knows him yet.
        var other = new SimulatedWorld();
        // No match is played for the new account, so the best run must have been kept after its
        // first delivery and be sent again.
        Online.Use(SimulatedServices.Make(other, "bo", new SimulatedLine()));
        Loop.StepFor(40f, 0.1f);
        if (board is not null) Assert.Equal(12, StoreGamesRules.PointsOf(other.ReadBoard("bo", board, false, 1).Own!.Score));
        Assert.Empty(Errors);
    }

    /// <summary>He looks at what there is to choose, and leaves it as it was.</summary>
    [Fact]
    public void Auto_fire_that_was_only_tried_out_in_the_pause_leaves_a_run_on_its_board()
    {
        StoreGamesServices.Boot();
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.1f);
        Gamepad.Connect("Pad");
        InputDevices.Tap("pad/dpad/left");
        Loop.StepFor(0.1f);
        GameSession.I!.SetPaused(true);
        // Manual comes last, so the pause ends with it set. The step after each change lets the
        // game notice the change while paused; a run that took this for real use of auto-fire
        // would land on the wrong board.
        foreach (var mode in (FireMode[])[FireMode.Auto, FireMode.Manual])
        {
            Options.PadFireMode.Set(mode);
            Loop.StepFor(0.1f);
        }

        GameSession.I.SetPaused(false);
        Loop.StepFor(0.1f);
        StoreGamesServices.RunEnded(new RunSummary { wave = 12, startWave = 1, kills = 9 }, lateJoin: false);
        Assert.Equal((false, true), (StoreGamesServices.PendingScore(BoardRules.Auto) > 0, StoreGamesServices.PendingScore(BoardRules.Manual) > 0));
    }

    [Fact]
    public void Others_read_there_what_the_player_calls_himself()
    {
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        StoreGamesServices.Boot();
        // The second name proves that a later change arrives too. No run is played: the row that
        // "bo" reads is on the level board, where "ann" is the one player of this world.
        foreach (var name in (ReadOnlySpan<string>)["RAVEN", "FOX"])
        {
            GameSettings.SetCallsign(name);
            Loop.StepFor(65f, 0.1f);
            Assert.Equal(name, LeaderboardRules.Name(_world.ReadBoard("bo", BoardRules.Level, false, 1).Rows[0].Name, me: false));
        }
    }

    /// <summary>By his earlier name no friend finds him.</summary>
    [Fact]
    public void Settings_copy_no_name_that_the_player_has_there_no_more()
    {
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        StoreGamesServices.Boot();
        var copied = AccountRow.All.Single(static row => row.Label == "Friend code").Copies!;
        foreach (var name in (ReadOnlySpan<string>)["RAVEN", "FOX"])
        {
            GameSettings.SetCallsign(name);
            // For 4 seconds, step by step, the copied text may be empty or the name the world has
            // at that moment, but not the code of a name already replaced. After that it must
            // carry the new name, so a text that stays empty fails as well.
            for (var i = 0; i < 40; i++)
            {
                Assert.Contains(copied(), (string[])["", _world.NameOf("ann")]);
                Loop.StepFor(0.1f);
            }

            Assert.StartsWith($"{name}#", copied());
            Loop.StepFor(65f, 0.1f);
        }
    }

    /// <summary>A name stands there for a while. Friends who were given the code before would find nobody by it.</summary>
    [Fact]
    public void The_friend_code_is_that_of_the_name_which_the_player_has_chosen()
    {
        // Puts the player back before his first run. Until that is done no name may go out, which
        // the empty name after 40 seconds shows.
        Preferences.Delete("zorvik.settings.firstRunDone");
        TutorialState.Greet();
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        StoreGamesServices.Boot();
        Loop.StepFor(40f, 0.1f);
        Assert.Empty(_world.NameOf("ann"));
        GameSettings.SetCallsign("RAVEN");
        GameSettings.SetFirstRunDone();
        SocialFriends.I.Refresh();
        Loop.StepFor(40f, 0.1f);
        Assert.Equal("RAVEN", SocialFriends.I.MyFriendCode.Split('#')[0]);

        // Too early for another name, which the boards get for him later.
        _line.Fault = OnlineError.RateLimited;
        GameSettings.SetCallsign("FOX");
        Loop.StepFor(5f, 0.1f);
        _line.Fault = OnlineError.None;
        // Waits at most 40 seconds for the new name. If it does not come, the loop just ends and
        // the comparison below fails.
        for (var left = 40; left > 0 && !_world.NameOf("ann").StartsWith("FOX#", StringComparison.Ordinal); left--) Loop.StepFor(1f, 0.1f);
        Loop.StepFor(2f, 0.1f);
        Assert.Equal("FOX", SocialFriends.I.MyFriendCode.Split('#')[0]);

        // At another service he is somebody else.
        _line.Joined = "cy";
        Loop.StepFor(2f, 0.1f);
        Assert.Equal(_world.NameOf("cy"), SocialFriends.I.MyFriendCode);
    }

    //  as many above, as many points as others, where the neighbours are
    [Theory]
    [InlineData(700, 1, "699 700 701 702 703")]
    [InlineData(700, 30, "701 701 701 731 732")]
    [InlineData(4, 1, "")]
    [InlineData(0, 30, "1 1 1 31 32")]
    public void Of_two_thousand_players_the_first_ten_and_the_neighbours_are_shown(int above, int alike, string ranks)
    {
        // Fills three groups: above "ann", level with her, and below. She is one of the alike
        // herself, hence the - 1. For 700 and 30, p0 to p699 are above, p700 to p728 share her
        // 20,000,000, and p729 follows at rank 731.
        for (var i = 0; i < 2_000; i++) _world.PutScore($"p{i}", BoardRules.Auto, i < above ? 30_000_000 - i : i < above + alike - 1 ? 20_000_000 : 10_000_000 - i);
        _world.PutScore("ann", BoardRules.Auto, 20_000_000);
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: false);
        Loop.StepFor(1f);
        var page = Slot.Page!;
        Assert.Equal((LbStatus.Ready, 10, above + 1L), (Slot.Status, page.top.Count, page.myRank));
        // Equal scores share a rank, and two rows stand on either side of her. With 4 above she is
        // fifth, thus in the top ten, and no neighbours are listed. With 30 alike at rank 1 she is
        // not among the ten rows shown, so the neighbours are needed after all.
        Assert.Equal(ranks, string.Join(' ', page.around.Select(static row => row.rank)));
        Assert.Single(page.top.Concat(page.around), static row => row.me);
    }

    [Fact]
    public void A_late_answer_counts_no_more_and_the_last_page_stays()
    {
        _world.PutScore("bo", BoardRules.Auto, 50_000);
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        Ask(1f);
        Assert.Equal((LbStatus.Ready, 5L), (Slot.Status, StoreGamesRules.PointsOf(Slot.Page!.top[0].score)));
        _world.PutScore("bo", BoardRules.Auto, 60_000);
        // The answer takes 14 seconds, but the slot has failed by 13. At 16 seconds the late page
        // with 6 points must change neither the status nor the 5 points shown.
        _line.Delay = 14f;
        Ask(13f);
        Assert.Equal(LbStatus.Failed, Slot.Status);
        Loop.StepFor(3f);
        Assert.Equal((LbStatus.Failed, 5L), (Slot.Status, StoreGamesRules.PointsOf(Slot.Page!.top[0].score)));
        // It is there after a restart, too, without any service.
        Online.Use(AbsentServices.Make());
        LeaderboardService.ResetStatics();
        Ask(1f);
        Assert.Equal((LbStatus.Failed, 5L), (Slot.Status, StoreGamesRules.PointsOf(Slot.Page!.top[0].score)));

        static void Ask(float seconds)
        {
            LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: true);
            Loop.StepFor(seconds, 0.05f);
        }
    }

    /// <summary>No second try would help him.</summary>
    [Fact]
    public void Whoever_plays_too_old_a_game_for_the_boards_reads_that_he_has_to_update_it()
    {
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        _line.Fault = OnlineError.TooOld;
        LeaderboardService.Refresh(BoardRules.Auto, BoardSpan.AllTime, force: true);
        Loop.StepFor(1f);
        Assert.Equal(("UPDATE THE GAME", LbAction.None), (LeaderboardRules.Centre(Slot.Status, Slot.Page), LeaderboardRules.Action(Slot.Status)));
    }

    /// <summary>On the other board he stands where somebody else stood, who is called like a word of the game.</summary>
    [Fact]
    public void The_player_reads_you_in_his_language_and_names_as_they_are()
    {
        foreach (var (board, own) in new[] { (BoardRules.Auto, 10_000), (BoardRules.Manual, 30_000) })
        {
            _world.PutScore("ann", board, own);
            _world.PutScore("bo", board, 20_000);
        }

        _ = SimulatedServices.Make(_world, "bo", _line).Accounts.Rename("MEDIC");
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        Loc.Choice = "de";
        MenuScreen.Open<LeaderboardScreen>();
        Loop.StepFor(1f);
        List<string> read = [];
        for (var i = 0; i < 4; i++)
        {
            // Buttons are found by object names, which stay English while the texts are German.
            // Going to and fro twice makes the same rows show the player and MEDIC in turn, so a
            // row that translated its last text must not translate the name that follows.
            Scenes.FindObject(i % 2 == 0 ? "MANUAL" : "AUTO-FIRE")!.Get<UiButton>()!.Click();
            Loop.StepFor(1f);
            read.Add($"{NameIn("Row1")} {NameIn("Row2")}");
        }

        Assert.Equal(["DU MEDIC", "MEDIC DU", "DU MEDIC", "MEDIC DU"], read);
        Assert.Equal("MEDIC HAT NEIN GESAGT", Loc.T(OnlinePresenceRules.OutcomeLine(AskOutcome.Declined, "MEDIC")));
        Assert.Equal("EINLADUNG GESENDET AN MEDIC", Loc.T(FindCoopRules.InvitedLines("MEDIC", roomIsUp: true).First));

        static string NameIn(string row)
        {
            List<LocText> texts = [];
            Scenes.FindObject(row)!.GetInChildren(texts);
            return texts.Find(static text => text.Object.Name == "Name")!.Text;
        }
    }

    [Fact]
    public void Places_beyond_a_thousand_are_written_as_the_language_writes_them()
    {
        // The row above "ann" is p1299 with 29,998,701, that is 2,999 points. She has 1,000, so
        // passing it takes 3,000 - 1,000 = 2,000, and her own rank is 1,301.
        for (var i = 0; i < 1_300; i++) _world.PutScore($"p{i}", BoardRules.Auto, 30_000_000 - i);
        _world.PutScore("ann", BoardRules.Auto, 10_000_000);
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        Loc.Choice = "de";
        LeaderboardService.Remember(BoardRules.Auto, BoardSpan.AllTime);
        MenuScreen.Open<LeaderboardScreen>();
        Loop.StepFor(2f);
        List<LocText> texts = [];
        MenuScreen.Find<LeaderboardScreen>()!.Object.GetInChildren(texts);
        Assert.Superset(new HashSet<string> { "#1.301", "+2.000 PKT BIS #1.300", "1.300" }, texts.Select(static text => text.Text).ToHashSet());
    }

    [Fact]
    public void A_page_shows_only_what_can_be_believed()
    {
        var services = SimulatedServices.Make(_world, "ann", _line);
        // The unusable rows come first: a null, a rank of 0 and one of -3. They must be dropped
        // without an error, and of the 500 that follow ten are kept, whatever their scores say.
        BoardRow[] rows = [null!, new("x", "X", 0, 5), new("y", "", -3, 5), .. Enumerable.Range(1, 500).Select(static i => new BoardRow($"p{i}", "<b>\n", i, long.MinValue))];
        Online.Use(services with { Games = new Liar(services.Games, new BoardPage(rows, new BoardRow("ann", "ANN", 0, -1), -7)) });
        MenuScreen.Open<LeaderboardScreen>();
        Loop.StepFor(1f);
        Assert.Equal((LbStatus.Ready, 0L), (Slot.Status, Slot.Page!.myRank));
        Assert.Equal(Enumerable.Range(1, 10).Select(static rank => (long)rank), Slot.Page.top.Select(static row => row.rank));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_report_learns_the_place_that_a_best_run_has_won()
    {
        StoreGamesServices.Boot();
        // The others have 1 to 30 points. Wave 8 scores 80,009, so the 22 players with 9 to 30
        // points are ahead and the rank is 23; p8 with 80,000 loses by the 9 kills. Wave 20 leaves
        // 10 ahead: rank 11, 12 places better.
        for (var i = 1; i <= 30; i++) _world.PutScore($"p{i}", BoardRules.Manual, i * 10_000);
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        Play(auto: false, coop: false, startWave: 1, wave: 8);
        Loop.StepFor(4f);
        Assert.Equal("WORLD #23", LeaderboardService.RunLine);
        Play(auto: false, coop: false, startWave: 1, wave: 20);
        Assert.Equal("", LeaderboardService.RunLine);
        Loop.StepFor(4f);
        Assert.Equal("WORLD #11 (+12)", LeaderboardService.RunLine);

        // He has come further on his other machine.
        _world.PutScore("ann", BoardRules.Manual, 290_000);
        // Wave 22 beats this machine's 20 but not the 29 points the service now has, so no place
        // was won and the line stays empty.
        Play(auto: false, coop: false, startWave: 1, wave: 22);
        Loop.StepFor(4f);
        Assert.Equal("", LeaderboardService.RunLine);
    }

    /// <summary>He has just set his service, and looks at once where he stands.</summary>
    [Fact]
    public void An_open_board_shows_the_player_s_place_once_the_service_has_his_run()
    {
        StoreGamesServices.Boot();
        Play(auto: false, coop: false, startWave: 1, wave: 12);
        Loop.StepFor(4f, 0.1f);
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        Scenes.LoadNow("MainMenu");
        MenuScreen.Open<LeaderboardScreen>();
        // The screen opens before the pending run has had time to arrive, so the page must be read
        // again after the sending. One kept from the first moment would lack the player's row.
        Loop.StepFor(8f, 0.1f);
        Assert.Equal(1, LeaderboardService.Get(BoardRules.Manual, BoardSpan.AllTime).Page?.myRank);
    }

    /// <summary>Each day and each week has a board of its own, on which nobody stands at first.</summary>
    [Fact]
    public void A_run_that_was_no_best_is_sent_once_for_the_boards_of_its_day()
    {
        StoreGamesServices.Boot();
        var services = SimulatedServices.Make(_world, "ann", _line);
        var games = new Listener(services.Games);
        Online.Use(services with { Games = games });
        // Each inner list is played in a row, then 70 seconds leave time to send. The 7 goes out
        // although 12 was better; of 5, 8 and 6 just the 8 is sent, and of 20 and 9 just the 20.
        foreach (var evening in (int[][])[[12], [7], [5, 8, 6], [20, 9]])
        {
            foreach (var wave in evening) Play(auto: false, coop: false, startWave: 1, wave);
            Loop.StepFor(70f, 0.1f);
        }

        Assert.Equal([12L, 7L, 8L, 20L], games.Runs);
        Assert.Equal(0, StoreGamesServices.PendingScore(BoardRules.Manual));
    }

    /// <summary>The service was off for some evenings, or the player had none yet.</summary>
    [Fact]
    public void Runs_of_earlier_days_are_none_of_today_and_hide_none()
    {
        StoreGamesServices.Boot();
        foreach (var wave in (int[])[12, 7, 5])
        {
            if (wave < 12) Clock.SetUtc(Clock.UtcNow.AddDays(1));
            Play(auto: false, coop: false, startWave: 1, wave);
            Loop.StepFor(3f, 0.1f);
        }

        var services = SimulatedServices.Make(_world, "ann", _line);
        var games = new Listener(services.Games);
        Online.Use(services with { Games = games });
        Loop.StepFor(100f, 0.1f);
        Assert.Equal([12L, 7L, 5L], games.Runs);
        // Ages are in whole days at the time of sending, so a run keeps its own day while it
        // waits. The level was reached on the first day and has not risen since, hence its age of
        // 2 below.
        Assert.Equal([2, 1, 0], games.Days);
        Assert.Equal(2, games.DaysOfLevel);
    }

    /// <summary>A machine that lay in a drawer for two years has forgotten the time.</summary>
    [Fact]
    public void Runs_from_before_the_clock_was_set_back_are_none_of_today()
    {
        StoreGamesServices.Boot();
        Clock.SetUtc(Clock.UtcNow.AddYears(2));
        Play(auto: false, coop: false, startWave: 1, wave: 12);
        // The run is now dated two years ahead, so a plain subtraction would give a negative age.
        // It has to be sent with at least 366 days instead.
        Clock.SetUtc(Clock.UtcNow.AddYears(-2));
        var services = SimulatedServices.Make(_world, "ann", _line);
        var games = new Listener(services.Games);
        Online.Use(services with { Games = games });
        Loop.StepFor(40f, 0.1f);
        Assert.InRange(games.Days.Single(), 366, int.MaxValue);
    }

    /// <summary>He has joined another machine of his, say. Nobody stands on the boards by his earlier name any more.</summary>
    [Fact]
    public void Whoever_becomes_somebody_else_there_keeps_his_place_of_the_day()
    {
        StoreGamesServices.Boot();
        Online.Use(SimulatedServices.Make(_world, "ann", _line));
        foreach (var wave in (int[])[12, 7])
        {
            if (wave < 12) Clock.SetUtc(Clock.UtcNow.AddDays(1));
            Play(auto: false, coop: false, startWave: 1, wave);
            Loop.StepFor(35f, 0.1f);
        }

        Assert.Equal(0, StoreGamesServices.PendingScore(BoardRules.Manual));
        // The 0 above shows that everything was delivered for "ann". For the new account both runs
        // are sent again, the best with an age of one day and today's with 0.
        var services = SimulatedServices.Make(_world, "bo", _line);
        var games = new Listener(services.Games);
        Online.Use(services with { Games = games });
        Loop.StepFor(70f, 0.1f);
        Assert.Equal([12L, 7L], games.Runs);
        Assert.Equal([1, 0], games.Days);
    }

    /// <summary>
    /// The first ten places are named as such, even when the total is smaller. Beyond them the
    /// share is rounded up: 11 of 1,000 is 1.1%, so 2%. At 501 of 1,000 it is past 50% and nothing
    /// is said, and a total of 0 gives no text either.
    /// </summary>
    [Theory]
    [InlineData(10, 5, "TOP 10")]
    [InlineData(11, 1_000, "TOP 2%")]
    [InlineData(500, 1_000, "TOP 50%")]
    [InlineData(501, 1_000, "")]
    [InlineData(12, 0, "")]
    public void Only_the_better_half_hears_how_good_it_is(long rank, long total, string said) => Assert.Equal(said, LeaderboardRules.Top(rank, total));

    /// <summary>The hardest map's last wave brings 370.</summary>
    [Theory]
    [InlineData(300, 310, "+11 PTS TO #1")]
    [InlineData(300, 370, "+70 PTS TO #1")]
    [InlineData(370, 370, "")]
    public void Nobody_is_sent_for_more_points_than_a_run_can_bring(long own, long above, string said) => Assert.Equal(said, LeaderboardRules.Goal(new LbPage
    {
        myRank = 2, myScore = own * BoardRules.PointsFactor, top = [new LbRow { rank = 1, score = above * BoardRules.PointsFactor + 9 }],
    }));

    /// <summary>
    /// The name is cut at the #, trimmed, freed of double spaces and put in capitals. Angle
    /// brackets go, so no markup is left; a name of which nothing remains becomes PLAYER. Twenty
    /// letters are cut to 14 and two dots.
    /// </summary>
    [Theory]
    [InlineData("  dune  fox#1234", "DUNE FOX")]
    [InlineData("🙂🙂", "PLAYER")]
    [InlineData("<size=90>x", "SIZE=90X")]
    [InlineData("abcdefghijklmnopqrst", "ABCDEFGHIJKLMN..")]
    public void Names_from_elsewhere_are_plain_letters(string name, string shown) => Assert.Equal(shown, LeaderboardRules.Name(name, me: false));

    /// <summary>A match as far as boards care about it.</summary>
    private static void Play(bool auto, bool coop, int startWave, int wave)
    {
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.1f);
        MatchConfig.mode = coop ? MatchMode.Coop : MatchMode.Solo;
        if (auto)
        {
            // The option is set before the pad is connected and tapped, so the pad comes into use
            // with auto-fire already chosen.
            Options.PadFireMode.Set(FireMode.Auto);
            Gamepad.Connect("Pad");
            InputDevices.Tap("pad/dpad/left");
        }

        Loop.StepFor(0.1f);
        var match = GameSession.I!;
        // The 9 kills end up in the last digits of the score, and PointsOf leaves them out: a run
        // to wave 12 reads as 12 points in the tests above.
        StoreGamesServices.RunEnded(new RunSummary { wave = wave, startWave = startWave, kills = 9 }, lateJoin: false);
        match.Object.DestroyNow();
    }

    private sealed class Liar(IGamesService honest, BoardPage page) : Listener(honest)
    {
        public override Task<Answer<BoardPage>> Read(string board, BoardSpan span, bool around, int count) => Task.FromResult<Answer<BoardPage>>(page);
    }

    /// <summary>
    /// Passes calls on to the real service, so its answers and stored scores stay true, and notes
    /// what went through Send. A run is noted before it is passed on, so a refused sending would
    /// appear in Runs as well.
    /// </summary>
    private class Listener(IGamesService honest) : IGamesService
    {
        /// <summary>Points of the runs that were sent.</summary>
        public List<long> Runs { get; } = [];

        /// <summary>How old they were.</summary>
        public List<int> Days { get; } = [];

        /// <summary>
        /// Keeps the age of the latest level sent, and stays 0 until there is one.
        /// </summary>
        public int DaysOfLevel { get; private set; }

        public bool IsAvailable => true;

        public GamesPlayer? Player => honest.Player;

        public Task<Answer<GamesPlayer>> SignIn(bool ask) => honest.SignIn(ask);

        public Task<Answer<string>> AccountCode() => honest.AccountCode();

        public Task<Answer<Done>> Send(string board, long score, TimeSpan age)
        {
            if (board is BoardRules.Auto or BoardRules.Manual)
            {
                Runs.Add(StoreGamesRules.PointsOf(score));
                Days.Add(age.Days);
            }
            else if (board == BoardRules.Level) DaysOfLevel = age.Days;

            return honest.Send(board, score, age);
        }

        public virtual Task<Answer<BoardPage>> Read(string board, BoardSpan span, bool around, int count) => honest.Read(board, span, around, count);

        public Task<Answer<Done>> Achieve(string achievement, int steps) => honest.Achieve(achievement, steps);
    }
}
