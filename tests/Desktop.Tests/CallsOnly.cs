using System.Net;
using System.Net.Sockets;

namespace Quellor.Desktop.Tests;

/// <summary>A router that leads calls to the service of this machine, and no matches: who sends them hears nothing.</summary>
internal sealed class CallsOnly : IDisposable
{
    /// <summary>As games call it.</summary>
    public const string Address = "127.0.0.2";

    private readonly int _port;
    private readonly TcpListener _calls;
    private readonly UdpClient _matches;

    /// <param name="port">The service's. Its matches have the next.</param>
    public CallsOnly(int port)
    {
        _port = port;
        _calls = new TcpListener(IPAddress.Parse(Address), port);
        _matches = new UdpClient(new IPEndPoint(IPAddress.Parse(Address), port + 1));
        _calls.Start();
        _ = Lead();
    }

    public void Dispose()
    {
        _calls.Dispose();
        _matches.Dispose();
    }

    private async Task Lead()
    {
        try
        {
            while (true) _ = Carry(await _calls.AcceptTcpClientAsync());
        }
        catch (Exception fault) when (fault is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private async Task Carry(TcpClient caller)
    {
        using var game = caller;
        using var service = new TcpClient();
        try
        {
            await service.ConnectAsync(IPAddress.Loopback, _port);
            await Task.WhenAny(game.GetStream().CopyToAsync(service.GetStream()), service.GetStream().CopyToAsync(game.GetStream()));
        }
        catch (Exception fault) when (fault is IOException or SocketException)
        {
            // One of them has hung up.
        }
    }
}
