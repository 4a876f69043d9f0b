namespace Quellor;

/// <summary>What everybody sees of a soldier's state.</summary>
[Flags]
public enum EnemySign : ushort
{
    /// <summary>A blast has made it lower its shield.</summary>
    ShieldDown = 1,

    /// <summary>What it winds up to throw is smoke.</summary>
    Smoke = 2,
    Prone = 4,

    /// <summary>Its gun is being loaded.</summary>
    Reload = 8,
    Flashed = 16,
    Duck = 32,
    Dive = 64,
    Limp = 128,

    /// <summary>Somebody has made it stronger for a while.</summary>
    Boosted = 256,

    /// <summary>Everybody knows where it is.</summary>
    Revealed = 512,

    /// <summary>It has the tripod on its back, and somebody else the gun.</summary>
    Tripod = 1024,

    /// <summary>It came or was made a boss's own, whether he lives or not.</summary>
    BossMan = 2048,
    AnyReaction = Flashed | Duck | Dive | Limp,
}

/// <summary>The same of wounds, and of whoever sees to them.</summary>
[Flags]
public enum WoundSign : byte { None = 0, Down = 1, Tended = 2, Tending = 4, GettingUp = 8 }

// What it shows to all peers: bodies, displays and companions go by this.
public sealed partial class EnemyAI
{
    /// <summary>How long it takes the wounded to get back to their feet.</summary>
    public const float WoundGetUpSeconds = Wounds.GetUpSeconds;

    private const float LegTop = 0.85f, ArmBottom = 1.05f, ArmTop = 1.62f, ArmSide = 0.17f;

    // What peers are warned of, as one byte.
    private const byte TeleLaser = 1;
    private const byte TeleSpin = 2;
    private const byte TeleHeavyFire = 4;
    private const byte TeleMelee = 8;
    private const byte TeleStomp = 16;
    private const byte TeleSpecial = 32;
    private const byte TeleVent = 128;

    private readonly Replicated<EnemySign> _signs = new();
    private readonly Replicated<WoundSign> _wounds = new();
    private readonly Replicated<Degrees> _aimPitch = new();
    private readonly Replicated<byte> _telegraph = new();
    private readonly Replicated<Vector3> _laserPoint = new();

    private byte _rangedTele;
    private byte _meleeTele;
    private byte _specialTele;
    private float _windupStartTime = -99f;

    /// <summary>Where a hit struck, for whoever shows it.</summary>
    public enum HitZone : byte { Body, Head, Leg, ArmLeft, ArmRight }

    /// <summary>Degrees; positive looks down.</summary>
    public float AimPitch => _aimPitch.Value;

    public Vector3 LaserPoint => _laserPoint.Value;

    public bool LaserOn => Warns(TeleLaser);

    public bool SpinningUp => Warns(TeleSpin);

    public bool HeavyFiring => Warns(TeleHeavyFire);

    public bool MeleeWindingUp => Warns(TeleMelee);

    public bool StompWindingUp => Warns(TeleStomp);

    public bool SpecialWindingUp => Warns(TeleSpecial);

    public bool HeavyVenting => Warns(TeleVent);

    public float MeleeWindup01 => MeleeWindingUp && Archetype is { } type
        ? Maths.Clamp01((Clock.Time - _windupStartTime) / Math.Max(type.meleeWindup, 0.05f)) : 0f;

    /// <summary>The arm goes back for a throw.</summary>
    public bool GrenadeWindingUp => SpecialWindingUp && Archetype is { fragGrenades: > 0 } or { stunGrenades: > 0 } or { smokeGrenades: > 0 } or { role: EnemyRole.Leader };

    /// <summary>Looks through his binoculars, to call something down.</summary>
    public bool ObserverObserving => SpecialWindingUp && Archetype is { role: EnemyRole.Observer };

    public bool IsProne => Shows(EnemySign.Prone);

    public bool ReloadingRep => Shows(EnemySign.Reload);

    public bool IsFlashed => Shows(EnemySign.Flashed);

    public bool IsDucking => Shows(EnemySign.Duck);

    public bool IsDiving => Shows(EnemySign.Dive);

    public bool IsLimping => Shows(EnemySign.Limp);

    /// <summary>Its place shows on the radar, however far it is.</summary>
    public bool IsRevealed => Shows(EnemySign.Revealed);

    /// <summary>It is no news yet that he is here: he is on his way down a rope, or in the room he comes from.</summary>
    public bool ComesUnseen => BossMove is { ComesUnseen: true } || SpawnPockets.TryExit(Transform.Position, out _);

    public bool CarriesTripod => Shows(EnemySign.Tripod);

    public bool WasBossMan => Shows(EnemySign.BossMan);

    public bool HoldsSmoke => Shows(EnemySign.Smoke);

    public bool IsBoosted => Shows(EnemySign.Boosted);

    public bool ShieldDown => Shows(EnemySign.ShieldDown);

    /// <summary>Down and crawling.</summary>
    public bool IsWounded => Shows(WoundSign.Down);

    /// <summary>A comrade kneels beside it.</summary>
    public bool WoundTended => Shows(WoundSign.Tended);

    /// <summary>It kneels beside a comrade.</summary>
    public bool IsTending => Shows(WoundSign.Tending);

    public bool WoundGettingUp => Shows(WoundSign.GettingUp);

    /// <summary>Down, or on its way up again.</summary>
    public bool WoundedActive => IsWounded || WoundGettingUp;

    /// <param name="rigLocal">Metres on a body of normal size: x to its right, y up.</param>
    public static HitZone ClassifyHit(Vector3 rigLocal, bool headshot)
    {
        if (headshot) return HitZone.Head;
        if (rigLocal.Y < LegTop) return HitZone.Leg;
        if (rigLocal.Y is <= ArmBottom or >= ArmTop || Math.Abs(rigLocal.X) <= ArmSide) return HitZone.Body;
        return rigLocal.X > 0f ? HitZone.ArmRight : HitZone.ArmLeft;
    }

    /// <summary>Host: everybody sees this from now on, or no longer.</summary>
    internal void Show(EnemySign sign, bool on) => _signs.Value = on ? _signs.Value | sign : _signs.Value & ~sign;

    internal void ShowWound(WoundSign wound) => _wounds.Value = wound;

    /// <summary>Host: everybody sees that something special is coming.</summary>
    internal void TelegraphSpecial(bool on)
    {
        _specialTele = on ? TeleSpecial : (byte)0;
        CommitTelegraph();
    }

    private void Telegraph(byte ranged)
    {
        _rangedTele = ranged;
        CommitTelegraph();
    }

    private void CommitTelegraph() => _telegraph.Value = (byte)(_rangedTele | _meleeTele | _specialTele);

    private bool Warns(byte bit) => (_telegraph.Value & bit) != 0;

    private bool Shows(EnemySign sign) => (_signs.Value & sign) != 0;

    private bool Shows(WoundSign wound) => (_wounds.Value & wound) != 0;

    private void OnTelegraphChanged(byte before, byte now)
    {
        var rising = now & ~before;
        if ((rising & TeleMelee) != 0) _windupStartTime = Clock.Time;
    }

    private void OnWoundsChanged(WoundSign before, WoundSign now)
    {
        if (Combatant.Exists()) Combatant.chestHeight = (now & WoundSign.Down) != 0 ? WoundedChest : Archetype?.chestHeight ?? Combatant.chestHeight;
    }
}
