namespace Quellor.Service;

// Where else a player is named that he doesn't see himself, so that it can go with him.
public partial interface IPlayer
{
    /// <summary>He has a place at the relay under this code.</summary>
    /// <returns>Places of earlier evenings, which nobody needs any more.</returns>
    Task<string[]> HostAt(string relay);

    /// <summary>That player wants nothing to do with him, or doesn't mind him any more.</summary>
    Task Shun(string by, bool on);

    Task<Traces> Traces();
}

[GenerateSerializer, Immutable]
public sealed record Traces([property: Id(0)] string[] Relays, [property: Id(1)] string[] ShunnedBy);

public sealed partial class PlayerState
{
    /// <summary>The newest last.</summary>
    public List<string> Relays { get; set; } = [];

    public HashSet<string> ShunnedBy { get; set; } = [];
}

internal sealed partial class Player
{
    /// <summary>He may host on several machines at once, and each room that one of them opens takes another place.</summary>
    private const int MostRelays = 16;

    public async Task<string[]> HostAt(string relay)
    {
        if (!kept.RecordExists) return [];
        State.Relays.Add(relay);
        var old = State.Relays.Take(State.Relays.Count - MostRelays).ToArray();
        State.Relays.RemoveRange(0, old.Length);
        await kept.WriteStateAsync();
        return old;
    }

    public Task Shun(string by, bool on) => kept.RecordExists && (on ? State.ShunnedBy.Add(by) : State.ShunnedBy.Remove(by)) ? kept.WriteStateAsync() : Task.CompletedTask;

    public Task<Traces> Traces() => Task.FromResult(new Traces([.. State.Relays], [.. State.ShunnedBy]));
}
