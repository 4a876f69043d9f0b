/*
 * Names a rank, in full or in short. The public methods all go through TitleOf, which splits the
 * ranks into bands and tests them from the top down. The lowest band has three grades to a title,
 * the generals have one rank each, and the commanders count grades again until PrestigeRanks takes
 * over.
 */
using System.Globalization;

namespace Quellor;

/// <summary>What the ranks are called.</summary>
public static partial class Profile
{
    /// <summary>Each covers this many ranks, as grades I to III.</summary>
    private const int RanksPerTitle = 3;

    /// <summary>
    /// These follow from the tables: 18 titles of 3 grades fill ranks 1 to 54, and three generals
    /// fill 55 to 57. A longer or shorter table must move them.
    /// </summary>
    private const int FirstSingle = 55, FirstCommander = 58;

    /// <summary>
    /// Ordinary titles use the first three. Commanders may use all five, so PrestigeRanks.FirstRank
    /// can't lie above 63 without an index out of range.
    /// </summary>
    private static readonly string[] Grades = ["I", "II", "III", "IV", "V"];

    private static readonly (string Title, string Short)[] Titles =
    [
        ("Private",                "PVT"),
        ("Private First Class",    "PFC"),
        ("Specialist",             "SPC"),
        ("Corporal",               "CPL"),
        ("Sergeant",               "SGT"),
        ("Staff Sergeant",         "SSG"),
        ("Sergeant First Class",   "SFC"),
        ("Master Sergeant",        "MSG"),
        ("First Sergeant",         "1SG"),
        ("Sergeant Major",         "SGM"),
        ("Command Sergeant Major", "CSM"),
        ("Second Lieutenant",      "2LT"),
        ("First Lieutenant",       "1LT"),
        ("Captain",                "CPT"),
        ("Major",                  "MAJ"),
        ("Lieutenant Colonel",     "LTC"),
        ("Colonel",                "COL"),
        ("Brigadier General",      "BG"),
    ];

    private static readonly (string Title, string Short)[] Generals = [("Major General", "MG"), ("Lieutenant General", "LTG"), ("General", "GEN")];

    public static string RankTitle(int rank) => TitleOf(rank).Title;

    public static string RankTitleUpper(int rank) => RankTitle(rank).ToUpperInvariant();

    public static string RankShort(int rank) => TitleOf(rank).Short;

    /// <summary>
    /// 100 gives "RANK 100", 101 gives "LEVEL 101".
    /// </summary>
    public static string RankNumberText(int level) => string.Create(CultureInfo.InvariantCulture, $"{(level > MaxRank ? "LEVEL" : "RANK")} {level}");

    private static (string Title, string Short) TitleOf(int rank)
    {
        rank = Math.Max(1, rank);
        if (rank >= PrestigeRanks.FirstRank) return (PrestigeRanks.Title(rank)!, PrestigeRanks.ShortTitle(rank)!);
        if (rank >= FirstCommander) return ($"Commander {Grades[rank - FirstCommander]}", $"CDR {Grades[rank - FirstCommander]}");
        if (rank >= FirstSingle) return Generals[rank - FirstSingle];
        // Ranks count from 1, hence the - 1: rank 7 gives title 6 / 3 = 2 and grade 6 % 3 = 0,
        // "Specialist I".
        var (title, brief) = Titles[(rank - 1) / RanksPerTitle];
        var grade = Grades[(rank - 1) % RanksPerTitle];
        return ($"{title} {grade}", $"{brief} {grade}");
    }
}
