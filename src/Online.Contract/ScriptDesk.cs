using System.Text.Json;

namespace Quellor.Contract;

/// <summary>How the scripts take their calls and say their answers. Null for an action that there isn't.</summary>
public static class ScriptDesk
{
    public const string Codes = "quellor_codes", Invite = "quellor_invite";

    public static string? CallCodes(CodeServerSim rules, CodeServerSim.Rec player, string action, string args, long now)
    {
        var said = ScriptArgs.Read(args);
        var reply = action switch
        {
            "redeem" => rules.Redeem(player, said.Text("code"), said.Flag("games"), now),
            "status" => rules.Status(player, now),
            "ack" => rules.Ack(player, said.Texts("ids"), now),
            "forget" => rules.Forget(player, now),
            _ => null,
        };
        return reply is null ? null : JsonSerializer.Serialize(new
        {
            reply.ok, reason = CodeRules.ReasonName(reply.result), reply.id, reply.hours, reply.lockedMs, owed = reply.owed.Select(grant => new { g = grant.id, h = grant.hours }),
        });
    }

    public static string? CallInvite(InviteServerSim rules, string player, string action, string args, long now)
    {
        var said = ScriptArgs.Read(args);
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
        return result is null ? null : JsonSerializer.Serialize(new
        {
            result.ok, reason = InviteRules.RefusalCode(result.refusal), result.code, result.counted, result.applied, result.pending, result.linked, result.welcomePending,
            result.rank, result.reached, result.tester, result.now,
            friends = result.friends.Select(friend => new { friend.name, friend.rank, friend.seen, friend.at15, friend.linked, friend.counted }),
        });
    }
}
