namespace Quellor;

/// <summary>
/// Turns what the player does in a match into progress of tasks and deeds. It only listens: the fight knows nothing of it. Kills, waves and tasks are
/// those that <see cref="ProgressionTracker"/> believes.
/// </summary>
public sealed partial class LiveRuzTracker : Component
{
    private const double MultiWindow = 2;
    private const int MultiCount = 3;

    /// <summary>Seconds between looks at what has no signal: who is down, what is in hand.</summary>
    private const float LookEvery = 0.25f, LookAtClockEvery = 5f, AskWhereEvery = 60f;

    /// <summary>The frame in which a wave is over has enough to do.</summary>
    private const float SaveDelay = 0.1f;

    private const int FullSquad = 4, BystanderFromWave = 5, NineLivesDowns = 3, SidearmWave = 10, SidearmKills = 20;

    private static LiveRuzTracker? _inst;

    private readonly Queue<double> _recent = new();
    private Run? _run;
    private float _lookAt, _askWhereAt, _saveAt = float.PositiveInfinity;

    /// <summary>Deeds know what the player's other records say of the last match, and of the time before there were any deeds.</summary>
    private bool _tookOver;

    /// <summary>What has to be known of the match that is under way.</summary>
    private sealed class Run(ProgressionTracker tracker, string map)
    {
        public ProgressionTracker Tracker => tracker;
        public string Map => map;
        public PlayerCombat? player = tracker.Object.Get<PlayerCombat>();
        public Downable? body = tracker.Object.Get<Downable>();
        public PlayerNet? net = tracker.Object.Get<PlayerNet>();
        public readonly float since = Clock.Time;
        public readonly ulong guestOf = Net.IsClientOnly ? RunSave.RunId : 0;

        /// <summary>It was played with somebody else. A partner may come later, and go.</summary>
        public bool coop = IsCoop;

        public int revivesSeen, fallsSeen;
        public bool wasDown, companionHelps;

        /// <summary>Alive and on his feet, at the last look.</summary>
        public bool stands = true;

        /// <summary>The last one that has begun, or the one that was next when he came.</summary>
        public int wave = WaveDirector.I.Live()?.CurrentWave ?? 0;

        public int downs, downsBeforeWave;
        public int kills, gunKills, sidearmKills, waveKills;
        public bool fullSquad, gotCash;
    }

    private static bool IsCoop => MatchConfig.mode == MatchMode.Coop || Net.IsClientOnly || Net.HasRemotePeers;

    [LoadHook(LoadPhase.AfterFirstScene)]
    public static void Boot()
    {
        if (!_inst.Exists()) _inst = Services.Create<LiveRuzTracker>();
    }

    protected override void OnEnabled()
    {
        ProgressionTracker.Killed.Listen(this, OnKilled);
        ProgressionTracker.WaveReached.Listen(this, OnWaveReached);
        ProgressionTracker.WaveCleared.Listen(this, OnWaveCleared);
        ProgressionTracker.TaskDone.Listen(this, () => Report(LiveStat.WaveChallenges));
        ProgressionTracker.RunBooked.Listen(this, OnRunBooked);
        PlayerCombat.Bought.Listen(this, OnBought);
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        WaveDirector.ExtractionChanged.Listen(this, (_, _) => CountCall());
        OnlineCheck.Changed.Listen(this, _ => LiveRuz.Refresh());
        RunSave.Register(this);
    }

    protected override void OnUpdate()
    {
        if (Clock.UnscaledTime >= _saveAt)
        {
            _saveAt = float.PositiveInfinity;
            LiveRuz.SaveIfDirty();
        }

        if (Current() is not { } run)
        {
            LookAtClock();
            return;
        }

        run.coop |= IsCoop;
        if (!run.Tracker.Finished) XpBoost.TickMatch(Clock.Delta);
        if (Clock.UnscaledTime < _lookAt) return;
        _lookAt = Clock.UnscaledTime + LookEvery;
        SettleCash(run);
        LookAtBody(run);
        LookAtGuns(run);
        Tell();
    }

    /// <summary>In a menu that stays open a day can begin, and the machine may be in another country by now.</summary>
    private void LookAtClock()
    {
        if (Clock.UnscaledTime < _lookAt) return;
        _lookAt = Clock.UnscaledTime + LookAtClockEvery;
        if (Clock.UnscaledTime >= _askWhereAt)
        {
            // Some systems take some milliseconds for the next answer.
            TimeZoneInfo.ClearCachedData();
            _askWhereAt = Clock.UnscaledTime + AskWhereEvery;
        }

        LiveRuz.Refresh();
        if (_tookOver) return;
        _tookOver = true;
        LiveRuz.EvaluateAll();
    }

    protected override void OnPause(bool paused)
    {
        if (paused) Save();
    }

    /// <summary>As <see cref="ProgressionTracker"/> does.</summary>
    protected override void OnFocus(bool focused)
    {
        if (!focused) Save();
    }

    protected override void OnQuit()
    {
        KeepGuestsDeeds();
        Save();
    }

    private static void Save()
    {
        using var together = Preferences.Together();
        XpBoost.Save();
        LiveRuz.SaveIfDirty();
    }

    /// <summary>Null in menus. Each match begins with the tasks of its day.</summary>
    private Run? Current()
    {
        var tracker = ProgressionTracker.I.Live();
        if (_run?.Tracker == tracker) return _run;
        KeepGuestsDeeds();
        if (tracker is null) return _run = null;
        (_run, _tookOver) = (new Run(tracker, MapCatalog.Current?.id ?? ""), false);
        GoOnAsGuest(_run);
        // The first time takes longest, and would hold up the picture when a wave is over.
        WarmUp.Add(LiveRuz.Save);
        _recent.Clear();
        LiveRuz.Refresh();
        return _run;
    }

    private void Report(LiveStat stat, int amount = 1)
    {
        if (Current() is { } run) LiveRuz.Report(stat, amount, run.Map, _finished);
    }

    private void OnKilled(ShotReport report)
    {
        if (Current() is not { } run) return;
        Report(LiveStat.Kills, report.kills);
        Report(LiveStat.Headshots, report.headKills);
        // What only lobs or launches its rounds does all its harm with the blast.
        if (!report.blast && report.gun.Live() is { damage: > 0f } gun)
        {
            Report(LiveRuz.StatOf(gun.weaponClass), report.kills);
            run.gunKills += report.kills;
            if (gun.weaponClass == WeaponClass.Sidearm) run.sidearmKills += report.kills;
            if (report.kills >= MultiCount) LiveRuz.ReportDeed(Achievements.Collateral);
        }
        else
        {
            Report(report.melee ? LiveStat.MeleeKills : LiveStat.ExplosiveKills, report.kills);
        }

        run.kills += report.kills;
        run.waveKills += report.kills;
        CountMultiKill(report.kills);
        Tell();
    }

    private void CountMultiKill(int kills)
    {
        for (var i = 0; i < kills; i++) _recent.Enqueue(Clock.PreciseTime);
        while (_recent.Count > 0 && Clock.PreciseTime - _recent.Peek() > MultiWindow) _recent.Dequeue();
        if (_recent.Count < MultiCount) return;
        Report(LiveStat.MultiKills);
        _recent.Clear();
    }

    private void OnPhase(WavePhase phase)
    {
        if (Current() is not { } run) return;
        if (phase == WavePhase.WaveComplete) PayCash(run);
        if (phase == WavePhase.Active && WaveDirector.I.Live() is { } director) (run.wave, run.waveKills, run.downsBeforeWave) = (director.CurrentWave, 0, run.downs);
    }

    private void OnWaveReached(int wave)
    {
        if (Current() is not { } run) return;
        LiveRuz.ReportWave(wave, run.Map, run.coop, _finished);
        Tell();
    }

    private void OnWaveCleared(int wave)
    {
        if (Current() is not { } run) return;
        // By now the end of the wave has got him up, and nobody who was still at it.
        var stood = run.stands;
        run.companionHelps = false;
        var stands = !LookAtBody(run) && stood && run.stands;
        // A guest hears of the wave first, and then that he is up.
        run.companionHelps = false;
        Report(LiveStat.WavesCleared);
        if (!CheckpointRun.Active) LiveRuz.ReportCleared(ProgressionTracker.Credited(wave), run.Map, _finished);
        if (run.downs == run.downsBeforeWave) Report(LiveStat.WavesNoDown);
        if (stands && wave >= BystanderFromWave && run.waveKills == 0 && !CheckpointRun.Active) LiveRuz.ReportDeed(Achievements.Bystander);
        if (stands && run.downs >= NineLivesDowns) LiveRuz.ReportDeed(Achievements.NineLives);
        LookAtSquad(run);
        (run.waveKills, run.downsBeforeWave) = (0, run.downs);
        Tell();
        _saveAt = Clock.UnscaledTime + SaveDelay;
    }

    private void OnRunBooked(int wave)
    {
        if (Current() is not { } run) return;
        LookAtBody(run);
        CountCall();
        if (wave >= LiveChallenges.RunMinWave) Report(LiveStat.RunsFinished);
        if (run.coop) Report(LiveStat.CoopRuns);
        if (LiveRuz.NightShiftNow) LiveRuz.ReportDeed(Achievements.NightShift);
        if (wave >= SidearmWave && run.kills >= SidearmKills && run.gunKills > 0 && run.gunKills == run.sidearmKills) LiveRuz.ReportDeed(Achievements.SidearmOnly);
        LiveRuz.D.supply.Settle();
        LiveRuz.EvaluateAll(_newly);
        Tell();
        Save();
        LiveRuz.Save();
    }

    /// <summary>A guest may hear of the call together with what follows it, or come back when it is long past.</summary>
    private void CountCall()
    {
        if (WaveDirector.I.Live() is null or { Extraction: ExtractPhase.None } || Current() is not { Tracker.WasThere: true } || !CountsOnce(LiveRuz.D.rideOutRuns)) return;
        Report(LiveStat.Extractions);
        Tell();
        LiveRuz.Save();
    }

    private void OnBought(PlayerCombat player, Interactable station)
    {
        if (station is not IMenuOffer || Current() is not { } run || player != run.player) return;
        Report(LiveStat.ArmoryBuys);
        switch (station)
        {
            case WeaponRack { Sold: WeaponRack.Offer.Upgrade }:
                Report(LiveStat.GunUpgrades);
                break;
            case WeaponRack { Sold: WeaponRack.Offer.Buy or WeaponRack.Offer.Swap } rack when rack.weapon.Exists():
                Report(LiveStat.GunsBought);
                LiveRuz.ReportOne(Achievements.SetGuns, rack.weapon.Name);
                break;
            case EquipmentStation gear:
                LiveRuz.ReportOne(Achievements.SetItems, $"equip.{gear.kind}");
                break;
            case SupportStation support:
                LiveRuz.ReportOne(Achievements.SetItems, $"support.{support.kind}");
                break;
        }

        Tell();
    }

    /// <summary>Runs that go on later count once.</summary>
    private static bool CountsOnce(List<ulong> runs)
    {
        const int Kept = 20;
        if (RunSave.RunId == 0) return true;
        if (runs.Contains(RunSave.RunId)) return false;
        runs.Add(RunSave.RunId);
        if (runs.Count > Kept) runs.RemoveAt(0);
        return true;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => _inst = null;
}
