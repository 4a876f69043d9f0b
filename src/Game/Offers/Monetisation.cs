namespace Quellor;

/// <summary>Starts the advertisements of phones, once the player has said how old he is. On a desktop there is nothing to start.</summary>
public static class Monetisation
{
    /// <summary>Of a run.</summary>
    private const int MostRestarts = 3;

    private static IAdsService? _ads;
    private static bool _starting;
    private static int _restarts;

    /// <summary>Set by whoever starts the program on a phone, before the first scene.</summary>
    public static Func<IAdsService>? AdsFactory { get; set; }

    public static IAdsService Ads => _ads ??= AdsFactory?.Invoke() ?? new NullAdsService();

    /// <summary>Whether the player has to be asked something for it. That waits until the first page of the menu has his hands.</summary>
    private static bool QuestionDue => !_starting && Ads.Supported && AgeGate.Answered && Ads.AsksFirst;

    public static void Start()
    {
        if (!QuestionDue) Begin();
    }

    private static void Begin()
    {
        if (_starting || !Ads.Supported || Ads.CanRequestAds || !AgeGate.Answered) return;
        _starting = true;
        Ads.Initialize(static ready =>
        {
            _starting = false;
            Log.Info($"[Monetisation] ads {(ready ? "ready" : "off")}");
            Ads.LoadRewarded();
        });
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(3, static () => QuestionDue, Begin, must: true);

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (!Ads.Supported) return;
        AgeGate.Changed.ListenAlways(Start);
        OnlineCheck.Changed.ListenAlways(static online =>
        {
            if (!online || _starting || Ads.CanRequestAds || _restarts >= MostRestarts) return;
            _restarts++;
            Start();
        });
        Start();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_ads, AdsFactory, _starting, _restarts) = (null, null, false, 0);
}
