namespace Quellor.Engine;

/// <summary>
/// Something said once that belongs to no object: it arrives whatever has become of whoever gave rise to it, a blast after its thrower is
/// gone. Declare each as a static field of a <see cref="NetworkComponent"/>, which need not exist:
/// <code>
/// private static readonly Announcement&lt;(int id, Vector3 at)&gt; Burst = new(SendTo.Everyone, said => Bottle.ShowBurst(said.id, said.at));
/// </code>
/// It keeps its place among the calls of its sender, and <see cref="RemoteCall.Caller"/> tells who that was.
/// </summary>
public abstract class Announcement(SendTo reach)
{
    private static readonly Dictionary<uint, Announcement> Known = [];

    internal SendTo Reach { get; } = reach != SendTo.Owner ? reach : throw new ArgumentException("Nobody owns an announcement.");

    internal string Name { get; private set; } = "";

    internal uint Hash { get; private set; }

    internal static Announcement? Find(uint hash) => Known.GetValueOrDefault(hash);

    internal void Register(string name)
    {
        (Name, Hash) = (name, StableHash.Of(name));
        Known[Hash] = this;
    }

    /// <summary>Reads what was said, then runs it.</summary>
    internal abstract void Receive(NetReader from, ulong caller);
}

/// <inheritdoc cref="Announcement"/>
/// <typeparam name="TSaid">One argument, or a tuple of up to eight.</typeparam>
public sealed class Announcement<TSaid>(SendTo reach, Action<TSaid> run, Delivery delivery = Delivery.Reliable) : Announcement(reach)
{
    /// <summary>The host speaks to clients and to itself, a client to the host.</summary>
    /// <param name="only">The one client that is to hear it.</param>
    public void Send(TSaid said, ulong? only = null)
    {
        if (NetworkManager.Current is { IsListening: true } manager && manager.IsServer == (Reach != SendTo.Host))
        {
            if (manager.OpenAnnouncement(this) is { } message)
            {
                message.Put(said);
                manager.CloseAnnouncement(delivery, only);
            }
        }

        if (NetworkManager.Decides && Reach != SendTo.Clients && only is null or 0) Run(said, 0);
    }

    internal override void Receive(NetReader from, ulong caller)
    {
        var said = from.Take<TSaid>();
        from.Finish();
        Run(said, caller);
    }

    private void Run(TSaid said, ulong caller)
    {
        using (RemoteCall.CalledBy(caller)) run(said);
    }
}
