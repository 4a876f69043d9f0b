namespace Quellor.Engine;

/// <summary>
/// A grid of columns, each with the floors on which the agent fits. Several floors may lie above one another;
/// within a column they are more than a body apart, so that the floor next door is always clear.
/// Directions: 0 is +x, 1 is +z, 2 is -x, 3 is -z.
/// </summary>
internal sealed class WalkableCells
{
    /// <summary>Keeps points clear of the line between two cells, so that a point always tells its column.</summary>
    private const float Inset = 1e-3f;
    private const uint NoFloor = 0xFF;

    private readonly int[] _steps;

    /// <summary>For each floor four bytes: which floor of the column next door one steps onto.</summary>
    private readonly uint[] _sides;

    /// <param name="cell">Edge of a cell.</param>
    /// <param name="origin">Corner of the grid, x and z.</param>
    /// <param name="width">Columns along x.</param>
    /// <param name="start">First floor of each column, and the number of floors at the end.</param>
    /// <param name="heights">Height of each floor.</param>
    /// <param name="step">How far apart two floors next to one another may lie.</param>
    public WalkableCells(float cell, Vector2 origin, int width, int[] start, float[] heights, float step)
    {
        Cell = cell;
        Origin = origin;
        Width = width;
        Depth = (start.Length - 1) / width;
        Step = step;
        Start = start;
        Heights = heights;
        Areas = new byte[heights.Length];
        Areas.AsSpan().Fill(NavigationArea.Walkable);
        _steps = [1, width, -1, -width];
        _sides = new uint[heights.Length];
        _sides.AsSpan().Fill(uint.MaxValue);
        Parallel.For(0, Depth, z =>
        {
            for (var x = 0; x < Width; x++)
                for (var direction = 0; direction < 4; direction++) Join(z * Width + x, direction);
        });
    }

    private WalkableCells(WalkableCells other)
    {
        (Cell, Origin, Width, Depth, Step) = (other.Cell, other.Origin, other.Width, other.Depth, other.Step);
        (Start, Heights) = (other.Start, other.Heights);
        (_steps, _sides) = (other._steps, other._sides);
        Areas = (byte[])other.Areas.Clone();
    }

    public float Cell { get; }

    public Vector2 Origin { get; }

    public int Width { get; }

    public int Depth { get; }

    /// <summary>How far apart two floors next to one another may lie.</summary>
    public float Step { get; }

    /// <summary>First floor of each column; one entry more than there are columns.</summary>
    public int[] Start { get; }

    public float[] Heights { get; }

    /// <summary>Kind of ground of each floor, see <see cref="NavigationArea"/>.</summary>
    public byte[] Areas { get; }

    /// <summary>The same ground with areas of its own.</summary>
    public WalkableCells Copy() => new(this);

    /// <summary>The same ground without any that somebody may find dear; itself when all of it is plain.</summary>
    public WalkableCells Plain()
    {
        if (!Areas.AsSpan().ContainsAnyExcept(NavigationArea.Blocked, NavigationArea.Walkable)) return this;
        var plain = Copy();
        foreach (ref var area in plain.Areas.AsSpan())
            if (area != NavigationArea.Walkable) area = NavigationArea.Blocked;
        return plain;
    }

    public int ColumnX(float x) => (int)MathF.Floor((x - Origin.X) / Cell);

    public int ColumnZ(float z) => (int)MathF.Floor((z - Origin.Y) / Cell);

    public bool Holds(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth;

    /// <summary>The column at a point that lies on the ground.</summary>
    public int ColumnAt(Vector3 point) => ColumnZ(point.Z) * Width + ColumnX(point.X);

    public bool HasColumnBeside(int column, int direction) => direction switch
    {
        0 => column % Width < Width - 1,
        1 => column / Width < Depth - 1,
        2 => column % Width > 0,
        _ => column >= Width,
    };

    public int ColumnBeside(int column, int direction) => column + _steps[direction];

    public Vector3 Center(int x, int z, float y) => new(Origin.X + (x + 0.5f) * Cell, y, Origin.Y + (z + 0.5f) * Cell);

    public Vector3 Center(int column, int floor) => Center(column % Width, column / Width, Heights[floor]);

    /// <summary>The nearest place where four cells meet.</summary>
    public Vector3 NearestCorner(Vector3 point) => point with
    {
        X = Origin.X + MathF.Round((point.X - Origin.X) / Cell) * Cell,
        Z = Origin.Y + MathF.Round((point.Z - Origin.Y) / Cell) * Cell,
    };

    /// <summary>Whether one can stand at a point, give or take two steps.</summary>
    public bool HasGround(Vector3 point)
    {
        if (!Holds(ColumnX(point.X), ColumnZ(point.Z))) return false;
        var column = ColumnAt(point);
        for (var floor = Start[column]; floor < Start[column + 1]; floor++)
            if (Areas[floor] != NavigationArea.Blocked && MathF.Abs(Heights[floor] - point.Y) <= 2f * Step) return true;
        return false;
    }

    /// <summary>The walkable floor next door, or -1.</summary>
    public int Beside(int column, int floor, int direction)
    {
        var next = FloorBeside(column, floor, direction);
        return next < 0 || Areas[next] == NavigationArea.Blocked ? -1 : next;
    }

    /// <summary>The point of a cell nearest to another one, on its ground.</summary>
    public Vector3 Closest(int column, int floor, Vector3 point)
    {
        var left = Origin.X + column % Width * Cell;
        var near = Origin.Y + column / Width * Cell;
        point.X = Math.Clamp(point.X, left + Inset, left + Cell - Inset);
        point.Z = Math.Clamp(point.Z, near + Inset, near + Cell - Inset);
        point.Y = HeightAt(column, floor, point);
        return point;
    }

    /// <summary>Height of the ground at a point of a cell, smooth from cell to cell: ramps are even and stairs become ramps.</summary>
    public float HeightAt(int column, int floor, Vector3 point)
    {
        var alongX = (point.X - Origin.X) / Cell - column % Width - 0.5f;
        var alongZ = (point.Z - Origin.Y) / Cell - column / Width - 0.5f;
        int directionX = alongX > 0f ? 0 : 2, directionZ = alongZ > 0f ? 1 : 3;
        var own = Heights[floor];
        var besideX = HeightBeside(column, floor, directionX);
        var besideZ = HeightBeside(column, floor, directionZ);
        var next = FloorBeside(column, floor, directionX);
        var across = next < 0 ? besideX + besideZ - own : HeightBeside(ColumnBeside(column, directionX), next, directionZ);
        return Maths.Lerp(Maths.Lerp(own, besideX, MathF.Abs(alongX)), Maths.Lerp(besideZ, across, MathF.Abs(alongX)), MathF.Abs(alongZ));
    }

    /// <summary>Where the ground ends, the slope on its other side goes on.</summary>
    private float HeightBeside(int column, int floor, int direction)
    {
        var next = FloorBeside(column, floor, direction);
        if (next >= 0) return Heights[next];
        var opposite = FloorBeside(column, floor, direction ^ 2);
        return opposite >= 0 ? 2f * Heights[floor] - Heights[opposite] : Heights[floor];
    }

    private int FloorBeside(int column, int floor, int direction)
    {
        var offset = (_sides[floor] >> (direction * 8)) & 0xFF;
        return offset == NoFloor ? -1 : Start[column + _steps[direction]] + (int)offset;
    }

    private void Join(int column, int direction)
    {
        if (!HasColumnBeside(column, direction)) return;
        var beside = column + _steps[direction];
        for (var floor = Start[column]; floor < Start[column + 1]; floor++)
        {
            for (var other = Start[beside]; other < Start[beside + 1]; other++)
            {
                if (MathF.Abs(Heights[other] - Heights[floor]) > Step) continue;
                _sides[floor] &= ~(NoFloor << (direction * 8));
                _sides[floor] |= (uint)(other - Start[beside]) << (direction * 8);
                break;
            }
        }
    }
}
