/*
 * Flood-fills the floors into joined groups and blocks each group that is too small and touched by
 * no drop. Remove starts a fill at each unseen, unblocked floor; Explore leaves the group in
 * _island, which the size test and IsLinked then read.
 */
namespace Quellor.Engine;

/// <summary>Takes away small patches of ground that lead nowhere: the tops of crates and walls, on which goals would only get lost.</summary>
internal sealed class Islands(WalkableCells cells, ReadOnlyMemory<GroundDrop> drops)
{
    private readonly bool[] _seen = new bool[cells.Heights.Length];
    private readonly List<(int Column, int Floor)> _island = [];

    /// <param name="smallest">Square metres.</param>
    public void Remove(float smallest)
    {
        for (var column = 0; column < cells.Width * cells.Depth; column++)
            for (var floor = cells.Start[column]; floor < cells.Start[column + 1]; floor++)
            {
                if (_seen[floor] || cells.Areas[floor] == NavigationArea.Blocked) continue;
                Explore(column, floor);
                // With 0.5 m cells and a smallest of 2, eight floors (2 m²) stay; seven (1.75 m²)
                // need a drop's top or foot among them.
                if (_island.Count * cells.Cell * cells.Cell >= smallest || IsLinked()) continue;
                foreach (var (_, lost) in _island) cells.Areas[lost] = NavigationArea.Blocked;
            }
    }

    private void Explore(int column, int floor)
    {
        _island.Clear();
        _island.Add((column, floor));
        _seen[floor] = true;
        // The list grows while it is walked, so it doubles as the queue.
        for (var i = 0; i < _island.Count; i++)
            for (var direction = 0; direction < 4; direction++)
            {
                var next = cells.Beside(_island[i].Column, _island[i].Floor, direction);
                if (next < 0 || _seen[next]) continue;
                // Marked when added, not when visited, or a floor reached from two sides would
                // count twice.
                _seen[next] = true;
                _island.Add((cells.ColumnBeside(_island[i].Column, direction), next));
            }
    }

    private bool IsLinked()
    {
        foreach (var drop in drops.Span)
            foreach (var (_, floor) in _island)
                if (floor == drop.FromFloor || floor == drop.ToFloor) return true;
        return false;
    }
}
