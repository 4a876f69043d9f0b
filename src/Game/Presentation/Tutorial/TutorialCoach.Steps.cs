/*
 * Runs the lesson as a row of steps: each is a flag in _steps, and its number is also the id of
 * its chip in _queue. TickCore leads to the break or to the first fight by the phase in _seen,
 * while OnPhase, OnBought, OnPaid and OnReloadStarted bring in what happens between ticks. Ask
 * puts up a chip and starts the step's clock, Learn sets the flag, Done also takes the chip away
 * in green, and Drop does it silently. FinishCore closes the lesson once, and with _core off the
 * steps rest.
 */
namespace Quellor;

// The lesson: what is to be done in the first break, in the first wave, and in the break after it.
public sealed partial class TutorialCoach
{
    private const float ScanEvery = 0.25f;

    /// <summary>
    /// When each step was first asked for. Later asks leave the time alone, so the automatic
    /// endings count from the first.
    /// </summary>
    private readonly Dictionary<TutStep, float> _startedAt = [];
    private int _heldWave = -1;

    /// <summary>Seconds of the break in which the player could act, whether or not there was room for a chip.</summary>
    private float _heldFor;

    /// <summary>
    /// The answer of the last TickBreak. Its change from true to false is what makes the server cut
    /// the break short.
    /// </summary>
    private bool _holds;

    /// <summary>Of the break: the shelf was open, and whether it is open now.</summary>
    private bool _shopped, _shops;

    private bool _firstKill, _fell;
    /// <summary>
    /// _sawEnemyAt is -1 until the first enemy comes into sight, and then keeps that moment.
    /// </summary>
    private float _firstWaveAt, _sawEnemyAt = -1f, _scanAt;

    /// <summary>Whom he is to shoot first.</summary>
    private Combatant? _target;

    private bool IsDone(TutStep step) => TutorialRules.Has(_steps, (int)step);

    private bool HoldNow() => _core && _holds;

    private void OnPhase(WavePhase phase, int wave)
    {
        if (phase == WavePhase.Active) OnWaveStarted();
        if (!_core) return;
        if (phase == WavePhase.Active && wave == 1) _firstWaveAt = _clock;
        // Whatever belongs to an earlier time is over.
        if (phase == WavePhase.Active || wave > 1) Drop(TutStep.C1Move, TutStep.C2Look);
        // A break already bears the number of the coming wave: in the one after the first fight
        // wave is 2, so whatever the fight left open is dropped there at the latest.
        if (phase == WavePhase.WaveComplete || (wave > 1 && phase != WavePhase.Waiting)) Drop(TutStep.C3Shoot, TutStep.C4Aim, TutStep.C5Reload);
        if (phase == WavePhase.Active && wave > 1) FinishCore();
    }

    private void TickCore(bool visible, float delta)
    {
        // Comes before the test of _core, because being ready can end the lesson within TickBreak.
        // Outside a break the hold is simply forgotten, without setting the clock of the break.
        if (_seen.Phase == WavePhase.Intermission) TickBreak(visible, delta);
        else _holds = false;
        if (!_core) return;
        if (_seen is { Phase: WavePhase.Active, Wave: 1 } && _startWave == 1) TickFight();
        TickReload();
        // Both are learnt as soon as they are asked for, so only the chip is left to take away
        // when its time is up.
        foreach (var news in (ReadOnlySpan<TutStep>)[TutStep.C3aAutoFire, TutStep.C3bCash])
            if (ShownFor((int)news) >= TutorialRules.TimedChip) TakeAway((int)news);
    }

    private void TickBreak(bool visible, float delta)
    {
        var wave = _seen.Wave;
        if (wave != _heldWave) (_heldWave, _heldFor, _shopped, _shops) = (wave, 0f, false, false);
        if (visible) _heldFor += delta;
        var ready = _director.ReadyCount > 0 || _director.LocalReady;
        if (ready) BeReady(wave);
        if (!_core) return;
        if (visible && wave == 1 && _startWave == 1) TickFirstSteps();
        if (wave == 2) TickShopping();
        // Worked out after the steps have ticked, so a step done now ends the hold in this same
        // tick. The server sets the remaining time only then; if somebody is ready, the hold ends
        // without it.
        var holds = !ready && TutorialRules.HoldsBreak(wave, _steps, _heldFor);
        if (_holds && !holds && !ready && Net.IsServer) _director.ServerSetBreak(wave == 1 ? TutorialRules.FirstBreakLeft : TutorialRules.SecondBreakLeft);
        _holds = holds;
    }

    /// <summary>
    /// Called on every tick while anybody is ready, so it must bear repeating: steps already learnt
    /// aren't marked again.
    /// </summary>
    private void BeReady(int wave)
    {
        if (wave == 1) Drop(TutStep.C1Move, TutStep.C2Look);
        if (wave != 2) return;
        Drop(TutStep.C6Armory, TutStep.C7Buy);
        // Before FinishCore, which would drop this step without the green.
        Done(TutStep.C8Ready);
        FinishCore();
    }

    private void TickFirstSteps()
    {
        if (!IsDone(TutStep.C1Move))
        {
            // Only the first ask clears the distance, so steps taken before it don't count.
            // Looking around is measured the same way.
            if (Ask(TutStep.C1Move)) _moved = 0f;
            if (_moved >= TutorialRules.MoveMeters || Since(TutStep.C1Move) >= TutorialRules.MoveAutoDone) Done(TutStep.C1Move);
        }
        else if (!IsDone(TutStep.C2Look))
        {
            if (Ask(TutStep.C2Look)) _turned = 0f;
            if (_turned >= TutorialRules.LookDegrees || Since(TutStep.C2Look) >= TutorialRules.LookAutoDone) Done(TutStep.C2Look);
        }
    }

    private void TickFight()
    {
        if (!IsDone(TutStep.C3Shoot))
        {
            if (_clock >= _scanAt)
            {
                _scanAt = _clock + ScanEvery;
                // A target still in sight is kept, so that it doesn't change with every scan when
                // another enemy comes closer.
                if (!IsInSight(_target, TutorialRules.ShootRange)) _target = NearestInSight(TutorialRules.ShootRange);
                if (_sawEnemyAt < 0f && _target.Exists())
                {
                    _sawEnemyAt = _clock;
                    RadioVoice.Say(RadioLine.FireAtWill);
                }
            }

            // Nobody sells rounds before this wave is over.
            if (_gun is { IsTotallyEmpty: true }) _queue.Remove((int)TutStep.C3Shoot);
            else if (_sawEnemyAt >= 0f) Ask(TutStep.C3Shoot);
            // Since is -1 before the first ask, so this time can't run out before an enemy was
            // seen. An empty gun removes the chip but doesn't stop the clock.
            if (Since(TutStep.C3Shoot) >= TutorialRules.ShootAutoDone) Done(TutStep.C3Shoot);
            return;
        }

        if (!IsDone(TutStep.C4Aim))
        {
            Ask(TutStep.C4Aim);
            // Some guns have no sight that could come up.
            if (_player.AdsBlend > 0.6f || (_gun is { data.RewardNoAdsSight: true } && _player.input.Live() is { Frame.aimHeld: true })) Done(TutStep.C4Aim);
            else if (ShownFor((int)TutStep.C4Aim) >= TutorialRules.ChipGone) Drop(TutStep.C4Aim);
        }

        if (!IsDone(TutStep.C5Reload) && _gun is { Reserve: > 0 } gun && TutorialRules.ReloadMoment(gun.Mag, gun.data.magSize, _clock - _lastShotAt, gun.IsReloading)) Ask(TutStep.C5Reload);
    }

    private static void OnShown(TutStep step)
    {
        if (step == TutStep.C5Reload) RadioVoice.Say(RadioLine.WatchYourAmmo);
    }

    /// <summary>Its chip stays until the gun is loaded.</summary>
    private void TickReload()
    {
        var shown = ShownFor((int)TutStep.C5Reload);
        if (shown < 0f) return;
        if (IsDone(TutStep.C5Reload) && _gun is not { IsReloading: true }) TakeAway((int)TutStep.C5Reload);
        else if (shown >= TutorialRules.ChipGone) Drop(TutStep.C5Reload);
    }

    private void TickShopping()
    {
        var shops = _player.Object.Get<ArmoryMenu>()?.OpenKind == ArmoryKind.Weapons;
        if (shops && !_shopped)
        {
            _shopped = true;
            Done(TutStep.C6Armory);
        }

        // Whoever has seen what there is has learnt it, whether he buys or not.
        if (_shops && !shops) Done(TutStep.C7Buy);
        // Opening the shelf ends the first step and closing it the second; the ready chip is asked
        // for in that same tick. While the shelf is open nothing new is asked.
        if (!_shopped && !IsDone(TutStep.C7Buy)) Ask(TutStep.C6Armory);
        if (IsDone(TutStep.C7Buy) && !IsDone(TutStep.C8Ready)) Ask(TutStep.C8Ready);
        _shops = shops;
    }

    /// <summary>Guns are also sold on benches, and the mark leads to whatever is nearest. Who stands there as the last enemy falls needn't wait for the break.</summary>
    private void OnBought(PlayerCombat player, Interactable station)
    {
        if (!_core || player != _player || _seen is not ({ Phase: WavePhase.Intermission, Wave: TutorialRules.LastWave } or { Phase: WavePhase.WaveComplete, Wave: TutorialRules.LastWave - 1 })) return;
        Done(TutStep.C6Armory);
        Done(TutStep.C7Buy);
    }

    private void OnPaid(Wallet wallet, int amount, PayReason reason)
    {
        // Only the player's own first kill counts. It is noted even without a lesson, so a later
        // kill never passes for the first.
        if (_firstKill || !_began || reason.Kind is not (PayKind.Kill or PayKind.Headshot or PayKind.Melee) || wallet != _player.wallet.Live()) return;
        _firstKill = true;
        if (!_core) return;
        Done(TutStep.C3Shoot);
        if (_seen.Wave != 1 || IsDone(TutStep.C3bCash)) return;
        Learn(TutStep.C3bCash);
        Ask(TutStep.C3bCash);
    }

    private void OnReloadStarted()
    {
        if (!_core || IsDone(TutStep.C5Reload) || _seen is not { Phase: WavePhase.Active, Wave: 1 }) return;
        Ask(TutStep.C5Reload);
        // Not Done, which would take the chip away at once; TickReload does that when the gun has
        // finished loading.
        Learn(TutStep.C5Reload);
    }

    private Combatant? NearestInSight(float within)
    {
        Combatant? nearest = null;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (!IsInSight(enemy.Combatant, within)) continue;
            // The range shrinks to the enemy just found. From 90 it falls to 40 for one at 40, and
            // another at 60 is then out of range.
            within = Vector3.Distance(enemy.Combatant!.ChestPoint, _player.Transform.Position);
            nearest = enemy.Combatant;
        }

        return nearest;
    }

    private bool IsInSight(Combatant? enemy, float within) => enemy is { IsActive: true } && Camera.Main is { } camera
        && IsOnScreen(camera, enemy.ChestPoint, within) && !Physics.Line(camera.Transform.Position, enemy.ChestPoint, Combatant.EnvMask);

    private bool IsOnScreen(Camera camera, Vector3 place, float range)
    {
        if (Vector3.Distance(place, _player.Transform.Position) > range) return false;
        var seen = camera.WorldToScreen(place);
        // Leaves out the rim: on a display 1000 wide, X must lie between 60 and 940. The depth
        // keeps out what is behind the camera.
        return seen.Z > 0.5f && seen.X / Screen.Width is > 0.06f and < 0.94f && seen.Y / Screen.Height is > 0.08f and < 0.92f;
    }

    private float Since(TutStep step) => _startedAt.TryGetValue(step, out var at) ? _clock - at : -1f;

    /// <summary>True when it is asked for the first time.</summary>
    private bool Ask(TutStep step)
    {
        // A chip that waits unseen for more than 6 seconds falls out of the queue, so steps that
        // ask on every tick come back. Hints share this queue with ids from 31 up, so step numbers
        // must stay below that.
        _queue.Request((int)step, TutorialRules.Priority(step), _clock);
        return _startedAt.TryAdd(step, _clock);
    }

    private void Learn(TutStep step)
    {
        _steps = TutorialRules.With(_steps, (int)step);
        // A step learnt before it was asked for has Since at -1 and is marked with 0 seconds.
        TutorialState.MarkStep(step, Math.Max(0f, Since(step)));
    }

    private void Done(TutStep step)
    {
        if (!IsDone(step)) Learn(step);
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
        // Only the chip on the screen may turn green; one still waiting just leaves the queue.
        if (id == _showing) _chip.Done();
        _queue.Remove(id);
    }

    private void FinishCore()
    {
        if (!_core) return;
        // Steps never reached are marked too, so none is left open when the state becomes Done.
        for (var step = TutStep.C1Move; step < TutStep.Count; step++)
            if (!IsDone(step)) Drop(step);
        TutorialState.State = TutState.Done;
        RadioVoice.Say(RadioLine.GoodWorkSoldier);
        EndCore();
    }

    private void EndCore()
    {
        _core = _holds = false;
        for (var step = TutStep.C1Move; step < TutStep.Count; step++) _queue.Remove((int)step);
        Publish();
    }
}
