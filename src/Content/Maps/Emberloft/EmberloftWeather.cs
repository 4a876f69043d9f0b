namespace Quellor.Content;

/// <summary>Smoke rises from the street fires around the block, embers from its edges, and banks of smoke drift by. In a Haze wave the city burns twice as hard.</summary>
public sealed class EmberloftWeather : MapWeather
{
    private const int Medium = 2;

    private Particles? _columns, _drift, _embers;
    private float _columnDue, _emberDue, _nextDrift;
    private int _column;

    public Material? smokeMaterial, driftMaterial, emberMaterial;

    /// <summary>Feet of the smoke columns, in the streets.</summary>
    public Vector3[] columnSpots = [];

    public Vector3[] emberSpots = [];

    /// <summary>How far embers scatter around each spot; 2 m where nothing is said.</summary>
    public float[] emberRadius = [];

    /// <summary>No smoke drifts over the place to hold, nor this near to it.</summary>
    public Vector3 holdout = new(-6f, 4f, 26.5f);

    public float keepOut = 44f;

    public Color smokeFogColour = new(0.46f, 0.38f, 0.31f);

    /// <summary>How far the fog turns to that colour at full haze.</summary>
    public float smokeFogWeight = 0.45f;

    public EmberloftWeather() => wind = new Vector3(0.55f, 0f, 0.4f);

    protected override string HazeValue => "_EmberloftHaze";

    protected override float CoverSeconds => 0f;

    protected override void Build()
    {
        _columns = NewSystem("SmokeColumns", smokeMaterial, 170, smoke =>
        {
            (smoke.Life, smoke.RandomTurn, smoke.Spin, smoke.SheetSide, smoke.SizeOverLife) = ((15f, 21f), true, (-4.6f, 4.6f), 2, Curve.Linear((0f, 0.7f), (1f, 1.5f)));
            (smoke.Noise, smoke.NoiseScale, smoke.NoiseSpeed, smoke.ColorOverLife) = (0.35f, 0.12f, 0.05f, Fade(0.08f, 0.55f, 0.9f));
        });
        _drift = NewSystem("DriftingSmoke", driftMaterial, 26, smoke => (smoke.Life, smoke.SheetSide, smoke.ColorOverLife) = (24f, 2, Fade(0.25f, 0.7f)));
        if (emberSpots.Length == 0) return;
        _embers = NewSystem("Embers", emberMaterial, 90, embers =>
        {
            (embers.Life, embers.Size, embers.Noise, embers.NoiseScale, embers.NoiseSpeed, embers.MaxOnScreen) = ((5f, 9f), (0.04f, 0.09f), 1.2f, 0.5f, 0.3f, 0.01f);
            embers.ColorOverLife = new Gradient([(0f, new Color(1f, 0.72f, 0.35f)), (0.4f, new Color(1f, 0.42f, 0.14f)), (1f, new Color(0.55f, 0.16f, 0.06f))], [(0f, 0f), (0.08f, 1f), (0.6f, 0.8f), (1f, 0f)]);
        });
    }

    protected override void Rates()
    {
        foreach (var system in (ReadOnlySpan<Particles?>)[_columns, _embers])
            if (level < Medium && system.Exists()) system.Clear();
        if (level <= Medium && _drift.Exists()) _drift.Clear();
        SetLargest(_columns, 0.55f, Budget.LargestSmoke);
        SetLargest(_drift, 0.6f, Budget.LargestSmoke);
    }

    /// <summary>Only banks of smoke come up around the viewer; all else begins at places of the town.</summary>
    protected override void Follow(Vector3 eyes)
    {
        if (level <= Medium || !_drift.Exists() || Clock.Time < _nextDrift) return;
        _nextDrift = Clock.Time + Dice.Effects.Range(2.5f, 4.5f) / (Fierce * Budget.Smoke);
        Drift(_drift, eyes);
    }

    /// <summary>It has burnt for a while when a match begins.</summary>
    protected override void OnStarted()
    {
        const float Before = 16f, Step = 0.3f;
        if (level < Medium || !_columns.Exists() || columnSpots.Length == 0) return;
        for (var at = 0f; at < Before; at += Step)
        {
            for (_columnDue += Step * PuffsASecond; _columnDue >= 1f; _columnDue--) Puff(_columns, NextColumn);
            _columns.Advance(Step);
        }
    }

    protected override void Blow()
    {
        if (hazeW > 0f) Fog.Hold(this, 1f, smokeFogColour, Maths.Clamp01(Maths.SmoothStep(0f, 1f, hazeW) * Maths.Clamp01(smokeFogWeight)));
        else Fog.Release(this);
        if (level < Medium) return;
        var dice = Dice.Effects;
        if (_columns.Exists() && columnSpots.Length > 0)
            for (_columnDue += Fierce * Clock.Delta * PuffsASecond; _columnDue >= 1f; _columnDue--) Puff(_columns, NextColumn);
        if (_embers.Exists())
            for (_emberDue += Fierce * Clock.Delta * (level > Medium ? 9f : 5f) * Budget.Motes; _emberDue >= 1f; _emberDue--) Ember(_embers, dice.Range(0, emberSpots.Length));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Fog.Release(this);
    }

    private float Fierce => haze ? 2f : 1f;

    /// <summary>Each column gets its next puff before it has risen out of the last one: apart, they would hang in the sky like discs.</summary>
    private float PuffsASecond => columnSpots.Length * 0.9f * Budget.Smoke;

    private Vector3 NextColumn => columnSpots[_column++ % columnSpots.Length];

    private void Puff(Particles smoke, Vector3 foot)
    {
        var dice = Dice.Effects;
        smoke.Emit(new ParticleStart(foot + new Vector3(dice.Range(-1.2f, 1.2f), dice.Range(0f, 1f), dice.Range(-1.2f, 1.2f)), wind * dice.Range(0.6f, 1.1f) + Vector3.UnitY * dice.Range(1.6f, 2.6f))
        {
            Size = new Vector3(dice.Range(3f, 4.5f) * (haze ? 1.2f : 1f)), Life = dice.Range(15f, 21f), Color = Color.White.WithAlpha(dice.Range(0.32f, 0.45f)),
        });
    }

    private void Ember(Particles embers, int spot)
    {
        const float UsualRadius = 2f;
        var dice = Dice.Effects;
        var around = dice.InsideCircle() * (spot < emberRadius.Length ? emberRadius[spot] : UsualRadius);
        embers.Emit(new ParticleStart(emberSpots[spot] + new Vector3(around.X, dice.Range(0f, 3f), around.Y), wind * dice.Range(0.8f, 1.6f) + Vector3.UnitY * dice.Range(2.5f, 4.5f)) { Color = new Color(1f, 0.62f, 0.26f) });
    }

    private void Drift(Particles smoke, Vector3 eyes)
    {
        const int Tries = 6;
        var dice = Dice.Effects;
        for (var i = 0; i < Tries; i++)
        {
            var at = (eyes + Look.Yaw(dice.Range(0f, 360f)).Forward() * (haze ? dice.Range(35f, 60f) : dice.Range(55f, 100f))) with { Y = dice.Range(6f, 16f) };
            if (Maths.FlatDistance(at, holdout) < keepOut) continue;
            var wide = dice.Range(12f, 22f);
            smoke.Emit(new ParticleStart(at, wind * dice.Range(0.9f, 1.5f)) { Size = new Vector3(wide, wide * dice.Range(0.3f, 0.45f), 1f), Life = dice.Range(18f, 28f), Color = Color.White.WithAlpha(dice.Range(0.1f, 0.18f) * (haze ? 1.4f : 1f)) });
            return;
        }
    }
}
