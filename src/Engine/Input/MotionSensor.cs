namespace Quellor.Engine;

/// <summary>A sensor that feels how the device is held or turned. Only handheld devices have them; they cost battery while they are on.</summary>
public sealed class MotionSensor
{
    private MotionSensor()
    {
    }

    /// <summary>Where down is, in units of gravity, in the device's own axes.</summary>
    public static MotionSensor Gravity { get; } = new();

    /// <summary>Turning speed around the device's axes, in radians a second.</summary>
    public static MotionSensor Gyroscope { get; } = new();

    public bool Present => Device.Profile.HasMotionSensors;

    public bool Enabled { get; set; }

    /// <summary>Wanted readings a second.</summary>
    public float Rate { get; set; } = 60f;

    public Vector3 Value { get; private set; }

    public void Feed(Vector3 value) => Value = Present && Enabled ? value : Vector3.Zero;

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics()
    {
        foreach (var sensor in (ReadOnlySpan<MotionSensor>)[Gravity, Gyroscope])
        {
            sensor.Enabled = false;
            sensor.Rate = 60f;
            sensor.Value = Vector3.Zero;
        }
    }
}
