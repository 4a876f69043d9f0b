/*
 * Plays through leaving a run and starting later ones, and yields a name at each moment worth a
 * picture. Play gives the profile its rank and runs Meet once for each map; Meet goes from the
 * finished wave through the pause menu to the main menu. Chosen and Clicked open a question, yield
 * its name and close it again. These are iterators, so the steps after a yield wait until the
 * caller asks for the next name, and the order matters throughout.
 */
namespace Quellor.Content;

/// <summary>A run that is left and waits, and the later starts that it has earned: the card that turns over, the strip, and every question, on two maps.</summary>
public sealed class Checkpoints : Shot
{
    public override string Name => "checkpoints";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Profile.AddXP(Profile.XpForRank(60));
        foreach (var (map, reached) in new[] { ("zirodidez", 40), ("redline", 90) })
        foreach (var name in Meet(MapCatalog.Get(map)!, reached)) yield return $"{map}-{name}";
    }

    private static IEnumerable<string> Meet(MapInfo map, int reached)
    {
        Scenes.LoadNow(map.sceneName);
        Run(1f);
        var director = WaveDirector.I!;
        director.StartWave(10);
        Run(0.1f);
        director.CompleteWave();
        // The card waits for its turn.
        for (var left = 600; left > 0 && HudCentre.ActiveOf(CentreChannel.Checkpoint) == 0; left--) Run(1f / 60f);
        // The pictures come 0.5, 0.88 and 2.28 seconds after the loop above ends. That loop gives
        // up after 600 steps, ten seconds, and goes on even without a card.
        Run(0.5f);
        yield return "1-card-rises";
        Run(0.38f);
        yield return "2-card-turns";
        Run(1.4f);
        yield return "3-card-open";
        Run(4f);
        GameSession.I!.SetPaused(true);
        Run(0.5f);
        foreach (var name in Chosen(PauseMenu.Choice.Quit, "4-quit")) yield return name;
        GameSession.I.SetPaused(false);
        // The same question is asked again, now with a wave under way.
        director.StartWave(11);
        Run(1f);
        GameSession.I.SetPaused(true);
        Run(0.5f);
        foreach (var name in Chosen(PauseMenu.Choice.Quit, "5-quit-after-wave")) yield return name;
        GameSession.I.SetPaused(false);
        director.CompleteWave();
        Run(1f);
        GameSession.I.Leave();
        Run(1.5f);

        CheckpointUnlocks.Record(map.sceneName, reached);
        // Only the second map is called with 90, so the nightmare records are made there alone.
        if (reached == 90)
        {
            NightmareUnlocks.Unlock(map.sceneName);
            NightmareUnlocks.RecordWave(map.sceneName, 137);
        }

        var menu = Scenes.FindFirst<MainMenu>()!;
        menu.ShowPage(MainMenu.Page.Hub);
        Run(1f);
        // This picture is left out if no question has opened, so the numbering can have a gap.
        if (ConfirmDialog.IsOpen) yield return "6-continue";
        ConfirmDialog.CloseAll();
        MatchConfig.mapId = map.id;
        menu.ShowPage(MainMenu.Page.Maps);
        Run(1f);
        yield return "7-strip";
        foreach (var name in Clicked("Start", "8-new-run")) yield return name;
        InputDevices.Tap("key/enter");
        Run(0.5f);
        yield return "9-saved-run";
        ConfirmDialog.CloseAll();
        menu.ShowPage(MainMenu.Page.Host);
        Run(1f);
        yield return "10-host";
        foreach (var name in Clicked("StartCoop", "11-saved-run-for-two")) yield return name;
        menu.ShowPage(MainMenu.Page.Hub);
        Run(1f);
    }

    /// <summary>
    /// Raises the menu's event as if the player had chosen. The dialog is closed only after the
    /// yield, so it is still open in the picture.
    /// </summary>
    private static IEnumerable<string> Chosen(PauseMenu.Choice choice, string name)
    {
        Scenes.FindFirst<PauseMenu>()!.Chosen.Raise(choice);
        Run(0.5f);
        yield return name;
        ConfirmDialog.CloseAll();
        Run(0.3f);
    }

    /// <summary>
    /// Finds the button by the name of its object; a name that doesn't exist in the scene ends in a
    /// null reference here.
    /// </summary>
    private static IEnumerable<string> Clicked(string button, string name)
    {
        Scenes.FindObject(button)!.Get<UiButton>()!.Click();
        Run(0.5f);
        yield return name;
        ConfirmDialog.CloseAll();
        Run(0.3f);
    }
}
