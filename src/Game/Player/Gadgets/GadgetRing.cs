/*
 * Draws the gadget wheel from the state of a GadgetWheelModel and changes nothing in that model.
 * OnCreated builds the canvas once, with one place per slot, and leaves it hidden; Show then
 * copies the model's state into those same images and texts. Places are indexed by the number of
 * their GadgetSlot, so array, angle and entry have to keep one order.
 */
namespace Quellor;

/// <summary>The open wheel on screen: what there is, how many, what the stick points at, and what can't be had.</summary>
public sealed class GadgetRing : Component
{
    /// <summary>
    /// Neighbouring centres lie 2 * 190 * sin(180° / 7), about 165, apart; a plate grown to 1.14 *
    /// 124 needs about 71 + 62 = 133 beside a plain one.
    /// </summary>
    private const float Item = 124f, Radius = 190f, Title = 260f;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Color Plate = new(0.03f, 0.035f, 0.04f, 0.82f);

    private readonly Place[] _places = new Place[GadgetWheelRules.SlotCount];
    /// <summary>
    /// Rank texts by slot, built when first pointed at and kept, so that Show doesn't format a
    /// string each time.
    /// </summary>
    private readonly string?[] _locked = new string?[GadgetWheelRules.SlotCount];
    private SceneObject _all = null!;
    private LocText _title = null!, _hint = null!;

    private sealed record Place(UiImage Plate, UiImage Ring, UiImage Icon, UiImage Lock, UiText Count);

    public static GadgetRing Create(Transform owner) => new SceneObject("GadgetRing", owner).Add<GadgetRing>();

    public void Show(GadgetWheelModel wheel)
    {
        if (_all.ActiveSelf != wheel.Open) _all.SetActive(wheel.Open);
        // A closed wheel keeps its old colours and texts; the call that opens it repaints them
        // all.
        if (!wheel.Open) return;
        for (var i = 0; i < _places.Length; i++)
        {
            var (place, slot) = (_places[i], (GadgetSlot)i);
            ref readonly var entry = ref wheel[slot];
            var chosen = wheel.Highlight == slot;
            place.Plate.Color = chosen ? entry.Usable ? UiTheme.Accent : UiKit.Danger.WithAlpha(0.7f) : Plate;
            // Ring, icon, lock and count are children of the plate and grow with it.
            place.Plate.Rect.Scale = new Vector2(chosen ? 1.14f : 1f);
            // Marks what was taken last, which can differ from what the stick points at until the
            // button is let go.
            place.Ring.Color = wheel.Ready == slot ? UiTheme.Accent : UiKit.Ink.WithAlpha(0.18f);
            place.Icon.Sprite = TouchIcons.Get(TouchIcons.ForSlot(slot, entry));
            place.Icon.Color = chosen ? ButtonSkin.DarkInk : UiKit.Ink.WithAlpha(entry.Usable ? 0.95f : 0.25f);
            place.Lock.Enabled = entry.Locked;
            // Lock and number share the lower edge, so a locked slot shows no number. A C4 remote
            // with no charges left is usable but has none either.
            place.Count.Enabled = entry is { Locked: false, Count: > 0 };
            place.Count.Text = Numbers.Of(entry.Count);
            place.Count.Color = chosen ? ButtonSkin.DarkInk : UiKit.Ink;
        }

        _title.Text = wheel.Highlight is { } pointed ? GadgetWheelRules.Name(pointed, wheel[pointed]) : "GADGETS";
        _hint.Text = wheel.Highlight is not { } wanted ? "RELEASE TO CLOSE"
            : wheel[wanted].Usable ? "RELEASE TO EQUIP"
            : wheel[wanted].Locked ? _locked[(int)wanted] ??= $"UNLOCKS AT RANK {GadgetInput.UnlockRank(wanted)}"
            : "NONE LEFT";
    }

    protected override void OnCreated()
    {
        var root = Canvas.Create("Canvas", 62, 1080f, Object.Transform).Rect;
        _all = root.Object;
        UiKit.Image("Back", root, Middle, Middle, Vector2.Zero, new Vector2(2f * Radius + Item + 220f), Color.Black.WithAlpha(0.62f), UiKit.SoftDot);
        for (var i = 0; i < _places.Length; i++)
        {
            // The same angles by which SlotFromStick picks: slot 0 at 90° lands at (0, 190), slot
            // 1 at about 38.6° near (149, 118), on clockwise.
            var (sin, cos) = MathF.SinCos(GadgetWheelRules.SlotAngle(i) * Maths.DegreesToRadians);
            var plate = UiKit.Image($"Slot{i}", root, Middle, Middle, new Vector2(cos, sin) * Radius, new Vector2(Item), Plate, SettingsSkin.Knob);
            var ring = UiKit.Image("Ring", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(Item), Color.White, HudArt.KeyRound);
            var icon = UiKit.Image("Icon", plate.Rect, Middle, Middle, new Vector2(0f, 6f), new Vector2(66f), Color.White);
            icon.KeepAspect = true;
            var locked = UiKit.Image("Lock", plate.Rect, Middle, Middle, new Vector2(0f, -38f), new Vector2(24f), UiKit.Ink.WithAlpha(0.7f), HudIcons.Get(HudIcons.Lock));
            var count = UiKit.Text("Count", plate.Rect, Middle, Middle, new Vector2(0f, -42f), new Vector2(60f, 26f), 22, TextAlign.Center, UiKit.Ink, bold: true);
            _places[i] = new Place(plate, ring, icon, locked, count);
        }

        _title = UiKit.Text("Title", root, Middle, Middle, new Vector2(0f, 14f), new Vector2(Title, 44f), 30, TextAlign.Center, UiTheme.Accent, bold: true);
        _hint = UiKit.Text("Hint", root, Middle, Middle, new Vector2(0f, -22f), new Vector2(Title, 28f), 19, TextAlign.Center, UiKit.Ink);
        MenuSkin.OneLine(_title);
        MenuSkin.OneLine(_hint);
        _all.SetActive(false);
    }
}
