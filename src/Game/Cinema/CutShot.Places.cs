namespace Quellor;

// The places that are tried, the best first.
public readonly partial record struct CutShot
{
    private const float LensRoom = 0.3f, Nearest = 1.2f;

    /// <summary>Degrees; whoever would need more of them stands too close.</summary>
    private const float Widest = 62f;

    /// <summary>Shares of his distance up to which a wall beside him fills the picture.</summary>
    private const float WallBehind = 1.25f;

    /// <summary>From the left edge of the picture to the right one.</summary>
    private static readonly float[] Glances = [-0.9f, -0.5f, -0.1f, 0.85f];

    /// <summary>Degrees from the player's side, shares of the distance, and metres over the ground: from the higher ones one sees over what he stands behind.</summary>
    private static readonly float[] Yaws = [22f, -22f, 48f, -48f, 0f, 78f, -78f, 115f, -115f, 180f], Rings = [1f, 0.72f, 0.48f], Heights = [0.8f, 1.9f];

    /// <summary>Boots, caps and what is carried reach beyond a body: over its height, and towards the camera.</summary>
    private const float Hat = 0.2f, Stride = 0.45f;

    /// <summary>Metres over the ground.</summary>
    private const float Hanging = 0.6f;

    /// <summary>What somebody else covers who stands this near to the line of sight.</summary>
    private const float Shoulders = 0.55f;

    /// <summary>Null when there is no place from which all of him shows.</summary>
    public static CutShot? For(CutRequest request, Vector3 viewer)
    {
        var side = (viewer - request.Focus).Flat();
        side = side.Length() > 0.1f ? side.Direction() : Vector3.UnitZ;
        return request.Intel.air ? Flying(request, side) : Standing(request, side);
    }

    private static CutShot? Flying(CutRequest request, Vector3 side)
    {
        var (focus, size) = (request.Focus, request.Intel.size);
        var height = Physics.Ray(focus, -Vector3.UnitY, 120f, Combatant.EnvMask, out var below) ? 1.1f * below.Distance : 11f;
        var reach = Math.Clamp(Math.Max(2.6f * size, height), 7f, 45f);
        foreach (var ring in Rings)
            foreach (var yaw in Yaws)
            {
                var place = focus + Vector3.Transform(side, Look.Yaw(yaw)) * (reach * ring);
                place.Y = Physics.Ray(place, -Vector3.UnitY, 120f, Combatant.EnvMask, out var floor) ? floor.Point.Y + 1.6f : focus.Y - Math.Max(size, 4f);
                if (Fits(focus, place))
                    return new CutShot(place - focus, 40f, -0.5f * size, 0.5f * size, 2.1f * size, IsOpen: true) { Nose = request.Who.Exists() ? 2.1f * size * request.Who.Transform.Forward : default };
            }

        return null;
    }

    private static CutShot? Standing(CutRequest request, Vector3 side)
    {
        var (focus, size) = (request.Focus, request.Intel.size);
        // Who still hangs on a rope will stand soon.
        if (!Physics.Ray(focus, -Vector3.UnitY, 4f, Combatant.EnvMask, out var under) || (request.Who.Exists() && request.Who.Transform.Position.Y > under.Point.Y + Hanging)) return null;
        var (ground, reach) = (under.Point.Y, Math.Clamp(2.4f * size + 1.6f, 3.6f, 9f));
        var (best, most) = (default(CutShot?), -1);
        foreach (var height in Heights)
            foreach (var ring in Rings)
                foreach (var yaw in Yaws)
                {
                    var place = focus + Vector3.Transform(side, Look.Yaw(yaw)) * (reach * ring);
                    place.Y = Physics.Ray(place with { Y = focus.Y + 0.5f }, -Vector3.UnitY, 5f, Combatant.EnvMask, out var floor) ? floor.Point.Y + height : focus.Y - 0.4f;
                    var shot = new CutShot(place - focus, 44f, ground - focus.Y, ground - focus.Y + size + Hat, Stride, IsOpen: false);
                    if (!shot.HoldsHim || !Fits(focus, place) || !SeesAll(place, focus, ground, size)) continue;
                    var (open, bare, ahead) = (shot.IsAiry(focus), IsBare(place, focus, request.Who), !request.Who.Exists() || Vector3.Dot(request.Who.Transform.Forward, place - focus) > 0f);
                    var worth = (bare ? 4 : 0) + (open ? 2 : 0) + (ahead ? 1 : 0);
                    if (worth > most) (best, most) = (shot with { IsOpen = open && bare }, worth);
                    if (worth == 7) return best;
                }

        return best;
    }

    /// <summary>He has moved on since the place was chosen: it may lie in a wall now, or behind one.</summary>
    public bool StillSees(Vector3 focus) => !Physics.CheckSphere(focus + Offset, CinematicMoments.LensRoom, Combatant.EnvMask) && !Physics.Line(focus + Offset, focus, Combatant.EnvMask);

    /// <summary>Also at the end of its way.</summary>
    private bool HoldsHim => HalfNeeded((1f - Approach) * Offset) < MathF.Tan(0.5f * Widest * Maths.DegreesToRadians);

    /// <summary>Room for the lens, there and all the way to him.</summary>
    private static bool Fits(Vector3 focus, Vector3 place) => Vector3.Distance(focus, place) >= Nearest && !Physics.CheckSphere(place, LensRoom, Combatant.SolidMask)
        && !Physics.SphereCast(focus, CinematicMoments.LensRoom, place - focus, Vector3.Distance(focus, place), Combatant.SolidMask, out _);

    private static bool SeesAll(Vector3 place, Vector3 focus, float ground, float size)
    {
        foreach (var height in (ReadOnlySpan<float>)[0.12f, 0.5f, Math.Max(size - 0.15f, 1.5f)])
            if (Physics.Line(place, focus with { Y = ground + height }, Combatant.EnvMask)) return false;
        return true;
    }

    /// <summary>Neither smoke, nor another body, nor what players have set up or called is before him.</summary>
    private static bool IsBare(Vector3 place, Vector3 focus, Combatant? who)
    {
        foreach (var other in Combatant.EnemySide)
            if (other != who && IsBetween(other.ChestPoint)) return false;
        foreach (var friend in Combatant.PlayerSide)
            if (IsBetween(friend.ChestPoint)) return false;
        for (var i = 0; i < SentryView.All.Count; i++)
            if (IsBetween(SentryView.All[i].Transform.Position)) return false;
        for (var i = 0; i < CarePackage.Dropped.Count; i++)
            if (IsBetween(CarePackage.Dropped[i].Transform.Position)) return false;
        return !SignalSmoke.Veils(place, focus) && !SmokeScreen.Blocks(place, focus);

        bool IsBetween(Vector3 body)
        {
            var part = Vector3.Dot(body - place, focus - place) / (focus - place).LengthSquared();
            return part is > -0.1f and < 0.95f && (body - Vector3.Lerp(place, focus, part)).Flat().Length() < Shoulders;
        }
    }

    /// <summary>None of a few glances past him ends at a wall right there.</summary>
    private bool IsAiry(Vector3 focus)
    {
        var pose = Pose(focus, 0f, 16f / 9f, 0.64f);
        var (half, reach) = (MathF.Tan(pose.Fov * 0.5f * Maths.DegreesToRadians), WallBehind * Offset.Length());
        foreach (var aside in Glances)
            if (Physics.Ray(pose.Position, Vector3.Transform(new Vector3(aside * half * 16f / 9f, 0f, 1f), pose.Rotation), reach, Combatant.EnvMask, out _)) return false;
        return true;
    }
}
