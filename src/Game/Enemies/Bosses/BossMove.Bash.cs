namespace Quellor;

// What heavy men do to whoever comes too near: one blow for all who stand before them.
public abstract partial class BossMove
{
    /// <summary>Metres by which somebody may stand higher or lower.</summary>
    private const float BashHeight = 1.8f;

    /// <summary>Somebody who stands in him is before him, whatever way he looks.</summary>
    protected const float AtHisFeet = 0.2f;

    private static readonly List<Combatant> Bashed = new(8);

    protected bool IsBefore(Vector3 point, float halfArc)
    {
        var way = (point - Transform.Position).Flat();
        return way.Length() <= AtHisFeet || Look.Angle(Transform.Forward.Flat(), way) <= halfArc;
    }

    /// <summary>Hits everybody before him, and pushes them away.</summary>
    /// <param name="reach">Metres.</param>
    /// <param name="halfArc">Degrees to either side.</param>
    /// <param name="shove">Metres.</param>
    protected void Bash(float reach, float halfArc, float damage, float shove)
    {
        if (EnemyAI.MatchOver) return;
        var (at, ahead, hit) = (Transform.Position, Transform.Forward.Flat().Direction(), false);
        Bashed.AddRange(Combatant.PlayerSide);
        foreach (var body in Bashed)
        {
            if (!body.Exists() || !body.IsActive) continue;
            var way = body.Transform.Position - at;
            if (Math.Abs(way.Y) > BashHeight || way.Flat().Length() > reach || !IsBefore(body.Transform.Position, halfArc) || !Combatant.CanReach(Enemy.EyePoint, body.ChestPoint)) continue;
            hit = true;
            body.health!.ApplyDamage(new DamageInfo
            {
                amount = damage, point = body.ChestPoint, normal = -ahead, direction = ahead, attacker = Object, origin = at, attackerTeam = Team.Enemies, kind = DamageKind.Melee,
            });
            EnemyAI.Push(body, (way.Flat().Length() > AtHisFeet ? way.Flat().Direction() : ahead) * shove);
        }

        Bashed.Clear();
        var where = at + ahead * 1.3f + Vector3.UnitY * 1.2f;
        NetFxRelay.PlayForAll(Sfx.ShieldHit, where, 1f, 0.62f);
        if (hit) NetFxRelay.PlayForAll(Sfx.BodyFall, where, 1f, 0.9f);
    }
}
