/*
 * Runs the gift code and invitation rules for a signed player: the script's name in the path picks
 * who answers, and the JSON text that comes back is wrapped in a ScriptResult.
 */
using System.Text.Json;

namespace Quellor.Service;

/// <summary>Rules that players mustn't keep themselves: gift codes and invitations.</summary>
internal static class ScriptCalls
{
    /// <summary>Calls an hour, more than the rules themselves answer.</summary>
    private const int Most = 200;

    public static void Map(RouteGroupBuilder calls) => calls.Signed("projects")
        .MapPost("{project}/scripts/{name}", async (HttpContext call, string name, ScriptCall said, Callers callers, InviteDesk invitations, IGrainFactory grains) =>
        {
            // Counted before the name is looked at, so calls to unknown scripts use up the
            // allowance too.
            if (!callers.May("script", Callers.Player(call), Most, TimeSpan.FromHours(1))) return Said.Refused(OnlineError.RateLimited);
            var (player, args) = (Callers.Player(call), said.Params.Args.GetRawText());
            // A player for whom Invited is false falls through to null, and gets the same 404 as
            // for an unknown script.
            var answer = name switch
            {
                ScriptDesk.Codes => await grains.GetGrain<IGiftCodes>(player).Call(said.Params.Action, args),
                ScriptDesk.Invite when await grains.GetGrain<IPlayer>(player).Invited() => await invitations.Call(player, said.Params.Action, args),
                _ => null,
            };
            return answer is null ? Results.NotFound() : Said.Answer<ScriptResult>(new ScriptResult(JsonSerializer.Deserialize<JsonElement>(answer)));
        });
}
