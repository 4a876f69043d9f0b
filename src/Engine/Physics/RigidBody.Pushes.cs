namespace Quellor.Engine;

/// <summary>How a push counts.</summary>
public enum Push
{
    /// <summary>Kilograms times metres a second: heavier bodies gain less speed.</summary>
    Impulse,

    /// <summary>Metres a second, whatever the weight.</summary>
    Velocity,
}

// Speeds and pushes. A push wakes a sleeping body; kinematic ones don't feel any.
public sealed partial class RigidBody
{
    public Vector3 Velocity
    {
        get => _body is null ? _velocity : _body.Velocity.ToVector();
        set
        {
            if (!Accepts(value)) return;
            _velocity = value;
            if (_body is null || Kinematic) return;
            Wake();
            _body.Velocity = value.ToJitter();
        }
    }

    /// <summary>Axis times radians a second.</summary>
    public Vector3 Spin
    {
        get => _body is null ? _spin : _body.AngularVelocity.ToVector();
        set
        {
            if (!Accepts(value)) return;
            _spin = value;
            if (_body is null || Kinematic) return;
            Wake();
            _body.AngularVelocity = value.ToJitter();
        }
    }

    public void Wake() => _body?.SetActivationState(true);

    /// <summary>Pushes the whole body.</summary>
    public void Add(Vector3 push, Push kind = Push.Impulse) => Velocity += kind == Push.Velocity ? push : push / Mass;

    /// <summary>Pushes at a point in the world, which also sets the body spinning.</summary>
    public void AddAt(Vector3 push, Vector3 point, Push kind = Push.Impulse)
    {
        if (_body is null || Kinematic || !Accepts(push) || !Accepts(point)) return;
        if (_outdated) TakeParts();
        Wake();
        // The simulation is up to a step ahead of what is shown: keep the same lever.
        var lever = point - CenterOfMass;
        _body.ApplyImpulse((kind == Push.Velocity ? push * Mass : push).ToJitter(), _body.Position + lever.ToJitter());
    }

    /// <summary>
    /// Tosses it away from a blast, less with the distance, and sets it spinning.
    /// <paramref name="lift"/> lowers the blast's centre so that things fly up.
    /// </summary>
    public void AddExplosion(float strength, Vector3 center, float radius, float lift = 0f, Push kind = Push.Velocity)
    {
        if (_body is null || radius <= 0f || !Accepts(center)) return;
        var nearest = CenterOfMass;
        foreach (var part in _parts)
        {
            var point = part.ClosestPoint(center);
            if (Vector3.DistanceSquared(point, center) < Vector3.DistanceSquared(nearest, center)) nearest = point;
        }

        var share = 1f - Vector3.Distance(nearest, center) / radius;
        if (share <= 0f) return;
        var way = (CenterOfMass - center + new Vector3(0f, lift, 0f)).Direction();
        AddAt((way == Vector3.Zero ? Vector3.UnitY : way) * (strength * share), nearest, kind);
    }

    private static bool Accepts(Vector3 value) => Physics.Accepts(value, value, 0f);
}
