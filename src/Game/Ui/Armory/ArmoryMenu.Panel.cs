namespace Quellor;

// How it looks: a header, what there is to know about the chosen row, the rows, and a footer with the money.
public sealed partial class ArmoryMenu
{
    private const float Width = 880f, HeaderHeight = 62f, Gap = 4f, Around = 45f;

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

    private UiRect _rowsPlace = null!, _footer = null!;
    private MenuList _list = null!;
    private LocText _title = null!, _rank = null!;
    private CountUp _money = null!;
    private StatusLine _status = null!;
    private readonly UiRect[] _chevrons = new UiRect[2];
    private int _shownRank;

    /// <summary>The match goes on behind it, and stays in sight.</summary>
    protected override void BuildBackdrop()
    {
        Dim = MenuKit.FillImage("Dim", Root, Color.Black.WithAlpha(0.5f));
        Dim.IsTarget = true;
        UiTheme.MenuShade(Root, 0.8f);
    }

    protected override void Build()
    {
        var panel = UiKit.Rect("Panel", Safe, Centre, Centre, Vector2.Zero, new(Width, 0f));
        panel.Object.Add<UiStack>(stack => (stack.Spacing, stack.FitSelf) = (Gap, true));
        MenuKit.FillImage("Plate", panel, new Color(0.008f, 0.009f, 0.011f)).Rect.Floats = true;

        var header = Strip(panel, "Header", HeaderHeight);
        MenuKit.Rule_(header, "Accent", Vector2.Zero, Vector2.Zero, Vector2.Zero, new(Width, 2f), UiTheme.AccentA(0.5f));
        _title = UiKit.Text("Title", header, AtLeft, AtLeft, new(24f, 0f), new(600f, 50f), 30, TextAlign.Left, White, bold: true);
        _rank = UiKit.Text("Rank", header, AtRight, AtRight, new(-22f, 0f), new(240f, 40f), 22, TextAlign.Right, White, bold: true);
        for (var i = 0; i < _chevrons.Length; i++)
        {
            _chevrons[i] = UiKit.Image("RankIcon", header, AtRight, Centre, Vector2.Zero, new(22f), Yellow, HudIcons.Get(HudIcons.Chevron)).Rect;
            _chevrons[i].Rotation = 90f;
        }

        BuildInfo(panel);
        _rowsPlace = panel.AddChild("Rows");
        _list = MenuList.Create(_rowsPlace, gap: 0f, step: RowHeight, inside: true);

        var footer = _footer = Strip(panel, "Footer", FooterHeight);
        _money = CountUp.On(UiKit.Text("Money", footer, AtLeft, AtLeft, new(24f, 0f), new(260f, 44f), 28, TextAlign.Left, White, bold: true), MenuText.Money);
        _status = StatusLine.On(UiKit.Text("Status", footer, Centre, Centre, Vector2.Zero, new(360f, 40f), 20, TextAlign.Center, White, bold: true));
        Hints.Set();
        KeyHintBar.Create(footer, new Vector2(1f, 0f), new Vector2(-16f, 5f), 20).Set(KeyHintBar.Back(Back));
        UiTheme.FramePanel(panel, 24f, -6f);
    }

    private static UiRect Strip(UiRect panel, string name, float height) => UiKit.Image(name, panel, Above, Above, Vector2.Zero, new(0f, height), Bar, UiKit.White).Rect;

    /// <summary>As many rows as there is room for.</summary>
    private void LayOut()
    {
        var info = LayOutInfo();
        var fit = (int)((Safe.Height - 2f * Around - HeaderHeight - info - FooterHeight - 3f * Gap) / RowHeight);
        _footer.SizeDelta = _footer.SizeDelta with { Y = FooterHeight };
        _rowsPlace.SizeDelta = new Vector2(0f, RowHeight * Math.Min(Math.Max(fit, 3), _rows.Count));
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
}
