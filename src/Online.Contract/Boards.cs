using System.Text.Json.Serialization;

namespace Quellor.Contract;

[JsonConverter(typeof(JsonStringEnumConverter<BoardSpan>))]
public enum BoardSpan { AllTime, Week, Today }

/// <summary><c>PUT boards/{id}</c>: counts wherever it is the player's best: of all time, of this week, of today.</summary>
/// <param name="Age">Seconds since it was reached. One of last week is none of this week's.</param>
public sealed record NewScore(long Score, long Age = 0);

/// <summary><c>GET boards/{id}?span=&amp;around=&amp;count=</c>.</summary>
/// <param name="Own">The player's own row; null when he has none.</param>
/// <param name="Total">About how many there are.</param>
public sealed record BoardPage(BoardRow[] Rows, BoardRow? Own, long Total);

public sealed record BoardRow(string Player, string Name, long Rank, long Score);

/// <summary><c>PUT achievements/{id}</c>: reached so far; the service keeps the most.</summary>
public sealed record AchievementSteps(int Steps);

/// <summary>Which boards and deeds there are, and the most that anybody can have reached. More is refused.</summary>
public static class BoardRules
{
    /// <summary>Runs in which the gun fired by itself, runs in which it never did, the player's level, and his badge's stars.</summary>
    public const string Auto = "auto", Manual = "manual", Level = "level", Stars = "stars";

    /// <summary>Of a run: points first, then kills in the last four digits.</summary>
    public const int PointsFactor = 10_000;

    /// <summary>Nobody stands a thousand waves of the hardest map.</summary>
    public const long MostPoints = 3_700;

    private static readonly Dictionary<string, long> Most = new()
    {
        [Auto] = (MostPoints + 1) * PointsFactor - 1, [Manual] = (MostPoints + 1) * PointsFactor - 1, [Level] = 150, [Stars] = 4,
    };

    /// <summary>Deeds, with the steps that each has.</summary>
    private static readonly Dictionary<string, int> Deeds = new()
    {
        ["first_blood"] = 1, ["wave_25"] = 1, ["wave_50"] = 1, ["wave_100"] = 1, ["revive_10"] = 10, ["gunship"] = 1, ["all_guns"] = 29, ["mk4"] = 1, ["rank_10"] = 1, ["rank_50"] = 1,
    };

    public static bool Has(string board) => Most.ContainsKey(board);

    public static bool Believes(string board, long score) => score > 0 && Most.TryGetValue(board, out var most) && score <= most;

    public static int StepsOf(string deed) => Deeds.GetValueOrDefault(deed);

    public static bool BelievesDeed(string deed, int steps) => steps > 0 && steps <= StepsOf(deed);
}
