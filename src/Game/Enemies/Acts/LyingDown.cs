/*
 * Keeps a soldier's prone pose as a flag and the time of its last change, from which the other
 * states are worked out by the clock. Think decides when to lie down and when to rise, and Lie
 * makes the change and shows it. While he is held, ActAlone stops his walking; while he is
 * changing, Act returns true.
 */
namespace Quellor;

/// <summary>Marksmen lie down to shoot, riflemen when fire pins them. Getting down and up takes time in which they are helpless.</summary>
public sealed class LyingDown : EnemyAct
{
    /// <summary>Factor on how far the aim is off.</summary>
    public const float AimScale = 0.8f;

    private const float DownTime = 0.63f, UpTime = 0.7f, DoorWidth = 2.4f;

    /// <summary>Metres to the nearest opponent: beyond the first one lies down, within the second one gets up.</summary>
    private const float MarksmanClear = 15f, MarksmanRise = 12f, RaiderClear = 10f, RaiderRise = 8f;

    private bool _isMarksman;
    private bool _isDown;
    /// <summary>
    /// So far back that IsChanging is false from the start.
    /// </summary>
    private float _changedAt = -99f;
    private float _leastUntil;
    private float _mostUntil;
    private float _nextCheck;
    private float _againAt;

    /// <summary>On the way down or up.</summary>
    public bool IsChanging => Clock.Time - _changedAt < (_isDown ? DownTime : UpTime);

    public bool HasSettled => _isDown && !IsChanging;

    /// <summary>Lies, or is on the way down or up.</summary>
    public bool IsHeld => _isDown || IsChanging;

    public override float TurnScale => IsHeld ? 0.4f : 1f;

    /// <summary>
    /// Smaller than the matching clear distance, so that he doesn't bob up and down at the limit:
    /// with an opponent at 13 metres a marksman neither lies down nor gets up.
    /// </summary>
    private float RiseWithin => _isMarksman ? MarksmanRise : RaiderRise;

    /// <summary>
    /// The least time only holds off walking orders. A lost target, an opponent too near or missing
    /// room gets him up at once.
    /// </summary>
    private bool WantsToStay => Enemy.Target.Exists() && Clock.Time < _mostUntil && !EnemyAI.PlayerSideWithin(Transform.Position, RiseWithin)
        && (Clock.Time < _leastUntil || !Enemy.Walk.WasSent) && HasRoom();

    /// <summary>
    /// A rifleman's dice come last and are rolled only when all else fits: at one chance in four
    /// per check, he needs four checks on average.
    /// </summary>
    private bool IsPinned(float distance) => _isMarksman
        ? Enemy.Doing == EnemyAI.State.Engage && Enemy.SeesTarget && !EnemyAI.PlayerSideWithin(Transform.Position, MarksmanClear)
        : Enemy.Suppression >= 0.7f && Enemy.Cover.Live() is { low: true } && distance >= 10f && !EnemyAI.PlayerSideWithin(Transform.Position, RaiderClear) && Dice.Rules.Chance(0.25f);

    public override void Begin(EnemyArchetype type) => (_isMarksman, _againAt) = (type.tactics == EnemyTactics.Snipes, Clock.Time + 2f);

    public override void Think(float distance)
    {
        if (!Enemy.Archetype!.Is(EnemyTraits.LiesDown)) return;
        if (_isDown)
        {
            if (WantsToStay) return;
            Lie(false);
            // Only rising by this path sets the longer wait; GetUp and Interrupted leave _againAt
            // alone.
            _againAt = Clock.Time + (_isMarksman ? 4f : 6f);
            return;
        }

        if (IsChanging || Clock.Time < _againAt || Clock.Time < _nextCheck) return;
        _nextCheck = Clock.Time + 0.6f;
        if (Enemy.IsBusy || Enemy.IsFlashed || !Enemy.Walk.OnMesh || Enemy.Walk.Velocity.LengthSquared() > 0.25f || !IsPinned(distance)) return;
        // Set before the tests for room and doors, so that a bad place isn't probed again for 2
        // seconds.
        _againAt = Clock.Time + 2f;
        if (!HasRoom() || MineSpots.Door(Transform.Position) < DoorWidth) return;
        // What he sees standing may be hidden from the height of his eyes when prone.
        if (_isMarksman && !Combatant.CanSee(Enemy.ProneEye, Enemy.Target!.ChestPoint))
        {
            _againAt = Clock.Time + 3f;
            return;
        }

        Lie(true);
        _mostUntil = Clock.Time + (_isMarksman ? 20f : Dice.Rules.Range(2.5f, 4f));
        _leastUntil = Clock.Time + (_isMarksman ? 2.5f : 2f);
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
    }

    public override bool ActAlone(float delta)
    {
        if (IsHeld) Enemy.Walk.Halt();
        return false;
    }

    public override bool Act(float delta) => IsChanging;

    public override void Interrupted(Interruption why)
    {
        // Bypasses Lie, which would start the 0.7 seconds of getting up: with the old time put
        // back, he is neither down nor changing.
        if (why == Interruption.Wounded)
        {
            (_isDown, _changedAt) = (false, -99f);
            Enemy.Show(EnemySign.Prone, false);
        }
        else if (why is Interruption.Helps or Interruption.Moved or Interruption.MatchOver)
        {
            Lie(false);
        }
    }

    public void GetUp() => Lie(false);

    private void Lie(bool down)
    {
        // A repeated call must not restart the clock. A reversal halfway takes its full time: down
        // at 10.0 and up at 10.2 means changing until 10.9.
        if (down == _isDown) return;
        (_isDown, _changedAt) = (down, Clock.Time);
        Enemy.Show(EnemySign.Prone, down);
    }

    /// <summary>Free space and ground for a whole body behind these feet.</summary>
    private bool HasRoom()
    {
        // The capsule reaches from about 0.2 to 1.4 metres behind the feet, its underside 0.18
        // above them, so low bumps don't count. Both rays must find ground no deeper than 0.56
        // metres below the feet.
        var (feet, forward) = (Transform.Position, Transform.Forward);
        Vector3 near = feet - forward * 0.35f + Vector3.UnitY * 0.34f, far = feet - forward * 1.2f + Vector3.UnitY * 0.34f;
        return !Physics.CheckCapsule(near, far, 0.16f, Combatant.EnvMask)
            && Physics.Ray(near, -Vector3.UnitY, 0.9f, Combatant.EnvMask, out _) && Physics.Ray(far, -Vector3.UnitY, 0.9f, Combatant.EnvMask, out _);
    }
}
