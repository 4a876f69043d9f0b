/*
 * Lets signed players open, join, find, read, change and close rooms, and take members out. Each
 * room is an IRoom grain named by its code, while the player's IPlayer grain keeps the ids of his
 * rooms. Open and Join must therefore write to both, and take back the room's part when the
 * player's grain refuses. Mine brings the two into agreement by dropping ids whose room no longer
 * has him.
 */
namespace Quellor.Service;

internal static class RoomCalls
{
    /// <summary>How often one player may enter rooms, or say something of himself there, in a minute. All who are in hear of it, whether they know him or not.</summary>
    private const int MostEntries = 40;

    private static readonly TimeSpan Minute = TimeSpan.FromMinutes(1), Second = TimeSpan.FromSeconds(1);

    public static void Map(RouteGroupBuilder calls)
    {
        var rooms = calls.Signed("rooms");
        rooms.MapPost("", async (HttpContext call, NewRoom wanted, IGrainFactory grains) =>
            IsTooOld(call) ? Said.Refused(OnlineError.TooOld) : Said.Answer(await Open(grains, Callers.Player(call), wanted)));
        rooms.MapPost("join", async (HttpContext call, JoinRoom wanted, Callers callers, IGrainFactory grains) =>
            IsTooOld(call) ? Said.Refused(OnlineError.TooOld) : Said.Answer(await Join(grains, callers, Callers.Player(call), wanted)));
        rooms.MapGet("mine", async (HttpContext call, IGrainFactory grains) => Said.Answer<Room[]>(await Mine(grains, Callers.Player(call))));
        rooms.MapGet("", async (HttpContext call, string k, string? st, Callers callers, IGrainFactory grains) => callers.May("find", Callers.Player(call), 1, Second)
            ? Said.Answer<Room[]>(await grains.GetGrain<ICards>(Cards.KeyOf(k)).Find(k, st))
            : Said.Refused(OnlineError.RateLimited));
        rooms.MapGet("{id}", async (HttpContext call, string id, IGrainFactory grains) =>
            At(grains, id) is { } room ? Said.Answer(await room.Read(id, Callers.Player(call))) : Said.Refused(OnlineError.LobbyNotFound));
        // Only a change with Own in it is counted, against the same allowance as joining: 30
        // successful joins leave 10 such changes in that minute.
        rooms.MapPatch("{id}", async (HttpContext call, string id, RoomChange change, Callers callers, IGrainFactory grains) =>
            change.Own is not null && !callers.May("enter", Callers.Player(call), MostEntries, Minute) ? Said.Refused(OnlineError.RateLimited)
            : At(grains, id) is { } room ? Said.Answer(await room.Change(id, Callers.Player(call), change)) : Said.Refused(OnlineError.LobbyNotFound));
        rooms.MapDelete("{id}", async (HttpContext call, string id, IGrainFactory grains) =>
            At(grains, id) is { } room ? Said.Done(await room.Close(id, Callers.Player(call))) : Said.Refused(OnlineError.LobbyNotFound));
        rooms.MapDelete("{id}/members/{player}", async (HttpContext call, string id, string player, IGrainFactory grains) =>
            Ids.Is(player) && At(grains, id) is { } room ? Said.Done(await room.Remove(id, Callers.Player(call), player)) : Said.Refused(OnlineError.LobbyNotFound));
    }

    /// <summary>
    /// A missing header, or one that is no number, counts as too old, just like a number below
    /// ShowsKey.
    /// </summary>
    private static bool IsTooOld(HttpContext call) => !int.TryParse(call.Request.Headers[RelayCustoms.Header], out var customs) || customs < RelayCustoms.ShowsKey;

    /// <summary>
    /// An id that yields no code gives null, so callers can refuse it without making a grain.
    /// </summary>
    private static IRoom? At(IGrainFactory grains, string id) => RoomCodes.OfId(id) is { } code ? grains.GetGrain<IRoom>(code) : null;

    /// <summary>Cards end with the service, and nobody tells their members. Here they forget them.</summary>
    private static async Task<Room[]> Mine(IGrainFactory grains, string player)
    {
        var grain = grains.GetGrain<IPlayer>(player);
        var rooms = new List<Room>();
        foreach (var id in await grain.Rooms())
        {
            // A failed Read and a room that he is no longer in end alike: the id is dropped from
            // his list.
            if (await At(grains, id)!.Read(id, player) is { Ok: true, Value: { } room } && RoomRules.IsIn(room, player)) rooms.Add(room);
            else await grain.Leave(id);
        }

        return [.. rooms];
    }

    private static async Task<Outcome<Room>> Open(IGrainFactory grains, string player, NewRoom wanted)
    {
        var grain = grains.GetGrain<IPlayer>(player);
        // The stored list may still hold ended rooms, so a full one is counted again through Mine,
        // which prunes it. With one ended room among MostRooms, one less remains and he may open
        // another. Below the limit, reading each room is spared.
        if ((await grain.Rooms()).Length >= Player.MostRooms && (await Mine(grains, player)).Length >= Player.MostRooms) return OnlineError.RateLimited;
        while (true)
        {
            var code = RoomCodes.New();
            var room = await grains.GetGrain<IRoom>(code).Open(player, wanted);
            if (room.Error == OnlineError.Conflict) continue;
            // A room that his own list doesn't take is closed again, or it would stay open without
            // being among his.
            if (!room.Ok || await grain.Enter(room.Value!.Id)) return room;
            await grains.GetGrain<IRoom>(code).Close(room.Value.Id, player);
            return OnlineError.SignedOut;
        }
    }

    /// <summary>Asking for a room makes a grain, and codes can be guessed: whoever was wrong too often isn't heard for a while.</summary>
    private static async Task<Outcome<Room>> Join(IGrainFactory grains, Callers callers, string player, JoinRoom wanted)
    {
        // A typed code wins over an id when both are given. What can't be read is refused before
        // either allowance is touched.
        var code = wanted.Code is { } typed ? RoomCodes.Read(typed) : wanted.Id is { } id ? RoomCodes.OfId(id) : null;
        if (code is null) return OnlineError.LobbyNotFound;
        if (!callers.May("code", player, 10, Minute) || !callers.May("enter", player, MostEntries, Minute)) return OnlineError.RateLimited;
        var room = await grains.GetGrain<IRoom>(code).Join(wanted.Code is null ? wanted.Id! : "", player, wanted.Own);
        // An answer other than LobbyNotFound means the guess hit a room, even if that room
        // wouldn't have him.
        if (room.Error != OnlineError.LobbyNotFound) callers.WasRight("code", player);
        if (!room.Ok) callers.WasRight("enter", player);
        var grain = grains.GetGrain<IPlayer>(player);
        // Should Enter refuse, his list may be full of ended rooms: Mine clears those, and only if
        // that leaves space is Enter tried again. Otherwise the join is undone below.
        if (!room.Ok || await grain.Enter(room.Value!.Id) || (await Mine(grains, player)).Length < Player.MostRooms && await grain.Enter(room.Value.Id)) return room;
        await grains.GetGrain<IRoom>(code).Remove(room.Value.Id, player, player);
        return OnlineError.RateLimited;
    }
}
