using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Quellor.Desktop.Tests;

public sealed class TwoHomesTests
{
    [Fact]
    public async Task Two_friends_meet_through_a_service_by_a_code()
    {
        using Home ada = new(), ben = new(), shared = new();
        var port = FreePorts();
        using var service = new RunningProgram("Online", "QuellorOnline.dll", [$"--Port={port}", $"--Data={shared.At("online.db")}", "--OnlyLocal=true"]);
        await service.Says("online service runs");
        ada.Prepare("ADA", rank: 6, $"localhost:{port}");
        ben.Prepare("BEN", rank: 1, $"localhost:{port}");
        var code = shared.At("code");
        await Task.WhenAll(ada.Play(nameof(Evenings.Hosts), code), ben.Play(nameof(Evenings.Joins), code));

        // As Ctrl+C does.
        using (var signal = Process.Start("kill", ["-INT", $"{service.Id}"])) await signal.WaitForExitAsync();
        await service.Ended();
    }

    /// <summary>Three in a row.</summary>
    private static int FreePorts()
    {
        for (var port = Random.Shared.Next(33_000, 39_000); ; port += 3)
        {
            try
            {
                using var calls = new TcpListener(IPAddress.Loopback, port);
                using var relay = new UdpClient(new IPEndPoint(IPAddress.Loopback, port + 1));
                using var cluster = new TcpListener(IPAddress.Loopback, port + 2);
                calls.Start();
                cluster.Start();
                return port;
            }
            catch (SocketException)
            {
                // The next three.
            }
        }
    }
}
