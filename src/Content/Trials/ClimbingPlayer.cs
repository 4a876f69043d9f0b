namespace Quellor.Content;

/// <summary>
/// Plays the whole climb: goes after whoever doesn't come or can't be hit from here, shoots below riot shields from a distance or throws grenades at them,
/// and gets out at the end.
/// </summary>
public sealed class ClimbingPlayer : ScriptedPlayer
{
    private const float Bored = 3f;
    private const float NoHitFor = 4f;
    private const float ShieldTooNear = 5f;
    private const float BetweenFrags = 4f;
    private const float Shins = 0.3f;

    private EnemyAI? _fought;
    private float _since;
    private float _lastFight;
    private float _nextFrag;

    protected override void Decide()
    {
        var now = Clock.Time;
        if (Target is { } enemy)
        {
            if (enemy != _fought) (_fought, _since) = (enemy, now);
            var hurt = Math.Max(_since, enemy.Health!.LastDamageTime);
            if (HasShield(enemy) && Vector3.Distance(enemy.Transform.Position, Transform.Position) < ShieldTooNear)
            {
                Post = AwayFrom(enemy.Transform.Position);
                if (now >= _nextFrag)
                {
                    _nextFrag = now + BetweenFrags;
                    ThrowFrag();
                }
            }
            else Post = now - hurt < NoHitFor ? Transform.Position : PlaceToMeet(enemy);
            _lastFight = now;
            return;
        }

        if (now - _lastFight < Bored || EnemyAI.Alive.Count == 0) return;
        Post = PlaceToMeet(EnemyAI.Alive.MinBy(one => Vector3.DistanceSquared(one.Transform.Position, Transform.Position))!);
    }

    protected override Vector3 PointOn(EnemyAI enemy, Vector3 eye)
    {
        var shins = enemy.Transform.Position + Vector3.UnitY * Shins;
        return HasShield(enemy) && Combatant.CanSee(eye, shins) ? shins : base.PointOn(enemy, eye);
    }

    private static bool HasShield(EnemyAI enemy) => enemy.Object.Get<ShieldBearer>() is not null && !enemy.ShieldDown;
}
