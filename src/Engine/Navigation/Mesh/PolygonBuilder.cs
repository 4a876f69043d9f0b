using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Joins the cells of one tile into large trapezoids: cells become runs along x, and runs that follow one another
/// with straight sides become one polygon.
/// </summary>
internal sealed class PolygonBuilder
{
    /// <summary>How far a side may leave a straight line, in cells.</summary>
    private const float Tolerance = 0.75f;

    [ThreadStatic] private static PolygonBuilder? _mine;

    private readonly List<Run> _runs = [];
    private WalkableCells _cells = null!;
    private int[] _polygonOf = [];
    private TileRange _range;

    /// <summary>One for each thread, so that nothing is allocated when tiles are built in play.</summary>
    public static PolygonBuilder Mine => _mine ??= new PolygonBuilder();

    /// <summary>Cells of one row from <see cref="From"/> to <see cref="To"/> that can be walked along.</summary>
    private struct Run
    {
        public int From, To, Row, FirstFloor;
        public byte Area;

        /// <summary>-1 until it belongs to one.</summary>
        public int Polygon;

        /// <summary>The ground goes on at this end, in another tile or area.</summary>
        public bool LeftOpen, RightOpen;

        /// <summary>How many runs of the row before and of the row behind it touches, and the last of the latter.</summary>
        public int Before, Behind, Next;

        /// <summary>Nothing blocks the way anywhere between it and <see cref="Next"/>.</summary>
        public bool Full;
    }

    /// <param name="cells">The ground.</param>
    /// <param name="polygonOf">Filled for the tile's floors: polygon of each, or -1.</param>
    /// <param name="range">Which part of the ground.</param>
    /// <param name="tile">Takes the polygons.</param>
    /// <param name="firstNumber">Number of the tile's first polygon.</param>
    public void Build(WalkableCells cells, int[] polygonOf, TileRange range, MeshTile tile, int firstNumber)
    {
        (_cells, _polygonOf, _range) = (cells, polygonOf, range);
        _runs.Clear();
        tile.Clear();
        for (var z = range.FromZ; z < range.ToZ; z++)
            for (var x = range.FromX; x < range.ToX; x++)
                for (var floor = cells.Start[z * cells.Width + x]; floor < cells.Start[z * cells.Width + x + 1]; floor++)
                    AddRun(x, z, floor);

        var runs = CollectionsMarshal.AsSpan(_runs);
        for (var i = 0; i < runs.Length; i++) FindNext(runs, ref runs[i]);
        for (var i = 0; i < runs.Length; i++)
        {
            if (runs[i].Polygon >= 0 || tile.PolygonCount == MeshTile.MostPolygons) continue;
            tile.Add(Grow(runs, i, firstNumber + tile.PolygonCount));
        }

        foreach (ref readonly var run in runs) Number(run);
        if (tile.PolygonCount == MeshTile.MostPolygons) Log.Warn("[Navigation] A tile of the mesh is too rugged; some of its ground was left out.");
    }

    /// <summary>Until the polygons are known, a floor holds the index of its run.</summary>
    private void AddRun(int x, int z, int floor)
    {
        var area = _cells.Areas[floor];
        if (area == NavigationArea.Blocked)
        {
            _polygonOf[floor] = -1;
            return;
        }

        var column = z * _cells.Width + x;
        var left = _cells.Beside(column, floor, 2);
        if (x > _range.FromX && left >= 0 && _cells.Areas[left] == area) return;
        var run = new Run { From = x, Row = z, FirstFloor = floor, Area = area, Polygon = -1, LeftOpen = left >= 0, Next = -1 };
        for (;;)
        {
            _polygonOf[floor] = _runs.Count;
            var right = _cells.Beside(column, floor, 0);
            run.RightOpen = right >= 0;
            if (right < 0 || x + 1 >= _range.ToX || _cells.Areas[right] != area) break;
            floor = right;
            column++;
            x++;
        }

        run.To = x;
        _runs.Add(run);
    }

    private void FindNext(Span<Run> runs, ref Run run)
    {
        if (run.Row + 1 >= _range.ToZ) return;
        var floor = run.FirstFloor;
        var column = run.Row * _cells.Width + run.From;
        var joined = 0;
        for (var x = run.From; x <= run.To; x++, column++)
        {
            var behind = _cells.Beside(column, floor, 1);
            if (behind >= 0 && _cells.Areas[behind] == run.Area)
            {
                joined++;
                if (run.Next != _polygonOf[behind])
                {
                    run.Next = _polygonOf[behind];
                    run.Behind++;
                    runs[run.Next].Before++;
                }
            }

            if (x < run.To) floor = _cells.Beside(column, floor, 0);
        }

        if (run.Behind != 1) return;
        ref readonly var next = ref runs[run.Next];
        run.Full = joined == Math.Min(run.To, next.To) - Math.Max(run.From, next.From) + 1;
    }

    /// <summary>Takes in one row after another while both sides stay straight, within the tolerance. Open sides must be upright.</summary>
    private GroundPolygon Grow(Span<Run> runs, int first, int number)
    {
        ref var start = ref runs[first];
        start.Polygon = number;
        var left = new Side(start.From, start.LeftOpen);
        var right = new Side(start.To + 1, start.RightOpen);
        var rows = 1;
        for (var current = first; runs[current].Behind == 1 && runs[current].Full; rows++)
        {
            current = runs[current].Next;
            ref var next = ref runs[current];
            if (next.Before != 1 || next.LeftOpen != start.LeftOpen || next.RightOpen != start.RightOpen) break;
            if (!left.Allows(next.From, rows) || !right.Allows(next.To + 1, rows)) break;
            left.Take(next.From, rows);
            right.Take(next.To + 1, rows);
            next.Polygon = number;
        }

        var polygon = new GroundPolygon
        {
            NearZ = start.Row, FarZ = start.Row + rows, Area = start.Area,
            NearLeft = left.At(-0.5f, rows), NearRight = right.At(-0.5f, rows),
            FarLeft = left.At(rows - 0.5f, rows), FarRight = right.At(rows - 0.5f, rows),
        };
        Part(ref polygon.NearLeft, ref polygon.NearRight);
        Part(ref polygon.FarLeft, ref polygon.FarRight);
        ToWorld(ref polygon);
        return polygon;
    }

    /// <summary>Straightened sides may cross at a tip.</summary>
    private static void Part(ref float left, ref float right)
    {
        if (right < left + 0.2f) left = right = (left + right) * 0.5f;
    }

    private void ToWorld(ref GroundPolygon polygon)
    {
        polygon.NearZ = _cells.Origin.Y + polygon.NearZ * _cells.Cell;
        polygon.FarZ = _cells.Origin.Y + polygon.FarZ * _cells.Cell;
        polygon.NearLeft = _cells.Origin.X + polygon.NearLeft * _cells.Cell;
        polygon.NearRight = _cells.Origin.X + polygon.NearRight * _cells.Cell;
        polygon.FarLeft = _cells.Origin.X + polygon.FarLeft * _cells.Cell;
        polygon.FarRight = _cells.Origin.X + polygon.FarRight * _cells.Cell;
    }

    private void Number(in Run run)
    {
        var floor = run.FirstFloor;
        var column = run.Row * _cells.Width + run.From;
        for (var x = run.From; x <= run.To; x++, column++)
        {
            var right = x < run.To ? _cells.Beside(column, floor, 0) : -1;
            _polygonOf[floor] = run.Polygon;
            if (run.Polygon < 0) _cells.Areas[floor] = NavigationArea.Blocked;
            floor = right;
        }
    }

    /// <summary>A side of a growing polygon: which slopes still keep it near every row's end.</summary>
    private struct Side(float start, bool open)
    {
        private float _low = -99f;
        private float _high = 99f;

        public readonly bool Allows(float end, int rows) => open ? end == start : Low(end, rows) <= High(end, rows);

        public void Take(float end, int rows) => (_low, _high) = (Low(end, rows), High(end, rows));

        /// <summary>Where it runs at a row; upright when that fits.</summary>
        public readonly float At(float row, int rows)
        {
            if (rows == 1 || open || (_low <= 0f && _high >= 0f)) return start;
            return start + (_low + _high) * 0.5f * row;
        }

        private readonly float Low(float end, int rows) => Math.Max(_low, (end - Tolerance - start) / rows);

        private readonly float High(float end, int rows) => Math.Min(_high, (end + Tolerance - start) / rows);
    }
}
