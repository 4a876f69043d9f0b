/*
 * Announces a hosted game over UDP. The caller of Say encodes the latest facts into _packet; the
 * worker's thread sends them from Turn, Hear and Leave, each through Copy. _gate guards the packet
 * and its length between the two. Say has to come before Start, or datagrams of no length go out.
 */
using System.Net;

namespace Quellor;

/// <summary>Tells a network once a second that somebody hosts here, and answers at once who asks.</summary>
internal sealed class LanBeacon : LanWorker
{
    private const int IntervalMs = 1000, MostReplies = 20;

    private readonly Lock _gate = new();
    private readonly byte[] _packet = new byte[LanPacket.MaxSize];
    private readonly byte[] _out = new byte[LanPacket.MaxSize];
    private readonly uint _session = (uint)Random.Shared.NextInt64(1, uint.MaxValue);
    private LanBeaconData _said;
    private int _length;
    private long _nextAt, _windowAt;
    private int _replies;

    protected override int MostAtOnce => 16;

    /// <summary>Of the number of this hosting this one takes care.</summary>
    public void Say(LanBeaconData data)
    {
        data = data with { sessionId = _session };
        if (data == _said) return;
        lock (_gate) _length = LanPacket.EncodeBeacon(_packet, _said = data);
    }

    protected override void Turn()
    {
        if (Now < _nextAt) return;
        _nextAt = Now + IntervalMs;
        SendAll(Copy(0));
    }

    protected override void Hear(ReadOnlySpan<byte> packet, IPEndPoint sender)
    {
        if (LanPacket.Peek(packet) != LanPacketKind.Query) return;
        // Of 25 queries within one window 20 get a reply; the other five askers still hear the
        // next broadcast from Turn.
        if (Now - _windowAt >= 1000) (_windowAt, _replies) = (Now, 0);
        if (_replies++ < MostReplies) Send(Copy(LanPacket.FlagReply), sender);
    }

    /// <summary>Twice, as one may get lost.</summary>
    protected override void Leave()
    {
        SendAll(Copy(LanPacket.FlagClosing));
        SendAll(Copy(LanPacket.FlagClosing));
    }

    private ReadOnlySpan<byte> Copy(byte flags)
    {
        lock (_gate)
        {
            // Flags go into _out only, so _packet stays without them. Turn, Hear and Leave share
            // one thread, so the span may be read after the lock is released.
            _packet.CopyTo(_out, 0);
            _out[LanPacket.FlagsAt] = flags;
            return _out.AsSpan(0, _length);
        }
    }
}
