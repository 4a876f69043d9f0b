namespace Quellor.Content;

/// <summary>A storm front at sunset: dust low over the ground, rain where the machine can afford it, and lightning from the side away from the sun.</summary>
public sealed class RedlineWeather : MapWeather
{
    private const float FlashSeconds = 0.7f;

    /// <summary>How much of a flash the light under the open sky gets.</summary>
    private const float Glare = 0.55f;

    private Particles? _dust;
    private Particles? _rain;
    private float _nextFlash;
    private float _flashT = -1f;
    private int _flashSeed;
    private Vector3 _flashWay = Vector3.UnitZ;

    public Material? dustMaterial;
    public Material? rainMaterial;

    /// <summary>Seconds between two flashes.</summary>
    public (float From, float To) lightningInterval = (11f, 30f);

    /// <summary>Where they are seen, in degrees: 0 north, 90 east.</summary>
    public (float From, float To) lightningAzimuth = (20f, 200f);

    /// <summary>Cones of haze under lamps, all or some of them.</summary>
    public Renderer[] hazeEssential = [], hazeExtra = [];

    public RedlineWeather() => wind = new Vector3(4.6f, 0f, -4.2f);

    protected override float CoverSeconds => 0.4f;

    protected override void Build()
    {
        _dust = NewSystem("StormDust", dustMaterial, 160, dust =>
        {
            (dust.Life, dust.Size, dust.Color) = ((2.5f, 4f), (0.25f, 0.6f), new Color(0.62f, 0.58f, 0.6f, 0.13f));
            dust.From = Emitter.Ring(24f, 0.75f) with { Center = new Vector3(0f, -0.9f, 0f) };
            dust.Drift = (wind * 0.8f - Vector3.UnitY * 0.1f, wind * 1.3f + Vector3.UnitY * 0.5f);
            (dust.Shape, dust.Stretch, dust.MaxOnScreen, dust.ColorOverLife) = (ParticleShape.Stretched, new Vector2(0.28f, 1.5f), 0.08f, Fade(0.2f, 0.75f));
        });
        _rain = NewSystem("StormRain", rainMaterial, 700, rain =>
        {
            (rain.Life, rain.Size, rain.Color, rain.StopsAt) = ((1.1f, 1.5f), (0.018f, 0.03f), new Color(0.78f, 0.8f, 0.9f, 0.22f), RoofMask);
            rain.From = Emitter.Box(new Vector3(34f, 1f, 34f)) with { Center = new Vector3(0f, 13f, 0f) };
            rain.Drift = (wind * 0.5f - Vector3.UnitY * 12f, wind * 0.5f - Vector3.UnitY * 10f);
            (rain.Shape, rain.Stretch, rain.MaxOnScreen, rain.ColorOverLife) = (ParticleShape.Stretched, new Vector2(0.045f, 1f), 0.02f, Fade(0.2f, 0.75f));
        });
        _nextFlash = Clock.Time + Dice.Effects.Range(4f, lightningInterval.To);
    }

    protected override void Rates()
    {
        SetRate(_dust, Covered ? 0f : Budget.Dust * level switch { >= 3 => 36f, 2 => 20f, _ => 0f });
        SetRate(_rain, Covered || level < 3 ? 0f : 420f * Budget.Falling);
        foreach (var cone in hazeEssential) Show(cone, level > 1);
        foreach (var cone in hazeExtra) Show(cone, level > 1 && RenderQuality.Level > QualityLevel.Low);

        static void Show(Renderer cone, bool on)
        {
            if (cone.Exists()) cone.Hidden = !on;
        }
    }

    protected override void Follow(Vector3 eyes) => Transform.Position = eyes - wind * 0.6f;

    protected override void Blow()
    {
        if (_flashT < 0f)
        {
            if (Clock.Time < _nextFlash) return;
            Strike(Dice.Effects.Range(lightningAzimuth.From, lightningAzimuth.To), Dice.Effects.Range(0.05f, 0.35f), Dice.Effects.Range(0, 1000));
        }

        _flashT += Clock.Delta;
        // Whoever wants no flashes sees one soft glow.
        Tell(GameSettings.AvoidsFlashes ? 0.4f * Pulse(_flashT, 0f, FlashSeconds) : Strength(_flashT, _flashSeed));
        if (_flashT <= FlashSeconds) return;
        Tell(0f);
        _flashT = -1f;
        _nextFlash = Clock.Time + Dice.Effects.Range(lightningInterval.From, lightningInterval.To);
    }

    protected override void OnDisabled() => Tell(0f);

    /// <summary>A flash begins now.</summary>
    /// <param name="up">How high over the horizon.</param>
    /// <param name="seed">Picks its shape.</param>
    public void Strike(float azimuth, float up, int seed)
    {
        var (sine, cosine) = MathF.SinCos(azimuth * Maths.DegreesToRadians);
        (_flashT, _flashSeed, _flashWay) = (0f, seed, new Vector3(sine, up, cosine));
        Thunder();
    }

    /// <summary>From where it struck, as much later as that is far away.</summary>
    private void Thunder()
    {
        const float Away = 60f, Heard = 240f;
        if (SoundListener.Ear is not { } ear || SoundBank.Named("Ambience/thunder__roll") is not { } roll) return;
        var dice = Dice.Effects;
        AudioPlayer.I.PlaySource(roll, ear.Position + _flashWay.Direction() * Away, dice.Range(0.3f, 0.5f) * GameSettings.EffectsVolume, dice.Range(0.9f, 1.08f), Heard, dice.Range(1.2f, 4f));
    }

    /// <summary>A strong stroke, a weak one, a third of two strengths, and now and then a faint fourth.</summary>
    internal static float Strength(float time, int seed) =>
        1.2f * Pulse(time, 0f, 0.07f) + 0.5f * Pulse(time, 0.14f, 0.05f) + ((seed & 1) != 0 ? 0.6f : 1f) * Pulse(time, 0.24f, 0.12f) + ((seed & 2) == 0 ? 0.35f * Pulse(time, 0.45f, 0.1f) : 0f);

    private static float Pulse(float time, float start, float length)
    {
        var share = (time - start) / Math.Max(length, 0.001f);
        return share is < 0f or > 1f ? 0f : MathF.Sin(MathF.PI * share);
    }

    private void Tell(float strength) => Atmosphere.Flash = (_flashWay, strength * Glare);
}
