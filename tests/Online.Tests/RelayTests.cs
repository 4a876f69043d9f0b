/*
 * Puts the relay of a running service to the test, over HTTP and over UDP. Players made by
 * TestService open a place or enter one by its code, and the keys, words and tickets in the
 * answers are then tried out. One test speaks the datagram format by hand, where Bind turns a
 * ticket into a key and Through uses that key to send. Two others turn a pair of RelayTransport
 * objects by hand until an Ends at each side counts a link. Slot 0 is the host throughout, and
 * partners count from 1.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Quellor.Service.Tests;

public sealed class RelayTests(TestService service)
{
    [Fact]
    public async Task The_host_knows_who_comes_and_nobody_speaks_for_another()
    {
        var (host, guest, other) = (await service.Join(), await service.Join(), await service.Join());
        // The host listens before anybody enters, since the first event read below has to be the
        // guest's arrival at slot 1.
        using var events = await host.Listen();
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        var first = (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;
        var second = (await other.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;

        Assert.Equal(new RelayPartner(place.Code, 1, guest.Id), (await events.Next())!.Partner);
        Assert.Equal($"localhost:{service.Settings.RelayPortInUse}", place.Address);
        // The host holds the key of the whole place, and a partner only what ForSlot makes of it
        // for his slot. So the host can work out each partner's key by himself.
        Assert.Equal(RelayKeys.ForSlot(place.Key, 1), first.Key);
        // Who gives the player's id only when key, slot and word belong together. The guest's word
        // is good for slot 1 and yields null at slot 2.
        Assert.Equal(guest.Id, RelayKeys.Who(place.Key, 1, first.Word));
        Assert.Null(RelayKeys.Who(place.Key, 2, first.Word));
        // The other's word does belong to slot 2, so the null can only come from the exchanged id.
        // The id stands in the word as plain text; otherwise Replace would change nothing and Who
        // would still know the other.
        Assert.Null(RelayKeys.Who(place.Key, 2, second.Word.Replace(other.Id, guest.Id)));
        Assert.Equal(OnlineError.RelayGone, (await guest.Call<RelayPlace>(HttpMethod.Post, "relays/222222")).Error);
    }

    /// <summary>A partner who has lost his line finds back, though somebody in the host's house opens rooms on another machine of his.</summary>
    [Fact]
    public async Task A_match_stays_within_reach_while_its_host_opens_rooms_elsewhere()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        // The same host opens eight more places, and each has to succeed. Were the first one
        // dropped to make room for them, the guest would no longer get in by its code.
        for (var room = 0; room < 8; room++) Assert.Equal(OnlineError.None, (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Error);
        Assert.Equal(OnlineError.None, (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Error);
    }

    [Fact]
    public async Task Datagrams_reach_only_the_other_end_and_only_with_a_ticket()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        var join = (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;
        using var hostSocket = Socket();
        using var guestSocket = Socket();
        using var stranger = Socket();
        // Both ends bind before anything is sent, because Through needs the keys that come out of
        // it.
        var hostKey = Bind(hostSocket, place.Ticket);
        var guestKey = Bind(guestSocket, join.Ticket);

        // The second byte changes on the way: the sender writes the slot he wants to reach, and
        // the receiver reads the slot it came from. The guest at 1 sends to 0 and the host reads
        // 1; the other way round, 1 is sent and 0 is read.
        Assert.Equal([5, 1, .. "hello"u8], Through(guestSocket, guestKey, to: 0, from: hostSocket)!);
        Assert.Equal([5, 0, .. "hello"u8], Through(hostSocket, hostKey, to: 1, from: guestSocket)!);
        // The key is the guest's, but the socket is one that has bound nothing, so nothing is
        // passed on. In the next line the guest writes to his own slot, and that goes nowhere
        // either.
        Assert.Null(Through(stranger, guestKey, to: 0, from: hostSocket));
        Assert.Null(Through(guestSocket, guestKey, to: 1, from: guestSocket));

        // Only a copy is altered, because the guest binds again with his own ticket further down.
        var forged = (byte[])join.Ticket.Clone();
        forged[8] = 0;
        Assert.Equal(0u, Bind(stranger, forged));
        // This ticket is fetched but not used before 25 hours have gone by, and is then refused.
        // The two that were bound in time are older still, and give the same keys as before.
        var unused = (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;
        service.Clock.Move(TimeSpan.FromHours(25));
        Assert.Equal(0u, Bind(stranger, unused.Ticket));

        // Those who are there play on, and whoever has lost the line finds back.
        Assert.Equal((hostKey, guestKey), (Bind(hostSocket, place.Ticket), Bind(guestSocket, join.Ticket)));
        var late = await service.Join();
        Assert.NotEqual(0u, Bind(stranger, (await late.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!.Ticket));
    }

    /// <summary>His network knows the relay by an address of its own, and leads on from there.</summary>
    [Fact]
    public async Task Whoever_has_only_IPv6_gets_to_his_host()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        var join = (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;
        using var beyond = Socket();
        // The test itself is the network in between: the joiner writes to this IPv6 socket, and
        // what arrives is passed to the relay through the IPv4 socket, and back.
        using var network = new Socket(AddressFamily.InterNetworkV6, SocketType.Dgram, ProtocolType.Udp);
        network.Bind(new IPEndPoint(IPAddress.IPv6Loopback, 0));
        // The endpoint serves twice. At first it is the socket's own address, from which the
        // joiner's target port is read; from the first ReceiveFrom on it is the joiner's address,
        // to which the relay's answers go.
        var (buffer, player) = (new byte[2048], network.LocalEndPoint!);

        var (there, here) = (new Ends(), new Ends());
        var hosts = new RelayTransport(await RelayProbe.Resolve(place.Address), place.Ticket, 0, slot => RelayKeys.ForSlot(place.Key, slot));
        var joins = new RelayTransport(await RelayProbe.Resolve($"[::1]:{((IPEndPoint)player).Port}"), join.Ticket, join.Slot, _ => join.Key);
        Assert.True(hosts.Host(there) && joins.Connect(here));
        // Each of the 10,000 rounds waits a millisecond or more, so the link has ten seconds at
        // least. The loop ends with the joiner's link, and the host's must be there by then, too.
        for (var left = 10_000; left > 0 && here.Links == 0; left--)
        {
            foreach (var one in new[] { hosts, joins })
            {
                one.Receive();
                one.Flush();
            }

            while (network.Available > 0) beyond.Send(buffer.AsSpan(0, network.ReceiveFrom(buffer, ref player)));
            while (beyond.Available > 0) network.SendTo(buffer.AsSpan(0, beyond.Receive(buffer)), player);
            await Task.Delay(1, TestContext.Current.CancellationToken);
        }

        Assert.Equal((1, 1), (there.Links, here.Links));
        hosts.Close();
        joins.Close();
    }

    /// <summary>Many routers get another address each night, and with them whoever runs a service at home.</summary>
    [Fact]
    public async Task Players_follow_a_relay_to_its_new_address()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var place = (await host.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null))).Value!;
        var join = (await guest.Call<RelayPlace>(HttpMethod.Post, $"relays/{place.Code}")).Value!;
        // A bound socket that nobody reads keeps the port taken, so whatever goes to the old
        // address stays without an answer. Only Name can lead the two transports to the relay.
        using var nobody = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        nobody.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        var old = (IPEndPoint)nobody.LocalEndPoint!;
        var (there, here) = (new Ends(), new Ends());
        var hosts = new RelayTransport(old, place.Ticket, 0, slot => RelayKeys.ForSlot(place.Key, slot)) { Name = place.Address };
        var joins = new RelayTransport(old, join.Ticket, join.Slot, _ => join.Key) { Name = place.Address, ConnectAttempts = 60 };
        Assert.True(hosts.Host(there) && joins.Connect(here));
        // Twice the rounds of the test above, because both sides start out with an address where
        // nobody answers.
        for (var left = 20_000; left > 0 && here.Links == 0; left--)
        {
            foreach (var one in new[] { hosts, joins })
            {
                one.Receive();
                one.Flush();
            }

            await Task.Delay(1, TestContext.Current.CancellationToken);
        }

        Assert.Equal((1, 1), (there.Links, here.Links));
        hosts.Close();
        joins.Close();
    }

    /// <summary>
    /// Counts up with each link and down when one ends, so a link that broke again shows as 0. A
    /// failure that a transport reports fails the test at once.
    /// </summary>
    private sealed class Ends : ITransportEvents
    {
        public int Links { get; private set; }

        public void Connected(int link) => Links++;

        public void Received(int link, byte[] data, int start, int length) { }

        public void Disconnected(int link, string reason) => Links--;

        public void Failed(string why) => Assert.Fail(why);
    }

    private Socket Socket()
    {
        // The timeout turns a missing answer into an exception after five seconds; without it,
        // Receive would block for good. Connecting a UDP socket also keeps out datagrams that
        // don't come from the relay.
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 5000 };
        socket.Connect(IPAddress.Loopback, service.Settings.RelayPortInUse);
        return socket;
    }

    /// <summary>The link's key, or 0 when the relay refuses.</summary>
    private static uint Bind(Socket socket, byte[] ticket, uint shown = 0)
    {
        // The relay is asked twice. The first packet shows the key 0 and gets a key K back; the
        // second shows K, and only when K is the answer again does Bind return it.
        var packet = new byte[64];
        packet[0] = 2;
        ticket.CopyTo(packet, 1);
        // The shown key starts at byte 30, so the ticket has bytes 1 to 29 for itself. A longer
        // one would be partly overwritten here.
        BinaryPrimitives.WriteUInt32LittleEndian(packet.AsSpan(30), shown);
        socket.Send(packet);
        if (socket.Receive(packet) != 6 || packet[0] != 3) return 0;
        var key = BinaryPrimitives.ReadUInt32LittleEndian(packet.AsSpan(1));
        return key == shown ? key : Bind(socket, ticket, key);
    }

    /// <summary>What arrives, without the sender's key; null when a ping that was sent later is all that comes.</summary>
    private static byte[]? Through(Socket socket, uint key, byte to, Socket from)
    {
        // Six bytes of head (the kind 5, the slot and four bytes of key), then the five of
        // "hello".
        var packet = new byte[6 + 5];
        (packet[0], packet[1]) = (5, to);
        BinaryPrimitives.WriteUInt32LittleEndian(packet.AsSpan(2), key);
        "hello"u8.CopyTo(packet.AsSpan(6));
        socket.Send(packet);
        // The receiver pings only after the datagram has been sent, so the ping's answer ends the
        // wait. That way a datagram that wasn't passed on is noticed without running into the
        // timeout.
        var ping = new byte[64];
        ping[0] = 1;
        from.Send(ping);
        var buffer = new byte[2048];
        var arrived = new List<byte[]>();
        do arrived.Add(buffer[..from.Receive(buffer)]);
        while (arrived[^1][0] != 1);
        // Bytes 2 to 5 are cut out because they hold a key, which the callers' expected bytes
        // leave out.
        return arrived.Find(each => each[0] == 5) is { } found ? [.. found[..2], .. found[6..]] : null;
    }
}
