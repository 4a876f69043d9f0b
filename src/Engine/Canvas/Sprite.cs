namespace Quellor.Engine;

/// <summary>A part of a texture, with borders that don't stretch.</summary>
/// <param name="Texture">Where it is cut from.</param>
/// <param name="Region">Pixels, bottom left first.</param>
/// <param name="Border">Left, bottom, right and top, in pixels.</param>
public sealed record Sprite(Texture Texture, Rect Region, Vector4 Border = default)
{
    public Sprite(Texture texture, Vector4 border = default) : this(texture, new Rect(0f, 0f, texture.Width, texture.Height), border) { }

    /// <summary>The region as parts of the texture.</summary>
    public Rect Coordinates => new(Region.X / Texture.Width, Region.Y / Texture.Height, Region.Width / Texture.Width, Region.Height / Texture.Height);

    public float Aspect => Region.Width / Region.Height;
}
