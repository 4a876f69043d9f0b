/*
 * Refresh copies what OnlinePresence, SocialFriends, CoopUnlock and FindCoop.Quick report into
 * labels, buttons and the pane in view. Animate calls it about twice a second, and a change in
 * either service only sets _refreshAt back through RefreshSoon, so several changes in one frame
 * cost one repaint. Show switches the tabs, while SeeService turns the page between its forms with
 * and without an online service, kept in _alone. OnOpened takes the online list and the paste
 * handler, and OnClosed gives both back. Leaving and hosting pass through Go, which refuses while
 * quick match is joining.
 */
namespace Quellor;

/// <summary>
/// Where a partner is found: a quick match or an own room on the left, and on the right who is online, friends, and a room's code. It decides nothing:
/// <see cref="FindCoop"/> does what is pressed here.
/// </summary>
public sealed partial class FindCoopScreen : MenuScreen
{
    /// <summary>
    /// The numbers of these values index TabNames, _panes and the buttons of _tabs, so all of them
    /// must keep the same order.
    /// </summary>
    private enum Tab { Online, Friends, Code }

    private const float LeftWidth = 520f, Every = 0.5f;

    private static readonly string[] TabNames = ["ONLINE", "FRIENDS", "CODE"];

    private readonly UiRect[] _panes = new UiRect[3];
    private UiButton _quick = null!, _host = null!;
    private LocText _quickLine = null!, _quickMap = null!, _hostLine = null!, _name = null!, _state = null!, _stateHint = null!, _code = null!;
    private UiImage _insignia = null!, _dot = null!;
    private MenuTabs _tabs = null!;
    private NewsMark _friendsNews = null!;
    private LocText _count = null!;
    private StatusLine _status = null!;
    private Tab _tab;
    /// <summary>
    /// Compared with Clock.RealTime in Animate. Refresh sets it half a second ahead, and 0 makes
    /// the next frame repaint.
    /// </summary>
    private double _refreshAt;
    /// <summary>
    /// _alone is the last seen HasNoService, which SeeService compares with the current one.
    /// _hasAsked turns true once ServiceQuestion.Ask has returned true, and ends the asking for
    /// this screen.
    /// </summary>
    private bool _alone, _hasAsked;

    protected override string Title => "FIND CO-OP";

    /// <summary>What works now.</summary>
    protected override UiSelectable First => !_alone ? _quick : CoopUnlock.CanHost ? _host : _nearby.Running ? _nearby : _tabs.Button((int)_tab);

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubEntry.Add(new(HubGroup.Coop, 5, "FIND CO-OP", static () => Open<FindCoopScreen>())
    {
        Name = "FindCoop", Icon = HudIcons.Squad, News = static () => FindCoop.News, Detail = static () => MainMenu.PhoneHubOn ? "QUICK MATCH · FRIENDS · CODE" : "",
    });

    /// <summary>What has just happened, for a while.</summary>
    public void Say(string line) => _status.Say(line, 4f);

    protected override void Build()
    {
        var halves = Body.Line(gap: 48f);
        BuildLeft(halves.Column(16f, LeftWidth));
        var right = halves.Column();
        _tabs = MenuTabs.Create(right, TabNames, tab => Show((Tab)tab));
        // As long as hosting is locked, nothing else beside the lists leads back there.
        _tabs.Button((int)Tab.Online).Left = _quick;
        _friendsNews = NewsMark.Create(_tabs.Button((int)Tab.Friends).Object.Get<UiRect>()!, Vector2.One, new Vector2(-14f, -10f));
        for (var i = 0; i < _panes.Length; i++)
        {
            _panes[i] = right.AddChild(TabNames[i]);
            _panes[i].Grow = 1f;
            _panes[i].Object.Add<UiStack>(static stack => stack.Spacing = MenuParts.UsualGap);
        }

        _status = StatusLine.Create(right);
        _count = UiKit.Text("Count", Safe, Vector2.One, Vector2.One, new Vector2(-Margin, -96f), new Vector2(600f, 40f), 26, TextAlign.Right, UiTheme.InkDim, bold: true);
        BuildOnline(_panes[(int)Tab.Online]);
        BuildFriends(_panes[(int)Tab.Friends]);
        BuildCode(_panes[(int)Tab.Code]);
        Hints.Set(MenuTabs.Hint, KeyHintBar.Select, KeyHintBar.Back(Back));
        OnlinePresence.I.Changed.Listen(this, RefreshSoon);
        SocialFriends.I.Changed.Listen(this, RefreshSoon);
    }

    /// <summary>
    /// Without a service the page opens on CODE. With one, 2 pending requests and nobody listed
    /// give FRIENDS, but 2 pending and 3 listed give _tab, which is ONLINE until Show has set
    /// another.
    /// </summary>
    protected override void OnOpened()
    {
        // Has to be set before Show: its Refresh runs SeeService, which would otherwise take the
        // old value for a change. First reads it, too.
        _alone = OnlinePresence.I.HasNoService;
        OnlinePresence.I.SetListOpen(true);
        RelayRegionPick.Prewarm();
        InputDevices.Pasted = PasteCode;
        SocialFriends.I.Refresh();
        // Somebody waits there for an answer.
        Show(_alone ? Tab.Code : SocialFriends.I.PendingCount > 0 && OnlinePresence.I.Listed.Count == 0 ? Tab.Friends : _tab);
    }

    /// <summary>Nobody is led into a match from a page that he has left.</summary>
    protected override void OnClosed()
    {
        OnlinePresence.I.SetListOpen(false);
        // The handler is shared by all screens, so one left here would go on pasting into a closed
        // page.
        InputDevices.Pasted = null;
        FindCoop.I?.Quick.Stop();
    }

    protected override void OnUncovered()
    {
        // The page that lay over it may have listened, too.
        InputDevices.Pasted = PasteCode;
        RefreshSoon();
    }

    protected override void Animate()
    {
        if (Clock.RealTime >= _refreshAt) Refresh();
        // Ask is tried again each frame until it returns true, but only while the page is Ready
        // and the question still open.
        if (_hasAsked || !Ready || !ServiceQuestion.IsOpen) return;
        _hasAsked = ServiceQuestion.Ask(RefreshSoon);
    }

    /// <summary>Whether there is a service may show only after a moment. Whoever has gone on meanwhile stays where he is.</summary>
    private void SeeService()
    {
        if (_alone == OnlinePresence.I.HasNoService) return;
        _alone = !_alone;
        var led = Focused is null || ReferenceEquals(Focused, _quick);
        // Only losing the service moves anybody, and only from ONLINE with the focus on quick
        // match or nowhere. When a service turns up, the flag alone changes and the rest of
        // Refresh repaints for it.
        if (!_alone || !led || _tab != Tab.Online) return;
        // Show calls Refresh, and that calls SeeService again. As _alone is already turned over,
        // the inner call returns at once.
        Show(Tab.Code);
        Focus(First);
    }

    protected override void ReadKeys() => _tabs.ReadKeys();

    protected override void Back() => Go(base.Back);

    /// <summary>Elsewhere, unless quick match is on its way into a room: that can't be called back, and nobody is in two rooms.</summary>
    private void Go(Action there)
    {
        // Without a FindCoop.I the pattern doesn't match, so the way is free.
        if (FindCoop.I is { Quick.Phase: QuickMatchPhase.Joining }) Say("JOINING · ONE MOMENT");
        else there();
    }

    private void RefreshSoon() => _refreshAt = 0;

    private void Show(Tab tab)
    {
        // Set before Refresh, which fills only the pane of the current tab.
        _tab = tab;
        for (var i = 0; i < _panes.Length; i++) _panes[i].Object.SetActive(i == (int)tab);
        if (tab == Tab.Online) OnlinePresence.I.RefreshSoon();
        if (tab == Tab.Friends) SocialFriends.I.Refresh();
        Refresh();
        _tabs.Show((int)tab);
    }

    private void BuildLeft(UiRect column)
    {
        var quick = column.Card();
        _quick = quick.Button("QUICK MATCH", SearchOrStop, primary: true);
        _quickLine = Line(quick, UiKit.Ink);
        _quickMap = Line(quick);
        var host = column.Card();
        _host = host.Button("HOST CO-OP", () => Go(static () => FindCoop.I?.OpenHostPage()));
        _hostLine = Line(host);
        var own = column.Card();
        var who = own.Line(44f, 12f);
        _insignia = who.Column(width: 40f).Icon(MenuKit.RankInsignia(1), 40f);
        // Refresh puts the rank through Loc.T itself, because this text is Raw and also holds the
        // callsign.
        _name = who.Text(UiTheme.TypeRole.Value, ink: UiKit.Ink);
        (_name.Raw, _name.Wrap, _name.Rect.Grow) = (true, false, 1f);
        MenuSkin.OneLine(_name);
        var state = own.Line(26f, 12f);
        _dot = Dot(state);
        _state = state.Text(UiTheme.TypeRole.Caption, ink: UiKit.Ink);
        _state.Wrap = false;
        _stateHint = Line(own, UiTheme.InkFaint);
        _code = own.Text(UiTheme.TypeRole.Label, ink: UiTheme.Accent);
        MenuKit.Chain(_quick, _host);

        static LocText Line(UiRect card, Color? ink = null)
        {
            var text = card.Text(UiTheme.TypeRole.Caption, " ", ink);
            text.Wrap = false;
            MenuSkin.OneLine(text);
            return text;
        }
    }

    private static void SearchOrStop()
    {
        UiEvents.TurnPage();
        FindCoop.I?.QuickMatchTap();
    }

    private void Refresh()
    {
        // Set before the work, so a RefreshSoon that comes during it still brings a repaint on the
        // next frame.
        _refreshAt = Clock.RealTime + Every;
        // Comes first because what follows reads _alone, which this may turn over.
        SeeService();
        _quick.Interactable = !_alone;
        // Codes lead nowhere then. A friend's invitation that names his service can still be pasted.
        _nearCard.Object.SetActive(_alone);
        _codeCard.Object.SetActive(!_alone);
        _quickLine.Text = _alone ? "NEEDS AN ONLINE SERVICE" : FindCoop.I?.Quick.Line ?? " ";
        _quickMap.Text = FindCoop.MapLine;
        _host.Interactable = CoopUnlock.CanHost;
        // A level below 1 is shown as 1, so there is an insignia and a rank to name.
        var level = Math.Max(1, Profile.Level);
        _insignia.Sprite = MenuKit.RankInsignia(level);
        _name.Text = $"{Loc.T(Profile.RankShort(level))}  {FindCoopRules.Shown(GameSettings.Callsign, OnlinePresence.Me)}";
        _code.Text = SocialFriends.I.MyFriendCode is { Length: > 0 } code ? $"FRIEND CODE  {code}" : "";
        var (online, friends) = (OnlinePresence.I, SocialFriends.I);
        // The lock is told first. The network line then stands when there is no service, or when
        // only LAN is left and the service question is no longer open; otherwise a room gets a
        // code.
        _hostLine.Text = !CoopUnlock.CanHost ? "UNLOCKS AT RANK 5" : _alone || (online.LeavesOnlyLan && !ServiceQuestion.IsOpen) ? "MAKE A ROOM ON YOUR NETWORK" : "MAKE A ROOM WITH A CODE";
        (_dot.Color, _state.Text) = !FindCoopPrefs.ShowOnline ? (Grey, "HIDDEN") : online.ListFailed ? (Grey, "OFFLINE")
            : online.Shown || online.ListKnown ? (Green, "SHOWN AS ONLINE") : (Grey, "CONNECTING");
        // OFFLINE appears only for somebody who has chosen to be shown, so the setting wouldn't
        // change it and the hint stays blank.
        _stateHint.Text = FindCoopPrefs.ShowOnline && online.ListFailed ? " " : "CHANGE IT IN SETTINGS: SHOW ME ONLINE";
        // A count of -1 leaves the bare tab name. A known but empty online list reads "ONLINE  0",
        // while no friends at all give just "FRIENDS".
        Caption(Tab.Online, online.ListKnown ? online.Listed.Count : -1);
        Caption(Tab.Friends, friends is { Available: true, Friends.Count: > 0 } ? friends.Friends.Count : -1);
        _count.Text = online.ListKnown ? OnlinePresenceRules.CountLine(online.Listed.Count) : "";
        _friendsNews.Show(friends.PendingCount > 0 ? "" : null);
        if (_tab == Tab.Online) RefreshOnline(online);
        else if (_tab == Tab.Friends) RefreshFriends(friends);

        void Caption(Tab tab, int count) => MenuKit.LabelOf(_tabs.Button((int)tab)).Text = count < 0 ? TabNames[(int)tab] : $"{TabNames[(int)tab]}  {Numbers.Of(count)}";
    }
}
