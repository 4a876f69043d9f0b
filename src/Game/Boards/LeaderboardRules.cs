using System.Globalization;

namespace Quellor;

public enum LbStatus { Idle, Loading, Ready, Offline, SignedOut, TooOld, Failed }

/// <summary>What a player can do about a board that didn't come.</summary>
public enum LbAction { None, Retry, SignIn }

/// <summary>A line of a board. Of others only the name is kept.</summary>
public sealed class LbRow
{
    public long rank;
    public string name = "";
    public long score;
    public bool me;
}

/// <summary>One board of one span, as it was when it came.</summary>
public sealed class LbPage
{
    /// <summary>One of <see cref="BoardRules"/>.</summary>
    public string board = BoardRules.Auto;

    public BoardSpan span;
    public List<LbRow> top = [];

    /// <summary>Next to the player, when he isn't among the first.</summary>
    public List<LbRow> around = [];

    /// <summary>0 for none.</summary>
    public long myRank;

    public long myScore;
    public long total;
    public long loadedUtcTicks;
}

/// <summary>What boards say.</summary>
public static class LeaderboardRules
{
    public const int TopCount = 10, AroundCount = 5;

    /// <summary>Who has no name that can be shown.</summary>
    public const string Nobody = "PLAYER";

    private const int MaxName = 16;

    private static readonly CultureInfo Inv = CultureInfo.InvariantCulture;

    /// <summary>Whoever runs the service lets people choose their names: what gets onto the screen is plain letters.</summary>
    public static string Name(string name, bool me)
    {
        if (me) return "YOU";
        // The digits behind it only tell the service who is who.
        var clean = string.Join(' ', new string([.. name.Split('#')[0].Where(static letter => letter is >= ' ' and <= '~' and not ('<' or '>'))]).Split(' ', StringSplitOptions.RemoveEmptyEntries)).ToUpperInvariant();
        if (clean.Count(char.IsAsciiLetterOrDigit) < 2) return Nobody;
        return clean.Length <= MaxName ? clean : $"{clean[..(MaxName - 2)].TrimEnd()}..";
    }

    public static string Rank(long rank) => rank < 1 ? "" : string.Create(Inv, $"#{rank:N0}");

    /// <summary>What somebody stands there with.</summary>
    public static string Points(string board, long score) => board switch
    {
        BoardRules.Level => Profile.RankNumberText((int)score),
        BoardRules.Stars => string.Create(Inv, $"{score} {(score == 1 ? "STAR" : "STARS")}"),
        _                => string.Create(Inv, $"{StoreGamesRules.PointsOf(score):N0} PTS"),
    };

    /// <summary>It counts runs, by points and kills.</summary>
    public static bool OfRuns(string board) => board is BoardRules.Auto or BoardRules.Manual;

    public static string Kills(long score) => string.Create(Inv, $"{StoreGamesRules.KillsOf(score):N0} {(StoreGamesRules.KillsOf(score) == 1 ? "KILL" : "KILLS")}");

    /// <summary>Somebody else here has as many points: kills tell why one stands above the other.</summary>
    public static bool Ties(LbPage page, LbRow row) => OfRuns(page.board) && page.top.Exists(other => other != row && StoreGamesRules.PointsOf(other.score) == StoreGamesRules.PointsOf(row.score));

    public static string Ago(double seconds) => seconds switch
    {
        >= 0 and < 60 => "JUST NOW",
        >= 60 and < 3600 => string.Create(Inv, $"{(int)(seconds / 60)} MIN AGO"),
        >= 3600 and < 86400 => string.Create(Inv, $"{(int)(seconds / 3600)} H AGO"),
        >= 86400 => string.Create(Inv, $"{(int)(seconds / 86400)} {(seconds < 2 * 86400 ? "DAY" : "DAYS")} AGO"),
        _ => "",
    };

    /// <summary>Empty for the lower half.</summary>
    public static string Top(long rank, long total)
    {
        if (rank is > 0 and <= 10) return "TOP 10";
        if (rank < 1 || rank > total) return "";
        var part = (int)Math.Ceiling(rank * 100.0 / total);
        return part > 50 ? "" : string.Create(Inv, $"TOP {part}%");
    }

    /// <summary>How many points lead past whoever stands just above.</summary>
    public static string Goal(LbPage page)
    {
        if (page.myRank == 1) return "#1  ·  YOU LEAD";
        var next = page.around.Concat(page.top).Where(row => !row.me && row.rank < page.myRank).MaxBy(static row => row.rank);
        if (page.myRank < 1 || next is null || !OfRuns(page.board)) return "";
        var (own, theirs) = (StoreGamesRules.PointsOf(page.myScore), StoreGamesRules.PointsOf(next.score));
        // Whoever has the most that a run can bring is reached with as many, and passed with kills alone.
        var lacking = theirs == StoreGamesRules.MostOfARun ? theirs - own : Math.Max(1, theirs + 1 - own);
        return lacking < 1 ? "" : string.Create(Inv, $"+{lacking:N0} PTS TO {Rank(next.rank)}");
    }

    /// <summary>What stands where no row does.</summary>
    public static string Centre(LbStatus status, LbPage? page) => page is not null ? page.top.Count > 0 ? "" : "NO SCORES YET" : status switch
    {
        LbStatus.Offline => "NO INTERNET",
        LbStatus.SignedOut => "NOT SIGNED IN",
        LbStatus.TooOld => "UPDATE THE GAME",
        LbStatus.Failed => "CAN'T LOAD",
        _ => "LOADING",
    };

    public static LbAction Action(LbStatus status) => status switch
    {
        LbStatus.Offline or LbStatus.Failed => LbAction.Retry,
        LbStatus.SignedOut => LbAction.SignIn,
        _ => LbAction.None,
    };

    /// <summary>Of a page that can be seen already.</summary>
    public static string Status(LbStatus status, string ago)
    {
        var word = status switch
        {
            LbStatus.Loading => "UPDATING",
            LbStatus.Ready => "UPDATED",
            LbStatus.Offline => "OFFLINE",
            LbStatus.SignedOut => "NOT SIGNED IN",
            LbStatus.TooOld => "UPDATE THE GAME",
            LbStatus.Failed => "CAN'T LOAD",
            _ => "",
        };
        return status is LbStatus.Idle or LbStatus.Loading || ago.Length == 0 ? word : status == LbStatus.Ready ? $"{word} {ago}" : $"{word}  ·  {ago}";
    }

    /// <summary>For the report of a run: the place it has won, and how many that is better than before.</summary>
    public static string RunLine(long rank, long before) =>
        rank < 1 ? "" : rank < before ? string.Create(Inv, $"WORLD {Rank(rank)} (+{before - rank:N0})") : $"WORLD {Rank(rank)}";
}
