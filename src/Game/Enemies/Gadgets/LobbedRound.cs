namespace Quellor;

/// <summary>A lob whose whole way the host has foretold, so that it ends in the same place for everybody.</summary>
/// <param name="Landing">Where it strikes something, down on the floor.</param>
/// <param name="Seconds">Until then.</param>
/// <param name="Owner">Number of whoever lobbed it.</param>
/// <param name="Age">Seconds that it has flown already, for who joins late.</param>
public readonly record struct Lob(Vector3 From, Vector3 Velocity, Vector3 Landing, float Seconds, ulong Owner = 0, float Age = 0f) : INetworkRecord<Lob>
{
    private const float Step = 1f / 60f, Beyond = 0.5f, Shortest = 0.2f;

    /// <summary>Metres below the end of its way within which the floor is looked for.</summary>
    private const float FloorWithin = 6f;

    /// <summary>Somewhere within a time, unless something is in the way.</summary>
    public static Lob Solve(Vector3 from, Vector3 to, float seconds, ulong owner = 0)
    {
        var lob = new Lob(from, EnemyAI.ArcVelocity(from, to, seconds), to, Math.Max(seconds, Shortest), owner);
        var at = from;
        for (var time = Step; time <= seconds + Beyond; time += Step)
        {
            var next = lob.At(time);
            if (Physics.Line(at, next, Combatant.EnvMask, out var wall))
            {
                lob = lob with { Landing = wall.Point + wall.Normal * 0.05f, Seconds = time };
                break;
            }

            at = next;
        }

        return Physics.Ray(Explosions.BlastEye(lob.Landing), -Vector3.UnitY, FloorWithin, Combatant.EnvMask, out var floor) ? lob with { Landing = floor.Point } : lob;
    }

    public static Lob Read(NetReader from) => new(from.Place(), from.Place(), from.Place(), from.Take<Span>(), from.PackedULong(), from.Take<Seconds>());

    public void Write(NetWriter to)
    {
        to.Vector(From);
        to.Vector(Velocity);
        to.Vector(Landing);
        to.Float(Seconds);
        to.PackedULong(Owner);
        to.Float(Age);
    }

    public Vector3 At(float time) => From + Velocity * time + Physics.Gravity * (0.5f * time * time);

    public Vector3 VelocityAt(float time) => Velocity + Physics.Gravity * time;
}

/// <summary>Something on such a way. Each peer flies its own.</summary>
public abstract class LobbedRound : StandingThing
{
    private Transform? _model;
    private float _landedFor;

    public Lob Lob { get; private set; }

    protected float Age { get; private set; }

    protected override bool RunsOut => true;

    /// <summary>0 to 1: how much of its way it has made.</summary>
    protected float Part => Maths.Clamp01(Age / Lob.Seconds);

    protected bool HasLanded => !_model.Exists();

    /// <summary>Template of what one sees.</summary>
    protected abstract string Model { get; }

    /// <summary>Seconds for which its traces stay.</summary>
    protected virtual float Stays => 0.7f;

    /// <summary>Degrees a second about its own axes; zero for what points ahead.</summary>
    protected virtual Vector3 Tumbles => Vector3.Zero;

    /// <summary>Who lobbed it, if he is still there.</summary>
    protected SceneObject? Owner => NetworkObject.Find(Lob.Owner)?.Object;

    protected override void OnCreated()
    {
        base.OnCreated();
        _model = Templates.Find(Model)!.Spawn(Lob.From, Transform.Rotation, Transform).Transform;
    }

    protected override void OnUpdate()
    {
        if (HasLanded)
        {
            _landedFor += Clock.Delta;
            if (_landedFor > Stays) Object.Destroy();
            return;
        }

        Age += Clock.Delta;
        if (Age >= Lob.Seconds)
        {
            _model!.Object.Destroy();
            _model = null;
            Transform.Position = Lob.Landing;
            OnLanded();
            return;
        }

        Transform.Position = Lob.At(Age);
        if (Tumbles == Vector3.Zero) Transform.Rotation = Look.Along(Lob.VelocityAt(Age));
        else _model!.LocalRotation *= Look.Euler(Tumbles * Clock.Delta);
        OnFlying();
    }

    protected static T Launch<T>(in Lob lob) where T : LobbedRound, new()
    {
        var way = lob;
        var body = new SceneObject(typeof(T).Name);
        body.Transform.SetPose(lob.From, Look.Along(lob.Velocity));
        return body.Add<T>(round => (round.Lob, round.Age) = (way, way.Age));
    }

    /// <summary>As it is now, for who joins late; null when there is nothing left to see.</summary>
    protected Lob? Now => HasLanded ? null : Lob with { Age = Age };

    protected virtual void OnFlying() { }

    protected abstract void OnLanded();
}
