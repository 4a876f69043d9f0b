namespace Quellor;

/// <summary>A stream of rounds that walks over somebody and past him while the helicopter flies along. Who steps aside in time is missed, and so is whoever is under a roof.</summary>
internal sealed class GunRun(KiteFlight flight, GunRun.Manner manner)
{
    private const int MostAtOnce = 4;
    private const float LooksAbove = 4f, Reach = 12f, Knee = 0.9f;

    private float _swept = 1f, _owed, _aside;
    private Vector3 _start, _way, _wasAt;

    /// <param name="Before">Metres before the target at which the rounds begin to land.</param>
    /// <param name="Behind">Metres behind him at which they end.</param>
    /// <param name="Follows">Share of his steps aside that they follow, at most so far and so fast.</param>
    /// <param name="Rate">Rounds a second.</param>
    /// <param name="Worth">Share of the gun's damage that each does.</param>
    /// <param name="Width">Half the width of the patch that each strikes, and half its length.</param>
    /// <param name="Advance">Metres a second of the helicopter.</param>
    internal readonly record struct Manner(
        float Seconds, float Before, float Behind, float Follows, float FollowsTo, float FollowSpeed, float Rate, float Worth, float Width, float Length, float Advance);

    public bool IsOver => _swept >= 1f;

    private Vector3 Side => new(_way.Z, 0f, -_way.X);

    public void Begin(Combatant target)
    {
        var way = (target.Transform.Position - flight.Transform.Position).Flat();
        _way = way.LengthSquared() > 0.01f ? way.Direction() : flight.Transform.Forward.Flat().Direction();
        (_wasAt, _start) = (target.Transform.Position, target.Transform.Position - _way * manner.Before);
        (_swept, _owed, _aside) = (0f, 1f, 0f);
    }

    public Course Fire(float delta)
    {
        _swept += delta / manner.Seconds;
        var aim = Aim(delta);
        flight.Aim(aim);
        _owed += delta * manner.Rate;
        for (var i = 0; i < MostAtOnce && _owed >= 1f; i++, _owed--)
        {
            flight.Fire(flight.Muzzle, aim, _way, new Vector2(manner.Width, manner.Length), manner.Worth);
            flight.Craft.Body.Live()?.Kick();
        }

        var at = flight.Transform.Position;
        return new Course(at + _way * 8f, manner.Advance, aim - at, 1.5f);
    }

    private Vector3 Aim(float delta)
    {
        if (flight.Target.Live() is { } target)
        {
            var ran = Vector3.Dot(target.Transform.Position - _wasAt, Side) * manner.Follows;
            _aside = Maths.MoveTowards(_aside, Math.Clamp(ran, -manner.FollowsTo, manner.FollowsTo), manner.FollowSpeed * delta);
        }

        var point = _start + _way * ((manner.Before + manner.Behind) * Maths.Clamp01(_swept)) + Side * _aside;
        var ground = Physics.Ray(point with { Y = _wasAt.Y + LooksAbove }, -Vector3.UnitY, Reach, Combatant.EnvMask, out var hit) ? hit.Point.Y : _wasAt.Y;
        return point with { Y = ground + Knee };
    }
}
