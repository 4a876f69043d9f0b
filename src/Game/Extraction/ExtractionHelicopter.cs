namespace Quellor;

/// <summary>
/// Fetches the squad: comes in from far behind the landing zone, sits down on it, or hovers above where it can't, waits, and leaves the way it
/// was heading. Each peer flies its own.
/// </summary>
[Order(late: 11)]
public sealed class ExtractionHelicopter : Component
{
    /// <summary>Seconds in which it is out of sight, with nobody looking on and with a film.</summary>
    public const float FlyOut = 9f, FilmFlyOut = 20f;

    private const float EntryDistance = 220f, EntryAltitude = 50f, ExitDistance = 240f;

    /// <summary>Above its place when it begins to sink, and that place above the ground.</summary>
    private const float OverZone = 11f, WheelHeight = 1.8f, HoverHeight = 6.5f;

    /// <summary>Share of the approach that is spent flying; the rest is sinking.</summary>
    private const float FliesFor = 0.78f;

    /// <summary>It goes up first, and then on.</summary>
    private const float LiftSeconds = 1.6f, LiftHeight = 5f, GoesOnAfter = 0.96f, Climb = 36f;

    /// <summary>Its hull as it sees itself, and the cabin in it that is open on both sides.</summary>
    private static readonly Bounds Hull = new(new Vector3(-1.35f, -1.2f, -4.5f), new Vector3(1.35f, 1.8f, 5.5f)), Cabin = new(new Vector3(-1.35f, -0.7f, 0.4f), new Vector3(1.35f, 0.85f, 2.6f));

    /// <summary>What else it could touch something with: its tail, and its rotor, whose disc is covered by four bars.</summary>
    private static readonly Bounds Tail = new(new Vector3(-0.4f, 0.4f, -9.6f), new Vector3(0.4f, 2.5f, -4.5f)), RotorBar = new(new Vector3(-2.9f, 1.9f, -7f), new Vector3(2.9f, 2.4f, 7f));

    /// <summary>Metres around its hull that are kept free for it, and how far above and below its place.</summary>
    private const float Berth = 0.5f, BerthHeight = 2f;

    private const float TouchdownShake = 0.25f, ShakeFull = 8f, ShakeNone = 22f;

    private Airframe _craft = null!;

    /// <summary>Not drawn for whoever stands where it comes down: he would see nothing else.</summary>
    private Renderer? _hull;

    private Vector3 _rest, _heading;
    private float _approach, _age, _leftAt = -1f, _flyOut = FlyOut;
    private bool _lands, _touchedDown;

    /// <summary>Metres by which it comes from higher up and leaves higher up, over slopes around the map.</summary>
    private float _liftIn, _liftOut;

    /// <summary>Stands or hovers over its place.</summary>
    public bool Down => !Leaving && _age >= _approach;

    public bool Leaving => _leftAt >= 0f;

    /// <param name="heading">The way it flies, over the ground.</param>
    /// <param name="seconds">Until it is down.</param>
    public static ExtractionHelicopter? Create(Vector3 zone, Vector3 heading, bool lands, float seconds)
    {
        if (Airframe.Create(AircraftArt.Transport, null, 200f) is not { } craft) return null;
        var rest = Rest(zone, lands);
        var lift = AirSpace.Lift(left => (WayIn(rest, heading, left), left * left));
        craft.Transform.SetPose(WayIn(rest, heading, 1f) + Vector3.UnitY * lift, Look.Along(heading));
        return craft.Object.Add<ExtractionHelicopter>(made =>
        {
            (made._craft, made._hull, made._rest, made._heading, made._lands, made._approach) = (craft, craft.Object.Get<MeshRenderer>(), rest, heading, lands, Math.Max(0.5f, seconds));
            (made._liftIn, made._liftOut) = (lift, AirSpace.Lift(gone => (rest + heading * (ExitDistance * gone * gone) + Vector3.UnitY * (LiftHeight + Climb * Risen(gone)), gone * gone)));
        });
    }

    /// <summary>It covers the ground early, and loses height a little later.</summary>
    /// <param name="left">Share of the flight that is left before it sinks.</param>
    private static Vector3 WayIn(Vector3 rest, Vector3 heading, float left) =>
        rest - heading * (EntryDistance * left * left * left) + Vector3.UnitY * (OverZone + (EntryAltitude - OverZone) * left * left);

    /// <summary>Its climb begins and ends gently: the last film's camera rises with it.</summary>
    private static float Risen(float gone) => Maths.SmoothStep(0f, 1f, 1.4f * gone);

    private static Vector3 Rest(Vector3 zone, bool lands) => zone + Vector3.UnitY * (lands ? WheelHeight : HoverHeight);

    /// <summary>Nothing of the map stands where it would sit, or hover.</summary>
    /// <param name="heading">The way it flies, over the ground.</param>
    public static bool HasRoom(Vector3 zone, Vector3 heading, bool lands)
    {
        var (rest, way) = (Rest(zone, lands), Look.Along(heading));
        if (Touches(Hull, way) || Touches(Tail, way)) return false;
        for (var yaw = 0f; yaw < 180f; yaw += 45f)
            if (Touches(RotorBar, way * Look.Yaw(yaw))) return false;
        return true;

        bool Touches(Bounds part, Quaternion turn) => Physics.CheckBox(rest + Vector3.Transform(part.Center, turn), part.Extents, turn, Combatant.EnvMask);
    }

    /// <summary>It will sit down on this place, or stands there.</summary>
    /// <param name="reach">Metres from the middle of what would lie there to its end.</param>
    public static bool Needs(Vector3 place, float reach = 0f)
    {
        if (WaveDirector.I.Live() is not { IsSpawned: true, ExtractionLanding: true, Extraction: ExtractPhase.Called or ExtractPhase.Hold or ExtractPhase.Board } director) return false;
        var way = Vector3.Transform(place - director.ExtractionZone, Look.Yaw(-director.ExtractionHeading));
        return Math.Abs(way.Y) < BerthHeight && Hull.Grown(Berth + reach).Contains(way with { Y = 0f });
    }

    /// <param name="flyOut">Seconds until it is out of sight.</param>
    public void LiftOff(float flyOut)
    {
        if (Leaving) return;
        _age = Math.Max(_age, _approach);
        (_leftAt, _flyOut) = (_age, flyOut);
    }

    protected override void OnLateUpdate()
    {
        var delta = Clock.Delta;
        if (delta <= 0f) return;
        _age += delta;
        if (Leaving) FlyAway(delta);
        else if (_age < _approach) FlyIn(delta);
        else Stand(delta);
        if (_hull.Exists()) _hull.Hidden = Camera.Main is { } eyes && Transform.InverseTransformPoint(eyes.Transform.Position) is var from && Hull.Contains(from) && !Cabin.Contains(from);
    }

    private void FlyIn(float delta)
    {
        var part = _age / _approach;
        var left = Math.Max(0f, 1f - part / FliesFor);
        var place = left > 0f
            ? WayIn(_rest, _heading, left) + Vector3.UnitY * (_liftIn * left * left)
            : Vector3.Lerp(_rest + Vector3.UnitY * OverZone, _rest, Maths.SmoothStep(0f, 1f, (part - FliesFor) / (1f - FliesFor)));
        Pose(place, delta, Maths.Clamp01(0.5f * _age), 1.05f);
    }

    private void Stand(float delta)
    {
        if (!_touchedDown)
        {
            _touchedDown = true;
            CamShake.At(_rest, TouchdownShake, ShakeNone, ShakeFull);
        }

        if (_lands)
        {
            _craft.Stand(_rest, Look.Along(_heading), delta);
            (_craft.Loudness, _craft.Pitch) = (1f, 0.9f);
            return;
        }

        Pose(_rest + Sway, delta, 1f, 0.96f);
    }

    /// <summary>Metres by which it drifts off its place while it hovers there.</summary>
    private Vector3 Sway => _lands ? Vector3.Zero : Maths.Clamp01(_age - _approach) * new Vector3(0.25f * MathF.Sin(0.9f * _age), 0f, 0.2f * MathF.Cos(0.7f * _age));

    private void FlyAway(float delta)
    {
        var since = _age - _leftAt;
        var gone = Math.Max(0f, since - GoesOnAfter) / _flyOut;
        if (gone >= 1f)
        {
            Object.Destroy();
            return;
        }

        var climb = _liftOut * gone * gone + Risen(Math.Max(0f, since - GoesOnAfter) / FlyOut) * (Climb + 16f * Maths.Clamp01((_flyOut - FlyOut) / (FilmFlyOut - FlyOut)));
        var height = LiftHeight * Maths.SmoothStep(0f, 1f, since / LiftSeconds) + climb;
        Pose(_rest + Sway * (1f - Maths.Clamp01(since)) + Vector3.UnitY * height + _heading * (ExitDistance * gone * gone), delta, 1f - Maths.Clamp01((gone - 0.6f) / 0.4f), 1.12f);
    }

    private void Pose(Vector3 place, float delta, float loudness, float pitch)
    {
        _craft.Fly(place, Look.Along(_heading), delta);
        (_craft.Loudness, _craft.Pitch) = (loudness, pitch);
    }
}
