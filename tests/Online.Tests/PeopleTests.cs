/*
 * Drives a running service through its HTTP calls and checks what players get back about friends,
 * names, saves, boards, passports, deletion, gift codes and invitations. A test usually joins new
 * players, lets them call the service, and compares the value or the OnlineError in the answer.
 * Time passes by moving the service's clock, not by waiting; real delays are only there for work
 * that goes on in the background. Some tests go past the calls: to the grains, to the SQLite file,
 * or to a Board on a disk of their own.
 */
using System.Text;
using System.Text.Json;
using Microsoft.Extensions.DependencyInjection;

namespace Quellor.Service.Tests;

/// <summary>
/// The service comes in through the constructor and is shared, with its clock, its file and its
/// boards. So tests keep to players they have joined themselves, and whatever touches everybody,
/// such as a trigger or a version file, has to be undone in a finally.
/// </summary>
public sealed class PeopleTests(TestService service)
{
    /// <summary>
    /// A request alone only waits: Now is false and messages are still refused. The same request
    /// from the other side completes it, so there is no separate call to accept. Blocking then ends
    /// the friendship for both.
    /// </summary>
    [Fact]
    public async Task Whoever_asks_is_a_friend_once_the_other_agrees()
    {
        var (one, two) = (await service.Join(), await service.Join());
        // The service answers with more than the name asked for, as in RAVEN#4821, and friends are
        // found by that whole text. So the test goes on with the answer.
        var name = (await one.Call<Account>(HttpMethod.Put, "me/name", new NewName("RAVEN"))).Value!.Name;
        // Opened before the request is sent, so that the news of it has a stream to arrive on.
        using var events = await one.Listen();
        // Sent in lower case to show that the case of a name doesn't matter when somebody is
        // looked up.
        Assert.False((await two.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(name.ToLowerInvariant(), null))).Value!.Now);
        Assert.True((await events.Next())!.Friends);
        Assert.Equal(OnlineError.AlreadySent, (await two.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(name, null))).Error);
        Assert.Equal(OnlineError.NotFriends, (await two.Call<object>(HttpMethod.Post, "messages", new FriendMessage(one.Id, "{}"))).Error);
        Assert.True((await one.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, two.Id))).Value!.Now);

        // The activity is text that the service hands on as it came; the friend must get the same
        // characters back.
        await one.Call<object>(HttpMethod.Put, "presence", new Presence(true, """{"cs":"RAVEN"}"""));
        var friend = (await two.Call<Relations>(HttpMethod.Get, "friends")).Value!.Friends.Single();
        Assert.Equal((name, """{"cs":"RAVEN"}"""), (friend.Name, friend.Presence!.Activity));

        Assert.Equal(OnlineError.None, (await one.Call<object>(HttpMethod.Put, $"blocks/{two.Id}")).Error);
        // Only one has blocked, yet the list of two is empty as well: a block takes the friendship
        // away on both sides.
        Assert.Empty((await two.Call<Relations>(HttpMethod.Get, "friends")).Value!.Friends);
        Assert.Equal(OnlineError.Blocked, (await two.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(name, null))).Error);
    }

    /// <summary>His desktop stands in the menu while he plays on the laptop. Else invitations came up where he isn't.</summary>
    [Fact]
    public async Task A_player_hears_his_news_on_each_machine_that_is_on()
    {
        var (player, friend) = (await service.Join(), await service.Join());
        using var desktop = await player.Listen();
        using var laptop = await player.Listen();
        await friend.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, player.Id));
        // Both streams belong to one player. If news went only to the latest one, or were used up
        // by the first reader, one of the two would get none.
        foreach (var machine in (TestEvents[])[desktop, laptop]) Assert.True((await machine.Next())?.Friends);
    }

    /// <summary>As people do who talk to each other meanwhile.</summary>
    [Fact]
    public async Task Two_who_ask_each_other_in_the_same_moment_are_friends()
    {
        // Which request comes first is up to chance, so a single pair could pass by luck. Five
        // give the race more opportunities to show.
        for (var pair = 0; pair < 5; pair++)
        {
            var (one, two) = (await service.Join(), await service.Join());
            // Both calls are started before either is awaited. Each side may thus be writing its
            // own request while that of the other arrives.
            await Task.WhenAll(one.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, two.Id)), two.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, one.Id)));
            foreach (var (player, other) in new[] { (one, two), (two, one) })
            {
                var all = (await player.Call<Relations>(HttpMethod.Get, "friends")).Value!;
                // Single also fails if the friend is listed twice, and the empty requests show
                // that neither half was left waiting beside the finished friendship.
                Assert.Equal(other.Id, Assert.Single(all.Friends).Player);
                Assert.Empty(all.Requests);
            }
        }
    }

    /// <summary>The friends' list and the boards of one game both see to it that he is called as he calls himself.</summary>
    [Fact]
    public async Task Whoever_is_renamed_twice_at_once_is_found_by_his_code()
    {
        var (player, friend) = (await service.Join(), await service.Join());
        // Each round asks four times at once for the same new name. All four answers must carry
        // the very name that the account shows afterwards; if each call made a code of its own,
        // some would hand out one that finds nobody.
        foreach (var name in (string[])["RAVEN", "CROW", "ROOK", "OWL", "KITE"])
        {
            service.Clock.Move(TimeSpan.FromMinutes(1));
            var told = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => player.Call<Account>(HttpMethod.Put, "me/name", new NewName(name))));
            var code = (await player.Call<Account>(HttpMethod.Get, "me")).Value!.Name;
            Assert.StartsWith(name, code);
            Assert.All(told, answer => Assert.Equal(code, answer.Value?.Name));
            // The first round sends a request, which nobody answers. Later rounds find it still
            // waiting and get AlreadySent, which proves just as well that the new code leads to
            // the player. The code is given as the message of a failure.
            Assert.True((await friend.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(code, null))).Error is OnlineError.None or OnlineError.AlreadySent, code);
        }
    }

    /// <summary>Some never look, and others want no requests. He can't know, and takes none back.</summary>
    [Fact]
    public async Task Whoever_has_asked_many_strangers_in_vain_still_finds_a_friend()
    {
        var (player, first) = (await service.Join(), await service.Join());
        // The first stranger is asked at 0 and 50 others follow. All 51 requests must be accepted,
        // and the price is the oldest one: it has vanished from the first stranger's list at the
        // end. The second that passes between requests makes clear which is the oldest.
        for (var asked = 0; asked < 51; asked++)
        {
            var stranger = asked == 0 ? first : await service.Join();
            service.Clock.Move(TimeSpan.FromSeconds(1));
            Assert.Equal(OnlineError.None, (await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, stranger.Id))).Error);
        }

        Assert.Empty((await first.Call<Relations>(HttpMethod.Get, "friends")).Value!.Requests);
    }

    /// <summary>
    /// The same from the receiving side: a full list drops its oldest requests instead of refusing
    /// new ones, and those who ask are told None either way.
    /// </summary>
    [Fact]
    public async Task A_friend_is_heard_by_whoever_has_left_many_strangers_waiting()
    {
        var player = await service.Join();
        var asking = new List<TestPlayer>();
        for (var asked = 0; asked < 54; asked++) asking.Add(await service.Join());
        // One after the other, so that the order of the first 50 is certain and it is known who
        // must give way.
        foreach (var stranger in asking.Take(50)) await Ask(stranger);
        // Some in the same moment.
        await Task.WhenAll(asking.Skip(50).Select(Ask));
        // 54 have asked and 50 are kept, so the first four are gone and the four that came at once
        // are all there. Both sides are sorted, since the order of the list isn't what is tested.
        Assert.Equal(asking.Skip(4).Select(static one => one.Id).Order(), (await player.Call<Relations>(HttpMethod.Get, "friends")).Value!.Requests.Select(static one => one.Player).Order());

        async Task Ask(TestPlayer one) => Assert.Equal(OnlineError.None, (await one.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, player.Id))).Error);
    }

    /// <summary>
    /// The friendship and the presence both have to come from what was stored, as the restart takes
    /// away what was only in memory.
    /// </summary>
    [Fact]
    public async Task Friends_see_what_they_do_also_after_a_restart()
    {
        var (one, two) = (await service.Join(), await service.Join());
        await one.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, two.Id));
        await two.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, one.Id));
        await one.Call<object>(HttpMethod.Put, "presence", new Presence(true, "{}"));
        await service.Restart();
        Assert.True((await two.Call<Relations>(HttpMethod.Get, "friends")).Value!.Friends.Single().Presence is { Shown: true, At: > 0 });
    }

    /// <summary>A friendship is written at one, then at the other, and the service may be killed in between.</summary>
    [Fact]
    public async Task Nobody_stays_a_friend_of_somebody_who_knows_nothing_of_it()
    {
        var (one, friend, other) = (await service.Join(), await service.Join(), await service.Join());
        var grains = service.Running.Services.GetRequiredService<IGrainFactory>();
        // Each Befriend writes the one player it is called on. Going to the grains directly leaves
        // what a killed service would: one and friend know of each other, while other stands in
        // the list of one and knows nothing of it.
        foreach (var (player, his) in (ValueTuple<string, string>[])[(one.Id, friend.Id), (friend.Id, one.Id), (one.Id, other.Id)]) await grains.GetGrain<IPlayer>(player).Befriend(his);
        Assert.Equal([friend.Id, other.Id], await Friends());
        service.Clock.Move(TimeSpan.FromSeconds(61));
        // The answer is ignored on purpose. This reading after 61 seconds may still show the half
        // friendship; only the next one has to be without it.
        await Friends();
        Assert.Equal([friend.Id], await Friends());

        async Task<string[]> Friends() => [.. (await one.Call<Relations>(HttpMethod.Get, "friends")).Value!.Friends.Select(static one => one.Player)];
    }

    /// <summary>Whoever closes its window doesn't end the service in peace, and yet moves that file to another machine.</summary>
    [Fact]
    public async Task A_moment_later_all_stands_in_the_one_file()
    {
        var player = await service.Join();
        var moved = service.Settings.Data + ".moved";
        for (var tries = 0; ; tries++)
        {
            await Task.Delay(500, TestContext.Current.CancellationToken);
            // Only the database file itself is copied. What SQLite still holds in another file
            // beside it doesn't count, because it wouldn't come along to the other machine either.
            File.Copy(service.Settings.Data, moved, overwrite: true);
            // Latin1 turns every byte into one character, so an ID can be found as text in the
            // middle of binary pages.
            var text = await File.ReadAllTextAsync(moved, Encoding.Latin1, TestContext.Current.CancellationToken);
            File.Delete(moved);
            if (text.Contains(player.Id, StringComparison.Ordinal)) return;
            // Looks every half second and gives up after the 21st look, with tries at 20, which is
            // after about ten seconds.
            Assert.True(tries < 20);
        }
    }

    /// <summary>
    /// Each write gives the save a new Lock, and the next write must name it. An outdated Lock is a
    /// conflict, and so is none at all once there is a save; null is only right for the first.
    /// </summary>
    [Fact]
    public async Task Only_who_has_read_the_last_save_replaces_it()
    {
        var player = await service.Join();
        var first = (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("one", null))).Value!;
        // Exactly the longest text that is allowed, and it must pass. One character more is
        // refused below, there with the valid Lock, so that only the length can be the reason.
        var second = (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave(new string('2', CloudSave.Longest), first.Lock))).Value!;
        Assert.Equal(OnlineError.Conflict, (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("lost", first.Lock))).Error);
        Assert.Equal(OnlineError.Conflict, (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("lost", null))).Error);
        // The two refused writes must not have changed the Lock, or the machine that saved last
        // would be shut out too.
        Assert.Equal(second.Lock, (await player.Call<CloudSave>(HttpMethod.Get, "saves/profile")).Value!.Lock);
        Assert.Equal(OnlineError.BadRequest, (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave(new string('2', CloudSave.Longest + 1), second.Lock))).Error);
    }

    /// <summary>As it lies in services' files. A record in it that asks for a new field would keep its player, board or room from ever being read again.</summary>
    [Theory]
    [InlineData(typeof(PlayerState), """{"name":"RAVEN#4821","presence":{"shown":true,"activity":"{}","at":1}}""")]
    [InlineData(typeof(BoardState), """{"best":[{"player":"one","score":2,"at":1}]}""")]
    [InlineData(typeof(RoomState), """{"room":{"id":"1","code":"ABCDEF","host":"one","most":2,"private":true,"locked":false,"members":[{"player":"one","data":{}}],"data":{},"inside":{},"change":1}}""")]
    public void What_was_kept_once_can_always_be_read(Type state, string kept) => Assert.NotNull(JsonSerializer.Deserialize(kept, state, Json.Options));

    /// <summary>From wherever the service was started.</summary>
    [Fact]
    public async Task What_games_are_told_of_versions_lies_beside_the_data()
    {
        // The path is taken from the data file and not from the current folder, which may be any.
        // The text must be served just as it stands in the file.
        var file = Path.Combine(Path.GetDirectoryName(service.Settings.Data)!, "version.json");
        await File.WriteAllTextAsync(file, """{"minCode":10203}""", TestContext.Current.CancellationToken);
        try
        {
            using var game = service.Client();
            Assert.Equal("""{"minCode":10203}""", await game.GetStringAsync("version.json", TestContext.Current.CancellationToken));
        }
        finally
        {
            // The service is shared, so a file left here would go on answering the games of other
            // tests.
            File.Delete(file);
        }
    }

    /// <summary>A full disk, say. Whoever shows a save that isn't kept would make the game believe that it is.</summary>
    [Fact]
    public async Task What_the_disk_refuses_was_never_said()
    {
        var player = await service.Join();
        // This save has to succeed before the disk is full: the trigger stops only updates, so the
        // player's row must be there already.
        var first = (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("one", null))).Value!;
        using var disk = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={service.Settings.Data}");
        disk.Open();
        // Where somebody was deleted shortly before, all rows move to another table.
        while (Do("SELECT count(*) + (SELECT user_version FROM pragma_user_version) FROM sqlite_master WHERE name = 'NextState'") is not 0L) await Task.Delay(20);
        // From here SQLite aborts every update of OwnState, whoever it is for. The trigger belongs
        // to this table, hence the wait until no rows are moving to another.
        Do("CREATE TRIGGER Full BEFORE UPDATE ON OwnState BEGIN SELECT RAISE(ABORT, 'full'); END");
        try
        {
            Assert.Equal(OnlineError.ServiceUnavailable, (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("two", first.Lock))).Error);
            // The refused text must not show up from memory either: the answer is still the save
            // that was really kept.
            Assert.Equal("one", (await player.Call<CloudSave>(HttpMethod.Get, "saves/profile")).Value!.Text);
        }
        finally
        {
            // Otherwise no later test could change anything that is stored in the shared service.
            Do("DROP TRIGGER Full");
        }

        // The old Lock still fits, because a write that failed must not have used it up. The game
        // can simply try again.
        Assert.Equal(OnlineError.None, (await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("two", first.Lock))).Error);

        // Gives the first column of the first row, or null for statements without rows. SQLite's
        // whole numbers come as long, which is why the loop above compares with 0L; a plain 0
        // would never match.
        object? Do(string text)
        {
            using var command = disk.CreateCommand();
            command.CommandText = text;
            return command.ExecuteScalar();
        }
    }

    /// <summary>
    /// The exact ranks hold only while no other test writes to this board; the one about deletion
    /// uses another for that reason or any new one should.
    /// </summary>
    [Fact]
    public async Task Boards_show_the_best_of_each_and_ones_neighbours()
    {
        var players = new List<TestPlayer>();
        for (var i = 0; i < 5; i++)
        {
            players.Add(await service.Join());
            // Whole division makes pairs: players 0 and 1 get 10,000, players 2 and 3 get 20,000,
            // and player 4 gets 30,000. Equal scores share a rank and the next rank skips, so the
            // ranks are 1, 2, 2, 4, 4.
            Assert.Equal(OnlineError.None, (await players[i].Call<object>(HttpMethod.Put, "boards/manual", new NewScore(10_000 * (i / 2 + 1)))).Error);
        }

        // A worse score must not replace a better one. If it did, player 4 would fall to the end,
        // and the ranks below and the week's best would be different.
        await players[4].Call<object>(HttpMethod.Put, "boards/manual", new NewScore(5));
        var around = (await players[0].Call<BoardPage>(HttpMethod.Get, "boards/manual?around=true&count=3")).Value!;
        // Three rows around a player of rank 4 are the last three of the five: one with 20,000 and
        // both with 10,000.
        Assert.Equal([2, 4, 4], around.Rows.Select(row => row.Rank));
        Assert.Equal((players[0].Id, 4L), (around.Own!.Player, around.Own.Rank));
        Assert.Equal(30_000, (await players[0].Call<BoardPage>(HttpMethod.Get, "boards/manual?span=Week&count=1")).Value!.Rows.Single().Score);
        Assert.Equal(OnlineError.BadRequest, (await players[0].Call<object>(HttpMethod.Put, "boards/manual", new NewScore(long.MaxValue))).Error);
        // Reached last week, and told now.
        await players[0].Call<object>(HttpMethod.Put, "boards/manual", new NewScore(90_000, Age: 7 * 86_400));
        // The 90,000 were reached seven days ago, given as an age in seconds. They lead the board
        // of all time, but are too old for the week and for today, where 30,000 stays the best.
        foreach (var (span, best) in new[] { (BoardSpan.AllTime, 90_000), (BoardSpan.Week, 30_000), (BoardSpan.Today, 30_000) })
            Assert.Equal(best, (await players[0].Call<BoardPage>(HttpMethod.Get, $"boards/manual?span={span}&count=1")).Value!.Rows.Single().Score);
    }

    /// <summary>Two writes at once would be taken for two machines that know nothing of each other, and whoever waits for the second is refused.</summary>
    [Fact]
    public async Task A_board_is_written_once_at_a_time_whoever_comes_between_two_writes()
    {
        var (disk, calls) = (new SlowDisk(), new List<Task>());
        // The exclusive scheduler runs one piece of work at a time, much as a grain takes its
        // turns, so calls can overlap only where one of them awaits. The board is made by hand,
        // with no service behind it.
        var (board, turns) = (new Board(disk, new ServiceClock(TimeProvider.System)), new TaskFactory(new ConcurrentExclusiveSchedulerPair().ExclusiveScheduler));
        // Both scores come in one turn and neither is awaited, so the second arrives while the
        // first write is still open.
        await turns.StartNew(() => calls.AddRange(board.Put("one", 1), board.Put("two", 2)));
        await turns.StartNew(() =>
        {
            // The first write ends and a third score comes in the same turn. Now both the waiting
            // call and the new one have a reason to write, and only one of them may.
            disk.Finish();
            calls.Add(board.Put("three", 3));
        });
        while (!Task.WhenAll(calls).IsCompleted) await turns.StartNew(disk.Finish);
        // Never more than one write was open, and the last one held all three scores, so no call
        // was answered without its score being written.
        Assert.Equal((1, 3), (disk.MostAtOnce, disk.Written));
    }

    /// <summary>
    /// Storage whose writes stay open until the test ends them, so that it decides what happens in
    /// between.
    /// </summary>
    private sealed class SlowDisk : Orleans.Runtime.IPersistentState<BoardState>
    {
        /// <summary>
        /// The writes that are still open, oldest first.
        /// </summary>
        private readonly Queue<TaskCompletionSource> _writing = [];

        public int MostAtOnce { get; private set; }

        /// <summary>How many stand on the board as it was written last.</summary>
        public int Written { get; private set; }

        public BoardState State { get; set; } = new();

        public string Etag => "";

        public bool RecordExists => true;

        public void Finish()
        {
            // The write leaves the queue before it is completed. A write that begins as a result
            // is then counted alone and not together with the finished one. With none open nothing
            // happens, so the test may call this as often as it likes.
            if (_writing.TryDequeue(out var first)) first.SetResult();
        }

        public Task WriteStateAsync()
        {
            // Counted when the write begins, as that is the state it would store; scores that come
            // later need another write.
            Written = State.Best.Count;
            _writing.Enqueue(new TaskCompletionSource());
            // The new write is already in the queue, so a single one counts as 1 and anything
            // above that means an overlap.
            MostAtOnce = Math.Max(MostAtOnce, _writing.Count);
            return _writing.Last().Task;
        }

        public Task ReadStateAsync() => Task.CompletedTask;

        public Task ClearStateAsync() => Task.CompletedTask;
    }

    /// <summary>
    /// A passport is linked to one player. Another machine signs in with a code made from it, gets
    /// that player and a secret of its own, and needs no code from then on.
    /// </summary>
    [Fact]
    public async Task A_passport_brings_its_player_to_another_machine_once()
    {
        var (player, elsewhere) = (await service.Join(), await service.Join());
        var passport = (await player.Call<Passport>(HttpMethod.Post, "passports")).Value!;
        Assert.Equal(passport.Id, (await player.Call<Account>(HttpMethod.Put, "me/link", new Link(await Code()))).Value!.Passport);
        // The code is new, so it isn't the reason for the refusal: the passport already belongs to
        // the first player.
        Assert.Equal(OnlineError.AlreadyLinked, (await elsewhere.Call<Account>(HttpMethod.Put, "me/link", new Link(await Code()))).Error);
        var code = await Code();
        var there = (await elsewhere.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(Code: code))).Value!;
        Assert.Equal(player.Id, there.Player);
        Assert.Equal(player.Id, (await elsewhere.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(there.Player, there.Secret))).Value!.Player);
        // The code was used up above, and this call doesn't say who is asking, so it can't be
        // taken for a repetition.
        Assert.Equal(OnlineError.PlayerNotFound, (await elsewhere.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(Code: code))).Error);

        async Task<string> Code() => (await player.Call<PassportCode>(HttpMethod.Post, "passports/codes", passport)).Value!.Code;
    }

    /// <summary>The first answer was lost on its way, and he types the code again.</summary>
    [Fact]
    public async Task A_machine_may_use_its_code_again()
    {
        var (player, laptop, stranger) = (await service.Join(), await service.Join(), await service.Join());
        var passport = (await player.Call<Passport>(HttpMethod.Post, "passports")).Value!;
        await player.Call<Account>(HttpMethod.Put, "me/link", new Link(await Code()));
        var code = await Code();
        // Both times the laptop names its old ID and secret, as it would if it had never seen the
        // first answer. The same code fails for the stranger, so a used code is good only for the
        // one who used it.
        for (var time = 0; time < 2; time++) Assert.Equal(player.Id, (await Use(laptop)).Value!.Player);
        Assert.Equal(OnlineError.PlayerNotFound, (await Use(stranger)).Error);

        async Task<string> Code() => (await player.Call<PassportCode>(HttpMethod.Post, "passports/codes", passport)).Value!.Code;
        Task<(SignedIn? Value, OnlineError Error)> Use(TestPlayer by) => by.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(by.Id, by.Secret, code));
    }

    /// <summary>He believes that he has to, each time he changes to the laptop. In some houses it is now one player's, now another's.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public async Task Whoever_joins_a_machine_again_and_again_stays_known_on_the_other(int players)
    {
        var laptop = await service.Join();
        var desktops = new List<(TestPlayer Player, Passport Passport)>();
        while (desktops.Count < players)
        {
            var desktop = await service.Join();
            desktops.Add((desktop, (await desktop.Call<Passport>(HttpMethod.Post, "passports")).Value!));
            await desktop.Call<Account>(HttpMethod.Put, "me/link", new Link(await CodeOf(desktops[^1])));
        }

        var known = new SignIn(laptop.Id, laptop.Secret);
        // Each desktop gets twelve turns. With two of them the evenings run from 0 to 23 and
        // alternate, so the last is always that of the last desktop, which the check after the
        // loop relies on.
        for (var evening = 0; evening < 12 * players; evening++)
        {
            service.Clock.Move(TimeSpan.FromMinutes(1));
            var now = (await laptop.Call<SignedIn>(HttpMethod.Post, "tokens", known with { Code = await CodeOf(desktops[evening % players]) })).Value!;
            // An answer may come without a secret; then the one the laptop has stays valid and
            // must be kept.
            known = new SignIn(now.Player, now.Secret ?? known.Secret);
        }

        Assert.Equal(desktops[^1].Player.Id, known.Player);
        // Twelve visits must not have pushed out the secret of any desktop, nor the one the laptop
        // holds now.
        foreach (var machine in desktops.Select(static one => new SignIn(one.Player.Id, one.Player.Secret)).Append(known))
            Assert.Equal(machine.Player, (await laptop.Call<SignedIn>(HttpMethod.Post, "tokens", machine)).Value?.Player);

        static async Task<string> CodeOf((TestPlayer Player, Passport Passport) desktop) => (await desktop.Player.Call<PassportCode>(HttpMethod.Post, "passports/codes", desktop.Passport)).Value!.Code;
    }

    /// <summary>
    /// First leaves the player's ID or name in as many places as possible: friendships and blocks
    /// in both directions, relays, a save, a board, gift codes and invitations. After the deletion,
    /// none of the service's files may contain either.
    /// </summary>
    [Fact]
    public async Task Whoever_is_deleted_leaves_no_trace()
    {
        var (player, friend) = (await service.Join(), await service.Join());
        var name = (await player.Call<Account>(HttpMethod.Put, "me/name", new NewName("VANISHED"))).Value!.Name;
        await player.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, friend.Id));
        await friend.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, player.Id));
        var (blocked, blocks) = (await service.Join(), await service.Join());
        await player.Call<object>(HttpMethod.Put, $"blocks/{blocked.Id}");
        await blocks.Call<object>(HttpMethod.Put, $"blocks/{player.Id}");
        for (var evening = 0; evening < 18; evening++)
        {
            service.Clock.Move(TimeSpan.FromSeconds(1));
            await player.Call<RelayPlace>(HttpMethod.Post, "relays", new NewRelay(null));
        }

        await player.Open();
        await player.Call<CloudSave>(HttpMethod.Put, "saves/profile", new CloudSave("{}", null));
        await player.Call<object>(HttpMethod.Put, "boards/auto", new NewScore(777));
        await Script(player, "quellor_codes", "status");
        await Script(player, "quellor_invite", "status");
        Assert.Equal(OnlineError.None, (await player.Call<object>(HttpMethod.Delete, "me")).Error);
        // A game that hasn't heard of it yet goes on talking, to a machine of the service that hasn't either.
        await service.Restart();
        // A late score must not create the player anew. The same goes for a script and for signing
        // in with the old secret.
        Assert.Equal(OnlineError.SignedOut, (await player.Call<object>(HttpMethod.Put, "boards/auto", new NewScore(778))).Error);
        Assert.Equal(OnlineError.SignedOut, (await player.Call<ScriptResult>(HttpMethod.Post, "projects/quellor/scripts/quellor_codes", new ScriptCall(new ScriptParams("status", JsonSerializer.SerializeToElement(new { }))))).Error);
        Assert.Equal(OnlineError.SignedOut, (await player.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(player.Id, player.Secret))).Error);
        // Where disks are slow, the service goes on with it after its start.
        for (var tries = 0; tries < 100 && await Traces() != ""; tries++) await Task.Delay(500, TestContext.Current.CancellationToken);
        Assert.Equal("", await Traces());

        // Names each word that is found and its file, so that a failure tells where to look; an
        // empty text means that nothing is left.
        async Task<string> Traces()
        {
            var found = "";
            foreach (var file in Directory.GetFiles(Path.GetDirectoryName(service.Settings.Data)!).Where(static file => !file.EndsWith(".lock", StringComparison.Ordinal)))
            {
                // The service has its files open for writing meanwhile, so this reader must allow
                // that, or Windows would refuse to open them.
                using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
                using var reader = new StreamReader(stream, Encoding.Latin1);
                var all = await reader.ReadToEndAsync(TestContext.Current.CancellationToken);
                foreach (var word in (string[])[player.Id, name])
                    if (all.Contains(word, StringComparison.Ordinal)) found += $"{word} in {Path.GetFileName(file)} ";
            }

            return found;
        }
    }

    [Fact]
    public async Task Gift_codes_and_invitations_follow_their_rules()
    {
        var (inviter, friend) = (await service.Join(), await service.Join());
        var code = (await Script(inviter, "quellor_invite", "status")).GetProperty("code").GetString();
        Assert.True((await Script(friend, "quellor_invite", "link", new { code, rank = 3, name = "pal" })).GetProperty("ok").GetBoolean());
        service.Clock.Move(TimeSpan.FromMinutes(50));
        Assert.True((await Script(friend, "quellor_invite", "report", new { rank = 15, name = "pal" })).GetProperty("reached").GetBoolean());
        Assert.Equal(1, (await Script(inviter, "quellor_invite", "status")).GetProperty("counted").GetInt32());

        // A wrong gift code is an ordinary answer with a reason in it, while an action that the
        // script doesn't know fails as a call.
        Assert.Equal("WRONG", (await Script(friend, "quellor_codes", "redeem", new { code = "KTR222222", games = true })).GetProperty("reason").GetString());
        Assert.Equal(OnlineError.BadRequest, (await friend.Call<ScriptResult>(HttpMethod.Post, "projects/quellor/scripts/quellor_codes", new ScriptCall(new ScriptParams("steal", JsonSerializer.SerializeToElement(new { }))))).Error);
    }

    [Fact]
    public async Task A_friend_who_is_deleted_costs_the_next_one_no_reward()
    {
        var (inviter, first, second) = (await service.Join(), await service.Join(), await service.Join());
        var code = (await Script(inviter, "quellor_invite", "status")).GetProperty("code").GetString();
        foreach (var friend in (TestPlayer[])[first, second]) await Script(friend, "quellor_invite", "link", new { code, rank = 3, name = "pal" });
        service.Clock.Move(TimeSpan.FromMinutes(50));
        foreach (var (friend, reward) in new[] { (first, 1), (second, 2) })
        {
            await Script(friend, "quellor_invite", "report", new { rank = 15, name = "pal" });
            // Rewards are numbered on: 1 for the first friend, 2 for the second. Deleting the
            // first must not lower the count, or the second would bring number 1 again, which has
            // been acknowledged already.
            Assert.Equal(reward, (await Script(inviter, "quellor_invite", "status")).GetProperty("pending").EnumerateArray().Single().GetInt32());
            // Takes everything up to this number off the pending list. Without it the second round
            // would find two entries and Single would fail.
            await Script(inviter, "quellor_invite", "ack", new { upTo = reward });
            await friend.Call<object>(HttpMethod.Delete, "me");
        }
    }

    /// <summary>A friend has brought him something on the laptop, another is on his way, and a third has yet to type the code. Then the laptop joins the desktop.</summary>
    [Fact]
    public async Task Friends_who_are_under_way_bring_their_rewards_to_whoever_their_inviter_is_by_then()
    {
        var (desktop, laptop) = (await service.Join(), await service.Join());
        // In order: the one who has brought his reward, the one under way, and the one who links
        // only after the laptop has joined.
        TestPlayer[] friends = [await service.Join(), await service.Join(), await service.Join()];
        var code = (await Script(laptop, "quellor_invite", "status")).GetProperty("code").GetString();
        foreach (var friend in friends[..2]) await Link(friend);
        service.Clock.Move(TimeSpan.FromMinutes(50));
        await Reach(friends[0]);
        await Script(laptop, "quellor_invite", "ack", new { upTo = 1 });

        var passport = (await desktop.Call<Passport>(HttpMethod.Post, "passports")).Value!;
        await desktop.Call<Account>(HttpMethod.Put, "me/link", new Link(await Code()));
        // The laptop gives its own ID and secret along with the code, so the service knows which
        // player becomes part of the desktop's.
        Assert.Equal(desktop.Id, (await laptop.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(laptop.Id, laptop.Secret, await Code()))).Value!.Player);

        await Reach(friends[1]);
        await Link(friends[2]);
        var status = await Script(desktop, "quellor_invite", "status");
        // Only reward 2 is pending: number 1 was acknowledged on the laptop and must not come
        // back. All three friends count, including the one who typed the laptop's old code after
        // the change.
        Assert.Equal((2, 3), (status.GetProperty("pending").EnumerateArray().Single().GetInt32(), status.GetProperty("friends").GetArrayLength()));

        async Task Link(TestPlayer friend) => Assert.True((await Script(friend, "quellor_invite", "link", new { code, rank = 3, name = "pal" })).GetProperty("ok").GetBoolean());

        static async Task Reach(TestPlayer friend) => Assert.True((await Script(friend, "quellor_invite", "report", new { rank = 15, name = "pal" })).GetProperty("reached").GetBoolean());

        async Task<string> Code() => (await desktop.Call<PassportCode>(HttpMethod.Post, "passports/codes", passport)).Value!.Code;
    }

    /// <summary>
    /// Runs an action of a script and hands on only its output, with an empty object where no
    /// arguments are given. Tests that expect an OnlineError make the call themselves, since it
    /// isn't passed on here.
    /// </summary>
    private static async Task<JsonElement> Script(TestPlayer player, string name, string action, object? args = null) =>
        (await player.Call<ScriptResult>(HttpMethod.Post, $"projects/quellor/scripts/{name}", new ScriptCall(new ScriptParams(action, JsonSerializer.SerializeToElement(args ?? new { }))))).Value!.Output;
}
