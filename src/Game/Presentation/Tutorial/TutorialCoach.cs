namespace Quellor;

/// <summary>
/// Leads a new player through the first match: from the first steps over the first shots to the first purchase. Breaks wait for him, the squad
/// leaves him the first shot, and enemies hit less hard. Later on it gives each hint once, in any match. One for each match and peer.
/// </summary>
[Order(late: PlayerHud.LateOrder + 30)]
public sealed partial class TutorialCoach : Component
{
    /// <summary>Whoever has moved farther than this in a frame was put there.</summary>
    private const float Teleported = 3f;

    private static TutorialCoach? _instance;

    private readonly ChipQueue _queue = new();
    private readonly CoachChip _chip = new();

    /// <summary>Seconds that each chip has been on the screen. Another may have come in between.</summary>
    private readonly Dictionary<int, float> _shownFor = [];

    private WaveDirector _director = null!;
    private PlayerCombat _player = null!;
    private bool _began, _core, _covered;
    private int _steps, _hints, _startWave;

    /// <summary>Seconds in which the player could see a chip.</summary>
    private float _clock;

    /// <summary>The chip on the screen: a step, or a hint from <see cref="HintBase"/> on; -1 for none.</summary>
    private int _showing = -1;

    private (WavePhase Phase, int Wave) _seen = (WavePhase.Halted, -1);
    private Vector3? _lastPlace;
    private float _lastYaw, _moved, _turned;
    private WeaponInstance? _gun;
    private (int Mag, bool Reloading) _gunWas;
    private float _lastShotAt = -99f;

    [Live]
    public static TutorialCoach? I => _instance.Live();

    /// <summary>The lesson is being given.</summary>
    public static bool CoreRunning => I is { _core: true };

    /// <summary>Companions leave a new player the first shot.</summary>
    public static bool WrenHoldFire { get; private set; }

    /// <summary>Enemies hit a new player less hard until the first wave is cleared.</summary>
    public static bool SoftenWave1 { get; private set; }

    /// <summary>The player is to buy for the first time, and to be advised.</summary>
    public static bool SuggestBuy => I is { _core: true, _seen: { Phase: WavePhase.Intermission, Wave: TutorialRules.LastWave } } coach && !coach.IsDone(TutStep.C7Buy);

    /// <summary>What the chip says at the moment; empty without one.</summary>
    public string Word => _chip.ShownWord;

    public static void Ensure()
    {
        if (!_instance.Exists()) _instance = new SceneObject("[TutorialCoach]").Add<TutorialCoach>();
    }

    /// <summary>The player wants no lesson, now or later.</summary>
    public static void Skip()
    {
        if (I is not { _core: true } coach) return;
        Log.Info($"[Tutorial] skipped at {TutorialRules.Tag(TutorialRules.FirstPending(coach._steps, coach._startWave))}");
        TutorialState.Refuse();
        coach._isFirstRun = false;
        coach._queue.Remove(Outside);
        coach.EndCore();
        coach._chip.Clear();
    }

    /// <summary>Whether a hint may be shown now. It may only once.</summary>
    public static bool TakeJit(TutJit hint)
    {
        if (!HudPrefs.Hints || TutorialRules.Has(TutorialState.Jit, (int)hint)) return false;
        TutorialState.MarkJit(hint);
        if (I is { } coach) coach._hints = TutorialRules.With(coach._hints, (int)hint);
        return true;
    }

    protected override void OnCreated()
    {
        WaveDirector.BreakHold = HoldNow;
        Economy.Paid.Listen(this, OnPaid);
        PlayerCombat.Bought.Listen(this, OnBought);
    }

    protected override void OnDestroyed()
    {
        if (WaveDirector.BreakHold == HoldNow) WaveDirector.BreakHold = null;
        _chip.Destroy();
        if (_instance == this) ResetStatics();
    }

    protected override void OnLateUpdate()
    {
        if (WaveDirector.I.Live() is not { IsSpawned: true } director || PlayerCombat.Local.Live() is not { health: not null } player || PlayerHud.Local.Live()?.Root.Live() is not { } hud) return;
        (_director, _player) = (director, player);
        if (!_began) Begin();
        _chip.Build(hud);
        var (delta, visible) = (Clock.SteadyDelta, IsVisible());
        var passed = visible && !_covered ? delta : 0f;
        _clock += passed;
        if (_shownFor.TryGetValue(_showing, out var shown)) _shownFor[_showing] = shown + passed;
        Track(visible);
        if (_seen != (director.Phase, director.CurrentWave))
        {
            _seen = (director.Phase, director.CurrentWave);
            OnPhase(director.Phase, director.CurrentWave);
        }

        if (_core) TickCore(visible, delta);
        TickOutside();
        TickAutoFire();
        TickHints();
        if (!_chip.Finishing) _showing = _queue.Current(_clock);
        if (_showing >= 0 && _shownFor.TryAdd(_showing, 0f)) OnShown((TutStep)_showing);
        var view = _showing >= 0 ? ViewOf(_showing) : default;
        // Below the crosshair there is room for one: news go first, and so does the sight of a launcher. With a sentry in the hands, other keys do nothing.
        _covered = view is { word: not null, frame: null } && (PlayerHud.Local!.ShowsToast || _player.LauncherActive || _equipment.Live() is { IsCarryingSentry: true });
        // Before guns for sale the prompt says which key to hold.
        _covered |= _showing == (int)TutStep.C6Armory && StationKinds.Of(_player.FocusedInteractable.Live()) == StationKind.Weapons;
        _chip.Tick(view, visible && !_covered, delta, _clock);
        Publish();
    }

    /// <summary>Whether the lesson is due is settled once a match.</summary>
    private void Begin()
    {
        _began = true;
        (_steps, _hints, _startWave) = (TutorialState.Steps, TutorialState.Jit, Math.Max(1, _director.startWave));
        var solo = MatchConfig.mode == MatchMode.Solo && !Net.IsClientOnly;
        _core = TutorialRules.ShouldAutoRun(solo, TutorialState.State, Profile.Rank, MapCatalog.Current?.id == TutorialState.MapId, _startWave, TutorialState.Repeats)
            && TutorialRules.FirstPending(_steps, _startWave) != TutStep.Count;
        _isFirstRun = _core;
        _firstKill = IsDone(TutStep.C3Shoot);
        if (_core) Log.Info($"[Tutorial] begins at {TutorialRules.Tag(TutorialRules.FirstPending(_steps, _startWave))}");
    }

    /// <summary>Nothing else asks for the player's eyes.</summary>
    private bool IsVisible() => _player is { DogPinned: false, health.IsAlive: true } && !PlayerHud.Silenced && !MenuScreen.HasHands && !LoadingScreen.Visible && !PromotionHud.LockupVisible && !MatchCuts.CardShows
        && !CinematicDirector.HidesHud && !CinematicDirector.IntroPlaying && GameSession.I.Live() is not ({ IsPaused: true } or { IsGameOver: true });

    private void Track(bool visible)
    {
        var (place, yaw) = (_player.Transform.Position, _player.motor.Live()?.Yaw ?? 0f);
        if (visible && _lastPlace is { } before)
        {
            var way = Maths.FlatDistance(place, before);
            if (way < Teleported) _moved += way;
            _turned += Math.Abs(Maths.DeltaAngle(_lastYaw, yaw));
        }

        (_lastPlace, _lastYaw) = (place, yaw);
        var gun = _player.Current;
        var now = (gun?.Mag ?? -1, gun?.IsReloading == true);
        if (gun == _gun && gun is not null)
        {
            if (now.Item1 < _gunWas.Mag && !now.Item2) _lastShotAt = _clock;
            if (now.Item2 && !_gunWas.Reloading) OnReloadStarted();
        }

        (_gun, _gunWas) = (gun, now);
    }

    /// <summary>For how long a chip has been on the screen; -1 when it isn't.</summary>
    private float ShownFor(int id) => id == _showing && _shownFor.TryGetValue(id, out var shown) ? shown : -1f;

    private void Publish()
    {
        // Whoever has been down has no first shot to be left: those who brought him down are still there when he is up again.
        _fell |= _player.health is { IsAlive: false };
        WrenHoldFire = _core && !_fell && _seen is { Phase: WavePhase.Active, Wave: 1 } && TutorialRules.WrenHolds(_firstKill, _sawEnemyAt < 0f ? -1f : _clock - _sawEnemyAt, _clock - _firstWaveAt);
        SoftenWave1 = _core && _director is { CurrentWave: 1, WavesCleared: 0 };
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_instance, WrenHoldFire, SoftenWave1) = (null, false, false);
}
