namespace Quellor;

public sealed partial class WaveHud
{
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
