/*
 * Samples the physics world into a grid of columns and keeps, for each, the heights at which the
 * agent can stand. The constructor sizes the grid, casts rays down through it, blocks floors near
 * ledges and only then copies the areas. All floors lie in flat arrays: Start gives a column's
 * range, and one index leads into Heights, Areas and Solid alike. Neighbour walks these arrays,
 * and the ledge pass already relies on it.
 */
using System.Runtime.InteropServices;

namespace Quellor.Engine;

/// <summary>
/// A grid of columns, each with the floors on which the agent fits. Several floors may lie above one another;
/// within a column they are more than a body apart, so a neighbour is always clear.
/// </summary>
internal sealed class WalkableCells
{
    /// <summary>
    /// Directions run +X, +Z, -X, -Z, so opposite ones are two apart.
    /// </summary>
    private static readonly int[] StepX = [1, 0, -1, 0];
    private static readonly int[] StepZ = [0, 1, 0, -1];

    private readonly NavigationSettings _settings;

    public WalkableCells(NavigationSettings settings, Bounds bounds)
    {
        _settings = settings;
        Cell = settings.Cell;
        Origin = new Vector2(bounds.Min.X, bounds.Min.Z);
        // Rounds up to cover the far edge: 10.1 wide with cells of 0.25 makes 41. Empty bounds
        // still get one column.
        Width = Math.Max(1, (int)MathF.Ceiling(bounds.Size.X / Cell));
        Depth = Math.Max(1, (int)MathF.Ceiling(bounds.Size.Z / Cell));
        Sample(bounds);
        KeepFromLedges();
        Solid = (byte[])Areas.Clone();
    }

    public float Cell { get; }

    /// <summary>
    /// Its Y holds the world's Z.
    /// </summary>
    public Vector2 Origin { get; }

    public int Width { get; }

    public int Depth { get; }

    /// <summary>First floor of each column; one entry more than there are columns.</summary>
    public int[] Start { get; private set; } = [];

    public float[] Heights { get; private set; } = [];

    public byte[] Areas { get; private set; } = [];

    /// <summary>Areas as built, before anything was carved.</summary>
    public byte[] Solid { get; }

    public static int DirectionX(int direction) => StepX[direction];

    public static int DirectionZ(int direction) => StepZ[direction];

    public Vector3 Center(int x, int z, float y) => new(Origin.X + (x + 0.5f) * Cell, y, Origin.Y + (z + 0.5f) * Cell);

    /// <summary>
    /// Rounds down, where a plain cast would put a point just before the origin into column 0
    /// instead of -1.
    /// </summary>
    public int ColumnX(float x) => (int)MathF.Floor((x - Origin.X) / Cell);

    public int ColumnZ(float z) => (int)MathF.Floor((z - Origin.Y) / Cell);

    /// <summary>The floor next door that can be walked to, or -1.</summary>
    public int Neighbour(int x, int z, int floor, int direction)
    {
        x += StepX[direction];
        z += StepZ[direction];
        // A negative index turns huge as uint, so one comparison covers both ends.
        if ((uint)x >= (uint)Width || (uint)z >= (uint)Depth) return -1;
        var height = Heights[floor];
        var column = z * Width + x;
        for (var other = Start[column]; other < Start[column + 1]; other++)
            if (Areas[other] != 0 && MathF.Abs(Heights[other] - height) <= _settings.Step) return other;
        return -1;
    }

    private void Sample(Bounds bounds)
    {
        Physics.Follow();
        Physics.World.Settle();
        var filter = new QueryFilter(_settings.Mask);
        var rows = new (int[] Counts, List<float> Heights)[Depth];
        // The ray starts 1 above the bounds and ends 1 below them, so surfaces right on either
        // limit are met.
        var top = bounds.Max.Y + 1f;
        var reach = bounds.Size.Y + 2f;
        var cosine = MathF.Cos(_settings.Slope * Maths.DegreesToRadians);
        Parallel.For(0, Depth, z =>
        {
            var counts = new int[Width];
            var heights = new List<float>(Width);
            Span<RayHit> hits = new RayHit[24];
            for (var x = 0; x < Width; x++)
            {
                var above = Center(x, z, top);
                var count = Physics.World.RayAll(above, -Vector3.UnitY, reach, filter, hits);
                var last = float.MaxValue;
                for (var i = 0; i < count; i++)
                {
                    var height = hits[i].Point.Y;
                    // A surface right below another one is inside it.
                    var covered = last - height < _settings.Step + 0.1f;
                    // Rejected hits count as well. With a step of 0.4, hits at 2.0, 1.8 and 1.4
                    // leave only the first, as 1.4 is measured from 1.8.
                    last = height;
                    if (covered || hits[i].Normal.Y < cosine || !Fits(above with { Y = height }, filter)) continue;
                    heights.Add(height);
                    counts[x]++;
                }
            }

            // Each worker writes only its own row, so no lock is needed.
            rows[z] = (counts, heights);
        });

        // Running totals: counts of 2, 0 and 1 give 0, 2, 2, 3. An empty column starts where the
        // next one does.
        Start = new int[Width * Depth + 1];
        var total = 0;
        for (var z = 0; z < Depth; z++)
            for (var x = 0; x < Width; x++)
            {
                Start[z * Width + x] = total;
                total += rows[z].Counts[x];
            }

        Start[^1] = total;
        Heights = new float[total];
        Areas = new byte[total];
        Areas.AsSpan().Fill(NavigationArea.Walkable);
        // Rows are joined in the order in which Start was counted, or its ranges would point at
        // other columns' floors.
        var at = 0;
        foreach (var (_, heights) in rows)
        {
            CollectionsMarshal.AsSpan(heights).CopyTo(Heights.AsSpan(at));
            at += heights.Count;
        }
    }

    /// <summary>The agent's own capsule, lifted by one step. A flat bottom would block stairs.</summary>
    private bool Fits(Vector3 floor, in QueryFilter filter)
    {
        Span<int> one = stackalloc int[1];
        // With a step of 0.4, a radius of 0.3 and a height of 1.8, the centres lie 0.7 and 1.5 up,
        // and the capsule spans 0.4 to 1.8.
        var low = floor + new Vector3(0f, _settings.Step + _settings.Radius, 0f);
        var high = floor + new Vector3(0f, Math.Max(_settings.Height - _settings.Radius, _settings.Step + _settings.Radius + 0.01f), 0f);
        return Physics.World.OverlapCapsule(low, high, _settings.Radius, filter, one) == 0;
    }

    private void KeepFromLedges()
    {
        var filter = new QueryFilter(_settings.Mask);
        for (var pass = 0; pass < (int)MathF.Round(_settings.LedgeMargin / Cell); pass++)
        {
            // Edges are gathered first and blocked after the whole grid is seen. Blocking at once
            // would let one pass eat further than one cell, and would change areas that other rows
            // are reading.
            var edges = new List<int>[Depth];
            Parallel.For(0, Depth, z =>
            {
                edges[z] = [];
                for (var x = 0; x < Width; x++)
                    for (var floor = Start[z * Width + x]; floor < Start[z * Width + x + 1]; floor++)
                        if (Areas[floor] != 0 && IsLedge(x, z, floor, filter)) edges[z].Add(floor);
            });
            foreach (var row in edges)
                foreach (var floor in row) Areas[floor] = NavigationArea.Blocked;
        }
    }

    private bool IsLedge(int x, int z, int floor, in QueryFilter filter)
    {
        for (var direction = 0; direction < 4; direction++)
        {
            if (Neighbour(x, z, floor, direction) >= 0) continue;
            // Columns outside the grid are not tested, so its border alone makes no ledge.
            int nextX = x + StepX[direction], nextZ = z + StepZ[direction];
            // Free air beside a floor is a ledge; a wall keeps its distance already.
            if ((uint)nextX < (uint)Width && (uint)nextZ < (uint)Depth && Fits(Center(nextX, nextZ, Heights[floor]), filter)) return true;
        }

        return false;
    }
}
