/*
 * Runs the lobby of a co-op host, from opening the room to starting the match. ShowRoom opens a
 * room when the page comes up or is uncovered; OpenRoom tries online first and falls back to
 * HostNearby for errors that leave only the local network. The truth about the room lies in
 * NetSession, so Animate has RefreshLobby read it again in each frame and rewrite texts and
 * buttons. Start begins the match, or tries again if no room could be opened. Leave ends the lobby
 * and resets the checkpoint.
 */
namespace Quellor;

/// <summary>A room for two, by code or on the players' own network: the way in, who is there, and the map.</summary>
public sealed class HostPage : MenuPage
{
    private static float AddressHeight => MenuKit.TouchUnits(96f, MenuKit.FingerMm);

    private UiButton _hostStart = null!;
    private UiButton _hostMap = null!;
    private UiButton _hostFrom = null!;
    private LocText _roomCode = null!;
    private LocText _roomHint = null!;
    private LocText _caption = null!;
    private LocText _visible = null!;
    private UiImage _visibleDot = null!;
    private StagingView _staging = null!;
    /// <summary>
    /// In real time, like the clock it is compared with. It begins at 0, so the hint doesn't say
    /// COPIED before anything was copied.
    /// </summary>
    private double _copiedUntil;

    /// <summary>As the player has last seen his lobby.</summary>
    private bool _hadPartner;

    /// <summary>
    /// Without a live session the comparison is with null, which gives false.
    /// </summary>
    public static bool Hosting => NetSession.I.Live()?.HostRoomCode.Length > 0;

    /// <summary>No room could be opened, and nothing is under way. The next try may work.</summary>
    private static bool Failed => !Hosting && NetworkManager.Current is not { ShuttingDown: true } && NetSession.I.Live() is { Kind: SessionKind.None, Busy: false, HostError: not OnlineError.None };

    /// <summary>There is a room, and nobody in it who still gets ready.</summary>
    public static bool MayStart => Hosting && LobbyPresence.StartIn is not > 0;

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
        var choices = Choices(210f, gap: 16f);
        _hostStart = choices.Button("START MATCH", Start, primary: true);
        _hostStart.Object.Name = "StartCoop";
        _hostMap = Row(choices, "LobbyMap", "CHANGE MAP", () =>
        {
            MenuSound.Confirm();
            ChooseMap();
        });
        _hostMap.Object.SetActive(MapSlots.AnyChoice);
        _hostFrom = Row(choices, "StartFrom", "", PickStart);
        MenuKit.Chain(_hostStart, _hostMap, _hostFrom, PrestigeRow.Create(choices), PartnerBuildRow.Create(choices));

        var lobby = StagingCard();
        var left = new Vector2(0f, 0.5f);
        // Invisible, but a target, so that a press anywhere on the strip copies the invitation and
        // not only one on the letters.
        var area = UiKit.Image("Address", lobby, Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(0f, AddressHeight), Color.Clear);
        area.IsTarget = true;
        var copy = area.Object.Add<UiButton>();
        copy.Walk = UiWalk.PointersOnly;
        copy.Clicked += CopyInvitation;
        _caption = UiKit.Text("Caption", area.Rect, new Vector2(0f, 1f), new Vector2(0f, 1f), Vector2.Zero, new Vector2(560f, 24f), 17, TextAlign.TopLeft, UiKit.Dim, bold: true);
        _roomCode = UiKit.Text("Code", area.Rect, left, left, new Vector2(0f, -12f), new Vector2(700f, 72f), 64, TextAlign.Left, UiTheme.Accent, bold: true);
        (_roomCode.Raw, _roomCode.Tracking) = (true, 0.04f);
        MenuSkin.OneLine(_roomCode);
        _roomHint = UiKit.Text("Hint", area.Rect, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), new Vector2(0f, -12f), new Vector2(300f, 30f), 18, TextAlign.Right, UiTheme.InkDim, bold: true);
        _visible = UiKit.Text("Visible", area.Rect, Vector2.One, Vector2.One, Vector2.Zero, new Vector2(300f, 24f), 17, TextAlign.TopRight, UiTheme.InkDim, bold: true);
        _visible.Text = "VISIBLE NEARBY";
        _visibleDot = UiKit.Image("Dot", _visible.Rect, new Vector2(1f, 0.5f), new Vector2(1f, 0.5f), Vector2.Zero, new Vector2(11f), UiKit.Ok, SettingsSkin.Knob);
        _staging = Staging(lobby);
    }

    protected override void OnOpened()
    {
        // From a match he is led right on to the maps, and his partner may go before he sees the lobby.
        _hadPartner = NetSession.I.Live() is { BringsPartner: true } || Net.HasRemotePeers;
        ShowRoom();
        base.OnOpened();
    }

    /// <summary>
    /// The map may have been changed on the page above, so map, tier and the row for the start are
    /// read again.
    /// </summary>
    protected override void OnUncovered() => ShowRoom();

    protected override void Animate()
    {
        RefreshLobby();
        SeePartner();
        _visible.Object.SetActive(LanDiscovery.IsVisible);
        // The text is aligned to the right, so its width tells where it begins: at 120 wide the
        // dot goes to -132.
        _visibleDot.Rect.Position = new Vector2(-_visible.PreferredWidth - 12f, 0f);
        // Swings between 0.1 and 1, about once in two seconds.
        _visibleDot.Color = UiKit.Ok.WithAlpha(0.55f + 0.45f * MathF.Sin(3.2f * Clock.UnscaledTime));
    }

    /// <summary>His partner has just gone, or went while he looked at the maps. A press that was meant for both begins no match alone.</summary>
    private void SeePartner()
    {
        // While another page is on top the difference is left standing, so a partner who went
        // meanwhile is noticed on the way back.
        if (!OnTop || _hadPartner == Net.HasRemotePeers) return;
        // The two differ here, so turning the flag round makes it match again.
        _hadPartner = !_hadPartner;
        if (!_hadPartner) Settle(backStays: true);
    }

    /// <summary>Opens the room, unless it is open already.</summary>
    private void ShowRoom()
    {
        // One whose relay is silent for a moment may come alive again.
        if (!Hosting && NetSession.I.Live() is not { Kind: SessionKind.LanHost or SessionKind.OnlineHost }) OpenRoom();
        var map = MapCatalog.Playable(MatchConfig.mapId);
        _staging.ShowMap(map, map is null ? "" : MapSlots.TierTag(map.tier));
        // The row is of use only if a checkpoint on this map has been reached.
        _hostFrom.Object.SetActive(CheckpointUnlocks.Highest(map) > 0);
        RefreshLobby();
    }

    private void RefreshLobby()
    {
        var session = NetSession.I.Live();
        // The last room may still have been closing when this page came.
        if (!Hosting && NetworkManager.Current is not { ShuttingDown: true } && session is { Kind: SessionKind.None, Status: NetSession.ClosingLine }) OpenRoom();
        // Empty after a failure. Any session but one on the local network, even none, gets the
        // line about the code.
        _caption.Text = Failed ? "" : session is not { Kind: SessionKind.LanHost } ? "YOUR PARTNER JOINS WITH THIS CODE"
            : LanDiscovery.IsAlone ? CoopOnline.FailedLine : "YOUR PARTNER FINDS YOU UNDER JOIN CO-OP";
        _roomCode.Text = session?.HostRoomCode ?? "";
        // Without a room the session's status stands here, or the idle line if it has none; with a
        // room, COPIED for a while and then the hint to copy.
        _roomHint.Text = !Hosting ? session is { Status.Length: > 0 } ? session.Status : CoopOnline.HostIdleLine : Clock.RealTime < _copiedUntil ? "COPIED" : CoopOnline.CopyHint;
        var from = CoopCheckpoint.PickFor(MapCatalog.Playable(MatchConfig.mapId));
        MenuKit.LabelOf(_hostFrom).Text = CoopCheckpoint.RowLabel(from);
        (_staging.Expects, _staging.Alone) = FindCoop.I?.HostLines ?? (Failed ? "" : StagingView.Waiting, !Hosting ? "" : from > 0 ? CoopCheckpoint.NeedsPartnerLine(from) : "YOU CAN START ALONE");
        _staging.Refresh();
        // No countdown gives START MATCH, one that has run out START ANYWAY, and 7 gives WAITING
        // FOR READY  7. During the countdown MayStart is false, so the button can't be pressed.
        MenuKit.LabelOf(_hostStart).Text = Failed ? "TRY AGAIN" : LobbyPresence.StartIn switch { null => "START MATCH", 0 => "START ANYWAY", var seconds => $"WAITING FOR READY  {seconds}" };
        _hostStart.Interactable = MayStart || Failed;
    }

    private void Start()
    {
        // The same button serves both ways, so this has to be the condition under which
        // RefreshLobby labels it TRY AGAIN.
        if (!Failed)
        {
            MainMenu.StartCoop();
            return;
        }

        MenuSound.Confirm();
        OpenRoom();
    }

    /// <summary>By code where a service answers, else at an address of the own network.</summary>
    private async void OpenRoom()
    {
        var session = NetSession.Ensure();
        await Wait.For(this, session.HostOnline(), 60f);
        // If the question is asked, it holds both ways on, another try or the local network, and
        // nothing more may happen here.
        if (session.HostError == OnlineError.NetworkError && ServiceQuestion.Ask(OpenRoom, HostNearby, this)) return;
        // Things may have moved on during the wait. If a room is there or something is under way,
        // neither a notice nor the fallback fits any more.
        if (session is not { Kind: SessionKind.None, Busy: false }) return;
        // The player may have left the page during the wait, and then gets no notice.
        if (session.HostError == OnlineError.RelayClosed && Showing) ConfirmDialog.Notice(JoinRecovery.ClosedRelayLine, JoinRecovery.ClosedRelayHelp(session.ClosedPort), "OK", null);
        if (session.HostError == OnlineError.TooOld && Showing) ConfirmDialog.Notice(JoinRecovery.TooOldLine, "", "OK", null);
        if (CoopOnline.LeavesOnlyLan(session.HostError)) HostNearby();
    }

    private static void HostNearby()
    {
        // Tested again because the question can call this later, when a session may already be
        // running.
        if (CoopOnline.LanAllowed && NetSession.I.Live() is { Kind: SessionKind.None, Busy: false } session) session.HostLan(NetSession.DefaultPort);
    }

    private void CopyInvitation()
    {
        if (!Hosting) return;
        Device.Clipboard = NetSession.I!.Invitation;
        FindCoop.I?.CodeCopied();
        _copiedUntil = Clock.RealTime + 4;
        MenuSound.Hover();
    }

    private void PickStart()
    {
        // Without a playable map there is no start to pick.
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
