using System.Globalization;

namespace Quellor;

/// <summary>A badge for getting out of every map: what it asks, what it changes, and what is said about it.</summary>
public static class MapBadgeRules
{
    public const int Max = 4;

    public const string
        OfferTitle = "ALL MAPS CLEARED", ResetWord = "RESET", LaterWord = "LATER", OkWord = "OK", SureTitle = "ARE YOU SURE?",
        NotCountedTip = "Your badge is above the host's: this extraction does not count toward your next badge.",
        NotCountedAtTopTip = "Your badge is above the host's: this extraction does not count.",
        LaterStartTip = "Extractions only count in runs from wave 1.";

    private static readonly string[] Names = ["", "SILVER", "GOLD", "PLATINUM", "DIAMOND"];
    private static readonly float[] Harder = [1f, 1.1f, 1.2f, 1.3f, 1.4f];

    public static int Clamp(int level) => Math.Clamp(level, 0, Max);

    public static string Name(int level) => Names[Clamp(level)];

    /// <summary>Which of two copies of a player began his maps anew last: -1 for the winner, 1 for the loser, 0 for both alike.</summary>
    public static int EpochOrder(int winnerLevel, int loserLevel) => Clamp(loserLevel).CompareTo(Clamp(winnerLevel));

    /// <summary>The level in a stored record; 0 when it can't be read.</summary>
    public static int LevelOfJson(string? text)
    {
        try
        {
            return MiniJson.Parse(text) is MiniJson.Obj record && MiniJson.TryLong(record.Get("level"), out var level) ? (int)Math.Clamp(level, 0, Max) : 0;
        }
        catch (FormatException)
        {
            return 0;
        }
    }

    /// <summary>Factor on the health of enemies, and on what they do to the squad.</summary>
    public static float Multiplier(int level) => Harder[Clamp(level)];

    /// <summary>"+20%"; empty without a badge.</summary>
    public static string HarderText(int level) => level < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $"+{10 * Clamp(level)}%");

    public static bool CanReset(int level, bool allCleared) => level < Max && allCleared;

    /// <summary>The badge that a reset would bring.</summary>
    public static int NextLevel(int level) => Clamp(level + 1);

    /// <summary>Who plays at an easier host's can't earn the next badge there.</summary>
    public static bool ExtractionCounts(int matchLevel, int myLevel) => Clamp(myLevel) <= Clamp(matchLevel);

    public static string OfferBody(int level) => $"{Name(NextLevel(level))} BADGE  ·  {HarderText(1)} HARDER  ·  RANK AND GEAR KEPT";

    public static string SureBody(int level, int savedRuns) =>
        $"BEST WAVES RESET  ·  ENEMIES {HarderText(NextLevel(level))}{(savedRuns < 1 ? "" : savedRuns == 1 ? "  ·  SAVED RUN DELETED" : "  ·  SAVED RUNS DELETED")}";

    public static string DoneTitle(int level) => $"{Name(level)} BADGE";

    public static string DoneBody(int level) => $"ENEMIES {HarderText(level)}";

    public static string InfoTitle(int level) => level < 1 ? "MAP BADGES" : $"{Name(level)} BADGE";

    public static string InfoBody(int level, int cleared, int total)
    {
        var (counts, harder) = (string.Create(CultureInfo.InvariantCulture, $"{cleared} / {total} CLEARED"), level < 1 ? "" : $"ENEMIES {HarderText(level)}  ·  ");
        return level >= Max ? $"TOP BADGE  ·  {harder}{counts}" : $"{harder}WAVE 100 ON EVERY MAP  ·  {counts}";
    }

    public static string MatchNoticeTitle(int matchLevel, bool isGuest) => isGuest ? $"HOST'S {Name(matchLevel)} BADGE" : $"{Name(matchLevel)} DIFFICULTY";

    public static string MatchNoticeSub(int matchLevel) => $"ENEMIES {HarderText(matchLevel)} HEALTH AND DAMAGE";

    public static string RankNotCountedTip(int mapRank) => string.Create(CultureInfo.InvariantCulture, $"Map above your rank: extractions here count from rank {mapRank}.");

    public static string AllClearedTip(int level) => $"ALL MAPS CLEARED. A new badge ({Name(NextLevel(level))}) waits in the main menu.";
}
