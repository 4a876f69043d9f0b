namespace Quellor.Engine;

/// <summary>What the manager does in each frame, and what it makes of what comes in.</summary>
public sealed partial class NetworkManager : ITransportEvents
{
    /// <summary>Whoever connects must say hello within this time.</summary>
    private const double LongestSilence = 5;

    private const int MostRemotes = 16;

    private readonly NetWriter _message = new(1024);
    private readonly NetReader _reader = new();

    /// <summary>Logged once each.</summary>
    private readonly HashSet<string> _faults = [];

    void ITransportEvents.Connected(int link)
    {
        var remote = new Remote(_transport, link);
        if (_remotes.Count >= MostRemotes && _remotes.Find(static remote => !remote.Approved) is { } silent) Dismiss(silent, "silent", tell: true);
        if (_remotes.Count >= MostRemotes)
        {
            _transport.Disconnect(link, "full");
            return;
        }

        _remotes.Add(remote);
        if (!IsServer) SayHello(remote);
    }

    void ITransportEvents.Received(int link, byte[] data, int start, int length)
    {
        if (LinkedBy(link) is not { } remote) return;
        try
        {
            _reader.Open(data, start, length);
            while (_reader.Left > 0 && _remotes.Contains(remote))
            {
                var size = (int)_reader.PackedUInt();
                remote.Traffic.Book(size);
                var outer = _reader.Enter(size);
                TakeGuarded(remote);
                _reader.Leave(outer);
            }
        }
        catch (BadMessageException fault)
        {
            Drop(remote, fault.Message);
        }
    }

    void ITransportEvents.Disconnected(int link, string reason)
    {
        if (IsServer)
        {
            if (LinkedBy(link) is { } remote) Dismiss(remote, reason, tell: false);
        }
        else if (IsListening && !_stopping)
        {
            Lose(reason);
        }
    }

    void ITransportEvents.Failed(string why)
    {
        if (!IsListening) return;
        Log.Error($"[Net] The transport failed: {why}");
        Event.Raise(TransportFailed, nameof(TransportFailed));
        if (!IsServer) Shutdown();
        else
            foreach (var remote in _remotes.ToArray()) Dismiss(remote, "transport", tell: false);
    }

    /// <summary>Begins a message. Spawns that wait are told first, so that whatever is said finds its object.</summary>
    internal NetWriter Open(Message kind)
    {
        if (kind != Message.Spawn) Objects.Announce();
        _message.Clear();
        _message.Byte((byte)kind);
        return _message;
    }

    internal void Tell(Remote remote, NetWriter message, Delivery delivery = Delivery.Reliable) => remote.Add(message.Written, delivery);

    /// <summary>To every client that has the scene.</summary>
    internal void Tell(NetWriter message)
    {
        foreach (var remote in _remotes)
            if (remote.Watches) Tell(remote, message);
    }

    internal NetWriter? OpenCall(RemoteCall call, NetworkComponent on, in Receivers to)
    {
        var anyone = false;
        foreach (var remote in _remotes) anyone |= IsMeant(remote, call, on, to);
        if (!anyone) return null;
        var message = Open(Message.Call);
        message.PackedULong(on.ObjectId);
        message.Byte((byte)on.PartIndex);
        message.Byte((byte)call.Index);
        return message;
    }

    internal void CloseCall(RemoteCall call, NetworkComponent on, in Receivers to, Delivery delivery)
    {
        foreach (var remote in _remotes)
            if (IsMeant(remote, call, on, to)) Tell(remote, _message, delivery);
    }

    /// <summary>The message to write what is said into, or null when nobody else is to hear it.</summary>
    internal NetWriter? OpenAnnouncement(Announcement said)
    {
        if (!_remotes.Exists(remote => Hears(remote, said))) return null;
        var message = Open(Message.Announcement);
        message.UInt(said.Hash);
        return message;
    }

    internal void CloseAnnouncement(Announcement said, Delivery delivery, ulong? only)
    {
        foreach (var remote in _remotes)
            if (Hears(remote, said) && (!IsServer || (only ?? remote.ClientId) == remote.ClientId)) Tell(remote, _message, delivery);
    }

    private static bool Hears(Remote remote, Announcement said) => remote.Watches || (said.Anywhere && remote.Approved);

    /// <summary>Ends the link to somebody who doesn't play by the rules.</summary>
    internal void Drop(Remote remote, string why)
    {
        var who = !IsServer ? "The host" : remote.Approved ? $"Client {remote.ClientId}" : "A stranger";
        Log.Warn($"[Net] {who} was dropped: {why}.");
        if (IsServer)
        {
            Dismiss(remote, BadMessage, tell: true);
        }
        else
        {
            _transport.Disconnect(remote.Link, BadMessage);
            Lose(BadMessage);
        }
    }

    /// <summary>A message that our own code fails on is our fault, not the sender's: the next one is taken all the same.</summary>
    private void TakeGuarded(Remote remote)
    {
        try
        {
            Take(remote, _reader);
        }
        catch (Exception fault) when (fault is not BadMessageException)
        {
            if (_faults.Add(fault.ToString())) Log.Error($"[Net] A message couldn't be dealt with: {fault}");
        }
    }

    private bool IsMeant(Remote remote, RemoteCall call, NetworkComponent on, in Receivers to) =>
        !IsServer || (remote.Watches && to.Includes(remote.ClientId) && (call.Reach != SendTo.Owner || remote.ClientId == on.OwnerId));

    private Remote? LinkedBy(int link)
    {
        foreach (var remote in _remotes)
            if (remote.Link == link) return remote;
        return null;
    }

    /// <summary>Client: the host is gone. What it left us is gone with the end of the frame.</summary>
    private void Lose(string reason)
    {
        DisconnectReason = reason;
        Shutdown();
        Event.Raise(ClientDisconnected, LocalClientId, nameof(ClientDisconnected));
    }

    private void Receive()
    {
        if (!_transport.IsOpen) return;
        _transport.Receive();
        if (_remotes.Count == 0) return;
        for (var i = _remotes.Count - 1; i >= 0; i--)
            if (IsServer && !_remotes[i].Approved && Clock.RealTime - _remotes[i].ConnectedAt > LongestSilence) Dismiss(_remotes[i], "silent", tell: true);
        if (IsServer) Poses.Show();
    }

    /// <summary>After the updates, as the host's own agents: whoever fires has aimed at the last picture, and in long frames a runner would be gone from there.</summary>
    private void ShowHosts()
    {
        if (!IsServer && _remotes.Count > 0) Poses.Show();
    }

    private void Send()
    {
        if (!IsListening) return;
        if (_remotes.Count > 0)
        {
            Objects.Announce();
            // A hair of tolerance: every second of 60 frames a second is a tick.
            if (Clock.RealTime > _nextTick - 0.001)
            {
                _nextTick = Math.Max(_nextTick + 1.0 / TicksPerSecond, Clock.RealTime);
                Objects.TellChanges();
                Poses.Tell();
            }

            FlushAll();
        }

        if (_stopping) End();
    }

    private void FlushAll()
    {
        foreach (var remote in _remotes) remote.Flush();
        _transport.Flush();
    }

    /// <summary>The program ends: nobody will step the transport any more, so the good-byes get their moment here. One that is lost is said again.</summary>
    private void Quit()
    {
        if (!IsListening) return;
        End();
        for (var left = 70; left > 0 && _transport.IsOpen; left--)
        {
            Thread.Sleep(10);
            _transport.Receive();
        }
    }

    [LoadHook(LoadPhase.CodeLoaded, -100)]
    internal static void JoinFrame()
    {
        Loop.On(FramePhase.NetworkIn, "Network", () => Current?.Receive());
        Loop.On(FramePhase.Navigation, "Network", () => Current?.ShowHosts());
        Loop.On(FramePhase.NetworkOut, "Network", () => Current?.Send());
        Loop.On(FramePhase.Quit, "Network", () => Current?.Quit());
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        if (Current is { IsListening: true } manager) manager.End();
        Current = null;
        Created = null;
    }
}
