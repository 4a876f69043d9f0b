/*
 * Sets one round button per gadget slot on a circle around the gadget button and shows the state
 * of the wheel model on them. The constructor makes the whole ring once and leaves it folded; Show
 * then opens or folds it by the model's Spread and dresses the slots. A button's index is its
 * GadgetSlot number, which is how Tapped turns a press back into a slot for TouchControls to pass
 * to the model's TouchStep.
 */
namespace Quellor;

/// <summary>The wheel around the button for gadgets: what there is, how many, and what can't be had.</summary>
public sealed class TouchGadgets
{
    private const float Solid = 0.55f;

    private readonly TouchButton[] _places = new TouchButton[GadgetWheelRules.SlotCount];
    private readonly UiImage _back;

    /// <param name="middle">Of the button.</param>
    /// <param name="diameter">Likewise.</param>
    public TouchGadgets(UiRect parent, Vector2 middle, float diameter)
    {
        var radius = GadgetWheelRules.RingRadius(GadgetWheelRules.TouchItem, GadgetWheelRules.TouchGap, diameter);
        // Twice the radius plus one item reaches the outer rims of the buttons; the 20 leaves 10
        // units beyond them on each side.
        _back = UiKit.Image("GadgetRing", parent, Vector2.Zero, new(0.5f), middle, new(2f * radius + GadgetWheelRules.TouchItem + 20f), Color.Black.WithAlpha(0.5f), TouchSprites.SoftCircle);
        for (var i = 0; i < _places.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(GadgetWheelRules.SlotAngle(i) * Maths.DegreesToRadians);
            // Negating the cosine mirrors the ring for left-handed players: a slot at 0 degrees
            // sits left of the button instead of right.
            _places[i] = new TouchButton(parent, $"Slot{i}", middle + new Vector2(TouchLayout.LeftHanded ? -cos : cos, sin) * radius, GadgetWheelRules.TouchItem, Solid * MobileControlSettings.Opacity);
        }

        Show(null);
    }

    public ReadOnlySpan<TouchButton> Places => _places;

    public bool Has(TouchButton button) => Array.IndexOf(_places, button) >= 0;

    public GadgetSlot? Tapped
    {
        get
        {
            // When two are pressed in the same frame, the lower slot wins.
            for (var i = 0; i < _places.Length; i++)
                if (_places[i].PressedThisFrame) return (GadgetSlot)i;
            return null;
        }
    }

    /// <param name="wheel">Null for none on the glass.</param>
    public void Show(GadgetWheelModel? wheel)
    {
        var open = wheel is { Spread: true };
        if (_back.Object.ActiveSelf != open) _back.Object.SetActive(open);
        for (var i = 0; i < _places.Length; i++)
        {
            _places[i].SetVisible(open);
            // Folded buttons keep their last look, as they are dressed again whenever the ring is
            // shown open.
            if (open) Dress(_places[i].Skin, (GadgetSlot)i, wheel![(GadgetSlot)i], wheel.Ready == (GadgetSlot)i);
        }
    }

    public static void Dress(TouchSkin skin, GadgetSlot slot, in GadgetEntry entry, bool chosen)
    {
        skin.SetFace(TouchIcons.ForSlot(slot, entry), "");
        skin.SetCount(entry.Count, entry.Locked);
        skin.SetGrey(!entry.Usable);
        skin.MarkEdge(chosen ? UiKit.Accent : null);
    }
}
