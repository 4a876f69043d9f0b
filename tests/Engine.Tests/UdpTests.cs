/*
 * Runs sessions over UDP sockets on the loopback addresses: joining, leaving, oversized messages,
 * changed addresses, and strangers who knock or send forged packets. A host lives in the test
 * itself, while code for a Partner runs through Do and Get, where NetworkManager.Current is the
 * partner's own. PlayUntil steps frames in real time until a condition holds, since datagrams need
 * time to arrive. Router stands between a partner and the host and can change the address the host
 * sees, and Door shows a transport's links. Tests that use the shared Heard list clear it first.
 */
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Quellor.Engine.Tests;

/// <summary>The same session over real sockets.</summary>
public sealed class UdpTests : EngineTest
{
    private static readonly List<string> Heard = [];
    /// <summary>
    /// Runs on the host and notes the sender's number and the length that arrived, so "1 20000"
    /// means partner 1 sent 20,000 bytes.
    /// </summary>
    private static readonly Announcement<byte[]> Kit = new(SendTo.Host, kit => Heard.Add($"{RemoteCall.Caller} {kit.Length}"));

    [Fact]
    public void A_partner_joins_over_udp_and_learns_why_it_ends()
    {
        var port = FreePort();
        Heard.Clear();
        var host = new NetworkManager(new UdpTransport { ListenAddress = "127.0.0.1", Port = port });
        Assert.True(host.StartHost());
        using var partner = new Partner();
        // It has played alone before, with the same transport.
        partner.Do(() =>
        {
            var alone = new NetworkManager(new UdpTransport { ListenAddress = "127.0.0.1", Port = 0, MostLinks = 0 });
            alone.StartHost();
            alone.Shutdown();
        });
        // A shutdown may take several frames. The transport gets its new port only after it has
        // ended.
        PlayUntil(() => partner.Get(() => !NetworkManager.Current!.IsListening && !NetworkManager.Current.ShuttingDown));
        partner.Do(() =>
        {
            ((UdpTransport)NetworkManager.Current!.Transport).Port = port;
            NetworkManager.Current.StartClient();
        });
        PlayUntil(() => partner.IsSynchronised);

        // One that is too long is refused where it was made, and keeps nothing else back.
        partner.Do(() =>
        {
            // The larger one must throw at Send, and the filter lets only that exception pass: a
            // refusal of 20,000 bytes would fail the test.
            foreach (var size in (ReadOnlySpan<int>)[200_000, 20_000])
            {
                try
                {
                    Kit.Send(new byte[size]);
                }
                catch (ArgumentException) when (size > 100_000)
                {
                }
            }
        });
        PlayUntil(() => Heard.Count > 0);
        Assert.Equal(["1 20000"], Heard);
        Assert.InRange(host.RoundTrip(1), 0, 1000);

        host.Disconnect(1, "host_ended");
        // Follows the disconnect at once, so the reason must still be delivered while the host is
        // closing.
        host.Shutdown();
        PlayUntil(() => partner.Get(() => !NetworkManager.Current!.IsListening) && !host.ShuttingDown);
        Assert.Equal("host_ended", partner.Get(() => NetworkManager.Current!.DisconnectReason));
        // The same manager must be able to take the same port again, which shows that the shutdown
        // has released it.
        Assert.True(host.StartHost());
    }

    [Fact]
    public void Silent_links_that_come_again_and_again_keep_no_partner_out()
    {
        var port = FreePort();
        Assert.True(new NetworkManager(new UdpTransport { ListenAddress = "0.0.0.0", Port = port }).StartHost());
        var strangers = Enumerable.Range(0, 40).Select(static _ => new LiteNetManager(new EventBasedLiteNetListener()) { IPv6Enabled = false }).ToArray();
        try
        {
            foreach (var stranger in strangers) Assert.True(stranger.Start(IPAddress.Parse("127.0.0.2"), IPAddress.IPv6Any, 0));
            using var partner = new Partner();
            partner.Do(() => new NetworkManager(new UdpTransport { Port = port }).StartClient());
            PlayUntil(() =>
            {
                foreach (var stranger in strangers)
                {
                    stranger.PollEvents();
                    // Knocks again as soon as the last link is gone, so all 40 keep pressing while
                    // the partner tries to join.
                    if (stranger.GetPeersCount(ConnectionState.Any) == 0) stranger.Connect("127.0.0.1", port, "");
                }

                return partner.IsSynchronised;
            });
        }
        finally
        {
            foreach (var stranger in strangers) stranger.Stop();
        }
    }

    /// <summary>His game has only stood still for a moment.</summary>
    [Fact]
    public void Who_knocks_from_a_partners_address_puts_nobody_out()
    {
        var host = new NetworkManager(new UdpTransport { Port = FreePort() });
        Assert.True(host.StartHost());
        var port = ((UdpTransport)host.Transport).Port;
        using var partner = new Partner();
        partner.Do(() => new NetworkManager(new UdpTransport { Port = port }).StartClient());
        PlayUntil(() => partner.IsSynchronised);
        for (var i = 0; i < 10; i++)
        {
            var stranger = new LiteNetManager(new EventBasedLiteNetListener()) { IPv6Enabled = false };
            // Manual mode starts no thread of its own; the stranger acts only in ManualUpdate.
            Assert.True(stranger.StartInManualMode(0));
            stranger.Connect("127.0.0.1", port, "");
            // Passes a second of the stranger's time at once, enough to send out its request
            // without waiting for it.
            stranger.ManualUpdate(1000f);
            Thread.Sleep(10);
            Loop.Step(0.01f);
            // Leaves without a farewell, so that the host is left with a link that just falls
            // silent.
            stranger.Stop(sendDisconnectMessages: false);
        }

        // The host counts itself, so two means that the partner is still in.
        Assert.Equal(2, host.ConnectedClients.Count);
    }

    /// <summary>Between a partner and his host, who sees him at the router's address.</summary>
    private sealed class Router(ushort host) : IDisposable
    {
        private readonly UdpClient _inside = new(new IPEndPoint(IPAddress.Loopback, 0));
        /// <summary>
        /// Faces the host, who takes this socket's address for the partner's; the inner one faces
        /// the partner.
        /// </summary>
        private UdpClient _outside = new(new IPEndPoint(IPAddress.Loopback, 0));
        private IPEndPoint? _partner;

        /// <summary>The first datagram of a partner: he wants to join.</summary>
        public byte[] Knock { get; private set; } = [];

        public ushort Port => (ushort)((IPEndPoint)_inside.Client.LocalEndPoint!).Port;

        public void ChangeAddress()
        {
            var before = _outside;
            // Opened before the old socket is closed, so the system cannot hand out the same port
            // again.
            _outside = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            before.Dispose();
        }

        public bool Pass()
        {
            var from = new IPEndPoint(IPAddress.Any, 0);
            // Receives only when something is waiting, as Receive would otherwise block the test's
            // only loop.
            while (_inside.Available > 0)
            {
                var packet = _inside.Receive(ref from);
                if (Knock.Length == 0) Knock = packet;
                _outside.Send(packet, new IPEndPoint(IPAddress.Loopback, host));
                // Remembered for the way back. The host answers only after a packet has passed
                // here, so it is set by the time an answer arrives.
                _partner = from;
            }

            while (_outside.Available > 0) _inside.Send(_outside.Receive(ref from), _partner);
            // The result is constant, so that the call can stand in front of && in a condition and
            // run in each round of PlayUntil.
            return true;
        }

        public void Dispose()
        {
            _inside.Dispose();
            _outside.Dispose();
        }
    }

    private sealed class Door : UdpTransport
    {
        /// <summary>
        /// Counts links in any state, including those that have ended but are still kept.
        /// </summary>
        public int Links => Net.GetPeersCount(ConnectionState.Any);

        public void PutAllOut()
        {
            foreach (var peer in Net) Disconnect(peer.Id, "");
        }
    }

    /// <summary>From a cable to Wi-Fi, say.</summary>
    [Fact]
    public void Who_gets_another_address_stays_in()
    {
        var port = FreePort();
        Heard.Clear();
        Assert.True(new NetworkManager(new UdpTransport { ListenAddress = "127.0.0.1", Port = port }).StartHost());
        using var router = new Router(port);
        var door = router.Port;
        using var partner = new Partner();
        partner.Do(() => new NetworkManager(new UdpTransport { Port = door }).StartClient());
        PlayUntil(() => router.Pass() && partner.IsSynchronised);
        router.ChangeAddress();
        // Sent from the new address without joining again: it arrives as partner 1 only if the
        // host recognises the link behind it.
        partner.Do(() => Kit.Send(new byte[3]));
        PlayUntil(() => router.Pass() && Heard.Count > 0);
        Assert.Equal(["1 3"], Heard);
    }

    /// <summary>He knows about when the partner came, and tries all moments around it.</summary>
    [Fact]
    public void Nobody_guesses_his_way_into_a_partners_place()
    {
        var port = FreePort();
        var host = new NetworkManager(new UdpTransport { ListenAddress = "127.0.0.1", Port = port });
        Assert.True(host.StartHost());
        using var router = new Router(port);
        var door = router.Port;
        using var partner = new Partner();
        partner.Do(() => new NetworkManager(new UdpTransport { Port = door }).StartClient());
        PlayUntil(() => router.Pass() && partner.IsSynchronised);
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
        // Reads the moment of joining, eight bytes from offset 5, out of the partner's own first
        // datagram, so that the right value is surely among the guesses.
        var came = BitConverter.ToInt64(router.Knock, 5);
        // Sends 51 packets, the last with the exact value, from an address that is not the
        // partner's.
        for (var guess = came - 50; guess <= came; guess++) stranger.Send([15, .. BitConverter.GetBytes(guess), 0, 1, 0, 0, 0, 0], new IPEndPoint(IPAddress.Loopback, port));
        Loop.Step(0.01f);
        // Had one of the guesses been accepted, the partner's origin would now be 127.0.0.2.
        Assert.Equal("127.0.0.1", host.OriginOf(1));
    }

    /// <summary>Each link costs time in every frame for a minute after its end, and a short script knocks thousands of times a second.</summary>
    [Fact]
    public void Whoever_knocks_without_end_is_no_burden_for_long()
    {
        var door = new Door { ListenAddress = "0.0.0.0", Port = FreePort() };
        Assert.True(new NetworkManager(door).StartHost());
        for (var i = 0; i < 300; i++)
        {
            var stranger = new LiteNetManager(new EventBasedLiteNetListener()) { IPv6Enabled = false };
            Assert.True(stranger.StartInManualMode(IPAddress.Parse("127.0.0.2"), IPAddress.IPv6Any, 0));
            stranger.Connect("127.0.0.1", door.Port, "");
            stranger.ManualUpdate(1000f);
            // Lets the host take in the knock, so that there is a link for PutAllOut to end.
            Loop.Step(0.01f);
            // Which he never answers.
            door.PutAllOut();
            stranger.Stop(sendDisconnectMessages: false);
        }

        // The lower bound shows that knocks did leave links behind; the upper one shows that 300
        // knocks in 3 s of game time don't all leave one.
        Assert.InRange(door.Links, 30, 100);
    }

    /// <summary>Whoever knows where a player is can send them in the relay's name, and his match would be over.</summary>
    [Fact]
    public void Refusals_that_answer_nothing_end_no_match()
    {
        using var relay = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        // Ends the test with an exception if the host never writes, where Receive would otherwise
        // wait forever.
        relay.Client.ReceiveTimeout = 10_000;
        var line = new RelayTransport((IPEndPoint)relay.Client.LocalEndPoint!, new byte[RelayWire.TicketLength], 0, static _ => new byte[32]);
        Assert.True(new NetworkManager(line).StartHost());
        Loop.Step(0.01f);
        IPEndPoint? player = null;
        // The host's first packet to the relay tells where the player can be reached.
        relay.Receive(ref player);
        // These come from the relay's true address, so the sender alone cannot give them away;
        // they must be dropped because they answer nothing.
        for (var i = 0; i < 10; i++) relay.Send([RelayWire.Refused], player);
        // Gives the datagrams real time to arrive, so that the next frame does read them.
        Thread.Sleep(50);
        Loop.Step(0.01f);
        Assert.False(line.IsRefused);
    }

    /// <summary>Frames at their real pace, as sockets know no other.</summary>
    private static void PlayUntil(Func<bool> done)
    {
        // Tries for at least 500 * 10 ms = 5 s. The condition is asked once more after the loop,
        // so it has to stay true once it was met.
        for (var left = 500; left > 0 && !done(); left--)
        {
            Partner.Step(0.01f);
            Thread.Sleep(10);
        }

        Assert.True(done());
    }

    private static ushort FreePort()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        // Port 0 made the system choose a free one. The socket closes on return, so that the
        // caller can bind that number.
        return (ushort)((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    [Fact]
    public void A_packet_counts_once_whatever_number_it_claims()
    {
        var seen = new SeenCounts();
        // Zero and negative counts are refused outright. After 2000, 977 is 1,023 behind and still
        // counts, while 976 is 1,024 behind and is too old; the late 4 is new, the repeated 5 is
        // not.
        long[] counts = [-1, 0, long.MinValue, 5, 5, 4, 2000, 977, 976, 5];
        Assert.Equal([5, 4, 2000, 977], counts.Where(count =>
        {
            // Has must be asked before Add, which would make the count known. The filter changes
            // what it asks, so the order of the counts matters.
            var isNew = !seen.Has(count);
            if (isNew) seen.Add(count);
            return isNew;
        }));
    }
}
