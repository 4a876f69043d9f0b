/*
 * Builds a scrolling list of controls on a page: a text input, then sliders, then switches. The
 * constructor first makes the masked view, its content and its scroll bar, because rows are
 * parented to the content and a selected row scrolls the view. Callsign, Slider and Switch take a
 * plate from Row, put their control on it and end in Join, which links it to the row before. The
 * order of these calls is therefore both the order on the page and the order in which the keys
 * walk.
 */
namespace Quellor.Content;

/// <summary>A small menu with every control, walked through with keys: what is selected is easy to see in each picture.</summary>
internal sealed class MenuPage
{
    private const float RowHeight = 76f;

    private readonly UiScroll _scroll;
    private readonly UiRect _content;
    /// <summary>
    /// Null until the first Join, then the row that was joined last, to which the next one is
    /// linked.
    /// </summary>
    private UiSelectable? _last;
    /// <summary>
    /// Distance from the top of the content to the next row; after the last row it is the height of
    /// the whole list.
    /// </summary>
    private float _y;

    public MenuPage(UiRect page)
    {
        Paper.Title(page, "CONTROLS");
        var view = Paper.Image(page, 60f, 140f, 1_100f, 700f, Paper.Plate.WithAlpha(0.02f)).Rect;
        view.Object.Add<UiMask>();
        _scroll = view.Object.Add<UiScroll>();
        _content = view.AddChild("Content").Place(new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(1_100f, 0f));
        _scroll.Content = _content;
        var bar = Paper.Image(page, 1_176f, 140f, 8f, 700f, Paper.Plate).Object.Add<UiScrollBar>();
        bar.Handle = bar.Object.Get<UiRect>()!.AddChild<UiImage>("Handle").Rect.Stretch();
        bar.Handle.Object.Get<UiImage>()!.Color = Paper.Accent.WithAlpha(0.75f);
        _scroll.Bar = bar;

        Callsign();
        foreach (var (name, value) in (ReadOnlySpan<(string, float)>)[("MASTER VOLUME", 0.8f), ("MUSIC", 0.35f), ("FIELD OF VIEW", 0.6f)]) Slider(name, value);
        foreach (var name in (ReadOnlySpan<string>)["SUBTITLES", "SHOW DAMAGE", "HOLD TO CROUCH", "INVERT LOOK", "AUTO RELOAD", "RESET ALL"]) Switch(name);
        // The height is known only now: ten rows of 76 make 760, which is 60 more than the view
        // shows, so there is something to scroll.
        _content.SizeDelta = new Vector2(1_100f, _y);
        Paper.Caption(page, 60f, 860f, "Up, down: next row.  Left, right: value.  Enter: change.");
    }

    private void Callsign()
    {
        var (row, right) = Row("CALLSIGN");
        var input = row.Object.Add<UiInput>();
        input.Label = Paper.Text(right, 0f, 0f, 360f, 40f, "", 28f);
        (input.Label.Align, input.Label.Color, input.CaretColor) = (TextAlign.Left, Paper.Accent, Paper.Ink);
        input.Text = "WOLVERINE-2";
        Join(input);
    }

    private void Slider(string name, float value)
    {
        var (row, right) = Row(name);
        var track = Paper.Image(right, 0f, 15f, 360f, 10f, Paper.Plate).Rect;
        // The control sits on the row itself and not on the track, because Join looks for the
        // plate's image on the control's own object.
        var slider = row.Object.Add<UiSlider>();
        slider.Fill = track.AddChild<UiImage>("Fill").Rect.Stretch();
        slider.Fill.Object.Get<UiImage>()!.Color = Paper.Accent.WithAlpha(0.7f);
        slider.Handle = track.AddChild<UiImage>("Handle").Rect.Place(new Vector2(0f, 0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(16f, 34f));
        slider.Handle.Object.Get<UiImage>()!.Color = Paper.Ink;
        slider.Value = value;
        Join(slider);
    }

    private void Switch(string name)
    {
        var (row, right) = Row(name);
        var state = Paper.Text(right, 0f, 0f, 360f, 40f, "OFF", 28f);
        state.Align = TextAlign.Right;
        var button = row.Object.Add<UiButton>();
        // The shown word is the state, so it has to start as exactly "OFF" for the first click to
        // turn it on.
        button.Clicked += () => (state.Text, state.Color) = state.Text == "OFF" ? ("ON", Paper.Accent) : ("OFF", Paper.Ink);
        Join(button);
    }

    private (UiRect Row, UiRect Right) Row(string name)
    {
        var row = Paper.Image(_content, 0f, _y, 1_100f, RowHeight - 6f, Paper.Plate).Rect;
        _y += RowHeight;
        var label = Paper.Text(row, 28f, 0f, 500f, RowHeight - 6f, name, 28f);
        (label.Align, label.Bold) = (TextAlign.Left, true);
        return (row, row.AddChild("Right").Place(new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-28f, 0f), new Vector2(360f, 40f)));
    }

    /// <summary>Links a row with the one before it and gives it a look for when it is selected.</summary>
    private void Join(UiSelectable row)
    {
        row.Walk = UiWalk.Explicit;
        // The first row finds nothing before it and is selected instead. That happens before Paint
        // is subscribed, which is why Join also calls Paint once itself.
        if (_last.Exists()) (_last.Down, row.Up) = (row, _last);
        else UiEvents.Select(row.Object);
        _last = row;
        var plate = row.Object.Get<UiImage>()!;
        var edge = Paper.Image(plate.Rect, 0f, 0f, 6f, RowHeight - 6f, Paper.Accent);
        row.StateChanged += Paint;
        Paint();

        void Paint()
        {
            edge.Enabled = row.IsSelected;
            // Held is asked before selected, so a row that is both gets the stronger tint.
            plate.Color = row.Held ? Paper.Accent.WithAlpha(0.3f) : row.IsSelected ? Paper.Accent.WithAlpha(0.14f) : Paper.Plate;
            if (row.IsSelected) _scroll.Show(plate.Rect);
        }
    }
}
