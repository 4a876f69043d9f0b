namespace Quellor;

/// <summary>What holes and round corners leave of this screen.</summary>
public static class HudEdges
{
    private static readonly List<Rect> Holes = [];
    private static readonly List<HudBox> Cut = [];

    private static HudCoreLayout.Screen _screen;
    private static float _columnLeftPx;
    private static long _frame = -1;

    /// <summary>What the column at the left edge keeps free, in pixels.</summary>
    public static float ColumnLeftPx
    {
        get
        {
            Refresh();
            return _columnLeftPx;
        }
    }

    /// <summary>The same in units of the display.</summary>
    public static float ColumnLeft => ColumnLeftPx * HudScale.PerPixel;

    /// <summary>What the right edge keeps free, in units of the display.</summary>
    public static float Right
    {
        get
        {
            Refresh();
            return (_screen.w - _screen.safeX - _screen.safeW) * HudScale.PerPixel;
        }
    }

    /// <summary>What the upper edge keeps free, in units of the display.</summary>
    public static float Top
    {
        get
        {
            Refresh();
            return (_screen.h - _screen.safeY - _screen.safeH) * HudScale.PerPixel;
        }
    }

    /// <summary>This screen, and how large buttons on it are.</summary>
    public static HudCoreLayout.Screen Now
    {
        get
        {
            Refresh();
            return _screen;
        }
    }

    /// <summary>What something between two heights keeps from the left edge; all in units of the display.</summary>
    public static float LeftInsetFor(float y0, float y1) => Screen.Height < 1 ? 0f : HudCoreLayout.LeftInsetFor(Now, y0, y1);

    public static void Refresh()
    {
        if (_frame == Clock.Frame && _screen.w == Screen.Width && _screen.h == Screen.Height && _screen.k == HudScale.K && _screen.leftHanded == TouchLayout.LeftHanded) return;
        _frame = Clock.Frame;
        Device.GetCutOuts(Holes);
        Cut.Clear();
        foreach (var hole in Holes) Cut.Add(new HudBox(hole.X, hole.Y, hole.Right, hole.Top));
        var safe = Device.SafeArea;
        var usual = Screen.Height * 16f / 9f;
        if (HudPrefs.Width == 1 && safe.Width > usual) safe = new Rect(safe.X + (safe.Width - usual) * 0.5f, safe.Y, usual, safe.Height);
        _screen = new HudCoreLayout.Screen
        {
            w = Screen.Width,
            h = Screen.Height,
            dpi = Device.Profile.Dpi,
            safeX = safe.X,
            safeY = safe.Y,
            safeW = safe.Width,
            safeH = safe.Height,
            k = HudScale.K,
            touchRefH = HudRules.TouchReferenceHeight(Screen.Height, Device.Profile.Dpi),
            leftHanded = TouchLayout.LeftHanded,
            cutouts = Cut,
        };
        _columnLeftPx = Screen.Height < 1 ? 0f : HudCoreLayout.ColumnLeftPx(_screen);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        Cut.Clear();
        (_screen, _columnLeftPx, _frame) = (default, 0f, -1);
    }
}
