namespace Quellor.Engine;

/// <summary>Which peers run a call. Only the host may address anyone but the host.</summary>
public enum SendTo
{
    /// <summary>Every client and the host itself, which runs it before <c>Send</c> returns.</summary>
    Everyone,

    /// <summary>Every peer but the host.</summary>
    Clients,

    /// <summary>The host; on the host itself it runs before <c>Send</c> returns.</summary>
    Host,

    /// <summary>The peer that drives the object.</summary>
    Owner,
}

/// <summary>Which clients the host lets make a call that is addressed to it.</summary>
public enum CallRight { Owner, Anyone }

/// <summary>
/// Something said once to the same component on other peers. Declare each as a static field; the order of the fields is their order on the wire:
/// <code>
/// private static readonly RemoteCall&lt;Crate, (float fuse, Vector3 from)&gt; Ignite = new(SendTo.Everyone, (crate, said) => crate.Burn(said.fuse, said.from));
/// public void IgniteRpc(float fuse, Vector3 from) => Ignite.Send(this, (fuse, from));
/// </code>
/// Reliable calls of one peer arrive in the order made, whatever objects they are made on, and before the values changed in the same tick.
/// </summary>
public abstract class RemoteCall(SendTo reach, Delivery delivery, CallRight right)
{
    private bool _complained;

    /// <summary>The client whose call is running now; 0 for the host's own.</summary>
    public static ulong Caller { get; private set; }

    internal SendTo Reach { get; } = reach;

    internal CallRight Right { get; } = right;

    internal string Name { get; private set; } = "";

    /// <summary>Place among the calls of its component's type.</summary>
    internal int Index { get; private set; } = -1;

    internal void Register(int index, string name) => (Index, Name) = (index, name);

    /// <summary>Reads the arguments, then runs the call.</summary>
    internal abstract void Receive(NetworkComponent on, NetReader from);

    internal void Receive(NetworkComponent on, NetReader from, ulong caller)
    {
        using (CalledBy(caller)) Receive(on, from);
    }

    /// <summary>The message to write the arguments into, or null when nobody else is to run this.</summary>
    private protected NetWriter? Open(NetworkComponent on, in Receivers to)
    {
        if (NetworkManager.Current is not { IsListening: true } manager || !on.IsSpawned)
        {
            Complain(on, "isn't spawned");
            return null;
        }

        if (manager.IsServer ? Reach == SendTo.Host : Reach != SendTo.Host)
        {
            if (!manager.IsServer) Complain(on, "isn't on the host, which alone may make this call");
            return null;
        }

        // The host takes whoever asks this for a cheat.
        if (!manager.IsServer && Right == CallRight.Owner && !on.IsOwner)
        {
            Complain(on, "is somebody else's");
            return null;
        }

        return manager.OpenCall(this, on, to);
    }

    private protected void Close(NetworkComponent on, in Receivers to) => NetworkManager.Current!.CloseCall(this, on, to, delivery);

    private protected bool RunsHere(NetworkComponent on, in Receivers to) => on.IsSpawned && NetworkManager.Decides && to.Includes(0) && Reach switch
    {
        SendTo.Everyone or SendTo.Host => true,
        SendTo.Owner => on.IsOwner,
        _ => false,
    };

    internal static CallerScope CalledBy(ulong client)
    {
        var scope = new CallerScope(Caller);
        Caller = client;
        return scope;
    }

    private void Complain(NetworkComponent on, string why)
    {
        if (!_complained) Log.Warn($"[Net] {on.GetType().Name}.{Name} was called on \"{on.Name}\", which {why}.");
        _complained = true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Caller = 0;

    internal readonly ref struct CallerScope(ulong before)
    {
        public void Dispose() => Caller = before;
    }
}

/// <inheritdoc cref="RemoteCall"/>
/// <typeparam name="TOn">The component that declares the call and runs it on the other end.</typeparam>
/// <typeparam name="TSaid">One argument, or a tuple of up to eight.</typeparam>
/// <param name="right">For calls to the host: which clients may make it.</param>
public class RemoteCall<TOn, TSaid>(SendTo reach, Action<TOn, TSaid> run, Delivery delivery = Delivery.Reliable, CallRight right = CallRight.Owner)
    : RemoteCall(reach, delivery, right) where TOn : NetworkComponent
{
    /// <param name="only">The one client that is to run it, of those it is meant for.</param>
    /// <param name="except">A client that isn't to run it.</param>
    public void Send(TOn on, TSaid said, ulong? only = null, ulong? except = null)
    {
        var to = new Receivers(only, except);
        if (Open(on, to) is { } message)
        {
            message.Put(said);
            Close(on, to);
        }

        if (!RunsHere(on, to)) return;
        using (CalledBy(0)) run(on, said);
    }

    /// <summary>Reads everything before anything runs, so that a broken message changes nothing.</summary>
    internal sealed override void Receive(NetworkComponent on, NetReader from)
    {
        var said = from.Take<TSaid>();
        from.Finish();
        run((TOn)on, said);
    }
}

/// <summary>A call without arguments.</summary>
public sealed class RemoteCall<TOn>(SendTo reach, Action<TOn> run, Delivery delivery = Delivery.Reliable, CallRight right = CallRight.Owner)
    : RemoteCall<TOn, ValueTuple>(reach, (on, _) => run(on), delivery, right) where TOn : NetworkComponent
{
    public void Send(TOn on, ulong? only = null, ulong? except = null) => Send(on, default, only, except);
}

/// <summary>Narrows a call down to one client, or leaves one out.</summary>
internal readonly record struct Receivers(ulong? Only, ulong? Except)
{
    public bool Includes(ulong client) => (Only is null || Only == client) && Except != client;
}
