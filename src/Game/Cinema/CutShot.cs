namespace Quellor;

/// <summary>Where a camera stands to show somebody from head to feet: on the player's side of him if it can, with nothing between, and never in a wall.</summary>
/// <param name="Offset">From him to the camera.</param>
/// <param name="Low">His feet, and <paramref name="High"/> his head, in metres over the point that is looked at.</param>
/// <param name="Around">How far he reaches beyond that point, to any side.</param>
/// <param name="IsOpen">Nothing veils him, and no wall fills the picture beside him.</param>
public readonly partial record struct CutShot(Vector3 Offset, float Fov, float Low, float High, float Around, bool IsOpen)
{
    /// <summary>Of the height of the picture; the rest is for the bars, and air over his head.</summary>
    public const float Filled = 0.76f;

    /// <summary>Share of the way that the camera comes closer.</summary>
    private const float Approach = 0.14f;

    /// <summary>Of the height of the picture, that much shows between the bars.</summary>
    private const float Open = 0.83f;

    /// <summary>From the middle of an aircraft to its nose, and as far the other way to its tail.</summary>
    private Vector3 Nose { get; init; }

    /// <param name="part">Of the time that it shows, 0 to 1: the camera comes a little closer.</param>
    /// <param name="x">Where he stands in the picture, from the left.</param>
    public CinematicMoments.Pose Pose(Vector3 focus, float part, float aspect, float x)
    {
        var eased = 1f - (1f - part) * (1f - part);
        var offset = (1f - Approach * eased) * Offset;
        var (head, feet) = Angles(offset);
        var half = Math.Max(MathF.Tan((0.5f * Fov - eased) * Maths.DegreesToRadians), HalfNeeded(offset));
        half = Math.Max(half, Around / (offset.Length() * 2f * Math.Min(x, 1f - x) * Math.Max(aspect, 0.5f)));
        var turn = Turn(half);
        // The end that points at the camera reaches farther across the picture than its length. A wider view turns away a little, so that it takes a few steps.
        for (var i = 0; i < 4 && Nose != default; i++, turn = Turn(half))
            half = Math.Clamp(Math.Max(HalfFor(Nose), HalfFor(-Nose)), half, Math.Max(half, 1f));
        return new CinematicMoments.Pose(focus + offset, turn, 2f * MathF.Atan(half) * Maths.RadiansToDegrees);

        Quaternion Turn(float half)
        {
            var aside = MathF.Atan((2f * x - 1f) * Math.Max(aspect, 0.5f) * half) * Maths.RadiansToDegrees;
            return Look.Yaw(Look.YawOf(-offset)) * Look.Euler(-0.5f * (head + feet) * Maths.RadiansToDegrees, 0f) * Look.Euler(0f, -aside);
        }

        float HalfFor(Vector3 end)
        {
            var seen = Vector3.Transform(end - offset, Quaternion.Conjugate(turn));
            return Math.Max(Math.Abs(seen.X) / Math.Max(aspect, 0.5f), Math.Abs(seen.Y) / Open) / Math.Max(seen.Z, 0.1f);
        }
    }

    /// <summary>How far above the horizon of the camera his head and his feet are.</summary>
    private (float Head, float Feet) Angles(Vector3 offset)
    {
        var away = Math.Max(offset.Flat().Length() - Math.Min(Around, Stride), 0.1f);
        return (MathF.Atan2(High - offset.Y, away), MathF.Atan2(Low - offset.Y, away));
    }

    /// <summary>Tangent of half the view that holds him from head to feet.</summary>
    private float HalfNeeded(Vector3 offset) => Angles(offset) is var (head, feet) ? MathF.Tan(0.5f * (head - feet)) / Filled : 0f;
}
