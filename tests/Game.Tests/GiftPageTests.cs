/*
 * Plays the invite page from the outside: keys, clicks and pasted text go in, and the status line,
 * the menu's dialog and the token balance are read back. The usual path is to load the main menu,
 * set the clock where gift codes matter, install simulated services for "ann", open the page and
 * send a code. SimulatedWorld holds what the service knows, while SimulatedLine sits between it
 * and the player and can be slowed or broken, also in the middle of a test. Time passes only
 * through the Loop steps and the waits of the input helpers, so the order and length of the steps
 * decide whether an answer has arrived yet.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Codes that are typed by hand on the page for friends and gifts.</summary>
public sealed class GiftPageTests : GameTest
{
    /// <summary>
    /// Returns what the status line says half a second after Enter, which need not be the final
    /// answer: on a line with a Delay of 1f it is still "CHECKING..." or "JOINING...". The page
    /// must be open, or there is no field to find.
    /// </summary>
    private static string Type(string code)
    {
        var field = Scenes.FindFirst<TextField>()!;
        UiEvents.Select(field.Object);
        // Empties the field so that a code left by an earlier call can't run into the new one.
        field.Text = "";
        Press("key/enter");
        InputDevices.Type(code);
        Loop.StepFor(0.05f);
        // The second Enter sends the code; the one before the typing falls on the field while it
        // is still empty.
        Press("key/enter", after: 0.5f);
        return Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text;
    }

    /// <summary>A friend's, who plays there.</summary>
    private static string CodeAt(SimulatedWorld world)
    {
        // The zero offset takes the clock's time as UTC, so the time zone of the machine plays no
        // part in the milliseconds that the service gets.
        var now = new DateTimeOffset(Clock.UtcNow, TimeSpan.Zero).ToUnixTimeMilliseconds();
        // Asks the world directly and not through a SimulatedLine, so neither Delay nor Fault
        // touches this call. The player is "bo" and not "ann", because the page refuses one's own
        // code.
        return ScriptDesk.ReadInvite(world.Call("bo", ScriptDesk.Invite, "status", """{"dev":"bo","name":"BO"}""", now).Value).code;
    }

    /// <summary>
    /// Day 29 is four whole weeks and a day after the start. Code 5 is therefore the newest, code 4
    /// is still good, code 1 has run out, and code 6 belongs to a week that hasn't begun and is
    /// answered like any wrong code. Eight codes are typed and only the first two pay.
    /// </summary>
    [Fact]
    public void Each_code_is_answered_with_what_is_true_of_it_and_pays_once()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        // The fifth week: two codes are good.
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(29));
        // Kept in a variable because its Fault is changed further down, after the services have
        // been built upon it.
        var line = new SimulatedLine();
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", line));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        Assert.Equal("+6 H 5X XP", Type(SimulatedWorld.GiftCode(5).ToLowerInvariant()));
        // The second Insert counts the space that the first has put in: "ABCDEFGHI" would become
        // "ABC DEF-GHI". Such marks must not matter to the code.
        Assert.Equal("+6 H 5X XP", Type(SimulatedWorld.GiftCode(4).Insert(3, " ").Insert(7, "-")));
        Assert.Equal("CODE ALREADY USED", Type(SimulatedWorld.GiftCode(5)));
        Assert.Equal("CODE EXPIRED", Type(SimulatedWorld.GiftCode(1)));
        Assert.Equal("WRONG CODE", Type(SimulatedWorld.GiftCode(6)));
        Assert.Equal("THAT'S YOUR OWN CODE", Type(InviteService.MyCode));
        line.Fault = OnlineError.NetworkError;
        Assert.Equal("NO CONNECTION", Type(SimulatedWorld.GiftCode(5)));
        // The Fault is still set here, so this also shows that a device without a network is
        // reported before a line that fails.
        Device.Profile = Device.Profile with { Network = NetworkReach.None };
        Assert.Equal("NO INTERNET", Type(SimulatedWorld.GiftCode(5)));
        Assert.Equal(2 * CodeRules.Tokens(CodeRules.RewardHours), XpBoost.D.giftTokens);
        Assert.Empty(Errors);
    }

    /// <summary>Five times nothing. What he can still get is the uniform for the fifth friend.</summary>
    [Fact]
    public void Whoever_has_nothing_left_to_earn_is_promised_no_experience_for_friends_and_codes()
    {
        // Brings the experience up to the last level before the menu is loaded, so that the page
        // opens for a player who can't gain any more.
        Profile.AddXP(Profile.XpForRank(Profile.MaxLevel));
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(1));
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine()));
        var page = MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        // Code 1 is good on the second day, so the refusal comes from the player's level and not
        // from the code.
        Assert.Equal("NO MORE XP TO EARN", Type(SimulatedWorld.GiftCode(1)));
        List<LocText> texts = [];
        page.Object.GetInChildren(texts);
        // Joins the texts of the page with the notice for each reward slot from 1 to MaxRewards.
        // The notices are asked for directly, as no friend joins in this test.
        string[] said = [.. texts.Select(static text => text.Text), .. Enumerable.Range(1, InviteRules.MaxRewards).Select(static slot => GiftWords.Notice(slot).Body)];
        Assert.Contains("0/5 FRIENDS  ·  NEXT: RECRUIT", said);
        Assert.DoesNotContain(said, static text => text.Contains("5X XP", StringComparison.Ordinal));
    }

    /// <summary>The service has taken the first for good, and the player knows only that his line is bad.</summary>
    /// <param name="next">The code that he types then: the same, or that of another week.</param>
    [Theory]
    [InlineData(1, 6)]
    [InlineData(2, 12)]
    public void A_code_that_got_no_answer_brings_its_gift_with_the_next_one_that_is_typed(int next, int hours)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        // Day 8 lies in the second week, when codes 1 and 2 are both good, so either can be the
        // next one typed.
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(8));
        var services = SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine());
        // Replaces the scripts alone; the other services stay as they were made.
        Online.Use(services with { Scripts = new LosesFirstAnswer(services.Scripts) });
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        // The entries are evaluated from left to right, so the codes are typed in this order. With
        // next = 1 the repeated code still brings its 6 hours, although the service had already
        // taken it. With next = 2 the lost 6 come along with the new 6, which makes 12. The third
        // entry shows that code 1 is spent in both cases.
        string[] said = [Type(SimulatedWorld.GiftCode(1)), Type(SimulatedWorld.GiftCode(next)), Type(SimulatedWorld.GiftCode(1))];
        Assert.Equal(["NO CONNECTION", $"+{hours} H 5X XP", "CODE ALREADY USED"], said);
        Assert.Equal(CodeRules.Tokens(hours), XpBoost.D.giftTokens);
    }

    /// <summary>
    /// No Enter is pressed here: the click on the paste hint has to send the code by itself.
    /// </summary>
    [Fact]
    public void A_code_that_is_pasted_by_a_double_click_says_what_it_has_brought()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(1));
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine()));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        Device.Clipboard = SimulatedWorld.GiftCode(1);
        // Two clicks a quarter of a second apart. Whatever the second one sets off, the line must
        // keep the gain and not change to the "CODE ALREADY USED" that a repeated code gets.
        for (var half = 0; half < 2; half++) Click(Scenes.FindObject("Hint_PASTE")!, after: 0.25f);
        Assert.Equal("+6 H 5X XP", Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
    }

    /// <param name="isLed">Quick match has found him a lobby, which lies over the page.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_leaves_the_page_before_the_answer_is_told_in_the_menu(bool isLed)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(1));
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Delay = 1f }));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        // The Delay of 1f outlasts the half second that Type waits, so the answer is still on its
        // way when he leaves.
        Assert.Equal("CHECKING...", Type(SimulatedWorld.GiftCode(1)));
        // The first way only lays another page over this one, the second closes it. In both the
        // answer must find its way to the dialog.
        if (isLed) Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        else MenuScreen.Find<InvitePage>()!.Close();
        Loop.StepFor(8f);
        HubPopups.OpenNext();
        Assert.Equal(CodeRules.Tokens(CodeRules.RewardHours), XpBoost.D.giftTokens);
        Assert.Equal("+6 H 5X XP", Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text);
    }

    /// <summary>
    /// Holds the page to two things at once: the answer to the first code still pays, and its
    /// arrival leaves alone what is being typed.
    /// </summary>
    [Fact]
    public void The_next_code_can_be_typed_while_the_service_looks_at_the_last_one()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(1));
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Delay = 1f }));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        Assert.Equal("CHECKING...", Type(SimulatedWorld.GiftCode(1)));
        // Typed without Enter, so the letters stay in the field. It must hold exactly "KTR"
        // afterwards: nothing left over from the code sent before, and nothing cleared when the
        // answer comes.
        InputDevices.Type("KTR");
        Loop.StepFor(8f);
        Assert.Equal((CodeRules.Tokens(CodeRules.RewardHours), "KTR"), (XpBoost.D.giftTokens, Scenes.FindFirst<TextField>()!.Text));
    }

    /// <summary>Whoever read of it here and in the menu would look for two gifts. The menu may have told so much already that it waits for another visit.</summary>
    /// <param name="leaves">He has left the page before the answer.</param>
    [Theory]
    [InlineData(false, "JOINED  ·  +1 H 5X XP", "-")]
    [InlineData(true,  "JOINING...",            "WELCOME BONUS")]
    public void What_joining_a_friend_brings_is_told_once(bool leaves, string here, string inMenu)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        var world = new SimulatedWorld();
        // Without a Delay the answer is there before Type returns, so the page can tell the gain.
        // With one, the page is closed first and the telling falls to the menu.
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine { Delay = leaves ? 1f : 0f }));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        Assert.Equal(here, Type(CodeAt(world)));
        MenuScreen.Find<InvitePage>()!.Close();
        Loop.StepFor(8f);
        HubPopups.OpenNext();
        Assert.Equal(InviteRules.WelcomeTokens(), XpBoost.D.giftTokens);
        // A dash stands for no open dialog. The tokens are the same in both cases; only the place
        // where they are announced differs.
        Assert.Equal(inMenu, ConfirmDialog.IsOpen ? Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text : "-");
    }

    /// <summary>He would think that he has joined, until he isn't new any more.</summary>
    /// <param name="isAway">The service comes back while he looks at the page; otherwise he has left it before the answer.</param>
    [Theory]
    [InlineData(true,  "OFFLINE")]
    [InlineData(false, "JOINING...")]
    public void Whoever_hears_nothing_of_a_wrong_code_at_once_reads_of_it_on_the_page(bool isAway, string atOnce)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        // Either the line fails at once or it is slow but sound, never both, so each case has its
        // own first text.
        var line = new SimulatedLine { Delay = isAway ? 0f : 1f, Fault = isAway ? OnlineError.NetworkError : OnlineError.None };
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", line));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        Assert.Equal(atOnce, Type("ABCDEF"));
        line.Fault = OnlineError.None;
        if (!isAway) MenuScreen.Find<InvitePage>()!.Close();
        // Nothing is typed again. When the line had failed, the game itself must have kept the
        // code and asked once more within this time.
        Loop.StepFor(15f);
        // The bad news is shown at the first opening and gone at the second. When the service was
        // away, the page is still open as the first turn begins.
        foreach (var said in (string[])["CODE NOT FOUND", ""])
        {
            MenuScreen.Open<InvitePage>();
            Loop.StepFor(1f);
            Assert.Equal(said, Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
            MenuScreen.Find<InvitePage>()!.Close();
            Loop.StepFor(1f);
        }
    }

    /// <summary>Quick match finds him a lobby, and the match begins before he is back on the page.</summary>
    [Fact]
    public void Whoever_was_led_away_from_the_page_reads_after_the_match_that_a_code_was_wrong()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Delay = 1f }));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        Assert.Equal("JOINING...", Type("ABCDEF"));
        // Covers the page without closing it, while the answer is still on its way.
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        Loop.StepFor(8f);
        foreach (var said in (string[])["CODE NOT FOUND", ""])
        {
            // Loading the scene anew does away with the old page, so the message has to be kept
            // somewhere that outlives the scene. The second turn shows that it is dropped once it
            // has been read.
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.2f);
            MenuScreen.Open<InvitePage>();
            Loop.StepFor(1f);
            Assert.Equal(said, Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
        }

        Assert.Empty(Errors);
    }

    /// <summary>He would think that his gift was refused.</summary>
    [Fact]
    public void Whoever_types_a_gift_code_reads_no_more_of_a_friends_code_that_was_wrong()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime.AddDays(1));
        var line = new SimulatedLine { Fault = OnlineError.NetworkError };
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", line));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        // What Type returns is of no interest here: the line fails, and the real answer comes only
        // after it has recovered.
        Type("ABCDEF");
        line.Fault = OnlineError.None;
        Loop.StepFor(15f);
        Assert.Equal("CODE NOT FOUND", Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
        Assert.Equal("+6 H 5X XP", Type(SimulatedWorld.GiftCode(1)));
        // Long enough for the gift's text to go. The line must then be empty and not fall back to
        // "CODE NOT FOUND".
        Loop.StepFor(6f);
        Assert.Equal("", Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
    }

    /// <summary>
    /// Passes calls on to the scripts it wraps, but swallows the answer to the first "redeem". The
    /// service has then booked the code while the caller is told of a network error.
    /// </summary>
    private sealed class LosesFirstAnswer(IScripts way) : IScripts
    {
        private bool _lost;

        public async Task<Answer<string>> Call(string script, string action, string args)
        {
            // Has to come before the check: the call must reach the service, or the code would not
            // be spent and the test would show a plain retry.
            var said = await way.Call(script, action, args);
            // Other actions pass untouched and don't use up the one loss, so what the page asks on
            // its own can't spoil the test.
            if (_lost || action != "redeem") return said;
            _lost = true;
            return OnlineError.NetworkError;
        }
    }

    /// <summary>The friend may have copied an address that is known in his own house alone. From rank 11 on his code does nothing, but his service is as good.</summary>
    [Theory]
    [InlineData(1,  false, "OFFLINE",          "play.example.org")]
    [InlineData(11, false, "OFFLINE",          "play.example.org")]
    [InlineData(11, true,  "NEW PLAYERS ONLY", "friends.example.org")]
    public void An_invitation_leads_to_a_friends_service_only_if_that_answers(int rank, bool answers, string says, string service)
    {
        ServicePlace.Chosen = new ServiceAddress("play.example.org", ServiceAddress.UsualPort);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Delay = 1f, Fault = answers ? OnlineError.None : OnlineError.NetworkError }));
        Profile.AddXP(Profile.XpForRank(rank));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(3f);
        // The part before the @ is the friend's code, the part after it the host of his service.
        InputDevices.Paste("K7M2QX @ friends.example.org");
        Loop.StepFor(0.5f);
        // Enter says yes to the dialog that asks about the other service.
        Press("key/enter", after: 0.5f);
        // The friend's host is chosen while it is still being tried. With a Delay of 1f no answer
        // can be there yet, so this holds in all three cases.
        Assert.Equal("friends.example.org", ServicePlace.Chosen?.Host);
        Loop.StepFor(4f);
        // Without an answer the choice goes back to his own service. With one it stays, even at
        // rank 11, where the code itself is refused.
        Assert.Equal((says, service), (Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text, ServicePlace.Chosen?.Host));
    }

    /// <summary>He has said yes to it, and goes on while the service takes its time.</summary>
    [Fact]
    public void An_invitation_to_a_friends_service_counts_also_for_whoever_has_left_the_page()
    {
        ServicePlace.Chosen = new ServiceAddress("play.example.org", ServiceAddress.UsualPort);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        var world = new SimulatedWorld();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine { Delay = 1f }));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        // The simulated services stay the same whichever host is chosen, so a code from this world
        // is still good after the move.
        InputDevices.Paste($"{CodeAt(world)} @ friends.example.org");
        Loop.StepFor(0.5f);
        Press("key/enter", after: 0.5f);
        // Closed half a second after the yes, before the delayed answer can arrive.
        MenuScreen.Find<InvitePage>()!.Close();
        Loop.StepFor(10f);
        Assert.Equal(InviteRules.WelcomeTokens(), XpBoost.D.giftTokens);
    }

    /// <summary>Each service knows only those whom friends have brought there.</summary>
    [Fact]
    public void Whoever_has_joined_a_friend_is_still_new_at_another_friends_service()
    {
        ServicePlace.Chosen = new ServiceAddress("play.example.org", ServiceAddress.UsualPort);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        // Two worlds that share nothing stand for the two services; what "here" knows of him is
        // unknown "there".
        var (here, there) = (new SimulatedWorld(), new SimulatedWorld());
        Online.Use(SimulatedServices.Make(here, "ann", new SimulatedLine()));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(5f);
        Type(CodeAt(here));
        Assert.Equal(InviteRules.WelcomeTokens(), XpBoost.D.giftTokens);
        // Must come before the paste: choosing another host doesn't change which simulated world
        // answers.
        Online.Use(SimulatedServices.Make(there, "ann there", new SimulatedLine()));
        InputDevices.Paste($"{CodeAt(there)} @ friends.example.org");
        Loop.StepFor(0.5f);
        Press("key/enter", after: 3f);
        Assert.Equal(2 * InviteRules.WelcomeTokens(), XpBoost.D.giftTokens);
    }

    /// <summary>His friend's machine is off, and he doesn't wait for it.</summary>
    [Fact]
    public void Whoever_ends_the_game_while_a_friends_service_is_tried_has_his_own_the_next_time()
    {
        ServicePlace.Chosen = new ServiceAddress("play.example.org", ServiceAddress.UsualPort);
        // The loop isn't stepped after this, so the trial stays undecided, and the callback has
        // nothing to do.
        InviteService.GoTo(new ServiceAddress("friends.example.org", ServiceAddress.UsualPort), static _ => { });
        Assert.Equal("friends.example.org", ServicePlace.Chosen?.Host);
        // Stands for the next start of the game: what was held in statics is gone. His own address
        // comes back only if the one on trial hasn't replaced it for good.
        ServicePlace.ResetStatics();
        Assert.Equal("play.example.org", ServicePlace.Chosen?.Host);
    }

    /// <summary>He looked for a partner meanwhile, and a lobby came over the page.</summary>
    [Fact]
    public void An_invitation_is_taken_whole_also_by_whoever_comes_back_from_a_lobby()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        MenuScreen.Open<FindCoopScreen>();
        MenuScreen.Open<InvitePage>();
        FindCoop.I!.OpenJoinPage();
        Loop.StepFor(0.5f);
        // With the lobby page gone, the invite page below must take pasted text again, as it did
        // before it was covered.
        MenuScreen.Find<JoinPage>()!.Close();
        Loop.StepFor(0.5f);
        InputDevices.Paste("K7M2QX @ friends.example.org");
        // Only the code goes into the field. The host is left to the dialog, which the next line
        // expects to be open.
        Assert.Equal("K7M2QX", Scenes.FindFirst<TextField>()!.Text);
        Assert.True(ConfirmDialog.IsOpen);
    }

    /// <summary>The player's line is well then, and nothing is on its way.</summary>
    /// <summary>A friend asks how he gets in while the match is on. What changes the player's progress waits for the menu.</summary>
    [Fact]
    public void Whoever_pauses_a_match_can_copy_his_invitation()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine()));
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        GameSession.I!.SetPaused(true);
        SettingsMenu.Open(section: "PROFILE");
        Loop.StepFor(0.5f);
        var rows = MenuScreen.Find<SettingsMenu>()!.Transform;
        // The row that deletes his data must be missing during a match, while the one for sharing
        // is there to be clicked.
        Assert.Null(rows.FindDeep("Row_Delete my data"));
        rows.FindDeep("Row_Share game")!.Object.GetInChildren<UiButton>()!.Click();
        Assert.Contains(InviteService.MyCode, Device.Clipboard, StringComparison.Ordinal);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// No services are installed here. Gift codes and friends' codes take different ways elsewhere,
    /// so one of each form is tried, and the text must go away by itself.
    /// </summary>
    [Fact]
    public void Without_a_service_codes_are_answered_with_that()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        MenuScreen.Open<InvitePage>();
        Loop.StepFor(1f);
        Assert.Equal("NO SERVICE", Type("KTRTEST27"));
        Assert.Equal("NO SERVICE", Type("ABCDEF"));
        Loop.StepFor(6f);
        Assert.Equal("", Scenes.FindFirst<StatusLine>()!.Object.Get<LocText>()!.Text);
    }
}
