/*
 * Handles what a hit and a death do to an enemy on the host. A hit first goes to the acts, which
 * may cancel its effects, then turns attention to the attacker, unsettles the aim and, if heavy,
 * breaks off burst and melee. Death runs a fixed teardown and starts the countdown that OnUpdate
 * finishes by despawning.
 */
namespace Quellor;

// Being hit disturbs; being killed ends everything at once.
public sealed partial class EnemyAI
{
    private const float DespawnDelay = 6f;
    private const float HeavyHitShare = 0.35f;

    /// <summary>Factor that a blast at this place has on a body: shields stop some of it, and whoever is packed with explosives fears it.</summary>
    public static float BlastDamageScale(Combatant? body, Vector3 at) =>
        body.Exists() && body.Object.Get<EnemyAI>() is { } enemy ? enemy.ScaleOf(new DamageInfo { kind = DamageKind.Explosion, origin = at }) : 1f;

    /// <summary>
    /// The factors multiply, so two acts at 0.5 leave a quarter; without an archetype the base is
    /// 1.
    /// </summary>
    private float ScaleOf(in DamageInfo hit)
    {
        var scale = Archetype?.damageTaken ?? 1f;
        foreach (var act in _acts) scale *= act.HitScale(hit);
        return scale;
    }

    private void OnServerDamaged(DamageInfo hit)
    {
        foreach (var act in _acts)
            if (act.Survives(hit)) return;
        if (!SeesTarget && hit.attacker.Exists() && hit.attacker.Get<Combatant>() is { IsActive: true } attacker)
        {
            var at = attacker.Transform.Position;
            // The guess is off by up to a tenth of the distance: shot from 40 away, it looks
            // within 4 of the attacker.
            SetLastKnown(Around(at, Dice.Rules.Range(0f, 0.1f * Vector3.Distance(at, Transform.Position))));
            Glance(_lastKnownPos);
        }

        // AimError reads this time: with a settle time of 1.6, a fully settled aim falls back to
        // half settled.
        _losTime *= 0.5f;
        if (!IsSteady && hit.amount > HeavyHitShare * Health!.max) Disturb();
        foreach (var act in _acts) act.Damaged(hit);
    }

    private void Disturb()
    {
        PauseBurst(0.35f);
        if (_meleeWindupLeft <= 0f) return;
        CancelMelee();
        _meleeTimer = Math.Max(_meleeTimer, 0.4f);
    }

    private void OnServerDied(DamageInfo hit)
    {
        Doing = State.Dead;
        // Acts hear of the death before Interrupt ends what was going on.
        foreach (var act in _acts) act.Died(hit);
        Interrupt(Interruption.Died);
        TellManDown();
        OrphanEscort();
        Walk.Enabled = false;
        Alive.Remove(this);
        _despawnTimer = DespawnDelay;
        // Raised last, so listeners find it already gone from Alive and its escort released.
        AnyKilled.Raise(this, hit);
    }
}
