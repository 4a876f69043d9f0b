namespace Quellor.Engine;

/// <summary>Flat outlines that may bend inwards: their direction, shrinking and cutting into triangles.</summary>
internal static class Outline
{
    /// <summary>The corners in clockwise order, as seen with y up and x to the right.</summary>
    public static Vector2[] Clockwise(ReadOnlySpan<Vector2> outline)
    {
        var area = 0f;
        for (var i = 0; i < outline.Length; i++) area += Cross(outline[i], outline[(i + 1) % outline.Length]);
        var ordered = outline.ToArray();
        if (area > 0f) Array.Reverse(ordered);
        return ordered;
    }

    /// <summary>Moves every side inwards.</summary>
    public static Vector2[] Shrink(Vector2[] clockwise, float by)
    {
        var result = new Vector2[clockwise.Length];
        for (var i = 0; i < clockwise.Length; i++)
        {
            var before = Inwards(clockwise[(i + clockwise.Length - 1) % clockwise.Length], clockwise[i]);
            var after = Inwards(clockwise[i], clockwise[(i + 1) % clockwise.Length]);
            // Sharp corners would run far inwards: half their way is enough.
            result[i] = clockwise[i] + (before + after) * (by / Math.Max(1f + Vector2.Dot(before, after), 0.5f));
        }

        return result;
    }

    /// <summary>Cuts the tip off each corner that stands out between two long sides, and says which sides are such cuts.</summary>
    /// <param name="by">Metres that each side loses there.</param>
    public static (Vector2[] Corners, bool[] Cut) Blunt(Vector2[] clockwise, float by)
    {
        if (by <= 0f) return (clockwise, new bool[clockwise.Length]);
        var (corners, cut) = (new List<Vector2>(), new List<bool>());
        for (var i = 0; i < clockwise.Length; i++)
        {
            Vector2 before = clockwise[(i + clockwise.Length - 1) % clockwise.Length], here = clockwise[i], after = clockwise[(i + 1) % clockwise.Length];
            var (room, isTip) = (Math.Min(Vector2.Distance(before, here), Vector2.Distance(here, after)), Cross(here - before, after - here) < 0f);
            if (isTip && room > by * 8f)
            {
                corners.Add(here + Vector2.Normalize(before - here) * by);
                cut.Add(true);
                here += Vector2.Normalize(after - here) * by;
            }

            corners.Add(here);
            cut.Add(false);
        }

        return ([.. corners], [.. cut]);
    }

    /// <summary>Cuts off one ear after another.</summary>
    public static List<(int A, int B, int C)> Triangles(Vector2[] clockwise)
    {
        var left = Enumerable.Range(0, clockwise.Length).ToList();
        var triangles = new List<(int, int, int)>();
        while (left.Count > 3)
        {
            var ear = 0;
            while (ear < left.Count && !IsEar(clockwise, left, ear)) ear++;
            if (ear == left.Count) ear = 0; // crosses itself: cut anywhere rather than never end
            triangles.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }

        if (left.Count == 3) triangles.Add((left[0], left[1], left[2]));
        return triangles;
    }

    private static bool IsEar(Vector2[] points, List<int> left, int at)
    {
        int before = left[(at + left.Count - 1) % left.Count], here = left[at], after = left[(at + 1) % left.Count];
        Vector2 a = points[before], b = points[here], c = points[after];
        if (Cross(b - a, c - b) >= 0f) return false;
        foreach (var other in left)
        {
            if (other == before || other == here || other == after) continue;
            var p = points[other];
            if (Cross(b - a, p - a) <= 0f && Cross(c - b, p - b) <= 0f && Cross(a - c, p - c) <= 0f) return false;
        }

        return true;
    }

    private static Vector2 Inwards(Vector2 from, Vector2 to)
    {
        var along = to - from;
        var length = along.Length();
        return length < 1e-6f ? Vector2.Zero : new Vector2(along.Y, -along.X) / length;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
