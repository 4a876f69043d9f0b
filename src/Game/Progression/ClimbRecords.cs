using System.Globalization;

namespace Quellor;

/// <summary>How often the player got out of each map, and how fast.</summary>
public static class ClimbRecords
{
    private const string CountKey = "zorvik.extracted.", TimeKey = "zorvik.extracttime.";

    public static int Extractions(string? sceneName) => string.IsNullOrEmpty(sceneName) ? 0 : Preferences.GetInt(CountKey + sceneName, 0);

    /// <summary>Seconds; 0 before the first.</summary>
    public static float BestTime(string? sceneName) => string.IsNullOrEmpty(sceneName) ? 0f : Preferences.GetFloat(TimeKey + sceneName);

    /// <summary>Counts one more; true for a new best time.</summary>
    public static bool Record(string? sceneName, float seconds, out float before)
    {
        before = BestTime(sceneName);
        if (string.IsNullOrEmpty(sceneName)) return false;
        Preferences.Set(CountKey + sceneName, Extractions(sceneName) + 1);
        var isBest = seconds > 0f && (before <= 0f || before > seconds);
        if (isBest) Preferences.Set(TimeKey + sceneName, seconds);
        Preferences.Flush();
        return isBest;
    }

    /// <summary>Writes a won run into the books, and into its report.</summary>
    /// <param name="lateJoin">Who only came to the end has won nothing.</param>
    internal static void Stamp(RunSummary summary, string sceneName, bool lateJoin)
    {
        if (WaveDirector.I.Live() is not { Extracted: true } director) return;
        summary.extracted = true;
        summary.extractSeconds = director.ExtractionRunSeconds > 0f ? director.ExtractionRunSeconds : summary.seconds;
        summary.extractPreviousBest = BestTime(sceneName);
        var rank = MapCatalog.ForScene(sceneName)?.unlockRank ?? 1;
        if (CheckpointRun.Active) summary.extractTip = MapBadgeRules.LaterStartTip;
        else if (lateJoin)
        {
            // He reads how often he got out of here, and nothing of what else would keep this one from counting.
        }
        else if (!MapRewardRules.MayEarn(Profile.Rank, rank)) summary.extractTip = MapBadgeRules.RankNotCountedTip(rank);
        else if (!MapBadges.ExtractionCountsHere) summary.extractTip = MapBadges.Level < MapBadgeRules.Max ? MapBadgeRules.NotCountedTip : MapBadgeRules.NotCountedAtTopTip;
        else
        {
            summary.extractNewBest = Record(sceneName, summary.extractSeconds, out summary.extractPreviousBest);
            if (MapBadges.CanReset) summary.allCleared = MapBadgeRules.AllClearedTip(MapBadges.Level);
        }

        summary.extractions = Extractions(sceneName);
    }

    /// <summary>5:07, or 1:05:07.</summary>
    public static string Clock(float seconds)
    {
        var time = TimeSpan.FromSeconds(Math.Max(0, Maths.RoundToInt(seconds)));
        return time.TotalHours < 1 ? string.Create(CultureInfo.InvariantCulture, $"{time.Minutes}:{time.Seconds:00}")
            : string.Create(CultureInfo.InvariantCulture, $"{(int)time.TotalHours}:{time.Minutes:00}:{time.Seconds:00}");
    }

    /// <summary>Whoever came later also reads his own time, a few rows below.</summary>
    internal static string CardTitle(RunSummary summary) =>
        $"{(summary.extractNewBest ? "NEW BEST TIME" : summary.seconds is > 0f and var own && summary.extractSeconds > own + 1f ? "THIS RUN" : "TIME")}  {Clock(summary.extractSeconds)}";

    internal static string CardTip(RunSummary summary)
    {
        if (summary.extractTip.Length > 0) return summary.extractTip;
        var before = summary.extractPreviousBest <= 0f ? "" : $"{(summary.extractNewBest ? "Previous best" : "Best time")} {Clock(summary.extractPreviousBest)}  ·  ";
        var tip = summary is { extractions: <= 1, extractNewBest: true, extractPreviousBest: <= 0f } ? "First extraction on this map" : $"{before}Extractions here: {summary.extractions}";
        return summary.allCleared.Length > 0 ? $"{tip}\n{summary.allCleared}" : tip;
    }
}
