namespace Quellor;

/// <summary>
/// On phones, whatever changes often on the display has a canvas of its own, so that a moving crosshair doesn't have all the rest put together anew.
/// What is made later in a match is found within a second.
/// </summary>
[Order(late: PlayerHud.LateOrder + 1)]
public sealed class HudCanvasSplit : Component
{
    private const double ScanEvery = 1;

    private static readonly HashSet<string> Busy =
    [
        "Crosshair", "Hit", "Ammo", "Vitals", "LowHp", "HurtFlash", "StationMarkers", "WorldMarkers", "KillFeed", "KillPopups", "KillFlash",
        "DmgArc", "Banner", "ToastBand", "Toast", "ToastIcon", "BossBar", "BossPlates", "Challenge", "WavePanel", "SquadStrip", "SideNotice", "CornerNotice", "DownOverlay",
    ];

    /// <summary>Those of them that tint the view or say where the gun points, and lie below all that is to be read.</summary>
    private static readonly HashSet<string> Lowest = ["LowHp", "HurtFlash", "KillFlash", "DownOverlay", "Crosshair"];

    private readonly List<(Canvas Layer, int Above)> _layers = [];
    private UiRect _display = null!;
    private int _order;
    private double _nextScan;

    public static void Watch(UiRect display)
    {
        if (Device.Profile.Kind == DeviceKind.Phone) display.Object.Add<HudCanvasSplit>(made => (made._display, made._order) = (display, display.Canvas!.Order ?? 0));
    }

    protected override void OnLateUpdate()
    {
        Follow(_display.Canvas!.Order ?? 0);
        if (Clock.RealTime < _nextScan) return;
        _nextScan = Clock.RealTime + ScanEvery;
        Scan(_display, 0);
    }

    /// <summary>While the match goes on behind a menu, the display lies over that, and they with it.</summary>
    private void Follow(int order)
    {
        if (_order == order) return;
        _order = order;
        foreach (var (layer, above) in _layers)
            if (layer.Exists()) layer.Order = order + above;
    }

    /// <summary>Below the display itself and its plain containers, no deeper.</summary>
    private void Scan(UiRect parent, int depth)
    {
        foreach (var child in parent.Transform.Children)
        {
            if (child.Object.Get<UiRect>() is not { } layer || child.Object.Get<Canvas>() is not null) continue;
            if (Busy.Contains(child.Object.Name))
            {
                var above = Lowest.Contains(child.Object.Name) ? -1 : 0;
                _layers.Add((child.Object.Add<Canvas>(canvas => canvas.Order = _order + above), above));
            }
            else if (depth < 2) Scan(layer, depth + 1);
        }
    }
}
