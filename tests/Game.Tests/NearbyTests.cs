/*
 * Checks how hosts and searchers on one network find each other, from the bytes of a packet up to
 * real sockets. LanPacket turns a LanBeaconData into bytes and back, LanBeacon sends them, and
 * LanListener keeps a list of games that CopyGames writes into the test's own list. Most tests
 * hand packets or addresses straight to the code, with times of their own. Those with sockets
 * start worker threads, poll through Until, and stop the workers before they assert what they
 * found.
 */
using System.Net;
using System.Net.Sockets;

namespace Quellor.Game.Tests;

/// <summary>Players on one network find each other. Anybody can send anything there.</summary>
public sealed class NearbyTests : GameTest
{
    /// <summary>
    /// The packet tests count on these values: changing the length of a text here moves the byte
    /// positions and the total of 28 that they use.
    /// </summary>
    private static readonly LanBeaconData Ace = new(0x0A0B0C0D, 7777, 1, 2, "1.2", "ACE", "dock");

    /// <summary>
    /// The number fields of Ace can be found in the expected digits: 0A0B0C0D is the session, 1E61
    /// is 7777 with the high byte first, and 01 02 are the players and the places. Each text has
    /// its length in front, as 03 before "1.2".
    /// </summary>
    [Fact]
    public void A_beacon_is_written_as_other_versions_read_it()
    {
        var packet = new byte[LanPacket.MaxSize];
        Assert.Equal("514C4F5201010A0B0C0D1E61010200" + "03312E32" + "03414345" + "04646F636B", Convert.ToHexString(packet, 0, LanPacket.EncodeBeacon(packet, Ace)));
        Assert.Equal("514C4F52010201020304", Convert.ToHexString(packet, 0, LanPacket.EncodeQuery(packet, 0x01020304)));
        // What the fields can't carry is dropped before sending: brackets and doubled blanks go,
        // the callsign becomes upper case and is cut to "NIGHT OWL B OF", and the map becomes
        // lower case without blank or mark.
        var length = LanPacket.EncodeBeacon(packet, Ace with { gameVersion = "1.4.0 (beta)", callsign = "night  owl <b> of the north", mapId = "Dock_Yard 2!" });
        Assert.True(LanPacket.TryDecodeBeacon(packet.AsSpan(0, length), out var read));
        Assert.Equal(Ace with { gameVersion = "1.4.0beta", callsign = "NIGHT OWL B OF", mapId = "dock_yard2" }, read);
    }

    /// <param name="at">The byte that is false.</param>
    [Theory]
    [InlineData(0, 0, 28)]
    [InlineData(4, 2, 28)]
    [InlineData(5, 3, 28)]
    [InlineData(5, 1, 17)]
    [InlineData(13, 0, 28)]
    [InlineData(13, 9, 28)]
    [InlineData(12, 9, 28)]
    [InlineData(15, 17, 28)]
    [InlineData(23, 6, 28)]
    public void What_is_no_beacon_is_dropped(int at, byte value, int length)
    {
        var packet = new byte[LanPacket.MaxSize];
        LanPacket.EncodeBeacon(packet, Ace);
        // One byte of a good beacon is spoiled. At 15 and 23 stand the lengths of the version and
        // the map, so 6 at 23 promises more than the 4 bytes that follow. The row with length 17
        // changes nothing, but cuts the packet within the version.
        packet[at] = value;
        Assert.False(LanPacket.TryDecodeBeacon(packet.AsSpan(0, length), out _));
    }

    /// <summary>He opened his lobby before his machine had found its network, or has carried it into another one.</summary>
    [Fact]
    public void A_host_in_another_network_names_the_address_that_he_has_there()
    {
        var (before, now) = ("203.0.113.9", LanLink.OwnAddress());
        // On a machine without a network OwnAddress gives loopback, which no other machine could
        // reach, so the earlier address has to stay.
        Assert.Equal(IPAddress.IsLoopback(IPAddress.Parse(now)) ? before : now, new LanLink(before, NetSession.DefaultPort).Follow());
    }

    /// <summary>
    /// A leading zero would make .NET's own address parser read the part as octal, 010 as 8. Names
    /// such as 007.example.org aren't numbers and keep their zeros.
    /// </summary>
    [Theory]
    [InlineData("010.0.0.5", "10.0.0.5", "10.0.0.5")]
    [InlineData("192.168.001.018:7801", "192.168.1.18", "192.168.1.18:7801")]
    [InlineData("100.0.20.0", "100.0.20.0", "100.0.20.0")]
    [InlineData("007.example.org", "007.example.org", "007.example.org")]
    public void An_address_is_meant_in_decimals(string typed, string host, string service) =>
        Assert.Equal((host, service), (LanLink.Parse(typed).Host, $"{ServiceAddress.Parse(typed)}"));

    /// <summary>
    /// Times are passed in rather than waited for, so the rules about age can be tried at once.
    /// </summary>
    [Fact]
    public void A_host_is_known_while_he_is_heard_and_nobody_speaks_for_him()
    {
        var (listener, games, now) = (new LanListener("1.2"), new List<LanGame>(), Environment.TickCount64);
        var (home, stranger) = (IPAddress.Parse("192.168.1.5"), IPAddress.Parse("192.168.1.66"));
        Hear(Ace, home, now);
        // The age is measured against the running clock, so it is set to 0 before the records are
        // compared.
        Assert.Equal(new LanGame(Ace.sessionId, "192.168.1.5", 7777, 1, 2, "ACE", "dock", true, 0), Only() with { ageMs = 0 });
        Hear(Ace with { players = 2, gameVersion = "1.3" }, home, now);
        Assert.True(Only() is { Full: true, sameVersion: false });

        // A second address claims the same session shortly after the first was heard. Neither its
        // beacon nor its closing flag may touch the entry.
        Hear(Ace, stranger, now + 100);
        Hear(Ace, stranger, now + 100, LanPacket.FlagClosing);
        Assert.Equal("192.168.1.5", Only().address);
        // The first address has been silent for longer than WeakMs since its last beacon at now,
        // so another one may take over the session, and from then on may also close it.
        Hear(Ace, stranger, now + LanListener.WeakMs + 1);
        Assert.Equal("192.168.1.66", Only().address);
        Hear(Ace, stranger, now + 3000, LanPacket.FlagClosing);
        listener.CopyGames(games);
        Assert.Empty(games);

        // One address offers nineteen sessions and keeps two places in the list, which leaves room
        // for the host at home.
        for (uint id = 1; id < 20; id++) Hear(Ace with { sessionId = id }, stranger, now);
        Hear(Ace, home, now);
        listener.CopyGames(games);
        Assert.Equal(["192.168.1.66", "192.168.1.66", "192.168.1.5"], games.Select(static game => game.address));
        // Twenty more machines with a session each, on top of the three games known, still leave a
        // list of 8.
        for (byte last = 100; last < 120; last++) Hear(Ace with { sessionId = last }, new IPAddress([192, 168, 1, last]), now);
        listener.CopyGames(games);
        Assert.Equal(8, games.Count);

        LanGame Only()
        {
            listener.CopyGames(games);
            return Assert.Single(games);
        }

        void Hear(LanBeaconData data, IPAddress from, long at, byte flags = 0)
        {
            var packet = new byte[LanPacket.MaxSize];
            var length = LanPacket.EncodeBeacon(packet, data);
            // The flags are written into the finished packet, since the encoder is given no flags
            // here.
            packet[LanPacket.FlagsAt] = flags;
            listener.Note(packet.AsSpan(0, length), from, at);
        }
    }

    [Fact]
    public void On_real_sockets_a_host_is_found_at_once_and_gone_when_he_says_so()
    {
        var port = FreePort();
        var (beacon, listener, games) = (new LanBeacon(), new LanListener("1.2"), new List<LanGame>());
        beacon.Say(Ace);
        // Beacon and listener share the port, so that one hears the other on this machine.
        Assert.True(beacon.Start(port, near: true) && listener.Start(port, near: true, ownPort: 0));
        Assert.True(Until(() => Count() == 1), $"{beacon.Error} {listener.Error}");
        // The listener is still running here: the game has to leave its list because of the
        // beacon's farewell. The outcome is kept until both workers are stopped.
        beacon.Stop(1000);
        var left = Until(() => Count() == 0);
        listener.Stop(1000);
        Assert.True(left && !beacon.Running && !listener.Running);

        int Count()
        {
            listener.CopyGames(games);
            return games.Count;
        }
    }

    /// <summary>Whoever looks for open ports on a network sends it to each.</summary>
    [Fact]
    public void A_datagram_without_a_byte_makes_nobody_deaf()
    {
        var (port, ownPort) = (FreePort(), FreePort());
        var (beacon, listener, games) = (new LanBeacon(), new LanListener("1.2"), new List<LanGame>());
        Assert.True(listener.Start(port, near: true, ownPort: ownPort));
        using var stranger = new UdpClient();
        // Sent to the listener's own port before the beacon starts, so the listener has to outlast
        // it to hear the beacon.
        stranger.Send([], 0, "127.0.0.1", ownPort);
        beacon.Say(Ace);
        Assert.True(beacon.Start(port, near: true));
        var found = Until(() =>
        {
            listener.CopyGames(games);
            return games.Count == 1;
        });
        beacon.Stop();
        listener.Stop(1000);
        Assert.True(found);
    }

    /// <summary>Ten seconds of work: a process that stands still for as long misses nothing.</summary>
    private static bool Until(Func<bool> condition)
    {
        // 2,000 turns of at least 5 ms each. Counting turns, not reading a clock, is what makes a
        // pause of the process harmless.
        for (var left = 2000; left > 0 && !condition(); left--) Thread.Sleep(5);
        return condition();
    }

    private static int FreePort()
    {
        // Port 0 lets the system choose. The socket is closed on return, so that the worker under
        // test can bind the number.
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.Client.LocalEndPoint!).Port;
    }

    /// <summary>Its thread has nobody above who would catch anything.</summary>
    [Fact]
    public void A_search_that_fails_ends_without_the_game()
    {
        var broken = new Broken();
        // Start succeeds, because the failure comes later, on the worker's thread in Turn. The
        // worker has to catch it, stop running and keep the message in Error.
        Assert.True(broken.Start(0, near: true));
        Assert.True(Until(() => !broken.Running));
        Assert.Equal("No rights", broken.Error);
    }

    private sealed class Broken : LanWorker
    {
        protected override int MostAtOnce => 1;

        protected override void Turn() => throw new UnauthorizedAccessException("No rights");

        protected override void Hear(ReadOnlySpan<byte> packet, IPEndPoint sender) { }
    }

    [Fact]
    public void Every_network_of_this_machine_hears_a_host()
    {
        List<IPAddress> targets = [];
        LanNet.AddSubnet(targets, IPAddress.Parse("192.168.1.23"), IPAddress.Parse("255.255.255.0"), gateways: true);
        LanNet.AddSubnet(targets, IPAddress.Parse("10.1.2.3"), null, gateways: false);
        LanNet.AddSubnet(targets, IPAddress.Parse("10.9.9.9"), IPAddress.Parse("255.255.255.255"), gateways: true);
        Assert.Equal(["192.168.1.255", "192.168.1.1", "10.1.2.255"], targets.Select(static one => one.ToString()));
    }
}
