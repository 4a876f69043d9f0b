/*
 * Starts a server as a child process on local ports, and gives benchmarks the means to call it,
 * kill it, freeze it and start it again. Start and StartBare pick the ports and return only once
 * Restart has had a successful answer. Port and arguments stay the same for the object's life, so
 * Http and the players made by Players remain usable after a Restart. A ServicePlayer adds its
 * account's token to each call and to the socket that it listens on. Whoever starts a service must
 * dispose it, or the child process runs on.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text.Json;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>The service as a program of its own, which can be killed; or a bare web server that answers one word.</summary>
internal sealed class ServiceProcess : IAsyncDisposable
{
    public const string BareArgument = "bare-web-server";

    private readonly string[] _arguments;
    private readonly string _probe;
    private Process? _running;

    private ServiceProcess(string[] arguments, Uri at, string probe)
    {
        (_arguments, _probe) = (arguments, probe);
        // The address must end in a slash and paths must not begin with one: "check" then becomes
        // /v1/check, while "/check" would lose the v1.
        Http = new HttpClient(Handler()) { BaseAddress = at, Timeout = TimeSpan.FromSeconds(20) };
        // Goes with each request through Http, but not with the socket of Listen, which sets its
        // own headers.
        Http.DefaultRequestHeaders.Add(RelayCustoms.Header, $"{RelayCustoms.ShowsKey}");
    }

    public HttpClient Http { get; }

    public int Port => Http.BaseAddress!.Port;

    public double Megabytes
    {
        get
        {
            // Process keeps the figures it has read, so without Refresh a second reading would
            // repeat the first. The service must be running.
            _running!.Refresh();
            return _running.WorkingSet64 / 1048576.0;
        }
    }

    public static async Task<ServiceProcess> Start(params string[] settings)
    {
        var port = FreePorts();
        // Both limits are a million because Players opens its accounts from this one machine.
        var service = new ServiceProcess(
            [Path.Combine(AppContext.BaseDirectory, "QuellorOnline.dll"), $"--Port={port}", "--OnlyLocal=true", "--NewPlayersPerHour=1000000", "--ConnectionsFromOne=1000000", .. settings],
            new Uri($"https://127.0.0.1:{port}/v1/"), "check");
        await service.Restart();
        return service;
    }

    public static async Task<ServiceProcess> StartBare()
    {
        var port = FreePorts();
        // Runs this benchmark assembly again, with the word that asks for the bare server and its
        // port. The empty probe asks for the root address.
        var bare = new ServiceProcess([typeof(ServiceProcess).Assembly.Location, BareArgument, $"{port}"], new Uri($"https://127.0.0.1:{port}/"), "");
        await bare.Restart();
        return bare;
    }

    /// <summary>Milliseconds until the first answer.</summary>
    public async Task<double> Restart()
    {
        Kill();
        var watch = Stopwatch.StartNew();
        _running = Process.Start(new ProcessStartInfo("dotnet", _arguments) { RedirectStandardOutput = true })!;
        while (true)
        {
            try
            {
                using var answer = await Http.GetAsync(_probe);
                if (answer.IsSuccessStatusCode) return watch.Elapsed.TotalMilliseconds;
            }
            catch (Exception fault) when (fault is HttpRequestException or SocketException or TaskCanceledException && !_running.HasExited && watch.Elapsed.TotalSeconds < 60)
            {
                // Not yet. On a busy machine even a first answer may time out.
            }

            await Task.Delay(5);
        }
    }

    public void Kill()
    {
        if (_running is null) return;
        _running.Kill();
        // Waits until the process is really gone, because Restart starts the next one on the same
        // port.
        _running.WaitForExit();
        _running = null;
    }

    /// <summary>As without power: nobody is refused, nobody is answered.</summary>
    public void StandStill()
    {
        // Needs a system with Unix signals. The process keeps its sockets but runs no code; Kill
        // still ends it, as a stopped process can't hold off that signal.
        using var stop = Process.Start("kill", ["-STOP", $"{_running!.Id}"]);
        stop.WaitForExit();
    }

    public async Task<List<ServicePlayer>> Players(int count)
    {
        var all = new List<ServicePlayer>();
        for (var i = 0; i < count; i++) all.Add(new ServicePlayer(this, (await (await Http.PostAsync("accounts", null)).Content.ReadFromJsonAsync<NewAccount>(JsonSerializerOptions.Web))!));
        return all;
    }

    public ValueTask DisposeAsync()
    {
        Kill();
        Http.Dispose();
        return default;
    }

    public static SocketsHttpHandler Handler() => new() { UseProxy = false, SslOptions = { RemoteCertificateValidationCallback = (_, _, _, _) => true } };

    /// <summary>For calls, relay and cluster.</summary>
    private static int FreePorts()
    {
        // If 30000 or 30002 is taken, 30003 and 30005 are tried next. Both listeners are closed on
        // return, which frees the ports for the child.
        for (var port = Random.Shared.Next(30_000, 32_000); ; port += 3)
        {
            try
            {
                using var tcp = new TcpListener(IPAddress.Loopback, port);
                using var cluster = new TcpListener(IPAddress.Loopback, port + 2);
                tcp.Start();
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

internal sealed class ServicePlayer(ServiceProcess service, NewAccount account)
{
    public string Id => account.Player;

    /// <summary>
    /// Calls the service that the account was made on; the overload below takes another one, with
    /// the same token.
    /// </summary>
    public Task<T> Call<T>(HttpMethod method, string path, object? said = null) => Call<T>(service, method, path, said);

    /// <summary>On whichever machine.</summary>
    public async Task<T> Call<T>(ServiceProcess at, HttpMethod method, string path, object? said = null)
    {
        using var request = new HttpRequestMessage(method, path) { Content = said is null ? null : JsonContent.Create(said, said.GetType(), options: JsonSerializerOptions.Web) };
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", account.Token);
        using var answer = await at.Http.SendAsync(request);
        var text = await answer.Content.ReadAsStringAsync();
        // The status code travels in the exception, so a caller can tell one refusal from another.
        if (!answer.IsSuccessStatusCode) throw new HttpRequestException($"{path}: {text}", null, answer.StatusCode);
        // An empty body gives the default of T, which is null for a class, so ask for a T that
        // allows it.
        return text.Length == 0 ? default! : JsonSerializer.Deserialize<T>(text, JsonSerializerOptions.Web)!;
    }

    public async Task<ClientWebSocket> Listen()
    {
        var socket = new ClientWebSocket();
        socket.Options.SetRequestHeader("Authorization", $"Bearer {account.Token}");
        using var way = new HttpMessageInvoker(ServiceProcess.Handler());
        await socket.ConnectAsync(new Uri($"wss://127.0.0.1:{service.Port}/v1/events"), way, default);
        // Returns only after a first message has come, so the service must send one on connecting,
        // or this throws after ten seconds.
        await Hear(socket);
        return socket;
    }

    /// <summary>
    /// Takes one receive of up to 16,384 bytes and drops what it says. When patience runs out it
    /// throws, and the socket is aborted.
    /// </summary>
    public static async Task Hear(ClientWebSocket socket)
    {
        using var patience = new CancellationTokenSource(10_000);
        await socket.ReceiveAsync(new byte[16 << 10], patience.Token);
    }
}
