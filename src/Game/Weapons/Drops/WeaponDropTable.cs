namespace Quellor;

/// <summary>What a fallen soldier leaves.</summary>
public static class WeaponDropTable
{
    public static WeaponData? For(EnemyAI enemy) => EnemyLoadout.RollDrop(enemy.Archetype, enemy.FireWeapon);

    /// <summary>Every gun that soldiers of this game can leave.</summary>
    public static IEnumerable<WeaponData> All() => (GameAssets.I?.enemies ?? [])
        .Where(static enemy => EnemyLoadout.DropChance(enemy.role) > 0f)
        .SelectMany(static enemy => enemy.tierWeapons.Append(enemy.weapon)).Select(EnemyLoadout.Gun).OfType<WeaponData>().Distinct();

    /// <summary>At least half a magazine, and one to spare.</summary>
    public static void Ammo(WeaponData gun, out int mag, out int reserve)
    {
        reserve = Math.Max(1, gun.magSize);
        mag = Dice.Rules.Range((reserve + 1) / 2, reserve + 1);
    }
}
