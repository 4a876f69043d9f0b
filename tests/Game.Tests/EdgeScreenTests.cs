/*
 * Opens menu pages in a stepped loop and compares what they say with the settings, device and
 * downloads behind them. A test sets static state such as the device profile, options or match
 * mode, opens a page and steps the loop so that the page can fill itself. Two helpers read the
 * result: one joins a page's texts, the other turns the help on controls into rows by name. State
 * that a page shows has to be set before it opens, and input needs a step before its result is
 * checked.
 */
namespace Quellor.Game.Tests;

/// <summary>Controls, licences, credits and downloads say what is true and let everybody go on.</summary>
public sealed class EdgeScreenTests : GameTest
{
    /// <summary>
    /// Hidden texts are joined in, too, so a match proves that the words are on the page and not
    /// that they are in view. The page must be open, or the lookup gives null and this throws.
    /// </summary>
    private static string Said<T>() where T : MenuScreen, new()
    {
        var texts = new List<UiText>();
        MenuScreen.Find<T>()!.Object.GetInChildren(texts, includeInactive: true);
        return string.Join('\n', texts.Select(static text => text.Text));
    }

    /// <summary>Rows with the keys beside them.</summary>
    private static Dictionary<string, string> Controls()
    {
        MenuScreen.Open<ControlsPage>();
        Loop.StepFor(0.1f);
        var buttons = new List<UiButton>();
        MenuScreen.Find<ControlsPage>()!.Object.GetInChildren(buttons);
        // The key is the full object name, such as Row_Fire, and the value is label and keys
        // joined by spaces. Two rows of one name would throw here, and a missing row throws where
        // a test looks it up.
        var rows = buttons.Where(static row => row.Object.Name.StartsWith("Row_", StringComparison.Ordinal)).ToDictionary(static row => row.Object.Name, static row =>
        {
            var texts = new List<UiText>();
            row.Object.GetInChildren(texts);
            return string.Join(' ', texts.Select(static text => text.Text));
        });
        MenuScreen.Find<ControlsPage>()!.Close();
        return rows;
    }

    [Fact]
    public void A_new_key_changes_the_rows_that_name_its_action_and_no_others()
    {
        Scenes.LoadNow("MainMenu");
        foreach (var binding in GameSettings.Rebindable)
        {
            var before = Controls();
            GameSettings.SetKey(binding.action, "key/f9");
            // A changed row that doesn't name F9 fails below, which is how a change to some other
            // action's row is caught.
            var changed = Controls().Where(row => row.Value != before[row.Key]).ToArray();
            Assert.NotEmpty(changed);
            Assert.All(changed, static row => Assert.Contains("F9", row.Value));
            GameSettings.SetKey(binding.action, "");
            Assert.Equal(before, Controls());
        }
    }

    [Fact]
    public void Buttons_of_a_mouse_are_called_alike_in_the_help_and_the_settings()
    {
        Scenes.LoadNow("MainMenu");
        Loc.Choice = "de";
        Assert.Contains("MAUS LINKS", Controls()["Row_Fire"]);
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.1f);
        // In the help, label and keys are joined, so there the words need only be contained; here
        // the value has an object of its own and must match exactly.
        Assert.Equal("MAUS LINKS", MenuScreen.Find<SettingsMenu>()!.Transform.FindDeep("Row_Fire")!.Find("Value")!.Object.Get<LocText>()!.Text);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_phone_that_feels_how_it_is_held_names_the_button_that_steers_by_it(bool feels)
    {
        // Both cases use the same phone but for this flag, so TILT can only come and go with it.
        Device.Profile = DeviceProfile.SimulatedPhone with { HasMotionSensors = feels };
        Assert.Equal(feels, Controls()["Row_Guided missile"].Contains("TILT", StringComparison.Ordinal));
    }

    /// <summary>Where he leads nobody, a pad's cross alone brings his gear. In most matches it gives orders.</summary>
    [Fact]
    public void After_a_room_the_menu_names_the_buttons_that_bring_gear_in_any_match()
    {
        Gamepad.Connect("Pad");
        Scenes.LoadNow("MainMenu");
        InputDevices.Tap("pad/dpad/up");
        Loop.StepFor(0.3f);
        MatchConfig.mode = MatchMode.Coop;
        Assert.Contains("LB", Controls()["Row_Claymore"]);
    }

    [Fact]
    public void Left_handed_players_read_on_which_side_they_walk_and_look()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Options.TouchLeftHanded.Set(true);
        Scenes.LoadNow("MainMenu");
        var rows = Controls();
        Assert.Contains("RIGHT SIDE", rows["Row_Move"]);
        Assert.Contains("LEFT SIDE", rows["Row_Look"]);
    }

    [Fact]
    public void Air_support_is_called_on_the_glass_as_its_button_reads()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Options.TouchSimple.Set(false);
        Options.TouchClean.Set(false);
        Scenes.LoadNow("MainMenu");
        Assert.Contains("STRIKE", Controls()["Row_Air support"]);
    }

    /// <summary>
    /// In the expected text a key stands bare, other words get a leading dash, and a space parts
    /// the pieces. [LB+X] gives the keys LB and X with a plain + between them, while in [+] and
    /// [NUMPAD +] the plus belongs to the key. Likewise []] is the key ], and a bracket that is
    /// never closed still makes a key of what follows it.
    /// </summary>
    [Theory]
    [InlineData("HOLD [LB+X] / [WHEEL]", "-HOLD LB -+ X -/ WHEEL")]
    [InlineData("[+]", "+")]
    [InlineData("[]] / [NUMPAD +]", "] -/ NUMPAD +")]
    [InlineData("[A", "A")]
    [InlineData("NOT SET", "-NOT SET")]
    public void Keys_are_found_in_a_line(string line, string pieces) =>
        Assert.Equal(pieces, string.Join(' ', ControlsPage.Pieces(line).Select(static piece => piece.IsKey ? piece.Text : "-" + piece.Text)));

    [Fact]
    public void Licences_are_cut_at_lines_and_marks()
    {
        var line = new string('x', 99);
        var text = string.Join('\n', Enumerable.Repeat(line, 30).Prepend("@@H One").Append("@@M note").Append("@@H").Append(""));
        Assert.Equal(["Heading 3", "Body 2399", "Body 599", "Note 4", "Body 3"], LicencesPage.Read(text).Select(static block => $"{block.Kind} {block.Text.Length}"));
    }

    [Fact]
    public void One_press_leads_to_the_end_of_all_licences()
    {
        var before = LicencesPage.Unpacked;
        // Makes 1001 lines, over 100,000 characters. The former source is put back in the finally
        // block, as this static would outlast a failed assertion.
        LicencesPage.Unpacked = static () => string.Join('\n', Enumerable.Repeat(new string('x', 99), 1000).Append("The last line"));
        try
        {
            Scenes.LoadNow("MainMenu");
            Loop.StepFor(0.3f);
            MenuScreen.Open<LicencesPage>();
            Loop.StepFor(0.3f);
            Press("key/end");
            Assert.Contains("The last line", Said<LicencesPage>());
            var scroll = MenuScreen.Find<LicencesPage>()!.Object.GetInChildren<UiScroll>()!;
            // Finding the words isn't enough, since hidden text is read as well: the scroll must
            // also stand within one unit of its end.
            Assert.InRange(scroll.Range - scroll.Offset, 0f, 1f);
        }
        finally
        {
            LicencesPage.Unpacked = before;
        }
    }

    [Fact]
    public void Credits_run_once_for_all_who_asked_and_can_be_left()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        var done = "";
        CreditsRoll.Play(() => done += "a");
        Assert.Equal(0f, MenuScreen.Find<CreditsRoll>()!.Object.GetInChildren<CanvasGroup>()!.Alpha);
        // A second call while the roll runs joins it. One escape then ends it for both, in the
        // order they asked and once each, hence ab.
        CreditsRoll.Play(() => done += "b");
        Loop.StepFor(2f);
        Assert.Contains("THANK YOU FOR PLAYING", Said<CreditsRoll>());
        InputDevices.Tap("key/escape");
        Loop.StepFor(1.5f);
        Assert.Equal("ab", done);
        CreditsRoll.Play(() => done += "c");
        // Nothing feeds a release, so space stays down. After 13 seconds nobody has been told yet,
        // after 17 the third caller has, and the first two aren't called again.
        InputDevices.Feed("key/space", 1f);
        Loop.StepFor(13f);
        Assert.Equal("ab", done);
        Loop.StepFor(4f);
        Assert.Equal("abc", done);
        Assert.Null(MenuScreen.Find<CreditsRoll>());
    }

    [Fact]
    public void Who_waits_for_a_map_is_told_and_goes_on_when_it_is_there()
    {
        var store = new SimulatedMapPacks(seconds: 4f) { Instead = 5 };
        MapPackDelivery.ResetStatics();
        // The store goes in after the reset and before Boot, so that Boot already finds the
        // simulated one.
        MapPackDelivery.Store = store;
        MapPackDelivery.Boot();
        Scenes.LoadNow("MainMenu");
        var (ready, cancelled) = (false, false);
        Profile.AddXP(Profile.XpForRank(60));
        MatchConfig.mapId = "redline";
        MenuScreen.Open<MapPage>();
        Loop.StepFor(0.1f);
        Assert.Contains("DOWNLOADS WHEN ", Said<MapPage>());
        MapDownloadScreen.Run(MapCatalog.Get("redline"), () => ready = true, () => cancelled = true);
        Loop.StepFor(1f);
        Assert.Contains("DOWNLOAD FAILED", Said<MapDownloadScreen>());
        store.Instead = null;
        // Run isn't called again: the open screen has to take up the failed download by itself,
        // then report and close.
        Loop.StepFor(20f);
        Assert.True(ready);
        Assert.False(cancelled);
        Assert.False(MapDownloadScreen.IsOpen);
        Loop.StepFor(0.1f);
        // The longer words have to go once redline is there. Plain DOWNLOAD stays on the page
        // until chaffmoor has come too, and as it is part of the longer words, it can only be
        // ruled out at the end.
        Assert.DoesNotContain("DOWNLOADS WHEN ", Said<MapPage>());
        Assert.Contains("DOWNLOAD", Said<MapPage>());
        MapPackDelivery.Request("chaffmoor", playerAsked: false);
        Loop.StepFor(15f);
        Assert.DoesNotContain("DOWNLOAD", Said<MapPage>());
        // The next one is there already.
        ready = false;
        MapDownloadScreen.Run(MapCatalog.Get("redline"), () => ready = true);
        // No step lies between, so for a map that is there Run must call back before it returns.
        Assert.True(ready);
        Assert.Empty(Errors);
    }

    /// <summary>Phones' own back isn't known to everybody, and one of the two answers may delete something. On a computer, the first tap comes after keys or a mouse.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_finger_gets_out_of_a_question_whose_answers_both_do_something(bool onTablet)
    {
        if (onTablet) Device.Profile = DeviceProfile.SimulatedTablet;
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        var said = "";
        ConfirmDialog.AskBack("ONLINE DATA NOT DELETED", "", "TRY AGAIN", "DELETE ONLY HERE", () => said += "yes", () => said += "no", () => said += "back");
        Loop.StepFor(0.6f);
        var back = Scenes.FindObject("Hint_BACK")!.Get<UiRect>()!;
        // Aims at the middle of the hint. Down and up are a step apart, so the tap spans more than
        // one frame.
        var finger = TouchScreen.Land(back.ToScreen(back.Size * 0.5f));
        Loop.StepFor(0.05f);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.1f);
        Assert.Equal("back", said);
    }

    [Fact]
    public void A_long_address_stays_within_its_field()
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.2f);
        ServicePlace.Chosen = new ServiceAddress("my-family-plays.here.example.org", 7790);
        SettingsMenu.Open(section: "ONLINE");
        Loop.StepFor(0.1f);
        var text = Scenes.FindObject("Row_Online service")!.GetInChildren<UiInput>()!.Label!;
        Assert.Equal("MY-FAMILY-PLAYS.HERE.EXAMPLE.ORG:7790", text.Text);
        // Without a width limit the text is measured on one line, at the size it is drawn in. The
        // lower bound of 1 rules out an empty measurement.
        Assert.InRange(text.Measure(text.Text, text.DrawnFontSize, float.PositiveInfinity).Width, 1f, text.Rect.Width);
    }

    /// <summary>Whoever plays a whole evening on a full disk would find nothing of it the next day.</summary>
    [Fact]
    public void A_disk_that_fills_up_is_told_in_the_menu_for_as_long_as_it_is_full()
    {
        var folder = Directory.CreateTempSubdirectory("quellor-full-").FullName;
        Preferences.Open(folder);
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(1.5f);
        Assert.Equal("", Told());
        // Long texts get files of their own, and nothing can be written where a folder stands.
        string[] taken = [.. Enumerable.Range(1, 500).Select(text => Path.Combine(folder, $"text-{text}"))];
        // With all names from 1 to 500 taken, it doesn't matter which of them the long text would
        // get.
        foreach (var place in taken) Directory.CreateDirectory(place);
        Preferences.Set("quellor.long", new string('x', 5_000));
        Assert.False(Preferences.Flush());
        Loop.StepFor(1.5f);
        Assert.Equal(DataFolder.NotKept, Told());
        foreach (var place in taken) Directory.Delete(place);
        // Nothing is set again: a Flush that failed must leave things so that a later one can
        // succeed.
        Assert.True(Preferences.Flush());
        Loop.StepFor(1.5f);
        Assert.Equal("", Told());
        Preferences.Close();
        Directory.Delete(folder, recursive: true);

        static string Told() => Scenes.FindObject("Trouble")?.Get<LocText>()?.Text ?? "";
    }

    [Theory]
    [InlineData(false, "key/enter", "key/escape")]
    [InlineData(false, "pad/south", "pad/east")]
    [InlineData(true, "key/enter", "key/escape")]
    [InlineData(true, "pad/south", "pad/east")]
    public void Each_page_of_help_closes_to_the_row_it_was_opened_from(bool inMatch, string press, string back)
    {
        Gamepad.Connect("Pad");
        Scenes.LoadNow(inMatch ? "Zirodidez" : "MainMenu");
        Loop.StepFor(0.5f);
        if (inMatch)
        {
            GameSession.I!.SetPaused(true);
            Loop.StepFor(0.5f);
            MenuScreen.Find<PauseMenu>()!.Select(PauseMenu.Choice.Settings);
        }
        else UiEvents.Select(Scenes.FindObject("Settings"));
        Press(press, after: 1.2f);
        // A match visits only the page on controls, the main menu all three. Each row is selected
        // before the press, as that is where closing must lead back to.
        foreach (var page in (ReadOnlySpan<string>)(inMatch ? ["Row_Controls"] : ["Row_Controls", "Row_Credits", "Row_Licences"]))
        {
            MenuScreen.Find<SettingsMenu>()!.Show(page == "Row_Controls" ? SettingsMenu.Tab.Controls : SettingsMenu.Tab.Account);
            UiEvents.Select(Scenes.FindObject(page));
            Loop.StepFor(0.3f);
            Press(press, after: 1.2f);
            Assert.IsNotType<SettingsMenu>(MenuScreen.Top);
            Press(back, after: 1.2f);
            Assert.IsType<SettingsMenu>(MenuScreen.Top);
            Assert.Equal(page, UiEvents.Selected?.Name);
        }

        Press(back, after: 1.2f);
        Assert.Equal(inMatch ? "SETTINGS" : "Settings", UiEvents.Selected?.Name);
        // Coming back from help must not let a paused match run on: its clock stays stopped, while
        // the menu's runs.
        Assert.Equal(inMatch ? 0f : 1f, Clock.Scale);
        Assert.Empty(Errors);
    }
}
