namespace Quellor.Engine;

/// <summary>
/// Finds the large flat sides of a mesh, as rectangles, however finely they are cut up: nobody sees through them. What they cover is
/// looked at in a grid, so they may end a little before the side does.
/// </summary>
internal static class FlatSides
{
    /// <summary>Of a mesh, and the least share of its largest side that another one must have.</summary>
    private const int Most = 24;

    private const float LeastShare = 0.02f;

    /// <summary>Metres between two looks, and how many there are at most along a side.</summary>
    private const float Step = 0.15f;

    private const int MostSteps = 256;

    /// <summary>Sides with gaps between their faces, such as planks, cover less than their outline.</summary>
    private const float Dense = 0.985f;

    /// <param name="Normal">As long as the rectangle has square metres. Its far corner lies at <c>A + U + V</c>.</param>
    public readonly record struct Side(int Part, Vector3 A, Vector3 U, Vector3 V, Vector3 Normal);

    private sealed class Plane(int part, Vector3 normal)
    {
        public readonly int Part = part;
        public readonly Vector3 Normal = normal;
        public readonly List<int> Triangles = [];
        public float Area;
    }

    /// <summary>The largest first.</summary>
    public static Side[] Of(Mesh mesh)
    {
        var planes = new Dictionary<(int, int, int, int, int), Plane>();
        for (var part = 0; part < mesh.Parts.Length; part++)
        {
            var (start, count) = mesh.Parts[part];
            for (var i = start; i < start + count; i += 3)
            {
                var (a, b, c) = Corners(mesh, i);
                var normal = Vector3.Cross(b - a, c - a);
                var area = normal.Length() * 0.5f;
                if (area < 1e-6f) continue;
                normal /= area * 2f;
                // Shifted, as builders like round numbers, which would lie on the border between two.
                var key = (part, Round(normal.X * 40f), Round(normal.Y * 40f), Round(normal.Z * 40f), Round(Vector3.Dot(normal, a) * 60f));
                if (!planes.TryGetValue(key, out var plane)) planes[key] = plane = new Plane(part, normal);
                plane.Triangles.Add(i);
                plane.Area += area;
            }
        }

        var largest = planes.Count > 0 ? planes.Values.Max(static plane => plane.Area) : 0f;
        var sides = new List<Side>();
        foreach (var plane in planes.Values.Where(plane => plane.Area >= largest * LeastShare).OrderByDescending(static plane => plane.Area).Take(Most)) Cover(mesh, plane, sides);
        return [.. sides.OrderByDescending(static side => side.Normal.LengthSquared()).Take(Most)];

        static int Round(float value) => (int)MathF.Floor(value + 0.377f);
    }

    private static (Vector3 A, Vector3 B, Vector3 C) Corners(Mesh mesh, int first) =>
        (mesh.Positions[mesh.Indices[first]], mesh.Positions[mesh.Indices[first + 1]], mesh.Positions[mesh.Indices[first + 2]]);

    private static void Cover(Mesh mesh, Plane plane, List<Side> sides)
    {
        var normal = plane.Normal;
        var u = MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitX.OnPlane(normal).Direction() : Vector3.Cross(Vector3.UnitY, normal).Direction();
        var v = Vector3.Cross(normal, u);
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var triangle in plane.Triangles)
        {
            var (a, b, c) = Corners(mesh, triangle);
            foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
            {
                var at = new Vector2(Vector3.Dot(corner, u), Vector3.Dot(corner, v));
                (least, most) = (Vector2.Min(least, at), Vector2.Max(most, at));
            }
        }

        var size = most - least;
        var (wide, high) = (Steps(size.X), Steps(size.Y));
        var cell = size / new Vector2(wide, high);
        var seen = new bool[(wide + 1) * (high + 1)];
        foreach (var triangle in plane.Triangles)
        {
            var (a, b, c) = Corners(mesh, triangle);
            Mark(Flat(a), Flat(b), Flat(c));
        }

        // A cell is closed when all its corners are seen.
        var closed = new bool[wide * high];
        var count = 0;
        for (var y = 0; y < high; y++)
            for (var x = 0; x < wide; x++)
            {
                var at = y * (wide + 1) + x;
                if (seen[at] && seen[at + 1] && seen[at + wide + 1] && seen[at + wide + 2]) (closed[y * wide + x], count) = (true, count + 1);
            }

        if (plane.Area < count * cell.X * cell.Y * Dense) return;
        for (var i = 0; i < Most; i++)
        {
            var (left, bottom, width, height) = LargestRectangle(closed, wide, high);
            if (width * height * cell.X * cell.Y < plane.Area * LeastShare) break;
            for (var y = bottom; y < bottom + height; y++) closed.AsSpan(y * wide + left, width).Clear();
            var corner = normal * Vector3.Dot(normal, Corners(mesh, plane.Triangles[0]).A) + u * (least.X + left * cell.X) + v * (least.Y + bottom * cell.Y);
            var (along, up) = (u * (width * cell.X), v * (height * cell.Y));
            sides.Add(new Side(plane.Part, corner, along, up, normal * (width * cell.X * height * cell.Y)));
        }

        static int Steps(float length) => Math.Clamp((int)MathF.Ceiling(length / Step), 1, MostSteps);

        // In cells.
        Vector2 Flat(Vector3 corner) => (new Vector2(Vector3.Dot(corner, u), Vector3.Dot(corner, v)) - least) / cell;

        void Mark(Vector2 a, Vector2 b, Vector2 c)
        {
            const float Edge = 1e-3f;
            var (from, to) = (Vector2.Min(a, Vector2.Min(b, c)), Vector2.Max(a, Vector2.Max(b, c)));
            var turn = Cross(b - a, c - a) < 0f ? -1f : 1f;
            for (var y = Math.Max(0, (int)MathF.Ceiling(from.Y - Edge)); y <= Math.Min(high, (int)MathF.Floor(to.Y + Edge)); y++)
                for (var x = Math.Max(0, (int)MathF.Ceiling(from.X - Edge)); x <= Math.Min(wide, (int)MathF.Floor(to.X + Edge)); x++)
                {
                    var at = new Vector2(x, y);
                    if (turn * Cross(b - a, at - a) >= -Edge && turn * Cross(c - b, at - b) >= -Edge && turn * Cross(a - c, at - c) >= -Edge) seen[y * (wide + 1) + x] = true;
                }
        }

        static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
    }

    private static (int Left, int Bottom, int Width, int Height) LargestRectangle(bool[] closed, int wide, int high)
    {
        var best = (Left: 0, Bottom: 0, Width: 0, Height: 0);
        // How many closed cells stand below one another, from each place of the row down.
        var tall = new int[wide + 1];
        var open = new Stack<int>();
        for (var y = 0; y < high; y++)
        {
            for (var x = 0; x < wide; x++) tall[x] = closed[y * wide + x] ? tall[x] + 1 : 0;
            for (var x = 0; x <= wide; x++)
            {
                while (open.Count > 0 && tall[open.Peek()] >= tall[x])
                {
                    var height = tall[open.Pop()];
                    var left = open.Count > 0 ? open.Peek() + 1 : 0;
                    if (height * (x - left) > best.Width * best.Height) best = (left, y - height + 1, x - left, height);
                }

                open.Push(x);
            }

            open.Clear();
        }

        return best;
    }
}
