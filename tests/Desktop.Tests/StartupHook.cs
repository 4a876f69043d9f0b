using System.Runtime.Loader;
using Quellor.Desktop.Tests;
using Quellor.Engine;

/// <summary>
/// The runtime looks for a class of this name in the file that <c>DOTNET_STARTUP_HOOKS</c> names, and calls it before the program begins. So a player takes his
/// seat in the very program that is given away, which knows nothing of him.
/// </summary>
internal static class StartupHook
{
    public static void Initialize()
    {
        var own = Path.GetDirectoryName(typeof(StartupHook).Assembly.Location)!;
        // What only the tests need lies beside them.
        AssemblyLoadContext.Default.Resolving += (context, name) =>
            Path.Combine(own, $"{name.Name}.dll") is var file && File.Exists(file) ? context.LoadFromAssemblyPath(file) : null;
        TakeSeat();
    }

    private static void TakeSeat() => LoadHooks.AddAssembly(typeof(PlayerAtKeys).Assembly);
}
