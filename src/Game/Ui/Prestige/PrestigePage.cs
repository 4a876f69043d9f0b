/*
 * Shows either the player's own active build or, after OpenPartner, one handed in to look at.
 * Build makes the labels, tiles and buttons once; Refresh then fills them, at the end of Build and
 * again whenever PrestigeWeb.Changed is raised. A press on a tile reaches Buy, which passes the
 * track and level to PrestigeWeb, while the keys and the two buttons share AutoSpend and AskReset.
 * None of these redraws the page itself. _partner has to be set before Build runs, because the
 * layout already depends on it.
 */
using System.Globalization;

namespace Quellor;

/// <summary>
/// Where prestige points are spent: nine tracks in three paths. During a match one only looks, as one does at a partner's.
/// </summary>
public sealed class PrestigePage : MenuScreen
{
    private const float HeadHeight = 34f;

    private readonly List<PrestigeTile> _tiles = [];
    private readonly LocText[] _spent = new LocText[3];
    private LocText _points = null!, _note = null!, _legend = null!;
    private UiButton _spend = null!, _reset = null!;
    /// <summary>
    /// Null while the page shows the player's own build. Shown, CanEdit, the level used in Refresh
    /// and what Back clears all follow from it.
    /// </summary>
    private (PrestigeBuild Build, string Name)? _partner;

    protected override string Title => "PRESTIGE";

    /// <summary>
    /// Walks the order of auto-spending and takes the first track that can be bought now. If there
    /// is none, the first tile gets the focus. That fallback is evaluated even when it isn't
    /// needed, so the tiles must exist before this is read.
    /// </summary>
    protected override UiSelectable? First => PrestigeWebData.AutoOrder.Select(TileOf).FirstOrDefault(static tile => PrestigeWeb.CanBuy(tile.Track, out _), _tiles[0]).Button;

    /// <summary>
    /// Guards each way to spend or take back points here, whether it comes from a tile, a button or
    /// a key.
    /// </summary>
    private bool CanEdit => _partner is null && PrestigeWeb.CanEdit && PrestigeWeb.Unlocked;

    private PrestigeBuild Shown => _partner?.Build ?? PrestigeWeb.Active;

    public static void OpenPartner(PrestigeBuild build, string callsign) => Open<PrestigePage>(prepare: page => page._partner = (build, callsign));

    protected override void Build()
    {
        var facts = Safe.Column(4f).Place(Vector2.One, Vector2.One, new Vector2(-Margin, -58f), new Vector2(900f, 100f));
        _points = facts.Text(UiTheme.TypeRole.Heading, ink: UiTheme.Accent, align: TextAlign.Right);
        _note = facts.Text(UiTheme.TypeRole.Caption, align: TextAlign.Right);
        _legend = facts.Text(UiTheme.TypeRole.Caption, "A circle buys the open levels up to its number.", UiTheme.InkFaint, TextAlign.Right);
        if (_partner is { Name.Length: > 0 } partner)
        {
            var name = UiKit.Text("Partner", Safe, new Vector2(0f, 1f), new Vector2(0f, 1f), new Vector2(Margin + 420f, -80f), new Vector2(400f, 50f), 34, TextAlign.Left, UiTheme.Accent, bold: true);
            (name.Raw, name.Text) = (true, GameSettings.ReadCallsign(GameSettings.CallsignOfOther(partner.Name)));
        }

        // Clear of the buttons.
        Body.OffsetMin += new Vector2(0f, 14f);
        var paths = Body.Line(gap: 36f);
        // The path is also the index into _spent, so the three paths must keep the values 0 to 2
        // without a gap. Refresh runs through them in the same way.
        for (var path = PrestigePath.Player; path <= PrestigePath.Sentry; path++)
        {
            var column = paths.Column();
            var head = column.Line(HeadHeight, 14f);
            var icon = head.AddChild("Sign");
            icon.SizeDelta = new Vector2(HeadHeight, 0f);
            icon.Icon(HudIcons.Get(PrestigeArt.IconOf(path)), HeadHeight, PrestigeArt.ColorOf(path));
            var name = head.Text(UiTheme.TypeRole.Heading, PrestigeWebData.PathName(path), PrestigeArt.ColorOf(path));
            _spent[(int)path] = head.Text(UiTheme.TypeRole.Label, align: TextAlign.Right);
            (name.Wrap, _spent[(int)path].Wrap, _spent[(int)path].Rect.Grow) = (false, false, 1f);
            column.Text(UiTheme.TypeRole.Caption, PrestigeWebData.PathBlurb(path));
            // Tiles are appended path by path. LinkTiles works out neighbours from the index
            // alone, so it needs three tracks from each path.
            foreach (var track in PrestigeWebData.RowsOf(path)) _tiles.Add(PrestigeTile.Create(column, track, Buy));
        }

        var buttons = Safe.Line(gap: 24f).Place(Vector2.Zero, Vector2.Zero, new Vector2(Margin, HintsAt), new Vector2(704f, UiTheme.ButtonH(primary: false)));
        _spend = buttons.Column(width: 340f).Button("AUTO-SPEND", AutoSpend);
        _reset = buttons.Column(width: 340f).Button("RESET", AskReset);
        // Comes after the tiles and both buttons are made, as it links them to each other. Refresh
        // comes last because it writes to all of them.
        LinkTiles();
        PrestigeWeb.Changed.Listen(this, Refresh);
        Refresh();
    }

    protected override void ReadKeys()
    {
        if (!CanEdit) return;
        if (Keyboard.Pressed("g") || Gamepad.Pressed("start")) AutoSpend();
        else if (Keyboard.Pressed("r") || Gamepad.Pressed("north")) AskReset();
    }

    /// <summary>Points that he leaves unspent now he leaves on purpose.</summary>
    protected override void Back()
    {
        // Drops the levels that TakeBack remembered. Closing a partner's build leaves them as they
        // are.
        if (_partner is null) PrestigeWeb.Before = null;
        base.Back();
    }

    /// <summary>Keys and pads go from track to track, past the medals.</summary>
    private void LinkTiles()
    {
        // The list runs down each column: i % 3 is the row and i / 3 the column. Tile 4, for
        // example, has 3 above, 5 below, 1 to the left and 7 to the right.
        const int Rows = 3;
        for (var i = 0; i < _tiles.Count; i++)
        {
            var button = _tiles[i].Button;
            button.Walk = UiWalk.Explicit;
            button.Up = i % Rows > 0 ? _tiles[i - 1].Button : null;
            // Below the bottom row come the buttons: tile 2 leads to _spend, tiles 5 and 8 to
            // _reset. The way back up from the buttons goes to tiles 2 and 5.
            button.Down = i % Rows < Rows - 1 ? _tiles[i + 1].Button : i < Rows ? _spend : _reset;
            button.Left = i >= Rows ? _tiles[i - Rows].Button : null;
            button.Right = i + Rows < _tiles.Count ? _tiles[i + Rows].Button : null;
        }

        (_spend.Walk, _reset.Walk) = (UiWalk.Explicit, UiWalk.Explicit);
        (_spend.Up, _spend.Right, _reset.Up, _reset.Left) = (_tiles[Rows - 1].Button, _reset, _tiles[2 * Rows - 1].Button, _spend);
    }

    /// <summary>
    /// Find gives null for a track without a tile, and First would then fail on it. Whatever
    /// AutoOrder names must therefore also be in RowsOf for one of the paths.
    /// </summary>
    private PrestigeTile TileOf(PrestigeTrack track) => _tiles.Find(tile => tile.Track == track)!;

    private void Buy(PrestigeTile tile, int level)
    {
        // BuyTo isn't called at all when the page is view only; the refusal sound is then the only
        // answer.
        Say(CanEdit && PrestigeWeb.BuyTo(tile.Track, level));
        // Keys and pads go on from here; medals lead nowhere.
        Focus(tile.Button);
    }

    private void AutoSpend() => Say(CanEdit && PrestigeWeb.AutoSpend());

    private void AskReset()
    {
        // With nothing spent there is nothing to give back, so no question is asked. Past this
        // check CanEdit holds, so Shown is the player's active build and the sum in the question
        // is his own.
        if (!CanEdit || Shown.Spent == 0) MenuSound.Refuse();
        else ConfirmDialog.Ask("RESET?", $"YOU GET {Points(Shown.Spent)} BACK", "RESET", "CANCEL", TakeBack, null, danger: true);
    }

    private static void TakeBack()
    {
        // Copies the levels before the reset clears them. Because of ??=, a second reset keeps the
        // levels from before the first, until Before is cleared.
        PrestigeWeb.Before ??= PrestigeWeb.Active.Levels.ToArray();
        Say(PrestigeWeb.ResetActive());
    }

    private static void Say(bool worked)
    {
        if (worked) MenuSound.Confirm();
        else MenuSound.Refuse();
    }

    /// <summary>
    /// Only exactly 1 takes the singular, so zero reads "0 POINTS".
    /// </summary>
    internal static string Points(int points) => string.Create(CultureInfo.InvariantCulture, $"{points} {(points == 1 ? "POINT" : "POINTS")}");

    /// <summary>What can be spent comes first, as the way here has promised it. The rest waits until higher levels open the tracks further.</summary>
    private static string Held()
    {
        // With 5 points available and 3 of them usable on the tracks now, this gives "3 POINTS  ·
        // 2 FOR LATER".
        var now = PrestigeWeb.PointsForTracks;
        var later = PrestigeWeb.AvailablePoints - now;
        return later > 0 ? string.Create(CultureInfo.InvariantCulture, $"{Points(now)}  ·  {later} FOR LATER") : Points(now);
    }

    private void Refresh()
    {
        // OpenPartner hands over no level, so a partner's tiles are painted as for a player at
        // PointCapLevel.
        var (build, level) = (Shown, _partner is null ? PrestigeWeb.Level : PrestigeWebData.PointCapLevel);
        var all = build.Spent >= PrestigeWebData.TotalCost;
        // The first case that fits wins: a partner's sum, then the level at which prestige opens,
        // then all bought, and only then the points still held.
        _points.Text = _partner is not null ? $"{Points(build.Spent)} SPENT" : !PrestigeWeb.Unlocked ? $"LEVEL {PrestigeWebData.FirstPointLevel}" : all ? "ALL MAXED" : Held();
        _points.Color = _partner is null && PrestigeWeb.CanSpend ? UiTheme.Accent : UiTheme.InkDim;
        _note.Text = _partner is not null ? "PARTNER'S BUILD  ·  VIEW ONLY" : !PrestigeWeb.CanEdit ? "VIEW ONLY" : PrestigeWeb.NextPointText;
        for (var path = PrestigePath.Player; path <= PrestigePath.Sentry; path++) _spent[(int)path].Text = $"{Points(PrestigeWebData.RowsOf(path).Sum(build.Level))} SPENT";
        foreach (var tile in _tiles) tile.Show(build, level, CanEdit);
        // A finger buys one level, wherever on a tile it presses.
        _legend.Object.SetActive(CanEdit && !all && !MenuKit.ForFingers);
        _spend.Object.SetActive(CanEdit);
        _reset.Object.SetActive(CanEdit);
        _spend.Interactable = PrestigeWeb.CanSpend;
        _reset.Interactable = build.Spent > 0;
        // The button that was pressed may have done all that it can.
        if (Focused is { Interactable: false }) Focus(First);
        // Once everything is bought, the hints for buying go and the reset stays. A page that is
        // view only offers just the way back.
        var reset = new KeyHintBar.Hint("RESET", "R", "Y");
        if (CanEdit && all) Hints.Set(reset, KeyHintBar.Back(Back));
        else if (CanEdit) Hints.Set(new KeyHintBar.Hint("BUY", "ENTER", "A"), new KeyHintBar.Hint("AUTO-SPEND", "G", "MENU"), reset, KeyHintBar.Back(Back));
        else Hints.Set(KeyHintBar.Back(Back));
    }
}
