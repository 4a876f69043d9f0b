namespace Quellor;

/// <summary>
/// Lets a body go down instead of dying. It bleeds out unless a comrade stays close for a few seconds, or it carries what it needs
/// to get up by itself. The host decides.
/// </summary>
public sealed partial class Downable : NetworkComponent
{
    private const float CriticalScale = 0.5f;
    /// <summary>Seconds before somebody is up in which a medic is heard.</summary>
    private const float MedicTellsBefore = 1f;
    private const float ReviverDrift = 1.4f;

    private readonly Replicated<Seconds> _bleedLeft = new();
    private readonly Replicated<Span> _bleedTotal = new(1f);
    private readonly Replicated<Factor> _progress = new();
    private readonly Replicated<bool> _beingRevived = new();
    private readonly Replicated<ulong> _reviverId = new();
    private readonly Replicated<byte> _strikes = new();
    private float _lastTickTime;

    /// <summary>Host: the players who hold the key, the first one first. Help begins as soon as it can, however long ago the key went down.</summary>
    private readonly List<PlayerCombat> _helpers = [];

    public static List<Downable> All { get; } = [];

    public static Signal<Downable> AnyDowned { get; } = new();

    public static Signal<Downable> AnyRevived { get; } = new();

    /// <summary>Just before the body dies of it.</summary>
    public static Signal<Downable> AnyBledOut { get; } = new();

    public Health? health;
    public Combatant? combatant;

    /// <summary>Seconds that a comrade needs.</summary>
    public float reviveTime = 3.5f;

    public float bleedoutTimeSolo = 35f;
    public float bleedoutTimeCoop = 30f;

    /// <summary>Metres.</summary>
    public float reviveRange = 2.6f;

    /// <summary>Share of its health that a revived body has.</summary>
    public float reviveHealthFraction = 0.4f;

    /// <summary>Who helps it up now; known on the host.</summary>
    public Component? Reviver { get; private set; }

    public Component? LastReviver { get; private set; }

    public PlayerCombat? LastReviverWasPlayer => LastReviver.Exists() ? LastReviver.Object.Get<PlayerCombat>() : null;

    /// <summary>How often it went down in this wave.</summary>
    public int Strikes => _strikes.Value;

    public bool IsDowned => health.Live() is { IsDowned: true };

    public bool IsWounded => Strikes > 0 && health.Live() is { IsAlive: true };

    public bool IsCritical => Strikes > 1 && IsDowned;

    public float BleedoutRemaining => _bleedLeft.Value;

    public float BleedoutFraction => _bleedTotal.Value <= 0f ? 0f : _bleedLeft.Value / _bleedTotal.Value;

    public float ReviveProgress => _progress.Value;

    public bool IsBeingRevived => _beingRevived.Value;

    /// <summary>Somebody has his hands on it. Whoever gets up by himself has nobody's.</summary>
    public bool IsHelped => IsBeingRevived && !IsRevivedBy(Object);

    /// <summary>Another one than this has his hands on it, as every peer knows.</summary>
    public bool IsRevivedByOther(SceneObject user) => _reviverId.Value is not 0 and var id && id != user.Get<NetworkObject>()?.ObjectId;

    /// <summary>This one has his hands on it, as every peer knows.</summary>
    public bool IsRevivedBy(SceneObject user) => _reviverId.Value is not 0 and var id && id == user.Get<NetworkObject>()?.ObjectId;

    public string DisplayName => combatant.Exists() ? combatant.callsign : Name;

    protected override void OnCreated()
    {
        if (!health.Exists()) health = Object.Get<Health>();
        if (!combatant.Exists()) combatant = Object.Get<Combatant>();
        if (health.Exists()) health.canBeDowned = true;
    }

    protected override void OnEnabled() => All.Add(this);

    protected override void OnDisabled() => All.Remove(this);

    protected override void OnSpawned()
    {
        if (!IsServer || !health.Exists()) return;
        health.Downed.Listen(this, OnDowned);
        health.Died.Listen(this, OnDied);
        health.Revived.Listen(this, OnRevived);
        WaveDirector.PhaseChanged.Listen(this, OnWavePhase);
        FollowFight();
    }

    protected override void OnDespawned()
    {
        WaveDirector.PhaseChanged.Forget(OnWavePhase);
        if (!health.Exists()) return;
        health.Downed.Forget(OnDowned);
        health.Died.Forget(OnDied);
        health.Revived.Forget(OnRevived);
        EndSelfRevive();
    }

    protected override void OnUpdate()
    {
        if (combatant.Exists()) combatant.IsDowned = IsDowned;
        if (!IsSpawned || !IsServer) return;
        var delta = Clock.Delta;
        SelfReviveShieldTick();
        if (!IsDowned) return;
        if (GameSession.I.Live() is { IsGameOver: true })
        {
            if (RunEndRules.RunLostNow) StopRevive();
            return;
        }

        if (SelfReviveTick(delta)) return;
        TickReviver(delta);
        if (!IsDowned || Reviver.Exists()) return;
        _bleedLeft.Value = Math.Max(0f, _bleedLeft.Value - delta);
        if (_bleedLeft.Value > 0f) return;
        AnyBledOut.Raise(this);
        health!.Kill(default);
    }

    /// <summary>Whoever has begun to help may move a little.</summary>
    public bool IsInReach(Component reviver, bool hasBegun) =>
        Vector3.DistanceSquared(reviver.Transform.Position, Transform.Position) <= reviveRange * reviveRange * (hasBegun ? ReviverDrift : 1f);

    /// <summary>Host: somebody close begins to help. False when it isn't possible now.</summary>
    public bool TryBeginRevive(Component reviver)
    {
        if (!IsServer || !IsDowned || SelfReviving || !RunEndRules.ReviveAllowedNow || (Reviver.Exists() && Reviver != reviver)) return false;
        if (!IsInReach(reviver, hasBegun: false)) return false;
        Reviver = reviver;
        _reviverId.Value = reviver.Object.Get<NetworkObject>()?.ObjectId ?? 0;
        _lastTickTime = Clock.Time;
        _beingRevived.Value = true;
        return true;
    }

    /// <summary>Host: a companion goes on helping. True when the body is up again.</summary>
    public bool TickRevive(Component reviver, float delta)
    {
        if (!IsServer || Reviver != reviver || !IsDowned) return false;
        if (!RunEndRules.ReviveAllowedNow || !IsValid(reviver))
        {
            CancelRevive(reviver);
            return false;
        }

        Advance(delta);
        return !IsDowned;
    }

    public void CancelRevive(Component reviver)
    {
        if (Reviver == reviver) StopRevive();
    }

    /// <summary>Host: a player presses or releases the button that helps.</summary>
    public void ServerHumanHold(PlayerCombat user, bool holding)
    {
        if (holding && IsDowned && !_helpers.Contains(user)) _helpers.Add(user);
        if (!holding && _helpers.Remove(user)) CancelRevive(user);
    }

    /// <summary>Host: nobody stays down because his helper leaves the match: the run might end with it.</summary>
    internal static void HelperLeaves(Component leaver) => All.Find(body => body.IsDowned && body.Reviver == leaver)?.CompleteRevive();

    private void TickReviver(float delta)
    {
        if (!Reviver.Exists())
        {
            if (IsBeingRevived) StopRevive();
            _helpers.RemoveAll(static helper => !helper.Exists());
            _ = _helpers.Exists(helper => helper.health.Live() is { IsAlive: true } && TryBeginRevive(helper));
            return;
        }

        if (!IsValid(Reviver)) StopRevive();
        else if (Reviver is PlayerCombat player && _helpers.Contains(player)) Advance(delta * PrestigeHooks.PlayerReviveScale(player));
        // A companion has to go on by itself.
        else if (Clock.Time - _lastTickTime > Math.Max(0.25f, 1.5f * delta)) StopRevive();
    }

    private bool IsValid(Component reviver) => reviver.Object.Get<Health>() is null or { IsAlive: true } && IsInReach(reviver, hasBegun: true);

    private void Advance(float delta)
    {
        _lastTickTime = Clock.Time;
        var (before, seconds) = (_progress.Value, Math.Max(reviveTime, 0.1f));
        _progress.Value = Math.Min(1f, before + delta / seconds);
        var tells = 1f - MedicTellsBefore / seconds;
        if (before < tells && _progress.Value >= tells && Reviver.Live()?.Object.Get<TeamMedic>() is not null) Revived.Send(this, true);
        if (_progress.Value >= 1f) CompleteRevive();
    }

    private void CompleteRevive()
    {
        var reviver = Reviver;
        StopRevive();
        if (!RunEndRules.ReviveAllowedNow) return;
        health!.Revive(reviveHealthFraction);
        if (combatant.Exists()) combatant.IsDowned = false;
        LastReviver = reviver;
        CountHelp();
        AnyRevived.Raise(this);
        Revived.Send(this, false);
    }

    private void StopRevive()
    {
        EndSelfRevive();
        Reviver = null;
        _reviverId.Value = 0;
        _beingRevived.Value = false;
        _progress.Value = 0f;
    }

    private void OnDowned(DamageInfo hit)
    {
        StopRevive();
        DownedFor = 0f;
        var seconds = Net.HasRemotePeers ? bleedoutTimeCoop : bleedoutTimeSolo;
        if (_strikes.Value < byte.MaxValue) _strikes.Value++;
        if (_strikes.Value >= 2) seconds *= CriticalScale;
        seconds *= PrestigeHooks.BleedoutScale(Object);
        (_bleedTotal.Value, _bleedLeft.Value) = (seconds, seconds);
        if (combatant.Exists()) combatant.IsDowned = true;
        AnyDowned.Raise(this);
    }

    private void OnDied(DamageInfo hit)
    {
        StopRevive();
        // Now, and not when he stands up again: by then the report of the wave may have given him some.
        health!.LoseArmor();
        if (combatant.Exists()) combatant.IsDowned = false;
    }

    /// <summary>Up by other means, such as the end of the wave, while somebody was still at it.</summary>
    private void OnRevived() => StopRevive();

    private void OnWavePhase(WavePhase phase)
    {
        if (phase == WavePhase.WaveComplete && IsSpawned) _strikes.Value = 0;
    }

    /// <summary>Heard when somebody is up; from a medic also a moment before.</summary>
    private static readonly RemoteCall<Downable, bool> Revived = new(SendTo.Everyone, (body, byMedic) =>
    {
        AudioPlayer.Cue3D(byMedic ? "Body/revive__medic" : "Body/revive__done", Sfx.ReviveDone, body.Transform.Position + Vector3.UnitY, 0.8f, 1f);
    });

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        All.Clear();
    }
}
