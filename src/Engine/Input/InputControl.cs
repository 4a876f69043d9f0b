namespace Quellor.Engine;

public enum InputKind { Keyboard, Mouse, Gamepad, Touch }

/// <summary>A key, button, trigger or stick of one device, called by a path such as "key/r" or "pad/dpad/left".</summary>
public sealed class InputControl(InputKind device, string path)
{
    /// <summary>Triggers and sticks count as pressed from here on.</summary>
    public const float PressPoint = 0.5f;

    private long _pressedAt = -1;
    private long _releasedAt = -1;

    public InputKind Device { get; } = device;

    public string Path { get; } = path;

    /// <summary>0 or 1 for buttons, 0 to 1 for triggers.</summary>
    public float Value { get; private set; }

    /// <summary>Sticks and pointers.</summary>
    public Vector2 Vector { get; private set; }

    public bool Held => Value >= PressPoint;

    /// <summary>Went down in this frame, even if it is up again.</summary>
    public bool Pressed => _pressedAt == Clock.Frame;

    public bool Released => _releasedAt == Clock.Frame;

    internal void Set(float value)
    {
        var held = Held;
        Value = value;
        if (Held == held) return;
        if (Held) _pressedAt = Clock.Frame;
        else _releasedAt = Clock.Frame;
        if (Held) InputDevices.NotePress(this);
    }

    internal void Set(Vector2 value) => Vector = value;

    internal void Forget()
    {
        Value = 0f;
        Vector = Vector2.Zero;
        _pressedAt = _releasedAt = -1;
    }
}
