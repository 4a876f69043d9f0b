/*
 * Turns four seconds of sight into a mortar barrage. Think begins the watch, Steer ends it once
 * the target is lost, and Act adds up the time and hands over to Call. Every way out of a watch
 * goes through End, which sets the next wait and ends the telegraph. The barrage is remembered
 * after the call, so that it can still be called off.
 */
namespace Quellor;

/// <summary>
/// Stands still with binoculars on somebody for four seconds, then calls mortar shells down on him. Whoever gets out of sight, hits him hard or
/// kills him stops it; killed later, he takes with him what is still in the air.
/// </summary>
public sealed class Observing : EnemyAct
{
    private const float WatchSeconds = 4f, LosesAfter = 0.8f;

    /// <summary>Metres to the target.</summary>
    private const float Nearest = 12f, Farthest = 70f;

    /// <summary>Seconds until he looks again: at first, after a call, after losing somebody, after a heavy hit.</summary>
    private const float FirstMin = 3f, FirstMax = 6f, AfterCall = 16f, AfterLoss = 1.5f, AfterHit = 3f;

    private const float DisturbedBy = 0.25f;

    private bool _watches;
    private float _seenFor;
    private float _next;
    private MortarBarrage? _barrage;

    public override bool IsBusy => _watches;

    public override bool CanWait => _watches;

    /// <summary>
    /// Lost sight is forgiven for 0.8 seconds. A barrage under way from anybody ends the watch too,
    /// as Call could not start another.
    /// </summary>
    private bool StillHas => Enemy.Target is { IsTargetable: true } target && Vector3.Distance(target.Transform.Position, Transform.Position) <= Farthest
        && (Enemy.SeesTarget || Clock.Time - Enemy.LastSeenTime <= LosesAfter) && !MortarBarrage.IsBusy;

    public override void Begin(EnemyArchetype type) => _next = Clock.Time + Dice.Rules.Range(FirstMin, FirstMax);

    public override bool Steer(float distance)
    {
        if (!_watches) return false;
        if (!StillHas)
        {
            End(AfterLoss);
            return false;
        }

        return KeepsAtIt();
    }

    public override void Think(float distance)
    {
        if (Clock.Time < _next || distance is < Nearest or > Farthest || !Enemy.SeesTarget || !Enemy.Target!.IsTargetable) return;
        if (MortarBarrage.IsBusy || EnemyAI.MatchOver || Enemy.IsBusy || Enemy.MeleeWindingUp) return;
        (_watches, _seenFor) = (true, 0f);
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.TelegraphSpecial(true);
        Enemy.Bark(EnemyVoice.Line.Observing);
    }

    public override bool Act(float delta)
    {
        if (!_watches) return false;
        Enemy.Walk.Halt();
        // Time out of sight doesn't count but takes nothing away: 2 seconds seen, half a second
        // hidden and 2 more seen make a call after 4.5.
        if (Enemy.SeesTarget) _seenFor += delta;
        if (_seenFor >= WatchSeconds) Call();
        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        // A single hit must take a quarter of full health; smaller ones don't add up.
        if (hit.amount >= DisturbedBy * Enemy.Health!.max) End(AfterHit);
    }

    public override void Died(DamageInfo hit)
    {
        if (hit.attackerTeam != Team.Players) return;
        // Needs _barrage as it was, so this must run before Interrupted clears it.
        var calledOff = _barrage.Live() is { IsPending: true };
        PresentationNet.Callout("OBSERVER DOWN", calledOff ? "BARRAGE CALLED OFF" : "", calledOff ? CalloutStyle.Objective : CalloutStyle.Notable);
    }

    public override void Interrupted(Interruption why)
    {
        End(AfterLoss);
        // Compares by the order of the enum: reasons before MatchOver end the watch but leave
        // shells in the air.
        if (why < Interruption.MatchOver) return;
        _barrage.Live()?.CallOff();
        _barrage = null;
    }

    /// <summary>
    /// Wave 14 gives 3 shells, 15 to 19 give 4, and from 20 on it is 5.
    /// </summary>
    private static int Shells(int wave) => wave < 15 ? 3 : wave < 20 ? 4 : 5;

    private void Call()
    {
        var at = Enemy.Target!.Transform.Position;
        // Comes before the check below, so the 16 seconds run even if no barrage can be called.
        End(AfterCall);
        if (MortarBarrage.IsBusy || EnemyAI.MatchOver) return;
        Enemy.Bark(EnemyVoice.Line.FireMission);
        _barrage = MortarBarrage.Call(Enemy, Navigation.Sample(at, 2f, out var onGround) ? onGround : at, Shells(WaveDirector.I.Live()?.CurrentWave ?? 1));
    }

    private void End(float wait)
    {
        // Without a watch nothing changes, so a hard hit after a call can't replace its long wait
        // with a short one.
        if (!_watches) return;
        (_watches, _next) = (false, Math.Max(_next, Clock.Time + wait));
        Enemy.TelegraphSpecial(false);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<Observing>(EnemyRole.Observer);
}
