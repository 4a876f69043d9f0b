namespace Quellor;

/// <summary>
/// The one way that bullets take, whoever fires: players, companions, enemies and sentries. A shot is up to twelve pellets from one seed;
/// each is traced through thin walls to what it hits, damage is added up per target, then the host applies it.
/// A client works out the same shot for its own effects and asks the host to fire it. One shot is resolved after another, without garbage.
/// </summary>
public static partial class Ballistics
{
    public const int MaxPellets = 12;

    /// <summary>Stands for a shooter that isn't a client.</summary>
    public const ulong NoClient = ulong.MaxValue;

    /// <summary>Zones that let less than this through are armour plates.</summary>
    private const float PlateMultiplier = 0.5f;

    /// <summary>What a hit gives to a loose thing, in newton seconds.</summary>
    private const float Push = 2.5f;

    private static readonly Vector3[] Ends = new Vector3[MaxPellets];
    private static readonly Vector3[] Normals = new Vector3[MaxPellets];
    private static readonly byte[] Kinds = new byte[MaxPellets];
    private static readonly SurfaceType[] Surfaces = new SurfaceType[MaxPellets];

    /// <summary>Host: see <see cref="ShotFx.holes"/>.</summary>
    private static Vector3[] _holes = [];

    /// <summary>On the host, after each shot: who fired, for which side, and whether it hit a fighter.</summary>
    public static Signal<SceneObject?, Team, bool> ServerShotResolved { get; } = new();

    /// <summary>On clients: a shot that the host has resolved, and the muzzle that it left.</summary>
    public static Signal<Vector3> RemoteShotSeen { get; } = new();

    /// <summary>Carries a client's shot to the host.</summary>
    public static Action<ShotRequest>? SendShotToServer { get; set; }

    /// <summary>Shows a shot to the others; the client that fired has drawn it already.</summary>
    public static Action<ShotFx, ulong>? BroadcastFx { get; set; }

    public static ShotReport FireShot(in Gunshot shot)
    {
        var aim = shot.Aim;
        Pending.Clear();
        Pierced.Clear();
        _holes = [];
        Span<Vector3> directions = stackalloc Vector3[MaxPellets];
        var pellets = Scatter(shot.Gun, aim.Way, aim.Up, aim.Spread, shot.Seed, directions);
        for (var i = 0; i < pellets; i++) FirePellet(shot, i, pellets, directions[i]);

        var byLocalPlayer = shot.Shooter.Exists() && PlayerCombat.Local.Live() is { } local && ReferenceEquals(local.Object, shot.Shooter);
        DrawFx(shot.Gun, byLocalPlayer ? aim.Muzzle : SeenMuzzle(shot.Shooter, aim.Muzzle), aim.Way, shot.Make.Suppressed, Ends, Normals, Kinds, Surfaces, pellets, worldReport: !byLocalPlayer);
        if (Net.IsServer)
        {
            // First, as here: whoever has fallen already doesn't bleed.
            if (BroadcastFx is { } broadcast && Net.HasRemotePeers) broadcast(Recorded(shot, pellets), ShooterClient(shot.Shooter));
            var report = ApplyHits(shot, pellets);
            CombatStats.Shot(shot.Team, report.hits > 0);
            return report;
        }

        if (byLocalPlayer) SendShotToServer?.Invoke(new ShotRequest { weapon = WeaponIndex(shot.Gun), aim = aim, make = shot.Make, seed = shot.Seed });
        return ExpectHits();
    }

    private static void FirePellet(in Gunshot shot, int pellet, int pellets, Vector3 direction)
    {
        var data = shot.Gun;
        Ends[pellet] = shot.Aim.From + direction * data.range;
        Normals[pellet] = Vector3.UnitY;
        Kinds[pellet] = (byte)PelletKind.Nothing;
        Surfaces[pellet] = SurfaceType.Concrete;
        if (!Trace(shot.Aim.From, direction, data.range, shot.Shooter, shot.Team, out var hit)) return;

        var travelled = 0f;
        var kept = 1f;
        if (BulletPenetration.Through(data, shot.Team, shot.Shooter, direction, hit, out var passage))
        {
            DrawPassage(hit, passage, direction, pellets);
            if (Net.HasRemotePeers) _holes = [hit.Point, passage.ExitPoint];
            if (!passage.HitsBehind) return;
            travelled = hit.Distance + passage.Thickness + BulletPenetration.Gap;
            kept = BulletPenetration.Factor(data, shot.Team);
            hit = passage.Behind;
        }

        // Whoever a client has hit is further on by now, and what flies off him is seen there.
        Ends[pellet] = hit.Point + LagRewind.Moved;
        Normals[pellet] = hit.Normal;
        var target = Hitbox.Resolve(hit.Collider, out var multiplier, out var head);
        if (target.Exists() && target.team != shot.Team)
        {
            if (shot.Make.GoesThroughPlates && (multiplier < PlateMultiplier || IsPlate(hit.Collider)) && !CarriedShield.IsShield(hit.Collider)) multiplier = 1f;
            HitBody(shot, target, hit, direction, multiplier, head, travelled, kept);
            if (data.rewardPierce >= 1 && target.team != Team.Neutral && PierceOn(shot, direction, hit, travelled, target) is { } last) Ends[pellet] = last;
            Kinds[pellet] = (byte)(target.team == Team.Neutral ? PelletKind.Thing : PelletKind.Fighter);
            Surfaces[pellet] = target.team == Team.Neutral ? SurfaceLookup.Classify(hit.Collider) : SurfaceLookup.FromFlesh(hit.Collider, multiplier);
        }
        else
        {
            Kinds[pellet] = (byte)(!target.Exists() && LeavesMark(hit.Collider) ? PelletKind.Scenery : PelletKind.Thing);
            Surfaces[pellet] = SurfaceLookup.Classify(hit.Collider);
        }

        if (Net.IsServer && hit.Collider.Body is { Kinematic: false } loose) loose.AddAt(direction * Push, hit.Point);
    }

    private static bool IsPlate(Collider collider) => collider.Object.Get<Hitbox>() is { isPlate: true };

    /// <summary>Things that stay where they are keep the hole.</summary>
    private static bool LeavesMark(Collider collider) => collider.Object.Layer is Layers.Default or GameLayers.Planted && collider.Body is null;

    private static ShotFx Recorded(in Gunshot shot, int pellets) => new()
    {
        weapon = WeaponIndex(shot.Gun), muzzle = shot.Aim.Muzzle, forward = shot.Aim.Way, ends = Ends[..pellets], normals = Normals[..pellets], kinds = KindsToTell(pellets),
        suppressed = shot.Make.Suppressed, holes = _holes, shooter = shot.Shooter.Live()?.Get<NetworkObject>()?.ObjectId ?? 0,
    };

    private static byte[] KindsToTell(int pellets)
    {
        var kinds = Kinds[..pellets];
        for (var i = 0; i < pellets; i++)
            if ((PelletKind)kinds[i] == PelletKind.Fighter && Surfaces[i] == SurfaceType.Metal) kinds[i] = (byte)PelletKind.MetalFighter;
        return kinds;
    }

    private static ulong ShooterClient(SceneObject? owner) =>
        owner.Exists() && owner.Get<NetworkObject>() is { IsSpawned: true, OwnerId: not 0 } body ? body.OwnerId : NoClient;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _overflowWarned = false;
        _holes = [];
        SendShotToServer = null;
        BroadcastFx = null;
        Pending.Clear();
        Pierced.Clear();
        Registered = null;
    }
}

/// <summary>What a pellet ended in. Travels with the shot.</summary>
internal enum PelletKind : byte
{
    Nothing,

    /// <summary>Something that moves or breaks, or an ally.</summary>
    Thing,

    Fighter,

    /// <summary>A wall or the ground: a hole may stay.</summary>
    Scenery,

    /// <summary>Only on the way to others: a fighter who is of metal there. Whoever flies is elsewhere by the time that they could look.</summary>
    MetalFighter,
}
