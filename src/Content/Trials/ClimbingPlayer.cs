namespace Quellor.Content;

/// <summary>
/// Plays the whole climb: goes after whoever doesn't come or can't be hit from here, shoots below riot shields from a distance or throws grenades at them,
/// looks for a boss who sends ever more others, and gets out at the end.
/// </summary>
public sealed class ClimbingPlayer : ScriptedPlayer
{
    private const float Bored = 3f;
    private const float NoHitFor = 4f;
    private const float ShieldTooNear = 5f;
    private const float BetweenFrags = 4f;
    private const float Shins = 0.3f;

    /// <summary>Seconds that he leaves a boss to his men, and how much nearer such a boss counts than he is.</summary>
    private const float LooksForMasterAfter = 40f, MasterFirst = 0.1f;

    private EnemyAI? _fought;
    private float _since;
    private float _lastFight;
    private float _nextFrag;

    protected override void Decide()
    {
        var now = Clock.Time;
        if (Master is { } master && !Combatant.CanSee(Hands.rig!.AimOrigin, master.Enemy.Combatant!.ChestPoint))
        {
            Post = PlaceToMeet(master.Enemy);
            return;
        }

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

    protected override float Nearness(EnemyAI enemy) => Master is { } master && enemy == master.Enemy ? MasterFirst : base.Nearness(enemy);

    protected override Vector3 PointOn(EnemyAI enemy, Vector3 eye)
    {
        var shins = enemy.Transform.Position + Vector3.UnitY * Shins;
        return HasShield(enemy) && Combatant.CanSee(eye, shins) ? shins : base.PointOn(enemy, eye);
    }

    /// <summary>As long as he lives, there is no end of them.</summary>
    [Live]
    private static BossMove? Master => BossMove.All.Find(static boss => boss is DroneOperator or Warlord or Houndmaster && !boss.Enemy.IsDead && boss.Age > LooksForMasterAfter).Live();

    private static bool HasShield(EnemyAI enemy) => enemy.Object.Get<ShieldBearer>() is not null && !enemy.ShieldDown;
}
