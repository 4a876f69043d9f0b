namespace Quellor;

/// <summary>The box around a thing, turned as it lies.</summary>
internal readonly record struct PropShape(Vector3 Size, Quaternion Rotation)
{
    /// <summary>Cosines to the ground's normal: a long side below the first is level, a thin one above the second stands upright.</summary>
    private const float Level = 0.22f, Upright = 0.8f;

    private int LongAxis => Size.X >= Size.Y && Size.X >= Size.Z ? 0 : Size.Y >= Size.Z ? 1 : 2;

    private int ThinAxis => Size.X <= Size.Y && Size.X <= Size.Z ? 0 : Size.Y <= Size.Z ? 1 : 2;

    public Vector3 Long => Direction(LongAxis);

    public Vector3 Thin => Direction(ThinAxis);

    public float Thickness => Size[ThinAxis];

    /// <summary>It rests on a broad face, or is as thick as it is wide and doesn't stand on its end.</summary>
    public bool LiesFlat(Vector3 normal)
    {
        if (LongAxis == ThinAxis) return true;
        if (Math.Abs(Vector3.Dot(normal, Long)) >= Level) return false;
        var middle = Size[3 - LongAxis - ThinAxis];
        return Math.Abs(Vector3.Dot(normal, Thin)) > Upright || middle < 1.5f * Thickness;
    }

    private Vector3 Direction(int axis) => Vector3.Transform(axis switch { 0 => Vector3.UnitX, 1 => Vector3.UnitY, _ => Vector3.UnitZ }, Rotation);
}
