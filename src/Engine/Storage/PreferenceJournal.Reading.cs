namespace Quellor.Engine;

// At start: what the journal and its copy hold together.
internal sealed partial class PreferenceJournal
{
    private bool _copyIsHeld;

    /// <param name="patient">Whoever holds a file may let it go soon, and the caller tries again. Else the journal has to do alone.</param>
    private void Read(Dictionary<string, object> values, bool patient)
    {
        var journal = Bytes(Name);
        var copy = CopyBytes(patient);
        var damaged = new List<byte>();
        var lines = Lines(journal, damaged);
        // A journal that was cut between two lines looks whole: only the copy, which goes on behind its end, tells.
        var mended = damaged.Count > 0 || (copy.Length > journal.Length && copy.AsSpan().StartsWith(journal));
        if (mended) lines = Together(Lines(copy, []), lines);
        var read = 0;
        foreach (var (_, entries) in lines)
        {
            read += entries.Count;
            Take(entries, values);
        }

        _endsInsideLine = journal.Length > 0 && journal[^1] != '\n';
        foreach (var number in TextNumbers()) _lastText = Math.Max(_lastText, number);
        try
        {
            if (mended || read > values.Count) journal = Tidy(values, damaged);
            if (!_copyIsHeld && !copy.AsSpan().SequenceEqual(journal)) AtomicFile.Write(At(Copy), journal);
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            Log.Warn($"[Preferences] The journal stays as it is: {fault.Message}");
        }
    }

    private byte[] Bytes(string name) => File.Exists(At(name)) ? File.ReadAllBytes(At(name)) : [];

    private byte[] CopyBytes(bool patient)
    {
        try
        {
            return Bytes(Copy);
        }
        catch (Exception fault) when (IsRefusal(fault) && !(patient && fault is IOException))
        {
            _copyIsHeld = true;
            return [];
        }
    }

    /// <summary>Every line that is whole, with the place where it begins.</summary>
    private static List<(int At, List<(string Key, object? Value)> Entries)> Lines(ReadOnlySpan<byte> bytes, List<byte> damaged)
    {
        var lines = new List<(int, List<(string, object?)>)>();
        for (var at = 0; at < bytes.Length;)
        {
            var length = bytes[at..].IndexOf((byte)'\n');
            var line = length < 0 ? bytes[at..] : bytes.Slice(at, length);
            var entries = new List<(string, object?)>();
            if (PreferenceLine.TryRead(line, entries)) lines.Add((at, entries));
            else if (line.Length > 0) damaged.AddRange([.. line, (byte)'\n']);
            at += line.Length + 1;
        }

        return lines;
    }

    /// <summary>Each line from whichever file still has it.</summary>
    private static List<(int At, List<(string Key, object? Value)> Entries)> Together(
        List<(int At, List<(string Key, object? Value)> Entries)> copy, List<(int At, List<(string Key, object? Value)> Entries)> journal)
    {
        var places = copy.ToDictionary(static line => line.At, static line => line.Entries);
        // A copy that missed the last start has other lines at the same places. What it says is older.
        if (journal.Exists(line => places.TryGetValue(line.At, out var other) && !other.SequenceEqual(line.Entries))) return [.. copy, .. journal];
        foreach (var (at, entries) in journal) places[at] = entries;
        return [.. places.OrderBy(static line => line.Key).Select(static line => (line.Key, line.Value))];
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
}
