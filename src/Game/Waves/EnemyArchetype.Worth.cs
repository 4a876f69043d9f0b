namespace Quellor;

/// <summary>How many of a group come to a squad of another size.</summary>
public enum EnemyGroup : byte
{
    /// <summary>As many more or fewer as the squad asks for.</summary>
    Ranks,

    /// <summary>Grows with the elite. These and the rare ones are hard: late waves let only some of them live at a time.</summary>
    Specialists,

    /// <summary>Grows more slowly.</summary>
    Rare,

    /// <summary>Large squads meet one more.</summary>
    Heavies,

    /// <summary>At least three.</summary>
    Swarm,

    /// <summary>Two to four.</summary>
    Pack,

    /// <summary>As many as the wave says.</summary>
    Exact,
}

/// <summary>What one enemy takes of the budget of a themed wave: its weight, the damage it deals a second, and what it can take.</summary>
/// <param name="grows">Elites can take more.</param>
public readonly record struct EnemyBudget(float weight, float eliteWeight, float dps, float eliteDps, float hp, bool grows = true);

// What it costs a wave and pays the players, and what they are told of it.
public sealed partial class EnemyArchetype
{
    private static readonly EnemyArchetype Unknown = new() { danger = 1f, call = EnemyCall.Contact, armoured = false, burns = true, news = EnemyNews.Nothing, picture = HudIcons.KillerSoldier };

    public EnemyGroup group;

    /// <summary>How many riflemen it is worth.</summary>
    public float cost = 1f;

    public EnemyBudget budget = new(3f, 3f, 15f, 15f, 200f, grows: false);

    /// <summary>Most that live at once.</summary>
    public int mostAlive = int.MaxValue;

    public int mostAliveCoop = int.MaxValue;

    /// <summary>The waves it joins by itself. Themes and authored waves name whom else they bring.</summary>
    public LateSpecialSlot[] joins = [];

    /// <summary>Dollars.</summary>
    public int killReward = 40;

    public int headshotBonus = 20;

    /// <summary>How often it leaves its gun, 0 to 1.</summary>
    public float dropChance;

    /// <summary>What a player reads when it first turns up.</summary>
    public EnemyIntel? intel;

    /// <summary>Several of them; empty for the name with an "s".</summary>
    public string plural = "";

    /// <summary>The commander's word before a wave that brings it; he names only what is most urgent.</summary>
    public string warning = "";

    public int urgency;

    /// <summary>What to do better, for whom it has shot; and for whom it has struck down.</summary>
    public string tip = "Use cover, fire between their bursts";

    public string closeTip = "Keep enemies at range";

    /// <summary>The row of a role, or one that says what holds for anybody.</summary>
    public static EnemyArchetype Of(EnemyRole role) => GameAssets.I?.Enemy(role) ?? Unknown;
}
