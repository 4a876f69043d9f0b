namespace Quellor;

/// <summary>A rocket with its smoke, its light and its howl. It may follow a target, and bursts when it comes close.</summary>
public sealed class RocketProjectile : LaunchedRound
{
    public const float Speed = 62f;

    /// <summary>Seconds after which it bursts in the air, and after which a copy that has heard nothing ends.</summary>
    private const float MaxFlight = 3.2f, GivesUp = 4.7f;

    /// <summary>Share of gravity that a burning motor leaves.</summary>
    private const float Sinks = 0.12f;

    private static Material? _smokeLook;

    private Transform? _target;
    private float _fuse, _turn;
    private Trail? _smoke;
    private Light? _glow;

    /// <summary>Whoever stands on the ground is no obstacle to it.</summary>
    public bool OnlyAircraft { get; set; }

    /// <summary>It flies through every enemy whom it doesn't follow.</summary>
    public bool OnlyTarget { get; set; }

    protected override float ProbeRadius => 0.06f;

    protected override float ArmDistance => 4f;

    protected override float PaneKeep => 1f;

    protected override float MuzzleBlend => 0.15f;

    public static RocketProjectile Spawn(int id, Vector3 origin, Vector3 velocity, Vector3 muzzle, Transform? owner, Action<LaunchedRound, Vector3>? onBurst)
    {
        var rocket = Launch<RocketProjectile>($"Rocket_{id}", "Rocket", id, owner, origin, velocity, muzzle, onBurst);
        rocket.Dress();
        return rocket;
    }

    /// <param name="fuse">Metres from the target at which it bursts; 0 only when it strikes.</param>
    /// <param name="turn">Degrees a second.</param>
    public void SetHoming(Transform? target, float fuse, float turn) => (_target, _fuse, _turn) = (target, Math.Max(0f, fuse), Math.Max(0f, turn));

    public override void Remove()
    {
        LeaveSmoke();
        base.Remove();
    }

    protected override void Vanish()
    {
        LeaveSmoke();
        base.Vanish();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!this.Exists()) return;
        if (_glow.Exists()) _glow.Intensity = Dice.Effects.Range(2.6f, 4.1f);
        if (Decides && Age >= MaxFlight) Burst(Transform.Position);
        else if (Age >= GivesUp) Remove();
    }

    protected override void Steer(float delta)
    {
        if (_target.Live() is not { Object.Active: true } target)
        {
            Velocity += Physics.Gravity * (Sinks * delta);
            return;
        }

        // Not to the feet of somebody on the ground: low cover hides them.
        var body = target.Object.Get<Combatant>();
        var way = (body?.ChestPoint ?? target.Position) - Transform.Position;
        var speed = Velocity.Length();
        if (_fuse > 0f && way.Length() <= _fuse && Travelled >= ArmDistance)
        {
            // As good as a hit, unless a wall is in between.
            if (body is not null && !Explosions.BlastBlocked(Transform.Position, body.ChestPoint)) Struck = body.health;
            Burst(Transform.Position);
        }
        else if (way.Length() > 0.01f) Velocity = Look.RotateTowards(Look.Along(Velocity), Look.Along(way), _turn * delta).Forward() * speed;
    }

    protected override bool Passes(Health body) => base.Passes(body) || (OnlyAircraft && body.Object.Get<EnemyAI>() is { Flies: false })
        || (OnlyTarget && body.team == Team.Enemies && _target.Exists() && body.Transform != _target && !body.Transform.IsBelow(_target));

    protected override void OnDud(in RayHit hit)
    {
        AudioPlayer.Cue3D("Grenade/bounce__metal", Sfx.BoltRack, hit.Point, 0.5f, 1.4f, 30f);
        Remove();
    }

    /// <summary>It stays where the rocket went.</summary>
    private void LeaveSmoke()
    {
        _smoke.Live()?.LeaveBehind();
        _smoke = null;
    }

    private void Dress()
    {
        _smokeLook ??= new Material("RocketSmoke") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.LaserLine };
        _smoke = new SceneObject("Trail", Model).Add<Trail>(trail =>
        {
            (trail.Material, trail.Life, trail.Step, trail.Width) = (_smokeLook, 0.9f, 0.4f, 1f);
            trail.WidthCurve = Curve.Linear((0f, 1.1f), (0.7f, 0.45f), (1f, 0.12f));
            trail.Colors = new Gradient([(0f, new Color(0.62f, 0.62f, 0.62f)), (0.9f, new Color(0.78f, 0.77f, 0.75f)), (1f, new Color(1f, 0.85f, 0.55f))], [(0f, 0f), (0.8f, 0.5f), (1f, 0.9f)]);
        });
        _glow = new SceneObject("Exhaust", Model).Add<Light>(light => (light.Color, light.Range, light.Intensity) = (new Color(1f, 0.6f, 0.25f), 6f, 3f));
        _glow.Transform.LocalPosition = -Vector3.UnitZ * 0.35f;
        if (SoundBank.Named("Air/strike__pass") is not { } howl) return;
        Model.Object.Add<SoundSource>(motor =>
        {
            (motor.Clip, motor.Loop, motor.PlayOnStart, motor.Volume, motor.Pitch) = (howl, true, true, 0.45f * GameSettings.EffectsVolume, 1.6f);
            (motor.SpatialBlend, motor.RollOff, motor.MaxDistance, motor.Doppler) = (1f, RollOff.Linear, 90f, 0.8f);
        });
    }
}
