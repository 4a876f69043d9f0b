namespace Quellor;

/// <summary>
/// A smoke grenade that calls something from the sky. The host's copy says where it came to rest; there it smokes on every peer, red for a
/// strike and yellow-green for a crate.
/// </summary>
public sealed class StrikeMarker : ThrownThing
{
    /// <summary>Seconds after which it counts as landed wherever it is.</summary>
    public const float MaxFlight = 3.5f;

    /// <summary>Seconds after which a copy gives up waiting for word, and for which the last smoke stays.</summary>
    private const float WaitsForWord = 8.5f, SmokeFades = 4.5f;

    /// <summary>Metres.</summary>
    private const float DeepestFall = 30f;

    private static readonly Tint Red = new(new Color(0.92f, 0.16f, 0.12f, 0.85f), new Color(0.7f, 0.08f, 0.06f, 0.75f), new Color(1f, 0.15f, 0.1f));
    private static readonly Tint Green = new(new Color(0.78f, 0.9f, 0.22f, 0.85f), new Color(0.55f, 0.72f, 0.12f, 0.75f), new Color(0.85f, 1f, 0.3f));

    private Action<StrikeMarker, Vector3>? _onSettled;
    private Particles? _smoke;
    private Light? _flare;
    private float _age;
    private float _smokesUntil;
    private bool _reported;

    /// <summary>Two colours between which the smoke lies, and that of its flare.</summary>
    private readonly record struct Tint(Color One, Color Other, Color Flare);

    public SupportKind Kind { get; private set; }

    /// <summary>The way in which a strike runs, or a plane comes in; level, length 1.</summary>
    public Vector3 Direction { get; private set; }

    public bool Smokes => _smoke.Exists();

    /// <summary>It still flies, and has called nothing yet.</summary>
    public bool IsUnderWay => !_reported;

    /// <summary>Seconds for which it still burns.</summary>
    public float SmokeLeft => Smokes ? Math.Max(0f, _smokesUntil - _age) : 0f;

    protected override Vector3 Tumble => new(480f, 160f, 0f);

    /// <param name="onSettled">Only the copy that has it says where it lies.</param>
    public static StrikeMarker Spawn(int id, SupportKind kind, Vector3 origin, Vector3 velocity, Vector3 direction, Action<StrikeMarker, Vector3>? onSettled) =>
        Throw<StrikeMarker>($"{(kind == SupportKind.CarePackage ? "Care" : "Strike")}Marker_{id}", "SignalGrenade", id, ThrowForm.Marker, origin, velocity, marker =>
            (marker.Kind, marker.Direction, marker._onSettled) = (kind, direction.Flat().Direction(Vector3.UnitZ), onSettled));

    /// <summary>Its time may end in the air, where nothing can smoke: it counts for what is below.</summary>
    internal static Vector3 Below(Vector3 at) =>
        Physics.Ray(at, -Vector3.UnitY, DeepestFall, Combatant.EnvMask, out var ground) ? ground.Point + Vector3.UnitY * ThrowForm.Marker.Lift : at;

    /// <summary>Stands upright at this place and smokes.</summary>
    public void BeginSmoke(Vector3 at, float seconds)
    {
        _reported = true;
        Rest(at);
        Model.Rotation = Look.Yaw(Look.YawOf(Model.Forward));
        if (Smokes) return;
        var look = Kind == SupportKind.CarePackage ? Green : Red;
        _smokesUntil = _age + seconds;
        _smoke = Column(look);
        _flare = new SceneObject("Flare", Transform).Add<Light>(flare => (flare.Color, flare.Range, flare.Intensity) = (look.Flare, 7f, 2f));
        _flare.Transform.LocalPosition = Vector3.UnitY * 0.4f;
        AudioPlayer.Cue3D("Weapons/smoke__pop", Sfx.Land, at, 0.5f, 1.8f, 30f, Dice.Effects.Range(0.97f, 1.05f));
        if (Kind == SupportKind.CarePackage) RadioVoice.OnCarePackageInbound();
        else RadioVoice.Say(RadioLine.AirSupportInbound);
    }

    protected override void OnUpdate()
    {
        _age += Clock.Delta;
        if (Smokes)
        {
            Burn();
            return;
        }

        Fly(Clock.Delta);
        if (_onSettled is not null && !_reported && (Settled || _age >= MaxFlight))
        {
            _reported = true;
            _onSettled(this, Settled ? Transform.Position : Below(Transform.Position));
        }
        else if (_age >= WaitsForWord)
        {
            Object.Destroy();
        }
    }

    protected override void OnStruck(in RayHit hit, Vector3 incoming) => Knock(hit, incoming, (0.8f, 0.95f));

    private void Burn()
    {
        var burns = _age < _smokesUntil;
        _flare!.Enabled = burns;
        if (burns) _flare.Intensity = 1.2f + 1.6f * Math.Abs(_age * 6f / 1.6f % 2f - 1f);
        else if (_smoke!.Playing) _smoke.Stop();
        if (_age >= _smokesUntil + SmokeFades) Object.Destroy();
    }

    private Particles Column(Tint look)
    {
        var mouth = new SceneObject("Smoke", Transform);
        mouth.Transform.SetLocalPose(Vector3.UnitY * 0.1f, Look.Euler(-90f, 0f));
        return mouth.Add<Particles>(smoke =>
        {
            (smoke.Material, smoke.SheetSide, smoke.Max, smoke.Rate, smoke.PlayOnStart) = (FxMaterials.LitSmoke, 2, 180, 24f, true);
            (smoke.Life, smoke.Speed, smoke.Size, smoke.RandomTurn, smoke.Spin) = ((2.6f, 3.6f), (1.8f, 3.4f), (0.7f, 1.3f), true, (-14f, 14f));
            (smoke.Color, smoke.OtherColor, smoke.Gravity, smoke.Drag) = (look.One, look.Other, -0.03f, 0.25f);
            (smoke.From, smoke.Noise, smoke.NoiseScale, smoke.Force) = (Emitter.Cone(9f, 0.12f), 0.35f, 0.4f, new Vector3(0.22f, 0f, 0.08f));
            smoke.SizeOverLife = Curve.Linear((0f, 0.6f), (1f, 2.8f));
            smoke.ColorOverLife = new Gradient([(0f, Color.White), (1f, new Color(0.85f, 0.75f, 0.75f))], [(0f, 0f), (0.08f, 0.9f), (0.6f, 0.55f), (1f, 0f)]);
        });
    }
}
