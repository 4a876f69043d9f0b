/*
 * Play drives the real menu pages with simulated input and yields a name at each moment that is
 * ready for a picture; nothing moves on until the next name is asked for. Build is empty because
 * Play loads the main menu scene itself. The order matters: XP is only ever added, and Lobby comes
 * last because it needs that scene and the network manager Play has put in place. In Lobby a
 * Partner stands for the second player, and code passed to his Do works on his own state, though
 * it uses the same static names.
 */
namespace Quellor.Content;

/// <summary>Whom players take along and what they wear, on the pages where they choose it.</summary>
public sealed class Squad : Shot
{
    public override string Name => "squad";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() { }

    public override IEnumerable<string> Play()
    {
        foreach (var strip in CompanionStrips.Take()) yield return strip;
        // A veteran, who has bought cards while they were sold.
        Preferences.Set("zorvik.prestige.v1", "PW4|120|100|0|0|0.0.0.6.4.2.0.0.0|EX1:12.4.0.0.31.7.20.9.5.0.0.0.0.3");
        // A manager that is already there is kept. Lobby casts its Transport to LocalTransport, so
        // an existing one has to use that too.
        _ = NetworkManager.Current ?? new NetworkManager(new LocalTransport());
        // Both players of a lobby have to be in the same scene.
        Scenes.LoadNow("MainMenu");
        Run(0.5f);
        // One place, then two, then three.
        foreach (var (rank, who) in ((int, int)[])[(12, 1), (40, 3), (80, 5)])
        {
            // Adds just what is missing for the rank. The ranks must rise from round to round,
            // since a profile with more XP than needed gets 0 and keeps its higher rank.
            Profile.AddXP(Math.Max(0, Profile.XpForRank(rank) - Profile.XP));
            var page = MenuScreen.Open<CompanionsPage>();
            Look(CompanionDefs.All[who]);
            yield return $"page-rank{rank}";
            if (rank == 12)
            {
                InputDevices.Tap("key/p");
                Run(2.6f);
                yield return "preview";
            }

            if (rank == 40)
            {
                Look(CompanionDefs.Wren);
                InputDevices.Tap("key/enter");
                Run(0.6f);
                yield return "replace";
                InputDevices.Tap("key/escape");
                Run(0.4f);
            }

            page.Close();
        }

        MenuScreen.Open<CompanionPicker>();
        Run(0.6f);
        yield return "picker";
        // The picker was not kept in a variable, so whatever page is on top gets closed; nothing
        // else may be opened over it before this.
        MenuScreen.Top!.Close();
        MenuScreen.Open<ExclusiveScreen>();
        Run(0.6f);
        yield return "exclusive";
        MenuScreen.Top!.Close();
        var wardrobe = MenuScreen.Open<OutfitsPage>();
        foreach (var outfit in OutfitDefs.All)
        {
            Run(0.4f);
            // The entry is found by its object's name, which has to equal the outfit's
            // displayName. The wait before it lets the page build its entries in the first round.
            UiEvents.Select(Scenes.FindObject(outfit.displayName));
            Run(1.4f);
            yield return $"outfit-{outfit.key}";
        }

        wardrobe.Close();
        foreach (var moment in Lobby()) yield return moment;
    }

    /// <summary>Alone, and with a partner who isn't ready and then is; first as the host, then as his guest.</summary>
    private static IEnumerable<string> Lobby()
    {
        var menu = Scenes.FindFirst<MainMenu>()!;
        menu.ShowPage(MainMenu.Page.Host);
        Run(2f);
        yield return "lobby-alone";
        // Disposed when the sequence ends, or when its reader stops early.
        using var partner = new Partner();
        partner.Do(static () =>
        {
            Loop.Start("");
            GameSettings.SetCallsign("NIGHT OWL");
            Profile.AddXP(260_000);
            LiveRuz.D.achievements.title = "GLASS RUNNER";
            CompanionRoster.AssignSlot(0, CompanionKind.Harrier);
            PlayerOutfits.Select(OutfitDefs.Founder);
        });
        // Callsign, XP, title, companion and outfit are set before he joins, so the lobby has them
        // from the start.
        TwoPlayers.Join(partner);
        Partner.Play(4f);
        yield return "lobby-waits";
        partner.Do(static () => LobbyPresence.LocalReady = true);
        Partner.Play(0.5f);
        yield return "lobby-ready";

        // Now the other one hosts.
        partner.Do(static () => NetSession.I!.EndLobby());
        // The partner's lobby ends before this side turns to the join page, and he hosts only
        // after that.
        menu.ShowPage(MainMenu.Page.Join);
        Partner.Play(1f);
        partner.Do(static () => NetSession.I!.HostLan(NetSession.DefaultPort));
        ((LocalTransport)NetworkManager.Current!.Transport).Door = partner.Get(static () => (Func<Action<int, byte[], int>, Action<int, byte[], int>?>)((LocalTransport)NetworkManager.Current!.Transport).Accept);
        // The Door set above leads to the partner's Accept, so it must be set after he hosts and
        // before this call.
        NetSession.I!.JoinLan("host", NetSession.DefaultPort);
        Partner.Play(4f);
        yield return "lobby-joined";
        LobbyPresence.LocalReady = true;
        Partner.Play(0.5f);
        yield return "lobby-joined-ready";
    }

    /// <summary>As keys do.</summary>
    private static void Look(CompanionDef who)
    {
        // The wait comes first because the page may only just have been opened, and its entry must
        // exist to be selected.
        Run(0.4f);
        UiEvents.Select(Scenes.FindObject(who.displayName));
        Run(1.2f);
    }
}
