/*
 * Plays through the settings menu and yields a name at each moment worth a picture. For every
 * language with a table it opens the menu afresh, shows each tab and scrolls it page by page. It
 * then turns to English for the capture of a pad binding, and at last loads a map and opens the
 * menu over the paused match.
 */
namespace Quellor.Content;

/// <summary>Every tab of the settings, in each language that has a table, and how they lie over a match.</summary>
public sealed class MenuSettings : Shot
{
    public override string Name => "settings";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Gamepad.Connect("Pad");
        Run(0.5f);
        foreach (var language in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = language;
            SettingsMenu.Open();
            var settings = Scenes.FindFirst<SettingsMenu>()!;
            foreach (var tab in Enum.GetValues<SettingsMenu.Tab>())
            {
                settings.Show(tab);
                var list = settings.Object.GetInChildren<UiScroll>()!;
                var (page, shown) = (1, 0f);
                // Each step moves 0.9 of the view, so a tenth of one page is seen again on the
                // next. Offset is read back after the step: once it has grown by no more than 1,
                // the end is reached. A list that fits gives one page.
                do
                {
                    Run(0.3f);
                    shown = list.Offset;
                    yield return $"{language}-{tab.ToString().ToLowerInvariant()}-{page++}";
                    list.Offset += list.View.Height * 0.9f;
                }
                while (list.Offset > shown + 1f);
            }

            SettingsMenu.CloseIfOpen();
            Run(0.1f);
        }

        Loc.Choice = "en";
        SettingsMenu.Open(section: "GAMEPAD");
        Run(0.2f);
        KeyBindRules.RebindPad("Jump", "pad/leftTrigger");
        UiEvents.Select(Scenes.FindObject("Row_Pad Grenade"));
        Press("key/enter");
        yield return "capture";
        Press("pad/leftShoulder");
        Run(0.3f);
        yield return "refused";
        ConfirmDialog.CloseAll();
        SettingsMenu.CloseIfOpen();
        Scenes.LoadNow("Zirodidez");
        Run(8f);
        GameSession.I!.SetPaused(true);
        Run(0.3f);
        SettingsMenu.Open(section: "GRAPHICS");
        Run(0.5f);
        yield return "match";
    }

    /// <summary>
    /// The 0.1 s after the tap lets the menu act on the key before the next step.
    /// </summary>
    private static void Press(string path)
    {
        InputDevices.Tap(path);
        Run(0.1f);
    }
}
