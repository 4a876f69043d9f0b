namespace Quellor;

/// <summary>
/// Drones do his work: he stops, taps his tablet, and up to six leave the rack on his back, half of them to ram, half to drop grenades. With all
/// of them down he sends the next at once. Whoever comes near sees him run, a flash stops a launch, and all his drones fall with him.
/// </summary>
public sealed partial class DroneOperator : BossMove
{
    public const int MostAlive = 12, PerLaunch = 6;

    /// <summary>In the air while he comes himself.</summary>
    private const int MostOnTheWay = 4;

    /// <summary>Seconds after which he does, without any soldier around him or, when the wave is his alone, a hit: whoever fights him sees him keep away and send all he has.</summary>
    private const float ComesAfter = 45f;

    private const byte Launches = 1, Relaunches = 2, Turns = 3, Runs = 4;

    private const float LaunchFor = 2.2f, LaunchEvery = 10f, FirstLaunch = 6f, AtOnceAfter = 1.2f;

    /// <summary>Of the usual time, when he has lost all of them.</summary>
    private const float InHaste = 0.8f;

    /// <summary>Drones of one kind after which the others of a launch are of the other.</summary>
    private const int MostOfAKind = 5;

    /// <summary>Between the grenades of any two of his bombers.</summary>
    private const float DropGap = 3.75f;

    /// <summary>Metres at which somebody is too near, and between which he then looks for a place.</summary>
    private const float TooNear = 13f, PlaceFrom = 24f, PlaceTo = 38f, MovesAtLeast = 10f;

    private const float TurnFor = 1.1f, RunAtMost = 9f, MovesEvery = 5f, ThereWithin = 1.2f, TurnRate = 160f;

    /// <summary>Where he stands, hidden people come to him.</summary>
    private const float WaitsWithin = 38f, KnowsFor = 8f;

    /// <summary>Metres from him at which drones take to the air, and between two of them.</summary>
    private const float Ahead = 1.5f, Apart = 0.8f, GroundWithin = 3f;

    /// <summary>Seconds into a launch at which each drone leaves.</summary>
    private static readonly float[] PopsAt = [0.70f, 0.76f, 1.05f, 1.11f, 1.40f, 1.46f];

    /// <summary>Some drones in the air are his. A wave brings others of its own.</summary>
    private readonly Replicated<bool> _steers = new();

    private readonly List<EnemyAI> _drones = new(MostAlive);
    private float _nextLaunch, _launchedAt, _nextMove, _runUntil, _noDropBefore;
    private bool _hasLaunched;
    private int _popped;
    private Vector3 _runTo;
    private float _hadSoldiersAt;

    private bool Comes => IsTired || IsSentOut() || Clock.Time - Math.Max(_hadSoldiersAt, SharesWave ? 0f : Enemy.Health!.LastDamageTime) > ComesAfter;

    private static bool SharesWave => WaveDirector.I.Live() is { } director && BossSchedule.Here(director.CurrentWave).Length > 1;

    public override bool IsDangerous => Phase is Launches or Relaunches;

    /// <summary>Whoever only shoots at drones never comes to an end.</summary>
    public override string StateWord => Phase is Launches or Relaunches ? "LAUNCHING DRONES" : _steers.Value ? "DRONES FALL WITH HIM" : "";

    protected override float ArrivesFor => 3f;

    protected override float GreetsWithin => 60f;

    /// <param name="now">Seconds on any clock.</param>
    /// <param name="alive">His drones in the air.</param>
    /// <param name="launchedAt">When the last launch ended; null before the first.</param>
    public static bool IsLaunchDue(float now, float next, int alive, float? launchedAt) => alive < MostAlive && (now >= next || (alive == 0 && now >= launchedAt + AtOnceAfter));

    /// <summary>They alternate, unless there are enough of one kind already.</summary>
    public static bool IsBomber(int number, int rammers, int bombers) => rammers > MostOfAKind || (bombers <= MostOfAKind && number % 2 == 1);

    public override void Begin(EnemyArchetype type)
    {
        _drones.Clear();
        _steers.Value = false;
        _hadSoldiersAt = Clock.Time;
        (_nextLaunch, _nextMove, _noDropBefore, _hasLaunched, Phase) = (Clock.Time + FirstLaunch, Clock.Time, 0f, false, 0);
    }

    public override bool Steer(float distance)
    {
        if (EnemyAI.Alive.Exists(static enemy => enemy is { IsBoss: false, Flies: false })) _hadSoldiersAt = Clock.Time;
        // As long as twelve drones fill the air, nobody gets around to shooting at him.
        if (IsTired && !Enemy.StallHunting) Enemy.ServerStallHunt(Enemy.Target, storm: true);
        _drones.RemoveAll(static drone => !drone.Exists() || !drone.IsSpawned || drone.IsDead);
        _steers.Value = _drones.Count > 0;
        if (Phase == Runs && (Enemy.Walk.IsNear(ThereWithin) || Clock.Time >= _runUntil)) Phase = 0;
        if (Phase == Runs)
        {
            Enemy.Walk.Go(_runTo, run: true);
            Enemy.Doing = EnemyAI.State.Vantage;
        }
        else if (Phase != 0) Enemy.Walk.Halt();
        else if (Clock.Time >= _nextMove && !Comes && EnemyAI.PlayerSideWithin(Transform.Position, TooNear) && FindPlace() is { } place)
        {
            _runTo = place;
            Stop(Turns);
            Enemy.Bark(EnemyVoice.Line.MovingUp);
        }
        else if (!EnemyAI.MatchOver && IsLaunchDue()) Launch();
        else if (!Enemy.SeesTarget && distance <= WaitsWithin && !Comes) Wait();
        else if (Comes || distance is < TooNear or > WaitsWithin || !Prowls(distance, PlaceFrom, PlaceTo)) Enemy.ThinkAsSoldier(distance);
        return true;
    }

    public override bool ActAlone(float delta)
    {
        if (base.ActAlone(delta)) return true;

        // With nobody left to fight, he neither launches nor runs.
        if (Phase != 0 && !Enemy.Target.Exists()) Phase = 0;
        switch (Phase)
        {
            case Launches or Relaunches:
                Enemy.Walk.Halt();
                if (Enemy.SeesTarget) Enemy.Walk.TurnTo(Enemy.Target!.Transform.Position - Transform.Position, TurnRate * delta);
                var pace = Phase == Relaunches ? InHaste : 1f;
                while (_popped < PerLaunch && PhaseTime >= pace * PopsAt[_popped]) Pop(_popped++);
                if (PhaseTime >= pace * LaunchFor) (_hasLaunched, _launchedAt, Phase) = (true, Clock.Time, 0);
                return true;
            case Turns:
                Enemy.Walk.Halt();
                Enemy.Walk.TurnTo(_runTo - Transform.Position, 2f * TurnRate * delta);
                if (PhaseTime < TurnFor) return true;
                (_runUntil, Phase) = (Clock.Time + RunAtMost, Runs);
                Enemy.Walk.Replan();
                Enemy.Walk.Go(_runTo, run: true);
                return true;
            case Runs:
                Enemy.Walk.TurnsBody = true;
                return true;
            default:
                return false;
        }
    }

    public override void Interrupted(Interruption why)
    {
        if (Phase is Launches or Relaunches || (Phase == Turns && why != Interruption.Blinded)) Phase = 0;
    }

    /// <summary>Nobody steers them any more. None goes off as it falls.</summary>
    public override void Died(DamageInfo hit)
    {
        foreach (var drone in _drones.ToArray())
            if (drone.Exists() && !drone.IsDead) drone.Object.Get<DroneFlight>()?.DropDead();
        _drones.Clear();
    }

    /// <summary>One grenade at a time: whoever has one over his head has time to run from it.</summary>
    /// <param name="warns">It lets go of the next one. The others wait.</param>
    internal void SpaceDrops(DroneFlight warns)
    {
        _noDropBefore = Clock.Time + DropGap;
        foreach (var drone in _drones)
            if (drone.Exists() && drone.Object.Get<DroneFlight>() is { } flight && flight != warns) flight.HoldDrop(_noDropBefore);
    }

    /// <summary>Alone in the end, he comes after the squad instead of sending ever more.</summary>
    private bool IsLaunchDue() => Comes ? Clock.Time >= _nextLaunch && _drones.Count < MostOnTheWay : IsLaunchDue(Clock.Time, _nextLaunch, _drones.Count, _hasLaunched ? _launchedAt : null);

    /// <summary>That was the signal.</summary>
    protected override void Greeted() => _nextLaunch = Math.Min(_nextLaunch, Clock.Time);

    private void Stop(byte phase)
    {
        Phase = phase;
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.Doing = EnemyAI.State.Engage;
    }

    private void Launch()
    {
        var inHaste = _hasLaunched && _drones.Count == 0 && Clock.Time < _nextLaunch;
        (_popped, _nextLaunch) = (0, Clock.Time + Rest(LaunchEvery));
        // No gunship comes.
        Enemy.Bark(EnemyVoice.Line.AirSupport, take: 0);
        Stop(inHaste ? Relaunches : Launches);
    }

    private void Wait()
    {
        Enemy.Walk.Halt();
        Enemy.ReleaseCover();
        Enemy.Doing = EnemyAI.State.Vantage;
        if (KnownAim(KnowsFor) is { } aim) Enemy.Glance(aim);
    }

    private Vector3? FindPlace()
    {
        _nextMove = Clock.Time + MovesEvery;
        var (here, threat) = (Transform.Position, Enemy.Target.Live()?.Transform.Position ?? Transform.Position);
        return HighGround.Pick(threat, here, PlaceFrom, PlaceTo, MovesAtLeast, Enemy.Target.Live()) ?? BossGround.Away(here, threat, PlaceFrom, PlaceTo, MovesAtLeast);
    }

    /// <summary>One leaves the rack. They fan out before him.</summary>
    private void Pop(int number)
    {
        if (EnemyAI.MatchOver || _drones.Count >= (Comes ? MostOnTheWay : MostAlive) || WaveDirector.I.Live() is not { } director) return;
        var bombers = _drones.Count(static drone => drone.Variant == EnemyVariant.Bomber);
        var bomber = IsBomber(number, _drones.Count - bombers, bombers);
        var way = ((Enemy.Target.Live()?.Transform.Position ?? Transform.Position + Transform.Forward) - Transform.Position).Flat().Direction();
        if (way == Vector3.Zero) way = Vector3.UnitZ;
        if (!Navigation.Sample(Transform.Position, GroundWithin, out var ground)) return;
        // Not on the other side of a wall: they would fly through it.
        ground = EnemyAI.AsFarAsGroundGoes(ground, way * Ahead + Vector3.Cross(Vector3.UnitY, way) * ((number - 0.5f * (PerLaunch - 1)) * Apart));
        if (director.ServerBoss2Spawn(EnemyRole.Hornet, bomber ? EnemyVariant.Bomber : EnemyVariant.None, ground, Look.Along(way)) is not { } drone) return;
        drone.ServerSetBossMaster(Enemy);
        drone.Transform.Position = SlotPoint(number);
        if (bomber) drone.Object.Get<DroneFlight>()?.HoldDrop(_noDropBefore);
        _drones.Add(drone);
        Pops.Send(this, number);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<DroneOperator>(EnemyRole.DroneOperator);
}
