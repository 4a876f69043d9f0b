namespace Quellor.Engine;

/// <summary>Finds where patches touch: every stretch of joined cells between two of them is one portal.</summary>
internal readonly ref struct PortalBuilder(WalkableCells cells, int[] patchOf, TileRange range, MeshTile tile)
{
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
            var patch = patchOf[floor];
            if (patch < 0) continue;
            var beside = cells.Beside(column, floor, direction);
            if (beside < 0 || patchOf[beside] == patch || patchOf[beside] < 0) continue;
            var known = count - 1;
            while (known >= 0 && (open[known].From != patch || open[known].To != patchOf[beside] || open[known].End != at - 1)) known--;
            if (known >= 0) (open[known].End, open[known].LastFloor) = (at, floor);
            else if (count < open.Length) open[count++] = new Stretch(patch, patchOf[beside], at, at, floor, floor);
        }
    }

    private void Close(in Stretch stretch, int direction, int line)
    {
        var across = direction <= 1 ? line + 1 : line;
        var start = ToWorld(direction, across, stretch.Start, cells.Heights[stretch.FirstFloor]);
        var end = ToWorld(direction, across, stretch.End + 1, cells.Heights[stretch.LastFloor]);
        var startCorner = CornerAt(Column(direction, line, stretch.Start), stretch.FirstFloor, direction, RunsAlongX(direction) ? 2 : 3);
        var endCorner = CornerAt(Column(direction, line, stretch.End), stretch.LastFloor, direction, RunsAlongX(direction) ? 0 : 1);
        var (first, last) = ((start, startCorner, stretch.FirstFloor), (end, endCorner, stretch.LastFloor));
        var ((left, leftCorner, leftFloor), (right, rightCorner, rightFloor)) = direction is 0 or 3 ? (last, first) : (first, last);
        tile.Add(stretch.From, new Portal
        {
            To = stretch.To, Left = left, LeftCorner = leftCorner, LeftFloor = leftFloor, Right = right, RightCorner = rightCorner, RightFloor = rightFloor,
        });
    }

    /// <summary>
    /// Four cells meet at the end of a portal; two of them are its own. Where the ground ends in just one of the others, a way may turn.
    /// The corner's number is the same for all portals that touch it: it comes from the first floor around it.
    /// </summary>
    /// <param name="aside">From the portal's last cell towards its end.</param>
    private int CornerAt(int column, int floor, int direction, int aside)
    {
        var beside = cells.Beside(column, floor, direction);
        var next = cells.Beside(column, floor, aside);
        var across = cells.Beside(cells.ColumnBeside(column, direction), beside, aside);
        bool isNextOpen = IsSame(next, floor), isAcrossOpen = IsSame(across, floor);
        if (isNextOpen && isAcrossOpen) return Portal.NoCorner;
        // Seen from the grid, each cell touches the corner with another one of its own four corners.
        var first = (Floor: floor, Place: PlaceOf(direction, aside));
        Take(beside, direction ^ 2, aside);
        Take(next, direction, aside ^ 2);
        Take(across, direction ^ 2, aside ^ 2);
        var number = first.Floor * 4 + first.Place;
        // A wall on one side and ground of another price on the other is a corner too.
        return isNextOpen == isAcrossOpen && IsGround(next) == IsGround(across) ? Portal.NoTurn(number) : number;

        void Take(int other, int towards, int sideways)
        {
            if (other >= 0 && other < first.Floor) first = (other, PlaceOf(towards, sideways));
        }
    }

    /// <summary>Ways turn around dear ground too.</summary>
    private bool IsSame(int floor, int other) => floor >= 0 && cells.Areas[floor] == cells.Areas[other];

    private bool IsGround(int floor) => floor >= 0 && cells.Areas[floor] != NavigationArea.Blocked;

    private static int PlaceOf(int direction, int aside) => (direction is 0 || aside is 0 ? 1 : 0) + (direction is 1 || aside is 1 ? 2 : 0);

    private Vector3 ToWorld(int direction, float across, float along, float height) => RunsAlongX(direction)
        ? new Vector3(cells.Origin.X + along * cells.Cell, height, cells.Origin.Y + across * cells.Cell)
        : new Vector3(cells.Origin.X + across * cells.Cell, height, cells.Origin.Y + along * cells.Cell);
}
