namespace Quellor;

/// <summary>Armour-piercing and incendiary rounds: what they do to whom, and what they cost.</summary>
public static partial class RoundsRules
{
    private const float ApArmored = 1.35f, ApOther = 0.85f, IncImpact = 0.85f;

    /// <summary>Price of a load, as a multiple of a refill of ordinary rounds.</summary>
    private const float LoadPriceScale = 2.5f;

    public static bool Valid(RoundsKind rounds) => rounds is RoundsKind.ArmorPiercing or RoundsKind.Incendiary;

    public static float DamageScale(RoundsKind rounds, bool armored) => rounds switch
    {
        RoundsKind.ArmorPiercing => armored ? ApArmored : ApOther,
        RoundsKind.Incendiary => IncImpact,
        _ => 1f,
    };

    /// <param name="ammoRefill">Price of a refill of ordinary rounds.</param>
    public static int LoadPrice(int ammoRefill) => Math.Max(10, Maths.RoundToInt(ammoRefill * LoadPriceScale / 10f) * 10);

    public static string Name(RoundsKind rounds) => rounds switch
    {
        RoundsKind.ArmorPiercing => "ARMOR-PIERCING ROUNDS",
        RoundsKind.Incendiary => "INCENDIARY ROUNDS",
        _ => "",
    };

    public static string HudTag(RoundsKind rounds) => rounds switch { RoundsKind.ArmorPiercing => "  [AP]", RoundsKind.Incendiary => "  [INC]", _ => "" };

    public static string Description(RoundsKind rounds) =>
        rounds == RoundsKind.ArmorPiercing ? "+35% VS ARMOR · -15% VS THE REST" : "SETS INFANTRY ON FIRE · -15% DAMAGE";
}
