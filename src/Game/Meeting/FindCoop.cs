namespace Quellor;

/// <summary>
/// The main menu's side of playing together: what the own card says, quick match, who asks to join, and friends' invitations. It leads to the pages of hosts
/// and guests, and ends with the menu.
/// </summary>
public sealed partial class FindCoop : Component
{
    /// <summary>Seconds for which the last session may say its good-byes.</summary>
    private const double ClosingTime = 5;

    private static FindCoop? _inst;

    [Live]
    public static FindCoop? I => _inst.Live();

    /// <summary>What waits for the player, for the mark at the way in.</summary>
    public static int News => OnlinePresenceRules.DotCount(SocialFriends.I.PendingCount, OnlinePresence.I.Requests.Count());

    /// <summary>
    /// Whether somebody may come to the door: the player is on a page from which matches begin, nothing lies over it, and he isn't typing. The enter behind a
    /// room's code would turn a friend away.
    /// </summary>
    private static bool TakesVisitors => MenuScreen.Top is { Ready: true } and (MainMenu or MenuPage or FindCoopScreen) && !MenuScreen.IsTyping;

    private static bool OnHostPage => MenuScreen.Find<HostPage>() is not null;

    /// <summary>Of the own online room; empty without one.</summary>
    private static string RoomCode => OnHostPage && NetSession.I.Live() is { Kind: SessionKind.OnlineHost } session ? session.HostRoomCode : "";

    private static bool InSession => NetSession.I.Live() is { Busy: true } or { Kind: not SessionKind.None };

    private static MapInfo? Map => MapCatalog.Playable(MatchConfig.mapId);

    /// <summary>
    /// The player types, has a question before him, or his answer is still to take effect. Below another page he wouldn't see the question, and that page would lie
    /// over the loading screen.
    /// </summary>
    private static bool IsOccupied =>
        MenuScreen.IsTyping || MenuScreen.Top is ConfirmDialog or ReplaceQuestion or UpdatePopup || MenuScreen.Find<LiveRuzLoginCard>() is not null || ConfirmDialog.Answering;

    /// <summary>Somebody is at the player's door, or opens a room for him. If he went elsewhere now, that one would wait in vain.</summary>
    private static bool IsExpected => MenuScreen.Find<JoinRequestPopup>() is not null || OnlinePresence.I.AskAccepted;

    /// <summary>Leads into a room, out of whatever other one the player is in, unless he has begun a match there.</summary>
    public async void JoinRoom(RoomInvite invite)
    {
        if (invite.Code.Length == 0 || LoadingScreen.Visible) return;
        Quick.Stop();
        if (IsOccupied)
        {
            await Wait.Until(this, static () => !IsOccupied || CloudSync.Restarts);
            // Somebody may have come to him meanwhile, perhaps the very friend.
            if (LoadingScreen.Visible || Net.HasRemotePeers) return;
        }

        if (WaitsForRestart(invite)) return;
        MenuScreen.Find<FindCoopScreen>()?.Close();
        Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Hub);
        await Wait.Until(this, Closed());
        // Whoever comes back to a menu that was left open, to a friend's call, mustn't play without what he has done on another machine. Meanwhile the first page may
        // ask him something.
        await Wait.Until(this, static () => CloudSync.Restarts || (!CloudSync.LooksElsewhere && !IsOccupied));
        if (LoadingScreen.Visible || WaitsForRestart(invite)) return;
        Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Hub);
        JoinPage.Join(invite);
    }

    public void OpenHostPage()
    {
        Quick.Stop();
        MenuScreen.Find<FindCoopScreen>()?.Close();
        Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Host);
    }

    public void OpenJoinPage()
    {
        Quick.Stop();
        MenuScreen.Find<FindCoopScreen>()?.Close();
        Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Join);
    }

    protected override void OnCreated() => (_inst, Quick) = (this, new QuickMatch(this, this, NetSession.I.Live() is { IsOpenToAll: true }));

    protected override void OnUpdate()
    {
        TellCard();
        TakeBackQuestion();
        AnswerAccepted();
        SendInvite();
        WaitForRoom();
        ShowVisitors();
        // Whoever has somebody at his door, or a question before him, answers before he goes anywhere. The enter behind a friend's code would begin a match alone.
        if (!IsExpected && !IsOccupied) Quick.Tick();
    }

    /// <summary>The game begins anew first, with what was done on another machine. The code stands under JOIN CO-OP then.</summary>
    private static bool WaitsForRestart(RoomInvite invite)
    {
        if (CloudSync.Restarts) JoinPage.Remember(invite);
        return CloudSync.Restarts;
    }

    private void TellCard()
    {
        var code = RoomCode;
        var opens = Quick.OwnsRoom && code.Length == 0 && NetSession.I.Live() is { Busy: true };
        var status = LoadingScreen.Visible ? PresenceStatus.InMatch
            : Net.HasRemotePeers || NetSession.I.Live() is { Kind: SessionKind.OnlineClient or SessionKind.LanClient } ? PresenceStatus.Full
            : Quick.OwnsRoom && (code.Length > 0 || opens) ? PresenceStatus.QuickRoom
            : code.Length > 0 ? PresenceStatus.Hosting
            : PresenceStatus.Menu;
        if (status == PresenceStatus.QuickRoom) NetSession.I.Live()?.OpenToAll();
        OnlinePresence.I.MenuTick(new PresenceCard(
            status, GameSettings.Callsign, Profile.Level, MatchConfig.mapId, code, code.Length > 0 || opens ? CoopCheckpoint.PickFor(Map) : 0,
            CanHost: CoopUnlock.CanHost, Coop: MatchConfig.mode == MatchMode.Coop));
        if (status is PresenceStatus.InMatch or PresenceStatus.Full) OnlinePresence.I.AnswerAll(OnlinePresenceRules.AnswerFull);
    }

    /// <summary>The last session has gone, or takes too long.</summary>
    private static Func<bool> Closed()
    {
        var patience = Clock.RealTime + ClosingTime;
        return () => NetworkManager.Current is not { ShuttingDown: true } && NetSession.I.Live() is not { Busy: true } || Clock.RealTime >= patience;
    }

    /// <summary>On the page where he looks, else as news.</summary>
    internal static void Say(string line)
    {
        if (line.Length == 0) return;
        if (MenuScreen.Find<FindCoopScreen>() is { OnTop: true } page) page.Say(line);
        else if (!LoadingScreen.Visible) ConfirmDialog.News(line);
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
