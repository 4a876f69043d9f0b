namespace Quellor;

/// <summary>What comes of a frame in which a sentry is carried.</summary>
public enum SentryCarryStep : byte
{
    None,
    Place,

    /// <summary>Back into the pouch, or to where it stood.</summary>
    PutAway,

    /// <summary>The same, without a word: the player has gone into a menu.</summary>
    PutAwayQuietly,

    /// <summary>The hands can't hold it any longer.</summary>
    Drop,
}

/// <param name="Waits">The host has been asked to put it down.</param>
/// <param name="Age">Seconds for which it has been carried.</param>
/// <param name="Sprinted">Metres.</param>
public readonly record struct SentryCarryNow(bool Waits, bool MustDrop, bool InMenu, bool Disabled, float Age, float Sprinted, bool FirePressed, bool KeyPressed, bool AwayPressed);

/// <summary>How a sentry in the hands is handled, and what the player reads meanwhile.</summary>
public static class SentryCarryRules
{
    /// <summary>Seconds in which the press that took it up doesn't also put it down.</summary>
    public const float PressGuard = 0.2f;

    /// <summary>Nobody runs far with it.</summary>
    public const float SprintCancelMeters = 10f;

    public static SentryCarryStep Next(in SentryCarryNow now)
    {
        if (now.Waits) return SentryCarryStep.None;
        if (now.MustDrop) return SentryCarryStep.Drop;
        if (now.InMenu) return SentryCarryStep.PutAwayQuietly;
        if (now.Disabled) return SentryCarryStep.None;
        if (now.AwayPressed || now.Sprinted >= SprintCancelMeters) return SentryCarryStep.PutAway;
        if (now.Age <= PressGuard) return SentryCarryStep.None;
        return now.KeyPressed ? SentryCarryStep.PutAway : now.FirePressed ? SentryCarryStep.Place : SentryCarryStep.None;
    }

    /// <param name="valid">It would stand where the player looks.</param>
    /// <param name="moved">It stood somewhere before, and goes back there.</param>
    /// <param name="cancelKey">As it is written on the plate; null when it isn't shown.</param>
    public static string Prompt(bool touch, bool valid, bool replaces, bool moved, string? cancelKey)
    {
        if (touch && moved) return valid ? "Tap PLACE to set it down  ·  CANCEL puts it back" : "Move to a valid spot  ·  CANCEL puts it back";
        if (touch) return !valid ? "Move to a valid spot  ·  CANCEL puts it away" : replaces ? "PLACE replaces the red sentry  ·  CANCEL keeps it" : "Tap PLACE to set it down  ·  CANCEL puts it away";
        var line = !valid ? "Move the sentry to a valid spot" : replaces ? "Place sentry (replaces the red one)" : "Place sentry";
        return cancelKey is null ? line : $"{line}   {cancelKey} Cancel";
    }
}
