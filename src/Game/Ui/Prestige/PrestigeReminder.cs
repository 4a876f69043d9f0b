namespace Quellor;

/// <summary>Says in the menu that points wait to be spent: once each time that new ones were earned, unless a briefing has said so.</summary>
public static class PrestigeReminder
{
    private const string Key = "quellor.prestige.remindedEarned";

    private static bool Due
    {
        get
        {
            // Whoever comes with points from before there were reminders knows of them.
            if (!Preferences.Has(Key)) Told();
            if (PrestigeWeb.EarnedPoints <= Preferences.GetInt(Key)) return false;
            if (PrestigeWeb.CanSpend) return true;
            // Spent already. If he takes them back one day, he knows what for.
            Told();
            return false;
        }
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubPopups.Add(15, static () => PrestigeWeb.NewCardPending, static () =>
        {
            PrestigeWeb.ConsumeNewCard();
            Ask("PRESTIGE IS NEW", $"PLAYER  ·  SQUAD  ·  SENTRY  ·  {UnlockKinds.ToSpend(PrestigeWeb.PointsToSpend)}");
        });
        HubPopups.Add(20, static () => Due, static () => Ask(UnlockKinds.ToSpend(PrestigeWeb.PointsToSpend), ""));
    }

    /// <summary>The player knows of all that he has earned so far.</summary>
    public static void Told()
    {
        Preferences.Set(Key, PrestigeWeb.EarnedPoints);
        Preferences.Flush();
        // It is read in the menu, after the match whose end has saved the rest.
        CloudSync.RequestUpload();
    }

    private static void Ask(string title, string body)
    {
        Told();
        // They are no news in his next match.
        PrestigeWeb.CheckPoints();
        ConfirmDialog.Ask(title, body, "SPEND", "LATER", static () => MenuScreen.Open<PrestigePage>(), null, danger: false);
    }
}
