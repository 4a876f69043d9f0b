namespace Quellor.Engine;

/// <summary>
/// Behaviour that exists on every peer. Give it <see cref="Replicated{T}"/> fields for what all should know and static
/// <see cref="RemoteCall"/> fields for what is said once. Its object carries a <see cref="NetworkObject"/>.
/// </summary>
public abstract class NetworkComponent : Component
{
    private NetworkObject? _networkObject;

    /// <summary>The networked object this belongs to: on this scene object or above it.</summary>
    [Live]
    public NetworkObject? NetworkObject => _networkObject.Exists() ? _networkObject : _networkObject = Object.GetInParents<NetworkObject>();

    public bool IsSpawned => NetworkObject is { IsSpawned: true };

    /// <summary>This process decides: it is the host, or no session runs at all.</summary>
    public bool IsServer => NetworkManager.Decides;

    /// <summary>This process drives the object. Without a session it drives everything.</summary>
    public bool IsOwner => OwnerId == NetworkManager.LocalId;

    /// <summary>The client that drives the object; 0 is the host.</summary>
    public ulong OwnerId => NetworkObject?.OwnerId ?? 0;

    /// <summary>The object's number, equal on every peer and never reused in a session; 0 before it is spawned.</summary>
    public ulong ObjectId => NetworkObject?.ObjectId ?? 0;

    /// <summary>
    /// The object is known to all peers from now on, and its replicated values hold what they had there.
    /// This may be before or after the component's first frame.
    /// </summary>
    protected virtual void OnSpawned() { }

    /// <summary>Once for each <see cref="OnSpawned"/>, while everything still exists. Undo there what was done here.</summary>
    protected virtual void OnDespawned() { }

    protected virtual void OnOwnerChanged(ulong before) { }

    /// <summary>Place among the components of its networked object.</summary>
    internal int PartIndex { get; set; }

    internal void TakeSpawned() => OnSpawned();

    internal void TakeDespawned() => OnDespawned();

    internal void TakeOwnerChanged(ulong before) => OnOwnerChanged(before);
}
