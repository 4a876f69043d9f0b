namespace Quellor;

/// <summary>Two medkits a wave, thrown to whoever is worst off, players first, where the enemy sees it least.</summary>
public sealed class CompanionMedkits : CompanionKit
{
    /// <summary>Seconds until the first, between two, to wind up, and in the air.</summary>
    public const float FirstAfter = 4f, Gap = 15f, WindUp = 0.45f, Flight = 0.45f;

    // Metres to the farthest patient, to whoever is hurt beside her, and to which she can throw.
    private const float Search = 12f, Together = 4f, ThrowsTo = 6f, TossReach = 6.8f;

    /// <summary>It lands so far short of the patient, and she walks this near to whoever is too far.</summary>
    private const float Beside = 0.8f, StepsInTo = 4.5f;

    private const float GivesUpAfter = 4f, TriesAgainAfter = 2f;
    private const int ManyHurt = 3;

    // Who of the enemy counts as looking on.
    private const float ThreatWithin = 45f, ThreatFresh = 2f;

    private static readonly RemoteCall<CompanionMedkits, Vector3> Winding = new(SendTo.Everyone, (kit, at) => kit.WindingUp.Raise(at));
    private static readonly RemoteCall<CompanionMedkits, Vector3> Throwing = new(SendTo.Everyone, (kit, at) => kit.Thrown.Raise(at));

    private Medkit? _placed;
    private Vector3 _spot;
    private float _nextToss;
    private float? _releaseAt, _landsAt, _stepsInSince;

    /// <summary>Left for this wave; known on the host.</summary>
    public int Left { get; private set; }

    /// <summary>On every peer, with the place where it will land: she reaches for one, and then it leaves her hand.</summary>
    public Signal<Vector3> WindingUp { get; } = new();

    public Signal<Vector3> Thrown { get; } = new();

    public override bool HoldsGun => _releaseAt is not null;

    public override void Begin() => WaveStarted();

    public override void WaveStarted() => (Left, _nextToss) = (Companion.Def.medkitsPerWave, Math.Max(_nextToss, Clock.Time + FirstAfter));

    /// <summary>What has left her hand still lands.</summary>
    public override void Broken(CompanionBreak why) => (_releaseAt, _stepsInSince) = (null, null);

    public override void Always(float delta)
    {
        if (_landsAt is not { } landing || Clock.Time < landing) return;
        _landsAt = null;
        if (!RunEndRules.RunLostNow) _placed = Medkit.Place(_spot);
    }

    public override void Act(float delta)
    {
        if (_releaseAt is not { } release || Clock.Time < release) return;
        (_releaseAt, _landsAt, _nextToss) = (null, Clock.Time + Flight, Clock.Time + Gap);
        Left--;
        Throwing.Send(this, _spot);
    }

    public override void Think()
    {
        if (!MayThrow() || !FindPatient(out var patient) || Medkit.Covers((patient ?? Companion.Combatant).Transform.Position))
        {
            _stepsInSince = null;
            return;
        }

        // Around a corner he would get nothing of one that is thrown from here.
        var isFar = patient is not null && IsTooFar(patient.Transform.Position);
        if (isFar || !FindSpot(patient, out var spot))
        {
            StepIn(patient!.Transform.Position, isFar ? StepsInTo : 0f);
            return;
        }

        if (_stepsInSince is not null) Companion.Halt();
        (_stepsInSince, _spot, _releaseAt) = (null, spot, Clock.Time + WindUp);
        Companion.HoldFire();
        Winding.Send(this, _spot);
    }

    private bool MayThrow() => Left > 0 && _releaseAt is null && _landsAt is null && !_placed.Exists() && Clock.Time >= _nextToss
        && WaveDirector.I.Live() is { Phase: WavePhase.Active } && Companion.HandsFree && Companion.Goal is not (CompanionGoal.Revive or CompanionGoal.Resupply)
        && Object.Get<AirLauncher>() is not { IsUp: true };

    /// <param name="patient">Null for herself, or for all who stand hurt around her: they get it at her feet.</param>
    /// <returns>False when nobody needs one.</returns>
    private bool FindPatient(out Combatant? patient)
    {
        patient = null;
        var (least, nearest, hurtBeside, own) = (1f, 0f, 0, Companion.Combatant);
        foreach (var body in Combatant.PlayerSide)
        {
            if (body.health.Live() is not { IsAlive: true } health) continue;
            var (share, distance) = (health.Fraction, Maths.FlatDistance(body.Transform.Position, Transform.Position));
            if (MedkitRules.IsHurt(share) && IsBeside(body)) hurtBeside++;
            if (distance > Search || !MedkitRules.Needs(body.isHuman, share) || (patient is { isHuman: true } && !body.isHuman)) continue;
            var comesFirst = patient is null || (body.isHuman && !patient.isHuman) || share < least - 0.0001f || (share < least + 0.0001f && distance < nearest);
            if (comesFirst) (patient, least, nearest) = (body, share, distance);
        }

        if (patient is null) return hurtBeside >= ManyHurt;
        if (patient == own || (IsBeside(patient) && hurtBeside >= ManyHurt)) patient = null;
        return true;
    }

    private bool IsBeside(Combatant body)
    {
        var way = body.Transform.Position - Transform.Position;
        return way.Flat().Length() <= Together && Math.Abs(way.Y) <= MedkitRules.Height;
    }

    private bool IsTooFar(Vector3 patient) => Maths.FlatDistance(patient, Transform.Position) > TossReach || Math.Abs(Transform.Position.Y - patient.Y) > MedkitRules.Height;

    /// <summary>She goes nearer first, and to his floor; not for long.</summary>
    /// <param name="upTo">Metres from him.</param>
    private void StepIn(Vector3 patient, float upTo)
    {
        _stepsInSince ??= Clock.Time;
        var way = (Transform.Position - patient).Flat().Direction();
        if (Clock.Time - _stepsInSince > GivesUpAfter) (_stepsInSince, _nextToss) = (null, Clock.Time + TriesAgainAfter);
        else if (Companion.Goal != CompanionGoal.Retreat && (Navigation.Sample(patient + way * upTo, 2f, out var spot) || Navigation.Sample(patient, 2f, out spot)))
        {
            if (MeetsDanger(spot)) _stepsInSince = null;
            else Companion.StepAside(spot, Companion.Def.runSpeed, 0.4f);
        }
    }

    /// <summary>Whoever steps aside minds nothing on the way. So she first gets out of danger, or waits until it is over.</summary>
    private bool MeetsDanger(Vector3 spot)
    {
        var (from, way) = (Transform.Position, spot - Transform.Position);
        for (var metres = 0f; metres < way.Length(); metres++)
            if (DangerZone.At(from + way.Direction() * metres) is not null) return true;
        return DangerZone.At(spot) is not null;
    }

    /// <summary>Just short of the patient, or beside him where fewer enemies look.</summary>
    /// <returns>False when it would do nothing for him there.</returns>
    private bool FindSpot(Combatant? patient, out Vector3 spot)
    {
        var own = Transform.Position;
        var centre = patient.Live()?.Transform.Position ?? own;
        var way = (centre - own).Flat();
        spot = patient.Exists() && way.Length() > 0.1f ? own + way.Direction() * Math.Clamp(way.Length() - Beside, 0.6f, ThrowsTo) : own + Transform.Forward.Flat().Direction() * 0.7f;
        if (Navigation.Ray(own, spot, out var end) && !CanToss(spot)) spot = end.Position;
        if (!Navigation.Sample(spot, 1.2f, out spot)) spot = own;
        var seenBy = MedkitRules.Reaches(spot, centre) ? Onlookers(spot) : int.MaxValue;
        for (var angle = 0f; angle < 360f && seenBy > 0; angle += 45f)
            foreach (var distance in (ReadOnlySpan<float>)[1.2f, 2f])
            {
                var other = centre + Look.Yaw(angle).Forward() * distance;
                if (Maths.FlatDistance(other, own) > ThrowsTo || !Navigation.Sample(other, 0.8f, out other) || Math.Abs(other.Y - centre.Y) > 2f || !CanToss(other)) continue;
                if (Onlookers(other) is var fewer && fewer < seenBy) (spot, seenBy) = (other, fewer);
            }

        return seenBy < int.MaxValue || !patient.Exists();
    }

    private bool CanToss(Vector3 spot) => !Physics.Line(Transform.Position + Vector3.UnitY * 1.1f, spot + Vector3.UnitY * 0.4f, Combatant.EnvMask);

    private int Onlookers(Vector3 spot)
    {
        var count = 0;
        foreach (var track in Companion.Tracks)
            if (track.KnownWithin(ThreatFresh) && track.distance <= ThreatWithin && track.enemy.Exists() && !track.enemy.Flies && Combatant.CanSee(track.At + Vector3.UnitY * 1.4f, spot + Vector3.UnitY)) count++;
        return count;
    }
}
