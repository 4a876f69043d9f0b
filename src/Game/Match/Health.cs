namespace Quellor;

/// <summary>
/// Hit points, armour and the downed state of one body. Every hit in a match enters through <see cref="ApplyDamage"/>.
/// The host decides; on clients a networked body's health is a mirror that refuses damage.
/// </summary>
public sealed partial class Health : Component
{
    /// <summary>Health from which a body counts as fresh, and what is left of it when it is spared.</summary>
    private const float FreshShare = 0.99f, SparedShare = 0.12f;

    /// <summary>Seconds within which one blast after the other counts as the same.</summary>
    private const float SameBlast = 1f;

    /// <summary>Seconds from the first hit on a fresh body within which all others count as part of it.</summary>
    private const float AtOnce = 0.5f;

    /// <summary>Factor on what a body has left that no rounding undoes.</summary>
    private const float Surely = 1.001f;

    private bool _initialised;

    /// <summary>Hit points of <see cref="max"/> that come from <see cref="Strengthen"/>.</summary>
    private float _grown;
    private bool? _playerBody;

    /// <summary>The last of the blasts of which the first met a fresh body.</summary>
    private float _freshBlastAt = float.NegativeInfinity;

    /// <summary>When it was last hit while it was fresh.</summary>
    private float _freshAt = float.NegativeInfinity;

    /// <summary>What <see cref="max"/> would be without perks.</summary>
    public float Usual => max - _grown;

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

    /// <summary>What the match makes of a hit on the players' side. A rule gets the damage that the rules before it have left.</summary>
    public static Held<HitRule> SquadRule { get; } = new(
        static (_, _, damage) => damage, static (one, other) => (body, hit, damage) => other(body, hit, one(body, hit, damage)));

    /// <summary>Whether a fresh body survives a hit that would end it.</summary>
    public static Held<Func<Health, DamageInfo, bool>> Spares { get; } = new(
        static (_, _) => false, static (one, other) => (body, hit) => one(body, hit) || other(body, hit));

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

    /// <summary>A body's own rules for what a hit is worth; below 0 counts as 0.</summary>
    public Held<Func<DamageInfo, float>> HitScale { get; } = HitFactor();

    /// <summary>A client's copy of a body that the host decides about.</summary>
    public bool IsMirror { get; set; }

    /// <summary>Game time of the last hit.</summary>
    public float LastDamageTime { get; private set; } = -999f;

    public DamageInfo LastDamage { get; private set; }

    public Signal<DamageInfo> Damaged { get; } = new();
    public Signal<DamageInfo> Downed { get; } = new();
    public Signal<DamageInfo> Died { get; } = new();
    public Signal Revived { get; } = new();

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
        var damage = WorthOf(hit);
        if (!float.IsFinite(damage)) return 0f;
        (hit.worth, hit.onGround) = (damage, wasDowned);

        var armorUsed = 0f;
        if (wasDowned) damage *= downedDamageScale;
        else if (Armor > 0f && hit.kind != DamageKind.Fall) armorUsed = Soak(ref damage);

        var before = Current;
        Current = Math.Max(0f, before - damage);
        if (!wasDowned && MeetsFresh(hit, before) && Current <= 0f && Spares.Value(this, hit)) Current = Math.Min(before, Math.Max(1f, SparedShare * max));

        var applied = hit.taken = armorUsed + (before - Current);
        if (team == Team.Enemies) DamageShare.Record(hit, applied);
        LastDamageTime = Clock.Time;
        LastDamage = hit;
        Damaged.Raise(hit);
        GameEvents.RaiseDamaged(this, hit);
        // A listener may have healed the body, or ended it through another hit.
        if (Current > 0f || IsDead) return applied;
        if (canBeDowned && !IsDowned) GoDown(hit);
        else Die(hit);
        return applied;
    }

    /// <summary>What is left of a hit's damage once everybody has had a say, before armour.</summary>
    public float WorthOf(DamageInfo hit)
    {
        var damage = hit.amount * IncomingScale;
        if (team == Team.Players) damage = SquadRule.Value(this, hit, damage);
        damage *= HitScale.Value(hit);
        return canBeDowned ? damage * PeopleIncoming.Value(hit) : damage;
    }

    /// <summary>The same hit, as hard as it takes to end the body. It is no harder, as players may read what it did.</summary>
    public DamageInfo Deadly(DamageInfo hit) => hit with { amount = Math.Max(hit.amount, Surely * (Current + Armor) / WorthOf(hit with { amount = 1f })) };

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

    /// <summary>Whoever dies comes back without.</summary>
    public void LoseArmor() => Armor = 0f;

    public void Revive(float fraction)
    {
        IsDead = false;
        IsDowned = false;
        Current = Math.Max(1f, max * fraction);
        LastDamageTime = Clock.Time;
        Revived.Raise();
        GameEvents.RaiseRevived(this);
    }

    /// <summary>On the ground. The match hears nothing of it, as is right for whoever has lain there before.</summary>
    public void LieDown(DamageInfo hit = default)
    {
        IsDowned = true;
        Current = downedPool;
        Downed.Raise(hit);
    }

    /// <summary>A fresh body of this size.</summary>
    public void ResetFull(float newMax)
    {
        (max, _grown) = (newMax, 0f);
        Current = newMax;
        Armor = 0f;
        IsDead = false;
        IsDowned = false;
        (LastDamageTime, _freshBlastAt, _freshAt) = (-999f, float.NegativeInfinity, float.NegativeInfinity);
        _initialised = true;
    }

    /// <summary>
    /// What perks make of a body's size. Said again it changes nothing, and what was said before no longer counts. A wound stays as deep as it is.
    /// </summary>
    public void Strengthen(float factor, float more = 0f)
    {
        var size = Math.Max(1f, Maths.Round((max - _grown) * factor + more));
        var growth = size - max;
        (max, _grown) = (size, _grown + growth);
        if (IsAlive) Current = Math.Clamp(Current + Math.Max(0f, growth), Math.Min(1f, Current), max);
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
        Current = Math.Min(current, newMax);
        Armor = armor;
        IsDowned = downed;
        IsDead = dead;
        if (!wasDowned && downed && !dead) Downed.Raise(LastDamage);
        else if (!wasDead && dead) Died.Raise(LastDamage);
        if ((wasDowned || wasDead) && !downed && !dead) Revived.Raise();
    }

    /// <summary>A client hears of a deadly hit before all else that the host says of this body.</summary>
    public void MirrorFall(DamageInfo hit)
    {
        LastDamageTime = Clock.Time;
        LastDamage = hit;
        Mirror(max, 0f, 0f, downed: false, dead: true);
    }

    /// <summary>A client hears of one hit that the host applied.</summary>
    public void MirrorDamage(DamageInfo hit)
    {
        LastDamageTime = Clock.Time;
        LastDamage = hit;
        Damaged.Raise(hit);
        GameEvents.RaiseDamaged(this, hit);
    }

    private static Held<Func<DamageInfo, float>> HitFactor() => new(static _ => 1f, static (one, other) => hit => one(hit) * Math.Max(0f, other(hit)));

    private bool MeetsFresh(DamageInfo hit, float before)
    {
        if (before >= FreshShare * max) _freshAt = Clock.Time;
        var isAtOnce = Clock.Time - _freshAt <= AtOnce;
        if (hit.kind != DamageKind.Explosion) return isAtOnce;
        if (!isAtOnce && Clock.Time - _freshBlastAt > SameBlast) return false;
        _freshBlastAt = Clock.Time;
        return true;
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

    private void GoDown(DamageInfo hit)
    {
        LieDown(hit);
        GameEvents.RaiseDowned(this, hit);
    }

    private void Die(DamageInfo hit)
    {
        Current = 0f;
        IsDead = true;
        IsDowned = false;
        Died.Raise(hit);
        GameEvents.RaiseKilled(this, hit);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        SquadRule.ReleaseAll();
        Spares.ReleaseAll();
        PeopleIncoming.ReleaseAll();
    }
}
