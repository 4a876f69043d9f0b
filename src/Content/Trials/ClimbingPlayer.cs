namespace Quellor.Content;

/// <summary>Plays the whole climb: goes after whoever doesn't come or can't be hit from here, and gets out at the end.</summary>
public sealed class ClimbingPlayer : ScriptedPlayer
{
    private const float Bored = 3f;
    private const float NoHitFor = 4f;

    private EnemyAI? _fought;
    private float _since;
    private float _lastFight;

    protected override void Decide()
    {
        var now = Clock.Time;
        if (Target is { } enemy)
        {
            if (enemy != _fought) (_fought, _since) = (enemy, now);
            var hurt = Math.Max(_since, enemy.Health!.LastDamageTime);
            Post = now - hurt < NoHitFor ? Transform.Position : enemy.Transform.Position;
            _lastFight = now;
            return;
        }

        if (now - _lastFight < Bored || EnemyAI.Alive.Count == 0) return;
        Post = EnemyAI.Alive.MinBy(one => Vector3.DistanceSquared(one.Transform.Position, Transform.Position))!.Transform.Position;
    }
}
