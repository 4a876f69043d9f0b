/*
 * Runs the phases of a run on the host: waiting leads to the first break, a break to a wave, a
 * wave to a short hold and that to the next break, until the game is over and the phase is Halted.
 * ServerUpdate gives the current phase its tick each frame, while BeginIntermission, BeginWave and
 * CompleteWave make the changes and do nothing on other peers. LocalReadyStep works for the player
 * at this machine, whose vote can help to cut a break short.
 */
using System.Globalization;

namespace Quellor;

// The phases of a run, and what the host does in each of them every frame.
public sealed partial class WaveDirector
{
    private const float SlowTickSeconds = 0.5f;

    private readonly HashSet<ulong> _readyClients = [];
    private WaveDef? _def;
    private float _intermissionLeft;

    /// <summary>Seconds that the break has lost as everybody was ready. Whoever takes his word back has them again.</summary>
    private float _cutOff;

    private float _stateTimer;
    private float _slowTick;
    private float _waveStartTime;

    /// <summary>Seconds for which the first break still waits for guests who load.</summary>
    private float _guestsMayLoadFor = PlayerNet.LongestLoad;

    /// <summary>The wave in progress ends with the longer break.</summary>
    private bool BossBreakWave => _def is not null && IsBossBreak(_def);

    private static bool IsBossBreak(WaveDef def) => def.modifier == WaveModifier.Boss || BossDefs.HasBoss(def);

    private int AliveCap => _def is null ? 0 : SquadTuning.MaxAlive(_squad, _def);

    public void BeginIntermission(int wave, float seconds)
    {
        if (!IsServer) return;
        // Raised but not lowered here: a run that starts at wave 20 counts 19 as cleared.
        if (_wavesCleared.Value < wave - 1) _wavesCleared.Value = wave - 1;
        _currentWave.Value = wave;
        LoadDefinition(wave);
        // Has to come before the phase changes below. After a cleared wave the votes stay, so
        // whoever was ready during the hold needn't vote again; from another phase they are
        // dropped.
        if (Phase != WavePhase.WaveComplete) _readyClients.Clear();
        RefreshReadyCount();
        (_intermissionLeft, _cutOff) = (seconds, 0f);
        _intermissionSeconds.Value = (int)MathF.Ceiling(seconds);
        ClearQueues();
        _pushIndex = 0;
        _phase.Value = WavePhase.Intermission;
        Decide(string.Create(CultureInfo.InvariantCulture, $"Intermission {seconds:0}s before wave {wave} '{_def!.name}' ({_def.modifier})"));
    }

    public void BeginWave()
    {
        if (!IsServer) return;
        // A definition already in place is kept, which is how the one given to StartWave survives.
        if (_def is null) LoadDefinition(Math.Max(CurrentWave, 1));
        _readyClients.Clear();
        RefreshReadyCount();
        ClearQueues();
        _usedBearings.Clear();
        _elites.Clear();
        _astray.Clear();
        ResetStall();
        // The resets below also bring _guestsMayLoadFor to 0, so that no break after this waits
        // for loading guests.
        var now = Clock.Time;
        (_pushIndex, _pushArmed, _nextPushAt, _lastPushTime) = (0, true, now + _def!.firstPushDelay, now);
        (_waveDowns, _hpSum, _hpSamples, _spawnedThisWave) = (0, 0f, 0, 0);
        (_mercyUsed, _nextSpawnAt, _eliteHuntCursor, _waveStartTime, _guestsMayLoadFor) = (0f, 0f, 0, now, 0f);
        RefreshSquad();
        _phase.Value = WavePhase.Active;
        NoteMilestone();
        WaveStartedRpc(CurrentWave, _def.name, _def.modifier);
        if (ClimbTuning.IsLauncherWave(CurveWave)) PlayerEquipment.ServerSupplyEverybody();
        Decide(string.Create(CultureInfo.InvariantCulture, $"Wave {CurrentWave} start: squad {_squad.label}, maxAlive {AliveCap}, pace {_paceBias:+0.00;-0.00}"));
    }

    public void CompleteWave()
    {
        if (!IsServer) return;
        var wave = CurrentWave;
        EvaluatePace();
        var bossWave = BossBreakWave;
        var seconds = Clock.Time - _waveStartTime;
        var economy = Economy.I.Live();
        // Without a live economy the bonus is worked out from the tuning alone, leaving out the
        // time taken, so that WaveClearedRpc still has a figure to show.
        var bonus = economy?.AwardWaveBonus(wave, bossWave, _paySquad.waveBonusScale, seconds, WaveParSeconds)
            ?? Maths.RoundToInt(EconomyTuning.WaveBonus(wave, bossWave) * _paySquad.waveBonusScale);
        economy?.ReleaseAllLedgers();
        _elites.Clear();
        _stateTimer = DirectorTuning.WaveCompleteHold;
        if (_wavesCleared.Value < wave) _wavesCleared.Value = wave;
        _phase.Value = WavePhase.WaveComplete;
        WaveClearedRpc(wave, bonus);
        Decide(string.Create(CultureInfo.InvariantCulture, $"Wave {wave} cleared in {seconds:0}s, downs {_waveDowns}, pace now {_paceBias:+0.00;-0.00}"));
    }

    /// <summary>Changes a running break.</summary>
    public void ServerSetBreak(float seconds)
    {
        // Zero or less becomes 0.01, so the wave begins almost at once. _cutOff goes to 0, as time
        // cut from the old break must not be added to the new one.
        if (!IsServer || Phase != WavePhase.Intermission) return;
        (_intermissionLeft, _cutOff) = (Math.Max(0.01f, seconds), 0f);
        _intermissionSeconds.Value = (int)MathF.Ceiling(_intermissionLeft);
        Decide(string.Create(CultureInfo.InvariantCulture, $"[Tutorial] break set to {seconds:0}s"));
    }

    /// <summary>Clears the field and starts this wave at once. For whoever tries out a wave.</summary>
    /// <param name="instead">Who comes in place of those who would.</param>
    public void StartWave(int wave, WaveDef? instead = null)
    {
        if (!IsServer)
        {
            Log.Warn("[WaveDirector] StartWave is server-only.");
            return;
        }

        EnemyPool.DespawnAll();
        Economy.I.Live()?.ReleaseAllLedgers();
        // Set outright, so it can go down as well: wave 10 gives 9, and wave 1 or less gives 0.
        _wavesCleared.Value = Math.Max(0, wave - 1);
        _currentWave.Value = Math.Max(1, wave);
        LoadDefinition(CurrentWave);
        // Has to follow LoadDefinition, which would overwrite it.
        _def = instead ?? _def;
        BeginWave();
    }

    private void ServerUpdate(float delta)
    {
        if (GameSession.I.Live() is { IsGameOver: true })
        {
            if (Phase != WavePhase.Halted)
            {
                ClearQueues();
                _phase.Value = WavePhase.Halted;
            }

            return;
        }

        _slowTick -= delta;
        if (_slowTick <= 0f)
        {
            _slowTick = SlowTickSeconds;
            RefreshSquad();
            RefreshReadyCount();
            GrowTouchBreak();
            NoteWhoSeesEnemies();
        }

        // Breaks and the hold count towards the run; waiting for the first player and a finished
        // game don't.
        if (Phase is WavePhase.Active or WavePhase.Intermission or WavePhase.WaveComplete) _runSeconds += delta;
        // Stands before the switch because it may win the run and complete the wave in this frame.
        // The switch then finds WaveComplete, and Extracted keeps it from starting another break.
        ExtractionStep(delta);
        switch (Phase)
        {
            case WavePhase.Waiting:
                if (autoStart && Combatant.PlayerSide.Exists(body => body.isHuman)) BeginIntermission(Math.Max(startWave, 1), FirstBreak());
                break;
            // A slow machine may need longer for its first pictures than the break lasts.
            case WavePhase.Intermission when !LoadingScreen.Visible:
                CountDownBreak(delta);
                break;
            case WavePhase.Active:
                ActiveTick(delta);
                break;
            case WavePhase.WaveComplete:
                _stateTimer -= delta;
                if (_stateTimer <= 0f && !Extracted) BeginIntermission(CurrentWave + 1, NextIntermissionLength());
                break;
        }

        _enemiesRemaining.Value = CountRemaining();
    }

    private void CountDownBreak(float delta)
    {
        var waits = WaitsForGuest(delta);
        // BreakHold is asked only when no guest is waited for and nobody is ready, so a single
        // vote lifts that hold, but not the wait for a guest.
        var held = waits || (ReadyCount == 0 && BreakHold?.Invoke() == true);
        if (!held) _intermissionLeft -= delta;
        // Needs at least one vote and nobody still awaited. With 30 s left and a ReadySkipTo of 5,
        // say, 5 remain and 25 go to _cutOff. It doesn't cut again right after, since what remains
        // is no longer above ReadySkipTo.
        if (!waits && _intermissionLeft > DirectorTuning.ReadySkipTo && ReadyCount > 0 && CountPresent(IsAwaited) == 0)
            (_intermissionLeft, _cutOff) = (DirectorTuning.ReadySkipTo, _intermissionLeft - DirectorTuning.ReadySkipTo);
        // -1 stands for a halted clock. Otherwise the time is rounded up, so 0.2 s still shows as
        // 1.
        _intermissionSeconds.Value = held ? -1 : (int)MathF.Ceiling(Math.Max(0f, _intermissionLeft));
        if (!held && _intermissionLeft <= 0f) BeginWave();
    }

    private bool WaitsForGuest(float delta)
    {
        // A map is built in one go, and until it stands nothing is heard of him.
        if (_guestsMayLoadFor <= 0f || (!GameSession.PartnerLoads && CountPresent(Loads) == 0)) return false;
        // One allowance for all guests together, used up only while somebody loads. Once it is
        // gone the break runs on without them.
        _guestsMayLoadFor -= delta;
        return true;
    }

    /// <summary>
    /// A client without a live player counts as loading too; client 0 doesn't.
    /// </summary>
    private static bool Loads(ulong client) => client != 0 && NetworkManager.Current!.PlayerOf(client).Live()?.Object.Get<PlayerNet>() is not { SeesMap: true };

    private void ActiveTick(float delta)
    {
        var now = Clock.Time;
        if (now >= _nextHpSample)
        {
            _nextHpSample = now + 1f;
            SampleHumanHealth();
        }

        KeepWaysFresh();
        if (_heavyPending.Count > 0) TickHeavies();
        PushStep(delta);
        // Brings at most one in a frame. While the field is full _nextSpawnAt stays as it is, so
        // an overdue spawn comes as soon as there is room.
        if (_queue.Count > 0 && now >= _nextSpawnAt && EnemyAI.Alive.Count < AliveCap)
        {
            _nextSpawnAt = now + _def!.spawnInterval * _squad.spawnIntervalScale;
            TrySpawnNext();
        }

        LateTick();
        BossTick();
        StragglerStep();
        StallStep();
        LookAfterTheLost();
        // Asked last, when this frame's pushes, specials and late arrivals have had their turn.
        if (WaveClearDue) CompleteWave();
    }

    private void LoadDefinition(int wave)
    {
        _def = WaveDefinitions.Get(wave);
        _waveName.Value = _def.name;
        _modifier.Value = _def.modifier;
    }

    /// <summary>
    /// Drops whoever is still to come and sends the helicopter away, but leaves living enemies and
    /// _pushIndex alone. BeginIntermission, BeginWave and ServerExtract set _pushIndex themselves.
    /// </summary>
    private void ClearQueues()
    {
        _queue.Clear();
        _heavyPending.Clear();
        _bossCalls.Clear();
        LateClear();
    }

    private void LocalReadyStep()
    {
        // The press that buys at a shelf, and closes it with that, is no vote; nor is a second one right after it, or one that skips the opening.
        if (!IsReadyPhase(Phase) || Extracted || MenuScreen.HasHands || LoadingScreen.Visible || CinematicDirector.IntroPlaying || GameSession.I.Live() is { IsPaused: true } or { IsGameOver: true }) return;
        if (PlayerCombat.Local.Live() is not { } player || player.input.Live() is not { Frame.restartPressed: true } || player.Object.Get<ArmoryMenu>() is { JustSold: true }) return;
        // A second press takes the vote back. The sound follows the local value and doesn't wait
        // for the host.
        LocalReady = !LocalReady;
        AudioPlayer.Cue2D(LocalReady ? "UI/ready__on" : "UI/ready__off", Sfx.Beep, 0.5f, LocalReady ? 1.25f : 0.8f);
        SetReadyRpc(LocalReady);
    }

    /// <summary>Whoever lies dead sees no vote, and has no button for it on the glass. He is back only after the wave, so the sooner it begins the better for him.</summary>
    private bool IsAwaited(ulong client) => !_readyClients.Contains(client) && NetworkManager.Current!.PlayerOf(client).Live()?.Object.Get<Health>() is not { IsDead: true };

    /// <summary>
    /// Publishes the number, not the set, so call it after _readyClients changes; otherwise the
    /// count stays old until the next slow tick.
    /// </summary>
    private void RefreshReadyCount() => _readyCount.Value = CountPresent(_readyClients.Contains);
}
