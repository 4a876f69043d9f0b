namespace Quellor;

/// <param name="Radius">Metres.</param>
/// <param name="Damage">At the centre.</param>
public readonly record struct Blast(Vector3 At, float Radius, float Damage, SceneObject? Attacker, Team AttackerTeam);

/// <summary>Area damage of every blast, on the host: full at the centre, a share at the rim, nothing behind a wall.</summary>
public static class Explosions
{
    private const float BodySpan = 0.45f;
    private const float TouchDistance = 0.3f;

    /// <summary>Metres by which the place where a ray has struck may lie inside what it struck, or behind it.</summary>
    private const float Rounding = 0.002f;

    /// <summary>A death may set off another blast, so each depth has its own list.</summary>
    private static readonly List<List<Combatant>> Candidates = [new(32)];

    private static int _depth;

    /// <summary>On the host, before anybody is hurt: mines, walls and the things of a map see for themselves what it does to them.</summary>
    public static Signal<Blast> Exploded { get; } = new();

    /// <summary>Returns how many were hurt.</summary>
    /// <param name="kills">How many of them no longer stand.</param>
    /// <param name="edgeFraction">Share of the damage at the rim.</param>
    /// <param name="forwardBias">The way in which the blast goes; behind it there is little.</param>
    /// <param name="spares">Whom it doesn't hurt, however near.</param>
    /// <param name="eases">What is left of the damage to somebody.</param>
    /// <param name="gun">That fired what has burst, if it was one.</param>
    public static int ServerDamage(
        Vector3 position, float radius, float damage, SceneObject? attacker, Team attackerTeam, out int kills, float edgeFraction = 0.25f, Vector3? forwardBias = null,
        Predicate<Combatant>? spares = null, Func<Combatant, float, float>? eases = null, WeaponData? gun = null)
    {
        kills = 0;
        if (!Net.IsServer) return 0;
        Exploded.Raise(new Blast(position, radius, damage, attacker, attackerTeam));
        if (_depth == Candidates.Count) Candidates.Add(new List<Combatant>(16));
        var bodies = Candidates[_depth];
        if (attackerTeam == Team.Players) bodies.AddRange(Combatant.EnemySide);
        else
        {
            bodies.AddRange(Combatant.PlayerSide);
            bodies.AddRange(Combatant.Structures);
        }

        var eye = BlastEye(position);
        var hurt = 0;
        _depth++;
        foreach (var body in bodies)
        {
            if (!body.Exists() || body.health.Live() is not { IsDead: false } health) continue;
            if (spares?.Invoke(body) == true || Reaches(eye, body, radius, forwardBias) is not { } reach) continue;
            var wasAlive = health.IsAlive;
            reach.bias *= EnemyAI.BlastDamageScale(body, position);
            var side = PlayerPerks.BlastScaleFor(body) * (attackerTeam == Team.Players ? FriendlyBlast(body) : 1f);
            var amount = ((edgeFraction - 1f) * reach.part + 1f) * damage * reach.bias * side;
            if (eases is not null) amount = eases(body, amount);
            if (Apply(health, body.ChestPoint, reach.direction, amount, attacker, position, attackerTeam, gun) > 0f) hurt++;
            if (wasAlive && !health.IsAlive) kills++;
        }

        _depth--;
        bodies.Clear();
        return hurt;
    }

    /// <summary>For what somebody has only set off, such as a barrel: whom it kills is counted for him here.</summary>
    public static int ServerDamage(
        Vector3 position, float radius, float damage, SceneObject? attacker, Team attackerTeam, float edgeFraction = 0.25f, Vector3? forwardBias = null)
    {
        var hurt = ServerDamage(position, radius, damage, attacker, attackerTeam, out var kills, edgeFraction, forwardBias);
        if (attackerTeam == Team.Players) PlayerEquipment.CreditExplosiveKills(attacker, kills);
        return hurt;
    }

    /// <summary>What an enemy's blast does to things that players have set up. Returns how many were hurt.</summary>
    public static int ServerDamageStructures(Vector3 position, float radius, float damage, SceneObject? attacker, float edgeFraction = 0.25f)
    {
        if (damage <= 0f || !Net.IsServer || Combatant.Structures.Count == 0) return 0;
        var eye = BlastEye(position);
        var hurt = 0;
        foreach (var built in Combatant.Structures.ToArray())
        {
            if (!built.Exists() || built.health.Live() is not { IsDead: false } health || Reaches(eye, built, radius, null) is not { } reach) continue;
            var amount = ((edgeFraction - 1f) * reach.part + 1f) * damage;
            if (Apply(health, built.ChestPoint, reach.direction, amount, attacker, position, Team.Enemies) > 0f) hurt++;
        }

        return hurt;
    }

    /// <summary>What a player's own blast does to that player.</summary>
    public static float ServerSelfDamage(Vector3 position, float radius, float damage, SceneObject? owner, float edgeFraction = 0.25f, Vector3? forwardBias = null)
    {
        if (!Net.IsServer || !owner.Exists() || owner.Get<PlayerCombat>() is null || GameSession.I.Live() is { IsGameOver: true }) return 0f;
        if (owner.Get<Combatant>() is not { } body || body.health.Live() is not { IsDead: false } health) return 0f;
        if (Reaches(BlastEye(position), body, radius, forwardBias) is not { } reach) return 0f;
        var amount = ((edgeFraction - 1f) * reach.part + 1f) * damage * reach.bias * PlayerPerks.BlastScaleFor(body);
        return Apply(health, body.ChestPoint, reach.direction, amount, owner, position, Team.Neutral);
    }

    /// <summary>The point from which a blast reaches out: a little above it, but below any ceiling.</summary>
    public static Vector3 BlastEye(Vector3 position) =>
        // What it lies on is no ceiling, though rounding may have put it a hair below that.
        Physics.Ray(position + Vector3.UnitY * Rounding, Vector3.UnitY, 0.4f - Rounding, Combatant.EnvMask, out var ceiling)
            ? position + Vector3.UnitY * Math.Max(0f, ceiling.Distance + Rounding - 0.05f)
            : position + Vector3.UnitY * 0.35f;

    /// <summary>Only a body that is covered from head to knee is spared.</summary>
    public static bool BlastBlocked(Vector3 eye, Vector3 chest)
    {
        for (var part = 0; part < 3; part++)
        {
            var target = chest + Vector3.UnitY * (part == 0 ? 0f : part == 1 ? BodySpan : -BodySpan);
            var distance = Vector3.Distance(eye, target);
            if (distance <= TouchDistance || !Physics.Ray(eye, target - eye, distance - TouchDistance, Combatant.EnvMask, out _)) return false;
        }

        return true;
    }

    /// <summary>Players' explosives grow stronger against late enemies, though less than those do.</summary>
    public static float FriendlyBlast(Combatant body) =>
        WaveDirector.I.Live() is { } director && body.Object.Get<EnemyAI>()?.Archetype is { } type ? ThreatTuning.FriendlyBlastOn(type.role, director.CurveWave) : 1f;

    private static (float part, float bias, Vector3 direction)? Reaches(Vector3 eye, Combatant body, float radius, Vector3? forwardBias)
    {
        var chest = body.ChestPoint;
        var distance = Vector3.Distance(eye, chest);
        var toHull = Math.Max(0f, distance - body.hullRadius);
        if (toHull > radius || (distance > TouchDistance && BlastBlocked(eye, chest))) return null;
        var direction = distance > 0.00001f ? (chest - eye) / distance : Vector3.Zero;
        var bias = distance > 0.5f && forwardBias is { } forward ? 0.3f + 0.7f * Maths.Clamp01(Vector3.Dot(direction, forward) * 0.5f + 0.5f) : 1f;
        return (Maths.Clamp01(toHull / radius), bias, direction);
    }

    private static float Apply(Health health, Vector3 chest, Vector3 direction, float amount, SceneObject? attacker, Vector3 origin, Team team, WeaponData? gun = null) =>
        health.ApplyDamage(new DamageInfo
        {
            amount = amount, point = chest, direction = direction, attacker = attacker, origin = origin, attackerTeam = team,
            kind = DamageKind.Explosion, weapon = gun,
        });
}
