/*
 * Sorts a phone by memory, cores, shader level and graphics processor into a class, and from that
 * class tells how much heat to expect. Parse splits the processor's name into family and model,
 * Classify weighs these against the memory, and Thermal builds on both. MachineQuality turns the
 * results into quality levels and frame rates. There Lite ranks between Low and Medium, so the
 * enum's numbers are no order of strength.
 */
using System.Globalization;

namespace Quellor;

/// <summary>How much a phone or tablet carries. The numbers are those of the graphics tiers.</summary>
public enum DeviceClass { Low = 1, Medium = 2, Lite = 3 }

/// <summary>How much heat a phone makes when it works as hard as it can.</summary>
public enum ThermalClass { Low = 1, Mid = 2, High = 3 }

public enum GpuFamily { Unknown, Adreno, Mali, Immortalis, Xclipse, PowerVR, Apple, Other }

/// <summary>Judges a phone or tablet by what it says of its hardware.</summary>
public static class MobileDeviceClass
{
    private const int AdrenoLiteFrom = 725, AdrenoMediumFrom = 750, AdrenoThermalHighFrom = 730;
    private const int RamLowUnderMB = 4000, RamLiteCeilingUnderMB = 6500, RamMaliLiteFromMB = 7000, RamUnknownLiteFromMB = 5000;

    /// <summary>
    /// The first word of this table that occurs wins, wherever it stands in the name: one with both
    /// "immortalis" and "mali" counts as Immortalis.
    /// </summary>
    private static readonly (string Word, GpuFamily Family)[] Words =
    [
        ("adreno", GpuFamily.Adreno), ("immortalis", GpuFamily.Immortalis), ("mali", GpuFamily.Mali), ("xclipse", GpuFamily.Xclipse),
        ("powervr", GpuFamily.PowerVR), ("img bxm", GpuFamily.PowerVR), ("img dxt", GpuFamily.PowerVR), ("apple", GpuFamily.Apple),
    ];

    public static GpuFamily Parse(string name, out int model)
    {
        model = 0;
        if (name.Length == 0) return GpuFamily.Unknown;
        foreach (var (word, family) in Words)
        {
            var at = name.IndexOf(word, StringComparison.OrdinalIgnoreCase);
            if (at < 0) continue;
            // Reads from the family's word onwards, so digits before it don't count: "Adreno (TM)
            // 740" gives 740.
            model = FirstNumber(name.AsSpan(at));
            return family;
        }

        return GpuFamily.Other;
    }

    public static DeviceClass Classify(DeviceProfile device)
    {
        var memory = device.MemoryMegabytes;
        // Memory or cores of 0 mean unknown and pass the first two tests, but with OpenGL ES
        // unknown memory is enough for Low.
        if (memory is > 0 and < RamLowUnderMB || device.Cores is > 0 and < 6 || device.ShaderLevel < 45 || (memory < 6000 && device.Graphics == GraphicsKind.OpenGlEs)) return DeviceClass.Low;
        if (device.Graphics == GraphicsKind.Metal) return DeviceClass.Medium;
        // In the Mali arm the memory test applies to all the models listed, as "or" binds tighter
        // than "&&": a 715 with 6000 MB is Low.
        var best = Parse(device.GpuName, out var model) switch
        {
            GpuFamily.Adreno => model >= AdrenoMediumFrom ? DeviceClass.Medium : model >= AdrenoLiteFrom ? DeviceClass.Lite : DeviceClass.Low,
            GpuFamily.Mali => model is 710 or 715 or 720 or >= 900 && memory >= RamMaliLiteFromMB ? DeviceClass.Lite : DeviceClass.Low,
            GpuFamily.Immortalis => model >= 900 ? DeviceClass.Medium : DeviceClass.Lite,
            GpuFamily.Xclipse => DeviceClass.Lite,
            GpuFamily.PowerVR => DeviceClass.Low,
            GpuFamily.Apple => DeviceClass.Medium,
            _ => device.Cores >= 8 && memory >= RamUnknownLiteFromMB ? DeviceClass.Lite : DeviceClass.Low,
        };
        // Little memory takes only Medium down a step: an Adreno 750 with 6000 MB becomes Lite,
        // while with unknown memory it stays Medium.
        return best == DeviceClass.Medium && memory is > 0 and < RamLiteCeilingUnderMB ? DeviceClass.Lite : best;
    }

    /// <summary>
    /// Only Lite needs a second look at the processor: an Adreno 725 is Mid, a 730 High.
    /// </summary>
    public static ThermalClass Thermal(DeviceProfile device) => Classify(device) switch
    {
        DeviceClass.Low => ThermalClass.Low,
        DeviceClass.Medium => ThermalClass.High,
        _ => Parse(device.GpuName, out var model) switch
        {
            GpuFamily.Xclipse or GpuFamily.Immortalis => ThermalClass.High,
            GpuFamily.Adreno when model >= AdrenoThermalHighFrom => ThermalClass.High,
            _ => ThermalClass.Mid,
        },
    };

    /// <summary>Too weak even for the lowest tier: it gets the lightest picture that there is.</summary>
    public static bool IsWeakest(DeviceProfile device) =>
        device.MemoryMegabytes is > 0 and < 3000
        || (device.MemoryMegabytes is > 0 and < RamLowUnderMB && device.Graphics == GraphicsKind.OpenGlEs)
        || device.Cores is > 0 and < 5;

    private static int FirstNumber(ReadOnlySpan<char> text)
    {
        var from = text.IndexOfAnyInRange('0', '9');
        if (from < 0) return 0;
        text = text[from..];
        var length = text.IndexOfAnyExceptInRange('0', '9');
        // Six digits at most, so that a long run of them can't overflow the int.
        text = text[..Math.Min(6, length < 0 ? text.Length : length)];
        return int.Parse(text, CultureInfo.InvariantCulture);
    }
}
