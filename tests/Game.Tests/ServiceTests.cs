/*
 * Checks the online services against a simulated world and line, the rules by which a service's
 * certificate is taken for its identity, and what the player is asked when his data is deleted.
 * The room test makes one set of services for each player over a shared world, and Get steps the
 * game loop until an answer is due. The certificate tests make their certificates in memory and
 * hand ServiceIdentity the policy errors themselves, so they need no connection. The deletion
 * tests move between scenes and know the question by its text. Services, scenes and the partner's
 * copy have to be set up before the loop is stepped.
 */
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Quellor.Contract;

namespace Quellor.Game.Tests;

public sealed class ServiceTests : GameTest
{
    /// <summary>
    /// A default Answer must read as a request that timed out, so that a call without an answer
    /// can't pass for a success, and Value throws rather than hand out an empty room. The last
    /// assert pins the form of a refusal in JSON: the property in lower case, the error by its name
    /// and not by its number.
    /// </summary>
    [Fact]
    public void No_answer_is_a_refusal_of_its_own()
    {
        Answer<Room> none = default;
        Assert.Equal((false, OnlineError.RequestTimedOut), (none.Ok, none.Error));
        Assert.Throws<InvalidOperationException>(() => none.Value);
        Assert.Equal("""{"error":"LobbyFull"}""", JsonSerializer.Serialize(new Refusal(OnlineError.LobbyFull), JsonSerializerOptions.Web));
    }

    /// <summary>
    /// Two errors count as transient and two as offline, while a missing, a full and a locked lobby
    /// each keep a cause of their own. TooOld has none and comes out as Other.
    /// </summary>
    [Theory]
    [InlineData(OnlineError.RequestTimedOut, JoinFail.Transient)]
    [InlineData(OnlineError.ServiceUnavailable, JoinFail.Transient)]
    [InlineData(OnlineError.NoService, JoinFail.Offline)]
    [InlineData(OnlineError.NetworkError, JoinFail.Offline)]
    [InlineData(OnlineError.LobbyNotFound, JoinFail.NotFound)]
    [InlineData(OnlineError.LobbyFull, JoinFail.Full)]
    [InlineData(OnlineError.LobbyLocked, JoinFail.Locked)]
    [InlineData(OnlineError.TooOld, JoinFail.Other)]
    public void A_failed_join_is_told_by_its_cause(OnlineError error, JoinFail cause) => Assert.Equal(cause, JoinRecovery.Classify(error));

    /// <summary>
    /// One room's life in a fixed order, where each step needs the state that the one before has
    /// left: ann and bo fill it, cy is refused, ann locks it and leaves, bo inherits it and leaves
    /// too.
    /// </summary>
    [Fact]
    public void Players_meet_in_a_room_that_only_its_host_rules()
    {
        var world = new SimulatedWorld();
        // All three players share this line. Its half second has to lie between the two waits in
        // Get: still open after 0.4 seconds, there after 1.6.
        var line = new SimulatedLine { Delay = 0.5f };
        var (host, friend, stranger) = (Rooms(world, "ann", line), Rooms(world, "bo", line), Rooms(world, "cy", line));
        // Two places, so that ann and bo fill it. Inside is for members: bo gets it with his join,
        // while cy reads null in its place.
        var room = Get(host.Create(new NewRoom(2, Private: true, new() { ["k"] = "1" }, Inside: new() { ["net"] = "relay" }))).Value;
        var heard = new List<string>();
        // Notes who is in the room each time the host is told of a change. The bare Listener only
        // gives the subscription an owner. In the end exactly one entry is expected, so neither
        // ann's own creation nor cy's refused join may bring another.
        host.Changed.Listen(new SceneObject("Host").Add<Listener>(), now => heard.Add(string.Join(" ", now.Members.Select(one => one.Player))));

        // The code is handed over in small letters and with blanks around it, as somebody might
        // type it, and must lead to the same room.
        var joined = Get(friend.Join($" {room.Code!.ToLowerInvariant()} ")).Value;
        Assert.Equal("relay", joined.Inside!["net"]);
        Assert.Equal(OnlineError.LobbyFull, Get(stranger.Join(room.Code)).Error);
        Assert.Equal(["ann bo"], heard);
        // Whoever isn't a member can read the room by its id, but gets neither its code nor what
        // is inside.
        Assert.Equal((null, null), (Get(stranger.Read(room.Id)).Value.Code, Get(stranger.Read(room.Id)).Value.Inside));
        Assert.Empty(Get(stranger.Find("1")).Value);
        // Bo is a member but not the host, so he may neither lock the room nor put ann out. To
        // take himself out is allowed, as he does at the end.
        Assert.Equal(OnlineError.Forbidden, Get(friend.Change(room.Id, new RoomChange(Locked: true))).Error);
        Assert.Equal(OnlineError.Forbidden, Get(friend.Remove(room.Id, "ann")).Error);

        // The lock has to come before ann leaves, since only the host may set it. It then holds
        // for her as well: one of two places is free, and she still gets LobbyLocked.
        Assert.True(Get(host.Change(room.Id, new RoomChange(Locked: true))).Ok);
        Assert.True(Get(host.Remove(room.Id, "ann")).Ok);
        Assert.Equal(OnlineError.LobbyLocked, Get(host.Join(room.Code)).Error);
        // Bo never left, so the lock doesn't stop him from joining once more. The answer also
        // shows that the room passed to him when ann went.
        Assert.Equal("bo", Get(friend.Join(room.Code)).Value.Host);
        // With its last member the room itself is gone, and even bo can't read it by its id any
        // more.
        Assert.True(Get(friend.Remove(room.Id, "bo")).Ok);
        Assert.Equal(OnlineError.LobbyNotFound, Get(friend.Read(room.Id)).Error);
    }

    /// <summary>The last one closes before its answer, which then shows nothing, neither there nor on the page that is opened next.</summary>
    [Fact]
    public void A_page_says_what_became_of_its_question()
    {
        // The counter is static and would keep what an earlier run in the same process has
        // counted.
        CardsPage.Answers = 0;
        var line = new SimulatedLine();
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", line));
        // Each row gives the line's delay, its fault, the seconds until the page is looked at, and
        // the text expected then. The fourth is looked at after 16 of 60 seconds: the page must
        // have given up by itself by then, long before the line answers.
        foreach (var (delay, fault, after, says) in new[]
        {
            (1f, OnlineError.None, 0.5f, "LOADING…"),
            (1f, OnlineError.None, 1.5f, "NOBODY HERE"),
            (1f, OnlineError.ServiceUnavailable, 1.5f, "NO CONNECTION"),
            (60f, OnlineError.None, 16f, "CONNECTION TOO SLOW"),
            (5f, OnlineError.None, 1f, "LOADING…"),
        })
        {
            (line.Delay, line.Fault) = (delay, fault);
            // Delay and fault have to be on the line before this, because the page asks as it
            // opens. The services hold the same line object, so a change to it reaches them
            // without new services.
            var page = MenuScreen.Open<CardsPage>();
            Loop.StepFor(after);
            Assert.Contains(Scenes.FindAll<LocText>(), text => text.Object.Active && text.Text == says);
            page.Close();
        }

        // Longer than the slowest line of 60 seconds, so that the answers to closed pages come in
        // as well. Of the five, only the second may count: the first, fourth and fifth pages
        // closed too early, and the third got an error.
        Loop.StepFor(70f);
        Assert.Equal(1, CardsPage.Answers);
        Assert.Empty(Errors);
    }

    private sealed class CardsPage : MenuScreen
    {
        public static int Answers { get; set; }

        protected override string Title => "CARDS";

        /// <summary>
        /// The first function asks, the second takes the rooms and says whether there is anything
        /// to show. Its false brings up NOBODY HERE, which is what the empty world leads to.
        /// Answers grows there, so it counts the good answers that reached a page and not the
        /// questions.
        /// </summary>
        protected override void Build() => WaitNote.Create(Body.Column(), "NOBODY HERE", static () => Online.Rooms.Find("1"), static rooms =>
        {
            Answers++;
            return rooms.Length > 0;
        });
    }

    /// <summary>
    /// Gives one player's view of a world. Players meet only if they are given the same world
    /// object.
    /// </summary>
    private static IRooms Rooms(SimulatedWorld world, string player, SimulatedLine line) => SimulatedServices.Make(world, player, line).Rooms;

    /// <summary>What comes back after the time that it takes, and not before.</summary>
    private static Answer<T> Get<T>(Task<Answer<T>> answer)
    {
        // The answer may not be there after 0.4 seconds. Six more steps of 0.2 bring it to 1.6,
        // well past the line's half second. Result would block for good on an open task, as nobody
        // else steps the loop.
        Loop.Step(0.4f);
        Assert.False(answer.IsCompleted);
        for (var i = 0; i < 6; i++) Loop.Step(0.2f);
        return answer.Result;
    }

    /// <summary>
    /// Valid for one day from now, with the name as its subject. CreateSelfSigned picks a new
    /// serial number each time, so two calls with the same key and name still give two different
    /// certificates.
    /// </summary>
    private static X509Certificate2 SelfSigned(ECDsa key, string name) => new CertificateRequest($"CN={name}", key, HashAlgorithmName.SHA256).CreateSelfSigned(DateTimeOffset.UtcNow, DateTimeOffset.UtcNow.AddDays(1));

    private sealed class Listener : Component;

    /// <summary>In a strange network anybody can answer in the name of a service, but nobody can have its name vouched for.</summary>
    [Fact]
    public void A_home_made_certificate_never_takes_the_place_of_one_that_is_vouched_for()
    {
        var address = new ServiceAddress("play.example.org", ServiceAddress.UsualPort);
        using var key = ECDsa.Create();
        using var certificate = SelfSigned(key, "play.example.org");
        var identity = new ServiceIdentity(address);
        // The second argument is what the platform would report about the certificate. None says
        // that it is vouched for, although it is really self-signed.
        Assert.True(identity.Trusts(certificate, SslPolicyErrors.None));
        identity.KeepPrint();

        // A second identity for the same address, and the very same certificate, this time with an
        // error in its chain. That its print was kept while it was vouched for doesn't help it
        // now. HasChanged goes back as soon as it is vouched for again.
        var later = new ServiceIdentity(address);
        Assert.False(later.Trusts(certificate, SslPolicyErrors.RemoteCertificateChainErrors));
        Assert.True(later.HasChanged);
        Assert.True(later.Trusts(certificate, SslPolicyErrors.None));
        Assert.False(later.HasChanged);
    }

    /// <summary>A proxy before it has shown a certificate of its own for once, and the player has said yes to that.</summary>
    [Fact]
    public void Whoever_agreed_to_a_stranger_is_whom_he_was_when_the_service_is_vouched_for_again()
    {
        using var key = ECDsa.Create();
        using var certificate = SelfSigned(key, "play.example.org");
        var identity = new ServiceIdentity(new ServiceAddress("play.example.org", ServiceAddress.UsualPort));
        Assert.True(identity.Trusts(certificate, SslPolicyErrors.None));
        // Ann is remembered while the service is vouched for. AcceptChange then leaves the player
        // empty, so she isn't known to the stranger who was agreed to.
        identity.Remember("ann", "secret");
        Assert.False(identity.Trusts(certificate, SslPolicyErrors.RemoteCertificateChainErrors));
        identity.AcceptChange();
        Assert.Equal("", identity.Player);

        // That one has never heard of him.
        var elsewhere = new ServiceIdentity(new ServiceAddress("else.example.org", ServiceAddress.UsualPort));
        // FindAgain comes after a certificate that is vouched for. Both services show the same
        // one, and only the address at which ann was remembered gives her back, so the memory must
        // go by the address and not by the certificate.
        foreach (var (service, player) in new[] { (elsewhere, ""), (identity, "ann") })
        {
            Assert.True(service.Trusts(certificate, SslPolicyErrors.None));
            service.FindAgain();
            Assert.Equal(player, service.Player);
        }
    }

    /// <summary>The service's owner was late with the next one, or the player's clock stands in another year. He isn't asked about a stranger then, and stays whom he was.</summary>
    [Fact]
    public void A_certificate_that_is_only_out_of_date_is_still_the_same_service()
    {
        using var rootKey = ECDsa.Create();
        using var key = ECDsa.Create();
        var now = DateTimeOffset.UtcNow;
        var maker = new CertificateRequest("CN=Everybody trusts it", rootKey, HashAlgorithmName.SHA256);
        // Marks the root as an authority. Without it, request.Create would refuse it as an issuer.
        maker.CertificateExtensions.Add(new X509BasicConstraintsExtension(true, false, 0, true));
        using var root = maker.CreateSelfSigned(now.AddYears(-1), now.AddYears(1));
        var request = new CertificateRequest("CN=play.example.org", key, HashAlgorithmName.SHA256);
        // Both have the same key, name and dates, and ended yesterday. They differ only in who
        // signed them. The root is valid for a year to either side, as Create wants an issuer
        // whose time covers that of the new certificate.
        using var ended = request.Create(root, now.AddDays(-90), now.AddDays(-1), [1]);
        using var homeMade = request.CreateSelfSigned(now.AddDays(-90), now.AddDays(-1));
        var identity = new ServiceIdentity(new ServiceAddress("play.example.org", ServiceAddress.UsualPort));
        Assert.True(identity.Trusts(ended, SslPolicyErrors.None));
        foreach (var (shown, isTrusted) in new[] { (ended, true), (homeMade, false) })
        {
            // Only this root is trusted, whatever the machine has in its store, and nothing is
            // looked up about revocation. Build fails for both, for the one merely by its date,
            // for the other also by its issuer. It must run before Trusts, which can read the
            // reasons only from a chain that was built.
            using var chain = new X509Chain { ChainPolicy = { TrustMode = X509ChainTrustMode.CustomRootTrust, RevocationMode = X509RevocationMode.NoCheck, CustomTrustStore = { root } } };
            Assert.False(chain.Build(shown));
            Assert.Equal((isTrusted, !isTrusted), (identity.Trusts(shown, SslPolicyErrors.RemoteCertificateChainErrors, chain), identity.HasChanged));
        }
    }

    /// <summary>In the service's own network, games find it by its number. With each renewal, all would be asked about a stranger and lose their friends.</summary>
    [Fact]
    public void A_renewed_certificate_for_a_name_is_the_same_service_at_its_number_too()
    {
        using var key = ECDsa.Create();
        using var first = SelfSigned(key, "play.example.org");
        using var renewed = SelfSigned(key, "play.example.org");
        using var stranger = SelfSigned(key, "else.example.org");
        var identity = new ServiceIdentity(new ServiceAddress("192.168.1.5", ServiceAddress.UsualPort));
        // The service is reached by its number, so the name can't match and the platform says so.
        // The same key is in all three certificates, so only the name tells them apart: the
        // renewed one is taken, the one for another name is not, although its chain is in order.
        Assert.True(identity.Trusts(first, SslPolicyErrors.RemoteCertificateNameMismatch));
        Assert.True(identity.Trusts(renewed, SslPolicyErrors.RemoteCertificateNameMismatch));
        Assert.False(identity.Trusts(stranger, SslPolicyErrors.RemoteCertificateNameMismatch));
        // Anybody can make one for any name.
        Assert.False(identity.Trusts(renewed, SslPolicyErrors.RemoteCertificateNameMismatch | SslPolicyErrors.RemoteCertificateChainErrors));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Whoever_wants_to_be_deleted_reads_what_his_other_machines_lose(bool isKnown)
    {
        if (isKnown) Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine()));
        Loop.Start("MainMenu");
        Loop.StepFor(4f);
        PrivacyData.Ask();
        Loop.StepFor(0.5f);
        // Compares the finding with isKnown, so the player without a service is checked as well:
        // he must not read of other machines.
        Assert.Equal(isKnown, Scenes.FindAll<LocText>(includeInactive: false).Any(static text => text.Text.Contains("MACHINES THAT SHARE YOUR PROGRESS", StringComparison.Ordinal)));
    }

    /// <summary>His service doesn't answer any more, and he doesn't wait for it.</summary>
    [Fact]
    public void Whoever_plays_while_his_data_is_deleted_is_asked_back_in_the_menu()
    {
        Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Delay = 5f, Fault = OnlineError.NetworkError }));
        Scenes.LoadNow("MainMenu");
        // The failure comes after five seconds, when the match is already loaded. The eight
        // seconds that follow go past it, and the question must be held back there.
        PrivacyData.DeleteEverything(null);
        Scenes.LoadNow("Zirodidez");
        Loop.StepFor(8f, 0.1f);
        Assert.False(IsAsked());
        Scenes.LoadNow("MainMenu");
        // What he is asked already comes first.
        ConfirmDialog.Ask("QUIT?", "", "QUIT", "CANCEL", null, null, danger: true);
        Loop.StepFor(0.5f, 0.1f);
        Assert.False(IsAsked());
        ConfirmDialog.CloseAll();
        // Once the other dialog is closed, the question's turn has come. The Escape that follows
        // so soon must not be taken for its answer, so it still has to stand there at the end.
        Loop.StepFor(0.5f, 0.1f);
        // He hasn't read it yet.
        InputDevices.Tap("key/escape");
        Loop.StepFor(0.5f, 0.1f);
        Assert.True(IsAsked());
    }

    /// <summary>His host may begin at any moment, and a question would go with the menu.</summary>
    [Fact]
    public void Whoever_waits_in_a_lobby_while_his_data_is_deleted_is_asked_after_the_match()
    {
        // The services are set up in the partner's copy of the game, so all that concerns him goes
        // through Do and Get. His deletion fails after one second, while he is still in the lobby.
        using var partner = Coop.Lobby(static () => Online.Use(SimulatedServices.Make(new SimulatedWorld(), "ann", new SimulatedLine { Delay = 1f, Fault = OnlineError.NetworkError })));
        partner.Do(static () => PrivacyData.DeleteEverything(null));
        Partner.Play(4f, 0.1f);
        NetSession.I!.LoadMatch("Zirodidez");
        Partner.Play(4f, 0.1f);
        // Both are read in one call, so they belong to the same moment: in the match he isn't
        // asked, and after LeaveToMenu he is.
        Assert.Equal(("Zirodidez", false), partner.Get(static () => (Scenes.Active.Name, IsAsked())));
        partner.Do(static () => NetSession.I!.LeaveToMenu("MainMenu"));
        Partner.Play(4f, 0.1f);
        Assert.Equal(("MainMenu", true), partner.Get(static () => (Scenes.Active.Name, IsAsked())));
    }

    /// <summary>
    /// Goes by the exact heading of the dialog. If that text changes, this has to change with it,
    /// or the asserts that expect no question would pass for nothing.
    /// </summary>
    private static bool IsAsked() => Scenes.FindAll<LocText>().Exists(static text => text.Text == "ONLINE DATA NOT DELETED");

    /// <summary>Whoever goes through a list asks none of its entries whether it is there.</summary>
    [Theory]
    [InlineData(typeof(Relations), """{"friends":[null],"requests":[],"blocked":[]}""")]
    [InlineData(typeof(Relations), """{"friends":null,"requests":[],"blocked":[]}""")]
    [InlineData(typeof(Room[]), "[null]")]
    [InlineData(typeof(OnlineEvent), """{"room":{"id":"a","code":null,"host":"ann","most":2,"private":false,"locked":false,"members":[null],"data":{},"inside":null,"change":1}}""")]
    [InlineData(typeof(OnlineEvent), """{"room":{"id":"a","code":null,"host":"ann","most":2,"private":false,"locked":false,"members":[],"data":{"k":null},"inside":null,"change":1}}""")]
    public void An_answer_with_gaps_in_its_lists_is_none(Type type, string answer)
    {
        // Each answer has one gap. The second assert closes just that gap and wants the rest to be
        // read, which shows that nothing else was the cause. A null for code or inside stays in
        // the mended answers and is accepted.
        Assert.Throws<JsonException>(() => JsonSerializer.Deserialize(answer, type, ServiceCalls.Json));
        Assert.NotNull(JsonSerializer.Deserialize(answer.Replace("[null]", "[]").Replace(":null,\"requests", ":[],\"requests").Replace("\"k\":null", ""), type, ServiceCalls.Json));
    }
}
