namespace Quellor.Desktop;

/// <summary>Renders named views into pictures, without a screen and the same every time; or opens one in a window.</summary>
internal static class ShotRunner
{
    private const int SmallestSide = 64, LargestSide = 8192;

    private const string Usage = "shots [name [moment...]] [--size=1920x1080] [--quality=software] [--phone[=small|tablet|hot|offline]] [--language=ru] [--everywhere] [--live]";

    /// <summary>Those that end in = want a value.</summary>
    private static readonly string[] Options = ["--help", "--size=", "--quality=", "--phone", "--phone=", "--language=", "--everywhere", "--live"];

    /// <param name="arguments">
    /// See <see cref="Usage"/>; without a moment it takes all pictures of a view.
    /// </param>
    /// <param name="device">What they ask to pretend.</param>
    public static int Run(string[] arguments, DeviceProfile? device)
    {
        if (arguments.FirstOrDefault(static typed => typed.StartsWith('-') && !Options.Any(option => option[^1] == '=' ? typed.StartsWith(option, StringComparison.Ordinal) : typed == option)) is { } unknown)
            return Refuse($"There is no option \"{unknown}\". {Usage}");
        var size = ValueOf("size") is { } typed ? SizeOf(typed) : null;
        if (size is null && ValueOf("size") is not null) return Refuse($"A size is written like 1920x1080, with {SmallestSide} to {LargestSide} pixels a side.");
        QualityLevel? quality = Enum.TryParse<QualityLevel>(ValueOf("quality"), ignoreCase: true, out var level) && Enum.IsDefined(level) ? level : null;
        if (quality is null && ValueOf("quality") is { } asked) return Refuse($"There is no quality \"{asked}\". There are: {string.Join(", ", Enum.GetNames<QualityLevel>()).ToLowerInvariant()}.");
        var language = ValueOf("language");
        if (language is not null && !Loc.Codes.Contains(language)) return Refuse($"There is no language \"{language}\". There are: {string.Join(", ", Loc.Codes)}.");
        var names = arguments.Where(argument => !argument.StartsWith('-')).ToArray();
        var shots = FindAll();
        if (arguments.Contains("--help"))
        {
            Console.WriteLine($"There are: {string.Join(", ", shots.Select(static shot => shot.Name))}.");
            return 0;
        }

        var chosen = shots.Where(shot => names.Length == 0 || shot.Name == names[0] || shot.Name.StartsWith(names[0] + "-", StringComparison.Ordinal)).ToList();
        if (chosen.Count == 0) return Refuse($"There is no shot \"{names[0]}\". There are: {string.Join(", ", shots.Select(shot => shot.Name))}.");

        if (arguments.Contains("--live")) return GameWindow.Run(device, chosen[0], names.ElementAtOrDefault(1), Choose);
        string[] moments = names.Length > 1 ? names[1..] : [""];
        using var window = new GlWindow("Quellor", 64, 64, visible: false);
        var isAnyTaken = false;
        foreach (var shot in chosen)
        {
            if (arguments.Contains("--everywhere"))
            {
                isAnyTaken |= ShotsEverywhere.Take(shot, moments, window, language);
                continue;
            }

            Loop.Begin();
            Screen.Resize(size?[0] ?? shot.Width, size?[1] ?? shot.Height);
            if (device is not null) Device.Profile = device;
            Choose();
            string?[] parts = [shot.Name, device is null ? null : Pretended.NameOf(arguments) is { Length: > 0 } kind ? kind : "phone", language];
            var name = string.Join('-', parts.Where(part => part is not null));
            Play(shot, moments, window, (renderer, moment) =>
            {
                Save(Draw(renderer), moment.Length == 0 ? name : $"{name}-{moment}");
                isAnyTaken = true;
            });
        }

        return isAnyTaken ? 0 : Refuse($"No moment of \"{names[0]}\" begins with \"{string.Join("\" or \"", moments)}\".");

        void Choose()
        {
            if (quality is { } wanted) Quality.MachineLevel = wanted;
            if (language is not null) Loc.Choice = language;
        }

        static int Refuse(string why)
        {
            Console.Error.WriteLine(why);
            return 2;
        }

        string? ValueOf(string option) => arguments.FirstOrDefault(argument => argument.StartsWith($"--{option}=", StringComparison.Ordinal))?[(option.Length + 3)..];
    }

    private static int[]? SizeOf(string typed) =>
        typed.Split('x').Select(static side => int.TryParse(side, out var pixels) && pixels is >= SmallestSide and <= LargestSide ? pixels : 0).ToArray() is [> 0, > 0] size ? size : null;

    /// <summary>Plays a view from its start and hands over each moment whose name begins like one of these.</summary>
    internal static void Play(Shot shot, string[] moments, GlWindow window, Action<GlRenderer, string> take)
    {
        using var renderer = new GlRenderer(window.Gl);
        // A view begins without all that goes with the start of a program, greetings and films among it. These two belong to what every player sees.
        MapPackDelivery.Boot();
        FilmGrainSwitch.Apply();
        Scenes.Define(shot.Name, () => shot);
        Scenes.LoadNow(shot.Name);
        foreach (var moment in shot.Play())
            if (moments.Any(moment.StartsWith)) take(renderer, moment);
    }

    internal static uint[] Draw(GlRenderer renderer)
    {
        renderer.DrawFrame();
        return renderer.Capture();
    }

    internal static void Save(uint[] pixels, string name)
    {
        var file = Path.Combine("artifacts", "shots", $"{name}.png");
        Picture.SavePng(file, pixels, Screen.Width, Screen.Height);
        Console.WriteLine(file);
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
