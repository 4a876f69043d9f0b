namespace Quellor.Engine;

/// <summary>Questions to the ground that need no path.</summary>
internal static class GroundQueries
{
    /// <summary>The nearest walkable place in three dimensions; looks in rings outwards.</summary>
    /// <param name="within">Leaves out what can't be reached.</param>
    public static bool Nearest(WalkableCells cells, Vector3 point, float radius, out GroundPoint nearest, ReachableGround? within = null)
    {
        nearest = GroundPoint.None;
        // From a point beside the grid the search begins at the border, wherever the point is.
        int centerX = Math.Clamp(cells.ColumnX(point.X), 0, cells.Width - 1), centerZ = Math.Clamp(cells.ColumnZ(point.Z), 0, cells.Depth - 1);
        var outside = SquaredDistance(cells, point);
        var best = radius * radius;
        var farthest = Math.Min((int)MathF.Ceiling(radius / cells.Cell), Math.Max(cells.Width, cells.Depth));
        for (var ring = 0; ring <= farthest; ring++)
        {
            // Everything in this ring lies at least this far away.
            var gap = Math.Max(0, ring - 1) * cells.Cell;
            if (outside + gap * gap > best) break;
            for (var z = Math.Max(0, centerZ - ring); z <= Math.Min(cells.Depth - 1, centerZ + ring); z++)
            {
                var step = ring == 0 || z == centerZ - ring || z == centerZ + ring ? 1 : 2 * ring;
                for (var x = centerX - ring; x <= centerX + ring; x += step)
                    if ((uint)x < (uint)cells.Width) Consider(cells, z * cells.Width + x, point, within, ref best, ref nearest);
            }
        }

        return nearest.Exists;
    }

    /// <summary>Walks straight over the ground; true when it ends, or its area does, before the goal.</summary>
    /// <param name="end">How far one gets.</param>
    /// <param name="direction">Towards which side the ground ended.</param>
    /// <param name="sameArea">Stop where another area begins.</param>
    public static bool Ray(WalkableCells cells, in GroundPoint start, Vector3 goal, out GroundPoint end, out int direction, bool sameArea = false)
    {
        var from = start.Position;
        var floor = start.Floor;
        int x = cells.ColumnX(from.X), z = cells.ColumnZ(from.Z), endX = cells.ColumnX(goal.X), endZ = cells.ColumnZ(goal.Z);
        var acrossX = new Crossings(from.X - cells.Origin.X, goal.X - from.X, cells.Cell, x);
        var acrossZ = new Crossings(from.Z - cells.Origin.Y, goal.Z - from.Z, cells.Cell, z);
        var column = z * cells.Width + x;
        direction = -1;
        while (x != endX || z != endZ)
        {
            var alongX = acrossX.Next < acrossZ.Next;
            var at = alongX ? acrossX.Next : acrossZ.Next;
            if (at > 1f) break;
            direction = alongX ? (goal.X > from.X ? 0 : 2) : goal.Z > from.Z ? 1 : 3;
            var next = cells.Beside(column, floor, direction);
            if (next < 0 || (sameArea && cells.Areas[next] != cells.Areas[start.Floor]))
            {
                end = new GroundPoint(cells.Closest(column, floor, Vector3.Lerp(from, goal, at)), floor);
                return true;
            }

            floor = next;
            column = cells.ColumnBeside(column, direction);
            if (alongX)
            {
                x += 1 - direction;
                acrossX.Pass();
            }
            else
            {
                z += 2 - direction;
                acrossZ.Pass();
            }
        }

        // Not moved to the cell's inside if it is there already: tiny steps along a border would be lost.
        var isThere = x == endX && z == endZ;
        end = new GroundPoint(isThere ? goal with { Y = cells.HeightAt(column, floor, goal) } : cells.Closest(column, floor, goal), floor);
        return false;
    }

    /// <summary>From a point to the grid, seen from above.</summary>
    private static float SquaredDistance(WalkableCells cells, Vector3 point)
    {
        var beside = new Vector2(point.X, point.Z);
        return Vector2.DistanceSquared(beside, Vector2.Clamp(beside, cells.Origin, cells.Origin + new Vector2(cells.Width, cells.Depth) * cells.Cell));
    }

    private static void Consider(WalkableCells cells, int column, Vector3 point, ReachableGround? within, ref float best, ref GroundPoint nearest)
    {
        for (var floor = cells.Start[column]; floor < cells.Start[column + 1]; floor++)
        {
            if (cells.Areas[floor] == NavigationArea.Blocked || within?.Contains(floor) == false) continue;
            // The ground rises by less than a step within a cell: most floors needn't be measured exactly.
            var rise = Math.Max(0f, MathF.Abs(cells.Heights[floor] - point.Y) - cells.Step);
            if (rise * rise >= best) continue;
            var on = cells.Closest(column, floor, point);
            var distance = Vector3.DistanceSquared(on, point);
            if (distance >= best) continue;
            best = distance;
            nearest = new GroundPoint(on, floor);
        }
    }

    /// <summary>When a straight way crosses the lines between cells on one axis, from 0 at its start to 1 at its goal.</summary>
    private struct Crossings
    {
        private readonly float _gap;

        public Crossings(float from, float way, float cell, int at)
        {
            _gap = MathF.Abs(way) < 1e-9f ? 1e9f : cell / MathF.Abs(way);
            var part = from / cell - at;
            Next = (way > 0f ? 1f - part : part) * _gap;
        }

        public float Next { get; private set; }

        public void Pass() => Next += _gap;
    }
}
