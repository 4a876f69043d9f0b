/*
 * Adds the rows for adverts, age and ad consent to the list being built, or nothing at all,
 * heading included, while a game session exists.
 */
namespace Quellor;

// Only phones have advertisements, and only they have these rows.
public sealed partial class SettingsMenu
{
    private void AdRows()
    {
        if (!Monetisation.Ads.Supported || GameSession.I.Exists()) return;
        Section("ADVERTISEMENTS");
        // LOADING means that a token is allowed but not ready; when it isn't allowed, the row
        // shows the reason instead.
        Press("Free XP token", "One a day for watching an ad.", static () => AdOffers.TokenReady ? "WATCH AD" : AdOffers.TokenAllowed(out var why) ? "LOADING" : why, AdOffers.OfferToken);
        Press("Your age", "Tap to change", static () => AgeGate.Protected ? "UNDER 18" : "18+", AgeGate.Toggle);
        if (Monetisation.Ads.PrivacyOptionsRequired) Press("Ad privacy", "What you have agreed to.", static () => "SHOW", Monetisation.Ads.ShowPrivacyOptions);
    }
}
