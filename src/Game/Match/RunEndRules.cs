namespace Quellor;

/// <summary>When a run is lost, and what still happens after its end. A run that was won goes on being kind.</summary>
public static class RunEndRules
{
    public static bool RunLostNow => GameSession.I.Live() is { IsGameOver: true } && WaveDirector.I.Live() is not { Extracted: true };

    public static bool ReviveAllowedNow => !RunLostNow;

    public static bool RespawnAllowedNow => !RunLostNow;
}

/// <summary>Friends walk through one another.</summary>
public static class FriendlyPassThrough
{
    public const string PlayerLayer = "Player";
    public const string AllyLayer = "Ally";

    /// <summary>False when one of the layers doesn't exist; nothing has changed then.</summary>
    public static bool Apply()
    {
        if (!Both(out var player, out var ally)) return false;
        Physics.IgnoreLayers(player, ally);
        return true;
    }

    private static bool Both(out int player, out int ally) =>
        ((player = Layers.Index(PlayerLayer)) >= 0) & ((ally = Layers.Index(AllyLayer)) >= 0);
}

/// <summary>Who may host a match for two.</summary>
public static class CoopUnlock
{
    /// <summary>Named in the texts below, too, on the page for finding a match, and in what is said of friends.</summary>
    public const int Rank = 5;

    public const string LockedTitle = "HOSTING UNLOCKS AT RANK 5";
    public const string HostRowLabel = "HOST CO-OP";
    public const string HostLock = "RANK 5";
    public const string LockedBody = "Every wave you clear and every kill brings you closer. Until then you can join a friend who hosts.";

    public static bool CanHost => HostAllowed(Profile.Rank);

    /// <summary>How far it is, and how to get there; empty for whoever may host.</summary>
    public static string WayText => CanHost ? "" : string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{Profile.XpForRank(Rank) - Profile.XP:N0} XP TO GO  ·  CLEAR WAVES");

    public static bool HostAllowed(int rank) => rank >= Rank;
}
