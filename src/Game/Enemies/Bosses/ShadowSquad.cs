namespace Quellor;

/// <summary>What the operators of one cell know together: whom they hunt, how he moves, and what they have done to him. Gone with the last of them; known on the host.</summary>
public sealed class ShadowSquad
{
    private const float RemembersFor = 6f;

    /// <summary>Seconds after a loss until they answer it.</summary>
    private const float AnswersWithin = 1.5f;

    /// <summary>Metres within which somebody holds his place, and seconds after which he is worth a flash.</summary>
    private const float HoldsWithin = 2.5f, HoldsFor = 1.5f;

    /// <summary>Metres a second from which somebody runs, and seconds for which he must keep to one way.</summary>
    private const float RunsFrom = 4f, RunsFor = 1f, RunMemory = 1.5f, SameWay = 0.7f;

    /// <summary>Whoever was flashed is spared for this long, this near to where it went off.</summary>
    private const float GraceFor = EnemyGrenade.StunFuse + 1.6f, GraceWithin = 12f;

    private readonly List<(Vector3 At, float Thrown)> _flashes = new(4);
    private Vector3 _anchor, _runWay;
    private float _holdsSince, _runsSince = -1f, _seenAt = -99f;
    private int _stood;

    /// <summary>In the order in which they take the ropes; the fallen too.</summary>
    public List<ShadowCell> Operators { get; } = new(3);

    public DamageWindow Dealt { get; } = new(most: 32f, seconds: 1f);

    [Live]
    public Combatant? Prey { get => field.Live(); private set; }

    public Vector3 PreyAt { get; private set; }

    public bool SeesPrey { get; private set; }

    /// <summary>He sits somewhere and waits.</summary>
    public bool PreyCamps => Clock.Time - _holdsSince > HoldsFor && (!SeesPrey || CoverPoint.AnyNear(PreyAt));

    /// <summary>How he runs, in metres a second, once he has kept to one way for long enough to be met on it; else null.</summary>
    public Vector3? PreyRuns => _runsSince >= 0f && Clock.Time - _runsSince >= RunsFor && Prey.Live() is { } prey ? prey.Velocity.Flat() : null;

    /// <summary>One of them has fallen: from now on they keep closer.</summary>
    public bool IsTight { get; private set; }

    public float LastLock { get; set; } = -99f;

    /// <summary>When they may play together again, cut off a runner, flash and lay smoke; no flash is due before they have met somebody.</summary>
    public float NextPlay { get; set; }

    public float NextCutOff { get; set; }

    public float NextFlash { get; set; } = -1f;

    public float NextSmoke { get; set; }

    public float LastSmoke { get; set; } = -99f;

    /// <summary>The first who stands.</summary>
    public ShadowCell? Leader => Operators.Find(static one => one.Stands);

    public int Standing
    {
        get
        {
            var standing = 0;
            foreach (var one in Operators)
                if (one.Stands) standing++;
            return standing;
        }
    }

    /// <summary>How many of them aim or fire.</summary>
    public int Firing
    {
        get
        {
            var firing = 0;
            foreach (var one in Operators)
                if (one is { Stands: true, IsFiring: true }) firing++;
            return firing;
        }
    }

    public void Flashed(Vector3 at) => _flashes.Add((at, Clock.Time));

    /// <summary>Somebody here can't see: they don't fire at him.</summary>
    public bool Spares(Vector3 point)
    {
        for (var i = _flashes.Count - 1; i >= 0; i--)
        {
            if (Clock.Time - _flashes[i].Thrown > GraceFor) _flashes.RemoveAt(i);
            else if ((_flashes[i].At - point).Flat().Length() <= GraceWithin) return true;
        }

        return false;
    }

    /// <summary>A few times a second: who sees whom. What the leader sees counts first.</summary>
    public void LookAround()
    {
        var standing = Standing;
        if (standing < _stood) NextPlay = Math.Min(NextPlay, Clock.Time + AnswersWithin);
        (_stood, IsTight) = (standing, IsTight || standing < Operators.Count);
        (Prey, SeesPrey) = (null, false);
        foreach (var one in Operators)
        {
            if (!one.Stands || one.Enemy.Target.Live() is not { } target) continue;
            _seenAt = Math.Max(_seenAt, one.Enemy.LastSeenTime);
            // The blinded don't look: what they saw last still stands.
            var sees = one.Enemy is { SeesTarget: true, IsFlashed: false };
            if (sees) (Prey, PreyAt, SeesPrey) = (target, target.Transform.Position, true);
            else if (Prey is null && Clock.Time - one.Enemy.LastSeenTime < RemembersFor) (Prey, PreyAt) = (target, one.Enemy.LastSeenPlace);
            if (sees && one == Leader) break;
        }

        if (Prey is not { } prey) return;
        if (Maths.FlatDistance(PreyAt, _anchor) > HoldsWithin) (_anchor, _holdsSince) = (PreyAt, Clock.Time);
        var way = prey.Velocity.Flat();
        if (way.Length() <= RunsFrom || (!SeesPrey && Clock.Time - _seenAt >= RunMemory)) _runsSince = -1f;
        else if (_runsSince < 0f || Vector3.Dot(way.Direction(), _runWay) < SameWay) (_runsSince, _runWay) = (Clock.Time, way.Direction());
    }
}
