namespace Quellor.Content;

/// <summary>Letters of straight strokes, as sign painters cut them from sheet metal.</summary>
internal static class Lettering
{
    private const float Aspect = 0.5f;
    private const float Gap = 0.28f;

    /// <summary>Strokes from point to point on a grid three wide and five high: "0004" runs up the left side.</summary>
    private static readonly Dictionary<char, string> Strokes = new()
    {
        ['A'] = "0003 0314 1423 2320 0222", ['B'] = "0004 0414 1423 2312 0212 1221 2110 1000", ['C'] = "2414 1403 0301 0110 1020", ['D'] = "0004 0414 1423 2321 2110 1000",
        ['E'] = "2404 0400 0020 0212", ['F'] = "2404 0400 0212", ['G'] = "2414 1403 0301 0110 1020 2022 2212", ['H'] = "0004 2024 0222", ['I'] = "1014", ['J'] = "2421 2110 1001",
        ['K'] = "0004 0224 0220", ['L'] = "0400 0020", ['M'] = "0004 0412 1224 2420", ['N'] = "0004 0420 2024", ['O'] = "0103 0314 1423 2321 2110 1001", ['P'] = "0004 0414 1423 2312 1202",
        ['Q'] = "0103 0314 1423 2321 2110 1001 1120", ['R'] = "0004 0414 1423 2312 1202 1220", ['S'] = "2414 1403 0312 1221 2110 1000", ['T'] = "0424 1014", ['U'] = "0401 0110 1021 2124",
        ['V'] = "0410 1024", ['W'] = "0400 0012 1220 2024", ['X'] = "0420 0024", ['Y'] = "0412 1224 1210", ['Z'] = "0424 2400 0020",
        ['0'] = "0103 0314 1423 2321 2110 1001", ['1'] = "0314 1410", ['2'] = "0314 1423 2300 0020", ['3'] = "0424 2412 1221 2110 1000", ['4'] = "0401 0121 2420",
        ['5'] = "2404 0402 0212 1221 2110 1000", ['6'] = "2403 0301 0110 1021 2112 1202", ['7'] = "0424 2410", ['8'] = "0222 0004 0424 2420 2000", ['9'] = "2202 0204 0424 2420",
    };

    /// <summary>A flat word, its middle at the origin, read by whoever looks along z.</summary>
    public static Mesh Word(string text, float height, float depth = 0.03f)
    {
        var shape = new MeshBuilder();
        float cell = height / 4f, wide = height * Aspect, step = wide + height * Gap, from = -(text.Length * step - height * Gap) * 0.5f;
        for (var i = 0; i < text.Length; i++)
            if (Strokes.TryGetValue(text[i], out var strokes))
                foreach (var stroke in strokes.Split(' ')) Stroke(new Vector2(from + i * step, -height * 0.5f), stroke);
        return shape.Build(text);

        void Stroke(Vector2 origin, string stroke)
        {
            Vector2 a = At(stroke[0], stroke[1]), b = At(stroke[2], stroke[3]), way = b - a;
            shape.Push(new Vector3(origin + (a + b) * 0.5f, 0f), Look.Around(Vector3.UnitZ, MathF.Atan2(way.Y, way.X) * Maths.RadiansToDegrees));
            shape.Box(Vector3.Zero, new Vector3(way.Length() + cell * 0.55f, cell * 0.62f, depth)).Pop();
        }

        Vector2 At(char x, char y) => new((x - '0') * wide * 0.5f, (y - '0') * cell);
    }
}
