using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quellor.Benchmarks;

/// <summary>
/// All that the static fields of engine, game and content reach, counted by type. Whatever grows there from match to match is held by
/// somebody.
/// </summary>
internal sealed class HeapCensus
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Items of an array that counts by its size.</summary>
    private const int Large = 1000;

    private static HeapCensus? _last;
    private static readonly Dictionary<Type, FieldInfo[]> Fields = [];
    private static readonly Dictionary<Type, bool> Leaves = [];
    private static readonly Assembly[] Ours = [typeof(Loop).Assembly, typeof(GameSession).Assembly, typeof(Content.ContentRoot).Assembly];

    /// <summary>Each object, with the one that led to it and the name of the field.</summary>
    private readonly Dictionary<object, (object? Holder, string Field)> _known = new(ReferenceEqualityComparer.Instance);

    private readonly Queue<object> _open = new();

    public HeapCensus()
    {
        foreach (var type in Ours.SelectMany(assembly => assembly.GetTypes()))
            if (!type.ContainsGenericParameters) AddStatics(type);
        while (_open.TryDequeue(out var next)) Walk(next, next);
        foreach (var thing in _known.Keys)
        {
            Types[thing.GetType()] = Types.GetValueOrDefault(thing.GetType()) + 1;
            if (thing is Delegate) Callbacks++;
            if (thing is Array { Length: >= Large } items && items.GetType().GetElementType() is { IsValueType: true })
            {
                var (held, size) = (WayTo(thing), SizeOf(items));
                var root = held.Split(" > ")[0];
                var (bytes, largest, example) = LargeBy.GetValueOrDefault(root, (0, 0, ""));
                LargeBy[root] = (bytes + size, Math.Max(largest, size), size > largest ? held : example);
            }

            if (thing is not EngineObject one) continue;
            Objects++;
            if (!one.Destroyed) continue;
            Gone++;
            var way = WayTo(thing);
            var field = way.Split(" > ")[0];
            var (count, shortest) = GoneBy.GetValueOrDefault(field, (0, way));
            GoneBy[field] = (count + 1, way.Length < shortest.Length ? way : shortest);
        }

        // It must not itself hold what it has counted.
        _known.Clear();
        _known.TrimExcess();
    }

    public Dictionary<Type, int> Types { get; } = [];

    /// <summary>Of the engine. Plain ones belong to caches, too, which may grow up to their limits.</summary>
    public int Objects { get; }

    /// <summary>Listeners, and all else that waits to be called.</summary>
    public int Callbacks { get; }

    /// <summary>Destroyed, and held all the same.</summary>
    public int Gone { get; }

    /// <summary>The same by the static field that holds them, with the shortest way from there to one of them.</summary>
    public Dictionary<string, (int Count, string Way)> GoneBy { get; } = [];

    /// <summary>Bytes of pictures, recordings and other large arrays, by the static field that holds them, with the way to the largest.</summary>
    public Dictionary<string, (long Bytes, long Largest, string Way)> LargeBy { get; } = [];

    /// <summary>Tells what has come since the last call, here or in a partner's copy of the game.</summary>
    public static void Compare()
    {
        var now = new HeapCensus();
        if (_last is { } before)
        {
            Console.WriteLine("In the partner's copy:");
            now.PrintGrowth(before, 12);
        }

        _last = now;
    }

    /// <summary>Whom <paramref name="before"/> had fewer of.</summary>
    public void PrintGrowth(HeapCensus before, int most)
    {
        foreach (var (type, count) in Types.OrderByDescending(pair => pair.Value - before.Types.GetValueOrDefault(pair.Key)).Take(most))
            if (count > before.Types.GetValueOrDefault(type)) Console.WriteLine($"{count - before.Types.GetValueOrDefault(type)} more of {type} ({count})");
        foreach (var (field, (bytes, largest, way)) in LargeBy.OrderByDescending(pair => pair.Value.Bytes - before.LargeBy.GetValueOrDefault(pair.Key).Bytes).Take(most))
        {
            var more = bytes - before.LargeBy.GetValueOrDefault(field).Bytes;
            if (more > 1 << 16) Console.WriteLine($"{more / 1048576f:0.0} MB more in {field} ({bytes / 1048576f:0.0}), {largest / 1048576f:0.0} of them in {way}");
        }

        foreach (var (count, way) in GoneBy.Values.OrderByDescending(static held => held.Count).Take(most)) Console.WriteLine($"{count} destroyed: {way}");
    }

    private static long SizeOf(Array items) =>
        (long)items.Length * (int)typeof(Unsafe).GetMethod(nameof(Unsafe.SizeOf))!.MakeGenericMethod(items.GetType().GetElementType()!).Invoke(null, null)!;

    private string WayTo(object thing)
    {
        var way = "";
        for (object? at = thing; at is not null;)
        {
            var (holder, field) = _known[at];
            way = $" > {field}: {at.GetType().Name}{way}".Replace("k__BackingField", "");
            at = holder;
        }

        return way[3..];
    }

    private void AddStatics(Type type)
    {
        foreach (var field in type.GetFields(Own | BindingFlags.Static))
            if (!field.IsLiteral && !IsLeaf(field.FieldType)) Add(field.GetValue(null), null, $"{type.Name}.{field.Name}");
    }

    private void Add(object? thing, object? holder, string field)
    {
        if (thing is null or MemberInfo or Assembly or Module or Thread) return;
        if (thing is ValueType) Walk(thing, holder, field + ".");
        else if (_known.TryAdd(thing, (holder, field)) && !IsLeaf(thing.GetType())) _open.Enqueue(thing);
    }

    /// <param name="holder">The object on the heap: a struct is a part of it.</param>
    private void Walk(object thing, object? holder, string before = "")
    {
        if (thing is Array items)
        {
            foreach (var item in items) Add(item, holder, "[]");
            return;
        }

        foreach (var field in FieldsOf(thing.GetType())) Add(field.GetValue(thing), holder, before + field.Name);
    }

    private static FieldInfo[] FieldsOf(Type type)
    {
        if (Fields.TryGetValue(type, out var known)) return known;
        List<FieldInfo> found = [];
        for (var at = type; at is not null; at = at.BaseType) found.AddRange(at.GetFields(Own | BindingFlags.Instance).Where(field => !IsLeaf(field.FieldType)));
        return Fields[type] = [.. found];
    }

    /// <summary>True for what can't lead any further.</summary>
    private static bool IsLeaf(Type type)
    {
        if (Leaves.TryGetValue(type, out var known)) return known;
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type.IsFunctionPointer || type.IsByRefLike) return Leaves[type] = true;
        if (type.IsArray) return Leaves[type] = type.GetElementType() is { IsValueType: true } or { IsPointer: true } && IsLeaf(type.GetElementType()!);
        return Leaves[type] = type.IsValueType && FieldsOf(type).Length == 0;
    }
}
