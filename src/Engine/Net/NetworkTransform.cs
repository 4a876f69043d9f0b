namespace Quellor.Engine;

/// <summary>
/// Keeps the object's place and turn alike on every peer. Whoever drives it moves it as usual; the others show it 0.1 s late,
/// smoothly. Belongs on the same scene object as its <see cref="NetworkObject"/>.
/// </summary>
public class NetworkTransform : Component
{
    private readonly PoseHistory _history = new();
    private (Vector3 Position, Quaternion Rotation) _told;

    internal enum Motion { None, Moving, Resting }

    /// <summary>Who moves the object.</summary>
    protected virtual WrittenBy Writer => WrittenBy.Host;

    internal WrittenBy Driver => Writer;

    /// <summary>Where whoever drives it has put it, as far as is known here. It is shown there a moment later.</summary>
    public Vector3 LastKnown => _history.Last ?? Transform.Position;

    /// <summary>What there is to tell in this tick: where it is now, or for good measure that it stays there.</summary>
    internal Motion News { get; private set; }

    /// <summary>Compares the pose with what was last told.</summary>
    internal void Observe()
    {
        var moved = TimedPose.Differ(Transform, _told.Position, _told.Rotation);
        News = moved ? Motion.Moving : News == Motion.Moving ? Motion.Resting : Motion.None;
        if (moved) _told = (Transform.Position, Transform.Rotation);
    }

    /// <summary>Another clock will tell from now on.</summary>
    internal void Forget() => _history.Clear();

    internal void Keep(in TimedPose pose) => _history.Add(pose);

    /// <summary>Takes the place it had at a moment on its driver's clock.</summary>
    internal void Show(double time)
    {
        if (_history.At(time, out var position, out var rotation)) Transform.SetPose(position, rotation);
    }
}
