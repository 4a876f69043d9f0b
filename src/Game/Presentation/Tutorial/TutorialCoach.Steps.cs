namespace Quellor;

// The lesson: what is to be done in the first break, in the first wave, and in the break after it.
public sealed partial class TutorialCoach
{
    private const float ScanEvery = 0.25f;

    private readonly Dictionary<TutStep, float> _startedAt = [];
    private int _heldWave = -1;
    private float _heldSince;
    private bool _holds;

    /// <summary>Of the break: the shelf was open, what the player had then, and whether it is open now.</summary>
    private bool _shopped, _shops;
    private int _moneyBefore;

    private bool _firstKill;
    private float _firstWaveAt, _sawEnemyAt = -1f, _scanAt;

    private bool IsDone(TutStep step) => TutorialRules.Has(_steps, (int)step);

    private bool HoldNow() => _core && _holds;

    private void OnPhase(WavePhase phase, int wave)
    {
        if (phase == WavePhase.Active) OnWaveStarted();
        if (!_core) return;
        if (phase == WavePhase.Active && wave == 1) _firstWaveAt = _clock;
        // Whatever belongs to an earlier time is over.
        if (phase == WavePhase.Active || wave > 1) Drop(TutStep.Move, TutStep.Look);
        if (wave > 1 && phase != WavePhase.Waiting) Drop(TutStep.Shoot, TutStep.Aim, TutStep.Reload);
        if (phase == WavePhase.Active && wave > 1) FinishCore();
    }

    private void TickCore(bool visible)
    {
        if (_seen.Phase == WavePhase.Intermission) TickBreak(visible);
        else _holds = false;
        if (!_core) return;
        if (_seen is { Phase: WavePhase.Active, Wave: 1 } && _startWave == 1) TickFight();
        TickReload();
        if (ShownFor((int)TutStep.Cash) >= TutorialRules.TimedChip) TakeAway((int)TutStep.Cash);
    }

    private void TickBreak(bool visible)
    {
        var wave = _seen.Wave;
        if (wave != _heldWave) (_heldWave, _heldSince, _shopped, _shops) = (wave, _clock, false, false);
        var ready = _director.ReadyCount > 0 || _director.LocalReady;
        if (ready) BeReady(wave);
        if (!_core) return;
        if (visible && wave == 1 && _startWave == 1) TickFirstSteps();
        if (wave == 2) TickShopping();
        var holds = !ready && TutorialRules.HoldsBreak(wave, _steps, _clock - _heldSince);
        if (_holds && !holds && !ready && Net.IsServer) _director.ServerSetBreak(wave == 1 ? TutorialRules.FirstBreakLeft : TutorialRules.SecondBreakLeft);
        _holds = holds;
    }

    private void BeReady(int wave)
    {
        if (wave == 1) Drop(TutStep.Move, TutStep.Look);
        if (wave != 2) return;
        Drop(TutStep.Armory, TutStep.Buy);
        Done(TutStep.Ready);
        FinishCore();
    }

    private void TickFirstSteps()
    {
        if (!IsDone(TutStep.Move))
        {
            if (Ask(TutStep.Move)) _moved = 0f;
            if (_moved >= TutorialRules.MoveMeters || Since(TutStep.Move) >= TutorialRules.MoveAutoDone) Done(TutStep.Move);
        }
        else if (!IsDone(TutStep.Look))
        {
            if (Ask(TutStep.Look)) _turned = 0f;
            if (_turned >= TutorialRules.LookDegrees || Since(TutStep.Look) >= TutorialRules.LookAutoDone) Done(TutStep.Look);
        }
    }

    private void TickFight()
    {
        if (!IsDone(TutStep.Shoot))
        {
            if (_sawEnemyAt < 0f && _clock >= _scanAt)
            {
                _scanAt = _clock + ScanEvery;
                if (SeesEnemy())
                {
                    _sawEnemyAt = _clock;
                    RadioVoice.Say(RadioLine.FireAtWill);
                }
            }

            if (_sawEnemyAt >= 0f) Ask(TutStep.Shoot);
            if (Since(TutStep.Shoot) >= TutorialRules.ShootAutoDone) Done(TutStep.Shoot);
            return;
        }

        if (!IsDone(TutStep.Aim))
        {
            Ask(TutStep.Aim);
            if (_player.AdsBlend > 0.6f) Done(TutStep.Aim);
            else if (ShownFor((int)TutStep.Aim) >= TutorialRules.ChipGone) Drop(TutStep.Aim);
        }

        if (!IsDone(TutStep.Reload) && _gun is { } gun && TutorialRules.ReloadMoment(gun.Mag, gun.data.magSize, _clock - _lastShotAt, gun.IsReloading)) Ask(TutStep.Reload);
    }

    /// <summary>Its chip stays until the gun is loaded.</summary>
    private void TickReload()
    {
        var shown = ShownFor((int)TutStep.Reload);
        if (shown < 0f) return;
        if (shown == 0f) RadioVoice.Say(RadioLine.WatchYourAmmo);
        if (IsDone(TutStep.Reload) && _gun is not { IsReloading: true }) TakeAway((int)TutStep.Reload);
        else if (shown >= TutorialRules.ChipGone) Drop(TutStep.Reload);
    }

    private void TickShopping()
    {
        var shops = _player.Object.Get<ArmoryMenu>()?.OpenKind == ArmoryKind.Weapons;
        var money = _player.wallet.Live()?.Money ?? 0;
        if (shops && !_shopped)
        {
            (_shopped, _moneyBefore) = (true, money);
            Done(TutStep.Armory);
        }

        // Whoever has seen what there is has learnt it, whether he buys or not.
        if (_shopped && !IsDone(TutStep.Buy) && (money < _moneyBefore || (_shops && !shops))) Done(TutStep.Buy);
        if (!_shopped && !IsDone(TutStep.Buy)) Ask(TutStep.Armory);
        if (IsDone(TutStep.Buy) && !IsDone(TutStep.Ready)) Ask(TutStep.Ready);
        _shops = shops;
    }

    private void OnPaid(Wallet wallet, int amount, PayReason reason)
    {
        if (_firstKill || !_began || reason.Kind is not (PayKind.Kill or PayKind.Headshot or PayKind.Melee) || wallet != _player.wallet.Live()) return;
        _firstKill = true;
        if (!_core) return;
        Done(TutStep.Shoot);
        if (_seen.Wave != 1 || IsDone(TutStep.Cash)) return;
        Learn(TutStep.Cash);
        Ask(TutStep.Cash);
    }

    private void OnReloadStarted()
    {
        if (!_core || IsDone(TutStep.Reload) || _seen is not { Phase: WavePhase.Active, Wave: 1 }) return;
        Ask(TutStep.Reload);
        Learn(TutStep.Reload);
    }

    private bool SeesEnemy()
    {
        if (Camera.Main is not { } camera) return false;
        foreach (var enemy in EnemyAI.Alive)
            if (IsOnScreen(camera, enemy.Combatant!.ChestPoint, TutorialRules.ShootRange)) return true;
        return false;
    }

    private bool IsOnScreen(Camera camera, Vector3 place, float range)
    {
        if (Vector3.Distance(place, _player.Transform.Position) > range) return false;
        var seen = camera.WorldToScreen(place);
        return seen.Z > 0.5f && seen.X / Screen.Width is > 0.06f and < 0.94f && seen.Y / Screen.Height is > 0.08f and < 0.92f;
    }

    private float Since(TutStep step) => _startedAt.TryGetValue(step, out var at) ? _clock - at : -1f;

    /// <summary>True when it is asked for the first time.</summary>
    private bool Ask(TutStep step)
    {
        _queue.Request((int)step, TutorialRules.Priority(step), _clock);
        return _startedAt.TryAdd(step, _clock);
    }

    private void Learn(TutStep step)
    {
        _steps = TutorialRules.With(_steps, (int)step);
        TutorialState.MarkStep(step);
    }

    private void Done(TutStep step)
    {
        if (IsDone(step)) return;
        Learn(step);
        TakeAway((int)step);
    }

    /// <summary>It is too late for these: they count as done, without a word.</summary>
    private void Drop(params ReadOnlySpan<TutStep> steps)
    {
        foreach (var step in steps)
        {
            _queue.Remove((int)step);
            if (!IsDone(step)) Learn(step);
        }
    }

    /// <summary>What was on the screen turns green before it goes.</summary>
    private void TakeAway(int id)
    {
        if (id == _showing) _chip.Done();
        _queue.Remove(id);
    }

    private void FinishCore()
    {
        if (!_core) return;
        for (var step = TutStep.Move; step < TutStep.Count; step++)
            if (!IsDone(step)) Drop(step);
        TutorialState.State = TutState.Done;
        RadioVoice.Say(RadioLine.GoodWorkSoldier);
        EndCore();
    }

    private void EndCore()
    {
        _core = _holds = false;
        for (var step = TutStep.Move; step < TutStep.Count; step++) _queue.Remove((int)step);
        Publish();
    }
}
