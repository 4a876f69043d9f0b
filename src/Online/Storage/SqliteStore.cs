using System.Text.Json;
using Microsoft.Data.Sqlite;
using Orleans.Storage;

namespace Quellor.Service;

/// <summary>Grain states in one SQLite file. One thread writes: it commits all waiting writes together, and answers them once they are safely on disk.</summary>
internal sealed class SqliteStore : IGrainStorage, IDisposable
{
    /// <summary>Milliseconds without work, after which what was written last moves into the file from beside it.</summary>
    private const int Quiet = 500;

    /// <summary>Milliseconds for which the service still wipes out traces when it ends.</summary>
    private const int Farewell = 1000;

    private readonly System.Collections.Concurrent.BlockingCollection<Job> _jobs = [];
    private readonly Thread _thread;
    private readonly string _file;

    public SqliteStore(string file)
    {
        // What is wrong with the file shows here, where whoever starts the service hears of it.
        SqliteRows rows;
        try
        {
            rows = new SqliteRows(file);
        }
        catch (SqliteException fault)
        {
            throw Damage.Explain(fault, file);
        }

        _file = file;
        _thread = new Thread(() => Run(rows)) { IsBackground = true, Name = "Store" };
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

    private void Run(SqliteRows rows)
    {
        var batch = new List<Job>();
        var isWhole = false;
        while (!_jobs.IsCompleted)
        {
            var rest = rows.Rest;
            if (_jobs.TryTake(out var first, rest >= 0 && (isWhole || rest < Quiet) ? rest : isWhole ? Timeout.Infinite : Quiet))
            {
                batch.Add(first);
                while (batch.Count < 500 && _jobs.TryTake(out var more)) batch.Add(more);
                Do(rows, batch);
                isWhole &= !batch.Exists(static job => job.Writes);
                batch.Clear();
            }
            else if (rows.Rest != 0)
            {
                // However the service ends, its one file has everything and can be taken elsewhere.
                rows.Tidy();
                isWhole = true;
            }

            if (rows.Rest != 0) continue;
            rows.Wipe();
            isWhole = false;
        }

        // A large file goes on with it at the next start.
        for (var end = Environment.TickCount64 + Farewell; rows.Rest >= 0 && Environment.TickCount64 < end && rows.Wipe();) { }
        rows.Tidy();
        rows.Dispose();
    }

    private void Do(SqliteRows rows, List<Job> batch)
    {
        try
        {
            if (batch.Exists(static job => job.Writes)) rows.Begin();
            foreach (var job in batch)
            {
                if (!job.Writes) (job.State, job.Version) = rows.Read(job.Kind, job.Key);
                else if (!rows.Write(job.Kind, job.Key, job.State, ref job.Version)) job.Fault = new InconsistentStateException($"{job.Kind} {job.Key} was changed by somebody else.");
                else if (job is { State: null, Kind: "player" }) rows.NoteTraces();
            }

            if (batch.Exists(static job => job.Writes)) rows.Keep();
        }
        catch (SqliteException fault)
        {
            // A full disk, say. Nothing of this batch was kept, and whoever waits for it is told so. A grain that hears it this way forgets what it had
            // meant to write, and reads what there is.
            var why = Damage.Explain(fault, _file);
            foreach (var job in batch) job.Fault = job.Writes ? new InconsistentStateException($"{job.Kind} {job.Key} couldn't be written.", why) : why;
        }
        finally
        {
            rows.End();
        }

        foreach (var job in batch)
            if (job.Fault is null) job.Done.SetResult();
            else job.Done.SetException(job.Fault);
    }

    private sealed class Job(string kind, string key)
    {
        public string Kind => kind;
        public string Key => key;
        public bool Writes { get; init; }
        public byte[]? State { get; set; }
        public string? Version;
        public Exception? Fault { get; set; }
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
