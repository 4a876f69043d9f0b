namespace Quellor;

/// <summary>In a lobby, both players see each other's card. Who comes in shows his, and shows it again whenever something on it has changed.</summary>
public static class LobbyPresence
{
    /// <summary>Seconds for which a host waits for a partner who isn't ready. Then he may start anyway.</summary>
    private const int Patience = 10;

    /// <summary>Seconds between two looks at what the player has changed.</summary>
    private const double LookEvery = 0.5;

    private static readonly Announcement<LobbyCard>
        ToGuest = new(SendTo.Clients, static card => Partner = card, name: "zorvik.lobby.presence", anywhere: true),
        ToHost = new(SendTo.Host, static card => Partner = card, name: "zorvik.lobby.presence.back", anywhere: true);

    private static LobbyCard? _sent;
    private static double _lookAt;
    private static double? _waitsSince;
    private static bool _ready;

    /// <summary>The other player's; null while nobody is there, or while he hasn't shown it yet.</summary>
    public static LobbyCard? Partner { get; private set; }

    /// <summary>Guest: he has said that he is ready. The host sees it at once.</summary>
    public static bool LocalReady
    {
        get => _ready;
        set => (_ready, _lookAt) = (value, 0);
    }

    /// <summary>Host: seconds until he may start without his partner's word. 0 when he may; null when there is nothing to wait for.</summary>
    public static int? StartIn => _waitsSince is { } since ? Math.Max(0, (int)Math.Ceiling(since + Patience - Clock.RealTime)) : null;

    public static LobbyCard Local => new(
        GameSettings.Callsign, Profile.Level, CompanionRoster.Selected, GunProgress.Favourite.Live()?.Name ?? "", !Net.IsClientOnly || LocalReady,
        LobbyCard.TagOf(
            MapBadges.Level > 0 ? MapBadgeRules.DoneTitle(MapBadges.Level) : "", LiveRuz.Title,
            PrestigeWeb.Local is { Spent: > 0 } build ? $"{PrestigeWebData.PathName(build.MainPath)} · {Numbers.Of(build.Spent)}" : ""),
        PlayerOutfits.Selected);

    /// <summary>Each frame in a lobby.</summary>
    internal static void Tick()
    {
        if (!Net.HasRemotePeers && NetworkManager.Current is not { IsServer: false, IsConnectedClient: true })
        {
            Forget();
            return;
        }

        if (Net.IsServer && Partner is not { Ready: true }) _waitsSince ??= Clock.RealTime;
        else _waitsSince = null;
        if (Clock.RealTime < _lookAt) return;
        _lookAt = Clock.RealTime + LookEvery;
        var card = Local;
        if (card == _sent) return;
        _sent = card;
        if (Net.IsServer) ToGuest.Send(card);
        else ToHost.Send(card);
    }

    /// <summary>A match has begun. Should both be back in the lobby one day, they show their cards again, and nobody is ready yet.</summary>
    internal static void BeginAnew() => (Partner, _sent, _waitsSince, _lookAt, _ready) = (Partner is { } card ? card with { Ready = false } : null, null, null, 0, false);

    /// <summary>The lobby is empty, or somebody new is in it.</summary>
    internal static void Forget() => (Partner, _sent, _waitsSince, _lookAt, _ready) = (null, null, null, 0, false);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Forget();
}
