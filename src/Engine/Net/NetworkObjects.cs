namespace Quellor.Engine;

/// <summary>
/// All spawned objects of a session, in the order they were spawned. On the host it tells clients what appears, changes and goes;
/// on a client it follows.
/// </summary>
internal sealed class NetworkObjects(NetworkManager manager)
{
    private readonly List<NetworkObject> _all = [];
    private readonly Dictionary<ulong, NetworkObject> _byId = [];

    /// <summary>Spawned here, not told yet: a spawn leaves with the first message that follows it, so that it carries what was set meanwhile.</summary>
    private readonly List<NetworkObject> _unannounced = [];
    private readonly List<NetworkObject> _changed = [];
    private ulong _lastId;

    public Items<NetworkObject> All => new(_all);

    public NetworkObject? Find(ulong id) => _byId.GetValueOrDefault(id);

    /// <summary>True for numbers that were given out, also when their object is gone: a message may have crossed its end.</summary>
    public bool WasKnown(ulong id) => id > 0 && id <= _lastId;

    public void Spawn(NetworkObject target, ulong owner, bool player)
    {
        Add(target, ++_lastId, owner, player);
        if (manager.HasWatchers) _unannounced.Add(target);
        target.Start();
    }

    public void Give(NetworkObject target, ulong client)
    {
        if (manager.HasWatchers)
        {
            var message = manager.Open(Message.Owner);
            message.PackedULong(target.ObjectId);
            message.PackedULong(client);
            manager.Tell(message);
        }

        target.ChangeOwner(client);
    }

    /// <summary>The object ends here and, on the host, everywhere.</summary>
    public void Remove(NetworkObject target)
    {
        if (!_byId.Remove(target.ObjectId)) return;
        target.Stop();
        _all.Remove(target);
        _changed.Remove(target);
        if (_unannounced.Remove(target) || !manager.IsServer || !manager.HasWatchers) return;
        var message = manager.Open(Message.Despawn);
        message.PackedULong(target.ObjectId);
        manager.Tell(message);
    }

    /// <summary>Notes a changed object for the next tick. False when nobody is there to be told.</summary>
    public bool Changed(NetworkObject target)
    {
        if (!manager.HasWatchers) return false;
        _changed.Add(target);
        return true;
    }

    public void Announce()
    {
        if (_unannounced.Count == 0) return;
        // Emptied first: writing the messages asks for announcements again.
        var news = _unannounced.ToArray();
        _unannounced.Clear();
        foreach (var target in news)
        {
            if (CanBeMadeElsewhere(target)) manager.Tell(Describe(target));
            target.Settle();
            _changed.Remove(target);
        }
    }

    /// <summary>Once a tick: every changed value, to everyone who didn't write it.</summary>
    public void TellChanges()
    {
        foreach (var target in _changed)
        {
            if (manager.IsServer)
            {
                foreach (var remote in manager.Remotes)
                    if (remote.Watches) TellChanges(target, remote, target.NewsFor(remote.ClientId));
            }
            else if (manager.Remotes.Count > 0)
            {
                TellChanges(target, manager.Remotes[0], target.NewsForHost);
            }

            target.Settle();
        }

        _changed.Clear();
    }

    /// <summary>A client that has just loaded the scene learns of everything in it.</summary>
    public void Show(Remote remote)
    {
        Announce();
        foreach (var target in _all)
            if (CanBeMadeElsewhere(target)) manager.Tell(remote, Describe(target));
        manager.Tell(remote, manager.Open(Message.Synchronised));
    }

    /// <summary>Client: an object has appeared on the host.</summary>
    public void Appear(NetReader from)
    {
        var id = from.PackedULong();
        var owner = from.PackedULong();
        var player = from.Bool();
        var scenery = from.PackedInt();
        var template = scenery < 0 ? from.UInt() : 0;
        var position = from.Stand();
        var rotation = from.Rotation();
        // The first of two would outlive the session.
        if (Find(id) is not null) throw new BadMessageException($"object {id} appeared twice");
        var target = scenery < 0 ? Make(template, position, rotation) : NetworkScenery.At(scenery);
        if (target is null || target.IsSpawned) throw new BadMessageException($"object {id} appeared, which this peer can't make");
        if (TimedPose.Differ(target.Transform, position, rotation)) target.Transform.SetPose(position, rotation);
        _lastId = Math.Max(_lastId, id);
        Add(target, id, owner, player);
        target.ReadValues(from, fromOwner: false, announce: false);
        target.Start();
    }

    /// <summary>Client: an object is gone on the host.</summary>
    public void Vanish(ulong id)
    {
        if (Find(id) is not { } target) return;
        Remove(target);
        target.Object.Destroy();
    }

    /// <summary>Host: a client is gone, and what it drove goes too. What the scene built returns to the host.</summary>
    public void RemoveOf(ulong client)
    {
        foreach (var target in _all.ToArray())
        {
            if (target.OwnerId != client) continue;
            if (target.SceneryIndex >= 0) Give(target, 0);
            else target.Despawn();
        }
    }

    /// <summary>The session ends. What the scene built stays; the rest goes with its session.</summary>
    public void Clear()
    {
        foreach (var target in _all.ToArray())
        {
            if (!_byId.ContainsKey(target.ObjectId)) continue;
            Remove(target);
            if (target.SceneryIndex < 0) target.Object.Destroy();
        }
    }

    private static NetworkObject? Make(uint template, Vector3 position, Quaternion rotation) =>
        Templates.Find(template)?.Spawn(position, rotation).Get<NetworkObject>();

    private void Add(NetworkObject target, ulong id, ulong owner, bool player)
    {
        target.Bind(this, id, owner, player);
        _all.Add(target);
        _byId[id] = target;
    }

    private static bool CanBeMadeElsewhere(NetworkObject target)
    {
        if (target.SceneryIndex >= 0 || target.Object.Template is not null) return true;
        Log.Error($"[Net] \"{target.Name}\" comes neither from a template nor from the scene's builder: partners can't see it.");
        return false;
    }

    private NetWriter Describe(NetworkObject target)
    {
        var message = manager.Open(Message.Spawn);
        message.PackedULong(target.ObjectId);
        message.PackedULong(target.OwnerId);
        message.Bool(target.IsPlayer);
        message.PackedInt(target.SceneryIndex);
        if (target.SceneryIndex < 0) message.UInt(target.Object.Template!.Hash);
        message.Vector(target.Transform.Position);
        message.Rotation(target.Transform.Rotation);
        target.WriteValues(message, target.Standing());
        return message;
    }

    private void TellChanges(NetworkObject target, Remote remote, ulong mask)
    {
        if (mask == 0) return;
        var message = manager.Open(Message.Values);
        message.PackedULong(target.ObjectId);
        target.WriteValues(message, mask);
        manager.Tell(remote, message);
    }
}
