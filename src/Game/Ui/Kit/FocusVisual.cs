namespace Quellor;

/// <summary>Lights up a row while it is chosen.</summary>
public sealed class FocusVisual : Component
{
    public UiImage? bar;
    public UiImage? band;
    public UiText? label;

    /// <summary>Steps aside for the light, if given.</summary>
    public UiRect? words;

    /// <summary>It can be chosen, but not be had yet.</summary>
    public bool locked;

    /// <summary>Told when the row is chosen and when it is left.</summary>
    public Action<bool>? onFocus;

    private UiSelectable? _control;
    private FocusSweep? _sweep;
    private bool _focused;

    public void Apply()
    {
        if (Destroyed) return;
        var usable = _control.Live()?.Interactable ?? true;
        var focused = _control.Live()?.IsSelected ?? false;
        if (bar.Exists()) bar.Enabled = focused;
        if (_sweep.Exists()) _sweep.Show(focused, locked || !usable);
        if (label.Exists()) label.Color = !usable ? UiTheme.DisabledInk : locked ? (focused ? UiTheme.LockedFocusInk : UiTheme.LockedInk) : focused ? UiTheme.Accent : UiKit.Ink;
        if (focused == _focused) return;
        _focused = focused;
        onFocus?.Invoke(focused);
    }

    protected override void OnCreated()
    {
        if (band.Exists()) _sweep = FocusSweep.Create(band, words);
        _control = Object.Get<UiSelectable>();
        if (_control.Exists()) _control.StateChanged += Apply;
    }

    protected override void OnEnabled() => Apply();
}
