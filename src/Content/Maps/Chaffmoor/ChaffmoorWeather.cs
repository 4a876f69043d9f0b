/*
 * Runs the moving air of the map: wisps of mist, motes, flocks of birds, the splash at the mill
 * and the turning of its wheel. Build creates the particle systems from public fields, so those
 * must be set before it runs. Motes and splash flow at rates set in Rates, while wisps and birds
 * are emitted one by one from Send against clock times. Follow moves the motes with the viewer,
 * calls Send, and now and then checks the distance to the splash, calling Rates again when that
 * answer changes.
 */
namespace Quellor.Content;

/// <summary>Mist that rises wherever the ground is low and drifts off, motes in the light, birds on their way, and the mill wheel with its splash.</summary>
public sealed class ChaffmoorWeather : MapWeather
{
    /// <summary>
    /// Above this level everything runs; at it, wisps and splash stay but motes, birds and the
    /// highOnly renderers go; below it, wisps and splash stop too.
    /// </summary>
    private const int Medium = 2;
    private const float SplashHeard = 45f, Farthest = 60f, UsualRadius = 2f;

    private Particles? _wisps, _motes, _birds, _splash;
    /// <summary>
    /// Last answer of the distance check in Follow, kept so that Rates runs only when it flips.
    /// </summary>
    private bool _nearSplash;
    private float _nextWisp, _nextFlock, _nextLook;

    public Material? wispMaterial, moteMaterial, birdMaterial, splashMaterial;

    /// <summary>Where mist rises, and how far around; 2 m where no radius is given.</summary>
    public Vector3[] wispSpots = [];

    /// <summary>
    /// Goes by index with wispSpots, so keep both in the same order.
    /// </summary>
    public float[] wispRadius = [];

    /// <summary>Banks of mist and beams of light, at high detail only.</summary>
    public Renderer[] highOnly = [];

    public Transform? wheel;

    /// <summary>Of the wheel, around its own x axis. Water pushes its lower side along.</summary>
    public float wheelDegreesPerSecond = -14f;

    /// <summary>Where paddles leave the water, and the way it flows.</summary>
    public Vector3? splashPoint;

    public Vector3 splashDirection = Vector3.UnitX;

    /// <summary>
    /// Height in the world, not above the viewer; a flock's middle lies 6 below to 8 above it.
    /// </summary>
    public float birdHeight = 36f;

    /// <summary>
    /// Set in the constructor because Build already reads the wind for the drift of the motes.
    /// </summary>
    public ChaffmoorWeather() => wind = new Vector3(-0.55f, 0f, -0.2f);

    /// <summary>
    /// Must be spelled as in the shader text of the drifting mist, which thickens by this value.
    /// </summary>
    protected override string HazeValue => "_ChaffmoorHaze";

    protected override void Build()
    {
        _wisps = NewSystem("MistWisps", wispMaterial, 90, mist =>
            (mist.Life, mist.SizeOverLife, mist.ColorOverLife) = (8f, Curve.Linear((0f, 0.8f), (1f, 1.35f)), Fade(0.3f, 0.6f)));
        _motes = NewSystem("Motes", moteMaterial, 120, motes =>
        {
            (motes.Life, motes.Size, motes.Color) = ((5f, 8f), (0.012f, 0.03f), new Color(1f, 0.96f, 0.86f, 0.7f));
            motes.From = Emitter.Box(new Vector3(18f, 5f, 18f));
            motes.Drift = (new Vector3(wind.X * 0.8f, -0.05f, wind.Z * 0.8f), new Vector3(wind.X * 1.4f, 0.08f, wind.Z * 1.4f));
            (motes.Noise, motes.NoiseScale, motes.NoiseSpeed, motes.ColorOverLife, motes.MaxOnScreen) = (0.25f, 0.5f, 0.2f, Fade(0.15f, 0.8f), 0.01f);
        });
        // A side of 2 fits the two by two strokes that the rook texture is painted with.
        _birds = NewSystem("Birds", birdMaterial, 24, birds => (birds.Life, birds.SheetSide, birds.SheetPlays, birds.ColorOverLife, birds.MaxOnScreen) = (28f, 2, 64, Fade(0.05f, 0.95f), 0.04f));
        if (splashPoint is { } splash)
        {
            _splash = NewSystem("WheelSplash", splashMaterial, 40, drops =>
            {
                (drops.Life, drops.Size, drops.Speed, drops.Color) = ((0.45f, 0.8f), (0.05f, 0.11f), (1.2f, 2.3f), new Color(0.92f, 0.95f, 0.97f, 0.7f));
                (drops.From, drops.Gravity, drops.ColorOverLife, drops.MaxOnScreen) = (Emitter.Cone(24f, 0.45f), 1f, Fade(0.1f, 0.6f), 0.03f);
            });
            // Drops leave along the stream but mostly upwards: 0.7 along to 1 up is about 55
            // degrees above level.
            var along = splashDirection.Direction(Vector3.UnitX);
            if (_splash.Exists()) _splash.Transform.SetPose(splash, Look.Along((along * 0.7f + Vector3.UnitY).Direction()));
        }

        _nextFlock = Clock.Time + Dice.Effects.Range(8f, 20f);
    }

    protected override void Rates()
    {
        foreach (var renderer in highOnly)
            if (renderer.Exists()) renderer.Enabled = level > Medium;
        // Wisps and birds are emitted by hand, so no rate can end them; without Clear those
        // already out would live on after the level drops.
        if (level < Medium && _wisps.Exists()) _wisps.Clear();
        if (level <= Medium && _birds.Exists()) _birds.Clear();
        SetLargest(_wisps, 0.45f, Budget.LargestMist);
        SetRate(_motes, Covered || level <= Medium ? 0f : 9f * Budget.Motes);
        SetRate(_splash, level >= Medium && _nearSplash ? 16f * Budget.Splashes : 0f);
    }

    protected override bool IsCovered(Vector3 eyes) => UnderRoof(eyes, 8f);

    /// <summary>Only motes go along with the viewer; all else belongs to its place.</summary>
    protected override void Follow(Vector3 eyes)
    {
        // The motes start two seconds of wind upstream, so that they drift towards the viewer
        // instead of away.
        if (_motes.Exists()) _motes.Transform.Position = eyes - wind * 2f + Vector3.UnitY * 1.2f;
        // Stands before the return below, as Send keeps its own times and must not wait for the
        // slower distance check.
        if (level >= Medium) Send(eyes);
        if (Clock.Time < _nextLook) return;
        _nextLook = Clock.Time + CoverSeconds;
        var near = splashPoint is { } splash && Vector3.DistanceSquared(eyes, splash) < SplashHeard * SplashHeard;
        if (near == _nearSplash) return;
        _nearSplash = near;
        Rates();
    }

    /// <summary>
    /// The small turn is multiplied on the right, so it goes around the wheel's own x axis. At 14
    /// degrees a second one round takes about 26 s.
    /// </summary>
    protected override void Blow()
    {
        // In hours of small turns their rounding would stretch it.
        if (wheel.Exists()) wheel.LocalRotation = Quaternion.Normalize(wheel.LocalRotation * Look.Euler(wheelDegreesPerSecond * Clock.Delta, 0f));
    }

    private void Send(Vector3 eyes)
    {
        if (_wisps.Exists() && wispSpots.Length > 0 && Clock.Time >= _nextWisp)
        {
            // Base gap of 0.6 to 1.4 s. High detail and haze together divide it by 7.5, to 0.08 to
            // 0.19 s, before the budget counts.
            _nextWisp = Clock.Time + Dice.Effects.Range(0.6f, 1.4f) / ((level > Medium ? 3f : 1f) * (haze ? 2.5f : 1f) * Budget.Mist);
            EmitWisp(_wisps, eyes);
        }

        // A flock that falls due at a lower level keeps its time, so it sets out as soon as the
        // level rises.
        if (level <= Medium || !_birds.Exists() || Clock.Time < _nextFlock) return;
        _nextFlock = Clock.Time + Dice.Effects.Range(35f, 70f);
        EmitFlock(_birds, eyes);
    }

    private void EmitWisp(Particles wisps, Vector3 eyes)
    {
        // No fitting place means no wisp this time; Send has already set the next try.
        if (Around(wispSpots, wispRadius, UsualRadius, eyes, Budget.NearestMist, Farthest) is not { } place) return;
        var (dice, thick) = (Dice.Effects, haze ? 1.3f : 1f);
        wisps.Emit(new ParticleStart(place + Vector3.UnitY * dice.Range(0f, 0.3f), wind * dice.Range(0.5f, 1.1f) + Vector3.UnitY * 0.02f)
        {
            Life = dice.Range(7f, 10f), Size = new Vector3(thick * dice.Range(3.4f, 5.6f), dice.Range(1f, 1.4f), 1f), Color = Color.White.WithAlpha(thick * dice.Range(0.1f, 0.16f)),
        });
    }

    /// <summary>A loose line of them crosses over the viewer.</summary>
    private void EmitFlock(Particles birds, Vector3 eyes)
    {
        const float Out = 150f;
        var dice = Dice.Effects;
        var from = dice.Range(0f, 360f);
        // Headed back over the viewer, up to 25 degrees off, so the line passes at most about 63 m
        // to the side.
        var ahead = Look.Yaw(from + 180f + dice.Range(-25f, 25f)).Forward();
        var aside = Vector3.Cross(Vector3.UnitY, ahead);
        var middle = (eyes + Look.Yaw(from).Forward() * Out) with { Y = birdHeight + dice.Range(-6f, 8f) };
        // One speed for the whole flock keeps it together. From 150 m out it takes 14 to 19 s to
        // arrive, well within the 28 s of life.
        var speed = dice.Range(8f, 10.5f);
        for (var i = dice.Range(5, 10); i > 0; i--)
            birds.Emit(new ParticleStart(middle + aside * dice.Range(-9f, 9f) + ahead * dice.Range(-12f, 12f) + Vector3.UnitY * dice.Range(-2.5f, 2.5f), ahead * (speed + dice.Range(-0.6f, 0.6f)) + Vector3.UnitY * dice.Range(-0.15f, 0.15f))
            {
                Life = 28f, Size = new Vector3(dice.Range(0.9f, 1.25f)), Color = Color.White.WithAlpha(0.9f),
            });
    }
}
