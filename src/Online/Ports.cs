using System.Net;
using System.Net.Sockets;

namespace Quellor.Service;

/// <summary>Whoever starts a service hears which port is taken, and how to choose another. What opens them in earnest knows neither.</summary>
internal static class Ports
{
    public static void MustBeFree(ServiceSettings settings)
    {
        // All at the same time, as two of them may have been given the same number.
        using var calls = Open(SocketType.Stream, settings.CallsAt, settings.Port, nameof(settings.Port));
        using var matches = Open(SocketType.Dgram, settings.MatchesAt, settings.RelayPortInUse, nameof(settings.RelayPort));
        using var machines = Open(SocketType.Stream, settings.ClusterAt, settings.ClusterPortInUse, nameof(settings.ClusterPort));
    }

    private static Socket Open(SocketType type, IPAddress at, int port, string option)
    {
        var socket = new Socket(at.AddressFamily, type, type == SocketType.Stream ? ProtocolType.Tcp : ProtocolType.Udp);
        try
        {
            socket.Bind(new IPEndPoint(at, port));
            if (type == SocketType.Stream) socket.Listen();
            return socket;
        }
        catch (SocketException fault)
        {
            socket.Dispose();
            throw new IOException(fault.SocketErrorCode == SocketError.AddressNotAvailable
                ? $"This machine has no address {at}."
                : $"{(type == SocketType.Stream ? "TCP" : "UDP")} {port} can't be opened: {fault.Message}. Choose another port: --{option}=...");
        }
    }
}
