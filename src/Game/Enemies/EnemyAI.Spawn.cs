namespace Quellor;

// From a fresh object to a fighter, and back.
public sealed partial class EnemyAI
{
    private const float HeavyStart = -HeavySpin;

    /// <summary>Metres to either side of the shortest way.</summary>
    private const float FansOut = 1.8f;

    private EnemyVariant _pendingVariant;
    private EnemyScaling _scaling = EnemyScaling.Default;
    private NavigationAgent? _agent;
    private WeaponInstance? _weapon;
    private EnemySpecial? _special;

    /// <summary>Host, before the object is spawned for all: what it is.</summary>
    public void Configure(EnemyArchetype type, EnemyScaling scaling, EnemyVariant variant)
    {
        Archetype = type;
        _scaling = scaling;
        _pendingVariant = variant;
    }

    protected override void OnCreated()
    {
        _agent = Object.Get<NavigationAgent>();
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
        _woundFlags.Changed += OnWoundFlagsChanged;
        TakeArchetype();
        if (IsWounded) OnWoundFlagsChanged(0, _woundFlags.Value);
        if (!IsServer)
        {
            if (_agent.Exists()) _agent.Enabled = false;
            if (Health.Live() is not { IsDead: false } shown) return;
            Alive.Add(this);
            shown.Died += OnSeenDying;
            return;
        }

        if (Archetype is { } type) ServerSetUp(type);
    }

    protected override void OnDespawned()
    {
        Alive.Remove(this);
        Body.Live()?.OnEnemyDespawn();
        _archetypeIndex.Changed -= OnArchetypeChanged;
        _telegraph.Changed -= OnTelegraphChanged;
        _woundFlags.Changed -= OnWoundFlagsChanged;
        if (IsServer) WoundDied();
        if (Health.Exists())
        {
            Health.Died -= OnSeenDying;
            Health.Died -= OnServerDied;
            Health.Damaged -= OnServerDamaged;
        }

        ReleaseCover();
    }

    /// <summary>A guest learns that it is dead.</summary>
    private void OnSeenDying(DamageInfo hit) => Alive.Remove(this);

    private void OnArchetypeChanged(int before, int now)
    {
        Archetype = null;
        TakeArchetype();
    }

    private void TakeArchetype()
    {
        Archetype ??= GameAssets.I?.EnemyAt(_archetypeIndex.Value);
        if (Archetype is not { } type) return;
        if (Health.Exists()) Health.HeadScale = type.HeadScale;
        if (Combatant.Exists()) Combatant.chestHeight = type.chestHeight;
        Body.Live()?.Build(type);
    }

    private void ServerSetUp(EnemyArchetype type)
    {
        var health = Health!;
        health.team = Team.Enemies;
        health.ResetFull(type.health * Math.Max(_scaling.health, 0.1f));
        if (type.armor > 0f) health.AddArmor(type.armor, type.armor);
        health.Died += OnServerDied;
        health.Damaged += OnServerDamaged;
        if (FireWeapon.Live() is { } gun) _weapon = new WeaponInstance(gun) { damageScale = _scaling.damage };
        SetUpAgent(type);
        _special = EnemySpecial.For(this);
        GrenadeInit(type);

        _thinkTimer = Dice.Rules.Range(0f, ThinkInterval);
        _reactionLeft = ReactionDelay();
        _lastPos = Transform.Position;
        _heavyCycle = HeavyStart;
        _proneRetryAt = Clock.Time + 2f;
        _nextHintTime = Clock.Time + Dice.Rules.Range(0f, 0.6f);
        _state = type.tactics switch
        {
            EnemyTactics.Storms => State.Charge,
            EnemyTactics.Flanks => State.Flank,
            EnemyTactics.Snipes => State.Vantage,
            _ => State.Advance,
        };
        Alive.Add(this);
        Event.Raise(AnySpawned, this, nameof(AnySpawned));
    }

    private void SetUpAgent(EnemyArchetype type)
    {
        if (!_agent.Exists()) return;
        var size = EnemySize.Visual(type);
        _agent.Enabled = true;
        _agent.Speed = type.walkSpeed;
        _agent.TurnRate = Math.Clamp(type.turnRate * 1.5f, 60f, 540f);
        _agent.Acceleration = 16f;
        _agent.StoppingDistance = 0.5f;
        _agent.Radius = size * 0.38f;
        _agent.Height = size * 1.8f;
        _agent.Priority = Dice.Rules.Range(30, 70);
        // Whoever comes through a gate one after the other fans out.
        _agent.Aside = FansOut * (2f * Maths.Repeat(ObjectId * 0.618034f, 1f) - 1f);
        _agent.AutoBrake = true;
        _agent.BaseOffset = 0f;
        _agent.MovesBody = true;
    }
}
