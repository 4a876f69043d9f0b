using Jitter2.LinearMath;

namespace Quellor.Engine;

// Before, during and after a step of the simulation.
public sealed partial class RigidBody
{
    private const float FarthestDrive = 2f;

    /// <summary>Hands over where code has put the body, and what it may bump into.</summary>
    internal void BeforeStep(float delta)
    {
        if (_outdated) TakeParts();
        if (_tunedFor != delta) Tune();
        if (Kinematic)
        {
            Drive(delta);
            return;
        }

        if (Transform.Version != _version && !IsShown()) Place();
        if (Asleep)
        {
            if (!IsNudged()) return;
            Wake();
        }

        var spin = _body!.AngularVelocity.Length();
        if (spin > MostSpin) _body.AngularVelocity *= MostSpin / spin;
        LookAhead(delta);
    }

    internal void AfterStep()
    {
        if (Kinematic || (Asleep && _settled)) return;
        _before = _now;
        _now = new Posed(_body!.Position.ToVector(), _body.Orientation.ToQuaternion());
        if (Maths.IsFinite(_now.Position) && Maths.IsFinite(_now.Rotation))
        {
            _settled = false;
            return;
        }

        Log.Error($"[RigidBody] \"{Object.Name}\" lost its place and was put to rest.");
        _now = _before;
        Kinematic = true;
    }

    /// <summary>Places the object this far between the last two steps.</summary>
    internal void Show(float part)
    {
        if (Kinematic || _settled) return;
        var rotation = Quaternion.Slerp(_before.Rotation, _now.Rotation, part);
        var center = Vector3.Lerp(_before.Position, _now.Position, part);
        Transform.SetPose(center - Vector3.Transform(_center, rotation), rotation);
        _shown = new Posed(Transform.Position, Transform.Rotation);
        _version = Transform.Version;
        _settled = _before == _now;
    }

    /// <summary>Puts the simulated body where the object is.</summary>
    private void Place()
    {
        if (!Maths.IsFinite(Transform.Position) || !Maths.IsFinite(Transform.Rotation))
        {
            Log.Error($"[RigidBody] \"{Object.Name}\" was put at {Transform.Position} and went back to where it was.");
            Transform.SetPose(_shown.Position, _shown.Rotation);
        }

        _body!.Position = CenterOfMass.ToJitter();
        _body.Orientation = Transform.Rotation.ToJitter();
        _before = _now = new Posed(CenterOfMass, Transform.Rotation);
        _shown = new Posed(Transform.Position, Transform.Rotation);
        _version = Transform.Version;
        _settled = false;
    }

    /// <summary>Whether the object still is where the simulation has put it.</summary>
    private bool IsShown()
    {
        _version = Transform.Version;
        return Vector3.DistanceSquared(Transform.Position, _shown.Position) < 1e-8f
            && Math.Abs(Quaternion.Dot(Transform.Rotation, _shown.Rotation)) > 0.999999f;
    }

    private void Drive(float delta)
    {
        var body = _body!;
        if (Transform.Version == _version)
        {
            if (!_driven) return;
            _driven = false;
            body.Velocity = JVector.Zero;
            body.AngularVelocity = JVector.Zero;
            return;
        }

        _version = Transform.Version;
        _driven = true;
        if (Vector3.Distance(CenterOfMass, body.Position.ToVector()) > FarthestDrive) Place();
        else Driving.Towards(body, CenterOfMass, Transform.Rotation, delta);
    }

    /// <summary>Whether something that code moves has come close, such as a door.</summary>
    private bool IsNudged()
    {
        Span<int> found = stackalloc int[64];
        var filter = new QueryFilter(Physics.PartnersOf(Object.Layer));
        foreach (var index in found[..Physics.World.Overlap(new RoughVolume(Extent.Grown(0.02f)), filter, found)])
            if (Physics.World[index].Owner is { Carrier: null } collider && collider.MovedBefore == Simulation.StepCount) return true;
        return false;
    }

    /// <summary>Brings stand-ins for the colliders on its way into the simulation.</summary>
    private void LookAhead(float delta)
    {
        var extent = Extent;
        var way = _body!.Velocity.ToVector() * delta;
        // Looking for what would be skipped between two steps is dear, so only when it could happen.
        var size = extent.Extents;
        _body.EnableCcd = Continuous && way.Length() > 0.5f * Math.Min(size.X, Math.Min(size.Y, size.Z));

        var near = extent.With(new Bounds(extent.Min + way * 2f, extent.Max + way * 2f)).Grown(0.1f);
        Span<int> found = stackalloc int[128];
        var filter = new QueryFilter(Physics.PartnersOf(Object.Layer));
        foreach (var index in found[..Physics.World.Overlap(new RoughVolume(near), filter, found)])
            if (Physics.World[index].Owner is { Carrier: null } collider) Simulation.StandFor(collider, near);
    }

    private readonly record struct Posed(Vector3 Position, Quaternion Rotation);
}
