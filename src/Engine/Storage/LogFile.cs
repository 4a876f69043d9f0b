using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Quellor.Engine;

/// <summary>
/// Keeps what is logged beside the player's other files, so that he can say what happened when something broke. Each line is written at
/// once: the last words before a crash are there. Nothing in it tells who or where anybody is, and nothing sends it anywhere.
/// </summary>
public sealed class LogFile : IDisposable
{
    internal const string Name = "log.txt", Older = "log-older.txt";

    private readonly string _folder;
    private readonly int _most;
    private readonly string _home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
    private readonly Lock _writing = new();
    private readonly CrashGate _gate = new();
    private StreamWriter? _file;
    private volatile Regex? _private;
    private volatile string _context = "";

    /// <param name="most">Letters after which a new file begins. The one before it stays, and none older.</param>
    public LogFile(string folder, int most = 200_000)
    {
        (_folder, _most) = (folder, most);
        Begin();
        Log.Written += Write;
        Current = this;
    }

    /// <summary>That of this program; null in tests and pictures.</summary>
    public static LogFile? Current { get; private set; }

    /// <summary>Where the player is and what he does; stands behind each warning and fault.</summary>
    public string Context { get => _context; set => _context = value; }

    /// <summary>Names, codes and addresses that no line may hold.</summary>
    public void Hide(IEnumerable<string> words) => _private = CrashReportRules.Finder(words);

    /// <summary>Deletes what there is, and keeps no more.</summary>
    public void Stop()
    {
        lock (_writing)
        {
            _file?.Dispose();
            _file = null;
            try
            {
                File.Delete(At(Name));
                File.Delete(At(Older));
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                // Somebody reads it right now. The next start deletes it.
            }
        }
    }

    /// <summary>Keeps one again.</summary>
    public void Resume()
    {
        lock (_writing)
            if (_file is null) Begin();
    }

    public void Dispose()
    {
        Log.Written -= Write;
        if (Current == this) Current = null;
        lock (_writing)
        {
            _file?.Dispose();
            _file = null;
        }
    }

    private void Write(LogLevel level, string line)
    {
        lock (_writing)
        {
            if (_file is null) return;
            var repeats = "";
            if (level == LogLevel.Error)
            {
                if (!_gate.Note(CrashReportRules.Signature(line), out var count)) return;
                // Its way through the code was told the first time.
                if (count > 1) (line, repeats) = (CrashReportRules.FirstLine(line), string.Create(CultureInfo.InvariantCulture, $"  (x{count})"));
            }

            if (_home.Length > 1) line = line.Replace(_home, "~", StringComparison.OrdinalIgnoreCase);
            line = CrashReportRules.Scrub(line, _private);
            if (level != LogLevel.Information)
            {
                var head = line.AsSpan().IndexOfAny('\r', '\n') is >= 0 and var end ? end : line.Length;
                line = $"{level}: {line[..head]}{repeats}{(_context.Length > 0 ? $"  [{_context}]" : "")}{line[head..]}";
            }

            try
            {
                if (_file.BaseStream.Length > _most) Begin();
                _file?.WriteLine($"{DateTime.Now.ToString("HH:mm:ss.fff", CultureInfo.InvariantCulture)} {line}");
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
            // Half a letter, as a careless cut leaves it, is written as a question mark. By itself a writer refuses it, and with it all that comes later.
            _file = new StreamWriter(At(Name), append: false, new UTF8Encoding(encoderShouldEmitUTF8Identifier: false)) { AutoFlush = true };
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Without a log one can still play.
        }
    }

    private string At(string name) => Path.Combine(_folder, name);
}
