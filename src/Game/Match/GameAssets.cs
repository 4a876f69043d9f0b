namespace Quellor;

/// <summary>The authored guns, enemies and templates that rules look up by name and index.</summary>
public sealed partial class GameAssets
{
    /// <summary>Every gun of the armory. Its order numbers weapons on the net.</summary>
    public WeaponData[] weapons = [];

    public WeaponData? startingSidearm;

    /// <summary>The maps' reward guns and their gold versions.</summary>
    public WeaponData[] mapRewardWeapons = [];

    /// <summary>Guns that no map pays yet.</summary>
    public WeaponData[] rewardPrototypes = [];

    /// <summary>Every enemy type, bosses included. Its order numbers them on the net.</summary>
    public EnemyArchetype[] enemies = [];

    public Template? enemyTemplate;

    /// <summary>Null until content has registered it; asked for anew until then.</summary>
    public static GameAssets? I => Assets.Load<GameAssets>("GameAssets");

    public int EnemyIndex(EnemyArchetype archetype) => Array.IndexOf(enemies, archetype);

    public EnemyArchetype? EnemyAt(int index) => index >= 0 && index < enemies.Length ? enemies[index] : null;

    /// <summary>Asked many times a frame.</summary>
    public EnemyArchetype? Enemy(EnemyRole role)
    {
        foreach (var type in enemies)
            if (type.role == role) return type;
        return null;
    }

    public WeaponData? Find(string displayName) => Array.Find(weapons, weapon => weapon.displayName == displayName);
}
