namespace Quellor.Engine;

/// <summary>What a pointer does. One object lives as long as the press does.</summary>
public sealed class PointerEvent
{
    public InputKind Device { get; internal set; }

    /// <summary>Pixels of the window.</summary>
    public Vector2 Position { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    public Vector2 Delta { get; internal set; }

    public float Wheel { get; internal set; }

    /// <summary>What lay under the pointer when it went down.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What is being dragged; a handler may hand the drag over by setting it in <see cref="IBeginDrag.BeginDrag"/>.</summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>Cleared by a drag: letting go is no click then.</summary>
    public bool MayClick { get; set; }
}

public interface IPointerEnter { void PointerEnter(PointerEvent pointer); }

public interface IPointerExit { void PointerExit(PointerEvent pointer); }

public interface IPointerDown { void PointerDown(PointerEvent pointer); }

public interface IPointerUp { void PointerUp(PointerEvent pointer); }

public interface IPointerClick { void PointerClick(PointerEvent pointer); }

public interface IBeginDrag { void BeginDrag(PointerEvent pointer); }

public interface IDrag { void Drag(PointerEvent pointer); }

public interface IEndDrag { void EndDrag(PointerEvent pointer); }

public interface IScroll { void Scroll(PointerEvent pointer); }

public interface ISelect { void Select(); }

public interface IDeselect { void Deselect(); }

/// <summary>Enter, or the pad's south button, on the selected element.</summary>
public interface ISubmit { void Submit(); }

/// <summary>A step from the selected element in a direction; return false to let the event system find the neighbour.</summary>
public interface IMove { bool Move(Vector2 direction); }
