namespace Quellor;

// The dead can't be hurt, but whatever flies about still moves them while they fall: the rest of a burst, the next grenade.
public sealed partial class Ragdoll
{
    /// <summary>Seconds within which a hit may be the one that killed, and for which bullets still move the body.</summary>
    private const float OwnHit = 0.05f, FeelsBullets = 0.4f;

    /// <summary>Every blast that can throw somebody passes here wherever it is seen.</summary>
    /// <param name="strength">1 for a grenade.</param>
    public static void FeelBlast(Vector3 center, float strength)
    {
        foreach (var body in Moving)
            if (Clock.Time - body._born > OwnHit && body.ChestBone.Live() is { } chest && Vector3.Distance(center, chest.Position) < BlastRadius && !Explosions.BlastBlocked(Explosions.BlastEye(center), chest.Position))
                body.Blast(center, strength);
    }

    /// <summary>Every shot passes here wherever it is seen. One pellet moves a body, whatever else of the shot goes through it.</summary>
    public static void FeelShot(WeaponData gun, Vector3 muzzle, ReadOnlySpan<Vector3> ends)
    {
        foreach (var body in Moving)
        {
            if (Clock.Time - body._born is <= OwnHit or > FeelsBullets) continue;
            foreach (var end in ends)
                if (body.Strike(gun, muzzle, end)) break;
        }
    }

    private bool Strike(WeaponData gun, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var reach = way.Length();
        if (_limbs is null || reach < 0.01f) return false;
        RayHit? first = null;
        foreach (var limb in _limbs.Colliders)
            if (limb.Exists() && limb.Ray(from, way, reach, out var hit)) (first, reach) = (hit, hit.Distance);
        if (first is not { } struck) return false;
        var head = Limb(RagdollPart.Head) is { } skull && ReferenceEquals(Nearest(struck.Point), skull);
        Hit(struck.Point, way, 0.5f * DeathRules.Impulse(new DamageInfo { weapon = gun, amount = gun.damage, headshot = head }), head);
        return true;
    }
}
