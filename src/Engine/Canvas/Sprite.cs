namespace Quellor.Engine;

/// <summary>A part of a texture, with borders that don't stretch.</summary>
/// <param name="Texture">Where it is cut from.</param>
/// <param name="Region">Pixels, bottom left first.</param>
/// <param name="Border">Left, bottom, right and top, in pixels.</param>
public sealed record Sprite(Texture Texture, Rect Region, Vector4 Border = default)
{
    public Sprite(Texture texture, Vector4 border = default) : this(texture, new Rect(0f, 0f, texture.Width, texture.Height), border) { }

    public string Name { get; init; } = "";

    public float Aspect => Region.Width / Region.Height;

    /// <summary>Paints a sprite; x and y are 0 to 1 at pixel centres.</summary>
    public static Sprite Paint(int width, int height, Func<float, float, Color> paint, Vector4 border = default, string name = "") =>
        new(Texture.Paint(width, height, paint, name), border) { Name = name };

    /// <summary>False once its texture has been destroyed.</summary>
    public bool Exists() => Texture.Exists();
}
