namespace Quellor;

/// <summary>
/// Makes a companion one of a team that was called in: he comes down a rope, goes with whoever is nearest, takes no orders, never runs out of
/// rounds, and once he has fallen he is gone.
/// </summary>
public sealed class TeamSoldier : CompanionKit
{
    /// <summary>Seconds on the rope.</summary>
    public const float SlideFor = 2.1f;

    /// <summary>Whoever shoots at him there and in the first seconds on the ground wastes most of it.</summary>
    private const float ProtectedFor = 20f, ProtectedTakes = 0.1f;

    /// <summary>Metres from his middle to the rope that he holds before him.</summary>
    private const float BehindRope = 0.33f;

    private const float ChoosesEvery = 2f, DownedSeemsFarther = 20f;

    /// <summary>He changes to somebody else who is nearer by a third and some metres.</summary>
    private const float OtherShare = 0.7f, OtherMetres = 3f;

    private static readonly RemoteCall<TeamSoldier, bool> Engages = new(SendTo.Everyone, (soldier, _) => TeamVoice.Engaging(soldier));

    private readonly Replicated<bool> _ropes = new();
    private AlliedTeam? _team;
    private Vector3 _ropeTop, _ropeFoot;
    private float _ropeSince, _nextChoice;
    private long? _shotOffIn;
    private float? _protectedUntil;

    /// <summary>Set by the template.</summary>
    public TeamKind kind;

    public SupportRole job;

    public bool IsRoping => _ropes.Value;

    public string Callsign => TeamDefs.CallsignOf(kind, Companion.SquadSlot);

    /// <summary>Who has paid for him; known on the host.</summary>
    public PlayerCombat? Buyer => _team.Live()?.Buyer ?? PlayerCombat.Local.Live();

    public override float GunDamage => kind == TeamKind.Support ? SupportTeamRules.GunDamageOf(Tier) : 1f;

    public override bool MayRevive => job == SupportRole.Medic;

    private int Tier => _team.Live()?.Tier ?? 0;

    /// <summary>Host: the next one takes a rope.</summary>
    internal static TeamSoldier Spawn(AlliedTeam team, int slot)
    {
        var (top, foot) = (TopOf(team, slot), RopeTransport.Foot(team.Land, team.Heading, slot) - team.Heading * BehindRope);
        var soldier = TeamTemplates.Of(team.Kind, slot).Spawn(top, Look.Along(team.Heading)).Get<TeamSoldier>()!;
        (soldier._team, soldier._ropeTop, soldier._ropeFoot) = (team, top, foot);
        soldier.Companion.Enter(slot, team.Buyer);
        return soldier;
    }

    protected override void OnSpawned()
    {
        Companion.Combatant.callsign = Callsign;
        _ropes.Changed += OnRope;
        if (IsRoping) AudioPlayer.Play3D(SoundBank.Named("Body/rope__slide"), Transform.Position, 0.7f, 1f, 40f, Transform);
    }

    protected override void OnDespawned() => _ropes.Changed -= OnRope;

    /// <summary>On every peer: his boots come down.</summary>
    private void OnRope(bool before, bool now)
    {
        if (now || !Companion.Health.IsAlive) return;
        AudioPlayer.Play3D(SoundBank.Landing(), Transform.Position, 0.7f, 1f, 30f);
        AudioPlayer.Play3D(SoundBank.GearRattle(), Transform.Position + Vector3.UnitY, 0.45f, 1f, 25f);
    }

    public override void Begin()
    {
        if (kind == TeamKind.Support)
        {
            Companion.Health.ResetFull(SupportTeamRules.HealthOf(Tier));
            Companion.ServerRefreshPrestige();
        }

        if (Object.Get<AirLauncher>() is { } launcher) launcher.damage = SupportTeamRules.RocketDamageOf(Tier);
        Companion.Health.IncomingScale.Hold(this, ProtectedTakes);
        Companion.Walk.Enabled = false;
        (_ropes.Value, _ropeSince) = (true, Clock.Time);
    }

    /// <summary>Quick at first, then he brakes.</summary>
    public override bool Hangs(float delta)
    {
        if (!IsRoping) return false;
        if (_team.Live() is { } team) _ropeTop = TopOf(team, Companion.SquadSlot);
        var part = Maths.Clamp01((Clock.Time - _ropeSince) / SlideFor);
        Transform.Position = Vector3.Lerp(_ropeTop, _ropeFoot, part < 0.8f ? part * 1.125f : 0.9f + (part - 0.8f) * 0.5f);
        if (part >= 1f) StandAt(_ropeFoot);
        return IsRoping;
    }

    public override void Always(float delta)
    {
        if (_protectedUntil is { } until && Clock.Time >= until)
        {
            _protectedUntil = null;
            Companion.Health.IncomingScale.Release(this);
        }

        // First he is seen to fall from where he hung.
        if (_shotOffIn < Clock.Frame) (_shotOffIn, Transform.Position) = (null, _ropeFoot);
        FillUp(Companion.Primary);
        FillUp(Companion.Sidearm);
    }

    /// <summary>Whoever is shot off the rope falls to its foot.</summary>
    public override void Broken(CompanionBreak why)
    {
        if (why != CompanionBreak.Died || !IsRoping) return;
        (_ropes.Value, _shotOffIn) = (false, Clock.Frame);
    }

    /// <summary>The nearest player who lives, with some patience for the one whom he follows.</summary>
    public PlayerCombat? ChooseLeader(PlayerCombat? now)
    {
        if (Clock.Time < _nextChoice && FarAway(now) < float.MaxValue) return now;
        _nextChoice = Clock.Time + ChoosesEvery;
        var nearest = now;
        foreach (var player in GameSession.I.Live()?.players ?? [])
            if (FarAway(player) < FarAway(nearest)) nearest = player;
        return FarAway(now) == float.MaxValue || FarAway(nearest) <= OtherShare * FarAway(now) - OtherMetres ? nearest : now;
    }

    /// <summary>All that one hears of him is that he has met the enemy.</summary>
    internal void Say(CompanionVoice.Line line)
    {
        if (line <= CompanionVoice.Line.Heavy && _team.Live() is { } team && team.MaySpeak()) Engages.Send(this, true);
    }

    /// <summary>The helicopter sways, and the rope with it.</summary>
    private static Vector3 TopOf(AlliedTeam team, int slot) =>
        (team.Craft?.RopeTop(slot) ?? RopeTransport.RopeTop(team.Land, team.Heading, slot)) - team.Heading * BehindRope;

    private float FarAway(PlayerCombat? player) =>
        player.Live()?.health.Live() is not { IsDead: false } health ? float.MaxValue : Vector3.Distance(player!.Transform.Position, Transform.Position) + (health.IsDowned ? DownedSeemsFarther : 0f);

    private void StandAt(Vector3 foot)
    {
        _ropes.Value = false;
        _protectedUntil = Clock.Time + ProtectedFor;
        Companion.Walk.Enabled = true;
        if (!(Navigation.Sample(foot, 4f, out var ground) || Navigation.Sample(Transform.Position, 8f, out ground)) || !Companion.Walk.PutAt(ground))
            Log.Warn($"[AlliedTeams] {Callsign} landed off the navigation mesh at {foot}");
        Companion.ThinkSoon();
    }

    /// <summary>He still has to load his gun.</summary>
    private static void FillUp(WeaponInstance? gun)
    {
        if (gun is not null && gun.Reserve < gun.MaxReserve / 2) gun.AddAmmo(gun.MaxReserve);
    }
}
