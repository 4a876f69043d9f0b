namespace Quellor;

/// <summary>A list of nothing but words, which keys and pads read: up and down while a key is held, by pages, and to either end.</summary>
public sealed class ListReader : UiSelectable, IMove
{
    /// <summary>Heights of the view in a second, and in a page.</summary>
    private const float Pace = 1.4f, Page = 0.9f;

    private UiScroll _scroll = null!;

    /// <summary>Makes the rest of a text that comes bit by bit. Called when somebody wants to see its end.</summary>
    public Action? Completes { get; set; }

    public static ListReader Create(MenuList list) => list.Object.Add<ListReader>(reader => reader._scroll = list.Object.Get<UiScroll>()!);

    /// <summary>Held keys do it, see below.</summary>
    public bool Move(Vector2 direction) => direction.Y != 0f;

    protected override void OnUpdate()
    {
        if (!IsSelected) return;
        var view = Object.Get<UiRect>()!.Height;
        var way = (Keyboard.Held("downArrow") || Keyboard.Held("s") ? 1f : 0f) - (Keyboard.Held("upArrow") || Keyboard.Held("w") ? 1f : 0f);
        way += (Gamepad.Held("dpad/down") ? 1f : 0f) - (Gamepad.Held("dpad/up") ? 1f : 0f);
        var stick = Gamepad.LeftStick.Y + Gamepad.RightStick.Y;
        if (Math.Abs(stick) > 0.2f) way -= stick;
        var to = _scroll.Offset + Math.Clamp(way, -1f, 1f) * Pace * view * Math.Min(Clock.UnscaledDelta, 0.1f);
        if (Keyboard.Pressed("pageDown") || Keyboard.Pressed("space") || Gamepad.Pressed("rightShoulder")) to += Page * view;
        if (Keyboard.Pressed("pageUp") || Gamepad.Pressed("leftShoulder")) to -= Page * view;
        if (Keyboard.Pressed("end"))
        {
            Completes?.Invoke();
            to = _scroll.Range;
        }

        if (Keyboard.Pressed("home")) to = 0f;
        if (to != _scroll.Offset) _scroll.Offset = Math.Clamp(to, 0f, _scroll.Range);
    }
}
