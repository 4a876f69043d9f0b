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

    /// <summary>Nothing is told of what stands still: after a gap like this it stood until just before the new pose.</summary>
    private const double Rest = 0.15;

    /// <summary>Metres a second; what is faster didn't move there, it was put there.</summary>
    private const float Fastest = 100f;

    private readonly TimedPose[] _poses = new TimedPose[Capacity];
    private int _count;
    private TimedPose _shown;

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
            if (pose.Time - last.Time > Rest) Append(last with { Time = pose.Time - 1.0 / NetworkManager.TicksPerSecond });
        }

        Append(pose);
    }

    /// <summary>False when there is nothing new to show.</summary>
    public bool At(double time, out Vector3 position, out Quaternion rotation)
    {
        (position, rotation) = (default, default);
        if (_count == 0) return false;
        var next = 0;
        while (next < _count && _poses[next].Time <= time) next++;
        ref readonly var from = ref _poses[Math.Max(0, next - 1)];
        ref readonly var to = ref _poses[Math.Min(next, _count - 1)];
        var span = to.Time - from.Time;
        var leaps = Vector3.Distance(from.Position, to.Position) > Fastest * span;
        var part = span <= 0 || leaps ? 0f : (float)((time - from.Time) / span);
        position = Vector3.Lerp(from.Position, to.Position, part);
        rotation = part == 0f ? from.Rotation : Quaternion.Slerp(from.Rotation, to.Rotation, part);
        if (position == _shown.Position && rotation == _shown.Rotation) return false;
        _shown = new TimedPose(time, position, rotation);
        return true;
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
