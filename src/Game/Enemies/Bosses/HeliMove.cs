namespace Quellor;

/// <summary>
/// A boss that is a helicopter. It flies like any other (<see cref="KiteFlight"/>) and brings arms of its own, which name his steps as they
/// go through them. One feels it before one sees it.
/// </summary>
public abstract partial class HeliMove : BossMove
{
    private const float Shakes = 0.14f, ShakesWithin = 26f, ShakesEvery = 0.3f;

    private float _nextShake;

    protected override float ArrivesFor => 0f;

    /// <summary>Null when nothing is seen of it.</summary>
    [Live]
    protected KiteGunship? Ship => Enemy.Body.Live() as KiteGunship;

    /// <summary>Its flight leaves no time for other thoughts.</summary>
    public override bool Holds(float delta)
    {
        GrowOld();
        return false;
    }

    /// <summary>Host: what it attacks with.</summary>
    internal abstract KiteArms Arm(KiteFlight flight);

    protected override void ShowFrame(float delta)
    {
        if (Enemy.IsDead) return;
        TellWhoMissesIt();
        if (Clock.Time < _nextShake) return;
        _nextShake = Clock.Time + ShakesEvery;
        CamShake.At(Transform.Position, Shakes, ShakesWithin);
    }

    /// <summary>Its fall says enough.</summary>
    protected override void ShowDeath() { }

    protected static void Define<TBoss>(EnemyRole role) where TBoss : HeliMove, new() => EnemyTemplates.Define<KiteGunship>(role, static enemy =>
    {
        enemy.Add<TBoss>();
        enemy.Add<KiteFlight>();
    });
}
