namespace Quellor;

// Quick match, over the pages and the session that there are.
public sealed partial class FindCoop : IQuickSeat
{
    /// <summary>Seconds that the way to a host may take who sits in his lobby.</summary>
    private const double MeetsWithin = 12;

    public QuickMatch Quick { get; private set; } = null!;

    QuickMatchRules.Seeker IQuickSeat.Seeker =>
        new(OnlinePresence.Me, Device.AppVersion, VoiceChat.I.IsBlocked, static map => CheckpointUnlocks.Highest(MapCatalog.Get(map)));

    bool IQuickSeat.CanHost => CoopUnlock.CanHost;

    int IQuickSeat.Checkpoint => CoopCheckpoint.PickFor(Map);

    bool IQuickSeat.HasRoom => HasRoom;

    /// <summary>An own room with a code is open, or on its way: the last one may still have to close first, or has just done so.</summary>
    private static bool HasRoom =>
        OnHostPage && (NetworkManager.Current is { ShuttingDown: true } || NetSession.I.Live() is { Busy: true } or { Kind: SessionKind.OnlineHost } or { Status: NetSession.ClosingLine });

    /// <summary>On a page to which his lobby leads. Everybody picks a map after a match, and whoever has just taken back his points would begin the next one without them.</summary>
    private static bool GetsReady => MenuScreen.Find<MapPage>() is not null || MenuScreen.Find<PrestigePage>() is not null || MenuScreen.Find<CompanionPicker>() is not null;

    bool IQuickSeat.WaitsInRoom => RoomCode.Length > 0 && !Net.HasRemotePeers && !LoadingScreen.Visible && !IsOccupied && !GetsReady && Clock.RealTime >= _comesUntil
        && (RoomCode != _sent.Code || Clock.RealTime >= _sent.Until);

    /// <summary>What a player would host, for the page.</summary>
    public static string MapLine =>
        Map is { } map ? FindCoopRules.MapLine(map.displayName, map.tier, MapSlots.Difficulty(map.tier), CoopUnlock.CanHost ? CoopCheckpoint.PickFor(map) : 0) : "";

    public void QuickMatchTap()
    {
        if (Device.Profile.Network == NetworkReach.None && Quick.Phase != QuickMatchPhase.Searching) Say("NO CONNECTION");
        else if (!InSession || Quick.Phase != QuickMatchPhase.Idle) Quick.Tap();
    }

    private static bool IsIn => NetworkManager.Current is { IsConnectedClient: true };

    private static bool OnTheWay => NetSession.I.Live() is { Kind: SessionKind.OnlineClient };

    async Task<Answer<PresenceEntry[]>> IQuickSeat.Find()
    {
        var found = await Wait.For(this, OnlinePresence.I.Find(quickRooms: true), 20f);
        // A friend may have called meanwhile. On the way into another room, a yes to him would lead nowhere. Nor does anybody go there when the game is about to begin anew.
        return IsExpected || CloudSync.Restarts ? OnlineError.RequestTimedOut : found;
    }

    async Task<bool> IQuickSeat.Join(PresenceEntry room)
    {
        await Wait.Until(this, Closed());
        if (await Wait.For(this, NetSession.Ensure().JoinOnline(room.RoomCode), 80f))
        {
            // Anybody can open a room. Whether somebody hosts there shows only on the way in.
            var patience = Clock.RealTime + MeetsWithin;
            await Wait.Until(this, () => IsIn || !OnTheWay || Clock.RealTime >= patience);
        }

        // Below the lobby he wouldn't see what he is asked, and the rest of what he types would be pressed there.
        if (IsOccupied) await Wait.Until(this, static () => !IsOccupied || LoadingScreen.Visible);
        if (!IsIn)
        {
            // Also why he didn't get in: the page for joining would say it of a room that he has never asked for.
            if (NetSession.I is { Busy: false, Kind: SessionKind.None or SessionKind.OnlineClient } session) session.EndLobby();
            return false;
        }

        // The host has begun already, and takes him along. The keypad would lie over the loading screen.
        if (LoadingScreen.Visible)
        {
            MenuScreen.Find<PadKeypad>()?.Close();
            return true;
        }

        // The player may have gone elsewhere meanwhile. What he reads over the page on which he searches is no other way.
        if (MenuScreen.Top is MainMenu or JoinPage || MenuScreen.Find<FindCoopScreen>() is not null && MenuScreen.Top is not JoinRequestPopup)
        {
            MenuScreen.Find<FindCoopScreen>()?.Close();
            Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        }
        else NetSession.I!.EndLobby();
        return true;
    }

    void IQuickSeat.OpenRoom()
    {
        CoopCheckpoint.Reset();
        OpenHostPage();
        MenuScreen.SettleUnread();
    }

    async Task<bool> IQuickSeat.GiveUpRoom()
    {
        if (!await Wait.For(this, NetSession.I!.CloseIfEmpty(() => !IsExpected && ((IQuickSeat)this).WaitsInRoom), 20f)) return false;
        Object.Get<MainMenu>()!.ShowPage(MainMenu.Page.Hub);
        MenuScreen.Open<FindCoopScreen>();
        return true;
    }

    void IQuickSeat.SayOffline()
    {
        if (!ServiceQuestion.Ask(QuickMatchTap, page: MenuScreen.Find<FindCoopScreen>())) Say(OnlinePresence.I.HasNoService ? JoinRecovery.NoServiceLine : OnlinePresence.I.IsTooOld ? JoinRecovery.TooOldLine : "NO CONNECTION");
    }
}
