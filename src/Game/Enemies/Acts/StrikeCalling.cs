namespace Quellor;

/// <summary>
/// A squad leader throws red smoke at whoever stands in the open, before the door of whoever doesn't, or at a sentry, and an air strike follows.
/// Hit hard while his arm goes back, he drops it; killed before the smoke lies, nothing comes.
/// </summary>
public sealed partial class StrikeCalling : EnemyAct
{
    private const float Windup = 0.6f, LooksEvery = 1f, FirstMin = 6f, FirstMax = 9f, AfterThrow = 25f, AfterHit = 3f;

    /// <summary>Seconds between the strikes of all leaders.</summary>
    private const float Apart = 10f;

    private const float DisturbedBy = 0.25f;

    /// <summary>Metres a second that an arm can give.</summary>
    private const float ThrowsAtMost = 21f;

    private static readonly SharedRest Rest = new();

    private float _next, _nextLook;
    private float _windupLeft;
    private Vector3 _aim;

    public override bool IsBusy => _windupLeft > 0f;

    public override void Begin(EnemyArchetype type) => _next = Clock.Time + Dice.Rules.Range(FirstMin, FirstMax);

    public override bool ThinkFirst() => IsBusy && KeepsAtIt();

    public override void Think(float distance)
    {
        if (Clock.Time < _next || Clock.Time < _nextLook) return;
        _nextLook = Clock.Time + LooksEvery;
        if (EnemyAI.MatchOver || !Rest.IsOver || Enemy.IsBusy || Enemy.LiesDown || FindAim() is not { } aim) return;
        (_aim, _windupLeft) = (aim, Windup);
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.TelegraphSpecial(true);
        Enemy.Bark(EnemyVoice.Line.FireMission);
    }

    public override bool ActAlone(float delta)
    {
        if (!IsBusy) return false;
        Enemy.Walk.Halt();
        Enemy.Walk.TurnsBody = false;
        Enemy.Walk.TurnTo(_aim - Transform.Position, Enemy.Archetype!.turnRate * delta);
        if (_windupLeft > delta)
        {
            _windupLeft -= delta;
            return true;
        }

        End();
        Throw();
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (!IsBusy || hit.amount < DisturbedBy * Enemy.Health!.max) return;
        End();
        _next = Math.Max(_next, Clock.Time + AfterHit);
    }

    public override void Interrupted(Interruption why) => End();

    private void Throw()
    {
        _next = Clock.Time + AfterThrow;
        Rest.Begin(Apart);
        var hand = Enemy.HandPoint();
        EnemyAI.PlanThrow(hand, _aim, out var velocity);
        LeaderStrike.Throw(Enemy, hand, velocity.Length() > ThrowsAtMost ? velocity.Direction() * ThrowsAtMost : velocity);
    }

    private void End()
    {
        if (!IsBusy) return;
        _windupLeft = 0f;
        Enemy.Walk.TurnsBody = true;
        Enemy.TelegraphSpecial(false);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<StrikeCalling>(EnemyRole.Leader);
}
