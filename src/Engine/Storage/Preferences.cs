namespace Quellor.Engine;

/// <summary>
/// Small values that outlive the program, by key. Setting one is cheap; <see cref="Flush"/> makes everything set so far survive the end
/// of the process, however it ends, with one small write, so a slider may flush on every step.
/// Without <see cref="Open"/> all stays in memory, as headless runs want it.
/// </summary>
public static class Preferences
{
    private static readonly Dictionary<string, object> Values = [];
    private static readonly HashSet<string> Changed = [];
    private static PreferenceJournal? _journal;
    private static bool _sealed;
    private static int _together;

    public static Dictionary<string, object>.KeyCollection Keys => Values.Keys;

    /// <summary>Rises with every change, for those who keep what they have read.</summary>
    public static int Version { get; private set; }

    /// <summary>False when something that was kept turned out to be lost for good.</summary>
    public static bool IsWhole => _journal is not { HasLost: true };

    /// <summary>Reads what is kept in a folder, and keeps it there from now on.</summary>
    public static void Open(string folder)
    {
        Close();
        Values.Clear();
        Changed.Clear();
        _journal = PreferenceJournal.Open(folder, Values);
        Version++;
    }

    /// <summary>Writes what is left and lets the files go.</summary>
    public static void Close()
    {
        Flush();
        _journal?.Dispose();
        _journal = null;
        _sealed = false;
    }

    public static bool Has(string key) => Values.ContainsKey(key);

    /// <summary>The value, or the default when there is none or it is of another kind.</summary>
    public static int GetInt(string key, int missing = 0) => Values.GetValueOrDefault(key) is int value ? value : missing;

    public static float GetFloat(string key, float missing = 0f) => Values.GetValueOrDefault(key) is float value ? value : missing;

    public static string GetString(string key, string missing = "") => Values.GetValueOrDefault(key) is string value ? value : missing;

    /// <summary>A number of either kind; none when it is missing, a text or not finite.</summary>
    public static double? GetNumber(string key) => Values.GetValueOrDefault(key) switch
    {
        int value => value,
        float value when float.IsFinite(value) => value,
        _ => null,
    };

    public static void Set(string key, int value)
    {
        if (Values.GetValueOrDefault(key) is not int old || old != value) Put(key, value);
    }

    public static void Set(string key, float value)
    {
        if (Values.GetValueOrDefault(key) is not float old || !old.Equals(value)) Put(key, value);
    }

    public static void Set(string key, string value)
    {
        if (Values.GetValueOrDefault(key) is not string old || old != value) Put(key, value);
    }

    public static void Delete(string key)
    {
        if (_sealed || !Values.Remove(key)) return;
        Changed.Add(key);
        Version++;
    }

    /// <summary>Deletes a value so that it stays gone, however the process ends. Writes nothing when there is none.</summary>
    public static void Forget(string key)
    {
        if (!Has(key)) return;
        Delete(key);
        Flush();
    }

    public static void DeleteAll()
    {
        if (_sealed) return;
        foreach (var key in Values.Keys) Changed.Add(key);
        Values.Clear();
        Version++;
    }

    /// <summary>
    /// Holds every flush back until the answer is disposed. What belongs together, such as a price and what was bought for it, is then written as one
    /// line: it survives as a whole or not at all, whoever flushes on the way.
    /// </summary>
    public static Batch Together()
    {
        _together++;
        return default;
    }

    /// <summary>Makes everything set so far survive the end of the process.</summary>
    /// <param name="toDisk">A power cut, too. That takes as long as the disk does.</param>
    /// <returns>False when the disk refused it.</returns>
    public static bool Flush(bool toDisk = false)
    {
        if (_together > 0) return true;
        // What could not be written stays marked as changed, and the next flush tries again.
        if (Changed.Count > 0 && _journal is not null && !_journal.Append(Changed, Values)) return false;
        Changed.Clear();
        return !toDisk || _journal is null || _journal.Settle();
    }

    /// <summary>
    /// Lets the files go without a last word, and forgets all that was in them. Changes are refused until the store is opened again, so nobody who
    /// still remembers a value can write it back.
    /// </summary>
    internal static void Abandon()
    {
        _journal?.Dispose();
        _journal = null;
        Values.Clear();
        Changed.Clear();
        _sealed = true;
        Version++;
    }

    /// <summary>See <see cref="Together"/>.</summary>
    public readonly ref struct Batch
    {
        public void Dispose()
        {
            if (--_together == 0) Flush();
        }
    }

    private static void Put(string key, object value)
    {
        if (_sealed) return;
        Values[key] = value;
        Changed.Add(key);
        Version++;
    }

    [LoadHook(LoadPhase.StaticReset, -500)]
    internal static void ResetStatics()
    {
        // A store on disk stays open: the values are the player's, not the run's.
        if (_journal is not null) return;
        Values.Clear();
        Changed.Clear();
        _sealed = false;
        Version++;
    }
}
