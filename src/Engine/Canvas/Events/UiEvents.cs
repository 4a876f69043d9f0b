namespace Quellor.Engine;

/// <summary>
/// Brings pointers, keys and pads to canvas elements. It listens only while somebody holds it open, so that a fight clicks nothing.
/// One element at a time is selected: that is the one which keys and pads act on.
/// </summary>
public static class UiEvents
{
    private static readonly HashSet<object> Holders = [];

    public static bool Listening => Holders.Count > 0;

    /// <summary>The element that keys and pads act on, or null.</summary>
    [Live]
    public static SceneObject? Selected => _selected.Live();

    /// <summary>False while keys are captured for something else; pointers still work.</summary>
    public static bool SendNavigation { get; set; } = true;

    /// <summary>In a fight, fingers may press what the display offers, but with keys and pads one walks there, as one looks around with the mouse.</summary>
    private static bool KeysLead => SendNavigation && !Mouse.Locked;

    /// <summary>The step that is being made is another one of a direction that is still held.</summary>
    public static bool Repeats => UiKeys.Repeats;

    public static event Action<SceneObject?>? SelectionChanged;

    private static SceneObject? _selected;

    /// <summary>Listens until the same holder, and every other, has closed it.</summary>
    public static void Open(object holder) => Holders.Add(holder);

    public static void Close(object holder)
    {
        if (!Holders.Remove(holder) || Holders.Count > 0) return;
        UiPointers.LeaveAll();
        Select(null);
    }

    /// <summary>Selects an element, or nothing. Selecting what is selected already does nothing; clear first to raise the events again.</summary>
    public static void Select(SceneObject? target)
    {
        target = target.Live();
        var before = Selected;
        if (ReferenceEquals(target, before)) return;
        _selected = target;
        if (before is not null) Send<IDeselect>(before, static (element, _) => element.Deselect());
        // A handler may have selected something else in the meantime.
        if (target is not null && ReferenceEquals(target, _selected)) Send<ISelect>(target, static (element, _) => element.Select());
        Event.Raise(SelectionChanged, Selected, nameof(SelectionChanged));
    }

    /// <summary>Where a pointer is stands something else than before, or what stands there now does something else. For a moment it presses nothing there, unless it moves; keys and pads do.</summary>
    /// <param name="stays">Does what it did before, and can be pressed all the time.</param>
    public static void TurnPage(SceneObject? stays = null) => UiPointers.TurnPage(stays);

    /// <summary>The topmost element at a point of the window that stops the pointer, or null.</summary>
    public static SceneObject? Hit(Vector2 pixels)
    {
        var layers = Canvas.Layered;
        for (var i = layers.Count - 1; i >= 0; i--)
            if (layers[i].IsLayer && layers[i].Hit(pixels) is { } hit) return hit;
        return null;
    }

    /// <summary>Tells every component of an element that can hear it.</summary>
    internal static void Send<T>(SceneObject to, Action<T, PointerEvent> call, PointerEvent? pointer = null) where T : class
    {
        for (var i = 0; i < to.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T element || !component.Running) continue;
            try
            {
                call(element, pointer!);
            }
            catch (Exception fault)
            {
                Log.Error($"[{component.GetType().Name}] {typeof(T).Name} failed on \"{to.Name}\": {fault}");
            }
        }
    }

    /// <summary>The element itself or the nearest one above it that can hear something, or null.</summary>
    internal static SceneObject? FindUp<T>(SceneObject? from) where T : class
    {
        for (var at = from.Live()?.Transform; at is not null; at = at.Parent)
            foreach (var component in at.Object.Components)
                if (component is T && component.Running) return at.Object;
        return null;
    }

    private static void Step()
    {
        if (_selected is { Destroyed: true }) _selected = null;
        if (!Listening || !KeysLead) UiKeys.PassBy();
        if (!Listening) return;
        if (Selected is { Active: false }) Select(null);
        UiPointers.Step();
        if (KeysLead) UiKeys.Step();
    }

    [LoadHook(LoadPhase.CodeLoaded, -80)]
    internal static void HookLoop() => Loop.On(FramePhase.Input, "Canvas events", Step, -50);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Holders.Clear();
        _selected = null;
        SendNavigation = true;
        SelectionChanged = null;
    }
}
