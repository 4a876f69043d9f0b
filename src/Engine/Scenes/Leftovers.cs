using System.Collections;
using System.Reflection;

namespace Quellor.Engine;

/// <summary>Remembers owners, and can forget those that were destroyed.</summary>
internal interface IRemembersOwners
{
    void ForgetGone();
}

/// <summary>
/// What static fields still hold of a scene that has ended: one forgotten hit would keep the whole match in memory. Whatever was destroyed reads
/// as missing anyway, so nobody notices when it is gone for good.
/// </summary>
internal static class Leftovers
{
    private static readonly List<FieldInfo> Fields = [];
    private static int _assemblies;

    public static void Sweep()
    {
        if (_assemblies != LoadHooks.Assemblies.Count) Find();
        foreach (var field in Fields)
            switch (field.GetValue(null))
            {
                case IRemembersOwners memory: memory.ForgetGone(); break;
                case EngineObject { Destroyed: true }: field.SetValue(null, null); break;
                case Array items: Forget(items); break;
                case IDictionary byObject: Forget(byObject); break;
            }
    }

    private static void Forget(IDictionary byObject)
    {
        foreach (var key in byObject.Keys.Cast<EngineObject>().Where(static key => key.Destroyed).ToArray()) byObject.Remove(key);
    }

    private static void Forget(Array items)
    {
        var parts = PartsOf(items.GetType().GetElementType()!);
        for (var i = 0; i < items.Length; i++)
            if (items.GetValue(i) is { } item && (item is EngineObject { Destroyed: true } || Array.Exists(parts, part => part.GetValue(item) is EngineObject { Destroyed: true }))) Array.Clear(items, i, 1);
    }

    /// <summary>The fields of a struct that hold objects.</summary>
    private static FieldInfo[] PartsOf(Type type) => !type.IsValueType || type.IsPrimitive || type.IsEnum ? []
        : Array.FindAll(type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic), static field => field.FieldType.IsSubclassOf(typeof(EngineObject)));

    private static void Find()
    {
        const BindingFlags anyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        _assemblies = LoadHooks.Assemblies.Count;
        Fields.Clear();
        var nullability = new NullabilityInfoContext();
        foreach (var type in LoadHooks.Assemblies.SelectMany(static assembly => assembly.GetTypes()))
            if (!type.ContainsGenericParameters) Fields.AddRange(type.GetFields(anyStatic).Where(field => MayHold(field, nullability)));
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
