namespace Quellor;

/// <summary>
/// What a role or a variant does beyond a soldier's trade. The brain calls it on the host, always at the same points of its own work; a
/// soldier without anything special has none.
/// </summary>
public abstract class EnemySpecial(EnemyAI enemy)
{
    protected EnemyAI Enemy { get; } = enemy;

    /// <summary>Those of later roles come with them; until then they fight as plain soldiers.</summary>
    [Pending("Special roles")]
    public static EnemySpecial? For(EnemyAI enemy) => enemy.Archetype?.role switch
    {
        EnemyRole.Heavy when enemy.Variant == EnemyVariant.Explosive => new LauncherHeavy(enemy),
        EnemyRole.Bastion => new ShieldBearer(enemy),
        _ => null,
    };

    /// <summary>After the soldier's own thought, while there is a target.</summary>
    /// <param name="distance">To the target, in metres.</param>
    public virtual void Think(float distance) { }

    /// <summary>Every frame with a target. True holds the frame: no blow, no shot.</summary>
    public virtual bool Act(float delta) => false;

    public virtual void Damaged(DamageInfo hit) { }

    public virtual void Died(DamageInfo hit) { }

    /// <summary>The match is over, the enemy is down, or there is nobody left to fight: whatever runs ends.</summary>
    public virtual void Cancel() { }
}
