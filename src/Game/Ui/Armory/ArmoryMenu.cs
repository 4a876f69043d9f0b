namespace Quellor;

/// <summary>
/// The buy menu of one player, over the running match. It lists what a shelf offers, page by page, and buys through the same road as any
/// station. Whoever walks away, falls or pauses has closed it. One file beside this one for pages, input, looks and the panel of facts.
/// </summary>
public sealed partial class ArmoryMenu : Component, IInputSource
{
    private const float LeaveDistance = 3f;

    /// <summary>Seconds between two looks at the prices: usually, and right after a purchase.</summary>
    private const float RefreshInterval = 0.25f, BurstInterval = 0.08f, BurstTime = 1.2f;

    /// <summary>Seconds after opening in which the press that opened it buys nothing.</summary>
    private const float OpenGrace = 0.18f;

    private PlayerCombat _user = null!;
    private Armory? _armory;
    private float _openedAt;
    private Vector3 _openedFrom;
    private float _refresh;
    private float _burstUntil;
    private int _quotedMoney;
    private bool _backRequested;

    public bool IsOpen { get; private set; }

    private int Money => _user.wallet.Live()?.money ?? 0;

    public static ArmoryMenu For(PlayerCombat user)
    {
        var menu = user.Object.GetOrAdd<ArmoryMenu>();
        menu._user = user;
        return menu;
    }

    public void Open(Armory armory)
    {
        armory.EnsureOffers();
        _armory = armory;
        Build();
        _pages.Clear();
        _pages.Add(new Page(PageKind.Root));
        (IsOpen, _backRequested, _held) = (true, false, 0);
        (_openedAt, _openedFrom) = (Clock.UnscaledTime, _user.Transform.Position);
        (_shownMoney, _flashRow, _shownRank) = (-1, -1, -1);
        Say("", White);
        _canvas.Object.SetActive(true);
        if (_user.input.Live() is { } input)
        {
            input.extraSources.Remove(this);
            input.extraSources.Add(this);
        }

        PlayerHud.HoldSilence(this);
        GameSession.LockCursor(false);
        _lastMouse = Mouse.Position;
        BuildPage();
        AudioPlayer.PlayUi("UI/ui__open", 0.5f, Sfx.Beep, 0.28f, 1.35f);
    }

    public void Close()
    {
        if (!IsOpen) return;
        IsOpen = false;
        if (_canvas.Exists()) _canvas.Object.SetActive(false);
        _user.input.Live()?.extraSources.Remove(this);
        PlayerHud.ReleaseSilence(this);
        ForgetMenuGun();
        if (GameSession.I.Live() is not ({ IsPaused: true } or { IsGameOver: true })) GameSession.LockCursor(true);
        ReleaseRows();
        _pages.Clear();
    }

    /// <summary>Nobody walks or shoots while choosing, and the pause key goes back a page.</summary>
    public void Fill(ref InputFrame frame)
    {
        if (!IsOpen) return;
        _backRequested |= frame.pausePressed;
        frame = default;
    }

    protected override void OnUpdate()
    {
        if (!IsOpen) return;
        if (ShouldClose())
        {
            Close();
            return;
        }

        if (Mouse.Locked) GameSession.LockCursor(false);
        _refresh -= Clock.UnscaledDelta;
        if (_refresh <= 0f || Money != _quotedMoney)
        {
            _refresh = Clock.UnscaledTime < _burstUntil ? BurstInterval : RefreshInterval;
            Refresh();
        }

        ReadInput(Clock.UnscaledTime - _openedAt < OpenGrace);
        if (IsOpen && _backRequested) Back();
        _backRequested = false;
        if (IsOpen) TickFeedback(Clock.UnscaledDelta);
    }

    protected override void OnDisabled() => Close();

    protected override void OnDestroyed()
    {
        Close();
        if (_canvas.Exists()) _canvas.Object.Destroy();
    }

    private bool ShouldClose() =>
        _armory is not { Running: true } || !_user.Running || _user.Disabled || _user.health.Live() is { IsAlive: false } || ConfirmDialog.IsOpen
        || GameSession.I.Live() is { IsPaused: true } or { IsGameOver: true }
        || Vector3.DistanceSquared(_user.Transform.Position, _openedFrom) > LeaveDistance * LeaveDistance;
}
