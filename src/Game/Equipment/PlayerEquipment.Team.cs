namespace Quellor;

// The team that a player has called in: how it stands, for everybody, and what its buyer is told of it.
public sealed partial class PlayerEquipment
{
    /// <summary>Most that four bits can tell.</summary>
    private const int MostShown = 15;

    private static readonly RemoteCall<PlayerEquipment, (TeamKind kind, Vector3 land, Vector3 heading, byte count)> TeamInbound =
        new(SendTo.Everyone, static (gear, said) => AlliedTeams.OnInbound(gear, said.kind, said.land, said.heading, said.count));

    private static readonly RemoteCall<PlayerEquipment, TeamKind> TeamLost = new(SendTo.Owner, static (gear, kind) => AlliedTeams.OnTeamLost(gear, kind));
    private static readonly RemoteCall<PlayerEquipment, bool> TeamRefused = new(SendTo.Owner, static (gear, _) => gear.Deny("Airspace busy - team call refunded"));

    private readonly Replicated<byte> _teamAlive = new();
    private readonly Replicated<byte> _teamInfo = new();

    /// <summary>Of every player in the match.</summary>
    public static List<PlayerEquipment> OfAll => Everybody;

    /// <summary>Soldiers of his team who live or are still to come.</summary>
    public int TeamAlive => _teamAlive.Value;

    public TeamKind TeamKindHeld => (TeamKind)(_teamInfo.Value & MostShown);

    public int TeamSize => _teamInfo.Value >> 4;

    public void ServerSetTeam(int alive, TeamKind kind, int size)
    {
        if (!IsServer || !IsSpawned) return;
        _teamAlive.Value = (byte)Math.Clamp(alive, 0, MostShown);
        _teamInfo.Value = (byte)(Math.Clamp(size, 0, MostShown) << 4 | (int)kind);
    }

    internal void ServerTeamInbound(TeamKind kind, Vector3 land, Vector3 heading, int count) => TeamInbound.Send(this, (kind, land, heading, (byte)count));

    internal void ServerTeamLost(TeamKind kind) => TeamLost.Send(this, kind);

    /// <summary>No team could come.</summary>
    public void ServerTeamRefused(int refund)
    {
        if (!IsServer || !IsSpawned) return;
        if (refund > 0 && _combat.Live()?.wallet.Live() is { } wallet) wallet.SetMoney(wallet.money + refund);
        TeamRefused.Send(this, true);
    }
}
