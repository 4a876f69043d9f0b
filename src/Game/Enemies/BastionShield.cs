namespace Quellor;

/// <summary>
/// The riot shield in front of an enemy. Bullets that strike it hardly hurt him; a blast makes him lower it, and he strikes with it.
/// It falls when he does.
/// </summary>
public sealed class BastionShield : Component
{
    /// <summary>Kilograms.</summary>
    public const float Mass = 9f;

    /// <summary>What is left of a bullet's damage.</summary>
    private const float Worth = 0.01f;

    private const float JoltW = 22f, MostJolt = 6f;
    private const float ThrustOut = 0.1f, ThrustTime = 0.35f;
    private const float ClinkGap = 0.07f;

    private static readonly Vector3 Size = new(0.64f, 1.42f, 0.09f);

    private static readonly Hold
        Up = new(new(-0.07f, 0.3f, 0.42f), new(-5f, 0f, 0f)),
        Lowered = new(new(-0.3f, -0.12f, 0.3f), new(42f, -35f, 38f)),
        DrawnBack = new(new(-0.05f, 0.28f, 0.36f), new(9f, 8f, 0f));

    private static readonly Vector3 Thrust = new(-0.04f, 0.28f, 0.74f);

    private EnemyAI? _bearer;
    private Transform? _grip;
    private DampedSpring3 _jolt;
    private float _dip, _wind;
    private float _thrustTime = -1f;
    private float _lastClink;

    private readonly record struct Hold(Vector3 At, Vector3 Angles)
    {
        public Quaternion Turn => Look.Euler(Angles);
    }

    /// <summary>Where the left hand holds it.</summary>
    public Vector3 HandlePoint => (_grip.Live() ?? Transform).Position;

    public static BastionShield Create(EnemyAI? bearer, Health? health, Transform hips)
    {
        var shield = new SceneObject("BastionShield", hips) { Layer = GameLayers.Enemy };
        shield.Transform.SetLocalPose(Up.At, Up.Turn);
        if (ArtRegistry.I?.riotShield is { } art) art.Spawn(shield.Transform.Position, shield.Transform.Rotation, shield.Transform).Transform.LocalScale = Vector3.One;
        if (health.Exists())
        {
            shield.Add<Hitbox>(box => (box.owner, box.multiplier) = (health, Worth));
            shield.Add<BoxCollider>(box => box.Size = Size);
        }

        return shield.Add<BastionShield>(made => (made._bearer, made._grip) = (bearer, shield.Transform.FindDeep("Grip")));
    }

    /// <summary>Armour-piercing rounds don't pierce it.</summary>
    public static bool IsShield(Collider? collider) => collider.Exists() && (collider.Object.Get<BastionShield>().Exists() || collider.Object.Get<GunShield>().Exists());

    /// <summary>Moves it for this frame.</summary>
    public void Pose(float delta)
    {
        var mind = _bearer.Live();
        _dip = mind is { ShieldDown: true } ? Maths.MoveTowards(_dip, 1f, 7f * delta) : Maths.MoveTowards(_dip, 0f, 2.8f * delta);
        Strike(mind is { MeleeWindingUp: true }, delta);

        var at = Vector3.Lerp(Up.At, DrawnBack.At, _wind);
        var turn = Quaternion.Slerp(Up.Turn, DrawnBack.Turn, _wind);
        if (_thrustTime >= 0f) at = Vector3.Lerp(at, Thrust, Maths.SmoothStep(0f, 1f, _thrustTime < ThrustOut ? _thrustTime / ThrustOut : 1f - (_thrustTime - ThrustOut) * 4f));
        var low = Maths.SmoothStep(0f, 1f, _dip);
        _jolt.Step(delta, JoltW);
        Transform.SetLocalPose(Vector3.Lerp(at, Lowered.At, low), Quaternion.Slerp(turn, Lowered.Turn, low) * Look.Euler(_jolt.x));
    }

    /// <summary>Whether a bullet struck its face. It shakes and rings then.</summary>
    public bool Deflects(in DamageInfo hit)
    {
        if (hit.kind != DamageKind.Bullet || hit.point.LengthSquared() < 0.0001f) return false;
        var at = Transform.InverseTransformPoint(hit.point);
        if (Math.Abs(at.X) > 0.37f || Math.Abs(at.Y) > 0.76f || Math.Abs(at.Z) > 0.2f) return false;
        var way = Transform.InverseTransformDirection(hit.direction).Direction();
        var push = way == Vector3.Zero ? -1f : way.Z;
        _jolt.Kick(new Vector3(at.Y > 0f ? -2.5f * push : 2.5f * push, at.X > 0f ? 2f * push : -2f * push, -3f * at.X), JoltW, MostJolt);
        if (Clock.Time - _lastClink <= ClinkGap) return true;
        _lastClink = Clock.Time;
        if (SoundBank.Named("Body/shield__hit") is { } clink) AudioPlayer.Play3D(clink, hit.point, 0.25f, Dice.Effects.Range(0.95f, 1.15f), 45f);
        else AudioPlayer.Play3D(Sfx.ArmorHit, hit.point, 0.5f, Dice.Effects.Range(1.1f, 1.4f), 45f);
        return true;
    }

    /// <summary>From now on it is a thing like any other. Gives its box.</summary>
    public Bounds LetGo()
    {
        Object.Get<Hitbox>()?.DestroyNow();
        Object.Get<BoxCollider>()?.DestroyNow();
        DestroyNow();
        return new Bounds(Size * -0.5f, Size * 0.5f);
    }

    /// <summary>He draws it back while he winds up, then it shoots forward.</summary>
    private void Strike(bool windingUp, float delta)
    {
        if (windingUp) _wind = Maths.MoveTowards(_wind, 1f, 4f * delta);
        else if (_wind >= 1f) (_wind, _thrustTime) = (0f, 0f);
        else _wind = Maths.MoveTowards(_wind, 0f, 6f * delta);
        if (_thrustTime < 0f) return;
        _thrustTime += delta;
        if (_thrustTime > ThrustTime) _thrustTime = -1f;
    }
}
