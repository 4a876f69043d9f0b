namespace Quellor.Engine;

/// <summary>The fingers on the glass, in the order in which they landed.</summary>
public static class TouchScreen
{
    /// <summary>Seconds after a touch in which the system may still move the mouse to where it was.</summary>
    private const double PointerFollows = 0.5;

    private static readonly List<Finger> Down = [];
    private static readonly Stack<Finger> Spare = new();
    private static int _lastId;
    private static double _touchedAt = double.NegativeInfinity;

    /// <summary>What the mouse does now may be the work of a finger.</summary>
    internal static bool MovesPointer => Clock.RealTime - _touchedAt < PointerFollows || Down.Count > 0;

    /// <summary>Every finger of this frame, the ones that have just left included.</summary>
    public static Items<Finger> Fingers => new(Down);

    /// <summary>Lands a finger and returns its id.</summary>
    /// <param name="position">Pixels from the bottom left.</param>
    /// <param name="time">When it happened, if that is known better than by the frame.</param>
    public static int Land(Vector2 position, double? time = null)
    {
        var finger = Spare.Count > 0 ? Spare.Pop() : new Finger();
        finger.Land(++_lastId, position, time ?? Clock.RealTime);
        Down.Add(finger);
        _touchedAt = Clock.RealTime;
        InputDevices.NoteTouch();
        return finger.Id;
    }

    public static void Move(int id, Vector2 position, double? time = null) => Find(id)?.Move(position, time ?? Clock.RealTime);

    public static void Lift(int id, bool cancelled = false) => Find(id)?.Lift(cancelled ? FingerPhase.Cancelled : FingerPhase.Ended);

    internal static void CancelAll()
    {
        foreach (var finger in Down)
            if (finger.IsDown) finger.Lift(FingerPhase.Cancelled);
    }

    internal static void EndFrame()
    {
        for (var i = Down.Count - 1; i >= 0; i--)
        {
            if (Down[i].EndFrame()) continue;
            Spare.Push(Down[i]);
            Down.RemoveAt(i);
        }
    }

    private static Finger? Find(int id)
    {
        foreach (var finger in Down)
        {
            if (finger.Id != id || !finger.IsDown) continue;
            _touchedAt = Clock.RealTime;
            return finger;
        }

        return null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Down.Clear();
        Spare.Clear();
        (_lastId, _touchedAt) = (0, double.NegativeInfinity);
    }
}
