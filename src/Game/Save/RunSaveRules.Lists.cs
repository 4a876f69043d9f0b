/*
 * Keeps both lists as plain text that the caller stores: each change parses the text, alters the
 * entries and formats it anew. Pieces that can't be read are skipped, so one bad entry doesn't
 * cost the others. The newest stands first because the cut to a fixed number drops entries from
 * the end.
 */
using System.Globalization;

namespace Quellor;

// Two short lists of runs, newest first: those that ended, and how far each has been paid for.
public static partial class RunSaveRules
{
    /// <summary>
    /// Full lists stay far below the longest text: 16 ids of 16 hex digits with separators make 271
    /// characters.
    /// </summary>
    private const int EndedRuns = 16, LedgerRuns = 12, LongestList = 4_096;

    public static bool HasEnded(string? list, ulong runId) => runId != 0 && ParseIds(list).Contains(runId);

    public static string MarkEnded(string? list, ulong runId)
    {
        if (runId == 0) return list ?? "";
        // Taking the id out before putting it in front avoids a double: marking A in "B;A" gives
        // "A;B".
        return string.Join(';', ParseIds(list).Where(id => id != runId).Prepend(runId).Take(EndedRuns).Select(Hex));
    }

    public static List<ulong> ParseIds(string? list)
    {
        var ids = new List<ulong>();
        foreach (var piece in Pieces(list))
            if (TryId(piece, out var id) && !ids.Contains(id)) ids.Add(id);
        return ids;
    }

    /// <summary>A wave of a run pays once, also when the run is played again from a save.</summary>
    /// <param name="ledger">Is brought up to date.</param>
    /// <returns>Whether it pays.</returns>
    public static bool ClaimWave(ref string ledger, ulong runId, int wave)
    {
        if (runId == 0 || wave < 1) return true;
        var paid = ParseLedger(ledger);
        // One number per run stands for all waves up to it. With "A:5" wave 5 is refused, while
        // wave 7 pays and leaves "A:7", after which 6 is refused too.
        if (paid.Exists(run => run.id == runId && run.wave >= wave)) return false;
        paid.RemoveAll(run => run.id == runId);
        paid.Insert(0, (runId, wave));
        ledger = FormatLedger(paid, LedgerRuns);
        return true;
    }

    public static List<(ulong id, int wave)> ParseLedger(string? ledger)
    {
        var paid = new List<(ulong id, int wave)>();
        foreach (var piece in Pieces(ledger))
        {
            var colon = piece.IndexOf(':');
            // Below 1 covers both a missing colon and an empty id. Of two entries for one run the
            // first counts.
            if (colon < 1 || !TryId(piece[..colon], out var id) || paid.Exists(run => run.id == id)) continue;
            if (int.TryParse(piece[(colon + 1)..], NumberStyles.None, CultureInfo.InvariantCulture, out var wave)) paid.Add((id, wave));
        }

        return paid;
    }

    public static string FormatLedger(List<(ulong id, int wave)> paid, int most) =>
        string.Join(';', paid.Take(most).Select(static run => string.Create(CultureInfo.InvariantCulture, $"{Hex(run.id)}:{run.wave}")));

    /// <summary>
    /// A text that is too long counts as empty and isn't cut.
    /// </summary>
    private static string[] Pieces(string? list) => string.IsNullOrEmpty(list) || list.Length > LongestList ? [] : list.Split(';');

    private static bool TryId(string text, out ulong id) => ulong.TryParse(text, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out id) && id != 0;

    private static string Hex(ulong id) => id.ToString("X", CultureInfo.InvariantCulture);
}
