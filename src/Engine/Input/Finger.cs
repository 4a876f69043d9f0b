namespace Quellor.Engine;

public enum FingerPhase
{
    /// <summary>Landed in this frame. Every finger is seen in this phase once, however short the touch.</summary>
    Began,
    Moved,
    Stationary,

    /// <summary>Lifted: the position is the last one on the glass.</summary>
    Ended,

    /// <summary>Taken away by the system; no tap and no throw.</summary>
    Cancelled,
}

/// <summary>One touch, from landing to lifting. The object is used again afterwards, so keep the id and not the finger.</summary>
public sealed class Finger
{
    private FingerPhase? _endsAs;

    /// <summary>Never given out twice in one run.</summary>
    public int Id { get; private set; }

    public FingerPhase Phase { get; private set; }

    /// <summary>Pixels from the bottom left.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>Where it landed; a quick finger is elsewhere by the end of the same frame.</summary>
    public Vector2 StartPosition { get; private set; }

    /// <summary>Pixels since the last frame.</summary>
    public Vector2 Delta { get; private set; }

    /// <summary>When it last did something, in seconds of <see cref="Clock.RealTime"/>.</summary>
    public double Time { get; private set; }

    public double StartTime { get; private set; }

    public bool IsDown => Phase is not (FingerPhase.Ended or FingerPhase.Cancelled);

    internal void Land(int id, Vector2 position, double time)
    {
        Id = id;
        Phase = FingerPhase.Began;
        Position = StartPosition = position;
        Delta = Vector2.Zero;
        Time = StartTime = time;
        _endsAs = null;
    }

    internal void Move(Vector2 position, double time)
    {
        Delta += position - Position;
        Position = position;
        Time = time;
        if (Phase == FingerPhase.Stationary) Phase = FingerPhase.Moved;
    }

    internal void Lift(FingerPhase how)
    {
        if (Phase == FingerPhase.Began) _endsAs = how;
        else Phase = how;
    }

    /// <summary>Returns false when the finger is over.</summary>
    internal bool EndFrame()
    {
        if (!IsDown) return false;
        Phase = _endsAs ?? FingerPhase.Stationary;
        Delta = Vector2.Zero;
        return true;
    }
}
