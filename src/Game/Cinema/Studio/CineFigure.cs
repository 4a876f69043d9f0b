namespace Quellor;

/// <summary>Somebody on a <see cref="CineStage"/>: a companion or a player, as the match shows him. He stands, walks, turns and aims as the scene says.</summary>
public sealed class CineFigure : Component
{
    /// <summary>Metres a second.</summary>
    public const float WalkSpeed = 1.45f;

    /// <summary>Degrees a second, on the way and while standing.</summary>
    private const float TurnsWalking = 300f, TurnsStanding = 240f;

    /// <summary>Metres before the mark at which he begins to turn as he will stand.</summary>
    private const float TurnsFrom = 0.7f;

    /// <summary>Metres above the feet from which a gun at the cheek aims.</summary>
    private const float EyeHeight = 1.5f, CrouchedBy = 0.45f;

    /// <summary>Degrees that the gun sinks while there is nothing to aim at.</summary>
    private const float AtEase = 4f;

    /// <summary>A player who has nothing to fear for the moment.</summary>
    private static readonly ArmedBody.Figure AtRest = new(GunHold.AtCheek, 7, Manner: new Manner { GunTurn = Look.Euler(36f, -34f, 4f), GunAt = new(-0.02f, -0.22f, 0.02f) });

    private static readonly Color Shade = new(0.045f, 0.05f, 0.055f);

    private CineStage _stage = null!;
    private PlayerBody _body = null!;
    private Vector3? _target;
    private Vector3? _aim;
    private float _speed;
    private float? _faces;
    private int _gun, _attachments, _camo;
    private bool _silhouette;

    /// <summary>Bits of <see cref="PlayerNet"/>, such as <see cref="PlayerNet.StanceCrouch"/>.</summary>
    public int Stance { get; set; }

    /// <summary>He fires with each frame in which this is set.</summary>
    public bool Fires { get; set; }

    /// <summary>Where a shot leaves his gun, on the stage.</summary>
    public Vector3 Muzzle => _stage.Root.InverseTransformPoint(_body.Muzzle.Live()?.Position ?? Transform.TransformPoint(new Vector3(0.1f, 1.4f, 0.6f)));

    public WeaponData? Gun => Ballistics.WeaponByIndex(_gun);

    public bool Arrived => _target is null;

    /// <summary>On the stage.</summary>
    public Vector3 Place => Transform.LocalPosition;

    public static CineFigure Companion(CineStage stage, CompanionKind kind)
    {
        var who = CompanionDefs.Get(kind);
        return Create(stage, who.displayName, one => CompanionLook.Dress(one, who), MenuCine.CompanionWeapon(who));
    }

    /// <param name="outfit">See <see cref="OutfitDefs"/>.</param>
    public static CineFigure Player(CineStage stage, byte outfit, WeaponData? gun) =>
        Create(stage, "Player", one => one.Add<PlayerBody>(body => (body.outfit, body.figure) = (outfit, AtRest)), gun);

    /// <summary>Is there from this moment on, and walks nowhere.</summary>
    public void Stand(Vector3 at, float yaw)
    {
        Transform.SetLocalPose(at, Look.Yaw(yaw));
        (_target, _faces) = (null, yaw);
        _stage.Changed();
    }

    /// <param name="yaw">In which he stands there; null for the way that he came.</param>
    public void WalkTo(Vector3 mark, float? yaw = null, float speed = WalkSpeed)
    {
        if (!MenuCine.Live && yaw is { } stands) Stand(mark, stands);
        else (_target, _faces, _speed) = (mark, yaw, speed);
    }

    /// <summary>Turns there, unless he walks.</summary>
    public void Face(float yaw) => _faces = yaw;

    /// <summary>Puts the gun up and points it there; null takes it down.</summary>
    public void AimAt(Vector3? point)
    {
        _aim = point;
        Stance = point is null ? Stance & ~PlayerNet.StanceAds : Stance | PlayerNet.StanceAds;
        _stage.Changed();
    }

    public void Take(WeaponData? gun, int attachments = 0, int camo = 0)
    {
        (_gun, _attachments, _camo) = (Ballistics.WeaponIndex(gun), attachments, camo);
        _stage.Changed();
    }

    /// <summary>See <see cref="OutfitDefs"/>.</summary>
    public void Wear(byte outfit)
    {
        _body.outfit = outfit;
        _stage.Changed();
    }

    /// <summary>Nobody knows yet who it will be.</summary>
    public void Darken() => _silhouette = true;

    protected override void OnUpdate()
    {
        Move(Clock.Delta);
        _body.Preview = new PlayerBody.State(Stance, Pitch(), _gun, _attachments, Acts: new HandActs(Fires: Fires), Camo: _camo);
    }

    protected override void OnLateUpdate()
    {
        if (!_silhouette) return;
        var parts = new List<Renderer>();
        Object.GetInChildren(parts);
        if (parts.Count == 0) return;
        BodyTint.Rest(parts, Shade);
        _silhouette = false;
    }

    private static CineFigure Create(CineStage stage, string name, Action<SceneObject> dress, WeaponData? gun)
    {
        using var _ = stage.Enter();
        var one = new SceneObject(name, stage.Root);
        dress(one);
        var figure = one.Add<CineFigure>(made => (made._stage, made._gun) = (stage, Ballistics.WeaponIndex(gun)));
        figure._body = one.Get<PlayerBody>()!;
        figure.OnUpdate();
        stage.Changed();
        return figure;
    }

    private float Pitch()
    {
        if (_aim is not { } aim) return AtEase;
        var eyes = Place + Vector3.UnitY * (EyeHeight - ((Stance & PlayerNet.StanceCrouch) != 0 ? CrouchedBy : 0f));
        return -MathF.Atan2(aim.Y - eyes.Y, (aim - eyes).Flat().Length()) * Maths.RadiansToDegrees;
    }

    private void Move(float delta)
    {
        if (_target is not { } target)
        {
            if ((_aim is { } aim ? Look.YawOf(aim - Place) : _faces) is { } yaw) Turn(yaw, TurnsStanding * delta);
            return;
        }

        var way = (target - Place).Flat();
        var (left, step) = (way.Length(), _speed * delta);
        if (left <= Math.Max(step, 0.02f))
        {
            Transform.LocalPosition = target with { Y = Place.Y };
            _target = null;
            return;
        }

        Transform.LocalPosition += way * (step / left);
        var heading = Look.YawOf(way);
        if (_faces is { } faces) heading += Maths.DeltaAngle(heading, faces) * Maths.Clamp01(1f - left / TurnsFrom);
        Turn(heading, TurnsWalking * delta);
    }

    private void Turn(float yaw, float most) => Transform.LocalRotation = Look.Yaw(Maths.MoveTowardsAngle(Look.YawOf(Transform.LocalRotation.Forward()), yaw, most));
}
