namespace Quellor.Content;

/// <summary>Snow that drifts down the valley, and gusts that drive spindrift over the ground. In a squall both grow thick.</summary>
public sealed class RimeyardWeather : MapWeather
{
    /// <summary>Above it, everything falls that there is.</summary>
    private const int Medium = 2;

    private const float GustRise = 1.2f;

    private Particles? _snow, _drift;
    private bool _gusts;
    private float _gustW, _nextGust, _gustEnd;

    public Material? flakeMaterial;

    /// <summary>Flakes are used when it is missing.</summary>
    public Material? spindriftMaterial;

    /// <summary>The glow around some of the flood lights, for machines that can afford it.</summary>
    public Renderer[] lampGlowExtra = [];

    /// <summary>Halls under a whole roof, where a look around for near walls would find too few.</summary>
    public Bounds[] halls = [];

    public RimeyardWeather() => wind = new Vector3(1.9f, 0f, -0.7f);

    protected override string HazeValue => "_RimeyardSquall";

    protected override void Build()
    {
        _snow = NewSystem("Snowfall", flakeMaterial, 2600, snow =>
        {
            (snow.Life, snow.Color) = ((4.5f, 6f), new Color(1f, 1f, 1f, 0.85f));
            snow.From = Emitter.Box(new Vector3(26f, 1f, 26f)) with { Center = new Vector3(0f, 7.5f, 0f) };
            (snow.Noise, snow.NoiseScale, snow.NoiseSpeed, snow.MaxOnScreen) = (0.35f, 0.45f, 0.2f, 0.012f);
        });
        _drift = NewSystem("Spindrift", spindriftMaterial.Live() ?? flakeMaterial, 80, drift =>
        {
            (drift.Life, drift.Size, drift.Color) = ((1.6f, 2.6f), (0.8f, 1.7f), new Color(0.95f, 0.97f, 1f, 0.16f));
            drift.From = Emitter.Ring(16f, 0.7f) with { Center = new Vector3(0f, -1.5f, 0f) };
            (drift.Shape, drift.MaxOnScreen) = (ParticleShape.Flat, 0.12f);
        });
        foreach (var system in (ReadOnlySpan<Particles?>)[_snow, _drift])
            if (system is not null) system.ColorOverLife = Fade(0.12f, 0.8f);
        _nextGust = Clock.Time + Dice.Effects.Range(5f, 12f);
    }

    protected override void Rates()
    {
        if (level <= Medium) (_gusts, _gustW) = (false, 0f);
        foreach (var glow in lampGlowExtra)
            if (glow.Exists()) glow.Hidden = RenderQuality.Level <= QualityLevel.Low;
        var flakes = level switch { < Medium => 0f, Medium => 90f, _ => 150f };
        if (_snow.Exists()) _snow.Size = haze ? (0.03f, 0.06f) : (0.022f, 0.045f);
        SetRate(_snow, Covered ? 0f : flakes * Budget.Falling * (haze ? 2.6f : 1f));
        SetRate(_drift, Covered || level <= Medium ? 0f : Budget.Drift * (haze ? 18f : _gusts ? 10f : 0f));
    }

    /// <summary>Snow goes on falling below high and open roofs: the trainshed has holes.</summary>
    protected override bool IsCovered(Vector3 eyes) => DeepIndoors(eyes) || Array.Exists(halls, hall => hall.Contains(eyes));

    protected override void Follow(Vector3 eyes) => Transform.Position = eyes - wind * 1.5f;

    protected override void Blow()
    {
        if (level > Medium) Gust();
        _gustW = Maths.MoveTowards(_gustW, _gusts ? 1f : 0f, Clock.Delta / GustRise);
        var air = wind * (1f + 1.4f * _gustW) * Maths.Lerp(1f, 1.8f, hazeW);
        if (_snow.Exists()) _snow.Drift = (air * 0.7f - Vector3.UnitY * 1.9f, air * 1.2f - Vector3.UnitY * 1.3f);
        if (_drift.Exists()) _drift.Drift = (air * 1.6f - Vector3.UnitY * 0.02f, air * 2.4f + Vector3.UnitY * 0.08f);
    }

    private void Gust()
    {
        if (Clock.Time >= _nextGust)
        {
            _gusts = true;
            _gustEnd = Clock.Time + Dice.Effects.Range(2f, 4f);
            _nextGust = _gustEnd + Dice.Effects.Range(7f, 16f);
            Rates();
        }
        else if (_gusts && Clock.Time >= _gustEnd)
        {
            _gusts = false;
            Rates();
        }
    }
}
