namespace Quellor;

/// <summary>What is wrong with a place on the screen.</summary>
public enum LayoutFault : byte { OffScreen, OverCrosshair, WheelOffScreen, Overlap }

/// <param name="Other">What it lies on, for an overlap.</param>
public readonly record struct LayoutProblem(string Id, LayoutFault Fault, string? Other = null)
{
    public bool Names(string id) => Id == id || Other == id;
}

// Whether a layout can be played. The display isn't asked: it makes room for buttons.
public static partial class TouchHudLayout
{
    /// <summary>What lies free between two buttons, and between one and the edge.</summary>
    public const float MinGap = 8f, EdgeMargin = 12f;

    private const float CentreHalfW = 0.105f, CentreHalfH = 0.18f;

    /// <summary>Where one aims.</summary>
    public static HudBox CrosshairBox(Vector2 canvas) =>
        new((0.5f - CentreHalfW) * canvas.X, (0.5f - CentreHalfH) * canvas.Y, (0.5f + CentreHalfW) * canvas.X, (0.5f + CentreHalfH) * canvas.Y);

    /// <summary>Every reason why these buttons can't be played with; none for a good layout.</summary>
    public static List<LayoutProblem> Check(IReadOnlyList<HudButtonSpec> rows, Vector2 canvas, bool leftHanded)
    {
        var problems = new List<LayoutProblem>();
        var crosshair = CrosshairBox(canvas);
        for (var i = 0; i < rows.Count; i++)
        {
            var (row, radius, at) = (rows[i], rows[i].diameter * 0.5f, Place(rows[i], canvas, leftHanded));
            if (!OnScreen(at, radius, canvas)) problems.Add(new(row.id, LayoutFault.OffScreen));
            if (row.id == "Gadget" && !OnScreen(at, WheelReach(row.diameter), canvas)) problems.Add(new(row.id, LayoutFault.WheelOffScreen));
            if (row.editable && Touches(crosshair, at, radius)) problems.Add(new(row.id, LayoutFault.OverCrosshair));
            for (var j = i + 1; j < rows.Count; j++)
            {
                if ((!row.editable && !rows[j].editable) || NeverTogether(row.id, rows[j].id)) continue;
                var apart = radius + rows[j].diameter * 0.5f + MinGap;
                if (Vector2.DistanceSquared(at, Place(rows[j], canvas, leftHanded)) < apart * apart) problems.Add(new(row.id, LayoutFault.Overlap, rows[j].id));
            }
        }

        return problems;
    }

    /// <summary>The simple arrangement has a button for a blow only for whoever lies below a dog, and then none for the launcher.</summary>
    private static bool NeverTogether(string one, string other) => MobileControlSettings.SimpleLayout && (one, other) is ("Melee", "Launcher") or ("Launcher", "Melee");

    private static bool OnScreen(Vector2 at, float reach, Vector2 canvas) =>
        at.X - reach >= EdgeMargin && at.Y - reach >= EdgeMargin && at.X + reach <= canvas.X - EdgeMargin && at.Y + reach <= canvas.Y - EdgeMargin;

    private static bool Touches(HudBox box, Vector2 at, float radius) =>
        at.X + radius > box.x0 && at.X - radius < box.x1 && at.Y + radius > box.y0 && at.Y - radius < box.y1;
}
