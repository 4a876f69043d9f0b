using System.Security.Cryptography;
using System.Text;

namespace Quellor.Service;

/// <summary>A player's gift codes.</summary>
public interface IGiftCodes : IGrainWithStringKey
{
    /// <returns>The answer as JSON; null for an action that there isn't.</returns>
    Task<string?> Call(string action, string args);

    Task Delete();
}

/// <summary>All invitations, as they hang together.</summary>
public interface IInvitations : IGrainWithIntegerKey
{
    Task<string?> Call(string player, string action, string args);

    Task Erase(string player);
}

internal sealed class GiftCodes([PersistentState("codes")] IPersistentState<CodeServerSim.Rec> kept, ServiceClock clock, GiftCodeList codes) : Grain, IGiftCodes
{
    public async Task<string?> Call(string action, string args)
    {
        var said = ScriptArgs.Read(args);
        var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
        var reply = action switch
        {
            "redeem" => codes.Rules.Redeem(kept.State, said.Text("code"), said.Flag("games"), now),
            "status" => codes.Rules.Status(kept.State, now),
            "ack" => codes.Rules.Ack(kept.State, said.Texts("ids"), now),
            "forget" => codes.Rules.Forget(kept.State, now),
            _ => null,
        };
        if (reply is null) return null;
        await kept.WriteStateAsync();
        return System.Text.Json.JsonSerializer.Serialize(new
        {
            reply.ok, reason = CodeRules.ReasonName(reply.result), reply.id, reply.hours, reply.lockedMs, owed = reply.owed.Select(grant => new { g = grant.id, h = grant.hours }),
        });
    }

    public Task Delete() => kept.RecordExists ? kept.ClearStateAsync() : Task.CompletedTask;
}

/// <summary>The codes of this service. They follow from its secret key, so that nobody else knows them and none must be kept.</summary>
internal sealed class GiftCodeList
{
    public GiftCodeList(byte[] secret)
    {
        for (var n = 1; n <= CodeRules.CodeCount; n++)
        {
            var chance = HMACSHA256.HashData(secret, Encoding.ASCII.GetBytes($"gift {n}"));
            var code = CodeRules.Prefix + string.Concat(chance.Take(CodeRules.CodeLength - CodeRules.Prefix.Length).Select(each => CodeRules.CodeChars[each % CodeRules.CodeChars.Length]));
            Codes.Add(code);
            Rules.AddCode(code, n);
        }
    }

    public CodeServerSim Rules { get; } = new();

    public List<string> Codes { get; } = [];
}

internal sealed class Invitations([PersistentState("invitations")] IPersistentState<InviteServerSim.State> kept, ServiceClock clock) : Grain, IInvitations
{
    public async Task<string?> Call(string player, string action, string args)
    {
        var said = ScriptArgs.Read(args);
        var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
        var rules = new InviteServerSim(() => RandomNumberGenerator.GetInt32(1 << 30) / (double)(1 << 30), kept.State);
        var result = action switch
        {
            "status" => rules.Status(player, said.Text("dev"), now),
            "link" => rules.Link(player, said.Text("code"), said.Text("dev"), said.Text("name"), said.Number("rank"), now, said.Flag("fromStore"), said.Number("captureRank")),
            "report" => rules.Report(player, said.Number("rank"), said.Text("name"), now),
            "tester" => rules.TesterRank15(player, now),
            "ack" => rules.Ack(player, said.Number("upTo"), said.Flag("welcome"), now),
            "forget" => rules.Forget(player, now),
            _ => null,
        };
        if (result is null) return null;
        await kept.WriteStateAsync();
        return System.Text.Json.JsonSerializer.Serialize(new
        {
            result.ok, reason = InviteRules.RefusalCode(result.refusal), result.code, result.counted, result.applied, result.pending, result.linked, result.welcomePending,
            result.rank, result.reached, result.tester, result.now,
            friends = result.friends.Select(friend => new { friend.name, friend.rank, friend.seen, friend.at15, friend.linked, friend.counted }),
        });
    }

    public Task Erase(string player)
    {
        new InviteServerSim(() => 0, kept.State).Erase(player);
        return kept.WriteStateAsync();
    }
}
