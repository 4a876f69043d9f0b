namespace Quellor;

/// <summary>How the dead are thrown by what killed them.</summary>
public static class DeathRagdoll
{
    /// <summary>Seconds after its last hit in which a death is known to come from it.</summary>
    private const float Fresh = 0.5f;

    /// <summary>The hit that killed somebody.</summary>
    /// <param name="Known">False when nobody can say any more; then only <paramref name="Way"/> means something.</param>
    /// <param name="Way">In which the body falls, of length 1.</param>
    public readonly record struct Hit(bool Known, Vector3 Way, DamageInfo Damage = default)
    {
        public bool IsHeadshot => Known && Damage.headshot;

        public bool IsBlast => Known && DeathRules.IsBlast(Damage);
    }

    /// <summary>Whoever is down lies still once the run is lost.</summary>
    public static bool LimpNow(Health? health) => health.Live() is { } body && (body.IsDead || (body.IsDowned && RunEndRules.RunLostNow));

    /// <param name="otherwise">The way it falls when the damage says nothing of it.</param>
    public static Hit Read(in DamageInfo damage, Health health, Vector3 otherwise)
    {
        if (damage.amount <= 0f || Clock.Time - health.LastDamageTime >= Fresh) return new Hit(false, otherwise);
        var way = DeathRules.Direction(damage);
        return new Hit(true, way == Vector3.Zero ? otherwise : way, damage);
    }

    /// <summary>Off his feet: along the shot, or folded up against it after one in the head.</summary>
    /// <param name="chest">Where an unknown hit strikes.</param>
    /// <param name="blastShare">How far a blast throws this body.</param>
    public static void Throw(Ragdoll fallen, in Hit hit, Vector3 chest, float blastShare = 1f)
    {
        if (hit.IsBlast)
        {
            fallen.Buckle(0.5f);
            Blast(fallen, hit, chest, blastShare);
            return;
        }

        var onFace = hit.IsHeadshot ? 0f : fallen.FallsOnFace(hit.Way);
        fallen.Buckle(1f - 0.8f * onFace);
        fallen.Sprawl(onFace);
        fallen.Hit(Point(hit, chest), hit.Way, hit.Known ? DeathRules.Impulse(hit.Damage) : 25f, hit.IsHeadshot);
        if (hit.IsHeadshot) fallen.Crumple(-hit.Way, 1f);
    }

    /// <summary>Somebody who lay already only slumps.</summary>
    public static void Slump(Ragdoll fallen, in Hit hit, Vector3 chest)
    {
        if (hit.IsBlast) Blast(fallen, hit, chest, 0.7f);
        else if (hit.Known) fallen.Hit(Point(hit, chest), hit.Way, 0.5f * DeathRules.Impulse(hit.Damage), hit.IsHeadshot);
        // To a side that all peers agree on.
        else fallen.Settle(((int)MathF.Floor(chest.X / 2f) + (int)MathF.Floor(chest.Z / 2f)) % 2 != 0 ? -1f : 1f);
    }

    private static void Blast(Ragdoll fallen, in Hit hit, Vector3 chest, float share) =>
        fallen.Blast(DeathRules.BlastCenter(hit.Damage, chest - Vector3.UnitY, hit.Way), share * Maths.Clamp01(hit.Damage.amount / 100f));

    private static Vector3 Point(in Hit hit, Vector3 chest) => hit.Known && hit.Damage.point != Vector3.Zero ? hit.Damage.point : chest;
}
