/*
 * Draws a guided missile from reports of its flight that may come more seldom than frames. Create
 * makes the object and Dress gives it smoke, glow and sound. Follow stores the latest report, and
 * OnUpdate eases the object towards where that report puts it by now. With a host given, OnUpdate
 * feeds Follow itself. Strike ends the view.
 */
namespace Quellor;

/// <summary>A guided missile as everybody but its pilot sees and hears it.</summary>
public sealed class GuidedMissileView : Component
{
    private const float CatchUp = 18f, TurnRate = 12f, FarthestAhead = 0.25f;

    private static Material? _smokeLook;

    private PlayerEquipment? _host;
    private Vector3 _at, _way;
    private float _heard;
    private bool _boosts, _hidden;
    private Light _glow = null!;
    private Trail _trail = null!;
    private SoundSource? _roar;

    public int MissileId { get; private set; }

    /// <param name="hidden">For its pilot, who sits in it.</param>
    /// <param name="host">On the host, whose missile it is: it is shown where it truly is.</param>
    public static GuidedMissileView Create(int id, Vector3 at, Vector3 way, bool hidden, PlayerEquipment? host)
    {
        var made = new SceneObject($"GuidedMissile_{id}");
        made.Transform.SetPose(at, Look.Along(way));
        // Dress reads _hidden, so the fields have to be set before it runs.
        var view = made.Add<GuidedMissileView>(view => (view.MissileId, view._at, view._way, view._heard, view._host, view._hidden) = (id, at, way, Clock.Time, host, hidden));
        if (!hidden) SupportArt.Visual(SupportArt.Missile, made.Transform);
        view.Dress();
        return view;
    }

    public void Follow(Vector3 at, Vector3 way, bool boosts)
    {
        (_at, _boosts, _heard) = (at, boosts, Clock.Time);
        // A direction of almost no length can't be normalized, so the last good one stays.
        if (way.LengthSquared() > 0.0001f) _way = Vector3.Normalize(way);
    }

    /// <summary>Its smoke stays where it went.</summary>
    public void Strike()
    {
        if (!_hidden) _trail.LeaveBehind();
        Object.Destroy();
    }

    protected override void OnUpdate()
    {
        // A fresh report on the host resets _heard, so nothing is added ahead below. Without a
        // flight the last report goes on counting.
        if (_host.Live()?.ServerMissile(MissileId) is { } flight) Follow(flight.Position, flight.Direction, flight.Boosts);
        // Between reports it flies on along its last direction, for a quarter of a second at most:
        // 0.1 s after a report it aims 0.1 s of flight ahead, after 1 s of silence still only 0.25
        // s, so it doesn't run away when reports stop.
        var ahead = _at + _way * (MissileFlight.SpeedOf(_boosts) * Math.Min(Clock.Time - _heard, FarthestAhead));
        Transform.SetPose(
            Vector3.Lerp(Transform.Position, ahead, Maths.Approach(CatchUp, Clock.Delta)), Quaternion.Slerp(Transform.Rotation, Look.Along(_way), Maths.Approach(TurnRate, Clock.Delta)));
        _glow.Intensity = (_boosts ? 5f : 2.6f) + Dice.Effects.Value;
        _trail.Width = _boosts ? 1.3f : 1f;
        if (_roar.Exists()) _roar.Pitch = _boosts ? 1.5f : 1.1f;
    }

    private void Dress()
    {
        _smokeLook ??= WarmUp.Add(new Material("MissileSmoke") { Shading = Shading.Unlit, Blend = Blend.Alpha, Texture = FxTextures.LaserLine });
        _trail = new SceneObject("Smoke", Transform).Add<Trail>(trail =>
        {
            (trail.Material, trail.Life, trail.Step, trail.Width, trail.Enabled) = (_smokeLook, 2.2f, 0.6f, 1f, !_hidden);
            trail.WidthCurve = Curve.Linear((0f, 2.6f), (0.7f, 1.2f), (1f, 0.35f));
            trail.Colors = new Gradient([(0f, new Color(0.6f, 0.6f, 0.6f)), (0.88f, new Color(0.75f, 0.74f, 0.72f)), (1f, new Color(1f, 0.85f, 0.55f))], [(0f, 0f), (0.8f, 0.55f), (1f, 0.9f)]);
        });
        _glow = new SceneObject("Exhaust", Transform).Add<Light>(light => (light.Color, light.Range, light.Enabled) = (new Color(1f, 0.6f, 0.25f), 9f, !_hidden));
        _glow.Transform.LocalPosition = -Vector3.UnitZ * 1.6f;
        // The pilot's own view gets no roar, and neither does any other when the clip is missing.
        // _roar then stays null, which OnUpdate checks for.
        if (_hidden || SoundBank.Named("Air/strike__pass") is not { } howl) return;
        _roar = Object.Add<SoundSource>(roar =>
        {
            (roar.Clip, roar.Loop, roar.PlayOnStart, roar.Volume, roar.Pitch) = (howl, true, true, 0.6f * GameSettings.EffectsVolume, 1.1f);
            (roar.SpatialBlend, roar.RollOff, roar.MaxDistance, roar.Doppler) = (1f, RollOff.Linear, 160f, 0.6f);
        });
    }
}
