namespace Quellor.Engine;

/// <summary>
/// Makes a scene object exist on every peer. Put it on the root of a template, and the host spawns one for all:
/// <c>template.Spawn(place).Get&lt;NetworkObject&gt;()!.Spawn()</c>. On an object that a scene builds it needs nothing more:
/// every peer builds the scene, and the host spawns what stands in it.
/// </summary>
public sealed class NetworkObject : Component
{
    private const int MostValues = 64;

    private NetworkObjects? _session;
    private NetworkComponent[] _parts = [];
    private ReplicatedField[] _values = [];
    private ulong _ownerWritten;
    private HashSet<ulong>? _formerOwners;

    /// <summary>Equal on every peer and never reused in a session; 0 before the spawn.</summary>
    public ulong ObjectId { get; private set; }

    /// <summary>The client that drives this object; 0 is the host.</summary>
    public ulong OwnerId { get; private set; }

    public bool IsSpawned { get; private set; }

    public bool IsOwner => OwnerId == NetworkManager.LocalId;

    /// <summary>The object that stands for its owner in the match.</summary>
    public bool IsPlayer { get; private set; }

    /// <summary>Place among the networked objects that the scene built, or -1.</summary>
    internal int SceneryIndex { get; set; } = -1;

    /// <summary>Made by the scene itself and not by what happens in it.</summary>
    internal bool BuiltWithScene { get; } = Scenes.IsBuilding;

    /// <summary>One bit for each value that changed since the last tick.</summary>
    internal ulong Touched { get; private set; }

    /// <summary>This process is the host of the session that the object is in.</summary>
    internal bool DecidedHere { get; private set; }

    internal ReadOnlySpan<NetworkComponent> Parts => _parts;

    internal NetworkTransform? Pose { get; private set; }

    /// <summary>The spawned object of this number, or null.</summary>
    public static NetworkObject? Find(ulong objectId) => NetworkManager.Current?.Objects.Find(objectId);

    /// <summary>
    /// Host only: from now on the object exists on every peer, with the replicated values it has. When this returns, all its
    /// components have had their spawn step here.
    /// </summary>
    public void Spawn(ulong owner = 0) => Spawn(owner, player: false);

    /// <summary>Spawns the object that stands for a client; <see cref="NetworkManager.PlayerOf"/> finds it.</summary>
    public void SpawnAsPlayer(ulong client) => Spawn(client, player: true);

    /// <summary>Host only: ends the object on every peer. It is destroyed with the end of the frame.</summary>
    public void Despawn()
    {
        if (!IsSpawned) return;
        if (!NetworkManager.Decides)
        {
            Log.Error($"[Net] \"{Name}\" can only be despawned by the host.");
            return;
        }

        NetworkManager.Current?.Objects.Remove(this);
        Object.Destroy();
    }

    /// <summary>Host only: lets another client drive the object.</summary>
    public void GiveTo(ulong client)
    {
        if (IsSpawned && client != OwnerId && NetworkManager.Decides) NetworkManager.Current!.Objects.Give(this, client);
    }

    /// <summary>The object's components and values are found, and take part from now on.</summary>
    internal void Bind(NetworkObjects session, ulong id, ulong owner, bool player)
    {
        _session = session;
        DecidedHere = NetworkManager.Decides;
        (ObjectId, OwnerId, IsPlayer) = (id, owner, player);
        _formerOwners = null;
        var parts = new List<NetworkComponent>();
        var values = new List<ReplicatedField>();
        Object.GetInChildren(parts, includeInactive: true);
        parts.RemoveAll(part => part.Object.GetInParents<NetworkObject>() != this);
        for (var i = 0; i < parts.Count; i++)
        {
            parts[i].PartIndex = i;
            NetworkType.Of(parts[i].GetType()).Collect(parts[i], values);
        }

        if (values.Count > MostValues) throw new InvalidOperationException($"\"{Name}\" has {values.Count} replicated values; {MostValues} is the most.");
        _parts = [.. parts];
        _values = [.. values];
        _ownerWritten = 0;
        for (var i = 0; i < _values.Length; i++)
        {
            _values[i].Index = i;
            if (_values[i].Writer == WrittenBy.Owner) _ownerWritten |= 1UL << i;
        }

        Pose = Object.Get<NetworkTransform>();
        Pose.Live()?.Forget();
    }

    /// <summary>Runs the spawn steps. From here on changed values are told to subscribers and to other peers.</summary>
    internal void Start()
    {
        IsSpawned = true;
        Object.BeforeEnd = Lose;
        foreach (var value in _values) value.Carrier = this;
        foreach (var part in _parts)
            if (IsSpawned) Guard(part, static one => one.TakeSpawned(), "OnSpawned");
    }

    /// <summary>Runs the despawn steps; the object goes on as an ordinary one, if it does.</summary>
    internal void Stop()
    {
        if (!IsSpawned) return;
        foreach (var part in _parts) Guard(part, static one => one.TakeDespawned(), "OnDespawned");
        IsSpawned = false;
        Object.BeforeEnd = null;
        Touched = 0;
        foreach (var value in _values) value.Carrier = null;
    }

    internal void ChangeOwner(ulong client)
    {
        var before = OwnerId;
        OwnerId = client;
        (_formerOwners ??= []).Add(before);
        Pose.Live()?.Forget();
        foreach (var part in _parts) Guard(part, one => one.TakeOwnerChanged(before), "OnOwnerChanged");
    }

    /// <summary>What such a client still says of the object may have crossed the news.</summary>
    internal bool WasOwnedBy(ulong client) => _formerOwners is not null && _formerOwners.Contains(client);

    internal void Touch(int index)
    {
        if (Touched == 0 && !_session!.Changed(this)) return;
        Touched |= 1UL << index;
    }

    internal void Settle() => Touched = 0;

    /// <summary>The changed values that one client needs: not those it wrote itself.</summary>
    internal ulong NewsFor(ulong client) => client == OwnerId ? Touched & ~_ownerWritten : Touched;

    /// <summary>The changed values that this peer tells the host.</summary>
    internal ulong NewsForHost => IsOwner ? Touched & _ownerWritten : 0;

    /// <summary>The values that differ from what a new object has.</summary>
    internal ulong Standing()
    {
        var mask = 0UL;
        for (var i = 0; i < _values.Length; i++)
            if (!_values[i].Untouched) mask |= 1UL << i;
        return mask;
    }

    internal void WriteValues(NetWriter to, ulong mask)
    {
        to.PackedULong(mask);
        for (; mask != 0; mask &= mask - 1) _values[BitOperations.TrailingZeroCount(mask)].Write(to);
    }

    /// <summary>Reads all values of a message before the first one changes.</summary>
    internal void ReadValues(NetReader from, bool fromOwner, bool announce)
    {
        var mask = from.PackedULong();
        if (_values.Length < MostValues && mask >> _values.Length != 0) throw new BadMessageException($"\"{Name}\" has no such value");
        if (fromOwner && (mask & ~_ownerWritten) != 0) throw new BadMessageException($"a value of \"{Name}\" that the host writes");
        for (var left = mask; left != 0; left &= left - 1) _values[BitOperations.TrailingZeroCount(left)].Read(from);
        from.Finish();
        for (var left = mask; left != 0; left &= left - 1)
        {
            var index = BitOperations.TrailingZeroCount(left);
            // The host passes on what an owner told it.
            if (fromOwner) Touch(index);
            _values[index].Accept(announce);
        }
    }

    private void Spawn(ulong owner, bool player)
    {
        if (IsSpawned) return;
        if (NetworkManager.Current is not { IsListening: true, IsServer: true } manager)
        {
            Log.Error($"[Net] \"{Name}\" can't be spawned: no session runs here as host.");
            return;
        }

        manager.Objects.Spawn(this, owner, player);
    }

    /// <summary>The object is about to be destroyed, by whomever.</summary>
    private void Lose() => NetworkManager.Current?.Objects.Remove(this);

    private static void Guard(NetworkComponent part, Action<NetworkComponent> step, string name)
    {
        try
        {
            step(part);
        }
        catch (Exception fault)
        {
            Log.Error($"[{part.GetType().Name}] {name} failed on \"{part.Object.Name}\": {fault}");
        }
    }
}
