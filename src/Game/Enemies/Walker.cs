namespace Quellor;

/// <summary>
/// The legs of a fighter: takes it over the ground to a point, turns it, and gets it out of a jam. Enemies and companions
/// have one. Without an agent, or off the ground, every order is simply not followed.
/// </summary>
public sealed class Walker(Component who)
{
    private const float StuckSpeed = 0.3f, StuckSeconds = 2.5f, StuckNearGoal = 1.5f;

    private readonly NavigationAgent? _agent = who.Object.Get<NavigationAgent>();
    private float _stuckFor;
    private Vector3 _lastPlace = who.Transform.Position;

    public bool OnMesh => _agent.Live() is { IsOnMesh: true };

    public bool Enabled
    {
        set
        {
            if (_agent.Exists()) _agent.Enabled = value;
        }
    }

    /// <summary>Metres a second.</summary>
    public float Speed
    {
        set
        {
            if (_agent.Exists()) _agent.Speed = value;
        }
    }

    /// <summary>Looks where it goes; off while somebody turns it to something else.</summary>
    public bool TurnsBody
    {
        set
        {
            if (_agent.Exists()) _agent.TurnsBody = value;
        }
    }

    /// <summary>The way on which it goes on, level; zero when it goes nowhere.</summary>
    public Vector3 Ahead => _agent.Live() is { HasPath: true } agent ? (agent.SteeringTarget - who.Transform.Position).Flat().Direction() : Vector3.Zero;

    /// <summary>Where it will be so many metres on.</summary>
    public Vector3 Along(float metres) => _agent.Live()?.Along(metres) ?? who.Transform.Position;

    public Vector3 Velocity => _agent.Live()?.Velocity ?? Vector3.Zero;

    /// <summary>Places to which it isn't sent; such an order changes nothing.</summary>
    public Func<Vector3, bool>? Shuns { private get; set; }

    /// <summary>The last order was to run.</summary>
    public bool Runs { get; private set; }

    /// <summary>An order to go somewhere has come since the last <see cref="Await"/>.</summary>
    public bool WasSent { get; private set; }

    /// <summary>There, or as near as the way leads.</summary>
    public bool HasArrived => OnMesh && !_agent!.PathPending && (!_agent.HasPath || _agent.RemainingDistance <= _agent.StoppingDistance);

    /// <summary>The way there is known, and it leads only near it.</summary>
    public bool FindsOnlyPart => OnMesh && _agent!.PathStatus == PathStatus.Partial;

    /// <summary>Where it stands on the ground. Its body may be in the air, or still on the way there.</summary>
    public Vector3 Foothold => OnMesh ? _agent!.NextPosition : who.Transform.Position;

    public Vector3 Destination => OnMesh ? _agent!.Destination : who.Transform.Position;

    /// <summary>At most this many metres of the way are left.</summary>
    public bool IsNear(float metres) => OnMesh && !_agent!.PathPending && (!_agent.HasPath || _agent.RemainingDistance < metres);

    /// <summary>More than this many metres of the way are left, however near the goal is as the crow flies.</summary>
    public bool IsFar(float metres) => OnMesh && _agent!.HasPath && !_agent.PathPending && _agent.RemainingDistance > metres;

    /// <summary>Before a new decision: free to go on, nothing ordered yet.</summary>
    public void Await()
    {
        if (OnMesh) _agent!.Stopped = false;
        Runs = WasSent = false;
    }

    /// <param name="sameWithin">Metres: a goal that creeps along doesn't start the search anew each time.</param>
    public void Go(Vector3 point, bool run, float sameWithin = 1f)
    {
        if (Shuns?.Invoke(point) == true) return;
        (Runs, WasSent) = (run, true);
        if (!OnMesh) return;
        if (!_agent!.HasPath && !_agent.PathPending || Vector3.DistanceSquared(_agent.Destination, point) > sameWithin * sameWithin) _agent.SetDestination(point);
        _agent.Stopped = false;
    }

    /// <summary>Stands still, and may go on to where it was going.</summary>
    public void Halt()
    {
        if (OnMesh) _agent!.Stopped = true;
    }

    /// <summary>Stands still and forgets where it was going.</summary>
    public void Stop()
    {
        if (!OnMesh) return;
        _agent!.Stopped = true;
        _agent.ResetPath();
    }

    /// <summary>Forgets where it was going and is free to go elsewhere.</summary>
    public void Replan()
    {
        if (!OnMesh) return;
        _agent!.Stopped = false;
        _agent.ResetPath();
    }

    /// <summary>Moves at once, as far as the ground goes. Returns the way it really made.</summary>
    public Vector3 Step(Vector3 offset) => OnMesh ? _agent!.Move(offset) : Vector3.Zero;

    /// <summary>False when it can't stand there.</summary>
    public bool PutAt(Vector3 point) => _agent.Live()?.Warp(point) == true;

    /// <summary>Goes on from a place to which no ground leads; its body follows straight through what stands between.</summary>
    public void Pass(Vector3 point)
    {
        if (OnMesh) _agent!.Pass(point);
    }

    /// <param name="degrees">At most.</param>
    public void TurnTo(Vector3 way, float degrees)
    {
        TurnsBody = false;
        way = way.Flat();
        if (way.LengthSquared() > 0.01f) who.Transform.Rotation = Look.RotateTowards(who.Transform.Rotation, Look.Along(way), degrees);
    }

    /// <summary>Each frame: whoever runs on the spot steps aside and tries again.</summary>
    public void Unstick(float delta)
    {
        var position = who.Transform.Position;
        var speed = Vector3.Distance(position, _lastPlace) / Math.Max(delta, 0.0001f);
        _lastPlace = position;
        if (!OnMesh || _agent!.Stopped || _agent.PathPending || !_agent.HasPath || speed >= StuckSpeed || _agent.RemainingDistance <= StuckNearGoal)
        {
            _stuckFor = 0f;
            return;
        }

        _stuckFor += delta;
        if (_stuckFor <= StuckSeconds) return;
        _stuckFor = 0f;
        var goal = _agent.Destination;
        var ahead = (_agent.SteeringTarget - position).Flat();
        ahead = ahead.LengthSquared() < 0.01f ? who.Transform.Forward.Flat() : ahead.Direction();
        var aside = Vector3.Cross(Vector3.UnitY, ahead) * (Dice.Rules.Chance(0.5f) ? 0.7f : -0.7f) - ahead * 0.3f;
        _agent.Move(aside.Capped(1f));
        _agent.ResetPath();
        _agent.SetDestination(goal);
    }
}
