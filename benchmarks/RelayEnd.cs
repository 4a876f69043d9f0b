using System.Buffers.Binary;
using System.Net.Sockets;
using Quellor.Contract;

namespace Quellor.Benchmarks;

/// <summary>One end of a relayed link, without a match on it.</summary>
internal sealed class RelayEnd : IDisposable
{
    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 5000 };
    private readonly byte[] _packet = new byte[1200];
    private readonly byte[] _heard = new byte[2048];

    public RelayEnd(RelayPlace place, byte other)
    {
        _socket.Connect(RelayProbe.Resolve(place.Address).GetAwaiter().GetResult());
        var bind = new byte[64];
        bind[0] = 2;
        place.Ticket.CopyTo(bind, 1);
        for (var times = 0; times < 2; times++)
        {
            _socket.Send(bind);
            if (_socket.Receive(_heard) != 6 || _heard[0] != 3) throw new InvalidOperationException("The relay refuses a ticket of its own.");
            // It believes whoever shows the key that it has told him.
            _heard.AsSpan(1, 4).CopyTo(bind.AsSpan(30));
        }

        (_packet[0], _packet[1]) = (5, other);
        BinaryPrimitives.WriteUInt32LittleEndian(_packet.AsSpan(2), BinaryPrimitives.ReadUInt32LittleEndian(_heard.AsSpan(1)));
    }

    public void Send() => _socket.Send(_packet);

    public void Hear() => _socket.Receive(_heard);

    public void Dispose() => _socket.Dispose();
}
