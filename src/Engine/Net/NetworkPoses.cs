namespace Quellor.Engine;

/// <summary>
/// Once a tick, where everything is that moved. Poses are unreliable, as the next one replaces them; the one in which a thing
/// comes to rest has no successor and is sent reliably.
/// </summary>
internal sealed class NetworkPoses(NetworkManager manager)
{
    /// <summary>A pose with a full turn, at its largest.</summary>
    private const int LargestPose = 9 + 1 + 12 + 16;

    private const int UprightTurn = 0;
    private const int FullTurn = 1;

    /// <summary>Client: the moment on the host's clock at which everything is shown.</summary>
    public double ShownTime { get; private set; }

    /// <summary>Client and host: moves what others drive.</summary>
    public void Show()
    {
        ShownTime = manager.RemoteOf(0)?.PoseClock.ShownTime ?? 0;
        foreach (var target in manager.Objects.All)
        {
            if (target.Pose.Live() is not { } pose || DrivenHere(target, pose)) continue;
            if (DriverOf(target, pose) is { } driver) pose.Show(driver.PoseClock.ShownTime);
        }
    }

    public void Tell()
    {
        foreach (var target in manager.Objects.All)
            if (target.Pose.Live() is { } pose && (manager.IsServer || DrivenHere(target, pose))) pose.Observe();
        foreach (var remote in manager.Remotes)
        {
            if (!remote.Watches) continue;
            Tell(remote, NetworkTransform.Motion.Moving, Delivery.Unreliable);
            Tell(remote, NetworkTransform.Motion.Resting, Delivery.Reliable);
        }
    }

    public void Take(Remote remote, NetReader from)
    {
        var time = from.UInt() / 1000.0;
        remote.PoseClock.Heard(time);
        while (from.Left > 0)
        {
            var id = from.PackedULong();
            var turn = from.Byte();
            var position = from.Stand();
            var rotation = turn == FullTurn ? from.Rotation() : Look.Yaw(from.UShort() * (360f / 65536f));
            var target = manager.IsServer ? manager.DrivenBy(remote, id, "a pose") : manager.Objects.Find(id);
            if (target?.Pose.Live() is not { } pose) continue;
            if (manager.IsServer && pose.Driver != WrittenBy.Owner) throw new BadMessageException($"a pose for \"{target.Name}\", which the host moves");
            if (!DrivenHere(target, pose)) pose.Keep(new TimedPose(time, position, rotation));
        }
    }

    private static bool DrivenHere(NetworkObject target, NetworkTransform pose) =>
        pose.Driver == WrittenBy.Owner ? target.IsOwner : NetworkManager.Decides;

    /// <summary>Whose poses and whose clock count: on a client always the host's, which passes on what others drive.</summary>
    private Remote? DriverOf(NetworkObject target, NetworkTransform pose) =>
        !manager.IsServer ? manager.RemoteOf(0) : pose.Driver == WrittenBy.Owner ? manager.RemoteOf(target.OwnerId) : null;

    private void Tell(Remote remote, NetworkTransform.Motion motion, Delivery delivery)
    {
        NetWriter? message = null;
        foreach (var target in manager.Objects.All)
        {
            if (target.Pose.Live() is not { } pose || pose.News != motion) continue;
            if (manager.IsServer ? pose.Driver == WrittenBy.Owner && target.OwnerId == remote.ClientId : !DrivenHere(target, pose)) continue;
            if (message is null)
            {
                message = manager.Open(Message.Poses);
                message.UInt((uint)(Clock.RealTime * 1000));
            }

            Write(message, target);
            if (message.Length + LargestPose < manager.Transport.LargestUnreliable - 5) continue;
            manager.Tell(remote, message, delivery);
            message = null;
        }

        if (message is not null) manager.Tell(remote, message, delivery);
    }

    private static void Write(NetWriter to, NetworkObject target)
    {
        var rotation = target.Transform.Rotation;
        var upright = Math.Abs(rotation.X) < 1e-4f && Math.Abs(rotation.Z) < 1e-4f;
        to.PackedULong(target.ObjectId);
        to.Byte((byte)(upright ? UprightTurn : FullTurn));
        to.Vector(target.Transform.Position);
        if (upright) to.UShort((ushort)(int)MathF.Round(2f * MathF.Atan2(rotation.Y, rotation.W) / MathF.Tau * 65536f));
        else to.Rotation(rotation);
    }
}
