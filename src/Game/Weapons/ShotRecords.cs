namespace Quellor;

/// <summary>What came of one shot.</summary>
public struct ShotReport
{
    /// <summary>Targets hit. On a client: targets it expects to have hit.</summary>
    public int hits;

    /// <summary>Targets that died or went down. Only the host knows; 0 on a client.</summary>
    public int kills;

    /// <summary>Those of them that were hit in the head.</summary>
    public int headKills;

    /// <summary>What the kills count for, when it isn't the gun in hand: its round was on the way for a while.</summary>
    public WeaponData? gun;

    /// <summary>No shot at all, but a blow.</summary>
    public bool melee;

    /// <summary>Its round burst, and that killed.</summary>
    public bool blast;

    /// <summary>The host tells of it. What the player fires in the same frame is another shot.</summary>
    public bool told;

    /// <summary>A head was hit, whether or not anybody died of it.</summary>
    public bool headshot;
    public float damageDealt;

    /// <summary>Something was hit, but nothing took the hit at full effect.</summary>
    public bool reduced;
}

/// <summary>A client's shot on its way to the host.</summary>
public struct ShotRequest : INetworkRecord<ShotRequest>
{
    public int weapon;
    public ShotAim aim;
    public ShotMake make;
    public int seed;

    /// <summary>The moment of the host's clock that the shooter saw.</summary>
    public double seen;

    public readonly void Write(NetWriter to)
    {
        to.PackedInt(weapon);
        to.Vector(aim.From);
        to.Vector(aim.Way);
        to.Vector(aim.Up);
        to.Vector(aim.Muzzle);
        to.Float(aim.Spread);
        to.Int(seed);
        to.Byte(make.Packed);
        to.Double(seen);
    }

    public static ShotRequest Read(NetReader from)
    {
        var weapon = from.PackedInt();
        var (eye, way, up, muzzle) = (from.Place(), from.Place(), from.Place(), from.Place());
        return new ShotRequest { weapon = weapon, aim = new ShotAim(eye, way, up, from.Take<Degrees>(), muzzle), seed = from.Int(), make = new ShotMake(from.Byte()), seen = from.Double() };
    }
}

/// <summary>A client's blow on its way to the host.</summary>
/// <param name="Seen">The moment of the host's clock that it saw.</param>
public readonly record struct BlowRequest(Vector3 From, Vector3 Way, double Seen) : INetworkRecord<BlowRequest>
{
    public static BlowRequest Read(NetReader from) => new(from.Place(), from.Place(), from.Double());

    public void Write(NetWriter to)
    {
        to.Vector(From);
        to.Vector(Way);
        to.Double(Seen);
    }
}

/// <summary>What the other peer sees of a shot.</summary>
public struct ShotFx
{
    public int weapon;
    public Vector3 muzzle;
    public Vector3 forward;
    public Vector3[] ends;
    public Vector3[] normals;
    public byte[] kinds;

    /// <summary>Hardly a flash, and a muffled sound.</summary>
    public bool suppressed;

    /// <summary>Where it has gone into a thin wall, and where out of it again; empty when it has passed none.</summary>
    public Vector3[] holes;

    /// <summary>Whose gun it was; 0 when partners don't know him.</summary>
    public ulong shooter;
}
