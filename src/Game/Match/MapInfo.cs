namespace Quellor;

/// <summary>What a map throws in from wave 31 on.</summary>
public enum LateTwist : byte { None, Ambush, Stairwell, Gallery, Rooftops, Benches }

/// <summary>The waves after which the stations of each kind open.</summary>
public readonly record struct StationSchedule(int weapons, int equipment, int support)
{
    public int For(ArmoryKind kind) => kind switch
    {
        ArmoryKind.Weapons => weapons,
        ArmoryKind.Equipment => equipment,
        _ => support,
    };
}

/// <summary>One map as the menus and the rules know it.</summary>
public sealed class MapInfo
{
    public string id = "";
    public string sceneName = "";
    public string displayName = "";
    public string description = "";
    public int tier = 1;

    /// <summary>Factor on enemy health at full strength.</summary>
    public float healthMult = 1f;

    public float bossHealthMult = 1f;
    public float rewardMult = 1f;

    /// <summary>Special enemies beyond what the wave brings.</summary>
    public int specialLead;

    /// <summary>Waves by which the enemy's skill runs ahead.</summary>
    public int threatLead;

    /// <summary>Waves over which the extra difficulty arrives; 0 for at once.</summary>
    public int fadeWaves = 3;

    public LateTwist lateTwist;
    public int twistSwaps;

    /// <summary>No mortars and no observers: there is a roof over everything.</summary>
    public bool noArtillery;

    public int startCash = 500;
    public float startArmor = 100f;
    public WeaponClass startGun = WeaponClass.Sidearm;
    public int startFrags = 2;
    public int startFlashbangs = 2;
    public int startClaymores;
    public string players = "";

    /// <summary>Below 2 the map is always open.</summary>
    public int unlockRank = 1;

    /// <summary>What its haze is called in wave titles.</summary>
    public string haze = "";

    /// <summary>Gates are called by the built-in landmarks instead of their own.</summary>
    public bool legacyGateLandmarks;

    public StationSchedule stations = new(1, 2, 3);

    public bool Unlocked => unlockRank < 2 || Profile.Rank >= unlockRank;

    public bool InBuild => MapCatalog.SceneInBuild(sceneName);

    public int XpToUnlock => Unlocked ? 0 : Math.Max(0, Profile.XpForRank(unlockRank) - Profile.XP);

    public string TierLabel => $"TIER {tier} — {MapCatalog.TierName(tier)}";
}
