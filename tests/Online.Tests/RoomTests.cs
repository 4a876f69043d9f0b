/*
 * Checks how rooms behave, through the service's HTTP calls and its events. Players made by
 * TestService open, enter, change and leave rooms, and the tests compare answers, errors and what
 * listeners hear. A room opened with a card is found by its kind, and others are entered by code
 * or id. Much depends on time: tests move the service's clock, wait in real time or restart the
 * service, and then look at which rooms are left. Two tests go past HTTP to the Orleans grains, to
 * unload them or to leave a card there that no room stands behind.
 */
using Microsoft.Extensions.DependencyInjection;
using Orleans.Runtime;

namespace Quellor.Service.Tests;

public sealed class RoomTests(TestService service)
{
    [Fact]
    public async Task Friends_meet_by_a_code_and_hear_of_one_another()
    {
        var (host, guest, stranger) = (await service.Join(), await service.Join(), await service.Join());
        var room = await host.Open();
        using var events = await host.Listen();

        // The code is sent in small letters and has to be found all the same. The room's id stays
        // null, as either of the two is enough.
        var joined = await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code!.ToLowerInvariant(), null, new() { ["rank"] = "7" }));
        Assert.Equal([host.Id, guest.Id], joined.Value!.Members.Select(member => member.Player));
        var heard = (await events.Next())!.Room!;
        Assert.Equal((2, "7"), (heard.Members.Length, heard.Members[1].Data!["rank"]));

        // Host and guest fill this room, so the right code doesn't help a third player.
        Assert.Equal(OnlineError.LobbyFull, (await stranger.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null))).Error);
        Assert.Equal(OnlineError.Forbidden, (await guest.Call<Room>(HttpMethod.Patch, $"rooms/{room.Id}", new RoomChange(Locked: true))).Error);
        // Somebody who isn't a member may read the room, but the code, what is inside and the
        // members' data are left out for him.
        var seen = (await stranger.Call<Room>(HttpMethod.Get, $"rooms/{room.Id}")).Value!;
        Assert.Null(seen.Code);
        Assert.Null(seen.Inside);
        Assert.All(seen.Members, member => Assert.Null(member.Data));
    }

    [Fact]
    public async Task The_next_member_is_host_and_an_empty_room_is_gone()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var room = await host.Open();
        await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(null, room.Id));
        // The guest listens only once he is in, so the next event is about the host's leaving and
        // not about his own arrival.
        using var events = await guest.Listen();
        Assert.Equal(OnlineError.None, (await host.Call<Room>(HttpMethod.Delete, $"rooms/{room.Id}/members/{host.Id}")).Error);
        Assert.Equal(guest.Id, (await events.Next())!.Room!.Host);
        // With the last member the room itself goes. The event then carries only the id in Gone,
        // and reading the room gives LobbyNotFound.
        await guest.Call<Room>(HttpMethod.Delete, $"rooms/{room.Id}/members/{guest.Id}");
        Assert.Equal(room.Id, (await events.Next())!.Gone);
        Assert.Equal(OnlineError.LobbyNotFound, (await host.Call<Room>(HttpMethod.Get, $"rooms/{room.Id}")).Error);
        Assert.Empty((await guest.Call<Room[]>(HttpMethod.Get, "rooms/mine")).Value!);
    }

    [Fact]
    public async Task Cards_are_found_by_their_kind_oldest_first()
    {
        var (one, two, seeker) = (await service.Join(), await service.Join(), await service.Join());
        // The first card is opened before the second, and the order of the answer below rests on
        // that.
        var (first, second) = (await one.Open(card: "v1"), await two.Open(card: "v1"));
        await two.Open(card: "v2");
        // Whoever shows himself twice is seen once, and takes nobody's place. His first game was left in its menu.
        var laptop = await two.Open(card: "v1");
        await one.Open();
        // The laptop's card stands for its player and his earlier v1 card is hidden, while the
        // other player keeps his place in front. The v2 card and the room without a card don't
        // appear.
        Assert.Equal([first.Id, laptop.Id], (await seeker.Call<Room[]>(HttpMethod.Get, "rooms?k=v1")).Value!.Select(card => card.Id));
        // The changes below have to be later than all the openings, so that it is a change that
        // decides which card counts.
        service.Clock.Move(TimeSpan.FromSeconds(1));
        // He is back there, and the laptop only gives signs of life.
        await two.Call<Room>(HttpMethod.Patch, $"rooms/{second.Id}", new RoomChange(new() { ["st"] = "H" }));
        await two.Call<Room>(HttpMethod.Patch, $"rooms/{laptop.Id}", new RoomChange());
        await one.Call<Room>(HttpMethod.Patch, $"rooms/{first.Id}", new RoomChange(new() { ["k"] = "v3" }));
        // The empty change to the laptop's card came last and still counts for nothing, so the
        // card with new data is the one that is seen. The first player's card has gone over to v3
        // and drops out of this list.
        Assert.Equal([second.Id], (await seeker.Call<Room[]>(HttpMethod.Get, "rooms?k=v1")).Value!.Select(card => card.Id));
    }

    /// <summary>A quarter of an hour is long for the list of cards, which is shorter here, and short for whoever waits for a partner.</summary>
    [Fact]
    public async Task A_card_that_nobody_has_looked_for_is_found_all_the_same()
    {
        var (host, seeker) = (await service.Join(), await service.Join());
        var card = await host.Open(card: "lonely");
        // Longer than the two seconds given to ForceActivationCollection below, so a grain that
        // nobody has called since the card was opened is idle for long enough to be unloaded.
        await Task.Delay(2500, TestContext.Current.CancellationToken);
        await SignOfLife();
        // Takes idle grains out of memory without deleting what they have stored. The host sends
        // only an empty change after it, and that has to be enough for the card to be found.
        await service.Running.Services.GetRequiredService<IGrainFactory>().GetGrain<IManagementGrain>(0).ForceActivationCollection(TimeSpan.FromSeconds(2));
        await SignOfLife();
        Assert.Equal([card.Id], (await seeker.Call<Room[]>(HttpMethod.Get, "rooms?k=lonely")).Value!.Select(one => one.Id));

        // Changes nothing in the room, but checks the answer, so a room that is gone fails here
        // and not only in the search.
        async Task SignOfLife() => Assert.Equal(OnlineError.None, (await host.Call<Room>(HttpMethod.Patch, $"rooms/{card.Id}", new RoomChange())).Error);
    }

    /// <summary>His card was at a machine that has failed, and the list of all at another. There he shows himself anew.</summary>
    [Fact]
    public async Task A_card_that_nobody_can_take_down_hides_no_newer_one()
    {
        var (host, seeker) = (await service.Join(), await service.Join());
        // The room is made by the rules alone and handed straight to the list of cards. No room
        // was opened at the service, so nobody can close it and take the card down.
        var lost = RoomRules.Open(RoomCodes.NewId("ABCDEF"), "ABCDEF", host.Id, new NewRoom(2, false, new() { ["k"] = "lost" })).Value;
        await service.Running.Services.GetRequiredService<IGrainFactory>().GetGrain<ICards>(Cards.KeyOf(lost)).Show("ABCDEF", lost);
        service.Clock.Move(TimeSpan.FromSeconds(61));
        var card = await host.Open(card: "lost");
        Assert.Equal([card.Id], (await seeker.Call<Room[]>(HttpMethod.Get, "rooms?k=lost")).Value!.Select(static one => one.Id));
    }

    /// <summary>Friends of his are busy, and he hears of all they do. Then somebody puts the machine's clock right.</summary>
    [Fact]
    public async Task A_host_with_much_news_keeps_his_room()
    {
        var (host, friend, guest) = (await service.Join(), await service.Join(), await service.Join());
        // Both have to add each other before the friend's presence reaches the host as news.
        await friend.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, host.Id));
        await host.Call<Befriended>(HttpMethod.Post, "friends", new NewFriend(null, friend.Id));
        var room = await host.Open();
        using var events = await host.Listen();
        // From here on the host makes no call at all. Only his open line can show that he is
        // there, through both moves of the clock and the jump that follows.
        service.Clock.Move(TimeSpan.FromSeconds(60));
        for (var second = 0; second < 22; second++)
        {
            // The text differs in each round, so there is something new to tell each time. Reading
            // one event a round keeps the line busy for 22 real seconds at least.
            await friend.Call<object>(HttpMethod.Put, "presence", new Presence(true, $"{second}"));
            await events.Next();
            await Task.Delay(1000, TestContext.Current.CancellationToken);
        }

        service.Clock.Move(TimeSpan.FromSeconds(60));
        service.Clock.Put(ahead: TimeSpan.FromMinutes(10));
        // Until the room has looked who is still there.
        await Task.Delay(16_000, TestContext.Current.CancellationToken);
        Assert.Equal(OnlineError.None, (await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null))).Error);
    }

    /// <summary>A service at home ends each evening, while friends still show their cards.</summary>
    [Fact]
    public async Task Cards_of_earlier_evenings_are_in_nobodys_way()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        for (var evening = 0; evening < 4; evening++)
        {
            // Nobody closes these rooms, so four evenings with two each leave eight behind that
            // both players have been in. None of them may keep the host from opening another or
            // show up among the guest's rooms.
            for (var i = 0; i < 2; i++) await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(null, (await host.Open(card: "v1")).Id));
            await service.Restart();
        }

        var room = await host.Open();
        Assert.Equal(OnlineError.None, (await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null))).Error);
        Assert.Equal([room.Id], (await guest.Call<Room[]>(HttpMethod.Get, "rooms/mine")).Value!.Select(one => one.Id));
    }

    /// <summary>The code is from yesterday, and still stands in the friend's field.</summary>
    [Fact]
    public async Task Nobody_waits_for_a_host_who_didnt_come_back_to_the_service()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var room = await host.Open();
        await service.Restart();
        // The room is still stored, as the test below shows, where the host comes back at once.
        // Here he stays silent for two minutes after the restart, and that makes his code
        // worthless.
        service.Clock.Move(TimeSpan.FromMinutes(2));
        Assert.Equal(OnlineError.LobbyNotFound, (await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null))).Error);
    }

    [Fact]
    public async Task Rooms_and_accounts_outlive_the_service()
    {
        var (host, guest) = (await service.Join(), await service.Join());
        var room = await host.Open();
        await service.Restart();
        // Single also checks that the restart has neither lost the room nor doubled it.
        Assert.Equal(room.Code, (await host.Call<Room[]>(HttpMethod.Get, "rooms/mine")).Value!.Single().Code);
        Assert.Equal(OnlineError.None, (await guest.Call<Room>(HttpMethod.Post, "rooms/join", new JoinRoom(room.Code, null))).Error);
        Assert.Equal(host.Id, (await host.Call<SignedIn>(HttpMethod.Post, "tokens", new SignIn(host.Id, host.Secret))).Value!.Player);
    }
}
