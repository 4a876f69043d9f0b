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
            if (!callers.May("account", Callers.Address(call), 10, TimeSpan.FromHours(1))) return Said.Refused(OnlineError.RateLimited);
            var (player, secret) = (Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(10)), Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(20)));
            await grains.GetGrain<IPlayer>(player).Create(Hash(secret));
            return Said.Answer<NewAccount>(new NewAccount(player, secret, tickets.Token(player)));
        });
        calls.MapPost("tokens", async (HttpContext call, SignIn known, Callers callers, Tickets tickets, IGrainFactory grains) =>
        {
            if (callers.Spent("secret", Callers.Address(call), 20, TimeSpan.FromMinutes(1))) return Said.Refused(OnlineError.RateLimited);
            if (known is { Player: { Length: 20 } player, Secret: { } secret } && await grains.GetGrain<IPlayer>(player).Knows(Hash(secret)))
                return Said.Answer<SignedIn>(new SignedIn(player, tickets.Token(player)));
            callers.May("secret", Callers.Address(call), 20, TimeSpan.FromMinutes(1));
            return Said.Refused(OnlineError.SignedOut);
        });

        var own = calls.MapGroup("me").AddEndpointFilter((call, next) => call.HttpContext.RequestServices.GetRequiredService<Callers>().Signed(call, next));
        own.MapGet("", async (HttpContext call, IGrainFactory grains) => Said.Answer(await grains.GetGrain<IPlayer>(Callers.Player(call)).Read()));
        own.MapPut("name", async (HttpContext call, NewName wanted, IGrainFactory grains) => Said.Answer(await Rename(grains, Callers.Player(call), wanted.Name)));
        own.MapDelete("", async (HttpContext call, IGrainFactory grains) =>
        {
            await Delete(grains, Callers.Player(call));
            return Results.NoContent();
        });
    }

    /// <summary>Digits make it his alone. The old name is free again only when the new one stands.</summary>
    private static async Task<Outcome<Account>> Rename(IGrainFactory grains, string player, string wanted)
    {
        wanted = wanted.Trim();
        if (wanted.Length is 0 or > LongestName || wanted.Any(letter => char.IsControl(letter) || letter == '#')) return OnlineError.BadRequest;
        var grain = grains.GetGrain<IPlayer>(player);
        if (await grain.Read() is not { Ok: true, Value: { } before }) return OnlineError.SignedOut;
        if (before.Name.StartsWith(wanted + "#", StringComparison.Ordinal)) return before;
        for (var tries = 0; tries < 20; tries++)
        {
            var name = $"{wanted}#{RandomNumberGenerator.GetInt32(1000, 10000)}";
            if (!await grains.GetGrain<IName>(name.ToLowerInvariant()).Take(player)) continue;
            var renamed = await grain.Rename(name);
            var free = renamed.Ok ? before.Name : name;
            if (free.Length > 0) await grains.GetGrain<IName>(free.ToLowerInvariant()).Free(player);
            return renamed.Ok ? before with { Name = name } : renamed.Error;
        }

        return OnlineError.ServiceUnavailable;
    }

    private static async Task Delete(IGrainFactory grains, string player)
    {
        var grain = grains.GetGrain<IPlayer>(player);
        foreach (var room in await grain.Rooms()) await grains.GetGrain<IRoom>(RoomRules.CodeOf(room)!).Remove(room, player, player);
        if (await grain.Read() is { Ok: true, Value.Name: { Length: > 0 } name }) await grains.GetGrain<IName>(name.ToLowerInvariant()).Free(player);
        await grain.Forget();
    }

    internal static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
