/*
 * Lays out a chip for each option and turns a click on one into a new index for the MenuChoice
 * behind the row. Build makes the strip, Fill creates and measures the chips, and each ChipTap
 * passes pointer events on to the choice and its row. Light, Hold and Hover store an index and
 * call Paint, which colours the whole row again from that state.
 */
namespace Quellor;

/// <summary>All options of a choice side by side, so that one click takes any of them.</summary>
public sealed class ChipRow : Component
{
    private const float Gap = 6f, Padding = 36f, Narrowest = 84f;

    private MenuChoice _choice = null!;
    private UiImage[] _plates = [];
    private LocText[] _labels = [];
    /// <summary>
    /// In these three indexes -1 matches no chip, so nothing is lit until Light is called.
    /// </summary>
    private int _lit = -1;
    private int _held = -1;
    private int _hovered = -1;

    /// <summary>Units from the first chip to the last.</summary>
    public float Width { get; private set; }

    /// <summary>Null when they need more room than there is; then nothing was built.</summary>
    public static ChipRow? Build(MenuChoice choice, UiRect row, float inset, float height, int fontSize, float room)
    {
        var strip = UiKit.Rect("Chips", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-inset, 0f), new Vector2(room, height));
        var chips = strip.Object.Add<ChipRow>(made => made._choice = choice);
        chips.Fill(strip, height, row.Height, fontSize);
        // The width is known only once the labels are measured, so the chips are made first and
        // thrown away if too wide.
        if (chips.Width <= room) return chips;
        strip.Object.DestroyNow();
        return null;
    }

    /// <summary>Shows which option is in force.</summary>
    public void Light(int index)
    {
        if (_lit == index) return;
        _lit = index;
        Paint();
    }

    private void Hold(int index)
    {
        if (_held == index) return;
        _held = index;
        Paint();
    }

    private void Hover(int index)
    {
        _hovered = index;
        Paint();
    }

    /// <param name="reach">How high a chip can be hit.</param>
    private void Fill(UiRect strip, float height, float reach, int fontSize)
    {
        var count = _choice.options.Length;
        (_plates, _labels) = (new UiImage[count], new LocText[count]);
        var edge = new Vector2(1f, 0.5f);
        // Chips hang from the right edge, so the last option goes first and Width is the offset of
        // the next. With widths of 84 and then 100, the second lands at -90 and Width ends at 190.
        for (var i = count - 1; i >= 0; i--)
        {
            var plate = UiKit.Image($"Chip_{_choice.options[i]}", strip, edge, edge, new Vector2(-Width, 0f), new Vector2(Narrowest, height), Color.White);
            var label = UiKit.Text("Label", plate.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(Narrowest, height), fontSize, TextAlign.Center, SettingsSkin.OffText, bold: true);
            label.Text = _choice.options[i];
            var width = MathF.Ceiling(Math.Max(Narrowest, label.PreferredWidth + Padding));
            plate.Rect.SizeDelta = label.Rect.SizeDelta = new Vector2(width, height);
            // Reaches 3 units past the chip on either side, half the gap, so that neighbouring hit
            // areas meet.
            UiKit.Image("Hit", plate.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(width + Gap, reach), Color.Clear).IsTarget = true;
            var index = i;
            plate.Object.Add<ChipTap>(tap => (tap.row, tap.index) = (this, index));
            (_plates[i], _labels[i]) = (plate, label);
            Width += width + (i > 0 ? Gap : 0f);
        }

        _choice.StateChanged += Paint;
        Paint();
    }

    private void Paint()
    {
        for (var i = 0; i < _plates.Length; i++)
        {
            SettingsSkin.PaintOption(_plates[i], _labels[i], i == _lit, _choice.IsSelected, i == _held);
            // Hover gives way to the lit and the held look, and brightens the colour painted just
            // above.
            if (i != _hovered || i == _lit || i == _held) continue;
            (_plates[i].Color, _labels[i].Color) = (_plates[i].Color.Times(1.5f), UiKit.Ink);
        }
    }

    /// <summary>One chip under the pointer.</summary>
    private sealed class ChipTap : Component, IPointerEnter, IPointerDown, IPointerUp, IPointerExit, IPointerClick
    {
        public ChipRow row = null!;
        public int index;

        public void PointerEnter(PointerEvent pointer)
        {
            if (pointer.Device == InputKind.Mouse) row.Hover(index);
        }

        public void PointerDown(PointerEvent pointer)
        {
            row._choice.PointerDown(pointer);
            if (row._choice.Usable) row.Hold(index);
        }

        public void PointerUp(PointerEvent pointer)
        {
            row._choice.PointerUp(pointer);
            // Doesn't ask for Usable, so the held look ends even if that changed during the press.
            row.Hold(-1);
        }

        public void PointerExit(PointerEvent pointer)
        {
            row.Hold(-1);
            row.Hover(-1);
        }

        public void PointerClick(PointerEvent pointer)
        {
            // A click on the current option does nothing. The chip doesn't light itself; that
            // takes a call of Light.
            if (row._choice.Usable && row._choice.index != index) row._choice.SetIndex(index, notify: true);
        }
    }
}
