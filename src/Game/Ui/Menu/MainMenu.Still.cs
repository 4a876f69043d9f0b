namespace Quellor;

// Without a graphics card the living scene costs more than a match does. There it becomes a picture as soon as the camera has arrived.
public sealed partial class MainMenu
{
    /// <summary>Seconds until the fire in the barrel burns.</summary>
    private const float Kindled = 2.5f;

    private readonly float _since = Clock.Time;
    private BlurBackdrop _still = null!;
    private (string Stage, bool OnPage, int Outfit, int Width, int Height) _stillOf;

    private void HoldStill(bool onPage)
    {
        var now = (StageNow, onPage, MenuStage.I.Live()?.Worn ?? 0, Screen.Width, Screen.Height);
        if (_still.HasImage && _stillOf == now)
        {
            // The shades are in the picture, too.
            if (_still.Taken) _shades.Enabled = false;
            return;
        }

        _still.Clear();
        _shades.Enabled = true;
        if (!RenderQuality.Fast || BootSplash.Showing || Clock.Time - _since < Kindled || MenuStage.I.Live() is not { Travels: false } || _paged is > 0f and < 1f) return;
        _stillOf = now;
        _still.Capture();
    }
}
