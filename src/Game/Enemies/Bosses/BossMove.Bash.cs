namespace Quellor;

// What heavy men do to whoever comes too near: one blow for all who stand before them.
public abstract partial class BossMove
{
    /// <summary>Metres by which somebody may stand higher or lower.</summary>
    private const float BashHeight = 1.8f;

    /// <summary>Somebody who stands in him is before him, whatever way he looks.</summary>
    protected const float AtHisFeet = 0.2f;

    private static readonly List<Combatant> Bashed = new(8);

    private float _nextStrike;

    /// <summary>The blow that he began last has landed.</summary>
    protected bool HasStruck { get; private set; }

    protected bool IsBefore(Vector3 point, float halfArc)
    {
        var way = (point - Transform.Position).Flat();
        return way.Length() <= AtHisFeet || Look.Angle(Transform.Forward.Flat(), way) <= halfArc;
    }

    /// <summary>Draws back when his target stands near enough before him.</summary>
    /// <param name="step">The step of his that is spent on it. <see cref="Strike"/> has each frame of it.</param>
    protected bool BeginsToStrike(in SlowBlow blow, byte step, float distance)
    {
        if (Clock.Time < _nextStrike || distance > blow.Within || !Enemy.SeesTarget || !IsBefore(Enemy.Target!.Transform.Position, blow.HalfArc)) return false;
        (Phase, HasStruck) = (step, false);
        return true;
    }

    protected void Strike(in SlowBlow blow)
    {
        if (PhaseTime >= blow.Takes) (Phase, _nextStrike) = (0, Clock.Time + Rest(blow.Pause));
        else if (PhaseTime >= blow.Lands && !HasStruck)
        {
            HasStruck = true;
            Bash(blow.Reach, blow.HalfArc, blow.Damage, blow.Shove);
        }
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

    /// <summary>A blow that takes its time, so that one can step back from it.</summary>
    /// <param name="Within">Metres at which he begins it.</param>
    /// <param name="Takes">Seconds, of which <paramref name="Lands"/> go by until it hits.</param>
    /// <param name="Pause">Seconds until the next.</param>
    protected readonly record struct SlowBlow(float Within, float Takes, float Lands, float Reach, float HalfArc, float Damage, float Shove, float Pause);
}
