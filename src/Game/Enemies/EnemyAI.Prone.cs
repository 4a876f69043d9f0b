/*
 * Decides when a soldier lies down, how long it stays there, and when it may try again. ProneThink
 * makes the decision, with Pinned as the test for going down and WantsToStay as the test for
 * staying; ProneSet records the change and its time. Whether it is still moving up or down follows
 * from that time alone, so there is no timer to count. ProneTick keeps it on the spot until it
 * stands again.
 */
namespace Quellor;

// Marksmen lie down to shoot, riflemen when fire pins them. Getting down and up takes time in which they are helpless.
public sealed partial class EnemyAI
{
    private const float ProneDownTime = 0.63f, ProneUpTime = 0.7f, ProneEyeUp = 0.38f, ProneEyeAhead = 0.3f, ProneAimScale = 0.8f, ProneTurnScale = 0.4f, ProneDoorWidth = 2.4f;
    /// <summary>
    /// It lies down only with nobody inside the larger distance and rises when somebody is inside
    /// the smaller. The gap keeps it from bobbing: a marksman with a player 13 m away stays down
    /// but wouldn't lie down.
    /// </summary>
    private const float MarksmanProneClear = 15f, MarksmanProneRise = 12f, RaiderProneClear = 10f, RaiderProneRise = 8f;

    private bool _proneOn;
    private bool _moveRequested;
    /// <summary>
    /// Far in the past, so that nothing counts as a movement in progress.
    /// </summary>
    private float _proneChangeAt = -99f;
    private float _proneMinUntil;
    private float _proneMaxUntil;
    private float _nextProneCheck;
    private float _proneRetryAt;

    public bool IsProne => HasRole(RsProne);

    /// <summary>Its gun is being loaded, as everybody sees.</summary>
    public bool ReloadingRep => HasRole(RsReload);

    private bool ProneBusy => Clock.Time - _proneChangeAt < (_proneOn ? ProneDownTime : ProneUpTime);

    private bool ProneSettled => _proneOn && !ProneBusy;

    private bool ProneHeld => _proneOn || ProneBusy;

    /// <summary>
    /// Before _proneMinUntil a wish to move is ignored, but an enemy close by, a lost target or
    /// missing room still gets it up.
    /// </summary>
    private bool WantsToStay(bool marksman) => _target.Exists() && Clock.Time < _proneMaxUntil
        && !PlayerSideWithin(Transform.Position, marksman ? MarksmanProneRise : RaiderProneRise)
        && (Clock.Time < _proneMinUntil || !_moveRequested) && ProneRoomAt(Transform.Position, Transform.Forward);

    private static bool PlayerSideWithin(Vector3 point, float radius)
    {
        foreach (var body in Combatant.PlayerSide)
            if (body.IsActive && (body.Transform.Position - point).Flat().LengthSquared() < radius * radius) return true;
        return false;
    }

    /// <summary>Free space and ground for a whole body behind these feet.</summary>
    private static bool ProneRoomAt(Vector3 feet, Vector3 forward)
    {
        // A capsule from 0.35 to 1.2 m behind the feet, with its underside 0.18 m above them. The
        // rays below may find ground as much as 0.56 m lower than the feet.
        Vector3 near = feet - forward * 0.35f + Vector3.UnitY * 0.34f, far = feet - forward * 1.2f + Vector3.UnitY * 0.34f;
        return !Physics.CheckCapsule(near, far, 0.16f, Combatant.EnvMask)
            && Physics.Ray(near, -Vector3.UnitY, 0.9f, Combatant.EnvMask, out _) && Physics.Ray(far, -Vector3.UnitY, 0.9f, Combatant.EnvMask, out _);
    }

    private Vector3 ProneEye() => Transform.Position + Vector3.UnitY * ProneEyeUp * EnemySize.Visual(Archetype) + Transform.Forward * ProneEyeAhead;

    private void ProneSet(bool on)
    {
        // Setting the same state again must not restart the time for getting down or up.
        if (on == _proneOn) return;
        (_proneOn, _proneChangeAt) = (on, Clock.Time);
        SetRole(RsProne, on);
    }

    /// <summary>
    /// Up at once, without the time that ProneSet(false) takes.
    /// </summary>
    private void ProneClear()
    {
        (_proneOn, _proneChangeAt) = (false, -99f);
        SetRole(RsProne, false);
    }

    private void ProneThink(EnemyArchetype type, float distance)
    {
        if (!type.Is(EnemyTraits.LiesDown)) return;
        var marksman = type.tactics == EnemyTactics.Snipes;
        if (_proneOn)
        {
            if (WantsToStay(marksman)) return;
            ProneSet(false);
            _proneRetryAt = Clock.Time + (marksman ? 4f : 6f);
            return;
        }

        if (ProneBusy || Clock.Time < _proneRetryAt || Clock.Time < _nextProneCheck) return;
        _nextProneCheck = Clock.Time + 0.6f;
        if (!_target.Exists() || _meleeWindupLeft > 0f || _specialTele != 0 || IsFlashed || !OnMesh || AgentSpeedSquared > 0.25f || !Pinned(marksman, distance)) return;
        // Set before the checks for room, so that a bad spot is tried again after 2 s and not at
        // the next check.
        _proneRetryAt = Clock.Time + 2f;
        if (!ProneRoomAt(Transform.Position, Transform.Forward) || MineSpots.Door(Transform.Position) < ProneDoorWidth) return;
        if (marksman && !Combatant.CanSee(ProneEye(), _target.ChestPoint))
        {
            _proneRetryAt = Clock.Time + 3f;
            return;
        }

        ProneSet(true);
        _proneMaxUntil = Clock.Time + (marksman ? 20f : Dice.Rules.Range(2.5f, 4f));
        _proneMinUntil = Clock.Time + (marksman ? 2.5f : 2f);
        // Only now, since Pinned needs the rifleman's low cover to be held.
        ReleaseCover();
        Halt();
    }

    /// <summary>
    /// The dice come last and fall only when all else holds. At 0.25 a rifleman needs four checks
    /// on average, each at least 0.6 s after the one before.
    /// </summary>
    private bool Pinned(bool marksman, float distance) => marksman
        ? _state == State.Engage && _hasLos && !PlayerSideWithin(Transform.Position, MarksmanProneClear)
        : _suppression >= 0.7f && _cover.Live() is { low: true } && distance >= 10f && !PlayerSideWithin(Transform.Position, RaiderProneClear) && Dice.Rules.Chance(0.25f);

    private void ProneTick()
    {
        if (!ProneHeld) return;
        if (WoundedActive)
        {
            ProneClear();
            return;
        }

        // Getting up still takes its 0.7 s, during which the halt below goes on.
        if (_isHelping) ProneSet(false);
        _wantRun = false;
        Halt();
    }

    private void ReloadBitTick() => SetRole(RsReload, !IsDead && !WoundedActive && _weapon is { IsReloading: true } && !MatchOver);
}
