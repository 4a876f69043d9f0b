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
            Shown = static () => MapBadges.Level > 0 || MapBadges.ClearedCount > 0,
        });
        HubPopups.Add(10, static () => MapBadges.OfferDue, static () =>
        {
            MapBadges.MarkOffered();
            Open();
        });
    }

    public static void Open()
    {
        var level = MapBadges.Level;
        if (MapBadges.CanReset) ConfirmDialog.AskArt(MapBadgeRules.OfferTitle, MapBadgeRules.OfferBody(level), MapBadgeRules.ResetWord, MapBadgeRules.LaterWord, AskAgain, null, danger: false, Badge(MapBadgeRules.NextLevel(level)));
        else Tell(MapBadgeRules.InfoTitle(level), MapBadgeRules.InfoBody(level, MapBadges.ClearedCount, MapBadges.Scenes.Count()));
    }

    private static Action<UiRect> Badge(int level) => slot => MapBadgeArt.Show(slot, level);

    private static void Tell(string title, string body)
    {
        if (MapBadges.Level > 0) ConfirmDialog.AskArt(title, body, MapBadgeRules.OkWord, null, null, null, danger: false, Badge(MapBadges.Level));
        else ConfirmDialog.Notice(title, body, MapBadgeRules.OkWord, null);
    }

    private static void AskAgain() => ConfirmDialog.AskArt(
        MapBadgeRules.SureTitle, MapBadgeRules.SureBody(MapBadges.Level, MapBadges.SavedRuns), MapBadgeRules.ResetWord, "BACK", Reset, null, danger: true, Badge(MapBadgeRules.NextLevel(MapBadges.Level)));

    private static void Reset()
    {
        if (MapBadges.Reset()) Tell(MapBadgeRules.DoneTitle(MapBadges.Level), MapBadgeRules.DoneBody(MapBadges.Level));
    }
}
