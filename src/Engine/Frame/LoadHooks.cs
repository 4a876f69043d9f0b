using System.Reflection;

namespace Quellor.Engine;

/// <summary>When a load hook runs, in this order.</summary>
public enum LoadPhase
{
    /// <summary>Puts static state back to what a fresh process has. Also runs between two runs in one process.</summary>
    StaticReset,

    /// <summary>Registers scenes, templates, assets and layers; preferences can be read, nothing exists yet.</summary>
    CodeLoaded,

    BeforeFirstScene,

    AfterFirstScene,
}

/// <summary>Marks a static method without parameters that runs while the program starts.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LoadHookAttribute(LoadPhase phase, int order = 0) : Attribute
{
    public LoadPhase Phase { get; } = phase;
    public int Order { get; } = order;
}

/// <summary>Finds and runs the load hooks. One that fails is logged, and the rest run.</summary>
public static class LoadHooks
{
    private static readonly List<Assembly> Sources = [typeof(LoadHooks).Assembly];
    private static List<(LoadHookAttribute Hook, MethodInfo Method)>? _all;

    /// <summary>The engine and everything written on it, in the order it was added.</summary>
    internal static IReadOnlyList<Assembly> Assemblies => Sources;

    /// <summary>Adds the hooks of another assembly, after those that are known already.</summary>
    public static void AddAssembly(Assembly assembly)
    {
        if (Sources.Contains(assembly)) return;
        Sources.Add(assembly);
        _all = null;
    }

    public static void Run(LoadPhase phase)
    {
        _all ??= Find();
        foreach (var (hook, method) in _all)
        {
            if (hook.Phase != phase) continue;
            try
            {
                method.Invoke(null, null);
            }
            catch (TargetInvocationException fault)
            {
                Log.Error($"[LoadHooks] {method.DeclaringType!.Name}.{method.Name} failed: {fault.InnerException}");
            }
        }
    }

    private static List<(LoadHookAttribute Hook, MethodInfo Method)> Find()
    {
        const BindingFlags anyStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var found =
            from assembly in Sources
            from type in assembly.GetTypes()
            where !type.ContainsGenericParameters
            from method in type.GetMethods(anyStatic)
            let hook = method.GetCustomAttribute<LoadHookAttribute>()
            where hook is not null
            select (hook, method);
        return found.OrderBy(entry => entry.hook.Order).ToList();
    }
}
