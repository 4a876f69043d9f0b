namespace Quellor.Content;

/// <summary>Capitals of even strokes with cut corners, as they are sawn from sheet metal for walls and signs.</summary>
internal static class Lettering
{
    private const float Tall = 12f;
    private const float Half = 1.15f;
    private const float Gap = 3.4f;
    private const float Space = 4.5f;

    /// <summary>Middles of the strokes on a grid 8 wide and 12 high, written in hex: "000c" runs up the left side. What ends where it began is closed.</summary>
    private static readonly Dictionary<char, string> Strokes = new()
    {
        ['A'] = "000a2c6c8a80 0484", ['B'] = "000c5c7a794606 064684826000", ['C'] = "8a6c2c0a02206082", ['D'] = "000c6c8a826000", ['E'] = "8c0c0080 0666", ['F'] = "8c0c00 0666",
        ['G'] = "8a6c2c0a022060828656", ['H'] = "000c 808c 0686", ['I'] = "000c", ['J'] = "8c82602002", ['K'] = "000c 056c 2770", ['L'] = "0c0080", ['M'] = "000c 808c 1c457c",
        ['N'] = "000c 808c 1c70", ['O'] = "2c6c8a826020020a2c", ['P'] = "000c6c8a886606", ['Q'] = "2c6c8a826020020a2c 5381", ['R'] = "000c6c8a886606 4670", ['S'] = "8a6c2c0a0826668482602002",
        ['T'] = "0c8c 404c", ['U'] = "0c022060828c", ['V'] = "0c40 8c40", ['W'] = "000c 808c 104770", ['X'] = "0c80 008c", ['Y'] = "0c468c 4640", ['Z'] = "0c8c 7c10 0080",
        ['-'] = "1666", ['&'] = "80190a2c4c5a5804022050 5083",
        ['0'] = "2c6c8a826020020a2c", ['1'] = "3c30 092b", ['2'] = "0a2c6c8a8820 0080", ['3'] = "0a2c6c8a886636 36668482602002", ['4'] = "0c0585 6c60", ['5'] = "8c0c07678582602002",
        ['6'] = "8a6c2c0a02206082846606", ['7'] = "0c8c 7c30", ['8'] = "26080a2c6c8a886626 266684826020020426", ['9'] = "022060828a6c2c0a082686",
    };

    /// <summary>A flat word, its middle at the origin, read by whoever looks along z.</summary>
    /// <param name="depth">0 for paint, which has no edges.</param>
    public static Mesh Word(string text, float height, float depth = 0.03f)
    {
        var unit = height / (Tall + Half * 2f);
        var letters = Set(text, out var length);
        var shape = new MeshBuilder().Push(new Vector3(-length * 0.5f * unit, -Tall * 0.5f * unit, 0f), scale: new Vector3(unit, unit, 1f));
        foreach (var (x, lines) in letters)
            foreach (var line in lines) Band(shape, line, x, depth);
        var word = shape.Pop().Build(text);
        // Metres, as everywhere: the grid's units would show the surface far too small.
        for (var i = 0; i < word.Coordinates.Length; i++) word.Coordinates[i] *= unit;
        return word.Changed();
    }

    /// <summary>For painting a word of height 1 around the origin: how far a point lies outside its strokes.</summary>
    public static Func<Vector2, float> Ink(string text)
    {
        var letters = Set(text, out var length);
        return point =>
        {
            var at = point * (Tall + Half * 2f) + new Vector2(length, Tall) * 0.5f;
            var nearest = Tall;
            foreach (var (x, lines) in letters)
                foreach (var line in lines)
                    for (var i = 1; i < line.Length; i++) nearest = Math.Min(nearest, Maths.DistanceToLine(at - new Vector2(x, 0f), line[i - 1], line[i]));

            return (nearest - Half) / (Tall + Half * 2f);
        };
    }

    /// <summary>Where each letter stands. Gaps look equal: open sides, as those of L and T, move closer to their neighbours.</summary>
    private static List<(float X, Vector2[][] Lines)> Set(string text, out float length)
    {
        var letters = new List<(float, Vector2[][])>();
        var (pen, open) = (0f, 0f);
        foreach (var letter in text)
        {
            if (!Strokes.TryGetValue(letter, out var strokes))
            {
                (pen, open) = (pen + Space, 0f);
                continue;
            }

            Vector2[][] lines = [.. strokes.Split(' ').Select(Points)];
            var width = lines.Max(line => line.Max(point => point.X));
            if (letters.Count > 0) pen += Gap + Half * 2f - 0.5f * (open + Openness(lines, 0f));
            letters.Add((pen, lines));
            pen += width;
            open = Openness(lines, width);
        }

        length = pen;
        return letters;
    }

    /// <summary>How far a letter stays back from one of its sides, on the mean of its height.</summary>
    private static float Openness(Vector2[][] lines, float side)
    {
        const int Rows = 7;
        const float Deepest = 3.4f;
        var sum = 0f;
        for (var row = 0; row < Rows; row++)
        {
            var y = Tall * row / (Rows - 1f);
            var nearest = Deepest;
            foreach (var line in lines)
                for (var i = 1; i < line.Length; i++)
                {
                    Vector2 a = line[i - 1], b = line[i];
                    if (y < Math.Min(a.Y, b.Y) - Half || y > Math.Max(a.Y, b.Y) + Half) continue;
                    var at = a.Y == b.Y ? 0f : Maths.Clamp01((y - a.Y) / (b.Y - a.Y));
                    nearest = Math.Min(nearest, a.Y == b.Y ? Math.Min(Math.Abs(a.X - side), Math.Abs(b.X - side)) : Math.Abs(Maths.Lerp(a.X, b.X, at) - side));
                }

            sum += nearest;
        }

        return sum / Rows;
    }

    private static Vector2[] Points(string line)
    {
        var points = new Vector2[line.Length / 2];
        for (var i = 0; i < points.Length; i++) points[i] = new Vector2(Convert.ToInt32(line[i * 2].ToString(), 16), Convert.ToInt32(line[i * 2 + 1].ToString(), 16));
        return points;
    }

    /// <summary>One stroke with mitred corners: its front and its edges.</summary>
    private static void Band(MeshBuilder shape, Vector2[] line, float x, float depth)
    {
        var closed = line.Length > 3 && line[0] == line[^1];
        Span<Vector2> left = stackalloc Vector2[line.Length], right = stackalloc Vector2[line.Length];
        for (var i = 0; i < line.Length; i++)
        {
            var before = i > 0 ? i - 1 : closed ? line.Length - 2 : -1;
            var after = i < line.Length - 1 ? i + 1 : closed ? 1 : -1;
            if (before >= 0 && after >= 0)
            {
                Vector2 a = Aside(line[before], line[i]), b = Aside(line[i], line[after]);
                var corner = (a + b) * (Half / (1f + Vector2.Dot(a, b)));
                (left[i], right[i]) = (line[i] + corner, line[i] - corner);
            }
            else
            {
                var aside = before >= 0 ? Aside(line[before], line[i]) : Aside(line[i], line[after]);
                var outwards = Vector2.Normalize(line[i] - line[before >= 0 ? before : after]);
                (left[i], right[i]) = (End(line[i], aside * Half, outwards), End(line[i], aside * -Half, outwards));
            }
        }

        var near = depth * -0.5f;
        for (var i = 1; i < line.Length; i++)
        {
            shape.Quad(At(left[i - 1], near), At(left[i], near), At(right[i], near), At(right[i - 1], near), -Vector3.UnitZ);
            if (depth == 0f) continue;
            var aside = new Vector3(Aside(line[i - 1], line[i]), 0f);
            shape.Quad(At(left[i - 1], near), At(left[i], near), At(left[i], -near), At(left[i - 1], -near), aside);
            shape.Quad(At(right[i - 1], near), At(right[i], near), At(right[i], -near), At(right[i - 1], -near), -aside);
        }

        if (closed || depth == 0f) return;
        foreach (var (end, next) in (ReadOnlySpan<(int, int)>)[(0, 1), (line.Length - 1, line.Length - 2)])
            shape.Quad(At(left[end], near), At(right[end], near), At(right[end], -near), At(left[end], -near), new Vector3(Vector2.Normalize(line[end] - line[next]), 0f));

        Vector3 At(Vector2 point, float z) => new(point.X + x, point.Y, z);
    }

    /// <summary>Strokes that end on the upper or lower line are cut along it, or make a square corner with it.</summary>
    private static Vector2 End(Vector2 point, Vector2 aside, Vector2 outwards)
    {
        if (point.Y is > 0f and < Tall) return point + aside;
        if (Math.Abs(outwards.Y) < 0.01f) return point + aside + outwards * Half;
        var edge = point.Y > 0f ? Tall + Half : -Half;
        return point + aside + outwards * ((edge - point.Y - aside.Y) / outwards.Y);
    }

    private static Vector2 Aside(Vector2 from, Vector2 to)
    {
        var along = Vector2.Normalize(to - from);
        return new Vector2(-along.Y, along.X);
    }
}
