using System.Net;

namespace Quellor;

/// <summary>Starting a session and putting a map under it.</summary>
public sealed partial class NetSession
{
    public const ushort DefaultPort = 7777;

    /// <summary>A lobby that reads this opens a room as soon as it can.</summary>
    public const string ClosingLine = "CLOSING LAST SESSION";

    /// <summary>Seconds.</summary>
    private const float AddressEvery = 5f;

    private double _nextAddressAt;

    /// <summary>Host: a partner was to come along into the scene that is there, or on its way. He may be gone by now.</summary>
    public bool BringsPartner { get; private set; }

    /// <summary>Hosts a match for nobody else. True also when a session runs already. The caller then loads the map.</summary>
    public bool StartSolo() => Start(new SoloLink(), SessionKind.Solo, "SOLO MATCH", "COULDN'T START MATCH");

    /// <summary>Hosts for partners on this network, or on this machine.</summary>
    /// <param name="port">Where they are expected. When another program sits there, those who are near hear of another one.</param>
    public bool HostLan(ushort port)
    {
        if (!LanAllowed()) return false;
        var link = new LanLink(LanLink.OwnAddress(), port);
        if (!Start(link, SessionKind.LanHost, $"Hosting on this network at {link.Invite}", "COULDN'T OPEN LOBBY")) return false;
        LanDiscovery.BeginHosting(NetworkManager.Current!.Transport is UdpTransport open ? open.Port : port);
        return true;
    }

    /// <summary>A partner types where the host is now. Some systems take a while to tell.</summary>
    private async void FollowAddress(LanLink link)
    {
        _nextAddressAt = Clock.RealTime + AddressEvery;
        var (gen, invite) = (_lobbyGen, await Wait.For(this, Task.Run(() => link.Follow()), AddressEvery));
        if (invite is not null && gen == _lobbyGen) JoinCode = invite;
    }

    /// <summary>False when it didn't come to that. Whoever was given by a name is looked up first.</summary>
    public bool JoinLan(string address, ushort port)
    {
        address = address.Trim();
        if (!LanAllowed()) return false;
        // Partners in this process have names of their own.
        if (IPAddress.TryParse(address, out _) || Net.IsRunning || EnsureNetworkManager().Transport is LocalTransport) return Join(new LanLink(address, port), SessionKind.LanClient);
        _roomCode = address;
        if (Begin($"JOINING {address}") is not { } gen) return false;
        JoinNamed(address, port, gen);
        return true;
    }

    /// <summary>Joins a host by what he has read out. Without a port he has the usual one.</summary>
    public bool JoinLan(string invite)
    {
        var (address, port) = LanLink.Parse(invite);
        return JoinLan(address, port ?? DefaultPort);
    }

    /// <summary>Host only: loads the scene for everyone. A guest is brought along by its host.</summary>
    public void LoadMatch(string sceneName)
    {
        if (!Net.IsRunning || !Net.IsServer) return;
        BringsPartner = Net.HasRemotePeers;
        NetworkManager.Current!.Scenes.Load(sceneName);
    }

    /// <summary>Where no name server answers, as on many a network without the internet, that takes a while. A mistyped address counts as a name, too.</summary>
    private async void JoinNamed(string name, ushort port, int gen)
    {
        var found = await Wait.For(this, RelayProbe.TryResolve($"{name}:{port}"), Patience);
        if (gen != _lobbyGen) return;
        Busy = false;
        if (found is null) SetStatus(JoinRecovery.OtherLine);
        else Join(new LanLink(found.Address.ToString(), port), SessionKind.LanClient);
    }

    private bool Join(IMatchLink link, SessionKind kind) => Start(link, kind, $"JOINING {link.Invite}", "COULDN'T JOIN");

    /// <summary>Begins a session over this link, as the kind says for a host or a guest. True also when one runs already.</summary>
    private bool Start(IMatchLink link, SessionKind kind, string started, string failed)
    {
        var manager = EnsureNetworkManager();
        if (StillStopping(manager)) return false;
        if (manager.IsListening) return true;
        Fresh();
        _link = link;
        // Partners in this process have a line of their own.
        if (manager.Transport is not LocalTransport) manager.Transport = link.Open();
        if (JoinedRoom(kind)) manager.JoinData = link.Introduce();
        MatchConfig.mode = kind == SessionKind.Solo ? MatchMode.Solo : MatchMode.Coop;
        Kind = kind;
        if (!(JoinedRoom(kind) ? manager.StartClient() : manager.StartHost()))
        {
            Kind = SessionKind.None;
            SetStatus(failed);
            return false;
        }

        if (HostsRoom(kind)) JoinCode = link.Invite;
        SetStatus(started);
        return true;
    }

    private static bool LanAllowed()
    {
        if (!CoopOnline.LanAllowed) Log.Warn("[NetSession] Co-op on the local network is off in this build (co-op is online only)");
        return CoopOnline.LanAllowed;
    }

    /// <summary>The last session is still saying good-bye: no new one can start.</summary>
    private bool StillStopping(NetworkManager manager)
    {
        if (manager.ShuttingDown) SetStatus(ClosingLine);
        return manager.ShuttingDown;
    }

    /// <summary>Forgets the last session before a new one starts.</summary>
    private void Fresh()
    {
        Leaving = _clientConnected = _lostHandled = false;
        ForgetPartners();
        ClearLobbyInfo();
    }
}
