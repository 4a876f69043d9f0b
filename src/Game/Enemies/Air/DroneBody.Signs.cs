namespace Quellor;

// What a drone is about, for eyes and ears: lights, a laser, beeps, the pitch of its propellers.
public sealed partial class DroneBody
{
    private const float Nearest = 3f, Heard = 50f, BeepSlow = 0.24f, BeepFaster = 0.18f;

    /// <summary>Metres around the place where it will strike within which the player is warned.</summary>
    private const float DropFelt = 6.5f, DiveFelt = 5f;

    private static readonly Color Red = new(1f, 0.12f, 0.08f), Blue = new(0.12f, 0.45f, 1f), Green = new(0.2f, 1f, 0.35f);
    private static readonly Curve Fading = Curve.EaseInOut(0f, 1f, 1f, 0f);

    private Renderer? _lights;
    private Light _eye = null!;
    private LightSpot _glow = null!;
    private LaserBeam? _laser;
    private SoundSource _buzz = null!;
    private GroundRing? _ring;
    private Combatant? _lockedOn;
    private Vector3 _spot;
    private DronePhase _shown;
    private float _since, _nextBeep, _flashes;

    /// <summary>Every drone that is about to hurt somebody here.</summary>
    /// <param name="add">Gets the place of the danger, how soon it comes and how near it is, 0 to 1.</param>
    internal static void FindDangers(Combatant me, Action<Vector3, float, float> add)
    {
        foreach (var drone in Flying)
        {
            if (drone.IsFallen) continue;
            var (age, at) = (Maths.Clamp01(Clock.Time - drone._since), me.Transform.Position);
            var far = Vector3.Distance(at, drone._spot);
            if (drone.Phase == DronePhase.Tell && far < DropFelt) add(drone._spot, 0.6f * age, 1f - far / DropFelt);
            else if (drone.Phase == DronePhase.Dive && far < DiveFelt) add(drone._spot, 0.75f + 0.25f * age, 1f - far / DiveFelt);
            else if (drone.Phase == DronePhase.Lock && drone._lockedOn == me) add(drone.Transform.Position, 0.7f * age, 0.6f);
        }
    }

    internal static bool AnyFlying => Flying.Count > 0;

    internal void LockOn(Combatant? target) => _lockedOn = target;

    internal void DiveAt(Vector3 spot) => _spot = spot;

    internal void TellDrop(Vector3 spot)
    {
        _spot = spot;
        AudioPlayer.Cue3D("Device/drone__beep", Sfx.Beep, Transform.Position, 0.8f, 0.8f, 50f, 0.8f);
        DropRing();
        _ring = GroundRing.Create("DropRing").SetDisc(1.1f);
        (_ring.Tint, _ring.Fill, _ring.EdgeGlow, _ring.Pulse) = (Blue, 0.2f, 1.6f, (0.5f, 4f));
        _ring.Place(spot);
        DangerZone.Mark(_ring, EnemyGrenade.FragRadius, spot);
        _ring.Object.Destroy(1.6f);
    }

    private void BuildSigns(Transform model)
    {
        _lights = model.FindDeep(AircraftArt.Lights)?.Object.Get<MeshRenderer>();
        var eye = model.FindDeep(AircraftArt.Eye) ?? model;
        _eye = eye.Object.Add<Light>(light => (light.Range, light.Intensity) = (0.6f, 0.15f));
        _glow = new LightSpot(model, "EyeGlow");
        _laser = new LaserBeam(Transform, "DroneLaser", Red);
        _buzz = Object.GetOrAdd<SoundSource>();
        (_buzz.Clip, _buzz.Loop, _buzz.SpatialBlend, _buzz.RollOff, _buzz.RollOffCurve) = (SoundBank.Named("Enemy/drone__buzz"), true, 1f, RollOff.Curve, Fading);
        (_buzz.MinDistance, _buzz.MaxDistance, _buzz.Doppler, _buzz.Spread) = (Nearest, Heard, 0.6f, 40f);
        _buzz.Play();
        if (_buzz.Clip is { } clip) _buzz.Time = Dice.Effects.Range(0f, clip.Length);
        AudioRangeGate.Track(_buzz);
    }

    private void StepSigns(DronePhase phase, float delta)
    {
        if (phase != _shown)
        {
            // It has thought better of it: no grenade falls there.
            if (_shown == DronePhase.Tell && phase == DronePhase.Transit) DropRing();
            (_shown, _since, _nextBeep) = (phase, Clock.Time, Clock.Time);
        }

        bool winding = phase is DronePhase.Lock or DronePhase.Tell, diving = phase == DronePhase.Dive;
        var ramp = winding ? Maths.Clamp01(Clock.Time - _since) : 0f;
        _flashes = Maths.Repeat(_flashes + (diving ? 16f : 4f + 10f * ramp) * delta, 1f);
        var colour = ColourFor(phase);
        if (_lights.Exists()) _lights.Override = new MaterialOverride(Color: colour, Glow: colour.Times(winding || diving ? 2.6f : 1.4f));
        (_eye.Color, _eye.Intensity, _eye.Range) = (colour, diving ? 3.5f : winding ? 2.2f : 0.15f, winding || diving ? 3f : 0.6f);
        _glow.Show(_eye.Transform.Position, 0.1f, winding || diving ? 0.011f : 0.005f, colour.Times(winding || diving ? 2f : 0.8f), 0.1f);
        Point(phase);
        if (phase == DronePhase.Lock && Clock.Time >= _nextBeep)
        {
            _nextBeep = Clock.Time + BeepSlow - BeepFaster * ramp;
            AudioPlayer.Cue3D("Device/drone__beep", Sfx.Beep, Transform.Position, 0.75f, 1f + 0.8f * ramp, 45f, 1f + 0.8f * ramp);
        }

        var pitch = (_isBomber ? 0.66f : 1f) + (diving ? 0.6f : winding ? 0.18f + 0.25f * ramp : 0f);
        _buzz.Pitch = Maths.MoveTowards(_buzz.Pitch, pitch, 2.5f * delta);
        _buzz.Volume = (diving ? 0.62f : 0.5f) * GameSettings.EffectsVolume;
    }

    /// <summary>Green while it only watches; red flashes that quicken before it rams; a bomber is blue, and flashes white before it drops.</summary>
    private Color ColourFor(DronePhase phase)
    {
        if (_isBomber && phase is not (DronePhase.Lock or DronePhase.Dive)) return phase == DronePhase.Tell && Maths.Repeat(12f * Clock.Time, 1f) >= 0.5f ? Color.White : Blue;
        if (phase is not (DronePhase.Lock or DronePhase.Dive)) return Green;
        return _flashes < 0.55f ? Red : Red.Times(0.15f);
    }

    private void Point(DronePhase phase)
    {
        if (phase == DronePhase.Dive) _laser?.Show(_eye.Transform.Position, _spot, 0.85f, 1f, dot: true);
        else if (phase == DronePhase.Lock && _lockedOn.Live() is { } target) _laser?.Show(_eye.Transform.Position, target.ChestPoint, 0.85f, 1f, dot: true);
        else _laser?.Hide();
    }

    private void Silence()
    {
        Flying.Remove(this);
        _laser?.Hide();
        _glow.Hide();
        _buzz.Stop();
        _eye.Intensity = 0f;
        if (_lights.Exists()) _lights.Override = new MaterialOverride(Color: Color.Black);
        DropRing();
    }

    private void DropRing()
    {
        if (_ring.Exists()) _ring.Object.Destroy();
    }
}
