using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Quellor.Service;

/// <summary>Who calls, and how often he may. Limits are each machine's own.</summary>
internal sealed class Callers(Tickets tickets, ServiceClock clock, ServiceSettings settings, IGrainFactory grains, IHostApplicationLifetime life)
{
    /// <summary>Bytes.</summary>
    public const int LongestCall = 16 << 10;

    private const string Kept = "player";
    private const int MostCounted = 100_000;

    /// <summary>Calls of one player in a second, and at the same time: a save that never ends, or that nobody reads, keeps its memory for an hour.</summary>
    private const int MostCalls = 20;

    /// <summary>Lines in the log in a minute.</summary>
    private const int MostFaults = 10;

    /// <summary>How long what is under way may still take when the service ends.</summary>
    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(2);

    private readonly CancellationToken _end = After(life.ApplicationStopping);
    private readonly ConcurrentDictionary<(string What, string Who), (long Window, int Count)> _counted = new();
    private readonly Tally<IPAddress> _connected = new();
    private readonly Tally<string> _calling = new();

    /// <summary>Before anything is read of a connection. Through a proxy, all come from one address, and the proxy has to mind them.</summary>
    public async Task Connect(ConnectionContext line, ConnectionDelegate next)
    {
        // Whoever has sent half a call would keep the service from ending, and from beginning again.
        using var end = _end.Register(line.Abort);
        if (settings.Plain || line.RemoteEndPoint is not IPEndPoint { Address: var who })
        {
            await next(line);
            return;
        }

        await _connected.Run(who, settings.ConnectionsFromOne, () => next(line));
    }

    /// <summary>Where a player is needed, whoever has none, or calls too often, gets no further. What he sends isn't even read.</summary>
    public async Task LetIn(HttpContext call, RequestDelegate next)
    {
        if (call.GetEndpoint()?.Metadata.GetMetadata<NeedsPlayer>() is null) await next(call);
        else if (await Refusal(call) is { } error) await Said.Refused(error).ExecuteAsync(call);
        else if (!await _calling.Run(Player(call), MostCalls, () => next(call))) await Said.Refused(OnlineError.RateLimited).ExecuteAsync(call);
    }

    private async Task<OnlineError?> Refusal(HttpContext call)
    {
        var header = call.Request.Headers.Authorization.ToString();
        if (!header.StartsWith("Bearer ", StringComparison.Ordinal) || tickets.Player(header[7..]) is not { } player) return OnlineError.SignedOut;
        if (!May("call", player, MostCalls, TimeSpan.FromSeconds(1))) return OnlineError.RateLimited;
        // His token outlives him by up to an hour, and what he still says would bring him back.
        if (!(await grains.GetGrain<IPlayer>(player).Read()).Ok) return OnlineError.SignedOut;
        call.Items[Kept] = player;
        return null;
    }

    public static string Player(HttpContext call) => (string)call.Items[Kept]!;

    public static string Address(HttpContext call) => call.Connection.RemoteIpAddress?.ToString() ?? "";

    public bool MayBeNew(HttpContext call) => May("account", Address(call), settings.NewPlayersPerHour, TimeSpan.FromHours(1));

    /// <summary>Counts this try before it is made, so that many at once get no further than one after another.</summary>
    public bool May(string what, string who, int most, TimeSpan within)
    {
        var window = clock.GetUtcNow().Ticks / within.Ticks;
        if (_counted.Count > MostCounted) _counted.Clear();
        return _counted.AddOrUpdate((what, who), (window, 1), (_, old) => old.Window == window ? (window, old.Count + 1) : (window, 1)).Count <= most;
    }

    /// <summary>Only wrong tries were meant to be counted.</summary>
    public void WasRight(string what, string who)
    {
        while (_counted.TryGetValue((what, who), out var old) && !_counted.TryUpdate((what, who), (old.Window, old.Count - 1), old)) { }
    }

    /// <summary>Whatever is refused outside a call's own code gets a name, too. A fault of ours is logged, and its text stays here.</summary>
    public static async Task RefuseByName(HttpContext call, RequestDelegate next)
    {
        try
        {
            await next(call);
        }
        catch (BadHttpRequestException fault)
        {
            call.Response.StatusCode = fault.StatusCode;
        }
        catch (Exception fault) when (!call.RequestAborted.IsCancellationRequested && !call.Response.HasStarted)
        {
            // While another machine is being given up, its grains answer nobody; the game tries again.
            if (fault is not Orleans.Runtime.OrleansMessageRejectionException) call.RequestServices.GetRequiredService<Callers>().Log(call, fault);
            call.Response.StatusCode = 503;
        }

        if (call.Response.HasStarted || call.Response.StatusCode < 400 || call.Response.ContentLength > 0) return;
        var error = call.Response.StatusCode switch
        {
            401 => OnlineError.SignedOut,
            404 when IsOld(call.Request.Path) => OnlineError.TooOld,
            >= 500 => OnlineError.ServiceUnavailable,
            _ => OnlineError.BadRequest,
        };
        await call.Response.WriteAsJsonAsync(new Refusal(error));
    }

    /// <summary>Whoever finds a fault can call for it without end, and the log lies on a disk. A stranger's call is worth a line, a player's all there is to know.</summary>
    private void Log(HttpContext call, Exception fault)
    {
        if (!May("fault", "", MostFaults, TimeSpan.FromMinutes(1))) return;
        var log = call.RequestServices.GetRequiredService<ILogger<Callers>>();
        var path = (call.GetEndpoint() as RouteEndpoint)?.RoutePattern.RawText;
        if (call.Items.ContainsKey(Kept)) log.LogError(fault, "A call failed: {Path}", path);
        else log.LogError("A call failed: {Path}: {Fault}", path, fault.GetType().Name);
    }

    /// <summary>A disk fills slowly, and nothing else would tell its owner that no progress is kept any more.</summary>
    public void TellOfFullDisk(HttpContext call)
    {
        if (May("disk", "", 1, TimeSpan.FromHours(1))) call.RequestServices.GetRequiredService<ILogger<Callers>>().LogError("The disk is nearly full: players' saves are refused.");
    }

    private static CancellationToken After(CancellationToken ending)
    {
        var end = new CancellationTokenSource();
        ending.Register(() => end.CancelAfter(Farewell));
        return end.Token;
    }

    /// <summary>Calls begin with the version they speak. There is no older one than the first yet.</summary>
    private static bool IsOld(PathString path) => path.StartsWithSegments("/v0");
}

/// <summary>Marks a call.</summary>
internal sealed class NeedsPlayer;

internal static class SignedCalls
{
    /// <summary>Calls below this path need a signed-in player.</summary>
    public static RouteGroupBuilder Signed(this RouteGroupBuilder calls, string path) => calls.MapGroup(path).WithMetadata(new NeedsPlayer());
}
