namespace Quellor;

/// <summary>
/// One thing that an enemy does beyond walking, aiming and shooting: throwing grenades, helping the wounded, carrying a shield, flying.
/// It is a component of the enemy's template, so every peer has it, with <see cref="Replicated{T}"/> values and calls of its own, and late
/// joiners get what stands. What must arrive even when the enemy is gone is an <see cref="Announcement"/>.
/// The host's mind asks its acts at the points below, in the order in which the template names them.
/// </summary>
public abstract class EnemyAct : NetworkComponent
{
    private EnemyAI? _enemy;

    public EnemyAI Enemy => _enemy.Exists() ? _enemy : _enemy = Object.Get<EnemyAI>()!;

    /// <summary>Its hands are full: it doesn't run from grenades, help others or lie down.</summary>
    public virtual bool IsBusy => false;

    /// <summary>What it is busy with can wait: it runs from a grenade all the same, and comes back to it.</summary>
    public virtual bool CanWait => false;

    /// <summary>No blow is begun now.</summary>
    public virtual bool HoldsMelee => false;

    /// <summary>Once, when the enemy has its health, gun and legs and is about to enter the field.</summary>
    public virtual void Begin(EnemyArchetype type) { }

    /// <summary>Each frame, first of all. True: nothing else happens in it. So do the blinded, the wounded, and whoever flies by rules of its own.</summary>
    public virtual bool Holds(float delta) => false;

    /// <summary>Metres by which somebody seems nearer than he is, when it is decided whom to fight.</summary>
    public virtual float Prefers(Combatant body) => 0f;

    /// <summary>Five times a second, with a target or without. True: there is no other thought.</summary>
    public virtual bool ThinkAlone() => false;

    /// <summary>There is a target, and it has been looked for. True: what the soldier himself wants has to wait.</summary>
    public virtual bool ThinkFirst() => false;

    /// <summary>Where to go. True: this was decided here, in place of the soldier's own thought.</summary>
    /// <param name="distance">To the target, in metres.</param>
    public virtual bool Steer(float distance) => false;

    /// <summary>The way is chosen. Here something special begins, if the moment is right.</summary>
    /// <param name="distance">To the target, in metres.</param>
    public virtual void Think(float distance) { }

    /// <summary>Metres a second that it walks, of those it would.</summary>
    public virtual float Pace(float speed) => speed;

    /// <summary>Each frame after thinking, with a target or without. True: it neither turns to the target nor uses its gun.</summary>
    public virtual bool ActAlone(float delta) => false;

    /// <summary>Factor on how fast it turns to its target.</summary>
    public virtual float TurnScale => 1f;

    /// <summary>Each frame with a target, once it has turned to it. True: no blow, no shot.</summary>
    public virtual bool Act(float delta) => false;

    /// <summary>Its blow has landed on somebody.</summary>
    public virtual void Struck(Combatant victim) { }

    /// <summary>Factor on a hit. Of a blast, <see cref="DamageInfo.origin"/> is the middle.</summary>
    public virtual float HitScale(in DamageInfo hit) => 1f;

    /// <summary>A bullet went by within a metre.</summary>
    public virtual void NearMiss() { }

    /// <summary>A flash nearby.</summary>
    public virtual void Blinded(float seconds) { }

    /// <summary>Between the hit and what follows from it. True: the enemy has been healed and goes on in another way, so nothing follows.</summary>
    public virtual bool Survives(DamageInfo hit) => false;

    public virtual void Damaged(DamageInfo hit) { }

    /// <summary>Killed. <see cref="Interrupted"/> follows.</summary>
    public virtual void Died(DamageInfo hit) { }

    /// <summary>Whatever runs ends, if this reason ends it. Nothing else tells an act to stop.</summary>
    public virtual void Interrupted(Interruption why) { }

    /// <summary>For a thought that ends with it: he stays where he is and goes on with what he does.</summary>
    protected bool KeepsAtIt()
    {
        Enemy.Walk.Halt();
        Enemy.Doing = EnemyAI.State.Engage;
        return true;
    }
}

/// <summary>Why an enemy breaks off what it is doing, from the mildest reason to the last.</summary>
public enum Interruption : byte
{
    /// <summary>There is nobody left to fight.</summary>
    NoTarget,

    Blinded,

    /// <summary>It throws itself away from a grenade.</summary>
    Dives,

    /// <summary>It runs to a wounded comrade.</summary>
    Helps,

    /// <summary>It is put down somewhere else, far from what it was about.</summary>
    Moved,

    Wounded,

    MatchOver,

    Died,

    /// <summary>Taken off the field, dead or alive.</summary>
    Removed,
}
