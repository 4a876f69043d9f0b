/*
 * Keeps both halves of what stands between two players in step. Each player's grain holds only its
 * own lists, so Ask, Block, Drop and Unask write to one grain and then to the other in separate
 * calls, and their order decides what remains when a later one refuses. Map checks ids, lengths
 * and limits before it hands over to them. Ask and Block take plain ids instead of a call, because
 * uniting two accounts uses them, too.
 */
namespace Quellor.Service;

/// <summary>Friends, requests, blocks, presence and messages. Players' grains never ask one another; whoever calls here is led from one to the other.</summary>
internal static class FriendCalls
{
    private const int LongestRecord = 1024;

    public static void Map(RouteGroupBuilder calls)
    {
        var signed = calls.Signed("");
        signed.MapGet("friends", async (HttpContext call, ServiceClock clock, IGrainFactory grains) =>
        {
            var player = Callers.Player(call);
            var me = grains.GetGrain<IPlayer>(player);
            var circle = await me.Circle();
            var friends = await Seen(circle.Friends);
            // A friend whose own grain doesn't confirm the friendship is still shown this time,
            // but the player's grain is told of him.
            await me.Doubt([.. friends.Where(static one => !one.IsMutual).Select(static one => one.Friend.Player)]);
            return Said.Answer<Relations>(new Relations(Known(friends), Known(await Seen(circle.Requests)), Known(await Seen(circle.Blocked)), clock.GetUtcNow().ToUnixTimeSeconds(), circle.IsGone));

            Task<SeenFriend[]> Seen(string[] ids) => Task.WhenAll(ids.Select(id => grains.GetGrain<IPlayer>(id).Seen(player)));

            static Friend[] Known(SeenFriend[] seen) => [.. seen.Select(static one => one.Friend)];
        });
        signed.MapPost("friends", async (HttpContext call, NewFriend wanted, Callers callers, IGrainFactory grains) =>
        {
            var player = Callers.Player(call);
            if (!callers.May("name", player, 20, TimeSpan.FromMinutes(1))) return Said.Refused(OnlineError.RateLimited);
            // A name of 1 to 59 characters goes before an id; without one, or with a longer one,
            // the id counts. Names are looked up in lower case, as renaming stores them: "
            // Ann#1234 " is found as "ann#1234".
            var other = wanted.Name?.Trim() is { Length: > 0 and < 60 } name ? Ids.IsText(name) ? await grains.GetGrain<IName>(name.ToLowerInvariant()).Owner() : null : wanted.Player;
            if (other is null || !Ids.Is(other)) return Said.Refused(OnlineError.PlayerNotFound);
            // Gives the try back, so that only names and ids leading nowhere use up the 20 a
            // minute.
            callers.WasRight("name", player);

            // Some never look at requests. Now and then the one that has waited longest makes room; nobody can ask everybody in this way.
            if ((await grains.GetGrain<IPlayer>(player).Circle()).Asked is { Length: >= Player.MostRequests } waiting && !waiting.Contains(other) && callers.May("again", player, 10, TimeSpan.FromDays(1)))
                await Unask(grains, player, waiting[0]);
            // Once the day's ten withdrawals are spent, nothing has made room above, and the
            // player's own grain decides whether he may ask once more.
            return Said.Answer(await Ask(grains, player, other));
        });
        signed.MapDelete("friends/{other}", async (HttpContext call, string other, IGrainFactory grains) => await Drop(grains, Callers.Player(call), other));
        signed.MapPut("blocks/{other}", async (HttpContext call, string other, IGrainFactory grains) =>
        {
            var player = Callers.Player(call);
            if (other == player) return Said.Refused(OnlineError.Yourself);
            if (!Ids.Is(other) || !(await grains.GetGrain<IPlayer>(other).Read()).Ok) return Said.Refused(OnlineError.PlayerNotFound);
            return Said.Done(await Block(grains, player, other));
        });
        signed.MapDelete("blocks/{other}", async (HttpContext call, string other, IGrainFactory grains) =>
        {
            // Only a block that was really there is lifted on the other side as well.
            if (!Ids.Is(other) || !await grains.GetGrain<IPlayer>(Callers.Player(call)).Unblock(other)) return Said.Refused(OnlineError.PlayerNotFound);
            await grains.GetGrain<IPlayer>(other).Shun(Callers.Player(call), on: false);
            return Results.NoContent();
        });
        signed.MapPut("presence", async (HttpContext call, Presence presence, IGrainFactory grains) =>
        {
            if (presence.Activity.Length > LongestRecord) return Said.Refused(OnlineError.BadRequest);
            await grains.GetGrain<IPlayer>(Callers.Player(call)).Show(presence);
            return Results.NoContent();
        });
        signed.MapPost("messages", async (HttpContext call, FriendMessage message, IGrainFactory grains) => message.Text.Length > LongestRecord || !Ids.Is(message.Player)
            ? Said.Refused(OnlineError.BadRequest)
            : Said.Done(await grains.GetGrain<IPlayer>(message.Player).Hear(Callers.Player(call), message.Text)));
    }

    /// <summary>
    /// The player's own list comes first: when it refuses, the other hasn't been touched. The mark
    /// that Shun leaves with the other is how deleting his account finds the block lists that name
    /// him.
    /// </summary>
    internal static async Task<Outcome<bool>> Block(IGrainFactory grains, string player, string other)
    {
        var blocked = await grains.GetGrain<IPlayer>(player).Block(other);
        if (!blocked.Ok) return blocked;
        await grains.GetGrain<IPlayer>(other).Drop(player);
        await grains.GetGrain<IPlayer>(other).Shun(player, on: true);
        return blocked;
    }

    /// <summary>
    /// True in the result means friends now, false that the request waits. When either grain
    /// answers true, no request has to wait, and both go straight on to Befriend.
    /// </summary>
    internal static async Task<Outcome<Befriended>> Ask(IGrainFactory grains, string player, string other)
    {
        if (player == other) return OnlineError.Yourself;
        var (me, him) = (grains.GetGrain<IPlayer>(player), grains.GetGrain<IPlayer>(other));
        var asked = await me.Ask(other);
        if (!asked.Ok) return asked.Error;
        if (!asked.Value)
        {
            asked = await him.Asked(player);
            // Whoever never looks at them still hears of a friend: the one that has waited longest makes room here, too. Somebody else may be quicker to take it.
            for (var again = 0; again < 10 && asked.Error == OnlineError.TooManyRequests && (await him.Circle()).Requests is [var longest, ..]; again++)
            {
                // Takes the request from its sender's list, too, or he would go on waiting for an
                // answer. After ten rounds the refusal stands.
                await Unask(grains, other, longest);
                asked = await him.Asked(player);
            }

            // Has to come before the next check, whose Drop would take back the player's side of a
            // request that still stands.
            if (asked.Error == OnlineError.AlreadySent) return OnlineError.AlreadySent;
            if (!asked.Ok)
            {
                // The other hasn't taken the request, so the player's grain mustn't go on counting
                // it among those he has asked.
                await me.Drop(other);
                return asked.Error;
            }

            if (!asked.Value) return new Befriended(false);
        }

        // The other first: his list may be full.
        var his = await him.Befriend(player);
        // The player's own list is still unchanged here.
        if (!his.Ok) return his.Error;
        var mine = await me.Befriend(other);
        return mine.Ok ? new Befriended(true) : OnlineError.FriendsFull;
    }

    /// <summary>
    /// Clears both sides whichever of the two had asked, so callers may name them in either order.
    /// </summary>
    private static async Task Unask(IGrainFactory grains, string player, string other)
    {
        await grains.GetGrain<IPlayer>(player).Unask(other);
        await grains.GetGrain<IPlayer>(other).Unask(player);
    }

    private static async Task<IResult> Drop(IGrainFactory grains, string player, string other)
    {
        if (!Ids.Is(other)) return Said.Refused(OnlineError.PlayerNotFound);
        // Both sides are dropped before either answer is looked at. A friendship that only one of
        // them still lists is ended as well, and NotFriends is said only when neither had it.
        var mine = await grains.GetGrain<IPlayer>(player).Drop(other);
        var his = await grains.GetGrain<IPlayer>(other).Drop(player);
        return mine || his ? Results.NoContent() : Said.Refused(OnlineError.NotFriends);
    }
}
