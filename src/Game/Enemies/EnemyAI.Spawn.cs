/*
 * Brings an enemy into play on host and guests, and takes it out again. On the host Configure
 * comes first and only stores what the enemy is; OnSpawned then copies that into the replicated
 * values, and ServerSetUp gives it health, weapon, legs, first state and acts. Guests find the
 * archetype by the replicated index, keep their walker off and only listen for its fall.
 * OnDespawned undoes the listening on either side.
 */
namespace Quellor;

// From a fresh object to a fighter, and back.
public sealed partial class EnemyAI
{
    /// <summary>Metres to either side of the shortest way.</summary>
    private const float FansOut = 1.8f;

    /// <summary>Ground that is too narrow for the fight with a boss: he goes there only when no other way leads to the players.</summary>
    private const int BossAvoidArea = 3;
    private const float BossAvoidCost = 20f;

    private EnemyVariant _pendingVariant;
    private WeaponInstance? _weapon;
    private EnemyAct[] _acts = [];
    private LyingDown? _prone;
    /// <summary>
    /// Set only by ServerSetUp, so that OnDespawned interrupts only what was set up here.
    /// </summary>
    private bool _isHosted;

    /// <summary>Factors of the wave that it came with.</summary>
    internal EnemyScaling Scaling { get; private set; } = EnemyScaling.Default;

    /// <summary>Its legs.</summary>
    public Walker Walk { get; private set; } = null!;

    /// <summary>Host, before the object is spawned for all: what it is.</summary>
    public void Configure(EnemyArchetype type, EnemyScaling scaling, EnemyVariant variant)
    {
        // Nothing is sent from here. OnSpawned copies type and variant just once, so a later call
        // wouldn't reach the guests.
        Archetype = type;
        Scaling = scaling;
        _pendingVariant = variant;
    }

    protected override void OnCreated()
    {
        Walk = new Walker(this);
        Health = Object.Get<Health>();
        Combatant = Object.Get<Combatant>();
        Body = Object.Get<EnemyBody>();
    }

    protected override void OnSpawned()
    {
        if (IsServer && Archetype is not null)
        {
            _archetypeIndex.Value = GameAssets.I!.EnemyIndex(Archetype);
            _variantNet.Value = (byte)_pendingVariant;
            _weaponTier.Value = (byte)EnemyLoadout.SpawnTier();
        }

        _archetypeIndex.Changed += OnArchetypeChanged;
        _telegraph.Changed += OnTelegraphChanged;
        _wounds.Changed += OnWoundsChanged;
        // Called by hand, since the index may have its value before anybody listens for changes.
        TakeArchetype();
        // Whoever joins late may find it already down, with no change to tell him. This has to
        // follow TakeArchetype, which sets the chest to standing height.
        if (IsWounded) OnWoundsChanged(WoundSign.None, _wounds.Value);
        if (!IsServer)
        {
            Walk.Enabled = false;
            // One that is already dead never gets into the guest's list of the living.
            if (Health.Live() is not { IsDead: false } shown) return;
            Alive.Add(this);
            shown.Died.Listen(this, OnSeenDying);
            shown.Downed.Listen(this, static _ => BelievableDeeds.EnemyFell());
            return;
        }

        if (Archetype is { } type) ServerSetUp(type);
    }

    protected override void OnDespawned()
    {
        Alive.Remove(this);
        if (_isHosted) Interrupt(Interruption.Removed);
        _isHosted = false;
        Body.Live()?.OnEnemyDespawn();
        _archetypeIndex.Changed -= OnArchetypeChanged;
        _telegraph.Changed -= OnTelegraphChanged;
        _wounds.Changed -= OnWoundsChanged;
        if (!Health.Exists()) return;
        // Each peer listened with only one of these two handlers, the guest with the first and the
        // host with the second; both are taken off without asking which.
        Health.Died.Forget(OnSeenDying);
        Health.Died.Forget(OnServerDied);
        Health.Damaged.Forget(OnServerDamaged);
    }

    /// <summary>A guest learns that it is dead.</summary>
    private void OnSeenDying(DamageInfo hit)
    {
        Alive.Remove(this);
        BelievableDeeds.EnemyFell();
    }

    private void OnArchetypeChanged(int before, int now)
    {
        // Emptied first, because TakeArchetype keeps an archetype that is already there.
        Archetype = null;
        TakeArchetype();
    }

    private void TakeArchetype()
    {
        // The host keeps the type from Configure; a guest looks it up. If none is found, nothing
        // is built, and a later change of the index tries again.
        Archetype ??= GameAssets.I?.EnemyAt(_archetypeIndex.Value);
        if (Archetype is not { } type) return;
        if (Health.Exists()) Health.HeadScale = type.HeadScale * (Variant == EnemyVariant.Operator ? EliteOperators.OperatorHeadScale : 1f);
        if (Combatant.Exists()) Combatant.chestHeight = type.chestHeight;
        Body.Live()?.Build(type);
    }

    /// <summary>
    /// The order counts: acts begin when health, weapon and legs are ready, and only then is it
    /// listed in Alive and announced, so that listeners find it complete.
    /// </summary>
    private void ServerSetUp(EnemyArchetype type)
    {
        _isHosted = true;
        var health = Health!;
        health.team = Team.Enemies;
        // A factor of zero would make it spawn without health; with the floor, 100 becomes at
        // least 10.
        health.ResetFull(type.health * Math.Max(Scaling.health, 0.1f));
        if (type.armor > 0f) health.AddArmor(type.armor, type.armor);
        // Worked out anew for each hit. Explosions skip the scale by ScaleOf, but a boss's own
        // factor applies to them too.
        health.HitScale.Hold(this, hit => (hit.kind == DamageKind.Explosion ? 1f : ScaleOf(hit)) * (IsBoss ? BossTop.HitOnBoss(BossTopLive.IsFromPlayer(hit), BossTopLive.Pressure) : 1f));
        health.Died.Listen(this, OnServerDied);
        health.Damaged.Listen(this, OnServerDamaged);
        if (FireWeapon.Live() is { } gun) Arm(gun, share: 1f);
        if (Object.Get<NavigationAgent>() is { } legs) SetUp(legs, type);

        // A random start spreads the thinking of those who spawn together over different frames.
        _thinkTimer = Dice.Rules.Range(0f, ThinkInterval);
        _reactionLeft = ReactionDelay();
        _heavyCycle = -HeavySpin;
        _flankAnnounced = null;
        (_nextHintTime, _hints) = (Clock.Time + Dice.Rules.Range(0f, 0.6f), 0);
        Doing = type.tactics switch
        {
            EnemyTactics.Storms => State.Charge,
            EnemyTactics.Flanks => State.Flank,
            EnemyTactics.Snipes => State.Vantage,
            _ => State.Advance,
        };
        _didBefore = Doing;
        var acts = new List<EnemyAct>();
        Object.GetInChildren(acts);
        _acts = [.. acts];
        _prone = Object.Get<LyingDown>();
        foreach (var act in _acts) act.Begin(type);
        Alive.Add(this);
        AnySpawned.Raise(this);
    }

    /// <summary>
    /// Size sets the body's radius and height. The sideways offset comes from the object's id, so
    /// neighbours in a row land far apart without any dice: id 1 gives about 0.42 m, id 2 about
    /// -0.95 m, id 3 about 1.27 m.
    /// </summary>
    private void SetUp(NavigationAgent legs, EnemyArchetype type)
    {
        var size = EnemySize.Visual(type);
        legs.Enabled = true;
        legs.Speed = type.walkSpeed;
        // Half as fast again as the type turns, within limits: 120 gives 180, 20 is raised to 60,
        // and 400 is cut to 540.
        legs.TurnRate = Math.Clamp(type.turnRate * 1.5f, 60f, 540f);
        legs.Acceleration = 16f;
        legs.StoppingDistance = 0.5f;
        legs.Radius = size * 0.38f;
        legs.Height = size * 1.8f;
        legs.Priority = Dice.Rules.Range(30, 70);
        // Whoever comes through a gate one after the other fans out.
        legs.Aside = FansOut * (2f * Maths.Repeat(ObjectId * 0.618034f, 1f) - 1f);
        legs.AutoBrake = true;
        legs.BaseOffset = 0f;
        // A high cost, not a ban, so the way stays open when there is no other.
        if (IsBoss) legs.SetAreaCost(BossAvoidArea, BossAvoidCost);
        legs.MovesBody = true;
    }
}
