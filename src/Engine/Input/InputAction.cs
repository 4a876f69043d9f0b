namespace Quellor.Engine;

/// <summary>
/// Something the player can do, whatever it is bound to. It knows which of its controls acts, because much hangs on the device.
/// </summary>
public sealed class InputAction
{
    private readonly List<InputControl> _buttons = [];
    private readonly List<(InputControl Stick, float Dead, float Full)> _sticks = [];
    private readonly List<InputControl[]> _crosses = [];

    /// <param name="name">For the log.</param>
    /// <param name="bindings">Paths such as "key/r"; empty ones are skipped, a wrong one is logged and skipped.</param>
    public InputAction(string name, params ReadOnlySpan<string> bindings)
    {
        Name = name;
        foreach (var binding in bindings) Bind(binding);
    }

    public string Name { get; }

    public bool Enabled { get; set; } = true;

    public bool Held => Acting() is not null;

    public bool Pressed
    {
        get
        {
            if (!Enabled) return false;
            foreach (var button in _buttons)
                if (button.Pressed) return true;
            return false;
        }
    }

    public bool Released
    {
        get
        {
            if (!Enabled) return false;
            foreach (var button in _buttons)
                if (button.Released) return true;
            return false;
        }
    }

    /// <summary>The strongest of its buttons.</summary>
    public float Value
    {
        get
        {
            var value = 0f;
            if (!Enabled) return value;
            foreach (var button in _buttons) value = Math.Max(value, button.Value);
            return value;
        }
    }

    /// <summary>The direction of sticks and crosses; length at most 1.</summary>
    public Vector2 Vector
    {
        get
        {
            var sum = Vector2.Zero;
            if (!Enabled) return sum;
            foreach (var cross in _crosses)
                sum += new Vector2(cross[3].Value - cross[2].Value, cross[0].Value - cross[1].Value);
            if (sum.LengthSquared() > 1f) sum = Vector2.Normalize(sum);
            foreach (var (stick, dead, full) in _sticks)
            {
                var own = Deadened(stick.Vector, dead, full);
                if (own.LengthSquared() > sum.LengthSquared()) sum = own;
            }

            return sum;
        }
    }

    /// <summary>The control that is held, or went down in this frame; null when none acts.</summary>
    public InputControl? Acting()
    {
        if (!Enabled) return null;
        foreach (var button in _buttons)
            if (button.Held || button.Pressed) return button;
        return null;
    }

    public InputAction Bind(string path)
    {
        if (path.Length == 0) return this;
        if (InputDevices.Find(path) is { } control) _buttons.Add(control);
        else Log.Error($"[InputAction] \"{Name}\" can't be bound to \"{path}\".");
        return this;
    }

    /// <summary>Four buttons that make a direction.</summary>
    public InputAction BindCross(string up, string down, string left, string right)
    {
        if (InputDevices.Find(up) is { } u && InputDevices.Find(down) is { } d && InputDevices.Find(left) is { } l && InputDevices.Find(right) is { } r)
            _crosses.Add([u, d, l, r]);
        else
            Log.Error($"[InputAction] \"{Name}\" can't be bound to \"{up}, {down}, {left}, {right}\".");
        return this;
    }

    /// <param name="path">Such as "pad/leftStick".</param>
    /// <param name="dead">Below this the stick rests.</param>
    /// <param name="full">From here on it is fully out.</param>
    public InputAction BindStick(string path, float dead = 0.15f, float full = 0.95f)
    {
        if (InputDevices.Find(path) is { } stick) _sticks.Add((stick, dead, full));
        else Log.Error($"[InputAction] \"{Name}\" can't be bound to \"{path}\".");
        return this;
    }

    /// <summary>Cuts the middle and the rim off and stretches the rest, so that small movements stay small.</summary>
    public static Vector2 Deadened(Vector2 stick, float dead, float full)
    {
        var length = stick.Length();
        return length <= dead ? Vector2.Zero : stick / length * Math.Min(1f, (length - dead) / (full - dead));
    }
}
