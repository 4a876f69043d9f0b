/*
 * Builds the canvas of the buy menu and repaints it from the menu's shared state. Build has to run
 * first, as the other methods write to the objects it makes. Layout fits the panel to the facts
 * and the number of rows and sets _visibleRows; Paint then shows row _scroll + i in view i and
 * places the scroll thumb. Between paints, TickSweep moves the highlight towards the Selected
 * flags that PaintRow left, and PaintFlash fades the flash. RowAt turns a point on the screen back
 * into a row index.
 */
namespace Quellor;

// How it looks. Sixteen rows are built once and show whatever is in sight.
public sealed partial class ArmoryMenu
{
    private const int CanvasOrder = 80, RowViews = 16;
    /// <summary>
    /// MostHeight bounds the panel in Layout, where Gap counts three times: under the header, under
    /// the facts and over the footer.
    /// </summary>
    private const float Width = 880f, HeaderHeight = 62f, FooterHeight = 60f, RowHeight = 50f, Gap = 4f, MostHeight = 990f;
    private const float LabelLeft = 24f, RightInset = 24f, Nudge = 12f;
    private const int LabelFont = 23, PriceFont = 28, SectionFont = 16, NeedFont = 17;

    private static readonly Color Bar = new(0.01f, 0.012f, 0.014f), InfoBack = new(0.085f, 0.08f, 0.062f), SectionBack = new(0.006f, 0.007f, 0.008f);
    private static readonly Color RowA = new(0.018f, 0.021f, 0.024f), RowB = new(0.034f, 0.038f, 0.042f), Band = new(1f, 0.72f, 0.25f, 0.34f);
    /// <summary>
    /// PaintRow compares inks with Grey to find the dimmed ones, so Grey has to differ from the
    /// other inks.
    /// </summary>
    private static readonly Color White = new(0.94f, 0.93f, 0.9f), Grey = new(0.6f, 0.6f, 0.58f), GreySelected = new(0.82f, 0.81f, 0.78f);
    private static readonly Color Yellow = new(1f, 0.83f, 0.3f), Green = new(0.46f, 0.9f, 0.5f), Red = new(0.97f, 0.36f, 0.33f), SectionInk = new(1f, 0.72f, 0.25f, 0.85f);

    private static readonly Vector2 Centre = new(0.5f), Above = new(0.5f, 1f), Bottom = new(0.5f, 0f), Left = new(0f, 0.5f), Right = new(1f, 0.5f);

    private readonly RowView[] _views = new RowView[RowViews];
    private Canvas _canvas = null!;
    private UiRect _panel = null!, _info = null!, _list = null!, _back = null!;
    private UiImage _track = null!, _thumbBar = null!;
    private LocText _title = null!, _rank = null!, _money = null!, _status = null!, _backText = null!;
    /// <summary>
    /// Scheme that the back hint was last written for; null makes SayWayBack write it again.
    /// </summary>
    private GameSettings.PromptScheme? _backSaidFor;

    /// <summary>The language that it was built in.</summary>
    private string? _spoken;
    private int _visibleRows = MinRows;
    private int _shownRank = -1;

    /// <summary>
    /// Belongs to a place on the screen, not to an entry of _rows: scrolling keeps the view where
    /// it is and paints another row into it.
    /// </summary>
    private sealed class RowView
    {
        public required UiRect Rect;
        public required UiImage Back, Band, Edge, Flash, Lock;
        public required LocText Label, Right, Need;
        /// <summary>
        /// Set by PaintRow; the sweep runs towards it until the next paint.
        /// </summary>
        public bool Selected;

        /// <summary>0 to 1 as the band sweeps in.</summary>
        public float Swept;
    }

    /// <summary>
    /// Does nothing while a canvas in the current language exists. After a change of language the
    /// old canvas is destroyed and all is made anew, and _backSaidFor is cleared because the new
    /// hint has no text yet.
    /// </summary>
    private void Build()
    {
        if (_canvas.Exists() && _spoken == Loc.Lang) return;
        if (_canvas.Exists()) _canvas.Object.Destroy();
        (_spoken, _backSaidFor) = (Loc.Lang, null);
        _canvas = Canvas.Create("ArmoryMenu", CanvasOrder);
        var root = _canvas.Rect;
        MenuKit.FillImage("Dim", root, Color.Black.WithAlpha(0.5f));
        UiTheme.MenuShade(root, 0.8f);
        // The height is provisional, like those of the list and the scroll track below; Layout
        // sets all three.
        _panel = UiKit.Rect("Panel", root, Centre, Centre, Vector2.Zero, new(Width, 700f));
        MenuKit.FillImage("Plate", _panel, new Color(0.008f, 0.009f, 0.011f));

        var header = UiKit.Image("Header", _panel, Above, Above, Vector2.Zero, new(Width, HeaderHeight), Bar, UiKit.White).Rect;
        UiKit.Image("Accent", header, Bottom, Bottom, Vector2.Zero, new(Width, 2f), UiTheme.AccentA(0.5f), UiKit.White);
        _title = UiKit.Text("Title", header, Left, Left, new(LabelLeft, 0f), new(600f, 50f), 30, TextAlign.Left, White, bold: true);
        _rank = UiKit.Text("Rank", header, Right, Right, new(-22f, 0f), new(240f, 40f), 22, TextAlign.Right, White, bold: true);

        _info = UiKit.Image("Info", _panel, Above, Above, new(0f, -HeaderHeight - Gap), new(Width, InfoPlain), InfoBack, UiKit.White).Rect;
        BuildInfo();
        _list = UiKit.Rect("Rows", _panel, Above, Above, Vector2.Zero, new(Width, RowHeight * MinRows));
        for (var i = 0; i < RowViews; i++) _views[i] = BuildRow(i);
        _track = UiKit.Image("ScrollTrack", _list, Vector2.One, Vector2.One, new(-3f, 0f), new(4f, 400f), Color.White.WithAlpha(0.08f), UiKit.White);
        _thumbBar = UiKit.Image("Thumb", _track.Rect, Above, Above, Vector2.Zero, new(4f, 40f), Color.White.WithAlpha(0.45f), UiKit.White);

        var footer = UiKit.Image("Footer", _panel, Bottom, Bottom, Vector2.Zero, new(Width, FooterHeight), Bar, UiKit.White).Rect;
        _money = UiKit.Text("Money", footer, Left, Left, new(LabelLeft, 0f), new(260f, 44f), 28, TextAlign.Left, White, bold: true);
        _status = UiKit.Text("Status", footer, Centre, Centre, Vector2.Zero, new(360f, 40f), 20, TextAlign.Center, Red, bold: true);
        var back = UiKit.Image("Back", footer, Right, Right, new(-12f, 0f), new(190f, 44f), White.WithAlpha(0.07f), UiKit.White);
        _back = back.Rect;
        _backText = UiKit.Text("BackText", _back, Centre, Centre, Vector2.Zero, new(180f, 40f), 20, TextAlign.Center, White, bold: true);
        UiTheme.FramePanel(_panel, 24f, -6f);
        UiTheme.Apply(root, hud: false);
    }

    /// <summary>
    /// Places view number index for good, 50 units under the one before, so index 3 sits at -150.
    /// Lock and Need start at zero because their place depends on the width of the right text,
    /// which PaintRow measures.
    /// </summary>
    private RowView BuildRow(int index)
    {
        var back = UiKit.Image($"Row{index}", _list, Above, Above, new(0f, -RowHeight * index), new(Width, RowHeight), RowA, UiKit.White);
        var row = back.Rect;
        var band = UiKit.Image("Band", row, Left, Left, Vector2.Zero, new(0f, RowHeight), Band, MenuSkin.SweepSprite(right: false));
        var edge = UiKit.Image("Bar", row, Left, Left, Vector2.Zero, new(4f, RowHeight * 0.62f), UiKit.Accent, UiKit.White);
        var flash = UiKit.Image("Flash", row, Centre, Centre, Vector2.Zero, new(Width, RowHeight), Color.Clear, UiKit.White);
        return new RowView
        {
            Rect = row, Back = back, Band = band, Edge = edge, Flash = flash,
            Lock = UiKit.Image("Lock", row, Right, Right, Vector2.Zero, new(22f), Grey, HudIcons.Get(HudIcons.Lock)),
            Label = UiKit.Text("Label", row, Left, Left, new(LabelLeft, 0f), new(580f, RowHeight), LabelFont, TextAlign.Left, White, bold: true),
            Right = UiKit.Text("Right", row, Right, Right, new(-RightInset, 0f), new(260f, RowHeight), LabelFont, TextAlign.Right, White, bold: true),
            Need = UiKit.Text("Need", row, Right, Right, Vector2.Zero, new(240f, RowHeight), NeedFont, TextAlign.Right, Grey, bold: true),
        };
    }

    /// <param name="card">With the gun's numbers in the panel of facts.</param>
    private void Layout(bool card)
    {
        var infoHeight = LayOutInfo(card);
        // Whole rows that fit under MostHeight. With facts 156 high, 990 - 62 - 156 - 60 - 12
        // leaves 700, which is 14 rows.
        var fit = (int)((MostHeight - HeaderHeight - infoHeight - FooterHeight - 3f * Gap) / RowHeight);
        // At least three rows are kept even if the panel then exceeds MostHeight, but never more
        // than there are entries or views.
        _visibleRows = Math.Min(Math.Min(Math.Max(fit, 3), _rows.Count), RowViews);
        var height = RowHeight * _visibleRows;
        _list.Position = new Vector2(0f, -HeaderHeight - infoHeight - 2f * Gap);
        _list.SizeDelta = new Vector2(Width, height);
        _track.Rect.SizeDelta = new Vector2(4f, height);
        _panel.SizeDelta = new Vector2(Width, HeaderHeight + infoHeight + height + FooterHeight + 3f * Gap);
        _title.Text = PageTitle();
    }

    /// <summary>
    /// Returns an index into _rows, not into _views, or -1 when the point is on no visible row.
    /// </summary>
    private int RowAt(Vector2 pixels)
    {
        for (var i = 0; i < _visibleRows && _scroll + i < _rows.Count; i++)
            if (_views[i].Rect.Contains(pixels)) return _scroll + i;
        return -1;
    }

    private void Paint()
    {
        // Read once, so that all rows are judged by the same sum; it is 0 without a live wallet.
        var money = Money;
        for (var i = 0; i < RowViews; i++)
        {
            var (view, index) = (_views[i], _scroll + i);
            // The second test guards the lookup in _rows should the list be shorter than
            // _visibleRows or the scroll position expects.
            var shown = i < _visibleRows && index < _rows.Count;
            if (view.Rect.Object.ActiveSelf != shown) view.Rect.Object.SetActive(shown);
            if (shown) PaintRow(view, _rows[index], index, money);
        }

        var more = _rows.Count - _visibleRows;
        Show(_track, more > 0);
        if (more > 0)
        {
            // With 20 rows, 14 of them visible, the track is 700 high and the thumb 700 * 14 / 20
            // = 490. At _scroll 3 of 6 it sits halfway down the 210 left over, at -105. The test
            // above also keeps the division by more from meeting zero.
            var (whole, thumb) = (RowHeight * _visibleRows, Math.Max(24f, RowHeight * _visibleRows * _visibleRows / _rows.Count));
            _thumbBar.Rect.SizeDelta = new Vector2(4f, thumb);
            _thumbBar.Rect.Position = new Vector2(0f, -(float)_scroll / more * (whole - thumb));
        }

        PaintInfo();
        if (_shownRank == Profile.Rank) return;
        _shownRank = Profile.Rank;
        _rank.Text = $"{Profile.RankShort(_shownRank)}  ·  {Profile.RankNumberText(_shownRank)}";
    }

    private void PaintRow(RowView view, Row row, int index, int money)
    {
        var section = row.Kind == RowKind.Section;
        // Stripes go by the index in the list, so a row keeps its shade while it scrolls.
        view.Back.Color = section ? SectionBack : index % 2 == 0 ? RowA : RowB;
        view.Selected = index == _selected && row.Selectable;
        // Needed here too: TickSweep skips a view whose sweep is already at its goal, so a row
        // that was never selected gets its band and edge hidden only by this call.
        Sweep(view);
        var look = BuyRules.LookOf(row.Shown, row.Quote.price, money);
        var (label, right) = section ? (SectionInk, White) : (Ink(look.Label), Ink(look.Right));
        // Selection brightens a grey ink but keeps it grey, so a dimmed row doesn't pass for an
        // available one. Other labels turn yellow, while the right text keeps its colour.
        if (view.Selected) (label, right) = (label == Grey ? GreySelected : Yellow, right == Grey ? GreySelected : right);
        view.Label.FontSize = section ? SectionFont : LabelFont;
        (view.Label.Text, view.Label.Color) = (row.Label, label);
        view.Right.FontSize = look.Price ? PriceFont : LabelFont;
        (view.Right.Text, view.Right.Color) = (row.Right, right);

        // Measured after size and text are set, as both decide the width. An empty right text
        // takes no room.
        var wide = row.Right.Length > 0 ? view.Right.PreferredWidth : 0f;
        Show(view.Lock, row.Shown == MenuRowState.Locked);
        view.Lock.Rect.Position = new Vector2(-RightInset - wide - 12f, 0f);
        if (look.Need is not null) view.Need.Text = look.Need;
        // Reckons with the label fully nudged, so the words don't come and go while it slides.
        var fits = look.Need is not null && BuyRules.NeedFits(Width, LabelLeft + Nudge, view.Label.PreferredWidth, RightInset, wide, view.Need.PreferredWidth);
        Show(view.Need, fits);
        if (!fits) return;
        view.Need.Rect.Position = new Vector2(BuyRules.NeedX(RightInset, wide), 0f);
        view.Need.Color = view.Selected ? GreySelected : Grey;
    }

    private static Color Ink(BuyRules.Tone tone) => tone switch { BuyRules.Tone.Green => Green, BuyRules.Tone.Grey => Grey, BuyRules.Tone.Amber => Yellow, _ => White };

    /// <summary>
    /// Writes only when the prompt scheme has changed since the last call, so it is cheap to call
    /// often.
    /// </summary>
    private void SayWayBack()
    {
        var device = GameSettings.Prompts;
        if (_backSaidFor == device) return;
        _backSaidFor = device;
        _backText.Text = $"BACK  <color=#76E27F>{(device == GameSettings.PromptScheme.Gamepad ? GameSettings.PadLabel("pad/east") : "ESC")}</color>";
    }

    private void TickSweep(float delta)
    {
        foreach (var view in _views)
        {
            // Sweeping in takes about 0.18 seconds (1 / 5.5), sweeping out about 0.14 (1 / 7).
            var to = view.Selected ? 1f : 0f;
            if (view.Swept == to) continue;
            view.Swept = Maths.MoveTowards(view.Swept, to, (view.Selected ? 5.5f : 7f) * delta);
            Sweep(view);
        }
    }

    private static void Sweep(RowView view)
    {
        // Cubic ease-out, quick at first and slow at the end: Swept 0.5 gives 1 - 0.125 = 0.875,
        // so a band of 770 and the label at 34.5.
        var left = 1f - view.Swept;
        var part = 1f - left * left * left;
        Show(view.Band, part > 0.001f);
        view.Band.Rect.SizeDelta = new Vector2(Width * part, RowHeight);
        // The edge follows the selection at once, without easing.
        Show(view.Edge, view.Selected);
        view.Label.Rect.Position = new Vector2(LabelLeft + Nudge * part, 0f);
    }

    private void PaintFlash()
    {
        // _flashRow is an index into _rows, hence the subtraction. Once it is scrolled out of
        // sight no view matches and all are clear. Alpha starts at 0.35 at most and falls with
        // _flashLeft.
        for (var i = 0; i < RowViews; i++)
            _views[i].Flash.Color = i == _flashRow - _scroll ? _flashColor.WithAlpha(Maths.Clamp01(_flashLeft / FlashTime) * 0.35f) : Color.Clear;
    }

    private static void Show(UiGraphic graphic, bool visible)
    {
        // Touches the object only on a real change, since this runs for many graphics at each
        // paint.
        if (graphic.Object.ActiveSelf != visible) graphic.Object.SetActive(visible);
    }
}
