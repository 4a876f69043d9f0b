namespace Quellor;

// What one enemy weighs in the budget of a themed wave, what damage it deals a second, and what it can take.
public static partial class WaveThemes
{
    /// <summary>What a bomb costs, with the drone that carries it.</summary>
    internal const float BomberCost = 4f;

    /// <summary>Damage a second that the guard of an announced special adds.</summary>
    private const float GuardDps = 34f;

    private const float EliteHp = 1.6f;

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

    private static EnemyBudget PriceOf(EnemyRole role) => EnemyArchetype.Of(role).budget;
}
