/*
 * Makes the materials of the effects on first use and hands out the same one afterwards. The
 * properties choose a picture and numbers, Glowing, Plain and Lit choose how it is shaded and
 * blended, and Get keeps the result under its name. Fx calls SyncQuality in its late update, which
 * switches soft edges on or off in materials that already exist.
 */
namespace Quellor;

/// <summary>What sparks, fire, smoke and marks are drawn with. Everything that smokes or burns shares these.</summary>
public static class FxMaterials
{
    /// <summary>
    /// The name alone is the key. Two materials with one name would be one: the second caller gets
    /// the first's picture and colour.
    /// </summary>
    private static readonly Dictionary<string, Material> Made = [];
    /// <summary>
    /// Remembers the softness of materials that have any, because SyncQuality overwrites it with 0
    /// and needs the number to bring it back.
    /// </summary>
    private static readonly List<(Material Material, float Softness)> Soft = [];
    /// <summary>
    /// Taken as true until the first SyncQuality, so materials made before it start soft and are
    /// corrected then if the player wants hard edges.
    /// </summary>
    private static bool _isSoft = true;

    // Light of its own. The last number is how far things fade out in front of solid ones, in metres.
    public static Material Spark => Glowing("FX_Spark", FxTextures.Glow, new Color(2.6f, 2.1f, 1.6f), 0.1f);
    public static Material FlashCore => Glowing("FX_FlashCore", FxTextures.Glow, new Color(2.6f, 2.2f, 1.7f), 0.3f);
    /// <summary>
    /// Has the widest fade of them all, 1.6 m, so that a big glow doesn't end in a hard line where
    /// it cuts a wall or the ground.
    /// </summary>
    public static Material BlastGlow => Glowing("FX_BlastGlow", FxTextures.Glow, new Color(2.2f, 1.7f, 1.15f), 1.6f);
    public static Material MuzzleCore => Glowing("FX_MuzzleCore", FxTextures.MuzzleStar, new Color(2.6f, 2.2f, 1.75f), 0.1f);
    public static Material MuzzleFlame => Glowing("FX_MuzzleFlame", FxTextures.MuzzleJet, new Color(2.3f, 1.9f, 1.5f), 0.1f);
    /// <summary>
    /// The same picture as Fireball, but added to what lies behind. It can only brighten, so the
    /// soot in it doesn't cover anything.
    /// </summary>
    public static Material FireSoft => Glowing("FX_FireSoft", FxTextures.Fire, new Color(1.9f, 1.5f, 1.1f), 0.3f);
    public static Material Tracer => Glowing("FX_Tracer", FxTextures.Beam, new Color(3.6f, 3f, 2.3f), 0f);

    public static Material FlameJet => Glowing("FX_FlameJet", FxTextures.Flame, new Color(1.15f, 0.72f, 0.31f), 0.25f);
    public static Material Arc => Glowing("FX_Arc", FxTextures.Arc, new Color(4.2f, 4.2f, 4.6f), 0f);
    public static Material Glint => Glowing("FX_Glint", FxTextures.Glint, new Color(3.4f, 3.2f, 2.9f), 0f);

    /// <summary>Burns bright, then turns to soot, which covers what lies behind it.</summary>
    public static Material Fireball => Plain("FX_Fireball", FxTextures.Fire, new Color(2.5f, 2.1f, 1.7f), 0.5f);

    // Lit by sun, sky and lamps.                                                     wrap   sun    ambient
    public static Material LitSmoke => Lit("FX_LitSmoke", FxTextures.Puff, new SmokeLight(0.7f, 0.85f, 1.3f), 1f);
    public static Material LitDust => Lit("FX_LitDust", FxTextures.DustPuff, new SmokeLight(0.75f, 0.9f, 1.15f), 0.2f);

    /// <summary>
    /// Shares its picture with LitSmoke but needs its own name, or Get would return whichever of
    /// the two was made first.
    /// </summary>
    public static Material GasSmoke => Lit("FX_GasSmoke", FxTextures.Puff, new SmokeLight(0.7f, 0.6f, 1.2f, 0.12f), 1f);

    /// <summary>What a rocket leaves behind it.</summary>
    public static Material RocketTrail => Plain("FX_RocketTrail", FxTextures.LaserLine, Color.White, 0f);

    public static Material Chip => Lit("FX_Chip", FxTextures.Chip, new SmokeLight(1f, 0.9f, 1.1f), 0f);
    public static Material Drop => Lit("FX_Drop", FxTextures.Glow, new SmokeLight(1f, 0.9f, 1.2f), 0f);
    public static Material Ring => Lit("FX_Ring", FxTextures.Ring, new SmokeLight(1f, 0.7f, 1.2f), 0f);

    /// <summary>Under something small that lies on the ground.</summary>
    public static Material ContactShadow => Plain("FX_ContactShadow", FxTextures.ContactShadow, Color.Black, 0f);

    /// <summary>A mark that lies on a surface.</summary>
    public static Material Mark(string name, Texture picture) =>
        Get(name, () => new Material { Shading = Shading.Unlit, Blend = Blend.Multiply, Texture = picture });

    /// <summary>Follows the player's choice of soft edges.</summary>
    public static void SyncQuality()
    {
        // Runs every frame in which time passes, so it leaves at once unless the choice has
        // changed.
        if (_isSoft == FxQuality.SoftParticles) return;
        _isSoft = FxQuality.SoftParticles;
        foreach (var (material, softness) in Soft) material.Softness = _isSoft ? softness : 0f;
    }

    /// <summary>
    /// Additive: black parts of a picture add nothing, and overlapping particles grow brighter.
    /// </summary>
    private static Material Glowing(string name, Texture picture, Color colour, float softness) =>
        Get(name, () => new Material { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = picture, Color = colour }, softness);

    /// <summary>
    /// Unlit as well, but blended by alpha, so dark parts can hide what is behind them.
    /// </summary>
    private static Material Plain(string name, Texture picture, Color colour, float softness) =>
        Get(name, () => new Material { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = picture, Color = colour }, softness);

    /// <summary>
    /// Takes its brightness from the surroundings through the smoke shading, so it gets a
    /// SmokeLight in place of a colour.
    /// </summary>
    private static Material Lit(string name, Texture picture, SmokeLight light, float softness) =>
        Get(name, () => new Material { Shading = Shading.Smoke, Blend = Blend.Alpha, Texture = picture, Smoke = light }, softness);

    /// <summary>
    /// The delegate runs only when the name is new, so a known material is never made twice.
    /// </summary>
    private static Material Get(string name, Func<Material> make, float softness = 0f)
    {
        if (Made.TryGetValue(name, out var known)) return known;
        var made = make();
        made.Name = name;
        // Noted even while soft edges are off, so that turning them on later reaches this material
        // too.
        if (softness > 0f) Soft.Add((made, softness));
        if (_isSoft) made.Softness = softness;
        return Made[name] = WarmUp.Add(made);
    }

    /// <summary>
    /// The three belong together. With Soft left filled, SyncQuality would go on changing materials
    /// that Made no longer hands out.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Made.Clear();
        Soft.Clear();
        _isSoft = true;
    }
}
