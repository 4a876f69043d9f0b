namespace Quellor;

/// <summary>
/// A bottle of burning fuel. The host foretells its flight, so that it breaks in the same place for everybody, and sets the floor there on fire.
/// </summary>
public sealed class BossMolotov : StandingThing
{
    public const float Radius = 3.5f, Seconds = 5f;

    private const float Harm = 12f;

    /// <summary>The longest flight, and the deepest fall of what breaks on a wall.</summary>
    private const float FliesAtMost = 4f, FallsAtMost = 6f;

    /// <summary>Metres from the middle of somebody within which a rim holds him up, and below his feet.</summary>
    private const float HeldWithin = 0.4f, HeldBelow = 0.3f;

    private const float Step = 1f / 30f, FlareEvery = 0.05f;
    private const float ScorchSize = 5.6f, ScorchLife = 16f;

    private static readonly Announcement<(int id, Vector3 from, Vector3 velocity, Vector3 to, Vector3 normal, Seconds flight, Seconds age)> Thrown = new(
        SendTo.Everyone, it => Create(it.id, it.from, it.velocity, it.to, it.normal, it.flight, it.age));

    private static readonly List<BossMolotov> Flying = new(4);

    private int _id;
    private Vector3 _from, _velocity, _to, _normal;
    private float _flight, _age;
    private SceneObject? _thrower;
    private Transform? _bottle;
    private bool _broken;
    private float _nextFlare;

    /// <summary>Those in the air or burning.</summary>
    public static IReadOnlyList<BossMolotov> All => Flying;

    /// <summary>Where it breaks.</summary>
    public Vector3 DangerPoint => _to;

    /// <summary>0 to 1.</summary>
    public float DangerUrgency => !_broken ? 0.5f + 0.5f * Maths.Clamp01(_age / Math.Max(_flight, 0.01f)) : Maths.Clamp01((_flight + Seconds - _age) / Seconds);

    /// <summary>Host: out of this hand, for everybody.</summary>
    /// <param name="feet">Of whom it is thrown at: it breaks there at the latest. From the rim of a roof it would fly on between them, and burn far below.</param>
    public static void Throw(Vector3 from, Vector3 velocity, SceneObject thrower, Vector3? feet = null)
    {
        var (at, time) = (from, 0f);
        var (breaks, normal, falls) = (from, Vector3.UnitY, FallsAtMost);
        while (time < FliesAtMost)
        {
            time += Step;
            breaks = Place(from, velocity, time);
            if (Physics.Line(at, breaks, Combatant.EnvMask, out var hit))
            {
                (breaks, normal) = (hit.Point, hit.Normal);
                break;
            }

            if (feet is { } goal && Vector3.Dot((breaks - goal).Flat(), velocity.Flat()) >= 0f)
            {
                breaks = goal;
                if (Physics.SphereCast(goal + Vector3.UnitY * (HeldWithin + 0.1f), HeldWithin, -Vector3.UnitY, HeldBelow + 0.1f, Combatant.EnvMask, out _)) falls = 2f * HeldBelow;
                break;
            }

            at = breaks;
        }

        Land(from, velocity, breaks, normal, time, thrower, falls);
    }

    /// <summary>Host: it falls out of his hand.</summary>
    public static void Drop(Vector3 at, SceneObject thrower) => Land(at, Vector3.Zero, at, Vector3.UnitY, 0f, thrower);

    protected override bool RunsOut => true;

    protected override void ShowTo(ulong newcomer)
    {
        if (!_broken) Thrown.Send((_id, _from, _velocity, _to, _normal, _flight, _age), newcomer);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Flying.Add(this);
        DangerZone.Mark(this, Radius + DangerZone.Margin, _to);
    }

    protected override void OnDestroyed() => Flying.Remove(this);

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        if (_broken)
        {
            if (_age > _flight + Seconds) Object.Destroy();
            return;
        }

        if (_age >= _flight)
        {
            Break();
            return;
        }

        Transform.Position = Place(_from, _velocity, _age);
        _bottle!.LocalRotation = Look.Euler(520f * _age, 0f, 160f * _age);
        if (Clock.Time < _nextFlare) return;
        _nextFlare = Clock.Time + FlareEvery;
        Fx.BossPilotFlare(_bottle.TransformPoint(Vector3.UnitY * 0.2f), Vector3.UnitY, 0.6f);
    }

    /// <summary>Whatever it strikes, the fuel runs down to the floor.</summary>
    /// <param name="falls">Metres at most. Where there is no floor within them, it burns where it broke.</param>
    private static void Land(Vector3 from, Vector3 velocity, Vector3 at, Vector3 normal, float flight, SceneObject thrower, float falls = FallsAtMost)
    {
        var onFloor = Physics.Ray(at + Vector3.UnitY * 0.3f + normal * 0.2f, -Vector3.UnitY, falls, Combatant.EnvMask, out var floor);
        var id = EnemyAI.NextGrenadeId();
        Thrown.Send((id, from, velocity, onFloor ? floor.Point : at, onFloor ? floor.Normal : normal, flight, 0f));
        if (Flying.Find(bottle => bottle._id == id) is { } made) made._thrower = thrower;
    }

    private static void Create(int id, Vector3 from, Vector3 velocity, Vector3 to, Vector3 normal, float flight, float age)
    {
        var body = new SceneObject("BossMolotov");
        body.Transform.Position = from;
        body.Add<BossMolotov>(bottle =>
        {
            (bottle._id, bottle._from, bottle._velocity, bottle._to, bottle._normal, bottle._flight, bottle._age) = (id, from, velocity, to, normal, flight, age);
            bottle._bottle = Templates.Find("BossBottle")!.Spawn(from, Quaternion.Identity, body.Transform).Transform;
        });
        if (flight > 0f && age <= 0f) AudioPlayer.Cue3D("Grenade/throw__whoosh", Sfx.WeaponSwap, from, 0.8f, 1.1f, 35f);
    }

    private static Vector3 Place(Vector3 from, Vector3 velocity, float time) => from + velocity * time + Physics.Gravity * (0.5f * time * time);

    private void Break()
    {
        _broken = true;
        _bottle!.Object.SetActive(false);
        Transform.Position = _to;
        Fx.BossScorch(_to, _normal, ScorchSize, ScorchLife);
        for (var i = FxQuality.Scaled(6, 3); i > 0; i--) Fx.BossFloorFlame(_to, 1.2f, 1f);
        AudioPlayer.Cue3D("Debris/glass__break", Sfx.Debris, _to, 0.9f, 1.1f, 45f);
        AudioPlayer.Cue3D("Debris/gas__jet", Sfx.Debris, _to, 0.9f, 0.9f, 45f, 0.8f);
        if (IsServer) BossFirePatches.ServerAdd(_to, Radius, Seconds, Harm, _thrower.Live());
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Flying.Clear();
}
