namespace Quellor.Content;

/// <summary>A steady wind from the east-north-east: streaks of sand fly past the viewer, and sheets of it run along the ground.</summary>
public sealed class DustlineWeather : MapWeather
{
    private Particles? _streaks, _sheets;

    public Material? sandMaterial;

    /// <summary>Sunbeams inside houses, from medium detail on.</summary>
    public Renderer? shafts;

    /// <summary>Hot air over the far road, at high detail only.</summary>
    public Renderer? mirage;

    public DustlineWeather() => wind = new Vector3(-5.2f, 0f, -1.9f);

    protected override float CoverSeconds => 0.4f;

    protected override void Build()
    {
        _streaks = NewSystem("SandStreaks", sandMaterial, 140, sand =>
        {
            (sand.Life, sand.Size, sand.Color) = ((2.2f, 3.6f), (0.014f, 0.035f), new Color(0.84f, 0.73f, 0.56f, 0.34f));
            sand.From = Emitter.Ring(22f, 0.75f) with { Center = new Vector3(0f, -0.9f, 0f) };
            sand.Drift = Along(-0.1f, 0.6f);
            (sand.Shape, sand.Stretch, sand.MaxOnScreen) = (ParticleShape.Stretched, new Vector2(0.035f, 1.6f), 0.06f);
        });
        _sheets = NewSystem("SandSheets", sandMaterial, 60, sand =>
        {
            (sand.Life, sand.Size, sand.Color) = ((2f, 3.2f), (0.9f, 1.8f), new Color(0.86f, 0.76f, 0.6f, 0.1f));
            sand.From = Emitter.Ring(18f, 0.75f) with { Center = new Vector3(0f, -1.45f, 0f) };
            sand.Drift = Along(-0.05f, 0.1f);
            (sand.Shape, sand.MaxOnScreen) = (ParticleShape.Flat, 0.12f);
        });
        foreach (var sand in (ReadOnlySpan<Particles?>)[_streaks, _sheets])
            if (sand is not null) sand.ColorOverLife = Fade(0.2f, 0.7f);
    }

    protected override void Rates()
    {
        SetRate(_streaks, Covered ? 0f : Budget.Drift * level switch { < 2 => 0f, 2 => 16f, _ => 34f });
        SetRate(_sheets, Covered || level < 3 ? 0f : 14f * Budget.Drift);
        if (shafts.Exists()) shafts.Enabled = level > 1;
        if (mirage.Exists()) mirage.Enabled = level > 2;
    }

    protected override void Follow(Vector3 eyes) => Transform.Position = eyes - wind * 0.6f;

    private (Vector3, Vector3) Along(float sinks, float rises) => (new Vector3(wind.X * 0.8f, sinks, wind.Z * 0.8f), new Vector3(wind.X * 1.3f, rises, wind.Z * 1.3f));
}
