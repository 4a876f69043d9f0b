namespace Quellor;

/// <summary>
/// The mind of one companion. The host thinks six times a second and acts every frame; other peers only see what it shows.
/// What only some can do is a <see cref="CompanionKit"/> beside it. Read Frame first, then Goals, Senses, Judging, Aiming, Moving.
/// </summary>
public sealed partial class CompanionAI : NetworkComponent, ICompanionCredit
{
    private const float PitchStep = 0.5f;

    private readonly Replicated<ulong> _leaderId = new(NoLeader);
    private readonly Replicated<byte> _slot = new();
    private readonly Replicated<byte> _goalShown = new();
    private readonly Replicated<byte> _commandShown = new((byte)CompanionCommand.Follow);
    private readonly Replicated<byte> _commandCount = new();
    private readonly Replicated<CompanionFlags> _flags = new();
    private readonly Replicated<int> _weaponShown = new(-1);
    private readonly Replicated<Degrees> _aimPitch = new();
    private readonly Replicated<byte> _tierShown = new();

    /// <summary>In which place of the squad he stands; set before he is spawned.</summary>
    private int _place;

    private CompanionKit[] _kits = [];
    private TeamSoldier? _hired;

    /// <summary>Everybody on the field, soldiers of called teams and the dead too; those of one leader by their place in the squad.</summary>
    public static List<CompanionAI> All { get; } = new(8);

    /// <summary>Set by the template.</summary>
    public CompanionDef Def { get; set; } = CompanionDefs.Wren;

    public CompanionKind kind => Def.kind;

    public Health Health { get; private set; } = null!;

    public Combatant Combatant { get; private set; } = null!;

    public Downable Downable { get; private set; } = null!;

    public CompanionBody Body { get; private set; } = null!;

    public CompanionVoice Voice { get; private set; } = null!;

    /// <summary>Its legs.</summary>
    public Walker Walk { get; private set; } = null!;

    public int SquadSlot => _slot.Value;

    /// <summary>The client that leads him.</summary>
    public ulong LeaderClientId => _leaderId.Value;

    public CompanionGoal Goal => (CompanionGoal)_goalShown.Value;

    /// <summary>What he was last told to do, for whoever shows it.</summary>
    public CompanionCommand DisplayCommand => (CompanionCommand)_commandShown.Value;

    /// <summary>The gun in hand, as <see cref="Ballistics.WeaponIndex"/> numbers it.</summary>
    public int WeaponShown => _weaponShown.Value;

    /// <summary>Degrees; positive looks down.</summary>
    public float AimPitch => _aimPitch.Value;

    public int UpgradeTier => _tierShown.Value;

    public PlayerCombat? CreditTo => _hired.Live() is { } soldier ? soldier.Buyer : Leader;

    /// <summary>A soldier of a team that was called in: no player leads him, though he follows one.</summary>
    public bool IsTeam => _hired.Exists();

    private Vector3 Place => Transform.Position;

    /// <summary>Host: brings one in.</summary>
    /// <param name="place">In the squad, from 0.</param>
    public static CompanionAI Spawn(CompanionKind kind, int place, PlayerCombat leader, Vector3 at)
    {
        var companion = CompanionTemplates.Of(kind).Spawn(at, leader.Transform.Rotation).Get<CompanionAI>()!;
        companion.Enter(place, leader);
        return companion;
    }

    /// <summary>Host: everybody sees him from now on.</summary>
    internal void Enter(int place, PlayerCombat? leader)
    {
        _place = place;
        SetLeader(leader);
        NetworkObject!.Spawn();
    }

    public bool Shows(CompanionFlags flag) => (_flags.Value & flag) != 0;

    protected override void OnCreated()
    {
        Walk = new Walker(this);
        Health = Object.Get<Health>()!;
        Combatant = Object.Get<Combatant>()!;
        Downable = Object.Get<Downable>()!;
        Body = Object.Get<CompanionBody>()!;
        Voice = Object.Get<CompanionVoice>()!;
        _hired = Object.Get<TeamSoldier>();
    }

    protected override void OnSpawned()
    {
        if (IsServer) ServerSetUp();
        else Walk.Enabled = false;
        _commandCount.Changed += OnOrderSeen;
        _leaderId.Changed += OnLeaderChanged;
        var at = All.FindIndex(Before);
        All.Insert(at < 0 ? All.Count : at, this);
        GiveNames();
        bool Before(CompanionAI other) => SquadSlot < other.SquadSlot;
    }

    protected override void OnDespawned()
    {
        All.Remove(this);
        GiveNames();
        _commandCount.Changed -= OnOrderSeen;
        _leaderId.Changed -= OnLeaderChanged;
        if (IsServer) Break(CompanionBreak.Removed);
    }

    /// <summary>Those he saw mustn't stay in memory for as long as somebody remembers him.</summary>
    protected override void OnDestroyed()
    {
        All.Remove(this);
        _tracks.Clear();
        // The next match has crates of its own.
        if (All.Count == 0) ForgetCrates();
    }

    private void ServerSetUp()
    {
        _leaderId.Value = ShownLeader;
        _slot.Value = (byte)_place;
        Health.team = Team.Players;
        Health.ResetFull(Def.health);
        Health.Strengthen(PrestigeHooks.HealthScale(this));
        WearOwnArmor();
        SetUpLegs();
        var kits = new List<CompanionKit>();
        Object.GetInChildren(kits);
        _kits = [.. kits];
        foreach (var kit in _kits) kit.Begin();
        BuildLoadout();
        _aimDirection = Transform.Forward;
        _thinkIn = 0.1f + _place / ThinkRate / 3f;
        _followSide = _place == 0 && Dice.Rules.Chance(0.5f) ? 1 : SquadRules.SlotSide(_place);
        (_noiseSeed, _progressAt, _progressTime) = (Dice.Rules.Range(0f, 100f), Place, Clock.Time);
        ListenToFight();
        ListenToBody();
    }

    /// <summary>Tells everybody what there is to see. A value that stays the same costs nothing.</summary>
    private void Publish()
    {
        _goalShown.Value = (byte)_goal;
        _commandShown.Value = (byte)(_focus.Exists() ? CompanionCommand.FocusTarget : _regroups ? CompanionCommand.Regroup : _order);
        _orderShown.Value = (byte)_order;
        _focusShown.Value = _focus.Live()?.ObjectId ?? 0;
        _weaponShown.Value = Current is { } gun ? Ballistics.WeaponIndex(gun.data) : -1;
        _flags.Value = Health.IsAlive ? FlagsNow() : CompanionFlags.None;
        var pitch = -MathF.Asin(Math.Clamp(_aimDirection.Y, -1f, 1f)) * Maths.RadiansToDegrees;
        if (Math.Abs(pitch - _aimPitch.Value) > PitchStep) _aimPitch.Value = pitch;
    }

    private CompanionFlags FlagsNow()
    {
        var flags = CompanionFlags.None;
        if (IsCrouched) flags |= CompanionFlags.Crouch;
        if (_prone) flags |= CompanionFlags.Prone;
        if (Clock.Time - _lastShotTime < 0.15f) flags |= CompanionFlags.Firing;
        if (Current is { IsReloading: true }) flags |= CompanionFlags.Reloading;
        if (_sprints) flags |= CompanionFlags.Sprinting;
        if (_reviving) flags |= CompanionFlags.Reviving;
        if (_target is { visible: true } && !_sprints && !_reviving) flags |= CompanionFlags.Aiming;
        return flags;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        All.Clear();
        _thoughtFrame = -1;
    }
}

/// <summary>What a companion is about.</summary>
public enum CompanionGoal : byte { Follow, Defend, Attack, Retreat, Revive, Regroup, Resupply, Downed, Dead, Repair, Heal }

/// <summary>What everybody sees of him.</summary>
[Flags]
public enum CompanionFlags : byte { None = 0, Crouch = 1, Firing = 2, Reloading = 4, Sprinting = 8, Reviving = 16, Aiming = 32, Prone = 128 }

/// <summary>Why a companion breaks off what he is doing.</summary>
public enum CompanionBreak : byte { Downed, Died, RunLost, Removed }
