/*
 * Lets one enemy revive another who lies wounded. Answer picks the helper and GoTo gives him his
 * patient; from then on ThinkAlone brings him to a spot beside the patient and starts the
 * kneeling, while ActAlone counts it down and revives. A negative _kneelLeft means that he is
 * still on his way, zero or more that he kneels. Success, injury, interruption and failure all go
 * through End, which undoes what the others have set.
 */
namespace Quellor;

/// <summary>A healthy comrade runs over, kneels down and brings a wounded one back on his feet.</summary>
public sealed class Helping : EnemyAct
{
    private const float Reach = 12f, MaxRise = 2.5f, KneelSeconds = 3f, ApproachTimeout = 7f, SquadCooldown = 10f, AgainAfter = 5f;
    private const float HumanClearance = 4f, MinHealth = 0.5f, SameFloor = 1.6f;

    /// <summary>Degrees that he looks down at his hands.</summary>
    private const float TendingPitch = 35f;

    /// <summary>
    /// Shared by all helpers, so one man's start or failure delays the next answer for everybody.
    /// </summary>
    private static readonly SharedRest Rest = new();

    private Wounds? _patient;
    private bool _helps, _hasTold;
    private float _kneelLeft = -1f;
    private float _kneelSeconds;
    private float _giveUpWayAt;
    private float _deadline;

    public override bool IsBusy => _helps;

    private bool MayHelp => !Enemy.IsDead && !Enemy.WoundedActive && !Enemy.IsBusy && !Enemy.IsFlashed && !Enemy.IsDiving && Enemy.Archetype?.Is(EnemyTraits.Helps) == true && Enemy.Health!.Fraction >= MinHealth;

    /// <summary>
    /// Also guards the uses of _patient below: he may vanish or stop being wounded at any moment.
    /// </summary>
    private bool IsNeeded => _patient.Exists() && _patient.Object.Get<EnemyAI>() is { IsWounded: true };

    private Vector3 BehindPatient => _patient!.Transform.Position - _patient.Transform.Forward * 0.6f;

    /// <summary>Somebody who fell against a wall may leave no room at his side: an arm's length away will do.</summary>
    private bool IsBeside => Enemy.Walk.HasArrived && Vector3.DistanceSquared(_patient!.Transform.Position, Transform.Position) < EnemyAI.ArmsLength * EnemyAI.ArmsLength;

    /// <summary>
    /// Having arrived without being beside him counts as failure only after the first second.
    /// </summary>
    private bool FindsNoWay => Enemy.Walk.HasArrived && Clock.Time > _giveUpWayAt;

    /// <summary>Somebody on the ground calls. The nearest who can sets off; null when nobody does.</summary>
    public static Helping? Answer(Wounds patient)
    {
        if (!Rest.IsOver) return null;
        var place = patient.Transform.Position;
        if (HumanWithin(place, HumanClearance)) return null;
        Helping? nearest = null;
        // Squared metres, shrinking with each better candidate: one at 11 m lowers it from 144 to
        // 121.
        var least = Reach * Reach;
        foreach (var enemy in EnemyAI.Alive)
        {
            if (enemy.Object.Get<Helping>() is not { } one || one.Object == patient.Object) continue;
            // A single helper already at work ends the search, even if a free one was found before
            // him.
            if (one._helps) return null;
            var offset = enemy.Transform.Position - place;
            if (offset.Flat().LengthSquared() >= least || Math.Abs(offset.Y) > MaxRise || !one.MayHelp) continue;
            (nearest, least) = (one, offset.Flat().LengthSquared());
        }

        if (nearest is null) return null;
        // Begins only once somebody is found, so a call that nobody answers costs no wait.
        Rest.Begin(SquadCooldown);
        nearest.GoTo(patient, KneelSeconds, ApproachTimeout);
        return nearest;
    }

    public static bool HumanWithin(Vector3 place, float metres)
    {
        foreach (var body in Combatant.PlayerSide)
            if (body is { isHuman: true, IsActive: true } && Vector3.Distance(body.Transform.Position, place) < metres) return true;
        return false;
    }

    /// <param name="kneels">Seconds that he needs beside him.</param>
    /// <param name="within">Seconds in which he must be there.</param>
    public void GoTo(Wounds patient, float kneels, float within)
    {
        // Has to precede the new state: an interruption that reached Interrupted afterwards could
        // end this help at once.
        Enemy.Interrupt(Interruption.Helps);
        (_patient, _helps, _kneelLeft, _kneelSeconds) = (patient, true, -1f, kneels);
        (_giveUpWayAt, _deadline) = (Clock.Time + 1f, Clock.Time + within);
        _hasTold = Enemy.Bark(EnemyVoice.Line.Reviving);
    }

    public override bool ThinkAlone()
    {
        if (!_helps) return false;
        // The deadline binds only the approach; once he kneels, he may finish after it.
        if (!IsNeeded || (_kneelLeft < 0f && Clock.Time > _deadline))
        {
            End(done: false);
            return false;
        }

        if (_kneelLeft >= 0f) return KeepsAtIt();

        var place = _patient!.Transform;
        // Prefers the side he comes from. From the right, the first spot is 0.75 m to the
        // patient's right and 0.6 m behind him.
        var side = place.Right * (Vector3.Dot(Transform.Position - place.Position, place.Right) >= 0f ? 0.75f : -0.75f);
        var back = BehindPatient - place.Position;
        var spot = EnemyAI.PlaceBeside(place.Position, [back + side, back - side, side - back, -side - back]);
        var way = spot - Transform.Position;
        // Right above or below him he isn't there yet.
        if ((way.Flat().LengthSquared() > 0.36f || Math.Abs(way.Y) > SameFloor) && !IsBeside)
        {
            if (FindsNoWay)
            {
                End(done: false);
                return false;
            }

            Enemy.Walk.Go(spot, run: true);
            Enemy.Doing = EnemyAI.State.Advance;
            return true;
        }

        // No longer negative, this switches both ThinkAlone and ActAlone from walking to kneeling.
        _kneelLeft = _kneelSeconds;
        if (!_hasTold) Enemy.Bark(EnemyVoice.Line.Reviving);
        Enemy.Walk.Halt();
        Enemy.ShowWound(WoundSign.Tending);
        _patient.Object.Get<EnemyAI>()!.ShowWound(WoundSign.Down | WoundSign.Tended);
        return true;
    }

    public override bool ActAlone(float delta)
    {
        if (!_helps) return false;
        // Checked again because the patient may be lost between a thought and this step.
        if (!IsNeeded)
        {
            End(done: false);
            return true;
        }

        // While he kneels the walk must not turn him, as TurnTo does so below; End gives it back.
        Enemy.Walk.TurnsBody = _kneelLeft < 0f;
        if (_kneelLeft < 0f) return true;
        Enemy.Walk.TurnTo(BehindPatient - Transform.Position, Enemy.Archetype!.turnRate * delta);
        Enemy.PitchGun(TendingPitch);
        _kneelLeft -= delta;
        if (_kneelLeft > 0f) return true;
        // Must come before End, which clears _patient.
        _patient!.Revive();
        End(done: true);
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (hit.amount > 0f) End(done: false);
    }

    public override void Interrupted(Interruption why)
    {
        // Relies on the order of the Interruption values: those below Moved let him carry on.
        if (why >= Interruption.Moved) End(done: false);
    }

    /// <summary>
    /// Harmless to call twice, since _helps is cleared before anything else is told. The patient is
    /// kept in a local for the clean-up.
    /// </summary>
    internal void End(bool done)
    {
        if (!_helps) return;
        var patient = _patient;
        (_patient, _kneelLeft, _helps) = (null, -1f, false);
        if (Enemy.IsTending) Enemy.ShowWound(WoundSign.None);
        Enemy.Walk.TurnsBody = true;
        if (patient.Exists())
        {
            // Another helper may have taken over by now, and his claim must stay.
            if (patient.Helper == this) patient.Helper = null;
            if (patient.Object.Get<EnemyAI>() is { WoundTended: true } wounded) wounded.ShowWound(WoundSign.Down);
        }

        // Only a failed attempt costs him a pause in firing and everybody the shared rest.
        if (done) return;
        Enemy.HoldFire((Enemy.Archetype?.reactionTime ?? 0.5f) * Enemy.ReactionScale);
        Rest.Begin(AgainAfter);
    }
}
