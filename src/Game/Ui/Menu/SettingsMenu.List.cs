/*
 * Builds the scrolling list once and fills it anew for each tab. BuildRows destroys the old rows,
 * lets the tab's method add its own from the top down while _y sinks, then sizes the content,
 * links rows with tabs and refreshes the values. Rebuild wraps BuildRows to keep scroll offset and
 * selection, and ShowSection jumps to a heading noted in _sections. BuildRows also calls into the
 * side cards and hints, so those must exist before it runs.
 */
namespace Quellor;

/// <summary>The list of rows: built for a tab, and built anew in place when other rows are due.</summary>
public sealed partial class SettingsMenu
{
    private const float FadeHeight = 56f;

    private readonly List<UiSelectable> _rows = [];
    private readonly List<Action> _refreshers = [];
    private readonly Dictionary<string, UiRect> _sections = [];
    private UiScroll _scroll = null!;
    private UiRect _content = null!;
    private UiImage _fadeTop = null!;
    private UiImage _fadeBottom = null!;
    private float _y;

    protected override void OnLateUpdate()
    {
        _fadeTop.Enabled = _scroll.Offset > 6f;
        _fadeBottom.Enabled = _scroll.Range - _scroll.Offset > 6f;
    }

    private void BuildList(UiRect safe)
    {
        var top = new Vector2(0f, 1f);
        var view = UiKit.Image("List", safe, top, top, new Vector2(Left, -ListTop), Vector2.Zero, Color.Clear);
        // Anchored to the parent's full height, so the size of -360 (262 + 98) is what is left
        // out: 1080 units give a list of 720.
        Reach(view.Rect, ListWidth);
        view.IsTarget = true;
        view.Object.Add<UiMask>();
        _content = UiKit.Rect("SettingsRows", view.Rect, top, top, Vector2.Zero, new Vector2(ListWidth, 0f));
        _scroll = view.Object.Add<UiScroll>();
        (_scroll.Content, _scroll.Sensitivity) = (_content, RowHeight * 1.5f);
        _fadeTop = Fade("FadeTop", 1f, MenuSkin.FadeDown);
        _fadeBottom = Fade("FadeBottom", 0f, MenuKit.GradientUp);
        _scroll.Bar = MenuKit.ScrollBar(safe, new Vector2(Left + ListWidth + 10f, -ListTop), 0f);
        var bar = _scroll.Bar.Object.Get<UiRect>()!;
        Reach(bar, bar.SizeDelta.X);

        // As far down as the hints, however high the screen is.
        static void Reach(UiRect rect, float width) => (rect.AnchorMin, rect.SizeDelta) = (Vector2.Zero, new Vector2(width, -ListTop - ListBottom));

        UiImage Fade(string name, float edge, Sprite sprite)
        {
            var place = new Vector2(0f, edge);
            return UiKit.Image(name, view.Rect, place, place, Vector2.Zero, new Vector2(ListWidth, FadeHeight), new Color(0.012f, 0.014f, 0.017f, 0.96f), sprite);
        }
    }

    private void BuildRows(Tab tab)
    {
        // Copied to an array because DestroyNow changes the children while they are walked.
        foreach (var child in _content.Transform.Children.ToArray()) child.Object.DestroyNow();
        _rows.Clear();
        _refreshers.Clear();
        _sections.Clear();
        // Any build makes a waiting rebuild needless, a turn to another tab included.
        _rebuild = false;
        _y = 0f;
        switch (tab)
        {
            case Tab.Sound: SoundRows(); break;
            case Tab.Controls: ControlRows(); break;
            case Tab.Graphics: GraphicsRows(); break;
            default: ViewRows(); break;
        }

        // _y is zero or below, so its negative is the height. One heading and three rows give 56 +
        // 3 * 67 = 257.
        _content.SizeDelta = new Vector2(ListWidth, -_y);
        _scroll.Offset = 0f;
        _scroll.Bar!.Object.SetActive(_scroll.Range > 0f);
        MenuKit.Chain([.. _rows]);
        // Tabs outlive the rows, so these links must be set again with each build. A tab without a
        // row would fail here.
        _rows[0].Up = _tabs[(int)tab];
        foreach (var button in _tabs) button.Down = _rows[0];
        ShowSide(tab);
        Hint(press: false);
        Refresh();
    }

    /// <summary>Makes the rows of the same tab again, and leaves the player where they were as far as that place still exists.</summary>
    private void Rebuild()
    {
        // Selection, names and offset are read first, because BuildRows empties _rows and sets the
        // offset to zero.
        var at = _rows.FindIndex(static row => row.IsSelected);
        string[] before = [.. _rows.Select(static row => row.Object.Name)];
        var offset = _scroll.Offset;
        BuildRows(_lastTab);
        _scroll.Offset = offset;
        if (at < 0) return;
        var stays = -1;
        // Goes back from the selected row to the first name that still exists. With at = 4, if
        // before[4] is gone and before[3] is now at index 3, row 3 is chosen; if none is left, row
        // 0.
        for (; at >= 0 && stays < 0; at--) stays = _rows.FindIndex(row => row.Object.Name == before[at]);
        UiEvents.Select(_rows[Math.Max(0, stays)].Object);
    }

    private void ShowSection(string section)
    {
        // Keys are the titles as Section got them, so only titles in capitals can be found. An
        // unknown heading changes nothing.
        if (!_sections.TryGetValue(section.ToUpperInvariant(), out var heading)) return;
        // Stops one fade's height early, so the heading isn't under the upper fade: a heading at
        // -520 gives 464.
        _scroll.Offset = -heading.Position.Y - FadeHeight;
        // Y grows upwards, so the first row with a smaller Y is the one below the heading. Both
        // are measured from _content, since a slider's control sits deeper than its row.
        var first = _rows.Find(row => _content.From(row.Object.Get<UiRect>()!, Vector2.Zero).Y < _content.From(heading, Vector2.Zero).Y);
        if (first.Exists()) UiEvents.Select(first.Object);
    }
}
