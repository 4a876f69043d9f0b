namespace Quellor.Engine;

/// <summary>
/// Messages of the game's own, known by name. Each session has a new one of these, so whoever keeps a reference sees by a
/// different object that it must register again.
/// </summary>
public sealed class NetworkMessages
{
    private readonly NetworkManager _manager;
    private readonly Dictionary<uint, Action<ulong, NetReader>> _readers = [];

    internal NetworkMessages(NetworkManager manager) => _manager = manager;

    /// <summary>The reader gets the sender's client number, as the transport knows it, and the payload. Another reader of that name is replaced.</summary>
    public void Register(string name, Action<ulong, NetReader> read) => _readers[StableHash.Of(name)] = read;

    public void Unregister(string name) => _readers.Remove(StableHash.Of(name));

    /// <summary>The host sends to a client, a client to the host (0). Large reliable messages travel in pieces.</summary>
    public void Send(string name, ulong client, NetWriter payload, Delivery delivery = Delivery.Reliable)
    {
        var remote = _manager.RemoteOf(client) ?? throw new InvalidOperationException($"There is no link to client {client}.");
        _manager.Tell(remote, Pack(name, payload), delivery);
    }

    /// <summary>To everyone this peer has a link to: for the host all clients, for a client the host.</summary>
    public void SendToAll(string name, NetWriter payload, Delivery delivery = Delivery.Reliable)
    {
        if (_manager.Remotes.Count == 0) return;
        var message = Pack(name, payload);
        foreach (var remote in _manager.Remotes)
            if (remote.Approved) _manager.Tell(remote, message, delivery);
    }

    /// <summary>Nobody may have registered yet on this side: then the message is meant for nobody.</summary>
    internal void Receive(ulong sender, NetReader from)
    {
        if (_readers.TryGetValue(from.UInt(), out var read)) read(sender, from);
    }

    private NetWriter Pack(string name, NetWriter payload)
    {
        var message = _manager.Open(Message.Named);
        message.UInt(StableHash.Of(name));
        message.Raw(payload.Written);
        return message;
    }
}
