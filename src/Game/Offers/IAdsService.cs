namespace Quellor;

/// <summary>How an advertisement ended. Without an answer in time it has failed.</summary>
public enum AdResult { Failed, Completed, Skipped, NotAvailable }

/// <summary>Advertisements that one chooses to watch for a reward. Only phones have them.</summary>
public interface IAdsService
{
    /// <summary>There are advertisements on this device at all.</summary>
    bool Supported { get; }

    /// <summary>It runs, and the player has agreed.</summary>
    bool CanRequestAds { get; }

    /// <summary>Starting it begins with a question to the player.</summary>
    bool AsksFirst { get; }

    /// <summary>The player must be able to change what he has agreed to.</summary>
    bool PrivacyOptionsRequired { get; }

    /// <summary>One is loaded.</summary>
    bool IsRewardedReady { get; }

    /// <param name="done">Hears once whether it can be asked for advertisements now.</param>
    void Initialize(Action<bool> done);

    void ShowPrivacyOptions();

    /// <summary>Does nothing while one is loaded or on its way.</summary>
    void LoadRewarded();

    /// <param name="done">Hears once how it ended.</param>
    void ShowRewarded(Action<AdResult> done);
}

/// <summary>Where there are none: every question has an answer at once.</summary>
public sealed class NullAdsService : IAdsService
{
    public bool Supported => false;

    public bool CanRequestAds => false;

    public bool AsksFirst => false;

    public bool PrivacyOptionsRequired => false;

    public bool IsRewardedReady => false;

    public void Initialize(Action<bool> done) => done(false);

    public void ShowPrivacyOptions() { }

    public void LoadRewarded() { }

    public void ShowRewarded(Action<AdResult> done) => done(AdResult.NotAvailable);
}
