namespace Quellor;

/// <summary>Every way out of a session that the player chooses.</summary>
public sealed partial class NetSession
{
    /// <summary>The reason that clients are given when the host leaves. When the run is saved, the wave at which it goes on follows.</summary>
    public const string ReasonHostEnded = "host_ended";

    /// <summary>Seconds without a body after which any touch asks: the glass has no key for it, and before that it is mere impatience.</summary>
    private const double TouchAsksAfter = 10;

    private double? _bodilessSince;

    /// <summary>Ends the session here, for a host also for its partners, and shows the menu.</summary>
    public void LeaveToMenu(string menuScene)
    {
        ForgetRecentRoom();
        _knock = null;
        Leaving = true;
        EndForPartners();
        DropSession("leave");
        Status = "";
        TimeScale.ReleaseAll();
        // The host may have called him to the next map already.
        Scenes.Stay();
        Scenes.Load(menuScene);
    }

    /// <summary>Those who play at this host learn that he has ended the match, and where it goes on another day.</summary>
    private static void EndForPartners()
    {
        if (!Net.IsRunning || !Net.IsServer) return;
        var saved = RunSaveRuntime.I.Live()?.ResumesAt ?? 0;
        var reason = saved > 0 ? $"{ReasonHostEnded}:{Numbers.Of(saved)}" : ReasonHostEnded;
        foreach (var client in NetworkManager.Current!.ConnectedClients.ToArray())
            if (client != 0) NetworkManager.Current.Disconnect(client, reason);
    }

    /// <summary>The same when he closes his game, once the run is saved with all who are in it.</summary>
    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void JoinFrame() => Loop.On(FramePhase.Quit, "Session", static () =>
    {
        if (GameSession.I.Live() is { IsDecided: false }) EndForPartners();
    }, -1);

    /// <summary>Backs out of the co-op lobby, in the menu.</summary>
    public void EndLobby()
    {
        // The host may have called him to the map in this very frame.
        if (JoinedRoom(Kind)) Scenes.Stay();
        ForgetRecentRoom();
        _knock = null;
        Leaving = true;
        DropSession("end_lobby");
        Status = "";
        StatusChanged.Raise("");
    }

    /// <summary>The pause menu needs the match and a body in it. A guest has both from his host, who may take them away again, or never let him in.</summary>
    private void WayOutTick()
    {
        if (!JoinedRoom(Kind) || !InMatch || MenuScreen.HasHands || GameSession.I.Live() is { IsGameOver: true } || (GameSession.I.Exists() && PlayerCombat.Local.Exists()))
        {
            _bodilessSince = null;
            return;
        }

        _bodilessSince ??= Clock.RealTime;
        var touched = TouchScreen.Fingers.Count > 0 && Clock.RealTime - _bodilessSince > TouchAsksAfter;
        if (!touched && !Keyboard.Pressed("escape") && !Gamepad.Pressed("start")) return;
        GameSession.LockCursor(false);
        ConfirmDialog.Ask("LEAVE THE MATCH?", "XP IS KEPT", "LEAVE", "CANCEL", () => LeaveToMenu(MenuScene), static () => GameSession.LockCursor(true), danger: true);
    }

    /// <summary>Ends the session without a word to the player. Older operations that still run find themselves stale.</summary>
    private void DropSession(string why)
    {
        NetStopDiag.Ours(why);
        LanDiscovery.EndHosting();
        ForgetRefused();
        ForgetRoom();
        _lobbyGen++;
        Kind = SessionKind.None;
        JoinCode = "";
        Busy = _clientConnected = BringsPartner = false;
        ClearLobbyInfo();
        NetworkManager.Current?.Shutdown();
    }
}
