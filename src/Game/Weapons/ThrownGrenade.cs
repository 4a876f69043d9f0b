namespace Quellor;

/// <summary>
/// A grenade on its way: it bounces, rolls out and beeps before it goes off. Every peer flies a copy of its own; only the one that decides
/// goes off, and tells the others where.
/// </summary>
public sealed class ThrownGrenade : Component
{
    public const float Fuse = 2.2f, FlashFuse = 1.5f;

    private const float Radius = 0.07f, Lift = 0.08f, Bounce = 0.38f, SettleSpeed = 0.8f, FloorSlope = 0.6f;
    private const float BeepBefore = 0.9f, BeepEvery = 0.3f, BeepRange = 20f, BounceRange = 25f;

    /// <summary>Seconds after its fuse in which a copy waits for word of the blast.</summary>
    private const float WaitsForWord = 1.5f;

    /// <summary>Degrees a second while it flies.</summary>
    private static readonly Vector3 Tumble = new(540f, 180f, 0f);

    private Action<ThrownGrenade, Vector3>? _onDetonate;
    private Transform _model = null!;
    private Vector3 _velocity;
    private float _age;
    private float _fuse = Fuse;
    private float _beepTimer;
    private bool _decides;

    public int GrenadeId { get; private set; }

    /// <summary>Beeps, and soldiers run from it.</summary>
    public bool Lethal { get; private set; } = true;

    /// <summary>Window panes throw it back instead of breaking.</summary>
    public bool SolidGlass { get; set; }

    public bool Settled { get; private set; }

    public float FuseLeft => Math.Max(0f, _fuse - _age);

    /// <param name="cooked">Seconds that it was held with the pin out.</param>
    public static ThrownGrenade Spawn(int id, Vector3 origin, Vector3 velocity, bool decides, Action<ThrownGrenade, Vector3>? onDetonate, float cooked = 0f)
    {
        var grenade = Create($"Frag_{id}", "FragGrenade", id, origin, velocity, decides, onDetonate);
        grenade._age = Math.Clamp(cooked, 0f, Fuse);
        return grenade;
    }

    public static ThrownGrenade SpawnFlash(int id, Vector3 origin, Vector3 velocity, bool decides, Action<ThrownGrenade, Vector3>? onDetonate)
    {
        var grenade = Create($"Flash_{id}", "StunGrenade", id, origin, velocity, decides, onDetonate);
        (grenade._fuse, grenade.Lethal) = (FlashFuse, false);
        return grenade;
    }

    private static ThrownGrenade Create(string name, string model, int id, Vector3 origin, Vector3 velocity, bool decides, Action<ThrownGrenade, Vector3>? onDetonate)
    {
        var body = new SceneObject(name);
        body.Transform.Position = origin;
        return body.Add<ThrownGrenade>(grenade =>
        {
            (grenade.GrenadeId, grenade._velocity, grenade._decides, grenade._onDetonate) = (id, velocity, decides, onDetonate);
            grenade._model = (Templates.Find(model)?.Spawn(origin, Quaternion.Identity, body.Transform) ?? new SceneObject("Model", body.Transform)).Transform;
        });
    }

    protected override void OnUpdate()
    {
        var delta = Clock.Delta;
        _age += delta;
        if (!Settled) Fly(delta);
        Beep(delta);
        if (_decides && _age >= _fuse)
        {
            _onDetonate?.Invoke(this, Transform.Position);
            Object.Destroy();
        }
        else if (_age >= _fuse + WaitsForWord)
        {
            Object.Destroy();
        }
    }

    private void Beep(float delta)
    {
        _beepTimer -= delta;
        if (!Lethal || _age <= _fuse - BeepBefore || _beepTimer > 0f) return;
        AudioPlayer.Cue3D("Device/frag__beep", Sfx.Beep, Transform.Position, 0.35f, 1.5f, BeepRange);
        _beepTimer = BeepEvery;
    }

    private void Fly(float delta)
    {
        _velocity += Physics.Gravity * delta;
        var (from, step) = (Transform.Position, _velocity * delta);
        var length = step.Length();
        RayHit hit = default;
        var struck = length > 0.00001f && (SolidGlass
            ? Physics.SphereCast(from, Radius, step / length, length, Combatant.EnvMask, out hit)
            : ThrowGlass.Cast(from, Radius, step / length, out hit, length, Combatant.EnvMask));
        if (!SolidGlass) ThrowGlass.Through(from, struck ? hit.Point : from + step, Radius, ref _velocity, ThrowGlass.ThrownKeep);
        if (struck) Rebound(hit);
        else Transform.Position = from + step;
        _model.LocalRotation *= Look.Euler(Tumble * delta);
    }

    private void Rebound(in RayHit hit)
    {
        var impact = Math.Abs(Vector3.Dot(_velocity, hit.Normal));
        Transform.Position = hit.Point + hit.Normal * Lift;
        _velocity = Vector3.Reflect(_velocity, hit.Normal) * Bounce;
        if (hit.Normal.Y > FloorSlope)
        {
            _velocity.Y *= 0.5f;
            if (_velocity.Length() < SettleSpeed) (Settled, _velocity) = (true, Vector3.Zero);
        }

        var clip = SoundBank.GrenadeBounce(SurfaceLookup.Classify(hit.Collider)) ?? SoundBank.Get(Sfx.GrenadeBounce);
        AudioPlayer.Play3D(clip, Transform.Position, 0.14f + 0.26f * Maths.Clamp01(impact / 12f), Dice.Effects.Range(0.94f, 1.1f), BounceRange);
    }
}
