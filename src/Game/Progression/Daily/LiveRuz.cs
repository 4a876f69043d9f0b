namespace Quellor;

/// <summary>
/// What brings the player back: tasks for the day and the week, a reward for looking in, and deeds that stay. Menus read and claim here;
/// <see cref="LiveRuzTracker"/> says what he does in matches. Each claim is one write to disk, with everything that it pays.
/// </summary>
public static partial class LiveRuz
{
    internal const string Key = "quellor.liveops.v1";

    private static LiveRuzSave? _data;
    private static bool _dirty;

    /// <summary>Something was claimed, has become due, or is worn now.</summary>
    public static Signal Changed { get; } = new();

    public static LiveRuzSave D
    {
        get
        {
            if (_data is not null) return _data;
            _data = Records.Load<LiveRuzSave>(Key);
            _data.Repair();
            return _data;
        }
    }

    public static void Save()
    {
        if (_data is null) return;
        _dirty = false;
        Records.Store(Key, _data);
    }

    public static void SaveIfDirty()
    {
        if (_dirty) Save();
    }

    private static void SaveAndTell()
    {
        Save();
        Changed.Raise();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        (_data, _dirty, _promotedTo) = (null, false, 0);
        Paid.Clear();
    }
}
