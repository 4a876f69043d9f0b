/*
 * Checks who meets the first-run panel, how his typing becomes a callsign, and when a touch player
 * is asked how to shoot. Each test starts the whole game and steps it for five seconds, so that
 * the menu and whatever opens over it are there before keys are sent. What was already asked is
 * kept in preferences, which the constructor sets back before the game starts.
 */
namespace Quellor.Game.Tests;

/// <summary>Who is greeted, and what he is asked.</summary>
public sealed class FirstStartTests : GameTest
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so both marks are cleared before each start
    /// and the order of the tests does not matter.
    /// </summary>
    public FirstStartTests()
    {
        Preferences.Set("zorvik.settings.firstRunDone", 0);
        Preferences.Set("quellor.firemode.asked.v1", 0);
    }

    [Fact]
    public void Somebody_new_gives_his_name_once_and_is_left_at_PLAY()
    {
        Loop.Start();
        Loop.StepFor(5f);
        Assert.IsType<FirstRunPanel>(MenuScreen.Top);
        InputDevices.Type("night  owl");
        Press("key/enter");
        // Two blanks between the words become one, the letters become capitals, and the focus
        // lands on the Solo button.
        Assert.Equal(("NIGHT OWL", "Solo"), (GameSettings.Callsign, UiEvents.Selected?.Name));
        // Takes the name away again, so that it cannot be what keeps the panel closed on the
        // second visit. The stored mark has to do that.
        GameSettings.SetCallsign("");
        Scenes.LoadNow("MainMenu");
        Loop.StepFor(5f);
        Assert.IsType<MainMenu>(MenuScreen.Top);
    }

    [Fact]
    public void A_blank_begins_no_name_but_presses_what_is_chosen()
    {
        Loop.Start();
        Loop.StepFor(5f);
        // The space bar sends both a character and a key. With no name begun, the character must
        // be dropped and the key must press the chosen button.
        InputDevices.Type(" ");
        Press("key/space");
        Assert.IsNotType<FirstRunPanel>(MenuScreen.Top);
    }

    [Fact]
    public void A_mouse_that_is_pushed_aside_cuts_no_name_short()
    {
        Loop.Start();
        Loop.StepFor(5f);
        InputDevices.Type("night");
        // The pointer moves onto the button in the middle of the name. What is typed afterwards
        // must still go to the name, its leading blank included.
        Point(Scenes.FindObject("CONTINUE")!);
        InputDevices.Type(" owl");
        Press("key/enter");
        Assert.Equal("NIGHT OWL", GameSettings.Callsign);
    }

    [Theory]
    [InlineData("Мира", "MIRA")]
    [InlineData("Jürgen Şahin", "JURGEN SAHIN")]
    [InlineData("Łukasz Žižka", "LUKASZ ZIZKA")]
    [InlineData("Їжак Νίκος", "IJAK NIKOS")]
    [InlineData("Þór Ūķis Ζαΐρα", "TOR UKIS ZAIRA")]
    [InlineData("Nguyễn Ţepeş", "NGUYEN TEPES")]
    public void A_name_in_other_letters_is_heard_too(string typed, string name)
    {
        Loop.Start();
        Loop.StepFor(5f);
        InputDevices.Type(typed);
        Press("key/enter");
        Assert.Equal(name, GameSettings.Callsign);
    }

    [Theory]
    [InlineData(200, "")]
    [InlineData(0, "OWL")]
    public void Who_has_played_or_has_a_name_is_not_new(int xp, string name)
    {
        // Either sign is enough: 200 XP without a name, or a name with 0 XP.
        Profile.AddXP(xp);
        GameSettings.SetCallsign(name);
        Loop.Start();
        Loop.StepFor(5f);
        Assert.IsType<MainMenu>(MenuScreen.Top);
    }

    /// <param name="frame">Seconds; weak machines need long for the first picture of the menu behind a question.</param>
    [Theory]
    [InlineData(1f / 60f)]
    [InlineData(0.3f)]
    public void Fingers_are_asked_once_how_to_shoot(float frame)
    {
        Device.Profile = DeviceProfile.SimulatedPhone;
        Loop.Start();
        Loop.StepFor(5f);
        Assert.IsType<FirstRunPanel>(MenuScreen.Top);
        // Escape leaves the name panel without a name, so the default callsign is expected below.
        // The question about shooting follows after it.
        InputDevices.Tap("key/escape");
        Loop.StepFor(3f);
        Assert.True(ConfirmDialog.IsOpen);
        Scenes.FindObject("No")!.Get<UiButton>()!.Click();
        // Runs on with the frame length of the case. At 0.3 seconds a frame there are far fewer
        // steps in the same time, and the question must still stay closed after its No, which
        // leaves firing manual.
        Loop.StepFor(5f, frame);
        Assert.Equal((false, FireMode.Manual, GameSettings.DefaultCallsign), (ConfirmDialog.IsOpen, MobileControlSettings.FireMode, GameSettings.Callsign));
    }

    private static void Press(string key)
    {
        // The steps after the tap let the game take in the key before the caller looks at the
        // result.
        InputDevices.Tap(key);
        Loop.StepFor(0.3f);
    }
}
