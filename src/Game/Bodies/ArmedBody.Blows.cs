namespace Quellor;

// What a hit does to somebody who stays on his feet.
public sealed partial class ArmedBody
{
    /// <summary>Chest, hips and knees give way, and come back.</summary>
    public HitReact Shock { get; } = new();

    /// <summary>Lays it over the pose of the pivots. The head follows <see cref="HitReact.Head"/> when the pose is done.</summary>
    public void GiveWay()
    {
        Hips.LocalPosition += Shock.HipsOffset;
        Hips.LocalRotation = Look.Euler(Shock.HipsEuler);
        Torso.LocalRotation = Look.Euler(Shock.Torso) * Torso.LocalRotation;
    }

    /// <summary>What a hit means to this body.</summary>
    /// <param name="way">In the world.</param>
    public Blow Feel(in DamageInfo hit, Vector3 way, Health health)
    {
        var most = Math.Max(health.max, 1f);
        var blast = hit.kind == DamageKind.Explosion;
        var big = blast ? DeathRules.IsBlast(hit) : hit.kind == DamageKind.Melee || hit.amount >= Blow.BigShare * most;
        return new Blow(
            Root.InverseTransformDirection(way), hit.point == Vector3.Zero ? new Vector3(0f, 1.3f, 0f) : Root.InverseTransformPoint(hit.point),
            Maths.Clamp01(hit.amount / most / Blow.HardestShare), big, blast && !big);
    }

    /// <summary>A movement for the hit, over which the body gives way as well.</summary>
    /// <param name="scale">How much this body flinches at all.</param>
    public void Flinch(in DamageInfo hit, in Blow blow, float scale, bool leg)
    {
        var bullet = hit.kind == DamageKind.Bullet;
        var away = hit.origin == Vector3.Zero ? 99f : Vector3.Distance(hit.origin, _owner.Position);
        if (AnimHookup.ShouldStagger(DeathRules.IsBlast(hit), bullet, blow.Big, away, heavy: false, Legs.Speed) && Legs.PlayStagger()) return;
        if (blow.Big && !hit.headshot && !leg) Legs.PlayHitReaction(blow.Travel, (0.55f + 0.45f * blow.Severity) * scale);
        else if (AnimHookup.SmallFlinch(bullet, blow.Big, hit.headshot, leg, blow.Singes)) Legs.PlayHitReaction(blow.Travel, scale * AnimHookup.FlinchWeight(blow.Severity), big: false);
    }
}

/// <summary>What a hit means to whoever takes it.</summary>
/// <param name="Travel">Its way, and below where it struck, both as the body stands.</param>
/// <param name="Severity">0 to 1.</param>
/// <param name="Big">It makes the whole body lurch.</param>
/// <param name="Singes">A blast too weak to throw anybody.</param>
public readonly record struct Blow(Vector3 Travel, Vector3 Point, float Severity, bool Big, bool Singes)
{
    /// <summary>Share of the health from which a bullet shakes the whole body, and from which a hit counts as the hardest.</summary>
    public const float BigShare = 0.34f, HardestShare = 0.4f;
}
