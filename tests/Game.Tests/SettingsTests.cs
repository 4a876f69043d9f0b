/*
 * Checks the settings: what is made of stored values, how keys and pad buttons are bound, and how
 * the pages behave under keyboard, mouse, pad and finger. Most tests open a section, step the loop
 * until its rows stand, pick a row by its object's name, feed it input and then read the stored
 * option or the text on the row. The steps in between matter, because a press has to be seen and
 * let go before the next one counts. Device profile, pads, screen size and bindings are shared by
 * the whole game, and many tests change them while a page is open, to see whether it follows.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

public sealed class SettingsTests : GameTest
{
    [Fact]
    public void Old_and_broken_files_give_sound_options()
    {
        // None of these may be taken over as it stands: 90 becomes 80, the NaN becomes 1, palette
        // 1 is read as Deuteranopia, and 0 for the full screen becomes a window. They have to be
        // stored before Load, which is what reads them.
        Preferences.Set("zorvik.settings.fov", 90f);
        Preferences.Set("zorvik.settings.cameraShake", float.NaN);
        Preferences.Set("zorvik.settings.markerPalette", 1);
        Preferences.Set("zorvik.fullscreen", 0);
        Preferences.Set("zorvik.settings.aimAssistLevel", 3);
        GameSettings.Load();
        Assert.Equal(80f, GameSettings.Fov);
        Assert.Equal(1f, GameSettings.CameraShake);
        Assert.Equal((int)GameSettings.Palette.Deuteranopia, GameSettings.MarkerPalette);
        Assert.Equal(GameSettings.WindowWindowed, GameSettings.WindowMode);
        // The first pad helps as much as the glass did.
        Assert.Equal(AimAssistLevel.High, ControllerSettings.AssistLevel);
    }

    [Fact]
    public void A_size_that_the_screen_does_not_offer_is_named_as_it_is()
    {
        // The size chosen differs from the one the screen has. The row must name the choice even
        // though it isn't among the sizes on offer.
        GameSettings.SetResolution((1366, 701));
        Screen.Resize(1280, 720);
        SettingsMenu.Open(section: "VIEW");
        Loop.StepFor(0.1f);
        Assert.Equal("1366 x 701", Named());
        // Without a choice, whoever leaves the full screen gets a window that fits on it.
        Options.Resolution.Forget();
        // With the choice forgotten, the same row has to name the size that the window has now.
        Screen.Resize(1853, 1042);
        Loop.StepFor(0.1f);
        Assert.Equal("1853 x 1042", Named());

        // Reads the option that the row shows. Without such a row control it gives an empty text,
        // so the assert fails with a plain comparison.
        static string Named() => Scenes.FindObject("Row_Resolution")!.GetInChildren<MenuChoice>() is { } row ? row.options[row.index] : "";
    }

    [Fact]
    public void The_graphics_page_names_the_size_to_which_its_window_is_dragged()
    {
        SettingsMenu.Open(section: "GRAPHICS");
        // No step of the loop lies between this and the check, so the page has to follow the
        // change of size itself and not wait for the next frame.
        Screen.Resize(1366, 701);
        Assert.Contains(Scenes.FindAll<LocText>(includeInactive: true), static text => text.Text == "1366 x 701");
    }

    /// <summary>On a large screen it would look blurred otherwise, whatever is chosen.</summary>
    [Fact]
    public void The_preview_has_as_many_pixels_as_its_place_on_the_screen()
    {
        Screen.Resize(3840, 2160);
        new SceneObject("Eye") { Tag = "Main" }.Add<Camera>();
        SettingsMenu.Open(section: "GRAPHICS");
        Loop.StepFor(0.1f);
        var place = Scenes.FindObject("Preview")!.Get<UiRect>()!;
        var picture = place.Object.GetInChildren<UiRawImage>()!.Texture!;
        // On this screen one unit of the layout is two pixels wide and high. A place of 400 by 200
        // units would need a picture of 800 by 400.
        Assert.Equal(2f * place.Size, new Vector2(picture.Width, picture.Height));
    }

    /// <summary>He has never chosen a size, only made his window smaller.</summary>
    [Fact]
    public void Who_goes_from_a_small_window_to_the_full_screen_gets_all_of_its_pixels()
    {
        ((HeadlessPlatform)Device.Platform).DesktopSize = (1920, 1080);
        GameSettings.SetWindowMode(GameSettings.WindowWindowed);
        // Dragging the window isn't a choice of size. If it were stored as one, the full screen
        // would come up with 1000 x 600 instead of the desktop's 1920 x 1080.
        Screen.Resize(1000, 600);
        GameSettings.SetWindowMode(GameSettings.WindowFullscreen);
        Assert.Equal((1920, 1080), (Screen.Width, Screen.Height));
    }

    [Fact]
    public void Prompts_follow_bindings_and_the_pad_in_hand()
    {
        // Three states of a binding: without one the default that is passed in counts, "none"
        // leaves the action without a key and shows a dash, and an empty text removes the choice,
        // so the default is back.
        Assert.Equal("[E]", GameSettings.KeyText("Grenade", "key/e"));
        GameSettings.SetKey("Grenade", "none");
        Assert.Equal("[-]", GameSettings.KeyText("Grenade", "key/e"));
        GameSettings.SetKey("Grenade", "");
        Assert.Equal("[E]", GameSettings.KeyText("Grenade", "key/e"));

        // Makes the prompts speak of a pad although none is connected.
        GameSettings.PromptsOverride = GameSettings.PromptScheme.Gamepad;
        Assert.Equal(["[LB+RB]", "[LB+LEFT]", "HOLD [B]", "[X]"], Prompts("Flashbang", "Claymore", "Prone", "Interact"));
        ControllerSettings.SetGlyphs(PadGlyphMode.PlayStation);
        Assert.Equal(["[L1+R1]", "[L1+LEFT]", "HOLD [CIRCLE]", "[SQUARE]"], Prompts("Flashbang", "Claymore", "Prone", "Interact"));
        // In this mode the claymore is on D-PAD LEFT alone, without the shoulder. To put it on the
        // shoulder itself would still clash with the layer that this button opens.
        MatchConfig.mode = MatchMode.Coop;
        Assert.Equal(["[D-PAD LEFT]"], Prompts("Claymore"));
        Assert.True(GameSettings.PadLayerClash("Claymore", "pad/leftShoulder"));
        // Rewards are taken with the shift button also where nothing else needs it.
        Assert.Null(KeyBindRules.RebindPad("Reward1", "pad/dpad/left"));
        // The two have changed places: the reward took the claymore's direction, and the claymore
        // went to the square where the reward was. Now that they share the layer again, both
        // prompts name L1.
        Assert.Equal(["[L1+LEFT]", "[L1+SQUARE]"], Prompts("Reward1", "Claymore"));

        static string[] Prompts(params string[] actions) => [.. actions.Select(action => GameSettings.KeyText(action, ""))];
    }

    /// <summary>Keys go by their place. A French board has a Z where an English one has its W, and a Q for its A.</summary>
    [Fact]
    public void Keys_are_called_as_they_are_on_the_players_own_board()
    {
        // The names before the change, for comparison. The page is then opened with them, so its
        // rows have to be renewed while they are shown.
        Assert.Equal(("[Q]", "WASD"), (GameSettings.KeyText("Flashbang", ""), GameSettings.MoveKeysText()));
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.1f);
        // Maps the place of a key to the letter printed there. W, A, S, D then read as Z, Q, S, D,
        // since S and D have no entry and keep their own names.
        Device.Profile = Device.Profile with { KeyLetters = new Dictionary<string, char> { ["w"] = 'Z', ["q"] = 'A', ["a"] = 'Q', ["semicolon"] = 'M' } };
        Loop.StepFor(0.1f);
        Assert.Equal(("[A]", "ZQSD", "M"), (GameSettings.KeyText("Flashbang", ""), GameSettings.MoveKeysText(), GameSettings.KeyLabel("key/semicolon")));
        string[] shown = [.. Scenes.FindAll<LocText>().Select(static text => text.Text)];
        Assert.Contains("A / E", shown);
        Assert.Equal((",", "NUMPAD 5", "NUMPAD +"), (GameSettings.KeyLabel("key/comma"), GameSettings.KeyLabel("key/numpad5"), GameSettings.KeyLabel("key/numpadPlus")));
        Loc.Choice = "ja";
        // The name of the numpad is translated, while the number or sign behind it stays as it is.
        Assert.Equal(("テンキー 5", "テンキー +"), (Loc.Key("NUMPAD 5"), Loc.Key("NUMPAD +")));
        Loc.Choice = "en";
        Assert.Equal("Z", Scenes.FindObject("Row_Move forward")!.Transform.Find("Value")!.Object.Get<LocText>()!.Text);
    }

    /// <summary>
    /// RebindPad returns null when the button was given, and otherwise a text that says why not. A
    /// button or key in use is exchanged where that is possible, so that the other action isn't
    /// left without one.
    /// </summary>
    [Fact]
    public void Rebinding_exchanges_and_leaves_nothing_without_a_control()
    {
        Rebind("Jump", "key/c");
        // C belonged to Crouch, which gets the Space that Jump gave up. The way back must restore
        // both.
        Assert.Equal(("key/c", "key/space"), (Key("Jump"), Key("Crouch")));
        Rebind("Jump", "key/space");
        Assert.Equal(("key/space", "key/c"), (Key("Jump"), Key("Crouch")));
        // Rows without a key give an empty text and are left out. What remains must be one fewer
        // than there are rows and all different, so one row may be empty and no two may share a
        // key.
        Assert.Equal(GameSettings.Rebindable.Length - 1, GameSettings.Rebindable.Select(row => Key(row.action)).Where(key => key.Length > 0).Distinct().Count());

        Assert.Null(KeyBindRules.RebindPad("Jump", "pad/north"));
        // Swap and Launcher are on one button and move together when Jump takes it. That is why
        // Launcher can't be bound by itself and sends the player to the row of Swap.
        Assert.Equal(("pad/north", "pad/south", "pad/south"), (Pad("Jump"), Pad("Swap"), Pad("Launcher")));
        Assert.Equal("REBIND SWAP WEAPON", KeyBindRules.RebindPad("Launcher", "pad/rightShoulder"));

        // The shift button can't go where an action waits for it to be held.
        Assert.Equal("RB USED BY Flashbang", Loc.T(KeyBindRules.RebindPad("Grenade", "pad/leftShoulder")!));
        // The refusal has changed nothing: both actions still have the buttons they had before.
        Assert.Equal(("pad/rightShoulder", "pad/leftShoulder"), (Pad("Grenade"), Pad("CmdFocus")));
        // It changes places with a reward.
        GameSettings.ResetPads();
        Assert.False(GameSettings.PadLayerClash("CmdFocus", "pad/north"));
        Assert.Null(KeyBindRules.RebindPad("Swap", "pad/leftShoulder"));
        // Swap, Launcher and Reward2 go to the shoulder together, and CmdFocus gets the button
        // they left. The way back must bring all four to where they began.
        Assert.Equal(("pad/leftShoulder", "pad/leftShoulder", "pad/north", "pad/leftShoulder"), (Pad("Swap"), Pad("Launcher"), Pad("CmdFocus"), Pad("Reward2")));
        Assert.Null(KeyBindRules.RebindPad("Swap", "pad/north"));
        Assert.Equal(("pad/north", "pad/north", "pad/leftShoulder", "pad/north"), (Pad("Swap"), Pad("Launcher"), Pad("CmdFocus"), Pad("Reward2")));

        // Tab and Enter belong to actions that don't exchange, so Rebind refuses and names the one
        // that uses the key.
        Assert.Equal("TAB USED BY SCOREBOARD", Loc.T(KeyBindRules.Rebind(GameSettings.Rebindable[0], "key/tab")!));
        Assert.Equal("ENTER USED BY READY", Loc.T(KeyBindRules.Rebind(GameSettings.Rebindable[0], "key/enter")!));

        static string Key(string action) => GameSettings.KeyFor(action, "");
        // Falls back on the pad's default, so it shows the button that works even where nothing
        // was ever chosen.
        static string Pad(string action) => GameSettings.PadFor(action, GameSettings.PadDefault(action)!);
        static void Rebind(string action, string key) => KeyBindRules.Rebind(Array.Find(GameSettings.Rebindable, row => row.action == action), key);
    }

    /// <summary>It let Enter be taken, and knew no rewards on F5 or Y.</summary>
    [Fact]
    public void Keys_from_an_older_game_fall_on_nobody_elses()
    {
        // Written straight into the preferences, past the rules that would have refused or
        // exchanged them. Load has to sort them out.
        foreach (var (action, key) in ((string, string)[])[("Reload", "key/enter"), ("Melee", "key/r"), ("Flashbang", "key/v"), ("Claymore", "key/f5"), ("Swap", "key/f6")])
            Preferences.Set($"zorvik.settings.bind.{action}", key);
        foreach (var (action, button) in ((string, string)[])[("Swap", "pad/leftShoulder"), ("Launcher", "pad/leftShoulder"), ("CmdFocus", "pad/north"), ("Claymore", "pad/leftShoulder")])
            Preferences.Set($"zorvik.settings.padbind.{action}", button);
        GameSettings.Load();
        // CmdFocus and Claymore keep what was stored, and Reward2 gives way to D-pad left.
        Assert.Equal(["pad/north", "pad/leftShoulder", "pad/dpad/left"], ((string[])["CmdFocus", "Claymore", "Reward2"]).Select(static action => GameSettings.PadFor(action, GameSettings.PadDefault(action)!)));
        // Reload can't stay on Enter and gets Q, which Flashbang left for V. Claymore keeps F5, so
        // Reward1 goes to H. Swap keeps F6, and Reward2 is left without a key, as the empty text
        // shows.
        Assert.Equal(["key/q", "key/r", "key/v", "key/f5", "key/h", "key/f6", ""], ((string[])["Reload", "Melee", "Flashbang", "Claymore", "Reward1", "Swap", "Reward2"]).Select(static action => GameSettings.KeyFor(action, "")));
    }

    [Fact]
    public void Fingers_hit_every_row_and_chip_on_a_phone()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Screen.Resize(2400, 1080);
        SettingsMenu.Open();
        var settings = Scenes.FindFirst<SettingsMenu>()!;
        var images = new List<UiImage>();
        // Goes through all tabs and measures the images that take a touch and are either a row or
        // a chip's Hit. The height in units is turned into millimetres and must be at least 7. The
        // message names tab, row and height.
        foreach (var tab in Enum.GetValues<SettingsMenu.Tab>())
        {
            settings.Show(tab);
            Loop.StepFor(0.1f);
            settings.Object.GetInChildren(images);
            foreach (var image in images)
                if (image.IsTarget && image.Object.Name is var name && (name.StartsWith("Row_", StringComparison.Ordinal) || name is "Hit"))
                    Assert.True(image.Rect.Height * MenuKit.MmPerUnit >= 7f, $"{tab}: {name} is {image.Rect.Height * MenuKit.MmPerUnit:0.0} mm high");
        }
    }

    [Fact]
    public void A_key_is_captured_from_the_row_and_works_at_once()
    {
        SettingsMenu.Open();
        var settings = Scenes.FindFirst<SettingsMenu>()!;
        settings.Show(SettingsMenu.Tab.Controls);
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Melee"));
        Press("key/enter");
        // This key confirms in menus too. While the row waits, it has to become the new key and
        // must not press the row again.
        Press("key/numpadEnter");
        Assert.Equal("key/numpadEnter", GameSettings.KeyFor("Melee", "key/v"));
        // The wait is over by now, so Escape closes the settings and isn't taken for a key.
        Press("key/escape");
        Assert.False(SettingsMenu.IsOpen);
    }

    /// <summary>The click that is awaited neither presses the row again nor takes the trigger from whoever clicks beside it.</summary>
    [Fact]
    public void Walking_and_firing_go_where_the_player_wants_them()
    {
        // Needs a running match, because the bindings are checked in the end by what the player's
        // input reader makes of them.
        Loop.Start("Zirodidez");
        SettingsMenu.Open();
        Scenes.FindFirst<SettingsMenu>()!.Show(SettingsMenu.Tab.Controls);
        Loop.StepFor(0.3f);
        Rebind("Row_Move forward", "key/upArrow");
        Rebind("Row_Melee", "mouse/leftButton");
        // This must leave the menu open, since the rows after it are still to be used.
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.1f);
        Rebind("Row_Melee", "mouse/middleButton");
        Rebind("Row_Fire", "mouse/rightButton");
        // Fire goes from the left to the right button, and Aim, which had the right one, gets the
        // left. That comes out only if Melee didn't keep the left button from the attempt above.
        Assert.Equal(["key/upArrow", "mouse/middleButton", "mouse/rightButton", "mouse/leftButton"], ((string[])["Forward", "Melee", "Fire", "Aim"]).Select(static action => GameSettings.KeyFor(action, "")));
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.3f);
        Assert.False(SettingsMenu.IsOpen);
        // Both are fed and not let go, so they still count as held when the frame is read. The
        // right button now fires and no longer aims.
        InputDevices.Feed("key/upArrow", 1f);
        InputDevices.Feed("mouse/rightButton", 1f);
        Loop.StepFor(0.1f);
        var frame = Scenes.FindFirst<PlayerInputReader>()!.Frame;
        Assert.Equal((Vector2.UnitY, true, false), (frame.move, frame.fireHeld, frame.aimHeld));

        // Enter begins the wait, and the second press is the answer. Each is let go before the
        // next, or the two would run into one.
        static void Rebind(string row, string path)
        {
            UiEvents.Select(Scenes.FindObject(row));
            foreach (var press in (string[])["key/enter", path])
            {
                InputDevices.Feed(press, 1f);
                Loop.StepFor(0.1f);
                InputDevices.Feed(press, 0f);
                Loop.StepFor(0.1f);
            }

            // When something had to give way, a dialog says so. It gets time to open before it is
            // confirmed, and time to close before the next row is selected.
            if (!ConfirmDialog.IsOpen) return;
            Loop.StepFor(0.3f);
            InputDevices.Tap("key/enter");
            Loop.StepFor(0.3f);
        }
    }

    /// <summary>A tablet may have no key that would end it.</summary>
    [Fact]
    public void A_finger_ends_the_wait_for_a_key()
    {
        SettingsMenu.Open();
        Scenes.FindFirst<SettingsMenu>()!.Show(SettingsMenu.Tab.Controls);
        Loop.StepFor(0.3f);
        Scenes.FindObject("Row_Melee")!.Get<UiButton>()!.Click();
        Loop.StepFor(0.3f);
        // While a key is awaited, input doesn't move the selection, so arrows and Enter can be
        // bound too. The flag therefore tells whether a row is still waiting.
        Assert.False(UiEvents.SendNavigation);
        // Touches the corner of the screen, away from the row, and that has to end the wait.
        Thumbs.Tap(Vector2.One);
        Loop.StepFor(0.3f);
        Assert.True(UiEvents.SendNavigation);
    }

    /// <summary>
    /// Changes the rows one after the other with real input, compares what the game goes by before
    /// and after, and then starts the game anew from the same folder to see whether all of it was
    /// kept.
    /// </summary>
    [Fact]
    public void Every_row_changed_in_a_match_is_in_force_at_once_and_after_a_restart()
    {
        // A real folder on the disk, since the second start has to find there what the first one
        // stored.
        var folder = Directory.CreateTempSubdirectory("quellor-settings-").FullName;
        Preferences.Open(folder);
        GameSettings.SetCinematics(GameSettings.CinematicsOff);
        Loop.Start("Zirodidez");
        Gamepad.Connect("Pad");
        Loop.StepFor(0.5f);
        Press("key/escape");
        Loop.StepFor(0.3f);
        Press("key/o");
        Loop.StepFor(0.3f);
        // Taken before anything is changed. Each of its values must be another one at the end.
        var early = InForce();
        // A supply of 47 keys, handed out once each, so that no row is given a key that another
        // got in this test. Dequeue throws if more rows come along than there are keys.
        var free = new Queue<string>([.. "yuiopklm67890".Select(key => $"key/{key}"), .. Enumerable.Range(1, 24).Select(key => $"key/f{key}"), .. Enumerable.Range(0, 10).Select(key => $"key/numpad{key}")]);
        List<string> unchanged = [];
        var refused = 0;
        foreach (var row in AllRows())
        {
            // Name and value are noted before the change, as the row may be made anew by it. It is
            // looked up by this name again at the end of the round.
            var (name, before) = (row.Object.Name, Value(row));
            UiEvents.Select(Control(row).Object);
            // These rows don't hold a value that could be compared: they reset others or open a
            // page of their own.
            if (name.StartsWith("Row_Reset", StringComparison.Ordinal) || name is "Row_Blocked players" or "Row_Controls") continue;
            if (Control(row) is UiInput)
            {
                Press("key/enter");
                InputDevices.Type("7");
                Press("key/enter");
            }
            else if (Control(row) is not UiButton) Press(Control(row) is UiSlider { Value: var value, Max: var most } && value < most ? "key/rightArrow" : "key/leftArrow");
            else
            {
                // Starts the wait. Key rows get the next free key. Pad rows get the left stick's
                // press, or the right one's if they show L3 already, so that the answer differs
                // from what stands there.
                Press("key/enter");
                Press(!name.StartsWith("Row_Pad", StringComparison.Ordinal) ? free.Dequeue() : before.Contains("L3") ? "pad/rightStickPress" : "pad/leftStickPress");
                // A notice says that something else needs the button, or where that is now. Without a refusal, the row must have changed.
                if (ConfirmDialog.IsOpen)
                {
                    // A dialog and the old value together mean a refusal, which is counted and not
                    // held against the row. A dialog with a new value only tells where another
                    // action went, and the row is checked like the rest.
                    var isRefused = Value(row) == before;
                    Loop.StepFor(0.3f);
                    Press("key/enter");
                    Loop.StepFor(0.3f);
                    if (isRefused)
                    {
                        refused++;
                        continue;
                    }
                }
            }

            if (Value(Scenes.FindObject(name)!.Transform) == before) unchanged.Add(name);
        }

        // Joined into one text, so that a failure names the rows that didn't change.
        Assert.Equal("", string.Join(", ", unchanged));
        // Refusals are allowed, but for no more than half of the pad's rows. Otherwise the test
        // would pass even if hardly any could be bound.
        Assert.InRange(refused, 0, GameSettings.PadRebindable.Length / 2);
        // Shown goes through the tabs and so changes which one is open. It is compared with itself
        // after the restart.
        var (shown, late) = (Shown(), InForce());
        Assert.Empty(early.Where((value, i) => value.Equals(late[i])));

        // The order counts: the stored values are closed, a new run begins, and the folder is open
        // again before the match starts and reads it. The pad is connected anew, or its rows would
        // be missing from the comparison.
        Preferences.Close();
        Loop.Begin();
        Preferences.Open(folder);
        Gamepad.Connect("Pad");
        Loop.Start("Zirodidez");
        Loop.StepFor(0.5f);
        Assert.Equal(late, InForce());
        SettingsMenu.Open();
        Loop.StepFor(0.1f);
        Assert.Equal(shown, Shown());
        Preferences.Close();
        Directory.Delete(folder, recursive: true);

        static IEnumerable<Transform> AllRows()
        {
            // Opens each tab only when its turn comes, so the row that is handed out stands on the
            // page that is shown. The names are copied first, and the rows found by them one at a
            // time.
            foreach (var tab in Enum.GetValues<SettingsMenu.Tab>())
            {
                Scenes.FindFirst<SettingsMenu>()!.Show(tab);
                string[] names = [.. Scenes.FindObject("SettingsRows")!.Transform.Children.ToArray().Select(child => child.Object.Name)];
                // A change of language makes them anew.
                foreach (var name in names.Where(static name => name.StartsWith("Row_", StringComparison.Ordinal))) yield return Scenes.FindObject(name)!.Transform;
            }
        }

        static string[] Shown() => [.. AllRows().Select(row => $"{row.Object.Name}: {Value(row)}")];

        static UiSelectable Control(Transform row) => row.Object.GetInChildren<UiSelectable>()!;

        // Reads what the row shows, by the kind of its control. Keys and buttons have no value in
        // the control itself, so their text is taken from the child named Value.
        static string Value(Transform row) => Control(row) switch
        {
            UiSlider slider => $"{slider.Value}",
            MenuChoice choice => choice.options[choice.index],
            UiInput input => input.Text,
            _ => row.Find("Value")!.Object.Get<LocText>()!.Text,
        };

        // What the engine and the match go by, not what the menu says.
        static object[] InForce() =>
        [
            SoundListener.Volume, RenderQuality.Scale, RenderQuality.Level, RenderQuality.ShadowSize, Display.Kind, Display.VerticalSync, Display.FrameCap, Loc.Lang,
            GameSettings.KeyFor("Reload", ""), GameSettings.EnemyColor, GoreRules.BloodEnabled, FxQuality.DroppedMags, MatchConfig.lookSensitivity,
        ];
    }

    [Fact]
    public void A_press_on_the_way_to_other_rows_forgets_no_keys()
    {
        GameSettings.SetKey("Melee", "key/m");
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Reset keys to defaults"));
        // In the first round Enter is pressed twice, and the dialog's first choice has to leave M
        // in place. In the second the left arrow goes to the other choice, and the default V comes
        // back.
        foreach (var after in (string[])["key/m", "key/v"])
        {
            Press("key/enter");
            Loop.StepFor(0.3f);
            Assert.True(ConfirmDialog.IsOpen);
            if (after == "key/v") Press("key/leftArrow");
            Press("key/enter");
            Loop.StepFor(0.3f);
            Assert.Equal(after, GameSettings.KeyFor("Melee", "key/v"));
        }
    }

    [Fact]
    public void A_pad_that_comes_brings_its_rows_and_one_that_goes_ends_its_capture()
    {
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        Assert.Equal("Row_Move forward", UiEvents.Selected?.Name);
        Assert.Null(Scenes.FindObject("Row_Pad Fire"));
        var pad = Gamepad.Connect("Pad");
        Loop.StepFor(0.1f);
        // The new rows came in while this one was selected, and the selection must not jump.
        Assert.Equal("Row_Move forward", UiEvents.Selected?.Name);
        UiEvents.Select(Scenes.FindObject("Row_Pad Fire"));
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f);
        Assert.Equal("PRESS A BUTTON", Shown());
        // The pad goes while its row waits for a button. The wait has to end and the old RT has to
        // be shown again, as no answer can come any more.
        pad.Disconnect();
        Loop.StepFor(0.1f);
        Assert.Equal("RT", Shown());
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.1f);
        // A wait that was still on would have swallowed this Escape.
        Assert.False(SettingsMenu.IsOpen);

        static string Shown() => Scenes.FindObject("Row_Pad Fire")!.Transform.Find("Value")!.Object.Get<LocText>()!.Text;
    }

    /// <summary>On some pads, A lies where others have B.</summary>
    [Fact]
    public void Whoever_takes_another_pad_reads_how_its_buttons_are_called()
    {
        var (first, second) = (Gamepad.Connect("Pad"), Gamepad.Connect("DualSense"));
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        // Both pads stay connected, and the one that was used last decides how buttons are called.
        // The second page checks the way back.
        Take(second);
        Assert.Contains("R2", Said<SettingsMenu>());
        MenuScreen.Open<ControlsPage>();
        Loop.StepFor(0.3f);
        Take(first);
        Assert.Contains("RT", Said<ControlsPage>());

        // Feeds one certain pad through its own object, because a path such as pad/rightTrigger
        // wouldn't say which of the two is meant.
        static void Take(Gamepad pad)
        {
            pad.Feed("rightTrigger", 1f);
            Loop.StepFor(0.1f);
            pad.Feed("rightTrigger", 0f);
            Loop.StepFor(0.1f);
        }

        static IEnumerable<string> Said<T>() where T : MenuScreen
        {
            var said = new List<LocText>();
            MenuScreen.Find<T>()!.Object.GetInChildren(said);
            return said.Select(static text => text.Text);
        }
    }

    /// <summary>He has played with it all evening, and looks for its options only now.</summary>
    [Fact]
    public void Whoevers_pad_has_run_empty_finds_its_rows()
    {
        Loop.Start("MainMenu");
        var pad = Gamepad.Connect("Pad");
        // The pad has to be used before it goes. Its rows then stay on the page although it isn't
        // connected when the settings open.
        Press("pad/leftTrigger");
        pad.Disconnect();
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        Assert.NotNull(Scenes.FindObject("Row_Pad Fire"));
    }

    [Theory]
    [InlineData("en", "Claymore", "dpad/right", "Air support (strike / missile / care package): now on LB + D-PAD LEFT")]
    [InlineData("en", "Melee", "south", "Jump / mantle: now on R3")]
    [InlineData("de", "Melee", "south", "Springen / klettern: jetzt auf R3")]
    public void Who_takes_a_pads_button_from_another_action_reads_where_that_is_now(string language, string action, string button, string told)
    {
        Loc.Choice = language;
        Gamepad.Connect("Pad");
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject($"Row_Pad {action}"));
        Press("key/enter");
        Press($"pad/{button}");
        // The action that lost its button gets the one that was given up: the claymore was on LB +
        // D-PAD LEFT, so air support is there now. The text is compared as it is stored, so the
        // note itself must be in the player's language.
        Assert.Contains(Scenes.FindAll<LocText>(), text => text.Text == told);
    }

    /// <summary>The slashes in an action's name took the sentence apart, and half of it stayed English. The number of a key on the numpad left it for the end of the line.</summary>
    [Theory]
    [InlineData("ru", "", "Взять третью награду: теперь на 1")]
    [InlineData("ja", "key/numpad1", "3つ目の報酬を取る：現在はテンキー 1")]
    public void A_note_on_a_taken_key_is_whole_in_the_players_language(string language, string before, string told)
    {
        Loc.Choice = language;
        // An empty text leaves the default of this slot, in the other case it is on the numpad. F7
        // is then taken from the third reward, which goes to the key that the slot had until now.
        GameSettings.SetKey("Slot1", before);
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Primary weapon / riot shield on the arm"));
        Press("key/enter");
        Press("key/f7");
        Assert.Contains(told, Scenes.FindAll<LocText>().Select(static text => Loc.T(text.Text)));
    }

    /// <summary>Fire and aim would change places.</summary>
    [Theory]
    [InlineData("Row_Aim down sights", "mouse/leftButton", 0.35f, "PRESS A KEY")]
    [InlineData("Row_Pad Melee", "pad/south", 0.1f, "PRESS A BUTTON")]
    public void The_second_half_of_a_double_click_on_a_row_is_no_answer(string name, string chooses, float pause, string awaits)
    {
        Gamepad.Connect("Pad");
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        var row = Scenes.FindObject(name)!;
        UiEvents.Select(row);
        Loop.StepFor(0.1f);
        // A mouse button presses what lies under the pointer, so the pointer has to be on the row.
        // Selecting it alone would do only for the pad.
        Point(row);
        // The first press begins the wait, the second follows after the pause and must not be
        // taken for the answer. The row still asks for a key in the end.
        for (var i = 0; i < 2; i++) Press(chooses, after: pause);
        Assert.Equal(awaits, row.Transform.Find("Value")!.Object.Get<LocText>()!.Text);
    }

    /// <summary>He has come to a row of the keyboard by mistake, and none lies near.</summary>
    [Fact]
    public void Who_has_only_a_pad_gets_out_of_a_row_that_awaits_a_key()
    {
        Gamepad.Connect("DualSense");
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        Press("pad/south");
        Assert.Equal("PRESS A KEY", Shown());
        // The way out is named by the button of the pad in hand, which is called OPTIONS on this
        // one and is pad/start here.
        Assert.Contains(Scenes.FindAll<LocText>(), static text => text.Text == "OPTIONS");
        Press("pad/start");
        Assert.Equal("W", Shown());
        // Shows that the wait has really ended: the pad moves the selection again, and the old W
        // has stayed.
        Press("pad/dpad/down");
        Assert.Equal("Row_Move back", UiEvents.Selected?.Name);

        static string Shown() => Scenes.FindObject("Row_Move forward")!.Transform.Find("Value")!.Object.Get<LocText>()!.Text;
    }

    /// <summary>Other systems switch the board for each language, with one press.</summary>
    [Fact]
    public void Who_types_his_name_goes_on_when_the_keys_change_their_letters()
    {
        SettingsMenu.Open();
        Scenes.FindFirst<SettingsMenu>()!.Show(SettingsMenu.Tab.Account);
        Loop.StepFor(0.5f);
        UiEvents.Select(Scenes.FindObject("Row_Callsign")!.GetInChildren<UiInput>()!.Object);
        Press("key/enter");
        InputDevices.Type("Night");
        // Comes in the middle of a word, and new letters mean new rows. The field must survive
        // that with what is typed so far, so that both halves come out as one name, in capitals.
        Device.Profile = Device.Profile with { KeyLetters = new Dictionary<string, char> { ["w"] = 'Z' } };
        Loop.StepFor(0.1f);
        InputDevices.Type("owl");
        Press("key/enter");
        Assert.Equal("NIGHTOWL", GameSettings.Callsign);
    }

    /// <summary>His finger pulls the list on, and hasn't touched the field.</summary>
    [Fact]
    public void Who_types_his_name_and_goes_on_by_finger_keeps_it_and_sees_no_keypad()
    {
        SettingsMenu.Open(section: "PROFILE");
        Loop.StepFor(0.5f);
        var row = Scenes.FindObject("Row_Callsign")!.Get<UiRect>()!;
        UiEvents.Select(row.Object.GetInChildren<UiInput>()!.Object);
        Press("key/enter");
        InputDevices.Type("NIGHT");
        // Lands at a tenth of the row's width, on its label and beside the field. The finger must
        // end the typing and keep the text, and no keypad may open on top of the settings.
        TouchScreen.Lift(TouchScreen.Land(row.ToScreen(row.Size * new Vector2(0.1f, 0.5f))));
        Loop.StepFor(0.1f);
        Assert.IsType<SettingsMenu>(MenuScreen.Top);
        Assert.Equal("NIGHT", GameSettings.Callsign);
    }

    /// <summary>In the empty field stands an example.</summary>
    [Fact]
    public void The_keypad_for_a_pad_says_what_is_typed()
    {
        Gamepad.Connect("Pad");
        SettingsMenu.Open(section: "ONLINE");
        Loop.StepFor(0.5f);
        UiEvents.Select(Scenes.FindObject("Row_Online service")!.GetInChildren<UiInput>()!.Object);
        Press("pad/south");
        var said = new List<LocText>();
        Assert.IsType<PadKeypad>(MenuScreen.Top).Object.GetInChildren(said);
        // The keypad has to carry the label of the row, since an empty field doesn't tell what it
        // is for.
        Assert.Contains(said, static text => text.Text == "Online service");
    }

    /// <summary>Whoever writes Chinese, Japanese or Korean would begin a word with the key that turns to the next tab.</summary>
    [Fact]
    public void Keys_are_letters_only_while_a_field_is_written_in()
    {
        SettingsMenu.Open(section: "ONLINE");
        Loop.StepFor(0.5f);
        Assert.False(InputDevices.TextWanted);
        var field = Scenes.FindObject("Row_Online service")!.GetInChildren<UiInput>()!;
        UiEvents.Select(field.Object);
        // Selecting the field isn't enough for letters, only writing in it is. Before that, keys
        // still work as keys.
        field.Begin();
        Assert.True(InputDevices.TextWanted);
    }

    /// <summary>
    /// A port beyond 65535 and a slip in the scheme leave the service as it was. A bare name
    /// replaces it in small letters, an invitation with a code before the @ gives only what follows
    /// it, and an empty field takes the choice away.
    /// </summary>
    [Theory]
    [InlineData("PLAY.EXAMPLE.ORG:77800", "play.example.org")]
    [InlineData("HTTPS:OTHER.EXAMPLE.ORG", "play.example.org")]
    [InlineData("OTHER.EXAMPLE.ORG", "other.example.org")]
    [InlineData("K7M2QX @ other.example.org", "other.example.org")]
    [InlineData("", null)]
    public void A_slip_in_an_address_leaves_the_service_that_is_in_use(string typed, string? service)
    {
        ServicePlace.Chosen = ServiceAddress.Parse("play.example.org");
        SettingsMenu.Open(section: "ONLINE");
        Loop.StepFor(0.5f);
        var field = Scenes.FindObject("Row_Online service")!.GetInChildren<UiInput>()!;
        field.Begin();
        // The field is emptied first, so that what is pasted isn't put behind the address that
        // stands there. End with keep is what hands the text over to be judged.
        field.Text = "";
        InputDevices.Paste(typed);
        field.End(keep: true);
        Assert.Equal(service, ServicePlace.Chosen?.Host);
    }

    /// <summary>Its battery is empty while he aims.</summary>
    [Fact]
    public void Who_takes_the_mouse_in_place_of_a_pad_can_lower_his_gun()
    {
        // In this mode one press raises the gun and it stays up after the trigger is let go. So
        // there is something left to undo when the pad is gone, and the first press of the mouse
        // has to do it.
        Options.PadAim.Set(PadAimMode.Tap);
        TrickYard.Enter();
        var pad = Gamepad.Connect("Pad");
        Press("pad/leftTrigger");
        Assert.True(Aims());
        pad.Disconnect();
        Press("mouse/rightButton");
        Assert.False(Aims());

        static bool Aims() => PlayerCombat.Local!.input!.Frame.aimHeld;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Settings_that_close_while_a_key_is_awaited_leave_the_keys_to_what_follows(bool withScene)
    {
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(0.3f);
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        // Starts the wait on the row that is selected when the page opens.
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f);
        Assert.False(UiEvents.SendNavigation);
        // The page goes either with its scene or by itself. In both cases it has to give the keys
        // back, which the arrow below proves: it moves the selection in the menu.
        if (withScene) Scenes.LoadNow("MainMenu");
        else SettingsMenu.CloseIfOpen();
        Loop.StepFor(0.5f);
        var before = UiEvents.Selected;
        InputDevices.Tap("key/downArrow");
        Loop.StepFor(0.1f);
        Assert.NotEqual(before, UiEvents.Selected);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_phone_loses_the_devices_that_were_plugged_in_and_its_pages_go_on()
    {
        // A phone with a keyboard plugged in has rows for keys, and one of them is waiting when
        // the keyboard is pulled out.
        Device.Profile = DeviceProfile.SimulatedPhone with { HasKeyboard = true };
        SettingsMenu.Open(section: "KEYBOARD");
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Melee"));
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.1f);
        Assert.False(UiEvents.SendNavigation);
        Device.Profile = DeviceProfile.SimulatedPhone;
        Loop.StepFor(0.2f);
        // The row has gone together with the keyboard, and its wait with it. Otherwise the
        // selection couldn't be moved any more.
        Assert.Equal((true, null), (UiEvents.SendNavigation, Scenes.FindObject("Row_Melee")));
        SettingsMenu.CloseIfOpen();

        // Without the pad that it showed, the page of controls is about fingers.
        Device.Profile = DeviceProfile.SimulatedPhone with { HasKeyboard = true };
        var pad = Gamepad.Connect("Pad");
        // The pad has to be used and not only connected, so that the page of controls opens on its
        // tab.
        InputDevices.Tap("pad/dpad/up");
        MenuScreen.Open<ControlsPage>();
        Loop.StepFor(0.3f);
        Assert.Equal(ControlsPage.Tab.Gamepad, MenuScreen.Find<ControlsPage>()!.Shown);
        var keys = Tabs();
        pad.Disconnect();
        Loop.StepFor(0.1f);
        // With keyboard and pad there are three tabs. One goes with the pad, and since it was the
        // one shown, the page turns to the tab for fingers.
        Assert.Equal((3, 2), (keys, Tabs()));
        Assert.Equal(ControlsPage.Tab.Touch, MenuScreen.Find<ControlsPage>()!.Shown);
        Assert.Empty(Errors);

        static int Tabs() => MenuScreen.Find<ControlsPage>()!.Object.GetInChildren<MenuTabs>()!.Object.Transform.Children.Count;
    }

    /// <summary>There never was a pad.</summary>
    [Fact]
    public void A_phone_that_vibrates_can_be_told_to_stop()
    {
        Haptics.Boot();
        Device.Profile = DeviceProfile.SimulatedPhone;
        SettingsMenu.Open(section: "AIM & LOOK");
        Loop.StepFor(0.3f);
        var row = Scenes.FindObject("Row_Vibration")!.Get<MenuChoice>()!;
        // Switching it on is felt at once, as a sample of what was chosen.
        row.SetIndex(1, notify: true);
        var light = Felt();
        Assert.NotEmpty(light);
        Loop.StepFor(1f);
        row.SetIndex(0, notify: true);
        // Compares the array itself and not its contents: switched off, the row must not send even
        // an equal pattern, so the last one is still the first.
        Assert.Same(light, Felt());

        static (int, float)[] Felt() => ((HeadlessPlatform)Device.Platform).Vibration;
    }

    [Fact]
    public void The_page_of_a_phones_picture_says_what_it_is_now()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        SettingsMenu.Open(section: "GRAPHICS");
        Loop.StepFor(1f);
        // Follows one line of text through three states: chosen by the game, changed by the
        // player's slider, and lowered for heat on top of that. After each change a short step
        // lets the page catch up.
        Assert.Contains("AUTO", Said());
        Scenes.FindObject("Row_Render resolution")!.GetInChildren<UiSlider>()!.Value = 2f;
        Loop.StepFor(0.1f);
        Assert.Contains("CUSTOM", Said());
        Quality.Strain = new Strain(Heat: 1);
        Loop.StepFor(0.1f);
        Assert.Contains("Lowered for heat: 1 step", Said());
    }

    [Fact]
    public void The_page_of_a_tablets_picture_does_not_call_it_a_phone()
    {
        Device.Profile = DeviceProfile.SimulatedTablet;
        SettingsMenu.Open(section: "GRAPHICS");
        Loop.StepFor(1f);
        Assert.Contains(Said(), static text => text.StartsWith("YOUR TABLET: ", StringComparison.Ordinal));
    }

    /// <summary>The preset leaves out only some of them.</summary>
    [Fact]
    public void One_press_ends_all_flashes_also_where_effects_are_low()
    {
        GameSettings.SetFxLow(true);
        SettingsMenu.Open(section: "EFFECTS");
        Loop.StepFor(0.3f);
        var row = Scenes.FindObject("Row_Blast screen flash")!.Get<MenuChoice>()!;
        // One step further on this row, with notify, so that it acts like the player's own press.
        // It must end all flashes and not only the one that the row is named after.
        row.SetIndex(row.index + 1, notify: true);
        Assert.True(GameSettings.AvoidsFlashes);
    }

    [Fact]
    public void A_double_click_turns_a_switch_once()
    {
        SettingsMenu.Open(section: "PICTURE");
        Loop.StepFor(0.3f);
        var before = GfxSettings.Post;
        Click(Scenes.FindObject("Row_Post-effects")!);
        // The second click comes too soon and is dropped, so the switch is still the other way
        // round. After the half second behind it, the third click counts and turns it back.
        Press("mouse/leftButton", after: 0.5f);
        Assert.Equal(!before, GfxSettings.Post);
        Press("mouse/leftButton");
        Assert.Equal(before, GfxSettings.Post);
    }

    [Fact]
    public void A_key_that_is_held_a_little_long_turns_a_switch_once()
    {
        SettingsMenu.Open(section: "PICTURE");
        Loop.StepFor(0.3f);
        UiEvents.Select(Scenes.FindObject("Row_Post-effects"));
        var before = GfxSettings.Post;
        // A held arrow repeats itself after a while. A repeat within 0.42 seconds would turn the
        // switch back, and it would look as if nothing had happened.
        Press("key/rightArrow", held: 0.42f);
        Assert.Equal(!before, GfxSettings.Post);
    }

    [Fact]
    public void An_option_looks_pressed_while_the_mouse_holds_it()
    {
        SettingsMenu.Open(section: "PICTURE");
        Loop.StepFor(0.3f);
        var chip = Scenes.FindObject("Row_Shadows")!.Transform.Find("Chips/Chip_OFF")!.Object;
        Point(chip);
        // Pressed and not let go. The chip must change its colour and that of its writing while
        // the button is down, before the choice is made.
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(0.05f);
        Assert.Equal((ButtonSkin.TintFor(ButtonLook.Primary, down: true), ButtonSkin.DarkInk), (chip.Get<UiImage>()!.Color, chip.GetInChildren<LocText>()!.Color));
    }

    [Fact]
    public void A_mouse_takes_options_where_they_stand()
    {
        SettingsMenu.Open(section: "PICTURE");
        Loop.StepFor(0.3f);
        Click(Scenes.FindObject("Row_Shadows")!.Transform.Find("Chips/Chip_OFF")!.Object);
        // The option under the pointer is taken directly, without going through those in between.
        // What counts is the size that the renderer works with.
        Assert.Equal(0, RenderQuality.ShadowSize);
        var effects = Scenes.FindObject("Row_Post-effects")!;
        Click(effects);
        Assert.False(RenderQuality.Bloom);
        SettingsMenu.CloseIfOpen();
        Loop.StepFor(0.1f);
        SettingsMenu.Open(section: "PERFORMANCE");
        Loop.StepFor(0.3f);
        // A click on the track sets the value by its place, which gives 75 here.
        Click(Scenes.FindObject("Row_Render resolution")!.Transform.Find("Track/Metre")!.Object);
        Assert.Equal(75, GameSettings.RenderPct);
    }

    /// <summary>A pad wakes up, or the click ends the typing of an address that brings rows of its own.</summary>
    [Fact]
    public void A_click_on_an_option_counts_also_when_other_rows_are_due_meanwhile()
    {
        SettingsMenu.Open(section: "PICTURE");
        Loop.StepFor(0.3f);
        Point(Scenes.FindObject("Row_Post-effects")!);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.StepFor(0.05f);
        // Comes between pressing and letting go, when the pad's arrival calls for new rows. If
        // they were put in at once, the release would meet another object and the click would be
        // lost.
        Gamepad.Connect("Pad");
        Loop.StepFor(0.05f);
        InputDevices.Feed("mouse/leftButton", 0f);
        Loop.StepFor(0.1f);
        Assert.False(RenderQuality.Bloom);
    }

    [Theory]
    [InlineData("Row_Button style")]
    [InlineData("Row_Button transparency")]
    public void Whoever_comes_to_the_look_of_the_buttons_by_pad_sees_all_of_its_preview(string row)
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Gamepad.Connect("Pad");
        SettingsMenu.Open(section: "TOUCH CONTROLS");
        Loop.StepFor(0.3f);
        // Puts the pad in the player's hand before the row is selected, as the list has to follow
        // the selection and not a finger.
        InputDevices.Tap("pad/dpad/down");
        Loop.StepFor(0.1f);
        UiEvents.Select(Scenes.FindObject(row)!.GetInChildren<UiSelectable>()!.Object);
        Loop.StepFor(0.1f);
        var (strip, list) = (Scenes.FindObject("TouchStylePreview")!.Get<UiRect>()!, Scenes.FindFirst<SettingsMenu>()!.Object.GetInChildren<MenuList>()!.Object.Get<UiRect>()!);
        // Both corners of the preview are expressed in the list's own measure. The upper one may
        // not lie above zero and the lower one not below the list's height, so nothing of it is
        // cut off.
        Assert.True(list.From(strip, Vector2.Zero).Y >= 0f && list.From(strip, strip.Size).Y <= list.Height);
    }

    /// <summary>
    /// A whole text is looked up first in spirit, then its parts: blanks, amounts, tags and
    /// separators stay where they are, and a part without a translation stays English. WAVE is
    /// found through Wave and keeps its capitals. Letters set apart are joined, looked up as WAVE
    /// CLEAR and set apart again.
    /// </summary>
    [Theory]
    [InlineData("RELOAD", "RECARGAR")]
    [InlineData("  RELOAD ", "  RECARGAR ")]
    [InlineData("WAVE", "OLEADA")]
    [InlineData("W A V E  C L E A R", "O L E A D A    L I M P I A")]
    [InlineData("Kills: 30", "Bajas: 30")]
    [InlineData("RELOAD  +$60", "RECARGAR  +$60")]
    [InlineData("+$60  RELOAD", "+$60  RECARGAR")]
    [InlineData("<color=#FFFFFF>Wave</color> 12", "<color=#FFFFFF>Oleada</color> 12")]
    [InlineData("Wave 12  ·  Unknown", "Oleada 12  ·  Unknown")]
    [InlineData("Hold 3 more", "Aguanta 3 más")]
    [InlineData("Grip, all guns  ·  Wave, Unknown", "Mango, toda arma  ·  Oleada, Unknown")]
    [InlineData("Nobody wrote this", "Nobody wrote this")]
    public void Texts_that_were_put_together_are_translated_in_parts(string english, string spanish)
    {
        // For this test alone, a language has another table.
        var own = Assets.Load<string>("Loc/fr");
        // The table has a line that ends in another way, a comment and a line without a tab, and
        // none of them may disturb the rest. It has to be in place before the language is chosen.
        Assets.Define("Loc/fr", () => "RELOAD\tRECARGAR\nWave\tOleada\nWAVE CLEAR\tOLEADA LIMPIA\r\nKills:\tBajas:\nHold {0} more\tAguanta {0} más\nGrip, all guns\tMango, toda arma\n# comment\nno tab");
        Loc.Choice = "fr";
        // Translated here and compared only after the old table is back, so a failing row can't
        // leave the wrong one to the tests that follow.
        var translated = Loc.T(english);
        // Assets outlive a run.
        Assets.Define("Loc/fr", () => own);
        Assert.Equal(spanish, translated);
    }

    /// <summary>
    /// Collects the texts on the row for the quality of the picture, which the tests for phone and
    /// tablet look through.
    /// </summary>
    private static string[] Said()
    {
        var texts = new List<LocText>();
        Scenes.FindObject("Row_Graphics quality")!.GetInChildren(texts);
        return [.. texts.Select(static text => text.Text)];
    }
}
