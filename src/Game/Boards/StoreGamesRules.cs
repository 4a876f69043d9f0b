using System.Globalization;

namespace Quellor;

/// <summary>How a run becomes a place on a board, and what waits until it can be sent. What is here changes nothing but the record that it is given.</summary>
public static class StoreGamesRules
{
    private const int MaxKills = BoardRules.PointsFactor - 1;

    /// <summary>In the order in which they are told.</summary>
    public static readonly GamesAchDef[] All =
    [
        new("first_blood", 1, static stats => stats.kills),
        new("wave_25", 25, static stats => stats.bestWave),
        new("wave_50", 50, static stats => stats.bestWave),
        new("wave_100", 100, static stats => stats.bestWave),
        new("revive_10", 10, static stats => stats.revives),
        new("gunship", 1, static stats => stats.gunships),
        new("all_guns", 29, GunSteps),
        new("mk4", 1, static stats => stats.mk4Guns),
        new("rank_10", 10, static stats => stats.rank),
        new("rank_50", 50, static stats => stats.rank),
    ];

    /// <summary>A wave on a harder map is worth more; kills decide between runs that came as far.</summary>
    /// <param name="mapMult">Factor on the health of the map's enemies.</param>
    public static long Score(int wave, int kills, float mapMult)
    {
        if (wave < 1) return 0;
        var factor = float.IsFinite(mapMult) ? Math.Max(1f, mapMult) : 1f;
        var points = (long)Math.Round(wave * (double)factor, MidpointRounding.AwayFromZero);
        return Math.Min(points, BoardRules.MostPoints) * BoardRules.PointsFactor + Math.Clamp(kills, 0, MaxKills);
    }

    /// <summary>Points for the last wave on the hardest map: nobody gets more, as the waves beyond don't count here.</summary>
    public static long MostOfARun => PointsOf(Score(ClimbTuning.FinalWave, 0, MapCatalog.All.Max(static map => map.healthMult)));

    public static long PointsOf(long score) => score < 1 ? 0 : score / BoardRules.PointsFactor;

    public static long KillsOf(long score) => score < 1 ? 0 : score % BoardRules.PointsFactor;

    /// <summary>Boards are for whoever came all the way alone.</summary>
    /// <param name="why">Why it doesn't count.</param>
    public static bool RunCounts(bool soloWholeRun, int wave, int startWave, out string why)
    {
        why = startWave > 1 ? string.Create(CultureInfo.InvariantCulture, $"a checkpoint run (from wave {startWave})")
            : !soloWholeRun ? "co-op (the boards are solo only)"
            : wave < 1 ? "no wave reached"
            : "";
        return why.Length == 0;
    }

    /// <returns>False when one as good waits or was sent already.</returns>
    public static bool Queue(StoreGamesSave save, string board, long score, DateTime now)
    {
        var kept = save.Board(board);
        if (score < 1 || Math.Max(kept.pending, kept.sent) >= score) return false;
        // It is also the best of its own day.
        (kept.pending, kept.at) = (score, now.Ticks);
        kept.later.Clear();
        return true;
    }

    /// <summary>No best of all time, but perhaps of its day and week.</summary>
    /// <returns>False when one as good of this day waits or was sent already.</returns>
    public static bool QueueLesser(StoreGamesSave save, string board, long score, DateTime now)
    {
        var kept = save.Board(board);
        if (score < 1 || kept.pending >= score && IsToday(kept.at) || kept.later.Exists(run => run.score >= score && IsToday(run.at))) return false;
        kept.later.RemoveAll(run => run.score <= score || now.Ticks - run.at > 7 * TimeSpan.TicksPerDay);
        kept.later.Add(new GamesRun { score = score, at = now.Ticks });
        return true;

        bool IsToday(long at) => at / TimeSpan.TicksPerDay == now.Ticks / TimeSpan.TicksPerDay;
    }

    /// <summary>What the service hears next; 0 for nothing.</summary>
    public static long Waiting(GamesBoard board) => board.pending > 0 ? board.pending : NextLesser(board)?.score ?? 0;

    /// <summary>Of what the service hears next: how long ago it was reached. What lies days ahead was reached by a clock that said something else, and is none of today.</summary>
    public static TimeSpan AgeOf(GamesBoard board, DateTime now)
    {
        var age = TimeSpan.FromTicks(now.Ticks - (board.pending > 0 ? board.at : NextLesser(board)!.at));
        return age > TimeSpan.FromDays(-1) ? age : TimeSpan.FromTicks(now.Ticks);
    }

    /// <summary>The service has it. A better one may have come meanwhile, and still waits, as does one of a later day.</summary>
    public static void Confirmed(StoreGamesSave save, string board, long score)
    {
        var kept = save.Board(board);
        if (kept.pending == 0 && kept.later.Find(run => run.score == score) is { } lesser) lesser.sent = true;
        kept.sent = Math.Max(kept.sent, score);
        if (kept.sent >= kept.pending) kept.pending = 0;
    }

    /// <summary>Another service, or another player there, knows nothing yet: all is sent again.</summary>
    public static void SendAnew(StoreGamesSave save, string player)
    {
        save.player = player;
        save.ach.Clear();
        foreach (var kept in save.boards)
        {
            (kept.pending, kept.sent) = (Math.Max(kept.pending, kept.sent), 0);
            foreach (var run in kept.later) run.sent = false;
        }
    }

    /// <summary>How many steps of a deed are done.</summary>
    public static int Steps(GamesAchDef deed, GamesStats stats)
    {
        var (done, steps) = (deed.Value(stats), BoardRules.StepsOf(deed.Key));
        return steps > 1 ? (int)Math.Clamp(done, 0, steps) : done >= deed.Target ? 1 : 0;
    }

    /// <summary>What the service hasn't heard of.</summary>
    public static List<(string Key, int Steps)> Due(StoreGamesSave save, GamesStats stats)
    {
        List<(string, int)> due = [];
        foreach (var deed in All)
            if (Steps(deed, stats) is > 0 and var steps && (save.ach.Find(known => known.key == deed.Key)?.steps ?? 0) < steps) due.Add((deed.Key, steps));
        return due;
    }

    public static void MarkSent(StoreGamesSave save, string key, int steps)
    {
        if (save.ach.Find(known => known.key == key) is { } sent) sent.steps = Math.Max(sent.steps, steps);
        else save.ach.Add(new GamesAchSent { key = key, steps = steps });
    }

    private static GamesRun? NextLesser(GamesBoard board) => board.later.Find(static run => !run.sent);

    /// <summary>The last step is for whoever has all of them, however many there are.</summary>
    private static long GunSteps(GamesStats stats)
    {
        const int Whole = 29;
        if (stats.gunsTotal < 1) return 0;
        return stats.gunsUnlocked >= stats.gunsTotal ? Whole : Math.Min(Whole - 1, stats.gunsUnlocked * Whole / stats.gunsTotal);
    }
}

/// <param name="Target">From which value on it is done.</param>
public sealed record GamesAchDef(string Key, long Target, Func<GamesStats, long> Value);

public readonly record struct GamesStats(long kills, long bestWave, long revives, long gunships, long mk4Guns, long rank, int gunsUnlocked, int gunsTotal);

/// <summary>What is known to the service, and what it has yet to hear. Stored as it is.</summary>
public sealed class StoreGamesSave
{
    public int version = 1;

    /// <summary>As whom it was sent.</summary>
    public string player = "";

    public List<GamesBoard> boards = [];
    public int gunships;
    public List<GamesAchSent> ach = [];

    public GamesBoard Board(string id)
    {
        if (boards.Find(known => known.id == id) is { } kept) return kept;
        boards.Add(kept = new GamesBoard { id = id });
        return kept;
    }
}

public sealed class GamesBoard
{
    public string id = "";

    /// <summary>0 when nothing waits.</summary>
    public long pending;

    public long sent;

    /// <summary>When the best was reached, be it sent or not (UTC ticks). 0 for long ago.</summary>
    public long at;

    /// <summary>Runs of the last days that were no best: a new day and a new week begin without that. Each is better than those after it.</summary>
    public List<GamesRun> later = [];
}

public sealed class GamesRun
{
    public long score;
    public long at;
    public bool sent;
}

public sealed class GamesAchSent
{
    public string key = "";
    public int steps;
}
