/*
 * Checks that players who search for a partner end up in rooms together, or are told why not. A
 * test seats players with Seat.Sit, each with his own QuickMatch over a SimulatedWorld reached
 * through a SimulatedLine, taps their searches and drives time with Loop. The search asks its Seat
 * to find, join, open or give up rooms, and the Seat keeps the outcome in _room, from which RoomId
 * and his card are drawn. Cards are themselves rooms in the same world, and a room is joined by
 * the code that its host's card gives.
 */
using Quellor.Contract;

namespace Quellor.Game.Tests;

/// <summary>Players who all want somebody to play with, each with a search of his own, in one simulated world on a driven clock.</summary>
public sealed class QuickMatchTests : GameTest
{
    /// <summary>Nobody is left without a room or without a word, however their presses fall.</summary>
    [Theory]
    [InlineData(2, 2, 0f)]
    [InlineData(2, 2, 5f)]
    [InlineData(3, 3, 0f)]
    [InlineData(5, 5, 0f)]
    [InlineData(5, 5, 3f)]
    public void All_who_can_are_in_pairs(int players, int hosts, float apart)
    {
        for (var run = 0; run < 6; run++)
        {
            var world = new SimulatedWorld();
            var line = new SimulatedLine { Delay = 0.15f };
            // The letter moves with run, so that ids sort differently against the order of taps:
            // two players are a0 and b1 in run 0, b0 and a1 in run 1. With three, i * 3 % 3 is 0
            // and all share a letter; the index keeps their ids apart.
            var all = Enumerable.Range(0, players).Select(i => Seat.Sit(world, line, $"{(char)('a' + (i * 3 + run) % players)}{i}", canHost: i < hosts)).ToArray();
            foreach (var one in all)
            {
                one.Search.Tap();
                Loop.StepFor(apart, 0.1f);
            }

            Loop.StepFor(120f, 0.1f);
            var rooms = all.GroupBy(static one => one.RoomId).Select(static room => (room.Key, room.Count())).Order().ToArray();
            // Five players make 5 / 2 = 2 full rooms and 5 - 2 = 3 rooms in all. Somebody without
            // a room would be grouped under the empty id and could pass for the third, hence the
            // last condition.
            Assert.True(rooms.Count(static room => room.Item2 == 2) == players / 2 && rooms.Length == players - players / 2 && all.All(static one => one.RoomId.Length > 0),
                $"run {run}: {string.Join(", ", rooms)}");
            Assert.All(all, static one => Assert.Equal(QuickMatchPhase.Idle, one.Search.Phase));
            foreach (var one in all) one.Object.DestroyNow();
        }

        Assert.Empty(Errors);
    }

    /// <summary>One of the two can't host yet. He must not be sent away just before the other's room opens.</summary>
    [Fact]
    public void Whoever_cant_host_mostly_finds_whoever_began_with_him()
    {
        var together = 0;
        for (var run = 0; run < 30; run++)
        {
            var (world, line) = (new SimulatedWorld(), new SimulatedLine { Delay = 0.15f });
            var (host, newcomer) = (Seat.Sit(world, line, "ann", canHost: true), Seat.Sit(world, line, "bo", canHost: false));
            host.Search.Tap();
            newcomer.Search.Tap();
            Loop.StepFor(30f, 0.1f);
            // Two players without rooms have equal ids too, both empty, so the length is looked at
            // first.
            if (newcomer.RoomId.Length > 0 && newcomer.RoomId == host.RoomId) together++;
            host.Object.DestroyNow();
            newcomer.Object.DestroyNow();
        }

        Assert.InRange(together, 15, 30);
        Assert.Empty(Errors);
    }

    /// <summary>Whoever has opened a room gives it up for that of the lowest id.</summary>
    [Fact]
    public void A_card_that_names_ever_other_rooms_keeps_nobody_from_a_partner()
    {
        var world = new SimulatedWorld();
        // This card's owner has no Seat. The loop below rewrites it each second with another code,
        // NO0001 to NO0180, for which the test opens no room.
        var card = world.Create("0", new NewRoom(4, false, Says(0))).Value;
        var all = Enumerable.Range(0, 2).Select(i => Seat.Sit(world, new SimulatedLine { Delay = 0.15f }, $"{(char)('a' + i)}", canHost: true)).ToArray();
        foreach (var one in all) one.Search.Tap();
        for (var second = 1; second <= 180; second++)
        {
            world.Change("0", card.Id, new RoomChange(Data: Says(second)));
            Loop.StepFor(1f, 0.1f);
        }

        Assert.True(all[0].RoomId.Length > 0 && all[0].RoomId == all[1].RoomId);
        Assert.Empty(Errors);

        static Dictionary<string, string> Says(int second) => OnlinePresenceRules.Write(new PresenceCard(PresenceStatus.QuickRoom, "MAL", 5, "", $"NO{second:0000}"), false, "1");
    }

    /// <summary>Somebody has opened a room and gone for dinner, or never means to begin. Whoever has waited there long enough leaves, and searches again.</summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 2)]
    [InlineData(1, 1)]
    public void Hosts_who_never_begin_keep_nobody_from_a_partner(int idle, int hosts)
    {
        var world = new SimulatedWorld();
        for (var i = 0; i < idle; i++)
        {
            // An idle host is only a room and a card that gives its code. TryElsewhere knows him
            // by the digit his name begins with; the seats' names begin with a letter.
            var room = world.Create($"{i}", new NewRoom(2, true, [])).Value;
            world.Create($"{i}", new NewRoom(4, false, OnlinePresenceRules.Write(new PresenceCard(PresenceStatus.QuickRoom, "AWAY", 5, "", room.Code!), false, "1")));
        }

        var all = Enumerable.Range(0, 2).Select(i => Seat.Sit(world, new SimulatedLine { Delay = 0.15f }, $"{(char)('a' + i)}", canHost: i < hosts)).ToArray();
        foreach (var one in all) one.Search.Tap();
        // TryElsewhere has its turn before the condition is read again, so a seat that rests in an
        // idle host's room has left it by then, and that room can't count as a meeting.
        for (var minute = 0; minute < 8 && (all[0].RoomId.Length == 0 || all[0].RoomId != all[1].RoomId); minute++)
        {
            Loop.StepFor(60f, 0.1f);
            foreach (var one in all) one.TryElsewhere();
        }

        Assert.True(all[0].RoomId.Length > 0 && all[0].RoomId == all[1].RoomId);
        Assert.Empty(Errors);
    }

    /// <summary>Nobody else is there. He only wanted to see to his guns, or to something in the kitchen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_comes_back_to_the_same_host_is_soon_there(bool canHost)
    {
        var (world, line) = (new SimulatedWorld(), new SimulatedLine { Delay = 0.15f });
        var ann = Seat.Sit(world, line, "ann", canHost: true);
        ann.Search.Tap();
        Loop.StepFor(25f, 0.1f);
        var bo = Seat.Sit(world, line, "bo", canHost);
        for (var time = 0; time < 5; time++)
        {
            bo.SearchAnew();
            Loop.StepFor(75f, 0.1f);
            Assert.Equal(ann.RoomId, bo.RoomId);
        }

        Assert.Empty(Errors);
    }

    /// <summary>He finds a room whose place has just been taken, and opens his own. Then that place is free again, and both wait.</summary>
    [Fact]
    public void Whoever_was_turned_away_finds_the_same_host_later()
    {
        var world = new SimulatedWorld();
        var (ann, bo) = (Seat.Sit(world, new SimulatedLine { Delay = 0.15f }, "ann", canHost: true), Seat.Sit(world, new SimulatedLine { Delay = 0.15f }, "bo", canHost: true));
        ann.Search.Tap();
        Loop.StepFor(25f, 0.1f);
        // Cy has no Seat and joins in the world directly, so that the second place is taken before
        // bo begins to search.
        Assert.True(world.Join("cy", new JoinRoom(world.Read("ann", ann.RoomId).Value.Code, null)).Ok);
        bo.Search.Tap();
        Loop.StepFor(3f, 0.1f);
        Assert.True(world.Remove("cy", ann.RoomId, "cy").Ok);
        Loop.StepFor(90f, 0.1f);
        Assert.Equal(ann.RoomId, bo.RoomId);
        Assert.Empty(Errors);
    }

    /// <summary>A question came just as he was let in, and he was away from his desk.</summary>
    [Fact]
    public void Whoever_answers_late_on_his_way_in_still_gets_there()
    {
        var world = new SimulatedWorld();
        var (ann, bo) = (Seat.Sit(world, new SimulatedLine { Delay = 0.15f }, "ann", canHost: true), Seat.Sit(world, new SimulatedLine { Delay = 0.15f }, "bo", canHost: true));
        ann.Search.Tap();
        Loop.StepFor(25f, 0.1f);
        bo.AnswersAfter = 120f;
        bo.Search.Tap();
        Loop.StepFor(150f, 0.1f);
        // Bo's RoomId is set before his 120 seconds of silence begin. The phase shows that the
        // search also took his late answer and ended, in the half minute that remains.
        Assert.Equal((ann.RoomId, QuickMatchPhase.Idle), (bo.RoomId, bo.Search.Phase));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Nobody else is in this world, so there is nothing to join. The refusal can be read at 17
    /// seconds and is gone at 24; then one tap starts a new search and a second stops it.
    /// </summary>
    [Fact]
    public void Whoever_cant_host_is_told_and_may_try_again()
    {
        var alone = Seat.Sit(new SimulatedWorld(), new SimulatedLine(), "ann", canHost: false);
        alone.Search.Tap();
        Loop.StepFor(17f, 0.1f);
        Assert.Equal("NO OPEN ROOM RIGHT NOW · TRY AGAIN", alone.Search.Line);
        Loop.StepFor(7f, 0.1f);
        Assert.Equal("JOIN AN OPEN ROOM", alone.Search.Line);

        alone.Search.Tap();
        Loop.StepFor(1f, 0.1f);
        alone.Search.Tap();
        Assert.Equal(QuickMatchPhase.Idle, alone.Search.Phase);
    }

    /// <summary>Nobody would be found, however long he searched.</summary>
    [Fact]
    public void A_search_ends_at_once_where_the_service_wants_a_newer_game()
    {
        var line = new SimulatedLine();
        var alone = Seat.Sit(new SimulatedWorld(), line, "ann", canHost: false);
        // The seat's card goes up over the same line, so it gets a second before that line begins
        // to fail.
        Loop.StepFor(1f, 0.1f);
        line.Fault = OnlineError.TooOld;
        alone.Search.Tap();
        Loop.StepFor(1f, 0.1f);
        Assert.Equal((QuickMatchPhase.Idle, true), (alone.Search.Phase, alone.WasTold));
    }

    /// <summary>He would try again all evening.</summary>
    [Theory]
    [InlineData(OnlineError.RequestTimedOut, 5f)]
    [InlineData(OnlineError.ServiceUnavailable, 0.1f)]
    public void Nobody_is_told_of_no_room_where_the_service_never_answers(OnlineError fault, float slow)
    {
        var line = new SimulatedLine();
        var newcomer = Seat.Sit(new SimulatedWorld(), line, "bo", canHost: false);
        Loop.StepFor(1f, 0.1f);
        (line.Fault, line.Delay) = (fault, slow);
        newcomer.Search.Tap();
        // At most 400 steps of 0.1, so 40 seconds; a search that still runs then fails the check
        // of its phase.
        for (var left = 400; left > 0 && newcomer.Search.Phase == QuickMatchPhase.Searching; left--) Loop.Step(0.1f);
        Assert.Equal((QuickMatchPhase.Idle, true), (newcomer.Search.Phase, newcomer.WasTold));
    }

    /// <summary>He has turned to his friends meanwhile, and would wait for a search that isn't there any more.</summary>
    /// <param name="slow">Seconds until a call that fails has done so.</param>
    [Theory]
    [InlineData(3.5f, 0f, 1f)]
    [InlineData(3.5f, 3.2f, 4.8f)]
    [InlineData(15.5f, 0f, 1f)]
    public void A_search_outlasts_a_line_that_breaks_for_a_moment_but_not_one_that_is_gone(float after, float slow, float seconds)
    {
        var (world, line) = (new SimulatedWorld(), new SimulatedLine());
        var newcomer = Seat.Sit(world, line, "bo", canHost: false);
        newcomer.Search.Tap();
        Loop.StepFor(after, 0.1f);
        (line.Fault, line.Delay) = (OnlineError.NetworkError, slow);
        Loop.StepFor(seconds, 0.1f);
        (line.Fault, line.Delay) = (OnlineError.None, 0f);
        // In the third row this ends 15.5 + 1 + 3.2 = 19.7 seconds after the tap. On a sound line
        // a search already shows at 17 that there is no room, so the break must have prolonged
        // this one.
        Loop.StepFor(3.2f, 0.1f);
        Assert.Equal((QuickMatchPhase.Searching, false), (newcomer.Search.Phase, newcomer.WasTold));
        line.Fault = OnlineError.NetworkError;
        Loop.StepFor(9f, 0.1f);
        Assert.Equal((QuickMatchPhase.Idle, true), (newcomer.Search.Phase, newcomer.WasTold));
    }

    /// <summary>A mouse or a pad taps nothing.</summary>
    [Fact]
    public void Whoever_searches_reads_how_his_own_hands_stop_it()
    {
        Assert.All(Lines(), static line => Assert.EndsWith(" · PRESS TO STOP", line, StringComparison.Ordinal));
        // The wording is chosen when a line is asked for, so Lines is called again after the
        // touch.
        TouchScreen.Land(Vector2.One);
        Assert.All(Lines(), static line => Assert.EndsWith(" · TAP TO STOP", line, StringComparison.Ordinal));

        static string[] Lines() => [QuickMatchRules.WaitingForRoomLine, QuickMatchRules.Line(QuickMatchPhase.Searching, 5, "", "", 0)];
    }

    /// <summary>A game without its pictures: what it does in rooms and says on its card is as in the menu.</summary>
    private sealed class Seat : Component, IQuickSeat
    {
        private string _me = "";
        private SimulatedLine _line = null!;
        private IRooms _rooms = null!;
        private Room? _room, _card;
        private bool _opening;
        private double _toldAt;

        public QuickMatch Search { get; private set; } = null!;

        public string RoomId => _room?.Id ?? "";

        /// <summary>That there is nothing to search.</summary>
        public bool WasTold { get; private set; }

        /// <summary>Seconds for which he reads a question on his way into a room.</summary>
        public float AnswersAfter { get; set; }

        public QuickMatchRules.Seeker Seeker => new(_me, "1", static _ => false, static _ => 0);

        public bool CanHost { get; private set; }

        public int Checkpoint => 0;

        /// <summary>
        /// Counts a room that is still being made, so that he doesn't seem roomless while OpenRoom
        /// waits. A room he has joined has another host and doesn't count.
        /// </summary>
        public bool HasRoom => _opening || _room?.Host == _me;

        public bool WaitsInRoom => _room is { Members.Length: 1 } && !_opening;

        public static Seat Sit(SimulatedWorld world, SimulatedLine line, string player, bool canHost)
        {
            var seat = new SceneObject(player).Add<Seat>(seat => (seat._me, seat._line, seat._rooms, seat.CanHost) = (player, line, SimulatedServices.Make(world, player, line).Rooms, canHost));
            seat.Search = new QuickMatch(seat, seat);
            // A guest who comes or goes reaches WaitsInRoom and the card only through this
            // replacement. News of other rooms, his card among them, has another id and is passed
            // over.
            seat._rooms.Changed.Listen(seat, room =>
            {
                if (room.Id == seat._room?.Id) seat._room = room;
            });
            seat.PutUpCard();
            return seat;
        }

        /// <summary>Nothing has happened for a minute.</summary>
        public void TryElsewhere()
        {
            // A running search is left alone, since Tap would stop it. A room whose host is called
            // 0 or 1 is left, one hosted by a or b is kept.
            if (Search.Phase == QuickMatchPhase.Idle && (_room is not { } room || char.IsDigit(room.Host[0]))) SearchAnew();
        }

        public void SearchAnew()
        {
            // The leaving isn't awaited. As _room is cleared at once, late news of the old room no
            // longer matches.
            if (_room is { } left) _ = _rooms.Remove(left.Id, _me);
            _room = null;
            Search.Tap();
        }

        public async Task<Answer<PresenceEntry[]>> Find()
        {
            var found = await Wait.For(this, _rooms.Find(OnlinePresenceRules.IndexKey("1"), "Q"), 15f);
            // A failure hands on its error instead of an empty list, so the search can tell a
            // broken line from a world without rooms.
            return found.Ok ? found.Value.Select(static room => OnlinePresenceRules.Read(room, "1")!).ToArray() : found.Error;
        }

        public async Task<bool> Join(PresenceEntry room)
        {
            var joined = await Wait.For(this, _rooms.Join(room.RoomCode), 15f);
            // From here on RoomId shows the room, but the search hears of it only after
            // AnswersAfter.
            if (joined.Ok) _room = joined.Value;
            if (AnswersAfter > 0f) await Wait.RealSeconds(this, AnswersAfter);
            return joined.Ok;
        }

        /// <summary>
        /// Returns to the search at the first await. _opening bridges the 1.5 seconds and the call
        /// after them: HasRoom is true meanwhile, and the card says QuickRoom with an empty code,
        /// as there is nothing to join yet.
        /// </summary>
        public async void OpenRoom()
        {
            _opening = true;
            // As long as a relay and a room take.
            await Wait.RealSeconds(this, 1.5f);
            _room = (await Wait.For(this, _rooms.Create(new NewRoom(2, true, [])), 15f)).Value;
            _opening = false;
        }

        /// <summary>
        /// Needs a room in _room. It is locked before its members are counted, and the count comes
        /// from the answer to the lock, so a guest of whom _room hasn't heard yet is seen. With a
        /// guest inside it is unlocked and kept; otherwise it is forgotten and deleted.
        /// </summary>
        public async Task<bool> GiveUpRoom()
        {
            var room = _room!;
            var locked = await Wait.For(this, _rooms.Change(room.Id, new RoomChange(Locked: true)), 15f);
            if (locked.Value.Members.Length > 1)
            {
                _ = _rooms.Change(room.Id, new RoomChange(Locked: false));
                return false;
            }

            _room = null;
            _ = _rooms.Delete(room.Id);
            return true;
        }

        public void SayOffline()
        {
            // The search may complain only while the line really has a fault; a false alarm trips
            // here.
            Assert.NotEqual(OnlineError.None, _line.Fault);
            WasTold = true;
        }

        protected override void OnUpdate()
        {
            Search.Tick();
            // The search ticks even before the card is up. The card is sent once per PushGap,
            // changed or not, so others may learn of a new room that much later.
            if (_card is null || Clock.RealTime - _toldAt < OnlinePresenceRules.PushGap) return;
            _toldAt = Clock.RealTime;
            _ = _rooms.Change(_card.Id, new RoomChange(Data: Card()));
        }

        private async void PutUpCard() => _card = (await Wait.For(this, _rooms.Create(new NewRoom(4, false, Card())), 15f)).Value;

        /// <summary>
        /// Two in a room make it Full, on the guest's card as on the host's. Alone in his own room,
        /// or opening one, he says QuickRoom; otherwise Menu.
        /// </summary>
        private Dictionary<string, string> Card() => OnlinePresenceRules.Write(new PresenceCard(
            _room is { Members.Length: > 1 } ? PresenceStatus.Full : HasRoom ? PresenceStatus.QuickRoom : PresenceStatus.Menu, _me, 5, "", _opening ? "" : _room?.Code ?? ""), false, "1");
    }
}
