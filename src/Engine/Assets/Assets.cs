namespace Quellor.Engine;

/// <summary>
/// Everything an artist would have authored, found by name. "Missing" is a normal answer, remembered and cheap.
/// </summary>
public static class Assets
{
    private static readonly Dictionary<(Type, string), Func<object?>> Builders = [];
    private static readonly Dictionary<(Type, string), object?> Made = [];

    /// <summary>Folders that hold text files, searched in order.</summary>
    public static List<string> TextFolders { get; } = [Path.Combine(AppContext.BaseDirectory, "assets")];

    /// <summary>Registers a builder; it runs once, when the asset is first asked for.</summary>
    public static void Define<T>(string path, Func<T?> build) where T : class
    {
        Builders[(typeof(T), path)] = build;
        Made.Remove((typeof(T), path));
    }

    /// <summary>The asset of this type and name, or null. An asset that was destroyed is built again.</summary>
    public static T? Load<T>(string path) where T : class
    {
        var key = (typeof(T), path);
        if (Made.TryGetValue(key, out var known) && known is not EngineObject { Destroyed: true }) return (T?)known;
        var made = Build<T>(key);
        Made[key] = made;
        return made;
    }

    /// <summary>The names of everything registered for a type.</summary>
    public static IEnumerable<string> NamesOf<T>()
    {
        foreach (var (type, path) in Builders.Keys)
            if (type == typeof(T)) yield return path;
    }

    private static T? Build<T>((Type, string Path) key) where T : class
    {
        try
        {
            if (Builders.TryGetValue((typeof(T), key.Path), out var build)) return (T?)build();
            return typeof(T) == typeof(string) ? ReadText(key.Path) as T : null;
        }
        catch (Exception fault)
        {
            Log.Error($"[Assets] {typeof(T).Name} \"{key.Path}\" could not be built: {fault}");
            return null;
        }
    }

    private static string? ReadText(string path)
    {
        if (path.Contains("..", StringComparison.Ordinal) || Path.IsPathRooted(path)) return null;
        foreach (var folder in TextFolders)
        {
            var file = Path.Combine(folder, path);
            if (!Path.HasExtension(file)) file += ".txt";
            if (File.Exists(file)) return File.ReadAllText(file);
        }

        return null;
    }
}
