using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text.Json;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: AssemblyFixture(typeof(Quellor.Service.Tests.TestService))]

namespace Quellor.Service.Tests;

/// <summary>One service for all tests that don't harm it, in this process, with ports, a file and a clock of its own.</summary>
public sealed class TestService : IAsyncLifetime
{
    public static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web);

    static TestService() => ServiceCalls.Patience = (120, 120);

    /// <summary>Several processes test at the same time. One could take a port that another has just found free, so each looks in a hundred of its own.</summary>
    private static int _nextPort = 20_000 + Environment.ProcessId % 100 * 100;

    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-online").FullName;

    public MovedClock Clock { get; } = new();

    public OnlineService Running { get; private set; } = null!;

    public ServiceSettings Settings { get; private set; } = null!;

    /// <inheritdoc cref="ServiceSettings.LeaveFree"/>
    public int LeaveFree { get; init; }

    public async ValueTask InitializeAsync()
    {
        var port = FreePorts();
        Settings = new ServiceSettings { Port = port, Data = Path.Combine(_folder, "online.db"), OnlyLocal = true, Clock = Clock, NewPlayersPerHour = 10_000, Handshake = 120, LeaveFree = LeaveFree };
        Running = await OnlineService.Start(Settings);
    }

    public Task Restart() => Restart(static () => { });

    /// <param name="meanwhile">What its owner does with the file.</param>
    public async Task Restart(Action meanwhile)
    {
        await Running.DisposeAsync();
        // Another start would be another process.
        Microsoft.Data.Sqlite.SqliteConnection.ClearAllPools();
        meanwhile();
        Running = await OnlineService.Start(Settings);
    }

    public async ValueTask DisposeAsync()
    {
        await Running.DisposeAsync();
        Microsoft.Data.Sqlite.SqliteConnection.ClearAllPools();
        Directory.Delete(_folder, recursive: true);
    }

    public HttpClient Client() => new(Trusting()) { BaseAddress = new Uri($"https://localhost:{Settings.Port}/v1/"), DefaultRequestHeaders = { { RelayCustoms.Header, $"{RelayCustoms.ShowsKey}" } } };

    /// <summary>A new player, signed in.</summary>
    public async Task<TestPlayer> Join()
    {
        var http = Client();
        var account = (await (await http.PostAsync("accounts", null)).Content.ReadFromJsonAsync<NewAccount>(Json))!;
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", account.Token);
        return new TestPlayer(this, http, account);
    }

    private static SocketsHttpHandler Trusting() => new() { UseProxy = false, SslOptions = { RemoteCertificateValidationCallback = (_, _, _, _) => true } };

    /// <summary>Three in a row.</summary>
    internal static int FreePorts()
    {
        while (true)
        {
            var port = _nextPort;
            _nextPort += 3;
            try
            {
                using var tcp = new TcpListener(IPAddress.Loopback, port);
                using var udp = new UdpClient(new IPEndPoint(IPAddress.Loopback, port + 1));
                using var silo = new TcpListener(IPAddress.Loopback, port + 2);
                tcp.Start();
                silo.Start();
                return port;
            }
            catch (SocketException) { }
        }
    }
}

/// <summary>Begins at the same time, whenever somebody tests: games don't believe a day before they were made, and have other tasks after midnight.</summary>
public sealed class MovedClock : TimeProvider
{
    private TimeSpan _ahead = new DateTimeOffset(2027, 1, 12, 12, 0, 0, TimeSpan.Zero) - DateTimeOffset.UtcNow, _wrong;

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UtcNow + _ahead + _wrong;

    public override long GetTimestamp() => base.GetTimestamp() + (long)(_ahead.TotalSeconds * TimestampFrequency);

    public void Move(TimeSpan by) => _ahead += by;

    /// <summary>Only what the clock shows changes.</summary>
    public void Put(TimeSpan ahead) => _wrong += ahead;
}

/// <summary>Speaks to the service as a game does, and can say what no game says.</summary>
public sealed class TestPlayer(TestService service, HttpClient http, NewAccount account)
{
    public string Id => account.Player;

    public string Secret => account.Secret;

    public HttpClient Http => http;

    /// <summary>The answer, or the name of the refusal.</summary>
    public async Task<(T? Value, OnlineError Error)> Call<T>(HttpMethod method, string path, object? said = null)
    {
        using var request = new HttpRequestMessage(method, path) { Content = said is null ? null : JsonContent.Create(said, options: TestService.Json) };
        using var answer = await http.SendAsync(request);
        if (!answer.IsSuccessStatusCode) return (default, (await answer.Content.ReadFromJsonAsync<Refusal>(TestService.Json))!.Error);
        return (answer.StatusCode == HttpStatusCode.NoContent ? default : await answer.Content.ReadFromJsonAsync<T>(TestService.Json), OnlineError.None);
    }

    public async Task<Room> Open(int most = 2, string? card = null) =>
        (await Call<Room>(HttpMethod.Post, "rooms", new NewRoom(most, card is null, card is null ? [] : new() { ["k"] = card }))).Value!;

    public async Task<TestEvents> Listen()
    {
        var socket = new ClientWebSocket();
        socket.Options.Proxy = null;
        socket.Options.RemoteCertificateValidationCallback = (_, _, _, _) => true;
        socket.Options.SetRequestHeader("Authorization", http.DefaultRequestHeaders.Authorization!.ToString());
        await socket.ConnectAsync(new Uri($"wss://localhost:{service.Settings.Port}/v1/events"), TestContext.Current.CancellationToken);
        var events = new TestEvents(socket);
        await events.Next();
        return events;
    }
}

public sealed class TestEvents(ClientWebSocket socket) : IDisposable
{
    private readonly byte[] _buffer = new byte[64 << 10];

    public async Task<OnlineEvent?> Next()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(120));
        var length = 0;
        while (true)
        {
            var piece = await socket.ReceiveAsync(_buffer.AsMemory(length), patience.Token);
            if (piece.MessageType == WebSocketMessageType.Close) return null;
            length += piece.Count;
            if (piece.EndOfMessage) return JsonSerializer.Deserialize<OnlineEvent>(_buffer.AsSpan(0, length), TestService.Json);
        }
    }

    public void Dispose() => socket.Dispose();
}
