namespace Quellor;

// The legs: where to, how fast, and when to crouch or lie down.
public sealed partial class CompanionAI
{
    private const float StopsWithin = 0.35f;

    // Seconds to lie down, to get up, and for which he lies at least.
    private const float LiesDownIn = 0.63f, GetsUpIn = 0.7f, LiesAtLeast = 1.5f;

    private Vector3? _destination;

    /// <summary>The place that he has stopped just short of, in a doorway: he goes the last step too.</summary>
    private Vector3? _lastStep;

    /// <summary>Metres a second that he was told to go.</summary>
    private float _pace;

    /// <summary>Until then he steps aside, whatever else he wants.</summary>
    private float _aside;

    private bool _sprints, _inCover, _crouches, _prone;
    private float _proneSince = -99f, _risesUntil = -99f, _nextProne, _peeksUntil, _nextPeek;
    private CoverPoint? _cover;

    /// <summary>Known on the host.</summary>
    public bool IsInCover => _inCover;

    private bool IsCrouched => _crouches && !_sprints && !_prone && Clock.Time - _lastShotTime > 0.35f && Clock.Time >= _peeksUntil;

    /// <summary>On his way down or up.</summary>
    internal bool ProneBusy => (_prone && Clock.Time - _proneSince < LiesDownIn) || Clock.Time < _risesUntil;

    /// <summary>On his way somewhere, and not waiting for it to become safe; known on the host.</summary>
    public bool IsUnderway => HasWayToGo && !_waitsAtRim;

    private bool HasWayToGo => _destination is not null && _pace > 0.1f && !Walk.IsNear(StopsWithin + 0.3f);

    internal static bool OnMesh(Vector3 point, float radius, out Vector3 ground) => Navigation.Sample(point, radius, out ground);

    internal void MoveTo(Vector3 point, float speed, float sameWithin = 0.6f)
    {
        // Who is there already doesn't ask for the way again and again.
        if (Maths.FlatDistance(point, Place) <= StopsWithin + 0.1f && Math.Abs(point.Y - Place.Y) < 1f)
        {
            StandAt(point);
            return;
        }

        _pace = speed;
        _lastStep = null;
        if (!Walk.OnMesh) return;
        _destination = point;
        Walk.Go(PastSentry(point), speed > Def.walkSpeed, sameWithin);
    }

    /// <summary>At once, and for so long that nothing else calls him back.</summary>
    internal void StepAside(Vector3 point, float speed, float seconds)
    {
        // First, as nobody passes a sentry only to make room.
        _aside = Math.Max(_aside, Clock.Time + seconds);
        MoveTo(point, speed, 0.2f);
        _spot = null;
    }

    internal void Halt()
    {
        _pace = 0f;
        if (_destination is not null) Walk.Stop();
        _destination = _lastStep = null;
    }

    /// <summary>He is there, as near as his legs stop.</summary>
    private void StandAt(Vector3 point)
    {
        Halt();
        if (IsDoorway(Place)) _lastStep = point;
    }

    private void SetUpLegs()
    {
        if (Object.Get<NavigationAgent>() is not { } legs) return;
        legs.Enabled = true;
        legs.Speed = Def.runSpeed;
        legs.Acceleration = 26f;
        legs.StoppingDistance = StopsWithin;
        legs.TurnsBody = false;
        legs.Avoidance = AvoidanceQuality.Medium;
        // Whoever comes on a rope gets there later.
        if (IsTeam) return;
        if (OnMesh(Place, 6f, out var ground)) Walk.PutAt(ground);
        else Log.Warn($"[Companion] {Def.displayName} stands off the ground at {Place}");
    }

    private void Move(float delta)
    {
        if (_lastStep is { } place) Walk.Step((place - Place).Flat().Capped(Def.walkSpeed * delta));
        var speed = _pace;
        var hurries = _goal is CompanionGoal.Retreat or CompanionGoal.Regroup || (_goal == CompanionGoal.Revive && _revivePlan == RevivePlan.ReviveNow) || (StepsAside && IsInLeadersAim(Place));
        if (_target is { visible: true } && !hurries) speed = Math.Min(speed, 0.65f * Def.runSpeed);
        if (Current is { } gun && speed > Def.walkSpeed) speed *= gun.data.moveSpeedMultiplier;
        var real = Walk.Velocity.Length();
        _sprints = speed >= 0.9f * Def.sprintSpeed && real > 0.9f * Def.runSpeed;
        if (real > 1f) _crouches = false;
        LieDownOrRise();
        if (_prone || _waitsAtRim || Clock.Time < _risesUntil) (speed, _sprints) = (0f, false);
        Walk.Speed = speed;
    }

    /// <summary>He lies when his leader does, or when he is pinned down behind something low, but not in danger: he would have to get up to leave it.</summary>
    private void LieDownOrRise()
    {
        var now = Clock.Time;
        var settled = Def.canProne && !IsUnderway && !_reviving && !_sprints && _goal is CompanionGoal.Follow or CompanionGoal.Defend && !(_target is { visible: true, distance: < 6f }) && DangerZone.At(Place) is null;
        var withLeader = HasLeader && !LeaderDowned && PlayerNet.IsProne(Guide) && LeaderSpeed < 0.6f && _leaderDistance < 12f;
        var pinned = _inCover && _spotLow && _suppression > (_prone ? 0.15f : 0.45f);
        if (settled && Walk.Velocity.Length() < 0.3f && (withLeader || pinned))
        {
            if (_prone || now < _nextProne || now < _risesUntil) return;
            if (HasRoomToLie()) (_prone, _proneSince) = (true, now);
            else _nextProne = now + 2f;
        }
        else if (_prone && (!settled || now - _proneSince > LiesAtLeast)) (_prone, _risesUntil) = (false, now + GetsUpIn);
    }

    /// <summary>The legs need room behind him.</summary>
    private bool HasRoomToLie() => !Physics.Line(Place + Vector3.UnitY * 0.34f - Transform.Forward * 0.2f, Place + Vector3.UnitY * 0.34f - Transform.Forward * 1.3f, Combatant.EnvMask);

    /// <summary>Comes up from behind low cover now and then.</summary>
    private void UpdatePeek()
    {
        var now = Clock.Time;
        if (!_crouches) _nextPeek = Math.Max(_nextPeek, now + 0.4f);
        else if (now >= _nextPeek) (_peeksUntil, _nextPeek) = (now + 0.9f, now + Dice.Rules.Range(1.8f, 2.8f) * (_recent > 0 ? 0.7f : 1f));
    }

    private void ClaimCover(CoverPoint? point)
    {
        if (point == _cover) return;
        ReleaseCover();
        _cover = point;
        if (point.Exists()) point.occupant = this;
    }

    private void ReleaseCover()
    {
        if (_cover.Exists() && _cover.occupant == this) _cover.occupant = null;
        (_cover, _inCover) = (null, false);
    }
}
