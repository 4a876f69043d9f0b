namespace Quellor;

/// <summary>What sets the roles apart wherever several of them share it. A row of the designers' table names them; nobody asks for a role by name.</summary>
[Flags]
public enum EnemyTraits
{
    None = 0,

    /// <summary>Goes through the air, so it needs neither ground under it nor a way on foot.</summary>
    Flies = 1,

    /// <summary>Lies down to shoot well, or when fire pins it.</summary>
    LiesDown = 1 << 1,

    /// <summary>A killing bullet may leave it wounded on the ground, where it crawls on.</summary>
    Crawls = 1 << 2,

    /// <summary>Brings wounded comrades back on their feet.</summary>
    Helps = 1 << 3,

    /// <summary>Staggers, limps, ducks, is blinded, runs from grenades.</summary>
    Reacts = 1 << 4,

    /// <summary>Too heavy for that: only a flash stops it, for half as long. It walks with a heavy tread and doesn't turn for whoever shoots it in the back.</summary>
    Lumbers = 1 << 5,

    /// <summary>Keeps its face to whoever it sees, also while it walks elsewhere.</summary>
    FacesTarget = 1 << 6,

    /// <summary>Holds its gun in one hand, whatever the gun is.</summary>
    HoldsPistol = 1 << 7,

    /// <summary>Leaves sentries and other structures alone.</summary>
    SparesStructures = 1 << 8,

    /// <summary>Appears beyond the map's edge, in the air, not at a gate.</summary>
    ComesFromAfar = 1 << 9,

    /// <summary>Counts like a boss: its health stands at the top of the screen, and its price doesn't grow with the waves.</summary>
    Big = 1 << 10,

    /// <summary>Wears or carries so much steel that guided rounds and companions' grenades are for it.</summary>
    Plated = 1 << 11,

    /// <summary>Runs up to people: companions back off and keep their guns loaded.</summary>
    Charges = 1 << 12,

    /// <summary>Lays mines, which a challenge asks to prevent.</summary>
    LaysMines = 1 << 13,

    /// <summary>Brings shells down on people. There are maps on which nobody can.</summary>
    Artillery = 1 << 14,

    /// <summary>Companions point it out when it turns up.</summary>
    PointedOut = 1 << 15,
}

/// <summary>How it moves in a fight.</summary>
public enum EnemyTactics : byte
{
    /// <summary>Keeps its distance, behind cover if there is any.</summary>
    HoldsRange,

    /// <summary>Comes running.</summary>
    Storms,

    /// <summary>Goes around first.</summary>
    Flanks,

    /// <summary>Looks for a far place with a clear line.</summary>
    Snipes,

    /// <summary>Walks up and plants itself.</summary>
    Advances,
}

/// <summary>How it uses its gun.</summary>
public enum EnemyFire : byte
{
    Bursts,

    /// <summary>One shot at a time, after a laser that warns.</summary>
    AimedShots,

    /// <summary>Spins up, fires for seconds, cools down.</summary>
    Rotary,
}
