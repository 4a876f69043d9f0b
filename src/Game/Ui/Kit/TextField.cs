namespace Quellor;

/// <summary>A line for words that players choose themselves. With a pad, or on a phone, choosing it opens the keypad.</summary>
public sealed class TextField : Component
{
    /// <summary>How much smaller a long text may become to stay within the field.</summary>
    private const float SmallestText = 0.5f;

    /// <summary>Seconds for which it says what it takes.</summary>
    private const double NoteLasts = 4;

    private string _name = "";
    private string _allowed = "";
    private Action<string> _kept = null!;
    private LocText _note = null!;
    private double _noteEnds;
    private bool _listens;

    /// <summary>Whoever types without having chosen anything means this field.</summary>
    public bool TakesTyping { get; set; }

    public UiInput Input { get; private set; } = null!;

    /// <summary>Enter was pressed: it is all there.</summary>
    public event Action? Entered;

    public string Text
    {
        get => Input.Text;
        set => Input.Text = value;
    }

    /// <param name="name">What it is for; stands there while it is empty.</param>
    /// <param name="allowed">All letters that it takes, in upper case.</param>
    /// <param name="kept">Told the text each time that somebody has finished with it.</param>
    public static TextField Create(UiRect parent, string name, string allowed, int longest, Action<string> kept, float height = 64f)
    {
        var (top, size) = (new Vector2(0f, 1f), UiTheme.TypeSize(UiTheme.TypeRole.Label));
        var plate = UiKit.Image("Field", parent, top, top, Vector2.Zero, new Vector2(0f, MenuKit.TouchUnits(height, MenuKit.FingerMm)), Color.White);
        plate.IsTarget = true;
        var label = Line("Text", UiKit.Ink);
        label.Raw = true;
        var placeholder = Line("Placeholder", MenuKit.Muted);
        placeholder.Text = name;
        var input = plate.Object.Add<UiInput>();
        (input.Label, input.Placeholder, input.CaretColor, input.MaxLength) = (label, placeholder, UiTheme.Accent, longest);
        RaisedButton.Attach(input, ButtonLook.Recessed, plate);
        var note = UiKit.Text("Note", plate.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.TypeSize(UiTheme.TypeRole.Caption), TextAlign.Right, UiTheme.Accent, bold: true);
        note.Rect.Stretch(22f, 0f, 22f, 0f);
        return plate.Object.Add<TextField>(field =>
        {
            (field.Input, field._name, field._allowed, field._kept, field._note) = (input, name, allowed, kept, note);
            input.Filter = (_, _, letter) => field.Take(letter);
        });

        LocText Line(string part, Color color)
        {
            var text = UiKit.Text(part, plate.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, size, TextAlign.Left, color, bold: true);
            text.Rect.Stretch(22f, 0f, 22f, 0f);
            MenuSkin.OneLine(text, SmallestText);
            return text;
        }
    }

    /// <summary>
    /// A name is heard in any letters. A code would only become another one, and nobody would know why it is wrong. For the dots of an address, number pads of many
    /// countries have a comma.
    /// </summary>
    internal static char Plain(char typed, string allowed) => allowed.Contains(' ') ? GameSettings.PlainLetter(typed) : typed == ',' ? '.' : char.ToUpperInvariant(typed);

    protected override void OnCreated()
    {
        Input.Ended += text => _kept(text);
        Input.Submitted += _ => Event.Raise(Entered, nameof(Entered));
    }

    protected override void OnDisabled() => Listen(false);

    protected override void OnUpdate()
    {
        Listen(TakesTyping && Input.Usable);
        if (_noteEnds > 0 && Clock.RealTime >= _noteEnds) (_note.Text, _noteEnds) = ("", 0);
        if (!Input.Editing || MenuInput.Last == MenuDevice.KeyboardMouse) return;
        // A finger that pulls the list or means another row ends it as a click there does.
        if (MenuInput.Last == MenuDevice.Touch && TouchScreen.Fingers is { Count: > 0 } fingers && !Object.Get<UiRect>()!.Contains(fingers[^1].Position))
        {
            Input.End(keep: true);
            return;
        }

        // Also when a pad is touched while somebody types: half a name is none until the keypad is done with it.
        var typed = Input.Text;
        Input.End(keep: false);
        PadKeypad.Open(_name, typed, _allowed, Input.MaxLength, text =>
        {
            Input.Text = text;
            _kept(text);
            Event.Raise(Entered, nameof(Entered));
        });
    }

    /// <summary>The letter that goes into the field. Whoever types in another script is told why nothing comes.</summary>
    private char Take(char typed)
    {
        var plain = Plain(typed, _allowed);
        if (plain != '\0' && _allowed.Contains(plain)) return plain;
        if (char.IsLetter(typed) && !char.IsAsciiLetter(typed)) (_note.Text, _noteEnds) = ("ONLY A-Z, 0-9", Clock.RealTime + NoteLasts);
        return '\0';
    }

    /// <summary>Only while letters get here: as long as somebody listens, the system may compose words of whatever is pressed, and other pages have keys of their own.</summary>
    private void Listen(bool listens)
    {
        if (_listens == listens) return;
        _listens = listens;
        if (listens) InputDevices.Typed += BeginByTyping;
        else InputDevices.Typed -= BeginByTyping;
    }

    private void BeginByTyping(char letter)
    {
        if (Input.Editing || !Input.Usable) return;
        var kept = letter == '\b' ? letter : Take(letter);
        // No word begins with a blank: that key presses what is chosen.
        if (kept is '\0' or ' ') return;
        UiEvents.Select(Object);
        Input.Begin();
        // A new word takes the place of the old one, until escape brings that back.
        Input.Text = kept == '\b' ? Input.Text[..Math.Max(0, Input.Text.Length - 1)] : kept.ToString();
        Input.Caret = Input.Text.Length;
    }
}
