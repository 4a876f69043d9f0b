namespace Quellor.Content;

/// <summary>A warm haze in a bowl: motes around the viewer, lime dust that lifts off the benches, smoke from the kilns. In a Haze wave the dust closes in.</summary>
public sealed class KilnscarWeather : MapWeather
{
    private const int Medium = 2;

    private Particles? _motes, _dust, _smoke;
    private float _nextDust, _nextSmoke;

    public Color fogColour = new(0.86f, 0.82f, 0.72f), dustColour = new(0.88f, 0.85f, 0.77f);

    public float fogDensity = 0.008f;

    /// <summary>At full dust the fog is so many times as thick, on every machine.</summary>
    public float dustMultiplier = 1.9f;

    /// <summary>Cameras above this look at the place from outside: for them its fog stays as it is.</summary>
    public float altitudeStart = 34f;

    public Material? moteMaterial, dustMaterial, smokeMaterial;

    /// <summary>Where dust lifts off, and how far around; 4 m where nothing is said.</summary>
    public Vector3[] dustSpots = [];

    public float[] dustRadius = [];

    public Vector3[] stackTops = [];

    /// <summary>Hot air, at high detail only.</summary>
    public Renderer[] highOnly = [];

    public KilnscarWeather() => wind = new Vector3(1.5f, 0f, -0.6f);

    public override float HazeThickness => 1f;

    protected override string HazeValue => "_KilnscarDust";

    protected override (float Up, float Down) HazeSeconds => (5f, 4f);

    protected override float CoverSeconds => 0f;

    protected override void Build()
    {
        _motes = NewSystem("Motes", moteMaterial, 100, motes =>
        {
            (motes.Life, motes.Size, motes.Color, motes.From) = ((5f, 9f), (0.012f, 0.03f), new Color(1f, 0.97f, 0.9f, 0.6f), Emitter.Box(new Vector3(14f, 5f, 14f)));
            motes.Drift = (new Vector3(wind.X * 0.25f, -0.03f, wind.Z * 0.25f), new Vector3(wind.X * 0.5f, 0.06f, wind.Z * 0.5f));
            (motes.Noise, motes.NoiseScale, motes.NoiseSpeed, motes.ColorOverLife, motes.MaxOnScreen) = (0.25f, 0.4f, 0.15f, Fade(0.15f, 0.8f), 0.01f);
        });
        _dust = NewSystem("BlownDust", dustMaterial, 30, dust => (dust.Life, dust.SizeOverLife, dust.ColorOverLife) = (8f, Curve.Linear((0f, 0.7f), (1f, 1.5f)), Fade(0.25f, 0.55f)));
        if (stackTops.Length > 0)
            _smoke = NewSystem("KilnSmoke", smokeMaterial, 60, smoke =>
                (smoke.Life, smoke.RandomTurn, smoke.Spin, smoke.SheetSide, smoke.SizeOverLife, smoke.ColorOverLife) = ((10f, 15f), true, (-8.6f, 8.6f), 2, Curve.Linear((0f, 0.5f), (1f, 3.2f)), Fade(0.1f, 0.5f)));
    }

    protected override void Rates()
    {
        foreach (var renderer in highOnly)
            if (renderer.Exists()) renderer.Enabled = level > Medium;
        foreach (var system in (ReadOnlySpan<Particles?>)[_dust, _smoke])
            if (level < Medium && system.Exists()) system.Clear();
        SetLargest(_dust, 0.35f, Budget.LargestDust);
        SetLargest(_smoke, 0.25f, Budget.LargestSmoke);
        SetRate(_motes, level switch { < Medium => 0f, Medium => 6f, _ => 12f } * (haze ? 1.6f : 1f) * Budget.Motes);
    }

    protected override void Blow()
    {
        if (Fog.Mode == FogMode.None) return;
        var dust = Maths.SmoothStep(0f, 1f, hazeW);
        var thickness = Maths.Lerp(1f, dustMultiplier, dust);
        (Fog.BaseColor, Fog.BaseDensity) = (Color.Lerp(fogColour, dustColour, dust), fogDensity * thickness);
        Fog.Opening.Hold(this, Camera.Main is { } camera && camera.Transform.Position.Y >= altitudeStart ? thickness : 1f);
    }

    protected override void Follow(Vector3 eyes)
    {
        if (_motes.Exists()) _motes.Transform.Position = eyes - wind * 1.5f + Vector3.UnitY * 0.8f;
        if (level < Medium) return;
        var dice = Dice.Effects;
        if (_dust.Exists() && dustSpots.Length > 0 && Clock.Time >= _nextDust)
        {
            _nextDust = Clock.Time + dice.Range(0.7f, 1.3f) / ((level > Medium ? 1.4f : 0.7f) * (haze ? 2f : 1f) * Budget.Dust);
            Gust(_dust, eyes);
        }

        if (!_smoke.Exists() || Clock.Time < _nextSmoke) return;
        _nextSmoke = Clock.Time + dice.Range(0.45f, 0.8f) / Budget.Smoke;
        var top = stackTops[dice.Range(0, stackTops.Length)];
        _smoke.Emit(new ParticleStart(top + new Vector3(dice.Range(-0.3f, 0.3f), 0.2f, dice.Range(-0.3f, 0.3f)), wind * dice.Range(0.7f, 1f) + Vector3.UnitY * dice.Range(0.6f, 1f))
        {
            Size = new Vector3(dice.Range(1.2f, 1.8f)), Life = dice.Range(10f, 15f), Color = Color.White.WithAlpha(dice.Range(0.14f, 0.22f)),
        });
    }

    private void Gust(Particles dust, Vector3 eyes)
    {
        const float Nearest = 12f, Farthest = 90f, UsualRadius = 4f;
        if (Around(dustSpots, dustRadius, UsualRadius, eyes, Nearest, Farthest) is not { } place) return;
        var (dice, strong) = (Dice.Effects, haze ? 1.3f : 1f);
        dust.Emit(new ParticleStart(place + Vector3.UnitY * dice.Range(0.2f, 0.6f), wind * dice.Range(1f, 1.6f) + Vector3.UnitY * dice.Range(0.05f, 0.2f))
        {
            Life = dice.Range(6f, 9f), Size = new Vector3(strong * dice.Range(5f, 9f), dice.Range(1.2f, 2f), 1f), Color = Color.White.WithAlpha(strong * dice.Range(0.1f, 0.18f)),
        });
    }
}
