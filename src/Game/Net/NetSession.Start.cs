using System.Net;
using System.Net.Sockets;

namespace Quellor;

/// <summary>Starting a session and putting a map under it.</summary>
public sealed partial class NetSession
{
    /// <summary>Taken when the system can't name a free one.</summary>
    public const ushort DefaultPort = 7777;

    private const int LanConnectAttempts = 12;

    /// <summary>Hosts a match for nobody else. True also when a session runs already. The caller then loads the map.</summary>
    public bool StartSolo()
    {
        var manager = EnsureNetworkManager();
        if (StillStopping(manager)) return false;
        if (manager.IsListening) return true;
        Fresh();
        Listen(manager, "127.0.0.1", FreeLoopbackUdpPort(DefaultPort), mostLinks: 0);
        Kind = SessionKind.Solo;
        MatchConfig.mode = MatchMode.Solo;
        var started = manager.StartHost();
        if (!started) Kind = SessionKind.None;
        SetStatus(started ? "SOLO MATCH" : "COULDN'T START MATCH");
        return started;
    }

    /// <summary>Hosts for partners on this network, or on this machine.</summary>
    public bool HostLan(ushort port)
    {
        if (!LanAllowed()) return false;
        var manager = EnsureNetworkManager();
        if (StillStopping(manager)) return false;
        if (manager.IsListening) return true;
        Fresh();
        Listen(manager, "0.0.0.0", port, mostLinks: 32);
        MatchConfig.mode = MatchMode.Coop;
        Kind = SessionKind.LanHost;
        if (!manager.StartHost())
        {
            Kind = SessionKind.None;
            SetStatus("COULDN'T OPEN LOBBY");
            return false;
        }

        JoinCode = LocalIp();
        SetStatus($"Hosting on this network at {JoinCode}");
        return true;
    }

    public bool JoinLan(string address, ushort port)
    {
        if (!LanAllowed()) return false;
        var manager = EnsureNetworkManager();
        if (StillStopping(manager)) return false;
        if (manager.IsListening) return true;
        Fresh();
        _joinTarget = address.Trim();
        if (manager.Transport is UdpTransport udp) (udp.Address, udp.Port, udp.ConnectAttempts) = (_joinTarget, port, LanConnectAttempts);
        manager.JoinData = JoinData();
        MatchConfig.mode = MatchMode.Coop;
        Kind = SessionKind.LanClient;
        var started = manager.StartClient();
        if (!started) Kind = SessionKind.None;
        SetStatus(started ? $"JOINING {_joinTarget}" : "COULDN'T JOIN");
        return started;
    }

    /// <summary>Opens a private online room and returns its code, or null.</summary>
    [Pending("Online rooms")]
    public Task<string?> HostOnline()
    {
        SetStatus(CoopOnline.FailedLine);
        return Task.FromResult<string?>(null);
    }

    /// <summary>Joins the online room of this code.</summary>
    [Pending("Online rooms")]
    public Task<bool> JoinOnline(string code)
    {
        SetStatus(CoopOnline.FailedLine);
        return Task.FromResult(false);
    }

    /// <summary>Host only: loads the scene for everyone. A guest is brought along by its host.</summary>
    public void LoadMatch(string sceneName)
    {
        if (Net.IsRunning && Net.IsServer) NetworkManager.Current!.Scenes.Load(sceneName);
    }

    /// <summary>A UDP port on this machine that nobody uses.</summary>
    public static ushort FreeLoopbackUdpPort(ushort fallback)
    {
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            return socket.LocalEndPoint is IPEndPoint end ? (ushort)end.Port : fallback;
        }
        catch (SocketException)
        {
            return fallback;
        }
    }

    /// <summary>The address under which others on this network find the machine.</summary>
    public static string LocalIp()
    {
        try
        {
            // Nothing is sent: connecting only asks which network card would be taken.
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Connect("203.0.113.1", 65530);
            return socket.LocalEndPoint is IPEndPoint end ? end.Address.ToString() : "127.0.0.1";
        }
        catch (SocketException)
        {
            return "127.0.0.1";
        }
    }

    private static void Listen(NetworkManager manager, string address, ushort port, int mostLinks)
    {
        if (manager.Transport is UdpTransport udp) (udp.ListenAddress, udp.Port, udp.MostLinks) = (address, port, mostLinks);
    }

    private static bool LanAllowed()
    {
        if (!CoopOnline.LanAllowed) Log.Warn("[NetSession] Co-op on the local network is off in this build (co-op is online only)");
        return CoopOnline.LanAllowed;
    }

    /// <summary>The last session is still saying good-bye: no new one can start.</summary>
    private bool StillStopping(NetworkManager manager)
    {
        if (manager.ShuttingDown) SetStatus("CLOSING LAST SESSION");
        return manager.ShuttingDown;
    }

    /// <summary>Forgets the last session before a new one starts.</summary>
    private void Fresh()
    {
        Leaving = _clientConnected = _lostHandled = false;
        _joinTarget = "";
        ForgetPartners();
        ClearLobbyInfo();
    }
}
