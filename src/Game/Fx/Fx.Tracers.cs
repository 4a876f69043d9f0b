/*
 * Keeps fixed pools of tracer lines and lights that are switched on and off rather than created
 * for each shot. Tracer claims a streak and sets its course, and StepTracers then moves it each
 * frame until its tail arrives. A Flare is lit by Flash and dimmed by FadeLights. OnLateUpdate
 * calls SampleDarkness first, and the darkness it finds makes tracers longer, wider and brighter
 * at night.
 */
namespace Quellor;

// Streaks that fly to where a shot went, and lights that flare and die.
public sealed partial class Fx
{
    /// <summary>
    /// Metres a second. Over 60 m the head needs about 0.2 s, and the tail, 9 m behind, 0.23 s.
    /// </summary>
    private const float TracerSpeed = 300f;
    private const float TracerLength = 9f;
    private const int TracerCount = 40;

    /// <summary>Seconds that the frame of a shot takes of its light, its tracer and its lightning at most. On slow machines nothing would be left to see.</summary>
    internal const float FirstFrame = 1f / 60f;

    /// <summary>
    /// Static, so the Fx of the scene and that of a stage write and read the same value.
    /// </summary>
    private static float _darkness;

    private readonly Streak[] _tracers = new Streak[TracerCount];
    private readonly Flare[] _flashes = new Flare[12];
    private readonly Flare[] _blasts = new Flare[4];
    private int _flashCursor;
    private int _blastCursor;
    private float _nextDarkSample;

    /// <summary>How dark the scene is: 0 in daylight, 1 at night.</summary>
    public static float Darkness => _darkness;

    /// <summary>
    /// Way is the length of the whole path. It is never zero in a live streak, because Tracer turns
    /// short shots away, and StepTracers divides by it.
    /// </summary>
    private sealed class Streak(LineRenderer line)
    {
        public readonly LineRenderer Line = line;
        public Vector3 From, To;
        public float Travelled, Way, Speed, Length;
        public Color Head;
        public bool Live;
    }

    private sealed class Flare(Light light)
    {
        public readonly Light Light = light;
        public float Age, Peak, Seconds;

        /// <summary>
        /// Age starts below zero when the frame is longer than FirstFrame, to make up for the whole
        /// delta that Fade adds in the same frame. At 30 frames a second it starts at -1/60, and
        /// the first Fade brings it to 1/60 instead of 1/30.
        /// </summary>
        public void Flash(Vector3 at, Color colour, float peak, float range, float seconds)
        {
            Light.Transform.Position = at;
            (Light.Color, Light.Range, Light.Intensity) = (colour, range, peak);
            (Age, Peak, Seconds) = (Math.Min(0f, FirstFrame - Clock.Delta), peak, seconds);
            Light.Enabled = true;
        }

        /// <summary>
        /// Light falls with the square of the time left: halfway through, a quarter of the peak
        /// remains. Enabled doubles as the mark that a flare is in use.
        /// </summary>
        public void Fade(float delta)
        {
            if (!Light.Enabled) return;
            Age += delta;
            var left = 1f - Maths.Clamp01(Age / Seconds);
            Light.Intensity = Peak * left * left;
            if (Age >= Seconds) Light.Enabled = false;
        }
    }

    public static void Tracer(Vector3 from, Vector3 to, Color colour)
    {
        var way = Vector3.Distance(from, to);
        if (way < 1.5f) return;
        var fx = I;
        // When all streaks are in flight, a random one is cut short and starts anew.
        var streak = Array.Find(fx._tracers, one => !one.Live) ?? fx._tracers[Dice.Effects.Range(0, TracerCount)];
        (streak.From, streak.To, streak.Way, streak.Travelled, streak.Live) = (from, to, way, 0f, true);
        streak.Speed = TracerSpeed * Rand(0.92f, 1.08f);
        streak.Length = TracerLength * (1f + 0.35f * _darkness) * Rand(0.85f, 1.15f);
        var bright = 0.85f + 0.75f * _darkness;
        streak.Head = new Color(colour.R * bright, colour.G * bright, colour.B * bright);
        // The start of the line is the tail, with alpha 0, so the streak fades out backwards. The
        // head's colour is written in StepTracers, as its alpha changes with every step.
        streak.Line.StartColor = new Color(colour.R, 0.8f * colour.G, 0.6f * colour.B, 0f);
        streak.Line.Enabled = true;
    }

    private void BuildTracers()
    {
        var beam = FxMaterials.Tracer;
        for (var i = 0; i < TracerCount; i++)
            _tracers[i] = new Streak(new SceneObject("Tracer", Transform).Add<LineRenderer>(line =>
            {
                line.Material = beam;
                line.WidthCurve = Curve.Linear((0f, 0.25f), (0.8f, 0.8f), (1f, 1f));
                line.Enabled = false;
            }));
    }

    private void BuildLights()
    {
        for (var i = 0; i < _flashes.Length; i++) _flashes[i] = Make("WorldFlash");
        for (var i = 0; i < _blasts.Length; i++) _blasts[i] = Make("BlastLight");
        _burnLight = new SceneObject("BurnLight", Transform).Add<Light>(light => (light.Color, light.Range, light.Enabled) = (new Color(1f, 0.55f, 0.2f), 4.5f, false));

        Flare Make(string name) => new(new SceneObject(name, Transform).Add<Light>(light => light.Enabled = false));
    }

    private void StepTracers(float delta)
    {
        // Without a camera the distance counts as NoViewer, which gives a thin line at full
        // strength.
        var eyes = Camera.Main.Live()?.Transform.Position;
        foreach (var streak in _tracers)
        {
            if (!streak.Live) continue;
            // Travelled is still 0 only on the first step, which is capped at FirstFrame. In a
            // frame of 0.1 s the streak would otherwise appear some 30 m out; so it is about 5 m.
            streak.Travelled += streak.Speed * (streak.Travelled > 0f ? delta : Math.Min(delta, FirstFrame));
            var tail = Math.Max(0f, streak.Travelled - streak.Length);
            if (tail >= streak.Way)
            {
                streak.Live = streak.Line.Enabled = false;
                continue;
            }

            var along = (streak.To - streak.From) / streak.Way;
            // The head stops at the target while the tail flies on, so the line shortens into the
            // point of impact.
            var head = streak.From + along * Math.Min(streak.Travelled, streak.Way);
            streak.Line.Set(streak.From + along * tail, head);
            var distance = eyes is { } from ? Vector3.Distance(from, head) : NoViewer;
            // Widens with distance so that far streaks don't become too thin to see; the limit of
            // 0.11 is reached at about 58 m.
            streak.Line.Width = Math.Clamp(0.04f + 0.0012f * distance, 0.04f, 0.11f) * (1f + 0.25f * _darkness);
            // Fades while the tail catches up: 4.5 m past the end, a 9 m streak is at half.
            var left = streak.Travelled > streak.Way ? Maths.Clamp01(1f - (streak.Travelled - streak.Way) / streak.Length) : 1f;
            // Within 1 m of the eyes only 35% of the alpha is left, and from 4 m on all of it, so
            // one's own tracers don't glare.
            streak.Line.EndColor = streak.Head.WithAlpha(left * (0.35f + 0.65f * Maths.Clamp01((distance - 1f) / 3f)));
        }
    }

    private void FadeLights(float delta)
    {
        foreach (var flare in _blasts) flare.Fade(delta);
        foreach (var flare in _flashes) flare.Fade(delta);
    }

    private void SampleDarkness()
    {
        // The loop over all lights runs twice a second at most. The field starts at 0, so a new Fx
        // samples in its first step.
        if (Now < _nextDarkSample) return;
        _nextDarkSample = Now + 0.5f;
        var sky = Atmosphere.AmbientSky;
        // Weighs the sky's red, green and blue by how bright they look. Suns are added below: one
        // adds 0.35 of its intensity once its direction points down by a third or more, and
        // nothing when it shines level or upwards.
        var light = 1.4f * (0.3f * sky.R + 0.59f * sky.G + 0.11f * sky.B) * Atmosphere.AmbientBrightness;
        foreach (var lamp in Light.All)
            if (lamp.Kind == LightKind.Sun) light += lamp.Intensity * Maths.Clamp01(-3f * lamp.Transform.Forward.Y) * 0.35f;
        // Light of 0.72 or more is day, 0.37 or less is full night, and 0.545 gives 0.5.
        _darkness = Maths.Clamp01((0.72f - light) / 0.35f);
    }
}
