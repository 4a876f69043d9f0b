namespace Quellor;

// Who plays, for the service. The first machine needs nothing but the service; another one joins it with eight characters.
public sealed partial class CloudSync
{
    /// <summary>As whom this machine has last kept its progress, and where.</summary>
    private const string PlayerKey = "quellor.cloud.player";

    /// <summary>Whom nothing is kept as, as he has said.</summary>
    private const string RefusedKey = "quellor.cloud.refused";

    /// <summary>Each of them becomes somebody of his own there.</summary>
    internal const string OtherMachines = "If you also play on other machines, add them again afterwards.";

    /// <summary>The service has forgotten him: whom it takes this machine for since. Empty once he has been asked about it.</summary>
    private static string _forgottenAs = "";

    private static string Place => ServicePlace.Chosen?.ToString() ?? "";

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void RegisterForgotten() => HubPopups.Add(2, static () => _forgottenAs.Length > 0 && !Busy, static () =>
    {
        var now = _forgottenAs;
        _forgottenAs = "";
        ConfirmDialog.Ask("SAVE ONLINE AGAIN?", "Your online service no longer knows you. Either its owner has set it up again, or you have deleted your data on another machine.\n" + OtherMachines, "YES", "NO", SignInAnew, () =>
        {
            _forgottenAs = "";
            Preferences.Set(RefusedKey, now);
            Preferences.Flush();
        }, danger: false);
    }, must: true);

    /// <summary>As whomever the service takes him for now. Signing in may be under way already, and then counts.</summary>
    private static void SignInAnew()
    {
        Preferences.Delete(PlayerKey);
        SignIn();
    }

    /// <summary>Shows what another machine of the player has to type.</summary>
    public static void ShowJoinCode()
    {
        if (Linked) I.JoinCodeFlow();
        else SignIn();
    }

    /// <summary>This machine belongs to whoever was shown this code.</summary>
    public static void Join(string typed) => I.JoinFlow(typed);

    /// <summary>The player has said yes to another service at the same address, where he may be somebody else. That is a yes to keeping his progress there, too.</summary>
    private void BeginAnew()
    {
        Preferences.Delete(PlayerKey);
        (_autoRetries, _nextRetry) = (0, Clock.RealTime);
        if (!Busy) SetUi(CloudUi.SignedOut);
    }

    private async void SignInFlow(bool manual)
    {
        if (!Begin(manual ? CloudUi.SigningIn : _ui)) return;
        var after = CloudUi.SignedOut;
        try
        {
            if (NetBusy)
            {
                if (manual) Tell("TRY AGAIN LATER", "LEAVE THE ONLINE MATCH FIRST");
                return;
            }

            var account = await Wait.For(this, Online.Accounts.SignIn(), NetTimeout);
            if (account.Ok && (manual || MayKeepAs(account.Value.Player)))
            {
                Remember(account.Value.Player);
                after = CloudUi.On;
            }
            else
            {
                Log.Info($"[CloudSync] sign-in skipped: {(account.Ok ? "somebody new there" : account.Error)}");
                _isUnread = CloudRetryRules.Transient(account.Error);
                if (account.Ok)
                {
                    _autoRetries++;
                    NoteForgotten(account.Value.Player);
                }

                if (manual && !ServiceQuestion.Ask(SignIn)) Tell("NOT SIGNED IN", Help(account.Error));
            }
        }
        finally
        {
            End(after);
        }

        if (after == CloudUi.On) SyncFlow(user: false);
        else _looksUntil = 0;
    }

    private async void JoinCodeFlow()
    {
        if (!Begin(CloudUi.Syncing)) return;
        try
        {
            // The first code makes this machine's identity stand for the player, the second one is for the other machine.
            var own = await Wait.For(this, Online.Games.AccountCode(), NetTimeout);
            var linked = own.Ok ? await Wait.For(this, Online.Accounts.Link(own.Value), NetTimeout) : own.Error;
            var code = linked.Ok ? await Wait.For(this, Online.Games.AccountCode(), NetTimeout) : linked.Error;
            // Without the same service, the other machine has no row for it.
            var service = RoomInvite.Of("").Service is { } place ? $"ONLINE SERVICE  ·  {Loc.AsTyped(place.ToString().ToUpperInvariant())}\n" : "";
            if (code.Ok) Tell($"{code.Value[..4]} {code.Value[4..]}", $"TYPE THIS ON YOUR OTHER MACHINE\nSETTINGS  ·  ACCOUNT  ·  JOIN MY OTHER MACHINE\n{service}GOOD FOR 10 MIN");
            else Tell("TRY AGAIN LATER", Help(code.Error));
        }
        finally
        {
            End(CloudUi.On);
        }
    }

    private async void JoinFlow(string typed)
    {
        var code = string.Concat(typed.Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant();
        if (code.Length == 0) return;
        // What the game does by itself ends first: nothing tells the player that it is busy with it.
        while (Busy && _ui != CloudUi.SigningIn) await Wait.Frame(this);
        if (!Begin(CloudUi.SigningIn)) return;
        var after = CloudUi.SignedOut;
        var joined = false;
        try
        {
            if (NetBusy)
            {
                Tell("TRY AGAIN LATER", "LEAVE THE ONLINE MATCH FIRST");
                return;
            }

            var account = code.Length == PassportCode.Length ? await Wait.For(this, Online.Accounts.SignInWith(code), NetTimeout) : OnlineError.PlayerNotFound;
            joined = account.Ok;
            if (joined) Remember(account.Value.Player);
            else if (account.Error == OnlineError.PlayerNotFound) Tell("WRONG CODE", "YOUR OTHER MACHINE SHOWS IT  ·  GOOD FOR 10 MIN");
            else if (!ServiceQuestion.Ask(() => JoinAgreed(typed))) Tell("NOT SIGNED IN", Help(account.Error));
            // Whoever typed a wrong code is still whom he was.
            if (joined || Online.Accounts.Player.Length > 0) after = CloudUi.On;
        }
        finally
        {
            End(after);
        }

        if (joined) SyncFlow(user: false);
    }

    /// <summary>He has said yes to the service. Friends and boards sign in there at once, as somebody new, and would do so over whom the code makes him.</summary>
    private async void JoinAgreed(string typed)
    {
        await Wait.For(this, Online.Accounts.SignIn(), NetTimeout);
        JoinFlow(typed);
    }

    /// <summary>
    /// The service may have forgotten whom this machine remembers, because he had himself deleted on another one. Then nothing goes back there before he has said so.
    /// </summary>
    internal static bool MayKeepAs(string player) =>
        Preferences.GetString(PlayerKey) is not { Length: > 0 } known || !known.StartsWith($"{Place}|", StringComparison.Ordinal) || known == $"{Place}|{player}";

    /// <summary>He is asked in the menu, unless he has said no already.</summary>
    private static void NoteForgotten(string player)
    {
        if (Preferences.GetString(RefusedKey) != player) _forgottenAs = player;
    }

    private static void Remember(string player)
    {
        _forgottenAs = "";
        using var one = Preferences.Together();
        if (!Preferences.GetString(PlayerKey).EndsWith($"|{player}", StringComparison.Ordinal))
        {
            // What was agreed on with somebody else says nothing of this one's copy.
            foreach (var key in (ReadOnlySpan<string>)[LastHashKey, LastSavedKey, DeclinedKey, AgreedProgressKey, AgreedTicksKey]) Preferences.Delete(key);
        }

        Preferences.Set(PlayerKey, $"{Place}|{player}");
        Preferences.Set(LinkedKey, 1);
    }
}
