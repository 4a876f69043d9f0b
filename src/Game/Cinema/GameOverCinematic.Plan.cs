namespace Quellor;

// Before the camera moves, it looks for room: on which circle around the body it can go, and from where there is something to see.
public sealed partial class GameOverCinematic
{
    private const int Directions = 36;

    /// <summary>Metres that the line of sight keeps from a squad mate's head.</summary>
    private const float MateRoom = 0.9f;

    /// <summary>From the left edge of the picture: where the report begins, and where the body is.</summary>
    private static float ReportFrom => GameOverPanel.FilmRoom;

    private static float AsideX => 0.55f * ReportFrom;

    /// <summary>Metres from his middle to his feet, and degrees of the widest view.</summary>
    private const float Lying = 1.05f, Widest = 72f;

    private const float Step = 360f / Directions, WayStep = 3f, LensRoom = 0.35f, PostRoom = 0.6f, HighestRoof = 40f, LowRoof = 6f, UnderRoof = 0.45f;

    /// <summary>Circles, the widest first: metres from the body, and above it.</summary>
    private static readonly (float Radius, float Height)[] OutdoorRings = [(8.5f, 6.4f), (7f, 5.2f), (5.6f, 4.1f), (4.3f, 3.1f), (3.1f, 2.3f)];
    private static readonly (float Radius, float Height)[] IndoorRings = [(3.1f, 2.3f), (2.5f, 2f), (1.9f, 1.7f)];

    private float _ceiling, _arcCentre, _arcHalf, _lift;
    private bool _indoors, _static;
    private Frame _hero, _field, _close;

    /// <summary>One picture of the body.</summary>
    /// <param name="Yaw">Degrees from the body to the camera.</param>
    /// <param name="Radius">Metres from the body, and above it.</param>
    /// <param name="X">Where the point it looks at stands in the picture, from the lower left.</param>
    /// <param name="Near">Metres behind the body from which on things blur, until which more, and how much.</param>
    /// <param name="Room">Degrees that the camera may drift to either side.</param>
    private readonly record struct Frame(float Yaw, float Radius, float Height, float Fov, float X, float Y, Vector3 Look, float Near, float Far, float Blur, float Room = 0f)
    {
        public static Frame Lerp(in Frame a, in Frame b, float part) => new(
            a.Yaw + Maths.DeltaAngle(a.Yaw, b.Yaw) * part, Maths.Lerp(a.Radius, b.Radius, part), Maths.Lerp(a.Height, b.Height, part), Maths.Lerp(a.Fov, b.Fov, part),
            Maths.Lerp(a.X, b.X, part), Maths.Lerp(a.Y, b.Y, part), Vector3.Lerp(a.Look, b.Look, part), Maths.Lerp(a.Near, b.Near, part), Maths.Lerp(a.Far, b.Far, part), Maths.Lerp(a.Blur, b.Blur, part), Maths.Lerp(a.Room, b.Room, part));
    }

    private void PlanAround(Vector3 body)
    {
        (_body, _slid) = (body, Vector3.Zero);
        _focus = _body + Vector3.UnitY * 0.5f;
        _ceiling = Physics.Ray(_focus, Vector3.UnitY, HighestRoof, Combatant.EnvMask, out var roof) ? roof.Distance : HighestRoof;
        _indoors = _ceiling < LowRoof;
        // Best is the side that the player had behind him.
        var behind = Look.YawOf(-_s.From.Rotation.Forward());
        var ring = FindArc(behind) ?? FindNook(behind);
        var height = ring.Height * (_indoors || _static ? 1f : 0.86f);
        _hero = Holding(new Frame(OpenYaw(InArc(behind, 0.55f), ring.Radius, height), ring.Radius, height, 40f, AsideX, 0.47f, _focus, 1.4f, 9f, 1f));
        // Where no other picture is found, it would rise behind whatever hangs there.
        _lift = IsOpen(PlaceAt(_hero.Yaw, _hero.Radius, _hero.Height + Lift)) ? Lift : 0f;
        _field = Holding(PlanField(ring));
        _close = Holding(PlanClose(ring));
    }

    /// <summary>The widest circle of which enough is free.</summary>
    private (float Radius, float Height)? FindArc(float behind)
    {
        _static = false;
        var least = _indoors ? 3 : 5;
        Span<bool> free = stackalloc bool[Directions];
        foreach (var (radius, wanted) in _indoors ? IndoorRings : OutdoorRings)
        {
            var height = _indoors ? Math.Min(wanted, _ceiling - UnderRoof) : wanted;
            if (height < 0.9f) continue;
            for (var i = 0; i < Directions; i++) free[i] = IsClear(PlaceAt(i * Step, radius, height));
            if (!free.Contains(false))
            {
                (_arcCentre, _arcHalf) = (behind, 180f);
                return (radius, height);
            }

            var best = float.MinValue;
            for (var from = 0; from < Directions; from++)
            {
                if (!free[from] || free[(from + Directions - 1) % Directions]) continue;
                var length = 1;
                while (free[(from + length) % Directions]) length++;
                var centre = (from + 0.5f * (length - 1)) * Step;
                var score = length - Math.Abs(Maths.DeltaAngle(behind, centre)) / 45f;
                if (length < least || score <= best) continue;
                (best, _arcCentre, _arcHalf) = (score, centre, Math.Max(0.5f * Step * (length - 1) - 8f, 0f));
            }

            if (best > float.MinValue) return (radius, height);
        }

        return null;
    }

    /// <summary>No room to go around: the best place to stand still in.</summary>
    private (float Radius, float Height) FindNook(float behind)
    {
        (_static, _arcCentre, _arcHalf) = (true, behind, 0f);
        var height = Math.Clamp(_ceiling - 0.5f, 1.2f, 3.6f);
        var best = 0.25f;
        for (var i = 0; i < Directions; i++)
            foreach (var radius in (ReadOnlySpan<float>)[1.4f, 0.9f, 0.4f])
                if (radius > best && IsClear(PlaceAt(i * Step, radius, height))) (best, _arcCentre) = (radius, i * Step);
        return (best, height);
    }

    /// <summary>Past the body towards those who won, or from high above.</summary>
    private Frame PlanField((float Radius, float Height) ring)
    {
        var (enemies, count) = (Vector3.Zero, 0);
        foreach (var enemy in Combatant.EnemySide)
            if (enemy.IsActive && Vector3.Distance(enemy.Transform.Position, _body) < EnemyReach) (enemies, count) = (enemies + enemy.Transform.Position, count + 1);
        var way = (count > 0 ? enemies / count : PlayArea.Centre) - _body;
        if (way.Flat().Length() < 2f) way = -Look.Yaw(_hero.Yaw).Forward();
        var target = (count > 0 ? enemies / count : _focus + way.Flat()) + Vector3.UnitY * 1.2f;
        var (radius, height) = (1.18f * ring.Radius, _indoors ? Math.Min(1.3f * ring.Height, _ceiling - UnderRoof) : 1.3f * ring.Height);
        var (yaw, sees, best) = (_hero.Yaw, false, float.MinValue);
        for (var i = 0; i < Directions && !_static; i++)
        {
            var turned = InArc(i * Step, 0.9f);
            var place = PlaceAt(turned, radius, height);
            if (!IsClear(place)) continue;
            var shown = !Physics.Line(place, target, Combatant.EnvMask);
            // A post beside the line of sight would fill the picture.
            var free = !Physics.SphereCast(place, PostRoom, _focus - place, Vector3.Distance(place, _focus) - 1f, Combatant.SolidMask, out _);
            var score = (free ? 2_000f : 0f) + (shown ? 1_000f : 0f) - Math.Abs(Maths.DeltaAngle(Look.YawOf(-way), turned));
            if (score > best && IsWayFree(_hero, _hero with { Yaw = turned, Radius = radius, Height = height })) (yaw, sees, best) = (turned, shown, score);
        }

        if (best == float.MinValue) (radius, height) = (_hero.Radius, _hero.Height);
        var ahead = target - _focus;
        if (ahead.Length() > 10f) ahead *= 10f / ahead.Length();
        // In a room there is only him to see.
        foreach (var part in (ReadOnlySpan<float>)[0.55f, 0.4f, 0.25f])
        {
            var past = new Frame(yaw, radius, height, 46f, AsideX, 0.5f, _focus + part * ahead, 7f, 26f, 0.7f);
            if (sees && !_indoors && Holds(past)) return past;
        }

        return new Frame(yaw, radius, height, 50f, AsideX, 0.44f, _focus + Vector3.UnitY * 0.3f, 3f, 16f, 0.7f);
    }

    /// <summary>Wide enough for all of him, beside the report.</summary>
    private Frame Holding(Frame frame)
    {
        while (!Holds(frame) && frame.Fov < Widest) frame = frame with { Fov = frame.Fov + 3f };
        return frame with { Room = RoomBeside(frame) };
    }

    /// <summary>The camera would leap to this side of whatever it drifts behind.</summary>
    private float RoomBeside(in Frame frame)
    {
        var most = _arcHalf >= 180f ? 14f : Math.Clamp(_arcHalf - Math.Abs(Maths.DeltaAngle(_arcCentre, frame.Yaw)), 0f, 12f);
        for (var aside = 1f; aside <= most; aside++)
            if (!IsOpen(PlaceAt(frame.Yaw + aside, frame.Radius, frame.Height)) || !IsOpen(PlaceAt(frame.Yaw - aside, frame.Radius, frame.Height))) return aside - 1f;
        return most;
    }

    /// <summary>Whichever way he lies.</summary>
    private bool Holds(in Frame frame)
    {
        var at = PlaceAt(frame.Yaw, frame.Radius, frame.Height);
        var turn = Framed(Look.Along(frame.Look - at), frame.Fov, 16f / 9f, frame.X, frame.Y);
        var half = MathF.Tan(frame.Fov * 0.5f * Maths.DegreesToRadians);
        for (var yaw = 0f; yaw < 360f; yaw += 45f)
        {
            var seen = Vector3.Transform(_body + Look.Yaw(yaw).Forward() * Lying - at, Quaternion.Conjugate(turn));
            var (x, y) = (0.5f + 0.5f * seen.X / (seen.Z * half * 16f / 9f), 0.5f + 0.5f * seen.Y / (seen.Z * half));
            if (seen.Z < 0.1f || x < 0.02f || x > ReportFrom || y is < 0.08f or > 0.92f) return false;
        }

        return true;
    }

    private Frame PlanClose((float Radius, float Height) ring)
    {
        var yaw = InArc(_hero.Yaw - (_arcHalf < 180f ? 0.6f * _arcHalf : 55f), 1f);
        var close = _indoors
            ? new Frame(yaw, Math.Max(0.85f * ring.Radius, 1.6f), Math.Max(0.8f * ring.Height, 1.2f), 38f, AsideX, 0.48f, _focus, 0.8f, 4f, 1.1f)
            : new Frame(yaw, Math.Max(0.5f * ring.Radius, 2.6f), Math.Max(0.42f * ring.Height, 1.5f), 34f, AsideX, 0.5f, _focus, 0.8f, 5f, 1.3f);
        foreach (var place in (ReadOnlySpan<Frame>)[close, close with { Radius = 0.8f * ring.Radius, Height = 0.7f * ring.Height }])
            if (!_static && IsClear(PlaceAt(yaw, place.Radius, place.Height)) && IsWayFree(_field, place)) return place;
        return close with { Yaw = _hero.Yaw, Radius = _hero.Radius, Height = _hero.Height };
    }

    private Vector3 PlaceAt(float yaw, float radius, float height) => _body + Look.Yaw(yaw).Forward() * radius + Vector3.UnitY * height;

    /// <summary>A camera fits there and sees the body.</summary>
    private bool IsClear(Vector3 place) =>
        !IsBehindMate(place) && !Physics.CheckSphere(place, LensRoom, Combatant.SolidMask) && IsOpen(place);

    /// <summary>Nothing stands before it, or the camera would leap to this side of that.</summary>
    private bool IsOpen(Vector3 place) => CinematicMoments.Clear(_focus, place) == place;

    /// <summary>Somebody who is still on his feet would fill the picture.</summary>
    private bool IsBehindMate(Vector3 place)
    {
        var way = place - _focus;
        foreach (var body in Combatant.PlayerSide)
        {
            if (body == _s.Focus || !body.IsTargetable) continue;
            var head = body.Transform.Position + Vector3.UnitY * 1.5f;
            var part = Maths.Clamp01(Vector3.Dot(head - _focus, way) / Math.Max(way.LengthSquared(), 0.01f));
            if (Vector3.Distance(_focus + way * part, head) < MateRoom) return true;
        }

        return false;
    }

    /// <summary>The nearest yaw of the free arc, of which only this share may be used.</summary>
    private float InArc(float yaw, float share) =>
        _arcHalf >= 180f ? yaw : _arcCentre + Math.Clamp(Maths.DeltaAngle(_arcCentre, yaw), -_arcHalf * share, _arcHalf * share);

    /// <summary>The nearest yaw of the free arc from where the body is seen.</summary>
    private float OpenYaw(float wanted, float radius, float height)
    {
        for (var aside = 0f; aside < 180f; aside += Step)
            foreach (var yaw in (ReadOnlySpan<float>)[InArc(wanted + aside, 1f), InArc(wanted - aside, 1f)])
                if (IsOpen(PlaceAt(yaw, radius, height))) return yaw;
        return wanted;
    }

    /// <summary>The camera turns the shorter way from one picture to the next, and rises a little. It would leap over what ends the free arc, and before what stands in its view.</summary>
    private bool IsWayFree(in Frame from, in Frame to)
    {
        if (_arcHalf < 180f && Math.Abs(to.Yaw - from.Yaw) >= 180f) return false;
        var steps = (int)(Math.Abs(Maths.DeltaAngle(from.Yaw, to.Yaw)) / WayStep) + 3;
        for (var i = 1; i <= steps; i++)
        {
            var at = Frame.Lerp(from, to, (float)i / steps);
            if (!IsOpen(PlaceAt(at.Yaw, at.Radius, at.Height)) || !IsOpen(PlaceAt(at.Yaw, at.Radius, at.Height + Lift))) return false;
        }

        return true;
    }
}
