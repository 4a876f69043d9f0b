using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Quellor.Engine;

/// <summary>Questions to a relay outside a match. Addresses are "host:port".</summary>
public static class RelayProbe
{
    private const int Tries = 12, PauseMs = 500;

    public static byte[] Ping(byte number) => Padded([RelayWire.Ping, number]);

    /// <summary>-1 for anything but a ping.</summary>
    public static int PingNumber(ReadOnlySpan<byte> packet) => packet.Length == RelayWire.ControlLength && packet[0] == RelayWire.Ping ? packet[1] : -1;

    public static async Task<Socket> Connect(string address)
    {
        var relay = await Resolve(address);
        var socket = new Socket(relay.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            await socket.ConnectAsync(relay);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>Relays listen on IPv4. Networks that have only IPv6 give their names an address there, too, and lead on from it.</summary>
    public static async Task<IPEndPoint> Resolve(string address)
    {
        var end = address.LastIndexOf(':');
        if (end < 1 || !ushort.TryParse(address.AsSpan(end + 1), out var port)) throw new SocketException((int)SocketError.HostNotFound);
        var found = (await Dns.GetHostAddressesAsync(address[..end])).OrderBy(static place => place.AddressFamily != AddressFamily.InterNetwork).Select(place => new IPEndPoint(place, port)).ToArray();
        return Array.Find(found, HasWay) ?? found.FirstOrDefault() ?? throw new SocketException((int)SocketError.HostNotFound);
    }

    /// <summary>Nothing is sent for it.</summary>
    private static bool HasWay(IPEndPoint place)
    {
        try
        {
            using var socket = new Socket(place.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            socket.Connect(place);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <summary>Null for a name that nobody knows.</summary>
    public static async Task<IPEndPoint?> TryResolve(string address)
    {
        try
        {
            return await Resolve(address);
        }
        catch (Exception fault) when (fault is SocketException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Whether anything gets there and back within 6 s.</summary>
    public static async Task<bool> Answers(string address)
    {
        using var patience = new CancellationTokenSource(Tries * PauseMs);
        try
        {
            using var socket = await Connect(address);
            var answer = socket.ReceiveAsync(new byte[RelayWire.ControlLength], patience.Token).AsTask();
            do await socket.SendAsync(Ping(0));
            while (await Task.WhenAny(answer, Task.Delay(PauseMs)) != answer);
            return await answer > 0;
        }
        catch (Exception fault) when (fault is OperationCanceledException or SocketException or ArgumentException)
        {
            return false;
        }
    }

    /// <summary>
    /// With a partner's ticket, for up to 6 s. A host shows himself every two; what was heard of him before the question may have been his good-bye.
    /// Null when the relay itself is silent.
    /// </summary>
    public static async Task<bool?> HearsHost(string address, byte[] ticket)
    {
        bool? heard = null;
        var began = Stopwatch.GetTimestamp();
        try
        {
            using var socket = await Connect(address);
            var buffer = new byte[256];
            var key = new byte[4];
            for (var i = 0; i < Tries; i++)
            {
                await socket.SendAsync(Padded([RelayWire.Bind, .. ticket, .. key]));
                using var patience = new CancellationTokenSource(PauseMs);
                try
                {
                    var length = await socket.ReceiveAsync(buffer, patience.Token);
                    if (length > 0 && buffer[0] == RelayWire.Refused) return false;
                    if (length == 6 && buffer[0] == RelayWire.Bound) buffer.AsSpan(1, 4).CopyTo(key);
                    if (length == 6 && buffer[0] == RelayWire.Bound && buffer[5] < (int)Stopwatch.GetElapsedTime(began).TotalSeconds) return true;
                    if (length == 6) heard = false;
                    await Task.Delay(PauseMs);
                }
                catch (OperationCanceledException)
                {
                    // Asked again.
                }
            }
        }
        catch (Exception fault) when (fault is SocketException or ArgumentException)
        {
            // Nobody there.
        }

        return heard;
    }

    /// <summary>Asks everybody at these addresses, which may stand for whole networks, whether he is a service. The address and port of its calls; null when nobody answers in time.</summary>
    public static async Task<(IPAddress Address, int Port)?> FindNear(IEnumerable<IPAddress> places, int port, int patienceMs)
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { EnableBroadcast = true };
        using var patience = new CancellationTokenSource(patienceMs);
        var buffer = new byte[256];
        try
        {
            // Nobody on this machine is no reason not to hear another one.
            if (OperatingSystem.IsWindows()) socket.IOControl(RelayWire.ReportVanished, [0, 0, 0, 0], null);
            socket.Bind(new IPEndPoint(IPAddress.Any, 0));
            foreach (var address in places)
            {
                try
                {
                    await socket.SendToAsync(Padded([RelayWire.Find]), new IPEndPoint(address, port));
                }
                catch (SocketException)
                {
                    // A network that is gone. Somebody may answer in another one, or on this machine.
                }
            }

            while (true)
            {
                var answer = await socket.ReceiveFromAsync(buffer, new IPEndPoint(IPAddress.Any, 0), patience.Token);
                if (answer.ReceivedBytes == 3 && buffer[0] == RelayWire.Here) return (((IPEndPoint)answer.RemoteEndPoint).Address, buffer[1] | buffer[2] << 8);
            }
        }
        catch (Exception fault) when (fault is OperationCanceledException or SocketException)
        {
            return null;
        }
    }

    private static byte[] Padded(ReadOnlySpan<byte> start)
    {
        var packet = new byte[RelayWire.ControlLength];
        start.CopyTo(packet);
        return packet;
    }
}
