namespace Quellor;

// Between two attacks he is never somebody who stands in the open and looks.
public abstract partial class BossMove
{
    private const float ProwlsAtMost = 5f;

    /// <summary>Metres from somebody high up.</summary>
    private const float KeepsOffBy = 11f, KeepsOffWithin = 13f;

    private Vector3 _prowlsTo;
    private float _prowlsUntil;

    /// <summary>No way leads to where he could strike his target.</summary>
    protected virtual bool IsOutOfReach => Enemy.IsOutOfReach;

    /// <summary>Walks on around whoever he sees. False where there is no room for it.</summary>
    /// <param name="distance">To the target, in metres.</param>
    /// <param name="from">Metres at which he keeps, at least.</param>
    protected bool Prowls(float distance, float from, float to)
    {
        if (!Enemy.SeesTarget) return false;
        if (Clock.Time >= _prowlsUntil || Enemy.Walk.IsNear(1f))
        {
            var target = Enemy.Target!.Transform.Position;
            // Somebody to whom no way leads isn't waited for: soldiers know how to get at him.
            if (!Navigation.Joins(Transform.Position, target) || BossGround.Beside(Transform.Position, target, Math.Clamp(distance, from, to)) is not { } place) return false;
            (_prowlsTo, _prowlsUntil) = (place, Clock.Time + ProwlsAtMost);
        }

        Enemy.ReleaseCover();
        Enemy.Doing = EnemyAI.State.Engage;
        Enemy.Walk.Go(_prowlsTo, run: false);
        return true;
    }

    /// <summary>Somebody to whom no way leads can't be hit from right below: he walks around him a little way off. False when he may go on.</summary>
    protected bool KeepsOff()
    {
        if (Enemy.SeesTarget && !IsOutOfReach) return false;
        if (Clock.Time >= _prowlsUntil || Enemy.Walk.IsNear(1f))
        {
            _prowlsUntil = 0f;
            var (here, target) = (Transform.Position, Enemy.Target!.Transform.Position);
            if (!Enemy.SeesTarget || Maths.FlatDistance(here, target) > KeepsOffWithin) return false;
            // Where a ledge hides him he would come back for the view, and go there again.
            if (BossGround.Beside(here, target with { Y = here.Y }, KeepsOffBy, there => Enemy.ShowsTarget(there, Enemy.EyePoint.Y - here.Y)) is not { } place) return false;
            (_prowlsTo, _prowlsUntil) = (place, Clock.Time + ProwlsAtMost);
        }

        Enemy.Walk.Go(_prowlsTo, run: false);
        return true;
    }
}
