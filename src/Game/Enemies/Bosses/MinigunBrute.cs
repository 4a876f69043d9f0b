namespace Quellor;

/// <summary>
/// The largest man on the field, with the gun of a helicopter. He stamps his feet into the ground and spins it up; then he fires for seven seconds,
/// walking, and chews the cover of whoever hides. He turns slowly, so one can run around him, and afterwards his gun must cool.
/// </summary>
public sealed partial class MinigunBrute() : HeavyMove(Strikes, Knock, nearest: 3.5f, farthest: 42f, knowsFor: 1.5f, WalksUpTo)
{
    private const byte SpinsUp = 2, Streams = 3, Sweeps = 4, Cools = 5, Strikes = 6;

    private const float PlantFor = 0.7f, SpinFor = 1.5f, StreamFor = 7.5f, CoolFor = 2.8f, FirstAfter = 1f, Pause = 2.5f;

    /// <summary>Metres from somebody, or from where he was, at which he stops.</summary>
    private const float WalksUpTo = 6f, WalksToPlace = 4f;

    /// <summary>Metres a second while he fires.</summary>
    private const float StreamPace = 0.8f;

    /// <summary>Degrees a second: while he aims and fires, while he looks for somebody, while his gun cools, and when he strikes.</summary>
    private const float Turns = 55f, TurnsSearching = 40f, TurnsCooling = 26f, TurnsStriking = 165f;

    /// <summary>Seconds out of sight after which he sweeps his fire over the place, and in sight after which he aims again.</summary>
    private const float LostAfter = 0.45f, FoundAfter = 0.3f;

    /// <summary>Degrees: to each side of his sweep, that the gun reaches off his front, and of each round.</summary>
    private const float SweepTo = 26f, OffFront = 20f, Spread = 1.3f;

    private const float SweepTime = 3.2f, ShortestSweep = 4f;

    /// <summary>By how much rounds miss somebody who has taken enough, and how near the others pass.</summary>
    private const float WideBy = 1.1f, PassesWithin = 1.2f;

    /// <summary>How much stronger his rounds are in late waves, at most: he has enough of them.</summary>
    private const float StrongestRound = 1.1f;

    private const float ChewsEvery = 0.2f, ChewsFrom = 3f, ChewsTo = 70f;

    private static readonly SlowBlow Knock = new(Within: 2.6f, Takes: 0.9f, Lands: 0.55f, Reach: 3.1f, HalfArc: 60f, Damage: 34f, Shove: 2.6f, Pause: 5f);

    private static readonly Posture
        Braced = new() { Bend = 6f, GunUp = 14f, GunMoved = new Vector3(0f, 0.10f, 0.06f) },
        // His own fire lifts the gun enough.
        Pushes = new() { Bend = 8f, GunMoved = new Vector3(0f, 0.10f, 0.06f) },
        Spent = new() { Bend = 26f, GunUp = -22f, GunMoved = new Vector3(0f, -0.08f, 0f) },
        DrawnBack = new() { Turn = 46f, Bend = -4f, GunUp = 24f },
        Thrust = new() { Turn = -52f, Bend = 16f, GunUp = 8f, GunMoved = new Vector3(0f, 0.1f, 0.2f) },
        Boasts = new() { GunUp = 62f, GunMoved = new Vector3(0.06f, 0.42f, 0.1f), Bend = -12f };

    private readonly DamageWindow _dealt = new(most: 40f, seconds: 1f);
    private float _streamsUntil, _nextChew;
    private float _lostFor, _foundFor;

    private bool Fires => Phase is Streams or Sweeps;

    public override string StateWord => Phase == Cools ? "OVERHEATED" : "";

    public override bool IsDangerous => Phase != Cools;

    public override (int State, float Seconds) Ending => (BodyStates.BossCrumbles, 2.7f);

    public override Posture Posture => Phase switch
    {
        Plants or SpinsUp => Braced,
        Streams or Sweeps => Pushes,
        Cools => Spent,
        Strikes => PhaseTime < Knock.Lands - 0.12f ? DrawnBack : Thrust,
        _ => IsArriving && ArrivedFor > HoistAt ? Boasts : default,
    };

    protected override float ArrivesFor => 3.4f;

    protected override float TurnRate => Phase switch { Cools => TurnsCooling, Strikes => TurnsStriking, Streams or Sweeps when !Enemy.SeesTarget => TurnsSearching, _ => Turns };

    protected override float GruntPitch => 0.72f;

    protected override bool MayRun => true;

    protected override bool FiresWalking => Fires;

    /// <summary>Degrees off his front at which he fires, so many seconds into a sweep.</summary>
    public static float SweepAngle(float time) => SweepTo * MathF.Sin(MathF.Tau * time / SweepTime);

    public override void Begin(EnemyArchetype type)
    {
        RestFor(FirstAfter);
        Phase = 0;
        _dealt.Clear();
        if (Enemy.Gun is { } gun) Enemy.Arm(gun.data, Math.Min(1f, StrongestRound / Enemy.Scaling.damage));
    }

    public override float Pace(float speed) => Fires ? StreamPace : speed;

    protected override void Greeted() => RestFor(FirstAfter);

    /// <summary>His gun cools whether somebody is there or not.</summary>
    public override bool ActAlone(float delta)
    {
        if (Phase == Cools && PhaseTime >= Rest(CoolFor))
        {
            Phase = 0;
            RestFor(Rest(Pause));
        }

        return base.ActAlone(delta);
    }

    protected override void Work(Combatant target, float delta)
    {
        Enemy.AimAtTarget();
        switch (Phase)
        {
            case Plants when PhaseTime >= PlantFor:
                Phase = SpinsUp;
                break;
            case SpinsUp when PhaseTime >= SpinFor:
                Open();
                break;
            case Streams or Sweeps:
                Follow(delta);
                if (Clock.Time >= _streamsUntil || Enemy.Gun is not { } gun) Cool();
                else Fire(gun, target);
                break;
        }
    }

    /// <summary>A flash stops the gun, and a gun that stops has to cool.</summary>
    public override void Interrupted(Interruption why)
    {
        if (why >= Interruption.MatchOver) Phase = 0;
        else if (Phase is Plants or SpinsUp or Streams or Sweeps || (Phase == Strikes && why != Interruption.Blinded)) Cool();
    }

    protected override void WalkOn(float distance)
    {
        var left = Enemy.SeesTarget ? distance - WalksUpTo : Maths.FlatDistance(Place, Transform.Position) - WalksToPlace;
        if (left > 0f) Enemy.Walk.Go(Place, run: false);
        else Enemy.Walk.Halt();
    }

    private void Open()
    {
        var gun = Enemy.Gun!;
        gun.CancelReload();
        gun.SetAmmo(gun.MagSize, Math.Max(gun.MagSize, gun.Reserve));
        (_lostFor, _foundFor, _nextChew, _streamsUntil, Phase) = (0f, 0f, Clock.Time, Clock.Time + StreamFor, Streams);
    }

    /// <summary>Whoever has gone behind something isn't safe: the fire goes to and fro over the place.</summary>
    private void Follow(float delta)
    {
        (_lostFor, _foundFor) = Enemy.SeesTarget ? (0f, _foundFor + delta) : (_lostFor + delta, 0f);
        if (Phase == Streams && _lostFor >= LostAfter) Phase = Sweeps;
        else if (Phase == Sweeps && _foundFor >= FoundAfter) Phase = Streams;
    }

    private void Fire(WeaponInstance gun, Combatant target)
    {
        gun.ReleaseTrigger();
        if (EnemyAI.MatchOver || !gun.CanFireNow(Clock.PreciseTime)) return;
        var eye = Enemy.EyePoint;
        var point = eye + Way(eye, target);
        if (Passes(eye, ref point, target, gun)) Spare(eye, ref point);
        if (Enemy.FireAt(gun, point, Spread, out var report)) _dealt.Add(target, report.damageDealt);
        if (Clock.Time < _nextChew) return;
        _nextChew = Clock.Time + ChewsEvery;
        var way = (point - eye).Direction();
        if (Physics.Ray(eye, way, ChewsTo, Combatant.EnvMask, out var wall) && wall.Distance > ChewsFrom) Chews.Send(this, (wall.Point, wall.Normal, way));
    }

    /// <summary>His gun reaches only so far off his front: he has to turn after whoever runs.</summary>
    private Vector3 Way(Vector3 eye, Combatant target)
    {
        var follows = Phase == Streams && Enemy.SeesTarget;
        var way = (follows ? Enemy.ShownPoint() ?? target.ChestPoint : Place + Vector3.UnitY * target.chestHeight) - eye;
        var (level, front) = (way.Flat().Length(), Look.YawOf(Transform.Forward));
        var off = follows && level > 0.2f ? Math.Clamp(Maths.DeltaAngle(front, Look.YawOf(way)), -OffFront, OffFront) : Phase == Sweeps ? SweepAngle(PhaseTime) : 0f;
        return Look.Yaw(front + off).Forward() * Math.Max(level, follows ? 0.5f : ShortestSweep) + Vector3.UnitY * way.Y;
    }

    /// <summary>Whether a round would hit somebody who has taken enough for now. The point moves to where it would.</summary>
    private bool Passes(Vector3 eye, ref Vector3 point, Combatant target, WeaponInstance gun)
    {
        var (way, chest) = ((point - eye).Direction(), target.ChestPoint - eye);
        var along = Vector3.Dot(way, chest);
        if (along <= 0f || (chest - way * along).LengthSquared() >= PassesWithin * PassesWithin || _dealt.Allows(target, ThreatTuning.PlayerShotDamage(gun.data.DamageAt(along) * gun.damageScale))) return false;
        point = eye + way * along;
        return true;
    }

    private static void Spare(Vector3 eye, ref Vector3 point) =>
        point += Vector3.Cross(point - eye, Vector3.UnitY).Direction() * (Dice.Rules.Chance(0.5f) ? WideBy : -WideBy) + Vector3.UnitY * Dice.Rules.Range(-0.1f, 0.6f);

    private void Cool()
    {
        Phase = Cools;
        Enemy.Walk.Halt();
    }

    [LoadHook(LoadPhase.CodeLoaded)]
    internal static void Register() => EnemyTemplates.DefineSoldier<MinigunBrute>(EnemyRole.MinigunBrute);
}
