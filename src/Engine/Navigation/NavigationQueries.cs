/*
 * Answers two questions on the grid of squares itself, where one column can hold several floors
 * above each other. Sample turns a free point into a floor index and a place on that floor. Ray
 * takes such an index and goes from square to square through the neighbour links, so a caller
 * samples first and hands the floor on. A position alone would not tell which storey is meant.
 */
namespace Quellor.Engine;

/// <summary>Questions to a mesh that need no path.</summary>
internal static class NavigationQueries
{
    /// <summary>The nearest walkable place in three dimensions; searches in rings outwards.</summary>
    public static bool Sample(NavigationMesh mesh, Vector3 point, float radius, out Vector3 nearest, out int floor)
    {
        var cells = mesh.Cells;
        int centerX = cells.ColumnX(point.X), centerZ = cells.ColumnZ(point.Z);
        var rings = (int)MathF.Ceiling(radius / cells.Cell) + 1;
        // A place must be nearer than the radius, not just as near, so a radius of 0 finds
        // nothing. On failure the point itself comes back with floor -1.
        var best = radius * radius;
        floor = -1;
        nearest = point;
        for (var ring = 0; ring <= rings; ring++)
        {
            // Squares of this ring are at least ring - 1 squares away on the flat. With 0.2 m
            // squares ring 4 begins at 0.6 m, so a find at 0.5 m ends the search there.
            var inner = (ring - 1) * cells.Cell;
            if (floor >= 0 && ring > 1 && inner * inner > best) break;
            for (var z = centerZ - ring; z <= centerZ + ring; z++)
            {
                if ((uint)z >= (uint)cells.Depth) continue;
                // The first and last row of a ring are walked whole, those between at their two
                // ends, so inner squares are not looked at again.
                var step = z == centerZ - ring || z == centerZ + ring ? 1 : Math.Max(1, 2 * ring);
                for (var x = centerX - ring; x <= centerX + ring; x += step)
                {
                    if ((uint)x >= (uint)cells.Width) continue;
                    var column = z * cells.Width + x;
                    for (var i = cells.Start[column]; i < cells.Start[column + 1]; i++)
                    {
                        if (cells.Areas[i] == 0) continue;
                        var onX = Math.Clamp(point.X, cells.Origin.X + x * cells.Cell, cells.Origin.X + (x + 1) * cells.Cell);
                        var onZ = Math.Clamp(point.Z, cells.Origin.Y + z * cells.Cell, cells.Origin.Y + (z + 1) * cells.Cell);
                        var on = new Vector3(onX, cells.Heights[i], onZ);
                        var distance = Vector3.DistanceSquared(on, point);
                        if (distance >= best) continue;
                        best = distance;
                        floor = i;
                        nearest = on;
                    }
                }
            }
        }

        return floor >= 0;
    }

    /// <summary>Walks straight along the mesh; true when its edge stops the way before the end.</summary>
    public static bool Ray(NavigationMesh mesh, Vector3 from, Vector3 to, int floor, out Vector3 end, bool sameArea = false)
    {
        var cells = mesh.Cells;
        var area = cells.Areas[floor];
        float wayX = to.X - from.X, wayZ = to.Z - from.Z;
        int x = cells.ColumnX(from.X), z = cells.ColumnZ(from.Z), endX = cells.ColumnX(to.X), endZ = cells.ColumnZ(to.Z);
        int directionX = wayX > 0f ? 0 : 2, directionZ = wayZ > 0f ? 1 : 3;
        // Crossings are measured as parts of the whole way, 0 at its start and 1 at its end. With
        // 0.2 m squares and 1 m to go along X, borders lie 0.2 apart; from a quarter into a
        // square, the first comes at 0.75 * 0.2 = 0.15.
        var stepX = MathF.Abs(wayX) < 1e-9f ? 1e9f : cells.Cell / MathF.Abs(wayX);
        var stepZ = MathF.Abs(wayZ) < 1e-9f ? 1e9f : cells.Cell / MathF.Abs(wayZ);
        var partX = (from.X - cells.Origin.X) / cells.Cell - x;
        var partZ = (from.Z - cells.Origin.Y) / cells.Cell - z;
        var nextX = (wayX > 0f ? 1f - partX : partX) * stepX;
        var nextZ = (wayZ > 0f ? 1f - partZ : partZ) * stepZ;
        while (x != endX || z != endZ)
        {
            int direction;
            float at;
            if (nextX < nextZ)
            {
                at = nextX;
                nextX += stepX;
                direction = directionX;
            }
            else
            {
                at = nextZ;
                nextZ += stepZ;
                direction = directionZ;
            }

            // Rounding can make the walk miss the last square; past 1 the way is over, so this
            // counts as arrived.
            if (at > 1f) break;
            var next = cells.Neighbour(x, z, floor, direction);
            if (next < 0 || (sameArea && cells.Areas[next] != area))
            {
                end = new Vector3(from.X + wayX * at, cells.Heights[floor], from.Z + wayZ * at);
                return true;
            }

            floor = next;
            x += WalkableCells.DirectionX(direction);
            z += WalkableCells.DirectionZ(direction);
        }

        end = to with { Y = cells.Heights[floor] };
        return false;
    }
}
