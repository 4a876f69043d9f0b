/*
 * Builds two seats side by side and fills them again on each update from the network state and the
 * lobby cards. Create makes both and hands them to the component; after that Refresh picks which
 * seat is the player's own, gives it to Show, and gives the other to Show or ShowEmpty. Those two
 * write to the same widgets, so a property that one of them changes has to be set by the other as
 * well, or a seat keeps traces of its last state.
 */
namespace Quellor;

/// <summary>The two places of a lobby, the host's on the left: who is there, whether he is ready, and whom he brings along.</summary>
public sealed class LobbySeats : Component
{
    /// <summary>
    /// The rows are laid out for this height: the text ends 110 below the top, and the companion's
    /// row reaches 62 up from the bottom, which leaves 18 between them.
    /// </summary>
    public const float Height = 190f;

    public const string Waiting = "WAITING FOR PLAYER";

    private const float Gap = 20f, Badge = 68f, Face = 52f, TextAt = 104f, RightOfText = 18f;

    private Seat _host = null!;
    private Seat _guest = null!;

    /// <summary>
    /// Face and Brings hang under Mate, so switching Mate off hides both.
    /// </summary>
    private sealed record Seat(UiImage Plate, UiImage Rule, UiImage Insignia, LocText Name, LocText Line, LocText State, UiRect Mate, UiRawImage Face, LocText Brings);

    /// <summary>What an empty place says in its second line.</summary>
    public string Alone { get; set; } = "";

    /// <summary>What it says above that.</summary>
    public string Expects { get; set; } = Waiting;

    /// <summary>Fills a place that is <see cref="Height"/> high.</summary>
    public static LobbySeats Create(UiRect place) => place.Object.Add<LobbySeats>(seats =>
        (seats._host, seats._guest) = (BuildSeat(place, "Host", 0f, 0.5f), BuildSeat(place, "Guest", 0.5f, 1f)));

    protected override void OnUpdate() => Refresh();

    /// <summary>Also before the first frame, so that nobody sees it empty.</summary>
    public void Refresh()
    {
        var hosts = !Net.IsClientOnly;
        // A host counts as connected once a remote peer is there, a guest once his own client is
        // through.
        var connected = Net.HasRemotePeers || NetworkManager.Current is { IsServer: false, IsConnectedClient: true };
        var (own, other) = hosts ? (_host, _guest) : (_guest, _host);
        Show(own, LobbyPresence.Local, GameSettings.ReadCallsign(GameSettings.Callsign), isHost: hosts);
        // Connected but without a card yet, the other seat still shows somebody: a general name
        // and a blank card. Show writes names as Raw, so that general name goes through Loc.T
        // here.
        if (!connected) ShowEmpty(other);
        else if (LobbyPresence.Partner is { } card) Show(other, card, GameSettings.ReadCallsign(GameSettings.CallsignOfOther(card.Callsign)), isHost: !hosts);
        else Show(other, new LobbyCard("", 1, null, "", !hosts, "", 0), Loc.T(hosts ? GameSettings.PartnerCallsign : "HOST"), isHost: !hosts);
    }

    private static Seat BuildSeat(UiRect place, string name, float from, float to)
    {
        var (top, left) = (new Vector2(0f, 1f), new Vector2(0f, 0.5f));
        var plate = UiKit.Image(name, place, Vector2.Zero, Vector2.Zero, Vector2.Zero, Vector2.Zero, Color.Clear);
        (plate.Rect.AnchorMin, plate.Rect.AnchorMax) = (new Vector2(from, 0f), new Vector2(to, 1f));
        (plate.Rect.OffsetMin, plate.Rect.OffsetMax) = (new Vector2(from > 0f ? Gap / 2f : 0f, 0f), new Vector2(to < 1f ? -Gap / 2f : 0f, 0f));
        var rule = MenuKit.Rule_(plate.Rect, "Top", top, top, Vector2.Zero, new Vector2(0f, 3f), UiTheme.AccentA(0.5f));
        (rule.Rect.AnchorMax, rule.Rect.SizeDelta) = (Vector2.One, new Vector2(0f, 3f));
        // Centred in the column left of the text: the middle lies at 104 / 2 = 52, so a badge of
        // 68 spans 18 to 86.
        var insignia = UiKit.Image("Insignia", plate.Rect, top, new Vector2(0.5f), new Vector2(TextAt / 2f, -62f), new Vector2(Badge), UiTheme.Accent);
        var title = Line("Name", 30, -18f, 40f, UiKit.Ink);
        var line = Line("Line", 19, -58f, 26f, UiTheme.InkDim);
        var state = Line("State", 19, -84f, 26f, UiTheme.Accent);
        var mate = UiKit.Rect("Mate", plate.Rect, Vector2.Zero, Vector2.Zero, new Vector2((TextAt - Face) / 2f, 10f), new Vector2(300f, Face));
        var frame = UiKit.Rect("Portrait", mate, left, left, Vector2.Zero, new Vector2(Face));
        var brings = UiKit.Text("Brings", mate, left, left, new Vector2(Face + (TextAt - Face) / 2f, 0f), new Vector2(220f, 28f), 19, TextAlign.Left, UiKit.Ink, bold: true);
        return new Seat(plate, rule, insignia, title, line, state, mate, MenuArt.Cover("Face", frame), brings);

        LocText Line(string part, int size, float y, float height, Color ink)
        {
            // The anchors then stretch the line with its plate, and the negative width takes off
            // 104 + 18, so it ends 18 before the right edge.
            var text = UiKit.Text(part, plate.Rect, top, top, new Vector2(TextAt, y), new Vector2(0f, height), size, TextAlign.Left, ink, bold: true);
            (text.Rect.AnchorMax, text.Rect.SizeDelta) = (Vector2.One, new Vector2(-TextAt - RightOfText, height));
            MenuSkin.OneLine(text);
            return text;
        }
    }

    private static void Show(Seat seat, in LobbyCard card, string name, bool isHost)
    {
        // The host has no ready state of his own: he counts as ready whatever his card says.
        var ready = isHost || card.Ready;
        (seat.Plate.Color, seat.Rule.Color) = (ready ? UiTheme.AccentA(0.12f) : UiKit.Ink.WithAlpha(0.06f), UiTheme.AccentA(ready ? 0.9f : 0.35f));
        (seat.Insignia.Sprite, seat.Insignia.Color) = (MenuKit.RankInsignia(card.Rank), UiTheme.Accent);
        (seat.Name.Raw, seat.Name.Text, seat.Name.Color) = (true, name, UiKit.Ink);
        seat.Line.Text = card.Tag.Length > 0 ? $"{Profile.RankTitleUpper(card.Rank)}  ·  {card.Tag}" : Profile.RankTitleUpper(card.Rank);
        (seat.State.Text, seat.State.Color) = (isHost ? "HOST" : ready ? "READY" : "NOT READY", ready ? UiTheme.Accent : UiTheme.InkDim);
        seat.Mate.Object.SetActive(card.Companion is not null);
        // Face and Brings keep their old content here, unseen while Mate is off.
        if (card.Companion is not { } kind) return;
        var mate = CompanionDefs.Get(kind);
        // This runs on each update, so the picture is only set when it differs from the one shown.
        if (CompanionPortraits.Get(mate) is var face && face != seat.Face.Texture) MenuArt.Show(seat.Face, face, UiTheme.HeaderFill);
        (seat.Brings.Text, seat.Brings.Color) = ($"BRINGS {mate.displayName.ToUpperInvariant()}", mate.accent);
    }

    /// <summary>
    /// The insignia breathes: its alpha swings between 0.04 and 0.20, about once in two seconds, on
    /// unscaled time.
    /// </summary>
    private void ShowEmpty(Seat seat)
    {
        (seat.Plate.Color, seat.Rule.Color) = (UiKit.Ink.WithAlpha(0.03f), UiKit.Ink.WithAlpha(0.15f));
        (seat.Insignia.Sprite, seat.Insignia.Color) = (MenuKit.RankInsignia(1), UiKit.Ink.WithAlpha(0.12f + 0.08f * MathF.Sin(Clock.UnscaledTime * 3f)));
        (seat.Name.Raw, seat.Name.Text, seat.Name.Color) = (false, Expects, UiTheme.InkDim);
        (seat.Line.Text, seat.State.Text) = (Alone, "");
        seat.Mate.Object.SetActive(false);
    }
}
