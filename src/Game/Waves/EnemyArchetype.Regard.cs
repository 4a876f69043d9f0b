namespace Quellor;

/// <summary>What companions call out at the first sight of somebody. Of several they name the last of these.</summary>
public enum EnemyCall : byte
{
    /// <summary>A contact like any other.</summary>
    Contact,

    Flanker,
    Marksman,

    /// <summary>Only when he is near.</summary>
    Rusher,

    /// <summary>Nobody else: some call him by his name.</summary>
    Heavy,
}

/// <summary>What the feed says of one who has fallen.</summary>
public enum EnemyNews : byte { Nothing, Down, Neutralised, BigOneDown, ShotDown }

/// <summary>What can be hit of one who looks one's way.</summary>
public enum EnemyFront : byte
{
    Open,

    /// <summary>His face. From behind, his back is the better aim.</summary>
    Plates,

    /// <summary>His shins, until the shield is down.</summary>
    Shield,

    /// <summary>His eyes, over the rim.</summary>
    Wall,
}

/// <summary>What makes an enemy more dangerous to companions for a moment, each in the measure of <see cref="EnemyArchetype.danger"/>.</summary>
/// <param name="charging">While it comes running; less from afar.</param>
/// <param name="near">Within 25 m.</param>
/// <param name="far">In sight, and farther away than that.</param>
/// <param name="special">While it prepares what only its kind does.</param>
/// <param name="pinning">While it holds somebody on the ground.</param>
public readonly record struct EnemyMenace(float charging = 0f, float near = 0f, float far = 0f, float special = 0f, float pinning = 0f);

/// <summary>What players read when its blast has killed them, if that was no grenade thrown by hand.</summary>
public sealed record EnemyBlast(string Title, string Tip, string Picture = HudIcons.HudFrag);

// What others make of it. Of the first six nothing holds for anybody, so that no row can forget them.
public sealed partial class EnemyArchetype
{
    /// <summary>How dangerous companions think it; a rifleman is 1.</summary>
    public required float danger;

    public required EnemyCall call;

    /// <summary>Armour-piercing rounds do more to it than others, not less.</summary>
    public required bool armoured;

    /// <summary>Incendiary rounds set it on fire.</summary>
    public required bool burns;

    public required EnemyNews news;

    /// <summary>Shown to whom it has killed; one of <see cref="HudIcons"/>.</summary>
    public required string picture;

    public EnemyMenace menace;

    public EnemyFront front;

    /// <summary>How much sooner or later a marksman picks it than his friends would.</summary>
    public float marksmansPick;

    /// <summary>What it kills with, for the report.</summary>
    public DeathCause shotCause = DeathCause.Gunfire;

    public DeathCause meleeCause = DeathCause.Melee;
    public DeathCause blastCause = DeathCause.Grenade;
    public EnemyBlast? blast;

    /// <summary>What the announcer says when it turns up, and when it has fallen. Null for nothing of its own.</summary>
    public RadioLine? sightedLine;

    public RadioLine? fallenLine;

    /// <summary>Those of its variants that players call by a name of their own.</summary>
    public EnemyVariant[] namedVariants = [];

    /// <summary>It flies about within the map, where others come from afar and circle.</summary>
    public bool IsDrone => (traits & (EnemyTraits.Flies | EnemyTraits.ComesFromAfar)) == EnemyTraits.Flies;

    /// <summary>A big one on foot.</summary>
    public bool IsHeavy => (traits & (EnemyTraits.Big | EnemyTraits.Flies)) == EnemyTraits.Big;
}
