/*
 * Keeps the boss and his escort in formation towards whatever they face. Steer first has
 * CallGuardsBack send strayed guards to posts in front of him, at most once every 0.6 seconds.
 * Unless the flare is going up, FollowsGuards then puts him behind the middle of those still
 * alive, and its answer becomes Steer's.
 */
namespace Quellor;

// His shield bearers walk before him, and he behind them.
public sealed partial class Warlord
{
    private const float Leash = 9f, FightsWithin = 12f, LooksEvery = 0.6f, PostAhead = 2.2f, PostAside = 1.3f, Behind = 3.5f;

    private float _nextGuardLook;

    private void CallGuardsBack()
    {
        if (Clock.Time < _nextGuardLook) return;
        _nextGuardLook = Clock.Time + LooksEvery;
        var way = Enemy.Target.Live() is { } target ? (target.Transform.Position - Transform.Position).Flat() : Vector3.Zero;
        // With no target, or one within half a metre, that direction would mean nothing, so the
        // way he faces is used.
        var ahead = way.Length() > 0.5f ? way.Direction() : Transform.Forward.Flat().Direction();
        for (var i = 0; i < Enemy.BossEscort.Count; i++)
        {
            var guard = Enemy.BossEscort[i];
            if (!guard.Exists() || guard.IsDead || Maths.FlatDistance(guard.Transform.Position, Transform.Position) <= Leash) continue;
            // Until there is somebody to fight he keeps up with them: called back at every corner, they would never get around it.
            if (guard is { SeesTarget: true, Target: { } his } ? Vector3.Distance(his.Transform.Position, guard.Transform.Position) <= FightsWithin : !Enemy.SeesTarget) continue;
            // Even and odd places in the list take opposite sides. Dead guards still listed count
            // too, so a death alone moves nobody across.
            var post = Transform.Position + ahead * PostAhead + Vector3.Cross(Vector3.UnitY, ahead) * (i % 2 == 1 ? PostAside : -PostAside);
            guard.SetApproachPoint(Navigation.Sample(post, 2.5f, out var ground) ? ground : post);
        }
    }

    /// <summary>False when there is nobody left to hide behind.</summary>
    private bool FollowsGuards()
    {
        var (middle, count) = (Vector3.Zero, 0);
        foreach (var guard in Enemy.BossEscort)
        {
            if (!guard.Exists() || guard.IsDead) continue;
            middle += guard.Transform.Position;
            count++;
        }

        if (count == 0) return false;
        middle /= count;
        var way = ((Enemy.SeesTarget ? Enemy.Target!.Transform.Position : Enemy.LastSeenPlace) - middle).Flat();
        // Threat in the very middle of them: there is no "behind", so this gives false too.
        if (way.Length() < 0.5f) return false;
        // With the middle at 0 and the threat 20 m ahead, he stands at -3.5 m.
        var spot = middle - way.Direction() * Behind;
        if (Navigation.Sample(spot, 2.5f, out var ground)) spot = ground;
        Enemy.ReleaseCover();
        var left = Vector3.Distance(spot, Transform.Position);
        if (left > 1.2f) Enemy.Walk.Go(spot, run: left > 10f);
        else Enemy.Walk.Halt();
        Enemy.Doing = Enemy.SeesTarget ? EnemyAI.State.Engage : EnemyAI.State.Advance;
        return true;
    }
}
