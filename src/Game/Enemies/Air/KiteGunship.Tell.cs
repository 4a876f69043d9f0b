/*
 * Shows where the helicopter's gun is about to fire, using only the flight's replicated signs and
 * aim point. BuildTell has to run first, because the drawing code uses the beam, the pool and both
 * light spots unchecked. StepTell then glides _aimed after the aim point, has AimGun turn the
 * turret, and fades _shown in or out. While _shown is above 0.01, ShineAt draws lamp, beam, glare
 * and pool along one ray; HideTell switches them off.
 */
namespace Quellor;

// The gun that turns to its target, and the light that rests on him before it fires. Whoever stands in it is blinded; everybody else sees where it lies.
public sealed partial class KiteGunship
{
    private const float LightReaches = 95f, LightWidth = 16f, LightStrength = 420f;

    /// <summary>Width of the beam at the lamp, and for each metre from it.</summary>
    private const float LampWidth = 0.5f, BeamPerMetre = 0.16f, WidestBeam = 9f;

    private const float TurretSide = 110f, TurretUp = -15f, TurretDown = 80f, SwingsIn = 0.2f, SwingsAtMost = 150f, RestsAt = 90f, Tracks = 240f;
    private const float GlintSeconds = 0.4f, KickEvery = 0.085f, PastAim = 30f;

    /// <summary>The word of its aim comes in steps. A second at which light and gun glide after them, and metres from which it aims elsewhere.</summary>
    private const float AimFollows = 15f, AimLeaps = 2f;

    private static readonly Color Lamp = new(1f, 0.95f, 0.86f);
    private static Material? _beamLook, _poolLook;

    private Transform? _turret, _gun, _lamp;
    private Light? _light;
    private LineRenderer _beam = null!;
    private LightSpot _glare = null!, _glint = null!;
    private MeshRenderer _pool = null!;
    private float _yaw, _pitch, _yawSpeed, _pitchSpeed;
    /// <summary>
    /// Set once per wind-up, so the glint starts a single time; cleared as soon as the winding
    /// ends.
    /// </summary>
    private bool _locked;
    private float _glintAt = -9f, _nextKick, _shown;
    private Vector3 _aimed;

    private void BuildTell(Airframe craft)
    {
        (_turret, _gun, _lamp) = (craft.Part(AircraftArt.Turret), craft.Part(AircraftArt.Gun), craft.Part(AircraftArt.Lamp));
        // Static, so helicopters share one material each; per-pool brightness therefore goes
        // through an override in ShowPool.
        _beamLook ??= WarmUp.Add(new Material("SearchBeam") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.SearchBeam, Softness = 1.5f });
        _poolLook ??= WarmUp.Add(new Material("LightPool") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.Glow, TwoSided = true });
        if (_lamp.Exists())
            _light = _lamp.Object.Add<Light>(light => (light.Kind, light.Range, light.SpotAngle, light.Color, light.Intensity, light.Enabled) = (LightKind.Spot, LightReaches, LightWidth, Lamp, 0f, false));
        _beam = new SceneObject("SearchBeam", craft.Transform).Add<LineRenderer>(line => (line.Material, line.Shadows, line.Enabled) = (_beamLook, ShadowMode.Off, false));
        (_glare, _glint) = (new LightSpot(craft.Transform, "LampGlare"), new LightSpot(craft.Transform, "TurretGlint"));
        _pool = Primitives.Make("LightPool", Primitives.Quad, _poolLook, craft.Transform).Get<MeshRenderer>()!;
        (_pool.Shadows, _pool.Enabled) = (ShadowMode.Off, false);
    }

    /// <summary>
    /// The checks let it run before BuildTell or after parts are destroyed. Zeroing _shown makes
    /// the next tell fade in from dark.
    /// </summary>
    private void HideTell()
    {
        if (_light.Exists()) _light.Enabled = false;
        if (_beam.Exists()) _beam.Enabled = false;
        if (_pool.Exists()) _pool.Enabled = false;
        _glare?.Hide();
        _glint?.Hide();
        _shown = 0f;
    }

    private void StepTell(float delta, bool winding, bool firing)
    {
        var live = winding || firing;
        // A 1.5 m step is glided over, a 3 m one is jumped, so the light doesn't sweep across the
        // ground to a new target. When neither sign is on, _aimed stays put and the beam fades
        // where it last lay.
        if (live) _aimed = Vector3.Distance(_aimed, _flight!.AimPoint) < AimLeaps ? Vector3.Lerp(_aimed, _flight.AimPoint, Maths.Approach(AimFollows, delta)) : _flight.AimPoint;
        // At rest the gun looks at a point 20 m ahead and 12 m below, about 31 degrees down.
        AimGun(live ? _aimed : Transform.Position + Transform.Forward * 20f - Vector3.UnitY * 12f, delta, winding, firing);
        // Fading in takes a third of a second, fading out a fifth.
        _shown = Maths.MoveTowards(_shown, live ? 1f : 0f, (live ? 3f : 5f) * delta);
        if (_shown <= 0.01f)
        {
            // The beam is no sign of whether it is lit: whoever looks into the lamp sees none.
            if (!live) HideTell();
            return;
        }

        ShineAt(_aimed, firing);
    }

    private void AimGun(Vector3 at, float delta, bool winding, bool firing)
    {
        if (!_turret.Exists() || !_gun.Exists()) return;
        // Measured in the space of the turret's parent, so the angles are relative to the hull and
        // stay right while it banks.
        var way = _turret.Parent!.InverseTransformPoint(at) - _turret.LocalPosition;
        var yaw = Math.Clamp(MathF.Atan2(way.X, way.Z) * Maths.RadiansToDegrees, -TurretSide, TurretSide);
        // Positive pitch is down: a target 30 m away and 30 m below gives 45 degrees.
        var pitch = Math.Clamp(MathF.Atan2(-way.Y, way.Flat().Length()) * Maths.RadiansToDegrees, TurretUp, TurretDown);
        if (winding)
        {
            _yaw = Maths.SmoothDamp(_yaw, yaw, ref _yawSpeed, SwingsIn, delta, SwingsAtMost);
            _pitch = Maths.SmoothDamp(_pitch, pitch, ref _pitchSpeed, SwingsIn, delta, SwingsAtMost);
            // Compares with the clamped angles, so the gun also locks at the edge of its swing
            // when the target lies beyond it.
            if (!_locked && Math.Abs(_yaw - yaw) < 1.5f && Math.Abs(_pitch - pitch) < 1.5f) (_locked, _glintAt) = (true, Clock.Time);
        }
        else
        {
            // Speeds are zeroed here so that the next wind-up swings off from a standstill.
            var step = (firing ? Tracks : RestsAt) * delta;
            (_yaw, _pitch, _yawSpeed, _pitchSpeed, _locked) = (Maths.MoveTowards(_yaw, yaw, step), Maths.MoveTowards(_pitch, pitch, step), 0f, 0f, false);
        }

        _turret.LocalRotation = Look.Yaw(_yaw);
        _gun.LocalRotation = Look.Euler(_pitch, 0f);
    }

    private void ShineAt(Vector3 aim, bool firing)
    {
        var (lamp, dark) = (_lamp.Exists() ? _lamp.Position : MuzzlePosition, Maths.Clamp01(Fx.Darkness));
        var way = (aim - lamp).Direction();
        // Through a glass roof, too, as its rounds do.
        var lands = Combatant.SightBlocked(lamp, lamp + way * (Vector3.Distance(lamp, aim) + PastAim), out var hit);
        // When the ray meets nothing, even 30 m past the aim point, the beam ends 6 m beyond it
        // and no pool is drawn.
        var end = lands ? hit.Point : aim + way * 6f;
        var length = Vector3.Distance(lamp, end);
        var power = _shown * (firing ? 1.1f : 1f);
        if (_light.Exists())
        {
            // Lamps that move cast no shadows: the light itself must end where the beam does.
            (_light.Enabled, _light.Intensity, _light.Range) = (true, LightStrength * power, lands ? Math.Min(length + 1.5f, LightReaches) : LightReaches);
            _lamp!.Rotation = Look.Along(way);
        }

        // Without a camera the eyes are taken to be 60 m behind the lamp, which leaves beam, glare
        // and glint dark.
        var toEyes = Camera.Main.Live() is { } eyes ? eyes.Transform.Position - lamp : way * -60f;
        // 1 when the eyes are straight down the beam, -1 when straight behind the lamp. The beam
        // starts to fade about 20 degrees off its axis and is gone at about 6.
        var facing = Vector3.Dot(way, toEyes.Direction());
        // Seen from its end a beam is only a lamp.
        var alpha = power * (1f - Maths.SmoothStep(0f, 1f, (Math.Abs(facing) - 0.94f) / 0.055f)) * (0.2f + 0.5f * dark);
        _beam.Enabled = alpha > 0.003f;
        // At 40 m the far end is 6.9 m wide; the cap of 9 m is reached at about 53 m.
        _beam.Set(
            new LinePoint(lamp, LampWidth, Lamp.Times(alpha)), new LinePoint(Vector3.Lerp(lamp, end, 0.45f), Math.Min(LampWidth + 0.45f * length * BeamPerMetre, WidestBeam), Lamp.Times(alpha * 0.6f)),
            new LinePoint(end, Math.Min(LampWidth + length * BeamPerMetre, WidestBeam), Lamp.Times(alpha * 0.28f)));
        // Grows from about 25 degrees off the axis to full at about 5, and only for eyes no
        // farther than the beam's end, so a wall that stops the beam also spares whoever is behind
        // it.
        var blinds = toEyes.Length() <= length + 1.5f ? Maths.SmoothStep(0f, 1f, (facing - 0.906f) / 0.09f) : 0f;
        var seen = 0.45f * Maths.Clamp01(1.5f * facing + 0.35f);
        _glare.Show(lamp, 0.9f + 3.4f * blinds, 0.014f + 0.02f * blinds, Lamp.Times((1.3f + 2.3f * blinds) * power * (seen + (1f - seen) * blinds)), 0.7f);
        ShowPool(lands, hit, way, length, power * (0.35f + 0.5f * dark));

        // Half a sine wave, brightest 0.2 s after the lock. _glintAt starts at -9 so that none
        // shows at time zero.
        var since = (Clock.Time - _glintAt) / GlintSeconds;
        if (since is >= 0f and <= 1f && !firing) _glint.Show(MuzzlePosition, 0.9f, 0.016f, Lamp.Times(3.2f * MathF.Sin(MathF.PI * since) * Maths.SmoothStep(0f, 1f, (facing - 0.2f) / 0.65f)), 0.4f);
        else _glint.Hide();
        // At most one kick a frame, about 12 a second; long frames are not caught up on.
        if (!firing || !lands || Clock.Time < _nextKick) return;
        _nextKick = Clock.Time + KickEvery;
        Fx.GunRunKick(hit.Point, hit.Normal, way);
    }

    /// <summary>A patch of light, drawn out where the beam comes in at a flat angle.</summary>
    private void ShowPool(bool lands, in RayHit hit, Vector3 way, float length, float light)
    {
        _pool.Enabled = lands;
        if (!lands) return;
        var size = Math.Clamp(length * BeamPerMetre * 1.1f, 1.4f, 9f);
        var along = way.OnPlane(hit.Normal);
        // Lifted 7 cm off the surface so the two don't flicker through each other. A beam that
        // comes in square has no direction along the surface, hence the fallback to the craft's
        // forward.
        _pool.Transform.SetPose(hit.Point + hit.Normal * 0.07f, Look.Along(-hit.Normal, along.Direction(Transform.Forward)));
        // Stretched by one over the cosine of the angle of impact: 0.5 doubles the length, and
        // anything flatter than about a third stops at three times.
        _pool.Transform.LocalScale = new Vector3(size, size * Math.Min(1f / Math.Max(Math.Abs(Vector3.Dot(hit.Normal, way)), 0.33f), 3f), 1f);
        _pool.Override = new MaterialOverride(Color: Lamp.Times(light));
    }

    /// <summary>
    /// Once cleared, the next BuildTell makes both materials anew.
    /// </summary>
    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetLooks() => _beamLook = _poolLook = null;
}
