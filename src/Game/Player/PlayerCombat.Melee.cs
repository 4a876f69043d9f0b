namespace Quellor;

// The knife. The host decides what it did.
public sealed partial class PlayerCombat
{
    /// <summary>Seconds for which a blow keeps the hands busy.</summary>
    private const float BlowTime = 0.35f;

    private const float BlowRadius = 0.35f;

    /// <summary>Room for a dozen volumes of each friend in the way.</summary>
    private static readonly RayHit[] BlowHits = new RayHit[64];

    public float meleeDamage = 60f;

    /// <summary>Metres.</summary>
    public float meleeRange = 2f;

    /// <summary>Seconds from one blow to the next.</summary>
    public float meleeCooldown = 0.7f;

    private float _meleeTimer;

    /// <summary>How often he has struck.</summary>
    public int Blows { get; private set; }

    public bool IsMeleeing => _meleeTimer > meleeCooldown - BlowTime;

    /// <summary>0 to 1 through a blow; -1 without one.</summary>
    private float BlowProgress => IsMeleeing ? 1f - (_meleeTimer - (meleeCooldown - BlowTime)) / BlowTime : -1f;

    private void Strike(in InputFrame frame, float delta)
    {
        if (_meleeTimer > 0f) _meleeTimer -= delta;
        // A gun that comes into his hands by itself costs nobody his one blow at the dog upon him.
        if (!frame.meleePressed || _meleeTimer > 0f || (IsSwapping && !DogPinned) || !rig.Exists()) return;
        _meleeTimer = meleeCooldown;
        Blows++;
        Current!.CancelReload();
        Current.CancelLauncherReload();
        OwnerSound(Sfx.WeaponSwap, 0.8f, 1.3f);
        if (Networked) _net!.RequestMelee(rig.AimOrigin, rig.AimForward);
        else if (ServerMelee(rig.AimOrigin, rig.AimForward) is { hits: > 0 } report) FeelBlow(report);
    }

    /// <summary>The host says that a blow has landed.</summary>
    public void FeelBlow(ShotReport report)
    {
        rig.Live()?.AddTrauma(0.35f);
        RaiseShotLanded(report with { melee = true }, confirmed: true);
    }

    /// <summary>On the host, for whoever struck.</summary>
    public ShotReport ServerMelee(Vector3 origin, Vector3 direction)
    {
        if (HoundAttack.PinnerOf(Object.Get<Combatant>()) is { } hound && hound.ServerStruckBack(Object, origin))
        {
            NetFxRelay.PlayForAll(Sfx.FleshHit, hound.Transform.Position + Vector3.UnitY * 0.55f, 0.9f, 0.8f);
            return new ShotReport { hits = 1, kills = 1, damageDealt = hound.Object.Get<Health>()?.max ?? 0f };
        }

        var team = health.Exists() ? health.team : Team.Players;
        var reach = _gear.Live() is { ShieldOnArm: true } ? PlayerEquipment.ShieldBashRange : meleeRange;
        var count = Physics.SphereCastAll(origin, BlowRadius, direction, reach, Ballistics.ShotMask, BlowHits, StartOverlap.Report);
        // A drum or crate is only meant where nobody stands beside it.
        (Health target, Collider part, float zone, Vector3 point)? thing = null;
        for (var i = 0; i < count; i++)
        {
            ref readonly var hit = ref BlowHits[i];
            if (!hit.Collider.Exists() || hit.Collider.Transform == Transform || hit.Collider.Transform.IsBelow(Transform)) continue;
            if (Hitbox.Resolve(hit.Collider, out var zone, out _) is not { IsDead: false } target || target.team == team) continue;
            var touching = hit.Point == default;
            // Panes and drums stand in the way of everything but themselves.
            if (!touching && Physics.Line(origin, hit.Point, Combatant.EnvMask, out var wall) && wall.Collider != hit.Collider) continue;
            var at = touching ? origin + direction : hit.Point;
            if (target.team != Team.Neutral) return Hurt(target, hit.Collider, zone, at, origin, direction, team);
            thing ??= (target, hit.Collider, zone, at);
        }

        // Nobody is there any more, but a client may have seen somebody.
        if (LagRewind.TryRewoundBlow(origin, BlowRadius, direction, reach, team, out var seen) && !Physics.Line(origin, seen.Point, Combatant.EnvMask)
            && Hitbox.Resolve(seen.Collider, out var part, out _) is { } gone) return Hurt(gone, seen.Collider, part, seen.Point + LagRewind.Moved, origin, direction, team);
        return thing is var (struck, side, worth, where) ? Hurt(struck, side, worth, where, origin, direction, team) : default;
    }

    private ShotReport Hurt(Health target, Collider part, float zone, Vector3 point, Vector3 origin, Vector3 direction, Team team)
    {
        var own = _gear.Live() is { ShieldOnArm: true } ? PlayerEquipment.ShieldBashDamage : meleeDamage;
        var damage = target.team == Team.Enemies ? Math.Max(own, ScalingTuning.KnifeDamage(WaveDirector.I.Live()?.CurrentWave ?? 1)) : own;
        if (zone < 0.5f) damage *= zone;
        // Whoever dies of it loses his parts.
        var surface = SurfaceLookup.FromFlesh(part, zone);
        var wasAlive = target.IsAlive;
        target.ApplyDamage(new DamageInfo
        {
            amount = damage, point = point, direction = direction, attacker = Object, origin = origin, attackerTeam = team, kind = DamageKind.Melee,
        });
        var (sound, pitch) = surface switch { SurfaceType.Metal => (Sfx.ArmorHit, 0.8f), SurfaceType.Flesh => (Sfx.FleshHit, 0.8f), _ => (Sfx.GrenadeBounce, 0.6f) };
        NetFxRelay.PlayForAll(sound, point, 0.9f, pitch);
        return new ShotReport { hits = 1, kills = wasAlive && !target.IsAlive ? 1 : 0, damageDealt = damage };
    }
}
