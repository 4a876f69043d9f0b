namespace Quellor;

/// <summary>What the host knows of a player when a run is saved.</summary>
public sealed class RunSavePlayer
{
    public bool present;
    public string callsign = "";
    public int money, lifetimeEarned;
    public float health, armor;
    public bool selfRevive;
    public int kills, headshots, downs, revives;

    /// <summary>In the order of <see cref="DamageShare.Labels"/>; in the file it has a section of its own.</summary>
    public int[] damage = [];

    /// <summary>Left standing about.</summary>
    public int placedClaymores, liveC4;

    public List<RunSaveSentry> sentries = [];

    /// <summary>Troops that were called in and still stand; -1 for none.</summary>
    public int teamKind = -1;

    public int teamAlive, teamSize, teamPaid;

    public bool hasCompanion;
    public int companionKind, companionTier;
    public float companionArmor;

    /// <summary>Name of what he fires. In the file a partner's has a section of its own; those of the host's squad are told by <see cref="SquadGunsRunSaveSection"/>.</summary>
    public string companionGun = "";

    /// <summary>Companions besides the first.</summary>
    public List<RunSaveCompanion> squad = [];

    /// <summary>The prestige perks that the player had in this run, and the token that proves who he is.</summary>
    public bool hasBuild;

    public ulong buildLo, buildHi;
    public int buildLevel, buildMilestones;
    public ulong buildOwner;

    public bool hasKit;
    public RunSaveKit? kit;
}

/// <summary>A sentry that stood in the field.</summary>
public sealed class RunSaveSentry
{
    public bool grenade, armored;

    /// <summary>Share of its health.</summary>
    public float hp = 1f;
}

public sealed class RunSaveCompanion
{
    public int kind, tier;
    public float armor;
}
