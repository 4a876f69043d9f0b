using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Joins the cells of one tile into rectangles: cells become runs along x, and equal runs that follow one another become one patch.
/// Nothing is rounded off, so whoever keeps to the patches never meets an edge.
/// </summary>
internal sealed class PatchBuilder
{
    [ThreadStatic] private static PatchBuilder? _mine;

    private readonly List<Run> _runs = [];
    private WalkableCells _cells = null!;
    private int[] _patchOf = [];
    private TileRange _range;

    /// <summary>One for each thread, so that nothing is allocated when tiles are built in play.</summary>
    public static PatchBuilder Mine => _mine ??= new PatchBuilder();

    /// <summary>Cells of one row that can be walked along, both ends included.</summary>
    private record struct Run(int From, int To, int Row, int FirstFloor, byte Area)
    {
        /// <summary>-1 until it belongs to one.</summary>
        public int Patch = -1;
    }

    /// <param name="cells">The ground.</param>
    /// <param name="patchOf">Filled for the tile's floors: patch of each, or -1.</param>
    /// <param name="range">Which part of the ground.</param>
    /// <param name="tile">Takes the patches.</param>
    /// <param name="firstNumber">Number of the tile's first patch.</param>
    public void Build(WalkableCells cells, int[] patchOf, TileRange range, MeshTile tile, int firstNumber)
    {
        (_cells, _patchOf, _range) = (cells, patchOf, range);
        _runs.Clear();
        tile.Clear();
        for (var z = range.FromZ; z < range.ToZ; z++)
            for (var x = range.FromX; x < range.ToX; x++)
                for (var floor = cells.Start[z * cells.Width + x]; floor < cells.Start[z * cells.Width + x + 1]; floor++)
                    AddRun(x, z, floor);

        var runs = CollectionsMarshal.AsSpan(_runs);
        for (var i = 0; i < runs.Length; i++)
            if (runs[i].Patch < 0 && tile.PatchCount < MeshTile.MostPatches) tile.Add(Grow(runs, i, firstNumber + tile.PatchCount));
        foreach (ref readonly var run in runs) Number(run);
        if (tile.PatchCount == MeshTile.MostPatches) Log.Warn("[Navigation] A tile of the mesh is too rugged; some of its ground was left out.");
        // The thread lives on, and would keep the ground of an earlier map.
        (_cells, _patchOf) = (null!, []);
    }

    /// <summary>Until the patches are known, a floor holds the index of its run.</summary>
    private void AddRun(int x, int z, int floor)
    {
        var area = _cells.Areas[floor];
        if (area == NavigationArea.Blocked)
        {
            _patchOf[floor] = -1;
            return;
        }

        var column = z * _cells.Width + x;
        var left = _cells.Beside(column, floor, 2);
        if (x > _range.FromX && left >= 0 && _cells.Areas[left] == area) return;
        var run = new Run(x, x, z, floor, area);
        for (;;)
        {
            _patchOf[floor] = _runs.Count;
            var right = _cells.Beside(column, floor, 0);
            if (right < 0 || run.To + 1 >= _range.ToX || _cells.Areas[right] != area) break;
            floor = right;
            column++;
            run.To++;
        }

        _runs.Add(run);
    }

    /// <summary>Takes in one row after another while they are equal and joined all along.</summary>
    private GroundPatch Grow(Span<Run> runs, int first, int number)
    {
        ref readonly var start = ref runs[first];
        var last = first;
        for (var next = first; next >= 0; next = Following(runs, last))
        {
            runs[next].Patch = number;
            last = next;
        }

        return new GroundPatch { FromX = start.From, ToX = start.To, FromZ = start.Row, ToZ = runs[last].Row, Area = start.Area };
    }

    private int Following(ReadOnlySpan<Run> runs, int index)
    {
        ref readonly var run = ref runs[index];
        if (run.Row + 1 >= _range.ToZ) return -1;
        var column = run.Row * _cells.Width + run.From;
        var floor = run.FirstFloor;
        var found = -1;
        for (var x = run.From; x <= run.To; x++, column++)
        {
            var behind = _cells.Beside(column, floor, 1);
            if (behind < 0) return -1;
            if (x == run.From)
            {
                found = _patchOf[behind];
                ref readonly var next = ref runs[found];
                if (next.From != run.From || next.To != run.To || next.Area != run.Area || next.Patch >= 0) return -1;
            }

            if (_patchOf[behind] != found) return -1;
            if (x < run.To) floor = _cells.Beside(column, floor, 0);
        }

        return found;
    }

    private void Number(in Run run)
    {
        var floor = run.FirstFloor;
        var column = run.Row * _cells.Width + run.From;
        for (var x = run.From; x <= run.To; x++, column++)
        {
            var right = x < run.To ? _cells.Beside(column, floor, 0) : -1;
            _patchOf[floor] = run.Patch;
            if (run.Patch < 0) _cells.Areas[floor] = NavigationArea.Blocked;
            floor = right;
        }
    }
}
