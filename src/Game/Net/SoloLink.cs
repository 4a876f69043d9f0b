using System.Net;
using System.Net.Sockets;

namespace Quellor;

/// <summary>A match played alone is hosted for nobody: the door stays shut.</summary>
public sealed class SoloLink : IMatchLink
{
    public string Invite => "";

    public ITransport Open() => new UdpTransport { ListenAddress = "127.0.0.1", Port = FreePort(), MostLinks = 0 };

    public byte[] Introduce() => [];

    public string? Recognise(int link, NetReader said) => null;

    /// <summary>A UDP port on this machine that nobody uses, if the system can name one.</summary>
    private static ushort FreePort()
    {
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            return socket.LocalEndPoint is IPEndPoint end ? (ushort)end.Port : NetSession.DefaultPort;
        }
        catch (SocketException)
        {
            return NetSession.DefaultPort;
        }
    }
}
