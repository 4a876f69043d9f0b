namespace Quellor;

/// <summary>
/// A sentry as every peer has it: what is seen, heard and hit of it. On the host it is turned by the <see cref="Sentry"/> that decides; a
/// client's copy follows what the host says. While it is carried it is switched off.
/// </summary>
public sealed partial class SentryView : Component
{
    public const float MaxHealth = 900f;

    /// <summary>Metres above the ground on which the gun tilts, and from there to a muzzle that the model doesn't tell.</summary>
    public const float PivotHeight = 1.1f, MuzzleAhead = 0.86f;

    /// <summary>Metres above or below within which two stand side by side.</summary>
    private const float SameFloor = 1.5f;

    private const float HitRadius = 0.38f, HitHeight = 1.4f, ObstacleRadius = 0.3f;

    /// <summary>Seconds in which a client's copy turns to where the host's looks. The next news comes sooner, so it never waits in between.</summary>
    private const float FollowTime = 0.15f;

    private static readonly List<SentryView> Standing = new(8);

    private Transform _yawPivot = null!, _pitchPivot = null!, _muzzle = null!;
    private Combatant? _body;
    private bool _decides;
    private float _yaw, _pitch, _wantedYaw, _wantedPitch, _turnRate, _tiltRate;

    /// <summary>Those that stand, on this peer.</summary>
    public static IReadOnlyList<SentryView> All => Standing;

    public static bool AnyLive => Standing.Count > 0;

    /// <summary>One for each of its player's.</summary>
    public int SentryId { get; private set; }

    /// <summary>Lobs grenades.</summary>
    public bool Grenade { get; private set; }

    public bool Armored { get; private set; }

    /// <summary>Has a target.</summary>
    public bool Locked { get; private set; }

    public bool Carried => !Object.ActiveSelf;

    public Health Health { get; private set; } = null!;

    /// <summary>Share of its health.</summary>
    public float Fraction => Maths.Clamp01(Health.Fraction);

    /// <summary>What players read.</summary>
    public int Percent => (int)MathF.Ceiling(Fraction * 100f);

    public float FacingYaw => _yaw;

    public Vector3 MuzzlePosition => _muzzle.Position;

    public Vector3 AimForward => _pitchPivot.Forward;

    public static SentryView Create(int id, Vector3 at, float yaw, bool decides, bool grenade)
    {
        var made = new SceneObject($"{(grenade ? "GrenadeSentry" : "Sentry")}_{id}") { Layer = GameLayers.Ally };
        made.Transform.SetPose(at, Look.Yaw(yaw));
        var model = Templates.Find(ModelOf(grenade))?.Spawn(at, Look.Yaw(yaw), made.Transform) ?? new SceneObject("Model", made.Transform);
        var capsule = made.Add<CapsuleCollider>();
        (capsule.Radius, capsule.Height, capsule.Center) = (HitRadius, HitHeight, Vector3.UnitY * (HitHeight * 0.5f));
        var health = made.Add<Health>(body => (body.team, body.max, body.IsMirror) = (Team.Players, MaxHealth, !decides));
        if (decides)
        {
            made.Add<NavigationObstacle>(pillar => (pillar.Center, pillar.Size, pillar.Round) = (Vector3.UnitY * (HitHeight * 0.5f), new Vector3(2f * ObstacleRadius, HitHeight, 2f * ObstacleRadius), true));
            made.Add<Combatant>(body => (body.health, body.isStructure, body.chestHeight, body.callsign) = (health, true, 1f, grenade ? "Grenade Sentry" : "Sentry"));
        }

        var sentry = made.Add<SentryView>(view => (view.SentryId, view.Grenade, view.Health, view._decides, view._body) = (id, grenade, health, decides, made.Get<Combatant>()));
        sentry._yawPivot = Part(model.Transform, "Yaw", Vector3.UnitY * 0.95f);
        sentry._pitchPivot = Part(sentry._yawPivot, "Pitch", Vector3.UnitY * 0.15f);
        sentry._muzzle = Part(sentry._pitchPivot, "Muzzle", Vector3.UnitZ * MuzzleAhead);
        sentry.Face(yaw, 0f);
        sentry.BuildLights();
        Rattle(at);
        return sentry;
    }

    public static string ModelOf(bool grenade) => grenade ? "GrenadeSentry" : "SentryGun";

    public static string ArmorOf(bool grenade) => ModelOf(grenade) + "Armor";

    /// <summary>Another stands too close to this place.</summary>
    public static bool Crowded(Vector3 at, float radius)
    {
        foreach (var sentry in Standing)
        {
            var away = sentry.Transform.Position - at;
            if (Math.Abs(away.Y) <= SameFloor && away.Flat().LengthSquared() <= radius * radius) return true;
        }

        return false;
    }

    /// <summary>Host: turned there now.</summary>
    public void Pose(float yaw, float pitch, Combatant? target)
    {
        (_yaw, _pitch, Locked) = (yaw, pitch, target.Exists());
        if (_body.Exists()) _body.engaging = target;
        Turn();
    }

    /// <summary>Client: what the host says of it.</summary>
    public void Follow(float yaw, float pitch, bool locked, int hp)
    {
        (_wantedYaw, _wantedPitch, Locked) = (yaw, pitch, locked);
        (_turnRate, _tiltRate) = (Math.Abs(Maths.DeltaAngle(_yaw, yaw)) / FollowTime, Math.Abs(pitch - _pitch) / FollowTime);
        MirrorHp(hp);
    }

    public void MirrorHp(int hp)
    {
        if (Health.IsMirror) Health.Mirror(Health.max, Math.Clamp(hp, 0f, Health.max), 0f, downed: false, dead: false);
    }

    public void PickUp()
    {
        Locked = false;
        if (_body.Exists()) _body.engaging = null;
        Object.SetActive(false);
    }

    public void PutDown(Vector3 at, float yaw)
    {
        Transform.SetPose(at, Look.Yaw(yaw));
        Locked = false;
        Face(yaw, 0f);
        Object.SetActive(true);
        Rattle(at);
    }

    /// <summary>Plates for as long as it stands: twice the health, and a shield before the gun.</summary>
    /// <param name="heard">False for somebody who only now hears that it has them.</param>
    public void FitArmor(bool heard)
    {
        if (Armored) return;
        Armored = true;
        var (max, hp) = (SentryArmorRules.ArmoredMax(Health.max), SentryArmorRules.FittedHp(Health.Current, Health.max));
        if (Health.IsMirror)
        {
            Health.Mirror(max, hp, 0f, downed: false, dead: false);
        }
        else
        {
            Health.max = max;
            Health.ServerSetCurrent(hp);
            Health.HitScale.Hold(this, hit => hit.kind == DamageKind.Bullet ? SentryArmorRules.HitScale(hit.direction.LengthSquared() > 0.000001f ? hit.direction : hit.point - hit.origin, _yaw) : 1f);
        }

        if (_body.Exists()) _body.callsign = "Armored " + _body.callsign;
        Wear(_yawPivot, _pitchPivot, Grenade);
        if (heard) AudioPlayer.Cue3D("GunMech/rack__rifle", Sfx.BoltRack, Chest, 0.7f, 0.6f, 30f);
    }

    /// <summary>Mounts the plates on a model's pivots.</summary>
    public static void Wear(Transform yawPivot, Transform pitchPivot, bool grenade)
    {
        if (Templates.Find(ArmorOf(grenade))?.Spawn() is not { } armor) return;
        Mount("ArmorYaw", yawPivot);
        Mount("ArmorPitch", pitchPivot);
        armor.Destroy();

        void Mount(string name, Transform pivot)
        {
            if (armor.Transform.Find(name) is not { } plates) return;
            plates.SetParent(pivot, keepWorld: false);
            plates.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        }
    }

    /// <param name="destroyed">It blows up; otherwise it is just gone.</param>
    public void Remove(bool destroyed)
    {
        if (destroyed)
        {
            Fx.Explosion(Chest, Fx.BlastKind.Small, 0.8f);
            Fx.Impact(Chest, Vector3.UnitY, SurfaceType.Metal, decal: false, -Vector3.UnitY, 1.6f, silent: true);
            Fx.Impact(Chest + Vector3.UnitY * 0.1f, AimForward, SurfaceType.Metal, decal: false, -AimForward, 1.6f, silent: true);
            AudioPlayer.Play3D(Sfx.Explosion, Chest, 0.45f, 1.5f, 60f);
            AudioPlayer.Cue3D("Device/sentry__off", Sfx.Beep, Chest, 0.35f, 0.5f, 30f);
        }

        Object.SetActive(false);
        Object.Destroy();
    }

    protected override void OnEnabled()
    {
        if (!Standing.Contains(this)) Standing.Add(this);
    }

    protected override void OnDisabled() => Standing.Remove(this);

    protected override void OnUpdate()
    {
        if (!_decides)
        {
            _yaw = Maths.MoveTowardsAngle(_yaw, _wantedYaw, Clock.Delta * _turnRate);
            _pitch = Maths.MoveTowards(_pitch, _wantedPitch, Clock.Delta * _tiltRate);
        }

        Work();
        Turn();
        Hum();
    }

    protected override void OnLateUpdate() => ShowLights();

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Standing.Clear();

    private Vector3 Chest => Transform.Position + Vector3.UnitY * PivotHeight;

    private static void Rattle(Vector3 at) => AudioPlayer.Play3D(Sfx.BoltRack, at + Vector3.UnitY, 0.7f, 0.8f, 30f);

    private static Transform Part(Transform parent, string name, Vector3 otherwise)
    {
        if (parent.Find(name) is { } part) return part;
        part = new SceneObject(name, parent).Transform;
        part.LocalPosition = otherwise;
        return part;
    }

    private void Face(float yaw, float pitch)
    {
        (_yaw, _wantedYaw, _heardYaw, _pitch, _wantedPitch) = (yaw, yaw, yaw, pitch, pitch);
        Turn();
    }

    private void Turn()
    {
        _yawPivot.Rotation = Look.Yaw(_yaw);
        _pitchPivot.LocalRotation = Look.Euler(_pitch + DipDegrees * Maths.SmoothStep(0f, 1f, _dip), 0f);
    }
}
