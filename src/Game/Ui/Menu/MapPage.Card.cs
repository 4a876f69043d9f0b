/*
 * Builds the card beside the map list once and refills it for whichever map has the focus.
 * BuildCard places header, picture, words and buttons, but leaves the heights that depend on the
 * map to LayOutCard. RefreshCard reads _focused, which the rows set, and runs on focus, on Refresh
 * and when MapPackDelivery.Changed fires. It needs the finished rows, and it calls
 * RefreshSavedRuns before it looks at Resume and the checkpoint strip, because words, labels and
 * layout depend on both.
 */
using System.Globalization;

namespace Quellor;

// The card of the map that is being looked at.
public sealed partial class MapPage
{
    private const float CardWidth = 860f, CardAt = 72f;
    private const float TallestCard = 822f, HeaderHeight = 72f, StartWidth = 340f;

    /// <summary>Of the later starts; the picture is smaller by as much where there are any.</summary>
    private const float StripHeight = 186f;

    /// <summary>From a caption to its value.</summary>
    private static float Below => MenuKit.Compact ? 32f : 24f;

    /// <summary>Words and buttons below the picture.</summary>
    private static float InfoHeight => 180f + UiTheme.ButtonH(primary: true);

    /// <summary>It ends above the hints.</summary>
    private float _cardHeight;

    private UiRect _cardPicture = null!;
    private UiRect _cardInfo = null!;
    private LocText _cardTitle = null!;
    private UiRawImage _cardShot = null!;
    private UiImage _cardHatch = null!;
    private LocText _cardStamp = null!;
    private UiImage _cardLockIcon = null!;
    private LocText _cardText = null!;
    private LocText _cardMix = null!;
    private LocText _cardDifficulty = null!;
    private LocText _cardBest = null!;
    private LocText _cardPays = null!;
    /// <summary>
    /// Holds the starting kit, the rank still needed or the state of the download, and is empty
    /// beside a saved run. Animate flashes its colour for 0.6 seconds after a locked row was
    /// pressed.
    /// </summary>
    private LocText _cardLock = null!;
    private UiButton _start = null!;

    private void BuildCard(UiRect page)
    {
        var (top, corner) = (new Vector2(0f, 1f), Vector2.One);
        // On a low screen the card shrinks to stay clear of the hints, and LayOutCard takes the
        // loss from the picture alone.
        _cardHeight = Math.Min(TallestCard, page.Height - CardAt - HintRoom);
        var card = MenuKit.Panel("Card", page, corner, corner, new Vector2(-CardAt), new Vector2(CardWidth, _cardHeight));
        var header = UiKit.Image("Header", card, top, top, Vector2.Zero, new Vector2(CardWidth, HeaderHeight), MenuKit.Header).Rect;
        _cardTitle = UiKit.Text("Name", header, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(28f, 0f), new Vector2(CardWidth - 56f, 60f), 40, TextAlign.Left, UiKit.Ink, bold: true);
        MenuKit.Rule_(header, "Edge", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(CardWidth, 2f), UiTheme.AccentA(0.55f));

        // The size stays zero until LayOutCard knows whether there is a strip.
        _cardPicture = UiKit.Image("ShotBg", card, top, top, new Vector2(0f, -HeaderHeight), Vector2.Zero, new Color(0.05f, 0.055f, 0.06f)).Rect;
        _cardShot = MenuArt.Cover("Shot", _cardPicture);
        _cardHatch = UiKit.Image("Hatch", _cardPicture, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White, MenuKit.Hatch);
        _cardHatch.Rect.Stretch();
        _cardHatch.Mode = UiImageMode.Tiled;
        _cardLockIcon = UiKit.Image("LockIcon", _cardPicture, new Vector2(0.5f), new Vector2(0.5f), new Vector2(0f, 56f), new Vector2(72f), UiKit.Ink.WithAlpha(0.7f), HudIcons.Get(HudIcons.Lock));
        _cardStamp = UiKit.Text("Stamp", _cardPicture, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(CardWidth, 60f), 44, TextAlign.Center, UiKit.Ink.WithAlpha(0.8f), bold: true);
        UiKit.ScrimBand(_cardPicture, bottom: true, height: 0.55f, alpha: 0.95f);
        // Counted up from the picture's lower edge: the caption starts at 74, or at 82 when
        // compact, and Fact takes Below off again, so the value starts at 50 either way.
        _cardDifficulty = Fact(_cardPicture, "DIFFICULTY", 28f, 50f + Below, 240f, 26, UiKit.Ink, Vector2.Zero);
        _cardBest = Fact(_cardPicture, "BEST WAVE", 290f, 50f + Below, 160f, 26, UiTheme.Accent, Vector2.Zero);
        _cardPays = Fact(_cardPicture, "WAVE XP", 452f, 50f + Below, 240f, 26, UiTheme.Accent, Vector2.Zero);
        // RefreshCard puts this text through Loc.T itself.
        _cardPays.Raw = true;

        _cardInfo = UiKit.Rect("Info", card, top, top, Vector2.Zero, new Vector2(CardWidth, InfoHeight));
        _cardText = UiKit.Text("Text", _cardInfo, top, top, new Vector2(28f, -18f), new Vector2(CardWidth - 56f, 60f), 22, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.86f));
        _cardText.Wrap = true;
        _cardMix = Fact(_cardInfo, "ENEMIES", 28f, -88f, CardWidth - 56f, 22, UiKit.Ink, top);
        _cardLock = UiKit.Text("Lock", card, Vector2.Zero, Vector2.Zero, new Vector2(28f, 26f), new Vector2(440f, 60f), 22, TextAlign.BottomLeft, UiTheme.Accent, bold: true);
        _start = MenuKit.Button(card, "Start", "START", new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-24f, 24f), StartWidth, primary: true, () => ConfirmMap(fromRow: false));
        // Its neighbours change with the saved run and the checkpoints; RefreshSavedRuns sets
        // them.
        _start.Walk = UiWalk.Explicit;
        BuildSavedRuns(card);
    }

    /// <summary>The later starts lie between the words and the buttons.</summary>
    private void LayOutCard()
    {
        var strip = _checkpoints.Shown ? StripHeight : 0f;
        // The picture gets the rest. A card of 822 loses 72 to the header and 180 plus a button's
        // height to the info, which leaves 570 less that height, or 384 less it with a strip.
        var picture = _cardHeight - HeaderHeight - InfoHeight - strip;
        _cardPicture.SizeDelta = new Vector2(CardWidth, picture);
        _cardInfo.Position = new Vector2(0f, -HeaderHeight - picture);
        // The strip starts inside the info box, 150 below the picture. That leaves 30 plus a
        // button's height under it, enough for buttons that stand 24 above the card's foot.
        _checkpoints.Object.Get<UiRect>()!.Position = new Vector2(0f, -HeaderHeight - picture - 150f);
    }

    /// <summary>
    /// Places a caption with its value Below units under it and returns the value alone, since the
    /// caption stays as it is. The anchor picks the parent's corner from which x and y count.
    /// </summary>
    private static LocText Fact(UiRect parent, string caption, float x, float y, float width, int size, Color color, Vector2 anchor)
    {
        var top = new Vector2(0f, 1f);
        UiKit.Text($"K_{caption}", parent, anchor, top, new Vector2(x, y), new Vector2(width, 22f), 17, TextAlign.TopLeft, UiKit.Dim, bold: true).Text = caption;
        var value = UiKit.Text(caption, parent, anchor, top, new Vector2(x, y - Below), new Vector2(width, 36f), size, TextAlign.TopLeft, color, bold: true);
        MenuSkin.OneLine(value);
        return value;
    }

    /// <summary>
    /// The lock is asked first, so a locked map shows its rank even if its pack is missing too.
    /// </summary>
    private static string TagOf(MapInfo map) => !map.Unlocked ? Profile.RankNumberText(map.unlockRank) : MapPackDelivery.IsReady(map.id) ? MapSlots.TierTag(map.tier) : "DOWNLOAD";

    private void RefreshCard()
    {
        var (map, open) = (_focused, _focused.Unlocked);
        // Null for a locked map as well as for one without art; both then get the hatch and a
        // stamp in place of the picture.
        var art = open ? MenuArt.Card(map.id) : null;
        var best = Profile.BestWave(map);
        _cardTitle.Text = open ? map.displayName.ToUpperInvariant() : "CLASSIFIED";
        MenuArt.Show(_cardShot, art, new Color(0.07f, 0.075f, 0.08f));
        _cardHatch.Enabled = art is null;
        _cardLockIcon.Enabled = !open && _cardLockIcon.Sprite is not null;
        // The lock icon reaches down to 20 above the middle. A stamp 60 high would reach up to 30,
        // so it moves down by 24 and ends at 6.
        _cardStamp.Rect.Position = new Vector2(0f, open ? 0f : -24f);
        _cardStamp.Text = art is not null ? "" : MenuKit.Spaced(open ? map.displayName.ToUpperInvariant() : "CLASSIFIED");
        _cardText.Text = open ? map.description : "";
        _cardMix.Text = open ? MapSlots.EnemyTags(map.id) : "-";
        _cardDifficulty.Text = MapSlots.Difficulty(map.tier).ToUpperInvariant();
        _cardBest.Text = open && best > 0 ? best.ToString(CultureInfo.InvariantCulture) : "-";
        // What a locked one will pay is a reason to get there.
        _cardPays.Text = Loc.T(string.Create(CultureInfo.InvariantCulture, $"x {MapDifficulty.WaveXpOn(map, Math.Max(Profile.Rank, map.unlockRank)):0.0}"));
        _cardLock.Text = open ? $"<size=19><color=#EDEBE0AA>{MapStartKit.Lines(map)}</color></size>"
            : string.Create(CultureInfo.InvariantCulture, $"UNLOCKS AT RANK {map.unlockRank}\n<size=19><color=#EDEBE0AA>{map.XpToUnlock:N0} XP TO GO</color></size>");
        // Takes the place of the starting kit only; a locked map keeps its rank and XP.
        if (open && !MapPackDelivery.IsReady(map.id)) _cardLock.Text = OnlineCheck.KnownOffline ? "DOWNLOADS WHEN ONLINE" : "DOWNLOADS WHEN YOU START";
        // In a lobby the button works even on a locked map: ConfirmMap then goes back without
        // choosing it.
        _start.Interactable = open || _forLobby;
        RefreshSavedRuns();
        // Where a run waits, its button takes the room. That the map has yet to be fetched stands in the list, too.
        if (_resume.Object.ActiveSelf) _cardLock.Text = "";
        // A finished download calls RefreshCard and not Refresh, so the tags of the rows are
        // renewed here.
        foreach (var row in _mapRows) row.Tag.Text = TagOf(row.Map);
        LayOutCard();
        MenuKit.LabelOf(_start).Text = _forLobby ? "DONE" : !open ? "LOCKED" : _resume.Object.ActiveSelf ? "NEW RUN" : "START";
        // A locked row refuses the press even for a lobby, so the lock is asked first here, unlike
        // for the button's label.
        Hints.Set(new KeyHintBar.Hint(!open ? "LOCKED" : _forLobby ? "CHOOSE" : "PLAY", "ENTER", "A"), KeyHintBar.Back(Back));
    }
}
