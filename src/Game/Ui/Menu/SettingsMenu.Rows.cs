/*
 * Makes the rows of the settings list, each from a read and a write function. A builder calls Row
 * for the plate, puts its control on it and ends in Add, which supplies label and focus look and
 * enters the control in _rows and its refresher in _refreshers. Changes by the player go out
 * through write; values come back only when Refresh runs the refreshers, which set controls
 * without raising their change events. Row and Section both lower _y, so the order of calls is the
 * order on screen.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The kinds of rows. Each is given how to read its option and how to set it, and never keeps a value of its own.</summary>
public sealed partial class SettingsMenu
{
    private const float RowHeight = 62f, RowGap = 5f, SectionHeight = 56f;
    private const float ControlHeight = 42f, Inset = 14f, LabelX = 26f;
    private const float SwitchWidth = 132f, StepperWidth = 400f, ChipRoom = 660f;
    private const float TrackLength = 340f, ValueWidth = 108f;

    private static readonly string[] OffOn = ["OFF", "ON"];
    private static readonly Vector2 Right = new(1f, 0.5f), Middle = new(0.5f);

    private void Section(string title)
    {
        var top = new Vector2(0f, 1f);
        // The first one needs no distance from what stands above.
        if (_rows.Count > 0) _y -= 12f;
        var heading = UiKit.Text("Section", _content, top, top, new Vector2(2f, _y - 8f), new Vector2(ListWidth, 28f), 20, TextAlign.Left, UiTheme.Accent, bold: true);
        heading.Text = title;
        MenuKit.Rule_(_content, "Rule", top, top, new Vector2(0f, _y - SectionHeight + 10f), new Vector2(ListWidth, 1f));
        // ShowSection looks headings up here. A second section of the same title in one tab would
        // replace the first.
        _sections[title] = heading.Rect;
        // A heading takes 56 units, and 12 more when rows stand above it.
        _y -= SectionHeight;
    }

    /// <summary>
    /// The slider sits on a clear child of the row, not on the row itself, so code that needs the
    /// whole row must be given it separately, as Add is.
    /// </summary>
    private void Slider(string label, string note, float min, float max, float step, Func<float> read, Action<float> write, Func<float, string> show)
    {
        var row = Row(label);
        var value = UiKit.Text("Value", row, Right, Right, new Vector2(-Inset - 8f, 0f), new Vector2(ValueWidth, RowHeight), 24, TextAlign.Right, UiKit.Ink, bold: true);
        MenuSkin.OneLine(value);
        var track = UiKit.Image("Track", row, Right, Right, new Vector2(-Inset - ValueWidth - 30f, 2f), new Vector2(TrackLength, 8f), SettingsSkin.OffGrey, SettingsSkin.Bar);
        (track.Mode, track.Density) = (UiImageMode.Sliced, 3f);
        UiKit.Image("Metre", track.Rect, new Vector2(0.5f, 0f), new Vector2(0.5f, 1f), new Vector2(0f, -9f), new Vector2(TrackLength, 7f), UiKit.Ink.WithAlpha(0.2f), SettingsSkin.Metre);
        var fill = SettingsSkin.Fill("Fill", track.Rect, SettingsSkin.Bar, UiTheme.Accent);
        fill.Density = 3f;
        var handle = UiKit.Image("Handle", track.Rect, new Vector2(0f, 0.5f), Middle, Vector2.Zero, new Vector2(26f), UiKit.Ink, SettingsSkin.Knob);
        UiKit.Image("Dot", handle.Rect, Middle, Middle, Vector2.Zero, new Vector2(10f), ButtonSkin.DarkInk, SettingsSkin.Knob);
        // Larger than what is seen: the knob sticks out at both ends.
        var hit = UiKit.Image("Hit", row, Right, Right, track.Rect.Position + new Vector2(20f, -2f), new Vector2(TrackLength + 40f, RowHeight), Color.Clear);
        // The track's right edge is at -152 (14 + 108 + 30) and this one's at -132. Being 40
        // wider, it reaches 20 past the track at either end; the -2 undoes the track's shift, so
        // it is centred in the row.
        hit.IsTarget = true;
        var slider = hit.Object.Add<UiSlider>();
        (slider.Min, slider.Max, slider.Step) = (min, max, step);
        (slider.Fill, slider.Handle) = (fill.Rect, handle.Rect);
        // Runs for each change while the knob is dragged, so it renews only its own text and the
        // summary. The other rows are not read again, unlike after a Choice.
        slider.Changed += changed =>
        {
            write(changed);
            value.Text = show(changed);
            RefreshSummary();
        };
        slider.StateChanged += () => fill.Color = slider.IsSelected ? UiTheme.Accent : SettingsSkin.OffText;
        fill.Color = SettingsSkin.OffText;
        Add(row, slider, label, note, TrackLength + ValueWidth + 40f, () =>
        {
            // Silent, or showing a value would write it back. The text is then made from the
            // slider's value, so that it agrees with the knob.
            slider.SetSilently(read());
            value.Text = show(slider.Value);
        });
    }

    private void Percent(string label, string note, Func<float> read, Action<float> write) => Slider(label, note, 0f, 1f, 0.05f, read, write, Pct);

    /// <summary>
    /// Rounds because a float such as 0.35 times 100 may not come out whole; it shows 35%.
    /// </summary>
    private static string Pct(float part) => string.Create(CultureInfo.InvariantCulture, $"{Maths.Round(part * 100f)}%");

    /// <summary>
    /// The same slider for a multiplier, in steps of 0.05 with two decimals: 1.25 is shown as
    /// 1.25x, with a point in any culture.
    /// </summary>
    private void Factor(string label, string note, float min, float max, Func<float> read, Action<float> write) =>
        Slider(label, note, min, max, 0.05f, read, write, static value => string.Create(CultureInfo.InvariantCulture, $"{value:0.00}x"));

    private void Toggle(string label, string note, Func<bool> read, Action<bool> write)
    {
        var row = Row(label);
        var plate = UiKit.Image("Switch", row, Right, Right, new Vector2(-Inset, 0f), new Vector2(SwitchWidth, ControlHeight), Color.White);
        var state = UiKit.Text("State", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(SwitchWidth - 56f, ControlHeight), 23, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(state);
        var knob = UiKit.Image("Knob", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(26f), Color.White, SettingsSkin.Knob);
        // Index 0 is OFF and 1 is ON, so the order of OffOn must match this test and the one in
        // the refresher.
        var choice = Choice(row, OffOn, index => write(index == 1));
        choice.plate = row;
        // The look depends on selection as well as value. A changed selection paints from here; a
        // changed value gets to Paint through onChanged, Refresh and the refresher.
        choice.StateChanged += Paint;
        Add(row, choice, label, note, SwitchWidth, () =>
        {
            choice.SetIndex(read() ? 1 : 0, notify: false);
            Paint();
        });

        void Paint()
        {
            // Text and knob take opposite sides. ON gives the text -18 and the knob 66 - 22 = 44;
            // OFF gives 18 and -44.
            var side = choice.index == 1 ? 1f : -1f;
            state.Text = OffOn[choice.index];
            state.Rect.Position = new Vector2(-18f * side, 0f);
            SettingsSkin.PaintOption(plate, state, choice.index == 1, choice.IsSelected, false);
            // Must follow PaintOption: the knob takes its height and, when ON, its colour from the
            // text as painted.
            knob.Rect.Position = new Vector2((SwitchWidth * 0.5f - 22f) * side, state.Rect.Position.Y);
            knob.Color = choice.index == 1 ? state.Color : SettingsSkin.OffText.WithAlpha(0.5f);
        }
    }

    /// <summary>Few short options stand side by side; others are stepped through.</summary>
    private void Choice(string label, string note, string[] names, Func<int> read, Action<int> write)
    {
        var row = Row(label);
        var choice = Choice(row, names, write);
        // Two to five names are tried as chips. With one name, with six or more, or when Build
        // returns null, the stepper below is made instead.
        if (names.Length is >= 2 and <= 5 && ChipRow.Build(choice, row, Inset, ControlHeight, 22, ChipRoom) is { } chips)
        {
            Add(row, choice, label, note, chips.Width, () =>
            {
                choice.SetIndex(read(), notify: false);
                chips.Light(choice.index);
            });
            return;
        }

        var plate = UiKit.Image("Box", row, Right, Right, new Vector2(-Inset, 0f), new Vector2(StepperWidth, ControlHeight), Color.White);
        ButtonSkin.Paint(plate, ButtonLook.Recessed, false, 1f);
        choice.plate = plate.Rect;
        choice.valueText = UiKit.Text("Value", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(StepperWidth - 100f, ControlHeight), 23, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(choice.valueText);
        // Side 0 is the left edge of the box and side 1 the right, for position and sign alike.
        foreach (var side in (ReadOnlySpan<float>)[0f, 1f])
        {
            var edge = new Vector2(side, 0.5f);
            var arrow = UiKit.Text("Arrow", plate.Rect, edge, edge, Vector2.Zero, new Vector2(46f, ControlHeight), 28, TextAlign.Center, UiTheme.Accent, bold: true);
            arrow.Raw = true;
            arrow.Text = side == 0f ? "‹" : "›";
        }

        Add(row, choice, label, note, StepperWidth, () => choice.SetIndex(read(), notify: false));
    }

    private MenuChoice Choice(UiRect row, string[] names, Action<int> write)
    {
        var choice = row.Object.Add<MenuChoice>();
        choice.options = names;
        // Refreshes every row after the write, since one option may change what others show, and
        // this row then shows what was really stored. The refreshers use notify: false, so this
        // doesn't call itself again.
        choice.onChanged = index =>
        {
            MenuSound.Hover();
            write(index);
            Refresh();
        };
        return choice;
    }

    /// <summary>A row that does something when it is pressed.</summary>
    private LocText Press(string label, string note, Func<string> read, Action pressed)
    {
        var row = Row(label);
        var value = UiKit.Text("Value", row, Right, Right, new Vector2(-Inset - 8f, 0f), new Vector2(StepperWidth, RowHeight), 24, TextAlign.Right, UiKit.Ink, bold: true);
        MenuSkin.OneLine(value);
        var button = row.Object.Add<UiButton>();
        // Nothing is refreshed after a press. An action that changes a shown value must call
        // Refresh itself, as the reset row does.
        button.Clicked += pressed;
        Add(row, button, label, note, StepperWidth, () => value.Text = read());
        return value;
    }

    private UiRect Row(string label)
    {
        var top = new Vector2(0f, 1f);
        var body = UiKit.Image($"Row_{label}", _content, top, top, new Vector2(0f, _y), new Vector2(ListWidth, RowHeight), SettingsSkin.RowFill, SettingsSkin.Row);
        (body.Mode, body.Density, body.IsTarget) = (UiImageMode.Sliced, 1.2f, true);
        // The next row starts 67 units lower, 62 for this one and 5 for the gap.
        _y -= RowHeight + RowGap;
        return body.Rect;
    }

    /// <summary>What all rows share: the label, the look of being chosen, the words at the side.</summary>
    private void Add(UiRect row, UiSelectable control, string label, string note, float controlWidth, Action refresh)
    {
        var body = row.Object.Get<UiImage>()!;
        var band = SettingsSkin.Fill("Band", row, MenuSkin.SweepSprite(right: false), Color.Clear);
        band.Rect.Stretch(3f, 2f, ListWidth * 0.4f, 2f);
        // The row's controls were made before Add ran, so the band is moved ahead of them to lie
        // behind.
        band.Object.Transform.SiblingIndex = 0;
        var bar = UiKit.Image("Focus", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), Vector2.Zero, new Vector2(4f, RowHeight - 4f), UiTheme.Accent);
        // The label gets what the control leaves: for a slider 1160 - 488 - 26 - 14 - 24 = 608
        // units. A controlWidth that is too small lets the two overlap.
        var name = UiKit.Text("Label", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(LabelX, 0f), new Vector2(ListWidth - controlWidth - LabelX - Inset - 24f, RowHeight), 26, TextAlign.Left, UiKit.Ink);
        MenuSkin.OneLine(name);
        name.Text = label;
        control.Object.Add<FocusVisual>(visual =>
        {
            (visual.bar, visual.band, visual.label) = (bar, band, name);
            // Losing focus only restores the fill. Note and hints stay until another row gains
            // focus, so the side is never blank in between.
            visual.onFocus = focused =>
            {
                body.Color = focused ? SettingsSkin.RowFocus : SettingsSkin.RowFill;
                if (!focused) return;
                Describe(label, note);
                Hint(press: control is UiButton);
                // Keys, pad and mouse bring the row into view, clear of the fades; under a finger
                // the list stays where it is.
                if (MenuInput.Last != MenuDevice.Touch) _scroll.Show(row, FadeHeight);
            };
        });
        // Sits on the row, while the control may be a child of it, so the one to select is handed
        // over.
        row.Object.Add<RowHover>().control = control;
        control.Walk = UiWalk.Explicit;
        // Where fingers rule, nothing is chosen at first.
        if (_rows.Count == 0) Describe(label, note);
        // Position in this list is the walking order, and the first entry is the one tied to the
        // tabs.
        _rows.Add(control);
        _refreshers.Add(refresh);
    }

    /// <summary>A mouse anywhere on a row chooses its control.</summary>
    private sealed class RowHover : Component, IPointerEnter
    {
        public UiSelectable? control;

        public void PointerEnter(PointerEvent pointer)
        {
            // A row scrolled under a resting mouse also gives an enter event, so the pointer must
            // have moved at least one unit. A move of (0.6, 0.6) has a squared length of 0.72 and
            // is ignored.
            if (pointer.Device == InputKind.Mouse && pointer.Delta.LengthSquared() >= 1f && control.Exists()) UiEvents.Select(control.Object);
        }
    }
}
