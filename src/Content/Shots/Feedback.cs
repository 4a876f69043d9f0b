/*
 * Opens the menu scene and shows its update popups, the bug report, the rating question and the
 * simulated store one after another, closing the earlier ones on the way so that pictures don't
 * overlap.
 */
namespace Quellor.Content;

/// <summary>What the game says of itself, and asks of whoever plays it.</summary>
public sealed class Feedback : Shot
{
    private static readonly string[] Notes = ["NEW MAP: A DAM IN THE RAIN", "COMPANIONS CARRY YOU OUT OF THE FIRE", "THE LONGEST NOTE THAT A SERVICE MAY SEND HAS SIXTY LETTERS..."];

    public override string Name => "feedback";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Run(1f);
        yield return Popup(UpdatePopup.Mode.WhatsNew, UpdateRules.CurrentNotes, "whats-new");
        yield return Popup(UpdatePopup.Mode.Must, [], "must");
        // Set before RateGame and the request further down, so that both meet the simulated store.
        ReviewPrompt.Service = new SimulatedStore();
        yield return Popup(UpdatePopup.Mode.Offer, Notes, "offer");
        MenuScreen.Find<UpdatePopup>()!.Close();
        BugReport.Open();
        Run(0.6f);
        yield return "report";
        ConfirmDialog.CloseAll();
        RateGame.Ask();
        Run(0.6f);
        yield return "rate";
        ConfirmDialog.CloseAll();
        ReviewPrompt.Service.Request();
        Run(0.4f);
        // The star is found by name, so the store must have been requested and given time to
        // appear.
        Scenes.FindObject("Star4")!.Get<UiButton>()!.Click();
        Run(0.3f);
        yield return "store";
    }

    private static string Popup(UpdatePopup.Mode mode, string[] notes, string name)
    {
        // On the first call there may be no popup yet, hence the null check.
        MenuScreen.Find<UpdatePopup>()?.Close();
        UpdatePopup.Show(mode, "v1.2.0", notes);
        Run(0.6f);
        return name;
    }
}
