namespace Quellor;

public sealed class CodeSave
{
    /// <summary>Players who redeemed a code and never heard what became of it.</summary>
    public List<string> unsure = [];
}

/// <summary>
/// Redeems gift codes. The service says what each brings; it is paid here, once, and the service is told. Whatever gets lost on the way is asked for again
/// when the menu or the page opens.
/// </summary>
public sealed class CodeService : GiftCalls
{
    private const string Key = "quellor.codes.v1", Kind = "code ";
    private const float MenuThrottle = 60f;

    private static CodeService? _inst;

    /// <summary>Hours of which the menu has yet to tell: they had got lost, or the page could say nothing of them.</summary>
    private static int _untold;

    private CodeSave _save = new();
    private double _endedAt = -999;

    public static bool Busy { get; private set; }

    protected override string Script => ScriptDesk.Codes;

    private static CodeService I => _inst.Live() ?? (_inst = Services.Create<CodeService>());

    private bool Wanted => _save.unsure.Count > 0 || GiftReceipts.ToThank(null, Kind).Length > 0;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(25, static () => _untold > 0, static () =>
    {
        ConfirmDialog.Notice(GiftWords.Of(CodeResult.Ok, _untold), "", "OK", null);
        _untold = 0;
    });

    /// <param name="done">Told once: what came of it, and the hours that it brought.</param>
    public static void Redeem(string typed, Action<CodeResult, int> done)
    {
        if (Busy) done(CodeResult.TryLater, 0);
        else if (CodeRules.Normalise(typed) is not { Length: > 0 } code) done(CodeResult.Wrong, 0);
        else I.Talk(code, done);
    }

    /// <param name="paid">Told the hours of what had got lost, if there was anything.</param>
    public static void PageOpened(Action<int> paid)
    {
        if (!Busy && I.Wanted) I.Talk("", (_, hours) =>
        {
            if (hours > 0) paid(hours);
        });
    }

    public static void TellInMenu(int hours) => _untold += hours;

    public static void MenuOpened()
    {
        if (!Busy && I.Wanted && Clock.RealTime - I._endedAt >= MenuThrottle) I.Talk("", static (_, hours) => TellInMenu(hours));
    }

    protected override void OnCreated()
    {
        _save = Records.Load<CodeSave>(Key);
        _save.unsure ??= [];
    }

    private async void Talk(string code, Action<CodeResult, int> done)
    {
        Busy = true;
        (CodeResult, int) came = (CodeResult.NoInternet, 0);
        try
        {
            came = await Wait.For(this, Ask(code), LongestTalk) is { Ok: true, Value: var answer } ? answer : came;
        }
        finally
        {
            (Busy, _endedAt) = (false, Clock.RealTime);
        }

        done(came.Item1, came.Item2);
    }

    /// <param name="code">Empty only asks for what is owed.</param>
    private async Task<Answer<(CodeResult Result, int Hours)>> Ask(string code)
    {
        var account = await Wait.For(this, Online.Accounts.SignIn(), Patience);
        if (!account.Ok) return (Refused(account.Error), 0);
        var (player, dev) = (account.Value.Player, Online.Accounts.Device);
        var redeems = code.Length > 0;
        if (redeems) SetUnsure(player, true);
        var said = redeems ? await Wait.For(this, Call(player, "redeem", new { code, games = true, dev }, repeats: false), LongestTalk)
            : await Wait.For(this, Call(player, "status", new { dev }, repeats: true), LongestTalk);
        if (!said.Ok) return (Refused(said.Error), 0);

        var reply = ScriptDesk.ReadCodes(said.Value);
        var hours = Pay(player, reply);
        if (redeems) Log.Info($"[CodeService] redeem: {CodeRules.ReasonName(reply.result)} {reply.id}");
        var toThank = GiftReceipts.ToThank(player, Kind);
        if (toThank.Length > 0 && Preferences.Flush(toDisk: true))
        {
            var thanked = await Wait.For(this, Call(player, "ack", new { ids = toThank.Select(static id => id[Kind.Length..]), dev }, repeats: true), LongestTalk);
            if (thanked.Ok && ScriptDesk.ReadCodes(thanked.Value).ok) GiftReceipts.Thanked(player, toThank);
        }

        // A service that has gone back to an earlier copy takes codes again that were paid since.
        if (redeems && reply.ok && hours == 0) return (CodeResult.Used, 0);
        // Whoever got no answer types it again. It is used by then, and pays only now.
        var paysNow = redeems && reply.result == CodeResult.Used && hours > 0;
        return (paysNow ? CodeResult.Ok : reply.result, hours);
    }

    private int Pay(string player, CodeReply said)
    {
        using var together = Preferences.Together();
        // Too busy to look, or nonsense: what is owed may still come.
        if (said.result is not (CodeResult.TryLater or CodeResult.NoInternet)) SetUnsure(player, false);
        var hours = 0;
        foreach (var grant in said.owed)
            if (grant is { id.Length: > 0, hours: > 0 } && GiftReceipts.Pay(player, Kind + grant.id, CodeRules.Tokens(grant.hours))) hours += grant.hours;
        return hours;
    }

    private void SetUnsure(string player, bool unsure)
    {
        if (_save.unsure.Contains(player) == unsure) return;
        if (unsure) _save.unsure.Add(player);
        else _save.unsure.Remove(player);
        Records.Store(Key, _save);
    }

    private static CodeResult Refused(OnlineError error) => error switch
    {
        OnlineError.NoService or OnlineError.NetworkError or OnlineError.RequestTimedOut => CodeResult.NoInternet,
        OnlineError.SignedOut => CodeResult.NotSignedIn,
        _ => CodeResult.TryLater,
    };

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _untold, Busy) = (null, 0, false);
}
