/*
 * One countdown, _windupLeft, drives the lob: above zero he is winding up. Think starts it when
 * the place is known, in range and reachable, ThinkFirst then holds him there, and Act counts down
 * and throws. The throw, a hard hit and an interruption all go through End, which also takes the
 * telegraph back. _nextLob holds the time before which Think won't start another.
 */
namespace Quellor;

/// <summary>Lobs gas at whoever keeps to one place or sits behind cover. One sees his arm go up first. His tanks burst when he dies.</summary>
public sealed class GasLobbing : EnemyAct
{
    private const float Windup = 1f, Cooldown = 9f, AfterHit = 3f, FirstMin = 3f, FirstMax = 5f, NoWay = 2f;

    /// <summary>Metres to where it should come down, over the ground.</summary>
    private const float Nearest = 8f, Farthest = 34f;

    private const float RemembersFor = 3f, DisturbedBy = 0.2f;
    private const float BurstRadius = 3f, BurstSeconds = 5f, BurstGrace = 0.5f;

    /// <summary>Seconds in one place after which somebody is worth a lob, and how many metres nearer he seems then, or behind cover.</summary>
    private const float StillFor = 8f, StillBias = 20f, CoverBias = 10f;

    private float _windupLeft;
    private float _nextLob;
    private Vector3 _aim;

    public override bool IsBusy => _windupLeft > 0f;

    /// <summary>The left hand, held high.</summary>
    private Vector3 Hand => EnemyGrenade.ClearOf(
        Enemy.EyePoint, Transform.Position + Vector3.UnitY * (2f * EnemySize.Visual(Enemy.Archetype)) + Transform.Forward * 0.3f - Transform.Right * 0.25f);

    public override void Begin(EnemyArchetype type) => _nextLob = Clock.Time + Dice.Rules.Range(FirstMin, FirstMax);

    /// <summary>
    /// The two add up: somebody still for nine seconds beside cover seems 30 metres nearer.
    /// </summary>
    public override float Prefers(Combatant body) => (body.StillFor > StillFor ? StillBias : 0f) + (CoverPoint.AnyNear(body.Transform.Position) ? CoverBias : 0f);

    public override bool ThinkFirst() => IsBusy && KeepsAtIt();

    public override void Think(float distance)
    {
        if (Clock.Time < _nextLob || Enemy.IsBusy || Enemy.RecentlySeen(RemembersFor) is not { } at) return;
        if (Maths.FlatDistance(at, Transform.Position) is < Nearest or > Farthest) return;
        // Asks only whether a throw is possible; Act plans anew from where the hand is by then.
        if (!EnemyAI.PlanLob(Hand, at, out _))
        {
            _nextLob = Clock.Time + NoWay;
            return;
        }

        (_aim, _windupLeft) = (at, Windup);
        Enemy.TelegraphSpecial(true);
        Enemy.Walk.Halt();
        Enemy.Bark(EnemyVoice.Line.GasOut);
    }

    public override bool Act(float delta)
    {
        if (!IsBusy) return false;
        Enemy.Walk.Halt();
        if (_windupLeft > delta)
        {
            _windupLeft -= delta;
            return true;
        }

        End();
        // Out of sight, the target is spared the correction, and the gas goes to the place noted
        // when the windup began.
        if (Enemy.Target.Live() is { IsActive: true } target && Combatant.CanSee(Enemy.EyePoint, target.ChestPoint)) _aim = target.Transform.Position;
        var hand = Hand;
        if (!EnemyAI.PlanLob(hand, _aim, out var velocity))
        {
            // Nothing was thrown, so he waits two seconds instead of nine.
            _nextLob = Clock.Time + NoWay;
            return true;
        }

        _nextLob = Clock.Time + Cooldown;
        GasCloud.Throw(hand, velocity);
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        // Hits aren't summed: of 100 full health, one of 30 breaks the windup, two of 15 don't.
        if (!IsBusy || hit.amount < DisturbedBy * Enemy.Health!.max) return;
        End();
        _nextLob = Clock.Time + AfterHit;
    }

    public override void Died(DamageInfo hit) => GasCloud.Open(Transform.Position, BurstRadius, BurstSeconds, BurstGrace, hurtsEnemies: true);

    public override void Interrupted(Interruption why) => End();

    private void End()
    {
        // Other acts use the same telegraph, so one that this act didn't raise must stay.
        if (!IsBusy) return;
        _windupLeft = 0f;
        Enemy.TelegraphSpecial(false);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<GasLobbing>(EnemyRole.Censer);
}
