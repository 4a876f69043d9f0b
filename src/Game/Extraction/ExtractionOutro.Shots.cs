/*
 * Works out the camera's pose for each frame of the last film. Direct asks Compose for a place, a
 * point to look at and a field of view, then blends them into the last pose during the run or
 * takes them whole. Compose works in the cabin's space for shots at the door and in the world for
 * the others. The shoulder side, the lift-off side and the departure place are remembered between
 * frames, so Prepare has to clear them before a film.
 */
namespace Quellor;

// Where the camera stands in each shot. The cabin's own space is used for all that happens in its door.
public sealed partial class ExtractionOutro
{
    private const float Behind = 4.8f, Shoulder = 1.2f, ShoulderRate = 3f;

    /// <summary>Metres that the camera goes up for what lies about on the ground behind the runners.</summary>
    private const float OverStock = 0.6f;

    /// <summary>Metres beside the helicopter in which the camera finds its place as it lifts off.</summary>
    private const float LiftRoom = 17f;

    /// <summary>Share of its distance by which the helicopter then stands further left.</summary>
    private const float ReportShift = 0.22f;

    /// <summary>
    /// Which shoulder is wanted, 1 or -1, and the signed metres the camera has reached on its way
    /// there.
    /// </summary>
    private float _side = 1f, _aside;
    private (Vector3 Way, float Distance)? _lift;
    private Vector3? _far;

    private Vector3 Right => Vector3.Cross(Vector3.UnitY, _story.Heading);

    private float Sign => _story.Cast.DoorSign;

    private void Prepare() => (_side, _aside, _lift, _far) = (1f, Shoulder, null, null);

    /// <summary>Within the run the camera follows gently; every later shot is a cut.</summary>
    private CinematicMoments.Pose Direct(Transform? craft)
    {
        var shot = OutroTimeline.ShotAt(_time);
        var (place, look, fov) = Compose(shot, craft);
        // A factor of 1 takes the new pose whole, which makes the cut; Run's first frame gets it
        // too when another shot came before.
        var (turns, moves) = shot == OutroTimeline.Shot.Run && _lastShot == shot ? (Maths.Approach(6f, Step), Maths.Approach(5f, Step)) : (1f, 1f);
        _lastShot = shot;
        (_look, _place) = (Vector3.Lerp(_look, look, turns), Vector3.Lerp(_place, place, moves));
        // Within 0.1 m of its target the camera has no usable direction, so it keeps its rotation.
        return new CinematicMoments.Pose(_place, Vector3.DistanceSquared(_look, _place) > 0.01f ? Look.Along(_look - _place) : _camera!.Transform.Rotation, fov);
    }

    private (Vector3 Place, Vector3 Look, float Fov) Compose(OutroTimeline.Shot shot, Transform? craft)
    {
        // The run needs only the zone and the cast; any other shot looks at a point 30 m above the
        // zone instead.
        if (!craft.Exists()) return shot == OutroTimeline.Shot.Run ? Follow() : Depart(_story.Zone + Vector3.UnitY * 30f);
        var (sill, floor, door) = (Sign, ExtractionCast.FloorY, ExtractionCast.DoorZ);
        switch (shot)
        {
            case OutroTimeline.Shot.Run:
                return Follow();
            case OutroTimeline.Shot.Aboard:
                return Cabin(new(sill * (4.3f - 0.25f * (_time - OutroTimeline.BoardAt)), floor + 1.3f, door + 1.9f), new(sill * 0.75f, floor + 0.6f, door), 42f);
            case OutroTimeline.Shot.Lift:
                return Rise(craft.Position);
            case OutroTimeline.Shot.Door:
                var since = _time - OutroTimeline.DoorShot;
                return Cabin(new(sill * (5.2f + 0.2f * since), floor + 2.1f, door - 1.2f + 0.35f * since), new(sill * 0.7f, floor + 0.6f, door), 42f);
            // With no living lead this case fails and Depart takes over, which also fixes the
            // place used for the departure.
            case OutroTimeline.Shot.Face when _story.Cast.LeadHead is { } head:
                var near = _time - OutroTimeline.FaceShot;
                return (head.Position + craft.Right * (sill * (1.75f - 0.14f * near)) + craft.Forward * (0.9f - 0.05f * near) - Vector3.UnitY * 0.12f, head.Position + Vector3.UnitY * 0.02f, 29f);
            default:
                return Depart(craft.Position);
        }

        (Vector3, Vector3, float) Cabin(Vector3 at, Vector3 look, float fov) => (craft.TransformPoint(at), craft.TransformPoint(look), fov);
    }

    /// <summary>Over the shoulders of the runners, on the side where there is room.</summary>
    private (Vector3, Vector3, float) Follow()
    {
        var door = _story.Zone + _story.Heading * ExtractionCast.DoorZ;
        if (!_story.Cast.Runners(out var middle, out var way, out var rear))
            return (_story.Zone - _story.Heading * 2.4f + Right * (Sign * 10f) + Vector3.UnitY * 0.6f, door + Right * (Sign * 3f) + Vector3.UnitY, 46f);
        // Within half a metre of the door the direction to it is worthless, so the first runner's
        // own way counts.
        var ahead = (door - middle).Flat().LengthSquared() > 0.25f ? (door - middle).Flat().Direction() : way;
        var (aside, back) = (Vector3.Cross(Vector3.UnitY, ahead), rear + Behind);
        var behind = middle - ahead * back + Vector3.UnitY * 1.1f;
        var (blocked, other) = (Taken(behind + aside * (_side * Shoulder)), Taken(behind - aside * (_side * Shoulder)));
        if (blocked && !other) _side = -_side;
        // With both sides taken it moves in behind the middle. A change of shoulder covers 2.4 m
        // at 3 m a second, so 0.8 s.
        _aside = Maths.MoveTowards(_aside, blocked && other ? 0f : _side * Shoulder, ShoulderRate * Step);
        var chest = middle + Vector3.UnitY * 1.2f;
        var want = middle - ahead * back + aside * _aside + Vector3.UnitY * (1.15f + 0.035f * MathF.Sin(9f * _time));
        var place = CinematicMoments.Clear(chest, want);
        if (Vector3.Distance(place, want) > 0.5f)
        {
            var over = CinematicMoments.Clear(chest + Vector3.UnitY * OverStock, want + Vector3.UnitY * OverStock);
            // The higher line wins only if it leaves the camera over half a metre further from the
            // runners.
            if (Vector3.Distance(over, chest) > Vector3.Distance(place, chest) + 0.5f) place = over;
        }

        // Each try goes 30% of the way to the chest, so after four about a quarter of the distance
        // is left.
        for (var i = 0; i < 4 && (BoxedIn(place) || Physics.CheckSphere(place, 0.3f, Combatant.EnvMask)); i++) place = Vector3.Lerp(place, chest, 0.3f);
        var eye = middle + Vector3.UnitY * 1.15f;
        return (place, Vector3.Lerp(eye, door + Vector3.UnitY * 0.4f, 0.3f) + Vector3.UnitY * (1.5f * Maths.SmoothStep(0f, 1f, (_time - 2.4f) / 1.8f)), 54f);

        static bool Taken(Vector3 at) => Physics.CheckSphere(at, 1f, Combatant.EnvMask);
    }

    /// <summary>Beside the helicopter as it lifts off, where its door is seen if there is room.</summary>
    private (Vector3, Vector3, float) Rise(Vector3 craft)
    {
        // Chosen once and kept, or the camera could jump to another side in the middle of the
        // shot.
        var (way, distance) = _lift ??= OpenSide();
        distance += 1.2f * Math.Max(0f, _time - OutroTimeline.LiftAt);
        var want = craft + way * distance;
        // The camera rises 0.72 m for each metre of the helicopter's climb: at 10 m up it stands 9
        // m above the zone.
        want.Y = _story.Zone.Y + 1.8f + 0.72f * Math.Max(0f, craft.Y - _story.Zone.Y);
        return (CinematicMoments.Clear(craft, want), craft, 44f);
    }

    private (Vector3, float) OpenSide()
    {
        var aside = Right * Sign;
        var (best, most, room) = (aside, float.MinValue, 14f);
        for (var i = 0; i < 16; i++)
        {
            var way = Vector3.Transform(aside, Look.Yaw(22.5f * i));
            // More than the camera needs is no better, least of all behind the tail.
            var free = LiftRoom;
            // The camera climbs during the shot, so the tightest of four heights decides how much
            // room a direction has.
            foreach (var height in (ReadOnlySpan<float>)[3f, 9f, 16f, 24f])
                if (Physics.SphereCast(_story.Zone + Vector3.UnitY * height, 1f, way, LiftRoom, Combatant.EnvMask, out var hit)) free = Math.Min(free, hit.Distance);
            // The door's side earns 3 and a view from abeam 4. Straight out of the door with 11 m
            // free makes 18 and beats a clear view from behind with 17. On a tie the earlier
            // direction stays, and the door's comes first.
            var score = free + (Vector3.Dot(way, aside) > 0.3f ? 3f : 0f) + (MathF.Abs(Vector3.Dot(way, _story.Heading)) < 0.5f ? 4f : 0f);
            if (score > most) (best, most, room) = (way, score, Math.Clamp(free - 1f, 8f, LiftRoom - 1f));
        }

        return (best, room);
    }

    /// <summary>It leaves, and the camera stays.</summary>
    private (Vector3, Vector3, float) Depart(Vector3 craft)
    {
        // Fixed on the first call, so the helicopter shrinks into the distance instead of being
        // followed.
        var from = _far ??= CinematicMoments.Clear(craft, craft - _story.Heading * 30f + Right * 6f - Vector3.UnitY * 2.5f);
        // The report comes up on the right.
        var aside = _releasedAt < 0f ? 0f : ReportShift * Vector3.Distance(craft, from) * Maths.SmoothStep(0f, 1f, (_time - _releasedAt) / 1.2f);
        return (from + _story.Heading * (2f * Math.Max(0f, _time - OutroTimeline.DepartureShot)), craft + Vector3.UnitY * 4.8f + _story.Heading * 8f + Right * aside, 34f);
    }

    private static bool BoxedIn(Vector3 place)
    {
        // Up, down and two groups of opposite walls give at most 4. A corner touching +X and +Z
        // counts once, so floor, ceiling and one wall are enough, while open ground gives 1.
        return Count(Vector3.UnitY) + Count(-Vector3.UnitY) + Math.Max(Count(Vector3.UnitX), Count(Vector3.UnitZ)) + Math.Max(Count(-Vector3.UnitX), Count(-Vector3.UnitZ)) >= 3;

        int Count(Vector3 way) => Physics.Ray(place, way, 1.2f, Combatant.EnvMask, out _) ? 1 : 0;
    }
}
