namespace Quellor;

/// <summary>
/// A crossbow's bolt. It sticks where it strikes, until somebody takes it back; an explosive one bursts, or breaks if it wasn't armed yet. One that meets nothing comes to rest
/// in the air after a while, so that none is lost. What it sticks in carries it along; once that falls or breaks, it lies on the ground.
/// </summary>
[Order(late: 30)]
public sealed class RewardBolt : LaunchedRound
{
    private const float FallSpeed = 6f, LiesAt = 0.04f, FallsAtMost = 100f;

    /// <summary>Seconds that an explosive one lasts which struck before it was armed: nobody takes it back.</summary>
    private const float SpentLife = 0.05f;

    private Action<RewardBolt, RayHit>? _onHit;
    private Transform? _carrier;
    private Vector3 _seat;
    private Quaternion _turn;
    private float? _ground;
    private bool _rides;

    public WeaponData Data { get; private set; } = null!;

    public bool Explosive { get; private set; }

    public bool Stuck { get; private set; }

    /// <summary>Seconds.</summary>
    public float StuckFor { get; private set; }

    protected override float ProbeRadius => 0.02f;

    /// <summary>A plain one never bursts.</summary>
    protected override float ArmDistance => Explosive ? Data.rewardArmDistance : float.MaxValue;

    protected override float PaneKeep => 1f;

    protected override float MuzzleBlend => 0.15f;

    protected override bool Armable => !Stuck;

    /// <param name="onHit">Host: it has struck something without bursting.</param>
    public static RewardBolt Spawn(int id, Transform? owner, WeaponData data, bool explosive, Vector3 origin, Vector3 velocity, Vector3 muzzle, Action<LaunchedRound, Vector3>? onBurst, Action<RewardBolt, RayHit>? onHit)
    {
        var bolt = Launch<RewardBolt>($"Bolt_{id}", explosive ? "CrossbowBolt_Explosive" : "CrossbowBolt", id, owner, origin, velocity, muzzle, onBurst);
        (bolt.Data, bolt.Explosive, bolt._onHit) = (data, explosive, onHit);
        return bolt;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!this.Exists()) return;
        if (Stuck)
        {
            StuckFor += Clock.Delta;
            if (StuckFor >= (Explosive ? SpentLife : RewardGunRules.BoltLife)) Remove();
        }
        else if (!HasStopped && Age >= RewardGunRules.BoltMaxFlight)
        {
            if (Explosive) Burst(Transform.Position);
            else Stick(default);
        }
    }

    /// <summary>Bodies and what they carry have their places now.</summary>
    protected override void OnLateUpdate()
    {
        if (Stuck) Ride();
    }

    protected override void Steer(float delta) => Velocity = Stuck ? Vector3.Zero : Velocity - Vector3.UnitY * (Data.rewardProjectileGravity * delta);

    protected override void OnDud(in RayHit hit)
    {
        if (Stuck) return;
        // Before anybody hears of it: he may not live to carry it.
        (_rides, _carrier) = (true, hit.Collider.Transform);
        (_seat, _turn) = (_carrier.InverseTransformPoint(Transform.Position), Quaternion.Conjugate(_carrier.Rotation));
        Stick(hit);
        AudioPlayer.Cue3D("Impacts/arrow__wood", Sfx.BoltRack, hit.Point, 0.5f, 1.5f, 25f);
    }

    private void Stick(in RayHit hit)
    {
        _onHit?.Invoke(this, hit);
        (Stuck, Velocity) = (true, Vector3.Zero);
    }

    private void Ride()
    {
        // A drum that has burst is still there, unseen.
        if (_ground is null && _carrier.Live() is { Object.Active: true } carrier && carrier.Object.Get<Destructible>() is not { isBroken: true })
        {
            Transform.SetPose(carrier.TransformPoint(_seat), carrier.Rotation * _turn);
            return;
        }

        if (!_rides) return;
        var at = Transform.Position;
        _ground ??= Physics.Ray(at, -Vector3.UnitY, FallsAtMost, Combatant.EnvMask, out var floor) ? floor.Point.Y + LiesAt : at.Y;
        Transform.Position = at with { Y = Maths.MoveTowards(at.Y, _ground.Value, FallSpeed * Clock.Delta) };
    }
}
