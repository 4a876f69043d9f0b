/*
 * Runs the page where a map is picked: a list of rows, one card refilled for the row that has the
 * focus, and a button to confirm. BuildMaps creates the parts, RefreshMapList repaints them from
 * the unlock state, and TickMaps handles the mouse and the flashing lock line. Two maps are kept
 * apart: _focused is the one on the card, MatchConfig.mapId the one to be played. ConfirmMap
 * copies the first to the second if it is unlocked, then goes back to the lobby, to a saved run or
 * to a new one. Launch covers the menu and waits for the old session before a match begins.
 */
using System.Globalization;

namespace Quellor;

/// <summary>The map page: every map in a list, the chosen one on a card, and START.</summary>
public sealed partial class MainMenu
{
    /// <summary>
    /// RowHeight includes the gap: the button itself is 6 lower, so 66, and the dividing rule is
    /// drawn 3 beneath it.
    /// </summary>
    private const float RowHeight = 72f, ListRoom = 740f;
    private const float CardWidth = 860f;
    private const float CardHeight = 822f, HeaderHeight = 72f, StartWidth = 340f;

    /// <summary>Of the later starts; the picture is smaller by as much where there are any.</summary>
    private const float StripHeight = 186f;

    /// <summary>A mouse that goes on to the right hasn't arrived.</summary>
    private const float PassSeconds = 0.12f;

    /// <summary>Words and buttons below the picture.</summary>
    private const float InfoHeight = 268f;

    /// <summary>
    /// In the order of MapSlots.All. BuildMaps reads the first entry, so there has to be at least
    /// one map.
    /// </summary>
    private readonly List<MapRow> _mapRows = [];
    /// <summary>
    /// The map on the card, which may be a locked one. It starts as the default map so that
    /// RefreshCard has something to show before any row was focused; DefaultId must therefore be in
    /// the catalogue.
    /// </summary>
    private MapInfo _focused = MapCatalog.Get(MapCatalog.DefaultId)!;
    /// <summary>
    /// Measured on Clock.UnscaledTime, unlike _passesUntil, which is measured on Clock.RealTime.
    /// Don't compare one with the other.
    /// </summary>
    private float _lockFlashUntil;
    /// <summary>
    /// The row the mouse last moved onto and that still waits to be selected; null once that has
    /// happened.
    /// </summary>
    private UiButton? _pointed;
    private double _passesUntil;

    /// <summary>
    /// These parts of the card are null until BuildCard has run, so no refresh may come before
    /// BuildMaps.
    /// </summary>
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
    private LocText _cardLock = null!;
    private UiButton _start = null!;
    private RankPlate _mapRank = null!;

    /// <summary>
    /// Name is the label of the row's own FocusVisual, which is why RefreshMapList sets its colours
    /// through Look and its words through Name.
    /// </summary>
    private sealed record MapRow(MapInfo Map, UiButton Button, FocusVisual Look, UiText Name, UiText Tag, UiImage Chosen, UiImage Lock);

    private void BuildMaps()
    {
        var page = NewPage(Page.Maps, "SELECT MAP");
        var rows = Choices(page, 190f, ListRoom, 6f);
        // Whatever the fire lights up behind them, ranks and names can be read.
        var plate = UiKit.Image("Plate", rows, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.012f, 0.014f, 0.017f, 0.72f), MenuSkin.SweepSprite(right: false));
        plate.Rect.Floats = true;
        plate.Rect.Stretch(-Margin, -16f, -140f, -16f);
        foreach (var map in MapSlots.All) _mapRows.Add(BuildMapRow(rows, map));
        _mapRank = RankPlate.Create(UiKit.Rect("YourRank", page, Vector2.Zero, Vector2.Zero, new Vector2(Margin, 76f), new Vector2(ColumnWidth, 92f)));
        _mapRank.Object.Get<UiRect>()!.Stretch();
        BuildCard(page);
        // Needs the rows and _start, so it comes after BuildCard. The loop below then sends a step
        // to the right from any row straight to the button.
        MenuKit.Chain([.. _mapRows.Select(row => row.Button), _start]);
        foreach (var row in _mapRows) (row.Button.Walk, row.Button.Right) = (UiWalk.Explicit, _start);
        // Provisional: RefreshMapList puts the row of the chosen map here as soon as it finds one.
        _first[Page.Maps] = _mapRows[0].Button;
    }

    private MapRow BuildMapRow(UiRect rows, MapInfo map)
    {
        // The label stays empty here. RefreshMapList writes it, since a locked map must not show
        // its name.
        var button = Row(rows, "Slot", "", () => SubmitMap(map));
        var rect = button.Object.Get<UiRect>()!;
        rect.SizeDelta = new Vector2(0f, RowHeight - 6f);
        // Passing it is not yet choosing it: see FollowMouse.
        button.Object.Get<HoverSelect>()!.Enabled = false;
        var look = button.Object.Get<FocusVisual>()!;
        // Losing the focus is ignored: when it moves on to START, the card keeps the map of the
        // last row, and that is the map START confirms.
        look.onFocus = focused =>
        {
            if (!focused) return;
            _focused = map;
            RefreshCard();
        };
        var tag = UiKit.Text("Tag", rect, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(-24f, 0f), new Vector2(300f, 30f), 20, TextAlign.Right, UiTheme.InkDim, bold: true);
        // Shares its place with the lock below. They can't overlap, as this one needs an unlocked
        // map and the lock a locked one.
        var chosen = UiKit.Image("Chosen", rect, new Vector2(0f, 0.5f), new Vector2(0.5f), new Vector2(-42f, 0f), new Vector2(12f), UiTheme.Accent);
        chosen.Rect.Rotation = 45f;
        var locked = UiKit.Image("Lock", rect, new Vector2(0f, 0.5f), new Vector2(0.5f), new Vector2(-42f, 0f), new Vector2(22f), UiTheme.InkFaint, HudIcons.Get(HudIcons.Lock));
        MenuKit.Rule_(rect, "Rule", Vector2.Zero, Vector2.Zero, new Vector2(0f, -3f), new Vector2(ListRoom, 1f), UiKit.Ink.WithAlpha(0.08f));
        return new MapRow(map, button, look, look.label!, tag, chosen, locked);
    }

    private void BuildCard(UiRect page)
    {
        var (top, corner) = (new Vector2(0f, 1f), Vector2.One);
        var card = MenuKit.Panel("Card", page, corner, corner, new Vector2(-72f, -72f), new Vector2(CardWidth, CardHeight));
        var header = UiKit.Image("Header", card, top, top, Vector2.Zero, new Vector2(CardWidth, HeaderHeight), MenuKit.Header).Rect;
        _cardTitle = UiKit.Text("Name", header, new Vector2(0f, 0.5f), new Vector2(0f, 0.5f), new Vector2(28f, 0f), new Vector2(CardWidth - 56f, 60f), 40, TextAlign.Left, UiKit.Ink, bold: true);
        MenuKit.Rule_(header, "Edge", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(CardWidth, 2f), UiTheme.AccentA(0.55f));

        // Has no size yet; LayOutCard gives it one, depending on whether there are later starts.
        _cardPicture = UiKit.Image("ShotBg", card, top, top, new Vector2(0f, -HeaderHeight), Vector2.Zero, new Color(0.05f, 0.055f, 0.06f)).Rect;
        _cardShot = MenuArt.Cover("Shot", _cardPicture);
        _cardHatch = UiKit.Image("Hatch", _cardPicture, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.White, MenuKit.Hatch);
        _cardHatch.Rect.Stretch();
        _cardHatch.Mode = UiImageMode.Tiled;
        _cardLockIcon = UiKit.Image("LockIcon", _cardPicture, new Vector2(0.5f), new Vector2(0.5f), new Vector2(0f, 56f), new Vector2(72f), UiKit.Ink.WithAlpha(0.7f), HudIcons.Get(HudIcons.Lock));
        _cardStamp = UiKit.Text("Stamp", _cardPicture, new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero, new Vector2(CardWidth, 60f), 44, TextAlign.Center, UiKit.Ink.WithAlpha(0.8f), bold: true);
        UiKit.ScrimBand(_cardPicture, bottom: true, height: 0.55f, alpha: 0.95f);
        // Anchored to the picture's lower edge, so both facts stay at its foot when LayOutCard
        // changes the height.
        _cardDifficulty = Fact(_cardPicture, "DIFFICULTY", 28f, 74f, 240f, 26, UiKit.Ink, Vector2.Zero);
        _cardBest = Fact(_cardPicture, "BEST WAVE", 290f, 74f, 160f, 26, UiTheme.Accent, Vector2.Zero);

        _cardInfo = UiKit.Rect("Info", card, top, top, Vector2.Zero, new Vector2(CardWidth, InfoHeight));
        _cardText = UiKit.Text("Text", _cardInfo, top, top, new Vector2(28f, -18f), new Vector2(CardWidth - 56f, 60f), 22, TextAlign.TopLeft, UiKit.Ink.WithAlpha(0.86f));
        _cardText.Wrap = true;
        _cardMix = Fact(_cardInfo, "ENEMIES", 28f, -88f, CardWidth - 56f, 22, UiKit.Ink, top);
        _cardLock = UiKit.Text("Lock", card, Vector2.Zero, Vector2.Zero, new Vector2(28f, 26f), new Vector2(440f, 60f), 22, TextAlign.BottomLeft, UiTheme.Accent, bold: true);
        // With fromRow false a new run is asked for outright, while a press on a row may offer the
        // saved run instead.
        _start = MenuKit.Button(card, "Start", "START", new Vector2(1f, 0f), new Vector2(1f, 0f), new Vector2(-24f, 24f), StartWidth, primary: true, () => ConfirmMap(fromRow: false));
        _start.Walk = UiWalk.Explicit;
        BuildSavedRuns(card);
    }

    /// <summary>The later starts lie between the words and the buttons.</summary>
    private void LayOutCard()
    {
        var strip = _checkpoints.Shown ? StripHeight : 0f;
        // The picture gets what the rest leaves: 822 - 72 - 268 = 482, or 296 with the strip of
        // 186.
        var picture = CardHeight - HeaderHeight - InfoHeight - strip;
        _cardPicture.SizeDelta = new Vector2(CardWidth, picture);
        _cardInfo.Position = new Vector2(0f, -HeaderHeight - picture);
        _checkpoints.Object.Get<UiRect>()!.Position = new Vector2(0f, -HeaderHeight - picture - 150f);
    }

    /// <summary>
    /// A fixed caption with its value 24 below it; the value is returned for later refreshes. A
    /// caption at y 74 has its value at y 50. The profile page uses this for its totals, too.
    /// </summary>
    private static LocText Fact(UiRect parent, string caption, float x, float y, float width, int size, Color color, Vector2 anchor)
    {
        var top = new Vector2(0f, 1f);
        UiKit.Text($"K_{caption}", parent, anchor, top, new Vector2(x, y), new Vector2(width, 22f), 17, TextAlign.TopLeft, UiKit.Dim, bold: true).Text = caption;
        var value = UiKit.Text(caption, parent, anchor, top, new Vector2(x, y - 24f), new Vector2(width, 36f), size, TextAlign.TopLeft, color, bold: true);
        MenuSkin.OneLine(value);
        return value;
    }

    /// <summary>
    /// Also moves the card and the page's first focus to the row of MatchConfig.mapId. If no row
    /// has that id, both stay where they were.
    /// </summary>
    private void RefreshMapList()
    {
        _mapRank.Refresh();
        foreach (var row in _mapRows)
        {
            var open = row.Map.Unlocked;
            row.Name.Text = open ? row.Map.displayName.ToUpperInvariant() : "CLASSIFIED";
            row.Look.idleText = open ? UiKit.Ink : UiTheme.LockedInk;
            row.Look.focusText = open ? UiTheme.Accent : UiTheme.LockedFocusInk;
            row.Look.Apply();
            row.Tag.Text = open ? MapSlots.TierTag(row.Map.tier) : MapSlots.RankLabel(row.Map.unlockRank);
            // An image without a sprite is a plain filled box, as the Chosen mark shows, so a
            // missing icon hides the lock altogether.
            row.Lock.Enabled = !open && row.Lock.Sprite is not null;
            row.Chosen.Enabled = open && row.Map.id == MatchConfig.mapId;
            // The rest of the loop is for the chosen map's row, even if that map is locked and
            // shows no mark.
            if (row.Map.id != MatchConfig.mapId) continue;
            _focused = row.Map;
            _first[Page.Maps] = row.Button;
        }

        RefreshCard();
    }

    private void RefreshCard()
    {
        var (map, open) = (_focused, _focused.Unlocked);
        // A locked map gets no picture, so nothing of it is given away. The hatch and the stamped
        // title stand in, as they do for an unlocked map without art.
        var art = open ? MenuArt.Card(map.id) : null;
        var best = Profile.BestWave(map);
        _cardTitle.Text = open ? map.displayName.ToUpperInvariant() : "CLASSIFIED";
        MenuArt.Show(_cardShot, art, new Color(0.07f, 0.075f, 0.08f));
        _cardHatch.Enabled = art is null;
        _cardLockIcon.Enabled = !open && _cardLockIcon.Sprite is not null;
        _cardStamp.Rect.Position = new Vector2(0f, open ? 0f : -24f);
        _cardStamp.Text = art is not null ? "" : MenuKit.Spaced(open ? map.displayName.ToUpperInvariant() : "CLASSIFIED");
        _cardText.Text = open ? map.description : "";
        _cardMix.Text = open ? MapSlots.EnemyTags(map.id) : "-";
        _cardDifficulty.Text = MapSlots.Difficulty(map.tier).ToUpperInvariant();
        _cardBest.Text = open && best > 0 ? best.ToString(CultureInfo.InvariantCulture) : "-";
        // One line with two uses: what a new run begins with on an open map, or the rank and XP
        // still needed on a locked one.
        _cardLock.Text = open ? $"<size=19><color=#EDEBE0AA>{MapStartKit.Lines(map)}</color></size>"
            : string.Create(CultureInfo.InvariantCulture, $"UNLOCKS AT RANK {map.unlockRank}\n<size=19><color=#EDEBE0AA>{map.XpToUnlock:N0} XP TO GO</color></size>");
        // For a co-op lobby the button just leads back, so it works on a locked map as well;
        // ConfirmMap then leaves the choice as it was.
        _start.Interactable = open || _mapForCoop;
        RefreshSavedRuns();
        // What a new run begins with is of no interest where one waits.
        if (_resume.Object.ActiveSelf) _cardLock.Text = "";
        LayOutCard();
        // The lobby's DONE goes before LOCKED here, while the key hint below puts LOCKED first:
        // the button still leads back, but ENTER on a locked row is refused.
        MenuKit.LabelOf(_start).Text = _mapForCoop ? "DONE" : !open ? "LOCKED" : _resume.Object.ActiveSelf ? "NEW RUN" : "START";
        Hints.Set(new KeyHintBar.Hint(!open ? "LOCKED" : _mapForCoop ? "CHOOSE" : "PLAY", "ENTER", "A"), KeyHintBar.Back(Back));
    }

    private void TickMaps()
    {
        var left = _lockFlashUntil - Clock.UnscaledTime;
        FollowMouse();
        // A triangle wave with a period of 0.25 s. With 0.6 s left, 4.8 wraps to 0.8 and gives
        // 0.2, close to Danger; towards 0 it reaches 1, which is Accent, so the flash ends without
        // a jump.
        _cardLock.Color = left > 0f ? Color.Lerp(UiKit.Danger, UiTheme.Accent, MathF.Abs(Maths.Repeat(left * 8f, 2f) - 1f)) : UiTheme.Accent;
    }

    /// <summary>On its way to the card of one map, a mouse passes the rows of others. Only where it rests or turns to them are they meant.</summary>
    private void FollowMouse()
    {
        // Movement below one unit changes nothing, so a resting mouse doesn't claim the focus
        // again.
        if (Mouse.Delta.LengthSquared() >= 1f)
        {
            _pointed = _mapRows.Find(static row => row.Button.Hovered)?.Button;
            // Mostly rightward movement counts as passing: (10, 4) gives 10 > 2 and waits 0.12 s
            // more, (2, 10) gives 2 > 5, which fails, and the row may be selected at once.
            _passesUntil = Mouse.Delta.X > MathF.Abs(Mouse.Delta.Y) * 0.5f ? Clock.RealTime + PassSeconds : 0;
        }

        if (!Ready || _pointed.Live() is not { Hovered: true } row || Clock.RealTime < _passesUntil) return;
        // Cleared first, so each arrival selects once and keys can then move the focus away from
        // under the pointer.
        _pointed = null;
        UiEvents.Select(row.Object);
    }

    /// <summary>A finger first looks at a map; keys and mouse go right in.</summary>
    private void SubmitMap(MapInfo map)
    {
        if (!map.Unlocked)
        {
            // TickMaps flashes the card's lock line for these 0.6 s. The choice stays untouched.
            _lockFlashUntil = Clock.UnscaledTime + 0.6f;
            MenuSound.Refuse();
            return;
        }

        // Set before the refresh, which takes it to find the row and makes that map _focused, the
        // one ConfirmMap works with.
        MatchConfig.mapId = map.id;
        RefreshMapList();
        if (MenuInput.Last != MenuDevice.Touch) ConfirmMap(fromRow: true);
    }

    /// <summary>Into the match, or back to the lobby that wanted a map.</summary>
    private void ConfirmMap(bool fromRow)
    {
        // A locked map on the card leaves the earlier choice standing.
        if (_focused.Unlocked) MatchConfig.mapId = _focused.id;
        if (_mapForCoop) Back();
        else if (fromRow) SubmitChosenMap();
        else StartNewRun(card: 0);
    }

    private void StartSolo() => Launch(static map =>
    {
        var session = NetSession.Ensure();
        if (session.StartSolo())
        {
            session.LoadMatch(map.sceneName);
            return;
        }

        // Launch has already raised the loading screen, so a refused session has to end it here,
        // and a resume prepared for this start is dropped.
        RunSave.CancelPending();
        LoadingScreen.Fail();
    });

    /// <summary>Covers the menu, and begins as soon as the last session has said its good-byes.</summary>
    private async void Launch(Action<MapInfo> begin)
    {
        // Leaves before anything is covered or stored, so the menu stays usable.
        if (MapCatalog.Playable(MatchConfig.mapId) is not { } map)
        {
            Log.Warn("[MainMenu] no playable map in this build");
            return;
        }

        MenuSound.Confirm();
        MatchConfig.mapId = map.id;
        Preferences.Set(MapKey, map.id);
        Preferences.Flush();
        LoadingScreen.Begin(map);
        while (NetworkManager.Current is { ShuttingDown: true }) await Wait.Frame(this);
        // Reached without a wait if no network manager is shutting down; otherwise some frames
        // after the caller has gone on.
        begin(map);
    }
}
