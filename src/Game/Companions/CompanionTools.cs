namespace Quellor;

/// <summary>Between waves he walks to what the players have set up, his leader's first and then the nearest, kneels beside it and mends it up to a point.</summary>
public sealed class CompanionTools : CompanionKit
{
    private const float WorksWithin = 1.7f, MostRise = 1.6f;

    /// <summary>Metres by which his legs may stop short of where he goes.</summary>
    private const float StopsShort = 0.45f;

    /// <summary>Metres off at which he kneels, and metres a second at which he moves up to there while he goes down.</summary>
    private const float KneelsOff = 0.85f, MovesUp = 2.4f;

    /// <summary>Metres from where he means to kneel that are near enough.</summary>
    private const float AtSpot = 0.5f;

    /// <summary>Seconds after a wave until he begins.</summary>
    private const float BeginsAfter = 1.5f;

    private const float HowMuchHeWants = 0.94f;

    private readonly Replicated<bool> _works = new();
    private readonly Dictionary<Combatant, float> _given = [];

    /// <summary>What he couldn't get to, and where it stood.</summary>
    private readonly Dictionary<Combatant, Vector3> _skipped = [];

    private Combatant? _job;
    private float _givesUpAt, _waveEndedAt = -99f;
    private bool _isThere;
    private int _mended;

    /// <summary>Sparks fly.</summary>
    public bool IsWorking => _works.Value;

    public override bool HoldsGun => IsWorking;

    public override Vector3? LooksAt => IsWorking && _job.Exists() ? _job.ChestPoint : null;

    public override void WaveEnded()
    {
        _given.Clear();
        _skipped.Clear();
        (_waveEndedAt, _mended, _job) = (Clock.Time, 0, null);
    }

    public override void WaveStarted() => Drop();

    public override void Broken(CompanionBreak why)
    {
        Drop();
        _works.Value = false;
    }

    public override float Wish()
    {
        // Whoever is called away has all his time again when he comes back.
        if (!Companion.IsAbout(CompanionGoal.Repair)) Drop();
        return MayWork && Pick() ? HowMuchHeWants : 0f;
    }

    public override void Pursue()
    {
        if (!Pick()) return;
        var at = _job!.Transform.Position;
        var away = (Transform.Position - at).Flat();
        var isWalledOff = FindSide(at, away, out var beside) && IsWalledOff(Transform.Position, at) && Maths.FlatDistance(beside, Transform.Position) > AtSpot;
        _isThere = away.Length() <= WorksWithin && Math.Abs(Transform.Position.Y - at.Y) < MostRise && !isWalledOff;
        if (_isThere)
        {
            if (_mended == 0 && !IsWorking) Companion.Say(CompanionVoice.Line.RepairStart, Transform.Position);
            Companion.Halt();
        }
        else if (Clock.Time > _givesUpAt)
        {
            _skipped[_job] = at;
            End();
        }
        else Companion.MoveTo(beside, Companion.Def.sprintSpeed);
    }

    /// <summary>Where he kneels: on the side from which he comes, unless there is a wall between.</summary>
    /// <returns>False when no side is any better.</returns>
    private static bool FindSide(Vector3 at, Vector3 away, out Vector3 beside)
    {
        // Beside something low there may be no room on his side, and he would stop just out of reach.
        foreach (var within in (ReadOnlySpan<float>)[WorksWithin - StopsShort, WorksWithin])
            foreach (var turn in (ReadOnlySpan<float>)[0f, 60f, -60f, 120f, -120f, 180f])
                if (Navigation.Sample(at + Vector3.Transform(away.Direction(), Look.Yaw(turn)) * KneelsOff, 1.5f, out beside) && Maths.FlatDistance(beside, at) < within && !IsWalledOff(beside, at)) return true;
        beside = at + away.Direction() * KneelsOff;
        if (Navigation.Sample(beside, 1.5f, out var ground)) beside = ground;
        return false;
    }

    private static bool IsWalledOff(Vector3 place, Vector3 at) => Physics.Line(place + Vector3.UnitY, at + Vector3.UnitY, Combatant.EnvMask);

    public override void Act(float delta)
    {
        // Nothing is mended while time stands still, and yet he isn't done.
        if (delta <= 0f) return;
        // From a blast to come he runs on his feet, and has all his time again when he comes back.
        if (_isThere && Companion.StepsAside) Drop();
        var amount = 0f;
        if (_isThere && _job.Exists() && MayWork && Companion.Goal == CompanionGoal.Repair)
        {
            MoveUp(delta);
            amount = RepairRules.Step(Companion.Def, JobOf(_job), delta);
            if (amount > 0f)
            {
                _job.health!.Heal(amount);
                _given[_job] = _given.GetValueOrDefault(_job) + amount;
            }
            else
            {
                _mended++;
                End();
            }
        }

        _works.Value = amount > 0f;
    }

    /// <summary>The flame reaches no farther than his arm.</summary>
    private void MoveUp(float delta)
    {
        var way = (_job!.Transform.Position - Transform.Position).Flat();
        var gap = way.Length() - KneelsOff;
        if (gap > 0f) Companion.Walk.Step(way.Direction() * Math.Min(gap, MovesUp * delta));
    }

    private bool MayWork => Companion.IsAtEase && Clock.Time - _waveEndedAt >= BeginsAfter && WaveDirector.I.Live() is not { Phase: WavePhase.Active };

    /// <summary>With one of them. After the last he says so.</summary>
    private void End()
    {
        Drop();
        Companion.ThinkSoon();
        if (_mended == 0 || Pick()) return;
        _mended = 0;
        Companion.Say(CompanionVoice.Line.RepairDone, Transform.Position);
    }

    private void Drop() => (_job, _isThere) = (null, false);

    private RepairRules.Job JobOf(Combatant built)
    {
        var at = built.Transform.Position;
        var (own, leader) = (Maths.FlatDistance(at, Transform.Position), Companion.Leader is { } player ? Maths.FlatDistance(at, player.Transform.Position) : float.MaxValue);
        return new RepairRules.Job(Math.Min(own, leader), built.health!.Current, built.health.max, _given.GetValueOrDefault(built));
    }

    /// <summary>To walk: what stands behind a wall is farther off than it seems. Where no way leads, he is soon done trying.</summary>
    private float MetresTo(Combatant built)
    {
        var (from, to) = (Transform.Position, built.Transform.Position);
        return Math.Max(Maths.FlatDistance(from, to), Navigation.Joins(from, to) ? Navigation.LeastWay(from, to) : 0f);
    }

    /// <summary>What he has begun he ends; then the next. False when all is well.</summary>
    private bool Pick()
    {
        if (_job.Live() is { IsActive: true } begun && RepairRules.NeedsWork(Companion.Def, JobOf(begun))) return true;
        Drop();
        var (best, gear) = (default(RepairRules.Job), Companion.Leader?.Object.Get<PlayerEquipment>());
        foreach (var built in Combatant.Structures)
        {
            if (!built.IsActive || (_skipped.TryGetValue(built, out var stood) && stood == built.Transform.Position)) continue;
            var job = JobOf(built);
            if (!RepairRules.NeedsWork(Companion.Def, job)) continue;
            job = job with { Distance = MetresTo(built), IsLeaders = gear?.HasSetUp(built) == true };
            if (!_job.Exists() || RepairRules.ComesFirst(job, best)) (_job, best) = (built, job);
        }

        if (!_job.Exists()) return false;
        _givesUpAt = Clock.Time + RepairRules.GivesUpAfter(best.Distance, Companion.Def.sprintSpeed);
        return true;
    }
}
