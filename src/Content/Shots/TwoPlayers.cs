namespace Quellor.Content;

/// <summary>A match of two for pictures, begun the way the menus do it. The other one plays headless in this process.</summary>
internal static class TwoPlayers
{
    public static Partner Begin(string map, Action? prepare = null)
    {
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        NetSession.Ensure().HostLan(NetSession.DefaultPort);
        var partner = new Partner();
        if (prepare is not null) partner.Do(prepare);
        partner.Link();
        partner.Do(static () =>
        {
            CoopOnline.LanAllowed = true;
            Scenes.LoadNow("MainMenu");
            NetSession.Ensure().JoinLan("host", NetSession.DefaultPort);
        });
        Partner.Play(0.2f);
        NetSession.I!.LoadMatch(map);
        for (var left = 600; left > 0 && partner.Get(() => Scenes.Active.Name) != map; left--) Partner.Step(1f / 60f);
        Partner.Play(1f);
        WaveDirector.I!.Enabled = false;
        return partner;
    }

    /// <summary>Sends their companions away, who would shoot or stand in the picture.</summary>
    public static void Only()
    {
        foreach (var companion in Scenes.FindAll<CompanionAI>()) companion.NetworkObject!.Despawn();
    }
}
