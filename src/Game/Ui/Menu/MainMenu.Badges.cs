/*
 * Keeps the hub's badge row up to date and leads through its dialogs: an offer, a second question,
 * then the reset and a word that it is done.
 */
namespace Quellor;

// Once every map is cleared, they can all begin anew with a badge.
public sealed partial class MainMenu
{
    private UiButton _badgeRow = null!;

    private void RefreshBadges()
    {
        MenuKit.LabelOf(_badgeRow).Text = MapBadges.CanReset ? MapBadgeRules.OfferTitle : MapBadgeRules.InfoTitle(MapBadges.Level);
        _badgeRow.Object.SetActive(MapBadges.Level > 0 || MapBadges.ClearedCount > 0);
        // With another dialog open the offer stays unmarked, so a later refresh can still make it.
        if (!MapBadges.OfferDue || ConfirmDialog.IsOpen) return;
        MapBadges.MarkOffered();
        OpenBadges();
    }

    private void OpenBadges()
    {
        var level = MapBadges.Level;
        if (MapBadges.CanReset) ConfirmDialog.Ask(MapBadgeRules.OfferTitle, MapBadgeRules.OfferBody(level), MapBadgeRules.ResetWord, MapBadgeRules.LaterWord, AskAgain, null, danger: false);
        else ConfirmDialog.Notice(MapBadgeRules.InfoTitle(level), MapBadgeRules.InfoBody(level, MapBadges.ClearedCount, MapBadges.Scenes.Count()), MapBadgeRules.OkWord, null);
    }

    private void AskAgain() => ConfirmDialog.Ask(MapBadgeRules.SureTitle, MapBadgeRules.SureBody(MapBadges.Level, MapBadges.SavedRuns), MapBadgeRules.ResetWord, "BACK", () =>
    {
        // A refused reset ends here, without a notice. Past it, Level is read again and gives the
        // new value.
        if (!MapBadges.Reset()) return;
        ConfirmDialog.Notice(MapBadgeRules.DoneTitle(MapBadges.Level), MapBadgeRules.DoneBody(MapBadges.Level), MapBadgeRules.OkWord, null);
        // Comes after the notice, because RefreshBadges holds its offer back while a dialog is
        // open.
        RefreshHub();
    }, null, danger: true);
}
