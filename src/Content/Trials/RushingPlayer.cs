/*
 * Steers by moving Post at each look, while the base class walks there and shoots.
 */
namespace Quellor.Content;

/// <summary>Runs at whoever is nearest, and thinks of nothing else.</summary>
public sealed class RushingPlayer : ScriptedPlayer
{
    private const float Near = 4f;

    protected override void Decide()
    {
        // False sorts before true, so fliers come last, however near.
        var nearest = EnemyAI.Alive.Where(static enemy => !enemy.IsDead).MinBy(enemy => (enemy.Flies, Vector3.DistanceSquared(enemy.Transform.Position, Transform.Position)));
        if (nearest is null) return;
        // Somebody near but unseen isn't Target, so he keeps closing in.
        var isThere = nearest == Target && Vector3.Distance(nearest.Transform.Position, Transform.Position) < Near;
        Post = isThere ? Transform.Position : PlaceToMeet(nearest);
    }
}
