namespace Quellor;

/// <summary>Lights up a row while it is chosen.</summary>
public sealed class FocusVisual : Component
{
    public UiImage? bar;
    public UiImage? band;
    public UiText? label;
    public Color idleText = UiKit.Ink;
    public Color focusText = UiTheme.Accent;
    public Color disabledText = UiTheme.DisabledInk;

    /// <summary>Told when the row is chosen and when it is left.</summary>
    public Action<bool>? onFocus;

    private UiSelectable? _control;
    private bool _focused;

    public void Apply()
    {
        if (Destroyed) return;
        var usable = _control.Live()?.Interactable ?? true;
        var focused = _control.Live()?.IsSelected ?? false;
        if (bar.Exists()) bar.Enabled = focused;
        if (band.Exists()) band.Color = UiTheme.AccentA(focused ? 0.16f : 0f);
        if (label.Exists()) label.Color = !usable ? disabledText : focused ? focusText : idleText;
        if (focused == _focused) return;
        _focused = focused;
        onFocus?.Invoke(focused);
    }

    protected override void OnCreated()
    {
        _control = Object.Get<UiSelectable>();
        if (_control.Exists()) _control.StateChanged += Apply;
    }

    protected override void OnEnabled() => Apply();
}
