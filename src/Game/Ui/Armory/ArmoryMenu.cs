namespace Quellor;

/// <summary>
/// The buy menu of one player, over the running match. It lists what a shelf offers, page by page, and buys through the same road as any
/// station. Whoever walks away, falls or pauses has closed it.
/// </summary>
public sealed partial class ArmoryMenu : MenuScreen, IInputSource
{
    private const float LeaveDistance = 3f;

    /// <summary>Seconds between two looks at the prices: usually, and right after a purchase.</summary>
    private const float RefreshInterval = 0.25f, BurstInterval = 0.08f, BurstTime = 1.2f;

    private PlayerCombat _user = null!;
    private Armory _armory = null!;
    private Vector3 _openedFrom;
    private float _refresh;
    private float _burstUntil;
    private int _quotedMoney, _quotedWave;
    private bool _pausePressed, _rehearsing;

    public bool IsOpen => Showing;

    protected override int Layer => 80;

    protected override bool Stays => true;

    protected override UiSelectable? First => _chosen?.View;

    private int Money => _user.wallet.Live()?.money ?? 0;

    private static int Wave => WaveDirector.I.Live()?.CurrentWave ?? 0;

    public static ArmoryMenu For(PlayerCombat user)
    {
        var menu = user.Object.GetOrAdd<ArmoryMenu>();
        menu._user = user;
        return menu;
    }

    /// <summary>Opens it, unseen and unheard behind the picture of the map that loads: the first look at each shelf is as quick as any.</summary>
    public static void MakeReady(PlayerCombat user)
    {
        foreach (var kind in Enum.GetValues<ArmoryKind>()) WarmUp.Add(() => Rehearse(user, kind));
    }

    /// <summary>Begins at the shelf's first page, also when it is open already.</summary>
    public void Open(Armory armory)
    {
        Close();
        armory.EnsureOffers();
        (_armory, _openedFrom) = (armory, _user.Transform.Position);
        Open();
    }

    /// <summary>Nobody walks or shoots while choosing, and the pause key goes back a page.</summary>
    public void Fill(ref InputFrame frame)
    {
        _pausePressed = frame.pausePressed;
        frame = default;
    }

    protected override void OnOpened()
    {
        _user.input.Live()?.extraSources.Add(this);
        PlayerHud.Silenced.Hold(this);
        _status.Say("");
        _money.Show(Money);
        _came = false;
        _pages.Add(new RootPage(this));
        BuildPage();
        if (_rehearsing) AudioPlayer.PlayUi("UI/ui__open", 0f, Sfx.Beep, 0f);
        else AudioPlayer.PlayUi("UI/ui__open", 0.5f, Sfx.Beep, 0.28f, 1.35f);
    }

    protected override void OnClosed()
    {
        _user.input.Live()?.extraSources.Remove(this);
        PlayerHud.Silenced.Release(this);
        while (_pages.Count > 0) DropPage();
        if (GameSession.I.Live() is not ({ IsPaused: true } or { IsGameOver: true })) GameSession.LockCursor(true);
    }

    protected override void OnDisabled() => Close();

    /// <summary>Its rows are heard by themselves.</summary>
    protected override void OnMoved() { }

    protected override void Animate()
    {
        if (_rehearsing || ShouldClose())
        {
            _rehearsing = false;
            Close();
            return;
        }

        KeepShape();
        FollowMouse();
        TickCoachRow();
        _refresh -= Clock.UnscaledDelta;
        // With each wave, some prices rise.
        if (_refresh > 0f && Money == _quotedMoney && Wave == _quotedWave) return;
        _refresh = Clock.UnscaledTime < _burstUntil ? BurstInterval : RefreshInterval;
        Refresh();
    }

    protected override void ReadKeys()
    {
        if (_pausePressed || Keyboard.Pressed("leftArrow") || Keyboard.Pressed("a") || Keyboard.Pressed("backspace") || Gamepad.Pressed("dpad/left")) Back();
        else if (Keyboard.Pressed("e") || (_chosen is { Drills: true } && (Keyboard.Pressed("rightArrow") || Keyboard.Pressed("d") || Gamepad.Pressed("dpad/right")))) _chosen?.Use();
    }

    /// <summary>The next frame draws it and closes it again.</summary>
    private static void Rehearse(PlayerCombat user, ArmoryKind kind)
    {
        if (!user.Exists() || Interactable.All.Find(station => station is Armory armory && armory.kind == kind) is not Armory shelf) return;
        var menu = For(user);
        menu._rehearsing = true;
        menu.Open(shelf);
        Canvas.UpdateAll();
        if (kind != ArmoryKind.Weapons || user.Current is not { } gun) return;
        menu.Push(new GunPage(menu, gun.data));
        Canvas.UpdateAll();
    }

    private bool ShouldClose() =>
        !_armory.Running || !_user.Running || _user.Disabled || _user.health.Live() is { IsAlive: false } || ConfirmDialog.IsOpen
        || GameSession.I.Live() is { IsPaused: true } or { IsGameOver: true } || ExtractionEvents.OutroActive
        || Vector3.DistanceSquared(_user.Transform.Position, _openedFrom) > LeaveDistance * LeaveDistance;
}
