using System.Security.Cryptography;
using System.Text;

namespace Quellor.Service;

internal static class AccountCalls
{
    private const int LongestName = 24;

    public static void Map(RouteGroupBuilder calls)
    {
        calls.MapPost("accounts", async (HttpContext call, Callers callers, Tickets tickets, IGrainFactory grains) =>
        {
            if (!callers.MayBeNew(call)) return Said.Refused(OnlineError.RateLimited);
            var (player, secret) = (Ids.New(), NewSecret());
            await grains.GetGrain<IPlayer>(player).Create(Hash(secret));
            return Said.Answer<NewAccount>(new NewAccount(player, secret, tickets.Token(player)));
        });
        calls.MapPost("tokens", async (HttpContext call, SignIn known, Callers callers, Tickets tickets, InviteDesk invitations, IGrainFactory grains) =>
        {
            var address = Callers.Address(call);
            if (!callers.May("secret", address, 20, TimeSpan.FromMinutes(1))) return Said.Refused(OnlineError.RateLimited);
            var machine = known.Secret is { Length: > 0 } ? Hash(known.Secret) : "";
            if (RoomCodes.Read(known.Code, PassportCode.Length) is { } code && await grains.GetGrain<IPassportCode>(code).Use(machine) is { } passport
                && await grains.GetGrain<IPassport>(passport).Player() is { } his)
            {
                // Who types a code each time he changes machines keeps the secret that he has here: with ever new ones, the machine that shows it would be forgotten.
                var fresh = known.Player == his && await grains.GetGrain<IPlayer>(his).Knows(machine) ? null : NewSecret();
                if (fresh is not null && !await grains.GetGrain<IPlayer>(his).AlsoKnow(Hash(fresh))) return Said.Refused(OnlineError.PlayerNotFound);
                callers.WasRight("secret", address);
                if (known.Player != his) await Unite(grains, invitations, known, his);
                return Said.Answer<SignedIn>(new SignedIn(his, tickets.Token(his), fresh));
            }

            if (known is { Code: null, Player: { } player, Secret: { } secret } && Ids.Is(player) && await grains.GetGrain<IPlayer>(player).Knows(Hash(secret)))
            {
                callers.WasRight("secret", address);
                return Said.Answer<SignedIn>(new SignedIn(player, tickets.Token(player)));
            }

            return Said.Refused(known.Code is null ? OnlineError.SignedOut : OnlineError.PlayerNotFound);
        });
        calls.MapPost("passports", async (HttpContext call, Callers callers, IGrainFactory grains) =>
        {
            if (!callers.MayBeNew(call)) return Said.Refused(OnlineError.RateLimited);
            var passport = new Passport(Ids.New(), NewSecret());
            await grains.GetGrain<IPassport>(passport.Id).Create(Hash(passport.Secret));
            return Said.Answer<Passport>(passport);
        });
        calls.MapPost("passports/codes", async (HttpContext call, Passport shown, Callers callers, IGrainFactory grains) =>
        {
            if (!callers.May("passport", Callers.Address(call), 20, TimeSpan.FromMinutes(1))) return Said.Refused(OnlineError.RateLimited);
            if (!Ids.Is(shown.Id) || !await grains.GetGrain<IPassport>(shown.Id).Knows(Hash(shown.Secret))) return Said.Refused(OnlineError.SignedOut);
            while (true)
            {
                var code = RoomCodes.New(PassportCode.Length);
                if (await grains.GetGrain<IPassportCode>(code).Issue(shown.Id)) return Said.Answer<PassportCode>(new PassportCode(code));
            }
        });

        var own = calls.Signed("me");
        own.MapGet("", async (HttpContext call, IGrainFactory grains) => Said.Answer(await grains.GetGrain<IPlayer>(Callers.Player(call)).Read()));
        own.MapPut("name", async (HttpContext call, NewName wanted, IGrainFactory grains) => Said.Answer(await Rename(grains, Callers.Player(call), wanted.Name)));
        own.MapPut("link", async (HttpContext call, Link said, Callers callers, IGrainFactory grains) =>
        {
            var player = Callers.Player(call);
            if (!callers.May("code", player, 10, TimeSpan.FromMinutes(1))) return Said.Refused(OnlineError.RateLimited);
            if (RoomCodes.Read(said.Code, PassportCode.Length) is not { } code || await grains.GetGrain<IPassportCode>(code).Use(player) is not { } passport) return Said.Refused(OnlineError.PlayerNotFound);
            if (!await grains.GetGrain<IPassport>(passport).Link(player)) return Said.Refused(OnlineError.AlreadyLinked);
            var grain = grains.GetGrain<IPlayer>(player);
            var before = await grain.Read();
            var carried = await grain.Carry(passport);
            // Nobody stands behind two: the older one would outlive him.
            if (before is { Ok: true, Value.Passport: { Length: > 0 } old } && old != passport) await grains.GetGrain<IPassport>(old).Delete();
            return Said.Answer(carried);
        });
        own.MapDelete("", async (HttpContext call, InviteDesk invitations, IGrainFactory grains) =>
        {
            await Delete(grains, invitations, Callers.Player(call));
            return Results.NoContent();
        });
    }

    /// <summary>
    /// On this machine he was somebody else. Those whom he has met there stay his friends, those whom he has invited still bring him their rewards, and his runs
    /// go on boards under his other name now.
    /// </summary>
    private static async Task Unite(IGrainFactory grains, InviteDesk invitations, SignIn before, string now)
    {
        if (before is not { Player: { } player, Secret: { } secret } || !Ids.Is(player) || !await grains.GetGrain<IPlayer>(player).Knows(Hash(secret))) return;
        if (await grains.GetGrain<IPlayer>(player).Belongings() is not { } all) return;
        // He may still be played on a third machine.
        var gone = await grains.GetGrain<IPlayer>(player).GiveUp(Hash(secret));
        var (circle, me) = (await grains.GetGrain<IPlayer>(player).Circle(), grains.GetGrain<IPlayer>(now));
        // On a third machine that may be his brother, whose friend he stays.
        if (gone) await me.Drop(player);
        foreach (var other in circle.Blocked.Where(other => other != now)) await FriendCalls.Block(grains, now, other);
        await Task.WhenAll(circle.Friends.Where(friend => friend != now).Select(Befriend));
        if (!gone) return;
        if (all.Invites && await me.Invited()) await invitations.Unite(player, now);
        // Requests that nobody has answered yet go along.
        await Task.WhenAll(circle.Asked.Select(other => AskAgain(other, now, other)).Concat(circle.Requests.Select(other => AskAgain(other, other, now))));
        foreach (var key in all.Boards) await grains.GetGrain<IBoard>(key).Forget(player);
        // Whoever types his old code is told that it leads nowhere, and doesn't ask somebody who never looks.
        if (all.Name.Length > 0) await grains.GetGrain<IName>(all.Name.ToLowerInvariant()).Free(player);
        // Nobody answers at his old card, and among those whom he may ask he would find himself.
        await LeaveRooms(grains, player, all.Rooms);

        async Task AskAgain(string other, string asking, string asked)
        {
            await grains.GetGrain<IPlayer>(other).Unask(player);
            await FriendCalls.Ask(grains, asking, asked);
        }

        async Task Befriend(string friend)
        {
            var him = grains.GetGrain<IPlayer>(friend);
            // In a full list there is no room for both.
            if (gone) await him.Drop(player);
            if ((await him.Befriend(now)).Ok && !(await me.Befriend(friend)).Ok) await him.Drop(now);
        }
    }

    /// <summary>Digits make it his alone. The old name is free again only when the new one stands.</summary>
    private static async Task<Outcome<Account>> Rename(IGrainFactory grains, string player, string wanted)
    {
        wanted = wanted.Trim();
        if (wanted.Length > LongestName || wanted.Contains('#') || !Ids.IsText(wanted)) return OnlineError.BadRequest;
        var grain = grains.GetGrain<IPlayer>(player);
        if (await grain.Read() is not { Ok: true, Value: { } before }) return OnlineError.SignedOut;
        if (before.Name.StartsWith(wanted + "#", StringComparison.Ordinal)) return before;
        // Friends have written his code down. Whoever takes an earlier name again, as a new machine of his makes him do, has the old code again.
        var digits = before.Name[(before.Name.LastIndexOf('#') + 1)..];
        for (var tries = 0; tries < 20; tries++)
        {
            if (tries > 0 || digits.Length == 0) digits = $"{RandomNumberGenerator.GetInt32(1000, 10000)}";
            var name = $"{wanted}#{digits}";
            if (!await grains.GetGrain<IName>(name.ToLowerInvariant()).Take(player)) continue;
            var renamed = await grain.Rename(name);
            // A game may ask in two places at once. The other call has given him this name, then.
            var now = renamed.Ok ? name : (await grain.Read()).Value?.Name ?? "";
            var free = renamed.Ok ? before.Name : name;
            if (free.Length > 0 && free != now) await grains.GetGrain<IName>(free.ToLowerInvariant()).Free(player);
            return now.StartsWith(wanted + "#", StringComparison.Ordinal) ? before with { Name = now } : renamed.Error;
        }

        return OnlineError.ServiceUnavailable;
    }

    /// <summary>Whatever names him goes first, then he. Broken off, it can be asked again.</summary>
    private static async Task Delete(IGrainFactory grains, InviteDesk invitations, string player)
    {
        var grain = grains.GetGrain<IPlayer>(player);
        if (await grain.Belongings() is not { } all) return;
        await LeaveRooms(grains, player, all.Rooms);
        foreach (var friend in all.Known) await grains.GetGrain<IPlayer>(friend).Drop(player);
        foreach (var other in (await grain.Circle()).Blocked) await grains.GetGrain<IPlayer>(other).Shun(player, on: false);
        var traces = await grain.Traces();
        foreach (var other in traces.ShunnedBy) await grains.GetGrain<IPlayer>(other).Unblock(player);
        foreach (var code in traces.Relays) await grains.GetGrain<IRelayHost>(code).Close();
        await DeleteThings(all);
        if (all.Passport.Length > 0) await grains.GetGrain<IPassport>(all.Passport).Delete();
        if (all.Name.Length > 0) await grains.GetGrain<IName>(all.Name.ToLowerInvariant()).Free(player);
        // What he was saying meanwhile may have arrived after the first time. From now on nobody hears him.
        if (await grain.Forget() is { } last) await DeleteThings(last);

        async Task DeleteThings(Belongings his)
        {
            foreach (var key in his.Saves) await SaveCalls.At(grains, player, key).Delete();
            foreach (var key in his.Boards) await grains.GetGrain<IBoard>(key).Forget(player);
            await grains.GetGrain<IGiftCodes>(player).Delete();
            if (his.Invites) await invitations.Erase(player);
        }
    }

    private static async Task LeaveRooms(IGrainFactory grains, string player, string[] rooms)
    {
        foreach (var id in rooms)
        {
            var room = grains.GetGrain<IRoom>(RoomCodes.OfId(id)!);
            // What he said of himself there would pass on to a stranger.
            if (!(await room.Close(id, player)).Ok) await room.Remove(id, player, player);
        }
    }

    internal static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    private static string NewSecret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(20));
}
