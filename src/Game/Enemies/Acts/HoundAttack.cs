namespace Quellor;

/// <summary>
/// How a dog attacks. It runs up and circles until its turn comes, crouches for half a second, leaps, and bites whoever it meets. A player on
/// his feet is pinned: he has a moment to strike back before he is mauled. See the files beside this one, also for dogs that have a master.
/// </summary>
public sealed partial class HoundAttack : EnemyAct
{
    /// <summary>Seconds for which it crouches before it leaps.</summary>
    public const float Windup = 0.5f;

    /// <summary>Metres a second, and the farthest it leaps.</summary>
    private const float LeapSpeed = 13f, LeapFarthest = 6f, LeapBeyond = 1.2f;

    /// <summary>Metres to the target between which it leaps, and how much lower or higher that may be: as high as players climb.</summary>
    private const float Nearest = 1.2f, Farthest = 5.5f, Deepest = 1.2f, Highest = 1.5f;

    /// <summary>Seconds: rest after a leap, until the next one, and until it tries again when one came to nothing.</summary>
    private const float Rest = 0.8f, Cooldown = 1.6f, RetryLost = 0.5f, RetryBlocked = 0.6f, RetryHurt = 0.8f;

    private const float CircleRadius = 5f, CircleTurn = 46f, WeavesFrom = 8f, TurnRate = 540f;
    private const float BiteDamage = 22f, BiteReach = 0.8f, Knock = 1.3f;

    /// <summary>Metres that its jaws are ahead of its middle in a leap. Unless they bite at once, they push players along.</summary>
    private const float Snout = 0.12f;

    /// <summary>Share of its health that breaks off a leap.</summary>
    private const float HeavyHit = 0.3f;

    /// <summary>Dogs that may go for the same target at a time.</summary>
    private const int MostLungers = 2;

    /// <summary>Every dog that the host moves.</summary>
    private static readonly List<HoundAttack> Pack = [];

    private static readonly RemoteCall<HoundAttack, ulong> Bitten = new(SendTo.Everyone, (hound, victim) => hound.ShowBite(victim));

    private readonly Replicated<Phase> _phase = new();
    private float _timer;
    private float _nextLunge;
    private float _circles = 1f;

    /// <summary>Whom it leaps at. It counts as one of his until it has rested.</summary>
    private Combatant? _prey;

    private Vector3 _lungePoint;
    private Vector3 _leapFrom;
    private Vector3 _leapWay;
    private float _leapMost;

    public enum Phase : byte { Run, Windup, Leap, Recover, Pin }

    /// <summary>What everybody sees it do.</summary>
    public Phase Doing => _phase.Value;

    /// <summary>When it last bit, as this peer saw it.</summary>
    public float BitAt { get; private set; } = -99f;

    public override bool IsBusy => Doing != Phase.Run;

    public override void Begin(EnemyArchetype type)
    {
        Pack.Add(this);
        _nextLunge = Clock.Time + Dice.Rules.Range(0.4f, 1.2f);
        _circles = Dice.Rules.Chance(0.5f) ? 1f : -1f;
        if (Object.Get<NavigationAgent>() is not { } legs) return;
        (legs.Radius, legs.Height, legs.TurnRate, legs.Acceleration, legs.StoppingDistance, legs.AutoBrake) = (0.3f, 0.85f, 720f, 40f, 0.4f, false);
    }

    public override bool ThinkAlone() => Doing != Phase.Run || Flees();

    public override float Pace(float speed) => Math.Max(speed, Enemy.Archetype!.runSpeed);

    public override bool Steer(float distance)
    {
        Enemy.Doing = EnemyAI.State.Charge;
        Enemy.ReleaseCover();
        if (Enemy.BossMaster is not null) Obey(distance);
        else if (!Enemy.SeesTarget) Enemy.Pursue(distance, mayRun: true);
        else if (Enemy.Target!.isStructure) WaitAt(Enemy.Target);
        else if (Clock.Time < _nextLunge) Circle(Enemy.Target!);
        else CloseIn(Enemy.Target!);
        return true;
    }

    /// <summary>It has neither a gun nor a blow of the common kind.</summary>
    public override bool ActAlone(float delta)
    {
        switch (Doing)
        {
            case Phase.Run: Enemy.Walk.TurnsBody = true; break;
            case Phase.Windup: Crouch(delta); break;
            case Phase.Leap: Leap(delta); break;
            case Phase.Pin: Hold(delta); break;
            default: Recover(delta); break;
        }

        return true;
    }

    public override void Damaged(DamageInfo hit)
    {
        if (Doing == Phase.Windup && hit.amount >= HeavyHit * Enemy.Health!.max) Abort(RetryHurt);
    }

    public override void Interrupted(Interruption why)
    {
        // Whoever dies in the air falls from there.
        if (why != Interruption.Died) BackOnGround();
        Abort(0f);
        if (why >= Interruption.Died) Pack.Remove(this);
    }

    /// <summary>There is nothing to bite. But some carry a charge.</summary>
    private void WaitAt(Combatant built)
    {
        var away = (Transform.Position - built.Transform.Position).Flat();
        if (away.Length() > 1.6f) Enemy.Walk.Go(built.Transform.Position + away.Direction() * 1.1f, run: true);
        else Enemy.Walk.Stop();
    }

    private void Circle(Combatant target, float radius = CircleRadius)
    {
        var away = (Transform.Position - target.Transform.Position).Flat().Direction();
        var point = target.Transform.Position + Vector3.Transform(away, Look.Yaw(CircleTurn * _circles)) * radius;
        if (Navigation.Sample(point, 2.5f, out var ground)) point = ground;
        else _circles = -_circles;
        Enemy.Walk.Go(point, run: true);
    }

    private void CloseIn(Combatant target)
    {
        var way = (target.Transform.Position - Transform.Position).Flat();
        var distance = way.Length();
        way = distance > 0.1f ? way / distance : Transform.Forward;
        var isBusy = Lungers(target) >= MostLungers;
        if (distance < Nearest || (isBusy && distance < CircleRadius))
        {
            // Too near to leap, or others have their turn.
            Circle(target);
            return;
        }

        var weave = distance <= WeavesFrom ? 0f : Math.Min(0.2f * distance, 2.5f) * MathF.Sin(3.1f * Clock.Time + 1.7f * ObjectId);
        Enemy.Walk.Go(EnemyAI.AsFarAsGroundGoes(target.Transform.Position, Vector3.Cross(Vector3.UnitY, way) * weave), run: true);
        if (!isBusy && distance <= Farthest && MayLunge(target)) Lunge(target, Windup);
    }

    private bool MayLunge(Combatant target) =>
        target.Transform.Position.Y - Transform.Position.Y is > -Deepest and < Highest && target.IsTargetable && (StandsOnSomething(target) ? IsClearUpTo(target) : IsClear(target) && GroundLeadsTo(target));

    /// <param name="seconds">For which it crouches.</param>
    private void Lunge(Combatant target, float seconds)
    {
        (_prey, _lungePoint, _timer) = (target, target.Transform.Position, seconds);
        _phase.Value = Phase.Windup;
        Enemy.Walk.Stop();
    }

    private static int Lungers(Combatant target)
    {
        var count = 0;
        foreach (var hound in Pack)
            if (hound._prey == target) count++;
        return count;
    }

    /// <summary>Room for a dog in the air.</summary>
    private bool IsClear(Combatant target)
    {
        var up = Vector3.UnitY * 0.45f;
        var way = target.Transform.Position - Transform.Position;
        var length = way.Length();
        return length < 0.5f || !Physics.SphereCast(Transform.Position + up, 0.22f, way / length, length - 0.4f, Combatant.EnvMask, out _, StartOverlap.Report);
    }

    /// <summary>Else it would slide along the edge of a gallery or a pit, past whom it leaps at.</summary>
    private bool GroundLeadsTo(Combatant target) =>
        !Navigation.Ray(Transform.Position, target.Transform.Position, out var end) || Maths.FlatDistance(end.Position, target.Transform.Position) <= BiteReach;

    private void Crouch(float delta)
    {
        if (_prey.Live() is not { IsActive: true } prey)
        {
            Abort(RetryLost);
            return;
        }

        _lungePoint = prey.Transform.Position;
        Enemy.Walk.Halt();
        Enemy.Walk.TurnTo(_lungePoint - Transform.Position, TurnRate * delta);
        if ((_timer -= delta) > 0f) return;
        var way = (_lungePoint - Transform.Position).Flat();
        var isUp = StandsOnSomething(prey);
        if (way.Length() < 0.3f || !(isUp ? MayLunge(prey) : Combatant.CanReach(Enemy.EyePoint, prey.ChestPoint)))
        {
            Abort(RetryBlocked);
            return;
        }

        if (isUp) LeapUpTo(prey);
        (_leapFrom, _leapWay, _leapMost) = (Transform.Position, way.Direction(), Math.Min(way.Length() + LeapBeyond, LeapFarthest));
        Transform.Rotation = Look.Along(_leapWay);
        _phase.Value = Phase.Leap;
    }

    private void Leap(float delta)
    {
        if (_flight is not null)
        {
            LeapThroughAir(delta);
            return;
        }

        var step = LeapSpeed * delta;
        var from = Transform.Position;
        var gone = Enemy.Walk.Step(_leapWay * step).Flat().Length();
        if (Met(from) is { } body)
        {
            if (TryPin(body)) return;
            Bite(body);
            EndLeap();
        }
        else if (gone < 0.35f * step || Maths.FlatDistance(Transform.Position, _leapFrom) >= _leapMost) EndLeap();
    }

    /// <summary>Whom its jaws have met on the way here.</summary>
    private Combatant? Met(Vector3 from)
    {
        var up = Vector3.UnitY * 0.5f;
        foreach (var body in Combatant.PlayerSide)
        {
            if (!body.IsActive) continue;
            var middle = Segments.Nearest(from + up, Transform.Position + up + _leapWay * Snout, body.ChestPoint);
            var flesh = body.NearestPoint(middle);
            if (Vector3.DistanceSquared(middle, flesh) <= BiteReach * BiteReach && !Physics.Line(middle, flesh, Combatant.EnvMask)) return body;
        }

        return null;
    }

    private void Bite(Combatant body)
    {
        var pinned = PinnerOf(body) is not null;
        Hurt(body, BiteDamage * Enemy.Scaling.damage * (Enemy.WasBossMan ? PackBite : 1f), _leapWay);
        NetFxRelay.PlayForAll(Sfx.FleshHit, body.ChestPoint, 0.9f, 0.85f);
        if (!pinned) EnemyAI.Push(body, Away(body) * Knock);
        if (IsSpawned) Bitten.Send(this, body.Object.GetInParents<NetworkObject>()?.ObjectId ?? 0);
    }

    private void Hurt(Combatant body, float damage, Vector3 way) => body.health!.ApplyDamage(new DamageInfo
    {
        amount = damage, point = body.ChestPoint, direction = way, attacker = Object, origin = Transform.Position, attackerTeam = Team.Enemies, kind = DamageKind.Melee,
    });

    private Vector3 Away(Combatant body)
    {
        var way = (body.Transform.Position - Transform.Position).Flat();
        return way.Length() > 0.1f ? Vector3.Normalize(way) : Transform.Forward;
    }

    private void ShowBite(ulong victim)
    {
        BitAt = Clock.Time;
        if (PlayerCombat.Local.Live()?.rig.Live() is not { } eyes || NetworkObject.Find(victim) is not { IsOwner: true } body || !eyes.Transform.IsBelow(body.Transform)) return;
        eyes.AddTrauma(0.55f);
        eyes.LandingDip(0.8f * GameSettings.CameraShake);
    }

    private void EndLeap()
    {
        _timer = Rest;
        _phase.Value = Phase.Recover;
        Enemy.Walk.Stop();
    }

    private void Recover(float delta)
    {
        Enemy.Walk.Halt();
        if (_flight is not null) Fly(delta);
        if ((_timer -= delta) <= 0f && !LeapsDown()) Abort(Cooldown);
    }

    /// <summary>Back to running, whatever it was doing.</summary>
    /// <param name="retry">Seconds until it may leap again.</param>
    private void Abort(float retry)
    {
        LetGo(Vector3.Zero);
        _prey = null;
        if (Doing == Phase.Run) return;
        _phase.Value = Phase.Run;
        _nextLunge = Clock.Time + retry;
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.Define<HoundBody>(EnemyRole.Hound, static hound =>
    {
        hound.Add<NavigationAgent>();
        hound.Add<HoundAttack>();
        hound.Add<BombCarrying>();
    });

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Pack.Clear();
}
