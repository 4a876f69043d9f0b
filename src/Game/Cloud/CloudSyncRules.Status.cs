namespace Quellor;

// When a copy is written by itself, and what is said of it.
public static partial class CloudSyncRules
{
    /// <summary>Between two that nobody asked for.</summary>
    public const double MinAutoGapSeconds = 60;

    public static bool AutoUploadDue(double now, double last) => last < 0 || now - last >= MinAutoGapSeconds;

    public static string StatusText(CloudUi state, long now, long lastSaved) => state switch
    {
        CloudUi.SignedOut => "SIGNED OUT",
        CloudUi.SigningIn => "SIGNING IN",
        CloudUi.Syncing => "SYNCING",
        CloudUi.On => lastSaved < 1 ? "ON" : $"LAST SAVED {Ago(now, lastSaved)}",
        CloudUi.UpdateNeeded => "UPDATE THE GAME",
        _ => "",
    };

    /// <summary>A clock that was set back since says "just now".</summary>
    public static string Ago(long now, long then) => new TimeSpan(now - then) switch
    {
        { TotalMinutes: < 1 } => "JUST NOW",
        { TotalHours: < 1 } age => string.Create(Inv, $"{age.Minutes} MIN AGO"),
        { TotalHours: < 48 } age => string.Create(Inv, $"{(int)age.TotalHours} H AGO"),
        var age => string.Create(Inv, $"{(int)age.TotalDays} DAYS AGO"),
    };
}
