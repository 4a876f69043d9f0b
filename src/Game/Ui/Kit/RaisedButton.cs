/*
 * Paints a control's plate, label and focus ring from its chosen look and its current state.
 * Attach ties it to the control, and from then on Apply redraws everything whenever the state, the
 * look or the last used device changes, or the component is enabled. Nothing is animated; each
 * Apply works out the whole picture anew.
 */
namespace Quellor;

/// <summary>Gives any control the look of the menus' buttons, and keeps it in step with focus, press and use.</summary>
public sealed class RaisedButton : Component
{
    private UiSelectable _control = null!;
    private UiImage _plate = null!;
    private UiText? _label;
    private UiImage? _ring;
    private ButtonLook _look;
    private MenuDevice _device;

    /// <summary>Of the plate.</summary>
    public float alpha = 1f;

    public static RaisedButton Attach(UiSelectable host, ButtonLook look, UiImage? plate = null, UiText? label = null)
    {
        var made = host.Object.Get<RaisedButton>();
        if (made is null)
        {
            // Only the first Attach subscribes to StateChanged. Later ones reuse the component and
            // just replace plate, label and look, so Apply doesn't run twice for one change.
            made = host.Object.Add<RaisedButton>(button => button._control = host);
            host.StateChanged += made.Apply;
            host.Object.GetOrAdd<HoverSelect>();
        }

        made._plate = plate ?? host.Object.Get<UiImage>()!;
        made._label = label ?? host.Object.GetInChildren<UiText>(includeInactive: true);
        made.SetLook(look);
        return made;
    }

    public void SetLook(ButtonLook look)
    {
        _look = look;
        Apply();
    }

    public void Apply()
    {
        // Apply can be called before Attach has set the plate, through OnEnabled, or by the
        // control after this component is gone.
        if (Destroyed || !_plate.Exists()) return;
        _device = MenuInput.Last;
        var look = _control.Interactable ? _look : ButtonLook.Disabled;
        var down = _control.Held && _control.Interactable;
        // Touch shows no focus, though the control may still be selected.
        var focused = _control.IsSelected && _control.Interactable && _device != MenuDevice.Touch;
        ButtonSkin.Paint(_plate, look, down, alpha);
        if (focused && look is ButtonLook.Secondary or ButtonLook.Recessed) _plate.Color = _plate.Color.Times(1.35f).WithAlpha(_plate.Color.A);
        // What somebody types keeps its own colour.
        if (_label.Exists() && _control is not UiInput)
        {
            _label.Color = ButtonSkin.InkFor(look);
            // Dark letters have no use for a dark shadow.
            if (_label.Object.Get<UiShadow>() is { } shadow) shadow.Enabled = look != ButtonLook.Primary;
            // Only the height changes, so that the label moves with the plate when it is pressed.
            _label.Rect.Position = _label.Rect.Position with { Y = ButtonSkin.Lift(look, down) };
        }

        ShowRing(focused || look == ButtonLook.Selected, look is ButtonLook.Secondary or ButtonLook.Recessed or ButtonLook.Selected);
    }

    protected override void OnEnabled() => Apply();

    protected override void OnLateUpdate()
    {
        // A change of device raises no StateChanged, yet decides whether focus is shown.
        if (_device != MenuInput.Last) Apply();
    }

    private void ShowRing(bool on, bool onDark)
    {
        // The ring is made when first needed; after that it is only switched on and off.
        if (!on && !_ring.Exists()) return;
        if (!_ring.Exists())
        {
            _ring = UiKit.Image("FocusRing", _plate.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White, ButtonSkin.Ring);
            // Negative insets put it 3 units outside the plate on each side.
            _ring.Rect.Stretch(-3f, -3f, -3f, -3f);
            (_ring.Mode, _ring.Density) = (UiImageMode.Sliced, 1.2f);
        }

        _ring.Enabled = on;
        _ring.Color = onDark ? ButtonSkin.RingOnDark : ButtonSkin.RingOnColour;
    }
}
