namespace Quellor.Content;

/// <summary>
/// Materials that maps and props are made of. Each call gives a material of its own for one tone; textures are shared and painted once.
/// Texture coordinates are metres, as <see cref="MeshBuilder"/> makes them.
/// </summary>
public static class Surfaces
{
    //                                                                                   tone       metres  smooth  metal
    public static Material Concrete(string tone = "#a8a196") => Make("Concrete", SurfaceTextures.Concrete, tone, 3.0f, 0.18f, 0f);

    public static Material Plaster(string tone = "#d8c8a8") => Make("Plaster", SurfaceTextures.Plaster, tone, 3.0f, 0.08f, 0f);

    public static Material Brick(string tone = "#ffffff") => Shifted(Make("Brick", SurfaceTextures.Brick, tone, 2.0f, 0.10f, 0f), 0.45f);

    public static Material Asphalt(string tone = "#86847f") => Make("Asphalt", SurfaceTextures.Asphalt, tone, 3.0f, 0.25f, 0f);

    public static Material Cobble(string tone = "#b3aca0") => Make("Cobble", SurfaceTextures.Cobble, tone, 1.9f, 0.30f, 0f);

    public static Material Slabs(string tone = "#b9b0a2") => Make("Slabs", SurfaceTextures.Slabs, tone, 2.4f, 0.22f, 0f);

    public static Material Planks(string tone = "#ffffff") => Shifted(Make("Wood", SurfaceTextures.Planks, tone, 1.2f, 0.18f, 0f), 0.75f);

    public static Material Corrugated(string tone = "#8fa0a8") => Make("Metal_Corrugated", SurfaceTextures.Corrugated, tone, 1.2f, 0.45f, 0.35f);

    public static Material Sheet(string tone = "#8fa0a8") => Make("Metal_Sheet", SurfaceTextures.Sheet, tone, 3.2f, 0.40f, 0.25f);

    public static Material Ribs(string tone = "#8a3b2c") => Make("Metal_Ribs", SurfaceTextures.Ribs, tone, 2.2f, 0.42f, 0.15f);

    /// <summary>Brighter than its tone, so that what is written on a container can be lighter than its sides, whose vertices are dark.</summary>
    public static Material Container(string tone)
    {
        var made = Ribs(tone);
        made.Color = made.Color.Times(2f);
        return made;
    }

    public static Material Plates(string tone = "#9aa3a6") => Make("Metal_Plates", SurfaceTextures.Plates, tone, 4.0f, 0.42f, 0.20f);

    public static Material PaintedMetal(string tone = "#8a3b2c") => Make("Metal_Painted", SurfaceTextures.PaintedMetal, tone, 1.5f, 0.45f, 0.15f);

    public static Material Steel(string tone = "#aeb3b9") => Make("Metal_Steel", SurfaceTextures.PaintedMetal, tone, 1.5f, 0.60f, 0.80f);

    public static Material Rock(string tone = "#a9a196") => Make("Rock", SurfaceTextures.Rock, tone, 3.4f, 0.10f, 0f);

    public static Material Masonry(string tone = "#a9a196") => Make("Stone", SurfaceTextures.Masonry, tone, 3.2f, 0.10f, 0f);

    public static Material Bark(string tone = "#ffffff") => Make("Bark", SurfaceTextures.Bark, tone, 0.9f, 0.04f, 0f);

    public static Material PalmBark(string tone = "#ffffff") => Make("Bark", SurfaceTextures.PalmBark, tone, 0.8f, 0.04f, 0f);

    public static Material Earth(string tone = "#a08b6c") => Make("Dirt", SurfaceTextures.Earth, tone, 3.0f, 0.05f, 0f);

    public static Material Grass(string tone = "#ffffff") => Make("Grass", SurfaceTextures.Grass, tone, 2.0f, 0.05f, 0f);

    public static Material Straw(string tone = "#ffffff") => Make("Hay", SurfaceTextures.Straw, tone, 0.9f, 0.06f, 0f);

    /// <summary>Of hedges and ivy, closely grown.</summary>
    public static Material Leaves(string tone = "#ffffff") => Make("Leaves", SurfaceTextures.Leaves, tone, 1.5f, 0.04f, 0f);

    public static Material Snow(string tone = "#ffffff") => Make("Snow", SurfaceTextures.Snow, tone, 4.0f, 0.30f, 0f);

    public static Material Tiles(string tone = "#e4e2da") => Make("Tiles", SurfaceTextures.Tiles, tone, 1.6f, 0.65f, 0f);

    public static Material Cloth(string tone = "#6e6a54") => Make("Cloth", SurfaceTextures.Cloth, tone, 0.5f, 0.05f, 0f);

    /// <summary>Once around a sack: see <see cref="Props.Sack"/>.</summary>
    public static Material Sack(string tone = "#ffffff") => Make("Cloth_Sack", SurfaceTextures.Sack, tone, 1f, 0.06f, 0f);

    public static Material Sandbag(string tone = "#b5a78a") => Make("Bag", SurfaceTextures.Sandbag, tone, 1f, 0.05f, 0f);

    /// <summary>No texture: for small parts that carry their colours in their vertices.</summary>
    public static Material Plain(string tone = "#ffffff", float smoothness = 0.25f, float metal = 0f) =>
        new("Plain") { Color = Color.Hex(tone), Smoothness = smoothness, Metal = metal };

    /// <summary>For things that carry their colours in their vertices and have seen some use.</summary>
    public static Material Used() => new("Plain") { Texture = Picture(SurfaceTextures.Used), Color = new Color(1.2f, 1.2f, 1.2f), Tiling = new Vector4(0.6f, 0.6f, 0f, 0f), Smoothness = 0.4f, Metal = 0.1f };

    /// <summary>Lamps, screens, signs.</summary>
    /// <param name="strength">Above 1 it blooms.</param>
    public static Material Glowing(Color color, float strength) => new("Glowing") { Color = Color.Black, Glow = color.Times(strength) };

    /// <summary>A window pane.</summary>
    public static Material Glass(string tone = "#9fb4b8", float opacity = 0.25f) => new("Glass")
    {
        Color = Color.Hex(tone).WithAlpha(opacity), Blend = Blend.Alpha, Smoothness = 0.95f, TwoSided = true,
    };

    /// <summary>For the preparation of a scene: painting takes longest of all, and may happen before the old scene goes.</summary>
    public static IEnumerable<float> Paint(params Func<string, Material>[] surfaces)
    {
        for (var i = 0; i < surfaces.Length; i++)
        {
            surfaces[i]("#ffffff");
            yield return (i + 1f) / surfaces.Length;
        }
    }

    internal static Texture CrackSheet => Picture(SurfaceTextures.Cracks);

    /// <summary>What has colours of its own takes only a share of a tone: both in full would be glaring in the sun and nearly black in the shade.</summary>
    private static Material Shifted(Material made, float share)
    {
        made.Color = Color.Lerp(Color.White, made.Color, share);
        return made;
    }

    private static Material Make(string name, Func<Texture> paint, string tone, float metres, float smoothness, float metal)
    {
        return new Material(name)
        {
            Texture = Picture(paint), Color = Color.Hex(tone), Tiling = new Vector4(1f / metres, 1f / metres, 0f, 0f), Smoothness = smoothness, Metal = metal,
        };
    }

    /// <summary>Painted once, when first asked for.</summary>
    private static Texture Picture(Func<Texture> paint)
    {
        var name = "Surfaces/" + paint.Method.Name;
        if (Assets.Load<Texture>(name) is { } known) return known;
        Assets.Define(name, paint);
        return Assets.Load<Texture>(name)!;
    }
}
