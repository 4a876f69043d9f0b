using System.Reflection;

namespace Quellor.Engine;

/// <summary>
/// What a component type shares with its twins on other peers: its replicated fields and its calls, each in declaration order,
/// those of base types first.
/// </summary>
internal sealed class NetworkType
{
    private static readonly Dictionary<Type, NetworkType> Known = [];
    private static uint? _hashOfAll;

    private readonly FieldInfo[] _values;

    private NetworkType(Type type)
    {
        var fields = Lineage(type).SelectMany(one => one.GetFields(
            BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .OrderBy(field => field.MetadataToken)).ToList();
        _values = [.. fields.Where(field => !field.IsStatic && field.FieldType.IsSubclassOf(typeof(ReplicatedField)))];
        var calls = fields.Where(field => field.IsStatic && field.FieldType.IsSubclassOf(typeof(RemoteCall))).ToList();
        Calls = [.. calls.Select(field => (RemoteCall)field.GetValue(null)!)];
        for (var i = 0; i < Calls.Length; i++) Calls[i].Register(i, calls[i].Name);
        Description = $"{type.Name}: {string.Join(", ", _values.Select(Describe).Concat(calls.Select(Describe)))}";
    }

    public RemoteCall[] Calls { get; }

    /// <summary>Everything that two peers must agree on to understand each other, as one line.</summary>
    public string Description { get; }

    public static NetworkType Of(Type type)
    {
        if (!Known.TryGetValue(type, out var found)) Known[type] = found = new NetworkType(type);
        return found;
    }

    /// <summary>Appends the component's replicated fields, named.</summary>
    public void Collect(NetworkComponent component, List<ReplicatedField> values)
    {
        foreach (var field in _values)
        {
            var value = (ReplicatedField)field.GetValue(component)!;
            value.Name = field.Name;
            values.Add(value);
        }
    }

    /// <summary>
    /// A number that differs when two peers would misread each other: over all networked components, their fields and calls,
    /// what is announced, and the templates to spawn from.
    /// </summary>
    public static uint HashOfAll => _hashOfAll ??= ComputeHash();

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _hashOfAll = null;

    private static uint ComputeHash()
    {
        var types = LoadHooks.Assemblies.SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(NetworkComponent)) && !type.IsAbstract && !type.ContainsGenericParameters)
            .Select(type => Of(type).Description)
            .Concat(LoadHooks.Assemblies.SelectMany(Announcement.FindAll))
            .Concat(Templates.All.Select(template => template.Name))
            .Order(StringComparer.Ordinal);
        return StableHash.Of(string.Join("\n", types));
    }

    private static IEnumerable<Type> Lineage(Type type) =>
        type == typeof(NetworkComponent) || type.BaseType is null ? [] : [.. Lineage(type.BaseType), type];

    private static string Describe(FieldInfo field) =>
        $"{field.Name} {field.FieldType.Name}<{string.Join(",", field.FieldType.GetGenericArguments().Select(one => one.ToString()))}>";
}
