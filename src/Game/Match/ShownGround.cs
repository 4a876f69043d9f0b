namespace Quellor;

/// <summary>The world as one sees it: small things lie on the steps of a stair and on drifts of snow, though whoever walks there feels what is below.</summary>
public static class ShownGround
{
    public static bool Below(Vector3 from, float reach, out RayHit ground) => Ray(from, -Vector3.UnitY, reach, out ground);

    public static bool Ray(Vector3 from, Vector3 way, float reach, out RayHit hit)
    {
        var felt = Physics.Ray(from, way, reach, Combatant.EnvMask, out hit);
        if (!StandsOut(from, way, felt ? hit.Distance : reach, out var seen)) return felt;
        hit = seen;
        return true;
    }

    /// <summary>Only what one sees and nobody feels.</summary>
    public static bool StandsOut(Vector3 from, Vector3 way, float reach, out RayHit hit) =>
        // The ball around an enemy's mine is only there for shots.
        Physics.Ray(from, way, reach, 1 << GameLayers.Planted, out hit, Triggers.Include) && hit.Collider.Object.Get<PlantedBomb>() is null;
}
