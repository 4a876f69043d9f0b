namespace Quellor.Engine;

public enum Shading
{
    /// <summary>Sun, lamps, ambient light and fog.</summary>
    Lit,

    /// <summary>Its own colour, only dimmed by fog.</summary>
    Unlit,
}

public enum Blend { Opaque, Cutout, Alpha, Additive, Multiply }

/// <summary>How a surface looks. Shared: a renderer that should differ carries a <see cref="MaterialOverride"/>.</summary>
public sealed class Material : EngineObject
{
    public Material(string name = "") => Name = name;

    public Shading Shading { get; set; } = Shading.Lit;

    public Blend Blend { get; set; } = Blend.Opaque;

    public Color Color { get; set; } = Color.White;

    /// <summary>Light that the surface gives off. Parts above 1 bloom.</summary>
    public Color Glow { get; set; } = Color.Black;

    public Texture? Texture { get; set; }

    /// <summary>Repeats of the texture (x, y) and its shift (z, w).</summary>
    public Vector4 Tiling { get; set; } = new(1f, 1f, 0f, 0f);

    /// <summary>0 is chalk, 1 a mirror.</summary>
    public float Smoothness { get; set; } = 0.2f;

    public float Metal { get; set; }

    public bool TwoSided { get; set; }

    /// <summary>Transparent things with higher numbers are drawn later.</summary>
    public int Queue { get; set; }

    public bool DepthTest { get; set; } = true;

    /// <summary>A look of its own, such as "water" or "ring", that the renderer knows by name; empty for the common ones.</summary>
    public string Effect { get; set; } = "";

    /// <summary>Free numbers for <see cref="Effect"/>.</summary>
    public Vector4[] Values { get; set; } = [];

    /// <summary>A material of its own that starts out the same.</summary>
    public Material Copy() => new(Name)
    {
        Shading = Shading, Blend = Blend, Color = Color, Glow = Glow, Texture = Texture, Tiling = Tiling, Smoothness = Smoothness,
        Metal = Metal, TwoSided = TwoSided, Queue = Queue, DepthTest = DepthTest, Effect = Effect, Values = [.. Values],
    };

    public void Destroy() => Destroyed = true;
}

/// <summary>What one renderer, or one of its slots, shows differently from its material. Null leaves the material's own.</summary>
public record struct MaterialOverride(Color? Color = null, Color? Glow = null, Texture? Texture = null, float? Smoothness = null)
{
    public readonly bool IsEmpty => Color is null && Glow is null && Texture is null && Smoothness is null;
}
