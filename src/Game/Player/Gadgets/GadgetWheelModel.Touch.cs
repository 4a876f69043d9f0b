namespace Quellor;

// The button for gadgets on the glass: a tap spreads the wheel around it, a hold or a drag uses what is ready.
public sealed partial class GadgetWheelModel
{
    /// <summary>Seconds, and millimetres.</summary>
    private const float HoldToUse = 0.22f, DragToUse = 2.5f;

    private GadgetSlot? _using;
    private bool _down, _spent;
    private float _downFor;

    /// <summary>The wheel lies open on the glass.</summary>
    public bool Spread { get; private set; }

    /// <summary>One frame.</summary>
    /// <param name="down">The button is held.</param>
    /// <param name="dragged">Millimetres since it was touched.</param>
    /// <param name="tapped">The place on the wheel that has just been touched.</param>
    /// <param name="elsewhere">A finger has landed on neither.</param>
    public GadgetCommand TouchStep(bool down, float dragged, GadgetSlot? tapped, bool elsewhere, float delta)
    {
        var (lands, lifts) = (down && !_down, !down && _down);
        _down = down;
        var command = NextStep();
        if (lands) (_downFor, _using, _spent) = (0f, null, Spread);
        if (Spread)
        {
            if (tapped is { } slot) Spread = !Pick(slot);
            else if (lands || elsewhere) Spread = false;
            return command;
        }

        if (lifts)
        {
            Spread = !_spent;
            _using = null;
        }

        if (!down) return command;
        // In the frame that shows it first, nobody knows how long it has been down.
        if (!lands) _downFor += delta;
        var begins = !_spent && (dragged >= DragToUse || _downFor >= HoldToUse);
        if (begins)
        {
            _spent = true;
            if (this[Ready].Usable) _using = Ready;
            else Denied = Ready;
        }

        return _using is { } used ? new GadgetCommand(used, begins, Held: !GadgetWheelRules.IsHandItem(used)) : command;
    }

    /// <summary>The hands do something else now.</summary>
    /// <param name="down">The button is held, and does nothing more until it is let go.</param>
    public void Fold(bool down = false) => (Spread, _using, _down, _spent) = (false, null, down, true);
}
