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
            model = FirstNumber(name.AsSpan(at));
            return family;
        }

        return GpuFamily.Other;
    }

    /// <param name="why">For the log.</param>
    public static DeviceClass Classify(DeviceProfile device, out string why)
    {
        var memory = device.MemoryMegabytes;
        why = memory is > 0 and < RamLowUnderMB ? "under 4 GB RAM"
            : device.Cores is > 0 and < 6 ? "under 6 CPU cores"
            : device.ShaderLevel < 45 ? "no compute / shader level under 4.5"
            : memory < 6000 && device.Graphics == GraphicsKind.OpenGlEs ? "OpenGL ES with under 6 GB"
            : "";
        if (why.Length > 0) return DeviceClass.Low;
        if (device.Graphics == GraphicsKind.Metal)
        {
            why = "Apple GPU (unchanged)";
            return DeviceClass.Medium;
        }

        var family = Parse(device.GpuName, out var model);
        var (name, best) = family switch
        {
            GpuFamily.Adreno => ($"Adreno {model}", model >= AdrenoMediumFrom ? DeviceClass.Medium : model >= AdrenoLiteFrom ? DeviceClass.Lite : DeviceClass.Low),
            GpuFamily.Mali => ($"Mali-G{model}", model is 710 or 715 or 720 or >= 900 && memory >= RamMaliLiteFromMB ? DeviceClass.Lite : DeviceClass.Low),
            GpuFamily.Immortalis => ($"Immortalis-G{model}", model >= 900 ? DeviceClass.Medium : DeviceClass.Lite),
            GpuFamily.Xclipse => ($"Xclipse {model}", DeviceClass.Lite),
            GpuFamily.PowerVR => ("PowerVR", DeviceClass.Low),
            GpuFamily.Apple => ("Apple GPU", DeviceClass.Medium),
            _ => ($"unknown GPU '{device.GpuName}'", device.Cores >= 8 && memory >= RamUnknownLiteFromMB ? DeviceClass.Lite : DeviceClass.Low),
        };
        if (best == DeviceClass.Medium && memory is > 0 and < RamLiteCeilingUnderMB) (name, best) = ($"{name}, 6 GB or less", DeviceClass.Lite);
        why = $"{name}: {Name(best)}";
        return best;
    }

    public static string Name(DeviceClass value) => value switch { DeviceClass.Low => "LOW", DeviceClass.Lite => "LITE", _ => "MEDIUM" };

    public static ThermalClass Thermal(DeviceProfile device) => Classify(device, out _) switch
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
        text = text[..Math.Min(6, length < 0 ? text.Length : length)];
        return int.Parse(text, CultureInfo.InvariantCulture);
    }
}
