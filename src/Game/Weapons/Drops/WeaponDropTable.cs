namespace Quellor;

/// <summary>What a fallen soldier leaves.</summary>
public static class WeaponDropTable
{
    public static WeaponData? For(EnemyAI enemy) => EnemyLoadout.RollDrop(enemy.Archetype, enemy.FireWeapon);

    /// <summary>At least half a magazine, and one to spare.</summary>
    public static void Ammo(WeaponData gun, out int mag, out int reserve)
    {
        reserve = Math.Max(1, gun.magSize);
        mag = Dice.Rules.Range((reserve + 1) / 2, reserve + 1);
    }
}
