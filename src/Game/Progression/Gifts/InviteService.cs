namespace Quellor;

public enum InviteNet
{
    /// <summary>There is no service to ask.</summary>
    Off,

    /// <summary>Nobody has asked yet.</summary>
    Waiting,

    Busy,
    Online,

    /// <summary>It didn't answer, or not with what was asked for.</summary>
    Offline,
}

/// <summary>
/// Friends whom the player has brought into the game. The service knows who invited whom and how far they are; here the player is paid, and his own rank is
/// told to whoever invited him. It is asked when the game starts, in the menu and on the page, and never for somebody who has nothing to do with it.
/// </summary>
public sealed class InviteService : GiftCalls
{
    internal const string UsedKey = "quellor.invite.used";

    private const string Key = "quellor.invite.v1", FriendKind = "friend ", Welcome = "welcome";
    private const float BootDelay = 6f, MenuThrottle = 60f, PageThrottle = 8f, AsksAgainAfter = 2f;

    /// <summary>He has to do with it, on whichever of his machines.</summary>
    private static readonly Option<bool> Used = new(UsedKey, false);

    private static InviteService? _inst;
    private static InviteSave? _data;

    private readonly List<Action<InviteRefusal>> _askers = [];
    private InviteRefusal _linking;
    private bool _busy, _again;

    /// <summary>Since the game began. The service's owner may have gone back to an earlier copy meanwhile, in which the player wasn't as far.</summary>
    private bool _reported;

    private double _endedAt = -1000;
    private int _pageRetries;

    /// <summary>Anything that the page shows.</summary>
    public static Signal Changed { get; } = new();

    public static InviteNet Net { get; private set; } = InviteNet.Waiting;

    /// <summary>Empty while the service hasn't given one.</summary>
    public static string MyCode => D.myCode;

    /// <summary>Friends who have opened a reward.</summary>
    public static int Done => Math.Max(D.counted, D.applied);

    public static bool Linked => D.linked;

    /// <summary>A code was typed, and the service hasn't yet said what becomes of it.</summary>
    public static bool LinkWaiting => D.refCode.Length > 0 && !D.linked;

    /// <summary>What became of a code that the service could judge only later, or after he had left the page.</summary>
    public static InviteRefusal Refused => D.refused;

    public static IReadOnlyList<InviteFriend> Friends => D.friends;

    /// <summary>What one shares: the code, and where its service is found.</summary>
    public static string ShareText => RoomInvite.Of(MyCode).ToString();

    public static bool RecruitUnlocked => D.applied >= InviteRules.MaxRewards || GiftReceipts.Has(FriendKind + InviteRules.MaxRewards);

    /// <summary>The page shows once that all is reached.</summary>
    public static bool CompleteDue => InviteRules.CompleteDue(D.applied, D.completeSeen);

    protected override string Script => ScriptDesk.Invite;

    private static InviteService I => _inst.Live() ?? (_inst = Services.Create<InviteService>());

    private static InviteSave D
    {
        get
        {
            if (_data is not null) return _data;
            _data = Records.Load<InviteSave>(Key);
            _data.Repair();
            return _data;
        }
    }

    private static bool Wanted => Used || D.used || D.linked || D.refCode.Length > 0 || D.myCode.Length > 0;

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => HubPopups.Add(25, static () => D.untold.Count > 0, static () =>
    {
        var (title, body) = GiftWords.Notice(D.untold[0]);
        D.untold.RemoveAt(0);
        Save();
        ConfirmDialog.Notice(title, body, "OK", null);
    });

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Boot() => I.Begin();

    public static void MenuOpened()
    {
        if (Wanted && Clock.RealTime - I._endedAt >= MenuThrottle) I.Refresh();
    }

    public static void PageOpened()
    {
        if (!D.used)
        {
            D.used = true;
            Save();
        }

        I._pageRetries = 0;
        if (Clock.RealTime - I._endedAt >= PageThrottle) I.Refresh();
    }

    /// <summary>Each frame while the page is open: it tries again by itself for a while.</summary>
    public static void PageTick()
    {
        if (I._busy || Net != InviteNet.Offline) return;
        var seconds = CloudRetryRules.PageRetrySeconds(I._pageRetries);
        if (seconds < 0 || Clock.RealTime - I._endedAt < seconds) return;
        I._pageRetries++;
        I.Refresh();
    }

    public static void MarkCompleteSeen()
    {
        D.completeSeen = true;
        Save();
    }

    /// <summary>The player has read what joining a friend has brought him.</summary>
    public static void WelcomeTold()
    {
        if (D.untold.Remove(0)) Save();
    }

    /// <summary>The player has read why a friend's code brought him nothing.</summary>
    public static void RefusalTold()
    {
        if (D.refused == InviteRefusal.None) return;
        D.refused = InviteRefusal.None;
        Save();
        Changed.Raise();
    }

    /// <summary>
    /// To the service of a friend, if it answers. His invitation may name an address of his own house: daily rewards and saves would wait for that for ever.
    /// </summary>
    /// <param name="done">Told whether it does.</param>
    public static async void GoTo(ServiceAddress service, Action<bool> done)
    {
        ServicePlace.Try(service);
        var account = await Wait.For(I, Online.Accounts.SignIn(), Patience);
        if (!account.Ok)
        {
            // It may have been the last service that didn't answer: somebody was just asking it.
            await Wait.RealSeconds(I, AsksAgainAfter);
            account = await Wait.For(I, Online.Accounts.SignIn(), Patience);
        }

        // The player may have typed another one meanwhile.
        if (ServicePlace.Chosen == service)
        {
            if (account.Ok) ServicePlace.Chosen = service;
            else ServicePlace.Try(null);
        }

        if (account.Ok)
        {
            // There he may be new, whomever he has joined at the last one.
            _data = D.For(account.Value.Player);
            I.Refresh();
        }

        done(account.Ok);
    }

    /// <param name="done">Told once. A code that the service couldn't judge yet is kept, and tried again.</param>
    public static void EnterCode(string typed, Action<InviteRefusal> done)
    {
        if (D.linked) done(InviteRefusal.Already);
        else if (InviteRules.NormaliseCode(typed) is not { Length: > 0 } code) done(InviteRefusal.BadCode);
        else
        {
            (D.refCode, D.refFromStore, D.refRank, D.refused, D.used) = (code, false, 0, InviteRefusal.None, true);
            Save();
            I._askers.Add(done);
            I._linking = InviteRefusal.Offline;
            I.Refresh();
        }
    }

    private async void Begin()
    {
        if (!D.refChecked && InstallReferrer.Store is { } store)
        {
            var said = await Wait.For(this, store(), InstallReferrer.Patience);
            // A store that is only busy is asked again at the next start.
            if (said.Ok || said.Error == OnlineError.NoService)
            {
                D.refChecked = true;
                if (said.Ok && !D.linked && D.refCode.Length == 0 && InviteRules.CodeFromReferrer(said.Value) is { Length: > 0 } code)
                    (D.refCode, D.refFromStore, D.refRank) = (code, true, Math.Max(1, Profile.Rank));
                Save();
            }
        }

        await Wait.RealSeconds(this, BootDelay);
        if (Wanted) Refresh();
    }

    /// <summary>What is asked for meanwhile is asked for again, so that no code goes unheard.</summary>
    private async void Refresh()
    {
        _again = true;
        if (_busy) return;
        _busy = true;
        if (Net != InviteNet.Online) Net = InviteNet.Busy;
        Changed.Raise();
        Answer<Done> came = default;
        try
        {
            while (_again)
            {
                _again = false;
                came = await Wait.For(this, Talk(), LongestTalk);
            }
        }
        finally
        {
            (_busy, _endedAt) = (false, Clock.RealTime);
            Net = came.Ok ? InviteNet.Online : came.Error == OnlineError.NoService ? InviteNet.Off : InviteNet.Offline;
        }

        Changed.Raise();
        Action<InviteRefusal>[] askers = [.. _askers];
        _askers.Clear();
        // Whoever had joined a friend there before, perhaps on another machine, gets nothing for it now.
        var joined = !D.linked ? _linking : D.untold.Contains(0) ? InviteRefusal.None : InviteRefusal.Already;
        foreach (var done in askers) done(joined);
    }

    private async Task<Answer<Done>> Talk()
    {
        var account = await Wait.For(this, Online.Accounts.SignIn(), Patience);
        if (!account.Ok) return account.Error;
        if (!Used)
        {
            Used.Set(true);
            CloudSync.RequestUpload();
        }

        var (player, dev, name) = (account.Value.Player, Online.Accounts.Device, InviteRules.CleanName(GameSettings.Callsign));
        _data = D.For(player);
        if (await Wait.For(this, Thank(player), LongestTalk) is { Ok: false, Error: var mute }) return mute;
        if (LinkWaiting && await Wait.For(this, Link(player, dev, name), LongestTalk) is { Ok: false, Error: var error }) return error;

        var said = await Wait.For(this, Call(player, "status", new { dev, name }, repeats: true), LongestTalk);
        if (!said.Ok) return said.Error;
        var status = ScriptDesk.ReadInvite(said.Value);
        // Too many calls: what is known stays good.
        if (!status.ok) return status.refusal == InviteRefusal.Rate ? default(Done) : OnlineError.ServiceUnavailable;
        using (Preferences.Together())
        {
            (D.myCode, D.linked, D.friends) = (InviteRules.NormaliseCode(status.code), status.linked, status.friends);
            (D.counted, D.applied) = (InviteRules.Clamp(status.counted, 0, InviteRules.MaxRewards), Math.Max(D.applied, InviteRules.Clamp(status.applied, 0, InviteRules.MaxRewards)));
            Pay(player, status);
            Save();
        }

        // Whoever isn't thanked now is at the next refresh.
        await Wait.For(this, Thank(player), LongestTalk);
        await Wait.For(this, Report(player, name), LongestTalk);
        return default(Done);
    }

    private async Task<Answer<Done>> Link(string player, string dev, string name)
    {
        var asked = new { code = D.refCode, dev, name, rank = Profile.Rank, fromStore = D.refFromStore, captureRank = D.refRank };
        var said = await Wait.For(this, Call(player, "link", asked, repeats: false), LongestTalk);
        if (!said.Ok) return said.Error;
        var link = ScriptDesk.ReadInvite(said.Value);
        _linking = link.refusal;
        if (link.refusal is InviteRefusal.Rate or InviteRefusal.Offline) return default(Done);
        if (!link.ok) Log.Info($"[InviteService] a code was refused: {InviteRules.RefusalCode(link.refusal)}");
        using var together = Preferences.Together();
        // Another one may have been typed meanwhile.
        if (D.refCode == asked.code) D.refCode = "";
        (D.linked, D.refused) = (link.ok, link.refusal);
        Pay(player, link);
        Save();
        return default(Done);
    }

    private static void Pay(string player, InviteResult said)
    {
        if (said.welcomePending && GiftReceipts.Pay(player, Welcome, InviteRules.WelcomeTokens())) D.untold.Add(0);
        foreach (var slot in said.pending)
        {
            if (InviteRules.Hours(slot) == 0) continue;
            D.applied = Math.Max(D.applied, slot);
            if (!GiftReceipts.Pay(player, FriendKind + slot, InviteRules.Tokens(slot))) continue;
            D.untold.Add(slot);
            if (InviteRules.UnlocksRecruit(slot)) PlayerOutfits.Changed.Raise();
        }
    }

    private async Task<Answer<Done>> Thank(string player)
    {
        var (friends, welcome) = (GiftReceipts.ToThank(player, FriendKind), GiftReceipts.ToThank(player, Welcome));
        if (friends.Length + welcome.Length == 0 || !Preferences.Flush(toDisk: true)) return default(Done);
        var upTo = friends.Select(static id => int.Parse(id.AsSpan(FriendKind.Length), System.Globalization.CultureInfo.InvariantCulture)).DefaultIfEmpty().Max();
        var said = await Wait.For(this, Call(player, "ack", new { upTo, welcome = welcome.Length > 0 }, repeats: true), LongestTalk);
        if (!said.Ok) return said.Error;
        if (ScriptDesk.ReadInvite(said.Value).ok) GiftReceipts.Thanked(player, [.. friends, .. welcome]);
        return default(Done);
    }

    /// <summary>Tells the player's own inviter how far he is: once he has reached the goal, only at each start.</summary>
    private async Task<Answer<Done>> Report(string player, string name)
    {
        var rank = Profile.Rank;
        if (!D.linked || _reported && (D.reached || D.reportedRank >= rank && rank < InviteRules.GoalRank)) return default(Done);
        var said = await Wait.For(this, Call(player, "report", new { rank, name }, repeats: true), LongestTalk);
        if (!said.Ok) return said.Error;
        if (ScriptDesk.ReadInvite(said.Value) is not { ok: true } report) return default(Done);
        (D.reportedRank, D.reached, _reported) = (report.rank, report.reached, true);
        Save();
        return default(Done);
    }

    private static void Save() => Records.Store(Key, D);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _data, Net) = (null, null, InviteNet.Waiting);
}
