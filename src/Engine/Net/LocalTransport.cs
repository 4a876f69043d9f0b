using System.Text;

namespace Quellor.Engine;

/// <summary>
/// Links copies of the game that run in one process, through lines as bad as one likes. Each copy has types of its own, so
/// only what both share crosses over: a delegate that takes a kind, bytes rented from the shared pool, and their count.
/// Two equal runs see equal delays and losses.
/// </summary>
public sealed class LocalTransport : ITransport
{
    private const int Greeting = 0;
    private const int Reliable = 1;
    private const int Unreliable = 2;
    private const int Farewell = 3;

    private readonly PriorityQueue<Packet, (double Due, long Number)> _underWay = new();
    private readonly Dictionary<int, Line> _lines = [];
    private readonly Random _chance = new(1);
    private ITransportEvents? _events;
    private long _lastPacket;
    private int _lastLine;
    private double _heardAt;

    /// <summary>Seconds that a packet takes to get here.</summary>
    public float Delay { get; set; }

    /// <summary>Up to this many seconds more, for each packet anew.</summary>
    public float Jitter { get; set; }

    /// <summary>The share of packets that get lost, from 0 to 1. Reliable ones are sent again, and hold up those behind them.</summary>
    public float Loss { get; set; }

    /// <summary>Nothing gets through, as with a pulled cable.</summary>
    public bool Cut { get; set; }

    /// <summary>Seconds of silence after which a link counts as dead.</summary>
    public float DisconnectTimeout { get; set; } = 10f;

    /// <summary>From where everybody seems to come.</summary>
    public string From { get; set; } = "";

    /// <summary>For clients: the <see cref="Accept"/> of the host's transport.</summary>
    public Func<Action<int, byte[], int>, Action<int, byte[], int>?>? Door { get; set; }

    public string OriginOf(int link) => From;

    public int LargestUnreliable => 1100;

    public int LargestReliable => 64_000;

    public bool IsOpen => _events is not null;

    public bool Host(ITransportEvents events)
    {
        _events = events;
        return true;
    }

    public bool Connect(ITransportEvents events)
    {
        _events = events;
        var line = AddLine();
        line.Out = Door?.Invoke(Inbox(line));
        Take(line, line.Out is null ? Farewell : Greeting, [], 0);
        return true;
    }

    /// <summary>A client is at the door: takes where it listens, returns where we do, or null when nobody is in.</summary>
    public Action<int, byte[], int>? Accept(Action<int, byte[], int> reply)
    {
        if (_events is null) return null;
        var line = AddLine();
        line.Out = reply;
        Take(line, Greeting, [], 0);
        return Inbox(line);
    }

    public void Receive()
    {
        if (Cut)
        {
            GiveUpSilentLines();
            return;
        }

        _heardAt = Clock.RealTime;
        while ( _events is { } events && _underWay.TryPeek(out var packet, out var at) && at.Due <= Clock.RealTime)
        {
            _underWay.Dequeue();
            HandOver(packet, events);
        }
    }

    public void Send(int link, ReadOnlySpan<byte> packet, Delivery delivery)
    {
        if (!_lines.TryGetValue(link, out var line)) return;
        var bytes = System.Buffers.ArrayPool<byte>.Shared.Rent(packet.Length);
        packet.CopyTo(bytes);
        line.Out?.Invoke(delivery == Delivery.Reliable ? Reliable : Unreliable, bytes, packet.Length);
    }

    public void Flush() { }

    public void Disconnect(int link, string reason)
    {
        if (!_lines.Remove(link, out var line)) return;
        var bytes = Encoding.UTF8.GetBytes(reason);
        line.Out?.Invoke(Farewell, bytes, bytes.Length);
    }

    public int RoundTrip(int link) => (int)(2000 * (Delay + Jitter / 2));

    public float Silence(int link) => (float)(Clock.RealTime - _heardAt);

    public void Close()
    {
        foreach (var link in _lines.Keys.ToArray()) Disconnect(link, "");
        _underWay.Clear();
        _events = null;
    }

    private void GiveUpSilentLines()
    {
        if (Clock.RealTime - _heardAt <= DisconnectTimeout) return;
        foreach (var line in _lines.Keys.ToArray())
            if (_lines.Remove(line)) _events?.Disconnected(line, "");
    }

    private Line AddLine() => _lines[++_lastLine] = new Line(_lastLine);

    private Action<int, byte[], int> Inbox(Line line) => (kind, bytes, length) => Take(line, kind, bytes, length);

    /// <summary>A packet sets out from the other end: decides when it will be here, if ever.</summary>
    private void Take(Line line, int kind, byte[] bytes, int length)
    {
        var due = Clock.RealTime + Delay + Jitter * _chance.NextDouble();
        if (kind == Unreliable)
        {
            if (Cut || _chance.NextDouble() < Loss) return;
        }
        else
        {
            // As late as over a real line: twice the time for there and back.
            while (_chance.NextDouble() < Loss) due += 4.2 * Delay + 0.03;
            due = line.LastDue = Math.Max(due, line.LastDue);
        }

        _underWay.Enqueue(new Packet(line, kind, bytes, length), (due, ++_lastPacket));
    }

    private void HandOver(in Packet packet, ITransportEvents events)
    {
        var (line, kind, bytes, length) = packet;
        if (!_lines.ContainsKey(line.Number)) return;
        switch (kind)
        {
            case Greeting:
                events.Connected(line.Number);
                break;
            case Farewell:
                _lines.Remove(line.Number);
                events.Disconnected(line.Number, Encoding.UTF8.GetString(bytes, 0, length));
                break;
            default:
                events.Received(line.Number, bytes, 0, length);
                System.Buffers.ArrayPool<byte>.Shared.Return(bytes);
                break;
        }
    }

    private sealed class Line(int number)
    {
        public int Number { get; } = number;

        public Action<int, byte[], int>? Out { get; set; }

        public double LastDue { get; set; }
    }

    private readonly record struct Packet(Line Line, int Kind, byte[] Bytes, int Length);
}
