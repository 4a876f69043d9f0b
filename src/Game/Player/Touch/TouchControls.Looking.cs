namespace Quellor;

// From millimetres on the glass to degrees, and from how the device is held.
public sealed partial class TouchControls
{
    private float _lookSpeed;

    /// <summary>How the device was held when the tilting began; null before that.</summary>
    private Vector3? _tilted;

    private Vector2 Turn()
    {
        var delta = Math.Max(Clock.UnscaledDelta, 1e-4f);
        var aimed = _player.AdsBlend;
        var way = _dragged / PixelsPerMm;
        _lookSpeed = FeelV4Look.SmoothLookSpeed(_lookSpeed, way.Length() / Math.Max(_dragTime, delta), delta);
        var gain = _stage == Stage.Fight ? TouchAim1020.Boost(_lookSpeed, aimed) * TouchAim1020.DegPerMm(aimed)
            : TouchLayout.LookDegreesPerMm * FeelV4Look.LookAccel(_lookSpeed, aimed, TouchLayout.LookAccelStartMmPerSec, TouchLayout.LookAccelRangeMmPerSec, TouchLayout.LookAccelMax);
        var turn = way * (gain * MatchConfig.lookSensitivity);
        return GameSettings.InvertY ? turn with { Y = -turn.Y } : turn;
    }

    /// <summary>A missile goes where the device is tilted, from how it was held at first.</summary>
    private Vector2 Tilt()
    {
        // The pilot's own turns are damped; a full tilt is to reach the full rate.
        const float damped = 0.55f;
        var sensor = MotionSensor.Gravity;
        if (!_tilts || !sensor.Present) return Vector2.Zero;
        sensor.Enabled = true;
        if (sensor.Value.LengthSquared() < 0.01f) return Vector2.Zero;
        var now = sensor.Value.Direction();
        var level = _tilted ??= now;
        var side = Device.Profile.Orientation == ScreenOrientation.LandscapeRight ? 1f : -1f;
        return new Vector2(Share(side * (now.Y - level.Y)) * TouchLayout.TiltYawRate, Share(now.Z - level.Z) * TouchLayout.TiltPitchRate) * (Clock.Delta / damped);

        static float Share(float off) => Math.Clamp(2f * MathF.Sign(off) * Math.Max(0f, MathF.Abs(off) - TouchLayout.TiltDeadZone), -1f, 1f);
    }
}
