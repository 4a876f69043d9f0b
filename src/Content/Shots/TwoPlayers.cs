namespace Quellor.Content;

/// <summary>A match of two, begun the way the menus do it. The other one plays headless in this process.</summary>
internal static class TwoPlayers
{
    /// <summary>For pictures: no waves come.</summary>
    public static Partner Begin(string map, Action? prepare = null)
    {
        var partner = Match(map, prepare);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        return partner;
    }

    /// <summary>Both are on the map.</summary>
    public static Partner Match(string map, Action? prepare = null)
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        var partner = new Partner();
        // As his program does it: not all maps are there before.
        partner.Do(static () => Loop.Start(""));
        if (prepare is not null) partner.Do(prepare);
        Join(partner);
        Partner.Play(0.2f);
        NetSession.I!.LoadMatch(map);
        for (var left = 600; left > 0 && partner.Get(() => Scenes.Active.Name) != map; left--) Partner.Step(1f / 60f);
        return partner;
    }

    /// <summary>He presses JOIN in his menu, also when he has been here before.</summary>
    public static void Join(Partner partner)
    {
        partner.Link();
        partner.Do(static () =>
        {
            CoopOnline.LanAllowed = true;
            if (Scenes.Active.Name != "MainMenu") Scenes.LoadNow("MainMenu");
            NetSession.Ensure().JoinLan("host", NetSession.DefaultPort);
        });
    }

    /// <summary>Sends their companions away, who would shoot or stand in the picture.</summary>
    public static void Only()
    {
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
    }
}
