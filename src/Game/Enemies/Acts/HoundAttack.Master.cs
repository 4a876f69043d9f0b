namespace Quellor;

// The dogs of a boss. They circle until he whistles, then leap all at once. When he falls they run away.
public sealed partial class HoundAttack
{
    /// <summary>Seconds around the moment of a whistle in which a dog may leap.</summary>
    private const float ReadyBefore = 0.5f, ReadyAfter = 3f;

    private const float PackFarthest = 6.5f, PackCircle = 6f, PackWaitsWithin = 9f, PackBite = 0.7f;
    private const float LeastCrouch = 0.05f;
    private const float FleesFor = 6f, FleesBy = 12f;

    private float _releasedAt = -99f;
    private float _fleesUntil;

    /// <summary>Host: from that moment on it goes for its target.</summary>
    public void Release(float at) => _releasedAt = at;

    /// <summary>Host: it has not been released after all.</summary>
    public void HoldBack() => _releasedAt = -99f;

    /// <summary>Host: it runs from the players, and is gone soon.</summary>
    public void Flee()
    {
        if (_fleesUntil > 0f) return;
        _fleesUntil = Clock.Time + FleesFor;
        // From a crate it has to come down first, as after any leap.
        if (!_isOff) Abort(0f);
    }

    public override bool Holds(float delta)
    {
        if (_fleesUntil <= 0f || Clock.Time < _fleesUntil) return false;
        EnemyPool.Despawn(Enemy);
        return true;
    }

    private void Obey(float distance)
    {
        var target = Enemy.Target!;
        if (!Enemy.SeesTarget)
        {
            Enemy.Pursue(distance, mayRun: true);
            return;
        }

        var flat = Maths.FlatDistance(target.Transform.Position, Transform.Position);
        if (Clock.Time < _releasedAt - ReadyBefore || Clock.Time > _releasedAt + ReadyAfter)
        {
            if (flat <= PackWaitsWithin) Circle(target, PackCircle);
            else Enemy.Walk.Go(target.Transform.Position, run: true);
            return;
        }

        Enemy.Walk.Go(target.Transform.Position, run: true);
        if (flat is < Nearest or > PackFarthest || Lungers(target) >= MostLungers || !MayLunge(target)) return;
        // Whoever is there in time leaps with the others.
        var left = _releasedAt - Clock.Time;
        Lunge(target, left > 0f ? Math.Clamp(left, LeastCrouch, Windup) : Windup);
        HoldBack();
    }

    private bool Flees()
    {
        if (_fleesUntil <= 0f) return false;
        var away = Combatant.NearestPlayerSide(Transform.Position) is { } nearest ? (Transform.Position - nearest.Transform.Position).Flat() : Vector3.Zero;
        var goal = Transform.Position + (away.Length() > 0.1f ? away.Direction() : Transform.Forward) * FleesBy;
        Enemy.Walk.Go(Navigation.Sample(goal, 4f, out var ground) ? ground : goal, run: true);
        return true;
    }
}
