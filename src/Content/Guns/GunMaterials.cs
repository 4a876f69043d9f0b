namespace Quellor.Content;

/// <summary>What guns are made of. Their colours are in the vertices; the textures add what hands and use leave.</summary>
internal static class GunMaterials
{
    /// <summary>Opacity by which <see cref="Worn"/> knows edges.</summary>
    public const float Edge = 0.75f;

    /// <summary>Where hands and holsters rub, paint comes off: in chips along the edges, down to bare steel. Elsewhere it is only polished.</summary>
    private static SurfaceEffect Worn { get; } = new("worn", """
        vec2 aslant = mat2(0.8, 0.6, -0.6, 0.8) * metres;
        float chips = noise(aslant * 90.0) * 0.55 + noise(aslant * 480.0) * 0.45;
        float edge = smoothstep(0.95, 0.80, paint.a) * smoothstep(0.45, 0.70, paint.a), steel = step(0.2, s.metal);
        float bare = edge * smoothstep(0.50, 0.64, chips), sheen = noise(metres * vec2(9.0, 16.0)) - 0.5;
        s.color = mix(s.color * (1.0 + 0.35 * sheen), mix(s.color * 1.25 + 0.01, vec3(0.27, 0.265, 0.25), steel), bare);
        s.smoothness = clamp(s.smoothness + 0.35 * sheen + 0.15 * bare, 0.05, 0.8);
        """) { Fine = true, Merges = true };

    public static Material Metal { get; } = new("Gun_Metal")
    {
        // Machined along the gun.
        Texture = Texture.PaintSurface("Gun metal", 512, 0.00008f, (x, y) =>
        {
            var rubbed = Pattern.Cloud(x, y, 7, 5, 201) - 0.5f;
            var scratch = Pattern.Cracks(x * 4f % 1f, y, 4, 0.003f, 202);
            var grain = 0.5f * Pattern.Cloud(x, y, 90, 2, 203) + 0.5f * Pattern.Streaks(y, x, 160, 204);
            var light = 0.90f + 0.14f * (grain - 0.5f) + 0.10f * rubbed + 0.10f * scratch;
            return new Color(light, light, light * 1.01f, 0.7f - 0.5f * scratch + 0.3f * (grain - 0.5f));
        }),
        Tiling = new Vector4(5f, 5f, 0f, 0f), Smoothness = 0.44f, Metal = 0.38f, Effect = Worn,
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
        Tiling = new Vector4(9f, 9f, 0f, 0f), Smoothness = 0.27f, Effect = Worn,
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
