namespace Quellor.Engine;

/// <summary>
/// A line that can be typed into. Being selected alone doesn't edit it: that begins with a press or a submit, and ends with enter, escape or
/// the loss of the selection.
/// </summary>
public sealed partial class UiInput : UiSelectable, IPointerClick, ISubmit
{
    private const double BlinkSeconds = 1.0, PauseSeconds = 3.0;

    private string _text = "";
    private string _before = "";
    private int _caret;
    private double _blinkFrom;
    private long _beganIn;
    private UiImage? _mark;

    /// <summary>Shows the text. Its alignment should be left.</summary>
    public UiText? Label { get; set; }

    /// <summary>Shows while there is no text.</summary>
    public UiText? Placeholder { get; set; }

    public Color CaretColor { get; set; } = Color.White;

    public int MaxLength { get; set; } = 64;

    /// <summary>Turns each typed character into another one, or into '\0' to refuse it. Also gets the text and the place where it goes.</summary>
    public Func<string, int, char, char>? Filter { get; set; }

    public bool Editing { get; private set; }

    /// <summary>The character before which the next one goes. To set it ends what is marked.</summary>
    public int Caret
    {
        get => _caret;
        set => MoveTo(value, marks: false);
    }

    /// <summary>Somebody is typing: he hasn't paused for longer than between two words.</summary>
    public bool Busy => Editing && Clock.RealTime - _blinkFrom < PauseSeconds;

    public event Action<string>? Changed;

    /// <summary>Enter was pressed.</summary>
    public event Action<string>? Submitted;

    /// <summary>Editing has ended, however.</summary>
    public event Action<string>? Ended;

    public string Text
    {
        get => _text;
        set
        {
            value = value.Length > MaxLength ? value[..MaxLength] : value;
            if (_text == value) return;
            _text = value;
            Caret = Math.Min(_caret, value.Length);
            Show();
            Event.Raise(Changed, _text, nameof(Changed));
        }
    }

    public void Submit() => Begin();

    public override void Deselect()
    {
        End(keep: true);
        base.Deselect();
    }

    public void Begin()
    {
        if (Editing || !Usable) return;
        Editing = true;
        _beganIn = Clock.Frame;
        _before = _text;
        // A key that is still down has led here.
        _repeatAt = double.PositiveInfinity;
        Caret = _text.Length;
        UiEvents.SendNavigation = false;
        InputDevices.Typed += Type;
        Show();
        NoteState();
    }

    public void End(bool keep)
    {
        if (!Editing) return;
        Editing = false;
        UiEvents.SendNavigation = true;
        InputDevices.Typed -= Type;
        if (!keep) Text = _before;
        Show();
        NoteState();
        Event.Raise(Ended, _text, nameof(Ended));
    }

    protected override void OnUpdate()
    {
        // The key that began the editing doesn't end it.
        if (!Editing || _beganIn == Clock.Frame) return;
        if (Keyboard.Pressed("escape")) End(keep: false);
        else if (Keyboard.Pressed("enter") || Keyboard.Pressed("numpadEnter"))
        {
            End(keep: true);
            Event.Raise(Submitted, _text, nameof(Submitted));
        }
        else
        {
            FollowKeys();
            FollowMouse();
        }

        Show();
    }

    protected override void OnDisabled()
    {
        End(keep: true);
        base.OnDisabled();
    }

    private void Type(char character)
    {
        var (from, to) = Marked;
        switch (character)
        {
            case InputDevices.MarkAll:
                (_anchor, _caret) = (0, _text.Length);
                return;
            case InputDevices.Copy or InputDevices.Cut:
                if (from == to) return;
                Device.Clipboard = _text[from..to];
                if (character == InputDevices.Cut) Replace(from, to, "");
                return;
            case '\b':
                Replace(from == to ? Math.Max(0, from - 1) : from, to, "");
                return;
        }

        var rest = _text.Remove(from, to - from);
        if (Filter is { } filter) character = filter(rest, from, character);
        if (character >= ' ' && character != '\u007F' && rest.Length < MaxLength) Replace(from, to, character.ToString());
    }

    private void Replace(int from, int to, string with)
    {
        _anchor = _caret = from + with.Length;
        Text = string.Concat(_text.AsSpan(0, from), with, _text.AsSpan(to));
    }

    private int PlaceAt(float x)
    {
        var best = 0;
        for (var i = 1; i <= _text.Length; i++)
            if (MathF.Abs(WidthUntil(i) - x) < MathF.Abs(WidthUntil(best) - x)) best = i;
        return best;
    }

    private float WidthUntil(int place) => place == 0 ? 0f : Label!.Measure(_text[..place].Replace(' ', '\u00A0'), Label.DrawnFontSize).Width;

    private void Show()
    {
        if (Placeholder.Exists()) Placeholder.Enabled = _text.Length == 0 && !Editing;
        if (!Label.Exists()) return;
        Label.Rich = false;
        Label.Text = _text;
        if (!_mark.Exists())
        {
            if (!Editing) return;
            _mark = Label.Rect.AddChild<UiImage>("Caret");
            _mark.IsTarget = false;
        }

        ShowMarked();
        _mark.Enabled = Editing && (Clock.RealTime - _blinkFrom) % BlinkSeconds < BlinkSeconds / 2;
        if (!_mark.Enabled) return;
        _mark.Color = CaretColor;
        _mark.Rect.Place(new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(WidthUntil(_caret), 0f), new Vector2(2f, Label.DrawnFontSize * 1.1f));
    }
}
