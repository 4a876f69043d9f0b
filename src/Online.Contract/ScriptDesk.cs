/*
 * Turns a script call, an action name with JSON arguments, into a call of the code or invitation
 * rules and writes the result as JSON, then reads such JSON back into a result for the game.
 * CallCodes and ReadCodes are one pair, CallInvite and ReadInvite the other, and each reader looks
 * up the property names that its caller wrote. Nothing is kept here: the rules, the player and the
 * time come in with each call. Text that isn't JSON throws in ScriptArgs.Read, on the way in as on
 * the way back.
 */
using System.Text.Json;

namespace Quellor.Contract;

/// <summary>How the scripts take their calls and say their answers. Null for an action that there isn't.</summary>
public static class ScriptDesk
{
    public const string Codes = "quellor_codes", Invite = "quellor_invite";

    private const int LongestMachine = 64;

    public static string? CallCodes(CodeServerSim rules, CodeServerSim.Rec player, string action, string args, long now)
    {
        var said = ScriptArgs.Read(args);
        var reply = action switch
        {
            "redeem" => rules.Redeem(player, said.Text("code"), said.Flag("games"), said.Text("dev"), now),
            "status" => rules.Status(player, said.Text("dev"), now),
            "ack" => rules.Ack(player, said.Texts("ids"), said.Text("dev"), now),
            "forget" => rules.Forget(player, now),
            _ => null,
        };
        // ReadCodes looks these names up as text, g and h included, and takes a missing one as
        // empty, so a rename on one side only loses the value without an error.
        return reply is null ? null : JsonSerializer.Serialize(new
        {
            reply.ok, reason = CodeRules.ReasonName(reply.result), reply.id, reply.hours, reply.lockedMs, owed = reply.owed.Select(grant => new { g = grant.id, h = grant.hours }),
        });
    }

    /// <summary>What <see cref="CallCodes"/> has said. A refusal without a reason is none that the player could do anything about, and never a success.</summary>
    public static CodeReply ReadCodes(string answer)
    {
        var (said, result) = Read(answer, CodeRules.ParseReason);
        var ok = said.Flag("ok");
        // The flag outranks the reason: with ok the result is Ok whatever reason came along, and
        // without it a reason that parses to Ok becomes NoInternet. A grant's hours are held
        // between 0 and MostHours, so -5 becomes 0.
        return new CodeReply
        {
            ok = ok, result = ok ? CodeResult.Ok : result == CodeResult.Ok ? CodeResult.NoInternet : result, id = said.Text("id"), hours = said.Number("hours"), lockedMs = said.Time("lockedMs"),
            owed = [.. said.All("owed").Select(static grant => new CodeGrant { id = grant.Text("g"), hours = Math.Clamp(grant.Number("h"), 0, CodeRules.MostHours) })],
        };
    }

    public static string? CallInvite(InviteServerSim rules, string player, string action, string args, long now)
    {
        var said = ScriptArgs.Read(args);
        // ScriptArgs.Text lets up to 200 characters through; a machine name of 65 to 200 is
        // dropped whole here, not cut to 64.
        var machine = said.Text("dev") is { Length: <= LongestMachine } known ? known : "";
        var result = action switch
        {
            "status" => rules.Status(player, machine, now),
            "link" => rules.Link(player, said.Text("code"), machine, said.Text("name"), said.Number("rank"), now, said.Flag("fromStore"), said.Number("captureRank")),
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

    /// <summary>What <see cref="CallInvite"/> has said, by the same rule for refusals.</summary>
    public static InviteResult ReadInvite(string answer)
    {
        var (said, refusal) = Read(answer, InviteRules.ParseRefusal);
        var ok = said.Flag("ok");
        // A friend's name is cleaned and his rank raised to at least 1 here, whatever the answer
        // holds. Lists end after 100 entries, and a pending entry that is no int reads as 0.
        return new InviteResult
        {
            ok = ok, refusal = ok ? InviteRefusal.None : refusal == InviteRefusal.None ? InviteRefusal.Offline : refusal, code = said.Text("code"), counted = said.Number("counted"),
            applied = said.Number("applied"), pending = [.. said.Numbers("pending")], linked = said.Flag("linked"), welcomePending = said.Flag("welcomePending"), rank = said.Number("rank"),
            reached = said.Flag("reached"), tester = said.Flag("tester"), now = said.Time("now"),
            friends = [.. said.All("friends").Select(static friend => new InviteFriend
            {
                name = InviteRules.CleanName(friend.Text("name")), rank = Math.Max(1, friend.Number("rank")), seen = friend.Time("seen"), at15 = friend.Time("at15"), linked = friend.Time("linked"),
                counted = friend.Flag("counted"),
            })],
        };
    }

    private static (ScriptArgs Said, T Reason) Read<T>(string answer, Func<string, T> reason)
    {
        var said = ScriptArgs.Read(answer);
        return (said, reason(said.Text("reason")));
    }
}
