namespace Quellor.Content;

/// <summary>What guns are made of. Their colours are in the vertices; the textures add what hands and use leave.</summary>
internal static class GunMaterials
{
    public static Material Metal { get; } = new("Gun_Metal")
    {
        Texture = Texture.PaintSurface("Gun metal", 256, 0.00008f, (x, y) =>
        {
            var rubbed = Pattern.Cloud(x, y, 7, 5, 201) - 0.5f;
            var scratch = Pattern.Cracks(x * 4f % 1f, y, 4, 0.003f, 202);
            var grain = Pattern.Cloud(x, y, 90, 2, 203);
            var light = 0.90f + 0.08f * (grain - 0.5f) + 0.07f * rubbed + 0.10f * scratch;
            return new Color(light, light, light * 1.01f, 0.7f - 0.5f * scratch + 0.2f * (grain - 0.5f));
        }),
        Tiling = new Vector4(5f, 5f, 0f, 0f), Smoothness = 0.44f, Metal = 0.38f,
    };

    /// <summary>Moulded, with a fine stipple.</summary>
    public static Material Polymer { get; } = new("Gun_Polymer")
    {
        Texture = Texture.PaintSurface("Gun polymer", 256, 0.00005f, (x, y) =>
        {
            var grain = Pattern.Spots(x, y, 110, 211);
            var dust = Pattern.Cloud(x, y, 4, 4, 212);
            var light = 0.92f + 0.12f * (dust - 0.5f) + 0.05f * (grain.Chance - 0.5f);
            return new Color(light, light, light, Maths.Clamp01(0.9f - grain.Distance));
        }),
        Tiling = new Vector4(9f, 9f, 0f, 0f), Smoothness = 0.27f,
    };

    /// <summary>Oiled walnut; the grain runs along the gun.</summary>
    public static Material Wood { get; } = new("Gun_Wood")
    {
        Texture = Texture.PaintSurface("Gun wood", 256, 0.0001f, (x, y) =>
        {
            var wave = (Pattern.Cloud(x, y, 3, 3, 221) - 0.5f) * 0.12f;
            var grain = Pattern.Streaks(y + wave, x, 40, 222);
            var pore = Pattern.Streaks(y + wave, x, 120, 223);
            var light = 0.62f + 0.62f * grain - 0.16f * pore;
            return new Color(light, light * 0.96f, light * 0.90f, 0.6f + 0.3f * grain);
        }),
        Tiling = new Vector4(4f, 4f, 0f, 0f), Color = Color.Hex("#b4bac2"), Smoothness = 0.38f,
    };
}
