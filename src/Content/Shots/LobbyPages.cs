/*
 * Stages one lobby for two players and stops at four moments: the partner has joined, the partner
 * is ready, this side has joined the partner's lobby, this side is ready. What the partner does
 * goes through partner.Do, so that statics such as NetSession.I and LobbyPresence mean the
 * partner's there and this side's elsewhere.
 */
namespace Quellor.Content;

/// <summary>A lobby with two players in it, as each of them sees it.</summary>
public sealed class LobbyPages : Shot
{
    public override string Name => "lobby";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        // A manager that already exists is kept. The cast to LocalTransport further down relies on
        // its transport being of that type.
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        Profile.AddXP(23_900);
        // Both have to be in the same scene.
        Scenes.LoadNow("MainMenu");
        Run(0.5f);
        var menu = Scenes.FindFirst<MainMenu>()!;
        menu.ShowPage(MainMenu.Page.Host);
        Run(1f);
        using var partner = new Partner();
        partner.Do(static () =>
        {
            Loop.Start("");
            GameSettings.SetCallsign("NIGHT OWL");
            Profile.AddXP(260_000);
            CompanionRoster.AssignSlot(0, CompanionKind.Marksman);
        });
        TwoPlayers.Join(partner);
        Partner.Play(1.5f);
        yield return "waits";
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(0.5f);
        yield return "ready";

        // Now the other one hosts.
        partner.Do(static () => NetSession.I!.EndLobby());
        menu.ShowPage(MainMenu.Page.Join);
        Partner.Play(1f);
        // The partner must host before its Accept becomes this side's Door, and JoinLan comes
        // after both.
        partner.Do(static () => NetSession.I!.HostLan(NetSession.DefaultPort));
        ((LocalTransport)NetworkManager.Current!.Transport).Door = partner.Get(static () => (Func<Action<int, byte[], int>, Action<int, byte[], int>?>)((LocalTransport)NetworkManager.Current!.Transport).Accept);
        NetSession.I!.JoinLan("host", NetSession.DefaultPort);
        Partner.Play(1.5f);
        yield return "joined";
        LobbyPresence.LocalReady = true;
        Partner.Play(0.5f);
        yield return "joined-ready";
    }
}
