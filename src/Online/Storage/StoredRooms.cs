using Microsoft.Data.Sqlite;
using Npgsql;

namespace Quellor.Service;

/// <summary>
/// Rooms that stood open when the service ended. Whoever returns finds his again; to most nobody does, and a room that nobody asks for never learns that it is
/// empty. So each is woken once, and closes by itself if need be.
/// </summary>
internal static class StoredRooms
{
    public static async Task Wake(ServiceSettings settings, IGrainFactory grains)
    {
        foreach (var code in Find(settings))
        {
            try
            {
                await grains.GetGrain<IRoom>(code).Read("", "");
            }
            catch (Exception fault) when (fault is TimeoutException or Orleans.Runtime.OrleansException)
            {
                // Its machine is just being given up. The next start will do.
            }
        }
    }

    private static List<string> Find(ServiceSettings settings)
    {
        using System.Data.Common.DbConnection database = settings.Postgres is { } postgres ? new NpgsqlConnection(postgres) : new SqliteConnection($"Data Source={settings.Data}");
        database.Open();
        // A code that can be read as a number, such as "ABCDEF", is kept as one.
        if (settings.Postgres is not null) return Read("SELECT coalesce(nullif(Key, ''), upper(to_hex(N1))) FROM GrainState WHERE Kind = 'room'");
        // A new file has no rows yet, and in one whose rows are moving there are two lots.
        var tables = Read("SELECT name FROM sqlite_master WHERE name IN ('OwnState', 'NextState')");
        return [.. tables.SelectMany(table => Read($"SELECT Key FROM {table} WHERE Kind = 'room'")).Select(static key => key.Split('/')[^1])];

        List<string> Read(string question)
        {
            using var command = database.CreateCommand();
            command.CommandText = question;
            using var row = command.ExecuteReader();
            var found = new List<string>();
            while (row.Read()) found.Add(row.GetString(0));
            return found;
        }
    }
}
