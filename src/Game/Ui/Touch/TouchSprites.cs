/*
 * Paints white button shapes from formulas, without image files. Each sprite maps its painting
 * coordinates to a square from -1 to 1 and returns how solid that point is. Both stroke sprites
 * share one function, which takes either slot 0 or the rest.
 */
namespace Quellor;

/// <summary>The round shapes behind the icons, white and painted once.</summary>
public static class TouchSprites
{
    private const int Side = 256;
    private const float TickRadius = 0.8f, TickWidth = 0.055f, TickGapDegrees = 16f;

    /// <summary>Full, with a soft edge.</summary>
    public static Sprite SoftCircle => UiKit.Paint("TouchDisc", Side, Side, static (x, y) => 1f - Maths.Rise(0.9f, 1f, FromMiddle(x, y).Length()));

    public static Sprite Ring => UiKit.Paint("TouchRing", Side, Side, static (x, y) =>
        FromMiddle(x, y).Length() is var far ? Maths.Rise(0.86f, 0.9f, far) * (1f - Maths.Rise(0.95f, 0.99f, far)) : 0f);

    /// <summary>Of the seven strokes around a button that opens a wheel, all but the uppermost.</summary>
    public static Sprite WheelTicks => UiKit.Paint("TouchTicks", Side, Side, static (x, y) => Tick(FromMiddle(x, y), top: false));

    public static Sprite WheelTickTop => UiKit.Paint("TouchTickTop", Side, Side, static (x, y) => Tick(FromMiddle(x, y), top: true));

    private static Vector2 FromMiddle(float x, float y) => new(2f * x - 1f, 2f * y - 1f);

    private static float Tick(Vector2 at, bool top)
    {
        var nearest = float.MaxValue;
        for (var slot = top ? 0 : 1; slot < (top ? 1 : GadgetWheelRules.SlotCount); slot++)
        {
            var middle = GadgetWheelRules.SlotAngle(slot);
            // With seven slots a stroke reaches (360 / 7 - 16) / 2, about 17.7 degrees, to either
            // side.
            var half = (360f / GadgetWheelRules.SlotCount - TickGapDegrees) * 0.5f;
            // Past a stroke's end the nearest point stays that end, which makes the ends round.
            var off = Math.Clamp(Maths.DeltaAngle(middle, MathF.Atan2(at.Y, at.X) * Maths.RadiansToDegrees), -half, half);
            var (sin, cos) = MathF.SinCos((middle + off) * Maths.DegreesToRadians);
            nearest = Math.Min(nearest, Vector2.Distance(at, new Vector2(cos, sin) * TickRadius));
        }

        // One unit is 128 pixels, so the edge fades across a single pixel, with 0.5 right on it.
        return Maths.Clamp01((TickWidth * 0.5f - nearest) * Side * 0.5f + 0.5f);
    }
}
