namespace Quellor;

/// <summary>
/// Heals a player after a quiet spell, on the host, and lets the owner feel the body: pain, steps, landings.
/// </summary>
public sealed partial class PlayerVitals : Component
{
    internal const string FallHintKey = "Zorvik.Hint.FallHurt";
    private const float FallHintWindow = 2f;

    public Health? health;
    public PlayerMotor? motor;
    public CameraRig? rig;

    /// <summary>This peer owns the player.</summary>
    public bool localFeedback = true;

    /// <summary>Seconds without a hit until health comes back, and how much of it a second.</summary>
    public float regenDelay = 3.5f, regenPerSecond = 36f;

    private PlayerPerks? _perks;
    private PrestigeArmor? _armor;
    private float _fallHitAt = -999f;

    /// <summary>The local player was hurt: from where, and how much.</summary>
    public Signal<Vector3, float> HurtFrom { get; } = new();

    public Signal Died { get; } = new();

    protected override void OnCreated()
    {
        if (!health.Exists()) health = Object.Get<Health>();
        if (!motor.Exists()) motor = Object.Get<PlayerMotor>();
        if (!rig.Exists()) rig = Object.GetInChildren<CameraRig>(includeInactive: true);
        _perks = Object.Get<PlayerPerks>();
        if (Object.Get<PlayerCombat>() is { } player) _armor = new PrestigeArmor(player);
    }

    protected override void OnEnabled()
    {
        if (health.Exists())
        {
            health.Damaged.Listen(this, OnDamaged);
            health.Downed.Listen(this, OnDowned);
            health.Died.Listen(this, OnDied);
        }

        if (!motor.Exists()) return;
        motor.Footstep.Listen(this, OnFootstep);
        motor.Landed.Listen(this, OnLanded);
    }

    protected override void OnDisabled()
    {
        if (health.Exists())
        {
            health.Damaged.Forget(OnDamaged);
            health.Downed.Forget(OnDowned);
            health.Died.Forget(OnDied);
        }

        if (!motor.Exists()) return;
        motor.Footstep.Forget(OnFootstep);
        motor.Landed.Forget(OnLanded);
    }

    /// <summary>Host: he has shot somebody.</summary>
    public void GunKill() => _armor?.GunKill();

    protected override void OnUpdate()
    {
        if (localFeedback && _fallHitAt > 0f) HintAboutFalls();
        if (health.Live() is not { IsMirror: false } body) return;
        _armor?.Tick(body, Clock.Delta);
        if (!body.IsAlive) return;
        var delay = regenDelay * (_perks.Live()?.RegenDelayScale ?? 1f);
        if (Clock.Time - body.LastDamageTime > delay && body.Current < body.max) body.Heal(regenPerSecond * Clock.Delta);
    }
}
