namespace Quellor.Game.Tests;

/// <summary>Brings a second player into this copy's session the way the menus do: a lobby first, then the map for both.</summary>
public static class Coop
{
    /// <summary>Both stand in the menu; this copy hosts.</summary>
    /// <param name="prepare">Defines, in the partner's copy, what the test has defined here.</param>
    public static Partner Lobby(Action? prepare = null)
    {
        Open();
        var partner = Guest(prepare);
        Partner.Play(0.2f);
        return partner;
    }

    /// <summary>Both are on the map, with all its objects.</summary>
    public static Partner Match(string scene, Action? prepare = null)
    {
        var partner = Lobby(prepare);
        NetSession.I!.LoadMatch(scene);
        for (var left = 600; left > 0 && partner.Get(() => Scenes.Active.Name) != scene; left--) Partner.Step(1f / 60f);
        Partner.Play(0.1f);
        return partner;
    }

    /// <summary>Waits until both see the map: before that, their keys and clicks count for nothing.</summary>
    public static void Uncover(Partner partner)
    {
        for (var left = 600; left > 0 && (LoadingScreen.Visible || partner.Get(static () => LoadingScreen.Visible)); left--) Partner.Step(1f / 60f);
        Assert.False(LoadingScreen.Visible);
    }

    /// <summary>This copy hosts, and plays alone until somebody joins.</summary>
    public static void MatchAlone(string scene)
    {
        Open();
        NetSession.I!.LoadMatch(scene);
        for (var left = 600; left > 0 && Scenes.Active.Name != scene; left--) Loop.Step(1f / 60f);
        Loop.StepFor(0.1f);
    }

    /// <summary>One more player, who has just pressed JOIN.</summary>
    public static Partner Guest(Action? prepare = null)
    {
        var guest = new Partner();
        if (prepare is not null) guest.Do(prepare);
        Join(guest);
        return guest;
    }

    /// <summary>The same, for one whose game has started already.</summary>
    public static void Join(Partner guest)
    {
        guest.Link();
        guest.Do(() =>
        {
            CoopOnline.LanAllowed = true;
            Scenes.LoadNow("MainMenu");
            NetSession.Ensure().JoinLan("192.168.1.5", NetSession.DefaultPort);
        });
    }

    /// <summary>Prepares a guest whom the host knows again when he comes back.</summary>
    public static void Ada() => Preferences.Set("quellor.coop.player", "Ada");

    private static void Open()
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
    }
}
