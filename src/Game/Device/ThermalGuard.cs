namespace Quellor;

/// <summary>Watches heat and frame times, and has <see cref="Quality"/> spare the machine. What changes the picture waits a while for a break, unless the heat is critical or the phone is weak.</summary>
public sealed class ThermalGuard : Component
{
    private const double PollSeconds = 10, CheckSeconds = 0.5;

    /// <summary>Share by which rates differ that something holds: no picture's own work takes so evenly long from fight to fight.</summary>
    private const float HeldWithin = 0.02f;

    /// <summary>Times the rate at which something seemed to hold them: pictures that come faster for a while aren't held, or no longer.</summary>
    private const float Unheld = 1.1f;

    /// <summary>For whoever helps a player: 1 spares his phone whatever it can do, any other number never; 0 leaves it to the frames.</summary>
    private static readonly Option<int> WeakMode = new("zorvik.mobileLowSafety", 0);

    private static ThermalGuard? _inst;

    /// <summary>Frames take as long as they do. Where time is made up, as for pictures and trials, they tell nothing of the machine.</summary>
    public static bool FramesAreReal { get; set; }

    private readonly HeatSafetyMachine _safety = new();
    private readonly SlowFrames _slow = new();
    private ThermalMachine _machine = new(ThermalProfile.For(ThermalClass.Low));
    private ThermalClass _class = ThermalClass.Low;
    private PlayerQuality _chosen = null!;
    private double _nextPoll, _nextCheck;
    private bool? _awake;

    /// <summary>Pictures a second in the last slow fight; 0 once others had far more or fewer of them.</summary>
    private float _slowRate;

    /// <summary>Levels that were spared before the first fight with so many: the heaviest picture may miss some that the next one doesn't.</summary>
    private int _slowFrom;

    /// <summary>Pictures a second that come at most, however light they are: a laptop's driver may save its battery. 0 for no such limit.</summary>
    private int _held;

    private static bool InMatch => GameSession.I.Live() is { IsGameOver: false };

    /// <summary>
    /// Whoever has stopped the world may be gone until tomorrow, and his machine sleeps when it likes. While a friend is there or can still come, also in the menu, it
    /// would take the room along; whoever waits for his friend's next match would miss it. A phone is sent to sleep by hand.
    /// </summary>
    private static bool NeedsScreen => GameSession.CoopRunning || NetSession.I.Live() is { HostRoomCode.Length: > 0 } or { WaitsForNextMatch: true } || (InMatch && (Device.IsMobile || !GameSession.I!.IsPaused));

    private static bool CinematicPlays => CinematicDirector.IntroPlaying || MatchCuts.I.Live() is { CutPlaying: true } or { PipPlaying: true };

    /// <summary>Nobody plays. The last moment of a match is still one, until the report covers it.</summary>
    private static bool Idle => GameSession.I.Live() is not { } session || session.IsPaused || (session.IsGameOver && AudioFocusPause.ReportUp);

    /// <summary>A moment at which nobody minds that the picture changes.</summary>
    private static bool Calm => !CinematicPlays && (!InMatch || WaveDirector.I.Live() is not { Phase: WavePhase.Active or WavePhase.Halted });

    /// <summary>A second; 0 for no limit. Some screens take no more than thirty, however strong the machine is.</summary>
    private int MostPictures
    {
        get
        {
            // What is left to spare on a phone holds its pictures at thirty: whoever sees more would only lose.
            if (Device.IsMobile && !Quality.CanSpareMore) return HeatSafetyMachine.Fps;
            var most = int.MaxValue;
            foreach (var limit in (ReadOnlySpan<int>)[Quality.Now.FrameCap, Display.VerticalSync ? (int)Math.Round(Display.RefreshRate) : 0, _held])
                if (limit > 0) most = Math.Min(most, limit);
            return most == int.MaxValue ? 0 : most;
        }
    }

    [LoadHook(LoadPhase.AfterFirstScene)]
    internal static void Boot()
    {
        if (!_inst.Exists()) _inst = new SceneObject("[ThermalGuard]").Persist().Add<ThermalGuard>();
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_inst, FramesAreReal) = (null, false);

    protected override void OnCreated()
    {
        _chosen = GameSettings.ChosenQuality;
        Screen.Resized += _slow.Forget;
    }

    protected override void OnEnabled() => GameSettings.Changed.Listen(this, OnSettings);

    protected override void OnUpdate()
    {
        // Behind other windows pictures come as seldom as the system likes.
        if (FramesAreReal && Device.Focused && InMatch && !GameSession.I!.IsPaused && WaveDirector.I.Live() is { Phase: WavePhase.Active }) Watch();
        var now = Clock.RealTime;
        // Whoever goes on playing has his full frame rate at once.
        if (now < _nextCheck && (!Device.IsMobile || Quality.Strain.Idle == Idle)) return;
        _nextCheck = now + CheckSeconds;
        // Whoever plays with a pad or lies in wait touches no screen for minutes.
        if (_awake != NeedsScreen) Device.KeepAwake((_awake = NeedsScreen).Value);
        var strain = Quality.Strain;
        if (_slow.Noticed && Calm)
        {
            var rate = _slow.Rate;
            _slow.Forget();
            if (strain.Slow > 0 && _slowRate > Unheld * rate) _slowRate = 0f;
            else if (strain.Slow == 0 || (_slowRate > 0f && Math.Abs(rate - _slowRate) > HeldWithin * _slowRate)) (_slowRate, _slowFrom) = (rate, strain.Slow);
            if (Quality.CanSpareMore)
            {
                strain = strain with { Slow = strain.Slow + 1 };
                Log.Info("[Quality] Fights were too slow: one level less.");
            }
            else if (Device.IsMobile && !strain.Weak && WeakMode == 0 && Quality.Now.Picture.Level <= QualityLevel.Low) strain = Relieve(strain, "fights were too slow");
            else if (!Device.IsMobile && strain.Slow > 2 * _slowFrom && _slowRate > 0f)
            {
                // The player has had nothing for all that was spared since, which is most of it.
                (strain, _held) = (strain with { Slow = _slowFrom }, (int)Math.Round(_slowRate));
                Log.Info($"[Quality] The system holds pictures at {_held} a second: levels that brought nothing are back.");
            }
        }

        if (WeakMode == 1 && Device.IsMobile && !strain.Weak) strain = Relieve(strain, "asked for");

        if (Device.IsMobile) strain = Spare(now, strain);
        else strain = new Strain(Slow: strain.Slow);
        Quality.Strain = strain;
    }

    protected override void OnDestroyed() => Screen.Resized -= _slow.Forget;

    protected override void OnPause(bool paused)
    {
        if (!paused) _nextPoll = 0;
    }

    /// <summary>A weak machine may draw all its slow fights at half the screen's rate, and others at the whole; a laptop's cable may be in again.</summary>
    private void Watch()
    {
        _slow.Add(Clock.UnscaledDelta, MostPictures);
        if (_slow.Pace > Unheld * _slowRate) _slowRate = 0f;
        if (_slow.Pace > Unheld * _held) _held = 0;
    }

    /// <summary>For the rest of this run of the program.</summary>
    private static Strain Relieve(Strain strain, string why)
    {
        Log.Info($"[MobileLowSafety] on ({why})");
        return strain with { Weak = true };
    }

    private Strain Spare(double now, Strain strain)
    {
        var heat = Device.Profile.Heat;
        if (Options.AutoLowerHot)
        {
            _safety.Reset();
            if (now >= _nextPoll) Poll(now, heat);
        }
        else
        {
            _machine.Reset();
            if (_safety.Tick(now, heat.Status, Calm)) Log.Info($"[HeatSafety] {(_safety.Active ? $"{HeatSafetyMachine.Fps} fps" : "restored")} (status {heat.Status})");
        }

        return strain with { Heat = _machine.Step, Safety = _safety.Active, Idle = Idle };
    }

    private void Poll(double now, DeviceHeat heat)
    {
        _nextPoll = now + PollSeconds;
        if (Quality.Machine.Heat != _class)
        {
            _class = Quality.Machine.Heat;
            _machine = new ThermalMachine(ThermalProfile.For(_class));
        }

        var ladder = Quality.Now.Ladder;
        var rungs = new ThermalMachine.Rungs(ladder.Count - 1, MobileGraphicsRules.ModerateFloorIndex(ladder, ThermalProfile.For(_class).ModerateFloor),
            MobileGraphicsRules.SevereIndex(ladder), ladder[0].tierLow);
        var before = _machine.Step;
        if (!_machine.Tick(now, heat, Calm, rungs)) return;
        Log.Info(FormattableString.Invariant($"[ThermalGuard] step {before} -> {_machine.Step} (status {heat.Status}, battery {heat.BatteryCelsius:0.0} C): {ladder[_machine.Step]}"));
    }

    /// <summary>A new choice is the new top: heat is judged afresh from there, and another picture has yet to prove too slow.</summary>
    private void OnSettings()
    {
        var (before, chosen) = (_chosen, GameSettings.ChosenQuality);
        _chosen = chosen;
        var strain = Quality.Strain;
        if (chosen != before) _slow.Forget();
        if (chosen.Tier != before.Tier) strain = strain with { Slow = 0 };
        if ((chosen.Tier, chosen.FrameCap, chosen.RenderPct) != (before.Tier, before.FrameCap, before.RenderPct) && _machine.UserChanged(Clock.RealTime)) strain = strain with { Heat = 0 };
        Quality.Strain = strain;
    }
}
