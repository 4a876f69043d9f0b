/*
 * Starts Orleans silos on loopback ports and checks two things: who gets an answer where silos
 * talk to each other, and what a player claims after its storage has refused a write. Machine
 * starts a silo with a given certificate and, if wanted, a store. Knocks tries the port over TLS,
 * and Hears decides by whether a first byte comes back. The first silo must be up before others
 * join it, and must be stopped last.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Orleans.Hosting;
using Orleans.Runtime;
using Orleans.Storage;

namespace Quellor.Service.Tests;

/// <summary>Whoever gets in where machines of one service talk to each other may ask anything of any player.</summary>
public sealed class ClusterTests(TestService service)
{
    [Fact]
    public async Task A_service_by_itself_talks_to_nobody_there()
    {
        // The constructor connects at once and throws if nobody listens. So the test asks for a
        // port that accepts the connection and then closes it without a byte.
        using var line = new TcpClient("127.0.0.1", service.Settings.ClusterPortInUse);
        Assert.False(await Hears(line.GetStream()));
    }

    [Fact]
    public async Task Two_machines_know_each_other_by_their_certificate_and_nobody_else()
    {
        using var own = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        using var other = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        var port = TestService.FreePorts();
        using var first = await Machine(port, port, own);
        using var second = await Machine(port + 1, port, own);
        var grains = (Here: first.Services.GetRequiredService<IGrainFactory>(), There: second.Services.GetRequiredService<IGrainFactory>());
        // A player is active at one place in the cluster. Whichever machine that is, either Create
        // or Knows has to cross over to it. Two silos that hadn't found each other would each have
        // a player of their own, and Knows would be false.
        for (var i = 0; i < 20; i++)
        {
            var id = Ids.New();
            Assert.True(await grains.Here.GetGrain<IPlayer>(id).Create("secret"));
            Assert.True(await grains.There.GetGrain<IPlayer>(id).Knows("secret"));
        }

        // This knock must succeed, or the refusals below could as well come from a dead port.
        Assert.True(await Knocks(port, own));
        Assert.False(await Knocks(port, other));
        Assert.False(await Knocks(port, null));
        using var plain = new TcpClient("127.0.0.1", port);
        await plain.GetStream().WriteAsync("GET / HTTP/1.1\r\n\r\n"u8.ToArray(), TestContext.Current.CancellationToken);
        Assert.False(await Hears(plain.GetStream()));
        // The first silo holds the list of members that the second one reads, so the second leaves
        // while that list can still be reached.
        await second.StopAsync(TestContext.Current.CancellationToken);
        await first.StopAsync(TestContext.Current.CancellationToken);
    }

    /// <summary>PostgreSQL begins again after an update, or lies on a machine that is away. Whoever asks again would hear that all is safe.</summary>
    [Fact]
    public async Task What_the_database_refuses_was_never_said()
    {
        using var own = X509CertificateLoader.LoadPkcs12(ServiceKeys.MakeCertificate(), null);
        var (port, database) = (TestService.FreePorts(), new Database());
        using var machine = await Machine(port, port, own, new PostgresStore(database));
        var player = machine.Services.GetRequiredService<IGrainFactory>().GetGrain<IPlayer>(Ids.New());
        Assert.True(await player.Create("one"));
        database.IsAway = true;
        await Assert.ThrowsAnyAsync<OrleansException>(() => player.AlsoKnow("two"));
        database.IsAway = false;
        // "two" must not linger in the player's memory after the refused write, and "one" must
        // have survived it.
        Assert.Equal((true, false), (await player.Knows("one"), await player.Knows("two")));
        Assert.True(await player.AlsoKnow("two"));
        await machine.StopAsync(TestContext.Current.CancellationToken);
    }

    private static async Task<IHost> Machine(int port, int first, X509Certificate2 own, IGrainStorage? store = null)
    {
        var machine = Host.CreateApplicationBuilder();
        machine.Logging.ClearProviders();
        machine.Services.AddSingleton(new ServiceClock(TimeProvider.System)).AddSingleton(new ServiceSettings());
        machine.UseOrleans(orleans =>
        {
            orleans.UseLocalhostClustering(port, gatewayPort: 0, new IPEndPoint(IPAddress.Loopback, first)).AddMemoryGrainStorageAsDefault();
            // Comes after the memory storage on purpose: of several registrations, the container
            // hands out the last one to whoever asks for a single IGrainStorage.
            if (store is not null) orleans.Services.AddSingleton(store);
            ClusterDoor.OpenToOwn(orleans, own);
        });
        var host = machine.Build();
        await host.StartAsync(TestContext.Current.CancellationToken);
        return host;
    }

    /// <summary>
    /// Accepts any certificate from the other side, so a refusal is never this client's own. With
    /// null it shows none.
    /// </summary>
    private static async Task<bool> Knocks(int port, X509Certificate2? shown)
    {
        using var client = new TcpClient("127.0.0.1", port);
        await using var line = new SslStream(client.GetStream(), leaveInnerStreamOpen: false, static (_, _, _, _) => true);
        try
        {
            await line.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = ServiceKeys.CertificateName, ClientCertificates = shown is null ? null : [shown] }, TestContext.Current.CancellationToken);
            // A finished handshake proves little: under TLS 1.3 the client may be done before the
            // server has judged its certificate. Only a byte that follows counts as being let in.
            return await Hears(line);
        }
        catch (Exception fault) when (fault is IOException or System.Security.Authentication.AuthenticationException)
        {
            return false;
        }
    }

    /// <summary>A machine introduces itself first, to whomever it talks at all. It never hangs up on its own.</summary>
    private static async Task<bool> Hears(Stream line)
    {
        // When patience ends, the read throws a cancellation that isn't caught here. A line that
        // stays open but silent therefore fails the test and doesn't pass for a refusal.
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(20));
        try
        {
            return await line.ReadAsync(new byte[64], patience.Token) > 0;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>Of one player.</summary>
    private sealed class Database : IGrainStorage
    {
        /// <summary>
        /// The last state written, as JSON, or null before the first write. Kind and id are
        /// ignored, so a second player would overwrite the first.
        /// </summary>
        private string? _kept;

        public bool IsAway { get; set; }

        public Task ReadStateAsync<T>(string kind, GrainId id, IGrainState<T> state)
        {
            (state.State, state.RecordExists) = (_kept is null ? Activator.CreateInstance<T>() : JsonSerializer.Deserialize<T>(_kept, Json.Options)!, _kept is not null);
            return Task.CompletedTask;
        }

        public Task WriteStateAsync<T>(string kind, GrainId id, IGrainState<T> state)
        {
            // Fails before anything is changed, so the earlier state stays readable. Only writes
            // ask for IsAway.
            if (IsAway) return Task.FromException(new TimeoutException());
            (_kept, state.RecordExists) = (JsonSerializer.Serialize(state.State, Json.Options), true);
            return Task.CompletedTask;
        }

        public Task ClearStateAsync<T>(string kind, GrainId id, IGrainState<T> state) => throw new NotSupportedException();
    }
}
