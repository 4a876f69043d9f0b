/*
 * Opens each screen in EveryScreen.All in each language that has a table, and gathers faults of
 * layout, translation and navigation as lines of text, so that one run reports them together. The
 * abstract class holds the test and its helpers; the sealed classes only set a window size or a
 * device profile in their constructors, which run before the test body. Language, screen size and
 * device profile are shared static state that the helpers read directly.
 */
using Quellor.Content;

namespace Quellor.Game.Tests;

/// <summary>Opens every <see cref="MenuScreen"/> that the game has. Each device is a class of its own, as classes are what several processes share.</summary>
public abstract class EveryScreenTests : GameTest
{
    /// <summary>
    /// The texts said in English are the list that the other languages are checked against, so
    /// Loc.Codes has to yield "en" before them.
    /// </summary>
    [Fact]
    public void Each_screen_has_a_way_back_speaks_every_language_and_cuts_nothing_off()
    {
        Profile.AddXP(Profile.XpForRank(60));
        // The same fault on several tabs is kept once, and sorting puts the faults of one screen
        // side by side.
        SortedSet<string> faults = [];
        foreach (var type in EveryScreen.All)
        {
            HashSet<string> said = [];
            foreach (var language in Loc.Codes.Where(Loc.HasTable))
            {
                Loc.Choice = language;
                var screen = EveryScreen.Open(type);
                var canvas = screen.Transform.Find("Canvas")!.Object;
                // The tabs are counted once, before the loop: a MenuTabs with five children gives
                // five passes, a screen without one gives a single pass.
                for (var tabs = canvas.GetInChildren<MenuTabs>()?.Object.Transform.Children.Count ?? 1; tabs > 0; tabs--)
                {
                    if (language == "en") said.UnionWith(Texts(canvas));
                    if (language == "en" && Device.IsMobile) faults.UnionWith(TooLow(canvas).Select(control => $"{type.Name}: {control}, which no finger hits safely"));
                    faults.UnionWith(ScreenFit.Faults(canvas).Select(fault => $"{type.Name} in {language}: {fault}"));
                    // The loop relies on this key to bring up the next tab, and on the half second
                    // for it to settle before it is measured.
                    InputDevices.Tap("key/e");
                    Loop.StepFor(0.5f);
                }

                // The way back is tried after the tabs, since it may close the screen, and in
                // English only.
                if (language != "en") faults.UnionWith(said.Where(text => !Loc.Knows(text) && !IsName(text)).Select(text => $"{type.Name}: \"{text}\" isn't known in {language}"));
                else if (type != typeof(MainMenu) && !HasWayBack(screen)) faults.Add($"{type.Name} can't be left");
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(Errors);
    }

    /// <summary>What is lower than a finger needs, with all that takes a press for it.</summary>
    private static IEnumerable<string> TooLow(SceneObject canvas)
    {
        List<UiSelectable> controls = [];
        canvas.GetInChildren(controls);
        foreach (var control in controls)
        {
            List<UiGraphic> parts = [];
            control.Object.GetInChildren(parts);
            // Pixels over dots per inch, times 25.4, are millimetres: 80 pixels at 400 dpi are 5.1
            // mm, which is too low. The tallest target part counts. DefaultIfEmpty makes a control
            // without any target part 0 mm high, where Max alone would throw.
            var millimetres = parts.Where(static part => part.IsTarget).Select(static part => (part.Rect.ToScreen(part.Rect.Size) - part.Rect.ToScreen(Vector2.Zero)).Y / Device.Profile.Dpi * 25.4f).DefaultIfEmpty().Max();
            if (control.Usable && millimetres < 7f) yield return FormattableString.Invariant($"{control.Object.Name} is {millimetres:0.0} mm high");
        }
    }

    /// <summary>Alike everywhere: maps, people, guns, keys and languages.</summary>
    private static bool IsName(string text)
    {
        // The text must not be empty, as its first character is read. A text that begins with a
        // digit passes whole, with any words behind the number.
        return text.Length == 1 || char.IsAsciiDigit(text[0]) || Loc.Names.Contains(text)
        || text is "QUELLOR" or "ESC" or "ENTER" || MapCatalog.All.Any(map => Is(map.displayName)) || CompanionDefs.All.Any(def => Is(def.displayName)) || GameAssets.I!.weapons.Any(gun => Is(gun.displayName));

        bool Is(string name) => text.Equals(name, StringComparison.OrdinalIgnoreCase);
    }

    private static IEnumerable<string> Texts(SceneObject canvas)
    {
        List<LocText> texts = [];
        canvas.GetInChildren(texts);
        return texts.Where(static text => !text.Raw).Select(static text => text.Text);
    }

    /// <summary>The button for fingers where there is one, or else the key that every machine has.</summary>
    private static bool HasWayBack(MenuScreen screen)
    {
        if (Device.IsMobile && Scenes.FindObject("Hint_BACK")?.Get<UiButton>() is { } button) button.Click();
        else InputDevices.Tap("key/escape");
        // Some fade first.
        Loop.StepFor(1f);
        // GameOverPanel is asked for its choice, because leaving it is an answer that Tick
        // returns; other screens count as left once they are no longer on top.
        return screen is GameOverPanel report ? report.Tick(false, false) == GameOverPanel.Choice.Leave : !ReferenceEquals(MenuScreen.Top, screen);
    }
}

public sealed class SmallWindowEveryScreenTests : EveryScreenTests
{
    public SmallWindowEveryScreenTests() => Screen.Resize(1280, 720);
}

public sealed class UsualWindowEveryScreenTests : EveryScreenTests
{
    public UsualWindowEveryScreenTests() => Screen.Resize(1920, 1080);
}

public sealed class WideWindowEveryScreenTests : EveryScreenTests
{
    public WideWindowEveryScreenTests() => Screen.Resize(3440, 1440);
}

public sealed class PhoneEveryScreenTests : EveryScreenTests
{
    /// <summary>
    /// The profile also supplies the Dpi by which TooLow turns pixels into millimetres.
    /// </summary>
    public PhoneEveryScreenTests() => Device.Profile = DeviceProfile.SimulatedPhone;
}

public sealed class SmallPhoneEveryScreenTests : EveryScreenTests
{
    public SmallPhoneEveryScreenTests() => Device.Profile = DeviceProfile.SmallPhone;
}

public sealed class TabletEveryScreenTests : EveryScreenTests
{
    public TabletEveryScreenTests() => Device.Profile = DeviceProfile.SimulatedTablet;
}
