/*
 * Adds the advertisement rows to the account tab when the code is loaded; values and visibility
 * are functions, so they follow the current state whenever the tab asks.
 */
namespace Quellor;

/// <summary>Rows of the account tab that only phones have, as only they have advertisements.</summary>
internal static class AdRows
{
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        AccountRow.Add(new(AccountSection.DoubleXp, 30, "Free XP token", "One a day for watching an ad.") { Value = TokenState, Press = AdOffers.OfferToken, Shown = static () => Monetisation.Ads.Supported });
        AccountRow.Add(new(AccountSection.Privacy, 5, "Ad privacy choices", "What you have agreed to.") { Value = static () => "SHOW", Press = static () => Monetisation.Ads.ShowPrivacyOptions(), Shown = static () => Monetisation.Ads.PrivacyOptionsRequired });
        AccountRow.Add(new(AccountSection.Privacy, 6, "Your age", "Tap to change") { Value = static () => AgeGate.Protected ? "UNDER 18" : "18+", Press = AgeGate.Toggle, Shown = static () => Monetisation.Ads.Supported });
    }

    /// <summary>
    /// The first case that fits wins. A token that is allowed but not ready reads LOADING;
    /// otherwise the text is the reason that TokenAllowed gives.
    /// </summary>
    private static string TokenState() => Profile.AtMaxLevel ? "MAX LEVEL" : AdOffers.TokenReady ? "WATCH AD" : AdOffers.TokenAllowed(out var why) ? "LOADING" : why;
}
