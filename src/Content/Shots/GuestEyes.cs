/*
 * Plays a match through a guest's eyes and yields a picture name at each stage, while a host runs
 * beside it in the same process. Code inside host.Do acts on the host's session, and everything
 * outside it on the guest's. The order matters: the host must be listening before the guest's
 * transport is given its door, and the guest must have a player before the fight begins. Time
 * passes for the match through Partner.Play and Partner.Step.
 */
namespace Quellor.Content;

/// <summary>A match as its guest sees it, from the lobby to the end. The host plays headless in this process, and what happens is his doing.</summary>
public sealed class GuestEyes : Shot
{
    /// <summary>
    /// Goes through ApplyDamage to bring a player down; the pictures of the dead use Kill
    /// afterwards.
    /// </summary>
    private static readonly DamageInfo Heavy = new() { amount = 900f, attackerTeam = Team.Enemies };

    public override string Name => "guest-eyes";

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        GameSettings.SetCallsign("ZOE");
        CinematicDirector.Boot();
        MatchCuts.Boot();
        using var host = new Partner();
        host.Do(static () =>
        {
            Loop.Start("");
            GameSettings.SetCallsign("ANN");
            _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
            CoopOnline.LanAllowed = true;
            Scenes.LoadNow("MainMenu");
            NetSession.Ensure().HostLan(NetSession.DefaultPort);
        });
        // Door is the accept method of the host's own transport, so the guest connects by a direct
        // call. It can only be fetched once the host has made its manager.
        var line = new LocalTransport
        {
            Door = host.Get(static () => (Func<Action<int, byte[], int>, Action<int, byte[], int>?>)((LocalTransport)NetworkManager.Current!.Transport).Accept), DisconnectTimeout = 12f,
        };
        _ = new NetworkManager(line);
        CoopOnline.LanAllowed = true;
        Scenes.LoadNow("MainMenu");
        Partner.Play(0.5f);
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Join);
        NetSession.Ensure().JoinLan("192.168.1.5", NetSession.DefaultPort);
        Partner.Play(2f);
        yield return "lobby";
        host.Do(static () => NetSession.I!.LoadMatch("Zirodidez"));
        Arrive();
        Partner.Play(1.5f);
        yield return "arrives";
        foreach (var name in Fight(host)) yield return name;

        // The line gives up after 12 s. At 6 s the picture shows only silence; at 6 + 8 = 14 s the
        // connection is lost.
        line.Cut = true;
        Partner.Play(6f);
        yield return "silence";
        Partner.Play(8f);
        yield return "lost";
        // The line must carry again before the click, or the attempt to return would go into the
        // same silence.
        line.Cut = false;
        Scenes.FindObject("Yes")!.Get<UiButton>()!.Click();
        Arrive();
        Partner.Play(2.5f);
        yield return "again";
        host.Do(static () =>
        {
            // The host dies too, so nobody is left and the match can end in its report.
            foreach (var player in GameSession.I!.players) player.health!.Kill(default);
        });
        Partner.Play(9f);
        yield return "report";
        host.Do(static () => GameSession.I!.Leave());
        Partner.Play(1f);
        yield return "host-left";
    }

    private static IEnumerable<string> Fight(Partner host)
    {
        host.Do(static () => WaveDirector.I!.StartWave(5));
        Partner.Play(10f);
        host.Do(static () =>
        {
            // Index 1 is the guest in the host's list; the host is put 4 before him so that his
            // fall is in view.
            var guest = GameSession.I!.players[1].Transform;
            PlayerCombat.Local!.motor!.Teleport(guest.Position + guest.Forward * 4f, 0f);
            PlayerCombat.Local.health!.ApplyDamage(Heavy);
        });
        Partner.Play(1.2f);
        yield return "host-down";
        host.Do(static () => PlayerCombat.Local!.health!.Kill(default));
        Partner.Play(1.5f);
        yield return "host-dead";
        Clear();
        Partner.Play(14f);
        host.Do(static () => GameSession.I!.SetPaused(true));
        Partner.Play(1.5f);
        yield return "reward";
        // The guest pauses on his own side while the host is paused already, and each side lifts
        // its own pause below.
        GameSession.I!.SetPaused(true);
        Partner.Play(0.8f);
        yield return "pause";
        GameSession.I.SetPaused(false);
        host.Do(static () =>
        {
            GameSession.I!.SetPaused(false);
            WaveDirector.I!.StartWave(6);
            GameSession.I.players[1].health!.ApplyDamage(Heavy);
        });
        Partner.Play(1.5f);
        yield return "down";
        host.Do(static () => GameSession.I!.players[1].health!.Kill(default));
        Partner.Play(6f);
        yield return "dead";
        Clear();
        Partner.Play(6f);
        yield return "back";

        // Enemies go before the wave is completed, so that none is left to fight in the pause that
        // follows.
        void Clear() => host.Do(static () =>
        {
            EnemyPool.DespawnAll();
            WaveDirector.I!.CompleteWave();
        });
    }

    private static void Arrive()
    {
        // Steps until the guest has a player, for at most 900 steps of 1/60 s, which is 15 s;
        // after that the script goes on without one.
        for (var left = 900; left > 0 && !PlayerCombat.Local.Exists(); left--) Partner.Step(1f / 60f);
    }
}
