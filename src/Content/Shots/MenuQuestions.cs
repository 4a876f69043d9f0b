/*
 * Opens the hub's entries by name and photographs the dialogs that follow, with Choose starting
 * each question and Answer saying yes to it.
 */
namespace Quellor.Content;

/// <summary>What the menu asks and tells, each where a player meets it.</summary>
public sealed class MenuQuestions : Shot
{
    public override string Name => "menu-questions";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        Choose("Host");
        yield return "locked";
        if (!Device.IsMobile)
        {
            Choose("Quit");
            yield return "quit";
        }

        // A record on each map comes before Badges is opened, so that there is something to claim.
        foreach (var map in MapBadges.Scenes) ClimbRecords.Record(map, 1_800f, out _);
        Choose("Badges");
        yield return "badge";
        Answer();
        yield return "badge-sure";
        Answer();
        yield return "badge-new";
    }

    /// <summary>
    /// Closes what is still open first, so that dialogs do not pile up. An unknown name makes First
    /// throw.
    /// </summary>
    private static void Choose(string entry)
    {
        ConfirmDialog.CloseAll();
        HubEntry.All.First(other => other.Name == entry).Choose();
        Run(0.6f);
    }

    private static void Answer()
    {
        Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        Run(0.6f);
    }
}
