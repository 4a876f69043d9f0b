namespace Quellor;

/// <summary>In the co-op lobby, the partner's menu shows the host's map and name. The host tells them whenever they change.</summary>
public sealed partial class NetSession
{
    private const int LongestMapId = 40;

    private static readonly Announcement<ValueTuple> LobbyAsk =
        new(SendTo.Host, static _ => I.Live()?.SendLobbyInfo(RemoteCall.Caller), name: "zorvik.lobby.ask", anywhere: true);

    private static readonly Announcement<(string map, string callsign, int checkpoint)> LobbyInfo =
        new(SendTo.Clients, static said => I.Live()?.OnLobbyInfo(said.map, said.callsign, said.checkpoint), name: "zorvik.lobby.info", anywhere: true);

    private string? _sentMap;
    private string? _sentCallsign;
    private int _sentCheckpoint;

    /// <summary>The map that the host has picked.</summary>
    public string HostMapId { get; private set; } = "";

    /// <summary>The match is to begin behind this wave; 0 for wave 1.</summary>
    public int HostCheckpoint { get; private set; }

    public string HostCallsign { get; private set; } = "";

    private static int PickedCheckpoint => CoopCheckpoint.PickFor(MapCatalog.Playable(MatchConfig.mapId));

    private void LobbyTick()
    {
        if (!InMatch && (HostsRoom(Kind) || JoinedRoom(Kind)))
        {
            LobbyPresence.Tick();
            MapPackLobby.Tick(HostMapId);
        }

        if (!Net.HasRemotePeers || !HostsRoom(Kind) || InMatch) return;
        if (_sentMap == MatchConfig.mapId && _sentCallsign == GameSettings.Callsign && _sentCheckpoint == PickedCheckpoint) return;
        foreach (var client in NetworkManager.Current!.ConnectedClients)
            if (client != 0) SendLobbyInfo(client);
    }

    private void SendLobbyInfo(ulong client)
    {
        if (client == 0 || !Net.IsServer) return;
        (_sentMap, _sentCallsign, _sentCheckpoint) = (MatchConfig.mapId, GameSettings.Callsign, PickedCheckpoint);
        LobbyInfo.Send((MapCatalog.Playable(_sentMap)?.id ?? _sentMap, _sentCallsign, _sentCheckpoint), only: client);
    }

    private void OnLobbyInfo(string map, string callsign, int checkpoint)
    {
        map = map.Trim();
        HostMapId = map.Length > LongestMapId ? map[..LongestMapId] : map;
        HostCallsign = GameSettings.SanitizeCallsign(callsign);
        HostCheckpoint = CheckpointRules.IsCheckpoint(checkpoint) ? checkpoint : 0;
    }

    private void ClearLobbyInfo()
    {
        LobbyPresence.Forget();
        MapPackLobby.Forget();
        HostMapId = HostCallsign = "";
        HostCheckpoint = 0;
        _sentMap = _sentCallsign = null;
    }
}
