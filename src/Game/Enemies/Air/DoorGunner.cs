namespace Quellor;

/// <summary>A man in a chopper's door. He turns to whom he aims at, lights him with a green laser, and falls out when he is shot.</summary>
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
    private Vector3 _shownAim;
    private float _yaw, _lean;
    private int _seat;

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

    internal void AimAt(Combatant? target)
    {
        if (!IsAlive) return;
        _target = target;
        if (target is null) _laser?.Hide();
        else
        {
            _shownAim = target.ChestPoint;
            if (target == PlayerCombat.Local.Live()?.Object.Get<Combatant>()) Warn();
        }
    }

    internal void ShowShot()
    {
        if (!IsAlive) return;
        Fx.WorldMuzzleFlash(Muzzle, Transform.Forward, null, false);
        AudioPlayer.Cue3D("Guns/dmr__far", Sfx.HeavyShot, Muzzle, 1f, 0.8f, 160f);
    }

    /// <summary>The chopper goes down with him.</summary>
    internal void Leave()
    {
        AimAt(null);
        IsAlive = false;
        DropVolumes();
    }

    protected override void OnCreated()
    {
        _rest = Transform.LocalRotation;
        _flight = _ship.Object.Get<KiteFlight>();
        if (!_flight.Exists()) return;
        _health = Object.Add<Health>(health => (health.team, health.IsMirror) = (Team.Enemies, !Net.IsServer));
        _health.ResetFull(90f);
        _volumes =
        [
            HitVolumes.Add<CapsuleCollider>("SeatBody", Transform, Transform.TransformPoint(new Vector3(0f, 0.32f, 0.1f)), Transform.Rotation, new(_health, GameLayers.Enemy), static body => (body.Radius, body.Height) = (0.3f, 0.95f)),
            HitVolumes.Add<SphereCollider>("SeatHead", Transform, Transform.TransformPoint(new Vector3(0f, 0.78f, 0.13f)), Transform.Rotation, new(_health, GameLayers.Enemy, IsHead: true), static head => head.Radius = 0.16f),
        ];
        _laser = new LaserBeam(Transform, "DoorLaser", Green);
    }

    protected override void OnLateUpdate()
    {
        if (!IsAlive || !_flight.Exists()) return;
        if (_flight.HasFallen(_seat))
        {
            Fall();
            return;
        }

        var delta = Clock.Delta;
        var (yaw, lean) = (0f, 0f);
        if (_target.Live() is { } target)
        {
            _shownAim = Vector3.Lerp(_shownAim, target.ChestPoint, Maths.Approach(14f, delta));
            var way = Vector3.Transform(Transform.Parent!.InverseTransformPoint(_shownAim) - Transform.LocalPosition, Quaternion.Conjugate(_rest));
            yaw = Math.Clamp(Look.YawOf(way), -MostTurn, MostTurn);
            lean = Math.Clamp(MathF.Atan2(-way.Y, way.Flat().Length()) * Maths.RadiansToDegrees - 8f, -12f, MostLean);
        }

        (_yaw, _lean) = (Maths.MoveTowards(_yaw, yaw, Turns * delta), Maths.MoveTowards(_lean, lean, Leans * delta));
        Transform.LocalRotation = _rest * Look.Yaw(_yaw) * Look.Euler(_lean, 0f);
        if (_target.Exists()) _laser?.Show(Muzzle, _shownAim + (_shownAim - Muzzle).Direction() * 20f, 0.9f, 1f, dot: true);
    }

    private static void Warn()
    {
        if (Clock.Time < _nextWarning) return;
        _nextWarning = Clock.Time + WarnsEvery;
        PlayerHud.Local.Live()?.ShowToast("SNIPER LASER ON YOU - BREAK LINE OF SIGHT");
        AudioPlayer.Cue2D("UI/lock__warn", Sfx.Beep, 0.6f, 2.1f, 1.45f);
    }

    /// <summary>The figure in the seat gives way to a body that tumbles down.</summary>
    private void Fall()
    {
        Leave();
        var (place, outwards) = (Transform.Position, Transform.Forward);
        AudioPlayer.Cue3D("Voice/death__enemy", Sfx.Downed, place, 0.9f, 1f, 80f);
        var holder = new SceneObject("Fallen gunner");
        holder.Transform.SetPose(place + outwards * 0.7f - Vector3.UnitY * 0.9f, Look.Along(outwards.Flat()));
        var figure = new ArmedBody.Figure(GunHold.AtCheek, (ulong)Id);
        if (ArmedBody.Create(holder.Transform, ArtRegistry.I?.Character(EnemyRole.Marksman, Id), figure)?.Fall(Vector3.Zero, priority: true) is { } body)
            body.Hit(holder.Transform.Position + Vector3.UnitY * 1.3f, (outwards + Vector3.UnitY * 0.3f).Direction(), 120f, headshot: false);
        holder.Destroy(0.1f);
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
