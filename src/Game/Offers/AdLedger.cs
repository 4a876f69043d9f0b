namespace Quellor;

/// <summary>How many advertisements were watched on a day. A day is only as good as whoever vouches for it.</summary>
public sealed class AdLedgerSave
{
    public int day, shown;

    /// <summary>One day back is a journey; more is a clock that was wrong.</summary>
    public int ShownOn(int today) => today - day is 0 or -1 ? shown : 0;

    public void Shown(int today) => (day, shown) = today - day is 0 or -1 ? (day, shown + 1) : (today, 1);
}

public static class AdLedger
{
    private const string Key = "quellor.ads.ledger.v1";

    private static AdLedgerSave? _data;

    public static int ShownToday => Data.ShownOn(Today);

    private static int Today => LiveRuzClock.Day(LiveRuz.Now).DayNumber;

    private static AdLedgerSave Data => _data ??= Records.Load<AdLedgerSave>(Key);

    public static void Shown()
    {
        Data.Shown(Today);
        Records.Store(Key, Data);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _data = null;
}
