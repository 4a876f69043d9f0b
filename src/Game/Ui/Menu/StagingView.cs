/*
 * Draws the staging area of a match: the map's picture with up to four people in front of it, and
 * a plate for each of the two players below. Build makes the fixed parts once. Refresh then runs
 * every frame and reads network state and lobby cards afresh, so nothing here has to be told of a
 * change except the map, which comes through ShowMap. Within Refresh, Stage puts the figures up,
 * Tell writes the plates, and Place moves the texts below the feet. Place needs the stage that
 * Stage has made.
 */
namespace Quellor;

/// <summary>
/// Who goes into the next match: both players before the map, each beside the companion whom he brings. Below their feet stands who they are, and
/// what everybody waits for.
/// </summary>
public sealed class StagingView : Component
{
    public const string Waiting = "WAITING FOR PLAYER";

    /// <summary>
    /// SquadView builds its own rooms with this height too, and Line counts from it, so changing it
    /// moves the texts in both views.
    /// </summary>
    internal const float PlateHeight = 124f;

    private const float Between = 8f, Badge = 40f, BadgeAt = 28f, Inset = 22f;

    /// <summary>Width to height, from which on people stand further apart.</summary>
    private const float WideFrom = 3f;

    /// <summary>Width to height of four people who stand side by side, with some room around them.</summary>
    private const float GroupShape = 2.25f;

    private static readonly Vector2 Top = new(0f, 1f);

    private readonly Side[] _sides = new Side[2];
    private UiRect _figures = null!;
    private LobbyStage? _stage;
    private LobbyStage.Layout _layout;
    private UiRawImage _still = null!;
    private LocText _mapName = null!, _mapTier = null!;
    /// <summary>
    /// The id of the map on show, or "-" for none. It starts empty, which equals neither, so the
    /// first ShowMap draws even when it is given null.
    /// </summary>
    private string _shownMap = "";

    /// <param name="Player">The room below his feet.</param>
    /// <param name="Mate">Below those of his companion.</param>
    private sealed record Side(UiImage Plate, UiImage Rule, UiRect Player, UiImage Insignia, LocText Name, LocText Line, LocText State, LocText Tag, UiRect Mate, LocText MateName, LocText MateRole, LocText MateKind);

    private readonly record struct Who(LobbyCard? Card, string Name, bool IsHost, bool Connected = true)
    {
        /// <summary>
        /// A host counts as ready without a card, anybody else only when his card says so.
        /// Connection isn't part of this, so callers check Connected as well.
        /// </summary>
        public bool Ready => IsHost || Card is { Ready: true };
    }

    /// <summary>What an empty place says in its second line.</summary>
    public string Alone { get; set; } = "";

    /// <summary>What it says above that.</summary>
    public string Expects { get; set; } = Waiting;

    /// <summary>On the player's own companion: opens the page on which he chooses another.</summary>
    public UiButton Change { get; private set; } = null!;

    /// <summary>Fills its place.</summary>
    public static StagingView Create(UiRect place) => place.Object.Add<StagingView>(view => view.Build(place));

    public void ShowMap(MapInfo? map, string tier = "")
    {
        // Picture and name are loaded only when the map changes. The tier can change on the same
        // map, so it is set on each call.
        if (_shownMap != (map?.id ?? "-"))
        {
            _shownMap = map?.id ?? "-";
            MenuArt.Show(_still, map is null ? null : MenuArt.Card(map.id), new Color(0.07f, 0.075f, 0.08f));
            _mapName.Text = map?.displayName.ToUpperInvariant() ?? "";
        }

        _mapTier.Text = tier;
    }

    protected override void OnUpdate() => Refresh();

    /// <summary>Also before the first frame, so that nobody sees it empty.</summary>
    public void Refresh()
    {
        // Whoever isn't purely a client counts as host here, and the partner then gets the
        // opposite role.
        var hosts = !Net.IsClientOnly;
        var connected = Net.HasRemotePeers || NetworkManager.Current is { IsServer: false, IsConnectedClient: true };
        var you = new Who(LobbyPresence.Local, GameSettings.ReadCallsign(GameSettings.Callsign), IsHost: hosts);
        // Three cases: nobody connected shows what is expected, a partner with a card shows his
        // callsign, and one connected whose card isn't there yet shows a general name. The general
        // words go through Loc.T here because Tell marks names as raw.
        var partner = !connected ? new Who(null, Loc.T(Expects), IsHost: false, Connected: false)
            : LobbyPresence.Partner is { } card ? new Who(card, GameSettings.ReadCallsign(GameSettings.CallsignOfOther(card.Callsign)), IsHost: !hosts)
            : new Who(null, Loc.T(hosts ? GameSettings.PartnerCallsign : "HOST"), IsHost: !hosts);
        Stage(you, partner);
        Tell(_sides[0], you);
        Tell(_sides[1], partner);
        Place(_sides[0], LobbyStage.You, LobbyStage.YourCompanion);
        Place(_sides[1], LobbyStage.Partner, LobbyStage.PartnerCompanion);
    }

    private void Build(UiRect place)
    {
        var shot = UiKit.Image("ShotBg", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Color(0.05f, 0.055f, 0.06f)).Rect;
        // The picture begins 132 above the bottom, which is the plate and the gap. Place adds the
        // same sum when it measures up to a companion's head.
        shot.Stretch(bottom: PlateHeight + Between);
        _still = MenuArt.Cover("Shot", shot, pans: true);
        MenuKit.FillImage("Dim", shot, new Color(0.01f, 0.012f, 0.014f, 0.5f));
        UiKit.ScrimBand(shot, bottom: false, height: 0.4f, alpha: 0.7f);
        UiKit.ScrimBand(shot, bottom: true, height: 0.45f, alpha: 0.9f);
        _figures = UiKit.Stretch("Figures", shot);
        _mapName = UiKit.Text("MapName", shot, Top, Top, new Vector2(Inset, -14f), new Vector2(500f, 44f), 34, TextAlign.Left, UiKit.Ink, bold: true);
        _mapTier = UiKit.Text("MapTier", shot, Vector2.One, Vector2.One, new Vector2(-Inset, -14f), new Vector2(500f, 44f), 20, TextAlign.Right, UiTheme.InkDim, bold: true);
        (_sides[0], _sides[1]) = (BuildSide(place, 0f), BuildSide(place, 0.5f));
        BuildChange();
    }

    /// <summary>
    /// Each plate takes half the width through its anchors, from 0 or from 0.5, and gives up 4 at
    /// the inner edge, which together makes the gap of 8. The two text rooms hang on the place
    /// itself and not on the plate, because Place moves them to wherever the feet are.
    /// </summary>
    private static Side BuildSide(UiRect place, float from)
    {
        var plate = UiKit.Image(from > 0f ? "Partner" : "You", place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear);
        (plate.Rect.AnchorMin, plate.Rect.AnchorMax) = (new Vector2(from, 0f), new Vector2(from + 0.5f, 0f));
        (plate.Rect.OffsetMin, plate.Rect.OffsetMax) = (new Vector2(from > 0f ? Between / 2f : 0f, 0f), new Vector2(from > 0f ? 0f : -Between / 2f, PlateHeight));
        var rule = MenuKit.Rule_(plate.Rect, "Top", Top, Top, Vector2.Zero, new Vector2(0f, 3f));
        (rule.Rect.AnchorMax, rule.Rect.SizeDelta) = (Vector2.One, new Vector2(0f, 3f));
        var (player, mate) = (Room("Player"), Room("Mate"));
        var insignia = UiKit.Image("Insignia", player, new Vector2(0.5f, 1f), new Vector2(0.5f), new Vector2(0f, -BadgeAt), new Vector2(Badge), UiTheme.Accent);
        return new Side(plate, rule, player, insignia, Line(player, "Name", 28, 10f), Line(player, "Line", 18, 46f), Line(player, "State", 20, 70f), Line(player, "Tag", 16, 96f), mate, Line(mate, "Name", 28, 10f), Line(mate, "Role", 18, 46f), Line(mate, "Kind", 16, 96f));

        // The pivot is at the bottom middle, so Position.X is the middle of the room. The width
        // stays 0 until Place sets it.
        UiRect Room(string name) => UiKit.Rect(name, place, Vector2.Zero, new Vector2(0.5f, 0f), Vector2.Zero, new Vector2(0f, PlateHeight));
    }

    /// <summary>
    /// The distance down is counted from the top of the plate but turned into a height above the
    /// bottom: size 28 at 10 down gives 124 - 10 - 28 - 8 = 78. So the lines stay where they are
    /// when the room grows upwards, as that of the player's own companion does.
    /// </summary>
    internal static LocText Line(UiRect room, string name, int size, float down)
    {
        var text = UiKit.Text(name, room, Vector2.Zero, Vector2.Zero, new Vector2(0f, PlateHeight - down - size - 8f), Vector2.Zero, size, TextAlign.Center, size < 20 ? UiTheme.InkDim : UiKit.Ink, bold: true);
        (text.Rect.AnchorMax, text.Rect.SizeDelta) = (new Vector2(1f, 0f), new Vector2(0f, size + 8f));
        MenuSkin.OneLine(text);
        return text;
    }

    /// <summary>The whole of the player's own companion, from his head to his name.</summary>
    private void BuildChange()
    {
        // The image is clear and only there to be hit. It covers the room of the companion, which
        // Place stretches up to his head.
        var target = _sides[0].Mate.Object.Add<UiImage>();
        (target.Color, target.IsTarget) = (Color.Clear, true);
        Change = target.Object.Add<UiButton>();
        MenuParts.RingWhenChosen(target.Rect, 0f);
        target.Object.Add<HoverSelect>();
        Change.Clicked += static () =>
        {
            MenuSound.Confirm();
            MenuScreen.Open<CompanionPicker>();
        };
        // At 70 down the word stands between the role at 46 and the kind at 96, level with the
        // player's own state.
        var word = Line(target.Rect, "Word", 20, 70f);
        (word.Text, word.Color) = ("CHANGE", UiTheme.Accent);
    }

    /// <summary>
    /// Picks the layout by the shape of the room: 1900 by 600 is 3.17 and stands wide, 1600 by 600
    /// is 2.67 and stands as a pair. A room without height yet counts as a pair. The top is then
    /// lowered until width to height is at least 2.25, so 900 by 600 leaves a stage 400 high.
    /// </summary>
    private void Stage(in Who you, in Who partner)
    {
        var layout = _figures.Height > 1f && _figures.Width > WideFrom * _figures.Height ? LobbyStage.Layout.Wide : LobbyStage.Layout.Pair;
        if (!_stage.Exists() || layout != _layout)
        {
            // A layout is given only at creation, so another one needs a new stage. The old one
            // goes at once, and the fills below dress the new one in the same call.
            _stage.Live()?.Object.DestroyNow();
            (_stage, _layout) = (LobbyStage.Create(UiKit.Stretch("Stage", _figures), layout), layout);
        }

        // In a high place they stand at the bottom of it, not in the middle.
        _stage.Object.Get<UiRect>()!.OffsetMax = new Vector2(0f, Math.Min(0f, _figures.Width / GroupShape - _figures.Height));

        Fill(LobbyStage.You, you);
        Fill(LobbyStage.Partner, partner);

        // The companion's place is the one right after his player's, so the numbering in
        // LobbyStage has to keep them next to each other.
        void Fill(int place, in Who who)
        {
            var card = who.Card;
            // A player always stands there, as an unknown while nobody is connected. Without a
            // card he wears the standard outfit and holds the usual gun, which also steps in when
            // the weapon on the card isn't found.
            _stage.Set(place, new(Present: true, Unknown: !who.Connected, Outfit: card?.Outfit ?? OutfitDefs.Standard, Gun: card is { } told ? EnemyLoadout.W(told.Weapon) ?? Usual : Usual, Ready: who.Ready && who.Connected));
            _stage.Set(place + 1, new(Present: card?.Companion is not null, Companion: card?.Companion));
        }
    }

    /// <summary>While the door is open, the name of whoever is expected comes and goes.</summary>
    private static float Expectation => HostPage.Hosting && MenuCine.Live ? 0.55f + 0.45f * MathF.Abs(MathF.Sin(1.6f * Clock.UnscaledTime)) : 1f;

    internal static WeaponData? Usual => EnemyLoadout.W("Kestrel");

    /// <summary>Everything stands below the feet that it is about.</summary>
    private void Place(Side side, int player, int mate)
    {
        // Some windows have them stand closer together than the plates are wide.
        var apart = Math.Abs(_stage!.FeetOf(player).X - _stage.FeetOf(mate).X);
        // A quarter of the picture, or the distance between the two if that is less: 1600 wide
        // with feet 300 apart gives 292, so neighbouring texts don't run into each other.
        var width = Math.Min(0.25f * _figures.Width, apart) - Between;
        Put(side.Player, player);
        Put(side.Mate, mate);
        // Only the player's own companion can be pressed, so only his room reaches from the plate
        // over the gap to his head.
        if (mate == LobbyStage.YourCompanion) side.Mate.SizeDelta = new Vector2(width, PlateHeight + Between + _stage.HeadOf(mate).Y);

        void Put(UiRect room, int place)
        {
            var middle = _stage.FeetOf(place).X;
            // The middle is kept half a width from both edges. The upper bound is never let below
            // the lower one, for which Math.Clamp would throw.
            room.Position = new Vector2(Math.Clamp(middle, 0.5f * width, Math.Max(0.5f * width, _figures.Width - 0.5f * width)), 0f);
            room.SizeDelta = room.SizeDelta with { X = width };
        }
    }

    /// <summary>
    /// Plate, rule and state light up only for somebody both connected and ready. Everything is
    /// written on each call, the empty texts too, so nothing remains of a partner who has left.
    /// </summary>
    private void Tell(Side side, in Who who)
    {
        var bright = who.Connected && who.Ready;
        (side.Plate.Color, side.Rule.Color) = (bright ? UiTheme.AccentA(0.12f) : UiKit.Ink.WithAlpha(who.Connected ? 0.06f : 0.03f), UiTheme.AccentA(bright ? 0.9f : who.Connected ? 0.35f : 0.15f));
        (side.Name.Raw, side.Name.Text, side.Name.Color) = (true, who.Name, who.Connected ? UiKit.Ink : UiTheme.InkDim.WithAlpha(UiTheme.InkDim.A * Expectation));
        side.Insignia.Enabled = who.Card is not null;
        // The badge stands left of the centred name: a name 200 wide puts its middle at -128,
        // which leaves 8 between them. A name wider than the room counts only as wide as the room.
        side.Insignia.Rect.Position = new Vector2(-0.5f * Math.Min(side.Name.PreferredWidth, side.Player.Width) - 0.7f * Badge, -BadgeAt);
        if (who.Card is { } card)
        {
            side.Insignia.Sprite = MenuKit.RankInsignia(card.Rank);
            (side.Line.Text, side.Tag.Text) = (Profile.RankTitleUpper(card.Rank), card.Tag);
        }
        else (side.Line.Text, side.Tag.Text) = (who.Connected ? "" : Alone, "");

        (side.State.Text, side.State.Color) = (!who.Connected ? "" : who.IsHost ? "HOST" : who.Ready ? "READY" : "NOT READY", bright ? UiTheme.Accent : UiTheme.InkDim);
        var mate = who.Card?.Companion is { } kind ? CompanionDefs.Get(kind) : null;
        (side.MateName.Text, side.MateRole.Text) = (mate?.displayName.ToUpperInvariant() ?? "", mate?.roleName ?? "");
        side.MateKind.Text = mate is null ? "" : "AI COMPANION";
        (side.MateName.Color, side.MateRole.Color) = (mate?.accent ?? UiKit.Ink, UiTheme.InkDim);
    }
}
