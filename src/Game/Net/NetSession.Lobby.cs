/*
 * Keeps the guest's lobby in step with the host's map, callsign, checkpoint and whether he is
 * looking at the maps. On the host, LobbyTick compares these with the values last sent and, on a
 * difference, calls SendLobbyInfo for each remote client; LobbyAsk makes it answer one caller. On
 * the guest, OnLobbyInfo cleans what arrives and puts it into the Host properties, which
 * ClearLobbyInfo empties when the session is dropped.
 */
namespace Quellor;

/// <summary>In the co-op lobby, the partner's menu shows the host's map and name. The host tells them whenever they change.</summary>
public sealed partial class NetSession
{
    private const int LongestMapId = 40;

    private static readonly Announcement<ValueTuple> LobbyAsk =
        new(SendTo.Host, static _ => I.Live()?.SendLobbyInfo(RemoteCall.Caller), name: "zorvik.lobby.ask", anywhere: true);

    private static readonly Announcement<(string map, string callsign, int checkpoint, bool picks)> LobbyInfo =
        new(SendTo.Clients, static said => I.Live()?.OnLobbyInfo(said.map, said.callsign, said.checkpoint, said.picks), name: "zorvik.lobby.info", anywhere: true);

    private string? _sentMap;
    private string? _sentCallsign;
    private int _sentCheckpoint;
    private bool _sentPicks, _matchKnown;

    /// <summary>The map that the host has picked.</summary>
    public string HostMapId { get; private set; } = "";

    /// <summary>The match is to begin behind this wave; 0 for wave 1.</summary>
    public int HostCheckpoint { get; private set; }

    public string HostCallsign { get; private set; } = "";

    /// <summary>Guest: the host looks at the maps.</summary>
    public bool HostPicksMap { get; private set; }

    private static bool PicksMap => MenuScreen.Find<MapPage>() is not null;

    private static int PickedCheckpoint => CoopCheckpoint.PickFor(MapCatalog.Playable(MatchConfig.mapId));

    /// <summary>Host: a match is over, and both go back to the lobby.</summary>
    public void BackToLobby()
    {
        UnlockRoomForNewMatch();
        LoadMatch(MenuScene);
    }

    private void LobbyTick()
    {
        if (InMatch != _matchKnown)
        {
            // Catches up with InMatch, so this runs once per change; presence begins anew here on
            // the way into a match, not out of it.
            _matchKnown = !_matchKnown;
            if (_matchKnown) LobbyPresence.BeginAnew();
        }

        if (!InMatch && (HostsRoom(Kind) || JoinedRoom(Kind)))
        {
            LobbyPresence.Tick();
            MapPackLobby.Tick(HostMapId);
        }

        if (!Net.HasRemotePeers || !HostsRoom(Kind) || InMatch) return;
        // A new client is no difference: who joins while nothing changes gets his answer through
        // LobbyAsk.
        if (_sentMap == MatchConfig.mapId && _sentCallsign == GameSettings.Callsign && _sentCheckpoint == PickedCheckpoint && _sentPicks == PicksMap) return;
        foreach (var client in NetworkManager.Current!.ConnectedClients)
            if (client != 0) SendLobbyInfo(client);
    }

    private void SendLobbyInfo(ulong client)
    {
        if (client == 0 || !Net.IsServer) return;
        (_sentMap, _sentCallsign, _sentCheckpoint, _sentPicks) = (MatchConfig.mapId, GameSettings.Callsign, PickedCheckpoint, PicksMap);
        // _sentMap keeps the raw id while the catalogue's id goes out. If the latter were stored
        // and the two differed, LobbyTick would find a difference every frame and send again.
        LobbyInfo.Send((MapCatalog.Playable(_sentMap)?.id ?? _sentMap, _sentCallsign, _sentCheckpoint, _sentPicks), only: client);
    }

    private void OnLobbyInfo(string map, string callsign, int checkpoint, bool picks)
    {
        HostPicksMap = picks;
        map = map.Trim();
        HostMapId = map.Length > LongestMapId ? map[..LongestMapId] : map;
        HostCallsign = GameSettings.SanitizeCallsign(callsign);
        // A number that is no checkpoint becomes 0, a start at wave 1.
        HostCheckpoint = CheckpointRules.IsCheckpoint(checkpoint) ? checkpoint : 0;
    }

    private void ClearLobbyInfo()
    {
        LobbyPresence.Forget();
        MapPackLobby.Forget();
        HostMapId = HostCallsign = "";
        HostCheckpoint = 0;
        HostPicksMap = false;
        // Null differs from any real map or callsign, so the next lobby's first comparison sends;
        // the number and the flag need no reset for that.
        _sentMap = _sentCallsign = null;
    }
}
