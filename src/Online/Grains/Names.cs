/*
 * Lets one player at a time hold a name, kept in persistent state: Take claims it while no player
 * is stored, and Free clears it for its holder.
 */
namespace Quellor.Service;

/// <summary>Who has a name with its digits, such as "raven#4821".</summary>
public interface IName : IGrainWithStringKey
{
    Task<bool> Take(string player);

    Task<string?> Owner();

    Task Free(string player);
}

public sealed class NameState
{
    public string Player { get; set; } = "";
}

internal sealed class Name([PersistentState("name")] IPersistentState<NameState> kept) : AskedByName, IName
{
    protected override bool IsNothing => !kept.RecordExists;

    public async Task<bool> Take(string player)
    {
        // The holder may repeat this and gets true without another write.
        if (kept.State.Player.Length > 0) return kept.State.Player == player;
        kept.State.Player = player;
        await kept.WriteStateAsync();
        return true;
    }

    public Task<string?> Owner() => Task.FromResult(kept.State.Player is { Length: > 0 } player ? player : null);

    /// <summary>
    /// A late call from an earlier holder leaves the present one's claim alone.
    /// </summary>
    public Task Free(string player) => kept.State.Player == player ? kept.ClearStateAsync() : Task.CompletedTask;
}
