namespace Quellor;

// What a notice looks like, and where it stands: along the right edge, or small and centred at the top.
public sealed partial class SideNotice
{
    private const float Width = 640f, TextWidth = 620f, TitleHeight = 44f, RowHeight = 42f, SlidesFrom = 40f, UsualFoot = 90f, WordsFrom = 104f;
    private const int SubFont = 21;
    private const float LeastScale = 0.62f, MostScale = 1.1f;

    private static readonly Color Shade = new(0.05f, 0.06f, 0.06f, 0.7f);

    private readonly Line[] _rows = new Line[MaxRows];
    private UiRect? _panel;
    private CanvasGroup _group = null!;
    private UiImage _band = null!;
    private UiText _title = null!;
    private Line _sub = null!;
    private (HudMode Mode, string Language)? _arrangedFor;
    private float _widest;

    /// <summary>How far below the upper edge it is read.</summary>
    private float _top;

    /// <summary>Clear at its left end.</summary>
    public static Sprite Band => UiKit.Paint("NoticeBand", 128, 1, static (x, _) => Maths.Rise(0f, 0.625f, x));

    /// <summary>How far right of the middle its words begin at the right edge; far away while none show there.</summary>
    public static float FromMiddle => Visible && _instance!._arrangedFor is (HudMode.Full, _) ? _instance.WordsFromMiddle : float.MaxValue;

    private float WordsFromMiddle => 0.5f * _panel!.Parent!.Size.X - HudEdges.Right - WordsFrom - _widest;

    /// <summary>At the top it is small, but never too small to be read.</summary>
    private static float TopEdgeScaleNow => Math.Clamp(HudScale.Font(0) / (float)SubFont, LeastScale, MostScale);

    /// <summary>Buttons along the right edge send it to the top, where it waits for the end of a wave: health of bosses hangs there.</summary>
    private static HudMode PlaceNow => HudPlacement.Active && HudPrefs.Mode == HudMode.Full ? HudMode.Clean : HudPrefs.Mode;

    /// <summary>Words with an icon, which stands after them at the right edge and before them in the middle.</summary>
    private sealed class Line
    {
        private readonly UiText _text;
        private readonly UiImage _icon, _chevron;
        private readonly float _y, _size;

        public Line(UiRect panel, string name, int font, Color ink, float y, float size)
        {
            (_y, _size) = (y - 0.5f * RowHeight, size);
            _text = UiKit.Text(name, panel, Vector2.One, Vector2.One, Vector2.Zero, new(TextWidth, RowHeight), font, TextAlign.Right, ink, bold: true);
            _icon = UiKit.Image(name + "Icon", panel, Vector2.One, new(0.5f), Vector2.Zero, new(size), StationKinds.Open);
            _chevron = UiKit.Image(name + "Chev", panel, Vector2.One, new(0.5f), Vector2.Zero, new(22f), StationKinds.Open, HudIcons.Get(HudIcons.ChevronArrow));
        }

        /// <summary>Of the words as they are drawn: what a language has no room for gets smaller.</summary>
        public float WordsWidth => _text.Enabled ? _text.PreferredWidth * _text.DrawnFontSize / _text.FontSize : 0f;

        public void Say(string? text, string? icon)
        {
            _text.Enabled = !string.IsNullOrEmpty(text);
            _text.Text = text ?? "";
            _icon.Sprite = _text.Enabled ? HudIcons.Get(icon) : null;
            _icon.Enabled = _icon.Sprite is not null;
        }

        public void Arrange(bool centred)
        {
            _chevron.Enabled = _icon.Enabled && !centred;
            _text.Align = centred ? TextAlign.Center : TextAlign.Right;
            var (anchor, pivot) = centred ? (new Vector2(0.5f, 1f), new Vector2(0.5f)) : (Vector2.One, new Vector2(1f, 0.5f));
            _text.Rect.Place(anchor, pivot, new(centred ? 0f : _icon.Enabled ? -WordsFrom : -18f, _y), new(TextWidth, RowHeight));
            _icon.Rect.Place(anchor, new(0.5f), new(centred ? -0.5f * WordsWidth - 0.7f * _size : -44f, _y), new(_size));
            _chevron.Rect.Position = new Vector2(-86f, _y);
        }
    }

    private void Build(UiRect root)
    {
        _panel = UiKit.Rect("SideNotice", root, Vector2.One, Vector2.One, Vector2.Zero, new(Width, 220f));
        MarkRoom.KeepOff(_panel);
        _group = _panel.Object.Add<CanvasGroup>();
        (_group.Alpha, _group.BlocksPointer, _group.Interactable) = (0f, false, false);
        _band = UiKit.Image("Band", _panel, Vector2.One, Vector2.One, Vector2.Zero, new(Width, TitleHeight), Shade);
        _title = UiKit.Text("Title", _panel, Vector2.One, Vector2.One, Vector2.Zero, new(Width - 30f, TitleHeight), 28, TextAlign.Right, UiKit.Ink, bold: true);
        _sub = new Line(_panel, "Sub", SubFont, UiKit.Ink, -TitleHeight, 40f);
        for (var i = 0; i < MaxRows; i++) _rows[i] = new Line(_panel, "Row" + Numbers.Of(i), 24, UiKit.Accent, -TitleHeight - RowHeight * i, 34f);
        UiTheme.Apply(_panel, hud: true);
    }

    private void Present(in Item item)
    {
        _title.Text = item.Title;
        _sub.Say(item.HasRows ? null : item.Sub(), item.Icon);
        for (var i = 0; i < MaxRows; i++)
        {
            var used = item.HasRows && i < item.Rows!.Length;
            _rows[i].Say(used ? item.Rows![i].Text : null, used ? item.Rows![i].Icon : null);
        }

        (_arrangedFor, _top) = (null, 0f);
    }

    private void Arrange(HudMode mode)
    {
        _arrangedFor = (mode, Loc.Lang);
        var centred = mode != HudMode.Full;
        var (lines, widest) = (_sub.WordsWidth > 0f ? 1 : 0, Math.Max(_title.PreferredWidth, _sub.WordsWidth));
        _sub.Arrange(centred);
        foreach (var row in _rows)
        {
            row.Arrange(centred);
            (lines, widest) = (row.WordsWidth > 0f ? lines + 1 : lines, Math.Max(widest, row.WordsWidth));
        }

        _widest = widest;
        var height = TitleHeight + RowHeight * lines + 6f;
        var (anchor, pivot) = centred ? (new Vector2(0.5f, 1f), new Vector2(0.5f, 1f)) : (Vector2.One, Vector2.One);
        _title.Align = centred ? TextAlign.Center : TextAlign.Right;
        _title.Rect.Place(anchor, pivot, new(centred ? 0f : -18f, 0f), new(Width - 30f, TitleHeight));
        _band.Sprite = centred ? HudArt.CentreBand : Band;
        // The soft sprite needs some room to fade.
        _band.Rect.Place(anchor, pivot, new(0f, centred ? 10f : 0f), centred ? new(widest + 380f, height + 24f) : new(Math.Min(widest + 330f, 900f), height));
        _panel!.AnchorMin = _panel.AnchorMax = centred ? new Vector2(0.5f, 1f) : new Vector2(1f, 0.5f);
        _panel.Pivot = centred ? new Vector2(0.5f, 1f) : Vector2.UnitX;
    }

    /// <summary>It would stand at the right edge, and its words reach as far as what a new rank has brought.</summary>
    private bool LiesOnUnlocks(in Item next)
    {
        if (PlaceNow != HudMode.Full || PromotionHud.UnlocksReach is not (> 0f and var reach)) return false;
        Present(next);
        Arrange(HudMode.Full);
        return WordsFromMiddle < reach;
    }

    /// <param name="entered">0 when it begins to slide in, then 1.</param>
    private void Place(float entered)
    {
        var mode = PlaceNow;
        if (_arrangedFor != (mode, Loc.Lang)) Arrange(mode);
        var slide = SlidesFrom * (1f - entered);
        _panel!.Scale = new Vector2(mode == HudMode.Full ? 1f : TopEdgeScaleNow);
        // In a break, the button for the next wave hangs in the middle. What has made way for it stays there, also once that was tapped.
        _top = Math.Max(Math.Max(_top, 12f + HudEdges.Top), PlayerHud.Local.Live()?.TopTaken ?? 0f);
        _panel.Position = mode == HudMode.Full ? new Vector2(slide - HudEdges.Right, FootBesideCard()) : new Vector2(0f, _panel.Scale.X * slide - _top);
    }

    /// <summary>Above the middle of the right edge, unless the way to the helicopter or the partner's card is there, or what whoever is down has to read.</summary>
    private float FootBesideCard()
    {
        var (middle, height) = (0.5f * _panel!.Parent!.Size.Y, _panel.Size.Y);
        var top = PartnerCard.Below(ExtractionPresenter.Below(middle - UsualFoot - height), _band.Rect.Size.Y);
        return middle - TeamHud.Below(top, _band.Rect.Size.Y, WordsFromMiddle, middle) - height;
    }
}
