using System.Globalization;

namespace Quellor;

/// <summary>How things stand between this machine and the copy that lies with the service.</summary>
public enum CloudUi
{
    /// <summary>There is no service that could keep one.</summary>
    Hidden,

    SignedOut,
    SigningIn,
    Syncing,
    On,

    /// <summary>The copy was written by a newer version of the game.</summary>
    UpdateNeeded,
}

/// <summary>
/// Keeps a copy of the player's progress with his online service, so that it outlives the machine and meets him on the next one. It writes in quiet moments,
/// never in a match, and only over what it has read. <see cref="CloudSyncRules"/> decides what is due; a restore counts from the next start on, when no
/// feature remembers the old state any more.
/// </summary>
public sealed partial class CloudSync : Component
{
    public const string CloudKey = "ql_save_v1";

    private const string LastSavedKey = "quellor.cloud.lastSaved", LastHashKey = "quellor.cloud.lastHash", DeclinedKey = "quellor.cloud.declined", LinkedKey = "quellor.cloud.linked";

    /// <summary>The progress with its perks and choices, and the copy, that this machine and the service last agreed on, to know later which of the two has gone on since.</summary>
    private const string AgreedProgressKey = "quellor.cloud.agreed", AgreedTicksKey = "quellor.cloud.agreedTicks";

    /// <summary>Something that was kept here is lost since.</summary>
    private const string DamagedKey = "quellor.cloud.damaged";

    private const float NetTimeout = 15f, BootDelay = 2f, MatchEndDelay = 3f, ChoiceDelay = 3f, ReturnDelay = 1f, RetrySeconds = 300f, LongestSync = 4f * NetTimeout;

    /// <summary>Of a service that answers, but takes him for somebody new. One that is away is tried for as long as it takes.</summary>
    private const int MaxAutoRetries = 3;

    /// <summary>Whoever has pressed nothing for so long may have played on another machine.</summary>
    private static readonly TimeSpan Away = TimeSpan.FromMinutes(5);

    /// <summary>Seconds for which a match waits at most to hear of it.</summary>
    private const double LongestLook = 5;

    private const string NewerSave = "CLOUD SAVE IS NEWER";

    private static CloudSync? _inst;
    private static CloudUi _ui = CloudUi.SignedOut;

    private bool _uploadWanted, _wasOver, _hadSession, _wasSupported;
    private double _notBefore, _lastAuto = -1, _nextRetry = double.MaxValue;
    private int _autoRetries;
    private DateTime _pressedAt;
    private double _looksUntil;

    /// <summary>The service was out of reach when the copy was to be read last.</summary>
    private bool _isUnread;

    /// <summary>As the player has given it, to notice when he goes to another one.</summary>
    private ServiceAddress? _service;

    /// <summary>The state has changed.</summary>
    public static Signal Changed { get; } = new();

    /// <summary>The player has a service that keeps things for him.</summary>
    public static bool Supported => Online.Saves.IsAvailable;

    public static CloudUi Ui => Supported ? _ui : CloudUi.Hidden;

    /// <summary>Something is under way, or the game is about to begin anew.</summary>
    public static bool Busy { get; private set; }

    /// <summary>The player has just started the game, or come back to a menu that was left open, and what he has done on another machine isn't known yet.</summary>
    public static bool LooksElsewhere => !Restarts && _inst.Live() is { } sync && (sync.IsBack || Clock.RealTime < sync._looksUntil);

    /// <summary>Nobody has been at this machine for a while. He may be at his other one.</summary>
    public static bool IsLeft => _inst.Live() is { IsQuiet: true };

    /// <summary>The game is about to begin anew, with what was done elsewhere.</summary>
    public static bool Restarts { get; private set; }

    /// <summary>The service knows who plays.</summary>
    public static bool Linked => Ui is CloudUi.Syncing or CloudUi.On or CloudUi.UpdateNeeded;

    public static long LastSavedTicks => Number(LastSavedKey);

    public static string StatusText => CloudSyncRules.StatusText(Ui, Clock.UtcNow.Ticks, LastSavedTicks);

    private static CloudSync I => _inst.Live() ?? (_inst = Services.Create<CloudSync>());

    /// <summary>A match, or a lobby.</summary>
    private static bool NetBusy => NetworkManager.Current is { IsListening: true };

    /// <summary>Nobody plays, is on his way into a match, or waits for somebody.</summary>
    private static bool MayRestart => !GameSession.I.Exists() && !NetBusy;

    private bool IsBack => (InputDevices.AnyPressedThisFrame || ConfirmDialog.Answering) && Linked && MayRestart && !ConfirmDialog.IsOpen && IsQuiet;

    private bool IsQuiet => Clock.UtcNow - _pressedAt >= Away;

    private static bool AutoAllowedNow => GameSession.I.Live() is not { IsGameOver: false };

    public static void SignIn()
    {
        if (!Busy && !Linked) I.SignInFlow(manual: true);
    }

    public static void SaveNow()
    {
        if (Linked) I.SyncFlow(user: true);
        else SignIn();
    }

    public static void Restore()
    {
        if (GameSession.I.Exists()) return;
        if (Linked) I.RestoreFlow();
        else SignIn();
    }

    /// <summary>Something was earned or chosen that should not wait for the next match.</summary>
    public static void RequestUpload() => _inst.Live()?.Request(ChoiceDelay);

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot() => _ = I;

    protected override void OnStarted()
    {
        (_pressedAt, _service) = (Clock.UtcNow, ServicePlace.Chosen);
        if (!Preferences.IsWhole && Preferences.Has(AgreedTicksKey)) Preferences.Set(DamagedKey, 1);
        ServiceQuestion.Agreed.Listen(this, BeginAnew);
        OnlineCheck.Changed.Listen(this, OnChecked);
        // He may go right into his run.
        if (Supported && Preferences.Has(LinkedKey)) _looksUntil = Clock.RealTime + LongestLook;
        BootFlow();
    }

    protected override void OnUpdate()
    {
        var session = GameSession.I.Live();
        var over = session is { IsGameOver: true };
        if (Linked && over && !_wasOver) Request(MatchEndDelay);
        if (Linked && session is null && _hadSession) Request(0f);
        (_wasOver, _hadSession) = (over, session is not null);

        if (IsBack)
        {
            // The clock that keeps two of them apart may have slept with the machine.
            _lastAuto = -1;
            Request(ReturnDelay);
            (_looksUntil, _pressedAt) = (Clock.RealTime + LongestLook, Clock.UtcNow);
        }

        // Whoever comes back to a question is back as soon as he has answered it.
        if (InputDevices.AnyPressedThisFrame && !ConfirmDialog.IsOpen) _pressedAt = Clock.UtcNow;

        // Somebody has just typed the address of his service. Another one than before has a copy of its own, or none yet.
        var hasMoved = !Busy && ServicePlace.Chosen != _service;
        if (hasMoved || Supported != _wasSupported)
        {
            _wasSupported = Supported;
            if (_nextRetry < double.MaxValue) (_autoRetries, _nextRetry) = (0, Clock.RealTime);
            if (hasMoved) (_service, _ui) = (ServicePlace.Chosen, CloudUi.SignedOut);
            Changed.Raise();
        }

        if (Busy || !Supported) return;
        if (!Linked && session is null && _autoRetries < MaxAutoRetries && Clock.RealTime >= _nextRetry)
        {
            _nextRetry = Clock.RealTime + RetrySeconds;
            SignInFlow(manual: false);
        }
        else if (_uploadWanted && Linked && Clock.RealTime >= _notBefore && AutoAllowedNow)
        {
            SyncNow();
        }
    }

    protected override void OnPause(bool paused)
    {
        if (!paused || !Linked || Busy || !AutoAllowedNow) return;
        if (CloudSyncRules.AutoUploadDue(Clock.RealTime, _lastAuto)) SyncNow();
        else _uploadWanted = true;
    }

    /// <summary>On the way, a laptop finds its network only when its player is in the menu already. What he has done on another machine still comes before his next match.</summary>
    private void OnChecked(bool online)
    {
        if (!online || !_isUnread || Busy || !MayRestart) return;
        (_isUnread, _lastAuto, _nextRetry, _looksUntil) = (false, -1, Clock.RealTime, Clock.RealTime + LongestLook);
        if (Linked) Request(0f);
    }

    private async void BootFlow()
    {
        await Wait.RealSeconds(this, BootDelay);
        (_wasSupported, _nextRetry) = (Supported, Clock.RealTime + RetrySeconds);
        if (!Supported) return;
        // A slow machine may have taken longer than that for its menu, and only asks now.
        if (_looksUntil > 0) _looksUntil = Clock.RealTime + LongestLook;
        SignInFlow(manual: false);
    }

    private void Request(float delay)
    {
        _uploadWanted = true;
        _notBefore = Math.Max(_lastAuto < 0 ? 0 : _lastAuto + CloudSyncRules.MinAutoGapSeconds, Clock.RealTime + delay);
    }

    private void SyncNow()
    {
        (_uploadWanted, _lastAuto) = (false, Clock.RealTime);
        SyncFlow(user: false);
    }

    /// <summary>One thing at a time. False when another is under way.</summary>
    private static bool Begin(CloudUi state)
    {
        if (Busy) return false;
        Busy = true;
        SetUi(state);
        return true;
    }

    private static void End(CloudUi state)
    {
        Busy = false;
        SetUi(state);
    }

    private static void SetUi(CloudUi state)
    {
        if (_ui == state) return;
        _ui = state;
        Changed.Raise();
    }

    /// <summary>What the player can do about it.</summary>
    private static string Help(OnlineError why) => why == OnlineError.TooOld ? "UPDATE THE GAME" : "CHECK CONNECTION";

    /// <summary>The service takes its time, and he may just be pressing again, or typing.</summary>
    private static void Tell(string title, string body = "")
    {
        if (!GameSession.NeedsHands) ConfirmDialog.News(title, body);
    }

    private static long Number(string key) => long.TryParse(Preferences.GetString(key), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, _ui, Busy, Restarts, _writeLock, _unheard, _offer, _forgottenAs) = (null, CloudUi.SignedOut, false, false, null, null, null, "");
}
