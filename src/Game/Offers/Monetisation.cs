namespace Quellor;

/// <summary>Starts the advertisements of phones, once the player has said how old he is. On a desktop there is nothing to start.</summary>
public static class Monetisation
{
    /// <summary>Seconds.</summary>
    private const double AskAgainAfter = 60;

    private static IAdsService? _ads;
    private static bool _starting;
    private static double _askAt;

    /// <summary>Set by whoever starts the program on a phone, before the first scene.</summary>
    public static Func<IAdsService>? AdsFactory { get; set; }

    public static IAdsService Ads => _ads ??= AdsFactory?.Invoke() ?? new NullAdsService();

    /// <summary>The player has to be asked something for it. That waits until the first page of the menu has his hands.</summary>
    private static bool MustAsk => !_starting && Ads.Supported && AgeGate.Answered && Ads.AsksFirst;

    /// <summary>The question comes over the network. While none gets through, the menu goes on with whatever else it has to tell.</summary>
    private static bool CanAsk => MustAsk && Device.Profile.Network != NetworkReach.None && Clock.RealTime >= _askAt;

    public static void Start()
    {
        if (!MustAsk) Begin();
    }

    private static void Begin()
    {
        if (_starting || !Ads.Supported || Ads.CanRequestAds || !AgeGate.Answered) return;
        _starting = true;
        Ads.Initialize(static ready =>
        {
            (_starting, _askAt) = (false, Clock.RealTime + AskAgainAfter);
            Log.Info($"[Monetisation] ads {(ready ? "ready" : "off")}");
            Ads.LoadRewarded();
        });
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(3, static () => CanAsk, Begin, must: true);

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (!Ads.Supported) return;
        AgeGate.Changed.ListenAlways(Start);
        Start();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_ads, AdsFactory, _starting, _askAt) = (null, null, false, 0);
}
