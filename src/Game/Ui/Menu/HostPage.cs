namespace Quellor;

/// <summary>A room for two, by code or on the players' own network: the way in, who is there, and the map.</summary>
public sealed class HostPage : MenuPage
{
    private const float LobbyWidth = 860f, SeatsAt = 224f, ShotAt = SeatsAt + LobbySeats.Height + 22f, LobbyHeight = 770f;

    private UiButton _hostStart = null!;
    private UiButton _hostMap = null!;
    private UiButton _hostFrom = null!;
    private LocText _roomCode = null!;
    private LocText _roomHint = null!;
    private LocText _caption = null!;
    private UiRawImage _lobbyShot = null!;
    private LocText _lobbyMap = null!;
    private LobbySeats _seats = null!;
    private double _copiedUntil;

    public static bool Hosting => NetSession.I.Live()?.HostRoomCode.Length > 0;

    /// <summary>There is a room, and nobody in it to wait for.</summary>
    public static bool MayStart => Hosting && LobbyPresence.StartIn is not > 0 && MapPackLobby.Waits(MatchConfig.mapId) is null;

    public override string Stage => "Host";

    protected override string Title => "HOST CO-OP";

    protected override UiSelectable First => _hostStart;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Coop, 10, CoopUnlock.HostRowLabel, static () => Open<HostPage>(Leave))
    {
        Name = "Host", Lock = static () => CoopUnlock.CanHost ? "" : CoopUnlock.HostLock,
        Detail = static () => CoopUnlock.WayText,
        Refuse = static () => ConfirmDialog.Notice(CoopUnlock.LockedTitle, CoopUnlock.LockedBody, "OK", null),
    });

    public void ChooseMap() => MapPage.OpenForLobby();

    protected override void Build()
    {
        var top = new Vector2(0f, 1f);
        var choices = Choices(210f, gap: 16f);
        _hostStart = choices.Button("START MATCH", MainMenu.StartCoop, primary: true);
        _hostStart.Object.Name = "StartCoop";
        _hostMap = Row(choices, "LobbyMap", "CHANGE MAP", () =>
        {
            MenuSound.Confirm();
            ChooseMap();
        });
        _hostMap.Object.SetActive(MapSlots.AnyChoice);
        _hostFrom = Row(choices, "StartFrom", "", PickStart);
        MenuKit.Chain(_hostStart, _hostMap, _hostFrom, PartnerBuildRow.Create(choices));

        var lobby = MenuKit.Panel("Lobby", Safe, Vector2.One, Vector2.One, new Vector2(-72f, -72f), new Vector2(LobbyWidth, LobbyHeight), "LOBBY");
        _caption = UiKit.Text("Caption", lobby, top, top, new Vector2(28f, -88f), new Vector2(500f, 24f), 17, TextAlign.TopLeft, UiKit.Dim, bold: true);
        var area = UiKit.Image("Address", lobby, top, top, new Vector2(28f, -112f), new Vector2(LobbyWidth - 56f, 92f), Color.Clear);
        area.IsTarget = true;
        var copy = area.Object.Add<UiButton>();
        copy.Walk = UiWalk.Explicit;
        copy.Clicked += CopyInvitation;
        _roomCode = UiKit.Text("Code", area.Rect, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(LobbyWidth - 56f, 92f), 70, TextAlign.Left, UiTheme.Accent, bold: true);
        (_roomCode.Raw, _roomCode.Tracking) = (true, 0.04f);
        _roomHint = UiKit.Text("Hint", area.Rect, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), Vector2.Zero, new Vector2(260f, 30f), 18, TextAlign.Right, UiTheme.InkDim, bold: true);

        _seats = LobbySeats.Create(UiKit.Rect("Seats", lobby, top, top, new Vector2(28f, -SeatsAt), new Vector2(LobbyWidth - 56f, LobbySeats.Height)));

        var shot = UiKit.Image("ShotBg", lobby, top, top, new Vector2(28f, -ShotAt), new Vector2(LobbyWidth - 56f, LobbyHeight - ShotAt - 28f), new Color(0.05f, 0.055f, 0.06f)).Rect;
        _lobbyShot = MenuArt.Cover("Shot", shot);
        UiKit.ScrimBand(shot, bottom: true, height: 0.45f, alpha: 0.85f);
        _lobbyMap = UiKit.Text("Map", shot, Vector2.Zero, Vector2.Zero, new Vector2(24f, 16f), new Vector2(LobbyWidth - 100f, 50f), 40, TextAlign.BottomLeft, UiKit.Ink, bold: true);
    }

    protected override void OnOpened()
    {
        ShowRoom();
        base.OnOpened();
    }

    protected override void OnUncovered() => ShowRoom();

    protected override void Animate() => RefreshLobby();

    /// <summary>Opens the room, unless it is open already.</summary>
    private void ShowRoom()
    {
        if (!Hosting) OpenRoom();
        var map = MapCatalog.Playable(MatchConfig.mapId);
        MenuArt.Show(_lobbyShot, map is null ? null : MenuArt.Card(map.id), new Color(0.07f, 0.075f, 0.08f));
        _lobbyMap.Text = map?.displayName.ToUpperInvariant() ?? "";
        _hostFrom.Object.SetActive(CheckpointUnlocks.Highest(map) > 0);
        RefreshLobby();
    }

    private void RefreshLobby()
    {
        var session = NetSession.I.Live();
        // The last room may still have been closing when this page came.
        if (!Hosting && NetworkManager.Current is not { ShuttingDown: true } && session is { Kind: SessionKind.None, Status: NetSession.ClosingLine }) OpenRoom();
        _caption.Text = session is { Kind: SessionKind.LanHost } ? "YOUR PARTNER FINDS YOU UNDER JOIN CO-OP" : "YOUR PARTNER JOINS WITH THIS CODE";
        _roomCode.Text = session?.HostRoomCode ?? "";
        _roomHint.Text = !Hosting ? session is { Status.Length: > 0 } ? session.Status : CoopOnline.HostIdleLine : Clock.RealTime < _copiedUntil ? "COPIED" : MenuInput.Last == MenuDevice.Touch ? "TAP TO COPY" : "CLICK TO COPY";
        var from = CoopCheckpoint.PickFor(MapCatalog.Playable(MatchConfig.mapId));
        MenuKit.LabelOf(_hostFrom).Text = CoopCheckpoint.RowLabel(from);
        (_seats.Expects, _seats.Alone) = FindCoop.I?.HostLines ?? (LobbySeats.Waiting, from > 0 ? CoopCheckpoint.NeedsPartnerLine(from) : "YOU CAN START ALONE");
        _seats.Refresh();
        MenuKit.LabelOf(_hostStart).Text = MapPackLobby.Waits(MatchConfig.mapId) is { } percent ? $"PARTNER DOWNLOADING  {percent}%"
            : LobbyPresence.StartIn switch { null => "START MATCH", 0 => "START ANYWAY", var seconds => $"WAITING FOR READY  {seconds}" };
        _hostStart.Interactable = MayStart;
    }

    /// <summary>By code where a service answers, else at an address of the own network.</summary>
    private async void OpenRoom()
    {
        var session = NetSession.Ensure();
        await Wait.For(this, session.HostOnline(), 60f);
        if (session.HostError == OnlineError.NetworkError && ServiceQuestion.Ask(OpenRoom)) return;
        if (session is { Kind: SessionKind.None, Busy: false, HostError: OnlineError.NoService or OnlineError.NetworkError or OnlineError.RequestTimedOut } && CoopOnline.LanAllowed)
            session.HostLan(NetSession.DefaultPort);
    }

    private void CopyInvitation()
    {
        if (!Hosting) return;
        Device.Clipboard = NetSession.I!.Invitation;
        _copiedUntil = Clock.RealTime + 4;
        MenuSound.Hover();
    }

    private void PickStart()
    {
        if (MapCatalog.Playable(MatchConfig.mapId) is not { } map) return;
        MenuSound.Confirm();
        CoopCheckpoint.PickNext(map);
        RefreshLobby();
    }

    /// <summary>Whoever turns away from the lobby closes it.</summary>
    private static void Leave()
    {
        NetSession.I.Live()?.EndLobby();
        CoopCheckpoint.Reset();
    }
}
