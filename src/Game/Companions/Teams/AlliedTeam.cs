namespace Quellor;

/// <summary>
/// Host: one team that was called in, from the helicopter's start until the last of them has fallen. Its soldiers come down the ropes one after
/// the other, and the helicopter waits for the last of them.
/// </summary>
public sealed class AlliedTeam : Component
{
    /// <summary>Seconds until the helicopter hovers, until the first takes a rope, between two, and after the last until it leaves.</summary>
    public const float FlyIn = 9f, Settle = 1.2f, RopeGap = 1.2f, LeaveDelay = 1.2f;

    /// <summary>From the call until the first soldier stands on the ground.</summary>
    public const float LandsAfter = FlyIn + Settle + TeamSoldier.SlideFor;

    /// <summary>For which the fallen lie there.</summary>
    private const float CorpseSeconds = 6f;

    private const float SpeaksEvery = 18f;

    private readonly List<(TeamSoldier Soldier, float? FellAt)> _soldiers = [];
    private float _calledAt, _spokeAt = -99f;
    private PlayerEquipment? _gear;
    private bool _lost;

    public static List<AlliedTeam> All { get; } = [];

    public TeamKind Kind { get; private set; }

    /// <summary>Brings them.</summary>
    [Live]
    internal RopeTransport? Craft => _craft.Live();

    private RopeTransport? _craft;

    /// <summary>How many it brings.</summary>
    public int Size { get; private set; }

    /// <summary>What it cost; 0 for one that came for nothing.</summary>
    public int Paid { get; internal set; }

    /// <summary>How strong a support team is.</summary>
    public int Tier { get; private set; }

    public Vector3 Land { get; private set; }

    /// <summary>In which the helicopter flies over the place.</summary>
    public Vector3 Heading { get; private set; }

    /// <summary>Who has called it, while he plays.</summary>
    [Live]
    public PlayerCombat? Buyer => _buyer.Live();

    private PlayerCombat? _buyer;

    /// <summary>Those on the ground and those still to come.</summary>
    public int Alive
    {
        get
        {
            var alive = Size - _soldiers.Count;
            foreach (var (soldier, _) in _soldiers)
                if (Stands(soldier)) alive++;
            return alive;
        }
    }

    public IEnumerable<TeamSoldier> Soldiers => _soldiers.Select(static one => one.Soldier).Where(Stands);

    /// <summary>Seconds from the call until the helicopter leaves again.</summary>
    public static float LeavesAfter(int size) => FlyIn + Settle + RopeGap * (size - 1) + TeamSoldier.SlideFor + LeaveDelay;

    /// <summary>Host: the fallen of the one before may still lie there.</summary>
    public static AlliedTeam? LatestOf(PlayerCombat? buyer) => All.FindLast(team => team.Buyer == buyer);

    /// <summary>Host: it sets out. <see cref="AlliedTeams.ServerCallIn"/> asks first whether there is room.</summary>
    public static AlliedTeam Call(PlayerCombat buyer, PlayerEquipment gear, TeamKind kind, int size, TeamLandings.Landing landing)
    {
        var team = new SceneObject("[AlliedTeams]").Add<AlliedTeam>(made =>
        {
            (made._buyer, made._gear, made.Kind, made.Size) = (buyer, gear, kind, size);
            (made.Land, made.Heading) = (landing.Ground, landing.Heading);
            made.Tier = SupportTeamRules.TierOf(WaveDirector.I.Live()?.CurrentWave ?? 1);
            made._calledAt = Clock.Time;
        });
        gear.ServerSetTeam(size, kind, size);
        gear.ServerTeamInbound(kind, landing.Ground, landing.Heading, size);
        team._craft = AlliedTeams.CraftOf(gear);
        Log.Info($"[AlliedTeams] {AlliedTeams.TeamName(kind)} ({size}) for client {gear.OwnerId} -> {landing.Ground}");
        return team;
    }

    /// <summary>Host: who has called it had lost the line, and is back.</summary>
    internal void BelongTo(PlayerCombat buyer) => (_buyer, _gear) = (buyer, buyer.Object.Get<PlayerEquipment>());

    /// <summary>One of them may say that he has met the enemy: not all at once.</summary>
    internal bool MaySpeak()
    {
        if (Clock.Time - _spokeAt < SpeaksEvery) return false;
        _spokeAt = Clock.Time;
        return true;
    }

    protected override void OnCreated() => All.Add(this);

    protected override void OnDestroyed() => All.Remove(this);

    protected override void OnUpdate()
    {
        if (GameSession.I.Live() is { IsDecided: true })
        {
            Dismiss();
            return;
        }

        while (_soldiers.Count < Size && Clock.Time - _calledAt >= FlyIn + Settle + RopeGap * _soldiers.Count) _soldiers.Add((TeamSoldier.Spawn(this, _soldiers.Count), null));
        BuryFallen();
        var alive = Alive;
        if (_gear.Live() is { } gear && !_lost) gear.ServerSetTeam(alive, Kind, Size);
        if (alive > 0) return;
        if (!_lost && _gear.Live() is { } buyer) buyer.ServerTeamLost(Kind);
        _lost = true;
        if (!_soldiers.Exists(static one => one.Soldier.Exists())) Object.Destroy();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => All.Clear();

    private static bool Stands(TeamSoldier soldier) => soldier.Exists() && soldier.Object.Get<Health>() is { IsDead: false };

    private void BuryFallen()
    {
        for (var i = 0; i < _soldiers.Count; i++)
        {
            var (soldier, fellAt) = _soldiers[i];
            if (!soldier.Exists() || Stands(soldier)) continue;
            if (fellAt is null) _soldiers[i] = (soldier, Clock.Time);
            else if (Clock.Time - fellAt > CorpseSeconds) soldier.NetworkObject!.Despawn();
        }
    }

    /// <summary>The match is over, or the squad is on its way out: all of them leave at once.</summary>
    private void Dismiss()
    {
        foreach (var (soldier, _) in _soldiers)
            if (soldier.Exists()) soldier.NetworkObject!.Despawn();
        if (_gear.Live() is { } gear) gear.ServerSetTeam(0, Kind, Size);
        Object.Destroy();
    }
}
