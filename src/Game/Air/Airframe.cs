namespace Quellor;

/// <summary>
/// A helicopter as one sees and hears it. Whoever flies it says where it is; it leans into its own motion, turns its rotors, blinks, thunders
/// and blows the dust about below it. Nothing here decides anything.
/// </summary>
[Order(late: 12)]
public sealed partial class Airframe : Component
{
    private const float Nearest = 10f, Spread = 90f, Doppler = 0.35f;
    private const float BeaconEvery = 1f, BeaconLit = 0.12f;

    private const float TailFaster = 1.9f;

    private static readonly Color Red = new(1f, 0.12f, 0.06f), Green = new(0.15f, 1f, 0.3f);
    private static readonly Curve Fading = Curve.EaseInOut(0f, 1f, 1f, 0f);

    private readonly List<Renderer> _plates = [];
    private Rotor? _main, _tail;
    private Transform? _exhaust;
    private Transform? _beaconAt;
    private Light? _beacon;
    private LightSpot _beaconSpot = null!, _left = null!, _right = null!;
    private SoundSource _sound = null!;
    private Bounds _hull;
    private float _flash, _heardFor;

    /// <summary>Share of their usual speed at which its rotors turn.</summary>
    public float Power { get; set; } = 1f;

    /// <summary>1 as it flies about, higher when it works hard.</summary>
    public float Pitch { get; set; } = 1f;

    public float Loudness { get; set; } = 0.9f;

    /// <summary>Metres within which it is no louder.</summary>
    public float FullWithin
    {
        get => _sound.MinDistance;
        set => _sound.MinDistance = value;
    }

    public bool Lit { get; set; } = true;

    /// <summary>It blows the dust about below it.</summary>
    public bool Washes { get; set; } = true;

    public Color BeaconColour { get; set; } = Red;

    /// <summary>All that is solid of it; lights and the discs of fast rotors aren't.</summary>
    public IReadOnlyList<Renderer> Plates => _plates;

    /// <summary>Of the body without its rotors, as it sees itself.</summary>
    public Bounds Hull => _hull;

    /// <summary>Where its engines smoke.</summary>
    public Vector3 Exhaust => _exhaust.Exists() ? _exhaust.Position : Transform.Position + Transform.Up;

    /// <summary>The model that it was made of.</summary>
    public string Model { get; private set; } = "";

    /// <param name="carrier">Null for one that flies by itself.</param>
    /// <param name="heard">Metres.</param>
    public static Airframe? Create(string model, Transform? carrier, float heard = 190f)
    {
        if (AircraftArt.Make(model, carrier) is not { } craft) return null;
        var made = craft.Add<Airframe>();
        made.Build(model, heard);
        return made;
    }

    public Transform? Part(string name) => Transform.FindDeep(name);

    /// <summary>Another colour over its own.</summary>
    public void Paint(Color color) => BodyTint.Rest(_plates, color);

    /// <summary>A hit makes its plates flare up.</summary>
    public void Flash(float strength) => _flash = Math.Max(_flash, strength);

    /// <summary>Breaks away from whoever carried it, and stays where it is.</summary>
    public void LetGo() => Transform.SetParent(null);

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        _main?.Turn(Power, delta);
        _tail?.Turn(Power, delta, TailFaster);
        _sound.Pitch = Maths.MoveTowards(_sound.Pitch, Pitch, 0.6f * delta);
        // Some appear near enough to be loud, and an engine never begins at once.
        _sound.Volume = Math.Min(Loudness, _heardFor += delta) * GameSettings.EffectsVolume;
        Blink();
        Wash();
        if (_flash <= 0f) return;
        _flash = Math.Max(0f, _flash - 7f * delta);
        var light = 1f + 1.6f * _flash;
        foreach (var plate in _plates)
            if (plate.Exists()) plate.Override = _flash > 0f ? new MaterialOverride(Color: new Color(light, light, light)) : default;
    }

    private void Build(string model, float heard)
    {
        Model = model;
        Object.GetInChildren(_plates);
        _hull = Object.Get<MeshRenderer>() is { Mesh: { } mesh } ? mesh.Bounds : Bounds.Around(Vector3.Zero, new Vector3(3f, 3f, 12f));
        _main = Rotor.Of(Part(AircraftArt.MainRotor));
        _tail = Rotor.Of(Part(AircraftArt.TailRotor));
        _exhaust = Part(AircraftArt.Exhaust);
        _beaconAt = Part(AircraftArt.Beacon);
        if (_beaconAt.Exists()) _beacon = _beaconAt.Object.Add<Light>(light => (light.Color, light.Range, light.Intensity) = (Red, 7f, 0f));
        (_beaconSpot, _left, _right) = (new LightSpot(Transform, "BeaconGlow"), new LightSpot(Transform, "LeftLight"), new LightSpot(Transform, "RightLight"));
        _sound = Object.Add<SoundSource>();
        (_sound.Clip, _sound.Loop, _sound.SpatialBlend, _sound.RollOff, _sound.RollOffCurve) = (SoundBank.Named("Air/heli__loop"), true, 1f, RollOff.Curve, Fading);
        (_sound.MinDistance, _sound.MaxDistance, _sound.Doppler, _sound.Spread, _sound.Volume) = (Nearest, heard, Doppler, Spread, 0f);
        _sound.Play();
        // Several never beat in time.
        if (_sound.Clip is { } clip) _sound.Time = Dice.Effects.Range(0f, clip.Length);
        AudioRangeGate.Track(_sound);
    }

    /// <summary>A beacon that flashes once a second, red on the left, green on the right.</summary>
    private void Blink()
    {
        var flash = Lit && Clock.Time % BeaconEvery < BeaconLit;
        if (_beacon.Exists())
        {
            _beacon.Color = BeaconColour;
            _beacon.Intensity = flash ? 2.5f : 0f;
        }

        if (!Lit)
        {
            _beaconSpot.Hide();
            _left.Hide();
            _right.Hide();
            return;
        }

        var size = flash ? 0.02f : 0.008f;
        _beaconSpot.Show(_beaconAt.Exists() ? _beaconAt.Position : Transform.Position, 0.3f, size, BeaconColour.Times(flash ? 2.6f : 0.5f), 0.5f);
        var side = _hull.Extents.X;
        _left.Show(Transform.TransformPoint(new Vector3(-side, _hull.Center.Y, 0f)), 0.16f, 0.005f, Red.Times(1.1f));
        _right.Show(Transform.TransformPoint(new Vector3(side, _hull.Center.Y, 0f)), 0.16f, 0.005f, Green.Times(0.9f));
    }
}
