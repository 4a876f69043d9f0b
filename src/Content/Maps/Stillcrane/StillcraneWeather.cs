namespace Quellor.Content;

/// <summary>
/// Fog, and what drifts in it. It begins and ends at distances of its own, which open for cameras high above; in a Haze wave it closes in and turns white.
/// </summary>
public sealed class StillcraneWeather : MapWeather
{
    private const int Medium = 2;

    private Particles? _dust, _wisps, _banks, _silo;
    private float _nextWisp, _nextBank, _nextSilo;

    /// <summary>Metres to where the fog begins, and to where nothing is left.</summary>
    public float fogStart = 34f, fogEnd = 76f;

    public Color fogColour = new(0.79f, 0.8f, 0.8f), whiteoutColour = new(0.84f, 0.85f, 0.85f);

    /// <summary>At full whiteout both distances are divided by this, on every machine.</summary>
    public float whiteoutDivisor = 1.55f;

    /// <summary>A camera higher than this over the ground sees farther, as much as it is higher.</summary>
    public float altitudeStart = 25f;

    public float groundY;

    public Material? dustMaterial, wispMaterial, bankMaterial, siloDustMaterial;

    /// <summary>Where wisps rise from the ground, and how far around; 3 m where no radius is given.</summary>
    public Vector3[] wispSpots = [];

    public float[] wispRadius = [];

    /// <summary>Hatches from which cement blows.</summary>
    public Vector3[] siloSpots = [];

    /// <summary>Beams of the flood lights, at high detail only.</summary>
    public Renderer[] highOnly = [];

    /// <summary>What hangs on the crane.</summary>
    public Transform? load;

    public StillcraneWeather() => wind = new Vector3(0.35f, 0f, 0.08f);

    public override float HazeThickness => 1f;

    protected override string HazeValue => "_StillcraneHaze";

    protected override float CoverSeconds => 0f;

    protected override void Build()
    {
        _dust = NewSystem("Dust", dustMaterial, 110, dust =>
        {
            (dust.Life, dust.Size, dust.Color, dust.From) = ((5f, 9f), (0.01f, 0.026f), new Color(0.96f, 0.95f, 0.92f, 0.55f), Emitter.Box(new Vector3(16f, 5f, 16f)));
            dust.Drift = (new Vector3(wind.X * 0.6f, -0.04f, wind.Z * 0.6f), new Vector3(wind.X * 1.3f, 0.05f, wind.Z * 1.3f));
            (dust.Noise, dust.NoiseScale, dust.NoiseSpeed, dust.ColorOverLife, dust.MaxOnScreen) = (0.2f, 0.4f, 0.15f, Fade(0.15f, 0.8f), 0.01f);
        });
        _wisps = NewSystem("GroundWisps", wispMaterial, 60, wisps => (wisps.Life, wisps.SizeOverLife, wisps.ColorOverLife) = (10f, Curve.Linear((0f, 0.85f), (1f, 1.35f)), Fade(0.3f, 0.6f)));
        _banks = NewSystem("FogBanks", bankMaterial, 24, banks => (banks.Life, banks.ColorOverLife, banks.MaxOnScreen) = (26f, Fade(0.25f, 0.7f), 0.6f));
        if (siloSpots.Length > 0) _silo = NewSystem("SiloDust", siloDustMaterial, 40, silo => (silo.Life, silo.SizeOverLife, silo.ColorOverLife, silo.MaxOnScreen) = ((5f, 8f), Curve.Linear((0f, 0.6f), (1f, 2.2f)), Fade(0.15f, 0.6f), 0.2f));
        ApplyFog();
    }

    protected override void Rates()
    {
        foreach (var renderer in highOnly)
            if (renderer.Exists()) renderer.Hidden = level <= Medium;
        if (level < Medium && _wisps.Exists()) _wisps.Clear();
        foreach (var system in (ReadOnlySpan<Particles?>)[_banks, _silo])
            if (level <= Medium && system.Exists()) system.Clear();
        SetLargest(_wisps, 0.4f, Budget.LargestMist);
        SetRate(_dust, level switch { < Medium => 0f, Medium => 4.5f, _ => 10f } * (haze ? 1.5f : 1f) * Budget.Motes);
    }

    /// <summary>Where the fog begins and ends.</summary>
    /// <param name="whiteout">0 none, 1 full.</param>
    internal static (float Start, float End) FogFor(float start, float end, float divisor, float whiteout)
    {
        var closer = Maths.Lerp(1f, Math.Max(divisor, 1f), Maths.Clamp01(whiteout));
        return (start / closer, Math.Max(start / closer + 1f, end / closer));
    }

    protected override void Blow()
    {
        ApplyFog();
        if (load.Exists()) load.LocalRotation = Look.Euler(1.1f * MathF.Sin(Clock.Time * 0.62f), 9f * MathF.Sin(Clock.Time * 0.13f), 0.8f * MathF.Sin(Clock.Time * 0.51f + 1f));
    }

    protected override void Follow(Vector3 eyes)
    {
        if (_dust.Exists()) _dust.Transform.Position = eyes - wind * 2f + Vector3.UnitY;
        var (dice, hurry) = (Dice.Effects, haze ? 2f : 1f);
        if (level >= Medium && _wisps.Exists() && wispSpots.Length > 0 && Clock.Time >= _nextWisp)
        {
            _nextWisp = Clock.Time + dice.Range(0.7f, 1.5f) / ((level > Medium ? 2.2f : 0.8f) * hurry * Budget.Mist);
            EmitWisp(_wisps, eyes);
        }

        if (level <= Medium) return;
        if (_banks.Exists() && Clock.Time >= _nextBank)
        {
            _nextBank = Clock.Time + dice.Range(2.5f, 4.5f) / hurry;
            EmitBank(_banks, eyes);
        }

        if (!_silo.Exists() || Clock.Time < _nextSilo) return;
        _nextSilo = Clock.Time + dice.Range(0.35f, 0.7f);
        EmitSilo(_silo);
    }

    private void ApplyFog()
    {
        var altitude = Camera.Main is { } camera ? camera.Transform.Position.Y - groundY : 0f;
        var whiteout = Maths.SmoothStep(0f, 1f, hazeW);
        (Fog.Mode, Fog.BaseColor) = (FogMode.Linear, Color.Lerp(fogColour, whiteoutColour, whiteout));
        (Fog.BaseStart, Fog.BaseEnd) = FogFor(fogStart, fogEnd, whiteoutDivisor, whiteout);
        Fog.Opening.Hold(this, altitude > altitudeStart ? altitude / Math.Max(altitudeStart, 1f) : 1f);
    }

    private void EmitWisp(Particles wisps, Vector3 eyes)
    {
        const float Nearest = 12f, Farthest = 70f, UsualRadius = 3f;
        if (Around(wispSpots, wispRadius, UsualRadius, eyes, Nearest, Farthest) is not { } place) return;
        var (dice, thick) = (Dice.Effects, haze ? 1.3f : 1f);
        wisps.Emit(new ParticleStart(place + Vector3.UnitY * dice.Range(0.1f, 0.4f), wind * dice.Range(0.6f, 1.2f) + Vector3.UnitY * 0.015f)
        {
            Life = dice.Range(8f, 12f), Size = new Vector3(thick * dice.Range(4f, 6.5f), dice.Range(0.9f, 1.3f), 1f), Color = Color.White.WithAlpha(thick * dice.Range(0.1f, 0.16f)),
        });
    }

    /// <summary>A great one, somewhere on a ring around the viewer.</summary>
    private void EmitBank(Particles banks, Vector3 eyes)
    {
        var dice = Dice.Effects;
        var away = Look.Yaw(dice.Range(0f, 360f)).Forward() * (haze ? dice.Range(45f, 70f) : dice.Range(50f, 85f));
        var size = dice.Range(14f, 24f);
        banks.Emit(new ParticleStart((eyes + away) with { Y = groundY + dice.Range(2.5f, 6f) }, wind * dice.Range(0.8f, 1.4f))
        {
            Life = dice.Range(20f, 30f), Size = new Vector3(size, size * dice.Range(0.35f, 0.5f), 1f), Color = Color.White.WithAlpha(dice.Range(0.14f, 0.22f) * (haze ? 1.3f : 1f)),
        });
    }

    private void EmitSilo(Particles silo)
    {
        var dice = Dice.Effects;
        silo.Emit(new ParticleStart(siloSpots[dice.Range(0, siloSpots.Length)] + new Vector3(dice.Range(-0.3f, 0.3f), 0.1f, dice.Range(-0.3f, 0.3f)), wind * dice.Range(1.2f, 2f) + Vector3.UnitY * dice.Range(0.05f, 0.2f))
        {
            Life = dice.Range(5f, 8f), Size = new Vector3(dice.Range(0.8f, 1.4f)), Color = new Color(0.92f, 0.92f, 0.9f, dice.Range(0.12f, 0.2f)),
        });
    }
}
