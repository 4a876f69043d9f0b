/*
 * Edits one line of text and shows it in a label. Begin listens to typed characters and switches
 * navigation off, and End undoes both, so the two must stay paired. Typing, deleting and restoring
 * go through the Text setter, which limits the length, refreshes the label and raises Changed.
 */
namespace Quellor.Engine;

/// <summary>A line that can be typed into. It edits from being clicked or submitted until enter, escape or the loss of the selection.</summary>
public sealed class UiInput : UiSelectable, IPointerClick, ISubmit
{
    private string _text = "";
    /// <summary>
    /// The text as Begin found it, which escape brings back.
    /// </summary>
    private string _before = "";

    public UiText? Label { get; set; }

    public UiText? Placeholder { get; set; }

    public int MaxLength { get; set; } = 64;

    /// <summary>Turns each typed character into another, or into '\0' to refuse it.</summary>
    public Func<char, char>? Filter { get; set; }

    public bool Editing { get; private set; }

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
            // Cut before the comparison, so that typing past the limit raises no Changed.
            value = value.Length > MaxLength ? value[..MaxLength] : value;
            if (_text == value) return;
            _text = value;
            Show();
            Changed?.Invoke(_text);
        }
    }

    public void PointerClick(PointerEvent pointer) => Begin();

    public void Submit()
    {
        if (!Editing) Begin();
    }

    public override void Deselect()
    {
        End(keep: true);
        base.Deselect();
    }

    public void Begin()
    {
        if (Editing || !Usable) return;
        Editing = true;
        _before = _text;
        UiEvents.SendNavigation = false;
        InputDevices.Typed += Type;
        Show();
    }

    public void End(bool keep)
    {
        // Makes repeated calls harmless: after enter has ended the editing, a later Deselect or
        // OnDisabled raises no second Ended.
        if (!Editing) return;
        Editing = false;
        UiEvents.SendNavigation = true;
        InputDevices.Typed -= Type;
        // Goes through the setter, so Changed is raised before Ended if the text differs.
        if (!keep) Text = _before;
        Show();
        Ended?.Invoke(_text);
    }

    protected override void OnUpdate()
    {
        if (!Editing) return;
        if (Keyboard.Pressed("escape")) End(keep: false);
        else if (Keyboard.Pressed("enter") || Keyboard.Pressed("numpadEnter"))
        {
            // Ended therefore comes before Submitted.
            End(keep: true);
            Submitted?.Invoke(_text);
        }
        else Show();
    }

    protected override void OnDisabled()
    {
        End(keep: true);
        base.OnDisabled();
    }

    private void Type(char character)
    {
        if (character == '\b')
        {
            // Handled ahead of the filter, which thus can't refuse a deletion.
            if (_text.Length > 0) Text = _text[..^1];
            return;
        }

        if (Filter is { } filter) character = filter(character);
        // Drops '\0' from the filter and control characters such as a line break.
        if (character >= ' ' && _text.Length < MaxLength) Text = _text + character;
    }

    private void Show()
    {
        // Visible in the first half of each second; OnUpdate calls this while editing to make it
        // blink.
        var caret = Editing && Clock.RealTime % 1.0 < 0.5 ? "|" : "";
        if (Label.Exists()) Label.Text = _text + caret;
        if (Placeholder.Exists()) Placeholder.Enabled = _text.Length == 0 && !Editing;
    }
}
