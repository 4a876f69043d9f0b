/*
 * Runs the medic as a state machine held in Phase, where 0 means no job. Steer moves him and picks
 * the next job, and Act carries the current one on: Heal leads to Smokes or straight to Runs,
 * Approach turns Runs into Injects or Revives through Kneel, and End brings him back to 0. Damaged
 * and Interrupted can end a job early, and Mourn starts Grieves. He reaches the mercenary through
 * Friend, which is null once that one is dead.
 */
namespace Quellor;

/// <summary>
/// The mercenary's medic keeps behind him and out of the fight. Three times he throws smoke before him, runs over and injects him, and once he gets
/// him back on his feet. Whoever hurts him while he kneels breaks it off, and whoever kills him first has half won.
/// </summary>
public sealed partial class FieldMedic : BossMove
{
    private const byte Smokes = 1, Runs = 2, Injects = 3, Revives = 4, Grieves = 5;

    /// <summary>
    /// Seconds. The canister has to leave (0.65) before the throw ends (0.9), and health flows only
    /// from 0.5 to 2.3 s of the 2.6 s that an injection takes.
    /// </summary>
    private const float SmokeFor = 0.9f, SmokeLeaves = 0.65f, RunAtMost = 6f, InjectFor = 2.6f, HealsFrom = 0.5f, HealsTo = 2.3f, ReviveFor = 3f, GrieveFor = 1.4f;

    /// <summary>Share of the mercenary's health that an injection gives back, and below which he gets one.</summary>
    private const float Heals = 0.16f, HealsBelow = 0.7f;

    private const float HealEvery = 15f, HealAfterBreak = 7f, ReviveAfterBreak = 1f;
    private const int Injections = 3, Canisters = 3;

    /// <summary>Shares of the medic's own health that break his work off.</summary>
    private const float BreaksHeal = 0.12f, BreaksRevive = 0.15f;

    /// <summary>Metres behind the mercenary at which he waits, degrees to either side, and seconds until he looks for another place.</summary>
    private const float Behind = 11f, BehindSpread = 40f, MovesAfterLeast = 8f, MovesAfterMost = 12f;

    /// <summary>Metres to an enemy from whom he runs, and how far.</summary>
    private const float TooNear = 7f, RunsBy = 9f;

    /// <summary>Metres beside the mercenary at which he kneels, and, level and up or down, at which he has arrived.</summary>
    private const float KneelsAt = 0.62f, Reach = 1.3f, SameFloor = 1.6f;

    /// <summary>Seconds in which he comes up to him on his knees, metres a second, and how near is near enough.</summary>
    private const float SettlesFor = 0.45f, Settles = 3.2f, Exact = 0.05f;

    private const float SmokeFrom = 7f, SmokeReach = 26f, SmokeLasts = 10f, SmokeGoesIn = 2.5f, SmokeWithin = 6f, HoldsHim = 0.6f, KneelingPitch = 34f;

    private static readonly float[] SmokeAhead = [5f, 3f, 1.25f];

    /// <summary>
    /// Runs on every machine and names the smoke by its place, since each has its own list of
    /// screens. The nearest one within 6 m of the point is dispersed; if there is none, nothing
    /// happens.
    /// </summary>
    private static readonly RemoteCall<FieldMedic, Vector3> Clears = new(SendTo.Everyone, static (_, at) =>
    {
        SmokeScreen? nearest = null;
        foreach (var screen in SmokeScreen.Active)
            if (Vector3.Distance(screen.Transform.Position, at) < SmokeWithin && (nearest is null || Vector3.Distance(screen.Transform.Position, at) < Vector3.Distance(nearest.Transform.Position, at))) nearest = screen;
        nearest?.Disperse(SmokeGoesIn);
    });

    private readonly DamageWindow _dealt = new(most: HiredGun.QuietMost, seconds: 1.12f);
    private int _injections, _canisters;
    /// <summary>
    /// _healedAt is the moment from which HealEvery counts, not always that of a real injection: it
    /// is set into the past to shorten a wait.
    /// </summary>
    private float _healedAt, _runUntil, _retryAt, _hurtKneeling, _smokeUntil, _nextMove;
    private bool _toRevive, _hasThrown, _hasJabbed, _hasGrieved;
    private Vector3 _smokeAt, _waitsAt;

    public override bool IsDangerous => false;

    public override string StateWord => Phase switch { Injects => "HEALING", Revives => "REVIVING", _ => "" };

    public override bool HoldsMelee => Phase != 0;

    /// <summary>On his knees he turns to the mercenary, not to whom he fights.</summary>
    public override float TurnScale => Phase is Injects or Revives ? 0f : 1f;

    public override (int State, float Seconds) Ending => (BodyStates.BossDrivenBack, 1.3f);

    /// <summary>The mercenary, while he lives.</summary>
    [Live]
    private HiredGun? Friend => Enemy.BossMaster is { IsDead: false, IsSpawned: true } master ? (master.BossMove as HiredGun).Live() : null;

    /// <summary>
    /// Dates the last injection 15 s back, so that the first is due as soon as the mercenary falls
    /// below 70 percent.
    /// </summary>
    public override void Begin(EnemyArchetype type)
    {
        (_injections, _canisters, _healedAt, _retryAt, _smokeUntil, _nextMove) = (Injections, Canisters, Clock.Time - HealEvery, 0f, 0f, 0f);
        (_hasGrieved, Phase) = (false, 0);
    }

    public override bool ThinkAlone()
    {
        Enemy.Restraint = Friend?.Quiet ?? (_dealt, HiredGun.QuietMost);
        if (_smokeUntil > 0f && Clock.Time >= _smokeUntil)
        {
            _smokeUntil = 0f;
            Clears.Send(this, _smokeAt);
        }

        return base.ThinkAlone();
    }

    /// <summary>
    /// Also chooses the next job, in order of urgency: finish a run, revive, wait while
    /// WoundedActive holds, inject, and only then keep behind. Returns false without a living
    /// mercenary, after dropping a run that has lost its goal.
    /// </summary>
    public override bool Steer(float distance)
    {
        if (Phase is Smokes or Injects or Revives or Grieves)
        {
            Enemy.Doing = EnemyAI.State.Engage;
            Enemy.Walk.Halt();
            return true;
        }

        if (Friend is not { } friend)
        {
            if (Phase == Runs) End();
            return false;
        }

        var him = friend.Enemy;
        if (Phase == Runs) Enemy.Walk.Go(Beside(him), run: true, sameWithin: 0.3f);
        else if (him.IsWounded && Clock.Time >= _retryAt) Run(friend, revive: true);
        else if (him.WoundedActive) Enemy.Walk.Halt();
        else if (_injections > 0 && him.Health!.Fraction < HealsBelow && Clock.Time - _healedAt >= HealEvery) Heal(friend);
        else KeepBehind(him, distance);
        return true;
    }

    public override bool Act(float delta)
    {
        if (Phase == 0) return false;
        // Has to come before the check on Friend: he grieves because the mercenary is dead, so
        // Friend is null by now and that check would cut the grief short.
        if (Phase == Grieves)
        {
            if (PhaseTime >= GrieveFor) End();
            return true;
        }

        if (Friend is not { } friend || (Phase == Revives && !friend.Enemy.IsWounded))
        {
            End();
            return false;
        }

        if (Phase == Smokes) ThrowSmoke(friend, delta);
        else if (Phase == Runs) Approach(friend);
        else if (Phase == Injects) Inject(friend, delta);
        else Revive(friend, delta);
        return true;
    }

    /// <summary>
    /// Adds up the hits of one spell on his knees. With 200 health, 24 points break an injection
    /// and 30 a revival.
    /// </summary>
    public override void Damaged(DamageInfo hit)
    {
        if (Phase is not (Injects or Revives)) return;
        _hurtKneeling += hit.amount;
        if (_hurtKneeling < (Phase == Injects ? BreaksHeal : BreaksRevive) * Enemy.Health!.max) return;
        // Set 8 s into the past, it leaves 7 of the 15 s to wait.
        if (Phase == Injects) _healedAt = Clock.Time - HealEvery + HealAfterBreak;
        else _retryAt = Clock.Time + ReviveAfterBreak;
        End();
    }

    /// <summary>A flash ends everything but getting the mercenary back on his feet.</summary>
    public override void Interrupted(Interruption why)
    {
        if (Phase != 0 && (Phase != Revives || why != Interruption.Blinded)) End();
    }

    public override void Died(DamageInfo hit) => (Enemy.BossMaster?.BossMove as HiredGun)?.Mourn();

    /// <summary>The mercenary is dead.</summary>
    internal void Mourn()
    {
        if (_hasGrieved || Enemy.IsDead) return;
        _hasGrieved = true;
        // End sets Phase to 0, so it must run before Grieves is set.
        End();
        Phase = Grieves;
    }

    /// <summary>
    /// The wait for the next injection starts now, not when the needle goes in. A canister is spent
    /// only if SmokeSpot finds a place; otherwise he runs at once. Hold gets the throw and the
    /// longest run together, 6.9 s.
    /// </summary>
    private void Heal(HiredGun friend)
    {
        _healedAt = Clock.Time;
        Enemy.CancelMelee();
        Enemy.ReleaseCover();
        if (_canisters > 0 && SmokeSpot(friend.Enemy) is { } spot)
        {
            (_smokeAt, _hasThrown, Phase) = (spot, false, Smokes);
            _canisters--;
        }
        else Run(friend, revive: false);
        friend.Hold(SmokeFor + RunAtMost);
    }

    /// <summary>Between the mercenary and whoever he fights.</summary>
    private Vector3? SmokeSpot(EnemyAI him)
    {
        // No smoke without a target or with one nearer than 7 m. Going at most half the way aims
        // it between the two: at 8 m the first try is 4 m ahead, not 5.
        if (him.Target.Live() is not { } target || (target.Transform.Position - him.Transform.Position).Flat() is var way && way.Length() < SmokeFrom) return null;
        foreach (var ahead in SmokeAhead)
        {
            var spot = him.Transform.Position + way.Direction() * Math.Min(ahead, way.Length() / 2f);
            if (Navigation.Sample(spot, 3f, out var ground)) spot = ground;
            if (Maths.FlatDistance(spot, Transform.Position) <= SmokeReach && EnemyAI.PlanThrow(Enemy.HandPoint(), spot, out _)) return spot;
        }

        return null;
    }

    private void ThrowSmoke(HiredGun friend, float delta)
    {
        Enemy.Walk.TurnTo(_smokeAt - Transform.Position, 360f * delta);
        // Planned afresh from where the hand is now, since SmokeSpot reckoned from an earlier
        // pose.
        if (!_hasThrown && PhaseTime >= SmokeLeaves)
        {
            _hasThrown = true;
            var hand = Enemy.HandPoint();
            EnemyAI.PlanThrow(hand, _smokeAt, out var velocity);
            SmokeScreen.Throw(hand, velocity);
            _smokeUntil = Clock.Time + SmokeLasts;
        }

        if (PhaseTime >= SmokeFor) Run(friend, revive: false);
    }

    private void Run(HiredGun friend, bool revive)
    {
        (_toRevive, _runUntil, Phase) = (revive, Clock.Time + RunAtMost, Runs);
        Enemy.CancelMelee();
        Enemy.ReleaseCover();
        Enemy.Doing = EnemyAI.State.Advance;
        Enemy.Walk.Go(Beside(friend.Enemy), run: true, sameWithin: 0.3f);
    }

    private void Approach(HiredGun friend)
    {
        var him = friend.Enemy;
        // The errand has changed on the way: if the mercenary has gone down, the run starts over
        // as a revival, and if he is up again the job ends.
        if (him.IsWounded != _toRevive)
        {
            if (him.IsWounded) Run(friend, revive: true);
            else End();
            return;
        }

        Enemy.Walk.TurnsBody = true;
        if (!_toRevive) friend.Hold(HoldsHim);
        var way = Beside(him) - Transform.Position;
        // Past the time limit a run to inject is given up and can be tried again after 7 s, while
        // a run to revive gets another 6 s each time and so never times out. The height check
        // keeps him from kneeling a floor above or below.
        if (way.Flat().Length() <= Reach && Math.Abs(way.Y) <= SameFloor) Kneel(him);
        else if (Clock.Time < _runUntil) return;
        else if (_toRevive) _runUntil = Clock.Time + RunAtMost;
        else
        {
            _healedAt = Clock.Time - HealEvery + HealAfterBreak;
            End();
        }
    }

    private void Kneel(EnemyAI him)
    {
        Enemy.Walk.Halt();
        (_hurtKneeling, _hasJabbed, Phase) = (0f, false, _toRevive ? Revives : Injects);
        Enemy.ShowWound(WoundSign.Tending);
        if (_toRevive) him.ShowWound(WoundSign.Down | WoundSign.Tended);
    }

    private void Inject(HiredGun friend, float delta)
    {
        var him = friend.Enemy;
        if (him.IsWounded)
        {
            End();
            return;
        }

        Tend(him, delta);
        friend.Hold(HoldsHim);
        // An injection counts as used from 0.5 s on. Broken off before that, it costs none; later
        // it is gone, with only part of the health given.
        if (!_hasJabbed && PhaseTime >= HealsFrom)
        {
            _hasJabbed = true;
            _injections--;
        }

        friend.IsHealed = _hasJabbed && PhaseTime < HealsTo;
        // Spreads the 16 percent over the 1.8 s between HealsFrom and HealsTo: with 900 health
        // that is 144 points, at 80 a second whatever the frame rate.
        if (friend.IsHealed) him.Health!.Heal(Heals * him.Health.max * delta / (HealsTo - HealsFrom));
        if (PhaseTime >= InjectFor) End();
    }

    private void Revive(HiredGun friend, float delta)
    {
        Tend(friend.Enemy, delta);
        if (PhaseTime < ReviveFor) return;
        friend.Revive();
        _healedAt = Clock.Time;
        End();
    }

    /// <summary>
    /// Slides him the last bit to his place: 3.2 m a second for 0.45 s makes 1.44 m, enough for the
    /// 1.3 m at which Approach lets him kneel. The step is cut to what is left, so he doesn't
    /// overshoot.
    /// </summary>
    private void Tend(EnemyAI him, float delta)
    {
        if (PhaseTime < SettlesFor && (Beside(him) - Transform.Position).Flat() is var way && way.Length() > Exact)
            Enemy.Walk.Step(way.Direction() * Math.Min(Settles * delta, way.Length()));
        Enemy.Walk.TurnTo(him.Transform.Position - Transform.Position, Enemy.Archetype!.turnRate * delta);
        Enemy.PitchGun(KneelingPitch);
    }

    /// <summary>On the side that is turned away from the fight, and nearer to where he comes from.</summary>
    private Vector3 Beside(EnemyAI him)
    {
        var at = him.Transform.Position;
        var back = him.Target.Live() is { } target && (at - target.Transform.Position).Flat() is var way && way.Length() > 0.1f ? way.Direction() : -him.Transform.Forward.Flat().Direction();
        var side = Vector3.Cross(Vector3.UnitY, back);
        // Turns the sideways direction to the medic's own side. The shares 0.65 and 0.76 are the
        // short sides of a right triangle whose long side is 1, so all four corners lie 0.62 m
        // from the mercenary.
        if (Vector3.Dot(Transform.Position - at, side) < 0f) side = -side;
        (back, side) = (0.65f * KneelsAt * back, 0.76f * KneelsAt * side);
        return EnemyAI.PlaceBeside(at, [back + side, back - side, side - back, -side - back]);
    }

    /// <summary>
    /// Keeps one waiting place for 8 to 12 s, but while his target is within 7 m a new one is set
    /// on each call, so he goes on running. End sets _nextMove to 0, so a fresh place is chosen
    /// after a job.
    /// </summary>
    private void KeepBehind(EnemyAI him, float distance)
    {
        var at = him.Transform.Position;
        var threat = (him.Target.Live() ?? Enemy.Target.Live())?.Transform.Position ?? at + him.Transform.Forward * 10f;
        var flees = distance < TooNear;
        if (flees && Enemy.Target.Live() is { } near) _waitsAt = Transform.Position + ((Transform.Position - near.Transform.Position).Flat().Direction() + 0.5f * (at - Transform.Position).Flat().Direction()).Direction() * RunsBy;
        else if (Clock.Time >= _nextMove)
        {
            var away = (at - threat).Flat();
            _waitsAt = at + Vector3.Transform(away.Length() > 0.1f ? away.Direction() : -him.Transform.Forward.Flat().Direction(), Look.Yaw(Dice.Rules.Range(-BehindSpread, BehindSpread))) * Behind;
        }

        if (flees || Clock.Time >= _nextMove)
        {
            _nextMove = Clock.Time + Dice.Rules.Range(MovesAfterLeast, MovesAfterMost);
            if (Navigation.Sample(_waitsAt, 3f, out var ground)) _waitsAt = ground;
            Enemy.ReleaseCover();
        }

        var left = Maths.FlatDistance(_waitsAt, Transform.Position);
        Enemy.Doing = left > 2.5f ? EnemyAI.State.Advance : EnemyAI.State.Engage;
        if (left > 2.5f) Enemy.Walk.Go(_waitsAt, run: flees || left > 7f);
        else if (!Enemy.SeekCover()) Enemy.Walk.Halt();
    }

    /// <summary>Every way out of a job.</summary>
    private void End()
    {
        if (Enemy.IsTending) Enemy.ShowWound(WoundSign.None);
        if (Enemy.BossMaster is { IsDead: false } him)
        {
            if (him.WoundTended) him.ShowWound(WoundSign.Down);
            if (him.BossMove is HiredGun friend) friend.IsHealed = false;
        }

        (Phase, _nextMove) = (0, 0f);
        Enemy.Walk.TurnsBody = true;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<FieldMedic>(EnemyRole.CombatMedic);
}
