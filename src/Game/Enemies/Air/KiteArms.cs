namespace Quellor;

/// <summary>What a helicopter is armed with, and so how it circles and when it breaks off to attack. One for each helicopter, on the host.</summary>
internal abstract class KiteArms(KiteFlight flight)
{
    /// <summary>How fast it drifts while it stands in the air, and how far its own weight carries it, in seconds.</summary>
    private const float Drift = 1.5f, Carries = 0.4f;

    protected KiteFlight Flight => flight;

    /// <summary>Metres around the squad.</summary>
    public virtual (float From, float To) Circle => (flight.Type.preferredRangeMin, flight.Type.preferredRangeMax);

    /// <summary>Metres above the map's ground.</summary>
    public virtual (float From, float To) Height => (22f, 32f);

    /// <summary>Metres a second on its circle.</summary>
    public virtual float Pace => flight.Type.walkSpeed;

    /// <summary>It has been long enough at this point of the circle.</summary>
    public virtual bool WantsNewSlot => false;

    /// <summary>The way its nose points while it circles: half along its path, half at the squad.</summary>
    public virtual Vector3 Face(Vector3 toSquad, Vector3 velocity)
    {
        if (toSquad.Length() <= 1f || velocity.LengthSquared() <= 0.5f) return velocity;
        return Vector3.Transform(velocity, Look.Yaw(0.6f * Maths.DeltaAngle(Look.YawOf(velocity), Look.YawOf(toSquad))));
    }

    /// <summary>Where it wants to be on its circle, before it goes there.</summary>
    public virtual Vector3 Weave(Vector3 goal, float delta) => goal;

    /// <summary>How high it flies, and how low it may.</summary>
    /// <param name="goal">As any other would.</param>
    public virtual (float Goal, float Lowest) Level(float goal, float lowest) => (goal, lowest);

    /// <summary>Whether to attack now.</summary>
    /// <param name="left">Seconds until the pause after the last attack is over.</param>
    public virtual bool IsDue(float left) => left <= 0f;

    /// <summary>It attacks only whom it sees.</summary>
    public virtual bool MustSee => true;

    /// <summary>From there it could hit him.</summary>
    public virtual bool Reaches(Vector3 from, Combatant body) => AirSpace.Sees(from, body);

    /// <summary>Somebody has reason to fear it, also between its attacks.</summary>
    public virtual bool IsFighting => false;

    /// <summary>An attack is due and somebody is in sight. False: not him, not now.</summary>
    public virtual bool Begin(Combatant target) => false;

    /// <summary>One frame of an attack. Null: it has just ended.</summary>
    public virtual Course? Attack(float delta) => null;

    /// <summary>It has reached its circle.</summary>
    public virtual void Arrived() { }

    public virtual void SlotChosen() { }

    /// <summary>Each frame.</summary>
    public virtual void Step(float delta, bool mayAct) { }

    /// <summary>Dead, gone or leaving: whatever goes on ends.</summary>
    public virtual void End() { }

    protected float Pause(float share = 1f) => Dice.Rules.Range(flight.Type.burstPauseMin, flight.Type.burstPauseMax) * share;

    /// <summary>It stands in the air and looks at something.</summary>
    protected Course Hover(Vector3 at, float turn) => new(flight.Transform.Position + flight.Velocity.Flat() * Carries, Drift, at - flight.Transform.Position, turn);
}
