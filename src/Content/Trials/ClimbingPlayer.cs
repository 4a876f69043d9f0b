namespace Quellor.Content;

/// <summary>
/// Plays the whole climb: goes after bosses first, then after whoever doesn't come or can't be hit from here, shoots below riot shields from a distance or
/// throws grenades at them, and gets out at the end.
/// </summary>
public sealed class ClimbingPlayer : ScriptedPlayer
{
    private const float Bored = 3f;
    private const float NoHitFor = 4f;
    private const float ShieldTooNear = 5f;
    private const float BetweenFrags = 4f;
    private const float BossFirst = 0.1f, HealerFirst = 0.3f, FinishesFirst = 0.4f;

    /// <summary>Seconds for which he looks for somebody, and then lets him come: two who go after one another around a house never meet.</summary>
    private const float Seeks = 15f, Listens = 8f;

    /// <summary>Metres to a boss: near enough to hit him in the head, too far for what he does to those beside him.</summary>
    private const float FromBoss = 9f, TooNearBoss = 5f;

    private EnemyAI? _fought;
    private float _since;
    private float _lastFight;
    private float _nextFrag;

    protected override void Decide()
    {
        var now = Clock.Time;
        UsesSights = TargetIsFar;
        if (Target is { } enemy)
        {
            if (enemy != _fought) (_fought, _since) = (enemy, now);
            var hurt = Math.Max(_since, enemy.Health!.LastDamageTime);
            var distance = Vector3.Distance(enemy.Transform.Position, Transform.Position);
            if (HasShield(enemy) && distance < ShieldTooNear)
            {
                Post = AwayFrom(enemy.Transform.Position);
                Frag(now);
            }
            else if (enemy.BossMove is SiegeShield)
            {
                Post = Behind(enemy, Transform.Position);
                Frag(now);
            }
            else if (enemy.IsBoss)
            {
                Post = distance > FromBoss ? PlaceToMeet(enemy) : distance < TooNearBoss ? AwayFrom(enemy.Transform.Position) : Transform.Position;
                Frag(now);
            }
            // Some send others without end.
            else if (EnemyAI.Alive.Find(one => one is { IsBoss: true, IsDead: false }) is { } boss) Post = PlaceToMeet(boss);
            else Post = now - hurt < NoHitFor ? Transform.Position : PlaceToMeet(enemy);
            _lastFight = now;
            return;
        }

        var quiet = now - _lastFight;
        if (quiet < Bored || EnemyAI.Alive.Count == 0) return;
        // Nobody gets to an aircraft, so whoever walks comes first.
        Post = quiet % (Seeks + Listens) > Seeks ? Transform.Position
            : PlaceToMeet(EnemyAI.Alive.MinBy(one => (one.Flies, Vector3.DistanceSquared(one.Transform.Position, Transform.Position)))!);
    }

    private void Frag(float now)
    {
        if (now < _nextFrag) return;
        _nextFrag = now + BetweenFrags;
        ThrowFrag();
    }

    /// <summary>Whoever shoots now at one, now at another, kills nobody.</summary>
    protected override float Nearness(EnemyAI enemy) => base.Nearness(enemy) * (enemy.IsBoss ? BossFirst : 1f) * (enemy.BossMove is FieldMedic ? HealerFirst : 1f) * (enemy == Target ? FinishesFirst : 1f);

    protected override Vector3 PointOn(EnemyAI enemy, Vector3 eye) => PastShield(enemy, eye) ?? base.PointOn(enemy, eye);
}
