namespace Quellor;

/// <summary>
/// The body of every helicopter that fights. It follows its mind, leans into its flight, smokes when it has had enough, and falls out of the
/// sky; whatever it is about to do, one sees it from the ground first.
/// </summary>
public sealed partial class KiteGunship : EnemyBody
{
    /// <summary>A hit on the tail rotor is worth more, but not on that of a boss.</summary>
    private const float TailWorth = 1.75f, TailRadius = 1.1f;

    /// <summary>Share of the jolt of a hit that a boss feels.</summary>
    private const float BossJolt = 0.12f;

    /// <summary>Metres from its middle to its skin, as blasts see it.</summary>
    private const float HullRadius = 3f;

    /// <summary>Metres from where it appears to where it counts as having been here.</summary>
    private const float EntryWidth = 5f;

    private const float SmokesFrom = 0.5f, BurnsFrom = 0.25f;

    private readonly List<Renderer> _skin = [];
    private Airframe? _craft;
    private KiteFlight? _flight;
    private Transform? _podLeft, _podRight;
    private bool _isBoss;
    private float _nextSmoke, _nextFire;

    public override SurfaceType MadeOf => SurfaceType.Metal;

    /// <summary>What it is without a mind, as in pictures.</summary>
    public EnemyVariant PreviewVariant { get; set; }

    /// <summary>The men in its doors, if it has any.</summary>
    public DoorGunner[] Gunners { get; private set; } = [];

    protected override IReadOnlyList<Renderer> Skin => _skin;

    /// <summary>It is still outside, and no news to anybody but those who were here before it.</summary>
    private bool IsComing => Maths.FlatDistance(Transform.Position, PlayArea.Centre) > PlayArea.EntryRadius - EntryWidth;

    /// <summary>Metres from its middle down to what it stands on.</summary>
    internal float Belly => _craft.Live() is { } craft ? -craft.Hull.Min.Y : 2.2f;

    /// <summary>Where the rocket of this number leaves: left, right, left.</summary>
    public Vector3 PodAt(int rocket) => (rocket % 2 == 0 ? _podLeft : _podRight).Live()?.Position ?? Transform.Position;

    /// <summary>Where soldiers climb out.</summary>
    /// <param name="side">-1 on the left, 1 on the right.</param>
    internal Vector3 DoorAt(float side) => _craft.Live()?.Part(side < 0f ? AircraftArt.DoorLeft : AircraftArt.DoorRight)?.Position ?? Transform.Position;

    /// <summary>It has been shot down: whoever shows the fall takes its airframe. Null when that has happened already.</summary>
    internal Airframe? Release()
    {
        if (_craft.Live() is not { } craft) return null;
        _craft = null;
        HideTell();
        foreach (var gunner in Gunners) gunner.Leave();
        craft.LetGo();
        return craft;
    }

    /// <summary>It has left the field: its airframe flies on until nobody sees it any more.</summary>
    public override void OnEnemyDespawn()
    {
        if (!IsFallen && Release() is { } craft) craft.Object.Add<KiteDeparture>();
    }

    protected override bool Make(EnemyArchetype type)
    {
        if (_craft.Exists()) _craft.Object.DestroyNow();
        // Who joins while it falls is shown the rest of that, and would see this one hang in the air.
        if (Health.Live() is { IsDead: true }) return false;
        _kind = KindOf(type.role, Mind.Live()?.Variant ?? PreviewVariant);
        _isBoss = BossDefs.IsBoss(type.role);
        _flight = Object.Get<KiteFlight>();
        _craft = Airframe.Create(_kind.Model, Transform, _kind.Heard);
        if (!_craft.Exists()) return false;
        _craft.Transform.SetPose(Transform.Position, Transform.Rotation);
        _craft.BeaconColour = _kind.Beacon;
        // One feels it before one sees it.
        if (_isBoss) (_craft.Loudness, _craft.FullWithin) = (1f, 16f);
        _skin.Clear();
        _skin.AddRange(_craft.Plates);
        (_podLeft, _podRight) = (_craft.Part(AircraftArt.PodLeft), _craft.Part(AircraftArt.PodRight));
        Muzzle = _craft.Part(AircraftArt.Muzzle) ?? _craft.Part(AircraftArt.Lamp);
        AddVolumes(_craft);
        Gunners = DoorGunner.Seat(_craft, this);
        BuildTell(_craft);
        if (Mind.Live()?.Combatant.Live() is { } body) body.hullRadius = HullRadius;
        if (Mind.Exists() && IsComing) Announce();
        return true;
    }

    protected override void Step(float delta)
    {
        if (delta <= 0f || !_craft.Exists()) return;
        bool winding = _flight.Live() is { IsWinding: true }, firing = _flight.Live() is { IsFiring: true };
        _craft.Fly(Transform.Position, Transform.Rotation, delta, winding || firing ? 5f : 0f);
        _craft.Pitch = _kind.Voice * (winding ? 1.2f : firing ? 1.12f : 1f);
        StepTell(delta, winding && _turret.Exists(), firing && _turret.Exists());
        Warn(winding);
        Smoke();
    }

    protected override void Flinch(in DamageInfo hit)
    {
        if (hit.amount <= 0f || !_craft.Exists()) return;
        _craft.Flash(hit.kind == DamageKind.Explosion ? 1f : 0.5f);
        var jolt = (4f + 22f * Maths.Clamp01(hit.amount / 60f)) * (_isBoss ? BossJolt : 1f);
        _craft.Jolt(Dice.Effects.OnSphere() * new Vector3(jolt, 0.4f * jolt, jolt));
    }

    /// <summary>What follows is told to everybody by <see cref="KiteFall"/>.</summary>
    protected override void Fall(in DamageInfo hit) => HideTell();

    private void AddVolumes(Airframe craft)
    {
        var (size, middle) = (craft.Hull.Size, craft.Hull.Center);
        Box("HeliArmor_Hull", new(0f, 0f, 0.12f * size.Z), new(Math.Max(0.34f * size.X, 1.7f), Math.Max(0.55f * size.Y, 1.8f), 0.5f * size.Z));
        if (craft.Part(AircraftArt.Seat + 0) is null) Box("HeliArmor_Wings", new(0f, -0.08f * size.Y, 0.03f * size.Z), new(0.92f * size.X, 0.7f, Math.Max(0.1f * size.Z, 1f)));
        Box("HeliArmor_Boom", new(0f, 0.12f * size.Y, -0.3f * size.Z), new(0.9f, 1f, 0.42f * size.Z));
        var tail = craft.Part(AircraftArt.TailRotor)?.Position ?? craft.Transform.TransformPoint(new Vector3(0f, 0.25f * size.Y, -0.47f * size.Z));
        AddVolume<SphereCollider>("HeliRotor_Tail", craft.Transform, tail, _isBoss ? 1f : TailWorth, static ball => ball.Radius = TailRadius);

        void Box(string name, Vector3 at, Vector3 extent) => AddVolume<BoxCollider>(name, craft.Transform, craft.Transform.TransformPoint(middle * new Vector3(0f, 0f, 1f) + at), 1f, box => box.Size = extent);
    }

    /// <summary>From half its health on it trails smoke, and near the end it burns.</summary>
    private void Smoke()
    {
        if (Health.Live() is not { } health || health.Fraction >= SmokesFrom) return;
        var (at, wind, dying) = (_craft!.Exhaust, _craft.Velocity, health.Fraction < BurnsFrom);
        if (Clock.Time >= _nextSmoke)
        {
            _nextSmoke = Clock.Time + (dying ? 0.045f : 0.08f);
            Fx.AirTrail(at - wind * 0.08f, at, Vector3.UnitY * 1.2f, dying ? 2f : 1.5f, dying ? 0.8f : 0.3f);
        }

        if (!dying || Clock.Time < _nextFire) return;
        _nextFire = Clock.Time + 0.09f;
        Fx.AirFire(
            at + Dice.Effects.InsideSphere() * 0.3f, Vector3.UnitY * 0.8f - wind * 0.2f, Dice.Effects.Range(0.6f, 1f), Dice.Effects.Range(0.25f, 0.45f), new Color(1f, Dice.Effects.Range(0.45f, 0.6f), 0.18f));
    }
}
