namespace Quellor.Engine;

/// <summary>
/// Finds the nearest place where the ground ends, spreading from cell to cell. What it finds first in every direction
/// lies in plain reach, because ground behind an edge is farther away than the edge.
/// </summary>
internal sealed class EdgeFinder(WalkableCells cells)
{
    private readonly int[] _seen = new int[cells.Heights.Length];
    private readonly Queue<(int Column, int Floor, int Steps)> _open = new();
    private int _search;

    public bool Find(in GroundPoint from, float radius, out Vector3 edge)
    {
        _search++;
        _open.Clear();
        Visit(cells.ColumnAt(from.Position), from.Floor, 0);
        var best = radius * radius;
        edge = from.Position;
        var found = false;
        while (_open.TryDequeue(out var at))
        {
            // Steps go along x and z only, so that a cell may be nearer than its steps say.
            var gap = (at.Steps * 0.7f - 1.5f) * cells.Cell;
            if (gap > 0f && gap * gap > best) break;
            for (var direction = 0; direction < 4; direction++)
            {
                var beside = cells.Beside(at.Column, at.Floor, direction);
                if (beside >= 0)
                {
                    Visit(cells.ColumnBeside(at.Column, direction), beside, at.Steps + 1);
                    continue;
                }

                var side = ClosestOnSide(at.Column, at.Floor, direction, from.Position);
                var distance = (side - from.Position).Flat().LengthSquared();
                if (distance >= best) continue;
                best = distance;
                edge = side;
                found = true;
            }
        }

        return found;
    }

    private void Visit(int column, int floor, int steps)
    {
        if (_seen[floor] == _search) return;
        _seen[floor] = _search;
        _open.Enqueue((column, floor, steps));
    }

    private Vector3 ClosestOnSide(int column, int floor, int direction, Vector3 point)
    {
        var center = cells.Center(column, floor);
        var half = cells.Cell * 0.5f;
        point.X = direction switch { 0 => center.X + half, 2 => center.X - half, _ => Math.Clamp(point.X, center.X - half, center.X + half) };
        point.Z = direction switch { 1 => center.Z + half, 3 => center.Z - half, _ => Math.Clamp(point.Z, center.Z - half, center.Z + half) };
        return cells.Closest(column, floor, point);
    }
}
