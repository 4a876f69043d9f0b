using Microsoft.Data.Sqlite;

namespace Quellor.Service;

/// <summary>Whoever runs a service hears which file is damaged, and what he can do.</summary>
internal static class Damage
{
    private const int ReadOnly = 8, Damaged = 11, NotOpened = 14, NoDatabase = 26;

    /// <summary>The fault itself where the file is well.</summary>
    public static Exception Explain(SqliteException fault, string file) => fault.SqliteErrorCode switch
    {
        Damaged or NoDatabase => new InvalidDataException(
            $"{Path.GetFullPath(file)} is damaged, or no file of this service. It was left as it is. Put your last copy of it there, or start anew with --Data=FILE and a new name."),
        // A copy that root has put back, say.
        ReadOnly or NotOpened => new IOException($"The user who runs the service can't write {Path.GetFullPath(file)}, or what lies beside it.", fault),
        _ => fault,
    };
}
