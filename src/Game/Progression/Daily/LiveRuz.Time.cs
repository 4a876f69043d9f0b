namespace Quellor;

// Whose time counts. Where the player has confirmed a service, only its own does; the machine's clock still says which tasks he sees while it is away.
public static partial class LiveRuz
{
    /// <summary>Clocks that were set to another zone are believed after so long.</summary>
    private const long OffsetSettles = TimeSpan.TicksPerDay;

    /// <summary>Hours after midnight.</summary>
    private const int NightEnds = 4;

    /// <summary>Universal time.</summary>
    public static DateTime Now => OnlineCheck.TrustedUtcNow is { } trusted ? new DateTime(trusted, DateTimeKind.Utc) : Clock.UtcNow;

    /// <summary>Somebody vouches for the day, or nobody has to.</summary>
    public static bool CanPay => !Online.Web.KeepsTime || OnlineCheck.TrustedUtcNow is not null;

    public static string Today => LiveRuzClock.Key(LiveRuzClock.Day(Now));

    public static string ThisWeek => LiveRuzClock.Key(LiveRuzClock.WeekStart(LiveRuzClock.Day(Now)));

    public static string DailyLeft => LiveRuzClock.Left(LiveRuzClock.ToNextDay(Now, D.challenges.daily.dates.Wait(Date, static date => BringsTasks(weekly: false, date)) - 1));

    public static string WeeklyLeft => LiveRuzClock.Left(LiveRuzClock.ToNextWeek(Now, D.challenges.weekly.dates.Wait(Week, static date => BringsTasks(weekly: true, date)) - 1));

    /// <summary>After midnight, where the player has been for a day at least.</summary>
    public static bool NightShiftNow => LiveRuzClock.Local(Now).Hour < NightEnds && D.offset == Offset && D.offsetSince > 0 && Now.Ticks - D.offsetSince >= OffsetSettles;

    /// <summary>It stands before this version was made, so nothing of the day can be known.</summary>
    public static bool ClockIsWrong => Date == 0;

    /// <summary>For ledgers; 0 while the clock must be wrong.</summary>
    private static int Date => LiveRuzClock.Day(Now) is var day && day >= LiveRuzClock.FirstDay ? day.DayNumber : 0;

    private static int Week => Date > 0 ? LiveRuzClock.WeekStart(LiveRuzClock.Day(Now)).DayNumber / 7 : 0;

    /// <param name="date">As ledgers count it.</param>
    private static string KeyOf(bool weekly, int date) => LiveRuzClock.Key(DateOnly.FromDayNumber(Math.Min(weekly ? 7 * date : date, DateOnly.MaxValue.DayNumber)));

    private static int Offset => (int)LiveRuzClock.Zone.GetUtcOffset(Now).TotalMinutes;

    private static void NoteOffset()
    {
        if (!CanPay || D.offsetSince > 0 && D.offsetSince <= Now.Ticks && D.offset == Offset) return;
        (D.offset, D.offsetSince, _dirty) = (Offset, Now.Ticks, true);
    }
}
