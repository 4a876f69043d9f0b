using System.Net;
using System.Net.Sockets;

namespace Quellor;

/// <summary>A socket of <see cref="LanDiscovery"/> with its own thread, so that it is answered also while a map loads. It lives once.</summary>
internal abstract class LanWorker
{
    private const int RefreshMs = 5000, PauseMicroseconds = 100_000;

    private readonly byte[] _heard = new byte[256];
    private readonly List<IPAddress> _targets = [];
    private EndPoint _sender = new IPEndPoint(IPAddress.Any, 0);
    private Socket _socket = null!;
    private Thread? _thread;
    private int _port;
    private bool _near;
    private volatile bool _stop;
    private volatile bool _alive;
    private volatile bool _alone;

    public bool Running => _alive && !_stop;

    /// <summary>On the port where everybody looks. Else it still speaks, but hears answers only.</summary>
    public bool OnPort { get; private set; }

    /// <summary>This machine has no address at which others could hear it or be heard, as where a network has only IPv6, or has given it none yet.</summary>
    public bool IsAlone => _alone;

    /// <summary>What ended it; empty when it was asked to end.</summary>
    public string Error { get; private set; } = "";

    /// <summary>Milliseconds of a clock that no player can set.</summary>
    protected static long Now => Environment.TickCount64;

    protected virtual bool AsksGateways => false;

    /// <summary>The most datagrams that are read before something else has its turn.</summary>
    protected abstract int MostAtOnce { get; }

    /// <param name="port">Where the others are.</param>
    /// <param name="near">On this machine only, for tests.</param>
    /// <param name="ownPort">Where to listen, if elsewhere.</param>
    public bool Start(int port = LanPacket.DefaultPort, bool near = false, int? ownPort = null)
    {
        if (_thread is not null) return _alive;
        (_port, _near) = (port, near);
        try
        {
            _socket = LanNet.Open(ownPort ?? port, near, out var onPort);
            OnPort = onPort;
        }
        catch (SocketException fault)
        {
            Error = fault.Message;
            return false;
        }

        _alive = true;
        _thread = new Thread(Run) { IsBackground = true, Name = GetType().Name };
        _thread.Start();
        return true;
    }

    /// <param name="wait">Milliseconds in which it may say good-bye.</param>
    public void Stop(int wait = 0)
    {
        _stop = true;
        if (wait > 0) _thread?.Join(wait);
    }

    /// <summary>Ten times a second, before what has come in is read.</summary>
    protected abstract void Turn();

    protected abstract void Hear(ReadOnlySpan<byte> packet, IPEndPoint sender);

    protected virtual void Leave() { }

    protected void SendAll(ReadOnlySpan<byte> packet)
    {
        foreach (var target in _targets) Send(packet, new IPEndPoint(target, _port));
    }

    protected void Send(ReadOnlySpan<byte> packet, IPEndPoint to)
    {
        try
        {
            _socket.SendTo(packet, to);
        }
        catch (SocketException)
        {
            // A network that is gone; others may hear it.
        }
    }

    private void Run()
    {
        try
        {
            for (var refreshAt = 0L; !_stop;)
            {
                if (Now >= refreshAt)
                {
                    refreshAt = Now + RefreshMs;
                    _targets.Clear();
                    _targets.AddRange(LanNet.Targets(_near, AsksGateways));
                    _alone = !_near && LanLink.OwnAddress() == LanLink.Nowhere;
                }

                Turn();
                Read();
            }

            Leave();
        }
        catch (Exception fault)
        {
            // Outside of the frame: left alone, it would end the whole game.
            Error = fault.Message;
        }
        finally
        {
            _alive = false;
            _socket.Dispose();
        }
    }

    private void Read()
    {
        try
        {
            // How many bytes wait says nothing: a datagram may have none, and would keep all behind it waiting.
            for (var left = MostAtOnce; left > 0 && !_stop && _socket.Poll(left == MostAtOnce ? PauseMicroseconds : 0, SelectMode.SelectRead); left--)
            {
                var length = _socket.ReceiveFrom(_heard, ref _sender);
                Hear(_heard.AsSpan(0, length), (IPEndPoint)_sender);
            }
        }
        catch (SocketException)
        {
            // Somebody has sent too much, or isn't there any more: no reason to stop listening. Rests, lest it fails a million times a second.
            Thread.Sleep(20);
        }
    }
}
