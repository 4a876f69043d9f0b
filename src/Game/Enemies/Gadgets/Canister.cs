namespace Quellor;

/// <summary>
/// A can on its way that opens where it first strikes. Every peer flies a copy; the host's says on which ground it came down, and all
/// copies go when the cloud is there.
/// </summary>
public abstract class Canister : ThrownThing
{
    /// <summary>Seconds after which it opens in the air.</summary>
    protected const float LongestFlight = 4f;

    private const float WaitsForWord = 4f, DudLies = 3f;

    private static readonly List<Canister> Live = new(8);

    private float _age;
    private bool _landed;

    protected override Vector3 Tumble => new(390f, 0f, 130f);

    public static IReadOnlyList<Canister> All => Live;

    /// <summary>Nothing comes of it.</summary>
    public bool IsDud { get; private set; }

    /// <summary>Seconds since it was thrown; null once it lies.</summary>
    protected float? FlyingFor => _landed ? null : _age;

    /// <summary>Of what it loses on its way.</summary>
    protected abstract Color TrailColour { get; }

    public static Canister? Find(int id)
    {
        foreach (var canister in Live)
            if (canister.ThrownId == id) return canister;
        return null;
    }

    public static void Remove(int id) => Find(id)?.Object.Destroy();

    /// <summary>What comes out of an open can, wherever it goes.</summary>
    internal static void Hiss(Transform can, Color colour) => new SceneObject("Hiss", can).Add<Particles>(puffs =>
    {
        (puffs.Material, puffs.SheetSide, puffs.Max, puffs.Rate, puffs.PlayOnStart) = (FxMaterials.LitSmoke, 2, 60, 35f, true);
        (puffs.Life, puffs.Size, puffs.Speed, puffs.RandomTurn, puffs.Color) = (0.9f, (0.35f, 0.6f), 0.1f, true, colour);
        (puffs.Gravity, puffs.SizeOverLife) = (-0.12f, Curve.EaseInOut(0f, 0.4f, 1f, 2f));
        puffs.ColorOverLife = new Gradient([(0f, Color.White)], [(0f, 1f), (1f, 0f)]);
    });

    protected static void Launch<T>(string name, int id, Vector3 origin, Vector3 velocity) where T : Canister, new()
    {
        Throw<T>($"{name}_{id}", name, id, ThrowForm.Can, origin, velocity, static canister => canister.SolidGlass = true);
        AudioPlayer.Play3D(Sfx.WeaponSwap, origin, 0.6f, 1.25f, 35f);
    }

    /// <summary>It goes out, and lies there for a while.</summary>
    internal void GoOut()
    {
        (IsDud, _landed, _age) = (true, true, WaitsForWord - DudLies);
        Object.GetInChildren<Particles>()?.Stop();
    }

    /// <summary>Host: it has come down, here or above here.</summary>
    protected abstract void Burst(Vector3 ground);

    protected override void OnCreated() => Hiss(Transform, TrailColour);

    protected override void OnEnabled() => Live.Add(this);

    protected override void OnDisabled() => Live.Remove(this);

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        if (_landed)
        {
            if (_age > WaitsForWord) Object.Destroy();
            return;
        }

        Fly(Clock.Delta);
        if (!Settled && _age < LongestFlight) return;
        (_landed, _age) = (true, 0f);
        if (!Net.IsServer) return;
        var at = Transform.Position;
        Burst(Physics.Ray(Explosions.BlastEye(at), -Vector3.UnitY, 3f, Combatant.EnvMask, out var ground) ? ground.Point : at);
    }

    protected override void OnStruck(in RayHit hit, Vector3 incoming) => Knock(hit, incoming, (0.95f, 1.1f));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => Live.Clear();
}
