/*
 * Checks how raw input becomes what a frame sees: presses, movements, actions, pads, fingers and
 * the device in use. Tests feed InputDevices, Mouse, TouchScreen or a Gamepad, and a Loop.Step
 * then shows the result to components and clears what lasts one frame only. State is readable
 * right after feeding too, so some tests assert without a step. Watcher and Tapped record what
 * reaches a component during the step.
 */
using SDL;

namespace Quellor.Engine.Tests;

public sealed class InputTests : EngineTest
{
    [Fact]
    public void What_is_pressed_between_two_frames_is_seen_by_the_next_one_only()
    {
        var seen = new SceneObject("Watcher").Add<Watcher>();
        // Pressed and let go between two frames: the next frame must see both, or a quick tap
        // would be lost.
        InputDevices.Tap("key/r");
        Mouse.FeedMove(new Vector2(10f, 20f), new Vector2(3f, -1f));
        Mouse.FeedMove(new Vector2(15f, 20f), new Vector2(5f, 0f));
        Mouse.FeedWheel(-2f);
        Loop.Step(0.01f);
        // Movements add up, (3, -1) + (5, 0) = (8, -1), while the position is simply the last one.
        Assert.Equal((true, true, new Vector2(8f, -1f), -2f), (seen.Pressed, seen.Released, seen.Moved, seen.Wheel));
        Loop.Step(0.01f);
        Assert.Equal((false, false, Vector2.Zero, 0f), (seen.Pressed, seen.Released, seen.Moved, seen.Wheel));
        Assert.Equal(new Vector2(15f, 20f), Mouse.Position);
    }

    /// <summary>The match goes on behind other windows.</summary>
    [Fact]
    public void A_pointer_on_its_way_to_another_window_turns_nobody_and_changes_no_gun()
    {
        var seen = new SceneObject("Watcher").Add<Watcher>();
        Mouse.Locked = true;
        foreach (var focused in (bool[])[false, true])
        {
            Device.NoteFocus(focused);
            Mouse.FeedMove(Vector2.One, new Vector2(9f, 0f));
            Mouse.FeedWheel(1f);
            Loop.Step(0.01f);
            // What came in without focus is dropped, not saved up: the second round sees 9 and 1,
            // not 18 and 2.
            Assert.Equal(focused ? (9f, 1f) : (0f, 0f), (seen.Moved.X, seen.Wheel));
        }
    }

    [Fact]
    public void An_action_knows_which_device_acts_and_ends_with_its_last_control()
    {
        var reload = new InputAction("Reload", "key/r", "pad/west");
        InputDevices.Feed("pad/west", 1f);
        Assert.True(reload.PressedOn(InputKind.Gamepad) && !reload.PressedOn(InputKind.Keyboard));
        Assert.Equal("pad/west", reload.Acting!.Path);
        Loop.Step(0.01f);
        Assert.True(reload.Held && !reload.Pressed);
        // The key goes down before the pad's button comes up, so the action is held throughout and
        // isn't released in between.
        InputDevices.Feed("key/r", 1f);
        InputDevices.Feed("pad/west", 0f);
        Assert.True(reload.HeldOn(InputKind.Keyboard) && !reload.Released);
        InputDevices.Feed("key/r", 0f);
        Assert.True(reload.Released);
        reload.Enabled = false;
        // Switching an action off also hides a release that happened in this very frame.
        Assert.False(reload.Released);
    }

    [Fact]
    public void Sticks_rest_in_the_middle_and_keys_make_directions()
    {
        var move = new InputAction("Move").BindStick("pad/leftStick", 0.15f, 0.95f).BindCross("key/w", "key/s", "key/a", "key/d");
        // The length is about 0.141, below the inner edge of 0.15, so it counts as rest.
        InputDevices.Feed("pad/leftStick", new Vector2(0.1f, 0.1f));
        Assert.Equal(Vector2.Zero, move.Vector);
        InputDevices.Feed("pad/leftStick", new Vector2(0f, 0.55f));
        // The range between the edges is stretched to 0 to 1: (0.55 - 0.15) / (0.95 - 0.15) = 0.5.
        Assert.Equal(0.5f, move.Vector.Y, 1e-4f);
        InputDevices.Feed("key/w", 1f);
        InputDevices.Feed("key/d", 1f);
        // Two keys make a diagonal of length 1, about 0.707 on each axis. The stick is still at
        // 0.55 and must not be added to it.
        Assert.Equal(new Vector2(MathF.Sqrt(0.5f)), move.Vector);
        // Losing focus lets go of everything, since the release of a key may never arrive here.
        Device.NoteFocus(false);
        Assert.Equal(Vector2.Zero, move.Vector);
    }

    [Fact]
    public void A_wrong_binding_is_logged_once_and_does_nothing()
    {
        var broken = new InputAction("Broken", "banana", "key/banana", "pad0/south", "", "key/b");
        _ = new InputAction("Broken too", "banana");
        // One each for "banana", "key/banana" and "pad0/south". The empty path isn't an error, and
        // "banana" in the second action isn't logged again.
        Assert.Equal(3, Errors.Count);
        InputDevices.Feed("key/b", 1f);
        Assert.True(broken.Held);
        Assert.False(Keyboard.Held("bananas"));
    }

    [Fact]
    public void Two_pads_act_as_one_unless_a_path_names_one()
    {
        var first = Gamepad.Connect("First");
        var second = Gamepad.Connect("Second");
        var onlyFirst = new InputAction("Jump", "pad1/south");
        second.Feed("leftStick", new Vector2(0.9f, 0f));
        first.Feed("leftStick", new Vector2(0f, 0.05f));
        second.Feed("south", 1f);
        // The stick pushed further wins; the slight 0.05 of the first pad is neither added nor
        // preferred for being newer.
        Assert.Equal(new Vector2(0.9f, 0f), Gamepad.LeftStick);
        Assert.True(Gamepad.Pressed("south") && !onlyFirst.Held);
        Assert.Equal(second, Gamepad.Current);
        second.Disconnect();
        Assert.False(Gamepad.Held("south"));
        Assert.Equal(first, Gamepad.Current);
        // A pad that has been unplugged may still be asked to rumble, as a game may hold on to it.
        second.Rumble(1f, 1f);
        // The number of a pad that left is given to the next one.
        Assert.Equal(second.Number, Gamepad.Connect("Third").Number);
        Gamepad.Current!.Disconnect();
        // Another pad is still there, so the kind in use stays; only when the last one goes does
        // it fall back to the keyboard.
        Assert.Equal(InputKind.Gamepad, InputDevices.LastUsed);
        Gamepad.Current!.Disconnect();
        Assert.Equal(InputKind.Keyboard, InputDevices.LastUsed);
    }

    [Fact]
    public void A_finger_that_trembles_on_a_trigger_pulls_it_once()
    {
        var pad = Gamepad.Connect("Pad");
        pad.Feed("rightTrigger", 0.51f);
        Loop.Step(0.01f);
        // Letting go takes a lower value than pressing: 0.51 presses, 0.48 still holds, and so
        // 0.52 isn't a second press. At 0.3 it is released.
        pad.Feed("rightTrigger", 0.48f);
        pad.Feed("rightTrigger", 0.52f);
        Assert.True(Gamepad.Held("rightTrigger") && !Gamepad.Pressed("rightTrigger"));
        pad.Feed("rightTrigger", 0.3f);
        Assert.False(Gamepad.Held("rightTrigger"));
    }

    [Fact]
    public void The_next_button_on_any_device_can_be_caught_for_rebinding()
    {
        var caught = new List<string>();
        void Catch(InputControl control)
        {
            caught.Add(control.Path);
            // The handler takes itself off while the event is being raised, which has to work.
            // That is why the later key/x isn't caught.
            if (control.Device == InputKind.Gamepad) InputDevices.AnyPressed -= Catch;
        }

        InputDevices.AnyPressed += Catch;
        InputDevices.Tap("key/leftShift");
        // A stick or a wheel isn't a button and must not be offered, while a trigger pulled to 0.8
        // counts as one.
        InputDevices.Feed("pad/leftStick", Vector2.UnitX);
        Mouse.FeedWheel(3f);
        Gamepad.Connect("Pad").Feed("rightTrigger", 0.8f);
        InputDevices.Tap("key/x");
        Assert.Equal(["key/leftShift", "pad/rightTrigger"], caught);
    }

    [Fact]
    public void The_device_in_use_changes_with_clear_signs_only()
    {
        var changes = new List<InputKind>();
        InputDevices.LastUsedChanged += changes.Add;
        InputDevices.Feed("pad/leftStick", new Vector2(0.1f, 0f));
        Mouse.FeedMove(Vector2.One, Vector2.One);
        InputDevices.Tap("mouse/leftButton");
        // A stick at 0.1 and a small mouse movement are no clear signs, and the click isn't
        // reported as a change here either.
        Assert.Empty(changes);
        InputDevices.Tap("pad/south");
        TouchScreen.Land(Vector2.One);
        InputDevices.Tap("key/a");
        Assert.Equal([InputKind.Gamepad, InputKind.Touch, InputKind.Keyboard], changes);
    }

    /// <summary>Else hints would change with every movement, and the pad's wheel would close.</summary>
    [Fact]
    public void A_pad_that_also_aims_as_a_mouse_stays_in_the_players_hands()
    {
        // With the pointer locked, movement alone leaves the pad in use, and a click gives it to
        // the mouse. With the pointer free, movement is enough. The delta is 9 in each case, so
        // the aim itself isn't swallowed.
        foreach (var (locked, then, used) in ((bool, string, InputKind)[])[(true, "", InputKind.Gamepad), (true, "mouse/leftButton", InputKind.Mouse), (false, "", InputKind.Mouse)])
        {
            InputDevices.Tap("pad/south");
            Mouse.Locked = locked;
            Mouse.FeedMove(Vector2.One, new Vector2(9f, 0f));
            if (then.Length > 0) InputDevices.Tap(then);
            Assert.Equal((used, 9f), (InputDevices.LastUsed, Mouse.Delta.X));
            Loop.Step(0.01f);
        }
    }

    [Fact]
    public void Every_finger_is_seen_landing_and_leaving_in_order()
    {
        var watcher = new SceneObject("Watcher").Add<Watcher>();
        var still = TouchScreen.Land(new Vector2(100f, 50f));
        var tap = TouchScreen.Land(new Vector2(300f, 50f));
        // Landed and lifted within one gap. The frame after shows it as Began and only the one
        // after that as Ended, so no frame has to handle both.
        TouchScreen.Lift(tap);
        Loop.Step(0.01f);
        Assert.Equal([(still, FingerPhase.Began), (tap, FingerPhase.Began)], watcher.Fingers);
        TouchScreen.Move(still, new Vector2(110f, 50f));
        TouchScreen.Move(still, new Vector2(130f, 50f));
        // Both moves count from the start of the frame: 130 - 100 = 30.
        Assert.Equal(new Vector2(30f, 0f), TouchScreen.Fingers[0].Delta);
        Loop.Step(0.01f);
        Assert.Equal([(still, FingerPhase.Moved), (tap, FingerPhase.Ended)], watcher.Fingers);
        Loop.Step(0.01f);
        Assert.Equal([(still, FingerPhase.Stationary)], watcher.Fingers);
        // Releasing everything cancels a finger instead of ending it, so that it isn't taken for a
        // tap. It is shown for one more frame and then gone.
        InputDevices.ReleaseAll();
        Loop.Step(0.01f);
        Assert.Equal([(still, FingerPhase.Cancelled)], watcher.Fingers);
        Loop.Step(0.01f);
        Assert.Empty(watcher.Fingers);
    }

    [Fact]
    public void A_finger_taps_a_button_but_not_when_it_is_taken_away()
    {
        var button = new SceneObject("Button", Canvas.Create("Page", 0).Transform);
        button.Add<UiImage>().Rect.Stretch();
        var taps = button.Add<Tapped>();
        UiEvents.Open(this);
        foreach (var cancelled in (bool[])[false, true])
        {
            var finger = TouchScreen.Land(new Vector2(300f, 200f));
            // A step between landing and lifting, so that the button sees the press before the
            // release.
            Loop.Step(0.01f);
            TouchScreen.Lift(finger, cancelled);
            Loop.Step(0.01f);
            // The list isn't emptied between the rounds: still one entry after the second means
            // the cancelled finger added none.
            Assert.Equal([InputKind.Touch], taps.By);
        }
    }

    private sealed class Tapped : Component, IPointerClick
    {
        public List<InputKind> By { get; } = [];

        public void PointerClick(PointerEvent pointer) => By.Add(pointer.Device);
    }

    /// <summary>
    /// Keeps copies of what its update saw, because the test looks only after the step, when the
    /// live state may have moved on.
    /// </summary>
    private sealed class Watcher : Component
    {
        public bool Pressed, Released;
        public Vector2 Moved;
        public float Wheel;
        public List<(int, FingerPhase)> Fingers = [];

        protected override void OnUpdate()
        {
            (Pressed, Released, Moved, Wheel) = (Keyboard.Pressed("r"), Keyboard.Released("r"), Mouse.Delta, Mouse.Wheel);
            Fingers = [.. TouchScreen.Fingers.ToArray().Select(finger => (finger.Id, finger.Phase))];
        }
    }

    /// <summary>Their capitals differ, and both are on the board.</summary>
    [Fact]
    public void A_Turkish_board_has_two_keys_with_an_i()
    {
        var letters = KeyPlaces.Letters(static place => place switch { SDL_Scancode.SDL_SCANCODE_I => 'ı', SDL_Scancode.SDL_SCANCODE_APOSTROPHE => 'i', _ => 0u });
        Assert.Equal([new("quote", 'İ')], letters);
    }

    [Fact]
    public void Signs_are_those_of_the_players_own_board()
    {
        // Only a sign that differs from the key's usual one is listed: the minus gives its own,
        // and 127 for delete is a control character.
        var letters = KeyPlaces.Letters(static place => place switch { SDL_Scancode.SDL_SCANCODE_COMMA => ';', SDL_Scancode.SDL_SCANCODE_MINUS => '-', SDL_Scancode.SDL_SCANCODE_DELETE => 127u, _ => 0u });
        Assert.Equal([new("comma", ';')], letters);
    }
}
