/*
 * Keeps one text per grain under a lock that changes with each write: Read hands out both, and
 * Write takes a new text only from a caller who returns the current lock.
 */
namespace Quellor.Service;

/// <summary>One text of one player, under "player/key".</summary>
public interface ISave : IGrainWithStringKey
{
    Task<CloudSave> Read();

    /// <summary>Only whoever has read the last state may replace it.</summary>
    Task<Outcome<CloudSave>> Write([Immutable] CloudSave save);

    Task Delete();
}

public sealed class SaveState
{
    public string? Text { get; set; }

    /// <summary>Never used again, also after a deletion.</summary>
    public long Lock { get; set; }
}

internal sealed class Save([PersistentState("save")] IPersistentState<SaveState> kept) : AskedByName, ISave
{
    protected override bool IsNothing => !kept.RecordExists;

    private string? Lock => kept.State.Text is null ? null : kept.State.Lock.ToString(System.Globalization.CultureInfo.InvariantCulture);

    public Task<CloudSave> Read() => Task.FromResult(new CloudSave(kept.State.Text, Lock));

    public async Task<Outcome<CloudSave>> Write(CloudSave save)
    {
        // While no text is kept, only a null lock fits.
        if (save.Lock != Lock) return OnlineError.Conflict;
        // A clock may stand still or go back, so the lock grows by at least one; a count alone
        // could begin again at 1 once a deletion has emptied the state.
        kept.State = new SaveState { Text = save.Text, Lock = Math.Max(kept.State.Lock + 1, DateTime.UtcNow.Ticks) };
        await kept.WriteStateAsync();
        return new CloudSave(null, Lock);
    }

    public Task Delete() => kept.RecordExists ? kept.ClearStateAsync() : Task.CompletedTask;
}
