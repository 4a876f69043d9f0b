namespace Quellor;

/// <summary>
/// The mind of one enemy. The host thinks five times a second and acts every frame; other peers only see what it shows.
/// Read Frame first, then Think, Targeting, Movement, Firing, Melee.
/// </summary>
public sealed partial class EnemyAI : NetworkComponent
{
    public enum State { Advance, Engage, Flank, Vantage, Charge, Dead }

    // What peers are warned of, as one byte.
    private const byte TeleLaser = 1;
    private const byte TeleSpin = 2;
    private const byte TeleHeavyFire = 4;
    private const byte TeleMelee = 8;
    private const byte TeleStomp = 16;
    private const byte TeleSpecial = 32;
    private const byte TeleDive = 64;
    private const byte TeleVent = 128;

    /// <summary>Seconds that a heavy's gun cools.</summary>
    public const float HeavyVentSeconds = 2.5f;

    private const float StandingEye = 1.6f;
    private const float DefaultPause = 1f;

    private readonly Replicated<byte> _roleState = new();
    private readonly Replicated<byte> _woundFlags = new();
    private readonly Replicated<int> _archetypeIndex = new(-1);
    private readonly Replicated<float> _aimPitch = new();
    private readonly Replicated<byte> _telegraph = new();
    private readonly Replicated<Vector3> _laserPoint = new();
    private readonly Replicated<byte> _variantNet = new();
    private readonly Replicated<byte> _weaponTier = new();

    /// <summary>Every enemy that is on the field and not dead.</summary>
    public static List<EnemyAI> Alive { get; } = [];

    /// <summary>On the host, when an enemy is ready to fight.</summary>
    public static event Action<EnemyAI>? AnySpawned;

    /// <summary>On the host, with the hit that killed it.</summary>
    public static event Action<EnemyAI, DamageInfo>? AnyKilled;

    public static int AliveBombers => Alive.Count(enemy => enemy is { Variant: EnemyVariant.Bomber, Archetype.role: EnemyRole.Hornet });

    /// <summary>Known on the host from the start, elsewhere as soon as its number has arrived.</summary>
    public EnemyArchetype? Archetype { get; private set; }

    public Health? Health { get; private set; }

    public Combatant? Combatant { get; private set; }

    public EnemyBody? Body { get; private set; }

    public EnemyVariant Variant => (EnemyVariant)(_variantNet.Value & 127);

    public bool IsBoss => Archetype is { } type && BossDefs.IsBoss(type.role);

    public bool IsDead => Health.Live() is { IsDead: true };

    /// <summary>Whom it fights; known on the host.</summary>
    public Combatant? Target => _target;

    public WeaponData? FireWeapon => EnemyLoadout.FireWeapon(Archetype, _weaponTier.Value);

    /// <summary>Degrees; positive looks down.</summary>
    public float AimPitch => _aimPitch.Value;

    public Vector3 LaserPoint => _laserPoint.Value;

    public bool LaserOn => Shows(TeleLaser);

    public bool SpinningUp => Shows(TeleSpin);

    public bool HeavyFiring => Shows(TeleHeavyFire);

    public bool MeleeWindingUp => Shows(TeleMelee);

    public bool StompWindingUp => Shows(TeleStomp);

    public bool SpecialWindingUp => Shows(TeleSpecial);

    public bool HornetDiving => Shows(TeleDive);

    public bool HeavyVenting => Shows(TeleVent);

    public float MeleeWindup01 => MeleeWindingUp && Archetype is { } type
        ? Maths.Clamp01((Clock.Time - _windupStartTime) / Math.Max(type.meleeWindup, 0.05f)) : 0f;

    public float MeleeRadius => Archetype is not { } type ? 0f : type.meleeAoeRadius > 0f ? type.meleeAoeRadius : type.meleeRange;

    public float SpecialWindupTime => SpecialWindingUp ? Clock.Time - _specialStartTime : 0f;

    /// <summary>How pinned down it is, 0 to 1; known on the host.</summary>
    public float Suppression => _suppression;

    /// <summary>Another member of its boss team still stands.</summary>
    [Pending("Boss teams")]
    public bool BossTeamPartialKill => false;

    /// <summary>Whether a boss that nothing can hurt just now stands this near to a point.</summary>
    [Pending("Boss framework")]
    public static bool BossShieldAt(Vector3 point) => false;

    public Vector3 EyePoint => IsProne && !ProneBusy ? ProneEye()
        : Transform.Position + Vector3.UnitY * (IsWounded ? WoundEyeHeight : Archetype?.eyeHeight ?? StandingEye) * EnemySize.Visual(Archetype);

    private float PauseScale => (1f + 1.5f * _suppression) * (_scaling.burstPause > 0f ? _scaling.burstPause : DefaultPause);

    /// <summary>The enemy whose health this is, or null.</summary>
    public static EnemyAI? Of(Health? health) => health.Exists() ? health.Object.Get<EnemyAI>() : null;

    private bool Shows(byte bit) => (_telegraph.Value & bit) != 0;

    private void OnTelegraphChanged(byte before, byte now)
    {
        var rising = now & ~before;
        if ((rising & TeleMelee) != 0) _windupStartTime = Clock.Time;
        if ((rising & TeleSpecial) != 0) _specialStartTime = Clock.Time;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Alive.Clear();
        AnySpawned = null;
        AnyKilled = null;
        PlayerFrags.Clear();
        _fragTickFrame = -1;
        _nextWoundAllowed = _nextReviveAllowed = 0f;
        GrenadeThrowTimes.Clear();
        _nextGrenadeId = 1;
    }
}
