namespace Quellor.Content;

/// <summary>Plays the whole climb: goes after whoever doesn't come, and gets out at the end.</summary>
public sealed class ClimbingPlayer : ScriptedPlayer
{
    private const float Bored = 3f;

    private float _lastFight;

    protected override void Decide()
    {
        if (Target is not null)
        {
            (Post, _lastFight) = (Transform.Position, Clock.Time);
            return;
        }

        if (Clock.Time - _lastFight < Bored || EnemyAI.Alive.Count == 0) return;
        var nearest = EnemyAI.Alive.MinBy(enemy => Vector3.DistanceSquared(enemy.Transform.Position, Transform.Position))!;
        Post = nearest.Transform.Position;
    }
}
