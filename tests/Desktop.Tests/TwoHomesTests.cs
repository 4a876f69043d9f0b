using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.Sockets;
using Quellor.Contract;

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

        // As a machine does that shuts down. Programs that were started in the background never hear of Ctrl+C.
        using (var signal = Process.Start("sh", ["-c", $"kill -TERM {service.Id}"])) await signal.WaitForExitAsync();
        await service.Ended();
    }

    /// <summary>An easy mistake for somebody who runs a service at home. His friends' calls get through, so everything seems to be well until they want to play.</summary>
    [Fact]
    public async Task A_port_that_lets_no_match_through_is_named_to_host_and_guest()
    {
        using Home ada = new(), shared = new();
        var port = FreePorts();
        using var service = new RunningProgram("Online", "QuellorOnline.dll", [$"--Port={port}", $"--Data={shared.At("online.db")}", "--OnlyLocal=true"]);
        await service.Says("online service runs");
        using var router = new CallsOnly(port);
        ada.Prepare("ADA", rank: 6, $"{CallsOnly.Address}:{port}");
        var code = shared.At("code");
        await File.WriteAllTextAsync(code, await OpenRoom(port), TestContext.Current.CancellationToken);
        await ada.Play(nameof(Evenings.FindsThePortClosed), code);
    }

    /// <summary>Of somebody whose matches get through. Its code.</summary>
    private static async Task<string> OpenRoom(int port)
    {
        using var trusting = new SocketsHttpHandler { UseProxy = false, SslOptions = { RemoteCertificateValidationCallback = static (_, _, _, _) => true } };
        using var calls = new HttpClient(trusting) { BaseAddress = new Uri($"https://127.0.0.1:{port}/v1/"), DefaultRequestHeaders = { { RelayCustoms.Header, $"{RelayCustoms.ShowsKey}" } } };
        var host = await Say<NewAccount>("accounts", null);
        calls.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", host.Token);
        var place = await Say<RelayPlace>("relays", new NewRelay(null));
        return (await Say<Room>("rooms", new NewRoom(2, Private: true, [], new() { ["net"] = place.Code }))).Code!;

        async Task<T> Say<T>(string path, object? said)
        {
            using var answer = await calls.PostAsync(path, said is null ? null : JsonContent.Create(said, said.GetType()), TestContext.Current.CancellationToken);
            return (await answer.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<T>(TestContext.Current.CancellationToken))!;
        }
    }

    /// <summary>Three in a row, below those that systems give to whoever calls somebody: one of these could be gone before the service has opened it.</summary>
    private static int FreePorts()
    {
        for (var port = Random.Shared.Next(30_000, 32_000); ; port += 3)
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
