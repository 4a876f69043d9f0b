namespace Quellor;

/// <summary>
/// A crossbow's bolt. It sticks where it strikes, until somebody takes it back; an explosive one bursts. One that meets nothing comes to rest
/// in the air after a while, so that none is lost.
/// </summary>
public sealed class RewardBolt : LaunchedRound
{
    private Action<RewardBolt, RayHit>? _onHit;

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
            if (StuckFor >= RewardGunRules.BoltLife) Remove();
        }
        else if (!HasStopped && Age >= RewardGunRules.BoltMaxFlight)
        {
            if (Explosive) Burst(Transform.Position);
            else Stick(default);
        }
    }

    protected override void Steer(float delta) => Velocity = Stuck ? Vector3.Zero : Velocity - Vector3.UnitY * (Data.rewardProjectileGravity * delta);

    protected override void OnDud(in RayHit hit)
    {
        if (Stuck) return;
        Stick(hit);
        // It goes along with whoever it has struck.
        if (hit.Collider.Exists()) Transform.SetParent(hit.Collider.Transform);
        AudioPlayer.Cue3D("Impacts/arrow__wood", Sfx.BoltRack, hit.Point, 0.5f, 1.5f, 25f);
    }

    private void Stick(in RayHit hit)
    {
        _onHit?.Invoke(this, hit);
        (Stuck, Velocity) = (true, Vector3.Zero);
    }
}
