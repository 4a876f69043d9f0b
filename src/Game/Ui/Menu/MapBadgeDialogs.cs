/*
 * Leads the player from cleared maps to a badge, through a chain of dialogs. Register puts an
 * entry into the hub and two popups into the queue, and these end in Open. Open offers the reset
 * or just informs; the offer leads to AskAgain, and only its confirmation runs Reset. MapBadges
 * holds the state, which is read anew at each step.
 */
namespace Quellor;

/// <summary>Once every map is cleared, they can all begin anew with a badge.</summary>
public static class MapBadgeDialogs
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubEntry.Add(new(HubGroup.Profile, 50, MapBadgeRules.OfferTitle, Open)
        {
            Name = "Badges", Icon = HudIcons.Crown, Says = static () => MapBadges.CanReset ? MapBadgeRules.OfferTitle : MapBadgeRules.InfoTitle(MapBadges.Level),
            Shown = static () => MapBadges.Level > 0 || MapBadges.ClearedCount > 0, IsNew = static () => MapBadges.CanReset,
        });
        // Who made the maps comes first, then what may be earned with them.
        HubPopups.Add(5, static () => MapBadges.CreditsDue, static () =>
        {
            // Marked before the roll plays, so that credits broken off halfway don't count as due
            // again.
            MapBadges.MarkCreditsShown();
            CreditsRoll.Play(static () =>
            {
                // The popup at 10 covers the offer as well; opening it here joins it directly to
                // the credits.
                if (!MapBadges.OfferDue) return;
                Open();
                MenuScreen.SettleUnread();
            });
        }, must: true);
        HubPopups.Add(10, static () => MapBadges.OfferDue, Open);
    }

    public static void Open()
    {
        var level = MapBadges.Level;
        // Whoever has found it by himself isn't asked again.
        if (MapBadges.OfferDue) MapBadges.MarkOffered();
        // Three cases: a reset is possible, a badge is held, or neither. The last has no picture,
        // as level 0 has no badge to draw.
        if (MapBadges.CanReset) ConfirmDialog.AskArt(MapBadgeRules.OfferTitle, MapBadgeRules.OfferBody(level), MapBadgeRules.ResetWord, MapBadgeRules.LaterWord, AskAgain, null, danger: false, NextBadge);
        else if (level > 0) ConfirmDialog.AskArt(MapBadgeRules.InfoTitle(level), Info(), MapBadgeRules.OkWord, null, null, null, danger: false, Badge);
        else ConfirmDialog.Notice(MapBadgeRules.InfoTitle(level), Info(), MapBadgeRules.OkWord, null);

        string Info() => MapBadgeRules.InfoBody(level, MapBadges.ClearedCount, MapBadges.Scenes.Count());
    }

    private static void NextBadge(UiRect art) => MapBadgeCard.Fill(art, MapBadgeRules.NextLevel(MapBadges.Level), next: true);

    private static void Badge(UiRect art) => MapBadgeCard.Fill(art, MapBadges.Level, next: false);

    private static void AskAgain()
    {
        // The warning is added only for players who have later starts to lose.
        var closes = MapBadges.HasLaterStarts ? "\nCHECKPOINTS AND NIGHTMARE LOCKED" : "";
        ConfirmDialog.AskArt(MapBadgeRules.SureTitle, $"{MapBadgeRules.SureBody(MapBadges.Level, MapBadges.SavedRuns)}{closes}", MapBadgeRules.ResetWord, "BACK", Reset, null, danger: true, NextBadge);
    }

    private static void Reset()
    {
        // Level is read after the reset, so title, body and picture show what it led to. If Reset
        // returns false, no dialog follows.
        if (MapBadges.Reset()) ConfirmDialog.AskArt(MapBadgeRules.DoneTitle(MapBadges.Level), MapBadgeRules.DoneBody(MapBadges.Level), MapBadgeRules.OkWord, null, null, null, danger: false, Badge);
    }
}
