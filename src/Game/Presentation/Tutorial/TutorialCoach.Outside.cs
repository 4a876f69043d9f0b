namespace Quellor;

// The first waves are slow to come. Whoever waits for them in a hut leaves the fight to his squad, so he is told to go out.
public sealed partial class TutorialCoach
{
    private const int Outside = HintBase - 1, OutsidePriority = 35, OutsideUntilWave = 4;

    private const float NobodyFor = 10f, OutsideShown = 6f, SeenWithin = 90f;

    private bool _isFirstRun;
    private float _sawAnybodyAt, _lookAt;
    private int _sentOutIn;

    /// <summary>Once a wave, after ten seconds without anybody in sight. Whoever is shot at, or has somebody to help up, has enough to do where he is.</summary>
    private void TickOutside()
    {
        if (!_isFirstRun) return;
        var waits = (_core || HudPrefs.Hints) && _seen is { Phase: WavePhase.Active, Wave: <= OutsideUntilWave } && EnemyAI.Alive.Count > 0
            && !Combatant.PlayerSide.Exists(static body => body.IsDowned) && Clock.Time - _player.health!.LastDamageTime > NobodyFor;
        if (!waits) _sawAnybodyAt = _clock;
        else if (_clock >= _lookAt)
        {
            _lookAt = _clock + ScanEvery;
            if (NearestInSight(SeenWithin) is not null) _sawAnybodyAt = _clock;
        }

        if (_sawAnybodyAt == _clock) TakeAway(Outside);
        else if (ShownFor(Outside) >= OutsideShown) _queue.Remove(Outside);
        if (_clock - _sawAnybodyAt < NobodyFor || _sentOutIn == _seen.Wave) return;
        _sentOutIn = _seen.Wave;
        _shownFor.Remove(Outside);
        _queue.Request(Outside, OutsidePriority, _clock);
    }
}
