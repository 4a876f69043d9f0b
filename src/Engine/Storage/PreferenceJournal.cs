using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Quellor.Engine;

/// <summary>
/// The file behind <see cref="Preferences"/>. Each flush appends a line, to the journal and to a copy beside it; at start the two are read, and
/// written anew without what has been superseded. So either of them may be damaged, empty or gone, and no value is lost. Nothing is replaced
/// before its successor is safely on disk, and what can't be read is kept in the file "unreadable".
/// </summary>
internal sealed partial class PreferenceJournal : IDisposable
{
    /// <summary>Milliseconds, and how often, to wait for another program that looks at the files: a virus scanner, a backup.</summary>
    private const int Pause = 100, MostPauses = 20;

    private const string Name = "preferences";
    private const string Copy = "preferences-copy";
    private const string Unreadable = "unreadable";

    private readonly string _folder;
    private readonly StringBuilder _line = new();
    private SafeFileHandle? _file, _copy;
    private long _end;
    private bool _endsInsideLine;
    private bool _failed;

    /// <summary>What the player read before the disk refused something.</summary>
    private string _told = "";

    private PreferenceJournal(string folder) => _folder = folder;

    /// <summary>Neither file has all that was there.</summary>
    public bool HasLost { get; private set; }

    public static PreferenceJournal Open(string folder, Dictionary<string, object> values)
    {
        if (DataFolder.Trouble == DataFolder.NotWhole) DataFolder.Trouble = "";
        for (var pauses = 0; ; pauses++)
        {
            var journal = new PreferenceJournal(folder);
            values.Clear();
            var isRead = false;
            try
            {
                Directory.CreateDirectory(folder);
                journal.Read(values, patient: pauses < MostPauses);
                isRead = true;
                journal._file = journal.OpenToWrite(Name);
                journal._end = RandomAccess.GetLength(journal._file);
                journal.OpenCopy();
                if (journal.HasLost && DataFolder.Trouble.Length == 0) DataFolder.Trouble = DataFolder.NotWhole;
                return journal;
            }
            catch (IOException) when (pauses < MostPauses)
            {
                Thread.Sleep(Pause);
            }
            catch (Exception fault) when (IsRefusal(fault))
            {
                // Half of what there is would be judged as if it were all.
                if (!isRead) values.Clear();
                DataFolder.Trouble = !isRead && File.Exists(journal.At(Name)) ? DataFolder.NotRead : DataFolder.NotKept;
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
            foreach (var key in keys) PreferenceLine.Add(_line, key, values.GetValueOrDefault(key) is { } value ? Outsourced(key, value) : null);
            var bytes = PreferenceLine.Finish(_line, lineEndFirst: _endsInsideLine);
            // A write that breaks off leaves the end where it was, so the next one goes over its remains.
            RandomAccess.Write(_file, bytes, _end);
            AppendToCopy(bytes);
            _end += bytes.Length;
            if (_failed && DataFolder.Trouble == DataFolder.NotKept) DataFolder.Trouble = _told;
            _endsInsideLine = _failed = false;
            return true;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            if (_failed) return false;
            Log.Error($"[Preferences] Could not save, and will try again: {fault.Message}");
            // Of all that he may have to know, this costs him most.
            (_failed, _told, DataFolder.Trouble) = (true, DataFolder.Trouble, DataFolder.NotKept);
            return false;
        }
    }

    /// <summary>Waits until the device has what was appended. In a temporary folder nothing is safe: the next start doesn't look there.</summary>
    public bool Settle()
    {
        if (_file is null || DataFolder.Trouble == DataFolder.NotKept) return false;
        try
        {
            SettleTexts();
            // Together they take a disk hardly longer than one.
            var copied = _copy is { } copy ? Task.Run(() => RandomAccess.FlushToDisk(copy)) : Task.CompletedTask;
            RandomAccess.FlushToDisk(_file);
            copied.GetAwaiter().GetResult();
            return true;
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            return false;
        }
    }

    public void Dispose()
    {
        _file?.Dispose();
        _copy?.Dispose();
    }

    /// <summary>One plays on without it, too.</summary>
    private void OpenCopy()
    {
        if (_copyIsHeld) return;
        try
        {
            _copy = OpenToWrite(Copy);
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            Log.Warn($"[Preferences] There is no second copy in this run: {fault.Message}");
        }
    }

    /// <summary>After a start as administrator, the file is his. In his own folder, the player may replace it.</summary>
    private SafeFileHandle OpenToWrite(string name, FileMode mode = FileMode.OpenOrCreate)
    {
        try
        {
            return Open();
        }
        catch (UnauthorizedAccessException) when (File.Exists(At(name)))
        {
            AtomicFile.Write(At(name), Bytes(name));
            return Open();
        }

        SafeFileHandle Open() => File.OpenHandle(At(name), mode, FileAccess.Write, FileShare.Read);
    }

    /// <summary>The same bytes stand at the same place in both files.</summary>
    private void AppendToCopy(byte[] bytes)
    {
        if (_copy is null) return;
        try
        {
            RandomAccess.Write(_copy, bytes, _end);
        }
        catch (Exception fault) when (IsRefusal(fault))
        {
            _copy.Dispose();
            _copy = null;
        }
    }

    private string At(string name) => Path.Combine(_folder, name);

    private static bool IsRefusal(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
