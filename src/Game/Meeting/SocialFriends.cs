namespace Quellor;

/// <summary>
/// This player's friends, who wants to be one, and who is blocked, as the service knows them. It asks nobody before the player has once opened a page for
/// that; from then on friends see him whenever he plays.
/// </summary>
public sealed partial class SocialFriends : Component
{
    internal const string UsedKey = "quellor.friends.used.v1";

    private const float Patience = 15f;

    /// <summary>On whichever of his machines.</summary>
    private static readonly Option<bool> Used = new(UsedKey, false);

    private static SocialFriends? _inst;

    /// <summary>How far this machine's clock is ahead of the service's, by which friends were seen.</summary>
    private static TimeSpan _ahead;

    private readonly HashSet<string> _blockedIds = [];
    private Relations? _read;

    /// <summary>Whom the lists and the code belong to.</summary>
    private string _me = "";
    private bool _starting, _reading, _readAgain, _breaks;
    private int _failures;
    private double _retryAt, _readAt, _lookAt;

    public static SocialFriends I => _inst.Live() ?? (_inst = Services.Create<SocialFriends>());

    /// <summary>The lists, the code, or whether there is anybody to ask.</summary>
    public Signal Changed { get; } = new();

    public bool Available { get; private set; }

    /// <summary>Why not.</summary>
    public string Reason { get; private set; } = "FRIENDS NOT AVAILABLE";

    /// <summary>What others type to find this player; empty while it isn't known.</summary>
    public string MyFriendCode { get; private set; } = "";

    public List<SocialPerson> Friends { get; } = [];

    public List<SocialPerson> IncomingRequests { get; } = [];

    public List<SocialPerson> Blocked { get; } = [];

    /// <summary>What waits for the player, as long as the lists can be shown.</summary>
    public int PendingCount => Available ? IncomingRequests.Count + _invites.Count : 0;

    /// <summary>The true time, or at least that of whichever service was found.</summary>
    internal static DateTime Now => OnlineCheck.TrustedUtcNow is { } ticks ? new DateTime(ticks, DateTimeKind.Utc) : Clock.UtcNow - _ahead;

    public bool IsBlocked(string player) => _blockedIds.Contains(player);

    public SocialPerson? FriendOf(string player) => Friends.Find(friend => friend.PlayerId == player);

    /// <summary>Somebody looks at the lists.</summary>
    public void Refresh()
    {
        if (!Used)
        {
            Used.Set(true);
            CloudSync.RequestUpload();
        }

        if (Available) _readAgain = true;
        else if (!_starting && Clock.RealTime >= Math.Min(_retryAt, _lookAt)) Start();
    }

    protected override void OnStarted()
    {
        Online.Friends.Changed.Listen(this, () =>
        {
            _readAgain = true;
            // The service is back, and friends shall see him again.
            if (Online.Friends.HasEvents) _retryAt = Math.Min(_retryAt, Clock.RealTime + 1);
        });
        Online.Friends.Said.Listen(this, OnSaid);
        Online.Accounts.SignedOut.Listen(this, SignOut);
        ServiceQuestion.Agreed.Listen(this, () => (Available, _retryAt) = (false, Clock.RealTime));
        GameSettings.Changed.Listen(this, Rebuild);
    }

    protected override void OnUpdate()
    {
        var now = Clock.RealTime;
        // The player has gone to another service, where nobody finds him by his old code.
        if (Available && Online.Accounts.Player is { Length: > 0 } me && me != _me) (Available, _retryAt) = (false, now);
        if (!Available)
        {
            if (!_starting && now >= _retryAt && Used) Start();
            return;
        }

        if (_readAgain && !_reading && now >= _readAt) Read();
        if (now >= _lookAt)
        {
            // Whoever gives no more signs of life goes offline by himself.
            _lookAt = now + 30;
            Rebuild();
        }

        TellActivity(now);
        ForgetOldInvites(now);
    }

    protected override void OnQuit() => SayGone();

    /// <summary>A phone stops a game that is put away. Back in it, friends see him at once.</summary>
    protected override void OnPause(bool paused)
    {
        if (paused) SayGone();
        else (_activityAt, _toldAt) = (0, double.NegativeInfinity);
    }

    private void SayGone()
    {
        if (Available) _ = Online.Friends.Show(false, SocialFriendsRules.Write(Activity() with { st = "", im = false }));
    }

    private async void Start()
    {
        (_starting, Reason) = (true, "CONNECTING");
        try
        {
            var account = await Wait.For(this, Online.Accounts.SignIn(), Patience);
            var all = account.Ok ? await Wait.For(this, Online.Friends.Read(), Patience) : account.Error;
            if (!all.Ok)
            {
                Fail(all.Error);
                return;
            }

            (Available, Reason, _failures, _me) = (true, "", 0, account.Value.Player);
            Take(all.Value);
            // Whoever answers now may never have heard of him.
            (_toldActivity, _toldAt) = (null, double.NegativeInfinity);
            KeepCode(account.Value.Name);
            Rebuild();
        }
        finally
        {
            _starting = false;
        }
    }

    private async void Read()
    {
        (_reading, _readAgain, _readAt) = (true, false, Clock.RealTime + SocialFriendsRules.ReadGap);
        try
        {
            var all = await Wait.For(this, Online.Friends.Read(), Patience);
            if (all.Ok && Available) Take(all.Value);
            // Any line may break for a moment. Only whoever can't be reached twice is gone.
            _breaks = all.Error == OnlineError.NetworkError && !_breaks;
            if (all.Ok) Rebuild();
            else if (_breaks) (_readAgain, _readAt) = (true, Clock.RealTime + SocialFriendsRules.ReadGap);
            else if (all.Error is OnlineError.SignedOut or OnlineError.NoService or OnlineError.NetworkError) Fail(all.Error);
        }
        finally
        {
            _reading = false;
        }
    }

    private void Take(Relations all)
    {
        (_read, _ahead) = (all, SocialFriendsRules.TimeOf(all.Now) is { } there ? Clock.UtcNow - there : default);
        // He has ended the game on another machine of his, but not here.
        if (all.IsGone) _toldAt = double.NegativeInfinity;
    }

    private void Fail(OnlineError error)
    {
        (Available, Reason) = (false, SocialFriendsRules.Reason(SocialOp.Start, error));
        if (error != OnlineError.NoService) Log.Info($"[SocialFriends] not available: {error}");
        // The player may ask sooner than it would try by itself.
        (_retryAt, _lookAt) = (Clock.RealTime + SocialFriendsRules.RetryDelay(++_failures), Clock.RealTime + 5);
        Changed.Raise();
    }

    private void SignOut()
    {
        (_read, MyFriendCode, _toldActivity, _toldAt) = (null, "", null, double.NegativeInfinity);
        _invites.Clear();
        Rebuild();
        Fail(OnlineError.SignedOut);
    }

    /// <summary>Somebody shows in another way than before, or no longer.</summary>
    internal void Rebuild()
    {
        foreach (var list in (ReadOnlySpan<List<SocialPerson>>)[Friends, IncomingRequests, Blocked]) list.Clear();
        _blockedIds.Clear();
        if (_read is { } all)
        {
            var now = Now;
            _blockedIds.UnionWith(all.Blocked.Select(static one => one.Player));
            Blocked.AddRange(all.Blocked.Select(one => SocialFriendsRules.Person(one, now)));
            Friends.AddRange(all.Friends.Where(one => !IsBlocked(one.Player)).Select(one => SocialFriendsRules.Person(one, now)));
            if (FindCoopPrefs.FriendRequests) IncomingRequests.AddRange(all.Requests.Where(one => !VoiceChat.I.IsBlocked(one.Player)).Select(one => SocialFriendsRules.Person(one, now)));
        }

        foreach (var list in (ReadOnlySpan<List<SocialPerson>>)[Friends, IncomingRequests, Blocked]) list.Sort(SocialFriendsRules.Compare);
        _invites.RemoveAll(invite => FriendOf(invite.From.PlayerId) is null || VoiceChat.I.IsBlocked(invite.From.PlayerId));
        Changed.Raise();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _ahead) = (null, default);
}
