namespace Quellor;

/// <summary>The limits of a saved run's file. What lies beyond them was never written by this game.</summary>
public static class RunSaveFormat
{
    public const int Version = 4, OldestReadableVersion = 1;
    public const int KitVersion = 2, OldestKitVersion = 1;

    /// <summary>Bytes before the payload.</summary>
    public const int HeaderSize = 16;

    public const int MaxFileBytes = 65_536, MaxKitBytes = 2_048;
    public const int MaxPlayers = 2, MaxGuns = 3, MaxSentries = 8, MaxPerks = 4, MaxSquadExtra = 2;
    public const int MaxSections = 16, MaxSectionChars = 8_192, MaxIdChars = 48;
    public const int MaxBuildLevel = 200, MaxBuildMilestones = 16;
    public const int MaxMoney = 50_000_000, MaxCount = 100_000_000;
    public const int MaxStanding = 32, MaxSmall = 64;
    public const float MaxSeconds = 4_000_000f, MaxHealth = 100_000f;

    /// <summary>Saves of older versions of the game aren't read.</summary>
    public const string OldestGameVersion = "0.0.0";

    public const string FileExtension = ".qrun", TempExtension = ".tmp", AsideExtension = ".aside";

    public static ReadOnlySpan<byte> Magic => "QRUN"u8;
}
