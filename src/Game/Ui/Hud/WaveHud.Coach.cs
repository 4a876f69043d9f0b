namespace Quellor;

public sealed partial class WaveHud
{
    /// <summary>Units by which a finger may miss the letters.</summary>
    private const float Fingertip = 18f;

    internal static RadarHud? Radar => _instance.Live()?.Object.Get<RadarHud>();

    /// <summary>A finger there, in pixels, votes, or takes the vote back.</summary>
    public static bool IsReadyRow(Vector2 at) =>
        CoachReadyRow is not null && _instance.Live() is { _group.Alpha: > 0.5f } own && (own._readyBox.Rect.Contains(at, Fingertip) || IsOn(own._readyText, at) || IsOn(own._hintText, at));

    /// <summary>Where the ready vote stands; null while there is none.</summary>
    internal static HudBox? CoachReadyRow
    {
        get
        {
            if (_instance.Live() is not { } own || !own._panel.Exists() || !own._readyText.Object.ActiveSelf || PlayerHud.Local.Live()?.Root.Live() is not { } hud) return null;
            return PlayerHud.BoxOf(hud, own._readyBox.Rect) with { x1 = PlayerHud.BoxOf(hud, own._readyText.Rect, own._readyText.PreferredWidth).x1 };
        }
    }

    private static bool IsOn(UiText words, Vector2 at) => words.Text.Length > 0 && words.Rect.Contains(at, Fingertip);
}
