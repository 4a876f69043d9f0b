using System.Globalization;

namespace Quellor;

public enum LiveReward { SupplyCash, XpToken, Cosmetic }

public readonly record struct LoginRewardDay(LiveReward kind, int amount);

/// <summary>When the player looked in, as it is stored.</summary>
public sealed class LoginRewardSave
{
    /// <summary>1 to 7: what was taken last; 0 before the first.</summary>
    public int streakDay;

    /// <summary>The day on which the card was last shown.</summary>
    public string lastShownDay = "";

    public DayLedger dates = new();

    public void Repair()
    {
        (lastShownDay, dates) = (lastShownDay ?? "", dates ?? new DayLedger());
        dates.Repair();
        if (streakDay is < 0 or > LoginRewards.Days) streakDay = 0;
    }
}

/// <summary>Something for each day on which the player looks in: seven of them, then from the beginning. Nobody loses his place by staying away.</summary>
public static class LoginRewards
{
    public const int Days = 7;

    public static readonly LoginRewardDay[] Cycle =
    [
        new(LiveReward.SupplyCash, 500), new(LiveReward.SupplyCash, 750), new(LiveReward.XpToken, 1),
        new(LiveReward.SupplyCash, 1000), new(LiveReward.SupplyCash, 1500), new(LiveReward.XpToken, 1),
        new(LiveReward.Cosmetic, 1),
    ];

    /// <summary>1 to 7: what the next day brings.</summary>
    public static int NextDay(LoginRewardSave save) => save.streakDay % Days + 1;

    /// <summary>Days of this round that were taken. A round stays full until its successor begins.</summary>
    public static int Taken(LoginRewardSave save, int date) => save.dates.Allows(date) ? NextDay(save) - 1 : save.streakDay;

    /// <summary>1 to 7: what one of the dates taken has brought.</summary>
    public static int DayOf(LoginRewardSave save, int date)
    {
        var since = save.dates.paid.Count - 1 - save.dates.paid.IndexOf(date);
        return (save.streakDay - 1 - since % Days + 2 * Days) % Days + 1;
    }

    /// <returns>The day taken, or 0 when there is nothing to take.</returns>
    public static int Claim(LoginRewardSave save, int date) => save.dates.Take(date) ? save.streakDay = NextDay(save) : 0;

    public static string Describe(LoginRewardDay reward) => reward switch
    {
        { kind: LiveReward.Cosmetic } => "GUN SKIN",
        { kind: LiveReward.XpToken } => "5X XP TOKEN",
        _ => string.Create(CultureInfo.InvariantCulture, $"${reward.amount:N0}"),
    };
}
