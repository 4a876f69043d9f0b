namespace Quellor;

// Between their bursts they keep apart, so that nobody has all three before him.
public sealed partial class GunTrio
{
    private const float TooNear = 6f, Wanted = 9f, LooksEvery = 0.8f, WalksAtMost = 3f, SpreadsAfterSeen = 5f;

    private float _spreadsUntil, _nextSpreadAt;
    private Vector3 _spreadsTo;

    private bool SpreadsOut()
    {
        if (Clock.Time < _spreadsUntil && Maths.FlatDistance(_spreadsTo, Transform.Position) > 1f)
        {
            Enemy.Walk.Go(_spreadsTo, run: false);
            Enemy.Doing = EnemyAI.State.Advance;
            return true;
        }

        _spreadsUntil = 0f;
        // On their way to him they would drive each other back from every stair, and to and fro below a roof.
        if (Clock.Time < _nextSpreadAt || Enemy.RecentlySeen(SpreadsAfterSeen) is null || Enemy.BossTeam is not { } team) return false;
        _nextSpreadAt = Clock.Time + LooksEvery;
        var mate = team.Members.Where(one => one != Enemy).MinBy(one => (one.Transform.Position - Transform.Position).Flat().LengthSquared());
        if (mate is null) return false;
        var away = (Transform.Position - mate.Transform.Position).Flat();
        var distance = away.Length();
        if (distance >= TooNear) return false;
        away = distance < 0.2f ? Transform.Right * (Enemy.ObjectId % 2 == 1 ? -1f : 1f) : away / distance;
        // Away from him, and across the way to the enemy.
        if (Enemy.Target.Live() is { } target && (target.Transform.Position - Transform.Position).Flat() is var way && way.Length() > 1f)
        {
            var across = new Vector3(way.Z, 0f, -way.X).Direction();
            away = (away + (Vector3.Dot(away, across) < 0f ? -across : across)).Direction();
        }

        if (!Navigation.Sample(Transform.Position + away * Math.Max(Wanted - distance, 2f), 3f, out _spreadsTo) || SpawnPockets.Contains(_spreadsTo)) return false;
        _spreadsUntil = Clock.Time + WalksAtMost;
        Enemy.ReleaseCover();
        Enemy.Walk.Go(_spreadsTo, run: false);
        Enemy.Doing = EnemyAI.State.Advance;
        return true;
    }
}
