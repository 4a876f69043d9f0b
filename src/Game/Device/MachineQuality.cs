namespace Quellor;

/// <summary>What a machine is good for.</summary>
/// <param name="Level">What it takes where the player leaves it open.</param>
/// <param name="Most">What he can choose at most.</param>
public sealed record MachineQuality(QualityLevel Level, QualityLevel Most)
{
    private static readonly int[] Sizes = [1, 2, 3, 4, 6, 8, 12, 16, 18, 24, 32];

    public bool OnPhone { get; init; }

    /// <summary>Of a phone's screen; 0 when they don't matter.</summary>
    public long Pixels { get; init; }

    /// <summary>Frame rates to choose from. Empty: any.</summary>
    public int[] FrameCaps { get; init; } = [];

    /// <summary>0 for as many as come.</summary>
    public int AutoCap { get; init; }

    public ThermalClass Heat { get; init; } = ThermalClass.Low;

    /// <summary>Gigabytes that the box of a phone names, though its system keeps some for itself; 0 when unknown.</summary>
    public int MemoryOnBox => MemoryMegabytes <= 0 ? 0 : Sizes.FirstOrDefault(size => size >= MemoryMegabytes / 1024f - 0.05f, (int)MathF.Ceiling(MemoryMegabytes / 1024f));

    private int MemoryMegabytes { get; init; }

    /// <param name="window">What the window's graphics processor, or the lack of one, allows.</param>
    public static MachineQuality Of(DeviceProfile device, QualityLevel window)
    {
        if (device.Kind == DeviceKind.Desktop)
            return new MachineQuality(window, QualityLevel.Ultra);
        var weakest = MobileDeviceClass.IsWeakest(device);
        var kind = MobileDeviceClass.Classify(device);
        var level = weakest ? QualityLevel.Software : kind switch { DeviceClass.Low => QualityLevel.Low, DeviceClass.Lite => QualityLevel.Medium, _ => QualityLevel.High };
        var weakGpu = MobileDeviceClass.Classify(device with { MemoryMegabytes = 16_000 }) == DeviceClass.Low;
        return new MachineQuality((QualityLevel)Math.Min((int)level, (int)window), MostOf(device.MemoryMegabytes, weakGpu))
        {
            OnPhone = true,
            Pixels = (long)device.Width * device.Height,
            FrameCaps = MobileGraphicsRules.FrameCapOptions(device.RefreshRates, kind == DeviceClass.Medium),
            AutoCap = MobileGraphicsRules.AutoFrameCap(device.RefreshRates, device.PanelHz, kind == DeviceClass.Low),
            Heat = MobileDeviceClass.Thermal(device),
            MemoryMegabytes = device.MemoryMegabytes,
        };
    }

    /// <summary>Empty when the player can choose it.</summary>
    public string LockReason(QualityLevel level)
    {
        if (level <= Most) return "";
        var name = GameSettings.GraphicsTierNames[(int)level + 1];
        var needed = level switch { QualityLevel.Medium => 4, QualityLevel.High => 6, _ => 8 };
        return MemoryOnBox > 0 && MemoryOnBox < needed ? $"{name} NEEDS {needed} GB RAM" : $"{name}: PHONE TOO WEAK";
    }

    private static QualityLevel MostOf(int memory, bool weakGpu) => memory switch
    {
        <= 0 or >= 6800 => weakGpu ? QualityLevel.High : QualityLevel.Ultra,
        >= 4800 => weakGpu ? QualityLevel.Medium : QualityLevel.High,
        >= 3000 => QualityLevel.Medium,
        _ => QualityLevel.Low,
    };
}
