/*
 * Turns a grid of walkable cells into a graph for path searches, with trapezoids as nodes and
 * portals or drops as links. The constructor builds the tiles first and links them afterwards,
 * because a link stores polygon ids that may belong to a neighbouring tile. Within a tile,
 * BeginRun gathers cells into runs, FindSuccessors relates each run to the next row, and
 * AddPolygon merges chains of runs. Mark changes areas, then rebuilds the touched tiles and
 * relinks those around them, while AddDrop only relinks one tile. Polygon ids can change with a
 * rebuild but floor indices don't, so a kept id holds only while Version stays the same.
 */
using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Walkable cells joined into large trapezoids, tile by tile, with a portal wherever two of them touch.
/// Tiles are rebuilt when something is carved out of them.
/// </summary>
internal sealed class NavigationMesh
{
    /// <summary>
    /// Ids are tile number times this plus the index within the tile: 2053 is polygon 5 of tile 2.
    /// </summary>
    public const int PerTile = 1024;
    private const int TileCells = 50;
    /// <summary>
    /// In cells: how far a run's end may lie from the straight side of its trapezoid.
    /// </summary>
    private const float SideTolerance = 0.75f;
    private const float PortalInset = 0.12f;

    /// <summary>
    /// Scratch list for one Mark: the changed tiles come first, then Rebuild appends their
    /// neighbours.
    /// </summary>
    private readonly List<int> _touched = [];
    /// <summary>
    /// Filed by the tile of the start. From and To are floor indices, not polygon ids, so that
    /// LinkTile can look up the current polygons after a rebuild.
    /// </summary>
    private readonly List<(int From, int To, Vector3 Start, Vector3 End)>[] _drops;
    /// <summary>
    /// Once set it stays set. It makes LinkTile search for portals along x inside tiles too, where
    /// runs otherwise don't meet.
    /// </summary>
    private bool _hasAreas;

    public NavigationMesh(NavigationSettings settings, Bounds bounds)
    {
        Settings = settings;
        Cells = new WalkableCells(settings, bounds);
        // Rounds up, so that a rest gets its own smaller tile: 120 cells make (120 + 49) / 50 = 3
        // tiles, the last 20 cells wide.
        TilesX = (Cells.Width + TileCells - 1) / TileCells;
        TilesZ = (Cells.Depth + TileCells - 1) / TileCells;
        PolygonOf = new int[Cells.Heights.Length];
        Tiles = new Tile[TilesX * TilesZ];
        _drops = new List<(int, int, Vector3, Vector3)>[Tiles.Length];
        for (var i = 0; i < Tiles.Length; i++) _drops[i] = [];
        // Tiles can be built side by side because each writes PolygonOf only for the floors of its
        // own columns.
        Parallel.For(0, Tiles.Length, tile =>
        {
            Tiles[tile] = new Tile();
            BuildTile(tile);
        });
        // Must wait until the loop above is done: linking reads PolygonOf across tile borders.
        Parallel.For(0, Tiles.Length, LinkTile);
    }

    /// <summary>
    /// A trapezoid with its near and far sides parallel to x, in world coordinates. Height is that
    /// of the first floor in its first run, not an average. FirstLink is an index into the Links of
    /// its own tile, -1 for none.
    /// </summary>
    public struct Polygon
    {
        public float NearZ, FarZ, NearLeft, NearRight, FarLeft, FarRight, Height;
        public byte Area;
        public int FirstLink;
    }

    /// <summary>
    /// One entry of a chain: Next is the index of the polygon's next link in the same tile, -1 at
    /// the end. To is a full polygon id and may lie in another tile.
    /// </summary>
    public struct Link
    {
        public int To, Next;
        public Vector3 Left, Right;

        /// <summary>A way down that has to be jumped: from <see cref="Left"/> to <see cref="Right"/>.</summary>
        public bool Drop;
    }

    /// <summary>
    /// Its arrays outlive a rebuild, only the counts go back to 0, so entries beyond the counts are
    /// stale.
    /// </summary>
    public sealed class Tile
    {
        public Polygon[] Polygons = [];
        public int PolygonCount;
        public Link[] Links = new Link[32];
        public int LinkCount;

        /// <summary>
        /// Takes the index within the tile, not the full id. The new link becomes the head of the
        /// polygon's chain, so links come out in reverse order of adding.
        /// </summary>
        public void Add(int polygon, Link link)
        {
            if (LinkCount == Links.Length) Array.Resize(ref Links, LinkCount * 2);
            link.Next = Polygons[polygon].FirstLink;
            Links[LinkCount] = link;
            Polygons[polygon].FirstLink = LinkCount++;
        }
    }

    /// <summary>
    /// Cells From to To of one row, both included, with one area. First is the floor at From, and
    /// the others are reached from it step by step to the right. LeftOpen and RightOpen mean that a
    /// floor is connected beyond that end, across the tile border or in another area.
    /// </summary>
    private struct Run
    {
        public int From, To, First, Row, Polygon, Successor, Successors, Predecessors;
        public bool LeftOpen, RightOpen, Full;
        public byte Area;
    }

    public NavigationSettings Settings { get; }

    public WalkableCells Cells { get; }

    public Tile[] Tiles { get; }

    /// <summary>Polygon of each floor, -1 for none. The tile is its number over <see cref="PerTile"/>.</summary>
    public int[] PolygonOf { get; }

    /// <summary>Rises with every change.</summary>
    public int Version { get; private set; } = 1;

    private int TilesX { get; }

    private int TilesZ { get; }

    /// <summary>
    /// The reference points into the tile's present array; after a rebuild has grown that array it
    /// shows old data, so don't keep it.
    /// </summary>
    public ref Polygon this[int polygon] => ref Tiles[polygon / PerTile].Polygons[polygon % PerTile];

    /// <summary>Gives an upright box of ground another area; <see cref="NavigationArea.Blocked"/> carves it out, Walkable gives it back.</summary>
    public void Mark(Vector3 center, Vector3 halfSize, float yaw, float margin, byte area)
    {
        _hasAreas |= area > NavigationArea.Walkable;
        _touched.Clear();
        var (sine, cosine) = MathF.SinCos(yaw * Maths.DegreesToRadians);
        // Half the diagonal covers the box at any yaw: half sizes 3 and 4 with a margin of 0.5
        // reach 5.5 metres.
        var reach = new Vector2(halfSize.X, halfSize.Z).Length() + margin;
        int fromX = Math.Max(0, Cells.ColumnX(center.X - reach)), toX = Math.Min(Cells.Width - 1, Cells.ColumnX(center.X + reach));
        int fromZ = Math.Max(0, Cells.ColumnZ(center.Z - reach)), toZ = Math.Min(Cells.Depth - 1, Cells.ColumnZ(center.Z + reach));
        for (var z = fromZ; z <= toZ; z++)
            for (var x = fromX; x <= toX; x++)
            {
                var way = Cells.Center(x, z, 0f) - center;
                // The cell's offset is turned into the box's own axes, and what sticks out beyond
                // the half size is kept. Comparing the squared sum with the margin rounds the
                // corners: with a margin of 0.5, a cell 0.4 out on both axes is 0.57 away and
                // stays untouched.
                var outX = Math.Max(0f, MathF.Abs(way.X * cosine - way.Z * sine) - halfSize.X);
                var outZ = Math.Max(0f, MathF.Abs(way.X * sine + way.Z * cosine) - halfSize.Z);
                if (outX * outX + outZ * outZ > margin * margin) continue;
                for (var floor = Cells.Start[z * Cells.Width + x]; floor < Cells.Start[z * Cells.Width + x + 1]; floor++)
                {
                    var height = Cells.Heights[floor];
                    // A floor below the box counts too if less than Settings.Height lies between
                    // them. With a height of 2 and a box from 1 to 3, floors above -1 and below 3
                    // are changed.
                    if (height <= center.Y - halfSize.Y - Settings.Height || height >= center.Y + halfSize.Y) continue;
                    // Floors whose Solid is 0 keep their area whatever is asked. Those that
                    // already have the area are skipped, so that a repeated call rebuilds nothing.
                    if (Cells.Solid[floor] == 0 || Cells.Areas[floor] == area) continue;
                    Cells.Areas[floor] = area;
                    Touch(z / TileCells * TilesX + x / TileCells);
                }
            }

        Rebuild();
    }

    /// <summary>A way down between two places, one way only.</summary>
    public void AddDrop(int from, int to, Vector3 start, Vector3 end)
    {
        // The start must have a polygon, as its id picks the tile.
        _drops[PolygonOf[from] / PerTile].Add((from, to, start, end));
        LinkTile(PolygonOf[from] / PerTile);
        Version++;
    }

    private void Touch(int tile)
    {
        if (!_touched.Contains(tile)) _touched.Add(tile);
    }

    private void Rebuild()
    {
        if (_touched.Count == 0) return;
        // The count is taken before neighbours are appended: those keep their polygons and only
        // need new links, as theirs may point to ids that were just given out anew.
        var count = _touched.Count;
        for (var i = 0; i < count; i++) BuildTile(_touched[i]);
        for (var i = 0; i < count; i++)
        {
            int tile = _touched[i], x = tile % TilesX, z = tile / TilesX;
            if (x > 0) Touch(tile - 1);
            if (x < TilesX - 1) Touch(tile + 1);
            if (z > 0) Touch(tile - TilesX);
            if (z < TilesZ - 1) Touch(tile + TilesX);
        }

        foreach (var tile in _touched) LinkTile(tile);
        Version++;
    }

    /// <summary>
    /// The upper ends are exclusive, and cut off at the edge of the grid for the last tiles.
    /// </summary>
    private (int FromX, int FromZ, int ToX, int ToZ) Range(int tile)
    {
        int x = tile % TilesX * TileCells, z = tile / TilesX * TileCells;
        return (x, z, Math.Min(Cells.Width, x + TileCells), Math.Min(Cells.Depth, z + TileCells));
    }

    /// <summary>Cells become runs along x; runs that follow one another with straight sides become one trapezoid.</summary>
    private void BuildTile(int tileIndex)
    {
        var (fromX, fromZ, toX, toZ) = Range(tileIndex);
        var tile = Tiles[tileIndex];
        tile.PolygonCount = 0;
        tile.LinkCount = 0;
        var runs = new List<Run>();
        var runOf = new Dictionary<int, int>();
        for (var z = fromZ; z < toZ; z++)
            for (var x = fromX; x < toX; x++)
                for (var floor = Cells.Start[z * Cells.Width + x]; floor < Cells.Start[z * Cells.Width + x + 1]; floor++)
                    BeginRun(floor, x, z, fromX, toX, runs, runOf);

        // The span lets runs be changed in place. Nothing may be added to the list from here on,
        // or the span would show an abandoned array.
        var all = CollectionsMarshal.AsSpan(runs);
        FindSuccessors(all, toZ, runOf);
        // Runs are sorted by row, so a run that still has no polygon here wasn't taken in by a
        // chain from an earlier row and starts its own.
        for (var i = 0; i < all.Length; i++)
            if (all[i].Polygon < 0) AddPolygon(tileIndex, tile, all, i);
        foreach (ref readonly var run in all)
        {
            var floor = run.First;
            for (var x = run.From; x <= run.To; x++)
            {
                PolygonOf[floor] = run.Polygon;
                if (x < run.To) floor = Cells.Neighbour(x, run.Row, floor, 0);
            }
        }
    }

    private void BeginRun(int floor, int x, int z, int fromX, int toX, List<Run> runs, Dictionary<int, int> runOf)
    {
        var area = Cells.Areas[floor];
        if (area == 0)
        {
            PolygonOf[floor] = -1;
            return;
        }

        var left = Cells.Neighbour(x, z, floor, 2);
        // Only the leftmost floor starts a run; the others are collected by the walk below. This
        // relies on connections being mutual: a floor whose left neighbour didn't lead back to it
        // would get no run.
        if (x > fromX && left >= 0 && Cells.Areas[left] == area) return;
        var run = new Run { From = x, Row = z, First = floor, LeftOpen = left >= 0, Area = area, Polygon = -1, Successor = -1, Full = true };
        for (;;)
        {
            runOf[floor] = runs.Count;
            var next = Cells.Neighbour(x, z, floor, 0);
            if (next < 0 || x + 1 >= toX || Cells.Areas[next] != area)
            {
                run.RightOpen = next >= 0;
                break;
            }

            floor = next;
            x++;
        }

        run.To = x;
        runs.Add(run);
    }

    /// <summary>
    /// Counts the runs of the same area that each run touches in the next row. Runs in the tile's
    /// last row keep 0 successors, so that trapezoids end at the tile border.
    /// </summary>
    private void FindSuccessors(Span<Run> runs, int toZ, Dictionary<int, int> runOf)
    {
        for (var i = 0; i < runs.Length; i++)
        {
            ref var run = ref runs[i];
            if (run.Row + 1 >= toZ) continue;
            int floor = run.First, missing = 0, last = -1;
            for (var x = run.From; x <= run.To; x++)
            {
                var ahead = Cells.Neighbour(x, run.Row, floor, 1);
                if (ahead >= 0 && Cells.Areas[ahead] == run.Area)
                {
                    var next = runOf[ahead];
                    if (next != last)
                    {
                        run.Successors++;
                        runs[next].Predecessors++;
                        run.Successor = next;
                        last = next;
                    }
                }
                else
                {
                    missing++;
                }

                if (x < run.To) floor = Cells.Neighbour(x, run.Row, floor, 0);
            }

            if (run.Successors != 1) continue;
            ref var only = ref runs[run.Successor];
            var shared = Math.Min(run.To, only.To) - Math.Max(run.From, only.From) + 1;
            // Full means that every cell with the successor's run ahead of it is connected to it.
            // Run 3 to 10 before run 5 to 12 shares 6 of its 8 cells, so exactly 2 may be missing;
            // a third would be a wall or a step inside the trapezoid.
            run.Full = missing == run.To - run.From + 1 - shared;
        }
    }

    private void AddPolygon(int tileIndex, Tile tile, Span<Run> runs, int first)
    {
        // One more polygon would get an id from the next tile's range.
        if (tile.PolygonCount == PerTile) throw new InvalidOperationException("Too many walkable pieces in one tile of the navigation mesh.");
        var start = runs[first];
        var id = tileIndex * PerTile + tile.PolygonCount;
        runs[first].Polygon = id;
        float left = start.From, right = start.To + 1;
        // The slopes, in cells per row, that still fit all rows taken in so far; each further row
        // can only narrow them.
        float leftLow = -99f, leftHigh = 99f, rightLow = -99f, rightHigh = 99f;
        // Also the distance in rows from the first run to the next candidate, hence the divisor
        // below.
        var rows = 1;
        for (var current = first;;)
        {
            ref readonly var run = ref runs[current];
            if (run.Successors != 1 || !run.Full) break;
            ref var next = ref runs[run.Successor];
            if (next.Predecessors != 1 || next.Polygon >= 0 || next.LeftOpen != start.LeftOpen || next.RightOpen != start.RightOpen) break;
            // Both sides must stay straight lines, within a cell's tolerance; open sides must be upright.
            float l = next.From, r = next.To + 1;
            // With left at 10, a next row at 11 allows slopes from 0.25 to 1.75. If the row after
            // that is at 11 too, it allows 0.125 to 0.875, which leaves 0.25 to 0.875. The chain
            // ends when nothing is left.
            var newLeftLow = Math.Max(leftLow, (l - SideTolerance - left) / rows);
            var newLeftHigh = Math.Min(leftHigh, (l + SideTolerance - left) / rows);
            var newRightLow = Math.Max(rightLow, (r - SideTolerance - right) / rows);
            var newRightHigh = Math.Min(rightHigh, (r + SideTolerance - right) / rows);
            if ((start.LeftOpen && l != left) || (start.RightOpen && r != right) || newLeftLow > newLeftHigh || newRightLow > newRightHigh) break;
            (leftLow, leftHigh, rightLow, rightHigh) = (newLeftLow, newLeftHigh, newRightLow, newRightHigh);
            next.Polygon = id;
            current = run.Successor;
            rows++;
        }

        var leftSlope = rows == 1 || start.LeftOpen ? 0f : Straightest(leftLow, leftHigh);
        var rightSlope = rows == 1 || start.RightOpen ? 0f : Straightest(rightLow, rightHigh);
        // Runs are measured in the middle of their rows, but the trapezoid reaches half a row
        // further both ways. Left 10 with slope 0.5 over 4 rows goes from 9.75 to 11.75.
        float nearLeft = left - leftSlope * 0.5f, farLeft = left + leftSlope * (rows - 0.5f);
        float nearRight = right - rightSlope * 0.5f, farRight = right + rightSlope * (rows - 0.5f);
        // Slanted sides may cross or nearly meet at the ends; then that side shrinks to a single
        // point and the trapezoid becomes a triangle.
        if (nearRight < nearLeft + 0.2f) nearRight = nearLeft = (nearRight + nearLeft) * 0.5f;
        if (farRight < farLeft + 0.2f) farRight = farLeft = (farRight + farLeft) * 0.5f;
        if (tile.PolygonCount == tile.Polygons.Length) Array.Resize(ref tile.Polygons, Math.Max(16, tile.PolygonCount * 2));
        var cell = Cells.Cell;
        tile.Polygons[tile.PolygonCount++] = new Polygon
        {
            NearZ = Cells.Origin.Y + start.Row * cell, FarZ = Cells.Origin.Y + (start.Row + rows) * cell,
            NearLeft = Cells.Origin.X + nearLeft * cell, FarLeft = Cells.Origin.X + farLeft * cell,
            NearRight = Cells.Origin.X + nearRight * cell, FarRight = Cells.Origin.X + farRight * cell,
            Height = Cells.Heights[start.First], Area = start.Area, FirstLink = -1,
        };
    }

    /// <summary>
    /// Upright if the limits allow it, otherwise the middle between them.
    /// </summary>
    private static float Straightest(float low, float high) => low > 0f || high < 0f ? (low + high) * 0.5f : 0f;

    /// <summary>Every stretch of connected cells between two polygons is one portal.</summary>
    private void LinkTile(int tileIndex)
    {
        var tile = Tiles[tileIndex];
        tile.LinkCount = 0;
        for (var i = 0; i < tile.PolygonCount; i++) tile.Polygons[i].FirstLink = -1;
        var (fromX, fromZ, toX, toZ) = Range(tileIndex);
        Span<Stretch> open = stackalloc Stretch[8];
        // Directions are 0 for +x, 1 for +z, 2 for -x and 3 for -z. Odd ones cross a row, so their
        // stretches run along x; even ones cross a column and run along z.
        for (var direction = 0; direction < 4; direction++)
        {
            var alongX = (direction & 1) == 1;
            var (rowFrom, rowTo, from, to) = alongX ? (fromZ, toZ, fromX, toX) : (fromX, toX, fromZ, toZ);
            for (var row = rowFrom; row < rowTo; row++)
            {
                // Inside a tile polygons meet along z only, unless areas cut them.
                if (!alongX && row != (direction == 0 ? toX - 1 : fromX) && !_hasAreas) continue;
                var count = 0;
                // Goes one step past the end, where nothing is extended, so that stretches
                // reaching the border are closed as well.
                for (var at = from; at <= to; at++)
                {
                    if (at < to) Extend(open, ref count, alongX ? at : row, alongX ? row : at, at, direction);
                    for (var i = 0; i < count;)
                    {
                        if (open[i].End >= at)
                        {
                            i++;
                            continue;
                        }

                        AddPortal(tile, direction, row, open[i]);
                        // The last one fills the gap, so i stays where it is to look at that one
                        // next.
                        open[i] = open[--count];
                    }
                }
            }
        }

        // A drop with a carved end is left out but stays in the list, and is looked at again
        // whenever this tile is linked.
        foreach (var (from, to, start, end) in _drops[tileIndex])
            if (Cells.Areas[from] != 0 && Cells.Areas[to] != 0)
                tile.Add(PolygonOf[from] % PerTile, new Link { To = PolygonOf[to], Left = start, Right = end, Drop = true });
    }

    private record struct Stretch(int From, int To, int Start, int End, int FirstFloor, int LastFloor);

    private void Extend(Span<Stretch> open, ref int count, int x, int z, int at, int direction)
    {
        var column = z * Cells.Width + x;
        for (var floor = Cells.Start[column]; floor < Cells.Start[column + 1]; floor++)
        {
            if (Cells.Areas[floor] == 0) continue;
            var next = Cells.Neighbour(x, z, floor, direction);
            if (next < 0 || PolygonOf[next] == PolygonOf[floor]) continue;
            // A stretch goes on only if it joins the same two polygons and reached the previous
            // cell. Floors above one another in a column thus keep separate stretches.
            var known = 0;
            while (known < count && !(open[known].From == PolygonOf[floor] && open[known].To == PolygonOf[next] && open[known].End == at - 1)) known++;
            if (known < count) open[known] = open[known] with { End = at, LastFloor = floor };
            else if (count < open.Length) open[count++] = new Stretch(PolygonOf[floor], PolygonOf[next], at, at, floor, floor);
        }
    }

    private void AddPortal(Tile tile, int direction, int row, in Stretch stretch)
    {
        var cell = Cells.Cell;
        var alongX = (direction & 1) == 1;
        float start = stretch.Start * cell, end = (stretch.End + 1) * cell, line = (direction <= 1 ? row + 1 : row) * cell;
        float startHeight = Cells.Heights[stretch.FirstFloor], endHeight = Cells.Heights[stretch.LastFloor];
        // Ends at a wall or a drop move inwards, or corners of paths would lie on the very edge, where every straight test fails.
        var startClosed = (alongX ? Cells.Neighbour(stretch.Start, row, stretch.FirstFloor, 2) : Cells.Neighbour(row, stretch.Start, stretch.FirstFloor, 3)) < 0;
        var endClosed = (alongX ? Cells.Neighbour(stretch.End, row, stretch.LastFloor, 0) : Cells.Neighbour(row, stretch.End, stretch.LastFloor, 1)) < 0;
        float low = start, high = end;
        if (alongX)
        {
            ref readonly var polygon = ref tile.Polygons[stretch.From % PerTile];
            // Slanted sides don't follow the cells, so the portal is cut to the polygon's own side
            // unless half a cell or less would remain. Only the polygon being left counts, so the
            // portal back can have other ends.
            var left = Math.Max(start, (direction == 1 ? polygon.FarLeft : polygon.NearLeft) - Cells.Origin.X);
            var right = Math.Min(end, (direction == 1 ? polygon.FarRight : polygon.NearRight) - Cells.Origin.X);
            if (right - left > cell * 0.5f) (low, high) = (left, right);
        }

        // At most 40 percent from each end, so that narrow portals stay open: 0.2 metres closed at
        // both ends gives an inset of 0.08 and leaves 0.04.
        var inset = Math.Min(PortalInset, (high - low) * 0.4f);
        if (startClosed) low = Math.Min(Math.Max(low, start + inset), high);
        if (endClosed) high = Math.Max(Math.Min(high, end - inset), low);
        // Left and Right are meant as seen when walking through: towards +z Left has the higher x,
        // towards +x the lower z. The opposite directions swap the two, so the sides stay
        // consistent from portal to portal.
        Vector3 a, b;
        if (alongX)
        {
            a = new Vector3(Cells.Origin.X + high, endHeight, Cells.Origin.Y + line);
            b = new Vector3(Cells.Origin.X + low, startHeight, Cells.Origin.Y + line);
            if (direction == 3) (a, b) = (b, a);
        }
        else
        {
            a = new Vector3(Cells.Origin.X + line, startHeight, Cells.Origin.Y + low);
            b = new Vector3(Cells.Origin.X + line, endHeight, Cells.Origin.Y + high);
            if (direction == 2) (a, b) = (b, a);
        }

        tile.Add(stretch.From % PerTile, new Link { To = stretch.To, Left = a, Right = b });
    }
}
