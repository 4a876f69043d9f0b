namespace Quellor.Engine;

public enum Shading
{
    /// <summary>Sun, lamps, ambient light and fog.</summary>
    Lit,

    /// <summary>Its own colour, only dimmed by fog.</summary>
    Unlit,

    /// <summary>For particles: each is lit like a soft ball, see <see cref="Engine.Material.Smoke"/>.</summary>
    Smoke,
}

public enum Blend
{
    Opaque,

    /// <summary>Opaque, with holes where the texture is transparent.</summary>
    Cutout,

    Alpha,

    Additive,

    /// <summary>Darkens what lies behind it, or brightens it: a middle grey (0.5) changes nothing. For marks on surfaces.</summary>
    Multiply,
}

/// <summary>How clouds of <see cref="Shading.Smoke"/> take light. All are shares; 1 is natural.</summary>
/// <param name="Wrap">How far sunlight creeps around to the dark side, 0 to 1.</param>
/// <param name="Sun">Strength of sun and lamps.</param>
/// <param name="Ambient">Strength of the light from all around.</param>
/// <param name="Glow">Light of its own, as burning or lit gas has it.</param>
public readonly record struct SmokeLight(float Wrap, float Sun = 1f, float Ambient = 1f, float Glow = 0f);

/// <summary>How a surface looks. Shared: a renderer that should differ carries a <see cref="MaterialOverride"/>.</summary>
public sealed class Material : EngineObject
{
    private Vector4[] _values = [];

    public Material(string name = "") => Name = name;

    public Shading Shading { get; set => Set(ref field, value); } = Shading.Lit;

    public Blend Blend { get; set => Set(ref field, value); } = Blend.Opaque;

    public Color Color { get; set => Set(ref field, value); } = Color.White;

    /// <summary>Light that the surface gives off, in the colours of its texture if it has one. Parts above 1 bloom.</summary>
    public Color Glow { get; set => Set(ref field, value); } = Color.Black;

    public Texture? Texture { get; set => Set(ref field, value); }

    /// <summary>A second texture for an <see cref="Effect"/>.</summary>
    public Texture? Detail { get; set => Set(ref field, value); }

    /// <summary>Repeats of the texture (x, y) and its shift (z, w).</summary>
    public Vector4 Tiling { get; set => Set(ref field, value); } = new(1f, 1f, 0f, 0f);

    /// <summary>0 is chalk, 1 a mirror.</summary>
    public float Smoothness { get; set => Set(ref field, value); } = 0.2f;

    public float Metal { get; set => Set(ref field, value); }

    public bool TwoSided { get; set => Set(ref field, value); }

    /// <summary>Transparent things with higher numbers are drawn later.</summary>
    public int Queue { get; set => Set(ref field, value); }

    public bool DepthTest { get; set => Set(ref field, value); } = true;

    /// <summary>Metres over which a see-through thing fades out in front of solid ones; 0 for a hard edge.</summary>
    public float Softness { get; set => Set(ref field, value); }

    public SmokeLight Smoke { get; set => Set(ref field, value); } = new(0.5f);

    /// <summary>
    /// Above 0 only the outline is drawn, this many pixels wide. Put such a material after a mesh's own ones to outline it.
    /// </summary>
    public float Outline { get; set => Set(ref field, value); }

    /// <summary>Shader lines that change the surface, such as water or a camouflage; null for a plain one.</summary>
    public SurfaceEffect? Effect
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;
            field = value;
            _values = value is null ? [] : value.Unset();
            Version++;
        }
    }

    /// <summary>A number of the <see cref="Effect"/>, by its name. Unknown names read 0 and are ignored when written.</summary>
    public Vector4 this[string name]
    {
        get => Effect?.IndexOf(name) is >= 0 and var index ? Effect.Resolve(index, _values[index]) : default;
        set
        {
            if (Effect?.IndexOf(name) is >= 0 and var index) _values[index] = value;
        }
    }

    /// <summary>Its effect, if the present quality has it.</summary>
    internal SurfaceEffect? ShownEffect => Effect is { Fine: true } && RenderQuality.Fast ? null : Effect;

    internal ReadOnlySpan<Vector4> Values => _values;

    /// <summary>Equal for materials whose effects have equal numbers.</summary>
    internal int ValuesHash
    {
        get
        {
            var hash = new HashCode();
            foreach (var value in _values) hash.Add(value);
            return hash.ToHashCode();
        }
    }

    /// <summary>Rises when anything but the effect's numbers changes.</summary>
    internal int Version { get; private set; }

    /// <summary>True when what lies behind shows through.</summary>
    public bool SeeThrough => Blend is Blend.Alpha or Blend.Additive or Blend.Multiply;

    /// <summary>A material of its own that starts out the same.</summary>
    public Material Copy(string? name = null) => new(name ?? Name)
    {
        Shading = Shading, Blend = Blend, Color = Color, Glow = Glow, Texture = Texture, Detail = Detail, Tiling = Tiling, Smoothness = Smoothness,
        Metal = Metal, TwoSided = TwoSided, Queue = Queue, DepthTest = DepthTest, Softness = Softness, Smoke = Smoke, Outline = Outline,
        Effect = Effect, _values = [.. _values],
    };

    public void Destroy() => Destroyed = true;

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Version++;
    }
}

/// <summary>What one renderer, or one of its slots, shows differently from its material. Null leaves the material's own.</summary>
/// <param name="Own">A free number that an effect reads as <c>own</c>.</param>
public readonly record struct MaterialOverride(
    Color? Color = null, Color? Glow = null, Texture? Texture = null, float? Smoothness = null, float? Own = null)
{
    /// <summary>What is left of its texture, the material's or neither.</summary>
    internal Texture TextureOver(Material material) => Texture.Live() ?? material.Texture.Live() ?? Engine.Texture.White;

    /// <summary>This one where it says something, the other one elsewhere.</summary>
    public MaterialOverride Over(in MaterialOverride below) =>
        new(Color ?? below.Color, Glow ?? below.Glow, Texture.Live() ?? below.Texture, Smoothness ?? below.Smoothness, Own ?? below.Own);
}
