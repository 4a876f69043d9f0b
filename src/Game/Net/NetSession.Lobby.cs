namespace Quellor;

/// <summary>In the co-op lobby, the partner's menu shows the host's map and name. The host tells them whenever they change.</summary>
public sealed partial class NetSession
{
    private const string MsgLobbyAsk = "zorvik.lobby.ask";
    private const string MsgLobbyInfo = "zorvik.lobby.info";
    private const int LongestMapId = 40;

    /// <summary>Each network start brings a new one, on which nothing is registered yet.</summary>
    private NetworkMessages? _lobbyEndpoint;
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
        var manager = NetworkManager.Current!;
        if (manager.ShuttingDown || manager.Messages is not { } endpoint)
        {
            _lobbyEndpoint = null;
            return;
        }

        if (endpoint != _lobbyEndpoint) RegisterLobby(endpoint);
        if (!Net.HasRemotePeers || !HostsRoom(Kind) || InMatch) return;
        if (_sentMap == MatchConfig.mapId && _sentCallsign == GameSettings.Callsign && _sentCheckpoint == PickedCheckpoint) return;
        foreach (var client in manager.ConnectedClients)
            if (client != 0) SendLobbyInfo(client);
    }

    /// <summary>A client asks at once, for what was told before it listened. It listens once it is in.</summary>
    private void RegisterLobby(NetworkMessages endpoint)
    {
        if (Net.IsServer)
        {
            endpoint.Register(MsgLobbyAsk, (sender, _) => SendLobbyInfo(sender));
        }
        else
        {
            if (!NetworkManager.Current!.IsConnectedClient) return;
            endpoint.Register(MsgLobbyInfo, OnLobbyInfo);
            endpoint.Send(MsgLobbyAsk, 0, new NetWriter(8));
        }

        _lobbyEndpoint = endpoint;
        _sentMap = _sentCallsign = null;
    }

    private void SendLobbyInfo(ulong client)
    {
        if (client == 0 || !Net.IsServer || NetworkManager.Current?.Messages is not { } endpoint) return;
        (_sentMap, _sentCallsign, _sentCheckpoint) = (MatchConfig.mapId, GameSettings.Callsign, PickedCheckpoint);
        var info = new NetWriter();
        info.Text(MapCatalog.Playable(_sentMap)?.id ?? _sentMap);
        info.Text(_sentCallsign);
        info.Int(_sentCheckpoint);
        endpoint.Send(MsgLobbyInfo, client, info);
    }

    private void OnLobbyInfo(ulong sender, NetReader info)
    {
        try
        {
            var map = info.Text().Trim();
            HostMapId = map.Length > LongestMapId ? map[..LongestMapId] : map;
            HostCallsign = GameSettings.SanitizeCallsign(info.Text());
            HostCheckpoint = info.Int() is var picked && CheckpointRules.IsCheckpoint(picked) ? picked : 0;
        }
        catch (BadMessageException fault)
        {
            Log.Info($"[NetSession] Reading lobby info: {fault.Message}");
        }
    }

    private void ClearLobbyInfo()
    {
        HostMapId = HostCallsign = "";
        HostCheckpoint = 0;
        _sentMap = _sentCallsign = null;
    }
}
