namespace Quellor;

/// <summary>What a hit does to whoever it kills: how hard it throws him, from where, and whether he takes a few more steps.</summary>
internal static class DeathRules
{
    /// <summary>A blast that is worth less only singes.</summary>
    private const float LeastBlast = 20f;

    /// <summary>Hits that throw the body at once.</summary>
    private const float StrongHit = 60f;

    private const int StumblePercent = 25;
    private const float StumbleFrom = 5f, StumbleTo = 25f, StumbleSpeed = 1.5f;

    public static bool IsBlast(in DamageInfo hit) =>
        hit.kind == DamageKind.Explosion && hit.amount >= LeastBlast && hit.direction.LengthSquared() > 0.0001f;

    /// <summary>The way the hit travelled, or zero when it says nothing of it.</summary>
    public static Vector3 Direction(in DamageInfo hit)
    {
        if (hit.direction.LengthSquared() >= 0.0001f) return hit.direction.Direction();
        return hit.origin == Vector3.Zero || hit.point == Vector3.Zero ? Vector3.Zero : (hit.point - hit.origin).Direction();
    }

    /// <summary>Newton seconds.</summary>
    public static float Impulse(in DamageInfo hit)
    {
        if (hit.kind == DamageKind.Melee) return 80f;
        if (hit.weapon is { weaponClass: WeaponClass.Shotgun } || hit.amount >= StrongHit) return 120f;
        return (30f + 30f * Maths.Clamp01((hit.amount - 15f) / 40f)) * (hit.headshot ? 0.5f : 1f);
    }

    /// <summary>Where a blast stood; when it doesn't say, behind whom it struck and a little below.</summary>
    public static Vector3 BlastCenter(in DamageInfo hit, Vector3 body, Vector3 fallen)
    {
        var center = hit.point == Vector3.Zero ? body + Vector3.UnitY : hit.point;
        var (way, away) = (hit.direction.Direction(), Vector3.Distance(hit.origin, center));
        // A guest is told where the thrower stands, who may be on any side of it.
        if (hit.origin != Vector3.Zero && away < 6f && Vector3.Distance(hit.origin, center - way * away) < 1f) return hit.origin;
        return center - 2f * (way == Vector3.Zero ? fallen : way) - 0.4f * Vector3.UnitY;
    }

    /// <summary>
    /// Some who are shot from a middle distance take a few steps more. The choice hangs on the enemy's number alone, so that all peers see it.
    /// </summary>
    public static bool Stumbles(in DamageInfo hit, EnemyRole role, ulong id, Vector3 body, float speed)
    {
        if (role is EnemyRole.Heavy or EnemyRole.Bastion || hit.headshot || hit.kind != DamageKind.Bullet || hit.amount >= StrongHit || speed > StumbleSpeed) return false;
        if (hit.origin != Vector3.Zero && Vector3.Distance(hit.origin.Flat(), body.Flat()) is < StumbleFrom or > StumbleTo) return false;
        var mixed = unchecked(1401181143u - 1640531535u * (uint)id);
        return (mixed >> 11) % 100 < StumblePercent;
    }
}
