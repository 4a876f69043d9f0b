namespace Quellor;

/// <summary>Swallows a press that began while something else had the button, until it has been let go.</summary>
public struct PressLatch
{
    private bool _wasBlocked;

    public bool Latched { get; private set; }

    /// <returns>True while the button must not act.</returns>
    public bool Step(bool blocked, bool down)
    {
        if (blocked || _wasBlocked) Latched = true;
        _wasBlocked = blocked;
        if (!down && !blocked) Latched = false;
        return Latched;
    }

    public void Reset() => this = default;
}
