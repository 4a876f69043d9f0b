/*
 * Lets the player put together a short text from a grid of keys and hands it to a callback. The
 * static Open fills the fields before Build runs, because the keys are laid out from them. Pressed
 * keys, hints and typed characters all end in Type, Delete, Show or Finish, and every change of
 * the text goes through Show, which keeps label and caret in step.
 */
namespace Quellor;

/// <summary>Letters to choose from, for players without a keyboard. Whoever has one may type as well.</summary>
public sealed class PadKeypad : MenuScreen
{
    public const string CallsignChars = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_. ";

    private const int Columns = 10;
    private const float KeyWidth = 72f, KeyHeight = 62f, Between = 6f, Around = 44f;

    private string _heading = "";
    private string _allowed = "";
    private string _text = "";
    /// <summary>
    /// At least 1, and the starting text is cut to it before Build.
    /// </summary>
    private int _longest;
    private Action<string> _done = null!;
    private LocText _value = null!;
    private UiText _caret = null!;

    protected override int Layer => 620;

    /// <summary>
    /// The page below stays visible, so the base screen takes a live blur and plays no page turn.
    /// </summary>
    protected override bool HidesBelow => false;

    /// <param name="allowed">A key for each; with a blank among them there is SPACE.</param>
    /// <param name="done">Told the text, without blanks around it. Backing out tells nobody.</param>
    public static void Open(string heading, string text, string allowed, int longest, Action<string> done) => Open<PadKeypad>(null, pad =>
        (pad._heading, pad._allowed, pad._longest, pad._text, pad._done) = (heading, allowed, Math.Max(1, longest), text[..Math.Min(text.Length, Math.Max(1, longest))], done));

    protected override void Build()
    {
        var middle = new Vector2(0.5f);
        // Ten keys with nine gaps and the room around: if TouchUnits leaves 72 as it is, 10 * (72
        // + 6) - 6 + 44 = 818.
        var card = Safe.Card(_heading, gap: 16f).Place(middle, middle, new Vector2(0f, 20f), new Vector2(Columns * (MenuKit.TouchUnits(KeyWidth, MenuKit.FingerMm) + Between) - Between + Around, 0f));
        var well = UiKit.Image("Well", card, middle, middle, Vector2.Zero, new Vector2(0f, 76f), Color.White);
        ButtonSkin.Paint(well, ButtonLook.Recessed, false, 1f);
        _value = UiKit.Text("Value", well.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, 42, TextAlign.Left, UiTheme.Accent, bold: true);
        _value.Rect.Stretch(24f, 0f, 24f, 0f);
        (_value.Raw, _value.Rich) = (true, false);
        // An address is longer than a name.
        MenuSkin.OneLine(_value, 0.5f);
        _caret = UiKit.Text("Caret", well.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, 42, TextAlign.Left, UiKit.Ink, bold: true);
        _caret.Text = "_";

        var keys = card.Grid(Columns, Between);
        // The blank gets no key here but SPACE below, so the 40 characters of CallsignChars make
        // 39 keys in four rows.
        foreach (var letter in _allowed)
            if (letter != ' ') Key(keys, letter.ToString(), () => Type(letter));
        // The column count must match the number of keys added below, or the row breaks.
        var actions = card.Grid(_allowed.Contains(' ') ? 5 : 4, Between);
        Key(actions, "DELETE", Delete);
        if (_allowed.Contains(' ')) Key(actions, "SPACE", () => Type(' '));
        Key(actions, Loc.Sense("CLEAR", "KEY"), () => Show(""));
        Key(actions, "CANCEL", Back);
        Key(actions, "DONE", Finish).Object.Get<RaisedButton>()!.SetLook(ButtonLook.Primary);
        Hints.KeysOnly = true;
        Hints.Set(new KeyHintBar.Hint("DELETE", "BACKSPACE", "X", Delete, button: "west"), new KeyHintBar.Hint("DONE", "ENTER", "Y", Finish, button: "north"), KeyHintBar.Back(Back));
        // Comes last, since Show writes to both _value and _caret.
        Show(_text);
    }

    protected override void OnOpened() => InputDevices.Typed += TypeByKey;

    /// <summary>
    /// Pairs with OnOpened. It also runs when the screen goes with its scene, so the event doesn't
    /// keep calling a keypad that is gone.
    /// </summary>
    protected override void OnClosed() => InputDevices.Typed -= TypeByKey;

    protected override void Animate() => _caret.Color = UiKit.Ink.WithAlpha(Clock.RealTime % 1 < 0.5 ? 1f : 0.15f);

    protected override void ReadKeys()
    {
        if (Keyboard.Pressed("enter") || Keyboard.Pressed("numpadEnter") || Gamepad.Pressed("start")) Finish();
    }

    private static UiButton Key(UiRect keys, string label, Action press)
    {
        var key = keys.Button(label, () =>
        {
            // A keyboard's enter ends the typing, whatever key is chosen here. A pretended phone has a keyboard, too, but knows nothing of it.
            if (!Keyboard.Pressed("enter") && !Keyboard.Pressed("numpadEnter") && !Keyboard.Pressed("space")) press();
        });
        key.Object.Get<UiRect>()!.SizeDelta = new Vector2(0f, MenuKit.TouchUnits(KeyHeight, MenuKit.FingerMm));
        MenuKit.LabelOf(key).Rect.Stretch(4f, 0f, 4f, 0f);
        return key;
    }

    private void TypeByKey(char letter)
    {
        // Backspace arrives as a character too and is handled before the check against the allowed
        // ones; whatever isn't allowed is dropped without a sound.
        var plain = TextField.Plain(letter, _allowed);
        if (letter == '\b') Delete();
        else if (_allowed.Contains(plain)) Type(plain);
    }

    private void Type(char letter)
    {
        // The length is checked first, so a full text refuses even a blank. Otherwise a blank is
        // ignored at the start and after another blank: "A " stays "A ".
        if (_text.Length >= _longest) AudioPlayer.Play2D(Sfx.Deny, 0.4f);
        else if (letter != ' ' || (_text.Length > 0 && _text[^1] != ' ')) Show(_text + letter);
    }

    private void Delete() => Show(_text[..Math.Max(0, _text.Length - 1)]);

    private void Show(string text)
    {
        _text = text;
        _value.Text = text;
        _caret.Enabled = text.Length < _longest;
        // The preferred width is scaled by how far the label has shrunk: 600 wide at size 42 but
        // drawn at 21 puts the caret at 26 + 300 = 326. The text must be set before this.
        _caret.Rect.Stretch(26f + _value.PreferredWidth * _value.DrawnFontSize / _value.FontSize, 0f, 0f, 0f);
    }

    private void Finish()
    {
        MenuSound.Confirm();
        // Both are read before Close destroys the screen. The callback runs last, so it may open
        // another keypad instead of being given this one. An empty text is passed on as well.
        var (done, text) = (_done, _text.Trim());
        Close();
        done(text);
    }
}
