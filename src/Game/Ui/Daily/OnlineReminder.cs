namespace Quellor;

/// <summary>A row on the first page while rewards wait for nothing but the service. Choosing it asks for the service anew.</summary>
public static class OnlineReminder
{
    private const double TellsFor = 3;

    private static double _askedAt = double.NegativeInfinity;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Profile, 15, "GO ONLINE FOR DAILY REWARDS", Ask)
    {
        Name = "GoOnline", Icon = HudIcons.Warning, Shown = static () => LiveRuz.WaitsForService, Says = Say,
    });

    /// <summary>With a network, it is only the service that doesn't answer.</summary>
    private static string Say() => Clock.RealTime - _askedAt >= TellsFor ? "GO ONLINE FOR DAILY REWARDS" : Device.Profile.Network == NetworkReach.None ? "NO INTERNET YET" : CoopOnline.FailedLine;

    /// <summary>One that was set up anew waits for the player's yes. One that is gone would keep his rewards for ever.</summary>
    private static async void Ask()
    {
        _askedAt = Clock.RealTime;
        OnlineCheck.Request(force: true);
        await Wait.Until(MenuScreen.Find<MainMenu>()!, static () => !OnlineCheck.Checking);
        if (!LiveRuz.WaitsForService || Device.Profile.Network == NetworkReach.None || MenuScreen.Top is not MainMenu || ServiceQuestion.Ask(Ask)) return;
        ConfirmDialog.Notice(CoopOnline.FailedLine, "Your online service doesn't answer, and your daily rewards wait for it. If it is gone for good, delete its address in the settings.", "OK", null);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _askedAt = double.NegativeInfinity;
}
