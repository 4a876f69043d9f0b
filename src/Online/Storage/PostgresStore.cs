using Orleans.Storage;

namespace Quellor.Service;

/// <summary>
/// Grain states in PostgreSQL. While that is away, or begins again, nothing is kept, and a grain has to hear it as from <see cref="SqliteStore"/>: only then does it
/// forget what it had meant to write. Otherwise the next call would be told of it as if it were safe.
/// </summary>
internal sealed class PostgresStore(IGrainStorage rows) : IGrainStorage
{
    public Task ReadStateAsync<T>(string kind, GrainId id, IGrainState<T> state) => rows.ReadStateAsync(kind, id, state);

    public Task WriteStateAsync<T>(string kind, GrainId id, IGrainState<T> state) => Change(rows.WriteStateAsync(kind, id, state), kind, id);

    public Task ClearStateAsync<T>(string kind, GrainId id, IGrainState<T> state) => Change(rows.ClearStateAsync(kind, id, state), kind, id);

    private static async Task Change(Task change, string kind, GrainId id)
    {
        try
        {
            await change;
        }
        catch (Exception fault) when (fault is not InconsistentStateException)
        {
            throw new InconsistentStateException($"{kind} {id} couldn't be written.", fault);
        }
    }
}
