using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quellor.Engine;

/// <summary>A value with several fields that calls and replicated values can carry.</summary>
public interface INetworkRecord<TSelf> where TSelf : INetworkRecord<TSelf>
{
    void Write(NetWriter to);

    static abstract TSelf Read(NetReader from);
}

/// <summary>How one type travels: as an argument of a call or as a replicated value.</summary>
internal sealed class WireForm<T>(Action<NetWriter, T> write, Func<NetReader, T> read, int leastBytes)
{
    public static readonly WireForm<T> Known = WireForms.Find<T>();

    public Action<NetWriter, T> Write { get; } = write;

    public Func<NetReader, T> Read { get; } = read;

    /// <summary>The shortest form in bytes, by which the counts of arrays are judged.</summary>
    public int LeastBytes { get; } = leastBytes;
}

/// <summary>The table of types that can travel. Enums, arrays, records and tuples follow from it.</summary>
internal static partial class WireForms
{
    private static readonly object[] Table =
    [
        new WireForm<bool>      ((to, value) => to.Bool(value),        from => from.Bool(),        1),
        new WireForm<byte>      ((to, value) => to.Byte(value),        from => from.Byte(),        1),
        new WireForm<sbyte>     ((to, value) => to.Byte((byte)value),  from => (sbyte)from.Byte(), 1),
        new WireForm<short>     ((to, value) => to.PackedInt(value),   from => (short)from.PackedInt(),   1),
        new WireForm<ushort>    ((to, value) => to.PackedUInt(value),  from => (ushort)from.PackedUInt(), 1),
        new WireForm<int>       ((to, value) => to.PackedInt(value),   from => from.PackedInt(),   1),
        new WireForm<uint>      ((to, value) => to.PackedUInt(value),  from => from.PackedUInt(),  1),
        new WireForm<long>      ((to, value) => to.PackedLong(value),  from => from.PackedLong(),  1),
        new WireForm<ulong>     ((to, value) => to.PackedULong(value), from => from.PackedULong(), 1),
        new WireForm<float>     ((to, value) => to.Float(value),       from => from.Float(),       4),
        new WireForm<double>    ((to, value) => to.Double(value),      from => from.Double(),      8),
        new WireForm<Vector2>   ((to, value) => { to.Float(value.X); to.Float(value.Y); }, from => new Vector2(from.Float(), from.Float()), 8),
        new WireForm<Vector3>   ((to, value) => to.Vector(value),      from => from.Place(),       12),
        new WireForm<Quaternion>((to, value) => to.Rotation(value),    from => from.Rotation(),    16),
        new WireForm<ValueTuple>((_, _) => { },                        _ => default,               0),
        new WireForm<string>    ((to, value) => to.Text(value),        ReadWords,                  4),
        new WireForm<NetworkObject?>((to, value) => to.PackedULong(value.Live()?.ObjectId ?? 0), from => NetworkObject.Find(from.PackedULong()), 1),
    ];

    /// <summary>
    /// Words for others' screens, in one line: a hundred would cover all else. Without this sign no label takes them for an order to write them as large as a house.
    /// </summary>
    private static string ReadWords(NetReader from) => string.Concat(from.Text().Where(static letter => letter != '<' && !char.IsControl(letter)));

    public static WireForm<T> Find<T>()
    {
        foreach (var form in Table)
            if (form is WireForm<T> known) return known;
        var type = typeof(T);
        if (type.IsEnum) return Build<T>(nameof(OfEnum), type, Enum.GetUnderlyingType(type));
        if (type.IsArray) return Build<T>(nameof(OfArray), type.GetElementType()!);
        if (type.GetInterfaces().Any(one => one.IsGenericType && one.GetGenericTypeDefinition() == typeof(INetworkRecord<>))) return Build<T>(nameof(OfRecord), type);
        if (type.FullName!.StartsWith("System.ValueTuple")) return Build<T>(nameof(OfTuple), Items(type));
        throw new NotSupportedException($"{type} can't travel: use numbers, vectors, texts, arrays, tuples, network objects, or an {nameof(INetworkRecord<>)}.");
    }

    private static WireForm<T> Build<T>(string method, params Type[] types) =>
        (WireForm<T>)typeof(WireForms).GetMethod(method, types.Length, BindingFlags.Static | BindingFlags.NonPublic, null, [], null)!.MakeGenericMethod(types).Invoke(null, null)!;

    private static WireForm<TEnum> OfEnum<TEnum, TNumber>()
    {
        var number = WireForm<TNumber>.Known;
        // What has no name is nothing that anybody could act on. Flags come in any mixture.
        var named = typeof(TEnum).IsDefined(typeof(FlagsAttribute), inherit: false) ? null : ((TEnum[])Enum.GetValues(typeof(TEnum))).ToHashSet();
        return new WireForm<TEnum>(
            (to, value) => number.Write(to, Unsafe.As<TEnum, TNumber>(ref value)),
            from =>
            {
                var value = number.Read(from);
                var kind = Unsafe.As<TNumber, TEnum>(ref value);
                return named is null || named.Contains(kind) ? kind : default!;
            },
            number.LeastBytes);
    }

    /// <summary>A byte that tells whether there is an array, then the count and the items. Whoever receives it always has one, if only an empty one.</summary>
    private static WireForm<TItem[]?> OfArray<TItem>()
    {
        var item = WireForm<TItem>.Known;
        return new WireForm<TItem[]?>(
            (to, items) =>
            {
                to.Bool(items is not null);
                if (items is null) return;
                to.Int(items.Length);
                foreach (var one in items) item.Write(to, one);
            },
            from =>
            {
                if (!from.Bool()) return [];
                var items = new TItem[from.Count(item.LeastBytes)];
                for (var i = 0; i < items.Length; i++) items[i] = item.Read(from);
                return items;
            },
            1);
    }

    private static WireForm<TRecord> OfRecord<TRecord>() where TRecord : INetworkRecord<TRecord> =>
        new((to, value) => value.Write(to), TRecord.Read, 1);
}
