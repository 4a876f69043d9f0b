namespace Quellor.Engine;

/// <summary>
/// Something the player can do, whatever it is bound to. It knows which of its controls acts, because much hangs on the device.
/// </summary>
public sealed class InputAction
{
    private readonly List<InputControl> _controls = [];
    private readonly List<Direction> _directions = [];

    /// <param name="name">For the log.</param>
    /// <param name="bindings">Paths such as "key/r"; empty ones are skipped, a wrong one is logged and skipped.</param>
    public InputAction(string name, params ReadOnlySpan<string> bindings)
    {
        Name = name;
        foreach (var binding in bindings) Bind(binding);
    }

    public string Name { get; }

    /// <summary>A disabled action reads as untouched.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>The control that is held, or went down since the last frame; null while none acts.</summary>
    public InputControl? Acting
    {
        get
        {
            if (!Enabled) return null;
            foreach (var control in _controls)
                if (control.Held || control.Pressed) return control;
            return null;
        }
    }

    public bool Held => HeldOn(null);

    /// <summary>One of its controls went down, even if it is up again.</summary>
    public bool Pressed => PressedOn(null);

    /// <summary>The last of its held controls went up.</summary>
    public bool Released
    {
        get
        {
            if (!Enabled || Held) return false;
            foreach (var control in _controls)
                if (control.Released) return true;
            return false;
        }
    }

    /// <summary>How far the strongest of its controls is pressed.</summary>
    public float Value
    {
        get
        {
            var strongest = 0f;
            if (!Enabled) return strongest;
            foreach (var control in _controls)
                if (Math.Abs(control.Value) > Math.Abs(strongest)) strongest = control.Value;
            return strongest;
        }
    }

    /// <summary>The clearest of its directions: x right, y up. Keys and sticks reach a length of 1, the mouse gives counts.</summary>
    public Vector2 Vector
    {
        get
        {
            var clearest = Vector2.Zero;
            if (!Enabled) return clearest;
            foreach (var direction in _directions)
            {
                var vector = direction.Read();
                if (vector.LengthSquared() > clearest.LengthSquared()) clearest = vector;
            }

            return clearest;
        }
    }

    /// <summary>The direction whose keys went down since the last frame, even if they are up again.</summary>
    public Vector2 Tapped
    {
        get
        {
            var way = Vector2.Zero;
            if (!Enabled) return way;
            foreach (var direction in _directions) way += direction.Tapped;
            return way;
        }
    }

    /// <summary>Held on one kind of device.</summary>
    public bool HeldOn(InputKind? device)
    {
        if (!Enabled) return false;
        foreach (var control in _controls)
            if (control.Held && (device is null || control.Device == device)) return true;
        return false;
    }

    /// <summary>Pressed on one kind of device.</summary>
    public bool PressedOn(InputKind? device)
    {
        if (!Enabled) return false;
        foreach (var control in _controls)
            if (control.Pressed && (device is null || control.Device == device)) return true;
        return false;
    }

    public InputAction Bind(string path)
    {
        if (path.Length > 0 && Find(path) is { } control) _controls.Add(control);
        return this;
    }

    /// <summary>Four keys that make a direction; a way without a key is empty.</summary>
    public InputAction BindCross(string up, string down, string left, string right)
    {
        _directions.Add(new Cross(Key(up), Key(down), Key(left), Key(right)));
        return this;

        InputControl? Key(string path) => path.Length > 0 ? Find(path) : null;
    }

    /// <summary>A stick that rests in the middle: what lies between the two limits is stretched over the whole way.</summary>
    /// <param name="path">Such as "pad/leftStick".</param>
    /// <param name="dead">Up to here the stick rests.</param>
    /// <param name="full">From here on it is fully out.</param>
    public InputAction BindStick(string path, float dead = 0.15f, float full = 0.95f)
    {
        if (Find(path) is { } stick) _directions.Add(new Stick(stick, dead, full));
        return this;
    }

    /// <summary>The movement of the mouse, as it comes.</summary>
    public InputAction BindMovement(string path = "mouse/delta")
    {
        if (Find(path) is { } movement) _directions.Add(new Movement(movement));
        return this;
    }

    /// <summary>Cuts the middle and the rim off a stick's way and stretches the rest, so that small movements stay small.</summary>
    public static Vector2 Deadened(Vector2 stick, float dead, float full)
    {
        var length = stick.Length();
        return length <= dead ? Vector2.Zero : stick / length * Math.Min(1f, (length - dead) / (full - dead));
    }

    private InputControl? Find(string path) => InputDevices.Find(path, $"the action \"{Name}\"");

    private abstract class Direction
    {
        public virtual Vector2 Tapped => Vector2.Zero;

        public abstract Vector2 Read();
    }

    private sealed class Cross(InputControl? up, InputControl? down, InputControl? left, InputControl? right) : Direction
    {
        public override Vector2 Tapped => new(Tap(right) - Tap(left), Tap(up) - Tap(down));

        public override Vector2 Read()
        {
            var way = new Vector2(Push(right) - Push(left), Push(up) - Push(down));
            return way.LengthSquared() > 1f ? Vector2.Normalize(way) : way;
        }

        private static float Tap(InputControl? key) => key is { Pressed: true } ? 1f : 0f;

        private static float Push(InputControl? key) => key?.Value ?? 0f;
    }

    private sealed class Stick(InputControl stick, float dead, float full) : Direction
    {
        public override Vector2 Read() => Deadened(stick.Vector, dead, full);
    }

    private sealed class Movement(InputControl movement) : Direction
    {
        public override Vector2 Read() => movement.Vector;
    }
}
