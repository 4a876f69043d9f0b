namespace Quellor;

/// <summary>How quickly a device is spared when it gets hot, and trusted again when it has cooled. Times are in seconds.</summary>
/// <param name="ScaleStep">Share of the pixels in each direction that a step takes.</param>
/// <param name="ModerateFloor">Moderate heat leaves this share.</param>
/// <param name="ModerateOnset">So long it lasts before the first step.</param>
/// <param name="DeferModerate">So long a step waits for a break, at most.</param>
/// <param name="CoolDrop">Degrees under its peak from which a battery counts as cooled; 0 asks for a cool one.</param>
public sealed record ThermalProfile(
    float ScaleStep, float ModerateFloor, double ModerateOnset, double ModerateGap, double SevereGap, double DeferModerate, double DeferSevere,
    float HotBattery, double CoolHold, double UpGap, float CoolDrop)
{
    private static readonly ThermalProfile Low = new(0.10f, 0f, 0, 30, 30, 0, 0, 42f, 120, 120, 0f);
    private static readonly ThermalProfile Mid = new(0.05f, 0.55f, 60, 90, 90, 180, 45, 43f, 60, 60, 2f);
    private static readonly ThermalProfile High = new(0.05f, 0.60f, 120, 120, 90, 240, 60, 44f, 60, 60, 2f);

    /// <summary>Weak phones are spared at once: they have nothing to spend.</summary>
    public bool AtOnce => ReferenceEquals(this, Low);

    public static ThermalProfile For(ThermalClass value) => value switch { ThermalClass.Mid => Mid, ThermalClass.High => High, _ => Low };
}
