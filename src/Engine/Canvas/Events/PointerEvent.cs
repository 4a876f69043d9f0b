namespace Quellor.Engine;

/// <summary>A pointer and what it does: the mouse, or one finger from landing to lifting. The object is used again afterwards.</summary>
public sealed class PointerEvent
{
    /// <summary>The mouse's.</summary>
    public const int MouseId = -1;

    /// <summary>The finger's, or <see cref="MouseId"/>.</summary>
    public int Id { get; internal set; } = MouseId;

    public InputKind Device { get; internal set; } = InputKind.Mouse;

    /// <summary>Pixels of the window.</summary>
    public Vector2 Position { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>Pixels since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Steps, positive away from the hand.</summary>
    public float Wheel { get; internal set; }

    /// <summary>The topmost element under it, or null.</summary>
    public SceneObject? Under { get; internal set; }

    /// <summary>What took the press. Null again once something else is dragged.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What is dragged, or would be. A handler may hand the drag over by setting it.</summary>
    public SceneObject? Dragged { get; set; }

    public bool Dragging { get; internal set; }

    /// <summary>Letting go now is a click. A handler may clear it.</summary>
    public bool MayClick { get; set; }

    /// <summary>A drag begins only after some way; a handler of <see cref="IMayDrag"/> may clear it.</summary>
    public bool UseThreshold { get; set; }

    /// <summary>A finger has landed on a list. What lies there hears of the press only when the finger lifts and has meant it.</summary>
    internal bool PressWaits { get; set; }

    internal UiScroll? List { get; set; }

    /// <summary>Where the list stood then.</summary>
    internal float ListOffset { get; set; }

    /// <summary>The elements that it is on, with all that they lie on.</summary>
    internal List<SceneObject> Entered { get; } = [];
}
