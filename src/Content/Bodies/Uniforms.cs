namespace Quellor.Content;

/// <summary>
/// Cloth that uniforms are made of, with its colours in the texture, so that a body can still be tinted as a whole.
/// The game finds the materials as "Uniforms/Desert" and so on.
/// </summary>
internal static class Uniforms
{
    private const int Roll = 512;

    //  name           metres over which the pattern repeats
    private static readonly (string Name, float Metres, Func<float, float, Color> Paint)[] Cloths =
    [
        ("Desert",     0.75f, (x, y) => Shapes(x, y, 11, 0.50f, 0.60f, "#b7a27d", "#9a8260", "#7a6246")),
        ("Woodland",   0.80f, (x, y) => Dark(x, y, 27, 0.62f, "#26261f", Shapes(x, y, 23, 0.48f, 0.57f, "#6d7148", "#414f2f", "#5b4630"))),
        ("Urban",      0.60f, (x, y) => Dark(x, y, 37, 0.60f, "#23262a", Shapes(x, y, 33, 0.47f, 0.58f, "#6b7076", "#484d54", "#5a6675"))),
        ("Field grey", 0.90f, (x, y) => Shapes(x, y, 43, 0.55f, 0.68f, "#5d6153", "#555a4d", "#4c5146")),
        ("Dust",       0.85f, (x, y) => Shapes(x, y, 47, 0.56f, 0.66f, "#5f5b4a", "#555142", "#4f4b3d")),
        ("Slate",      0.85f, (x, y) => Shapes(x, y, 61, 0.56f, 0.66f, "#3f566e", "#384d63", "#2f4053")),
        ("Olive",      0.85f, (x, y) => Shapes(x, y, 67, 0.56f, 0.66f, "#5b6140", "#515739", "#464b32")),
        ("Charcoal",   0.85f, (x, y) => Shapes(x, y, 71, 0.56f, 0.66f, "#3b3e42", "#33363a", "#2a2d30")),
        ("Padding",    0.50f, Quilted),
    ];

    private static readonly Dictionary<string, Material> Made = [];

    /// <summary>Seams and folds are the same on all cloths.</summary>
    private static readonly Lazy<(Vector2 Cloth, float Light, float Height)[]> Sewn = new(static () =>
    {
        var sewn = new (Vector2, float, float)[Tailoring.Size * Tailoring.Size];
        Parallel.For(0, Tailoring.Size, row =>
        {
            for (var column = 0; column < Tailoring.Size; column++) sewn[row * Tailoring.Size + column] = Tailoring.At((column + 0.5f) / Tailoring.Size, (row + 0.5f) / Tailoring.Size);
        });
        return sewn;
    });

    /// <summary>For things beside people that carry their colours in their vertices. What people wear has <see cref="KitTexture"/>.</summary>
    public static Material Kit { get; } = new("Kit") { Smoothness = 0.16f };

    /// <summary>The colours of a cloth without its weave, for those who see it from closer than it was made for.</summary>
    public static Func<float, float, Color> PaintOf(string name) => Array.Find(Cloths, cloth => cloth.Name == name).Paint;

    public static Material Find(string name) => Assets.Load<Material>("Uniforms/" + name)!;

    /// <summary>Paints all cloth that hasn't been worn yet, and has it ready to be drawn.</summary>
    public static void Prepare()
    {
        foreach (var cloth in Cloths) WarmUp.Add(Find(cloth.Name).Texture!);
        WarmUp.Add(KitTexture.Material.Texture!);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register()
    {
        foreach (var (name, metres, paint) in Cloths)
            Assets.Define("Uniforms/" + name, () => Made.TryGetValue(name, out var known) && known.Exists() ? known : Made[name] = Make(name, metres, paint));
    }

    private static Color Shapes(float x, float y, int seed, float second, float third, string ground, string middle, string dark)
    {
        var first = Pattern.Cloud(x, y, 4, 3, seed);
        var other = Pattern.Cloud(x, y, 5, 3, seed + 1);
        var color = Color.Hex(ground);
        if (first > second) color = Color.Hex(middle);
        return other > third ? Color.Hex(dark) : color;
    }

    private static Color Dark(float x, float y, int seed, float from, string dark, Color over) => Pattern.Cloud(x, y, 6, 3, seed) > from ? Color.Hex(dark) : over;

    /// <summary>Bomb suits: rows of padding with seams between them.</summary>
    private static Color Quilted(float x, float y)
    {
        var seam = Maths.SmoothStep(0f, 1f, MathF.Abs(Maths.PingPong(y * 5f, 0.5f) - 0.02f) * 9f);
        return Color.Hex("#4d5148").Times(0.7f + 0.3f * seam + 0.14f * (Pattern.Cloud(x, y, 5, 3, 51) - 0.5f));
    }

    private static Material Make(string name, float metres, Func<float, float, Color> paint)
    {
        // The cloth from the roll, of which all pieces are cut.
        var roll = Texture.Paint(Roll, Roll, paint, name + " roll");
        return new Material(name)
        {
            Smoothness = 0.08f,
            Texture = Texture.PaintSurface(name, Tailoring.Size, Tailoring.Relief, (x, y) =>
            {
                var (cloth, light, height) = Sewn.Value[(int)(y * Tailoring.Size) * Tailoring.Size + (int)(x * Tailoring.Size)];
                return Color.FromBytes(roll.Pixels![Along(cloth.Y / metres) * Roll + Along(cloth.X / metres)]).Times(light).WithAlpha(height);
            }),
        };

        static int Along(float turns) => (int)(Maths.Repeat(turns, 1f) * Roll) % Roll;
    }
}
