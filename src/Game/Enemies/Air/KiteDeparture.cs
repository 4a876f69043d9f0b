namespace Quellor;

/// <summary>A helicopter that has left the fight flies on, higher and farther, until it is out of sight and hearing.</summary>
[Order(late: 11)]
public sealed class KiteDeparture : Component
{
    private const float Seconds = 9f, Climbs = 3.5f, Hastens = 3f, Fastest = 26f, LooksAhead = 1.5f, Rises = 12f;

    private Airframe _craft = null!;
    private Vector3 _place, _velocity;
    private Quaternion _heading;
    private float _age;

    protected override void OnCreated()
    {
        _craft = Object.Get<Airframe>()!;
        (_place, _velocity) = (Transform.Position, _craft.Velocity);
        if (_velocity.Flat().LengthSquared() < 1f) _velocity = Transform.Forward.Flat().Direction() * 6f;
        _heading = Look.Along(_velocity.Flat());
    }

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        _age += delta;
        var way = _velocity.Flat().Direction();
        // Where a slope rises ahead, it gains height instead of speed.
        var climb = (AirSpace.LowestOverSlopes(_place + _velocity.Flat() * LooksAhead) - _place.Y) / LooksAhead;
        _velocity = climb > Climbs
            ? _velocity.Flat() + Vector3.UnitY * Maths.MoveTowards(_velocity.Y, climb, Rises * delta)
            : way * Math.Min(_velocity.Flat().Length() + Hastens * delta, Fastest) + Vector3.UnitY * Maths.MoveTowards(_velocity.Y, Climbs, 2f * delta);
        _place += _velocity * delta;
        _craft.Fly(_place, _heading, delta);
        _craft.Loudness = 0.9f * (1f - Maths.Clamp01(_age / Seconds));
        if (_age >= Seconds) Object.Destroy();
    }
}
