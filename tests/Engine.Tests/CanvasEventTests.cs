/*
 * Plays raw input into a canvas and checks who hears of it. The constructor makes the page and
 * opens the UI events, and each test then sets up its elements, feeds mouse, fingers, keys or
 * stick, and steps the loop so that the input is handled. Buttons and other listeners write into
 * the shared list _heard, so a test can check order and count as well as the fact of a click.
 * Input is queued until the next step, so what is fed between two steps arrives in one frame, and
 * many tests depend on exactly that.
 */
namespace Quellor.Engine.Tests;

/// <summary>Pointers, keys and controls, played with mouse, finger and pad. The canvas has a unit a pixel.</summary>
public sealed class CanvasEventTests : EngineTest
{
    private static readonly Vector2 Outside = new(1200f, 700f);

    private readonly UiRect _page;
    /// <summary>
    /// Grows through a whole test and is not cleared between its parts, so a later expectation
    /// repeats the earlier entries. The test runner makes a new instance for each test, which
    /// starts it empty.
    /// </summary>
    private readonly List<string> _heard = [];

    public CanvasEventTests()
    {
        // A reference height of zero gives the unit a pixel, so a place handed to a button can be
        // used unchanged as a mouse or finger position.
        _page = Canvas.Create("Page", 0, referenceHeight: 0f).Rect;
        // The test object stands as the owner, and the same one must be handed to Close to end it.
        UiEvents.Open(this);
    }

    [Fact]
    public void A_click_is_a_press_and_a_release_on_one_usable_button()
    {
        var button = Button(_page, "Fire", new Rect(100f, 100f, 100f, 50f));
        var group = _page.Object.Add<CanvasGroup>();
        Click(150f, 120f);
        Assert.Equal(["Fire"], _heard);
        Assert.True(button.IsSelected && button.Hovered);
        // Another window comes in between: nobody has let go here.
        InputDevices.Feed("mouse/leftButton", 1f);
        // The press is handled in a step of its own, so that the button is truly held when the
        // focus goes.
        Loop.Step(0.01f);
        Device.NoteFocus(false);
        Loop.Step(0.01f);
        Device.NoteFocus(true);
        Assert.Equal(["Fire"], _heard);
        // The first drag presses on the button and lets go outside, the second the other way
        // round. Neither is a click, and after the press on empty ground nothing is selected any
        // more.
        Drag(new Vector2(150f, 120f), Outside);
        Drag(Outside, new Vector2(150f, 120f));
        Assert.Equal(["Fire"], _heard);
        Assert.Null(UiEvents.Selected);
        // The group sits on the page above the button, so switching it off must reach down to the
        // button, which then can't even be selected.
        group.Interactable = false;
        Click(150f, 120f);
        Assert.False(button.IsSelected);
        group.Interactable = true;
        UiEvents.Close(this);
        Click(150f, 120f);
        Assert.Equal(["Fire"], _heard);
    }

    /// <summary>Slow machines see late where a hand is.</summary>
    [Fact]
    public void A_click_counts_where_it_was_made_however_soon_the_hand_moves_on()
    {
        Button(_page, "Here", new Rect(100f, 100f, 100f, 50f));
        Button(_page, "There", new Rect(500f, 100f, 100f, 50f));
        MoveTo(150f, 120f);
        InputDevices.Feed("mouse/leftButton", 1f);
        // The press needs a frame of its own here. The release and the next move then share a
        // frame, and the click must go to where the pointer stood at the release, not to where
        // that frame ends.
        Loop.Step(0.05f);
        InputDevices.Feed("mouse/leftButton", 0f);
        MoveTo(550f, 120f);
        Assert.Equal(["Here"], _heard);
        // Press, release and the way back to the first button fall into one frame, with the
        // pointer still at 550 when the button goes down, so it is the second button that hears
        // it.
        InputDevices.Tap("mouse/leftButton");
        MoveTo(150f, 120f);
        Assert.Equal(["Here", "There"], _heard);

        // Landing, moving and lifting happen before a single step. The finger lands on one button
        // and lifts from the other, so neither is clicked and the count stays at two.
        var finger = TouchScreen.Land(new Vector2(150f, 120f));
        TouchScreen.Move(finger, new Vector2(550f, 120f));
        TouchScreen.Lift(finger);
        Loop.StepFor(0.1f);
        Assert.Equal(2, _heard.Count);
    }

    [Fact]
    public void Both_clicks_of_a_quick_hand_count_between_two_slow_frames()
    {
        var turns = false;
        Button(_page, "More", new Rect(100f, 100f, 100f, 50f)).Clicked += () =>
        {
            if (turns) UiEvents.TurnPage();
        };
        MoveTo(150f, 120f);
        ClickTwice();
        Assert.Equal(["More", "More"], _heard);
        // From now on the first click turns the page, in the very frame that also brings the
        // second press. That press must lead to nothing, so the count goes from two to three and
        // not to four.
        turns = true;
        ClickTwice();
        Assert.Equal(3, _heard.Count);

        static void ClickTwice()
        {
            InputDevices.Feed("mouse/leftButton", 1f);
            Loop.Step(0.1f);
            // The release of the first click and the press of the second arrive in the same frame.
            // Looking only at whether the button is down at the end of a frame would show one long
            // press.
            InputDevices.Feed("mouse/leftButton", 0f);
            InputDevices.Feed("mouse/leftButton", 1f);
            Loop.Step(0.1f);
            InputDevices.Feed("mouse/leftButton", 0f);
            Loop.Step(0.1f);
        }
    }

    [Fact]
    public void The_second_half_of_a_double_click_means_nothing_on_a_page_that_the_first_has_opened()
    {
        // The new button lies exactly where the old one was, so that a second click would hit it.
        Button(_page, "Old", new Rect(100f, 100f, 100f, 50f)).Clicked += () =>
        {
            Button(_page, "New", new Rect(100f, 100f, 100f, 50f));
            UiEvents.TurnPage();
        };
        Click(150f, 120f);
        // The page took long to build.
        Loop.Step(0.6f);
        // Two pixels across and one up from the first click, so it is still taken for the second
        // half of a double click, although the single step before it lasted 0.6 seconds.
        Click(152f, 121f);
        Assert.Equal(["Old"], _heard);
        // Eighteen pixels further on, which is too far for the same double click, so this one
        // counts at once.
        Click(170f, 121f);
        Assert.Equal(["Old", "New"], _heard);
        UiEvents.TurnPage();
        // After another turned page the click on the same spot and the enter key add just one
        // entry between them. Once half a second has passed, the same spot can be clicked again,
        // which makes four.
        Click(170f, 121f);
        InputDevices.Tap("key/enter");
        Loop.StepFor(0.5f);
        Assert.Equal(["Old", "New", "New"], _heard);
        Click(170f, 121f);
        Assert.Equal(4, _heard.Count);
    }

    /// <summary>The next question has its answers where the last one had them, and nobody has read it yet.</summary>
    [Fact]
    public void What_is_held_while_another_finger_turns_the_page_isnt_clicked_by_letting_go()
    {
        Button(_page, "Yes", new Rect(100f, 100f, 100f, 50f)).Clicked += static () => UiEvents.TurnPage();
        // Both fingers rest on the same button. The first one to lift clicks it and turns the
        // page, and the second has then been held across that turn, so its release is not heard
        // even a second later.
        int first = TouchScreen.Land(new Vector2(120f, 120f)), second = TouchScreen.Land(new Vector2(180f, 120f));
        Loop.Step(0.01f);
        TouchScreen.Lift(first);
        Loop.StepFor(1f);
        TouchScreen.Lift(second);
        Loop.Step(0.01f);
        Assert.Equal(["Yes"], _heard);

        // The way back leads where it has led before.
        var last = TouchScreen.Land(new Vector2(120f, 120f));
        Loop.Step(0.01f);
        // With an object handed over, the turn leaves the press of a held finger valid, and
        // lifting it a second later still clicks.
        UiEvents.TurnPage(_page.Object);
        Loop.StepFor(1f);
        TouchScreen.Lift(last);
        Loop.Step(0.01f);
        Assert.Equal(["Yes", "Yes"], _heard);
    }

    [Fact]
    public void A_handler_that_fails_keeps_nobody_else_from_hearing_a_click()
    {
        var button = Image(_page, "Fire", new Rect(100f, 100f, 100f, 50f)).Object;
        // The failing component is added before the button, so its exception comes up on the same
        // object that must still hear the click. It has to end up as one logged error and not
        // leave the loop.
        button.Add<Clumsy>();
        button.Add<UiButton>().Clicked += () => _heard.Add("Fire");
        Click(150f, 120f);
        Assert.Equal(["Fire"], _heard);
        Assert.Contains("slipped", Assert.Single(Errors));
    }

    [Fact]
    public void Whoever_lies_under_a_pointer_hears_it_come_and_go_with_all_above()
    {
        var row = Listener(_page, "Row", new Rect(0f, 0f, 400f, 100f));
        // The chip is a child of the row and covers its last quarter, from 300 to 400. Going onto
        // it must not count as leaving the row, so the row hears one enter and one exit over four
        // moves.
        Listener(row.Rect, "Chip", new Rect(300f, 0f, 100f, 100f));
        MoveTo(100f, 50f);
        MoveTo(350f, 50f);
        MoveTo(100f, 50f);
        MoveTo(800f, 50f);
        Assert.Equal(["Row enter", "Chip enter", "Chip exit", "Row exit"], _heard);
    }

    [Fact]
    public void A_finger_on_a_list_scrolls_it_instead_of_pressing_its_buttons()
    {
        var scroll = List(out var buttons);
        // The last button lies out of sight, so no finger here can select it by touch. It serves
        // as a mark that shows whether a touch has changed the selection.
        UiEvents.Select(buttons[4].Object);
        var finger = TouchScreen.Land(new Vector2(100f, 150f));
        Loop.Step(0.01f);
        // In a list a finger does not press a button at once, since it may be about to scroll.
        Assert.False(buttons[0].Held);
        TouchScreen.Move(finger, new Vector2(100f, 155f));
        Loop.Step(0.01f);
        // Five pixels are still too few to count as a pull.
        Assert.Equal(0f, scroll.Offset);
        // The pull takes hold at 160 and counts from there, so a finger that ends at 250 has moved
        // the list by 90 and not by the 100 since it landed.
        for (var y = 160f; y <= 250f; y += 10f)
        {
            TouchScreen.Move(finger, new Vector2(100f, y));
            Loop.Step(0.01f);
        }

        Assert.Equal(90f, scroll.Offset, 0.01f);
        TouchScreen.Lift(finger);
        Loop.Step(0.01f);
        // It goes on for a while; the next touch stops it and means nothing else.
        Loop.StepFor(0.1f);
        Assert.True(scroll.Offset > 95f);
        // Stops the gliding list: the speed is zero, nothing is clicked and the selection stays as
        // it was. Only the next tap, on a list at rest, clicks and selects.
        Tap();
        Assert.Equal((0f, 0, buttons[4].Object), (scroll.Speed, _heard.Count, UiEvents.Selected));
        Tap();
        Assert.Equal((1, true), (_heard.Count, UiEvents.Selected!.Get<UiButton>() != buttons[4]));
        Loop.StepFor(5f);
        Assert.Equal(0f, scroll.Speed);
        // The wheel goes to what lies under the mouse, so the mouse has to be brought over the
        // list first.
        Mouse.FeedMove(new Vector2(100f, 100f), Vector2.One);
        Mouse.FeedWheel(-1000f);
        Loop.Step(0.01f);
        Assert.Equal(scroll.Range, scroll.Offset);
        // Moving the content directly is held to the range as well, but only once a step has run.
        scroll.Content!.Position = new Vector2(0f, 99_999f);
        Loop.Step(0.01f);
        Assert.Equal(scroll.Range, scroll.Offset);
        scroll.Show(buttons[3].Object.Get<UiRect>()!);
        // The fourth button begins 300 below the top of the content. Showing it leaves 24 units of
        // room above it, so the view starts at 276.
        Assert.Equal(300f - 24f, scroll.Offset, 0.01f);

        static void Tap()
        {
            var finger = TouchScreen.Land(new Vector2(100f, 150f));
            Loop.StepFor(0.05f);
            // Four across and three down make five pixels, a tremble that must still pass for a
            // tap.
            TouchScreen.Move(finger, new Vector2(104f, 147f));
            Loop.Step(0.01f);
            TouchScreen.Lift(finger);
            Loop.Step(0.01f);
        }
    }

    /// <summary>Thumbs take turns on a long list, and the next one lands before the other has lifted.</summary>
    [Fact]
    public void Of_two_fingers_on_a_list_the_last_one_pulls_it()
    {
        var scroll = List(out _);
        int first = TouchScreen.Land(new Vector2(50f, 20f)), second = TouchScreen.Land(new Vector2(150f, 20f));
        Loop.Step(0.01f);
        // The first ten pixels of each finger only take hold of the list. The first finger then
        // pulls it by 100 and the second, which takes over, by 20. The last pixel of the first
        // finger adds nothing, which leaves 120.
        Move(first, 50f, 30f);
        Move(first, 50f, 130f);
        Move(second, 150f, 30f);
        Move(second, 150f, 50f);
        Move(first, 50f, 131f);
        Assert.Equal(120f, scroll.Offset, 0.01f);
        // Lifting a finger that no longer pulls must not set the list gliding under the one that
        // still holds it.
        TouchScreen.Lift(first);
        Loop.StepFor(0.1f);
        Assert.Equal(120f, scroll.Offset, 0.01f);

        // A third one that only brushes the list leaves it to the second.
        var third = TouchScreen.Land(new Vector2(50f, 20f));
        Loop.Step(0.01f);
        Move(third, 50f, 30f);
        TouchScreen.Lift(third);
        Loop.Step(0.01f);
        Move(second, 150f, 60f);
        // Read only after the second finger has taken hold again, since that move may itself shift
        // the list or not. The 20 pixels that follow must count in full.
        var from = scroll.Offset;
        Move(second, 150f, 80f);
        Assert.Equal(from + 20f, scroll.Offset, 0.01f);

        static void Move(int finger, float x, float y)
        {
            TouchScreen.Move(finger, new Vector2(x, y));
            Loop.Step(0.01f);
        }
    }

    [Fact]
    public void Two_fingers_press_two_things()
    {
        UiButton left = Button(_page, "Left", new Rect(0f, 0f, 100f, 100f)), right = Button(_page, "Right", new Rect(500f, 0f, 100f, 100f));
        int first = TouchScreen.Land(new Vector2(50f, 50f)), second = TouchScreen.Land(new Vector2(550f, 50f));
        Loop.Step(0.01f);
        // A finger holds without hovering, unlike the mouse, and both buttons are held at the same
        // time.
        Assert.True(left.Held && right.Held && !left.Hovered);
        TouchScreen.Lift(second);
        Loop.Step(0.01f);
        Assert.True(left.Held && !right.Held);
        TouchScreen.Lift(first);
        Loop.Step(0.01f);
        Assert.Equal(["Right", "Left"], _heard);
    }

    [Fact]
    public void Keys_and_pad_walk_from_neighbour_to_neighbour()
    {
        // Three buttons stand in a column at heights 400, 300 and 200, and the fourth lies to the
        // right of the middle one, ten units higher.
        UiButton top = Button(_page, "Top", new Rect(0f, 400f, 100f, 50f)), middle = Button(_page, "Middle", new Rect(0f, 300f, 100f, 50f));
        UiButton aside = Button(_page, "Aside", new Rect(300f, 310f, 100f, 50f)), low = Button(_page, "Low", new Rect(0f, 200f, 100f, 50f));
        UiEvents.Select(top.Object);
        Walk("key/downArrow", middle);
        Walk("pad/dpad/right", aside);
        Walk("key/a", middle);
        // The selection stays on the middle button though it is switched off, and walking up from
        // there still works. On the way down it is passed over, straight to the low one.
        middle.Interactable = false;
        Walk("key/upArrow", top);
        Walk("key/downArrow", low);
        (low.Walk, low.Up) = (UiWalk.Explicit, aside);
        // An explicit walk goes only where a neighbour is named. None is named to the right, so
        // the selection stays put.
        Walk("key/rightArrow", low);
        Walk("key/upArrow", aside);
        InputDevices.Tap("pad/south");
        Loop.Step(0.01f);
        Assert.Equal(["Aside"], _heard);
        UiEvents.SendNavigation = false;
        Walk("key/leftArrow", aside);
        UiEvents.SendNavigation = true;
        // Down and up again between two frames, twice.
        (low.Up, aside.Left) = (middle, null);
        // The middle button is usable again, so two taps lead from low over middle to top. Each
        // tap goes down and up within one frame and must still count as a step.
        UiEvents.Select(low.Object);
        middle.Interactable = true;
        for (var i = 0; i < 2; i++)
        {
            InputDevices.Tap("key/upArrow");
            Loop.Step(0.01f);
        }

        Assert.True(top.IsSelected);
        // A click may leave the selection where no key leads.
        (aside.Walk, aside.Left) = (UiWalk.PointersOnly, null);
        Walk("key/downArrow", middle);
        // A button for pointers only is not a goal for keys, so the walk to the right ends where
        // it began. Once selected from outside, as below, it can still be left.
        Walk("key/rightArrow", middle);
        UiEvents.Select(aside.Object);
        Walk("key/leftArrow", middle);
        UiEvents.Select(top.Object);
        middle.Interactable = false;
        // The stick stays down until the end. It leads one step at once, repeats nothing within
        // the next 0.3 seconds and has repeated by the time 0.5 have passed.
        InputDevices.Feed("pad/leftStick", -Vector2.UnitY);
        Loop.Step(0.01f);
        Assert.True(low.IsSelected);
        UiEvents.Select(top.Object);
        Loop.StepFor(0.3f);
        Assert.True(top.IsSelected);
        Loop.StepFor(0.2f);
        Assert.True(low.IsSelected);

        // The button handed over is the one that must be selected afterwards. Naming the present
        // one says that the key must do nothing.
        void Walk(string key, UiButton to)
        {
            InputDevices.Feed(key, 1f);
            Loop.Step(0.01f);
            InputDevices.Feed(key, 0f);
            Loop.Step(0.01f);
            Assert.Equal(to.Object.Name, UiEvents.Selected?.Name);
        }
    }

    /// <summary>It would change what stands in the next row of the settings.</summary>
    [Fact]
    public void A_key_that_goes_down_before_the_last_is_up_leads_on_alone()
    {
        for (var row = 0; row < 3; row++)
            foreach (var (side, x) in (ReadOnlySpan<(string, float)>)[("left", 0f), ("right", 300f)]) Button(_page, $"{row} {side}", new Rect(x, 400f - row * 100f, 100f, 50f));
        UiEvents.Select(Scenes.FindObject("0 left"));
        // Right goes down while down is still held, and down is let go first. The way is "0 left",
        // "1 left", "1 right": the overlap must not lead to a further row, nor may a release count
        // as a new step.
        foreach (var (key, value) in (ReadOnlySpan<(string, float)>)[("key/downArrow", 1f), ("key/rightArrow", 1f), ("key/downArrow", 0f), ("key/rightArrow", 0f)])
        {
            InputDevices.Feed(key, value);
            Loop.StepFor(0.05f);
        }

        Assert.Equal("1 right", UiEvents.Selected?.Name);
    }

    /// <summary>A key that was awaited for something else, or the one on which the player walks as he opens a menu, also while fingers could press something in the fight.</summary>
    [Theory]
    [InlineData("awaited")]
    [InlineData("walks")]
    [InlineData("walks, fingers count")]
    public void A_way_that_was_held_before_keys_counted_leads_nowhere_until_it_is_let_go(string before)
    {
        UiButton top = Button(_page, "Top", new Rect(0f, 400f, 100f, 50f)), low = Button(_page, "Low", new Rect(0f, 300f, 100f, 50f));
        // The three cases differ in what keeps the key from leading anywhere: navigation switched
        // off, events closed with the mouse locked, or events open with the mouse locked.
        if (before == "walks") UiEvents.Close(this);
        UiEvents.SendNavigation = before != "awaited";
        Mouse.Locked = before != "awaited";
        InputDevices.Feed("key/downArrow", 1f);
        // The key goes down in this step, while the state from before still holds. Without it the
        // press would first be seen after the opening and count as new.
        Loop.Step(0.01f);
        UiEvents.Open(this);
        UiEvents.SendNavigation = true;
        Mouse.Locked = false;
        UiEvents.Select(top.Object);
        // Longer than a held direction waits before it repeats, so a hold taken over from before
        // would show by now.
        Loop.StepFor(1f);
        Assert.True(top.IsSelected);
        InputDevices.Feed("key/downArrow", 0f);
        Loop.Step(0.01f);
        InputDevices.Feed("key/downArrow", 1f);
        Loop.Step(0.01f);
        Assert.True(low.IsSelected);
    }

    /// <summary>
    /// The first case swings across the diagonal, so that now down and now right is the stronger
    /// direction. The second keeps its direction and changes only its length, from 0.64 to 0.62.
    /// </summary>
    [Theory]
    [InlineData(0.70f, -0.72f, 0.72f, -0.70f)]
    [InlineData(0f, -0.64f, 0f, -0.62f)]
    public void A_thumb_that_trembles_walks_no_faster(float x, float y, float nextX, float nextY)
    {
        var rows = Enumerable.Range(0, 5).Select(i => Button(_page, $"{i}", new Rect(0f, 400f - i * 100f, 200f, 50f))).ToArray();
        UiEvents.Select(rows[0].Object);
        // Ten rounds of two steps take 0.2 seconds, less than the wait for a repeat. One walk from
        // row 0 to row 1 is therefore right, and more would mean that the trembling counted as new
        // pushes.
        for (var i = 0; i < 10; i++)
        {
            InputDevices.Feed("pad/leftStick", new Vector2(x, y));
            Loop.Step(0.01f);
            InputDevices.Feed("pad/leftStick", new Vector2(nextX, nextY));
            Loop.Step(0.01f);
        }

        Assert.Equal("1", UiEvents.Selected?.Name);
    }

    [Fact]
    public void Neither_a_wide_one_below_nor_one_scrolled_out_of_sight_lies_beside()
    {
        UiButton left = Button(_page, "Left", new Rect(0f, 400f, 100f, 50f)), right = Button(_page, "Right", new Rect(400f, 400f, 100f, 50f));
        // Its centre, at 250, lies to the right of the left button and nearer than that of the
        // right one, but it is a row lower.
        Button(_page, "Below", new Rect(0f, 340f, 500f, 50f));
        var list = _page.AddChild("List").Place(Vector2.Zero, Vector2.Zero, new Vector2(0f, 100f), new Vector2(500f, 100f));
        list.Object.Add<UiMask>();
        // Places count from the corner of the list at height 100, so this one stands at 400,
        // exactly between the two buttons. The mask ends at 200 and hides it, which is why it must
        // be passed over.
        Button(list, "Row", new Rect(200f, 300f, 100f, 50f));
        UiEvents.Select(left.Object);
        InputDevices.Tap("key/rightArrow");
        Loop.Step(0.01f);
        Assert.Equal(right.Object.Name, UiEvents.Selected?.Name);
    }

    [Fact]
    public void A_slider_follows_pointer_and_keys_in_whole_steps_and_tells_only_what_is_new()
    {
        var slider = _page.AddChild<UiImage>("Track").Object.Add<UiSlider>();
        slider.Object.Get<UiRect>()!.Place(Vector2.Zero, Vector2.Zero, new Vector2(100f, 100f), new Vector2(200f, 20f));
        slider.Fill = slider.Object.Get<UiRect>()!.AddChild("Fill").Stretch();
        (slider.Min, slider.Max, slider.Step) = (0f, 10f, 2f);
        slider.Changed += value => _heard.Add($"{value}");
        // The track runs from 100 to 300. At 145 the value is 2.25, which gives 2, and 190 and 191
        // both give 4, told once. Beyond the end it stops at 10. The pointer leaves the track
        // upwards and still leads the slider.
        Drag(new Vector2(145f, 110f), new Vector2(190f, 300f), new Vector2(191f, 300f), new Vector2(900f, 300f));
        Assert.Equal(["2", "4", "10"], _heard);
        Assert.Equal(200f, slider.Fill.Width);
        // A tap and a new press within one frame make a single step, from 10 to 8. Setting 8 again
        // is therefore no news.
        InputDevices.Tap("key/leftArrow");
        InputDevices.Feed("key/leftArrow", 1f);
        Loop.Step(0.01f);
        slider.Value = 8f;
        // Goes to the nearest step, 4, without telling anyone. The value that is not a number is
        // then ignored, so the fill stays at four tenths of 200.
        slider.SetSilently(4.9f);
        slider.Value = float.NaN;
        Assert.Equal(["2", "4", "10", "8"], _heard);
        Assert.Equal(80f, slider.Fill.Width);
    }

    [Fact]
    public void A_finger_moves_a_slider_along_its_track_and_the_list_across_it()
    {
        var scroll = List(out var buttons);
        var track = buttons[0].Object.Get<UiRect>()!.AddChild<UiImage>("Track");
        track.Rect.Stretch();
        var slider = track.Object.Add<UiSlider>();
        var at = track.Rect.ToScreen(track.Rect.Size * 0.5f);
        // Four steps up and only a little to the side: the finger belongs to the list, and the
        // slider in it must not move at all.
        Swipe(new Vector2(4f, 12f));
        Assert.Equal((0f, true), (slider.Value, scroll.Offset > 30f));
        (scroll.Offset, scroll.Speed) = (0f, 0f);
        Swipe(new Vector2(12f, 4f));
        Assert.Equal((true, 0f), (slider.Value > 0.5f, scroll.Offset));
        slider.Value = 0f;
        // A finger that lands and lifts without moving sets the slider to where it touched, here
        // the middle.
        Swipe(Vector2.Zero);
        Assert.Equal(0.5f, slider.Value, 0.02f);

        void Swipe(Vector2 step)
        {
            var finger = TouchScreen.Land(at);
            Loop.Step(0.01f);
            for (var i = 1; i <= 4; i++)
            {
                TouchScreen.Move(finger, at + step * i);
                Loop.Step(0.01f);
            }

            TouchScreen.Lift(finger);
            Loop.Step(0.01f);
        }
    }

    [Fact]
    public void A_hand_that_shakes_clicks_in_a_list_that_is_all_in_sight()
    {
        // The content is now just as high as the view, so there is nothing to scroll and no pull
        // to begin. A drag of 10 by 25 pixels stays on the lowest button and clicks it.
        List(out _).Content!.SizeDelta = new Vector2(200f, 200f);
        Drag(new Vector2(50f, 30f), new Vector2(60f, 55f));
        Assert.Equal(["4"], _heard);
    }

    [Fact]
    public void Typing_edits_a_line_until_enter_or_escape()
    {
        var label = _page.AddChild<UiText>("Label");
        label.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(300f, 40f));
        var input = label.Object.Add<UiInput>();
        (input.Label, input.MaxLength) = (label, 6);
        // A filter may change a character or drop it by giving back the zero character. This one
        // turns letters into capitals and lets nothing else in.
        input.Filter = (text, at, typed) => char.IsAsciiLetter(typed) ? char.ToUpperInvariant(typed) : '\0';
        input.Submitted += text => _heard.Add(text);
        UiEvents.Select(input.Object);
        // The line is selected but not yet being edited, so typing goes nowhere until enter begins
        // it.
        InputDevices.Type("no");
        Assert.Equal("", input.Text);
        Tap("key/enter");
        Assert.True(input.Editing);
        // The digit and the bracket are filtered out and the backspace takes the C away again,
        // which leaves ABD.
        InputDevices.Type("a1bc\bd<");
        Assert.Equal("ABD", input.Text);
        Tap("key/leftArrow");
        // While a line is edited this key must not walk to the left as it does between buttons,
        // nor does a key write by itself. Only typed characters do, so the caret stays before the
        // D.
        Tap("key/a");
        // Three letters fill the line up to six, and the W finds no room.
        InputDevices.Type("xyzw");
        Assert.Equal(("ABXYZD", "ABXYZD", 5), (input.Text, label.Text, input.Caret));
        // Escape brings back the text from before the editing, and nothing is submitted.
        Tap("key/escape");
        Assert.Equal(("", false, 0), (input.Text, input.Editing, _heard.Count));
        Click(5f, 20f);
        InputDevices.Type("ok");
        Tap("key/enter");
        Assert.Equal(["OK"], _heard);
        Assert.True(input.IsSelected && UiEvents.SendNavigation);

        static void Tap(string key)
        {
            InputDevices.Tap(key);
            Loop.Step(0.01f);
        }
    }

    [Fact]
    public void What_is_marked_gives_way_to_what_is_typed()
    {
        var label = _page.AddChild<UiText>("Label");
        label.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(300f, 40f));
        var input = label.Object.Add<UiInput>();
        (input.Label, input.MaxLength, input.Text) = (label, 9, "KIM OHARA");
        Click(250f, 20f);
        // A full field takes no more, but something else.
        InputDevices.Type($"x{InputDevices.MarkAll}ANN LEE");
        Assert.Equal("ANN LEE", input.Text);

        InputDevices.Feed("key/leftShift", 1f);
        // One step to the left for each letter of the word, with shift held so that they are
        // marked.
        foreach (var _ in "LEE") Tap("key/leftArrow");
        InputDevices.Feed("key/leftShift", 0f);
        InputDevices.Type($"{InputDevices.Cut}");
        Assert.Equal(("ANN ", "LEE", 4), (input.Text, Device.Clipboard, input.Caret));
        Tap("key/home");
        InputDevices.Paste(Device.Clipboard + " ");
        Assert.Equal("LEE ANN ", input.Text);

        Click(2f, 20f);
        // The second click on the same spot marks the word under it, here the first three
        // characters.
        Click(2f, 20f);
        Assert.Equal((0, 3), input.Marked);
        InputDevices.Type("\b");
        Assert.Equal(" ANN ", input.Text);

        MoveTo(0f, 20f);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.Step(0.01f);
        MoveTo(290f, 20f);
        InputDevices.Feed("mouse/leftButton", 0f);
        Loop.Step(0.01f);
        Tap("key/delete");
        Assert.Equal("", input.Text);

        static void Tap(string key)
        {
            InputDevices.Tap(key);
            Loop.Step(0.01f);
        }
    }

    [Fact]
    public void Held_keys_go_on_through_a_line_that_is_typed_into()
    {
        var label = _page.AddChild<UiText>("Label");
        label.Rect.Place(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(300f, 40f));
        var input = label.Object.Add<UiInput>();
        (input.Label, input.Text) = (label, "192.168.1.5");
        // Held before the editing begins, so for a whole second it must not move the caret, which
        // stays behind the eleventh character.
        InputDevices.Feed("key/leftArrow", 1f);
        Loop.StepFor(0.1f);
        input.Begin();
        Loop.StepFor(1f);
        Assert.Equal(11, input.Caret);
        // Too short for a repeat, so the caret goes one place. The longer holds below repeat until
        // the line is run through.
        Hold("key/leftArrow", 0.2f);
        Assert.Equal(10, input.Caret);
        Hold("key/leftArrow", 1.5f);
        Assert.Equal(0, input.Caret);
        Hold("key/delete", 1.5f);
        Assert.Equal("", input.Text);

        static void Hold(string key, float seconds)
        {
            // Lets go of a key that may still be down from before, as the left arrow is at the
            // first call, so that the press after it counts as new.
            InputDevices.Feed(key, 0f);
            Loop.Step(0.01f);
            InputDevices.Feed(key, 1f);
            Loop.StepFor(seconds);
            InputDevices.Feed(key, 0f);
            Loop.Step(0.01f);
        }
    }

    [Fact]
    public void What_goes_away_in_its_own_handler_leaves_the_rest_working()
    {
        var gone = Button(_page, "Gone", new Rect(0f, 0f, 100f, 100f));
        // The button is gone while its own click is still being handed out. The next click lands
        // on the same spot and must find the new button, with no error logged.
        gone.Clicked += () => gone.Object.DestroyNow();
        Click(50f, 50f);
        Button(_page, "Next", new Rect(0f, 0f, 100f, 100f));
        Click(50f, 50f);
        Assert.Equal(["Gone", "Next"], _heard);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Feeds the way from the last position along with the new one and then runs one step, so a
    /// button event fed just before the call is handled in that same frame.
    /// </summary>
    private static void MoveTo(float x, float y)
    {
        var before = Mouse.Position;
        Mouse.FeedMove(new Vector2(x, y), new Vector2(x, y) - before);
        Loop.Step(0.01f);
    }

    private static void Click(float x, float y) => Drag(new Vector2(x, y));

    /// <summary>
    /// Presses at the first place and lets go at the last, with a frame for each place between. One
    /// place makes a click, and none at all would fail on the first line.
    /// </summary>
    private static void Drag(params ReadOnlySpan<Vector2> places)
    {
        MoveTo(places[0].X, places[0].Y);
        InputDevices.Feed("mouse/leftButton", 1f);
        Loop.Step(0.01f);
        foreach (var place in places[1..]) MoveTo(place.X, place.Y);
        InputDevices.Feed("mouse/leftButton", 0f);
        Loop.Step(0.01f);
    }

    private static UiImage Image(UiRect parent, string name, Rect place)
    {
        var image = parent.AddChild<UiImage>(name);
        // Anchor and pivot both lie in the lower left corner, so x and y count from that corner of
        // the parent.
        image.Rect.Place(Vector2.Zero, Vector2.Zero, new Vector2(place.X, place.Y), place.Size);
        return image;
    }

    private UiButton Button(UiRect parent, string name, Rect place)
    {
        var button = Image(parent, name, place).Object.Add<UiButton>();
        // Added before the handlers of the tests, so the name is noted before one of them turns
        // the page or destroys the button.
        button.Clicked += () => _heard.Add(name);
        return button;
    }

    /// <summary>
    /// Swaps the list of the component for the shared one, so that the entries of several listeners
    /// stand in one order.
    /// </summary>
    private Ear Listener(UiRect parent, string name, Rect place) => Image(parent, name, place).Object.Add<Ear>(ear => ear.Heard = _heard);

    /// <summary>Five buttons, each 100 high, in a view of 200.</summary>
    private UiScroll List(out UiButton[] buttons)
    {
        var view = Image(_page, "View", new Rect(0f, 0f, 200f, 200f)).Rect;
        view.Object.Add<UiMask>();
        var scroll = view.Object.Add<UiScroll>();
        // Hangs from the upper left corner, so at offset zero the top button is in sight. 500 of
        // content in a view of 200 leave a range of 300.
        var content = view.AddChild("Content").Place(new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(200f, 500f));
        scroll.Content = content;
        buttons = [.. Enumerable.Range(0, 5).Select(i => Button(content, $"{i}", new Rect(0f, 400f - i * 100f, 200f, 100f)))];
        return scroll;
    }

    private sealed class Clumsy : Component, IPointerClick
    {
        public void PointerClick(PointerEvent pointer) => throw new InvalidOperationException("slipped");
    }

    private sealed class Ear : Component, IPointerEnter, IPointerExit
    {
        public List<string> Heard = [];

        public UiRect Rect => Object.Get<UiRect>()!;

        public void PointerEnter(PointerEvent pointer) => Heard.Add($"{Object.Name} enter");

        public void PointerExit(PointerEvent pointer) => Heard.Add($"{Object.Name} exit");
    }
}
