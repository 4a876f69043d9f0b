namespace Quellor;

/// <summary>Stops bullets for the man behind a heavy gun.</summary>
public sealed class GunShield : Component;

/// <summary>
/// A heavy gun with a shield on a tripod. It is put together in six seconds, follows whoever mans it, droops without him and falls to pieces long
/// after its crew. Each peer has its own.
/// </summary>
public sealed class HeavyGun : StandingThing
{
    /// <summary>Seconds that its crew works on it, and in which one sees it come together.</summary>
    internal const float SetupSeconds = 6f;

    /// <summary>Where the two of a crew stand, as the gun sees them.</summary>
    internal static readonly Vector3 GunnerAt = new(0f, 0f, -0.72f), LoaderAt = new(-0.72f, 0f, -0.62f);

    /// <summary>Metres within which somebody belongs to it.</summary>
    private const float Manned = 3f, Watched = 12f;

    private const float GunFrom = 0.45f, ShieldFrom = 0.8f, LevelBy = 0.75f;
    private const float ForgottenAfter = 12f, LiesFor = 40f;

    /// <summary>Degrees: how far it turns to either side and tips, and how it hangs when nobody holds it.</summary>
    private const float TurnsBy = 30f, Highest = -12f, Lowest = 14f, Unheld = 12f, Loose = 38f, Folded = 35f;

    private const float TurnRate = 140f, TipRate = 90f, DroopRate = 40f;

    /// <summary>What is left of a bullet that strikes the shield.</summary>
    private const float ShieldWorth = 0.01f;

    private static readonly Announcement<(int id, Vector3 at, Degrees yaw, State state)> Placed = new(SendTo.Everyone, it => Create(it.id, it.at, it.yaw, it.state));
    private static readonly Announcement<(int id, State state)> Changed = new(SendTo.Everyone, it => Find(it.id)?.Turn(it.state));
    private static readonly List<HeavyGun> Live = new(2);

    private int _id;
    private State _state;
    private float _age, _yaw, _tip, _droop, _alone, _baseYaw;
    private int _clanks;
    private Transform? _gun, _shield, _muzzle, _gripL, _gripR;
    private SceneObject? _cover;
    private Hitbox? _coverBox;

    private enum State : byte { Setup, Ready, Dead }

    public bool IsReady => _state == State.Ready;

    public Vector3 Muzzle => Place(_muzzle);

    /// <summary>Where its shots come out.</summary>
    public Transform? MuzzlePart => _muzzle.Live();

    /// <summary>Where somebody at its left feeds the belt.</summary>
    public Vector3 Belt => _gun.Live()?.TransformPoint(new Vector3(-0.20f, 0.16f, 0f)) ?? Place(null);

    public Vector3 GripLeft => Place(_gripL);

    public Vector3 GripRight => Place(_gripR);

    /// <summary>The one that somebody here mans or sets up.</summary>
    public static HeavyGun? Near(Vector3 point)
    {
        HeavyGun? nearest = null;
        var least = Manned * Manned;
        foreach (var gun in Live)
            if (gun._state != State.Dead && Vector3.DistanceSquared(gun.Transform.Position, point) is var away && away < least) (nearest, least) = (gun, away);
        return nearest;
    }

    /// <summary>Host: its crew begins to put it together.</summary>
    internal static void Place(int id, Vector3 at, float yaw) => Placed.Send((id, at, yaw, State.Setup));

    /// <summary>Host: it can fire.</summary>
    internal static void MakeReady(int id) => Changed.Send((id, State.Ready));

    /// <summary>Host: nobody is left who knows how.</summary>
    internal static void GiveUp(int id) => Changed.Send((id, State.Dead));

    protected override void ShowTo(ulong newcomer)
    {
        if (_state != State.Dead) Placed.Send((_id, Transform.Position, _baseYaw, _state), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Live.Add(this);
        if (Templates.Find("HeavyGun")?.Spawn(Transform.Position, Transform.Rotation, Transform) is not { } model) return;
        (_gun, _shield, _muzzle) = (model.Transform.FindDeep("Gun"), model.Transform.FindDeep("Shield"), model.Transform.FindDeep("Muzzle"));
        (_gripL, _gripR) = (model.Transform.FindDeep("GripLeft"), model.Transform.FindDeep("GripRight"));
    }

    protected override void OnDestroyed()
    {
        Live.Remove(this);
        if (_cover.Exists()) _cover.Destroy();
    }

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        _age += delta;
        var gunner = IsReady ? Crewman(Manned, mans: true) : null;
        if (_state == State.Setup) ShowSetup(Maths.Clamp01(_age / SetupSeconds));
        else _droop = Maths.MoveTowards(_droop, _state == State.Dead ? Loose : gunner is null ? Unheld : 0f, (_state == State.Dead ? TipRate : DroopRate) * delta);
        if (gunner is not null)
        {
            _yaw = Maths.MoveTowards(_yaw, Math.Clamp(Maths.DeltaAngle(_baseYaw, Look.YawOf(gunner.Transform.Forward)), -TurnsBy, TurnsBy), TurnRate * delta);
            _tip = Maths.MoveTowards(_tip, Math.Clamp(gunner.AimPitch, Highest, Lowest), TipRate * delta);
        }

        if (_gun.Exists()) _gun.LocalRotation = Look.Euler(_tip + _droop, _yaw);
        Shield(gunner);
        _alone = _state == State.Dead || Crewman(Watched, mans: false) is not null ? 0f : _alone + delta;
        if (_alone > ForgottenAfter) Turn(State.Dead);
        if (_state == State.Dead && _age > LiesFor) Object.Destroy();
    }

    private static HeavyGun? Find(int id) => Live.Find(gun => gun._id == id);

    private static void Create(int id, Vector3 at, float yaw, State state)
    {
        if (Find(id) is not null) return;
        if (Physics.Ray(at + Vector3.UnitY * 1.5f, -Vector3.UnitY, 4f, Combatant.EnvMask, out var ground)) at = ground.Point;
        var place = new SceneObject("HeavyGun");
        place.Transform.SetPose(at, Look.Yaw(yaw));
        var gun = place.Add<HeavyGun>(made => (made._id, made._baseYaw) = (id, yaw));
        if (state == State.Setup)
        {
            Clank(at);
            // Now is the time to break it up.
            CinematicDirector.I?.ArrowAt(gun.Crewman(Watched, mans: false)?.Combatant);
        }
        else gun.Turn(state);
        gun.OnUpdate();
    }

    private static void Clank(Vector3 at) => AudioPlayer.Cue3D("Weapons/heavygun__clank", Sfx.ArmorHit, at + Vector3.UnitY * 0.6f, 1f, 0.6f, 80f);

    private void Turn(State state)
    {
        if (state <= _state) return;
        (_state, _age) = (state, 0f);
        ShowParts(gun: true, shield: true);
        if (state == State.Ready) AudioPlayer.Cue3D("Weapons/heavygun__ready", Sfx.BoltRack, Muzzle, 1f, 0.7f, 80f);
    }

    /// <summary>First the tripod stands, then the gun swings up on it, then its shield.</summary>
    private void ShowSetup(float done)
    {
        ShowParts(done >= GunFrom, done >= ShieldFrom);
        _droop = Folded * (1f - Maths.Clamp01((done - GunFrom) / (LevelBy - GunFrom)));
        var steps = done < GunFrom ? 0 : done < ShieldFrom ? 1 : 2;
        if (_clanks >= steps) return;
        _clanks = steps;
        Clank(Transform.Position);
    }

    private void ShowParts(bool gun, bool shield)
    {
        if (_gun.Exists() && _gun.Object.ActiveSelf != gun) _gun.Object.SetActive(gun);
        if (_shield.Exists() && _shield.Object.ActiveSelf != shield) _shield.Object.SetActive(shield);
    }

    private EnemyAI? Crewman(float within, bool mans)
    {
        EnemyAI? nearest = null;
        var least = within * within;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.Archetype is not { role: EnemyRole.GunCrew } || enemy.IsDead || (mans && !enemy.IsRevealed)) continue;
            var away = Vector3.DistanceSquared(enemy.Transform.Position, Transform.Position);
            if (away < least) (nearest, least) = (enemy, away);
        }

        return nearest;
    }

    /// <summary>What strikes it strikes the gunner, but hardly hurts him.</summary>
    private void Shield(EnemyAI? gunner)
    {
        if (gunner is null)
        {
            if (_cover.Exists()) _cover.SetActive(false);
            return;
        }

        if (!_cover.Exists())
        {
            var size = new Vector3(2f * LateSquads.ShieldHalfW, LateSquads.ShieldTop - LateSquads.ShieldBottom, 0.06f);
            _cover = new SceneObject("GunShield", Transform) { Layer = GameLayers.Enemy };
            _coverBox = _cover.Add<Hitbox>(box => (box.owner, box.multiplier) = (gunner.Health!, ShieldWorth));
            _cover.Add<BoxCollider>(box => box.Size = size);
            _cover.Add<GunShield>();
        }

        _coverBox!.owner = gunner.Health!;
        _cover.SetActive(true);
        var turn = Look.Yaw(_yaw);
        _cover.Transform.SetLocalPose(Vector3.Transform(new Vector3(0f, (LateSquads.ShieldTop + LateSquads.ShieldBottom) / 2f, LateSquads.ShieldZ), turn), turn);
    }

    private Vector3 Place(Transform? part) => part.Live()?.Position ?? Transform.TransformPoint(new Vector3(0f, LateSquads.MuzzleY, 0f));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
