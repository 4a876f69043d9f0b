namespace Quellor;

/// <summary>
/// Every effect of a fight. The first request in a scene builds all systems in code; afterwards a request only throws particles into them,
/// one by one. Nothing here decides anything: a fight goes the same way without it.
/// </summary>
[Order(late: 400)]
public sealed partial class Fx : Component
{
    private const float NoViewer = 10f;

    /// <summary>The scene's, and that of the stage on which something happened last.</summary>
    private static Fx? _instance, _staged;

    private Diorama? _home;

    /// <summary>Of the scene, or of the stage whose time goes by.</summary>
    public static Fx I
    {
        get
        {
            var home = Diorama.Current;
            ref var known = ref (home is null ? ref _instance : ref _staged);
            if (known.Exists() && ReferenceEquals(known._home, home)) return known;
            if (home?.Object.GetInChildren<Fx>() is { } there) return known = there;
            return known = Create(home);
        }
    }

    private static Fx Create(Diorama? home)
    {
        var fx = new SceneObject("[FX]", home?.Transform).Add<Fx>(made => made._home = home);
        fx.Build();
        return fx;
    }

    public static float Now => Clock.Time;

    /// <summary>A thermal scope sees through smoke and dust.</summary>
    public static void ThermalHideSmoke(bool hide) => I._smoke.Hidden = I._trail.Hidden = I._dust.Hidden = hide;

    /// <summary>Share of all the smoke that there can be.</summary>
    internal static float HeavySmokeFill => _instance.Live()?._smoke.Live() is { } smoke ? smoke.Count / (float)smoke.Max : 0f;

    /// <summary>How many of them, for something of this strength.</summary>
    private static int Count(int min, int max, float amount = 1f) =>
        Math.Max(1, Maths.RoundToInt(Dice.Effects.Range(min, max + 1) * amount * FxQuality.ParticleScale));

    /// <summary>A direction somewhere around this one. 0 keeps it, 1 scatters widely.</summary>
    private static Vector3 Cone(Vector3 axis, float spread) => (axis + Dice.Effects.InsideSphere() * spread).Direction();

    private static float Rand(float from, float to) => Dice.Effects.Range(from, to);

    /// <summary>Metres to the eyes that see it; 0 when there are none.</summary>
    public static float ViewerDistance(Vector3 point) => Camera.Main.Live() is { } eyes ? Vector3.Distance(eyes.Transform.Position, point) : 0f;

    /// <summary>A ring that lies on a surface.</summary>
    private void Ring(Vector3 at, Vector3 normal, float size, float life, Color colour) => _ringFlat.Emit(new ParticleStart(at, Vector3.Zero)
    {
        Size = new Vector3(size), Life = life, Color = colour, Angles = Look.Angles(Look.Along(-normal, Math.Abs(normal.Y) > 0.9f ? Vector3.UnitZ : Vector3.UnitY)),
    });

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        SampleDarkness();
        FxMaterials.SyncQuality();
        StepTracers(delta);
        FadeLights(delta);
        StepPending();
        StepDirt();
        StepFlames(delta);
        StepArcs(delta);
        StepBurning();
        StepClinks();
        StepBursts();
        StepFeet();
        StepBleeders();
        AgeMarks();
    }

    protected override void OnDestroyed()
    {
        if (_instance == this) _instance = null;
        if (_staged == this) _staged = null;
    }

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        _instance = _staged = null;
        TracerCountdown.Clear();
        _darkness = 0f;
        _lastImpactSound = -1f;
        _lastCrackSound = -9f;
    }
}
