namespace Quellor;

/// <summary>
/// A man in a chopper's door. He turns to whom he aims at. A rifleman lights his target with a green laser, and falls out when he is shot. A boss's
/// machine gunner needs no laser, as his bursts walk up to people, and what strikes him strikes the chopper: two lucky shots would disarm it otherwise.
/// </summary>
[Order(late: 14)]
public sealed class DoorGunner : Component
{
    /// <summary>Degrees a second, and how far he bends to aim down.</summary>
    private const float Turns = 150f, Leans = 75f, MostLean = 26f, MostTurn = 62f;

    private const float WarnsEvery = 4f;

    private static readonly Color Green = new(0.12f, 0.95f, 0.22f);
    private static float _nextWarning;

    private KiteGunship _ship = null!;
    private KiteFlight? _flight;
    private Health? _health;
    private Collider[] _volumes = [];
    private LaserBeam? _laser;
    private Combatant? _target;
    private Quaternion _rest;
    private Vector3 _aim, _shownAim;
    private float _yaw, _lean;
    private int _seat;
    private bool _aims, _wasSeen;

    public bool IsAlive { get; private set; } = true;

    /// <summary>The side of the chopper on which he sits: -1 or 1.</summary>
    public float Side { get; private set; }

    public Vector3 Muzzle => Transform.TransformPoint(new Vector3(0f, 0.435f, 1.04f));

    /// <summary>All men of a craft, in the order of their numbers; none when it has no seats.</summary>
    internal static DoorGunner[] Seat(Airframe craft, KiteGunship ship)
    {
        var men = new List<DoorGunner>();
        while (craft.Part(AircraftArt.Seat + men.Count) is { } seat)
            men.Add(seat.Object.Add<DoorGunner>(man => (man._ship, man._seat, man.Side) = (ship, men.Count, Math.Sign(seat.LocalPosition.X))));
        return [.. men];
    }

    /// <summary>Host: how much he takes, and who hears of his death.</summary>
    internal void Arm(float health, Action<DamageInfo> killed)
    {
        if (!_health.Exists()) return;
        _health.ResetFull(Math.Max(health, 1f));
        _health.Damaged.Listen(this, hit => _flight.Live()?.SeatHit(_seat, falls: _health is { Current: <= 0f }, hit));
        _health.Died.Listen(this, hit =>
        {
            _flight.Live()?.SeatFalls(_seat);
            killed(hit);
        });
    }

    /// <summary>On his side of the chopper, neither too far up nor round the corner, and in plain view.</summary>
    internal bool Sees(Combatant body)
    {
        var way = _ship.Transform.InverseTransformDirection(body.ChestPoint - Transform.Position);
        return AirUnitRules.InSeatArc(new Vector3(way.Z * Side, way.Y, way.X * Side)) && AirSpace.Sees(Muzzle, body);
    }

    /// <param name="target">Whoever moves there; null for a sentry, which other peers don't know as a fighter.</param>
    internal void AimAt(Vector3 at, Combatant? target)
    {
        if (!IsAlive) return;
        (_aims, _target, _aim, _shownAim) = (true, target, at, at);
        if (_laser is not null && target.Exists() && target == PlayerCombat.Local.Live()?.Object.Get<Combatant>()) Warn();
    }

    /// <summary>Aims at nobody any more.</summary>
    internal void Lower()
    {
        (_aims, _target) = (false, null);
        _laser?.Hide();
    }

    internal void ShowShot()
    {
        if (!IsAlive) return;
        Fx.WorldMuzzleFlash(Muzzle, Transform.Forward, null, false);
        AudioPlayer.Cue3D("Guns/dmr__far", Sfx.HeavyShot, Muzzle, 1f, 0.8f, 160f);
    }

    /// <summary>A guest hears of a hit that the host has counted.</summary>
    internal void ShowHit(DamageInfo hit, bool falls)
    {
        if (!_health.Exists()) return;
        hit.attackerTeam = Team.Players;
        if (falls) _health.MirrorFall(hit);
        _health.MirrorDamage(hit);
    }

    /// <summary>The chopper goes down with him.</summary>
    internal void Leave()
    {
        Lower();
        IsAlive = false;
        DropVolumes();
    }

    protected override void OnCreated()
    {
        _rest = Transform.LocalRotation;
        _flight = _ship.Object.Get<KiteFlight>();
        if (!_flight.Exists()) return;
        var isOwn = _flight.Object.Get<BossMove>() is null;
        if (isOwn)
        {
            _health = Object.Add<Health>(health => (health.team, health.IsMirror) = (Team.Enemies, !Net.IsServer));
            _health.ResetFull(90f);
            _laser = new LaserBeam(Transform, "DoorLaser", Green);
        }

        var struck = isOwn ? _health : _flight.Enemy.Health;
        _volumes =
        [
            HitVolumes.Add<CapsuleCollider>("SeatBody", Transform, Transform.TransformPoint(new Vector3(0f, 0.32f, 0.1f)), Transform.Rotation, new(struck, GameLayers.Enemy), static body => (body.Radius, body.Height) = (0.3f, 0.95f)),
            HitVolumes.Add<SphereCollider>("SeatHead", Transform, Transform.TransformPoint(new Vector3(0f, 0.78f, 0.13f)), Transform.Rotation, new(struck, GameLayers.Enemy, IsHead: isOwn), static head => head.Radius = 0.16f),
        ];
    }

    protected override void OnLateUpdate()
    {
        if (!IsAlive || !_flight.Exists()) return;
        if (_flight.HasFallen(_seat))
        {
            // Who joins late finds his place empty.
            if (_wasSeen) Tumble();
            Vanish();
            return;
        }

        _wasSeen = true;
        var delta = Clock.Delta;
        var (yaw, lean) = (0f, 0f);
        if (_aims)
        {
            if (_target.Live() is { } target) _aim = target.ChestPoint;
            _shownAim = Vector3.Lerp(_shownAim, _aim, Maths.Approach(14f, delta));
            var way = Vector3.Transform(Transform.Parent!.InverseTransformPoint(_shownAim) - Transform.LocalPosition, Quaternion.Conjugate(_rest));
            yaw = Math.Clamp(Look.YawOf(way), -MostTurn, MostTurn);
            lean = Math.Clamp(MathF.Atan2(-way.Y, way.Flat().Length()) * Maths.RadiansToDegrees - 8f, -12f, MostLean);
        }

        (_yaw, _lean) = (Maths.MoveTowards(_yaw, yaw, Turns * delta), Maths.MoveTowards(_lean, lean, Leans * delta));
        Transform.LocalRotation = _rest * Look.Yaw(_yaw) * Look.Euler(_lean, 0f);
        if (_aims) _laser?.Show(Muzzle, _shownAim + (_shownAim - Muzzle).Direction() * 20f, 0.9f, 1f, dot: true);
    }

    private void Warn()
    {
        if (Clock.Time < _nextWarning) return;
        _nextWarning = Clock.Time + WarnsEvery;
        PlayerHud.Local.Live()?.ShowToast("SNIPER LASER ON YOU - BREAK LINE OF SIGHT", outdated: () => !_aims);
        AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.6f, 2.1f, 1.45f);
    }

    /// <summary>A body falls out of the door.</summary>
    private void Tumble()
    {
        var (place, outwards) = (Transform.Position, Transform.Forward);
        AudioPlayer.Cue3D("Voice/death__enemy", Sfx.Downed, place, 0.9f, 1f, 80f);
        var holder = new SceneObject("Fallen gunner");
        holder.Transform.SetPose(place + outwards * 0.7f - Vector3.UnitY * 0.9f, Look.Along(outwards.Flat()));
        if (ArmedBody.Create(holder.Transform, ArtRegistry.I?.Character(EnemyRole.Marksman, Id), new ArmedBody.Figure(GunHold.AtCheek, (ulong)Id)) is { } man)
        {
            man.Take(man.Make(EnemyLoadout.Looks(GameAssets.I?.Enemy(EnemyRole.Marksman)?.weapon), twoHanded: true));
            man.BeginFrame(0f);
            man.Puppet.PlaceGun(man.GunOffset(carried: 0f), 1f);
            man.Puppet.ApplyAnimated(man.Hold(outwards));
            man.Fall(Vector3.Zero, priority: true)?.Hit(holder.Transform.Position + Vector3.UnitY * 1.3f, (outwards + Vector3.UnitY * 0.3f).Direction(), 120f, headshot: false);
        }

        holder.Destroy(0.1f);
    }

    private void Vanish()
    {
        Leave();
        foreach (var part in Transform.Children.ToArray()) part.Object.DestroyNow();
        if (Object.Get<MeshRenderer>() is { } figurine) figurine.Enabled = false;
    }

    private void DropVolumes()
    {
        foreach (var volume in _volumes)
            if (volume.Exists()) volume.Object.DestroyNow();
        _volumes = [];
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _nextWarning = 0f;
}
