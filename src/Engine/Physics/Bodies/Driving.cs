using Jitter2.LinearMath;

namespace Quellor.Engine;

/// <summary>Moves what only code may move: through its speed, so that things in its way are pushed and not swallowed.</summary>
internal static class Driving
{
    public static void Towards(Jitter2.Dynamics.RigidBody body, Vector3 position, Quaternion rotation, float delta)
    {
        body.Velocity = ((position - body.Position.ToVector()) / delta).ToJitter();
        var turn = rotation * Quaternion.Conjugate(body.Orientation.ToQuaternion());
        if (turn.W < 0f) turn = -turn;
        var sine = new Vector3(turn.X, turn.Y, turn.Z);
        var length = sine.Length();
        body.AngularVelocity = length < 1e-6f ? JVector.Zero : (sine / length * (2f * MathF.Atan2(length, turn.W) / delta)).ToJitter();
    }
}
