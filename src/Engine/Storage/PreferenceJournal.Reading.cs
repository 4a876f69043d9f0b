namespace Quellor.Engine;

// At start: what the journal and its copy hold together.
internal sealed partial class PreferenceJournal
{
    /// <summary>Keys whose text is whole in no file, and that have no older one.</summary>
    private readonly HashSet<string> _missingTexts = [];

    private bool _copyIsHeld;

    /// <summary>What one flush has written.</summary>
    private readonly record struct Line(int At, int End, List<(string Key, object? Value)> Entries);

    /// <param name="patient">Whoever holds a file may let it go soon, and the caller tries again. Else the journal has to do alone.</param>
    private void Read(Dictionary<string, object> values, bool patient)
    {
        var copy = CopyBytes(patient);
        var journal = JournalBytes(mayDoWithout: !patient && copy.Length > 0);
        var damaged = new List<byte>();
        var lines = Lines(journal, damaged);
        // A journal that was cut between two lines looks whole: only the copy, which goes on behind its end, tells.
        var mended = damaged.Count > 0 || (copy.Length > journal.Length && copy.AsSpan().StartsWith(journal));
        if (mended) lines = Together(Lines(copy, []), lines);
        var read = 0;
        foreach (var line in lines)
        {
            read += line.Entries.Count;
            Take(line.Entries, values);
        }

        HasLost = _missingTexts.Count > 0 || (values.Count == 0 ? HadOwner() : mended && HasGap(lines));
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

    /// <summary>Where a place of the disk has gone bad, the copy stands for it. Whoever merely holds it lets it go again, and it may be the newer one.</summary>
    private byte[] JournalBytes(bool mayDoWithout)
    {
        try
        {
            return Bytes(Name);
        }
        catch (IOException fault) when (mayDoWithout && !DataFolder.IsHeld(At(Name)))
        {
            Log.Warn($"[Preferences] The journal is made anew from its copy: {fault.Message}");
            return [];
        }
    }

    private byte[] CopyBytes(bool patient)
    {
        try
        {
            return Bytes(Copy);
        }
        catch (Exception fault) when (IsRefusal(fault) && !(patient && fault is IOException))
        {
            // One on a bad place of the disk is written anew.
            _copyIsHeld = fault is not IOException || DataFolder.IsHeld(At(Copy));
            return [];
        }
    }

    /// <summary>Somebody has played here before. A first evening on a full disk leaves nothing but empty files.</summary>
    private bool HadOwner() => DataFolder.AllWithin(_folder).OfType<FileInfo>().Any(static file =>
        file.Length > 0 && file.Name is not (Name or Copy or Unreadable or DataFolder.LockName or LogFile.Name or LogFile.Older));

    /// <summary>Between two whole lines something is missing. At the end that is no loss: what a crash cuts off was never promised.</summary>
    private static bool HasGap(List<Line> lines)
    {
        var reached = 0;
        foreach (var line in lines.OrderBy(static line => line.At))
        {
            // No value is as short as that.
            if (line.At > reached + PreferenceLine.ChecksumLength) return true;
            reached = Math.Max(reached, line.End);
        }

        return false;
    }

    /// <summary>Every line that is whole.</summary>
    private static List<Line> Lines(ReadOnlySpan<byte> bytes, List<byte> damaged)
    {
        var lines = new List<Line>();
        for (var at = 0; at < bytes.Length;)
        {
            var length = bytes[at..].IndexOf((byte)'\n');
            var line = length < 0 ? bytes[at..] : bytes.Slice(at, length);
            var entries = new List<(string, object?)>();
            if (PreferenceLine.TryRead(line, entries)) lines.Add(new Line(at, at + line.Length + 1, entries));
            else if (line.Length > 0) damaged.AddRange([.. line, (byte)'\n']);
            at += line.Length + 1;
        }

        return lines;
    }

    /// <summary>Each line from whichever file still has it.</summary>
    private static List<Line> Together(List<Line> copy, List<Line> journal)
    {
        var places = copy.ToDictionary(static line => line.At);
        // A copy that missed the last start has other lines at the same places. What it says is older.
        if (journal.Exists(line => places.TryGetValue(line.At, out var other) && !other.Entries.SequenceEqual(line.Entries))) return [.. copy, .. journal];
        foreach (var line in journal) places[line.At] = line;
        return [.. places.Values.OrderBy(static line => line.At)];
    }

    private void Take(List<(string Key, object? Value)> entries, Dictionary<string, object> values)
    {
        foreach (var (key, value) in entries)
        {
            if (value is PreferenceLine.OwnFile own)
            {
                // Superseded texts may be gone already; one that a crash cut short leaves the value before it in force.
                if (ReadText(own) is not { } text)
                {
                    if (!values.ContainsKey(key)) _missingTexts.Add(key);
                    continue;
                }

                values[key] = text;
                _texts[key] = own;
                _missingTexts.Remove(key);
                continue;
            }

            _texts.Remove(key);
            _missingTexts.Remove(key);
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
            PreferenceLine.Add(_line, key, _texts.TryGetValue(key, out var own) ? own : Outsourced(key, value));
            lines.Write(PreferenceLine.Finish(_line));
        }

        // The last run may have ended a moment ago, and what its texts have replaced is about to go.
        foreach (var (key, own) in _texts) _unsettled[key] = own.Number;
        SettleTexts();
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
