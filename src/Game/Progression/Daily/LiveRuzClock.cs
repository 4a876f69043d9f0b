using System.Globalization;

namespace Quellor;

/// <summary>The player's calendar: days and weeks as he lives them, written "yyyy-MM-dd". A week goes by the key of its Monday.</summary>
public static class LiveRuzClock
{
    private const string KeyFormat = "yyyy-MM-dd";

    /// <summary>Clocks that stand before it are wrong: this version didn't exist yet.</summary>
    public static readonly DateOnly FirstDay = new(2026, 12, 1);

    private static TimeZoneInfo? _zone;

    /// <summary>Where the player is. His machine knows, unless somebody sets it.</summary>
    public static TimeZoneInfo Zone
    {
        get => _zone ?? TimeZoneInfo.Local;
        set => _zone = value;
    }

    public static DateTime Local(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(utc, DateTimeKind.Utc), Zone);

    public static DateOnly Day(DateTime utc) => DateOnly.FromDateTime(Local(utc));

    /// <summary>The Monday before, or the day itself.</summary>
    public static DateOnly WeekStart(DateOnly day) => day.AddDays(-(((int)day.DayOfWeek + 6) % 7));

    public static string Key(DateOnly day) => day.ToString(KeyFormat, CultureInfo.InvariantCulture);

    /// <summary>Keys sort as their days do; one that is missing comes before all others.</summary>
    public static bool IsLater(string? key, string? than) => string.CompareOrdinal(key ?? "", than ?? "") > 0;

    /// <param name="later">How many days after it.</param>
    public static TimeSpan ToNextDay(DateTime utc, int later = 0) => Until(After(Day(utc), 1 + later), utc);

    /// <param name="later">How many weeks after it.</param>
    public static TimeSpan ToNextWeek(DateTime utc, int later = 0) => Until(After(WeekStart(Day(utc)), 7 * (1 + later)), utc);

    /// <summary>2D 5H, 5H 12M, 12M.</summary>
    public static string Left(TimeSpan left) =>
        left.TotalMinutes < 1 ? "<1M"
        : left.Days > 0 ? $"{left.Days}D {left.Hours}H"
        : left.Hours > 0 ? $"{left.Hours}H {left.Minutes}M" : $"{left.Minutes}M";

    /// <summary>The same on every machine, so that all players get the same tasks.</summary>
    public static uint Hash(string text)
    {
        var hash = 2166136261u;
        foreach (var letter in text) hash = (hash ^ letter) * 16777619u;
        return hash;
    }

    /// <summary>A machine's clock can stand on the last day that there is.</summary>
    private static DateOnly After(DateOnly day, int days) => DateOnly.FromDayNumber(Math.Min(day.DayNumber + days, DateOnly.MaxValue.DayNumber));

    /// <summary>Nights on which clocks change are longer or shorter than others. Some have no midnight, and some have two: the day begins with the first.</summary>
    private static TimeSpan Until(DateOnly day, DateTime utc)
    {
        var midnight = day.ToDateTime(TimeOnly.MinValue);
        while (Zone.IsInvalidTime(midnight)) midnight = midnight.AddMinutes(30);
        var left = (Zone.IsAmbiguousTime(midnight) ? midnight - Zone.GetAmbiguousTimeOffsets(midnight).Max() : TimeZoneInfo.ConvertTimeToUtc(midnight, Zone)) - utc;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _zone = null;
}

/// <summary>Small and the same everywhere, for choices that belong to a day or a week.</summary>
public struct LiveRng
{
    private uint _state;

    public LiveRng(uint seed)
    {
        _state = seed == 0 ? 0x9E3779B9 : seed;
        Step();
    }

    /// <summary>From 0 up to, but not including, a number.</summary>
    public int Next(int count)
    {
        Step();
        return count < 2 ? 0 : (int)(_state % (uint)count);
    }

    private void Step()
    {
        _state ^= _state << 13;
        _state ^= _state >> 17;
        _state ^= _state << 5;
    }
}
