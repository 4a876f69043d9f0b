namespace Quellor.Engine;

/// <summary>Finds where polygons touch: every stretch of joined cells between two of them is one portal.</summary>
internal readonly ref struct PortalBuilder(WalkableCells cells, int[] polygonOf, TileRange range, MeshTile tile)
{
    /// <summary>
    /// Ends at a wall or a ledge move in by this much. Otherwise corners of paths would lie on the very edge,
    /// where every straight test fails.
    /// </summary>
    private const float Inset = 0.12f;

    /// <summary>No column has half as many floors.</summary>
    private const int MostOpen = 2 * StaticGeometry.MostSurfaces;

    /// <summary>Joined cells of one line, from place <see cref="Start"/> to <see cref="End"/>.</summary>
    private record struct Stretch(int From, int To, int Start, int End, int FirstFloor, int LastFloor);

    public void Build()
    {
        for (var direction = 0; direction < 4; direction++)
        {
            var (first, end) = RunsAlongX(direction) ? (range.FromZ, range.ToZ) : (range.FromX, range.ToX);
            for (var line = first; line < end; line++) Scan(direction, line);
        }
    }

    private static bool RunsAlongX(int direction) => (direction & 1) == 1;

    private void Scan(int direction, int line)
    {
        Span<Stretch> open = stackalloc Stretch[MostOpen];
        var count = 0;
        var (from, to) = RunsAlongX(direction) ? (range.FromX, range.ToX) : (range.FromZ, range.ToZ);
        for (var at = from; at <= to; at++)
        {
            if (at < to) Extend(open, ref count, direction, line, at);
            for (var i = count - 1; i >= 0; i--)
            {
                if (open[i].End >= at) continue;
                Close(open[i], direction, line);
                open[i] = open[--count];
            }
        }
    }

    private int Column(int direction, int line, int at) => RunsAlongX(direction) ? line * cells.Width + at : at * cells.Width + line;

    private void Extend(Span<Stretch> open, ref int count, int direction, int line, int at)
    {
        var column = Column(direction, line, at);
        for (var floor = cells.Start[column]; floor < cells.Start[column + 1]; floor++)
        {
            var polygon = polygonOf[floor];
            if (polygon < 0) continue;
            var beside = cells.Beside(column, floor, direction);
            if (beside < 0 || polygonOf[beside] == polygon || polygonOf[beside] < 0) continue;
            var known = count - 1;
            while (known >= 0 && (open[known].From != polygon || open[known].To != polygonOf[beside] || open[known].End != at - 1)) known--;
            if (known >= 0) (open[known].End, open[known].LastFloor) = (at, floor);
            else if (count < open.Length) open[count++] = new Stretch(polygon, polygonOf[beside], at, at, floor, floor);
        }
    }

    private void Close(in Stretch stretch, int direction, int line)
    {
        float low = stretch.Start, high = stretch.End + 1;
        if (RunsAlongX(direction)) KeepToSides(tile.Polygon(stretch.From), direction, ref low, ref high);
        var inset = Math.Min(Inset / cells.Cell, (high - low) * 0.4f);
        if (IsClosed(stretch.Start, stretch.FirstFloor, direction, line, towards: 2)) low = Math.Min(Math.Max(low, stretch.Start + inset), high);
        if (IsClosed(stretch.End, stretch.LastFloor, direction, line, towards: 0)) high = Math.Max(Math.Min(high, stretch.End + 1 - inset), low);

        var across = direction <= 1 ? line + 1 : line;
        var start = ToWorld(direction, across, low, cells.Heights[stretch.FirstFloor]);
        var end = ToWorld(direction, across, high, cells.Heights[stretch.LastFloor]);
        var leftIsEnd = direction is 0 or 3;
        tile.Add(stretch.From, new Portal { To = stretch.To, Left = leftIsEnd ? end : start, Right = leftIsEnd ? start : end });
    }

    /// <summary>A polygon's straightened sides may cut off the ends of its first and last row.</summary>
    private void KeepToSides(in GroundPolygon polygon, int direction, ref float low, ref float high)
    {
        var left = Math.Max(low, ((direction == 1 ? polygon.FarLeft : polygon.NearLeft) - cells.Origin.X) / cells.Cell);
        var right = Math.Min(high, ((direction == 1 ? polygon.FarRight : polygon.NearRight) - cells.Origin.X) / cells.Cell);
        if (right - left > 0.5f) (low, high) = (left, right);
    }

    /// <param name="towards">0 for the far end of the line, 2 for the near one.</param>
    private bool IsClosed(int at, int floor, int direction, int line, int towards) =>
        cells.Beside(Column(direction, line, at), floor, RunsAlongX(direction) ? towards : towards + 1) < 0;

    private Vector3 ToWorld(int direction, float across, float along, float height) => RunsAlongX(direction)
        ? new Vector3(cells.Origin.X + along * cells.Cell, height, cells.Origin.Y + across * cells.Cell)
        : new Vector3(cells.Origin.X + across * cells.Cell, height, cells.Origin.Y + along * cells.Cell);
}
