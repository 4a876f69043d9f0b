using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Quellor;

/// <summary>
/// The players' own network, or one machine. Each copy of the game has made up a secret. What it tells a host follows from that, and he knows a partner again by it;
/// at another host's door it opens nothing.
/// </summary>
/// <param name="host">The host's address.</param>
public sealed class LanLink(string host, ushort port) : IMatchLink
{
    private const string PlayerKey = "quellor.coop.player";

    /// <summary>The address of a machine that is in no network.</summary>
    internal const string Nowhere = "127.0.0.1";

    private const int ConnectAttempts = 12;

    private UdpTransport? _line;

    /// <summary>The host's address. Where he listens elsewhere than usual, as the second one on a machine does, that stands behind it: "192.168.1.5:50123".</summary>
    public string Invite => (_line?.Port ?? port) is var at && at == NetSession.DefaultPort ? host : $"{host}:{at}";

    /// <summary>What an invitation says.</summary>
    /// <returns>The port is null where it says none.</returns>
    public static (string Host, ushort? Port) Parse(string invite)
    {
        invite = ServiceAddress.InDecimals(invite.Trim());
        return invite.Split(':') is [var host, var at] && ushort.TryParse(at, out var port) && port > 0 ? (host, port) : (invite, null);
    }

    /// <summary>A host on a network has copied this for his partner.</summary>
    public static bool IsInvite(string text) => Parse(text).Host is var address && address.Split('.').Length == 4 && IPAddress.TryParse(address, out _);

    public ITransport Open() => _line = new UdpTransport { Address = host, Port = port, ConnectAttempts = ConnectAttempts, DisconnectTimeout = NetSession.LongestSilenceMs };

    public byte[] Introduce()
    {
        var player = Preferences.GetString(PlayerKey);
        if (player.Length == 0)
        {
            player = Guid.NewGuid().ToString("N");
            Preferences.Set(PlayerKey, player);
            Preferences.Flush();
        }

        var said = new NetWriter(80);
        said.Text(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{player} {host}"))[..16]));
        return said.Written.ToArray();
    }

    public string? Recognise(int link, NetReader said) => said.Text();

    /// <summary>Host: the machine may have got into another network since he began, or only now into its first.</summary>
    /// <returns>What partners type now.</returns>
    public string Follow()
    {
        if (OwnAddress() is var now && now != Nowhere) host = now;
        return Invite;
    }

    /// <summary>The address under which others on this network find the machine.</summary>
    public static string OwnAddress()
    {
        try
        {
            var outward = AddressTowards(IPAddress.Parse("203.0.113.1"));
            // Partners are in the house.
            return (LanNet.PassedRouter(outward) is { } router ? AddressTowards(router) : outward).ToString();
        }
        catch (SocketException)
        {
            // No way leads out of this network, as between two machines with one cable.
            return LanNet.FirstAddress()?.ToString() ?? Nowhere;
        }
    }

    /// <summary>Nothing is sent: connecting only asks which network card would be taken. What comes from there is answered from the same one.</summary>
    private static IPAddress AddressTowards(IPAddress other)
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(other, 65530);
        return ((IPEndPoint)socket.LocalEndPoint!).Address;
    }
}
