using System.Text;

namespace Quellor.Engine;

// Long texts get files of their own, so that the journal stays quick to read. Each has a copy, too.
internal sealed partial class PreferenceJournal
{
    private const int LongText = 4096;
    private const string TextPrefix = "text-", TextCopyPrefix = "copy-of-text-";

    private readonly Dictionary<string, PreferenceLine.OwnFile> _texts = [];

    /// <summary>By key the newest text that the device may not have yet.</summary>
    private readonly Dictionary<string, int> _unsettled = [];

    private int _lastText;

    /// <summary>Moves a long text into a file; other values come back as they are.</summary>
    private object Outsourced(string key, object value)
    {
        if (value is not string { Length: >= LongText } text) return value;
        var bytes = Encoding.UTF8.GetBytes(text);
        var own = new PreferenceLine.OwnFile(++_lastText, Crc32.Of(bytes));
        File.WriteAllBytes(AtText(own.Number), bytes);
        File.WriteAllBytes(AtTextCopy(own.Number), bytes);
        _unsettled[key] = own.Number;
        return own;
    }

    /// <summary>Waits until the device has one of the two files of each.</summary>
    private void SettleTexts()
    {
        foreach (var number in _unsettled.Values)
        {
            try
            {
                Flush($"{TextPrefix}{number}");
            }
            catch (Exception fault) when (IsRefusal(fault))
            {
                // Somebody holds it.
                Flush($"{TextCopyPrefix}{number}");
            }
        }

        _unsettled.Clear();

        void Flush(string name)
        {
            using var text = OpenToWrite(name, FileMode.Open);
            RandomAccess.FlushToDisk(text);
        }
    }

    /// <summary>Null when neither of its files has it any more.</summary>
    /// <exception cref="IOException">Somebody holds the one that might.</exception>
    private string? ReadText(PreferenceLine.OwnFile own)
    {
        var (file, copy) = (AtText(own.Number), AtTextCopy(own.Number));
        var text = Whole(file, out var held);
        if (text is not null)
        {
            if (!File.Exists(copy)) Mend(copy, text);
            return text;
        }

        text = Whole(copy, out var copyHeld);
        if (text is null && (held ?? copyHeld) is { } holder) throw holder;
        if (held is not null) return text;
        if (File.Exists(file)) SetAside(own.Number);
        if (text is not null) Mend(file, text);
        return text;

        string? Whole(string path, out IOException? held)
        {
            held = null;
            try
            {
                return File.Exists(path) && File.ReadAllBytes(path) is var bytes && Crc32.Of(bytes) == own.Checksum ? Encoding.UTF8.GetString(bytes) : null;
            }
            catch (IOException fault)
            {
                held = fault;
                return null;
            }
        }

        // The disk may be full. The other one is still good.
        static void Mend(string path, string text)
        {
            try
            {
                File.WriteAllText(path, text);
            }
            catch (Exception fault) when (IsRefusal(fault))
            {
                Log.Warn($"[Preferences] A long text has one file only: {fault.Message}");
            }
        }
    }

    private void DropUnusedTexts(bool mayBeWanted)
    {
        var used = _texts.Values.Select(own => own.Number).ToHashSet();
        foreach (var number in TextNumbers())
        {
            if (used.Contains(number)) continue;
            if (mayBeWanted) SetAside(number);
            else File.Delete(AtText(number));
            File.Delete(AtTextCopy(number));
        }
    }

    private void SetAside(int text) => File.Move(AtText(text), At($"{Unreadable}-{text}"), overwrite: true);

    private int[] TextNumbers() =>
        [.. Directory.GetFiles(_folder, TextPrefix + "*").Select(file => int.TryParse(Path.GetFileName(file)[TextPrefix.Length..], out var number) ? number : 0)];

    private string AtText(int number) => At($"{TextPrefix}{number}");

    private string AtTextCopy(int number) => At($"{TextCopyPrefix}{number}");
}
