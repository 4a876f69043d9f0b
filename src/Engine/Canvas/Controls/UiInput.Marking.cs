namespace Quellor.Engine;

// What is marked: by mouse, by keys with shift, or all at once. The next letter takes its place.
public sealed partial class UiInput
{
    private const double DoubleClick = 0.45;

    /// <summary>Seconds until a held key goes on, and from then on between two steps: about as systems repeat letters.</summary>
    private const double FirstRepeat = 0.4, NextRepeat = 0.04;

    /// <summary>The caret is one end of what is marked, and this the other.</summary>
    private int _anchor;

    /// <summary>The mouse is held since it was pressed here.</summary>
    private bool _held;

    private (double At, Vector2 Place) _clicked = (-1, default);
    private double _repeatAt;
    private UiImage? _marked;

    /// <summary>Equal places when nothing is.</summary>
    public (int From, int To) Marked => (Math.Min(_anchor, _caret), Math.Max(_anchor, _caret));

    public override void PointerDown(PointerEvent pointer)
    {
        base.PointerDown(pointer);
        if (pointer.Device != InputKind.Mouse) return;
        var marks = Editing && Shift;
        Begin();
        _held = Editing;
        if (_held) MoveTo(PlaceAt(pointer), marks);
    }

    public void PointerClick(PointerEvent pointer)
    {
        if (!Editing)
        {
            Begin();
            if (Editing) Caret = PlaceAt(pointer);
            return;
        }

        var isSecond = Clock.RealTime - _clicked.At < DoubleClick && Vector2.Distance(_clicked.Place, pointer.Position) < TouchTapRules.DragThreshold(pointer.Device, Device.Profile.Dpi);
        _clicked = (isSecond ? -1 : Clock.RealTime, pointer.Position);
        if (isSecond) MarkWord(PlaceAt(pointer));
    }

    private static bool Shift => Keyboard.Held("leftShift") || Keyboard.Held("rightShift");

    private void MoveTo(int place, bool marks)
    {
        _caret = Math.Clamp(place, 0, _text.Length);
        if (!marks) _anchor = _caret;
        _blinkFrom = Clock.RealTime;
    }

    private void FollowKeys()
    {
        var (from, to) = Marked;
        var leaves = from != to && !Shift;
        if (Strikes("leftArrow")) MoveTo(leaves ? from : _caret - 1, Shift);
        if (Strikes("rightArrow")) MoveTo(leaves ? to : _caret + 1, Shift);
        if (Keyboard.Pressed("home")) MoveTo(0, Shift);
        if (Keyboard.Pressed("end")) MoveTo(_text.Length, Shift);
        if (Strikes("delete")) Replace(from, from == to ? Math.Min(to + 1, _text.Length) : to, "");
    }

    /// <summary>It was pressed, or is held for long enough to go on.</summary>
    private bool Strikes(string key)
    {
        var isNew = Keyboard.Pressed(key);
        if (!isNew && (!Keyboard.Held(key) || Clock.RealTime < _repeatAt)) return false;
        _repeatAt = Clock.RealTime + (isNew ? FirstRepeat : NextRepeat);
        return true;
    }

    private void FollowMouse()
    {
        _held &= Mouse.Held("leftButton");
        if (_held && Mouse.Delta != Vector2.Zero && Label.Exists()) MoveTo(PlaceAt(Label.Rect.FromScreen(Mouse.Position).X), marks: true);
    }

    private void MarkWord(int at)
    {
        _anchor = at == 0 ? 0 : _text.LastIndexOf(' ', at - 1) + 1;
        _caret = _text.IndexOf(' ', at) is >= 0 and var end ? end : _text.Length;
    }

    private int PlaceAt(PointerEvent pointer) => Label.Exists() ? PlaceAt(Label.Rect.FromScreen(pointer.Position).X) : _text.Length;

    private void ShowMarked()
    {
        var (from, to) = Editing ? Marked : default;
        if (from == to)
        {
            if (_marked.Exists()) _marked.Enabled = false;
            return;
        }

        if (!_marked.Exists())
        {
            _marked = Label!.Rect.AddChild<UiImage>("Marked");
            _marked.IsTarget = false;
        }

        (_marked.Enabled, _marked.Color) = (true, CaretColor.WithAlpha(0.35f));
        var left = WidthUntil(from);
        _marked.Rect.Place(new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(left, 0f), new Vector2(WidthUntil(to) - left, Label!.DrawnFontSize * 1.1f));
    }
}
