using System.Globalization;

namespace Quellor;

/// <summary>
/// Follows the local player through a match: counts shots, kills and waves, pays experience for them, and writes the record for the report.
/// </summary>
public sealed partial class ProgressionTracker : Component
{
    private const int XpKill = 10, XpHeadshot = 5, XpPerWave = 33, XpChallenge = 50;

    /// <summary>The last of a run's waves from which on somebody who joins counts as having been there all along.</summary>
    private const int AnybodysWave = 5;

    /// <summary>The last wave that has begun, as far as it is this player's own, and where; nothing while a saved run keeps it, and once the run is booked.</summary>
    private const string ReachedKey = "quellor.runsave.reached";

    /// <summary>For each scene: the run that was left there as the best one, the wave that was booked for it, and the best before it.</summary>
    private const string OutdoneKey = "quellor.runsave.outdone.";

    private PlayerCombat? _combat;
    private RunSummary? _summary;
    private float _startTime;

    /// <summary>Shots that were heard and that landed in this frame.</summary>
    private (long Frame, int Heard, int Landed) _thisFrame;

    /// <summary>From which on the player has been there.</summary>
    private int _firstWave;

    private bool _sawWave;

    /// <summary>By which experience was multiplied last.</summary>
    private int _boost;

    public static ProgressionTracker? I { get; private set; }

    /// <summary>What this player has done, as far as it is believed. The report says how many fell, and by which gun if it was one.</summary>
    public static Signal<ShotReport> Killed { get; } = new();

    /// <summary>The player has come to a wave of a run that counts, with the wave that it is for him.</summary>
    public static Signal<int> WaveReached { get; } = new();

    /// <summary>The wave that was cleared.</summary>
    public static Signal<int> WaveCleared { get; } = new();

    /// <summary>A wave's task was done.</summary>
    public static Signal TaskDone { get; } = new();

    /// <summary>The run is in the books, with the wave that counts for this player.</summary>
    public static Signal<int> RunBooked { get; } = new();

    /// <summary>Guest: how much of the host's word goes into the record.</summary>
    internal BelievableDeeds Believable { get; } = new();

    public int Kills { get; private set; }
    public int Headshots { get; private set; }
    public int WavesCleared { get; private set; }
    public int Challenges { get; private set; }

    /// <summary>Those that hit or miss at once: grenades and rockets say nothing of how well he aims.</summary>
    public int Shots { get; private set; }

    /// <summary>Shots that hit something; at most one hit a shot.</summary>
    public int Hits { get; private set; }

    public int XpGained { get; private set; }

    /// <summary>The part of it that the boost has brought.</summary>
    public int XpBonus { get; private set; }

    public int XpAtStart { get; private set; }

    /// <summary>Seconds of game time since the run began.</summary>
    public float Elapsed => Clock.Time - _startTime;

    internal bool Finished => _summary is not null;

    /// <summary>A wave's task was done.</summary>
    public void AwardChallenge()
    {
        if (Finished || (Net.IsClientOnly && !Believable.TaskDone(Clock.Time))) return;
        Challenges++;
        Pay(XpChallenge);
        TaskDone.Raise();
    }

    internal void CaptureRun(RunSaveKit kit)
    {
        (kit.kills, kit.headshots, kit.wavesCleared, kit.xpGained) = (Kills, Headshots, WavesCleared, XpGained);
        (kit.shots, kit.hits, kit.challenges, kit.elapsed) = (Shots, Hits, Challenges, Math.Max(0f, Elapsed));
    }

    /// <summary>He came in the middle of a run that had gone far: it isn't all his own.</summary>
    public bool CameLate => !CheckpointRun.Active && _firstWave > AnybodysWave;

    /// <summary>Others had cleared waves of this run before he came: its time isn't his.</summary>
    public bool JoinedLater => _firstWave > CheckpointRun.StartWave;

    /// <summary>The waves that count for a record of this player, when this one is reached.</summary>
    public static int Credited(int wave) => I.Live() is { } tracker ? tracker.Counted(wave) : wave;

    private int Counted(int wave)
    {
        wave = Believed(wave);
        if (CheckpointRun.Active) return CheckpointRules.Credited(wave, CheckpointRun.StartWave);
        return CameLate ? Math.Max(0, wave - _firstWave + 1) : wave;
    }

    private int Believed(int wave) => Net.IsClientOnly ? Believable.Wave(wave, Clock.Time) : wave;

    /// <summary>Who gets out has come the whole way, from wave 1.</summary>
    internal bool WasThere => !CheckpointRun.Active && !CameLate && Believed(ClimbTuning.FinalWave) == ClimbTuning.FinalWave;

    /// <summary>From which on he has been there.</summary>
    internal int FirstWave => _firstWave;

    /// <summary>The run goes on where it was saved, or where he had lost the line.</summary>
    /// <param name="firstWave">From which on he has been there.</param>
    internal void RestoreRun(RunSaveKit kit, int firstWave)
    {
        // A wave may have been cleared since he came in, before his host knew him again.
        (Kills, Headshots, WavesCleared, XpGained) = (Kills + kit.kills, Headshots + kit.headshots, WavesCleared + kit.wavesCleared, XpGained + kit.xpGained);
        (Shots, Hits, Challenges, _startTime) = (Shots + kit.shots, Hits + kit.hits, Challenges + kit.challenges, Clock.Time - kit.elapsed);
        // Matches multiplied experience before the break as they do now.
        (XpBonus, _boost) = (XpGained - XpGained / XpBoost.Multiplier, XpBoost.Multiplier);
        _firstWave = firstWave;
        // The report shows the whole run, not only what came after the break.
        XpAtStart = XpCurve.RunStartXp(Profile.XP, XpGained, Profile.D.curveFromXp, Profile.D.curveToXp);
        // Nobody tells a guest who comes back in the middle of a wave that it has begun.
        if (WaveDirector.I.Live() is { Phase: WavePhase.Active } director) Reach(director.CurrentWave);
    }

    /// <summary>Books the run, once, and returns its record.</summary>
    public RunSummary FinishRun(string scene, int waveReached)
    {
        if (_summary is not null) return _summary;
        waveReached = Believed(waveReached);
        var (before, extracted) = (BestBefore(scene, $"{RunSave.RunId}"), WaveDirector.I.Live() is { Extracted: true });
        if (extracted) CheckpointRun.Extracted();
        if (!CheckpointRun.Active) PrestigeWeb.ReportWave(Counted(waveReached));
        Preferences.Delete(ReachedKey);
        var record = CheckpointRun.Active ? 0 : Counted(waveReached);
        Profile.RecordRun(scene, record, Kills, Headshots, WavesCleared);
        GunProgress.Save();
        _summary = new RunSummary
        {
            mapName = MapCatalog.ForScene(scene)?.displayName ?? scene,
            wave = waveReached,
            previousBest = before,
            newBest = record > before && Kills > 0 && !CameLate,
            bestWave = Profile.BestWave(scene),
            wavesCleared = WavesCleared,
            extracted = extracted,
            nightmareBest = NightmareRules.IsWave(waveReached) ? NightmareUnlocks.RecordWave(scene, waveReached) : 0,
            kills = Kills,
            headshots = Headshots,
            shots = Shots,
            hits = Hits,
            // A guest's wallet may have missed what the host has booked.
            moneyEarned = Math.Max(_combat.Live()?.wallet.Live()?.LifetimeEarned ?? 0, Object.Get<PlayerNet>()?.ServerStats.earned ?? 0),
            seconds = Elapsed,
            startWave = _firstWave >= CheckpointRun.StartWave + AnybodysWave ? _firstWave : CheckpointRun.StartWave,
            checkpointUnlocked = CheckpointRun.UnlockedThisRun,
            killer = Object.Get<KillerTracker>()?.Killer ?? default,
        };
        if (!CheckpointRun.Active) MapRewardGuns.RunEnded(scene, Counted(WaveDirector.I.Live()?.WavesCleared ?? WavesCleared));
        if (Net.IsClientOnly) ToldDeeds.Forget(RunSave.RunId);
        RunBooked.Raise(Counted(waveReached));
        FillRank(_summary);
        _pendingRank = 0;
        return _summary;
    }

    protected override void OnEnabled()
    {
        I = this;
        _combat = Object.Get<PlayerCombat>();
        (XpAtStart, _startTime) = (Profile.XP, Clock.Time);
        // A guest may come to a run that has gone far already.
        if (Net.IsClientOnly && WaveDirector.I.Live() is { } director) Believable.Begin(Math.Max(director.WavesCleared + 1, director.CurrentWave), Clock.Time, RunSave.RunId);
        _firstWave = Believable.FirstWave;
        Object.GetOrAdd<KillerTracker>();
        if (_combat.Exists()) _combat.ShotLanded.Listen(this, OnShotLanded);
        PlayerCombat.GunshotHeard.Listen(this, OnGunshot);
        WaveDirector.PhaseChanged.Listen(this, OnPhase);
        Profile.RankedUp.Listen(this, OnRankedUp);
        GunProgress.Unlocked.Listen(this, OnGunUnlock);
    }

    protected override void OnDisabled()
    {
        if (_combat.Exists()) _combat.ShotLanded.Forget(OnShotLanded);
        PlayerCombat.GunshotHeard.Forget(OnGunshot);
        WaveDirector.PhaseChanged.Forget(OnPhase);
        Profile.RankedUp.Forget(OnRankedUp);
        GunProgress.Unlocked.Forget(OnGunUnlock);
        if (I == this) I = null;
        BookReached();
        Save();
    }

    protected override void OnPause(bool paused)
    {
        if (paused) Save();
    }

    /// <summary>Windows ends programs without a word when it shuts down. Whoever has it do so turns from the game first.</summary>
    protected override void OnFocus(bool focused)
    {
        if (!focused) Save();
    }

    /// <summary>The window is closed. Nobody destroys the match any more, as happens when it is left.</summary>
    protected override void OnQuit()
    {
        BookReached();
        Save();
    }

    /// <summary>
    /// Whoever leaves or begins anew in the middle of a wave has come that far all the same. So has he whose game broke off there: the next start books it.
    /// Between waves, the saved run keeps it.
    /// </summary>
    [LoadHook(LoadPhase.BeforeFirstScene)]
    internal static void BookReached()
    {
        if (Preferences.GetString(ReachedKey).Split(';') is not [var scene, var reached, .. var rest]) return;
        var run = rest.FirstOrDefault("");
        var before = BestBefore(scene, run);
        if (int.TryParse(reached, NumberStyles.None, CultureInfo.InvariantCulture, out var wave) && Profile.RecordWave(scene, wave))
        {
            Preferences.Set(OutdoneKey + scene, $"{run};{wave};{before}");
            // Who had lost the line as the wave for a map's gun was cleared has heard nothing of it yet.
            MapRewardGuns.Reload();
        }

        Preferences.Delete(ReachedKey);
    }

    /// <summary>The run was saved between waves. One that the disk has refused keeps nothing for its player.</summary>
    internal static void ReachedIsSaved() => Preferences.Forget(ReachedKey);

    /// <summary>A run that goes on after it was left in the middle of a wave doesn't compete with itself.</summary>
    private static int BestBefore(string scene, string run)
    {
        var best = Profile.BestWave(scene);
        return Preferences.GetString(OutdoneKey + scene).Split(';') is [var by, var reached, var before] && by == run && reached == $"{best}"
            && int.TryParse(before, NumberStyles.None, CultureInfo.InvariantCulture, out var outdone) ? outdone : best;
    }

    private static void Save()
    {
        using var together = Preferences.Together();
        Profile.Save();
        GunProgress.Save();
        XpBoost.Save();
    }

    private void OnGunshot(PlayerCombat player)
    {
        if (!ReferenceEquals(player, _combat) || player.LaunchesRounds) return;
        Shots++;
        CountHits(heard: 1, landed: 0);
    }

    private void OnShotLanded(ShotReport report)
    {
        if (report is { hits: > 0, told: false }) CountHits(heard: 0, landed: 1);
        var kills = Net.IsClientOnly ? Believable.Kills(report.kills, Clock.Time) : report.kills;
        if (kills < 1) return;
        Kills += kills;
        report.headKills = Math.Min(report.headKills, kills);
        Headshots += report.headKills;
        (report.kills, report.gun) = (kills, report.melee ? null : report.gun.Live() ?? (report.damageDealt > 0f ? _combat.Live()?.Current?.data : null));
        GunProgress.AddKills(report.gun, kills);
        Pay(XpKill * kills + (report.headshot ? XpHeadshot : 0));
        Killed.Raise(report);
    }

    /// <summary>A shot is heard and lands in the same frame, in either order. What lands later was thrown.</summary>
    private void CountHits(int heard, int landed)
    {
        if (_thisFrame.Frame != Clock.Frame) _thisFrame = (Clock.Frame, 0, 0);
        var counted = Math.Min(_thisFrame.Heard, _thisFrame.Landed);
        _thisFrame = (Clock.Frame, _thisFrame.Heard + heard, _thisFrame.Landed + landed);
        Hits += Math.Min(_thisFrame.Heard, _thisFrame.Landed) - counted;
    }

    private void OnPhase(WavePhase phase)
    {
        if (phase == WavePhase.Active) OnWave();
        if (phase != WavePhase.WaveComplete) return;
        HoldBanner(ClearBannerHold);
        // Else a game that breaks off could leave a wave that counts as paid, and no experience for it.
        using var together = Preferences.Together();
        if (Finished || (Net.IsClientOnly && !Believable.WaveCleared(Clock.Time))) return;
        WavesCleared++;
        var director = WaveDirector.I.Live();
        var current = Math.Max(1, director?.CurrentWave ?? 1);
        if (RunSave.ClaimWaveXp(current)) PayWave(current, Math.Max(1, director?.CurveWave ?? 1));
        CheckpointRun.WaveCleared(current);
        WaveCleared.Raise(current);
        Profile.Save();
        GunProgress.Save();
    }

    private void PayWave(int wave, int curveWave)
    {
        curveWave = Believed(curveWave);
        var usual = MapDifficulty.WaveXp * (curveWave * XpPerWave);
        Pay(NightmareRules.IsWave(wave) ? NightmareRules.WaveXp(usual) : CheckpointRun.Active ? CheckpointRules.WaveXp(usual, CheckpointRun.StartWave) : Maths.RoundToInt(usual));
    }

    private void OnWave()
    {
        HoldBanner(StartBannerHold);
        if (Finished || WaveDirector.I.Live() is not { CurrentWave: > 0 and var wave }) return;
        if (!_sawWave) PrestigeHooks.LocalMatchNotice();
        _sawWave = true;
        Reach(wave);
    }

    private void Reach(int wave)
    {
        if (CheckpointRun.Active) return;
        var reached = Counted(wave);
        Preferences.Set(ReachedKey, string.Create(CultureInfo.InvariantCulture, $"{Scenes.Active.Name};{reached};{RunSave.RunId}"));
        Preferences.Flush();
        PrestigeWeb.ShowHudNotice(PrestigeWeb.ReportWave(reached));
        WaveReached.Raise(reached);
    }

    private void OnGunUnlock(WeaponData gun, string what)
    {
        GunProgress.Save();
        // The same kill may bring a new rank, which is read first.
        PlayerHud.Local.Live()?.ShowReward(NewsOf(gun, what), icon: null);
        AudioPlayer.Play2D(Sfx.Buy, 0.35f, 1.3f);
    }

    internal static string NewsOf(WeaponData gun, string what) => $"{Loc.AsTyped(Loc.Upper(Loc.T(what)))} UNLOCKED FOR THE {gun.displayName.ToUpperInvariant()}";

    private void Pay(int xp)
    {
        if (xp < 1 || Profile.AtMaxLevel) return;
        var (before, boost) = (Profile.XP, XpBoost.Multiplier);
        Profile.AddXP(XpBoost.Apply(xp));
        // The last level takes only what is left to earn.
        var gained = Profile.XP - before;
        if (gained > xp) (XpBonus, _boost) = (XpBonus + gained - xp, boost);
        xp = gained;
        XpGained += xp;
        if (_summary is null)
        {
            PromotionHud.AddXp(xp);
            return;
        }

        // A last shot may still land after the end.
        FillRank(_summary);
        Profile.Save();
    }

    private void FillRank(RunSummary summary)
    {
        (summary.xpGained, summary.xpAtStart, summary.xpEnd) = (XpGained, XpAtStart, Profile.XP);
        (summary.xpBonus, summary.xpBoost) = (XpBonus, XpBonus > 0 ? XpBoost.ReportTag(_boost) : "");
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => I = null;
}
