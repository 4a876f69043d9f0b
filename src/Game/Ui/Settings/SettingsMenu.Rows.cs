/*
 * Builds the rows of the settings list. Each kind makes its body with Row, puts its control at the
 * right, and hands both to Add, which writes label and note and registers the control in _rows and
 * a refresher in _refreshers. Controls write through a callback and refreshers read back, so a
 * change made elsewhere shows at the next Refresh. BuildRows clears both lists and sets the list's
 * width before a tab is filled, and Add relies on that width.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The kinds of rows. Each is given how to read its option and how to set it, and never keeps a value of its own.</summary>
public sealed partial class SettingsMenu
{
    private const float RowGap = 6f, Inset = 16f, LabelX = 26f;
    private const float SwitchWidth = 148f, StepperWidth = 400f, ChipRoom = 660f;
    private const float TrackLength = 360f, ValueWidth = 112f;

    /// <summary>How much smaller a note may become to fit into its line, and how high a second one is.</summary>
    private const float SmallestNote = 0.85f, NoteLine = 24f;

    /// <summary>A finger can hit each row, and a chip in it.</summary>
    private static float RowHeight => MenuKit.TouchUnits(78f, MenuKit.FingerMm);

    /// <summary>
    /// A row 78 high leaves 50 for the control, 14 free above and below.
    /// </summary>
    private static float ControlHeight => RowHeight - 28f;

    /// <summary>
    /// The order counts: index 1 is taken as on.
    /// </summary>
    private static readonly string[] OffOn = ["OFF", "ON"];
    private static readonly Vector2 Right = new(1f, 0.5f), Left = new(0f, 0.5f), Middle = new(0.5f);

    /// <summary>
    /// The note of the row added last; the next Add replaces it.
    /// </summary>
    private LocText _about = null!;

    private void Section(string title)
    {
        // The first one needs no distance from what stands above.
        if (_rows.Count > 0) _list.Content.Gap(10f);
        var heading = _list.Content.Heading(title);
        heading.Object.GetInChildren<LocText>()!.Color = UiTheme.Accent;
        // ShowSection looks titles up in capitals, so they must be written that way here. A second
        // section with the same title would take the first one's place.
        _sections[title] = heading;
    }

    private void Slider(string label, string note, float min, float max, float step, Func<float> read, Action<float> write, Func<float, string> show)
    {
        var row = Row(label);
        var value = Value(row, ValueWidth, Inset + 8f);
        // The right end lies 16 + 112 + 30 = 158 from the row's edge, which leaves the value its
        // place.
        var track = UiKit.Image("Track", row, Right, Right, new Vector2(-Inset - ValueWidth - 30f, 2f), new Vector2(TrackLength, 8f), SettingsSkin.OffGrey, SettingsSkin.Bar);
        (track.Mode, track.Density) = (UiImageMode.Sliced, 3f);
        UiKit.Image("Metre", track.Rect, new Vector2(0.5f, 0f), new Vector2(0.5f, 1f), new Vector2(0f, -9f), new Vector2(TrackLength, 7f), UiKit.Ink.WithAlpha(0.2f), SettingsSkin.Metre);
        var fill = SettingsSkin.Fill("Fill", track.Rect, SettingsSkin.Bar, UiTheme.Accent);
        fill.Density = 3f;
        var handle = UiKit.Image("Handle", track.Rect, Left, Middle, Vector2.Zero, new Vector2(28f), UiKit.Ink, SettingsSkin.Knob);
        UiKit.Image("Dot", handle.Rect, Middle, Middle, Vector2.Zero, new Vector2(11f), ButtonSkin.DarkInk, SettingsSkin.Knob);
        // Larger than what is seen: the knob sticks out at both ends.
        var hit = UiKit.Image("Hit", row, Right, Right, track.Rect.Position + new Vector2(20f, -2f), new Vector2(TrackLength + 40f, RowHeight), Color.Clear);
        // The clear image takes the pointer. It is 40 longer than the track and moved 20 to the
        // right, so it reaches 20 past each end.
        hit.IsTarget = true;
        var slider = hit.Object.Add<UiSlider>();
        (slider.Min, slider.Max, slider.Step) = (min, max, step);
        (slider.Fill, slider.Handle) = (fill.Rect, handle.Rect);
        // Unlike a choice, a slider refreshes only the summary after writing; the other rows keep
        // what they show until the next Refresh.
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
            // Set silently, so that reading the option doesn't write it back. The text comes from
            // the slider's own value and so agrees with the handle.
            slider.SetSilently(read());
            value.Text = show(slider.Value);
        });
    }

    private void Percent(string label, string note, Option<float> option) => Percent(label, note, () => option, option.Set);

    private void Percent(string label, string note, Func<float> read, Action<float> write) => Slider(label, note, 0f, 1f, 0.05f, read, write, Pct);

    /// <summary>
    /// Rounded because steps of 0.05 aren't exact as floats: 0.35 shows as 35%.
    /// </summary>
    private static string Pct(float part) => string.Create(CultureInfo.InvariantCulture, $"{Maths.Round(part * 100f)}%");

    /// <summary>One without bounds is offered within reason.</summary>
    private void Factor(string label, string note, Option<float> option) =>
        Slider(label, note, Math.Max(option.Min, 0.3f), Math.Min(option.Max, 2.5f), 0.05f, () => option, option.Set, static value => string.Create(CultureInfo.InvariantCulture, $"{value:0.00}x"));

    private void Toggle(string label, string note, Option<bool> option) => Toggle(label, note, () => option, option.Set);

    private void Toggle(string label, string note, Func<bool> read, Action<bool> write)
    {
        var row = Row(label);
        var plate = UiKit.Image("Switch", row, Right, Right, new Vector2(-Inset, 0f), new Vector2(SwitchWidth, ControlHeight), Color.White);
        var state = UiKit.Text("State", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(SwitchWidth - 60f, ControlHeight), 25, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(state);
        var knob = UiKit.Image("Knob", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(30f), Color.White, SettingsSkin.Knob);
        var choice = Choice(row, OffOn, index => write(index == 1));
        choice.plate = row;
        // Being selected changes the colours without a Refresh, so the switch is painted on that
        // event too.
        choice.StateChanged += Paint;
        Add(row, choice, label, note, SwitchWidth, () =>
        {
            // With notify on, this would lead to onChanged, which calls Refresh, which comes back
            // here.
            choice.SetIndex(read() ? 1 : 0, notify: false);
            Paint();
        });

        void Paint()
        {
            // On puts the knob at 74 - 25 = 49 and the text at -20; off mirrors both, so the two
            // never share a side.
            var side = choice.index == 1 ? 1f : -1f;
            state.Text = OffOn[choice.index];
            state.Rect.Position = new Vector2(-20f * side, 0f);
            SettingsSkin.PaintOption(plate, state, choice.index == 1, choice.IsSelected, false);
            // The height is read after PaintOption, so the knob goes along if the text was moved
            // there.
            knob.Rect.Position = new Vector2((SwitchWidth * 0.5f - 25f) * side, state.Rect.Position.Y);
            knob.Color = choice.index == 1 ? state.Color : SettingsSkin.OffText.WithAlpha(0.5f);
        }
    }

    /// <summary>
    /// Works by position: names must stand in the order of the option's indexes.
    /// </summary>
    private void Choice<T>(string label, string note, string[] names, Option<T> option) where T : struct =>
        Choice(label, note, names, () => option.Index, index => option.Index = index);

    /// <summary>Few short options stand side by side; others are stepped through.</summary>
    private void Choice(string label, string note, string[] names, Func<int> read, Action<int> write)
    {
        var row = Row(label);
        var choice = Choice(row, names, write);
        // Chips need two to five names and a row that ChipRow agrees to build; otherwise the same
        // choice goes on as a stepper. Six names get the stepper at once.
        if (names.Length is >= 2 and <= 5 && ChipRow.Build(choice, row, Inset, ControlHeight, 24, ChipRoom) is { } chips)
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
        choice.valueText = UiKit.Text("Value", plate.Rect, Middle, Middle, Vector2.Zero, new Vector2(StepperWidth - 100f, ControlHeight), 25, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(choice.valueText);
        // 0 is the left edge and 1 the right; as anchor and pivot are the same, each arrow stays
        // inside the box.
        foreach (var side in (ReadOnlySpan<float>)[0f, 1f])
        {
            var edge = new Vector2(side, 0.5f);
            var arrow = UiKit.Text("Arrow", plate.Rect, edge, edge, Vector2.Zero, new Vector2(46f, ControlHeight), 30, TextAlign.Center, UiTheme.Accent, bold: true);
            arrow.Raw = true;
            arrow.Text = side == 0f ? "‹" : "›";
        }

        Add(row, choice, label, note, StepperWidth, () => choice.SetIndex(read(), notify: false));
    }

    /// <summary>
    /// Switch, chips and stepper all get their control here. The option is written before Refresh,
    /// or the refresher would read the old value and put the control back. Refreshing all rows lets
    /// notes and options that depend on this one follow.
    /// </summary>
    private MenuChoice Choice(UiRect row, string[] names, Action<int> write)
    {
        var choice = row.Object.Add<MenuChoice>();
        choice.options = names;
        choice.onChanged = index =>
        {
            MenuSound.Hover();
            write(index);
            Refresh();
        };
        return choice;
    }

    /// <summary>A row that does something when it is pressed.</summary>
    /// <param name="arrow">Says so, where what stands there could be taken for a mere fact.</param>
    private LocText Press(string label, string note, Func<string> read, Action pressed, bool arrow = true)
    {
        var row = Row(label);
        // With an arrow the value ends 50 from the edge; the arrow takes 20 to 44, so they don't
        // touch.
        var value = Value(row, StepperWidth, Inset + (arrow ? 34f : 8f));
        if (arrow)
        {
            var sign = UiKit.Text("Arrow", row, Right, Right, new Vector2(-Inset - 4f, 0f), new Vector2(24f, ControlHeight), 30, TextAlign.Right, UiTheme.Accent, bold: true);
            (sign.Raw, sign.Text) = (true, "›");
        }

        var button = row.Object.Add<UiButton>();
        // No Refresh follows a press by itself: a handler that changes what rows show has to ask
        // for it, as the reset of the key bindings does.
        button.Clicked += pressed;
        Add(row, button, label, note, StepperWidth, () => value.Text = read());
        return value;
    }

    /// <summary>Words of the player's own.</summary>
    /// <param name="example">Stands in the empty field.</param>
    private void Words(string label, string note, string allowed, int longest, Func<string> read, Action<string> write, string? example = null)
    {
        var row = Row(label);
        var place = UiKit.Rect("Place", row, Right, Right, new Vector2(-Inset, 0f), new Vector2(StepperWidth, MenuKit.ForFingers ? RowHeight : ControlHeight));
        // After writing, Refresh puts back what read returns, so the field shows the words as they
        // were stored.
        var field = TextField.Create(place, label, allowed, longest, text =>
        {
            write(text);
            Refresh();
        });
        if (example is not null) field.Input.Placeholder!.Text = example;
        field.Object.Get<UiRect>()!.Stretch();
        Add(row, field.Input, label, note, StepperWidth, () => field.Text = read());
    }

    private static LocText Value(UiRect row, float width, float inset)
    {
        var value = UiKit.Text("Value", row, Right, Right, new Vector2(-inset, 0f), new Vector2(width, RowHeight), 26, TextAlign.Right, UiKit.Ink, bold: true);
        MenuSkin.OneLine(value);
        return value;
    }

    private UiRect Row(string label)
    {
        // The name is how Rebuild finds the player's row again, so labels within a tab should
        // differ; KeyRow renames its pad rows for that reason.
        var body = UiKit.Image($"Row_{label}", _list.Content, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, RowHeight), SettingsSkin.RowFill, SettingsSkin.Row);
        (body.Mode, body.Density, body.IsTarget) = (UiImageMode.Sliced, 1.2f, true);
        return body.Rect;
    }

    /// <summary>The last row's note follows what it tells of.</summary>
    private void KeepNote(Func<string> note)
    {
        // Copied first, because the refresher runs when _about already belongs to a later row.
        var about = _about;
        _refreshers.Add(() => about.Text = note());
    }

    /// <summary>What all rows share: the label with a word about it, and the look of being chosen.</summary>
    private void Add(UiRect row, UiSelectable control, string label, string note, float controlWidth, Action refresh)
    {
        // Expects a row made by Row, whose image is repainted on focus.
        var body = row.Object.Get<UiImage>()!;
        var band = SettingsSkin.Fill("Band", row, MenuSkin.SweepSprite(right: false), Color.Clear);
        band.Rect.Stretch(3f, 2f, ListWidth * 0.4f, 2f);
        // The control's parts were made earlier, so the band is moved before them to lie behind.
        band.Object.Transform.SiblingIndex = 0;
        var bar = UiKit.Image("Focus", row, Left, Left, Vector2.Zero, new Vector2(4f, RowHeight - 4f), UiTheme.Accent);
        // What the control leaves for the text: a switch in a list of 1160 leaves 1160 - 148 - 26
        // - 16 - 24 = 946.
        var room = ListWidth - controlWidth - LabelX - Inset - 24f;
        // Without a note the label stands in the middle of the row; with one it moves up to make
        // room.
        var name = UiKit.Text("Label", row, Left, Left, new Vector2(LabelX, note.Length > 0 ? RowHeight * 0.17f : 0f), new Vector2(room, 40f), UiTheme.LabelSize, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(name);
        name.Text = label;
        var about = UiKit.Text("Note", row, Left, Left, new Vector2(LabelX, RowHeight * -0.23f), new Vector2(room, 32f), UiTheme.Readable(19), TextAlign.Left, UiTheme.InkDim);
        about.Text = note;
        // With 946 of room, a note of 1100 shrinks to 935 and keeps one line, while one of 1200
        // would need 1020 and gets a second. This is measured once, with the note given here.
        if (about.PreferredWidth * SmallestNote > room) AddLine();
        else MenuSkin.OneLine(about);
        _about = about;
        control.Object.Add<FocusVisual>(visual =>
        {
            (visual.bar, visual.band, visual.label) = (bar, band, name);
            visual.onFocus = focused =>
            {
                body.Color = focused ? SettingsSkin.RowFocus : SettingsSkin.RowFill;
                // A row that loses focus only changes colour; hint and marks are left to the row
                // that gains it.
                if (!focused) return;
                Hint(press: control is UiButton or UiInput);
                ShowMarks(row);
            };
        });
        row.Object.Add<RowPointer>().control = control;
        // The neighbours are set by BuildRows, which chains _rows once all are there, so the order
        // of adding is the order of walking.
        control.Walk = UiWalk.Explicit;
        _rows.Add(control);
        _refreshers.Add(refresh);

        // What would become too small to read gets a second line, and the row room for it.
        void AddLine()
        {
            // A row of 78 becomes 102. Its middle is then 12 further from the top, so the label
            // moves up 12 to keep its distance.
            var more = new Vector2(0f, NoteLine);
            row.SizeDelta += more;
            bar.Rect.SizeDelta += more;
            about.Rect.SizeDelta += more;
            name.Rect.Position += 0.5f * more;
            about.Wrap = true;
        }
    }

    /// <summary>A mouse anywhere on a row chooses its control, by passing as well as by a press beside it.</summary>
    private sealed class RowPointer : Component, IPointerEnter, IPointerDown
    {
        public UiSelectable? control;

        public void PointerEnter(PointerEvent pointer)
        {
            // Passing counts only when HoverSelect takes it as meant; a press always does.
            if (HoverSelect.Means(pointer)) Choose();
        }

        public void PointerDown(PointerEvent pointer) => Choose();

        private void Choose()
        {
            // Selects without pressing, and leaves the selection alone if the control is missing
            // or not usable.
            if (control is { Usable: true }) UiEvents.Select(control.Object);
        }
    }
}
