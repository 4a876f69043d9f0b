using System.Globalization;
using System.Text.RegularExpressions;

namespace Quellor.Engine;

/// <summary>
/// Keeps what is logged beside the player's other files, to be sent when something broke: the newest lines, and nothing that tells who
/// or where the player is.
/// </summary>
public sealed partial class LogFile : IDisposable
{
    private const string Name = "log.txt", Older = "log-older.txt";

    private readonly string _folder;
    private readonly int _most;
    private readonly string _home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
    private readonly Lock _writing = new();
    private StreamWriter? _file;

    /// <param name="most">Letters after which a new file begins. The one before it stays, and none older.</param>
    public LogFile(string folder, int most = 200_000)
    {
        (_folder, _most) = (folder, most);
        Begin();
        Log.Written += Write;
    }

    public void Dispose()
    {
        Log.Written -= Write;
        lock (_writing) _file?.Dispose();
    }

    private void Write(LogLevel level, string line)
    {
        lock (_writing)
        {
            if (_file is null) return;
            try
            {
                if (_file.BaseStream.Length > _most) Begin();
                _file.WriteLine($"{DateTime.Now.ToString("HH:mm:ss.fff", CultureInfo.InvariantCulture)} {(level == LogLevel.Information ? "" : $"{level}: ")}{Anonymous(line)}");
            }
            catch (IOException)
            {
                // A full disk: the log is the first thing to do without.
                _file = null;
            }
        }
    }

    private void Begin()
    {
        try
        {
            _file?.Dispose();
            _file = null;
            if (File.Exists(At(Name))) File.Move(At(Name), At(Older), overwrite: true);
            _file = new StreamWriter(At(Name)) { AutoFlush = true };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Without a log one can still play.
        }
    }

    private string Anonymous(string line)
    {
        if (_home.Length > 1) line = line.Replace(_home, "~", StringComparison.OrdinalIgnoreCase);
        return Address().Replace(line, "(address)");
    }

    private string At(string name) => Path.Combine(_folder, name);

    [GeneratedRegex(@"\b\d{1,3}(\.\d{1,3}){3}\b")]
    private static partial Regex Address();
}
