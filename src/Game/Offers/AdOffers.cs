namespace Quellor;

/// <summary>The one door through which the player is offered something.</summary>
public static class AdOffers
{
    /// <summary>An advertisement is on the screen.</summary>
    public static bool Busy { get; private set; }

    /// <summary>A token for an advertisement can be had now. Asking for it sees to it that one is loaded.</summary>
    public static bool TokenReady
    {
        get
        {
            if (Busy || !TokenAllowed(out _)) return false;
            if (Monetisation.Ads.IsRewardedReady) return true;
            Monetisation.Ads.LoadRewarded();
            return false;
        }
    }

    /// <param name="eligible">The offer's own condition holds.</param>
    public static AdContext Context(bool inMatch, bool inWave, int wave, bool eligible) => new(
        adsAvailable: Monetisation.Ads.CanRequestAds && Device.Profile.Network != NetworkReach.None && !OnlineCheck.KnownOffline && LiveRuz.CanPay,
        inMatch, inWave, wave, solo: !Net.HasRemotePeers && !Net.IsClientOnly, eligible, Profile.Rank);

    /// <param name="why">It can't be had, for whoever reads it.</param>
    public static bool TokenAllowed(out string why) =>
        AdRules.Allowed(Context(GameSession.I.Exists(), inWave: false, wave: 0, !Profile.AtMaxLevel), AdLedger.ShownToday, AdTuningLoader.Current, out why);

    public static void OfferToken()
    {
        if (TokenReady) ConfirmDialog.Ask("FREE XP TOKEN", "Watch an ad to the end to get one.", "WATCH AD", "NOT NOW", WatchForToken, null, danger: false);
        else MenuSound.Refuse();
    }

    private static void WatchForToken()
    {
        if (!TokenReady) return;
        Busy = true;
        Monetisation.Ads.ShowRewarded(static result =>
        {
            Busy = false;
            // Who closes it early has had the day's.
            if (result is AdResult.Completed or AdResult.Skipped) AdLedger.Shown();
            if (result == AdResult.Completed) XpBoost.AddFreeTokens(1);
            ConfirmDialog.News(result == AdResult.Completed ? "1 XP TOKEN ADDED" : "NO TOKEN", result switch
            {
                AdResult.Completed => "",
                AdResult.Skipped => "The ad was closed before it ended.",
                _ => "The ad couldn't be shown. Try again later.",
            });
        });
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Busy = false;
}
