/*
 * Shows the player's rank, XP and lifetime totals above a scrolling ladder of what each rank
 * opens. BuildProfile creates the fixed parts and collects the entries in _unlocks, but no ladder
 * rows; GrowLadder adds those in portions to _ladder. RefreshProfile builds whatever rows are
 * still missing, then fills in the numbers, colours each row by the player's rank and scrolls to
 * the next unlock. BuildProfile has to come first, as the other two use the scroll area it makes.
 */
using System.Globalization;

namespace Quellor;

/// <summary>How far the player has come, and what every rank opens.</summary>
public sealed partial class MainMenu
{
    /// <summary>
    /// The list window holds exactly twelve rows: 12 * 54 = 648.
    /// </summary>
    private const float LadderRow = 54f, ListWidth = 1040f, ListHeight = 12f * LadderRow;

    /// <summary>
    /// Every entry of the ladder, by ascending rank. _ladder holds the rows built so far for its
    /// beginning, so row i belongs to entry i and _ladder.Count is the next entry to build.
    /// </summary>
    private readonly List<UnlockKinds.Info> _unlocks = [];
    private readonly List<LadderLine> _ladder = [];
    /// <summary>
    /// Runs, kills and waves, in the order in which BuildProfile lists the captions and
    /// RefreshProfile the counts. Change both together.
    /// </summary>
    private readonly LocText[] _lifetime = new LocText[3];
    private UiScroll _ladderScroll = null!;
    private UiImage _ownInsignia = null!;
    private LocText _ownRank = null!;
    private LocText _ownXp = null!;
    private UiRect _ownBar = null!;

    /// <summary>
    /// The parts of a row that depend on the player's rank, kept so that a refresh can recolour
    /// them without building anew.
    /// </summary>
    private sealed record LadderLine(int Rank, UiImage Band, UiImage Icon, UiText Name, UiText Type, UiText Label);

    private void BuildProfile()
    {
        var page = NewPage(Page.Profile);
        PageTitle(page, "RANK");
        var top = new Vector2(0f, 1f);
        _ownInsignia = UiKit.Image("Insignia", page, top, new Vector2(0.5f), new Vector2(Left + 42f, -222f), new Vector2(84f), UiTheme.Accent);
        _ownRank = UiKit.Text("Rank", page, top, top, new Vector2(Left + 104f, -184f), new Vector2(560f, 44f), 36, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(_ownRank);
        var bar = UiKit.Image("BarBg", page, top, top, new Vector2(Left + 104f, -236f), new Vector2(420f, 6f), Color.White.WithAlpha(0.14f)).Rect;
        // Has no size of its own: its width comes from AnchorMax, which RefreshProfile sets.
        _ownBar = UiKit.Image("Bar", bar, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent).Rect;
        _ownXp = UiKit.Text("Xp", page, top, top, new Vector2(Left + 104f, -246f), new Vector2(560f, 28f), 20, TextAlign.Left, UiTheme.InkDim, bold: true);
        ReadOnlySpan<string> captions = ["RUNS", "KILLS", "WAVES"];
        // Columns 140 apart that start 650, 790 and 930 to the right of Left.
        for (var i = 0; i < captions.Length; i++) _lifetime[i] = Fact(page, captions[i], Left + ListWidth - 390f + i * 140f, -192f, 130f, 34, UiTheme.Accent);

        var list = UiKit.Image("List", page, top, top, new Vector2(Left, -300f), new Vector2(ListWidth, ListHeight), UiTheme.PanelFill);
        list.IsTarget = true;
        list.Object.Add<UiMask>();
        UiTheme.FramePanel(list.Rect, bracket: 0f);
        // Going up rank by rank keeps the entries sorted, which RefreshProfile relies on to find
        // the next unlock. Prestige is left out of the ladder.
        for (var rank = 1; rank <= Profile.MaxRank; rank++) _unlocks.AddRange(UnlockKinds.InfoAt(rank).Where(static item => item.id != "prestige"));
        // As high as all entries together, though no row exists yet, so the height needn't change
        // while the ladder grows.
        var content = UiKit.Rect("Content", list.Rect, top, top, Vector2.Zero, new Vector2(ListWidth, _unlocks.Count * LadderRow));
        _ladderScroll = list.Object.Add<UiScroll>();
        (_ladderScroll.Content, _ladderScroll.Bar) = (content, MenuKit.ScrollBar(page, new Vector2(Left + ListWidth + 10f, -300f), ListHeight));
        // The list takes the page's first focus as a whole; its rows can't be selected one by one.
        _first[Page.Profile] = list.Object.Add<ListScroller>();
    }

    /// <summary>Icons are drawn when they are first wanted, which takes a while for all: the list grows while nobody looks.</summary>
    private void GrowLadder(int lines)
    {
        // Stops at the given number of rows or at the last entry, so calling it on a full ladder
        // does nothing. Count is read before the new row is added: with three rows there, the next
        // is entry 3 at y -162.
        for (; lines > 0 && _ladder.Count < _unlocks.Count; lines--)
            _ladder.Add(BuildLadderLine(_ladderScroll.Content!, _unlocks[_ladder.Count], -_ladder.Count * LadderRow));
    }

    /// <summary>
    /// Sets what stays the same for an entry. The colours given here are provisional, as
    /// RefreshProfile replaces them according to rank.
    /// </summary>
    private static LadderLine BuildLadderLine(UiRect content, UnlockKinds.Info item, float y)
    {
        var (top, left) = (new Vector2(0f, 1f), new Vector2(0f, 0.5f));
        var row = UiKit.Rect("Row", content, top, top, new Vector2(0f, y), new Vector2(ListWidth, LadderRow));
        var band = UiKit.Image("Band", row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear, MenuSkin.SweepSprite(right: false));
        band.Rect.Stretch();
        MenuKit.Rule_(row, "Rule", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(ListWidth, 1f), UiKit.Ink.WithAlpha(0.06f));
        // Without a sprite this would be a white box, so the next line switches it off in that
        // case.
        var icon = UiKit.Image("Icon", row, left, new Vector2(0.5f), new Vector2(44f, 0f), new Vector2(34f), Color.White, HudIcons.Get(item.icon));
        (icon.KeepAspect, icon.Enabled) = (true, icon.Sprite is not null);
        var name = UiKit.Text("Name", row, left, left, new Vector2(84f, 0f), new Vector2(400f, LadderRow), 25, TextAlign.Left, UiKit.Ink, bold: true);
        MenuSkin.OneLine(name);
        name.Text = item.name;
        var type = UiKit.Text("Type", row, left, left, new Vector2(500f, 0f), new Vector2(380f, LadderRow), 19, TextAlign.Left, UiTheme.InkDim);
        MenuSkin.OneLine(type);
        // The separator is left out where the entry names no place.
        type.Text = item.where.Length > 0 ? $"{item.type}  ·  {item.where}" : item.type;
        var label = UiKit.Text("Rank", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-32f, 0f), new Vector2(200f, LadderRow), 21, TextAlign.Right, UiTheme.InkDim, bold: true);
        label.Text = $"RANK {item.rank}";
        return new LadderLine(item.rank, band, icon, name, type, label);
    }

    private void RefreshProfile()
    {
        // Builds all that is missing, since the search and the scrolling below need the complete
        // ladder.
        GrowLadder(_unlocks.Count);
        var (data, level) = (Profile.D, Profile.Level);
        _ownInsignia.Sprite = MenuKit.RankInsignia(level);
        _ownRank.Text = Profile.RankTitleUpper(level);
        _ownXp.Text = $"{Profile.RankNumberText(level)}  ·  {XpText(level)}";
        // The fill's right edge as a share of the bar: a progress of 0.25 makes it 105 of 420
        // wide.
        _ownBar.AnchorMax = new Vector2(Profile.RankProgress, 1f);
        ReadOnlySpan<int> counts = [data.runs, data.kills, data.wavesCleared];
        for (var i = 0; i < counts.Length; i++) _lifetime[i].Text = counts[i].ToString("N0", CultureInfo.InvariantCulture);

        // A rank, not a row, so all entries of that rank are highlighted together. If the first of
        // them is row 10, the list scrolls to (10 - 3) * 54 = 378. With everything open this is
        // null, no row matches, and the index of -1 ends up as offset 0, the top.
        var next = _ladder.Find(line => line.Rank > Profile.Rank)?.Rank;
        foreach (var line in _ladder)
        {
            var open = Profile.Rank >= line.Rank;
            line.Band.Color = line.Rank == next ? UiTheme.AccentA(0.2f) : Color.Clear;
            // Three states: open, next to be earned, and further off. The lines around it follow
            // the same split.
            line.Icon.Color = open ? new Color(1f, 0.62f, 0.3f) : UiKit.Ink.WithAlpha(line.Rank == next ? 0.8f : 0.3f);
            line.Name.Color = open || line.Rank == next ? UiKit.Ink : UiTheme.LockedInk;
            line.Type.Color = open || line.Rank == next ? UiTheme.InkDim : UiTheme.InkFaint;
            line.Label.Color = open ? UiTheme.AccentA(0.85f) : line.Rank == next ? UiKit.Ink : UiTheme.InkFaint;
        }

        // The next thing to earn stands near the top.
        _ladderScroll.Offset = Math.Max(0f, (_ladder.FindIndex(line => line.Rank == next) - 3) * LadderRow);
    }

    /// <summary>Keys and pads move the list up and down.</summary>
    private sealed class ListScroller : UiSelectable, IMove
    {
        public bool Move(Vector2 direction)
        {
            // Up is positive and lowers the offset. One step moves three rows, or 162; a sideways
            // step moves nothing, yet returns true as well.
            Object.Get<UiScroll>()!.Offset -= direction.Y * LadderRow * 3f;
            return true;
        }
    }
}
