/*
 * Fills the card with the player's own rank, score, share and next goal, and a short list of his
 * neighbours. BuildYou makes the parts once, when Build has created the card, and ShowYou rewrites
 * them at each Refresh. Both use fields of the other half of the class, above all the chosen
 * board. A score that still waits to be sent is shown too, so the card can have something to say
 * before any page has come.
 */
namespace Quellor;

// The player's own place, and what leads further up.
public sealed partial class LeaderboardScreen
{
    /// <summary>
    /// The neighbours start at 236, below the goal line, which ends at 174 + 26 * 1.25 = 206.5.
    /// </summary>
    private const float Inset = 26f, AroundTop = 236f;

    private readonly LeaderboardRow[] _around = new LeaderboardRow[LeaderboardRules.AroundCount];
    private UiRect _you = null!;
    private LocText _rank = null!;
    private LocText _points = null!;
    private LocText _share = null!;
    private LocText _goal = null!;
    private UiRect _badge = null!;
    private UiRect _near = null!;

    private void BuildYou(UiRect card)
    {
        var top = new Vector2(0f, 1f);
        var all = UiKit.Stretch("You", card);
        all.Floats = true;
        var stripe = UiKit.Image("Stripe", all, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, UiTheme.Accent);
        (stripe.Rect.AnchorMax, stripe.Rect.SizeDelta) = (top, new Vector2(6f, 0f));
        Line("Kicker", 18f, 22, UiTheme.Accent).Text = "YOU";
        _rank = Line("Rank", 44f, 64, UiKit.Ink);
        _points = Line("Points", 128f, 32, UiKit.Ink);
        _goal = Line("Goal", 174f, 26, UiTheme.Accent);
        _share = UiKit.Text("Share", all, Vector2.One, Vector2.One, new Vector2(-Inset, -132f), new Vector2(180f, 36f), 28, TextAlign.Right, new Color(0.55f, 0.78f, 0.45f), bold: true);
        MenuSkin.OneLine(_share);
        _badge = UiKit.Rect("BadgeAt", all, Vector2.One, Vector2.One, new Vector2(-Inset, -28f), new Vector2(84f));
        _near = UiKit.Stretch("Near", all).Stretch(12f, 12f, 12f, AroundTop);
        MenuKit.Rule_(_near, "Rule", top, top, new Vector2(Inset - 12f, 10f), new Vector2(ColumnWidth - 2f * Inset, 1f));
        var rows = UiKit.Stretch("Rows", _near);
        for (var i = 0; i < _around.Length; i++) _around[i] = new LeaderboardRow(rows, i, _around.Length, 26, medals: false);

        // Places a text by its distance from the card's top. The width is 580 - 52 - 96 = 432,
        // which leaves the right side to the badge, 84 wide.
        LocText Line(string name, float from, int size, Color ink)
        {
            var text = UiKit.Text(name, all, top, top, new Vector2(Inset, -from), new Vector2(ColumnWidth - 2f * Inset - 96f, size * 1.25f), size, TextAlign.Left, ink, bold: true);
            MenuSkin.OneLine(text);
            return text;
        }
    }

    private void ShowYou(LbPage? page)
    {
        MapBadgeArt.Show(_badge, MapBadges.Level);
        // Ranked implies that there is a page, which the later uses of page! rely on.
        var (ranked, pending) = (page is { myRank: > 0 }, StoreGamesServices.PendingScore(_board));
        // Only a waiting score that beats the known one counts: with 900 on the page, 1200 is
        // announced and 900 isn't. Without a rank, anything above 0 will do.
        var waits = pending > (ranked ? page!.myScore : 0) ? $"{LeaderboardRules.Points(_board, pending)}  ·  SENDING" : "";
        // Without a page and a run on its way there is nothing to tell.
        _you.Object.SetActive(page is not null || waits.Length > 0);
        (_rank.Text, _rank.Color) = ranked ? (LeaderboardRules.Rank(page!.myRank), UiKit.Ink) : (page is null ? "" : "NO RANK", UiTheme.InkFaint);
        (_points.Text, _points.Color) = ranked ? (LeaderboardRules.Points(_board, page!.myScore), UiKit.Ink) : waits.Length > 0 ? (waits, UiTheme.Accent) : (page is null || !LeaderboardRules.OfRuns(_board) ? "" : "PLAY SOLO", UiTheme.InkDim);
        _share.Text = ranked ? LeaderboardRules.Top(page!.myRank, page.total) : "";
        // A ranked player keeps his score above and reads of the waiting one here, in place of the
        // goal; an unranked one reads of it in the points line.
        _goal.Text = !ranked ? "" : waits.Length > 0 ? waits : LeaderboardRules.Goal(page!);
        _near.Object.SetActive(page is { around.Count: > 0 });
        // Places beyond the end of the list get null and hide themselves.
        for (var i = 0; i < _around.Length; i++) _around[i].Show(_board, page?.around.ElementAtOrDefault(i));
    }
}
