using System.Net;
using Microsoft.AspNetCore.Http.Json;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Orleans.Configuration;
using Orleans.Serialization;
using Orleans.Storage;

namespace Quellor.Service;

/// <summary>
/// The whole service: calls and events over HTTP (Api), state in grains (Grains) that are kept in one file or one PostgreSQL (Storage), and a relay
/// for matches (Relay). An answer means that the change is on disk. Tests start it in their own process.
/// </summary>
public sealed class OnlineService : IAsyncDisposable
{
    /// <summary>That one machine opens to PostgreSQL, which takes a hundred from all of them together and refuses whatever comes with the next. Calls wait for one instead.</summary>
    private const int MostConnections = 30;

    private const string Rows = "rows";

    private readonly WebApplication _app;
    private readonly FileHold? _hold;

    private OnlineService(WebApplication app, ServiceSettings settings, FileHold? hold) => (_app, Settings, _hold) = (app, settings, hold);

    public ServiceSettings Settings { get; }

    public IServiceProvider Services => _app.Services;

    public static async Task<OnlineService> Start(ServiceSettings settings)
    {
        // Whatever goes wrong before the service stands lets go of the file again.
        var hold = settings.Postgres is null ? FileHold.Take(settings.Data) : null;
        try
        {
            Ports.MustBeFree(settings);
            if (settings.Versions is not null && !File.Exists(settings.VersionsInUse)) throw new IOException($"--Versions: there is no file {settings.VersionsInUse}.");
            var kept = ServiceKeys.Open(settings);
            if (settings.Postgres is { } postgres) ClusterPlace.MustBeOwn(settings, postgres);
            return new OnlineService(await Build(settings, kept), settings, hold);
        }
        catch
        {
            hold?.Dispose();
            throw;
        }
    }

    private static async Task<WebApplication> Build(ServiceSettings settings, ServiceKeys kept)
    {
        IHostApplicationLifetime? life = null;
        // Else it would watch every folder below the current one for a file of settings. Where the system starts it, these are all there are.
        Environment.SetEnvironmentVariable("DOTNET_hostBuilder__reloadConfigOnChange", "false");
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.SetMinimumLevel(LogLevel.Warning).AddFilter("Orleans", Tells).AddFilter("Microsoft.AspNetCore", LogLevel.Error)
            // Players leave without a word, and what is still on its way to them is no fault.
            .AddFilter("Orleans.Runtime.HostedClient", LogLevel.None)
            // Each try to reach a machine that has failed, and each call that would have gone there. Those who watch it tell of it a few times, until it is given up.
            .AddFilter("Polly", LogLevel.None).AddFilter("Orleans.Messaging", LogLevel.None)
            .AddFilter("Orleans.Runtime.MembershipService.SiloHealthMonitor", LogLevel.Warning)
            // Whoever starts the service hears why it didn't.
            .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        builder.WebHost.UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = Callers.LongestCall;
            kestrel.Listen(settings.CallsAt, settings.Port, listen =>
            {
                // One connection of HTTP/2 carries a hundred calls at once, whose headers are far larger than what is sent of them. No game speaks it.
                listen.Protocols = HttpProtocols.Http1;
                var callers = kestrel.ApplicationServices.GetRequiredService<Callers>();
                listen.Use(next => line => callers.Connect(line, next));
                if (!settings.Plain) listen.UseHttps(kept.Certificate, https =>
                {
                    https.HandshakeTimeout = TimeSpan.FromSeconds(settings.Handshake);
                    https.ServerCertificateChain = kept.Issuers;
                });
            });
        });
        builder.UseOrleans(orleans => Gather(orleans, settings, kept));
        builder.Services.Configure<JsonOptions>(json => Json.Configure(json.SerializerOptions));
        builder.Services.AddSingleton(settings);
        var clock = new ServiceClock(settings.Clock);
        builder.Services.AddSingleton(clock);
        builder.Services.AddSingleton(new Tickets(kept.Key, clock));
        builder.Services.AddSingleton<Callers>();
        builder.Services.AddSingleton(new Regions(settings));
        builder.Services.AddSingleton(new GiftCodeList(kept));
        builder.Services.AddSingleton<InviteDesk>();
        builder.Services.AddSingleton<Relay>();
        builder.Services.AddHostedService(services => services.GetRequiredService<Relay>());

        var app = builder.Build();
        life = app.Lifetime;
        if (settings.Plain) app.UseForwardedHeaders(OfTheProxy());
        app.UseWebSockets();
        app.Use(Callers.RefuseByName);
        app.Use(app.Services.GetRequiredService<Callers>().LetIn);
        var calls = app.MapGroup("/v1");
        WebCalls.Map(calls);
        AccountCalls.Map(calls);
        RoomCalls.Map(calls);
        RelayCalls.Map(calls);
        FriendCalls.Map(calls);
        SaveCalls.Map(calls);
        BoardCalls.Map(calls);
        ScriptCalls.Map(calls);
        EventCalls.Map(calls);
        await app.StartAsync();
        _ = Task.Run(() => StoredRooms.Wake(settings, app.Services.GetRequiredService<IGrainFactory>()));
        return app;

        // Whoever ends the service while it starts knows why so much of it breaks off.
        bool Tells(LogLevel level) => level >= LogLevel.Error && life is not { ApplicationStopping.IsCancellationRequested: true, ApplicationStarted.IsCancellationRequested: false };
    }

    public Task WaitForShutdown() => _app.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync();
        await _app.DisposeAsync();
        _hold?.Dispose();
    }

    /// <summary>The last address in its list is the one that it has seen itself.</summary>
    private static ForwardedHeadersOptions OfTheProxy()
    {
        var options = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor };
        options.KnownIPNetworks.Clear();
        options.KnownProxies.Clear();
        return options;
    }

    private static void Gather(ISiloBuilder orleans, ServiceSettings settings, ServiceKeys kept)
    {
        if (settings.Postgres is { } given)
        {
            // What was given comes last, and counts.
            var postgres = $"Maximum Pool Size={MostConnections};{given}";
            orleans.Configure<ClusterOptions>(cluster => cluster.ServiceId = cluster.ClusterId = "online");
            orleans.ConfigureEndpoints(settings.ClusterAt, settings.ClusterPortInUse, gatewayPort: 0);
            ClusterDoor.OpenToOwn(orleans, kept.Cluster!);
            // One without power refuses nobody. Left alone, the others would give it ever more time to answer, and half the players wait for a minute.
            orleans.Configure<ClusterMembershipOptions>(static members => members.MaxProbeTimeout = members.ProbeTimeout);
            orleans.UseAdoNetClustering(cluster => (cluster.Invariant, cluster.ConnectionString) = ("Npgsql", postgres));
            orleans.AddAdoNetGrainStorage(Rows, store => (store.Invariant, store.ConnectionString) = ("Npgsql", postgres));
            orleans.Services.AddSingleton<IGrainStorage>(static all => new PostgresStore(all.GetRequiredKeyedService<IGrainStorage>(Rows)));
        }
        else
        {
            ClusterDoor.Close(orleans);
            orleans.UseLocalhostClustering(settings.ClusterPortInUse, gatewayPort: 0, serviceId: "online", clusterId: "online");
            orleans.Services.AddSingleton<IGrainStorage>(_ => new SqliteStore(settings.Data));
        }

        orleans.Services.AddSingleton<IGrainStorageSerializer, JsonStates>();
        // Between machines, what the contract holds travels as it does to players.
        orleans.Services.AddSerializer(serializer => serializer.AddJsonSerializer(type => type.Assembly == typeof(Room).Assembly, Json.Options));
    }
}
