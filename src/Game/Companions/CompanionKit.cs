namespace Quellor;

/// <summary>
/// Something that only some companions carry or can do: a launcher, medkits, tools. It is a component of their template, so every peer has
/// it, with replicated values and calls of its own. The host's mind asks it at the points below.
/// </summary>
public abstract class CompanionKit : NetworkComponent
{
    private CompanionAI? _companion;

    protected CompanionAI Companion => _companion.Exists() ? _companion : _companion = Object.Get<CompanionAI>()!;

    /// <summary>Both hands are needed for it: the gun is silent.</summary>
    public virtual bool HoldsGun => false;

    /// <summary>What he keeps his eyes on meanwhile.</summary>
    public virtual Vector3? LooksAt => null;

    /// <summary>He can fight with it when his guns are empty.</summary>
    public virtual bool IsLoaded => false;

    /// <summary>How far this reaches, when that is farther than the gun does; else 0.</summary>
    public virtual float Reach => 0f;

    /// <summary>Factor on what his guns do.</summary>
    public virtual float GunDamage => 1f;

    /// <summary>He may help others up.</summary>
    public virtual bool MayRevive => true;

    /// <summary>The goal that stands for its own work.</summary>
    public virtual CompanionGoal Trade => CompanionGoal.Repair;

    /// <summary>Once, when he enters the field.</summary>
    public virtual void Begin() { }

    /// <summary>Each frame, whether he stands or not.</summary>
    public virtual void Always(float delta) { }

    /// <summary>Each frame: true while he hangs on something, and neither thinks nor walks.</summary>
    public virtual bool Hangs(float delta) => false;

    /// <summary>Each frame on his feet, before he aims.</summary>
    public virtual void Act(float delta) { }

    /// <summary>With every thought, once he knows where to go.</summary>
    public virtual void Think() { }

    /// <summary>A wish to do this instead of fighting or following; 0 for none.</summary>
    public virtual float Wish() => 0f;

    /// <summary>His wish was granted: go on with it.</summary>
    public virtual void Pursue() { }

    /// <summary>He looks round for this one though it is behind him.</summary>
    public virtual bool ListensFor(EnemyAI enemy) => false;

    /// <summary>How much he would rather shoot this one.</summary>
    public virtual float Preference(CompanionAI.Track track) => 0f;

    /// <summary>He has got somebody up.</summary>
    public virtual void HelpedUp() { }

    /// <summary>His pouches are filled up.</summary>
    public virtual void Refill() { }

    public virtual void WaveStarted() { }

    public virtual void WaveEnded() { }

    public virtual void Broken(CompanionBreak why) { }
}
