namespace Quellor;

/// <summary>The kit's own pictures, painted when first asked for. They are white: the image that shows them gives the colour.</summary>
public static partial class UiKit
{
    private static readonly Dictionary<string, Sprite> Painted = [];

    public static Sprite White => Paint("White", 4, 4, static (_, _) => 1f);

    /// <summary>Clear in the middle, full at the edges.</summary>
    public static Sprite Vignette => Paint("Vignette", 256, 256, static (x, y) =>
        Maths.Rise(0.55f, 1.25f, MathF.Sqrt(Maths.Square(2f * y - 1f) + 0.8f * Maths.Square(2f * x - 1f))));

    /// <summary>A band bent downwards that fades at its ends.</summary>
    public static Sprite Arc => Paint("Arc", 128, 48, static (x, y) =>
        Math.Abs(2f * x - 1f) is var a ? Maths.Clamp01(1.6f * (1f - a)) * Maths.Clamp01(1.8f - 9f * MathF.Abs(y - 0.6f * (1f - 0.6f * a * a))) : 0f);

    /// <summary>Black around a round view.</summary>
    public static Sprite ScopeMask => Paint("ScopeMask", 512, 512, static (x, y) =>
        Radius(x, y) is var r ? Math.Max(Maths.Rise(0.9f, 0.97f, r), 0.35f * Maths.Rise(0.6f, 0.95f, r)) : 0f, color: Color.Black);

    public static Sprite SoftDot => Paint("SoftDot", 64, 64, static (x, y) => Maths.Square(Maths.Clamp01(1f - Radius(x, y))));

    /// <summary>Paints a sprite once and keeps it.</summary>
    /// <param name="opacity">At a place whose parts are 0 to 1 from the lower left.</param>
    internal static Sprite Paint(string name, int width, int height, Func<float, float, float> opacity, Vector4 border = default, Color? color = null)
    {
        return Painted.TryGetValue(name, out var known) && known.Exists() ? known : Painted[name] = Tinted(name, width, height, opacity, border, color ?? Color.White);
    }

    /// <summary>Apart, because a lambda costs memory as soon as its method is entered, and known sprites are asked for in every frame.</summary>
    private static Sprite Tinted(string name, int width, int height, Func<float, float, float> opacity, Vector4 border, Color tint) =>
        Sprite.Paint(width, height, (x, y) => tint.WithAlpha(opacity(x, y)), border, name);

    private static float Radius(float x, float y) => MathF.Sqrt(Maths.Square(2f * x - 1f) + Maths.Square(2f * y - 1f));
}
