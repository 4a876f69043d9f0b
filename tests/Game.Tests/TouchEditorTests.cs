/*
 * Drives the editor for the touch controls with simulated fingers, keys and a pad, and checks what
 * it saves and where the pieces then lie. Open puts the game on a simulated phone and shows the
 * editor; Tap and Drag find a piece by its name and touch its middle on the screen. Results are
 * read from MobileControlSettings.Saved, from the active button specs and from HudPlacement.
 * Pieces exist only while the editor is open, so a test that has saved or cancelled opens it again
 * before it touches or measures one.
 */
namespace Quellor.Game.Tests;

public sealed class TouchEditorTests : GameTest
{
    /// <summary>
    /// Read anew at each use from the layout in force. A copy taken earlier keeps the old place for
    /// comparison.
    /// </summary>
    private static HudButtonSpec Jump => TouchLayoutTests.Spec("Jump");

    [Fact]
    public void Only_what_was_dragged_has_moved_and_stays_there()
    {
        Open();
        var (jump, reload) = (Jump, TouchLayoutTests.Spec("Reload"));
        // Touches the button without moving it, so saving must write nothing.
        Tap("Reload");
        Tap("Save");
        Assert.Equal("", MobileControlSettings.Saved);

        Open();
        Drag("Jump", new Vector2(-220f, 300f));
        Drag("Map", new Vector2(900f, 0f));
        Tap("Save");
        Assert.Null(MenuScreen.Find<TouchLayoutEditor>());
        Assert.StartsWith("Jump:", MobileControlSettings.Saved, StringComparison.Ordinal);
        Assert.DoesNotContain("Reload", MobileControlSettings.Saved, StringComparison.Ordinal);
        // Reload was touched in the first round, yet its spec must equal the old one in every
        // value.
        Assert.True(Jump.y > jump.y + 200f && TouchLayoutTests.Spec("Reload") == reload, $"{jump} {Jump}");
        Assert.True(HudPlacement.Of(HudBlock.Map)!.Value.Box.x0 > 500f);

        // Whoever cancels has changed nothing.
        var kept = MobileControlSettings.Saved;
        Open();
        Drag("Jump", new Vector2(100f, 0f));
        Tap("Cancel");
        Assert.Equal((null, kept), (MenuScreen.Find<TouchLayoutEditor>(), MobileControlSettings.Saved));

        Open();
        Tap("Reset");
        Tap("Save");
        // Both kinds of piece are back: the button at its first place, and the map no longer
        // marked as moved.
        Assert.Equal((jump, false), (Jump, HudPlacement.Of(HudBlock.Map)!.Value.Moved));
    }

    [Fact]
    public void Whoever_backs_out_of_the_question_keeps_what_he_has_moved()
    {
        Open();
        Drag("Jump", new Vector2(-220f, 300f));
        // With something moved, Reset asks first.
        Tap("Reset");
        Assert.True(ConfirmDialog.IsOpen);
        // Escape must close only the question. Had it closed the editor too, there would be no
        // Save to tap.
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.5f);
        Tap("Save");
        Assert.StartsWith("Jump:", MobileControlSettings.Saved, StringComparison.Ordinal);
    }

    /// <summary>His host leaves, or the squad falls, while he still moves things.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whose_match_ends_before_he_saves_keeps_what_he_has_moved(bool sceneGoes)
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(0.5f);
        GameSession.I!.SetPaused(true);
        Loop.StepFor(0.5f);
        Open();
        Drag("Jump", new Vector2(-220f, 300f));
        // Nothing is written while he still drags, so what is found below was saved by the end of
        // the match.
        Assert.Equal("", MobileControlSettings.Saved);
        // Two ways in which the editor is taken from him: the whole scene goes, or only the menus
        // are closed.
        if (sceneGoes) Scenes.LoadNow("MainMenu");
        else GameSession.I.CloseMenusForNotice();
        Assert.Null(MenuScreen.Find<TouchLayoutEditor>());
        Assert.StartsWith("Jump:", MobileControlSettings.Saved, StringComparison.Ordinal);
    }

    /// <summary>The option that turns the hands round stands right above the one for that button.</summary>
    [Fact]
    public void The_second_fire_button_is_called_after_the_side_on_which_it_lies()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        SettingsMenu.Open(section: "TOUCH CONTROLS");
        Loop.StepFor(0.3f);
        Assert.Null(Scenes.FindObject("Row_Right fire button"));
        // Index 1 turns the left-handed layout on. The notification makes the menu build its rows
        // again, and with them the name of the fire button's row.
        Scenes.FindObject("Row_Left-handed layout")!.GetInChildren<MenuChoice>()!.SetIndex(1, notify: true);
        Loop.StepFor(0.3f);
        Assert.NotNull(Scenes.FindObject("Row_Right fire button"));
        Assert.Null(Scenes.FindObject("Row_Left fire button"));
        SettingsMenu.CloseIfOpen();
        Open();
        // The piece keeps the name LeftFire whichever side it is on. Only its label and its place
        // change.
        Assert.Equal(("RIGHT FIRE", true), (Piece("LeftFire").Get<LayoutPiece>()!.Label, Middle("LeftFire").X > 0.5f * Screen.Width));
    }

    /// <summary>The one that he makes larger gives way to the one beside it, also in the match.</summary>
    [Fact]
    public void Blocks_side_by_side_stay_where_they_were_when_he_saved()
    {
        Open();
        Drag("Boss", new Vector2(0f, -150f));
        // Sets the map to the left of the boss bar with a gap of 8 pixels. With widths of 200 and
        // 100 the middles end up 158 apart: half of 300, plus 8.
        Drag("Map", Middle("Boss") - Middle("Map") - new Vector2(0.5f * (Width("Boss") + Width("Map")) + 8f, 0f));
        // Acts on the map, which was dragged last. Three steps are meant to use up the small gap,
        // so that one block has to give way.
        for (var i = 0; i < 3; i++) Tap("Larger");
        var seen = (Middle("Boss"), Middle("Map"));
        Tap("Save");
        Open();
        // Both shifts together must stay below one pixel, which leaves room for rounding only.
        Assert.True(Vector2.Distance(seen.Item1, Middle("Boss")) + Vector2.Distance(seen.Item2, Middle("Map")) < 1f, $"{seen} {Middle("Boss")} {Middle("Map")}");
    }

    [Fact]
    public void A_saved_arrangement_is_there_when_the_game_starts_again()
    {
        // A folder of its own, so that the layout really goes to disk and can be read again.
        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            Preferences.Open(folder);
            Open();
            var usual = Jump;
            Drag("Jump", new Vector2(-220f, 300f));
            Drag("Map", new Vector2(900f, 0f));
            Tap("Save");
            var (jump, map) = (Jump, HudPlacement.Of(HudBlock.Map));

            // Closing the preferences, resetting the statics and beginning again stands for a new
            // start of the game. The device profile has to be set once more after that.
            Preferences.Close();
            LoadHooks.Run(LoadPhase.StaticReset);
            Loop.Begin();
            Device.Profile = DeviceProfile.SimulatedPhone;
            // Before the folder is opened again the usual place must be back. Otherwise the old
            // value might just have survived in memory.
            Assert.Equal(usual, Jump);
            Preferences.Open(folder);
            Assert.NotEqual(usual, jump);
            Assert.Equal((jump, map), (Jump, HudPlacement.Of(HudBlock.Map)));
        }
        finally
        {
            // Closed before the folder is deleted, as its files may still be in use. This also
            // runs when a check has failed.
            Preferences.Close();
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void A_screen_that_is_turned_and_turned_back_changes_nothing()
    {
        Open();
        Drag("Jump", new Vector2(-220f, 300f));
        var (jump, reload) = (Middle("Jump"), Middle("Reload"));
        // Swaps width and height, as when the phone is turned upright.
        Device.Profile = Device.Profile with { Width = Device.Profile.Height, Height = Device.Profile.Width };
        Loop.StepFor(0.1f);
        Assert.NotEqual(jump, Middle("Jump"));
        // Also what can't be moved is where it would be in a match.
        Assert.InRange(Middle("Pause").X, 0f, Screen.Width);
        Device.Profile = DeviceProfile.SimulatedPhone;
        Loop.StepFor(0.1f);
        // Compared exactly: turning there and back may not leave even a small shift.
        Assert.Equal((jump, reload), (Middle("Jump"), Middle("Reload")));
    }

    [Fact]
    public void No_button_is_left_where_it_cannot_be_played()
    {
        Open();
        foreach (var onto in new[] { "Fire", "Pause" })
        {
            // The difference of the two middles lays Jump right on top of the other button. Saving
            // is then refused, which shows in the editor staying open.
            Drag("Jump", Middle(onto) - Middle("Jump"));
            Tap("Save");
            Assert.NotNull(MenuScreen.Find<TouchLayoutEditor>());
        }

        // It can't get below the tools, nor over the edge.
        Drag("Jump", Middle("Larger") - Middle("Jump"));
        // Far more than any screen, first to the lower right and then to the upper left, so the
        // piece has to be stopped at the edges.
        Drag("Jump", new Vector2(5000f, -5000f));
        Drag("Jump", new Vector2(-700f, 5000f));
        Tap("Save");
        Assert.Null(MenuScreen.Find<TouchLayoutEditor>());
        // Check lists what is wrong with a layout, so an empty list means that the place where
        // Jump ended up can be played.
        Assert.Empty(TouchHudLayout.Check(MobileControlSettings.ActiveSpecs, TouchLayout.CanvasUnits, leftHanded: false));
    }

    /// <summary>Among the few buttons, the one for a blow is there only for whoever lies below a dog, and he has no use for a launcher.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_buttons_that_are_never_there_together_may_share_a_place(bool simple)
    {
        Options.TouchSimple.Set(simple);
        Open();
        Drag("Launcher", Middle("Melee") - Middle("Launcher"));
        Tap("Save");
        // Saving closes the editor only if the shared place is allowed, which it is with the few
        // buttons alone.
        Assert.Equal(simple, MenuScreen.Find<TouchLayoutEditor>() is null);
        var (blow, launcher) = (TouchLayoutTests.Spec("Melee"), TouchLayoutTests.Spec("Launcher"));
        // After a refusal the specs in force are the old ones, so the two buttons are still apart.
        Assert.Equal(simple, Vector2.Distance(new(blow.x, blow.y), new(launcher.x, launcher.y)) < 5f);
    }

    [Theory]
    [InlineData("key/enter", "key/upArrow", "key/e", "key/c", "key/r")]
    [InlineData("pad/south", "pad/dpad/up", "pad/rightShoulder", "pad/leftTrigger", "pad/north")]
    public void Keys_and_pad_take_a_button_up_change_it_and_put_it_down(string take, string up, string larger, string fainter, string reset)
    {
        if (take.StartsWith("pad", StringComparison.Ordinal)) Gamepad.Connect("Pad");
        MenuScreen.Open<TouchLayoutEditor>();
        Loop.StepFor(0.5f);
        // Opened without the helper, so no touch comes before the keys. The piece has to be
        // selected before it can be taken up.
        UiEvents.Select(Piece("Launcher"));
        InputDevices.Tap(take);
        Loop.StepFor(0.1f);
        var (before, size) = (Middle("Launcher"), Piece("Launcher").Get<UiRect>()!.Size.X);
        // While the piece is held the direction moves it, and holding the key for 0.2 seconds must
        // carry it more than 50 pixels.
        InputDevices.Feed(up, 1f);
        Loop.StepFor(0.2f);
        InputDevices.Feed(up, 0f);
        InputDevices.Tap(larger);
        Loop.StepFor(0.1f);
        Assert.True(Middle("Launcher").Y > before.Y + 50f && Piece("Launcher").Get<UiRect>()!.Size.X > size * 1.05f);
        // Resets the place and the size of the piece in hand. It stays taken up, so the next key
        // can still make it fainter.
        InputDevices.Tap(reset);
        Loop.StepFor(0.1f);
        Assert.Equal((before, size), (Middle("Launcher"), Piece("Launcher").Get<UiRect>()!.Size.X));
        InputDevices.Tap(fainter);
        Loop.StepFor(0.1f);
        InputDevices.Tap(take);
        Loop.StepFor(0.1f);
        // The piece has been put down, so the same key now moves the selection away from it.
        InputDevices.Tap(up);
        Loop.StepFor(0.1f);
        Assert.NotEqual("Launcher", UiEvents.Selected?.Name);
        // Still the value in force, as the fainter one only counts once Save has been pressed.
        var solid = TouchLayoutTests.Spec("Launcher").alpha;
        UiEvents.Select(Piece("Save"));
        Loop.StepFor(0.1f);
        // On a tool there is nothing to pick up, so the hint must be gone.
        Assert.Null(Scenes.FindObject("Hint_PICK UP"));
        InputDevices.Tap(take);
        Loop.StepFor(0.1f);
        Assert.True(TouchLayoutTests.Spec("Launcher").alpha < solid);
    }

    private static void Open()
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        MenuScreen.Open<TouchLayoutEditor>();
        // A short touch in the corner, away from the pieces, makes touch the latest input before a
        // test reaches for one.
        TouchScreen.Lift(TouchScreen.Land(Vector2.One));
        Loop.StepFor(0.5f);
    }

    private static void Tap(string name)
    {
        // The middle is looked up at this moment, so a piece that was dragged before is still hit.
        var finger = TouchScreen.Land(Middle(name));
        Loop.StepFor(0.05f);
        TouchScreen.Lift(finger);
        Loop.StepFor(0.3f);
    }

    /// <summary>
    /// Moves a finger in five steps from the middle of the piece. Each place is reckoned from the
    /// start and not from the last step: a drag by 100 goes to 20, 40, 60, 80 and 100. The distance
    /// is in screen pixels, with Y upwards.
    /// </summary>
    private static void Drag(string name, Vector2 by)
    {
        var from = Middle(name);
        var finger = TouchScreen.Land(from);
        Loop.StepFor(0.05f);
        for (var i = 1; i <= 5; i++)
        {
            TouchScreen.Move(finger, from + by * (i / 5f));
            Loop.StepFor(0.05f);
        }

        TouchScreen.Lift(finger);
        Loop.StepFor(0.1f);
    }

    /// <summary>
    /// Needs an open editor and a piece of that name, and throws otherwise.
    /// </summary>
    private static SceneObject Piece(string name) => MenuScreen.Find<TouchLayoutEditor>()!.Transform.FindDeep(name)!.Object;

    /// <summary>
    /// The difference of two converted points, so that the place of the piece drops out and its
    /// width in screen pixels remains. The pattern only gives the rectangle a name and matches
    /// whatever it gets.
    /// </summary>
    private static float Width(string name) => Piece(name).Get<UiRect>()! is var rect ? rect.ToScreen(rect.Size).X - rect.ToScreen(Vector2.Zero).X : 0f;

    private static Vector2 Middle(string name) => Piece(name).Get<UiRect>()! is var rect ? rect.ToScreen(rect.Size * 0.5f) : default;
}
