using System.Collections;
using System.Reflection;

namespace Quellor.Engine;

/// <summary>Remembers owners, and can forget those that were destroyed.</summary>
internal interface IRemembersOwners
{
    void ForgetGone();
}

/// <summary>
/// What static fields still hold of things that have ended: one forgotten hit would keep a whole match in memory. Whatever was destroyed reads
/// as missing anyway, so nobody notices when it is gone for good. Swept after each scene, and now and then during long ones.
/// </summary>
internal static class Leftovers
{
    /// <summary>Seconds of play between two sweeps.</summary>
    private const double Between = 60d;

    /// <summary>For arrays of structs also the fields of a struct that hold objects.</summary>
    private static readonly List<(FieldInfo Field, FieldInfo[] Parts)> Fields = [];
    private static int _assemblies;
    private static double _swept;

    public static void Sweep()
    {
        _swept = Clock.PreciseTime;
        if (_assemblies != LoadHooks.Assemblies.Count) Find();
        foreach (var (field, parts) in Fields)
            switch (field.GetValue(null))
            {
                case IRemembersOwners memory: memory.ForgetGone(); break;
                case EngineObject { Destroyed: true }: field.SetValue(null, null); break;
                case EngineObject?[] items: Forget(items); break;
                case Array items: Forget(items, parts); break;
                case IDictionary { Count: > 0 } byObject: Forget(byObject); break;
            }
    }

    private static void SweepAgain()
    {
        if (Clock.PreciseTime - _swept is < Between and >= 0d) return;
        Sweep();
    }

    [LoadHook(LoadPhase.CodeLoaded, -60)]
    internal static void HookLoop() => Loop.On(FramePhase.FrameEnd, "leftovers", SweepAgain);

    private static void Forget(IDictionary byObject)
    {
        foreach (var key in byObject.Keys.Cast<EngineObject>().Where(static key => key.Destroyed).ToArray()) byObject.Remove(key);
    }

    private static void Forget(EngineObject?[] items)
    {
        for (var i = 0; i < items.Length; i++)
            if (items[i] is { Destroyed: true }) items[i] = null;
    }

    private static void Forget(Array items, FieldInfo[] parts)
    {
        for (var i = 0; i < items.Length; i++)
            if (items.GetValue(i) is { } item && Array.Exists(parts, part => part.GetValue(item) is EngineObject { Destroyed: true })) Array.Clear(items, i, 1);
    }

    private static FieldInfo[] PartsOf(Type? type) => type is null || !type.IsValueType || type.IsPrimitive || type.IsEnum ? []
        : Array.FindAll(type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), static field => field.FieldType.IsSubclassOf(typeof(EngineObject)));

    private static void Find()
    {
        const BindingFlags anyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        _assemblies = LoadHooks.Assemblies.Count;
        Fields.Clear();
        var nullability = new NullabilityInfoContext();
        foreach (var type in LoadHooks.Assemblies.SelectMany(static assembly => assembly.GetTypes()))
            if (!type.ContainsGenericParameters) Fields.AddRange(type.GetFields(anyStatic).Where(field => MayHold(field, nullability)).Select(static field => (field, PartsOf(field.FieldType.GetElementType()))));
    }

    private static bool MayHold(FieldInfo field, NullabilityInfoContext nullability)
    {
        var type = field.FieldType;
        if (typeof(IRemembersOwners).IsAssignableFrom(type)) return true;
        if (type.IsArray) return type.GetArrayRank() == 1 && type.GetElementType() is { } item && (item.IsSubclassOf(typeof(EngineObject)) || PartsOf(item).Length > 0);
        if (type.IsSubclassOf(typeof(EngineObject))) return !field.IsInitOnly && nullability.Create(field).ReadState == NullabilityState.Nullable;
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>) && type.GenericTypeArguments[0].IsSubclassOf(typeof(EngineObject));
    }
}
