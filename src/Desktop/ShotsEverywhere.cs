namespace Quellor.Desktop;

/// <summary>
/// One view as all players see it: on three screens, a phone and a tablet, in every language that has a table. Beside the single pictures there is
/// a sheet for each language, on which a fault of the layout meets the eye.
/// </summary>
internal static class ShotsEverywhere
{
    /// <summary>The window changes its size while a view is played; another device plays it anew.</summary>
    private static readonly (DeviceProfile? Device, (string Name, int Width, int Height)[] Screens)[] Players =
    [
        (null, [("720p", 1280, 720), ("1080p", 1920, 1080), ("wide", 3440, 1440)]),
        (DeviceProfile.SimulatedTablet, [ScreenOf("tablet", DeviceProfile.SimulatedTablet)]),
        (DeviceProfile.SimulatedPhone, [ScreenOf("phone", DeviceProfile.SimulatedPhone)]),
    ];

    /// <param name="only">A single language, or null for all of them.</param>
    /// <returns>False when the view has no such moment.</returns>
    public static bool Take(Shot shot, string[] moments, GlWindow window, string? only)
    {
        Loop.Begin();
        var isAnyTaken = false;
        string[] languages = only is null ? [.. Loc.Codes.Where(Loc.HasTable)] : [only];
        foreach (var language in languages)
        {
            var sheets = new Dictionary<string, ShotSheet>();
            foreach (var (device, screens) in Players)
            {
                Loop.Begin();
                if (device is not null) Device.Profile = device;
                Screen.Resize(screens[0].Width, screens[0].Height);
                Loc.Choice = language;
                var again = (Shot)Activator.CreateInstance(shot.GetType())!;
                ShotRunner.Play(again, moments, window, (renderer, moment) =>
                {
                    // A view that goes through the languages by itself is seen in each of them anyway.
                    if (Loc.Lang != language) return;
                    if (!sheets.TryGetValue(moment, out var sheet)) sheets[moment] = sheet = new ShotSheet();
                    TakeOnAll(screens, renderer, $"{shot.Name}-{language}", moment, sheet);
                });
            }

            isAnyTaken |= sheets.Count > 0;
            foreach (var (moment, sheet) in sheets)
            {
                var file = Path.Combine("artifacts", "shots", $"{Join($"{shot.Name}-{language}", "everywhere", moment)}.png");
                sheet.Save(file);
                Console.WriteLine(file);
            }
        }

        return isAnyTaken;
    }

    private static void TakeOnAll((string Name, int Width, int Height)[] screens, GlRenderer renderer, string name, string moment, ShotSheet sheet)
    {
        var (width, height) = (Screen.Width, Screen.Height);
        // A view with a size of its own keeps it.
        var own = (width, height) != (screens[0].Width, screens[0].Height);
        foreach (var screen in screens)
        {
            if (!own && (Screen.Width, Screen.Height) != (screen.Width, screen.Height))
            {
                Screen.Resize(screen.Width, screen.Height);
                Loop.StepFor(1f / 60f);
            }

            var picture = ShotRunner.Draw(renderer);
            ShotRunner.Save(picture, Join(name, screen.Name, moment));
            sheet.Add(picture, Screen.Width, Screen.Height);
            if (own) break;
        }

        Screen.Resize(width, height);
    }

    private static string Join(string name, string kind, string moment) => moment.Length == 0 ? $"{name}-{kind}" : $"{name}-{kind}-{moment}";

    private static (string Name, int Width, int Height) ScreenOf(string name, DeviceProfile device) => (name, device.Width, device.Height);
}
