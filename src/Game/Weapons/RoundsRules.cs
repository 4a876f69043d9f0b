namespace Quellor;

/// <summary>Armour-piercing and incendiary rounds: what they do to whom, what they cost, and how a shot tells of them.</summary>
public static partial class RoundsRules
{
    private const float ApArmored = 1.35f, ApOther = 0.85f, IncImpact = 0.85f;

    /// <summary>Price of a load, as a multiple of a refill of ordinary rounds.</summary>
    private const float LoadPriceScale = 2.5f;

    // One byte tells of a shot: the tier in bits 0 to 3, the rounds in 4 and 5, the suppressor in 7.
    private const int TierMask = 15, RoundsShift = 4, SuppressedFlag = 128;

    public static bool Valid(RoundsKind rounds) => rounds is RoundsKind.ArmorPiercing or RoundsKind.Incendiary;

    public static byte Pack(int tier, RoundsKind rounds, bool suppressed) =>
        (byte)((suppressed ? SuppressedFlag : 0) | tier & TierMask | (Valid(rounds) ? (int)rounds << RoundsShift : 0));

    /// <summary>Whatever the byte holds, what comes out is sound.</summary>
    public static void Unpack(byte packed, out int tier, out RoundsKind rounds, out bool suppressed)
    {
        tier = Math.Clamp(packed & TierMask, 1, WeaponInstance.MaxTier);
        rounds = (RoundsKind)(packed >> RoundsShift & 3);
        if (!Valid(rounds)) rounds = RoundsKind.None;
        suppressed = (packed & SuppressedFlag) != 0;
    }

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
