namespace Quellor.Engine;

/// <summary>Where something was at a moment of its driver's clock.</summary>
internal readonly record struct TimedPose(double Time, Vector3 Position, Quaternion Rotation)
{
    /// <summary>By more than a millimetre or a tenth of a degree.</summary>
    public static bool Differ(Transform now, Vector3 position, Quaternion rotation) =>
        Vector3.DistanceSquared(now.Position, position) > 1e-6f || Math.Abs(Quaternion.Dot(now.Rotation, rotation)) < 0.9999996f;
}

/// <summary>The last few poses that came in for one object, and the way between them.</summary>
internal sealed class PoseHistory
{
    private const int Capacity = 16;

    private const double Tick = 1.0 / NetworkManager.TicksPerSecond;

    /// <summary>Nothing is told of what stands still: after a gap like this it stood until just before the new pose. A slow machine tells of what runs only a few times a second.</summary>
    private const double Rest = 0.35;

    /// <summary>Metres a second; what is faster didn't move there, it was put there.</summary>
    private const float Fastest = 100f;

    /// <summary>The same of what is trusted to go on as it did.</summary>
    private const float Steady = 25f;

    /// <summary>Seconds for which something goes on as it did while nothing comes in. It takes as long to come back to where it was last known.</summary>
    private const double MostAhead = 0.12;

    /// <summary>How fast it comes back to its true way after that, as a rate a second. Fewer metres than that nobody sees, and what is further off was put there.</summary>
    private const float ReturnRate = 14f, LeastReturn = 0.005f, MostReturn = 1.5f;

    private readonly TimedPose[] _poses = new TimedPose[Capacity];
    private int _count;
    private TimedPose _shown;

    /// <summary>The newest place that came in; null before there is one.</summary>
    public Vector3? Last => _count > 0 ? _poses[_count - 1].Position : null;

    /// <summary>It has said that it stands.</summary>
    private bool Rests => _count > 1 && _poses[_count - 1].Position == _poses[_count - 2].Position && _poses[_count - 1].Rotation == _poses[_count - 2].Rotation;

    public void Clear()
    {
        _count = 0;
        _shown = default;
    }

    /// <summary>Unreliable poses may come late or twice; only newer ones count.</summary>
    public void Add(in TimedPose pose)
    {
        if (_count > 0)
        {
            ref readonly var last = ref _poses[_count - 1];
            if (pose.Time <= last.Time) return;
            if (pose.Time - last.Time > (Rests ? 1.5 * Tick : Rest)) Append(last with { Time = pose.Time - Tick });
        }

        Append(pose);
    }

    /// <summary>False when there is nothing new to show.</summary>
    public bool At(double time, out Vector3 position, out Quaternion rotation)
    {
        (position, rotation) = (default, default);
        if (_count == 0) return false;
        On(time, out position, out rotation);
        if (_shown.Time > 0 && time > _shown.Time) Return(time, ref position, ref rotation);
        var news = position != _shown.Position || rotation != _shown.Rotation;
        _shown = new TimedPose(time, position, rotation);
        return news;
    }

    /// <summary>What came in late has changed the way on which it was shown: that fades instead of being made good at once.</summary>
    private void Return(double time, ref Vector3 position, ref Quaternion rotation)
    {
        On(_shown.Time, out var was, out var turned);
        var off = _shown.Position - was;
        if (off.LengthSquared() is < LeastReturn * LeastReturn or > MostReturn * MostReturn) return;
        var left = MathF.Exp(-ReturnRate * (float)(time - _shown.Time));
        position += off * left;
        rotation = Quaternion.Slerp(rotation, _shown.Rotation * Quaternion.Conjugate(turned) * rotation, left);
    }

    /// <summary>The place on the way as it is known by now.</summary>
    private void On(double time, out Vector3 position, out Quaternion rotation)
    {
        var next = 0;
        while (next < _count && _poses[next].Time <= time) next++;
        // Beyond the last pose it goes on from the last two.
        var ahead = next == _count && _count > 1;
        ref readonly var from = ref _poses[Math.Max(0, ahead ? _count - 2 : next - 1)];
        ref readonly var to = ref _poses[Math.Min(next, _count - 1)];
        var span = to.Time - from.Time;
        var leaps = Vector3.Distance(from.Position, to.Position) > (ahead ? Steady : Fastest) * span;
        if (ahead && leaps)
        {
            (position, rotation) = (to.Position, to.Rotation);
            return;
        }

        var beyond = time - to.Time;
        if (ahead && beyond > MostAhead) time = to.Time + Math.Max(0, 2 * MostAhead - beyond);
        var part = span <= 0 || leaps ? 0f : (float)((time - from.Time) / span);
        position = Vector3.Lerp(from.Position, to.Position, part);
        // Nobody goes on through the floor.
        if (part > 1f) position.Y = to.Position.Y;
        rotation = part == 0f ? from.Rotation : Quaternion.Slerp(from.Rotation, to.Rotation, Math.Min(part, 1f));
    }

    private void Append(in TimedPose pose)
    {
        if (_count == Capacity)
        {
            Array.Copy(_poses, 1, _poses, 0, Capacity - 1);
            _count--;
        }

        _poses[_count++] = pose;
    }
}
