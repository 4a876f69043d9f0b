namespace Quellor;

// What one enemy weighs in the budget of a themed wave, what damage it deals a second, and what it can take.
public static partial class WaveThemes
{
    /// <summary>What a bomb costs, with the drone that carries it.</summary>
    internal const float BomberCost = 4f;

    /// <summary>Damage a second that the guard of an announced special adds.</summary>
    private const float GuardDps = 34f;

    private const float EliteHp = 1.6f;

    //                                              weight elite  dps  elite  hp
    private static readonly Dictionary<EnemyRole, Price> Prices = new()
    {
        [EnemyRole.Standard]   = new(3.4f, 6.8f,  17f, 21f, 206f),
        [EnemyRole.Rusher]     = new(6.9f, 13.8f, 42f, 52f, 165f),
        [EnemyRole.Flanker]    = new(3.6f, 7.2f,  20f, 25f, 188f),
        [EnemyRole.Marksman]   = new(3f,   6f,    14f, 14f, 188f),
        [EnemyRole.Armored]    = new(8.8f, 8.8f,  20f, 20f, 436f),
        [EnemyRole.Heavy]      = new(50f,  100f,  30f, 37f, 1683f),
        [EnemyRole.Hornet]     = new(0.6f, 0.6f,  7f,  7f,  60f,   grows: false),
        [EnemyRole.Sapper]     = new(3f,   3f,    6f,  6f,  188f),
        [EnemyRole.Censer]     = new(3.5f, 3.5f,  5f,  5f,  242f),
        [EnemyRole.Bastion]    = new(8.8f, 16f,   20f, 23f, 444f),
        [EnemyRole.Kite]       = new(25f,  25f,   0f,  0f,  1725f, grows: false),
        [EnemyRole.Hound]      = new(1.5f, 1.5f,  15f, 15f, 75f,   grows: false),
        [EnemyRole.Observer]   = new(5f,   5f,    4f,  4f,  154f),
        [EnemyRole.Shroud]     = new(10f,  10f,   42f, 42f, 239f),
        [EnemyRole.Medic]      = new(3f,   3f,    4f,  4f,  154f),
        [EnemyRole.Jammer]     = new(3f,   3f,    12f, 12f, 188f),
        [EnemyRole.Leader]     = new(6f,   6f,    16f, 16f, 222f),
        [EnemyRole.MortarCrew] = new(4f,   4f,    0f,  0f,  171f),
        [EnemyRole.GunCrew]    = new(15f,  15f,   20f, 20f, 300f),
        [EnemyRole.GunTrio]    = new(60f,  60f,   23f, 23f, 1500f, grows: false),
    };

    private static readonly Price BossPrice = new(60f, 60f, 35f, 35f, 1500f, grows: false);
    private static readonly Price OtherPrice = new(3f, 3f, 15f, 15f, 200f, grows: false);

    private readonly record struct Price(float weight, float eliteWeight, float dps, float eliteDps, float hp, bool grows = true);

    public static float Weight(EnemyRole role, bool elite, EnemyVariant variant)
    {
        var price = PriceOf(role);
        return (role, variant) switch
        {
            (EnemyRole.Hound, EnemyVariant.Bomb) => 2.5f,
            (EnemyRole.Heavy, EnemyVariant.Explosive) when !elite => 55f,
            _ => elite ? price.eliteWeight : price.weight,
        };
    }

    public static float Dps(EnemyRole role, bool elite = false) => elite ? PriceOf(role).eliteDps : PriceOf(role).dps;

    public static float Hp(EnemyRole role, bool elite, EnemyVariant variant)
    {
        if (role == EnemyRole.Hound && variant == EnemyVariant.Bomb) return 100f;
        var price = PriceOf(role);
        return elite && price.grows ? price.hp * EliteHp : price.hp;
    }

    private static Price PriceOf(EnemyRole role) => Prices.TryGetValue(role, out var price) ? price : BossDefs.IsBoss(role) ? BossPrice : OtherPrice;
}
