namespace Quellor;

// From the tables to places on a canvas, and back. Places are measured from the lower left of what holes leave of the screen.
public static partial class TouchHudLayout
{
    /// <summary>Up to this width, distances from the lower corners shrink with the canvas.</summary>
    private const float SqueezeWidth = 1920f;

    /// <summary>The middle of a button.</summary>
    public static Vector2 Place(in HudButtonSpec row, Vector2 canvas, bool leftHanded)
    {
        var (fromRight, fromTop) = (FromRight(row, leftHanded), row.corner is HudCorner.TopRight or HudCorner.TopLeft or HudCorner.TopCentre);
        var x = (row.id == "Cmd" ? HudRules.TouchCmdX(canvas.Y) : row.x) * Squeeze(row.corner, canvas.X);
        return new Vector2(fromRight is { } right ? right ? canvas.X - x : x : canvas.X * 0.5f + x, fromTop ? canvas.Y - row.y : row.y);
    }

    /// <summary>The same button with its middle elsewhere.</summary>
    public static HudButtonSpec PlacedAt(in HudButtonSpec row, Vector2 middle, Vector2 canvas, bool leftHanded)
    {
        var x = FromRight(row, leftHanded) is { } right ? right ? canvas.X - middle.X : middle.X : middle.X - canvas.X * 0.5f;
        var y = row.corner is HudCorner.TopRight or HudCorner.TopLeft or HudCorner.TopCentre ? canvas.Y - middle.Y : middle.Y;
        return row with { x = x / Squeeze(row.corner, canvas.X), y = y };
    }

    /// <summary>How far the open wheel around the button for gadgets reaches from its middle.</summary>
    public static float WheelReach(float gadgetDiameter) =>
        GadgetWheelRules.RingRadius(GadgetWheelRules.TouchItem, GadgetWheelRules.TouchGap, gadgetDiameter) + GadgetWheelRules.TouchItem * 0.5f;

    /// <summary>Null for what hangs in the middle. The pause stays at its corner for either hand.</summary>
    private static bool? FromRight(in HudButtonSpec row, bool leftHanded) => row.corner switch
    {
        HudCorner.TopCentre or HudCorner.BottomCentre => null,
        HudCorner.BottomRight or HudCorner.TopRight => !leftHanded || row.id == "Pause",
        _ => leftHanded,
    };

    private static float Squeeze(HudCorner corner, float width) =>
        corner is HudCorner.BottomRight or HudCorner.BottomLeft && width < SqueezeWidth ? width / SqueezeWidth : 1f;
}
