using System.Reflection;

namespace Quellor.Desktop;

/// <summary>Renders named views into pictures, without a screen and the same every time.</summary>
internal static class ShotRunner
{
    public static int Run(string[] arguments)
    {
        var size = arguments.FirstOrDefault(argument => argument.StartsWith("--size=", StringComparison.Ordinal))?[7..].Split('x').Select(int.Parse).ToArray();
        var names = arguments.Where(argument => !argument.StartsWith('-')).ToArray();
        var wanted = names.FirstOrDefault();
        var shots = AppDomain.CurrentDomain.GetAssemblies()
            .Where(assembly => assembly.GetName().Name!.StartsWith("Quellor", StringComparison.Ordinal))
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(Shot)) && !type.IsAbstract)
            .Select(type => (Shot)Activator.CreateInstance(type)!)
            .OrderBy(shot => shot.Name, StringComparer.Ordinal).ToList();
        var chosen = shots.Where(shot => wanted is null || shot.Name == wanted).ToList();
        if (chosen.Count == 0)
        {
            Console.Error.WriteLine($"There is no shot \"{wanted}\". There are: {string.Join(", ", shots.Select(shot => shot.Name))}.");
            return 2;
        }

        using var window = new GlWindow("Quellor", 64, 64, visible: false);
        foreach (var shot in chosen)
        {
            Loop.Begin();
            Screen.Resize(size?[0] ?? shot.Width, size?[1] ?? shot.Height);
            using var renderer = new GlRenderer(window.Gl);
            Loop.On(FramePhase.Draw, "Picture", () => { });
            Scenes.Define(shot.Name, () => shot);
            Scenes.LoadNow(shot.Name);
            foreach (var moment in shot.Play())
            {
                if (names.Length > 1 && !names[1..].Any(moment.StartsWith)) continue;
                renderer.DrawFrame();
                var file = Path.Combine("artifacts", "shots", moment.Length == 0 ? $"{shot.Name}.png" : $"{shot.Name}-{moment}.png");
                Picture.SavePng(file, renderer.Capture(), Screen.Width, Screen.Height);
                Console.WriteLine(file);
            }
        }

        return 0;
    }
}
