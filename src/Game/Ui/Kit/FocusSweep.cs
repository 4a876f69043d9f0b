namespace Quellor;

/// <summary>Shows where the choice went: light runs into a row from its side, and the row's words step out of its way.</summary>
public sealed class FocusSweep : Component
{
    /// <summary>Of the whole way, a second.</summary>
    private const float In = 5.5f, Out = 7f;

    private const float Strength = 0.26f, Aside = 12f;

    /// <summary>How far it comes into a row that can't be used yet.</summary>
    private const float LockedPart = 0.45f;

    private UiImage _band = null!;
    private UiRect? _words;
    private Color _light;
    private float _part;
    private float _wanted;

    /// <param name="words">Stretched over the row.</param>
    public static FocusSweep Create(UiImage band, UiRect? words)
    {
        (band.Mode, band.Fill) = (UiImageMode.FilledFromLeft, 0f);
        return band.Object.Add<FocusSweep>(sweep => (sweep._band, sweep._words) = (band, words));
    }

    public void Show(bool focused, bool locked)
    {
        _wanted = !focused ? 0f : locked ? LockedPart : 1f;
        _light = locked ? UiTheme.LockedInk : UiTheme.Accent;
        // Nothing moves on most rows: those cost nothing.
        Enabled = _wanted != _part;
    }

    protected override void OnUpdate()
    {
        var step = Clock.UnscaledDelta * (_wanted > _part ? In : Out);
        _part = MathF.Abs(_wanted - _part) <= step ? _wanted : _part + MathF.Sign(_wanted - _part) * step;
        var ease = 1f - MathF.Pow(1f - _part, 3f);
        _band.Fill = ease;
        _band.Color = _light.WithAlpha(Strength * ease);
        if (_words.Exists()) _words.Position = _words.Position with { X = Aside * ease };
        Enabled = _part != _wanted;
    }
}
