using System.Text.Json;
using Microsoft.Data.Sqlite;
using Orleans.Storage;

namespace Quellor.Service;

/// <summary>Grain states in one SQLite file. One thread writes: it commits all waiting writes together, and answers them once they are safely on disk.</summary>
internal sealed class SqliteStore : IGrainStorage, IDisposable
{
    /// <summary>Milliseconds without work, after which what was written last moves into the file from beside it.</summary>
    private const int Quiet = 500;

    /// <summary>Milliseconds that everybody may wait for a file to be written anew. When it takes longer, the next time is at least fifty times as long away.</summary>
    private const int Bearable = 500, Rests = 50;

    private readonly System.Collections.Concurrent.BlockingCollection<Job> _jobs = [];
    private readonly Thread _thread;

    public SqliteStore(string file)
    {
        _thread = new Thread(() => Run(file)) { IsBackground = true, Name = "Store" };
        _thread.Start();
    }

    /// <summary>What waits is still written.</summary>
    public void Dispose()
    {
        _jobs.CompleteAdding();
        _thread.Join();
    }

    public Task ReadStateAsync<T>(string kind, GrainId id, IGrainState<T> state) => Do(new Job(kind, id.ToString()), row =>
        (state.State, state.ETag, state.RecordExists) = row.State is null
            ? (Activator.CreateInstance<T>(), row.Version, false)
            : (JsonSerializer.Deserialize<T>(row.State, Json.Options)!, row.Version, true));

    public Task WriteStateAsync<T>(string kind, GrainId id, IGrainState<T> state) =>
        Do(new Job(kind, id.ToString()) { Writes = true, State = JsonSerializer.SerializeToUtf8Bytes(state.State, Json.Options), Version = state.ETag }, row => (state.ETag, state.RecordExists) = (row.Version, true));

    public Task ClearStateAsync<T>(string kind, GrainId id, IGrainState<T> state) =>
        Do(new Job(kind, id.ToString()) { Writes = true, Version = state.ETag }, row => (state.State, state.ETag, state.RecordExists) = (Activator.CreateInstance<T>(), row.Version, false));

    private async Task Do(Job job, Action<Job> take)
    {
        _jobs.Add(job);
        await job.Done.Task;
        take(job);
    }

    private void Run(string file)
    {
        using var database = new SqliteConnection($"Data Source={file}");
        database.Open();
        Command("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA secure_delete = ON; CREATE TABLE IF NOT EXISTS OwnState (Kind text, Key text, State blob, Version int NOT NULL, PRIMARY KEY (Kind, Key)) WITHOUT ROWID").ExecuteNonQuery();
        var read = Command("SELECT State, Version FROM OwnState WHERE Kind = $kind AND Key = $key");
        var write = Command("""
            INSERT INTO OwnState VALUES ($kind, $key, $state, 1)
            ON CONFLICT DO UPDATE SET State = excluded.State, Version = Version + 1 WHERE Version = $version RETURNING Version
            """);
        // Whoever is deleted leaves no row, and no trace in the file or beside it.
        var clear = Command("DELETE FROM OwnState WHERE Kind = $kind AND Key = $key AND Version = $version RETURNING NULL");
        var empty = Command("PRAGMA wal_checkpoint(TRUNCATE)");
        // Rows that have moved leave copies in the room between others. Only a file that is written anew has none.
        var rewrite = Command("VACUUM");
        var batch = new List<Job>();
        var (isWhole, hasTraces, restsUntil) = (false, false, 0L);
        while (!_jobs.IsCompleted)
        {
            if (!_jobs.TryTake(out var first, isWhole && !hasTraces ? Timeout.Infinite : Quiet))
            {
                RemoveTraces();
                // However the service ends, its one file has everything and can be taken elsewhere.
                Tidy(empty);
                isWhole = true;
                continue;
            }

            batch.Add(first);
            while (batch.Count < 500 && _jobs.TryTake(out var more)) batch.Add(more);
            try
            {
                using var transaction = batch.Exists(job => job.Writes) ? database.BeginTransaction() : null;
                foreach (var job in batch)
                {
                    var command = !job.Writes ? read : job.State is null ? clear : write;
                    command.Transaction = transaction;
                    command.Parameters.Clear();
                    command.Parameters.AddWithValue("$kind", job.Kind);
                    command.Parameters.AddWithValue("$key", job.Key);
                    if (job.Writes)
                    {
                        if (job.State is not null) command.Parameters.AddWithValue("$state", job.State);
                        command.Parameters.AddWithValue("$version", job.Version is null ? DBNull.Value : long.Parse(job.Version));
                    }

                    using var row = command.ExecuteReader();
                    if (row.Read())
                    {
                        if (job.Writes) job.Version = row.IsDBNull(0) ? null : row.GetInt64(0).ToString();
                        else (job.State, job.Version) = (row.IsDBNull(0) ? null : row.GetFieldValue<byte[]>(0), row.GetInt64(1).ToString());
                    }
                    else if (job.Writes) job.Fault = new InconsistentStateException($"{job.Kind} {job.Key} was changed by somebody else.");
                }

                transaction?.Commit();
            }
            catch (SqliteException fault)
            {
                // A full disk, say. Nothing of this batch was kept, and whoever waits for it is told so. A grain that hears it this way forgets what it had
                // meant to write, and reads what there is.
                foreach (var job in batch) job.Fault = job.Writes ? new InconsistentStateException($"{job.Kind} {job.Key} couldn't be written.", fault) : fault;
            }

            hasTraces |= batch.Exists(static job => job is { Writes: true, State: null, Kind: "player", Fault: null });
            RemoveTraces();
            if (batch.Exists(static job => job is { Writes: true, State: null, Fault: null })) Tidy(empty);
            isWhole &= !batch.Exists(static job => job.Writes);
            foreach (var job in batch)
                if (job.Fault is null) job.Done.SetResult();
                else job.Done.SetException(job.Fault);
            batch.Clear();
        }

        if (hasTraces) Tidy(rewrite);
        Tidy(empty);

        // Anybody can make up players and delete them. Meanwhile nobody else is served.
        void RemoveTraces()
        {
            var began = Environment.TickCount64;
            if (!hasTraces || began < restsUntil) return;
            Tidy(rewrite);
            hasTraces = false;
            if (Environment.TickCount64 - began is > Bearable and var took) restsUntil = Environment.TickCount64 + Rests * took;
        }

        SqliteCommand Command(string text)
        {
            var command = database.CreateCommand();
            command.CommandText = text;
            return command;
        }

        static void Tidy(SqliteCommand command)
        {
            try
            {
                command.ExecuteNonQuery();
            }
            catch (SqliteException)
            {
                // There is no room for a second file. The rows are gone, and the next one to be deleted takes their traces along.
            }
        }
    }

    private sealed class Job(string kind, string key)
    {
        public string Kind => kind;
        public string Key => key;
        public bool Writes { get; init; }
        public byte[]? State { get; set; }
        public string? Version { get; set; }
        public Exception? Fault { get; set; }
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
