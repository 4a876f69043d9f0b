namespace Quellor;

/// <summary>A phone may still be fetching the map that its host has picked. It says how far it is, and the host waits. A desktop has all maps.</summary>
public static class MapPackLobby
{
    private const double TellEvery = 1;

    /// <summary>Seconds for which a download may stand still. Nobody waits for ever for one that never ends.</summary>
    private const double Patience = 60;

    /// <summary>Seconds for which the host waits to hear whether his partner has a map at all.</summary>
    private const double WordPatience = 4;

    private static readonly Announcement<(string map, byte percent)> Report =
        new(SendTo.Host, static said => Hear(said.map, said.percent), name: "zorvik.lobby.mappack", anywhere: true);

    private static (string Map, byte Percent) _partner = ("", 100), _told = ("", 100);
    private static double _tellAt;

    /// <summary>Guest: the map that was last asked for here. Who waves it away isn't bothered with it again.</summary>
    private static string _wanted = "";

    /// <summary>When his partner had more of it than ever before.</summary>
    private static double _grewAt;

    /// <summary>Host: since when there is this map with this company.</summary>
    private static (string Map, bool Partner, double Since) _picked = ("", false, 0);

    /// <summary>Host: how much of this map his partner has, in percent; null when he needn't wait, or has waited long enough.</summary>
    public static int? Waits(string mapId) => PartnerLacks(mapId) && Clock.RealTime - _grewAt < Patience ? _partner.Percent : null;

    /// <summary>Host: his partner has said that he hasn't all of this map yet, whether or not more of it comes.</summary>
    public static bool PartnerLacks(string mapId) => Net.HasRemotePeers && _partner.Percent < 100 && _partner.Map.Equals(mapId, StringComparison.OrdinalIgnoreCase);

    /// <summary>0 to 1; below 0 while he has said nothing.</summary>
    public static float PartnerProgress(string mapId) => Waits(mapId) / 100f ?? -1f;

    public static bool HostMustWait(string mapId) => Waits(mapId) is not null || AwaitsWord(mapId);

    /// <summary>Host: the map was picked, or his partner came, so lately that he can't have said yet whether he has it.</summary>
    private static bool AwaitsWord(string mapId)
    {
        if (_picked.Map != mapId || _picked.Partner != Net.HasRemotePeers) _picked = (mapId, Net.HasRemotePeers, Clock.RealTime);
        return _picked.Partner && !_partner.Map.Equals(mapId, StringComparison.OrdinalIgnoreCase) && Clock.RealTime - _picked.Since < WordPatience;
    }

    /// <summary>Guest, each frame in a lobby.</summary>
    internal static void Tick(string hostMap)
    {
        // Who has just picked another map may start right away.
        if (hostMap == _wanted && Clock.RealTime < _tellAt || hostMap.Length == 0 || !Net.IsClientOnly) return;
        _tellAt = Clock.RealTime + TellEvery;
        if (_wanted != hostMap)
        {
            _wanted = hostMap;
            MapDownloadScreen.CloseIfOpen();
            MapDownloadScreen.Run(MapCatalog.Get(hostMap));
            if (MapDownloadScreen.IsOpen) MenuScreen.SettleUnread();
        }

        var now = (hostMap, MapPackDelivery.IsReady(hostMap) ? (byte)100 : (byte)Math.Clamp(100f * MapPackDelivery.Progress(hostMap), 0f, 99f));
        if (now == _told) return;
        _told = now;
        Report.Send(now);
    }

    /// <summary>Only of the map that is wanted, and only when it is more: whoever goes on telling something else holds nobody up.</summary>
    private static void Hear(string map, byte percent)
    {
        if (!map.Equals(MatchConfig.mapId, StringComparison.OrdinalIgnoreCase)) return;
        if (map.Equals(_partner.Map, StringComparison.OrdinalIgnoreCase) && percent <= _partner.Percent) return;
        (_partner, _grewAt) = ((map, percent), Clock.RealTime);
    }

    internal static void Forget()
    {
        if (_wanted.Length > 0) MapDownloadScreen.CloseIfOpen();
        ResetStatics();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_partner, _told, _tellAt, _wanted, _picked) = (("", 100), ("", 100), 0, "", ("", false, 0));
}
