/*
 * Stands between a player and the service and can be cut and joined again: TCP on the service's
 * own port number, UDP on the one after it. The constructor opens both and starts two loops. One
 * joins each accepted connection to the service, the other gives each player endpoint a UDP socket
 * of its own towards the relay, with a further loop for the answers. Pull and Plug set two flags
 * that the loops read; Pull can also drop connections already open.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Quellor.Benchmarks;

/// <summary>
/// Leads one player to the service and its relay, until somebody pulls it out. It ends at an address of its own on this machine; the service names its
/// relay by the address at which it was asked, so the match takes the same way.
/// </summary>
internal sealed class Cable : IDisposable
{
    private readonly int _port;
    private readonly TcpListener _calls;
    private readonly Socket _match = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly ConcurrentDictionary<EndPoint, Socket> _ends = new();
    /// <summary>
    /// Used as a set; the bool says nothing. Both ends of a joined connection stand here, so that
    /// Pull can reach them.
    /// </summary>
    private readonly ConcurrentDictionary<TcpClient, bool> _open = new();
    private volatile bool _noCalls, _noMatch;

    /// <param name="address">On loopback: 127.0.0.2 and further.</param>
    /// <param name="port">The service's.</param>
    public Cable(string address, int port)
    {
        (Address, _port) = (address, port);
        _calls = new TcpListener(IPAddress.Parse(address), port);
        _calls.Start();
        _match.Bind(new IPEndPoint(IPAddress.Parse(address), port + 1));
        _ = Accept();
        _ = FromPlayer();
    }

    public string Address { get; }

    /// <param name="calls">The way to rooms and friends.</param>
    /// <param name="match">The way to the relay.</param>
    public void Pull(bool calls = true, bool match = true)
    {
        (_noCalls, _noMatch) = (_noCalls || calls, _noMatch || match);
        // Flags add up: Pull(false, true) and then Pull(true, false) leaves both ways cut until
        // Plug.
        if (!calls) return;
        foreach (var one in _open.Keys) one.Dispose();
    }

    public void Plug() => _noCalls = _noMatch = false;

    public void Dispose()
    {
        Pull();
        _calls.Dispose();
        _match.Dispose();
        foreach (var end in _ends.Values) end.Dispose();
    }

    private async Task Accept()
    {
        while (await Try(_calls.AcceptTcpClientAsync) is { } player)
        {
            if (_noCalls) player.Dispose();
            else _ = Join(player);
        }
    }

    private async Task Join(TcpClient player)
    {
        using var service = new TcpClient();
        _open[player] = _open[service] = true;
        try
        {
            await service.ConnectAsync(IPAddress.Loopback, _port);
            var (near, far) = (player.GetStream(), service.GetStream());
            // Whichever direction ends first ends both: the player is disposed below, the service
            // by its using.
            await Task.WhenAny(near.CopyToAsync(far), far.CopyToAsync(near));
        }
        catch (Exception fault) when (fault is IOException or SocketException or ObjectDisposedException or InvalidOperationException)
        {
            // Pulled out.
        }

        player.Dispose();
        _open.TryRemove(player, out _);
        _open.TryRemove(service, out _);
    }

    private async Task FromPlayer()
    {
        var packet = new byte[2048];
        while (await Try(() => _match.ReceiveFromAsync(packet, SocketFlags.None, new IPEndPoint(IPAddress.Any, 0))) is { ReceivedBytes: > 0 } heard)
        {
            // Packets are still received while the way is cut, and dropped here, so they don't
            // queue up and arrive after Plug.
            if (_noMatch) continue;
            var end = _ends.GetOrAdd(heard.RemoteEndPoint, from =>
            {
                var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
                socket.Connect(IPAddress.Loopback, _port + 1);
                _ = FromRelay(socket, from);
                return socket;
            });
            // Awaited before the next receive, because that one writes into the same buffer.
            await Try(() => end.SendAsync(packet.AsMemory(0, heard.ReceivedBytes)).AsTask());
        }
    }

    private async Task FromRelay(Socket end, EndPoint player)
    {
        var packet = new byte[2048];
        while (true)
        {
            var length = await Try(() => end.ReceiveAsync(packet));
            // Zero comes from an empty datagram as well as from a failure that Try caught, so the
            // loop ends only if the socket is no longer connected either.
            if (length == 0 && !end.Connected) return;
            if (length > 0 && !_noMatch) await Try(() => _match.SendToAsync(packet.AsMemory(0, length), player).AsTask());
        }
    }

    /// <summary>
    /// A closed or failed socket becomes a default value, which Accept and FromPlayer read as their
    /// end: null for a client, zero received bytes for a packet.
    /// </summary>
    private static async Task<T?> Try<T>(Func<Task<T>> work)
    {
        try
        {
            return await work();
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            return default;
        }
    }
}
