using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Quellor.Benchmarks;

/// <summary>
/// Players have the game compiled ahead of time. Here the compiler works on each method when it is first called, which is when something is first used; and
/// what it took can't be left out afterwards, as it counts by the clock on the wall.
/// </summary>
internal static class Compiled
{
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Compiles all methods of an assembly, of those beside it that it needs, and of the generic types in them. Nothing of it runs, static constructors neither.</summary>
    public static void Ahead(Assembly game)
    {
        var known = new ConcurrentDictionary<Type, bool>();
        var next = Needed(game, []).SelectMany(static assembly => assembly.GetTypes()).Where(static type => !type.ContainsGenericParameters).ToArray();
        while (next.Length > 0)
        {
            var held = new ConcurrentBag<Type>();
            Parallel.ForEach(next, type => Compile(type, held));
            next = [.. held.Where(type => known.TryAdd(type, true))];
        }
    }

    private static HashSet<Assembly> Needed(Assembly assembly, HashSet<Assembly> found)
    {
        if (!found.Add(assembly)) return found;
        foreach (var name in assembly.GetReferencedAssemblies())
            if (File.Exists(Path.Combine(AppContext.BaseDirectory, $"{name.Name}.dll"))) Needed(Assembly.Load(name), found);
        return found;
    }

    private static void Compile(Type type, ConcurrentBag<Type> held)
    {
        var arguments = type.IsGenericType ? type.GetGenericArguments().Select(static argument => argument.TypeHandle).ToArray() : null;
        foreach (var field in type.GetFields(Own)) Hold(field.FieldType);
        foreach (var method in (IEnumerable<MethodBase>)[.. type.GetMethods(Own), .. type.GetConstructors(Own)])
        {
            if (method.ContainsGenericParameters || method.GetMethodBody() is not { } body) continue;
            foreach (var local in body.LocalVariables) Hold(local.LocalType);
            try
            {
                RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
            }
            catch (Exception fault) when (fault is InvalidProgramException or TypeLoadException or IOException)
            {
                // Libraries also hold what is only for other systems.
            }
        }

        void Hold(Type other)
        {
            if (other is { IsConstructedGenericType: true, ContainsGenericParameters: false, IsByRefLike: false }) held.Add(other);
        }
    }
}
