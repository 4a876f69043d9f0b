namespace Quellor;

/// <summary>The way between the players breaks while both still play.</summary>
public sealed partial class NetSession
{
    /// <summary>The relay no longer answers: the host plays on alone, and the room's code leads nowhere. When it answers again, a partner can come back.</summary>
    public bool RelayLost { get; private set; }

    private double _relayLostAt;

    private void RelayLossTick()
    {
        if (Kind != SessionKind.OnlineHost || Leaving || _link is not RelayLink link) return;
        if (link.IsLost == RelayLost)
        {
            if (RelayLost) GiveUpLobby(link);
            return;
        }

        (RelayLost, _relayLostAt) = (link.IsLost, Clock.RealTime);
        Log.Info($"{Diag}ev={(RelayLost ? "RELAY_LOST" : "RELAY_BACK")}");
        if (!InMatch) SetStatus(RelayLost ? CoopOnline.FailedLine : OnlineLine(link.Invite));
        // A match that began meanwhile couldn't open the room.
        if (!RelayLost && GameSession.I.Live() is not { IsGameOver: true }) UnlockRoomForNewMatch();
        if (!RelayLost || !InMatch) return;
        var alone = true;
        // Only now, as it has just happened: whoever comes back later is none of these.
        foreach (var client in NetworkManager.Current!.ConnectedClients.ToArray())
        {
            if (client == 0) continue;
            alone = false;
            NetworkManager.Current.Disconnect(client);
        }

        if (alone) GameSession.I.Live()?.TellPlayingSolo();
    }

    /// <summary>A lobby to which no way leads any more makes room for another, on the own network if need be. Until then its code may come alive again.</summary>
    private void GiveUpLobby(RelayLink link)
    {
        if (InMatch || LoadingScreen.Visible || Net.HasRemotePeers || !link.IsRefused && Clock.RealTime - _relayLostAt < LongestSilenceMs / 1000.0) return;
        DropSession("relay_lost");
        SetStatus(ClosingLine);
    }

    /// <summary>A guest without his host may go back to the same match, for as long as it is there.</summary>
    /// <param name="code">Of the room, or the host's address.</param>
    /// <param name="room">Of that match, if he was still in it.</param>
    private void OfferRejoin(string code, Room? room)
    {
        var (shown, goesBack, online) = (_lobbyGen, false, _link is RelayLink);
        ConfirmDialog.Ask(LostTitle, online ? $"ROOM {code}  ·  XP EARNED IS KEPT" : XpKept, JoinRecovery.RejoinButton, MenuButton, () =>
        {
            (_pendingRejoin, goesBack) = (code, true);
            LeaveToMenu(MenuScene);
        }, () => LeaveToMenu(MenuScene), danger: false);
        MenuScreen.SettleUnread();
        if (online) CheckHost(code, room, shown, () => goesBack);
    }

    /// <summary>
    /// Is there a match to go back to? A host who has only lost his line is still in his room for a while, and when the room is gone, the relay may still hear
    /// him. Only who is nowhere has left.
    /// </summary>
    private async void CheckHost(string code, Room? room, int shown, Func<bool> goesBack)
    {
        var read = room is null ? OnlineError.LobbyNotFound : await Wait.For(this, HostIn(room), CleanUpPatience);
        var (inRoom, relay) = (read, KeptRelayFor(code));
        if (read == OnlineError.LobbyNotFound && relay is not null) read = (await Wait.For(this, Meeting.Relay.Probe(relay), 8f)).Error;
        Log.Info($"{Diag}ev=ROOM_CHECK read={Named(inRoom)} relay={NetDiag.Flag(relay is not null)} probe={(inRoom == read ? "-" : Named(read))}");
        // Who goes back may be in it anew by now.
        if (room is not null && !goesBack()) LeaveQuietly(room);
        if (read is not (OnlineError.LobbyNotFound or OnlineError.LobbyLocked or OnlineError.RelayGone) || _lobbyGen != shown || !InMatch || !ConfirmDialog.IsOpen) return;
        ConfirmDialog.CloseAll();
        ShowNotice("HOST LEFT THE MATCH");

        static string Named(OnlineError found) => found == OnlineError.None ? "Open" : $"{found}";
    }

    /// <summary>None when he is in his room and lets people in; else why not, or that nobody knows.</summary>
    private async Task<OnlineError> HostIn(Room known)
    {
        var now = await Wait.For(this, Meeting.Rooms.Read(known.Id), CleanUpPatience);
        if (!now.Ok) return now.Error;
        return now.Value.Locked ? OnlineError.LobbyLocked : Array.Exists(now.Value.Members, one => one.Player == known.Host) ? OnlineError.None : OnlineError.LobbyNotFound;
    }
}
