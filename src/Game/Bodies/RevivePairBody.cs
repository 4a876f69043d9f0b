namespace Quellor;

/// <summary>
/// One body's part while somebody is helped up: it slides into its place before the other, turns to him and moves in step with him.
/// </summary>
public sealed class RevivePairBody(Transform owner)
{
    /// <summary>Seconds in which a body slides into its place and back out of it, and for which a pair survives that the hands let go.</summary>
    private const float FadeIn = 0.25f, FadeOut = 0.3f, Grace = 0.3f;

    /// <summary>Who has moved on by so many metres isn't dragged back to be done with it.</summary>
    private const float MovedOn = 0.6f;

    private const float SameFloor = 0.6f;

    /// <summary>Metres by which a helper keeps back from the eyes of the player he tends, and how fast he does.</summary>
    private const float KeepsBack = 0.3f, KeepsBackRate = 4f;

    /// <summary>Degrees a second at which a body turns from one helper to the next.</summary>
    private const float TurnRate = 300f;

    private Downable? _downed;
    private Transform? _other;
    private Vector3 _offset;
    private float _yaw, _faces, _back, _since;
    private float? _lostAt;

    public enum Role { None, Reviving, HelpingUp, Downed, GettingUp }

    public Role Part { get; private set; }

    /// <summary>How far the body is in its place, 0 to 1.</summary>
    public float Weight { get; private set; }

    /// <param name="helps">It has its hands on somebody, and works face to face.</param>
    /// <param name="self">What can be helped up of this body.</param>
    public void Tick(float delta, bool helps, bool downed, Downable? self, LocomotionDriver legs)
    {
        var now = Clock.Time;
        switch (Part)
        {
            case Role.None when downed:
                if (self.Exists() && RevivePair.FindReviver(self) is { } reviver && Fits(self.Transform, reviver)
                    && legs.PlayDownedLoop(AnimHookup.LoopTime(now, RevivePair.Start(self, now)), FadeOut)) Begin(Role.Downed, self, reviver);
                break;
            case Role.None when helps:
                if (RevivePair.FindDowned(owner) is { } body && Fits(body.Transform, owner)
                    && legs.PlayRevive(now - RevivePair.Start(body, now))) Begin(Role.Reviving, body, body.Transform);
                break;
            case Role.Reviving or Role.Downed:
                Work(now, helps, downed, legs);
                break;
            case Role.HelpingUp when now - _since >= AnimHookup.HelpUpLength || downed:
            case Role.GettingUp when now - _since >= AnimHookup.GetUpOnFeet || downed:
                Part = Role.None;
                break;
        }

        FindPlace(delta);
        Weight = Maths.MoveTowards(Weight, Part == Role.None ? 0f : 1f, delta / (Part == Role.None ? FadeOut : FadeIn));
    }

    /// <summary>Moves what is seen of the body, but not the body itself.</summary>
    public void Place(Transform rig)
    {
        if (Weight > 0f) rig.SetLocalPose(owner.InverseTransformDirection(_offset) * Weight, Look.Yaw(_yaw * Weight));
        else (rig.LocalPosition, rig.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>Beside whoever lies on a crate, the helper would be moved into it.</summary>
    private static bool Fits(Transform downed, Transform reviver)
    {
        if (Math.Abs(downed.Position.Y - reviver.Position.Y) > SameFloor) return false;
        AnimHookup.PairLayout(downed.Position, reviver.Position, Vector3.UnitZ, out _, out _, out _, out var slide);
        return slide <= AnimHookup.MaxPairSlide;
    }

    private void Begin(Role part, Downable downed, Transform other) => (Part, _downed, _other, _lostAt) = (part, downed, other, null);

    private void Work(float now, bool helps, bool downed, LocomotionDriver legs)
    {
        var lies = Part == Role.Downed;
        if (_downed.Live() is not { } body || (!lies && downed))
        {
            Break(legs, downed);
            return;
        }

        RevivePair.Touch(body, now);
        if (lies ? !downed : !helps && !body.IsDowned && body.health is { IsAlive: true })
        {
            _since = RevivePair.HelpUp(body, now);
            if (lies) legs.PlayDownedGetUp(now - _since);
            else legs.PlayHelpUp(now - _since);
            Part = lies ? Role.GettingUp : Role.HelpingUp;
        }
        else if (lies ? body.IsHelped : helps)
        {
            _lostAt = null;
            if (lies && !RevivePair.Tends(_other) && RevivePair.FindReviver(body) is { } next) _other = next;
        }
        else if (now - (_lostAt ??= now) > Grace) Break(legs, downed);
    }

    /// <summary>Nobody gets up: whoever is down stays so, the other one stands.</summary>
    private void Break(LocomotionDriver legs, bool downed)
    {
        if (_downed.Exists()) RevivePair.End(_downed);
        if (downed) legs.PlayDownedLoop(0f, FadeOut);
        else legs.StopBaseHold(FadeOut);
        Part = Role.None;
    }

    private void FindPlace(float delta)
    {
        if (Part == Role.None || !_other.Exists()) return;
        var lies = Part is Role.Downed or Role.GettingUp;
        var (downed, reviver) = lies ? (owner, _other) : (_other, owner);
        AnimHookup.PairLayout(downed.Position, reviver.Position, downed.Forward, out var spot, out var reviverYaw, out var downedYaw, out _);
        var offset = lies ? Vector3.Zero : (spot - owner.Position).Flat();
        if (Part is Role.HelpingUp or Role.GettingUp && (lies ? (spot - reviver.Position).Flat() : offset).Length() > MovedOn)
        {
            // He slides back from where he is seen.
            Part = Role.None;
            return;
        }

        var watched = !lies && _downed.Exists() && _downed.Object == PlayerCombat.Local.Live()?.Object;
        _back = Maths.MoveTowards(_back, watched ? 1f : 0f, KeepsBackRate * delta);
        _offset = offset + (spot - downed.Position).Flat().Direction() * (KeepsBack * _back);
        var faces = lies ? downedYaw : reviverYaw;
        _faces = Weight > 0f ? Maths.MoveTowardsAngle(_faces, faces, TurnRate * delta) : faces;
        _yaw = Maths.DeltaAngle(Look.YawOf(owner.Forward), _faces);
    }
}
