/*
 * Shows a card with a version, notes and one or two buttons over the menu. Show hands mode,
 * version and notes to the new popup, and Build reads them to choose title, lines and buttons.
 * Closing it is possible in every mode, also when the update is required.
 */
namespace Quellor;

/// <summary>A newer version is there, or needed; or what this one has brought.</summary>
public sealed class UpdatePopup : MenuScreen
{
    private const float Width = 940f;

    private Mode _mode;
    private string _version = "";
    private string[] _notes = [];
    /// <summary>
    /// Build sets this on both of its ways out, to the button that only closes, and First hands it
    /// on as the one chosen at the start.
    /// </summary>
    private UiButton _safe = null!;

    public enum Mode { Offer, Must, WhatsNew }

    protected override int Layer => 600;

    protected override bool HidesBelow => false;

    /// <summary>A hurried press doesn't lead out of the game.</summary>
    protected override UiSelectable First => _safe;

    /// <param name="version">As it is read: "v1.2.0".</param>
    public static void Show(Mode mode, string version, string[] notes, Action? closed = null) => Open<UpdatePopup>(closed, popup => (popup._mode, popup._version, popup._notes) = (mode, version, notes));

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        var card = Safe.Card(_mode switch { Mode.Offer => "NEW UPDATE AVAILABLE", Mode.Must => "UPDATE REQUIRED", _ => "WHAT'S NEW" }, gap: 14f).Place(middle, middle, Vector2.Zero, new Vector2(Width, 0f));
        // An empty version leaves the corner blank.
        if (_version.Length > 0)
        {
            var version = UiKit.Text("Version", card, Vector2.One, Vector2.One, new Vector2(-22f, -10f), new Vector2(240f, 38f), 26, TextAlign.Right, UiTheme.Accent, bold: true);
            (version.Raw, version.Rect.Floats, version.Text) = (true, true, _version);
        }

        // A required update alone doesn't bring this line; the hub must also find this version too
        // old.
        if (_mode == Mode.Must && UpdateHub.IsTooOld) card.Text(UiTheme.TypeRole.Body, "THIS VERSION IS TOO OLD FOR YOUR ONLINE SERVICE. YOU CAN STILL PLAY ALONE AND ON YOUR NETWORK.", UiTheme.Accent);
        // In WhatsNew mode the card's title already says this.
        if (_notes.Length > 0 && _mode != Mode.WhatsNew) card.Heading("WHAT'S NEW");
        foreach (var note in _notes)
        {
            var line = card.Line(36f, 16f);
            line.Icon(SettingsSkin.Knob, 12f);
            var text = line.Text(UiTheme.TypeRole.Body, note, UiKit.Ink);
            (text.Wrap, text.Rect.Grow) = (false, 1f);
            MenuSkin.OneLine(text);
        }

        card.Gap(6f);
        var buttons = card.Line(UiTheme.ButtonH(primary: true), 20f);
        // With nothing to download, an offer or a demand gets the single OK as well.
        if (_mode == Mode.WhatsNew || !UpdateHub.HasDownload)
        {
            _safe = buttons.Column(0f).Button("OK", Back, primary: true);
            return;
        }

        buttons.Column(0f).Button("UPDATE NOW", Update, primary: true);
        _safe = buttons.Column(0f, 320f).Button("LATER", Back, primary: true);
        // Built as a primary button like its neighbour, it is then given the quieter look, so that
        // UPDATE NOW stands out although LATER is chosen first.
        _safe.Object.Get<RaisedButton>()!.SetLook(ButtonLook.Secondary);
    }

    private void Update()
    {
        MenuSound.Confirm();
        // The popup is closed before the download opens, so it is gone when the player comes back.
        Close();
        UpdateHub.OpenDownload();
    }
}
