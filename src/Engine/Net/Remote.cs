namespace Quellor.Engine;

/// <summary>The process at the other end of a link: a client, or for a client the host. Collects what is to be sent to it.</summary>
internal sealed class Remote(ITransport transport, int link)
{
    /// <summary>A packet of this size crosses any network in one piece.</summary>
    private const int PacketSize = 1100;

    private readonly NetWriter _reliable = new(PacketSize * 2);
    private readonly NetWriter _unreliable = new(PacketSize * 2);

    public int Link { get; } = link;

    public ulong ClientId { get; set; }

    /// <summary>Has said hello and was let in.</summary>
    public bool Approved { get; set; }

    /// <summary>Has the scene and all objects, and is kept up to date.</summary>
    public bool Watches { get; set; }

    /// <summary>The scene load that this client has finished, and what its scene holds.</summary>
    public int SceneNumber { get; set; }

    public uint SceneHash { get; set; }

    /// <summary>The scene load for which it had to throw away a scene it had kept.</summary>
    public int RenewedScene { get; set; }

    public double ConnectedAt { get; } = Clock.RealTime;

    public Traffic Traffic { get; } = new();

    public PoseClock PoseClock { get; } = new();

    public long BytesSent { get; private set; }

    public void Add(ReadOnlySpan<byte> message, Delivery delivery)
    {
        var size = message.Length + 5;
        if (size > transport.LargestReliable) throw new ArgumentException($"A message of {message.Length} bytes is too long for the net.");
        if (delivery == Delivery.Unreliable && size > transport.LargestUnreliable) delivery = Delivery.Reliable;
        var (packet, limit) = delivery == Delivery.Reliable ? (_reliable, PacketSize) : (_unreliable, transport.LargestUnreliable);
        if (packet.Length > 0 && packet.Length + size > limit) Send(packet, delivery);
        packet.PackedUInt((uint)message.Length);
        packet.Raw(message);
    }

    public void Flush()
    {
        if (_reliable.Length > 0) Send(_reliable, Delivery.Reliable);
        if (_unreliable.Length > 0) Send(_unreliable, Delivery.Unreliable);
    }

    private void Send(NetWriter packet, Delivery delivery)
    {
        BytesSent += packet.Length;
        try
        {
            transport.Send(Link, packet.Written, delivery);
        }
        finally
        {
            // What can't be sent now can't be sent in the next frame either.
            packet.Clear();
        }
    }
}
