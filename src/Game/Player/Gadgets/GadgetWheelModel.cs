namespace Quellor;

/// <summary>
/// The wheel behind the pad's shift button: the right stick points, letting go of the button takes what it points at. Whoever lets the stick
/// rest first leaves without a choice. What was taken last is <see cref="Ready"/>, and the pad's grenade button uses it.
/// </summary>
public sealed partial class GadgetWheelModel
{
    /// <summary>Seconds for which a resting stick still points: a thumb slips off before the finger lets go.</summary>
    private const float LetGo = 0.25f;

    private readonly GadgetEntry[] _entries = new GadgetEntry[GadgetWheelRules.SlotCount];
    private GadgetSlot? _pending;
    private float _resting;

    /// <summary>What is ready took the place of something that had run out: nobody has chosen it.</summary>
    private bool _standsIn;

    public bool Open { get; private set; }

    public GadgetSlot Ready { get; private set; }

    /// <summary>The grenade button throws grenades as soon as there are some. While a charge lies out, it raises the remote.</summary>
    public bool ThrowsFrags => Ready == GadgetSlot.Frag || (_standsIn && !(Ready == GadgetSlot.C4 && this[Ready].Alt));

    /// <summary>What the stick points at; null for nothing.</summary>
    public GadgetSlot? Highlight { get; private set; }

    /// <summary>Was wanted in this step, and can't be had.</summary>
    public GadgetSlot? Denied { get; private set; }

    public ref readonly GadgetEntry this[GadgetSlot slot] => ref _entries[(int)slot];

    public void SetEntries(ReadOnlySpan<GadgetEntry> entries)
    {
        entries.CopyTo(_entries);
        if (_using is not null) return;
        // New grenades come back to their button.
        if (ThrowsFrags && this[GadgetSlot.Frag].Usable) Ready = GadgetSlot.Frag;
        if (!this[Ready].Usable) (Ready, _standsIn) = (GadgetWheelRules.Advance(Ready, _entries), true);
    }

    public void Close() => (Open, Highlight, _resting) = (false, null, 0f);

    /// <summary>One frame.</summary>
    /// <param name="shift">The button is held that opens it.</param>
    /// <param name="busy">The hands are full: no wheel opens, and an open one closes.</param>
    /// <returns>Whether the stick is the wheel's.</returns>
    public bool Step(bool shift, Vector2 stick, bool busy, float delta, out GadgetCommand command)
    {
        command = NextStep();
        if (busy) Close();
        if (!Open)
        {
            if (busy || !shift || stick.Length() < GadgetWheelRules.PadOpenStick) return false;
            Open = true;
        }

        if (shift)
        {
            var slot = GadgetWheelRules.SlotFromStick(stick);
            _resting = slot < 0 ? _resting + delta : 0f;
            if (slot >= 0) Highlight = (GadgetSlot)slot;
            else if (_resting >= LetGo) Highlight = null;
            return true;
        }

        var chosen = Highlight;
        Close();
        if (chosen is { } pick) Pick(pick);
        return true;
    }

    /// <returns>What was taken into the hand a step ago.</returns>
    private GadgetCommand NextStep()
    {
        var command = _pending is { } taken ? new GadgetCommand(taken, true, false) : default;
        (Denied, _pending) = (null, null);
        return command;
    }

    /// <returns>Whether it can be had.</returns>
    private bool Pick(GadgetSlot slot)
    {
        if (!this[slot].Usable)
        {
            Denied = slot;
            return false;
        }

        (Ready, _standsIn) = (slot, false);
        if (GadgetWheelRules.IsHandItem(slot)) _pending = slot;
        return true;
    }
}
