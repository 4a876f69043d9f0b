namespace Quellor;

/// <summary>
/// Drones follow the ground like soldiers, and fly over it. Most circle somebody, light him with a laser for a second and ram him; a bomber
/// hangs over him and lets a grenade fall. What may happen when is the <see cref="DroneBrain"/>'s business.
/// </summary>
public sealed partial class DroneFlight : EnemyAct
{
    private const float Catches = 16f, Climbs = 8f, BacksOff = 3f;

    /// <summary>Metres that it keeps below a ceiling or a lintel, and the lowest at which it flies for that.</summary>
    private const float Headroom = 0.9f, Lowest = 1.1f;

    /// <summary>Seconds, and metres of its way, often enough for half its width not to miss a lintel. Any wider it would touch the frame of a door, and not find what is over it.</summary>
    private const float LooksUpEvery = 0.08f, LooksUpEach = 0.5f, Width = 0.2f;

    private static readonly RemoteCall<DroneFlight, ulong> Locks = new(SendTo.Everyone, static (drone, target) => drone.Body.Live()?.LockOn(NetworkObject.Find(target)?.Object.Get<Combatant>()));
    private static readonly RemoteCall<DroneFlight, Vector3> Dives = new(SendTo.Everyone, static (drone, spot) => drone.Body.Live()?.DiveAt(spot));
    private static readonly RemoteCall<DroneFlight, Vector3> Tells = new(SendTo.Everyone, static (drone, spot) => drone.Body.Live()?.TellDrop(spot));
    private static readonly RemoteCall<DroneFlight, bool> Drops = new(SendTo.Everyone, static (drone, _) => drone.Body.Live()?.ShowDropped());
    private static readonly Announcement<(ulong drone, Vector3 at)> Bursts = new(SendTo.Everyone, static it => DroneBody.ShowBurst(NetworkObject.Find(it.drone)?.Object.Get<DroneBody>(), it.at));

    private readonly Replicated<DronePhase> _phase = new();
    private readonly DroneBrain _brain = new();
    private NavigationAgent _legs = null!;
    private float _height = DroneRules.Hover, _nextCeiling;

    /// <summary>What it is about, for all to see.</summary>
    public DronePhase Phase => _phase.Value;

    /// <summary>It strikes people itself, as bombers do under a low roof.</summary>
    public bool Rams => Phase <= DronePhase.Spent;

    public override bool IsBusy => _brain.Phase is DronePhase.Lock or DronePhase.Dive or DronePhase.Tell;

    private DroneBody? Body => Enemy.Body.Live() as DroneBody;

    private bool IsBomber => Enemy.Variant == EnemyVariant.Bomber && !_rams;

    public override void Begin(EnemyArchetype type)
    {
        _legs = Object.Get<NavigationAgent>()!;
        (_legs.MovesBody, _legs.TurnsBody, _legs.Acceleration, _legs.StoppingDistance, _legs.AutoBrake) = (false, false, 30f, 0.3f, false);
        _rams = false;
        if (IsBomber) BeginBomber();
        else BeginKamikaze();
    }

    public override bool Steer(float distance)
    {
        Enemy.Doing = EnemyAI.State.Charge;
        if (IsBomber) SteerBomber();
        else SteerKamikaze(distance);
        return true;
    }

    public override bool ActAlone(float delta)
    {
        if (IsBomber) FlyBomber(delta);
        else FlyKamikaze(delta);
        _phase.Value = _brain.Phase;
        return true;
    }

    public override float Pace(float speed) => IsBomber ? DroneRules.BomberSpeed : speed;

    public override void Blinded(float seconds)
    {
        var dived = _brain.Phase == DronePhase.Dive;
        _brain.Flashed(Clock.Time, seconds);
        if (dived && Navigation.Sample(Transform.Position - _diveWay * BacksOff, 4f, out var back)) Enemy.Walk.Go(back, run: true);
    }

    public override void Interrupted(Interruption why)
    {
        if (why is Interruption.Died or Interruption.Removed) _brain.Died(Clock.Time);
        // Else its body would follow straight through every wall.
        if (why == Interruption.Moved) Transform.Position = _legs.NextPosition + Vector3.UnitY * DroneRules.Hover;
        if (why != Interruption.MatchOver) return;
        _brain.Abort(Clock.Time, 999f, 999f);
        // Nobody asks it what it does any more, and it would go on warning for good.
        _phase.Value = _brain.Phase;
    }

    /// <summary>Shot out of the air: what is left of its charge goes off, mostly among its own.</summary>
    public override void Died(DamageInfo hit)
    {
        if (_hasBurst || EnemyAI.MatchOver) return;
        var at = Transform.Position;
        Explosions.ServerDamage(at, DroneRules.PopRadius, DroneRules.PopEnemyDamage, hit.attackerTeam == Team.Players ? hit.attacker : null, Team.Players, DroneRules.PopEdge);
        foreach (var body in Combatant.PlayerSide.ToArray()) Hurt(body, at, DroneRules.PopPlayerAt(Vector3.Distance(at, body.ChestPoint)));
    }

    /// <summary>Host: its grenade has to wait until then.</summary>
    internal void HoldDrop(float until) => _brain.HoldDrop(until);

    /// <summary>Host: nobody steers it any more, and its charge doesn't go off.</summary>
    internal void DropDead()
    {
        _hasBurst = true;
        Enemy.Health.Live()?.Kill(new DamageInfo { direction = -Vector3.UnitY, point = Transform.Position, origin = Transform.Position, attackerTeam = Team.Neutral, kind = DamageKind.Explosion });
    }

    protected override void OnUpdate()
    {
        // When the match is over nobody asks it any more, and it still has to stay in the air.
        if (IsSpawned && IsServer && EnemyAI.MatchOver && !Enemy.IsDead && _legs.Exists()) Hover(Clock.Delta);
    }

    /// <summary>Keeps above the place to which its legs would have carried it.</summary>
    private void Hover(float delta)
    {
        var bob = (IsBomber ? 0.15f : 0.25f) * MathF.Sin(2.3f * Clock.Time + 0.7f * Enemy.ObjectId);
        var (at, goal) = (Transform.Position, _legs.NextPosition);
        var height = goal.Y + _height + bob;
        // Beside a wall it goes straight up: on its way to a point above, it would slide through whatever is over the door.
        Transform.Position = Maths.MoveTowards(at, goal with { Y = at.Y }, Catches * delta) with { Y = Maths.MoveTowards(at.Y, height, (height > at.Y ? Climbs : Catches) * delta) };
    }

    /// <param name="most">Metres at which it flies in the open.</param>
    private void KeepBelowCeiling(float most)
    {
        if (Clock.Time < _nextCeiling) return;
        _nextCeiling = Clock.Time + LooksUpEvery;
        _height = most;
        StayBelow(_legs.NextPosition, 0f);
        // After a turn it drifts on for a moment.
        StayBelow(_legs.NextPosition + _legs.Velocity * LooksUpEvery, 0f);
        // Down in time for each lintel on its way.
        var (pace, sinks) = (Math.Max(_legs.Speed, 1f), 0f);
        for (var ahead = LooksUpEach; Lowest + sinks < _height; ahead += LooksUpEach)
        {
            sinks = Climbs * Math.Max(0f, (ahead - LooksUpEach) / pace - LooksUpEvery);
            StayBelow(_legs.Along(ahead), sinks);
        }

        _height = Math.Max(_height, Lowest);
    }

    /// <param name="sinks">Metres by which it comes down until it is there.</param>
    private void StayBelow(Vector3 place, float sinks)
    {
        if (Physics.SphereCast(place + Vector3.UnitY * Lowest, Width, Vector3.UnitY, _height, Combatant.EnvMask, out var roof))
            _height = Math.Min(_height, place.Y - _legs.NextPosition.Y + Lowest + roof.Distance + Width - Headroom + sinks);
    }

    private void Face(Vector3 way, float delta)
    {
        if (way.Flat().LengthSquared() >= 0.01f) Transform.Rotation = Look.RotateTowards(Transform.Rotation, Look.Along(way.Flat()), Enemy.Archetype!.turnRate * delta);
    }

    /// <summary>Nothing is between a blast and this body.</summary>
    private static bool Reaches(Vector3 from, Combatant body)
    {
        var way = body.ChestPoint - from;
        return way.Length() <= 0.3f || !Physics.Ray(from, way, way.Length() - 0.3f, Combatant.EnvMask, out _);
    }

    private void Hurt(Combatant body, Vector3 at, float amount)
    {
        if (amount <= 0f || !body.Exists() || body.health.Live() is not { IsDead: false } health || !Reaches(at, body)) return;
        var way = (body.ChestPoint - at).Direction();
        if (way == Vector3.Zero) way = Vector3.UnitY;
        health.ApplyDamage(new DamageInfo
        {
            amount = amount, point = body.ChestPoint, direction = way, attacker = Object, origin = at, attackerTeam = Team.Enemies, kind = DamageKind.Explosion,
        });
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.Define<DroneBody>(EnemyRole.Hornet, static enemy =>
    {
        enemy.Add<NavigationAgent>();
        enemy.Add<DroneFlight>();
    });
}
