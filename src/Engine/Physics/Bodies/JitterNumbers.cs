using Jitter2.LinearMath;

namespace Quellor.Engine;

/// <summary>Between our number types and those of the simulation, which calculates in the same axes.</summary>
internal static class JitterNumbers
{
    public static JVector ToJitter(this Vector3 vector) => new(vector.X, vector.Y, vector.Z);

    public static JQuaternion ToJitter(this Quaternion turn) => new(turn.X, turn.Y, turn.Z, turn.W);

    public static Vector3 ToVector(this JVector vector) => new(vector.X, vector.Y, vector.Z);

    public static Quaternion ToQuaternion(this JQuaternion turn) => new(turn.X, turn.Y, turn.Z, turn.W);
}
