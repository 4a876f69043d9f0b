namespace Quellor;

// Where he commands from: high up, not near, with a view if there is one.
public sealed partial class MortarCommander
{
    private const float PerchFrom = 24f, PerchTo = 48f, TooNear = 18f, TooFar = 58f, MovesAtLeast = 10f;
    private const float LooksAgain = 6f, LooksSoon = 2f, OnPerch = 1.2f, SameFloor = 1.6f;

    private Vector3? _perch;
    private bool _hasClimbed;
    private float _nextPerch;

    private void ForgetPerch() => (_perch, _hasClimbed, _nextPerch) = (null, false, 0f);

    /// <param name="backs">Somebody is at his heels.</param>
    private void KeepHigh(float distance, bool backs)
    {
        // Sent after the squad, he would else climb back to where he came from, or stop where his pistol doesn't reach.
        if (IsSentOut())
        {
            Enemy.ThinkAsSoldier(EnemyTactics.Storms, distance);
            return;
        }

        var target = Enemy.Target!;
        var known = Enemy.SeesTarget ? target.Transform.Position : Enemy.ThreatPos();
        var away = _perch is { } now ? Maths.FlatDistance(now, known) : 0f;
        if ((away is < TooNear or > TooFar || (backs && IsOnPerch)) && Clock.Time >= _nextPerch)
        {
            _nextPerch = Clock.Time + (backs ? LooksSoon : LooksAgain);
            _perch = HighGround.Pick(known, Transform.Position, PerchFrom, PerchTo, backs ? MovesAtLeast : 0f, target);
        }

        if (_perch is not { } perch) Enemy.ThinkAsSoldier(EnemyTactics.Snipes, distance);
        else if (!IsOnPerch)
        {
            Enemy.ReleaseCover();
            Enemy.Walk.Go(perch, run: backs || !_hasClimbed);
            Enemy.Doing = _armed.Value ? EnemyAI.State.Engage : EnemyAI.State.Vantage;
        }
        else
        {
            _hasClimbed = true;
            Enemy.Walk.Halt();
            Enemy.ReleaseCover();
            Enemy.Doing = Enemy.SeesTarget ? EnemyAI.State.Engage : EnemyAI.State.Vantage;
            if (!Enemy.SeesTarget) Enemy.Glance(known);
        }
    }

    /// <summary>Not below it, on his way to the stairs.</summary>
    private bool IsOnPerch => _perch is { } perch && Maths.FlatDistance(perch, Transform.Position) <= OnPerch && Math.Abs(perch.Y - Transform.Position.Y) <= SameFloor;
}
