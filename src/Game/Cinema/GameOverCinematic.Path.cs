namespace Quellor;

// The camera's way: a fall, a rise past the body, and a slow drift from picture to picture.
public sealed partial class GameOverCinematic
{
    private const float MiddleAt = 0.38f;

    /// <summary>Metres that the camera rises on its way to another picture.</summary>
    private const float Lift = 0.35f;

    /// <summary>Metres that the camera looks away from the body towards a squad mate.</summary>
    private const float MostAside = 0.5f;

    /// <summary>The picture that fits the sections of the report that are up.</summary>
    private Frame Settled()
    {
        var frame = _hero;
        if (_sectionAt[1] >= 0f) frame = Frame.Lerp(frame, _field, Moved(1));
        if (_sectionAt[2] < 0f) return frame;
        var close = _close;
        if (_mate.Exists())
        {
            // The fallen stays in the picture, however far away the other stands.
            var towards = 0.4f * (_mateLook - _focus);
            if (towards.Length() > MostAside) towards = towards.Direction() * MostAside;
            close = close with { Radius = _indoors || _static ? close.Radius : Math.Max(close.Radius, 3.6f), Fov = close.Fov + 6f, Look = _focus + towards, Far = 7f };
        }

        return Frame.Lerp(frame, close, Moved(2));
    }

    private float Moved(int section) => Maths.Smoother((_time - _sectionAt[section]) / MoveTime);

    private Vector3 PosePos(in Frame frame, float time)
    {
        var drifting = Math.Max(time - CraneEnd, 0f);
        // Between two pictures it keeps to the way that was found free.
        var (lift, drift) = (0f, frame.Room * Maths.Rise(0f, 3f, drifting));
        for (var i = 1; i < _sectionAt.Length; i++)
        {
            if (_sectionAt[i] < 0f) continue;
            var between = MathF.Sin(MathF.PI * Maths.Clamp01((time - _sectionAt[i]) / MoveTime));
            (lift, drift) = (lift + _lift * between, drift * (1f - between * between));
        }

        return PlaceAt(InArc(frame.Yaw + MathF.Sin(0.11f * drifting) * drift, 1f), frame.Radius, frame.Height + (_indoors ? Math.Min(lift, Math.Max(0f, _ceiling - UnderRoof - frame.Height)) : lift));
    }

    private CinematicMoments.Pose PoseOf(in Frame frame, float aspect)
    {
        var at = PosePos(frame, _time);
        return new CinematicMoments.Pose(at, Framed(Look.Along(frame.Look + _slid - at), frame.Fov, aspect, frame.X, frame.Y) * Drift(_time - CraneEnd), frame.Fov);
    }

    /// <summary>Turns a view so that what it looks straight at stands elsewhere in the picture.</summary>
    private static Quaternion Framed(Quaternion aim, float fov, float aspect, float x, float y)
    {
        var half = MathF.Tan(fov * 0.5f * Maths.DegreesToRadians);
        return aim * Look.Euler(MathF.Atan((2f * y - 1f) * half) * Maths.RadiansToDegrees, -MathF.Atan((2f * x - 1f) * half * aspect) * Maths.RadiansToDegrees);
    }

    /// <summary>As if somebody held the camera; less for those who don't like it to move.</summary>
    private Quaternion Drift(float since)
    {
        var size = Maths.Rise(0f, 2.5f, since) * Math.Max(0.25f, Math.Max(GameSettings.CameraShake, GameSettings.HeadBob));
        return size <= 0f ? Quaternion.Identity
            : Look.Euler((Noise.At(0.09f * _time, 5.5f) - 0.5f) * 1.1f * size, (Noise.At(0.06f * _time, 9.2f) - 0.5f) * 1.6f * size, (Noise.At(0.05f * _time, 2.4f) - 0.5f) * 0.5f * size);
    }

    private CinematicMoments.Pose Crane(float time, float aspect)
    {
        var from = _s.From;
        var fall = _s.FromEyes ? 1f - MathF.Pow(1f - Maths.Clamp01(time / FallEnd), 3f) : 0f;
        var tilted = from.Rotation * Look.Euler(9f * fall, 0f, Maths.DeltaAngle(0f, _arcCentre) >= 0f ? 15f * fall : -15f * fall);
        var fov = from.Fov - 7f * fall;
        if (time <= CraneStart) return new CinematicMoments.Pose(from.Position - Vector3.UnitY * (0.32f * fall), tilted, fov);

        var part = Maths.Smoother((time - CraneStart) / (CraneEnd - CraneStart));
        // The fall is nearly over by then.
        var start = from.Position - Vector3.UnitY * (_s.FromEyes ? 0.32f * 0.984375f : 0f);
        var end = PosePos(_hero, CraneEnd);
        var side = (end - _body).Flat().Direction(-Vector3.UnitZ);
        var middle = CinematicMoments.Clear(_focus, _body + 1.3f * side + Vector3.UnitY * Math.Max(1.2f, _indoors ? Math.Min(_ceiling - 0.5f, 2.8f) : 3.3f));
        var second = part >= MiddleAt;
        var share = second ? (part - MiddleAt) / (1f - MiddleAt) : part / MiddleAt;
        var at = second ? CatmullRom(start, middle, end, 2f * end - middle, share) : CatmullRom(2f * start - middle, start, middle, end, share);
        // Never through the ground, and never higher than where it is going.
        at.Y = Math.Max(at.Y, Math.Min(_body.Y + 0.45f + 1.95f * Maths.Rise(0f, 0.18f, part), end.Y));

        fov = second ? Maths.Lerp(52f, _hero.Fov, Maths.Rise(0f, 1f, share)) : Maths.Lerp(fov, 52f, Maths.Rise(0f, 1f, share));
        var aside = Maths.Rise(0.5f, 1f, part);
        var aim = Framed(Look.Along(_focus + _slid - at), fov, aspect, Maths.Lerp(0.5f, _hero.X, aside), Maths.Lerp(0.5f, _hero.Y, aside));
        return new CinematicMoments.Pose(at, Quaternion.Slerp(tilted, aim, Maths.Rise(0f, 0.28f, part)), fov);
    }

    private static Vector3 CatmullRom(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t) =>
        0.5f * (2f * p1 + (p2 - p0) * t + (2f * p0 - 5f * p1 + 4f * p2 - p3) * (t * t) + (-p0 + 3f * p1 - 3f * p2 + p3) * (t * t * t));
}
