namespace Quellor.Engine;

/// <summary>The family a control belongs to.</summary>
public enum InputKind { Keyboard, Mouse, Gamepad, Touch }

/// <summary>
/// A key, button, trigger, stick or wheel, called by a path such as "key/r" or "pad/dpad/left".
/// What it did since the last frame can be read until the end of this one.
/// </summary>
public sealed class InputControl
{
    /// <summary>Triggers count as held from here on.</summary>
    public const float PressPoint = 0.5f;

    /// <summary>A held trigger counts as let go only below this: no finger keeps one quite still.</summary>
    private const float ReleasePoint = 0.4f;

    private readonly bool _isButton;
    private readonly InputControl? _whole;
    private readonly List<InputControl> _parts = [];

    /// <param name="device">Its family.</param>
    /// <param name="path">Device and name.</param>
    /// <param name="isButton">False for sticks, wheels and movements, which are never pressed.</param>
    /// <param name="whole">The control that speaks for this one and its likes, as "pad/south" does for the south button of every pad.</param>
    internal InputControl(InputKind device, string path, bool isButton, InputControl? whole = null)
    {
        Device = device;
        Path = path;
        _isButton = isButton;
        _whole = whole;
        whole?._parts.Add(this);
    }

    public InputKind Device { get; }

    public string Path { get; }

    /// <summary>The path without its device: "dpad/left".</summary>
    public string Name => Path[(Path.IndexOf('/') + 1)..];

    /// <summary>0 or 1 for buttons, 0 to 1 for triggers, steps for the wheel.</summary>
    public float Value { get; private set; }

    /// <summary>Where a stick points, or how far the mouse has moved.</summary>
    public Vector2 Vector { get; private set; }

    public bool Held { get; private set; }

    /// <summary>Went down since the last frame, even if it is up again.</summary>
    public bool Pressed { get; private set; }

    public bool Released { get; private set; }

    /// <summary>True for the control of one certain pad; "pad/south" speaks for all of them.</summary>
    internal bool IsPart => _whole is not null;

    internal void Set(float value) => Set(value, Vector);

    internal void Set(Vector2 vector) => Set(Value, vector);

    internal void EndFrame() => Pressed = Released = false;

    internal void Reset()
    {
        Value = 0f;
        Vector = Vector2.Zero;
        Held = false;
        EndFrame();
    }

    private void Set(float value, Vector2 vector)
    {
        var held = Held;
        Value = value;
        Vector = vector;
        Held = _isButton && value >= (held ? ReleasePoint : PressPoint);
        if (Held != held)
        {
            if (held) Released = true;
            else Pressed = true;
            InputDevices.NoteEdge(this);
        }

        _whole?.TakeStrongest();
    }

    /// <summary>An idle pad that trembles on the table must not disturb the one in the player's hands.</summary>
    private void TakeStrongest()
    {
        var value = 0f;
        var vector = Vector2.Zero;
        foreach (var part in _parts)
        {
            value = Math.Max(value, part.Value);
            if (part.Vector.LengthSquared() > vector.LengthSquared()) vector = part.Vector;
        }

        Set(value, vector);
    }
}
