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

internal sealed class GiftCodes([PersistentState("codes")] IPersistentState<CodeServerSim.Rec> kept, ServiceClock clock, GiftCodeList codes) : Grain, IGiftCodes
{
    public async Task<string?> Call(string action, string args)
    {
        var answer = ScriptDesk.CallCodes(codes.Rules, kept.State, action, args, clock.GetUtcNow().ToUnixTimeMilliseconds());
        if (answer is not null) await kept.WriteStateAsync();
        return answer;
    }

    public Task Delete() => kept.RecordExists ? kept.ClearStateAsync() : Task.CompletedTask;
}

/// <summary>
/// The codes of this service. They follow from its secret key, so that nobody else knows them and none must be kept; their weeks begin with its first start.
/// </summary>
internal sealed class GiftCodeList
{
    public GiftCodeList(ServiceKeys kept)
    {
        Rules = new CodeServerSim(kept.Since.ToUnixTimeMilliseconds());
        for (var n = 1; n <= CodeRules.CodeCount; n++)
        {
            var chance = HMACSHA256.HashData(kept.Key, Encoding.ASCII.GetBytes($"gift {n}"));
            var code = CodeRules.Prefix + string.Concat(chance.Take(CodeRules.CodeLength - CodeRules.Prefix.Length).Select(each => CodeRules.CodeChars[each % CodeRules.CodeChars.Length]));
            Codes.Add(code);
            Rules.AddCode(code, n);
        }
    }

    public CodeServerSim Rules { get; }

    public List<string> Codes { get; } = [];
}
