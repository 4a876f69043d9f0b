using System.Reflection;

namespace Quellor.Engine;

/// <summary>
/// Something said once that belongs to no object: it arrives whatever has become of whoever gave rise to it, a blast after its thrower is
/// gone. Declare each as a static field of any class, which need not exist on the other end:
/// <code>
/// private static readonly Announcement&lt;(int id, Vector3 at)&gt; Burst = new(SendTo.Everyone, said => Bottle.ShowBurst(said.id, said.at));
/// </code>
/// It keeps its place among the calls of its sender, and <see cref="RemoteCall.Caller"/> tells who that was.
/// </summary>
/// <param name="name">Unlike any other's. Unless it is given, it is that of the class and the field.</param>
/// <param name="anywhere">Clients hear it also while they are on their way into the host's scene.</param>
public abstract class Announcement(SendTo reach, string? name, bool anywhere)
{
    private static readonly Dictionary<uint, Announcement> Known = [];
    private static readonly Dictionary<Assembly, string[]> Searched = [];

    internal SendTo Reach { get; } = reach != SendTo.Owner ? reach : throw new ArgumentException("Nobody owns an announcement.");

    internal string Name { get; private set; } = name ?? "";

    internal bool Anywhere { get; } = anywhere;

    internal uint Hash { get; private set; }

    internal static Announcement? Find(uint hash) => Known.GetValueOrDefault(hash);

    /// <summary>Makes those of this assembly known, and describes each in a line.</summary>
    internal static string[] FindAll(Assembly assembly)
    {
        if (Searched.TryGetValue(assembly, out var found)) return found;
        var fields =
            from type in assembly.GetTypes()
            where !type.ContainsGenericParameters
            from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            where field.FieldType.IsSubclassOf(typeof(Announcement))
            select field;
        return Searched[assembly] = [.. fields.Select(field => ((Announcement)field.GetValue(null)!).Register(field))];
    }

    /// <summary>Reads what was said, then runs it.</summary>
    internal abstract void Receive(NetReader from, ulong caller);

    private string Register(FieldInfo field)
    {
        if (Name.Length == 0) Name = $"{field.DeclaringType!.FullName}.{field.Name}";
        Hash = StableHash.Of(Name);
        if (!Known.TryAdd(Hash, this)) throw new InvalidOperationException($"Two announcements are named \"{Name}\".");
        return $"{Name}: {string.Join(",", field.FieldType.GetGenericArguments().Select(one => one.ToString()))}";
    }
}

/// <inheritdoc cref="Announcement"/>
/// <typeparam name="TSaid">One argument, or a tuple of up to eight.</typeparam>
public sealed class Announcement<TSaid>(SendTo reach, Action<TSaid> run, Delivery delivery = Delivery.Reliable, string? name = null, bool anywhere = false)
    : Announcement(reach, name, anywhere)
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
                manager.CloseAnnouncement(this, delivery, only);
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
