namespace Quellor;

/// <summary>
/// The mind of one enemy. The host thinks five times a second and acts every frame; other peers only see what it shows.
/// What only some do is an <see cref="EnemyAct"/> beside it. Read Frame first, then Think, Targeting, Movement, Firing, Melee.
/// </summary>
public sealed partial class EnemyAI : NetworkComponent
{
    /// <summary>What it is about, roughly.</summary>
    public enum State { Advance, Engage, Flank, Vantage, Charge, Dead }

    private readonly Replicated<int> _archetypeIndex = new(-1);
    private readonly Replicated<byte> _variantNet = new();
    private readonly Replicated<byte> _weaponTier = new();

    /// <summary>Every enemy that is on the field and not dead.</summary>
    public static List<EnemyAI> Alive { get; } = [];

    /// <summary>On the host, when an enemy is ready to fight.</summary>
    public static Signal<EnemyAI> AnySpawned { get; } = new();

    /// <summary>On the host, with the hit that killed it.</summary>
    public static Signal<EnemyAI, DamageInfo> AnyKilled { get; } = new();

    public static int AliveBombers => Alive.Count(enemy => enemy is { Variant: EnemyVariant.Bomber, Archetype.role: EnemyRole.Hornet });

    /// <summary>Known on the host from the start, elsewhere as soon as its number has arrived.</summary>
    public EnemyArchetype? Archetype { get; private set; }

    public Health? Health { get; private set; }

    public Combatant? Combatant { get; private set; }

    public EnemyBody? Body { get; private set; }

    /// <summary>Where the host knows it was; null while nobody has joined.</summary>
    internal PlaceHistory? Past { get; set; }

    public EnemyVariant Variant => (EnemyVariant)(_variantNet.Value & 127);

    public bool IsBoss => Archetype is { } type && BossDefs.IsBoss(type.role);

    public bool IsDead => Health.Live() is { IsDead: true };

    public bool Flies => Archetype?.Is(EnemyTraits.Flies) == true;

    /// <summary>Neither hits nor near misses disturb it.</summary>
    public bool IsSteady => Archetype?.Is(EnemyTraits.Lumbers) != false || IsBoss;

    /// <summary>The match is over, or the squad is out: nothing is started any more.</summary>
    public static bool MatchOver => GameSession.I.Live() is { IsDecided: true };

    /// <summary>Enemy blasts hurt the players now.</summary>
    public static bool WaveLive => WaveDirector.I.Live() is not { } director || director.Phase == WavePhase.Active;

    public WeaponData? FireWeapon => EnemyLoadout.FireWeapon(Archetype, _weaponTier.Value);

    public float MeleeRadius => Archetype is not { } type ? 0f : type.meleeAoeRadius > 0f ? type.meleeAoeRadius : type.meleeRange;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Alive.Clear();
        _nextGrenadeId = 1;
    }
}
