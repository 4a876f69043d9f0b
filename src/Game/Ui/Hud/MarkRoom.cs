namespace Quellor;

/// <summary>
/// Where marks over the world stand in this frame, so that the next ones keep clear of them and of the corners of the display.
/// Boxes count from the middle of the display.
/// </summary>
internal static class MarkRoom
{
    private const float Gap = 3f;
    private const int MostSteps = 8;

    private static readonly string[] Corners = ["Radar", "WavePanel", "SquadStrip", "Challenge", "Vitals", "Ammo"];
    /// <summary>What is said stands on a plate as wide as its words.</summary>
    private static readonly string[] Strips = ["Subtitles", "EnemySubtitles", "RadioSubtitle"];

    private static readonly List<HudBox> Taken = new(16);
    private static long _frame = -1;

    /// <summary>The first marks of a frame find only the corners taken.</summary>
    public static void Open(UiRect hud)
    {
        if (_frame == Clock.Frame) return;
        _frame = Clock.Frame;
        Taken.Clear();
        foreach (var corner in Corners)
        {
            if (hud.Transform.Find(corner)?.Object.Get<UiRect>() is { } rect && rect.Object.ActiveSelf) Take(hud, rect);
        }

        foreach (var strip in Strips)
        {
            if (hud.Transform.Find(strip) is { } said && said.Object.Get<CanvasGroup>() is { Alpha: > 0f } && said.Children[0].Object.Get<UiRect>() is { } plate) Take(hud, plate);
        }
    }

    private static void Take(UiRect hud, UiRect rect)
    {
        var (low, high) = (hud.From(rect, Vector2.Zero) - hud.Size * 0.5f, hud.From(rect, rect.Size) - hud.Size * 0.5f);
        Taken.Add(new HudBox(low.X, low.Y, high.X, high.Y));
    }

    public static void Take(HudBox box) => Taken.Add(box);

    public static bool IsFree(HudBox box) => Across(box) is null;

    /// <summary>How far up or down, towards the middle, a mark has to move to be seen whole.</summary>
    public static float Shift(HudBox box)
    {
        var shift = 0f;
        for (var step = 0; step < MostSteps && Across(box.Moved(0f, shift)) is { } other; step++)
            shift = box.Cy > 0f ? other.y0 - Gap - box.y1 : other.y1 + Gap - box.y0;
        return shift;
    }

    private static HudBox? Across(HudBox box)
    {
        foreach (var other in Taken)
            if (box.Overlaps(other, 0f)) return other;
        return null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Taken.Clear();
        _frame = -1;
    }
}
