/*
 * Drives menus, dialogs, the keypad and the report after a match with simulated input, and checks
 * focus, answers and stored settings. The menu tests begin with OpenMenu, while those of the
 * report create a GameOverPanel directly. Time passes only as the loop is stepped, and the lengths
 * of those steps matter: a notice refuses a press that comes too soon after it appears. Desk and
 * TwoButtons are small screens that exist to be opened here.
 */
namespace Quellor.Game.Tests;

/// <summary>What all screens have in common, tried with keys, a pad and a mouse.</summary>
public sealed class ScreenTests : GameTest
{
    [Fact]
    public void Only_the_topmost_screen_is_used_and_the_focus_comes_back_to_the_row_one_came_from()
    {
        OpenMenu();
        Press("key/downArrow");
        Press("key/downArrow");
        // This is the row that must have the focus again once the page is closed.
        Assert.Equal("Host", UiEvents.Selected?.Name);
        var closed = 0;
        var page = MenuScreen.Open<TwoButtons>(() => closed++);
        Loop.StepFor(0.3f);
        Assert.Equal("FIRST", UiEvents.Selected?.Name);
        // The settings must stay shut while a page lies over the menu.
        Press("key/o");
        Assert.False(SettingsMenu.IsOpen);
        // With the focus cleared, the arrow and Space must still end in one press of SECOND, not
        // of FIRST.
        UiEvents.Select(null);
        Loop.StepFor(0.05f);
        Press("key/rightArrow");
        Press("key/space");
        Assert.Equal(["SECOND"], page.Pressed);
        // The menu below isn't just out of reach, it is fully transparent while the page is open.
        Assert.Equal(0f, Scenes.FindFirst<MainMenu>()!.Object.GetInChildren<UiSafeArea>()!.Object.Get<CanvasGroup>()!.Alpha);
        Press("key/escape");
        Assert.Equal(1, closed);
        Assert.Equal("Host", UiEvents.Selected?.Name);
    }

    [Fact]
    public void The_second_half_of_a_double_click_is_not_meant_for_what_has_just_opened()
    {
        OpenMenu();
        var settings = Scenes.FindObject("Settings")!;
        // Makes KEYBOARD the section opened last. Its rows answer a press by waiting for a key, so
        // a second click that got through to one would show as PRESS A KEY.
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        SettingsMenu.CloseIfOpen();
        Loop.StepFor(0.3f);
        DoubleClick(settings);
        Assert.True(SettingsMenu.IsOpen);
        Assert.DoesNotContain(Scenes.FindAll<LocText>(includeInactive: false), text => text.Text == "PRESS A KEY");

        SettingsMenu.CloseIfOpen();
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(3f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.5f);
        var gun = PlayerCombat.Local!.Current!;
        // The button that resumes the game also fires. The count must be the same after the double
        // click.
        var rounds = gun.Mag;
        DoubleClick(Scenes.FindObject("RESUME")!);
        Loop.StepFor(0.5f);
        Assert.False(GameSession.I.IsPaused);
        Assert.Equal(rounds, gun.Mag);
        // A new click after a pause has to cost exactly one round, or the check before it would
        // also pass with a gun that can't fire.
        Loop.StepFor(0.3f);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(0.1f);
        Assert.Equal(rounds - 1, gun.Mag);

        // The second press comes 0.15 seconds after the first: 0.05 held and 0.1 released.
        static void DoubleClick(SceneObject element)
        {
            Point(element);
            for (var i = 0; i < 2; i++)
            {
                InputDevices.Feed("mouse/leftButton", 1f);
                Loop.StepFor(0.05f);
                InputDevices.Feed("mouse/leftButton", 0f);
                Loop.StepFor(0.1f);
            }
        }
    }

    [Fact]
    public void A_click_beside_the_controls_moves_nothing_and_one_on_a_rows_words_chooses_it()
    {
        OpenMenu();
        SettingsMenu.Open(section: "COMFORT & ACCESSIBILITY");
        Loop.StepFor(0.3f);
        var list = Scenes.FindFirst<SettingsMenu>()!.Object.GetInChildren<MenuList>()!;
        var offset = list.Offset;
        // Opening at this section must have scrolled the list. At an offset of zero, a jump back
        // to the top would go unnoticed below.
        Assert.InRange(offset, 300f, 5_000f);
        Click(Scenes.FindObject("Row_Camera shake")!.Transform.Find("Label")!.Object);
        // What gets selected is a control inside the row, so the row's name is found on its
        // parent.
        Assert.Equal("Row_Camera shake", UiEvents.Selected?.Transform.Parent?.Object.Name);
        // The title is no control: it must neither take the focus nor move the list.
        Click(Scenes.FindObject("Title")!);
        Assert.Equal("Row_Camera shake", UiEvents.Selected?.Transform.Parent?.Object.Name);
        Assert.Equal(offset, list.Offset);

        // A bar is for being clicked.
        var bar = Scenes.FindFirst<SettingsMenu>()!.Object.GetInChildren<UiScrollBar>()!;
        Click(bar.Object);
        // The click must bring the list to its middle, give or take a twentieth of its range.
        Assert.InRange(list.Offset, list.Range * 0.45f, list.Range * 0.55f);
    }

    [Fact]
    public void While_a_key_is_awaited_the_mouse_does_nothing()
    {
        OpenMenu();
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Reload"));
        Press("key/enter");
        Assert.Equal("PRESS A KEY", Shown());
        // Remembered rather than assumed, so the check holds whichever way the setting starts.
        var inverted = GameSettings.InvertY;
        Click(Scenes.FindObject("Row_Invert vertical look")!.Transform.Find("Switch")!.Object);
        Assert.Equal((inverted, "PRESS A KEY"), (GameSettings.InvertY, Shown()));
        // The awaited key still arrives after the ignored click, and both the label and the stored
        // setting follow it.
        Press("key/p");
        Assert.Equal(("P", "key/p"), (Shown(), GameSettings.KeyFor("Reload", "key/r")));

        // Looks the row up anew at each call, so it doesn't hold on to a label that may have been
        // replaced.
        static string Shown() => Scenes.FindObject("Row_Reload")!.Transform.Find("Value")!.Object.Get<LocText>()!.Text;
    }

    [Fact]
    public void An_answer_counts_even_if_the_next_question_comes_at_once()
    {
        OpenMenu();
        List<string> answers = [];
        ConfirmDialog.Ask("FIRST?", "", "YES", "NO", () => answers.Add("first"), null, danger: false);
        Loop.StepFor(0.3f);
        InputDevices.Feed("key/enter", 1f);
        // One step is enough for the answer, and Enter is still down when the second question is
        // asked. Neither holding it nor letting it go may answer that one.
        Loop.Step(1f / 60f);
        // Too long for any screen: it scrolls, and its buttons stay where they can be clicked.
        ConfirmDialog.Ask("SECOND?", string.Concat(Enumerable.Repeat("A sentence of a long story. ", 200)), "YES", "NO", () => answers.Add("second"), null, danger: false);
        InputDevices.Feed("key/enter", 0f);
        Loop.StepFor(0.3f);
        Assert.Equal(["first"], answers);
        Click(Scenes.FindObject("Yes")!);
        Loop.StepFor(0.1f);
        Assert.Equal(["first", "second"], answers);

        // Where something would be lost there is no golden button, and Enter leads out.
        ConfirmDialog.Ask("DELETE IT?", "", "DELETE", "CANCEL", () => answers.Add("deleted"), null, danger: true);
        Loop.StepFor(0.3f);
        Press("key/enter");
        // Two answers, as before: Enter closed the dialog without adding "deleted".
        Assert.Equal((false, 2), (ConfirmDialog.IsOpen, answers.Count));

        // News that comes meanwhile takes no question from under the hand.
        ConfirmDialog.Ask("THIRD?", "", "YES", "NO", () => answers.Add("third"), null, danger: false);
        ConfirmDialog.Notice("SAVED", "", "OK", null);
        Loop.StepFor(0.3f);
        Press("key/enter");
        Loop.StepFor(0.3f);
        // The notice has waited behind the question. It shows only after "third" has been
        // answered.
        Assert.Equal(("third", "SAVED"), (answers[^1], Title()));

        // He was about to press something else, and hasn't read it yet.
        Press("key/enter");
        Assert.True(ConfirmDialog.IsOpen);
        // SAVED had been up for about 0.3 seconds when the press above was ignored. After another
        // second the same key closes it.
        Loop.StepFor(1f);
        Press("key/enter");
        Assert.False(ConfirmDialog.IsOpen);

        // Nor does it take the way on that another notice offers.
        ConfirmDialog.Notice("HOST LEFT THE MATCH", "", "MAIN MENU", () => answers.Add("left"));
        ConfirmDialog.Notice("SAVED", "", "OK", null);
        Loop.StepFor(0.3f);
        Press("key/enter");
        // Also gives SAVED, which is next in line, the time it needs before it accepts the Enter
        // further down.
        Loop.StepFor(1f);
        Assert.Equal("left", answers[^1]);

        // Nor what he is reading.
        ConfirmDialog.Notice("GIFT", "", "OK", null);
        Assert.Equal("SAVED", Title());
        Press("key/enter");
        Loop.StepFor(0.3f);
        // Notices are shown in the order in which they came, one after the other.
        Assert.Equal("GIFT", Title());

        // Takes the first text in the dialog for its title, so a text placed before it would break
        // these checks.
        static string Title() => Scenes.FindFirst<ConfirmDialog>()!.Object.GetInChildren<LocText>()!.Text;
    }

    /// <summary>Whoever presses again while the service takes its time hasn't read its answer.</summary>
    [Theory]
    [InlineData("at once", false)]
    [InlineData("answered", true)]
    [InlineData("by the page", true)]
    public void Only_what_he_has_just_asked_for_takes_the_players_next_press_within_a_second(string comes, bool stays)
    {
        OpenMenu();
        // Ask reads this only when the button is pressed, so it is set in time.
        MenuScreen.Open<Desk>(prepare: desk => desk.Comes = comes);
        Loop.StepFor(0.3f);
        Press("key/enter");
        // By now a notice that came at once has been up for 0.6 seconds, and a delayed one for
        // about 0.3. Only the first may be closed by the next press.
        Loop.StepFor(0.6f);
        Assert.True(ConfirmDialog.IsOpen);
        Press("key/enter");
        Assert.Equal(stays, ConfirmDialog.IsOpen);
    }

    [Theory]
    [InlineData("key/tab")]
    [InlineData("key/downArrow")]
    [InlineData("pad/dpad/right")]
    public void The_reports_buttons_are_reached_whichever_way_one_goes(string key)
    {
        if (key.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        // Going from rank 31 to a little past 33 brings the promotion tag out beside the rank's
        // titles.
        report.Show(new RunSummary { wave = 3, xpAtStart = Profile.XpForRank(31), xpEnd = Profile.XpForRank(33) + 100 }, host: true, skipBeat: true);
        // Leaves the report time to finish counting before its focus is checked.
        Loop.StepFor(10f);
        Assert.Equal("PlayAgain", UiEvents.Selected?.Name);
        Press(key);
        Assert.Equal("ChangeMap", UiEvents.Selected?.Name);

        // After a promotion, long titles leave the tag its place.
        var (tag, xp) = (Scenes.FindObject("Promoted")!.Get<UiRect>()!, Scenes.FindObject("RankBlock")!.Transform.Find("Xp")!.Object.Get<UiText>()!);
        // The number's right edge less its preferred width is where its letters begin. With an
        // edge at 800 and a width of 300, the tag must end by 500.
        Assert.InRange(tag.CanvasBounds().Right, 0f, xp.Rect.CanvasBounds().Right - xp.PreferredWidth);
    }

    /// <summary>It would go dark again while the ranks are counted.</summary>
    [Fact]
    public void What_comes_next_lights_up_only_once_the_report_has_counted_the_ranks()
    {
        GameOverPanel.Create(new SceneObject("Session").Transform).Show(new RunSummary { wave = 3, xpEnd = 900 }, host: true, skipBeat: true);
        var next = Scenes.FindObject("RankBlock")!.Transform.Find("Next")!.Object.Get<UiText>()!;
        var light = 0f;
        // Ten seconds in steps of 0.05. Comparing each step with the one before catches a short
        // dip that a look at the end would miss.
        for (var i = 0; i < 200; i++)
        {
            Loop.Step(0.05f);
            Assert.True(next.Color.A >= light || i == 0, $"{i}: {light} to {next.Color.A}");
            light = next.Color.A;
        }

        Assert.Equal(1f, light);
    }

    [Fact]
    public void Tab_leads_a_guest_to_nothing_that_only_his_host_may_press()
    {
        var report = GameOverPanel.Create(new SceneObject("Session").Transform);
        report.Show(new RunSummary { wave = 3, xpEnd = 900 }, host: false, skipBeat: true);
        Loop.StepFor(3f);
        // For a guest, the first stop of Tab must already be past the buttons that are the host's.
        Press("key/tab");
        Assert.Equal("MainMenu", UiEvents.Selected?.Name);
    }

    /// <summary>With a boost, and the longest name.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("small")]
    public void On_a_phone_the_numbers_of_two_are_read_in_every_language(string phone)
    {
        Device.Profile = DeviceProfile.Simulated[phone];
        // Faults are gathered over all languages before the test fails, and sorted by language
        // code, since each line begins with it.
        SortedSet<string> faults = [];
        foreach (var language in Loc.Codes)
        {
            // Chosen before the report is created, so that its texts are built in this language.
            Loc.Choice = language;
            var report = GameOverPanel.Create(new SceneObject("Session").Transform);
            var partner = new PartnerSummary("WOLFGANG-MAXIM", 187, 44, 2_104, 690, 139_800, 12_940, 16, badge: MapBadgeRules.Max);
            report.Show(new RunSummary { wave = 22, moneyEarned = 148_250, seconds = 12_907f, xpGained = 21_901, xpBonus = 900, xpBoost = XpBoost.ReportTag(4), xpEnd = 900, partner = partner }, host: true, skipBeat: true);
            Loop.StepFor(8f, 0.1f);
            List<UiText> texts = [];
            Scenes.FindObject("Stats")!.GetInChildren(texts);
            // Without this, an empty list would pass as free of faults.
            Assert.True(texts.Count > 20);
            // Measured as a single line, with 2 units to spare, so a number that would have to
            // wrap counts as too wide.
            faults.UnionWith(texts.Where(static text => text.Measure(text.Text, text.DrawnFontSize, float.PositiveInfinity).Width > text.Rect.Width + 2f).Select(text => $"{language}: {text.Text}"));
            // Otherwise the next pass could find the Stats of this report instead of its own.
            report.Object.DestroyNow();
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_name_is_typed_with_keys_or_chosen_with_a_pad()
    {
        OpenMenu();
        SettingsMenu.Open(section: "PROFILE");
        Loop.StepFor(0.3f);
        Press("key/enter");
        // One backspace for each letter of the default name, which is what the field holds at the
        // start.
        for (var i = 0; i < GameSettings.DefaultCallsign.Length; i++) InputDevices.Type("\b");
        InputDevices.Type("night/owl 7");
        Press("key/enter");
        // The slash is dropped, the space is kept and small letters become capitals.
        Assert.Equal("NIGHTOWL 7", GameSettings.Callsign);
        Assert.True(SettingsMenu.IsOpen);

        Gamepad.Connect("Pad");
        Loop.StepFor(0.1f);
        Press("pad/south");
        Loop.StepFor(0.3f);
        Press("pad/west");
        Press("pad/dpad/right");
        Press("pad/south");
        Press("pad/north");
        // West took away the 7, a step to the right and south put B in its place, and north
        // accepted the name. The keypad is closed and the settings below it are still open.
        Assert.Equal("NIGHTOWL B", GameSettings.Callsign);
        Assert.True(SettingsMenu.IsOpen);
    }

    /// <summary>His service has taken its time to save. Half a name would be kept, and the key that closes the notice would become that of an action.</summary>
    [Fact]
    public void News_waits_until_the_player_has_typed_his_name_or_chosen_a_key()
    {
        OpenMenu();
        SettingsMenu.Open(section: "PROFILE");
        Loop.StepFor(0.3f);
        Press("key/enter");
        for (var i = 0; i < GameSettings.DefaultCallsign.Length; i++) InputDevices.Type("\b");
        InputDevices.Type("NIGHT");
        // Comes between the two halves of the name. If it opened now, OWL wouldn't reach the
        // field.
        ConfirmDialog.News("SAVED");
        Loop.StepFor(0.5f);
        InputDevices.Type("OWL");
        Press("key/enter");
        // The Enter that ends the typing lets the news in, but must not close it as well.
        Assert.Equal(("NIGHTOWL", true), (GameSettings.Callsign, ConfirmDialog.IsOpen));

        // The notice accepts Enter only after it has been up for a while. It has to be gone before
        // the controls can be used.
        Loop.StepFor(1f);
        Press("key/enter");
        MenuScreen.Find<SettingsMenu>()!.Show(SettingsMenu.Tab.Controls);
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Reload"));
        Press("key/enter");
        ConfirmDialog.News("SAVED");
        Loop.StepFor(0.3f);
        // Still held back, because the row is waiting for a key.
        Assert.False(ConfirmDialog.IsOpen);
        Press("key/p");
        // P goes to the action first, and only then does the notice open.
        Assert.Equal(("key/p", true), (GameSettings.KeyFor("Reload", "key/r"), ConfirmDialog.IsOpen));
    }

    /// <summary>Over the keypad of a pad or the glass, it would take the next letters.</summary>
    [Fact]
    public void News_waits_until_the_keypad_is_closed()
    {
        OpenMenu();
        PadKeypad.Open("CALLSIGN", "", "ABC", 14, static _ => { });
        ConfirmDialog.News("SAVED");
        Loop.StepFor(0.3f);
        // The news is waiting, so the keypad is still the topmost screen.
        Assert.IsType<PadKeypad>(MenuScreen.Top);
        Press("key/escape");
        Assert.True(ConfirmDialog.IsOpen);
    }

    [Fact]
    public void A_name_typed_over_the_keypad_keeps_its_foreign_letters_as_plain_ones()
    {
        OpenMenu();
        var name = "";
        PadKeypad.Open("CALLSIGN", "", PadKeypad.CallsignChars, 14, text => name = text);
        Loop.StepFor(0.3f);
        // The ü must come out as U, neither dropped nor kept, though the keypad has no key for it.
        InputDevices.Type("jürgen");
        Press("key/enter");
        Assert.Equal("JURGEN", name);
    }

    /// <summary>A pretended phone knows nothing of the keyboard on which its player ends what he has tapped.</summary>
    [Fact]
    public void Enter_adds_no_letter_to_a_name_that_was_tapped()
    {
        // Set before the menu opens, so that the screens are built for a tablet.
        Device.Profile = DeviceProfile.SimulatedTablet;
        OpenMenu();
        var name = "";
        PadKeypad.Open("CALLSIGN", "", "ABC", 14, text => name = text);
        Loop.StepFor(0.6f);
        var keys = new List<UiButton>();
        MenuScreen.Top!.Object.GetInChildren(keys);
        var letter = keys.Find(static key => MenuKit.LabelOf(key).Text == "B")!.Object.Get<UiRect>()!;
        // Half its size is the middle of the key in its own units, which ToScreen turns into a
        // point to touch. Landing and lifting at once makes a tap.
        TouchScreen.Lift(TouchScreen.Land(letter.ToScreen(letter.Size * 0.5f)));
        Loop.StepFor(0.1f);
        Press("key/enter");
        // Had Enter also pressed the key that was tapped last, this would be "BB".
        Assert.Equal("B", name);
    }

    [Fact]
    public void No_two_keys_for_a_name_read_alike_in_any_language()
    {
        OpenMenu();
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            PadKeypad.Open("CALLSIGN", "OWL", PadKeypad.CallsignChars, 14, static _ => { });
            Loop.StepFor(0.1f);
            var keys = new List<UiButton>();
            MenuScreen.Top!.Object.GetInChildren(keys);
            // Groups the keys by what they show. A label shared by two keys is reported with its
            // language.
            Assert.Equal([], keys.GroupBy(static key => MenuKit.LabelOf(key).Text).Where(static alike => alike.Count() > 1).Select(alike => $"{language}: {alike.Key}"));
            // Closed so that the next language gets a keypad of its own, not a second one on top.
            MenuScreen.Top.Close();
        }
    }

    /// <summary>
    /// Three seconds let the menu come up and take the focus before any key is pressed.
    /// </summary>
    private static void OpenMenu()
    {
        Loop.Start("MainMenu");
        Loop.StepFor(3f);
    }

    /// <summary>Says something when it is asked, sooner or later.</summary>
    private sealed class Desk : MenuScreen
    {
        /// <summary>
        /// Infinity means that nothing is due, so Animate returns early in each frame.
        /// </summary>
        private double _at = double.PositiveInfinity;

        public string Comes { get; set; } = "";

        protected override void Build() => Body.Grid(2).Button("ASK", Ask);

        protected override void Animate()
        {
            if (Clock.RealTime < _at) return;
            // Cleared before speaking, or the notice would be asked for again in every frame that
            // follows.
            _at = double.PositiveInfinity;
            Say();
        }

        /// <summary>
        /// "at once" speaks within the press itself, "answered" after an await of 0.3 seconds, and
        /// "by the page" only sets a time for Animate. All three end in the same notice, so that
        /// only the way it comes differs.
        /// </summary>
        private async void Ask()
        {
            if (Comes == "by the page") _at = Clock.RealTime + 0.3;
            if (Comes == "answered") await Wait.RealSeconds(this, 0.3f);
            if (Comes != "by the page") Say();
        }

        private static void Say() => ConfirmDialog.Notice("SAID", "", "OK", null);
    }

    private sealed class TwoButtons : MenuScreen
    {
        public List<string> Pressed { get; } = [];

        protected override string Title => "TWO BUTTONS";

        protected override void Build()
        {
            var line = Body.Grid(2);
            // The name is captured anew in each pass, so a button adds its own and not the last
            // one.
            foreach (var name in (ReadOnlySpan<string>)["FIRST", "SECOND"]) line.Button(name, () => Pressed.Add(name));
        }
    }
}
