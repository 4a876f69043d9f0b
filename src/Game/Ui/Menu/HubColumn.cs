/*
 * Builds a button for each menu entry outside the Rise group and spreads the groups over one or
 * two columns. OnCreated makes the rows once, from the entries registered by then. Refresh updates
 * their texts, locks and marks, and on the way gathers which rows show and how high they are. Only
 * when that or the room has changed does it call Arrange, which moves whole groups between the
 * columns and links the buttons anew.
 */
namespace Quellor;

/// <summary>
/// The entries of the first page, a row each, in their groups. Groups that find no room below PLAY stand in a second column beside it.
/// </summary>
public sealed class HubColumn : HubView
{
    public const float Width = 480f;

    /// <summary>
    /// Between, BelowPlay and BetweenGroups are handed to the stacks and added up again in Arrange,
    /// so both uses must stay in step.
    /// </summary>
    private const float RowHeight = 54f, PlayHeight = 116f, Between = 4f, BelowPlay = 4f, BetweenGroups = 22f, Beside = 56f, RightWidth = 380f, DetailHeight = 20f;

    /// <summary>
    /// Indexed by HubGroup, and its length sets the number of groups. Rise comes after these five
    /// and has no place here; a new group before it needs its own string.
    /// </summary>
    private static readonly string[] Headings = ["", "CO-OP", "", "PROFILE", ""];

    private readonly List<Row> _rows = [];
    private readonly UiRect[] _groups = new UiRect[Headings.Length];
    private UiRect _place = null!;
    private UiImage _shade = null!;
    private UiRect _left = null!;
    private UiRect _right = null!;
    private (int Shown, float Heights, float Room) _arrangedFor;

    /// <summary>
    /// Detail and News are null where the entry gives no source for them, which Refresh tests
    /// before it fills them.
    /// </summary>
    private sealed record Row(HubEntry Entry, UiButton Button, LocText Label, LocText? Detail, NewsMark? News);

    /// <summary>
    /// Entries are sorted by group and then order, so this is the Play button if there is one. At
    /// least one row has to exist.
    /// </summary>
    public override UiButton First => _rows[0].Button;

    /// <param name="place">As high as the room that there is.</param>
    public static HubColumn Create(UiRect place) => place.Object.Add<HubColumn>();

    public override void Refresh()
    {
        var (shown, heights) = (0, 0f);
        for (var i = 0; i < _rows.Count; i++)
        {
            var (entry, button, label, detail, news) = _rows[i];
            var there = entry.IsShown;
            button.Object.SetActive(there);
            if (!there) continue;
            // One bit for each visible row: rows 0 and 2 alone give 5. An int tells 32 rows apart.
            shown |= 1 << i;
            var locked = entry.LockText;
            label.Text = locked.Length > 0 ? $"{entry.Text}  ·  {locked}" : entry.Text;
            if (detail is not null) detail.Text = entry.Detail!();
            if (entry.Group != HubGroup.Play)
            {
                // With a detail the row grows by half of that line: 54 + 0.5 * 20 = 64. An empty
                // detail leaves it at 54.
                var below = detail is { Text.Length: > 0 } ? DetailHeight : 0f;
                label.Rect.Stretch(0f, below, 16f, 0f);
                // A label with a line below it is as large as the others.
                var height = RowHeight + 0.5f * below;
                // Its width is the column's.
                var row = button.Object.Get<UiRect>()!;
                row.SizeDelta = row.SizeDelta with { Y = height };
                heights += height;
            }

            // The mark stands 16 beyond the label's text, so the text must be set before its width
            // is read.
            if (news.Exists()) news.Show(entry.Mark, label.PreferredWidth + 16f);
            if (button.Object.Get<FocusVisual>() is not { } look) continue;
            look.locked = locked.Length > 0;
            look.Apply();
        }

        // Comparing the floats exactly works because unchanged rows are added in the same order
        // and give the same sum.
        if (_arrangedFor == (shown, heights, _place.Height)) return;
        _arrangedFor = (shown, heights, _place.Height);
        Arrange();
    }

    protected override void OnCreated()
    {
        _place = Object.Get<UiRect>()!;
        // The second column stands before the people of the scene.
        _shade = UiKit.Image("Shade", _place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Black.WithAlpha(0.85f), MenuKit.GradientLeft);
        (_shade.Rect.AnchorMin, _shade.Rect.AnchorMax) = (Vector2.Zero, new Vector2(0f, 1f));
        (_shade.Rect.OffsetMin, _shade.Rect.OffsetMax) = (new Vector2(-2f * MenuScreen.Margin, -400f), new Vector2(Width + Beside + RightWidth + 420f, 400f));
        (_left, _right) = (Column(0f, Width), Column(Width + Beside, RightWidth));
        for (var i = 0; i < _groups.Length; i++)
        {
            _groups[i] = _left.Column(Between);
            if (i > 0) _groups[i].Heading(Headings[i]);
        }

        _groups[0].Object.Get<UiStack>()!.Padding = new Vector4(0f, BelowPlay, 0f, 0f);

        // The rows keep the order of HubEntry.All, on which First and the chains in Arrange rely.
        foreach (var entry in HubEntry.All)
            if (entry.Group != HubGroup.Rise) _rows.Add(entry.Group == HubGroup.Play ? BuildPlay(entry) : BuildRow(entry));
    }

    private UiRect Column(float x, float width)
    {
        var corner = new Vector2(0f, 1f);
        var column = _place.Column(BetweenGroups).Place(corner, corner, new Vector2(x, 0f), new Vector2(width, 0f));
        column.Object.Get<UiStack>()!.FitSelf = true;
        return column;
    }

    private Row BuildPlay(HubEntry entry)
    {
        var button = _groups[0].Button(entry.Label, entry.Choose, primary: true);
        button.Object.Name = entry.Name;
        var plate = button.Object.Get<UiRect>()!;
        plate.SizeDelta = new Vector2(0f, PlayHeight);
        var label = (LocText)MenuKit.LabelOf(button);
        UiTheme.Style(label, 56, bold: true);
        (label.MaxFontSize, label.Align) = (label.FontSize, TextAlign.Top);
        // The Play button never gets a news mark, whatever its entry says.
        if (entry.Detail is null) return new Row(entry, button, label, null, null);
        var (foot, size) = (new Vector2(0.5f, 0f), new Vector2(Width - 40f, 24f));
        var detail = UiKit.Text("Detail", plate, foot, foot, new Vector2(0f, 15f), size, 19, TextAlign.Center, ButtonSkin.DarkInk, bold: true);
        detail.Object.Get<UiShadow>()!.Enabled = false;
        return new Row(entry, button, label, detail, null);
    }

    private Row BuildRow(HubEntry entry)
    {
        // The group's number is the index, so a Rise entry would run past the end; OnCreated
        // leaves those out.
        var button = _groups[(int)entry.Group].Item(entry.Label, entry.Choose, RowHeight);
        button.Object.Name = entry.Name;
        var label = (LocText)MenuKit.LabelOf(button);
        var news = entry.IsNew is null && entry.News is null ? null : NewsMark.Create(label.Rect, new Vector2(0f, 0.5f), Vector2.Zero);
        if (entry.Detail is null) return new Row(entry, button, label, null, news);
        var detail = UiKit.Text("Detail", label.Rect.Parent!, Vector2.Zero, Vector2.Zero, new Vector2(0f, 1f), new Vector2(Width - 16f, DetailHeight), 17, TextAlign.Left, UiTheme.InkDim, bold: true);
        detail.Raw = entry.Raw;
        MenuSkin.OneLine(detail);
        return new Row(entry, button, label, detail, news);
    }

    /// <summary>The first groups and the last stand on the left as far as there is room, and all others beside them.</summary>
    private void Arrange()
    {
        var heights = new float[_groups.Length];
        for (var i = 0; i < heights.Length; i++)
        {
            // Asks for the row's own switch, which Refresh has just set. A row in a group that is
            // still switched off counts too, and so brings its group back.
            var rows = _rows.FindAll(row => row.Entry.Group == (HubGroup)i && row.Button.Object.ActiveSelf);
            _groups[i].Object.SetActive(rows.Count > 0);
            // Each group counts with one gap before it: a Play button alone takes 22 + 4 + 116 + 4
            // = 146. A group without visible rows stays at 0 and uses no room.
            if (rows.Count > 0) heights[i] = BetweenGroups + (i == 0 ? BelowPlay : MenuParts.HeadingHeight) + rows.Sum(static row => row.Button.Object.Get<UiRect>()!.SizeDelta.Y + Between);
        }

        // The last group's room is set aside first. One gap is given back, since the topmost group
        // has none above it. With a room of 500 and heights of 146, 200, 0, 150 and 100, 422 is
        // left at the start, then 276, 76, 76 and -74: the fourth group goes to the right, and the
        // last stays on the left.
        var left = _place.Height + BetweenGroups - heights[^1];
        for (var i = 0; i < heights.Length; i++)
        {
            var last = i == heights.Length - 1;
            if (!last) left -= heights[i];
            // Once a group stands on the right, those behind it do, too.
            if (left < 0f) left = float.NegativeInfinity;
            _groups[i].Transform.SetParent((last || left >= 0f ? _left : _right).Transform, keepWorld: false);
            // Going up in order puts a group that returns to the left before the last one, not
            // after it.
            _groups[i].Transform.SiblingIndex = i;
        }

        _shade.Enabled = left < 0f;
        // Has to follow the moves above, because a button's column is found by its parents. Each
        // column gets a chain of its own, in the order of the rows.
        foreach (var column in (ReadOnlySpan<UiRect>)[_left, _right])
            MenuKit.Chain([.. _rows.Where(row => row.Button.Transform.IsBelow(column.Transform)).Select(static row => row.Button)]);
    }
}
