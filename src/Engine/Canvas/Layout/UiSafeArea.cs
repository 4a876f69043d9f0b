/*
 * Writes the device's safe area, as fractions of the screen, into the anchors of its object's
 * UiRect.
 */
namespace Quellor.Engine;

/// <summary>Keeps an element that fills the screen clear of its holes and round corners.</summary>
public sealed class UiSafeArea : Component
{
    private protected override void Attached() => Object.GetOrAdd<UiRect>();

    protected override void OnEnabled()
    {
        Screen.Resized += Fit;
        Device.Changed += Fit;
        // The events only tell of later changes, so the present area is applied at once.
        Fit();
    }

    protected override void OnDisabled()
    {
        Screen.Resized -= Fit;
        Device.Changed -= Fit;
    }

    private void Fit()
    {
        var rect = Object.Get<UiRect>()!;
        var area = Device.SafeArea;
        var screen = new Vector2(Screen.Width, Screen.Height);
        // With area.X 100 on a screen 2000 wide, the left anchor is 0.05.
        rect.AnchorMin = new Vector2(area.X, area.Y) / screen;
        rect.AnchorMax = new Vector2(area.Right, area.Top) / screen;
        rect.OffsetMin = rect.OffsetMax = Vector2.Zero;
    }
}
