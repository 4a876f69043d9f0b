namespace Quellor;

/// <summary>
/// He fights with a mortar that stands far away. From a high place he finds somebody in his binoculars, calls it in over the radio and points:
/// red smoke lands there, and three shells walk up to it. A flash spoils the call; without his crew he calls less often. Whoever comes near sees
/// him draw a pistol and climb elsewhere. What is in the air when he falls never lands.
/// </summary>
public sealed partial class MortarCommander : BossMove
{
    private const byte Spots = 1, Radios = 2, Points = 3, Draws = 4;

    private const float SpotsFor = 2.2f, RadiosFor = 1.8f, PointsFor = 1.1f, DrawsFor = 0.7f;
    private const float CallsEvery = 10f, CallsAlone = 16f, FirstCall = 1f, AfterSpoilt = 3f, AfterSpoiltCall = 6f;

    /// <summary>Metres: his shells don't fall nearer than this to himself.</summary>
    private const float KeepsFromHim = 10f;

    /// <summary>Metres at which he draws his pistol, puts it away, and looks for another place.</summary>
    private const float DrawsWithin = 16f, DropsBeyond = 20f, BacksWithin = 12f;

    /// <summary>Seconds for which no other mortar fires while he commands.</summary>
    private const float Silences = 5f;

    private const int CrewSize = 2;

    private readonly List<EnemyAI> _crew = new(CrewSize);
    private readonly Replicated<bool> _armed = new();

    /// <summary>Where his mortar stands; zero without one.</summary>
    private readonly Replicated<Vector3> _pit = new();

    private bool _hasCalledCrew;
    private float _nextCall, _calledAt;
    private Vector3? _lastStrike;

    public override bool IsDangerous => Phase is Spots or Radios or Points;

    public override string StateWord => Phase switch { Spots => "SPOTTING", Radios or Points => "CALLING MORTARS", _ => "" };

    protected override float ArrivesFor => 3.6f;

    protected override float GreetsWithin => 70f;

    public override void Begin(EnemyArchetype type)
    {
        _crew.Clear();
        (_hasCalledCrew, _nextCall, _lastStrike, Phase) = (false, Clock.Time + FirstCall, null, 0);
        (_armed.Value, _pit.Value) = (false, Vector3.Zero);
        ForgetPerch();
    }

    protected override void Greeted() => _nextCall = Math.Max(_nextCall, Clock.Time + FirstCall);

    public override bool ThinkFirst()
    {
        if (!_hasCalledCrew) CallCrew();
        MortarTeam.Silence(Silences);
        return base.ThinkFirst();
    }

    public override bool Steer(float distance)
    {
        _crew.RemoveAll(static man => !man.Exists() || !man.IsSpawned || man.IsDead);
        if (Phase != 0)
        {
            Enemy.Walk.Halt();
            Enemy.Doing = EnemyAI.State.Engage;
        }
        else if (!_armed.Value && Enemy.SeesTarget && distance <= DrawsWithin)
        {
            _armed.Value = true;
            Stop(Draws);
        }
        else
        {
            _armed.Value &= Enemy.SeesTarget && distance <= DropsBeyond;
            if (!_armed.Value && MayCall()) Call();
            else KeepHigh(distance, backs: EnemyAI.PlayerSideWithin(Transform.Position, BacksWithin));
        }

        return true;
    }

    public override bool Act(float delta)
    {
        // Only his pistol fires.
        if (Phase == 0) return !_armed.Value;
        Enemy.Walk.Halt();
        if (Phase == Spots && PhaseTime >= SpotsFor)
        {
            Phase = Radios;
            Enemy.Bark(EnemyVoice.Line.FireMission);
        }
        else if (Phase == Radios && PhaseTime >= RadiosFor)
        {
            Strike();
            Phase = Points;
        }
        else if (PhaseTime >= (Phase == Points ? PointsFor : Phase == Draws ? DrawsFor : float.MaxValue)) Phase = 0;

        return true;
    }

    public override void Interrupted(Interruption why)
    {
        if (Phase is Spots or Radios) _nextCall = Math.Max(Clock.Time + AfterSpoilt, _calledAt + AfterSpoiltCall);
        Phase = 0;
        if (why is Interruption.Died or Interruption.Removed) CommanderStrike.CallOff(Enemy);
    }

    /// <summary>Nobody tells them any more where to fire.</summary>
    protected internal override void Orphans(EnemyAI escort) => escort.Object.Get<MortarTeam>()?.Leave();

    private void Stop(byte phase)
    {
        Phase = phase;
        Enemy.ReleaseCover();
        Enemy.Walk.Halt();
        Enemy.Doing = EnemyAI.State.Engage;
    }

    /// <summary>Sent after somebody, he doesn't stop on the way.</summary>
    private bool MayCall() => Clock.Time >= _nextCall && !EnemyAI.MatchOver && (Enemy.SeesTarget || !IsSentOut())
        && Enemy.Target is { IsTargetable: true } target && Maths.FlatDistance(target.Transform.Position, Transform.Position) >= KeepsFromHim;

    private void Call()
    {
        (_calledAt, _nextCall) = (Clock.Time, Clock.Time + Rest(_crew.Count > 0 ? CallsEvery : CallsAlone));
        Enemy.Bark(EnemyVoice.Line.Observing);
        Stop(Spots);
    }

    /// <summary>Two men dig in somewhere behind him, unless he shares the wave.</summary>
    private void CallCrew()
    {
        _hasCalledCrew = true;
        if (WaveDirector.I.Live() is not { } director || !BossSchedule.AllowsTroops(director.CurrentWave) || director.ServerBoss2Pit(Transform.Position) is not var (pit, yaw)) return;
        _pit.Value = pit;
        var facing = Look.Yaw(yaw);
        foreach (var place in MortarPit.CrewPlaces)
        {
            if (director.ServerBoss2Spawn(EnemyRole.MortarCrew, EnemyVariant.None, pit + Vector3.Transform(place, facing), facing) is not { } man) continue;
            man.ServerSetBossMaster(Enemy);
            _crew.Add(man);
        }
    }

    private void Strike()
    {
        if (Enemy.Target.Live() is not { } target || EnemyAI.MatchOver) return;
        var at = target.Transform.Position;
        // Under a roof nobody is hit: shells fall where he comes out, or where they fell before.
        if (SkyCheck.Covered(at)) at = MortarTeam.WayOut(target, _crew.Count > 0 ? _pit.Value : Transform.Position)?.at ?? _lastStrike ?? at;
        if (Navigation.Sample(at, 2f, out var ground)) at = ground;
        _lastStrike = at;
        var back = ((_crew.Count > 0 ? _pit.Value : Transform.Position) - at).Flat();
        CommanderStrike.Call(Enemy, at, back.Length() < 0.1f ? -Transform.Forward : back.Direction());
        foreach (var man in EnemyAI.Alive)
            if (man != Enemy && man is { IsBoss: false, Flies: false, IsDead: false } && !_crew.Contains(man)) man.SetPressureTarget(target);
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<MortarCommander>(EnemyRole.MortarCommander);
}
