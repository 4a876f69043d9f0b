using Microsoft.Data.Sqlite;

namespace Quellor.Service;

/// <summary>
/// Grain states as rows of one file. What is deleted is overwritten there; but rows that have moved before, as they do when others need their room, have left copies
/// between the rest. So after a player was deleted all rows move to a new table, a few at a time, and the pages that they leave are wiped.
/// </summary>
internal sealed class SqliteRows : IDisposable
{
    /// <summary>Bytes that move at once. Whoever asks meanwhile waits for no more than these.</summary>
    private const int Step = 256 << 10;

    /// <summary>Moving takes a tenth of the time, and after the last row it rests for twenty times as long as all of it took: anybody can make up players and delete them.</summary>
    private const int StepRests = 9, Rests = 20;

    /// <summary>Milliseconds until it is tried again on a full disk.</summary>
    private const int Trouble = 60_000;

    private const string Table = "(Kind text, Key text, State blob, Version int NOT NULL, PRIMARY KEY (Kind, Key)) WITHOUT ROWID";
    private const string Here = "WHERE Kind = $kind AND Key = $key";

    private readonly SqliteConnection _database;
    private SqliteCommand _read = null!, _write = null!, _clear = null!;
    private SqliteCommand? _bring;
    private SqliteTransaction? _open;
    private bool _hasTraces;
    private long _began, _restsUntil;

    public SqliteRows(string file)
    {
        _database = new SqliteConnection($"Data Source={file}");
        _database.Open();
        Run($"PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA secure_delete = ON; CREATE TABLE IF NOT EXISTS OwnState {Table}");
        _hasTraces = Count("PRAGMA user_version") > 0;
        _began = Environment.TickCount64;
        Prepare(isMoving: Count("SELECT count(*) FROM sqlite_master WHERE name = 'NextState'") > 0);
    }

    /// <summary>Milliseconds until the next few rows should move; -1 when there is nothing to wipe.</summary>
    public int Rest => _hasTraces || IsMoving ? (int)Math.Max(0, _restsUntil - Environment.TickCount64) : Timeout.Infinite;

    private bool IsMoving => _bring is not null;

    /// <summary>Until <see cref="Keep"/>, nothing that is written is safe.</summary>
    public void Begin() => _open = _database.BeginTransaction();

    public void Keep() => _open!.Commit();

    public void End()
    {
        _open?.Dispose();
        _open = null;
    }

    public (byte[]? State, string? Version) Read(string kind, string key)
    {
        using var row = Ask(_read, kind, key);
        return row.Read() ? (row.IsDBNull(0) ? null : row.GetFieldValue<byte[]>(0), row.GetInt64(1).ToString()) : (null, null);
    }

    /// <summary>Without a state the row is deleted. False when it isn't there in this version.</summary>
    public bool Write(string kind, string key, byte[]? state, ref string? version)
    {
        if (_bring is not null) Ask(_bring, kind, key).Dispose();
        var command = state is null ? _clear : _write;
        using var row = Ask(command, kind, key, ("$state", state), ("$version", version is null ? null : long.Parse(version)));
        if (!row.Read()) return false;
        version = row.IsDBNull(0) ? null : row.GetInt64(0).ToString();
        return true;
    }

    /// <summary>A player was deleted. Says so in the file as well, with whatever else is written now.</summary>
    public void NoteTraces()
    {
        if (!_hasTraces) Run("PRAGMA user_version = 1");
        _hasTraces = true;
    }

    /// <summary>Moves a few rows. False when there is no room for it.</summary>
    public bool Wipe()
    {
        var began = Environment.TickCount64;
        try
        {
            Begin();
            if (!IsMoving)
            {
                _began = began;
                Run($"CREATE TABLE NextState {Table}; PRAGMA user_version = 0");
                Keep();
                _hasTraces = false;
                Prepare(isMoving: true);
            }
            else if (MoveSome())
            {
                Keep();
            }
            else
            {
                Run("DROP TABLE OwnState; ALTER TABLE NextState RENAME TO OwnState");
                Keep();
                End();
                Prepare(isMoving: false);
                Tidy();
                _restsUntil = Environment.TickCount64 + Rests * (Environment.TickCount64 - _began);
                return true;
            }

            _restsUntil = Environment.TickCount64 + StepRests * (Environment.TickCount64 - began);
            return true;
        }
        catch (SqliteException)
        {
            _restsUntil = Environment.TickCount64 + Trouble;
            return false;
        }
        finally
        {
            End();
        }
    }

    /// <summary>What was written last moves into the file from beside it.</summary>
    public void Tidy()
    {
        try
        {
            Run("PRAGMA wal_checkpoint(TRUNCATE)");
        }
        catch (SqliteException)
        {
            // There is no room, or somebody makes a copy. The next time will do.
        }
    }

    public void Dispose() => _database.Dispose();

    private bool MoveSome()
    {
        using var next = Command("SELECT Kind, Key, length(State) FROM OwnState ORDER BY Kind, Key LIMIT 200");
        var (kind, key, bytes) = ("", "", 0L);
        using (var row = next.ExecuteReader())
            while (bytes < Step && row.Read()) (kind, key, bytes) = (row.GetString(0), row.GetString(1), bytes + 100 + (row.IsDBNull(2) ? 0 : row.GetInt64(2)));
        if (bytes == 0) return false;
        using var move = Command("INSERT INTO NextState SELECT * FROM OwnState WHERE (Kind, Key) <= ($kind, $key); DELETE FROM OwnState WHERE (Kind, Key) <= ($kind, $key)");
        Ask(move, kind, key).Dispose();
        return true;
    }

    private void Prepare(bool isMoving)
    {
        var table = isMoving ? "NextState" : "OwnState";
        _read = Command($"SELECT State, Version FROM {table} {Here}{(isMoving ? $" UNION ALL SELECT State, Version FROM OwnState {Here}" : "")}");
        _write = Command($"""
            INSERT INTO {table} VALUES ($kind, $key, $state, 1)
            ON CONFLICT DO UPDATE SET State = excluded.State, Version = Version + 1 WHERE Version = $version RETURNING Version
            """);
        _clear = Command($"DELETE FROM {table} {Here} AND Version = $version RETURNING NULL");
        // A row that is about to change moves first.
        _bring = isMoving ? Command($"INSERT INTO NextState SELECT * FROM OwnState {Here}; DELETE FROM OwnState {Here}") : null;
    }

    private SqliteDataReader Ask(SqliteCommand command, string kind, string key, params ReadOnlySpan<(string Name, object? Value)> more)
    {
        command.Transaction = _open;
        command.Parameters.Clear();
        command.Parameters.AddWithValue("$kind", kind);
        command.Parameters.AddWithValue("$key", key);
        foreach (var (name, value) in more) command.Parameters.AddWithValue(name, value ?? DBNull.Value);
        return command.ExecuteReader();
    }

    private void Run(string text)
    {
        using var command = Command(text);
        command.ExecuteNonQuery();
    }

    private long Count(string text)
    {
        using var command = Command(text);
        return (long)command.ExecuteScalar()!;
    }

    private SqliteCommand Command(string text)
    {
        var command = _database.CreateCommand();
        (command.CommandText, command.Transaction) = (text, _open);
        return command;
    }
}
