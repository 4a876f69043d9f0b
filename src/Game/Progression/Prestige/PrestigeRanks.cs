/*
 * Works out a long and a short title from a rank's distance to FirstRank; both lookups share Of,
 * so they are null for the same ranks.
 */
namespace Quellor;

/// <summary>The titles of those who have seen everything.</summary>
public static class PrestigeRanks
{
    public const int FirstRank = 63;
    public const string PointUnlockName = "Prestige point";

    private const int RanksPerTitle = 3;

    private static readonly string[] Grades = ["I", "II", "III"];

    private static readonly (string Name, string Short)[] Names =
    [
        ("Field Commander",  "FCD"),
        ("Senior Commander", "SCD"),
        ("Chief Commander",  "CCD"),
        ("Vanguard",         "VGD"),
        ("Senior Vanguard",  "SVG"),
        ("Chief Vanguard",   "CVG"),
        ("Warden",           "WDN"),
        ("Senior Warden",    "SWD"),
        ("High Warden",      "HWD"),
        ("Marshal",          "MSL"),
        ("Senior Marshal",   "SMS"),
        ("High Marshal",     "HMS"),
    ];

    /// <summary>Null below the first of these ranks.</summary>
    public static string? Title(int rank) => Of(rank)?.Title;

    public static string? ShortTitle(int rank) => Of(rank)?.Short;

    private static (string Title, string Short)? Of(int rank)
    {
        // Has to come first: rank 62 would give a remainder of -1 below, which is no index into
        // Grades.
        if (rank < FirstRank) return null;
        var index = (rank - FirstRank) / RanksPerTitle;
        // Twelve names of three grades cover 63 to 98, so only 99 and up get here.
        if (index >= Names.Length) return rank == 99 ? ("Grand Marshal", "GMS") : ("Supreme Commander", "SUP");
        // Rank 67 is 4 past the first: index 1, remainder 1, hence Senior Commander II.
        var grade = Grades[(rank - FirstRank) % RanksPerTitle];
        return ($"{Names[index].Name} {grade}", $"{Names[index].Short} {grade}");
    }
}
