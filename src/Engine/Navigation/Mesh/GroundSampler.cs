using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// Finds the ground: looks down in the middle of every cell and keeps the floors on which the agent's own body has room.
/// So no walls have to be grown afterwards, and what counts as a step is the same everywhere.
/// </summary>
internal sealed class GroundSampler(StaticGeometry geometry, NavigationSettings settings, Bounds bounds)
{
    /// <summary>Rays go down a hair beside the middle of a cell: blocks are often laid on the grid, and a ray into the seam of two meets neither.</summary>
    private static readonly Vector3 Aside = new(0.0043f, 0f, 0.0029f);

    private readonly float _cell = settings.Cell;
    private readonly int _width = Math.Max(1, (int)MathF.Ceiling(bounds.Size.X / settings.Cell));
    private readonly int _depth = Math.Max(1, (int)MathF.Ceiling(bounds.Size.Z / settings.Cell));
    private readonly float _flattest = MathF.Cos(settings.Slope * Maths.DegreesToRadians);

    public WalkableCells Run()
    {
        var rows = new (int[] Counts, List<float> Heights)[_depth];
        Parallel.For(0, _depth, z => rows[z] = SampleRow(z));

        var start = new int[_width * _depth + 1];
        var total = 0;
        for (var column = 0; column < _width * _depth; column++)
        {
            start[column] = total;
            total += rows[column / _width].Counts[column % _width];
        }

        start[^1] = total;
        var heights = new float[total];
        foreach (var (row, at) in rows.Select((row, z) => (row, start[z * _width])))
            CollectionsMarshal.AsSpan(row.Heights).CopyTo(heights.AsSpan(at));
        var cells = new WalkableCells(_cell, new Vector2(bounds.Min.X, bounds.Min.Z), _width, start, heights, settings.Step);
        for (var left = (int)MathF.Round(settings.LedgeMargin / _cell); left > 0; left--) KeepFromLedges(cells);
        return cells;
    }

    private (int[] Counts, List<float> Heights) SampleRow(int z)
    {
        var counts = new int[_width];
        var heights = new List<float>(_width);
        Span<StaticGeometry.Surface> surfaces = stackalloc StaticGeometry.Surface[StaticGeometry.MostSurfaces];
        for (var x = 0; x < _width; x++)
        {
            var point = new Vector3(bounds.Min.X + (x + 0.5f) * _cell, geometry.Bounds.Max.Y + 1f, bounds.Min.Z + (z + 0.5f) * _cell);
            var last = float.MaxValue;
            foreach (var surface in surfaces[..geometry.SurfacesBelow(point + Aside, surfaces)])
            {
                // A surface right below another one is inside it.
                var covered = last - surface.Height < settings.Step + 0.1f;
                last = surface.Height;
                if (covered || surface.NormalY < _flattest || surface.Height < bounds.Min.Y || surface.Height > bounds.Max.Y) continue;
                if (!HasRoom(point with { Y = surface.Height })) continue;
                heights.Add(surface.Height);
                counts[x]++;
            }
        }

        return (counts, heights);
    }

    /// <summary>The agent's own capsule, lifted by one step. A flat bottom would block stairs.</summary>
    private bool HasRoom(Vector3 floor)
    {
        var low = settings.Step + settings.Radius;
        var high = Math.Max(settings.Height - settings.Radius, low + 0.01f);
        return geometry.IsFree(floor + Vector3.UnitY * low, floor + Vector3.UnitY * high, settings.Radius);
    }

    private void KeepFromLedges(WalkableCells cells)
    {
        var edges = new List<int>[_depth];
        Parallel.For(0, _depth, z =>
        {
            edges[z] = [];
            for (var column = z * _width; column < (z + 1) * _width; column++)
                for (var floor = cells.Start[column]; floor < cells.Start[column + 1]; floor++)
                    if (cells.Areas[floor] != NavigationArea.Blocked && IsLedge(cells, column, floor)) edges[z].Add(floor);
        });
        foreach (var row in edges)
            foreach (var floor in row) cells.Areas[floor] = NavigationArea.Blocked;
    }

    /// <summary>Free air beside a floor is a ledge; a wall keeps its distance already.</summary>
    private bool IsLedge(WalkableCells cells, int column, int floor)
    {
        for (var direction = 0; direction < 4; direction++)
        {
            if (cells.Beside(column, floor, direction) >= 0 || !cells.HasColumnBeside(column, direction)) continue;
            if (HasRoom(cells.Center(cells.ColumnBeside(column, direction), floor))) return true;
        }

        return false;
    }
}
