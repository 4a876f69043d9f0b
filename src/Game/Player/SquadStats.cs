namespace Quellor;

/// <summary>What the host counts of a player in a run. Damage is in hit points taken from enemies, by what did it.</summary>
public readonly record struct SquadServerStats(
    int kills, int headshots, int downs, int revives, int earned, int dGun, int dKit, int dSquad, int dSentry, int dAir, int dTeam) : INetworkRecord<SquadServerStats>
{
    public void Write(NetWriter to)
    {
        to.PackedInt(kills);
        to.PackedInt(headshots);
        to.PackedInt(downs);
        to.PackedInt(revives);
        to.PackedInt(earned);
        to.PackedInt(dGun);
        to.PackedInt(dKit);
        to.PackedInt(dSquad);
        to.PackedInt(dSentry);
        to.PackedInt(dAir);
        to.PackedInt(dTeam);
    }

    public static SquadServerStats Read(NetReader from) => new(
        from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(),
        from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>());
}

/// <summary>What a player's own machine counts of a run.</summary>
public readonly record struct SquadOwnerStats(int shots, int hits, int xp, short rank, short waves) : INetworkRecord<SquadOwnerStats>
{
    public void Write(NetWriter to)
    {
        to.PackedInt(shots);
        to.PackedInt(hits);
        to.PackedInt(xp);
        to.PackedInt(rank);
        to.PackedInt(waves);
    }

    public static SquadOwnerStats Read(NetReader from) => new(from.Take<RunTotal>(), from.Take<RunTotal>(), from.Take<RunTotal>(), (short)from.Take<Tally>(), (short)from.Take<Tally>());
}
