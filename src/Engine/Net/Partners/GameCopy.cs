using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Quellor.Engine;

/// <summary>
/// The engine and all that is written on it, loaded a second time, so that it has statics of its own. Everything else is shared.
/// Runs pieces of code there that were written here: it finds the same lambda in the copy, and carries the captured numbers
/// and texts over and back.
/// </summary>
internal sealed class GameCopy(string name) : AssemblyLoadContext(name)
{
    private static readonly string Engine = typeof(GameCopy).Assembly.GetName().Name!;
    private static readonly Dictionary<Assembly, bool> Ours = [];

    private SynchronizationContext? _gameThread;

    /// <summary>Runs the code in the copy and returns what it returns.</summary>
    public object? Run(Delegate code)
    {
        var method = code.Method;
        if (method.DeclaringType!.ContainsGenericParameters || method.IsGenericMethod) throw new NotSupportedException("Code in a generic method can't run in another copy of the game.");
        var twin = Twin(method.Module.Assembly).ManifestModule.ResolveMethod(method.MetadataToken)!;
        var result = ((MethodInfo)twin).ReturnType;
        if (!result.IsEnum && !IsShared(result)) throw new NotSupportedException($"{result.Name} can't leave its copy of the game: return numbers, texts, vectors, or arrays of them.");
        var missing = new List<string>();
        var target = twin.IsStatic ? null : Carry(code.Target!, twin.DeclaringType!, missing);
        var before = Enter();
        try
        {
            var value = twin.Invoke(target, BindingFlags.DoNotWrapExceptions, null, null, null);
            return result.IsEnum ? Enum.ToObject(method.ReturnType, value!) : value;
        }
        catch (NullReferenceException fault) when (missing.Count > 0)
        {
            throw new InvalidOperationException($"Code for another copy of the game may use numbers, texts and vectors from outside; these stayed behind: {string.Join(", ", missing)}.", fault);
        }
        finally
        {
            Leave(before);
            if (target is not null) Return(target, code.Target!);
        }
    }

    /// <summary>The quick way, for code that was fetched from the copy before.</summary>
    public void Run(Action<float> code, float argument)
    {
        var before = Enter();
        try
        {
            code(argument);
        }
        finally
        {
            Leave(before);
        }
    }

    protected override Assembly? Load(AssemblyName assemblyName)
    {
        var here = Default.LoadFromAssemblyName(assemblyName);
        return IsOurs(here) ? LoadFromAssemblyPath(here.Location) : null;
    }

    /// <summary>The engine, and whatever refers to it.</summary>
    private static bool IsOurs(Assembly assembly)
    {
        if (!Ours.TryGetValue(assembly, out var ours))
            Ours[assembly] = ours = assembly.GetName().Name == Engine || assembly.GetReferencedAssemblies().Any(one => one.Name == Engine);
        return ours;
    }

    /// <summary>One type, not two of the same name.</summary>
    private static bool IsShared(Type type) =>
        type.HasElementType ? IsShared(type.GetElementType()!) : !IsOurs(type.Assembly) && type.GetGenericArguments().All(IsShared);

    /// <summary>Whatever is awaited in the copy resumes in the copy.</summary>
    private SynchronizationContext? Enter()
    {
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(_gameThread);
        return before;
    }

    private void Leave(SynchronizationContext? before)
    {
        _gameThread = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(before);
    }

    private Assembly Twin(Assembly assembly) => Assemblies.FirstOrDefault(one => one.FullName == assembly.FullName) ?? LoadFromAssemblyPath(assembly.Location);

    /// <summary>What a lambda has captured sits in the fields of an object that the compiler made up.</summary>
    private static object Carry(object captured, Type twin, List<string> missing)
    {
        var copy = RuntimeHelpers.GetUninitializedObject(twin);
        foreach (var (from, to) in Fields(captured.GetType(), twin))
        {
            var value = from.GetValue(captured);
            if (IsShared(from.FieldType)) to.SetValue(copy, value);
            else if (from.FieldType.IsEnum) to.SetValue(copy, Enum.ToObject(to.FieldType, value!));
            else if (value is not null && IsCaptured(from.FieldType)) to.SetValue(copy, Carry(value, to.FieldType, missing));
            else missing.Add(from.Name.Contains("this") ? "this" : from.Name);
        }

        return copy;
    }

    private static void Return(object copy, object captured)
    {
        foreach (var (from, to) in Fields(copy.GetType(), captured.GetType()))
        {
            if (IsShared(from.FieldType)) to.SetValue(captured, from.GetValue(copy));
            else if (from.GetValue(copy) is { } inner && IsCaptured(from.FieldType)) Return(inner, to.GetValue(captured)!);
        }
    }

    private static bool IsCaptured(Type type) => type.IsDefined(typeof(CompilerGeneratedAttribute));

    private static IEnumerable<(FieldInfo From, FieldInfo To)> Fields(Type from, Type to)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        return from.GetFields(all).Zip(to.GetFields(all));
    }
}
