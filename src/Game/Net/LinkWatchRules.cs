namespace Quellor;

/// <summary>The host is heard once a second; when a guest hears nothing for a while, the screen says so.</summary>
public static class LinkWatchRules
{
    public const string Msg = "ql_link";

    public const double HeartbeatSeconds = 1.0;

    /// <summary>Silence after which the banner shows.</summary>
    public const double SilentSeconds = 3.5;

    /// <summary>Silence after which a partner no longer counts for the size of waves, nor is waited for. Loading a map takes less.</summary>
    public const float AbsentSeconds = 6f;

    /// <summary>Silence after which it would be a lie to speak of reconnecting alone.</summary>
    public const double DoubtfulSeconds = 8.0;
    public const double RepeatSeconds = 2.5;
    public const float BannerSeconds = 3f;

    /// <summary>A gap between two frames of our own that forgives the host's silence.</summary>
    public const double OwnPauseSeconds = 2.0;

    public const string LostTitle = "CONNECTION LOST";
    public const string LostSub = "RECONNECTING...";
    public const string BackLine = "RECONNECTED";
    public const string SilentLine = "The host isn't responding.";

    /// <summary>How long it still takes until the match is given up stands at the foot of the screen: see <see cref="SilenceNote"/>.</summary>
    public static string Line(double silence) => silence < DoubtfulSeconds ? LostSub : SilentLine;

    public static bool ShowLost(bool client, bool inMatch, bool connected, bool heardBefore, double silence) =>
        client && inMatch && connected && heardBefore && silence >= SilentSeconds;
}
