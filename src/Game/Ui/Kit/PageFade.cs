/*
 * Slides a page in from the left while it fades in: Play sets the progress to 0, and OnUpdate
 * carries it to 1 in unscaled time.
 */
namespace Quellor;

/// <summary>Lets a page come in from the left while it appears.</summary>
public sealed class PageFade : Component
{
    private const float Seconds = 0.42f;
    private const float Slide = 44f;

    private CanvasGroup _group = null!;
    private float _t = 1f;

    public void Play() => SetT(0f);

    public void SetT(float progress)
    {
        _t = Maths.Clamp01(progress);
        // Fast at first, then slowing: at _t = 0.5 ease is 0.875, leaving the page 5.5 units to
        // the left with alpha 0.735.
        var ease = 1f - MathF.Pow(1f - _t, 3f);
        _group.Alpha = Maths.Clamp01(1.6f * _t) * (0.35f + 0.65f * ease);
        Object.Get<UiRect>()!.Position = new Vector2(-(1f - ease) * Slide, 0f);
    }

    protected override void OnCreated() => _group = Object.GetOrAdd<CanvasGroup>();

    protected override void OnUpdate()
    {
        if (_t < 1f) SetT(_t + Clock.UnscaledDelta / Seconds);
    }
}
