/*
 * Puts a welcome card with a field for the callsign over the hub, which HubPopups opens while Due
 * holds. CONTINUE and the field's own Entered event both run Keep, which stores the name and
 * closes; SKIP goes back without storing one. Closing marks the first run as done, and that makes
 * Due false from then on.
 */
namespace Quellor;

/// <summary>Greets somebody new, asks for his name, and leaves him at PLAY, behind which the lesson waits.</summary>
public sealed class FirstRunPanel : MenuScreen
{
    private const float Width = 1040f;

    private TextField _name = null!;
    private UiButton _continue = null!;

    protected override int Layer => 560;

    protected override bool HidesBelow => false;

    protected override UiSelectable First => _continue;

    /// <summary>Whoever has played before, or has a name, isn't new.</summary>
    internal static bool Due =>
        !GameSettings.FirstRunDone && TutorialState.State == TutState.Pending && Profile.XP == 0 && Profile.D.runs == 0 && GameSettings.Callsign == GameSettings.DefaultCallsign;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(0, static () => Due, static () => Open<FirstRunPanel>(), must: true);

    /// <summary>The program starts.</summary>
    internal static void PassOver()
    {
        // Sets the mark for those who aren't new and would never see the panel. For a new player
        // it stays unset, since Due would otherwise fail before the hub could ask.
        if (!GameSettings.FirstRunDone && !Due) GameSettings.SetFirstRunDone();
    }

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var card = Safe.Card("WELCOME, OPERATOR", gap: 18f).Place(middle, middle, new Vector2(0f, 40f), new Vector2(Width, 0f));
        card.Text(UiTheme.TypeRole.Body, "Hold out wave after wave, alone or with a friend. If your first match is a solo one, it shows you how.");
        // Whoever starts the game twice looks here for his progress.
        if (DataFolder.Trouble.Length > 0) card.Text(UiTheme.TypeRole.Body, DataFolder.Trouble, UiTheme.Accent);
        card.Heading("CALLSIGN");
        // The callback does nothing, because Keep reads the text when the player is done.
        _name = TextField.Create(card, "CALLSIGN", PadKeypad.CallsignChars, GameSettings.CallsignMax, static _ => { }, 84f);
        // The name of whoever gives none.
        _name.Input.Placeholder!.Text = GameSettings.DefaultCallsign;
        _name.TakesTyping = true;
        _name.Entered += Keep;
        card.Text(UiTheme.TypeRole.Caption, "The name under which others see you.");
        var buttons = card.Grid(2, 20f);
        var skip = buttons.Button("SKIP", Back);
        _continue = buttons.Button("CONTINUE", Keep, primary: true);
        skip.Object.Get<UiRect>()!.SizeDelta = _continue.Object.Get<UiRect>()!.SizeDelta;
        Hints.KeysOnly = true;
        Hints.Set(KeyHintBar.Select, new KeyHintBar.Hint("SKIP", "ESC", "B", Back));
    }

    /// <summary>
    /// Stands here and not in Keep, so that skipping counts as well.
    /// </summary>
    protected override void OnClosed() => GameSettings.SetFirstRunDone();

    private void Keep()
    {
        GameSettings.SetCallsign(_name.Text);
        MenuSound.Confirm();
        Close();
    }
}
