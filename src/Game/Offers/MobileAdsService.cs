/*
 * Takes one rewarded advertisement at a time through consent, start, load and show. Until
 * Initialize has started the kit, LoadRewarded does nothing; ShowRewarded spends what is loaded
 * and asks for the next. Each question to the kit or the consent has a time limit, and _loading
 * and _showing keep overlapping async calls from loading or showing twice.
 */
namespace Quellor;

/// <summary>Has one advertisement ready for whoever wants to watch it. Whatever the phone never answers ends by itself.</summary>
public sealed class MobileAdsService : Component, IAdsService
{
    private const int MaxLoadRetries = 3, MaxStartRetries = 3;

    /// <summary>Seconds. The player reads for a while; a machine doesn't.</summary>
    private const float ConsentSeconds = 300f, AnswerSeconds = 30f, ShowSeconds = 180f, RetryAfter = 15f;

    private IAdKit _kit = null!;
    private IAdConsent _consent = null!;
    private bool _started, _loading, _showing;

    /// <summary>Rises with every change of the player's age: what was loaded before isn't for him.</summary>
    private int _age;

    public bool Supported => true;

    public bool CanRequestAds => _started && _consent.MayRequest;

    public bool AsksFirst => !_consent.IsAnswered;

    public bool PrivacyOptionsRequired => _consent.OptionsRequired;

    public bool IsRewardedReady { get; private set; }

    public static MobileAdsService Create(IAdKit kit, IAdConsent consent)
    {
        var service = Services.Create<MobileAdsService>();
        (service._kit, service._consent) = (kit, consent);
        AgeGate.Changed.Listen(service, service.OnAgeChanged);
        return service;
    }

    public async void Initialize(Action<bool> done)
    {
        // Without an answer now, the last one counts.
        await Wait.For(this, _consent.Ask(AgeGate.Protected), ConsentSeconds);
        // One start and up to three retries, 15 seconds apart. Waiting for a network uses up no
        // try.
        for (var tries = 0; _consent.MayRequest && !_started && tries <= MaxStartRetries; tries++)
        {
            if (tries > 0) await Wait.RealSeconds(this, RetryAfter);
            await Wait.Until(this, static () => Device.Profile.Network != NetworkReach.None);
            _started = await Wait.For(this, _kit.Start(AgeGate.Protected), AnswerSeconds);
        }

        done(CanRequestAds);
    }

    public async void ShowPrivacyOptions()
    {
        await Wait.For(this, _consent.ShowOptions(), ConsentSeconds);
        if (!_consent.MayRequest) IsRewardedReady = false;
        else if (_started) LoadRewarded();
        else Monetisation.Start();
    }

    public async void LoadRewarded()
    {
        if (!CanRequestAds || _loading || _showing || IsRewardedReady) return;
        _loading = true;
        for (var tries = 1; CanRequestAds; tries++)
        {
            var age = _age;
            var loaded = await Wait.For(this, _kit.Load(AgeGate.Protected), AnswerSeconds);
            if (age != _age)
            {
                // The age changed during this load, so its result is dropped. The loop's step
                // turns 0 into 1, which gives the new age its full count of tries.
                tries = 0;
                continue;
            }

            IsRewardedReady = loaded;
            // Failures 1 to 3 are followed by waits of 15, 30 and 45 seconds; the fourth ends the
            // loop.
            if (loaded || tries > MaxLoadRetries) break;
            Log.Info($"[Monetisation] no advertisement, retry {tries}");
            await Wait.RealSeconds(this, RetryAfter * tries);
        }

        _loading = false;
    }

    public async void ShowRewarded(Action<AdResult> done)
    {
        if (_showing || !IsRewardedReady)
        {
            done(AdResult.NotAvailable);
            LoadRewarded();
            return;
        }

        (_showing, IsRewardedReady) = (true, false);
        var result = await Wait.For(this, _kit.Show(), ShowSeconds);
        // Must be cleared before LoadRewarded, which returns at once while something is showing.
        _showing = false;
        LoadRewarded();
        done(result);
    }

    private void OnAgeChanged()
    {
        // Counts even when nothing is ready, because a load under way compares this number to
        // learn that its result is out of date.
        _age++;
        if (!IsRewardedReady) return;
        IsRewardedReady = false;
        LoadRewarded();
    }
}
