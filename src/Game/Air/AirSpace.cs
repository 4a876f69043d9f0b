namespace Quellor;

/// <summary>The air over a map: how high one must fly over it, and where one comes in.</summary>
public static class AirSpace
{
    /// <summary>Metres that aircraft keep above whatever stands below them.</summary>
    public const float Clearance = 8f;

    private const float LooksFrom = 90f, LooksDown = 120f, EntryHeight = 32f, EntryFan = 25f, EntryClear = 20f;

    /// <summary>Metres around it that a rotor needs: a chimney is no wider than a wall.</summary>
    private const float Width = 5f;

    /// <summary>Metres that aircraft keep above the slopes around a map, where firs stand, and for each metre behind its edge until they are so high.</summary>
    private const float OverFirs = 14f, RisesBy = 0.5f;

    private const int LiftSteps = 20;

    /// <summary>The lowest height at which one may be over this place.</summary>
    public static float LowestOver(Vector3 place, float clearance = Clearance) =>
        (Physics.SphereCast(place with { Y = PlayArea.GroundY + LooksFrom }, Width, -Vector3.UnitY, LooksDown, Combatant.ShownMask, out var top) ? top.Point.Y : PlayArea.GroundY) + clearance;

    /// <summary>The same over the slopes around the map; far below everything where there are none.</summary>
    public static float LowestOverSlopes(Vector3 place) => PlayArea.SlopeAt(place) + Math.Min(OverFirs, RisesBy * Maths.FlatDistance(place, Within(place)));

    /// <summary>Metres by which the far end of a way must be higher for it to lead over the slopes around the map.</summary>
    /// <param name="way">Places on it, from 0 over the map to 1, and the share of those metres by which each would be higher.</param>
    public static float Lift(Func<float, (Vector3 Place, float Share)> way)
    {
        var lift = 0f;
        for (var i = 1; i <= LiftSteps; i++)
            if (way(i / (float)LiftSteps) is var (place, share)) lift = Math.Max(lift, (LowestOverSlopes(place) - place.Y) / share);
        return lift;
    }

    public static Vector3 Within(Vector3 place)
    {
        var centre = PlayArea.Centre;
        return new Vector3(
            Math.Clamp(place.X, centre.X - PlayArea.HalfX, centre.X + PlayArea.HalfX), place.Y, Math.Clamp(place.Z, centre.Z - PlayArea.HalfZ, centre.Z + PlayArea.HalfZ));
    }

    /// <summary>Players have set something up on this ground, or something that they have called stands there or comes down there.</summary>
    public static bool IsTaken(Vector3 ground, float radius) =>
        SentryView.Crowded(ground, radius) || CarePackage.Crowded(ground, radius) || RopeTransport.Crowded(ground) || ExtractionHelicopter.Needs(ground, radius);

    /// <summary>Where an aircraft appears that comes from behind a gate.</summary>
    public static (Vector3 Place, Quaternion Facing) Entry(Vector3 gate)
    {
        var centre = PlayArea.Centre;
        var way = (gate - centre).Flat();
        way = way.LengthSquared() < 1f ? Look.Yaw(Dice.Rules.Range(0f, 360f)).Forward() : Vector3.Transform(way.Direction(), Look.Yaw(Dice.Rules.Range(-EntryFan, EntryFan)));
        var place = (centre + way * PlayArea.EntryRadius) with { Y = PlayArea.GroundY + EntryHeight };
        place.Y = Math.Max(place.Y, LowestOverSlopes(place));
        // There is no time to rise over what stands right there.
        for (var ahead = 0f; ahead <= EntryClear; ahead += Width) place.Y = Math.Max(place.Y, LowestOver(place - way * ahead));
        return (place, Look.Along(-way));
    }

    /// <summary>A sentry's view of somebody on the ground: his chest or his head.</summary>
    public static bool Sees(Vector3 from, Combatant body) => Combatant.CanSee(from, body.ChestPoint) || Combatant.CanSee(from, body.EyePoint);
}
