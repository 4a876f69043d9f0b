namespace Quellor;

/// <summary>
/// The body that everybody sees of an enemy, and that shots hit. It decides nothing: each frame it shows what the enemy's mind tells all
/// peers. Read Build first (what it is made of), then Step (one frame), Gun and Poses (how it holds and bends), Hits and Death.
/// </summary>
[Order(late: 10)]
public sealed partial class EnemyBody : Component
{
    private EnemyAI? _ai;
    private Health? _health;

    /// <summary>Every enabled body.</summary>
    public static List<EnemyBody> Live { get; } = new(32);

    protected override void OnCreated()
    {
        _ai = Object.Get<EnemyAI>();
        _health = Object.Get<Health>();
        _lastPos = Transform.Position;
        if (!_health.Exists()) return;
        _health.Damaged.Listen(this, OnDamaged);
        _health.Died.Listen(this, Die);
    }

    protected override void OnEnabled()
    {
        if (!Live.Contains(this)) Live.Add(this);
    }

    protected override void OnDisabled()
    {
        Live.Remove(this);
        // The model may stay, as a corpse.
        ThermalHot = false;
    }

    protected override void OnLateUpdate() => Step(Clock.Delta);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Live.Clear();
        ThermalBodies.Clear();
        _thermalLook = null;
    }
}
