namespace Quellor.Contract;

/// <summary>Gift codes and invitations, by the service's own rules. The codes are there for tests: <see cref="GiftCode"/>.</summary>
public sealed partial class SimulatedWorld
{
    private readonly CodeServerSim _codes = MakeCodes();
    private readonly Dictionary<string, CodeServerSim.Rec> _codesOf = [];
    private readonly InviteServerSim _invitations = new();

    /// <param name="n">1 to 50: the week from which it is good.</param>
    public static string GiftCode(int n) => $"{CodeRules.Prefix}TEST{CodeRules.CodeChars[n / 10]}{CodeRules.CodeChars[n % 10]}";

    public Answer<string> Call(string player, string script, string action, string args, long now)
    {
        if (!_codesOf.TryGetValue(player, out var rec)) _codesOf[player] = rec = new CodeServerSim.Rec();
        var answer = script switch
        {
            ScriptDesk.Codes => ScriptDesk.CallCodes(_codes, rec, action, args, now),
            ScriptDesk.Invite => ScriptDesk.CallInvite(_invitations, player, action, args, now),
            _ => null,
        };
        return answer is null ? OnlineError.BadRequest : answer;
    }

    private static CodeServerSim MakeCodes()
    {
        var codes = new CodeServerSim();
        for (var n = 1; n <= CodeRules.CodeCount; n++) codes.AddCode(GiftCode(n), n);
        return codes;
    }
}
