using System.Globalization;

namespace Quellor;

/// <summary>The kinds of rows. Each is given how to read its option and how to set it.</summary>
public sealed partial class SettingsMenu
{
    private const float RowHeight = 62f, SectionHeight = 58f, ControlWidth = 420f;

    private static readonly string[] OffOn = ["OFF", "ON"];

    private readonly List<UiSelectable> _rows = [];
    private float _y;

    private void BuildRows(Tab tab)
    {
        foreach (var child in _content.Transform.Children.ToArray()) child.Object.DestroyNow();
        _rows.Clear();
        _refreshers.Clear();
        _y = -8f;
        switch (tab)
        {
            case Tab.Sound: SoundRows(); break;
            case Tab.Controls: ControlRows(); break;
            case Tab.Graphics: GraphicsRows(); break;
            default: ViewRows(); break;
        }

        _content.SizeDelta = new Vector2(ListWidth, 12f - _y);
        _scroll.Offset = 0f;
        _scroll.Bar!.Object.SetActive(_scroll.Range > 0f);
        MenuKit.Chain([.. _rows]);
        Refresh();
    }

    private void Section(string title)
    {
        var top = new Vector2(0f, 1f);
        UiKit.Text("Section", _content, top, top, new Vector2(28f, _y - 20f), new Vector2(ListWidth, 30f), 20, TextAlign.Left, UiTheme.Accent, bold: true).Text = title;
        MenuKit.Rule_(_content, "Rule", top, top, new Vector2(28f, _y - SectionHeight + 4f), new Vector2(ListWidth - 56f, 1f));
        _y -= SectionHeight;
    }

    private void Slider(string label, string note, float min, float max, float step, Func<float> read, Action<float> write, Func<float, string> show)
    {
        var row = Row(label);
        var value = Value(row, 130f);
        var track = UiKit.Image("Track", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-168f, 0f), new Vector2(ControlWidth - 150f, RowHeight - 8f), Color.Clear);
        track.IsTarget = true;
        Line(track.Rect, UiKit.Ink.WithAlpha(0.16f));
        var fill = Line(track.Rect, UiTheme.Accent);
        var handle = UiKit.Image("Handle", track.Rect, new Vector2(0f, 0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(14f, 30f), UiKit.Ink);
        var slider = track.Object.Add<UiSlider>();
        (slider.Min, slider.Max, slider.Step) = (min, max, step);
        (slider.Fill, slider.Handle) = (fill.Rect, handle.Rect);
        slider.Changed += changed =>
        {
            write(changed);
            value.Text = show(changed);
        };
        Add(row, slider, label, note, () =>
        {
            slider.SetSilently(read());
            value.Text = show(read());
        });

        static UiImage Line(UiRect track, Color color)
        {
            var line = UiKit.Image("Line", track, Vector2.Zero, new Vector2(0f, 0.5f), Vector2.Zero, new Vector2(0f, 5f), color);
            (line.Rect.AnchorMin, line.Rect.AnchorMax) = (new Vector2(0f, 0.5f), new Vector2(1f, 0.5f));
            return line;
        }
    }

    private void Percent(string label, string note, Func<float> read, Action<float> write) =>
        Slider(label, note, 0f, 1f, 0.05f, read, write, static value => string.Create(CultureInfo.InvariantCulture, $"{Maths.Round(value * 100f)}%"));

    private void Factor(string label, string note, float min, float max, Func<float> read, Action<float> write) =>
        Slider(label, note, min, max, 0.05f, read, write, static value => string.Create(CultureInfo.InvariantCulture, $"{value:0.00}x"));

    private void Toggle(string label, string note, Func<bool> read, Action<bool> write) => Choice(label, note, OffOn, () => read() ? 1 : 0, index => write(index == 1));

    private void Choice(string label, string note, string[] names, Func<int> read, Action<int> write)
    {
        var row = Row(label);
        var box = UiKit.Image("Box", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-24f, 0f), new Vector2(ControlWidth, RowHeight - 12f), UiKit.Ink.WithAlpha(0.05f));
        box.IsTarget = true;
        var value = UiKit.Text("Value", box.Rect, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(ControlWidth - 110f, RowHeight), 24, TextAlign.Center, UiKit.Ink, bold: true);
        MenuSkin.OneLine(value);
        foreach (var side in (ReadOnlySpan<float>)[0f, 1f])
        {
            var arrow = UiKit.Text("Arrow", box.Rect, new Vector2(side, 0.5f), new Vector2(side, 0.5f), Vector2.Zero, new Vector2(50f, RowHeight), 26, TextAlign.Center, UiTheme.Accent, bold: true);
            arrow.Raw = true;
            arrow.Text = side == 0f ? "‹" : "›";
        }

        var stepper = box.Object.Add<Stepper>(made => made.count = names.Length);
        stepper.changed = index =>
        {
            MenuSound.Hover();
            write(index);
            Refresh();
        };
        Add(row, stepper, label, note, () =>
        {
            stepper.index = Math.Clamp(read(), 0, names.Length - 1);
            value.Text = names[stepper.index];
        });
    }

    /// <summary>A row that does something when it is pressed.</summary>
    private LocText Press(string label, string note, Func<string> read, Action pressed)
    {
        var row = Row(label);
        var value = Value(row, ControlWidth);
        var button = row.Object.Add<UiButton>();
        button.Clicked += pressed;
        Add(row, button, label, note, () => value.Text = read());
        return value;
    }

    private UiRect Row(string label)
    {
        var top = new Vector2(0f, 1f);
        var row = UiKit.Image($"Row_{label}", _content, top, top, new Vector2(4f, _y), new Vector2(ListWidth - 8f, RowHeight - 4f), Color.Clear);
        row.IsTarget = true;
        _y -= RowHeight;
        return row.Rect;
    }

    private static LocText Value(UiRect row, float width) =>
        UiKit.Text("Value", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-28f, 0f), new Vector2(width, RowHeight), 24, TextAlign.Right, UiKit.Ink, bold: true);

    private void Add(UiRect row, UiSelectable control, string label, string note, Action refresh)
    {
        var band = UiKit.Image("Band", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        band.Rect.Stretch();
        band.Object.Transform.SiblingIndex = 0;
        var bar = UiKit.Image("Focus", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), Vector2.Zero, new Vector2(4f, RowHeight * 0.6f), UiTheme.Accent);
        var name = UiKit.Text("Label", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(28f, 0f), new Vector2(ListWidth - ControlWidth - 90f, RowHeight), 26, TextAlign.Left, UiKit.Ink);
        MenuSkin.OneLine(name);
        name.Text = label;
        control.Object.Add<FocusVisual>(visual =>
        {
            (visual.bar, visual.band, visual.label) = (bar, band, name);
            visual.onFocus = focused =>
            {
                if (!focused) return;
                (_noteTitle.Text, _note.Text) = (label, note);
                if (MenuInput.Last != MenuDevice.Touch) _scroll.Show(row);
            };
        });
        row.Object.Add<RowHover>().control = control;
        _rows.Add(control);
        _refreshers.Add(refresh);
    }

    /// <summary>A mouse anywhere on a row chooses its control.</summary>
    private sealed class RowHover : Component, IPointerEnter
    {
        public UiSelectable? control;

        public void PointerEnter(PointerEvent pointer)
        {
            if (pointer.Device == InputKind.Mouse && pointer.Delta.LengthSquared() >= 1f && control.Exists()) UiEvents.Select(control.Object);
        }
    }

    /// <summary>One of several names: left and right, or a click on either half.</summary>
    private sealed class Stepper : UiSelectable, IMove, ISubmit, IPointerClick
    {
        public int count;
        public int index;
        public Action<int>? changed;

        public bool Move(Vector2 direction)
        {
            if (direction.X == 0f) return false;
            Step(MathF.Sign(direction.X));
            return true;
        }

        public void Submit() => Step(1);

        public void PointerClick(PointerEvent pointer)
        {
            var rect = Object.Get<UiRect>()!;
            Step(rect.FromScreen(pointer.Position).X < rect.Width * 0.35f ? -1 : 1);
        }

        private void Step(int by)
        {
            if (count < 2) return;
            index = (index + by + count) % count;
            changed?.Invoke(index);
        }
    }
}
