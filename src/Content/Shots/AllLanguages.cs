/*
 * Pictures the main menu, the graphics settings and a few full pages once in each language that
 * has a table. Play switches Loc.Choice, loads the menu again and walks through Pages, closing
 * each screen before the next one opens.
 */
namespace Quellor.Content;

/// <summary>The fullest pages in every language that the game has. The fight is in <see cref="HudBusy"/>, the shops are in <see cref="ArmoryBoard"/>.</summary>
public sealed class AllLanguages : Shot
{
    /// <summary>
    /// Kept as functions, so that a screen is opened anew after each change of language.
    /// </summary>
    private static readonly Func<MenuScreen>[] Pages =
        [static () => MenuScreen.Open<FindCoopScreen>(), static () => MenuScreen.Open<PrestigePage>(), static () => MenuScreen.Open<LiveRuzChallengesPage>(), static () => MenuScreen.Open<CompanionsPage>()];

    public override string Name => "languages";

    public override int Width => 1280;

    public override int Height => 720;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Profile.AddXP(Profile.XpForRank(60));
        Run(1f);
        var language = Loc.Choice;
        foreach (var code in Loc.Codes.Where(Loc.HasTable))
        {
            Loc.Choice = code;
            // Loaded after the switch, so that the hub is built with the new language already
            // chosen.
            Scenes.LoadNow("MainMenu");
            Run(1f);
            yield return $"{code}-hub";
            SettingsMenu.Open();
            Scenes.FindFirst<SettingsMenu>()!.Show(SettingsMenu.Tab.Graphics);
            Run(0.5f);
            yield return $"{code}-settings";
            SettingsMenu.CloseIfOpen();
            foreach (var page in Pages)
            {
                var open = page();
                Run(0.8f);
                yield return $"{code}-{open.GetType().Name.ToLowerInvariant()}";
                open.Close();
                Run(0.3f);
            }
        }

        // Puts back the language that was chosen before the loop; this is reached when the
        // pictures are drawn to the end.
        Loc.Choice = language;
    }
}
