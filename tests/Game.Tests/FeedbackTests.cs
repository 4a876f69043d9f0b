/*
 * Checks what leaves the game or reaches the player when something is wrong or new: the local log,
 * the news of versions, the question to players and the text of a fault report. Most tests put the
 * game's static state in place first (callsign, chosen service, publisher, clock), then run the
 * menu with Loop.StepFor and read MenuScreen.Top. That order matters, since the menu looks at this
 * state while it runs. The rules on versions and on asking are called directly, without a running
 * game.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>What players can say when something broke.</summary>
public sealed class FeedbackTests : GameTest
{
    [Fact]
    public void After_a_crash_in_wave_7_the_log_ends_with_its_cause_and_names_nobody()
    {
        var folder = DataFolder.Path;
        using var log = new LogFile(folder);
        // The name and the service's host are set before the fault, so that the log knows what to
        // mask. Without them the text below would hold nothing private, and the test would prove
        // little.
        GameSettings.SetCallsign("RAVEN-7");
        ServicePlace.Chosen = ServiceAddress.Parse("play.example.org");
        CrashReport.Boot();
        var session = NetSession.Ensure();
        Assert.True(session.StartSolo());
        session.LoadMatch("Zirodidez");
        Loop.StepFor(0.5f);
        WaveDirector.I!.StartWave(7);
        Loop.StepFor(1.5f);
        try
        {
            // It is thrown and not just constructed, because .NET fills in the stack trace on the
            // throw and the log must hold "at Quellor.Game.Tests.FeedbackTests". The host stands
            // in capitals although it was chosen in small letters, so masking has to ignore case.
            throw new InvalidOperationException("RAVEN-7 lost 203.0.113.7 and PLAY.EXAMPLE.ORG");
        }
        catch (InvalidOperationException fault)
        {
            Log.Error($"[Quellor] {fault}");
        }

        var text = File.ReadAllText(Path.Combine(folder, "log.txt"));
        // Takes the last entry up to the end of the file, stack trace included. Were there no
        // "Error:" at all, the index would be -1 and the slice would throw, which fails the test
        // as well.
        var end = text[text.LastIndexOf("Error:", StringComparison.Ordinal)..];
        // The name and the host become <private>, the IP address <address>. The bracket after the
        // message gives the state of the match: the map in small letters, the wave started above
        // and the mode.
        Assert.StartsWith("Error: [Quellor] System.InvalidOperationException: <private> lost <address> and <private>  [map=zirodidez wave=7 mode=solo]", end);
        Assert.Contains("at Quellor.Game.Tests.FeedbackTests", end);
        // Looks through the whole log and not just its end, as the name could also have slipped in
        // at the start of the session.
        Assert.DoesNotContain("RAVEN", text, StringComparison.OrdinalIgnoreCase);

        // Whoever wants none has none, from the next start on, too.
        CrashReport.Consent = false;
        // A line written after consent was withdrawn must not bring the file back.
        Log.Info("[Test] unheard");
        Assert.Empty(Directory.GetFiles(folder, "log*"));
        CrashReport.Consent = true;
        // Consent is given again here, so it is stopForSession alone that keeps the next line from
        // opening a new log.
        CrashReport.DeleteLocalLogs(stopForSession: true);
        Log.Info("[Test] unheard");
        Assert.Empty(Directory.GetFiles(folder, "log*"));
    }

    /// <summary>
    /// The popup comes with the menu, stays away once closed, and returns when the menu is loaded
    /// anew, because that counts as another visit.
    /// </summary>
    [Fact]
    public void A_service_that_wants_a_newer_game_is_told_of_once_a_visit_and_leads_nowhere()
    {
        // In a raw string \t stays two characters, which the JSON reader turns into a tab. Of the
        // three notes, null and the empty one drop out; the first loses its angle brackets, gets a
        // blank for the tab and is put in capitals. A mail address with extra parameters and a
        // link that is a file are both read as empty.
        const string Document = """{"latest":"v2.0.1","latestCode":20001,"minCode":20000,"notes":["<size=99>new\tmap",null,""],"report":"a@b.org&cc=x","rules":"file:///etc","url":"https://evil.example"}""";
        var said = VersionInfo.Read(Document)!;
        Assert.Equal(("v2.0.1", "SIZE=99NEW MAP", "", ""), (UpdateRules.Label(said.latest), said.Notes.Single(), said.Mail, said.Rules));

        ServicePlace.Chosen = ServiceAddress.Parse("play.example.org");
        Online.Use(AbsentServices.Make() with { Web = new Words(Document) });
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
        Assert.IsType<UpdatePopup>(MenuScreen.Top);
        Assert.True(UpdateHub.IsTooOld);
        InputDevices.Tap("key/escape");
        Loop.StepFor(3f);
        Assert.IsType<MainMenu>(MenuScreen.Top);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(3f);
        Assert.IsType<UpdatePopup>(MenuScreen.Top);

        // Another service may well like this game.
        ServicePlace.Chosen = null;
        // The verdict belongs to the chosen service: without one it is gone at once, with no step
        // of the loop in between.
        Assert.False(UpdateHub.IsTooOld);
    }

    /// <summary>Whoever runs a service writes it by hand.</summary>
    [Theory]
    [InlineData("""{"minCode":20000,"notes":"A new map","help":"https://example.org/"}""", 20_000)]
    [InlineData("""{"minCode":"2.0.0","notes":["A new map"],"help":"https://example.org/"}""", 0)]
    [InlineData("""{"MinCode":20000,"notes":["A new map"],"Help":"https://example.org/"}""", 20_000)]
    public void A_slip_in_one_line_of_what_a_service_says_leaves_the_others(string document, int least)
    {
        var said = VersionInfo.Read(document);
        // A text where a list belongs costs the notes alone, a minCode written as text counts as
        // 0, and names of fields are matched whatever their case. Had the whole document been
        // refused, both values would be null.
        Assert.Equal((least, "https://example.org/"), (said?.minCode, said?.Help));
    }

    /// <summary>He needs no online service for it.</summary>
    [Theory]
    [InlineData(0, typeof(UpdatePopup))]
    [InlineData(10_000, typeof(MainMenu))]
    public void Whoever_plays_alone_hears_of_a_new_version_from_its_publisher(int latest, Type shown)
    {
        // Both properties are static and outlive the test, so they are set back even when an
        // assertion fails.
        try
        {
            UpdateHub.DownloadPage = "https://example.org/get";
            // Both cases name v9.0.0. With code 0 the popup still comes, so the name has to count
            // there; with 10_000 it stays away in spite of the name. In this literal single braces
            // are plain text and the double ones insert the value.
            UpdateHub.Publisher = () => Task.FromResult<Answer<string>>($$"""{"latest":"v9.0.0","latestCode":{{latest}}}""");
            Loop.Start("MainMenu");
            Loop.StepFor(4f);
            Assert.IsType(shown, MenuScreen.Top);
            Assert.False(UpdateHub.IsTooOld);
            // What he has read over midnight is no news.
            Clock.SetUtc(Clock.UtcNow.AddDays(1));
            Press("key/escape", after: 3f);
            Assert.IsType<MainMenu>(MenuScreen.Top);
        }
        finally
        {
            (UpdateHub.DownloadPage, UpdateHub.Publisher) = ("", null);
        }
    }

    /// <summary>The menu may go away by itself, as when the game begins anew with what was done on another machine.</summary>
    [Fact]
    public void What_a_version_has_brought_is_shown_until_it_was_closed()
    {
        // A stored code of 1 makes this a player who has seen an older version, so the popup has
        // something to tell.
        Preferences.Set("upd.seenCode", 1);
        Loop.Start("MainMenu");
        Loop.StepFor(4f);
        Assert.IsType<UpdatePopup>(MenuScreen.Top);
        // Loading the menu without closing the popup must not mark it as read. After Escape the
        // same load leads to the bare menu.
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(3f);
        Assert.IsType<UpdatePopup>(MenuScreen.Top);
        Press("key/escape");
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(3f);
        Assert.IsType<MainMenu>(MenuScreen.Top);
    }

    /// <summary>
    /// The first part counts 10,000, the second 100 and the third 1, so v0.1.11 gives 0 + 100 + 11
    /// = 111. A leading v is skipped, missing parts count as zero, and an empty text gives 0.
    /// </summary>
    [Theory]
    [InlineData("1.0.0", 10_000)]
    [InlineData("v0.1.11", 111)]
    [InlineData("2", 20_000)]
    [InlineData("", 0)]
    public void Versions_have_numbers(string version, int code) => Assert.Equal(code, UpdateRules.CodeOf(version));

    //  sessions, days since the last question, waves, new best, best before, alone
    [Theory]
    [InlineData(3, -1, 12, true, 9, true, true)]
    [InlineData(3, -1, 12, true, 0, true, false)]
    [InlineData(2, -1, 40, false, 50, true, false)]
    [InlineData(9, -1, 80, true, 50, false, false)]
    [InlineData(9, 29, 40, false, 50, true, false)]
    [InlineData(9, 30, 40, false, 50, true, true)]
    public void Players_are_asked_seldom_and_after_a_good_run(int sessions, int days, int wave, bool best, int before, bool solo, bool asks)
    {
        var now = new DateTime(2027, 1, 4, 0, 0, 0, DateTimeKind.Utc);
        // A negative number of days means he was not asked before, which is stored as 0. The cases
        // of 29 and 30 days mark the limit: the thirtieth day is enough.
        var save = new ReviewSave { sessions = sessions, lastAskUtc = days < 0 ? 0 : now.AddDays(-days).Ticks };
        // Wave 12 is a good run as a new best over 9, but not as a first best over 0, while wave
        // 40 counts without being a best. Two sessions are too few where three suffice, and a run
        // with a partner is not followed by the question.
        Assert.Equal(asks, ReviewRules.ShouldAsk(save, now.Ticks, ReviewRules.GoodRun(wave, best, before), solo, out _));
    }

    [Fact]
    public void A_report_of_a_fault_tells_of_the_machine_and_not_of_the_player()
    {
        GameSettings.SetCallsign("RAVEN-7");
        // Blanks, a tab and a line break must shrink to single blanks, or the model would spill
        // into a line of its own. The long tail tests the limit on length, and each emoji counts
        // as two in string.Length.
        Device.Profile = DeviceProfile.Desktop with { Model = $"  Some\t\nmachine {new string('x', 70)}🙂🙂" };
        var text = BugReport.Details();
        Assert.Contains("Device: Some machine xxx", text);
        Assert.DoesNotContain("RAVEN", text);
        // Exactly nine lines: a line break left in the model would make ten.
        Assert.Equal(9, text.Split('\n').Length);
        Assert.All(text.Split('\n'), static line => Assert.InRange(line.Length, 5, 100));
    }

    /// <summary>
    /// Answers at once with tasks that are already complete, so the game gets the document within
    /// the steps of the loop and no test waits on a network.
    /// </summary>
    private sealed class Words(string document) : IWeb
    {
        public bool KeepsTime => true;

        /// <summary>
        /// The type argument is spelled out so that the error is converted to an Answer first;
        /// otherwise the task would be inferred as one of OnlineError. Versions does the same with
        /// its string.
        /// </summary>
        public Task<Answer<DateTime>> Check() => Task.FromResult<Answer<DateTime>>(OnlineError.NoService);

        public Task<Answer<string>> Versions() => Task.FromResult<Answer<string>>(document);
    }
}
