using Microsoft.Data.Sqlite;

namespace Quellor.Service;

/// <summary>Whoever runs a service hears which file is damaged, and what he can do.</summary>
internal static class Damage
{
    private const int Damaged = 11, NoDatabase = 26;

    /// <summary>The fault itself where the file is well.</summary>
    public static Exception Explain(SqliteException fault, string file) => fault.SqliteErrorCode is not (Damaged or NoDatabase) ? fault : new InvalidDataException(
        $"{Path.GetFullPath(file)} is damaged, or no file of this service. It was left as it is. Put your last copy of it there, or start anew with --Data=FILE and a new name.");
}
