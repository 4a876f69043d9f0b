namespace Quellor.Desktop;

/// <summary>Renders named views into pictures, without a screen and the same every time; or opens one in a window.</summary>
internal static class ShotRunner
{
    /// <param name="arguments">[name [moment...]] [--size=1920x1080] [--quality=software] [--phone] [--language=ru] [--live]; without a moment it takes all pictures of a view.</param>
    public static int Run(string[] arguments)
    {
        var size = arguments.FirstOrDefault(argument => argument.StartsWith("--size=", StringComparison.Ordinal))?[7..].Split('x').Select(int.Parse).ToArray();
        var quality = arguments.FirstOrDefault(argument => argument.StartsWith("--quality=", StringComparison.Ordinal))?[10..];
        var language = arguments.FirstOrDefault(argument => argument.StartsWith("--language=", StringComparison.Ordinal))?[11..];
        var names = arguments.Where(argument => !argument.StartsWith('-')).ToArray();
        var onPhone = arguments.Contains("--phone");
        var shots = FindAll();
        var chosen = shots.Where(shot => names.Length == 0 || shot.Name == names[0] || shot.Name.StartsWith(names[0] + "-", StringComparison.Ordinal)).ToList();
        if (chosen.Count == 0)
        {
            Console.Error.WriteLine($"There is no shot \"{names[0]}\". There are: {string.Join(", ", shots.Select(shot => shot.Name))}.");
            return 2;
        }

        if (arguments.Contains("--live")) return GameWindow.Run(onPhone, chosen[0]);
        using var window = new GlWindow("Quellor", 64, 64, visible: false);
        foreach (var shot in chosen)
        {
            Loop.Begin();
            Screen.Resize(size?[0] ?? shot.Width, size?[1] ?? shot.Height);
            if (onPhone) Device.Profile = DeviceProfile.SimulatedPhone;
            if (Enum.TryParse<QualityLevel>(quality, ignoreCase: true, out var level)) RenderQuality.Use(level);
            if (language is not null) Loc.Choice = language;
            Take(shot, names.Length > 1 ? names[1..] : [""], window, onPhone ? $"{shot.Name}-phone" : language is not null ? $"{shot.Name}-{language}" : shot.Name);
        }

        return 0;
    }

    private static void Take(Shot shot, string[] moments, GlWindow window, string name)
    {
        using var renderer = new GlRenderer(window.Gl);
        Scenes.Define(shot.Name, () => shot);
        Scenes.LoadNow(shot.Name);
        foreach (var moment in shot.Play())
        {
            if (!moments.Any(moment.StartsWith)) continue;
            renderer.DrawFrame();
            var file = Path.Combine("artifacts", "shots", moment.Length == 0 ? $"{name}.png" : $"{name}-{moment}.png");
            Picture.SavePng(file, renderer.Capture(), Screen.Width, Screen.Height);
            Console.WriteLine(file);
        }
    }

    private static List<Shot> FindAll() =>
    [
        .. AppDomain.CurrentDomain.GetAssemblies()
            .Where(assembly => assembly.GetName().Name!.StartsWith("Quellor", StringComparison.Ordinal))
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(Shot)) && !type.IsAbstract)
            .Select(type => (Shot)Activator.CreateInstance(type)!)
            .OrderBy(shot => shot.Name, StringComparer.Ordinal),
    ];
}
