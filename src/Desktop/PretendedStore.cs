using Quellor.Contract;

namespace Quellor.Desktop;

/// <summary>Whatever a phone's store and its advertisements do happens before one's eyes: maps come, the player is asked for his opinion, a friend's link is remembered.</summary>
internal static class PretendedStore
{
    /// <summary>Stands before the code of the friend through whose link the game was installed.</summary>
    private const string Invited = "--invited=";

    public static void Open()
    {
        var code = Environment.GetCommandLineArgs().FirstOrDefault(IsSwitch)?[Invited.Length..];
        MapPackDelivery.Store = new SimulatedMapPacks();
        ReviewPrompt.Service = new SimulatedStore();
        InstallReferrer.Store = () => Task.FromResult<Answer<string>>(code is null ? "" : InviteRules.ReferrerPrefix + code);
        Monetisation.AdsFactory = static () =>
        {
            var ads = new SimulatedAds();
            return MobileAdsService.Create(ads, ads);
        };
    }

    public static bool IsSwitch(string argument) => argument.StartsWith(Invited, StringComparison.Ordinal);
}
