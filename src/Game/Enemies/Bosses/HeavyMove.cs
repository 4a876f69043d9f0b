namespace Quellor;

/// <summary>
/// A boss whose weight decides what he does: he walks up, stands firmly before he fires, and turns so slowly that one can run around him. Each frame is
/// his own; he neither turns nor fires nor strikes as others do.
/// </summary>
/// <param name="strikes">The step of his that is spent on a blow.</param>
/// <param name="nearest">Metres to somebody at whom he begins to fire, and <paramref name="farthest"/> at most.</param>
/// <param name="knowsFor">Seconds after which he no longer fires at where he saw somebody.</param>
/// <param name="walksUpTo">Metres from which he comes no nearer.</param>
public abstract partial class HeavyMove(byte strikes, HeavyMove.SlowBlow blow, float nearest, float farthest, float knowsFor, float walksUpTo) : BossMove
{
    /// <summary>The first step of his fire.</summary>
    protected const byte Plants = 1;

    private float _nextAt;

    /// <summary>When he thought last, he was on his way to a target in sight.</summary>
    private bool _comes;

    /// <summary>Thoughts in a row at which he was at the end of his way, and still out of reach of his blow.</summary>
    private int _ends;

    /// <summary>Where his target stood when he had come as near as he could, and was still too far away for a blow.</summary>
    private Vector3? _beyond;

    public override bool HoldsMelee => true;

    /// <summary>Where he saw the target last.</summary>
    protected Vector3 Place { get; private set; }

    /// <summary>How many of the moments of a step or an entrance have been shown.</summary>
    protected int Beat { get; set; }

    /// <summary>Degrees a second.</summary>
    protected abstract float TurnRate { get; }

    /// <summary>His voice when he draws back for a blow.</summary>
    protected abstract float GruntPitch { get; }

    protected virtual bool MayRun => false;

    /// <summary>What he does now doesn't keep him from walking.</summary>
    protected virtual bool FiresWalking => false;

    protected override bool IsOutOfReach => base.IsOutOfReach || (_beyond is { } there && Vector3.Distance(there, Enemy.Target!.Transform.Position) < 1f);

    public override bool Steer(float distance)
    {
        Enemy.ReleaseCover();
        Enemy.Doing = Phase == 0 && !Enemy.SeesTarget ? EnemyAI.State.Advance : EnemyAI.State.Engage;
        // Beside somebody whom he doesn't see there is a wall between them, and his way leads no farther.
        _ends = Enemy.Walk.HasArrived && (Enemy.SeesTarget ? _comes && !IsInReach(distance) : IsInReach(Maths.FlatDistance(Enemy.Target!.Transform.Position, Transform.Position))) ? _ends + 1 : 0;
        // Whoever has just been sent off anew has no way yet, either.
        if (_ends > 1) _beyond = Enemy.Target!.Transform.Position;
        _comes = false;
        if (!FiresWalking && (Phase != 0 || BeginsToStrike(distance) || BeginsToFire())) Enemy.Walk.Halt();
        else if (KeepsOff()) return true;
        else if (FiresWalking) WalkOn(distance);
        else if (Enemy.SeesTarget && distance <= walksUpTo && !StepsUp(distance)) Enemy.Walk.Halt();
        else
        {
            Enemy.Pursue(distance, MayRun);
            _comes = Enemy.SeesTarget;
        }

        return true;
    }

    public override bool ActAlone(float delta)
    {
        if (base.ActAlone(delta)) return true;
        if (Enemy.Target.Live() is not { } target) return false;
        if (Phase != 0 && !FiresWalking) Enemy.Walk.Halt();
        if (Enemy.SeesTarget) Place = target.Transform.Position;
        Turn(delta);
        if (Phase == strikes) Strike();
        else Work(target, delta);
        return true;
    }

    /// <summary>Each frame with a target, in any step but a blow.</summary>
    protected abstract void Work(Combatant target, float delta);

    /// <summary>He is about to stand still and fire at somebody who is, or was, here.</summary>
    protected virtual void Plan(Vector3 aim) { }

    protected virtual void WalkOn(float distance) { }

    /// <summary>No fire begins before then.</summary>
    protected void RestFor(float seconds) => _nextAt = Math.Max(_nextAt, Clock.Time + seconds);

    protected override void ShowArrival()
    {
        Beat = 0;
        Shout(Cry.Call);
    }

    protected override void ShowPhase(byte before, byte now)
    {
        Beat = 0;
        if (now == Plants) Shout(Cry.Attack);
        else if (now == strikes) AudioPlayer.Cue3D("Voice/effort__grunt", Sfx.Hurt, Enemy.EyePoint, 1f, GruntPitch, 35f, GruntPitch);
    }

    private void Turn(float delta)
    {
        if (Phase == 0 && !Enemy.SeesTarget) Enemy.Walk.TurnsBody = true;
        else if (Phase != strikes || !_hasStruck) Enemy.Walk.TurnTo(Place - Transform.Position, TurnRate * delta);
    }

    /// <summary>Somebody who is too near for his fire, and out of reach of his blow, isn't safe there.</summary>
    private bool StepsUp(float distance) =>
        Maths.FlatDistance(Enemy.Target!.Transform.Position, Transform.Position) < nearest && ((!IsInReach(distance) && Clock.Time >= _nextStrike) || IsFencedOff);

    private bool BeginsToFire()
    {
        if (Clock.Time < _nextAt || KnownAim(knowsFor) is not { } aim) return false;
        var distance = Maths.FlatDistance(aim, Transform.Position);
        if (distance < nearest || distance > farthest) return false;
        Place = Enemy.LastSeenPlace;
        Plan(aim);
        Phase = Plants;
        return true;
    }
}
