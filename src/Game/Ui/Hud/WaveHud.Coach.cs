namespace Quellor;

public sealed partial class WaveHud
{
    internal static RadarHud? Radar => _instance.Live()?.Object.Get<RadarHud>();

    /// <summary>A finger there, in pixels, votes.</summary>
    public static bool IsReadyRow(Vector2 at) => CoachReadyRow is { } row && PlayerHud.Local!.Root.FromScreen(at) is var local && local.X >= row.x0 && local.X <= row.x1 && local.Y >= row.y0 && local.Y <= row.y1;

    /// <summary>Where the ready vote stands; null while there is none.</summary>
    internal static HudBox? CoachReadyRow
    {
        get
        {
            if (_instance.Live() is not { } own || !own._panel.Exists() || !own._readyText.Object.ActiveSelf || PlayerHud.Local.Live()?.Root.Live() is not { } hud) return null;
            return PlayerHud.BoxOf(hud, own._readyBox.Rect) with { x1 = PlayerHud.BoxOf(hud, own._readyText.Rect, own._readyText.PreferredWidth).x1 };
        }
    }
}
