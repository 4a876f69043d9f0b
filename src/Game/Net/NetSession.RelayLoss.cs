namespace Quellor;

/// <summary>The way between the players breaks while both still play.</summary>
public sealed partial class NetSession
{
    /// <summary>The relay no longer answers: the host plays on alone, and the room's code leads nowhere. When it answers again, a partner can come back.</summary>
    public bool RelayLost { get; private set; }

    private void RelayLossTick()
    {
        if (Kind != SessionKind.OnlineHost || Leaving || _link is not RelayLink link || link.IsLost == RelayLost) return;
        RelayLost = link.IsLost;
        Log.Info($"{Diag}ev={(RelayLost ? "RELAY_LOST" : "RELAY_BACK")}");
        if (!RelayLost || !InMatch) return;
        var alone = true;
        // Only now, as it has just happened: whoever comes back later is none of these.
        foreach (var client in NetworkManager.Current!.ConnectedClients.ToArray())
        {
            if (client == 0) continue;
            alone = false;
            NetworkManager.Current.Disconnect(client);
        }

        if (alone) PlayerHud.Local.Live()?.ShowBanner(LostTitle, "Playing solo. Your companions take over.", 4f);
    }

    /// <summary>A guest without his host may go back to the same match, for as long as it is there.</summary>
    private void OfferRejoin(string code)
    {
        var (relay, shown) = (KeptRelayFor(code), _lobbyGen);
        ConfirmDialog.Ask(LostTitle, $"ROOM {code}  ·  XP EARNED IS KEPT", JoinRecovery.RejoinButton, MenuButton, () =>
        {
            _pendingRejoin = code;
            LeaveToMenu(MenuScene);
        }, () => LeaveToMenu(MenuScene), danger: false);
        if (relay is not null) CheckHost(relay, shown);
    }

    /// <summary>Has the host gone for good? Then there is nothing to rejoin.</summary>
    private async void CheckHost(string relay, int shown)
    {
        var there = await Wait.For(this, Online.Relay.Probe(relay), 8f);
        if (there.Error != OnlineError.RelayGone || _lobbyGen != shown || !InMatch || !ConfirmDialog.IsOpen) return;
        ConfirmDialog.CloseAll();
        ShowNotice("HOST LEFT THE MATCH");
    }
}
