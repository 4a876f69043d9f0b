/*
 * Once per frame Step finds the element under the pointer, updates hover, and sends wheel, press,
 * drag and release in that order; keys and pad follow and act on the selection. Pointer and keys
 * share that selection, since a press can set or clear it. Handlers all receive the same
 * PointerEvent object, which is rewritten on the next step, so its values count only during the
 * call. Nothing is sent until a holder calls Open, and the last Close ends hover and selection.
 */
namespace Quellor.Engine;

/// <summary>
/// Brings pointer, keys and pad to canvas elements. It listens only while somebody holds it open, so that a fight clicks nothing.
/// </summary>
public static class UiEvents
{
    /// <summary>
    /// In pixels of the window, like the pointer's position, so it doesn't grow with a canvas's
    /// scale.
    /// </summary>
    private const float DragThreshold = 10f;
    private const float RepeatDelay = 0.4f;
    private const float RepeatRate = 0.12f;

    /// <summary>
    /// A set, so a holder that opens twice still needs only one Close.
    /// </summary>
    private static readonly HashSet<object> Holders = [];
    private static readonly PointerEvent Pointer = new();
    private static SceneObject? _hovered;
    private static Vector2 _heldWay;
    private static double _repeatAt;

    public static bool Listening => Holders.Count > 0;

    /// <summary>The element that keys and pad act on.</summary>
    public static SceneObject? Selected { get; private set; }

    public static SceneObject? Hovered => _hovered.Live();

    /// <summary>False while keys are being captured for something else; the pointer still works.</summary>
    public static bool SendNavigation { get; set; } = true;

    public static event Action<SceneObject?>? SelectionChanged;

    public static void Open(object holder) => Holders.Add(holder);

    public static void Close(object holder)
    {
        // An unknown holder changes nothing, and neither does one that leaves while others remain.
        if (!Holders.Remove(holder) || Holders.Count > 0) return;
        Hover(null);
        Select(null);
    }

    /// <summary>Selects an element, or nothing. Selecting what is selected already does nothing; clear first to raise the events again.</summary>
    public static void Select(SceneObject? target)
    {
        if (ReferenceEquals(target.Live(), Selected.Live())) return;
        var before = Selected.Live();
        // Set before anyone is told, so a Deselect handler that reads Selected already finds the
        // new element.
        Selected = target;
        if (before is not null) Send<IDeselect>(before, element => element.Deselect());
        if (target.Exists()) Send<ISelect>(target, element => element.Select());
        SelectionChanged?.Invoke(target);
    }

    /// <summary>The topmost element under a point of the window that stops the pointer.</summary>
    public static SceneObject? Hit(Vector2 pixels)
    {
        for (var i = Canvas.AllRoots.Count - 1; i >= 0; i--)
        {
            var canvas = Canvas.AllRoots[i];
            if (!canvas.Running || canvas.Target.Exists()) continue;
            canvas.Settle();
            // The hit test works in canvas units: at a scale factor of 1.5, pixel (300, 150)
            // becomes (200, 100).
            if (Hit(canvas.Object, pixels / canvas.ScaleFactor, true) is { } hit) return hit;
        }

        return null;
    }

    internal static void Step()
    {
        if (!Listening) return;
        // Clears the property directly, so no Deselect or SelectionChanged is raised. It must
        // precede StepKeys, where a direction without a selection picks the first element.
        if (!Selected.Exists() || !Selected.Active) Selected = null;
        StepPointer();
        if (SendNavigation) StepKeys();
    }

    private static SceneObject? Hit(SceneObject at, Vector2 point, bool reachable)
    {
        // Returning null here drops the whole branch, children included.
        if (!at.ActiveSelf || at.Get<Canvas>() is { Enabled: false } || at.Get<UiRect>() is not { } rect) return null;
        if (at.Get<CanvasGroup>() is { Enabled: true } group)
        {
            if (group.Alpha <= 0.001f) return null;
            // An unreachable branch is still searched, because a group further down with
            // IgnoreParents and BlocksPointer makes its own part reachable again.
            reachable = group.BlocksPointer && (group.IgnoreParents || reachable);
        }

        if (!Matrix3x2.Invert(rect.Matrix, out var inverse)) return null;
        var local = Vector2.Transform(point, inverse);
        // Left and lower edges belong to the element, right and upper ones don't, so two that
        // share an edge are never both hit there.
        var inside = local.X >= 0f && local.Y >= 0f && local.X < rect.MeasuredSize.X && local.Y < rect.MeasuredSize.Y;
        // Only a mask confines children to the rectangle; without one, a child that sticks out can
        // still be hit.
        if (!inside && at.Get<UiMask>() is { Enabled: true }) return null;
        // Later children win over earlier ones, and any child over its parent.
        for (var i = at.Transform.Children.Count - 1; i >= 0; i--)
            if (Hit(at.Transform.Children[i].Object, point, reachable) is { } hit) return hit;
        return inside && reachable && at.Get<UiGraphic>() is { Enabled: true, IsTarget: true } ? at : null;
    }

    /// <summary>The pointer is the finger that landed first, or else the mouse.</summary>
    private static void StepPointer()
    {
        var finger = TouchScreen.Fingers.Count > 0 ? TouchScreen.Fingers[0] : null;
        var position = finger?.Position ?? Mouse.Position;
        var pressed = finger is null ? Mouse.Pressed("leftButton") : finger.Phase == FingerPhase.Began;
        var held = finger?.IsDown ?? Mouse.Held("leftButton");
        var released = finger is null ? Mouse.Released("leftButton") : !finger.IsDown;
        Pointer.Device = finger is null ? InputKind.Mouse : InputKind.Touch;
        // A finger that has just landed has no way behind it: the last position may be the mouse's
        // or another finger's.
        Pointer.Delta = finger is not null && pressed ? Vector2.Zero : position - Pointer.Position;
        Pointer.Position = position;
        Pointer.Wheel = Mouse.Wheel;
        if (finger?.Phase == FingerPhase.Cancelled) Pointer.MayClick = false;
        var under = Mouse.Locked && finger is null ? null : Hit(Pointer.Position);
        Hover(under);
        if (Pointer.Wheel != 0f && under.Exists()) SendUp<IScroll>(under, element => element.Scroll(Pointer));
        // Press, carry and release may all fall into one step, so a quick click depends on this
        // order.
        if (pressed) Press(under);
        if (Pointer.Pressed.Exists() && held) Carry();
        if (released) Release(under);
    }

    private static void Press(SceneObject? under)
    {
        Pointer.PressPosition = Pointer.Position;
        Pointer.Pressed = under;
        Pointer.Dragged = null;
        Pointer.MayClick = true;
        if (!under.Exists())
        {
            Select(null);
            return;
        }

        SendUp<IPointerDown>(under, element => element.PointerDown(Pointer));
        // Pressing something without a usable selectable leaves the selection as it was; only a
        // press on nothing clears it.
        if (under.GetInParents<UiSelectable>() is { Usable: true } selectable) Select(selectable.Object);
    }

    private static void Carry()
    {
        if (!Pointer.Dragged.Exists())
        {
            if (Vector2.Distance(Pointer.Position, Pointer.PressPosition) < DragThreshold) return;
            // With nothing to drag, MayClick stays true, so even a long way can still end in a
            // click.
            if (FindUp<IDrag>(Pointer.Pressed!) is not { } owner) return;
            Pointer.Dragged = ((Component)owner).Object;
            Pointer.MayClick = false;
            SendUp<IBeginDrag>(Pointer.Dragged, element => element.BeginDrag(Pointer));
        }

        // The first drag step sends BeginDrag and Drag together; the second check covers a
        // BeginDrag handler that removes the element.
        if (Pointer.Dragged.Exists()) Send<IDrag>(Pointer.Dragged, element => element.Drag(Pointer));
    }

    private static void Release(SceneObject? under)
    {
        if (Pointer.Pressed.Exists())
        {
            SendUp<IPointerUp>(Pointer.Pressed, element => element.PointerUp(Pointer));
            // Compares the click handlers, not the elements hit: pressing a button's label and
            // releasing on its picture still clicks the button.
            if (Pointer.MayClick && under.Exists() && FindUp<IPointerClick>(Pointer.Pressed) is { } clicked && ReferenceEquals(clicked, FindUp<IPointerClick>(under)))
                clicked.PointerClick(Pointer);
        }

        if (Pointer.Dragged.Exists()) Send<IEndDrag>(Pointer.Dragged, element => element.EndDrag(Pointer));
        // Cleared last, so that PointerUp, click and EndDrag handlers can still read both.
        Pointer.Pressed = Pointer.Dragged = null;
    }

    private static void Hover(SceneObject? under)
    {
        // Compares elements, not handlers: moving between two children of one handler sends it an
        // exit and then an enter.
        if (ReferenceEquals(under, _hovered.Live())) return;
        var before = _hovered.Live();
        _hovered = under;
        if (before is not null) SendUp<IPointerExit>(before, element => element.PointerExit(Pointer));
        if (under.Exists()) SendUp<IPointerEnter>(under, element => element.PointerEnter(Pointer));
    }

    private static void StepKeys()
    {
        if (Keyboard.Pressed("enter") || Keyboard.Pressed("numpadEnter") || Gamepad.Pressed("south"))
            if (Selected.Exists()) Send<ISubmit>(Selected, element => element.Submit());
        var way = Way();
        if (way == Vector2.Zero)
        {
            // Letting go forgets the direction, so pressing it again moves at once.
            _heldWay = way;
            return;
        }

        if (way == _heldWay && Clock.RealTime < _repeatAt) return;
        // Needs the old _heldWay, so it comes before the assignment. A direction held from time 10
        // moves at about 10, 10.4, 10.52 and so on.
        _repeatAt = Clock.RealTime + (way == _heldWay ? RepeatRate : RepeatDelay);
        _heldWay = way;
        Move(way);
    }

    /// <summary>
    /// Gives one direction at most; on a diagonal, up or down wins over left and right.
    /// </summary>
    private static Vector2 Way()
    {
        var stick = Gamepad.LeftStick;
        if (Keyboard.Held("upArrow") || Gamepad.Held("dpad/up") || stick.Y > 0.6f) return Vector2.UnitY;
        if (Keyboard.Held("downArrow") || Gamepad.Held("dpad/down") || stick.Y < -0.6f) return -Vector2.UnitY;
        if (Keyboard.Held("leftArrow") || Gamepad.Held("dpad/left") || stick.X < -0.6f) return -Vector2.UnitX;
        return Keyboard.Held("rightArrow") || Gamepad.Held("dpad/right") || stick.X > 0.6f ? Vector2.UnitX : Vector2.Zero;
    }

    private static void Move(Vector2 way)
    {
        if (!Selected.Exists())
        {
            if (UiSelectable.First() is { } first) Select(first.Object);
            return;
        }

        // A mover that returns true has used the direction itself, and the selection stays.
        if (Selected.Get<IMove>() is { } mover && mover.Move(way)) return;
        if (Selected.Get<UiSelectable>()?.Neighbour(way) is { } next) Select(next.Object);
    }

    private static T? FindUp<T>(SceneObject from) where T : class => from.GetInParents<T>();

    /// <summary>
    /// Reaches only the nearest handler going up, whereas Send calls every matching component of
    /// one object and doesn't climb.
    /// </summary>
    private static void SendUp<T>(SceneObject from, Action<T> call) where T : class
    {
        if (FindUp<T>(from) is { } element) call(element);
    }

    private static void Send<T>(SceneObject to, Action<T> call) where T : class
    {
        // Counts by index, since a handler may add or remove components, which would make an
        // enumerator throw.
        for (var i = 0; i < to.Components.Count; i++)
            if (to.Components[i] is T element) call(element);
    }

    [LoadHook(LoadPhase.CodeLoaded, -80)]
    internal static void HookLoop() => Loop.On(FramePhase.Input, "Canvas events", Step, -50);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        // Raises no events. _repeatAt can stay, because with no held direction the next one moves
        // without looking at it.
        Holders.Clear();
        Selected = _hovered = Pointer.Pressed = Pointer.Dragged = null;
        SendNavigation = true;
        SelectionChanged = null;
        _heldWay = Vector2.Zero;
    }
}
