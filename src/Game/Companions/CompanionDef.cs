namespace Quellor;

/// <summary>The six who may come along. The number is what saves and the net know.</summary>
public enum CompanionKind : byte { Wren, Shield, Marksman, Grenadier, Engineer, Harrier }

/// <summary>What a designer says of one companion. Distances in metres, speeds in metres a second, times in seconds.</summary>
public sealed record CompanionDef
{
    public required CompanionKind kind { get; init; }

    /// <summary>What saves, pictures and recordings know the companion by.</summary>
    public required string id { get; init; }

    public required string displayName { get; init; }
    public required string roleName { get; init; }

    /// <summary>One sentence for the card.</summary>
    public required string roleLine { get; init; }

    public string job { get; init; } = "";
    public string weakness { get; init; } = "";
    public string weaponLine { get; init; } = "";

    // Who may take it along
    public int unlockRank => unlockId.Length > 0 ? Profile.UnlockRank(unlockId) : 1;

    /// <summary>One of the three with a body of 500 points. Everybody has them.</summary>
    public bool paid { get; init; }

    /// <summary>In <see cref="UnlockLadder"/>; empty for whom everybody has from the start.</summary>
    public string unlockId { get; init; } = "";

    // Body
    public float health { get; init; } = 100f;
    public float armor { get; init; }
    public float walkSpeed { get; init; } = 3.2f;
    public float runSpeed { get; init; } = 5f;
    public float sprintSpeed { get; init; } = 6.8f;
    public float sightRange { get; init; } = 75f;

    // Distance to the leader
    public float followMin { get; init; } = 4f;
    public float followPreferred { get; init; } = 6.5f;
    public float followMax { get; init; } = 12f;

    /// <summary>Farthest from the leader while nobody fights.</summary>
    public float leash { get; init; } = 18f;

    /// <summary>And in a fight.</summary>
    public float combatLeash { get; init; } = 12f;

    /// <summary>Walks between the leader and the enemy.</summary>
    public bool front { get; init; }

    // Guns
    /// <summary>Guns by name, from the first to the best, and the wave from which each may be carried.</summary>
    public string[] ladder { get; init; } = [];

    public int[] ladderFromWave { get; init; } = [];

    /// <summary>What is seen on the best of them.</summary>
    public Attachment mounted { get; init; }

    /// <summary>The least that a heavy loadout gives.</summary>
    public string heavyFloor { get; init; } = "";

    /// <summary>Carries its own kit, whatever the leader can afford.</summary>
    public bool ownLadder { get; init; }

    public bool pistolOnly { get; init; }

    /// <summary>Has a pistol beside the gun.</summary>
    public bool sidearm { get; init; } = true;

    public float damageScale { get; init; } = 1f;

    /// <summary>Factor on how far the aim is off.</summary>
    public float aimError { get; init; } = 1f;

    /// <summary>One aimed shot after the other.</summary>
    public bool singleShots { get; init; }

    public float shotPause { get; init; }

    /// <summary>Rounds in a burst of a rifle; 0 leaves it to the distance.</summary>
    public int burst { get; init; }

    /// <summary>Share of shots that go for the head; 0 leaves it to the distance.</summary>
    public float headAim { get; init; }

    // Habits
    /// <summary>Factor on the speed of helping others up.</summary>
    public float reviveScale { get; init; } = 1f;

    public bool flanksHeavies { get; init; }
    public bool staysPut { get; init; }
    public bool canProne { get; init; } = true;
    public float retreatScale { get; init; } = 1f;

    /// <summary>An enemy nearer than this makes it back off that much sooner.</summary>
    public float closeRetreatRange { get; init; }

    public float closeRetreatBonus { get; init; }

    /// <summary>Whom it shoots first, and last, stands in the row of each enemy (<see cref="EnemyArchetype.marksmansPick"/>).</summary>
    public bool picksTargets { get; init; }

    // Repairs
    public bool repairsSentries { get; init; }
    public float repairPerSecond { get; init; }

    /// <summary>Most that one sentry gets in a break, and how far it is mended, as shares of its health.</summary>
    public float repairCap { get; init; } = 1f;

    public float repairCeiling { get; init; } = 1f;
    public float repairReach { get; init; } = 40f;

    // Grenade launcher
    public bool launcher { get; init; }
    public float launchInterval { get; init; } = 6f;
    public float launchMinRange { get; init; } = 12f;
    public float launchMaxRange { get; init; } = 45f;
    public float blastRadius { get; init; } = 4.5f;
    public float blastDamage { get; init; } = 150f;

    /// <summary>Share of the damage at the rim.</summary>
    public float blastEdge { get; init; } = 0.25f;

    /// <summary>No friend may be nearer than this to where it bursts.</summary>
    public float friendlySafeRadius { get; init; } = 7.5f;

    public int roundsPerWave { get; init; } = 8;

    /// <summary>Seconds in which an empty launcher gets one more round; 0 for never.</summary>
    public float launcherRestockSeconds { get; init; }

    /// <summary>The gun for whoever comes too close for the launcher.</summary>
    public string closeGun { get; init; } = "";

    public float closeGunShotPause { get; init; }

    // Other gear
    public bool antiAir { get; init; }
    public int medkitsPerWave { get; init; }

    // Look and voice
    public bool voiceFemale { get; init; }

    /// <summary>Of markings and cards.</summary>
    public Color accent { get; init; } = new(0.1f, 0.85f, 0.8f);

    // For the bars on the card
    public required ModelGun modelGun { get; init; }

    /// <summary>How far it usually fights, and for what share of the time it fires.</summary>
    public float engageRange { get; init; } = 22f;

    public float uptime { get; init; } = 0.45f;

    /// <summary>Share of the enemy's fire that a shield stops, and how much of that fire it draws.</summary>
    public float shieldBlock { get; init; }

    public float drawFire { get; init; } = 1f;

    public bool HasCloseGun => launcher && closeGun.Length > 0;

    /// <summary>Seconds in which it helps somebody up.</summary>
    public float ReviveSeconds => CompanionDefs.BaseReviveSeconds / Math.Max(0.1f, reviveScale);

    /// <summary>Has a trade beside fighting.</summary>
    public bool Specialist => repairsSentries || antiAir || medkitsPerWave > 0;
}

/// <summary>The gun by which a companion is rated, in the numbers of <see cref="WeaponData"/>.</summary>
public readonly record struct ModelGun(
    string name, float damage, float minDamage, float falloffStart, float falloffEnd, float rpm, float reload, float headMultiplier, int mag, bool automatic)
{
    public float DamageAt(float distance) =>
        falloffStart >= falloffEnd ? damage : damage + Maths.Clamp01((distance - falloffStart) / (falloffEnd - falloffStart)) * (minDamage - damage);
}
