namespace Quellor.Engine;

// Implement these on components of canvas elements. An event goes to the element under the pointer, or else to the nearest one above it
// that has a handler; there, every component that has one hears it. To pass an event on to another control, call its method.

/// <summary>Also told when the pointer comes onto something that lies on this element.</summary>
public interface IPointerEnter { void PointerEnter(PointerEvent pointer); }

public interface IPointerExit { void PointerExit(PointerEvent pointer); }

public interface IPointerDown { void PointerDown(PointerEvent pointer); }

/// <summary>Told to whoever took the press, wherever the pointer is now.</summary>
public interface IPointerUp { void PointerUp(PointerEvent pointer); }

/// <summary>Pressed and let go on the same element.</summary>
public interface IPointerClick { void PointerClick(PointerEvent pointer); }

/// <summary>The pointer went down on something that can be dragged; perhaps it will be.</summary>
public interface IMayDrag { void MayDrag(PointerEvent pointer); }

public interface IBeginDrag { void BeginDrag(PointerEvent pointer); }

/// <summary>Whoever has this can be dragged. Called in frames in which the pointer moves.</summary>
public interface IDrag { void Drag(PointerEvent pointer); }

public interface IEndDrag { void EndDrag(PointerEvent pointer); }

/// <summary>The wheel.</summary>
public interface IScroll { void Scroll(PointerEvent pointer); }

public interface ISelect { void Select(); }

public interface IDeselect { void Deselect(); }

/// <summary>Enter or space, or the pad's south button, on the selected element.</summary>
public interface ISubmit { void Submit(); }

/// <summary>Escape, or the pad's east button, on the selected element.</summary>
public interface ICancel { void Cancel(); }

/// <summary>A step from the selected element in a direction. Return false to let the selection move on.</summary>
public interface IMove { bool Move(Vector2 direction); }
