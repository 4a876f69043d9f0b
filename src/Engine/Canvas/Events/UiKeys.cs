namespace Quellor.Engine;

/// <summary>Walks the selection with keys and pads, and uses what is selected.</summary>
internal static class UiKeys
{
    /// <summary>Seconds until a held direction repeats.</summary>
    private const float FirstRepeat = 0.35f;

    /// <summary>
    /// How far a stick must be out to lead on, and how far the same way to go on so: no thumb keeps quite still, and a quick one is on the next key
    /// before it has left the last.
    /// </summary>
    private const float Leads = 0.6f, Keeps = 0.55f;

    private static InputAction _submit = null!;
    private static InputAction _cancel = null!;
    private static InputAction _walk = null!;
    private static Vector2 _held;
    private static double _repeatAt;

    /// <summary>See <see cref="UiEvents.Repeats"/>.</summary>
    public static bool Repeats { get; private set; }

    public static void Step()
    {
        if (_submit.Pressed && UiEvents.Selected is { } used) UiEvents.Send<ISubmit>(used, static (element, _) => element.Submit());
        if (_cancel.Pressed && UiEvents.Selected is { } left) UiEvents.Send<ICancel>(left, static (element, _) => element.Cancel());
        // A quick finger is up again before a slow frame looks.
        var tapped = Straight(_walk.Tapped);
        var way = tapped != Vector2.Zero ? tapped : Straight(_walk.Vector);
        var isNew = tapped != Vector2.Zero || way != _held;
        if (way != Vector2.Zero && (isNew || Clock.RealTime >= _repeatAt))
        {
            Repeats = !isNew;
            Walk(way);
            Repeats = false;
            _repeatAt = Clock.RealTime + (isNew ? FirstRepeat : UiEvents.Selected?.Get<UiSelectable>()?.WalkEvery ?? FirstRepeat);
        }

        _held = way;
    }

    /// <summary>What is pressed is meant for something else, also while it is still held when that is over.</summary>
    public static void PassBy() => (_held, _repeatAt) = (Straight(_walk.Vector), double.PositiveInfinity);

    private static void Walk(Vector2 way)
    {
        if (UiEvents.Selected is not { } selected) return;
        foreach (var component in selected.Components)
            if (component is IMove mover && component.Running && mover.Move(way)) return;
        if (selected.Get<UiSelectable>()?.Neighbour(way) is { } next) UiEvents.Select(next.Object);
    }

    private static Vector2 Straight(Vector2 way) =>
        Vector2.Dot(way, _held) > Keeps ? _held
        : way.Length() < Leads ? Vector2.Zero
        : MathF.Abs(way.X) > MathF.Abs(way.Y) ? new Vector2(MathF.Sign(way.X), 0f)
        : new Vector2(0f, MathF.Sign(way.Y));

    [LoadHook(LoadPhase.CodeLoaded, -80)]
    internal static void Bind()
    {
        _submit = new InputAction("Submit", "key/enter", "key/numpadEnter", "key/space", "pad/south");
        _cancel = new InputAction("Cancel", "key/escape", "pad/east");
        _walk = new InputAction("Walk").BindCross("key/upArrow", "key/downArrow", "key/leftArrow", "key/rightArrow").BindCross("key/w", "key/s", "key/a", "key/d")
            .BindCross("pad/dpad/up", "pad/dpad/down", "pad/dpad/left", "pad/dpad/right").BindStick("pad/leftStick");
        _held = Vector2.Zero;
    }
}
