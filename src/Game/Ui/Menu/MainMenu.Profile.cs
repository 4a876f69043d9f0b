using System.Globalization;

namespace Quellor;

/// <summary>What every rank opens, as far as the ladder goes.</summary>
public sealed partial class MainMenu
{
    private const float LadderRow = 46f;

    private readonly List<(int Rank, UiText Name, UiText Label, UiImage Mark)> _ladder = [];
    private UiScroll _ladderScroll = null!;
    private LocText _totals = null!;

    private void BuildProfile()
    {
        var page = NewPage(Page.Profile);
        PageTitle(page, "RANK & UNLOCKS");
        var top = new Vector2(0f, 1f);
        _totals = UiKit.Text("Totals", page, top, top, new Vector2(Left, -184f), new Vector2(900f, 30f), 24, TextAlign.Left, UiTheme.InkDim);
        var list = UiKit.Image("List", page, top, top, new Vector2(Left, -240f), new Vector2(1040f, 730f), UiTheme.PanelFill);
        list.IsTarget = true;
        list.Object.Add<UiMask>();
        UiTheme.FramePanel(list.Rect, bracket: 0f);
        var content = UiKit.Rect("Content", list.Rect, top, top, Vector2.Zero, new Vector2(1040f, 0f));
        var y = -10f;
        for (var rank = 1; rank <= Profile.MaxRank; rank++)
            foreach (var line in Profile.UnlocksAt(rank).Where(line => line != PrestigeRanks.PointUnlockName))
            {
                var row = UiKit.Rect("Row", content, top, top, new Vector2(0f, y), new Vector2(1040f, LadderRow));
                var mark = UiKit.Image("Mark", row, new Vector2(0f, 0.5f), new Vector2(0.5f), new Vector2(36f, 0f), new Vector2(10f), UiTheme.Accent);
                mark.Rect.Rotation = 45f;
                var name = UiKit.Text("Name", row, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(64f, 0f), new Vector2(640f, LadderRow), 24, TextAlign.Left, UiKit.Ink);
                name.Text = line;
                var label = UiKit.Text("Rank", row, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-40f, 0f), new Vector2(300f, LadderRow), 21, TextAlign.Right, UiTheme.InkDim, bold: true);
                label.Text = $"RANK {rank}";
                _ladder.Add((rank, name, label, mark));
                y -= LadderRow;
            }

        content.SizeDelta = new Vector2(1040f, 10f - y);
        _ladderScroll = list.Object.Add<UiScroll>();
        _ladderScroll.Content = content;
        _first[Page.Profile] = list.Object.Add<ListScroller>();
    }

    private void RefreshProfile()
    {
        var data = Profile.D;
        _totals.Text = string.Create(CultureInfo.InvariantCulture,
            $"{Profile.RankTitleUpper(Profile.Level)}  ·  {XpText(Profile.Level)}  ·  {data.runs:N0} RUNS  ·  {data.kills:N0} KILLS  ·  {data.wavesCleared:N0} WAVES");
        foreach (var (rank, name, label, mark) in _ladder)
        {
            var open = Profile.Rank >= rank;
            (name.Color, label.Color, mark.Color) = open ? (UiKit.Ink, UiTheme.AccentA(0.8f), UiTheme.Accent) : (UiTheme.LockedInk, UiTheme.InkFaint, UiKit.Ink.WithAlpha(0.2f));
        }

        // The next thing to earn stands near the top.
        _ladderScroll.Offset = Math.Max(0f, (_ladder.FindIndex(row => row.Rank > Profile.Rank) - 3) * LadderRow);
    }

    /// <summary>Keys and pads move the list up and down.</summary>
    private sealed class ListScroller : UiSelectable, IMove
    {
        public bool Move(Vector2 direction)
        {
            Object.Get<UiScroll>()!.Offset -= direction.Y * LadderRow * 3f;
            return true;
        }
    }
}
