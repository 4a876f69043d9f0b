/*
 * Draws a sentry's state from what the rest of the class keeps: Busy, Locked, Fraction, _heat and
 * the pose of the gun. BuildLights makes the parts once, after Create has found the pivots and the
 * muzzle. ShowLights then runs from OnLateUpdate, when OnUpdate has already turned the gun, so
 * laser and glow follow where the barrel points in this frame. In the colours of lamp and bar,
 * Busy goes before Locked, and Locked before low health.
 */
namespace Quellor;

// What it shows of itself: a bar over it, a lamp, the laser on its target, and a barrel that glows.
public sealed partial class SentryView
{
    private const float BarHeight = 1.62f, BarLength = 0.62f, BarWidth = 0.055f, LaserRange = 32f;

    /// <summary>Metres from which the bar has its full size; nearer it shrinks, so that it never fills the view.</summary>
    private const float BarFullFrom = 6f, LeastBar = 0.2f;

    /// <summary>Heat from which the barrel glows.</summary>
    private const float GlowsFrom = 0.35f;

    private static readonly Color BusyLamp = new(1f, 0.45f, 0.05f), BusyDim = new(0.35f, 0.15f, 0f), LockedLamp = new(1f, 0.15f, 0.1f), LowLamp = new(1f, 0.55f, 0.1f), ReadyLamp = new(0.25f, 1f, 0.35f);

    private static readonly Color Missing = Color.Black.WithAlpha(0.35f);
    private static Material? _barLook, _glowLook;

    private LineRenderer _bar = null!;
    private LaserBeam _laser = null!;
    private LineRenderer? _glow;
    private Light? _glowLight;
    private MeshRenderer? _lamp;
    /// <summary>
    /// The last colour given to the lamp, so that the override is made only on a change; null at
    /// first, so the first call sets it.
    /// </summary>
    private Color? _lampShown;

    private bool IsLow => Fraction < LowShare;

    private void BuildLights()
    {
        _barrel = _pitchPivot.Find("Barrel");
        if (_barrel.Exists()) _barrelRest = _barrel.LocalPosition;
        _lamp = Transform.FindDeep("StatusLight")?.Object.Get<MeshRenderer>();
        _barLook ??= WarmUp.Add(new Material("SentryBar") { Shading = Shading.Unlit, Blend = Blend.Alpha });
        _bar = Line("StatusBar", _barLook);
        _laser = new LaserBeam(_muzzle, "SentryLaser", new Color(1f, 0.1f, 0.08f)) { MeetSurface = false };
        // A launcher gets no glow: _glow and _glowLight stay null, and ShowLights skips ShowGlow
        // for it.
        if (Grenade) return;
        _glowLook ??= WarmUp.Add(new Material("SentryHeat") { Shading = Shading.Unlit, Blend = Blend.Additive, Texture = FxTextures.LaserLine });
        _glow = Line("HeatGlow", _glowLook);
        _glowLight = new SceneObject("HeatLight", _pitchPivot).Add<Light>(light => (light.Range, light.Enabled) = (1.6f, false));
        _glowLight.Transform.LocalPosition = _muzzle.LocalPosition - Vector3.UnitZ * 0.2f;
    }

    private LineRenderer Line(string name, Material look) => new SceneObject(name, Transform).Add<LineRenderer>(line => (line.Material, line.Shadows, line.Enabled) = (look, ShadowMode.Off, false));

    private void ShowLights()
    {
        ShowLamp();
        ShowBar();
        if (_glow.Exists()) ShowGlow();
        if (!Locked || Busy)
        {
            _laser.Hide();
            return;
        }

        var (from, way) = (MuzzlePosition, AimForward);
        var meets = Ballistics.Trace(from, way, LaserRange, Object, Team.Players, out var hit);
        _laser.Show(from, meets ? hit.Point : from + way * LaserRange, 0.5f, 1f, dot: meets);
    }

    private void ShowLamp()
    {
        if (!_lamp.Exists()) return;
        // Busy swaps between two colours three times a second. Low health, seen here only when
        // neither busy nor locked, lights the lamp for 0.15 s of each 0.25 s.
        var now = Busy ? Blinks(1f / 3f, 0.5f) ? BusyLamp : BusyDim : Locked ? LockedLamp : !IsLow ? ReadyLamp : Blinks(0.25f, 0.6f) ? LowLamp : Color.Black;
        if (_lampShown == now) return;
        _lampShown = now;
        _lamp.Override = new MaterialOverride(Color: Color.Lerp(Color.White, now, 0.5f), Glow: now.Times(2.5f));
    }

    private void ShowBar()
    {
        _bar.Enabled = !IsLow || Blinks(0.25f, 0.6f);
        if (!_bar.Enabled) return;
        var eyes = Camera.Main?.Transform;
        var right = eyes?.Right.Flat() ?? Vector3.UnitX;
        // When the camera's right has hardly any level part, normalizing it would give no usable
        // direction, so the world's X stands in.
        right = right.Length() < 0.01f ? Vector3.UnitX : Vector3.Normalize(right);
        var middle = Transform.Position + Vector3.UnitY * BarHeight;
        // At 3 m the size is 0.5 and the bar 0.31 m long; from 1.2 m inwards it stays at 0.2.
        var size = eyes is null ? 1f : Math.Clamp(Vector3.Distance(eyes.Position, middle) / BarFullFrom, LeastBar, 1f);
        var (full, width, start) = (right * (BarLength * size), BarWidth * size, middle - right * (BarLength * size * 0.5f));
        // At least 4% is drawn, so a sliver remains near zero health. The shadow begins 0.001 of
        // the length further on, which gives a hard edge instead of a long fade between the
        // colours.
        var end = start + full * Math.Max(0.04f, Fraction);
        var colour = Busy ? Blinks(1f / 3f, 0.5f) ? new Color(1f, 0.5f, 0.1f, 0.9f) : new Color(1f, 0.75f, 0.3f, 0.9f)
            : Locked ? new Color(1f, 0.2f, 0.15f, 0.9f) : IsLow ? new Color(1f, 0.6f, 0.1f, 0.9f) : new Color(0.3f, 1f, 0.4f, 0.8f);
        // What is missing stays as a shadow, so that one sees how much that is.
        _bar.Set(
            new LinePoint(start, width, colour), new LinePoint(end, width, colour),
            new LinePoint(end + full * 0.001f, width, Missing), new LinePoint(start + full, width, Missing));
    }

    private void ShowGlow()
    {
        // Heat 0.35 gives 0, 0.675 gives 0.5 and 1 gives 1. The line shows above 0.01, the light
        // only above 0.05, which is a heat of about 0.38.
        var glow = Maths.Clamp01((_heat - GlowsFrom) / (1f - GlowsFrom));
        (_glow!.Enabled, _glowLight!.Enabled) = (glow > 0.01f, glow > 0.05f);
        if (glow <= 0.01f) return;
        var colour = new Color(0.85f + 0.15f * glow, 0.1f + 0.52f * glow, 0.03f + 0.17f * glow, 0.25f + 0.65f * glow);
        (_glow.StartColor, _glow.EndColor, _glow.Width) = (colour, colour, 0.035f + 0.02f * glow);
        _glow.Set(MuzzlePosition - AimForward * 0.42f, MuzzlePosition - AimForward * 0.03f);
        (_glowLight.Intensity, _glowLight.Color) = (2f * glow, new Color(1f, 0.15f + 0.35f * glow, 0.05f + 0.1f * glow));
    }

    /// <param name="period">Seconds.</param>
    /// <param name="share">Of them that it is on.</param>
    private static bool Blinks(float period, float share) => Maths.Repeat(Clock.Time, period) < period * share;
}
