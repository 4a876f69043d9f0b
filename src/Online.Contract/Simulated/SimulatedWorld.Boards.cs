/*
 * Keeps each board as a list sorted from the highest score down, with one row for a player:
 * PutScore keeps that order, and ReadBoard relies on it for places and pages.
 */
namespace Quellor.Contract;

/// <summary>Boards of the best. All times are one here.</summary>
public sealed partial class SimulatedWorld
{
    private readonly Dictionary<string, List<(string Player, long Score)>> _boards = [];

    public Dictionary<(string Player, string Achievement), int> Achievements { get; } = [];

    public void PutScore(string player, string board, long score)
    {
        var rows = _boards.TryGetValue(board, out var known) ? known : _boards[board] = [];
        if (rows.Exists(row => row.Player == player && row.Score >= score)) return;
        rows.RemoveAll(row => row.Player == player);
        // Equal scores stay ahead of the newcomer: with 90, 70, 50 a new 70 goes in at index 2,
        // and both 70s are shown as place 2.
        var place = rows.FindIndex(row => row.Score < score);
        rows.Insert(place < 0 ? rows.Count : place, (player, score));
    }

    public BoardPage ReadBoard(string player, string board, bool around, int count)
    {
        var rows = _boards.GetValueOrDefault(board) ?? [];
        var own = rows.FindIndex(row => row.Player == player);
        // Near the end the page moves up to stay full: of 20 rows, index 18 with a count of 5
        // starts at 15, not 16.
        var first = around && own >= 0 ? Math.Clamp(own - count / 2, 0, Math.Max(0, rows.Count - count)) : 0;
        return new BoardPage([.. rows.Skip(first).Take(count).Select(Row)], own < 0 ? null : Row(rows[own]), rows.Count);

        // Whoever has as many is as good.
        BoardRow Row((string Player, long Score) row) => new(row.Player, NameOf(row.Player), rows.FindIndex(each => each.Score == row.Score) + 1, row.Score);
    }
}
