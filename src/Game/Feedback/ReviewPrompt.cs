namespace Quellor;

/// <summary>The store that the game came from. Desktops have none.</summary>
public interface IReviewService
{
    bool Supported { get; }

    /// <summary>The store asks the player for his opinion, in its own words.</summary>
    void Request();

    /// <summary>The game's own page there.</summary>
    void OpenStorePage();
}

/// <summary>Where there is a store, asks now and then what the player thinks of the game.</summary>
public static class ReviewPrompt
{
    private const string Key = "quellor.review.v1";

    private static ReviewSave? _data;

    /// <summary>A phone brings its own before the first scene.</summary>
    public static IReviewService Service { get; set; } = new NullReviewService();

    private static ReviewSave D => _data ??= Records.Load<ReviewSave>(Key);

    private sealed class NullReviewService : IReviewService
    {
        public bool Supported => false;

        public void Request() { }

        public void OpenStorePage() { }
    }

    /// <summary>The player has read the report of his run.</summary>
    public static void AfterReport(RunSummary run, bool solo)
    {
        if (!Service.Supported) return;
        var good = ReviewRules.GoodRun(CheckpointRules.Credited(run.wave, run.startWave), run.newBest, run.previousBest);
        var asks = ReviewRules.ShouldAsk(D, Clock.UtcNow.Ticks, good, solo, out var why);
        if (asks) D.lastAskUtc = D.lastSeenUtc;
        Save();
        Log.Info($"[Review] {(asks ? "asked" : $"not asked: {why}")}");
        if (asks) Service.Request();
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        HubPopups.Add(50, static () => Service.Supported && Rank25Gift.RatingDue, static () => RateGame.Ask(Rank25Gift.MarkRated));
        AccountRow.Add(new(AccountSection.About, 80, "Rate the game", "Tell others what you think of it.") { Press = static () => RateGame.Ask(), Shown = static () => Service.Supported });
    }

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void CountSession()
    {
        if (!Service.Supported) return;
        D.sessions = Math.Min(D.sessions, int.MaxValue - 1) + 1;
        Save();
    }

    private static void Save() => Records.Store(Key, D);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_data, Service) = (null, new NullReviewService());
}

/// <summary>The game's own question, which leads to its page in the store.</summary>
public static class RateGame
{
    /// <param name="done">After either answer.</param>
    public static void Ask(Action? done = null) => ConfirmDialog.Ask(
        "ENJOYING QUELLOR?", "MADE WITH CARE, FOR YOU.\nYOUR RATING MEANS THE WORLD AND HELPS THE GAME GROW.\nTHANK YOU, SOLDIER!", "RATE", "LATER",
        () =>
        {
            ReviewPrompt.Service.OpenStorePage();
            done?.Invoke();
        },
        done, danger: false);
}
