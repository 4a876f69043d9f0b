namespace Quellor;

// How it looks: a header, what there is to know about the chosen row, the rows, and a footer with the money. On a phone, where all is larger,
// the rows stand beside what there is to know.
public sealed partial class ArmoryMenu
{
    private const float HeaderHeight = 62f, Gap = 4f, Around = 45f;

    /// <summary>Between the panel and the button beside it that closes it.</summary>
    private const float CloseGap = 10f;

    /// <summary>Of the rows.</summary>
    private static float Width => MenuKit.Compact ? 1000f : 880f;

    private static float PanelWidth => MenuKit.Compact ? InfoBeside + Gap + Width : Width;

    private static float CloseSize => UiTheme.ButtonH(primary: false);

    /// <summary>A finger hits one row, not two.</summary>
    private static float RowHeight => MenuKit.TouchUnits(50f, MenuKit.FingerMm);

    private static float FooterHeight => MenuKit.ForFingers ? UiTheme.ButtonH(primary: false) + 10f : 60f;

    /// <summary>Seconds for each row while a direction is held; lists of guns are long.</summary>
    private const float FastWalk = 0.075f;

    private static readonly Color Bar = new(0.01f, 0.012f, 0.014f), SectionBack = new(0.006f, 0.007f, 0.008f);
    private static readonly Color RowA = new(0.018f, 0.021f, 0.024f), RowB = new(0.034f, 0.038f, 0.042f), Band = new(1f, 0.72f, 0.25f, 0.34f);
    private static readonly Color White = new(0.94f, 0.93f, 0.9f), Grey = new(0.6f, 0.6f, 0.58f), GreySelected = new(0.82f, 0.81f, 0.78f), GistInk = new(0.66f, 0.66f, 0.63f);
    private static readonly Color Yellow = new(1f, 0.83f, 0.3f), Green = new(0.46f, 0.9f, 0.5f), SectionInk = new(1f, 0.72f, 0.25f, 0.85f);

    private static readonly Vector2 Centre = new(0.5f), Above = new(0.5f, 1f), AtLeft = new(0f, 0.5f), AtRight = new(1f, 0.5f);

    private UiRect _panel = null!, _middle = null!, _rowsPlace = null!, _footer = null!, _close = null!;
    private (Vector2 Room, float Row, bool Phone, bool Fingers) _shape;
    private MenuList _list = null!;
    private LocText _title = null!, _rank = null!;
    private CountUp _money = null!;
    private StatusLine _status = null!;
    private readonly UiRect[] _chevrons = new UiRect[2];
    private int _shownRank;

    private (Vector2, float, bool, bool) ShapeNow => (Safe.Size, RowHeight, MenuKit.Compact, MenuKit.ForFingers);

    /// <summary>Can be read on a phone, too.</summary>
    private static int Type(int size) => MenuKit.Compact ? size * 4 / 3 : size;

    /// <summary>The match goes on behind it, and stays in sight.</summary>
    protected override void BuildBackdrop()
    {
        Dim = MenuKit.FillImage("Dim", Root, Color.Black.WithAlpha(0.5f));
        Dim.IsTarget = true;
        Dim.Object.Add<Beside>(beside => beside.menu = this);
        UiTheme.MenuShade(Root, 0.8f);
    }

    protected override void Build()
    {
        var panel = _panel = UiKit.Rect("Panel", Safe, Centre, Centre, Vector2.Zero, new(PanelWidth, 0f));
        panel.Object.Add<UiStack>(stack => (stack.Spacing, stack.FitSelf) = (Gap, true));
        var plate = MenuKit.FillImage("Plate", panel, new Color(0.008f, 0.009f, 0.011f));
        (plate.Rect.Floats, plate.IsTarget) = (true, true);

        var header = Strip(panel, "Header", HeaderHeight);
        MenuKit.Rule_(header, "Accent", Vector2.Zero, Vector2.Zero, Vector2.Zero, new(0f, 2f), UiTheme.AccentA(0.5f)).Rect.AnchorMax = Vector2.UnitX;
        _title = UiKit.Text("Title", header, AtLeft, AtLeft, new(24f, 0f), new(600f, 50f), Type(30), TextAlign.Left, White, bold: true);
        _rank = UiKit.Text("Rank", header, AtRight, AtRight, new(-22f, 0f), new(240f, 40f), Type(22), TextAlign.Right, White, bold: true);
        for (var i = 0; i < _chevrons.Length; i++)
        {
            _chevrons[i] = UiKit.Image("RankIcon", header, AtRight, Centre, Vector2.Zero, new(22f), Yellow, HudIcons.Get(HudIcons.Chevron)).Rect;
            _chevrons[i].Rotation = 90f;
        }

        _middle = panel.AddChild("Middle");
        BuildInfo(_middle);
        _rowsPlace = _middle.AddChild("Rows");
        _list = MenuList.Create(_rowsPlace, gap: 0f, step: RowHeight, inside: true);

        var footer = _footer = Strip(panel, "Footer", FooterHeight);
        _money = CountUp.On(UiKit.Text("Money", footer, AtLeft, AtLeft, new(24f, 0f), new(260f, 44f), Type(28), TextAlign.Left, White, bold: true), MenuText.Money);
        _status = StatusLine.On(UiKit.Text("Status", footer, Centre, Centre, Vector2.Zero, new(360f, 40f), Type(20), TextAlign.Center, White, bold: true));
        Hints.Set();
        KeyHintBar.Create(footer, new Vector2(1f, 0f), new Vector2(-16f, 5f), 20).Set(KeyHintBar.Select, KeyHintBar.Back(Back));
        UiTheme.FramePanel(panel, 24f, -6f);
        _close = MenuKit.Button(panel, "CloseX", "", Vector2.One, Vector2.UnitY, new(CloseGap, 0f), 0f, primary: false, LeaveShelf).Object.Get<UiRect>()!;
        _close.Floats = true;
        UiKit.Image("X", _close, Centre, Centre, Vector2.Zero, new(48f), White, HudIcons.Get(HudIcons.Close));
    }

    private static UiRect Strip(UiRect panel, string name, float height) => UiKit.Image(name, panel, Above, Above, Vector2.Zero, new(0f, height), Bar, UiKit.White).Rect;

    /// <summary>As many rows as there is room for.</summary>
    private void LayOut()
    {
        _shape = ShapeNow;
        var above = MenuKit.Compact ? 0f : InfoHeight + Gap;
        var fit = (int)((Safe.Height - 2f * Around - HeaderHeight - above - FooterHeight - 2f * Gap) / RowHeight);
        var rows = RowHeight * Math.Min(Math.Max(fit, 3), _rows.Count);
        LayOutInfo(MenuKit.Compact ? new Vector2(InfoBeside, rows) : new Vector2(Width, InfoHeight));
        _rowsPlace.Place(Vector2.One, Vector2.One, new Vector2(0f, -above), new Vector2(Width, rows));
        _middle.SizeDelta = new Vector2(0f, above + rows);
        _footer.SizeDelta = _footer.SizeDelta with { Y = FooterHeight };

        // Where the close button has no room at its side, the panel makes some.
        _close.Object.SetActive(MenuKit.ForFingers);
        _close.SizeDelta = new Vector2(CloseSize);
        var missing = PanelWidth * 0.5f + CloseGap + CloseSize - Safe.Width * 0.5f;
        _panel.Position = new Vector2(MenuKit.ForFingers ? -Math.Max(0f, missing) : 0f, 0f);
        _panel.SizeDelta = _panel.SizeDelta with { X = PanelWidth };
    }

    /// <summary>The window has another shape, or fingers have come: the page is laid out anew around the same row, but not under a finger.</summary>
    private void KeepShape()
    {
        if (_shape == ShapeNow || TouchScreen.Fingers.Count > 0) return;
        KeepCursor();
        BuildPage();
        if (_chosen is { } row) _list.Show(row.View.Place);
    }

    /// <summary>From whatever page.</summary>
    private void LeaveShelf()
    {
        MenuSound.Back();
        Close();
    }

    /// <summary>Gives every row its view, and each its neighbours.</summary>
    private void ShowRows()
    {
        while (_views.Count < _rows.Count) _views.Add(RowView.Create(this, _list.Content, _views.Count));
        RowView? above = null;
        for (var i = 0; i < _views.Count; i++)
        {
            var view = _views[i];
            view.Object.SetActive(i < _rows.Count);
            if (i >= _rows.Count) continue;
            view.Take(_rows[i]);
            if (!_rows[i].Selectable) continue;
            (view.Up, view.Down) = (above, null);
            if (above is not null) above.Down = view;
            above = view;
        }
    }

    private void Paint()
    {
        for (var i = 0; i < _rows.Count; i++) _views[i].Paint();
        _title.Text = Front.Title;
        PaintInfo();
        if (_shownRank != Profile.Rank) _rank.Text = $"{Profile.RankShort(Profile.Rank)}  ·  {Profile.RankNumberText(Profile.Rank)}";
        _shownRank = Profile.Rank;
        for (var i = 0; i < _chevrons.Length; i++) _chevrons[i].Position = new Vector2(-38f - _rank.PreferredWidth, 5f - 10f * i);
    }

    /// <summary>A tap beside the panel closes it. A click doesn't: a mouse misses by accident.</summary>
    private sealed class Beside : Component, IPointerDown, IPointerClick
    {
        public ArmoryMenu menu = null!;
        private bool _meant;

        public void PointerDown(PointerEvent pointer) => _meant = pointer.Device == InputKind.Touch && menu.Ready;

        public void PointerClick(PointerEvent pointer)
        {
            if (_meant) menu.LeaveShelf();
        }
    }
}
