/*
 * Gets relay places through service calls and tests the way to a relay with datagrams of its own.
 * Measure pings all given regions at once, and each Ping sends numbered packets while a local
 * reader collects the round trips. Reach and Probe leave the listening to RelayProbe and turn its
 * result into an answer. News of a partner arrives over the shared events and is raised as
 * Partner.
 */
using System.Diagnostics;
using System.Net.Sockets;

namespace Quellor;

internal sealed class RealRelay : IRelay
{
    /// <summary>
    /// Sending takes 10 × 100 ms, and the last replies get up to 1000 ms more, so a region costs
    /// about two seconds at most once connected.
    /// </summary>
    private const int Pings = 10, PauseMs = 100, PatienceMs = 1000;

    private readonly ServiceCalls _calls;

    public RealRelay(ServiceCalls calls, ServiceEvents events)
    {
        _calls = calls;
        events.Heard.ListenAlways(news =>
        {
            if (news.Partner is { } partner) Partner.Raise(partner);
        });
    }

    public Signal<RelayPartner> Partner { get; } = new();

    public Task<Answer<Region[]>> Regions() => _calls.Get<Region[]>("regions");

    public async Task<Answer<RegionQuality[]>> Measure(Region[] regions)
    {
        // Side by side, so the whole takes about as long as the slowest region and not the sum of
        // them.
        var all = await Task.WhenAll(regions.Select(region => Task.Run(() => Ping(region))));
        // OfType drops the nulls of regions that gave no result; the quickest comes first.
        return all.OfType<RegionQuality>().OrderBy(each => each.LatencyMs).ToArray();
    }

    public Task<Answer<RelayPlace>> Host(string? region) => _calls.Post<RelayPlace>("relays", new NewRelay(region));

    public Task<Answer<RelayPlace>> Join(string code) => _calls.Post<RelayPlace>($"relays/{Uri.EscapeDataString(code)}", null);

    public async Task<Answer<Done>> Reach(RelayPlace place) => await Task.Run(() => RelayProbe.Answers(place.Address)) ? default(Done) : OnlineError.RelayClosed;

    public async Task<Answer<Done>> Probe(string code)
    {
        var place = await Join(code);
        // Needs a place of its own first, so a refused Join is the answer. After that, true means
        // the host was heard, false that he is gone, and null that nothing could be learned.
        return place.Ok ? await Task.Run(() => RelayProbe.HearsHost(place.Value.Address, place.Value.Ticket)) switch
        {
            true => default(Done),
            false => OnlineError.RelayGone,
            null => OnlineError.NetworkError,
        } : place.Error;
    }

    /// <summary>Null for who can't be found or never answers. Less than a millisecond is one: nothing takes none.</summary>
    private static async Task<RegionQuality?> Ping(Region region)
    {
        try
        {
            using var socket = await RelayProbe.Connect(region.Address);
            var sent = new long[Pings];
            var took = new List<double>();
            // Started before the first ping, so that each reply is timed when it arrives and not
            // after the sending is done.
            var reading = Read();
            for (byte i = 0; i < Pings; i++)
            {
                // Stored before the send, because the reader looks it up by the number in the
                // reply.
                sent[i] = Stopwatch.GetTimestamp();
                await socket.SendAsync(RelayProbe.Ping(i));
                await Task.Delay(PauseMs);
            }

            await Task.WhenAny(reading, Task.Delay(PatienceMs));
            // The reader may still be adding when patience runs out, hence the lock. Eight replies
            // averaging 40.4 ms give a latency of 40 and a loss of 100 × (10 - 8) / 10 = 20.
            lock (took)
                return took.Count == 0 ? null : new RegionQuality(region.Id, Math.Max(1, (int)Math.Round(took.Average())), 100f * (Pings - took.Count) / Pings);

            // Ends after ten replies, when its time is up, or when Ping returns and disposes the
            // socket. It catches these itself, since nobody awaits it once Ping has stopped
            // waiting.
            async Task Read()
            {
                var buffer = new byte[256];
                using var patience = new CancellationTokenSource(Pings * PauseMs + PatienceMs);
                try
                {
                    while (took.Count < Pings)
                    {
                        var length = await socket.ReceiveAsync(buffer, patience.Token);
                        // Anything but a number from 0 to 9 is skipped, which also keeps the index
                        // into sent within bounds.
                        if (RelayProbe.PingNumber(buffer.AsSpan(0, length)) is not (>= 0 and < Pings and var number)) continue;
                        lock (took) took.Add(Stopwatch.GetElapsedTime(sent[number]).TotalMilliseconds);
                    }
                }
                catch (Exception fault) when (fault is OperationCanceledException or SocketException or ObjectDisposedException)
                {
                    // What came in time counts.
                }
            }
        }
        catch (Exception fault) when (fault is SocketException or ArgumentException)
        {
            return null;
        }
    }
}
