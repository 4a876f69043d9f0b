namespace Quellor;

/// <summary>Something on its way from a hand. Every peer flies a copy of its own, and all see it land in the same place.</summary>
public abstract class ThrownThing : Component
{
    private ThrowFlight _flight;
    private Vector3 _before;

    /// <summary>How much of its last step the thing has gone.</summary>
    private float _gone = 1f;

    /// <summary>The number that the host gave it, one for each thing of a player.</summary>
    public int ThrownId { get; private set; }

    /// <summary>Lies or sticks where it will stay.</summary>
    public bool Settled => _flight.Settled && _gone >= 1f;

    /// <summary>Window panes throw it back instead of breaking.</summary>
    public bool SolidGlass { set => _flight.SolidGlass = value; }

    /// <summary>Metres a second.</summary>
    public Vector3 Velocity => _flight.Velocity;

    /// <summary>What tumbles.</summary>
    protected Transform Model { get; private set; } = null!;

    /// <summary>Degrees a second in flight.</summary>
    protected abstract Vector3 Tumble { get; }

    /// <param name="model">A template; without it, or while there is none, the thing is only heard.</param>
    protected static T Throw<T>(string name, string model, int id, ThrowForm form, Vector3 origin, Vector3 velocity, Action<T> prepare) where T : ThrownThing, new()
    {
        var body = new SceneObject(name);
        body.Transform.Position = origin;
        return body.Add<T>(thing =>
        {
            thing.ThrownId = id;
            (thing._flight, thing._before) = (new ThrowFlight(form, origin, velocity), origin);
            thing.Model = (Templates.Find(model)?.Spawn(origin, Quaternion.Identity, body.Transform) ?? new SceneObject("Model", body.Transform)).Transform;
            prepare(thing);
        });
    }

    /// <summary>Stays where it is told.</summary>
    protected void Rest(Vector3 at)
    {
        _flight.Stop(at);
        (_before, _gone) = (at, 1f);
        Transform.Position = at;
    }

    /// <summary>Nothing holds it any more.</summary>
    protected void FlyOn(ThrowForm form) => (_flight, _before, _gone) = (new ThrowFlight(form, Transform.Position, Vector3.Zero), Transform.Position, 1f);

    /// <summary>Ends its flight here, a little beside the place that it struck.</summary>
    protected void Land(Vector3 at) => _flight.Stop(at);

    protected void Fly(float delta)
    {
        if (Settled || delta <= 0f) return;
        for (_gone += delta / ThrowFlight.Step; _gone > 1f && !_flight.Settled; _gone--)
        {
            (_before, var incoming) = (_flight.At, _flight.Velocity);
            if (_flight.Advance(breaks: true, out var hit)) OnStruck(hit, incoming);
        }

        Transform.Position = Vector3.Lerp(_before, _flight.At, Math.Min(_gone, 1f));
        Model.LocalRotation *= Look.Euler(Tumble * delta);
    }

    /// <param name="incoming">How fast it came, in metres a second.</param>
    protected abstract void OnStruck(in RayHit hit, Vector3 incoming);

    /// <summary>The knock of the surface, louder the harder it strikes.</summary>
    internal static void Knock(in RayHit hit, Vector3 incoming, (float Low, float High) pitch)
    {
        const float range = 25f;
        var impact = Math.Abs(Vector3.Dot(incoming, hit.Normal));
        var clip = SoundBank.GrenadeBounce(SurfaceLookup.Classify(hit.Collider)) ?? SoundBank.Get(Sfx.GrenadeBounce);
        AudioPlayer.Play3D(clip, hit.Point, 0.14f + 0.26f * Maths.Clamp01(impact / 12f), Dice.Effects.Range(pitch.Low, pitch.High), range);
    }
}
