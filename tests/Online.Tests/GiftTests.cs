/*
 * Plays sessions of the game against a running service or a simulated world, breaks them at a
 * chosen call, and compares the tokens paid. A Machine is a folder of preferences with a player;
 * Play opens it, sets the clock, puts a Line between the game and its scripts, and runs the given
 * steps. Visit, Enter and Redeem start requests, and Until steps the game loop until they are
 * answered. Preferences, Online and the game's services are static, so one session runs at a time,
 * and Enter and Redeem belong inside Play. Time passes by moving the service's clock.
 */
namespace Quellor.Service.Tests;

/// <summary>
/// Gifts of codes and friends, played as players do: each machine has a folder of its own, and programs end at the worst moments. Whatever happens, a gift is
/// paid once.
/// </summary>
public sealed class GiftTests : IDisposable
{
    /// <summary>
    /// Written out as numbers, so a change in what a gift pays shows up here. The second is what
    /// the first friend brings; a later one may bring more.
    /// </summary>
    private const int CodeTokens = 12, FriendTokens = 6;

    private readonly TestService _service;
    /// <summary>
    /// Shared by the simulated machines of one test, which is how one player's code is known to
    /// another.
    /// </summary>
    private readonly SimulatedWorld _world = new();
    private readonly string _folder = Directory.CreateTempSubdirectory("quellor-gifts").FullName;
    private readonly List<Machine> _machines = [];
    /// <summary>
    /// How far the service's clock was from the true time when the test began. Play subtracts it,
    /// so the game starts at the same hour however far the clock had been moved before.
    /// </summary>
    private readonly TimeSpan _begun;

    public GiftTests(TestService service)
    {
        (_service, _begun) = (service, service.Clock.GetUtcNow() - DateTimeOffset.UtcNow);
        Log.ToConsole = false;
        LoadHooks.AddAssembly(typeof(NetSession).Assembly);
    }

    /// <summary>
    /// What goes wrong around the first visit. Against the simulated world ServiceRestarted is the
    /// same as AnswerLost, since only a real service is restarted.
    /// </summary>
    public enum Break { None, RequestLost, AnswerLost, KilledBeforePaying, KilledWhileSaving, KilledBeforeThanking, ThanksLost, ServiceRestarted, AnotherAccount, SecondMachine, SecondMachineAfterPaying }

    public static TheoryData<bool, bool, Break> Breaks
    {
        get
        {
            // Two kinds of service, two kinds of gift and eleven breaks make 44 cases.
            var all = new TheoryData<bool, bool, Break>();
            foreach (var real in (bool[])[false, true])
                foreach (var friend in (bool[])[false, true])
                    foreach (var each in Enum.GetValues<Break>()) all.Add(real, friend, each);
            return all;
        }
    }

    /// <param name="real">Whether a service answers, or the simulated one.</param>
    /// <param name="friend">Whether a friend brought it, or a code.</param>
    [Theory]
    [MemberData(nameof(Breaks))]
    public void A_gift_is_paid_once_whatever_breaks(bool real, bool friend, Break how)
    {
        var machine = NewMachine(real, "ann");
        if (friend) Invite(machine, real, 1);
        // The first action hands out the gift, the second is sent once it has been paid. Breaking
        // one or the other puts the fault before or after the payment. A Line at "" matches
        // neither, so nothing breaks.
        var (gives, thanks) = (friend ? "status" : "redeem", "ack");
        Line line = how switch
        {
            Break.RequestLost => new(gives, Arrives: false),
            Break.AnswerLost or Break.ServiceRestarted or Break.AnotherAccount or Break.SecondMachine => new(gives),
            Break.KilledBeforePaying => new(gives, Kills: true),
            Break.KilledWhileSaving => new(thanks, Arrives: false, Kills: true, Tears: true),
            Break.KilledBeforeThanking or Break.SecondMachineAfterPaying => new(thanks, Arrives: false, Kills: true),
            Break.ThanksLost => new(thanks),
            _ => new(""),
        };
        // The tokens are ignored here, because they depend on the break: a killed program may have
        // counted some that its disk never got.
        Visit(machine, line, friend);
        if (how == Break.ServiceRestarted && real) Restart(static () => { });

        if (how == Break.AnotherAccount)
        {
            // The other player uses the same folder, where nothing has been paid yet as the answer
            // was lost. He must get nothing from either page, and the gift must still be there
            // when the first player returns.
            var account = machine.TakeAccount(NewMachine(real, "bo"));
            Assert.Equal(0, Visit(machine, new Line(""), friend: true));
            Assert.Equal(0, Visit(machine, new Line(""), friend: false, code: ""));
            machine.TakeAccount(account);
        }

        if (how is Break.SecondMachine or Break.SecondMachineAfterPaying)
        {
            // The same player with an empty folder. He gets nothing here even if he types the code
            // again: the gift belongs to the machine that first asked for it, whether that one has
            // been paid yet or not.
            var second = NewMachine(real, "ann");
            second.TakeAccount(machine);
            Assert.Equal(0, Visit(second, new Line(""), friend));
        }

        var tokens = friend ? FriendTokens : CodeTokens;
        // The first of these visits collects what the break left behind, the second shows that
        // nothing is added. With a code both give 12, also when the first session had already
        // paid.
        Assert.Equal(tokens, Visit(machine, new Line(""), friend));
        Assert.Equal(tokens, Visit(machine, new Line(""), friend));
    }

    /// <summary>What isn't an answer pays nothing, and takes nothing away: the gift still comes when the service is itself again.</summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("null")]
    [InlineData("<html>")]
    [InlineData("""{"ok":false,"reason":"BUSY"}""")]
    [InlineData("""{"ok":"yes","reason":"OK","owed":[null,{"g":7,"h":1e99}]}""")]
    [InlineData("""{"ok":false,"reason":"\ud800"}""")]
    [InlineData("""{"\ud800":true}""")]
    public void Nonsense_costs_no_gift(string said)
    {
        var machine = NewMachine(real: false, "ann");
        // The request does reach the service, which then regards the gift as handed out. Only the
        // answer is replaced by the nonsense.
        Play(machine, new Line("redeem") { Says = said }, () =>
        {
            Assert.NotEqual(CodeResult.Ok, Redeem(GoodCode(false)));
            Assert.Equal(0, XpBoost.D.giftTokens);
        });
        // An empty code opens the page without typing anything, so these tokens come from what the
        // service still owes.
        Assert.Equal(CodeTokens, Visit(machine, new Line(""), friend: false, code: ""));
    }

    /// <summary>Paid on the page, told in the menu, though the program ended between the two.</summary>
    [Fact]
    public void The_menu_tells_once_of_what_a_friend_has_brought()
    {
        var machine = NewMachine(real: false, "ann");
        Invite(machine, real: false, 1);
        Assert.Equal(FriendTokens, Visit(machine, new Line(""), friend: true));
        // Each turn is a new start from the same folder. The second one can know that the menu has
        // already told only from what the first one stored.
        foreach (var tells in (bool[])[true, false])
            Play(machine, new Line(""), () =>
            {
                HubPopups.OpenNext();
                Assert.Equal(tells, ConfirmDialog.IsOpen);
            });
    }

    /// <summary>He has played since. Typed again, the code would only be used already.</summary>
    [Fact]
    public void The_menu_tells_of_a_code_whose_answer_was_lost()
    {
        var machine = NewMachine(real: false, "ann");
        Play(machine, new Line("redeem"), () => Assert.Equal(CodeResult.NoInternet, Redeem(GoodCode(false))));
        Play(machine, new Line(""), () =>
        {
            // No code is typed in this session, so the tokens have to come by way of the menu.
            CodeService.MenuOpened();
            Until(static () => !CodeService.Busy);
            HubPopups.OpenNext();
            Assert.Equal((CodeTokens, true), (XpBoost.D.giftTokens, ConfirmDialog.IsOpen));
        });
    }

    [Fact]
    public void Five_of_six_friends_count_and_the_sixth_is_listed()
    {
        // The name counts in the simulated world only, so a real machine may go without one.
        var inviter = NewMachine(real: true, "");
        Invite(inviter, real: true, 6);
        Play(inviter, new Line(""), () =>
        {
            InviteService.PageOpened();
            Until(() => InviteService.Net == InviteNet.Online);
            // All six friends are listed, but rewards stop at the limit, so one friend isn't
            // marked as counted.
            Assert.Equal((InviteRules.MaxRewards, 6, 5), (InviteService.Done, InviteService.Friends.Count, InviteService.Friends.Count(friend => friend.counted)));
            Assert.All(InviteService.Friends, friend => Assert.Equal(InviteRules.GoalRank, friend.rank));
            Assert.Equal(InviteRules.TotalHours() * 2, XpBoost.D.giftTokens);
            Assert.True(InviteService.RecruitUnlocked);
        });
    }

    [Fact]
    public void A_code_that_was_paid_is_used_also_after_an_earlier_copy_is_put_back()
    {
        var (machine, copy) = (NewMachine(real: true, ""), Path.Combine(_folder, "copy"));
        // The code itself isn't needed. The visit makes the player known to the service before the
        // data is copied.
        CodeOf(machine);
        Restart(() => File.Copy(_service.Settings.Data, copy));
        Play(machine, new Line(""), () => Assert.Equal(CodeResult.Ok, Redeem(GoodCode(true))));
        Restart(() => File.Copy(copy, _service.Settings.Data, overwrite: true));
        // The data put back is from before the code was redeemed and can't tell that it was. The
        // answer must be Used all the same, and the tokens stay at 12.
        Play(machine, new Line(""), () => Assert.Equal((CodeResult.Used, CodeTokens), (Redeem(GoodCode(true)), XpBoost.D.giftTokens)));
    }

    /// <summary>In the copy, the first one hasn't come far enough yet. What he had brought was paid long ago, and must not be taken for the second one's.</summary>
    [Fact]
    public void After_an_earlier_copy_is_put_back_the_next_friend_brings_his_reward()
    {
        var (inviter, friend, copy) = (NewMachine(real: true, ""), NewMachine(real: true, ""), Path.Combine(_folder, "copy"));
        var code = CodeOf(inviter);
        Play(friend, new Line(""), () => Assert.Equal(InviteRefusal.None, Enter(code)));
        // The copy knows that the friend has joined, but not yet that he has come far.
        Restart(() => File.Copy(_service.Settings.Data, copy));
        _service.Clock.Move(TimeSpan.FromHours(1));
        ComeFar(friend);
        Assert.Equal(FriendTokens, Visit(inviter, new Line(""), friend: true));

        Restart(() => File.Copy(copy, _service.Settings.Data, overwrite: true));
        ComeFar(friend);
        Assert.Equal(FriendTokens, Visit(inviter, new Line(""), friend: true));
        Invite(inviter, real: true, 1);
        // The first friend brought 6 and the second brings 12, together 18. Were the second taken
        // for the first, whose reward is already paid, it would stay at 6.
        Assert.Equal(3 * FriendTokens, Visit(inviter, new Line(""), friend: true));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_not_allowed_is_refused_by_name(bool real)
    {
        var (one, two, friend) = (NewMachine(real, "ann"), NewMachine(real, "bo"), NewMachine(real, "cy"));
        var (first, second) = (CodeOf(one), CodeOf(two));
        Play(one, new Line(""), () => Assert.Equal(InviteRefusal.Self, Enter(first)));
        // Only the signed-in identity changes, the rest of the folder stays. A new account on the
        // inviter's own machine must still be refused as himself.
        var account = one.TakeAccount(NewMachine(real, "dee"));
        Play(one, new Line(""), () => Assert.Equal(InviteRefusal.Self, Enter(first)));
        one.TakeAccount(account);
        Play(friend, new Line(""), () =>
        {
            // A wrong code comes first to show that it doesn't use up the one chance to join.
            Assert.Equal(InviteRefusal.BadCode, Enter("222222"));
            Assert.Equal(InviteRefusal.None, Enter(first));
            Assert.Equal(2, XpBoost.D.giftTokens);
            Assert.Equal(InviteRefusal.Already, Enter(second));
            // Asks the script directly, past InviteService, so the refusal is shown to come from
            // there and not just from what the game remembers.
            Assert.Equal("ALREADY", Said("link", $$"""{"code":"{{second}}","rank":1}""", ScriptDesk.Invite));
            // Each call moves the clock by a second, so they all fall within one hour as long as
            // the limit is well below 3600. Calls made earlier in the session may count too, which
            // is why only the one after the loop is checked.
            for (var i = 0; i < InviteRules.CallsPerHour; i++) Said("status", "{}", ScriptDesk.Invite);
            Assert.Equal("RATE", Said("status", "{}", ScriptDesk.Invite));

            // The attempt that reaches the limit is itself answered with Locked. Were the limit 5,
            // four would be Wrong and the fifth Locked.
            for (var wrong = 1; wrong <= CodeRules.WrongLimit; wrong++) Assert.Equal(wrong < CodeRules.WrongLimit ? CodeResult.Wrong : CodeResult.Locked, Redeem("KTR222222"));
            Assert.Equal(CodeResult.Locked, Redeem(GoodCode(real)));
            for (var i = 0; i < CodeRules.CallsPerHour; i++) Said("status", "{}", ScriptDesk.Codes);
            // The same code was Locked a moment ago. Once the hour's calls are used up, that
            // refusal goes before the lock.
            Assert.Equal(CodeResult.TryLater, Redeem(GoodCode(real)));
        });
        Play(two, new Line(""), () =>
        {
            // The code that was locked for the friend still works for another player, so the lock
            // is his alone.
            Assert.Equal(CodeResult.Ok, Redeem(GoodCode(real)));
            Assert.Equal(CodeResult.Used, Redeem(GoodCode(real)));
            Profile.AddXP(Profile.XpForRank(11));
            Assert.Equal(InviteRefusal.NotNew, Enter(first));
        });

        // Goes through the Line of the running session and gives the "reason" of the answer.
        // Result doesn't block, because Until has already seen the call completed.
        string Said(string action, string args, string script)
        {
            Breathe();
            var said = Online.Scripts.Call(script, action, args);
            Until(() => said.IsCompleted);
            return ScriptArgs.Read(said.Result.Value).Text("reason");
        }
    }

    /// <summary>The hour that the page would speak of was paid long ago.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_joins_a_friend_anew_on_another_machine_hears_that_he_has_joined_already(bool real)
    {
        var (code, first, second) = (CodeOf(NewMachine(real, "ann")), NewMachine(real, "bo"), NewMachine(real, ""));
        Play(first, new Line(""), () => Assert.Equal(InviteRefusal.None, Enter(code)));
        // The service knows this player, but the new folder holds nothing about his joining. So
        // the refusal has to come from the service, and the 2 tokens for joining aren't paid
        // again.
        second.TakeAccount(first);
        Play(second, new Line(""), () => Assert.Equal((InviteRefusal.Already, 0), (Enter(code), XpBoost.D.giftTokens)));
    }

    /// <summary>Whoever came through a friend's link is new, however far he has come before the service could be asked.</summary>
    [Theory]
    [InlineData("invite_{0}", true)]
    [InlineData("utm_source=x%26referrer%3Dinvite_{0}", true)]
    [InlineData("utm_source=x&referrer={0}", false)]
    [InlineData("", false)]
    public void A_phone_knows_the_friend_through_whose_link_it_got_the_game(string referrer, bool joins)
    {
        // The code takes the place of {0} in the referrer. It counts only behind "invite_", also
        // when that stands percent-encoded inside another value; a bare code joins nobody.
        var (code, phone) = (CodeOf(NewMachine(real: false, "ann")), NewMachine(real: false, "bo"));
        Play(phone, new Line("link", Arrives: false), () =>
        {
            InstallReferrer.Store = () => Task.FromResult<Answer<string>>(string.Format(System.Globalization.CultureInfo.InvariantCulture, referrer, code));
            InviteService.Boot();
            // Without a friend there is no request to wait for, so the condition holds at once.
            // Otherwise the lost request must have shown as Offline before the session ends.
            Until(() => !joins || InviteService.Net == InviteNet.Offline);
        });
        Play(phone, new Line(""), () =>
        {
            // Typing a code at rank 11 is refused as NotNew elsewhere in these tests. Here rank 30
            // must not matter, as the link was noticed in the earlier session.
            Profile.AddXP(Profile.XpForRank(30));
            InviteService.PageOpened();
            Until(() => InviteService.Net == InviteNet.Online);
            Assert.Equal((joins, joins ? 2 : 0), (InviteService.Linked, XpBoost.D.giftTokens));
        });
    }

    /// <summary>Two machines went on by themselves. Whichever progress is kept has each gift once.</summary>
    [Fact]
    public void Progress_that_is_joined_has_the_gifts_of_both()
    {
        // Both sides have W01, which must count once: 12 + 12 + 6 = 30. Adding the two totals
        // would give 42. The second turn merges the same progress again and must still find 30.
        var (here, there) = (Progress(("code W01", 12), ("code W02", 12)), Progress(("code W01", 12), ("friend 1", 6)));
        for (var times = 0; times < 2; times++)
        {
            here = CloudSyncRules.Merge(here, there)!;
            Assert.Contains("\"giftTokens\":30,", here.prefs[XpBoost.Key].s);
        }

        CloudSnapshot Progress(params (string Id, int Tokens)[] gifts)
        {
            var progress = new CloudSnapshot();
            Play(NewMachine(real: false, "ann"), new Line(""), () =>
            {
                foreach (var (id, tokens) in gifts) Assert.True(GiftReceipts.Pay("ann", id, tokens));
                // Read while this machine's preferences are still open; the next session replaces
                // them.
                foreach (var key in (string[])[GiftReceipts.Key, XpBoost.Key]) progress.prefs[key] = CloudPref.Str(Preferences.GetString(key));
            });
            return progress;
        }
    }

    public void Dispose()
    {
        // The preferences are closed before their folder is deleted. Static state outlives the
        // test object, so it is reset for the next test.
        Preferences.Close();
        LoadHooks.Run(LoadPhase.StaticReset);
        Directory.Delete(_folder, recursive: true);
    }

    private Machine NewMachine(bool real, string player)
    {
        // The folder is named by its number and not by the player, so two machines of one player
        // stay apart.
        var machine = new Machine(Path.Combine(_folder, $"{_machines.Count}"), real, player);
        _machines.Add(machine);
        return machine;
    }

    /// <summary>New players who type the inviter's code, play for an hour, and come back at rank 15.</summary>
    private void Invite(Machine inviter, bool real, int count)
    {
        var code = CodeOf(inviter);
        var friends = Enumerable.Range(0, count).Select(i => NewMachine(real, $"friend {i}")).ToArray();
        // All of them join before the clock moves, so one hour's step serves everybody.
        foreach (var friend in friends) Play(friend, new Line(""), () => Assert.Equal(InviteRefusal.None, Enter(code)));
        _service.Clock.Move(TimeSpan.FromHours(1));
        foreach (var friend in friends) ComeFar(friend);
    }

    private void ComeFar(Machine friend) => Play(friend, new Line(""), () =>
    {
        // Adds just what is missing to the goal, so a second call adds nothing and merely reports
        // the same rank again.
        Profile.AddXP(Profile.XpForRank(InviteRules.GoalRank) - Profile.XP);
        InviteService.MenuOpened();
        Until(() => InviteService.Net == InviteNet.Online);
    });

    private string CodeOf(Machine machine)
    {
        var code = "";
        Play(machine, new Line(""), () =>
        {
            InviteService.PageOpened();
            Until(() => InviteService.Net == InviteNet.Online);
            code = InviteService.MyCode;
        });
        return code;
    }

    /// <summary>Somebody starts the game, and does what brings the gift, or its remains.</summary>
    /// <returns>The tokens that he has then.</returns>
    private int Visit(Machine machine, Line line, bool friend, string? code = null)
    {
        // With code null a valid one is typed, with "" none is. After a kill the number comes from
        // the memory of the ended program and not from its disk.
        var tokens = 0;
        Play(machine, line, () =>
        {
            if (friend)
            {
                InviteService.PageOpened();
                Until(() => line.Killed || InviteService.Net is InviteNet.Online or InviteNet.Offline);
            }
            else
            {
                CodeService.PageOpened(static _ => { });
                Until(() => line.Killed || !CodeService.Busy);
                // Typed only after the page has finished its own request, which may already have
                // brought a gift left over from before.
                if (!line.Killed && code != "") Redeem(code ?? GoodCode(machine.Real), line);
            }

            tokens = XpBoost.D.giftTokens;
        });
        return tokens;
    }

    /// <summary>The program, from its start to its end; or as far as it came.</summary>
    private void Play(Machine machine, Line line, Action what)
    {
        Preferences.Close();
        Preferences.Open(machine.Folder);
        Loop.Begin();
        // The game's clock starts an hour after the first code and adds what the service's clock
        // was moved during this test. After Invite has moved it by one hour, the next session
        // begins about two hours after that start.
        Clock.SetUtc(DateTimeOffset.FromUnixTimeMilliseconds(CodeRules.FirstStartMs).UtcDateTime + TimeSpan.FromHours(1) + (_service.Clock.GetUtcNow() - DateTimeOffset.UtcNow - _begun));
        var services = machine.Real
            ? RealServices.Make(new ServicePlace(new ServiceAddress("localhost", _service.Settings.Port)))
            : SimulatedServices.Make(_world, machine.Player, new SimulatedLine { Delay = 0.05f });
        // The line needs its way to the scripts before the game can call through it. Only the
        // scripts are wrapped; the other services are used as they are.
        line.Begin(services.Scripts, machine.Folder);
        Online.Use(services with { Scripts = line });
        what();
        // The next session goes on from the copy made at the kill. Whatever was written to the old
        // folder afterwards is lost, as it would be with a dead program.
        if (line.Killed) machine.Folder = line.Left;
    }

    private InviteRefusal Enter(string code)
    {
        Breathe();
        List<InviteRefusal> came = [];
        InviteService.EnterCode(code, came.Add);
        Until(() => came.Count > 0);
        return came.Single();
    }

    private CodeResult Redeem(string code, Line? line = null)
    {
        Breathe();
        List<CodeResult> came = [];
        CodeService.Redeem(code, (result, _) => came.Add(result));
        // A killed program never hears an answer, so the kill ends the wait as well. The result is
        // then merely the default value and says nothing.
        Until(() => came.Count > 0 || line is { Killed: true });
        return came.SingleOrDefault();
    }

    private void Restart(Action meanwhile)
    {
        // Runs on another thread, so that this one can keep stepping the game loop meanwhile.
        var restarted = Task.Run(() => _service.Restart(meanwhile));
        Until(() => restarted.IsCompleted);
    }

    /// <summary>Nobody may ask too much within a second.</summary>
    private void Breathe() => _service.Clock.Move(TimeSpan.FromSeconds(1));

    private string GoodCode(bool real)
    {
        if (!real) return SimulatedWorld.GiftCode(1);
        var (codes, now) = ((GiftCodeList)_service.Running.Services.GetService(typeof(GiftCodeList))!, _service.Clock.GetUtcNow().ToUnixTimeMilliseconds());
        // Codes are numbered from 1 but the list begins at 0, so code 1 is Codes[0]. Takes the
        // first whose period includes the service's present time, and throws if there is none.
        return codes.Codes[Enumerable.Range(1, CodeRules.CodeCount).First(n => codes.Rules.StartsMs(n) <= now && now <= codes.Rules.EndsMs(n)) - 1];
    }

    /// <summary>Game time stands still while a true service is at work: on a busy machine it would seem to be gone.</summary>
    private static void Until(Func<bool> condition)
    {
        // Gives up after 100,000 rounds of at least about a millisecond, so after some 100 seconds
        // or more, and the assertion at the end then fails the test. The simulated delay of 0.05
        // takes about 13 steps of 0.004.
        for (var i = 0; i < 100_000 && !condition(); i++)
        {
            Loop.Step(RealServices.AreAwaited ? 0f : 0.004f);
            Thread.Sleep(1);
        }

        Assert.True(condition());
    }

    /// <param name="player">In the simulated world.</param>
    private sealed class Machine(string folder, bool real, string player)
    {
        public string Folder { get; set; } = folder;

        public bool Real => real;

        public string Player { get; private set; } = player;

        /// <summary>From now on the other's player is signed in here.</summary>
        /// <returns>Who was before.</returns>
        public Machine TakeAccount(Machine other)
        {
            // Built before Player changes, as both its name and its folder come from the old one.
            // Its folder receives the identity alone, not the progress.
            var before = new Machine($"{Folder}-{Player}", real, Player);
            Player = other.Player;
            // The old identity must be put aside first, because the next line overwrites it.
            Carry(Folder, before.Folder);
            Carry(other.Folder, Folder);
            return before;
        }

        /// <summary>
        /// Copies the identity keys and removes those the target had, so two accounts never mix. If
        /// the source has none, the target ends up signed out. Only one folder can be open at a
        /// time, hence the dictionary in between. This closes the open preferences, so it can't be
        /// used inside a session.
        /// </summary>
        private static void Carry(string from, string to)
        {
            Preferences.Close();
            Preferences.Open(from);
            var identity = Preferences.Keys.Where(static key => key.StartsWith("quellor.online.", StringComparison.Ordinal)).ToDictionary(static key => key, static key => Preferences.GetString(key));
            Preferences.Open(to);
            // The list is fixed before deleting, as the keys change while the loop runs.
            foreach (var old in Preferences.Keys.Where(static key => key.StartsWith("quellor.online.", StringComparison.Ordinal)).ToArray()) Preferences.Delete(old);
            foreach (var (key, value) in identity) Preferences.Set(key, value);
            Preferences.Close();
        }
    }

    /// <summary>The way to the scripts, which breaks at an action.</summary>
    /// <param name="Arrives">The service has done it, and only its answer is lost.</param>
    /// <param name="Kills">The program ends there.</param>
    /// <param name="Tears">It ended within the last thing that it wrote.</param>
    private sealed record Line(string At, bool Arrives = true, bool Kills = false, bool Tears = false) : IScripts
    {
        private IScripts _way = null!;
        private string _folder = "";

        /// <summary>In place of the answer.</summary>
        public string? Says { get; init; }

        public bool Killed { get; private set; }

        /// <summary>What the disk holds of the program that was killed.</summary>
        public string Left => _folder + "-left";

        public void Begin(IScripts way, string folder) => (_way, _folder) = (way, folder);

        public async Task<Answer<string>> Call(string script, string action, string args)
        {
            // Other actions pass through untouched. The chosen one breaks each time it is called
            // in the session, not just the first time.
            if (action != At) return await _way.Call(script, action, args);
            // Copies the disk before the service is asked, so the copy holds nothing that the
            // answer would have brought.
            if (Kills) Keep();
            if (Arrives) await _way.Call(script, action, args);
            // Set only after the service has done its part, since this is what lets the waiting
            // session end.
            Killed = Kills;
            // This task never completes, so the game gets neither an answer nor an error, just
            // like a program that is gone.
            if (Kills) await new TaskCompletionSource().Task;
            return Says is { } nonsense ? nonsense : OnlineError.NetworkError;
        }

        private void Keep()
        {
            Directory.CreateDirectory(Left);
            foreach (var file in Directory.GetFiles(_folder))
            {
                // The running game may still have the file open for writing, so that must be
                // allowed here.
                using var from = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
                using var to = File.Create(Path.Combine(Left, Path.GetFileName(file)));
                from.CopyTo(to);
                // Cuts the last 20 bytes off each file, as if the final write had stopped midway.
                // A file shorter than that would make the length negative and throw.
                if (Tears) to.SetLength(to.Length - 20);
            }
        }
    }
}
