using System.Text.Json;

namespace Quellor;

/// <summary>Calls to the scripts that keep the rules of gifts.</summary>
public abstract class GiftCalls : Component
{
    protected const float Patience = 15f;

    /// <summary>Of a whole conversation, with all its tries.</summary>
    protected const float LongestTalk = 240f;

    protected abstract string Script { get; }

    /// <param name="player">Who asks. An answer that finds somebody else signed in isn't for him.</param>
    /// <param name="repeats">Asking twice does no harm.</param>
    protected async Task<Answer<string>> Call(string player, string action, object args, bool repeats)
    {
        var most = repeats ? CloudRetryRules.MaxTries : 1;
        for (var tries = 1; ; tries++)
        {
            var said = await Wait.For(this, Online.Scripts.Call(Script, action, JsonSerializer.Serialize(args)), Patience);
            if (Online.Accounts.Player != player) return OnlineError.SignedOut;
            if (said.Ok) return said;
            Log.Info($"[{GetType().Name}] {action}: {said.Error} (try {tries}/{most})");
            if (!CloudRetryRules.Retry(said.Error, tries, most)) return said.Error;
            await Wait.RealSeconds(this, CloudRetryRules.Delay(tries));
        }
    }
}
