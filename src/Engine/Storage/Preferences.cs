using System.Globalization;
using System.Text;

namespace Quellor.Engine;

/// <summary>
/// Small values that outlive the program, by key. Setting one is cheap; <see cref="Flush"/> appends what has changed to a journal
/// with one small write, so a slider may flush on every step. Without <see cref="Open"/> everything stays in memory, as headless runs want it.
/// </summary>
public static class Preferences
{
    private const string JournalName = "preferences.journal";
    private const int LargeText = 4096;

    private static readonly Dictionary<string, object> Values = [];
    private static readonly HashSet<string> Changed = [];
    private static string? _folder;
    private static FileStream? _journal;

    /// <summary>Reads the store in this folder and keeps it from now on.</summary>
    public static void Open(string folder)
    {
        Close();
        Values.Clear();
        Changed.Clear();
        Directory.CreateDirectory(folder);
        _folder = folder;
        var path = Path.Combine(folder, JournalName);
        if (File.Exists(path)) Read(path);
        Compact(path);
    }

    /// <summary>Writes what is left and lets the files go.</summary>
    public static void Close()
    {
        Flush();
        _journal?.Dispose();
        _journal = null;
        _folder = null;
    }

    public static bool Has(string key) => Values.ContainsKey(key);

    /// <summary>The value, or the default when there is none or it is of another kind.</summary>
    public static int GetInt(string key, int missing = 0) => Values.GetValueOrDefault(key) is int value ? value : missing;

    public static float GetFloat(string key, float missing = 0f) => Values.GetValueOrDefault(key) is float value ? value : missing;

    public static string GetString(string key, string missing = "") => Values.GetValueOrDefault(key) is string value ? value : missing;

    public static void Set(string key, int value) => Put(key, value);

    public static void Set(string key, float value) => Put(key, value);

    public static void Set(string key, string value) => Put(key, value);

    public static void Delete(string key)
    {
        if (Values.Remove(key)) Changed.Add(key);
    }

    public static void DeleteAll()
    {
        foreach (var key in Values.Keys) Changed.Add(key);
        Values.Clear();
    }

    public static IEnumerable<string> Keys => Values.Keys;

    /// <summary>Makes everything set so far survive the end of the process, however it ends.</summary>
    public static void Flush()
    {
        if (Changed.Count == 0) return;
        if (_journal is not null)
        {
            var lines = new StringBuilder();
            foreach (var key in Changed) Append(lines, key);
            try
            {
                _journal.Write(Encoding.UTF8.GetBytes(lines.ToString()));
                _journal.Flush();
            }
            catch (IOException fault)
            {
                // The values stay marked as changed, so the next flush tries again.
                Log.Error($"[Preferences] Could not save: {fault.Message}");
                return;
            }
        }

        Changed.Clear();
    }

    private static void Put(string key, object value)
    {
        if (Values.TryGetValue(key, out var old) && old.Equals(value)) return;
        Values[key] = value;
        Changed.Add(key);
    }

    /// <summary>One line a value: checksum, kind, key and value. A line that was cut off by a crash fails its checksum.</summary>
    private static void Append(StringBuilder lines, string key)
    {
        var line = Values.GetValueOrDefault(key) switch
        {
            null => $"x{Escape(key)}",
            int value => $"i{Escape(key)}\t{value.ToString(CultureInfo.InvariantCulture)}",
            float value => $"f{Escape(key)}\t{BitConverter.SingleToUInt32Bits(value):x8}",
            string { Length: >= LargeText } value => $"l{Escape(key)}\t{WriteLarge(key, value)}",
            var value => $"s{Escape(key)}\t{Escape((string)value)}",
        };
        lines.Append(Checksum(line)).Append(line).Append('\n');
    }

    private static string Checksum(string line) => Crc32.Of(Encoding.UTF8.GetBytes(line)).ToString("x8", CultureInfo.InvariantCulture);

    private static void Read(string path)
    {
        var lines = File.ReadAllText(path).Split('\n');
        var bad = 0;
        foreach (var line in lines)
        {
            if (line.Length == 0) continue;
            if (line.Length < 9 || Checksum(line[8..]) != line[..8] || !Apply(line[8], line[9..])) bad++;
        }

        if (bad == 0) return;
        var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        File.Copy(path, aside, overwrite: true);
        Log.Warn($"[Preferences] {bad} unreadable lines were left out; the file is kept as {Path.GetFileName(aside)}.");
    }

    private static bool Apply(char kind, string rest)
    {
        var tab = rest.IndexOf('\t');
        var key = Unescape(tab < 0 ? rest : rest[..tab]);
        var text = tab < 0 ? "" : rest[(tab + 1)..];
        switch (kind)
        {
            case 'x':
                Values.Remove(key);
                return true;
            case 'i' when int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number):
                Values[key] = number;
                return true;
            case 'f' when uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits):
                Values[key] = BitConverter.UInt32BitsToSingle(bits);
                return true;
            case 's':
                Values[key] = Unescape(text);
                return true;
            case 'l' when ReadLarge(text) is { } large:
                Values[key] = large;
                return true;
            default:
                return false;
        }
    }

    /// <summary>Replaces the journal by one line a value. The old one stays until its successor is safely on disk.</summary>
    private static void Compact(string path)
    {
        try
        {
            var lines = new StringBuilder();
            foreach (var key in Values.Keys) Append(lines, key);
            AtomicFile.Write(path, Encoding.UTF8.GetBytes(lines.ToString()));
            _journal = new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.Read, bufferSize: 0);
        }
        catch (IOException fault)
        {
            Log.Error($"[Preferences] Settings can't be saved: {fault.Message}");
        }
    }

    private static string WriteLarge(string key, string value)
    {
        var bytes = Encoding.UTF8.GetBytes(value);
        var name = $"text-{StableHash.Of(key):x8}-{Crc32.Of(bytes):x8}";
        if (_folder is not null && !File.Exists(Path.Combine(_folder, name))) AtomicFile.Write(Path.Combine(_folder, name), bytes);
        return name;
    }

    private static string? ReadLarge(string name)
    {
        if (_folder is null || name.AsSpan().ContainsAny('/', '\\', '.')) return null;
        var path = Path.Combine(_folder, name);
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }

    private static string Escape(string text) =>
        text.Replace("\\", "\\\\", StringComparison.Ordinal).Replace("\t", "\\t", StringComparison.Ordinal)
            .Replace("\n", "\\n", StringComparison.Ordinal).Replace("\r", "\\r", StringComparison.Ordinal);

    private static string Unescape(string text)
    {
        if (!text.Contains('\\', StringComparison.Ordinal)) return text;
        var plain = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] != '\\' || i + 1 == text.Length) plain.Append(text[i]);
            else plain.Append(text[++i] switch { 't' => '\t', 'n' => '\n', 'r' => '\r', var other => other });
        }

        return plain.ToString();
    }

    [LoadHook(LoadPhase.StaticReset, -500)]
    internal static void ResetStatics()
    {
        // A store on disk stays open: the values are the player's, not the run's.
        if (_folder is not null) return;
        Values.Clear();
        Changed.Clear();
    }
}

/// <summary>Files that are either the old one or the new one, never half of each.</summary>
public static class AtomicFile
{
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var next = path + ".next";
        using (var file = new FileStream(next, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        File.Move(next, path, overwrite: true);
    }
}

/// <summary>Where the player's files live.</summary>
public static class DataFolder
{
    private static string? _path;

    /// <summary>The platform's usual place, unless set. Headless runs get a fresh temporary one.</summary>
    public static string Path
    {
        get => _path ??= Directory.CreateTempSubdirectory("quellor-").FullName;
        set => _path = value;
    }

    public static string OfUser(string program) => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), program);
}
