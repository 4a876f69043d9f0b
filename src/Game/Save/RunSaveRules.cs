using System.Globalization;

namespace Quellor;

/// <summary>What a saved run is called, and which game may go on with it.</summary>
public static partial class RunSaveRules
{
    public const string NoticeTitle = "SAVED RUN REMOVED", ProgressIsSafe = "RANK AND XP SAFE";
    public const string NoSafeResumeQuitText = "RUN ENDS  ·  QUIT AFTER THIS WAVE SAVES IT";

    public const string OneWaveToPass = "Quit mid-wave before you clear one more wave, and this run is over.";

    public static string WavesToPassText(int waves) =>
        string.Create(CultureInfo.InvariantCulture, $"Quit mid-wave before you clear {waves} more waves, and this run is over.");

    /// <summary>The wave at which a run goes on.</summary>
    public static int ResumeWave(int wavesCleared) => Math.Max(1, wavesCleared) + 1;

    public static string ResumeLabel(int wavesCleared) => string.Create(CultureInfo.InvariantCulture, $"RESUME WAVE {ResumeWave(wavesCleared)}");

    public static string SavedText(int wavesCleared) => string.Create(CultureInfo.InvariantCulture, $"RUN SAVED  ·  RESUME AT WAVE {ResumeWave(wavesCleared)}");

    /// <summary>For the partner of whoever has the file: a room of his own would begin anew.</summary>
    public static string GoOnTogetherText(int wave) => string.Create(CultureInfo.InvariantCulture, $"Saved: when your partner hosts again, go on together at wave {wave}.");

    public static string LeaveAfterWaveText(int nextWave) =>
        string.Create(CultureInfo.InvariantCulture, $"SAVED WHEN CLEARED  ·  RESUME AT WAVE {Math.Max(2, nextWave)}");

    public static string ElapsedText(float seconds)
    {
        var whole = (int)Math.Max(0f, seconds);
        if (whole < 60) return "under a minute";
        return whole < 3600 ? $"{whole / 60} min" : $"{whole / 3600} h {whole / 60 % 60} min";
    }

    public static bool IsDamage(RunSaveStatus status) => status is >= RunSaveStatus.TooShort and <= RunSaveStatus.Malformed;

    public static bool IsVersion(RunSaveStatus status) => status is >= RunSaveStatus.NewerFormat and <= RunSaveStatus.IncompatibleGame;

    /// <summary>What the player is told of a run that can't go on.</summary>
    /// <param name="badge">The player's.</param>
    /// <param name="isSafe">Nothing else that was kept is lost.</param>
    public static string? NoticeBody(RunSaveStatus status, string? mapName, int badge, bool isSafe)
    {
        var rest = isSafe ? $"  ·  {ProgressIsSafe}" : "";
        if (status == RunSaveStatus.UnknownMap) return $"MAP NOT IN THIS VERSION{rest}";
        var what = IsDamage(status) ? "SAVE DAMAGED" : IsVersion(status) ? "OTHER VERSION" : status == RunSaveStatus.EarlierBadge ? MapBadgeRules.DoneTitle(badge) : null;
        if (what is null) return null;
        return $"{(string.IsNullOrEmpty(mapName) ? "" : $"{mapName.ToUpperInvariant()}  ·  ")}{what}{rest}";
    }

    /// <summary>A save goes on in the version that wrote it, and in newer ones.</summary>
    public static bool GameCompatible(string? saved, string? current, string? oldest)
    {
        if (saved is null || current is null) return false;
        if (saved == current) return true;
        if (!TryParseVersion(saved, out var from) || !TryParseVersion(current, out var now) || from > now) return false;
        return !TryParseVersion(oldest, out var least) || from >= least;
    }

    /// <summary>1.4, 1.4.2 or 1.4.2-beta: one to four numbers, and whatever follows them.</summary>
    public static bool TryParseVersion(string? text, out Version version)
    {
        version = new Version(0, 0, 0, 0);
        if (string.IsNullOrEmpty(text)) return false;
        var end = text.AsSpan().IndexOfAny("-+ ");
        var parts = (end < 0 ? text : text[..end]).Split('.');
        if (parts.Length > 4 || Array.Exists(parts, static part => part.Length is < 1 or > 9 || !part.All(char.IsAsciiDigit))) return false;
        int At(int place) => place < parts.Length ? int.Parse(parts[place], CultureInfo.InvariantCulture) : 0;
        version = new Version(At(0), At(1), At(2), At(3));
        return true;
    }
}
