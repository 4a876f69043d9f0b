namespace Quellor;

/// <summary>
/// What a launcher has fired. Every peer flies a copy in equal steps; only the host's says where it bursts. Friends, panes and whoever fired
/// it are no obstacle, and it is armed only after some metres.
/// </summary>
public abstract class LaunchedRound : Component
{
    private const float Step = 1f / 60f;

    /// <summary>Metres between the muzzle that is seen and the true way; further off it is no muzzle.</summary>
    private const float FarthestMuzzle = 2f;

    /// <summary>Seconds for which a copy that has struck waits for word of the blast.</summary>
    private const float WaitsForWord = 1.5f;

    private static readonly RayHit[] Hits = new RayHit[16];

    /// <summary>With its first step it leaves whatever it starts in. Later somebody may have run into it between two steps, and is hit.</summary>
    private StartOverlap _near = StartOverlap.Skip;

    private Transform? _owner;
    private Action<LaunchedRound, Vector3>? _onBurst;
    private Vector3 _muzzle;
    private float _due;
    private float _stoppedAt = -1f;

    /// <summary>The host's number; the player's own round has minus its sequence until that is known.</summary>
    public int RoundId { get; internal set; }

    public Vector3 Velocity { get; protected set; }

    /// <summary>Metres so far.</summary>
    public float Travelled { get; private set; }

    /// <summary>Host: seconds by which whoever fired it sees enemies later than they are.</summary>
    public double SeenLate { get; set; }

    /// <summary>The body that takes the whole charge; null when it has burst in the air or on scenery.</summary>
    public Health? Struck { get; protected set; }

    protected float Age { get; private set; }

    protected Transform Model { get; private set; } = null!;

    protected bool Decides => _onBurst is not null;

    /// <summary>It has burst or ended here, though it may still exist: until the frame is over, or until the host has sent word.</summary>
    protected bool HasStopped => _stoppedAt >= 0f;

    protected abstract float ProbeRadius { get; }

    /// <summary>Metres after which it is armed.</summary>
    protected abstract float ArmDistance { get; }

    /// <summary>Share of its speed that a pane leaves.</summary>
    protected abstract float PaneKeep { get; }

    /// <summary>Seconds in which it comes from the muzzle that is seen onto its true way.</summary>
    protected abstract float MuzzleBlend { get; }

    protected virtual int Mask => Ballistics.ShotMask;

    /// <param name="muzzle">Where it is seen to begin.</param>
    /// <param name="onBurst">Only the copy that has it decides.</param>
    protected static T Launch<T>(string name, string model, int id, Transform? owner, Vector3 origin, Vector3 velocity, Vector3 muzzle, Action<LaunchedRound, Vector3>? onBurst) where T : LaunchedRound, new()
    {
        var body = new SceneObject(name);
        body.Transform.Position = origin;
        return body.Add<T>(round =>
        {
            (round.RoundId, round._owner, round.Velocity, round._onBurst) = (id, owner, velocity, onBurst);
            round._muzzle = Vector3.Distance(muzzle, origin) <= FarthestMuzzle ? muzzle - origin : Vector3.Zero;
            round.Model = (Templates.Find(model)?.Spawn(origin, Look.Along(velocity), body.Transform) ?? new SceneObject("Model", body.Transform)).Transform;
            // It flies from the next frame on, and would be seen right before the eyes until then.
            round.Model.Position += round._muzzle;
        });
    }

    protected override void OnUpdate()
    {
        if (HasStopped)
        {
            if (Clock.Time - _stoppedAt > WaitsForWord) Remove();
            return;
        }

        Age += Clock.Delta;
        for (_due += Clock.Delta; _due >= Step && !HasStopped; _due -= Step) Advance();
        if (HasStopped) return;
        Model.Position = Transform.Position + Velocity * _due + _muzzle * Math.Max(0f, 1f - Age / MuzzleBlend);
        Face();
    }

    /// <summary>Ends without a blast.</summary>
    public virtual void Remove()
    {
        _stoppedAt = Clock.Time;
        Object.Destroy();
    }

    /// <summary>Gravity, or a target that it follows.</summary>
    protected abstract void Steer(float delta);

    /// <summary>It struck something before it was armed.</summary>
    protected abstract void OnDud(in RayHit hit);

    protected virtual void Face()
    {
        if (Velocity.LengthSquared() > 0.01f) Model.Rotation = Look.Along(Velocity);
    }

    /// <summary>The copy that decides says so and ends; the others stop, unseen, and wait for word.</summary>
    protected void Burst(Vector3 at)
    {
        if (HasStopped) return;
        _stoppedAt = Clock.Time;
        Transform.Position = at;
        if (_onBurst is { } decide)
        {
            decide(this, at);
            if (this.Exists()) Remove();
            return;
        }

        Vanish();
    }

    /// <summary>It has struck here, and isn't seen or heard any more.</summary>
    protected virtual void Vanish() => Model.Object.SetActive(false);

    private void Advance()
    {
        Steer(Step);
        if (HasStopped) return;
        var (from, way, velocity) = (Transform.Position, Velocity * Step, Velocity);
        var length = way.Length();
        if (length < 0.00001f) return;
        var struck = Probe(from, way / length, length, out var hit);
        if (StrikesForShooter(from, way / length, struck ? hit.Distance : length, out var seen)) (struck, hit) = (true, seen);
        _near = StartOverlap.Entering;
        if (struck) way *= hit.Distance / length;
        // Shards slow it, too.
        ThrowGlass.Through(from, from + way, ProbeRadius, ref velocity, PaneKeep);
        Velocity = velocity;
        Travelled += way.Length();
        Transform.Position = from + way;
        if (!struck) return;
        Transform.Position = hit.Point + hit.Normal * (ProbeRadius + 0.01f);
        if (Travelled < ArmDistance || !Armable)
        {
            OnDud(hit);
            return;
        }

        Struck = Hitbox.Resolve(hit.Collider, out _, out _);
        Burst(Transform.Position);
    }

    /// <summary>It flies through this one.</summary>
    protected virtual bool Passes(Health body) => body.team == Team.Players;

    /// <summary>Glass roofs never break. Whoever is seen through one can be hit through it, as by a bullet.</summary>
    protected virtual bool Passes(Collider glass) => ThrowGlass.IsWindow(glass);

    /// <summary>False once it has struck something too early.</summary>
    protected virtual bool Armable => true;

    /// <summary>He aims at where he sees an enemy run, who is further on by now.</summary>
    private bool StrikesForShooter(Vector3 from, Vector3 way, float length, out RayHit hit)
    {
        hit = default;
        if (SeenLate <= 0 || (Mask & 1 << GameLayers.Enemy) == 0) return false;
        using var past = LagRewind.To(Clock.RealTime - SeenLate);
        if (!LagRewind.TryRewoundHit(from, way, length, Team.Players, length, out hit) || (Hitbox.Resolve(hit.Collider, out _, out _) is { } body && Passes(body))) return false;
        hit = hit with { Point = hit.Point + LagRewind.Moved };
        return true;
    }

    private bool Probe(Vector3 from, Vector3 way, float length, out RayHit hit)
    {
        var count = Physics.SphereCastAll(from, ProbeRadius, way, length, Mask, Hits, _near);
        for (var i = 0; i < count; i++)
        {
            hit = Hits[i];
            if (!hit.Collider.Exists() || Passes(hit.Collider) || (_owner.Exists() && hit.Collider.Transform.IsBelow(_owner))) continue;
            if (Hitbox.Resolve(hit.Collider, out _, out _) is { } body && Passes(body)) continue;
            return true;
        }

        hit = default;
        return false;
    }
}
