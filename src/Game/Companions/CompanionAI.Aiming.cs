/*
 * Runs the companion's eyes and gun. AimAndFire asks LookPoint for a place, Turn swings
 * _aimDirection towards it at a limited rate, and then either TryShoot, ShootMine or the release
 * of the trigger follows. His misses come from the place itself: WithError shifts it before he
 * turns, while _cleanAim keeps the true one. The error shrinks with the time since _acquired.
 */
namespace Quellor;

// Where he looks. His aim is off at first, and settles while he keeps somebody in his sights.
public sealed partial class CompanionAI
{
    // Metres at the target: always, for each metre of distance, and for each metre beyond the easy ones.
    private const float ErrorBase = 0.2f, ErrorPerMetre = 0.012f, EasyWithin = 25f, ErrorFarPerMetre = 0.1f;

    private const float SettleTime = 1.2f, SettledError = 0.3f;
    private const float MaxTurn = 540f, LeastTurn = 90f;

    private Vector3 _aimDirection = Vector3.UnitZ;

    /// <summary>What he aims at, without his errors.</summary>
    private Vector3 _cleanAim;

    private float _noiseSeed, _adsBlend, _recoilPitch, _recoilYaw;
    private float _glanceUntil = -99f;
    private Vector3 _glanceWay;

    private void AimAndFire(float delta)
    {
        var eye = Eye;
        var engages = _target is { visible: true } target && target.body.Exists() && !target.enemy.IsDead && !_reviving && !_mineComesFirst;
        var look = LookPoint(eye, engages);
        var wanted = (look - eye).Direction();
        // A place right at his eye gives no direction, so he keeps looking the way his body faces.
        if (wanted == Vector3.Zero) wanted = Transform.Forward;
        Turn(wanted, engages, delta);

        var shoulders = engages && !_sprints;
        // The floor of 0.05 s keeps the division sound for a gun with no aiming time; with no gun
        // it takes 0.2 s.
        _adsBlend = Maths.MoveTowards(_adsBlend, shoulders ? 1f : 0f, delta / Math.Max(0.05f, Current?.AdsTime ?? 0.2f));
        var justFired = Clock.Time - _lastShotTime < 0.2f;
        // For 0.2 s after a shot, pitch and yaw both recover at a quarter of their usual speed.
        _recoilPitch = Maths.MoveTowards(_recoilPitch, 0f, (justFired ? 2.5f : 10f) * delta);
        _recoilYaw = Maths.MoveTowards(_recoilYaw, 0f, (justFired ? 2f : 8f) * delta);
        if (engages) TryShoot(eye, wanted);
        else if (_mine.Live() is { } mine) ShootMine(eye, mine);
        else if (Current is { } gun)
        {
            gun.ReleaseTrigger();
            gun.CancelBurst();
        }
    }

    private void Turn(Vector3 wanted, bool engages, float delta)
    {
        var angle = Look.Angle(_aimDirection, wanted);
        // Degrees per second, growing with the angle up to 45: at 22.5 degrees it is 90 + 450 *
        // 0.5 = 315. Small corrections are therefore slow, large swings fast.
        var rate = LeastTurn + (MaxTurn - LeastTurn) * Maths.Clamp01(angle / 45f);
        // Whoever has just appeared has to be understood first.
        if (engages && Clock.Time < (_reactsAt + _acquired) / 2f) rate /= 4f;
        _aimDirection = angle <= rate * delta ? wanted : Look.RotateTowards(Look.Along(_aimDirection), Look.Along(wanted), rate * delta).Forward();
        // The body follows only the level part. An aim straight up or down has none, and leaves
        // the rotation as it is.
        if (_aimDirection.Flat().LengthSquared() > 0.0001f) Transform.Rotation = Look.Along(_aimDirection.Flat());
    }

    /// <summary>
    /// The order is the priority: the first case that applies hides those below it.
    /// </summary>
    private Vector3 LookPoint(Vector3 eye, bool engages)
    {
        if (_reviving && _wounded.Exists()) return _wounded.Transform.Position + Vector3.UnitY * 0.3f;
        if (engages)
        {
            _cleanAim = AimPoint(_target!);
            return WithError(eye, _cleanAim);
        }

        if (_mine.Live() is { } mine) return mine.AimPoint;
        foreach (var kit in _kits)
            if (kit.LooksAt is { } busyWith) return busyWith;
        // Whoever has just ducked or fallen is his target until he thinks again.
        if ((_target ?? _looksFor) is { } lost) return lost.lastKnown + Vector3.UnitY * 1.3f;
        if (Clock.Time < _glanceUntil) return eye + _glanceWay * 10f;
        if (Clock.Time - _leaderShotTime < 1.5f && HasLeader && _visible == 0) return eye + _leaderShotWay * 15f;
        var way = Walk.Velocity.Flat();
        var speed = way.Length();
        if (speed > 3.8f) return eye + way / speed * 10f;
        // Nothing to see: he looks about.
        var watch = speed > 1f ? (way / speed + _watchWay).Direction() : _watchWay;
        if (watch.LengthSquared() < 0.01f) watch = Transform.Forward;
        // Sways 35 degrees to either side, there and back in about 14 seconds, with his eyes
        // slightly lowered.
        return eye + Vector3.Transform(watch, Look.Yaw(MathF.Sin(Clock.Time * 0.45f + _noiseSeed) * 35f)) * 10f - Vector3.UnitY * 0.4f;
    }

    /// <summary>
    /// Needs a _target, which holds because LookPoint calls it only while he engages.
    /// </summary>
    private Vector3 WithError(Vector3 eye, Vector3 aim)
    {
        var way = aim - eye;
        var distance = way.Length();
        var settled = Maths.Clamp01((Clock.Time - _acquired) / SettleTime);
        // Metres: at 35 m it is 0.2 + 0.42 + 1 = 1.62, before the factors below.
        var error = ErrorBase + distance * ErrorPerMetre + Math.Max(0f, distance - EasyWithin) * ErrorFarPerMetre;
        error *= 1f + 0.15f * Walk.Velocity.Length() + 0.12f * _target!.body.Velocity.Length() + 0.8f * _suppression;
        // The first factor falls from 1 to 0.3 over SettleTime; after 0.6 s it is 0.65.
        error *= (1f + (SettledError - 1f) * settled) * Math.Max(Def.aimError, 0.05f) / PrestigeHooks.TeamScale(this);
        var right = RightOf(way);
        var up = Vector3.Cross(way.Direction(), right);
        var (aside, above) = (2f * Noise.At(Clock.Time * 0.9f, _noiseSeed) - 1f, 2f * Noise.At(_noiseSeed + 7.3f, Clock.Time * 0.9f) - 1f);
        return aim + _flinch + right * (error * aside) + up * (error * above * 0.7f);
    }

    /// <summary>
    /// Straight up or down the cross product is zero, so his own right serves instead.
    /// </summary>
    private Vector3 RightOf(Vector3 way) => Vector3.Cross(Vector3.UnitY, way).Direction(Transform.Right);
}
