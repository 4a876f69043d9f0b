using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Quellor.Engine;

/// <summary>
/// The file behind <see cref="Preferences"/>. Each flush appends a line; at start the file is read and written anew without what has been
/// superseded. Nothing is replaced before its successor is safely on disk. What can't be read is kept in the file "unreadable", and its
/// values come from a copy of the last start.
/// </summary>
internal sealed class PreferenceJournal : IDisposable
{
    /// <summary>Longer texts get files of their own, so that the journal stays quick to read.</summary>
    private const int LongText = 4096;

    /// <summary>Milliseconds, and how often, to wait for another program that looks at the files: a virus scanner, a backup.</summary>
    private const int Pause = 100, MostPauses = 20;

    private const string Name = "preferences";
    private const string Copy = "preferences-copy";
    private const string Unreadable = "unreadable";
    private const string TextPrefix = "text-";

    private readonly string _folder;
    private readonly StringBuilder _line = new();
    private readonly Dictionary<string, PreferenceLine.OwnFile> _texts = [];
    private SafeFileHandle? _file;
    private long _end;
    private bool _endsInsideLine;
    private int _lastText;
    private bool _failed;

    private PreferenceJournal(string folder) => _folder = folder;

    public static PreferenceJournal Open(string folder, Dictionary<string, object> values)
    {
        for (var pauses = 0; ; pauses++)
        {
            var journal = new PreferenceJournal(folder);
            values.Clear();
            try
            {
                Directory.CreateDirectory(folder);
                journal.Read(values);
                journal._file = File.OpenHandle(journal.At(Name), FileMode.OpenOrCreate, FileAccess.Write, FileShare.Read);
                journal._end = RandomAccess.GetLength(journal._file);
                return journal;
            }
            catch (IOException) when (pauses < MostPauses)
            {
                Thread.Sleep(Pause);
            }
            catch (Exception fault) when (IsRefusal(fault))
            {
                DataFolder.Trouble = values.Count == 0 && File.Exists(journal.At(Name)) ? DataFolder.NotRead : DataFolder.NotKept;
                Log.Error($"[Preferences] What is changed in this run can't be kept: {fault.Message}");
                return journal;
            }
        }
    }

    /// <summary>Adds a line with the present values of these keys. False when the disk refused it.</summary>
    public bool Append(HashSet<string> keys, Dictionary<string, object> values)
    {
        if (_file is null) return false;
        try
        {
            _line.Clear();
            foreach (var key in keys) PreferenceLine.Add(_line, key, values.GetValueOrDefault(key) is { } value ? Outsourced(value) : null);
            var bytes = PreferenceLine.Finish(_line, lineEndFirst: _endsInsideLine);
            // A write that breaks off leaves the end where it was, so the next one goes over its remains.
            RandomAccess.Write(_file, bytes, _end);
            _end += bytes.Length;
            _endsInsideLine = _failed = false;
            return true;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            if (!_failed) Log.Error($"[Preferences] Could not save, and will try again: {fault.Message}");
            _failed = true;
            return false;
        }
    }

    /// <summary>Waits until the device has what was appended.</summary>
    public bool Settle()
    {
        if (_file is null) return false;
        try
        {
            RandomAccess.FlushToDisk(_file);
            return true;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            return false;
        }
    }

    public void Dispose() => _file?.Dispose();

    private void Read(Dictionary<string, object> values)
    {
        if (!File.Exists(At(Name))) return;
        var bytes = File.ReadAllBytes(At(Name));
        var damaged = new List<byte>();
        var read = ReadLines(bytes, values, damaged);
        if (damaged.Count > 0 && File.Exists(At(Copy)))
        {
            values.Clear();
            _texts.Clear();
            ReadLines(File.ReadAllBytes(At(Copy)), values, []);
            ReadLines(bytes, values, []);
        }

        foreach (var number in TextNumbers()) _lastText = Math.Max(_lastText, number);
        try
        {
            if (read > values.Count || damaged.Count > 0) bytes = Tidy(values, damaged);
            if (!File.Exists(At(Copy)) || !File.ReadAllBytes(At(Copy)).AsSpan().SequenceEqual(bytes)) AtomicFile.Write(At(Copy), bytes);
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            Log.Warn($"[Preferences] The journal stays as it is: {fault.Message}");
        }
    }

    /// <summary>Takes over every line that is whole, and returns how many values they held.</summary>
    private int ReadLines(ReadOnlySpan<byte> rest, Dictionary<string, object> values, List<byte> damaged)
    {
        var entries = new List<(string Key, object? Value)>();
        var read = 0;
        for (; rest.Length > 0; read += entries.Count)
        {
            var end = rest.IndexOf((byte)'\n');
            var line = end < 0 ? rest : rest[..end];
            _endsInsideLine = end < 0;
            rest = end < 0 ? [] : rest[(end + 1)..];
            if (PreferenceLine.TryRead(line, entries)) Take(entries, values);
            else if (line.Length > 0) damaged.AddRange([.. line, (byte)'\n']);
        }

        return read;
    }

    private void Take(List<(string Key, object? Value)> entries, Dictionary<string, object> values)
    {
        foreach (var (key, value) in entries)
        {
            if (value is PreferenceLine.OwnFile own)
            {
                // Superseded texts may be gone already; one that a crash cut short leaves the value before it in force.
                if (ReadText(own) is not { } text) continue;
                values[key] = text;
                _texts[key] = own;
                continue;
            }

            _texts.Remove(key);
            if (value is null) values.Remove(key);
            else values[key] = value;
        }
    }

    /// <summary>Writes the journal anew, one line a value. If the disk refuses, the old one stays and goes on.</summary>
    private byte[] Tidy(Dictionary<string, object> values, List<byte> damaged)
    {
        if (damaged.Count > 0) KeepAside(damaged);
        var lines = new MemoryStream();
        foreach (var (key, value) in values)
        {
            _line.Clear();
            PreferenceLine.Add(_line, key, _texts.TryGetValue(key, out var own) ? own : Outsourced(value));
            lines.Write(PreferenceLine.Finish(_line));
        }

        var content = lines.ToArray();
        AtomicFile.Write(At(Name), content);
        _endsInsideLine = false;
        DropUnusedTexts(mayBeWanted: damaged.Count > 0);
        return content;
    }

    private void KeepAside(List<byte> damaged)
    {
        using var file = new FileStream(At(Unreadable), FileMode.Append, FileAccess.Write);
        file.Write(damaged.ToArray());
        Log.Warn($"[Preferences] {damaged.Count} bytes can't be read and are kept in \"{At(Unreadable)}\".");
    }

    private void DropUnusedTexts(bool mayBeWanted)
    {
        var used = _texts.Values.Select(own => own.Number).ToHashSet();
        foreach (var number in TextNumbers())
        {
            if (used.Contains(number)) continue;
            if (mayBeWanted) SetAside(number);
            else File.Delete(AtText(number));
        }
    }

    private void SetAside(int text) => File.Move(AtText(text), At($"{Unreadable}-{text}"), overwrite: true);

    /// <summary>Moves a long text into a file; other values come back as they are.</summary>
    private object Outsourced(object value)
    {
        if (value is not string { Length: >= LongText } text) return value;
        var bytes = Encoding.UTF8.GetBytes(text);
        var own = new PreferenceLine.OwnFile(++_lastText, Crc32.Of(bytes));
        File.WriteAllBytes(AtText(own.Number), bytes);
        return own;
    }

    private string? ReadText(PreferenceLine.OwnFile own)
    {
        if (!File.Exists(AtText(own.Number))) return null;
        var bytes = File.ReadAllBytes(AtText(own.Number));
        if (Crc32.Of(bytes) == own.Checksum) return Encoding.UTF8.GetString(bytes);
        SetAside(own.Number);
        return null;
    }

    private int[] TextNumbers() =>
        [.. Directory.GetFiles(_folder, TextPrefix + "*").Select(file => int.TryParse(Path.GetFileName(file)[TextPrefix.Length..], out var number) ? number : 0)];

    private string At(string name) => Path.Combine(_folder, name);

    private string AtText(int number) => At($"{TextPrefix}{number}");

    private static bool IsRefusal(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
