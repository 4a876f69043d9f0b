namespace Quellor;

/// <summary>
/// Gun runs. It stands still in the air while its light rests on somebody, then sweeps a stream of rounds over him and past him. Who walks
/// aside in time is missed, and so is whoever gets under a roof.
/// </summary>
internal sealed class GunTurret(KiteFlight flight) : KiteArms(flight)
{
    private const float Windup = 1.5f, Sweep = 2.2f, Hover = 1.5f, Advance = 5f, MissedPauseMin = 3f, MissedPauseMax = 5f;

    /// <summary>Metres before the target at which the rounds begin to land, and behind him at which they end.</summary>
    private const float Before = 8f, Behind = 5f;

    /// <summary>How well the stream follows somebody who runs aside: share, metres at most, metres a second.</summary>
    private const float Follows = 0.9f, FollowsTo = 6f, FollowSpeed = 4.5f;

    private const float RoundsPerSecond = 20f, RoundWorth = 1.75f, HalfWidth = 1.5f, HalfLength = 1f;
    private const int MostAtOnce = 4;

    private float _left, _swept, _owed, _aside;
    private bool _firing;
    private Vector3 _start, _way, _wasAt;

    private Vector3 Side => new(_way.Z, 0f, -_way.X);

    public override bool Begin(Combatant target)
    {
        (_left, _firing) = (Windup, false);
        Flight.Aim(target.ChestPoint);
        Flight.Show(KiteSign.Winding, true);
        return true;
    }

    public override Course? Attack(float delta) => _firing ? Fire(delta) : WindUp(delta);

    private Course? WindUp(float delta)
    {
        _left -= delta;
        if (Flight.Target.Live() is not { IsActive: true } target) return Miss();
        Flight.Aim(target.ChestPoint);
        var at = Flight.Transform.Position;
        if (_left <= 0f)
        {
            if (!AirSpace.Sees(Flight.Muzzle, target)) return Miss();
            var way = (target.Transform.Position - at).Flat();
            _way = way.LengthSquared() > 0.01f ? way.Direction() : Flight.Transform.Forward.Flat().Direction();
            (_wasAt, _start) = (target.Transform.Position, target.Transform.Position - _way * Before);
            (_firing, _swept, _owed, _aside) = (true, 0f, 1f, 0f);
            Flight.Show(KiteSign.Winding, false);
            Flight.Show(KiteSign.Firing, true);
        }

        return new Course(at + Flight.Velocity.Flat() * 0.4f, Hover, target.Transform.Position - at, 1.8f);
    }

    private Course? Miss()
    {
        Flight.EndAttack(Dice.Rules.Range(MissedPauseMin, MissedPauseMax));
        return null;
    }

    private Course? Fire(float delta)
    {
        _swept += delta / Sweep;
        var aim = SweepPoint(delta);
        Flight.Aim(aim);
        _owed += delta * RoundsPerSecond;
        for (var i = 0; i < MostAtOnce && _owed >= 1f; i++, _owed--) Shoot(aim);
        if (_swept >= 1f)
        {
            Flight.EndAttack(Pause());
            return null;
        }

        var at = Flight.Transform.Position;
        return new Course(at + _way * 6f, Advance, aim - at, 1.5f);
    }

    private Vector3 SweepPoint(float delta)
    {
        if (Flight.Target.Live() is { } target)
        {
            var ran = Vector3.Dot(target.Transform.Position - _wasAt, Side) * Follows;
            _aside = Maths.MoveTowards(_aside, Math.Clamp(ran, -FollowsTo, FollowsTo), FollowSpeed * delta);
        }

        var point = _start + _way * ((Before + Behind) * Maths.Clamp01(_swept)) + Side * _aside;
        var ground = Physics.Ray(point with { Y = _wasAt.Y + 4f }, -Vector3.UnitY, 12f, Combatant.EnvMask, out var hit) ? hit.Point.Y : _wasAt.Y;
        return point with { Y = ground + 0.9f };
    }

    private void Shoot(Vector3 aim)
    {
        if (Flight.Type.weapon.Live() is not { } gun) return;
        var muzzle = Flight.Muzzle;
        aim += Side * ((Dice.Rules.Range(-1f, 1f) + Dice.Rules.Range(-1f, 1f)) * 0.5f * HalfWidth) + _way * Dice.Rules.Range(-HalfLength, HalfLength);
        var way = aim - muzzle;
        if (way.LengthSquared() < 0.01f) return;
        Ballistics.FireShot(
            gun, muzzle, way.Direction(), Math.Abs(way.Direction().Y) > 0.9f ? Flight.Transform.Forward : Vector3.UnitY, Flight.Type.aimError / Math.Max(Flight.Craft.Scaling.accuracy, 0.2f),
            Flight.Object, Team.Enemies, muzzle, Dice.Rules.Range(int.MinValue, int.MaxValue), DamageScale * RoundWorth);
        Flight.Craft.Body.Live()?.Kick();
    }
}
