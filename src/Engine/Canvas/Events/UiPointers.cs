namespace Quellor.Engine;

/// <summary>Follows the mouse and every finger: where they are, what they press, drag and let go.</summary>
internal static class UiPointers
{
    /// <summary>Seconds between the two presses of a slow double click.</summary>
    private const double DoubleClick = 0.45;

    private static readonly List<PointerEvent> Fingers = [];
    private static readonly Stack<PointerEvent> Spare = new();

    private static bool _turned;
    private static double _meantFrom;
    private static SceneObject? _stays;

    /// <summary>Where the mouse was when the page turned, and where a finger has landed last.</summary>
    private static Vector2 _rested, _tapped;

    public static PointerEvent Mouse { get; } = new();

    /// <summary>See <see cref="UiEvents.TurnPage"/>. Time counts from the next frame on: a page may take long to build.</summary>
    public static void TurnPage(SceneObject? stays) => (_turned, _stays) = (true, stays);

    public static void Step()
    {
        if (_turned)
        {
            (_turned, _meantFrom, _rested) = (false, Clock.RealTime + DoubleClick, Engine.Mouse.ClickPosition);
            // Another finger may have turned it, or a key: what is still held meant the page before.
            Mouse.MayClick &= IsOnWhatStays(Mouse);
            foreach (var finger in Fingers) finger.MayClick &= IsOnWhatStays(finger);
        }

        if (Device.Profile.HasMouse) StepMouse();
        foreach (var finger in TouchScreen.Fingers) StepFinger(finger);
    }

    /// <summary>Nobody listens any more: every pointer leaves what it is on.</summary>
    public static void LeaveAll()
    {
        Leave(Mouse);
        foreach (var finger in Fingers) Leave(finger);
        Fingers.Clear();
    }

    private static void StepMouse()
    {
        // What it did after a click is seen in the next frame.
        var position = Engine.Mouse.ClickPosition;
        Mouse.Delta = position - Mouse.Position;
        Mouse.Position = position;
        Mouse.Wheel = Engine.Mouse.Wheel;
        // A pointer that only turns the view is nowhere.
        Enter(Mouse, Engine.Mouse.Locked ? null : UiEvents.Hit(position));
        if (Mouse.Wheel != 0f && UiEvents.FindUp<IScroll>(Mouse.Under) is { } scrolled)
            UiEvents.Send<IScroll>(scrolled, static (element, pointer) => element.Scroll(pointer), Mouse);
        if (Engine.Mouse.Released("leftButton") && Engine.Mouse.Held("leftButton"))
        {
            // A quick hand is down again before a slow frame looks. What its first click has turned isn't meant by the second.
            Release(Mouse);
            if (!_turned) Press(Mouse);
            return;
        }

        if (Engine.Mouse.Pressed("leftButton")) Press(Mouse);
        if (Mouse.Delta != Vector2.Zero) Carry(Mouse);
        if (!Engine.Mouse.Released("leftButton")) return;
        // Another window took the mouse away: the hand hasn't let go.
        if (!Device.Focused) Mouse.MayClick = false;
        Release(Mouse);
    }

    private static void StepFinger(Finger finger)
    {
        var pointer = Fingers.Find(known => known.Id == finger.Id);
        var position = finger.Phase == FingerPhase.Began ? finger.StartPosition : finger.Position;
        if (pointer is null)
        {
            if (finger.Phase != FingerPhase.Began) return;
            pointer = Spare.Count > 0 ? Spare.Pop() : new PointerEvent();
            (pointer.Id, pointer.Device, pointer.Position) = (finger.Id, InputKind.Touch, position);
            Fingers.Add(pointer);
        }

        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        Enter(pointer, UiEvents.Hit(position));
        if (finger.Phase == FingerPhase.Began) Press(pointer);
        if (pointer.Delta != Vector2.Zero) Carry(pointer);
        if (finger.IsDown) return;
        if (finger.Phase == FingerPhase.Cancelled) pointer.MayClick = false;
        Release(pointer);
        Leave(pointer);
        Fingers.Remove(pointer);
        Spare.Push(pointer);
    }

    private static void Enter(PointerEvent pointer, SceneObject? under)
    {
        if (ReferenceEquals(under, pointer.Under.Live())) return;
        pointer.Under = under;
        for (var i = pointer.Entered.Count - 1; i >= 0; i--)
        {
            var left = pointer.Entered[i];
            if (left.Exists() && under is not null && under.Transform.IsBelow(left.Transform)) continue;
            pointer.Entered.RemoveAt(i);
            if (left.Exists()) UiEvents.Send<IPointerExit>(left, static (element, at) => element.PointerExit(at), pointer);
        }

        for (var at = under?.Transform; at is not null; at = at.Parent)
        {
            if (pointer.Entered.Contains(at.Object)) break;
            pointer.Entered.Add(at.Object);
            UiEvents.Send<IPointerEnter>(at.Object, static (element, by) => element.PointerEnter(by), pointer);
        }
    }

    private static void Press(PointerEvent pointer)
    {
        var (under, meant) = (pointer.Under, IsMeant(pointer));
        if (pointer.Device == InputKind.Touch) _tapped = pointer.Position;
        pointer.PressPosition = pointer.Position;
        pointer.MayClick = meant;
        if (!meant) return;
        pointer.UseThreshold = true;
        pointer.Dragging = false;
        pointer.Pressed = UiEvents.FindUp<IPointerDown>(under) ?? UiEvents.FindUp<IPointerClick>(under);
        pointer.List = pointer.Device == InputKind.Touch ? UiEvents.FindUp<UiScroll>(under)?.Get<UiScroll>() : null;
        pointer.PressWaits = pointer.List.Exists();
        if (!pointer.PressWaits) Land(pointer);
        else
        {
            pointer.ListOffset = pointer.List!.Offset;
            // What can't be used now isn't meant, should it be usable by the time that the finger lifts.
            if (UiEvents.FindUp<ISelect>(under)?.Get<UiSelectable>() is { Usable: false }) pointer.MayClick = false;
        }

        pointer.Dragged = UiEvents.FindUp<IDrag>(under);
        if (pointer.Dragged.Live() is { } dragged) UiEvents.Send<IMayDrag>(dragged, static (element, at) => element.MayDrag(at), pointer);
    }

    /// <summary>Not the second half of a double click whose first half has turned the page.</summary>
    private static bool IsMeant(PointerEvent pointer) =>
        Clock.RealTime >= _meantFrom
        || IsOnWhatStays(pointer)
        || Vector2.Distance(pointer.Position, pointer.Device == InputKind.Touch ? _tapped : _rested) >= TouchTapRules.DragThreshold(pointer.Device, Device.Profile.Dpi);

    private static bool IsOnWhatStays(PointerEvent pointer) => _stays.Live() is { } same && pointer.Under.Live()?.Transform.IsBelow(same.Transform) == true;

    /// <summary>Whoever is pressed hears of it.</summary>
    private static void Land(PointerEvent pointer)
    {
        // Pressing beside the selected element clears the selection; what can be selected then selects itself.
        if (!ReferenceEquals(UiEvents.FindUp<ISelect>(pointer.Under), UiEvents.Selected)) UiEvents.Select(null);
        if (pointer.Pressed.Live() is { } pressed) UiEvents.Send<IPointerDown>(pressed, static (element, at) => element.PointerDown(at), pointer);
    }

    private static void Carry(PointerEvent pointer)
    {
        if (pointer.Dragged.Live() is not { } dragged) return;
        if (!pointer.Dragging)
        {
            if (pointer.UseThreshold && Vector2.Distance(pointer.Position, pointer.PressPosition) < TouchTapRules.DragThreshold(pointer.Device, Device.Profile.Dpi)) return;
            pointer.Dragging = true;
            UiEvents.Send<IBeginDrag>(dragged, static (element, at) => element.BeginDrag(at), pointer);
            dragged = pointer.Dragged.Live();
            // What was pressed is let go when something else is dragged from under the pointer.
            if (pointer.Pressed.Live() is { } pressed && !ReferenceEquals(pressed, dragged))
            {
                pointer.MayClick = false;
                pointer.Pressed = null;
                if (!pointer.PressWaits) UiEvents.Send<IPointerUp>(pressed, static (element, at) => element.PointerUp(at), pointer);
            }
            else if (pointer.PressWaits) Land(pointer);

            pointer.PressWaits = false;
        }

        if (dragged is not null) UiEvents.Send<IDrag>(dragged, static (element, at) => element.Drag(at), pointer);
    }

    private static void Release(PointerEvent pointer)
    {
        if (pointer.PressWaits)
        {
            pointer.PressWaits = false;
            // It may also have sprung back under a finger that was still.
            pointer.MayClick &= pointer.List.Live() is { } list && !list.HasLeft(pointer.ListOffset);
            if (pointer.MayClick) Land(pointer);
            else pointer.Pressed = null;
        }

        var pressed = pointer.Pressed.Live();
        if (pressed is not null) UiEvents.Send<IPointerUp>(pressed, static (element, at) => element.PointerUp(at), pointer);
        if (pressed is not null && pointer.MayClick && UiEvents.FindUp<IPointerClick>(pointer.Under) is { } clicked && ReferenceEquals(clicked, UiEvents.FindUp<IPointerClick>(pressed)))
            UiEvents.Send<IPointerClick>(clicked, static (element, at) => element.PointerClick(at), pointer);
        if (pointer.Dragging && pointer.Dragged.Live() is { } dragged) UiEvents.Send<IEndDrag>(dragged, static (element, at) => element.EndDrag(at), pointer);
        pointer.Pressed = pointer.Dragged = null;
        pointer.Dragging = false;
    }

    private static void Leave(PointerEvent pointer)
    {
        pointer.MayClick = false;
        if (pointer.Pressed.Exists() || pointer.Dragging) Release(pointer);
        Enter(pointer, null);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Fingers.Clear();
        Mouse.Entered.Clear();
        Mouse.Under = Mouse.Pressed = Mouse.Dragged = null;
        Mouse.Position = Vector2.Zero;
        Mouse.Dragging = _turned = false;
        _meantFrom = 0;
        _stays = null;
    }
}
