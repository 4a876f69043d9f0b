/*
 * Starts the game loop on an empty scene and pictures the welcome, then the callsign keypad, first
 * without a pad and then with each make in turn. The keypad stays open throughout, so only the
 * connected pad differs between those pictures. Keypad and first-run panel are closed at the end
 * to show what follows.
 */
namespace Quellor.Content;

/// <summary>The first start, as somebody with a pad meets it, whichever make it is.</summary>
public sealed class MenuStart : Shot
{
    private static readonly (string Name, string Product)[] Pads = [("xbox", "Xbox Controller"), ("playstation", "DualSense"), ("nintendo", "Switch Pro Controller")];

    public override string Name => "menu-start";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        Loop.Start();
        Run(5f);
        yield return "welcome";
        PadKeypad.Open("CALLSIGN", "OWL", PadKeypad.CallsignChars, GameSettings.CallsignMax, static _ => { });
        Run(0.5f);
        yield return "keypad";
        foreach (var (name, product) in Pads)
        {
            var pad = Gamepad.Connect(product);
            InputDevices.Tap("pad/dpad/right");
            Run(0.3f);
            yield return $"keypad-{name}";
            // Disconnected before the next one connects, so that one make at a time decides what
            // the keypad shows.
            pad.Disconnect();
        }

        MenuScreen.Find<PadKeypad>()!.Close();
        MenuScreen.Find<FirstRunPanel>()!.Close();
        if (Device.IsMobile) InputDevices.Feed("pad/south", 0f);
        Run(2f);
        yield return "then";
    }
}
