namespace Quellor;

/// <summary>Whether something hides all that lies behind it, so that nobody needs to draw that.</summary>
public static class ScreenCover
{
    private const float Tolerance = 0.5f;

    public static bool Covers(UiGraphic? graphic, float minAlpha)
    {
        if (graphic.Live() is not { Running: true } shown || shown.Rect.Canvas.Live() is not { Running: true, InWorld: false } canvas || canvas.Target.Exists()) return false;
        if (shown.Color.A * GroupAlpha(shown.Object.Transform) < minAlpha) return false;
        var low = shown.Rect.ToScreen(Vector2.Zero);
        var high = shown.Rect.ToScreen(shown.Rect.Size);
        return low.X <= Tolerance && low.Y <= Tolerance && high.X >= Screen.Width - Tolerance && high.Y >= Screen.Height - Tolerance;
    }

    /// <summary>What the groups above leave of an element.</summary>
    public static float GroupAlpha(Transform? place)
    {
        var alpha = 1f;
        for (; place is not null && alpha > 0f; place = place.Parent)
            if (place.Object.Get<CanvasGroup>() is { Enabled: true } group) alpha *= group.Alpha;
        return alpha;
    }
}
