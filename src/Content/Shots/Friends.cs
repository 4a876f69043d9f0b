/*
 * Goes through the co-op finder with no service, with an empty simulated one, and with seven other
 * players in it, then hosts a room that a partner joins by code. Tabs makes the pictures of the
 * finder, Wait runs both sides until a connection step is done. The services in each half must
 * share one simulated world, or the players don't find each other. The friends, requests and
 * listed rooms used later come from the loop over Others.
 */
using Quellor.Contract;

namespace Quellor.Content;

/// <summary>Where partners are found: empty, full and without a service, with everything that can come over it.</summary>
public sealed class Friends : Shot
{
    /// <summary>
    /// Rank also makes the player id, as in "player41", so no two may be equal. The empty name and
    /// the fourteen Ws try the narrowest and the widest a row has to hold.
    /// </summary>
    private static readonly (string Name, int Rank, PresenceStatus Status, string Map, int Wave, string Doing)[] Others =
    [
        ("RAVEN",          41, PresenceStatus.Hosting,   "zirodidez", 0,  "IN CO-OP LOBBY"),
        ("NIGHT-OWL 7",    12, PresenceStatus.QuickRoom, "panefall",  0,  "IN CO-OP LOBBY"),
        ("",               3,  PresenceStatus.Menu,      "",          0,  "IN MENU"),
        ("WWWWWWWWWWWWWW", 96, PresenceStatus.Menu,      "",          0,  "IN MENU"),
        ("MAPLE",          22, PresenceStatus.Full,      "redline",   0,  "IN CO-OP LOBBY"),
        ("SIX.TWO",        57, PresenceStatus.InMatch,   "emberloft", 43, "PLAYING CO-OP · EMBERLOFT WAVE 43"),
        ("DUNE_FOX",       8,  PresenceStatus.InMatch,   "zirodidez", 4,  "PLAYING SOLO · ZIRODIDEZ WAVE 4"),
    ];

    public override string Name => "friends";

    public override int Width => 1920;

    public override int Height => 1080;

    public override void Build() => new MenuScene().Build();

    public override IEnumerable<string> Play()
    {
        GameSettings.SetCallsign("KESTREL");
        // Adds just what is missing to rank 17, whatever the profile had before.
        Profile.AddXP(Profile.XpForRank(17) - Profile.XP);
        Run(1f);
        foreach (var tab in Tabs("offline", "online", "friends", "code")) yield return tab;

        var world = new SimulatedWorld();
        Online.Use(SimulatedServices.Make(world, "ann", new SimulatedLine()));
        Scenes.LoadNow(Name);
        // These two may date from the time without a service, so they go once the new one is in
        // use.
        SocialFriends.I.Object.DestroyNow();
        OnlinePresence.I.Object.DestroyNow();
        Run(2f);
        foreach (var tab in Tabs("empty", "online", "friends", "code")) yield return tab;

        var line = new SimulatedLine();
        foreach (var (name, rank, status, map, wave, doing) in Others)
        {
            var one = SimulatedServices.Make(world, $"player{rank}", line);
            // Only rank 3 can't host, and only wave 43 counts as co-op.
            var card = new PresenceCard(status, name, rank, map, "ABC234", Wave: wave, CanHost: rank >= 5, Coop: wave > 10);
            one.Rooms.Create(new NewRoom(4, false, OnlinePresenceRules.Write(card, false, Device.AppVersion)));
            one.Accounts.Rename(SocialFriendsRules.NameBase(name));
            one.Friends.Show(status != PresenceStatus.Full, SocialFriendsRules.Write(new PresenceActivity(name, rank, doing, wave > 0)));
            one.Friends.Add("ann");
        }

        Run(3f);
        // The first request is left open, so that the page shows friends and a request together.
        // Copied, as accepting may shorten the list.
        foreach (var person in SocialFriends.I.IncomingRequests.Skip(1).ToArray()) SocialFriends.I.Accept(person.PlayerId, static (_, _) => { });
        Run(3f);
        foreach (var tab in Tabs("full", "friends", "code", "online")) yield return tab;
        MenuScreen.Open<FindCoopScreen>();
        Run(1f);
        // Needs at least one listed room, which is why the others create theirs seconds earlier.
        FindCoop.I!.AskTap(OnlinePresence.I.Listed[0]);
        Run(4f);
        yield return "asking";
        FriendMenuPopup.Show(SocialFriends.I.Friends[0], static (_, _) => { });
        Run(0.5f);
        yield return "friend-menu";
        MenuScreen.Find<FriendMenuPopup>()!.Close();
        JoinRequestPopup.Show("JOIN REQUEST", 41, "RAVEN", OnlinePresenceRules.PopupLine("Zirodidez", 20), 30f, static () => { }, static () => { });
        Run(9f);
        yield return "join-request";
        MenuScreen.Find<JoinRequestPopup>()!.Close();
        MenuScreen.Find<FindCoopScreen>()!.Close();

        // Somebody joins by code, and can be talked to.
        _ = new NetworkManager(new LocalTransport());
        // A new world for the second half; the partner enters it through Shared.
        Online.Use(SimulatedServices.Make(SimulatedWorld.Begin(), "ann", new SimulatedLine()));
        Scenes.LoadNow("MainMenu");
        Scenes.FindFirst<MainMenu>()!.ShowPage(MainMenu.Page.Host);
        Wait(static () => HostPage.Hosting);
        using var partner = new Partner();
        partner.Link();
        // Read before Do, because inside it NetSession is used for the partner's side.
        var code = NetSession.I!.HostRoomCode;
        partner.Do(() =>
        {
            Online.Use(SimulatedServices.Make(SimulatedWorld.Shared, "bo", new SimulatedLine()));
            Scenes.LoadNow("MainMenu");
            // Not awaited: the Wait below steps both sides until the partner's voice id is known.
            _ = NetSession.Ensure().JoinOnline(code);
        });
        Wait(static () => VoiceChat.PartnerId.Length > 0);
        PauseMenu.Create(new SceneObject("Session").Transform).Show(PauseMenu.Role.Host, "CO-OP  ·  ZIRODIDEZ  ·  WAVE 7", frozen: false);
        Partner.Play(0.6f);
        yield return "talking";
    }

    /// <summary>Addresses are looked up beside the game.</summary>
    private static void Wait(Func<bool> done)
    {
        // At most 400 rounds, some 13 seconds of play. It returns without a word if the time runs
        // out. The short sleep gives work outside the game's steps a chance to finish.
        for (var left = 400; left > 0 && !done(); left--)
        {
            Thread.Sleep(2);
            Partner.Step(1f / 30f);
        }
    }

    /// <summary>
    /// The tab names only label the pictures. Which tab is up depends on where the page opens and
    /// on the taps of E, so their order must follow the page's.
    /// </summary>
    private static IEnumerable<string> Tabs(string state, params string[] tabs)
    {
        var page = MenuScreen.Open<FindCoopScreen>();
        foreach (var tab in tabs)
        {
            Run(1.2f);
            yield return $"{state}-{tab}";
            InputDevices.Tap("key/e");
        }

        Run(0.3f);
        page.Close();
        Run(0.3f);
    }
}
