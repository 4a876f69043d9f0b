using System.Security.Cryptography;

namespace Quellor.Service;

/// <summary>A host's place at the relay, by its code. Every join gets a slot of its own, so a partner who returns never meets his old link.</summary>
public interface IRelayHost : IGrainWithStringKey
{
    Task<RelaySlot?> Open(string host, string region);

    Task<Outcome<RelaySlot>> Join(string player);

    Task Close();
}

[GenerateSerializer, Immutable]
public sealed record RelaySlot([property: Id(0)] ulong Relay, [property: Id(1)] byte Slot, [property: Id(2)] byte[] HostKey, [property: Id(3)] string Region);

public sealed class RelayHostState
{
    public ulong Relay { get; set; }
    public string Host { get; set; } = "";
    public string Region { get; set; } = "";
    public byte[] Key { get; set; } = [];
    public int Slots { get; set; }
}

internal sealed class RelayHost([PersistentState("relay")] IPersistentState<RelayHostState> kept) : Grain, IRelayHost
{
    /// <summary>Whoever returns more often gets his oldest slot again, whose link is long gone. One player alone could use up all, and nobody else would get in.</summary>
    private const int MostEach = 8;

    /// <summary>Slots by player, the oldest first.</summary>
    private readonly Dictionary<string, Queue<byte>> _taken = [];

    private RelayHostState State => kept.State;

    public async Task<RelaySlot?> Open(string host, string region)
    {
        if (kept.RecordExists) return null;
        kept.State = new RelayHostState { Relay = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8)), Host = host, Region = region, Key = RandomNumberGenerator.GetBytes(32) };
        await kept.WriteStateAsync();
        return new RelaySlot(State.Relay, 0, State.Key, region);
    }

    public Task Close() => kept.RecordExists ? kept.ClearStateAsync() : Task.CompletedTask;

    /// <summary>The host is told first, on the same road, so he knows who comes before anybody does.</summary>
    public async Task<Outcome<RelaySlot>> Join(string player)
    {
        if (!kept.RecordExists || player == State.Host) return OnlineError.RelayGone;
        if (!_taken.TryGetValue(player, out var own)) _taken[player] = own = [];
        if (own.Count < MostEach)
        {
            if (State.Slots >= byte.MaxValue) return OnlineError.RelayGone;
            own.Enqueue((byte)++State.Slots);
            await kept.WriteStateAsync();
        }
        else
        {
            own.Enqueue(own.Dequeue());
        }

        var slot = own.Last();
        await GrainFactory.GetGrain<IPlayer>(State.Host).Tell(new OnlineEvent(Partner: new RelayPartner(this.GetPrimaryKeyString(), slot, player)));
        return new RelaySlot(State.Relay, slot, State.Key, State.Region);
    }
}
