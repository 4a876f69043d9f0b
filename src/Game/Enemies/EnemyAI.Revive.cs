/*
 * Lets one enemy get a downed comrade back into the fight, with the two tied together by _reviver
 * on the wounded and _reviveTarget on the helper. BeginCalls decides whether the wounded one will
 * call at all; CallForHelp then picks a helper and hands over through BeginRevive. From there
 * ReviveThink walks the helper to the spot and starts the kneeling, while ReviveAct counts it down
 * and calls WoundRevived. Success, failure and death all go through ReviveCancel, which undoes
 * both ends of the tie.
 */
namespace Quellor;

// A healthy comrade runs over, kneels down and brings a wounded one back on his feet.
public sealed partial class EnemyAI
{
    private const float ReviveChance = 0.6f, ReviveCallDelay = 1.5f, ReviveCallRetry = 1.5f, ReviveRadius = 12f, ReviveMaxRise = 2.5f, ReviveKneel = 3f;
    private const float ReviveApproachTimeout = 7f, ReviveSquadCooldown = 10f, ReviveAgainAfter = 5f, ReviveHumanClearance = 4f, ReviveHealth = 0.4f, ReviveMinHealth = 0.5f;

    /// <summary>Degrees that he looks down at his hands.</summary>
    private const float TendingPitch = 35f;

    /// <summary>
    /// Static, so one cooldown holds for all enemies together.
    /// </summary>
    private static float _nextReviveAllowed;

    private bool _reviveWanted;
    private float _nextReviveCall;
    private EnemyAI? _reviver;
    private EnemyAI? _reviveTarget;
    private bool _isHelping;
    /// <summary>
    /// Below zero he isn't kneeling yet; from zero up it is the time still to kneel.
    /// </summary>
    private float _reviveKneelLeft = -1f;
    private float _reviveDeadline;

    private void BeginCalls() => (_reviveWanted, _nextReviveCall) = (Dice.Rules.Chance(ReviveChance), Clock.Time + ReviveCallDelay);

    private void CallForHelp()
    {
        // Kneeling alone takes 3 of these last 4.5 seconds, so a later call would leave too little
        // time to run over.
        if (!_reviveWanted || _reviver.Exists() || Clock.Time < _nextReviveCall || _woundTimer >= _woundBleed - 4.5f) return;
        // Set before the checks below, so a call that fails also waits 1.5 seconds for the next.
        _nextReviveCall = Clock.Time + ReviveCallRetry;
        if (Clock.Time < _nextReviveAllowed || Alive.Exists(static enemy => enemy._reviveTarget.Exists())) return;
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true } && Vector3.Distance(body.Transform.Position, Transform.Position) < ReviveHumanClearance) return;

        EnemyAI? nearest = null;
        // Starting from the squared radius makes one comparison do for both "within reach" and
        // "nearer than the best so far". Height is tested apart, as the distance is flat.
        var least = ReviveRadius * ReviveRadius;
        foreach (var enemy in Alive)
        {
            var offset = enemy.Transform.Position - Transform.Position;
            if (offset.Flat().LengthSquared() >= least || Math.Abs(offset.Y) > ReviveMaxRise || !CanHelp(enemy)) continue;
            (nearest, least) = (enemy, offset.Flat().LengthSquared());
        }

        // The wish to be revived stays when nobody suits, so he calls again; once a helper is
        // found it is spent.
        if (nearest is null) return;
        (_reviver, _reviveWanted, _nextReviveAllowed) = (nearest, false, Clock.Time + ReviveSquadCooldown);
        nearest.BeginRevive(this);
    }

    private bool CanHelp(EnemyAI other) => other != this && !other.IsDead && other._woundFlags.Value == 0 && !other._reviveTarget.Exists()
        && other.Archetype?.Is(EnemyTraits.Helps) == true
        && other.Health!.Fraction >= ReviveMinHealth && other._meleeWindupLeft <= 0f && other._specialTele == 0;

    private void BeginRevive(EnemyAI wounded)
    {
        (_reviveTarget, _isHelping, _reviveKneelLeft, _reviveDeadline) = (wounded, true, -1f, Clock.Time + ReviveApproachTimeout);
        EndWindups();
        ReleaseCover();
        (_shotsInBurst, _approachPoint) = (0, null);
    }

    /// <summary>True when helping takes the place of thinking.</summary>
    private bool ReviveThink()
    {
        if (!_isHelping) return false;
        if (!_target.Exists()) _hasLos = false;
        // The deadline binds only the way there: whoever already kneels may finish after it.
        if (!_reviveTarget.Exists() || !_reviveTarget.IsWounded || (_reviveKneelLeft < 0f && Clock.Time > _reviveDeadline))
        {
            ReviveCancel(done: false);
            return false;
        }

        if (_reviveKneelLeft >= 0f)
        {
            Halt();
            _state = State.Engage;
            return true;
        }

        var place = _reviveTarget.Transform;
        // He takes the side he is already on, so that he needn't cross the body: 0.75 m sideways
        // and 0.6 m back from the wounded one's position.
        var side = Vector3.Dot(Transform.Position - place.Position, place.Right) >= 0f ? 0.75f : -0.75f;
        var spot = BehindWounded(_reviveTarget) + place.Right * side;
        if ((spot - Transform.Position).Flat().LengthSquared() > 0.36f && !BesideWounded(place.Position))
        {
            if (FindsNoWay)
            {
                ReviveCancel(done: false);
                return false;
            }

            Go(Navigation.Sample(spot, 1f, out var onGround) ? onGround : spot, run: true);
            _state = State.Advance;
            return true;
        }

        _reviveKneelLeft = ReviveKneel;
        Halt();
        // The helper's flag and the patient's are set together here, and ReviveCancel clears both.
        _woundFlags.Value = WfTending;
        _reviveTarget.SetWound(WfTended, true);
        return true;
    }

    /// <summary>Somebody who fell against a wall may leave no room at his side: an arm's length away will do.</summary>
    private bool BesideWounded(Vector3 wounded) => GoneAsNearAsPossible && Vector3.DistanceSquared(wounded, Transform.Position) < ArmsLength * ArmsLength;

    /// <summary>
    /// The deadline less the 7 seconds is the moment he set out. Begun at 20, it is 27, and he may
    /// give up from 21 on; before that a way may simply not have been found yet.
    /// </summary>
    private bool FindsNoWay => GoneAsNearAsPossible && Clock.Time > _reviveDeadline - ReviveApproachTimeout + 1f;

    private bool GoneAsNearAsPossible => OnMesh && !_agent!.PathPending && (!_agent.HasPath || _agent.RemainingDistance <= _agent.StoppingDistance);

    private static Vector3 BehindWounded(EnemyAI wounded) => wounded.Transform.Position - wounded.Transform.Forward * 0.6f;

    private void ReviveAct(EnemyArchetype type, float delta)
    {
        StopRanged(delta);
        if (!_reviveTarget.Exists() || !_reviveTarget.IsWounded)
        {
            ReviveCancel(done: false);
            return;
        }

        // While he kneels the agent mustn't turn him, as the lines below turn him towards the
        // patient themselves.
        if (_agent.Exists()) _agent.TurnsBody = _reviveKneelLeft < 0f;
        if (_reviveKneelLeft < 0f) return;
        var flat = (BehindWounded(_reviveTarget) - Transform.Position).Flat();
        if (flat.LengthSquared() > 0.01f) Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(flat), type.turnRate * delta);
        _aimPitch.Value = TendingPitch;
        _reviveKneelLeft -= delta;
        if (_reviveKneelLeft > 0f) return;
        // Must come before ReviveCancel, which empties _reviveTarget.
        _reviveTarget.WoundRevived();
        ReviveCancel(done: true);
    }

    /// <summary>
    /// May be called on somebody who helps nobody: it then only resets the fields and the flag. The
    /// patient is kept in a local, as the field is emptied first.
    /// </summary>
    private void ReviveCancel(bool done)
    {
        var wounded = _reviveTarget;
        var wasHelping = _isHelping;
        (_reviveTarget, _reviveKneelLeft, _isHelping) = (null, -1f, false);
        SetWound(WfTending, false);
        if (!wasHelping) return;
        if (_agent.Exists()) _agent.TurnsBody = true;
        if (wounded.Exists())
        {
            if (wounded._reviver == this) wounded._reviver = null;
            wounded.SetWound(WfTended, false);
        }

        if (done) return;
        _reactionLeft = Math.Max(_reactionLeft, ReactionDelay());
        // The later time wins, so giving up never shortens the squad's cooldown. Called at 20, the
        // next is allowed at 30; given up at 22 it stays 30, at 27 it becomes 32.
        _nextReviveAllowed = Math.Max(_nextReviveAllowed, Clock.Time + ReviveAgainAfter);
    }

    private void WoundRevived()
    {
        if (!IsWounded || IsDead) return;
        _reviver = null;
        // Fills up to 40 percent and never takes away: of 100, 10 gets 30 more, and 55 gets none.
        Health!.Heal(Math.Max(0f, ReviveHealth * Health.max - Health.Current));
        _getUpLeft = WoundGetUpSeconds;
        // Assigned, not added, so that the flags of lying and of being tended go at the same time.
        _woundFlags.Value = WfGettingUp;
        Halt();
    }

    /// <summary>
    /// He may die as helper or as patient, so both ties are cut.
    /// </summary>
    private void WoundDied()
    {
        ReviveCancel(done: false);
        if (_reviver.Exists()) _reviver.ReviveCancel(done: false);
        _reviver = null;
    }
}
