namespace Quellor;

/// <summary>The ways to a host: his name among those on this network, or his code, typed or pasted. Then one waits here for the match.</summary>
public sealed partial class JoinPage : MenuPage
{
    /// <summary>All that stands in a code or an address, and how long they are.</summary>
    internal const string Digits = "1234567890.:ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    internal const int LongestAddress = 21;

    private const string LastHostKey = "quellor.coop.lasthost";
    private const float CardWidth = 860f;

    private TextField _address = null!;
    private UiButton _joinGo = null!;
    private UiButton _ready = null!;
    private LocText _joinStatus = null!;
    private LocText _joinHelp = null!;
    private UiRect _connection = null!;
    private UiRect _lobby = null!;
    private LocText _waitsFor = null!;
    private StagingView _staging = null!;
    private bool _wasConnected;

    /// <summary>He has pressed while his last session was still closing, and goes as soon as it has.</summary>
    private bool _goesSoon;

    /// <summary>In a room, or waiting outside of one.</summary>
    private static bool Joined => NetSession.I.Live() is { Kind: SessionKind.LanClient or SessionKind.OnlineClient } or { WaitsForNextMatch: true };

    private static bool Connected => Joined && NetSession.I is { WaitsForNextMatch: false } && NetworkManager.Current is { IsConnectedClient: true };

    /// <summary>Among the players of a lobby, nobody else stands in sight.</summary>
    public override string Stage => Connected ? "Host" : "Join";

    protected override string Title => "JOIN CO-OP";

    /// <summary>Who has been there before only needs to say yes.</summary>
    protected override UiSelectable First =>
        Connected ? _ready : CoopFix2Rules.FocusCodeField(_address.Text.Length > 0) ? _address.Input : _joinGo;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Coop, 20, "JOIN CO-OP", static () => Open<JoinPage>(Leave)) { Name = "Join", Icon = HudIcons.Support });

    /// <summary>Straight into a room to which somebody has led the player. He is asked first when it is at another service than his.</summary>
    public static void Join(RoomInvite invite)
    {
        var page = Open<JoinPage>(Leave);
        if (!page.Take(invite)) page.JoinHost();
    }

    /// <summary>It stands here when the page opens next.</summary>
    internal static void Remember(RoomInvite place)
    {
        Preferences.Set(LastHostKey, place.ToString());
        Preferences.Flush();
    }

    protected override void Build()
    {
        var choices = Choices(206f, gap: 16f);
        BuildNearby(choices);
        choices.Heading("ROOM CODE OR ADDRESS");
        _address = TextField.Create(choices, CoopOnline.JoinPlaceholder, Digits, LongestAddress, static _ => { }, 84f);
        _address.TakesTyping = true;
        _address.Entered += JoinHost;
        _joinGo = choices.Button("JOIN", JoinHost, primary: true);
        _joinGo.Object.Name = "JoinGo";
        _ready = choices.Button("READY UP", ToggleReady, primary: true);
        _ready.Object.Name = "Ready";
        PrestigeRow.Create(choices);
        PartnerBuildRow.Create(choices);

        var card = Safe.Card("CONNECTION", gap: 12f).Place(Vector2.One, Vector2.One, new Vector2(-72f, -72f), new Vector2(CardWidth, 0f));
        _joinStatus = card.Text(UiTheme.TypeRole.Value, ink: UiKit.Ink);
        _joinStatus.Object.Name = "JoinStatus";
        _joinHelp = card.Text(UiTheme.TypeRole.Body);
        _connection = card;

        _lobby = StagingCard();
        _waitsFor = _lobby.Text(UiTheme.TypeRole.Value, ink: UiKit.Ink);
        _staging = Staging(_lobby);
    }

    protected override void OnOpened()
    {
        var back = NetSession.TakeRejoinCode();
        // Quick match, or the last match, may have led him here: then he is in his room already, and goes back to none.
        var left = back ?? (Connected && NetSession.I!.RoomCode is { Length: > 0 } here ? here : NetSession.TakeRecentRoom());
        var last = Preferences.GetString(LastHostKey);
        if (RoomInvite.Parse(last) is { Service: not null } invite) (_last, last) = (invite, invite.Code);
        _address.Text = left ?? last;
        _offersNearby = left is null;
        InputDevices.Pasted = Paste;
        SetHints();
        LanDiscovery.BeginListening();
        Refresh();
        base.OnOpened();
        if (back is not null) JoinHost();
    }

    protected override void OnClosed()
    {
        InputDevices.Pasted = null;
        LanDiscovery.EndListening();
        // Whoever turns back on the way there hasn't joined.
        KeepService(Connected);
    }

    protected override void Animate() => Refresh();

    protected override void OnMoved()
    {
        _offersNearby = false;
        base.OnMoved();
    }

    private static void Leave()
    {
        NetSession.I.Live()?.EndLobby();
        CoopCheckpoint.Reset();
    }

    private void Refresh()
    {
        if (_goesSoon) GoThere();
        var session = NetSession.I.Live();
        var free = !Joined && !_goesSoon && session is not { Busy: true };
        _joinGo.Interactable = free && _address.Text.Length > 0;
        _address.Input.Interactable = free;
        var waits = session is { WaitsForNextMatch: true };
        var connected = Connected;
        ShowNearby(!connected, free);
        var offers = _isHostNear && session is not { Status.Length: > 0 };
        _joinStatus.Text = waits ? "WAITING FOR THE NEXT MATCH" : _goesSoon ? NetSession.ClosingLine : FindCoop.I?.JoinLine is { Length: > 0 } friend ? friend : session is { Status.Length: > 0 } ? session.Status : offers ? "CHOOSE A ROOM OR ENTER A CODE" : CoopOnline.JoinIdleLine;
        _waitsFor.Text = session is { HostIsSilent: true } ? LinkWatchRules.SilentLine : session is { HostPicksMap: true } ? "YOUR HOST PICKS ANOTHER MAP" : LobbyPresence.LocalReady ? "WAITING FOR HOST" : "NOT READY";
        _joinHelp.Text = waits ? "Your partner is still reading the last match's report. You join when the next match starts; there is nothing to do here."
            : session is { Status: JoinRecovery.NoServiceLine } ? CoopOnline.NoServiceHelp
            : session is { Status: JoinRecovery.ClosedRelayLine } ? JoinRecovery.ClosedRelayHelp(session.ClosedPort)
            : session is { Status: JoinRecovery.OtherVersionLine } ? JoinRecovery.OtherVersionHelp
            : session is { FoundHostSilent: true } ? JoinRecovery.SilentHostHelp
            : "Your partner opens HOST CO-OP and reads you the code.";
        _joinHelp.Object.SetActive(waits || (!Joined && !offers));
        _connection.Object.SetActive(!connected);
        _lobby.Object.SetActive(connected);
        _joinGo.Object.SetActive(!connected);
        _ready.Object.SetActive(connected);
        MenuKit.LabelOf(_ready).Text = LobbyPresence.LocalReady ? "READY  ·  CANCEL" : "READY UP";
        if (connected != _wasConnected) ShowConnected(connected);
        if (!connected || MapCatalog.Get(session!.HostMapId) is not { } map) return;
        _staging.ShowMap(map, MapSlots.TierTag(map.tier) + CoopCheckpoint.FromSuffix(session.HostCheckpoint));
    }

    /// <summary>The same place on the page asks for another thing, and so does the same button of a pad.</summary>
    private void ShowConnected(bool connected)
    {
        _wasConnected = connected;
        if (connected) _staging.Refresh();
        SetHints();
        // What the player does on a page that lies over it goes on.
        if (OnTop) Settle(backStays: true);
        Focus(First);
    }

    private void SetHints() => Hints.Set(
        _wasConnected ? new KeyHintBar.Hint("READY", "R", "X", ToggleReady, "r", "west") : new KeyHintBar.Hint("PASTE", "CTRL V", "X", PasteByHand, button: "west"),
        KeyHintBar.Select, KeyHintBar.Back(Back));

    private void ToggleReady()
    {
        if (!Connected) return;
        UiEvents.TurnPage();
        MenuSound.Confirm();
        LobbyPresence.LocalReady = !LobbyPresence.LocalReady;
        Refresh();
    }

    private void JoinRoom()
    {
        var service = _invited.Code == _address.Text ? _invited.Service : null;
        TryService(service);
        JoinRoom(service);
    }

    /// <param name="at">Null for the player's own service.</param>
    private async void JoinRoom(ServiceAddress? at)
    {
        var joined = await Wait.For(this, NetSession.Ensure().JoinOnline(_address.Text, at, waits: true), 120f);
        if (!joined && ServiceQuestion.Ask(() => JoinRoom(at), page: this)) return;
        KeepService(joined);
        if (!joined && at is null && Showing && NetSession.I.Live() is { FoundRoom: false, Status: JoinRecovery.NotFoundLine or CoopOnline.FailedLine or JoinRecovery.SlowLine or JoinRecovery.TooOldLine }) LookElsewhere();
    }

    private void JoinHost()
    {
        if (Joined || _address.Text.Length == 0) return;
        MenuSound.Confirm();
        _offersNearby = false;
        if (_last.Code == _address.Text && !NetSession.KnowsWayTo(_last.Code) && Take(_last)) return;
        Remember(Invite);
        // The game begins anew first, with what was done on another machine. What he has typed stands here again then.
        if (CloudSync.Restarts) return;
        GoThere();
        Refresh();
    }

    private void GoThere()
    {
        _goesSoon = NetworkManager.Current is { ShuttingDown: true };
        if (_goesSoon) return;
        // Codes have no dots, and every address has some.
        if (_address.Text.Contains('.')) NetSession.Ensure().JoinLan(_address.Text);
        else JoinRoom();
    }
}
