/*
 * Opens the button editor from a freshly loaded main menu on each device and drags pieces about in
 * it. Three pictures per device come from one session of the editor: untouched, after one drag to
 * a forbidden place, and after two more drags. The drags build on each other, since Middle looks
 * up where a piece is now, not where it began. Closing the editor and loading the menu anew
 * separates the devices.
 */
namespace Quellor.Content;

/// <summary>The editor of the buttons on a small phone, a tablet and a laptop: as it opens, with a button where none may be, and with display and buttons moved.</summary>
public sealed class TouchEditor : Shot
{
    private static readonly (string Name, DeviceProfile Device)[] Devices =
    [
        ("small", DeviceProfile.SmallPhone), ("tablet", DeviceProfile.SimulatedTablet),
        ("laptop", DeviceProfile.Desktop with { Width = 1920, Height = 1080, Dpi = 141f, HasTouch = true }),
    ];

    public override string Name => "touch-editor";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        foreach (var (name, device) in Devices)
        {
            Device.Profile = device;
            Scenes.LoadNow("MainMenu");
            Run(0.5f);
            var editor = MenuScreen.Open<TouchLayoutEditor>();
            TouchScreen.Lift(TouchScreen.Land(Vector2.One));
            Run(0.8f);
            yield return name;
            Drag("Jump", "Fire");
            yield return $"{name}-wrong";
            // Picks the button up from where the first drag left it.
            Drag("Jump", "Map");
            Drag("Boss", "Crouch");
            yield return $"{name}-moved";
            editor.Close();
        }
    }

    private static void Drag(string from, string to)
    {
        var (start, end) = (Middle(from), Middle(to));
        var finger = TouchScreen.Land(start);
        Run(1f / 30f);
        // Moves in ten steps of a thirtieth of a second, so the editor sees a finger that travels
        // instead of one that jumps; the last step lands exactly on the end.
        for (var i = 1; i <= 10; i++)
        {
            TouchScreen.Move(finger, Vector2.Lerp(start, end, i / 10f));
            Run(1f / 30f);
        }

        TouchScreen.Lift(finger);
        Run(0.2f);
    }

    /// <summary>
    /// Pieces are found by object name; an unknown one makes First throw.
    /// </summary>
    private static Vector2 Middle(string piece) => Scenes.FindAll<UiSelectable>().First(one => one.Object.Name == piece).Object.Get<UiRect>()! is var rect ? rect.ToScreen(rect.Size * 0.5f) : default;
}
