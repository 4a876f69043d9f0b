/*
 * Opens one screen after another over the menu scene, gives each time to settle, and yields a name
 * for its picture. Play does the controls and licences itself and passes on the names from
 * Credits, Downloads and Pauses. The pauses come last, because they load a match in place of the
 * menu.
 */
namespace Quellor.Content;

/// <summary>The screens at the edges of a match: controls, credits, licences, downloads, and the pause with a partner in every state.</summary>
public sealed class Flow : Shot
{
    public override string Name => "flow";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        Gamepad.Connect("Pad");
        Run(0.5f);
        MenuScreen.Open<ControlsPage>();
        Run(0.6f);
        yield return "controls";
        // Rebound while the page is open, so the second picture shows whether it follows.
        GameSettings.SetKey("Reload", "key/g");
        GameSettings.SetKey("Jump", "key/leftShift");
        Tap("e");
        yield return "controls-pad";
        Close<ControlsPage>();
        MenuScreen.Open<LicencesPage>();
        Run(0.6f);
        yield return "licences";
        Close<LicencesPage>();
        foreach (var name in Credits()) yield return name;
        foreach (var name in Downloads()) yield return name;
        foreach (var name in Pauses()) yield return name;
    }

    private IEnumerable<string> Credits()
    {
        // The pictures fall 9, 31 and 68 seconds into the roll.
        CreditsRoll.Play();
        Run(9f);
        yield return "credits-1";
        Run(22f);
        yield return "credits-2";
        Run(37f);
        yield return "credits-3";
        Close<CreditsRoll>();
    }

    private IEnumerable<string> Downloads()
    {
        var part = 0.37f;
        // The share is asked for through a function; it stays at 0.37, so the bar stands still.
        MapDownloadScreen.WaitForPartner(() => part, static () => false);
        Run(0.4f);
        yield return "download-partner";
        MapDownloadScreen.CloseIfOpen();
    }

    private IEnumerable<string> Pauses()
    {
        // Lives until the last state has been pictured, as the iterator disposes of it at its end.
        using var partner = TwoPlayers.Begin("Zirodidez");
        var other = GameSession.I!.players[1];
        (string State, Action Set)[] states =
        [
            ("fights", static () => { }),
            ("downed", () => other.health!.Kill(default)),
        ];
        foreach (var (state, set) in states)
        {
            set();
            Partner.Play(0.3f);
            // Each state is set in a running match and pauses only afterwards. "downed" is not
            // undone, so it has to be the last.
            GameSession.I.SetPaused(true);
            Partner.Play(0.8f);
            yield return $"pause-{state}";
            GameSession.I.SetPaused(false);
            Partner.Play(0.2f);
        }
    }

    private void Close<T>() where T : MenuScreen, new()
    {
        MenuScreen.Find<T>()?.Close();
        Run(0.1f);
    }

    private void Tap(string key)
    {
        InputDevices.Tap($"key/{key}");
        Run(0.3f);
    }
}
