namespace Quellor;

/// <summary>
/// Hit points, armour and the downed state of one body. Every hit in a match enters through <see cref="ApplyDamage"/>.
/// The host decides; on clients a networked body's health is a mirror that refuses damage.
/// </summary>
public sealed partial class Health : Component
{
    /// <summary>Hit points that a fresh body lasts for at most when a blast would end it from full health in the first waves.</summary>
    private const float SparedShare = 0.12f;

    private const int LastSparedWave = 9;

    private bool _initialised;
    private bool? _playerBody;

    public Team team;
    public float max = 100f;

    /// <summary>Share of each hit that armour soaks on bodies that aren't on the players' side.</summary>
    public float armorAbsorb = 0.65f;

    /// <summary>Goes down instead of dying when the hit points run out.</summary>
    public bool canBeDowned;

    /// <summary>Hit points given to a body when it goes down.</summary>
    public float downedPool = 100f;

    /// <summary>Factor on hits while down: enemies can finish a downed body, but not at once.</summary>
    public float downedDamageScale = 0.35f;

    /// <summary>A factor on hits on everybody who can be downed.</summary>
    public static Held<Func<DamageInfo, float>> PeopleIncoming { get; } = HitFactor();

    /// <summary>Hit points; while downed, what is left of the downed pool.</summary>
    public float Current { get; private set; }

    public float Armor { get; private set; }

    public bool IsDead { get; private set; }

    /// <summary>Waiting for a revive, or bleeding out.</summary>
    public bool IsDowned { get; private set; }

    public Held<bool> Invulnerable { get; } = Held.Flag();

    /// <summary>Factor on every hit, for perks, spawn protection and the like.</summary>
    public Held<float> IncomingScale { get; } = Held.Factor();

    /// <summary>Armour points lost per point of damage soaked.</summary>
    public float ArmorWearScale { get; set; } = 1f;

    /// <summary>Factor on a weapon's head multiplier. The shot resolver reads it.</summary>
    public float HeadScale { get; set; } = 1f;

    /// <summary>Factor on bullets. The shot resolver reads it.</summary>
    public float BulletScale { get; set; } = 1f;

    /// <summary>A body's own rules for what a hit is worth; below 0 counts as 0.</summary>
    public Held<Func<DamageInfo, float>> HitScale { get; } = HitFactor();

    /// <summary>A client's copy of a body that the host decides about.</summary>
    public bool IsMirror { get; set; }

    /// <summary>Game time of the last hit.</summary>
    public float LastDamageTime { get; private set; } = -999f;

    public DamageInfo LastDamage { get; private set; }

    public event Action<DamageInfo>? Damaged;
    public event Action<DamageInfo>? Downed;
    public event Action<DamageInfo>? Died;
    public event Action? Revived;

    /// <summary>Armour of the players' side soaks whole hits until it runs out.</summary>
    public float EffectiveArmorAbsorb => team == Team.Players ? 1f : armorAbsorb;

    public bool IsAlive => !IsDead && !IsDowned;

    public bool IsPlayerBody => _playerBody ??= Object.Get<PlayerCombat>() is not null;

    public float Fraction => max <= 0f ? 0f : Current / max;

    public float DownedFraction => downedPool <= 0f ? 0f : Current / downedPool;

    protected override void OnCreated()
    {
        if (!_initialised) ResetFull(max);
    }

    /// <summary>Returns what the hit took away, armour included; 0 when it was refused.</summary>
    public float ApplyDamage(DamageInfo hit)
    {
        if (IsMirror || IsDead || Invulnerable) return 0f;
        // Written this way round so that a damage that isn't a number is refused too.
        if (!(hit.amount > 0f) || !float.IsFinite(hit.amount)) return 0f;
        if (team != Team.Neutral && hit.attackerTeam == team) return 0f;

        var wasDowned = IsDowned;
        var damage = Scaled(hit);
        if (!float.IsFinite(damage)) return 0f;

        var armorUsed = 0f;
        if (wasDowned) damage *= downedDamageScale;
        else if (Armor > 0f && hit.kind != DamageKind.Fall) armorUsed = Soak(ref damage);

        var before = Current;
        Current = Math.Max(0f, before - damage);
        if (Current <= 0f && !wasDowned && IsSpared(hit, before)) Current = Math.Max(1f, SparedShare * max);

        var applied = armorUsed + (before - Current);
        if (team == Team.Enemies) DamageShare.Record(hit, applied);
        LastDamageTime = Clock.Time;
        LastDamage = hit;
        Damaged?.Invoke(hit);
        GameEvents.RaiseDamaged(this, hit);
        // A listener may have healed the body, or ended it through another hit.
        if (Current > 0f || IsDead) return applied;
        if (canBeDowned && !IsDowned) GoDown(hit);
        else Die(hit);
        return applied;
    }

    /// <summary>Ends the body at once, invulnerable or not.</summary>
    public void Kill(DamageInfo hit)
    {
        if (!IsDead) Die(hit);
    }

    public void Heal(float amount)
    {
        if (IsDead || IsDowned || IsMirror || !float.IsFinite(amount)) return;
        Current = Math.Min(max, Current + amount);
    }

    /// <summary>Adds armour up to a cap. Armour that is above the cap already stays.</summary>
    public void AddArmor(float amount, float cap)
    {
        if (float.IsFinite(amount)) Armor = Math.Max(Armor, Math.Min(cap, Armor + amount));
    }

    /// <summary>Whoever comes back from the dead comes without.</summary>
    public void LoseArmor() => Armor = 0f;

    public void Revive(float fraction)
    {
        IsDead = false;
        IsDowned = false;
        Current = Math.Max(1f, max * fraction);
        LastDamageTime = Clock.Time;
        Revived?.Invoke();
        GameEvents.RaiseRevived(this);
    }

    /// <summary>A fresh body of this size.</summary>
    public void ResetFull(float newMax)
    {
        max = newMax;
        Current = newMax;
        Armor = 0f;
        IsDead = false;
        IsDowned = false;
        LastDamageTime = -999f;
        _initialised = true;
    }

    /// <summary>Puts saved values back.</summary>
    public void RestoreState(float current, float armor)
    {
        if (IsMirror || IsDead || IsDowned || float.IsNaN(current) || float.IsNaN(armor)) return;
        Current = Math.Max(1f, Math.Min(current, max));
        Armor = Math.Clamp(armor, 0f, 1000f);
    }

    public void ServerSetCurrent(float value)
    {
        if (IsMirror || IsDead || float.IsNaN(value)) return;
        Current = value < 0f ? 0f : Math.Min(max, value);
    }

    /// <summary>A client takes over what the host says of this body.</summary>
    public void Mirror(float newMax, float current, float armor, bool downed, bool dead)
    {
        var wasDowned = IsDowned;
        var wasDead = IsDead;
        max = newMax;
        Current = current;
        Armor = armor;
        IsDowned = downed;
        IsDead = dead;
        if (!wasDowned && downed && !dead) Downed?.Invoke(LastDamage);
        else if (!wasDead && dead) Died?.Invoke(LastDamage);
        if ((wasDowned || wasDead) && !downed && !dead) Revived?.Invoke();
    }

    /// <summary>A client hears of one hit that the host applied.</summary>
    public void MirrorDamage(DamageInfo hit)
    {
        LastDamageTime = Clock.Time;
        LastDamage = hit;
        Damaged?.Invoke(hit);
    }

    private float Scaled(DamageInfo hit)
    {
        var damage = hit.amount * IncomingScale;
        var fromEnemy = hit.attackerTeam == Team.Enemies;
        if (team == Team.Players)
        {
            if (fromEnemy) damage *= MapBadges.EnemyDamageMult;
            if (fromEnemy && TutorialCoach.SoftenWave1 && IsPlayerBody) damage *= 0.6f;
            if (WaveDirector.I.Live() is { } director) damage = ScaledByWave(damage, hit, fromEnemy, director);
        }

        damage *= HitScale.Value(hit);
        if (canBeDowned) damage *= PeopleIncoming.Value(hit);
        return damage;
    }

    private static Held<Func<DamageInfo, float>> HitFactor() => new(static _ => 1f, static (one, other) => hit => one(hit) * Math.Max(0f, other(hit)));

    private float ScaledByWave(float damage, DamageInfo hit, bool fromEnemy, WaveDirector director)
    {
        if (fromEnemy && NightmareRules.IsWave(director.CurrentWave))
            damage = NightmareRules.HitOnPlayerSide(damage, director.CurrentWave, hit.kind == DamageKind.Explosion, 45f);
        if (!IsPlayerBody) damage /= ThreatTuning.FriendlyHealth(director.CurveWave);
        return damage;
    }

    /// <summary>Takes the armour's part out of the damage and returns the armour points it cost.</summary>
    private float Soak(ref float damage)
    {
        var wear = Math.Clamp(ArmorWearScale, 0.05f, 1f);
        var soaked = Math.Min(Armor / wear, damage * EffectiveArmorAbsorb);
        Armor = Math.Max(0f, Armor - wear * soaked);
        damage -= soaked;
        return wear * soaked;
    }

    /// <summary>In the first waves no blast takes a player from full health to the ground in one go.</summary>
    private bool IsSpared(DamageInfo hit, float before) =>
        hit.kind == DamageKind.Explosion && before >= 0.99f * max && IsPlayerBody
        && WaveDirector.I.Live() is { CurrentWave: <= LastSparedWave };

    private void GoDown(DamageInfo hit)
    {
        IsDowned = true;
        Current = downedPool;
        Downed?.Invoke(hit);
        GameEvents.RaiseDowned(this, hit);
    }

    private void Die(DamageInfo hit)
    {
        Current = 0f;
        IsDead = true;
        IsDowned = false;
        Died?.Invoke(hit);
        GameEvents.RaiseKilled(this, hit);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => PeopleIncoming.ReleaseAll();
}
