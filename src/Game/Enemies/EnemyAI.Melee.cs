/*
 * Runs close combat as a small state machine on two timers. UpdateMelee starts a windup and shows
 * it by the telegraph, counts it down over the following frames, and hands over to ReleaseMelee,
 * which either stomps on everybody around or strikes the one target. Both end in Strike, which
 * deals the damage. Other reactions break a blow off through CancelMelee.
 */
namespace Quellor;

// A blow has a windup that one can see and step out of.
public sealed partial class EnemyAI
{
    /// <summary>
    /// IsOutOfReach uses this height too, so changing it also changes which targets count as too
    /// high to get at.
    /// </summary>
    private const float MeleeHeight = 1.6f;
    private const float StompHeight = 1.8f;
    private const float MeleeCone = 50f;

    private static readonly Announcement<(ulong body, Vector3 push)> Pushed = new(SendTo.Everyone, it => BashShove.Apply(NetworkObject.Find(it.body), it.push));

    private static readonly List<Combatant> Scratch = new(8);

    private float _meleeTimer;
    /// <summary>
    /// Above zero while a blow is coming; GrenadeFlee and ProneThink hold back for that long.
    /// </summary>
    private float _meleeWindupLeft;

    /// <summary>Host: a blow moves somebody by this many metres.</summary>
    internal static void Push(Combatant victim, Vector3 way)
    {
        if (victim.Object.GetInParents<NetworkObject>() is { IsSpawned: true } body) Pushed.Send((body.ObjectId, way));
    }

    /// <summary>Begins no blow for this long.</summary>
    internal void RestFromBlows(float seconds) => _meleeTimer = Math.Max(_meleeTimer, seconds);

    /// <summary>
    /// Leaves _meleeTimer alone, so a blow that is broken off costs no cooldown. The telegraph is
    /// sent only if one was showing.
    /// </summary>
    internal void CancelMelee()
    {
        _meleeWindupLeft = 0f;
        if (_meleeTele == 0) return;
        _meleeTele = 0;
        CommitTelegraph();
    }

    /// <summary>True while a blow holds the frame.</summary>
    private bool UpdateMelee(EnemyArchetype type, float delta)
    {
        if (type.meleeDamage <= 0f || type.meleeRange <= 0f) return false;
        // Measured anew each frame, so the release judges where the target stands then and not
        // where it stood when the windup began.
        var offset = _target!.Transform.Position - Transform.Position;
        var height = Math.Abs(offset.Y);
        var flat = offset.Flat();
        if (_meleeWindupLeft > 0f)
        {
            _meleeWindupLeft -= delta;
            if (_meleeWindupLeft <= 0f) ReleaseMelee(type, flat, height);
            return true;
        }

        if (_meleeTimer > 0f || !SeesTarget || Array.Exists(_acts, static act => act.HoldsMelee) || !_target.IsActive || flat.Length() > type.meleeRange || height > MeleeHeight) return false;
        // Never zero, because a windup counts as running only while it is above zero; a blow
        // without one would never be released.
        _meleeWindupLeft = Math.Max(type.meleeWindup, 0.05f);
        _windupStartTime = Clock.Time;
        _meleeTele = type.meleeAoeRadius > 0f ? (byte)(TeleMelee | TeleStomp) : TeleMelee;
        CommitTelegraph();
        if (type.meleeAoeRadius > 0f) Walk.Halt();
        return true;
    }

    private void ReleaseMelee(EnemyArchetype type, Vector3 flat, float height)
    {
        CancelMelee();
        var damage = type.meleeDamage * Scaling.damage;
        _meleeTimer = Math.Max(type.meleeCooldown, 0.2f);
        if (type.meleeAoeRadius > 0f)
        {
            Stomp(type.meleeAoeRadius, damage);
            return;
        }

        if (!_target.Exists() || !_target.IsActive) return;
        var chest = _target.ChestPoint;
        // Closer than 0.01 m there is no direction to compare, so that counts as in front.
        var inFront = flat.Length() < 0.01f || Look.Angle(Transform.Forward.Flat(), flat) <= MeleeCone;
        // A little farther than the range at which it begins: with a range of 2 m the blow still
        // lands at 2.3 m. A miss costs only half the cooldown, but at least 0.2 s.
        if (flat.Length() > 1.15f * type.meleeRange || height > MeleeHeight || !inFront || !Combatant.CanReach(EyePoint, chest))
        {
            _meleeTimer = Math.Max(0.5f * type.meleeCooldown, 0.2f);
            return;
        }

        Strike(_target, damage, (chest - EyePoint).Direction());
        NetFxRelay.PlayForAll(Sfx.FleshHit, chest, 0.8f);
        foreach (var act in _acts) act.Struck(_target);
    }

    private void Stomp(float radius, float damage)
    {
        var from = Transform.Position + Vector3.UnitY * 0.6f;
        // Works on a copy, so the loop holds even if the damage changes who is in PlayerSide.
        Scratch.AddRange(Combatant.PlayerSide);
        foreach (var body in Scratch)
        {
            var offset = body.Transform.Position - Transform.Position;
            var distance = offset.Flat().Length();
            if (!body.IsActive || Math.Abs(offset.Y) > StompHeight || distance > radius || !Combatant.CanReach(from, body.ChestPoint)) continue;
            // Full damage at the centre, 35 percent at the edge. With 40 damage and a radius of 4
            // m, somebody 2 m away takes 27.
            Strike(body, damage * (1f - 0.65f * Maths.Clamp01(distance / radius)), distance > 0.01f ? offset.Flat().Direction() : Transform.Forward);
        }

        Scratch.Clear();
        NetFxRelay.PlayForAll(Sfx.Explosion, Transform.Position + Vector3.UnitY * 0.3f, 0.8f, 1.6f);
    }

    private void Strike(Combatant body, float damage, Vector3 direction) => body.health!.ApplyDamage(new DamageInfo
    {
        amount = damage, point = body.ChestPoint, direction = direction, attacker = Object, origin = Transform.Position,
        attackerTeam = Team.Enemies, kind = DamageKind.Melee,
    });
}
