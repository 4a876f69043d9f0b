/*
 * Checks that a host drops a client whose bytes break the rules, and that neither its state nor
 * other clients suffer. The constructor starts a host on a local transport, spawns a vault and
 * connects one client. Messages are written by hand, get their length in Send and reach the host
 * through the delegate in _host, which belongs to the newest connection. The host acts on them in
 * the next Loop.Step, so assertions come after a step. Results are read from the vault, the
 * farewells, the warnings and the list of clients.
 */
namespace Quellor.Engine.Tests;

/// <summary>The host against somebody who speaks to it in raw bytes.</summary>
public sealed class HostileClientTests : EngineTest
{
    /// <summary>
    /// Does nothing on arrival; it only has to exist, so that messages can name it by the hash of
    /// "letter".
    /// </summary>
    private static readonly Announcement<string> Letter = new(SendTo.Host, _ => { }, name: "letter");

    private readonly List<string> _warnings = [];
    private readonly NetworkManager _network;
    private readonly Vault _vault;
    /// <summary>
    /// Hands a packet to the host as if it came from the client accepted last. Connect replaces it,
    /// and older connections can't be spoken for afterwards.
    /// </summary>
    private Action<int, byte[], int>? _host;
    /// <summary>
    /// Counts the messages of kind 3 that the host sends to its connections, summed over those that
    /// listen for them.
    /// </summary>
    private int _farewells;

    /// <summary>
    /// The vault is spawned first and so has the id 1 that Call uses by default. The client comes
    /// last, because Connect needs a running host.
    /// </summary>
    public HostileClientTests()
    {
        Log.Written += Warn;
        _network = new NetworkManager(new LocalTransport());
        _network.StartHost();
        var vault = new SceneObject("Vault");
        vault.Add<NetworkObject>();
        vault.Add<NetworkTransform>();
        _vault = vault.Add<Vault>();
        _vault.NetworkObject!.Spawn();
        Connect();
    }

    /// <summary>
    /// The calls are addressed by their place in this list: Announce is 0, Withdraw 1 and Knock 2.
    /// Reordering them changes what the raw messages mean. Only Knock is open to anyone, so it
    /// serves as the honest call.
    /// </summary>
    private sealed class Vault : NetworkComponent
    {
        private static readonly RemoteCall<Vault, int> Announce = new(SendTo.Everyone, (vault, gold) => vault.Gold.Value = gold);
        private static readonly RemoteCall<Vault, int> Withdraw = new(SendTo.Host, (vault, gold) => vault.Gold.Value -= gold);
        private static readonly RemoteCall<Vault, (Vector3 at, int[]? sizes)> Knock = new(SendTo.Host, (vault, said) => vault.Knocks++, right: CallRight.Anyone);

        /// <summary>
        /// The raw value messages name these fields by bits in this order: 1 is Gold, which the
        /// host writes, and 2 is Door, which the owner writes.
        /// </summary>
        public readonly Replicated<int> Gold = new(1000);
        public readonly Replicated<Vector3> Door = new(default, WrittenBy.Owner);

        public int Knocks { get; private set; }

        public void KnockRpc() => Knock.Send(this, (Vector3.Zero, null));
    }

    /// <summary>
    /// Lets the owner write the pose, unlike the plain NetworkTransform on the vault, so a client's
    /// pose is accepted for it.
    /// </summary>
    private sealed class Driven : NetworkTransform
    {
        protected override WrittenBy Writer => WrittenBy.Owner;
    }

    /// <summary>
    /// Log.Written is static and would keep calling this instance after its test.
    /// </summary>
    public override void Dispose()
    {
        Log.Written -= Warn;
        base.Dispose();
    }

    /// <summary>
    /// Each entry writes one message without its length, which Send adds. Most are right up to a
    /// single point, so that one check alone can refuse them. The long text, for instance, brings
    /// its 10,000 bytes along, so it can't fail merely because the packet ends early; the count of
    /// 1,000,000 has nothing behind it.
    /// </summary>
    public static TheoryData<string, Action<NetWriter>> Attacks => new()
    {
        { "a call that only the host makes", to => Call(to, index: 0).PackedInt(1) },
        { "a call for the owner", to => Call(to, index: 1).PackedInt(1) },
        { "a vector that isn't finite", to => Vector(Call(to, index: 2), float.NaN).Bool(false) },
        { "a count larger than the packet", to => { Vector(Call(to, index: 2), 0f).Bool(true); to.Int(1_000_000); } },
        { "a text as long as a book", to => { to.Byte((byte)Message.Announcement); to.UInt(StableHash.Of("letter")); to.Bool(true); to.Int(5_000); to.Raw(new byte[10_000]); } },
        { "a negative count", to => { Vector(Call(to, index: 2), 0f).Bool(true); to.Int(-1); } },
        { "an argument too many", to => { Vector(Call(to, index: 2), 0f).Bool(false); to.Byte(0); } },
        { "no arguments", to => Call(to, index: 2) },
        { "a call that isn't there", to => Call(to, index: 3) },
        { "a part that isn't there", to => Call(to, index: 0, part: 9) },
        { "an object that never was", to => Call(to, index: 2, id: 77) },
        { "a value that the host writes", to => { to.Byte((byte)Message.Values); to.PackedULong(1); to.PackedULong(1); to.PackedInt(0); } },
        { "a pose for what the host moves", to => { to.Byte((byte)Message.Poses); to.UInt(0); to.PackedULong(1); to.Byte(1); Vector(to, 0f); to.Rotation(default); } },
        { "a spawn", to => { to.Byte((byte)Message.Spawn); to.PackedULong(2); } },
        { "a second hello", to => to.Byte((byte)Message.Hello) },
        { "nothing", _ => { } },
    };

    [Theory]
    [MemberData(nameof(Attacks))]
    public void Whoever_sends_what_no_honest_copy_sends_is_out_and_has_changed_nothing(string what, Action<NetWriter> attack)
    {
        Assert.Equal(2, _network.ConnectedClients.Count);
        Send(attack);
        // An honest knock right behind the attack. Knocks must still be 0, so what is already
        // waiting from a dropped client isn't carried out.
        Send(to => Vector(Call(to, index: 2), 0f).Bool(false));
        Loop.Step(0.1f);
        Assert.True(_network.ConnectedClients.Count == 1, what);
        // One farewell, the gold untouched and no knock counted.
        Assert.Equal((1, 1000, 0), (_farewells, _vault.Gold.Value, _vault.Knocks));
        Assert.Single(_warnings);
        // Bad input from outside is worth one warning, but must not show up as an error of the
        // program.
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(200f, true)]
    [InlineData(1e6f, false)]
    public void Whoever_puts_what_it_drives_outside_the_world_is_out(float away, bool stays)
    {
        var cart = SpawnCart();
        // The distance is written for all three axes: 200 on each is accepted, a million costs the
        // connection.
        Send(to => { to.Byte((byte)Message.Poses); to.UInt(100); to.PackedULong(cart); to.Byte(0); Vector(to, away); to.UShort(0); });
        Loop.Step(0.1f);
        Assert.Equal(stays, _network.ConnectedClients.Count == 2);
    }

    [Fact]
    public void Strangers_are_turned_away_and_nobody_else_notices()
    {
        // A hello with another version is refused at once, which makes the first farewell.
        Connect(version: "0.1");
        Assert.Equal(1, _farewells);
        ((LocalTransport)_network.Transport).Accept((kind, _, _) => _farewells += kind == 3 ? 1 : 0);
        // The connection accepted just before never says hello. Twelve seconds are enough for the
        // host to give up on it, which makes the second farewell.
        Loop.StepFor(12f);
        Assert.Equal(2, _farewells);
        Assert.True(_vault.IsSpawned);
        Assert.Equal([0UL, 1UL], _network.ConnectedClients.ToArray());
    }

    [Fact]
    public void A_crowd_that_says_nothing_keeps_no_partner_out()
    {
        for (var i = 0; i < 50; i++) ((LocalTransport)_network.Transport).Accept((_, _, _) => { });
        Loop.Step(0.1f);
        Connect();
        // The host itself, the client from the constructor and the new one; the fifty silent
        // connections aren't counted as clients.
        Assert.Equal(3, _network.ConnectedClients.Count);
    }

    [Fact]
    public void A_flood_ends_at_once_and_a_backlog_is_forgiven()
    {
        // Ten busy seconds that arrive in one frame.
        for (var i = 0; i < 600; i++) Send(to => Vector(Call(to, index: 2), 0f).Bool(false));
        Loop.Step(0.1f);
        // All 600 are carried out, so a burst of this size after a stall doesn't count as a flood.
        Assert.Equal(600, _vault.Knocks);
        for (var i = 0; i < 50_000; i++) Send(to => Vector(Call(to, index: 2), 0f).Bool(false));
        Loop.Step(0.1f);
        Assert.Single(_network.ConnectedClients.ToArray());
        // The bounds are wide because some of the flood may be carried out before the limit is
        // reached; far from all 50,000 may be.
        Assert.InRange(_vault.Knocks, 600, 20_000);
        Assert.Single(_warnings);
    }

    [Fact]
    public void Noise_and_damaged_packets_never_get_further_than_the_door()
    {
        var own = SpawnCart();
        // Messages the host would accept undamaged. They read own when they are called, not when
        // the array is made, so they follow the cart of the newest client.
        Action<NetWriter>[] honest =
        [
            to => { Vector(Call(to, index: 2), 1f).Bool(true); to.Int(2); to.PackedInt(300); to.PackedInt(-5); },
            to => { to.Byte((byte)Message.Values); to.PackedULong(own); to.PackedULong(2); Vector(to, 3f); },
            to => { to.Byte((byte)Message.Poses); to.UInt(100); to.PackedULong(own); to.Byte(0); Vector(to, 1f); to.UShort(5); },
            to => { to.Byte((byte)Message.SceneLoaded); to.Int(7); to.UInt(0); },
            to => { to.Byte((byte)Message.Announcement); to.UInt(StableHash.Of("letter")); to.Bool(true); to.Text("rifle"); },
        ];
        // A fixed seed, so that a failing round comes again on the next run.
        var dice = new Dice(7);
        var message = new NetWriter();
        for (var round = 0; round < 20_000; round++)
        {
            message.Clear();
            if (dice.Chance(0.7f)) dice.Pick(honest)(message);
            else message.Raw(new byte[dice.Range(1, 60)]);
            var bytes = message.Written.ToArray();
            // Either one byte is hit, which leaves a message almost right, or as many throws are
            // made as it has bytes, which leaves little of it.
            for (var damage = dice.Chance(0.6f) ? 1 : bytes.Length; damage > 0; damage--) bytes[dice.Range(0, bytes.Length)] = (byte)dice.Range(0, 256);
            // Send puts the true length in front, so the damage reaches the reading of the
            // message. Post leaves it out, and the first damaged bytes are taken for the length.
            if (dice.Chance(0.8f)) Send(to => to.Raw(bytes));
            else Post(bytes);
            Loop.Step(0.01f);
            // Damage may happen to leave a valid message, and then the client stays. Once it is
            // out, its cart is gone too, so both are made anew before the next round.
            if (_network.ConnectedClients.Count > 1) continue;
            Connect();
            own = SpawnCart();
        }

        Assert.Equal(1000, _vault.Gold.Value);
        Assert.Equal(Vector3.Zero, _vault.Transform.Position);
        Assert.Empty(Errors);
    }

    /// <summary>Something that the client may drive. It goes when the client goes.</summary>
    private ulong SpawnCart()
    {
        // Needs a connected client: entry 0 of the list is the host, entry 1 the client that
        // becomes the owner.
        var cart = new SceneObject("Cart");
        cart.Add<Vault>();
        cart.Add<Driven>();
        cart.Add<NetworkObject>().Spawn(_network.ConnectedClients[1]);
        return cart.Get<NetworkObject>()!.ObjectId;
    }

    /// <summary>
    /// Writes the head of a call in the order the host reads it: kind, object, part, index. The
    /// arguments follow from the caller, which is why the writer is returned.
    /// </summary>
    private static NetWriter Call(NetWriter to, byte index, byte part = 0, ulong id = 1)
    {
        to.Byte((byte)Message.Call);
        to.PackedULong(id);
        to.Byte(part);
        to.Byte(index);
        return to;
    }

    /// <summary>Written by hand: the writer itself lets nothing out that isn't finite.</summary>
    private static NetWriter Vector(NetWriter to, float value)
    {
        for (var i = 0; i < 3; i++) to.Int(BitConverter.SingleToInt32Bits(value));
        return to;
    }

    /// <summary>
    /// Says hello as an honest copy would, apart from the version if one is given, and steps once
    /// so that the host has answered before the test goes on.
    /// </summary>
    private void Connect(string version = "")
    {
        _host = ((LocalTransport)_network.Transport).Accept((kind, _, _) => _farewells += kind == 3 ? 1 : 0);
        Send(to =>
        {
            to.Byte((byte)Message.Hello);
            to.Text(version);
            to.UInt(NetworkType.HashOfAll);
            to.Int(0);
        });
        Loop.Step(0.01f);
    }

    private void Send(Action<NetWriter> write)
    {
        var message = new NetWriter();
        write(message);
        var packet = new NetWriter();
        // The length goes in front in packed form, and an empty message becomes a packet that
        // holds only a length of 0.
        packet.PackedUInt((uint)message.Length);
        packet.Raw(message.Written);
        Post(packet.Written);
    }

    private void Post(ReadOnlySpan<byte> packet)
    {
        // A rented array may be longer than asked for, so the true length goes along with it. It
        // isn't returned here, since the receiver may read it only in the next step.
        var rented = System.Buffers.ArrayPool<byte>.Shared.Rent(packet.Length);
        packet.CopyTo(rented);
        _host!(1, rented, packet.Length);
    }

    private void Warn(LogLevel level, string line)
    {
        if (level == LogLevel.Warning) _warnings.Add(line);
    }
}
