/*
 * Draws one line of a ranking and is used again for whatever entry falls into its place. The
 * constructor builds the parts once and fixes their layout; Show then fills them from an entry, or
 * hides the whole line when there is none. Since a line outlives its entries, Show sets each
 * visible text and colour anew. The medals flag chosen at the start also decides the wider layout,
 * the striping and whether discs can appear.
 */
namespace Quellor;

/// <summary>Who has a place on a board, and with what.</summary>
public sealed class LeaderboardRow
{
    private static readonly Color MineFill = new(0.17f, 0.135f, 0.07f);

    /// <summary>
    /// For ranks 1, 2 and 3 in this order; Show reads it with the rank less one.
    /// </summary>
    private static readonly Color[] Medals = [new(1f, 0.78f, 0.28f), new(0.8f, 0.82f, 0.86f), new(0.82f, 0.53f, 0.3f)];

    private readonly UiRect _row;
    private readonly UiImage _fill;
    private readonly UiImage _bar;
    private readonly UiImage _disc;
    private readonly LocText _rank;
    private readonly LocText _name;
    private readonly LocText _kills;
    private readonly LocText _points;
    private readonly Color _usual;
    private readonly bool _medals;

    /// <param name="place">Shared by all rows.</param>
    /// <param name="count">How many fit into it.</param>
    public LeaderboardRow(UiRect place, int index, int count, int font, bool medals)
    {
        var (left, right) = (new Vector2(0f, 0.5f), new Vector2(1f, 0.5f));
        _medals = medals;
        var rankWidth = medals ? 96f : 110f;
        // Anchors count from the bottom while index counts from the top, hence the subtraction.
        // With count 10, index 2 takes the heights from 0.7 to 0.8.
        _row = UiKit.Stretch($"Row{index + 1}", place);
        (_row.AnchorMin, _row.AnchorMax) = (new Vector2(0f, 1f - (index + 1f) / count), new Vector2(1f, 1f - (float)index / count));
        // Only the list with medals is striped, on its second, fourth and further even lines.
        _usual = medals && index % 2 == 1 ? Color.White.WithAlpha(0.028f) : Color.Clear;
        _fill = UiKit.Stretch("Fill", _row).Stretch(0f, 1f, 0f, 1f).Object.Add<UiImage>();
        _fill.IsTarget = false;
        // Made without size, then stretched over the full height at the left edge, 5 wide.
        _bar = UiKit.Image("Bar", _row, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent);
        (_bar.Rect.AnchorMax, _bar.Rect.SizeDelta) = (new Vector2(0f, 1f), new Vector2(5f, 0f));
        _disc = UiKit.Image("Disc", _row, left, new Vector2(0.5f), new Vector2(rankWidth * 0.5f, 0f), new Vector2(font * 1.5f), Color.White, SettingsSkin.Knob);
        _rank = UiKit.Text("Rank", _row, left, new Vector2(0.5f), new Vector2(rankWidth * 0.5f, 0f), new Vector2(rankWidth - 8f, 40f), font, TextAlign.Center, UiKit.Ink, bold: true);
        _name = UiKit.Text("Name", _row, left, left, new Vector2(rankWidth + 10f, 0f), new Vector2(medals ? 420f : 230f, 40f), font, TextAlign.Left, UiKit.Ink, bold: true);
        _points = UiKit.Text("Points", _row, right, right, new Vector2(-18f, 0f), new Vector2(medals ? 200f : 150f, 40f), font, TextAlign.Right, UiKit.Ink, bold: true);
        _kills = UiKit.Text("Kills", _row, right, right, new Vector2(-238f, 0f), new Vector2(220f, 40f), font - 6, TextAlign.Right, UiTheme.InkFaint, bold: true);
        foreach (var text in (ReadOnlySpan<LocText>)[_rank, _name, _points, _kills]) MenuSkin.OneLine(text);
    }

    /// <param name="board">One of <see cref="BoardRules"/>.</param>
    /// <param name="row">Null leaves the place empty.</param>
    /// <param name="tie">Others have as many points.</param>
    public void Show(string board, LbRow? row, bool tie = false)
    {
        // A hidden line keeps its old contents, which the next entry overwrites.
        _row.Object.SetActive(row is not null);
        if (row is null) return;
        // Goes by the rank in the entry and not by the line's index, so two entries that both
        // carry rank 2 both get the second medal. The range check comes before the cast and keeps
        // Medals within bounds.
        var medal = _medals && row.rank is >= 1 and <= 3 ? (int)row.rank : 0;
        (_fill.Color, _bar.Enabled, _disc.Enabled) = (row.me ? MineFill : _usual, row.me, medal > 0);
        if (medal > 0) _disc.Color = Medals[medal - 1];
        // Drops the first character of the formatted rank, so Rank must never return an empty text
        // here.
        _rank.Text = LeaderboardRules.Rank(row.rank)[1..];
        _rank.Color = medal > 0 ? ButtonSkin.DarkInk : row.me ? UiTheme.Accent : UiTheme.InkDim;
        _rank.Object.Get<UiShadow>()!.Enabled = medal == 0;
        var name = LeaderboardRules.Name(row.name, row.me);
        // Names stay what they are in every language; "YOU" doesn't.
        (_name.Raw, _name.Text) = (!row.me && name != LeaderboardRules.Nobody, name);
        _name.Color = _points.Color = row.me ? UiTheme.Accent : UiKit.Ink;
        _points.Text = LeaderboardRules.Points(board, row.score);
        // Kills only help to tell equal scores apart; otherwise the text is emptied, as the line
        // may have shown a tie before.
        _kills.Text = tie ? LeaderboardRules.Kills(row.score) : "";
    }
}
