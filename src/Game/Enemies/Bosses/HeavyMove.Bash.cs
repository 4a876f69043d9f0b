namespace Quellor;

// What he does to whoever comes too near: one blow for all who stand before him.
public abstract partial class HeavyMove
{
    /// <summary>Metres by which somebody may stand higher or lower.</summary>
    private const float BashHeight = 1.8f;

    private static readonly List<Combatant> Bashed = new(8);

    private float _nextStrike;

    private bool _hasStruck;

    /// <summary>He sees his target behind a net of wire, which doesn't break as panes do.</summary>
    private bool IsFencedOff => Enemy.SeenThrough.Live() is { } between && !ThrowGlass.IsPane(between);

    /// <summary>Near enough for a blow, and neither too high up nor too far down.</summary>
    private bool IsInReach(float distance) => distance <= blow.Within && Math.Abs(Enemy.Target!.Transform.Position.Y - Transform.Position.Y) <= BashHeight;

    /// <summary>Draws back when his target stands near enough before him.</summary>
    private bool BeginsToStrike(float distance)
    {
        if (Clock.Time < _nextStrike || !IsInReach(distance) || !Enemy.SeesTarget || !IsBefore(Enemy.Target!.Transform.Position, blow.HalfArc) || IsFencedOff) return false;
        (Phase, _hasStruck) = (strikes, false);
        return true;
    }

    private void Strike()
    {
        if (PhaseTime >= blow.Takes) (Phase, _nextStrike) = (0, Clock.Time + Rest(blow.Pause));
        else if (PhaseTime >= blow.Lands && !_hasStruck)
        {
            _hasStruck = true;
            Bash();
        }
    }

    /// <summary>Hits everybody before him, and pushes them away.</summary>
    private void Bash()
    {
        if (EnemyAI.MatchOver) return;
        var (at, eye, ahead, hit) = (Transform.Position, Enemy.EyePoint, Transform.Forward.Flat().Direction(), false);
        Bashed.AddRange(Combatant.PlayerSide);
        foreach (var body in Bashed)
        {
            if (!body.Exists() || !body.IsActive) continue;
            var way = body.Transform.Position - at;
            if (Math.Abs(way.Y) > BashHeight || way.Flat().Length() > blow.Reach || !IsBefore(body.Transform.Position, blow.HalfArc) || body.ShownTo(eye) is not { } shown) continue;
            // A window between them breaks, a net of wire doesn't.
            if (Physics.Line(eye, shown, Combatant.EnvMask, out var pane))
            {
                if (!ThrowGlass.IsPane(pane.Collider)) continue;
                DestructibleManager.ThrownThrough(pane.Collider.Object.Get<Destructible>());
            }

            hit = true;
            body.health!.ApplyDamage(new DamageInfo
            {
                amount = blow.Damage, point = body.ChestPoint, direction = ahead, attacker = Object, origin = at, attackerTeam = Team.Enemies, kind = DamageKind.Melee,
            });
            EnemyAI.Push(body, (way.Flat().Length() > AtHisFeet ? way.Flat().Direction() : ahead) * blow.Shove);
        }

        Bashed.Clear();
        var where = at + ahead * 1.3f + Vector3.UnitY * 1.2f;
        NetFxRelay.PlayForAll(Sfx.ShieldHit, where, 1f, 0.62f);
        if (hit) NetFxRelay.PlayForAll(Sfx.BodyFall, where, 1f, 0.9f);
    }

    /// <summary>A blow that takes its time, so that one can step back from it.</summary>
    /// <param name="Within">Metres at which he begins it.</param>
    /// <param name="Takes">Seconds, of which <paramref name="Lands"/> go by until it hits.</param>
    /// <param name="HalfArc">Degrees to either side that it reaches.</param>
    /// <param name="Shove">Metres.</param>
    /// <param name="Pause">Seconds until the next.</param>
    protected readonly record struct SlowBlow(float Within, float Takes, float Lands, float Reach, float HalfArc, float Damage, float Shove, float Pause);
}
