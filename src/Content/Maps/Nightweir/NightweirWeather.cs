namespace Quellor.Content;

/// <summary>Rain that goes along with the viewer and falls through the torn roof, spray at the foot of the spillway, and a transformer that spits sparks. In a Haze wave it pours.</summary>
public sealed class NightweirWeather : MapWeather
{
    private const int Medium = 2;

    private Particles? _rain, _bay, _spray, _sparks;
    private Vector3 _veilBase;
    private float _puffs, _nextSpark, _sparkOff;

    public Material? rainMaterial, sprayMaterial, sparkMaterial;

    /// <summary>The hole in the hall's roof.</summary>
    public Vector3 tornBayCentre = new(21.5f, 12.4f, 6f);

    /// <summary>Along x and z.</summary>
    public Vector2 tornBaySize = new(6.4f, 20f);

    public Vector3[] sprayPoints = [];

    public Transform? sprayVeil;

    /// <summary>Half its way, there and back.</summary>
    public Vector3 veilTravel = new(3f, 0f, 0f);

    public float veilPeriod = 38f;

    public Vector3? sparkPoint;
    public Light? sparkLight;
    public (float From, float To) sparkInterval = (3f, 9f);

    /// <summary>Rain in the light of every other lamp; weak machines do without it.</summary>
    public Renderer[] conesExtra = [];

    /// <summary>On the slopes far away; the weakest machines do without it.</summary>
    public Renderer? forest;

    public NightweirWeather() => wind = new Vector3(-2.4f, 0f, -0.7f);

    protected override string HazeValue => "_NightweirDownpour";

    protected override void Build()
    {
        _rain = BuildRain("Rain", 1800, (1.15f, 1.45f), 0.26f, Emitter.Box(new Vector3(30f, 1f, 30f)) with { Center = new Vector3(0f, 11f, 0f) });
        _bay = BuildRain("TornBayRain", 420, (1.05f, 1.3f), 0.34f, Emitter.Box(new Vector3(Math.Max(tornBaySize.X, 1f), 0.5f, Math.Max(tornBaySize.Y, 1f))));
        if (_bay.Exists()) _bay.Transform.Position = tornBayCentre;
        _spray = NewSystem("SprayPuffs", sprayMaterial, 90, spray => (spray.Life, spray.SizeOverLife, spray.RandomTurn, spray.ColorOverLife, spray.MaxOnScreen) =
            (3.5f, Curve.Linear((0f, 0.55f), (1f, 1.5f)), true, new Gradient([(0f, Color.White)], [(0f, 0f), (0.25f, 1f), (0.7f, 0.6f), (1f, 0f)]), 0.35f));
        if (sparkPoint is not null)
            _sparks = NewSystem("TransformerSparks", sparkMaterial, 40, sparks =>
            {
                (sparks.Gravity, sparks.Shape, sparks.Stretch, sparks.MaxOnScreen) = (1.2f, ParticleShape.Stretched, new Vector2(0.06f, 1.5f), 0.05f);
                sparks.ColorOverLife = new Gradient([(0f, Color.White), (1f, new Color(1f, 0.55f, 0.25f))], [(0f, 1f), (0.5f, 1f), (1f, 0f)]);
            });
        if (sprayVeil.Exists()) _veilBase = sprayVeil.Position;
        _nextSpark = Clock.Time + Dice.Effects.Range(2f, sparkInterval.To);
    }

    private Particles? BuildRain(string name, int max, Between life, float alpha, Emitter from) => NewSystem(name, rainMaterial, max, rain =>
    {
        (rain.Life, rain.Color, rain.From, rain.StopsAt) = (life, new Color(0.8f, 0.85f, 0.92f, alpha), from, RoofMask);
        (rain.Shape, rain.Stretch, rain.MaxOnScreen, rain.ColorOverLife) = (ParticleShape.Stretched, new Vector2(0.05f, 1f), 0.02f, Fade(0.15f, 0.8f));
    });

    protected override void Rates()
    {
        foreach (var cone in conesExtra)
            if (cone.Exists()) cone.Hidden = level <= 1;
        if (forest.Exists()) forest.Enabled = RenderQuality.Level > QualityLevel.Low;
        var (rain, bay) = level switch { < Medium => (0f, 0f), Medium => (260f, 60f), _ => (520f, 120f) };
        SetRate(_rain, rain * Budget.Falling * (haze ? 2.2f : 1f) * (_deep ? 0f : Covered ? 0.6f : 1f));
        SetRate(_bay, bay * Budget.Falling * (haze ? 1.8f : 1f));
        foreach (var system in (ReadOnlySpan<Particles?>)[_rain, _bay])
            if (system.Exists()) system.Size = haze ? (0.02f, 0.034f) : (0.016f, 0.028f);
        Slant();
    }

    /// <summary>All that is in the air leans with the wind, so that it has to turn little by little.</summary>
    private void Slant()
    {
        var faster = 2f * hazeW;
        foreach (var system in (ReadOnlySpan<Particles?>)[_rain, _bay])
        {
            if (!system.Exists()) continue;
            // Under the roof hardly any wind is left.
            var air = wind * (Maths.Lerp(1f, 1.9f, hazeW) * (ReferenceEquals(system, _bay) ? 0.25f : 1f));
            system.Drift = (air * 0.7f - Vector3.UnitY * (11.5f + faster), air * 1.2f - Vector3.UnitY * (9.5f + faster));
        }
    }

    /// <summary>Neither rain nor wind comes here.</summary>
    private bool _deep;

    protected override bool IsCovered(Vector3 eyes)
    {
        var covered = UnderRoof(eyes, 30f);
        var deep = covered && DeepIndoors(eyes);
        if (deep == _deep) return covered;
        _deep = deep;
        Rates();
        return covered;
    }

    protected override void Follow(Vector3 eyes)
    {
        if (_rain.Exists()) _rain.Transform.Position = eyes - wind * 1.1f;
    }

    protected override void Blow()
    {
        Slant();
        if (sprayVeil.Exists() && veilPeriod > 0.1f) sprayVeil.Position = _veilBase + veilTravel * MathF.Sin(MathF.Tau * Clock.Time / veilPeriod);
        Puff();
        Spark();
    }

    private void Puff()
    {
        if (!_spray.Exists() || sprayPoints.Length == 0 || level < Medium) return;
        var dice = Dice.Effects;
        for (_puffs += (level > Medium ? 14f : 6f) * (haze ? 1.5f : 1f) * Clock.Delta; _puffs >= 1f; _puffs--)
            _spray.Emit(new ParticleStart(sprayPoints[dice.Range(0, sprayPoints.Length)] + new Vector3(dice.Range(-2.5f, 2.5f), dice.Range(0f, 1.2f), dice.Range(-2.5f, 2.5f)), new Vector3(wind.X * dice.Range(0.5f, 0.9f), dice.Range(1.1f, 2.4f), wind.Z * dice.Range(0.5f, 0.9f)))
            {
                Life = dice.Range(3f, 4.4f), Size = new Vector3(dice.Range(2.2f, 4.2f)), Color = new Color(0.9f, 0.93f, 0.96f, 0.13f),
            });
    }

    private void Spark()
    {
        if (sparkLight.Exists() && sparkLight.Enabled && Clock.Time >= _sparkOff) sparkLight.Enabled = false;
        if (!_sparks.Exists() || level < Medium || Clock.Time < _nextSpark) return;
        var dice = Dice.Effects;
        _nextSpark = Clock.Time + dice.Range(sparkInterval.From, sparkInterval.To);
        AudioPlayer.Play3D(SoundBank.Named("Debris/elec__zap"), sparkPoint!.Value, 0.4f, dice.Range(0.85f, 1.1f), 30f);
        for (var i = dice.Range(6, 14); i > 0; i--)
        {
            var way = dice.OnSphere() * dice.Range(2.5f, 6f);
            _sparks.Emit(sparkPoint!.Value, way with { Y = MathF.Abs(way.Y) * 0.6f }, dice.Range(0.03f, 0.06f), dice.Range(0.35f, 0.8f), new Color(1f, 0.92f, 0.75f));
        }

        if (!sparkLight.Exists() || level <= Medium || GameSettings.AvoidsFlashes) return;
        sparkLight.Enabled = true;
        _sparkOff = Clock.Time + dice.Range(0.06f, 0.14f);
    }
}
