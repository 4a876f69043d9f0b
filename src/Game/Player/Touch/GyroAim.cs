namespace Quellor;

/// <summary>Looking by turning the device. The sensor runs only while somebody plays with it.</summary>
public static class GyroAim
{
    private const float Rate = 100f;

    /// <returns>Degrees to the right and up in this frame.</returns>
    public static Vector2 LookDegrees(bool aims, float delta)
    {
        var sensor = MotionSensor.Gyroscope;
        (sensor.Enabled, sensor.Rate) = (sensor.Present && MobileControlSettings.Gyro != GyroMode.Off, Rate);
        if (!sensor.Enabled || !FeelV4Look.GyroApplies(MobileControlSettings.Gyro, aims)) return Vector2.Zero;
        var held = Device.Profile.Orientation switch
        {
            ScreenOrientation.LandscapeLeft => ScreenTurn.LandscapeLeft,
            ScreenOrientation.LandscapeRight => ScreenTurn.LandscapeRight,
            _ => ScreenTurn.Upright,
        };
        return FeelV4Look.GyroLook(FeelV4Look.ScreenAxes(new Vector2(sensor.Value.X, sensor.Value.Y), held), delta, MobileControlSettings.GyroSens);
    }

    public static void Rest() => MotionSensor.Gyroscope.Enabled = MotionSensor.Gravity.Enabled = false;
}
