namespace Quellor;

/// <summary>
/// Bullets go through thin walls. How thick a thing may be follows from what it is called; how thick it is, from a ray cast back from beyond it.
/// </summary>
public static class BulletPenetration
{
    /// <summary>Metres behind a wall at which the bullet is picked up again.</summary>
    internal const float Gap = 0.01f;

    /// <summary>Rounds of the enemy lose more.</summary>
    private const float EnemyScale = 0.75f;

    private const int MostCached = 4096;

    private static readonly Dictionary<int, float> Known = new(256);
    private static readonly Collider[] Around = new Collider[8];

    /// <summary>Share of the damage that is left behind a wall; 0 for guns that go through nothing.</summary>
    public static float Factor(WeaponData? data, Team team)
    {
        if (!data.Exists() || data.pellets > 1) return 0f;
        var share = data.weaponClass switch
        {
            WeaponClass.Rifle or WeaponClass.Marksman or WeaponClass.LMG => 0.6f,
            WeaponClass.Sidearm or WeaponClass.SMG => 0.35f,
            _ => 0f,
        };
        return team == Team.Enemies ? share * EnemyScale : share;
    }

    /// <summary>Metres of this thing that a bullet can pass; 0 for none.</summary>
    public static float MaxThickness(Collider? collider)
    {
        if (!collider.Exists()) return 0f;
        if (Known.TryGetValue(collider.Id, out var known)) return known;
        if (Known.Count > MostCached) Known.Clear();
        return Known[collider.Id] = PenetrationNames.Classify(collider);
    }

    /// <summary>Tries to pass what was hit. Bodies and loose things always stop a bullet.</summary>
    internal static bool Through(WeaponData data, Team team, SceneObject? owner, Vector3 direction, in RayHit hit, out Passage passage)
    {
        passage = default;
        if (Factor(data, team) <= 0f || MaxThickness(hit.Collider) is not (> 0f and var most)) return false;
        if (hit.Collider.Body is { Kinematic: false } || Hitbox.Resolve(hit.Collider, out _, out _) is not null) return false;

        var beyond = most + 0.02f;
        if (!hit.Collider.Ray(hit.Point + direction * beyond, -direction, beyond, out var exit)) return false;
        var thickness = beyond - exit.Distance;
        var behindIt = exit.Point + direction * Gap;
        if (thickness < 0f || thickness > most || IsInside(hit.Collider, behindIt, direction) || StandsAgainst(hit.Collider, behindIt)) return false;

        var rest = data.range - hit.Distance - thickness - Gap;
        var behind = default(RayHit);
        var hitsBehind = rest > 0.05f && Ballistics.Trace(behindIt, direction, rest, owner, team, out behind);
        passage = new Passage(thickness, exit.Point, exit.Normal, hitsBehind, behind);
        return true;
    }

    /// <summary>Some things are built of pieces that reach into one another: whoever leaves a drawer is still inside its counter.</summary>
    private static bool IsInside(Collider thing, Vector3 place, Vector3 direction)
    {
        var reach = thing.Bounds.Size.Length();
        if (thing.Ray(place, direction, reach, out var next)) reach = next.Distance;
        return thing.Ray(place + direction * reach, -direction, reach, out _);
    }

    /// <summary>A wall that it touches, or the ground it stands on, begins right there. A ray from inside that would pass all of it.</summary>
    private static bool StandsAgainst(Collider thing, Vector3 place)
    {
        var count = Physics.OverlapSphere(place, 0.001f, Ballistics.ShotMask, Around);
        for (var i = 0; i < count; i++)
            if (Around[i] != thing && Hitbox.Resolve(Around[i], out _, out _) is null && !ThrowGlass.IsWindow(Around[i])) return true;
        return false;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Known.Clear();

    /// <summary>A wall that a bullet has passed, and what it met behind it.</summary>
    internal readonly record struct Passage(float Thickness, Vector3 ExitPoint, Vector3 ExitNormal, bool HitsBehind, RayHit Behind);
}
